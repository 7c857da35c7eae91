/*
 * Builds edges from two curves on surfaces and checks which one becomes the reference, how
 * parameters carry over between them, and what creation and redefinition leave behind when they
 * fail. One test hands a factory function to the shared curve checks. The others use a fixture
 * whose helpers create straight curves and compare limits, points and equivalent parameters, while
 * object and use counts reveal leftovers of a failed call.
 */
#include <gtest/gtest.h>

#include <cmath>
#include <new>

#include "library/CurveKvo.m/QelCurveChecks.h"
#include "library/KvoGeoTopo.m/EdgeCurves/QelEdgeCurveTestModel.h"
#include "platform/functions/QelMathTrigonometricX.h"
#include "platform/interfaces/QelCylinder.h"
#include "platform/interfaces/QelIntCurve.h"
#include "platform/interfaces/QelPEllipse.h"
#include "platform/interfaces/QelPLine.h"
#include "platform/mathematics/QelMathAxis.h"
#include "platform/objects/QelSurParam.h"
#include "platform/objects/QelTestSupport.h"

namespace {

TEST(QelIntCurveKvoTest, IsACurve) {
  QelCheckCurves([](QelGeoFactory& factory, const QelMathPlane& plane, double size) {
    // Each call makes a new ellipse on a new plane, so the edge gets two distinct curves of equal
    // shape.
    const auto createEllipse = [&] {
      return factory.CreatePEllipse(size / 2, size / 3, 0.5, QelSurParam(0, 0, nullptr), 0.3, 4,
                                    factory.CreatePlane(plane));
    };
    return factory.CreateIntCurve(createEllipse(), createEllipse());
  });
}

class QelIntCurveTest : public QelEdgeCurveTest {};

TEST_F(QelIntCurveTest, ACylinderCutByAPlane) {
  // The plane z = 0.75 * x and a cylinder about the z axis meet in an ellipse.
  QelPlane* const plane =
      factory->CreatePlane(QelMathPlane({0, 0, 0}, QelMathVector(0.8, 0, 0.6), {0, 1, 0}));
  QelCylinder* const cylinder = factory->CreateCylinder(QelMathAxis(), 10, -20, 20, 0, 2 * QelPI);
  // Within the tilted plane x is stretched by 1 / 0.8, so the radius 10 becomes the half axis
  // 12.5, while y keeps 10.
  QelPEllipse* const ellipse =
      factory->CreatePEllipse(12.5, 10, 0, QelSurParam(0, 0, nullptr), 0, 2 * QelPI, plane);
  const double identity[] = {0, 1};
  const QelMathPolynomX u(1, identity);
  const QelMathTrigonometricX v(7.5, 0, 0, 0.1);
  // The cylinder's u is a length, 20 * pi for one turn at radius 10, hence the factor 0.1. The
  // height is 0.75 * 10 * cos(0.1 * u): at u = 5 the angle is 0.5 and z is about 6.58.
  QelPCurve* const wave = factory->CreatePCurveEquation(&u, &v, 0, 20 * QelPI, 0, 20 * QelPI, cylinder);
  for (const bool isEllipseFirst : {true, false}) {
    QelPCurve* const first = isEllipseFirst ? static_cast<QelPCurve*>(ellipse) : wave;
    QelPCurve* const second = isEllipseFirst ? wave : static_cast<QelPCurve*>(ellipse);
    const QelIntCurve* const edge = factory->CreateIntCurve(first, second);
    EXPECT_EQ(edge->GetRefCurve(), ellipse);
    EXPECT_EQ(edge->GetOtherCurve(ellipse), wave);
    EXPECT_EQ(edge->GetOtherCurve(wave), ellipse);
    ExpectEquivalent(edge, wave, 5, ellipse, 8.003905297, 1e-9);
    EXPECT_LT(edge->GetMaxGap(), 1e-9);
  }
}

TEST_F(QelIntCurveTest, ASecondSetIsANewDefinition) {
  QelPCurve *const a = CreateStraight(0, 10), *const b = CreateStraight(0, 10);
  QelPCurve *const c = CreateStraight(0, 3, 5), *const d = CreateStraight(0, 3, 5);
  QelIntCurve* const edge = factory->CreateIntCurve(a, b);
  const auto isSetWithMemoryFor = [&](int allocations) {
    const QelFailingAllocations failing(allocations);
    try {
      edge->Set(c, d);
    } catch (const std::bad_alloc&) {
    }
    return !QelFailingAllocations::HasFailed();
  };
  // Allows one more allocation on each pass until Set gets through. Every failure before that must
  // leave the edge on a, with c and d unused.
  for (int n = 0; !isSetWithMemoryFor(n); ++n) {
    ASSERT_EQ(edge->GetRefCurve(), a) << n;
    ASSERT_EQ(c->GetUseCount() + d->GetUseCount(), 0u) << n;
  }
  EXPECT_EQ(edge->GetRefCurve(), c);
  EXPECT_EQ(edge->GetOtherCurve(a), nullptr);
  EXPECT_FALSE(edge->IsContaining(a));
  ExpectLimits(edge, 0, 3);
  const unsigned before = GetCount();
  // The edge no longer needs a and b, so removing them must take exactly two objects away.
  factory->Remove(a, 0);
  factory->Remove(b, 0);
  EXPECT_EQ(GetCount(), before - 2);
  ExpectPoint(edge, 1, {6, 0, 0});
}

TEST_F(QelIntCurveTest, RefusesCurvesWithoutLength) {
  QelPCurve* const a = CreateStraight(0, 10);
  QelPCurve* const b = factory->CreatePLine(QelSurParam(0, 0, nullptr), QelSurParam(10, 0, nullptr),
                                            factory->CreatePlane(QelMathPlane()));
  b->SetLimits(Limits(b, 3, 3));
  // Counted once b exists and is cut to the empty range 3 to 3, so that a refused call shows up if
  // it adds an object.
  const unsigned before = GetCount();
  for (QelPCurve* const other : {b, static_cast<QelPCurve*>(nullptr)})
    EXPECT_EQ(ErrorCodeOf([&] { factory->CreateIntCurve(a, other); }), 0x20019u);
  EXPECT_EQ(ErrorCodeOf([&] { factory->CreateIntCurve(b, a); }), 0x20019u);
  EXPECT_EQ(GetCount(), before);
}

}  // namespace
