#include "platform/interfaces/QelEllipse.h"

#include <gtest/gtest.h>

#include "library/CurveKvo.m/QelCurveChecks.h"
#include "platform/interfaces/QelGeoFactory.h"
#include "platform/mathematics/QelMathPlane.h"

namespace {

TEST(QelEllipseKvoTest, IsACurve) {
  QelCheckCurves([](QelGeoFactory& factory, const QelMathPlane& plane, double size) {
    return factory.CreateEllipse(size / 2, size / 5, plane, 0.3, 4);
  });
}

TEST(QelEllipseKvoTest, IsACurve2) {
  QelCheckCurves([](QelGeoFactory& factory, const QelMathPlane& plane, double size) {
    return factory.CreateEllipse(size / 2, size / 5, plane);
  });
}

}  // namespace
