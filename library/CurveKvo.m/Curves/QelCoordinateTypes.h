#pragma once

#include "platform/mathematics/QelMathPoint.h"
#include "platform/mathematics/QelMathPoint2D.h"
#include "platform/mathematics/QelMathTransformation.h"
#include "platform/mathematics/QelMathTransformation2D.h"
#include "platform/mathematics/QelMathVector.h"
#include "platform/mathematics/QelMathVector2D.h"

// The values that a curve is made of: in space for 3 coordinates, in a surface's parameter plane for 2.
template <int Dimension>
struct QelCoordinateTypes;

template <>
struct QelCoordinateTypes<3> {
  using Point = QelMathPoint;
  using Vector = QelMathVector;
  using Map = QelMathTransformation;
};

template <>
struct QelCoordinateTypes<2> {
  using Point = QelMathPoint2D;
  using Vector = QelMathVector2D;
  using Map = QelMathTransformation2D;
};
