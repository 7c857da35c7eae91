/*
 * Finds the smallest and largest u and v that a p-curve reaches over the limits, by evaluating its
 * two equation functions at the ends of each arc's piece and at the extremes found between them.
 * Two Extents, one per coordinate, gather the values across the arcs with the parameters where
 * they occur. The sides and the optional outputs are written only after the last arc, so an early
 * return leaves those outputs untouched.
 */
#include "platform/interfaces/QelExactUVBox.h"

#include "platform/framework/QelReport.h"
#include "platform/functions/QelMathFunctionX.h"
#include "platform/functions/QelMathSolverX.h"
#include "platform/interfaces/QelEquationLock.h"
#include "platform/interfaces/QelPCurve.h"
#include "platform/mathematics/QelMathAttr.h"
#include "platform/mathematics/QelMathSetOfPointsND.h"
#include "platform/objects/QelCrvLimits.h"
#include "platform/objects/QelCurveSource.h"
#include "platform/objects/QelSurLimits.h"

namespace {

// The extent of one coordinate, and the places of its ends.
struct Extent {
  QelMathInterval range;
  QelCrvParam low, high;

  void Add(double value, const QelCrvParam& param) {
    // Both tests must come before the range grows, or no value would lie outside it. Equal values
    // keep the first place: after 2, 5, 2 low is still that of the first 2.
    if (range.IsEmpty() || value < range.GetLow()) low = param;
    if (range.IsEmpty() || value > range.GetHigh()) high = param;
    range.AddInside(value);
  }

  // The ends of the arc's range and the extremes between them.
  void AddArc(const QelMathFunctionX& function, const QelMathInterval& local, int arc,
              const QelCrvParamReference* reference, const QelMathAttrList& attributes) {
    const auto add = [&](double t) { Add(function.Eval(t), QelCrvParam(t, arc, reference)); };
    add(local.GetLow());
    add(local.GetHigh());
    // The ends are in already, so a search that isn't solved adds nothing and the others still
    // count.
    for (const auto search : {MinimizeFunctionX, MaximizeFunctionX}) {
      QelMathSetOfPointsND found(1);
      if (search(&function, local, found, &attributes, nullptr) != QelMathSolved) continue;
      for (int i = 0; i < found.GetNumberOfPoints(); ++i) add(*found.GetPoint(i));
    }
  }
};

}  // namespace

void QelExactUVBox(const QelPCurve* curve, const QelCrvLimits& limits, QelSurLimits& box, QelCrvParam* lowU,
                   QelCrvParam* lowV, QelCrvParam* highU, QelCrvParam* highV) {
  const QelCurveSource* const source = QelSourceOf(curve);
  if (!source) {
    QelKvonull();
    return;
  }
  box.SetState(1);
  if (limits.IsEmpty()) return;
  QelPCurve* const pcurve = const_cast<QelPCurve*>(curve);
  const QelMathAttrTolObject tolerance(pcurve->GetToleranceObject());
  const QelMathAttrString absolute("AbsoluteExtremum");
  QelMathAttrList attributes;
  attributes.Add(&tolerance);
  attributes.Add(&absolute);

  double low, high;
  int arcLow, arcHigh;
  limits.GetLocalExtremities(low, high, arcLow, arcHigh);
  Extent u, v;
  // Held until the function returns, because x and y stay valid only while the curve is locked.
  const QelEquationLock lock(pcurve);
  for (int arc = arcLow; arc <= arcHigh; ++arc) {
    QelCrvLimits whole;
    source->GetInternalMaxLimits(arc, whole);
    // Only the outer arcs are cut: limits from 0.3 on arc 2 to 0.6 on arc 4 give arc 2 from 0.3,
    // the whole of arc 3, and arc 4 up to 0.6.
    const QelMathInterval local(arc == arcLow ? low : whole.GetLow().GetLocalParam(),
                                arc == arcHigh ? high : whole.GetHigh().GetLocalParam());
    const QelMathFunctionX *x = nullptr, *y = nullptr;
    pcurve->GetEquationUV(arc, x, y);
    if (!x || !y) {
      QelKvonull();
      return;
    }
    u.AddArc(*x, local, arc, source->GetParamReference(), attributes);
    v.AddArc(*y, local, arc, source->GetParamReference(), attributes);
  }
  if (u.range.IsEmpty()) return;
  box.SetExtremities(u.range.GetLow(), v.range.GetLow(), u.range.GetHigh(), v.range.GetHigh(),
                     box.GetParamReference());
  if (lowU) *lowU = u.low;
  if (lowV) *lowV = v.low;
  if (highU) *highU = u.high;
  if (highV) *highV = v.high;
}
