#pragma once

#include "platform/interfaces/QelPCurve.h"

class QelMathFunctionX;
class QelSurface;

// A p-curve given by two functions: (u, v) = (U(t), V(t)).
//
// The parameter is the functions' variable. The given functions are copied and stay the caller's. A curve
// with a function of a class that the caller wrote can't be saved.
class QEL_EXPORT QelPCurveEquation : public QelInterface<QelPCurveEquation, QelPCurve> {
 public:
  static constexpr const char* kName = "QelPCurveEquation";
  static constexpr QelGeometricType TypeCode = 0x3720004;
  using QelInterface::QelInterface;

  void Set(const QelMathFunctionX* u, const QelMathFunctionX* v, double start, double end, double maxStart,
           double maxEnd, QelSurface* support);
  void SetEquationU(const QelMathFunctionX* u);
  void SetEquationV(const QelMathFunctionX* v);
};

inline constexpr QelIID IID_QelPCurveEquation = QelIIDFromName(QelPCurveEquation::kName);
