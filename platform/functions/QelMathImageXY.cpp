#include "platform/functions/QelMathImageXY.h"

#include <array>
#include <vector>

#include "platform/functions/QelMathFunctionGeneral.h"

namespace {

// Working memory on the stack for all degrees that occur; polynomials above them cost an allocation.
class Scratch {
 public:
  explicit Scratch(int size) {
    if (size > kLocal) _large.resize(size);
  }
  double* Data() { return _large.empty() ? _local : _large.data(); }

 private:
  static constexpr int kLocal = 31 * 31;
  double _local[kLocal];
  std::vector<double> _large;
};

// `rows` of `width` numbers are the coefficients of the powers 0, 1, … of a variable; there are degree + 1 of
// them, and room for raised + 1. Replaces them by the Bernstein coefficients of degree `raised` over [low,
// high].
void ToBernstein(int degree, int raised, double* rows, int width, double low, double high) {
  const auto add = [=](int to, int from, double factor) {
    for (int j = 0; j < width; ++j) rows[to * width + j] += factor * rows[from * width + j];
  };
  if (low != 0.0) {
    for (int i = 0; i < degree; ++i) {
      for (int k = degree - 1; k >= i; --k) add(k, k + 1, low);
    }
  }
  // Powers of t in [0, 1], divided by the binomials: the differences of the Bernstein coefficients at the
  // start.
  double factor = 1.0;
  for (int k = 1; k <= degree; ++k) {
    factor *= (high - low) * k / (raised - k + 1);
    for (int j = 0; j < width; ++j) rows[k * width + j] *= factor;
  }
  std::fill(rows + (degree + 1) * width, rows + (raised + 1) * width, 0.0);
  for (int level = raised - 1; level >= 0; --level) {
    for (int k = level; k < raised; ++k) add(k + 1, k, 1.0);
  }
}

// Coefficient (i, j) of the degrees (raisedX, raisedY) at i * (raisedY + 1) + j.
void BernsteinCoefficients(int degreeX, int degreeY, const double* c, int raisedX, int raisedY,
                           const QelMathInterval& x, const QelMathInterval& y, double* b) {
  const int width = raisedY + 1;
  for (int k = 0; k <= degreeX; ++k) {
    std::copy_n(c + k * (degreeY + 1), degreeY + 1, b + k * width);
    ToBernstein(degreeY, raisedY, b + k * width, 1, y.GetLow(), y.GetHigh());
  }
  ToBernstein(degreeX, raisedX, b, width, x.GetLow(), x.GetHigh());
}

QelMathInterval Hull(const double* values, int count) {
  double low = values[0], high = values[0], sum = 0.0;
  for (int i = 0; i < count; ++i) {
    low = std::min(low, values[i]);
    high = std::max(high, values[i]);
    sum += values[i];
  }
  // Over a box without bounds the coefficients overflow.
  return std::isfinite(sum) ? QelMathInterval(low, high) : QelMathWholeLine();
}

}  // namespace

QelMathInterval QelPolynomialRange(int degreeX, int degreeY, const double* c, const QelMathInterval& x,
                                   const QelMathInterval& y) {
  const int size = (degreeX + 1) * (degreeY + 1);
  Scratch scratch(size);
  BernsteinCoefficients(degreeX, degreeY, c, degreeX, degreeY, x, y, scratch.Data());
  return Hull(scratch.Data(), size);
}

bool QelPolynomialQuotientRange(int degreeX, int degreeY, const double* c, int divisorDegreeX,
                                int divisorDegreeY, const double* d, const QelMathInterval& x,
                                const QelMathInterval& y, QelMathInterval& range) {
  const int raisedX = std::max(degreeX, divisorDegreeX), raisedY = std::max(degreeY, divisorDegreeY);
  const int size = (raisedX + 1) * (raisedY + 1);
  Scratch over(size), under(size);
  BernsteinCoefficients(divisorDegreeX, divisorDegreeY, d, raisedX, raisedY, x, y, under.Data());
  for (int i = 0; i < size; ++i) {
    if (!(under.Data()[i] > 0.0)) return false;
  }
  BernsteinCoefficients(degreeX, degreeY, c, raisedX, raisedY, x, y, over.Data());
  for (int i = 0; i < size; ++i) over.Data()[i] /= under.Data()[i];
  range = Hull(over.Data(), size);
  return true;
}

