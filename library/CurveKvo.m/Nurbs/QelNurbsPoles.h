#pragma once

#include <array>
#include <cstddef>
#include <memory>
#include <vector>

#include "platform/framework/QelExport.h"
#include "platform/functions/QelMathFunctionX.h"
#include "platform/mathematics/QelMathFour.h"

class QelKnotVector;
class QelMathInterval;
class QelTolerance;

// One of the knots in a list where each stands as often as it counts.
struct QelFlatKnot {
  double value;
  double perSpan[3];  // 1 / its distance to the first, second and third one behind it
};

// The control points P_i of a B-spline curve in 2 or 3 coordinates, with a weight w_i for each when it is
// rational:
//   C(t) = sum N_i(t) w_i P_i / sum N_i(t) w_i.
// It keeps of the knots what evaluating takes; with other knots it is made anew. Poles and arcs count from 0.
// Evaluating allocates and writes nothing, whatever the degree.
template <int Dimension>
class QEL_EXPORT QelNurbsPoles {
 public:
  QelNurbsPoles() = default;
  // As many poles as the knots ask for, one after the other. Null weights: not rational.
  QelNurbsPoles(const QelKnotVector& knots, const double* poles, const double* weights);

  int GetCount() const { return _count; }
  bool IsRational() const { return !_weights.empty(); }
  const double* GetPoles() const { return _poles.data(); }
  const double* GetWeights() const { return IsRational() ? _weights.data() : nullptr; }
  void SetPole(int i, const double* pole);
  void SetWeight(int i, double weight);  // of a rational curve

  // At the distance t from the start of the arc. What isn't wanted is null.
  void Eval(int arc, double t, double* point, double* d1, double* d2, double* d3) const;
  // The same at several places on one arc, at most kMostPlaces: out[k] gets one after the other.
  static constexpr int kMostPlaces = 64;
  void EvalTogether(int arc, int count, const double* t, double* const (&out)[4]) const;

  // The coordinates over the arc as functions of t. Up to degree 16 they are polynomials or fractions of
  // such. Above it sums of powers lose digits towards the ends of an arc, which is therefore cut into pieces.
  using Functions = std::array<std::unique_ptr<QelMathFunctionX>, Dimension>;
  void CreateFunctions(int arc, const QelTolerance& tolerance, Functions& functions) const;
  // The smallest and the largest coordinates of the poles that shape the arc. It lies between them while
  // their weights are positive; false when one isn't.
  bool GetHull(int arc, double* low, double* high) const;
  // Whether the sum of the weights vanishes somewhere on an arc, ends included: there the curve has no point.
  bool HasHole() const;

  std::size_t GetDynamicMemoryBytes() const;

 private:
  static constexpr int kMostPowers = 3;

  // For any degree.
  void EvalLevels(int arc, double t, int highest, double* point, double* d1, double* d2, double* d3) const;
  // Divides what is rational, and writes.
  template <int Order>
  void Finish(QelMathFour (&orders)[Order + 1], double* point, double* d1, double* d2, double* d3) const;
  void StorePole(int i, const double* pole);
  void UpdatePowers();
  const double* GetPowers(int arc) const {
    return &_powers[static_cast<std::size_t>(arc) * 4 * (kMostPowers + 1)];
  }
  void SetKnots(const QelKnotVector& knots);
  void UpdateHomogeneous(int i);
  const QelFlatKnot* GetStart(int arc) const { return &_knots[_firstPoles[arc] + _degree]; }
  const double* GetFirstPole(int arc) const {
    return &_poles[static_cast<std::size_t>(_firstPoles[arc]) * Dimension];
  }
  // What is evaluated: poles, or the homogeneous coordinates of a rational curve.
  const double* GetRows(int arc) const {
    return IsRational() ? &_homogeneous[static_cast<std::size_t>(_firstPoles[arc]) * (Dimension + 1)]
                        : GetFirstPole(arc);
  }
  QelMathInterval GetWeightRange(int arc) const;
  std::vector<double> GetBezierRows(int arc) const;

  int _degree = 0;
  int _count = 0;
  std::vector<int> _firstPoles;  // of each arc; the knot at its start stands `degree` places further on
  std::vector<QelFlatKnot> _knots;
  std::vector<double> _poles;  // behind those of a closed curve stand its first ones again
  std::vector<double> _weights;
  std::vector<double> _homogeneous;  // (w (P - origin), w): near the origin, quotients keep their digits
  QelMathFour _origin;
  // Up to degree 3: the coefficients of the powers 0 to 3 of the distance from the start, arc by arc, four
  // numbers each. Their sum is the quickest way to a point.
  std::vector<double> _powers;
};
