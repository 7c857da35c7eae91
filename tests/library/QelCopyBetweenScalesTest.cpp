/*
 * Copies curves and surfaces into models of another scale category and checks that they keep their
 * places and get limits that they accept themselves. The tests make objects in a source model,
 * read their images in a target model through a clone or transformation manager, and sample both
 * at the same ratios of their limits. Sampling by ratio keeps the samples comparable when a copy
 * has other parameters than its original. Pieces near the origin of space must stay where they
 * are, long ones must end with the small model, and scaled ones must keep their whole shape.
 */
#include <gtest/gtest.h>

#include <algorithm>
#include <cmath>
#include <string>
#include <utility>
#include <vector>

#include "library/QelClassTest.h"
#include "library/QelMakings.h"
#include "platform/interfaces/QelGeometricObjects.h"
#include "platform/interfaces/QelLinearTransfoSurface.h"
#include "platform/mathematics/QelMathAxis.h"
#include "platform/mathematics/QelMathPlane.h"
#include "platform/mathematics/QelMathTransformation.h"
#include "platform/mathematics/QelTolerance.h"
#include "platform/objects/QelCloneManager.h"
#include "platform/objects/QelGeoFactoryProtected.h"
#include "platform/objects/QelTransfoManager.h"

namespace {

using Places = std::vector<QelMathPoint>;

// Samples both ends and a place between them. A surface is sampled across its domain, at the
// ratios (0, 1), (0.3, 0.7) and (1, 0), so that u and v can't be mistaken for each other. What is
// neither a curve nor a surface gives an empty list.
Places PlacesOf(const QelIKvoObject* object) {
  Places places;
  for (const double ratio : {0.0, 0.3, 1.0}) {
    if (const auto* const curve = QelCast<const QelCurve>(object)) {
      QelCrvParam param;
      param.SetParam(ratio, curve->GetLimits());
      places.push_back(curve->EvalPoint(param));
    } else if (const auto* const surface = QelCast<const QelSurface>(object)) {
      QelSurParam param;
      param.SetParam(ratio, 1 - ratio, surface->GetLimits());
      places.push_back(surface->EvalPoint(param));
    }
  }
  return places;
}

// A copy that was cut or moved can end up with limits just outside its own maximum. Then giving it
// back its own limits would throw, which is what a caller would meet who restores limits saved
// before.
void ExpectTakesItsOwnLimits(QelIKvoObject* object) {
  if (auto* const curve = QelCast<QelCurve>(object)) {
    EXPECT_TRUE(curve->GetMaxLimits().IsContaining(curve->GetLimits(), 1e-5));
    EXPECT_NO_THROW(curve->SetLimits(curve->GetLimits()));
  } else if (auto* const surface = QelCast<QelSurface>(object)) {
    EXPECT_TRUE(surface->GetMaxLimits().IsContaining(surface->GetLimits(), 1e-5));
    EXPECT_NO_THROW(surface->SetLimits(surface->GetLimits()));
  }
}

// Around the origin of space, each with an origin of its own that lies far away in the direction of x.
std::vector<std::pair<const char*, QelIKvoObject*>> MakePieces(QelGeoFactory& factory, double distance,
                                                               double length, const QelMathVector& x,
                                                               const QelMathVector& y) {
  // With x and y perpendicular unit vectors, this completes a right-handed frame. The callers turn
  // that frame about the z axis of space.
  const QelMathVector z = x ^ y;
  const QelMathPoint origin = QelMathO - distance * x;
  // The origin lies at -distance along x, so parameters around distance come out around the origin
  // of space. For a distance of 150000 and a length of 20, they run from 149990 to 150010, and the
  // piece from -10 to 10 along x.
  const double start = distance - 0.5 * length, end = distance + 0.5 * length;
  QelLine* const line = factory.CreateLine(origin, QelMathDirection(x));
  QelLine* const other = factory.CreateLine(origin + y, QelMathDirection(x));
  // One set of limits serves both lines and the edge that joins them, since the lines run side by
  // side with the same parameters.
  QelCrvLimits ends(start, end, line->GetParamReference());
  line->SetLimits(ends);
  other->SetLimits(ends);
  QelCylinder* const cylinder = factory.CreateCylinder(QelMathAxis(origin, y, z, x), 5, start, end, 0, 3);
  QelPlane* const plane = factory.CreatePlane(QelMathPlane(origin, x, y));
  plane->SetLimits(QelSurLimits(start, -10, end, 10, plane->GetParamReference()));
  // The axes are swapped here: the first parameter runs along y and the second along x. The far
  // distance is thus in the second coordinate of the lines drawn on this plane.
  QelPlane* const wide = factory.CreatePlane(QelMathPlane(origin, y, x));
  QelCircle* const circle = factory.CreateCircle(5, QelMathPlane(origin, y, z), 0, 3);
  // Stretches one direction by 1.5 and leaves the others, so this is no similarity and can't be
  // taken up by a plane's own axes and a single ratio.
  QelMathTransformation stretch(QelMath3x3Matrix({1, 0, 0}, {0, 1.5, 0}, {0, 0, 1}), QelMathVector());
  // The axis of the turned line stands 20 to the side of the origin, so that the line doesn't meet
  // it.
  const QelMathPoint beside = QelMathO + 20 * y;
  return {{"line", line},
          {"edge", factory.CreateSimCurve({line, other}, {&ends, &ends}, {1, 1}, 0)},
          {"cylinder", cylinder},
          {"offset of the cylinder", factory.CreateOffsetSurface(2, cylinder, cylinder->GetLimits())},
          {"cone", factory.CreateCone(QelMathAxis(origin, y, z, x), 5, 1.5, 0, 3, start, end)},
          {"plane", plane},
          {"offset of the plane", factory.CreateOffsetSurface(2, plane, plane->GetLimits())},
          {"stretched image of the plane",
           QelGeoFactoryProtected::GetFactoryProtectedInterface(&factory)->CreateLinearTransfoSurface(stretch,
                                                                                                      plane)},
          {"line on a plane", factory.CreatePLine({0, start, nullptr}, {3, end, nullptr}, wide)},
          {"line across a plane", factory.CreatePLine({-9, distance, nullptr}, {9, distance, nullptr}, wide)},
          {"pulled circle", factory.CreateTabulatedCylinder(circle, QelMathDirection(x), start, end)},
          {"turned line", factory.CreateRevolutionSurface(line, QelMathAxis(beside, y, z, x), 0, 2)}};
}

// A model has room for all that lies in it, wherever an object's own origin is, and takes only for endless
// what reaches from border to border.
TEST(QelCopyBetweenScales, PiecesStayWhereTheyAre) {
  struct Case {
    int from, to;
    double distance, length;
  };
  // In the second case the pieces are long as well as far: their parameters run from 87500 to
  // 102500.
  const Case cases[] = {
      {QelScaleNormal, QelScaleSmall, 150000, 20}, {QelScaleNormal, QelScaleSmall, 95000, 15000},
      {QelScaleLarge, QelScaleNormal, 1.6e7, 20},  {QelScaleSmall, QelScaleNormal, 90000, 20},
      {QelScaleSmall, QelScaleLarge, 97000, 4000}, {QelScaleSmall, QelScaleNormal, 40000, 20}};
  for (const auto& [from, to, distance, length] : cases) {
    // At 0 the far origin lies on an axis of space. At 0.4 the distance is spread over two
    // coordinates, so each of them is smaller than the distance itself.
    for (const double angle : {0.0, 0.4}) {
      const QelFactoryOwner source(QelCreateKvoContainer(from, 1.0)), target(QelCreateKvoContainer(to, 1.0));
      const QelMathVector x(std::cos(angle), std::sin(angle), 0), y(-std::sin(angle), std::cos(angle), 0);
      for (const auto& [name, piece] : MakePieces(*source, distance, length, x, y)) {
        SCOPED_TRACE(std::string(name) + " whose origin lies " + std::to_string(distance) +
                     " away, to scale " + std::to_string(to));
        QelCloneManager manager(target.get(), QelDeepDuplicate);
        QelIKvoObject* const copy = manager.ReadImage(piece);
        const Places before = PlacesOf(piece), after = PlacesOf(copy);
        // Curves and surfaces both give three places, so the two lists have the same length here.
        for (std::size_t i = 0; i < before.size(); ++i) EXPECT_LE(before[i].DistanceTo(after[i]), 1e-4);
        ExpectTakesItsOwnLimits(copy);

        // Also with parameters that shrink with it.
        const QelMathTransformation half(QelMathO, 0.5);
        // Halving about the origin of space brings a piece's own origin nearer too, from 150000 to
        // 75000. A place at 10 along x has to come out at 5.
        QelTransfoManager shrinking(half, target.get(), QelMovedCopies);
        shrinking.SetIsoSimilitudeFixed(true);
        const Places shrunk = PlacesOf(shrinking.ReadImage(piece));
        for (std::size_t i = 0; i < before.size(); ++i)
          EXPECT_LE((half * before[i]).DistanceTo(shrunk[i]), 1e-4);
      }
    }
  }
}

// What is longer than a small model ends with it, and knows that.
TEST(QelCopyBetweenScales, LongOnesAreCut) {
  const QelFactoryOwner source(QelCreateKvoContainer(QelScaleNormal, 1.0)),
      target(QelCreateKvoContainer(QelScaleSmall, 1.0));
  // The objects reach this far both ways where they can, so their ends have to change in the small
  // model. The places are therefore not compared, just the limits that the copies end up with.
  const double end = 500000;
  QelPlane* const plane = source->CreatePlane(QelMathPlane());
  QelCylinder* const cylinder = source->CreateCylinder(QelMathAxis(), 5, -end, end, 0, 3);
  QelCircle* const circle = source->CreateCircle(5, QelMathPlane(), 0, 3);
  QelSurface* const pulled = source->CreateTabulatedCylinder(circle, QelMathDirection(0, 0, 1), -end, end);
  // The knots are as far apart as the points, so the two parallel straight splines are run through
  // at unit speed.
  const double params[] = {0, 1000};
  QelCurve* splines[2];
  for (int i = 0; i < 2; ++i) {
    const QelMathSetOfPointsND points({QelMathPoint(0, i, 0), QelMathPoint(1000, i, 0)});
    splines[i] = source->CreateSplineCurve(&points, 0, 1, 2, params);
  }
  // The first line is slightly oblique: its second coordinate grows by 1000 while the first grows
  // by 1000000. Cutting it has to bring both coordinates along.
  const std::pair<const char*, QelIKvoObject*> objects[] = {
      {"line on a plane", source->CreatePLine({-end, 3, nullptr}, {end, 1003, nullptr}, plane)},
      {"line on a cylinder", source->CreatePLine({3, -end, nullptr}, {3, end, nullptr}, cylinder)},
      {"line on a pulled circle", source->CreatePLine({3, -end, nullptr}, {3, end, nullptr}, pulled)},
      {"ruled surface", source->CreateRuledSurface(splines[0], 0, 0, splines[1], 1, end)},
      {"helix",
       source->CreateHelix(QelMathLine(QelMathO, QelMathVector(0, 0, 1)), {50, 0, 0}, 0, 1e4, 3, 1, 0)}};
  for (const auto& [name, object] : objects) {
    SCOPED_TRACE(name);
    QelCloneManager manager(target.get(), QelDeepDuplicate);
    ExpectTakesItsOwnLimits(manager.ReadImage(object));
  }
}

// At another size, everything keeps its whole shape in a model of any category.
TEST(QelCopyBetweenScales, CopiesAtAnotherSizeAreWhole) {
  for (const QelMaking& making : QelGetMakings()) {
    const QelFactoryOwner source(QelCreateKvoContainer(QelScaleNormal, 1.0));
    // Making an object takes the row by reference and changes it, so it gets a copy and the making
    // stays as it was.
    QelRow row = making.row;
    const QelIKvoObject* const object = making.make(*source, row);
    const Places before = PlacesOf(object);
    const auto isFar = [](const QelMathPoint& place) { return place.DistanceTo(QelMathO) > 1e5; };
    // Three samples decide this, both ends among them. An object with an end beyond 1e5 would be
    // cut, and its ratios would then stand for other places than before.
    if (std::any_of(before.begin(), before.end(), isFar)) continue;  // it ends with the model
    for (const int category : {QelScaleNormal, QelScaleLarge, QelScaleSmall}) {
      for (const double ratio : {0.5, 2.0}) {
        SCOPED_TRACE(testing::Message()
                     << making.name << ", " << ratio << " times as large, to scale " << category);
        const QelFactoryOwner target(QelCreateKvoContainer(category, 1.0));
        const QelMathTransformation motion(QelMathO, ratio);
        QelTransfoManager manager(motion, target.get(), QelMovedCopies);
        const Places after = PlacesOf(manager.ReadImage(object));
        // The loop below indexes both lists, so it must not start with different lengths. For an
        // object without places both are empty, and the test asks no more than that its image can
        // be read.
        ASSERT_EQ(after.size(), before.size());
        // A place at distance 3 from the origin has to come out at distance 1.5 or 6, in the same
        // direction.
        for (std::size_t i = 0; i < before.size(); ++i)
          EXPECT_LE(after[i].DistanceTo(motion * before[i]), 1e-6);
      }
    }
  }
}

}  // namespace
