/*
 * Checks the comparison of merged curves, whose maps tie a reference curve to other curves. One
 * test hands pairs of maps straight to SameData and expects that the kind of map and each of its
 * numbers count. The other sends whole merged curves through QelCompareGeometry by way of Compare,
 * where the level of the configuration decides how many maps are looked at and a switch decides
 * whether the current limits count.
 */
#include "library/KvoGeoTopo.m/EdgeCurves/QelCompareEdgeCurves.h"

#include <gtest/gtest.h>

#include <array>
#include <functional>
#include <memory>
#include <utility>
#include <vector>

#include "library/QelClassTest.h"
#include "platform/framework/QelSoftwareConfiguration.h"
#include "platform/functions/QelMathPolynomX.h"
#include "platform/interfaces/QelLine.h"
#include "platform/interfaces/QelMergedCurve.h"
#include "platform/interfaces/QelPLine.h"
#include "platform/interfaces/QelPlane.h"
#include "platform/interfaces/QelSimCurve.h"
#include "platform/mathematics/QelMathPlane.h"
#include "platform/mathematics/QelMathSetOfPointsND.h"
#include "platform/objects/QelAdjustedMapX.h"
#include "platform/objects/QelCompareContext.h"
#include "platform/objects/QelCompareGeometry.h"
#include "platform/objects/QelLinearMapX.h"
#include "platform/objects/QelMathFunctionMapX.h"
#include "platform/objects/QelProjectCrvSurMapX.h"
#include "platform/objects/QelSurParam.h"

