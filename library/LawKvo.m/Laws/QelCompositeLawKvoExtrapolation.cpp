#include <algorithm>
#include <cmath>

#include "library/LawKvo.m/Laws/QelCompositeLawKvo.h"
#include "library/Shared.m/Creation/QelCreationChecks.h"
#include "platform/framework/QelGeometricObjectsErrors.h"
#include "platform/functions/QelMathPolynomX.h"
#include "platform/interfaces/QelGeometryCodes.h"
#include "platform/mathematics/QelTolerance.h"

// The continuation of a law beyond its ends. A quintic with value, slope and second derivative (f, f', f'')
// at one end and (e, 0, 0) at the other has, over a length L, the control values
//   f,  f + f' L / 5,  f + 2 f' L / 5 + f'' L^2 / 20,  e,  e,  e
// and stays between the least and the greatest of them. With e = f + 3 f' L / 5 + f'' L^2 / 10 the third one
// lies halfway between the second and e; with e = f + 2 f' L / 5 + f'' L^2 / 20 it is e. So the whole arc
// keeps within the bounds when the second control value and e do.

namespace {

constexpr double kFlat = 1e-8;  // slopes and second derivatives, at scale 1

// e as a polynomial of the length.
struct EndValue {
  double c0, c1, c2;
  double At(double length) const { return c0 + length * (c1 + length * c2); }
};

// The positive lengths below the greatest one at which the end value reaches a bound.
void AddRoots(const EndValue& e, double bound, double longest, std::vector<double>& lengths) {
  const double a = e.c2, b = e.c1, c = e.c0 - bound;
  const double discriminant = b * b - 4.0 * a * c;
  if (discriminant < 0.0) return;
  const double q = -0.5 * (b + std::copysign(std::sqrt(discriminant), b));
  for (const double root : {q / a, c / q}) {
    if (root > 0.0 && root < longest) lengths.push_back(root);
  }
}

// The middle of the longest lengths whose end value lies within the bounds; 0 when there are none.
double FindLength(const EndValue& e, const QelMathInterval& bounds, double longest, bool isStraight) {
  if (isStraight) {
    const double bound = e.c1 > 0.0 ? bounds.GetHigh() : bounds.GetLow();
    const double length = 0.5 * std::min(longest, (bound - e.c0) / e.c1);
    if (length > 0.0 && bounds.IsContaining(e.At(length))) return length;
  }
  std::vector<double> lengths{0.0, longest};
  AddRoots(e, bounds.GetLow(), longest, lengths);
  AddRoots(e, bounds.GetHigh(), longest, lengths);
  std::sort(lengths.begin(), lengths.end());
  for (std::size_t i = lengths.size() - 1; i > 0; --i) {
    const double middle = 0.5 * (lengths[i - 1] + lengths[i]);
    if (lengths[i] < QelMathInfinite && middle > 0.0 && bounds.IsContaining(e.At(middle))) return middle;
  }
  return 0.0;
}

}  // namespace

double QelCompositeLawKvo::GetDerivativeScale(int order) const {
  int xPower, fPower, reviewLevel;
  GetScaleOption(xPower, fPower, reviewLevel);
  return GetModelScale(fPower - order * xPower);
}

