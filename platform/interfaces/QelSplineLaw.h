#pragma once

#include "platform/interfaces/QelLaw.h"

// A smooth law through given values, with a slope and a second derivative at each constraint where they are
// given. What is not given is chosen so that the law does not overshoot.
//
// Constraints are numbered from 0.
class QEL_EXPORT QelSplineLaw : public QelInterface<QelSplineLaw, QelLaw> {
 public:
  static constexpr const char* kName = "QelSplineLaw";
  static constexpr QelGeometricType TypeCode = 0x15000002;
  using QelInterface::QelInterface;

  // New arrays. The caller deletes them with delete[].
  void GetConstraints(int& n, double*& params, double*& values) const;
  void GetConstraint(int i, double& t, double& value) const;
  // False when none is given.
  bool GetSlope(int i, double& slope) const;
  bool GetSecondDerivative(int i, double& second) const;
  void SetConstraint(int i, double t, double value);
  void SetConstraintParam(int i, double t);
  void SetValue(int i, double value);
  void SetSlope(int i, double slope);
  void SetSecondDerivative(int i, double second);
  // Always 0.
  int AddConstraint(double t, double value);
  void RemoveConstraint(int i);
  void RemoveSlope(int i);
  void RemoveSecondDerivative(int i);
  // Whether the two ends are joined: they have one value and one slope, but can be given two second
  // derivatives. A change that would part joined ends is refused: to move their common value, separate them,
  // change both and join them again.
  bool HasPeriodicConstraints() const;
  void SetPeriodicConstraints(int periodic);
};

inline constexpr QelIID IID_QelSplineLaw = QelIIDFromName(QelSplineLaw::kName);
