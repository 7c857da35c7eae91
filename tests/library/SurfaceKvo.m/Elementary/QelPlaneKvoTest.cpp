#include "platform/interfaces/QelPlane.h"

#include <gtest/gtest.h>

#include "library/SurfaceKvo.m/QelSurfaceChecks.h"
#include "platform/interfaces/QelGeoFactory.h"
#include "platform/interfaces/QelGeometryCodes.h"
#include "platform/interfaces/QelKvoContainerServices.h"
#include "platform/mathematics/QelMathPlane.h"
#include "platform/mathematics/QelMathTransformation.h"
#include "platform/objects/QelSurLimits.h"

namespace {

// Makes a plane with a rectangle of that size, and then does something to it.
template <class Change>
void CheckPlanes(Change&& change) {
  QelCheckSurfaces(
      [&](QelGeoFactory& factory, const QelMathPlane& plane, double size) {
        QelPlane* const made = factory.CreatePlane(plane);
        const double half = 0.5 * size;
        made->SetLimits(QelSurLimits(-0.7 * half, -half, half, 0.2 * half, made->GetParamReference()));
        change(*made);
        return made;
      },
      {.invariantMotions = 3});
}

TEST(QelPlaneKvoTest, IsASurface) {
  CheckPlanes([](QelPlane&) {});
}

}  // namespace
