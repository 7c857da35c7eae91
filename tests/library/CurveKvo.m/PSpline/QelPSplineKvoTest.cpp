/*
 * Checks curves in surface parameters that interpolate given data: cubic arcs from points and
 * tangents, quintic ones when second derivatives are given too. Much of the data comes from a wave
 * with known derivatives, so a curve can still be compared with it after being extended, split or
 * cut. A small cubic with a jump of its second derivative serves where exact values count. Points
 * are counted from the first one present, while arcs added in front get the numbers 0 and below.
 */
#include "library/CurveKvo.m/PSpline/QelPSplineKvo.h"

#include <gtest/gtest.h>

#include <algorithm>
#include <cmath>
#include <vector>

#include "library/CurveKvo.m/QelPCurveChecks.h"
#include "library/QelClassTest.h"
#include "library/QelGeometryChecks.h"
#include "library/QelTestRecord.h"
#include "platform/functions/QelMathFunctionX.h"
#include "platform/interfaces/QelEquationLock.h"
#include "platform/interfaces/QelPlane.h"
#include "platform/mathematics/QelKvoStreamError.h"
#include "platform/mathematics/QelMathPlane.h"
#include "platform/mathematics/QelMathSetOfPointsND.h"
#include "platform/mathematics/QelMathTransformation1D.h"
#include "platform/mathematics/QelMathTransformation2D.h"
#include "platform/objects/QelCrvEvalCommand.h"
#include "platform/objects/QelKvoQueryManager.h"
#include "platform/objects/QelRootSharedDataKvo.h"
#include "platform/objects/QelTestSupport.h"
#include "platform/objects/QelTransfoManager.h"
#include "platform/stream/LimitCompactInfo.h"

namespace {

constexpr unsigned kCompact = 0x100000;

// Points with all that belongs to them, as the creation methods take them. U and V stand in the components 1
// and 0.
struct Samples {
  QelMathSetOfPointsND params{1}, points{2}, tangents{2}, seconds{2};

  void Add(double t, const QelMathVector2D& point, const QelMathVector2D& tangent,
           const QelMathVector2D& second) {
    params.AddPoint(&t);
    Append(points, point);
    Append(tangents, tangent);
    Append(seconds, second);
  }
  // Turns the pair round, so that creation has to heed the component indices and can't succeed by
  // reading u and v in their usual order.
  static void Append(QelMathSetOfPointsND& set, const QelMathVector2D& value) {
    const double turned[] = {value[1], value[0]};
    set.AddPoint(turned);
  }
  QelPSpline* Create(QelGeoFactory& factory, QelSurface* support) const {
    // 1 and 0 are the components of u and v, to match Append. The calls of InsertPoint below pass
    // 0 and 1, as their arrays start with u.
    return factory.CreatePSpline(&params, &points, &tangents, &seconds, 1, 0, support);
  }
  QelPSpline* CreateCubic(QelGeoFactory& factory, QelSurface* support) const {
    QelMathSetOfPointsNDWithVectors set(2);
    for (int i = 0; i < points.GetNumberOfPoints(); ++i) {
      // Turns the components back, as this set goes to a creation method that gets no indices.
      const double *const p = points.GetPoint(i), *const d = tangents.GetPoint(i);
      const double point[] = {p[1], p[0]}, tangent[] = {d[1], d[0]};
      set.AddPoint(point, tangent);
    }
    // The parameters have dimension 1, so the address of the first one serves as an array of them
    // all.
    return factory.CreatePSpline(&set, params.GetPoint(0), support);
  }
};

// (60 + 25 cos 0.35 t, 30 + 4 t + 10 sin 0.35 t), with derivatives.
void EvalWave(double t, QelMathVector2D (&orders)[3]) {
  // Each derivative brings a factor w. At t = 0 the point is (85, 30), the tangent (0, 7.5) and
  // the second derivative (-3.0625, 0).
  constexpr double w = 0.35;
  const double c = std::cos(w * t), s = std::sin(w * t);
  orders[0] = {60 + 25 * c, 30 + 4 * t + 10 * s};
  orders[1] = {-25 * w * s, 4 + 10 * w * c};
  orders[2] = {-25 * w * w * c, -10 * w * w * s};
}

Samples SampleWave(const std::vector<double>& params) {
  Samples samples;
  for (const double t : params) {
    QelMathVector2D orders[3];
    EvalWave(t, orders);
    samples.Add(t, orders[0], orders[1], orders[2]);
  }
  return samples;
}

class QelPSplineKvoTest : public QelClassTest {
 protected:
  QelPSpline* CreateWave() { return SampleWave({0, 1, 2, 3, 4, 5, 6}).Create(*factory, plane); }
  // Cubic, with a jump of the second derivative in the middle.
  QelPSpline* CreateBend() {
    // The first arc is the line v = t. The second rises by 2 with a slope of 1 at both ends, so v
    // = 1 + s + 3 s^2 - 2 s^3 with s = t - 1, and its second derivative falls from 6 to -6. At t =
    // 1 it therefore jumps from 0 to 6.
    Samples samples;
    samples.Add(0, {0, 0}, {0, 1}, {});
    samples.Add(1, {0, 1}, {0, 1}, {});
    samples.Add(2, {0, 3}, {0, 1}, {});
    return samples.CreateCubic(*factory, plane);
  }
  static void ExpectWave(const QelPCurve* curve) {
    // Goes over the maximal limits, so that arcs outside of the limits are compared too.
    const auto [low, high] = curve->GetMaxLimits().GetExtremities();
    for (int i = 0; i <= 100; ++i) {
      const double t = low + i * (high - low) / 100;
      QelMathVector2D orders[3], d1;
      EvalWave(t, orders);
      QelSurParam place;
      curve->EvalUV(curve->CreateParam(t),
                    QelCrvEvalCommand::EvalPoint | QelCrvEvalCommand::EvalFirstDerivative, place, &d1);
      const auto [u, v] = place.GetParams();
      // A quintic that fits all data at both ends of an arc of length 1 is off in u by at most 25
      // * 0.35^6 / (720 * 64), about 1e-6. Samples further apart would need a wider tolerance.
      EXPECT_LE((QelMathVector2D(u, v) - orders[0]).Norm(), 2e-6) << t;
      EXPECT_LE((d1 - orders[1]).Norm(), 4e-6) << t;
    }
  }
  static double GetV(const QelPCurve* curve, double t) {
    return curve->EvalPointUV(curve->CreateParam(t)).GetParams()[1];
  }

