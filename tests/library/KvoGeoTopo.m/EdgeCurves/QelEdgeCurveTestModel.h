/*
 * Lays straight curves along one line, where the place of every parameter follows from a formula,
 * and checks how an edge maps parameters between them. Tests give the curves different starts and
 * slopes, work out the equivalent parameter by hand and hand it to the static checks.
 */
#pragma once

#include "library/QelClassTest.h"
#include "platform/functions/QelMathPolynomX.h"
#include "platform/interfaces/QelEdgeCurve.h"
#include "platform/interfaces/QelPCurveEquation.h"
#include "platform/interfaces/QelPlane.h"
#include "platform/mathematics/QelMathPlane.h"
#include "platform/objects/QelLinearMapX.h"

// Curves that run along one edge, the x axis: t -> (start + slope * t, y, 0), each on a plane of its own.
class QelEdgeCurveTest : public QelClassTest {
 protected:
  // The limits double as the maximum limits here; the longer overload can set them apart.
  QelPCurveEquation* CreateStraight(double low, double high, double start = 0, double slope = 1,
                                    double y = 0) {
    return CreateStraight(low, high, low, high, start, slope, y);
  }
  QelPCurveEquation* CreateStraight(double low, double high, double maxLow, double maxHigh, double start,
                                    double slope, double y) {
    QelPlane* const plane = factory->CreatePlane(QelMathPlane());
    const double coefficients[] = {start, slope};
    // Coefficients go up from the constant term: start 2 and slope 3 put t = 4 at x = 14.
    const QelMathPolynomX u(1, coefficients), v(0, &y);
    return factory->CreatePCurveEquation(&u, &v, low, high, maxLow, maxHigh, plane);
  }

  static void ExpectEquivalent(const QelEdgeCurve* edge, const QelCurve* from, double param,
                               const QelCurve* to, double expected, double tolerance = 1e-12) {
    const QelCrvParam mapped = edge->GetEquivalentPoint(from->CreateParam(param), from, to);
    EXPECT_NEAR(mapped.GetParam(), expected, tolerance);
    // A right number that refers to the wrong curve must fail too.
    EXPECT_EQ(mapped.GetParamReference(), to->GetParamReference());
  }
  // Of a curve's map, on the curve itself.
  static void ExpectRange(const QelEdgeCurve* edge, const QelCurve* curve, double low, double high) {
    QelCrvLimits limits;
    edge->GetMapX(curve)->GetLimits(curve, limits);
    ExpectEnds(limits, low, high);
  }
};
