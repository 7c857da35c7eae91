/*
 * A model is asked to close while the callback for one of its removed objects still runs. The call
 * must report failure and leave the model usable, which takes a state that both libraries see.
 */
#include <gtest/gtest.h>

#include "platform/interfaces/QelCartesianPoint.h"
#include "platform/interfaces/QelGeoFactory.h"
#include "platform/interfaces/QelKvoContainerServices.h"
#include "platform/objects/QelKvoContainer.h"

namespace {

// One library runs the callback, the other one closes models.
TEST(LinkedLibraries, ACallbackCantCloseItsModel) {
  const QelFactoryOwner model(QelCreateKvoContainer(0, 1.0));
  QelKvoContainer* const container = QelKvoContainer::GetContainer(model.get(), QelKvoOrdinary);
  // The last argument comes back to the callback as its third, which is how it knows the model to
  // close.
  container->SetCallback(
      [](QelIKvoObject*, int what, void* factory) {
        if (what == QelKvoRemoved) {
          EXPECT_NE(QelCloseKvoContainer(static_cast<QelGeoFactory*>(factory)), 0);
        }
      },
      model.get());
  model->Remove(model->CreateCartesianPoint(1, 2, 3), 0);
  EXPECT_EQ(container->GetObjectCount(), 0u);
}

}  // namespace
