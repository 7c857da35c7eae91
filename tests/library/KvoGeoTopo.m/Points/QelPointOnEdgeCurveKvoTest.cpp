#include "library/KvoGeoTopo.m/Points/QelPointOnEdgeCurveKvo.h"

#include <cmath>
#include <string>
#include <vector>

#include "library/PointKvo.m/Points/QelPointTest.h"
#include "platform/framework/QelGeometricObjectsErrors.h"
#include "platform/framework/QelKvoOutput.h"
#include "platform/framework/QelTestReports.h"
#include "platform/interfaces/QelIntCurve.h"
#include "platform/interfaces/QelPLine.h"
#include "platform/interfaces/QelPlane.h"
#include "platform/mathematics/QelMathBox.h"
#include "platform/mathematics/QelMathPlane.h"
#include "platform/objects/QelSurParam.h"
#include "platform/objects/QelTestSupport.h"
#include "platform/objects/QelTwx_CHECKUP.h"

namespace {

class QelPointOnEdgeCurveKvoTest : public QelPointTest {
 protected:
  // Along x on a plane of its own, with the length as parameter.
  QelPLine* CreateLine(double end, double y = 0) {
    QelPlane* const plane =
        factory->CreatePlane(QelMathPlane({0, y, 0}, QelMathVector(1, 0, 0), QelMathVector(0, 1, 0)));
    return factory->CreatePLine(QelSurParam(0, 0, nullptr), QelSurParam(end, 0, nullptr), plane);
  }
  QelPointOnEdgeCurve* Create(std::vector<QelCurve*> curves, const std::vector<double>& params,
                              QelCurve* edgeCurve) {
    std::vector<QelCrvParam> given;
    for (const double param : params) given.emplace_back(param, nullptr);
    return factory->CreatePointOnEdgeCurve(static_cast<int>(curves.size()), curves.data(), given.data(),
                                           edgeCurve);
  }
  static void ExpectSpecs(const QelPointOnEdgeCurve* point, double param,
                          const std::vector<std::pair<QelCurve*, double>>& specs) {
    ASSERT_NE(point, nullptr);
    EXPECT_EQ(point->GetParam().GetParam(), param);
    ASSERT_EQ(point->GetNumberOfSpecCurves(), static_cast<int>(specs.size()));
    for (int i = 0; i < point->GetNumberOfSpecCurves(); ++i) {
      QelCurve* curve;
      QelCrvParam found;
      point->GetSpec(i, curve, found);
      EXPECT_EQ(curve, specs[static_cast<std::size_t>(i)].first);
      EXPECT_EQ(found.GetParam(), specs[static_cast<std::size_t>(i)].second);
      EXPECT_EQ(found.GetParamReference(), curve->GetParamReference());
    }
  }

