#pragma once

#include <memory>

#include "platform/interfaces/QelGeoFactory.h"
#include "platform/objects/QelRootContainerKvo.h"

// Holds a new factory that nobody else knows yet, and closes it without a word unless it is released.
struct QelNewFactoryCloser {
  void operator()(QelGeoFactory* factory) const {
    QelKvoContainer::GetContainer(factory, QelKvoOrdinary)->RemoveAllContents(1);
    factory->Release();
  }
};
using QelNewFactoryOwner = std::unique_ptr<QelGeoFactory, QelNewFactoryCloser>;
