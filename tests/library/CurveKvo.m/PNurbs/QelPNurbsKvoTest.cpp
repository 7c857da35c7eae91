/*
 * Checks NURBS curves drawn in the parameters of a surface: creation, evaluation, boxes,
 * extension, cutting, records and equivalents in space. The fixture turns short lists of knots,
 * points and weights into curves, by default on one plane. Several tests change a curve step by
 * step, so later expectations rest on the calls before them. Arcs carry numbers that an index
 * offset shifts, so ends are often compared as a parameter together with its arc.
 */
#include "library/CurveKvo.m/PNurbs/QelPNurbsKvo.h"

#include <gtest/gtest.h>

#include <cmath>
#include <numbers>
#include <string>
#include <vector>

#include "library/CurveKvo.m/QelPCurveChecks.h"
#include "library/QelClassTest.h"
#include "library/QelGeometryChecks.h"
#include "library/QelTestRecord.h"
#include "library/SurfaceKvo.m/QelTestSurfaces.h"
#include "platform/framework/QelKvoOutput.h"
#include "platform/functions/QelMathFunctionX.h"
#include "platform/interfaces/QelEquationLock.h"
#include "platform/interfaces/QelGeometryCodes.h"
#include "platform/interfaces/QelNurbsSurface.h"
#include "platform/interfaces/QelPlane.h"
#include "platform/mathematics/QelMathGridOfPoints.h"
#include "platform/mathematics/QelMathOBB.h"
#include "platform/mathematics/QelMathPlane.h"
#include "platform/objects/QelKvoQueryManager.h"
#include "platform/objects/QelParameterizationOption.h"
#include "platform/objects/QelSetOfCrvParams.h"
#include "platform/objects/QelTestSupport.h"

namespace {

constexpr unsigned kCompact = 0x4000000;

// The left offset counts the arcs in front of arc 1: with an offset of 1 the knots 0 to 4 bound
// the arcs 0 to 3. Both lists must be equally long, as only the size of values is passed on.
QelKnotVector Knots(int degree, const std::vector<double>& values, const std::vector<int>& multiplicities,
                    bool isPeriodic = false, int leftOffset = 0, int rightOffset = 0) {
  QelKnotVector knots(degree, isPeriodic, static_cast<int>(values.size()), values.data(),
                      multiplicities.data(), leftOffset);
  knots.SetRightIndexOffset(rightOffset);
  return knots;
}

class QelPNurbsKvoTest : public QelClassTest {
 protected:
  // Empty weights make a polynomial curve. Points come as u, v pairs; a curve that isn't periodic
  // needs as many as the multiplicities add up to, less degree + 1: {3, 1, 1, 1, 3} of degree 2
  // takes 9 - 3 = 6.
  QelPNurbs* Create(QelKnotVector knots, const std::vector<double>& uv,
                    const std::vector<double>& weights = {}, QelSurface* support = nullptr) {
    return factory->CreatePNurbs(knots, !weights.empty(), uv.data(), weights.data(),
                                 support ? support : plane, QelKeepKnots, 0);
  }
  // Four arcs, of which the first and the last one are extrapolated.
  QelPNurbs* CreateExtrapolated() {
    return Create(Knots(2, {0, 1, 2, 3, 4}, {3, 1, 1, 1, 3}, false, 1, 1),
                  {10, 10, 20, 40, 45, 55, 70, 30, 95, 45, 120, 20});
  }
  // A whole one of radius 1 about the origin.
  QelPNurbs* CreateCircle() {
    // The weight of a corner is the cosine of half its arc's angle, here of 45 degrees, which
    // makes each quarter an exact piece of the circle. The double knots put t = 1, 2 and 3 on the
    // quarter turns.
    const double h = std::numbers::sqrt2 / 2;
    return Create(Knots(2, {0, 1, 2, 3, 4}, {3, 2, 2, 2, 3}),
                  {1, 0, 1, 1, 0, 1, -1, 1, -1, 0, -1, -1, 0, -1, 1, -1, 1, 0}, {1, h, 1, h, 1, h, 1, h, 1});
  }
  static void ExpectPlace(const QelPCurve* curve, double t, double u, double v, double tolerance = 1e-13) {
    const auto [foundU, foundV] = curve->EvalPointUV(curve->CreateParam(t)).GetParams();
    EXPECT_NEAR(foundU, u, tolerance) << "at " << t;
    EXPECT_NEAR(foundV, v, tolerance) << "at " << t;
  }

