#include "platform/functions/QelMathNormal.h"

#include <algorithm>
#include <cmath>

#include "platform/functions/QelMathFunctionXY.h"
#include "platform/mathematics/QelTolerance.h"

// S, then its derivatives by growing order, and by growing order in v within one.
struct QelMathNormal::Surface {
  QelMathVector derivative[10];
  const QelMathVector& operator()(int orderU, int orderV) const {
    const int n = orderU + orderV;
    return derivative[n * (n + 1) / 2 + orderV];
  }
};

QelMathNormal::QelMathNormal(const QelTolerance& tolerance) : _tolerance(&tolerance) {}

QelMathNormal::QelMathNormal(const QelMathFunctionXY* X, const QelMathFunctionXY* Y,
                             const QelMathFunctionXY* Z, double centreU, double centreV,
                             const QelTolerance& tolerance, QelSoftwareConfiguration*)
    : _x(X), _y(Y), _z(Z), _centre{centreU, centreV, 0.0, 0.0}, _tolerance(&tolerance) {}

QelMathNormal::QelMathNormal(Evaluator evaluate, const void* surface, const Centre& centre,
                             const QelTolerance& tolerance)
    : _evaluate(evaluate), _surface(surface), _centre(centre), _tolerance(&tolerance) {}

bool QelMathNormal::EvalRegular(const QelMathVector* S, int order, QelMathVector* out,
                                const QelMathVector* normal) {
  const QelMathVector &Su = S[1], &Sv = S[2], M = Su ^ Sv;
  // Comparable and not parallel, whatever the size of the model.
  const double a = Su.SquareNorm(), b = Sv.SquareNorm(), square = M.SquareNorm();
  if (!(std::min(a, b) > 1e-18 * std::max(a, b) && square > 1e-14 * a * b)) return false;
  const double perM = 1 / (normal ? M * *normal : std::sqrt(square));
  const QelMathVector N = out[0] = normal ? *normal : perM * M;
  if (order < 1) return true;
  const QelMathVector &Suu = S[3], &Suv = S[4], &Svv = S[5];
  const QelMathVector Mu = (Suu ^ Sv) + (Su ^ Suv), Mv = (Suv ^ Sv) + (Su ^ Svv);
  const double p = N * Mu, q = N * Mv;
  const QelMathVector Nu = out[1] = perM * (Mu - p * N);
  const QelMathVector Nv = out[2] = perM * (Mv - q * N);
  if (order < 2) return true;
  const QelMathVector Muu = (S[6] ^ Sv) + 2.0 * (Suu ^ Suv) + (Su ^ S[7]);
  const QelMathVector Muv = (S[7] ^ Sv) + (Suu ^ Svv) + (Su ^ S[8]);
  const QelMathVector Mvv = (S[8] ^ Sv) + 2.0 * (Suv ^ Svv) + (Su ^ S[9]);
  out[3] = perM * (Muu - (N * Muu + Nu * Mu) * N - 2.0 * p * Nu);
  out[4] = perM * (Muv - (N * Muv + Nv * Mu) * N - p * Nv - q * Nu);
  out[5] = perM * (Mvv - (N * Mvv + Nv * Mv) * N - 2.0 * q * Nv);
  return true;
}

void QelMathNormal::Fetch(double u, double v, int order, Surface& S) const {
  if (_evaluate) return _evaluate(_surface, u, v, order, S.derivative);
  const QelMathFunctionXY* const functions[3] = {_x, _y, _z};
  for (int c = 0; c < 3; ++c) {
    double f[10];
    functions[c]->EvalOrders(u, v, order, f);
    for (int k = 0; k < QelMathFunctionXY::NumberOfOrders(order); ++k) S.derivative[k][c] = f[k];
  }
}

namespace {

// How far a patch goes on in one direction from a value, towards its centre.
double GetWay(double value, double centre, double reach) {
  const double way = std::max(reach, std::abs(centre - value));
  return way > 0.0 ? std::copysign(way, centre - value) : 1.0;
}

// How far it goes on the other way; 0 at its ends.
double GetWayBack(double value, double centre, double reach) {
  const double way = reach - std::abs(centre - value);
  return way > 1e-3 * reach ? -std::copysign(way, centre - value) : 0.0;
}

}  // namespace

