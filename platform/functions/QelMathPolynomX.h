#pragma once

#include "platform/functions/QelMathFunctionClass.h"
#include "platform/functions/QelMathHorner.h"
#include "platform/functions/QelMathKernelX.h"
#include "platform/functions/QelMathSmallArray.h"

// A polynomial: the sum of c[i] * (x - origin)^i, of degree 0 to 255. It is never expanded about a far-away
// zero: an origin near the arc keeps all digits.
class QEL_EXPORT QelMathPolynomX : public QelMathFunctionClass<QelMathPolynomX, QelMathKernelX> {
 public:
  static constexpr QelMathFunctionInfo kInfo{"QelMathPolynomX", 10, 10};
  static constexpr int kMaxDegree = 255;

  explicit QelMathPolynomX(int degree);  // zero everywhere
  QelMathPolynomX(int degree, const double* coefficients, double origin = 0.0);
  // The Hermite polynomial on the domain: degree 3 takes value and slope at each end, degree 5 the second
  // derivative too. The last argument is not used.
  QelMathPolynomX(int degree, const QelMathInterval& domain, const double* start, const double* end, int);
  QelMathPolynomX(const QelMathPolynomX&) = default;

  int GetDegree() const { return _coefficients.Size() - 1; }
  const double* GetCoefficients() const { return _coefficients.Data(); }
  double GetOrigin() const { return _origin; }

  // Changes in place. All but the last allocate only when the degree rises beyond 7.
  void SetCoefficients(const double* coefficients);
  void SetOrigin(double origin);
  void Set(const QelMathPolynomX& p, double factor);  // this = factor * p
  void Add(const QelMathPolynomX& p, double factor);  // this += factor * p
  void ApplyScalingOnVariable(double factor);         // p(x) becomes p(factor * x)

  // The derivative, written into `out` with its degree and origin.
  void FirstDeriv(QelMathPolynomX& out) const;
  // p(factor * x + offset) as a new polynomial, without expansion.
  QelMathPolynomX* FormalLinearChangeVariable(double factor, double offset) const;
  // p(value + slope * (x - at)), the same way.
  QelMathPolynomX* ComposeWithLine(double value, double slope, double at) const;

  using QelMathKernelX::Eval;
  bool IsOption(int option) const override;
  double Eval(double x) const override;
  void Eval(double x, int options, double* f, double* d1, double* d2) const override;
  void EvalOrders(double x, int order, double* out) const override;
  // The function as a polynomial whose class evaluates as this one does; null for any other.
  static const QelMathPolynomX* AsPlain(const QelMathFunctionX* f);
  // The same without a virtual call, for plain polynomials.
  template <int Order>
  void EvalHere(double x, double* out) const {
    const double* const c = _coefficients.Inside();
    const double w = x - _origin;
    switch (GetDegree()) {  // those of curves written out
      case 1:
        return QelMathHorner<Order>(c, 1, w, out);
      case 3:
        return QelMathHorner<Order>(c, 3, w, out);
      case 5:
        return QelMathHorner<Order>(c, 5, w, out);
      default:
        return QelMathHorner<Order>(GetCoefficients(), GetDegree(), w, out);
    }
  }
  void EvalBatch(int count, const double* x, int options, double* f, double* d1, double* d2) const override;
  QelMathInterval EvalInterval(const QelMathInterval& x, int order) const override;
  // The same for the polynomial with these coefficients of the powers of w.
  static QelMathInterval EvalInterval(int degree, const double* coefficients, const QelMathInterval& w,
                                      int order);
  QelMathInterval ComputeOptimalImage(const QelMathInterval& x, const QelTolerance& tolerance,
                                      const QelMathAttrScaleOption* scale = nullptr) const override;
  // Where the derivative changes its sign or is exactly zero on the interval, in increasing order; at most as
  // many as the degree.
  int FindStationaryPoints(const QelMathInterval& x, double* points) const;

  QelMathFunctionX* Duplicate() const override;
  QelMathFunctionX* CreateDeriv() const override;
  QelMathFunctionX* FormalCombination(int n, const QelMathFunctionX* const* functions,
                                      const double* coefficients, double constant) const override;
  std::size_t GetDynamicMemoryBytes() const override;

  using QelMathFunctionGeneral::Stream;
  void Stream(QelMathStream& stream, const char* label) const override;

 protected:
  // For the classes whose name fixes the degree; null coefficients are 0.
  enum FixedDegree : int {};
  QelMathPolynomX(FixedDegree degree, const double* coefficients, double origin);

 private:
  // Lower degrees fit in a fixed one; a higher one is refused with an internal error.
  void SetDegree(int degree);

  QelMathSmallArray<double, 8> _coefficients;
  double _origin = 0.0;
  bool _isDegreeFixed = false;
};
