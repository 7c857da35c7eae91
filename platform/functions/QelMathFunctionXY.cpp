/*
 * Gives a function of two variables its general behaviour, built from the single point and
 * interval forms of value and derivatives. The combined forms call the single ones, and grids and
 * EvalOrders are built on the combined form. ComputeOptimalImage finds a tight range: Chebyshev
 * models through samples answer for smooth functions without pieces, and boxes refined by interval
 * values answer for the rest. Minimize and Maximize share one search, which descends from the
 * lowest samples of a grid. The end of the code creates derived functions and sums, where
 * CreateCombination flattens and merges the terms before it asks for a closed form.
 */
#include "platform/functions/QelMathFunctionXY.h"

#include <algorithm>
#include <cmath>
#include <cstring>
#include <unordered_set>
#include <vector>

#include "platform/framework/QelReport.h"
#include "platform/functions/QelMathCombinationXY.h"
#include "platform/functions/QelMathCompositionUVX.h"
#include "platform/functions/QelMathDerivXY.h"
#include "platform/functions/QelMathImageXY.h"
#include "platform/functions/QelMathIsoparX.h"
#include "platform/functions/QelMathLinearXY.h"
#include "platform/functions/QelMathMeanValue.h"
#include "platform/functions/QelMathPiecewiseX.h"
#include "platform/functions/QelMathPiecewiseXY.h"
#include "platform/functions/QelMathRangeMemo.h"
#include "platform/functions/QelMathSolverX.h"
#include "platform/mathematics/QelMathAttr.h"
#include "platform/mathematics/QelMathSetOfPointsND.h"
#include "platform/mathematics/QelTolerance.h"

const std::uint32_t _QelNewThirdDeriv = 0xB000;

const char* QelMathFunctionXY::IsA() const { return "QelMathFunctionXY"; }

bool QelMathFunctionXY::IsAKindOf(const char* name) const {
  return (name && std::strcmp(name, "QelMathFunctionXY") == 0) || QelMathFunctionGeneral::IsAKindOf(name);
}

// The function's own tolerance object goes before the default one. EvalInterval relies on this,
// since it has no tolerance argument to pass on to the value form.
const QelTolerance& QelMathFunctionXY::GetWorkingTolerance() const {
  const QelTolerance* own = GetToleranceObject();
  return own ? *own : QelGetDefaultTolerance();
}

// Points

void QelMathFunctionXY::Eval(double x, double y, int mask, double* f, double* fx, double* fy, double* fxx,
                             double* fxy, double* fyy) const {
  // Pointers are written without a test, so each bit in the mask needs its whole group of outputs:
  // the first derivative needs both fx and fy, the second all three. Outputs whose bit isn't set
  // may be null.
  if (mask & QelMathValue) *f = Eval(x, y);
  if (mask & QelMathFirstDeriv) {
    *fx = EvalFirstDerivX(x, y);
    *fy = EvalFirstDerivY(x, y);
  }
  if (mask & QelMathSecondDeriv) {
    *fxx = EvalSecondDerivX2(x, y);
    *fxy = EvalSecondDerivXY(x, y);
    *fyy = EvalSecondDerivY2(x, y);
  }
}

void QelMathFunctionXY::EvalAllThirdDerivs(double x, double y, double* fxxx, double* fxxy, double* fxyy,
                                           double* fyyy) const {
  *fxxx = EvalThirdDerivX3(x, y);
  *fxxy = EvalThirdDerivX2Y(x, y);
  *fxyy = EvalThirdDerivXY2(x, y);
  *fyyy = EvalThirdDerivY3(x, y);
}

// Takes two passes, one up to the second derivative and one for the third. A class that can share
// work between them gains by overriding this, and EvalOrders profits as well, since it comes here
// for order 3.
void QelMathFunctionXY::EvalUpToThirdDeriv(double x, double y, double* f, double* fx, double* fy, double* fxx,
                                           double* fxy, double* fyy, double* fxxx, double* fxxy, double* fxyy,
                                           double* fyyy) const {
  Eval(x, y, QelMathUpToSecondDeriv, f, fx, fy, fxx, fxy, fyy);
  EvalAllThirdDerivs(x, y, fxxx, fxxy, fxyy, fyyy);
}

