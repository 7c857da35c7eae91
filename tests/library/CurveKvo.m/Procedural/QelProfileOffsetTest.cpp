#include "platform/interfaces/QelProfileOffset.h"

#include <gtest/gtest.h>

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
  double GetMiddleOfArc() const override { return 5; }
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
