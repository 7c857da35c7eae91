/*
 * Gives foreign p-curve data its basic answers to motions: the identity of the parameter plane is
 * the one map accepted, and the question of invariance goes back to the curve that owns the data.
 */
#include "platform/interfaces/QelForeignPCurveData.h"

#include "library/CurveKvo.m/PCurves/QelPCurveKvo.h"
#include "platform/framework/QelGeometricObjectsErrors.h"
#include "platform/interfaces/QelPCurve.h"
#include "platform/mathematics/QelMathTransformation2D.h"

void QelForeignPCurveData::ApplyTransformation2D(const QelMathTransformation2D& transformation,
                                                 QelMathTransformation1D* map) {
  // Throws before the map is written, so a refused motion leaves the caller's map as it was.
  if (!IsIdentity2D(transformation, 1))
    QelGeometricObjectsInternalError(QelErrorNotPossible)
        .SetParameters(1, "QelForeignPCurveData::ApplyTransformation2D")
        .Throw("QelForeignPCurveData", __LINE__);
  if (map) *map = {};
}

bool QelForeignPCurveData::IsInvariant(const QelMathTransformation& transformation,
                                       QelMathTransformation1D* map) const {
  // The qualified name switches off virtual dispatch, since an override in the owner that asked
  // its data would end up here again.
  return static_cast<const QelPCurveKvo&>(GetOwner(QelPCurve::TypeCode))
      .QelPCurveKvo::IsInvariant(transformation, map);
}
