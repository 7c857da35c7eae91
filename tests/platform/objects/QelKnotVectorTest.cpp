/*
 * Checks the knot vector behind piecewise polynomial curves: how knots, multiplicities and degree
 * determine vertices, arcs and basis functions. Small helpers build vectors and compare positions
 * and polynomials, and the expected numbers follow from the rules of B-splines. The index offset
 * says how many knots were put in front, so arc 1 keeps its number when a vector grows there, and
 * arcs 0 and below come before it. A periodic vector also takes arc and vertex numbers outside one
 * turn and folds them back. A refused change has to leave the vector equal to a copy made
 * beforehand.
 */
#include "platform/objects/QelKnotVector.h"

#include <gtest/gtest.h>

#include <cmath>
#include <functional>
#include <limits>
#include <memory>
#include <thread>
#include <vector>

#include "platform/functions/QelMathPolynomX.h"
#include "platform/mathematics/QelTolerance.h"
#include "platform/objects/QelTestSupport.h"

namespace {

const QelTolerance& kTolerance = QelGetDefaultTolerance();

// Asks for continuity 2, which makes a cubic. An open one is clamped: the knots 0, 1, 2, 4 get the
// multiplicities 4, 1, 1, 4.
QelKnotVector ThroughPoints(const std::vector<double>& knots, bool periodic = false) {
  return QelKnotVector(periodic, static_cast<int>(knots.size()), knots.data(), 2, 0, kTolerance);
}

// The end knots are simple as well, because the first and the last are one and the same knot of a
// closed curve. That leaves three arcs, three vertices and a period of 3.
QelKnotVector PeriodicQuadratic() {
  const double knots[] = {0, 1, 2, 3};
  const int multiplicities[] = {1, 1, 1, 1};
  return QelKnotVector(2, true, 4, knots, multiplicities);
}

// Knot numbers start at 1, unlike the indices of the array from GetKnots.
std::vector<int> MultiplicitiesOf(const QelKnotVector& vector) {
  std::vector<int> result;
  for (int i = 1; i <= vector.GetNumberOfKnots(); ++i) result.push_back(vector.GetKnotMultiplicity(i));
  return result;
}

// The local value is the distance from the start of the arc and isn't scaled to 0..1: on the knots
// 0, 1, 2, 4 the value 4 is 2 on arc 3.
void ExpectPosition(const QelKnotVector& vector, double global, double local, int arc) {
  QelParamData position;
  vector.ComputeLocalPosition(global, position);
  EXPECT_DOUBLE_EQ(position.LocalValue, local) << global;
  EXPECT_EQ(position.ArcNumber, arc) << global;
}

// Coefficients go from the constant term upwards, in a variable that is 0 at the start of the arc.
// A failed ASSERT leaves this helper only, so the calling test goes on.
void ExpectBasis(const QelKnotVector& vector, int arc, const std::vector<std::vector<double>>& expected) {
  const QelMathPolynomX* const* const basis = vector.GetShiftedPolynomialBasisForOneArc(arc);
  for (std::size_t i = 0; i < expected.size(); ++i) {
    ASSERT_EQ(basis[i]->GetDegree(), vector.GetDegree());
    for (std::size_t k = 0; k < expected[i].size(); ++k)
      EXPECT_NEAR(basis[i]->GetCoefficients()[k], expected[i][k], 1e-14)
          << "function " << i << ", power " << k;
  }
}

TEST(QelKnotVector, OneArc) {
  const QelKnotVector vector(3);
  EXPECT_EQ(vector.GetNumberOfVertices(), 4);
  EXPECT_EQ(vector.GetContinuity(), 3);
  // These are the Bernstein polynomials, beginning with (1 - t)^3 = 1 - 3t + 3t^2 - t^3.
  ExpectBasis(vector, 1, {{1, -3, 3, -1}, {0, 3, -6, 3}, {0, 0, 3, -3}, {0, 0, 0, 1}});
}

TEST(QelKnotVector, DegreeAndExtrapolationKeepNumbersAndContinuity) {
  QelKnotVector vector = ThroughPoints({0, 1, 2, 4});
  EXPECT_EQ(MultiplicitiesOf(vector), (std::vector<int>{4, 1, 1, 4}));
  // The number of vertices is the sum of the multiplicities less degree + 1: 4 + 1 + 1 + 4 - 4 =
  // 6.
  EXPECT_EQ(vector.GetNumberOfVertices(), 6);
  EXPECT_EQ(vector.GetContinuity(), 2);
  // Continuity 2 is kept, so inner knots need the multiplicity 5 - 2 = 3 and the ends need 6. That
  // makes 18 - 6 = 12 vertices.
  vector.SetDegree(5);
  EXPECT_EQ(MultiplicitiesOf(vector), (std::vector<int>{6, 3, 3, 6}));
  EXPECT_EQ(vector.GetNumberOfVertices(), 12);

  // An inner knot belongs to the arc that it starts, the last knot to the arc that it ends. Values
  // outside extend the nearest arc, so a local value can be negative or exceed the arc's length.
  ExpectPosition(vector, 1, 0, 2);
  ExpectPosition(vector, 4, 2, 3);
  ExpectPosition(vector, 4.5, 2.5, 3);
  ExpectPosition(vector, -0.5, -0.5, 1);

  const double front[] = {-2, -1}, behind[] = {5};
  const int orders[] = {2, 2};
  // The former end knots become inner ones and drop from 6 to 3, and the new ends take over the 6.
  // Orders of 2 and a null pointer lead to the same multiplicity here.
  vector.Extrapol(2, front, orders);
  vector.Extrapol(1, behind, nullptr);
  EXPECT_EQ(vector.GetIndexOffset(), 2);
  EXPECT_EQ(vector.GetRightIndexOffset(), 1);
  EXPECT_EQ(MultiplicitiesOf(vector), (std::vector<int>{6, 3, 3, 3, 3, 3, 6}));
  ExpectPosition(vector, 0.5, 0.5, 1);
  // The two knots in front add the arcs -1 and 0. Arc -1 starts at -2, so -1.5 is 0.5 into it.
  ExpectPosition(vector, -1.5, 0.5, -1);
  double low, high;
  int arcLow, arcHigh;
  vector.GetMaxExtremities(low, arcLow, high, arcHigh);
  EXPECT_EQ(vector.ComputeGlobalParam({low, arcLow}), -2);
  EXPECT_EQ(vector.ComputeGlobalParam({high, arcHigh}), 5);
  EXPECT_EQ(arcHigh, 4);

  // One value lies before the range and the other behind it. A call extends a single side, so this
  // one is refused as a whole.
  const double across[] = {-3, 6};
  const QelKnotVector before = vector;
  EXPECT_EQ(ErrorCodeOf([&] { vector.Extrapol(2, across, nullptr); }), 0x20008u);
  EXPECT_TRUE(vector == before);
}

TEST(QelKnotVector, ExtrapolationOpensAClosedVector) {
  QelKnotVector vector = ThroughPoints({0, 1, 2}, true);
  const double behind[] = {3};
  vector.Extrapol(1, behind, nullptr);
  EXPECT_FALSE(vector.IsPeriodic());
  // Nothing is wrapped any more: 3.5 lies 1.5 past knot 2, where the last arc now starts.
  ExpectPosition(vector, 3.5, 1.5, 3);
}

TEST(QelKnotVector, VerticesAndBasisOfAClampedCubic) {
  const QelKnotVector vector = ThroughPoints({0, 1, 2});
  EXPECT_EQ(vector.GetNumberOfVertices(), 5);
  // A cubic arc uses four vertices in a row: 1 to 4 for arc 1, 2 to 5 for arc 2. Vertex 2
  // therefore serves both arcs, and vertex 5 only the second.
  EXPECT_EQ(vector.FirstVertexForOneArc(1), 1);
  EXPECT_EQ(vector.FirstVertexForOneArc(2), 2);
  int first, last;
  vector.ArcsDependingOnOneVertex(2, first, last);
  EXPECT_EQ(first, 1);
  EXPECT_EQ(last, 2);
  vector.ArcsDependingOnOneVertex(5, first, last);
  EXPECT_EQ(first, 2);
  EXPECT_EQ(last, 2);
  ExpectBasis(vector, 1, {{1, -3, 3, -1}, {0, 3, -4.5, 1.75}, {0, 0, 1.5, -1}, {0, 0, 0, 0.25}});
  EXPECT_EQ(ErrorCodeOf([&] { vector.FirstVertexForOneArc(3); }), 0x20008u);
}

TEST(QelKnotVector, PeriodicQuadratic) {
  const QelKnotVector vector = PeriodicQuadratic();
  EXPECT_EQ(vector.GetNumberOfVertices(), 3);
  // These numbers count from 0 and fold modulo 3, so 3 becomes 0 and -1 becomes 2.
  EXPECT_EQ(vector.VirtualToRealVertex(3), 0);
  EXPECT_EQ(vector.VirtualToRealVertex(-1), 2);
  EXPECT_EQ(vector.VirtualToReal(3), 0);
  // The end of the period stays on arc 3 with its full length. Past it the arc numbers go on
  // counting without folding, which puts 30001.5 on arc 30002.
  ExpectPosition(vector, 3, 1, 3);
  ExpectPosition(vector, 3.25, 0.25, 4);
  ExpectPosition(vector, -0.25, 0.75, 0);
  ExpectPosition(vector, 3e4 + 1.5, 0.5, 30002);
  // Next to the largest double a period of 0.2 is lost in rounding, so turns can't be counted. The
  // value then goes unwrapped to the last arc.
  const double narrow[] = {0, 0.1, 0.2}, farthest = std::numeric_limits<double>::max();  // endless turns away
  const int single[] = {1, 1, 1};
  ExpectPosition(QelKnotVector(2, true, 3, narrow, single), farthest, farthest, 2);
  // Arc 4 is arc 1 one turn later, 0 + 3 + 0.5, and arc 0 is arc 3 one turn earlier, 2 - 3 + 0.5.
  EXPECT_EQ(vector.ComputeGlobalParam({0.5, 4}), 3.5);
  EXPECT_EQ(vector.ComputeGlobalParam({0.5, 0}), -0.5);
  for (int arc = 1; arc <= 3; ++arc) ExpectBasis(vector, arc, {{0.5, -1, 0.5}, {0.5, 1, -1}, {0, 0, 0.5}});
  // Vertex 1 shapes arc 1 and, across the seam, the two before it.
  int first, last;
  vector.ArcsDependingOnOneVertex(1, first, last);
  EXPECT_EQ(first, -1);
  EXPECT_EQ(last, 1);
}

// A vertex shapes exactly the arcs that name it, and every basis sums to 1, whatever the multiplicities and
// the numbering.
TEST(QelKnotVector, VerticesAgreeWithArcs) {
  const double knots[] = {0, 1, 1.5, 4, 5, 7};
  const int open[] = {4, 1, 3, 1, 2, 4}, closed[] = {2, 1, 3, 1, 2, 2};
  for (const bool periodic : {false, true}) {
    // The offset 2 numbers the five arcs from -1 to 3. Open, there are 15 - 4 = 11 vertices.
    // Closed, the two ends are one knot and count once: 2 + 1 + 3 + 1 + 2 = 9.
    const QelKnotVector vector(3, periodic, 6, knots, periodic ? closed : open, 2);
    const int vertices = vector.GetNumberOfVertices();
    std::vector<int> uses(static_cast<std::size_t>(vertices));
    for (int arc = -1; arc <= 3; ++arc) {
      // FirstVertexForOneArc counts from 1 and VirtualToRealVertex from 0, hence the - 1.
      for (int k = 0; k <= 3; ++k)
        ++uses[vector.VirtualToRealVertex(vector.FirstVertexForOneArc(arc) - 1 + k)];
      double coefficients[16], sums[4] = {};
      vector.GetShiftedBasisCoefficients(arc, coefficients);
      // The coefficients are stored function by function, so i % 4 is the power. For a sum of 1
      // the constants must add up to 1 and the other powers to 0.
      for (int i = 0; i < 16; ++i) sums[i % 4] += coefficients[i];
      EXPECT_NEAR(sums[0], 1, 1e-14);
      EXPECT_NEAR(std::abs(sums[1]) + std::abs(sums[2]) + std::abs(sums[3]), 0, 1e-13);
    }
    for (int vertex = 1; vertex <= vertices; ++vertex) {
      int first, last;
      vector.ArcsDependingOnOneVertex(vertex, first, last);
      EXPECT_EQ(last - first + 1, uses[vertex - 1]) << vertex;
    }
  }
}

TEST(QelKnotVector, RefusedValuesChangeNothing) {
  QelKnotVector vector = ThroughPoints({0, 1, 2, 4});
  const QelKnotVector before = vector;
  const double nan = std::numeric_limits<double>::quiet_NaN();
  // The undefined knots are passed with the multiplicities 4 and 1, which no clamped cubic could
  // have either. Expecting 0x20007 for them means that knots are judged before multiplicities.
  const double equal[] = {0, 1, 1}, undefined[] = {0, nan}, fine[] = {0, 1, 2};
  const int multiplicities[] = {4, 1, 4}, tooHigh[] = {4, 4, 4}, noEnd[] = {4, 1, 3};
  const std::vector<std::pair<std::uint32_t, std::function<void()>>> cases = {
      {0x20007, [&] { vector.SetNonUniformKnotVector(3, false, 3, equal, multiplicities, 0); }},
      {0x20007, [&] { vector.SetNonUniformKnotVector(3, false, 2, undefined, multiplicities, 0); }},
      {0x20007, [&] { vector.SetUniformKnotVector(3, false, 3, 0, -1, 0); }},
      {0x20009, [&] { vector.SetUniformKnotVector(3, false, QelKnotVector::kMaxKnots, 0, 1, 0); }},
      {0x20009, [&] { vector.SetNonUniformKnotVector(3, false, 3, fine, tooHigh, 0); }},
      {0x20009, [&] { vector.SetNonUniformKnotVector(3, false, 3, fine, noEnd, 0); }},
      {0x20009, [&] { vector.SetDegree(0); }},
      {0x20007, [&] { vector.SetKnotValue(2, 2, kTolerance); }},
      {0x20007, [&] { vector.SetKnotValue(2, nan, kTolerance); }},
      {0x20007, [&] { vector.SetKnotValue(4, 1.9, kTolerance); }},
      {0x20008, [&] { vector.Set(vector, -1, 0, kTolerance); }},
      {0x20008, [&] { vector.Set(vector, nan, 0, kTolerance); }},
      {0x20007, [&] { vector.Set(vector, 1, nan, kTolerance); }}};
  // The cases share one vector, so a partial change by any of them shows in the comparison below.
  for (std::size_t i = 0; i < cases.size(); ++i) EXPECT_EQ(ErrorCodeOf(cases[i].second), cases[i].first) << i;
  EXPECT_TRUE(vector == before);
}

TEST(QelKnotVector, AffineImageAndMovedKnot) {
  QelKnotVector vector(3);
  // The 3 counts arcs, not knots: the knots are 1, 3, 5, 7, and the offset 1 numbers the arcs 0 to
  // 2.
  vector.SetUniformKnotVector(5, false, 3, 1, 2, 1);
  EXPECT_EQ(MultiplicitiesOf(vector), (std::vector<int>{6, 3, 3, 6}));
  vector.GetShiftedPolynomialBasisForOneArc(1);  // must not survive the change
  // Source and target are the same vector, so the image has to work in place. The last knot
  // becomes 0.5 * 7 + 10 = 13.5.
  vector.Set(vector, 0.5, 10, kTolerance);
  EXPECT_TRUE(vector.IsUniform());
  EXPECT_EQ(vector.GetIndexOffset(), 1);
  EXPECT_EQ(vector.GetKnots()[3], 13.5);
  // The arcs are now 1 long, so (1 - t)^5 is 0 at their end. With the old length of 2 it would be
  // 0.5^5 = 1 / 32.
  EXPECT_DOUBLE_EQ(vector.GetShiftedPolynomialBasisForOneArc(0)[0]->Eval(1.0), 0);
  vector.SetKnotValue(4, 20, kTolerance);
  EXPECT_EQ(vector.GetKnots()[3], 20);
  EXPECT_FALSE(vector.IsUniform());
}

TEST(QelKnotVector, GlobalBasisIsTheSameFunction) {
  const QelKnotVector vector = ThroughPoints({0, 1, 2, 4});
  QelMathPolynomX* basis[4];
  vector.PolynomialBasisForOneArc(3, basis);
  for (int i = 0; i < 4; ++i) {
    // These polynomials are handed over and must be deleted here, unlike the shifted ones, which
    // stay with the vector. Arc 3 starts at 2, so both sides are read at the same place.
    const std::unique_ptr<QelMathPolynomX> function(basis[i]);
    EXPECT_DOUBLE_EQ(function->Eval(3.2), vector.GetShiftedPolynomialBasisForOneArc(3)[i]->Eval(3.2 - 2));
  }
}

TEST(QelKnotVector, ThreadsShareOneBasis) {
  const QelKnotVector vector = ThroughPoints({0, 1, 2, 4});
  const QelMathPolynomX* const* found[4] = {};
  std::vector<std::thread> threads;
  // The vector is new, so the first requests can meet. Each thread writes to its own slot, and the
  // slots are read only after all threads have joined.
  for (auto& result : found)
    threads.emplace_back([&] { result = vector.GetShiftedPolynomialBasisForOneArc(2); });
  for (std::thread& thread : threads) thread.join();
  for (const auto* result : found) EXPECT_EQ(result, found[0]);
}

}  // namespace
