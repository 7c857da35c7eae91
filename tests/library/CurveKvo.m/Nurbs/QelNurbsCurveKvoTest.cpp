/*
 * Checks NURBS curves: their values and derivatives, how arcs are numbered, how closed curves go
 * on and open ones are extended, and what survives records and copies. A test builds its curve
 * from a Definition of knots, poles and weights, and compares it with values known in closed form
 * or with another way of getting them. Poles and arcs count from 1, and a parameter can name its
 * arc, which decides the side at a knot. Many tests write the curve to a record to compare every
 * bit of it, above all after refused changes. The last test measures time, not values.
 */
#include "library/CurveKvo.m/Nurbs/QelNurbsCurveKvo.h"
#include "library/QelTestRecord.h"

#include <gtest/gtest.h>

#include <cmath>
#include <cstring>
#include <ctime>
#include <functional>
#include <limits>
#include <numbers>
#include <thread>
#include <vector>

#include "library/CurveKvo.m/QelCurveChecks.h"
#include "platform/framework/QelKvoOutput.h"
#include "platform/functions/QelMathFunctionX.h"
#include "platform/interfaces/QelEquationLock.h"
#include "platform/interfaces/QelGeoFactory.h"
#include "platform/interfaces/QelKvoContainerServices.h"
#include "platform/mathematics/QelKvoStreamError.h"
#include "platform/mathematics/QelMathPlane.h"
#include "platform/mathematics/QelMathSetOfPoints.h"
#include "platform/mathematics/QelMathTransformation.h"
#include "platform/objects/QelCrvEvalCommand.h"
#include "platform/objects/QelCrvEvalResult.h"
#include "platform/objects/QelKvoDebug.h"
#include "platform/objects/QelKvoPeriodicityManager.h"
#include "platform/objects/QelParameterizationOption.h"
#include "platform/objects/QelProjectPointOnCurve.h"
#include "platform/objects/QelRootSharedDataKvo.h"
#include "platform/objects/QelTestSupport.h"
#include "platform/objects/QelTransfoManager.h"
#include "platform/stream/QelKvoStream.h"

namespace {

QelMathSetOfPoints SetOf(const std::vector<QelMathPoint>& points) {
  QelMathSetOfPoints set(static_cast<int>(points.size()));
  for (std::size_t i = 0; i < points.size(); ++i) set.SetPoint(points[i], static_cast<int>(i));
  return set;
}

// A definition as the creation method takes it.
struct Definition {
  QelKnotVector knots;
  std::vector<QelMathPoint> poles;
  std::vector<double> weights;

  QelNurbsCurve* Create(QelGeoFactory& factory, QelParameterizationOption option = QelKeepKnots,
                        int check = 0) const {
    return factory.CreateNurbsCurve(knots, !weights.empty(), SetOf(poles), weights.data(), option, check);
  }
};

// Callers pass braced lists that are gone after the call, so this works only as long as the knot
// vector holds values of its own.
QelKnotVector Knots(int degree, const std::vector<double>& values, const std::vector<int>& multiplicities,
                    bool isPeriodic = false, int indexOffset = 0) {
  return {degree,     isPeriodic, static_cast<int>(values.size()), values.data(), multiplicities.data(),
          indexOffset};
}

// A wave around the plane's origin, with as many poles as the knots ask for.
Definition MakeWave(const QelKnotVector& knots, bool isRational, const QelMathPlane& plane, double size) {
  Definition wave{knots, {}, {}};
  const int count = knots.GetNumberOfVertices();
  for (int i = 0; i < count; ++i) {
    // On a periodic curve the step after the last pole leads back to the first. An open one leaves
    // a gap: seven poles stand at eighths of a turn, so its ends don't meet.
    const double angle = 2 * QelPI * i / (count + (knots.IsPeriodic() ? 0 : 1));
    wave.poles.push_back(plane.EvalPoint(0.5 * size * std::cos(angle), 0.4 * size * std::sin(angle)) +
                         0.1 * size * std::sin(2 * angle) * plane.GetNormal());
    // The weights stay between 0.5 and 1.5. With none at or below zero, the denominator can't
    // vanish.
    if (isRational) wave.weights.push_back(1 + 0.5 * std::sin(1.7 * i));
  }
  return wave;
}

class QelNurbsCurveKvoTest : public testing::Test {
 protected:
  // Takes two derivatives at most, as there is room for no more. With an empty list only the point
  // is compared.
  static void ExpectOrders(const QelCurve* curve, double t, const QelMathPoint& point,
                           const std::vector<QelMathVector>& derivatives, double tolerance) {
    QelMathPoint found;
    QelMathVector d[2];
    curve->Eval(curve->CreateParam(t), QelCrvEvalCommand::EvalUpToSecondDerivative, &found, &d[0], &d[1]);
    EXPECT_LE(found.DistanceTo(point), tolerance) << t;
    for (std::size_t k = 0; k < derivatives.size(); ++k)
      EXPECT_LE((d[k] - derivatives[k]).Norm(), tolerance) << "derivative " << k + 1 << " at " << t;
  }
  static void ExpectEnds(const QelCrvLimits& limits, double low, int lowArc, double high, int highArc) {
    const auto ends = limits.GetExtremities();
    EXPECT_DOUBLE_EQ(ends[0], low);
    EXPECT_DOUBLE_EQ(ends[1], high);
    EXPECT_EQ(limits.GetLow().GetArcNumber(), lowArc);
    EXPECT_EQ(limits.GetHigh().GetArcNumber(), highArc);
  }
  // There is one more knot value than arcs, so the number of arcs is the index of the last. The
  // coefficient tells how many times longer the knots are than those given.
  static void ExpectKnots(const QelNurbsCurve* curve, double first, double last, double coefficient) {
    const QelKnotVector* const knots = curve->GetKnotVector();
    EXPECT_DOUBLE_EQ(knots->GetKnots()[0], first);
    EXPECT_DOUBLE_EQ(knots->GetKnots()[knots->GetNumberOfArcs()], last);
    double found, shift;
    curve->GetParameterization(found, shift);
    EXPECT_DOUBLE_EQ(found, coefficient);
  }
  // How smoothly the curve closes; -1 when nothing is known of it.
  static int GetClosure(const QelCurve* curve) {
    QelKvoPeriodicityInfo info;
    QelKvoPeriodicityManager::GetInfo(curve, info);
    return info.Continuity;
  }

