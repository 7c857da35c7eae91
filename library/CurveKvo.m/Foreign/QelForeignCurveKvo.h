#pragma once

#include "library/CurveKvo.m/Curves/QelCurveKvo.h"
#include "library/QelGeometricObjectsKvo.m/Foreign/QelForeignDataLink.h"
#include "platform/interfaces/QelForeignCurveData.h"
#include "platform/interfaces/QelIForeignCurve.h"
#include "platform/objects/QelKvoClass.h"

// A curve whose geometry another software supplies: a shell that hands every question on to its data. Without
// data, which a model can have lost, questions throw "GeoObInInvalidPointer".
class QEL_EXPORT QelForeignCurveKvo final
    : public QelKvoClass<QelForeignCurveKvo, QelCurveKvo, QelIForeignCurve> {
 public:
  static constexpr QelKvoClassInfo kInfo{"QelForeignCurveKvo", 140};
  using QelKvoClass::QelKvoClass;

  // --- Set-up
  // Adds a reference to the data.
  void SetData(QelForeignCurveData* data) { _data.Set(data); }
  QelForeignCurveData* GetForeignData() const { return &_data.Get(); }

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
  QelSolutionDiagnostic GetParam(const QelMathPoint& point, QelCrvParam& param) const override {
    return _data.Get().GetParam(point, param);
  }
  QelSolutionDiagnostic GetParam(const QelMathPoint& point, QelCrvParam& param,
                                 const QelCrvLimits& limits) const override {
    return _data.Get().GetParam(point, param, limits);
  }
  unsigned QueryLimitsManagement(QelCrvLimits*) const override { return 8; }

  // --- Evaluation
  using QelCurveBaseKvo::Eval;
  void EvalOrders(const QelCrvParam& param, int order, QelMathVector* out) const override;
  void Eval(const QelCrvLimits& limits, int count, const QelCrvEvalCommand& command,
            QelCrvEvalResult& result) const override {
    _data.Get().Eval(limits, count, command, result);
  }
  void EvalSamples(const QelCrvLimits& limits, int count, QelMathPoint* points, QelMathVector* d1,
                   QelMathVector* d2, QelMathVector* d3) const override;
  QelCurveEquation GetArcEquation(int arc) const override { return _data.Get().GetArcEquation(arc); }
  bool HasMathCurve() const override { return _data.Get().HasMathCurve(); }
  QelMathCurve* GetMathCurve() const override { return _data.Get().GetMathCurve(); }

  // --- Copies and motions
  bool IsInvariant(const QelMathTransformation& transformation, QelMathTransformation1D* map) const override {
    return _data.Get().IsInvariant(transformation, map);
  }
  bool IsConfused_Protected(const QelMathTransformation& transformation, const QelCurve* other,
                            QelMathTransformation1D* map) const override {
    return _data.Get().IsConfused(transformation, other, map);
  }
  QelIKvoObject* Clone(QelCloneManager& manager) const override;
  void Move3D(QelTransfoManager& manager) override;
  void Clear() override;

  // --- Links and queries
  // What the data needs.
  void ListLinks(const QelKvoLinkList& list) const override;
  void PropagateQuery(QelIKvoUnknown* from, const QelCrvLimits& limits, QelKvoQueryManager& manager) override;

  // --- Dump
  void Dump(QelKvoOutput& output) const override;

  // --- Record
  int _IsStreamable(int version, unsigned char& exact) const override;
  void Exchange(QelKvoStreamImpl& record) override;
  void CheckLoaded() const override { _data.Get(); }

 protected:
  // Nothing can compare foreign data.
  bool CompareDefinition(const QelCurveKvo& other, QelCompareContext& context,
                         QelCompareResult& result) const override;

 private:
  QelForeignDataLink<QelForeignCurveData> _data{this, "QelForeignCurveData"};
};
