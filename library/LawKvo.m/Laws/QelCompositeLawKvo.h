#pragma once

#include "library/LawKvo.m/Laws/QelLawKvo.h"
#include "platform/interfaces/QelCompositeLaw.h"
#include "platform/objects/QelKvoClass.h"

enum QelLawSide : int;

// A law whose functions are given, one for each arc, in the parameter from the arc's start.
class QEL_EXPORT QelCompositeLawKvo final
    : public QelKvoClass<QelCompositeLawKvo, QelLawKvo, QelCompositeLaw> {
 public:
  static constexpr QelKvoClassInfo kInfo{"QelCompositeLawKvo", 304};
  using QelKvoClass::QelKvoClass;

  // --- Set-up. Functions are copied; n of them have n + 1 parameters.
  // Of a new law.
  void Set(int n, const double* params, const QelMathFunctionX* const* functions);
  // Replaces the law from the first to the last of the given parameters. They can extend the law; where they
  // don't, they must be at constraints.
  void Replace(int n, const double* params, const QelMathFunctionX* const* functions);
  // Makes a new law from another one, with a continuation at one or both ends: an arc that leaves the law
  // with its value, slope and second derivative and ends flat, then a constant one of the same length. All
  // values of both lie within the bounds. Where the law is flat already, it goes on at that value, whatever
  // the bounds. Mode: a QelLawExtrapolation; any other number makes a plain copy.
  void SetC2Extrapolation(const QelLaw* law, double minValue, double maxValue, int mode);

  // --- Evaluation. At an inner constraint, the side tells which arc answers. It doesn't reach over the seam
  // of a periodic law.
  using QelLawKvo::Eval;
  using QelLawKvo::EvalFirstDeriv;
  using QelLawKvo::EvalSecondDeriv;
  using QelLawKvo::EvalThirdDeriv;
  double Eval(double t, QelLawSide side) const { return EvalOnSide(t, side, 0); }
  double EvalFirstDeriv(double t, QelLawSide side) const { return EvalOnSide(t, side, 1); }
  double EvalSecondDeriv(double t, QelLawSide side) const { return EvalOnSide(t, side, 2); }
  double EvalThirdDeriv(double t, QelLawSide side) const { return EvalOnSide(t, side, 3); }
  using QelLawKvo::GetContinuityAtConstraint;
  int GetContinuityAtConstraint(int i, double tolerance) const override;

  void Dump(QelKvoOutput& output) const override;

  int _IsStreamable(int version, unsigned char& exact) const override;
  void Exchange(QelKvoStreamImpl& record) override;

 protected:
  void Stretch(const std::vector<double>& params, double factor) override;
  QelMathInterval ComputeArcRange(int arc) const override;
  void CopyDefinition(const QelLawKvo&) override {}

 private:
  // Replaces parameters and functions: the users follow, or nothing changes.
  void Change(const std::vector<double>& params, Pieces pieces);
  // The arc that answers at t, which is brought into the domain of a periodic law.
  int ChooseArc(double& t, QelLawSide side) const;
  double EvalOnSide(double t, QelLawSide side, int order) const;
  // The constraint at t; outside the domain the end that is nearer. The name tells an error what t is.
  int FindReplacedConstraint(double t, const char* name) const;

  // Direction -1 continues the law before its domain, 1 behind it. Parameters and pieces are in their order.
  void AddExtension(const QelLawKvo& law, const QelMathInterval& bounds, int direction,
                    std::vector<double>& params, Pieces& pieces) const;
  // From the value and two derivatives at the law's end t to a flat end.
  std::unique_ptr<QelMathFunctionX> MakeExtensionArc(double t, const double* data, QelMathInterval bounds,
                                                     int direction, double& length) const;
  // What a derivative of the values is multiplied with in a model of this scale.
  double GetDerivativeScale(int order) const;
};
