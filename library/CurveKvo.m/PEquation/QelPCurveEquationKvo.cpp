/*
 * Describes a curve on a surface by two functions of one parameter, one for each surface
 * coordinate. The functions as given stay in _definition, with the map and the growth gathered
 * since; _moved holds the functions that result, or null where the given one still serves. Each
 * motion is joined to the earlier ones and MakeMoved starts again from the given functions, so
 * they don't pile up. Evaluation, comparison and copies of the equation read the present functions
 * through Coordinate.
 */
#include "library/CurveKvo.m/PEquation/QelPCurveEquationKvo.h"

#include <algorithm>
#include <cmath>
#include <utility>

#include "library/Shared.m/QelGeometryClass.h"
#include "platform/functions/QelMathLinearX.h"
#include "platform/interfaces/QelSurface.h"

QEL_KVO_CLASS_ENTRY(QelPCurveEquation, QelPCurveEquationKvo)

// --- Set-up

namespace {

// Refuses a function without good values, such as one with a coefficient that is infinite or no number. Of a
// fraction with an infinite denominator only the derivative tells. There can be a pole at an end.
void CheckFunction(const QelMathFunctionX* function, double start, double end) {
  QelCheckPointer(function, "Function");
  double orders[2] = {};
  // Value and derivative are taken at the middle only, such as t = 3 for 2 to 4. A bad value
  // elsewhere isn't noticed here.
  function->EvalOrders(0.5 * (start + end), 1, orders);
  QelCheckNumbers(2, orders, "Function");
}

}  // namespace

void QelPCurveEquationKvo::CheckRanges(double start, double end, double maxStart, double maxEnd) const {
  const double limits[] = {start, end, maxStart, maxEnd};
  // This has to come first: a length that is no number would pass the comparison below.
  QelCheckNumbers(4, limits, "Limits");
  const auto check = [&](const char* name, double length) {
    const double least = GetToleranceObject().GetTinyLength();
    // Reversed limits fail here too: from 3 to 1 the length is -2.
    if (length < least)
      QelGeometricObjectsInputError(QelErrorNotAbove)
          .SetParameters(2, name, 0.0)
          .Explain(name, ": ", length, ", must be at least ", least)
          .Throw("QelPCurveEquationKvo", __LINE__);
  };
  check("End - Start", end - start);
  check("MaxEnd - MaxStart", maxEnd - maxStart);
}

// The copy is made with this model's tolerances and belongs to the caller, so the given function
// can be changed or deleted afterwards.
std::unique_ptr<QelMathFunctionX> QelPCurveEquationKvo::CopyOf(const QelMathFunctionX& function) const {
  return std::unique_ptr<QelMathFunctionX>(function.DeepDuplicateWithTol(&GetToleranceObject()));
}

void QelPCurveEquationKvo::Set(const QelMathFunctionX* u, const QelMathFunctionX* v, double start, double end,
                               double maxStart, double maxEnd, QelSurface* support) {
  QelSurface* const own = CheckSurfacePointer(support);
  CheckRanges(start, end, maxStart, maxEnd);
  CheckFunction(u, start, end);
  CheckFunction(v, start, end);
  // Checks and copies come before the first change, so a refused argument leaves the curve as it
  // was. The new definition starts with the identity map and a growth of 1.
  Definition definition{{CopyOf(*u), CopyOf(*v)}, {}, 1};
  SubscribeToSupport(own);
  _definition = std::move(definition);
  _moved = {};
  _start = start;
  _end = end;
  _maxStart = maxStart;
  _maxEnd = maxEnd;
  DefinitionHasChanged();
}

// Replaces one coordinate, k being 0 for U and 1 for V. The new function is read in the curve's
// present parameter, and the limits stay.
void QelPCurveEquationKvo::SetEquation(int k, const QelMathFunctionX* function) {
  CheckFunction(function, _start, _end);
  // The function can be made of the curve's own.
  Definition definition;
  definition.given[k] = CopyOf(*function);
  // The other coordinate is copied with its motions already worked in. That is why the new
  // definition can start without a map and _moved can be emptied.
  definition.given[1 - k] = CopyOf(Coordinate(1 - k));
  _definition = std::move(definition);
  _moved = {};
  DefinitionHasChanged();
}

