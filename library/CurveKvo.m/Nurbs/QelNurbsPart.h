#pragma once

#include <vector>

#include "platform/framework/QelExport.h"
#include "platform/objects/QelKnotVector.h"

// A part of a B-spline curve, or of a surface in one direction: between two values of its parameter, and
// clamped at both ends. The parameters stay. Poles that shape only what is inside stay bit for bit, as do
// their weights, which are not rescaled.
//
// Poles come in rows, one for each pole of the knot vector. A curve has one pole in a row; a surface has
// there all that belong together across the direction.
struct QEL_EXPORT QelNurbsPart {
  QelKnotVector knots;  // not periodic, and none of its arcs counts as extrapolated
  std::vector<double> poles, weights;

  // No weights: not rational. An end that is no farther than the margin from a knot is put on it. Beyond the
  // knots the first and the last polynomial go on. An empty range, one that lies beyond the knots as a whole,
  // and one that leaves periodic knots are internal error QelErrorNotPossible.
  QelNurbsPart(const QelKnotVector& knots, int dimension, const std::vector<double>& poles,
               const std::vector<double>& weights, double start, double end, double margin);
};
