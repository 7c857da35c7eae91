#pragma once

#include <atomic>
#include <limits>
#include <memory>
#include <optional>
#include <vector>

#include "platform/functions/QelMathPiecewiseX.h"
#include "platform/mathematics/QelMathInterval.h"
#include "platform/objects/QelEquationLocks.h"
#include "platform/objects/QelKvoObject.h"

class QelError;
class QelLaw;
class QelMathAttrScaleOption;
class QelMathFunctionX;
class QelMathSetOfPointsND;
class QelTransfoManager;
enum QelMathDiagnostic : int;
struct QelFunctionChange;

// Base of every law: a real function of one parameter over arcs that meet at the constraint parameters,
//   F(t) = Scaling * f_i(t - t_(i-1))  for t between t_(i-1) and t_i.
// An inner constraint belongs to the arc that starts there; the end arcs go on outside the domain, unless the
// law is periodic. Arcs count from 1, constraints from 0. Setters take, and definitions answer, values
// without the scaling.
//
// A concrete class keeps its definition and makes the functions f_i of the arcs from it; everything else is
// the same for all laws and stands here. Changes are made aside: one that is refused leaves the law as it
// was.
class QEL_EXPORT QelLawKvo : public QelKvoObject {
 public:
  explicit QelLawKvo(QelKvoContainer* container = nullptr);
  ~QelLawKvo() override;

  static const char* ClassName() { return "QelLawKvo"; }
  static const QelMetaClass& MetaObject();
  const QelMetaClass& GetMetaObject() const override;

  // --- Domain and arcs
  void GetDomain(double& start, double& end) const;
  // Stretches the law over another domain.
  void SetDomain(double start, double end);
  int GetNumberOfConstraints() const;  // 0 before the law is defined
  double GetConstraintParam(int i) const;
  double* GetConstraintParams(int& count) const;  // a new array, which the caller deletes
  int GetNearestConstraintIndex(double t) const;  // of equally near ones the first
  int GetNumberOfArcs() const;
  double GetArcBorder(int i) const { return GetConstraintParam(i); }
  int GetArcIndex(double t) const;
  // The first arc that contains t, up to the parameter tolerance, and its limits. Before the domain: 0 and a
  // long range that ends there; behind it: one more than there are arcs.
  int GetArcLimitsAt(double t, double& low, double& high) const;
  void CheckConstraintIndex(int i) const;  // from 0; input error QelErrorIndex
  void CheckArcIndex(int arc) const;       // from 1; the same error
  // What is wrong with the constraint parameters, asked as for a new law: see CheckNewParameters. Null when
  // nothing is. A flag other than 0 throws it.
  std::unique_ptr<QelError> CheckParameters(short throwIt) const;

  bool IsPeriodic() const { return _isPeriodic; }
  void SetPeriodic(int periodic);

  // --- Evaluation, with the scaling. Allocates nothing and writes nothing in the law.
  double Eval(double t) const { return EvalOrder(kAnyArc, t, 0); }
  double EvalFirstDeriv(double t) const { return EvalOrder(kAnyArc, t, 1); }
  double EvalSecondDeriv(double t) const { return EvalOrder(kAnyArc, t, 2); }
  double EvalThirdDeriv(double t) const { return EvalOrder(kAnyArc, t, 3); }
  // On the given arc, also at its ends and beyond. Laws that always have one arc don't look at its number,
  // and repeat themselves here too when they are periodic.
  double Eval(int arc, double t) const { return EvalOrder(arc, t, 0); }
  double EvalFirstDeriv(int arc, double t) const { return EvalOrder(arc, t, 1); }
  double EvalSecondDeriv(int arc, double t) const { return EvalOrder(arc, t, 2); }
  double EvalThirdDeriv(int arc, double t) const { return EvalOrder(arc, t, 3); }
  // At many parameters. Mask: 1 values, 2 first, 4 second, 8 third derivatives. Null arrays are left out.
  void Eval(const double* params, int count, int mask, double* f, double* d1, double* d2, double* d3) const;
  void Eval(int arc, const double* params, int count, int mask, double* f, double* d1, double* d2,
            double* d3) const;

