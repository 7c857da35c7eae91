#pragma once

#include <array>
#include <atomic>
#include <vector>

#include "platform/framework/QelExport.h"
#include "platform/functions/QelMathPieceFinder.h"
#include "platform/objects/QelParamData.h"

class QelMathPolynomX;
class QelTolerance;

// The largest number of knots of a curve or surface through points.
constexpr int QelMAXKnotsCount = 32762;

// The parameterisation of a piecewise polynomial curve, or of one direction of a surface: distinct, strictly
// increasing knots t[0] … t[K-1], a multiplicity for each, and the degree.
//
// Arc a runs from t[L+a-1] to t[L+a], L being the left index offset: the number of arcs that extrapolation
// added in front, so that arc 1 stays arc 1. The right index offset counts those added behind. A negative
// offset tells that so many of the original arcs were cut off; the others keep their numbers.
//
// A knot inside belongs to the arc that starts there. Reading is safe from several threads.
class QEL_EXPORT QelKnotVector {
 public:
  static constexpr int kMaxDegree = 255;
  static constexpr int kMaxKnots = 32767;  // what a record has room for

  // One arc on [0, 1] with degree+1 vertices.
  explicit QelKnotVector(int degree);
  // For cubics through one point per knot; `continuity` is the order of continuity at the inner knots, 0
  // to 2.
  QelKnotVector(bool periodic, int count, const double* knots, int continuity, int indexOffset,
                const QelTolerance& tolerance);
  QelKnotVector(int degree, bool periodic, int count, const double* knots, const int* multiplicities,
                int indexOffset = 0);
  // The source with every knot u moved to factor * u + offset, factor > 0.
  QelKnotVector(const QelKnotVector& source, double factor, double offset, const QelTolerance& tolerance);
  QelKnotVector(const QelKnotVector& other);
  // Assignment keeps the tolerance of this vector.
  QelKnotVector& operator=(const QelKnotVector& other);
  QelKnotVector& operator=(QelKnotVector&& other) noexcept;
  ~QelKnotVector();

  // The setters refuse a value before they change anything.
  void Set(const QelKnotVector& source, double factor, double offset, const QelTolerance& tolerance);
  // Knots strictly increasing. Multiplicities: degree+1 at the ends, or equal ends when periodic; 1 to degree
  // inside.
  void SetNonUniformKnotVector(int degree, bool periodic, int count, const double* knots,
                               const int* multiplicities, int indexOffset);
  // Equal arcs, joined with continuity of order 2 where the degree allows it. The ends have multiplicity
  // degree+1, also those of a periodic vector.
  void SetUniformKnotVector(int degree, bool periodic, int arcs, double first, double step, int indexOffset);
  // Keeps the continuity at the knots.
  void SetDegree(int degree);
  // Moves knot i, counted from 1, between its neighbours.
  void SetKnotValue(int i, double value, const QelTolerance& tolerance);
  // Adds increasing knots, all in front or all behind, each of which ends a new arc. orders[i] is the order
  // of continuity at the other end of that arc; null means 2 everywhere. The vector is no longer periodic.
  void Extrapol(int count, const double* knots, const int* orders);
  void SetIsUniform(bool uniform) { _uniform = uniform; }
  void SetPeriodic(bool periodic);
  // What stands on knots with ends can close, too. This lets its arcs go on by whole turns, as those of a
  // periodic vector do. It isn't stored, and forgotten when knots are added.
  void SetRepeating(bool repeating) { _repeating = repeating; }
  void SetTolerance(const QelTolerance& tolerance);
  void SetIndexOffset(int offset) { _indexOffset = offset; }
  void SetRightIndexOffset(int offset) { _rightIndexOffset = offset; }
  void SetOriginalDegree(int degree) { _originalDegree = degree; }  // before an extrapolation raised it

  int GetDegree() const { return _degree; }
  bool IsPeriodic() const { return _periodic; }
  bool IsRepeating() const { return _periodic || _repeating; }
  bool IsUniform() const { return _uniform; }  // told, not found out: it decides how the vector is stored
  int GetNumberOfKnots() const { return static_cast<int>(_knots.size()); }
  int GetNumberOfArcs() const { return GetNumberOfKnots() - 1; }
  // How many control points a curve over this vector has: the sum of the multiplicities less degree + 1; when
  // periodic, the sum less the last multiplicity.
  int GetNumberOfVertices() const;
  const double* GetKnots() const { return _knots.data(); }
  int GetKnotMultiplicity(int i) const;  // i from 1
  int GetIndexOffset() const { return _indexOffset; }
  int GetRightIndexOffset() const { return _rightIndexOffset; }
  int GetOriginalDegree() const { return _originalDegree; }
  // Each knot as often as it counts. A periodic vector goes on by whole turns, so that the last copy of its
  // first knot stands at the place `degree`, as it does in any other one.
  std::vector<double> ListFlatKnots() const;
  // Those around the arc that stands at a place, twice as many as the degree: all that its shape depends on.
  void GetFlatKnotsAround(int place, double* flat) const;
  // The ends of what was there before an extrapolation. When the offsets leave no arc of it, that is reported
  // and the whole range is the answer.
  std::array<double, 2> GetUnextrapolatedRange() const;
  // The lowest order of continuity at the inner knots; the seam of a periodic vector doesn't count.
  int GetContinuity() const;
  bool operator==(const QelKnotVector& other) const;  // exact; the tolerances are not compared
  unsigned long long GetDynamicMemoryBytes() const;

