/*
 * Evaluates a polynomial of two variables from one block of coefficients, in which row k holds the
 * powers of y - _shiftY that go with the k-th power of x - _shiftX. Single points go straight to
 * the kernels, while grids first reduce the polynomial to one in y for each x, so that the work in
 * x is done once per line. Derivatives are bounded by differentiating the coefficients and
 * bounding the result. Derivatives, isoparametric curves and combinations are new functions that
 * keep the shifts, so nothing is expanded about zero.
 */
#include "platform/functions/QelMathPolynomXY.h"

#include <algorithm>
#include <cmath>

#include "platform/functions/QelMathImageXY.h"
#include "platform/functions/QelMathPolynomKernelXY.h"
#include "platform/functions/QelMathPolynomX.h"
#include "platform/functions/QelWithOrder.h"

QelMathPolynomXY::QelMathPolynomXY(int degreeX, int degreeY)
    : _degreeX(degreeX), _degreeY(degreeY), _coefficients((degreeX + 1) * (degreeY + 1)) {}

// Needs (degreeX + 1) * (degreeY + 1) coefficients. With degrees 1 and 2 a row has three entries,
// and c[1 * 3 + 1] = c[4] belongs to the product of both first powers.
QelMathPolynomXY::QelMathPolynomXY(int degreeX, int degreeY, const double* coefficients, double shiftX,
                                   double shiftY)
    : _degreeX(degreeX),
      _degreeY(degreeY),
      _shiftX(shiftX),
      _shiftY(shiftY),
      _coefficients((degreeX + 1) * (degreeY + 1), coefficients) {}

void QelMathPolynomXY::SetCoefficients(const double* coefficients) {
  std::copy_n(coefficients, _coefficients.Size(), _coefficients.Data());
  Touch();
}

// Moves the surface along x, as the coefficients stay unchanged.
void QelMathPolynomXY::SetShiftX(double shift) {
  _shiftX = shift;
  Touch();
}

void QelMathPolynomXY::SetShiftY(double shift) {
  _shiftY = shift;
  Touch();
}

bool QelMathPolynomXY::IsOption(int option) const { return (option & ~QelMathAllOptions) == 0; }

// Points

double QelMathPolynomXY::Eval(double x, double y) const {
  double f;
  QelEvalPolynom<0>(_degreeX, _degreeY, _coefficients.Data(), x - _shiftX, y - _shiftY, &f);
  return f;
}

// Order 2 writes six values: f, fx, fy, fxx, fxy, fyy. QelWithOrder turns the run-time order into
// the constant that the kernel template needs.
void QelMathPolynomXY::EvalOrders(double x, double y, int order, double* out) const {
  const double u = x - _shiftX, v = y - _shiftY;
  QelWithOrder(order,
               [&](auto k) { QelEvalPolynom<k>(_degreeX, _degreeY, _coefficients.Data(), u, v, out); });
}

// Grids

namespace {

// One line of a grid, x being fixed: the polynomials in y that f and its derivatives in x are there.
class GridLine {
 public:
  // The rows have a fixed size, so that a line needs no allocation; the grid functions leave
  // higher degrees in y to the base class. The degree in x is not limited, since it is used up in
  // the constructor.
  static constexpr int kMaxDegree = 30;

  GridLine(int degreeX, int degreeY, const double* c, double x, int order) : _degree(degreeY), _order(order) {
    for (int l = 0; l <= degreeY; ++l) {
      double p0 = 0, p1 = 0, p2 = 0;
      // Horner's scheme with derivatives; p2 and p1 go first because they need the previous p1 and
      // p0. For x^2 at 3 it ends with p0 = 9, p1 = 6 and p2 = 1, half the second derivative, hence
      // the factor 2 below.
      for (int k = degreeX; k >= 0; --k) {
        p2 = p2 * x + p1;
        p1 = p1 * x + p0;
        p0 = p0 * x + c[k * (degreeY + 1) + l];
      }
      _rows[0][l] = p0;
      _rows[1][l] = p1;
      _rows[2][l] = 2 * p2;
    }
  }

  // The results at y, to the place k of the outputs that the mask asks for.
  void Eval(double y, int mask, int k, double* f, double* fx, double* fy, double* fxx, double* fxy,
            double* fyy) const {
    double p[3], q[2] = {0, 0}, r = 0;  // value, slope and half the second derivative in y
    // Only the rows up to _order are loaded, so the mask must not ask for more than the order
    // given to the constructor.
    for (int i = 0; i <= _order; ++i) p[i] = _rows[i][_degree];
    for (int l = _degree - 1; l >= 0; --l) {
      // r, q and p must be updated in this order, each from the previous state of the next. q[0]
      // becomes fy and q[1], the slope of the row for fx, becomes fxy. At order 0 this is skipped,
      // as p[1] has no value then.
      if (_order > 0) {
        r = r * y + q[0];
        q[0] = q[0] * y + p[0];
        q[1] = q[1] * y + p[1];
      }
      for (int i = 0; i <= _order; ++i) p[i] = p[i] * y + _rows[i][l];
    }
    if (mask & QelMathValue) f[k] = p[0];
    if (mask & QelMathFirstDeriv) {
      fx[k] = p[1];
      fy[k] = q[0];
    }
    if (mask & QelMathSecondDeriv) {
      fxx[k] = p[2];
      fxy[k] = q[1];
      fyy[k] = 2 * r;
    }
  }

