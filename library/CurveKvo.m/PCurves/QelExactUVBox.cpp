/*
 * Finds the tight box of a piece of a p-curve in the parameter plane, and the parameters where the
 * curve touches its four sides. The limits are split into arc pieces; on each, the values at both
 * ends and at the extremes found between them go into one extent for u and one for v. If an arc
 * has no equations, the box gets no new extremities and the four parameters aren't written.
 */
#include "platform/interfaces/QelExactUVBox.h"

#include "platform/framework/QelReport.h"
#include "platform/functions/QelMathFunctionX.h"
#include "platform/functions/QelMathSolverX.h"
#include "platform/interfaces/QelEquationLock.h"
#include "platform/interfaces/QelPCurve.h"
#include "platform/mathematics/QelMathAttr.h"
#include "platform/mathematics/QelMathSetOfPointsND.h"
#include "platform/objects/QelArcPieces.h"
#include "platform/objects/QelSurLimits.h"

namespace {

// The extent of one coordinate, and the places of its ends.
struct Extent {
  QelMathInterval range;
  QelCrvParam low, high;

  void Add(double value, const QelCrvParam& param) {
    // The first value sets both ends, since the range is still empty; of equal values the first
    // one keeps its place.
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
    for (const auto search : {MinimizeFunctionX, MaximizeFunctionX}) {
      QelMathSetOfPointsND found(1);
      // A failed search just leaves out its extremes; the ends of the piece still count.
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
  const QelMathAttrTolObject tolerance(curve->GetToleranceObject());
  const QelMathAttrString absolute("AbsoluteExtremum");
  QelMathAttrList attributes;
  attributes.Add(&tolerance);
  attributes.Add(&absolute);

  Extent u, v;
  bool isKnown = true;
  // GetEquationUV reports an error on a curve that isn't locked.
  const QelEquationLock lock(curve);
  QelForEachArcPiece(*source, limits, [&](int arc, double low, double high, bool) {
    const QelMathFunctionX *ofU = nullptr, *ofV = nullptr;
    curve->GetEquationUV(arc, ofU, ofV);
    if (!ofU || !ofV) {
      isKnown = false;
      // This leaves the lambda alone: the pieces after it are still visited, and isKnown stops the
      // result.
      return QelKvonull();
    }
    u.AddArc(*ofU, {low, high}, arc, source->GetParamReference(), attributes);
    v.AddArc(*ofV, {low, high}, arc, source->GetParamReference(), attributes);
  });
  if (!isKnown || u.range.IsEmpty()) return;
  box.SetExtremities(u.range.GetLow(), v.range.GetLow(), u.range.GetHigh(), v.range.GetHigh(),
                     box.GetParamReference());
  if (lowU) *lowU = u.low;
  if (lowV) *lowV = v.low;
  if (highU) *highU = u.high;
  if (highV) *highV = v.high;
}
