#pragma once

#include "platform/interfaces/QelCurve.h"
#include "platform/interfaces/QelGeoFactory.h"
#include "platform/interfaces/QelGeometryCodes.h"
#include "platform/interfaces/QelNurbsCurve.h"
#include "platform/mathematics/QelMathPlane.h"
#include "platform/mathematics/QelMathSetOfPoints.h"
#include "platform/objects/QelKnotVector.h"
#include "platform/objects/QelParameterizationOption.h"

// What surfaces are swept from.

// Tilted, and away from the origin. The third direction is W.
inline const QelMathVector kU = QelMathVector(2, 1, 2) / 3, kV = QelMathVector(-2, 2, 1) / 3,
                           kW = QelMathVector(-1, -2, 2) / 3;
inline const QelMathPoint kFar(1000, -2000, 500);

// A cubic that leaves every plane, with the knots 0, 2, 5 and 9; at the inner 5 its curvature jumps.
inline QelNurbsCurve* QelCreateTestNurbs(QelGeoFactory& factory, const QelMathPlane& plane = QelMathPlane(),
                                         double factor = 1) {
  const double knots[] = {0, 2, 5, 9};
  const int multiplicities[] = {4, 1, 2, 4};
  const double poles[][3] = {{0, 0, 0}, {1, 2, 0}, {3, 3, 1}, {5, 1, 2}, {7, 0, 2}, {8, 2, 1}, {9, 4, 0}};
  QelMathSetOfPoints set(7);
  for (int i = 0; i < 7; ++i) {
    const auto& [x, y, z] = poles[i];
    set.SetPoint(plane.EvalPoint(factor * x, factor * y) + factor * z * plane.GetNormal(), i);
  }
  return factory.CreateNurbsCurve(QelKnotVector(3, false, 4, knots, multiplicities), 0, set, nullptr,
                                  QelKeepKnots, 0);
}
