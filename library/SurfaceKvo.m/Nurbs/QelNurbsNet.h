#pragma once

#include <atomic>
#include <cstddef>
#include <vector>

#include "library/SurfaceKvo.m/Nurbs/QelNurbsPatch.h"
#include "platform/objects/QelKnotVector.h"

class QelMathPoint;
class QelTolerance;

// The definition of a B-spline surface, rational or not: a net of poles P_ij, with weights w_ij when it is
// rational, over a knot vector in each direction,
//   S(u, v) = sum N_i(u) N_j(v) w_ij P_ij / sum N_i(u) N_j(v) w_ij.
// Poles and patches count from 0 and run through v first.
//
// The surface is evaluated patch by patch. Each patch is made when it is first needed, by whichever thread
// comes first, and kept until a pole or a weight changes.
class QEL_EXPORT QelNurbsNet {
 public:
  explicit QelNurbsNet(const QelTolerance& tolerance);  // one patch, with all poles in the origin
  // Three coordinates for each pole. No weights: not rational.
  QelNurbsNet(const QelKnotVector& knotsU, const QelKnotVector& knotsV, std::vector<double> poles,
              std::vector<double> weights);
  QelNurbsNet(const QelNurbsNet& other);
  ~QelNurbsNet();
  // The knot vectors stay where they are in memory, and keep their tolerance.
  QelNurbsNet& operator=(QelNurbsNet&& other) noexcept;

  const QelKnotVector& GetKnotsU() const { return _knotsU; }
  const QelKnotVector& GetKnotsV() const { return _knotsV; }
  int GetNumberOfPoles() const { return static_cast<int>(_poles.size() / 3); }
  bool IsRational() const { return !_weights.empty(); }
  const std::vector<double>& GetPoles() const { return _poles; }
  const std::vector<double>& GetWeights() const { return _weights; }
  QelMathPoint GetPole(int place) const;
  void SetPole(int place, const QelMathPoint& pole);
  void SetWeight(int place, double weight);  // of a rational surface

  const QelNurbsPatch& GetPatch(int i, int j) const {
    const QelNurbsPatch* const patch = PlaceOf(i, j).load(std::memory_order_acquire);
    return patch ? *patch : MakePatch(i, j);
  }
  // Keeps those patches of another net that have the same numbers here. They are the same, but made from the
  // poles here they would differ in their last digits.
  void KeepPatches(const QelNurbsNet& other);
  // Patches that the poles don't give bit for bit, by their places. Copies and records hold them too.
  const std::vector<int>& GetKeptPatches() const { return _kept; }
  const QelNurbsPatch& GetPatch(int place) const {
    return GetPatch(place / _knotsV.GetNumberOfArcs(), place % _knotsV.GetNumberOfArcs());
  }
  void KeepPatch(int place, const QelNurbsPatch& patch);

  // The same surface with u and v exchanged.
  QelNurbsNet Transpose() const;
  // The part between two values of u. An end that is no farther than the margin from a knot is put on it.
  QelNurbsNet CutU(double start, double end, double margin) const;

  // The poles and weights of the curve of constant u, which has the knots in v.
  struct Row {
    std::vector<double> poles, weights;
  };
  Row GetRow(double u, const QelTolerance& tolerance) const;

  std::size_t GetDynamicMemoryBytes() const;

 private:
  std::atomic<const QelNurbsPatch*>& PlaceOf(int i, int j) const {
    return _patches[static_cast<std::size_t>(i * _knotsV.GetNumberOfArcs() + j)];
  }
  const QelNurbsPatch& MakePatch(int i, int j) const;
  void DropPatches();

  QelKnotVector _knotsU, _knotsV;
  std::vector<double> _poles, _weights;
  mutable std::vector<std::atomic<const QelNurbsPatch*>> _patches;
  std::vector<int> _kept;
};