// Results lie in `out` by rising order, and within an order from x to y: f, fx, fy, fxx, fxy, fyy,
// fxxx, fxxy, fxyy, fyyy. So `out` needs room for 1, 3, 6 or 10 numbers for orders 0 to 3. An
// order outside 0 to 2 is treated as 3 and writes all ten.
void QelMathFunctionXY::EvalOrders(double x, double y, int order, double* out) const {
  switch (order) {
    case 0:
      out[0] = Eval(x, y);
      break;
    case 1:
      Eval(x, y, QelMathValue | QelMathFirstDeriv, out, out + 1, out + 2, nullptr, nullptr, nullptr);
      break;
    case 2:
      Eval(x, y, QelMathUpToSecondDeriv, out, out + 1, out + 2, out + 3, out + 4, out + 5);
      break;
    default:
      EvalUpToThirdDeriv(x, y, out, out + 1, out + 2, out + 3, out + 4, out + 5, out + 6, out + 7, out + 8,
                         out + 9);
  }
}

namespace {

// Result k of an output that may not be asked for.
double* At(double* results, int k) { return results ? results + k : nullptr; }

}  // namespace

// The second variable runs fastest: the result for (i, j) is at i * counts[1] + j. With counts {3,
// 4}, i = 2 and j = 1 give index 9. FindMinima reads its samples back in this layout. A count
// below 1 leaves the outputs untouched.
void QelMathFunctionXY::Eval(const QelMathIntervalND& box, const int* counts, int mask, double* f, double* fx,
                             double* fy, double* fxx, double* fxy, double* fyy) const {
  if (counts[0] < 1 || counts[1] < 1) return;
  for (int i = 0, k = 0; i < counts[0]; ++i) {
    const double x = QelMathSample(box[0].GetLow(), box[0].GetHigh(), i, counts[0]);
    for (int j = 0; j < counts[1]; ++j, ++k) {
      const double y = QelMathSample(box[1].GetLow(), box[1].GetHigh(), j, counts[1]);
      Eval(x, y, mask, At(f, k), At(fx, k), At(fy, k), At(fxx, k), At(fxy, k), At(fyy, k));
    }
  }
}

// Same layout as the regular grid, with y fastest, but at abscissae and ordinates that the caller
// chooses, such as the nodes of a Chebyshev model. The mask is cut down to value and first
// derivatives, because second derivatives would be written through the null pointers passed here.
void QelMathFunctionXY::EvalGrid(int nX, const double* xs, int nY, const double* ys, int mask, double* f,
                                 double* fx, double* fy) const {
  for (int i = 0, k = 0; i < nX; ++i) {
    for (int j = 0; j < nY; ++j, ++k) {
      Eval(xs[i], ys[j], mask & (QelMathValue | QelMathFirstDeriv), At(f, k), At(fx, k), At(fy, k), nullptr,
           nullptr, nullptr);
    }
  }
}

// Boxes

void QelMathFunctionXY::Eval(const QelMathInterval& x, const QelMathInterval& y, int mask, QelMathInterval* f,
                             QelMathInterval* fx, QelMathInterval* fy, QelMathInterval* fxx,
                             QelMathInterval* fxy, QelMathInterval* fyy,
                             const QelTolerance& tolerance) const {
  // As with points, each bit needs its whole group of outputs. Only the value form takes the
  // tolerance; the ranges of the derivatives don't depend on the one passed here.
  if (mask & QelMathValueRange) *f = Eval(x, y, tolerance);
  if (mask & QelMathFirstDerivRange) {
    *fx = EvalFirstDerivX(x, y);
    *fy = EvalFirstDerivY(x, y);
  }
  if (mask & QelMathSecondDerivRange) {
    *fxx = EvalSecondDerivX2(x, y);
    *fxy = EvalSecondDerivXY(x, y);
    *fyy = EvalSecondDerivY2(x, y);
  }
}

QelMathInterval QelMathFunctionXY::EvalInterval(const QelMathInterval& x, const QelMathInterval& y,
                                                int orderX, int orderY) const {
  // Both orders are packed into one key, so (1, 0) gives 4, (0, 1) gives 1 and (1, 1) gives 5. The
  // key is unique only while orderY is from 0 to 3. Total orders of three, such as (2, 1) with key
  // 9, end in the default: the whole line, which is still a valid bound.
  switch (orderX * 4 + orderY) {
    case 0:
      return Eval(x, y, GetWorkingTolerance());
    case 4:
      return EvalFirstDerivX(x, y);
    case 1:
      return EvalFirstDerivY(x, y);
    case 8:
      return EvalSecondDerivX2(x, y);
    case 5:
      return EvalSecondDerivXY(x, y);
    case 2:
      return EvalSecondDerivY2(x, y);
    default:
      return QelMathWholeLine();
  }
}

