/*
 * Stores points as one flat array of doubles and tests whether chosen coordinates of them form a
 * line or a circle. FindCircle first rules out a line, then builds a circle from three points and
 * measures all points against it. The derived classes add vectors kept in step with the points, or
 * end tangents, which settle a circle through just two points and also feed the spline tangents.
 */
#include "platform/mathematics/QelMathSetOfPointsND.h"

#include <algorithm>

#include "platform/framework/QelReport.h"
#include "platform/mathematics/QelMathConstants.h"
#include "platform/mathematics/QelMathIndexedValues.h"
#include "platform/mathematics/QelMathPoint.h"
#include "platform/mathematics/QelMathSplineTangents.h"
#include "platform/mathematics/QelTolerance.h"

namespace {

struct Circle {
  QelMathPoint centre;
  double radius = 0.0;
  QelMathVector a1, a2, normal;  // unit vectors

  double DistanceTo(const QelMathPoint& p) const {
    // The offset is split into a part along the normal and a part across it. With radius 5, a
    // point 4 above the plane and 8 from the axis is 3 off in the plane, so 5 away.
    QelMathVector above, inPlane;
    (p - centre).OrthoComponents(normal, above, inPlane);
    return std::hypot(above.Norm(), inPlane.Norm() - radius);
  }
};

// The circle from p through q to r, which lie on no line.
Circle CircleThrough(const QelMathPoint& p, const QelMathPoint& q, const QelMathPoint& r) {
  const QelMathVector a = q - p, b = r - p, n = a ^ b;
  // Leads from p to the point at equal distance from all three. For a = (2, 0, 0) and b = (0, 2,
  // 0), n is (0, 0, 4) and the result (1, 1, 0). Points on a line would make n, and so the
  // divisor, zero.
  const QelMathVector toCentre =
      (b.SquareNorm() * (n ^ a) + a.SquareNorm() * (b ^ n)) / (2.0 * n.SquareNorm());
  Circle circle;
  circle.centre = p + toCentre;
  circle.radius = toCentre.Norm();
  circle.a1 = -toCentre;
  circle.a1.Normalize();
  circle.normal = n;
  circle.normal.Normalize();
  // As n is a ^ b, turning from a1 towards a2 passes q before r.
  circle.a2 = circle.normal ^ circle.a1;
  return circle;
}

QelMathVector Choose(const double* coordinates, const int index[3]) {
  return {coordinates[index[0]], coordinates[index[1]], coordinates[index[2]]};
}
QelMathPoint ChoosePoint(const double* coordinates, const int index[3]) {
  return QelMathO + Choose(coordinates, index);
}

bool AreIndices(const int* index, int count, int dimension) {
  return std::all_of(index, index + count, [=](int k) { return QelMathIsIndexIn(k, dimension); });
}

double GetMaxRadius(double given, const QelTolerance& tolerance) {
  return given == 0.0 ? tolerance.GetInfinite() : given;
}

}  // namespace

// A dimension of at least 1 keeps the division in GetNumberOfPoints valid.
QelMathSetOfPointsND::QelMathSetOfPointsND(int dimension, int capacity) : _dimension(std::max(dimension, 1)) {
  _coordinates.reserve(static_cast<std::size_t>(std::max(capacity, 0)) *
                       static_cast<std::size_t>(_dimension));
}
QelMathSetOfPointsND::QelMathSetOfPointsND(std::initializer_list<QelMathPoint> points)
    : QelMathSetOfPointsND(3, static_cast<int>(points.size())) {
  for (const QelMathPoint& p : points)
    _coordinates.insert(_coordinates.end(), {p.GetX(), p.GetY(), p.GetZ()});
}

QelMathSetOfPointsND::~QelMathSetOfPointsND() = default;

QelMathSetOfPointsND* QelMathSetOfPointsND::Duplicate() const { return new QelMathSetOfPointsND(*this); }

const double* QelMathSetOfPointsND::GetPoint(int i) const {
  return QelMathIsIndexIn(i, GetNumberOfPoints()) ? At(_coordinates, i) : nullptr;
}

void QelMathSetOfPointsND::GetPoint(double* out) const {
  if (const double* const point = GetPoint(_current)) std::copy_n(point, _dimension, out);
}

int QelMathSetOfPointsND::Next() {
  if (_current + 1 >= GetNumberOfPoints()) return 0;
  ++_current;
  return 1;
}

void QelMathSetOfPointsND::Reset() {
  _coordinates.clear();
  _current = -1;
}

void QelMathSetOfPointsND::AddPoint(const double* point) {
  if (!point) return QelKvonull();
  Append(_coordinates, point);
}

int QelMathSetOfPointsND::AddNewPoint(const double* point, double tol) {
  if (!point) {
    QelKvonull();
    return 0;
  }
  // Squares are compared to spare the root, and a distance of exactly tol counts as a match, so a
  // tol of 0 still refuses an equal point. The virtual AddPoint then does the adding, which gives
  // a set with vectors its zero vector.
  for (int i = 0; i < GetNumberOfPoints(); ++i)
    if (QelSquareDistanceND(_dimension, At(_coordinates, i), point) <= tol * tol) return 0;
  AddPoint(point);
  return 1;
}

