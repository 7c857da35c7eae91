/*
 * Tests how QelTransfoManager copies, moves and compares objects that stand on one another. The
 * fixture builds lines, points and laws in one container, adds some of them to a manager and runs
 * it. With QelMovedCopies the results are read through ReadImage, while with QelMovedInPlace the
 * originals themselves change. Counting the container's objects before and after shows which
 * dependencies were copied and which were moved or left.
 */
#include "platform/objects/QelTransfoManager.h"

#include <gtest/gtest.h>

#include <initializer_list>

#include "platform/mathematics/QelMathConstants.h"
#include "platform/mathematics/QelMathLine.h"
#include "tests/platform/objects/QelTestMovables.h"

namespace {

// With the default line, a point at t lies at (t, 0, 0), which is where the expected coordinates
// below come from.
class QelTransfoManagerTest : public testing::Test {
 protected:
  template <class Impl>
  Impl* Make() {
    // The initializer is empty, so objects enter the container with their defaults and the tests
    // set fields afterwards.
    return ImplAs<Impl>(factory.protectedFactory.Create<Impl>([](Impl&) {}));
  }
  QelTestPointKvo* MakePoint(QelTestLineKvo& line, double t) {
    QelTestPointKvo* const point = Make<QelTestPointKvo>();
    point->SetLine(static_cast<QelCurve*>(line.GetInterface()));
    point->t = t;
    return point;
  }
  // Adds the objects and runs.
  void Run(QelTransfoManager& manager, std::initializer_list<const QelKvoObject*> objects) {
    // A null second argument leaves the image to the manager. Passing the object itself instead
    // declares it invariant.
    for (const QelKvoObject* object : objects) manager.Add(object->GetInterface(), nullptr);
    manager.Run();
  }
  // The manager lives only for this call, so each motion starts without images or records from an
  // earlier one. No target factory is given, as the originals are to move.
  void MoveInPlace(const QelMathTransformation& motion, std::initializer_list<const QelKvoObject*> objects) {
    QelTransfoManager manager(motion, nullptr, QelMovedInPlace);
    Run(manager, objects);
  }
  unsigned Count() { return factory.Container().GetObjectCount(); }
  QelGeoFactory* Handle() { return static_cast<QelGeoFactory*>(factory.Container().GetInterface()); }

