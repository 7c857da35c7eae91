#pragma once

#include "platform/interfaces/QelCurve.h"

class QelMapX;
class QelMathFunctionX;
class QelPointOnEdgeCurve;
class QelSurface;

// One curve that stands for all the curves along an edge: those that the faces around it carry, in space or
// on their surfaces. One of them, the reference curve, gives the shape and the parameters; a map-x ties each
// of the others to it. Each kind of edge chooses it, and not always the first one that was given: ask
// GetRefCurve. The maximum gap is the largest distance between points that the maps call the same: as it was
// given, or measured from the reference curve, and then doubled when there are more than two curves.
//
// Parameters are those of the reference curve. A curve argument that isn't contained is input error
// QelErrorNotOfEdge; the edge curve itself stands for its reference curve. The walks and GetMapX of one
// component answer null instead, also for the edge curve itself.
class QEL_EXPORT QelEdgeCurve : public QelInterface<QelEdgeCurve, QelCurve> {
 public:
  static constexpr const char* kName = "QelEdgeCurve";
  static constexpr QelGeometricType TypeCode = 0x3400003;
  using QelInterface::QelInterface;

  // The component curves in turn: null gives the first, null ends the walk.
  const QelCurve* Next(const QelCurve* previous) const;
  // The same, entering edge curves among the components.
  const QelCurve* NextThru(const QelCurve* previous) const;
  // The same for the p-curves on one surface.
  const QelPCurve* NextOnSupport(const QelCurve* previous, const QelSurface* support) const;

  // The edge curve's parameter for one point given by its parameters on several components.
  void GetEquivalentParam(int n, const QelCurve* const curves[], const QelCrvParam params[],
                          QelCrvParam& result) const;
  // Whether these parameters give one point: 0 SAME up to rounding, 1 within the resolution, 2 apart.
  int Compare(int n, const QelCurve* const curves[], const QelCrvParam params[], QelCrvParam& result,
              double* length = nullptr) const;
  // Takes a parameter from one component to another. Mode 1 moves it by whole turns into the range of the
  // map. Beyond its ends the map goes on, but from a curve to itself, and out of an edge curve among the
  // components, the parameter is cut to them.
  QelCrvParam GetEquivalentPoint(const QelCrvParam& param, const QelCurve* from, const QelCurve* to,
                                 short mode = 1) const;
  void GetEquivalentPoint(const QelCrvParam& param, const QelCurve* from, const QelCurve* to,
                          QelCrvParam& result, short mode = 1) const;
  // The same, brought closer by a projection when the points are farther apart than the tolerance. 0 when
  // it's done, 0x80004005 when a curve isn't contained.
  long GetApproximateEquivalentPoint(const QelCrvParam& param, const QelCurve* from, const QelCurve* to,
                                     const double& tolerance, QelCrvParam& result) const;
  // 1: the component runs as the reference curve does, -1: against it.
  short GetRelativeOrientation(const QelCurve* component) const;

  // It stays when a curve changes. Check tells when the curves have come apart.
  double GetMaxGap() const;
  // Measures the gap anew and keeps it.
  double ComputeMaxGap();
  QelCurve* GetRefCurve() const;

  // How the two surfaces meet along the edge: a QelSharpnessContinuity and a QelSharpnessConvexity. Answers 0
  // when nothing is known for this pair. The convexity is told from the first p-curve: when both run the same
  // way, it's the opposite from the second.
  short GetSharpness(const QelPCurve* first, const QelPCurve* second, short* continuity,
                     short* convexity) const;
  // What is known already stays; only a convexity that was missing is added.
  void SetSharpness(const QelPCurve* first, const QelPCurve* second, short continuity, short convexity);

  // The map between two components' parameters. The caller deletes it. Flag and values are accepted, without
  // effect.
  QelMathFunctionX* GetParamMap(const QelCurve* from, const QelCurve* to, unsigned char flag,
                                const double* values) const;
  bool CheckGeometry(QelPointOnEdgeCurve* start, QelPointOnEdgeCurve* end, double gap,
                     QelTwx_CHECKUP* report) const;
  bool IsContainingWithLimits(const QelCurve* curve, QelPointOnEdgeCurve* start, QelPointOnEdgeCurve* end,
                              QelPointOnEdgeCurve* curveStart, QelPointOnEdgeCurve* curveEnd) const;
  // The edge between two surfaces: this edge curve, one of its components, or a new edge curve; null when no
  // component lies on them. The mapping takes parameters there, null when they stay. The caller deletes it.
  QelCurve* Simplify(QelSurface* first, QelSurface* second, QelMathFunctionX*& mapping) const;

  // The map between two components. The caller deletes it.
  QelMapX* GetMapX(const QelCurve* first, const QelCurve* second) const;
  // The edge curve's own entry for a component. Never delete it.
  QelMapX* GetMapX(const QelCurve* component) const;
  // Adds or replaces an entry. The map is copied and stays the caller's.
  void SetMapX(const QelMapX* map);
  void UpdateMapX();
};

inline constexpr QelIID IID_QelEdgeCurve = QelIIDFromName(QelEdgeCurve::kName);
