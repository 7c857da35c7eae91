#include <vector>

#include "library/CurveKvo.m/Curves/QelKvoKnotExtrapolation.h"
#include "library/CurveKvo.m/Nurbs/QelNurbsCurveKvo.h"
#include "platform/interfaces/QelGeometryCodes.h"
#include "platform/stream/QelKvoStreamImpl.h"

namespace {

constexpr int kWithExtrapolation = 1007, kWithPeriodicity = 1668;  // stream versions

}  // namespace

int QelNurbsCurveKvo::_IsStreamable(int version, unsigned char& exact) const {
  const bool isExtrapolated = IsExtrapolated(QelCurveStart) || IsExtrapolated(QelCurveEnd);
  exact = !isExtrapolated || version >= kWithExtrapolation;
  return 1;
}

// A refused record leaves the curve as it was.
void QelNurbsCurveKvo::Exchange(QelKvoStreamImpl& record) {
  QelKnotVector readKnots(1);
  readKnots.SetTolerance(GetToleranceObject());
  QelKnotVector& knots = record.IsWriting() ? _knots : readKnots;
  record.Field(knots, "KnotVector");
  const int count = knots.GetNumberOfVertices(), arcs = knots.GetNumberOfArcs();
  const int offset = knots.GetIndexOffset();
  record.CheckIndex(arcs, 1, arcs, "KnotVector");

  bool isRational = IsRational();
  record.FieldAs<std::int16_t>(isRational, "IsRational");
  std::vector<double> poles, weights;
  if (record.IsWriting()) {
    record.WriteDouble(_poles.GetPoles(), 3 * count, "Vertices");
    if (isRational) record.WriteDouble(_poles.GetWeights(), count, "Weights");
  } else {
    record.CheckCount(count, 3 * sizeof(double), "Vertices");
    record.Fields(poles, 3 * count, "Vertices");
    if (isRational) record.Fields(weights, count, "Weights");
  }

  QelParamData start = _start, end = _end;
  double coefficient = _coefficient, shift = _shift;
  const auto exchangeRank = [&](int& rank, const char* label) {
    record.FieldAs<std::int16_t>(rank, label);
    if (!record.IsWriting() && !knots.IsPeriodic()) record.CheckIndex(rank, 1 - offset, arcs - offset, label);
  };
  exchangeRank(start.ArcNumber, "StartRank");
  exchangeRank(end.ArcNumber, "EndRank");
  record.Field(start.LocalValue, "Start");
  record.Field(end.LocalValue, "End");
  record.Field(coefficient, "Coefficient");
  record.Field(shift, "Shift");
  if (record.GetVersion() >= kWithExtrapolation) {
    QelKvoKnotExtrapolation::Exchange(record, knots);
  } else if (!record.IsWriting()) {
    knots.SetRightIndexOffset(0);
    knots.SetOriginalDegree(knots.GetDegree());
  }
  QelKvoPeriodicityInfo periodicity = _periodicity;
  if (record.GetVersion() >= kWithPeriodicity) record.Field(periodicity, "Periodicity");
  if (record.IsWriting()) return;

  _poles = QelNurbsPoles<3>(knots, poles.data(), isRational ? weights.data() : nullptr);
  _knots = knots;
  _start = start;
  _end = end;
  _coefficient = coefficient;
  _shift = shift;
  _periodicity = periodicity;
}
