/*
 * Runs one set of checks on cylinders, cones, spheres and tori, built through a table of
 * factories, so that a new kind needs just one more row. A fixture helper makes each row in the
 * factory of the test, once with a right-handed and once with a left-handed axis system, and hands
 * the surface to the lambda of the test. The lambdas check axis systems, nearest places, copies of
 * points and curves lying on the surface, offsets and hopeless input. Two tests go past the
 * helper: one picks rows by index, the other builds surfaces with huge angles itself.
 */
#include "platform/interfaces/QelElementarySurface.h"

#include <functional>
#include <limits>
#include <memory>
#include <random>
#include <string>
#include <vector>

#include "library/QelClassTest.h"
#include "library/QelGeometryChecks.h"
#include "platform/framework/QelGeometricObjectsErrors.h"
#include "platform/framework/QelKvoOutput.h"
#include "platform/interfaces/QelCast.h"
#include "platform/interfaces/QelCone.h"
#include "platform/interfaces/QelCylinder.h"
#include "platform/interfaces/QelGeometryCodes.h"
#include "platform/interfaces/QelPLine.h"
#include "platform/interfaces/QelPlane.h"
#include "platform/interfaces/QelPointOnSurface.h"
#include "platform/interfaces/QelSphere.h"
#include "platform/interfaces/QelTorus.h"
#include "platform/mathematics/QelMathAdvancedBox.h"
#include "platform/mathematics/QelMathAxis.h"
#include "platform/mathematics/QelMathBox.h"
#include "platform/mathematics/QelMathPlane.h"
#include "platform/mathematics/QelMathTransformation.h"
#include "platform/mathematics/QelMathTransformation2D.h"
#include "platform/objects/QelTransfoManager.h"

// What cylinder, cone, sphere and torus have in common, and what others build on them.

