#pragma once

#include <algorithm>
#include <vector>

#include "platform/framework/QelKvoVirtual.h"
#include "platform/mathematics/QelMathInterval.h"

class QelMathAttrList;
class QelMathSetOfPointsND;
class QelSoftwareConfiguration;
class QelTolerance;

// The attribute (QelMathAttrPointerValue) that holds a QelMathSetOfPointsND of dimension 1: parameters at
// which Sample must take a sample.
inline constexpr const char* AttrStopParam = "StopParam";

// A vector function F(t) that derived classes supply, with a sampler that follows its shape.
class QEL_EXPORT QelMathVectorialFunctionX : public QelKvoVirtual {
 public:
  // The configuration is accepted, without effect: the newest behaviour always holds.
  QelMathVectorialFunctionX(QelSoftwareConfiguration* configuration, int dimension,
                            const QelTolerance& tolerance);

  int GetDimension() const { return _dimension; }
  const QelTolerance& GetToleranceObject() const { return *_tolerance; }
  // The interval on which the function is about to be evaluated, from now on with its borders.
  void SetDomain(const QelMathInterval& domain);
  // For those who sample the function on its domain: they look at each piece between two borders, and cut
  // there first.
  bool HasBorderWithin(double start, double end) const;
  double GetShortestPiece() const;
  // Where a part is cut in two: at the border nearest to its middle, or in the middle.
  double GetCut(double start, double end) const;
  // A place for a first sample: a border that lies closer than the margin, so that no sliver is left.
  double MoveToBorder(double t, double margin) const;
  // Whether test(s) holds at all places of a part that tell its shape, s being 0 at its start and 1 at its
  // end.
  template <class Test>
  bool HoldsAlong(double start, double end, const Test& test) const {
    for (const double s : {0.25, 0.5, 0.75})
      if (!test(s)) return false;
    auto border = std::upper_bound(_borders.begin(), _borders.end(), start);
    if (border == _borders.end() || *border >= end) return true;
    for (double last = start; last < end; ++border) {
      const double next = border == _borders.end() ? end : std::min(*border, end);
      for (const double part : {0.35, 0.7})
        if (!test((last + part * (next - last) - start) / (end - start))) return false;
      last = next;
      if (last == end) break;
    }
    return true;
  }

  // Each array receives GetDimension() numbers. Errors that they throw pass through.
  virtual void Eval(double t, double* f, double* d1) const = 0;
  virtual void Eval(double t, double* f) const = 0;
  virtual void EvalFirstDeriv(double t, double* d1) const = 0;
  virtual void EvalSecondDeriv(double t, double* d2) const = 0;

  // Samples as densely as cubic Hermite interpolation needs to follow F, both ends included, and returns
  // their number. Both sets are emptied first. A set with two end tangents receives F' at the ends, a set
  // with vectors F' at every point. Where F can't be followed, as at a jump: internal error
  // QelErrorNotPossible.
  int Sample(const QelMathInterval& interval, QelMathSetOfPointsND& points, QelMathSetOfPointsND& parameters,
             const QelMathAttrList* attributes = nullptr);

 protected:
  // The places inside an interval between which the function is smooth.
  virtual std::vector<double> FindBorders(const QelMathInterval&) const { return {}; }

  // The domain's ends; infinite until Sample or an interpolation sets them.
  double _domainLow = -QelMathInfinite;
  double _domainHigh = QelMathInfinite;

 private:
  std::vector<double> _borders;
  int _dimension;
  const QelTolerance* _tolerance;
};
