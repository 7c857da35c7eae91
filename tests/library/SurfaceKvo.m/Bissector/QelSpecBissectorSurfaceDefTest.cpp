/*
 * Checks the definition of a bisector surface: which objects it links to, how its limits and its
 * length change, and whether it survives being duplicated, written and read back. The links follow
 * from the bissector data, so the tests set these first and then walk the links or compare bytes.
 */
#include "platform/interfaces/QelSpecBissectorSurfaceDef.h"

#include <gtest/gtest.h>

#include <vector>

#include "platform/interfaces/QelEdgeCurve.h"
#include "platform/interfaces/QelGeoFactory.h"
#include "platform/interfaces/QelKvoContainerServices.h"
#include "platform/interfaces/QelPLine.h"
#include "platform/interfaces/QelPlane.h"
#include "platform/mathematics/QelMathPlane.h"
#include "platform/objects/QelSurParam.h"
#include "platform/stream/QelKvoStream.h"

namespace {

class QelSpecBissectorSurfaceDefTest : public testing::Test {
 protected:
  QelPCurve* MakePCurve() {
    QelPlane* const plane = factory->CreatePlane(QelMathPlane());
    return factory->CreatePLine(plane->CreateParam(0, 0), plane->CreateParam(100, 0), plane);
  }
  // The walk is reset, advanced and then read, in this order. It moves a position inside the
  // definition, hence the non-const reference, and the announced number of links is checked
  // against what the walk found.
  static std::vector<QelIKvoUnknown*> LinksOf(QelSpecSurfaceDef& definition) {
    std::vector<QelIKvoUnknown*> links;
    definition.BeginningLinkObjects();
    while (definition.NextLinkObjects()) links.push_back(definition.GetLinkObjects());
    EXPECT_EQ(definition.GetNumberOfLinkObjects(), static_cast<int>(links.size()));
    return links;
  }

  const QelFactoryOwner factory{QelCreateKvoContainer(0, 1.0)};
  QelPCurve *const first = MakePCurve(), *const second = MakePCurve();
};

TEST_F(QelSpecBissectorSurfaceDefTest, KnowsWhatItNeeds) {
  // These limits refer to the second curve although the definition is about the first; further
  // down they are expected to refer to the first.
  QelSpecBissectorSurfaceDef definition(first, QelCrvLimits(10, 60, second->GetParamReference()), 0, 5);
  EXPECT_EQ(LinksOf(definition), std::vector<QelIKvoUnknown*>{first});
  auto* const edge = QelEdgeCurve::CreateFor(nullptr);
  definition.SetBissectorData(edge, second, first);
  EXPECT_EQ(LinksOf(definition), (std::vector<QelIKvoUnknown*>{edge, second, first}));
  edge->Release();

  // The limits are on the first p-curve, whoever made them.
  QelEdgeCurve* edgeCurve;
  QelPCurve *curve1, *curve2;
  QelCrvLimits limits;
  definition.SetBissectorData(nullptr, first, nullptr);
  // The factor 2 turns the limits 10 to 60 into 20 to 120 and the length 5 into 10. Cutting with
  // 30 to 200 then leaves 30 to 120.
  definition.OperateOnCrvLimitsAndLengthParameter(first->GetParamReference(), 2);
  definition.Unextrapolation(QelCrvLimits(30, 200, first->GetParamReference()));
  definition.GetBissectorData(edgeCurve, curve1, curve2, limits);
  EXPECT_EQ(limits, QelCrvLimits(30, 120, nullptr));
  EXPECT_EQ(limits.GetParamReference(), first->GetParamReference());
  EXPECT_EQ(definition.GetLength(), 10);
  // Only lines beside the limits are left.
  definition.Unextrapolation(QelCrvLimits(10, 20, first->GetParamReference()));
  // 10 to 20 has nothing in common with 30 to 120, so the given limits are taken as they stand.
  definition.GetBissectorData(edgeCurve, curve1, curve2, limits);
  EXPECT_EQ(limits, QelCrvLimits(10, 20, nullptr));
}

TEST_F(QelSpecBissectorSurfaceDefTest, ComesBackFromItsRecord) {
  QelSpecBissectorSurfaceDef definition(first, QelCrvLimits(10, 60, first->GetParamReference()), 30, 5);
  definition.SetLevel(3);
  definition.SetForceThroughPoint({1, 2, 3});
  definition.SetConstraint(1, 2, {4, 5, 6}, {1, 0, 0}, {0, 1, 0}, {0, 0, 1});
  QelMathSetOfPointsND mapping(2);
  const double couple[] = {7, 8};
  mapping.AddPoint(couple);
  definition.SetMapping(&mapping);

  const auto write = [](const QelSpecBissectorSurfaceDef& written) {
    QelKvoStream out;
    written.Stream(out);
    return out.GetImpl()->GetBytes();
  };
  const std::unique_ptr<QelSpecBissectorSurfaceDef> duplicate(definition.Duplicate());
  // The duplicate is written instead of the original, so a field that Duplicate loses would be
  // missing in the copy as well and show in the checks at the end.
  const std::vector<unsigned char> bytes = write(*duplicate);
  QelKvoStream in(bytes.data(), bytes.size());
  std::int16_t type = 0;
  // The type stands at the front of the record and has to be read before UnStream, which goes on
  // behind it.
  in.GetImpl()->ReadShort(type, "Type");
  EXPECT_EQ(type, definition.GetType());
  QelSpecBissectorSurfaceDef copy;
  // The copy gets its p-curve by hand before it reads the rest. Writing it again must then give
  // the same bytes.
  copy.SetBissectorData(nullptr, first, nullptr);
  copy.UnStream(in);
  EXPECT_EQ(write(copy), bytes);
  ASSERT_NE(copy.GetMapping(), nullptr);
  EXPECT_EQ(copy.GetMapping()->GetPoint(0)[1], 8);
  EXPECT_EQ(copy.GetAngle(), 30);
}

}  // namespace
