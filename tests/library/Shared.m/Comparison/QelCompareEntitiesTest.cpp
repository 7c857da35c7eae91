/*
 * Runs the comparison of geometries on a small class of its own, whose ranges, parts and failures
 * the tests can set at will. CompareGeometryKvo is given a pair and a context, the context keeps
 * answers for later, and parts are compared through the same context again. The numbers expected
 * are outcomes: 1 same, 2 different, 3 smaller, 4 larger, 5 not comparable and 6 an error; smaller
 * and larger count as different unless extrapolation is allowed. The last test checks the rule for
 * extended ends without any objects.
 */
#include <gtest/gtest.h>

#include <memory>
#include <random>
#include <vector>

#include "library/QelGeometricObjectsKvo.m/Comparison/QelCompareGeometryKvo.h"
#include "library/QelGeometricObjectsKvo.m/Comparison/QelCompareTestSupport.h"
#include "library/Shared.m/Comparison/QelSameData.h"
#include "platform/framework/QelGeometricObjectsErrors.h"
#include "platform/framework/QelTestReports.h"
#include "platform/objects/QelTestObject.h"

namespace {

// A geometry that is a range on a line, with a colour that nobody can compare, and parts of the same class.
class SegmentKvo final : public QelTestObjectKvo {
 public:
  using QelTestObjectKvo::QelTestObjectKvo;
  int GetType() const override { return type; }

  // Collects one outcome over several steps and stops at the first that answers false. The cast
  // needs both objects to be of this class, which holds as long as different types are told apart
  // before the call.
  void CompareGeometry(const QelGeometryKvo* given, QelCompareContext& context,
                       QelCompareResult& result) const override {
    ++comparisons;
    const auto& other = static_cast<const SegmentKvo&>(*given);
    result.SetOutcome(QelCompareUnset);
    if (isBroken) QelGeometricObjectsInternalError(0x20008).Throw("SegmentKvo", __LINE__);
    // The current end takes part only when the context asks for it, so the same pair can have two
    // different answers.
    if (context.GetCheckCurrentLimits() && !SameData(end, other.end, context.GetTolerance(), result)) return;
    // The end has to be named, as a greater number means a larger range at the high end but a
    // smaller one at the low end.
    if (!SameData(low, other.low, context.GetTolerance(), QelRangeEnd::Low, result) ||
        !SameData(high, other.high, context.GetTolerance(), QelRangeEnd::High, result)) {
      return;
    }
    if (parts.size() != other.parts.size()) {
      result.SetOutcome(QelCompareDifferent);
      return;
    }
    // Parts go back through the general function and not straight to this method, so null, type
    // and earlier answers are dealt with for them too.
    for (std::size_t i = 0; i < parts.size(); ++i) {
      if (!CompareGeometricEntities(parts[i], other.parts[i], context, result)) return;
    }
    // Comes last, so a difference found above is reported as such, even when there is a colour.
    if (hasColour || other.hasColour) result.SetOutcome(QelCompareNotComparable);
  }

  int type = 100;
  double low = 0, high = 1, end = 1;
  bool hasColour = false, isBroken = false;
  std::vector<QelGeometry*> parts;
  // Counts calls over all objects, so a test that reads it has to set it to 0 first.
  static inline int comparisons = 0;
};

class CompareEntities : public testing::Test {
 protected:
  // The reference stays valid when more objects are made: the vector may move its pointers, but
  // not the objects they point to.
  SegmentKvo& Make(double low = 0, double high = 1, double end = 1) {
    _objects.emplace_back(new SegmentKvo);
    SegmentKvo& made = *_objects.back();
    made.low = low;
    made.high = high;
    made.end = end;
    return made;
  }
  static QelGeometry* Itf(const SegmentKvo& object) {
    return static_cast<QelGeometry*>(object.GetInterface());
  }

  int Run(const SegmentKvo& first, const SegmentKvo& second) {
    _comparison.SetGeometries(Itf(first), Itf(second));
    _comparison.Run();
    return _comparison.GetOutcome();
  }
  const SegmentKvo& Object(std::size_t i) const { return *_objects[i]; }

