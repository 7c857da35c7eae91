/*
 * Keeps the values at the nodes of a spline in one flat array and turns the values at both ends of
 * an arc into a polynomial in the distance from its start. Evaluation, single functions and the
 * second derivatives at the nodes all go through that polynomial. The knots come from the caller
 * with each call that needs them, and knots[i] has to be the parameter of node i. The methods that
 * change form or size build their result aside and take it over at the end.
 */
#include "library/CurveKvo.m/Curves/QelHermiteNodes.h"

#include <algorithm>
#include <cmath>

#include "library/Shared.m/Creation/QelCreationChecks.h"
#include "platform/framework/QelGeometricObjectsErrors.h"
#include "platform/functions/QelMathHermite.h"
#include "platform/functions/QelMathHorner.h"
#include "platform/functions/QelMathPolynomX.h"
#include "platform/functions/QelWithOrder.h"
#include "platform/mathematics/QelMathSetOfPointsND.h"
#include "platform/mathematics/QelTolerance.h"
#include "platform/objects/QelKnotVector.h"

// --- Set-up

QelHermiteNodes::QelHermiteNodes(int dimension, int count, bool isQuintic)
    : _dimension(dimension),
      _count(count),
      _isQuintic(isQuintic),
      _values(static_cast<std::size_t>(GetNumberOfOrders()) * dimension * count) {}

// The points settle the number of nodes, and Load holds the other sets to it. Whether there are
// second derivatives is known before the array gets its size.
QelHermiteNodes::QelHermiteNodes(std::initializer_list<int> components, const QelMathSetOfPointsND& points,
                                 const QelMathSetOfPointsND& tangents, const QelMathSetOfPointsND* seconds)
    : QelHermiteNodes(static_cast<int>(components.size()), points.GetNumberOfPoints(), seconds != nullptr) {
  Load(Points, points, components.begin());
  Load(Tangents, tangents, components.begin());
  if (seconds) Load(Seconds, *seconds, components.begin());
}

QelHermiteNodes::QelHermiteNodes(int dimension, const QelMathSetOfPointsNDWithVectors& points)
    : QelHermiteNodes(dimension, points.GetNumberOfPoints()) {
  QelCheckComponent(0, dimension, points);
  for (int i = 0; i < _count; ++i) {
    Set(Points, i, points.GetPoint(i));
    Set(Tangents, i, points.GetVector(i));
  }
}

void QelHermiteNodes::Load(Order order, const QelMathSetOfPointsND& set, const int* components) {
  const int size = set.GetNumberOfPoints();
  // The smaller size is tested against the larger, so that a set with too many points fails like
  // one with too few: 5 points for 4 nodes are tested as 4 against 5.
  QelCheckCount(std::min(size, _count), std::max(size, _count), "Number of Points");
  double* value = GetValues(order);
  for (int c = 0; c < _dimension; ++c) {
    QelCheckComponent(components[c], 1, set);
    for (int i = 0; i < _count; ++i) *value++ = set.GetPoint(i)[components[c]];
  }
}

const double* QelHermiteNodes::GetParams(const QelMathSetOfPointsND& params) const {
  QelCheckCount(params.GetNumberOfPoints(), _count, "Number of Parameters");
  // In dimension 1 a point is a single value, so the pointer to the first one serves as the array
  // of parameters. It comes from the set and must not outlive it.
  QelCheckDimension(params, 1);
  return params.GetPoint(0);
}

// --- Evaluation

int QelHermiteNodes::GetPolynomial(int arc, double h, int coordinate, double* coefficients) const {
  // The node is the innermost index, so p[0] and p[1] are the values at both ends of the arc. The
  // last valid arc is therefore the number of nodes less 2.
  const double* const p = &_values[Place(Points, coordinate, arc)];
  const double* const d = &_values[Place(Tangents, coordinate, arc)];
  if (!_isQuintic) {
    QelMathPointsToCubic(p[0], d[0], p[1], d[1], h, coefficients);
    return 3;
  }
  const double* const s = &_values[Place(Seconds, coordinate, arc)];
  QelMathHermiteQuintic(p[0], d[0], s[0], p[1], d[1], s[1], h, coefficients);
  return 5;
}

void QelHermiteNodes::Eval(int arc, double h, double w, int order, double* out) const {
  // The order becomes a compile-time constant here, which the Horner template needs. In 3
  // coordinates and with order 1, out[0] to out[2] are the point and out[3] to out[5] the first
  // derivative.
  QelWithOrder(order, [&](auto highest) {
    for (int c = 0; c < _dimension; ++c) {
      double coefficients[6], orders[4];
      const int degree = GetPolynomial(arc, h, c, coefficients);
      QelMathHornerAnyDegree<highest>(coefficients, degree, w, orders);
      for (int k = 0; k <= highest; ++k) out[k * _dimension + c] = orders[k];
    }
  });
}

std::unique_ptr<QelMathPolynomX> QelHermiteNodes::CreateFunction(int arc, double h, int coordinate) const {
  double coefficients[6];
  const int degree = GetPolynomial(arc, h, coordinate, coefficients);
  return std::make_unique<QelMathPolynomX>(degree, coefficients);
}

