/*
 * Checks a surface whose points come from a data object that the test hands to the factory. The
 * fixture makes one bowl and keeps pointers to both the surface and its data, so that a test can
 * change how the data behave and then watch the surface. The tests take it through copies of the
 * model, evaluation on grids, wider limits, data that fail and the loss of the data. Counters in
 * the data tell how often a grid was asked for and whether any data are still alive.
 */
#include <gtest/gtest.h>

#include <cmath>
#include <limits>
#include <stdexcept>
#include <string>
#include <vector>

#include "library/QelClassTest.h"
#include "library/QelTestForeignData.h"
#include "library/QelTestRecord.h"
#include "library/SurfaceKvo.m/QelSurfaceChecks.h"
#include "platform/framework/QelGeometricObjectsErrors.h"
#include "platform/functions/QelMathPolynomXY.h"
#include "platform/interfaces/QelCast.h"
#include "platform/interfaces/QelForeignSurfaceData.h"
#include "platform/interfaces/QelIForeignSurface.h"
#include "platform/interfaces/QelOffsetSurface.h"
#include "platform/interfaces/QelPLine.h"
#include "platform/mathematics/QelMathBox.h"
#include "platform/mathematics/QelMathGridOfPoints.h"
#include "platform/mathematics/QelMathPlane.h"
#include "platform/mathematics/QelMathTransformation.h"
#include "platform/objects/QelKvoAttrId.h"
#include "platform/objects/QelSurEvalResult.h"
#include "platform/objects/QelTestSupport.h"
#include "platform/objects/QelTransfoManager.h"
#include "platform/stream/QelKvoStream.h"

