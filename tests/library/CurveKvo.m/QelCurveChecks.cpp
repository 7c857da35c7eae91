/*
 * Measures a curve against itself: 1000 points sampled at the start are the reference for
 * derivatives, equations, parameter searches, boxes and moved copies, with tolerances scaled to
 * the curve's size and its distance from the origin. QelCheckCurves makes the curve on each test
 * plane in three sizes and runs a new CurveChecker on it whole, then trimmed and, for the middle
 * size, also after a motion. The samples and limits are read once per checker, so one checker
 * serves only as long as the curve keeps its shape and limits. A check that changes the limits
 * puts them back, and motions are applied to copies.
 */
#include "library/CurveKvo.m/QelCurveChecks.h"

#include <gtest/gtest.h>

#include <algorithm>
#include <cmath>
#include <limits>
#include <memory>
#include <string>
#include <vector>

#include "library/QelGeometryChecks.h"
#include "platform/functions/QelMathFunctionX.h"
#include "platform/interfaces/QelCurve.h"
#include "platform/interfaces/QelEquationLock.h"
#include "platform/interfaces/QelGeoFactory.h"
#include "platform/interfaces/QelGeometryCodes.h"
#include "platform/interfaces/QelIForeignCurve.h"
#include "platform/interfaces/QelKvoContainerServices.h"
#include "platform/interfaces/QelPCurve.h"
#include "platform/interfaces/QelPointOnCurve.h"
#include "platform/mathematics/QelMathAABB.h"
#include "platform/mathematics/QelMathCircle.h"
#include "platform/mathematics/QelMathLine.h"
#include "platform/mathematics/QelMathOBB.h"
#include "platform/mathematics/QelMathOBBCloud.h"
#include "platform/mathematics/QelMathPlane.h"
#include "platform/mathematics/QelMathTransformation.h"
#include "platform/mathematics/QelMathTransformation1D.h"
#include "platform/mathematics/QelTolerance.h"
#include "platform/objects/QelCrvEvalCommand.h"
#include "platform/objects/QelCrvEvalLocal.h"
#include "platform/objects/QelCrvEvalResult.h"
#include "platform/objects/QelCrvLimits.h"
#include "platform/objects/QelTestSupport.h"
#include "platform/objects/QelTransfoManager.h"

namespace {

constexpr double kRounding = std::numeric_limits<double>::epsilon();

// Keeps references to the factory and the curve, so both must outlive it. The methods may run in
// any order after the constructor, since each leaves the curve as it found it.
class CurveChecker {
 public:
  CurveChecker(QelGeoFactory& factory, QelCurve& curve, QelCurveAbilities abilities)
      : _factory(factory), _curve(curve), _abilities(abilities), _limits(curve.GetLimits()) {
    // Sample i stands at the share i / 999 of the limits, both ends included. The other methods
    // rebuild its parameter with SetParam(i / 999.0, _limits), so the count and the divisor must
    // change together.
    _curve.Eval(_limits, 1000, QelCrvEvalCommand::EvalPoint, _samples);
    QelMathBox hull;
    for (int i = 0; i < 1000; ++i) hull.AddInside(Sample(i));
    _size = hull.GetLow().DistanceTo(hull.GetHigh());
    // Rounding grows with the coordinates, not only with the curve: a curve of size 40 whose box
    // starts 1e6 from the origin gets about 2.2e-8. The 1 keeps the tolerance from vanishing for
    // tiny curves near the origin.
    _noise = 100 * kRounding * (_size + hull.GetLow().DistanceTo(QelMathO) + 1);
  }

  // A failed ASSERT leaves only the method that it stands in. Empty limits or a curve without
  // extent therefore stop everything here, while a failed ASSERT in one of the checks still lets
  // the next ones run.
  void Run() {
    ASSERT_FALSE(_limits.IsEmpty());
    ASSERT_GT(_size, 0);
    CheckDerivatives();
    CheckOtherEvaluations();
    CheckMathCurve();
    CheckEquations();
    CheckParams();
    CheckParamsOfPoints();
    CheckBoxes();
    CheckGlobalValues();
    CheckOrientedBoxes();
    CheckMovedCopies();
    if (_abilities.hasRecord) QelCheckRecordAndDump(_factory, _curve);
  }

 private:
  const QelMathPoint& Sample(int i) { return _samples.GetPoints()->GetPoints()[i]; }

