/*
 * Checks how a generic fillet changes along u, and what is derived from its sections. The fixture
 * builds fillets from sampled sections of a ball on a helix, or of arcs given by a formula, and
 * the tests extend, cut, scale, compare, store, offset and enclose them. Results are held against
 * points taken before the change, against the exact ball, or against numbers worked out by hand.
 * Several tests run their steps on one fillet, so a step relies on the sections and limits that
 * the steps before it left.
 */
#include <gtest/gtest.h>

#include <algorithm>
#include <cmath>
#include <ctime>
#include <memory>
#include <vector>

#include "library/QelClassTest.h"
#include "library/QelTestRecord.h"
#include "library/SurfaceKvo.m/QelTestSections.h"
#include "platform/framework/QelTestReports.h"
#include "platform/functions/QelMathHermite.h"
#include "platform/functions/QelMathHorner.h"
#include "platform/interfaces/QelEquationLock.h"
#include "platform/interfaces/QelGenericFillet.h"
#include "platform/interfaces/QelNonLinearTransfoSurface.h"
#include "platform/interfaces/QelProcOffsetSurface.h"
#include "platform/mathematics/QelMathBox.h"
#include "platform/mathematics/QelMathCylindricDeformation.h"
#include "platform/mathematics/QelMathDirBox.h"
#include "platform/mathematics/QelMathDirection.h"
#include "platform/mathematics/QelMathOBBCloud.h"
#include "platform/mathematics/QelMathTransformation.h"
#include "platform/mathematics/QelMathTransformation2D.h"
#include "platform/objects/QelCompareContext.h"
#include "platform/objects/QelCompareGeometry.h"
#include "platform/objects/QelGeoFactoryProtected.h"
#include "platform/objects/QelKnotVector.h"
#include "platform/objects/QelTestSupport.h"
#include "platform/objects/QelTransfoManager.h"

// What changes a generic fillet along its spine, and what is made from its sections.

namespace {

// A ball of radius 4 on a helix of radius 30.
const QelTestBall kBall{QelMathPlane(), 30, 8, 4, 2.4, 3.5};

// Both ends are included, so count must be at least 2; with 1 the division is 0 / 0. Spread(0,
// 1.5, 7) gives 0, 0.25 and so on to 1.5: seven sections, and so six arcs, numbered from 1.
std::vector<double> Spread(double low, double high, int count) {
  std::vector<double> values;
  for (int i = 0; i < count; ++i) values.push_back(low + i * (high - low) / (count - 1));
  return values;
}

class QelGenericFilletSectionsTest : public QelClassTest {
 protected:
  // A section is a row of ten numbers, and 0, 3, 6 and 9 are the columns where its parts begin.
  // Values, first and second derivatives come as separate sets.
  QelGenericFillet* Create(const QelTestSections& s) {
    return inner.CreateGenericFillet(&s.params, &s.values, &s.d1, &s.d2, 0, 3, 6, 9);
  }
  QelGenericFillet* CreateHelix() { return Create({Spread(0, 1.5, 7), kBall}); }
  // The -1 goes with sections that bring no spine. It has to agree with the fillet, as a mismatch
  // in either direction is reported.
  static void Extend(QelGenericFillet& fillet, const QelTestSections& s) {
    fillet.Extrapol(&s.params, &s.values, &s.d1, &s.d2, 0, 3, 6, 9, -1);
  }

  // Points at some parameters, with the numbers of their arcs.
  struct Samples {
    // These parameters hold an arc's number and a place within it, not just a global u. With arcs
    // of 0.25, u = 0.6 lies in arc 3 and 0.77 just inside arc 4.
    std::vector<QelSurParam> params;
    std::vector<QelMathPoint> points;
    explicit Samples(const QelSurface& surface) {
      for (const double u : {0.0, 0.1, 0.6, 0.77, 1.49, 1.5}) {
        for (const double v : {0.0, 1.3, 4.0}) params.push_back(surface.CreateParam(u, v));
      }
      for (const QelSurParam& param : params) points.push_back(surface.EvalPoint(param));
    }
    // Builds the parameters anew from the stored arc numbers and local values and returns the
    // largest distance to the stored points. A result of 0 shows that the arcs kept their shape
    // and also their numbers.
    double GetDistance(const QelSurface& surface) const {
      double distance = 0;
      for (std::size_t i = 0; i < params.size(); ++i) {
        const QelSurParam param = surface.CreateParam(params[i].GetLocalParamU(), params[i].GetPatchU(),
                                                      params[i].GetLocalParamV(), 1);
        distance = std::max(distance, surface.EvalPoint(param).DistanceTo(points[i]));
      }
      return distance;
    }
  };

