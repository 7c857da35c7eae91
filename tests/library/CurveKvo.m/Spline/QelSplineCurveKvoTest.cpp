/*
 * Checks the spline curve, which runs through given points with given tangents and, when quintic,
 * given second derivatives, with one polynomial arc between neighbouring points. Samples gathers
 * such data and creates a cubic or quintic curve from it or extends one; the tests then evaluate,
 * trim, extend, edit, save and transform the curve. Points count from 1 at creation, and an arc
 * has the number of the point where it starts. Refusals are checked by their error codes, and
 * often by comparing the record, the saved bytes of the curve, before and after.
 */
#include "library/CurveKvo.m/Spline/QelSplineCurveKvo.h"
#include "library/QelTestRecord.h"

#include <gtest/gtest.h>

#include <array>
#include <cmath>
#include <functional>
#include <limits>
#include <string>
#include <vector>

#include "library/CurveKvo.m/QelCurveChecks.h"
#include "library/QelClassTest.h"
#include "platform/framework/QelError.h"
#include "platform/interfaces/QelGeoFactory.h"
#include "platform/interfaces/QelKvoContainerServices.h"
#include "platform/mathematics/QelMathPlane.h"
#include "platform/mathematics/QelMathSetOfPointsND.h"
#include "platform/mathematics/QelMathTransformation.h"
#include "platform/objects/QelCrvEvalCommand.h"
#include "platform/objects/QelKvoDebug.h"
#include "platform/objects/QelKvoPeriodicityManager.h"
#include "platform/objects/QelRootSharedDataKvo.h"
#include "platform/objects/QelTestSupport.h"
#include "platform/objects/QelTransfoManager.h"
#include "platform/stream/QelKvoStream.h"

namespace {

using Row = std::array<double, 3>;

Row RowOf(const QelMathVector& vector) { return {vector[0], vector[1], vector[2]}; }

// Points with all that belongs to them, as the creation methods take them. X, Y and Z stand in the components
// 2, 0 and 1.
struct Samples {
  QelMathSetOfPointsND params{1}, points{3}, tangents{3}, seconds{3};

