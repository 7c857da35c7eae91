/*
 * Builds contact curves, each of which holds an edge curve together with one surface, and checks
 * that questions put to the contact curve get the answers of the held edge. The fixture ties two
 * parallel lines in an intersection curve and lays a contact curve over it on the support of the
 * first line. Limits and moves set on either of the two show up on the other, since they share one
 * state. The contact curve itself never reaches a duplicated container, while the edge below it
 * does.
 */
#include "library/KvoGeoTopo.m/EdgeCurves/QelContactCurveKvo.h"

#include <gtest/gtest.h>

#include <optional>

#include "library/CurveKvo.m/QelCurveChecks.h"
#include "library/QelClassTest.h"
#include "platform/framework/QelKvoOutput.h"
#include "platform/functions/QelMathFunctionX.h"
#include "platform/interfaces/QelCast.h"
#include "platform/interfaces/QelEquationLock.h"
#include "platform/interfaces/QelGeometryCodes.h"
#include "platform/interfaces/QelIntCurve.h"
#include "platform/interfaces/QelMergedCurve.h"
#include "platform/interfaces/QelPCircle.h"
#include "platform/interfaces/QelPLine.h"
#include "platform/interfaces/QelPlane.h"
#include "platform/mathematics/QelMathBox.h"
#include "platform/mathematics/QelMathPlane.h"
#include "platform/mathematics/QelMathTransformation.h"
#include "platform/objects/QelCompareContext.h"
#include "platform/objects/QelCompareGeometry.h"
#include "platform/objects/QelGeoFactoryProtected.h"
#include "platform/objects/QelSurParam.h"
#include "platform/objects/QelTestSupport.h"
#include "platform/objects/QelTransfoManager.h"

namespace {

TEST(QelContactCurveKvoTest, IsACurve) {
  // The shared curve checks call this function to make their subject at different sizes and
  // places. Both circles are equal but lie on planes of their own, so they coincide in space and
  // still have separate supports. The record part is switched off because a contact curve is not
  // written to a container's record.
  QelCheckCurves(
      [](QelGeoFactory& factory, const QelMathPlane& plane, double size) {
        QelPCurve* circles[2];
        for (QelPCurve*& circle : circles)
          circle = factory.CreatePCircle(size / 2, QelSurParam(size / 3, 0, nullptr), 0.3, 4,
                                         factory.CreatePlane(plane));
        return QelGeoFactoryProtected::GetFactoryProtectedInterface(&factory)->CreateContactCurve(
            factory.CreateIntCurve(circles[0], circles[1]), circles[0]->GetSupport());
      },
      {.hasRecord = false});
}

class QelContactCurveTest : public QelClassTest {
 protected:
  // Along x, on a plane of its own.
  QelPLine* CreateLine(double end, double y = 0) {
    // A new plane for each line makes the supports distinct, so a surface tells which line is
    // meant.
    QelPlane* const plane =
        factory->CreatePlane(QelMathPlane({0, y, 0}, QelMathVector(1, 0, 0), QelMathVector(0, 1, 0)));
    return factory->CreatePLine(QelSurParam(0, 0, nullptr), QelSurParam(end, 0, nullptr), plane);
  }
  QelContactCurve* Create(QelCurve* edgeCurve, QelSurface* surface) {
    return QelGeoFactoryProtected::GetFactoryProtectedInterface(factory.get())
        ->CreateContactCurve(edgeCurve, surface);
  }
  // Compares exactly, without a tolerance, because the contact curve is to pass on the edge's own
  // numbers and not compute them again. The edge must have at least two curves and parameter 3
  // must lie on the first of them.
  static void ExpectSame(const QelEdgeCurve* contact, const QelEdgeCurve* edge) {
    const auto [low, high] = edge->GetLimits().GetExtremities();
    ExpectLimits(contact, low, high);
    EXPECT_EQ(contact->GetMaxLimits(), edge->GetMaxLimits());
    EXPECT_EQ(contact->GetMaxGap(), edge->GetMaxGap());
    const QelMathBox box = contact->GetBoundingBox(), expected = edge->GetBoundingBox();
    // The sum of two distances is zero only if both corners of the boxes coincide.
    EXPECT_EQ(box.GetLow().DistanceTo(expected.GetLow()) + box.GetHigh().DistanceTo(expected.GetHigh()), 0);
    const QelCurve *const first = edge->Next(nullptr), *const second = edge->Next(first);
    EXPECT_EQ(contact->Next(first), second);
    const QelCrvParam param = first->CreateParam(3);
    // The contact curve is accepted as the source of a parameter just as the first curve is, so
    // both give the same point on the second curve.
    for (const QelCurve* const source : {first, static_cast<const QelCurve*>(contact)})
      EXPECT_EQ(contact->GetEquivalentPoint(param, source, second),
                edge->GetEquivalentPoint(param, first, second));
    // The held edge is a valid source too, although it is not one of the curves that Next returns
    // here.
    EXPECT_EQ(contact->GetEquivalentPoint(param, edge, second),
              edge->GetEquivalentPoint(param, first, second));
  }

