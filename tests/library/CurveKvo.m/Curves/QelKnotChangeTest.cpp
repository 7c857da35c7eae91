/*
 * Checks that points on a curve hold their place, or their parameter, when the knots beneath them
 * change. The curves are splines and B-splines, both on a plane and in space. The first test puts
 * points on a curve and on an edge merged from it, changes the arcs but not the shape, and
 * compares positions in the container and in a duplicate of it. The second moves knots so that the
 * shape changes too, and compares only parameters and arc numbers.
 */
#include "library/CurveKvo.m/Curves/QelKnotChange.h"

#include <gtest/gtest.h>

#include <array>
#include <functional>
#include <vector>

#include "library/QelClassTest.h"
#include "platform/functions/QelMathFunctionXY.h"
#include "platform/interfaces/QelCast.h"
#include "platform/interfaces/QelEquationLock.h"
#include "platform/interfaces/QelMergedCurve.h"
#include "platform/interfaces/QelNurbsCurve.h"
#include "platform/interfaces/QelPNurbs.h"
#include "platform/interfaces/QelPSpline.h"
#include "platform/interfaces/QelPlane.h"
#include "platform/interfaces/QelPointOnCurve.h"
#include "platform/interfaces/QelPointOnEdgeCurve.h"
#include "platform/interfaces/QelSplineCurve.h"
#include "platform/interfaces/QelTabulatedCylinder.h"
#include "platform/mathematics/QelMathDirection.h"
#include "platform/mathematics/QelMathPlane.h"
#include "platform/mathematics/QelMathSetOfPoints.h"
#include "platform/mathematics/QelMathSetOfPointsND.h"
#include "platform/objects/QelKnotVector.h"
#include "platform/objects/QelParameterizationOption.h"
#include "platform/objects/QelSurParam.h"

namespace {

// Every curve here is the parabola (t, t²), whatever its knots: only its arcs change.
class QelKnotChangeTest : public QelClassTest {
 protected:
  // A quadratic B-spline that gives the parabola exactly. Its poles are kept twice, as u, v pairs
  // for a curve on a plane and as points for one in space. The knots must be declared before the
  // points, whose number is read from them during initialization.
  struct Bspline {
    explicit Bspline(const std::vector<double>& values)
        : knots(2, false, static_cast<int>(values.size()), values.data(), Multiplicities(values).data()),
          points(knots.GetNumberOfVertices()) {
      const std::vector<double> flat = knots.ListFlatKnots();
      for (int i = 0; i < knots.GetNumberOfVertices(); ++i) {
        // Pole i is the polar form of the parabola at flat knots i + 1 and i + 2: their mean for
        // t, their product for t². The values 0 to 4 give the flat knots 0 0 0 1 2 3 4 4 4, so
        // pole 2 lies at (0.5 * (1 + 2), 1 * 2) = (1.5, 2).
        const double u = 0.5 * (flat[i + 1] + flat[i + 2]), v = flat[i + 1] * flat[i + 2];
        uv.insert(uv.end(), {u, v});
        points.SetPoint({u, v, 0}, i);
      }
    }
    static std::vector<int> Multiplicities(const std::vector<double>& values) {
      std::vector<int> result(values.size(), 1);
      // Degree 2 takes threefold end knots for the curve to reach its first and last pole; inner
      // knots stay single. The list must not be empty.
      result.front() = result.back() = 3;
      return result;
    }
    QelKnotVector knots;
    std::vector<double> uv;
    QelMathSetOfPoints points;
  };