// How wide the patch were if it went on as it does here: the height of the parallelogram of both ways, on the
// longer one. The direction of Su x Sv is lost when this is rounding alone.
double QelMathNormal::GetSquareWidth(double u, double v, const QelMathVector& Su,
                                     const QelMathVector& Sv) const {
  const double wayU = GetWay(u, _centre.u, _centre.reachU), wayV = GetWay(v, _centre.v, _centre.reachV);
  const double longer = std::max(wayU * wayU * Su.SquareNorm(), wayV * wayV * Sv.SquareNorm());
  return longer > 0.0 ? wayU * wayU * wayV * wayV * (Su ^ Sv).SquareNorm() / longer : 0.0;
}

// Whether a side of the patch ends here that is a point but for the rounding of its data, below the
// resolution, so that N has the direction of that rounding: it doesn't go on from places a little further
// inside. The patch is much wider there; one that is small everywhere has the shape that it has.
bool QelMathNormal::IsRoughTip(double u, double v, double width, const QelMathVector& N) const {
  const double resolution = _tolerance->GetLengthResolution();
  if (width > resolution) return false;
  Surface S;
  const double wayU = GetWay(u, _centre.u, _centre.reachU), wayV = GetWay(v, _centre.v, _centre.reachV);
  // Su or Sv alone can vanish at a corner, where the side only comes to rest.
  const auto isPoint = [&](bool isAlongU) {
    Fetch(isAlongU ? _centre.u : u, isAlongU ? v : _centre.v, 1, S);
    return (isAlongU ? wayU * S(1, 0) : wayV * S(0, 1)).Norm() <= resolution;
  };
  if (!(GetWayBack(u, _centre.u, _centre.reachU) == 0 && isPoint(false)) &&
      !(GetWayBack(v, _centre.v, _centre.reachV) == 0 && isPoint(true)))
    return false;
  const auto fetchAfter = [&](double part) { Fetch(u + part * wayU, v + part * wayV, 1, S); };
  constexpr double kNear = 1e-4, kTurn = 1e-6, kMuch = 100;
  QelMathVector next, afterNext;
  fetchAfter(kNear);
  EvalRegular(S.derivative, 0, &next);
  fetchAfter(2 * kNear);
  EvalRegular(S.derivative, 0, &afterNext);
  if ((2 * next - afterNext - N).SquareNorm() < kTurn * kTurn) return false;
  fetchAfter(0.5);
  return GetSquareWidth(u, v, S(1, 0), S(0, 1)) > kMuch * kMuch * width * width;
}

// N and its derivatives at a place, from others on the way to the centre, at even steps: polynomials through
// them go on to the place. Long steps miss the shape, short ones lead to where all is rounding.
class QelMathNormal::Limit {
 public:
  // The rounding is that of lengths on the patch.
  Limit(const QelMathNormal& normal, double u, double v, int order, double rounding)
      : _normal(normal),
        _u(u),
        _v(v),
        _wayU(GetWay(u, normal._centre.u, normal._centre.reachU)),
        _wayV(GetWay(v, normal._centre.v, normal._centre.reachV)),
        _order(order),
        _rounding(rounding),
        _scales{1.0,           std::abs(_wayU),         std::abs(_wayV),
                _wayU * _wayU, std::abs(_wayU * _wayV), _wayV * _wayV} {}

  // Answers how far N can be off, at most this much; else there is no limit.
  static constexpr double kUnsure = 0.1;
  double Find(QelMathVector* out) {
    constexpr double kLongest = 0.125, kShortest = 1e-5;
    ChooseWay();
    for (int i = 0; i < kCount; ++i) EvalAt((i + 1) * kLongest, _places[i]);
    _nearest = _places[kCount - 1].N[0];
    double errors[] = {kUnsure, HUGE_VAL, HUGE_VAL};
    for (double step = kLongest; step > kShortest && Improve(step, errors, out);) {
      step *= 0.5;
      for (int i = kCount - 1; i > 0; i -= 2) _places[i] = _places[i / 2];
      for (int i = 0; i < kCount; i += 2) EvalAt((i + 1) * step, _places[i]);
    }
    return errors[0];
  }

