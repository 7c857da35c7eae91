/*
 * Builds, edits and evaluates a law made of one function per arc, each in a parameter that starts
 * at 0 with its arc. Set and Replace check the input, copy the functions and only then install the
 * new shape; Replace and Stretch go through Change, which can put the former shape back.
 * Evaluation on a side first chooses the arc and then asks its function. Arcs count from 1 but the
 * shape's functions from 0, so arc i has function i - 1.
 */
#include "library/LawKvo.m/Laws/QelCompositeLawKvo.h"

#include <algorithm>
#include <cmath>
#include <limits>

#include "library/Shared.m/QelGeometryClass.h"
#include "platform/functions/QelMathCompositionX.h"
#include "platform/functions/QelMathLinearX.h"
#include "platform/functions/QelMathPiecewiseX.h"
#include "platform/functions/QelMathSolverX.h"
#include "platform/mathematics/QelMathAttr.h"
#include "platform/mathematics/QelMathSetOfPointsND.h"

QEL_KVO_CLASS_ENTRY(QelCompositeLaw, QelCompositeLawKvo)

namespace {

constexpr double kRounding = 1024 * std::numeric_limits<double>::epsilon();  // of a polynomial's derivatives

void CheckFunctions(int n, const double* params, const QelMathFunctionX* const* functions) {
  // Must pass before any element is read, here or in the callers, which copy n + 1 parameters
  // straight from the array.
  if (n < 1 || !params || !functions)
    QelGeometricObjectsInputError(QelErrorTooFew)
        .SetParameters(2, "Number of Functions", 0)
        .Explain("Number of Functions: ", n, n < 1 ? ", must be at least 1" : ", but an array is null")
        .Throw("QelCompositeLawKvo", __LINE__);
  QelCheckNumbers(n + 1, params, "Parameter");
  for (int i = 0; i < n; ++i) QelCheckPointer(functions[i], "Function");
}

// A coefficient that isn't finite shows in the values: at the ends of an arc and between them.
void CheckValues(int n, const double* params, const QelMathFunctionX* const* functions) {
  for (int i = 0; i < n; ++i) {
    const double length = params[i + 1] - params[i];
    // Functions are asked in their own parameter: for an arc from 2 to 6 at 0, 2 and 4.
    for (const double x : {0.0, 0.5 * length, length})
      QelCheckNumber(functions[i]->Eval(x), "Value of a Function");
  }
}

// f(factor * x + offset). A factor that is there already takes the new one in, so that functions don't grow
// deeper with every change of the domain.
std::unique_ptr<QelMathFunctionX> ChangeVariable(const QelMathFunctionX& f, double factor, double offset) {
  const auto scale = [=](const QelMathPolynomX& polynomial) {
    return std::unique_ptr<QelMathFunctionX>(polynomial.FormalLinearChangeVariable(factor, offset));
  };
  if (const auto* const polynomial = dynamic_cast<const QelMathPolynomX*>(&f)) return scale(*polynomial);
  const QelMathFunctionX* outer = &f;
  std::unique_ptr<QelMathFunctionX> inner;
  // A composition g(p(x)) with a polynomial p becomes g(p(factor * x + offset)): only p is
  // rewritten and the depth stays the same. Otherwise the whole of f is wrapped around a new
  // linear function.
  if (const auto* const composition = dynamic_cast<const QelMathCompositionX*>(&f)) {
    const QelMathFunctionGeneral* parts[2];
    composition->GetDirectComponents(2, parts);
    if (const auto* const polynomial = dynamic_cast<const QelMathPolynomX*>(parts[1])) {
      outer = static_cast<const QelMathFunctionX*>(parts[0]);
      inner = scale(*polynomial);
    }
  }
  if (!inner) inner = std::make_unique<QelMathLinearX>(offset, factor);
  std::unique_ptr<QelMathFunctionX> copy(outer->DeepDuplicate());
  // Both parts are released into the composition, so neither pointer may be used after this.
  return std::unique_ptr<QelMathFunctionX>(
      QelMathFunctionX::CreateCompositionXDel(copy.release(), inner.release()));
}

}  // namespace

// --- Set-up

void QelCompositeLawKvo::Set(int n, const double* params, const QelMathFunctionX* const* functions) {
  // Checks and copies all come before SetShape, so input that throws leaves the law as it was.
  CheckFunctions(n, params, functions);
  const std::vector<double> newParams(params, params + n + 1);
  CheckNewParameters(newParams, 0);
  CheckValues(n, params, functions);
  Pieces pieces;
  pieces.reserve(static_cast<std::size_t>(n));  // so that no copy is lost when memory runs out
  for (int i = 0; i < n; ++i) pieces.emplace_back(functions[i]->DeepDuplicateWithTol(&GetToleranceObject()));
  SetShape(newParams, std::move(pieces));
}