  // The order of these members matters: the edge needs both lines, and the contact curve needs the
  // edge and the support of the first line.
  QelPLine *const a = CreateLine(10), *const b = CreateLine(20, 0.5);
  QelIntCurve* const edge = factory->CreateIntCurve(a, b);
  QelContactCurve* const contact = Create(edge, a->GetSupport());
};

TEST_F(QelContactCurveTest, GivesItsReferenceCurveForCompactingLoops) {
  // Returns the curve found on a support, and checks along the way that the returned flag agrees
  // with the pointer.
  const auto find = [](const QelEdgeCurve* curve, const QelSurface* support) {
    QelPCurve* found = nullptr;
    const auto& implementation = static_cast<const QelEdgeCurveRefKvo&>(*curve->GetImplKvo());
    const bool isFound = implementation.FindPCOnSupportForLoopCompact(support, found);
    EXPECT_EQ(isFound, found != nullptr);
    return found;
  };
  EXPECT_EQ(find(contact, a->GetSupport()), a);
  // The second line belongs to the held edge as well, but the contact curve only offers the curve
  // on its own surface.
  EXPECT_EQ(find(contact, b->GetSupport()), nullptr);
  EXPECT_EQ(find(edge, a->GetSupport()), nullptr);  // which has a table
}

// It lives in memory only; what it stands on is saved all the same.
TEST_F(QelContactCurveTest, IsLeftOutOfFiles) {
  // Duplicating writes the model and reads it back, so what has no record is missing from the
  // copy.
  const QelFactoryOwner loaded(QelDuplicateKvoContainer(factory.get()));
  EXPECT_EQ(loaded->Next(nullptr, QelContactCurve::TypeCode), nullptr);
  EXPECT_NE(loaded->Next(nullptr, QelIntCurve::TypeCode), nullptr);
}

TEST_F(QelContactCurveTest, AnswersAsTheHeldCurve) {
  // Limits go both ways: 2 to 7 set on the edge are read from the contact curve, then 3 to 6 set
  // on the contact curve are read from the edge.
  edge->SetLimits(Limits(edge, 2, 7));
  ExpectSame(contact, edge);
  contact->SetLimits(Limits(edge, 3, 6));
  ExpectLimits(edge, 3, 6);
  EXPECT_EQ(contact->ComputeMaxGap(), edge->GetMaxGap());
  EXPECT_EQ(contact->GetSurface(), a->GetSupport());
  // A plain line is no edge curve and cannot be held, so the creation fails with this code.
  EXPECT_EQ(ErrorCodeOf([&] { Create(a, a->GetSupport()); }), 0x2000Eu);

  // Also as a copy, and moved.
  const QelFactoryOwner other(QelCreateKvoContainer(0, 1.0));
  // The images are made before the originals are moved below. In the other order they would be
  // shifted twice and lie at a height of 10 instead of 5.
  QelTransfoManager manager(QelMathTransformation(QelMathVector(0, 0, 5)), other.get(), QelMovedCopies);
  const auto* const copy = QelCast<QelContactCurve>(manager.ReadImage(contact));
  ASSERT_NE(copy, nullptr);
  ExpectSame(copy, QelCast<QelEdgeCurve>(manager.ReadImage(edge)));
  ExpectPoint(copy, 3, {3, 0, 5});
  // The copy refers to the image of the surface in the other container, not to the original one.
  EXPECT_EQ(copy->GetSurface(), manager.ReadImage(a->GetSupport()));
  // Moving the contact curve moves the held edge with it, once: both give a height of 5
  // afterwards.
  contact->ApplyTransformation(QelMathTransformation(QelMathVector(0, 0, 5)));
  ExpectPoint(edge, 3, {3, 0, 5});
  ExpectPoint(contact, 3, {3, 0, 5});
}

TEST_F(QelContactCurveTest, FollowsWhenTheHeldCurveIsSetAnew) {
  // The optional lets the test release the lock before the end of the scope and look at the curves
  // afterwards.
  std::optional<QelEquationLock<QelContactCurve>> lock(contact);
  QelPLine *const c = CreateLine(10, 1), *const d = CreateLine(10, 1);
  // The contact curve and the edge have to let go of the old plane and lines first, because these
  // are removed alone further down.
  contact->SetSurface(c->GetSupport());
  edge->Set(c, d);
  // The lock was taken while the edge stood on other lines. It has to pass to the new ones, or
  // releasing it would not balance.
  EXPECT_TRUE(c->GetImplKvo()->IsLocked());
  for (QelPLine* const line : {a, b}) {
    QelSurface* const plane = line->GetSupport();
    // The line goes before its plane, since it lies on it.
    factory->Remove(line, QelRemoveAlone);
    factory->Remove(plane, QelRemoveAlone);
  }
  ExpectSame(contact, edge);
  ExpectPoint(contact, 3, {3, 1, 0});
  lock.reset();
  EXPECT_FALSE(c->GetImplKvo()->IsLocked());
}

TEST_F(QelContactCurveTest, SimplifiesToContactCurves) {
  QelPLine* const c = CreateLine(10);
  // An edge within an edge: the merged curve ties the intersection curve to a third line that
  // coincides with the first.
  QelMergedCurve* const outer = factory->CreateMergedCurve(edge, {}, c, {});
  QelMathFunctionX* mapping = nullptr;
  const auto simplify = [&](QelSurface* surface, QelSurface* first, QelSurface* second) {
    QelCurve* const found = Create(outer, surface)->Simplify(first, second, mapping);
    delete mapping;
    return found;
  };
  QelSurface *const onA = a->GetSupport(), *const onB = b->GetSupport(), *const onC = c->GetSupport();
  // With one surface asked for, the result is simply the curve that lies on it.
  EXPECT_EQ(simplify(onA, onA, nullptr), a);
  // Both surfaces belong to the inner edge and the contact surface is not among them, so the inner
  // edge comes back bare.
  EXPECT_EQ(simplify(onC, onA, onB), edge);
  // Here the contact surface is one of the two, so the inner edge comes back wrapped in a contact
  // curve that keeps this surface.
  const auto* const found = QelCast<QelContactCurve>(simplify(onB, onA, onB));
  ASSERT_NE(found, nullptr);
  EXPECT_EQ(found->GetSurface(), onB);
  ExpectSame(found, edge);
}

TEST_F(QelContactCurveTest, LivesInMemoryOnly) {
  QelKvoOutput output(3);
  contact->GetImplKvo()->Dump(output);
  EXPECT_EQ(output.GetText(), "");
  QelCompareContext context(nullptr, 0);
  QelCompareResult result;
  const auto& implementation = static_cast<const QelContactCurveKvo&>(*contact->GetImplKvo());
  // Even compared with itself it is not comparable, so the outcome says nothing about a
  // difference.
  implementation.CompareGeometry(&implementation, context, result);
  EXPECT_EQ(result.Outcome, QelCompareNotComparable);
  const QelFactoryOwner loaded(QelDuplicateKvoContainer(factory.get()));
  // Duplicating keeps the tags, so the same tag finds the edge in the copy and finds nothing for
  // the contact curve.
  EXPECT_NE(loaded->FindObjectFromTag(edge->GetTag()), nullptr);
  EXPECT_EQ(loaded->FindObjectFromTag(contact->GetTag()), nullptr);
}

}  // namespace
