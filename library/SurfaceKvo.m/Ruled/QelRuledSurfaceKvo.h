#pragma once

#include "library/CurveKvo.m/Curves/QelHermiteNodes.h"
#include "library/SurfaceKvo.m/Surfaces/QelSurfaceKvo.h"
#include "library/SurfaceKvo.m/Surfaces/QelSurfaceKvoParamReference.h"
#include "platform/interfaces/QelRuledSurface.h"
#include "platform/objects/QelKnotVector.h"
#include "platform/objects/QelKvoClass.h"

class QelMathDirection;

// The surface of the straight lines between two curves A and B, each at the same parameter of both:
//   S(u, v) = A(u) + w * (B(u) - A(u)),    w = (v - vA) / (vB - vA).
// v goes on beyond both curves, as far as the infinite length of the model.
//
// It owns the curves: cubics through points with tangents, one pair at each of its knots in u.
class QEL_EXPORT QelRuledSurfaceKvo final
    : public QelKvoClass<QelRuledSurfaceKvo, QelSurfaceKvo, QelRuledSurface> {
 public:
  static constexpr QelKvoClassInfo kInfo{"QelRuledSurfaceKvo", 240};
  explicit QelRuledSurfaceKvo(QelKvoContainer* container = nullptr);

  // --- Set-up. What can't be ruled is internal error 0x20002.
  // Between two splines with as many points, over the knots of the first one.
  void Set(const QelCurve* first, double vA, double startV, const QelCurve* second, double vB, double endV);
  // From a curve, at a draft angle in degrees to a direction; v is the length along the lines. The surface
  // has knots at the stops.
  void Set(const QelCurve* curve, const QelMathDirection& direction, double angle, double startV, double endV,
           const QelCrvLimits* limits, const QelListPtrQelCrvParam* stops);
  // Both curves, as new ones, with their v.
  void GetCurves(QelGeoFactory* factory, QelCurve*& a, double& vA, QelCurve*& b, double& vB) const;

  // --- Limits and parameters
  using QelSurfaceKvo::GetMaxLimits;
  void GetMaxLimits(QelSurLimits& limits) const override;
  const QelKnotVector* GetKnotVectorU() const override { return &_knots; }
  const QelSurParamReference* GetParamReference() const override { return &_paramReference; }
  unsigned QueryLimitsManagement(QelSurLimits*) const override { return 12; }

  // --- Evaluation
  void EvalOrders(const QelSurParam& param, int order, QelMathVector* out) const override;
  void EvalRow(const QelParamData& u, std::span<const QelParamData> v, int order,
               QelMathVector* out) const override;
  QelSurfaceEquation CreateLocalEquation(int i, int j) const override;

  // --- Iso-parametric curves: lines and splines
  QelCurve* MakeIsoParametricCurve(QelIsoParameter iso, const QelSurParam& param,
                                   QelGeoFactory* factory) const override;

  // --- Copies
  QelKvoAttrReframeDesignLimits* ReframeDesignLimits(const double& oldInfinite,
                                                     const QelCloneManager* manager) override;

  // --- Queries and dump
  void PropagateQuery(QelIKvoUnknown* from, const QelSurLimits& limits, QelKvoQueryManager& manager) override;
  std::size_t GetDynamicMemoryBytes() const override;
  void Dump(QelKvoOutput& output) const override;

  // --- Record
  void Exchange(QelKvoStreamImpl& record) override;

 protected:
  void CopyDefinition(const QelSurfaceKvo& source, QelCloneManager& manager) override;
  // Every affine image is a ruled surface.
  void MoveDefinition(const QelMathTransformation& motion, QelTransfoManager& manager) override;
  bool IsStretchable() const override { return true; }
  bool CompareDefinition(const QelSurfaceKvo& other, QelCompareContext& context,
                         QelCompareResult& result) const override;

 private:
  // One coordinate on an arc, from 0: the coefficients of A, and of (B - A) / (vB - vA). Differences are
  // taken here, where far from the origin they lose nothing.
  struct Cubics {
    double a[4], slope[4];
  };
  Cubics GetCubics(int arc, int coordinate) const;
  double GetWeight(double v) const { return (v - _vA) / (_vB - _vA); }
  // The spline of constant v where B has this weight, over the current limits.
  QelCurve* CreateSpline(double weight, QelGeoFactory& factory) const;

  QelKnotVector _knots{3};
  QelHermiteNodes _a{3, 2}, _b{3, 2};
  double _vA = 0.0, _vB = 1.0;
  QelSurfaceKvoParamReference _paramReference{this};
};
