#include <gtest/gtest.h>

#include "library/CurveKvo.m/QelCurveChecks.h"
#include "platform/interfaces/QelEllipse.h"
#include "platform/interfaces/QelGeoFactory.h"
#include "platform/interfaces/QelProcCurve.h"
#include "platform/interfaces/QelProcLinearTransfoDef.h"
#include "platform/interfaces/QelProcOffsetRevolProfileDef.h"
#include "platform/interfaces/QelProcOffsetTabProfileDef.h"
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

TEST(QelProcCurveKvoTest, OffsetsAreCurves) {
  // Out of its plane, so that the ellipse doesn't stay one.
  QelCheckCurves(
      [](QelGeoFactory& factory, const QelMathPlane& plane, double size) {
        QelMathVector u, v;
        plane.GetDirections(u, v);
        QelCurve* const ellipse = factory.CreateEllipse(size / 2, size / 3, plane, 0.3, 4);
        return Create(factory, new QelProcOffsetTabProfileDef(ellipse, 3 * (u ^ v) + u, size / 10, 0, size));
      },
      {.findsParams = false});
  QelCheckCurves(
      [](QelGeoFactory& factory, const QelMathPlane& plane, double size) {
        QelMathVector u, v;
        plane.GetDirections(u, v);
        QelCurve* const ellipse = factory.CreateEllipse(size / 2, size / 3, plane, 0.3, 4);
        const QelMathAxis axis(plane.GetOrigin() + size * u, v, u ^ v, v + 0.3 * u);
        return Create(factory, new QelProcOffsetRevolProfileDef(ellipse, axis, {}, -size / 10, 0, size));
      },
      {.findsParams = false});
}

}  // namespace
