/*
 * Turns objects and the geometry values they hold into records and back. ExchangeRecord sets the
 * state for one record, then the object's Exchange walks its fields and, on reading, can fetch
 * linked objects one after another with TakeLink. The writer and the reader of a value must handle
 * the same fields in the same order. A block around records starts with its length, which is
 * filled in at the end and limits what can be read.
 */
#include "platform/stream/QelKvoStreamImpl.h"

#include <algorithm>
#include <cstdint>
#include <vector>

#include "platform/framework/QelError.h"
#include "platform/objects/QelCrvLimits.h"
#include "platform/objects/QelCurveSource.h"
#include "platform/objects/QelKnotVector.h"
#include "platform/objects/QelKvoObject.h"
#include "platform/objects/QelKvoPeriodicityInfo.h"
#include "platform/objects/QelKvoValidObject.h"
#include "platform/objects/QelSurLimits.h"
#include "platform/objects/QelSurfaceSource.h"

namespace {

// The record has 16 bits for the number of vertices, which the multiplicities tell anyway. Splines through
// many points with second derivatives have more.
std::uint16_t GetStoredVertices(const QelKnotVector& knots) {
  // The cast keeps the low 16 bits: 70000 vertices are stored as 4464. The reader compares the
  // same low bits, so such a vector still passes.
  return static_cast<std::uint16_t>(knots.GetNumberOfVertices());
}

const QelCrvParamReference* ReferenceOf(const QelCurve* curve) {
  const QelCurveSource* const source = QelSourceOf(curve);
  return source ? source->GetParamReference() : nullptr;
}

const QelSurParamReference* ReferenceOf(const QelSurface* surface) {
  const QelSurfaceSource* const source = QelSourceOf(surface);
  return source ? source->GetParamReference() : nullptr;
}

}  // namespace

void QelKvoStreamImpl::ExchangeRecord(QelKvoObject& object, QelKvoStream& stream,
                                      const QelListPtrQelIKvoObject* links) {
  _object = &object;
  _stream = &stream;
  _takenLinks = 0;
  // On writing, links may be null and isn't touched. On reading, a caller may pass _linkedObjects
  // itself, already filled, which then needs no copy.
  if (IsWriting())
    WriteLinkedObjectsCount(&object, 0, 0);
  else if (links != &_linkedObjects)
    _linkedObjects = *links;
  object.Exchange(*this);
}

QelIKvoObject* QelKvoStreamImpl::TakeLink(QelGeometricType type) {
  if (GetRemainingLinks() == 0) _object->RefuseRecord();
  // The list counts from 1, so the counter is raised first. A link of the wrong type gives null
  // but still counts as taken, which keeps the later links in step.
  QelIKvoObject* const link = _linkedObjects[++_takenLinks];
  return QelKvoValidObject(link, type) ? QelOwnInterface(link) : nullptr;
}

void QelKvoStreamImpl::ReplaceLink(QelIKvoObject* former, QelIKvoObject* link, int kind) {
  // The order turns around here: SubscribeTo takes the new link before the former one.
  _object->SubscribeTo(link, former, kind);
}

void QelKvoStreamImpl::WriteListOfLinkedObjects(const QelIKvoObject* owner,
                                                const QelListPtrQelIKvoObject& linked, const char* label,
                                                int flag) {
  for (QelIKvoObject* const object : linked) WriteObject(owner, object, label, flag);
}

// A knot vector: flags, degree, original degree, both index offsets, the numbers of knots and of vertices,
// the multiplicities, the knots.