 private:
  int _degree, _order;
  double _rows[3][kMaxDegree + 1];
};

}  // namespace

void QelMathPolynomXY::Eval(const QelMathIntervalND& box, const int* counts, int mask, double* f, double* fx,
                            double* fy, double* fxx, double* fxy, double* fyy) const {
  if (_degreeY > GridLine::kMaxDegree) {
    return QelMathKernelXY::Eval(box, counts, mask, f, fx, fy, fxx, fxy, fyy);
  }
  if (counts[0] < 1 || counts[1] < 1) return;
  // k runs through the outputs with y fastest: sample (i, j) lands at i * counts[1] + j.
  for (int i = 0, k = 0; i < counts[0]; ++i) {
    const double x = QelMathSample(box[0].GetLow(), box[0].GetHigh(), i, counts[0]);
    const GridLine line(_degreeX, _degreeY, _coefficients.Data(), x - _shiftX, QelMathHighestOrder(mask));
    for (int j = 0; j < counts[1]; ++j, ++k) {
      const double y = QelMathSample(box[1].GetLow(), box[1].GetHigh(), j, counts[1]);
      line.Eval(y - _shiftY, mask, k, f, fx, fy, fxx, fxy, fyy);
    }
  }
}

void QelMathPolynomXY::EvalGrid(int nX, const double* xs, int nY, const double* ys, int mask, double* f,
                                double* fx, double* fy) const {
  if (_degreeY > GridLine::kMaxDegree) return QelMathKernelXY::EvalGrid(nX, xs, nY, ys, mask, f, fx, fy);
  // Second derivatives have no outputs here and the line gets null for them, so a request for them
  // must not reach it.
  mask &= 3;
  for (int i = 0, k = 0; i < nX; ++i) {
    const GridLine line(_degreeX, _degreeY, _coefficients.Data(), xs[i] - _shiftX, QelMathHighestOrder(mask));
    for (int j = 0; j < nY; ++j, ++k) {
      line.Eval(ys[j] - _shiftY, mask, k, f, fx, fy, nullptr, nullptr, nullptr);
    }
  }
}

// Derivatives and boxes

namespace {

// A derivative of a polynomial: its coefficients in `out`, its degrees in place of the given ones.
void Differentiate(int orderX, int orderY, int& degreeX, int& degreeY, const double* c, double* out) {
  // The row length of the source is kept before the degrees shrink; the rows of `out` are shorter
  // and packed without gaps.
  const int width = degreeY + 1;
  degreeX -= orderX;
  degreeY -= orderY;
  // Differentiated more often than the degree allows, the polynomial is the constant 0, which
  // still needs one coefficient.
  if (degreeX < 0 || degreeY < 0) {
    degreeX = degreeY = 0;
    out[0] = 0.0;
    return;
  }
  // The product (power + order) * ... * (power + 1), where power is the exponent after
  // differentiation. For the second derivative of x^3, power is 1 and order 2, which gives 3 * 2 =
  // 6.
  const auto factor = [](int power, int order) {
    double product = 1.0;
    for (int i = 0; i < order; ++i) product *= power + order - i;
    return product;
  };
  for (int k = 0; k <= degreeX; ++k) {
    for (int l = 0; l <= degreeY; ++l) {
      out[k * (degreeY + 1) + l] =
          c[(k + orderX) * width + l + orderY] * factor(k, orderX) * factor(l, orderY);
    }
  }
}

}  // namespace

QelMathInterval QelMathPolynomXY::EvalInterval(const QelMathInterval& x, const QelMathInterval& y, int orderX,
                                               int orderY) const {
  return EvalInterval(_degreeX, _degreeY, _coefficients.Data(), x - _shiftX, y - _shiftY, orderX, orderY);
}

QelMathInterval QelMathPolynomXY::EvalInterval(int degreeX, int degreeY, const double* coefficients,
                                               const QelMathInterval& u, const QelMathInterval& v, int orderX,
                                               int orderY) {
  // Without a derivative the coefficients can be bounded as they are, with no copy.
  if (orderX + orderY == 0) return QelPolynomialRange(degreeX, degreeY, coefficients, u, v);
  // Sized by the given degrees, which the next line then lowers to those of the derivative.
  QelMathSmallArray<double, 31 * 31> derivative((degreeX + 1) * (degreeY + 1));
  Differentiate(orderX, orderY, degreeX, degreeY, coefficients, derivative.Data());
  return QelPolynomialRange(degreeX, degreeY, derivative.Data(), u, v);
}