  // Bound while the fixture is constructed, right after the base class, so the factory has to
  // exist by then.
  QelGeoFactoryProtected& inner = *QelGeoFactoryProtected::GetFactoryProtectedInterface(factory.get());
};

// Both extensions begin at a section they share with the fillet, 0 or 1.5, and add three arcs
// each. The limits stay at 0 to 1.5 all the same: an extension widens what can be used, not what
// is in use.
TEST_F(QelGenericFilletSectionsTest, GrowsAndShrinksAtItsEnds) {
  QelGenericFillet* const fillet = CreateHelix();
  const Samples samples(*fillet);
  Extend(*fillet, {Spread(-0.9, 0, 4), kBall});
  Extend(*fillet, {Spread(1.5, 2.4, 4), kBall});
  EXPECT_TRUE(fillet->IsExtrapolatedMinU() && fillet->IsExtrapolatedMaxU());
  EXPECT_EQ(samples.GetDistance(*fillet), 0);
  ExpectLimits(fillet, 0, 0, 1.5, 4);
  ExpectPoint(fillet, -0.6, 0, fillet->EvalPoint(fillet->CreateParam(-0.6, 0)));
  // 2.2 lies between the added sections at 2.1 and 2.4, where the surface only approximates the
  // ball, hence the tolerance.
  EXPECT_LE(std::abs(fillet->EvalPoint(fillet->CreateParam(2.2, 2)).DistanceTo(kBall.GetCentre(2.2)) - 4),
            1e-5);
  {
    // Sections that touch neither end, or know of no spine.
    const QelTestReports reports;
    // The fillet now runs from -0.9 to 2.4, so sections from 3 on leave a gap. The next ones do
    // start at 2.4, but name a spine column, 4, to a fillet without a spine.
    Extend(*fillet, {Spread(3, 4, 3), kBall});
    const QelTestSections next(Spread(2.4, 3, 3), kBall);
    fillet->Extrapol(&next.params, &next.values, &next.d1, &next.d2, 0, 3, 6, 9, 4);
    EXPECT_EQ(reports.GetCount(), 2);
  }

  // Cut in the middle of the limits, and at knots.
  fillet->SetLimits(QelSurLimits(-0.5, 0, 2, 4, fillet->GetParamReference()));
  const QelSurLimits needed(0, 0, 1.5, 4, fillet->GetParamReference());
  {
    // The lock has a block of its own, so that it is gone when the same cut has to succeed further
    // down.
    const QelEquationLock lock(fillet);
    EXPECT_FALSE(fillet->Unextrapol(needed, 0));
  }
  EXPECT_FALSE(fillet->Unextrapol(needed, 1));
  // -2 lies before the first section at -0.9, so the fillet can't cover this range.
  EXPECT_FALSE(fillet->Unextrapol(QelSurLimits(-2, 0, 1, 4, fillet->GetParamReference()), 0));
  EXPECT_TRUE(fillet->Unextrapol(needed, 0));
  EXPECT_FALSE(fillet->IsExtrapolatedMinU() || fillet->IsExtrapolatedMaxU());
  ExpectLimits(fillet, 0, 0, 1.5, 4);
  EXPECT_EQ(samples.GetDistance(*fillet), 0);
  EXPECT_EQ(fillet->GetKnotVectorU()->GetRightIndexOffset(), 0);
  // Less than was made: the other arcs keep their numbers.
  EXPECT_TRUE(fillet->Unextrapol(QelSurLimits(0.6, 0, 1, 4, fillet->GetParamReference()), 0));
  // Cuts fall on sections, so a range from 0.6 keeps the whole arc from 0.5 to 0.75. It is now the
  // first one but still has number 3.
  EXPECT_EQ(fillet->CreateParam(0.6, 0).GetPatchU(), 3);
  EXPECT_EQ(fillet->GetInitialMinU(), 0.5);
  EXPECT_EQ(fillet->GetInitialMaxU(), 1);
  // To sections that the limits only touch.
  Extend(*fillet, {Spread(1, 1.5, 3), kBall});
  // The old limits end at 1 at the latest, where the range to keep begins, so the two share a
  // point at most. The limits then become the whole range.
  EXPECT_TRUE(fillet->Unextrapol(QelSurLimits(1, 0, 1.5, 4, fillet->GetParamReference()), 0));
  ExpectLimits(fillet, 1, 0, 1.5, 4);
}

// Puts sections into a fillet and moves them. The one at 0.6 and the two in front bring the seven
// sections to ten, from -0.2 to 1.5, and the numbers given to ModifySection count on that.
TEST_F(QelGenericFilletSectionsTest, TakesASectionInBetween) {
  QelGenericFillet* const fillet = CreateHelix();
  const Samples samples(*fillet);
  // A section in between shifts the numbers of the arcs behind it, so the comparison needs global
  // parameters instead of the stored ones.
  std::vector<std::pair<double, double>> places;
  for (const QelSurParam& param : samples.params)
    places.push_back({param.GetParams()[0], param.GetParams()[1]});
  // The surface's own quintics at 0.6.
  const double u = 0.6, h = 0.25;
  QelMathSetOfPointsND params(1),
      orders[] = {QelMathSetOfPointsND(10), QelMathSetOfPointsND(10), QelMathSetOfPointsND(10)};
  fillet->GetDefinitionPoints(params, orders[0], orders[1], orders[2]);
  QelMathSetOfPointsND wide(20);
  EXPECT_EQ(ErrorCodeOf([&] { fillet->GetDefinitionPoints(params, orders[0], wide, orders[2]); }), 0x20008u);
  double section[3][10];
  for (int c = 0; c < 10; ++c) {
    double q[6];
    const auto at = [&](int n, int i) { return orders[n].GetPoint(i)[c]; };
    // Rows 2 and 3 are the sections at 0.5 and 0.75. Value and two derivatives at both ends are
    // six conditions, which fix a quintic. A section read off it at 0.6 - 0.5 = 0.1 therefore
    // splits the arc without changing its shape, apart from rounding.
    QelMathHermiteQuintic(at(0, 2), at(1, 2), at(2, 2), at(0, 3), at(1, 3), at(2, 3), h, q);
    double f[3];
    QelMathHorner<2>(q, 5, u - 0.5, f);
    for (int n = 0; n < 3; ++n) section[n][c] = f[n];
  }
  const auto insert = [&](int index, double at) {
    return fillet->InsertSection(index, at, section[0], section[1], section[2], 0, 3, 6, 9);
  };
  // The new section goes behind the one with the given number, counted from 1, or to the front
  // with 0, and must lie strictly between its neighbours. 0.6 isn't between 0.25 and 0.5, 1.4
  // isn't beyond 1.5, and 0 would repeat the first section.
  EXPECT_FALSE(insert(2, u));
  EXPECT_FALSE(insert(7, 1.4));
  EXPECT_FALSE(insert(0, 0));
  EXPECT_TRUE(insert(3, u));
  for (std::size_t i = 0; i < places.size(); ++i)
    ExpectPoint(fillet, places[i].first, places[i].second, samples.points[i], 1e-10);

  // In front of arc 1, which keeps its number and its shape.
  const QelMathPoint before = fillet->EvalPoint(fillet->CreateParam(0.1, 1, 2, 1));
  EXPECT_TRUE(insert(0, -0.2));
  EXPECT_TRUE(insert(1, -0.1));
  EXPECT_EQ(fillet->EvalPoint(fillet->CreateParam(0.1, 1, 2, 1)).DistanceTo(before), 0);
  // Unlike an extension, a section inserted in front takes along the limits that began at the old
  // end.
  ExpectLimits(fillet, -0.2, 0, 1.5, 4);

  const auto modify = [&](int index, double at) {
    return fillet->ModifySection(index, at, section[0], section[1], section[2], 0, 3, 6, 9);
  };
  // Sections count from 1, so neither 0 nor 11 exists among the ten. Section 2, at -0.1, can't
  // pass its neighbour at 0 to reach 0.3.
  EXPECT_FALSE(modify(0, -1));
  EXPECT_FALSE(modify(2, 0.3));
  EXPECT_FALSE(modify(11, 2));
  fillet->SetLimits(QelSurLimits(0, 0, 1.5, 4, fillet->GetParamReference()));
  // A limit inside the fillet stays where it is, while one on the moved end follows it, as from
  // 1.5 to 1.6 below.
  EXPECT_TRUE(modify(1, -0.15));
  ExpectLimits(fillet, 0, 0, 1.5, 4);
  EXPECT_TRUE(modify(10, 1.6));
  ExpectLimits(fillet, 0, 0, 1.6, 4);
  // The limits lie behind the new end.
  fillet->SetLimits(QelSurLimits(1.5, 0, 1.6, 4, fillet->GetParamReference()));
  // 1.4 is still beyond the neighbour at 1.25, so the move is allowed, but nothing of the limits
  // 1.5 to 1.6 is left. They fall back to the whole range, which starts at the moved first
  // section, -0.15.
  EXPECT_TRUE(modify(10, 1.4));
  ExpectLimits(fillet, -0.15, 0, 1.4, 4);
}

// A spine has a value and two derivatives for each section, and an insertion has to interpolate
// them. 3 + u^2 is of low enough degree to come back exactly but for rounding: at 0.6 it gives
// 3.36, 1.2 and 2.
TEST_F(QelGenericFilletSectionsTest, KeepsItsSpineWithItsSections) {
  QelGenericFillet* const fillet = CreateHelix();
  QelMathSetOfPointsND orders[] = {QelMathSetOfPointsND(2), QelMathSetOfPointsND(2), QelMathSetOfPointsND(2)};
  for (const double u : Spread(0, 1.5, 7)) {  // 3 + u^2
    // The leading 0 is filler; the last argument of SetPointSpine, 1, selects the second column.
    const double values[][2] = {{0, 3 + u * u}, {0, 2 * u}, {0, 2}};
    for (int n = 0; n < 3; ++n) orders[n].AddPoint(values[n]);
  }
  fillet->SetPointSpine(orders[0], orders[1], orders[2], 1);
  const double numbers[10] = {1, 2, 3, 4, 5, 6, 7, 8, 9, 1};
  // 2 would be in order behind 1.5, but there is no spine to interpolate beyond the last section.
  EXPECT_FALSE(fillet->InsertSection(7, 2, numbers, numbers, numbers, 0, 3, 6, 9));
  EXPECT_TRUE(fillet->InsertSection(3, 0.6, numbers, numbers, numbers, 0, 3, 6, 9));
  int count;
  const double *points, *tangents, *seconds;
  fillet->GetPointSpine(count, points, tangents, seconds);
  ASSERT_EQ(count, 8);
  EXPECT_NEAR(points[3], 3.36, 1e-14);
  EXPECT_NEAR(tangents[3], 1.2, 1e-13);
  EXPECT_NEAR(seconds[3], 2, 1e-12);
  const QelTestReports reports;
  Extend(*fillet, {Spread(1.5, 2, 2), kBall});
  EXPECT_EQ(reports.GetCount(), 1);
}

TEST_F(QelGenericFilletSectionsTest, GrowsWithItsParameters) {
  QelGenericFillet* const fillet = Create({Spread(1, 2, 3), kBall});
  QelMathSetOfPointsND orders[] = {QelMathSetOfPointsND(1), QelMathSetOfPointsND(1), QelMathSetOfPointsND(1)};
  // Three unrelated numbers keep the orders apart. When lengths and u both double, the value grows
  // by 2, the first derivative by 2 / 2 and the second by 2 / 4, so 7, 8 and 9 become 14, 8 and
  // 4.5.
  const double values[] = {7, 8, 9};
  for (int i = 0; i < 3; ++i) {
    for (int n = 0; n < 3; ++n) orders[n].AddPoint(&values[n]);
  }
  fillet->SetPointSpine(orders[0], orders[1], orders[2], 0);
  const auto copy = [&](double ratio) {
    const QelMathTransformation scaling(QelMath3x3Matrix({ratio, 0, 0}, {0, ratio, 0}, {0, 0, ratio}),
                                        QelMathVector());
    QelTransfoManager manager(scaling, factory.get(), QelMovedCopies);
    manager.SetIsoSimilitudeFixed(true);
    manager.Add(fillet, nullptr);
    manager.Run();
    return static_cast<QelGenericFillet*>(manager.ReadImage(fillet));
  };
  EXPECT_EQ(QelWriteRecord(*copy(1)), QelWriteRecord(*fillet));
  const QelGenericFillet* const grown = copy(2);
  EXPECT_EQ(grown->GetInitialMinU(), 2);
  EXPECT_EQ(grown->GetInitialMaxU(), 4);
  EXPECT_NEAR(grown->GetMeanRadius(), 8, 1e-14);
  ExpectPoint(grown, 3, 2, QelMathO + 2 * (fillet->EvalPoint(fillet->CreateParam(1.5, 1)) - QelMathO), 1e-12);
  int count;
  const double* spine[3];
  grown->GetPointSpine(count, spine[0], spine[1], spine[2]);
  EXPECT_EQ(spine[0][1], 14);
  EXPECT_EQ(spine[1][1], 8);
  EXPECT_EQ(spine[2][1], 4.5);
}

// A quarter circle takes v from 0 to 10, so a full turn is 40 long. With true the range stops
// there: from -3 it reaches 37, and the call returns false although it moved the end. With false
// it goes on to 60.
TEST_F(QelGenericFilletSectionsTest, GoesRoundOnceAtMost) {
  const QelMathPlane plane;
  QelGenericFillet* const fillet = Create({{0, 1}, QelTestBall{plane, 0, 1, 10, 0, QelPIBY2}});
  const auto expectMaxV = [&](double low, double high) {
    EXPECT_NEAR(fillet->GetMaxLimits().GetRangeV().GetLow(), low, 1e-12);
    EXPECT_NEAR(fillet->GetMaxLimits().GetRangeV().GetHigh(), high, 1e-12);
  };
  // 5 is already inside 0 to 10, so the call succeeds and changes nothing.
  EXPECT_TRUE(fillet->ExtrapolV(5, true));
  expectMaxV(0, 10);
  EXPECT_TRUE(fillet->ExtrapolV(-3, true));
  EXPECT_FALSE(fillet->ExtrapolV(60, true));
  expectMaxV(-3, 37);
  EXPECT_TRUE(fillet->ExtrapolV(60, false));
  expectMaxV(-3, 60);
}

// The outcome describes the first surface as seen from the second. Added arcs make a difference
// unless the context accepts them, and then the shorter fillet counts as the smaller one.
TEST_F(QelGenericFilletSectionsTest, IsComparedWithExtendedOnes) {
  const QelGenericFillet* const fillet = CreateHelix();
  QelGenericFillet* const longer = CreateHelix();
  const auto compare = [](const QelSurface* first, const QelSurface* second, bool acceptsExtents) {
    QelCompareContext context(nullptr, 1e-9);
    context.SetCheckExtrapolatedSurfaces(acceptsExtents);
    const std::unique_ptr<QelCompareGeometry> comparison(QelCompareGeometry::CreateCompareGeometry(&context));
    comparison->SetGeometries(first, second);
    comparison->Run();
    return comparison->GetOutcome();
  };
  EXPECT_EQ(compare(fillet, longer, false), QelCompareSame);
  Extend(*longer, {Spread(-0.5, 0, 3), kBall});
  EXPECT_EQ(compare(fillet, longer, false), QelCompareDifferent);
  EXPECT_EQ(compare(fillet, longer, true), QelCompareSmaller);
  EXPECT_EQ(compare(longer, fillet, true), QelCompareLarger);
  EXPECT_EQ(compare(longer, longer, true), QelCompareSame);
  QelTestBall other = kBall;
  // At radius 4 this moves the edge by about 0.04, far more than the tolerance of 1e-9. It is a
  // difference across the sections, which accepting extents must not hide.
  other.endAngle += 0.01;
  QelGenericFillet* const wider = Create({Spread(0, 1.5, 7), other});
  EXPECT_EQ(compare(fillet, wider, true), QelCompareDifferent);
}

TEST_F(QelGenericFilletSectionsTest, IsReadFromEveryVersion) {
  // Short arcs, whose extent in v isn't the radius, and which turn the normal outwards.
  QelGenericFillet* const fillet =
      Create({Spread(0, 1.5, 3), QelTestBall{QelMathPlane(), 30, 8, 10, 2.7, 2}});
  Extend(*fillet, {Spread(-0.9, 0, 8), QelTestBall{QelMathPlane(), 30, 8, 10, 2.7, 2}});
  fillet->SetLimits(QelSurLimits(-0.5, -1, 1.5, 8, fillet->GetParamReference()));
  fillet->SetLimits(QelSurLimits(-0.5, 0, 1.5, 8, fillet->GetParamReference()));
  const auto own = fillet->GetLimits().GetExtremities(), greatest = fillet->GetMaxLimits().GetExtremities();
  for (const int version : {1710, 1709, 1703, 1007, 1006, 1005}) {
    for (const unsigned options : {0u, 0x800u}) {
      SCOPED_TRACE(std::to_string(version) + (options ? " compact" : ""));
      const QelTestRecord record(*fillet, version, options);
      auto* const read = static_cast<QelGenericFillet*>(inner.CreateEmpty(*fillet->GetImplKvo()));
      // Read has to consume the record to its last byte, or writer and reader disagree about its
      // layout.
      EXPECT_EQ(record.Read(*read, version, options), record.bytes.size());
      EXPECT_EQ(read->GetFilletOrientation(), -1);
      EXPECT_NEAR(read->GetMeanRadius(), 10, 1e-12);
      const auto limits = read->GetLimits().GetExtremities();
      EXPECT_EQ(limits, own);
      EXPECT_EQ(read->GetMaxLimits().GetExtremities(), greatest);
      // -0.9 and -0.3 lie in the added arcs, the first even outside the limits, and 1.2 in an arc
      // made at the start.
      for (const double u : {-0.9, -0.3, 1.2}) {
        const QelMathPoint point = fillet->EvalPoint(fillet->CreateParam(u, 3));
        EXPECT_EQ(read->EvalPoint(read->CreateParam(u, 3)).DistanceTo(point), 0) << u;
      }
    }
  }
}

TEST_F(QelGenericFilletSectionsTest, IsOffsetAlongItsNormals) {
  const auto expectOffset = [&](const QelGenericFillet* fillet, double offset, bool isFillet) {
    QelMathTransformation2D* map = nullptr;
    const QelSurface* const moved = fillet->CreateOffset(factory.get(), offset, fillet->GetLimits(), map);
    // An ASSERT only leaves the lambda, so later calls in the test still run.
    ASSERT_NE(moved, nullptr);
    // Without a map the offset has the same u and v as the fillet, which the comparison below
    // relies on.
    EXPECT_EQ(map, nullptr);
    EXPECT_EQ(moved->IsATypeOf(QelGenericFillet::TypeCode), isFillet);
    const auto [u0, v0, u1, v1] = fillet->GetLimits().GetExtremities();
    for (const double ratio : {0.0, 0.21, 0.5, 0.9, 1.0}) {
      const double u = u0 + ratio * (u1 - u0), v = v1 + ratio * (v0 - v1);
      const QelSurParam param = fillet->CreateParam(u, v);
      const QelMathPoint expected = fillet->EvalPoint(param) + offset * fillet->EvalNormal(param);
      ExpectPoint(moved, u, v, expected, 1e-6);
    }
  };
  const QelGenericFillet* const fillet = CreateHelix();
  EXPECT_EQ(fillet->GetFilletOrientation(), 1);
  expectOffset(fillet, -1.5, true);
  expectOffset(fillet, 1.5, true);
  // The radius grows: the sections' radii are no normals.
  const QelGenericFillet* const growing =
      Create({{0, 2, 6}, [](const QelTestNumber& u) {
                // The radius goes from 5 at u = 0 to 8 at u = 6. The centre (u, radius, radius)
                // keeps the ball in touch with the planes y = 0 and z = 0 while it grows.
                const QelTestNumber radius = u * 0.5 + 5;
                return QelTestArc{{u, radius, radius}, {0, -1, 0}, {0, 0, -1}, radius, 0, QelPIBY2};
              }});
  expectOffset(growing, 2, false);
}

// Every step up asks for many boxes of the surface below.
TEST_F(QelGenericFilletSectionsTest, ConesOfNormalsOfBentOffsetsTakeNoTime) {
  QelGenericFillet* const fillet =
      Create({{0, 10, 20}, [](const QelTestNumber& u) {
                // 5 at both ends and 10 * (-0.3 + 0.6) + 5 = 8 in the middle, so the normals tilt
                // one way and then the other.
                const QelTestNumber radius = u * (u * -0.03 + 0.6) + 5;
                return QelTestArc{{u, radius, radius}, {0, -1, 0}, {0, 0, -1}, radius, 0, QelPIBY2};
              }});
  QelSurface* const offset = inner.CreateProcOffsetSurface(1, fillet, fillet->GetLimits());
  QelMathCylindricDeformationFolded bend(200);
  const QelSurface* const bent = inner.CreateNonLinearTransfoSurface(bend, offset);
  QelMathDirBox cone;
  // Processor time, so that waiting for other processes doesn't count.
  const std::clock_t start = std::clock();
  bent->GetDirBox(cone);
  EXPECT_LT(std::clock() - start, 2 * CLOCKS_PER_SEC);
  // The cone must not be needlessly wide, while the loop below makes sure that it still holds the
  // normals.
  EXPECT_LT(cone.GetHalfAngle(), 1.2);
  for (const double u : {0, 3, 10, 18}) {
    for (const double v : {0, 2, 6})
      EXPECT_LE(cone.GetAxis().GetAngleTo(bent->EvalNormal(bent->CreateParam(u, v))), cone.GetHalfAngle());
  }
}

TEST_F(QelGenericFilletSectionsTest, HasSeveralBoxesForEachWideArc) {
  const QelMathPlane plane(QelMathO, QelMathVector(0, 1, 0), QelMathVector(0, 0, 1));
  // Almost half a circle about the y direction. Its ends have y = 10 * cos(1.569), about 0.018,
  // and its middle reaches 10, which a box around the ends alone would miss.
  const QelGenericFillet* const fillet = Create({{0, 1, 2}, QelTestBall{plane, 0, 1, 10, -1.569, 1.569}});
  EXPECT_NEAR(fillet->GetBoundingBox().GetHigh().GetY(), 10, 0.002);
  EXPECT_TRUE(fillet->IsAdvancedBoundingBoxTypeAvailable(QelMathOBBCloudType));
  QelMathOBBCloud cloud;
  EXPECT_EQ(fillet->GetAdvancedBoundingBox(cloud), 0);
  EXPECT_EQ(cloud.GetNumberOfChildren(), 6);

  QelMathSetOfPointsND centres(3);
  // -1 would fail the check below if the call left it untouched. The centres lie on a straight
  // line, so 0 is expected.
  double deviation = -1;
  fillet->GetCenterCurvePoints(fillet->GetLimits(), centres, deviation);
  ASSERT_EQ(centres.GetNumberOfPoints(), 3);
  EXPECT_EQ(centres.GetPoint(1)[0], 1);
  EXPECT_NEAR(deviation, 0, 1e-14);
  // On a circle, the sagitta.
  const QelGenericFillet* const ring =
      Create({{0, 0.2, 0.4}, QelTestBall{QelMathPlane(), 30, 0, 4, 2.4, 3.5}});
  // 0.21 to 0.3 is inside the arc from 0.2 to 0.4, whose two sections give the points. Their chord
  // spans an angle of 0.2, so the circle departs from it by 30 * (1 - cos(0.1)), about 0.15. The
  // result must not be less, and at most a tenth more.
  ring->GetCenterCurvePoints(QelSurLimits(0.21, 0, 0.3, 1, ring->GetParamReference()), centres, deviation);
  EXPECT_EQ(centres.GetNumberOfPoints(), 2);
  const double sagitta = 30 * (1 - std::cos(0.1));
  EXPECT_GE(deviation, sagitta);
  EXPECT_LE(deviation, 1.1 * sagitta);
  QelMathSetOfPointsND wide(9);
  EXPECT_THROW(ring->GetCenterCurvePoints(ring->GetLimits(), wide, deviation), QelError);
}

}  // namespace
