#include "library/SurfaceKvo.m/Offset/QelOffsetSurfaceKvoFunctionXY.h"

#include <algorithm>

#include "platform/functions/QelMathDerivationRulesXY.h"
#include "platform/functions/QelMathRangeMemo.h"

namespace {

QelMathVector AxisOf(int coordinate) {
  QelMathVector axis;
  axis[coordinate] = 1.0;
  return axis;
}

}  // namespace

QelOffsetSurfaceKvoFunctionXY::QelOffsetSurfaceKvoFunctionXY(const Definition& definition,
                                                             const QelMathVector& coefficients,
                                                             double constant, const QelTolerance& tolerance)
    : QelMathFunctionClass({definition.X, definition.Y, definition.Z}, &tolerance),
      _offset(definition.offset),
      _centre(definition.centre),
      _coordinate(-1),
      _coefficients(coefficients),
      _constant(constant) {}

QelOffsetSurfaceKvoFunctionXY::QelOffsetSurfaceKvoFunctionXY(const Definition& definition, int coordinate,
                                                             const QelTolerance& tolerance)
    : QelOffsetSurfaceKvoFunctionXY(definition, AxisOf(coordinate), 0.0, tolerance) {
  _coordinate = coordinate;
}

QelSurfaceEquation QelOffsetSurfaceKvoFunctionXY::CreateXYZ(const Definition& definition,
                                                            const QelTolerance& tolerance) {
  QelSurfaceEquation equation;
  for (int k = 0; k < 3; ++k)
    equation[k] = std::make_unique<QelOffsetSurfaceKvoFunctionXY>(definition, k, tolerance);
  return equation;
}

void QelOffsetSurfaceKvoFunctionXY::EvalOrders(double u, double v, int order, double* out) const {
  if (!IsComplete()) return FillLost(order, out);
  const auto evaluate = [](const void* function, double atU, double atV, int upTo, QelMathVector* S) {
    const auto& self = *static_cast<const QelOffsetSurfaceKvoFunctionXY*>(function);
    double f[10];
    for (int c = 0; c < 3; ++c) {
      QelMathRangeMemo::EvalOrders(*self.Component(c), atU, atV, upTo, f);
      for (int k = 0; k < NumberOfOrders(upTo); ++k) S[k][c] = f[k];
    }
  };
  QelMathVector O[10];
  QelOffsetPatch(evaluate, this, _offset, _centre, GetWorkingTolerance()).EvalOrders(u, v, order, O);
  for (int k = 0; k < NumberOfOrders(order); ++k) out[k] = _coefficients * O[k];
  out[0] += _constant;
}

// --- Over boxes

namespace {

using Orders = QelMathInterval[10];

// Places in the list of derivatives: those of fu and of fv, in the order of those of f.
constexpr int kAlongU[] = {1, 3, 4, 6, 7, 8}, kAlongV[] = {2, 4, 5, 7, 8, 9};

// A component of Su x Sv up to the second order, from two coordinates up to the third.
void MultiplyTangents(int order, const Orders& a, const Orders& b, Orders& out) {
  const int count = QelMathFunctionXY::NumberOfOrders(order);
  QelMathInterval au[6], av[6], bu[6], bv[6], first[10], second[10];
  for (int k = 0; k < count; ++k) {
    au[k] = a[kAlongU[k]];
    av[k] = a[kAlongV[k]];
    bu[k] = b[kAlongU[k]];
    bv[k] = b[kAlongV[k]];
  }
  QelMathProductOrdersXY(order, au, bv, first);
  QelMathProductOrdersXY(order, bu, av, second);
  for (int k = 0; k < count; ++k) out[k] = first[k] - second[k];
}

}  // namespace

QelMathInterval QelOffsetSurfaceKvoFunctionXY::EvalInterval(const QelMathInterval& u,
                                                            const QelMathInterval& v, int orderU,
                                                            int orderV) const {
  const int order = orderU + orderV, place = NumberOfOrders(order - 1) + orderV;
  if (!IsComplete() || order > 2) return QelMathWholeLine();
  Orders S[3], M[3], N[3];
  for (int c = 0; c < 3; ++c) {
    for (int n = 1; n <= order + 1; ++n) {
      for (int inV = 0; inV <= n; ++inV)
        S[c][NumberOfOrders(n - 1) + inV] = EvalComponent(c, u, v, n - inV, inV);
    }
    if (order == 0 && _coefficients[c] != 0.0) S[c][0] = EvalComponent(c, u, v, 0, 0);
  }
  for (int c = 0; c < 3; ++c) MultiplyTangents(order, S[(c + 1) % 3], S[(c + 2) % 3], M[c]);

  const bool canVanish = std::all_of(M, M + 3, [](const Orders& m) { return m[0].IsContaining(0.0); });
  if (!canVanish) QelMathUnitVectorOrdersXY(order, M, N);
  QelMathInterval sum(0.0, 0.0);
  for (int c = 0; c < 3; ++c) {
    if (_coefficients[c] == 0.0) continue;
    if (canVanish) N[c][place] = QelMathWholeLine();
    if (order == 0) N[c][0].SetToIntersection(QelMathInterval(N[c][0]), {-1.0, 1.0});
    sum = sum + _coefficients[c] * (S[c][place] + _offset * N[c][place]);
  }
  return order == 0 ? sum + _constant : sum;
}

// --- Copies

QelMathFunctionXY* QelOffsetSurfaceKvoFunctionXY::Duplicate() const {
  return new QelOffsetSurfaceKvoFunctionXY(*this);
}

QelMathFunctionXY* QelOffsetSurfaceKvoFunctionXY::FormalCombination(int n,
                                                                    const QelMathFunctionXY* const* functions,
                                                                    const double* coefficients,
                                                                    double constant) const {
  const Definition own = GetDefinition();
  QelMathVector sum;
  for (int i = 0; i < n; ++i) {
    const auto* const function = dynamic_cast<const QelOffsetSurfaceKvoFunctionXY*>(functions[i]);
    if (!function) return nullptr;
    const Definition other = function->GetDefinition();
    if (other.X != own.X || other.Y != own.Y || other.Z != own.Z || other.offset != own.offset ||
        other.centre.u != own.centre.u || other.centre.v != own.centre.v)
      return nullptr;
    sum += coefficients[i] * function->_coefficients;
    constant += coefficients[i] * function->_constant;
  }
  return new QelOffsetSurfaceKvoFunctionXY(own, sum, constant, GetWorkingTolerance());
}
