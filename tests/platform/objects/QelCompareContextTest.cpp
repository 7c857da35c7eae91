/*
 * Checks the result of a geometry comparison and the context that remembers such results. Partial
 * outcomes are merged into one result, which may lean to smaller or to larger but not to both. The
 * context stores outcomes by an ordered pair of objects, and answers a later question only while
 * the objects are unmodified and the question allows nothing new. It can also list the pairs found
 * the same and compute checksums over what was stored.
 */
#include "platform/objects/QelCompareContext.h"

#include <gtest/gtest.h>

#include "platform/framework/QelSoftwareConfiguration.h"
#include "platform/objects/QelTestObject.h"

namespace {

QelCompareResult ResultOf(QelCompareGeometryOutcome outcome) {
  QelCompareResult result;
  result.Outcome = outcome;
  return result;
}

const QelGeometry* ItfOf(const QelTestObjectKvo* object) {
  return static_cast<const QelGeometry*>(object->GetInterface());
}

}  // namespace

TEST(QelCompareResultTest, PartsMustAgreeOnTheDirection) {
  QelCompareResult result;
  result.AllowSmaller = result.AllowLarger = true;
  EXPECT_TRUE(result.UpdateForDependentOutcomes(ResultOf(QelCompareSmaller)));
  // The first smaller part fixes the direction and withdraws the permission for larger. A part
  // that is the same leaves this as it is, and a larger one then turns the whole into different.
  EXPECT_TRUE(result.IsSmaller && !result.AllowLarger);
  EXPECT_TRUE(result.UpdateForDependentOutcomes(ResultOf(QelCompareSame)));
  result.UpdateForSmallerAndLarger();
  EXPECT_EQ(result.Outcome, QelCompareSmaller);
  EXPECT_FALSE(result.UpdateForDependentOutcomes(ResultOf(QelCompareLarger)));
  EXPECT_EQ(result.Outcome, QelCompareDifferent);

  // A part without an outcome makes the whole an error, and one that is not comparable replaces
  // even that.
  EXPECT_FALSE(result.UpdateForDependentOutcomes(ResultOf(QelCompareUnset)));
  EXPECT_EQ(result.Outcome, QelCompareError);
  EXPECT_FALSE(result.UpdateForDependentOutcomes(ResultOf(QelCompareNotComparable)));
  EXPECT_EQ(result.Outcome, QelCompareNotComparable);
}

TEST(QelCompareContextTest, RemembersWhatStillHolds) {
  QelTestFactory factory;
  QelTestObjectKvo* const object = factory.Create();
  const QelGeometry *const first = ItfOf(object), *const second = ItfOf(factory.Create());
  QelSoftwareConfiguration* const configuration = new QelSoftwareConfiguration;
  {
    QelCompareContext context(configuration, 1e-6);
    // One reference comes from new, one from the context and one from this call, which is given
    // back at once.
    EXPECT_EQ(configuration->AddRef(), 3u);
    configuration->Release();

    QelCompareResult asked;
    EXPECT_FALSE(context.GetComparison(first, second, asked));
    context.StoreComparison(first, second, ResultOf(QelCompareDifferent));
    EXPECT_TRUE(context.GetComparison(first, second, asked));
    EXPECT_EQ(asked.Outcome, QelCompareDifferent);
    // The pair is ordered: the answer for first against second is not reused for the reverse
    // question.
    EXPECT_FALSE(context.GetComparison(second, first, asked));
    // Nothing was allowed then; now it may turn out smaller.
    asked.AllowSmaller = true;
    // Different was stored while smaller was not allowed. With that permission the result might be
    // another, so the stored answer does not count.
    EXPECT_FALSE(context.GetComparison(first, second, asked));

    // Only the outcome is taken over, not what the other comparison had found on its way.
    QelCompareResult larger = ResultOf(QelCompareLarger);
    larger.IsLarger = larger.AllowLarger = true;
    context.StoreComparison(first, second, larger);
    EXPECT_TRUE(context.GetComparison(first, second, asked));
    // The permissions of the question stay as the caller set them, and IsLarger stays false
    // although the stored result had it.
    EXPECT_TRUE(asked.Outcome == QelCompareLarger && asked.AllowSmaller && !asked.IsLarger);

    // The call marks the object as changed, which makes what was stored about it void.
    object->IsModified();
    EXPECT_FALSE(context.GetComparison(first, second, asked));
    // Stored anew after the change, so that the count of 0 below can only come from changing the
    // setting.
    context.StoreComparison(first, second, larger);
    context.SetCheckMaximumLimits(1);
    EXPECT_EQ(context.GetNumCacheElements(), 0);
  }
  EXPECT_EQ(configuration->Release(), 0u);
}

TEST(QelCompareContextTest, ListsAndChecksums) {
  QelCompareContext context(nullptr, 0);
  const QelGeometry *first = nullptr, *second = nullptr;
  QelCompareResult result;
  {
    // The same objects in the same order give the same values, wherever they stand in memory.
    QelRawCollint values[2];
    // Two rounds with fresh factories go through the same context. The switch off and on and the
    // clearing must remove the first round's entries, or sums[1] would not be 2 again.
    for (QelRawCollint& sums : values) {
      QelTestFactory factory;
      const QelGeometry *const a = ItfOf(factory.Create()), *const b = ItfOf(factory.Create());
      context.SetStoreSameComparedGeometries(0);
      context.SetStoreSameComparedGeometries(1);
      context.ClearSameComparedGeometries();
      context.StoreComparison(a, b, ResultOf(QelCompareSame));
      context.StoreComparison(b, a, ResultOf(QelCompareDifferent));
      EXPECT_TRUE(context.ComputeCheckSumValues(sums));
      EXPECT_EQ(sums.Size(), context.GetNumCheckSumValues());
      EXPECT_EQ(sums[1], 2);
      EXPECT_EQ(sums[2], 1);
      EXPECT_EQ(sums[3], 1);
      // Entries count from 0 in the order they were stored, so element 1 is the reversed pair.
      EXPECT_TRUE(context.GetCacheElement(1, first, second, result));
      EXPECT_TRUE(first == b && second == a && result.Outcome == QelCompareDifferent);
    }
    EXPECT_EQ(values[0], values[1]);
  }
  // The factories are closed: the pointers are still good to ask.
  EXPECT_EQ(context.GetNumSameComparedGeometries(), 1);
  EXPECT_TRUE(context.GetSameComparedGeometries(0, first, second));
  EXPECT_TRUE(first->IsNull());
  EXPECT_FALSE(context.GetSameComparedGeometries(1, first, second));
  EXPECT_FALSE(context.GetCacheElement(-1, first, second, result));
}
