#pragma once

#include <cstddef>
#include <cstdint>
#include <vector>

#include "platform/stream/QelKvoImageFormat.h"

class QelKvoContainer;
class QelKvoStream;
class QelKvoStreamAttribute;
class QelKvoStreamKvoImpl;
struct QelKvoStreamControl;

// Makes one image. Frames are written where they belong, in the order in which objects come; only when one
// links to a later one are they put in another order at the end.
class QelKvoImageWriter {
 public:
  // The image begins with room for its header, or for the lead of a block.
  QelKvoImageWriter(QelKvoStreamKvoImpl& out, QelKvoStream& stream, int version, QelKvoStreamControl* control,
                    std::size_t lead);
  ~QelKvoImageWriter();
  QelKvoImageWriter(const QelKvoImageWriter&) = delete;
  QelKvoImageWriter& operator=(const QelKvoImageWriter&) = delete;

  // The model values, and with the whole model what applications hang on it. Then all its objects.
  void WriteRoot(QelKvoContainer& container, bool isWhole);
  void WriteContents();
  // Chosen objects and what they need, each once: they keep the mark "streamed" while the writer lives. All
  // must be in one container.
  void Choose(QelKvoObject& object);
  void WriteChosen();
  // Lets the objects that were written so far go before the writer does.
  void HoldWritten();

  std::vector<unsigned char> TakeImage(QelKvoImageFormat::Contents contents, std::uint32_t flags);
  std::vector<unsigned char> TakeBlock();

 private:
  // Neighbouring links of one record: tags until all records are written, then places from 1, at last
  // numbers. Own links and those of attributes that other records need must lead to earlier records; those of
  // a macro point only where that is possible.
  enum LinkKind : std::uint32_t { Own, OfMacroPoint, Needed, Free };
  struct Links {
    std::size_t position;
    std::uint32_t record;  // its place, from 0
    std::uint32_t count;
    LinkKind kind;
  };

  void WriteRecord(QelKvoObject& object);
  void WriteFrame(QelKvoObject& object, int type, std::size_t begin);
  void WriteData(QelKvoObject& object, int type, QelKvoVersionDefinition::Streaming streaming);
  // Those of the record that was written last, in front of its data.
  void WriteLinks(const QelKvoObject& object, QelKvoImageFormat::Frame& frame, std::size_t position);
  void WriteAttributes(const QelKvoObject& object, QelKvoImageFormat::Frame& frame, bool neededByRecords);
  void WriteAttribute(const QelKvoObject& object, const QelKvoStreamAttribute& attribute);
  // Those that the attribute named while it was written, else all that it needs and the model has.
  QelListPtrQelIKvoObject ListLinks(const QelKvoObject& owner, const QelKvoStreamAttribute& attribute) const;
  // Answers how many there are.
  std::uint32_t AddTags(const QelKvoObject& owner, const QelListPtrQelIKvoObject& links);
  void InsertLinks(std::size_t position, std::uint32_t first, std::uint32_t count, LinkKind kind);
  bool IsSavable(const QelKvoObject& object) const;
  std::uint32_t LengthSince(std::size_t begin) const;
  // The object is saved, but comes back changed.
  void ReportLoss(const QelKvoObject& object) const;
  [[noreturn]] void Refuse(const QelKvoObject& object, const char* reason = "") const;
  [[noreturn]] void Refuse(std::uint32_t place) const;
  [[noreturn]] void Refuse(const char* name, int type, unsigned tag, const char* reason) const;

  std::vector<unsigned char> Finish();
  template <class Value>
  Value Get(std::size_t position) const;
  void LeaveOutIncomplete();
  void ResolveLinks();
  bool IsInOrder() const;
  void Seal(std::uint32_t place);
  void SealLinked();
  void Sort();
  // Answers the place of a record that needs itself, kNone when all are in order.
  std::uint32_t TrySort(bool followMacroPoints);
  std::vector<unsigned char> PutInOrder();

  static constexpr std::uint32_t kNone = ~0u;

  QelKvoStreamKvoImpl& _out;
  QelKvoStream& _stream;
  int _version;
  QelKvoStreamControl* _control;
  QelKvoImageFormat::TypeFunctions _functions;
  QelKvoContainer* _container = nullptr;
  bool _isWhole = false;  // every object of the container comes by itself

  std::vector<QelKvoObject*> _chosen;
  std::size_t _written = 0;  // of them
  std::vector<QelIKvoObject*> _held;

  std::size_t _end;                  // of the last frame
  std::vector<std::size_t> _frames;  // where they begin
  std::vector<Links> _links;         // by record
  unsigned _lastTag = 0;
  bool _hasGrowingTags = true;
  std::vector<bool> _isLeftOut;       // by place; empty when none is
  std::vector<std::uint32_t> _order;  // places in the order of the image
  std::vector<std::uint32_t> _tags;   // for the record being written
  QelListPtrQelIKvoObject _lateLinks;
};
