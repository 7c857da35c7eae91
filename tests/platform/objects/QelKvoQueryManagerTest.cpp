/*
 * Checks how the query manager finds which part of each curve is in use and cuts the curve to it.
 * The manager records one range for a curve and widens it with each request, and a request that
 * adds nothing ends the propagation there. Run starts from given objects, follows what they use
 * and then cuts. The tests build lines with points on them and compare the ends; the last one
 * checks the text form of ranges.
 */
#include "platform/objects/QelKvoQueryManager.h"

#include <gtest/gtest.h>

#include <cmath>

#include "platform/framework/QelKvoOutput.h"
#include "platform/interfaces/QelSurface.h"
#include "platform/objects/QelKvoLimOfParm.h"
#include "platform/objects/QelSurLimits.h"
#include "tests/platform/objects/QelTestMovables.h"

namespace {

QelTestLineKvo* MakeLine(QelTestFactory& factory) {
  return ImplAs<QelTestLineKvo>(factory.protectedFactory.Create<QelTestLineKvo>([](QelTestLineKvo&) {}));
}

QelCurve* CurveOf(const QelTestLineKvo* line) { return static_cast<QelCurve*>(line->GetInterface()); }

QelIKvoObject* MakePoint(QelTestFactory& factory, const QelTestLineKvo* line, double t) {
  // The line is linked inside the creation function, while the point is still being made.
  return factory.protectedFactory.Create<QelTestPointKvo>([&](QelTestPointKvo& point) {
    point.SetLine(CurveOf(line));
    point.t = t;
  });
}

TEST(QelKvoQueryManager, GoesOnOnlyWhereTheUseGrows) {
  QelTestFactory factory;
  QelTestLineKvo* const line = MakeLine(factory);
  QelKvoQueryManager manager;
  QelCrvLimits limits;
  EXPECT_FALSE(manager.GetRecordedCurveLimits(CurveOf(line), limits));
  // The steps share one manager, so the recorded range builds up: NaN is dropped, 2 to 3 starts
  // it, 5 to 4 is put in order and widens it to 2 to 5, and 1 to 2 makes it 1 to 5. The last step
  // is recorded, but doesn't count as growth.
  const struct {
    double low, high;
    bool grows;
    double recordedLow, recordedHigh;
  } steps[] = {
      {NAN, 1, false, 0, 0}, {2, 3, true, 2, 3},
      {2.5, 3, false, 2, 3}, {5, 4, true, 2, 5},
      {1, 2, true, 1, 5},    {1, 5 + 1e-12, false, 1, 5 + 1e-12},  // rounding must not keep a query alive
  };
  for (const auto& step : steps) {
    SCOPED_TRACE(step.low);
    EXPECT_EQ(manager.MustPropagateToCurve(nullptr, {step.low, step.high, &line->reference}, CurveOf(line)),
              step.grows);
    const bool isKnown = manager.GetRecordedCurveLimits(CurveOf(line), limits);
    // A recordedHigh of 0 marks the step after which nothing is known yet.
    ASSERT_EQ(isKnown, step.recordedHigh > 0);
    if (!isKnown) continue;
    EXPECT_EQ(limits.GetLow().GetParam(), step.recordedLow);
    EXPECT_EQ(limits.GetHigh().GetParam(), step.recordedHigh);
  }

  QelIKvoObject* const point = MakePoint(factory, line, 1);
  // A point has no range that could grow, so the query goes on from it only the first time.
  EXPECT_TRUE(manager.MustPropagateToPoint(nullptr, point));
  EXPECT_FALSE(manager.MustPropagateToPoint(nullptr, point));
  EXPECT_EQ(factory.reports, 0);
  EXPECT_FALSE(manager.MustPropagateToPoint(nullptr, nullptr));
  EXPECT_EQ(factory.reports, 1);
}

// Two points on a line that is evaluated through another one and keeps a point of its own.
TEST(QelKvoQueryManager, CutsCurvesBackToWhatIsInUse) {
  QelTestFactory factory;
  for (const bool canFollow : {true, false}) {
    SCOPED_TRACE(canFollow);
    QelTestLineKvo *const line = MakeLine(factory), *const held = MakeLine(factory);
    QelTestLineKvo* const support = MakeLine(factory);
    line->Stand(line->held, held->GetInterface());
    line->Stand(line->support, support->GetInterface());
    line->Keep(MakePoint(factory, line, 4));
    if (!canFollow) line->management = 64;

    QelKvoQueryManager manager;
    // The query starts at 2 and 3, and the line's own point adds 4, so the line is cut from 0 to
    // 10 down to 2 to 4. The held curve follows. When the line can't be cut, it stays as it was
    // and the held curve must stay whole too.
    manager.Run({MakePoint(factory, line, 2), MakePoint(factory, line, 3)});
    EXPECT_EQ(manager.HasLimitsRequest(line->GetInterface()), !canFollow);
    EXPECT_EQ(line->low, canFollow ? 2 : 0);
    EXPECT_EQ(line->high, canFollow ? 4 : 10);
    EXPECT_EQ(held->low, canFollow ? 2 : -100) << "all of it, when the line keeps all that it has";
    EXPECT_EQ(held->high, canFollow ? 4 : 100);
    EXPECT_EQ(support->high, 100) << "used without limits";
  }
}

TEST(QelKvoQueryManager, LeavesWholeWhatItStartsFrom) {
  QelTestFactory factory;
  QelTestLineKvo* const line = MakeLine(factory);
  // The line is itself a starting object, so all of it is in use. The point at 2 alone would have
  // asked for far less.
  QelKvoQueryManager().Run({line->GetInterface(), MakePoint(factory, line, 2)});
  EXPECT_EQ(line->low, 0);
  EXPECT_EQ(line->high, 10);
}

TEST(QelKvoLimOfParm, WritesARangeForEachDirection) {
  QelKvoOutput output(3);
  QelKvoLimOfParmCurve::Dump({1, 2.5, nullptr}, output, 3);
  // The arguments are the two low ends, then the two high ends, while the text pairs them by
  // direction: 1 to 3, then 2 to 4.
  QelKvoLimOfParmSurface::Dump({1, 2, 3, 4, nullptr}, output, 3);
  EXPECT_EQ(output.GetText(), "[ 1 , 2.5 ][ 1 , 3 ] [ 2 , 4 ]");
}

}  // namespace
