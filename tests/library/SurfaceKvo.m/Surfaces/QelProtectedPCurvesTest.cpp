/*
 * Checks the p-curves that a surface keeps for itself, from adding and copying them to motions,
 * failures, saving and removal. The fixture puts two lines on a plane, and ExpectLines looks at
 * their order, their support and their ends in space. Most motion tests use a patch surface
 * instead, whose bringsPCurves flag is set before the manager gets to work. Object counts from
 * before and after show that no line is left over or lost.
 */
#include <gtest/gtest.h>

#include "library/Shared.m/Creation/QelFactoryTools.h"
#include "library/SurfaceKvo.m/QelTestSurfaces.h"
#include "library/SurfaceKvo.m/Surfaces/QelSurfaceKvo.h"
#include "platform/interfaces/QelCartesianPoint.h"
#include "platform/interfaces/QelCast.h"
#include "platform/interfaces/QelGeoFactory.h"
#include "platform/interfaces/QelKvoContainerServices.h"
#include "platform/interfaces/QelLinearTransfoSurface.h"
#include "platform/interfaces/QelPLine.h"
#include "platform/interfaces/QelPlane.h"
#include "platform/mathematics/QelMathLine.h"
#include "platform/mathematics/QelMathPlane.h"
#include "platform/mathematics/QelMathTransformation.h"
#include "platform/mathematics/QelMathTransformation2D.h"
#include "platform/objects/QelCrvParam.h"
#include "platform/objects/QelKvoContainer.h"
#include "platform/objects/QelTransfoManager.h"

namespace {

// P-curves that a surface keeps: here two lines on a plane, along u and along v.
class QelProtectedPCurvesTest : public testing::Test {
 protected:
  void SetUp() override {
    plane = factory->CreatePlane(QelMathPlane());
    AddLines(plane);
  }

  void AddLines(QelSurface* surface) {
    for (const QelMathVector2D& end : {QelMathVector2D(3, 0), QelMathVector2D(0, 5)}) {
      QelPCurve* line = CreateLine(end, surface);
      // Add takes the pointer by reference: when the surface takes the line, it returns a place,
      // counted from 1, and clears the pointer.
      EXPECT_GT(KeptBy(surface).Add(line), 0);
      EXPECT_EQ(line, nullptr);  // the surface holds it now
    }
  }
  QelPCurve* CreateLine(const QelMathVector2D& end, QelSurface* surface) {
    return factory->CreatePLine(surface->CreateParam(0, 0), surface->CreateParam(end.GetX(), end.GetY()),
                                surface);
  }
  static unsigned CountObjects(QelGeoFactory* model) {
    return QelKvoContainer::GetContainer(model, QelKvoOrdinary)->GetObjectCount();
  }
  static QelProtectedPCurves& KeptBy(QelIKvoObject* surface) {
    // Holds only for objects whose implementation is a QelSurfaceKvo, so callers must pass
    // surfaces.
    return static_cast<QelSurfaceKvo&>(*surface->GetImplKvo()).GetProtectedPCurves();
  }
  // Two lines from the origin to these places, in this order.
  static void ExpectLines(QelIKvoObject* surface, const QelMathPoint& first, const QelMathPoint& second) {
    ASSERT_EQ(KeptBy(surface).GetCount(), 2);
    for (const int k : {1, 2}) {
      const QelPCurve* const line = KeptBy(surface).Get(k);
      ASSERT_NE(line, nullptr);
      // A copied line has to stand on the copy. Its end point alone would not show this when both
      // surfaces lie in the same place.
      EXPECT_EQ(line->GetSupport(), surface);
      EXPECT_LE(line->EvalPoint(line->GetEndLimit()).DistanceTo(k == 1 ? first : second), 1e-12);
    }
  }

