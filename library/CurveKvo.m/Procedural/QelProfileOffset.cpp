#include "platform/interfaces/QelProfileOffset.h"

#include <algorithm>
#include <cmath>

#include "platform/functions/QelMathCompositeX.h"
#include "platform/functions/QelMathDerivationRules.h"
#include "platform/functions/QelMathRangeMemo.h"

namespace {

double ConstantLike(double, double value) { return value; }
QelMathInterval ConstantLike(const QelMathInterval&, double value) { return {value, value}; }

// The normal W up to an order, 3 at most, from the profile's derivatives up to the next one.
template <class T>
void EvalNormal(const QelProfileOffset& offset, int order, const T (&c)[3][5], T (&w)[3][4]) {
  // W = C' ^ m
  T m[3][4];
  const bool isPlane = offset.Vector.SquareNorm() > 0;
  for (int k = 0; k < 3; ++k) {
    const int a = (k + 1) % 3, b = (k + 2) % 3;
    for (int i = 0; i <= order; ++i) {
      if (isPlane) {
        m[k][i] = ConstantLike(c[0][0], i == 0 ? offset.Vector[k] : 0.0);
      } else {
        const double shiftA = i == 0 ? offset.Origin[a] : 0.0, shiftB = i == 0 ? offset.Origin[b] : 0.0;
        m[k][i] = offset.Axis[a] * (c[b][i] - shiftB) - offset.Axis[b] * (c[a][i] - shiftA);
      }
    }
  }
  for (int k = 0; k < 3; ++k) {
    const int a = (k + 1) % 3, b = (k + 2) % 3;
    T first[4], second[4];
    QelMathProductOrders(order, c[a] + 1, m[b], first);
    QelMathProductOrders(order, c[b] + 1, m[a], second);
    for (int i = 0; i <= order; ++i) w[k][i] = first[i] - second[i];
  }
}

double SquareOf(const double (&w)[3][4], int order) {
  return w[0][order] * w[0][order] + w[1][order] * w[1][order] + w[2][order] * w[2][order];
}

double NormOf(const QelProfileOffset::Profile& c, int order) {
  return std::hypot(c[0][order], c[1][order], c[2][order]);
}

// The size of what W is computed from: where it cancels out, rounding of this size is left.
double SizeOfTerms(const QelProfileOffset& offset, const QelProfileOffset::Profile& c) {
  const bool isPlane = offset.Vector.SquareNorm() > 0;
  const double distances = NormOf(c, 0) + std::hypot(offset.Origin[0], offset.Origin[1], offset.Origin[2]);
  return NormOf(c, 1) * (isPlane ? offset.Vector.Norm() : offset.Axis.Norm() * distances);
}

// The profile's fourth derivative, which it doesn't tell, is a central difference of the third.
void EvalFourth(const QelProfileOffset::Source& profile, double t, QelProfileOffset::Profile& c) {
  // Over this length of the parameter the curve changes its course.
  const double bend = std::max(NormOf(c, 2) / NormOf(c, 1), std::sqrt(NormOf(c, 3) / NormOf(c, 1)));
  const double length =
      bend > 0 && std::isfinite(bend) ? std::min(1 / bend, 1 + std::abs(t)) : 1 + std::abs(t);
  const double before = t - 1e-4 * length, after = t + 1e-4 * length;
  QelProfileOffset::Profile a, b;
  profile.Eval(before, 3, a);
  profile.Eval(after, 3, b);
  for (int k = 0; k < 3; ++k) c[k][4] = (b[k][3] - a[k][3]) / (after - before);
}

void EvalProfile(const QelProfileOffset::Source& profile, double t, int order, QelProfileOffset::Profile& c) {
  profile.Eval(t, std::min(order, 3), c);
  if (order > 3) EvalFourth(profile, t, c);
}

}  // namespace

