/*
 * Evaluates a surface swept by a circular arc by passing each request to the piece of the sweep
 * that its patch number in u selects, and moves the sections from which such pieces are made.
 * Point, row and radius all go through GetArc, which turns an arc number into a place in the
 * vector of arcs, so the knots and the arcs of a stored sweep have to match. MoveSections works on
 * the sweep it is given and changes its nodes and knots, while the arcs there still describe the
 * old sections until they are made anew.
 */
#include "library/SurfaceKvo.m/ArcSweep/QelArcSweepKvo.h"

#include "platform/mathematics/QelMathTransformation.h"
#include "platform/mathematics/QelTolerance.h"
#include "platform/objects/QelKvoContainer.h"

QelArcSweepKvo::QelArcSweepKvo(QelKvoContainer* container) : QelSurfaceKvo(container) {
  _sweep.knots.SetTolerance(container ? container->GetToleranceObject() : QelGetDefaultTolerance());
}

// --- Evaluation

const QelSweptArc& QelArcSweepKvo::GetArc(int arc) const {
  const int place = _sweep.knots.FindArc(arc);
  if (place < 0) {
    // With an index offset of 0 and 4 arcs, the error names 1 to 4 as the valid numbers.
    const int first = 1 - _sweep.knots.GetIndexOffset();
    ThrowErrorOnArcNumber(first, first + _sweep.knots.GetNumberOfArcs() - 1, arc);
  }
  return _sweep.arcs[static_cast<std::size_t>(place)];
}

double QelArcSweepKvo::GetRadius(const QelSurParam& param) const {
  return GetArc(param.GetPatchU()).GetRadius(param.GetLocalParamU());
}

void QelArcSweepKvo::EvalOrders(const QelSurParam& param, int order, QelMathVector* out) const {
  // A single point is a row with one v, so both ways of asking give the same numbers.
  const QelParamData v{param.GetLocalParamV(), 1};
  GetArc(param.GetPatchU()).EvalRow(param.GetLocalParamU(), {&v, 1}, order, out);
}

void QelArcSweepKvo::EvalRow(const QelParamData& u, std::span<const QelParamData> v, int order,
                             QelMathVector* out) const {
  GetArc(u.ArcNumber).EvalRow(u.LocalValue, v, order, out);
}

// --- Motions

void QelArcSweepKvo::MoveSections(const QelMathTransformation& motion, const Triple (&triples)[3],
                                  double factor, Sweep& sweep) const {
  using Order = QelHermiteNodes::Order;
  QelHermiteNodes& nodes = sweep.nodes;
  const int orders = nodes.IsQuintic() ? 3 : 2, count = nodes.GetCount();
  double growth = 1;  // of the derivative
  for (int n = 0; n < orders; ++n) {
    double* const values = nodes.GetValues(static_cast<Order>(n));
    // The numbers lie coordinate by coordinate: with 5 nodes, y of node 2 is at 1 * 5 + 2 = 7.
    const auto at = [&](int coordinate, int node) -> double& { return values[coordinate * count + node]; };
    for (int i = 0; i < count; ++i) {
      for (int t = 0; t < 3; ++t) {
        double &x = at(3 * t, i), &y = at(3 * t + 1, i), &z = at(3 * t + 2, i);
        // A translation may act on the points' own values alone. Their derivatives are vectors,
        // and so are the arms.
        if (n == 0 && triples[t] == Triple::Point) {
          const QelMathPoint moved = motion * QelMathPoint(x, y, z);
          CheckPoint(moved, QelThrowError);
          x = moved[0], y = moved[1], z = moved[2];
        } else {
          const QelMathVector moved = motion * QelMathVector(x, y, z);
          x = moved[0] * growth, y = moved[1] * growth, z = moved[2] * growth;
        }
      }
      // Numbers after the three triples, such as the opening, don't feel the motion, but their
      // derivatives still follow the knots.
      for (int c = 9; c < nodes.GetDimension(); ++c) at(c, i) *= growth;
    }
    // Stretching the parameter by 2 leaves values as they are, halves first derivatives and
    // quarters second ones.
    growth /= factor;
  }
  if (factor != 1) sweep.knots.Set(sweep.knots, factor, 0, GetToleranceObject());
}

std::size_t QelArcSweepKvo::GetDynamicMemoryBytes() const {
  return QelSurfaceKvo::GetDynamicMemoryBytes() + _sweep.knots.GetDynamicMemoryBytes() +
         _sweep.nodes.GetDynamicMemoryBytes() + _sweep.arcs.capacity() * sizeof(QelSweptArc);
}