 private:
  static constexpr int kCount = 6, kMostValues = 6;

  struct Place {
    bool isRegular;
    double width;
    QelMathVector N[kMostValues];
  };

  double GetWidth(const Surface& S) const {
    return std::sqrt(_normal.GetSquareWidth(_u, _v, S(1, 0), S(0, 1)));
  }
  double GetWidthAfter(double stepU, double stepV) const {
    Surface S;
    _normal.Fetch(_u + stepU, _v + stepV, 1, S);
    return GetWidth(S);
  }

  // Across the side that shrinks, where only one does: along it the normal can turn far. Inside a patch, that
  // place can lie ahead, and beyond it Su x Sv can point to the other side: then back from it.
  void ChooseWay() {
    constexpr double kPart = 0.1;
    const Centre& centre = _normal._centre;
    double backU = GetWayBack(_u, centre.u, centre.reachU), backV = GetWayBack(_v, centre.v, centre.reachV);
    const double inU = std::max(GetWidthAfter(kPart * _wayU, 0), GetWidthAfter(kPart * backU, 0)),
                 inV = std::max(GetWidthAfter(0, kPart * _wayV), GetWidthAfter(0, kPart * backV));
    if (std::max(inU, inV) <= 0.1 * GetWidthAfter(kPart * _wayU, kPart * _wayV)) return;
    (inU > inV ? _wayV : _wayU) = 0;
    (inU > inV ? backV : backU) = 0;
    if (!IsBeyond(kPart * backU, kPart * backV)) return;
    _wayU = backU;
    _wayV = backV;
  }

  // Whether the patch shrinks to a point before the place, and not after it, on the way of a step. The width
  // is like |s - s0|^k f(s): when s0 is much closer than the step, only a sum tells where it lies that leaves
  // out what f adds, up to the fourth power of the step.
  bool IsBeyond(double stepU, double stepV) const {
    if (stepU == 0 && stepV == 0) return false;
    double narrowest = HUGE_VAL;
    const auto compare = [&](double part) {
      const double before = GetWidthAfter(-part * stepU, -part * stepV),
                   after = GetWidthAfter(part * stepU, part * stepV);
      narrowest = std::min({narrowest, before, after});
      return std::log(before / after);
    };
    const double near = compare(0.25);
    const double sum = std::abs(near) > 0.5 ? near : 16 * near - 10 * compare(0.5) + compare(1);
    return sum < -100 * _rounding / narrowest;
  }

  void EvalAt(double part, Place& place) const {
    Surface S;
    _normal.Fetch(_u + part * _wayU, _v + part * _wayV, _order + 1, S);
    place.isRegular = EvalRegular(S.derivative, _order, place.N);
    place.width = GetWidth(S);
  }

  // Takes over the values of each order that are surer than those before. Whether shorter steps can help.
  bool Improve(double step, double (&errors)[3], QelMathVector* out) {
    constexpr double kSure = 1e-11;
    for (int i = kCount - 1; i >= 0; --i) {  // rounding alone can point to the other side
      if (_places[i].isRegular && _places[i].width > 1e4 * _rounding) _nearest = _places[i].N[0];
    }
    QelMathVector found[kMostValues];
    double changes[3] = {};
    const bool isFound = GoOn(found, changes);
    // Shorter steps stay among the first three places, where there is no less of it.
    constexpr double kSumOfWeights = 63;
    double rounding = 0.0, least = kSumOfWeights * _rounding /
                                   std::max({_places[0].width, _places[1].width, _places[2].width});
    for (int i = 0; i < kCount; ++i) rounding += std::abs(kWeights[i]) * _rounding / _places[i].width;
    bool canImprove = false;
    for (int n = 0; n <= _order; ++n, rounding /= step, least /= step) {
      const int first = n * (n + 1) / 2;
      if (isFound && changes[n] + rounding < errors[n]) {
        errors[n] = changes[n] + rounding;
        std::copy(found + first, found + first + n + 1, out + first);
      }
      canImprove = canImprove || (errors[n] > kSure && errors[n] > least);
    }
    return canImprove;
  }