  // Calls check(param, step) at places inside of some of the arcs, with a small part of the arc's width.
  template <class Check>
  void InsideArcs(Check&& check) {
    const int first = _limits.GetLow().GetArcNumber(), last = _limits.GetHigh().GetArcNumber();
    // The stride keeps long curves cheap: at most eight arcs are visited. With arcs 1 to 20 it is
    // 1 + 19 / 8 = 3, which gives 1, 4, 7, 10, 13, 16 and 19; up to eight arcs are all visited.
    for (int arc = first; arc <= last; arc += 1 + (last - first) / 8) {
      const QelCrvLimits piece = _curve.GetInternalLimits(arc);
      const double low = piece.GetLow().GetLocalParam(), high = piece.GetHigh().GetLocalParam();
      for (const double ratio : {0.1, 0.47, 0.9}) {
        // An arc without width is left out, because its step would be zero and the differences
        // divide by it. At the ratios 0.1 to 0.9, two steps to either side are 0.002 of the width
        // and stay within the arc.
        if (high > low) check(_curve.CreateParam(low + ratio * (high - low), arc), (high - low) / 1000);
      }
    }
  }

  // Compares each derivative with a central difference over five places of the order below it, so
  // the third rests on the second and the second on the first. For f(t) = t the formula gives (-2h
  // + 8h + 8h - 2h) / 12h = 1, and it is exact up to polynomials of degree four.
  void CheckDerivatives() {
    struct Values {
      QelMathVector orders[4];
      Values(const QelCurve& curve, const QelCrvParam& param) {
        QelMathPoint point;
        curve.Eval(param, QelCrvEvalCommand::EvalUpToThirdDerivative, &point, &orders[1], &orders[2],
                   &orders[3]);
        // The point becomes a vector, so that one formula serves all orders.
        orders[0] = point - QelMathO;
      }
    };
    InsideArcs([&](const QelCrvParam& param, double step) {
      const auto at = [&](int steps) {
        // All five places name the same arc, so no difference is taken across a joint, where
        // higher derivatives may jump.
        return Values(_curve, _curve.CreateParam(param.GetLocalParam() + steps * step, param.GetArcNumber()));
      };
      const Values here = at(0), a = at(-2), b = at(-1), c = at(1), d = at(2);
      for (int k = 1; k <= 3; ++k) {
        const QelMathVector expected =
            (a.orders[k - 1] - 8 * b.orders[k - 1] + 8 * c.orders[k - 1] - d.orders[k - 1]) / (12 * step);
        // The length of a point's vector depends on where the origin is, so the first order is
        // scaled by the curve's size instead. As 1000 * step is the width of the arc, a size of 40
        // over a width of 10 allows an error of 1e-5 * (norm + 4), and rounding on top, which the
        // division by the step magnifies.
        const double below = k == 1 ? _size : here.orders[k - 1].Norm();
        // A derivative that vanishes does so up to rounding.
        const double noise =
            k == 1 ? _noise : 100 * kRounding * (below + _size / std::pow(1000 * step, k - 1));
        EXPECT_LE((here.orders[k] - expected).Norm(),
                  1e-5 * (here.orders[k].Norm() + below / (1000 * step)) + noise / step)
            << "derivative " << k << " at " << param.GetLocalParam() << " on arc " << param.GetArcNumber();
      }
    });
  }

