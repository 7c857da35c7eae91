/*
 * Finds the linear function from a ruled surface's u to the parameter of the curve on which its
 * lines start, and uses it to turn a range in u into a part of the curve. One knot where both the
 * point and the direction agree settles the function, and the remaining knots aren't compared with
 * it.
 */
#include "library/SurfaceKvo.m/Bissector/QelContactMap.h"

#include <algorithm>
#include <cmath>

#include "platform/interfaces/QelCurve.h"
#include "platform/interfaces/QelSurface.h"
#include "platform/mathematics/QelTolerance.h"
#include "platform/objects/QelCrvLimits.h"
#include "platform/objects/QelKnotVector.h"
#include "platform/objects/QelProjectPointOnCurve.h"
#include "platform/objects/QelSurLimits.h"

std::optional<QelMathTransformation1D> QelFindContactMap(const QelSurface& lines, const QelCurve& curve,
                                                         const QelCrvLimits& probable) {
  const QelKnotVector* const knots = lines.GetKnotVectorU();
  if (!knots) return {};
  const double resolution = curve.GetToleranceObject().GetLengthResolution();
  // At a knot the surface has the curve's own point and derivative. Where a closed curve starts it has two
  // parameters, so this begins with the middle one.
  const int count = knots->GetNumberOfKnots();
  // Five knots are tried in the order 2, 3, 4, 0, 1.
  for (int i = 0; i < count; ++i) {
    const double u = knots->GetKnots()[(count / 2 + i) % count];
    const QelSurParam place = lines.CreateParam(u, 0);
    const QelMathPoint start = lines.EvalPoint(place);
    QelMathVector Su, Sv;
    lines.EvalFirstDeriv(place, Su, Sv);
    // The probable part comes first, so that it wins over another passage of the curve through the
    // same place.
    for (const QelCrvLimits& limits : {probable, curve.GetMaxLimits()}) {
      QelCrvParam param;
      double distance;
      if (!QelProjectPointOnCurve(start, &curve, limits, resolution, param, distance) ||
          distance > resolution)
        continue;
      const QelMathVector tangent = curve.EvalFirstDeriv(param);
      // The factor that brings the tangent closest to Su: (4, 0, 0) and (2, 0, 0) give 8 / 4 = 2.
      // A vanishing tangent gives no finite number and is turned down below, as is a growth of 0,
      // which would map every u to one parameter.
      const double growth = Su * tangent / tangent.SquareNorm();
      // At a corner the two can be those of different sides.
      constexpr double kSameSide = 1e-4;
      if (std::isfinite(growth) && growth != 0 && (Su - growth * tangent).Norm() <= kSameSide * Su.Norm())
        return QelMathTransformation1D(growth, param.GetParam() - growth * u);
    }
  }
  return {};
}

std::optional<QelCrvLimits> QelFindContactLimits(const QelSurface& lines, const QelSurLimits& limits,
                                                 const QelCurve& curve, const QelCrvLimits& probable) {
  const auto map = QelFindContactMap(lines, curve, probable);
  if (!map) return {};
  const auto [low, high] = curve.GetMaxLimits().GetExtremities();
  const QelMathInterval u = limits.GetRangeU();
  // On a curve from 0 to 10, the values 12 and 8 become 10 and 8, and the limits 8 to 10. Lines
  // wholly beyond an end give limits of no length there, not an empty answer.
  const double a = std::clamp(map->Apply(u.GetLow()), low, high),
               b = std::clamp(map->Apply(u.GetHigh()), low, high);
  return QelCrvLimits(std::min(a, b), std::max(a, b), curve.GetParamReference());
}