std::unique_ptr<QelMathFunctionX> QelCompositeLawKvo::MakeExtensionArc(double t, const double* data,
                                                                       QelMathInterval bounds, int direction,
                                                                       double& length) const {
  const double f = data[0], slope = direction * data[1], second = data[2];
  if (!(bounds.GetLow() < bounds.GetHigh()))
    QelGeometricObjectsInputError(QelErrorNotBelow)
        .SetParameters(2, "Min Value", "Max Value")
        .SetParameters(2, bounds.GetLow(), bounds.GetHigh())
        .Explain("Min Value: ", bounds.GetLow(), ", must be below the Max Value, ", bounds.GetHigh())
        .Throw("QelLawKvo", __LINE__);
  const double margin = GetValueTolerance();
  if (!(f >= bounds.GetLow() - margin && f <= bounds.GetHigh() + margin))
    QelGeometricObjectsInputError(QelErrorOutOfRange)
        .SetParameters(3, "Function Value", "Min Value", "Max Value")
        .SetParameters(3, f, bounds.GetLow(), bounds.GetHigh())
        .Explain("Function Value: ", f, ", must lie between ", bounds.GetLow(), " and ", bounds.GetHigh())
        .Throw("QelLawKvo", __LINE__);
  bounds.AddInside(f);

  const double relative = GetToleranceObject().GetRelative();
  const double curvatureScale = GetDerivativeScale(2);
  const double leastSlope = relative * GetDerivativeScale(1);
  const double longest = std::abs(slope) > leastSlope
                             ? 5.0 * ((slope > 0.0 ? bounds.GetHigh() : bounds.GetLow()) - f) / slope
                             : QelMathInfinite;
  EndValue e{};
  length = 0.0;
  for (const EndValue& attempt :
       {EndValue{f, 0.6 * slope, 0.1 * second}, EndValue{f, 0.4 * slope, 0.05 * second}}) {
    const bool isStraight = std::abs(attempt.c1) > leastSlope &&
                            attempt.c2 * attempt.c2 <= relative * curvatureScale * curvatureScale;
    e = attempt;
    length = FindLength(e, bounds, longest, isStraight);
    if (length > 0.0) break;
  }
  if (!(length > GetParamTolerance(0.0)))
    QelGeometricObjectsInputError(QelErrorBadData)
        .SetParameters(1, "Extension within the bounds")
        .SetParameters(2, bounds.GetLow(), bounds.GetHigh())
        .Throw("QelLawKvo", __LINE__);

  length = std::abs(t + direction * length - t);  // as the parameters will have it, also far from zero
  const double flatEnd[] = {e.At(length), 0.0, 0.0};
  return std::make_unique<QelMathPolynomX>(5, QelMathInterval(0.0, length), direction > 0 ? data : flatEnd,
                                           direction > 0 ? flatEnd : data, 0);
}

void QelCompositeLawKvo::AddExtension(const QelLawKvo& law, const QelMathInterval& bounds, int direction,
                                      std::vector<double>& params, Pieces& pieces) const {
  double start, end, data[3], length = 1.0;
  law.GetDomain(start, end);
  const double t = direction > 0 ? end : start;
  law.Eval(&t, 1, QelMathUpToSecondDeriv, data, data + 1, data + 2, nullptr);
  const bool isFlat =
      std::abs(data[1]) < kFlat * GetDerivativeScale(1) && std::abs(data[2]) < kFlat * GetDerivativeScale(2);
  std::unique_ptr<QelMathFunctionX> arc = isFlat ? std::make_unique<QelMathPolynomX>(0, data)
                                                 : MakeExtensionArc(t, data, bounds, direction, length);
  const double outerValue = arc->Eval(direction > 0 ? length : 0.0);
  auto constant = std::make_unique<QelMathPolynomX>(0, &outerValue);
  if (direction > 0) {
    params.insert(params.end(), {t + length, t + 2.0 * length});
    pieces.push_back(std::move(arc));
    pieces.push_back(std::move(constant));
  } else {
    params.insert(params.end(), {t - 2.0 * length, t - length});
    pieces.push_back(std::move(constant));
    pieces.push_back(std::move(arc));
  }
}

void QelCompositeLawKvo::SetC2Extrapolation(const QelLaw* law, double minValue, double maxValue, int mode) {
  const auto* const source = static_cast<const QelLawKvo*>(GetImplKvo(law));
  QelCheckPointer(source, "Law pointer");
  QelCheckNumber(minValue, "Min Value");
  QelCheckNumber(maxValue, "Max Value");
  int xPower, fPower, reviewLevel;
  if (source->GetScaleOption(xPower, fPower, reviewLevel) != 0) SetScaleOption(xPower, fPower, reviewLevel);

  const QelMathInterval bounds(minValue, maxValue);
  const bool isBefore = mode == QelLawExtrapolateBoth || mode == QelLawExtrapolateStart;
  const bool isBehind = mode == QelLawExtrapolateBoth || mode == QelLawExtrapolateEnd;
  std::vector<double> params;
  Pieces pieces;
  if (isBefore) AddExtension(*source, bounds, -1, params, pieces);
  for (int arc = 1; arc <= source->GetNumberOfArcs(); ++arc) {
    params.push_back(source->GetConstraintParam(arc - 1));
    pieces.push_back(source->MakeEquation(arc));
  }
  params.push_back(source->GetConstraintParam(source->GetNumberOfArcs()));
  if (isBehind) AddExtension(*source, bounds, 1, params, pieces);
  CheckNewParameters(params, 0);
  SetShape(params, std::move(pieces));
  if (!isBefore && !isBehind) SetPeriodic(source->IsPeriodic());
}