void QelMathSetOfPointsND::ReplacePoint(int i, const double* point) {
  if (!point) return QelKvonull();
  if (QelMathIsIndexIn(i, GetNumberOfPoints()))
    std::copy_n(point, _dimension, _coordinates.begin() + std::ptrdiff_t{i} * _dimension);
}

int QelMathSetOfPointsND::IsLinear(int count, const int* index, double eps,
                                   const QelTolerance& tolerance) const {
  if (!AreIndices(index, count, _dimension)) return 0;
  const int n = GetNumberOfPoints();
  if (n <= 2) return 1;
  const double* const first = At(_coordinates, 0);
  const double limit = GetTolerance(eps, tolerance);

  // Product, over the chosen coordinates, of two vectors from the first point.
  const auto product = [&](const double* p, const double* q) {
    double sum = 0.0;
    for (int k = 0; k < count; ++k) sum += (p[index[k]] - first[index[k]]) * (q[index[k]] - first[index[k]]);
    return sum;
  };
  // The farthest point gives the direction, since a near one would magnify small errors over the
  // length of the set.
  const double* farthest = first;
  double square = 0.0;
  for (int i = 1; i < n; ++i) {
    const double* const point = At(_coordinates, i);
    if (const double own = product(point, point); own > square) {
      farthest = point;
      square = own;
    }
  }
  // All points sit within the limit of the first, so a line through it fits. This also keeps zero
  // out of the division below.
  if (square <= limit * limit) return 1;

  for (int i = 1; i < n; ++i) {
    const double* const point = At(_coordinates, i);
    // The foot of the perpendicular, as a fraction of the way to the farthest point: with first
    // (0, 0), farthest (4, 0) and point (1, 2), along is 4 / 16 = 0.25 and off becomes 4.
    const double along = product(point, farthest) / square;
    double off = 0.0;
    for (int k = 0; k < count; ++k) {
      const double start = first[index[k]];
      const double rest = point[index[k]] - start - along * (farthest[index[k]] - start);
      off += rest * rest;
    }
    // Written as a negation so that NaN fails too.
    if (!(off <= limit * limit)) return 0;
  }
  return 1;
}

int QelMathSetOfPointsND::FindCircle(const int index[3], double& radius, QelMathPoint& centre,
                                     QelMathVector& a1, QelMathVector& a2, double eps, double maxRadius,
                                     const QelTolerance& tolerance) const {
  const int n = GetNumberOfPoints();
  if (n < 3 || !AreIndices(index, 3, _dimension) || IsLinear(3, index, eps, tolerance)) return 0;
  const double limit = GetTolerance(eps, tolerance);
  const auto point = [&](int i) { return ChoosePoint(At(_coordinates, i), index); };

  // A closed run ends where it began, so its last point would add nothing. Points a third and two
  // thirds along are taken instead: 3 and 6 of 9, against 2 and 4 of 5 in an open run.
  const bool isClosed = point(0).DistanceTo(point(n - 1)) <= limit;
  const QelMathPoint second = point(isClosed ? n / 3 : n / 2), third = point(isClosed ? 2 * n / 3 : n - 1);
  // The whole set is not straight, but these three still can be, and CircleThrough would then
  // divide by zero.
  if ((second - point(0)).IsParallel(third - point(0))) return 0;
  const Circle circle = CircleThrough(point(0), second, third);
  if (!(circle.radius <= GetMaxRadius(maxRadius, tolerance))) return 0;
  for (int i = 0; i < n; ++i)
    if (!(circle.DistanceTo(point(i)) <= limit)) return 0;

  radius = circle.radius;
  centre = circle.centre;
  a1 = circle.a1;
  a2 = circle.a2;
  return 1;
}

double QelMathSetOfPointsND::GetTolerance(double eps, const QelTolerance& tolerance) {
  return eps == 0.0 ? 1e-4 * tolerance.GetLengthResolution() : eps;
}

void QelMathSetOfPointsND::Append(std::vector<double>& values, const double* point) const {
  const auto size = static_cast<std::size_t>(_dimension);
  std::vector<double> other;  // at last the former array, which lives until the point is copied from there
  // The array is grown by hand, because point may lie in it. After the swap the old memory is in
  // other, so point stays readable while push_back, which now has room, moves nothing. A full
  // array of 6 values with size 3 gets room for 12.
  if (values.capacity() - values.size() < size) {
    other.reserve(std::max(2 * values.size(), values.size() + size));
    other.assign(values.begin(), values.end());
    other.swap(values);
  }
  for (std::size_t k = 0; k < size; ++k) values.push_back(point[k]);
}

