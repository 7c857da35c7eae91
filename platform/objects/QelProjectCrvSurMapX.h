/*
 * Two maps made of couples that take their mapping from the base and differ from it in type, the
 * second also in the direction it carries. They are siblings: the type test of each falls back on
 * the set of points and not on the other one.
 */
#pragma once

#include "platform/mathematics/QelMathVector.h"
#include "platform/objects/QelSetOfPointsMapX.h"

// Couples that came from projecting a curve on a surface.
class QEL_EXPORT QelProjectCrvSurMapX : public QelSetOfPointsMapX {
 public:
  using QelSetOfPointsMapX::QelSetOfPointsMapX;

  short GetType() const override { return QelProjectCrvSurMapXType; }
  bool IsATypeOf(short type) const override {
    return type == QelProjectCrvSurMapXType || QelSetOfPointsMapX::IsATypeOf(type);
  }
  std::size_t GetStaticMemoryBytes() const override { return sizeof(*this); }
  // Without an override in each class a copy would be made as the base type and lose its own.
  QelMapX* Duplicate() const override { return new QelProjectCrvSurMapX(*this); }
  QelMapX* Simplify() override { return this; }
};

// The same along one direction.
class QEL_EXPORT QelProjectInDirectionCrvSurMapX : public QelSetOfPointsMapX {
 public:
  QelProjectInDirectionCrvSurMapX(const QelCurve* reference, const QelCrvLimits& limits,
                                  const QelCurve* curve, const QelCrvLimits& curveLimits, double gap,
                                  const QelMathSetOfPointsND* couples, short direct,
                                  const QelMathVector& direction);

  short GetType() const override { return QelProjectInDirectionCrvSurMapXType; }
  bool IsATypeOf(short type) const override {
    return type == QelProjectInDirectionCrvSurMapXType || QelSetOfPointsMapX::IsATypeOf(type);
  }
  // Repeated in each class because sizeof goes by the class it's written in; an inherited version
  // would leave out the direction.
  std::size_t GetStaticMemoryBytes() const override { return sizeof(*this); }
  const QelMathVector& GetDir() const { return _direction; }
  QelMapX* Duplicate() const override { return new QelProjectInDirectionCrvSurMapX(*this); }
  QelMapX* Simplify() override { return this; }

 private:
  QelMathVector _direction;
};
