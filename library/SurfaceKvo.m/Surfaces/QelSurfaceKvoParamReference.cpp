#include "library/SurfaceKvo.m/Surfaces/QelSurfaceKvoParamReference.h"

#include <algorithm>
#include <cmath>

#include "library/SurfaceKvo.m/Surfaces/QelSurfaceKvo.h"
#include "platform/mathematics/QelTolerance.h"
#include "platform/objects/QelKnotVector.h"

const QelKnotVector* QelSurfaceKvoParamReference::KnotsU() const {
  return _surface ? _surface->GetKnotVectorU() : nullptr;
}

const QelKnotVector* QelSurfaceKvoParamReference::KnotsV() const {
  return _surface ? _surface->GetKnotVectorV() : nullptr;
}

namespace {

// Moves the ends of a range to the other side of a knot that they reach from the wrong one. The two tests get
// the distance to the knot and where the knot stands, from 0.
template <class IsOnStartKnot, class IsOnEndKnot>
void KeepOffKnots(const QelKnotVector& knots, QelParamData& start, QelParamData& end,
                  const IsOnStartKnot& isOnStartKnot, const IsOnEndKnot& isOnEndKnot) {
  const double* const t = knots.GetKnots();
  if (start.ArcNumber >= end.ArcNumber) return;
  const int endOfArc = knots.FindArc(start.ArcNumber) + 1;
  if (isOnStartKnot(std::abs(start.LocalValue - (t[endOfArc] - t[endOfArc - 1])), endOfArc))
    start = {0.0, start.ArcNumber + 1};
  if (start.ArcNumber >= end.ArcNumber) return;
  const int endOfArcBefore = knots.FindArc(end.ArcNumber - 1) + 1;
  if (isOnEndKnot(std::abs(end.LocalValue), endOfArcBefore))
    end = {t[endOfArcBefore] - t[endOfArcBefore - 1], end.ArcNumber - 1};
}

}  // namespace

// In u a knot counts as reached when the distance is small beside the neighbouring knots, in v beside the
// value itself. Stored models rely on the difference. While a record is read, values stay where they are.
void QelSurfaceKvoParamReference::ComputeLocalPositionU(double u0, QelParamData& position0, double u1,
                                                        QelParamData& position1,
                                                        QelKvoStreamKvoImpl* stream) const {
  const QelKnotVector* const knots = KnotsU();
  ComputeLocalPositionU(u0, position0);
  ComputeLocalPositionU(u1, position1);
  if (!knots || stream) return;
  const QelTolerance& tolerance = _surface->GetToleranceObject();
  const double* const t = knots->GetKnots();
  const int last = knots->GetNumberOfKnots() - 1;
  const auto isOnKnot = [&](double distance, int knot) {
    const double size = std::max(std::abs(t[std::max(knot - 1, 0)]), std::abs(t[std::min(knot + 1, last)]));
    return distance < 100 * tolerance.GetTinyLength() &&
           distance < (size + tolerance.GetScale()) * tolerance.GetNumerical() * 10;
  };
  KeepOffKnots(*knots, position0, position1, isOnKnot, isOnKnot);
}

void QelSurfaceKvoParamReference::ComputeLocalPositionV(double v0, QelParamData& position0, double v1,
                                                        QelParamData& position1,
                                                        QelKvoStreamKvoImpl* stream) const {
  const QelKnotVector* const knots = KnotsV();
  ComputeLocalPositionV(v0, position0);
  ComputeLocalPositionV(v1, position1);
  if (!knots || stream) return;
  const QelTolerance& tolerance = _surface->GetToleranceObject();
  const auto isNear = [&](double value) {
    return [&, value](double distance, int) {
      return distance < (std::abs(value) + tolerance.GetScale()) * tolerance.GetNumerical() * 10;
    };
  };
  KeepOffKnots(*knots, position0, position1, isNear(v0), isNear(v1));
}
