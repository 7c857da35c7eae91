/*
 * Evaluates the same curves in several ways and compares the numbers. One test sets plane poles
 * beside the same poles with a third coordinate, and single places beside a batch; the other turns
 * an arc into functions and holds them against direct evaluation. Both use arc 1, from knot 1 to
 * 3, with places counted from 0 to 2 along it.
 */
#include "library/CurveKvo.m/Nurbs/QelNurbsPoles.h"

#include <gtest/gtest.h>

#include <cmath>

#include "platform/functions/QelMathFunctionX.h"
#include "platform/mathematics/QelTolerance.h"
#include "platform/objects/QelKnotVector.h"

// In a plane the same curve gives the same numbers, one by one and together.
TEST(QelNurbsPolesTest, TwoCoordinatesAreTheFirstOfThree) {
  for (const int degree : {1, 2, 3, 6}) {
    for (const bool isRational : {false, true}) {
      const double values[] = {0, 1, 3};
      const int multiplicities[] = {degree + 1, 1, degree + 1};
      const QelKnotVector knots(degree, false, 3, values, multiplicities);
      std::vector<double> flat, solid, weights;
      for (int i = 0; i < knots.GetNumberOfVertices(); ++i) {
        const double x = i, y = i * i % 5, z = 7 - i;
        flat.insert(flat.end(), {x, y});
        solid.insert(solid.end(), {x, y, z});
        weights.push_back(1 + 0.1 * i);
      }
      const double* const w = isRational ? weights.data() : nullptr;
      const QelNurbsPoles<2> inPlane(knots, flat.data(), w);
      const QelNurbsPoles<3> inSpace(knots, solid.data(), w);

      const double places[] = {0, 0.4, 2};
      // Points come first and slopes after them, so the slope starts at index 2 in orders2 but at
      // 3 in orders3. In the batch, place i starts at 2 * i.
      double orders2[4], orders3[6], points[6], slopes[6];
      inPlane.EvalTogether(1, 3, places, {points, slopes, nullptr, nullptr});
      for (int i = 0; i < 3; ++i) {
        inPlane.Eval(1, places[i], orders2, orders2 + 2, nullptr, nullptr);
        inSpace.Eval(1, places[i], orders3, orders3 + 3, nullptr, nullptr);
        for (int c = 0; c < 2; ++c) {
          // Both dimensions have to agree exactly, while the batch may differ by rounding, hence
          // its 1e-14.
          EXPECT_EQ(orders2[c], orders3[c]);
          EXPECT_EQ(orders2[2 + c], orders3[3 + c]);
          EXPECT_NEAR(points[2 * i + c], orders2[c], 1e-14);
          EXPECT_NEAR(slopes[2 * i + c], orders2[2 + c], 1e-14);
        }
      }
    }
  }
}

TEST(QelNurbsPolesTest, EquationsKeepTheirDigitsAtEveryDegree) {
  // The place 2.0 is the far end of the arc. Its plain powers would grow to 2^255, about 5.8e76,
  // and poles of at most 100 would drown in the rounding.
  for (const int degree : {3, 15, 16, 25, 60, 255}) {
    for (const bool isRational : {false, true}) {
      const double values[] = {0, 1, 3};
      const int multiplicities[] = {degree + 1, 1, degree + 1};
      const QelKnotVector knots(degree, false, 3, values, multiplicities);
      std::vector<double> poles, weights;
      for (int i = 0; i < 2 * knots.GetNumberOfVertices(); ++i) poles.push_back(100 * std::sin(5 * i));
      // Weights stay between 0.5 and 2.5, which keeps the denominator away from zero.
      for (int i = 0; i < knots.GetNumberOfVertices(); ++i) weights.push_back(1.5 + std::cos(3 * i));
      const QelNurbsPoles<2> curve(knots, poles.data(), isRational ? weights.data() : nullptr);
      QelNurbsPoles<2>::Functions functions;
      curve.CreateFunctions(1, QelGetDefaultTolerance(), functions);
      for (const double t : {0.0, 0.3, 1.0, 1.9, 2.0}) {
        double point[2];
        curve.Eval(1, t, point, nullptr, nullptr, nullptr);
        for (int c = 0; c < 2; ++c) EXPECT_NEAR(functions[c]->Eval(t), point[c], 1e-9) << degree << ' ' << t;
      }
    }
  }
}
