#pragma once

#include "library/SurfaceKvo.m/ArcSweep/QelArcSweepKvo.h"
#include "platform/interfaces/QelCircularSweep.h"
#include "platform/objects/QelKvoClass.h"

class QelMathSetOfPointsNDWithVectors;

// The surface that a circular arc sweeps:
//   S(u, v) = C(u) + cos(phi) * A(u) + sin(phi) * B(u),    phi = pi/4 + v * half(u),
// with the arc's centre C, two radii A and B at a right angle, and half the arc's opening. The arc runs from
// v = -1 to v = 1. At each knot stands a section with these ten numbers; between the knots they are cubics.
class QEL_EXPORT QelCircularSweepKvo final
    : public QelKvoClass<QelCircularSweepKvo, QelArcSweepKvo, QelCircularSweep> {
 public:
  static constexpr QelKvoClassInfo kInfo{"QelCircularSweepKvo", 213};
  using QelKvoClass::QelKvoClass;

  // --- Set-up
  // An arc at each parameter: its centre, its first and its second end. Of the vectors only those of the
  // first and the last arc count.
  void Set(const QelMathSetOfPointsNDWithVectors* points, const double* params);
  // The same arcs, with the vectors that the surface has there. The caller deletes the set.
  QelMathSetOfPointsNDWithVectors* GetCircularSweepPoints() const;

  // --- Limits and parameters
  using QelSurfaceKvo::GetMaxLimits;
  void GetMaxLimits(QelSurLimits& limits) const override;
  unsigned QueryLimitsManagement(QelSurLimits*) const override {
    return QelLimitsCanBeCut | QelLimitsDecidedElsewhere;
  }

  // --- Evaluation
  QelSurfaceEquation CreateLocalEquation(int i, int j) const override;

  // --- Iso-parametric curves
  // The circle of constant u is the whole arc, whatever the current limits.
  QelCurve* MakeIsoParametricCurve(QelIsoParameter iso, const QelSurParam& param,
                                   QelGeoFactory* factory) const override;
  QelCurve* CreateIsoParametricCurve(QelIsoParameter iso, const QelSurParam& param,
                                     const QelSurLimits& limits, QelCrvLimits& curveLimits,
                                     QelGeoFactory* factory) const override;

  // --- Queries, comparison and dump
  void PropagateQuery(QelIKvoUnknown* from, const QelSurLimits& limits, QelKvoQueryManager& manager) override;
  // Answers that it compares nothing.
  void CompareGeometry(const QelGeometryKvo* other, QelCompareContext& context,
                       QelCompareResult& result) const override;
  void Dump(QelKvoOutput& output) const override;

  // --- Record
  void Exchange(QelKvoStreamImpl& record) override;

 protected:
  void CopyDefinition(const QelSurfaceKvo& source, QelCloneManager& manager) override;
  // In place also under maps that make ellipses of the arcs.
  void MoveDefinition(const QelMathTransformation& motion, QelTransfoManager& manager) override;
  bool CompareDefinition(const QelSurfaceKvo& other, QelCompareContext& context,
                         QelCompareResult& result) const override;

 private:
  static Sweep CreateSweep(QelKnotVector knots, QelHermiteNodes nodes);

  std::int16_t _isEnlarged = 0;  // kept for files
};
