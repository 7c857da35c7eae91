#pragma once

#include <vector>

#include "library/CurveKvo.m/Curves/QelHermiteNodes.h"
#include "library/SurfaceKvo.m/ArcSweep/QelSweptArc.h"
#include "library/SurfaceKvo.m/Surfaces/QelSurfaceKvo.h"
#include "library/SurfaceKvo.m/Surfaces/QelSurfaceKvoParamReference.h"
#include "platform/objects/QelKnotVector.h"

class QelMathTransformation;

// Base of the surfaces that a circular arc sweeps while it moves, grows and opens:
//   S(u, v) = C(u) + p * A(u) + q * B(u),
// with the arc's centre C, two arms A and B, and weights that turn from one arm to the other while v grows.
// See QelArcWeights.
//
// It owns sections, one at each knot in u, and interpolates between them. What a section's numbers are is the
// class's: it makes the arcs, and with them the knots and the sections that it stores.
class QEL_EXPORT QelArcSweepKvo : public QelSurfaceKvo {
 public:
  explicit QelArcSweepKvo(QelKvoContainer* container = nullptr);

  // --- Limits and parameters
  const QelKnotVector* GetKnotVectorU() const override { return &_sweep.knots; }
  const QelSurParamReference* GetParamReference() const override { return &_paramReference; }

  // --- Evaluation
  // That of the arc at u.
  double GetRadius(const QelSurParam& param) const;
  void EvalOrders(const QelSurParam& param, int order, QelMathVector* out) const override;
  void EvalRow(const QelParamData& u, std::span<const QelParamData> v, int order,
               QelMathVector* out) const override;

  std::size_t GetDynamicMemoryBytes() const override;

 protected:
  // Made as a whole before anything changes, then moved into the surface.
  struct Sweep {
    QelKnotVector knots{3};
    QelHermiteNodes nodes{QelSweptArc::kCount, 2};
    std::vector<QelSweptArc> arcs;  // one between each two knots

    double GetLength(int place) const { return knots.GetKnots()[place + 1] - knots.GetKnots()[place]; }
  };
  const Sweep& GetSweep() const { return _sweep; }
  void Store(Sweep sweep) { _sweep = std::move(sweep); }

  // By its number.
  const QelSweptArc& GetArc(int arc) const;

  // Moves three points or vectors, which the sections begin with, while the knots grow by the factor.
  enum class Triple { Point, Vector };
  void MoveSections(const QelMathTransformation& motion, const Triple (&triples)[3], double factor,
                    Sweep& sweep) const;

 private:
  Sweep _sweep;
  QelSurfaceKvoParamReference _paramReference{this};
};