  QelTestFactory factory;
};

// Three motions with distinct traces: kUp changes only z, kTriple also changes lengths, and
// kMirror negates x and so reverses orientation.
const QelMathTransformation kUp(QelMathVector(0, 0, 5));
const QelMathTransformation kTriple(QelMathO, 3);
const QelMathTransformation kMirror(QelMath3x3Matrix({-1, 0, 0}, {0, 1, 0}, {0, 0, 1}), QelMathVector());

// The comparison is strict, so a distance that isn't a number fails as well.
void ExpectNear(const QelMathPoint& p, const QelMathPoint& q) { EXPECT_LT(p.DistanceTo(q), 1e-12); }

TEST_F(QelTransfoManagerTest, KnowsItsTransformation) {
  const double half = 0.5;
  // The third case multiplies the mirror by a scale of 0.5, giving ratio 0.5 and orientation -1:
  // the ratio stays positive and the sign shows only in the orientation. The projection has no
  // inverse, yet its orientation is expected to be 1.
  const struct {
    const char* name;
    QelMathTransformation motion;
    bool isIdentity, isSimilitude, hasInverse;
    double ratio;
    int orientation;
  } cases[] = {
      {"identity", {}, true, true, true, 1, 1},
      {"mirror", kMirror, false, true, true, 1, -1},
      {"turned half", kMirror * QelMathTransformation(QelMathO, half), false, true, true, half, -1},
      {"shear", {{{1, 0, 0}, {1, 1, 0}, {0, 0, 1}}, {}}, false, false, true, 7, 1},
      {"projection", {{{1, 0, 0}, {0, 1, 0}, {0, 0, 0}}, {}}, false, false, false, 7, 1},
  };
  for (const auto& c : cases) {
    SCOPED_TRACE(c.name);
    const QelTransfoManager manager(c.motion, nullptr, QelMovedCopies);
    // The value 7 is a marker: the shear and the projection expect it back, so IsSimilitude must
    // leave the argument alone when it answers false.
    double ratio = 7;
    EXPECT_EQ(manager.IsIdentity(), c.isIdentity);
    EXPECT_EQ(manager.IsSimilitude(&ratio), c.isSimilitude);
    EXPECT_DOUBLE_EQ(ratio, c.ratio);
    EXPECT_EQ(manager.GetMathInverse() != nullptr, c.hasInverse);
    EXPECT_EQ(manager.GetOrientationChange(), c.orientation);
  }
}

// A line from 0 to 10 with a point at 2, enlarged three times.
TEST_F(QelTransfoManagerTest, ScaledCopiesKeepTheirParametersUnlessAsked) {
  // Both ways lead to (6, 0, 0). Without the flag the copy keeps t = 2 and its range up to 10, and
  // its unit becomes 3, so 2 * 3 = 6. With the flag the unit stays 1, and t becomes 6 and the
  // range's end 30.
  for (const bool grows : {false, true}) {
    SCOPED_TRACE(grows);
    const QelTestPointKvo* const point = MakePoint(*Make<QelTestLineKvo>(), 2);
    const unsigned before = Count();
    QelTransfoManager manager(kTriple, Handle(), QelMovedCopies);
    manager.SetIsoSimilitudeFixed(grows);
    EXPECT_EQ(QelIsoSimilitudeFixed(manager), grows);
    Run(manager, {point});
    // Only the point was added. The second new object is the line that it stands on.
    EXPECT_EQ(Count() - before, 2u);

    const auto* const copy = ImplAs<QelTestPointKvo>(manager.ReadImage(point->GetInterface()));
    ASSERT_TRUE(copy);
    EXPECT_EQ(copy->t, grows ? 6 : 2);
    EXPECT_EQ(copy->Line().unit, grows ? 1 : 3);
    EXPECT_EQ(copy->Line().high, grows ? 30 : 10);
    ExpectNear(copy->GetPoint(), {6, 0, 0});

    QelCurve* image = nullptr;
    const QelMathTransformation1D* map = nullptr;
    // The map tells how parameters on the line change. It is null when they keep their values,
    // which is the case without the flag.
    manager.ComputeW(point->line, image, map);
    EXPECT_EQ(image, copy->line);
    ASSERT_EQ(map != nullptr, grows);
    if (map) {
      EXPECT_EQ(map->Apply(2), 6);
      // The map pointer was fetched before this call and still shows the new factor, 5 * 2 = 10,
      // so it refers to the manager's record and not to a snapshot.
      manager.SetTransfoW(point->line, QelMathTransformation1D(5, 0));
      EXPECT_EQ(map->Apply(2), 10) << "the last record counts";
    }
  }
}

TEST_F(QelTransfoManagerTest, CopiesOfOneLinesPointsShareItsCopy) {
  QelTestLineKvo* const line = Make<QelTestLineKvo>();
  const QelTestPointKvo *const first = MakePoint(*line, 1), *const second = MakePoint(*line, 2);
  QelTransfoManager manager(kMirror, Handle(), QelMovedCopies);
  Run(manager, {first, second});
  // One line and two points make three objects, and their copies three more. A line copied once
  // per point would give seven.
  EXPECT_EQ(Count(), 6u);
  const auto* const copy = ImplAs<QelTestPointKvo>(manager.ReadImage(first->GetInterface()));
  EXPECT_EQ(copy->line, ImplAs<QelTestPointKvo>(manager.ReadImage(second->GetInterface()))->line);
  EXPECT_EQ(copy->t, -1) << "the line turned round, and nothing was moved twice";
  ExpectNear(copy->GetPoint(), {-1, 0, 0});
}

TEST_F(QelTransfoManagerTest, LeavesInvariantObjectsWhereTheyAre) {
  const QelTestPointKvo* const point = MakePoint(*Make<QelTestLineKvo>(), 1);
  QelTransfoManager manager(kUp, Handle(), QelMovedCopies);
  EXPECT_FALSE(manager.IsInvariant(point->line));
  // This has to come before the run, so that the point's copy finds the line as its own image and
  // stays on the original.
  manager.Add(point->line, point->line);
  Run(manager, {point});
  EXPECT_TRUE(manager.IsInvariant(point->line));
  EXPECT_EQ(ImplAs<QelTestPointKvo>(manager.ReadImage(point->GetInterface()))->line, point->line);
}

// A line that only the moving point uses goes along without a new object. If a neighbour or an
// application uses it too, the point gets a copy of the line and the original stays at z = 0. If
// the line is added itself, it moves for everyone, and the neighbour ends at z = 5.
TEST_F(QelTransfoManagerTest, AMotionInPlaceTakesAlongWhatNobodyElseUses) {
  const struct {
    const char* name;
    bool hasNeighbour, isHeldByApplication, isLineAdded;
    unsigned newObjects;
    double neighbourZ;
  } cases[] = {
      {"alone on its line", false, false, false, 0, 0},
      {"not alone", true, false, false, 1, 0},
      {"an application uses the line", false, true, false, 1, 0},
      {"the line moves too", true, false, true, 0, 5},
  };
  for (const auto& c : cases) {
    SCOPED_TRACE(c.name);
    QelTestLineKvo* const line = Make<QelTestLineKvo>();
    const QelTestPointKvo* const point = MakePoint(*line, 1);
    const QelTestPointKvo* const neighbour = c.hasNeighbour ? MakePoint(*line, 2) : nullptr;
    // The reference stands for a user outside the container. It is given back at the end of the
    // case, after the checks that depend on it.
    if (c.isHeldByApplication) line->QelAddRefFrom(this);
    // Counted anew for each case, because the objects of earlier cases are still in the container.
    const unsigned before = Count();
    QelTransfoManager manager(kUp, nullptr, QelMovedInPlace);
    if (c.isLineAdded) manager.Add(line->GetInterface(), nullptr);
    Run(manager, {point});
    ExpectNear(point->GetPoint(), {1, 0, 5});
    EXPECT_EQ(Count() - before, c.newObjects);
    EXPECT_EQ(&point->Line() != line, c.newObjects > 0);
    if (neighbour) ExpectNear(neighbour->GetPoint(), {2, 0, c.neighbourZ});
    if (c.isHeldByApplication) line->QelReleaseFrom(this);
  }
}

// The upper line has a point that doesn't move, so it stays, and needs the lower one where it is.
TEST_F(QelTransfoManagerTest, WhatStaysKeepsWhatItStandsOn) {
  QelTestLineKvo *const lower = Make<QelTestLineKvo>(), *const upper = Make<QelTestLineKvo>();
  upper->Stand(upper->support, lower->GetInterface());
  // The result isn't needed: the point's mere presence on the upper line, outside the moving set,
  // is what holds that line in place.
  MakePoint(*upper, 3);
  const QelTestPointKvo *const onLower = MakePoint(*lower, 1), *const onUpper = MakePoint(*upper, 2);
  MoveInPlace(kUp, {onLower, onUpper});
  // The lower line stays although its only point moves, because the upper line stays and stands on
  // it.
  ExpectNear(lower->origin, {0, 0, 0});
  ExpectNear(onLower->GetPoint(), {1, 0, 5});
  ExpectNear(onUpper->GetPoint(), {2, 0, 5});
  EXPECT_EQ(onUpper->Line().support, onLower->line) << "one copy of the lower line serves both";
}

// The mirror turns the line round.
TEST_F(QelTransfoManagerTest, PointsDontSlideAlongALineThatMovesInPlace) {
  QelTestLineKvo* const line = Make<QelTestLineKvo>();
  const QelTestPointKvo* const point = MakePoint(*line, 2);
  MoveInPlace(kMirror, {line, point});
  // The mirror reverses the line's parameter, so t goes from 2 to -2 along with the line, and the
  // point lands on the mirrored place.
  EXPECT_EQ(point->t, -2);
  ExpectNear(point->GetPoint(), {-2, 0, 0});

  // Moving the line without its point would change what the point's t means, so the run throws. A
  // shift such as kUp leaves parameters alone, which is why a line can take along a neighbour that
  // wasn't added.
  EXPECT_THROW(MoveInPlace(kMirror, {line}), QelGeometricObjectsInternalError);
  EXPECT_EQ(point->t, -2);
  // The first motion turned the upper end 10 into the lower end -10. The failed second motion must
  // leave that value as it was.
  EXPECT_EQ(line->low, -10);
  ExpectNear(point->GetPoint(), {-2, 0, 0});
}

// Three objects: a point on a line that others use, a line with a law, and one that can't be moved.
TEST_F(QelTransfoManagerTest, AnErrorMovesEverythingBack) {
  // Made outside the loop, so both rounds use the same line and points. This also requires the
  // first failure to have restored them fully.
  QelTestLineKvo* const shared = Make<QelTestLineKvo>();
  const QelTestPointKvo *const point = MakePoint(*shared, 1), *const neighbour = MakePoint(*shared, 2);
  for (const bool isLawShared : {false, true}) {
    SCOPED_TRACE(isLawShared);
    QelTestLineKvo *const line = Make<QelTestLineKvo>(), *const failing = Make<QelTestLineKvo>();
    auto* const law = Make<QelTestLawKvo>();
    line->Stand(line->law, law->GetInterface());
    // In the second round a line that doesn't move uses the law too, so the law may no longer be
    // changed in place.
    if (isLawShared) shared->Stand(shared->law, law->GetInterface());
    failing->Stand(failing->support, Make<QelTestLineKvo>()->GetInterface());
    failing->failure = QelTestFailure::ThrowsWhenMoved;
    const unsigned before = Count();

    // The factors apply from right to left: (10, 0, 0) is tripled to (30, 0, 0), raised to (30, 0,
    // 5) and mirrored to (-30, 0, 5).
    const QelMathTransformation motion = kMirror * kUp * kTriple;
    EXPECT_THROW(MoveInPlace(motion, {point, line, failing}), QelGeometricObjectsInternalError);
    // The point needs a copy of the shared line to move, and after the error no such copy may
    // remain in the container.
    EXPECT_EQ(Count(), before);
    EXPECT_EQ(&point->Line(), shared);
    EXPECT_DOUBLE_EQ(point->t, 1);
    ExpectNear(neighbour->GetPoint(), {2, 0, 0});
    // The support of the failing line was never added, but it is a dependency that the motion can
    // take along, so it is checked as well.
    for (const QelTestLineKvo* object : {line, failing, ImplAs<QelTestLineKvo>(failing->support)}) {
      ExpectNear(object->GetPoint(object->low), {0, 0, 0});
      ExpectNear(object->GetPoint(object->high), {10, 0, 0});
    }
    EXPECT_EQ(line->law, law->GetInterface());
    EXPECT_DOUBLE_EQ(law->value, 1);

    // The same objects now move without the error, which shows that the failed run left them
    // usable.
    failing->failure = QelTestFailure::None;
    MoveInPlace(motion, {line, failing});
    // The low end is the old far end, since the mirror reversed the line.
    ExpectNear(line->GetPoint(line->low), {-30, 0, 5});
    EXPECT_DOUBLE_EQ(ImplAs<QelTestLawKvo>(line->law)->value, 3);
    // An unshared law is scaled itself and becomes 3. A shared one stays 1 for the line that
    // doesn't move, and the moved line gets a law of its own with the value 3.
    EXPECT_DOUBLE_EQ(law->value, isLawShared ? 1 : 3);
  }
}

TEST_F(QelTransfoManagerTest, ScalesASharedLawOnce) {
  QelTestLineKvo *const first = Make<QelTestLineKvo>(), *const second = Make<QelTestLineKvo>();
  auto* const law = Make<QelTestLawKvo>();
  for (QelTestLineKvo* line : {first, second}) line->Stand(line->law, law->GetInterface());
  QelTransfoManager manager(kTriple, Handle(), QelMovedCopies);
  Run(manager, {first, second});
  const auto* const copy = ImplAs<QelTestLineKvo>(manager.ReadImage(second->GetInterface()));
  EXPECT_EQ(copy->law, ImplAs<QelTestLineKvo>(manager.ReadImage(first->GetInterface()))->law);
  // Both lines lead to the same law, and scaling it once per line would give 9.
  EXPECT_EQ(ImplAs<QelTestLawKvo>(copy->law)->value, 3);

  QelTransfoManager mover(kTriple, nullptr, QelMovedInPlace);
  second->failure = QelTestFailure::ThrowsWhenMoved;
  EXPECT_THROW(Run(mover, {first, second}), QelGeometricObjectsInternalError);
  // The law must be back at 1 even though two lines share it, so undoing may not divide it twice
  // either.
  EXPECT_EQ(law->value, 1);
  second->failure = QelTestFailure::None;
  // Runs the manager directly, since the objects added before the failure are still recorded. The
  // law ends at 3, so nothing is left over from the first attempt.
  mover.Run();
  EXPECT_EQ(law->value, 3);
}

// A surface-like object moves with the points that it keeps, and they with it.
TEST_F(QelTransfoManagerTest, MovesAnObjectWithItsOwnPoints) {
  QelTestLineKvo* const line = Make<QelTestLineKvo>();
  QelTestPointKvo* const own = MakePoint(*line, 1);
  // Makes a cycle: the point stands on the line, and the line keeps the point.
  line->Keep(own->GetInterface());
  QelTestPointKvo* const point = MakePoint(*line, 2);
  point->ApplyTransformation(kMirror);
  // Still the line and its two points. Everything that uses the line moves too, so no copy is
  // needed, and the kept point goes along without being named.
  EXPECT_EQ(Count(), 3u);
  ExpectNear(own->GetPoint(), {-1, 0, 0});
  ExpectNear(point->GetPoint(), {-2, 0, 0});
}

TEST_F(QelTransfoManagerTest, ComparesObjectsWithAllThatTheyStandOn) {
  const auto makeLine = [&](double z) {
    QelTestLineKvo* const line = Make<QelTestLineKvo>();
    line->origin = {0, 0, z};
    return line;
  };
  // Builds a point at 1 on a line at height lineZ, whose support lies at height supportZ.
  const auto makePair = [&](double lineZ, double supportZ) {
    QelTestLineKvo* const line = makeLine(lineZ);
    line->Stand(line->support, makeLine(supportZ)->GetInterface());
    return MakePoint(*line, 1);
  };
  const auto itf = [](const QelTestPointKvo* point) {
    return static_cast<QelGeometry*>(point->GetInterface());
  };
  const QelTestPointKvo* const source = makePair(0, 1);
  const QelTestPointKvo *const moved = makePair(5, 6), *const wrongSupport = makePair(5, 7);
  // Nothing is added or run here: AreConfused asks whether the motion would carry the first object
  // onto the second.
  QelTransfoManager manager(kUp, nullptr, QelMovedCopies);
  // Raised by 5, the heights 0 and 1 become 5 and 6, as in moved. In wrongSupport the support lies
  // at 7, so a difference below the line is enough to fail.
  EXPECT_TRUE(manager.AreConfused(itf(source), itf(moved)));
  EXPECT_FALSE(manager.AreConfused(itf(source), itf(wrongSupport)));
  // An object isn't confused with itself under a motion that changes its place.
  EXPECT_FALSE(manager.AreConfused(itf(source), itf(source)));
  EXPECT_TRUE(manager.AreConfused(itf(source), itf(moved))) << "earlier pairs don't count";
  EXPECT_FALSE(manager.AreConfused(itf(source), nullptr));

  const QelTestPointKvo *const bare = MakePoint(*makeLine(0), 1), *const bareMoved =
                                                                      MakePoint(*makeLine(5), 1);
  EXPECT_TRUE(manager.AreConfused(itf(bare), itf(bareMoved)));
  EXPECT_FALSE(manager.AreConfused(itf(source), itf(bareMoved))) << "a support without counterpart";
  // The other way round: a support that only the second object has counts as a difference too.
  EXPECT_FALSE(manager.AreConfused(itf(bare), itf(moved)));
  // One object in two places, against two that lie on each other.
  source->Line().Stand(source->Line().held, source->Line().support);
  moved->Line().Stand(moved->Line().held, makeLine(6)->GetInterface());
  // By height alone both references fit, from 1 to 6 each time. But the source uses one line for
  // both roles and moved uses two, so one object would need two counterparts.
  EXPECT_FALSE(manager.AreConfused(itf(source), itf(moved)));
}

}  // namespace
