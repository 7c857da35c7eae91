#pragma once

#include <optional>

#include "platform/functions/QelMathFunctionClass.h"
#include "platform/functions/QelMathFunctionX.h"
#include "platform/mathematics/QelMathAttr.h"

// Base of functions that give their value and as many derivatives as they know. A missing derivative is the
// central difference of the one below it. A derived class overrides the single evaluators; the form with
// options calls these, and EvalOrders calls that form and the third derivative.
class QEL_EXPORT QelMathBasisFunctionX
    : public QelMathFunctionClass<QelMathBasisFunctionX, QelMathFunctionX> {
 public:
  static constexpr QelMathFunctionInfo kInfo{"QelMathBasisFunctionX", 1, 0};

  // Steps of the differences, relative to the abscissa or to the variable's scale, the larger of the two.
  static constexpr double kFirstStep = 6e-6;
  static constexpr double kSecondStep = 1e-4;
  static constexpr double kThirdStep = 1e-3;

  // The variable grows with the model's scale to the given power.
  explicit QelMathBasisFunctionX(const QelTolerance& tolerance, int scalePower = 1);
  QelMathBasisFunctionX(const QelMathBasisFunctionX&);
  ~QelMathBasisFunctionX() override;

  const QelTolerance* GetToleranceObject() const override { return _tolerance; }
  void SetScaleOption(const QelMathAttrScaleOption& option);
  int GetScaleOption(QelMathAttrScaleOption& out) const;  // 0, and `out` as it was, when none was set

  using QelMathFunctionX::Eval;
  using QelMathFunctionX::EvalFirstDeriv;
  using QelMathFunctionX::EvalSecondDeriv;
  using QelMathFunctionX::EvalThirdDeriv;
  double Eval(double x) const override = 0;
  void Eval(double x, int options, double* f, double* d1, double* d2) const override;
  double EvalFirstDeriv(double x) const override;
  double EvalSecondDeriv(double x) const override;
  double EvalThirdDeriv(double x) const override;
  void EvalOrders(double x, int order, double* out) const override;

  QelMathFunctionX* DeepDuplicateWithTol(const QelTolerance* tolerance) const override;

 private:
  const QelTolerance* _tolerance;
  double _variableScale;
  int _scalePower;
  std::optional<QelMathAttrScaleOption> _scaleOption;
};
