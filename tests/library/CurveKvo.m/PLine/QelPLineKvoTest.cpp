/*
 * Tests straight lines in the parameter plane of a surface. The ends and the support decide how a
 * line is parametrised, and from that follow its greatest limits, its box, its equivalent curves
 * in space and its records, so many expected values are worked out from the origin and direction
 * of the line. The tests also map, clone and move lines, and check that curves and surfaces built
 * on a line keep their shape when the line is cut. Each test has a factory of its own.
 */
#include "platform/interfaces/QelPLine.h"

#include <gtest/gtest.h>

#include <array>
#include <string>
#include <utility>
#include <vector>

#include "library/CurveKvo.m/PLine/QelPLineKvo.h"
#include "library/CurveKvo.m/QelPCurveChecks.h"
#include "library/SurfaceKvo.m/QelTestSurfaces.h"
#include "platform/interfaces/QelCircle.h"
#include "platform/interfaces/QelCylinder.h"
#include "platform/interfaces/QelGeoFactory.h"
#include "platform/interfaces/QelGeometryCodes.h"
#include "platform/interfaces/QelKvoContainerServices.h"
#include "platform/interfaces/QelLine.h"
#include "platform/interfaces/QelPlane.h"
#include "platform/interfaces/QelProcCurve.h"
#include "platform/interfaces/QelProcLinearTransfoDef.h"
#include "platform/interfaces/QelRevolutionSurface.h"
#include "platform/interfaces/QelSimCurve.h"
#include "platform/interfaces/QelSplineCurve.h"
#include "platform/interfaces/QelTabulatedCylinder.h"
#include "platform/interfaces/QelTrimmedPCurve.h"
#include "platform/mathematics/QelMathAxis.h"
#include "platform/mathematics/QelMathBox.h"
#include "platform/mathematics/QelMathCircle.h"
#include "platform/mathematics/QelMathLine.h"
#include "platform/mathematics/QelMathPlane.h"
#include "platform/mathematics/QelMathSetOfPointsND.h"
#include "platform/mathematics/QelMathTransformation.h"
#include "platform/mathematics/QelMathTransformation1D.h"
#include "platform/mathematics/QelMathTransformation2D.h"
#include "platform/objects/QelCloneManager.h"
#include "platform/objects/QelGeoFactoryProtected.h"
#include "platform/objects/QelIsoParameter.h"
#include "platform/objects/QelSetOfCrvParams.h"
#include "platform/objects/QelTestSupport.h"
#include "platform/objects/QelTransfoManager.h"
#include "platform/stream/LimitCompactInfo.h"
#include "platform/stream/QelKvoStream.h"

namespace {

class QelPLineKvoTest : public testing::Test {
 protected:
  // By default u and v both run from 0 to 10. The ranges matter to the tests, as they bound how
  // far a line can go.
  TestPatches& CreatePatch(double u0 = 0, double v0 = 0, double u1 = 10, double v1 = 10) {
    return TestPatches::CreateIn(*factory, {{0, 1, 0, 1.0}, {1, 0, 1, 1.0}}, {u0, u1}, {v0, v1});
  }
  QelPLine* Create(QelSurface* support, double u0, double v0, double u1, double v1) {
    return factory->CreatePLine(QelSurParam(u0, v0, nullptr), QelSurParam(u1, v1, nullptr), support);
  }
  static void ExpectLine(const QelPLine* line, QelIsoParameter kind, double low, double high) {
    EXPECT_EQ(line->GetIsoKind(), kind);
    ExpectRange(line->GetLimits(), low, high);
  }
  static void ExpectRange(const QelCrvLimits& limits, double low, double high) {
    const auto [start, end] = limits.GetExtremities();
    EXPECT_NEAR(start, low, 1e-6);
    EXPECT_NEAR(end, high, 1e-6);
  }
  // Places are taken at ratios of the present limits, not at fixed parameters, so curves with
  // different parameters can be compared as long as they run the same way.
  static std::vector<QelMathPoint> PlacesOf(const QelCurve* curve) {
    std::vector<QelMathPoint> places;
    for (const double ratio : {0.0, 0.4, 1.0}) {
      QelCrvParam param;
      param.SetParam(ratio, curve->GetLimits());
      places.push_back(curve->EvalPoint(param));
    }
    return places;
  }
  static void ExpectPoint(const QelSurParam& point, double u, double v) {
    EXPECT_NEAR(point.GetParamU(), u, 1e-9);
    EXPECT_NEAR(point.GetParamV(), v, 1e-9);
  }

