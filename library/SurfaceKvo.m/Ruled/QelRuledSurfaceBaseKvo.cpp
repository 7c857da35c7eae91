/*
 * Evaluates, moves, compares and dumps surfaces made of straight lines between two splines that
 * share one set of knots in u. The knots, the nodes of both curves and the two parameters _vA and
 * _vB make up the whole definition, and they have to change together. Evaluation finds the arc in
 * u, takes the polynomials of A and of B - A there, and blends them linearly in v. The local
 * equation is built from the same polynomials, so both describe the same surface.
 */
#include "library/SurfaceKvo.m/Ruled/QelRuledSurfaceBaseKvo.h"

#include <algorithm>

#include "library/CurveKvo.m/Curves/QelDumpKnots.h"
#include "library/Shared.m/Comparison/QelSameData.h"
#include "library/Shared.m/QelScaledParams.h"
#include "platform/framework/QelKvoOutput.h"
#include "platform/functions/QelMathHorner.h"
#include "platform/functions/QelMathPolynomXY.h"
#include "platform/mathematics/QelMathTransformation.h"
#include "platform/mathematics/QelMathTransformation2D.h"
#include "platform/mathematics/QelTolerance.h"
#include "platform/objects/QelCompareContext.h"
#include "platform/objects/QelCompareResult.h"
#include "platform/objects/QelKvoContainer.h"
#include "platform/objects/QelModelRoom.h"

QelRuledSurfaceBaseKvo::QelRuledSurfaceBaseKvo(QelKvoContainer* container) : QelSurfaceKvo(container) {
  _knots.SetTolerance(container ? container->GetToleranceObject() : QelGetDefaultTolerance());
}

// --- Limits and parameters

void QelRuledSurfaceBaseKvo::GetMaxLimits(QelSurLimits& limits) const {
  // In u the surface ends at its first and last knot, since the splines have no arcs beyond these.
  // The lines themselves can go on as far as the model does.
  const double* const knots = _knots.GetKnots();
  limits.SetExtremities(knots[0], -GetInfinite(), knots[_knots.GetNumberOfArcs()], GetInfinite(),
                        GetParamReference());
}

// --- Evaluation

int QelRuledSurfaceBaseKvo::FindArc(int arc) const {
  const int place = _knots.FindArc(arc), offset = _knots.GetIndexOffset();
  // Arc numbers run from 1 - offset to the number of arcs - offset: 0 to 3 for four arcs and an
  // offset of 1.
  if (place < 0) [[unlikely]]
    ThrowErrorOnArcNumber(1 - offset, _knots.GetNumberOfArcs() - offset, arc);
  return place;
}

// EvalRow needs the arc in u and the value from its start. A parameter without a reference is not
// tied to an arc yet, so this is found from the knots first. There is a single patch in v.
void QelRuledSurfaceBaseKvo::EvalOrders(const QelSurParam& param, int order, QelMathVector* out) const {
  QelParamData u{param.GetLocalParamU(), param.GetPatchU()};
  if (!param.GetParamReference()) [[unlikely]]
    _knots.ComputeLocalPosition(u.LocalValue, u);
  const QelParamData v{param.GetLocalParamV(), 1};
  EvalRow(u, {&v, 1}, order, out);
}

