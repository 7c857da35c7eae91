/*
 * Tests how edge curves serve as curves and how they follow when the model around them changes.
 * The first three tests hand builders to QelCheckCurves; the others share a fixture with three
 * lines on one path and look at sharpness, Simplify, motions, copies, new supports, model sizes
 * and removal. Many of them nest one edge in another, run a manager, read the image and check that
 * the curves still meet at equivalent parameters. A motion in place changes the edge itself, so
 * what it is compared with has to be taken before the run.
 */
#include <gtest/gtest.h>

#include <algorithm>
#include <cmath>
#include <cstdio>
#include <cstdlib>
#include <memory>
#include <string>
#include <vector>

#include "library/CurveKvo.m/QelCurveChecks.h"
#include "library/KvoGeoTopo.m/EdgeCurves/QelEdgeCurveTestModel.h"
#include "library/QelTestRecord.h"
#include "platform/framework/QelDebug.h"
#include "platform/framework/QelKvoOutput.h"
#include "platform/interfaces/QelCast.h"
#include "platform/interfaces/QelCircle.h"
#include "platform/interfaces/QelContactCurve.h"
#include "platform/interfaces/QelCylinder.h"
#include "platform/interfaces/QelIntCurve.h"
#include "platform/interfaces/QelLine.h"
#include "platform/interfaces/QelMergedCurve.h"
#include "platform/interfaces/QelPCircle.h"
#include "platform/interfaces/QelPLine.h"
#include "platform/interfaces/QelPlane.h"
#include "platform/interfaces/QelPtr.h"
#include "platform/interfaces/QelSimCurve.h"
#include "platform/mathematics/QelMathAxis.h"
#include "platform/mathematics/QelMathPlane.h"
#include "platform/mathematics/QelMathTransformation.h"
#include "platform/objects/QelGeoFactoryProtected.h"
#include "platform/objects/QelSurLimits.h"
#include "platform/objects/QelSurParam.h"
#include "platform/objects/QelTestSupport.h"
#include "platform/objects/QelTransfoManager.h"
#include "platform/objects/QelTrivialMapX.h"

