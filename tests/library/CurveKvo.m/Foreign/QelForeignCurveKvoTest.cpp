/*
 * Exercises a curve whose geometry comes from data supplied by the caller, here a circle. The
 * factory takes ownership of that data on creation, and the tests follow its lifetime through a
 * shared count of living data objects. They take the curve through saving, loading, copying under
 * a scaling, a rejected motion and removal of its data. The count must be back at zero between
 * tests for these checks to hold.
 */
#include <gtest/gtest.h>

#include <cmath>
#include <string>
#include <vector>

#include "library/CurveKvo.m/QelCurveChecks.h"
#include "library/QelTestForeignData.h"
#include "platform/framework/QelGeometricObjectsErrors.h"
#include "platform/framework/QelKvoOutput.h"
#include "platform/functions/QelMathTrigonometricX.h"
#include "platform/interfaces/QelCast.h"
#include "platform/interfaces/QelForeignCurveData.h"
#include "platform/interfaces/QelGeoFactory.h"
#include "platform/interfaces/QelGeometryCodes.h"
#include "platform/interfaces/QelIForeignCurve.h"
#include "platform/interfaces/QelKvoContainerServices.h"
#include "platform/interfaces/QelLine.h"
#include "platform/interfaces/QelPointOnCurve.h"
#include "platform/interfaces/QelPtr.h"
#include "platform/mathematics/QelMathPlane.h"
#include "platform/mathematics/QelMathTransformation.h"
#include "platform/mathematics/QelMathTransformation1D.h"
#include "platform/objects/QelCrvEvalCommand.h"
#include "platform/objects/QelCrvEvalLocal.h"
#include "platform/objects/QelCrvEvalResult.h"
#include "platform/objects/QelCrvLimits.h"
#include "platform/objects/QelKvoAttrId.h"
#include "platform/objects/QelTestSupport.h"
#include "platform/objects/QelTransfoManager.h"
#include "platform/stream/QelKvoStream.h"