  // The values at the place, and for each order how much the last powers of the polynomials matter: of the
  // last two, since one can be 0 by chance.
  bool GoOn(QelMathVector* out, double (&changes)[3]) const {
    const int count = (_order + 1) * (_order + 2) / 2;
    const QelMathVector& middle = _places[1].N[0];
    QelMathVector fifth[kMostValues], fourth[kMostValues];
    for (int i = 0; i < kCount; ++i) {
      const Place& place = _places[i];
      const double cosine = place.N[0] * middle;
      if (!place.isRegular || !(std::abs(cosine) > 0.2)) return false;
      for (int k = 0; k < count; ++k) {
        // Beyond a place where Su x Sv vanishes, it can point to the other side. Directions change more
        // evenly on a plane than on the unit sphere.
        const QelMathVector value = k == 0 ? place.N[0] / cosine : std::copysign(1.0, cosine) * place.N[k];
        out[k] += kWeights[i] * value;
        fifth[k] += kFifth[i] * value;
        fourth[k] += kFourth[i] * value;
      }
    }
    for (int n = 0, k = 0; k < count; ++n) {
      for (int last = k + n; k <= last; ++k)
        changes[n] += _scales[k] * (fifth[k].Norm() + 0.02 * fourth[k].Norm());
    }
    out[0].Normalize();
    for (int k = count - 1; k >= 0 && out[0] * _nearest < 0; --k) out[k] = -out[k];
    return true;
  }

  // Of the places, for the value of the polynomial through them one step before the first, and for its fifth
  // and fourth differences.
  static constexpr double kWeights[] = {6, -15, 20, -15, 6, -1}, kFifth[] = {1, -5, 10, -10, 5, -1},
                          kFourth[] = {1, -4, 6, -4, 1, 0};

  const QelMathNormal& _normal;
  double _u, _v, _wayU, _wayV;
  int _order;
  double _rounding;
  double _scales[kMostValues];  // what makes N and its derivatives numbers without a unit
  Place _places[kCount];
  QelMathVector _nearest;  // N at the nearest place that surely tells the side
};

bool QelMathNormal::EvalLimit(double u, double v, int order, QelMathVector* out) const {
  if (!CanFetch() || !std::isfinite(u) || !std::isfinite(v)) return false;
  Surface S, centre;
  Fetch(u, v, order + 1, S);
  Fetch(_centre.u, _centre.v, 0, centre);
  const double size = _tolerance->GetScale() + std::max(S(0, 0).Norm(), centre(0, 0).Norm());
  const double rounding = 1e-15 * size, width = std::sqrt(GetSquareWidth(u, v, S(1, 0), S(0, 1)));
  double least = 1e7 * rounding;
  QelMathVector N;
  if (width > least && EvalRegular(S.derivative, 0, &N) && IsRoughTip(u, v, width, N)) {
    const double error =
        Limit(*this, u, v, order, 0.1 * width).Find(out);  // all of the width can be rounding
    if (error < Limit::kUnsure && (out[0] - N).Norm() > error) return true;
  }
  // Each derivative has more rounding, as much as it's longer than the one before.
  if (order > 0) {
    const QelMathVector M = S(1, 0) ^ S(0, 1), Mu = (S(2, 0) ^ S(0, 1)) + (S(1, 0) ^ S(1, 1)),
                        Mv = (S(1, 1) ^ S(0, 1)) + (S(1, 0) ^ S(0, 2));
    const double growth = std::max(std::abs(GetWay(u, _centre.u, _centre.reachU)) * Mu.Norm(),
                                   std::abs(GetWay(v, _centre.v, _centre.reachV)) * Mv.Norm()) /
                          M.Norm();
    least *= std::max(1.0, order == 1 ? growth : growth * growth);
  }
  if (width > least && EvalRegular(S.derivative, order, out)) return true;
  return Limit(*this, u, v, order, rounding).Find(out) < Limit::kUnsure;
}

