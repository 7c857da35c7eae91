#pragma once

#include "platform/objects/QelIdentityMapX.h"

// curve = scale * reference + shift. A mapping that isn't finite, or whose inverse isn't, is input error
// QelErrorNotOfEdge.
class QEL_EXPORT QelLinearMapX : public QelIdentityMapX {
 public:
  // Takes one range to the other: low to low with orientation 1, low to high with -1.
  QelLinearMapX(const QelCurve* reference, const QelCrvLimits& limits, const QelCurve* curve,
                const QelCrvLimits& curveLimits, double gap, short orientation);
  QelLinearMapX(const QelCurve* reference, double low, double high, const QelCurve* curve, double curveLow,
                double curveHigh, double gap, double scale, double shift);

  short GetType() const override { return QelLinearMapXType; }
  bool IsATypeOf(short type) const override {
    return type == QelLinearMapXType || QelIdentityMapX::IsATypeOf(type);
  }
  std::size_t GetStaticMemoryBytes() const override { return sizeof(*this); }
  short GetOrientation() const override { return _scale < 0 ? -1 : 1; }
  // With inverse 1 those of the way from the curve to the reference curve.
  double GetScale(int inverse = 0) const { return inverse ? 1 / _scale : _scale; }
  double GetShift(int inverse = 0) const { return inverse ? -_shift / _scale : _shift; }
  // The map that takes r1 to c1 and r2 to c2; nothing happens when r1 = r2.
  void Set(double r1, double c1, double r2, double c2);

  QelMapX* Duplicate() const override { return new QelLinearMapX(*this); }
  void Invert() override;
  QelMapX* Simplify() override;
  void Dump(QelKvoOutput& output) const override;

 protected:
  double MapToCurve(double reference) const override { return _scale * reference + _shift; }
  double MapToReference(double curve) const override { return (curve - _shift) / _scale; }
  bool GetAffineMap(double& scale, double& shift) const override;
  void ChangeParameter(bool onReference, double factor, double offset) override;

 private:
  void SetMap(double scale, double shift);

  double _scale = 1;
  double _shift = 0;
};
