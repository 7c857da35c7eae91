#pragma once

#include "library/CurveKvo.m/PConics/QelPBranchKvo.h"
#include "platform/interfaces/QelPHyperbola.h"
#include "platform/objects/QelKvoClass.h"

// One branch of a hyperbola in the parameter plane of a surface:
//   (u, v)(t) = Center + A * sqrt(1 + t^2 / B^2) * F + t * S.
// The natural parameter is the hyperbolic angle h with t = B * sinh h.
class QEL_EXPORT QelPHyperbolaKvo final : public QelKvoClass<QelPHyperbolaKvo, QelPBranchKvo, QelPHyperbola> {
 public:
  static constexpr QelKvoClassInfo kInfo{"QelPHyperbolaKvo", 154};
  using QelKvoClass::QelKvoClass;

  // --- Set-up. A refused change leaves the hyperbola as it was.
  // Two hyperbolic angles, or null for the stretch on the support that is nearest to the vertex.
  void Set(const QelMathAxis2D& axis, double a, double b, const double* limits, QelSurface* support) {
    Define({axis, a, b}, limits, support);
  }
  void GetParameters(double& a, double& b) const;
  void SetParameters(double a, double b) { ChangeShape({GetShape().axis, a, b}); }

  // --- Parameters and evaluation
  double GetParamResolution(const QelCrvLimits& limits) const override;
  QelCurveEquationUV GetArcEquationUV(int arc) const override;

  // --- Dump
  void Dump(QelKvoOutput& output) const override;

  // --- Record
  void Exchange(QelKvoStreamImpl& record) override;

 protected:
  void EvalFrame(double t, int order, double* x, double* y) const override;
  double GetNatural(double t) const override;
  double GetParamOfNatural(double natural) const override;
  double GetParamAtHeight(double y) const override { return y; }
  int FindHeights(double a, double b, double value, double (&y)[2]) const override;
  void CheckLengths(const Shape& shape) const override;
  const char* GetKind() const override { return "PHyperbola"; }
};
