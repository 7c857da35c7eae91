#include <gtest/gtest.h>

#include <cmath>

#include "library/QelClassTest.h"
#include "platform/functions/QelMathPolynomX.h"
#include "platform/functions/QelMathTrigonometricX.h"
#include "platform/interfaces/QelCylinder.h"
#include "platform/interfaces/QelIntCurve.h"
#include "platform/interfaces/QelPCurveEquation.h"
#include "platform/interfaces/QelPEllipse.h"
#include "platform/interfaces/QelPLine.h"
#include "platform/interfaces/QelPlane.h"
#include "platform/mathematics/QelMathAxis.h"
#include "platform/mathematics/QelMathPlane.h"
#include "platform/objects/QelSurParam.h"

namespace {

class QelIntCurveTest : public QelClassTest {
 protected:
  // A line in the parameter plane of a plane of its own, which passes through the x axis.
  QelPLine* CreateLineAlongX(double start, double end) {
    QelPlane* const plane =
        factory->CreatePlane(QelMathPlane({0, 0, 0}, QelMathVector(1, 0, 0), QelMathVector(0, 1, _height++)));
    return factory->CreatePLine(QelSurParam(start, 0, nullptr), QelSurParam(end, 0, nullptr), plane);
  }

 private:
  double _height = 0;
};

TEST_F(QelIntCurveTest, TakesTheReferenceCurveFromTheSimplerSurface) {
  QelPLine* const first = CreateLineAlongX(0, 10);
  QelPLine* const second = CreateLineAlongX(0, 10);
  QelIntCurve* const edge = factory->CreateIntCurve(first, second);
  ASSERT_NE(edge, nullptr);
  EXPECT_EQ(edge->GetRefCurve(), first);
  EXPECT_EQ(edge->GetOtherCurve(first), second);
  ExpectPoint(edge, 3, {3, 0, 0});
}

}  // namespace