  struct Releaser {
    void operator()(SegmentKvo* object) const { object->Release(); }
  };
  std::vector<std::unique_ptr<SegmentKvo, Releaser>> _objects;
  // Has to stand before the comparison, which is given its address, and after the objects, so that
  // it is destroyed before them.
  QelCompareContext _context{nullptr, 1e-9};
  QelCompareGeometryKvo _comparison{&_context};
};

TEST_F(CompareEntities, EveryRunStartsAfresh) {
  const SegmentKvo &segment = Make(), &copy = Make(), &longer = Make(0, 2), &shorter = Make(0, 0.5);
  // Nothing has run yet, so there is no outcome. Running without geometries is then an error.
  EXPECT_EQ(_comparison.GetOutcome(), 0);
  _comparison.Run();
  EXPECT_EQ(_comparison.GetOutcome(), 6);
  EXPECT_EQ(Run(longer, segment), 2);
  _comparison.SetCheckExtrapolatedSurfaces(1);
  // The pair just found different has to be judged anew once extrapolation is allowed: 0 to 2
  // against 0 to 1 is now larger.
  EXPECT_EQ(Run(longer, segment), 4);
  EXPECT_EQ(Run(copy, segment), 1);
  EXPECT_EQ(Run(shorter, segment), 3);
  EXPECT_EQ(Run(longer, segment), 4);
  EXPECT_EQ(Run(segment, segment), 1);
}

// The two differ in their current end alone, 1 against 0.5. The second run must be answered
// without another call of CompareGeometry.
TEST_F(CompareEntities, EachPairOnceForEachQuestion) {
  SegmentKvo& segment = Make();
  const SegmentKvo& other = Make(0, 1, 0.5);
  SegmentKvo::comparisons = 0;
  EXPECT_EQ(Run(segment, other), 1);
  EXPECT_EQ(Run(segment, other), 1);
  EXPECT_EQ(SegmentKvo::comparisons, 1);
  _comparison.SetCheckCurrentLimits(1);
  EXPECT_EQ(Run(segment, other), 2);
  segment.end = 0.5;
  // Announces the change, after which the earlier answer, different, must not be given again.
  segment.IsModified();
  EXPECT_EQ(Run(segment, other), 1);
  // One pair has one entry, although it was asked two questions and compared again after a change.
  EXPECT_EQ(_context.GetNumCacheElements(), 1);
}

TEST_F(CompareEntities, TypesErrorsAndMissingObjects) {
  SegmentKvo &segment = Make(), &other = Make(), &broken = Make();
  other.type = 101;
  broken.isBroken = true;
  SegmentKvo::comparisons = 0;
  EXPECT_EQ(Run(segment, other), 2);
  // Different types settle the matter before CompareGeometry is called, which its cast depends on.
  EXPECT_EQ(SegmentKvo::comparisons, 0);
  // The exception must not leave Run but turn into an outcome.
  EXPECT_EQ(Run(broken, segment), 6);
  const auto compare = [&](const QelGeometry* first, const QelGeometry* second) {
    return OutcomeOf([&](auto& result) { return CompareGeometricEntities(first, second, _context, result); });
  };
  EXPECT_EQ(compare(nullptr, nullptr), 1);
  EXPECT_EQ(compare(Itf(segment), nullptr), 2);

  _comparison.SetCompareContext(nullptr);
  // Collects from here on, so the count covers the three calls below, each of which reports that
  // there is no context.
  const QelTestReports reports;
  EXPECT_FALSE(_comparison.GetCheckCurrentLimits());
  _comparison.SetCheckCurrentLimits(1);
  EXPECT_EQ(_comparison.GetNumCacheElements(), 0);
  EXPECT_EQ(reports.GetCount(), 3);
}

// A part found smaller and another one found larger make two objects different, whatever is allowed.
TEST_F(CompareEntities, PartsMustAgree) {
  SegmentKvo &small = Make(0, 1), &large = Make(0, 2), &first = Make(), &second = Make();
  _comparison.SetCheckExtrapolatedSurfaces(1);
  first.parts = {Itf(small), Itf(small)};
  second.parts = {Itf(small), Itf(large)};
  EXPECT_EQ(Run(first, second), 3);
  EXPECT_EQ(Run(second, first), 4);
  first.parts = {Itf(small), Itf(large)};
  second.parts = {Itf(large), Itf(small)};
  // Both have been compared before with other parts, so the change has to be announced.
  first.IsModified();
  second.IsModified();
  EXPECT_EQ(Run(first, second), 2);
}

// What was compared before with the same context makes no difference, and exchanging two objects exchanges
// smaller and larger.
TEST_F(CompareEntities, NoAnswerDependsOnThePast) {
  std::mt19937 random(3);
  const auto below = [&](int n) { return static_cast<std::size_t>(random() % static_cast<unsigned>(n)); };
  // The first ten objects have no parts, the next ten have two of those, and the last twenty have
  // two of the first twenty. Parts thus come from earlier objects, so there are no cycles and the
  // nesting ends after two levels.
  for (int i = 0; i < 40; ++i) {
    SegmentKvo& made = Make(below(4) ? 0 : -1, below(4) ? 1 : 2);
    made.hasColour = below(6) == 0;
    for (std::size_t part = i < 10 ? 0 : 2; part > 0; --part) {
      made.parts.push_back(Itf(Object(below(i < 20 ? 10 : 20))));
    }
  }
  int found[7] = {};
  for (int i = 0; i < 20000; ++i) {
    // Switches now and then, so that the lasting context collects answers to both questions.
    if (below(1000) == 0)
      _comparison.SetCheckExtrapolatedSurfaces(!_comparison.GetCheckExtrapolatedSurfaces());
    const SegmentKvo &first = Object(below(40)), &second = Object(below(40));
    const int outcome = Run(first, second);
    ++found[outcome];

    QelCompareContext fresh(nullptr, 1e-9);
    // A new context doesn't know the current setting, and without it the two runs would answer
    // different questions.
    fresh.SetCheckExtrapolatedSurfaces(_comparison.GetCheckExtrapolatedSurfaces());
    _comparison.SetCompareContext(&fresh);
    ASSERT_EQ(Run(first, second), outcome) << i;
    // Has to be put back before the fresh context ends with this round. The exchanged pair is then
    // compared in the lasting context.
    _comparison.SetCompareContext(&_context);
    ASSERT_EQ(Run(second, first), outcome == 3 ? 4 : outcome == 4 ? 3 : outcome) << i;
  }
  // Makes sure that the random objects led to each of these outcomes, or the checks above would
  // prove little.
  for (const int outcome : {1, 2, 3, 4, 5}) EXPECT_GT(found[outcome], 0) << outcome;
}

TEST(AllowableOutcomes, ExtendedEnds) {
  int found[5] = {};
  for (unsigned char flags = 0; flags < 16; ++flags) {
    const bool a = flags & 1, b = flags & 2, c = flags & 4, d = flags & 8;
    // Neither true nor false, so the check below fails if the value is never set.
    unsigned char isSame = 2;
    const auto outcomeOf = [&](bool firstStart, bool secondStart, bool firstEnd, bool secondEnd) {
      return OutcomeOf(
          [&](QelCompareResult& result) {
            return InitialiseAllowableOutcomes(firstStart, secondStart, firstEnd, secondEnd, 0, 0, 0, 0,
                                               isSame, result) &&
                   result.SetOutcome(isSame);
          },
          AllowingAll());
    };
    // The mirrored call has to come first: isSame is shared, and the check below is about the call
    // made last.
    const int mirrored = outcomeOf(b, a, d, c), outcome = outcomeOf(a, b, c, d);
    EXPECT_EQ(mirrored, outcome == 3 ? 4 : outcome == 4 ? 3 : outcome);
    EXPECT_EQ(isSame, outcome == 1);
    ++found[outcome];
  }
  // At each end the flags agree in two cases, and in one case each just the first or just the
  // second is extended. Both ends agree in 2 * 2 = 4 cases, one object is ahead in 2 + 2 + 1 = 5,
  // the other likewise, and the ends contradict each other in 2, which makes 16.
  EXPECT_EQ(found[QelCompareSame], 4);
  EXPECT_EQ(found[QelCompareSmaller], 5);
  EXPECT_EQ(found[QelCompareLarger], 5);
  EXPECT_EQ(found[QelCompareDifferent], 2);

  unsigned char isSame = 0;
  EXPECT_EQ(OutcomeOf([&](auto& r) {
              return InitialiseAllowableOutcomes(0, 0, 1, 1, 0, 0, 1, 0, isSame, r) && r.SetOutcome(isSame);
            }),
            1);
  EXPECT_EQ(
      OutcomeOf([&](auto& r) { return InitialiseAllowableOutcomes(0, 0, 1, 1, 1, 0, 0, 0, isSame, r); }), 6);
  // An extended start of the first alone makes it larger, but here only smaller is allowed.
  EXPECT_EQ(OutcomeOf([&](auto& r) { return InitialiseAllowableOutcomes(1, 0, 0, 0, 0, 0, 0, 0, isSame, r); },
                      Allowing(true, false)),
            2);
}

}  // namespace
