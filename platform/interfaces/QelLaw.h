#pragma once

#include "platform/mathematics/QelMathEvalOption.h"
#include "platform/objects/QelIKvoObject.h"

class QelMathFunctionX;
class QelMathSetOfPointsND;
enum QelMathDiagnostic : int;

// A function of one variable, t -> F(t), that drives a varying quantity: the radius of a fillet, the pitch of
// a helix. It is no geometry and has no box.
//
// The domain is cut into arcs by the constraint parameters. Arcs are numbered from 1, constraints from 0. The
// scaling multiplies what the law evaluates. The values that define it are set and read without it.
class QEL_EXPORT QelLaw : public QelInterface<QelLaw, QelIKvoObject> {
 public:
  static constexpr const char* kName = "QelLaw";
  static constexpr QelGeometricType TypeCode = 0x10000001;
  using QelInterface::QelInterface;

  void GetDomain(double& start, double& end) const;
  void SetDomain(double start, double end);
  // The least value over the domain, then the greatest; the other way round for linear and S-type laws with a
  // negative scaling.
  void GetMinMax(double& low, double& high) const;
  int GetNumberOfConstraints() const;
  double GetConstraintParam(int i) const;
  // A new array. The caller deletes it with delete[].
  double* GetConstraintParams(int& count) const;
  int GetNearestConstraintIndex(double t) const;
  int GetArcIndex(double t) const;

  // Outside the domain the function of the first or last arc goes on; a periodic law repeats itself.
  double Eval(double t) const;
  double EvalFirstDeriv(double t) const;
  double EvalSecondDeriv(double t) const;
  double EvalThirdDeriv(double t) const;
  // The given arc's function, also at its ends and beyond. Constant, linear and S-type laws don't look at the
  // number, and repeat themselves here too when they are periodic.
  double Eval(int arc, double t) const;
  double EvalFirstDeriv(int arc, double t) const;
  double EvalSecondDeriv(int arc, double t) const;
  double EvalThirdDeriv(int arc, double t) const;
  // At count parameters, what a mask of QelMathEvalOption asks for; arrays that are not asked for may be
  // null.
  void Eval(const double* params, int count, int mask, double* f, double* d1, double* d2, double* d3) const;
  void Eval(int arc, const double* params, int count, int mask, double* f, double* d1, double* d2,
            double* d3) const;
  // The parameters at which the law takes a value.
  [[nodiscard]] QelMathDiagnostic Solve(double value, QelMathSetOfPointsND& solutions) const;
  [[nodiscard]] QelMathDiagnostic SolveWithoutScale(double value, QelMathSetOfPointsND& solutions,
                                                    double valueTolerance) const;

  // Equations belong to the law. They may be asked for between Lock and Unlock and live until the last
  // Unlock; without a lock they are null.
  void Lock(const void* holder = nullptr);
  void Unlock(const void* holder = nullptr);
  // A function of the parameter measured from the arc's start.
  void GetEquation(int arc, QelMathFunctionX*& equation) const;
  void GetGlobalEquation(QelMathFunctionX*& equation) const;

  bool IsPeriodic() const;
  void SetPeriodic(int periodic);
  // The lowest continuity at any constraint: -1 a jump, 0 to 3 the highest derivative that agrees, 10 nothing
  // known. The tolerance is for the values, not for the derivatives.
  int GetContinuity() const;
  int GetContinuity(double tolerance) const;
  int GetContinuityAtConstraint(int i) const;
  int GetContinuityAtConstraint(int i, double tolerance) const;

  // A copy in the given factory.
  QelLaw* Duplicate(QelGeoFactory* factory) const;
  void MultiplyScaling(double factor);
  double GetScaling() const;
  // How parameter (x) and value (f) grow with the size of the model, as powers of a length. The factory's
  // operation of this name takes f first.
  void SetScaleOption(int xPower, int fPower, int reviewLevel);
  // 0 when no option was set.
  int GetScaleOption(int& xPower, int& fPower, int& reviewLevel) const;
};

inline constexpr QelIID IID_QelLaw = QelIIDFromName(QelLaw::kName);
