/*
 * Samples a function of lines by an interpolation that starts from evenly spread parameters, and
 * makes a ruled surface from the result. The constructor fills four sets, with parameters, lines
 * and their first and second derivatives, in which equal indices belong together. SetParam
 * rewrites all four for a linear change of the parameter, and CreateSurface passes them to the
 * factory.
 */
#include "library/SurfaceKvo.m/Bissector/QelLineSamples.h"

#include "library/Shared.m/Creation/QelCreationChecks.h"
#include "platform/functions/QelBissectorInterpol.h"
#include "platform/functions/QelMathVectorialFunctionX.h"
#include "platform/interfaces/QelGenericRuledSurface.h"
#include "platform/mathematics/QelMathTransformation1D.h"
#include "platform/mathematics/QelTolerance.h"
#include "platform/objects/QelGeoFactoryProtected.h"

QelLineSamples::QelLineSamples(QelMathVectorialFunctionX& function, const QelMathInterval& range,
                               const QelTolerance& tolerance) {
  constexpr int kInitialLines = 20;
  constexpr double kPrecision = 1e-8, kSmallestPiece = 0.001;  // squared, and relative
  QelMathSetOfPointsND initial(1, kInitialLines), onCurve(1);
  const double low = range.GetLow(), high = range.GetHigh();
  QelCheckNumber(kInitialLines * (high - low), "Limits");  // nothing could be placed evenly between them
  function.SetDomain(range);
  for (int i = 0; i < kInitialLines; ++i) {
    const bool isEnd = i == 0 || i == kInitialLines - 1;
    const double even = QelMathSample(low, high, i, kInitialLines);
    // The two ends stay exactly where they are, so that the samples span the whole range. For a
    // range from 0 to 10 the inner ones are given a distance of 0.005.
    const double t = isEnd ? even : function.MoveToBorder(even, 0.01 * (high - low) / kInitialLines);
    initial.AddPoint(&t);
  }
  QelBissectorInterpol interpolation(nullptr, tolerance, 6, &function,
                                     kPrecision * tolerance.GetSquareScale());
  interpolation.SetHFactor(kSmallestPiece);
  interpolation.Run(initial, params, lines, first, second, onCurve);
}

void QelLineSamples::SetParam(const QelMathTransformation1D& toNew) {
  // The difference removes the shift: for 2 * t + 3 it is 5 - 3 = 2. It must not be 0, as the
  // derivatives are divided by it.
  const double growth = toNew.Apply(1) - toNew.Apply(0);
  // A copy, because the sets are emptied before they are filled from the old numbers.
  const QelLineSamples old = *this;
  for (QelMathSetOfPointsND* const set : {&params, &lines, &first, &second}) set->Reset();
  const int count = old.params.GetNumberOfPoints();
  for (int k = 0; k < count; ++k) {
    // A falling function reads the samples backwards to keep the parameters rising: 0, 1, 2 under
    // -t become -2, -1, 0.
    const int i = growth > 0 ? k : count - 1 - k;
    const double param = toNew.Apply(*old.params.GetPoint(i));
    double d1[6], d2[6];
    for (int c = 0; c < 6; ++c) {
      // A growth of 2 halves first derivatives and quarters second ones. A negative growth turns
      // the first ones round and leaves the sign of the second.
      d1[c] = old.first.GetPoint(i)[c] / growth;
      d2[c] = old.second.GetPoint(i)[c] / (growth * growth);
    }
    params.AddPoint(&param);
    lines.AddPoint(old.lines.GetPoint(i));
    first.AddPoint(d1);
    second.AddPoint(d2);
  }
}

QelGenericRuledSurface* QelLineSamples::CreateSurface(QelGeoFactoryProtected& factory) const {
  return factory.CreateGenericRuledSurface(&params, &lines, &first, &second, 0, 3);
}
