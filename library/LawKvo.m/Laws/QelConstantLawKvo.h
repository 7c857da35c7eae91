/*
 * Declares the law that has one value everywhere. It rests on the one-arc law, whose first end
 * value serves as the constant.
 */
#pragma once

#include "library/LawKvo.m/Laws/QelOneArcLawKvo.h"
#include "platform/interfaces/QelConstantLaw.h"
#include "platform/objects/QelKvoClass.h"

// F(t) = Scaling * Value.
class QEL_EXPORT QelConstantLawKvo final
    : public QelKvoClass<QelConstantLawKvo, QelOneArcLawKvo, QelConstantLaw> {
 public:
  static constexpr QelKvoClassInfo kInfo{"QelConstantLawKvo", 300};
  using QelKvoClass::QelKvoClass;

  void Set(double t1, double t2, double value);
  // The value before scaling.
  double GetValue() const { return GetFirstValue(); }
  void SetValue(double value);

  // Compares instead of searching for roots, so the answer is infinitely many solutions or none.
  QelMathDiagnostic SolveWithoutScale(double value, QelMathSetOfPointsND& solutions,
                                      double valueTolerance) const override;

  void Dump(QelKvoOutput& output) const override;

  void Exchange(QelKvoStreamImpl& record) override;

 protected:
  std::unique_ptr<QelMathFunctionX> MakePiece(double length, double v1, double v2) const override;
};
