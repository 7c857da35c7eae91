#include "library/SurfaceKvo.m/Procedural/QelProcSurfaceKvo.h"

#include <gtest/gtest.h>

#include <cmath>

#include "library/QelClassTest.h"
#include "library/QelGeometricObjectsKvo.m/Factory/QelFactoryTools.h"
#include "library/QelTestRecord.h"
#include "library/SurfaceKvo.m/QelSurfaceChecks.h"
#include "library/SurfaceKvo.m/QelTestSurfaces.h"
#include "platform/interfaces/QelCylinder.h"
#include "platform/interfaces/QelPlane.h"
#include "platform/mathematics/QelMathAxis.h"
#include "platform/mathematics/QelMathPlane.h"
#include "platform/mathematics/QelMathTransformation.h"
#include "platform/objects/QelGeoFactoryProtected.h"
#include "platform/objects/QelTransfoManager.h"

namespace {

QelMathTransformation2D Map(double c0, double c1, double c2, double c3) {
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
  QelSurface* const surface = CreateSurface(*factory, cylinder, Map(0, 1, 1, 0), 0, 0, 4, 2 * Qel2PI);
  ExpectPoint(surface, 3, QelPI, {0, 2, 3});
  EXPECT_EQ(QelTestRecord(*surface).bytes.size(), 136u);
  const QelMathTransformation mirror(QelMath3x3Matrix({1, 0, 0}, {0, 1, 0}, {0, 0, -1}), {0, 0, 0});
  QelTransfoManager manager(mirror, factory.get(), QelMovedCopies);
  ExpectPoint(static_cast<QelSurface*>(manager.ReadImage(surface)), 3, QelPI, {0, 2, -3});
}

}  // namespace
