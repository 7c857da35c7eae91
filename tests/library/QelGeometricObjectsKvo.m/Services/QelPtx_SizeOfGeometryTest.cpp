/*
 * Collects the sizes that GetSizes reports and checks them against the class list. GetSizes calls
 * back Report, which files each size by name for looking it up and keeps the names in order for
 * checking their places.
 */
#include "platform/interfaces/QelPtx_SizeOfGeometry.h"

#include <gtest/gtest.h>

#include <map>
#include <string>
#include <utility>
#include <vector>

#include "library/QelGeometricObjectsKvo.m/StartUp/QelKvoClassList.h"

namespace {

struct Sizes final : QelPtx_SizeOfGeometry {
  void Report(const char* name, std::uint64_t size) override {
    // For a name that is already there emplace keeps the first size and returns false.
    EXPECT_TRUE(sizes.emplace(name, size).second) << name << " comes twice";
    order.emplace_back(name);
  }
  std::map<std::string, std::uint64_t> sizes;
  std::vector<std::string> order;
};

TEST(QelPtx_SizeOfGeometryTest, EveryClassComesOnceInItsModule) {
  Sizes report;
  report.GetSizes();
  // The test stops here on a wrong total of 85, as the places below index up to 84.
  ASSERT_EQ(report.order.size(), 17u + 9 + 3 + 25 + 26 + 5);
  for (const QelKvoListedClass& listed : QelKvoGetClassList())
    EXPECT_EQ(report.sizes[listed.implementation->IsA()], listed.implementation->GetSize());
  EXPECT_EQ(report.sizes["QelCrvParam"], 24u);
  // First and last places of the groups summed above: the second has 9 names from 17 to 25, the
  // third ends at 28.
  const std::pair<std::size_t, const char*> places[] = {{0, "void *"},
                                                        {17, "QelEdgeCurveRefKvo"},
                                                        {25, "QelKvoSharpnessDataVertex"},
                                                        {28, "QelPointOnSurfaceKvo"},
                                                        {29, "QelOwnedKvo"},
                                                        {53, "QelPCurveEquationKvo"},
                                                        {54, "QelPlaneKvo"},
                                                        {79, "QelDenominatorPolynomXY"},
                                                        {80, "QelConstantLawKvo"},
                                                        {84, "QelCompositeLawKvo"}};
  for (const auto& [place, name] : places) EXPECT_EQ(report.order[place], name);
}

}  // namespace
