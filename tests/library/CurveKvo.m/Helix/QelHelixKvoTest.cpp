#include "platform/interfaces/QelHelix.h"

#include <gtest/gtest.h>

#include "library/CurveKvo.m/QelCurveChecks.h"
#include "platform/interfaces/QelGeoFactory.h"
#include "platform/interfaces/QelKvoContainerServices.h"
#include "platform/interfaces/QelLinearLaw.h"
#include "platform/interfaces/QelSplineLaw.h"
#include "platform/mathematics/QelMathLine.h"
#include "platform/mathematics/QelMathPlane.h"
#include "platform/objects/QelCrvLimits.h"

namespace {

constexpr QelCurveAbilities kAbilities{.findsParams = false};

// About the plane's normal. Everything is given for size 1.
QelHelix* CreateHelix(QelGeoFactory& factory, const QelMathPlane& plane, double size, double pitch,
                      int orientation, double evolution) {
  QelMathVector u, v;
  plane.GetDirections(u, v);
  const QelMathLine axis(plane.GetOrigin(), 3 * plane.GetNormal());
  return factory.CreateHelix(axis, plane.GetOrigin() + 0.2 * size * u, -1, 20, size * pitch, orientation,
                             size * evolution);
}

TEST(QelHelixKvoTest, IsACurve) {
  const auto check = [](double pitch, int orientation, double evolution) {
    QelCheckCurves(
        [=](QelGeoFactory& factory, const QelMathPlane& plane, double size) {
          return CreateHelix(factory, plane, size, pitch, orientation, evolution);
        },
        kAbilities);
  };
  check(0.3, 1, 0);
  check(0.3, 1, 0.1);   // conical
  check(0.3, -1, 0.1);  // left-handed
  QelCheckCurves(
      [](QelGeoFactory& factory, const QelMathPlane& plane, double size) {
        QelHelix* const helix = CreateHelix(factory, plane, size, 1, 1, 0);
        const double params[] = {0, 0.4 * size, size}, radii[] = {0.3 * size, 0.1 * size, 0.4 * size};
        const double angles[] = {-1, 2, 12};
        QelMathVector u, v;
        plane.GetDirections(u, v);
        helix->Set(plane.GetOrigin(), plane.GetNormal(), 0.5 * u + 0.2 * v, 1.5, 1, 2,
                   factory.CreateSplineLaw(params, radii), factory.CreateLinearLaw(0, 0, size, 0.7 * size),
                   factory.CreateSplineLaw(params, angles), 0.4, -1);
        helix->SetLimits(QelCrvLimits(0, size, helix->GetParamReference()));
        return helix;
      },
      kAbilities);
}

}  // namespace