// The polynomials in u are evaluated once for the whole row, and each v then costs only a blend.
// Each position fills its own block of NumberOfOrders(order) vectors in out.
void QelRuledSurfaceBaseKvo::EvalRow(const QelParamData& u, std::span<const QelParamData> v, int order,
                                     QelMathVector* out) const {
  const int place = FindArc(u.ArcNumber);
  QelMathVector A[4], difference[4];
  for (int k = 0; k < 3; ++k) {
    const Polynomials polynomials = GetPolynomials(place, k);
    const auto eval = [&](const double* coefficients, QelMathVector* orders) {
      double f[4];
      // This fills two or four values, whatever the order is, so order must not exceed 3.
      order <= 1 ? QelMathHornerAnyDegree<1>(coefficients, polynomials.degree, u.LocalValue, f)
                 : QelMathHornerAnyDegree<3>(coefficients, polynomials.degree, u.LocalValue, f);
      for (int n = 0; n <= order; ++n) orders[n][k] = f[n];
    };
    eval(polynomials.a, A);
    eval(polynomials.difference, difference);
  }
  for (const QelParamData& position : v) {
    // Not held between 0 and 1: v beyond the curves continues the line. This needs _vA and _vB to
    // differ.
    const double w = (position.LocalValue - _vA) / (_vB - _vA);
    // The surface is linear in v, so all derivatives of second or higher order in v stay at this
    // zero.
    std::fill_n(out, NumberOfOrders(order), QelMathVector());
    for (int n = 0; n <= order; ++n) {
      out[NumberOfOrders(n - 1)] = A[n] + w * difference[n];
      // One of the n derivatives is taken in v, which leaves n - 1 in u. For n = 2, the entries
      // are the second derivative in u, this mixed one, and the zero for v.
      if (n > 0) out[NumberOfOrders(n - 1) + 1] = difference[n - 1] / (_vB - _vA);
    }
    out += NumberOfOrders(order);
  }
}

// The coefficients count from the start of the arc, so they hold for values from 0 to its length.
// The degree of A serves for B as well, and the arrays have room for degree 5.
QelRuledSurfaceBaseKvo::Polynomials QelRuledSurfaceBaseKvo::GetPolynomials(int place, int coordinate) const {
  const double length = _knots.GetKnots()[place + 1] - _knots.GetKnots()[place];
  Polynomials polynomials;
  polynomials.degree = _a.GetPolynomial(place, length, coordinate, polynomials.a);
  _b.GetPolynomial(place, length, coordinate, polynomials.difference);
  // Until here, difference holds the coefficients of B.
  for (int n = 0; n <= polynomials.degree; ++n) polynomials.difference[n] -= polynomials.a[n];
  return polynomials;
}

// The patch in v is ignored, as there is only one.
QelSurfaceEquation QelRuledSurfaceBaseKvo::CreateLocalEquation(int i, int) const {
  const int place = FindArc(i);
  QelSurfaceEquation equation;
  for (int k = 0; k < 3; ++k) {
    const Polynomials polynomials = GetPolynomials(place, k);
    double coefficients[12];  // of u^n and u^n * (v - vA)
    for (int n = 0; n <= polynomials.degree; ++n) {
      coefficients[2 * n] = polynomials.a[n];
      // Dividing here builds w into the equation, which takes v itself, counted from _vA.
      coefficients[2 * n + 1] = polynomials.difference[n] / (_vB - _vA);
    }
    equation[k] = std::make_unique<QelMathPolynomXY>(polynomials.degree, 1, coefficients, 0, _vA);
  }
  return equation;
}

// --- Copies and motions

void QelRuledSurfaceBaseKvo::CopyDefinition(const QelSurfaceKvo& source, QelCloneManager&) {
  // The cast is not checked, so the source has to be a surface of this base. The nodes are held by
  // value, so there are no curves for the manager to clone.
  const auto& surface = static_cast<const QelRuledSurfaceBaseKvo&>(source);
  _knots = surface._knots;
  _a = surface._a;
  _b = surface._b;
  _vA = surface._vA;
  _vB = surface._vB;
  CopyLimits(surface);
}

