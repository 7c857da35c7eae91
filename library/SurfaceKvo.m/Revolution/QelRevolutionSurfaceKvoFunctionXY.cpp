/*
 * Evaluates one coordinate of a turned profile, or a combination of coordinates, as a function of
 * x along the profile and y around the axis. The constructor splits the direction d into three
 * fixed vectors, so that values, derivatives and enclosures all come down to products of these
 * with the profile's arm. Exact ranges at a single x and interval enclosures over a box are joined
 * in ComputeImage, which cuts boxes until the two agree closely enough. An incomplete function
 * gives lost values or the whole line instead of reading its profile.
 */
#include "library/SurfaceKvo.m/Revolution/QelRevolutionSurfaceKvoFunctionXY.h"

#include <algorithm>
#include <cmath>
#include <memory>
#include <utility>
#include <vector>

#include "platform/functions/QelMathRangeMemo.h"
#include "platform/mathematics/QelTolerance.h"

// For d = X and the axis Z, _cosine is (1, 0, 0), _sine is (0, -1, 0) and _height is zero, which
// gives the familiar arm_x * cos - arm_y * sin.
QelRevolutionSurfaceKvoFunctionXY::QelRevolutionSurfaceKvoFunctionXY(
    const QelMathVector& d, const QelMathPoint& origin, const QelMathVector& axis, double k,
    const QelMathFunctionX* const (&profile)[3], const QelTolerance& tolerance)
    : QelMathFunctionClass({profile[0], profile[1], profile[2]}, &tolerance),
      _constant(d * (origin - QelMathO)),
      _k(k),
      _origin(origin - QelMathO),
      _cosine(d - (d * axis) * axis),
      _sine(d ^ axis),  // d * (axis ^ arm) = (d ^ axis) * arm
      _height((d * axis) * axis) {}

// The derivatives of one total order stand together, sorted by their order in y. The arrays hold
// derivatives up to the third order, so order must not exceed 3.
void QelRevolutionSurfaceKvoFunctionXY::EvalOrders(double x, double y, int order, double* out) const {
  if (!IsComplete()) return FillLost(order, out);
  double arm[3][4];
  for (int j = 0; j < 3; ++j) {
    QelMathRangeMemo::EvalOrders(*ComponentX(j), x, order, arm[j]);
    arm[j][0] -= _origin[j];
  }
  const double cosine = std::cos(_k * y), sine = std::sin(_k * y);
  for (int inX = 0; inX <= order; ++inX) {
    const QelMathVector a(arm[0][inX], arm[1][inX], arm[2][inX]);
    double across = _cosine * a, turned = _sine * a;
    for (int inY = 0; inX + inY <= order; ++inY) {
      out[NumberOfOrders(inX + inY - 1) + inY] = across * cosine + turned * sine;
      // One derivative in y turns (across, turned) into (k * turned, -k * across). With k = 2, 3 *
      // cos + 5 * sin becomes 10 * cos - 6 * sin. The exchange hands out the old turned part while
      // the new one is still made from the old across.
      across = _k * std::exchange(turned, -_k * across);
    }
    // The part along the axis does not depend on y, so it enters only the pure derivatives in x.
    // The inner loop has already assigned this entry.
    out[NumberOfOrders(inX - 1)] += _height * a;
  }
  out[0] += _constant;
}

namespace {

// What two enclosures of the same values have in common. Rounding can keep narrow ones apart.
QelMathInterval Common(const QelMathInterval& a, const QelMathInterval& b) {
  QelMathInterval common;
  // Each of the two encloses the values on its own, so a remains a valid answer when they seem to
  // be disjoint.
  return common.SetToIntersection(a, b) ? common : a;
}

}  // namespace

QelMathInterval QelRevolutionSurfaceKvoFunctionXY::EvalInterval(const QelMathInterval& x,
                                                                const QelMathInterval& y, int orderX,
                                                                int orderY) const {
  if (!IsComplete()) return QelMathWholeLine();
  QelMathInterval arm[3];
  for (int j = 0; j < 3; ++j) {
    arm[j] = QelMathRangeMemo::EvalInterval(*ComponentX(j), x, orderX);
    // The origin is constant and drops out of every derivative in x.
    if (orderX == 0) arm[j] = arm[j] - _origin[j];
  }
  const auto combine = [&arm](const QelMathVector& factors) {
    return arm[0] * factors[0] + arm[1] * factors[1] + arm[2] * factors[2];
  };
  QelMathInterval across = combine(_cosine), turned = combine(_sine);
  // The same step as in EvalOrders, taken on intervals.
  for (int n = 0; n < orderY; ++n) across = std::exchange(turned, across * -_k) * _k;

  // Exact for the middles of both factors, however far y turns; what they can differ from these is added. The
  // plain products are better where a factor has one sign.
  const auto middle = [](const QelMathInterval& range) { return 0.5 * (range.GetLow() + range.GetHigh()); };
  const QelMathInterval angle = y * _k, cosine = ACosPlusBSin(angle, 1, 0), sine = ACosPlusBSin(angle, 0, 1);
  // Over a full turn with both factors equal to 1, this gives about [-1.41, 1.41], where the plain
  // products give [-2, 2]. With a cosine in [0, 1], across in [1, 3] and turned zero, the plain
  // product's [0, 3] is the better one, against [-1, 3] here.
  QelMathInterval image = ACosPlusBSin(angle, middle(across), middle(turned)) +
                          cosine * (across - middle(across)) + sine * (turned - middle(turned));
  image = Common(image, cosine * across + sine * turned);
  if (orderY == 0) image = image + combine(_height);
  return orderX + orderY == 0 ? image + _constant : image;
}

