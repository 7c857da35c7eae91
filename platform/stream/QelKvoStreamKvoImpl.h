#pragma once

#include <cstddef>
#include <cstdint>
#include <functional>
#include <iosfwd>
#include <memory>
#include <span>
#include <string>
#include <string_view>
#include <unordered_map>
#include <vector>

#include "platform/stream/LimitCompactInfo.h"
#include "platform/stream/QelKvoStreamImpl.h"

class QelKvoFileWriter;
class QelKvoImageWriter;
class QelKvoStream;
class QelMathStream;
class QelRootSharedDataKvo;
struct QelKvoStreamControl;

// Saves objects as images and loads them back.
//
// A save is all or nothing: the image is complete in memory before the first byte leaves it. A load checks
// every frame of the image before it makes the first object, and removes what it made when a record turns out
// to be damaged. Both throw QelKvoStreamError.
class QEL_EXPORT QelKvoStreamKvoImpl final : public QelKvoStreamImpl {
 public:
  // Stream types: 11 writes, 28 reads. Sizes are hints; the flags change nothing. The owner is
  // the stream that this is the implementation of.
  QelKvoStreamKvoImpl(QelMathStream& target, std::size_t size, QelKvoStream* owner);  // writes at its end
  QelKvoStreamKvoImpl(QelMathStream& other, int streamType, unsigned char flag, QelKvoStream* owner);
  QelKvoStreamKvoImpl(std::size_t size, int streamType, unsigned char flag, QelKvoStream* owner);
  QelKvoStreamKvoImpl(std::string_view path, int streamType, unsigned char flag, QelKvoStream* owner);
  QelKvoStreamKvoImpl(std::istream& input, QelKvoStream* owner);
  QelKvoStreamKvoImpl(std::ostream& output, std::size_t size, unsigned char flag, QelKvoStream* owner);
  QelKvoStreamKvoImpl(const void* block, std::size_t size, QelKvoStream* owner);  // reads a copy of it
  explicit QelKvoStreamKvoImpl(QelKvoStream* owner);
  QelKvoStreamKvoImpl(std::unique_ptr<QelKvoFileWriter> file, QelKvoStream* owner);
  ~QelKvoStreamKvoImpl() override;

  QelKvoStreamKvoImpl* CastToKvoImpl() override { return this; }
  [[noreturn]] void ThrowBadValue(const char* label) const override;
  const std::string& GetPath() const { return _path; }  // "" when it's no file

  void SetOwner(QelKvoStream* owner) { _owner = owner; }

  // --- Saving. The stream is always the owner. Version 999 is the current one; one that isn't valid is input
  // error QelErrorOutOfRange.
  void Serialize_AllContents(QelKvoStream& stream, QelRootSharedDataKvo* sharedData, int version,
                             QelKvoStreamControl* control);
  // The listed objects and what they need, with the model values of their container.
  void Serialize_Federators(QelKvoStream& stream, QelListPtrQelIKvoObject& list, int version,
                            QelListPtrQelIKvoObject*, unsigned char, QelKvoStreamControl* control);
  // A complete image, marked as one of a series.
  void Serialize_Incremental(QelKvoStream& stream, QelRootSharedDataKvo* sharedData, int version,
                             unsigned char first);
  // Adds one object and what it needs to an image that Complete ends. The stream's own version counts.
  void Serialize_Object(QelKvoStream& stream, QelKvoObject* object);
  // The frames of the objects and of what they need, behind a lead of 8 bytes: for measuring only.
  void WriteGeometryY8(QelIKvoObject* const* objects, int count, const char* label, int version);
  // Stored with the image; changes no record.
  void SetSaveFlag(unsigned char flag) { _saveFlag = flag; }

  // Ends what was begun, and puts it where the stream leads.
  void Complete();
  std::size_t GetLength() const;  // bytes written
  std::size_t GetMemoryCopy(void* buffer, std::size_t size) const;
  std::vector<unsigned char> TakeOutput();  // after Complete

  // --- Loading. Mode 2 fills a new root container; mode 1 adds loose objects to an existing one. The objects
  // are listed when a list is given.
  void Unserialize_KvoGeom(QelKvoStream& stream, int mode, QelRootSharedDataKvo* sharedData, int,
                           QelListPtrQelIKvoObject* collection);

  // --- Limits of the objects read so far, for records that leave out limits equal to their support's. Four
  // values for a surface; two values and two arcs for a curve.
  bool IsSavingLimitData() const { return _isLoading && (GetOptions() & QelOptionKnownLimits); }
  void SaveLimitData_Partial(QelIKvoObject* object, std::span<const double> values, const int* arcs);
  // Found only when as many values were kept as are asked for.
  void GetLimitData_Complementary(QelIKvoObject* object, std::span<double> values, int* arcs,
                                  unsigned char& found) const;
  bool FindLimitData(const QelKvoObject* object, std::span<double> values, int* arcs) const;

 private:
  friend class QelKvoImageLoader;
  friend class QelKvoImageWriter;

  struct LimitData {
    std::size_t count = 0;
    LimitCompactInfo limits;
  };
  // What is being written or read; for errors.
  struct CurrentRecord {
    std::uint32_t number = 0;  // 0 while it's written
    int type = 0;
    std::uint32_t tag = 0;
    const QelKvoObject* object = nullptr;  // null while it's read
  };

  QelKvoStreamKvoImpl(int streamType, std::vector<unsigned char> bytes, std::string_view path,
                      QelKvoStream* owner);
  void SetFile(std::unique_ptr<QelKvoFileWriter> file);
  void BeginRecord(const CurrentRecord& record) { _current = record; }
  void BeginLinks() {
    _linkedObjects.RemoveAll();
    _announcedLinks = kNotAnnounced;
  }
  bool HasAllLinks() const { return _announcedLinks == _linkedObjects.Size(); }

  using Fill = std::function<std::vector<unsigned char>(QelKvoImageWriter&)>;
  void Save(QelKvoStream& stream, int version, QelKvoStreamControl* control, std::size_t lead,
            const Fill& fill);
  void AddOutput(std::vector<unsigned char> bytes);
  void SaveContainer(QelKvoStream& stream, QelRootSharedDataKvo* sharedData, int version,
                     QelKvoStreamControl* control, std::uint32_t flags);
  std::uint32_t GetImageFlags() const;
  void CheckOwner(const QelKvoStream& stream) const;
  void CheckWrites(const QelKvoStream& stream) const;
  void EndPending();
  void Deliver();
  void DropUnfinished() noexcept;

  QelKvoStream* _owner;
  std::string _path;
  std::vector<unsigned char> _output;         // complete
  std::size_t _delivered = 0;                 // how much of it is where it belongs:
  std::unique_ptr<QelKvoFileWriter> _file;    // in a file,
  std::ostream* _stream = nullptr;            // in a C++ stream,
  QelMathStream* _target = nullptr;           // in another stream; else here, in memory
  std::unique_ptr<QelKvoImageWriter> _image;  // of single objects, until it's complete
  std::unordered_map<const QelKvoObject*, LimitData> _limitData;
  CurrentRecord _current;
  bool _isLoading = false;
  unsigned char _saveFlag = 0;
};
