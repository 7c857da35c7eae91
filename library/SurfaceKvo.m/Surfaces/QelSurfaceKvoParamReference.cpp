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

double ToGlobal(const QelKnotVector* knots, const QelParamData& position) {
  return knots ? knots->ComputeGlobalParam(position) : position.LocalValue;
}

void ToLocal(const QelKnotVector* knots, double global, QelParamData& position) {
  if (knots) {
    knots->ComputeLocalPosition(global, position);
  } else {
    position = {global, 1};
  }
}

// Moves the ends of a range to the other side of a knot that they reach from the wrong one. The two tests get
// the distance to the knot and the knot's index.
template <class IsOnStartKnot, class IsOnEndKnot>
void KeepOffKnots(const QelKnotVector& knots, QelParamData& start, QelParamData& end,
                  const IsOnStartKnot& isOnStartKnot, const IsOnEndKnot& isOnEndKnot) {
  const double* const t = knots.GetKnots();
  const int before = knots.GetIndexOffset() - 1;
  if (start.ArcNumber >= end.ArcNumber) return;
  const int endOfArc = start.ArcNumber + before + 1;
  if (isOnStartKnot(std::abs(start.LocalValue - (t[endOfArc] - t[endOfArc - 1])), endOfArc))
    start = {0.0, start.ArcNumber + 1};
  if (start.ArcNumber >= end.ArcNumber) return;
  const int startOfArc = end.ArcNumber + before;
  if (isOnEndKnot(std::abs(end.LocalValue), startOfArc))
    end = {t[startOfArc] - t[startOfArc - 1], end.ArcNumber - 1};
}

}  // namespace

double QelSurfaceKvoParamReference::ComputeGlobalParamU(const QelParamData& position) const {
  return ToGlobal(KnotsU(), position);
}

double QelSurfaceKvoParamReference::ComputeGlobalParamV(const QelParamData& position) const {
  return ToGlobal(KnotsV(), position);
}

void QelSurfaceKvoParamReference::ComputeGlobalParams(const QelParamData& positionU, double& u,
                                                      const QelParamData& positionV, double& v) const {
  u = ToGlobal(KnotsU(), positionU);
  v = ToGlobal(KnotsV(), positionV);
}

void QelSurfaceKvoParamReference::ComputeLocalPositionU(double u, QelParamData& position) const {
  ToLocal(KnotsU(), u, position);
}

void QelSurfaceKvoParamReference::ComputeLocalPositionV(double v, QelParamData& position) const {
  ToLocal(KnotsV(), v, position);
}

void QelSurfaceKvoParamReference::ComputeLocalPositions(double u, QelParamData& positionU, double v,
                                                        QelParamData& positionV) const {
  ToLocal(KnotsU(), u, positionU);
  ToLocal(KnotsV(), v, positionV);
}

// In u a knot counts as reached when the distance is small beside the neighbouring knots, in v beside the
// value itself. Stored models rely on the difference. While a record is read, values stay where they are.
void QelSurfaceKvoParamReference::ComputeLocalPositionU(double u0, QelParamData& position0, double u1,
                                                        QelParamData& position1,
                                                        QelKvoStreamKvoImpl* stream) const {
  const QelKnotVector* const knots = KnotsU();
  ToLocal(knots, u0, position0);
  ToLocal(knots, u1, position1);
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
  ToLocal(knots, v0, position0);
  ToLocal(knots, v1, position1);
  if (!knots || stream) return;
  const QelTolerance& tolerance = _surface->GetToleranceObject();
  const auto isNear = [&](double value) {
    return [&, value](double distance, int) {
      return distance < (std::abs(value) + tolerance.GetScale()) * tolerance.GetNumerical() * 10;
    };
  };
  KeepOffKnots(*knots, position0, position1, isNear(v0), isNear(v1));
}