int QelCompositeLawKvo::FindReplacedConstraint(double t, const char* name) const {
  const int nearest = GetNearestConstraintIndex(t);
  const double param = GetConstraintParam(nearest);
  // Beyond an end any distance is accepted, since the law may be extended there. With constraints
  // 0, 1 and 2, t = -0.5 gives constraint 0, while t = 1.3 throws if the tolerance is below 0.3.
  const bool isOutside = nearest == 0 ? t < param : nearest == GetNumberOfArcs() && t > param;
  if (!isOutside && std::abs(t - param) > GetParamTolerance(t)) {
    double low, high;
    GetArcLimitsAt(t, low, high);
    QelGeometricObjectsInputError(QelErrorOutOfRange)
        .SetParameters(1, name)
        .SetParameters(3, t, low, high)
        .Explain(name, ": ", t, ", must be a constraint of the law; the nearest are ", low, " and ", high)
        .Throw("QelCompositeLawKvo", __LINE__);
  }
  return nearest;
}

void QelCompositeLawKvo::Replace(int n, const double* params, const QelMathFunctionX* const* functions) {
  CheckFunctions(n, params, functions);
  const double first = params[0], last = params[n];
  double start, end;
  GetDomain(start, end);
  // FindReplacedConstraint can't notice a gap, as it maps everything outside to an end. Without
  // this test, 7 to 9 on a law that ends at 3 would leave its last arc reaching up to 7.
  if (first - GetParamTolerance(first) > end || start > last + GetParamTolerance(last))
    QelGeometricObjectsInputError(QelErrorNotAbove)
        .SetParameters(2, "The last value", "The first value")
        .SetParameters(2, last, first)
        .Explain("Parameters from ", first, " to ", last, ": must touch the law's, from ", start, " to ", end)
        .Throw("QelCompositeLawKvo", __LINE__);
  CheckNewParameters({params, params + n + 1}, 1);
  const int firstReplaced = FindReplacedConstraint(first, "The first value");
  const int lastReplaced = FindReplacedConstraint(last, "The last value");
  CheckValues(n, params, functions);

  std::vector<double> newParams;
  Pieces pieces;
  pieces.reserve(static_cast<std::size_t>(GetNumberOfArcs() + n));  // no copy is lost when memory runs out
  // Adds each kept arc with its start only, so the end of the last one has to be added separately.
  const auto keep = [&](int from, int to) {
    for (int i = from; i < to; ++i) {
      newParams.push_back(GetConstraintParam(i));
      pieces.emplace_back(GetShape().GetFunction(i)->DeepDuplicate());
    }
  };
  // For a law at 0, 1, 2, 3 and given parameters 1, 1.5, 2, this keeps the arc from 0, the loop
  // adds those from 1 and 1.5, and the second call keeps the one from 2. With the end that makes
  // 0, 1, 1.5, 2, 3 and four functions.
  keep(0, firstReplaced);
  for (int i = 0; i < n; ++i) {
    newParams.push_back(params[i]);
    pieces.emplace_back(functions[i]->DeepDuplicateWithTol(&GetToleranceObject()));
  }
  keep(lastReplaced, GetNumberOfArcs());
  newParams.push_back(std::max(last, end));
  // The given parameters were checked by themselves; now they are checked together with the kept
  // ones, still before the law changes.
  CheckNewParameters(newParams, 0);
  Change(newParams, std::move(pieces));
}

void QelCompositeLawKvo::Change(const std::vector<double>& params, Pieces pieces) {
  // The former shape has to live until the users have been told, because the undo step swaps it
  // back in.
  Shape former = SetShape(params, std::move(pieces));
  TellUsersOrUndo([&] { SwapShape(former); });
}

void QelCompositeLawKvo::Stretch(const std::vector<double>& params, double factor) {
  Pieces pieces;
  for (int i = 0; i < GetNumberOfArcs(); ++i) {
    const double length = GetConstraintParam(i + 1) - GetConstraintParam(i);
    // A negative factor also mirrors each arc. With factor -2 and length 3 the new arc is 6 long
    // and its function takes 3 - x / 2, which runs from 3 down to 0. The factor must not be zero.
    pieces.push_back(ChangeVariable(*GetShape().GetFunction(i), 1.0 / factor, factor < 0 ? length : 0.0));
  }
  // Mirroring the domain makes the last arc the first.
  if (factor < 0) std::reverse(pieces.begin(), pieces.end());
  Change(params, std::move(pieces));
}