namespace {

// About 0.927295218002, with cosine 3/5 and sine 4/5. The cone and the first torus use it, and the
// dump test expects its digits.
const double kAngle = std::atan2(4, 3);

// One row of the table. The flags say where a kind departs from the others, so the tests need no
// branches on the type.
struct Kind {
  const char* name;
  QelGeometricType type;
  std::function<QelElementarySurface*(QelGeoFactory&, const QelMathAxis&)> make;
  double reach;               // how far from the surface a point has one nearest place that is found
  bool turnsUpright = false;  // the axis is that of a right-handed system
  bool announcesClouds = false;
};

// The dump test takes rows 1 and 3 by index, so new rows belong at the end. In the last row the
// tube radius 40 exceeds the ring radius 20: between the angles 2.5 and 3.9, 20 + 40 cos v stays
// below zero, so that patch lies across the axis.
const std::vector<Kind> kKinds = {
    {"cylinder", QelCylinder::TypeCode,
     [](QelGeoFactory& f, const QelMathAxis& axis) { return f.CreateCylinder(axis, 40, -30, 60, 1, 6); }, 20,
     true},
    {"cone", QelCone::TypeCode,
     [](QelGeoFactory& f, const QelMathAxis& axis) { return f.CreateCone(axis, 30, kAngle, 1, 6, -10, 40); },
     10},
    {"sphere", QelSphere::TypeCode,
     [](QelGeoFactory& f, const QelMathAxis& axis) { return f.CreateSphere(axis, 50, 1, 6, -1, 1.3); }, 20,
     false, true},
    {"torus", QelTorus::TypeCode,
     [](QelGeoFactory& f, const QelMathAxis& axis) {
       return f.CreateTorus(axis, 40, 1, 6, 10, 2, kAngle + 4);
     },
     0.05, false, true},
    {"inner part of a torus", QelTorus::TypeCode,
     [](QelGeoFactory& f, const QelMathAxis& axis) { return f.CreateTorus(axis, 20, 1, 6, 40, 2.5, 3.9); },
     0.05, false, true},
};

const QelMathPoint kOrigin(1000, 2000, 500);
// Orthonormal and right-handed: (2, -1, 2) ^ (2, 2, -1) is (-3, 6, 6), which divided by 9 gives
// kZ. No component is zero, so swapped or dropped coordinates show.
const QelMathVector kX = QelMathVector(2, -1, 2) / 3, kY = QelMathVector(2, 2, -1) / 3,
                    kZ = QelMathVector(-1, 2, 2) / 3;

class QelElementarySurfaceTest : public QelClassTest {
 protected:
  // Calls check(kind, surface, hand) for every kind, with axis systems of both hands.
  template <class Check>
  void ForEachSurface(const Check& check) {
    for (const Kind& kind : kKinds) {
      for (const double hand : {1.0, -1.0}) {
        SCOPED_TRACE(std::string(kind.name) + (hand < 0 ? ", left-handed" : ""));
        // An ASSERT in a check leaves just that call of the lambda; the remaining hands and kinds
        // still run. The surfaces stay in the factory until the fixture goes.
        check(kind, *kind.make(*factory, {kOrigin, kX, kY, hand * kZ}), hand);
      }
    }
  }
  // Ratios run from 0 at the low end of the current limits to 1 at the high end, which lets one
  // pair of numbers fit all kinds.
  static QelSurParam ParamOf(const QelSurface& surface, double ratioU, double ratioV) {
    QelSurParam param;
    param.SetParam(ratioU, ratioV, surface.GetLimits());
    return param;
  }
};

TEST_F(QelElementarySurfaceTest, TellsItsAxisSystem) {
  ForEachSurface([](const Kind& kind, const QelElementarySurface& surface, double hand) {
    // The cylinder gives back kZ even when it was made with -kZ; the others keep the hand they
    // were given.
    const QelMathVector expected[] = {kX, kY, kind.turnsUpright ? kZ : hand * kZ};
    QelMathAxis filled;
    surface.GetAxis(filled);
    QelMathPoint origin;
    QelMathVector d[3];
    surface.GetAxis(origin, d[0], d[1], d[2]);
    // Three ways to ask for the same axis. The list is complete before the loop starts, so the
    // body may overwrite d, from which the third entry was built.
    for (const QelMathAxis& axis : {surface.GetAxis(), filled, QelMathAxis(origin, d[0], d[1], d[2])}) {
      EXPECT_EQ(axis.GetOrigin().DistanceTo(kOrigin), 0);
      axis.GetDirections(d[0], d[1], d[2]);
      for (int k = 0; k < 3; ++k) EXPECT_LT((d[k] - expected[k]).Norm(), 1e-15);
    }
    EXPECT_EQ(surface.IsAdvancedBoundingBoxTypeAvailable(QelMathOBBCloudType), kind.announcesClouds);
  });
}

TEST_F(QelElementarySurfaceTest, FindsTheNearestPlaceOfAPointBesideIt) {
  std::mt19937 random(11);
  std::uniform_real_distribution<double> ratio(0, 1), side(-1, 1);
  ForEachSurface([&](const Kind& kind, const QelElementarySurface& surface, double) {
    for (int k = 0; k < 100; ++k) {
      const QelSurParam place = ParamOf(surface, ratio(random), ratio(random));
      const QelMathPoint foot = surface.EvalPoint(place);
      // The offset runs along the normal to either side. For the cylinder it is at most 20 of a
      // radius of 40, so the point never gets to the axis, where the nearest place would no longer
      // be unique.
      const QelMathPoint beside = foot + kind.reach * side(random) * surface.EvalNormal(place);
      QelSurParam found;
      // Any answer but none will do; what counts is that the place found evaluates to the foot
      // again.
      ASSERT_NE(surface.GetParam(beside, found, surface.GetLimits()), QelSolutionNone);
      EXPECT_LT(surface.EvalPoint(found).DistanceTo(foot), 1e-9);
      ASSERT_NE(surface.GetParam(beside, found), QelSolutionNone);
      EXPECT_LT(surface.EvalPoint(found).DistanceTo(foot), 1e-9);
    }
  });
}

// Mirrors change the parameters of some, and scalings those of all, when the copies ask for it.
TEST_F(QelElementarySurfaceTest, TakesPointsAndCurvesAlong) {
  ForEachSurface([&](const Kind&, QelElementarySurface& surface, double) {
    const QelPointOnSurface* const point =
        factory->CreatePointOnSurface(ParamOf(surface, 0.3, 0.8), &surface);
    // Oblique, and along each parameter.
    const QelPLine* const lines[] = {
        factory->CreatePLine(ParamOf(surface, 0.1, 0.2), ParamOf(surface, 0.9, 0.7), &surface),
        factory->CreatePLine(ParamOf(surface, 0.3, 0.1), ParamOf(surface, 0.3, 0.8), &surface),
        factory->CreatePLine(ParamOf(surface, 0.7, 0.6), ParamOf(surface, 0.1, 0.6), &surface)};
    for (const auto& [name, motion, paramsGrow] : QelGetTestMotions(false)) {
      SCOPED_TRACE(name);
      // A container of its own for each motion keeps the copies apart from the originals in the
      // factory.
      const QelFactoryOwner target(QelCreateKvoContainer(0, 1.0));
      QelTransfoManager manager(motion, target.get(), QelMovedCopies);
      manager.SetIsoSimilitudeFixed(paramsGrow);
      const unsigned pointTag = manager.ReadImage(point)->GetTag();
      std::vector<unsigned> lineTags;
      for (const QelPLine* const line : lines) {
        const auto* const moved = static_cast<const QelPLine*>(manager.ReadImage(line));
        EXPECT_TRUE(line->IsConfused(motion, moved));
        // One more step of length 1 along kX must be noticed, or the check before it would pass
        // for any curve.
        EXPECT_FALSE(line->IsConfused(QelMathTransformation(kX) * motion, moved));
        lineTags.push_back(moved->GetTag());
      }
      // Objects are found again by tag, so this relies on the duplicate keeping the tags. Pointers
      // into target would not show what arrived in loaded.
      const QelFactoryOwner loaded(QelDuplicateKvoContainer(target.get()));
      const auto* const movedPoint = QelCast<QelPointOnSurface>(loaded->FindObjectFromTag(pointTag));
      ASSERT_NE(movedPoint, nullptr);
      EXPECT_LT(movedPoint->GetMathPoint().DistanceTo(motion * point->GetMathPoint()), 1e-9);
      for (std::size_t k = 0; k < lineTags.size(); ++k) {
        const auto* const moved = QelCast<QelPLine>(loaded->FindObjectFromTag(lineTags[k]));
        ASSERT_NE(moved, nullptr);
        // Whichever way the copy runs.
        for (const double ratio : {0.0, 0.4, 1.0}) {
          QelCrvParam here, there;
          here.SetParam(ratio, lines[k]->GetLimits());
          const QelMathPoint expected = motion * lines[k]->EvalPoint(here);
          // The expected point is searched on the copy instead of using the same ratio there,
          // because ratio 0 may have become the other end.
          ASSERT_NE(moved->GetParam(expected, there, moved->GetLimits()), QelSolutionNone);
          EXPECT_LT(moved->EvalPoint(there).DistanceTo(expected), 1e-9);
        }
      }
    }
  });
}

TEST_F(QelElementarySurfaceTest, HasOffsetsOfItsOwnKind) {
  ForEachSurface([&](const Kind& kind, QelElementarySurface& surface, double) {
    QelMathTransformation2D* map = nullptr;
    // Out by -0.5 and back by 0.5 must end on the first surface, while the surface in between must
    // differ from it.
    const QelSurface* const offset = surface.CreateOffset(factory.get(), -0.5, surface.GetLimits(), map);
    ASSERT_TRUE(offset->IsATypeOf(kind.type));
    EXPECT_FALSE(offset->IsConfused(QelMathTransformation(), &surface));
    const QelSurface* const back = offset->CreateOffset(factory.get(), 0.5, offset->GetLimits(), map);
    EXPECT_TRUE(back->IsConfused(QelMathTransformation(), &surface));

    const auto [startU, startV, endU, endV] = surface.GetLimits().GetExtremities();
    // The V limits are swapped, so the high end comes before the low one.
    const QelSurLimits reversed(startU, endV, endU, startV, surface.GetParamReference());
    EXPECT_THROW(surface.CreateOffset(factory.get(), 1, reversed, map), QelGeoObIntError);
  });
}

TEST_F(QelElementarySurfaceTest, HasNoPlaceForWhatIsNoNumber) {
  const double none = std::nan(""), infinite = std::numeric_limits<double>::infinity();
  const auto check = [&](const QelSurface& surface) {
    const auto [startU, startV, endU, endV] = surface.GetLimits().GetExtremities();
    QelMathBox box;
    // One limit that is no number is enough to leave the box empty.
    surface.GetBox({startU, startV, endU, none, surface.GetParamReference()}, box);
    EXPECT_TRUE(box.IsEmpty());
    for (const double x : {none, infinite, -infinite}) {
      // Starts at a known corner, so that the comparison below shows a failed search leaving its
      // output alone.
      QelSurParam param = surface.CreateParam(endU, endV);
      EXPECT_EQ(surface.GetParam({x, 1, 2}, param), QelSolutionNone) << x;
      EXPECT_EQ(surface.GetParam({x, 1, 2}, param, surface.GetLimits()), QelSolutionNone) << x;
      EXPECT_EQ(param, surface.CreateParam(endU, endV));
    }
  };
  ForEachSurface([&](const Kind&, const QelElementarySurface& surface, double) { check(surface); });
  check(*factory->CreatePlane(QelMathPlane(kOrigin, kX, kY)));
}

// Texts that are compared leave out the digits in which angles differ, and only these.
TEST_F(QelElementarySurfaceTest, DumpsAnglesForComparison) {
  // Twelve significant digits remain: the cone angle ends in 8002, while 4.92729521800161 rounds
  // to 4.92729521800 and loses its trailing zeros.
  for (const auto& [kind, angle] : {std::pair(1, "Exterior Cone Angle is 0.927295218002\n"),
                                    std::pair(3, "Minor angles run from 2 to 4.927295218\n")}) {
    QelKvoOutput output(3);
    output.SetDedicatedToPersistentData(1);
    QelDump(kKinds[kind].make(*factory, {kOrigin, kX, kY, kZ}), output);
    EXPECT_NE(output.GetText().find(angle), std::string::npos) << output.GetText();
    // The shorter format for angles must not stay behind in the stream.
    EXPECT_EQ(output.precision(), 30);
  }
}

// Angles far from zero round a whole turn up.
TEST_F(QelElementarySurfaceTest, CanBeSavedAfterManyTurns) {
  const QelMathAxis axis;
  // Near 1e9 neighbouring doubles are about 1.2e-7 apart, near 3.7e7 about 7.5e-9, so the distance
  // between two such angles cannot be exactly one turn.
  const double end = 3.7e7, start = -1e9;
  for (const QelIKvoObject* const surface :
       {static_cast<const QelIKvoObject*>(factory->CreateCylinder(axis, 40, -30, 60, 1, end)),
        static_cast<const QelIKvoObject*>(factory->CreateCone(axis, 30, kAngle, start, 6, -10, 40)),
        static_cast<const QelIKvoObject*>(factory->CreateSphere(axis, 50, start, 6, -1, 1.3))})
    ASSERT_NE(surface, nullptr);
  EXPECT_NO_THROW(QelFactoryOwner(QelDuplicateKvoContainer(factory.get())));
}

}  // namespace
