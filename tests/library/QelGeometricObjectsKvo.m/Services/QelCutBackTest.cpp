/*
 * Builds small models, hands the objects still in use to QelKvoQueryManager and checks how far the
 * curves and surfaces beneath them are cut back. A test notes points or knows the expected ends
 * beforehand, runs the manager once or several times over the same list, then reads GetMaxLimits
 * or evaluates again at the old parameters. What remains has to keep its parameters and places,
 * and geometry whose needed part can't be told has to stay whole. The fixture's helpers create the
 * waves, arches, straight splines and vertices through the shared factory.
 */
#include <gtest/gtest.h>

#include <array>
#include <cmath>
#include <string>
#include <vector>

#include "library/QelClassTest.h"
#include "library/QelTestRecord.h"
#include "platform/functions/QelMathPolynomX.h"
#include "platform/interfaces/QelDraftSurface.h"
#include "platform/interfaces/QelDraftSurfaceCreationData.h"
#include "platform/interfaces/QelIntCurve.h"
#include "platform/interfaces/QelMergedCurve.h"
#include "platform/interfaces/QelNonLinearTransfoSurface.h"
#include "platform/interfaces/QelNurbsCurve.h"
#include "platform/interfaces/QelNurbsSurface.h"
#include "platform/interfaces/QelOffsetSurface.h"
#include "platform/interfaces/QelPCircle.h"
#include "platform/interfaces/QelPCurveEquation.h"
#include "platform/interfaces/QelPLine.h"
#include "platform/interfaces/QelPSpline.h"
#include "platform/interfaces/QelPlane.h"
#include "platform/interfaces/QelPointOnCurve.h"
#include "platform/interfaces/QelPointOnEdgeCurve.h"
#include "platform/interfaces/QelPointOnSurface.h"
#include "platform/interfaces/QelSimCurve.h"
#include "platform/interfaces/QelSpecBissectorSurfaceDef.h"
#include "platform/interfaces/QelSpecSurface.h"
#include "platform/interfaces/QelSplineCurve.h"
#include "platform/interfaces/QelTabulatedCylinder.h"
#include "platform/mathematics/QelMathCylindricDeformation.h"
#include "platform/mathematics/QelMathDirection.h"
#include "platform/mathematics/QelMathGridOfPoints.h"
#include "platform/mathematics/QelMathPlane.h"
#include "platform/mathematics/QelMathSetOfPoints.h"
#include "platform/mathematics/QelMathSetOfPointsND.h"
#include "platform/objects/QelGeoFactoryProtected.h"
#include "platform/objects/QelKnotVector.h"
#include "platform/objects/QelKvoQueryManager.h"
#include "platform/objects/QelLinearMapX.h"
#include "platform/objects/QelParameterizationOption.h"
#include "platform/objects/QelTwx_CHECKUP.h"

