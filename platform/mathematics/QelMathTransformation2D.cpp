/*
 * Builds, inverts and classifies affine maps of the plane. SignedRatio reads size and orientation
 * from the determinant alone, so IsSimilitude also compares the matrix columns. IsIsometry builds
 * on IsSimilitude, and IsRotation on IsIsometry.
 */
#include "platform/mathematics/QelMathTransformation2D.h"

#include "platform/framework/QelKvoOutput.h"

namespace {

constexpr double kPrecision = 1e-10;

// The signed root of the area ratio.
double SignedRatio(const QelMath2x2Matrix& matrix) {
  const double determinant = matrix.GetDeterminant();
  const double ratio = std::sqrt(std::abs(determinant));
  // Snapping to exactly 1.0 lets IsIsometry compare with ==. The sign of the determinant is put
  // back last, since the root is taken of its absolute value.
  return std::copysign(std::abs(ratio - 1) <= kPrecision ? 1.0 : ratio, determinant);
}

}  // namespace

QelMathTransformation2D::QelMathTransformation2D(const QelMathPoint2D from[3], const QelMathPoint2D to[3]) {
  const QelMathVector2D a = from[1] - from[0];
  const QelMathVector2D b = from[2] - from[0];
  QelMath2x2Matrix inverse;
  if (!a.IsParallel(b) && QelMath2x2Matrix(a, b).GetInverse(inverse) == 0)
    _matrix = QelMath2x2Matrix(to[1] - to[0], to[2] - to[0]) * inverse;
  // _vector is still zero here, so the product is the image of from[0] under the matrix alone. For
  // points on one line the matrix is still the identity.
  _vector = to[0] - *this * from[0];
}

void QelMathTransformation2D::GetCoef(double c[6]) const {
  for (int i = 0; i < 4; ++i) c[i] = _matrix(i % 2, i / 2);
  c[4] = _vector.GetX();
  c[5] = _vector.GetY();
}

int QelMathTransformation2D::GetInverse(QelMathTransformation2D& inverse) const {
  QelMath2x2Matrix matrix;
  if (_matrix.GetInverse(matrix)) return 1;
  // From q = M * p + t follows p = M^-1 * q - M^-1 * t. The result is complete before it is
  // assigned, so inverse may be this map itself.
  inverse = QelMathTransformation2D(matrix, -(matrix * _vector));
  return 0;
}

bool QelMathTransformation2D::IsSimilitude(double* signedRatio) const {
  if (signedRatio) *signedRatio = SignedRatio(_matrix);
  const QelMathVector2D& first = _matrix.GetColumn(0);
  const QelMathVector2D& second = _matrix.GetColumn(1);
  const double square = first.SquareNorm();
  // The columns must have equal length and be orthogonal. A relative deviation e in length shows
  // as about 2e in the squares, hence the factor 2.
  return square > 0 && std::abs(second.SquareNorm() - square) <= 2 * kPrecision * square &&
         std::abs(first * second) <= kPrecision * square;
}

bool QelMathTransformation2D::IsScaling(QelMathPoint2D& center, double& ratio) const {
  const double value = _matrix(0, 0);
  if (!(value > 0)) return false;
  const double margin = kPrecision * value;
  // Indices 0 and 3 are the diagonal. The negated comparison also rejects NaN.
  for (int i = 0; i < 4; ++i)
    if (!(std::abs(_matrix(i % 2, i / 2) - (i % 3 == 0 ? value : 0)) <= margin)) return false;
  if (std::abs(value - 1) <= kPrecision) {
    if (!(_vector.Norm() <= kPrecision)) return false;
    center = QelMathPoint2D();
    ratio = 1.0;
    return true;
  }
  // The centre is the fixed point c = value * c + t. Ratio 2 with translation (-3, 0) gives (3,
  // 0). The branch above keeps the divisor away from zero.
  center = QelMathPoint2D() + _vector / (1 - value);
  ratio = value;
  return true;
}

bool QelMathTransformation2D::IsIsometry() const {
  double ratio;
  return IsSimilitude(&ratio) && std::abs(ratio) == 1.0;
}

bool QelMathTransformation2D::IsRotation(QelMathPoint2D& center, double& angle) const {
  const double value = std::atan2(_matrix(1, 0), _matrix(0, 0));
  // An angle near zero means the identity or a translation, which have no single centre, and the
  // tangent below would vanish.
  if (!IsIsometry() || SignedRatio(_matrix) < 0 || std::abs(value) <= kPrecision) return false;
  // The centre sees the origin and its image under the angle.
  const QelMathVector2D across(-_vector.GetY(), _vector.GetX());
  center = QelMathPoint2D() + (_vector + across / std::tan(value / 2)) / 2;
  angle = value;
  return true;
}

void QelMathTransformation2D::Dump(QelKvoOutput& output) const {
  output << "QelMathTransformation2D is:\n";
  for (int row = 0; row < 2; ++row)
    output << " [ " << _matrix(row, 0) << " , " << _matrix(row, 1) << "] + [ " << _vector[row] << " ]\n";
}

bool IsIdentity2D(const QelMathTransformation2D& t, int precise, double* ratio, int* orientation,
                  bool linearOnly) {
  // Ratio and orientation are written before the first return, so they hold for a false answer
  // too. A singular matrix gives ratio 0 and orientation 1.
  const double signedRatio = SignedRatio(t.GetMatrix());
  if (ratio) *ratio = std::abs(signedRatio);
  if (orientation) *orientation = signedRatio < 0 ? -1 : 1;
  double c[6];
  t.GetCoef(c);
  const double identity[4] = {1, 0, 0, 1};
  for (int i = 0; i < 4; ++i)
    if (!(std::abs(c[i] - identity[i]) <= (precise ? 1e-12 : 1e-10))) return false;
  return linearOnly || t.GetVector().Norm() <= (precise ? 1e-10 : 1e-8);
}