  const QelFactoryOwner factory{QelCreateKvoContainer(0, 1.0)};
  QelPlane* plane = nullptr;
};

TEST_F(QelProtectedPCurvesTest, LiveAsLongAsTheirSurface) {
  QelPCurve* other = CreateLine({1, 1}, plane);
  factory->Remove(other, 0);
  ExpectLines(plane, {3, 0, 0}, {0, 5, 0});
  QelPCurve* first = KeptBy(plane).Get(1);
  // Adding a line that is kept already returns its present place and adds nothing.
  EXPECT_EQ(KeptBy(plane).Add(first), 1);
  EXPECT_NE(first, nullptr);  // it was held before

  QelPlane* const elsewhere = factory->CreatePlane(QelMathPlane());
  QelPCurve* foreign =
      factory->CreatePLine(elsewhere->CreateParam(0, 0), elsewhere->CreateParam(1, 0), elsewhere);
  // A curve on another surface is refused with 0, although both planes lie in the same place.
  EXPECT_EQ(KeptBy(plane).Add(foreign), 0);

  // These references keep both objects readable after the removal, so that IsNull can tell that
  // the line went with its surface. They are given back at the end.
  plane->AddRef();
  first->AddRef();
  factory->Remove(plane, 0);
  EXPECT_TRUE(plane->IsNull());
  EXPECT_TRUE(first->IsNull());
  first->Release();
  plane->Release();
}

TEST_F(QelProtectedPCurvesTest, AreCopiedToOtherSurfacesInTheirOrder) {
  const QelFactoryOwner others(QelCreateKvoContainer(0, 1.0));
  for (QelGeoFactory* const target : {factory.get(), others.get()}) {
    QelMathTransformation2D twice;
    twice.SetCoef(2, 0, 0, 2, 0, 0);
    QelPlane* const copy = target->CreatePlane(QelMathPlane());
    KeptBy(copy).CopyFrom(KeptBy(plane));
    ExpectLines(copy, {3, 0, 0}, {0, 5, 0});
    QelPlane* const stretched = target->CreatePlane(QelMathPlane());
    // The map acts on the parameters: (3, 0) becomes (6, 0) and (0, 5) becomes (0, 10).
    KeptBy(stretched).CopyFrom(KeptBy(plane), &twice);
    ExpectLines(stretched, {6, 0, 0}, {0, 10, 0});
  }
}

TEST_F(QelProtectedPCurvesTest, GiveTheirPlacesToTheirImages) {
  QelPCurve* const images[] = {CreateLine({7, 0}, plane), CreateLine({0, 8}, plane)};
  QelTransfoManager manager(QelMathTransformation(QelMathVector(1, 0, 0)), nullptr, QelMovedInPlace);
  // The manager is told the images beforehand, and Move puts them in the places of the former
  // lines as they are. They end at 7 and 8, without the motion's shift by 1.
  for (const int k : {1, 2}) manager.Add(KeptBy(plane).Get(k), images[k - 1]);
  KeptBy(plane).Move(manager);
  ExpectLines(plane, {7, 0, 0}, {0, 8, 0});
}

// A surface that brings its p-curves along, moved as a copy in either factory.
TEST_F(QelProtectedPCurvesTest, GoAlongWithMovedCopies) {
  const QelFactoryOwner others(QelCreateKvoContainer(0, 1.0));
  TestPatches& patches =
      TestPatches::CreateIn(*factory, {{0, 1, 0, 1.0}, {1, 0, 1, 1.0}}, {0, 10}, {0, 10});  // (u, v, 0)
  patches.bringsPCurves = true;
  QelSurface* const surface = patches.Get();
  AddLines(surface);
  const QelMathTransformation up(QelMathVector(0, 0, 1));
  for (QelGeoFactory* const target : {factory.get(), others.get()}) {
    const unsigned before = CountObjects(target);
    QelTransfoManager manager(up, target, QelMovedCopies);
    manager.Add(surface, nullptr);
    manager.Run();
    ExpectLines(manager.ReadImage(surface), {3, 0, 1}, {0, 5, 1});
    EXPECT_EQ(CountObjects(target), before + 3);  // the surface and its two lines
    // Copying must not disturb the lines of the surface that was copied.
    ExpectLines(surface, {3, 0, 0}, {0, 5, 0});
  }
}

// In place, the manager keeps the former definition until all is done.
TEST_F(QelProtectedPCurvesTest, GoAlongInPlace) {
  TestPatches& patches = TestPatches::CreateIn(*factory, {{0, 1, 0, 1.0}, {1, 0, 1, 1.0}}, {0, 10}, {0, 10});
  patches.bringsPCurves = true;
  AddLines(patches.Get());
  const unsigned before = CountObjects(factory.get());
  QelTransfoManager manager(QelMathTransformation(QelMathVector(0, 0, 1)), nullptr, QelMovedInPlace);
  manager.Add(patches.Get(), nullptr);
  manager.Run();
  ExpectLines(patches.Get(), {3, 0, 1}, {0, 5, 1});
  // The moved lines replace the former ones, so none of these may be left after the run.
  EXPECT_EQ(CountObjects(factory.get()), before);
}

// Others need the surface where it is, so a copy of it moves in place.
TEST_F(QelProtectedPCurvesTest, GoAlongWithACopyThatMovesInPlace) {
  TestPatches& patches = TestPatches::CreateIn(*factory, {{0, 1, 0, 1.0}, {1, 0, 1, 1.0}}, {0, 10}, {0, 10});
  patches.bringsPCurves = true;
  AddLines(patches.Get());
  const QelPCurve *const moving = CreateLine({1, 1}, patches.Get()), *const staying =
                                                                         CreateLine({1, 2}, patches.Get());
  QelTransfoManager manager(QelMathTransformation(QelMathVector(0, 0, 1)), nullptr, QelMovedInPlace);
  // Only one of the two lines moves. The other still needs the surface at z = 0, so the first gets
  // a copy at z = 1, which has kept lines of its own.
  manager.Add(moving, nullptr);
  manager.Run();
  ExpectLines(moving->GetSupport(), {3, 0, 1}, {0, 5, 1});
  ExpectLines(staying->GetSupport(), {3, 0, 0}, {0, 5, 0});
}

// What moves after the surface and can't: all get back what they had.
TEST_F(QelProtectedPCurvesTest, ComeBackWhenAMotionFails) {
  TestPatches& patches = TestPatches::CreateIn(*factory, {{0, 1, 0, 1.0}, {1, 0, 1, 1.0}}, {0, 10}, {0, 10});
  patches.bringsPCurves = true;
  AddLines(patches.Get());
  // Scaled by 1e10 this would lie at 1e310, beyond the greatest double of about 1.8e308, so its
  // motion fails.
  QelCartesianPoint* const far = factory->CreateCartesianPoint(1e300, 0, 0);
  const unsigned before = CountObjects(factory.get());
  const QelMathTransformation motion(QelMathO, 1e10);
  QelTransfoManager manager(motion, nullptr, QelMovedInPlace);
  // The surface is added before the point, so that there is a motion to undo when the point fails.
  manager.Add(patches.Get(), nullptr);
  manager.Add(far, nullptr);
  EXPECT_THROW(manager.Run(), QelError);
  ExpectLines(patches.Get(), {3, 0, 0}, {0, 5, 0});
  EXPECT_EQ(CountObjects(factory.get()), before);
}

TEST_F(QelProtectedPCurvesTest, GoWithASurfaceWhoseSetUpFails) {
  const unsigned before = CountObjects(factory.get());
  const auto setUp = [&](TestPatches& patches) {
    patches.SetGrid({0, 10}, {0, 10});
    // The lines are on the surface before the exception, so undoing the surface has to remove them
    // too.
    AddLines(patches.Get());
    throw std::bad_alloc();
  };
  QelGeoFactoryProtected* const layer = QelGeoFactoryProtected::GetFactoryProtectedInterface(factory.get());
  EXPECT_THROW(layer->Create<TestPatches>(setUp), std::bad_alloc);
  EXPECT_EQ(CountObjects(factory.get()), before);
}

TEST_F(QelProtectedPCurvesTest, AreSavedWithTheirSurface) {
  const QelFactoryOwner loaded(QelDuplicateKvoContainer(factory.get()));
  // The tag finds the surface in the duplicate, where its lines must have kept their order.
  ExpectLines(loaded->FindObjectFromTag(plane->GetTag()), {3, 0, 0}, {0, 5, 0});
}

// The image of a surface that moves with its p-curves moves too.
TEST_F(QelProtectedPCurvesTest, DontKeepWhatStandsOnTheirSurfaceFromMoving) {
  const QelFactoryOwner others(QelCreateKvoContainer(0, 1.0));
  TestPatches& patches =
      TestPatches::CreateIn(*factory, {{0, 1, 0, 1.0}, {1, 0, 1, 1.0}}, {0, 10}, {0, 10});  // (u, v, 0)
  patches.bringsPCurves = true;
  AddLines(patches.Get());
  QelMathTransformation twice(QelMath3x3Matrix({2, 0, 0}, {0, 1, 0}, {0, 0, 1}), {});
  // It doubles x, so the parameters (3, 5) stand for the point (6, 5, 0) before the turn.
  const QelSurface* const image =
      QelCreatorOf(factory.get()).CreateLinearTransfoSurface(twice, patches.Get());
  const QelMathTransformation turn(0.7, QelMathLine({3, 2, 4}, QelMathVector(2, 3, -5)));
  QelTransfoManager manager(turn, others.get(), QelMovedCopies);
  // Neither Add nor Run comes before this: asking for the image is enough to move it together with
  // the surface beneath.
  const auto* const copy = QelCast<QelSurface>(manager.ReadImage(image));
  ASSERT_NE(copy, nullptr);
  EXPECT_LE(copy->EvalPoint(copy->CreateParam(3, 5)).DistanceTo(turn * QelMathPoint(6, 5, 0)), 1e-12);
}

}  // namespace
