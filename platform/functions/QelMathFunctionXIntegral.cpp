// Integrals of functions of one variable: the adaptive Gauss-Kronrod rule of 7 and 15 points.
#include <algorithm>
#include <cmath>
#include <vector>

#include "platform/framework/QelReport.h"
#include "platform/functions/QelMathFunctionX.h"

namespace {

// Abscissae on (0, 1), from the outside in, and their weights, the last of which belong to 0. Every second
// one is also of Gauss's rule.
constexpr double kNodes[] = {0.99145537112081263920, 0.94910791234275852452, 0.86486442335976907278,
                             0.74153118559939443986, 0.58608723546769113029, 0.40584515137739716690,
                             0.20778495500789846760};
constexpr double kKronrod[] = {0.02293532201052922496, 0.06309209262997855329, 0.10479001032225018383,
                               0.14065325971552591874, 0.16900472663926790282, 0.19035057806478540991,
                               0.20443294007529889241, 0.20948214108472782801};
constexpr double kGauss[] = {0.12948496616886969327, 0.27970539148927666790, 0.38183005050511894495,
                             0.41795918367346938775};
// Where f is odd about the middle, both rules give 0 and agree, right or wrong: jumps that lie opposite each
// other, but not quite, go unseen. These weights of f(x) - f(-x) show them. They give 0 for polynomials up to
// degree 12; weight i is proportional to 1 / (x_i * product of (x_i^2 - x_j^2)).
constexpr double kOdd[] = {0.04570013660438167,  -0.12664164584987722, 0.18214086807987753,
                           -0.20722710411311132, 0.19906760900903175,  -0.15617879599940337,
                           0.08536983843901948};

struct Integral {
  double value = 0.0;
  double size = 0.0;      // the integral of |f|
  double error = 0.0;     // estimated
  double rounding = 0.0;  // what rounding of values and abscissae can do to it

  Integral& operator+=(const Integral& other) {
    value += other.value;
    size += other.size;
    error += other.error;
    return *this;
  }
};

class Integrator {
 public:
  explicit Integrator(const QelMathFunctionX& f) : _f(f) {}

  Integral ApplyRule(double a, double b) const {
    constexpr double kRounding = 1e-15;
    const double middle = 0.5 * (a + b), half = 0.5 * (b - a), center = _f.Eval(middle);
    Integral sum{kKronrod[7] * center, kKronrod[7] * std::abs(center)};
    double gauss = kGauss[3] * center, odd = 0.0, low = center, high = center;
    for (int i = 0; i < 7; ++i) {
      const double before = _f.Eval(middle - half * kNodes[i]), after = _f.Eval(middle + half * kNodes[i]);
      sum.value += kKronrod[i] * (before + after);
      sum.size += kKronrod[i] * (std::abs(before) + std::abs(after));
      if (i % 2) gauss += kGauss[i / 2] * (before + after);
      odd += kOdd[i] * (after - before);
      low = std::min({low, before, after});
      high = std::max({high, before, after});
    }
    const double size = half * sum.size;
    return {half * sum.value, size, half * std::max(std::abs(sum.value - gauss), std::abs(odd)),
            kRounding * (size + std::max(std::abs(a), std::abs(b)) * (high - low))};
  }

  // Halves the part with the greatest error until that of each is below its share of the precision. Should
  // this take too many parts, then those that are left matter least.
  Integral Run(double a, double b, double precision) const {
    constexpr int kMaxParts = 20000;
    constexpr double kSmallestPart = 1e-12;
    Integral sum;
    std::vector<Part> open;  // a heap
    const auto add = [&](double from, double to) {
      const Integral part = ApplyRule(from, to);
      const double share = (to - from) / (b - a);
      if (part.error > std::max(share * precision, part.rounding) && share > kSmallestPart) {
        open.push_back({from, to, part});
        std::push_heap(open.begin(), open.end());
      } else {
        sum += part;
      }
    };
    add(a, b);
    for (int count = 1; !open.empty() && count < kMaxParts; ++count) {
      std::pop_heap(open.begin(), open.end());
      const Part worst = open.back();
      open.pop_back();
      const double middle = 0.5 * (worst.from + worst.to);
      add(worst.from, middle);
      add(middle, worst.to);
    }
    for (const Part& part : open) sum += part.integral;
    if (!open.empty() && !(sum.error <= precision))
      QelMakeReport(
          {QelReportKind::Unexpected, "Integrate: the precision isn't reached", &_f, 0, __FILE__, __LINE__});
    return sum;
  }

 private:
  struct Part {
    double from, to;
    Integral integral;
    bool operator<(const Part& other) const { return integral.error < other.integral.error; }
  };

  const QelMathFunctionX& _f;
};

}  // namespace

double QelMathFunctionX::Integrate(double from, double to, double precision) const {
  if (from == to) return 0.0;
  if (from > to) return -Integrate(to, from, precision);
  return Integrator(*this).Run(from, to, precision).value;
}

double QelMathFunctionX::IntegrateRelative(double from, double to, double relativePrecision) const {
  constexpr double kVanishing = 1e-12;
  if (from == to) return 0.0;
  if (from > to) return -IntegrateRelative(to, from, relativePrecision);
  const Integrator integrator(*this);
  Integral integral = integrator.ApplyRule(from, to);
  // The absolute precision follows from the integral itself: as long as that comes out smaller, repeat.
  for (int i = 0; i < 10; ++i) {
    const auto getPrecision = [&] {
      return std::max(relativePrecision * std::abs(integral.value), kVanishing * integral.size);
    };
    const double precision = getPrecision();
    integral = integrator.Run(from, to, precision);
    if (integral.error <= getPrecision() || getPrecision() >= precision) break;
  }
  return integral.value;
}
