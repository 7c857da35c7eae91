#include "platform/interfaces/QelProfileOffset.h"

#include <gtest/gtest.h>

#include "platform/functions/QelMathPolynomX.h"

namespace {

// A straight profile that starts at a point and runs over a length of 10.
struct Line final : QelProfileOffset::Source {
  Line(const QelMathPoint& from, const QelMathVector& along) : start(from), direction(along) {}
  void Eval(double t, int order, QelProfileOffset::Profile& c) const override {
    for (int k = 0; k < 3; ++k) {
      c[k][0] = start[k] + t * direction[k];
      for (int i = 1; i <= order; ++i) c[k][i] = i == 1 ? direction[k] : 0;
    }
  }
  QelMathInterval GetArc() const override { return {0, 10}; }
  QelMathPoint start;
  QelMathVector direction;
};

}  // namespace

// The start lies on the axis up to rounding, which mustn't choose the side of the offset.
TEST(QelProfileOffsetTest, NormalWhereTheProfileStartsOnTheAxis) {
  QelProfileOffset offset;
  offset.Radius = 2;
  offset.Axis = QelMathVector(0.48, 0.6, 0.64);
  offset.Origin = QelMathPoint(100.1, 0.2, 0.3);
  for (const double height : {0.7, 1.1, 33.3}) {
    const Line line(offset.Origin + height * offset.Axis, QelMathVector(0.8, 0, 0.6));
    QelProfileOffset::Offset atStart, inside;
    ASSERT_TRUE(offset.Eval(line, 0, 1, atStart));
    ASSERT_TRUE(offset.Eval(line, 1, 1, inside));
    for (int k = 0; k < 3; ++k) {
      EXPECT_NEAR(atStart[k][0], inside[k][0] - line.direction[k], 1e-9) << height;
      EXPECT_NEAR(atStart[k][1], line.direction[k], 1e-9) << height;
    }
  }
}

// The parabola (w, w^2 / 2) leaves its start from rest with w = t^n, or comes to rest at its end with
// (1 - t)^n. By functions, the speed there is rounding, which points to the other side here.
TEST(QelProfileOffsetTest, NormalWhereTheProfileIsAtRest) {
  QelProfileOffset offset;
  offset.Radius = 2;
  offset.Vector = QelMathVector(0, 0, 1);
  for (const int n : {2, 3, 4}) {
    for (const int end : {0, 1}) {
      double x[9] = {}, y[9] = {};
      x[1] = end == 0 ? -1e-16 : 1e-16;
      x[n] = end == 0 || n % 2 == 0 ? 1 : -1;
      y[2 * n] = 0.5;
      const QelMathPolynomX profileX(n, x, end), profileY(2 * n, y, end), profileZ(0);
      const auto function = offset.CreateFunction(1, {&profileX, &profileY, &profileZ}, {0, 1});
      double orders[4];
      function->EvalOrders(end, 3, orders);
      const double side = end == 0 ? -2 : 2;
      EXPECT_NEAR(orders[0], side, 1e-9) << "power " << n << ", end " << end;
      for (int i = 1; i < 4; ++i) EXPECT_NEAR(orders[i], 0, 1e-3) << "power " << n << ", end " << end;
      EXPECT_TRUE(function->Eval(QelMathInterval(end, end)).IsContaining(side)) << "power " << n;
    }
  }
}