  // A parameter on the second line is twice that on the first one.
  QelPLine *const a = CreateLine(10), *const b = CreateLine(20);
  QelIntCurve* const edge = factory->CreateIntCurve(a, b);
};

TEST_F(QelPointOnEdgeCurveKvoTest, KeepsWhatItWasGiven) {
  ExpectSpecs(Create({b}, {6}, edge), 3, {{b, 6}});
  ExpectSpecs(Create({a, b, a}, {1, 6, 3}, edge), 3, {{a, 3}, {b, 6}});
  ExpectSpecs(Create({edge}, {4}, edge), 4, {{edge, 4}});
  QelPointOnEdgeCurve* const point = Create({a}, {3}, edge);
  ExpectAt(point, {3, 0, 0});
  QelCrvParam param;
  EXPECT_TRUE(point->GetParamOn(a, param));
  EXPECT_FALSE(point->GetParamOn(b, param));
  EXPECT_EQ(param.GetParam(), 6);
  EXPECT_EQ(point->GetBoundingBox().GetHigh().GetX(), 3);

  const unsigned count = GetCount();
  EXPECT_EQ(ErrorCodeOf([&] { Create({}, {}, edge); }), 0x20005u);
  EXPECT_EQ(ErrorCodeOf([&] { Create({a}, {3}, a); }), 0x2000Eu);
  EXPECT_EQ(ErrorCodeOf([&] { Create({CreateLine(1)}, {0}, edge); }), 0x20019u);
  EXPECT_EQ(ErrorCodeOf([&] {
              QelCurve* curve;
              point->GetSpec(1, curve, param);
            }),
            0x20006u);
  EXPECT_EQ(GetCount(), count + 2);  // the line and its plane
}

TEST_F(QelPointOnEdgeCurveKvoTest, MovesAlongTheEdgeOrOnOneCurve) {
  QelPointOnEdgeCurve* const point = Create({a, b}, {3, 6}, edge);
  unsigned stamp = StampOf(point);
  point->SetParam(QelCrvParam(3, nullptr));
  point->SetParamOn(b, QelCrvParam(6, nullptr));
  EXPECT_EQ(StampOf(point), stamp);
  point->SetParam(QelCrvParam(4, nullptr));
  ExpectSpecs(point, 4, {{a, 4}, {b, 8}});
  point->SetParamOn(b, QelCrvParam(8.5, nullptr));
  ExpectSpecs(point, 4, {{a, 4}, {b, 8.5}});
  EXPECT_EQ(StampOf(point), stamp + 2);

  QelPointOnEdgeCurve* const other = Create({a}, {3}, edge);
  stamp = StampOf(other);
  other->SetParamOn(b, QelCrvParam(7, nullptr));
  ExpectSpecs(other, 3, {{a, 3}, {b, 7}});
  EXPECT_GT(StampOf(other), stamp);
  EXPECT_EQ(ErrorCodeOf([&] { other->SetParamOn(CreateLine(1), QelCrvParam()); }), 0x20019u);
  EXPECT_EQ(ErrorCodeOf([&] { other->SetParam(QelCrvParam(NAN, nullptr)); }), 0x20008u);

  // To an edge that shares one of the curves.
  QelPLine* const c = CreateLine(40);
  other->SetCurve(factory->CreateIntCurve(b, c));
  ExpectSpecs(other, 7, {{b, 7}});
  EXPECT_EQ(ErrorCodeOf([&] { other->SetCurve(factory->CreateIntCurve(a, c)); }), 0x20005u);
  ExpectSpecs(other, 7, {{b, 7}});
}

TEST_F(QelPointOnEdgeCurveKvoTest, TakesRecordsInParts) {
  QelPointOnEdgeCurve* const point = Create({a}, {3}, edge);
  auto& implementation = static_cast<QelPointOnEdgeCurveKvo&>(*point->GetImplKvo());
  QelCurve* const curves[] = {edge, a, b};
  const QelCrvParam params[] = {{9, nullptr}, {3, nullptr}, {6, nullptr}};
  EXPECT_FALSE(implementation.UnStreamAddSpec(2, curves, params));
  EXPECT_TRUE(implementation.UnStreamAddSpec(3, curves, params));
  ExpectSpecs(point, 3, {{a, 3}, {b, 6}});
  const QelTestReports reports;
  EXPECT_FALSE(implementation.UnStreamAddSpec(2, curves, params + 1));      // another place on a
  EXPECT_FALSE(implementation.UnStreamAddSpec(2, curves + 1, params + 1));  // another edge curve
  EXPECT_EQ(reports.GetCount(), 2);
  ExpectSpecs(point, 3, {{a, 3}, {b, 6}});
}

TEST_F(QelPointOnEdgeCurveKvoTest, TheCheckFindsPlacesThatLieApart) {
  QelPLine *const first = CreateLine(10), *const second = CreateLine(10, 0.5);
  QelIntCurve* const pair = factory->CreateIntCurve(first, second);
  const auto check = [](const QelPointOnEdgeCurve* point, double tolerance = 0) {
    QelTwx_CHECKUP report(true, true);
    point->CheckGeometry(tolerance, &report);
    std::string found;
    for (const QelKvoFinding& finding : report.GetFindings())
      found += finding.item + " " + finding.diagnostic + " " + finding.texts.at(0) + "; ";
    return found;
  };
  EXPECT_EQ(check(Create({first, second}, {3, 3}, pair)), "");
  EXPECT_EQ(check(Create({first, second}, {3, 3.7}, pair)),
            "GeometryComp Gap 0.860233; GeometrySpec Gap 0.860233; ");
  EXPECT_EQ(check(Create({first}, {3}, pair), 0.4), "GeometryComp Gap 0.5; ");
  QelPointOnEdgeCurve* const outside = Create({first}, {3}, pair);
  outside->SetParam(QelCrvParam(12, nullptr));
  EXPECT_EQ(check(outside), "EdgeCurve MaxLimitsHigh           12; ");
  outside->SetParam(QelCrvParam(2e6, nullptr));
  EXPECT_EQ(check(outside), "ModelSize Outside 1e+06; ");
}

TEST_F(QelPointOnEdgeCurveKvoTest, DumpsEachPlace) {
  QelKvoOutput output(3);
  Create({b}, {6}, edge)->GetImplKvo()->Dump(output);
  const std::string text = output.GetText();
  for (const char* const part :
       {" Supporting EdgeCurve[0] : QelIntCurveKvo_", " with [ LocalParam 3, on ArcNumber 1 ] ",
        " SpecCurve[2] : QelPLineKvo_",
        "[ LocalParam 6, on ArcNumber 1 ]  ( GlobalParam=6 )  ( U=6 V=0 on QelPlaneKvo_",
        " Geometric location : "})
    EXPECT_NE(text.find(part), std::string::npos) << part << " in\n" << text;
}

}  // namespace
