/*
 * Exchanges a curve given by one function for u and one for v, together with two ranges of its
 * parameter. The ranges are read before the functions, because a fraction with a pole at a limit
 * moves that limit inward. The functions reach the object once both ranges have passed their
 * checks.
 */
#include "library/CurveKvo.m/PEquation/QelPCurveEquationKvo.h"
#include "platform/functions/QelMathFractionX.h"
#include "platform/mathematics/QelTolerance.h"
#include "platform/stream/QelKvoStream.h"

int QelPCurveEquationKvo::_IsStreamable(int version, unsigned char& exact) const {
  exact = 1;
  for (const int k : {0, 1}) {
    unsigned char ofFunction = 1;
    // Both functions must be streamable; the assignment clears exact and returns 0 in one go.
    if (!QelMathFunctionGeneral::IsStreamable(&Coordinate(k), version, ofFunction)) return exact = 0;
    exact &= ofFunction;
  }
  return 1;
}

void QelPCurveEquationKvo::Exchange(QelKvoStreamImpl& record) {
  ExchangeSupport(record);
  record.Field(_start, "Start");
  record.Field(_end, "End");
  record.Field(_maxStart, "MaxStart");
  record.Field(_maxEnd, "MaxEnd");
  const char* const labels[] = {"EquationU", "EquationV"};
  if (record.IsWriting()) {
    for (const int k : {0, 1}) QelMathFunctionGeneral::Stream(record.GetStream(), &Coordinate(k), labels[k]);
    return;
  }

  const QelTolerance& tolerance = GetToleranceObject();
  Definition definition;
  for (const int k : {0, 1}) {
    auto& function = definition.given[k];
    function.reset(QelMathFunctionGeneral::UnStreamX(record.GetStream(), tolerance, labels[k]));
    if (!function) RefuseRecord(labels[k]);
    if (!function->IsATypeOf(QelMathFractionX::kInfo.kind)) continue;
    // A curve that ends in a pole ends before it.
    const QelMathFunctionX& denominator = *static_cast<const QelMathFractionX&>(*function).GetDenominator();
    // Made for t itself: at t = 1e10 a fixed step of 1e-9 would vanish in rounding and leave the
    // limit on the pole.
    const auto step = [&](double t) { return QelMathAtLeastRounding(tolerance.GetTinyLength(), t); };
    if (denominator.Eval(_maxStart) == 0) _maxStart += step(_maxStart);
    if (denominator.Eval(_maxEnd) == 0) _maxEnd -= step(_maxEnd);
    if (denominator.Eval(_start) == 0) _start += step(_start);
    if (denominator.Eval(_end) == 0) _end -= step(_end);
  }
  // Tested after the moves, since these can use up a very short range.
  if (!(_start < _end)) RefuseRecord("End");
  if (!(_maxStart < _maxEnd)) RefuseRecord("MaxEnd");
  _definition = std::move(definition);
  _moved = {};
}
