/*
 * Checks straight lines: which point belongs to which parameter, how unbounded lines fit the size
 * of the model, and which definitions are refused. The parameter counts in lengths of the
 * direction, so a direction of length 2 moves two units for each step of 1, and transformations
 * change that unit instead of the limits. A line made from two points has its parameter 0 halfway
 * between them. Tests change one line step by step, so later expectations build on earlier calls,
 * and refused changes have to leave it as it was.
 */
#include "platform/interfaces/QelLine.h"

#include <gtest/gtest.h>

#include <cstring>
#include <limits>
#include <utility>
#include <vector>

#include "library/CurveKvo.m/QelCurveChecks.h"
#include "library/QelClassTest.h"
#include "library/QelTestRecord.h"
#include "platform/interfaces/QelGeoFactory.h"
#include "platform/interfaces/QelGeometryCodes.h"
#include "platform/interfaces/QelKvoContainerServices.h"
#include "platform/mathematics/QelMathDirection.h"
#include "platform/mathematics/QelMathPlane.h"
#include "platform/mathematics/QelMathTransformation.h"
#include "platform/objects/QelCrvLimits.h"
#include "platform/objects/QelKvoObject.h"
#include "platform/objects/QelTestSupport.h"

namespace {

using QelLineKvoTest = QelClassTest;

TEST_F(QelLineKvoTest, IsACurve) {
  QelCheckCurves([](QelGeoFactory& made, const QelMathPlane& plane, double size) {
    // With perpendicular unit directions, 0.8 and -0.6 make the segment exactly as long as the
    // given size, on a slant to both.
    return made.CreateLine(plane.GetOrigin(), plane.EvalPoint(0.8 * size, -0.6 * size));
  });
}

TEST_F(QelLineKvoTest, EndsAreWithinTheLimits) {
  const QelMathPoint end(1, 1, 1);
  const QelLine* const line = factory->CreateLine(QelMathO, end);
  QelCrvParam param;
  // Half the length of this line is sqrt(3) / 2, which no double holds exactly. A point at either
  // end must be accepted even if rounding puts it slightly outside.
  EXPECT_EQ(line->GetParam(QelMathO, param, line->GetLimits()), QelSolutionOne);
  EXPECT_EQ(line->GetParam(end, param, line->GetLimits()), QelSolutionOne);
  const QelCrvParam before = param;
  EXPECT_EQ(line->GetParam(end + QelMathVector(1e-3, 1e-3, 1e-3), param, line->GetLimits()), QelSolutionNone);
  // When nothing is found, the parameter passed in keeps its earlier value.
  EXPECT_TRUE(param == before);
  // Without limits the whole line is searched, so a point far beyond the end is found.
  EXPECT_EQ(line->GetParam(QelMathPoint(5, 5, 5), param), QelSolutionOne);
}

TEST_F(QelLineKvoTest, DirectionsKeepTheirLength) {
  // The middle of the two points is the origin of space, where the new direction then starts.
  QelLine* const line = factory->CreateLine(QelMathPoint(-1, 0, 0), QelMathPoint(1, 0, 0));
  line->SetDirection(QelMathVector(0, 0, 2));
  // The parameter 3 is a length of 6, as the direction is 2 long.
  EXPECT_EQ(line->GetNaturalParamFromParam(line->CreateParam(3)), 6);
  ExpectPoint(line, 1, QelMathPoint(0, 0, 2));
  QelCrvParam param;
  EXPECT_EQ(line->GetParam(QelMathPoint(0, 0, 2), param), QelSolutionOne);
  EXPECT_EQ(param.GetParam(), 1);
  // The unit grows from 2 to 6 and the parameters stay, so 1 is now at z = 6.
  line->ApplyTransformation(QelMathTransformation(QelMathO, 3));
  ExpectPoint(line, 1, QelMathPoint(0, 0, 6));

  // No length, lengths too small or too large to calculate with, and infinity are all refused.
  for (const double z : {0.0, 1e-24, 1e138, std::numeric_limits<double>::infinity()})
    EXPECT_EQ(ErrorCodeOf([&] { line->SetDirection(QelMathVector(0, 0, z)); }), 0x20008u);
  // This flattens everything onto a plane across the line, whose direction would become zero. The
  // move by (1, 1, 1) that goes with it must not be carried out either.
  const QelMathTransformation flat(
      QelMath3x3Matrix(QelMathVector(1, 0, 0), QelMathVector(0, 1, 0), QelMathVector(0, 0, 0)),
      QelMathVector(1, 1, 1));
  EXPECT_EQ(ErrorCodeOf([&] { line->ApplyTransformation(flat); }), 0x20008u);
  ExpectPoint(line, 1, QelMathPoint(0, 0, 6));
}

// A point of the line is no image of it.
TEST_F(QelLineKvoTest, IsNotConfusedWithAPoint) {
  const QelLine* const line = factory->CreateLine(QelMathO, QelMathPoint(2, 0, 0));
  // The first map keeps only x and takes the line onto itself. The second drops x, so the whole
  // line shrinks to the origin, which lies on it but is no line.
  const QelMathTransformation ontoLine(QelMath3x3Matrix({1, 0, 0}, {}, {}), QelMathVector());
  const QelMathTransformation across(QelMath3x3Matrix({}, {0, 1, 0}, {0, 0, 1}), QelMathVector());
  EXPECT_TRUE(line->IsInvariant(ontoLine));
  EXPECT_TRUE(line->IsConfused(ontoLine, line));
  EXPECT_FALSE(line->IsInvariant(across));
  EXPECT_FALSE(line->IsConfused(across, line));
}

TEST_F(QelLineKvoTest, UnboundedLinesFitTheModel) {
  const double infinite = factory->GetInfinite();
  QelLine* const line = factory->CreateLine(QelMathPoint(7, 0, 0), QelMathDirection(1, 0, 0));
  using Ends = std::array<double, 2>;
  EXPECT_EQ(line->GetLimits().GetExtremities(), (Ends{-infinite, infinite}));
  // The parameter 0 is at x = 7. The low end goes 7 further, to reach x = -infinite, while the
  // high end stays at the parameter and so lies at x = infinite + 7.
  EXPECT_EQ(line->GetMaxLimits().GetExtremities(), (Ends{-infinite - 7, infinite}));
  // The ratios multiply to 1. Scaling about the line's own origin would move the ends of a bounded
  // line, but an unbounded one has to reach equally far after each step.
  for (const double ratio : {0.5, 4.0, 0.5}) {
    line->ApplyTransformation(QelMathTransformation(QelMathPoint(7, 0, 0), ratio));
    EXPECT_EQ(line->EvalPoint(line->GetEndLimit()).GetX(), infinite + 7);
  }

  // Taken over from a smaller model, with two units of length to one of the parameter: what reached its end
  // reaches the end again.
  line->SetDirection(QelMathVector(2, 0, 0));
  line->SetLimits(QelCrvLimits(-47.5, 40, line->GetParamReference()));
  // The low end, at x = 7 - 95 = -88, counts as having reached the end of a model of 100 and moves
  // out by the difference, halved because of the unit of 2. The high end, at x = 87, stays.
  line->GetImplKvo()->ReframeDesignLimits(100, nullptr);
  EXPECT_EQ(line->GetLimits().GetExtremities(), (Ends{-47.5 - (infinite - 100) / 2, 40}));

  // From a larger model: a line that has no room is cut, as it would be in a file; one that lies beyond the
  // greatest limits stays.
  const auto [low, high] = line->GetMaxLimits().GetExtremities();
  const Ends beyond{2 * high, 3 * high};
  const std::pair<Ends, Ends> cases[] = {{{3 * low, 40}, {low, 40}}, {beyond, beyond}};
  for (const auto& [before, after] : cases) {
    line->SetLimits(QelCrvLimits(before[0], before[1], line->GetParamReference()));
    line->GetImplKvo()->ReframeDesignLimits(100 * infinite, nullptr);
    EXPECT_EQ(line->GetLimits().GetExtremities(), after);
    // Reading the record back must not cut the limits any further.
    QelReadRecord(*line, QelWriteRecord(*line));
    EXPECT_EQ(line->GetLimits().GetExtremities(), after);
  }
}

TEST_F(QelLineKvoTest, RefusesWhatIsNoLine) {
  const QelMathDirection nowhere(std::numeric_limits<double>::quiet_NaN(), 0, 0);
  EXPECT_EQ(ErrorCodeOf([&] { factory->CreateLine(QelMathO, nowhere); }), 0x20008u);
  // Two points only 1e-5 apart are too close together to give a direction.
  EXPECT_EQ(ErrorCodeOf([&] { factory->CreateLine(QelMathO, QelMathPoint(1e-5, 0, 0)); }), 0x20008u);
  QelLine* const line = factory->CreateLine(QelMathO, QelMathPoint(2, 0, 0));
  EXPECT_EQ(ErrorCodeOf([&] { line->Set(QelMathO, QelMathO); }), 0x20008u);
  // The parameter 0 is at x = 1 and the unit is 1, so the old end is still at 1.
  ExpectPoint(line, 1, QelMathPoint(2, 0, 0));
  EXPECT_EQ(ErrorCodeOf([&] { line->SetLimits(QelCrvLimits()); }), 0x2000Au);

  // Its unit follows the origin and the direction.
  for (const double unit : {-1.0, 1e-24, 1e138}) {
    std::vector<unsigned char> record = QelWriteRecord(*line);
    // Origin and direction take three doubles each, so the unit is the seventh. A fresh record is
    // damaged in each round.
    std::memcpy(record.data() + 6 * sizeof unit, &unit, sizeof unit);
    EXPECT_NE(ErrorCodeOf([&] { QelReadRecord(*line, record); }), 0u) << unit;
  }
}

}  // namespace
