/*
 * Checks points that store their own coordinates: setters, motions in place, copies into another
 * factory, comparison within a tolerance and the listing of geometry. Change stamps are read
 * before and after an operation to see whether it counted as a change. Motions are applied either
 * directly to the point or through a manager, which leaves the original alone and hands out its
 * image.
 */
#include "library/PointKvo.m/Points/QelCartesianPointKvo.h"

#include <limits>

#include "library/PointKvo.m/Points/QelPointTest.h"
#include "platform/mathematics/QelMathBox.h"
#include "platform/mathematics/QelMathLine.h"
#include "platform/mathematics/QelMathTransformation.h"
#include "platform/mathematics/QelTolerance.h"
#include "platform/objects/QelTestSupport.h"
#include "platform/objects/QelTransfoManager.h"

namespace {

class QelCartesianPointKvoTest : public QelPointTest {};

TEST_F(QelCartesianPointKvoTest, SettersTellOfTheChangeAndRefuseWhatIsNoNumber) {
  QelCartesianPoint* const point = factory->CreateCartesianPoint(1, 2, 3);
  const unsigned created = StampOf(point);
  // A refused coordinate leaves both the place and the stamp untouched.
  EXPECT_EQ(ErrorCodeOf([&] { point->SetX(std::numeric_limits<double>::quiet_NaN()); }), 0x20008u);
  ExpectAt(point, {1, 2, 3});
  EXPECT_EQ(StampOf(point), created);
  point->SetZ(5);
  ExpectAt(point, {1, 2, 5});
  EXPECT_GT(StampOf(point), created);
  // The box of a point has no extent and follows the last setter.
  const QelMathBox box = point->GetBoundingBox();
  EXPECT_EQ(box.GetLow().DistanceTo(box.GetHigh()), 0);
  EXPECT_EQ(box.GetHigh().GetZ(), 5);
}

TEST_F(QelCartesianPointKvoTest, MovesWithTheTransformation) {
  QelCartesianPoint* const point = factory->CreateCartesianPoint(100, 0, 0);
  // The axis has the unit direction (1, 2, 2) / 3. A quarter turn keeps the part along it, (100,
  // 200, 200) / 9, and turns the rest into (0, 600, -600) / 9; the sum is the expected place.
  point->ApplyTransformation(
      QelMathTransformation(QelPI / 2, QelMathLine(QelMathPoint(0, 0, 0), QelMathVector(1, 2, 2))));
  ExpectAt(point, {100 / 9.0, 800 / 9.0, -400 / 9.0}, 1e-12);

  // A motion that is smaller than rounding changes nothing.
  const double tiny = factory->GetToleranceObject().GetTinyLength();
  for (const double shift : {0.0, 0.9 * tiny, 1.1 * tiny}) {
    // A new point for each shift, so that the small ones cannot add up. Of the three, 1.1 * tiny
    // alone moves the point and its stamp.
    QelCartesianPoint* const origin = factory->CreateCartesianPoint(0, 0, 0);
    const unsigned before = StampOf(origin);
    origin->ApplyTransformation(QelMathTransformation(QelMathVector(shift, 0, 0)));
    ExpectAt(origin, {shift > tiny ? shift : 0, 0, 0});
    EXPECT_EQ(StampOf(origin) != before, shift > tiny);
  }
}

TEST_F(QelCartesianPointKvoTest, CopiesGoToTheOtherFactory) {
  QelCartesianPoint* const point = factory->CreateCartesianPoint(1, 2, 3);
  const QelFactoryOwner other(QelCreateKvoContainer(0, 1.0));
  // The manager writes to the other factory and is declared after it, so it is destroyed first.
  QelTransfoManager manager(QelMathTransformation(QelMathVector(10, 0, 0)), other.get(), QelMovedCopies);
  manager.Add(point, nullptr);
  manager.Run();
  auto* const copy = static_cast<QelCartesianPoint*>(manager.ReadImage(point));
  ASSERT_NE(copy, nullptr);
  // The tag must lead to the copy in the factory that received it.
  EXPECT_EQ(other->FindObjectFromTag(copy->GetTag()), copy);
  ExpectAt(copy, {11, 2, 3});
  ExpectAt(point, {1, 2, 3});
}

TEST_F(QelCartesianPointKvoTest, ConfusionDependsOnTheDistanceFromTheOrigin) {
  const QelCartesianPoint* const point = factory->CreateCartesianPoint(1000, 0, 0);
  QelTransfoManager manager(QelMathTransformation(), factory.get(), QelMovedCopies);
  // At 1000 from the origin the limit lies between 1.3e-7 and 1.5e-7. A null object is confused
  // with nothing.
  EXPECT_TRUE(point->IsDeepConfused(manager, factory->CreateCartesianPoint(1000, 1.3e-7, 0)));
  EXPECT_FALSE(point->IsDeepConfused(manager, factory->CreateCartesianPoint(1000, 1.5e-7, 0)));
  EXPECT_FALSE(point->IsDeepConfused(manager, nullptr));
}

TEST_F(QelCartesianPointKvoTest, RepresentsItself) {
  const QelCartesianPoint* const point = factory->CreateCartesianPoint(1, 2, 3);
  const auto& implementation = static_cast<const QelPointKvo&>(*point->GetImplKvo());
  QelListPtrQelPoint list;
  QelHashTabQelIKvoUnknown seen;
  // The table remembers what has been listed, so the second call adds nothing. Without a table the
  // point is appended again; the list counts from 1, so that entry is list[2].
  implementation.GetAllGeometricRep(list, &seen);
  implementation.GetAllGeometricRep(list, &seen);
  EXPECT_EQ(list.Size(), 1);
  implementation.GetAllGeometricRep(list, nullptr);
  EXPECT_EQ(list.Size(), 2);
  EXPECT_EQ(list[2], point);
}

}  // namespace
