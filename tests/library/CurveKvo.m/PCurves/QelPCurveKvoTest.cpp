/*
 * Tests what curves in the parameters of a surface do through that surface: locks, equations,
 * boxes, inversion, checks, clones and queries. The surfaces have simple known shapes, so expected
 * numbers can be worked out by hand. A line between two (u, v) points has the distance between
 * them as its parameter, counted from the middle: (1, 1) to (4, 5) runs from -2.5 to 2.5. A cubic
 * made from nodes has the parameters of its nodes. Several tests change the support under a curve,
 * or take it away, and check that the curve follows.
 */
#include <gtest/gtest.h>

#include <string>

#include "library/CurveKvo.m/PCurves/QelTestUVCubics.h"
#include "library/CurveKvo.m/QelPCurveChecks.h"
#include "library/SurfaceKvo.m/QelTestSurfaces.h"
#include "platform/framework/QelGeometricObjectsErrors.h"
#include "platform/framework/QelKvoOutput.h"
#include "platform/framework/QelReport.h"
#include "platform/functions/QelMathFunctionX.h"
#include "platform/interfaces/QelCircle.h"
#include "platform/interfaces/QelCone.h"
#include "platform/interfaces/QelEquationLock.h"
#include "platform/interfaces/QelGeoFactory.h"
#include "platform/interfaces/QelGeometryCodes.h"
#include "platform/interfaces/QelKvoContainerServices.h"
#include "platform/interfaces/QelLine.h"
#include "platform/interfaces/QelNonLinearTransfoPCurve.h"
#include "platform/interfaces/QelPCircle.h"
#include "platform/interfaces/QelPEllipse.h"
#include "platform/interfaces/QelPHyperbola.h"
#include "platform/interfaces/QelPLine.h"
#include "platform/interfaces/QelPParabola.h"
#include "platform/interfaces/QelPointOnSurface.h"
#include "platform/interfaces/QelTabulatedCylinder.h"
#include "platform/mathematics/QelMathAxis.h"
#include "platform/mathematics/QelMathAxis2D.h"
#include "platform/mathematics/QelMathBox.h"
#include "platform/mathematics/QelMathCylindricDeformation2D.h"
#include "platform/mathematics/QelMathDirection.h"
#include "platform/mathematics/QelMathPlane.h"
#include "platform/mathematics/QelMathTransformation.h"
#include "platform/objects/QelCloneManager.h"
#include "platform/objects/QelGeoFactoryProtected.h"
#include "platform/objects/QelKvoAttrReframeDesignLimits.h"
#include "platform/objects/QelKvoContainer.h"
#include "platform/objects/QelKvoQueryManager.h"
#include "platform/objects/QelTestSupport.h"
#include "platform/objects/QelTwx_CHECKUP.h"
#include "platform/stream/QelKvoStream.h"

namespace {

// gtest makes a new fixture for each test, so each has a factory of its own, and what the helpers
// create in it goes when the test ends.
class QelPCurveKvoTest : public testing::Test {
 protected:
  // u and v from 0 to 10: x = u, y = v, and z rises with u v.
  TestPatches& CreatePatch() {
    // Each term is a coordinate, the powers of u and v, and a factor: {2, 1, 1, 0.1} adds 0.1 u v
    // to z, which makes z = 10 at (10, 10).
    return TestPatches::CreateIn(*factory, {{0, 1, 0, 1.0}, {1, 0, 1, 1.0}, {2, 1, 1, 0.1}}, {0, 10},
                                 {0, 10});
  }
  TestCylinder& CreateCylinder() {
    return TestCylinder::CreateIn(*factory, QelMathO, {10, 0, 0}, {0, 10, 0});
  }
  QelPLine* CreatePLine(QelSurface* support, double u0, double v0, double u1, double v1) {
    return factory->CreatePLine(QelSurParam(u0, v0, nullptr), QelSurParam(u1, v1, nullptr), support);
  }
  // u = t, v = 0
  QelPCurve* CreateStraight(QelSurface* support, double from, double to) {
    return TestUVCubics::Create(*factory, support, {{from, {from, 0}, {1, 0}}, {to, {to, 0}, {1, 0}}});
  }

