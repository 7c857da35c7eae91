/*
 * Checks that a swept surface has a usable normal along its profile, by minimising the squared
 * length of Su x Sv over u, arc by arc, at the start value of v. IsRegular sets an arc, which
 * replaces the coordinate functions that the evaluators read, hands this object to the minimiser
 * and lets IsAcceptable judge the minima that come back. An arc has to be set before anything is
 * evaluated, since the public constructor leaves the equation empty.
 */
#include "library/SurfaceKvo.m/Extruded/QelExtrSurValid.h"

#include <algorithm>
#include <cmath>

#include "library/SurfaceKvo.m/Extruded/QelExtrudedSurfaceKvo.h"
#include "platform/functions/QelMathFunctionXY.h"
#include "platform/functions/QelMathSolverX.h"
#include "platform/mathematics/QelMathSetOfPointsND.h"
#include "platform/mathematics/QelTolerance.h"
#include "platform/objects/QelPatchRanges.h"

QelExtrSurValid::QelExtrSurValid(const QelExtrudedSurfaceKvo& surface)
    : QelMathFunctionClass(surface.GetToleranceObject()),
      _surface(surface),
      _v(surface.GetStartLimit().GetLocalParamV()) {
  const_cast<QelExtrudedSurfaceKvo&>(_surface).Lock(this);
}

QelExtrSurValid::QelExtrSurValid(const QelExtrudedSurfaceKvo& surface, int arc) : QelExtrSurValid(surface) {
  SetArc(arc);
}

QelExtrSurValid::~QelExtrSurValid() {
  // The functions refer to the profile's, so they go while the lock still holds. As a member, the
  // equation would otherwise be destroyed only after the unlock.
  _equation = {};
  const_cast<QelExtrudedSurfaceKvo&>(_surface).Unlock(this);
}

void QelExtrSurValid::SetArc(int arc) {
  _arc = arc;
  _equation = _surface.CreateLocalEquation(arc, 1);
}

// The copy takes a lock of its own and builds its own equation for the same arc.
QelMathFunctionX* QelExtrSurValid::Duplicate() const { return new QelExtrSurValid(_surface, _arc); }

bool QelExtrSurValid::IsRegular() {
  const QelMathAttrDoubleValue limit("LimitValue", 1.0);
  const QelMathAttrString interior("InteriorExtremum");
  QelMathAttrList attributes;
  attributes.Add(&limit);
  attributes.Add(&interior);
  const QelPatchRanges ranges(_surface, _surface.GetLimits());
  for (const QelPatchRanges::Range& u : ranges.GetU()) {
    SetArc(u.arc);
    QelMathSetOfPointsND minima(1);
    MinimizeFunctionX(this, u.local, minima, &attributes, nullptr);
    for (int i = 0; i < minima.GetNumberOfPoints(); ++i) {
      // One bad minimum settles it, and the object is then left on that arc.
      if (!IsAcceptable(minima.GetPoint(i)[0], u.local)) return false;
    }
  }
  return true;
}

bool QelExtrSurValid::IsAcceptable(double x, const QelMathInterval& arc) const {
  const QelTolerance& tolerance = _surface.GetToleranceObject();
  const Derivatives d = EvalSurface(x);
  const double longest = std::max(d.Su.Norm(), d.Sv.Norm()), least = tolerance.GetRelative();
  if (longest >= least && (d.Su ^ d.Sv).SquareNorm() >= least * longest) return true;
  // The length resolution becomes a distance in u through the speed |Su|: the slower the profile,
  // the wider the margin. The lower bound on the divisor keeps it finite where Su vanishes.
  const double margin = tolerance.GetLengthResolution() / std::max(least, d.Su.Norm() / tolerance.GetScale());
  return std::min(std::abs(x - arc.GetLow()), std::abs(x - arc.GetHigh())) <= margin;
}

// --- Evaluation. With N = Su x Sv the function is N * N, and its derivative 2 N * N'.

QelExtrSurValid::Derivatives QelExtrSurValid::EvalSurface(double x) const {
  Derivatives d;
  for (int k = 0; k < 3; ++k) {
    double f[QelMathFunctionXY::NumberOfOrders(2)];
    _equation[k]->EvalOrders(x, _v, 2, f);
    // The orders stand as value, u, v, uu, uv; the value isn't needed for the normal.
    d.Su[k] = f[1];
    d.Sv[k] = f[2];
    d.Suu[k] = f[3];
    d.Suv[k] = f[4];
  }
  return d;
}

double QelExtrSurValid::Eval(double x) const {
  const Derivatives d = EvalSurface(x);
  return (d.Su ^ d.Sv).SquareNorm();
}

double QelExtrSurValid::EvalFirstDeriv(double x) const {
  const Derivatives d = EvalSurface(x);
  return 2 * ((d.Su ^ d.Sv) * ((d.Suu ^ d.Sv) + (d.Su ^ d.Suv)));
}

QelVectorRange QelExtrSurValid::EvalRange(const QelMathInterval& x, int orderU, int orderV) const {
  return QelEvalVectorRange(_equation, x, {_v, _v}, orderU, orderV);
}

QelMathInterval QelExtrSurValid::Eval(const QelMathInterval& x) const {
  // The components are bounded one by one, so the sum can be wider than the true range.
  const QelVectorRange N = QelCrossProduct(EvalRange(x, 1, 0), EvalRange(x, 0, 1));
  return square(N[0]) + square(N[1]) + square(N[2]);
}

QelMathInterval QelExtrSurValid::EvalFirstDeriv(const QelMathInterval& x) const {
  const QelVectorRange Su = EvalRange(x, 1, 0), Sv = EvalRange(x, 0, 1), N = QelCrossProduct(Su, Sv);
  const QelVectorRange a = QelCrossProduct(EvalRange(x, 2, 0), Sv),
                       b = QelCrossProduct(Su, EvalRange(x, 1, 1));
  return 2.0 * (N[0] * (a[0] + b[0]) + N[1] * (a[1] + b[1]) + N[2] * (a[2] + b[2]));
}