  // Between a global value and (arc, local value). Values aren't clamped: outside the knots the end arcs go
  // on, and stand in for arcs that don't exist. Those of a repeating vector begin again, and their numbers
  // tell the turn: after the last arc comes another first one.
  double ComputeGlobalParam(const QelParamData& position) const;
  // How far outside the knots a value still belongs to the end arcs: a repeating vector leaves the ends their
  // rounding.
  // Infinite for others.
  double GetSeamMargin() const;
  void ComputeLocalPosition(double global, QelParamData& position) const {
    if (!FindPositionAtOnce(global, position)) [[unlikely]]
      position = FindPosition(global);
  }
  // The same without any call, as nearly every value inside the knots allows it. False where it isn't
  // possible.
  bool FindPositionAtOnce(double global, QelParamData& position) const {
    if (!_finder.IsInside(global)) [[unlikely]]
      return false;
    const int place = _finder.GetCandidate(global);
    if (_finder.IsCrowd(place)) [[unlikely]]
      return false;
    // Both starts are at hand before it is known which arc it is.
    const double start = _knots[place], next = _knots[place + 1];
    const bool isNext = global >= next;
    const int arc = place + 1 - _indexOffset;
    position = {global - (isNext ? next : start), arc + isNext};
    return true;
  }
  // The ends of a range: a start on a knot belongs to the arc after it, an end on a knot to the arc before
  // it.
  void ComputeLocalPositions(double global1, QelParamData& position1, double global2, QelParamData& position2,
                             const QelTolerance& tolerance) const;
  // Local values on the first and the last arc.
  void GetMaxExtremities(double& low, int& arcLow, double& high, int& arcHigh) const;
  void GetInternalExtremities(int arc, double& low, double& high) const;

  // Arc number - 1, folded into the arcs that exist when repeating. Result + index offset is the arc's place.
  int VirtualToReal(int i) const;
  // The number of the same arc on the turn that begins with `first`; as it is up to `last`, where another
  // turn can have begun. Only a repeating vector has more turns.
  int MoveArcInto(int arc, int first, int last) const;
  // Where an arc stands, from 0; -1 when there is none with that number.
  int FindArc(int arc) const {
    int place = arc - 1 + _indexOffset;
    if (place < 0 || place >= GetNumberOfArcs()) [[unlikely]]
      place = VirtualToReal(arc - 1) + _indexOffset;
    return place >= 0 && place < GetNumberOfArcs() ? place : -1;
  }
  // Vertex from 0, folded when periodic.
  int VirtualToRealVertex(int k) const;
  // The first of the degree+1 vertices that shape the arc, from 1.
  int FirstVertexForOneArc(int arc) const;
  // The arcs that a vertex, from 1, shapes. Periodic: `first` may lie before the first arc and is then to be
  // folded.
  void ArcsDependingOnOneVertex(int vertex, int& first, int& last) const;

  // The degree+1 basis functions of the arc, as polynomials of its local parameter. They belong to the vector
  // and live until it changes or DelOptimizationData runs.
  const QelMathPolynomX* const* GetShiftedPolynomialBasisForOneArc(int arc) const;
  // Their coefficients: row i holds function i, from power 0.
  void GetShiftedBasisCoefficients(int arc, double* coefficients) const;
  // The same functions of the global parameter; the caller deletes them.
  void PolynomialBasisForOneArc(int arc, QelMathPolynomX** basis) const;
  // Frees the kept basis functions. No other thread may be using them.
  void DelOptimizationData();

 private:
  struct BasisTable;

  void Shape(int degree, bool periodic, std::vector<double> knots, std::vector<int> multiplicities);
  void Define(int degree, bool periodic, std::vector<double> knots, std::vector<int> multiplicities,
              int indexOffset);
  void CheckKnotIndex(int i) const;
  QelParamData FindPosition(double global) const;
  double GetPeriod() const { return _knots.back() - _knots.front(); }
  int GetArcPlace(int arc) const;
  int GetFirstVertexAt(int place) const;

  std::vector<double> _knots;
  QelMathPieceFinder _finder;  // of the arc of a value
  std::vector<int> _multiplicities;
  std::vector<int> _multiplicitySums;  // up to and with each knot
  int _degree = 0;
  int _originalDegree = 0;
  int _indexOffset = 0;
  int _rightIndexOffset = 0;
  bool _periodic = false;
  bool _repeating = false;
  bool _uniform = false;
  double _scale = 0;  // of the tolerance
  double _relative = 0;
  mutable std::atomic<BasisTable*> _basis{nullptr};
};

// For the clean-up of memory that can be made again.
struct QEL_EXPORT QelKnotVectorInternal {
  static void DelOptimizationData(QelKnotVector* knots);
};