namespace {

// What an optimal image may exceed the range by: a hundredth of the resolution, at the scale of the values.
QelImagePrecision GetPrecision(const QelTolerance& tolerance, const QelMathAttrScaleOption* scale) {
  // The count stays 0 without a scale option, and then the values scale with the first power. The
  // array is read only when the option reports at least one entry, the first of which is taken.
  int count = 0;
  const int* powers = scale ? scale->GetPowerScaleF(count) : nullptr;
  const int power = count > 0 ? powers[0] : 1;
  return {0.01 * tolerance.GetUnscaledResolution() * tolerance.GetScalePower(power), 0.0};
}

}  // namespace

QelMathInterval QelMathFunctionXY::ComputeOptimalImage(const QelMathInterval& x, const QelMathInterval& y,
                                                       const QelTolerance& tolerance,
                                                       const QelMathAttrScaleOption* scale) const {
  // A named object and not a temporary, so that it lives until the computation below has returned.
  const QelMathRangeMemo memo(*this);
  // The intervals are put in order at this point because ComputeImage works with their lengths and
  // ends as they come.
  return ComputeImage(QelInOrder(x), QelInOrder(y), tolerance, scale);
}

namespace {

// Starts from the plain interval value and narrows it with the ranges of both slopes over the same
// box. The slopes vary less on smaller boxes, so this gains most once the box has been cut.
QelMathInterval EncloseByMeanValue(const QelMathFunctionXY& f, const QelMathInterval& x,
                                   const QelMathInterval& y, const QelTolerance& tolerance) {
  return QelNarrowByMeanValue(f.Eval(x, y, tolerance), {f.EvalFirstDerivX(x, y), f.EvalFirstDerivY(x, y)},
                              {x, y}, [&f](double u, double v) { return f.Eval(u, v); });
}

// Whether the function is made of something that changes its formula from patch to patch. Those that were
// looked at already are left out: many can be made of the same ones.
bool HasPieces(const QelMathFunctionGeneral* f, std::unordered_set<const QelMathFunctionGeneral*>& seen) {
  // A function met before gives false without hiding anything: had it contained pieces, the search
  // would already have ended with true. The set also ends the recursion if functions should refer
  // to each other in a circle. It has to be empty at the start of each new question.
  if (!f || !seen.insert(f).second) return false;
  // The first call only asks for the number of components, the second one fills an array of that
  // size. A piecewise function with a single piece has no change of formula itself, but its
  // components are still looked at.
  const int count = f->GetDirectComponents(0, nullptr);
  const bool isPiecewise =
      f->IsATypeOf(QelMathPiecewiseXY::kInfo.kind) || f->IsATypeOf(QelMathPiecewiseX::kInfo.kind);
  if (isPiecewise && count > 1) return true;
  std::vector<const QelMathFunctionGeneral*> components(static_cast<std::size_t>(count));
  f->GetDirectComponents(count, components.data());
  return std::any_of(components.begin(), components.end(),
                     [&](const QelMathFunctionGeneral* component) { return HasPieces(component, seen); });
}

// Half of what an image may exceed the range by is left to the range of polynomials, and half to what these
// miss, which counts twice.
QelImagePrecision GetSamplePrecision(const QelTolerance& tolerance, const QelMathAttrScaleOption* scale) {
  return {0.5 * GetPrecision(tolerance, scale).absolute, 0.0};
}

// Samples lie inside: a function that changes suddenly at a corner or side shows it only there.
bool FitsOnBorder(const QelMathFunctionXY& f, const QelChebyshevModel& model, const QelMathInterval& x,
                  const QelMathInterval& y, double precision) {
  // Compares function and model at the four corners and the four middles of the sides, leaving out
  // the centre. The model is evaluated in coordinates from -1 to 1: i = 0 and j = 2 stand for the
  // low end of x and the high end of y, which is (-1, 1).
  const double xs[] = {x.GetLow(), 0.5 * (x.GetLow() + x.GetHigh()), x.GetHigh()};
  const double ys[] = {y.GetLow(), 0.5 * (y.GetLow() + y.GetHigh()), y.GetHigh()};
  for (int i = 0; i < 3; ++i) {
    for (int j = 0; j < 3; ++j) {
      // Written as a negated comparison so that a NaN counts as a misfit.
      if ((i != 1 || j != 1) && !(std::abs(f.Eval(xs[i], ys[j]) - model.Eval(i - 1, j - 1)) <= precision))
        return false;
    }
  }
  return true;
}

// The range of one polynomial through samples, widened by what it misses; false when that is too much.
bool FindRangeBySamples(const QelMathFunctionXY& f, const QelMathInterval& x, const QelMathInterval& y,
                        int maxNodes, const QelImagePrecision& precision, QelMathInterval& range,
                        bool& isWorseInX) {
  // Tries 8 nodes a side, then 16 and so on up to maxNodes, which must be at least 8 and at most
  // kMaxNodes, the size of the sample buffer. `range` is written only on success.
  for (int nodes = 8; nodes <= maxNodes; nodes *= 2) {
    QelChebyshevModel model(nodes, x, y);
    double samples[QelChebyshevModel::kMaxNodes * QelChebyshevModel::kMaxNodes];
    f.EvalGrid(nodes, model.GetAbscissae(), nodes, model.GetOrdinates(), QelMathValue, samples, nullptr,
               nullptr);
    model.Fit(samples);
    // Set before the tests, because the caller needs it exactly when they fail: it tells which
    // side of the box to cut.
    isWorseInX = model.IsWorseInX();
    // The precision passed in is already half of the whole allowance. If that is 1e-8, the margin
    // may be 5e-9, so the model may discard 2.5e-9 at most. The border is checked last, as it
    // costs eight more evaluations.
    const double margin = 2.0 * model.GetDiscarded();
    if (!(margin <= precision.absolute) || !FitsOnBorder(f, model, x, y, precision.absolute)) continue;
    const QelMathInterval ofModel = model.GetRange(precision);
    range = {ofModel.GetLow() - margin, ofModel.GetHigh() + margin};
    return true;
  }
  return false;
}

// Whether the function is seen to change steadily: its derivatives have bounds, on parts of the box at least
// that are no smaller than what samples show. The box can be cut that many times.
bool IsSmooth(const QelMathFunctionXY& f, const QelMathInterval& x, const QelMathInterval& y, int cuts) {
  const QelMathInterval slope = x.GetLength() > 0.0 ? f.EvalFirstDerivX(x, y) : f.EvalFirstDerivY(x, y);
  if (slope.GetLow() > -QelMathInfinite && slope.GetHigh() < QelMathInfinite) return true;
  // With three cuts the smallest parts have an eighth of the sides, and there are at most 64 of
  // them. One such part without bounds is enough for the answer false.
  if (cuts == 0) return false;
  const double middleX = 0.5 * (x.GetLow() + x.GetHigh()), middleY = 0.5 * (y.GetLow() + y.GetHigh());
  for (const QelMathInterval& partX : {QelMathInterval(x.GetLow(), middleX), {middleX, x.GetHigh()}}) {
    for (const QelMathInterval& partY : {QelMathInterval(y.GetLow(), middleY), {middleY, y.GetHigh()}}) {
      if (!IsSmooth(f, partX, partY, cuts - 1)) return false;
      // Both halves of a side without length are the same interval, so the second is skipped here,
      // and likewise for x below. A segment then gives two parts for each cut instead of four.
      if (y.GetLength() == 0.0) break;
    }
    if (x.GetLength() == 0.0) break;
  }
  return true;
}

}  // namespace

