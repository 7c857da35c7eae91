#pragma once

#include "library/SurfaceKvo.m/Offset/QelOffsetPatch.h"
#include "library/SurfaceKvo.m/Surfaces/QelSurfaceEquation.h"
#include "platform/functions/QelMathCompositeXY.h"
#include "platform/mathematics/QelMathVector.h"

// A coordinate of the offset of a patch S = (X, Y, Z): of O = S + Offset * N, N being the unit normal. More
// generally c * O + constant, with a vector c: a coordinate along any axis.
//
// Evaluation keeps nothing, so that threads can share the function.
class QEL_EXPORT QelOffsetSurfaceKvoFunctionXY final
    : public QelMathFunctionClass<QelOffsetSurfaceKvoFunctionXY, QelMathCompositeXY> {
 public:
  static constexpr QelMathFunctionInfo kInfo{"QelOffsetSurfaceKvoFunctionXY", 1, 107,
                                             QelMathFunctionDomainType_GeometricObjectsKvo};

  // The centre is a regular point inside the patch.
  struct Definition {
    const QelMathFunctionXY *X, *Y, *Z;
    double offset;
    QelOffsetPatch::Centre centre;
  };
  QelOffsetSurfaceKvoFunctionXY(const Definition& definition, int coordinate, const QelTolerance& tolerance);
  QelOffsetSurfaceKvoFunctionXY(const Definition& definition, const QelMathVector& coefficients,
                                double constant, const QelTolerance& tolerance);
  // All three coordinates.
  static QelSurfaceEquation CreateXYZ(const Definition& definition, const QelTolerance& tolerance);

  // Of values and derivatives at points, up to the second.
  bool IsOption(int option) const override { return (option & ~QelMathUpToSecondDeriv) == 0; }
  void EvalOrders(double u, double v, int order, double* out) const override;
  using QelMathCompositeXY::Eval;
  // Of third derivatives the whole line.
  QelMathInterval EvalInterval(const QelMathInterval& u, const QelMathInterval& v, int orderU,
                               int orderV) const override;

  QelMathFunctionXY* Duplicate() const override;
  // Of coordinates of one and the same offset.
  QelMathFunctionXY* FormalCombination(int n, const QelMathFunctionXY* const* functions,
                                       const double* coefficients, double constant) const override;

  // --- Record
  using QelMathFunctionGeneral::Stream;
  void Stream(QelMathStream& stream, const char* label) const override;
  static QelMathFunctionXY* UnStream(QelMathStream& stream, const QelTolerance& tolerance);

 private:
  Definition GetDefinition() const { return {Component(0), Component(1), Component(2), _offset, _centre}; }

  struct Tangent;
  Tangent EvalTangent(bool isAlongU, const QelMathInterval& u, const QelMathInterval& v, int across,
                      int order) const;
  // The ranges of a normal's components, of any length, with their derivatives up to the order; false when it
  // can point anywhere.
  bool EvalNormal(const QelMathInterval& u, const QelMathInterval& v, int order,
                  QelMathInterval (&M)[3][10]) const;

  double _offset;
  QelOffsetPatch::Centre _centre;
  int _coordinate;  // 0 to 2; -1 along another axis
  QelMathVector _coefficients;
  double _constant;
};
