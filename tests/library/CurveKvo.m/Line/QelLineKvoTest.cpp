#include "platform/interfaces/QelLine.h"

#include <gtest/gtest.h>

#include "library/CurveKvo.m/QelCurveChecks.h"
#include "platform/interfaces/QelGeoFactory.h"
#include "platform/interfaces/QelGeometryCodes.h"
#include "platform/interfaces/QelKvoContainerServices.h"
#include "platform/mathematics/QelMathDirection.h"
#include "platform/mathematics/QelMathPlane.h"
#include "platform/objects/QelTestSupport.h"

namespace {

TEST(QelLineKvoTest, IsACurve) {
  QelCheckCurves([](QelGeoFactory& factory, const QelMathPlane& plane, double size) {
    return factory.CreateLine(plane.GetOrigin(), plane.EvalPoint(0.8 * size, -0.6 * size));
  });
}

}  // namespace
