/*
 * Tests the definition of a linearly reparameterized surface on its own, without a surface built
 * on it. The fixture supplies a plane, and the tests evaluate the local equations, ask for the
 * greatest limits, try acceptable and unacceptable input, and send a definition through a stream.
 */
#include "platform/interfaces/QelProcSurfaceLinear2D.h"

#include <gtest/gtest.h>

#include <cmath>
#include <limits>

#include "platform/functions/QelMathFunctionXY.h"
#include "platform/interfaces/QelCylinder.h"
#include "platform/interfaces/QelEquationLock.h"
#include "platform/interfaces/QelGeoFactory.h"
#include "platform/interfaces/QelKvoContainerServices.h"
#include "platform/interfaces/QelPlane.h"
#include "platform/mathematics/QelMathAxis.h"
#include "platform/mathematics/QelMathPlane.h"
#include "platform/stream/QelKvoStream.h"

namespace {

class QelProcSurfaceLinear2DTest : public testing::Test {
 protected:
  static QelMathTransformation2D Map(double c0, double c1, double c2, double c3, double c4, double c5) {
    QelMathTransformation2D map;
    map.SetCoef(c0, c1, c2, c3, c4, c5);
    return map;
  }
  static QelSurLimits Limits(double u0, double v0, double u1, double v1) { return {u0, v0, u1, v1, nullptr}; }

  const QelFactoryOwner factory{QelCreateKvoContainer(0, 1.0)};
  // Made from the factory, so it has to be declared after it.
  QelPlane* const plane = factory->CreatePlane(QelMathPlane());
};

TEST_F(QelProcSurfaceLinear2DTest, GivesTheSurfaceUnderNewParameters) {
  // u' = 2 v + 1, v' = 4 u
  const QelProcSurfaceLinear2D definition(plane, Map(0, 4, 2, 0, 1, 0), Limits(0, 0, 5, 10));
  EXPECT_EQ(definition.CheckInputLimits(), 0);
  const QelEquationLock lock(plane);
  QelMathFunctionXY* functions[3];
  // The three functions belong to the caller, which deletes each after use. At (3, 7) they give u'
  // = 2 * 7 + 1 = 15 and v' = 4 * 3 = 12 on the plane z = 0.
  definition.CreateLocalEquation(1, 1, functions[0], functions[1], functions[2]);
  const double expected[] = {15, 12, 0};
  for (int k = 0; k < 3; ++k) {
    EXPECT_EQ(functions[k]->Eval(3, 7), expected[k]);
    delete functions[k];
  }

  // It reaches as far as the plane, along exchanged directions.
  const QelSurLimits whole = plane->GetMaxLimits();
  QelSurLimits greatest;
  definition.GetMaxLimits(greatest);
  // The map is solved for the new parameters: u = v' / 4 and v = (u' - 1) / 2.
  EXPECT_DOUBLE_EQ(greatest.GetRangeU().GetLow(), whole.GetRangeV().GetLow() / 4);
  EXPECT_DOUBLE_EQ(greatest.GetRangeV().GetHigh(), (whole.GetRangeU().GetHigh() - 1) / 2);

  // This map mixes u and v, so the plane's limits don't become a rectangle in the new parameters.
  // The input limits are then the greatest ones.
  const QelProcSurfaceLinear2D turned(plane, Map(1, 1, -1, 1, 0, 0), Limits(0, 0, 5, 10));
  turned.GetMaxLimits(greatest);
  EXPECT_EQ(greatest, Limits(0, 0, 5, 10));
}

TEST_F(QelProcSurfaceLinear2DTest, ChecksItsInput) {
  const double nan = std::numeric_limits<double>::quiet_NaN();
  // The determinant is 1 * 4 - 2 * 2 = 0, so the map has no inverse.
  const QelMathTransformation2D identity, singular = Map(1, 2, 2, 4, 0, 0);
  const auto check = [&](const QelMathTransformation2D& map, const QelSurLimits& limits) {
    return QelProcSurfaceLinear2D(plane, map, limits).CheckInputLimits() != 0;
  };
  EXPECT_FALSE(check(identity, Limits(0, 0, 1, 1)));
  EXPECT_TRUE(check(identity, QelSurLimits()));
  EXPECT_TRUE(check(identity, Limits(1, 0, 0, 1)));
  EXPECT_TRUE(check(identity, Limits(0, nan, 1, 1)));
  EXPECT_TRUE(check(singular, Limits(0, 0, 1, 1)));
  // Invertible, but it takes u = 1 to u' = 1e9.
  EXPECT_TRUE(check(Map(1e9, 0, 0, 1, 0, 0), Limits(0, 0, 1, 1)));

  // Turned on a shaft, it goes around less than once, but its corners lie more than a turn apart.
  QelSurface* const shaft = factory->CreateCylinder(QelMathAxis(), 10, -50, 50, 0, Qel2PI);
  const QelMathTransformation2D turn = Map(std::cos(0.1), std::sin(0.1), -std::sin(0.1), std::cos(0.1), 0, 0);
  // The circumference is 62.8. At constant v the range spans 62 cos 0.1 = 61.7, but u' runs from 0
  // at corner (0, 0) to 63.7 at corner (62, -20). Comparing the extremes of the corners with one
  // turn would wrongly refuse it.
  EXPECT_EQ(QelProcSurfaceLinear2D(shaft, turn, Limits(0, -20, 62, 0)).CheckInputLimits(), 0);
}

TEST_F(QelProcSurfaceLinear2DTest, KeepsItsInputLimitsInTheRecord) {
  QelProcSurfaceLinear2D definition(plane, Map(1, 1, -1, 1, 3, 4), Limits(0, 0, 5, 10));
  // The current limits now differ from the input limits, so the test can tell which of them the
  // record holds.
  definition.SetLimits(Limits(1, 1, 2, 2), nullptr);
  QelKvoStream out;
  definition.Stream(out);
  const std::vector<unsigned char>& bytes = out.GetImpl()->GetBytes();
  QelKvoStream in(bytes.data(), bytes.size());
  std::int32_t type = 0;
  // The type comes first in the record and has to be read before UnStream takes the rest.
  in.GetImpl()->ReadLong(type, "Type");
  EXPECT_EQ(type, definition.GetType());
  QelProcSurfaceLinear2D copy(plane);
  // UnStream must leave these limits alone and bring back only the input limits, seen below
  // through GetMaxLimits.
  copy.SetLimits(Limits(1, 1, 2, 2), nullptr);
  copy.UnStream(in);
  QelSurLimits limits;
  copy.GetLimits(limits);
  EXPECT_EQ(limits, Limits(1, 1, 2, 2));
  copy.GetMaxLimits(limits);
  EXPECT_EQ(limits, Limits(0, 0, 5, 10));
  QelMathTransformation2D map;
  copy.GetTransfo(map);
  // v' = 1 * 1 + 1 * 0 + 4 = 5, which needs both the linear part and the shift to have survived.
  EXPECT_EQ((map * QelMathPoint2D(1, 0))[1], 5);
}

}  // namespace
