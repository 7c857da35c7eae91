#pragma once

#include "platform/mathematics/QelMathSetOfPointsND.h"

class QelGenericRuledSurface;
class QelGeoFactoryProtected;
class QelMathInterval;
class QelMathTransformation1D;
class QelMathVectorialFunctionX;
class QelTolerance;

// Lines along a curve, taken from a function of its parameter t that gives both their ends: as many as the
// ruled surface through them needs.
struct QelLineSamples {
  QelLineSamples(QelMathVectorialFunctionX& function, const QelMathInterval& range,
                 const QelTolerance& tolerance);

  // Takes the samples to another parameter, with respect to which the derivatives are from then on.
  void SetParam(const QelMathTransformation1D& toNew);
  QelGenericRuledSurface* CreateSurface(QelGeoFactoryProtected& factory) const;

  QelMathSetOfPointsND params{1}, lines{6}, first{6}, second{6};
};
