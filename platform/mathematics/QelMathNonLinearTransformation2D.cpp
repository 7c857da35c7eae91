/*
 * Evaluates one coordinate of a plane map made of a right affine map, the subclass's deformation
 * and a left affine map. For a point it gives the value and derivatives that the mask asks for;
 * for a box it gives intervals that enclose the coordinate or its first derivatives. Derivatives
 * follow from those of the deformation by the chain rule.
 */
#include "platform/mathematics/QelMathNonLinearTransformation2D.h"

#include "platform/mathematics/QelMathEvalOption.h"

namespace {

// Coordinate k of the affine map over a box.
QelMathInterval Apply(const QelMathTransformation2D& map, int k, const QelMathInterval box[2]) {
  const QelMath2x2Matrix& matrix = map.GetMatrix();
  return matrix(k, 0) * box[0] + matrix(k, 1) * box[1] + map.GetVector()[k];
}

}  // namespace

int QelMathNonLinearTransformation2D::GetKind() const { return QelMathOtherDeformation; }

void QelMathNonLinearTransformation2D::Eval(int coordinate, double u, double v, int mask, double& f,
                                            double& fu, double& fv, double& fuu, double& fuv,
                                            double& fvv) const {
  const int order = QelMathHighestOrder(mask);
  // The derivatives in d refer to D's own arguments, at the point already moved by the right map.
  // The steps below turn them into derivatives in u and v.
  const QelMathPlaneMapValue d = Deform(_right * QelMathPoint2D(u, v), order);

  // The coordinate is a combination of both coordinates of D, whose arguments depend linearly on u and v.
  const double a = _left.GetMatrix()(coordinate, 0), b = _left.GetMatrix()(coordinate, 1);
  const auto combine = [&](double first, double second) { return a * first + b * second; };
  // Raising u by 1 moves D's argument by the first column of the right matrix, raising v by 1
  // moves it by the second.
  const QelMathVector2D inU = _right.GetMatrix().GetColumn(0), inV = _right.GetMatrix().GetColumn(1);
  // The left translation enters the value alone, as a constant has no derivative.
  if (mask & QelMathValue) f = combine(d.value[0], d.value[1]) + _left.GetVector()[coordinate];
  if (mask & QelMathFirstDeriv) {
    const QelMathVector2D gradient(combine(d.first[0][0], d.first[1][0]),
                                   combine(d.first[0][1], d.first[1][1]));
    fu = gradient * inU;
    fv = gradient * inV;
  }
  if (mask & QelMathSecondDeriv) {
    // D stores three second derivatives for each coordinate with the mixed one in the middle; it
    // fills both off-diagonal places of the symmetric matrix.
    const double mixed = combine(d.second[0][1], d.second[1][1]);
    const QelMath2x2Matrix hessian({combine(d.second[0][0], d.second[1][0]), mixed},
                                   {mixed, combine(d.second[0][2], d.second[1][2])});
    // If the right map doubles u and leaves v alone, inU is (2, 0) and fuu is 4 times the
    // corresponding entry of the matrix.
    fuu = inU * (hessian * inU);
    fuv = inU * (hessian * inV);
    fvv = inV * (hessian * inV);
  }
}

QelMathInterval QelMathNonLinearTransformation2D::Eval(int coordinate, const QelMathInterval& u,
                                                       const QelMathInterval& v) const {
  const QelMathInterval given[2] = {u, v};
  const QelMathInterval in[2] = {Apply(_right, 0, given), Apply(_right, 1, given)};
  QelMathInterval out[2];
  Deform(in, out);
  return Apply(_left, coordinate, out);
}

void QelMathNonLinearTransformation2D::EvalSlopes(int coordinate, const QelMathInterval& u,
                                                  const QelMathInterval& v, QelMathInterval& fu,
                                                  QelMathInterval& fv) const {
  const QelMathInterval given[2] = {u, v};
  const QelMathInterval in[2] = {Apply(_right, 0, given), Apply(_right, 1, given)};
  QelMathInterval slopes[2][2];
  DeformSlopes(in, slopes);
  const QelMath2x2Matrix &left = _left.GetMatrix(), &right = _right.GetMatrix();
  // The chain rule over intervals: if the right map doubles u and the left one is the identity, fu
  // for coordinate 0 is 2 * slopes[0][0].
  const auto along = [&](int k) {  // in the direction that the k-th parameter takes before D
    const auto slope = [&](int i) { return slopes[i][0] * right(0, k) + slopes[i][1] * right(1, k); };
    return left(coordinate, 0) * slope(0) + left(coordinate, 1) * slope(1);
  };
  fu = along(0);
  fv = along(1);
}
