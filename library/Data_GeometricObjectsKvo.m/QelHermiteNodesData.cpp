/*
 * Exchanges the points and tangents of Hermite nodes, and their second derivatives if the quintic
 * flag is set.
 */
#include "library/CurveKvo.m/Curves/QelHermiteNodes.h"
#include "platform/stream/QelKvoStreamImpl.h"

void QelHermiteNodes::Exchange(QelKvoStreamImpl& record, int count) {
  const int size = _dimension * count;
  if (!record.IsWriting()) {
    // A node takes a point and a tangent, 48 bytes in 3D; checked before the nodes are made.
    record.CheckCount(count, 2 * _dimension * sizeof(double), "Points");
    *this = QelHermiteNodes(_dimension, count);
  }
  record.Fields(GetValues(Points), size, "Points");
  record.Fields(GetValues(Tangents), size, "Tangents");
  record.FieldAs<std::int16_t>(_isQuintic, "WithSecondDeriv");
  if (!_isQuintic) return;
  if (!record.IsWriting()) {
    record.CheckCount(size, sizeof(double), "SecondDeriv");
    // Room for the third block, which the flag has just announced.
    _values.resize(3 * static_cast<std::size_t>(size));
  }
  record.Fields(GetValues(Seconds), size, "SecondDeriv");
}
