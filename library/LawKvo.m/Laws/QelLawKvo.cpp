/*
 * Implements laws as a piecewise function times a scaling, where each piece counts its parameter
 * from 0 at the start of its arc. SetShape installs the pieces; evaluation folds the parameter of
 * a periodic law into the domain, asks the shape and multiplies by the scaling. The range and the
 * equations are derived from this state and kept until DropCaches discards them, and equations are
 * given out only under a lock. The scale option holds the powers of the model's scale that
 * parameters and values follow, and the tolerances are built from them.
 */
#include "library/LawKvo.m/Laws/QelLawKvo.h"

#include <algorithm>
#include <cmath>
#include <tuple>
#include <utility>

#include "library/Shared.m/Creation/QelCreationChecks.h"
#include "library/Shared.m/QelKvoSwitches.h"
#include "platform/framework/QelDebug.h"
#include "platform/framework/QelGeometricObjectsErrors.h"
#include "platform/framework/QelKvoMutex.h"
#include "platform/framework/QelKvoOutput.h"
#include "platform/framework/QelReport.h"
#include "platform/functions/QelMathCombinationX.h"
#include "platform/functions/QelMathFunctionDebugTool.h"
#include "platform/functions/QelMathLinearX.h"
#include "platform/functions/QelMathPeriodicX.h"
#include "platform/functions/QelMathPiecewiseX.h"
#include "platform/functions/QelMathSolverX.h"
#include "platform/interfaces/QelGeoFactory.h"
#include "platform/interfaces/QelGeometryCodes.h"
#include "platform/interfaces/QelLaw.h"
#include "platform/mathematics/QelMathAttr.h"
#include "platform/mathematics/QelMathSetOfPointsND.h"
#include "platform/mathematics/QelTolerance.h"
#include "platform/objects/QelCloneManager.h"
#include "platform/objects/QelKeptResult.h"
#include "platform/objects/QelKvoContainer.h"
#include "platform/objects/QelKvoEquation.h"
#include "platform/objects/QelTransfoManager.h"

namespace {

// States of the scale option.
constexpr int kSetByCaller = 1, kSetByDebugSwitch = 9999;
// Higher powers of the model's scale would leave the range of numbers.
constexpr int kMaxScalePower = 100;
// How far, at scale 1, the ranges before and behind the domain reach.
constexpr double kOutside = 50000;

}  // namespace

QelLawKvo::QelLawKvo(QelKvoContainer* container)
    : QelKvoObject(container), _scaleCheckLevel(QelKvoSwitches::Get().KvoLawForceScaleCheck) {
  if (QelKvoSwitches::Get().KvoLawForceDummyScaleOptionReviewed == 0) return;
  // Together with review level 1, this lets the law pass CertifyScaleOption.
  _scaleOptionState = kSetByDebugSwitch;
  _reviewLevel = 1;
}

QelLawKvo::~QelLawKvo() = default;

const QelMetaClass& QelLawKvo::MetaObject() {
  static const QelMetaClass meta(ClassName(), QelClassKind::Implementation, &QelKvoObject::MetaObject(),
                                 sizeof(QelLawKvo));
  return meta;
}

const QelMetaClass& QelLawKvo::GetMetaObject() const { return MetaObject(); }

// --- Shape

void QelLawKvo::ThrowUndefined() const {
  QelGeometricObjectsInternalError(QelErrorNotPossible)
      .SetParameters(1, "Law without definition")
      .Throw(IsA(), __LINE__);
}

// Returns a copy that can be changed freely and outlives a change of shape; n arcs give n + 1
// parameters.
std::vector<double> QelLawKvo::GetParams() const {
  const double* const borders = GetShape().GetBorders();
  return {borders, borders + GetNumberOfConstraints()};
}

// Needs one more parameter than there are pieces. The former shape goes to the caller, who then
// owns it.
QelLawKvo::Shape QelLawKvo::SetShape(const std::vector<double>& params, Pieces pieces) {
  std::vector<const QelMathFunctionX*> functions;
  for (const auto& piece : pieces) functions.push_back(piece.get());
  Shape shape = std::make_unique<const QelMathPiecewiseXDel>(static_cast<int>(functions.size()),
                                                             params.data(), functions.data());
  // The new shape owns the pieces from here on. Releasing them earlier would leak them if making
  // the shape threw.
  for (auto& piece : pieces) piece.release();
  _shape.swap(shape);
  return shape;
}

// --- Domain and arcs

int QelLawKvo::GetNumberOfConstraints() const { return _shape ? _shape->GetNumberOfPieces() + 1 : 0; }

int QelLawKvo::GetNumberOfArcs() const { return _shape ? _shape->GetNumberOfPieces() : 0; }

