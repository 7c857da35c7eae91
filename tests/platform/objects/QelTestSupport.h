/*
 * Helpers that turn a thrown error into a number and answer parameter questions from a knot
 * vector. The curve and surface references forward single values straight to their knots, whereas
 * ranges go through ConvertRange, which may move the end to the arc before. One parameter can
 * therefore get a different arc number as a single value than as the end of a range.
 */
#pragma once

#include <cmath>
#include <cstdint>
#include <utility>

#include "platform/framework/QelError.h"
#include "platform/functions/QelTestAllocations.h"
#include "platform/objects/QelCrvParamReference.h"
#include "platform/objects/QelKnotVector.h"
#include "platform/objects/QelSurParamReference.h"

// The code of the error that an operation throws, 0 when it throws none.
template <class Operation>
std::uint32_t ErrorCodeOf(Operation&& operation) {
  // Only QelError is caught, and other exceptions pass through to the caller. An error whose own
  // code is 0 would look like success.
  try {
    std::forward<Operation>(operation)();
  } catch (const QelError& error) {
    return error.GetCode();
  }
  return 0;
}

// The ends of a range on several arcs: a start on a knot belongs to the arc behind it, an end to the arc
// before.
inline void ConvertRange(const QelKnotVector& knots, double start, QelParamData& p0, double end,
                         QelParamData& p1) {
  knots.ComputeLocalPosition(start, p0);
  knots.ComputeLocalPosition(end, p1);
  // The end moves back only if it lies in a later arc than the start. A range from inside arc 1 to
  // the knot where arc 2 begins thus ends in arc 1 at its upper extremity. A range of no length on
  // that knot keeps both ends in arc 2 at 0.
  if (p0.ArcNumber < p1.ArcNumber && p1.LocalValue == 0) {
    double low, high;
    // The decrement comes before the call, so the extremities are those of the arc before. Only
    // the high one is used.
    knots.GetInternalExtremities(--p1.ArcNumber, low, high);
    p1.LocalValue = high;
  }
}

// Holds its own knots, so it doesn't depend on the lifetime of the caller's vector.
class CurveReferenceOnKnots final : public QelCrvParamReference {
 public:
  explicit CurveReferenceOnKnots(QelKnotVector knots) : _knots(std::move(knots)) {}
  double ComputeGlobalParam(const QelParamData& p) const override { return _knots.ComputeGlobalParam(p); }
  void ComputeLocalPosition(double g, QelParamData& p) const override { _knots.ComputeLocalPosition(g, p); }
  void ComputeLocalPositions(double g0, QelParamData& p0, double g1, QelParamData& p1) const override {
    ConvertRange(_knots, g0, p0, g1, p1);
  }

 private:
  QelKnotVector _knots;
};

// The same knots in both directions.
class SurfaceReferenceOnKnots final : public QelSurParamReference {
 public:
  explicit SurfaceReferenceOnKnots(QelKnotVector knots) : _knots(std::move(knots)) {}
  double ComputeGlobalParamU(const QelParamData& p) const override { return _knots.ComputeGlobalParam(p); }
  double ComputeGlobalParamV(const QelParamData& p) const override { return _knots.ComputeGlobalParam(p); }
  // U and V are converted independently, each by its own method, although both read the same
  // knots.
  void ComputeGlobalParams(const QelParamData& pu, double& u, const QelParamData& pv,
                           double& v) const override {
    u = ComputeGlobalParamU(pu);
    v = ComputeGlobalParamV(pv);
  }
  // The last argument is ignored, so the result depends on the knots and the two values alone.
  void ComputeLocalPositionU(double u0, QelParamData& p0, double u1, QelParamData& p1,
                             QelKvoStreamKvoImpl*) const override {
    ConvertRange(_knots, u0, p0, u1, p1);
  }
  void ComputeLocalPositionU(double u, QelParamData& p) const override { _knots.ComputeLocalPosition(u, p); }
  void ComputeLocalPositionV(double v0, QelParamData& p0, double v1, QelParamData& p1,
                             QelKvoStreamKvoImpl*) const override {
    ConvertRange(_knots, v0, p0, v1, p1);
  }
  void ComputeLocalPositionV(double v, QelParamData& p) const override { _knots.ComputeLocalPosition(v, p); }
  // These are two single values and not a range, so neither is moved to the arc before.
  void ComputeLocalPositions(double u, QelParamData& pu, double v, QelParamData& pv) const override {
    ComputeLocalPositionU(u, pu);
    ComputeLocalPositionV(v, pv);
  }

 private:
  QelKnotVector _knots;
};