  // The least and the greatest value on the domain; the other way round for laws that always have one arc,
  // when their scaling is negative.
  virtual void GetMinMax(double& min, double& max) const;
  // Where the law takes the value. 0: at the points found; 2: on a whole arc and nowhere else; 8: nowhere.
  QelMathDiagnostic Solve(double value, QelMathSetOfPointsND& solutions) const;
  virtual QelMathDiagnostic SolveWithoutScale(double value, QelMathSetOfPointsND& solutions,
                                              double valueTolerance) const;

  // -1: the value jumps at a constraint; 0 to 3: the highest derivative that agrees there; 10: no
  // discontinuity is known. The tolerance is for the values, not for the derivatives; a negative one stands
  // for the law's own.
  int GetContinuity() const { return GetContinuity(-1.0); }
  virtual int GetContinuity(double tolerance) const;
  int GetContinuityAtConstraint(int i) const { return GetContinuityAtConstraint(i, -1.0); }
  virtual int GetContinuityAtConstraint(int i, double tolerance) const;

  // --- Equations, with the scaling. They live until the last Unlock, whatever changes in between; without a
  // lock they are null, with a report.
  void Lock(const void* holder = nullptr);
  void Unlock(const void* holder = nullptr);
  bool IsLocked(int* count = nullptr) const override;
  void LockEquation(void* owner) override { Lock(owner); }
  void UnLockEquation(void* owner) override { Unlock(owner); }
  // Of the parameter measured from the arc's start.
  void GetEquation(int arc, QelMathFunctionX*& equation) const;
  void GetGlobalEquation(QelMathFunctionX*& equation) const;
  // The same functions for the caller's own use: independent of the law, and of locks.
  std::unique_ptr<QelMathFunctionX> MakeEquation(int arc) const;
  std::unique_ptr<QelMathFunctionX> MakeGlobalEquation() const;

  // --- Scaling, and how the law follows the model's scale
  double GetScaling() const { return _scaling; }
  void MultiplyScaling(double factor);
  // Powers of the model's scale for the parameter and for the value.
  void SetScaleOption(int xPower, int fPower, int reviewLevel);
  // Answers the state: 0 without an option (then the powers are 1), 1, or 9999 for a debug switch's one.
  int GetScaleOption(int& xPower, int& fPower, int& reviewLevel) const;
  int GetScaleOptionState() const { return _scaleOptionState; }
  void GetScaleOptionAttribute(QelMathAttrScaleOption& option) const;

  // --- Copies, changes and queries
  bool CopyFrom(const QelKvoObject& source, QelCloneManager& manager) override;
  QelLaw* Duplicate(QelKvoContainer* container) const;
  // The law that an object goes on with when it moves. Objects that need the same change of a law go on
  // sharing it, others get a copy; one that stays where it is doesn't change. Null for null.
  static QelLaw* Follow(QelLaw* law, const QelFunctionChange& change, QelTransfoManager& manager);
  void DropCaches() override;
  void PropagateQuery(QelIKvoUnknown* from, QelKvoQueryManager& manager);
  void StartQuery(QelIKvoUnknown* from, QelKvoQueryManager& manager) override;
  std::size_t GetDynamicMemoryBytes() const override;

  // --- Dump and record
  void Dump(QelKvoOutput& output) const override;
  int _IsStreamable(int version, unsigned char& exact) const override;
  void Stream(QelKvoStream& stream) const override { WriteExchange(stream); }
  void UnStream(QelListPtrQelIKvoObject& links, QelKvoStream& stream) override {
    ReadExchange(links, stream);
  }

 protected:
  using Pieces = std::vector<std::unique_ptr<QelMathFunctionX>>;