  // The factory comes from the base class, which is constructed before this member.
  QelPlane* const plane = factory->CreatePlane(QelMathPlane());
};

TEST_F(QelPNurbsKvoTest, IsAPCurve) {
  const std::vector<double> values{0, 0.7, 1.5, 3, 3.8, 5};
  const struct {
    const char* form;
    QelKnotVector knots;
    bool isRational;
  } cases[] = {
      {"rational", Knots(3, values, {4, 1, 2, 1, 1, 4}), true},
      {"of degree 5", Knots(5, {0, 1, 2.5}, {6, 2, 6}), false},
      {"periodic", Knots(3, values, {1, 1, 1, 1, 1, 1}, true), false},
      {"extended", Knots(2, values, {3, 1, 1, 1, 1, 3}, false, 1, 2), true},
  };
  for (const auto& c : cases) {
    SCOPED_TRACE(c.form);
    QelCheckPCurves(
        [&c](QelGeoFactory& made, QelSurface* support, const QelSurLimits& room) {
          const auto [u0, v0, u1, v1] = room.GetExtremities();
          const int count = c.knots.GetNumberOfVertices();
          std::vector<double> uv, weights;
          for (int i = 0; i < count; ++i) {
            // Open curves divide by one more than the count, so that the last point stops short of
            // the first: 9 vertices stand 36 degrees apart and end at 288. A periodic curve closes
            // by itself and spreads its points over the full turn.
            const double angle = Qel2PI * i / (count + (c.knots.IsPeriodic() ? 0 : 1));
            // The factor 0.49 keeps the points just inside the room. As the weights lie between
            // 0.5 and 1.5, and so are positive, the curve stays within the hull of its points.
            uv.push_back(0.5 * (u0 + u1) + 0.49 * (u1 - u0) * std::cos(angle));
            uv.push_back(0.5 * (v0 + v1) + 0.49 * (v1 - v0) * std::sin(angle));
            weights.push_back(1 + 0.5 * std::sin(1.7 * i));
          }
          QelKnotVector knots = c.knots;
          return made.CreatePNurbs(knots, c.isRational, uv.data(), weights.data(), support, QelKeepKnots);
        },
        {.findsParams = false});
  }
}

// One can't tell from the functions that their quotients have no pole.
TEST_F(QelPNurbsKvoTest, HasAnOrientedBoxOnARationalSurface) {
  const double weights[] = {1, 2, 0.5, 1, 0.5, 1, 1, 2, 2, 0.7, 0.5, 1, 1, 2, 1, 0.5};
  const QelKnotVector cubic = Knots(3, {0, 1}, {4, 4});
  QelMathGridOfPoints poles(4, 4);
  for (int i = 0; i < 4; ++i)
    for (int j = 0; j < 4; ++j) poles.SetPoint({10.0 * i + j, 10.0 * j - i, 3.0 * ((i * j) % 3)}, i, j);
  QelSurface* const support = factory->CreateNurbsSurface(cubic, cubic, 1, poles, weights, QelKeepKnots, 0);
  const QelPNurbs* const curve =
      Create(cubic, {0.1, 0.2, 0.4, 0.9, 0.6, 0.1, 0.9, 0.8}, {1, 2, 0.5, 1}, support);
  QelMathOBB box;
  ASSERT_EQ(curve->GetAdvancedBoundingBox(box), 0);
  // The poles reach from 0 to 33 in x, from -3 to 30 in y and from 0 to 6 in z, and positive
  // weights keep the surface among them. A bound of 40 is generous, but still refuses a box that
  // has run off.
  for (int k = 0; k < 3; ++k) EXPECT_LT(box.GetBox().GetHalfLength(k), 40);
  // Ten additions of 0.1 give slightly less than 1, so the end is sampled too, but for rounding.
  for (double t = 0; t <= 1; t += 0.1) EXPECT_TRUE(QelHolds(box, curve->EvalPoint(curve->CreateParam(t))));
}

// On a cylinder u goes on where it starts again.
TEST_F(QelPNurbsKvoTest, RunsThroughTheSeam) {
  TestCylinder& cylinder = TestCylinder::CreateIn(*factory, QelMathO, QelMathVector(10, 0, 0),
                                                  QelMathVector(0, 10, 0), 0, Qel2PI, 1);
  const QelPNurbs* const curve =
      Create(Knots(1, {0, 1}, {2, 2}), {Qel2PI - 0.5, 3, Qel2PI + 0.5, 3}, {}, cylinder.Get());
  ExpectPoint(curve, 0.5, cylinder.Get()->EvalPoint(cylinder.Get()->CreateParam(0, 3)));
  const QelMathBox box = curve->GetBoundingBox();
  for (const double t : {0.0, 0.5, 1.0}) {
    const QelMathPoint point = curve->EvalPoint(curve->CreateParam(t));
    EXPECT_TRUE(box.IsIntersecting(QelMathBox(point, point))) << t;
  }
  // The ends lie 0.5 radians to either side of the seam, where x is 10 cos 0.5, about 8.78. A low
  // x above 8 means a box of the short arc, not of the whole circle.
  EXPECT_GT(box.GetLow().GetX(), 8);
}

TEST_F(QelPNurbsKvoTest, FollowsItsControlPoints) {
  QelPNurbs* const arc =
      Create(Knots(2, {0, 1}, {3, 3}), {1, 0, 1, 1, 0, 1}, {1, std::numbers::sqrt2 / 2, 1});
  ExpectPlace(arc, 0.5, std::numbers::sqrt2 / 2, std::numbers::sqrt2 / 2);
  // Points count from 1, so 2 is the corner. With weight 1 the middle is 0.25 (1, 0) + 0.5 (1, 1)
  // + 0.25 (0, 1) = (0.75, 0.75).
  arc->SetOneWeight(2, 1);
  ExpectPlace(arc, 0.5, 0.75, 0.75);
  arc->SetOneControlPoint(2, {3, 5, nullptr});
  ExpectPlace(arc, 0.5, 1.75, 2.75);
  EXPECT_EQ(arc->GetOneControlPoint(2).GetParams()[1], 5);
  EXPECT_EQ(arc->GetNumberOfControlPoints(), 3);

  // A refused definition leaves the curve alone.
  QelKnotVector knots = Knots(1, {0, 1}, {2, 2});
  const double uv[] = {7, 7, 8, 8};
  // The missing support is what gets refused; the same data succeed below with the plane.
  EXPECT_EQ(ErrorCodeOf([&] { arc->Set(knots, 0, uv, nullptr, nullptr, QelKeepKnots); }), 0x20001u);
  ExpectPlace(arc, 0.5, 1.75, 2.75);
  arc->Set(knots, 0, uv, nullptr, plane, QelKeepKnots);
  ExpectPlace(arc, 0.5, 7.5, 7.5);
  // The curve is polynomial now, so the weight isn't taken over and reads as 1.
  arc->SetOneWeight(2, 5);
  EXPECT_EQ(arc->GetOneWeight(2), 1);
}

TEST_F(QelPNurbsKvoTest, BoxesAreThoseOfTheCurve) {
  const auto [u0, v0, u1, v1] = CreateCircle()->GetBoundingBoxUV().GetExtremities();
  // The low ends are negated, so that all four are distances from the centre. Below 1 the box
  // would cut off a part of the circle.
  for (const double end : {-u0, -v0, u1, v1}) {
    EXPECT_GE(end, 1);
    EXPECT_LE(end, 1 + 1e-6);
  }
}

// Equations that are in use live on, and stay those of their arcs.
TEST_F(QelPNurbsKvoTest, AnExtensionLeavesTheCurveAsItWas) {
  QelPNurbs* const curve = Create(Knots(1, {0, 1, 2}, {2, 1, 2}), {0, 0, 1, 5, 2, 3});
  const QelEquationLock lock(curve);
  const QelMathFunctionX *u, *v, *again;
  curve->GetEquationUV(2, u, v);
  const double longer[] = {-2, 1, -1, 2, 0, 0, 1, 5, 2, 3, 3, 4};
  // The left offset of 2 gives the new arcs in front the numbers -1 and 0. The arc from 1 to 2 so
  // stays number 2, and asking for it again must find the same object.
  curve->SetExtendedDefinition(Knots(1, {-2, -1, 0, 1, 2, 3}, {2, 1, 1, 1, 1, 2}, false, 2), 0, longer,
                               nullptr);
  curve->GetEquationUV(2, again, v);
  EXPECT_EQ(again, u);
  // The equation of an arc starts at 0 with the arc: 0.5 stands for t = 1.5, halfway from 5 to 3.
  // The global ones take t itself.
  EXPECT_EQ(v->Eval(0.5), 4);
  curve->GetGlobalEquationUV(u, v);
  for (const auto& [t, value] : {std::pair(-1.5, 1.5), {0.5, 2.5}, {2.5, 3.5}}) EXPECT_EQ(v->Eval(t), value);
  ExpectEnds(curve->GetLimits(), 0, 1, 2, 2);
  ExpectEnds(curve->GetMaxLimits(), -2, -1, 3, 3);
  EXPECT_TRUE(curve->IsExtrapolated(QelCurveStart) && curve->IsExtrapolated(QelCurveEnd));
}

TEST_F(QelPNurbsKvoTest, IsCutToLimits) {
  QelPNurbs* const curve = CreateExtrapolated();
  // After creation the arc in front is within the limits and the one behind isn't: 0 starts arc 0
  // and 3 ends arc 2.
  ExpectEnds(curve->GetLimits(), 0, 0, 3, 2);
  curve->SetLimits(Limits(curve, 0.7, 2.5));
  const auto expectShape = [curve] {
    // In arc 0, u blends 10 and 20 to 17, 20 and 45 to 28.75, and 0.7 of the way between these is
    // 25.225. The cut must keep this value, though it gives the curve a new start.
    ExpectPlace(curve, 0.7, 25.225, 40.975);
    ExpectPlace(curve, 2.5, 70, 35);
    ExpectEnds(curve->GetLimits(), 0.7, 0, 2.5, 2);
  };
  const QelEquationLock lock(curve);
  const QelMathFunctionX *u, *v;
  curve->GetGlobalEquationUV(u, v);
  // With 1 the outer arcs are cut in their inside, at 0.4 and 3.6; with 0, as below, arcs are only
  // dropped whole.
  EXPECT_TRUE(curve->SplitAtLimits(Limits(curve, 0.4, 3.6), 1));
  expectShape();
  ExpectEnds(curve->GetMaxLimits(), 0.4, 0, 3.6, 3);
  curve->GetGlobalEquationUV(u, v);
  EXPECT_NEAR(u->Eval(0.7), 25.225, 1e-13);

  // A refused cut must change nothing, which the record shows byte for byte.
  const std::vector<unsigned char> record = QelWriteRecord(*curve);
  EXPECT_FALSE(curve->SplitAtLimits(Limits(curve, 1.2, 3), 1));
  EXPECT_FALSE(curve->SplitAtLimits(Limits(curve, 3.6, 3.6), 1));
  EXPECT_EQ(QelWriteRecord(*curve), record);
  // Whole arcs only.
  EXPECT_TRUE(curve->SplitAtLimits(Limits(curve, 1, 3.2), 0));
  // Arc 0 ends at 1 and goes; arc 3 holds 3.2 and stays up to its end at 3.6. The low limit of 0.7
  // is cut off and moves up to 1.
  ExpectEnds(curve->GetMaxLimits(), 1, 1, 3.6, 3);
  ExpectEnds(curve->GetLimits(), 1, 1, 2.5, 2);
  ExpectPlace(curve, 2.5, 70, 35);
  QelKvoQueryManager manager;
  manager.QueryKind = QelKvoCutLimits;
  manager.Forced = true;
  // Just arc 2 is left, which the dump shows as a left offset of 1 - 2 = -1.
  static_cast<QelPNurbsKvo&>(*curve->GetImplKvo()).PropagateQuery(nullptr, Limits(curve, 2, 3), manager);
  ExpectEnds(curve->GetMaxLimits(), 2, 2, 3, 2);
  QelKvoOutput text(3);
  QelDump(curve, text);
  EXPECT_NE(text.GetText().find(" Left index offset  = -1\n Right index offset = 0\n"), std::string::npos);
  EXPECT_NE(text.GetText().find("\n Vertex  2 U= "), std::string::npos);
}

TEST_F(QelPNurbsKvoTest, KeepsAllInEveryRecord) {
  QelPNurbs* const cut = CreateExtrapolated();
  EXPECT_TRUE(cut->SplitAtLimits(Limits(cut, 0, 3), 0));
  QelPNurbs* const trimmed = CreateCircle();
  trimmed->SetLimits(Limits(trimmed, 1.5, 3.25));
  const QelPNurbs* const curves[] = {cut, trimmed, CreateExtrapolated(),
                                     Create(Knots(2, {0, 1, 2, 3}, {1, 1, 1, 1}, true), {0, 0, 5, 1, 3, 4})};
  for (const QelPNurbs* const curve : curves) {
    QelCheckRecordAndDump(*factory, *curve);
    for (const auto& [version, options] : {std::pair(1710, 0u), {1710, kCompact}, {1667, 0u}}) {
      const QelTestRecord record(*curve, version, options);
      // The copy starts as another curve, so whatever reading fails to replace shows up below.
      QelPNurbs* const copy = CreateCircle();
      EXPECT_EQ(record.Read(*copy, version, options), record.bytes.size());
      EXPECT_TRUE(*copy->GetKnotVector() == *curve->GetKnotVector());
      EXPECT_EQ(QelWriteRecord(*copy), QelWriteRecord(*curve));
    }
    // Older models knew nothing of arcs added behind.
    const QelTestRecord record(*curve, 1006);
    QelPNurbs* const copy = CreateCircle();
    record.Read(*copy, 1006);
    // This holds for the extrapolated curve too, which had an offset of 1 when it was written.
    EXPECT_EQ(copy->GetKnotVector()->GetRightIndexOffset(), 0);
  }
  // A layout that changes alike in writing and reading passes every round trip; fixed bytes and
  // sizes catch it.
  const std::vector<unsigned char> plain =
      QelTestRecord(*Create(Knots(1, {0, 1}, {2, 2}), {1, 2, 3, 4}), 1710, kCompact).bytes;
  EXPECT_EQ(plain[0], 0x1E);
  // With the number of arcs behind at its end.
  const std::vector<unsigned char> extended = QelTestRecord(*CreateExtrapolated(), 1710, kCompact).bytes;
  EXPECT_EQ(extended[0], 0x38);
  EXPECT_EQ(extended.size(), 174u);
}

TEST_F(QelPNurbsKvoTest, OnAPlaneItHasACurveInSpace) {
  QelPNurbs* const circle = CreateCircle();
  circle->SetLimits(Limits(circle, 0.5, 2.25));
  // The curve in space may have a parameterization of its own, so 1.5 goes in and its counterpart
  // comes back through the second set.
  const QelSetOfCrvParams in(1, circle->CreateParam(1.5));
  QelSetOfCrvParams out;
  const QelCurve* const curve = circle->CreateEquivalentCurve(factory.get(), &in, &out);
  ASSERT_NE(curve, nullptr);
  const auto expectSame = [&](const QelCrvParam& own, const QelCrvParam& other) {
    EXPECT_LE(circle->EvalPoint(own).DistanceTo(curve->EvalPoint(other)), 1e-13);
  };
  expectSame(circle->GetStartLimit(), curve->GetStartLimit());
  expectSame(circle->GetEndLimit(), curve->GetEndLimit());
  expectSame(in.GetPoint(0), out.GetPoint(0));
}

}  // namespace