void QelLawKvo::GetDomain(double& start, double& end) const {
  const QelMathPiecewiseX& shape = GetShape();
  start = shape.GetBorders()[0];
  // With n pieces there are n + 1 borders, so index n is the last one.
  end = shape.GetBorders()[shape.GetNumberOfPieces()];
}

void QelLawKvo::SetDomain(double start, double end) {
  QelCheckNumber(start, "First Parameter");
  QelCheckNumber(end, "Second Parameter");
  if (start >= end)
    QelGeometricObjectsInputError(QelErrorNotBelow)
        .SetParameters(2, "First Parameter", "Second Parameter")
        .SetParameters(2, start, end)
        .Explain("First Parameter: ", start, ", must be below the Second Parameter, ", end)
        .Throw(IsA(), __LINE__);
  StretchOver(start, end, false);
}

// Maps the constraints linearly onto the new domain. For 0, 1, 4 onto 10 to 18 the factor is 2,
// which gives 10, 12, 18; reversed it gives 18, 16, 10, which is then turned round to rising
// order.
void QelLawKvo::StretchOver(double start, double end, bool isReversed) {
  std::vector<double> params = GetParams();
  const double oldStart = params.front(), factor = (end - start) / (params.back() - oldStart);
  for (double& param : params) {
    const double way = (param - oldStart) * factor;
    param = isReversed ? end - way : start + way;
  }
  if (isReversed) std::reverse(params.begin(), params.end());
  // Rounding in the mapping may miss the ends slightly, so they are set to exactly what was asked
  // for.
  params.front() = start;
  params.back() = end;
  // Checked before Stretch, so a refusal leaves the law unchanged. The flag 1 asks for the least
  // gap even where HasLeastGapAtCreation doesn't.
  CheckNewParameters(params, 1);
  // The sign of the factor carries the direction: it is negative if the law is reversed.
  Stretch(params, isReversed ? -factor : factor);
}

double QelLawKvo::GetConstraintParam(int i) const {
  CheckConstraintIndex(i);
  return GetShape().GetBorders()[i];
}

double* QelLawKvo::GetConstraintParams(int& count) const {
  count = GetNumberOfConstraints();
  if (count < 1) return nullptr;
  double* const params = new double[count];
  std::copy_n(_shape->GetBorders(), count, params);
  return params;
}

// On a tie the lower index wins, as min_element keeps the first: with constraints 0, 1, 4, the
// parameter 2.5 gives 1.
int QelLawKvo::GetNearestConstraintIndex(double t) const {
  const double* const params = GetShape().GetBorders();
  const double* const nearest =
      std::min_element(params, params + GetNumberOfConstraints(),
                       [t](double a, double b) { return std::abs(t - a) < std::abs(t - b); });
  return static_cast<int>(nearest - params);
}

// Pieces count from 0 and arcs from 1, hence the added 1.
int QelLawKvo::GetArcIndex(double t) const { return GetShape().FindPiece(Fold(t)) + 1; }

// Returns the arc at t with its limits, or 0 before the domain and the number of arcs plus 1
// behind it. With constraints 0, 1, 4, t = 1 gives arc 1 with limits 0 and 1, because the first
// arc that fits wins; t = 5 gives 3 with low at 4.
int QelLawKvo::GetArcLimitsAt(double t, double& low, double& high) const {
  t = Fold(t);
  const double* const params = GetShape().GetBorders();
  const double tolerance = GetParamTolerance(t);
  const int arcs = GetNumberOfArcs();
  for (int i = 0; i < arcs; ++i) {
    // The tolerance lets a t that misses the domain by rounding still count as on the first or
    // last arc.
    if (!(t >= params[i] - tolerance && t <= params[i + 1] + tolerance)) continue;
    low = params[i];
    high = params[i + 1];
    return i + 1;
  }
  const QelTolerance& scale = GetToleranceObject();
  // No constraint closes the range beyond the domain, so a long reach that grows with the model's
  // scale stands in for one.
  const double reach =
      kOutside * scale.GetScale() * (_scaleOptionState != 0 ? scale.GetScalePower(_xPower) : 1.0);
  const bool isBefore = t < params[0];
  low = isBefore ? params[0] - reach : params[arcs];
  high = isBefore ? params[0] : params[arcs] + reach;
  return isBefore ? 0 : arcs + 1;
}

void QelLawKvo::CheckConstraintIndex(int i) const {
  CheckIndex(i, GetNumberOfConstraints(), 0, "Constraint Index");
}

void QelLawKvo::CheckArcIndex(int arc) const { CheckIndex(arc, GetNumberOfArcs(), 1, "Arc Index"); }