// Samples show the range of one smooth function quickly. They would miss a bump on one patch of many, and
// what turns over at one place: there interval values must answer. Where these are too wide to count as an
// option, only what sticks out of the samples' range is searched, for less.
QelMathInterval QelMathFunctionXY::ComputeImage(const QelMathInterval& x, const QelMathInterval& y,
                                                const QelTolerance& tolerance,
                                                const QelMathAttrScaleOption* scale) const {
  // A box that is a single point has the value there as its exact range, and nothing needs to be
  // searched.
  if (x.GetLength() == 0.0 && y.GetLength() == 0.0) {
    const double f = Eval(x.GetLow(), y.GetLow());
    return {f, f};
  }
  constexpr int kCuts = 3;
  const bool hasIntervals = IsOption(QelMathValueRange);
  std::unordered_set<const QelMathFunctionGeneral*> seen;
  const bool hasPieces = HasPieces(this, seen);
  QelMathInterval known, common;
  // `known` is filled only when sampling succeeds. It is skipped for functions with pieces that
  // have interval values, as those are to answer. With pieces but no interval values, a sampled
  // range isn't the answer yet; it goes into the refinement below as what is known.
  const bool isSampled = (!hasIntervals || !hasPieces) && IsSmooth(*this, x, y, kCuts) &&
                         ComputeImageByChebyshev(x, y, known, tolerance, scale);
  // The interval value can still cut off some of the margin that was added to the samples' range.
  // If the two don't meet, the sampled range stands alone.
  if (isSampled && !hasPieces)
    return hasIntervals && common.SetToIntersection(Eval(x, y, tolerance), known) ? common : known;

  // The number of boxes follows from how useful the enclosures are: 4000 with interval values, 400
  // without them for functions with pieces, and 200 for the others.
  const int maxBoxes = hasIntervals ? 4000 : hasPieces ? 400 : 200;
  const QelImagePrecision precision{GetPrecision(tolerance, scale).absolute, hasIntervals ? 0.0 : 1e-3};
  const QelImagePrecision ofSamples = GetSamplePrecision(tolerance, scale);
  // Encloses one box and may enlarge `known` on the way. The mean value range is returned as it is
  // when it lies within `known`, since sampling could add nothing, and also for functions with
  // pieces or without bounded slope on this very box. Otherwise a single model of 8 nodes a side
  // is tried, and its range cuts down the returned one.
  const auto enclose = [&](const QelMathInterval& u, const QelMathInterval& v) {
    const QelMathInterval range = EncloseByMeanValue(*this, u, v, tolerance);
    if (hasPieces || range.IsIncludedIn(known) || !IsSmooth(*this, u, v, 0)) return range;
    QelMathInterval sampled;
    bool isWorseInX;
    if (!FindRangeBySamples(*this, u, v, 8, ofSamples, sampled, isWorseInX)) return range;
    known.AddInside(sampled);
    return common.SetToIntersection(range, sampled) ? common : range;
  };
  // Computed in a statement of its own: enclose can change `known`, and the arguments of one call
  // are evaluated in no fixed order.
  const QelMathInterval start = enclose(x, y);
  return QelRefineImage(
      x, y, start, precision, [this](double u, double v) { return Eval(u, v); }, enclose, maxBoxes, known);
}

