#pragma once

#include "library/CurveKvo.m/PConics/QelPBranchKvo.h"
#include "platform/interfaces/QelPParabola.h"
#include "platform/objects/QelKvoClass.h"

// A parabola in the parameter plane of a surface: (u, v)(w) = Vertex + X(w) * F + Y(w) * S, where
// Y^2 = 2 p X with the focal parameter p. See QelPParabolaEquationXY for the parameter w; the natural one is
// Y.
class QEL_EXPORT QelPParabolaKvo final : public QelKvoClass<QelPParabolaKvo, QelPBranchKvo, QelPParabola> {
 public:
  static constexpr QelKvoClassInfo kInfo{"QelPParabolaKvo", 153};
  using QelKvoClass::QelKvoClass;

  // --- Set-up. A refused change leaves the parabola as it was.
  // Two values of Y, or null for the stretch on the support that is nearest to the vertex.
  void Set(const QelMathAxis2D& axis, double focal, const double* limits, QelSurface* support) {
    Define({axis, focal, focal}, limits, support);
  }
  double GetFocalParameter() const { return GetShape().a; }
  void SetFocalParameter(double focal) { ChangeShape({GetShape().axis, focal, focal}); }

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
  double GetParamOfNatural(double natural) const override { return GetParamAtHeight(natural); }
  double GetParamAtHeight(double y) const override;
  int FindHeights(double a, double b, double value, double (&y)[2]) const override;
  void CheckLengths(const Shape& shape) const override;
  const char* GetKind() const override { return "PParabola"; }
};
