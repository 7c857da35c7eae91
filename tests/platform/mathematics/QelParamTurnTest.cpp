/*
 * Checks the conversion between a curve parameter and an angle, and how a parameter is folded into
 * one period. The ratio of unit to length fixes the period, and PlaceAround then decides where
 * that period begins.
 */
#include "platform/mathematics/QelParamTurn.h"

#include <gtest/gtest.h>

#include <limits>

#include "platform/mathematics/QelTolerance.h"

// A circle of radius 5 and the unit 2: the angle is 0.4 t, and a turn takes 5 pi.
TEST(QelParamTurnTest, TellsAnglesTurnAndSeam) {
  const QelTolerance& tolerance = QelGetDefaultTolerance();
  QelParamTurn turn(5, 2);
  EXPECT_DOUBLE_EQ(turn.GetAngle(3), 1.2);
  EXPECT_DOUBLE_EQ(turn.GetParam(1.2), 3);
  EXPECT_DOUBLE_EQ(turn.GetPeriod(), 5 * QelPI);

  turn.PlaceAround(10, 12, tolerance);  // centred on 11
  EXPECT_DOUBLE_EQ(turn.GetLow(), 11 - 2.5 * QelPI);
  // Three whole periods are taken off.
  EXPECT_NEAR(turn.Fold(11 + 15 * QelPI, tolerance), 11, 1e-12);
  // A value within tolerance of the high end counts as the low end, so that the seam has one
  // parameter and not two.
  EXPECT_NEAR(turn.Fold(turn.GetHigh() - 1e-13, tolerance), turn.GetLow(), 1e-12);
  EXPECT_TRUE(turn.IsOnSeam(turn.GetHigh() - 1e-9, 1e-6) && turn.IsOnSeam(turn.GetLow(), 1e-6));
  EXPECT_FALSE(turn.IsOnSeam(11, 1e-6));

  turn.SetLength(7);  // the unit follows: 2.8
  EXPECT_DOUBLE_EQ(turn.GetAngle(3), 1.2);
  EXPECT_DOUBLE_EQ(turn.GetUnit(), 2.8);
}

TEST(QelParamTurnTest, RefusesTurnsThatAreNone) {
  EXPECT_TRUE(QelParamTurn(5, 2, -1e6).IsValid());
  const double nan = std::numeric_limits<double>::quiet_NaN();
  // The unit 1e-320 is positive, but the period 10 pi / 1e-320 overflows to infinity. A start that
  // is not a number is refused as well.
  for (const QelParamTurn& turn : {QelParamTurn(0), QelParamTurn(-1, -1), QelParamTurn(5, 0),
                                   QelParamTurn(nan), QelParamTurn(5, 1e-320), QelParamTurn(1, 1, nan)})
    EXPECT_FALSE(turn.IsValid()) << turn.GetLength() << " " << turn.GetUnit() << " " << turn.GetLow();
}
