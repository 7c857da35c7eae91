/*
 * Checks a ruled surface made from samples of two lines, T1 and T2, with two derivatives each.
 * Samples turns a function for the lines into the sets of points that create or extend a surface.
 * Quintics serves as the reference: the surface reproduces it wherever the samples are taken, so
 * it can be compared again after being moved, measured anew, extended, cut or read from a record.
 */
#include "platform/interfaces/QelGenericRuledSurface.h"

#include <gtest/gtest.h>

#include <algorithm>
#include <array>
#include <cmath>
#include <functional>
#include <vector>

#include "library/QelClassTest.h"
#include "library/QelTestRecord.h"
#include "library/SurfaceKvo.m/QelSurfaceChecks.h"
#include "platform/functions/QelMathFunctionXY.h"
#include "platform/interfaces/QelEquationLock.h"
#include "platform/interfaces/QelSplineCurve.h"
#include "platform/mathematics/QelMathLine.h"
#include "platform/mathematics/QelMathOBB.h"
#include "platform/mathematics/QelMathPlane.h"
#include "platform/mathematics/QelMathSetOfPointsND.h"
#include "platform/mathematics/QelMathTransformation.h"
#include "platform/mathematics/QelMathTransformation2D.h"
#include "platform/objects/QelGeoFactoryProtected.h"
#include "platform/objects/QelIsoParameter.h"
#include "platform/objects/QelKvoQueryManager.h"
#include "platform/objects/QelSurParam.h"
#include "platform/objects/QelTestSupport.h"
#include "platform/objects/QelTransfoManager.h"

namespace {

// T1 and T2 side by side, with the derivative of the given order.
using Lines = std::function<std::array<QelMathVector, 2>(double t, int order)>;

// One row for each parameter in all four sets, which have to stay equally long. T1 fills the
// columns from 0 and T2 those from 3, the two offsets that Create and Extend pass on.
struct Samples {
  QelMathSetOfPointsND params{1},
      values[3] = {QelMathSetOfPointsND(6), QelMathSetOfPointsND(6), QelMathSetOfPointsND(6)};