bool QelProfileOffset::Eval(const Source& profile, double t, int order, Offset& out) const {
  Profile c;
  double w[3][4], n[3][4];
  EvalProfile(profile, t, std::max(order + 1, 2), c);
  EvalNormal(*this, std::max(order, 1), c, w);
  // Nearer to a zero than rounding of t and of the coordinates, what is left of W points anywhere.
  constexpr double kRounding = 1e-14;
  const double noise = kRounding * (std::abs(t) * std::sqrt(SquareOf(w, 1)) + SizeOfTerms(*this, c));
  if (SquareOf(w, 0) <= noise * noise) {
    // W / (t - t0) has the same direction, up to its sign, and the derivatives W' / 1, W'' / 2, W''' / 3.
    EvalProfile(profile, t, 4, c);
    EvalNormal(*this, 3, c, w);
    const double sign = t > profile.GetMiddleOfArc() ? -1 : 1;
    for (auto& row : w) {
      for (int i = 0; i < 3; ++i) row[i] = sign * row[i + 1] / (i + 1);
      row[3] = 0;
    }
    if (!(SquareOf(w, 0) > 0)) return false;
  }
  QelMathUnitVectorOrders(order, w, n);
  for (int k = 0; k < 3; ++k) {
    for (int i = 0; i <= order; ++i) out[k][i] = c[k][i] + Radius * n[k][i];
  }
  return true;
}

namespace {

// One coordinate of the offset.
class ProfileOffsetX : public QelMathFunctionClass<ProfileOffsetX, QelMathCompositeX> {
 public:
  static constexpr QelMathFunctionInfo kInfo{"QelProfileOffsetX", 0, 0};

  ProfileOffsetX(const QelProfileOffset& offset, int coordinate, const QelMathFunctionX* const* profile,
                 double middleOfArc)
      : QelMathFunctionClass(3, profile), _offset(offset), _coordinate(coordinate), _middle(middleOfArc) {}

  void EvalOrders(double x, int order, double* out) const override {
    struct Functions final : QelProfileOffset::Source {
      explicit Functions(const ProfileOffsetX& function) : owner(function) {}
      void Eval(double t, int upTo, QelProfileOffset::Profile& c) const override {
        for (int k = 0; k < 3; ++k) QelMathRangeMemo::EvalOrders(*owner.Component(k), t, upTo, c[k]);
      }
      double GetMiddleOfArc() const override { return owner._middle; }
      const ProfileOffsetX& owner;
    };
    QelProfileOffset::Offset offset;
    if (!IsComplete() || !_offset.Eval(Functions(*this), x, order, offset)) return FillLost(order, out);
    std::copy_n(offset[_coordinate], order + 1, out);
  }

  QelMathInterval EvalInterval(const QelMathInterval& x, int order) const override {
    if (!IsComplete() || order > 2) return QelMathWholeLine();
    QelMathInterval c[3][5], w[3][4], n[3][4];
    for (int k = 0; k < 3; ++k) Component(k)->EvalIntervalOrders(x, order + 1, c[k]);
    EvalNormal(_offset, order, c, w);
    const bool hasZero = w[0][0].IsContaining(0) && w[1][0].IsContaining(0) && w[2][0].IsContaining(0);
    if (hasZero) {
      if (order > 0) return QelMathWholeLine();
      n[_coordinate][0] = {-1, 1};
    } else {
      QelMathUnitVectorOrders(order, w, n);
    }
    return c[_coordinate][order] + _offset.Radius * n[_coordinate][order];
  }

  QelMathFunctionX* Duplicate() const override { return new ProfileOffsetX(*this); }
  QelMathFunctionX* DeepDuplicateWithTol(const QelTolerance* tolerance) const override;

 private:
  QelProfileOffset _offset;
  int _coordinate;
  double _middle;
};

class ProfileOffsetXDel : public QelMathOwningX<ProfileOffsetX> {
 public:
  using QelMathOwningX::QelMathOwningX;
};

QelMathFunctionX* ProfileOffsetX::DeepDuplicateWithTol(const QelTolerance* tolerance) const {
  return CopyDeep(tolerance, [&](const QelMathFunctionX* const* f) {
    return new ProfileOffsetXDel(_offset, _coordinate, f, _middle);
  });
}

}  // namespace

std::unique_ptr<QelMathFunctionX> QelProfileOffset::CreateFunction(
    int coordinate, const QelMathFunctionX* const (&profile)[3], double middleOfArc) const {
  return std::make_unique<ProfileOffsetX>(*this, coordinate, profile, middleOfArc);
}
