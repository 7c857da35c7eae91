#include <algorithm>
#include <array>
#include <cmath>
#include <memory>
#include <random>
#include <vector>

#include "benchmarks/QelBenchmarkYardsticks.h"
#include "platform/functions/QelBsplineKernel.h"
#include "platform/functions/QelMathFractionXY.h"
#include "platform/functions/QelMathPolynomXY.h"
#include "platform/functions/QelMathSingleMemoryXY.h"
#include "platform/mathematics/QelTolerance.h"

// Point and first derivatives of a rational bicubic patch, at scattered parameters: its three coordinate
// functions, against the bare arithmetic and against textbook B-splines.

namespace {

constexpr int kCount = 1000;
constexpr int kDegree = 3, kSpan = 4;
const std::vector<double> kKnots{0,   0, 0, 0, 1,
                                 2.5, 3, 3, 3, 3};  // of both directions; the patch is the middle one

struct Place {
  double u, v;  // from the patch's start
};

std::vector<Place> MakePlaces() {
  std::mt19937 random(1);
  std::uniform_real_distribution<double> local(0.0, 1.5);
  std::vector<Place> places(kCount);
  for (Place& place : places) place = {local(random), local(random)};
  return places;
}

using Vector4 = std::array<double, 4>;  // weighted coordinates and weight
using Poles = std::array<std::array<Vector4, 4>, 4>;

// Those that the patch depends on.
Poles MakePoles() {
  Poles poles;
  for (int i = 0; i < 4; ++i) {
    for (int j = 0; j < 4; ++j) {
      const double w = 1 + 0.1 * ((i * 7 + j * 5) % 4);
      poles[i][j] = {w * (10.0 * i + j), w * (9.0 * j - i), w * ((i * j) % 3 + 0.5 * i), w};
    }
  }
  return poles;
}

// Coefficients of u^k v^l of one coordinate, u and v from the patch's start.
std::array<double, 16> MakeCoefficients(int coordinate) {
  const Poles poles = MakePoles();
  double basis[16];
  ArcBasis(kDegree, kKnots.data(), kSpan, basis);
  std::array<double, 16> c{};
  for (int i = 0; i < 4; ++i) {
    for (int j = 0; j < 4; ++j) {
      for (int k = 0; k < 16; ++k)
        c[k] += basis[4 * i + k / 4] * basis[4 * j + k % 4] * poles[i][j][coordinate];
    }
  }
  return c;
}

using Result = std::array<double, 9>;  // S, Su, Sv

class Functions {
 public:
  void operator()(const Place& p, Result& r) const {
    for (int c = 0; c < 3; ++c) {
      _coordinates[c]->Eval(p.u, p.v, 3, &r[c], &r[3 + c], &r[6 + c], nullptr, nullptr, nullptr);
    }
  }

 private:
  static QelMathPolynomXY Make(int c) { return {3, 3, MakeCoefficients(c).data(), 0.0, 0.0}; }
  std::unique_ptr<const QelMathFunctionXY> MakeFraction(int c) {
    return std::make_unique<QelMathFractionXY>(&_polynomials[c], &_denominator, QelGetDefaultTolerance());
  }

  QelMathPolynomXY _polynomials[4] = {Make(0), Make(1), Make(2), Make(3)};
  QelMathSingleMemoryXY _denominator{&_polynomials[3], -1.0, 0.0, QelGetDefaultTolerance(), false};
  std::unique_ptr<const QelMathFunctionXY> _coordinates[3] = {MakeFraction(0), MakeFraction(1),
                                                              MakeFraction(2)};
};

// Nested multiplication and the quotient rule, the degree being known to the compiler.
class BareKernel {
 public:
  void operator()(const Place& p, Result& r) const {
    double value[4], alongU[4], alongV[4];
    for (int c = 0; c < 4; ++c) {
      double f = 0, fu = 0, fv = 0;
      for (int k = 3; k >= 0; --k) {
        const double* row = &_coefficients[c][4 * k];
        fu = fu * p.u + f;
        f = f * p.u + (((row[3] * p.v + row[2]) * p.v + row[1]) * p.v + row[0]);
        fv = fv * p.u + ((3 * row[3] * p.v + 2 * row[2]) * p.v + row[1]);
      }
      value[c] = f;
      alongU[c] = fu;
      alongV[c] = fv;
    }
    const double q = 1.0 / value[3];
    for (int c = 0; c < 3; ++c) {
      r[c] = value[c] * q;
      r[3 + c] = (alongU[c] - r[c] * alongU[3]) * q;
      r[6 + c] = (alongV[c] - r[c] * alongV[3]) * q;
    }
  }

