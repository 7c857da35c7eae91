#pragma once

#include "library/CurveKvo.m/Foreign/QelForeignCurveShell.h"
#include "library/CurveKvo.m/PCurves/QelPCurveKvo.h"
#include "platform/interfaces/QelForeignPCurveData.h"
#include "platform/interfaces/QelIForeignPCurve.h"
#include "platform/objects/QelKvoClass.h"

// A p-curve whose geometry another software supplies: a shell that hands questions about the parameter plane
// on to its data. The parameter of a point nobody can tell. Without data, which a model can have lost,
// questions throw "GeoObInInvalidPointer".
class QEL_EXPORT QelForeignPCurveKvo final
    : public QelKvoClass<QelForeignPCurveKvo, QelForeignCurveShell<QelPCurveKvo, QelForeignPCurveData>,
                         QelIForeignPCurve> {
 public:
  static constexpr QelKvoClassInfo kInfo{"QelForeignPCurveKvo", 180};
  using QelKvoClass::QelKvoClass;

  // --- Set-up
  // Adds a reference to the data.
  void Set(QelForeignPCurveData* data, QelSurface* support);

  // --- Limits and parameters
  double GetParamResolution(const QelCrvLimits& limits) const override;

  // --- Evaluation
  void EvalOrdersUV(const QelCrvParam& param, int order, QelMathVector2D* out) const override;
  QelCurveEquationUV GetArcEquationUV(int arc) const override { return _data.Get().GetArcEquationUV(arc); }

  // --- Copies and motions. The data moves with the parameters of the support.
  bool CopyFrom(const QelKvoObject& source, QelCloneManager& manager) override;

  // --- Dump
  void Dump(QelKvoOutput& output) const override;

  // --- Record
  void Exchange(QelKvoStreamImpl& record) override;

 protected:
  QelCrvLimits GetKeptLimits(const QelCrvLimits&) const override { return GetMaxLimits(); }
  void CopyDefinition(const QelCurveKvo&, QelCloneManager&) override {}  // the data has it
  QelMathTransformation1D TransformDefinitionUV(const QelMathTransformation2D& transformation,
                                                double growth) override;
  // Nothing can compare foreign data.
  bool CompareDefinitionUV(const QelPCurveKvo& other, QelCompareContext& context,
                           QelCompareResult& result) const override;
};
