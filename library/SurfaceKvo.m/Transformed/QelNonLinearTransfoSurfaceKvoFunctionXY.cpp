/*
 * Computes one coordinate of a deformed surface from the three coordinate functions of the
 * undeformed one, as numbers or as enclosing intervals. Both ways gather x, y and z with their
 * derivatives, send them together through QelDeformOrders and pick out _coordinate. EvalInterval
 * also uses EvalOrders, for the value at the middle of the box.
 */
#include "library/SurfaceKvo.m/Transformed/QelNonLinearTransfoSurfaceKvoFunctionXY.h"

#include <utility>

#include "library/SurfaceKvo.m/Transformed/QelDeformedOrders.h"
#include "platform/functions/QelMathRangeMemo.h"
#include "platform/mathematics/QelMathNonLinearTransformation.h"

QelNonLinearTransfoSurfaceKvoFunctionXY::QelNonLinearTransfoSurfaceKvoFunctionXY(
    std::shared_ptr<const QelMathNonLinearTransformation> deformation, int coordinate,
    const QelMathFunctionXY* const (&xyz)[3], const QelTolerance& tolerance)
    : QelMathFunctionClass(3, xyz, &tolerance),
      _deformation(std::move(deformation)),
      _coordinate(coordinate) {}

void QelNonLinearTransfoSurfaceKvoFunctionXY::EvalOrders(double u, double v, int order, double* out) const {
  if (!IsComplete()) return FillLost(order, out);
  // Ten places suffice up to order 3: 1 + 2 + 3 + 4 derivatives.
  QelMathVector S[10];
  for (int k = 0; k < 3; ++k) {
    double f[10];
    QelMathRangeMemo::EvalOrders(*Component(k), u, v, order, f);
    for (int n = 0; n < NumberOfOrders(order); ++n) S[n][k] = f[n];
  }
  QelDeformOrders(*_deformation, order, S);
  for (int n = 0; n < NumberOfOrders(order); ++n) out[n] = S[n][_coordinate];
}

// Enclosures of derivatives grow through the deformation. By the theorem of the mean value about the middle
// they narrow with the square of the box; the derivatives of the next order are enclosed for that.
QelMathInterval QelNonLinearTransfoSurfaceKvoFunctionXY::EvalInterval(const QelMathInterval& u,
                                                                      const QelMathInterval& v, int orderU,
                                                                      int orderV) const {
  const int order = orderU + orderV;
  if (!IsComplete() || order > 3) return QelMathWholeLine();
  const bool takesMiddle = order == 1;
  const int highest = takesMiddle ? order + 1 : order;
  QelMathInterval S[3][10], out[3][10];
  for (int k = 0; k < 3; ++k) {
    for (int n = 0, place = 0; n <= highest; ++n) {
      for (int j = 0; j <= n; ++j, ++place) S[k][place] = EvalComponent(k, u, v, n - j, j);
    }
  }
  QelDeformOrders(*_deformation, highest, S, out);
  // Derivatives are stored by total order, then by rising order in v. The mixed second one has
  // place 3 + 1 = 4, after f, u, v and uu.
  const int place = order * (order + 1) / 2 + orderV;
  const QelMathInterval& natural = out[_coordinate][place];
  // Written this way round, the test also catches bounds that are not numbers.
  if (!(natural.GetLow() <= natural.GetHigh())) return QelMathWholeLine();
  if (!takesMiddle) return natural;

  const double middleU = 0.5 * (u.GetLow() + u.GetHigh()), middleV = 0.5 * (v.GetLow() + v.GetHigh());
  double f[10];
  EvalOrders(middleU, middleV, order, f);
  // For the derivative in u, place 1, these are places 3 and 4, its own derivatives uu and uv.
  const QelMathInterval* const next = &out[_coordinate][place + order + 1];
  // With u in [0, 0.2], a fixed v, 1 at the middle and uu within [-2, 2], this gives 1 + [-2, 2] *
  // [-0.1, 0.1] = [0.8, 1.2].
  const QelMathInterval tighter = next[0] * (u - middleU) + next[1] * (v - middleV) + f[place];
  if (!(tighter.GetLow() <= tighter.GetHigh())) return natural;
  QelMathInterval common;
  return common.SetToIntersection(natural, tighter) ? common : natural;
}

QelMathFunctionXY* QelNonLinearTransfoSurfaceKvoFunctionXY::Duplicate() const {
  return new QelNonLinearTransfoSurfaceKvoFunctionXY(*this);
}