// --- Limits and parameters

void QelPCurveEquationKvo::SetLimits(const QelCrvLimits& limits) {
  double start, end;
  CheckLimits(limits, start, end);
  // The greatest limits don't change, but the test takes all four values together.
  CheckRanges(start, end, _maxStart, _maxEnd);
  StoreLimits(start, end);
}

bool QelPCurveEquationKvo::IsClosed() const {
  // A negative value means not yet known. Without a support the answer isn't kept, since it would
  // otherwise outlast that state.
  signed char isClosed = _isClosed;
  if (isClosed < 0) {
    if (!GetImplKvo(GetSupport())) return DoEndsMeet();  // reported
    _isClosed = isClosed = DoEndsMeet();
  }
  return isClosed == 1;
}

// Estimates how far rounding of the parameter can move the point in the surface parameters: the
// largest of five samples of speed times |t|, multiplied by the numerical tolerance. With u = 3t
// and v constant, a sample at t = 10 counts 30. Samples at 0 count nothing.
double QelPCurveEquationKvo::GetParamResolution(const QelCrvLimits& limits) const {
  const double low = limits.GetLow().GetLocalParam(), high = limits.GetHigh().GetLocalParam();
  double most = 0;
  for (int i = 0; i < 5; ++i) {
    const double t = QelMathSample(low, high, i, 5);
    most = std::max(most,
                    (std::abs(Coordinate(0).EvalFirstDeriv(t)) + std::abs(Coordinate(1).EvalFirstDeriv(t))) *
                        std::abs(t));
  }
  return most * GetToleranceObject().GetNumerical();
}

// --- Evaluation

void QelPCurveEquationKvo::EvalOrdersUV(const QelCrvParam& param, int order, QelMathVector2D* out) const {
  const double t = param.GetLocalParam();
  // There is room for the value and three derivatives, so order may be 3 at most; out needs order
  // + 1 places.
  double u[4], v[4];
  Coordinate(0).EvalOrders(t, order, u);
  Coordinate(1).EvalOrders(t, order, v);
  for (int k = 0; k <= order; ++k) out[k] = {u[k], v[k]};
}

QelCurveEquationUV QelPCurveEquationKvo::GetArcEquationUV(int) const {
  return {CopyOf(Coordinate(0)), CopyOf(Coordinate(1))};
}

// --- Changes

void QelPCurveEquationKvo::DropCaches() {
  _isClosed = -1;
  QelMonoArcPCurveKvo::DropCaches();
}

// --- Copies and motions

void QelPCurveEquationKvo::CopyDefinition(const QelCurveKvo& source, QelCloneManager&) {
  const auto& curve = static_cast<const QelPCurveEquationKvo&>(source);
  const Definition& from = curve._definition;
  Definition definition{{CopyOf(*from.given[0]), CopyOf(*from.given[1])}, from.map, from.growth};
  // The moved functions are built anew from the copied ones. This comes before the members change,
  // so a failure leaves the old definition in place.
  _moved = MakeMoved(definition);
  _definition = std::move(definition);
  CopyLimits(curve);
  _maxStart = curve._maxStart;
  _maxEnd = curve._maxEnd;
}

// Coordinate k becomes the sum of the given functions weighted by row k of the matrix, plus the
// shift, read at t / growth. For u' = 2u + 1, U = t * t and a growth of 2, the value at t = 4 is
// U(2) = 4, and so 9.
QelCurveEquationUV QelPCurveEquationKvo::MakeMoved(const Definition& definition) {
  const auto& [given, map, growth] = definition;
  const auto make = [&](int k) -> std::unique_ptr<QelMathFunctionX> {
    // A function that doesn't count is left out: 0 * V is no number where V has a pole.
    const QelMathFunctionX* terms[2];
    double coefficients[2];
    int count = 0;
    for (const int i : {0, 1}) {
      const double coefficient = map.GetMatrix()(k, i);
      if (coefficient == 0) continue;
      terms[count] = given[i].get();
      coefficients[count++] = coefficient;
    }
    const double shift = map.GetVector()[k];
    // With both weights zero, the coordinate is constant at the shift.
    if (count == 0) return std::make_unique<QelMathLinearX>(shift, 0);
    const bool isGiven = count == 1 && terms[0] == given[k].get() && coefficients[0] == 1 && shift == 0;
    // Null stands for the given function itself, which saves a copy of it.
    if (isGiven && growth == 1) return nullptr;
    const std::unique_ptr<const QelMathFunctionX> sum(
        QelMathFunctionX::CreateCombination(count, terms, coefficients, shift));
    if (growth == 1) return std::unique_ptr<QelMathFunctionX>(sum->DeepDuplicate());
    const QelMathLinearX shrink(0, 1 / growth);
    const std::unique_ptr<const QelMathFunctionX> composed(
        QelMathFunctionX::CreateCompositionX(sum.get(), &shrink));
    // The duplicate has to stand on its own, since sum and shrink go away on return.
    return std::unique_ptr<QelMathFunctionX>(composed->DeepDuplicate());
  };
  return {make(0), make(1)};
}

