/*
 * Checks how ranges on curves and surfaces, single parameters and knot vectors are compared. A
 * range that reaches further than the other is larger (4), one that falls short is smaller (3),
 * and one that does both is different (2), as is any unequal range when neither is allowed. For
 * knot vectors there are two questions: whether they are the same as a whole, and whether they
 * share a run of knots from which both can be compared.
 */
#include <gtest/gtest.h>

#include <vector>

#include "library/QelGeometricObjectsKvo.m/Comparison/QelCompareTestSupport.h"
#include "library/Shared.m/Comparison/QelSameData.h"
#include "platform/objects/QelCrvLimits.h"
#include "platform/objects/QelKnotVector.h"
#include "platform/objects/QelSurLimits.h"
#include "platform/objects/QelTestGeometry.h"

namespace {

// The arc stands before the value, so that rows read in the order in which ends are compared.
// QelCrvParam takes them the other way round.
struct End {
  int arc;
  double value;
};
struct Range {
  End low, high;
};

QelCrvLimits Limits(const Range& range) {
  return {QelCrvParam(range.low.value, range.low.arc, nullptr),
          QelCrvParam(range.high.value, range.high.arc, nullptr)};
}

// The last argument says whether smaller and larger may be answered; a default result allows
// neither.
template <class T>
int CompareRanges(const T& first, const T& second, double tolerance, const QelCompareResult& allowed) {
  return OutcomeOf([&](QelCompareResult& result) { return SameData(first, second, tolerance, result); },
                   allowed);
}

TEST(CompareLimits, Curves) {
  const struct {
    Range first, second;
    int outcome;
  } cases[] = {
      {{{1, 0}, {3, 0.5}}, {{2, 0}, {3, 1}}, 2},        // starts earlier, but ends earlier too
      {{{1, 0}, {3, 0.5}}, {{2, 0}, {3, 0.5}}, 4},      //
      {{{2, 0.3}, {3, 1}}, {{2, 0.1}, {4, 0.2}}, 3},    //
      {{{2, 0.1}, {3, 1}}, {{2, 0.3}, {4, 0.2}}, 2},    //
      {{{1, 0.9}, {4, 0.1}}, {{2, 0.1}, {3, 0.9}}, 4},  // the arcs decide
      {{{1, 0}, {2, 1}}, {{2, 0}, {3, 1}}, 2},          //
      {{{1, 0}, {1, 1}}, {{1, 0}, {1, 1 + 1e-7}}, 1},   //
  };
  for (const auto& c : cases) {
    const int row = static_cast<int>(&c - cases);
    // The row is worked out from the address of the element, so the loop has to go by reference.
    EXPECT_EQ(CompareRanges(Limits(c.first), Limits(c.second), 1e-6, AllowingAll()), c.outcome) << row;
    EXPECT_EQ(CompareRanges(Limits(c.first), Limits(c.second), 1e-6, {}), c.outcome == 1 ? 1 : 2) << row;
  }

  // The ends are 2e-6 apart, twice the tolerance, so the first is smaller. That is the answer only
  // where smaller is allowed; allowing larger doesn't help.
  const QelCrvLimits unit = Limits({{1, 0}, {1, 1}}), longer = Limits({{1, 0}, {1, 1 + 2e-6}});
  EXPECT_EQ(CompareRanges(unit, longer, 1e-6, Allowing(false, true)), 2);
  EXPECT_EQ(CompareRanges(unit, longer, 1e-6, Allowing(true, false)), 3);
  EXPECT_EQ(CompareRanges(QelCrvLimits(), QelCrvLimits(), 0, {}), 1);
  // Limits that were never set are the same as each other but have no order against a real range,
  // whatever is allowed.
  EXPECT_EQ(CompareRanges(QelCrvLimits(), unit, 0, AllowingAll()), 2);
}

TEST(CompareLimits, Surfaces) {
  const QelSurLimits unit(0, 0, 1, 1, nullptr);
  EXPECT_EQ(CompareRanges(QelSurLimits(-1, 0, 1, 1, nullptr), unit, 1e-6, AllowingAll()), 4);
  EXPECT_EQ(CompareRanges(QelSurLimits(0, 0, 1, 0.5, nullptr), unit, 1e-6, AllowingAll()), 3);
  // Reaches further at the low end of one direction and less far at the high end of the other, so
  // neither range contains the other.
  EXPECT_EQ(CompareRanges(QelSurLimits(-1, 0, 1, 0.5, nullptr), unit, 1e-6, AllowingAll()), 2);
  EXPECT_EQ(CompareRanges(QelSurLimits(-1, 0, 1, 1, nullptr), unit, 1e-6, {}), 2);
  EXPECT_EQ(CompareRanges(QelSurLimits(), QelSurLimits(), 0, {}), 1);
}

TEST(CompareLimits, Parameters) {
  // Arc numbers have to be equal; even a tolerance of 10 doesn't bridge 1 and 2. Values may differ
  // by exactly the tolerance, as 1 and 1.5 do in the next line.
  EXPECT_EQ(Compare(QelCrvParam(1, 1, nullptr), QelCrvParam(1, 2, nullptr), 10.0), 2);
  EXPECT_EQ(Compare(QelCrvParam(1, 2, nullptr), QelCrvParam(1.5, 2, nullptr), 0.5), 1);
  EXPECT_EQ(Compare(QelSurParam(1, 1, 2, 1, nullptr), QelSurParam(1, 1, 2, 2, nullptr), 10.0), 2);
  EXPECT_EQ(Compare(QelSurParam(1, 1, 2, 1, nullptr), QelSurParam(1, 1, 2.5, 1, nullptr), 0.1), 2);
}

TEST(CompareLimits, GreatestOfCurvesAndSurfaces) {
  const auto unit = TestCurve::Line({}, {1, 0, 0}, {0, 1}), longer = TestCurve::Line({}, {1, 0, 0}, {0, 2});
  const TestSurface patch(1, {0, 1}), larger(1, {0, 2});
  // Takes curves and surfaces alike, which is why the null pointer below needs a cast to tell its
  // type.
  const auto outcomeOf = [](const auto* first, const auto* second) {
    return OutcomeOf([&](auto& result) { return SameMaximumLimits(first, second, 1e-9, result); },
                     AllowingAll());
  };
  EXPECT_EQ(outcomeOf(unit.get(), longer.get()), 3);
  EXPECT_EQ(outcomeOf(&larger, &patch), 4);
  EXPECT_EQ(outcomeOf(&patch, &patch), 1);
  EXPECT_EQ(outcomeOf(&patch, static_cast<const TestSurface*>(nullptr)), 6);
}

// --- Knot vectors

QelKnotVector Knots(const std::vector<double>& knots, int leftOffset = 0, int innerMultiplicity = 1) {
  constexpr int kDegree = 3;
  std::vector<int> multiplicities(knots.size(), innerMultiplicity);
  multiplicities.front() = multiplicities.back() = kDegree + 1;
  QelKnotVector vector(kDegree, false, static_cast<int>(knots.size()), knots.data(), multiplicities.data(),
                       leftOffset);
  vector.SetOriginalDegree(kDegree);
  return vector;
}

TEST(CompareKnotVectors, Whole) {
  const QelKnotVector knots = Knots({0, 1, 2});
  // Has the same knots and multiplicities and differs in an index offset alone, which is enough to
  // make it different.
  QelKnotVector extended = knots;
  extended.SetRightIndexOffset(1);
  EXPECT_EQ(Compare(knots, Knots({0, 1 + 1e-9, 2}), 1e-8), 1);
  EXPECT_EQ(Compare(knots, Knots({0, 1.1, 2}), 1e-8), 2);
  EXPECT_EQ(Compare(knots, Knots({0, 1, 2}, 0, 2), 1e-8), 2);
  EXPECT_EQ(Compare(knots, Knots({0, 1, 2}, 1), 1e-8), 2);
  EXPECT_EQ(Compare(knots, Knots({0, 1, 2, 3}), 1e-8), 2);
  EXPECT_EQ(Compare(knots, extended, 1e-8), 2);
  EXPECT_EQ(Compare(knots, QelKnotVector(2), 1e-8), 2);
}

// A run starts at the first knot that both have from their offsets on, and has to go on without a
// gap until one of them ends. For 0, 1, 2, 3 and 1, 2, 3, 4 it is 1, 2, 3: it starts at index 1 in
// the first and 0 in the second, with length 3. A knot inside it that one vector lacks makes them
// different.
TEST(CompareKnotVectors, CommonRun) {
  QelKnotVector uniform(3);
  uniform.SetUniformKnotVector(3, false, 3, 0, 1, 0);
  QelKnotVector extended = uniform;
  const double added[] = {-2, -1};
  // Adds two knots in front, so the old start, 0, moves to index 2 and the four knots from there
  // on are shared.
  extended.Extrapol(2, added, nullptr);
  const struct {
    QelKnotVector first, second;
    int firstStart, secondStart, length;  // length 0: different
  } cases[] = {
      {Knots({0, 1, 2, 3, 4}), Knots({0, 0.5, 1, 2, 3, 4}), 0, 0, 0},
      {Knots({0, 1, 2, 2.5, 4}), Knots({0, 1, 2, 3, 4}), 0, 0, 0},
      {Knots({0, 1, 2, 3}), Knots({0, 1, 2, 3, 4}), 0, 0, 4},
      {Knots({0, 1, 2, 3}), Knots({1, 2, 3, 4}), 1, 0, 3},
      {Knots({0, 1, 2, 3}), Knots({0.5, 1, 2, 3}), 1, 1, 3},
      {Knots({-2, -1, 0, 1, 2}, 2), Knots({-1.5, 0, 1, 2}, 1), 2, 1, 3},
      {Knots({-2, -1, 0, 1}, 2), Knots({-2, -1.5, 0, 1}, 2), 2, 2, 2},  // equal far ends don't count
      {Knots({0, 1, 5}), Knots({0, 2, 5}), 0, 0, 0},
      {Knots({0, 1}), Knots({2, 3}), 0, 0, 0},
      {Knots({0, 1, 2, 3}), Knots({0, 1, 2, 3}, 0, 2), 0, 0, 0},    // inner multiplicities
      {Knots({0, 1, 2, 3}), Knots({0.5, 1, 2, 3}, 0, 2), 0, 0, 0},  // of the run's first knot
      {Knots({0, 1, 2}), Knots({1, 2, 3}, 0, 2), 1, 0, 2},          // which tells nothing where one ends
      {extended, uniform, 2, 0, 4},
  };
  for (const auto& c : cases) {
    SCOPED_TRACE(&c - cases);
    int starts[2] = {0, 0}, length = 0;
    QelCompareResult result;
    EXPECT_EQ(SameData(c.first, c.second, 1e-9, false, false, starts[0], starts[1], length, result),
              c.length > 0);
    // Vectors of different length are still the same if they share a run, unlike in the comparison
    // as a whole.
    EXPECT_EQ(result.Outcome, c.length > 0 ? QelCompareSame : QelCompareDifferent);
    // Without a common run the starts and the length aren't checked.
    if (c.length == 0) continue;
    EXPECT_EQ(starts[0], c.firstStart);
    EXPECT_EQ(starts[1], c.secondStart);
    EXPECT_EQ(length, c.length);
  }
}

}  // namespace
