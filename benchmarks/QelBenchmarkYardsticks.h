#pragma once

#include <benchmark/benchmark.h>

#include <algorithm>
#include <chrono>
#include <cstddef>
#include <vector>

// What evaluators are measured against: the arithmetic that cannot be left out, on plain arrays, and the
// textbook way to evaluate a B-spline, which computes its basis functions anew at each call.

// Value and first two derivatives of the sum of c[i] * x^i, by nested multiplication.
template <int Degree>
inline void EvalBarePolynomial(const double* c, double x, double* out) {
  double value = c[Degree], slope = 0.0, bend = 0.0;
  for (int i = Degree - 1; i >= 0; --i) {
    if (i < Degree - 1) bend = i == Degree - 2 ? slope : bend * x + slope;
    slope = i == Degree - 1 ? value : slope * x + value;
    value = value * x + c[i];
  }
  out[0] = value;
  out[1] = slope;
  out[2] = 2.0 * bend;
}

// The quotient of two functions, from their values and first two derivatives.
inline void DivideBare(const double* n, const double* d, double* out) {
  const double reciprocal = 1.0 / d[0];
  out[0] = n[0] * reciprocal;
  out[1] = (n[1] - out[0] * d[1]) * reciprocal;
  out[2] = (n[2] - 2.0 * out[1] * d[1] - out[0] * d[2]) * reciprocal;
}

// The same for a polynomial and a function with the value and derivatives d at x.
template <int Degree>
inline void EvalBareFraction(const double* numerator, const double* d, double x, double* out) {
  double n[3];
  EvalBarePolynomial<Degree>(numerator, x, n);
  DivideBare(n, d, out);
}

// A B-spline with its value and first two derivatives at x, a row for each coordinate: the span by halving,
// the basis functions of degrees 0 to Degree by their recurrence, derivatives from those of lower degree. The
// knots are flat, Degree + 1 more than the poles.
template <int Degree, int Dimension = 1>
void EvalTextbookSpline(const std::vector<double>& knots, const std::vector<double>& poles, double x,
                        double* out) {
  const int last = static_cast<int>(poles.size()) / Dimension - 1;
  const auto after = std::upper_bound(knots.begin() + Degree + 1, knots.begin() + last + 1, x);
  const int span = static_cast<int>(after - knots.begin()) - 1;
  double basis[Degree + 1][Degree + 1] = {{1.0}};  // [degree][function]
  for (int d = 1; d <= Degree; ++d)
    for (int r = 0; r < d; ++r) {
      const double low = knots[span + 1 - d + r], high = knots[span + 1 + r];
      const double share = basis[d - 1][r] / (high - low);
      basis[d][r] += (high - x) * share;
      basis[d][r + 1] = (x - low) * share;
    }
  // The poles of a derivative are differences of poles over their knots.
  double p[Degree + 1][Dimension];
  for (int r = 0; r <= Degree; ++r)
    for (int c = 0; c < Dimension; ++c) p[r][c] = poles[(span - Degree + r) * Dimension + c];
  for (int k = 0; k <= 2; ++k) {
    const int d = Degree - k;
    for (int c = 0; c < Dimension; ++c) {
      out[3 * c + k] = 0.0;
      for (int r = 0; r <= d; ++r) out[3 * c + k] += basis[d][r] * p[r][c];
    }
    for (int r = 0; r < d; ++r) {
      const double slope = d / (knots[span + 1 + r] - knots[span + 1 - d + r]);
      for (int c = 0; c < Dimension; ++c) p[r][c] = slope * (p[r + 1][c] - p[r][c]);
    }
  }
}

// Runs a subject and a yardstick in turns and reports how many times longer the subject takes, from the
// fastest run of each: other work on the machine cannot make the ratio better or worse. The time that the
// benchmark itself shows is that of both.
template <class Subject, class Yardstick>
void CompareWithYardstick(benchmark::State& state, std::size_t operations, Subject&& subject,
                          Yardstick&& yardstick) {
  using Clock = std::chrono::steady_clock;
  constexpr double kNanoseconds = 1e9;
  const auto measure = [](auto&& operation, double& fastest) {
    const Clock::time_point start = Clock::now();
    operation();
    benchmark::ClobberMemory();
    fastest = std::min(fastest, std::chrono::duration<double>(Clock::now() - start).count());
  };
  double subjectTime = 1e9, yardstickTime = 1e9;
  for (auto _ : state) {
    measure(yardstick, yardstickTime);
    measure(subject, subjectTime);
  }
  state.counters["ratio"] = subjectTime / yardstickTime;
  state.counters["subject_ns"] = kNanoseconds * subjectTime / static_cast<double>(operations);
  state.counters["yardstick_ns"] = kNanoseconds * yardstickTime / static_cast<double>(operations);
}