  const QelFactoryOwner factory{QelCreateKvoContainer(0, 1.0)};
};

// What the base does for a class that knows nothing but its u and v.
TEST_F(QelPCurveKvoTest, ServesAnyPCurve) {
  const auto make = [](QelGeoFactory& made, QelSurface* support, const QelSurLimits& room) {
    const auto at = [&](double u, double v) {
      const auto [u0, v0, u1, v1] = room.GetExtremities();
      return QelMathVector2D(u0 + u * (u1 - u0), v0 + v * (v1 - v0));
    };
    // The derivatives span the whole room per unit of the parameter. On the second arc v falls
    // from 0.9 of the room to about 0.18 and rises again to 0.3, so the curve turns back between
    // its nodes and yet stays inside.
    const QelMathVector2D along = at(1, 0) - at(0, 0), across = at(0, 1) - at(0, 0);
    return TestUVCubics::Create(
        made, support, {{1, at(0, 0.1), along}, {1.6, at(0.4, 0.9), along}, {3, at(0.9, 0.3), across}});
  };
  QelCheckPCurves(make, {.findsParams = false, .hasRecord = false});
}

TEST_F(QelPCurveKvoTest, LocksFollowTheSupport) {
  TestPatches &patch = CreatePatch(), &other = CreatePatch();
  // Flat at z = 7, unlike the first patch, so the equation tells which support is in use.
  other.SetShape({{0, 1, 0, 1.0}, {1, 0, 1, 1.0}, {2, 0, 0, 7.0}});
  QelPCurve* const curve = CreatePLine(patch.Get(), 1, 1, 4, 5);
  const auto expectLocks = [&](int onFirst, int onSecond) {
    EXPECT_EQ(patch.GetLockCount(), onFirst);
    EXPECT_EQ(other.GetLockCount(), onSecond);
  };
  patch.Lock();
  curve->Lock();
  curve->Lock();
  const QelMathFunctionX *x, *y, *z;
  curve->GetEquation(1, x, y, z);
  // The line starts at -2.5, in (1, 1), so z is 0.1 * 1 * 1.
  EXPECT_NEAR(z->Eval(-2.5), 0.1, 1e-15);
  // One lock is the test's own, the other two come with the two locks on the curve.
  expectLocks(3, 0);
  // The curve is locked while it changes its support, so both its locks must move along, and the
  // functions have to be asked for anew.
  curve->SetSupport(other.Get());
  expectLocks(1, 2);
  curve->GetEquation(1, x, y, z);
  EXPECT_NEAR(z->Eval(-2.5), 7, 1e-15);

  std::vector<std::string> reports;
  QelSetReportHandler([](const QelReport& report,
                         void* all) { static_cast<std::vector<std::string>*>(all)->push_back(report.text); },
                      &reports);
  // Two locks are held, so the third Unlock is one too many: it is reported, and the count of the
  // support stays at 0.
  for (int i = 0; i < 3; ++i) curve->Unlock();
  // The handler writes to a local vector, so it must be gone before the vector is.
  QelSetReportHandler(nullptr, nullptr);
  EXPECT_EQ(reports, std::vector<std::string>{"TooMuch_Unlock"});
  expectLocks(1, 0);

  curve->Lock();
  // Removing a locked curve must give back the lock it holds on its support.
  factory->Remove(curve, 0);
  expectLocks(1, 0);
  patch.Unlock();
}

TEST_F(QelPCurveKvoTest, NeedsASupport) {
  TestPatches& patch = CreatePatch();
  EXPECT_EQ(ErrorCodeOf([&] { CreatePLine(nullptr, 0, 0, 1, 1); }), 0x20001u);
  QelPCurve* const curve = CreatePLine(patch.Get(), 1, 1, 4, 5);
  EXPECT_EQ(ErrorCodeOf([&] { curve->SetSupport(nullptr); }), 0x20001u);

  QelKvoStream out;
  curve->GetImplKvo()->Stream(out);
  const std::vector<unsigned char> bytes = out.GetImpl()->GetBytes();
  QelKvoStream in(bytes.data(), bytes.size());
  QelListPtrQelIKvoObject links;
  // Reading finds the support through the links. A circle is no surface, so it must fail, and the
  // curve must still have its patch afterwards.
  links.Append(factory->CreateCircle(1, QelMathPlane()));
  EXPECT_THROW(curve->GetImplKvo()->UnStream(links, in), QelGeoObIntError);
  EXPECT_EQ(curve->GetSupport(), patch.Get());
}

// A surface of another factory can go away. Then there is no point, and whatever can say so does.
TEST_F(QelPCurveKvoTest, CanLoseTheirSupport) {
  QelSurface* const patch = CreatePatch().Get();
  const QelSurParam middle(5, 5, nullptr);
  const double limits[] = {-0.5, 0.5};
  const QelMathAxis2D axis({5, 5}, {1, 0}, {0, 1});
  QelPCurve* const curves[] = {CreatePLine(patch, 1, 1, 4, 5), factory->CreatePCircle(3, middle, 0, 2, patch),
                               factory->CreatePEllipse(3, 2, 0.4, middle, 0, 2, patch),
                               factory->CreatePParabola(axis, 1, limits, patch),
                               factory->CreatePHyperbola(axis, 1, 2, limits, patch)};
  {
    // The end of this scope takes the second factory and its surface away, while the curves live
    // on in the first.
    const QelFactoryOwner others(QelCreateKvoContainer(0, 1.0));
    QelSurface* const other = TestPatches::CreateIn(*others, {}, {0, 9}, {0, 9}).Get();
    for (QelPCurve* const curve : curves) curve->SetSupport(other);
  }
  for (QelPCurve* const curve : curves) {
    SCOPED_TRACE(curve->IsA());
    const QelCrvParam param = curve->GetLimits().GetLow();
    QelCrvParam found;
    // EvalPoint throws, while the calls below answer with an empty box, null, false or
    // QelSolutionNone, and Check with 1.
    EXPECT_THROW(curve->EvalPoint(param), QelGeoObInError);
    EXPECT_TRUE(curve->GetBoundingBox().IsEmpty());
    EXPECT_TRUE(curve->GetBoundingBoxUV().IsEmpty());
    EXPECT_TRUE(curve->GetMaxLimits().IsEmpty());
    EXPECT_FALSE(curve->IsClosed());
    EXPECT_FALSE(curve->HasMathCurve());
    EXPECT_EQ(curve->GetMathCurve(), nullptr);
    EXPECT_EQ(curve->CreateEquivalentCurve(factory.get()), nullptr);
    EXPECT_EQ(curve->GetParam(QelMathO, found), QelSolutionNone);
    QelTwx_CHECKUP report;
    EXPECT_EQ(curve->Check(&report), 1);
    QelKvoOutput output(3);
    QelDump(curve, output);
    EXPECT_NE(output.GetText(), "");
  }
}

// Surfaces keep their parameters within the size of their model.
TEST_F(QelPCurveKvoTest, FollowsASupportThatShiftsItsParameters) {
  TestPatches& patch = CreatePatch();
  QelPCurve* const curve = CreateStraight(patch.Get(), 1, 5);
  QelKvoAttrReframeDesignLimits::CreateReframeLink(&patch, new QelMathTransformation2D(QelMathVector2D(2, 3)),
                                                   nullptr);
  QelCloneManager manager(factory.get(), QelDuplicate);
  curve->GetImplKvo()->ReframeDesignLimits(1e6, &manager);
  // The start was (1, 0), and the shift by (2, 3) takes it to (3, 3): the curve keeps its place
  // while the surface counts from elsewhere.
  const QelSurParam start = curve->EvalPointUV(curve->GetLimits().GetLow());
  EXPECT_EQ(start.GetParamU(), 3);
  EXPECT_EQ(start.GetParamV(), 3);
}

// Functions over all arcs stay, and follow the ends.
TEST_F(QelPCurveKvoTest, EquationsFollowTheEnds) {
  using Node = TestUVCubics::Node;
  const Node nodes[] = {{-2, {1, 4}, {1, 0}}, {-1, {2, 3}, {2, 1}}, {0, {4, 4}, {1, 1}},
                        {1, {5, 6}, {0, 2}},  {2, {4, 8}, {1, 0}},  {3, {6, 9}, {1, 0}}};
  // Starts with the nodes from 0 to 2 only; the two before and the one after join later.
  QelPCurve* const curve = TestUVCubics::Create(*factory, CreatePatch().Get(), {nodes + 2, nodes + 5});
  // Held to the end of the test, since u and ofArc are used again after the curve has changed.
  const QelEquationLock lock(curve);
  const QelMathFunctionX *u, *v, *ofArc, *again;
  curve->GetGlobalEquationUV(u, v);
  curve->GetEquationUV(1, ofArc, v);
  const QelSurLimits before = curve->GetBoundingBoxUV();
  TestUVCubics::Of(curve).Define({nodes, nodes + 6}, 2);
  TestUVCubics::Of(curve).UpdateArcRange();
  // u was got before the change, yet has to hold from -2 to 3. Steps of 0.25 are exact in binary,
  // so the last one lands on 3.
  for (double t = -2; t <= 3; t += 0.25)
    EXPECT_NEAR(u->Eval(t), curve->EvalPointUV(curve->CreateParam(t)).GetParamU(), 1e-14) << t;
  curve->GetEquationUV(1, again, v);
  EXPECT_EQ(again, ofArc);
  // A box kept from before the change would still be that of the shorter curve.
  EXPECT_TRUE(curve->GetBoundingBoxUV() != before);
}

TEST_F(QelPCurveKvoTest, BoxesReachOverSeamsAndEnds) {
  // Across the seam, and right up to it from both sides.
  QelSurface* const cylinder = CreateCylinder().Get();
  // Both ends have x = 10 cos(0.1 pi), about 9.51; x = 10 is reached between them, on the seam. y
  // goes to 10 sin(0.1 pi) on either side.
  const QelMathBox box = CreatePLine(cylinder, 1.9 * QelPI, 0, 2.1 * QelPI, 0)->GetBoundingBox();
  EXPECT_NEAR(box.GetHigh().GetX(), 10, 1e-7);
  EXPECT_NEAR(box.GetLow().GetY(), -3.0901699437, 1e-7);
  EXPECT_NEAR(box.GetHigh().GetY(), 3.0901699437, 1e-7);
  const QelMathInterval turn = CreateStraight(cylinder, 0, Qel2PI)->GetBoundingBoxUV().GetRangeU();
  // Exact on purpose: with any margin the range would be more than one turn.
  EXPECT_EQ(turn.GetLow(), 0);
  EXPECT_EQ(turn.GetHigh(), Qel2PI);

  // Current limits beyond the maximum limits.
  QelPCurve* const curve = CreateStraight(CreatePatch().Get(), 0, 10);
  // The curve was made for 0 to 10. As u = t, the box shows in u the limits themselves, -1 to 5.
  curve->SetLimits(QelCrvLimits({-1, 1}, {5, 1}, curve->GetParamReference()));
  EXPECT_NEAR(curve->GetBoundingBoxUV().GetRangeU().GetLow(), -1, 1e-9);
  EXPECT_NEAR(curve->GetBoundingBoxUV().GetRangeU().GetHigh(), 5, 1e-9);
  EXPECT_TRUE(curve->GetBoundingBoxUV(QelCrvLimits()).IsEmpty());
}

// Each place on the seam has two parameters on the surface, and a thread runs over the seam many times.
// It lies where the support, 10 by 10, would go on.
TEST_F(QelPCurveKvoTest, BoxesHoldCurvesThatLeaveTheirSupport) {
  // At 8 the line starts on the support, at 12 it lies wholly beside it. The patch goes on as the
  // same polynomial, so z is 0.1 * 14 * 6 = 8.4 at the end.
  for (const double u : {8, 12}) {
    const QelMathBox box = CreatePLine(CreatePatch().Get(), u, 5, 14, 6)->GetBoundingBox();
    const double expected[] = {u, 14, 5, 6, 0.5 * u, 8.4};
    for (std::size_t k = 0; k < 6; ++k) EXPECT_NEAR(box.GetExtremities()[k], expected[k], 0.01) << u << k;
  }

  // Also by little, on a square of 1000 whose parameters go from 0 to 1.
  TestPatches& square =
      TestPatches::CreateIn(*factory, {{0, 1, 0, 1000.0}, {1, 0, 1, 1000.0}}, {0, 1}, {0, 1});
  // Only 0.0008 too far in u, but 0.8 in space, so a box cut off at the end of the support would
  // be plainly too small.
  EXPECT_NEAR(CreatePLine(square.Get(), 0.2, 0.5, 1.0008, 0.5)->GetBoundingBox().GetHigh().GetX(), 1000.8,
              0.001);

  // Beside the support a line can go on as far as its limits, and its boxes go with it.
  QelPLine* const beside = CreatePLine(CreatePatch().Get(), 20, 1, 23, 5);
  EXPECT_NEAR(beside->GetBoundingBox().GetHigh().GetX(), 23, 0.01);
  EXPECT_NEAR(beside->GetBoundingBoxUV().GetRangeU().GetHigh(), 23, 1e-9);
  // The line runs along (0.6, 0.8), so 5 more in its parameter bring u from 23 to 26.
  beside->SetLimits({-2.5, 7.5, beside->GetParamReference()});
  EXPECT_NEAR(beside->GetBoundingBox().GetHigh().GetX(), 26, 0.01);
  EXPECT_NEAR(beside->GetBoundingBoxUV().GetRangeU().GetHigh(), 26, 1e-9);
}

TEST_F(QelPCurveKvoTest, FindsEveryPointOfAThread) {
  const QelPCurve* const turn = CreatePLine(CreateCylinder().Get(), 0, 0, Qel2PI, 3);
  // Runs backwards in u over about five and a half turns, so the angle of a point fits several
  // places on it and v has to decide.
  const QelPCurve* const thread = CreatePLine(CreateCylinder().Get(), 5 * Qel2PI, 0, -3, 3);
  QelCrvParam found;
  for (const QelPCurve* const curve : {turn, thread}) {
    const auto [low, high] = curve->GetLimits().GetExtremities();
    // Both ends are included; on the first curve they lie on the seam, at u = 0 and 2 pi.
    for (int i = 0; i <= 20; ++i) {
      const double t = low + i * (high - low) / 20;
      const QelMathPoint point = curve->EvalPoint(curve->CreateParam(t));
      ASSERT_EQ(curve->GetParam(point, found), QelSolutionOne);
      EXPECT_NEAR(found.GetParam(), t, 1e-9);
      // Limits must not change the answer, even for a point right at their ends.
      ASSERT_EQ(curve->GetParam(point, found, curve->GetLimits()), QelSolutionOne);
      EXPECT_NEAR(found.GetParam(), t, 1e-9);
    }
  }
  EXPECT_EQ(turn->GetParam(QelMathPoint(1000, 0, 5000), found), QelSolutionNone);

  // Up to the tip of a cone, and to 5 mm before it.
  QelSurface* const cone = factory->CreateCone({}, 0, 0.5, 0, Qel2PI, 0, 50);
  const QelPCurve* const toTip = CreatePLine(cone, 100, 20, 400, 0);
  // In the tip each angle gives the same point, so u says nothing there about the place on the
  // line; only v = 0 does.
  const QelMathPoint besideTip(0, 1e-4, 0);
  ASSERT_EQ(toTip->GetParam(besideTip, found, toTip->GetLimits()), QelSolutionOne);
  EXPECT_LT(toTip->EvalPoint(found).DistanceTo(besideTip), 0.001);
  const QelPCurve* const shorter = CreatePLine(cone, 100, 20, 400, 5);
  EXPECT_EQ(shorter->GetParam(QelMathO, found, shorter->GetLimits()), QelSolutionNone);
}

TEST_F(QelPCurveKvoTest, RefusedMapsLeaveNothingBehind) {
  const QelPCurve* const curve = CreatePLine(CreatePatch().Get(), 1, 1, 4, 5);
  const QelKvoContainer& container = *QelKvoContainer::GetContainer(factory.get(), QelKvoOrdinary);
  const unsigned count = container.GetObjectCount();
  QelMathTransformation2D toAPoint;
  // Sends each (u, v) to (1, 1), so no line would be left.
  toAPoint.SetCoef(0, 0, 0, 0, 1, 1);
  const QelFactoryOwner others(QelCreateKvoContainer(0, 1.0));
  QelLine* const profile = others->CreateLine(QelMathO, QelMathPoint(9, 0, 0));
  QelSurface* const standsOnACurve =
      others->CreateTabulatedCylinder(profile, QelMathDirection(0, 1, 0), 0, 9);
  // The second surface rests on a profile line, so copying it could bring the line along. Neither
  // may stay in the container once the map is refused.
  for (QelSurface* const support : {static_cast<QelSurface*>(nullptr), standsOnACurve}) {
    QelPCurve* copy = nullptr;
    EXPECT_EQ(ErrorCodeOf([&] { curve->CloneAndTransform2D(&toAPoint, support, copy, nullptr); }), 0x20008u);
    EXPECT_EQ(container.GetObjectCount(), count);
    EXPECT_EQ(copy, nullptr);
  }
}

TEST_F(QelPCurveKvoTest, ChecksFindCurvesBesideTheirSupport) {
  QelSurface* const patch = CreatePatch().Get();
  const auto findings = [&](QelPCurve* curve) {
    QelTwx_CHECKUP first(true), second(true);
    curve->Check(&first);
    // Twice into the same report: a repeated check must not list its findings again, so the count
    // has to equal that of a report used once.
    curve->Check(&first);
    curve->Check(&second);
    EXPECT_EQ(first.GetFindings().size(), second.GetFindings().size());
    std::string texts;
    for (const QelKvoFinding& finding : first.GetFindings()) texts += finding.item + " ";
    return std::to_string(first.GetNbOffenses()) + " " + texts;
  };
  EXPECT_EQ(findings(CreatePLine(patch, 1, 1, 4, 5)), "0 ");
  // A line that crosses the support counts as on it, whatever its box.
  EXPECT_EQ(findings(CreatePLine(patch, 9, 12, 12, 9)), "1 MaxLimits MaxLimitsU MaxLimitsV ");
  // u + v = 2 cuts the corner at (0, 0), though both ends are outside. The line before, with u + v
  // = 21, misses the corner at (10, 10), where the sum is 20.
  EXPECT_EQ(findings(CreatePLine(patch, -1, 3, 3, -1)), "0 ");
  // Being 0.05 too far is listed, but doesn't count as an offense.
  EXPECT_EQ(findings(CreateStraight(patch, 5, 10.05)), "0 MaxLimits MaxLimitsU ");
  const std::pair<QelMathVector2D, const char*> beyondEachSide[] = {{{12, 5}, "1 MaxLimits MaxLimitsU "},
                                                                    {{-2, 5}, "1 MaxLimits MaxLimitsU "},
                                                                    {{5, 12}, "1 MaxLimits MaxLimitsV "},
                                                                    {{5, -2}, "1 MaxLimits MaxLimitsV "}};
  // These curves start on the support and end 2 beyond one side. Unlike for the line that crosses
  // a corner, this is an offense, listed under the parameter that goes too far.
  for (const auto& [end, found] : beyondEachSide) {
    // With the way as derivative at both ends, the cubic is a straight line run evenly from 0 to
    // 1.
    const QelMathVector2D start(5, 5), way = end - start;
    EXPECT_EQ(findings(TestUVCubics::Create(*factory, patch, {{0, start, way}, {1, end, way}})), found);
  }
}

TEST_F(QelPCurveKvoTest, QueriesReachThePartInUse) {
  QelSurface* const patch = CreatePatch().Get();
  QelPCurve* const inside = CreatePLine(patch, 2, 3, 4, 7);
  // Has a patch of its own, so that its v of up to 17 can't widen what is recorded for the first.
  QelPCurve* const outside = CreatePLine(CreatePatch().Get(), 2, 3, 4, 17);
  QelKvoQueryManager manager;
  QelListPtrQelIKvoObject curves;
  curves.Append(inside);
  curves.Append(outside);
  manager.Run(curves);
  QelSurLimits used;
  ASSERT_TRUE(manager.GetRecordedSurfaceLimits(patch, used));
  EXPECT_TRUE(used == QelSurLimits(2, 3, 4, 7, nullptr));
  EXPECT_FALSE(manager.HasLimitsRequest(inside));
  // Its v runs to 17 where the patch ends at 10, so this line gets a request and the one inside
  // doesn't.
  EXPECT_TRUE(manager.HasLimitsRequest(outside));
}

// Over the seam, or on a further turn. A surface that is cut doesn't close any more.
TEST_F(QelPCurveKvoTest, QueriesLeaveAClosedSurfaceWholeForWhatGoesAround) {
  QelGeoFactoryProtected& inner = *QelGeoFactoryProtected::GetFactoryProtectedInterface(factory.get());
  // From 3.4 a curve passes over the seam to 4.1; from 4.2 it lies past the seam as a whole.
  for (const double start : {3.4, 4.2}) {
    for (const char* const kind : {"line", "bent", "point"}) {
      SCOPED_TRACE(kind + std::to_string(start));
      // A new tube each time, since a run may cut the surface it works on.
      QelSurface* const tube = QelCreateTestTube(*factory);
      QelGeometry* object = factory->CreatePointOnSurface(QelSurParam(0.5, start + 0.7, nullptr), tube);
      if (kind[0] != 'p') object = CreatePLine(tube, 0.2, start, 0.8, start + 0.7);
      // The bent curve is built from the line just made, so the line has to come first.
      if (kind[0] == 'b')
        object = inner.CreateNonLinearTransfoPCurve(static_cast<QelPCurve*>(object), 0, 0,
                                                    new QelMathCylindricDeformation2D(50, true), tube);
      // The casts aren't checked, so the kind must match what was made above. A curve is judged by
      // its end, which lies past the seam for both starts.
      const auto place = [&] {
        if (kind[0] == 'p') return static_cast<QelPoint*>(object)->GetMathPoint();
        const auto* const curve = static_cast<const QelPCurve*>(object);
        return curve->EvalPoint(curve->GetEndLimit());
      };
      const QelMathPoint before = place();
      QelListPtrQelIKvoObject used;
      used.Append(object);
      // This point lies before the seam. If the tube were cut to a range of parameters it would no
      // longer close, and places past the seam could move.
      used.Append(factory->CreatePointOnSurface(tube->CreateParam(0.5, 2.5), tube));
      QelKvoQueryManager().Run(used);
      EXPECT_LE(place().DistanceTo(before), 1e-12);
    }
  }
}

}  // namespace