QelMathInterval QelMathPolynomXY::ComputeImage(const QelMathInterval& x, const QelMathInterval& y,
                                               const QelTolerance& tolerance,
                                               const QelMathAttrScaleOption* scale) const {
  return RComputeOptimalImage(x, y, Eval(x, y, tolerance), tolerance, scale);
}

// Derived functions

namespace {

// The shifts carry over unchanged, because differentiating a power of x - shift leaves the shift
// alone. The caller owns the new function.
QelMathFunctionXY* CreateDerivative(const QelMathPolynomXY& f, int orderX, int orderY) {
  int degreeX = f.GetDegreeX(), degreeY = f.GetDegreeY();
  QelMathSmallArray<double, 16> c((degreeX + 1) * (degreeY + 1));
  Differentiate(orderX, orderY, degreeX, degreeY, f.GetCoefficients(), c.Data());
  return new QelMathPolynomXY(degreeX, degreeY, c.Data(), f.GetShiftX(), f.GetShiftY());
}

}  // namespace

QelMathFunctionXY* QelMathPolynomXY::CreateDerivX() const { return CreateDerivative(*this, 1, 0); }

QelMathFunctionXY* QelMathPolynomXY::CreateDerivY() const { return CreateDerivative(*this, 0, 1); }

QelMathFunctionX* QelMathPolynomXY::CreateIsoparX(double x) const {
  QelMathSmallArray<double, 16> c(_degreeY + 1);
  // Horner's scheme in x on whole rows, starting from zeros; what remains is a polynomial in y
  // about _shiftY. For x * y at x = 2 without shifts, c goes from {0, 1} to {0, 2}, which is 2y.
  for (int k = _degreeX; k >= 0; --k) {
    for (int l = 0; l <= _degreeY; ++l) c[l] = c[l] * (x - _shiftX) + _coefficients[k * (_degreeY + 1) + l];
  }
  return new QelMathPolynomX(_degreeY, c.Data(), _shiftY);
}

QelMathFunctionX* QelMathPolynomXY::CreateIsoparY(double y) const {
  QelMathSmallArray<double, 16> c(_degreeX + 1);
  // Here each row is summed up in y on its own and gives one coefficient of the polynomial in x,
  // about _shiftX.
  for (int k = 0; k <= _degreeX; ++k) {
    for (int l = _degreeY; l >= 0; --l) c[k] = c[k] * (y - _shiftY) + _coefficients[k * (_degreeY + 1) + l];
  }
  return new QelMathPolynomX(_degreeX, c.Data(), _shiftX);
}

QelMathFunctionXY* QelMathPolynomXY::Duplicate() const { return new QelMathPolynomXY(*this); }

QelMathFunctionXY* QelMathPolynomXY::DeepDuplicateWithTol(const QelTolerance*) const { return Duplicate(); }

// Answers null unless all functions are polynomials with exactly the same shifts, since only then
// can coefficients be added one by one. This function itself doesn't take part unless it is in the
// list. With n = 0 the result is the constant alone.
QelMathFunctionXY* QelMathPolynomXY::FormalCombination(int n, const QelMathFunctionXY* const* functions,
                                                       const double* coefficients, double constant) const {
  int degreeX = 0, degreeY = 0;
  double shiftX = 0.0, shiftY = 0.0;
  for (int i = 0; i < n; ++i) {
    const auto* polynomial = dynamic_cast<const QelMathPolynomXY*>(functions[i]);
    if (!polynomial) return nullptr;
    if (i == 0) {
      shiftX = polynomial->_shiftX;
      shiftY = polynomial->_shiftY;
    }
    if (polynomial->_shiftX != shiftX || polynomial->_shiftY != shiftY) return nullptr;
    degreeX = std::max(degreeX, polynomial->_degreeX);
    degreeY = std::max(degreeY, polynomial->_degreeY);
  }
  QelMathSmallArray<double, 16> c((degreeX + 1) * (degreeY + 1));
  for (int i = 0; i < n; ++i) {
    // The first loop has checked every type, so the static cast holds.
    const auto& p = static_cast<const QelMathPolynomXY&>(*functions[i]);
    for (int k = 0; k <= p._degreeX; ++k) {
      for (int l = 0; l <= p._degreeY; ++l) {
        // Each polynomial has its own row length: with degree 1 in y going into degree 2, entry k
        // * 2 + l is added at k * 3 + l.
        c[k * (degreeY + 1) + l] += coefficients[i] * p._coefficients[k * (p._degreeY + 1) + l];
      }
    }
  }
  // The first coefficient belongs to the zeroth powers, so the constant goes there whatever the
  // shifts are.
  c[0] += constant;
  return new QelMathPolynomXY(degreeX, degreeY, c.Data(), shiftX, shiftY);
}

std::size_t QelMathPolynomXY::GetDynamicMemoryBytes() const { return _coefficients.GetDynamicMemoryBytes(); }
