#pragma once

#include <vector>

#include "library/KvoGeoTopo.m/Sharpness/QelSharpnessKvoData.h"
#include "platform/objects/QelKvoDynObject.h"

// What only some edge curves remember: how sharp the edge is between their p-curves.
class QelKvoDynEdgeCurve final : public QelKvoDynObject {
 public:
  using QelKvoDynObject::QelKvoDynObject;

  void Clear() override {
    sharpness.clear();
    QelKvoDynObject::Clear();
  }
  std::size_t GetDynamicMemoryBytes() const override {
    return sharpness.capacity() * sizeof(QelSharpnessKvoData);
  }
  std::size_t GetStaticMemoryBytes() const override { return sizeof(*this); }

  std::vector<QelSharpnessKvoData> sharpness;  // the newest first
};
