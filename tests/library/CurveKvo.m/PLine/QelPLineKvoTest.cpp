#include "platform/interfaces/QelPLine.h"

#include <gtest/gtest.h>

#include "library/CurveKvo.m/QelPCurveChecks.h"
#include "platform/interfaces/QelGeoFactory.h"
#include "platform/objects/QelSurLimits.h"
#include "platform/objects/QelSurParam.h"

namespace {

TEST(QelPLineKvoTest, IsAPCurve) {
  // From and to these places of the room.
  const double ends[][4] = {{0.1, 0.2, 0.9, 0.7}, {0.3, 0, 0.3, 1}, {1, 0.6, 0, 0.6}};
  for (const auto& [u0, v0, u1, v1] : ends) {
    QelCheckPCurves([&](QelGeoFactory& factory, QelSurface* support, const QelSurLimits& room) {
      QelSurParam start, end;
      start.SetParam(u0, v0, room);
      end.SetParam(u1, v1, room);
      return factory.CreatePLine(start, end, support);
    });
  }
}

}  // namespace