// --- Evaluation

int QelCompositeLawKvo::ChooseArc(double& t, QelLawSide side) const {
  // The folded value goes back through the reference, and the caller must evaluate with it, not
  // with the t it was given.
  t = Fold(t);
  double low, high;
  const int arcs = GetNumberOfArcs();
  const int arc =
      std::clamp(GetArcLimitsAt(t, low, high), 1, arcs);  // at a constraint the one that ends there
  const bool isAtEnd = std::abs(t - high) <= GetParamTolerance(t);
  // With constraints 0, 1, 2 and t = 1, the arc that ends there is 1, and the side after it gives
  // 2. The last arc has no successor and answers on both sides.
  return side == QelLawSideAfter && isAtEnd && arc < arcs ? arc + 1 : arc;
}

double QelCompositeLawKvo::EvalOnSide(double t, QelLawSide side, int order) const {
  const int arc = ChooseArc(t, side);
  return EvalOrder(arc, t, order);
}

int QelCompositeLawKvo::GetContinuityAtConstraint(int i, double tolerance) const {
  const double t = GetConstraintParam(i);
  // The ends have an arc on one side only, and the neighbouring parameters read below wouldn't
  // exist.
  if (i == 0 || i == GetNumberOfArcs()) return QelLawNoDiscontinuityKnown;
  double before[4], after[4];
  Eval(i, &t, 1, QelMathAtPoints, before, before + 1, before + 2, before + 3);
  Eval(i + 1, &t, 1, QelMathAtPoints, after, after + 1, after + 2, after + 3);
  // Derivatives round as the law does over the shorter arc, divided by its length: on short arcs that is more
  // than the tolerance.
  const double length = std::min(t - GetConstraintParam(i - 1), GetConstraintParam(i + 1) - t);
  double rounding = 0.0, power = 1.0;
  for (int order = 0; order < 4; ++order, power *= length)
    rounding = std::max(
        {rounding, kRounding * power * std::abs(before[order]), kRounding * power * std::abs(after[order])});
  // Dividing by the length once per order turns the rounding of the values into that of each
  // derivative. With length 0.01 and a value of 1 as the largest term it starts near 2.3e-13 and
  // reaches about 2.3e-9 for the second derivative; the value tolerance remains the least allowed.
  for (int order = 0; order < 4; ++order, rounding /= length) {
    // The caller's tolerance is for the values only; a negative one selects the default.
    const double allowed = order == 0 && tolerance >= 0 ? tolerance : std::max(GetValueTolerance(), rounding);
    // Returns the last order that agrees: -1 for a jump in the value, 0 for a kink. The negated
    // test makes a NaN count as a break.
    if (!(std::abs(before[order] - after[order]) <= allowed)) return order - 1;
  }
  return 3;
}

// The ends always count, also when a search fails.
QelMathInterval QelCompositeLawKvo::ComputeArcRange(int arc) const {
  const QelMathFunctionX* const f = GetShape().GetFunction(arc - 1);
  const double length = GetConstraintParam(arc) - GetConstraintParam(arc - 1);
  QelMathInterval range;
  range.AddInside(f->Eval(0.0));
  range.AddInside(f->Eval(length));

  const QelMathAttrString absolute("AbsoluteExtremum", 1);
  const QelMathAttrTolObject tolerance(GetToleranceObject());
  QelMathAttrScaleOption scale;
  GetScaleOptionAttribute(scale);
  QelMathAttrList attributes;
  attributes.Add(&absolute);
  attributes.Add(&tolerance);
  if (GetScaleOptionState() != 0) attributes.Add(&scale);
  QelMathSetOfPointsND points(1);
  for (const auto search : {&MinimizeFunctionX, &MaximizeFunctionX}) {
    search(f, {0.0, length}, points, &attributes, nullptr);
    // Only the position comes from the search. The function is evaluated there again, and the
    // result can widen the range but not narrow it.
    if (points.GetNumberOfPoints() > 0) range.AddInside(f->Eval(*points.GetPoint(0)));
  }
  return range;
}

// --- Dump

void QelCompositeLawKvo::Dump(QelKvoOutput& output) const {
  QelLawKvo::Dump(output);
  DumpSamples(output);
  output << " Dump CompositeLaw Values :\n"
         << " ---------------------\n"
         << "  - Number of functions   :" << GetNumberOfArcs() << "\n";
}