namespace {

class QelCompareEdgeCurvesTest : public QelClassTest {
 protected:
  QelCurve* CreateLine(double y = 0) {
    return factory->CreateLine(QelMathPoint(-100, y, 0), QelMathPoint(100, y, 0));
  }
  static int Compare(const QelGeometry* first, const QelGeometry* second, short level = 999,
                     bool withLimits = false) {
    // The configuration counts its references: the test holds the one from new and gives it up
    // once the context is made. The context is still used after that, so it can't depend on the
    // test's reference.
    auto* const configuration = new QelSoftwareConfiguration;
    configuration->SetLevel(level);
    QelCompareContext context(configuration, 1e-9);
    configuration->Release();
    context.SetCheckCurrentLimits(withLimits);
    const std::unique_ptr<QelCompareGeometry> compare(QelCompareGeometry::CreateCompareGeometry(&context));
    compare->SetGeometries(first, second);
    compare->Run();
    return compare->GetOutcome();
  }
  QelMergedCurve* Merge(const std::vector<QelMapX*>& maps) {
    // The copy supplies an array whose pointers may be changed, which a const vector doesn't give.
    std::vector<QelMapX*> given = maps;
    return factory->CreateMergedCurve(static_cast<int>(given.size()), given.data(), 0.0);
  }
};

// Each kind of map, made from numbers of which every one counts.
TEST_F(QelCompareEdgeCurvesTest, EveryNumberOfAMapCounts) {
  QelCurve *const a = CreateLine(), *const b = CreateLine();
  const auto range = [](double low, double high) { return QelCrvLimits(low, high, nullptr); };
  // The value stands in the middle couple alone: 4 gives (0, 0), (3, 4), (10, 10). A comparison
  // that looked just at the ends of the set would miss a change of it.
  const auto couples = [](double value) {
    QelMathSetOfPointsND set(2);
    for (const auto& couple : {std::array{0.0, 0.0}, {3.0, value}, {10.0, 10.0}}) set.AddPoint(couple.data());
    return set;
  };
  using Numbers = std::vector<double>;
  const struct {
    const char* name;
    Numbers numbers;
    std::function<QelMapX*(const Numbers&)> make;
  } kinds[] = {
      {"adjusted",
       {1, 9, 2, 8, 3, 7, 4, 6},
       [&](const Numbers& n) {
         return new QelAdjustedMapX(a, b, 0, {n[0], n[1], n[2], n[3], n[4], n[5], n[6], n[7]});
       }},
      {"trivial", {1, 9, 0.5}, [&](const Numbers& n) { return new QelTrivialMapX(a, n[0], n[1], b, n[2]); }},
      {"identity",
       {1, 9, 2, 8, 0.5},
       [&](const Numbers& n) { return new QelIdentityMapX(a, n[0], n[1], b, n[2], n[3], n[4]); }},
      {"linear",
       {1, 9, 2, 8, 0.5, 3, 4},
       [&](const Numbers& n) { return new QelLinearMapX(a, n[0], n[1], b, n[2], n[3], n[4], n[5], n[6]); }},
      {"function",
       {1, 9, 2, 8, 0.5, 3, 4},
       [&](const Numbers& n) {
         // A polynomial of degree 1 has two coefficients, so it reads n[5] and, right behind it,
         // n[6].
         return new QelMathFunctionMapX(a, range(n[0], n[1]), b, range(n[2], n[3]), n[4],
                                        new QelMathPolynomX(1, &n[5]));
       }},
      {"set of points",
       {1, 9, 2, 8, 0.5, 4},
       [&](const Numbers& n) {
         const QelMathSetOfPointsND set = couples(n[5]);
         return new QelSetOfPointsMapX(a, n[0], n[1], b, n[2], n[3], n[4], &set, 1);
       }},
      {"projection",
       {1, 9, 2, 8, 0.5, 4},
       [&](const Numbers& n) {
         const QelMathSetOfPointsND set = couples(n[5]);
         return new QelProjectCrvSurMapX(a, n[0], n[1], b, n[2], n[3], n[4], &set, 1);
       }},
      {"projection in a direction",
       {1, 9, 2, 8, 0.5, 4, 1, 2, 3},
       [&](const Numbers& n) {
         const QelMathSetOfPointsND set = couples(n[5]);
         return new QelProjectInDirectionCrvSurMapX(a, range(n[0], n[1]), b, range(n[2], n[3]), n[4], &set, 1,
                                                    QelMathVector(n[6], n[7], n[8]));
       }},
  };
  QelCompareContext context(nullptr, 1e-9);
  std::vector<std::unique_ptr<QelMapX>> maps;
  const auto compare = [&](const QelMapX& first, const QelMapX& second) {
    QelCompareResult result;
    const bool isSame = SameData(&first, &second, a, a, context, result);
    EXPECT_EQ(isSame, result.Outcome == QelCompareSame);
    return result.Outcome;
  };
  for (const auto& kind : kinds) {
    SCOPED_TRACE(kind.name);
    maps.emplace_back(kind.make(kind.numbers));
    // Two maps made separately from the same numbers have to count as the same, so the data
    // decides and not the address.
    EXPECT_EQ(compare(*maps.back(), *std::unique_ptr<QelMapX>(kind.make(kind.numbers))), QelCompareSame);
    for (std::size_t i = 0; i < kind.numbers.size(); ++i) {
      Numbers others = kind.numbers;
      // The step is far above the tolerance of 1e-9, and the ranges stay in order: 1 to 9 becomes
      // 1.125 to 9 or 1 to 9.125.
      others[i] += 0.125;
      EXPECT_EQ(compare(*maps.back(), *std::unique_ptr<QelMapX>(kind.make(others))), QelCompareDifferent)
          << "number " << i;
    }
  }
  // The vector keeps one map of each kind in the order of the table, so neighbours differ in kind,
  // and kinds[i] names the later of the two.
  for (std::size_t i = 1; i < maps.size(); ++i)
    EXPECT_EQ(compare(*maps[i - 1], *maps[i]), QelCompareDifferent) << kinds[i].name;
  QelCompareResult result;
  // The maps start from a. With b in its place the outcome must be an error, which is kept apart
  // from a mere difference.
  SameData(maps[0].get(), maps[1].get(), b, b, context, result);  // not the reference curve
  EXPECT_EQ(result.Outcome, QelCompareError);
}

TEST_F(QelCompareEdgeCurvesTest, OldComparisonsSeeTheFirstMapOnly) {
  const auto create = [&](double y) {
    QelCurve *const reference = CreateLine(), *const first = CreateLine(), *const second = CreateLine(y);
    // Both maps end with this lambda, but the merged curve is used afterwards, so the factory has
    // to take over what it needs of them during the call.
    QelTrivialMapX one(reference, 0, 9, first, 0.0), two(reference, 0, 9, second, 0.0);
    return Merge({&one, &two});
  };
  // The first maps agree in all three curves. Just the second lines differ, at y = 1 for edge and
  // same and at y = 2 for other, so a comparison that stops after the first map takes edge and
  // other for the same.
  QelMergedCurve *const edge = create(1), *const same = create(1), *const other = create(2);
  EXPECT_EQ(Compare(edge, same), QelCompareSame);
  EXPECT_EQ(Compare(edge, other), QelCompareDifferent);
  EXPECT_EQ(Compare(edge, other, QelKvoVersionLevel_CompareGeometry_MapXTable - 1), QelCompareSame);
  // Trimming to 2 to 5 leaves the maps as they are, so it shows only when the comparison is told
  // to check the limits.
  same->SetLimits(Limits(same, 2, 5));
  EXPECT_EQ(Compare(edge, same), QelCompareSame);
  EXPECT_EQ(Compare(edge, same, 999, true), QelCompareDifferent);
}

}  // namespace
