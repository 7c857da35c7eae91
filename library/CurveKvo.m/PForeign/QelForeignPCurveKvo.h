#pragma once

#include "library/CurveKvo.m/PCurves/QelPCurveKvo.h"
#include "library/QelGeometricObjectsKvo.m/Foreign/QelForeignDataLink.h"
#include "platform/interfaces/QelForeignPCurveData.h"
#include "platform/interfaces/QelIForeignPCurve.h"
#include "platform/objects/QelKvoClass.h"

// A p-curve whose geometry another software supplies: a shell that hands every question about the parameter
// plane on to its data. Without data, which a model can have lost, questions throw "GeoObInInvalidPointer".
class QEL_EXPORT QelForeignPCurveKvo final
    : public QelKvoClass<QelForeignPCurveKvo, QelPCurveKvo, QelIForeignPCurve> {
 public:
  static constexpr QelKvoClassInfo kInfo{"QelForeignPCurveKvo", 180};
  using QelKvoClass::QelKvoClass;

  // --- Set-up
  // Adds a reference to the data.
  void Set(QelForeignPCurveData* data, QelSurface* support);
  QelForeignPCurveData* GetForeignData() const { return &_data.Get(); }

  // --- Limits and parameters
  using QelCurveBaseKvo::GetLimits;
  using QelCurveBaseKvo::GetMaxLimits;
  void GetLimits(QelCrvLimits& limits) const override { _data.Get().GetLimits(limits); }
  void GetMaxLimits(QelCrvLimits& limits) const override { _data.Get().GetMaxLimits(limits); }
  void GetInternalMaxLimits(int arc, QelCrvLimits& limits) const override {
    _data.Get().GetInternalMaxLimits(arc, limits);
  }
  void SetLimits(const QelCrvLimits& limits) override;
  const QelKnotVector* GetKnotVector() const override { return _data.Get().GetKnotVector(); }
  const QelCrvParamReference* GetParamReference() const override { return _data.Get().GetParamReference(); }
  bool IsClosed() const override { return _data.Get().IsClosed(); }
  double GetParamResolution(const QelCrvLimits& limits) const override;
  unsigned QueryLimitsManagement(QelCrvLimits*) const override { return 8; }

  // --- Evaluation
  void EvalOrdersUV(const QelCrvParam& param, int order, QelMathVector2D* out) const override;
  QelCurveEquationUV GetArcEquationUV(int arc) const override { return _data.Get().GetArcEquationUV(arc); }

  // --- Copies and motions. The data moves with the parameters of the support.
  bool IsInvariant(const QelMathTransformation& transformation, QelMathTransformation1D* map) const override {
    return _data.Get().IsInvariant(transformation, map);
  }
  bool IsConfused_Protected(const QelMathTransformation& transformation, const QelCurve* other,
                            QelMathTransformation1D* map) const override {
    return _data.Get().IsConfused(transformation, other, map);
  }
  bool CopyFrom(const QelKvoObject& source, QelCloneManager& manager) override;
  void Clear() override;

  // --- Links and queries
  // What the data needs, and the support.
  void ListLinks(const QelKvoLinkList& list) const override;
  void PropagateQuery(QelIKvoUnknown* from, const QelCrvLimits& limits, QelKvoQueryManager& manager) override;

  // --- Dump
  void Dump(QelKvoOutput& output) const override;

  // --- Record
  int _IsStreamable(int version, unsigned char& exact) const override;
  void Exchange(QelKvoStreamImpl& record) override;
  void CheckLoaded() const override {
    QelPCurveKvo::CheckLoaded();
    _data.Get();
  }

 protected:
  void CopyDefinition(const QelCurveKvo&, QelCloneManager&) override {}  // the data has it
  QelMathTransformation1D TransformDefinitionUV(const QelMathTransformation2D& transformation,
                                                double growth) override;
  // Nothing can compare foreign data.
  bool CompareDefinitionUV(const QelPCurveKvo& other, QelCompareContext& context,
                           QelCompareResult& result) const override;

 private:
  QelForeignDataLink<QelForeignPCurveData> _data{this, "QelForeignPCurveData"};
};
