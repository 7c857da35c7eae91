#pragma once

#include "platform/interfaces/QelPCurve.h"

class QelMathAxis2D;
class QelSurface;

// A parabola in a surface's parameter plane: y^2 = 2 * p * x in the frame of its axis system, whose origin is
// the vertex; p is the focal parameter.
//
// The parameter t is neither x nor y: x = t^2 / sqrt(t^2 + 4 * p^2), and y has the sign of t. The natural
// parameter is y; the limits given at creation and the "natural limits" are such values.
class QEL_EXPORT QelPParabola : public QelInterface<QelPParabola, QelPCurve> {
 public:
  static constexpr const char* kName = "QelPParabola";
  static constexpr QelGeometricType TypeCode = 0x3780004;
  using QelInterface::QelInterface;

  // The limits are two natural parameters, or null for the stretch on the support that is nearest to the
  // vertex.
  void Set(const QelMathAxis2D& axis, const double* focal, const double* limits, QelSurface* support);
  void GetAxis(QelMathAxis2D& axis) const;
  double GetFocalParameter() const;
  void GetNaturalLimits(double& start, double& end) const;
  void SetAxis(const QelMathAxis2D& axis);
  void SetFocalParameter(double focal);
  void SetNaturalLimits(double start, double end);
};

inline constexpr QelIID IID_QelPParabola = QelIIDFromName(QelPParabola::kName);
