/*
 * Fills the cache of a curve by calling back the curve's own methods, and keeps the last outline
 * made.
 */
#include "library/CurveKvo.m/Curves/QelCurveKvoOptData.h"

#include <utility>

#include "library/CurveKvo.m/Curves/QelCurveKvo.h"
#include "platform/framework/QelKvoMutex.h"

std::shared_ptr<const QelCurveOutline> QelCurveKvoOptData::GetOutline(const QelCrvLimits& limits) {
  {
    const QelKvoMutexGuard guard(QelKvoGlobalMutex());
    if (_outline && _outline->IsCovering(limits)) return _outline;
  }
  // The outline is made outside the mutex, so two threads can both make one. The last stored
  // stays, and the shared pointer keeps the other alive for its caller.
  const QelCrvLimits current = _curve.GetLimits();
  auto made =
      std::make_shared<const QelCurveOutline>(_curve, current.IsContaining(limits) ? current : limits);
  const QelKvoMutexGuard guard(QelKvoGlobalMutex());
  return _outline = std::move(made);
}

QelCurveEquation QelCurveKvoOptData::MakeArcEquation(int arc) const { return _curve.GetArcEquation(arc); }

void QelCurveKvoOptData::MakeArcBox(int arc, QelMathBox& box) const { _curve.GetArcMaxBox(arc, box); }

void QelCurveKvoOptData::MakeBox(const QelCrvLimits& limits, QelMathBox& box) const {
  _curve.ComputeBox(limits, box);
}
