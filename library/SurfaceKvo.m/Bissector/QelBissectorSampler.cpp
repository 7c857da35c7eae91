/*
 * Computes straight lines that start on a curve and point along the normal of its support, or
 * along a mixture of two supports' normals, turned about the curve by a fixed angle. EvalLine
 * carries the derivatives by the first curve's parameter through every step, from the normals that
 * Side delivers to the two ends of the line. FindBorders and HasBorderBetween tell where one of
 * the curves passes from one piece to another. Where there is a second curve, _toSecond leads from
 * the first one's parameter to its own, and without that function both share one parameter.
 */
#include "platform/interfaces/QelBissectorSampler.h"

#include <algorithm>
#include <cmath>

#include "library/SurfaceKvo.m/SpecSurfaces/QelCurveTravel.h"
#include "library/SurfaceKvo.m/Surfaces/QelSurfacePatch.h"
#include "platform/functions/QelMathDerivationRules.h"
#include "platform/functions/QelMathFunctionX.h"
#include "platform/functions/QelMathPassages.h"
#include "platform/mathematics/QelMathPoint.h"
#include "platform/mathematics/QelMathVector2D.h"
#include "platform/objects/QelCrvEvalCommand.h"
#include "platform/objects/QelCrvParam.h"
#include "platform/objects/QelCurveBorders.h"
#include "platform/objects/QelCurveSource.h"
#include "platform/objects/QelSurLimits.h"

namespace {

using Orders = double[3][4];  // of each coordinate

// Each coordinate is a difference of two products, derived by the product rule. The result must
// not be one of the factors, since its coordinates are written while the factors are still being
// read.
void Cross(int order, const Orders& a, const Orders& b, Orders& out) {
  for (int k = 0; k < 3; ++k) {
    const int i = (k + 1) % 3, j = (k + 2) % 3;
    double plus[4], minus[4];
    QelMathProductOrders(order, a[i], b[j], plus);
    QelMathProductOrders(order, a[j], b[i], minus);
    for (int n = 0; n <= order; ++n) out[k][n] = plus[n] - minus[n];
  }
}

}  // namespace

// A curve together with the surface it lies on. It holds references, so both must outlive it.
class QelBissectorSampler::Side {
 public:
  explicit Side(const QelPCurve& curve)
      : _curve(curve), _support(QelImplOf<const QelSurfaceKvo>(*curve.GetSupport())) {}

  const QelPCurve& GetCurve() const { return _curve; }

  // The support's normal along the curve, with its derivatives by the curve's parameter.
  void EvalNormal(double t, Orders& out) const {
    QelSurParam param;
    QelMathVector2D d1, d2;
    _curve.EvalUV(_curve.CreateParam(t), QelCrvEvalCommand::EvalUpToSecondDerivative, param, &d1, &d2);
    const QelSurfacePatch patch{_support, param.GetPatchU(), param.GetPatchV()};
    QelMathVector N, Nu, Nv, Nuu, Nuv, Nvv;
    patch.MakeNormal(_support.FindCentre(patch.i, patch.j))
        .EvalNormalDerivAndSecondDeriv(param.GetLocalParamU(), param.GetLocalParamV(), N, Nu, Nv, Nuu, Nuv,
                                       Nvv);
    // The chain rule for N(u(t), v(t)). With d1 = (2, 0) and d2 = 0, the second derivative is 4 *
    // Nuu.
    const QelMathVector first = d1[0] * Nu + d1[1] * Nv;
    const QelMathVector second =
        d1[0] * d1[0] * Nuu + 2 * d1[0] * d1[1] * Nuv + d1[1] * d1[1] * Nvv + d2[0] * Nu + d2[1] * Nv;
    // The fourth place of each coordinate isn't written, so callers set it to zero beforehand.
    for (int k = 0; k < 3; ++k) out[k][0] = N[k], out[k][1] = first[k], out[k][2] = second[k];
  }

 private:
  const QelPCurve& _curve;
  const QelSurfaceKvo& _support;
};

QelBissectorSampler::QelBissectorSampler(const QelPCurve* first, const QelPCurve* second,
                                         const QelMathFunctionX* toSecond, double angle, double length,
                                         double lambda)
    : QelMathLineSampler(first->GetToleranceObject()),
      _first(std::make_unique<Side>(*first)),
      _second(second ? std::make_unique<Side>(*second) : nullptr),
      _toSecond(toSecond),
      _cosine(std::cos(angle * QelDegreeToRadian)),
      _sine(std::sin(angle * QelDegreeToRadian)),
      _length(length),
      _lambda(lambda) {}