  // Tangent (1, 2t) and second derivative (0, 2) are those of the parabola at each point, so the
  // arcs between the points can follow it as well.
  QelPSpline* CreatePSpline() {
    QelMathSetOfPointsND params(1), points(2), tangents(2), seconds(2);
    for (const double t : {0, 1, 2, 3, 4}) {
      params.AddPoint(&t);
      points.AddPoint(std::array{t, t * t}.data());
      tangents.AddPoint(std::array{1.0, 2 * t}.data());
      seconds.AddPoint(std::array{0.0, 2.0}.data());
    }
    return factory->CreatePSpline(&params, &points, &tangents, &seconds, 0, 1, plane);
  }
  // The new point lies on the parabola with matching derivatives, so one arc becomes two and the
  // shape stays. The caller must pass a curve that is a QelPSpline, as the cast does not check it.
  static bool Insert(QelCurve* curve, int after, double t) {
    const double point[] = {t, t * t}, tangent[] = {1, 2 * t}, second[] = {0, 2};
    return static_cast<QelPSpline*>(curve)->InsertPoint(after, t, point, tangent, second, 0, 1);
  }
  QelPNurbs* CreatePNurbs() {
    Bspline made({0, 1, 2, 3, 4});
    made.knots.SetIndexOffset(1);
    made.knots.SetRightIndexOffset(1);
    QelPNurbs* const curve =
        factory->CreatePNurbs(made.knots, 0, made.uv.data(), nullptr, plane, QelKeepKnots, 0);
    curve->SetLimits(curve->GetMaxLimits());
    return curve;
  }
  QelNurbsCurve* CreateNurbsCurve() {
    const Bspline made({0, 1, 2, 3, 4});
    return factory->CreateNurbsCurve(made.knots, 0, made.points, nullptr, QelKeepKnots, 0);
  }