  // All forms give the same numbers and allocate nothing.
  void CheckOtherEvaluations() {
    constexpr int kCount = 7;
    // Swapped limits must run the curve from its end to its start, so result i is then expected at
    // the share i / 6 counted from the high end.
    const QelCrvLimits backwards(_limits.GetHigh(), _limits.GetLow());
    for (const QelCrvLimits& range : {_limits, backwards}) {
      QelCrvEvalResult all;
      _curve.Eval(range, kCount, QelCrvEvalCommand::EvalUpToThirdDerivative, all);
      QelMathSetOfPoints points(kCount);
      QelMathSetOfVectors firsts(kCount), seconds(kCount);
      // The sets got their full size before, so the call only has to fill them.
      const std::size_t allocations =
          CountAllocations([&] { _curve.EvalPointsOnLimits(range, 7, &points, &firsts, &seconds); });
      if (!_curve.IsATypeOf(QelIForeignCurve::TypeCode)) {
        EXPECT_EQ(allocations, 0u);  // others do as they like
      }
      for (int i = 0; i < kCount; ++i) {
        QelCrvParam param;
        param.SetParam(i / (kCount - 1.0), range);
        QelMathPoint point;
        QelMathVector first, second, third;
        QelCrvEvalLocal local;
        // Without a reference it is the global value.
        EXPECT_LE(_curve.EvalPoint({param.GetParam(), 1, nullptr}).DistanceTo(_curve.EvalPoint(param)),
                  _noise);
        // The receiving variables are made outside of the counted part, so that only the
        // evaluations themselves are counted.
        EXPECT_EQ(CountAllocations([&] {
                    point = _curve.EvalPoint(param);
                    first = _curve.EvalFirstDeriv(param);
                    second = _curve.EvalSecondDeriv(param);
                    third = _curve.EvalThirdDeriv(param);
                    _curve.EvalLocal(param, QelCrvEvalCommand::EvalUpToThirdDerivative, local);
                  }),
                  0u);
        EXPECT_LE(point.DistanceTo(local.GetPoint()), _noise);
        EXPECT_LE(point.DistanceTo(all.GetPoints()->GetPoints()[i]), _noise);
        EXPECT_LE(point.DistanceTo(points.GetPoints()[i]), _noise);
        // The tolerance is relative to the first vector alone. If that one is zero, the other must
        // be exactly zero, too.
        const auto expectSame = [](const QelMathVector& a, const QelMathVector& b) {
          EXPECT_LE((a - b).Norm(), 1e-9 * a.Norm());
        };
        expectSame(first, local.GetFirstDeriv());
        expectSame(first, all.GetFirstDeriv()->GetVectors()[i]);
        expectSame(first, firsts.GetVectors()[i]);
        expectSame(second, local.GetSecondDeriv());
        expectSame(second, all.GetSecondDeriv()->GetVectors()[i]);
        expectSame(second, seconds.GetVectors()[i]);
        expectSame(third, local.GetThirdDeriv());
        expectSame(third, all.GetThirdDeriv()->GetVectors()[i]);
      }
    }
  }

  // A line or circle as plain mathematics has the curve's own parameter.
  void CheckMathCurve() {
    // The caller owns the result, which may be null. The casts below then give null as well, and
    // the method ends like for any curve that is neither a line nor a circle.
    const std::unique_ptr<QelMathCurve> curve(_curve.GetMathCurve());
    if (!_curve.IsATypeOf(QelPCurve::TypeCode)) {  // these answer for their support
      EXPECT_EQ(_curve.HasMathCurve(), curve != nullptr);
    }
    const auto* const line = dynamic_cast<const QelMathLine*>(curve.get());
    const auto* const circle = dynamic_cast<const QelMathCircle*>(curve.get());
    if (!line && !circle) return;
    // Steps of 111 give ten samples, from 0 to 999, so that both ends are among them.
    for (int i = 0; i < 1000; i += 111) {
      QelCrvParam param;
      param.SetParam(i / 999.0, _limits);
      const double t = param.GetParam();
      EXPECT_LE(Sample(i).DistanceTo(line ? line->EvalPoint(t) : circle->EvalPoint(t)), 20 * _noise);
    }
  }

  void CheckEquations() {
    // The lock covers the whole method, because the functions fetched under it are used up to the
    // last place.
    QelEquationLock lock(&_curve);
    const QelMathFunctionX* global[3];
    _curve.GetGlobalEquation(global[0], global[1], global[2]);
    InsideArcs([&](const QelCrvParam& param, double) {
      const QelMathFunctionX* local[3];
      _curve.GetEquation(param.GetArcNumber(), local[0], local[1], local[2]);
      const QelMathPoint point = _curve.EvalPoint(param);
      for (int k = 0; k < 3; ++k) {
        // The equation of an arc takes the local parameter, the global one the parameter along the
        // whole curve. Mixing them up would show only on curves where the two differ.
        EXPECT_NEAR(local[k]->Eval(param.GetLocalParam()), point[k], _noise);
        EXPECT_NEAR(global[k]->Eval(param.GetParam()), point[k], _noise);
      }
    });
  }

