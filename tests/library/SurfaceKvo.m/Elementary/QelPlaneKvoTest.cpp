/*
 * Checks planes: evaluation, limits, refusal of bad definitions, copies under motions and
 * stretches, comparison, and records. Most tests make a plane in the factory of the fixture,
 * change it and compare points, limits or parameter maps with numbers that can be worked out by
 * hand. A plane has a unit length for each parameter, which scalings and records change; point
 * coordinates are parameter times unit, and many expected values follow from that. The fixture's
 * Read builds a record by hand and reads it into an existing plane, which is how tests get units
 * of their choice.
 */
#include "platform/interfaces/QelPlane.h"

#include <gtest/gtest.h>

#include <limits>
#include <vector>

#include "library/QelClassTest.h"
#include "library/SurfaceKvo.m/QelSurfaceChecks.h"
#include "platform/framework/QelGeometricObjectsErrors.h"
#include "platform/interfaces/QelGeoFactory.h"
#include "platform/interfaces/QelGeometryCodes.h"
#include "platform/interfaces/QelKvoContainerServices.h"
#include "platform/mathematics/QelMathBox.h"
#include "platform/mathematics/QelMathDirection.h"
#include "platform/mathematics/QelMathOBB.h"
#include "platform/mathematics/QelMathPlane.h"
#include "platform/mathematics/QelMathTransformation.h"
#include "platform/mathematics/QelMathTransformation2D.h"
#include "platform/objects/QelKvoCleaner.h"
#include "platform/objects/QelKvoContainer.h"
#include "platform/objects/QelSurLimits.h"
#include "platform/objects/QelTestSupport.h"
#include "platform/objects/QelTransfoManager.h"
#include "platform/stream/LimitCompactInfo.h"
#include "platform/stream/QelKvoStream.h"

