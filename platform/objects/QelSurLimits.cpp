/*
 * Keeps a parameter rectangle as global values, with a state that tells empty from defined.
 * Corners given as QelSurParam become global values on the way in, and patch and local value on
 * the way out, through the reference. SetExtremities makes the limits defined whatever the order
 * of the corners, so a defined rectangle can still run backwards.
 */
#include "platform/objects/QelSurLimits.h"

#include <algorithm>
#include <utility>

#include "platform/mathematics/QelMathConstants.h"
#include "platform/mathematics/QelMathPoint2D.h"
#include "platform/mathematics/QelMathTransformation2D.h"
#include "platform/objects/QelSurParamReference.h"

QelSurLimits::QelSurLimits(const QelSurParam& low, const QelSurParam& high, int mode)
    : QelSurLimits(low.GetParamU(), low.GetParamV(), high.GetParamU(), high.GetParamV(),
                   low.GetParamReference(), mode) {}

QelSurLimits::QelSurLimits(double u0, double v0, double u1, double v1, const QelSurParamReference* reference,
                           int mode) {
  SetExtremities(u0, v0, u1, v1, reference);
  if (mode != QelLimitsInOrder) return;
  if (_u0 > _u1) std::swap(_u0, _u1);
  if (_v0 > _v1) std::swap(_v0, _v1);
  // After the swaps only a NaN fails this test, and it makes the limits empty.
  if (!(_u0 <= _u1 && _v0 <= _v1)) _state = 1;
}

void QelSurLimits::GetExtremities(QelSurParam& low, QelSurParam& high) const {
  QelParamData u0{_u0, 1}, v0{_v0, 1}, u1{_u1, 1}, v1{_v1, 1};
  if (_reference) {
    // Both ends go in one call, so that a reference on knots can put a start on a knot in the arc
    // after it and an end in the arc before it.
    _reference->ComputeLocalPositionU(_u0, u0, _u1, u1, nullptr);
    _reference->ComputeLocalPositionV(_v0, v0, _v1, v1, nullptr);
  }
  low.SetParam(u0, v0, _reference);
  high.SetParam(u1, v1, _reference);
}

void QelSurLimits::SetExtremities(double u0, double v0, double u1, double v1,
                                  const QelSurParamReference* reference) {
  _u0 = u0;
  _v0 = v0;
  _u1 = u1;
  _v1 = v1;
  _state = 0;
  _reference = reference;
}

void QelSurLimits::SetExtremities(const QelParamData& u0, const QelParamData& v0, const QelParamData& u1,
                                  const QelParamData& v1, const QelSurParamReference* reference) {
  SetExtremities(QelSurParam(u0, v0, reference), QelSurParam(u1, v1, reference));
}

void QelSurLimits::SetExtremities(const QelSurParam& low, const QelSurParam& high) {
  // Each corner is converted with its own reference, though only the low one's is kept.
  SetExtremities(low.GetParamU(), low.GetParamV(), high.GetParamU(), high.GetParamV(),
                 low.GetParamReference());
}

void QelSurLimits::GetLocalExtremities(double& u0, double& v0, double& u1, double& v1, int& patchU0,
                                       int& patchV0, int& patchU1, int& patchV1) const {
  QelSurParam low, high;
  GetExtremities(low, high);
  low.GetLocalParams(u0, patchU0, v0, patchV0);
  high.GetLocalParams(u1, patchU1, v1, patchV1);
}

void QelSurLimits::GetMiddle(double& u, double& v) const noexcept {
  u = 0.5 * (_u0 + _u1);
  v = 0.5 * (_v0 + _v1);
}

bool QelSurLimits::IsContaining(const QelSurParam& param, double tolerance) const {
  if (IsEmpty()) return false;
  const auto [u, v] = param.GetParams();
  const auto within = [tolerance](double value, double low, double high) {
    return value >= low - QelMathAtLeastRounding(tolerance, low) &&
           value <= high + QelMathAtLeastRounding(tolerance, high);
  };
  return within(u, _u0, _u1) && within(v, _v0, _v1);
}

bool QelSurLimits::IsContaining(const QelSurLimits& limits, double tolerance) const {
  // Two opposite corners are enough for ordered limits. Their values are global already, and the
  // null reference passes them on unchanged.
  return !limits.IsEmpty() && IsContaining(QelSurParam(limits._u0, limits._v0, nullptr), tolerance) &&
         IsContaining(QelSurParam(limits._u1, limits._v1, nullptr), tolerance);
}

void QelSurLimits::AddInside(const QelSurLimits& limits) {
  if (limits.IsEmpty()) return;
  if (IsEmpty()) {
    // Chosen before the assignment overwrites the own reference, which stays when the added limits
    // have none.
    const QelSurParamReference* const reference = limits._reference ? limits._reference : _reference;
    *this = limits;
    _reference = reference;
    return;
  }
  _u0 = std::min(_u0, limits._u0);
  _v0 = std::min(_v0, limits._v0);
  _u1 = std::max(_u1, limits._u1);
  _v1 = std::max(_v1, limits._v1);
}

void QelSurLimits::AddInside(const QelSurParam& param) { AddInside(QelSurLimits(param, param)); }

void QelSurLimits::SetToIntersection(const QelSurLimits& other) {
  const double u0 = std::max(_u0, other._u0);
  const double v0 = std::max(_v0, other._v0);
  const double u1 = std::min(_u1, other._u1);
  const double v1 = std::min(_v1, other._v1);
  // Ranges 0 to 1 and 1 to 2 meet in 1 to 1, which is not empty; 0 to 1 and 2 to 3 give 2 to 1,
  // which is. The states are tested too, as default empty limits have corners at 0 that could
  // pass. An empty outcome leaves the former corners in place.
  if (IsEmpty() || other.IsEmpty() || !(u0 <= u1 && v0 <= v1))
    _state = 1;
  else
    SetExtremities(u0, v0, u1, v1, _reference);
}

void QelSurLimits::ApplyTransformation2D(const QelMathTransformation2D& transformation,
                                         QelSurLimits& result) const {
  // The copy allows result to be this same object.
  const QelSurLimits source = *this;
  result = source;
  if (source.IsEmpty()) return;
  // Empty again, so the first corner replaces the old rectangle and the others enlarge it; the
  // reference survives, since the corners bring none. A quarter turn that maps (u, v) to (-v, u)
  // takes 0..2 by 0..1 to -1..0 by 0..2.
  result._state = 1;
  for (const double u : {source._u0, source._u1}) {
    for (const double v : {source._v0, source._v1}) {
      const QelMathPoint2D corner = transformation * QelMathPoint2D(u, v);
      result.AddInside(QelSurParam(corner.GetX(), corner.GetY(), nullptr));
    }
  }
}

// Two empty limits differ when their leftover corners or state values do.
bool QelSurLimits::operator==(const QelSurLimits& other) const noexcept {
  return _u0 == other._u0 && _v0 == other._v0 && _u1 == other._u1 && _v1 == other._v1 &&
         _state == other._state;
}