QelMathInterval QelMathFunctionXY::RComputeOptimalImage(const QelMathInterval& x, const QelMathInterval& y,
                                                        const QelMathInterval& start,
                                                        const QelTolerance& tolerance,
                                                        const QelMathAttrScaleOption* scale) const {
  // Refines from a starting range that the caller provides. It encloses boxes by plain interval
  // values, without slopes or samples, so it asks less of the function than ComputeImage does.
  return QelRefineImage(
      QelInOrder(x), QelInOrder(y), start, GetPrecision(tolerance, scale),
      [this](double u, double v) { return Eval(u, v); },
      [&](const QelMathInterval& u, const QelMathInterval& v) { return Eval(u, v, tolerance); });
}

// Covers the box with parts that each have a good enough model and unites their ranges. Where no
// model fits, the part is halved across the direction in which the model is worse. `image` is
// written only when all parts succeed, so after false it still holds what the caller had.
bool QelMathFunctionXY::ComputeImageByChebyshev(const QelMathInterval& x, const QelMathInterval& y,
                                                QelMathInterval& image, const QelTolerance& tolerance,
                                                const QelMathAttrScaleOption* scale) const {
  constexpr int kMaxBoxes = 32;
  const QelImagePrecision precision = GetSamplePrecision(tolerance, scale);
  QelMathInterval whole;
  struct Box {
    QelMathInterval x, y;
  };
  Box waiting[kMaxBoxes];
  waiting[0] = {QelInOrder(x), QelInOrder(y)};
  for (int count = 1, boxes = 1; count > 0;) {
    const Box box = waiting[--count];
    QelMathInterval range;
    bool isWorseInX;
    if (FindRangeBySamples(*this, box.x, box.y, QelChebyshevModel::kMaxNodes, precision, range, isWorseInX)) {
      whole.AddInside(range);
      continue;
    }
    // Counts all boxes made so far, the cut ones included. It is 31 after 15 cuts, and the next
    // would make 33, so the search gives up there. At most 16 boxes wait at a time, which the
    // array holds with room to spare.
    if ((boxes += 2) > kMaxBoxes) return false;
    Box halves[2] = {box, box};
    // Refers to `box` and not to the halves, so it keeps its ends while these are overwritten.
    const QelMathInterval& cut = isWorseInX ? box.x : box.y;
    const double middle = 0.5 * (cut.GetLow() + cut.GetHigh());
    (isWorseInX ? halves[0].x : halves[0].y) = QelMathInterval(cut.GetLow(), middle);
    (isWorseInX ? halves[1].x : halves[1].y) = QelMathInterval(middle, cut.GetHigh());
    waiting[count++] = halves[0];
    waiting[count++] = halves[1];
  }
  image = whole;
  return true;
}