namespace {

const QelMathVector kX(1, 0, 0), kY(0, 1, 0), kZ(0, 0, 1);
constexpr double kInfinite = 1e7;  // of the factory

// The arguments are the images of the three axes, and there is no translation. With kX given twice
// the map flattens space, and planes across it lose a direction.
QelMathTransformation Linear(const QelMathVector& x, const QelMathVector& y, const QelMathVector& z) {
  return {QelMath3x3Matrix(x, y, z), QelMathVector()};
}

// The first two coefficients are the image of a step in u, the next two that of a step in v, the
// last two the shift. {1, 0, 5, 1, 0, 0} thus sends (u, v) to (u + 5v, v).
void ExpectMap(const QelMathTransformation2D& map, const std::vector<double>& expected) {
  double c[6];
  map.GetCoef(c);
  for (int k = 0; k < 6; ++k) EXPECT_NEAR(c[k], expected[k], 1e-15) << "coefficient " << k;
}

class QelPlaneKvoTest : public QelClassTest {
 protected:
  static void Trim(QelPlane* plane, double u0, double v0, double u1, double v1) {
    plane->SetLimits(QelSurLimits(u0, v0, u1, v1, plane->GetParamReference()));
  }
  // A plane as a record holds it: with units of its own.
  static void Read(QelPlane* plane, double unitU, double unitV, const QelMathVector& u = kX) {
    // The order is that of the record: origin, two directions, two units, then low and high limit
    // of u and of v. The plane must exist already and loses its former definition.
    QelKvoStream out;
    out.GetImpl()->WritePoint({1, 2, 3}, "");
    out.GetImpl()->WriteVector(u, "");
    out.GetImpl()->WriteVector(kY, "");
    for (const double value : {unitU, unitV, 0.0, 10.0, 0.0, 10.0}) out.GetImpl()->WriteDouble(value, "");
    const std::vector<unsigned char> bytes = out.GetImpl()->GetBytes();
    QelKvoStream in(bytes.data(), bytes.size());
    QelListPtrQelIKvoObject links;
    plane->GetImplKvo()->UnStream(links, in);
  }
};

// Tilted, far from the origin and trimmed, as all surfaces are made there.
TEST_F(QelPlaneKvoTest, IsASurface) {
  const auto checkPlanes = [](const char* kind, auto&& create) {
    SCOPED_TRACE(kind);
    QelCheckSurfaces(
        [&](QelGeoFactory& made, const QelMathPlane& frame, double size) {
          QelPlane* const plane = create(made, frame);
          // With units of 1 the sides are 0.8 and 0.6 of the size, so the diagonal is the size
          // itself. The origin lies inside, off the middle.
          Trim(plane, -0.3 * size, -0.5 * size, 0.5 * size, 0.1 * size);
          return plane;
        },
        {.invariantMotions = 3});
  };
  checkPlanes("plain", [](auto& made, const QelMathPlane& frame) { return made.CreatePlane(frame); });
  checkPlanes("left-handed", [](auto& made, const QelMathPlane& frame) {
    QelMathVector u, v;
    frame.GetDirections(u, v);
    // Swapping the directions turns the normal round while the plane covers the same points.
    return made.CreatePlane(QelMathPlane(frame.GetOrigin(), v, u));
  });
  checkPlanes("scaled", [](auto& made, const QelMathPlane& frame) {
    QelPlane* const plane = made.CreatePlane(QelMathPlane());
    // Read must come first: it also brings an origin and directions of its own, which Set then
    // replaces by those of the frame.
    Read(plane, 0.5, 1.25);
    plane->Set(frame);
    return plane;
  });
}

TEST_F(QelPlaneKvoTest, Evaluation) {
  QelPlane* const plane = factory->CreatePlane(
      QelMathPlane({1000, -2000, 500}, QelMathVector(2, 1, 2) / 3, QelMathVector(-2, 2, 1) / 3));
  const QelSurParam param = plane->CreateParam(30, 60);
  // 30 along (2, 1, 2) / 3 is (20, 10, 20) and 60 along (-2, 2, 1) / 3 is (-40, 40, 20); together
  // they lead from the origin to (980, -1950, 540).
  EXPECT_LE(plane->EvalPoint(param).DistanceTo({980, -1950, 540}), 1e-12);
  EXPECT_LE((plane->EvalNormal(param) - QelMathVector(-1, -2, 2) / 3).Norm(), 1e-15);
  // Low and high of x, y and z over the four corners. The least x, 960, belongs to the corner (0,
  // 60), the greatest, 1020, to (30, 0).
  const double expected[] = {960, 1020, -2000, -1950, 500, 540};
  for (const bool isReversed : {false, true}) {
    // Both ways round the rectangle is the same, so boxes and searches must not depend on which
    // limit is given first.
    isReversed ? Trim(plane, 30, 60, 0, 0) : Trim(plane, 0, 0, 30, 60);
    QelSurParam found;
    EXPECT_EQ(plane->GetParam(plane->EvalPoint(param), found, plane->GetLimits()), QelSolutionOne);
    EXPECT_TRUE(plane->GetInternalLimits(1, 1) == plane->GetLimits());
    const auto bounds = plane->GetBoundingBox().GetExtremities();
    for (int k = 0; k < 6; ++k) EXPECT_NEAR(bounds[k], expected[k], 1e-5);
    QelMathOBB oriented;
    EXPECT_EQ(plane->GetAdvancedBoundingBox(oriented), 0);
    // Half of 30 and of 60; a flat plane still gets a small half thickness.
    const double half[] = {15, 30, 0.001};
    for (int k = 0; k < 3; ++k) EXPECT_NEAR(oriented.GetBox().GetHalfLength(k), half[k], 1e-5);
  }
}

TEST_F(QelPlaneKvoTest, PointsBesideTheLimits) {
  QelPlane* const plane =
      factory->CreatePlane(QelMathPlane({1000, -2000, 500}, QelMathVector(2, 1, 2), QelMathVector(-2, 2, 1)));
  Trim(plane, 0, 0, 30, 60);
  const auto pointAt = [&](double u) { return plane->EvalPoint(plane->CreateParam(u, 7)); };
  QelSurParam found;
  for (const double u : {30 - 1e-9, 30 + 1e-9}) {
    // A point within 1e-9 of the limit, on either side, counts as on it, and the parameter is set
    // to exactly 30.
    EXPECT_EQ(plane->GetParam(pointAt(u), found, plane->GetLimits()), QelSolutionOne);
    EXPECT_EQ(found.GetLocalParamU(), 30);
  }
  const QelSurParam before = found;
  // At 1e-6 the tolerance is exceeded. The failed search must leave the previous result in place.
  EXPECT_EQ(plane->GetParam(pointAt(30 + 1e-6), found, plane->GetLimits()), QelSolutionNone);
  EXPECT_TRUE(found == before);
  // Without limits in the call, the trimmed ones do not count, so 40 is found although the plane
  // ends at 30.
  EXPECT_EQ(plane->GetParam(pointAt(40), found), QelSolutionOne);
}

TEST_F(QelPlaneKvoTest, IsCreatedFromThreePoints) {
  const QelMathPoint origin(1, 2, 3);
  // The second point gives u. Of the third, (3, -2, 0) from the origin, the part along u is
  // dropped, which leaves -kY for v and so -kZ for the normal.
  const QelPlane* const plane = factory->CreatePlane(origin, origin + 5 * kX, origin + 3 * kX - 2 * kY);
  QelMathPoint o;
  QelMathVector u, v;
  plane->GetOriginAndDirections(o, u, v);
  EXPECT_EQ(o.DistanceTo(origin) + (u - kX).Norm() + (v + kY).Norm(), 0);
  plane->GetOriginAndNormal(o, u);
  EXPECT_EQ((u + kZ).Norm(), 0);
  ExpectLimits(plane, -kInfinite, -kInfinite, kInfinite, kInfinite);
}

TEST_F(QelPlaneKvoTest, RefusesPlanesWithoutDirections) {
  const QelMathPlane none(QelMathO, kX, 2 * kX);
  const QelMathPoint infinitelyFar(0, std::numeric_limits<double>::infinity(), 0);
  EXPECT_EQ(ErrorCodeOf([&] { factory->CreatePlane(none); }), 0x20008u);
  // Three points on one line give a null pointer, whereas a frame with parallel directions throws.
  EXPECT_EQ(factory->CreatePlane(QelMathO, {1, 1, 1}, {3, 3, 3}), nullptr);
  EXPECT_EQ(ErrorCodeOf([&] { factory->CreatePlane(QelMathPlane(infinitelyFar, kX, kY)); }), 0x20008u);
  // A refused plane must not stay behind in the container.
  EXPECT_EQ(GetCount(), 0u);

  QelPlane* const plane = factory->CreatePlane(QelMathPlane({0, 0, 4}, kX, kY));
  Trim(plane, 1, 2, 3, 4);
  EXPECT_EQ(ErrorCodeOf([&] { plane->Set(none); }), 0x20008u);
  EXPECT_EQ(ErrorCodeOf([&] { plane->Set(QelMathPlane(infinitelyFar, kX, kY)); }), 0x20008u);
  // Both failed calls of Set have left the origin at height 4 and the directions as they were.
  EXPECT_EQ(plane->EvalPoint(plane->CreateParam(1, 2)).DistanceTo({1, 2, 4}), 0);
  plane->Set(QelMathPlane({0, 0, 5}, kY, kZ));
  // The new frame counts at once: (0, 0, 5) + 1 * kY + 2 * kZ is (0, 1, 7), while the limits stay
  // as trimmed.
  EXPECT_EQ(plane->EvalPoint(plane->CreateParam(1, 2)).DistanceTo({0, 1, 7}), 0);
  ExpectLimits(plane, 1, 2, 3, 4);

  QelMathTransformation2D* map = nullptr;
  EXPECT_NE(ErrorCodeOf([&] { plane->CreateOffset(factory.get(), 1, QelSurLimits(), map); }), 0u);
  EXPECT_EQ(GetCount(), 1u);
}

TEST_F(QelPlaneKvoTest, FitsTheModelItIsIn) {
  QelPlane* const plane = factory->CreatePlane(QelMathPlane());
  plane->ApplyTransformation(QelMathTransformation(QelMathO, 4));
  // The scaling goes into the units and leaves parameters alone. A unit of 4 reaches the 1e7 of
  // the model at 1e7 / 4, so the greatest limits shrink as the plane grows.
  ExpectLimits(plane, -kInfinite / 4, -kInfinite / 4, kInfinite / 4, kInfinite / 4);
  plane->ApplyTransformation(QelMathTransformation(QelMathO, 0.25));
  ExpectLimits(plane, -kInfinite, -kInfinite, kInfinite, kInfinite);
  plane->ApplyTransformation(QelMathTransformation(QelMathO, 0.5));
  ExpectLimits(plane, -2 * kInfinite, -2 * kInfinite, 2 * kInfinite, 2 * kInfinite);
  plane->ApplyTransformation(QelMathTransformation(QelMathO, 2));

  Trim(plane, -kInfinite, -5, 0.95 * kInfinite, kInfinite);
  const auto expectInModelOf = [&](int scaleCategory, double infinite, double endU) {
    const QelFactoryOwner target(QelCreateKvoContainer(scaleCategory, 1.0));
    QelCloneManager manager(target.get(), QelDuplicate);
    ExpectLimits(static_cast<const QelSurface*>(manager.ReadImage(plane)), -infinite, -5, endU, infinite);
  };
  // In a larger model an end near the old border keeps its distance from the border: 0.95e7 was
  // 5e5 short of 1e7 and is now 5e5 short of 1e9. The -5 is far from any border and stays.
  expectInModelOf(1, 1e9, 1e9 - 0.05 * kInfinite);
  // In a smaller model that distance would not fit, so the end keeps its share, 0.95 of 1e5.
  expectInModelOf(2, 1e5, 0.95e5);
}

// Images under maps that are no similitudes hold all that the plane held.
TEST_F(QelPlaneKvoTest, StretchedCopies) {
  struct Case {
    QelMathVector x, y;  // images of the axes
    double unitV;
    std::vector<double> map;
    double endU;  // of the image of a plane from 0 to 10
  };
  for (const Case& c :
       {Case{kX, kX + kY, 1, {1, 0, 1, 1, 0, 0}, 20}, Case{3 * kX, kY, 1, {3, 0, 0, 1, 0, 0}, 30},
        Case{kX, kX + kY, 5, {1, 0, 5, 1, 0, 0}, 60}}) {
    QelPlane* const plane = factory->CreatePlane(QelMathPlane());
    Read(plane, 1, c.unitV);
    const auto imageOf = [&](const QelMathTransformation2D*& map) {
      QelTransfoManager manager(Linear(c.x, c.y, kZ), factory.get(), QelMovedCopies);
      QelSurface* image = nullptr;
      manager.ComputeUV(plane, image, map);
      ExpectMap(*map, c.map);
      return image;
    };
    const QelMathTransformation2D* map = nullptr;
    // The image must hold the sheared corner (10, 10). With a unit of 5 in v the map gives u + 5v,
    // hence 10 + 50 = 60; v still ends at 10.
    ExpectLimits(imageOf(map), 0, 0, c.endU, 10);
    // The greatest v as a parameter, 2e6 for a unit of 5. Sheared, u would run to 2e7, but the
    // image is cut at the border of the model.
    const double far = kInfinite / c.unitV;
    Trim(plane, -kInfinite, -far, kInfinite, far);
    ExpectLimits(imageOf(map), -kInfinite, -far, kInfinite, far);
  }
  const QelPlane* const plane = factory->CreatePlane(QelMathPlane());
  QelTransfoManager flattening(Linear(kX, kX, kZ), factory.get(), QelMovedCopies);
  const unsigned count = GetCount();
  // Both directions of the plane fall on kX. The copy fails and must leave nothing in the
  // container.
  EXPECT_EQ(ErrorCodeOf([&] { flattening.ReadImage(plane); }), 0x20008u);
  EXPECT_EQ(GetCount(), count);
}

TEST_F(QelPlaneKvoTest, TellsWhichPlanesAreTheSame) {
  const QelMathTransformation none, shrinking(QelMathO, 0.01);
  const QelMathPoint far(1e6, 0, 0);
  struct Case {
    const char* what;
    QelMathPlane plane, other;
    QelMathTransformation motion;
    bool isSame;
  };
  // The motion is applied to the first plane, and the result is compared with the second. An
  // offset of 1e-3 thus counts in full even beside a plane shrunk to a hundredth. Swapped
  // directions, as in the fourth case, do not make another plane.
  for (const Case& c : {
           Case{"itself, smaller", QelMathPlane(), QelMathPlane(), shrinking, true},
           Case{"tilted, smaller", QelMathPlane(), QelMathPlane(QelMathO, kX + 5e-6 * kZ, kY), shrinking,
                false},
           Case{"beside it, smaller", QelMathPlane(), QelMathPlane({0, 0, 1e-3}, kX, kY), shrinking, false},
           Case{"within rounding", QelMathPlane(far, kY, kZ), QelMathPlane(far + 1e-5 * kX, kZ, kY), none,
                true},
           Case{"beside it", QelMathPlane(far, kY, kZ), QelMathPlane(far + 2 * kX, kY, kZ), none, false},
           Case{"flattened", QelMathPlane(), QelMathPlane(), Linear(kX, kX, kZ), false},
       }) {
    const QelPlane* const plane = factory->CreatePlane(c.plane);
    EXPECT_EQ(plane->IsConfused(c.motion, factory->CreatePlane(c.other)), c.isSame) << c.what;
  }
}

TEST_F(QelPlaneKvoTest, MapsOfItsParameters) {
  QelPlane* const plane = factory->CreatePlane(QelMathPlane());
  QelMathTransformation2D map;
  EXPECT_TRUE(plane->IsConfused(QelMathTransformation(QelMathO, 0.01), plane, &map));
  ExpectMap(map, {0.01, 0, 0, 0.01, 0, 0});
  Read(plane, 2, 4);
  // The record puts the plane at height 3, parallel to x and y, so a shift along x maps it onto
  // itself. With a unit of 2 the shift of 3 is 1.5 in parameters.
  EXPECT_TRUE(plane->IsInvariant(QelMathTransformation(3 * kX), &map));
  ExpectMap(map, {1, 0, 0, 1, 1.5, 0});
  // So far away, parameters would be of no use.
  EXPECT_FALSE(plane->IsInvariant(QelMathTransformation(1.1e5 * kX), &map));
  // Asked without a map, the same shift is no obstacle: the points still fall on the plane.
  EXPECT_TRUE(plane->IsInvariant(QelMathTransformation(1.1e5 * kX)));
}

TEST_F(QelPlaneKvoTest, TheCleanerSeesEveryNewShape) {
  // Static, so that the lambda can count without capturing anything.
  static int runs = 0;
  QelKvoCleanerRegisterRule(610, [](QelIKvoObject*, QelTwx_CHECKUP*, const QelGeoClnCheckParameter*) {
    ++runs;
    return 0;
  });
  QelPlane* const plane = factory->CreatePlane(QelMathPlane());
  EXPECT_EQ(runs, 2);  // as it is set up, and when the factory has it
  plane->Set(QelMathPlane(QelMathO, kY, kZ));
  plane->ApplyTransformation(QelMathTransformation(kX));
  EXPECT_EQ(runs, 4);
  // The rule outlives the plane and would run in later tests as well. The checks above are EXPECT
  // and not ASSERT, so this line is reached even if they fail.
  QelKvoCleanerRegisterRule(610, nullptr);
}

// --- Record

TEST_F(QelPlaneKvoTest, CompactRecords) {
  struct Form {
    unsigned options;
    int csvKind;
  };
  struct Case {
    QelMathPlane plane;
    double scale;
    Form form;
    std::size_t size;
  };
  const QelMathPlane usual, upright({0, 0, 5}, kY, -kZ), tilted({1, 0, 3}, kX + 2 * kY, kY + kZ);
  constexpr Form plain{}, byteMask{0x2000, 0}, shortMask{0x2002000, 0}, csvU{0, 1}, csvV{0, 2};
  // A plain record is 15 doubles: three for the origin, six for the directions, two units and four
  // limits, 120 bytes in all. With the options the size depends on the plane: the usual one needs
  // 2 bytes with the short mask, the tilted one 74.
  for (const Case& c :
       {Case{usual, 1, shortMask, 2}, Case{usual, 1, byteMask, 41}, Case{usual, 1, plain, 120},
        Case{upright, 2.54, shortMask, 34}, Case{upright, 2.54, byteMask, 57}, Case{upright, 1, csvU, 105},
        Case{upright, 1, csvV, 105}, Case{tilted, 3, shortMask, 74}}) {
    SCOPED_TRACE(std::to_string(c.form.options) + ", " + std::to_string(c.size));
    QelPlane* const plane = factory->CreatePlane(c.plane);
    // Scaling about its own origin changes the units and leaves the origin where it is, so the
    // stored units differ from 1.
    plane->ApplyTransformation(QelMathTransformation(c.plane.GetOrigin(), c.scale));
    const auto prepare = [&](QelKvoStream& stream) {
      stream.GetImpl()->SetOptions(c.form.options);
      stream.GetImpl()->SetCSVActivated(c.form.csvKind, true);
    };
    QelKvoStream out;
    prepare(out);
    plane->GetImplKvo()->Stream(out);
    const std::vector<unsigned char> bytes = out.GetImpl()->GetBytes();
    EXPECT_EQ(bytes.size(), c.size);

    QelKvoStream in(bytes.data(), bytes.size());
    // The reader has to be told the same options as the writer before it reads.
    prepare(in);
    QelListPtrQelIKvoObject links;
    // Differs from all cases in origin, directions and limits, so anything the reader fails to set
    // shows up.
    QelPlane* const copy = factory->CreatePlane(QelMathPlane({7, 8, 9}, -kY, kZ));
    Trim(copy, 1, 2, 3, 4);
    copy->GetImplKvo()->UnStream(links, in);
    for (const double u : {0.0, 1.0, -7.0})
      EXPECT_EQ(
          copy->EvalPoint(copy->CreateParam(u, 2)).DistanceTo(plane->EvalPoint(plane->CreateParam(u, 2))), 0);
    EXPECT_TRUE(copy->GetLimits() == plane->GetLimits());

    QelKvoStream again(bytes.data(), bytes.size());
    prepare(again);
    LimitCompactInfo limits;
    copy->GetImplKvo()->SpecificUnstreamLimitsForIncrementalStream(again.GetImpl(), links, limits);
    // Expected as 1e7 whatever the scale, although the plane enlarged 2.54 times ends at 1e7 /
    // 2.54 in its own parameters.
    EXPECT_EQ(limits.values[1], -kInfinite);
    EXPECT_EQ(limits.values[2], kInfinite);
  }
}

TEST_F(QelPlaneKvoTest, RefusesDamagedRecords) {
  QelPlane* const plane = factory->CreatePlane(QelMathPlane());
  Read(plane, 2, 1);
  // With units 2 and 1 the parameters (5, 5) lead from (1, 2, 3) to (1 + 10, 2 + 5, 3).
  EXPECT_EQ(plane->EvalPoint(plane->CreateParam(5, 5)).DistanceTo({11, 7, 3}), 0);
  EXPECT_THROW(Read(plane, 0, 1), QelGeoObIntError);
  EXPECT_THROW(Read(plane, 1, -1), QelGeoObIntError);
  // 1e7 / 1e-310 is 1e317, beyond the largest double of about 1.8e308.
  EXPECT_THROW(Read(plane, 1, 1e-310), QelGeoObIntError);  // its greatest limits would be infinite
  // Directions in a record must have length 1; they are not normalised on reading.
  EXPECT_THROW(Read(plane, 1, 1, 0.1 * kX), QelGeoObIntError);
}

}  // namespace
