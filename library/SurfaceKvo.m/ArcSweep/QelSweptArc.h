#pragma once

#include <memory>
#include <span>

#include "library/SurfaceKvo.m/ArcSweep/QelArcWeights.h"
#include "platform/mathematics/QelMathVector.h"
#include "platform/objects/QelParamData.h"

class QelHermiteNodes;
class QelMathFunctionX;

// What a circular arc sweeps between two sections: its centre C, two arms A and B, and its opening, each a
// polynomial of the distance w from the first section. The weights tell how the point lies between the arms.
class QEL_EXPORT QelSweptArc {
 public:
  static constexpr int kDegree = 5;
  // The coordinates of C, A and B, and the opening.
  static constexpr int kCentre = 0, kA = 3, kB = 6, kOpening = 9, kCount = 10;

  // Between two neighbours of the nodes, which hold these ten numbers, at the distance h.
  QelSweptArc(const QelHermiteNodes& nodes, int node, double h, const QelArcWeights& weights);

  const QelArcWeights& GetWeights() const { return _weights; }
  // No section has an opening: the surface is a curve here.
  bool IsClosed() const { return _isClosed; }
  QelMathVector GetCentre(double w) const { return GetTriple(kCentre, w); }
  QelMathVector GetA(double w) const { return GetTriple(kA, w); }
  QelMathVector GetB(double w) const { return GetTriple(kB, w); }
  double GetOpening(double w) const { return GetNumber(kOpening, w); }
  // The length of A.
  double GetRadius(double w) const { return GetTriple(kA, w).Norm(); }

  // The surface's orders at one w, for each v in turn.
  void EvalRow(double w, std::span<const QelParamData> v, int order, QelMathVector* out) const;

  // One of the ten numbers, as a function of w.
  std::shared_ptr<const QelMathFunctionX> CreateFunction(int which) const;

 private:
  double GetNumber(int which, double w) const;
  QelMathVector GetTriple(int first, double w) const {
    return {GetNumber(first, w), GetNumber(first + 1, w), GetNumber(first + 2, w)};
  }
  template <int Order>
  void EvalRowOf(double w, std::span<const QelParamData> v, QelMathVector* out) const;

  double _coefficients[kDegree + 1][kCount];
  QelArcWeights _weights;
  bool _isClosed = true;
};