// Extremes

namespace {

// A point with sign * f as its value, so that lower is better for maxima too.
struct Extreme {
  double x, y, value;
};

// Goes down from a point to a minimum of sign * f in the box, by Newton steps where the function is convex,
// else and where they don't help along the gradient. `width` is the size of a first step.
Extreme Descend(const QelMathFunctionXY& function, double sign, const QelMathIntervalND& box,
                const double (&width)[2], Extreme p) {
  // The first lower point on the way, which the sides of the box bend.
  const auto walk = [&](double stepX, double stepY) {
    // Shortens the step until the value is really lower; a NaN counts as not lower. Each try is
    // clamped to the box: from 0.75 in [0, 1], a step of 1 ends at the side 1, as do its halves
    // 0.5 and 0.25, and only 0.125 reaches 0.875.
    for (int halving = 0; halving < 40; ++halving, stepX *= 0.5, stepY *= 0.5) {
      const double x = std::clamp(p.x + stepX, box[0].GetLow(), box[0].GetHigh());
      const double y = std::clamp(p.y + stepY, box[1].GetLow(), box[1].GetHigh());
      const double value = sign * function.Eval(x, y);
      if (!(value < p.value)) continue;
      // A tiny gain is still kept in p, but reported as no move, so that the iteration can end
      // instead of creeping on. For a width of 0.1 the limit is 1e-15.
      const bool isFar = std::abs(x - p.x) > 1e-14 * width[0] || std::abs(y - p.y) > 1e-14 * width[1];
      p = {x, y, value};
      return isFar;
    }
    return false;
  };
  for (int iteration = 0; iteration < 100; ++iteration) {
    // Holds f, fx, fy, fxx, fxy and fyy in this order, all multiplied by the sign, so that the
    // steps below are the same for minima and maxima.
    double v[6];
    function.EvalOrders(p.x, p.y, 2, v);
    for (double& value : v) value *= sign;
    // On a side of the box that the function wants to leave only the other variable moves.
    const bool isFreeX = !(v[1] > 0 ? p.x <= box[0].GetLow() : p.x >= box[0].GetHigh());
    const bool isFreeY = !(v[2] > 0 ? p.y <= box[1].GetLow() : p.y >= box[1].GetHigh());
    const double determinant = v[3] * v[5] - v[4] * v[4];
    bool hasMoved = false;
    // Positive fxx and determinant mean that the function is convex here, and the Newton step
    // leads towards a minimum. For x^2 + y^2 at (1, 2) the derivatives are 2, 4, 2, 0, 2 and the
    // determinant is 4, so the step is (-1, -2), straight to the origin. With one variable held at
    // a side, the same is done in the other alone.
    if (isFreeX && isFreeY && v[3] > 0 && determinant > 0) {
      hasMoved = walk((v[4] * v[2] - v[5] * v[1]) / determinant, (v[4] * v[1] - v[3] * v[2]) / determinant);
    } else if (isFreeX && !isFreeY && v[3] > 0) {
      hasMoved = walk(-v[1] / v[3], 0.0);
    } else if (isFreeY && !isFreeX && v[5] > 0) {
      hasMoved = walk(0.0, -v[2] / v[5]);
    }
    // Slopes are weighed by the width, so the variables may have different units, and the stronger
    // one moves by a full width. Slopes 3 and 1 with widths 0.1 and 0.2 give 0.3 and 0.2, hence
    // steps of -0.1 and about -0.133. If both are 0, the descent is over.
    const double alongX = isFreeX ? v[1] * width[0] : 0.0, alongY = isFreeY ? v[2] * width[1] : 0.0;
    const double longest = std::max(std::abs(alongX), std::abs(alongY));
    if (!hasMoved && !(longest > 0 && walk(-alongX / longest * width[0], -alongY / longest * width[1])))
      break;
  }
  return p;
}

// Samples a grid of 17 by 17 points and descends from each one that none of its neighbours
// undercuts. An extreme that lies between the samples without showing in them is not found.
int FindMinima(const QelMathFunctionXY& function, double sign, const QelMathIntervalND& box,
               QelMathSetOfPointsND& points, const QelMathAttrList* attributes) {
  constexpr int n = 17;
  // Comes before the early returns, so that a failed search leaves an empty set and not the points
  // of an earlier one.
  points.Reset();
  if (box[0].IsEmpty() || box[1].IsEmpty()) return QelMathNoSolution;
  const int counts[2] = {n, n};
  double f[n * n];
  function.Eval(box, counts, QelMathValue, f, nullptr, nullptr, nullptr, nullptr, nullptr);
  for (double& value : f) {
    // A single infinite or NaN sample ends the search, since the comparisons between neighbours
    // rely on finite numbers.
    if (!std::isfinite(value)) return QelMathNoSolution;
    value *= sign;
  }

  std::vector<Extreme> minima;
  // The spacing of the grid, a sixteenth of each side. It is 0 for a side without length; all
  // samples along it are then equal, and only the first can become a start.
  const double width[2] = {box[0].GetLength() / (n - 1), box[1].GetLength() / (n - 1)};
  const auto at = [&](int side, int i) {
    return QelMathSample(box[side].GetLow(), box[side].GetHigh(), i, n);
  };
  for (int i = 0; i < n; ++i) {
    for (int j = 0; j < n; ++j) {
      const double value = f[i * n + j];
      bool isLowest = true;
      // Points on the border are compared with the neighbours they have, so a corner can be a
      // start as well. For a constant function only the first sample, i = j = 0, remains, because
      // every other one has an equal neighbour before it.
      for (int k = std::max(i - 1, 0); k <= std::min(i + 1, n - 1); ++k) {
        for (int l = std::max(j - 1, 0); l <= std::min(j + 1, n - 1); ++l) {
          const double other = f[k * n + l];
          // Of equal neighbours the first counts.
          if (other < value || (other == value && (k < i || (k == i && l < j)))) isLowest = false;
        }
      }
      if (!isLowest) continue;
      minima.push_back(Descend(function, sign, box, width, {at(0, i), at(1, j), value}));
    }
  }
  // Puts the best extreme first: the lowest f when minimizing, the highest when maximizing. All
  // local ones are handed on, not just the best.
  std::stable_sort(minima.begin(), minima.end(),
                   [](const Extreme& a, const Extreme& b) { return a.value < b.value; });

  // The tolerance comes from the attribute or else from the default; the function's own isn't
  // consulted. Its length resolution is what AddNewPoint receives along with each point.
  const auto* given =
      attributes ? attributes->Find<QelMathAttrTolObject>(QelMathAttrTolObject::kName) : nullptr;
  const QelTolerance& tolerance = given ? given->GetToleranceObject() : QelGetDefaultTolerance();
  for (const Extreme& minimum : minima) {
    const double point[2] = {minimum.x, minimum.y};
    points.AddNewPoint(point, tolerance.GetLengthResolution());
  }
  return QelMathSolved;
}

}  // namespace

