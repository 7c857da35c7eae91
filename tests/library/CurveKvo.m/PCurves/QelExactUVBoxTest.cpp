/*
 * Compares the box that QelExactUVBox finds for a curve on a plane with bounds known in closed
 * form. A cubic whose v turns back inside its arcs shows that turns count as well as ends, and a
 * long line shows that nothing is added around the curve. Both tests compare through one helper
 * and work in a factory of their own.
 */
#include "platform/interfaces/QelExactUVBox.h"

#include <gtest/gtest.h>

#include "library/CurveKvo.m/PCurves/QelTestUVCubics.h"
#include "platform/interfaces/QelGeoFactory.h"
#include "platform/interfaces/QelKvoContainerServices.h"
#include "platform/interfaces/QelPLine.h"
#include "platform/interfaces/QelPlane.h"
#include "platform/mathematics/QelMathPlane.h"
#include "platform/objects/QelSurLimits.h"

namespace {

void ExpectBox(const QelSurLimits& box, const double (&expected)[4], double precision) {
  const auto [u0, v0, u1, v1] = box.GetExtremities();
  const double found[] = {u0, v0, u1, v1};
  for (int k = 0; k < 4; ++k) EXPECT_NEAR(found[k], expected[k], precision) << k;
}

// u = t + shift and v = t^3 - 3 t, in two arcs that meet at t = 0: v turns back at -1 and at 1.
TEST(QelExactUVBox, FindsWhereACurveTurnsBack) {
  const QelFactoryOwner factory(QelCreateKvoContainer(0, 1.0));
  QelPlane* const plane = factory->CreatePlane(QelMathPlane());
  for (const double shift : {0.0, 1e5}) {
    const auto node = [&](double t) {
      return TestUVCubics::Node{t, {t + shift, t * t * t - 3 * t}, {1, 3 * t * t - 3}};
    };
    // Two points and two derivatives fix a cubic, so each arc is v = t^3 - 3 t exactly.
    const QelPCurve* const curve = TestUVCubics::Create(*factory, plane, {node(-2), node(0), node(3)});
    const struct {
      double from, to, box[4];
      double low, high;  // where v is least and greatest
    } cases[] = {
        {-1.5, 1.9, {-1.5, -2, 1.9, 2}, 1, -1},  // both turns, one on each arc
        {1.9, -1.5, {-1.5, -2, 1.9, 2}, 1, -1},  // backwards
        {-0.5, 0.5, {-0.5, -1.375, 0.5, 1.375}, 0.5, -0.5},
        {0, 3, {0, -2, 3, 18}, 1, 3},
        {0.25, 0.25, {0.25, -0.734375, 0.25, -0.734375}, 0.25, 0.25},
    };
    for (const auto& c : cases) {
      SCOPED_TRACE(testing::Message() << shift << ": " << c.from << " to " << c.to);
      // At shift 1e5 the true box is far from this one, a point at 0, so a call that only widened
      // what it was given would fail.
      QelSurLimits box(0, 0, 0, 0, plane->GetParamReference());
      QelCrvParam lowU, lowV, highU, highV;
      QelExactUVBox(curve, QelCrvLimits(c.from, c.to, curve->GetParamReference()), box, &lowU, &lowV, &highU,
                    &highV);
      ExpectBox(box, {c.box[0] + shift, c.box[1], c.box[2] + shift, c.box[3]}, 1e-9 + 1e-15 * shift);
      EXPECT_EQ(box.GetParamReference(), plane->GetParamReference());
      EXPECT_NEAR(lowU.GetParam(), c.box[0], 1e-12);
      EXPECT_NEAR(highU.GetParam(), c.box[2], 1e-12);
      // v is flat where it turns back: near 1 it grows by 3 dt^2, so an error of 1e-9 in v allows
      // about 2e-5 in t. Hence the wider tolerance.
      EXPECT_NEAR(lowV.GetParam(), c.low, 1e-4);
      EXPECT_NEAR(highV.GetParam(), c.high, 1e-4);
    }
  }
}

TEST(QelExactUVBox, HasNoMargin) {
  const QelFactoryOwner factory(QelCreateKvoContainer(0, 1.0));
  QelPlane* const plane = factory->CreatePlane(QelMathPlane());
  const QelPLine* const line =
      factory->CreatePLine(QelSurParam(3e5, -7, nullptr), QelSurParam(4e5, 1e6, nullptr), plane);
  QelSurLimits box;
  QelExactUVBox(line, line->GetLimits(), box);
  ExpectBox(box, {3e5, -7, 4e5, 1e6}, 1e-9);
  // The box still holds the line's bounds here, and empty limits must clear it.
  QelExactUVBox(line, QelCrvLimits(), box);
  EXPECT_TRUE(box.IsEmpty());
}

}  // namespace
