#pragma once

#include "platform/interfaces/QelLaw.h"

class QelMathFunctionX;
enum QelLawSide : int;

// A law made of one function for each arc: F(t) = f_i(t - t_(i-1)) between t_(i-1) and t_i.
class QEL_EXPORT QelCompositeLaw : public QelInterface<QelCompositeLaw, QelLaw> {
 public:
  static constexpr const char* kName = "QelCompositeLaw";
  static constexpr QelGeometricType TypeCode = 0x11000002;
  using QelInterface::QelInterface;

  using QelLaw::Eval;
  using QelLaw::EvalFirstDeriv;
  using QelLaw::EvalSecondDeriv;
  using QelLaw::EvalThirdDeriv;

  // At an inner constraint, the side says which arc answers. The ends have only their own arc, also where a
  // periodic law goes on beyond them. The side must have its own type: a plain number would choose the
  // inherited form that takes an arc.
  double Eval(double t, QelLawSide side) const;
  double EvalFirstDeriv(double t, QelLawSide side) const;
  double EvalSecondDeriv(double t, QelLawSide side) const;
  double EvalThirdDeriv(double t, QelLawSide side) const;
  // For a whole number, which would otherwise fit an arc as well as a parameter.
  double Eval(int t, QelLawSide side) const { return Eval(double(t), side); }
  double EvalFirstDeriv(int t, QelLawSide side) const { return EvalFirstDeriv(double(t), side); }
  double EvalSecondDeriv(int t, QelLawSide side) const { return EvalSecondDeriv(double(t), side); }
  double EvalThirdDeriv(int t, QelLawSide side) const { return EvalThirdDeriv(double(t), side); }
  // Replaces the law between the first and the last of n + 1 parameters by n functions, which are copied. The
  // parameters can extend the law; where they don't, these two must be at constraints.
  void Set(int n, const double* params, const QelMathFunctionX** functions);
};

inline constexpr QelIID IID_QelCompositeLaw = QelIIDFromName(QelCompositeLaw::kName);