namespace {

TEST(QelForeignCurveKvoTest, IsACurve) {
  for (const bool tellsShape : {false, true}) {
    QelCheckCurves(
        [&](QelGeoFactory& factory, const QelMathPlane& plane, double size) {
          // The data is handed over to the factory and must not be deleted here. Once the common
          // checks are done, the count below shows that no data object, copies included, was left
          // behind.
          auto* const data = new TestCircleData(plane, size / 2);
          data->tellsShape = tellsShape;
          return factory.CreateForeignCurve(data);
        },
        {.findsParams = false, .hasRecord = false});
  }
  EXPECT_EQ(TestCircleData::count, 0);
}

// The call takes the data over, whatever comes of it.
TEST(QelForeignCurveKvoTest, AClosedFactoryFreesTheDataItIsGiven) {
  QelFactoryOwner owner(QelCreateKvoContainer(0, 1.0));
  // The pointer keeps the factory object reachable after its owner has let go, so the call meets a
  // closed factory. It has to throw and still free the data.
  const QelPtr<QelGeoFactory> closed(owner.get());
  owner.reset();
  EXPECT_THROW(closed->CreateForeignCurve(new TestCircleData), QelGeoObInError);
  EXPECT_EQ(TestCircleData::count, 0);
}

// The order of the members matters, since the curve is created from both the factory and the data.
// The raw data pointer serves only to look into the object, which belongs to the curve.
class QelForeignCurveTest : public testing::Test {
 protected:
  const QelFactoryOwner factory{QelCreateKvoContainer(0, 1.0)};
  TestCircleData* const data = new TestCircleData(QelMathPlane(), 5);
  QelIForeignCurve* const curve = factory->CreateForeignCurve(data);
};

// Nobody evaluates the curve between the first load and the second save.
TEST_F(QelForeignCurveTest, IsSavedWithItsData) {
  // The data is made to depend on a line, which must then come through both saves as a link of the
  // curve.
  data->Need(factory->CreateLine(QelMathPoint(0, 0, 0), QelMathPoint(1, 0, 0)));
  QelPointOnCurve* const point = factory->CreatePointOnCurve(curve->CreateParam(QelPI / 2), curve);
  QelKvoOutput text(3);
  QelDump(curve, text);
  EXPECT_EQ(text.GetText(), " Foreign Curve  : " + std::to_string(curve->GetTag()));

  const QelFactoryOwner once(QelDuplicateKvoContainer(factory.get()));
  // The second duplicate is made from the first one, so the data has to be written again just as
  // it was loaded.
  const QelFactoryOwner twice(QelDuplicateKvoContainer(once.get()));
  const auto* const copy = QelCast<QelPointOnCurve>(twice->FindObjectFromTag(point->GetTag()));
  ASSERT_NE(copy, nullptr);
  // A quarter turn on the circle of radius 5 about the origin leads to (0, 5, 0).
  EXPECT_LE(copy->GetMathPoint().DistanceTo({0, 5, 0}), 1e-14);
  QelListPtrQelIKvoObject links;
  QelRawCollint kinds;
  QelListValQelString names;
  copy->GetCurve()->GetLinks(links, QelKvoAllLinks, &kinds, &names);
  ASSERT_EQ(links.Size(), 1);
  // The link list counts from 1.
  EXPECT_TRUE(links[1]->IsATypeOf(QelLine::TypeCode));
  EXPECT_EQ(kinds[1], 2);
  EXPECT_EQ(names[1], "Support");
}

TEST_F(QelForeignCurveTest, IsNotLoadedWithoutItsSoftware) {
  const QelKvoAttrId unknown("LostSoftware", "TestCircle", QelKvoAttrId::NotRegistered());
  auto* const lost = new TestCircleData(QelMathPlane(), 5);
  // The identifier names software that is not registered, so saving can record it but loading
  // finds nobody to rebuild the data.
  lost->SetId(&unknown);
  QelIForeignCurve* const other = factory->CreateForeignCurve(lost);
  try {
    // The duplicate is a temporary, as only the error matters. Its text has to name the software
    // that could not be found.
    QelFactoryOwner(QelDuplicateKvoContainer(factory.get()));
    ADD_FAILURE() << "no error";
  } catch (const QelError& error) {
    EXPECT_STREQ(error.GetMessageId(), "GeoObIntUnsolvedForeignGeometrySoftware_ERR_1930");
    EXPECT_NE(std::string(error.what()).find("LostSoftware"), std::string::npos) << error.what();
  }
  // With the other curve removed, just the fixture's data may remain. A higher count would mean
  // that the failed load had left data behind.
  factory->Remove(other, QelRemoveAlone);
  EXPECT_EQ(TestCircleData::count, 1);
}

TEST_F(QelForeignCurveTest, AsksItsDataForManyPointsAtOnce) {
  QelMathSetOfPoints points(5);
  // Five points over the full circle lie a quarter turn apart, so index 1 is at (0, 5, 0). The
  // counter shows that they came from a single request to the data.
  curve->EvalPointsOnLimits(curve->GetLimits(), QelCrvEvalCommand::EvalPoint, &points, nullptr, nullptr);
  EXPECT_EQ(data->evaluationsOverLimits, 1);
  EXPECT_LE(points.GetPoints()[1].DistanceTo({0, 5, 0}), 1e-14);
}

TEST_F(QelForeignCurveTest, DataNeedsAnIdentifier) {
  auto* const nameless = new TestCircleData(QelMathPlane(), 5);
  nameless->SetId(nullptr);
  try {
    factory->CreateForeignCurve(nameless);
    ADD_FAILURE() << "no error";
  } catch (const QelError& error) {
    EXPECT_EQ(error.GetTexts(), std::vector<std::string>{"Foreign Attribute Identification"});
  }
}

TEST_F(QelForeignCurveTest, ParametersGrowWhenAskedFor) {
  // A scaling by 3 about (1, 0, 0), which is not the circle's centre, so the image is both larger
  // and shifted.
  const QelMathTransformation triple(QelMathPoint(1, 0, 0), 3);
  const QelPointOnCurve* const point = factory->CreatePointOnCurve(curve->CreateParam(1.0), curve);
  for (const bool grow : {false, true}) {
    QelTransfoManager manager(triple, factory.get(), QelMovedCopies);
    // With the setting on, the parameter range is scaled along, the end goes from 2π to 6π, and a
    // map of parameters is returned. With it off, the end stays at 2π and there is no map.
    manager.SetIsoSimilitudeFixed(grow);
    QelCurve* image = nullptr;
    const QelMathTransformation1D* map = nullptr;
    manager.ComputeW(curve, image, map);
    ASSERT_NE(image, nullptr);
    EXPECT_EQ(map != nullptr, grow);
    EXPECT_EQ(image->GetEndLimit().GetParam(), grow ? 3 * Qel2PI : Qel2PI);
    // Only the curve was passed to the manager, yet the point on it must have an image too. It is
    // checked by position, which holds whether or not the parameters grew.
    const auto* const copy = QelCast<QelPointOnCurve>(manager.ReadImage(point));
    ASSERT_NE(copy, nullptr);
    EXPECT_LE(copy->GetMathPoint().DistanceTo(triple * point->GetMathPoint()), 1e-14);
  }
}

TEST_F(QelForeignCurveTest, StaysWhenAMotionIsNoNumber) {
  const QelMathPoint start = curve->EvalPoint(curve->GetStartLimit());
  // The motion must be refused before anything is altered, so the start point is compared for a
  // distance of exactly zero after both attempts.
  for (const double number : {NAN, INFINITY})
    EXPECT_EQ(ErrorCodeOf([&] {
                curve->ApplyTransformation(QelMathTransformation({number, 0, 0}));
              }),
              0x20008u);
  EXPECT_EQ(curve->EvalPoint(curve->GetStartLimit()).DistanceTo(start), 0);
}

TEST_F(QelForeignCurveTest, ThrowsWithoutData) {
  // Returns an empty text when nothing is thrown, so that a missing error shows up as a failed
  // comparison.
  const auto messageOf = [](auto&& operation) -> std::string {
    try {
      operation();
    } catch (const QelError& error) {
      return error.GetMessageId();
    }
    return "";
  };
  // This frees the data while the curve lives on, so the fixture's data pointer must not be used
  // from here on. Evaluating or asking for the data now throws, whereas listing links just finds
  // none.
  curve->DeleteAllAttribute();
  EXPECT_EQ(TestCircleData::count, 0);
  EXPECT_EQ(messageOf([&] { curve->EvalPoint(QelCrvParam()); }), "GeoObInInvalidPointer");
  EXPECT_EQ(messageOf([&] { curve->GetForeignData(); }), "GeoObInInvalidPointer");
  QelListPtrQelIKvoObject links;
  curve->GetAllLinks(links);
  EXPECT_EQ(links.Size(), 0);
}

}  // namespace
