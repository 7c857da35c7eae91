#include <gtest/gtest.h>

#include "library/CurveKvo.m/QelCurveChecks.h"
#include "platform/interfaces/QelEllipse.h"
#include "platform/interfaces/QelGeoFactory.h"
#include "platform/interfaces/QelProcCurve.h"
#include "platform/interfaces/QelProcLinearTransfoDef.h"
#include "platform/mathematics/QelMathPlane.h"
#include "platform/objects/QelGeoFactoryProtected.h"

namespace {

QelProcCurve* Create(QelGeoFactory& factory, QelProcCurveDef* definition) {
  return QelGeoFactoryProtected::GetFactoryProtectedInterface(&factory)->CreateProcCurve(definition);
}

TEST(QelProcCurveKvoTest, AnAffineImageIsACurve) {
  const QelMathTransformation shear(
      QelMath3x3Matrix(QelMathVector(0.5, 0, 0.1), QelMathVector(0.2, 1, 0), QelMathVector(0, 0.3, -1)),
      QelMathVector(1, -2, 3));
  QelCheckCurves(
      [&](QelGeoFactory& factory, const QelMathPlane& plane, double size) {
        QelCurve* const ellipse = factory.CreateEllipse(size / 2, size / 3, plane, 0.3, 4);
        return Create(factory, new QelProcLinearTransfoDef(ellipse, shear));
      },
      {.findsParams = false});
}

}  // namespace
