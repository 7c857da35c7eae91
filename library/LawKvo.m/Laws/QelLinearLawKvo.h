#pragma once

#include "library/LawKvo.m/Laws/QelOneArcLawKvo.h"
#include "platform/interfaces/QelLinearLaw.h"
#include "platform/objects/QelKvoClass.h"

// The straight line through (t1, value1) and (t2, value2), times the scaling. It is evaluated from t1 on, so
// that no digits are lost far from zero.
class QEL_EXPORT QelLinearLawKvo final : public QelKvoClass<QelLinearLawKvo, QelOneArcLawKvo, QelLinearLaw> {
 public:
  static constexpr QelKvoClassInfo kInfo{"QelLinearLawKvo", 301};
  using QelKvoClass::QelKvoClass;

  // F(t) = a * t + b. What is read has the scaling, what is set doesn't: to set what was read multiplies the
  // law by its scaling.
  void GetCoefficients(double& a, double& b) const;
  void SetCoefficients(double a, double b);

  QelMathDiagnostic SolveWithoutScale(double value, QelMathSetOfPointsND& solutions,
                                      double valueTolerance) const override;

  void Dump(QelKvoOutput& output) const override;

  void Exchange(QelKvoStreamImpl& record) override;

 protected:
  std::unique_ptr<QelMathFunctionX> MakePiece(double length, double v1, double v2) const override;
};
