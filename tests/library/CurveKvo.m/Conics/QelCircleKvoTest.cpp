#include "platform/interfaces/QelCircle.h"

#include <gtest/gtest.h>

#include "library/CurveKvo.m/QelCurveChecks.h"
#include "platform/interfaces/QelGeoFactory.h"
#include "platform/mathematics/QelMathPlane.h"

namespace {

TEST(QelCircleKvoTest, IsACurve) {
  QelCheckCurves([](QelGeoFactory& factory, const QelMathPlane& plane, double size) {
    return factory.CreateCircle(size / 2, plane, 0.3, 4);
  });
}

TEST(QelCircleKvoTest, IsACurve2) {
  QelCheckCurves([](QelGeoFactory& factory, const QelMathPlane& plane, double size) {
    return factory.CreateCircle(size / 2, plane);
  });
}

}  // namespace
