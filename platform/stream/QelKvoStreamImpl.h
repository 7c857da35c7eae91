#pragma once

#include "platform/framework/QelGeometricType.h"
#include "platform/framework/QelLists.h"
#include "platform/mathematics/QelMathStreamImpl.h"
#include "platform/objects/QelKvoLink.h"

class QelCrvLimits;
class QelCrvParam;
class QelCurve;
class QelKnotVector;
class QelKvoObject;
struct QelKvoPeriodicityInfo;
class QelKvoStream;
class QelSurLimits;
class QelSurface;

// What the records of objects are written and read with: values, and links to other objects. Links stand
// beside the values: the writer names them, and the reader gets the finished list.
//
// A class tells its record once, for both directions:
//   void QelXKvo::Exchange(QelKvoStreamImpl& record) {
//     record.Link(_support, "Support");
//     record.Field(_radius, "Radius");
//     if (record.GetVersion() >= kWithUnit) record.Field(_unit, "Unit");
//     if (record.IsWriting()) return;
//     if (!(_radius > 0)) RefuseRecord("Radius");
//   }
// It changes no member while it writes: two threads may save the object.
class QEL_EXPORT QelKvoStreamImpl : public QelMathStreamImpl {
 public:
  using QelMathStreamImpl::QelMathStreamImpl;

  // Runs the object's Exchange: the links of a record that is read are given, those of one that is written
  // are collected.
  void ExchangeRecord(QelKvoObject& object, QelKvoStream& stream, const QelListPtrQelIKvoObject* links);

  // --- Links, in both directions. One that is read is null, or of the type that I stands for: anything else
  // refuses the record.
  // The object depends on what it links to, and is told of changes of that kind.
  template <class I>
  void Link(I*& link, const char* label, int kind = QelKvoSubscription) {
    I* given = link;
    PlainLink(given, label);
    if (!IsWriting()) ReplaceLink(link, given, kind), link = given;
  }
  // For classes that have their own way to take over what they depend on.
  template <class I>
  void PlainLink(I*& link, [[maybe_unused]] const char* label) {
    if (IsWriting()) return AddLink(link);
    link = static_cast<I*>(TakeLink(I::TypeCode));
  }
  // Of the record that is read, so far as they haven't been taken yet.
  int GetRemainingLinks() const { return _linkedObjects.Size() - _takenLinks; }

  // --- The same, told for writing alone. The first call tells their number. The flags change nothing.
  void WriteLinkedObjectsCount(const QelKvoObject*, int count, int) {
    _linkedObjects.RemoveAll();
    _announcedLinks = count;
  }
  void WriteObject(const QelIKvoObject*, QelIKvoObject* linked, const char*, int) {
    _linkedObjects.Append(linked);
  }
  void WriteListOfLinkedObjects(const QelIKvoObject* owner, const QelListPtrQelIKvoObject& linked,
                                const char* label, int flag);
  void ReadLinkedObjectsCount(unsigned& count, int) const {
    count = static_cast<unsigned>(_linkedObjects.Size());
  }
  void SkipRemainingLinkedObjectsToRead() const {}
  // For parts of a record that write and read themselves.
  QelKvoStream& GetStream() const { return *_stream; }
  template <class P>
  void Part(P& part) {
    IsWriting() ? part.Stream(*_stream) : part.UnStream(*_stream);
  }
  // The links of the current record. With them a record can be read back without a container.
  const QelListPtrQelIKvoObject& GetLinkedObjects() const { return _linkedObjects; }

  // --- Values with more than one field
  using QelMathStreamImpl::Field;
  void Field(QelKnotVector& knots, const char* label) {
    IsWriting() ? WriteKnotVector(knots, label) : ReadKnotVector(knots, label);
  }
  // Read back without a parameter reference.
  void Field(QelCrvParam& param, const char* label) {
    IsWriting() ? WriteCrvParam(param, label) : ReadCrvParam(param, nullptr, label);
  }
  void Field(QelKvoPeriodicityInfo& periodicity, const char* label);
  void WriteKnotVector(const QelKnotVector& knots, const char* label);
  void ReadKnotVector(QelKnotVector& knots, const char* label);
  // Refuses index offsets and original degrees that the vector can't have. For records that repeat them.
  void CheckKnotOffsets(const QelKnotVector& knots, const char* label) const;
  // Parameters and limits come back on the parameter reference of the given curve or surface, if there is
  // one.
  void WriteCrvParam(const QelCrvParam& param, const char* label);
  void ReadCrvParam(QelCrvParam& param, const QelCurve* support, const char* label);
  void WriteCrvLimits(const QelCrvLimits& limits, const char* label);
  void ReadCrvLimits(QelCrvLimits& limits, const QelCurve* support, const char* label);
  void WriteSurLimits(const QelSurLimits& limits, const char* label);
  void ReadSurLimits(QelSurLimits& limits, const QelSurface* reference, const char* label);

  // --- A block of values with its length in front, which a reader can check and skip. Blocks don't nest.
  void OpenWriteStreamHeader();
  void CloseWriteStreamHeader();
  void OpenReadStreamHeader();
  void CloseReadStreamHeader();
  // In both directions.
  void OpenBlock() { IsWriting() ? OpenWriteStreamHeader() : OpenReadStreamHeader(); }
  void CloseBlock() { IsWriting() ? CloseWriteStreamHeader() : CloseReadStreamHeader(); }

 protected:
  static constexpr int kNotAnnounced = -1;

  QelListPtrQelIKvoObject _linkedObjects;  // of the current record
  int _announcedLinks = kNotAnnounced;

 private:
  void AddLink(QelIKvoObject* link) {
    _linkedObjects.Append(link);
    ++_announcedLinks;
  }
  // The next link's own interface; null when it has none.
  QelIKvoObject* TakeLink(QelGeometricType type);
  void ReplaceLink(QelIKvoObject* former, QelIKvoObject* link, int kind);

  QelKvoObject* _object = nullptr;  // whose record it is
  QelKvoStream* _stream = nullptr;
  int _takenLinks = 0;
  std::size_t _blockBegin = 0, _blockEnd = 0, _endAfterBlock = 0;
};
