/*
 * Checks that the comparison of creation data applies its tolerance to angles and limits but not
 * to an orientation, and that data of different kinds differ even at a tolerance of 10.
 */
#include "platform/interfaces/QelDraftSurfaceCreationData.h"

#include <gtest/gtest.h>

namespace {

TEST(QelDraftSurfaceCreationData, ComparesNumbersWithinTheTolerance) {
  QelDraftBothSidesSurfaceCreationData data;
  data.PartingLimits = QelSurLimits(0, 0, 1, 1, nullptr);
  QelDraftBothSidesSurfaceCreationData other = data;
  EXPECT_TRUE(data.IsEqualTo(other, 0));
  other.PartingLimits = QelSurLimits(0, 0, 1, 1.01, nullptr);
  other.Beta = 0.01;
  // Both changes are 0.01, which 0.02 covers and 0.001 doesn't.
  EXPECT_TRUE(data.IsEqualTo(other, 0.02));
  EXPECT_FALSE(data.IsEqualTo(other, 0.001));
  other = data;
  other.Orientation2 = 1;
  EXPECT_FALSE(data.IsEqualTo(other, 10));

  const QelSimpleDraftSurfaceCreationData simple;
  EXPECT_TRUE(simple.IsEqualTo(QelSimpleDraftSurfaceCreationData(), 0));
  EXPECT_FALSE(simple.IsEqualTo(data, 10));
}

}  // namespace