void QelRuledSurfaceBaseKvo::MoveDefinition(const QelMathTransformation& motion, QelTransfoManager& manager) {
  const double factor = QelScaledParams(manager).GetParamFactor();
  // The motion works on copies. If a moved point is refused, the error leaves the surface as it
  // was.
  QelHermiteNodes a = _a, b = _b;
  for (QelHermiteNodes* const nodes : {&a, &b}) {
    nodes->Move<QelMathPoint, QelMathVector>(motion, factor);
    for (int i = 0; i < nodes->GetCount(); ++i)
      CheckPoint(nodes->Get<QelMathPoint>(QelHermiteNodes::Points, i), QelThrowError);
  }
  _a = std::move(a);
  _b = std::move(b);
  // Only a motion that scales parameters has to touch the knots and limits.
  if (factor == 1) return;
  const auto [startU, startV, endU, endV] = GetLimits().GetExtremities();
  _knots.Set(_knots, factor, 0, GetToleranceObject());
  // Scaling v, _vA and _vB alike keeps w, so each point keeps its place on its line.
  _vA *= factor;
  _vB *= factor;
  // What reaches the end of the model still does.
  const double infinite = GetInfinite();
  // With a factor of 0.5 and an infinite length of 1000, an end at 1000 would come to 500. That is
  // where the old infinity now lies, so it is taken back to 1000.
  double start = factor * startV, end = factor * endV;
  QelReframe(start, end, factor * infinite, infinite);
  StoreLimits(factor * startU, start, factor * endU, end);
  // Tells the manager how old parameters lead to the new ones, for whatever else refers to them.
  QelMathTransformation2D map;
  map.SetCoef(factor, 0, 0, factor, 0, 0);
  manager.SetTransfoUV(GetInterface(), map);
}

QelKvoAttrReframeDesignLimits* QelRuledSurfaceBaseKvo::ReframeDesignLimits(const double& oldInfinite,
                                                                           const QelCloneManager*) {
  auto [startU, startV, endU, endV] = GetLimits().GetExtremities();
  const double infinite = GetInfinite();
  QelReframe(startV, endV, oldInfinite, infinite);
  // Limits that did not reach the old infinity can still exceed a smaller new one: an end at 300
  // is cut to 100 when that is the new length. The limits in u depend only on the knots and stay.
  StoreLimits(startU, std::clamp(startV, -infinite, infinite), endU, std::clamp(endV, -infinite, infinite));
  return nullptr;
}

// --- Comparison and dump

bool QelRuledSurfaceBaseKvo::CompareDefinition(const QelSurfaceKvo& other, QelCompareContext& context,
                                               QelCompareResult& result) const {
  const auto& surface = static_cast<const QelRuledSurfaceBaseKvo&>(other);
  const int count = _a.GetCount();
  const double tolerance = context.GetTolerance();
  // Equal counts are needed before the values are compared, because the loop below reads 3 * count
  // numbers from both surfaces.
  if (count != surface._a.GetCount() || _knots.GetIndexOffset() != surface._knots.GetIndexOffset())
    return result.SetOutcome(QelCompareDifferent);
  if (!CompareLimits(surface, context, result) || !SameData(_vA, surface._vA, tolerance, result) ||
      !SameData(_vB, surface._vB, tolerance, result) || !SameData(_knots, surface._knots, tolerance, result))
    return false;
  for (const auto order : {QelHermiteNodes::Points, QelHermiteNodes::Tangents, QelHermiteNodes::Seconds}) {
    if (!SameData(_a.GetValues(order), surface._a.GetValues(order), 3 * count, tolerance, result) ||
        !SameData(_b.GetValues(order), surface._b.GetValues(order), 3 * count, tolerance, result))
      return false;
  }
  return true;
}

std::size_t QelRuledSurfaceBaseKvo::GetDynamicMemoryBytes() const {
  return QelSurfaceKvo::GetDynamicMemoryBytes() + _knots.GetDynamicMemoryBytes() +
         _a.GetDynamicMemoryBytes() + _b.GetDynamicMemoryBytes();
}

// The caller chooses the lines and their texts. A DumpLine only refers to its nodes, which have to
// outlive the call.
void QelRuledSurfaceBaseKvo::DumpPoints(QelKvoOutput& output, std::initializer_list<DumpLine> lines) const {
  const int count = _a.GetCount();
  output << "        Number of Knots  = " << count << "\n";
  QelDumpKnots(output, _knots);
  output << " Number of definition  points = " << count << "\n"
         << " Spline points\n";
  for (int i = 0; i < count; ++i) {
    output << " ---- Point number " << i + 1 << "\n";
    for (const DumpLine& line : lines) {
      const auto value = line.nodes.Get<QelMathVector>(line.order, i);
      output << line.text << " = [ " << value[0] << " , " << value[1] << " , " << value[2] << " ] \n";
    }
  }
}
