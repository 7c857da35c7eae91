#include <vector>

#include "library/CurveKvo.m/Curves/QelKvoKnotExtrapolation.h"
#include "library/CurveKvo.m/Nurbs/QelNurbsCurveKvo.h"
#include "platform/framework/QelReport.h"
#include "platform/interfaces/QelGeometryCodes.h"
#include "platform/stream/QelKvoStream.h"

namespace {

constexpr int kWithExtrapolation = 1007, kWithPeriodicity = 1668;  // stream versions

}  // namespace

int QelNurbsCurveKvo::_IsStreamable(int version, unsigned char& exact) const {
  const bool isExtrapolated = IsExtrapolated(QelCurveStart) || IsExtrapolated(QelCurveEnd);
  exact = !isExtrapolated || version >= kWithExtrapolation;
  return 1;
}

void QelNurbsCurveKvo::Stream(QelKvoStream& stream) const {
  QelKvoStreamImpl* const out = stream.GetImpl();
  if (!out) return QelKvonull();
  const int count = _poles.GetCount();
  out->WriteLinkedObjectsCount(this, 0, 0);
  out->WriteKnotVector(_knots, "KnotVector");
  out->WriteShort(IsRational(), "IsRational");
  out->WriteDouble(_poles.GetPoles(), 3 * count, "Vertices");
  if (IsRational()) out->WriteDouble(_poles.GetWeights(), count, "Weights");
  out->WriteShort(static_cast<std::int16_t>(_start.ArcNumber), "StartRank");
  out->WriteShort(static_cast<std::int16_t>(_end.ArcNumber), "EndRank");
  out->WriteDouble(_start.LocalValue, "Start");
  out->WriteDouble(_end.LocalValue, "End");
  out->WriteDouble(_coefficient, "Coefficient");
  out->WriteDouble(_shift, "Shift");
  if (out->GetVersion() >= kWithExtrapolation) QelKvoKnotExtrapolation::Write(out, _knots);
  if (out->GetVersion() >= kWithPeriodicity) _periodicity.Stream(stream);
}

void QelNurbsCurveKvo::UnStream(QelListPtrQelIKvoObject&, QelKvoStream& stream) {
  QelKvoStreamImpl* const in = stream.GetImpl();
  if (!in) return QelKvonull();
  in->SkipRemainingLinkedObjectsToRead();
  QelKnotVector knots = _knots;
  in->ReadKnotVector(knots, "KnotVector");
  const int count = knots.GetNumberOfVertices(), arcs = knots.GetNumberOfArcs();
  const int offset = knots.GetIndexOffset();
  in->CheckIndex(arcs, 1, arcs, "KnotVector");

  std::int16_t isRational = 0;
  in->ReadShort(isRational, "IsRational");
  in->CheckCount(count, 3 * sizeof(double), "Vertices");
  std::vector<double> vertices(3 * static_cast<std::size_t>(count)), weights;
  in->ReadDouble(vertices.data(), 3 * count, "Vertices");
  if (isRational) {
    in->CheckCount(count, sizeof(double), "Weights");
    weights.resize(static_cast<std::size_t>(count));
    in->ReadDouble(weights.data(), count, "Weights");
  }

  const auto readRank = [&](const char* label) {
    std::int16_t rank = 0;
    in->ReadShort(rank, label);
    if (!knots.IsPeriodic()) in->CheckIndex(rank, 1 - offset, arcs - offset, label);
    return rank;
  };
  QelParamData start, end;
  start.ArcNumber = readRank("StartRank");
  end.ArcNumber = readRank("EndRank");
  in->ReadDouble(start.LocalValue, "Start");
  in->ReadDouble(end.LocalValue, "End");
  double coefficient = 1, shift = 0;
  in->ReadDouble(coefficient, "Coefficient");
  in->ReadDouble(shift, "Shift");
  if (in->GetVersion() >= kWithExtrapolation) {
    QelKvoKnotExtrapolation::Read(in, knots);
    in->CheckIndex(knots.GetRightIndexOffset(), INT16_MIN, arcs, "RightIndexOffset");
    in->CheckIndex(knots.GetOriginalDegree(), 1, knots.GetDegree(), "OriginalDegree");
  } else {
    knots.SetRightIndexOffset(0);
    knots.SetOriginalDegree(knots.GetDegree());
  }
  QelKvoPeriodicityInfo periodicity;
  if (in->GetVersion() >= kWithPeriodicity) periodicity.UnStream(stream);

  _poles = QelNurbsPoles<3>(knots, vertices.data(), isRational ? weights.data() : nullptr);
  _knots = knots;
  _start = start;
  _end = end;
  _coefficient = coefficient;
  _shift = shift;
  _periodicity = periodicity;
}
