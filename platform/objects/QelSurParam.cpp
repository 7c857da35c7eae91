/*
 * Converts a surface parameter between patch with local values and global values. The arithmetic
 * reads global values through the reference, computes, and lets SetParam find the patch anew, so a
 * shift can end on another patch. Without a reference, or with a one-patch one, the stored values
 * are already global and are returned as they are.
 */
#include "platform/objects/QelSurParam.h"

#include "platform/mathematics/QelMathPoint2D.h"
#include "platform/mathematics/QelMathTransformation2D.h"
#include "platform/objects/QelRelativePosition.h"
#include "platform/objects/QelSurLimits.h"

void QelSurParam::GetParams(double& u, double& v) const {
  if (_reference && !_reference->IsMonoPatch()) {
    _reference->ComputeGlobalParams({_localU, _patchU}, u, {_localV, _patchV}, v);
  } else {
    u = _localU;
    v = _localV;
  }
}

double QelSurParam::GetParamU() const {
  const bool isGlobal = !_reference || _reference->IsMonoPatch();
  return isGlobal ? _localU : _reference->ComputeGlobalParamU({_localU, _patchU});
}

double QelSurParam::GetParamV() const {
  const bool isGlobal = !_reference || _reference->IsMonoPatch();
  return isGlobal ? _localV : _reference->ComputeGlobalParamV({_localV, _patchV});
}

void QelSurParam::GetLocalParams(double& localU, int& patchU, double& localV, int& patchV) const noexcept {
  localU = _localU;
  patchU = _patchU;
  localV = _localV;
  patchV = _patchV;
}

void QelSurParam::SetParamOnPatches(double u, double v, const QelSurParamReference& reference) {
  QelParamData positionU{u, 1}, positionV{v, 1};
  reference.ComputeLocalPositions(u, positionU, v, positionV);
  *this = QelSurParam(positionU, positionV, &reference);
}

void QelSurParam::SetParam(double ratioU, double ratioV, const QelSurLimits& limits) {
  QelSurParam low, high;
  limits.GetExtremities(low, high);
  SetParam(ratioU, ratioV, low, high);
}

void QelSurParam::SetParam(double ratioU, double ratioV, const QelSurParam& start, const QelSurParam& end) {
  const QelSurParamReference* const reference = start._reference;
  const auto [u0, v0] = start.GetParams();
  const auto [u1, v1] = end.GetParams();
  const bool endU = QelIsRelativeEnd(ratioU);
  const bool endV = QelIsRelativeEnd(ratioV);
  // Copied before SetParam writes, since start or end may be this object.
  const QelSurParam first = start;
  // Patch numbers count only for their own reference, so an end with another one is located again
  // on the start's.
  const QelSurParam last = end._reference == reference ? end : QelSurParam(u1, v1, reference);
  // Ratio 0.25 from 2 to 6 gives 2 + 0.25 * 4 = 3; at the end u1 is taken as it is, free of
  // rounding.
  SetParam(endU ? u1 : u0 + ratioU * (u1 - u0), endV ? v1 : v0 + ratioV * (v1 - v0), reference);
  // The ends keep their side of a knot.
  if (ratioU == 0 || endU) {
    // SetParam saw only the global value and may have picked the other arc at a knot, so patch and
    // local value are copied together.
    _localU = endU ? last._localU : first._localU;
    _patchU = endU ? last._patchU : first._patchU;
  }
  if (ratioV == 0 || endV) {
    _localV = endV ? last._localV : first._localV;
    _patchV = endV ? last._patchV : first._patchV;
  }
}

QelSurParam& QelSurParam::operator+=(const QelMathVector2D& shift) {
  double u, v;
  GetParams(u, v);
  SetParam(u + shift.GetX(), v + shift.GetY(), _reference);
  return *this;
}

// The same knot held on two different arcs compares unequal, though the global value is one.
bool QelSurParam::operator==(const QelSurParam& other) const noexcept {
  return _localU == other._localU && _localV == other._localV && _patchU == other._patchU &&
         _patchV == other._patchV;
}

QelSurParam operator+(const QelSurParam& param, const QelMathVector2D& shift) {
  QelSurParam result = param;
  return result += shift;
}

// Each side uses its own reference, so parameters on different patches can be subtracted.
QelMathVector2D operator-(const QelSurParam& a, const QelSurParam& b) {
  QelMathPoint2D pa, pb;
  a.GetParams(pa[0], pa[1]);
  b.GetParams(pb[0], pb[1]);
  return pa - pb;
}

QelSurParam operator*(const QelMathTransformation2D& transformation, const QelSurParam& param) {
  QelMathPoint2D point;
  param.GetParams(point[0], point[1]);
  point = transformation * point;
  return {point.GetX(), point.GetY(), param.GetParamReference()};
}

QelSurParam operator*(const QelSurParam& param, const QelMathTransformation2D& transformation) {
  // The order of the operands makes no difference.
  return transformation * param;
}