 private:
  std::array<double, 16> _coefficients[4] = {MakeCoefficients(0), MakeCoefficients(1), MakeCoefficients(2),
                                             MakeCoefficients(3)};
};

// The textbook way, for any degree and any order of derivatives, as a surface from a file needs it: the basis
// functions with their derivatives, the sums over the poles, the product rule solved for the quotient.
class Textbook {
 public:
  void operator()(const Place& p, Result& r) const {
    BasisTable alongU, alongV;
    const int firstU = EvaluateBasis(kKnots[kSpan] + p.u, alongU) - kSpan;
    const int firstV = EvaluateBasis(kKnots[kSpan] + p.v, alongV) - kSpan;
    Vector4 s[kMaxOrder + 1][kMaxOrder + 1];
    for (int k = 0; k <= _order; ++k) {
      Vector4 rows[kMaxDegree + 1];
      for (int j = 0; j <= _degree; ++j) {
        rows[j] = {};
        for (int i = 0; i <= _degree; ++i) {
          for (int c = 0; c < 4; ++c) rows[j][c] += alongU[k][i] * _poles[firstU + i][firstV + j][c];
        }
      }
      for (int l = 0; l <= _order - k; ++l) {
        s[k][l] = {};
        for (int j = 0; j <= _degree; ++j) {
          for (int c = 0; c < 4; ++c) s[k][l][c] += alongV[l][j] * rows[j][c];
        }
      }
    }
    for (int k = 0; k <= _order; ++k) {
      for (int l = 0; l <= _order - k; ++l) Divide(s, k, l);
    }
    for (int c = 0; c < 3; ++c) {
      r[c] = s[0][0][c];
      r[3 + c] = s[1][0][c];
      r[6 + c] = s[0][1][c];
    }
  }

 private:
  static constexpr int kMaxDegree = 15, kMaxOrder = 3;
  using BasisTable = double[kMaxOrder + 1][kMaxDegree + 1];

  // Coordinates in place of the weighted ones in s[k][l]; the lower derivatives have theirs already.
  static void Divide(Vector4 (&s)[kMaxOrder + 1][kMaxOrder + 1], int k, int l) {
    constexpr int binomials[kMaxOrder + 1][kMaxOrder + 1] = {{1}, {1, 1}, {1, 2, 1}, {1, 3, 3, 1}};
    for (int c = 0; c < 3; ++c) {
      double sum = s[k][l][c];
      for (int i = 0; i <= k; ++i) {
        for (int j = i == 0 ? 1 : 0; j <= l; ++j) {
          sum -= binomials[k][i] * binomials[l][j] * s[i][j][3] * s[k - i][l - j][c];
        }
      }
      s[k][l][c] = sum / s[0][0][3];
    }
  }

