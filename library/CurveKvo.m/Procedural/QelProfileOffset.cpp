#include "platform/interfaces/QelProfileOffset.h"

#include <algorithm>
#include <cmath>

#include "platform/functions/QelMathCompositeX.h"
#include "platform/functions/QelMathDerivationRules.h"
#include "platform/functions/QelMathNormal.h"
#include "platform/functions/QelMathRangeMemo.h"
#include "platform/mathematics/QelTolerance.h"

namespace {

double ConstantLike(double, double value) { return value; }
QelMathInterval ConstantLike(const QelMathInterval&, double value) { return {value, value}; }

// m, the direction in which the profile is swept, up to an order.
template <class T>
void EvalDirection(const QelProfileOffset& offset, int order, const T (&c)[3][4], T (&m)[3][4]) {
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
}

// The strip C + v * m between the profile and the direction of its sweep: its normal at v = 0 is W / |W|. It
// is asked nowhere else.
class Strip {
 public:
  Strip(const QelProfileOffset& offset, const QelProfileOffset::Source& profile)
      : _offset(offset), _profile(profile) {
    if (offset.Vector.SquareNorm() > 0) _offset.Vector.Normalize();
  }

  // The derivatives of the strip up to one order more than that, 2 at most, and of the normal by t.
  bool EvalNormal(double t, int order, QelMathVector (&S)[10], QelMathVector (&n)[4]) const {
    order = std::min(order, 2);
    Eval(this, t, 0, order + 1, S);
    // How fast it spreads in its slower direction: below this, it can be rounding alone.
    constexpr double kSlow[] = {1e-3, 1e-2, 0.1};  // for the derivatives of each order
    const double square = std::max(S[1].SquareNorm(), S[2].SquareNorm());
    QelMathVector N[6];
    const bool isRegular = (S[1] ^ S[2]).SquareNorm() > kSlow[order] * kSlow[order] * square &&
                           QelMathNormal::EvalRegular(S, order, N);
    if (!isRegular && !EvalLimit(t, order, N)) return false;
    for (int i = 0; i <= order; ++i) n[i] = N[i * (i + 1) / 2];
    return true;
  }

 private:
  static void Eval(const void* given, double t, double, int order, QelMathVector* out) {
    const auto& strip = *static_cast<const Strip*>(given);
    double c[3][4], m[3][4];
    strip._profile.Eval(t, order, c);
    EvalDirection(strip._offset, order - 1, c, m);
    std::fill_n(out, (order + 1) * (order + 2) / 2, QelMathVector());
    for (int i = 0; i <= order; ++i) {
      QelMathVector* const row = out + i * (i + 1) / 2;
      for (int k = 0; k < 3; ++k) {
        row[0][k] = c[k][i];
        if (i > 0) row[1][k] = m[k][i - 1];
      }
    }
  }

  bool EvalLimit(double t, int order, QelMathVector* N) const {
    constexpr double kPart = 0.49;  // in the very middle symmetric profiles can be at rest
    const QelMathInterval arc = _profile.GetArc();
    const double reach = kPart * arc.GetLength();
    const QelMathNormal normal(&Eval, this, {arc.GetLow() + reach, 0, reach, 1}, QelGetDefaultTolerance());
    return order == 0   ? normal.EvalNormal(t, 0, N[0])
           : order == 1 ? normal.EvalNormalAndDeriv(t, 0, N[0], N[1], N[2])
                        : normal.EvalNormalDerivAndSecondDeriv(t, 0, N[0], N[1], N[2], N[3], N[4], N[5]);
  }

  QelProfileOffset _offset;
  const QelProfileOffset::Source& _profile;
};

}  // namespace

bool QelProfileOffset::Eval(const Source& profile, double t, int order, Offset& out) const {
  QelMathVector S[10], n[4];
  const Strip strip(*this, profile);
  if (!strip.EvalNormal(t, order, S, n)) return false;
  if (order > 2) {
    // The third derivative needs the profile's fourth, which it doesn't tell: it's a difference of the
    // second, towards the middle. The step is a part of the length over which the normal changes its course.
    const QelMathInterval arc = profile.GetArc();
    const double half = 0.5 * arc.GetLength(), bend = std::max(n[1].Norm(), std::sqrt(n[2].Norm()));
    const double step = std::copysign(1e-4 / std::max(bend, 1 / half), arc.GetLow() + half - t);
    QelMathVector other[10], next[4], afterNext[4];
    if (!strip.EvalNormal(t + step, 2, other, next) || !strip.EvalNormal(t + 2 * step, 2, other, afterNext))
      return false;
    n[3] = (4 * next[2] - 3 * n[2] - afterNext[2]) / (2 * step);
  }
  for (int i = 0; i <= order; ++i) {
    for (int k = 0; k < 3; ++k) out[k][i] = S[i * (i + 1) / 2][k] + Radius * n[i][k];
  }
  return true;
}