namespace {

// QelCheckCurves passes in the factory, plane and size, and the builder returns the edge to be
// checked. Both arcs have the same centre, radius and range on planes in the same position, so
// they coincide. Their centre lies a third of the size away from the origin of the plane.
TEST(QelEdgeCurveServicesTest, IntersectionsAreCurves) {
  QelCheckCurves([](QelGeoFactory& factory, const QelMathPlane& plane, double size) {
    QelPCurve* curves[2];
    for (QelPCurve*& curve : curves) {
      curve = factory.CreatePCircle(size / 2, QelSurParam(size / 3, 0, nullptr), 0.3, 4,
                                    factory.CreatePlane(plane));
    }
    return factory.CreateIntCurve(curves[0], curves[1]);
  });
}

TEST(QelEdgeCurveServicesTest, SimilarCurvesAreCurves) {
  QelCheckCurves([](QelGeoFactory& factory, const QelMathPlane& plane, double size) {
    QelCurve* const circle = factory.CreateCircle(size / 2, plane, 0.3, 4);
    QelCurve* const drawn =
        factory.CreatePCircle(size / 2, QelSurParam(0, 0, nullptr), 0.3, 4, factory.CreatePlane(plane));
    QelListPtrQelCurve curves;
    QelListPtrQelCrvLimits limits;
    QelRawCollint orientations;
    // The list below holds the addresses of these limits, so they have to live until
    // CreateSimCurve has returned. They stand in the order of the curves, drawn first, because
    // curves, limits and orientations are matched by their place in the lists.
    QelCrvLimits ranges[] = {drawn->GetLimits(), circle->GetLimits()};
    for (QelCurve* const curve : {drawn, circle}) curves.Append(curve);
    for (QelCrvLimits& range : ranges) limits.Append(&range);
    for (int i = 0; i < 2; ++i) orientations.Append(1);
    return factory.CreateSimCurve(curves, limits, orientations, 0);
  });
}

TEST(QelEdgeCurveServicesTest, MergedEdgesAreCurves) {
  QelCheckCurves([](QelGeoFactory& factory, const QelMathPlane& plane, double size) {
    QelPLine* lines[3];
    for (QelPLine*& line : lines)
      line = factory.CreatePLine(QelSurParam(0, 0, nullptr), QelSurParam(size, size / 2, nullptr),
                                 factory.CreatePlane(plane));
    // Two of the lines go into an edge curve first, so the merged curve is checked with a nested
    // edge as its reference curve.
    QelCurve* const inner = factory.CreateIntCurve(lines[0], lines[1]);
    return factory.CreateMergedCurve(inner, inner->GetLimits(), lines[2], lines[2]->GetLimits());
  });
}

// Gives the tests three lines on the same path and the helpers to copy and question the edges on
// them. The lines differ in speed and direction: x = 3 is 3 on a, 14 on b and 1.5 on c. A
// parameter passed on without its map therefore lands somewhere else and shows.
class QelEdgeCurveServicesModel : public QelEdgeCurveTest {
 protected:
  // With a null image the manager makes the copy itself, while an image given to Add is taken as
  // it is. A deep duplicate gets copies of the curves too; with QelDuplicate in the same factory
  // the new edge stands on the same curves as the old one.
  template <class I>
  static I* Copy(I* edge, QelGeoFactory* target, int type = QelDeepDuplicate) {
    QelCloneManager manager(target, type);
    manager.Add(edge, nullptr);
    manager.Run();
    return QelCast<I>(manager.ReadImage(edge));
  }
  // Where nothing is known, GetSharpness gives a convexity of 0. A result of -9 would mean that it
  // wrote nothing at all.
  static short ConvexityOf(const QelEdgeCurve* edge, const QelPCurve* first, const QelPCurve* second) {
    short continuity = -9, convexity = -9;
    edge->GetSharpness(first, second, &continuity, &convexity);
    return convexity;
  }
  // A curve that has been removed can't be passed to GetSharpness any more, so the text is the way
  // to see whether an entry about it is left.
  static std::string Dump(const QelIKvoObject* object) {
    QelKvoOutput output(3);
    QelDump(object, output);
    return output.GetText();
  }
  // Every component has the edge's point at the equivalent parameter.
  static void ExpectOnePath(const QelEdgeCurve* edge, const QelMathPoint& middle, double tolerance = 1e-9) {
    // The middle of the limits is turned into the parameter of each curve that the walk reaches,
    // those of nested edges included. Limits, maps and positions all have to be right for the
    // points to meet.
    QelCrvParam param;
    param.SetParam(0.5, edge->GetLimits());
    EXPECT_LE(edge->EvalPoint(param).DistanceTo(middle), tolerance);
    for (const QelCurve* curve = edge->NextThru(nullptr); curve; curve = edge->NextThru(curve)) {
      const QelCrvParam there = edge->GetEquivalentPoint(param, edge, curve);
      EXPECT_LE(curve->EvalPoint(there).DistanceTo(middle), tolerance) << curve->GetTag();
    }
  }

