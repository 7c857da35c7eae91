#include "platform/interfaces/QelCartesianPoint.h"

#include <gtest/gtest.h>

#include <limits>

#include "platform/framework/QelGeometricObjectsErrors.h"
#include "platform/interfaces/QelGeoFactory.h"
#include "platform/interfaces/QelKvoContainerServices.h"
#include "platform/mathematics/QelMathPoint.h"

namespace {

class QelCartesianPointKvoTest : public testing::Test {
 protected:
  ~QelCartesianPointKvoTest() override { QelCloseKvoContainer(factory); }
  QelGeoFactory* const factory = QelCreateKvoContainer(0, 1.0);
};

TEST_F(QelCartesianPointKvoTest, RefusesWhatIsNoNumber) {
  QelCartesianPoint* const point = factory->CreateCartesianPoint(1, 2, 3);
  try {
    point->SetX(std::numeric_limits<double>::quiet_NaN());
    FAIL();
  } catch (const QelGeometricObjectsInputError& error) {
    EXPECT_EQ(error.GetCode(), 0x20008u);
  }
  EXPECT_EQ(point->GetMathPoint().DistanceTo(QelMathPoint(1, 2, 3)), 0);
  point->SetZ(5);
  EXPECT_EQ(point->GetMathPoint().DistanceTo(QelMathPoint(1, 2, 5)), 0);
}

}  // namespace