void QelKvoStreamImpl::WriteKnotVector(const QelKnotVector& knots, const char* label) {
  const int count = knots.GetNumberOfKnots();
  // Checks the range before the cast, which would otherwise change a value silently: an offset of
  // 40000 doesn't fit.
  const auto putShort = [&](int value) {
    CheckIndex(value, INT16_MIN, INT16_MAX, label);
    WriteShort(static_cast<std::int16_t>(value), label);
  };
  CheckIndex(count, 1, QelKnotVector::kMaxKnots, label);
  CheckKnotOffsets(knots, label);

  // Bit 0 stands for periodic, bit 1 for uniform. A vector that is both gives 3, the highest value
  // the reader accepts.
  WriteUChar(static_cast<unsigned char>((knots.IsPeriodic() ? 1 : 0) | (knots.IsUniform() ? 2 : 0)), label);
  putShort(knots.GetDegree());
  putShort(knots.GetOriginalDegree());
  putShort(knots.GetIndexOffset());
  putShort(knots.GetRightIndexOffset());
  WriteUShort(static_cast<std::uint16_t>(count), label);
  WriteUShort(GetStoredVertices(knots), label);
  for (int i = 1; i <= count; ++i) putShort(knots.GetKnotMultiplicity(i));
  WriteDouble(knots.GetKnots(), count, label);
}

void QelKvoStreamImpl::ReadKnotVector(QelKnotVector& knots, const char* label) {
  unsigned char flags = 0;
  std::int16_t degree = 0, originalDegree = 0, leftOffset = 0, rightOffset = 0;
  std::uint16_t count = 0, vertices = 0;
  ReadUChar(flags, label);
  ReadShort(degree, label);
  ReadShort(originalDegree, label);
  ReadShort(leftOffset, label);
  ReadShort(rightOffset, label);
  ReadUShort(count, label);
  ReadUShort(vertices, label);
  CheckIndex(flags, 0, 3, label);
  CheckIndex(degree, 1, QelKnotVector::kMaxDegree, label);
  CheckIndex(count, 1, QelKnotVector::kMaxKnots, label);
  // Each knot takes 10 bytes, 2 for its multiplicity and 8 for its value, so 100 knots need 1000.
  // This comes before the vectors take their size from the count.
  CheckCount(count, sizeof(std::int16_t) + sizeof(double), label);

  std::vector<std::int16_t> multiplicities(count);
  std::vector<double> values(count);
  ReadShort(multiplicities.data(), count, label);
  ReadDouble(values.data(), count, label);
  const std::vector<int> wide(multiplicities.begin(), multiplicities.end());
  try {
    // Uniform vectors also come this way, as their knots are stored one by one; the uniform flag
    // is set afterwards.
    knots.SetNonUniformKnotVector(degree, flags & 1, count, values.data(), wide.data(), leftOffset);
  } catch (const QelError&) {  // knots that don't increase, or multiplicities that don't fit the degree
    ThrowBadValue(label);
  }
  // The number of vertices follows from the vector just built, so the stored one serves only as a
  // check. Equal bounds allow exactly one value.
  CheckIndex(vertices, GetStoredVertices(knots), GetStoredVertices(knots), label);
  knots.SetRightIndexOffset(rightOffset);
  knots.SetOriginalDegree(originalDegree);
  knots.SetIsUniform(flags & 2);
  // This check reads the offsets and the original degree from the vector, so it has to follow the
  // setters.
  CheckKnotOffsets(knots, label);
}

void QelKvoStreamImpl::CheckKnotOffsets(const QelKnotVector& knots, const char* label) const {
  // A cut can leave nothing but added arcs. Then the offset on the other side is negative.
  const int added = knots.GetIndexOffset() + knots.GetRightIndexOffset();
  // The sum is its own lower bound, so only the upper one decides. With 5 arcs, offsets of 7 and
  // -3 pass with 4, while 4 and 2 fail with 6.
  CheckIndex(added, added, knots.GetNumberOfArcs(), label);
  CheckIndex(knots.GetOriginalDegree(), 1, knots.GetDegree(), label);
}

void QelKvoStreamImpl::WriteCrvParam(const QelCrvParam& param, const char* label) {
  WriteDouble(param.GetLocalParam(), label);
  WriteLong(param.GetArcNumber(), label);
}

void QelKvoStreamImpl::ReadCrvParam(QelCrvParam& param, const QelCurve* support, const char* label) {
  double local = 0.0;
  std::int32_t arc = 0;
  ReadDouble(local, label);
  ReadLong(arc, label);
  // The record holds no reference, so the caller's support must supply it. A curve without a
  // source leaves it null.
  param = QelCrvParam(local, arc, ReferenceOf(support));
}