bool QelMathNormal::Eval(double u, double v, const Surface& S, int order, QelMathVector* out) const {
  // A patch that is narrower than this can be rounding, far from the origin.
  constexpr double kNarrow[] = {1, 1, 10};  // for the derivatives of each order
  const double narrow = kNarrow[order] * _tolerance->GetLengthResolution();
  const bool isWide = GetSquareWidth(u, v, S(1, 0), S(0, 1)) > narrow * narrow;
  if (!isWide && EvalLimit(u, v, order, out)) return true;
  if (EvalRegular(S.derivative, order, out) || (isWide && EvalLimit(u, v, order, out))) return true;
  std::fill_n(out, 6, QelMathVector());
  out[0] = QelMathVector(1, 0, 0);
  return false;
}

bool QelMathNormal::EvalFetched(double u, double v, int order, QelMathVector* out) const {
  Surface S;
  if (CanFetch()) Fetch(u, v, order + 1, S);
  return Eval(u, v, S, order, out);
}

bool QelMathNormal::EvalNormal(double u, double v, QelMathVector& N) const {
  QelMathVector n[6];
  const bool isFound = EvalFetched(u, v, 0, n);
  N = n[0];
  return isFound;
}

bool QelMathNormal::EvalNormal(double u, double v, const QelMathVector& Su, const QelMathVector& Sv,
                               QelMathVector& N) const {
  QelMathVector n[6];
  const bool isFound = Eval(u, v, {{{}, Su, Sv}}, 0, n);
  N = n[0];
  return isFound;
}

bool QelMathNormal::EvalNormalAndDeriv(double u, double v, QelMathVector& N, QelMathVector& Nu,
                                       QelMathVector& Nv) const {
  QelMathVector n[6];
  const bool isFound = EvalFetched(u, v, 1, n);
  N = n[0];
  Nu = n[1];
  Nv = n[2];
  return isFound;
}

bool QelMathNormal::EvalNormalAndDeriv(double u, double v, const QelMathVector& Su, const QelMathVector& Sv,
                                       const QelMathVector& Suu, const QelMathVector& Suv,
                                       const QelMathVector& Svv, QelMathVector& N, QelMathVector& Nu,
                                       QelMathVector& Nv) const {
  QelMathVector n[6];
  const bool isFound = Eval(u, v, {{{}, Su, Sv, Suu, Suv, Svv}}, 1, n);
  N = n[0];
  Nu = n[1];
  Nv = n[2];
  return isFound;
}

namespace {

void Give(const QelMathVector* n, QelMathVector& N, QelMathVector& Nu, QelMathVector& Nv, QelMathVector& Nuu,
          QelMathVector& Nuv, QelMathVector& Nvv) {
  N = n[0];
  Nu = n[1];
  Nv = n[2];
  Nuu = n[3];
  Nuv = n[4];
  Nvv = n[5];
}

}  // namespace

bool QelMathNormal::EvalNormalDerivAndSecondDeriv(double u, double v, QelMathVector& N, QelMathVector& Nu,
                                                  QelMathVector& Nv, QelMathVector& Nuu, QelMathVector& Nuv,
                                                  QelMathVector& Nvv) const {
  QelMathVector n[6];
  const bool isFound = EvalFetched(u, v, 2, n);
  Give(n, N, Nu, Nv, Nuu, Nuv, Nvv);
  return isFound;
}

bool QelMathNormal::EvalNormalDerivAndSecondDeriv(
    double u, double v, const QelMathVector& Su, const QelMathVector& Sv, const QelMathVector& Suu,
    const QelMathVector& Suv, const QelMathVector& Svv, const QelMathVector& Suuu, const QelMathVector& Suuv,
    const QelMathVector& Suvv, const QelMathVector& Svvv, QelMathVector& N, QelMathVector& Nu,
    QelMathVector& Nv, QelMathVector& Nuu, QelMathVector& Nuv, QelMathVector& Nvv) const {
  QelMathVector n[6];
  const bool isFound = Eval(u, v, {{{}, Su, Sv, Suu, Suv, Svv, Suuu, Suuv, Suvv, Svvv}}, 2, n);
  Give(n, N, Nu, Nv, Nuu, Nuv, Nvv);
  return isFound;
}