// With x fixed the arm is a single vector, so only the angle varies and nothing is overestimated.
// The caller has to make sure that the function is complete.
QelMathInterval QelRevolutionSurfaceKvoFunctionXY::EvalTurn(double x, const QelMathInterval& y) const {
  QelMathVector arm;
  for (int j = 0; j < 3; ++j) arm[j] = ComponentX(j)->Eval(x) - _origin[j];
  return ACosPlusBSin(y * _k, _cosine * arm, _sine * arm) + (_height * arm + _constant);
}

// The range at the middle x is exact, and the mean value theorem tells how far the others can lie from it. A
// box that could stick out is cut across the variable that changes this slope most.
QelMathInterval QelRevolutionSurfaceKvoFunctionXY::ComputeImage(const QelMathInterval& x,
                                                                const QelMathInterval& y,
                                                                const QelTolerance& tolerance,
                                                                const QelMathAttrScaleOption*) const {
  if (!IsComplete()) return QelMathWholeLine();
  constexpr int kSamples = 33, kMostBoxes = 4000;
  // Holds only ranges that the function really takes, so it bounds the image from inside. Filling
  // it from samples first lets many boxes be settled without a cut.
  QelMathInterval found;
  for (int i = 0; i < kSamples; ++i)
    found.AddInside(EvalTurn(QelMathSample(x.GetLow(), x.GetHigh(), i, kSamples), y));

  struct Box {
    QelMathInterval x, y;
  };
  const auto cut = [](const QelMathInterval& range, bool isUpper) -> QelMathInterval {
    const double middle = 0.5 * (range.GetLow() + range.GetHigh());
    return isUpper ? QelMathInterval(middle, range.GetHigh()) : QelMathInterval(range.GetLow(), middle);
  };
  QelMathInterval image;
  std::vector<Box> boxes{{x, y}};
  for (int count = 0; !boxes.empty(); ++count) {
    const Box box = boxes.back();
    boxes.pop_back();
    const double middle = cut(box.x, true).GetLow();
    const QelMathInterval atMiddle = EvalTurn(middle, box.y), slope = EvalInterval(box.x, box.y, 1, 0);
    // The slope keeps its sign over the whole box, hence for each y the function is monotonic in
    // x.
    if (slope.GetLow() >= 0 || slope.GetHigh() <= 0) {
      // The ends in x are the extremes.
      found.AddInside(EvalTurn(box.x.GetLow(), box.y));
      found.AddInside(EvalTurn(box.x.GetHigh(), box.y));
      continue;
    }
    found.AddInside(atMiddle);
    const QelMathInterval range =
        Common(atMiddle + slope * (box.x - middle), EvalInterval(box.x, box.y, 0, 0));
    // A resolution of 0.001 allows 0.00001, plus a share that grows with the values to stay above
    // rounding.
    const double precision = 0.01 * tolerance.GetLengthResolution() +
                             1e-12 * std::max(std::abs(found.GetLow()), std::abs(found.GetHigh()));
    const double excess = std::max(found.GetLow() - range.GetLow(), range.GetHigh() - found.GetHigh());
    // Once the count is used up, each box left is settled without further cuts. The result still
    // encloses the image, but can be wider.
    if (excess <= precision || count >= kMostBoxes) {
      image.AddInside(range);
      continue;
    }
    // The slope's spread at the middle x comes from y alone. If it is 3 out of 10, x causes most
    // of the change and is cut; if it is 8 out of 10, y is cut.
    const bool cutsX = 2 * EvalInterval({middle, middle}, box.y, 1, 0).GetLength() <= slope.GetLength();
    for (const bool isUpper : {false, true})
      boxes.push_back({cutsX ? cut(box.x, isUpper) : box.x, cutsX ? box.y : cut(box.y, isUpper)});
  }
  // Boxes with a slope of one sign have left their ranges only in found.
  image.AddInside(found);
  return image;
}

QelMathFunctionXY* QelRevolutionSurfaceKvoFunctionXY::Duplicate() const {
  return new QelRevolutionSurfaceKvoFunctionXY(*this);
}

// The formula is linear in its constant and its three vectors, so a sum over the same arm and the
// same k has the same form. Anything else gives nullptr. The caller owns the result.
QelMathFunctionXY* QelRevolutionSurfaceKvoFunctionXY::FormalCombination(
    int n, const QelMathFunctionXY* const* functions, const double* coefficients, double constant) const {
  auto combined = std::make_unique<QelRevolutionSurfaceKvoFunctionXY>(*this);
  // This object lends only its profile, origin and k. Its own terms count only if it is among the
  // functions.
  combined->_constant = constant;
  combined->_cosine = combined->_sine = combined->_height = {};
  for (int i = 0; i < n; ++i) {
    const auto* const function = dynamic_cast<const QelRevolutionSurfaceKvoFunctionXY*>(functions[i]);
    // Compared exactly, because the vectors can be added only when they are multiplied by the very
    // same arm and angle.
    if (!function || function->_k != _k || (function->_origin - _origin).SquareNorm() != 0) return nullptr;
    for (int j = 0; j < 3; ++j) {
      if (function->ComponentX(j) != ComponentX(j)) return nullptr;
    }
    combined->_constant += coefficients[i] * function->_constant;
    combined->_cosine += coefficients[i] * function->_cosine;
    combined->_sine += coefficients[i] * function->_sine;
    combined->_height += coefficients[i] * function->_height;
  }
  return combined.release();
}