  void CheckParams() {
    const auto [low, high] = _limits.GetExtremities();
    EXPECT_TRUE(_curve.GetStartLimit() == _limits.GetLow());
    EXPECT_TRUE(_curve.GetEndLimit() == _limits.GetHigh());
    // Relative to the values, with 1 as a floor for limits near zero: from 0 to 2 pi it is about
    // 7.3e-9.
    const double margin = 1e-9 * (1 + std::abs(low) + std::abs(high));
    EXPECT_TRUE(_curve.GetMaxLimits().IsContaining(_limits, margin));
    // Both ends and a place at 0.3 of the way, for example 5 between 2 and 12. Each must survive
    // the way to the natural parameter and back.
    for (const double value : {low, 0.7 * low + 0.3 * high, high}) {
      QelCrvParam param;
      _curve.CreateParam(value, param);
      EXPECT_NEAR(param.GetParam(), value, margin);
      QelCrvParam again;
      _curve.GetParamFromNaturalParam(_curve.GetNaturalParamFromParam(param), again);
      EXPECT_NEAR(again.GetParam(), value, margin);
    }
  }

  void CheckParamsOfPoints() {
    QelCrvParam found;
    if (!_abilities.findsParams) {
      // A curve that doesn't offer the search has to fail with this code. Returning
      // QelSolutionNone would read as a point that isn't on the curve.
      EXPECT_EQ(ErrorCodeOf([&] { return _curve.GetParam(Sample(0), found); }), 0x20008u);
      return;
    }
    // The ends and their neighbours are included because a search easily loses them at the border
    // of the limits.
    for (const int i : {0, 1, 333, 500, 998, 999}) {
      ASSERT_NE(_curve.GetParam(Sample(i), found), QelSolutionNone) << "sample " << i;
      // Points are compared, not parameters, since a closed curve has two right answers where its
      // start and end meet.
      EXPECT_LE(_curve.EvalPoint(found).DistanceTo(Sample(i)), 10 * _noise) << "sample " << i;
      ASSERT_NE(_curve.GetParam(Sample(i), found, _limits), QelSolutionNone) << "sample " << i;
      EXPECT_TRUE(_limits.IsContaining(found)) << "sample " << i;
      EXPECT_LE(_curve.EvalPoint(found).DistanceTo(Sample(i)), 10 * _noise + 1e-9 * _size) << "sample " << i;
    }
    // A p-curve must not take it for a place one turn around its support away.
    QelCrvParam low, high;
    // The window runs from sample 100 to 600, so of the three below only 333 may be found. This
    // presumes a curve that doesn't pass through samples 50 or 800 a second time within the
    // window.
    low.SetParam(100 / 999.0, _limits);
    high.SetParam(600 / 999.0, _limits);
    for (const int i : {50, 333, 800}) {
      EXPECT_EQ(_curve.GetParam(Sample(i), found, {low, high}) != QelSolutionNone, i == 333)
          << "sample " << i;
    }
  }

  // The box of the samples from one to the other.
  void ExpectTight(const QelMathBox& box, int first, int last) {
    QelMathBox hull;
    for (int i = first; i <= last; ++i) hull.AddInside(Sample(i));
    // Functions without a closed form are bounded up to the length resolution.
    const double resolution = _curve.GetToleranceObject().GetLengthResolution();
    // Where fitsBoxes is off, the size that is handed over grows a hundredfold, from 40 to 4000
    // for example, so that a loose box passes.
    QelExpectTight(box, hull, (_abilities.fitsBoxes ? _size : 100 * _size) + 100 * resolution);
  }

  void CheckBoxes() {
    ExpectTight(_curve.GetBoundingBox(), 0, 999);
    QelCrvParam low, high;
    low.SetParam(100 / 999.0, _limits);
    high.SetParam(600 / 999.0, _limits);
    QelMathBox box;
    _curve.GetBox(QelCrvLimits(low, high), box);
    ExpectTight(box, 100, 600);
    // The order of the limits mustn't matter: swapped, they must give the box of the same piece.
    _curve.GetBox(QelCrvLimits(high, low), box);
    ExpectTight(box, 100, 600);
    QelMathAABB aligned;
    EXPECT_EQ(_curve.GetAdvancedBox(_limits, aligned), 0);
    ExpectTight(aligned.GetBox(), 0, 999);
    QelMathBox ofArcs, ofWholeArcs;
    for (int arc = _limits.GetLow().GetArcNumber(); arc <= _limits.GetHigh().GetArcNumber(); ++arc) {
      // The boxes of the arcs within the limits must add up to the tight box of the curve. Those
      // of the whole arcs may reach beyond the limits, so they only have to hold the samples.
      ofArcs.AddInside(_curve.GetInternalBoundingBox(arc));
      ofWholeArcs.AddInside(_curve.GetInternalMaxBoundingBox(arc));
    }
    ExpectTight(ofArcs, 0, 999);
    for (int i = 0; i < 1000; ++i) {
      // A box with the same point at both corners turns the test for intersection into one for
      // containing that point.
      EXPECT_TRUE(ofWholeArcs.IsIntersecting(QelMathBox(Sample(i), Sample(i))));
    }
  }