  // The functions f_i; throws when the law isn't defined yet.
  const QelMathPiecewiseX& GetShape() const {
    if (!_shape) [[unlikely]]
      ThrowUndefined();
    return *_shape;
  }
  std::vector<double> GetParams() const;
  // Replaces parameters and functions, and answers the former ones. Whoever calls it tells the users.
  using Shape = std::unique_ptr<const QelMathPiecewiseX>;
  Shape SetShape(const std::vector<double>& params, Pieces pieces);
  void SwapShape(Shape& other) { _shape.swap(other); }
  // Tells the users of a change. A user that can't follow, since memory runs out, has it undone: then all
  // follow the former law again, and the error goes on.
  template <class Undo>
  void TellUsersOrUndo(const Undo& undo) {
    try {
      IsModified();
    } catch (...) {
      undo();
      try {
        IsModified();
      } catch (...) {  // the first error tells what is wrong
      }
      throw;
    }
  }

  // Makes the law follow new parameters, which are the old ones stretched by the factor, and tells the users.
  // Below 0 the law runs the other way: the last arc becomes the first one.
  virtual void Stretch(const std::vector<double>& params, double factor) = 0;
  // Constant, linear and S-type laws can't have more.
  virtual bool HasAlwaysOneArc() const { return false; }
  // The range of f_i on its arc, counted from 1.
  virtual QelMathInterval ComputeArcRange(int arc) const;
  // Takes over what the class itself adds, from another law of the class.
  virtual void CopyDefinition(const QelLawKvo& other) = 0;

  // Throws what is wrong with new parameters. Flag 0: the law is being created; then only a model at scale 1,
  // or a scale option, asks for more than that they increase.
  void CheckNewParameters(const std::vector<double>& params, short flag) const;
  // Brings a parameter into the domain of a periodic law.
  double Fold(double t) const;
  // The value or a derivative on an arc.
  static constexpr int kAnyArc = std::numeric_limits<int>::min();  // the one that contains the parameter
  double EvalOrder(int arc, double t, int order) const;
  double GetParamTolerance(double t) const;
  double GetValueTolerance() const;
  // What something that grows with that power of the model's scale is multiplied with. Without a scale
  // option, parameters, values and derivatives all count as lengths.
  double GetModelScale(int power) const;

  // A table of the law, for laws whose definition doesn't show their shape.
  void DumpSamples(QelKvoOutput& output) const;

  // The first part of every record; the answer are the parameters. The scaling follows the class's values.
  std::vector<double> ExchangeBase(QelKvoStreamImpl& record);
  void ExchangeScaling(QelKvoStreamImpl& record);
  // Whether there is another value: old records may end before the last ones.
  static bool HasMore(const QelKvoStreamImpl& record);

 private:
  [[noreturn]] void ThrowUndefined() const;
  void CheckIndex(int i, int count, int first, const char* name) const;
  void StretchOver(double start, double end, bool isReversed);
  // The operation without an arc's number, for all cases.
  void EvalMany(const double* params, int count, int mask, double* f, double* d1, double* d2,
                double* d3) const;
  double GetPeriod() const;
  // Before evaluations: runs the debug check.
  void CheckBeforeUse() const;
  void CertifyScaleOption() const;
  std::unique_ptr<QelError> FindParameterError(const std::vector<double>& params, bool hasLeastGap) const;
  bool HasLeastGapAtCreation() const;
  void StoreScaleOption(int xPower, int fPower, int reviewLevel);
  void CopyBaseData(const QelLawKvo& other);
  template <class Make>
  QelMathFunctionX* ProvideEquation(int entry, const Make& make) const;

  Shape _shape;  // F without scaling and period; null until it's defined
  double _scaling = 1.0;
  bool _isPeriodic = false;
  int _scaleOptionState = 0;
  int _xPower = 0, _fPower = 1, _reviewLevel = 0;
  mutable std::atomic<int> _scaleCheckLevel;  // of a debug switch; 0 once the law was examined

  // Made when they are first asked for, and kept under the global mutex.
  QelEquationLocks _locks{*this};
  mutable std::vector<std::unique_ptr<QelMathFunctionX>> _equations;  // 0: of the whole law
  mutable std::optional<QelMathInterval> _range;
};
