/*
 * Derives what a surface equation does not give itself from its values at points. Point
 * derivatives are central differences, nested for the higher orders through virtual calls, so an
 * override at a lower order is used by those above. Boxes go through EncloseBySampling, which
 * samples the matching point evaluator, fits polynomials and halves the box where the fit is poor.
 * Overriding a point evaluator therefore also changes its box.
 */
#include "platform/functions/QelMathBasisFunctionXY.h"

#include <algorithm>
#include <cmath>
#include <cstring>

#include "platform/functions/QelMathImageXY.h"
#include "platform/mathematics/QelTolerance.h"

namespace {

// Large enough for functions that reuse a cosine for nearly equal arguments, small enough for an error of
// about 2e-9.
double GetDifferenceStep(const QelTolerance& tolerance, int scalePower) {
  // The step depends on the scale and not on the point. The second term takes over when the scale
  // is so small that the first would fall below four times the numerical tolerance.
  return std::max(1e-4 * tolerance.GetScalePower(scalePower), 4.0 * tolerance.GetNumerical());
}

// The central difference of a function of one variable, over the step really taken.
template <class F>
double Differentiate(const F& f, double t, double step) {
  const double low = t - step, high = t + step;
  return (f(high) - f(low)) / (high - low);
}

}  // namespace

// The steps are computed once, here, while the tolerance is kept as a pointer and must outlive
// this object.
QelMathBasisFunctionXY::QelMathBasisFunctionXY(const QelTolerance& tolerance, int scalePowerX,
                                               int scalePowerY)
    : _tolerance(&tolerance),
      _stepX(GetDifferenceStep(tolerance, scalePowerX)),
      _stepY(GetDifferenceStep(tolerance, scalePowerY)) {}

const char* QelMathBasisFunctionXY::IsA() const { return "QelMathBasisFunctionXY"; }

bool QelMathBasisFunctionXY::IsAKindOf(const char* name) const {
  // strcmp must not get a null name, which goes on to the base class instead.
  return (name && std::strcmp(name, "QelMathBasisFunctionXY") == 0) || QelMathFunctionXY::IsAKindOf(name);
}

bool QelMathBasisFunctionXY::IsATypeOf(int code) const {
  return code == 1 || QelMathFunctionXY::IsATypeOf(code);
}

const QelTolerance* QelMathBasisFunctionXY::GetToleranceObject() const { return _tolerance; }

// Points

double QelMathBasisFunctionXY::EvalFirstDerivX(double x, double y) const {
  return Differentiate([&](double t) { return Eval(t, y); }, x, _stepX);
}
double QelMathBasisFunctionXY::EvalFirstDerivY(double x, double y) const {
  return Differentiate([&](double t) { return Eval(x, t); }, y, _stepY);
}
double QelMathBasisFunctionXY::EvalSecondDerivX2(double x, double y) const {
  return Differentiate([&](double t) { return EvalFirstDerivX(t, y); }, x, _stepX);
}
double QelMathBasisFunctionXY::EvalSecondDerivXY(double x, double y) const {
  // The mixed derivative is the y difference of the x derivative, so it gains from an override of
  // EvalFirstDerivX, not from one of EvalFirstDerivY.
  return Differentiate([&](double t) { return EvalFirstDerivX(x, t); }, y, _stepY);
}
double QelMathBasisFunctionXY::EvalSecondDerivY2(double x, double y) const {
  return Differentiate([&](double t) { return EvalFirstDerivY(x, t); }, y, _stepY);
}
double QelMathBasisFunctionXY::EvalThirdDerivX3(double x, double y) const {
  return Differentiate([&](double t) { return EvalSecondDerivX2(t, y); }, x, _stepX);
}
double QelMathBasisFunctionXY::EvalThirdDerivX2Y(double x, double y) const {
  // Built on the mixed derivative: without overrides this takes differences in x, then y, then x
  // again, eight values in all.
  return Differentiate([&](double t) { return EvalSecondDerivXY(t, y); }, x, _stepX);
}
double QelMathBasisFunctionXY::EvalThirdDerivXY2(double x, double y) const {
  // Built on the second derivative in y, so only the outer difference uses the step in x.
  return Differentiate([&](double t) { return EvalSecondDerivY2(t, y); }, x, _stepX);
}
double QelMathBasisFunctionXY::EvalThirdDerivY3(double x, double y) const {
  return Differentiate([&](double t) { return EvalSecondDerivY2(x, t); }, y, _stepY);
}

// Boxes

