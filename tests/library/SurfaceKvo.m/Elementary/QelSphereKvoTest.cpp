/*
 * Checks spheres: evaluation, searches at seam, poles and centre, circles, boxes, offsets, mirrors
 * and records. Parameters are lengths, angle times a unit that equals the radius at creation and
 * stays when the radius changes; for most spheres here it is 50, so 25 pi stands for a quarter
 * turn. MakeSphere supplies the usual tilted sphere, PointAt evaluates it, and ExpectParam
 * compares search results. Tests of refusals also look at the surface afterwards, since a failed
 * call must change nothing.
 */
#include "platform/interfaces/QelSphere.h"

#include <gtest/gtest.h>

#include <cmath>
#include <memory>
#include <random>

#include "library/QelClassTest.h"
#include "library/QelTestRecord.h"
#include "library/SurfaceKvo.m/QelSurfaceChecks.h"
#include "platform/framework/QelGeometricObjectsErrors.h"
#include "platform/functions/QelMathFunctionXY.h"
#include "platform/interfaces/QelEquationLock.h"
#include "platform/interfaces/QelGeoFactory.h"
#include "platform/interfaces/QelGeometryCodes.h"
#include "platform/mathematics/QelMathAxis.h"
#include "platform/mathematics/QelMathCurve.h"
#include "platform/mathematics/QelMathOBB.h"
#include "platform/mathematics/QelMathPlane.h"
#include "platform/mathematics/QelMathTransformation.h"
#include "platform/mathematics/QelMathTransformation2D.h"
#include "platform/objects/QelIsoParameter.h"
#include "platform/objects/QelSurLimits.h"
#include "platform/objects/QelTestSupport.h"

