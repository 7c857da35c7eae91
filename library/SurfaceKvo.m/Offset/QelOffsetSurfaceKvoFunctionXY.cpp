#include "library/SurfaceKvo.m/Offset/QelOffsetSurfaceKvoFunctionXY.h"

#include <algorithm>
#include <cmath>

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

// The three components of a tangent, each with its derivatives up to the second.
struct QelOffsetSurfaceKvoFunctionXY::Tangent {
  QelMathInterval orders[3][6];

  double GetGreatest() const {
    double greatest = 0.0;
    for (const auto& component : orders)
      greatest = std::max({greatest, std::abs(component[0].GetLow()), std::abs(component[0].GetHigh())});
    return greatest;
  }

  // This one x another, up to the order.
  void Multiply(int order, const Tangent& other, QelMathInterval (&out)[3][10]) const {
    for (int c = 0; c < 3; ++c) {
      const int next = (c + 1) % 3, last = (c + 2) % 3;
      QelMathInterval first[6], second[6];
      QelMathProductOrdersXY(order, orders[next], other.orders[last], first);
      QelMathProductOrdersXY(order, orders[last], other.orders[next], second);
      for (int k = 0; k < NumberOfOrders(order); ++k) out[c][k] = first[k] - second[k];
    }
  }
};

// Su, or Sv, or its derivative across its own direction.
QelOffsetSurfaceKvoFunctionXY::Tangent QelOffsetSurfaceKvoFunctionXY::EvalTangent(
    bool isAlongU, const QelMathInterval& u, const QelMathInterval& v, int across, int order) const {
  Tangent tangent;
  for (int c = 0; c < 3; ++c) {
    for (int n = 0; n <= order; ++n) {
      for (int inV = 0; inV <= n; ++inV)
        tangent.orders[c][NumberOfOrders(n - 1) + inV] =
            EvalComponent(c, u, v, n - inV + (isAlongU ? 1 : across), inV + (isAlongU ? across : 1));
    }
  }
  return tangent;
}

namespace {

bool CanVanish(const QelMathInterval (&M)[3][10]) {
  return std::all_of(M, M + 3, [](const auto& component) { return component[0].IsContaining(0.0); });
}

// Whether the vector can become so short beside its greatest length that its direction turns about within a
// small part of the box.
bool CanTurnAbout(const QelMathInterval (&M)[3][10]) {
  const QelMathInterval squares = square(M[0][0]) + square(M[1][0]) + square(M[2][0]);
  return squares.GetLow() < 0.01 * squares.GetHigh();
}

}  // namespace

// Su x Sv. Where a side of the box is one point of the surface, the tangent along the side vanishes there
// like a power of the distance from it, and this alone doesn't tell where the normals point. The mean of the
// tangent's derivative of that order, which is a tangent again, then takes its place.
bool QelOffsetSurfaceKvoFunctionXY::EvalNormal(const QelMathInterval& u, const QelMathInterval& v, int order,
                                               QelMathInterval (&M)[3][10]) const {
  const Tangent tangents[] = {EvalTangent(true, u, v, 0, order), EvalTangent(false, u, v, 0, order)};
  tangents[0].Multiply(order, tangents[1], M);
  if (!CanVanish(M)) return true;
  // A point takes less than a whole side, and tells of most sides that they have a length.
  const auto hasLength = [&](bool isAlongU, double end, double greatest) {
    const QelMathInterval& along = isAlongU ? u : v;
    const double middle = 0.5 * (along.GetLow() + along.GetHigh());
    double length = 0.0;
    for (int c = 0; c < 3; ++c) {
      double f[3];
      QelMathRangeMemo::EvalOrders(*Component(c), isAlongU ? middle : end, isAlongU ? end : middle, 1, f);
      length = std::max(length, std::abs(f[isAlongU ? 1 : 2]));
    }
    return length > 1e-10 * greatest;
  };
  for (const bool isAlongU : {true, false}) {
    const QelMathInterval& across = isAlongU ? v : u;
    const Tangent& other = tangents[isAlongU ? 1 : 0];
    const double greatest = tangents[isAlongU ? 0 : 1].GetGreatest();
    for (const double end : {across.GetLow(), across.GetHigh()}) {
      if (hasLength(isAlongU, end, greatest)) continue;
      const QelMathInterval side(end, end);
      for (int power = 1; order + power <= 2; ++power) {
        const Tangent atSide = EvalTangent(isAlongU, isAlongU ? u : side, isAlongU ? side : v, power - 1, 0);
        if (!(atSide.GetGreatest() * std::pow(across.GetLength(), power - 1) <= 1e-10 * greatest)) break;
        Tangent mean = EvalTangent(isAlongU, u, v, power, order);
        // When the place moves across, what the mean is taken from moves half as far.
        for (auto& component : mean.orders) component[isAlongU ? 2 : 1] = 0.5 * component[isAlongU ? 2 : 1];
        // The distance from the last side is negative, as its odd powers are.
        const bool isReversed = end == across.GetHigh() && power == 1;
        isAlongU == isReversed ? other.Multiply(order, mean, M) : mean.Multiply(order, other, M);
        if (!CanVanish(M)) return true;
      }
    }
  }
  return false;
}

QelMathInterval QelOffsetSurfaceKvoFunctionXY::EvalInterval(const QelMathInterval& u,
                                                            const QelMathInterval& v, int orderU,
                                                            int orderV) const {
  const int order = orderU + orderV, place = NumberOfOrders(order - 1) + orderV;
  if (!IsComplete() || order > 2) return QelMathWholeLine();
  // The normal's direction alone takes less, and often tells already that its derivatives have no bounds.
  QelMathInterval M[3][10], N[3][10];
  const bool isKnown =
      EvalNormal(u, v, 0, M) && (order == 0 || (!CanTurnAbout(M) && EvalNormal(u, v, order, M)));
  if (!isKnown && order > 0) return QelMathWholeLine();
  if (isKnown) QelMathUnitVectorOrdersXY(order, M, N);
  QelMathInterval sum(0.0, 0.0);
  for (int c = 0; c < 3; ++c) {
    if (_coefficients[c] == 0.0) continue;
    if (!isKnown) N[c][0] = {-1.0, 1.0};
    if (order == 0) N[c][0].SetToIntersection(QelMathInterval(N[c][0]), {-1.0, 1.0});
    sum = sum + _coefficients[c] * (EvalComponent(c, u, v, orderU, orderV) + _offset * N[c][place]);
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