// The numbers of the error count from 0, whatever the caller counts from.
void QelLawKvo::CheckIndex(int i, int count, int first, const char* name) const {
  // With count 0, last is one below first, so the test below refuses every index.
  const int last = first + count - 1;
  if (i < first || i > last)
    QelGeometricObjectsInputError(QelErrorIndex)
        .SetParameters(1, name)
        .SetParameters(2, 0, count - 1)
        .Explain(name, ": ", i, ", must lie between ", first, " and ", last)
        .Throw(IsA(), __LINE__);
}

// Without a scale option, and where the tolerance object needs a scale, constraints only have to
// rise; otherwise they must also be a tolerance apart.
bool QelLawKvo::HasLeastGapAtCreation() const {
  return _scaleOptionState != 0 || !QelTolerance_IsScaleNeeded(GetToleranceObject());
}

// Returns an error for the first pair of neighbours that fails, or null if all pass. Fewer than
// two parameters pass, as there is no pair to compare.
std::unique_ptr<QelError> QelLawKvo::FindParameterError(const std::vector<double>& params,
                                                        bool hasLeastGap) const {
  for (std::size_t i = 1; i < params.size(); ++i) {
    const double previous = params[i - 1], following = params[i], gap = following - previous;
    // Measured at the larger magnitude of the two, where numbers lie further apart.
    const double leastGap =
        hasLeastGap ? GetParamTolerance(std::max(std::abs(previous), std::abs(following))) : 0.0;
    // A NaN fails the first comparison and so is refused. The last test refuses infinite ends and
    // differences that overflow.
    if (gap > 0 && gap >= leastGap && std::isfinite(gap)) continue;
    auto error = std::make_unique<QelGeometricObjectsInputError>(QelErrorNotBelow);
    error->SetParameters(2, "Previous Parameter", "Following Parameter")
        .SetParameters(2, previous, following)
        .Explain("Parameter: ", following, ", must be finite and more than ", leastGap,
                 " above the one before it, ", previous);
    return error;
  }
  return nullptr;
}

// With throwIt at 0 the error is returned rather than thrown, and null means that nothing was
// found. A law without a shape has nothing to check.
std::unique_ptr<QelError> QelLawKvo::CheckParameters(short throwIt) const {
  if (!_shape) return nullptr;
  std::unique_ptr<QelError> error = FindParameterError(GetParams(), HasLeastGapAtCreation());
  if (error && throwIt != 0) error->Throw(IsA(), __LINE__);
  return error;
}

void QelLawKvo::CheckNewParameters(const std::vector<double>& params, short flag) const {
  const std::unique_ptr<QelError> error = FindParameterError(params, flag != 0 || HasLeastGapAtCreation());
  if (error) error->Throw(IsA(), __LINE__);
}

void QelLawKvo::SetPeriodic(int periodic) {
  if (_isPeriodic == (periodic != 0)) return;
  _isPeriodic = !_isPeriodic;
  // The flag has been turned already, so turning it once more restores the former state.
  TellUsersOrUndo([this] { _isPeriodic = !_isPeriodic; });
}

// Start and period give the end exactly, or the next number behind it, so that the end isn't folded.
double QelLawKvo::GetPeriod() const {
  double start, end;
  GetDomain(start, end);
  const double period = end - start;
  return start + period < end ? std::nextafter(period, QeldoubleMax) : period;
}

// Brings the parameter of a periodic law into the domain: for a domain from 0 to 4, t = 5 becomes
// 1. Other laws get t back unchanged.
double QelLawKvo::Fold(double t) const {
  return _isPeriodic ? QelMathPeriodicX::Fold(t, GetPeriod(), GetShape().GetBorders()[0]) : t;
}

// --- Evaluation

double QelLawKvo::EvalOrder(int arc, double t, int order) const {
  CheckBeforeUse();
  const QelMathPiecewiseX& shape = GetShape();
  // Room for the value and three derivatives, so order must lie between 0 and 3.
  double out[4];
  if (arc == kAnyArc || HasAlwaysOneArc()) {
    shape.QelMathPiecewiseX::EvalOrders(Fold(t), order, out);
  } else {
    CheckArcIndex(arc);
    // The piece wants its distance from the arc's start, and t isn't folded. With constraints 0,
    // 1, 4 and t = 1, arc 1 is evaluated at 1 and arc 2 at 0, which gives the result from either
    // side.
    shape.GetFunction(arc - 1)->EvalOrders(t - shape.GetBorders()[arc - 1], order, out);
  }
  return _scaling * out[order];
}

