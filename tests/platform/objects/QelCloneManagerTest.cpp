/*
 * Exercises the copying of linked geometric objects within one factory or into another. Objects
 * are registered with Add, either with a given image or with null to ask for a copy; Run then
 * makes the copies, and ReadImage gives the image or makes it on demand. References inside a copy
 * must lead to other copies, or to originals that may be shared. Results are mostly judged by the
 * object counts of the containers and the report counters of the test factories, so a stray helper
 * object shows up as a wrong number.
 */
#include "platform/objects/QelCloneManager.h"

#include <gtest/gtest.h>

#include <algorithm>
#include <array>
#include <memory>

#include "platform/framework/QelSoftwareConfiguration.h"
#include "platform/interfaces/QelPtr.h"
#include "platform/mathematics/QelTolerance.h"
#include "platform/objects/QelModelRoom.h"
#include "tests/platform/objects/QelTestMovables.h"

namespace {

// Creates an object without further setup and returns its implementation. Tests work on that, and
// pass GetInterface() to the manager.
template <class Impl>
Impl* Make(QelTestFactory& factory) {
  return ImplAs<Impl>(factory.protectedFactory.Create<Impl>([](Impl&) {}));
}

QelTestPointKvo* MakePoint(QelTestFactory& factory, QelTestLineKvo& line, double t) {
  QelTestPointKvo* const point = Make<QelTestPointKvo>(factory);
  point->SetLine(static_cast<QelCurve*>(line.GetInterface()));
  point->t = t;
  return point;
}

QelGeoFactory* HandleOf(QelTestFactory& factory) {
  return static_cast<QelGeoFactory*>(factory.Container().GetInterface());
}

// Which image an object has after it was added, and whether the second Add was accepted.
TEST(QelCloneManager, KeepsOneImageForEachObject) {
  QelTestFactory factory;
  QelIKvoObject* const line = Make<QelTestLineKvo>(factory)->GetInterface();
  QelIKvoObject* const other = Make<QelTestLineKvo>(factory)->GetInterface();
  QelIKvoObject* const third = Make<QelTestLineKvo>(factory)->GetInterface();

  QelCloneManager manager(HandleOf(factory), QelDeepDuplicate);
  EXPECT_TRUE(manager.Add(line, other));
  // Repeating the same pair is harmless. A different image is refused, and so is null, since the
  // image has been settled by then.
  EXPECT_TRUE(manager.Add(line, other));
  EXPECT_FALSE(manager.Add(line, third));
  EXPECT_FALSE(manager.Add(line, nullptr));
  // An object that is its own image is shared and not copied.
  EXPECT_TRUE(manager.Add(third, third));
  manager.Run();
  EXPECT_EQ(manager.ReadImage(line), other);
  EXPECT_EQ(manager.ReadImage(other), other) << "an image is its own image";
  EXPECT_EQ(manager.ReadImage(third), third);
  EXPECT_EQ(manager.ReadImage(nullptr), nullptr);
  // Each object had its image given or was one itself, so Run had nothing to create.
  EXPECT_EQ(factory.Container().GetObjectCount(), 3u);
  EXPECT_EQ(factory.reports, 0);
  EXPECT_TRUE(factory.protectedFactory.Clone(static_cast<QelGeometry*>(line)));
  EXPECT_EQ(factory.Container().GetObjectCount(), 4u);
  // A null object is an error and is reported, whereas asking for the image of null above was
  // answered with null and no report.
  EXPECT_FALSE(manager.Add(nullptr, other));
  EXPECT_EQ(factory.reports, 1);
}

TEST(QelCloneManager, HoldsTheConfiguration) {
  auto* const configuration = new QelSoftwareConfiguration;
  {
    const QelCloneManager manager(nullptr, QelDuplicate, configuration);
    // The count was 1 from new and 2 with the manager's reference. Giving up the first leaves the
    // manager as the sole holder, so the configuration must live until the manager ends.
    EXPECT_EQ(configuration->Release(), 1u);
    EXPECT_EQ(manager.GetSoftwareConfiguration(), configuration);
  }  // the sanitizer finds one reference too few or too many
}

// An object that is evaluated through a line, stands on a support, has a law and keeps two points of its own.
struct Blend {
  explicit Blend(QelTestFactory& factory) : object(Make<QelTestLineKvo>(factory)) {
    object->Stand(object->held, Make<QelTestLineKvo>(factory)->GetInterface());
    object->Stand(object->support, Make<QelTestLineKvo>(factory)->GetInterface());
    object->Stand(object->law, Make<QelTestLawKvo>(factory)->GetInterface());
    // The points lie on the object that keeps them, so original and points refer to each other. A
    // copy has to close the same loop among the copies.
    for (const double t : {1.0, 2.0}) object->Keep(MakePoint(factory, *object, t)->GetInterface());
  }
  QelTestLineKvo* object;
};

TEST(QelCloneManager, SharesOnlyWhatNobodyElseChanges) {
  // The support may be shared only by a plain duplicate within the same factory. A deep duplicate
  // copies it, and so does a copy into another factory.
  const struct {
    int type;
    bool isOwnFactory, isSupportShared;
  } cases[] = {{QelDuplicate, true, true}, {QelDeepDuplicate, true, false}, {QelDuplicate, false, false}};
  for (const auto& c : cases) {
    SCOPED_TRACE(c.type * 10 + c.isOwnFactory);
    QelTestFactory factory(QelKvoExplicit), other(QelKvoExplicit);
    QelTestFactory& target = c.isOwnFactory ? factory : other;
    const Blend blend(factory);
    const unsigned before = target.Container().GetObjectCount();

    QelCloneManager manager(HandleOf(target), c.type);
    manager.Add(blend.object->GetInterface(), nullptr);
    manager.Run();
    const auto* const copy = ImplAs<QelTestLineKvo>(manager.ReadImage(blend.object->GetInterface()));
    ASSERT_TRUE(copy);
    ASSERT_NE(copy, blend.object);
    EXPECT_EQ(copy->support == blend.object->support, c.isSupportShared);
    EXPECT_NE(copy->held, blend.object->held);
    EXPECT_NE(copy->law, blend.object->law);
    ASSERT_EQ(copy->ownPoints.size(), 2u);
    for (const QelIKvoObject* point : copy->ownPoints) {
      // A copied point that still lay on the original line would follow the wrong curve.
      EXPECT_EQ(&ImplAs<QelTestPointKvo>(point)->Line(), copy);
    }
    // The copies are the object, its held line, its law and two points, which makes 5. A support
    // that is not shared is the sixth.
    EXPECT_EQ(target.Container().GetObjectCount() - before, c.isSupportShared ? 5u : 6u);
    EXPECT_TRUE(copy->IsExplicit());
    EXPECT_FALSE(copy->held->GetImplKvo()->IsExplicit()) << "a helper";
    // The held line was copied only because the object needs it. Adding it after Run must find
    // that copy and make it explicit, not create a second one.
    EXPECT_TRUE(manager.Add(blend.object->held, nullptr));
    EXPECT_TRUE(copy->held->GetImplKvo()->IsExplicit()) << "asked for after all";
  }
}

// Copies of a point, of its line, and of another line that fails.
TEST(QelCloneManager, LeavesNothingOfFailedCopies) {
  for (const QelTestFailure failure : {QelTestFailure::ThrowsWhenCopied, QelTestFailure::HasNoCopy}) {
    QelTestFactory factory, target;
    QelTestLineKvo* const line = Make<QelTestLineKvo>(factory);
    QelTestPointKvo* const point = MakePoint(factory, *line, 1);
    QelTestLineKvo* const failing = Make<QelTestLineKvo>(factory);
    // This helper line may be copied before the failure shows, and must then be removed from the
    // target too.
    failing->Stand(failing->held, Make<QelTestLineKvo>(factory)->GetInterface());
    failing->failure = failure;

    QelCloneManager manager(HandleOf(target), QelDuplicate);
    for (const QelKvoObject* object :
         {static_cast<QelKvoObject*>(point), static_cast<QelKvoObject*>(failing)}) {
      manager.Add(object->GetInterface(), nullptr);
    }
    // The two ways to fail differ for the caller: an exception passes through ReadImage, while an
    // object without a copy gives null. Run throws in both cases.
    if (failure == QelTestFailure::ThrowsWhenCopied) {
      EXPECT_THROW(manager.ReadImage(failing->GetInterface()), QelGeometricObjectsInternalError);
    } else {
      EXPECT_EQ(manager.ReadImage(failing->GetInterface()), nullptr);
    }
    EXPECT_EQ(target.Container().GetObjectCount(), 0u);
    // The point and its line could be copied on their own, but a failing neighbour keeps them out
    // of the target as well.
    EXPECT_THROW(manager.Run(), QelGeometricObjectsInternalError) << "all or nothing";
    EXPECT_EQ(target.Container().GetObjectCount(), 0u);
    // The objects can be copied when the cause is gone.
    failing->failure = QelTestFailure::None;
    manager.Run();
    // The same manager can be run again. The four copies are the point, its line, the line that
    // failed before and the line it holds.
    EXPECT_EQ(target.Container().GetObjectCount(), 4u);
    // The line was not added by itself. It was copied for the point, and asking for its image must
    // give that same copy.
    EXPECT_EQ(&ImplAs<QelTestPointKvo>(manager.ReadImage(point->GetInterface()))->Line(),
              ImplAs<QelTestLineKvo>(manager.ReadImage(line->GetInterface())));
  }
}

TEST(QelCloneManager, ThrowsWithoutATarget) {
  QelTestFactory factory;
  QelIKvoObject* const line = Make<QelTestLineKvo>(factory)->GetInterface();
  QelCloneManager manager(nullptr, QelDuplicate);
  // Constructing a manager without a factory and adding to it are accepted. The error comes when a
  // copy has to be made.
  EXPECT_THROW(manager.ReadImage(line), QelGeoObInError);
  manager.Add(line, nullptr);
  EXPECT_THROW(manager.Run(), QelGeoObInError);
}

// Limits at the infinite length of a model: in another model they are at its own.
TEST(QelReframe, KeepsWhatIsUnboundedUnbounded) {
  const double small = 1e6, large = 1e7;
  struct Case {
    double start, end, oldInfinite, infinite, newStart, newEnd;
  };
  // An end at the old infinite length moves to the new one, and a finite end stays. In the last
  // case both ends stay although one is at 1e6: moving it to 1e7 would stretch a piece of length 7
  // to about 9e6.
  for (const Case& c :
       {Case{-large, large, large, small, -small, small}, Case{-small, small, small, large, -large, large},
        Case{-5, small, small, large, -5, large}, Case{-5, 5, large, small, -5, 5},
        Case{small - 7, small, small, large, small - 7, small}}) {  // a short piece
    double start = c.start, end = c.end;
    QelReframe(start, end, c.oldInfinite, c.infinite);
    EXPECT_DOUBLE_EQ(start, c.newStart);
    EXPECT_DOUBLE_EQ(end, c.newEnd);
  }
}

TEST(QelCloneManager, ReportsACircleOfCopies) {
  QelTestFactory factory, target;
  QelTestLineKvo* const line = Make<QelTestLineKvo>(factory);
  QelTestPointKvo* const point = MakePoint(factory, *line, 1);
  // The point needs its line and the line now needs the point, so neither copy can wait for the
  // other to be finished. The copying must end all the same, with a single report from either
  // factory.
  line->Stand(line->support, point->GetInterface());
  QelCloneManager manager(HandleOf(target), QelDuplicate);
  manager.Add(point->GetInterface(), nullptr);
  manager.Run();
  EXPECT_EQ(factory.reports + target.reports, 1);
}

TEST(QelCloneManager, FitsLimitsToTheTargetsInfiniteLength) {
  QelTestFactory factory, target;
  target.Container().SetScaleCategory(QelScaleLarge);
  QelTestLineKvo* const line = Make<QelTestLineKvo>(factory);
  // Declared outside the block so that the copy outlives the manager.
  QelPtr<QelIKvoObject> copy;
  {
    QelCloneManager manager(HandleOf(target), QelDuplicate);
    EXPECT_FALSE(manager.FactoryScaleIsChanging());
    copy = manager.ReadImage(line->GetInterface());
    // The copy carries a map from old to new parameters. It takes the old limit 10 to the copy's
    // high end, which lies farther out in the larger model.
    const auto* const map = QelKvoAttrReframeDesignLimits::ReadReframeAssoc(copy->GetImplKvo());
    ASSERT_TRUE(map);
    EXPECT_EQ(map->GetMapW()->Apply(10), ImplAs<QelTestLineKvo>(copy.Get())->high);
    EXPECT_GT(ImplAs<QelTestLineKvo>(copy.Get())->high, 10);
  }
  // The map belongs to the copying and goes with the manager, while the copy stays.
  EXPECT_EQ(QelKvoAttrReframeDesignLimits::ReadReframeAssoc(copy->GetImplKvo()), nullptr);
}

// Whatever goes first, nothing touches what is gone. The sanitizers watch.
TEST(QelCloneManager, SourcesCopiesFactoriesAndManagerEndInEveryOrder) {
  QelTestFactory bystander;
  const QelIKvoObject* const other = Make<QelTestLineKvo>(bystander)->GetInterface();
  std::array<int, 6> order{0, 1, 2, 3, 4, 5};
  // Runs the six steps in each of their 720 orders. The array starts sorted, which
  // next_permutation needs to reach them all.
  do {
    auto factory = std::make_unique<QelTestFactory>(), target = std::make_unique<QelTestFactory>();
    QelTestPointKvo* const point = MakePoint(*factory, *Make<QelTestLineKvo>(*factory), 1);
    // These references keep the objects' memory after removal or after the end of their factory,
    // so that IsNull can still be asked at the end.
    const QelPtr<QelIKvoObject> heldLine(point->line), heldPoint(point->GetInterface());
    auto manager = std::make_unique<QelCloneManager>(HandleOf(*target), QelDuplicate);
    manager->Add(heldPoint.Get(), nullptr);
    manager->Run();
    const QelPtr<QelIKvoObject> copy(manager->ReadImage(heldPoint.Get()));
    const QelPtr<QelIKvoObject> lineCopy(manager->ReadImage(heldLine.Get()));
    // Does nothing when the factory is gone, since its end has already taken the object out.
    const auto remove = [](const std::unique_ptr<QelTestFactory>& from, const QelPtr<QelIKvoObject>& object) {
      if (from) from->Container().GetHandle(QelKvoOrdinary)->RemovingObject(object->GetImplKvo());
    };
    for (const int step : order) {
      switch (step) {
        case 0:
          remove(factory, heldLine);
          break;  // stays until the point goes
        case 1:
          remove(factory, heldPoint);
          break;
        case 2:
          remove(target, copy);
          break;
        case 3:
          factory.reset();
          break;
        case 4:
          target.reset();
          if (manager) {
            // The manager must notice that its target has ended. The object asked for comes from a
            // factory outside the sequence and has no image yet, so answering would need a new
            // copy.
            ASSERT_THROW(manager->ReadImage(other), QelGeoObInError);
          }
          break;
        default:
          manager.reset();
      }
    }
    // The copied line is not removed by a step of its own. It must have ended with what needed it
    // or with its factory.
    ASSERT_TRUE(heldLine->IsNull() && heldPoint->IsNull() && copy->IsNull() && lineCopy->IsNull());
  } while (std::next_permutation(order.begin(), order.end()));
}

}  // namespace