namespace {

// One coordinate of the offset.
class ProfileOffsetX : public QelMathFunctionClass<ProfileOffsetX, QelMathCompositeX> {
 public:
  static constexpr QelMathFunctionInfo kInfo{"QelProfileOffsetX", 0, 0};

  ProfileOffsetX(const QelProfileOffset& offset, int coordinate, const QelMathFunctionX* const* profile,
                 const QelMathInterval& arc)
      : QelMathFunctionClass(3, profile), _offset(offset), _coordinate(coordinate), _arc(arc) {}

  void EvalOrders(double x, int order, double* out) const override {
    struct Functions final : QelProfileOffset::Source {
      explicit Functions(const ProfileOffsetX& function) : owner(function) {}
      void Eval(double t, int upTo, QelProfileOffset::Profile& c) const override {
        for (int k = 0; k < 3; ++k) QelMathRangeMemo::EvalOrders(*owner.Component(k), t, upTo, c[k]);
      }
      QelMathInterval GetArc() const override { return owner._arc; }
      const ProfileOffsetX& owner;
    };
    QelProfileOffset::Offset offset;
    if (!IsComplete() || !_offset.Eval(Functions(*this), x, order, offset)) return FillLost(order, out);
    std::copy_n(offset[_coordinate], order + 1, out);
  }

  QelMathInterval EvalInterval(const QelMathInterval& x, int order) const override {
    if (!IsComplete() || order > 2) return QelMathWholeLine();
    QelMathInterval c[3][4], m[3][4], w[3][4], n[3][4];
    for (int k = 0; k < 3; ++k) Component(k)->EvalIntervalOrders(x, order + 1, c[k]);
    AddRounding(c);
    EvalDirection(_offset, order, c, m);
    for (int k = 0; k < 3; ++k) {  // W = C' ^ m
      const int a = (k + 1) % 3, b = (k + 2) % 3;
      QelMathInterval first[4], second[4];
      QelMathProductOrders(order, c[a] + 1, m[b], first);
      QelMathProductOrders(order, c[b] + 1, m[a], second);
      for (int i = 0; i <= order; ++i) w[k][i] = first[i] - second[i];
    }
    const bool hasZero = w[0][0].IsContaining(0) && w[1][0].IsContaining(0) && w[2][0].IsContaining(0);
    if (hasZero) {
      if (order > 0) return QelMathWholeLine();
      n[_coordinate][0] = {-1, 1};
    } else {
      QelMathUnitVectorOrders(order, w, n);
      if (order == 0) n[_coordinate][0].SetToIntersection(QelMathInterval(n[_coordinate][0]), {-1, 1});
    }
    return c[_coordinate][order] + _offset.Radius * n[_coordinate][order];
  }

  QelMathFunctionX* Duplicate() const override { return new ProfileOffsetX(*this); }
  QelMathFunctionX* DeepDuplicateWithTol(const QelTolerance* tolerance) const override;

 private:
  // On the axis and at rest the arm and the speed are rounding of the coordinates, which can miss 0.
  void AddRounding(QelMathInterval (&c)[3][4]) const {
    constexpr double kRounding = 1e-14;
    double size = QelGetDefaultTolerance().GetScale();
    for (int k = 0; k < 3; ++k)
      size = std::max(
          {size, std::abs(c[k][0].GetLow()), std::abs(c[k][0].GetHigh()), std::abs(_offset.Origin[k])});
    const QelMathInterval rounding = kRounding * size * QelMathInterval(-1, 1);
    for (auto& coordinate : c) {
      coordinate[0] = coordinate[0] + rounding;
      coordinate[1] = coordinate[1] + 1 / _arc.GetLength() * rounding;
    }
  }

  QelProfileOffset _offset;
  int _coordinate;
  QelMathInterval _arc;
};

class ProfileOffsetXDel : public QelMathOwningX<ProfileOffsetX> {
 public:
  using QelMathOwningX::QelMathOwningX;
};

QelMathFunctionX* ProfileOffsetX::DeepDuplicateWithTol(const QelTolerance* tolerance) const {
  return CopyDeep(tolerance, [&](const QelMathFunctionX* const* f) {
    return new ProfileOffsetXDel(_offset, _coordinate, f, _arc);
  });
}

}  // namespace

std::unique_ptr<QelMathFunctionX> QelProfileOffset::CreateFunction(
    int coordinate, const QelMathFunctionX* const (&profile)[3], const QelMathInterval& arc) const {
  return std::make_unique<ProfileOffsetX>(*this, coordinate, profile, arc);
}