namespace {

// Cosines of the Chebyshev nodes: value k * nodes + i is T(k) at node i.
template <int N>
const std::array<double, N * N>& GetChebyshevValues() {
  static const std::array<double, N* N> values = [] {
    std::array<double, N * N> table;
    for (int k = 0; k < N; ++k) {
      for (int i = 0; i < N; ++i) table[k * N + i] = std::cos(QelPI * k * (2 * i + 1) / (2 * N));
    }
    return table;
  }();
  return values;
}

// The coefficients of the powers of s in T(k): row k.
constexpr auto kChebyshevPowers = [] {
  constexpr int n = QelChebyshevModel::kMaxNodes;
  std::array<double, n * n> table{};
  table[0] = table[n + 1] = 1.0;
  for (int k = 2; k < n; ++k) {
    for (int m = 0; m <= k; ++m) {
      table[k * n + m] = (m > 0 ? 2 * table[(k - 1) * n + m - 1] : 0.0) - table[(k - 2) * n + m];
    }
  }
  return table;
}();

}  // namespace

QelChebyshevModel::QelChebyshevModel(int nodes, const QelMathInterval& x, const QelMathInterval& y)
    : _nodes(nodes) {
  const double* cosines = nodes == 8 ? GetChebyshevValues<8>().data() : GetChebyshevValues<16>().data();
  for (int i = 0; i < nodes; ++i) {
    const double s = cosines[nodes + i];
    _x[i] = 0.5 * (x.GetLow() + x.GetHigh()) + 0.5 * s * (x.GetHigh() - x.GetLow());
    _y[i] = 0.5 * (y.GetLow() + y.GetHigh()) + 0.5 * s * (y.GetHigh() - y.GetLow());
  }
}

void QelChebyshevModel::Fit(const double* samples) {
  const int n = _nodes;
  const double* cosines = n == 8 ? GetChebyshevValues<8>().data() : GetChebyshevValues<16>().data();
  double half[kMaxNodes * kMaxNodes], chebyshev[kMaxNodes * kMaxNodes];
  // First over the ordinates, then over the abscissae.
  for (int i = 0; i < n; ++i) {
    for (int l = 0; l < n; ++l) {
      double sum = 0.0;
      for (int j = 0; j < n; ++j) sum += samples[i * n + j] * cosines[l * n + j];
      half[i * n + l] = sum * (l ? 2.0 : 1.0) / n;
    }
  }
  _discardedX = _discardedY = 0.0;
  for (int k = 0; k < n; ++k) {
    for (int l = 0; l < n; ++l) {
      double sum = 0.0;
      for (int i = 0; i < n; ++i) sum += half[i * n + l] * cosines[k * n + i];
      chebyshev[k * n + l] = sum *= (k ? 2.0 : 1.0) / n;
      if (k >= n - 2) _discardedX += std::abs(sum);
      if (l >= n - 2) _discardedY += std::abs(sum);
    }
  }
  // The same in powers: again one variable after the other.
  for (int k = 0; k < n; ++k) {
    for (int m = 0; m < n; ++m) {
      double sum = 0.0;
      for (int l = m; l < n; ++l) sum += chebyshev[k * n + l] * kChebyshevPowers[l * kMaxNodes + m];
      half[k * n + m] = sum;
    }
  }
  for (int p = 0; p < n; ++p) {
    for (int m = 0; m < n; ++m) {
      double sum = 0.0;
      for (int k = p; k < n; ++k) sum += half[k * n + m] * kChebyshevPowers[k * kMaxNodes + p];
      _coefficients[p * n + m] = sum;
    }
  }
}

double QelChebyshevModel::Eval(double x, double y) const {
  double f = 0.0;
  for (int k = _nodes - 1; k >= 0; --k) {
    double row = 0.0;
    for (int l = _nodes - 1; l >= 0; --l) row = row * y + _coefficients[k * _nodes + l];
    f = f * x + row;
  }
  return f;
}

QelMathInterval QelChebyshevModel::GetRange(const QelImagePrecision& precision) const {
  const QelMathInterval unit(-1.0, 1.0);
  const int degree = _nodes - 1;
  const auto enclose = [&](const QelMathInterval& x, const QelMathInterval& y) {
    return QelPolynomialRange(degree, degree, _coefficients, x, y);
  };
  const auto value = [this](double x, double y) { return Eval(x, y); };
  return QelRefineImage(unit, unit, enclose(unit, unit), precision, value, enclose);
}