void QelLawKvo::Eval(const double* params, int count, int mask, double* f, double* d1, double* d2,
                     double* d3) const {
  // A single parameter of an ordinary law needs neither loops nor further calls.
  double out[3];
  // This way goes round CheckBeforeUse, Fold and GetShape, so it is open only if no scale check is
  // due, nothing needs folding and a shape exists.
  const bool isOrdinary = !_isPeriodic && _scaleCheckLevel.load(std::memory_order_relaxed) == 0 && _shape;
  // The order of the tests matters: params is read only if count is 1, and _shape only if
  // isOrdinary has shown that it exists. EvalAtOnce may decline, and EvalMany then does the work.
  if (count != 1 || (mask & QelMathThirdDeriv) || !isOrdinary || !_shape->EvalAtOnce(*params, out))
    return EvalMany(params, count, mask, f, d1, d2, d3);
  if ((mask & QelMathValue) && f) *f = _scaling * out[0];
  if ((mask & QelMathFirstDeriv) && d1) *d1 = _scaling * out[1];
  if ((mask & QelMathSecondDeriv) && d2) *d2 = _scaling * out[2];
}

void QelLawKvo::EvalMany(const double* params, int count, int mask, double* f, double* d1, double* d2,
                         double* d3) const {
  // Folding and third derivatives are done parameter by parameter in the general Eval, as the
  // batch call below covers neither.
  if (_isPeriodic || ((mask & QelMathThirdDeriv) && d3))
    return Eval(kAnyArc, params, count, mask, f, d1, d2, d3);
  // The function finds the arcs itself.
  CheckBeforeUse();
  // Options without a place for the result are dropped, so that the scaling loop never writes
  // through a null pointer.
  const int options = (f ? mask & QelMathValue : 0) | (d1 ? mask & QelMathFirstDeriv : 0) |
                      (d2 ? mask & QelMathSecondDeriv : 0);
  GetShape().QelMathPiecewiseX::EvalBatch(count, params, options, f, d1, d2);
  if (_scaling == 1.0) return;
  for (int i = 0; i < count; ++i) {
    if (options & QelMathValue) f[i] *= _scaling;
    if (options & QelMathFirstDeriv) d1[i] *= _scaling;
    if (options & QelMathSecondDeriv) d2[i] *= _scaling;
  }
}

void QelLawKvo::Eval(int arc, const double* params, int count, int mask, double* f, double* d1, double* d2,
                     double* d3) const {
  CheckBeforeUse();
  const QelMathPiecewiseX& shape = GetShape();
  // Starts with the whole shape, which takes the law's own parameters, so start is 0; a given arc
  // replaces both.
  const QelMathFunctionX* function = &shape;
  double start = 0.0;
  const bool isOnGivenArc = arc != kAnyArc && !HasAlwaysOneArc();
  if (isOnGivenArc) {
    CheckArcIndex(arc);
    function = shape.GetFunction(arc - 1);
    start = shape.GetBorders()[arc - 1];
  }
  // Only the whole law is folded. On a given arc, folding could move a parameter at the domain's
  // end to the other end.
  const bool isFolded = _isPeriodic && !isOnGivenArc;
  const bool hasF = (mask & QelMathValue) && f, hasD1 = (mask & QelMathFirstDeriv) && d1,
             hasD2 = (mask & QelMathSecondDeriv) && d2, hasD3 = (mask & QelMathThirdDeriv) && d3;
  // The third derivative isn't part of these options; it has a call of its own in the loop.
  const int options =
      (hasF ? QelMathValue : 0) | (hasD1 ? QelMathFirstDeriv : 0) | (hasD2 ? QelMathSecondDeriv : 0);
  for (int i = 0; i < count; ++i) {
    const double x = isFolded ? Fold(params[i]) : params[i] - start;
    double out[3];
    if (options != 0) function->Eval(x, options, out, out + 1, out + 2);
    if (hasF) f[i] = _scaling * out[0];
    if (hasD1) d1[i] = _scaling * out[1];
    if (hasD2) d2[i] = _scaling * out[2];
    if (hasD3) d3[i] = _scaling * function->EvalThirdDeriv(x);
  }
}

// Gives the range before scaling, over the piece's own parameters from 0 to the arc's length. The
// arc counts from 1 and isn't checked here.
QelMathInterval QelLawKvo::ComputeArcRange(int arc) const {
  const QelMathPiecewiseX& shape = GetShape();
  const double* const start = shape.GetBorders() + arc - 1;
  return shape.GetFunction(arc - 1)->ComputeOptimalImage({0.0, start[1] - start[0]}, GetToleranceObject());
}