  // Limits and places without the curve's reference hold global values, too.
  void CheckGlobalValues() {
    QelCrvParam low, high;
    low.SetParam(100 / 999.0, _limits);
    high.SetParam(600 / 999.0, _limits);
    // Only the two numbers are handed on, without arc or reference, so the curve has to find the
    // arcs itself.
    const QelCrvLimits part(low.GetParam(), high.GetParam(), nullptr);
    const auto expectHigh = [&](const QelMathPoint& point) {
      EXPECT_LE(point.DistanceTo(Sample(600)), 10 * _noise);
    };
    QelCrvEvalResult result;
    _curve.Eval(part, 6, QelCrvEvalCommand::EvalPoint, result);
    // Six points from sample 100 to 600 lie 100 samples apart, so points 0, 2 and 5 are samples
    // 100, 300 and 600.
    for (const int i : {0, 2, 5})
      EXPECT_LE(result.GetPoints()->GetPoints()[i].DistanceTo(Sample(100 + 100 * i)), 10 * _noise);
    QelMathBox box;
    _curve.GetBox(part, box);
    ExpectTight(box, 100, 600);
    QelPointOnCurve* const point = _factory.CreatePointOnCurve(part.GetHigh(), &_curve);
    expectHigh(point->GetMathPoint());
    _factory.Remove(point, QelRemoveAlone);
    // This changes the curve itself. The limits must be put back below, as the samples of the
    // later checks belong to them; expectHigh uses EXPECT, so a failure doesn't skip that.
    _curve.SetLimits(part);
    expectHigh(_curve.EvalPoint(_curve.GetEndLimit()));
    _curve.SetLimits(_limits);
  }

  // Every sample must lie in the single box and in at least one child of the cloud. The single box
  // must also be tight.
  void CheckOrientedBoxes() {
    QelMathOBB box;
    ASSERT_EQ(_curve.GetAdvancedBoundingBox(box), 0);
    QelMathOBBCloud cloud;
    ASSERT_EQ(_curve.GetAdvancedBoundingBox(cloud), 0);
    double reached[3] = {};
    for (int i = 0; i < 1000; ++i) {
      EXPECT_TRUE(QelHolds(box, Sample(i))) << "sample " << i;
      bool isHeld = false;
      for (int k = 0; k < cloud.GetNumberOfChildren(); ++k) isHeld |= QelHolds(cloud.GetChild(k), Sample(i));
      EXPECT_TRUE(isHeld) << "sample " << i;
      const QelMathVector place = box.XYZtoUVW(Sample(i));
      // The farthest sample along each axis of the box, to either side of its centre. A half
      // length may exceed it by a hundredth of the curve's size, 0.4 for a size of 40, and two
      // length resolutions.
      for (int k = 0; k < 3; ++k) reached[k] = std::max(reached[k], std::abs(place[k]));
    }
    const double margin = 2.001 * _curve.GetToleranceObject().GetLengthResolution();
    for (int k = 0; k < 3; ++k) EXPECT_LE(box.GetBox().GetHalfLength(k), reached[k] + 0.01 * _size + margin);
  }

  // At the parameters that the maps tell, the copy runs through the images of the points.
  void CheckMovedCopies() {
    for (const auto& [name, motion, paramsGrow] : QelGetTestMotions(_abilities.stretches)) {
      SCOPED_TRACE(name);
      CheckMovedCopy(motion, paramsGrow);
    }
  }

