/*
 * Checks a surface that shows another one under linearly mapped parameters. Map and CreateSurface
 * build it from a reference surface, a map from the new parameters to those of the reference, and
 * limits in the new parameters. One test hands such a surface to the general checks, and the
 * others look at single points, error codes and boxes after it is mirrored, copied to a smaller
 * model, scaled or nested in an offset.
 */
#include "library/SurfaceKvo.m/Procedural/QelProcSurfaceKvo.h"

#include <gtest/gtest.h>

#include <cmath>
#include <numeric>
#include <vector>

#include "library/QelClassTest.h"
#include "library/QelTestRecord.h"
#include "library/Shared.m/Creation/QelFactoryTools.h"
#include "library/SurfaceKvo.m/QelSurfaceChecks.h"
#include "library/SurfaceKvo.m/QelTestSurfaces.h"
#include "platform/interfaces/QelCylinder.h"
#include "platform/interfaces/QelNurbsSurface.h"
#include "platform/interfaces/QelPlane.h"
#include "platform/interfaces/QelProcOffsetSurface.h"
#include "platform/mathematics/QelMathAxis.h"
#include "platform/mathematics/QelMathBox.h"
#include "platform/mathematics/QelMathGridOfPoints.h"
#include "platform/mathematics/QelMathPlane.h"
#include "platform/mathematics/QelMathTransformation.h"
#include "platform/objects/QelGeoFactoryProtected.h"
#include "platform/objects/QelKnotVector.h"
#include "platform/objects/QelParameterizationOption.h"
#include "platform/objects/QelTestSupport.h"
#include "platform/objects/QelTransfoManager.h"