// --- Growth

void QelHermiteNodes::CopyNodes(const QelHermiteNodes& from, int first, int count, int to) {
  // Each row is copied by itself, since its place depends on the number of nodes, which can differ
  // between the two. The form of this object decides which orders are taken.
  for (int order = Points; order < GetNumberOfOrders(); ++order) {
    for (int c = 0; c < _dimension; ++c)
      std::copy_n(from._values.begin() + from.Place(order, c, first), count,
                  _values.begin() + Place(order, c, to));
  }
}

QelHermiteNodes::Vector QelHermiteNodes::EvalSecond(const double* knots, int arc, bool isAtEnd) const {
  const double h = knots[arc + 1] - knots[arc];
  // Room for the point and two derivatives. The second one starts at twice the dimension; in 2
  // coordinates the third component of the answer stays 0.
  double orders[3 * kMaxDimension];
  Eval(arc, h, isAtEnd ? h : 0, 2, orders);
  Vector second{};
  std::copy_n(orders + 2 * _dimension, _dimension, second.begin());
  return second;
}

QelHermiteNodes QelHermiteNodes::MakeQuintic(const double* knots) const {
  if (_isQuintic) return *this;
  QelHermiteNodes quintic(_dimension, _count, true);
  // The order is the outermost index, so points and tangents have the same places in both forms.
  // For 4 nodes in 3 coordinates they fill the first 24 values, and the second derivatives follow
  // from 24 to 35.
  std::copy(_values.begin(), _values.end(), quintic._values.begin());
  for (int i = 0; i < _count; ++i) {
    // No arc starts at the last node, so it takes the second derivative at the end of the arc
    // before: of 4 nodes, node 3 uses arc 2. This needs two nodes at least.
    const bool isLast = i + 1 == _count;
    quintic.Set(Seconds, i, EvalSecond(knots, isLast ? i - 1 : i, isLast));
  }
  return quintic;
}

bool QelHermiteNodes::BecomeQuintic(const double* knots, const QelTolerance& tolerance) {
  if (_isQuintic) return true;
  QelHermiteNodes quintic = MakeQuintic(knots);
  for (int i = 1; i + 1 < _count; ++i) {
    const auto second = quintic.Get<Vector>(Seconds, i);
    const Vector before = EvalSecond(knots, i - 1, true);
    double squareJump = 0, squareDistance = 0;
    for (int c = 0; c < _dimension; ++c) {
      squareJump += std::pow(second[c] - before[c], 2);
      squareDistance += std::pow(_values[Place(Points, c, i)], 2);
    }
    // The arcs beside the node would move by less than this.
    const double longer = std::max(knots[i + 1] - knots[i], knots[i] - knots[i - 1]);
    // A second derivative times a squared parameter length is a distance: a jump of 0.5 beside an
    // arc of length 0.1 counts as 0.005. The negated test also refuses a result that is not a
    // number.
    if (!(std::sqrt(squareJump) * longer * longer < tolerance.Margin(std::sqrt(squareDistance), 0)))
      return false;
  }
  *this = std::move(quintic);
  return true;
}

void QelHermiteNodes::Extend(QelKnotVector& knots, const double* params, const QelHermiteNodes& added,
                             const QelTolerance& tolerance, const char* operation) {
  const int count = added._count;
  QelCheckCount(count, 2, "Number of Parameters");
  const auto areSame = [&tolerance](double a, double b) { return std::abs(a - b) <= tolerance.Margin(a, b); };
  const bool isInFront = areSame(params[count - 1], knots.GetKnots()[0]);
  const bool isBehind = areSame(params[0], knots.GetKnots()[_count - 1]);
  // One node is shared, so the sum is one less than both counts together. Cubic nodes can't join a
  // quintic curve, as they lack second derivatives.
  if (!(isInFront || isBehind) || count - 1 > QelMAXKnotsCount - _count || added._isQuintic < _isQuintic)
    QelGeometricObjectsInternalError(QelErrorNotPossible)
        .SetParameters(1, operation)
        .Throw("QelHermiteNodes", __LINE__);

  QelHermiteNodes own = *this;
  // When the curve can't take the quintic form without changing its shape, it stays cubic, and so
  // does the sum: the second derivatives of the added nodes are then left out.
  if (added._isQuintic) own.BecomeQuintic(knots.GetKnots(), tolerance);
  QelHermiteNodes all(_dimension, _count + count - 1, own._isQuintic);
  // The shared node is written twice, and the curve's own values have to come last to win. With 3
  // nodes behind a curve of 4, the added ones go to 3 to 5 and its own to 0 to 3.
  all.CopyNodes(added, 0, count, isInFront ? 0 : _count - 1);
  all.CopyNodes(own, 0, _count, isInFront ? count - 1 : 0);
  QelKnotVector longer = knots;
  // The parameter of the shared node is already a knot, so it is skipped: the last one in front,
  // the first one behind.
  longer.Extrapol(count - 1, params + (isInFront ? 0 : 1), nullptr);
  if (own._isQuintic && !_isQuintic) longer.SetDegree(5);
  knots = longer;
  *this = std::move(all);
}
