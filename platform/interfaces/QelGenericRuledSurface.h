#pragma once

#include "platform/interfaces/QelSurface.h"

class QelMathSetOfPointsND;
class QelSurLimits;

// The surface of the straight lines between two curves T1 and T2, which are given by samples with first and
// second derivatives: S(u, v) = T1(u) + w(v) * (T2(u) - T1(u)).
//
// u is the parameter of the samples. On a new surface v is 0 on T1 and measures lengths along the lines, on
// average.
class QEL_EXPORT QelGenericRuledSurface : public QelInterface<QelGenericRuledSurface, QelSurface> {
 public:
  static constexpr const char* kName = "QelGenericRuledSurface";
  static constexpr QelGeometricType TypeCode = 0x6100004;
  using QelInterface::QelInterface;

  // Fills the four sets: parameters (dimension 1), then points and their derivatives (dimension 6: T1 and
  // T2).
  void GetDefinitionPoints(QelMathSetOfPointsND& params, QelMathSetOfPointsND& points,
                           QelMathSetOfPointsND& tangents, QelMathSetOfPointsND& seconds) const;
  void SetVRange(double start, double end);
  // The v of T1 and of T2.
  void GetOriginalVRange(double& start, double& end) const;
  // Adds samples before the first or after the last one. The offsets are the components where T1 and T2
  // begin.
  void Extrapolation(const QelMathSetOfPointsND* params, const QelMathSetOfPointsND* points,
                     const QelMathSetOfPointsND* tangents, const QelMathSetOfPointsND* seconds, int offsetT1,
                     int offsetT2);
  // Drops the samples that the limits do not need. The split option must be 0, else nothing is done.
  bool Unextrapol(const QelSurLimits& limits, int splitOption);
};

inline constexpr QelIID IID_QelGenericRuledSurface = QelIIDFromName(QelGenericRuledSurface::kName);
