/*
 * Tests p-curves whose geometry comes from a data object supplied by the caller, here a wave with
 * u = t and v = sin t. The curve takes over the data object, and a count of living ones shows when
 * it is released. The tests run the common checks, move a curve on a shared surface, take away its
 * data and support, and save and load it twice.
 */
#include <cmath>
#include <memory>

#include "library/CurveKvo.m/QelPCurveChecks.h"
#include "library/QelClassTest.h"
#include "library/QelTestForeignData.h"
#include "library/SurfaceKvo.m/QelTestSurfaces.h"
#include "platform/framework/QelGeometricObjectsErrors.h"
#include "platform/framework/QelKvoOutput.h"
#include "platform/functions/QelMathPolynomX.h"
#include "platform/functions/QelMathTrigonometricX.h"
#include "platform/interfaces/QelForeignPCurveData.h"
#include "platform/interfaces/QelIForeignPCurve.h"
#include "platform/interfaces/QelPLine.h"
#include "platform/interfaces/QelPlane.h"
#include "platform/mathematics/QelMathPlane.h"
#include "platform/mathematics/QelMathTransformation.h"
#include "platform/mathematics/QelMathTransformation1D.h"
#include "platform/mathematics/QelMathTransformation2D.h"
#include "platform/objects/QelCrvEvalCommand.h"
#include "platform/objects/QelKvoAttrId.h"
#include "platform/objects/QelSurParam.h"
#include "platform/stream/QelKvoStream.h"

namespace {

TEST(QelForeignPCurveKvoTest, IsAPCurve) {
  QelCheckPCurves(
      [](QelGeoFactory& factory, QelSurface* support, const QelSurLimits& room) {
        const auto [u0, v0, u1, v1] = room.GetExtremities();
        // The sine stays within -1 and 1, so v keeps to 0.45 of the height on either side of the
        // middle, and t from 0 to 4 fills the width of u.
        const QelMathTransformation2D intoRoom({{0.25 * (u1 - u0), 0}, {0, 0.45 * (v1 - v0)}},
                                               {u0, 0.5 * (v0 + v1)});
        return factory.CreateForeignPCurve(new TestWaveData(intoRoom), support);
      },
      {.findsParams = false, .hasRecord = false});
  // Whatever the checks made, copies included, has been released with its curves.
  EXPECT_EQ(TestWaveData::count, 0);
}

class QelForeignPCurveTest : public QelClassTest {
 protected:
  QelSurface* const cylinder = TestCylinder::CreateIn(*factory, QelMathO, {10, 0, 0}, {0, 10, 0}).Get();
  // Has to be declared after the cylinder, as members are initialised in order.
  QelIForeignPCurve* const curve = factory->CreateForeignPCurve(new TestWaveData, cylinder);
};

// A surface that somebody else uses stays; the curve moves on to a copy.
TEST_F(QelForeignPCurveTest, MovesWithoutItsNeighbours) {
  const QelPLine* const line = factory->CreatePLine({0, 0, nullptr}, {1, 1, nullptr}, cylinder);
  const QelMathPoint ofLine = line->EvalPoint(line->GetStartLimit());
  const QelMathTransformation up(QelMathVector(0, 0, 5));
  // Worked out before the move, since the curve itself changes.
  const QelMathPoint expected = up * curve->EvalPoint(curve->CreateParam(2));
  curve->ApplyTransformation(up);
  ExpectPoint(curve, 2, expected);
  EXPECT_EQ(line->EvalPoint(line->GetStartLimit()).DistanceTo(ofLine), 0);
}

TEST_F(QelForeignPCurveTest, NeedsDataAndSupport) {
  QelKvoOutput text(3);
  QelDump(curve, text);
  EXPECT_EQ(text.GetText(), " Foreign PCurve  : " + std::to_string(curve->GetTag()));
  EXPECT_THROW(factory->CreateForeignPCurve(new TestWaveData, nullptr), QelGeometricObjectsInputError);
  // The one left belongs to the curve of the fixture: the refused call has released the data it
  // was given.
  EXPECT_EQ(TestWaveData::count, 1);
  // Takes the data from a curve that still exists, so from here on evaluation and access have to
  // throw.
  curve->DeleteAllAttribute();
  EXPECT_EQ(TestWaveData::count, 0);
  EXPECT_THROW(curve->EvalPoint(QelCrvParam()), QelGeoObInError);
  EXPECT_THROW(curve->GetForeignData(), QelGeoObInError);
}

TEST_F(QelForeignPCurveTest, IsSavedWithItsData) {
  const QelFactoryOwner model(QelCreateKvoContainer(0, 1.0));
  QelIForeignPCurve* const other =
      model->CreateForeignPCurve(new TestWaveData, model->CreatePlane(QelMathPlane()));
  other->SetLimits(QelCrvLimits(1, 2, other->GetParamReference()));
  const QelFactoryOwner once(QelDuplicateKvoContainer(model.get()));
  // The second round saves a curve that was itself loaded, so the loaded data must be complete
  // enough to be written again.
  const QelFactoryOwner twice(QelDuplicateKvoContainer(once.get()));
  const auto* const copy = static_cast<const QelCurve*>(twice->FindObjectFromTag(other->GetTag()));
  ASSERT_NE(copy, nullptr);
  ExpectLimits(copy, 1, 2);
  ExpectPoint(copy, 2, {2, std::sin(2.0), 0});
}

}  // namespace
