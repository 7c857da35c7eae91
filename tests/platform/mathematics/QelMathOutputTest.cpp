/*
 * Pins the text written for points and vectors: coordinates are labelled x or dx by type, 2D
 * values have two of them, and -0.0 is written as 0.
 */
#include "platform/mathematics/QelMathOutput.h"

#include <gtest/gtest.h>

#include "platform/mathematics/QelMathDirection.h"
#include "platform/mathematics/QelMathPoint.h"
#include "platform/mathematics/QelMathPoint2D.h"

TEST(QelMathOutputTest, WritesPointsAndVectors) {
  QelKvoOutput out(3);
  out.SetDedicatedToPersistentData(1);
  out << QelMathPoint(1, 2.5, -0.0) << '\n'
      << QelMathK << '\n'
      << QelMathPoint2D(1, 2) << '\n'
      << QelMathVector2D(1, 0);
  EXPECT_EQ(out.GetText(), "( x=1, y=2.5, z=0 )\n( dx=0, dy=0, dz=1 )\n( x=1, y=2 )\n( dx=1, dy=0 )");
}