  // The functions that are not zero at t. The triangle of the recurrence keeps those of all degrees and the
  // knot differences; a derivative of order k combines functions that are k degrees lower. Answers the span.
  int EvaluateBasis(double t, BasisTable& derivatives) const {
    const int last = static_cast<int>(kKnots.size()) - _degree - 2;
    const auto after = std::upper_bound(kKnots.begin() + _degree + 1, kKnots.begin() + last + 1, t);
    const int span = static_cast<int>(after - kKnots.begin()) - 1;
    double functions[kMaxDegree + 1][kMaxDegree + 1],
        widths[kMaxDegree + 1][kMaxDegree + 1];  // [degree][function]
    functions[0][0] = 1.0;
    for (int d = 1; d <= _degree; ++d) {
      double saved = 0.0;
      for (int r = 0; r < d; ++r) {
        const double low = kKnots[span + 1 - d + r], high = kKnots[span + 1 + r];
        widths[d][r] = high - low;
        const double share = functions[d - 1][r] / widths[d][r];
        functions[d][r] = saved + (high - t) * share;
        saved = (t - low) * share;
      }
      functions[d][d] = saved;
    }
    for (int r = 0; r <= _degree; ++r) {
      derivatives[0][r] = functions[_degree][r];
      double factors[2][kMaxOrder + 1] = {{1.0}};
      double product = _degree;
      for (int k = 1; k <= _order; ++k) {
        const int lower = _degree - k;
        const double* before = factors[(k - 1) % 2];
        double* now = factors[k % 2];
        double sum = 0.0;
        for (int m = 0; m <= k; ++m) {
          const int i = r - k + m;  // among the functions of the lower degree
          now[m] = 0.0;
          if (i < 0 || i > lower) continue;
          now[m] = ((m < k ? before[m] : 0.0) - (m > 0 ? before[m - 1] : 0.0)) / widths[lower + 1][i];
          sum += now[m] * functions[lower][i];
        }
        derivatives[k][r] = product * sum;
        product *= lower;
      }
    }
    return span;
  }

  Poles _poles = MakePoles();
  int _degree = kDegree, _order = 1;
};

template <class Evaluator>
auto OneByOne(const std::vector<Place>& places, const Evaluator& evaluate) {
  return [&] {
    for (const Place& place : places) {
      Result result;
      evaluate(place, result);
      benchmark::DoNotOptimize(result);
    }
  };
}

template <class Yardstick>
void Patch(benchmark::State& state) {
  const std::vector<Place> places = MakePlaces();
  Functions functions;
  Yardstick yardstick;
  benchmark::DoNotOptimize(yardstick);
  for (const Place& place : places) {
    Result a, b;
    functions(place, a);
    yardstick(place, b);
    for (int i = 0; i < 9; ++i) {
      if (!(std::abs(a[i] - b[i]) < 1e-10)) return state.SkipWithError("the results differ");
    }
  }
  CompareWithYardstick(state, kCount, OneByOne(places, functions), OneByOne(places, yardstick));
}
// One coordinate of a patch that isn't rational, with everything up to the second derivatives.
void Bicubic(benchmark::State& state) {
  const std::vector<Place> places = MakePlaces();
  std::array<double, 16> c = MakeCoefficients(0);
  const std::unique_ptr<const QelMathFunctionXY> f =
      std::make_unique<QelMathPolynomXY>(3, 3, c.data(), 0.0, 0.0);
  benchmark::DoNotOptimize(c);
  const auto function = [&](const Place& p, Result& r) {
    f->Eval(p.u, p.v, 7, &r[0], &r[1], &r[2], &r[3], &r[4], &r[5]);
  };
  const auto bareKernel = [&](const Place& p, Result& r) {
    double f0 = 0, fu = 0, fuu = 0, fv = 0, fuv = 0, fvv = 0;
    for (int k = 3; k >= 0; --k) {
      double row[3];
      EvalBarePolynomial<3>(&c[4 * k], p.v, row);
      fuu = fuu * p.u + fu;
      fu = fu * p.u + f0;
      f0 = f0 * p.u + row[0];
      fuv = fuv * p.u + fv;
      fv = fv * p.u + row[1];
      fvv = fvv * p.u + row[2];
    }
    r = {f0, fu, fv, 2 * fuu, fuv, fvv};
  };
  CompareWithYardstick(state, kCount, OneByOne(places, function), OneByOne(places, bareKernel));
}
BENCHMARK(Bicubic)->Name("functions/bicubic/random");

BENCHMARK(Patch<BareKernel>)->Name("functions/rational_bicubic_patch/random");
BENCHMARK(Patch<Textbook>)->Name("functions/rational_bicubic_patch/random/against_textbook_spline");

}  // namespace
