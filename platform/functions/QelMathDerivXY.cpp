/*
 * Presents one partial derivative of f as a function, by picking from f's results of the next
 * order those with one more derivative in the chosen variable. IsOption and EvalInterval shift
 * their requests in the same way. EvalOrders alone goes beyond f's third derivatives, with extra
 * calls of f around the point.
 */
#include "platform/functions/QelMathDerivXY.h"

#include <algorithm>
#include <cmath>

#include "platform/mathematics/QelTolerance.h"

QelMathDerivXY::QelMathDerivXY(const QelMathFunctionXY* f, Variable variable)
    : QelMathFunctionClass({f}, nullptr), _variable(variable) {}

bool QelMathDerivXY::IsOption(int option) const {
  // Value, first, second and third derivative stand in neighbouring bits, for points and for intervals.
  const int points = option & QelMathAtPoints, intervals = option & QelMathOverIntervals;
  const int needed = (points << 1) | (intervals << 1);
  return IsComplete() && (option & ~QelMathAllOptions) == 0 && !(points & QelMathThirdDeriv) &&
         !(intervals & QelMathThirdDerivRange) && Component(0)->IsOption(needed);
}

void QelMathDerivXY::EvalOrders(double x, double y, int order, double* out) const {
  if (!IsComplete()) return FillLost(order, out);
  const QelMathFunctionXY& f = *Component(0);
  double v[10];
  f.EvalOrders(x, y, std::min(order + 1, 3), v);
  // The results of one order stand by growing order in y, after those of the lower orders.
  for (int k = 0; k <= std::min(order, 2); ++k) {
    for (int j = 0; j <= k; ++j) {
      // With Y, k = 1 and j = 0 this reads v[3 + 0 + 1], fxy, into out[1], the x derivative of fy;
      // with X it reads v[3], fxx.
      out[k * (k + 1) / 2 + j] = v[(k + 1) * (k + 2) / 2 + j + (_variable == Y)];
    }
  }
  if (order < 3) return;
  // Fourth derivatives are differences of the third ones.
  const double scale = GetWorkingTolerance().GetScale();
  // The scale is a floor for the step, which would otherwise shrink to 0 along with the
  // coordinate.
  const double stepX = 1e-3 * std::max(std::abs(x), scale), stepY = 1e-3 * std::max(std::abs(y), scale);
  double low[10], high[10];
  f.EvalOrders(x - stepX, y, 3, low);
  f.EvalOrders(x + stepX, y, 3, high);
  const double widthX = (x + stepX) - (x - stepX), widthY = (y + stepY) - (y - stepY);
  const int shift = _variable == Y;
  // Differences in x give all four results for X but only three for Y: the last, fyyyy, holds no x
  // derivative and needs f on both sides in y.
  for (int j = 0; j < 4 - shift; ++j) out[6 + j] = (high[6 + j + shift] - low[6 + j + shift]) / widthX;
  if (!shift) return;
  f.EvalOrders(x, y - stepY, 3, low);
  f.EvalOrders(x, y + stepY, 3, high);
  out[9] = (high[9] - low[9]) / widthY;
}

QelMathInterval QelMathDerivXY::EvalInterval(const QelMathInterval& x, const QelMathInterval& y, int orderX,
                                             int orderY) const {
  if (!IsComplete() || orderX + orderY > 2) return QelMathWholeLine();
  return EvalComponent(0, x, y, orderX + (_variable == X), orderY + (_variable == Y));
}

QelMathFunctionXY* QelMathDerivXY::Duplicate() const { return new QelMathDerivXY(*this); }