void QelLawKvo::GetMinMax(double& min, double& max) const {
  const QelMathInterval range = QelKeptResult(
      [this]() -> auto& { return _range; },
      [this] {
        QelMathInterval image, scaled;
        for (int arc = 1; arc <= GetNumberOfArcs(); ++arc) image.AddInside(ComputeArcRange(arc));
        // A negative scaling swaps the ends: -1 to 3 times -2 gives 2 and -6. Adding both to an
        // empty interval gives -6 to 2 whatever their order.
        for (const double end : {image.GetLow(), image.GetHigh()}) scaled.AddInside(_scaling * end);
        return scaled;
      });
  min = range.GetLow();
  max = range.GetHigh();
}

QelMathDiagnostic QelLawKvo::Solve(double value, QelMathSetOfPointsND& solutions) const {
  return SolveWithoutScale(value, solutions, GetValueTolerance());
}

// Searches each arc for parameters where the scaled law has the value, and returns them as
// parameters of the domain, even for a periodic law. The caller's tolerance decides only whether a
// root near a constraint may be moved onto it.
QelMathDiagnostic QelLawKvo::SolveWithoutScale(double value, QelMathSetOfPointsND& solutions,
                                               double valueTolerance) const {
  QelCheckDimension(solutions, 1);
  solutions.Reset();
  const QelMathAttrTolObject tolerance(GetToleranceObject());
  const QelMathAttrScaleOption scale(_fPower, _xPower);
  QelMathAttrList attributes;
  attributes.Add(&tolerance);
  if (_scaleOptionState != 0) attributes.Add(&scale);

  const QelMathPiecewiseX& shape = GetShape();
  const double* const borders = shape.GetBorders();
  bool isOnWholeArc = false;
  QelMathSetOfPointsND roots(1);
  for (int i = 0; i < shape.GetNumberOfPieces(); ++i) {
    const QelMathFunctionX* const piece = shape.GetFunction(i);
    // This is the scaling times the piece, minus the value, so its roots are the solutions,
    // counted from the arc's start.
    const std::unique_ptr<QelMathFunctionX> difference(
        QelMathFunctionX::CreateCombination(1, &piece, &_scaling, -value));
    const double length = borders[i + 1] - borders[i];
    const QelMathDiagnostic found =
        SolveFunctionX(difference.get(), {0.0, length}, roots, &attributes, 0, nullptr);
    if (found == QelMathInfinityOfSolutions) isOnWholeArc = true;
    for (int k = 0; k < roots.GetNumberOfPoints(); ++k) {
      const double root = *roots.GetPoint(k);
      double t = borders[i] + root;
      // Where the law is flat at a constraint, a root there is found only roughly, and on both sides.
      for (const double end : {0.0, length}) {
        // The root must be near the end and the law must have the value there; a root that is
        // merely close to a constraint stays where it is.
        if (std::abs(root - end) <= GetToleranceObject().GetLengthResolution() &&
            std::abs(difference->Eval(end)) <= valueTolerance) {
          // Takes the border as stored instead of adding the length to the start, so that both
          // neighbouring arcs give the very same number.
          t = end == 0.0 ? borders[i] : borders[i + 1];
        }
      }
      solutions.AddNewPoint(&t, GetParamTolerance(t));
    }
  }
  // Single points take precedence: if one arc has the value throughout and another only crosses
  // it, the result is QelMathSolved with the points found.
  if (solutions.GetNumberOfPoints() > 0) return QelMathSolved;
  return isOnWholeArc ? QelMathInfinityOfSolutions : QelMathNoSolution;
}

int QelLawKvo::GetContinuity(double tolerance) const {
  // The weakest inner constraint decides. With one arc there is none, and this starting value is
  // the answer.
  int continuity = QelLawNoDiscontinuityKnown;
  for (int i = 1; i < GetNumberOfArcs(); ++i)
    continuity = std::min(continuity, GetContinuityAtConstraint(i, tolerance));
  return continuity;
}

// The answer of the base class is the same for any index and tolerance.
int QelLawKvo::GetContinuityAtConstraint(int, double) const { return QelLawNoDiscontinuityKnown; }

// --- Equations

void QelLawKvo::Lock(const void* holder) { _locks.Add(holder); }

void QelLawKvo::Unlock(const void* holder) {
  _locks.Drop(holder, [this] { _equations.clear(); });
}

bool QelLawKvo::IsLocked(int* count) const { return _locks.IsHeld(count); }

template <class Make>
QelMathFunctionX* QelLawKvo::ProvideEquation(int entry, const Make& make) const {
  CheckBeforeUse();
  // DropCaches takes the same mutex, so the list can't be cleared while an entry is made here.
  const QelKvoMutexGuard guard(QelKvoGlobalMutex());
  if (!IsLocked()) {
    QelTwxEquationError(this, "GetEquation_NotLocked", nullptr, 0);
    return nullptr;
  }
  // Entry 0 is for the global equation and entries 1 to n for the arcs, which makes n + 1, the
  // number of constraints.
  if (_equations.empty()) _equations.resize(GetNumberOfConstraints());
  if (!_equations[entry]) _equations[entry] = make();
  // The law keeps ownership; the caller gets a bare pointer, and the same one on later calls until
  // the list is cleared.
  return _equations[entry].get();
}