  // These are made while the fixture is constructed, before SetUp could run, so CreateStraight has
  // to work as soon as the base class is complete.
  QelPCurveEquation* const a = CreateStraight(0, 10);
  QelPCurveEquation* const b = CreateStraight(0, 20, 10, -0.5);
  QelPCurveEquation* const c = CreateStraight(0, 5, 0, 2);
};

TEST_F(QelEdgeCurveServicesModel, ConvexityDependsOnTheSide) {
  QelIntCurve* const edge = factory->CreateIntCurve(a, c);
  const QelLinearMapX against(a, a->GetLimits(), b, b->GetLimits(), 0, -1);
  edge->SetMapX(&against);
  short continuity = 0;
  EXPECT_EQ(edge->GetSharpness(a, c, &continuity, nullptr), 0);
  // A convexity of 0 counts as not known yet. The second call therefore fills it in, while the
  // third finds both values set and changes neither, so the continuity stays 1.
  edge->SetSharpness(a, c, 1, 0);
  edge->SetSharpness(c, a, 1, 1);   // adds what was missing
  edge->SetSharpness(a, c, 2, -1);  // too late
  EXPECT_EQ(edge->GetSharpness(a, c, &continuity, nullptr), 1);
  EXPECT_EQ(continuity, 1);
  EXPECT_EQ(ConvexityOf(edge, c, a), 1);
  // Seen from the other curve the sign turns: 1 from c to a is -1 from a to c.
  EXPECT_EQ(ConvexityOf(edge, a, c), -1);
  edge->SetSharpness(a, b, 1, 1);
  // b runs against a, which turns the sign a second time. Both orders give 1 here.
  EXPECT_EQ(ConvexityOf(edge, b, a), 1);
  QelPCurve* const stranger = CreateStraight(0, 10);
  EXPECT_EQ(ErrorCodeOf([&] { edge->SetSharpness(a, stranger, 1, 1); }), 0x20019u);
  EXPECT_EQ(ErrorCodeOf([&] { edge->GetSharpness(stranger, a, nullptr, nullptr); }), 0x20019u);

  // Through an edge around a contact curve it comes to the same place.
  QelCurve* const contact = QelGeoFactoryProtected::GetFactoryProtectedInterface(factory.get())
                                ->CreateContactCurve(edge, b->GetSupport());
  // The values are set on the outermost edge, but they end up in the one that holds b and c, below
  // the merged curve and the contact curve.
  factory->CreateMergedCurve(contact, {}, stranger, {})->SetSharpness(b, c, 1, 1);
  EXPECT_EQ(ConvexityOf(edge, b, c), 1);
}

TEST_F(QelEdgeCurveServicesModel, SharpnessGoesWithItsCurves) {
  QelIntCurve* const inner = factory->CreateIntCurve(a, b);
  QelPCurve* const d = CreateStraight(0, 10);
  QelMergedCurve* const edge = factory->CreateMergedCurve(inner, {}, d, {});
  // inner holds both curves of the first pair, so it keeps their sharpness. d belongs to the
  // merged curve only, so the second pair is kept there.
  edge->SetSharpness(a, b, 1, 1);
  edge->SetSharpness(a, d, 2, -1);
  EXPECT_EQ(ConvexityOf(inner, a, b), 1);  // the nested edge curve tells it
  const QelFactoryOwner other(QelCreateKvoContainer(0, 1.0));
  for (QelGeoFactory* const target : {factory.get(), other.get()}) {
    const QelMergedCurve* const copy = Copy(edge, target);
    ASSERT_NE(copy, nullptr);
    // The walk through a copy gives the images in the order of a, b and d, which is how they are
    // told apart here.
    const auto *const first = copy->NextThru(nullptr), *const second = copy->NextThru(first);
    const auto* const third = copy->NextThru(second);
    EXPECT_EQ(ConvexityOf(copy, QelCast<QelPCurve>(first), QelCast<QelPCurve>(second)), 1);
    EXPECT_EQ(ConvexityOf(copy, QelCast<QelPCurve>(first), QelCast<QelPCurve>(third)), -1);
  }
  const QelMergedCurve* const sharing = Copy(edge, factory.get(), QelDuplicate);
  EXPECT_EQ(sharing->GetRefCurve(), inner);
  EXPECT_EQ(ConvexityOf(sharing, a, d), -1);

  // Nothing of it is left when the curves have gone.
  inner->Set(c, d);
  inner->Set(a, b);
  EXPECT_EQ(inner->GetSharpness(a, b, nullptr, nullptr), 0);  // a new definition
  inner->Set(c, d);
  // inner stands on c and d now, so neither edge needs a and b any longer. What edge knew of a and
  // d has to go with a; otherwise the text below, or the duplicate of the container, would still
  // refer to a curve that is gone.
  for (QelPCurve* const curve : {a, b}) factory->Remove(curve, 0);
  EXPECT_NE(Dump(inner).find("Continuity :\n  No information.\n"), std::string::npos);
  EXPECT_NE(Dump(edge).find("Continuity :\n  No information.\n"), std::string::npos);
  const QelFactoryOwner loaded(QelDuplicateKvoContainer(factory.get()));
  EXPECT_NE(loaded->FindObjectFromTag(edge->GetTag()), nullptr);
}

TEST_F(QelEdgeCurveServicesModel, KeepsWhatLiesOnTwoSurfaces) {
  QelPCurve* const d = CreateStraight(0, 10, 10, -1);
  // a and d share no edge curve: a meets b in first, and b meets d in second. Leaving b out means
  // joining the maps across it, where x = 3 is 3 on a, 14 on b and 7 on d.
  QelIntCurve *const first = factory->CreateIntCurve(a, b), *const second = factory->CreateIntCurve(b, d);
  QelMergedCurve* const edge = factory->CreateMergedCurve(first, {}, second, {});
  edge->SetLimits(Limits(edge, 10.0 / 3, 20.0 / 3));
  edge->SetSharpness(a, d, 2, 1);
  QelMathFunctionX* read = nullptr;
  const auto* const simple = QelCast<QelMergedCurve>(edge->Simplify(a->GetSupport(), d->GetSupport(), read));
  // The function belongs to the caller and takes parameters of the edge to those of the simpler
  // curve. Null means that they are the same. The next call writes to read again, so a result has
  // to be taken over before.
  std::unique_ptr<const QelMathFunctionX> mapping(read);
  ASSERT_NE(simple, nullptr);
  EXPECT_TRUE(simple->IsContaining(a) && simple->IsContaining(d));
  EXPECT_FALSE(simple->IsContaining(b));
  EXPECT_EQ(ConvexityOf(simple, a, d), 1);
  const auto [start, end] = edge->GetLimits().GetExtremities();
  for (int i = 0; i <= 20; ++i) {
    const double t = start + i * (end - start) / 20;
    ExpectPoint(simple, mapping ? mapping->Eval(t) : t, edge->EvalPoint(edge->CreateParam(t)), 1e-12);
  }
  const QelCrvLimits limits = simple->GetLimits();
  EXPECT_NEAR(simple->EvalPoint(limits.GetLow()).DistanceTo(simple->EvalPoint(limits.GetHigh())), 10.0 / 3,
              1e-12);

  // All of it from a nested edge: the part is as long as the outer one.
  QelPCurve* const beside = CreateStraight(0, 10);
  QelMergedCurve* const outer =
      factory->CreateMergedCurve(edge, Limits(edge, 0, 10), beside, beside->GetLimits());
  // The nested edge goes from 10 / 3 to 20 / 3 by its own limits, but outer only from 4 to 5. The
  // part has to be 1 long, as outer is, and not 10 / 3.
  outer->SetLimits(Limits(outer, 4, 5));
  const QelCurve* const part = outer->Simplify(a->GetSupport(), d->GetSupport(), read);
  mapping.reset(read);
  ASSERT_NE(part, nullptr);
  EXPECT_NEAR(part->EvalPoint(part->GetStartLimit()).DistanceTo(part->EvalPoint(part->GetEndLimit())), 1,
              1e-12);

  // One curve alone, nothing at all, and nothing to leave out.
  EXPECT_EQ(edge->Simplify(d->GetSupport(), nullptr, read), d);
  mapping.reset(read);
  EXPECT_NEAR(mapping->Eval(3), 7, 1e-12);
  const unsigned before = GetCount();
  // With no curve on the surface the answer is null, and an edge that holds nothing besides the
  // two wanted curves comes back itself, with no mapping. Neither call may leave a new object in
  // the model.
  EXPECT_EQ(edge->Simplify(c->GetSupport(), nullptr, read), nullptr);
  EXPECT_EQ(first->Simplify(a->GetSupport(), b->GetSupport(), read), first);
  EXPECT_EQ(read, nullptr);
  EXPECT_EQ(GetCount(), before);
}

TEST_F(QelEdgeCurveServicesModel, MovesWithAllItsCurves) {
  QelIntCurve* const inner = factory->CreateIntCurve(a, b);
  inner->SetSharpness(a, b, 1, 1);
  QelMergedCurve* const edge = factory->CreateMergedCurve(inner, {}, c, {});
  // These limits put the middle at 3, where the whole curves have it at 5, so limits lost on the
  // way would show as well.
  edge->SetLimits(Limits(edge, 2, 4));
  ExpectOnePath(edge, {3, 0, 0});
  const QelMathTransformation motion = QelMathTransformation(QelMathVector(0, 0, 7));

  QelTransfoManager copies(motion, factory.get(), QelMovedCopies);
  copies.Add(edge, nullptr);
  copies.Run();
  const auto* const copy = QelCast<QelMergedCurve>(copies.ReadImage(edge));
  ASSERT_NE(copy, nullptr);
  ExpectOnePath(copy, {3, 0, 7});
  // The run that made copies must leave the original in its place, with its sharpness.
  ExpectOnePath(edge, {3, 0, 0});
  EXPECT_EQ(ConvexityOf(inner, a, b), 1);

  QelTransfoManager inPlace(motion, factory.get(), QelMovedInPlace);
  inPlace.Add(edge, nullptr);
  inPlace.Run();
  // c hangs on the edge directly, a and b only through inner. Each has to move exactly once: a
  // curve left behind or moved twice would be 7 away from the others.
  ExpectOnePath(edge, {3, 0, 7});
  EXPECT_EQ(edge->GetRefCurve(), inner);
  EXPECT_EQ(ConvexityOf(inner, a, b), 0);  // a mirror would turn it
}

TEST_F(QelEdgeCurveServicesModel, FollowsReplacedSupports) {
  QelIntCurve* const inner = factory->CreateIntCurve(a, b);
  QelMergedCurve* const edge = factory->CreateMergedCurve(inner, {}, c, {});
  QelPlane* const above = factory->CreatePlane(QelMathPlane({0, 0, 5}, QelMathVector(1, 0, 0), {0, 1, 0}));
  const unsigned before = GetCount();
  // Each line has a plane of its own at first. Once it has its new support, nothing uses the
  // former plane, and Remove can take it away. That makes three objects less, and the lines share
  // one plane.
  for (QelPCurve* const curve : {a, b, c}) {
    QelSurface* const former = curve->GetSupport();
    curve->SetSupport(above);
    factory->Remove(former, 0);
  }
  EXPECT_EQ(GetCount(), before - 3);
  ExpectOnePath(edge, {5, 0, 5});
  EXPECT_EQ(edge->NextOnSupport(a, above), b);
  // The plane is cut to x from 2 to 8 here, but the lines and the edge still run from 0 to 10.
  above->SetLimits(QelSurLimits(2, -1, 8, 1, above->GetParamReference()));
  ExpectOnePath(edge, {5, 0, 5});
  ExpectLimits(edge, 0, 10);
}

TEST_F(QelEdgeCurveServicesModel, CopiesStayWithinShorterImages) {
  QelIntCurve* const edge = factory->CreateIntCurve(a, b);
  QelPCurve* const part = CreateStraight(3, 5);  // doesn't shorten the edge, and no copy of it
  // This map covers only 3 to 5 of a, and part is tied to the edge there. Since it doesn't count
  // for the range, the copies below reach from 0 to 8 and not from 3 to 5.
  const QelLinearMapX map(a, Limits(a, 3, 5), part, Limits(part, 3, 5), 0, 1);
  edge->SetMapX(&map);
  edge->SetLimits(Limits(edge, 2, 9));
  QelPCurve* const shorter = CreateStraight(4, 20, 10, -0.5);  // a: 0 to 8
  const QelMathTransformation identity;
  QelCloneManager copies(factory.get(), QelDuplicate);
  QelTransfoManager movedCopies(identity, factory.get(), QelMovedCopies);
  for (QelCloneManager* const manager : {&copies, static_cast<QelCloneManager*>(&movedCopies)}) {
    // An image is given for b, so the copy of the edge stands on shorter in its place. That curve
    // begins at 4, which is x = 8: the greatest limits end there, and the limits of 2 to 9 become
    // 2 to 8.
    manager->Add(b, shorter);
    manager->Add(edge, nullptr);
    manager->Run();
    const auto* const copy = QelCast<QelIntCurve>(manager->ReadImage(edge));
    ASSERT_NE(copy, nullptr);
    ExpectEnds(copy->GetMaxLimits(), 0, 8);
    ExpectLimits(copy, 2, 8);
  }
}

// Switches are read once, so this takes processes of its own.
TEST_F(QelEdgeCurveServicesModel, ASwitchCutsAllMapsOfCopies) {
  // In this style a death test starts the program anew, and the new process takes over the
  // environment. It therefore reads the switches as they are set at that moment.
  GTEST_FLAG_SET(death_test_style, "threadsafe");
  const auto copyAndExit = [&] {
    QelIntCurve* const edge = factory->CreateIntCurve(a, b);
    const QelLinearMapX map(a, a->GetLimits(), c, c->GetLimits(), 0, 1);
    edge->SetMapX(&map);
    QelCloneManager copies(factory.get(), QelDuplicate);
    copies.Add(b, CreateStraight(4, 20, 10, -0.5));  // a: 0 to 8
    // The edge is neither added nor run here, so asking for its image has to bring the copy about.
    const auto* const copy = QelCast<QelIntCurve>(copies.ReadImage(edge));
    // c shows the difference, as it runs twice as fast as a. A map left whole ends at 5, which is
    // x = 10, and one cut to the new end at x = 8 ends at 4.
    std::fprintf(stderr, "%g", copy->GetMapX(c)->GetLimits(c).GetHigh().GetParam());
    QelExit(0);
  };
  EXPECT_EXIT(copyAndExit(), testing::ExitedWithCode(0), "^5$");
  const char* const names[] = {"QelKvoDebugAvailable", "Wzh_ECG_FIXES"};
  for (const char* const name : names) setenv(name, "1", 1);
  EXPECT_EXIT(copyAndExit(), testing::ExitedWithCode(0), "^4$");
  // Processes started by later tests would otherwise take over the switches too.
  for (const char* const name : names) unsetenv(name);
}

// A circle where a plane cuts a cylinder, with the curves on both and the one in space.
TEST_F(QelEdgeCurveServicesModel, FollowsItsSupports) {
  const QelMathVector x(1, 0, 0), y(0, 1, 0), z(0, 0, 1);
  // The circle lies at z = 0, so this motion leaves it where it is. squash, the next one, turns it
  // into an ellipse with half axes of 5 and 10.
  const QelMathTransformation stretch(QelMath3x3Matrix(x, y, 3 * z), QelMathVector());
  const QelMathTransformation squash(QelMath3x3Matrix(0.5 * x, y, 2 * z), QelMathVector(1, 2, 3));
  const QelMathTransformation mirror(QelMath3x3Matrix(-x, y, z), QelMathVector(5, 0, 0));
  const QelMathTransformation turn(QelMath3x3Matrix(y, z, x), QelMathVector(1, 2, 3));
  const QelMathTransformation scaling(QelMathPoint(1, 1, 1), 2.5);
  const struct {
    const char* name;
    // This is a reference, so the motions above have to outlive the table.
    const QelMathTransformation& motion;
    int type;
    bool growsParameters;
    int scale;
  } cases[] = {{"turned copy", turn, QelMovedCopies, false, 0},
               {"turned", turn, QelMovedInPlace, false, 0},
               {"mirrored copy", mirror, QelMovedCopies, false, 0},
               {"mirrored", mirror, QelMovedInPlace, false, 0},
               {"scaled copy", scaling, QelMovedCopies, false, 0},
               {"scaled copy with longer parameters", scaling, QelMovedCopies, true, 0},
               {"scaled", scaling, QelMovedInPlace, false, 0},
               {"stretched copy", stretch, QelMovedCopies, false, 0},
               {"squashed copy", squash, QelMovedCopies, false, 0},
               {"copy in a larger model", turn, QelMovedCopies, false, 1},
               {"copy in a smaller model", turn, QelMovedCopies, false, 2}};
  for (const auto& [name, motion, type, growsParameters, scale] : cases) {
    // On a radius of 10 these are an open arc of length 40 and a full circle of about 62.8. Both
    // leave room for the limits from 10 to 25 set below.
    for (const double end : {4.0, 2 * QelPI}) {
      SCOPED_TRACE(testing::Message() << name << " to " << end);
      const QelFactoryOwner model(QelCreateKvoContainer(0, 1.0)), other(QelCreateKvoContainer(scale, 1.0));
      QelPCurve* const onPlane =
          model->CreatePCircle(10, QelSurParam(0, 0, nullptr), 0, end, model->CreatePlane(QelMathPlane()));
      QelCylinder* const cylinder = model->CreateCylinder(QelMathAxis(), 10, -5, 5, 0, 2 * QelPI);
      // The line on the cylinder goes from the end back to 0, against the other two curves, so the
      // nested edge has to deal with a reversed curve.
      QelPCurve* const onCylinder =
          model->CreatePLine(QelSurParam(10 * end, 0, nullptr), QelSurParam(0, 0, nullptr), cylinder);
      QelCurve* const inSpace = model->CreateCircle(10, QelMathPlane(), 0, end);
      QelIntCurve* const inner = model->CreateIntCurve(onPlane, onCylinder);
      QelMergedCurve* const edge = model->CreateMergedCurve(inner, {}, inSpace, {});
      edge->SetLimits(Limits(edge, 10, 25));
      EXPECT_LT(edge->GetMaxGap(), 1e-9);
      // Taken before the run, because a motion in place moves this very edge.
      const QelMathPoint ends[] = {motion * edge->EvalPoint(edge->CreateParam(10)),
                                   motion * edge->EvalPoint(edge->CreateParam(25))};

      QelTransfoManager manager(motion, other.get(), type);
      manager.SetIsoSimilitudeFixed(growsParameters);
      manager.Add(edge, nullptr);
      manager.Run();
      const auto* const moved = QelCast<QelMergedCurve>(manager.ReadImage(edge));
      ASSERT_NE(moved, nullptr);
      const QelCrvLimits limits = moved->GetLimits();
      const QelMathPoint first = moved->EvalPoint(limits.GetLow()), last = moved->EvalPoint(limits.GetHigh());
      // The image may run the other way round. The ends are 1.5 radians apart on the circle, which
      // leaves about 7 between them even after squash. A first point more than 1 away from the
      // image of the start is therefore the other end, and the bool picks the right one from the
      // array.
      const bool isTurnedRound = first.DistanceTo(ends[0]) > 1;
      EXPECT_LE(first.DistanceTo(ends[isTurnedRound]), 1e-9);
      EXPECT_LE(last.DistanceTo(ends[!isTurnedRound]), 1e-9);
      EXPECT_LT(moved->GetMaxGap(), 1e-9);
      // 0.3 is not the middle, so a map that ran the wrong way would lead to 0.7 and show. At 0.5
      // it would not.
      for (const double ratio : {0.0, 0.3, 1.0}) {
        QelCrvParam param;
        param.SetParam(ratio, limits);
        for (const QelCurve* curve = moved->NextThru(nullptr); curve; curve = moved->NextThru(curve)) {
          const QelCrvParam there = moved->GetEquivalentPoint(param, moved, curve);
          EXPECT_LE(curve->EvalPoint(there).DistanceTo(moved->EvalPoint(param)), 1e-9)
              << ratio << curve->IsA();
        }
      }
      const QelFactoryOwner loaded(QelDuplicateKvoContainer(moved->GetContainer()));
      const auto* const read = QelCast<QelMergedCurve>(loaded->FindObjectFromTag(moved->GetTag()));
      ASSERT_NE(read, nullptr);
      // Writing the loaded edge has to give the same record again, so nothing may get lost or
      // change on the way through the container.
      EXPECT_EQ(QelWriteRecord(*read), QelWriteRecord(*moved));
    }
  }
}

TEST_F(QelEdgeCurveServicesModel, StretchedGapsAreMeasuredAnew) {
  QelLine* const line = factory->CreateLine(QelMathPoint(0, 0, 0), QelMathPoint(0, 10, 0));
  QelLine* const beside = factory->CreateLine(QelMathPoint(0.5, 0, 0), QelMathPoint(0.5, 10, 0));
  QelMergedCurve* const edge =
      factory->CreateMergedCurve(line, Limits(line, 0, 10), beside, Limits(beside, 0, 10));
  EXPECT_NEAR(edge->GetMaxGap(), 0.5, 1e-12);
  const struct {
    QelMathVector columns[3];
    double gap;
  } cases[] = {{{{10, 0, 0}, {0, 1, 0}, {0, 0, 1}}, 5}, {{{2, 0, 0}, {0, 2, 0}, {0, 0, 2}}, 1}};
  // The first matrix stretches x alone by 10: the gap of 0.5 becomes 5 while the lines keep their
  // length, so their length says nothing about it. The second doubles all directions, and 0.5
  // becomes 1.
  for (const auto& [columns, gap] : cases) {
    const QelMathTransformation stretch(QelMath3x3Matrix(columns[0], columns[1], columns[2]),
                                        QelMathVector());
    QelTransfoManager manager(stretch, factory.get(), QelMovedCopies);
    manager.Add(edge, nullptr);
    manager.Run();
    const auto* const copy = QelCast<QelMergedCurve>(manager.ReadImage(edge));
    ASSERT_NE(copy, nullptr);
    EXPECT_NEAR(copy->GetMaxGap(), gap, 1e-9);
  }
}

TEST_F(QelEdgeCurveServicesModel, UnboundedEdgesFollowTheSizeOfTheModel) {
  QelPlane* const plane = factory->CreatePlane(QelMathPlane());
  // The line climbs by 1 / sqrt(3) and ends at the infinite of the model in its first coordinate.
  // From the middle to either end it is sqrt(1 + 1 / 3), about 1.1547, times as long as that
  // value.
  const double infinite = factory->GetInfinite(), height = infinite / std::sqrt(3);
  QelPLine* const line = factory->CreatePLine(QelSurParam(-infinite, -height, nullptr),
                                              QelSurParam(infinite, height, nullptr), plane);
  QelPCurve* const same =
      factory->CreatePLine(line->GetStartPoint(), line->GetEndPoint(), factory->CreatePlane(QelMathPlane()));
  QelTrivialMapX trivial(line, line->GetLimits(), same, 0);
  QelLinearMapX linear(line, line->GetLimits(), same, same->GetLimits(), 0, 1);
  QelMapX alone(line);
  const QelFactoryOwner large(QelCreateKvoContainer(1, 1.0));
  // One edge stands on line alone, the others tie it to a second line by a trivial or a linear
  // map. In the larger model each has to reach as far as that model goes, 1.1547 times 1e9, and
  // not stop at the former ends.
  for (QelMapX* map : {&alone, static_cast<QelMapX*>(&trivial), static_cast<QelMapX*>(&linear)}) {
    const QelMergedCurve* const copy = Copy(factory->CreateMergedCurve(1, &map, 0), large.get());
    ASSERT_NE(copy, nullptr);
    for (const QelCrvLimits& limits : {copy->GetLimits(), copy->GetMaxLimits()}) {
      const auto [low, high] = limits.GetExtremities();
      EXPECT_NEAR(low, -1154700538, 1);
      EXPECT_NEAR(high, 1154700538, 1);
    }
  }
}

TEST_F(QelEdgeCurveServicesModel, NoOrderOfRemovalLeavesALinkBehind) {
  const unsigned before = GetCount();
  // next_permutation stops after the last order, so it has to start from the sorted one to go
  // through all 24 orders of p, inner, edge and r.
  int order[] = {0, 1, 2, 3};
  do {
    QelPCurve *const p = CreateStraight(0, 10), *const q = CreateStraight(0, 10),
                     *const r = CreateStraight(0, 10);
    QelIntCurve* const inner = factory->CreateIntCurve(p, q);
    inner->SetSharpness(p, q, 1, 1);
    QelMergedCurve* const edge = factory->CreateMergedCurve(inner, {}, r, {});
    // These pointers become null when their object goes, so remove can tell what is still there.
    // The plain pointer edge is used only while its entry says that it exists.
    const QelPtr<QelIKvoObject> objects[] = {
        p, inner, edge, r, q, p->GetSupport(), q->GetSupport(), r->GetSupport()};
    const auto remove = [&](const QelPtr<QelIKvoObject>& object) {
      if (object) factory->Remove(object.Get(), 0);
      if (objects[2]) ExpectOnePath(edge, {5, 0, 0});  // what it needs stays with it
    };
    // Each of these four is removed once only. One that the edge still needs at its turn stays,
    // and has to go later along with the edge, or the count would not come back to before.
    for (const int i : order) remove(objects[i]);
    // The rest is q and the three planes, in a fixed order. Those that went with their curves
    // already are skipped.
    for (int i = 4; i < 8; ++i) remove(objects[i]);
    EXPECT_EQ(GetCount(), before);
  } while (std::next_permutation(std::begin(order), std::end(order)));
}

}  // namespace
