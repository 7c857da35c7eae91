#pragma once

#include "platform/objects/QelTrivialMapX.h"

// Equal parameters, with a range of its own for each curve.
class QEL_EXPORT QelIdentityMapX : public QelTrivialMapX {
 public:
  QelIdentityMapX(const QelCurve* reference, const QelCrvLimits& limits, const QelCurve* curve,
                  const QelCrvLimits& curveLimits, double gap);
  QelIdentityMapX(const QelCurve* reference, double low, double high, const QelCurve* curve, double curveLow,
                  double curveHigh, double gap);

  short GetType() const override { return QelIdentityMapXType; }
  bool IsATypeOf(short type) const override {
    return type == QelIdentityMapXType || QelTrivialMapX::IsATypeOf(type);
  }
  std::size_t GetStaticMemoryBytes() const override { return sizeof(*this); }
  double GetCurveLow() const { return GetRange(false).GetLow(); }
  double GetCurveHigh() const { return GetRange(false).GetHigh(); }

  QelMapX* Duplicate() const override { return new QelIdentityMapX(*this); }
  QelMapX* Simplify() override;
  void Dump(QelKvoOutput& output) const override;

 protected:
  void SetRange(bool onReference, const QelMathInterval& range) override {
    QelMapX::SetRange(onReference, range);
  }
  // Numbers of the size of the ranges that nobody could tell apart.
  double GetNoise() const;
};
