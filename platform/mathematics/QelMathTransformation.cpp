/*
 * Builds, applies, inverts and classifies maps that multiply a point by a matrix and then add a
 * vector. The twelve coefficients are the matrix column by column, then the vector. The tests
 * build on two of them: identity and translation ask IsScaling, isometry asks IsSimilitude. Both
 * pass their ratio through ExactOne, which is why the callers may compare it with 1.0 exactly.
 */
#include "platform/mathematics/QelMathTransformation.h"

#include <algorithm>

#include "platform/framework/QelGeometricObjectsErrors.h"
#include "platform/framework/QelKvoOutput.h"
#include "platform/mathematics/QelMathBox.h"
#include "platform/mathematics/QelMathLine.h"

namespace {

constexpr double kPrecision = 1e-10;

double ExactOne(double ratio) { return std::abs(ratio - 1) <= kPrecision ? 1.0 : ratio; }

}  // namespace

QelMathTransformation::QelMathTransformation(double angle, const QelMathLine& axis) {
  const QelMathDirection k(axis.GetDirection());
  const double sine = std::sin(angle);
  const double halfSine = std::sin(angle / 2);
  // For an angle of 1e-9, 1 - cos would round to 0, while this gives about 5e-19.
  const double versine = 2 * halfSine * halfSine;  // 1 - cos, exact for small angles too
  // What the rotation adds to a vector v.
  const auto change = [&](const QelMathVector& v) { return sine * (k ^ v) + versine * ((v * k) * k - v); };
  const QelMathVector x(1, 0, 0), y(0, 1, 0), z(0, 0, 1);
  // The columns are the images of the three axes. A quarter turn about z changes x by y - x, so
  // the first column is y.
  _matrix = QelMath3x3Matrix(x + change(x), y + change(y), z + change(z));
  // Cancels what the rotation adds to the axis origin, so that points on the axis stay where they
  // are.
  _vector = -change(axis.GetOrigin() - QelMathO);
}

void QelMathTransformation::SetCoef(const double c[12]) {
  if (!c)
    QelGeometricObjectsInputError(QelErrorNoObject)
        .SetParameters(1, "Array")
        .Throw("QelMathTransformation", __LINE__);
  _matrix = QelMath3x3Matrix({c[0], c[1], c[2]}, {c[3], c[4], c[5]}, {c[6], c[7], c[8]});
  _vector.SetCoord(c[9], c[10], c[11]);
}

void QelMathTransformation::GetCoef(double c[12]) const {
  // Row first, then column: c[5] is row 2 of column 1, as SetCoef stores it.
  for (int i = 0; i < 9; ++i) c[i] = _matrix(i % 3, i / 3);
  for (int i = 0; i < 3; ++i) c[9 + i] = _vector[i];
}

int QelMathTransformation::GetCoefficients(double c[12]) const {
  double values[12];
  // Goes through a local array, so that c stays untouched when a coefficient is refused.
  GetCoef(values);
  if (!std::all_of(values, values + 12, QelMathIsAGoodFP)) return 1;
  std::copy(values, values + 12, c);
  return 0;
}

QelMathAxis QelMathTransformation::operator*(const QelMathAxis& axis) const {
  QelMathVector d1, d2, d3;
  axis.GetDirections(d1, d2, d3);
  return QelMathAxis(*this * axis.GetOrigin(), _matrix * d1, _matrix * d2, _matrix * d3);
}

QelMathBox QelMathTransformation::operator*(const QelMathBox& box) const {
  QelMathBox image;
  if (box.IsEmpty()) return image;
  const QelMathPoint& low = box.GetLow();
  const QelMathPoint& high = box.GetHigh();
  // Any corner may become an extreme one, so all eight are mapped. Bits choose high or low: corner
  // 5 is high x, low y, high z.
  for (int corner = 0; corner < 8; ++corner)
    image.AddInside(*this * QelMathPoint((corner & 1 ? high : low).GetX(), (corner & 2 ? high : low).GetY(),
                                         (corner & 4 ? high : low).GetZ()));
  return image;
}

int QelMathTransformation::GetInverse(QelMathTransformation& inverse) const {
  QelMath3x3Matrix matrix;
  if (_matrix.GetInverse(matrix)) return 1;
  // Solves q = M p + v for p. The result is complete before it is assigned, so inverse may be this
  // object itself.
  inverse = QelMathTransformation(matrix, -(matrix * _vector));
  return 0;
}

bool QelMathTransformation::IsIdentity() const {
  double ratio;
  return IsScaling(&ratio) && ratio == 1.0;
}

bool QelMathTransformation::IsTranslation(QelMathVector* t) const {
  // Leaves the vector out, because IsScaling refuses a ratio of 1 with a vector that isn't about
  // zero.
  if (!QelMathTransformation(_matrix, QelMathVector()).IsIdentity()) return false;
  if (t) *t = _vector;
  return true;
}

bool QelMathTransformation::IsScaling(double* ratio) const {
  const double value = _matrix(0, 0);
  if (!(value > 0)) return false;
  const double margin = kPrecision * value;
  for (int i = 0; i < 9; ++i)
    if (!(std::abs(_matrix(i % 3, i / 3) - (i % 4 == 0 ? value : 0)) <= margin)) return false;
  const double rounded = ExactOne(value);
  if (rounded == 1.0 && !(_vector.Norm() <= kPrecision)) return false;
  if (ratio) *ratio = rounded;
  return true;
}

bool QelMathTransformation::IsScaling(QelMathPoint& center, double& ratio) const {
  if (!IsScaling(&ratio)) return false;
  // The center is the point that maps to itself, c = r c + v. With r = 3 and v = (4, 0, 0) it is
  // (-2, 0, 0).
  center = ratio == 1.0 ? QelMathO : QelMathO + _vector / (1 - ratio);
  return true;
}

bool QelMathTransformation::IsIsometry() const {
  double ratio;
  return IsSimilitude(&ratio) && ratio == 1.0;
}

bool QelMathTransformation::IsSimilitude(double* ratio) const {
  const double square = _matrix.GetColumn(0).SquareNorm();
  if (!(square > 0)) return false;
  for (int i = 0; i < 3; ++i) {
    const QelMathVector& column = _matrix.GetColumn(i);
    const QelMathVector& next = _matrix.GetColumn((i + 1) % 3);
    // Squares differ by twice the relative error of the lengths, hence the factor 2. Mirror images
    // pass as well, since the sign of the determinant isn't tested.
    if (!(std::abs(column.SquareNorm() - square) <= 2 * kPrecision * square)) return false;
    if (!(std::abs(column * next) <= kPrecision * square)) return false;
  }
  if (ratio) *ratio = ExactOne(std::sqrt(square));
  return true;
}

void QelMathTransformation::Dump(QelKvoOutput& output) const {
  output << "QelMathTransformation is:\n";
  for (int row = 0; row < 3; ++row)
    output << " [ " << _matrix(row, 0) << " , " << _matrix(row, 1) << " , " << _matrix(row, 2) << "] + [ "
           << _vector[row] << " ]\n";
}