void QelLawKvo::GetEquation(int arc, QelMathFunctionX*& equation) const {
  if (HasAlwaysOneArc()) arc = 1;
  CheckArcIndex(arc);
  equation = ProvideEquation(arc, [=, this] { return MakeEquation(arc); });
}

void QelLawKvo::GetGlobalEquation(QelMathFunctionX*& equation) const {
  equation = ProvideEquation(0, [this] { return MakeGlobalEquation(); });
}

// Independent of the law's own functions, which go when the law changes.
std::unique_ptr<QelMathFunctionX> QelLawKvo::MakeEquation(int arc) const {
  QelMathFunctionX* const equation = GetShape().GetFunction(arc - 1)->DeepDuplicate();
  // With scaling 1 the copy needs no wrapper. Otherwise the combination multiplies it by the
  // scaling and takes charge of it.
  return std::unique_ptr<QelMathFunctionX>(
      _scaling == 1.0 ? equation : QelMathCombinationXDel::Create(1, &equation, &_scaling));
}

std::unique_ptr<QelMathFunctionX> QelLawKvo::MakeGlobalEquation() const {
  const double* const borders = GetShape().GetBorders();
  const int arcs = GetNumberOfArcs();
  std::unique_ptr<QelMathFunctionX> equation;
  if (arcs == 1) {  // polynomials stay polynomials, which others can compose and bound in closed form
    // Turns the law's parameter into the piece's own: on an arc that starts at 2, t = 5 becomes 3.
    auto local = std::make_unique<QelMathLinearX>(-borders[0], 1.0);
    std::unique_ptr<QelMathFunctionX> piece = MakeEquation(1);
    equation.reset(QelMathFunctionX::CreateCompositionXDel(piece.release(), local.release()));
  } else {
    Pieces pieces;
    std::vector<const QelMathFunctionX*> functions;
    for (int arc = 1; arc <= arcs; ++arc) functions.push_back(pieces.emplace_back(MakeEquation(arc)).get());
    equation = std::make_unique<QelMathPiecewiseXDel>(arcs, borders, functions.data());
    // The piecewise function has taken over the pieces, so they must not be deleted here as well.
    for (auto& piece : pieces) piece.release();
  }
  if (!_isPeriodic) return equation;
  // Uses the period and start that Fold uses, so that the equation and Eval agree outside the
  // domain.
  auto periodic = std::make_unique<QelMathPeriodicXDel>(equation.get(), GetPeriod(), borders[0]);
  equation.release();
  return periodic;
}

// --- Scaling, and how the law follows the model's scale

void QelLawKvo::MultiplyScaling(double factor) {
  // Checks the product, not the factor, since two ordinary numbers can overflow when multiplied,
  // and does so before anything changes.
  QelCheckNumber(_scaling * factor, "Scaling");
  const double former = std::exchange(_scaling, _scaling * factor);
  TellUsersOrUndo([&] { _scaling = former; });
}

void QelLawKvo::StoreScaleOption(int xPower, int fPower, int reviewLevel) {
  // Both powers are checked before the first field is written, so a refusal leaves the former
  // option whole.
  for (const int power : {xPower, fPower}) {
    if (power < -kMaxScalePower || power > kMaxScalePower)
      QelGeometricObjectsInputError(QelErrorOutOfRange)
          .SetParameters(1, "Scale Power")
          .SetParameters(3, power, -kMaxScalePower, kMaxScalePower)
          .Explain("Scale Power: ", power, ", must lie between ", -kMaxScalePower, " and ", kMaxScalePower)
          .Throw(IsA(), __LINE__);
  }
  const bool isReviewed = reviewLevel != 0 || QelKvoSwitches::Get().KvoLawForceDummyScaleOptionReviewed != 0;
  _scaleOptionState = kSetByCaller;
  _xPower = xPower;
  _fPower = fPower;
  // A reviewed option has at least level 1: 3 stays 3 and -2 becomes 1. Level 0 stays 0 unless the
  // switch counts every option as reviewed.
  _reviewLevel = isReviewed ? std::max(reviewLevel, 1) : 0;
}

void QelLawKvo::SetScaleOption(int xPower, int fPower, int reviewLevel) {
  // The four fields belong together, so they are saved and put back as one.
  const std::tuple former(_scaleOptionState, _xPower, _fPower, _reviewLevel);
  StoreScaleOption(xPower, fPower, reviewLevel);
  TellUsersOrUndo([&] { std::tie(_scaleOptionState, _xPower, _fPower, _reviewLevel) = former; });
}

