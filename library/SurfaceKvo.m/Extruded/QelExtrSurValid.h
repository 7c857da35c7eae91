#pragma once

#include "library/SurfaceKvo.m/Surfaces/QelSurfaceEquation.h"
#include "library/SurfaceKvo.m/Surfaces/QelVectorRange.h"
#include "platform/functions/QelMathBasisFunctionX.h"
#include "platform/functions/QelMathFunctionClass.h"
#include "platform/mathematics/QelMathVector.h"

class QelExtrudedSurfaceKvo;

// The squared length of a swept surface's normal Su x Sv along the profile, at the start in v: a function of
// u's local value on one arc. The surface is regular when it vanishes nowhere but at ends of arcs.
class QelExtrSurValid final : public QelMathFunctionClass<QelExtrSurValid, QelMathBasisFunctionX> {
 public:
  static constexpr QelMathFunctionInfo kInfo{"QelExtrSurValid", 0, 0};

  // The surface is locked as long as this lives, because its new functions refer to the profile's. Those that
  // it keeps can be older than its definition.
  explicit QelExtrSurValid(const QelExtrudedSurfaceKvo& surface);
  ~QelExtrSurValid() override;

  bool IsRegular();

  using QelMathBasisFunctionX::Eval;
  using QelMathBasisFunctionX::EvalFirstDeriv;
  double Eval(double x) const override;
  double EvalFirstDeriv(double x) const override;
  QelMathInterval Eval(const QelMathInterval& x) const override;
  QelMathInterval EvalFirstDeriv(const QelMathInterval& x) const override;
  QelMathFunctionX* Duplicate() const override;

 private:
  QelExtrSurValid(const QelExtrudedSurfaceKvo& surface, int arc);

  void SetArc(int arc);
  // The surface's derivatives up to the second.
  struct Derivatives {
    QelMathVector Su, Sv, Suu, Suv;
  };
  Derivatives EvalSurface(double x) const;
  QelVectorRange EvalRange(const QelMathInterval& x, int orderU, int orderV) const;
  bool IsAcceptable(double x, const QelMathInterval& arc) const;

  const QelExtrudedSurfaceKvo& _surface;
  double _v;
  int _arc = 0;
  QelSurfaceEquation _equation;
};
