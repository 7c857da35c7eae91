#include "platform/functions/QelMathOptimalImage.h"

#include <algorithm>
#include <cmath>

#include "platform/functions/QelMathFunctionX.h"
#include "platform/functions/QelMathScaledTolerances.h"
#include "platform/functions/QelMathSignChange.h"

namespace {

bool IsWholeLine(const QelMathInterval& y) {
  return y.GetLow() <= -QelMathInfinite && y.GetHigh() >= QelMathInfinite;
}

struct Part {
  QelMathInterval x;
  QelMathInterval y;
};

// How far the part's range sticks out of what the function is known to reach.
double Excess(const Part& part, const QelMathInterval& reached) {
  return std::max(part.y.GetHigh() - reached.GetHigh(), reached.GetLow() - part.y.GetLow());
}

// Encloses the values on a part, of which the ends and the middle are added to what is reached.
Part MakePart(const QelMathFunctionX& f, const QelMathInterval& x, QelMathInterval& reached) {
  Part part{x, f.Eval(x)};
  const double middle = 0.5 * (x.GetLow() + x.GetHigh());
  const double value = f.Eval(middle);
  reached.AddInside(value);
  const QelMathInterval slope = f.EvalFirstDeriv(x);
  if (IsWholeLine(slope)) return part;
  QelMathInterval tighter;
  if (slope.GetLow() >= 0.0 || slope.GetHigh() <= 0.0) {  // monotone
    tighter.AddInside(f.Eval(x.GetLow()));
    tighter.AddInside(f.Eval(x.GetHigh()));
  } else {  // mean value theorem
    tighter = slope * (x - middle) + value;
  }
  QelMathInterval common;
  if (common.SetToIntersection(part.y, tighter)) part.y = common;
  return part;
}

// Without interval values: samples, refined where the derivative changes its sign, and a margin.
QelMathInterval EstimateImage(const QelMathFunctionX& f, const QelMathInterval& x) {
  constexpr int kSamples = 33;
  constexpr double kMargin = 0.01;
  QelMathInterval reached;
  double t0 = x.GetLow(), slope0 = 0.0;
  for (int i = 0; i < kSamples; ++i) {
    const double t = QelMathSample(x.GetLow(), x.GetHigh(), i, kSamples);
    double value[2];
    f.EvalOrders(t, 1, value);
    if (!std::isfinite(value[0])) return QelMathWholeLine();
    reached.AddInside(value[0]);
    if (slope0 * value[1] < 0.0)
      reached.AddInside(f.Eval(
          QelMathFindSignChange([&f](double s) { return f.EvalFirstDeriv(s); }, t0, slope0, t, value[1])));
    t0 = t;
    slope0 = value[1];
  }
  const double margin = kMargin * reached.GetLength();
  return {reached.GetLow() - margin, reached.GetHigh() + margin};
}

}  // namespace

QelMathInterval QelMathRefinedImage(const QelMathFunctionX& f, const QelMathInterval& x,
                                    const QelTolerance& tolerance, const QelMathAttrScaleOption* scale) {
  constexpr int kMaxParts = 128;  // two evaluations for each
  constexpr double kRelative = 1e-3;
  if (x.IsEmpty()) return x;
  QelMathInterval reached;
  reached.AddInside(f.Eval(x.GetLow()));
  if (x.GetLow() == x.GetHigh()) return reached;
  reached.AddInside(f.Eval(x.GetHigh()));
  // A function without interval values has none at a single abscissa either. Others can have none over the
  // whole interval, where a denominator seems to reach 0, and have them over its parts.
  const double middle = 0.5 * (x.GetLow() + x.GetHigh());
  if (IsWholeLine(f.Eval(x)) && IsWholeLine(f.Eval(QelMathInterval(middle, middle))))
    return EstimateImage(f, x);
  const double resolution = QelMathScaledTolerances(tolerance, scale).GetResolutionF();
  Part parts[kMaxParts] = {MakePart(f, x, reached)};
  int count = 1;
  for (; count < kMaxParts; ++count) {
    Part* const worst = std::max_element(parts, parts + count, [&reached](const Part& a, const Part& b) {
      return Excess(a, reached) < Excess(b, reached);
    });
    if (!(Excess(*worst, reached) > std::max(resolution, kRelative * reached.GetLength()))) break;
    const double cut = 0.5 * (worst->x.GetLow() + worst->x.GetHigh());
    parts[count] = MakePart(f, {cut, worst->x.GetHigh()}, reached);
    *worst = MakePart(f, {worst->x.GetLow(), cut}, reached);
  }
  for (int i = 0; i < count; ++i) reached.AddInside(parts[i].y);
  return {std::max(reached.GetLow(), -QelMathInfinite), std::min(reached.GetHigh(), QelMathInfinite)};
}
