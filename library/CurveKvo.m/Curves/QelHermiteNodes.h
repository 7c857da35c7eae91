#pragma once

#include <array>
#include <cstddef>
#include <initializer_list>
#include <memory>
#include <utility>
#include <vector>

#include "platform/framework/QelExport.h"

class QelKnotVector;
class QelKvoStreamImpl;
class QelMathPolynomX;
class QelMathSetOfPointsND;
class QelMathSetOfPointsNDWithVectors;
class QelTolerance;

// What a spline through points interpolates: at each knot, which is the parameter there, the point and the
// tangent and, in the quintic form, the second derivative, in 2 or 3 coordinates. Between two knots each
// coordinate is the Hermite polynomial of the values at both: a cubic, or a quintic.
//
// Nodes count from 0, and arc i joins the nodes i and i + 1. The knots are kept by the curve.
class QEL_EXPORT QelHermiteNodes {
 public:
  enum Order : int { Points, Tangents, Seconds };
  static constexpr int kMaxDimension = 3;

  explicit QelHermiteNodes(int dimension, int count = 0, bool isQuintic = false);
  // Takes as many components of each set as the nodes get coordinates. Null second derivatives: the cubic
  // form. A component that a set doesn't have, or sets of unequal sizes, are input errors.
  QelHermiteNodes(std::initializer_list<int> components, const QelMathSetOfPointsND& points,
                  const QelMathSetOfPointsND& tangents, const QelMathSetOfPointsND* seconds);
  QelHermiteNodes(int dimension, const QelMathSetOfPointsNDWithVectors& points);  // cubic
  // The parameters in a set that goes with them: one for each node, in a set of dimension 1.
  const double* GetParams(const QelMathSetOfPointsND& params) const;

  int GetDimension() const { return _dimension; }
  int GetCount() const { return _count; }
  bool IsQuintic() const { return _isQuintic; }

  // Each coordinate for all nodes, one after the other; null for what the cubic form doesn't have.
  const double* GetValues(Order order) const {
    return order < Seconds || _isQuintic ? _values.data() + Place(order, 0, 0) : nullptr;
  }
  double* GetValues(Order order) { return const_cast<double*>(std::as_const(*this).GetValues(order)); }
  // One node's, as a point, a vector or anything else with as many components.
  template <class Value>
  Value Get(Order order, int node) const {
    Value value;
    for (int c = 0; c < _dimension; ++c) value[c] = _values[Place(order, c, node)];
    return value;
  }
  template <class Value>
  void Set(Order order, int node, const Value& value) {
    for (int c = 0; c < _dimension; ++c) _values[Place(order, c, node)] = value[c];
  }

  // The point and its derivatives up to the order, 0 to 3, on an arc of length h, at the distance w from its
  // start. The coordinates of each stand one after the other.
  void Eval(int arc, double h, double w, int order, double* out) const;
  // One coordinate over the arc, as coefficients of the powers of w: six at most. Answers the degree.
  int GetPolynomial(int arc, double h, int coordinate, double* coefficients) const;
  // One coordinate over the arc, as a function of w. The caller owns it.
  std::unique_ptr<QelMathPolynomX> CreateFunction(int arc, double h, int coordinate) const;

  // Takes nodes over from others of the same form.
  void CopyNodes(const QelHermiteNodes& from, int first, int count, int to);

  // The quintic form, with the second derivatives that the arc behind each node has there. An arc keeps its
  // shape when it has those of both its nodes.
  QelHermiteNodes MakeQuintic(const double* knots) const;
  // Moves what the curve goes through, while its knots grow by the factor. For the points and vectors that
  // the map knows.
  template <class Point, class Vector, class Map>
  void Move(const Map& map, double factor) {
    for (int i = 0; i < _count; ++i) {
      Set(Points, i, map * Get<Point>(Points, i));
      Set(Tangents, i, map * Get<Vector>(Tangents, i) / factor);
      if (_isQuintic) Set(Seconds, i, map * Get<Vector>(Seconds, i) / (factor * factor));
    }
  }
  // Turns the cubic form into the quintic one where that leaves the shape alone: where the second derivatives
  // agree on both sides of each inner knot. Otherwise answers false and changes nothing.
  bool BecomeQuintic(const double* knots, const QelTolerance& tolerance);
  // Adds nodes in front or behind, with their parameters; the one that falls on an end of the curve stays
  // what it was there. They need second derivatives when the curve has some. What doesn't fit is refused,
  // with the name of the operation, before anything has changed.
  void Extend(QelKnotVector& knots, const double* params, const QelHermiteNodes& added,
              const QelTolerance& tolerance, const char* operation);

  // The values in a record; the reader knows how many nodes there are.
  void Exchange(QelKvoStreamImpl& record, int count);

  unsigned long long GetDynamicMemoryBytes() const { return _values.capacity() * sizeof(double); }

 private:
  std::size_t Place(int order, int coordinate, int node) const {
    return (static_cast<std::size_t>(order) * _dimension + coordinate) * _count + node;
  }
  int GetNumberOfOrders() const { return _isQuintic ? 3 : 2; }
  void Load(Order order, const QelMathSetOfPointsND& set, const int* components);
  using Vector = std::array<double, kMaxDimension>;
  Vector EvalSecond(const double* knots, int arc, bool isAtEnd) const;

  int _dimension;
  int _count = 0;
  bool _isQuintic = false;
  std::vector<double> _values;  // by order, then coordinate, then node
};