int QelMathFunctionXY::Minimize(const QelMathIntervalND& box, QelMathSetOfPointsND& points,
                                const QelMathAttrList* attributes, QelSoftwareConfiguration*) const {
  return FindMinima(*this, 1.0, box, points, attributes);
}

int QelMathFunctionXY::Maximize(const QelMathIntervalND& box, QelMathSetOfPointsND& points,
                                const QelMathAttrList* attributes, QelSoftwareConfiguration*) const {
  return FindMinima(*this, -1.0, box, points, attributes);
}

// Derived functions

QelMathFunctionXY* QelMathFunctionXY::CreateDerivX() const {
  return new QelMathDerivXY(this, QelMathDerivXY::X);
}

QelMathFunctionXY* QelMathFunctionXY::CreateDerivY() const {
  return new QelMathDerivXY(this, QelMathDerivXY::Y);
}

QelMathFunctionX* QelMathFunctionXY::CreateIsoparX(double x) const {
  return new QelMathIsoparX(this, QelMathIsoparX::X, x);
}

QelMathFunctionX* QelMathFunctionXY::CreateIsoparY(double y) const {
  return new QelMathIsoparX(this, QelMathIsoparX::Y, y);
}

QelMathFunctionX* QelMathFunctionXY::CreateCompositionX(const QelMathFunctionX* u,
                                                        const QelMathFunctionX* v) const {
  if (!u || !v) return QelNoObject();
  return new QelMathCompositionUVX(this, u, v);
}