  void Add(double t, const Row& point, const Row& tangent, const Row& second) {
    params.AddPoint(&t);
    Append(points, point);
    Append(tangents, tangent);
    Append(seconds, second);
  }
  static void Append(QelMathSetOfPointsND& set, const Row& row) {
    // In this order a creation method that ignored the component numbers would mix up the
    // coordinates, which plain X, Y, Z would hide.
    const double turned[3] = {row[1], row[2], row[0]};
    set.AddPoint(turned);
  }
  QelSplineCurve* Create(QelGeoFactory& factory) const {
    return factory.CreateSplineCurve(&params, &points, &tangents, &seconds, 2, 0, 1);
  }
  // Turns the rows back to X, Y, Z, as this creation method takes no component numbers, and leaves
  // the second derivatives out. The parameters go in as a plain array, by the address of the
  // first.
  QelSplineCurve* CreateCubic(QelGeoFactory& factory) const {
    QelMathSetOfPointsNDWithVectors set(3);
    for (int i = 0; i < points.GetNumberOfPoints(); ++i) {
      const double *const p = points.GetPoint(i), *const d = tangents.GetPoint(i);
      set.AddPoint(Row{p[2], p[0], p[1]}.data(), Row{d[2], d[0], d[1]}.data());
    }
    return factory.CreateSplineCurve(&set, params.GetPoint(0));
  }
  void Extend(QelSplineCurve* curve) const {
    curve->Extrapol(&params, &points, &tangents, &seconds, 2, 0, 1);
  }
};

// A closed wave over an ellipse, at uneven parameters.
Samples SampleWave(const QelMathPlane& plane, double size) {
  QelMathVector u, v;
  plane.GetDirections(u, v);
  u *= 0.5 * size;
  v *= 0.3 * size;
  const QelMathVector w = 0.1 * size * plane.GetNormal();
  Samples samples;
  // Ratios 0 and 1 give the same point and derivatives up to rounding, which closes the curve. For
  // size 10 the half axes are 5 and 3, and the wave rises to 1 off the plane.
  for (const double ratio : {0.0, 0.1, 0.25, 0.35, 0.5, 0.6, 0.8, 0.9, 1.0}) {
    const double t = ratio * Qel2PI;
    const double c = std::cos(t), s = std::sin(t), c2 = std::cos(2 * t), s2 = std::sin(2 * t);
    samples.Add(t, RowOf(plane.GetOrigin() + (c * u + s * v + s2 * w) - QelMathO),
                RowOf(-s * u + c * v + 2 * c2 * w), RowOf(-c * u - s * v - 4 * s2 * w));
  }
  return samples;
}

using Texts = std::vector<std::string>;

// What the error that an operation throws tells besides its code.
Texts TextsOfError(const std::function<void()>& operation) {
  try {
    operation();
  } catch (const QelError& error) {
    return error.GetTexts();
  }
  // No error gives no texts, so a test that expects some fails when nothing is thrown.
  return {};
}

class QelSplineCurveKvoTest : public QelClassTest {
 protected:
  // How smoothly the curve closes; -1 when nothing is known of it.
  static int GetClosure(const QelCurve* curve) {
    QelKvoPeriodicityInfo info;
    QelKvoPeriodicityManager::GetInfo(curve, info);
    return info.Continuity;
  }
  // Cubic, with a jump of the curvature in the middle.
  QelSplineCurve* CreateBumps() {
    Samples samples;
    // In y the second derivative at t = 10 is 6 * (0 - 3) / 100 + 2 * 0.5 / 10 = -0.08 at the end
    // of the first arc, but 6 * (0 - 3) / 100 - 2 * 0.5 / 10 = -0.28 at the start of the second.
    samples.Add(0, {0, 0, 0}, {1, 0.5, 0}, {});
    samples.Add(10, {10, 3, 0}, {1, 0, 0}, {});
    samples.Add(20, {20, 0, 0}, {1, 0.5, 0}, {});
    return samples.CreateCubic(*factory);
  }
};

TEST_F(QelSplineCurveKvoTest, IsACurve) {
  const auto cubic = [](QelGeoFactory& made, const QelMathPlane& plane, double size) {
    return SampleWave(plane, size).CreateCubic(made);
  };
  const struct {
    const char* form;
    QelCurveMaker make;
  } cases[] = {
      {"cubic", cubic},
      {"quintic", [](QelGeoFactory& made, const QelMathPlane& plane,
                     double size) { return SampleWave(plane, size).Create(made); }},
      {"periodic",  // known from old files only
       [cubic](QelGeoFactory& made, const QelMathPlane& plane, double size) {
         QelSplineCurve* const curve = cubic(made, plane, size);
         std::vector<unsigned char> record = QelWriteRecord(*curve);
         // With 1 in its first byte the record reads back as a closed curve. The expectation below
         // keeps the checks from running on an open one unnoticed.
         record[0] = 1;
         QelReadRecord(*curve, record);
         EXPECT_TRUE(curve->IsClosed());
         return curve;
       }},
      {"trimmed at inner points",
       [cubic](QelGeoFactory& made, const QelMathPlane& plane, double size) {
         QelSplineCurve* const curve = cubic(made, plane, size);
         // The second and fifth of nine points bound the curve, so it runs from 0.1 to 0.5 of 2 pi
         // and its limits differ from the ends of its data.
         curve->SetLimits({curve->GetParameter(2), curve->GetParameter(5), curve->GetParamReference()});
         return curve;
       }},
  };
  for (const auto& c : cases) {
    SCOPED_TRACE(c.form);
    QelCheckCurves(c.make, {.findsParams = false});
  }
}

TEST_F(QelSplineCurveKvoTest, GoesThroughItsData) {
  Samples samples;
  // The arc has length 2, and in its middle the quintic gives x = (1 + 5) / 2 + 5 * 2 / 32 * (2 +
  // 1) + 4 / 64 * (0 + 2) = 3 + 0.9375 + 0.125 = 4.0625. As the parameters start at 100, a mix-up
  // of t with the distance from the start of the arc would show.
  samples.Add(100, {1, 0, 0}, {2, 1, 0}, {0, 0, 0});
  samples.Add(102, {5, 2, 0}, {-1, 1, 0}, {2, 0, 0});
  const QelSplineCurve* const curve = samples.Create(*factory);
  QelMathPoint point;
  QelMathVector d[3];
  curve->Eval(curve->CreateParam(101), QelCrvEvalCommand::EvalUpToThirdDerivative, &point, &d[0], &d[1],
              &d[2]);
  EXPECT_LE(point.DistanceTo({4.0625, 1, 0}), 1e-14);
  EXPECT_LE((d[0] - QelMathVector(3.4375, 1, 0)).Norm(), 1e-14);
  EXPECT_LE((d[1] - QelMathVector(-2.75, 0, 0)).Norm(), 1e-14);
  EXPECT_LE((d[2] - QelMathVector(-12.75, 0, 0)).Norm(), 1e-14);
  // Two points make a single arc, so there is no arc 2.
  EXPECT_EQ(ErrorCodeOf([&] { curve->EvalPoint(QelCrvParam(0, 2, curve->GetParamReference())); }), 0x20006u);
}

TEST_F(QelSplineCurveKvoTest, LimitsOnAPointBelongToTheArcInside) {
  QelSplineCurve* const curve = SampleWave(QelMathPlane(), 10).CreateCubic(*factory);
  const double t3 = curve->GetParameter(3), t6 = curve->GetParameter(6);
  const QelCrvParamReference* const reference = curve->GetParamReference();
  // An inner point has two names: here the end of arc 2, t3 - t2 after its start, is also the
  // start of arc 3. SetLimits has to settle on the arc inside the limits, so the low end goes to
  // arc 3, and the high end, given as the start of arc 6, to arc 5.
  const QelCrvParam endOfArc2(t3 - curve->GetParameter(2), 2, reference);
  curve->SetLimits({endOfArc2, QelCrvParam(0, 6, reference)});
  ExpectEnds(curve->GetLimits(), t3, 3, t6, 5);
  curve->SetLimits({endOfArc2, QelCrvParam(0, 3, reference)});  // a single point
  ExpectEnds(curve->GetLimits(), t3, 3, t3, 3);

  // The first range starts before 0, the second ends past 2 pi, about 6.283, and the third runs
  // backwards.
  for (const auto& [start, end] : {std::pair(-0.1, 1.0), {0.0, 6.3}, {2.0, 1.0}})
    EXPECT_EQ(ErrorCodeOf([&] { curve->SetLimits({start, end, reference}); }), 0x20009u) << start;
  // Nine points bound eight arcs, so arc 9 is refused. The limits set last outlive all these
  // refusals.
  EXPECT_EQ(ErrorCodeOf([&] { curve->SetLimits({endOfArc2, QelCrvParam(0, 9, reference)}); }), 0x20006u);
  ExpectEnds(curve->GetLimits(), t3, 3, t3, 3);
}

TEST_F(QelSplineCurveKvoTest, LimitsFollowTheParametersOfTheEnds) {
  Samples samples;
  samples.Add(0, {0, 0, 0}, {1, 0, 0}, {});
  samples.Add(1, {1, 1, 0}, {1, 0, 0}, {});
  samples.Add(2, {2, 0, 0}, {1, 0, 0}, {});
  QelSplineCurve* const curve = samples.CreateCubic(*factory);
  // The upper limit lies on the last point and goes with it from 2 to 1.5. After that point 2
  // can't move to 2.5, since the parameters have to grow from point to point, and it stays at 1.
  curve->SetParameter(3, 1.5);
  ExpectEnds(curve->GetLimits(), 0, 1, 1.5, 2);
  ExpectPoint(curve, 1.5, {2, 0, 0});
  EXPECT_EQ(ErrorCodeOf([&] { curve->SetParameter(2, 2.5); }), 0x20007u);
  ExpectPoint(curve, 1, {1, 1, 0});

  QelSplineCurve* const trimmed = samples.CreateCubic(*factory);
  trimmed->SetLimits({0.5, 1.75, trimmed->GetParamReference()});
  // Point 2 goes from 1 to 0.25 and so passes the lower limit. The limit keeps its parameter 0.5,
  // but this now lies in arc 2, no longer in arc 1.
  trimmed->SetParameter(2, 0.25);
  ExpectEnds(trimmed->GetLimits(), 0.5, 2, 1.75, 2);
  // The last point now comes before the upper limit of 1.75, which is cut back to 1.25.
  trimmed->SetParameter(3, 1.25);
  ExpectEnds(trimmed->GetLimits(), 0.5, 2, 1.25, 2);
}

TEST_F(QelSplineCurveKvoTest, AnExtensionLeavesTheCurveAsItWas) {
  QelSplineCurve* const curve = CreateBumps();
  const QelMathPoint inside(6, 2.424, 0);
  ExpectPoint(curve, 6, inside);
  Samples behind, inFront, apart, single;
  behind.Add(20, {-7, -7, -7}, {}, {});  // what the curve has there counts
  behind.Add(30, {30, 5, 1}, {1, 0, 0}, {});
  behind.Extend(curve);
  // In front it is the last sample that meets the curve, at 0. The two new points get the numbers
  // -1 and 0, so the old points and arcs keep theirs.
  inFront.Add(-5, {-5, 1, 0}, {1, 0, 0}, {});
  inFront.Add(-2, {-2, 1, 0}, {1, 0, 0}, {});
  inFront.Add(0, {}, {}, {});
  inFront.Extend(curve);
  const auto expectExtended = [&] {
    ExpectPoint(curve, 6, inside);
    ExpectPoint(curve, 20, {20, 0, 0});
    ExpectPoint(curve, 30, {30, 5, 1});
    ExpectPoint(curve, -2, {-2, 1, 0});
    ExpectEnds(curve->GetLimits(), 0, 1, 20, 2);
    ExpectEnds(curve->GetMaxLimits(), -5, -1, 30, 3);
    EXPECT_EQ(curve->GetPoint(1).GetX(), 0);
    EXPECT_EQ(curve->GetPoint(-1).GetX(), -5);
  };
  expectExtended();
  // The numbering has to survive saving too, or point 1 would be the one at -5 after reading.
  const std::vector<unsigned char> record = QelWriteRecord(*curve);
  QelReadRecord(*curve, record);
  expectExtended();

  // The curve ends at 30 by now: samples from 31 on leave a gap, and a single sample adds no arc
  // even though it meets the end.
  apart.Add(31, {}, {}, {});
  apart.Add(32, {}, {}, {});
  single.Add(30, {}, {}, {});
  EXPECT_EQ(ErrorCodeOf([&] { apart.Extend(curve); }), 0x20008u);
  EXPECT_EQ(TextsOfError([&] { apart.Extend(curve); }), Texts{"QelPSpline::Extrapol"});
  EXPECT_EQ(ErrorCodeOf([&] { single.Extend(curve); }), 0x20005u);
  EXPECT_EQ(QelWriteRecord(*curve), record);
  // Since the extension point 1 is an inner point, so its parameter can move between -2 and 10.
  curve->SetParameter(1, 0.5);
  ExpectPoint(curve, 0.5, QelMathO);
}

TEST_F(QelSplineCurveKvoTest, ACubicOfContinuousCurvatureTakesSecondDerivatives) {
  Samples cubic, behind;  // (t, t^3)
  for (const double t : {0.0, 1.0, 3.0}) cubic.Add(t, {t, t * t * t, 0}, {1, 3 * t * t, 0}, {});
  QelSplineCurve* const curve = cubic.CreateCubic(*factory);
  behind.Add(3, {}, {}, {});
  // A cubic arc with these ends would be t^3 again, with the second derivative 24 at 4. To reach
  // 10 there and keep 6 * 3 = 18 at 3, the new arc needs a higher degree, while the old arcs must
  // still give t^3.
  behind.Add(4, {4, 64, 0}, {1, 48, 0}, {0, 10, 0});
  behind.Extend(curve);
  EXPECT_LE((curve->EvalSecondDeriv(curve->CreateParam(4)) - QelMathVector(0, 10, 0)).Norm(), 1e-12);
  EXPECT_LE((curve->EvalSecondDeriv(curve->CreateParam(3)) - QelMathVector(0, 18, 0)).Norm(), 1e-12);
  for (const double t : {0.5, 2.0}) ExpectPoint(curve, t, {t, t * t * t, 0});
}

TEST_F(QelSplineCurveKvoTest, RefusesWhatIsNoCurve) {
  QelSplineCurve* const curve = CreateBumps();
  const double nan = std::numeric_limits<double>::quiet_NaN();
  Samples two, one;
  one.Add(0, {0, 0, 0}, {1, 0, 0}, {});
  two = one;
  two.Add(1, {1, 0, 0}, {1, 0, 0}, {});
  // The second derivatives come apart from the other sets so that a case can pass too few of them.
  const auto create = [&](const Samples& s, const QelMathSetOfPointsND& seconds, int iz) {
    factory->CreateSplineCurve(&s.params, &s.points, &s.tangents, &seconds, 0, 1, iz);
  };
  const struct {
    const char* what;
    std::function<void()> act;
    std::uint32_t code;
  } cases[] = {
      {"a component that the sets don't have", [&] { create(two, two.seconds, 3); }, 0x20006},
      {"a single point", [&] { create(one, one.seconds, 2); }, 0x20002},
      {"a missing second derivative", [&] { create(two, one.seconds, 2); }, 0x20002},
      {"a point that is no number", [&] { curve->SetPoint(1, nan, 0, 0); }, 0x20008},
      {"a tangent that is no number", [&] { curve->SetTangent(1, 0, 0, nan); }, 0x20008},
      {"a point that isn't there", [&] { curve->SetPoint(4, 0, 0, 0); }, 0x20006},
  };
  const std::vector<unsigned char> record = QelWriteRecord(*curve);
  for (const auto& c : cases) EXPECT_EQ(ErrorCodeOf(c.act), c.code) << c.what;
  EXPECT_EQ(QelWriteRecord(*curve), record);
}

TEST_F(QelSplineCurveKvoTest, ModelsCanRefuseChangesOfCubics) {
  QelSplineCurve* const curve = CreateBumps();
  QelRootSharedDataKvo* const data = QelRootSharedDataKvo::GetSharedData(factory.get());
  // While DefineIsDoing(1) holds on the shared data of the factory, both setters refuse to change
  // the cubic. SetPointUnchecked still goes through, and 0 lifts the refusal.
  data->DefineIsDoing(1);
  const Texts texts{"cubic QelSplineCurve", "quintic QelSplineCurve"};
  EXPECT_EQ(TextsOfError([&] { curve->SetPoint(1, 1, 1, 1); }), texts);
  EXPECT_EQ(TextsOfError([&] { curve->SetTangent(1, 1, 1, 1); }), texts);
  EXPECT_EQ(curve->GetPoint(1).GetX(), 0);
  curve->SetPointUnchecked(1, 1, 1, 1);
  data->DefineIsDoing(0);
  curve->SetTangent(1, 2, 2, 2);
  ExpectPoint(curve, 0, {1, 1, 1});
  EXPECT_EQ(curve->GetTangent(1).GetY(), 2);
}

TEST_F(QelSplineCurveKvoTest, ReadsWhatItWrote) {
  Samples samples;
  for (const double t : {0.0, 1.0, 2.0, 3.0}) samples.Add(t, {t, t * t, 0}, {1, 0, 0}, {});
  QelSplineCurve* const curve = samples.CreateCubic(*factory);
  // The record grows by 4 bytes at version 1668 and by 1 at 1710; the sizes pin both steps from
  // either side. Reading gets the version of the writing, because the layout depends on it.
  for (const auto& [version, size] : {std::pair(1667, 265u), {1668, 269u}, {1709, 269u}, {1710, 270u}}) {
    const std::vector<unsigned char> record = QelWriteRecord(*curve, version);
    EXPECT_EQ(record.size(), size);
    QelReadRecord(*curve, record, version);
    EXPECT_EQ(QelWriteRecord(*curve, version), record);
  }

  const std::vector<unsigned char> record = QelWriteRecord(*curve);
  constexpr int kPointsCount = 53, kEnd = 257;
  const struct {
    int place;
    unsigned char byte;
  } damages[] = {{kPointsCount, 3}, {kPointsCount + 1, 0x7F}, {kEnd + 6, 0x14}};
  // Each damage goes into a fresh copy, so it alone causes the error. The curve that is read into
  // must keep its data when reading fails, as the last comparison shows.
  for (const auto& damage : damages) {
    std::vector<unsigned char> damaged = record;
    damaged[damage.place] = damage.byte;
    EXPECT_THROW(QelReadRecord(*curve, damaged), QelError) << damage.place;
  }
  EXPECT_EQ(QelWriteRecord(*curve), record);
}

TEST_F(QelSplineCurveKvoTest, OnlyChangesOfShapeForgetTheClosure) {
  QelSplineCurve* const curve = SampleWave(QelMathPlane(), 10).Create(*factory);
  const auto close = [&] { QelKvoDebug::Services()._QelKvoPeriodicityManager_SetInfo(curve, {1, 2}); };
  close();
  // A similitude, a trim, reading its own record and a scaled copy leave the shape alone, so the
  // closure stays. The parameters must not grow here either, since the extension below has to meet
  // the end at 2 pi.
  curve->ApplyTransformation(QelMathTransformation(QelMathO, 2.5));
  curve->SetLimits({1, 2, curve->GetParamReference()});
  QelReadRecord(*curve, QelWriteRecord(*curve));
  QelTransfoManager manager(QelMathTransformation(QelMathO, 2.5), factory.get(), QelMovedCopies);
  EXPECT_EQ(GetClosure(static_cast<QelCurve*>(manager.ReadImage(curve))), 2);
  EXPECT_EQ(GetClosure(curve), 2);

  Samples behind;
  behind.Add(Qel2PI, {}, {}, {});
  behind.Add(7, {1, 1, 1}, {}, {});
  behind.Extend(curve);
  EXPECT_EQ(GetClosure(curve), -1);
  // The extension wiped the closure, so it has to be set again before the change of a tangent can
  // be seen to wipe it.
  close();
  curve->SetTangent(1, 1, 1, 1);
  EXPECT_EQ(GetClosure(curve), -1);
}

TEST_F(QelSplineCurveKvoTest, GrowingParametersKeepTheTangents) {
  const QelSplineCurve* const curve = SampleWave(QelMathPlane(), 10).Create(*factory);
  for (const bool paramsGrow : {false, true}) {
    QelTransfoManager manager(QelMathTransformation(QelMathO, 2.5), factory.get(), QelMovedCopies);
    manager.SetIsoSimilitudeFixed(paramsGrow);
    const auto* const copy = static_cast<QelSplineCurve*>(manager.ReadImage(curve));
    // A tangent is the change of the point per unit of the parameter: points scaled by 2.5 make it
    // 2.5 times as long, and parameters that grow alike cancel this. Parameter 4 is 0.35 * 2 pi,
    // about 2.199, and becomes about 5.498 when it grows.
    const double growth = paramsGrow ? 2.5 : 1;
    EXPECT_NEAR(copy->GetTangent(4).Norm(), 2.5 / growth * curve->GetTangent(4).Norm(), 1e-13);
    EXPECT_NEAR(copy->GetParameter(4), growth * curve->GetParameter(4), 1e-14);
  }
}

}  // namespace