// Has to stand here, where Side is a complete type that can be deleted.
QelBissectorSampler::~QelBissectorSampler() = default;

std::vector<double> QelBissectorSampler::FindBorders(const QelMathInterval& interval) const {
  const auto find = [](const Side& side, const QelMathInterval& range) {
    const QelCurveSource* const curve = QelSourceOf(&side.GetCurve());
    return curve ? QelCurveBorders(*curve, range) : std::vector<double>();
  };
  std::vector<double> borders = find(*_first, interval);
  if (_second && _toSecond) {
    // The function may fall: values 5 and 2 at the ends give the range 2 to 5. Taking just the
    // ends relies on a function that doesn't turn back between them.
    const auto [low, high] =
        std::minmax({_toSecond->Eval(interval.GetLow()), _toSecond->Eval(interval.GetHigh())});
    QelMathAddPassages(*_toSecond, interval, find(*_second, {low, high}), 0, borders);
  } else if (_second) {
    const std::vector<double> others = find(*_second, interval);
    borders.insert(borders.end(), others.begin(), others.end());
  }
  // The list is neither sorted here nor rid of a border that both curves share.
  return borders;
}

bool QelBissectorSampler::HasBorderBetween(double t, double near) const {
  const auto isOther = [](const Side& side, double a, double b) {
    return QelFindCurvePiece(side.GetCurve(), a) != QelFindCurvePiece(side.GetCurve(), b);
  };
  const auto toSecond = [this](double first) { return _toSecond ? _toSecond->Eval(first) : first; };
  return isOther(*_first, t, near) || (_second && isOther(*_second, toSecond(t), toSecond(near)));
}

void QelBissectorSampler::EvalLine(double t, int order, LineOrders& out) const {
  const QelCurveTravel place(_first->GetCurve(), t);
  Orders direction = {}, tangent, sum = {};
  for (int k = 0; k < 3; ++k) {
    for (int n = 0; n < 3; ++n) direction[k][n] = place.direction[n][k];
  }
  QelMathUnitVectorOrders(order, direction, tangent);

  _first->EvalNormal(t, sum);
  if (_second) {
    // Without a function the second parameter is t itself, with the derivatives 1 and 0.
    double s[4] = {t, 1, 0};
    if (_toSecond) _toSecond->EvalOrders(t, 2, s);
    Orders first = {}, second = {};
    _first->EvalNormal(t, first);
    _second->EvalNormal(s[0], second);
    for (int k = 0; k < 3; ++k) {
      double along[4];
      // Turns derivatives by the second curve's parameter into those by t. Without this the two
      // normals couldn't be added order by order.
      QelMathCompositionOrders(2, second[k], s, along);
      for (int n = 0; n < 3; ++n) sum[k][n] = (1 - _lambda) * first[k][n] + _lambda * along[n];
    }
    // Opposite normals have no middle: then the lines lie in both surfaces' tangent plane.
    constexpr double kOpposite = 1e-10;
    // Normals (0, 0, 1) and (0, 0, -1) cancel at a lambda of 0.5, and with the tangent (1, 0, 0)
    // the line then takes (0, 1, 0). At 0.3 a part of 0.4 remains of the first normal, and the sum
    // is kept.
    if (std::hypot(sum[0][0], sum[1][0], sum[2][0]) < kOpposite) Cross(order, first, tangent, sum);
  }
  Orders middle, side = {};
  QelMathUnitVectorOrders(order, sum, middle);
  // A quarter turn about the curve. Lines along the normal don't need a tangent.
  if (_sine != 0) Cross(order, tangent, middle, side);
  for (int n = 0; n <= order; ++n) {
    for (int k = 0; k < 3; ++k) {
      // The first three numbers are the line's start on the curve, the last three its other end.
      // An angle of 0 leads along the middle, 90 degrees along the side.
      out[n][k] = n == 0 ? place.point[k] : place.derivatives[n - 1][k];
      out[n][k + 3] = out[n][k] + _length * (_cosine * middle[k][n] + _sine * side[k][n]);
    }
  }
}
