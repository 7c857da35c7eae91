/*
 * A QelMapX whose two curves share one range; the public constructors set it up so, and SetRange
 * keeps it so.
 */
#pragma once

#include "platform/objects/QelMapX.h"

// Equal parameters, over one range that both curves share.
class QEL_EXPORT QelTrivialMapX : public QelMapX {
 public:
  QelTrivialMapX(const QelCurve* reference, const QelCrvLimits& limits, const QelCurve* curve, double gap);
  QelTrivialMapX(const QelCurve* reference, double low, double high, const QelCurve* curve, double gap);

  short GetType() const override { return QelTrivialMapXType; }
  // Answers to its own type alone, without asking the base class.
  bool IsATypeOf(short type) const override { return type == QelTrivialMapXType; }
  std::size_t GetStaticMemoryBytes() const override { return sizeof(*this); }
  // The public constructors and SetRange make this the other curve's bound too.
  double GetRefCurveLow() const { return GetRange(true).GetLow(); }
  double GetRefCurveHigh() const { return GetRange(true).GetHigh(); }

  QelMapX* Duplicate() const override { return new QelTrivialMapX(*this); }
  void Dump(QelKvoOutput& output) const override;

 protected:
  // Passes both ranges on as they are, so a derived class must give equal ones.
  QelTrivialMapX(const QelCurve* reference, const QelMathInterval& refRange, const QelCurve* curve,
                 const QelMathInterval& curveRange, double gap)
      : QelMapX(reference, refRange, curve, curveRange, gap) {}

  void SetRange(bool onReference, const QelMathInterval& range) override;
};
