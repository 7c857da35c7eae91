#pragma once

#include "platform/framework/QelLists.h"
#include "platform/mathematics/QelMathStreamImpl.h"

class QelCrvLimits;
class QelCrvParam;
class QelCurve;
class QelKnotVector;
class QelKvoObject;
class QelSurLimits;
class QelSurface;

// What the records of objects are written and read with: values, and links to other objects. Links stand
// beside the values: the writer names them, and the reader gets the finished list.
//
// A record is written as
//   void QelXKvo::Stream(QelKvoStream& stream) const {
//     QelKvoStreamImpl* const out = stream.GetImpl();
//     if (!out) return QelKvonull();
//     out->WriteLinkedObjectsCount(this, 1, 0);
//     out->WriteObject(GetInterface(), _support, "Support", 0);
//     out->WriteDouble(_radius, "Radius");
//   }
class QEL_EXPORT QelKvoStreamImpl : public QelMathStreamImpl {
 public:
  using QelMathStreamImpl::QelMathStreamImpl;

  // --- Links. The first call of every record tells their number. The flags change nothing.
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
  // The links of the current record. With them a record can be read back without a container.
  const QelListPtrQelIKvoObject& GetLinkedObjects() const { return _linkedObjects; }

  // --- Values with more than one field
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

 protected:
  static constexpr int kNotAnnounced = -1;

  QelListPtrQelIKvoObject _linkedObjects;  // of the current record
  int _announcedLinks = kNotAnnounced;

 private:
  std::size_t _blockBegin = 0, _blockEnd = 0, _endAfterBlock = 0;
};