  // Lets the manager make a moved copy in a second container, then checks the parameter map that
  // the manager tells and the one that IsConfused finds, both through ExpectImage.
  void CheckMovedCopy(const QelMathTransformation& motion, bool paramsGrow) {
    // Owns the image and is declared before the manager, so it is destroyed after it.
    const QelFactoryOwner target(QelCreateKvoContainer(0, 1.0));
    QelTransfoManager manager(motion, target.get(), QelMovedCopies);
    manager.SetIsoSimilitudeFixed(paramsGrow);
    manager.Add(&_curve, nullptr);
    manager.Run();
    QelCurve* image = nullptr;
    const QelMathTransformation1D* map = nullptr;
    manager.ComputeW(&_curve, image, map);
    ASSERT_NE(image, nullptr);
    // No map means that the parameters have stayed the same, which the default map stands for.
    ExpectImage(motion, *image, map ? *map : QelMathTransformation1D());

    QelMathTransformation1D found;
    EXPECT_TRUE(_curve.IsInvariant(QelMathTransformation(), &found));
    EXPECT_TRUE(found.IsIdentity());
    // Under other maps the copy may be another kind of curve, so only similitudes go on to the
    // comparison.
    if (!motion.IsSimilitude()) return;
    ASSERT_TRUE(_curve.IsConfused(motion, image, &found));
    ExpectImage(motion, *image, found);
    // The product applies the motion first and then a shift by about 0.91 of the curve's size, far
    // beyond the tolerances, so the image must no longer match.
    const QelMathTransformation beside(_size * QelMathVector(0.3, -0.5, 0.7));
    EXPECT_FALSE(_curve.IsConfused(beside * motion, image));
    // The start is read before the image moves. The second motion takes the image away from the
    // place that ExpectImage compares with, so it has to come last.
    const QelMathPoint start = image->EvalPoint(image->GetStartLimit());
    image->ApplyTransformation(motion);
    EXPECT_LE((motion * start).DistanceTo(image->EvalPoint(image->GetStartLimit())), 20 * _noise);
  }

  void ExpectImage(const QelMathTransformation& motion, const QelCurve& image,
                   const QelMathTransformation1D& map) {
    for (int i = 0; i < 1000; i += 111) {
      QelCrvParam param, moved;
      param.SetParam(i / 999.0, _limits);
      image.CreateParam(map.Apply(param.GetParam()), moved);
      EXPECT_LE((motion * Sample(i)).DistanceTo(image.EvalPoint(moved)), 20 * _noise) << "sample " << i;
    }
  }

  QelGeoFactory& _factory;
  QelCurve& _curve;
  const QelCurveAbilities _abilities;
  const QelCrvLimits _limits;
  QelCrvEvalResult _samples;
  double _size;   // of the curve
  double _noise;  // what rounding can do to a point
};

}  // namespace

// Stops at the first curve that fails, with the traces naming its size and distance. The maker is
// called once for each plane and size and must never return null.
void QelCheckCurves(const QelCurveMaker& make, QelCurveAbilities abilities) {
  for (const QelMathPlane& plane : QelGetTestPlanes()) {
    for (const double size : {0.1, 40.0, 1e6}) {
      SCOPED_TRACE("size " + std::to_string(size) + ", from the origin " +
                   std::to_string(plane.GetOrigin().DistanceTo(QelMathO)));
      const QelFactoryOwner factory(QelCreateKvoContainer(0, 1.0));
      QelCurve* const curve = make(*factory, plane, size);
      ASSERT_NE(curve, nullptr);
      CurveChecker(*factory, *curve, abilities).Run();

      SCOPED_TRACE("trimmed");
      // Limits of 0 to 10 become 2 to 7.3. The uneven shares keep the new ends away from places
      // such as the middle, where a mistake might cancel out.
      const auto [low, high] = curve->GetLimits().GetExtremities();
      curve->SetLimits(
          QelCrvLimits(low + 0.2 * (high - low), low + 0.73 * (high - low), curve->GetParamReference()));
      CurveChecker(*factory, *curve, abilities).Run();
      if (testing::Test::HasFailure()) return;  // the others would say the same
      if (size != 40.0) continue;
      SCOPED_TRACE("scaled and mirrored");
      // The words of the trace hold only while the second of the test motions scales and mirrors.
      // The curve is still trimmed here, and as it has moved, it needs a new checker.
      curve->ApplyTransformation(QelGetTestMotions(false)[1].motion);
      CurveChecker(*factory, *curve, abilities).Run();
    }
  }
}
