/*
 * Checks parameters on a curve, the limits made of two of them, sets of parameters and the checks
 * that refuse bad limits. A parameter is held as a local value and an arc number on a reference,
 * and comparisons between references go through the global value. Two references serve the tests:
 * one with a single arc and one with knots, where a value on a knot can be written on either
 * neighbouring arc. Many cases therefore check both the value and the arc it was put on.
 */
#include "platform/objects/QelCrvLimits.h"

#include <gtest/gtest.h>

#include <limits>
#include <vector>

#include "platform/mathematics/QelMathTransformation1D.h"
#include "platform/mathematics/QelTolerance.h"
#include "platform/objects/QelCheckLimits.h"
#include "platform/objects/QelCrvParamRefMonoArc.h"
#include "platform/objects/QelSetOfCrvParams.h"
#include "platform/objects/QelSurLimits.h"
#include "platform/objects/QelTestSupport.h"

namespace {

constexpr double kNaN = std::numeric_limits<double>::quiet_NaN();

const QelCrvParamRefMonoArc mono;

// Cubic, knots 0, 1, 2, 4.
const CurveReferenceOnKnots arcs([] {
  // The arcs are [0, 1], [1, 2] and [2, 4], numbered from 1, with local values starting at 0. The
  // global value 3 is 1.0 on arc 3.
  const double knots[] = {0, 1, 2, 4};
  return QelKnotVector(false, 4, knots, 2, 0, QelGetDefaultTolerance());
}());

QelCrvLimits On(double low, double high, int mode = 0) { return QelCrvLimits(low, high, &mono, mode); }

void ExpectRange(const QelCrvLimits& limits, double low, double high) {
  EXPECT_FALSE(limits.IsEmpty());
  EXPECT_DOUBLE_EQ(limits.GetRange().GetLow(), low);
  EXPECT_DOUBLE_EQ(limits.GetRange().GetHigh(), high);
}

TEST(QelCrvParam, RelativePositionKeepsTheEndsExactly) {
  const QelCrvLimits limits(0.1, 2.0, &arcs);
  QelCrvParam p;
  // This product is slightly less than 1 in double arithmetic. The end must be hit all the same,
  // and not a point just before it.
  p.SetParam(49 * (1.0 / 49), limits);
  EXPECT_EQ(p, limits.GetHigh());
  EXPECT_EQ(p, QelCrvParam(1.0, 2, &arcs));  // on the arc before the knot
  p.SetParam(0, limits);
  EXPECT_EQ(p, limits.GetLow());
  p.SetParam(0.5, limits);
  // Halfway is 0.1 + 0.5 * 1.9, which is past the knot at 1 and so on arc 2.
  EXPECT_DOUBLE_EQ(p.GetParam(), 1.05);
  EXPECT_EQ(p.GetArcNumber(), 2);
}

TEST(QelCrvParam, GlobalValueAndReference) {
  QelCrvParam p;
  p.SetParam(7.0);
  EXPECT_EQ(p, QelCrvParam(7.0, 1, nullptr));
  p.SetParam(3.0, &arcs);
  EXPECT_EQ(p, QelCrvParam(1.0, 3, &arcs));
  // Without a reference in the call, the one already set is kept and finds the arc.
  p.SetParam(1.5);
  EXPECT_EQ(p, QelCrvParam(0.5, 2, &arcs));
  // The transformation works on the global value: 2 * 1.5 + 0.5 is 3.5, which is 1.5 on arc 3.
  const QelCrvParam image = QelMathTransformation1D(2, 0.5) * p;
  EXPECT_EQ(image, QelCrvParam(1.5, 3, &arcs));
  EXPECT_EQ(image.GetParamReference(), &arcs);
  p.SetParamReference(&mono);  // converts nothing
  EXPECT_EQ(p.GetParam(), 0.5);
}

TEST(QelCrvLimits, ModeOneOrdersTheEnds) {
  ExpectRange(On(2, 1, 1), 1, 2);
  // Mode 0 keeps reversed ends as given, and such limits do not count as empty.
  ExpectRange(On(2, 1, 0), 2, 1);
  EXPECT_TRUE(On(0, kNaN, 1).IsEmpty());
  const QelCrvParam low(0.5, 2, &arcs), high(0.25, 1, &arcs);
  // The ends are ordered by global value, 1.5 and 0.25. The local values 0.5 and 0.25 alone would
  // not tell which arc comes first.
  const QelCrvLimits ordered(low, high, 1);
  EXPECT_EQ(ordered.GetLow(), high);
  EXPECT_EQ(ordered.GetHigh(), low);
}

TEST(QelCrvLimits, EndsAreSetOneByOne) {
  QelCrvLimits limits;
  limits.SetHigh(QelCrvParam(2.0, &arcs));
  limits.SetLow(QelCrvParam(1.0, &arcs));
  ExpectRange(limits, 1, 2);
  // An end on another reference comes by its global value, onto the arc that ends there.
  limits.SetHigh(QelCrvParam(2.0, &mono));
  EXPECT_EQ(limits.GetHigh(), QelCrvParam(1.0, 2, &arcs));
}

TEST(QelCrvLimits, Intersection) {
  QelCrvLimits limits = On(0, 2);
  limits.SetToIntersection(On(2, 4));
  // Ranges that touch have one point in common, which is not empty.
  ExpectRange(limits, 2, 2);
  limits = On(0, 2);
  limits.SetToIntersection(On(3, 4));
  EXPECT_TRUE(limits.IsEmpty());
  limits = On(0, 2);
  limits.SetToIntersection(QelCrvLimits());
  EXPECT_TRUE(limits.IsEmpty());

  // [0, 2] ends on arc 2. An end that is no tighter leaves it there.
  limits = QelCrvLimits(0, 2, &arcs);
  const QelCrvParam high = limits.GetHigh();
  // The new high end is the start of arc 3, the same global value 2 as the end of arc 2. Only the
  // low end is tighter, so only that is exchanged.
  limits.SetToIntersection(QelCrvLimits(QelCrvParam(0.5, &arcs), QelCrvParam(0.0, 3, &arcs)));
  EXPECT_EQ(limits.GetHigh(), high);
  EXPECT_EQ(limits.GetLow(), QelCrvParam(0.5, 1, &arcs));
}

TEST(QelCrvLimits, Containment) {
  const QelCrvLimits limits = On(1, 3);
  // The tolerance is inclusive: 3.5 lies exactly 0.5 beyond the end and passes with 0.5 but not
  // with 0.4.
  const struct {
    double value, tolerance;
    bool inside;
    double distance;
  } cases[] = {{1, 0, true, 0}, {3.5, 0.5, true, 0.5}, {3.5, 0.4, false, 0.5}, {0.75, 0, false, 0.25}};
  for (const auto& c : cases) {
    EXPECT_EQ(limits.IsContaining(QelCrvParam(c.value, &mono), c.tolerance), c.inside) << c.value;
    EXPECT_DOUBLE_EQ(limits.DistanceTo(QelCrvParam(c.value, &mono)), c.distance);
  }
  EXPECT_FALSE(limits.IsContaining(QelCrvParam(kNaN, &mono), 1.0));
  // Empty limits neither contain others nor are contained in them.
  EXPECT_FALSE(limits.IsContaining(QelCrvLimits()));
  EXPECT_FALSE(QelCrvLimits().IsContaining(limits));
  // At 1e7 a rounding step is larger than the tolerance.
  EXPECT_TRUE(On(0, 1e7).IsContaining(QelCrvParam(std::nextafter(1e7, 2e7), &mono), 1e-10));
}

TEST(QelCrvLimits, Transformation) {
  QelCrvLimits limits = On(1, 3);
  // Source and result are the same object. The factor -2 turns the ends around: 3 becomes -5, the
  // new low end.
  limits.ApplyTransformation1D(QelMathTransformation1D(-2, 1), limits);
  ExpectRange(limits, -5, -1);
  QelCrvLimits empty;
  empty.ApplyTransformation1D(QelMathTransformation1D(2, 0), limits);
  EXPECT_TRUE(limits.IsEmpty());
}

TEST(QelCrvLimits, RangeOfAnIsoparametricCurve) {
  const QelCrvLimits curve = On(100, 140);
  // The first and third numbers bound U, the second and fourth V, so the whole surface has U from
  // -1 to 1 and V from 0 to 10. A curve of constant U runs along V: 2.5 to 5 of 10 is a quarter to
  // a half of [100, 140], or 110 to 120. A part that reaches beyond the surface is cut at its end.
  const QelSurLimits full(-1, 0, 1, 10, nullptr);
  const struct {
    QelIsoParameter iso;
    QelSurLimits part;
    double low, high;
  } cases[] = {{QelIsoParameterU, {0, 2.5, 1, 5, nullptr}, 110, 120},
               {QelIsoParameterV, {0, 2.5, 1, 5, nullptr}, 120, 140},
               {QelIsoParameterU, {0, 9, 1, 11, nullptr}, 136, 140}};
  QelCrvLimits out;
  for (const auto& c : cases) {
    curve.GetEquivalentLimits(full, c.part, c.iso, out);
    ExpectRange(out, c.low, c.high);
  }
  // V from 11 to 12 misses the surface altogether, which gives empty limits.
  curve.GetEquivalentLimits(full, QelSurLimits(0, 11, 1, 12, nullptr), QelIsoParameterU, out);
  EXPECT_TRUE(out.IsEmpty());
  // Here V has no length in the whole surface, so there is no ratio to apply and the curve keeps
  // its full range.
  curve.GetEquivalentLimits(QelSurLimits(0, 5, 1, 5, nullptr), full, QelIsoParameterU, out);
  ExpectRange(out, 100, 140);
}

TEST(QelCheckLimits, RefusesEmptyAndUndefinedLimits) {
  // Reversed ends pass this check. Empty limits and ends that are not numbers do not.
  EXPECT_EQ(ErrorCodeOf([] { QelCheckLimits(On(2, 1)); }), 0u);
  EXPECT_EQ(ErrorCodeOf([] { QelCheckLimits(QelCrvLimits()); }), 0x2000Au);
  EXPECT_EQ(ErrorCodeOf([] { QelCheckLimits(On(0, kNaN)); }), 0x2000Au);
  EXPECT_EQ(ErrorCodeOf([] { QelCheckLimits(QelSurLimits()); }), 0x2000Au);
  EXPECT_EQ(ErrorCodeOf([] { QelCheckLimits(QelSurLimits(0, kNaN, 1, 1, nullptr)); }), 0x2000Au);
}

TEST(QelCheckLimits, RefusesARangeOutsideTheMargin) {
  const auto check = [](double start, double end) {
    QelCheckRange("Start Limit", "End Limit", start, end, 0, 10, QelGetDefaultTolerance());
  };
  // The margin for coordinates up to 10 is 1.1e-9, so 1e-9 beyond an end is accepted and 2e-9 is
  // not. For reversed values the end is named as the one at fault.
  const struct {
    double start, end;
    const char* name;  // of the limit at fault
  } cases[] = {{-1e-9, 10 + 1e-9, nullptr}, {-2e-9, 10, "Start Limit"}, {0, 10 + 2e-9, "End Limit"},
               {5, 4, "End Limit"},         {kNaN, 10, "Start Limit"},  {0, kNaN, "End Limit"}};
  for (const auto& c : cases) {
    std::string name;
    try {
      check(c.start, c.end);
    } catch (const QelError& error) {
      EXPECT_EQ(error.GetCode(), 0x20009u);
      EXPECT_EQ(error.GetNumbers().size(), 2u);
      // The name stays empty when nothing is thrown, which matches the null entry in the table.
      name = error.GetTexts().at(0);
    }
    EXPECT_EQ(name, c.name ? c.name : "") << c.start << " " << c.end;
  }
}

TEST(QelSetOfCrvParams, KeepsGlobalValuesWhenTheCurveIsExchanged) {
  QelSetOfCrvParams set(2, QelCrvParam(3.0, &arcs));
  set.SetNumberOfPoints(3);
  set.SetPoint(1, QelCrvParam(0.5, 2, &arcs));
  EXPECT_EQ(set.GetPoint(0), QelCrvParam(1.0, 3, &arcs));
  // The global value 1.5 is kept and becomes 1.5 on the single arc. SetParamReference of a single
  // parameter leaves the local value instead.
  set.SetParamReference(&mono);
  EXPECT_EQ(set.GetPoint(1), QelCrvParam(1.5, 1, &mono));
  // The point gained by enlarging the set starts at 0, not at the value the set was filled with.
  EXPECT_EQ(set.GetPoint(2).GetParam(), 0);
  EXPECT_EQ(ErrorCodeOf([&] { set.SetNumberOfPoints(-1); }), 0x20005u);
}

}  // namespace