int QelLawKvo::GetScaleOption(int& xPower, int& fPower, int& reviewLevel) const {
  const bool hasOption = _scaleOptionState != 0;
  // Without an option the stored powers don't count, so the caller gets the defaults.
  xPower = hasOption ? _xPower : 1;
  fPower = hasOption ? _fPower : 1;
  reviewLevel = hasOption ? _reviewLevel : 0;
  return _scaleOptionState;
}

void QelLawKvo::GetScaleOptionAttribute(QelMathAttrScaleOption& option) const {
  // The attribute takes the value's power first, the other way round from SetScaleOption.
  option = QelMathAttrScaleOption(_fPower, _xPower);
  option.SetReview(_reviewLevel);
}

double QelLawKvo::GetModelScale(int power) const {
  const QelTolerance& tolerance = GetToleranceObject();
  // Without a scale option the power is ignored and the plain scale is used.
  return _scaleOptionState != 0 ? tolerance.GetScalePower(power) : tolerance.GetScale();
}

double QelLawKvo::GetParamTolerance(double t) const {
  // Far from zero, neighbouring numbers may lie further apart than the scaled tolerance, so t
  // takes part as well.
  return QelMathAtLeastRounding(GetToleranceObject().GetRelative() * GetModelScale(_xPower), t);
}

double QelLawKvo::GetValueTolerance() const {
  return GetToleranceObject().GetRelative() * GetModelScale(_fPower);
}

void QelLawKvo::CheckBeforeUse() const {
  // A relaxed read is enough, as it only decides whether to look closer; the exchange in
  // CertifyScaleOption settles which thread goes on.
  if (_scaleCheckLevel.load(std::memory_order_relaxed) != 0) [[unlikely]]
    CertifyScaleOption();
}

// Finds laws whose powers of the model's scale nobody has given or reviewed. Levels 1, 3 and 5 print the
// law's ranges; 2 to 5 complain, and 4 and 5 end the process.
void QelLawKvo::CertifyScaleOption() const {
  // The level is left as it is here, so a later option without review is still found.
  if (_scaleOptionState != 0 && _reviewLevel >= 1) return;
  // Takes the level and clears it in one step, so only one thread reports and later evaluations go
  // past the check.
  const int level = _scaleCheckLevel.exchange(0);
  if (level == 0) return;  // another thread was quicker
  double start, end, min, max;
  GetDomain(start, end);
  GetMinMax(min, max);
  double xScale = 1, fScale = 1;
  if (_scaleOptionState != 0) {
    // Dividing by these gives the printed figures as they would be at scale 1.
    xScale = GetToleranceObject().GetScalePower(_xPower);
    fScale = GetToleranceObject().GetScalePower(_fPower);
  }
  if (level % 2 == 1 && level <= 5)
    QelPrintFixed("QelLawKvo::ScaleCheck (unscaled values)  width ", (end - start) / xScale, " Fmin ",
                  min / fScale, " Fmax ", max / fScale, "\n");
  // Level 1 is done once the ranges are printed.
  if (level < 2 || level > 5) return;
  QelPrintFixed("*** (XScaleCertification) QelLawKvo::ScaleCheck() null or non reviewed scale option ***\n");
  QelKvonull();
  if (level >= 4) QelExit(78);
}

// --- Copies, changes and queries

void QelLawKvo::CopyBaseData(const QelLawKvo& other) {
  const QelTolerance& tolerance = GetToleranceObject();
  // The copy gets functions of its own, made for the tolerance of the container it lives in.
  // Locks, equations and the kept range aren't taken over, as they belong to the other law.
  _shape.reset(static_cast<const QelMathPiecewiseX*>(other.GetShape().DeepDuplicateWithTol(&tolerance)));
  _scaling = other._scaling;
  _isPeriodic = other._isPeriodic;
  _scaleOptionState = other._scaleOptionState;
  _xPower = other._xPower;
  _fPower = other._fPower;
  _reviewLevel = other._reviewLevel;
}

bool QelLawKvo::CopyFrom(const QelKvoObject& source, QelCloneManager&) {
  const auto& law = static_cast<const QelLawKvo&>(source);
  CopyBaseData(law);
  CopyDefinition(law);
  return true;
}

QelLaw* QelLawKvo::Duplicate(QelKvoContainer* container) const {
  if (!container) return QelNoObject();
  QelCloneManager manager(static_cast<QelGeoFactory*>(container->GetInterface()), QelDeepDuplicate);
  return static_cast<QelLaw*>(manager.ReadImage(GetInterface()));
}