// Copies and combinations

QelMathFunctionXY* QelMathFunctionXY::Duplicate() const { return DeepDuplicate(); }

// The one place to override for copies: by default Duplicate and DeepDuplicateWithTol both come
// here, the latter without its tolerance. A class that overrides none of the three gets
// QelNoObject() from each.
QelMathFunctionXY* QelMathFunctionXY::DeepDuplicate() const { return QelNoObject(); }

QelMathFunctionXY* QelMathFunctionXY::DeepDuplicateWithTol(const QelTolerance*) const {
  return DeepDuplicate();
}

// Null means that there is no closed form. CreateCombination then builds a general combination
// from the same terms.
QelMathFunctionXY* QelMathFunctionXY::FormalCombination(int, const QelMathFunctionXY* const*, const double*,
                                                        double) const {
  return nullptr;
}

QelMathFunctionXY* QelMathFunctionXY::CreateCombination(int n, const QelMathFunctionXY* const* functions,
                                                        const double* coefficients, double constant) {
  if (n < 1 || !functions || !coefficients || std::find(functions, functions + n, nullptr) != functions + n)
    return QelNoObject();
  // The terms that count, with those of combinations in place of these, each function once.
  std::vector<const QelMathFunctionXY*> terms;
  // Runs parallel to `terms`: factors[i] belongs to terms[i], so both are extended and shortened
  // together.
  std::vector<double> factors;
  // Functions are the same only if they are the same object; two equal copies remain two terms.
  const auto add = [&](const QelMathFunctionXY* function, double factor) {
    const auto found = std::find(terms.begin(), terms.end(), function);
    if (found != terms.end()) {
      factors[found - terms.begin()] += factor;
    } else {
      terms.push_back(function);
      factors.push_back(factor);
    }
  };
  for (int i = 0; i < n; ++i) {
    if (coefficients[i] == 0.0) continue;
    // Opens a combination by one level, and only a complete one; others enter as a single term.
    // For 2 * (3g + 4h + 5) + g the terms become g with 6 and h with 8, the constant grows by 10,
    // and the last g raises the first factor to 7.
    const auto* combination = dynamic_cast<const QelMathCombinationXY*>(functions[i]);
    if (!combination || !combination->IsComplete()) {
      add(functions[i], coefficients[i]);
      continue;
    }
    const int count = combination->GetNumberOfFunctions();
    for (int k = 0; k < count; ++k) {
      add(combination->GetFunction(k), coefficients[i] * combination->GetCoefficients()[k]);
    }
    // The coefficient after those of the functions is the constant of the combination.
    constant += coefficients[i] * combination->GetCoefficients()[count];
  }
  // Terms can cancel, as in f - f, and are dropped only now that all have been added. Going
  // backwards keeps the indices still to be visited valid while elements are erased.
  for (std::size_t i = terms.size(); i-- > 0;) {
    if (factors[i] != 0.0) continue;
    terms.erase(terms.begin() + static_cast<std::ptrdiff_t>(i));
    factors.erase(factors.begin() + static_cast<std::ptrdiff_t>(i));
  }
  // With nothing left the sum is a constant. This also guarantees a first term to ask for the
  // closed form below.
  if (terms.empty()) return new QelMathLinearXY(constant, 0.0, 0.0);

  const int count = static_cast<int>(terms.size());
  QelMathFunctionXY* closed = terms[0]->FormalCombination(count, terms.data(), factors.data(), constant);
  return closed ? closed : new QelMathCombinationXY(count, terms.data(), factors.data(), constant);
}

QelMathInterval ComputeOptimalImageFunctionXY(const QelMathFunctionXY* function, const QelMathInterval& x,
                                              const QelMathInterval& y, const QelTolerance& tolerance,
                                              const QelMathAttrScaleOption* scale, int,
                                              QelSoftwareConfiguration*) {
  // Without a function the whole line is returned, which contains any range, so that the caller
  // still gets an interval to work with.
  if (!function) {
    QelKvonull();
    return QelMathWholeLine();
  }
  return function->ComputeOptimalImage(x, y, tolerance, scale);
}
