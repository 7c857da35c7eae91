#pragma once

#include "library/SurfaceKvo.m/ArcSweep/QelArcSweepFunctionXY.h"

// One coordinate of a generic fillet between two sections: x is the distance from the first of them, y the
// surface's v.
class QEL_EXPORT QelGenericFilletEquation final
    : public QelMathFunctionClass<QelGenericFilletEquation, QelArcSweepFunctionXY> {
 public:
  static constexpr QelMathFunctionInfo kInfo{"QelGenericFilletEquation", 1, 108,
                                             QelMathFunctionDomainType_GeometricObjectsKvo};
  QelGenericFilletEquation(const Guides& guides, const QelArcWeights& weights, const QelTolerance& tolerance)
      : QelMathFunctionClass(guides, weights, tolerance) {}

  // --- Record: of an arc that is no half-round one
  int _IsStreamable(int version, unsigned char& exact) const override;
  using QelMathFunctionGeneral::Stream;
  void Stream(QelMathStream& stream, const char* label) const override;
  static QelMathFunctionXY* UnStream(QelMathStream& stream, const QelTolerance& tolerance);

 protected:
  QelArcSweepFunctionXY* CreateLike(const Guides& guides, const QelTolerance& tolerance) const override {
    return new QelGenericFilletEquation(guides, GetWeights(), tolerance);
  }
};
