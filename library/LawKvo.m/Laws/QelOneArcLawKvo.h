#pragma once

#include "library/LawKvo.m/Laws/QelLawKvo.h"

// Base of the laws of one arc, which are told by their values at both ends: constant, linear and S-type laws.
// The number of the arc means nothing to them.
class QEL_EXPORT QelOneArcLawKvo : public QelLawKvo {
 public:
  using QelLawKvo::QelLawKvo;

  void GetDefinition(double& t1, double& v1, double& t2, double& v2) const;
  void Set(double t1, double v1, double t2, double v2);

  // The scaled least and greatest value of the definition: with a negative scaling, min is above max.
  void GetMinMax(double& min, double& max) const override;

 protected:
  // The function from v1 at 0 to v2 at the given length.
  virtual std::unique_ptr<QelMathFunctionX> MakePiece(double length, double v1, double v2) const = 0;
  // Replaces parameters and values, unchecked. Answers the former shape.
  Shape Define(const std::vector<double>& params, double v1, double v2);
  // The same for a law that may have users: they follow, or nothing changes.
  void Change(const std::vector<double>& params, double v1, double v2);
  double GetFirstValue() const { return _value1; }
  double GetSecondValue() const { return _value2; }

  void Stretch(const std::vector<double>& params, double factor) override;
  bool HasAlwaysOneArc() const final { return true; }
  void CopyDefinition(const QelLawKvo& other) override;

 private:
  double _value1 = 0.0;
  double _value2 = 0.0;
};
