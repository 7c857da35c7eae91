#pragma once

#include "library/SurfaceKvo.m/Ruled/QelRuledSurfaceBaseKvo.h"
#include "platform/interfaces/QelRuledSurface.h"
#include "platform/objects/QelKvoClass.h"

class QelMathDirection;

// The surface of straight lines between two curves, or from one curve at a draft angle: cubics between points
// with tangents. See QelRuledSurfaceBaseKvo.
class QEL_EXPORT QelRuledSurfaceKvo final
    : public QelKvoClass<QelRuledSurfaceKvo, QelRuledSurfaceBaseKvo, QelRuledSurface> {
 public:
  static constexpr QelKvoClassInfo kInfo{"QelRuledSurfaceKvo", 240};
  using QelKvoClass::QelKvoClass;

  // --- Set-up. What can't be ruled is internal error QelErrorBadData.
  // Between two splines with as many points, over the knots of the first one.
  void Set(const QelCurve* first, double vA, double startV, const QelCurve* second, double vB, double endV);
  // From a curve, at a draft angle in degrees to a direction; v is the length along the lines. The surface
  // has knots at the stops.
  void Set(const QelCurve* curve, const QelMathDirection& direction, double angle, double startV, double endV,
           const QelCrvLimits* limits, const QelListPtrQelCrvParam* stops);
  // Both curves, as new ones, with their v.
  void GetCurves(QelGeoFactory* factory, QelCurve*& a, double& vA, QelCurve*& b, double& vB) const;

  // --- Iso-parametric curves: lines and splines
  QelCurve* MakeIsoParametricCurve(QelIsoParameter iso, const QelSurParam& param,
                                   QelGeoFactory* factory) const override;

  // --- Queries and dump
  void PropagateQuery(QelIKvoUnknown* from, const QelSurLimits& limits, QelKvoQueryManager& manager) override;
  void Dump(QelKvoOutput& output) const override;

  // --- Record
  void Exchange(QelKvoStreamImpl& record) override;

 protected:
  // Every affine image is a ruled surface.
  bool IsStretchable() const override { return true; }

 private:
  double GetWeight(double v) const { return (v - _vA) / (_vB - _vA); }
  // The spline of constant v where B has this weight, over the current limits.
  QelCurve* CreateSpline(double weight, QelGeoFactory& factory) const;
};
