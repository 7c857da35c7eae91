#pragma once

#include "platform/functions/QelCurveEquation.h"
#include "platform/interfaces/QelForeignCurveBaseData.h"

class QelCrvEvalCommand;
class QelCrvParam;
class QelMathTransformation2D;
class QelMathVector2D;
class QelSurParam;

// The data of a QelIForeignPCurve, a curve in the parameter plane of a surface. It has to tell points and
// derivatives there, limits and the equations of its arcs. It doesn't know the surface: motions in space
// reach it as transformations of the plane.
class QEL_EXPORT QelForeignPCurveData : public QelForeignCurveBaseData {
 public:
  static constexpr const char* kName = "QelForeignPCurveData";

  QelForeignPCurveData* Clone(QelCloneManager& manager) const override = 0;
  void Move3D(QelTransfoManager&) override {}  // ApplyTransformation2D does it

  // The functions u and v over one arc, in its local parameter.
  virtual QelCurveEquationUV GetArcEquationUV(int arc) const = 0;
  // The map, which can be null, takes an old parameter to that of the image point. By default only the
  // identity is possible; anything else is internal error QelErrorNotPossible.
  virtual void ApplyTransformation2D(const QelMathTransformation2D& transformation,
                                     QelMathTransformation1D* map);
  // Writes what the command asks for, in global values of the surface, and skips null outputs.
  virtual void EvalUV(const QelCrvParam& param, const QelCrvEvalCommand& command, QelSurParam* point,
                      QelMathVector2D* d1, QelMathVector2D* d2, QelMathVector2D* d3) const = 0;
  bool IsInvariant(const QelMathTransformation& transformation, QelMathTransformation1D* map) const override;
};
