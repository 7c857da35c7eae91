#include "platform/mathematics/QelMathDirBox.h"

#include <algorithm>

void QelMathDirBox::Set(const QelMathVector& axis, double halfAngle) {
  _axis = axis;
  _axis.Normalize();
  _halfAngle = std::clamp(halfAngle, 0.0, QelPI);
}

void QelMathDirBox::AddInside(const QelMathVector& d) { SetToUnion(QelMathDirBox(d, 0.0)); }

void QelMathDirBox::SetToUnion(const QelMathDirBox& other) {
  if (other.IsEmpty()) return;
  const double between = _axis.GetAngleTo(other._axis);
  if (IsEmpty() || between + _halfAngle <= other._halfAngle) {
    *this = other;
    return;
  }
  if (between + other._halfAngle <= _halfAngle) return;

  const double halfAngle = (between + _halfAngle + other._halfAngle) / 2.0;
  if (halfAngle >= QelPI) {
    _halfAngle = QelPI;
    return;
  }
  // Turn the axis towards the other one, in their common plane. Opposite axes leave that plane open: what is
  // left of the other one is rounding then, and needn't even be orthogonal.
  constexpr double kRounding = 1e-15;
  QelMathVector along, towards;
  other._axis.OrthoComponents(_axis, along, towards);
  if (towards.Norm() <= kRounding)
    towards =
        _axis ^ (std::abs(_axis.GetX()) < 0.5 ? QelMathVector(1.0, 0.0, 0.0) : QelMathVector(0.0, 1.0, 0.0));
  towards.Normalize();
  towards.OrthoComponents(_axis, along, towards);
  towards.Normalize();
  const double turn = halfAngle - _halfAngle;
  Set(std::cos(turn) * _axis + std::sin(turn) * towards, halfAngle);
}
