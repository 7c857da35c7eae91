#include "library/CurveKvo.m/Curves/QelKvoKnotExtrapolation.h"

#include <cstdint>

#include "platform/framework/QelReport.h"
#include "platform/objects/QelKnotVector.h"
#include "platform/stream/QelKvoStreamImpl.h"

void QelKvoKnotExtrapolation::Write(QelKvoStreamImpl* stream, const QelKnotVector& knots) {
  if (!stream) return QelKvonull();
  const bool isExtrapolated = knots.GetIndexOffset() > 0 || knots.GetRightIndexOffset() > 0;
  stream->WriteBoolean(isExtrapolated, "IsExtrapolated");
  if (!isExtrapolated) return;
  stream->WriteShort(static_cast<std::int16_t>(knots.GetRightIndexOffset()), "RightIndexOffset");
  const bool isDegreeModified = knots.GetDegree() != knots.GetOriginalDegree();
  stream->WriteBoolean(isDegreeModified, "IsDegreeModified");
  if (isDegreeModified)
    stream->WriteShort(static_cast<std::int16_t>(knots.GetOriginalDegree()), "OriginalDegree");
}

void QelKvoKnotExtrapolation::Read(QelKvoStreamImpl* stream, QelKnotVector& knots) {
  if (!stream) return QelKvonull();
  bool isExtrapolated = false, isDegreeModified = false;
  stream->ReadBoolean(isExtrapolated, "IsExtrapolated");
  if (!isExtrapolated) return;
  std::int16_t value = 0;
  stream->ReadShort(value, "RightIndexOffset");
  knots.SetRightIndexOffset(value);
  stream->CheckKnotOffsets(knots, "RightIndexOffset");
  stream->ReadBoolean(isDegreeModified, "IsDegreeModified");
  if (!isDegreeModified) return;
  stream->ReadShort(value, "OriginalDegree");
  knots.SetOriginalDegree(value);
  stream->CheckKnotOffsets(knots, "OriginalDegree");
}

void QelKvoKnotExtrapolation::WriteV1(QelKvoStreamImpl* stream, const QelKnotVector& knots, bool withDegree) {
  if (!stream) return QelKvonull();
  stream->WriteShort(static_cast<std::int16_t>(knots.GetRightIndexOffset()), "RightIndexOffset");
  if (withDegree) stream->WriteShort(static_cast<std::int16_t>(knots.GetOriginalDegree()), "OriginalDegree");
}

void QelKvoKnotExtrapolation::ReadV1(QelKvoStreamImpl* stream, QelKnotVector& knots, bool withDegree) {
  if (!stream) return QelKvonull();
  std::int16_t value = 0;
  stream->ReadShort(value, "RightIndexOffset");
  knots.SetRightIndexOffset(value);
  stream->CheckKnotOffsets(knots, "RightIndexOffset");
  if (!withDegree) return;
  stream->ReadShort(value, "OriginalDegree");
  knots.SetOriginalDegree(value);
  stream->CheckKnotOffsets(knots, "OriginalDegree");
}