  const QelFactoryOwner factory{QelCreateKvoContainer(0, 1.0)};
};

TEST_F(QelPLineKvoTest, IsAPCurve) {
  // From and to these places of the room.
  const double ends[][4] = {{0.1, 0.2, 0.9, 0.7}, {0.3, 0, 0.3, 1}, {1, 0.6, 0, 0.6}};
  for (const auto& [u0, v0, u1, v1] : ends) {
    QelCheckPCurves([&](QelGeoFactory& made, QelSurface* support, const QelSurLimits& room) {
      QelSurParam start, end;
      // The ends are ratios here: 0.5 would be the middle of the room. The three lines are an
      // oblique one, one along v and one against u.
      start.SetParam(u0, v0, room);
      end.SetParam(u1, v1, room);
      return made.CreatePLine(start, end, support);
    });
  }
}

// Along a coordinate, and only forwards, that coordinate is the parameter; else it is the length.
TEST_F(QelPLineKvoTest, ParametersFollowTheDirection) {
  QelSurface* const patch = CreatePatch().Get();
  QelPLine* const line = Create(patch, 2, 3, 2, 8);
  ExpectLine(line, QelIsoParameterU, 3, 8);
  line->SetStartPoint(QelSurParam(2, 9, nullptr));
  // The line now runs from v = 9 down to 8. Against a coordinate the parameter is the length,
  // counted from the middle, so a length of 1 gives -0.5 to 0.5.
  ExpectLine(line, QelIsoParameterU, -0.5, 0.5);
  line->SetEndPoint(QelSurParam(6, 9, nullptr));
  ExpectLine(line, QelIsoParameterV, 2, 6);
  line->Set(QelSurParam(1, 1, nullptr), QelSurParam(4, 5, nullptr), patch);
  // From (1, 1) to (4, 5) the length is 5, with 0 in the middle.
  ExpectLine(line, QelIsoParameterNone, -2.5, 2.5);
  line->Set(QelSurParam(4, 5, nullptr), QelSurParam(4, 5, nullptr), patch);
  // Without a length there is no direction. The line then counts as one of constant v, but its
  // parameter is 0 and not the u of the point, 4.
  ExpectLine(line, QelIsoParameterV, 0, 0);
  ExpectPoint(line->GetStartPoint(), 4, 5);

  EXPECT_EQ(ErrorCodeOf([&] { line->SetEndPoint(QelSurParam(std::nan(""), 0, nullptr)); }), 0x20008u);
  EXPECT_EQ(ErrorCodeOf([&] { line->Set(QelSurParam(), QelSurParam(1, 1, nullptr), nullptr); }), 0x20001u);
  EXPECT_EQ(ErrorCodeOf([&] {
              line->SetLimits(QelCrvLimits({0, 2}, {1, 2}, line->GetParamReference()));
            }),
            0x20006u);
  // None of the refused calls has changed the line.
  ExpectPoint(line->GetEndPoint(), 4, 5);
}

TEST_F(QelPLineKvoTest, ReachesAsFarAsItsSupport) {
  struct Case {
    double ends[4];
    double low, high;
  };
  // On u from 0 to 20 pi and v from -5 pi to 5 pi.
  QelSurface* const patch = CreatePatch(0, -5 * QelPI, 20 * QelPI, 5 * QelPI).Get();
  for (const auto& [ends, low, high] : {
           // The origin is (10.5, 0.5) and the direction (1, 1) / sqrt(2). u = 0 is reached at
           // -10.5 * sqrt(2) = -14.849, and v = 5 pi at (15.708 - 0.5) * sqrt(2) = 21.507.
           Case{{10, 0, 11, 1}, -14.849242, 21.507308},    // out over u = 0 and the upper side
           Case{{3, 1, 3, 2}, -5 * QelPI, 5 * QelPI},      // v
           Case{{11, 2, 10, 2}, 10.5 - 20 * QelPI, 10.5},  // against u
           Case{{70, 0, 71, 3}, -1.5811388, 1.5811388},    // beside it
       }) {
    ExpectRange(Create(patch, ends[0], ends[1], ends[2], ends[3])->GetMaxLimits(), low, high);
  }

  // A surface without end in v, which the line leaves over u = 60.
  QelMathSetOfPointsND points(3);
  for (const double x : {0, 20, 40, 60}) points.AddPoint(std::array{x, 0.01 * x * x, 0.0}.data());
  const double params[] = {0, 20, 40, 60};
  QelSurface* const pulled = factory->CreateTabulatedCylinder(
      factory->CreateSplineCurve(&points, 0, 1, 2, params), QelMathDirection(0, 0, 1), 0, 100);
  // u grows by 0.1 while v grows by 100, so u = 60 is met at v = 30000, far past the 100 the
  // surface was made with.
  const QelPLine* const leaning = Create(pulled, 30, 0, 30.1, 100);
  EXPECT_NEAR(leaning->EvalPointUV(leaning->GetMaxLimits().GetHigh()).GetParamU(), 60, 1e-9);
}

// As for every curve, a box is never without room.
TEST_F(QelPLineKvoTest, APointOnAPlaneHasABox) {
  QelPlane* const plane = factory->CreatePlane(QelMathPlane());
  const QelMathBox box = Create(plane, 2, 3, 2, 3)->GetBoundingBox();
  // The line is a single point, yet its box measures 0.002 in all three directions.
  for (int k = 0; k < 3; ++k) EXPECT_NEAR(box.GetHigh()[k] - box.GetLow()[k], 0.002, 1e-7);
}

TEST_F(QelPLineKvoTest, MapsOfTheParameterPlane) {
  QelPLine* const line = Create(CreatePatch().Get(), 2, 3, 2, 8);
  auto& object = static_cast<QelPLineKvo&>(*line->GetImplKvo());
  QelMathTransformation2D turn, back, shift, shrink;
  // Takes (u, v) to (-v, u), so the start (2, 3) goes to (-3, 2).
  turn.SetCoef(0, 1, -1, 0, 0, 0);
  turn.GetInverse(back);
  shift.SetCoef(1, 0, 0, 1, 0, 4);
  shrink.SetCoef(1e-6, 0, 0, 1e-6, 0, 0);
  QelMathTransformation1D map;

  object.ApplyTransformation2D(nullptr, turn, &map);
  EXPECT_TRUE(map.IsIdentity());
  // The line now runs against u, from -3 to -8, but keeps the parameters 3 to 8 instead of the
  // centred length a new line would get. That is why the map of parameters is the identity.
  ExpectLine(line, QelIsoParameterV, 3, 8);
  ExpectPoint(line->GetStartPoint(), -3, 2);
  object.ApplyTransformation2D(nullptr, back, nullptr);
  ExpectLine(line, QelIsoParameterU, 3, 8);
  QelSurLimits box;  // of a line of constant u: the limits stay in the order given
  line->GetBoundingBoxUV(QelCrvLimits(7, 4, line->GetParamReference()), box);
  EXPECT_TRUE(box == QelSurLimits(2, 7, 2, 4, nullptr));

  EXPECT_FALSE(line->IsInvariant2D(turn, &map));
  EXPECT_TRUE(line->IsInvariant2D(shift, &map));
  // The shift by 4 in v moves the line along itself, so the place at 3 comes to 7. The turn above
  // leads to another line and is refused.
  EXPECT_EQ(map.Apply(3), 7);

  // However small, a line can be told its parameters.
  line->Set(QelSurParam(0, 0, nullptr), QelSurParam(3, 4, nullptr), line->GetSupport());
  object.ApplyTransformation2D(nullptr, shrink, nullptr);
  QelCrvParam found;
  // The line is only 5e-6 long now but still runs from -2.5 to 2.5, so the search has to work in
  // the scale of the line's own parameter.
  EXPECT_EQ(line->GetParamUV(line->GetEndPoint(), found), QelSolutionOne);
  EXPECT_NEAR(found.GetParam(), 2.5, 1e-9);
}

// On a plane, along a cylinder and around it, also against the parameter.
TEST_F(QelPLineKvoTest, StandsForASimpleCurve) {
  QelPlane* const plane =
      factory->CreatePlane(QelMathPlane({1, 2, 3}, QelMathVector(1, 2, 0), QelMathVector(0, 0, 1)));
  QelSurface* const cylinder = TestCylinder::CreateIn(*factory, {5, 0, 0}, {0, 10, 0}, {0, 0, 10}).Get();
  struct Case {
    QelSurface* support;
    double ends[4];
  };
  for (const auto& [support, ends] : {
           Case{plane, {1, 2, 4, -2}},
           Case{plane, {3, 2, 3, 7}},
           Case{cylinder, {0.5, 0.3, 2, 0.3}},
           Case{cylinder, {2, 0.3, 0.5, 0.3}},
           Case{cylinder, {2, 0.8, 2, 0.3}},
       }) {
    SCOPED_TRACE(testing::Message() << ends[0] << ", " << ends[1]);
    const QelPLine* const line = Create(support, ends[0], ends[1], ends[2], ends[3]);
    EXPECT_TRUE(line->HasMathCurve());
    const std::unique_ptr<QelMathCurve> shape(line->GetMathCurve());
    ASSERT_NE(shape, nullptr);
    // Start, middle and end of the line go in; out receives the parameters of the same places on
    // the new curve.
    QelSetOfCrvParams in(3, line->GetStartLimit()), out;
    for (int i = 0; i < 3; ++i) {
      QelCrvParam param;
      param.SetParam(0.5 * i, line->GetLimits());
      in.SetPoint(i, param);
    }
    const QelCurve* const curve = line->CreateEquivalentCurve(factory.get(), &in, &out);
    ASSERT_NE(curve, nullptr);
    for (int i = 0; i < 3; ++i) {
      const QelMathPoint point = line->EvalPoint(in.GetPoint(i));
      EXPECT_LE(curve->EvalPoint(out.GetPoint(i)).DistanceTo(point), 1e-12);
      // The mathematical shape shares the parameter of the line, so t is used directly, while the
      // equivalent curve may have its own and is reached through out. What is not a line has to be
      // a circle here.
      const double t = in.GetPoint(i).GetParam();
      const QelMathPoint expected = shape->IsATypeOf(QelMathLine::TypeCode)
                                        ? static_cast<const QelMathLine&>(*shape).EvalPoint(t)
                                        : static_cast<const QelMathCircle&>(*shape).EvalPoint(t);
      EXPECT_LE(expected.DistanceTo(point), 1e-12);
    }
  }
  // A line oblique on a cylinder is a helix, neither a line nor a circle.
  const QelPLine* const oblique = Create(cylinder, 0.5, 0.3, 2, 0.8);
  EXPECT_FALSE(oblique->HasMathCurve());
  EXPECT_EQ(oblique->CreateEquivalentCurve(factory.get()), nullptr);
  EXPECT_EQ(Create(cylinder, 0.5, 1.3, 2, 1.3)->CreateEquivalentCurve(factory.get()), nullptr);  // outside
  EXPECT_EQ(Create(plane, 1, 2, 1.0005, 2)->CreateEquivalentCurve(factory.get()), nullptr);      // too short
}

// What reached the end of a plane reaches it again in a larger model and in a smaller one.
TEST_F(QelPLineKvoTest, FitsTheSizeOfTheModel) {
  const double infinite = factory->GetInfinite();
  // Leads through the origin at 30 degrees, with a length of 2 and so parameters from -1 to 1.
  QelPLine* const line =
      Create(factory->CreatePlane(QelMathPlane()), -std::cos(QelPI / 6), -0.5, std::cos(QelPI / 6), 0.5);
  line->SetLimits(line->GetMaxLimits());
  // The line leaves the plane at u = 1e7 first, after a length of 1e7 / cos(30 degrees) = 2e7 /
  // sqrt(3).
  ExpectRange(line->GetLimits(), -2e7 / std::sqrt(3.0), 2e7 / std::sqrt(3.0));
  const QelFactoryOwner larger(QelCreateKvoContainer(1, 1.0));
  const double ratio = larger->GetInfinite() / infinite;
  QelCloneManager up(larger.get(), QelDuplicate), down(factory.get(), QelDuplicate);
  auto* const copy = static_cast<QelPLine*>(up.ReadImage(line));
  const auto expectEnds = [](const QelPLine* end, double u) {
    EXPECT_NEAR(end->GetStartPoint().GetParamU(), -u, 1e-7 * u);
    EXPECT_NEAR(end->GetEndPoint().GetParamU(), u, 1e-7 * u);
  };
  // The ends follow the end of the plane in the new model and do not stay at their old numbers.
  // Cloning the copy back has to undo this.
  expectEnds(copy, ratio * infinite);
  expectEnds(static_cast<QelPLine*>(down.ReadImage(copy)), infinite);
}

TEST_F(QelPLineKvoTest, RecordsOfAllVersions) {
  QelSurface* const support = CreatePatch(-50, -60, 2e6, 80).Get();
  struct Layout {
    int version;
    int csvKind;
    unsigned options;
  };
  // The lines take in the cases that differ in parameter: along v, along u, oblique and against v.
  // The last leans by just 0.04 over 100 at u near a million, where it must not pass for a line of
  // constant u.
  const double lines[][4] = {{7, -50, 7, 80}, {1, 2, 5, 2},  {1, 2, 5, 7},
                             {4, 9, 4, 1},    {0, 8, 0, -8}, {999999.98, -50, 1000000.02, 50}};
  for (const auto& [version, csvKind, options] :
       {Layout{1119, 0, 0}, {1120, 3, 0}, {1120, 4, 0}, {1668, 0, 0}, {1710, 0, 0x400000}}) {
    for (const auto& [u0, v0, u1, v1] : lines) {
      SCOPED_TRACE(std::to_string(version) + ": " + std::to_string(u0) + ", " + std::to_string(v0));
      QelPLine* const line = Create(support, u0, v0, u1, v1);
      // A different line at first, so that what is compared below can have come from the record
      // alone.
      QelPLine* const copy = Create(support, 0, 0, 1, 1);
      // Writer and reader need the same settings, as these decide the layout of the bytes.
      const auto prepare = [&](QelKvoStream& stream) {
        stream.GetImpl()->SetVersion(version);
        stream.GetImpl()->SetOptions(options);
        if (csvKind > 0) stream.GetImpl()->SetCSVActivated(csvKind, true);
      };
      QelKvoStream out;
      prepare(out);
      line->GetImplKvo()->Stream(out);
      // The support is not in the bytes but in the list of linked objects, which the reader has to
      // be given as well.
      QelListPtrQelIKvoObject links = out.GetImpl()->GetLinkedObjects();
      std::vector<unsigned char> bytes(out.GetLength());
      out.GetMemoryCopy(bytes.data(), bytes.size());
      QelKvoStream in(bytes.data(), bytes.size());
      prepare(in);
      copy->GetImplKvo()->UnStream(links, in);
      // The reader has to take exactly what was written; bytes left over would mean that the two
      // disagree on the layout.
      EXPECT_EQ(in.GetImpl()->GetNumberOfBytesToRead(), 0);
      ExpectPoint(copy->GetStartPoint(), u0, v0);
      ExpectPoint(copy->GetEndPoint(), u1, v1);
      EXPECT_TRUE(copy->GetLimits() == line->GetLimits());
      // From version 1668 on the limits are also read by themselves. This needs a fresh stream, as
      // the first has been read to its end.
      if (version < 1668) continue;
      QelKvoStream again(bytes.data(), bytes.size());
      prepare(again);
      LimitCompactInfo limits;
      copy->GetImplKvo()->SpecificUnstreamLimitsForIncrementalStream(again.GetImpl(), links, limits);
      ExpectRange(line->GetLimits(), limits.values[0], limits.values[1]);
    }
  }
}

// What the record of a plane tells already is left out.
TEST_F(QelPLineKvoTest, CompactRecordsRelyOnThePlane) {
  QelPlane* const plane = factory->CreatePlane(QelMathPlane());
  plane->SetLimits(QelSurLimits(0, -50, 100, 80, plane->GetParamReference()));
  const double infinite = factory->GetInfinite();
  // The lengths below add up as one byte plus 8 for each value written.
  const auto lengthOf = [&](const QelPLine* line) {
    QelKvoStream out;
    out.GetImpl()->SetOptions(0x400000);
    line->GetImplKvo()->Stream(out);
    return out.GetLength();
  };
  EXPECT_EQ(lengthOf(Create(plane, 7, -50, 7, 80)), 9u);               // u
  // u is 0 and the limits are those of the plane, so the single byte is enough.
  EXPECT_EQ(lengthOf(Create(plane, 0, -50, 0, 80)), 1u);               // nothing
  // The end, 79, is not the 80 of the plane and has to be written after u.
  EXPECT_EQ(lengthOf(Create(plane, 7, -50, 7, 79)), 17u);              // u, end
  // Running against v, the line counts its length from the middle, (7, 0), so two values for the
  // origin are needed, but no limits.
  EXPECT_EQ(lengthOf(Create(plane, 7, infinite, 7, -infinite)), 17u);  // origin
  // Five values: the start, -2.5, then two for the origin and two for the direction.
  EXPECT_EQ(lengthOf(Create(plane, 1, 2, 4, 6)), 41u);                 // start, origin, direction
}

// They have limits of their own. Neither those of the line change them, nor does a border that the line
// leaves by less than the length resolution.
TEST_F(QelPLineKvoTest, LeavesWhatStandsOnItWhole) {
  // The radius makes the circumference 60, so a line from u = 40 to 90 crosses the seam.
  QelSurface *const shaft = factory->CreateCylinder(QelMathAxis(), 60 / Qel2PI, 0, 80, 0, Qel2PI),
                    *const patch = CreatePatch().Get();
  const std::pair<QelSurface*, std::array<double, 4>> lines[] = {{shaft, {5, 20, 55, 20}},  // beside the seam
                                                                 {shaft, {40, 20, 90, 20}},
                                                                 {shaft, {40, 20, 90, 40}},
                                                                 {patch, {2, -2e-4, 8, 2e-4}}};
  for (const auto& [support, ends] : lines) {
    SCOPED_TRACE(testing::Message() << "from " << ends[0] << ", " << ends[1]);
    QelPLine* const line = Create(support, ends[0], ends[1], ends[2], ends[3]);
    // Has to be taken before the line is cut, as the places depend on its present limits.
    const std::vector<QelMathPoint> whole = PlacesOf(line);
    QelSurface* const rib = factory->CreateTabulatedCylinder(line, QelMathDirection(1, 2, 3), 0, 9);
    const QelSurLimits all = rib->GetLimits();
    const auto [startU, startV, endU, endV] = all.GetExtremities();
    const double fifth = 0.2 * (endU - startU);
    for (const auto& [low, high] : {std::pair(startU, startU + fifth), {endU - fifth, endU}}) {
      rib->SetLimits({low, startV, high, endV, rib->GetParamReference()});
      // After being cut to its first or last fifth, the rib has to accept its full range again.
      EXPECT_NO_THROW(rib->SetLimits(all)) << low;
    }
    // A composite, a trimmed, a transformed curve and a line on the rib are all made while the
    // line is still whole.
    const QelCurve* const users[] = {factory->CreateSimCurve({line}, {nullptr}, {1}, 0),
                                     factory->CreateTrimmedPCurve(support, line, line->GetLimits()),
                                     QelGeoFactoryProtected::GetFactoryProtectedInterface(factory.get())
                                         ->CreateProcCurve(new QelProcLinearTransfoDef(line, {})),
                                     Create(rib, startU, 0, endU, 0)};
    const auto [low, high] = line->GetLimits().GetExtremities();
    // Keeps the middle of the line, from 0.3 to 0.7 of its length: 0 to 10 would become 3 to 7.
    line->SetLimits({0.7 * low + 0.3 * high, 0.3 * low + 0.7 * high, line->GetParamReference()});
    for (const QelCurve* const user : users) {
      const std::vector<QelMathPoint> places = PlacesOf(user);
      for (std::size_t i = 0; i < whole.size(); ++i)
        EXPECT_LE(places[i].DistanceTo(whole[i]), 1e-9) << user->IsA();
    }
    EXPECT_EQ(rib->GetLimits().GetRangeU().GetLength(), endU - startU);
  }
}

// Else maps between edges could not move parameters by whole turns.
TEST_F(QelPLineKvoTest, HasOneTurnAroundAClosedSupport) {
  QelSurface* const cylinder =
      TestCylinder::CreateIn(*factory, QelMathO, {10, 0, 0}, {0, 10, 0}, 0, Qel2PI, 5).Get();
  // Each row has the ends in u and the greatest limits. These span one turn, moved just as far as
  // the line needs: an end at 8 lies past 2 pi, so the turn is 8 - 2 pi to 8. The last line is
  // longer than a turn already and keeps its own ends.
  const double ends[][4] = {
      {1, 4, 0, Qel2PI}, {-1, 2, -1, Qel2PI - 1}, {5, 8, 8 - Qel2PI, 8}, {-1, 9, -1, 9}};
  for (const auto& [start, end, low, high] : ends) {
    QelPLine* const line = Create(cylinder, start, 2, end, 2);
    ExpectRange(line->GetMaxLimits(), low, high);
    // Asking again after the line has been extended must give the same answer, else the limits
    // would creep with each call.
    line->SetLimits(line->GetMaxLimits());
    ExpectRange(line->GetMaxLimits(), low, high);
    // What stands on it can reach beyond its end by rounding.
    QelSurface* const flange = factory->CreateTabulatedCylinder(line, QelMathDirection(0, 0, 1), 0, 5);
    // The high end is the next double above that of the line, the smallest excess there can be.
    flange->SetLimits({low, 0, std::nextafter(high, 99), 5, flange->GetParamReference()});
    EXPECT_NEAR(flange->GetLimits().GetRangeU().GetLength(), high - low, 1e-9);
  }
}

// A surface of revolution can't tell where a point lies, so the circles on it can't either.
TEST_F(QelPLineKvoTest, KnowsItsImageOnASurfaceWithoutPlacesOfPoints) {
  QelCircle* const profile =
      factory->CreateCircle(2, QelMathPlane({9, 0, 0}, QelMathVector(1, 0, 0), {0, 0, 1}));
  QelSurface* const support = factory->CreateRevolutionSurface(profile, QelMathAxis(), 0, 4);
  const auto [u0, v0, u1, v1] = support->GetMaxLimits().GetExtremities();
  const QelPLine* const line = Create(support, 1, v0, 1, v1);
  ASSERT_TRUE(line->HasMathCurve());
  // The two maps differ by 1 in z alone, so the second shows that the comparison does not accept
  // just any motion.
  const QelMathTransformation shift(QelMathVector(1, 2, 3)), other(QelMathVector(1, 2, 4));
  QelTransfoManager manager(shift, factory.get(), QelMovedCopies);
  const auto* const image = static_cast<QelCurve*>(manager.ReadImage(line));
  EXPECT_TRUE(line->IsConfused(shift, image));
  EXPECT_FALSE(line->IsConfused(other, image));
}

// On a wall, how far a line can go depends on where the wall lies.
TEST_F(QelPLineKvoTest, KnowsItsImageOnAWallThatMoves) {
  QelCurve* const ground = factory->CreateLine({0, 0, 0}, QelMathPoint(50, 0, 0));
  QelSurface* const wall = factory->CreateTabulatedCylinder(ground, QelMathDirection(0, 0, 1), 0, 40);
  // The neighbour lies 0.1 away in u, and no motion below may let it pass for the original of the
  // image.
  const QelPLine *const line = Create(wall, 20, 0, 30, 40), *const beside = Create(wall, 20.1, 0, 30.1, 40);
  // A shift, a scaling by one half and a half turn about an axis off the wall. The scaling also
  // changes lengths, and with them the parameters.
  for (const QelMathTransformation& motion :
       {QelMathTransformation(QelMathVector(0, 0, 10)), QelMathTransformation(QelMathPoint(1, 2, 3), 0.5),
        QelMathTransformation(QelPI, QelMathLine({5, 6, 7}, QelMathI))}) {
    QelTransfoManager manager(motion, factory.get(), QelMovedCopies);
    const auto* const image = static_cast<QelCurve*>(manager.ReadImage(line));
    QelMathTransformation1D map;
    ASSERT_TRUE(line->IsConfused(motion, image, &map));
    // The line is about 41.2 long, so its parameters run from -20.6 to 20.6 and 7 is a place
    // inside it. The map has to lead to the parameter of the same place on the image.
    const QelMathPoint there = motion * line->EvalPoint(line->CreateParam(7));
    EXPECT_LE(image->EvalPoint(image->CreateParam(map.Apply(7))).DistanceTo(there), 1e-8);
    EXPECT_FALSE(beside->IsConfused(motion, image));
  }
}

// Old records can tell the origin in local values of an arc.
TEST_F(QelPLineKvoTest, ReadsLocalOrigins) {
  TestPatches& support = CreatePatch();
  support.SetGrid({0, 4, 10}, {0, 3, 10});
  QelPLine* const line = Create(support.Get(), 0, 0, 1, 1);
  QelListPtrQelIKvoObject links;
  links.Append(support.Get());
  // Writes a record by hand: the local origin (1, 2), the arc numbers of u and v, the direction
  // scaled by speed, then the limits -1 and 1 and a last value.
  const auto read = [&](int arcU, int arcV, double speed = 1) {
    QelKvoStream out;
    for (const double value : {1.0, 2.0}) out.GetImpl()->WriteDouble(value, "");
    out.GetImpl()->WriteLong(arcU, "");
    out.GetImpl()->WriteLong(arcV, "");
    for (const double value : {0.6 * speed, 0.8 * speed, -1.0, 1.0, 1.0})
      out.GetImpl()->WriteDouble(value, "");
    std::vector<unsigned char> bytes(out.GetLength());
    out.GetMemoryCopy(bytes.data(), bytes.size());
    QelKvoStream in(bytes.data(), bytes.size());
    in.GetImpl()->SetVersion(1000);
    line->GetImplKvo()->UnStream(links, in);
  };
  // Arc 2 of u starts at 4, so the origin has u = 4 + 1 = 5. With this number in place of an arc,
  // v is taken as it stands, 2. One step along (0.6, 0.8) leads to (5.6, 2.8).
  read(2, -19990323);
  ExpectPoint(line->GetEndPoint(), 5.6, 2.8);
  // Now v is local too: its arc 2 starts at 3, so the origin is (1, 5) and the end (1.6, 5.8).
  read(1, 2);
  ExpectPoint(line->GetEndPoint(), 1.6, 5.8);
  // The grid has two arcs in u, so a third is an error.
  EXPECT_NE(ErrorCodeOf([&] { read(3, 1); }), 0u);
  // A direction of no length, or one far too small or too large, is refused as well.
  for (const double speed : {0.0, 1e-24, 1e138})
    EXPECT_NE(ErrorCodeOf([&] { read(1, 1, speed); }), 0u) << speed;
  // Without the linked surface the record has no support to rest on.
  links.RemoveAll();
  EXPECT_NE(ErrorCodeOf([&] { read(1, 1); }), 0u);
}

}  // namespace
