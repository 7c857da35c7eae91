/*
 * Evaluates a map in three stages, right affine map, deformation, left affine map, for a point,
 * its derivatives or a box. Subclasses supply the middle stage; GetLimit picks the arc-tangent
 * limit for points and boxes.
 */
#include "platform/mathematics/QelMathNonLinearTransformation.h"

namespace {

// Coordinate k of the affine map over a box.
QelMathInterval Apply(const QelMathTransformation& map, int k, const QelMathInterval box[3]) {
  const QelMath3x3Matrix& matrix = map.GetMatrix();
  return matrix(k, 0) * box[0] + matrix(k, 1) * box[1] + matrix(k, 2) * box[2] + map.GetVector()[k];
}

}  // namespace

int QelMathNonLinearTransformation::GetKind() const { return QelMathOtherDeformation; }

void QelMathNonLinearTransformation::Eval(const QelMathPoint& in, QelMathPoint& out,
                                          double arctanLimit) const {
  out = _left * Deform(_right * in, GetLimit(arctanLimit));
}

void QelMathNonLinearTransformation::EvalJacobian(const QelMathPoint& p, QelMath3x3Matrix& j) const {
  // By the chain rule the deformation is differentiated at the point that the right map has
  // already moved. Translations have no derivative, so the matrices suffice.
  j = _left.GetMatrix() * DeformJacobian(_right * p) * _right.GetMatrix();
}

QelMathInterval QelMathNonLinearTransformation::Eval(int coordinate, const QelMathInterval& x,
                                                     const QelMathInterval& y, const QelMathInterval& z,
                                                     double arctanLimit) const {
  const QelMathInterval given[3] = {x, y, z};
  // Each stage passes on a box along the axes, so a rotation in the right map can make the result
  // wider than the true range.
  const QelMathInterval in[3] = {Apply(_right, 0, given), Apply(_right, 1, given), Apply(_right, 2, given)};
  QelMathInterval out[3];
  Deform(in, out, GetLimit(arctanLimit));
  return Apply(_left, coordinate, out);
}