  QelPlane* const plane = factory->CreatePlane(QelMathPlane());
};

TEST_F(QelPSplineKvoTest, IsAPCurve) {
  for (const bool isQuintic : {false, true}) {
    SCOPED_TRACE(isQuintic ? "quintic" : "cubic");
    QelCheckPCurves(
        [isQuintic](QelGeoFactory& made, QelSurface* support, const QelSurLimits& room) {
          const auto [u0, v0, u1, v1] = room.GetExtremities();
          const QelMathVector2D middle(0.5 * (u0 + u1), 0.5 * (v0 + v1));
          const double a = 0.49 * (u1 - u0), b = 0.49 * (v1 - v0);
          Samples samples;
          for (const double t : {0.0, 0.7, 1.5, 2.2, 3.0, 4.1, 5.0}) {
            // The samples follow an ellipse inside the room and stop at 5, short of a full turn.
            // Its second derivative is the radius with its sign changed.
            const QelMathVector2D radius(a * std::cos(t), b * std::sin(t));
            samples.Add(t, middle + radius, {-a * std::sin(t), b * std::cos(t)}, -radius);
          }
          return isQuintic ? samples.Create(made, support) : samples.CreateCubic(made, support);
        },
        {.findsParams = false});
  }
}

TEST_F(QelPSplineKvoTest, GoesThroughItsData) {
  QelPSpline* const curve = CreateWave();
  ExpectWave(curve);
  for (const double rounding : {0.0, 5e-11, -5e-11}) {
    // A limit that misses a knot by 5e-11 to the outside falls on the knot: 2 - 5e-11 becomes 2 in
    // arc 3, not a sliver of arc 2. The same distance to the inside is kept, hence max and min.
    curve->SetLimits(Limits(curve, 2 - rounding, 4 + rounding));
    ExpectEnds(curve->GetLimits(), std::max(2.0, 2 - rounding), 3, std::min(4.0, 4 + rounding), 4);
  }

  const QelPSpline* const bend = CreateBend();
  EXPECT_NEAR(GetV(bend, 0.6), 0.6, 1e-15);
  QelMathVector2D second;
  bend->GetSecondDerivative(2, second);
  EXPECT_NEAR(second[1], 6, 1e-14);  // of the arc behind
  bend->GetSecondDerivative(3, second);
  EXPECT_NEAR(second[1], -6, 1e-14);
}

TEST_F(QelPSplineKvoTest, IsExtendedAndCut) {
  QelPSpline* curve = CreateWave();
  // The last sample is the point at 0, where the curve begins. The two new arcs get the numbers -1
  // and 0, and the limits don't follow them.
  const Samples inFront = SampleWave({-2, -1, 0});
  curve->Extrapol(&inFront.params, &inFront.points, &inFront.tangents, &inFront.seconds, 1, 0);
  ExpectWave(curve);
  ExpectEnds(curve->GetMaxLimits(), -2, -1, 6, 6);
  ExpectEnds(curve->GetLimits(), 0, 1, 6, 6);
  EXPECT_EQ(curve->GetParameter(1), -2);

  QelMathVector2D orders[3];
  EvalWave(2.5, orders);
  const auto insert = [&](int after, double t) {
    return curve->InsertPoint(after, t, &orders[0][0], &orders[1][0], &orders[2][0], 0, 1);
  };
  // Points 5 and 6 now stand at 2 and 3, and a new parameter must lie strictly between its
  // neighbours. There are nine points, so nothing can follow a tenth.
  EXPECT_FALSE(insert(5, 2));
  EXPECT_FALSE(insert(5, 3));
  EXPECT_FALSE(insert(10, 7));
  EXPECT_TRUE(insert(5, 2.5));
  ExpectWave(curve);
  // The new point splits arc 3, so the arcs behind it move up by one and the end lies in arc 7.
  ExpectEnds(curve->GetMaxLimits(), -2, -1, 6, 7);

  curve->SetLimits(Limits(curve, 2.1, 4));
  const QelEquationLock lock(curve);
  const QelMathFunctionX *u, *v;
  curve->GetGlobalEquationUV(u, v);
  EXPECT_TRUE(curve->ReduceToLimits(Limits(curve, 2.2, 4.6), 1));
  ExpectWave(curve);
  // Left are the points at 2.2, 2.5, 3, 4 and 4.6, the outer two made by the cut. The low limit
  // moves from 2.1 to 2.2, while the high one stays at 4.
  EXPECT_EQ(curve->GetNumberOfPoints(), 5);
  ExpectEnds(curve->GetMaxLimits(), 2.2, 3, 4.6, 6);
  ExpectEnds(curve->GetLimits(), 2.2, 3, 4, 5);
  curve->GetGlobalEquationUV(u, v);
  EvalWave(2.3, orders);
  EXPECT_NEAR(u->Eval(2.3), orders[0][0], 2e-6);
  QelCheckRecordAndDump(*factory, *curve);

  const std::vector<unsigned char> record = QelWriteRecord(*curve);
  EXPECT_FALSE(curve->ReduceToLimits(Limits(curve, 4.6, 4.6), 1));
  EXPECT_EQ(QelWriteRecord(*curve), record);
  // Whole arcs, for a query that cuts to what is in use.
  QelKvoQueryManager manager;
  manager.QueryKind = QelKvoCutLimits;
  static_cast<QelPSplineKvo&>(*curve->GetImplKvo()).PropagateQuery(nullptr, Limits(curve, 2.7, 3.1), manager);
  // 2.7 lies in the arc from 2.5 to 3 and 3.1 in the one from 3 to 4, so these two stay whole.
  ExpectEnds(curve->GetMaxLimits(), 2.5, 4, 4, 5);
  ExpectWave(curve);
}

TEST_F(QelPSplineKvoTest, ACutCubicKeepsItsShape) {
  QelPSpline* const bend = CreateBend();
  const double at = GetV(bend, 0.75);
  // A part of a cubic is a cubic, so a cut inside an arc must not raise the degree.
  EXPECT_TRUE(bend->ReduceToLimits(Limits(bend, 0.5, 1), 1));
  EXPECT_EQ(bend->GetInterpolationDegree(), 3);
  EXPECT_NEAR(GetV(bend, 0.75), at, 1e-15);
  ExpectEnds(bend->GetLimits(), 0.5, 1);
}

TEST_F(QelPSplineKvoTest, ChangesOfItsData) {
  QelPSpline* const curve = CreateBend();
  QelRootSharedDataKvo* const data = QelRootSharedDataKvo::GetSharedData(factory.get());
  // The setting belongs to data shared through the factory and lasts until it is put back to 0,
  // which has to happen before the changes that are meant to succeed.
  data->DefineIsDoing(1);  // asks for continuous curvature
  EXPECT_NE(ErrorCodeOf([&] { curve->SetPoint(2, {5, 5, nullptr}); }), 0u);
  EXPECT_NE(ErrorCodeOf([&] { curve->SetParameter(2, 1.5); }), 0u);
  curve->SetPointUnchecked(2, {0, 2, nullptr});
  EXPECT_EQ(GetV(curve, 1), 2);
  data->DefineIsDoing(0);

  EXPECT_EQ(ErrorCodeOf([&] { curve->SetTangent(4, {1, 1}); }), 0x20006u);
  curve->SetSecondDerivative(1, {3, 4});
  // Points, tangents and second derivatives at both ends are six conditions for an arc, more than
  // a cubic can meet, so the degree goes up to 5. The points themselves stay.
  EXPECT_EQ(curve->GetInterpolationDegree(), 5);
  QelMathVector2D second;
  curve->GetSecondDerivative(1, second);
  EXPECT_EQ(second[1], 4);
  EXPECT_EQ(GetV(curve, 2), 3);

  // The limits stay, as far as the curve still reaches.
  curve->SetParameter(1, -1);
  // An earlier start widens just the maximal limits, whereas the earlier end below pulls the high
  // limit from 2 to 1.5.
  ExpectEnds(curve->GetLimits(), 0, 2);
  curve->SetParameter(3, 1.5);
  ExpectEnds(curve->GetLimits(), 0, 1.5);
  EXPECT_EQ(GetV(curve, 1.5), 3);
  const double place[] = {9, 8};  // new ends are limits
  EXPECT_TRUE(curve->InsertPoint(3, 2, place, place, place, 0, 1));
  EXPECT_TRUE(curve->InsertPoint(0, -3, place, place, place, 0, 1));
  // The curve is quintic by now, and a point without a second derivative is refused.
  EXPECT_EQ(ErrorCodeOf([&] { curve->InsertPoint(0, -4, place, place, nullptr, 0, 1); }), 0x20001u);
  ExpectEnds(curve->GetLimits(), -3, 2);
}

TEST_F(QelPSplineKvoTest, RefusesWhatIsNoCurve) {
  const Samples one = SampleWave({0}), two = SampleWave({0, 1});
  // Taken before the refused calls, to compare with the count after them.
  const unsigned count = GetCount();
  const auto create = [&](const QelMathSetOfPointsND& params, const QelMathSetOfPointsND& seconds,
                          QelSurface* support) {
    // Points and tangents are those of two samples throughout, so each call below has a single
    // misfit.
    return ErrorCodeOf(
        [&] { factory->CreatePSpline(&params, &two.points, &two.tangents, &seconds, 1, 0, support); });
  };
  EXPECT_EQ(create(one.params, two.seconds, plane), 0x20002u);
  EXPECT_EQ(create(two.points, two.seconds, plane), 0x20002u);  // of dimension 2
  EXPECT_EQ(create(two.params, one.seconds, plane), 0x20002u);
  EXPECT_EQ(create(two.params, two.seconds, nullptr), 0x20001u);
  EXPECT_EQ(GetCount(), count);
}

TEST_F(QelPSplineKvoTest, KeepsAllInEveryRecord) {
  QelPSpline* const cut = CreateWave();
  EXPECT_TRUE(cut->ReduceToLimits(Limits(cut, 2, 5), 0));
  QelPSpline* const smooth = SampleWave({0, 1}).CreateCubic(*factory, plane);
  const Samples inFront = SampleWave({-2, -1, 0});
  smooth->Extrapol(&inFront.params, &inFront.points, &inFront.tangents, &inFront.seconds, 1, 0);
  const double place[] = {9, 8};
  EXPECT_TRUE(smooth->InsertPoint(1, -1.5, place, place, place, 0, 1));
  EXPECT_EQ(smooth->GetInterpolationDegree(), 5);
  // The knot vector still knows that the curve began as a cubic, although its arcs are quintic
  // now.
  EXPECT_EQ(smooth->GetKnotVector()->GetOriginalDegree(), 3);
  const_cast<QelKnotVector*>(smooth->GetKnotVector())->SetIsUniform(true);
  // Nothing is left but a part of what was added.
  QelPSpline* const added = SampleWave({0, 1}).Create(*factory, plane);
  const Samples longer = SampleWave({-4, -3, -2, -1, 0});
  added->Extrapol(&longer.params, &longer.points, &longer.tangents, &longer.seconds, 1, 0);
  // The arcs -3 and -2 remain, so the record has to carry negative arc numbers and a curve that
  // has lost arc 1.
  EXPECT_TRUE(added->ReduceToLimits(Limits(added, -4, -2), 0));
  for (const QelPSpline* const curve : {cut, CreateBend(), smooth, added}) {
    QelCheckRecordAndDump(*factory, *curve);
    for (const auto& [version, options] : {std::pair(1710, 0u), {1710, kCompact}, {1667, 0u}}) {
      const QelTestRecord record(*curve, version, options);
      QelPSpline* const copy = CreateWave();
      EXPECT_EQ(record.Read(*copy, version, options), record.bytes.size());
      EXPECT_TRUE(*copy->GetKnotVector() == *curve->GetKnotVector());
      EXPECT_EQ(QelWriteRecord(*copy), QelWriteRecord(*curve));

      // Goes through the same bytes again for the limits alone. The stream needs the version and
      // options they were written with before anything is read.
      QelKvoStream again(record.bytes.data(), record.bytes.size());
      again.GetImpl()->SetVersion(version);
      again.GetImpl()->SetOptions(options);
      QelListPtrQelIKvoObject links = record.links;
      LimitCompactInfo limits;
      copy->GetImplKvo()->SpecificUnstreamLimitsForIncrementalStream(again.GetImpl(), links, limits);
      EXPECT_EQ(limits.arcs[1], curve->GetMaxLimits().GetHigh().GetArcNumber());
      EXPECT_EQ(limits.values[1], curve->GetMaxLimits().GetHigh().GetLocalParam());
    }
  }
  const std::vector<unsigned char> plain = QelTestRecord(*CreateWave(), 1710, kCompact).bytes;
  EXPECT_EQ(plain[0], 0xF9);
  // Seven points take seven doubles each: the parameter and two components for the point, the
  // tangent and the second derivative. Three bytes come on top.
  EXPECT_EQ(plain.size(), 3 + 7 * 7 * sizeof(double));
}

// Parameters that are lengths grow with the curve; its tangents then don't.
TEST_F(QelPSplineKvoTest, SimilitudesCarryTheParameters) {
  QelPSpline* const curve = CreateWave();
  QelMathTransformation2D map;
  // Maps u to 3 - 2 u and v to 2 v + 5, which doubles lengths and mirrors u.
  map.SetCoef(-2, 0, 0, 2, 3, 5);
  QelTransfoManager manager(QelMathTransformation(QelMathO, 2), factory.get(), QelMovedCopies);
  manager.SetIsoSimilitudeFixed(true);
  QelMathTransformation1D params;
  static_cast<QelPSplineKvo&>(*curve->GetImplKvo()).ApplyTransformation2D(&manager, map, &params);
  EXPECT_EQ(params.Apply(1), 2);
  ExpectEnds(curve->GetLimits(), 0, 12);
  for (const double t : {0.0, 2.3, 6.0}) {
    QelMathVector2D orders[3], d[2];
    EvalWave(t, orders);
    QelSurParam place;
    curve->EvalUV(curve->CreateParam(2 * t), QelCrvEvalCommand::EvalUpToSecondDerivative, place, &d[0],
                  &d[1]);
    // The parameter doubles along with the lengths. A tangent is thus multiplied by 2 and divided
    // by 2, which leaves the changed sign in u; a second derivative is multiplied by 2 and divided
    // by 4. Its tolerance is wider, as interpolation follows second derivatives less closely.
    EXPECT_NEAR(place.GetParams()[0], 3 - 2 * orders[0][0], 4e-6);
    EXPECT_NEAR(d[0][0], -orders[1][0], 4e-6);
    EXPECT_NEAR(d[1][1], orders[2][1] / 2, 1e-4);
  }
}

}  // namespace