  Samples(const Lines& lines, const std::vector<double>& at) {
    for (const double t : at) {
      params.AddPoint(&t);
      for (int order = 0; order < 3; ++order) {
        const auto [a, b] = lines(t, order);
        const double row[] = {a[0], a[1], a[2], b[0], b[1], b[2]};
        values[order].AddPoint(row);
      }
    }
  }
  QelGenericRuledSurface* Create(QelGeoFactory& factory) const {
    return QelGeoFactoryProtected::GetFactoryProtectedInterface(&factory)->CreateGenericRuledSurface(
        &params, &values[0], &values[1], &values[2], 0, 3);
  }
  void Extend(QelGenericRuledSurface& surface) const {
    surface.Extrapolation(&params, &values[0], &values[1], &values[2], 0, 3);
  }
};

// Part of a circle about the plane's normal, and one above it.
Lines Arcs(const QelMathPlane& plane, double radius, double upperRadius, double height) {
  // Captures by value, as the function outlives these arguments. The angle is t / radius, so each
  // derivative turns the unit vector by a quarter and divides it by radius, while the constant
  // origin and height drop out. T1 runs at speed 1 and T2 at upperRadius / radius.
  return [=](double t, int order) {
    QelMathVector u, v;
    plane.GetDirections(u, v);
    const double angle = t / radius + order * QelPIBY2, factor = std::pow(radius, -order);
    const QelMathVector unit = factor * (std::cos(angle) * u + std::sin(angle) * v);
    const QelMathVector origin = order == 0 ? plane.GetOrigin() - QelMathO : QelMathVector();
    const QelMathVector up = order == 0 ? height * plane.GetNormal() : QelMathVector();
    return std::array{origin + radius * unit, origin + up + upperRadius * unit};
  };
}

TEST(QelGenericRuledSurfaceKvoTest, IsASurface) {
  constexpr QelSurfaceAbilities abilities = {
      .findsParams = false, .findsMotions = false, .measuresLines = false};
  const auto check = [&](const char* name, double turn, double upperRadius) {
    SCOPED_TRACE(name);
    QelCheckSurfaces(
        [=](QelGeoFactory& factory, const QelMathPlane& plane, double size) {
          std::vector<double> at;
          // The last of the five samples is at 0.5 * size * turn. Divided by the radius, 0.5 *
          // size, this is an angle of turn: 2 for the open surface and a full circle for the
          // closed one.
          for (int i = 0; i <= 4; ++i) at.push_back(0.125 * size * turn * i);
          return Samples(Arcs(plane, 0.5 * size, upperRadius * size, 0.6 * size), at).Create(factory);
        },
        abilities);
  };
  check("open", 2, 0.3);
  check("closed", 2 * QelPI, 0.4);
}

// Of degree 5, so that the surface has their shape.
std::array<QelMathVector, 2> Quintics(double t, int order) {
  // T2 is T1 moved by (0, 6, 8), whose length is 10. So v runs from 0 to 10, and both lines share
  // their derivatives.
  const double t2 = t * t, t3 = t2 * t;
  const QelMathVector values[] = {{t, t2 / 10, t2 * t3 / 1000}, {1, t / 5, t2 * t2 / 200}, {0, 0.2, t3 / 50}};
  return {values[order], order == 0 ? values[0] + QelMathVector(0, 6, 8) : values[order]};
}

class QelGenericRuledSurfaceTest : public QelClassTest {
 protected:
  // Valid only while v has its range of 0 to 10, with T1 at one end and T2 at the other.
  static void ExpectQuintics(const QelSurface* surface, double u) {
    const auto [a, b] = Quintics(u, 0);
    ExpectPoint(surface, u, 0, QelMathO + a, 1e-12);
    ExpectPoint(surface, u, 10, QelMathO + b, 1e-12);
  }
  // Takes the greatest limits, so arcs outside the present limits count as well.
  static std::array<int, 2> GetArcs(const QelSurface* surface) {
    QelSurParam low, high;
    surface->GetMaxLimits().GetExtremities(low, high);
    return {low.GetPatchU(), high.GetPatchU()};
  }
};

TEST_F(QelGenericRuledSurfaceTest, RulesItsSamples) {
  const QelGenericRuledSurface* const surface = Samples(Quintics, {0, 2, 5}).Create(*factory);
  // v = 4 is 0.4 of the way to T2, so y is 0.225 + 0.4 * 6 = 2.625 and z is 0.00759375 + 0.4 * 8.
  ExpectPoint(surface, 1.5, 4, {1.5, 2.625, 3.20759375}, 1e-14);
  QelMathVector Su, Sv;
  surface->EvalFirstDeriv(surface->CreateParam(1.5, 4), Su, Sv);
  EXPECT_LE((Su - QelMathVector(1, 0.3, 0.0253125)).Norm(), 1e-14);
  ExpectLimits(surface, 0, 0, 5, 10);

  QelMathSetOfPointsND params(1),
      values[] = {QelMathSetOfPointsND(6), QelMathSetOfPointsND(6), QelMathSetOfPointsND(6)};
  surface->GetDefinitionPoints(params, values[0], values[1], values[2]);
  ASSERT_EQ(values[2].GetNumberOfPoints(), 3);
  EXPECT_EQ(params.GetPoint(1)[0], 2);
  // Row 1 is t = 2 and column 4 is y of T2: 4 / 10 + 6. Below, row 2 and column 5 give the second
  // derivative of z at t = 5: 125 / 50.
  EXPECT_EQ(values[0].GetPoint(1)[4], 6.4);
  EXPECT_EQ(values[2].GetPoint(2)[5], 2.5);
  QelMathSetOfPointsND narrow(3);
  EXPECT_EQ(ErrorCodeOf([&] { surface->GetDefinitionPoints(params, narrow, values[1], values[2]); }),
            0x20008u);
}

TEST_F(QelGenericRuledSurfaceTest, TurnsAndGrowsWithItsDerivatives) {
  QelGenericRuledSurface* const surface = Samples(Quintics, {0, 2, 5}).Create(*factory);
  const QelMathTransformation turn(QelPIBY2, QelMathLine({1, 2, 3}, QelMathVector(0, 0, 1))),
      grow(QelMathPoint(4, 5, 6), 2);
  const QelMathTransformation motion = turn * grow;
  // If the parameters stay, both derivatives double with the surface. If they double too, the
  // first ones keep their length and the second ones halve. The points at 0.7 and 3.1, between
  // samples, show whether that was done.
  for (const bool paramsGrow : {false, true}) {
    QelTransfoManager manager(motion, factory.get(), QelMovedCopies);
    manager.SetIsoSimilitudeFixed(paramsGrow);
    manager.Add(surface, nullptr);
    manager.Run();
    const double factor = paramsGrow ? 2 : 1;
    const auto* const copy = static_cast<const QelSurface*>(manager.ReadImage(surface));
    for (const double u : {0.7, 2.0, 3.1})
      ExpectPoint(copy, factor * u, factor * 4, motion * surface->EvalPoint(surface->CreateParam(u, 4)),
                  1e-12);
  }
}

TEST_F(QelGenericRuledSurfaceTest, MeasuresVAnewWhileItsFunctionsAreInUse) {
  QelGenericRuledSurface* const surface = Samples(Quintics, {0, 2, 5}).Create(*factory);
  // While the lock is held, functions already handed out must go on working. After the change the
  // old ones still find y = 6.4 at v = 10, and the new ones find it at v = 1.
  const QelEquationLock lock(surface);
  const QelMathFunctionXY *old[3], *now[3];
  surface->GetEquation(1, 1, old[0], old[1], old[2]);
  surface->SetVRange(2, 2);  // no range
  surface->SetVRange(0, 1);
  ExpectLimits(surface, 0, 0, 5, 1);
  ExpectPoint(surface, 2, 1, {2, 6.4, 8.032}, 1e-14);
  surface->GetEquation(1, 1, now[0], now[1], now[2]);
  EXPECT_NEAR(now[1]->Eval(2, 1), 6.4, 1e-14);
  EXPECT_NEAR(old[1]->Eval(2, 10), 6.4, 1e-14);
}

TEST_F(QelGenericRuledSurfaceTest, GrowsAndIsCutAndKeepsTheNumbersOfItsArcs) {
  // Arcs 1 to 4. The two in front become 0 and -1 and the one behind becomes 5, so the old numbers
  // stay.
  QelGenericRuledSurface* const surface = Samples(Quintics, {0, 1, 2, 4, 5}).Create(*factory);
  Samples(Quintics, {-3, -1, 0}).Extend(*surface);
  Samples(Quintics, {5, 6}).Extend(*surface);
  EXPECT_EQ(GetArcs(surface), (std::array{-1, 5}));
  ExpectLimits(surface, 0, 0, 5, 10);
  for (const double u : {-2.0, -0.5, 0.0, 0.5, 3.0, 5.5}) ExpectQuintics(surface, u);
  // The surface ends at 6, so samples from 7 on leave a gap. The refusal must leave the arcs as
  // they were.
  EXPECT_EQ(ErrorCodeOf([&] { Samples(Quintics, {7, 8}).Extend(*surface); }), 0x20008u);
  EXPECT_EQ(GetArcs(surface), (std::array{-1, 5}));

  const QelSurLimits arcs3And4(2, 0, 5, 10, surface->GetParamReference());
  EXPECT_FALSE(surface->Unextrapol(arcs3And4, 1));
  surface->Lock();
  EXPECT_FALSE(surface->Unextrapol(arcs3And4, 0));
  surface->Unlock();
  EXPECT_FALSE(surface->Unextrapol({7, 0, 8, 10, surface->GetParamReference()}, 0));
  // These limits begin before the range to keep, so the cut has to move their start from 1 to 2,
  // while 4.5 stays.
  surface->SetLimits({1, 0, 4.5, 10, surface->GetParamReference()});
  QelKvoQueryManager query;
  query.QueryKind = QelKvoCutLimits;
  surface->PropagateQuery(nullptr, arcs3And4, query);
  // Made from other samples, which Read has to replace, along with the numbers of the arcs.
  QelGenericRuledSurface* const loaded = Samples(Quintics, {0, 1}).Create(*factory);
  QelTestRecord(*surface).Read(*loaded);
  for (const QelSurface* const each : {surface, loaded}) {
    EXPECT_EQ(GetArcs(each), (std::array{3, 4}));
    ExpectLimits(each, 2, 0, 4.5, 10);
    for (const double u : {2.0, 3.9, 4.7}) ExpectQuintics(each, u);
  }
}

TEST_F(QelGenericRuledSurfaceTest, MakesItsCurvesSplinesAndTheOthersLinesOfParameters) {
  QelGenericRuledSurface* const surface = Samples(Quintics, {0, 2, 5}).Create(*factory);
  surface->SetLimits({1, 2, 4, 10, surface->GetParamReference()});
  // 0 and 10 are the sampled lines themselves and give splines; 4 lies between them and gives
  // another type. 0 works although the limits of v start at 2.
  for (const double v : {0.0, 4.0, 10.0}) {
    const QelCurve* const curve =
        surface->MakeIsoParametricCurve(QelIsoParameterV, surface->CreateParam(2, v), factory.get());
    EXPECT_EQ(curve->IsATypeOf(QelSplineCurve::TypeCode), v != 4) << v;
    const auto [start, end] = curve->GetLimits().GetExtremities();
    // The curve covers the limits 1 to 4 in proportion to u, so a ratio of 0.4 is u = 2.2.
    for (const double ratio : {0.0, 0.4, 1.0})
      ExpectPoint(curve, start + ratio * (end - start),
                  surface->EvalPoint(surface->CreateParam(1 + 3 * ratio, v)), 1e-12);
  }
}

TEST_F(QelGenericRuledSurfaceTest, HasAnOrientedBoxWhereItStartsInAPoint) {
  // Both lines start at the origin, where no direction leads from one to the other. They end at
  // (10, 0, 0) and (10, 10, 0), so the triangle fits a flat square of side 10, with half lengths
  // 5, 5 and 0.
  const Lines triangle = [](double t, int order) {
    const double x = order == 0 ? t : order == 1 ? 1 : 0;
    return std::array{QelMathVector(x, 0, 0), QelMathVector(x, x, 0)};
  };
  const QelSurface* const surface = Samples(triangle, {0, 10}).Create(*factory);
  QelMathOBB box;
  ASSERT_EQ(surface->GetAdvancedBoundingBox(box), 0);
  const double expected[] = {5, 5, 0};
  for (int k = 0; k < 3; ++k) EXPECT_NEAR(box.GetBox().GetHalfLength(k), expected[k], 1e-6);
}

// Files hold point after point, with T1 and T2 side by side.
TEST_F(QelGenericRuledSurfaceTest, KeepsTheOrderOfItsRecord) {
  const std::vector<unsigned char> record = QelWriteRecord(*Samples(Quintics, {0, 2, 5}).Create(*factory));
  // Looks for the sample at 2 as raw bytes, first its values, then its first and second
  // derivatives. Each search starts at the previous hit, so a different order isn't found.
  auto place = record.begin();
  for (int order = 0; order < 3; ++order) {
    const auto [a, b] = Quintics(2, order);
    const double row[] = {a[0], a[1], a[2], b[0], b[1], b[2]};
    const auto* const bytes = reinterpret_cast<const unsigned char*>(row);
    place = std::search(place, record.end(), bytes, bytes + sizeof(row));
    ASSERT_NE(place, record.end()) << "order " << order;
  }
}

TEST_F(QelGenericRuledSurfaceTest, ReadsRecordsWithoutTheOriginalRange) {
  QelGenericRuledSurface* const surface = Samples(Quintics, {0, 2, 5}).Create(*factory);
  surface->SetVRange(0, 1);
  std::vector<unsigned char> record = QelWriteRecord(*surface, 1006);
  // Takes 16 bytes, the size of two doubles, off the end. The shorter record must still load with
  // v from 0 to 1, which puts (2, 1) on T2.
  record.resize(record.size() - 16);
  QelGenericRuledSurface* const loaded = Samples(Quintics, {0, 1}).Create(*factory);
  QelReadRecord(*loaded, record, 1006);
  ExpectPoint(loaded, 2, 1, {2, 6.4, 8.032}, 1e-14);
}

// Three ways to fail: T1 and T2 coincide everywhere, a single sample makes no arc, and three rows
// of first derivatives don't match two rows of values. The count at the end shows that refused
// surfaces leave nothing behind.
TEST_F(QelGenericRuledSurfaceTest, RefusesWhatHasNoLines) {
  const unsigned count = GetCount();
  const Lines none = [](double t, int order) {
    const QelMathVector value = Quintics(t, order)[0];
    return std::array{value, value};
  };
  EXPECT_EQ(ErrorCodeOf([&] { Samples(none, {0, 1}).Create(*factory); }), 0x20008u);
  EXPECT_EQ(ErrorCodeOf([&] { Samples(Quintics, {0}).Create(*factory); }), 0x20008u);
  Samples uneven(Quintics, {0, 1});
  uneven.values[1].AddPoint(uneven.values[1].GetPoint(0));
  EXPECT_EQ(ErrorCodeOf([&] { uneven.Create(*factory); }), 0x20008u);
  EXPECT_EQ(GetCount(), count);
}

}  // namespace