QelMathTransformation1D QelPCurveEquationKvo::TransformDefinitionUV(
    const QelMathTransformation2D& transformation, double growth) {
  Definition& own = _definition;
  // The new map acts after the earlier ones: u + 1 after 2u gives 2u + 1.
  const QelMathTransformation2D map = transformation * own.map;
  double coefficients[6];
  map.GetCoef(coefficients);
  // The first four coefficients are the matrix, the last two the shift. The product is tested, not
  // the new map alone, since maps that are fine one by one can together reach a point or overflow.
  const bool isPoint = std::all_of(coefficients, coefficients + 4, [](double c) { return c == 0; });
  const bool isFinite =
      std::all_of(coefficients, coefficients + 6, [](double c) { return std::isfinite(c); });
  if (isPoint || !isFinite) RefuseOperation("ApplyTransformation2D");

  // MakeMoved reads the new values from the definition. If it throws, both are put back and _moved
  // still fits them.
  const QelMathTransformation2D formerMap = std::exchange(own.map, map);
  const double formerGrowth = std::exchange(own.growth, own.growth * growth);
  try {
    _moved = MakeMoved(own);
  } catch (...) {
    own.map = formerMap;
    own.growth = formerGrowth;
    throw;
  }
  // The limits grow with the parameter: with a growth of 2, the range 1 to 3 becomes 2 to 6, and t
  // = 4 reads the given functions at 2 as before. As growth is positive, the order stays.
  for (double* const limit : {&_start, &_end, &_maxStart, &_maxEnd}) *limit *= growth;
  return {growth, 0};
}

// --- Comparison and dump

bool QelPCurveEquationKvo::CompareDefinitionUV(const QelPCurveKvo& other, QelCompareContext& context,
                                               QelCompareResult& result) const {
  // The other curve must be of this class. The present functions are compared, not the given ones
  // and their maps, so curves that came to the same shape in different ways can still be equal.
  const auto& curve = static_cast<const QelPCurveEquationKvo&>(other);
  const double tolerance = context.GetTolerance();
  return CompareLimits(curve, context, result) && SameData(_maxStart, curve._maxStart, tolerance, result) &&
         SameData(_maxEnd, curve._maxEnd, tolerance, result) &&
         SameData(&Coordinate(0), &curve.Coordinate(0), tolerance, result) &&
         SameData(&Coordinate(1), &curve.Coordinate(1), tolerance, result);
}

std::size_t QelPCurveEquationKvo::GetDynamicMemoryBytes() const {
  std::size_t bytes = QelMonoArcPCurveKvo::GetDynamicMemoryBytes();
  for (const QelCurveEquationUV* const functions : {&_definition.given, &_moved})
    for (const auto& function : *functions) bytes += function ? function->GetEstimatedMemoryBytes() : 0;
  return bytes;
}

void QelPCurveEquationKvo::Dump(QelKvoOutput& output) const {
  output << " Dump PCurveEquation values :\n"
         << " ______________________\n"
         << " Limits going from " << _start << " to " << _end << "\n"
         << " MaxLimits going from " << _maxStart << " to " << _maxEnd << "\n";
  // The support is left out when it has no implementation to describe.
  if (GetImplKvo(GetSupport())) DumpSupport(output);
}