QelMathSetOfPointsNDWithVectors::QelMathSetOfPointsNDWithVectors(int dimension, int capacity)
    : QelMathSetOfPointsND(dimension, capacity) {
  _vectors.reserve(static_cast<std::size_t>(std::max(capacity, 0)) *
                   static_cast<std::size_t>(GetDimension()));
}

QelMathSetOfPointsNDWithVectors* QelMathSetOfPointsNDWithVectors::Duplicate() const {
  return new QelMathSetOfPointsNDWithVectors(*this);
}

void QelMathSetOfPointsNDWithVectors::Reset() {
  QelMathSetOfPointsND::Reset();
  _vectors.clear();
}

void QelMathSetOfPointsNDWithVectors::AddPoint(const double* point) {
  AddPoint(point, std::vector<double>(static_cast<std::size_t>(GetDimension())).data());
}

void QelMathSetOfPointsNDWithVectors::AddPoint(const double* point, const double* vector) {
  if (!point || !vector) return QelKvonull();
  const std::size_t size = _vectors.size();
  // Goes first, so that a failure here leaves both arrays alone and only a failure with the point
  // needs undoing.
  Append(_vectors, vector);
  try {
    QelMathSetOfPointsND::AddPoint(point);
  } catch (...) {
    _vectors.resize(size);  // each point keeps its own vector
    throw;
  }
}

const double* QelMathSetOfPointsNDWithVectors::GetVector(int i) const {
  return QelMathIsIndexIn(i, GetNumberOfPoints()) ? At(_vectors, i) : nullptr;
}

QelMathSetOfPointsNDTwoTangents* QelMathSetOfPointsNDTwoTangents::Duplicate() const {
  return new QelMathSetOfPointsNDTwoTangents(*this);
}

void QelMathSetOfPointsNDTwoTangents::SetTangent(std::vector<double>& own, const double* tangent) {
  own = tangent ? std::vector<double>(tangent, tangent + GetDimension()) : std::vector<double>();
}

int QelMathSetOfPointsNDTwoTangents::FindCircle(const int index[3], double& radius, QelMathPoint& centre,
                                                QelMathVector& a1, QelMathVector& a2, double eps,
                                                double maxRadius, const QelTolerance& tolerance) const {
  if (GetNumberOfPoints() != 2)
    return QelMathSetOfPointsND::FindCircle(index, radius, centre, a1, a2, eps, maxRadius, tolerance);
  if (_firstTangent.empty() || !AreIndices(index, 3, GetDimension())) return 0;

  const QelMathPoint first = ChoosePoint(GetPoint(0), index), last = ChoosePoint(GetPoint(1), index);
  const QelMathVector chord = last - first;
  QelMathVector tangent = Choose(_firstTangent.data(), index);
  if (tangent.IsParallel(chord)) return 0;
  tangent.Normalize();
  QelMathVector normal = tangent ^ chord;
  normal.Normalize();
  const QelMathVector toCentre = normal ^ tangent;
  // The centre lies on the perpendicular to the tangent, equally far from both points. From (0, 0,
  // 0) along (0, 1, 0) to (2, 0, 0), toCentre is (1, 0, 0) and found is 4 / (2 * 2) = 1.
  const double found = chord.SquareNorm() / (2.0 * (chord * toCentre));
  if (!(found <= GetMaxRadius(maxRadius, tolerance))) return 0;
  const QelMathPoint middle = first + found * toCentre;

  if (!_lastTangent.empty()) {
    QelMathVector given = Choose(_lastTangent.data(), index);
    given.Normalize();
    const QelMathVector expected = (normal ^ (last - middle)) / found;
    // Turning an end tangent by a small angle moves the middle of a flat curve by about an eighth
    // of chord times angle, hence the 8. With a chord of 2 and a tolerance of 0.001 the unit
    // tangents may differ by 0.008 / 2 = 0.004.
    if (!((given - expected).Norm() * chord.Norm() <= 8.0 * GetTolerance(eps, tolerance))) return 0;
  }
  radius = found;
  centre = middle;
  a1 = -toCentre;
  a2 = tangent;
  return 1;
}

int QelMathSetOfPointsNDTwoTangents::ComputeTangents(const double* t, double* out) const {
  const int n = GetNumberOfPoints();
  // Parameters must rise strictly, since the spans between them become divisors.
  for (int i = 1; i < n; ++i)
    if (!(t[i - 1] < t[i])) return 1;

  std::vector<double> values(static_cast<std::size_t>(n));
  // Each coordinate is a spline of its own, with its own column of values and a pointer to its
  // single tangent value. With n = 3, the results for coordinate 1 start at out + 3.
  for (int c = 0; c < GetDimension(); ++c) {
    for (int i = 0; i < n; ++i) values[static_cast<std::size_t>(i)] = GetPoint(i)[c];
    QelMathSplineTangents(n, t, values.data(), _firstTangent.empty() ? nullptr : &_firstTangent[c],
                          _lastTangent.empty() ? nullptr : &_lastTangent[c], _isPeriodic,
                          out + std::ptrdiff_t{c} * n);
  }
  return 0;
}
