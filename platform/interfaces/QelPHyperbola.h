#pragma once

#include "platform/interfaces/QelPCurve.h"

class QelMathAxis2D;
class QelSurface;

// One branch of a hyperbola in a surface's parameter plane: (u, v) = Center + A * sqrt(1 + t^2 / B^2) * F + t
// * S, F and S being the axis system's directions.
//
// The parameter t is the coordinate along S. The natural parameter is the hyperbolic angle h with t = B *
// sinh h; the limits given at creation and those of the "natural limits" are such angles.
class QEL_EXPORT QelPHyperbola : public QelInterface<QelPHyperbola, QelPCurve> {
 public:
  static constexpr const char* kName = "QelPHyperbola";
  static constexpr QelGeometricType TypeCode = 0x3790004;
  using QelInterface::QelInterface;

  // The limits are two natural parameters, or null for the stretch on the support that is nearest to the
  // vertex.
  void Set(const QelMathAxis2D& axis, const double& a, const double& b, const double* limits,
           QelSurface* support);
  void GetAxis(QelMathAxis2D& axis) const;
  void GetParameters(double& a, double& b) const;
  void GetNaturalLimits(double& start, double& end) const;
  void SetAxis(const QelMathAxis2D& axis);
  void SetParameters(const double& a, const double& b);
  void SetNaturalLimits(const double& start, const double& end);
};

inline constexpr QelIID IID_QelPHyperbola = QelIIDFromName(QelPHyperbola::kName);
