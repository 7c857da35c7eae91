#pragma once

#include <cstddef>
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
class QelKvoImageReader;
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
  // The last argument is the stream that will own the implementation. Stream types: 11 writes, 28 reads.
  // Sizes are hints; the flags change nothing.
  QelKvoStreamKvoImpl(QelMathStream& target, std::size_t size, QelKvoStream* owner);  // writes at its end
  QelKvoStreamKvoImpl(QelMathStream& other, int streamType, unsigned char flag, QelKvoStream* owner);
  QelKvoStreamKvoImpl(std::size_t size, int streamType, unsigned char flag, QelKvoStream* owner);
  QelKvoStreamKvoImpl(std::string_view path, int streamType, unsigned char flag, QelKvoStream* owner);
  QelKvoStreamKvoImpl(std::istream& input, QelKvoStream* owner);
  QelKvoStreamKvoImpl(std::ostream& output, std::size_t size, unsigned char flag, QelKvoStream* owner);
  QelKvoStreamKvoImpl(const void* block, std::size_t size, QelKvoStream* owner);  // reads a copy of it
  explicit QelKvoStreamKvoImpl(QelKvoStream* owner);
  // Writes through the given file writer.
  QelKvoStreamKvoImpl(std::unique_ptr<QelKvoFileWriter> file, QelKvoStream* owner);
  ~QelKvoStreamKvoImpl() override;

  QelKvoStreamKvoImpl* CastToKvoImpl() override { return this; }
  [[noreturn]] void ThrowBadValue(const char* label) const override;

  // --- Saving. Version 999 is the current one.
  void Serialize_AllContents(QelKvoStream& stream, QelRootSharedDataKvo* sharedData, int version,
                             QelKvoStreamControl* control);
  // The listed objects and what they need, with the root's values.
  void Serialize_Federators(QelKvoStream& stream, QelListPtrQelIKvoObject& list, int version,
                            QelListPtrQelIKvoObject*, unsigned char, QelKvoStreamControl* control);
  // A complete image, marked as one of a series.
  void Serialize_Incremental(QelKvoStream& stream, QelRootSharedDataKvo* sharedData, int version,
                             unsigned char first);
  // Adds one object and what it needs to an image that Close completes.
  void Serialize_Object(QelKvoStream& stream, QelKvoObject* object);
  // The frames of the objects and of what they need, behind a lead of 8 bytes: for measuring only.
  void WriteGeometryY8(QelIKvoObject* const* objects, int count, const char* label, int version);
  // A byte that is stored with the image and changes no record.
  void SetSaveFlag(unsigned char flag) { _saveFlag = flag; }
  unsigned char GetSaveFlag() const { return _saveFlag; }

  // Ends what was begun and hands it over. Called by QelKvoStream::Close.
  void Complete();
  std::size_t GetLength() const;  // bytes written
  std::size_t GetMemoryCopy(void* buffer, std::size_t size) const;

  // --- Loading. Mode 2 fills a new root container; mode 1 adds loose objects to an existing one and lists
  // them.
  void Unserialize_KvoGeom(QelKvoStream& stream, int mode, QelRootSharedDataKvo* sharedData, int,
                           QelListPtrQelIKvoObject* collection);

  // --- Limits of the objects read so far, for records that leave out limits equal to their support's. Four
  // values for a surface; two values and two arcs for a curve.
  bool HasLimitData() const { return IsSavingLimitData(); }
  bool IsSavingLimitData() const { return _isLoading && (GetOptions() & 0x400000); }
  bool HasComplementaryLimitData() const { return false; }
  void SaveLimitData_Partial(QelIKvoObject* object, std::span<const double> values, const int* arcs);
  // Found only when as many values were kept as are asked for.
  void GetLimitData_Complementary(QelIKvoObject* object, std::span<double> values, int* arcs,
                                  unsigned char& found) const;
  bool FindLimitData(const QelKvoObject* object, std::span<double> values, int* arcs) const;

 private:
  friend class QelKvoImageReader;
  friend class QelKvoImageWriter;

  struct LimitData {
    int count = 0;
    LimitCompactInfo limits;
  };

  void Deliver();

  std::string _path;                          // "" for a stream
  std::vector<unsigned char> _output;         // what was written and is complete
  std::unique_ptr<QelKvoFileWriter> _file;    // where it goes: here,
  std::ostream* _stream = nullptr;            // here,
  QelMathStream* _target = nullptr;           // here, or nowhere
  std::unique_ptr<QelKvoImageWriter> _image;  // of single objects, until Close
  std::unordered_map<const QelKvoObject*, LimitData> _limitData;
  bool _isLoading = false;
  unsigned char _saveFlag = 0;
};
