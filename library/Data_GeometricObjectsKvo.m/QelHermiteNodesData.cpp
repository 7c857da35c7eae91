#include "library/CurveKvo.m/Curves/QelHermiteNodes.h"
#include "platform/stream/QelKvoStreamImpl.h"

void QelHermiteNodes::Stream(QelKvoStreamImpl& out) const {
  const int size = _dimension * _count;
  out.WriteDouble(GetValues(Points), size, "Points");
  out.WriteDouble(GetValues(Tangents), size, "Tangents");
  out.WriteShort(_isQuintic, "WithSecondDeriv");
  if (_isQuintic) out.WriteDouble(GetValues(Seconds), size, "SecondDeriv");
}

void QelHermiteNodes::UnStream(QelKvoStreamImpl& in, int count) {
  in.CheckCount(count, 2 * _dimension * sizeof(double), "Points");
  QelHermiteNodes read(_dimension, count);
  const int size = _dimension * count;
  in.ReadDouble(read.GetValues(Points), size, "Points");
  in.ReadDouble(read.GetValues(Tangents), size, "Tangents");
  std::int16_t isQuintic = 0;
  in.ReadShort(isQuintic, "WithSecondDeriv");
  if (isQuintic) {
    in.CheckCount(size, sizeof(double), "SecondDeriv");
    read._isQuintic = true;
    read._values.resize(3 * static_cast<std::size_t>(size));
    in.ReadDouble(read.GetValues(Seconds), size, "SecondDeriv");
  }
  *this = std::move(read);
}
