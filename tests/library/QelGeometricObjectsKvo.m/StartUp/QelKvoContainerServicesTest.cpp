/*
 * Opens a container, reads back its settings and closes it; Scan(nullptr) gives null at the end
 * only if no other test in the process has left a container open.
 */
#include "platform/interfaces/QelKvoContainerServices.h"

#include <gtest/gtest.h>

#include "platform/framework/QelGeometricObjectsErrors.h"
#include "platform/interfaces/QelGeoFactory.h"
#include "platform/objects/QelKvoContainer.h"

namespace {

TEST(QelKvoContainerServicesTest, MakesAndClosesFactories) {
  QelGeoFactory* const factory = QelCreateKvoContainer(1, 25.4);
  ASSERT_NE(factory, nullptr);
  EXPECT_EQ(factory->GetScaleCategory(), 1);
  EXPECT_EQ(factory->GetUnit(), 25.4);
  EXPECT_NE(QelKvoContainer::Scan(nullptr), nullptr);
  EXPECT_EQ(QelCloseKvoContainer(factory), 0);
  EXPECT_EQ(QelKvoContainer::Scan(nullptr), nullptr);
}

}  // namespace