  // A middle weight of sqrt(2) / 2 makes this an exact quarter of the unit circle.
  const Definition quarter{
      Knots(2, {0, 1}, {3, 3}), {{1, 0, 0}, {1, 1, 0}, {0, 1, 0}}, {1, std::numbers::sqrt2 / 2, 1}};
  // The multiplicities add up to 11, which at degree 3 leaves 11 - 4 = 7 poles. The double knot at
  // 5 keeps the tangent continuous but lets the second derivative jump.
  const Definition bumps{Knots(3, {0, 2, 5, 9}, {4, 1, 2, 4}),
                         {{0, 0, 0}, {1, 2, 0}, {3, 3, 1}, {5, 1, 2}, {7, 0, 2}, {8, 2, 1}, {9, 4, 0}},
                         {}};
  const QelFactoryOwner factory{QelCreateKvoContainer(0, 1.0)};
};

TEST_F(QelNurbsCurveKvoTest, IsACurve) {
  const std::vector<double> values{0, 0.7, 1.5, 3, 3.8, 5};
  const QelKnotVector open = Knots(3, values, {4, 1, 2, 1, 1, 4});
  const QelKnotVector closed = Knots(3, values, {1, 1, 1, 1, 1, 1}, true);
  // Of these five arcs, one is added in front and two behind, so only the two in between belong to
  // the curve proper.
  QelKnotVector extended = Knots(3, values, {4, 1, 1, 1, 1, 4}, false, 1);
  extended.SetRightIndexOffset(2);
  const struct {
    const char* form;
    QelKnotVector knots;
    bool isRational;
  } cases[] = {
      {"not rational", open, false},
      {"rational", open, true},
      {"rational, of degree 2", Knots(2, values, {3, 1, 1, 1, 1, 3}), true},
      {"of degree 7", Knots(7, {0, 1, 2.5}, {8, 2, 8}), false},
      {"rational, of degree 5", Knots(5, {0, 1, 2.5}, {6, 2, 6}), true},
      {"of degree 25", Knots(25, {0, 1, 2.5}, {26, 12, 26}), false},
      {"rational, of degree 40", Knots(40, {0, 2}, {41, 41}), true},
      {"periodic", closed, false},
      {"rational and periodic", closed, true},
      {"extended", extended, true},
  };
  for (const auto& c : cases) {
    SCOPED_TRACE(c.form);
    QelCheckCurves([&](QelGeoFactory& made, const QelMathPlane& plane,
                       double size) { return MakeWave(c.knots, c.isRational, plane, size).Create(made); },
                   {.findsParams = false});
  }
}

TEST_F(QelNurbsCurveKvoTest, FollowsItsPoles) {
  const QelNurbsCurve* const curve = bumps.Create(*factory);
  ExpectOrders(curve, 3.5, {4.357142857, 1.561428571, 1.625},
               {{1.114285714, -0.737142857, 0.45}, {-0.114285714, -0.102857143, -0.2}}, 1e-9);
  // At the double knot the second derivative has two values. The one expected here belongs to the
  // arc that starts at 5.
  EXPECT_LE((curve->EvalSecondDeriv(curve->CreateParam(5)) - QelMathVector(-0.053571429, 0.964285714, -0.375))
                .Norm(),
            1e-9);

  QelNurbsCurve* const arc = quarter.Create(*factory);
  ExpectOrders(arc, 0.25, {0.929788301, 0.368094710, 0},
               {{-0.584795521, 1.477163405, 0}, {-2.539200097, -0.443035386, 0}}, 1e-9);
  // With equal weights the quarter circle becomes a parabola. In the middle it is 1/4, 1/2 and 1/4
  // of the poles: x = 0.25 + 0.5 = 0.75.
  arc->SetWeight(2, 1);
  ExpectOrders(arc, 0.5, {0.75, 0.75, 0}, {}, 1e-15);
  // The middle pole counts half: x = 0.25 + 1.5 = 1.75 and z = 2.
  arc->SetControlPoint(2, {3, 3, 4});
  ExpectOrders(arc, 0.5, {1.75, 1.75, 2}, {}, 1e-15);
  EXPECT_EQ(arc->GetControlPoint(2).GetZ(), 4);
}

// Bernstein polynomials written as sums of powers lose all digits here.
TEST_F(QelNurbsCurveKvoTest, HighDegreesKeepTheirDigits) {
  constexpr int kDegree = 40;
  Definition line{Knots(kDegree, {0, 1}, {kDegree + 1, kDegree + 1}), {}, {}};
  // Evenly spaced poles on a line give exactly x = 1000 t, whatever the degree. So the point, the
  // constant first derivative and the vanishing second one are known without rounding.
  for (int i = 0; i <= kDegree; ++i) line.poles.push_back({1000.0 * i / kDegree, 7, 8});
  const QelNurbsCurve* const curve = line.Create(*factory);
  ExpectOrders(curve, 0.9, {900, 7, 8}, {{1000, 0, 0}, {0, 0, 0}}, 1e-9);
  EXPECT_LE(curve->GetBoundingBox().GetHigh().DistanceTo({1000, 7, 8}), 1e-5);
}

TEST_F(QelNurbsCurveKvoTest, ThreadsGetTheSameBits) {
  const QelNurbsCurve* const curve =
      MakeWave(Knots(3, {0, 1, 2, 4}, {4, 1, 1, 4}), true, QelMathPlane(), 10).Create(*factory);
  using Values = std::vector<QelMathVector>;
  // Four slots belong to each parameter: the point as a vector, then three derivatives. The
  // parameters go from 0 up to just below 4, so each of the three arcs is visited.
  const auto eval = [curve](Values& values) {
    for (std::size_t i = 0; i < values.size(); i += 4) {
      QelMathPoint point;
      curve->Eval(curve->CreateParam(4.0 * static_cast<double>(i) / static_cast<double>(values.size())),
                  QelCrvEvalCommand::EvalUpToThirdDerivative, &point, &values[i + 1], &values[i + 2],
                  &values[i + 3]);
      values[i] = point - QelMathO;
    }
  };
  std::vector<Values> ofThreads(8, Values(4000));
  std::vector<std::thread> threads;
  // The threads come before the evaluation alone, so anything the curve might prepare on first use
  // is prepared while all of them ask for it.
  for (Values& values : ofThreads) threads.emplace_back([&] { eval(values); });
  for (std::thread& thread : threads) thread.join();
  Values alone(4000);
  // The vector is allocated beforehand, so whatever is counted would come from evaluating the
  // curve.
  EXPECT_EQ(CountAllocations([&] { eval(alone); }), 0u);
  for (const Values& values : ofThreads)
    EXPECT_EQ(std::memcmp(values.data(), alone.data(), alone.size() * sizeof alone[0]), 0);
}

TEST_F(QelNurbsCurveKvoTest, OneSampleOfAResultIsTakenInTheMiddle) {
  QelCrvEvalResult result;
  const QelNurbsCurve* const curve = quarter.Create(*factory);
  curve->Eval(curve->GetLimits(), 1, QelCrvEvalCommand::EvalPoint, result);
  // The middle of the quarter circle lies at 45 degrees, so x is sqrt(2) / 2.
  EXPECT_NEAR(result.GetPoints()->GetPoints()[0].GetX(), std::numbers::sqrt2 / 2, 1e-15);
  // In a set of the caller's it lies at the start, as on other curves.
  QelMathSetOfPoints points(1);
  curve->EvalPointsOnLimits(curve->GetLimits(), 1, &points, nullptr, nullptr);
  EXPECT_EQ(points.GetPoints()->GetX(), 1);
}

TEST_F(QelNurbsCurveKvoTest, KnotsAreKeptOrRescaled) {
  // The poles are 5 and then 12 apart, 17 in all. Kept knots go from 3 to 5; rescaled ones start
  // at 0 and end at 17, which is 17 / 2 = 8.5 times their length.
  Definition bend{Knots(2, {3, 5}, {3, 3}), {{0, 0, 0}, {3, 4, 0}, {3, 4, 12}}, {}};
  ExpectKnots(bend.Create(*factory), 3, 5, 1);
  QelNurbsCurve* const curve = bend.Create(*factory, QelRescaleKnots);
  ExpectKnots(curve, 0, 17, 8.5);
  // The range of 17 stays with the curve, although the new poles are only 2 apart in all. The new
  // knots have length 1, hence the coefficient 17.
  curve->Set(quarter.knots, 1, SetOf(quarter.poles), quarter.weights.data(), QelRescaleKnots);
  ExpectKnots(curve, 0, 17, 17);
  ExpectEnds(curve->GetLimits(), 0, 1, 17, 1);

  // On a closed curve the way back from the last pole to the first counts too: 5 + 12 + 13 = 30,
  // over knots of length 3.
  bend.knots = Knots(2, {0, 1, 2, 3}, {1, 1, 1, 1}, true);
  ExpectKnots(bend.Create(*factory, QelRescaleKnots), 0, 30, 10);
  // Poles in one place have no length at all. The resolution is taken instead, so that the knots
  // still rise.
  bend.poles.assign(3, QelMathPoint(1, 1, 1));
  const double resolution = factory->GetResolution();
  ExpectKnots(bend.Create(*factory, QelRescaleKnots), 0, resolution, resolution / 3);
}

TEST_F(QelNurbsCurveKvoTest, ClosedCurvesGoOnByWholeTurns) {
  // Five arcs with a period of 5. Pole 6 is pole 1 again, and arc 6 is arc 1 one turn later.
  const QelKnotVector knots = Knots(3, {0, 1, 2, 3, 4, 5}, {1, 1, 1, 1, 1, 1}, true);
  QelNurbsCurve* const curve = MakeWave(knots, true, QelMathPlane(), 10).Create(*factory);
  EXPECT_EQ(curve->GetControlPoint(6).GetX(), curve->GetControlPoint(1).GetX());
  // Pole 7 is pole 2 again. It shapes arcs at the start and at the end, so a change that missed
  // one side would open the seam, which the next checks would see.
  curve->SetControlPoint(7, {5, 5, 5});  // on both sides of the seam
  const QelCrvParamReference* const reference = curve->GetParamReference();
  const QelMathPoint behind = curve->EvalPoint({0.25, 6, reference});
  EXPECT_EQ(behind.DistanceTo(curve->EvalPoint({0.25, 1, reference})), 0);
  // The end of arc 5 and the start of arc 1 are worked out on different arcs, so they may differ
  // by rounding.
  EXPECT_LE(curve->EvalPoint({1, 5, reference}).DistanceTo(curve->EvalPoint({0, 1, reference})), 1e-14);
  {
    // The functions belong to the curve and are used only while it is locked.
    const QelEquationLock lock(curve);
    const QelMathFunctionX *x, *y, *z;
    curve->GetGlobalEquation(x, y, z);
    for (const double t : {-7.5, -0.25, 5.25, 11.0}) {
      const QelMathPoint point(x->Eval(t), y->Eval(t), z->Eval(t));
      EXPECT_LE(curve->EvalPoint(curve->CreateParam(t)).DistanceTo(point), 1e-12) << t;
    }
  }

  // These limits, 4.5 to 5.5, go over the seam. The box must hold the point at 5.25 but not one
  // from the far side of the curve.
  curve->SetLimits({QelCrvParam(0.5, 5, reference), QelCrvParam(0.5, 6, reference)});
  const QelMathBox box = curve->GetBoundingBox();
  EXPECT_TRUE(box.IsIntersecting(QelMathBox(behind, behind)));
  const QelMathPoint outside = curve->EvalPoint({0.5, 3, reference});
  EXPECT_FALSE(box.IsIntersecting(QelMathBox(outside, outside)));
  QelCrvParam nearest;
  double distance = 1;
  EXPECT_EQ(QelProjectPointOnCurve(behind, curve, curve->GetLimits(), 0, nearest, distance), 1);
  EXPECT_LE(distance, 1e-12);
  // The point is also at 0.25, but the parameter has to lie within the limits.
  EXPECT_NEAR(nearest.GetParam(), 5.25, 1e-9);
  QelReadRecord(*curve, QelWriteRecord(*curve));
  ExpectEnds(curve->GetLimits(), 4.5, 5, 5.5, 6);

  // However far away limits are given, it's the same part, and records have room for it.
  for (const double turns : {0.0, 1.0, -3.0, 2e4}) {
    curve->SetLimits({4.5 + 5 * turns, 5.5 + 5 * turns, reference});
    QelReadRecord(*curve, QelWriteRecord(*curve));
    ExpectEnds(curve->GetLimits(), 4.5, 5, 5.5, 6);
  }
}

TEST_F(QelNurbsCurveKvoTest, ClosedCurvesOfOneArcGoOnByWholeTurns) {
  const QelNurbsCurve* const curve =
      Definition{Knots(2, {5, 12}, {3, 3}, true), {{0, 0, 0}, {3, 4, 0}, {-3, 4, 0}}, {}}.Create(*factory);
  const QelEquationLock lock(curve);
  const QelMathFunctionX *x, *y, *z;
  curve->GetGlobalEquation(x, y, z);
  // The period is 7, from 5 to 12. So -3 is the same place as 11, two turns on, and 14 the same as
  // 7.
  for (const double t : {-3.0, 6.5, 11.0, 14.0}) {
    const QelMathPoint point(x->Eval(t), y->Eval(t), z->Eval(t));
    EXPECT_LE(curve->EvalPoint(curve->CreateParam(t)).DistanceTo(point), 1e-12) << t;
  }
}

TEST_F(QelNurbsCurveKvoTest, AnExtensionLeavesTheCurveAsItWas) {
  // (t, t^2): poles are known for any knots.
  const auto parabola = [](const std::vector<double>& values, int indexOffset) {
    std::vector<int> multiplicities(values.size(), 1);
    multiplicities.front() = multiplicities.back() = 3;
    Definition result{Knots(2, values, multiplicities, false, indexOffset), {}, {}};
    // The end knots count three times, so two more of each are put around the values.
    std::vector<double> flat(2, values.front());
    flat.insert(flat.end(), values.begin(), values.end());
    flat.insert(flat.end(), 2, values.back());
    for (std::size_t i = 0; i + 3 < flat.size(); ++i)
      result.poles.push_back({(flat[i + 1] + flat[i + 2]) / 2, flat[i + 1] * flat[i + 2], 0});
    return result;
  };
  QelNurbsCurve* const curve = parabola({0, 1, 3}, 0).Create(*factory);
  curve->SetLimits({0.5, 2, curve->GetParamReference()});
  {
    const QelEquationLock lock(curve);
    const QelMathFunctionX *x, *y, *z, *again;
    curve->GetEquation(1, x, y, z);
    // The offset of 2 tells that two arcs now come before arc 1, so 0 to 1 is still arc 1 and 1 to
    // 3 still arc 2. The new arcs are -1, 0 and 3.
    const Definition longer = parabola({-2, -1, 0, 1, 3, 4}, 2);
    curve->SetExtrapolated(longer.knots, 0, SetOf(longer.poles), nullptr);
    curve->GetEquation(1, again, y, z);
    // Whoever holds the equation of arc 1 may go on using it: it is the same object, not an equal
    // one.
    EXPECT_EQ(again, x);
  }
  const auto expectExtended = [curve] {
    for (const double t : {-1.5, 0.25, 2.0, 3.5})
      ExpectOrders(curve, t, {t, t * t, 0}, {{1, 2 * t, 0}}, 1e-14);
    // The limits are the ones set before the extension, while the greatest limits have grown to -2
    // and 4.
    ExpectEnds(curve->GetLimits(), 0.5, 1, 2, 2);
    ExpectEnds(curve->GetMaxLimits(), -2, -1, 4, 3);
    QelCrvLimits natural;
    EXPECT_TRUE(curve->GetUnextrapolatedLimits(natural));
    ExpectEnds(natural, 0, 1, 3, 2);
    EXPECT_TRUE(curve->IsExtrapolated(0));
    EXPECT_TRUE(curve->IsExtrapolated(1));
    EXPECT_FALSE(curve->IsExtrapolated(2));
  };
  expectExtended();
  const std::vector<unsigned char> record = QelWriteRecord(*curve);
  QelReadRecord(*curve, record);
  expectExtended();
  EXPECT_EQ(QelWriteRecord(*curve), record);

  unsigned char isExact = 1;
  // Version 1006 has no way to hold an extension, so the curve must say that something would be
  // lost.
  curve->GetImplKvo()->_IsStreamable(1006, isExact);
  EXPECT_EQ(isExact, 0);
  // The same parabola, but with an offset of -7 its one arc has number 8. None of the curve's own
  // arcs are in it, so it is no extension of them.
  const Definition apart = parabola({5, 6}, -7);
  EXPECT_EQ(ErrorCodeOf([&] { curve->SetExtrapolated(apart.knots, 0, SetOf(apart.poles), nullptr); }),
            0x20006u);
  expectExtended();
}

TEST_F(QelNurbsCurveKvoTest, LimitsLeaveOutWhatIsExtendedBehind) {
  QelKnotVector knots = Knots(2, {0, 1, 2, 3, 4}, {3, 1, 1, 1, 3}, false, 1);
  // With four arcs and an offset of 1, the numbers run from 0 to 3. One arc added behind puts the
  // end at 3, on arc 2; a right offset of 0 or -1 leaves out nothing. The arc added in front stays
  // within the limits each time.
  for (const auto& [rightOffset, end, endArc] : {std::tuple(1, 3.0, 2), {0, 4.0, 3}, {-1, 4.0, 3}}) {
    knots.SetRightIndexOffset(rightOffset);
    QelNurbsCurve* const curve = MakeWave(knots, false, QelMathPlane(), 10).Create(*factory);
    ExpectEnds(curve->GetLimits(), 0, 0, end, endArc);
    QelReadRecord(*curve, QelWriteRecord(*curve));
    EXPECT_EQ(curve->GetKnotVector()->GetRightIndexOffset(), rightOffset);
  }
}

// An arc that was cut off in front left the others their numbers, until they are told new ones.
TEST_F(QelNurbsCurveKvoTest, ArcsCanBeRenumbered) {
  QelKnotVector knots = Knots(2, {0, 1, 2, 3}, {3, 1, 1, 3}, false, -1);
  QelNurbsCurve* const curve = MakeWave(knots, false, QelMathPlane(), 10).Create(*factory);
  // Three arcs with an offset of -1 have the numbers 2 to 4.
  ExpectEnds(curve->GetLimits(), 0, 2, 3, 4);
  const QelMathBox third = curve->GetInternalMaxBoundingBox(3);
  // The offset is changed behind the curve's back, in its own knot vector. The call that follows
  // tells the curve, so that its limits and boxes go by the new numbers; the box of arc 3 is then
  // found under 2.
  const_cast<QelKnotVector*>(curve->GetKnotVector())->SetIndexOffset(0);
  curve->GetImplKvo()->UpdateAfterCleanNegativeOffsets(curve, -1, 0);
  ExpectEnds(curve->GetLimits(), 0, 1, 3, 3);
  EXPECT_EQ(curve->GetInternalMaxBoundingBox(2).GetLow().DistanceTo(third.GetLow()), 0);
}

TEST_F(QelNurbsCurveKvoTest, RefusesWhatIsNoCurve) {
  QelNurbsCurve* const curve = quarter.Create(*factory);
  const double infinite = std::numeric_limits<double>::infinity();
  const double one = 1;
  const QelKnotVector single(2, false, 1, &one, std::vector<int>{3}.data());
  const auto set = [&](const QelKnotVector& knots, const std::vector<double>& weights, int isRational) {
    curve->Set(knots, isRational, SetOf(quarter.poles), weights.empty() ? nullptr : weights.data(),
               QelKeepKnots);
  };
  // The quarter has three poles and one arc, which is what most cases go against. The weights 1,
  // -1, 1 add up to (1 - 2t)^2, which is zero at t = 0.5 although no single weight is.
  const struct {
    const char* what;
    std::function<void()> act;
    std::uint32_t code;
  } cases[] = {
      {"too few poles", [&] { set(bumps.knots, {}, 0); }, 0x20009},
      {"no arc", [&] { set(single, {}, 0); }, 0x20005},
      {"missing weights", [&] { set(quarter.knots, {}, 1); }, 0x20001},
      {"an infinite weight",
       [&] {
         set(quarter.knots, {1, infinite, 1}, 2);
       },
       0x20008},
      {"an infinite new weight", [&] { curve->SetWeight(2, infinite); }, 0x20008},
      {"weights that cancel out",
       [&] {
         set(quarter.knots, {1, -1, 1}, 1);
       },
       0x20008},
      {"no weight at an end", [&] { curve->SetWeight(3, 0); }, 0x20008},
      {"an infinite pole",
       [&] {
         curve->SetControlPoint(1, {0, 0, infinite});
       },
       0x20008},
      {"a pole that isn't there",
       [&] {
         curve->SetControlPoint(4, {0, 0, 0});
       },
       0x20006},
      {"an arc that isn't there",
       [&] {
         curve->EvalPoint({0, 2, curve->GetParamReference()});
       },
       0x20006},
      {"limits on no arc",
       [&] {
         curve->SetLimits({QelCrvParam(0, 0, curve->GetParamReference()), curve->GetEndLimit()});
       },
       0x20006},
  };
  const std::vector<unsigned char> record = QelWriteRecord(*curve);
  // The cases run one after another on the same curve, and the record afterwards shows that none
  // of them changed a bit of it.
  for (const auto& c : cases) EXPECT_EQ(ErrorCodeOf(c.act), c.code) << c.what;
  EXPECT_EQ(QelWriteRecord(*curve), record);
  curve->SetLimits({-0.5, 1.5, curve->GetParamReference()});  // beyond the ends
  // Limits beyond the knots are no error on an open curve. They are kept as given, and both belong
  // to the only arc.
  ExpectEnds(curve->GetLimits(), -0.5, 1, 1.5, 1);
}

TEST_F(QelNurbsCurveKvoTest, ModelsAskForContinuity) {
  // A triple knot at degree 3 only keeps the curve together; here the tangent breaks at it.
  // Without the check such a curve is still allowed.
  const Definition corner{Knots(3, {0, 1, 2}, {4, 3, 4}), bumps.poles, {}};
  const auto check = [this](const Definition& definition) {
    return ErrorCodeOf([&] { definition.Create(*factory, QelKeepKnots, 1); });
  };
  EXPECT_NE(corner.Create(*factory), nullptr);
  EXPECT_EQ(check(corner), 0x20008u);
  EXPECT_EQ(check(bumps), 0u);  // continuous in its tangent
  // The setting belongs to the factory and counts for what is created later. Now the tangent alone
  // isn't enough, and the double knot of the bumps is refused.
  QelRootSharedDataKvo::GetSharedData(factory.get())->DefineIsDoing(1);
  EXPECT_EQ(check(bumps), 0x20008u);
}

TEST_F(QelNurbsCurveKvoTest, PolesHoldTheCurveOnlyWithPositiveWeights) {
  QelNurbsCurve* const curve = quarter.Create(*factory);
  // In the middle the weights add up to 0.25 - 0.35 + 0.25 = 0.15 and x to 0.25 - 0.35 = -0.1, so
  // the point lies at about -0.67, left of all three poles. A box made from the poles alone would
  // miss it.
  curve->SetWeight(2, -0.7);
  const QelMathPoint top = curve->EvalPoint(curve->CreateParam(0.5));
  EXPECT_LT(top.GetX(), 0);
  EXPECT_TRUE(curve->GetInternalMaxBoundingBox(1).IsIntersecting(QelMathBox(top, top)));
  // A large weight in the middle puts no pole into the denominator.
  curve->SetWeight(2, 1000);
  EXPECT_LE(curve->GetBoundingBox().GetHigh().GetX(), 1 + 1e-5);
}

// Whatever was moved before it was saved, the same bits come back.
TEST_F(QelNurbsCurveKvoTest, AMovedPoleIsEvaluatedAsAfterLoading) {
  const Definition wave = MakeWave(Knots(3, {0, 1, 2}, {4, 1, 4}), true, QelMathPlane(), 10);
  QelNurbsCurve *const moved = wave.Create(*factory), *const loaded = wave.Create(*factory);
  // The move is large beside the other poles. A curve that only added the difference to what it
  // had worked out before would round otherwise than one built from the record.
  moved->SetControlPoint(1, {1000.1, 0.2, 0.3});
  QelReadRecord(*loaded, QelWriteRecord(*moved));
  // The samples include both ends and the knot at 1, where the arcs meet.
  for (int i = 0; i <= 50; ++i) {
    const QelMathPoint a = moved->EvalPoint(moved->CreateParam(i / 25.0));
    const QelMathPoint b = loaded->EvalPoint(loaded->CreateParam(i / 25.0));
    EXPECT_EQ(std::memcmp(&a, &b, sizeof a), 0) << i;
  }
}

TEST_F(QelNurbsCurveKvoTest, ReadsWhatItWrote) {
  QelNurbsCurve* const curve =
      MakeWave(Knots(3, {0, 1, 2}, {4, 1, 4}), false, QelMathPlane(), 10).Create(*factory);
  // The sizes are part of the format: a record of another length could not be read by others of
  // its version. Writing again after reading shows that nothing was lost.
  for (const auto& [version, size] : {std::pair(1006, 201u), {1007, 202u}, {1668, 206u}}) {
    const std::vector<unsigned char> record = QelWriteRecord(*curve, version);
    EXPECT_EQ(record.size(), size);
    QelReadRecord(*curve, record, version);
    EXPECT_EQ(QelWriteRecord(*curve, version), record);
  }
  const std::vector<unsigned char> record = QelWriteRecord(*curve);
  constexpr int kStartRank = 165, kLocalEnd = 177 + 6;
  // The first two damage the number of the starting arc: 3 on a curve of two arcs, then a huge one
  // through its highest byte. The third fills the exponent of the end parameter, in its last two
  // bytes, which makes it infinite or no number.
  for (const auto& [place, byte] :
       {std::pair(kStartRank, 3), {kStartRank + 3, 0x7F}, {kLocalEnd + 1, 0x7F}}) {
    std::vector<unsigned char> damaged = record;
    damaged[place] = static_cast<unsigned char>(byte);
    damaged[place - 1] |= place == kLocalEnd + 1 ? 0xF0 : 0;  // not finite
    EXPECT_THROW(QelReadRecord(*curve, damaged), QelKvoStreamError) << place;
  }
  EXPECT_EQ(QelWriteRecord(*curve), record);
}

TEST_F(QelNurbsCurveKvoTest, OnlyChangesOfShapeForgetTheClosure) {
  QelNurbsCurve* const curve = quarter.Create(*factory);
  // The quarter circle isn't closed at all. The 2 only serves as a mark that is easy to recognise
  // later.
  QelKvoDebug::Services()._QelKvoPeriodicityManager_SetInfo(curve, {1, 2});
  curve->ApplyTransformation(QelMathTransformation(QelMathO, 2.5));
  curve->SetLimits({0.25, 0.5, curve->GetParamReference()});
  QelReadRecord(*curve, QelWriteRecord(*curve));
  QelTransfoManager manager(QelMathTransformation(QelMathO, 2.5), factory.get(), QelMovedCopies);
  EXPECT_EQ(GetClosure(static_cast<QelCurve*>(manager.ReadImage(curve))), 2);
  EXPECT_EQ(GetClosure(curve), 2);
  // Moving a pole can open a curve, so what was known of its closure no longer holds.
  curve->SetControlPoint(1, {1, 1, 1});
  EXPECT_EQ(GetClosure(curve), -1);
}

TEST_F(QelNurbsCurveKvoTest, ParametersGrowWithTheCurve) {
  const QelNurbsCurve* const curve = bumps.Create(*factory, QelRescaleKnots);
  double coefficient, shift;
  curve->GetParameterization(coefficient, shift);
  for (const bool paramsGrow : {false, true}) {
    QelTransfoManager manager(QelMathTransformation(QelMathO, 2), factory.get(), QelMovedCopies);
    // Decides whether the knots of the copy double together with its size or stay as they are. The
    // coefficient has to follow, as it still refers to the knots first given.
    manager.SetIsoSimilitudeFixed(paramsGrow);
    const auto* const copy = static_cast<QelNurbsCurve*>(manager.ReadImage(curve));
    const double growth = paramsGrow ? 2 : 1;
    ExpectKnots(copy, 0, growth * curve->GetEndLimit().GetParam(), growth * coefficient);
    // Compared exactly: end and greatest limit must be stretched alike, or rounding would leave
    // the copy slightly short of its own end.
    EXPECT_TRUE(copy->GetEndLimit() == copy->GetMaxLimits().GetHigh());
  }
}

// What is asked arc by arc takes time with the number of arcs, not with its square.
TEST(QelNurbsCurve, LongOnesAreUnlockedAtOnce) {
  const QelFactoryOwner factory(QelCreateKvoContainer(0, 1.0));
  const auto ticksFor = [&](int arcs) {
    QelKnotVector knots(2);
    knots.SetUniformKnotVector(2, false, arcs, 0, 1, 0);
    std::vector<QelMathPoint> poles;
    for (int i = 0; i < knots.GetNumberOfVertices(); ++i) poles.emplace_back(i, std::sin(i), 0);
    const QelCurve* const curve = factory->CreateNurbsCurve(knots, 0, SetOf(poles), nullptr, QelKeepKnots);
    // The time starts after the curve is made, so only locking, asking for an equation and
    // unlocking are measured, once for each arc.
    const std::clock_t start = std::clock();
    for (int arc = 1; arc <= arcs; ++arc) {
      const QelEquationLock lock(curve);
      const QelMathFunctionX* functions[3];
      curve->GetEquation(arc, functions[0], functions[1], functions[2]);
    }
    return std::clock() - start;
  };
  const std::clock_t few = ticksFor(3000);
  // Ten times the arcs should take about ten times as long. The factor of 40 leaves room for an
  // uneven machine but still tells it from the square, which would be about 100.
  EXPECT_LT(ticksFor(30000), 40 * few);
}

}  // namespace
