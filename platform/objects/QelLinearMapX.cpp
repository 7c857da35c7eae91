/*
 * Carries out the mapping and keeps it invertible. The constructors, Set and ChangeParameter go
 * through SetMap, which refuses a bad pair before it stores anything; Invert writes the fields
 * itself, from a pair that passed that test. Curves, ranges and gap stay with the base class and
 * have to change along with the two numbers.
 */
#include "platform/objects/QelLinearMapX.h"

#include <algorithm>
#include <cmath>

#include "platform/framework/QelKvoOutput.h"
#include "platform/objects/QelCrvLimits.h"

QelLinearMapX::QelLinearMapX(const QelCurve* reference, const QelCrvLimits& limits, const QelCurve* curve,
                             const QelCrvLimits& curveLimits, double gap, short orientation)
    : QelIdentityMapX(reference, limits, curve, curveLimits, gap) {
  const double sign = orientation < 0 ? -1 : 1;
  const double length = GetRefCurveHigh() - GetRefCurveLow();
  const double scale = length == 0 ? sign : sign * (GetCurveHigh() - GetCurveLow()) / length;
  // A falling map starts from the curve's high end. Reference 0 to 2, curve 10 to 14, orientation
  // -1: scale -2 and shift 14, so 0 goes to 14 and 2 to 10.
  const double start = sign < 0 && length != 0 ? GetCurveHigh() : GetCurveLow();
  SetMap(scale, start - scale * GetRefCurveLow());
}

QelLinearMapX::QelLinearMapX(const QelCurve* reference, double low, double high, const QelCurve* curve,
                             double curveLow, double curveHigh, double gap, double scale, double shift)
    : QelIdentityMapX(reference, low, high, curve, curveLow, curveHigh, gap) {
  SetMap(scale, shift);
}

// The way back is needed too. Beyond such a scale one of the two ranges vanishes beside the other.
void QelLinearMapX::SetMap(double scale, double shift) {
  const double size = std::abs(scale);
  // Written so that a NaN is refused too.
  if (!(size > 1e-50 && size < 1e50) || !QelMathIsAGoodFP(shift) || !QelMathIsAGoodFP(shift / scale))
    RefuseChange(scale, shift);
  _scale = scale;
  _shift = shift;
}

void QelLinearMapX::Set(double r1, double c1, double r2, double c2) {
  if (r1 == r2) return;
  const double scale = (c2 - c1) / (r2 - r1);
  SetMap(scale, c1 - scale * r1);
}

void QelLinearMapX::Invert() {
  // Both are worked out before either is stored, as the shift needs the old scale: 2 and 6 become
  // 0.5 and -3.
  const double scale = GetScale(1);
  const double shift = GetShift(1);
  QelIdentityMapX::Invert();
  _scale = scale;
  _shift = shift;
}

QelMapX* QelLinearMapX::Simplify() {
  const double change = std::max(std::abs(MapToCurve(GetRefCurveLow()) - GetRefCurveLow()),
                                 std::abs(MapToCurve(GetRefCurveHigh()) - GetRefCurveHigh()));
  // A range without length says nothing about the scale.
  if (!(change <= GetNoise()) || !(std::abs(_scale - 1) <= 1e-12)) return this;
  // The caller gets another object; this one isn't deleted here.
  return Simplest(std::make_unique<QelIdentityMapX>(GetRefCurve(), GetRefCurveLow(), GetRefCurveHigh(),
                                                    GetCurve(), GetCurveLow(), GetCurveHigh(), GetMaxGap()));
}

bool QelLinearMapX::GetAffineMap(double& scale, double& shift) const {
  scale = _scale;
  shift = _shift;
  return true;
}

void QelLinearMapX::ChangeParameter(bool onReference, double factor, double offset) {
  // Scale 2, shift 5 and a new reference of 2 * old + 1 give scale 1, shift 4: the old 3 is now 7
  // and still goes to 11.
  const double scale = onReference ? _scale / factor : _scale * factor;
  SetMap(scale, onReference ? _shift - scale * offset : _shift * factor + offset);
  QelIdentityMapX::ChangeParameter(onReference, factor, offset);
}

void QelLinearMapX::Dump(QelKvoOutput& output) const {
  output << "Linear mapping (scale : " << _scale << ", shift : " << _shift << ")\n";
}
