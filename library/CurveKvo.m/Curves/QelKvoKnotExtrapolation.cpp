/*
 * Reads or writes, with the same code for both, what an extrapolation did to the knots. Each local
 * variable starts with the value from the knots, and only reading stores it back.
 */
#include "library/CurveKvo.m/Curves/QelKvoKnotExtrapolation.h"

#include <cstdint>

#include "platform/objects/QelKnotVector.h"
#include "platform/stream/QelKvoStreamImpl.h"

void QelKvoKnotExtrapolation::Exchange(QelKvoStreamImpl& record, QelKnotVector& knots) {
  // Arcs added on either side set the flag, so the right offset can be recorded as 0.
  bool isExtrapolated = knots.GetIndexOffset() > 0 || knots.GetRightIndexOffset() > 0;
  record.Field(isExtrapolated, "IsExtrapolated");
  if (!isExtrapolated) return;
  // The degree has a flag of its own here and is left to the code below.
  ExchangeV1(record, knots, false);
  bool isDegreeModified = knots.GetDegree() != knots.GetOriginalDegree();
  record.Field(isDegreeModified, "IsDegreeModified");
  if (isDegreeModified) ExchangeDegree(record, knots);
}

void QelKvoKnotExtrapolation::ExchangeV1(QelKvoStreamImpl& record, QelKnotVector& knots, bool withDegree) {
  int offset = knots.GetRightIndexOffset();
  record.FieldAs<std::int16_t>(offset, "RightIndexOffset");
  if (!record.IsWriting()) knots.SetRightIndexOffset(offset);
  // The check looks at the knots, so it follows the setter.
  record.CheckKnotOffsets(knots, "RightIndexOffset");
  if (withDegree) ExchangeDegree(record, knots);
}

void QelKvoKnotExtrapolation::ExchangeDegree(QelKvoStreamImpl& record, QelKnotVector& knots) {
  int degree = knots.GetOriginalDegree();
  record.FieldAs<std::int16_t>(degree, "OriginalDegree");
  if (!record.IsWriting()) knots.SetOriginalDegree(degree);
  record.CheckKnotOffsets(knots, "OriginalDegree");
}