namespace {

TEST(QelForeignSurfaceKvoTest, IsASurface) {
  QelCheckSurfaces([](QelGeoFactory& factory, const QelMathPlane& plane,
                      double size) { return factory.CreateForeignSurface(new TestBowlData(plane, size)); },
                   {.findsParams = false, .hasRecord = false, .findsMotions = false, .fillsGrids = false});
  // The lambda hands over each new data object and never deletes it, so a count of zero shows that
  // the data went with their surfaces.
  EXPECT_EQ(TestBowlData::count, 0);
}

class QelForeignSurfaceTest : public QelClassTest {
 protected:
  // z = (x^2 + y^2) / 200
  TestBowlData* const data = new TestBowlData(QelMathPlane(), 100);
  // Members are made in the order of their declaration, so the data exist before the surface takes
  // them. Nothing here deletes them: the surface does, and this pointer to them dangles once its
  // attributes are deleted.
  QelIForeignSurface* const surface = factory->CreateForeignSurface(data);
};

// Nobody evaluates the surface between the first load and the second save.
TEST_F(QelForeignSurfaceTest, IsSavedWithItsData) {
  // The line lies on the surface, so its end in space depends on the data: at (30, 40) the height
  // is (900 + 1600) / 200 = 12.5.
  const QelPLine* const line =
      factory->CreatePLine(surface->CreateParam(0, 0), surface->CreateParam(30, 40), surface);
  const QelFactoryOwner once(QelDuplicateKvoContainer(factory.get()));
  const QelFactoryOwner twice(QelDuplicateKvoContainer(once.get()));
  // The tag has to survive both copies, as it is the only way from the original line to its copy.
  const auto* const copy = QelCast<QelPLine>(twice->FindObjectFromTag(line->GetTag()));
  ASSERT_NE(copy, nullptr);
  EXPECT_LE(copy->EvalPoint(copy->GetEndLimit()).DistanceTo({30, 40, 12.5}), 1e-12);
}

TEST_F(QelForeignSurfaceTest, AsksItsDataOnceForAGrid) {
  QelSurEvalResult result;
  surface->EvalMultiple(surface->GetLimits(), 3, 3, QelSurEvalCommand::EvalPoint, result);
  EXPECT_EQ(data->grids, 1);
  // Index 8 is the last of the 3 x 3 points, the corner (50, 50), where the height is 5000 / 200 =
  // 25.
  EXPECT_LE(result.GetPoints()->GetPoints()[8].DistanceTo({50, 50, 25}), 1e-13);
  QelMathGridOfPoints points(2, 2);
  // This call is expected to leave all four points at the origin; the corners of the bowl would be
  // at a height of 25.
  surface->Eval(surface->GetLimits(), 1, &points, nullptr, nullptr);
  for (int k = 0; k < 4; ++k) EXPECT_EQ(points.GetPoints()[k].DistanceTo(QelMathO), 0);
}

TEST_F(QelForeignSurfaceTest, TellsWhenItReachesFarther) {
  const QelSurLimits farther(-2e6, -2e6, 2e6, 2e6, surface->GetParamReference());
  EXPECT_NE(surface->UpdateMaxLimits(farther, farther), 0);
  EXPECT_EQ(surface->GetMaxLimits().GetRangeU().GetHigh(), 2e6);
  // The first call has already widened the limits, so the same request changes nothing and answers
  // 0.
  EXPECT_EQ(surface->UpdateMaxLimits(farther, farther), 0);
}

// Whatever the data does, the surface and the model work again afterwards.
TEST_F(QelForeignSurfaceTest, SurvivesItsData) {
  const QelPLine* const line =
      factory->CreatePLine(surface->CreateParam(0, 0), surface->CreateParam(30, 40), surface);
  const auto useAll = [&] {
    QelMathBox box;
    // Each operation has its own try block, so a failure in one does not keep the next ones from
    // running. Only standard exceptions are tolerated; anything else ends the test.
    const auto tryTo = [](const auto& operation) {
      try {
        operation();
      } catch (const std::exception&) {
      }
    };
    tryTo([&] { surface->EvalNormal(surface->CreateParam(1, 2)); });
    tryTo([&] { box = surface->GetBoundingBox(); });
    tryTo([&] { box = line->GetBoundingBox(); });
    tryTo([&] { line->EvalPoint(line->GetEndLimit()); });
    tryTo([&] { factory->CreateOffsetSurface(2, surface, QelSurLimits())->GetBoundingBox(box); });
    tryTo([&] { QelFactoryOwner(QelDuplicateKvoContainer(factory.get())); });
  };
  for (const auto mood :
       {TestBowlData::Throws, TestBowlData::AnswersNoNumbers, TestBowlData::LocksItsSurface}) {
    SCOPED_TRACE(static_cast<int>(mood));
    data->mood = mood;
    useAll();
    data->mood = TestBowlData::Good;
    surface->SetLimits(surface->GetLimits());  // forgets the boxes
    // An operation that failed halfway must have given back its lock, or later changes to the
    // surface would be refused.
    EXPECT_FALSE(surface->GetImplKvo()->IsLocked(nullptr));
    ExpectPoint(surface, 30, 40, {30, 40, 12.5});
    EXPECT_NEAR(surface->GetBoundingBox().GetHigh().GetZ(), 25, 1e-3);
  }
}

TEST_F(QelForeignSurfaceTest, ThrowsWithoutData) {
  const auto messageOf = [](auto&& operation) -> std::string {
    try {
      operation();
    } catch (const QelError& error) {
      return error.GetMessageId();
    }
    return "";
  };
  // The data hang on the surface as an attribute, so this destroys them while the surface itself
  // lives on.
  surface->DeleteAllAttribute();
  EXPECT_EQ(TestBowlData::count, 0);
  EXPECT_EQ(messageOf([&] { surface->EvalPoint(QelSurParam()); }), "GeoObInInvalidPointer");
  EXPECT_EQ(messageOf([&] { surface->GetForeignData(); }), "GeoObInInvalidPointer");
  // Without data, the record shrinks to a single zero byte instead of failing.
  EXPECT_EQ(QelWriteRecord(*surface), std::vector<unsigned char>{0});
  unsigned char exact = 1;
  EXPECT_EQ(surface->GetImplKvo()->_IsStreamable(1710, exact), 0);
}

}  // namespace