namespace {

QelMathTransformation2D Map(double c0, double c1, double c2, double c3) {
  // The first pair is the image of (1, 0) and the second that of (0, 1): u' = c0 u + c2 v, v' = c1
  // u + c3 v. So Map(1, 1, 1, -1) gives u' = u + v and v' = u - v.
  QelMathTransformation2D map;
  map.SetCoef(c0, c1, c2, c3, 0, 0);
  return map;
}

QelSurface* CreateSurface(QelGeoFactory& factory, QelSurface* reference, const QelMathTransformation2D& map,
                          double u0, double v0, double u1, double v1) {
  const QelSurLimits limits(u0, v0, u1, v1, nullptr);
  return QelCreatorOf(&factory).CreateProcSurface(new QelProcSurfaceLinear2D(reference, map, limits));
}

using QelProcSurfaceKvoTest = QelClassTest;

// A plane with its parameters turned by 30 degrees.
TEST_F(QelProcSurfaceKvoTest, IsASurface) {
  const double cosine = std::sqrt(0.75), sine = 0.5;
  QelCheckSurfaces(
      [&](QelGeoFactory& target, const QelMathPlane& plane, double size) {
        return CreateSurface(target, target.CreatePlane(plane), Map(cosine, sine, -sine, cosine), -0.2 * size,
                             0.1 * size, 0.5 * size, 0.6 * size);
      },
      {.findsParams = false, .findsMotions = false});
}

// u and v exchanged on a cylinder of radius 2, then behind the mirror z = 0.
TEST_F(QelProcSurfaceKvoTest, KeepsItsParametersWhenItIsMoved) {
  QelSurface* const cylinder = factory->CreateCylinder(QelMathAxis(), 2, -5, 10, 0, Qel2PI);
  // The cylinder's first parameter is a length on its circle, so v up to 4 pi is one turn at
  // radius 2. At (3, pi) the map gives u' = pi, a quarter turn, and v' = 3, hence the point (0, 2,
  // 3).
  QelSurface* const surface = CreateSurface(*factory, cylinder, Map(0, 1, 1, 0), 0, 0, 4, 2 * Qel2PI);
  ExpectPoint(surface, 3, QelPI, {0, 2, 3});
  EXPECT_EQ(QelTestRecord(*surface).bytes.size(), 136u);
  const QelMathTransformation mirror(QelMath3x3Matrix({1, 0, 0}, {0, 1, 0}, {0, 0, -1}), {0, 0, 0});
  QelTransfoManager manager(mirror, factory.get(), QelMovedCopies);
  ExpectPoint(static_cast<QelSurface*>(manager.ReadImage(surface)), 3, QelPI, {0, 2, -3});
}

// A plane of a small model ends at 1e5. No file could hold a surface that goes on.
TEST_F(QelProcSurfaceKvoTest, DoesNotLeaveTheOtherSurface) {
  const QelFactoryOwner small(QelCreateKvoContainer(QelScaleSmall, 1));
  const auto copy = [&](double size) {
    QelSurface* const plane = factory->CreatePlane(QelMathPlane());
    // The largest u' is u + v = 2 * size. Size 4e4 reaches 8e4 and fits below 1e5; size 8e4
    // reaches 1.6e5, although its own parameters stay below the bound.
    QelSurface* const surface = CreateSurface(*factory, plane, Map(1, 1, 1, -1), 0, 0, size, size);
    QelCloneManager manager(small.get(), QelDeepDuplicate);
    manager.Add(surface, nullptr);
    manager.Run();
  };
  copy(4e4);
  EXPECT_EQ(ErrorCodeOf([&] { copy(8e4); }), 0x20008u);

  QelSurface* const surface =
      CreateSurface(*small, small->CreatePlane(QelMathPlane()), Map(1, 1, 1, -1), 0, 0, 100, 100);
  // Scaling by 1e4 would take u' from 200 to 2e6, so it must be refused.
  EXPECT_EQ(ErrorCodeOf([&] { surface->ApplyTransformation(QelMathTransformation(QelMathO, 1e4)); }),
            0x20008u);
  // The refused scaling must leave the surface as it was: (100, 0) still gives u' = 100 and v' =
  // 100, and the model can still be duplicated.
  ExpectPoint(surface, 100, 0, {100, 100, 0});
  EXPECT_NO_THROW(QelFactoryOwner(QelDuplicateKvoContainer(small.get())));
}

// Four arcs round x = 32 lie between the places where samples of the whole would be taken, also when they are
// four of a few.
TEST_F(QelProcSurfaceKvoTest, BoxesOfOffsetsHoldANarrowBump) {
  std::vector<double> hundred(101);
  std::iota(hundred.begin(), hundred.end(), 0);
  for (const std::vector<double>& borders : {hundred, {0, 26, 29, 32, 35, 38, 100}}) {
    std::vector<int> multiplicities(borders.size(), 1);
    // End knots of multiplicity 4 clamp the cubic, so the sheet starts and ends at its outer
    // poles.
    multiplicities.front() = multiplicities.back() = 4;
    const QelKnotVector u(3, false, int(borders.size()), borders.data(), multiplicities.data()), v(1);
    std::vector<double> knots(3, borders.front());
    knots.insert(knots.end(), borders.begin(), borders.end());
    knots.insert(knots.end(), 3, borders.back());
    const int count = u.GetNumberOfVertices();
    QelMathGridOfPoints poles(count, 2);
    for (int i = 0; i < count; ++i) {
      // With x at the mean of three successive knots, a cubic spline reproduces x = u. The one
      // raised pole has 31, 32, 33 or 29, 32, 35 as its knots; both sums are exactly 96, so
      // comparing with 32 is exact.
      const double x = (knots[i + 1] + knots[i + 2] + knots[i + 3]) / 3;  // u runs along x
      for (const int j : {0, 1}) poles.SetPoint(QelMathPoint(x, 10 * j, x == 32 ? 1 : 0), i, j);
    }
    QelSurface* const sheet = factory->CreateNurbsSurface(u, v, 0, poles, nullptr, QelKeepKnots);
    const QelMathTransformation2D shear = Map(1, 0, 0.01, 1);
    QelGeoFactoryProtected& inner = QelCreatorOf(factory.get());
    // The limits shrink at each level because the shear adds up to 0.01 to u: 99.9 becomes 99.91
    // on the sheet, and 99.8 becomes 99.81 on the offset.
    QelSurface* const sheared = CreateSurface(*factory, sheet, shear, 0, 0, 99.9, 1);
    QelSurface* const offset = inner.CreateProcOffsetSurface(0.1, sheared, sheared->GetLimits());
    for (const QelSurface* const surface : {offset, CreateSurface(*factory, offset, shear, 0, 0, 99.8, 1)}) {
      const auto ends = surface->GetBoundingBox().GetExtremities();
      // A uniform cubic with one pole raised by 1 peaks at 2/3, and the normal is vertical there,
      // so the offset's top is at 0.1 + 2/3. The box must hold it and exceed it by 0.01 at most.
      EXPECT_GE(ends[5], 0.1 + 2.0 / 3) << count;
      EXPECT_LE(ends[5], 0.11 + 2.0 / 3) << count;
    }
  }
}

}  // namespace