// Gives the law as one user needs it after a change of factor, scale and shift. The first change
// is made to the law itself, an equal one gets the same law again, and a different one gets a
// duplicate. The manager's list of variants must therefore last for the whole transformation.
QelLaw* QelLawKvo::Follow(QelLaw* law, const QelFunctionChange& change, QelTransfoManager& manager) {
  if (!law || law->IsNull() || manager.IsInvariant(law)) return law;
  std::vector<QelFunctionVariant>& variants = manager.GetVariants(law);
  for (const QelFunctionVariant& variant : variants) {
    if (variant.change == change) return static_cast<QelLaw*>(variant.function);
  }
  variants.reserve(variants.size() + 1);  // a law that has changed must be known as changed
  QelLaw* result = law;
  QelFunctionChange done;
  if (!variants.empty()) {  // the law itself is as the first one needs it
    // The duplicate starts from a law that has already followed the first change, so only the
    // difference is applied: after factor 2, a variant with factor 6 is multiplied by 3.
    done = variants.front().change;
    const auto* const implementation = static_cast<const QelLawKvo*>(GetImplKvo(law));
    result = implementation->Duplicate(implementation->GetOwningContainer());
  }
  if (change.factor != done.factor) result->MultiplyScaling(change.factor / done.factor);
  if (change.scale != done.scale || change.shift != done.shift) {
    auto& stretched = static_cast<QelLawKvo&>(*GetImplKvo(result));
    double start, end;
    stretched.GetDomain(start, end);
    // Undoes the change already made and then applies the new one. With scale 2 and shift 1 done,
    // and 4 and 3 wanted, t = 5 goes back to 2 and on to 11.
    const auto follow = [&](double t) { return (t - done.shift) / done.scale * change.scale + change.shift; };
    // If the scales differ in sign, the ends change places, but StretchOver needs them in rising
    // order and is told of the reversal separately.
    const auto [low, high] = std::minmax({follow(start), follow(end)});
    stretched.StretchOver(low, high, change.scale / done.scale < 0);
  }
  variants.push_back({change, result});
  return result;
}

void QelLawKvo::DropCaches() {
  const QelKvoMutexGuard guard(QelKvoGlobalMutex());
  // Users may still hold the bare pointers, so the functions are handed to RetireFunction rather
  // than deleted here. Entries nobody has asked for are null.
  for (auto& equation : _equations) RetireFunction(equation.release());
  _equations.clear();
  // The range depends on shape and scaling, so GetMinMax must compute it afresh.
  _range.reset();
}

void QelLawKvo::PropagateQuery(QelIKvoUnknown*, QelKvoQueryManager&) {
  QelListPtrQelIKvoObject links;
  GetLinks(links, QelKvoOwnLinks);
  if (links.Size() > 0) QelKvonull();  // no law depends on other objects
}

void QelLawKvo::StartQuery(QelIKvoUnknown* from, QelKvoQueryManager& manager) {
  PropagateQuery(from, manager);
}

std::size_t QelLawKvo::GetDynamicMemoryBytes() const {
  std::size_t bytes = QelKvoObject::GetDynamicMemoryBytes();
  if (!_shape) return bytes;
  // The shape's figures are followed by those of each piece, which are added one by one.
  bytes += _shape->GetStaticMemoryBytes() + _shape->GetDynamicMemoryBytes();
  for (int i = 0; i < _shape->GetNumberOfPieces(); ++i) {
    const QelMathFunctionX& piece = *_shape->GetFunction(i);
    bytes += piece.GetStaticMemoryBytes() + piece.GetDynamicMemoryBytes();
  }
  return bytes;
}

// --- Dump

void QelLawKvo::Dump(QelKvoOutput& output) const {
  output << " Dump Law Values :\n"
         << (_isPeriodic ? " The law is periodic \n" : " The law is not periodic \n")
         << " Scaling = " << _scaling << "\n"
         << " ---------------------\n"
         << " Number of Constraint parameters : " << GetNumberOfConstraints() << "\n";
  if (!_shape) return;
  output << " Constraint parameters : \n";
  for (const double param : GetParams()) output << param << "\n";
}

void QelLawKvo::DumpSamples(QelKvoOutput& output) const {
  if (!_shape || output.IsDedicatedToPersistentData()) return;
  constexpr int kSteps = 30;
  double start, end;
  GetDomain(start, end);
  // Made for this dump alone, since GetGlobalEquation would give nothing without a lock. It
  // includes the scaling and, for a periodic law, the folding.
  const std::unique_ptr<QelMathFunctionX> equation = MakeGlobalEquation();
  QelMathFunctionDebugTool(output).SampleDumpAndDerivControl(equation.get(), 1, 1, kSteps, start, end, start,
                                                             end);
}
