/*
 * Maps parameters between a reference curve and another curve by the straight line through two
 * pairs of corresponding values. GetAffineMap derives scale and shift from the four mapping bounds
 * at every call, and the orientation and both directions of the map build on it, so nothing
 * derived has to be kept up to date. The ranges in use lie in _bounds and are also handed to the
 * base class, so a change has to reach both.
 */
#include "platform/objects/QelAdjustedMapX.h"

#include <utility>

#include "platform/framework/QelKvoOutput.h"

QelAdjustedMapX::QelAdjustedMapX(const QelCurve* reference, const QelCurve* curve, double gap,
                                 const Bounds& bounds)
    : QelMapX(reference, InOrder(bounds.RefStart, bounds.RefEnd), curve,
              InOrder(bounds.CrvStart, bounds.CrvEnd), gap),
      _bounds(bounds) {
  double scale, shift;
  GetAffineMap(scale, shift);
  const QelMathInterval onReference = GetRange(true), onCurve = GetRange(false);
  // A reference mapping range without length makes the division infinite or NaN, and a curve one
  // gives scale 0, by which MapToReference would divide. The sum of the lengths carries a value
  // that isn't finite through from either range, so one test does for both.
  if (scale == 0 || !QelMathIsAGoodFP(scale) || !QelMathIsAGoodFP(shift) ||
      !QelMathIsAGoodFP(onReference.GetLength() + onCurve.GetLength()))
    RefuseChange(scale, shift);
}

short QelAdjustedMapX::GetOrientation() const {
  double scale, shift;
  GetAffineMap(scale, shift);
  // The scale is negative when exactly one of the two mapping ranges runs backwards.
  return scale < 0 ? -1 : 1;
}

void QelAdjustedMapX::GetMappingLimits(const QelCurve* side, double& start, double& end) const {
  const bool onReference = IsReferenceSide(side);
  start = onReference ? _bounds.RefMappingStart : _bounds.CrvMappingStart;
  end = onReference ? _bounds.RefMappingEnd : _bounds.CrvMappingEnd;
}

// The base class and all four pairs have to change sides together. The derived scale then becomes
// its reciprocal: 2 turns into 0.5.
void QelAdjustedMapX::Invert() {
  QelMapX::Invert();
  std::swap(_bounds.RefMappingStart, _bounds.CrvMappingStart);
  std::swap(_bounds.RefMappingEnd, _bounds.CrvMappingEnd);
  std::swap(_bounds.RefStart, _bounds.CrvStart);
  std::swap(_bounds.RefEnd, _bounds.CrvEnd);
}

double QelAdjustedMapX::MapToCurve(double reference) const {
  double scale, shift;
  GetAffineMap(scale, shift);
  return scale * reference + shift;
}

double QelAdjustedMapX::MapToReference(double curve) const {
  double scale, shift;
  GetAffineMap(scale, shift);
  return (curve - shift) / scale;
}

// The low end becomes the start, even where the start lay above the end before. The mapping bounds
// stay, so every parameter keeps its image.
void QelAdjustedMapX::SetRange(bool onReference, const QelMathInterval& range) {
  (onReference ? _bounds.RefStart : _bounds.CrvStart) = range.GetLow();
  (onReference ? _bounds.RefEnd : _bounds.CrvEnd) = range.GetHigh();
  QelMapX::SetRange(onReference, range);
}

// From 0 to 10 on the reference and 5 to 25 on the curve come scale 2 and shift 5, so 3 maps to
// 11. With 25 to 5 on the curve they are -2 and 25, and 3 maps to 19.
bool QelAdjustedMapX::GetAffineMap(double& scale, double& shift) const {
  scale =
      (_bounds.CrvMappingEnd - _bounds.CrvMappingStart) / (_bounds.RefMappingEnd - _bounds.RefMappingStart);
  shift = _bounds.CrvMappingStart - scale * _bounds.RefMappingStart;
  return true;
}

// Moving the two mapping bounds of one side is enough to change the map. With 0 to 10 onto 5 to
// 25, factor 2 on the reference gives 0 to 20, and the scale falls from 2 to 1.
void QelAdjustedMapX::ChangeParameter(bool onReference, double factor, double offset) {
  double& start = onReference ? _bounds.RefMappingStart : _bounds.CrvMappingStart;
  double& end = onReference ? _bounds.RefMappingEnd : _bounds.CrvMappingEnd;
  start = factor * start + offset;
  end = factor * end + offset;
  QelMapX::ChangeParameter(onReference, factor, offset);
}

void QelAdjustedMapX::Dump(QelKvoOutput& output) const {
  output << "Adjusted mapping ( " << _bounds.RefMappingStart << " , " << _bounds.RefMappingEnd << " ) -> ( "
         << _bounds.CrvMappingStart << " , " << _bounds.CrvMappingEnd << " )\n";
}