namespace {

const QelMathAxis kUpright(QelMathO, {1, 0, 0}, {0, 1, 0}, {0, 0, 1});
// Tilted, and away from the origin.
const QelMathAxis kTilted({1000, 2000, 500}, {2, -1, 2}, {2, 2, -1}, {-1, 2, 2});
// The same place and first two directions as kTilted, with the third one turned round. The
// directions have length 3 and rely on the axis normalising them.
const QelMathAxis kLeftHanded({1000, 2000, 500}, {2, -1, 2}, {2, 2, -1}, {1, -2, -2});

class QelSphereKvoTest : public QelClassTest {
 protected:
  QelSphere* MakeSphere(double merStart = 0, double merEnd = Qel2PI, double parStart = -QelPIBY2,
                        double parEnd = QelPIBY2) {
    return factory->CreateSphere(kTilted, 50, merStart, merEnd, parStart, parEnd);
  }
  static QelMathPoint PointAt(const QelSurface* surface, double u, double v) {
    return surface->EvalPoint(surface->CreateParam(u, v));
  }
  // The parameter comes by reference on purpose: callers run the search in the first argument, and
  // the value is read after that search has filled it.
  static void ExpectParam(QelSolutionDiagnostic found, const QelSurParam& param,
                          QelSolutionDiagnostic expected, double u, double v) {
    EXPECT_EQ(found, expected);
    EXPECT_NEAR(param.GetParamU(), u, 1e-9);
    EXPECT_NEAR(param.GetParamV(), v, 1e-9);
  }
};

TEST_F(QelSphereKvoTest, IsASurface) {
  struct Kind {
    const char* name;
    double hand, merStart, merEnd, parStart, parEnd;
  };
  // The second kind runs from 5 to 9 and so passes 2 pi at about 6.28. The third includes the
  // pole, where a whole parallel shrinks to one point.
  for (const Kind& kind : {Kind{"whole", 1, 0, Qel2PI, -QelPIBY2, QelPIBY2},
                           Kind{"left-handed, over the seam", -1, 5, 9, -1, 0.4},
                           Kind{"narrow, up to a pole", 1, -0.2, 0.5, 0.7, QelPIBY2}}) {
    SCOPED_TRACE(kind.name);
    QelCheckSurfaces(
        [&](QelGeoFactory& made, const QelMathPlane& plane, double size) {
          QelMathVector u, v;
          plane.GetDirections(u, v);
          const QelMathAxis axis(plane.GetOrigin(), u, v, kind.hand * (u ^ v));
          // With half the size as radius, a whole sphere measures the size across.
          return made.CreateSphere(axis, 0.5 * size, kind.merStart, kind.merEnd, kind.parStart, kind.parEnd);
        },
        {.invariantMotions = 2});
  }
}

TEST_F(QelSphereKvoTest, KeepsItsAnglesWithAnotherRadius) {
  QelSphere* const sphere = MakeSphere();
  // The angles are pi / 2 and one with sine 0.6 and cosine 0.8. The point is therefore 40 along
  // the second direction and 30 along the third, (16.67, 46.67, 6.67) from the centre.
  const double u = 25 * QelPI, v = 50 * std::atan2(3, 4);
  EXPECT_LT(PointAt(sphere, u, v).DistanceTo({1016.666667, 2046.666667, 506.666667}), 1e-6);
  // Parameters are still divided by 50, so the angles stay and the distance from the centre
  // doubles.
  sphere->SetRadius(100);
  EXPECT_LT(PointAt(sphere, u, v).DistanceTo({1033.333333, 2093.333333, 513.333333}), 1e-6);
  // So does a new definition.
  sphere->Set(kTilted, 50, 1, 2, 0, 1);
  EXPECT_LT(PointAt(sphere, u, v).DistanceTo({1016.666667, 2046.666667, 506.666667}), 1e-6);
  EXPECT_NEAR(sphere->GetMeridianEndAngle(), 2, 1e-15);
}

TEST_F(QelSphereKvoTest, RefusesWhatIsNoSphere) {
  QelSphere* const sphere = MakeSphere();
  const QelMathPoint before = PointAt(sphere, 10, 20);
  EXPECT_EQ(ErrorCodeOf([&] { sphere->SetRadius(0); }), 0x20008u);
  EXPECT_EQ(ErrorCodeOf([&] { sphere->SetRadius(-5); }), 0x20008u);
  EXPECT_EQ(ErrorCodeOf([&] { sphere->SetRadius(1e-5); }), 0x20008u);  // too small for the model
  EXPECT_EQ(ErrorCodeOf([&] { sphere->Set(kUpright, 50, 2, 1, 0, 1); }), 0x20008u);
  // Parallels outside of -pi / 2 to pi / 2, reversed or of no width have a code of their own; a
  // bad radius or reversed meridians give 0x20008.
  EXPECT_EQ(ErrorCodeOf([&] { sphere->Set(kUpright, 50, 0, 1, QelPIBY2, 2); }), 0x20009u);
  EXPECT_EQ(ErrorCodeOf([&] { sphere->Set(kUpright, 50, 0, 1, 1, 1); }), 0x20009u);
  EXPECT_EQ(ErrorCodeOf([&] { MakeSphere(0, 1, -1, 1.6); }), 0x20009u);
  EXPECT_EQ(ErrorCodeOf([&] { sphere->SetLimits({0, 7, 9, 7, sphere->GetParamReference()}); }), 0x20009u);
  QelMathTransformation2D* map = nullptr;
  // An offset of -50 would bring the radius to zero.
  EXPECT_EQ(ErrorCodeOf([&] { sphere->CreateOffset(factory.get(), -50, sphere->GetLimits(), map); }),
            0x20008u);
  // None of the refused calls has moved the sphere or left another object in the container.
  EXPECT_EQ(PointAt(sphere, 10, 20).DistanceTo(before), 0);
  EXPECT_EQ(GetCount(), 1u);
}

TEST_F(QelSphereKvoTest, FindsParametersAtSeamPoleAndCentre) {
  QelSphere* const sphere = MakeSphere();
  const QelMathPoint seam = PointAt(sphere, 0, 0), pole = PointAt(sphere, 0, 25 * QelPI);
  QelSurParam found;
  // On a whole sphere the seam point belongs to 0 and to 100 pi; the search gives the lower one
  // and says that it is on the seam.
  ExpectParam(sphere->GetParam(seam, found), found, QelSolutionOnSeam, 0, 0);
  ExpectParam(sphere->GetParam(pole, found), found, QelSolutionSingular, 0, 25 * QelPI);
  const QelSurLimits half(50 * QelPI, 0, 100 * QelPI, 25 * QelPI, sphere->GetParamReference());
  // Within half the sphere 0 is out of reach, so the same point is found at the far end, 100 pi,
  // and is no longer ambiguous.
  ExpectParam(sphere->GetParam(seam, found, half), found, QelSolutionOne, 100 * QelPI, 0);
  // At a pole any meridian fits. With limits in the call the middle of their range is chosen: 75
  // pi here, 40 for the narrow limits below.
  ExpectParam(sphere->GetParam(pole, found, half), found, QelSolutionSingular, 75 * QelPI, 25 * QelPI);
  const QelSurLimits narrow(20, 0, 60, 25 * QelPI, sphere->GetParamReference());
  ExpectParam(sphere->GetParam(pole, found, narrow), found, QelSolutionSingular, 40, 25 * QelPI);
  EXPECT_EQ(sphere->GetParam(PointAt(sphere, 60 * QelPI, -1), found, half), QelSolutionNone);
  // The centre is equally far from all points, which raises an error instead of giving an answer.
  EXPECT_EQ(ErrorCodeOf([&] { sphere->GetParam({1000, 2000, 500}, found); }), 0x20011u);

  // Inside of the greatest limits of a quarter there is no seam.
  EXPECT_EQ(MakeSphere(0, QelPIBY2)->GetParam(seam, found), QelSolutionOne);
}

TEST_F(QelSphereKvoTest, FindsPlacesOnItsCircles) {
  // Takes angles and turns them into parameters with the unit of 50.
  const QelSphere* const sphere = MakeSphere(9, 10);
  const auto at = [&](double meridian, double parallel) {
    return sphere->CreateParam(50 * meridian, 50 * parallel);
  };
  struct Case {
    QelIsoParameter iso;
    QelSurParam from, to, place;
    QelSolutionDiagnostic found;
    double ratio;
  };
  // The ratio counts from the first end to the second, whichever is larger: from 10 down to 9, the
  // angle 9.9 is at 0.1. From -0.5 to 1.5, the angle 1 is at 0.75.
  for (const Case& c : {Case{QelIsoParameterV, at(9, 0), at(10, 0), at(9.5, 0), QelSolutionOne, 0.5},
                        Case{QelIsoParameterV, at(10, 0.3), at(9, 0.3), at(9.9, 0.3), QelSolutionOne, 0.1},
                        Case{QelIsoParameterU, at(9, -0.5), at(9, 1.5), at(9, 1), QelSolutionOne, 0.75},
                        Case{QelIsoParameterV, at(9, 0), at(10, 0), at(10.1, 0), QelSolutionNone, 0}}) {
    double ratio = -1;
    EXPECT_EQ(sphere->GetParamOnIsopar(sphere->EvalPoint(c.place), c.iso, c.from, c.to, ratio), c.found);
    if (c.found == QelSolutionOne) {
      EXPECT_NEAR(ratio, c.ratio, 1e-12);
    }
  }
  double ratio;
  // 900 m away, rounding moves the points of a small sphere.
  const QelMathAxis away({9e5, 9e5 / 7, -9e5 / 3}, {2, -1, 2}, {2, 2, -1}, {-1, 2, 2});
  // Doubles near 9e5 are about 1.2e-10 apart, which on a radius of 0.1 is an angle of about 1e-9.
  // The whole meridian range of 3 ends at the parameter 0.3.
  const QelSurface* const small = factory->CreateSphere(away, 0.1, 0, 3, -1, 1);
  for (const double u : {0.01, 0.07, 0.13, 0.19, 0.25}) {
    const QelSurParam from = small->CreateParam(u, 0), to = small->CreateParam(0.3, 0);
    EXPECT_EQ(small->GetParamOnIsopar(small->EvalPoint(from), QelIsoParameterV, from, to, ratio),
              QelSolutionOne);
    // The point is the very start of the arc, so rounding could put it slightly before 0; the
    // result must not be negative.
    EXPECT_GE(ratio, 0);
  }
  const QelSurParam pole = at(9, QelPIBY2);
  // The parallel at the pole has no length, so there is no curve to return.
  EXPECT_EQ(sphere->GetMathCurve(QelIsoParameterV, pole), nullptr);
  EXPECT_EQ(sphere->MakeIsoParametricCurve(QelIsoParameterUV, at(9, 0), factory.get()), nullptr);
  EXPECT_EQ(ErrorCodeOf([&] {
              return sphere->GetParamOnIsopar({1, 2, 3}, QelIsoParameterV, pole, at(10, QelPIBY2), ratio);
            }),
            0x20008u);
  // The centre of the sphere is also that of the equator, so all places on this circle are equally
  // near.
  EXPECT_EQ(sphere->GetParamOnIsopar({1000, 2000, 500}, QelIsoParameterV, at(9, 0), at(10, 0), ratio),
            QelSolutionSingular);
}

TEST_F(QelSphereKvoTest, HasTightOrientedBoxes) {
  struct Zone {
    double merStart, merEnd, parStart, parEnd, volume;
  };
  // The volume is the product of half lengths, hence the factor 8 below. In the first zone the
  // depth is 50 sin² 0.1, half of it 0.249168, and 50 sin 0.1 is 4.991671. In the second, 4.380603
  // is 50 cos 0.5 sin 0.1, taken at the widest parallel.
  for (const Zone& zone : {Zone{-0.1, 0.1, -0.1, 0.1, 0.249168 * 4.991671 * 4.991671},
                           Zone{-0.1, 0.1, 0.5, 0.9, 9.983305 * 0.570164 * 4.380603}}) {
    QelMathOBB box;
    const QelSphere* const sphere = MakeSphere(zone.merStart, zone.merEnd, zone.parStart, zone.parEnd);
    ASSERT_EQ(sphere->GetAdvancedBoundingBox(box), 0);
    EXPECT_NEAR(box.Volume(), 8 * zone.volume, 1e-3 * zone.volume);
  }
}

TEST_F(QelSphereKvoTest, OffsetsFollowTheNormal) {
  for (const QelMathAxis& axis : {kTilted, kLeftHanded}) {
    const QelSphere* const sphere = factory->CreateSphere(axis, 50, 0, Qel2PI, -QelPIBY2, QelPIBY2);
    QelMathTransformation2D* map = nullptr;
    const QelSurface* const offset = sphere->CreateOffset(factory.get(), 3, sphere->GetLimits(), map);
    const QelSurParam param = sphere->CreateParam(20, 30);
    // The same parameters must name the same angles on both spheres. The expected point is built
    // from the normal, so the check holds whichever way the normal points for that hand.
    EXPECT_LT(offset->EvalPoint(param).DistanceTo(sphere->EvalPoint(param) + 3 * sphere->EvalNormal(param)),
              1e-9);
  }
}

// In its equator plane, in place.
TEST_F(QelSphereKvoTest, IsMirrored) {
  QelSphere* const zone = factory->CreateSphere(kUpright, 50, 0, 1, 0.2, 0.9);
  zone->ApplyTransformation({QelMath3x3Matrix({1, 0, 0}, {0, 1, 0}, {0, 0, -1}), QelMathVector()});
  // The mirror changes the sign of the parallels, so the old end becomes the new start: 0.2 to 0.9
  // turns into -0.9 to -0.2.
  EXPECT_NEAR(zone->GetParallelStartAngle(), -0.9, 1e-15);
  EXPECT_NEAR(zone->GetParallelEndAngle(), -0.2, 1e-15);
  const QelSurParam param = zone->CreateParam(25, -25);
  EXPECT_LT(PointAt(zone, 25, -25).GetZ(), 0);
  // Unit normal times radius vector gives 50 if the normal points outwards and -50 if inwards, so
  // this also fixes the side.
  EXPECT_GT(zone->EvalNormal(param) * (zone->EvalPoint(param) - QelMathO), 49);
}

TEST_F(QelSphereKvoTest, Records) {
  QelSphere* const sphere = MakeSphere();
  sphere->SetLimits(QelSurLimits(0, 0, 25 * QelPI, 20, sphere->GetParamReference()));
  EXPECT_EQ(QelTestRecord(*sphere, 1012).bytes.size(), 152u);
  EXPECT_EQ(QelTestRecord(*sphere, 1011).bytes.size(), 144u);
  // Older records leave the greatest limits to the reader, who places them around the current ones.
  for (const auto& [version, low] : {std::pair(1012, 0.0), std::pair(1011, -37.5 * QelPI)}) {
    QelSphere* const copy = factory->CreateSphere(kUpright, 3, 0, 1, 0, 1);
    QelTestRecord(*sphere, version).Read(*copy, version);
    EXPECT_NEAR(copy->GetMaxLimits().GetRangeU().GetLow(), low, 1e-12);
    EXPECT_EQ(PointAt(copy, 1, 2).DistanceTo(PointAt(sphere, 1, 2)), 0);
  }
  std::vector<unsigned char> damaged = QelWriteRecord(*sphere);
  // Overwrites the last double but one with zero. Angles could not be told from parameters with
  // such a unit, so reading must fail.
  std::fill_n(damaged.end() - 16, 8, static_cast<unsigned char>(0));  // the unit
  EXPECT_THROW(QelReadRecord(*sphere, damaged), QelGeoObIntError);
}

TEST_F(QelSphereKvoTest, CombinesItsEquations) {
  const QelSphere* const sphere = MakeSphere();
  // Held to the end of the test, because the three functions asked from the sphere are used until
  // then.
  const QelEquationLock lock(sphere);
  const QelMathFunctionXY* f[3];
  sphere->GetGlobalEquation(f[0], f[1], f[2]);
  const double factors[] = {2, -1, 3};
  // The combination is a new function owned here; the three it is made of are not deleted.
  const std::unique_ptr<QelMathFunctionXY> sum(f[0]->FormalCombination(3, f, factors, 4));
  ASSERT_NE(sum, nullptr);
  const QelMathPoint point = PointAt(sphere, 10, 20);
  EXPECT_NEAR(sum->Eval(10, 20), 2 * point[0] - point[1] + 3 * point[2] + 4, 1e-9);
}

// The record holds angles and long directions, the sphere parameters and unit vectors.
TEST_F(QelSphereKvoTest, ComesBackFromItsRecordBitForBit) {
  std::mt19937 random(7);
  std::uniform_real_distribution<double> anywhere(0, 1);
  // One copy takes all 200 records, so what a reading leaves over from the one before would show.
  QelSphere* const copy = MakeSphere();
  for (int k = 0; k < 200; ++k) {
    const double radius = 1 + 100 * anywhere(random);
    QelSphere* const sphere = factory->CreateSphere(kTilted, radius, 0, Qel2PI, -QelPIBY2, QelPIBY2);
    // Stays within the sphere even for the least radius, 1: u ends below 2 and v remains between
    // -1 and 1, short of pi / 2.
    sphere->SetLimits(QelSurLimits(anywhere(random), -anywhere(random), 1 + anywhere(random),
                                   anywhere(random), sphere->GetParamReference()));
    // After this the radius is no longer the unit of the parameters, which makes the conversion
    // between angles and parameters depend on both.
    sphere->SetRadius(radius * (0.5 + anywhere(random)));
    QelTestRecord(*sphere).Read(*copy);
    // Compared exactly, without tolerance: a last bit lost in each conversion would let limits
    // drift with repeated saving.
    ASSERT_TRUE(copy->GetLimits().GetExtremities() == sphere->GetLimits().GetExtremities());
    ASSERT_EQ(PointAt(copy, 1, 2).DistanceTo(PointAt(sphere, 1, 2)), 0);
    ASSERT_EQ(QelTestRecord(*copy).bytes, QelTestRecord(*sphere).bytes);
  }
}

}  // namespace
