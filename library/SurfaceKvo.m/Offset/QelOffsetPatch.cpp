#include "library/SurfaceKvo.m/Offset/QelOffsetPatch.h"

#include <algorithm>
#include <cmath>

#include "platform/mathematics/QelTolerance.h"

namespace {

constexpr int Count(int order) { return (order + 1) * (order + 2) / 2; }

// N | Nu, Nv | Nuu, Nuv, Nvv up to the order, from the derivatives of S to one order more.
bool EvalNormals(const QelMathNormal& normal, double u, double v, const QelMathVector* S, int order,
                 QelMathVector* N) {
  switch (order) {
    case 0:
      return normal.EvalNormal(u, v, S[1], S[2], N[0]);
    case 1:
      return normal.EvalNormalAndDeriv(u, v, S[1], S[2], S[3], S[4], S[5], N[0], N[1], N[2]);
    default:
      return normal.EvalNormalDerivAndSecondDeriv(u, v, S[1], S[2], S[3], S[4], S[5], S[6], S[7], S[8], S[9],
                                                  N[0], N[1], N[2], N[3], N[4], N[5]);
  }
}

// A normal that turns this fast does so within a length that the model can't tell from a point.
bool IsSteep(const QelMathVector& derivative, const QelTolerance& tolerance) {
  return !(derivative.SquareNorm() * tolerance.GetSquareLengthResolution() <= 1.0);
}

}  // namespace

bool QelOffsetPatch::EvalRegular(const QelMathVector* S, const QelMathVector& normal, double offset,
                                 const QelTolerance& tolerance, int order, QelMathVector* out) {
  // Where the surface spreads more slowly in one direction, the normal's derivatives can be rounding.
  constexpr double kSlow = 0.01;
  const double faster = std::max(S[1].SquareNorm(), S[2].SquareNorm());
  if (!((S[1] ^ S[2]).SquareNorm() > kSlow * kSlow * faster)) return false;
  if (!QelMathNormal::EvalRegular(S, order, out, &normal)) return false;
  if (order >= 1 && (IsSteep(out[1], tolerance) || IsSteep(out[2], tolerance))) return false;
  for (int k = 0; k < Count(order); ++k) out[k] = S[k] + offset * out[k];
  return true;
}

void QelOffsetPatch::EvalOrders(double u, double v, int order, QelMathVector* out) const {
  const int orderOfN = std::min(order, 2);
  QelMathVector S[10], N[10];
  _evaluate(_surface, u, v, orderOfN + 1, S);
  EvalNormals(MakeNormal(), u, v, S, orderOfN, N);
  if (order == 3) EvalThirds(u, v, S, N, N + 6);
  if (order >= 1) EvalFlatter(u, v, S, N);
  for (int k = 0; k < Count(order); ++k) out[k] = S[k] + _offset * N[k];
}

// First derivatives that grow beyond all bounds towards a point are taken a little inside instead.
void QelOffsetPatch::EvalFlatter(double u, double v, const QelMathVector* S, QelMathVector* N) const {
  const bool isSteep[] = {IsSteep(N[1], _tolerance), IsSteep(N[2], _tolerance)};
  if (!isSteep[0] && !isSteep[1]) return;
  const double speed = std::max({1.0, S[1].Norm(), S[2].Norm()});
  const double step = _tolerance.GetLengthResolution() / speed;
  for (const int k : {0, 1}) {
    if (!isSteep[k]) continue;
    const double toCentre = k == 0 ? _centre.u - u : _centre.v - v;
    const double shift = std::copysign(std::min(step, 1e-3 * std::abs(toCentre)), toCentre);
    const double insideU = k == 0 ? u + shift : u, insideV = k == 0 ? v : v + shift;
    QelMathVector inside[6], n[3];
    _evaluate(_surface, insideU, insideV, 2, inside);
    EvalNormals(MakeNormal(), insideU, insideV, inside, 1, n);
    N[1 + k] = n[1 + k];
  }
}

namespace {

// A step for differences in one direction, small beside the distance over which the surface changes its
// shape: along are its first three derivatives that way, across the one in the other direction and its next
// two. The width is that of the patch, or about; lengths below the least one are rounding.
double FindStep(const QelMathVector& S1, const QelMathVector& S2, const QelMathVector& S3,
                const QelMathVector& T, const QelMathVector& T1, const QelMathVector& T2, double width,
                double least) {
  // Towards a place where a tangent vanishes without turning the normal changes no faster, but rounding
  // grows, so that small steps would show nothing else.
  const auto vanishes = [&](const QelMathVector& tangent, const QelMathVector& change) {
    const double size = tangent.Norm(), reach = 0.03 * width * change.Norm();
    return size * width < least || size < 1e-6 * reach ||
           (size < reach && (tangent ^ change).Norm() < 0.1 * size * change.Norm());
  };
  if (vanishes(S1, S2) || vanishes(T, T1)) return 0.01 * width;
  const double along = S1.Norm(), across = T.Norm();
  const double change = std::max({S2.Norm() / along, std::sqrt(S3.Norm() / along), T1.Norm() / across,
                                  std::sqrt(T2.Norm() / across), 1.0 / width});
  return 1e-3 * std::max(1.0 / change, 0.03 * width);
}

}  // namespace

// The third derivatives of N would take the fourth ones of S, which nobody offers: they are differences of
// the second ones, of the fourth order.
void QelOffsetPatch::EvalThirds(double u, double v, const QelMathVector* S, const QelMathVector* N,
                                QelMathVector* thirds) const {
  const auto width = [&](double reach) { return reach != 0.0 ? reach : _tolerance.GetScale(); };
  const double widthU = width(_centre.reachU), widthV = width(_centre.reachV);
  const double least = 1e-3 * _tolerance.GetLengthResolution();
  const double stepU = FindStep(S[1], S[3], S[6], S[2], S[4], S[7], widthU, least);
  const double stepV = FindStep(S[2], S[5], S[9], S[1], S[4], S[8], widthV, least);
  // Where Su vanishes, steps in u stay at the pole: the mixed ones come from the other direction.
  const int fromU = S[1].Norm() * widthU >= S[2].Norm() * widthV ? 3 : 1;
  const auto evalAt = [&](double atU, double atV, QelMathVector* n) {
    QelMathVector there[10];
    _evaluate(_surface, atU, atV, 3, there);
    EvalNormals(MakeNormal(), atU, atV, there, 2, n);
    // Beyond a pole the surface shows its other side.
    if (n[0] * N[0] >= 0.0) return;
    for (int k = 0; k < 6; ++k) n[k] = -n[k];
  };
  constexpr double kWeights[][2] = {{-2, 1}, {-1, -8}, {1, 8}, {2, -1}};
  std::fill_n(thirds, 4, QelMathVector());
  for (const auto& [steps, weight] : kWeights) {
    QelMathVector n[6];
    evalAt(u + steps * stepU, v, n);
    for (int k = 0; k < fromU; ++k) thirds[k] += weight / (12.0 * stepU) * n[3 + k];
    evalAt(u, v + steps * stepV, n);
    for (int k = fromU; k < 4; ++k) thirds[k] += weight / (12.0 * stepV) * n[2 + k];
  }
}