  // On the default plane u and v are x and y, so curves on it and in space are checked against the
  // same point (t, t², 0).
  QelPlane* const plane = factory->CreatePlane(QelMathPlane());
};

TEST_F(QelKnotChangeTest, WhatStandsOnACurveStaysInPlace) {
  const struct {
    const char* change;
    std::function<QelCurve*()> create;
    std::function<bool(QelCurve*)> apply;
  } cases[] = {
      {"point inserted", [&] { return CreatePSpline(); }, [](QelCurve* c) { return Insert(c, 1, 0.3); }},
      {"point in front", [&] { return CreatePSpline(); }, [](QelCurve* c) { return Insert(c, 0, -1); }},
      {"p-spline cut", [&] { return CreatePSpline(); },
       [](QelCurve* c) { return static_cast<QelPSpline*>(c)->ReduceToLimits(Limits(c, 0.3, 3.8), 1); }},
      {"p-NURBS cut", [&] { return CreatePNurbs(); },
       [](QelCurve* c) { return static_cast<QelPNurbs*>(c)->SplitAtLimits(Limits(c, 0.3, 3.8), 1); }},
      {"knot inserted on a surface", [&] { return CreatePNurbs(); },
       [&](QelCurve* c) {
         // The added knots 0.3 and 1.5 each split an arc. A point at 0.4 thus passes from the
         // first arc to the second, and one at 2.6 from the third to the fifth.
         Bspline finer({0, 0.3, 1, 1.5, 2, 3, 4});
         static_cast<QelPNurbs*>(c)->Set(finer.knots, 0, finer.uv.data(), nullptr, plane, QelKeepKnots);
         return true;
       }},
      {"knot inserted in space", [&] { return CreateNurbsCurve(); },
       [](QelCurve* c) {
         const Bspline finer({0, 0.3, 1, 1.5, 2, 3, 4});
         static_cast<QelNurbsCurve*>(c)->Set(finer.knots, 0, finer.points, nullptr, QelKeepKnots);
         return true;
       }},
  };
  for (const auto& c : cases) {
    SCOPED_TRACE(c.change);
    QelCurve *const curve = c.create(), *const other = c.create();
    // The edge is merged from the curve and an equal twin. Only the first of them is changed
    // later, so the edge has to follow one of its curves while the other stays.
    QelCurve* const edge = factory->CreateMergedCurve(curve, curve->GetLimits(), other, other->GetLimits());
    QelTabulatedCylinder* const wall =
        factory->CreateTabulatedCylinder(curve, QelMathDirection(0, 0, 1), 0, 1);
    const QelEquationLock lock(wall);
    const QelMathFunctionXY *x, *y, *z;
    // The equation is asked for once before the change, and the lock is held throughout, so that
    // the later call shows whether the wall follows its curve.
    wall->GetEquation(curve->GetMaxLimits().GetLow().GetArcNumber(), 1, x, y, z);
    // The places lie inside 0.3 to 3.8, so the cuts leave each of them on the curve. The value 1
    // falls on a knot, where two arcs meet.
    const std::vector<double> places{0.4, 1, 2.6, 3.7};
    std::vector<unsigned> tags;
    for (const double t : places) {
      QelCrvParam param = curve->CreateParam(t);
      QelCurve* specified = curve;
      tags.push_back(factory->CreatePointOnCurve(param, curve)->GetTag());
      tags.push_back(factory->CreatePointOnCurve(edge->CreateParam(t), edge)->GetTag());
      // Each place adds three tags in this order: on the curve, on the edge, and on the edge by
      // way of the curve's own parameter. The checks below rely on it, with i / 3 for the place
      // and i % 3 for the kind.
      tags.push_back(factory->CreatePointOnEdgeCurve(1, &specified, &param, edge)->GetTag());
    }

    EXPECT_TRUE(c.apply(curve));
    // The duplicate is made after the change. Its objects have other addresses, so the points are
    // looked up by tag in both containers.
    const QelFactoryOwner loaded(QelDuplicateKvoContainer(factory.get()));
    for (QelGeoFactory* const model : {factory.get(), loaded.get()}) {
      for (std::size_t i = 0; i < tags.size(); ++i) {
        const double t = places[i / 3];
        const auto* const point = QelCast<QelPoint>(model->FindObjectFromTag(tags[i]));
        ASSERT_NE(point, nullptr);
        EXPECT_LE(point->GetMathPoint().DistanceTo({t, t * t, 0}), 1e-12) << "at " << t << ", " << i % 3;
      }
    }
    // The first arc number is read again because the change can renumber the arcs. The wall is
    // compared with the curve itself, as the first arc may now be another piece of the parabola.
    const int first = curve->GetMaxLimits().GetLow().GetArcNumber();
    wall->GetEquation(first, 1, x, y, z);
    EXPECT_NEAR(x->Eval(0.1, 0), curve->EvalPoint(curve->CreateParam(0.1, first)).GetX(), 1e-12);
  }
}

// As the limits do: the curve takes another shape, but parameters stay. Ends of a curve in space move.
TEST_F(QelKnotChangeTest, PointsKeepTheirParameterWhenAKnotMoves) {
  QelPSpline* const onSurface = CreatePSpline();
  QelMathSetOfPointsND points(3);
  for (const double t : {0, 1, 2, 3, 4}) points.AddPoint(std::array{t, t * t, 0.0}.data());
  const double params[] = {0, 1, 2, 3, 4};
  QelSplineCurve* const inSpace = factory->CreateSplineCurve(&points, 0, 1, 2, params);
  const auto check = [&](QelCurve* curve, const std::function<void(int, double)>& setParameter, double end) {
    const QelPointOnCurve* const inside = factory->CreatePointOnCurve(curve->CreateParam(1.8), curve);
    const QelPointOnCurve* const last = factory->CreatePointOnCurve(curve->GetEndLimit(), curve);
    // The third parameter goes from 2 to 1.2, so the knots are 0, 1, 1.2, 3, 4. The point at 1.8
    // keeps its parameter but passes from the second arc, 1 to 2, to the third, 1.2 to 3.
    setParameter(3, 1.2);
    EXPECT_NEAR(inside->GetParam().GetParam(), 1.8, 1e-15);
    EXPECT_EQ(inside->GetParam().GetArcNumber(), 3);
    // The last knot first moves in to 3.5, then out to 5. The curve on the plane is cut back to
    // 3.5 and stays there, while the one in space ends at 5. The last point must follow the end
    // limit either way.
    for (const double t : {3.5, 5.0}) {
      setParameter(5, t);
      EXPECT_EQ(last->GetParam(), curve->GetEndLimit());
    }
    EXPECT_EQ(last->GetParam().GetParam(), end);
  };
  check(
      onSurface, [&](int i, double t) { onSurface->SetParameter(i, t); }, 3.5);
  check(
      inSpace, [&](int i, double t) { inSpace->SetParameter(i, t); }, 5);
}

}  // namespace
