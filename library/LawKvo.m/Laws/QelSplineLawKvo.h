#pragma once

#include "library/LawKvo.m/Laws/QelLawKvo.h"
#include "platform/interfaces/QelSplineLaw.h"
#include "platform/objects/QelKvoClass.h"

// A law through given values, with a quintic on each arc that has the slopes and second derivatives of its
// two constraints. Those that are not given follow from the values: harmonic means of what the neighbouring
// arcs suggest, or 0 where these differ in sign, so that the law keeps the shape of its values.
//
// The two ends can be joined, as one point of a closed law. A change that would part them again is refused:
// to move their common value, separate them, change both and join them again.
class QEL_EXPORT QelSplineLawKvo final : public QelKvoClass<QelSplineLawKvo, QelLawKvo, QelSplineLaw> {
 public:
  static constexpr QelKvoClassInfo kInfo{"QelSplineLawKvo", 303};
  using QelKvoClass::QelKvoClass;

  // --- Set-up. Values and derivatives are those without the scaling; constraints count from 0.
  void Set(int n, const double* params, const double* values);
  void GetConstraints(int& n, double*& params, double*& values) const;  // new arrays for the caller
  void GetConstraint(int i, double& t, double& value) const;
  bool GetSlope(int i, double& slope) const;  // false when none is given
  bool GetSecondDerivative(int i, double& second) const;
  void SetConstraint(int i, double t, double value);
  void SetConstraintParam(int i, double t);
  void SetValue(int i, double value);
  void SetSlope(int i, double slope);
  void SetSecondDerivative(int i, double second);
  int AddConstraint(double t, double value);  // always 0
  void RemoveConstraint(int i);
  void RemoveSlope(int i);
  void RemoveSecondDerivative(int i);
  bool HasPeriodicConstraints() const { return _areEndsJoined; }
  void SetPeriodicConstraints(int joined);  // 1 joins the ends, any other number separates them

  // --- Evaluation. Value and first two derivatives agree at every inner constraint. Joined ends have one
  // value and one slope, but can be given two second derivatives.
  using QelLawKvo::GetContinuity;
  using QelLawKvo::GetContinuityAtConstraint;
  int GetContinuity(double) const override { return 2; }
  int GetContinuityAtConstraint(int, double) const override { return 2; }

  std::size_t GetDynamicMemoryBytes() const override;
  void Dump(QelKvoOutput& output) const override;

  void Exchange(QelKvoStreamImpl& record) override;

 protected:
  void Stretch(const std::vector<double>& params, double factor) override;
  void CopyDefinition(const QelLawKvo& other) override;

 private:
  // A derivative that isn't given is 0.
  struct Constraint {
    double value = 0.0;
    double slope = 0.0;
    double second = 0.0;
    bool hasSlope = false;
    bool hasSecond = false;
  };
  using Constraints = std::vector<Constraint>;
  class Interpolation;

  // Changes one constraint, but not its parameter.
  template <class Edit>
  void ChangeConstraint(int i, const Edit& edit);
  // Takes over the new definition, or throws and leaves the law as it was. The parameters are good.
  void Change(const std::vector<double>& params, Constraints constraints, bool areEndsJoined);
  // The same where joined ends are known to agree.
  void ChangeUnchecked(const std::vector<double>& params, Constraints constraints, bool areEndsJoined);
  // Answers the former shape.
  Shape Define(const std::vector<double>& params, Constraints constraints, bool areEndsJoined);
  void CheckJoinedEnds(const Constraint& first, const Constraint& last) const;
  void CheckMove(int i, double t) const;

  Constraints _constraints;
  bool _areEndsJoined = false;
};
