#pragma once

#include <gtest/gtest.h>

#include "platform/interfaces/QelGeoFactory.h"
#include "platform/interfaces/QelKvoContainerServices.h"
#include "platform/interfaces/QelPoint.h"
#include "platform/mathematics/QelMathPoint.h"
#include "platform/objects/QelKvoContainer.h"

// A factory for points, and the questions that their tests ask.
class QelPointTest : public testing::Test {
 protected:
  static void ExpectAt(const QelPoint* point, const QelMathPoint& place, double tolerance = 0) {
    ASSERT_NE(point, nullptr);
    EXPECT_LE(point->GetMathPoint().DistanceTo(place), tolerance)
        << point->GetX() << " " << point->GetY() << " " << point->GetZ();
  }
  static unsigned StampOf(const QelPoint* point) { return point->GetImplKvo()->GetStamp(); }
  unsigned GetCount() const {
    return QelKvoContainer::GetContainer(factory.get(), QelKvoOrdinary)->GetObjectCount();
  }
  const QelFactoryOwner factory{QelCreateKvoContainer(0, 1.0)};
};
