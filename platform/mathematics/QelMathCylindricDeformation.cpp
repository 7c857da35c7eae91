/*
 * Carries the plane map of the (x, z) section into space, while y passes through unchanged. The
 * folded and unfolded classes differ in the direction of the map they call: each hands over x and
 * z, then sets the resulting pair around y. The radius sits in their common base as the sole
 * coefficient. Only unfolding uses the arctangent limit, as it must choose among angles whole
 * turns apart.
 */
#include "platform/mathematics/QelMathCylindricDeformation.h"

#include "platform/mathematics/QelMathCylinderMap.h"

namespace {

QelMathPoint ToPoint(const QelMathPlaneMapValue& map, double y) { return {map.value[0], y, map.value[1]}; }

// Each inner group holds the derivatives of all three results in one input, x, y and z in turn.
// That is the transpose of map.first, whose first index is the result.
QelMath3x3Matrix ToJacobian(const QelMathPlaneMapValue& map) {
  return {{map.first[0][0], 0.0, map.first[1][0]}, {0.0, 1.0, 0.0}, {map.first[0][1], 0.0, map.first[1][1]}};
}

}  // namespace

int QelMathCylindricDeformation::GetNumberOfCoefficients() const { return 1; }
void QelMathCylindricDeformation::GetCoefficients(double* coefficients) const { *coefficients = _radius; }

int QelMathCylindricDeformationFolded::GetKind() const { return QelMathCylindricFolded; }
const char* QelMathCylindricDeformationFolded::IsA() const { return "QelMathCylindricDeformationFolded"; }
QelMathCylindricDeformationFolded* QelMathCylindricDeformationFolded::Duplicate() const {
  return new QelMathCylindricDeformationFolded(*this);
}

QelMathPoint QelMathCylindricDeformationFolded::Deform(const QelMathPoint& p, double) const {
  return ToPoint(QelMathCylinderMap::Fold(GetRadius(), p.GetX(), p.GetZ(), 0), p.GetY());
}

// Order 1 is needed here, because order 0 leaves the first derivatives unassigned.
QelMath3x3Matrix QelMathCylindricDeformationFolded::DeformJacobian(const QelMathPoint& p) const {
  return ToJacobian(QelMathCylinderMap::Fold(GetRadius(), p.GetX(), p.GetZ(), 1));
}

void QelMathCylindricDeformationFolded::Deform(const QelMathInterval in[3], QelMathInterval out[3],
                                               double) const {
  // The map writes two neighbouring ranges, but x and z stand at 0 and 2, so a local pair lies
  // between.
  QelMathInterval range[2];
  QelMathCylinderMap::Fold(GetRadius(), in[0], in[2], range);
  out[0] = range[0];
  out[1] = in[1];
  out[2] = range[1];
}

int QelMathCylindricDeformationUnfolded::GetKind() const { return QelMathCylindricUnfolded; }
const char* QelMathCylindricDeformationUnfolded::IsA() const { return "QelMathCylindricDeformationUnfolded"; }
QelMathCylindricDeformationUnfolded* QelMathCylindricDeformationUnfolded::Duplicate() const {
  return new QelMathCylindricDeformationUnfolded(*this);
}

QelMathPoint QelMathCylindricDeformationUnfolded::Deform(const QelMathPoint& p, double arctanLimit) const {
  return ToPoint(QelMathCylinderMap::Unfold(GetRadius(), p.GetX(), p.GetZ(), arctanLimit, 0), p.GetY());
}

QelMath3x3Matrix QelMathCylindricDeformationUnfolded::DeformJacobian(const QelMathPoint& p) const {
  // The limit shifts the angle by whole turns only, so it has no effect on these derivatives.
  return ToJacobian(QelMathCylinderMap::Unfold(GetRadius(), p.GetX(), p.GetZ(), GetArctanLimit(), 1));
}

void QelMathCylindricDeformationUnfolded::Deform(const QelMathInterval in[3], QelMathInterval out[3],
                                                 double arctanLimit) const {
  QelMathInterval range[2];
  QelMathCylinderMap::Unfold(GetRadius(), in[0], in[2], arctanLimit, range);
  out[0] = range[0];
  out[1] = in[1];
  out[2] = range[1];
}
