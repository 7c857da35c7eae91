#pragma once

#include "library/SurfaceKvo.m/ArcSweep/QelArcSweepFunctionXY.h"

// One coordinate of a circular sweep between two sections: x is the distance from the first of them, y the
// surface's v.
class QEL_EXPORT QelCircularSweepKvoFunctionXY final
    : public QelMathFunctionClass<QelCircularSweepKvoFunctionXY, QelArcSweepFunctionXY> {
 public:
  static constexpr QelMathFunctionInfo kInfo{"QelCircularSweepKvoFunctionXY", 1, 0};
  QelCircularSweepKvoFunctionXY(const Guides& guides, const QelArcWeights& weights,
                                const QelTolerance& tolerance)
      : QelMathFunctionClass(guides, weights, tolerance) {}

  int _IsStreamable(int, unsigned char&) const override { return 0; }

 protected:
  QelArcSweepFunctionXY* CreateLike(const Guides& guides, const QelTolerance& tolerance) const override {
    return new QelCircularSweepKvoFunctionXY(guides, GetWeights(), tolerance);
  }
};
