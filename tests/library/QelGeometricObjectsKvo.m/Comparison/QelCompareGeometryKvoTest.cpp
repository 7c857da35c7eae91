// Comparisons as a caller makes them: real objects, and one context for many runs.
#include <gtest/gtest.h>

#include <cmath>
#include <memory>

#include "platform/interfaces/QelCircle.h"
#include "platform/interfaces/QelGeoFactory.h"
#include "platform/interfaces/QelKvoContainerServices.h"
#include "platform/interfaces/QelLine.h"
#include "platform/interfaces/QelPLine.h"
#include "platform/interfaces/QelPlane.h"
#include "platform/interfaces/QelPointOnCurve.h"
#include "platform/mathematics/QelMathPlane.h"
#include "platform/mathematics/QelTolerance.h"
#include "platform/objects/QelCompareContext.h"
#include "platform/objects/QelCompareGeometry.h"
#include "platform/objects/QelCrvLimits.h"
#include "platform/objects/QelSurLimits.h"

namespace {

// One comparison and one context serve a whole test, so a switch set on the comparison stays set
// for later runs.
class QelCompareGeometryKvoTest : public testing::Test {
 protected:
  int Run(const QelGeometry* first, const QelGeometry* second) {
    comparison->SetGeometries(first, second);
    comparison->Run();
    return comparison->GetOutcome();
  }

  const QelFactoryOwner factory{QelCreateKvoContainer(0, 1.0)};
  QelCompareContext context{nullptr, 1e-38};
  // It is built on the address of context, so context must stay declared above it. Members are
  // destroyed in reverse order, so the comparison also goes first.
  const std::unique_ptr<QelCompareGeometry> comparison{QelCompareGeometry::CreateCompareGeometry(&context)};
};

TEST_F(QelCompareGeometryKvoTest, CurrentLimitsCountWhenAsked) {
  const QelCircle* const half = factory->CreateCircle(5, QelMathPlane(), 0, 3);
  QelCircle* const third = factory->CreateCircle(5, QelMathPlane(), 0, 2);
  EXPECT_EQ(Run(half, third), QelCompareSame);
  // Up to here the ends 3 and 2 don't count. The pair is run again after each change to third, so
  // an outcome kept from an earlier run would show.
  comparison->SetCheckCurrentLimits(1);
  EXPECT_EQ(Run(half, third), QelCompareDifferent);
  third->SetLimits(half->GetLimits());
  EXPECT_EQ(Run(half, third), QelCompareSame);
  third->SetRadius(6);
  EXPECT_EQ(Run(half, third), QelCompareDifferent);
  // No ordering test against NaN is true, so asking whether the radii 5 and 6 differ by more than
  // the tolerance would find nothing. The outcome must still be different.
  QelCompareContext withinNaN(nullptr, NAN);
  const std::unique_ptr<QelCompareGeometry> exact(QelCompareGeometry::CreateCompareGeometry(&withinNaN));
  exact->SetGeometries(half, third);
  exact->Run();
  EXPECT_EQ(exact->GetOutcome(), QelCompareDifferent);
}

// A line is as long as its model allows.
TEST_F(QelCompareGeometryKvoTest, LargerAndSmallerThroughEveryLevel) {
  const QelFactoryOwner other(QelCreateKvoContainer(0, 1.0)),
      large(QelCreateKvoContainer(QelScaleLarge, 1.0)), small(QelCreateKvoContainer(QelScaleSmall, 1.0));
  const auto make = [](const QelFactoryOwner& owner) {
    QelLine* const line = owner->CreateLine(QelMathPoint(0, 0, 0), QelMathPoint(10, 0, 0));
    return owner->CreatePointOnCurve(line->CreateParam(1.0), line);
  };
  const QelPointOnCurve* const point = make(factory);
  // The outcome is for first against point, exchanged for the reverse order, both with extents
  // accepted. The last row repeats the first with new objects, after other outcomes.
  const struct {
    const QelPointOnCurve* first;
    int outcome, exchanged;
  } cases[] = {{make(large), 4, 3}, {make(other), 1, 1}, {make(small), 3, 4}, {make(large), 4, 3}};
  comparison->SetCheckMaximumLimits(1);
  for (const bool areExtentsAccepted : {false, true, false}) {
    comparison->SetCheckExtrapolatedSurfaces(areExtentsAccepted);
    for (const auto& c : cases) {
      // Without accepted extents a longer or shorter line is merely different: the large model
      // gives 2 both ways, then 4 and 3 in the true round, then 2 again. The equal model gives 1
      // throughout.
      const bool isDecided = areExtentsAccepted || c.outcome == 1;
      EXPECT_EQ(Run(c.first, point), isDecided ? c.outcome : 2);
      EXPECT_EQ(Run(point, c.first), isDecided ? c.exchanged : 2);
    }
  }
}

// Points and curves aren't told when only the limits change of what they lie on.
TEST_F(QelCompareGeometryKvoTest, TrimmedSupportsAreComparedAfresh) {
  QelPlane* const planes[] = {factory->CreatePlane(QelMathPlane()), factory->CreatePlane(QelMathPlane())};
  const auto make = [&](QelPlane* plane) {
    return factory->CreatePLine(plane->CreateParam(0.0, 0.0), plane->CreateParam(1.0, 1.0), plane);
  };
  const QelPLine *const first = make(planes[0]), *const second = make(planes[1]);
  comparison->SetCheckCurrentLimits(1);
  EXPECT_EQ(Run(first, second), QelCompareSame);
  // Only the second plane is trimmed and both lines keep their parameters, yet the pair that was
  // just the same must now differ.
  planes[1]->SetLimits(QelSurLimits(-5, -5, 5, 5, planes[1]->GetParamReference()));
  EXPECT_EQ(Run(first, second), QelCompareDifferent);
  comparison->SetCheckExtrapolatedSurfaces(1);
  EXPECT_EQ(Run(planes[0], planes[1]), QelCompareDifferent);  // not larger
}

}  // namespace