namespace {

// Polynomials through 8 x 8 samples, on parts of the box that are halved until what the polynomials may miss
// is small against the width found.
template <class F>
QelMathInterval EncloseBySampling(const QelMathInterval& x, const QelMathInterval& y, const F& f) {
  // An empty side leaves nothing to sample, and the image is empty.
  if (x.IsEmpty() || y.IsEmpty()) return {};
  constexpr int kMaxParts = 64, n = 8;
  // A stack of parts still to do. A split takes one off and puts two on, so there are never more
  // waiting than `parts`, and kMaxParts places are enough. At the limit, 64 accepted parts and 63
  // split ones make 127 fits of 64 samples, or 8128 calls of f.
  QelMathIntervalND waiting[kMaxParts];
  waiting[0] = {x, y};
  int count = 1, parts = 1;
  QelMathInterval image;
  while (count > 0) {
    // A copy, because the split below overwrites the place it came from.
    const QelMathIntervalND part = waiting[--count];
    QelChebyshevModel model(n, part[0], part[1]);
    double samples[n * n];
    // Starts from the image of the parts already done, so a part is judged against the whole width
    // known so far and a flat part is not split needlessly.
    QelMathInterval found = image;
    for (int i = 0; i < n; ++i) {
      for (int j = 0; j < n; ++j) {
        samples[i * n + j] = f(model.GetAbscissae()[i], model.GetOrdinates()[j]);
        found.AddInside(samples[i * n + j]);
      }
    }
    model.Fit(samples);
    const double discarded = model.GetDiscarded();
    // Without a finite estimate there is nothing to widen by, so the whole line is returned,
    // whatever other parts have given.
    if (!std::isfinite(discarded)) return QelMathWholeLine();
    // Derivatives that are differences carry noise, which no halving removes.
    const double noise = 1e-8 * std::max(std::abs(found.GetLow()), std::abs(found.GetHigh()));
    // For values found in [0, 10] up to 1e-2 may be discarded, plus noise of 1e-7. For a constant
    // the width is zero, and the noise term alone lets the part pass. Once the limit of parts is
    // reached, each remaining part is accepted as it is, at the price of a wider result.
    if (discarded <= 1e-3 * found.GetLength() + noise || parts == kMaxParts) {
      const QelMathInterval range = model.GetRange({noise, 1e-3});
      // Twice the discarded amount is added at both ends: a range of [1, 2] with 0.001 discarded
      // becomes [0.998, 2.002].
      image.AddInside(QelMathInterval(range.GetLow() - 2.0 * discarded, range.GetHigh() + 2.0 * discarded));
      continue;
    }
    const int side = model.IsWorseInX() ? 0 : 1;
    const double middle = 0.5 * (part[side].GetLow() + part[side].GetHigh());
    // Both new places first get the full part, then each has one side cut down to its half; the
    // other side stays. The upper half lies on top and is done next.
    waiting[count] = waiting[count + 1] = part;
    waiting[count++][side] = QelMathInterval(part[side].GetLow(), middle);
    waiting[count++][side] = QelMathInterval(middle, part[side].GetHigh());
    ++parts;
  }
  return image;
}

}  // namespace

QelMathInterval QelMathBasisFunctionXY::Eval(const QelMathInterval& x, const QelMathInterval& y,
                                             const QelTolerance&) const {
  return EncloseBySampling(x, y, [this](double u, double v) { return Eval(u, v); });
}
QelMathInterval QelMathBasisFunctionXY::EvalFirstDerivX(const QelMathInterval& x,
                                                        const QelMathInterval& y) const {
  return EncloseBySampling(x, y, [this](double u, double v) { return EvalFirstDerivX(u, v); });
}
QelMathInterval QelMathBasisFunctionXY::EvalFirstDerivY(const QelMathInterval& x,
                                                        const QelMathInterval& y) const {
  return EncloseBySampling(x, y, [this](double u, double v) { return EvalFirstDerivY(u, v); });
}
QelMathInterval QelMathBasisFunctionXY::EvalSecondDerivX2(const QelMathInterval& x,
                                                          const QelMathInterval& y) const {
  return EncloseBySampling(x, y, [this](double u, double v) { return EvalSecondDerivX2(u, v); });
}
QelMathInterval QelMathBasisFunctionXY::EvalSecondDerivXY(const QelMathInterval& x,
                                                          const QelMathInterval& y) const {
  return EncloseBySampling(x, y, [this](double u, double v) { return EvalSecondDerivXY(u, v); });
}
QelMathInterval QelMathBasisFunctionXY::EvalSecondDerivY2(const QelMathInterval& x,
                                                          const QelMathInterval& y) const {
  return EncloseBySampling(x, y, [this](double u, double v) { return EvalSecondDerivY2(u, v); });
}

QelMathInterval QelMathBasisFunctionXY::EvalInterval(const QelMathInterval& x, const QelMathInterval& y,
                                                     int orderX, int orderY) const {
  // Only third derivatives are sampled here; other orders are left to the base class.
  if (orderX + orderY != 3) return QelMathFunctionXY::EvalInterval(x, y, orderX, orderY);
  return EncloseBySampling(x, y, [this, orderY](double u, double v) {
    double thirds[4];
    EvalAllThirdDerivs(u, v, thirds, thirds + 1, thirds + 2, thirds + 3);
    // The four third derivatives are ordered by their order in y: X3, X2Y, XY2, Y3. For orderX = 2
    // and orderY = 1 this picks thirds[1], the X2Y one.
    return thirds[orderY];
  });
}