namespace {

// A model that is cut back to what it uses.
class QelCutBackTest : public QelClassTest {
 protected:
  // 5 x 5 patches over u and v from 0 to 100.
  QelSurface* CreateWaves() {
    const double at[] = {0, 20, 40, 60, 80, 100};
    const int multiplicities[] = {4, 1, 1, 1, 1, 4};
    // The multiplicities add up to 12, and with degree 3 that asks for 12 - 3 - 1 = 8 poles in
    // each direction, the size of the grid below. Changing one without the other breaks the
    // surface.
    const QelKnotVector knots(3, false, 6, at, multiplicities);
    QelMathGridOfPoints poles(8, 8);
    // The heights go through 0, 2 and 4, for example 2 * (1 * 2 % 3) = 4 at i = 1, j = 2, so
    // neighbouring patches differ and a shifted cut would show in the evaluated points.
    for (int i = 0; i < 8; ++i)
      for (int j = 0; j < 8; ++j) poles.SetPoint({14.0 * i, 14.0 * j, 2.0 * (i * j % 3)}, i, j);
    return factory->CreateNurbsSurface(knots, knots, 0, poles, nullptr, QelKeepKnots);
  }
  // An arch from v = 10 over v = 90 and back.
  QelPCurve* CreateArch(const std::string& kind, QelSurface* surface) {
    if (kind == "circle") return factory->CreatePCircle(40, surface->CreateParam(50, 50), 0, 3, surface);
    const double u[] = {10, 80}, v[] = {10, 320, -320}, params[] = {0, 0.25, 0.5, 0.75, 1};
    // Coefficients start with the constant: u = 10 + 80t and v = 10 + 320t - 320t^2. At t = 0.5
    // this gives (50, 90), at t = 0 and t = 1 v is 10, so the curve comes back to rows of patches
    // that it has already left.
    const QelMathPolynomX pu(1, u), pv(2, v);
    if (kind == "equation") return factory->CreatePCurveEquation(&pu, &pv, 0, 1, 0, 1, surface);
    QelMathSetOfPointsNDWithVectors points(2);
    for (const double t : params) {
      // The tangents are the exact derivatives of the two polynomials, so the spline follows the
      // same arch as the equation. At t = 0.75 the place is (70, 70) and the tangent (80, -160).
      const double place[] = {pu.Eval(t), pv.Eval(t)}, tangent[] = {80, 320 - 640 * t};
      points.AddPoint(place, tangent);
    }
    // Any kind other than "circle" and "equation" ends up here, which is how "spline in an edge"
    // gets the spline that the test then wraps.
    return factory->CreatePSpline(&points, params, surface);
  }
  // Along the x axis, with a knot at each ten.
  QelPSpline* CreateStraight(QelSurface* surface) {
    // The tangent is as long as the distance between neighbouring points, so the parameter runs
    // evenly: 2.5 lies at (25, 0). The limits are 0 and 5, which several tests expect to find
    // again.
    const double params[] = {0, 1, 2, 3, 4, 5}, tangent[] = {10, 0};
    QelMathSetOfPointsNDWithVectors points(2);
    for (int i = 0; i < 6; ++i) {
      const double place[] = {10.0 * i, 0};
      points.AddPoint(place, tangent);
    }
    return factory->CreatePSpline(&points, params, surface);
  }
  // The ratio refers to the limits the curve has at the time of the call. On limits 0 to 5 a ratio
  // of 0.4 gives parameter 2, but after SetLimits it would give another place.
  QelIKvoObject* CreateVertex(QelCurve* curve, double ratio) {
    QelCrvParam param;
    param.SetParam(ratio, curve->GetLimits());
    return factory->CreatePointOnCurve(param, curve);
  }
  // Uses a new report for each call, so offenses from an earlier run aren't counted again.
  static int CountOffenses(QelIKvoObject* object) {
    QelTwx_CHECKUP report;
    object->Check(&report);
    return report.GetNbOffenses();
  }
};

TEST_F(QelCutBackTest, CurvesStayWhereTheyReachAgain) {
  for (const std::string kind : {"circle", "spline", "equation", "spline in an edge"}) {
    for (const bool byVertices : {false, true}) {
      SCOPED_TRACE(kind + (byVertices ? ", its vertices in use" : ", a part in use"));
      QelCurve* curve = CreateArch(kind, CreateWaves());
      if (kind == "spline in an edge") curve = factory->CreateMergedCurve(curve, {}, nullptr, {});
      const auto [low, high] = curve->GetLimits().GetExtremities();
      std::vector<QelMathPoint> places;
      // Divides the original range into 40 steps. The ends are read once before any cut, so at(i)
      // means the same parameter after the limits have shrunk.
      const auto at = [&](int i) { return curve->CreateParam(low + (high - low) * i / 40); };
      for (int i = 0; i <= 40; ++i) places.push_back(curve->EvalPoint(at(i)));

      QelListPtrQelIKvoObject used;
      if (byVertices) {
        // These ratios fall at 0.8 and 39.2 of the 40 steps. Two vertices put the whole stretch
        // between them in use, which is why at(20) has to remain below.
        used.Append(CreateVertex(curve, 0.02));
        used.Append(CreateVertex(curve, 0.98));
      } else {
        // Steps 12 to 18 are 30% to 45% of the range, on the way up. The arch passes the same rows
        // again on the way down, and the cut mustn't confuse the two. Step 15 is the middle of the
        // part in use.
        curve->SetLimits({at(12), at(18)});
        used.Append(curve);
      }
      // The second round starts from a curve that is already cut, and has to leave it valid and in
      // place once more.
      for (int time = 0; time < 2; ++time) {
        QelKvoQueryManager().Run(used);
        EXPECT_EQ(CountOffenses(curve), 0);
        const QelCrvLimits left = curve->GetMaxLimits();
        EXPECT_TRUE(left.IsContaining(at(byVertices ? 20 : 15)));
        for (int i = 0; i <= 40; ++i) {
          // Steps outside the remaining limits have no point to compare any more.
          if (!left.IsContaining(at(i))) continue;
          EXPECT_LE(curve->EvalPoint(at(i)).DistanceTo(places[static_cast<std::size_t>(i)]), 1e-9) << i;
        }
      }
    }
  }
}

TEST_F(QelCutBackTest, ASingleVertexOrPointLeavesMoreThanItself) {
  QelPlane* const plane = factory->CreatePlane(QelMathPlane());
  QelPSpline *const first = CreateStraight(plane), *const second = CreateStraight(plane);
  QelCurve* const edge = factory->CreateMergedCurve(first, first->GetLimits(), second, second->GetLimits());
  QelMathCylindricDeformationFolded bend(200);
  QelSurface* const bent = QelGeoFactoryProtected::GetFactoryProtectedInterface(factory.get())
                               ->CreateNonLinearTransfoSurface(bend, CreateWaves());
  QelListPtrQelIKvoObject used;
  // The ratio 0.4 lands on parameter 2, exactly on a knot. One vertex has no extent from which a
  // part of the edge could be derived, so the edge has to keep 0 to 5.
  used.Append(CreateVertex(edge, 0.4));
  used.Append(factory->CreatePointOnSurface(bent->CreateParam(45, 45), bent));
  QelKvoQueryManager().Run(used);
  ExpectEnds(edge->GetMaxLimits(), 0, 5);
  const auto [u0, v0, u1, v1] = bent->GetMaxLimits().GetExtremities();
  // A single point at (45, 45) has no width either. The smaller side of what remains must still be
  // longer than 1, so that the surface doesn't shrink to the point.
  EXPECT_GT(std::min(u1 - u0, v1 - v0), 1);
}

TEST_F(QelCutBackTest, WhatADraftWasMadeFromStays) {
  QelPSpline* const neutral = CreateStraight(factory->CreatePlane(QelMathPlane()));
  QelMathSetOfPointsND map(2);
  QelListPtrQelIKvoObject used;
  used.Append(
      factory->CreateDraftSurface(neutral, QelMathDirection(0, 0, 1), 5, 0, 20, map, nullptr, nullptr));
  // The vertex at ratio 0.3 sits at parameter 1.5 and would by itself need little of the curve.
  // The draft refers to the curve as well, and because of it the full range is expected.
  used.Append(CreateVertex(neutral, 0.3));
  QelKvoQueryManager().Run(used);
  ExpectEnds(neutral->GetMaxLimits(), 0, 5);
}

// Its contact tells how much of the face below is in use. Nothing does so for the other face.
TEST_F(QelCutBackTest, FacesBesideADraftKeepWhatItsContactsNeed) {
  QelDraftBothSidesSurfaceCreationData data;
  data.Surface = factory->CreatePlane(QelMathPlane());
  data.Support1 = CreateWaves();
  data.Support2 = CreateWaves();
  // Even the full circle covers just u from 22 to 38 and v from 2 to 18. That lies in the patch
  // from 20 to 40 and 0 to 20, which are the ends expected for this face, in the order low u, low
  // v, high u, high v.
  data.Contact1 = factory->CreatePCircle(8, {30, 10, nullptr}, 0, 3, data.Support1);
  QelListPtrQelIKvoObject used;
  used.Append(factory->CreateDraftSurface(&data));
  QelKvoQueryManager().Run(used);
  using Ends = std::array<double, 4>;
  EXPECT_EQ(data.Support1->GetMaxLimits().GetExtremities(), (Ends{20, 0, 40, 20}));
  EXPECT_EQ(data.Support2->GetMaxLimits().GetExtremities(), (Ends{0, 0, 100, 100}));

  // The contact on one side of a shell doesn't tell where the draft meets the sheet in its middle.
  data.Parting = CreateWaves();
  // The support is now an offset of the sheet, so the contact lies 2 away from it. A cut derived
  // from the contact could take away parts of the sheet that the draft needs, hence the full 0 to
  // 100 below.
  data.Support1 = factory->CreateOffsetSurface(2, data.Parting, data.Parting->GetLimits());
  data.Contact1 = factory->CreatePCircle(8, {30, 10, nullptr}, 0, 3, data.Support1);
  used.Append(factory->CreateDraftSurface(&data));
  QelKvoQueryManager().Run(used);
  EXPECT_EQ(data.Parting->GetMaxLimits().GetExtremities(), (Ends{0, 0, 100, 100}));
}

// The edge gets shorter than the limits that the wall keeps.
TEST_F(QelCutBackTest, WallsOnEdgesCanBeLoaded) {
  const double params[] = {0, 1, 2, 3, 4, 5};
  QelMathSetOfPointsND points(3);
  for (int i = 0; i < 6; ++i) {
    const double place[] = {10.0 * i, i % 2 ? 3.0 : 0.0, 0};
    points.AddPoint(place);
  }
  QelListPtrQelCurve curves;
  QelListPtrQelCrvLimits limits;
  QelRawCollint orientations;
  // The list of limits holds addresses, so the ranges live in an array outside the loop until the
  // edge has been created.
  QelCrvLimits ranges[2];
  for (QelCrvLimits& range : ranges) {
    curves.Append(factory->CreateSplineCurve(&points, 0, 1, 2, params));
    // These lists count from 1, so Size() is the index of the curve just appended.
    range = curves[curves.Size()]->GetLimits();
    limits.Append(&range);
    orientations.Append(1);
  }
  QelCurve* const edge = factory->CreateSimCurve(curves, limits, orientations, 0);
  const auto pull = [&] { return factory->CreateTabulatedCylinder(edge, QelMathDirection(0, 0, 1), 0, 20); };
  // Two equal walls on one edge: the first is in use through the line on it, while the second
  // serves as the target for reading the first one's record.
  QelTabulatedCylinder *const wall = pull(), *const other = pull();
  QelListPtrQelIKvoObject used;
  // The line needs the wall from 2.3 to 3.6 along the edge, well inside the edge's 0 to 5, which
  // leaves room to shorten the edge at both ends.
  used.Append(factory->CreatePLine(wall->CreateParam(2.3, 4), wall->CreateParam(3.6, 14), wall));
  QelKvoQueryManager().Run(used);
  const QelTestRecord record(*wall, 1710);
  // Reading has to consume every byte of the record. Stopping early because the stored limits
  // reach beyond the shortened edge would give a smaller number.
  EXPECT_EQ(record.Read(*other, 1710), record.bytes.size());
}

TEST_F(QelCutBackTest, BisectorsCanBeCutAgain) {
  QelPCurve* const onFloor = CreateStraight(factory->CreatePlane(QelMathPlane()));
  // The second direction (0, 0.6, 0.8) has length 1, so parameters are lengths on both planes.
  // Both curves run along the x axis, where the planes meet, and thus fit together as one edge.
  QelPCurve* const onSlope =
      CreateStraight(factory->CreatePlane(QelMathPlane(QelMathO, QelMathI, QelMathVector(0, 0.6, 0.8))));
  QelIntCurve* const edge = factory->CreateIntCurve(onFloor, onSlope);
  QelSurface* const surface = QelGeoFactoryProtected::GetFactoryProtectedInterface(factory.get())
                                  ->CreateSpecSurface(new QelSpecBissectorSurfaceDef(
                                      edge, onFloor, onSlope, onFloor->GetLimits(), 0, 3, 0.5));
  surface->SetLimits({2.5, 0, 3.5, 3, surface->GetParamReference()});
  // Taken before the first run. Each of the three runs is compared with this point, so small
  // shifts can't add up unnoticed.
  const QelMathPoint middle = surface->EvalPoint(surface->CreateParam(3, 1));
  QelListPtrQelIKvoObject used;  // the curve first: what is cut before its users can't serve them any more
  used.Append(onFloor);
  used.Append(surface);
  onFloor->SetLimits(Limits(onFloor, 2.5, 3.5));
  for (int time = 0; time < 3; ++time) {
    QelKvoQueryManager().Run(used);
    ExpectPoint(surface, 3, 1, middle, 1e-9);
  }
}

// Each begins at another place of the same loop.
TEST_F(QelCutBackTest, EdgesOnALoopInsideOthersKeepFitting) {
  constexpr int arcs = 13;
  std::vector<double> at;
  for (int i = 0; i <= arcs; ++i) at.push_back(i);
  const std::vector<int> multiplicities(arcs + 1, 1);
  const QelKnotVector knots(3, true, arcs + 1, at.data(), multiplicities.data());
  // Rotates the 13 poles by start without changing the closed shape. The same place then has a
  // parameter that differs by the difference of the starts, up to whole turns of 13.
  const auto createLoop = [&](int start) {
    QelMathSetOfPoints points(arcs);
    for (int i = 0; i < arcs; ++i) {
      const double angle = (start + i) * Qel2PI / arcs;
      points.SetPoint(QelMathPoint(50 * std::cos(angle), 30 * std::sin(angle), 0), i);
    }
    return factory->CreateNurbsCurve(knots, 0, points, nullptr, QelKeepKnots);
  };
  // The shift leads from the first curve's parameter to the second's. From start 2 to start 7 it
  // is 2 - 7 + 13 = 8, and from start 12 to start 2 it is 10. A wrong shift would pair different
  // places.
  const auto merge = [&](QelCurve* first, QelCurve* second, double shift) {
    QelLinearMapX map(first, 0, arcs, second, 0, arcs, 0, 1, shift);
    QelMapX* maps[] = {&map};
    return factory->CreateMergedCurve(1, maps, 0);
  };
  QelCurve *const first = createLoop(12), *const second = createLoop(2);
  QelEdgeCurve* const inner = merge(second, createLoop(7), 8);
  QelEdgeCurve* const outer = merge(first, inner, 10);
  // The range passes 13, where the first loop closes, so the part in use crosses its seam. On the
  // second loop it runs from 18.0327 to 24.4267, or 5.0327 to 11.4267 after taking off a turn.
  outer->SetLimits(Limits(outer, 8.0327, 14.4267));
  QelListPtrQelIKvoObject used;
  used.Append(outer);
  for (const double place : {10.1335, 9.7877, 8.5696}) {
    QelCurve* curves[] = {first, second};
    const QelCrvParam param = first->CreateParam(place);
    // Parameters and curves belong together by index. The second one is reached through the nested
    // edge, so it depends on both shifts.
    QelCrvParam params[] = {param, outer->GetEquivalentPoint(param, first, second)};
    used.Append(factory->CreatePointOnEdgeCurve(2, curves, params, outer));
  }
  QelKvoQueryManager().Run(used);
  for (int i = 0; i <= 20; ++i) {
    QelCrvParam param;
    param.SetParam(0.05 * i, outer->GetMaxLimits());
    // Walks from the outer edge down to the nested curve at 21 evenly spaced places. If the
    // manager cut one of them without adapting the maps, the two points would move apart.
    const QelMathPoint point = second->EvalPoint(outer->GetEquivalentPoint(param, outer, second));
    EXPECT_LE(point.DistanceTo(outer->EvalPoint(param)), 1e-9) << i;
  }
}

}  // namespace
