/*
 * Adds to the fixture for classes what tests of points need: comparing a point's place with an
 * expected one, and reading the stamp that its implementation carries.
 */
#pragma once

#include <gtest/gtest.h>

#include "library/QelClassTest.h"
#include "platform/interfaces/QelPoint.h"
#include "platform/mathematics/QelMathPoint.h"

// What the tests of points ask.
class QelPointTest : public QelClassTest {
 protected:
  // The default tolerance of 0 asks for exactly the same place. A null point ends this helper, but
  // not the test that calls it.
  static void ExpectAt(const QelPoint* point, const QelMathPoint& place, double tolerance = 0) {
    ASSERT_NE(point, nullptr);
    EXPECT_LE(point->GetMathPoint().DistanceTo(place), tolerance)
        << point->GetX() << " " << point->GetY() << " " << point->GetZ();
  }
  static unsigned StampOf(const QelPoint* point) { return point->GetImplKvo()->GetStamp(); }
};