void QelKvoStreamImpl::WriteCrvLimits(const QelCrvLimits& limits, const char* label) {
  if (limits.IsEmpty()) ThrowBadValue(label);  // the record has no form for them
  double low, high;
  int arcLow, arcHigh;
  // Each end is a local value with the arc it lies on; neither means anything without the other.
  limits.GetLocalExtremities(low, high, arcLow, arcHigh);
  WriteDouble(low, label);
  WriteDouble(high, label);
  WriteLong(arcLow, label);
  WriteLong(arcHigh, label);
}

void QelKvoStreamImpl::ReadCrvLimits(QelCrvLimits& limits, const QelCurve* support, const char* label) {
  double low = 0.0, high = 0.0;
  std::int32_t arcLow = 0, arcHigh = 0;
  ReadDouble(low, label);
  ReadDouble(high, label);
  ReadLong(arcLow, label);
  ReadLong(arcHigh, label);
  limits.SetLocalExtremities(low, high, arcLow, arcHigh, 0, ReferenceOf(support));
}

// Limits on a surface are global values, and are stored as such: they come back to the last bit. The patches
// tell where they lie, for whoever looks at the record.

void QelKvoStreamImpl::WriteSurLimits(const QelSurLimits& limits, const char* label) {
  double local[4];
  int patches[4];
  const auto values = limits.GetExtremities();
  // Only the patches are used from this call; the local values are not stored.
  limits.GetLocalExtremities(local[0], local[1], local[2], local[3], patches[0], patches[1], patches[2],
                             patches[3]);
  WriteDouble(values.data(), 4, label);
  WriteLong(patches, 4, label);
  WriteULong(static_cast<std::uint32_t>(limits.GetState()), label);
}

void QelKvoStreamImpl::ReadSurLimits(QelSurLimits& limits, const QelSurface* reference, const char* label) {
  double values[4] = {};
  std::int32_t patches[4] = {};
  std::uint32_t state = 0;
  ReadDouble(values, 4, label);
  // Read only to move past them. The limits are rebuilt from the four global values and the state.
  ReadLong(patches, 4, label);
  ReadULong(state, label);
  limits.SetExtremities(values[0], values[1], values[2], values[3], ReferenceOf(reference));
  limits.SetState(static_cast<int>(state));
}

// Serves both directions, as the inner Field calls do. The label goes unused because each part has
// its own.
void QelKvoStreamImpl::Field(QelKvoPeriodicityInfo& periodicity, const char*) {
  Field(periodicity.Kind, "Kind");
  Field(periodicity.Continuity, "Continuity");
}

void QelKvoStreamImpl::OpenWriteStreamHeader() {
  // Remembers where the length belongs; the 0 keeps its four bytes free until the block is closed.
  // There is room for one position only, so blocks can't be nested.
  _blockBegin = GetPosition();
  WriteULong(0, "BlockLength");
}

void QelKvoStreamImpl::CloseWriteStreamHeader() {
  // The length leaves out its own four bytes: a block that begins at 100 and ends at 160 stores
  // 56.
  const std::size_t length = GetPosition() - _blockBegin - sizeof(std::uint32_t);
  // Checked before the cast, which would cut a longer length to 32 bits.
  CheckIndex(static_cast<long long>(length), 0, UINT32_MAX, "BlockLength");
  OverwriteULong(_blockBegin, static_cast<std::uint32_t>(length));
}

void QelKvoStreamImpl::OpenReadStreamHeader() {
  std::uint32_t length = 0;
  ReadULong(length, "BlockLength");
  // The block has to fit into the bytes that are left before its end is worked out.
  CheckCount(length, 1, "BlockLength");
  // Both ends are computed before the range is narrowed. At position 104, with length 56 and 200
  // bytes left, the block ends at 160 and the outer range at 304.
  _blockEnd = GetPosition() + length;
  _endAfterBlock = GetPosition() + static_cast<std::size_t>(GetNumberOfBytesToRead());
  SetReadRange(GetPosition(), _blockEnd);
}

// Reading goes on right after the block, even if part of it was left unread, and the outer end
// applies again.
void QelKvoStreamImpl::CloseReadStreamHeader() { SetReadRange(_blockEnd, _endAfterBlock); }
