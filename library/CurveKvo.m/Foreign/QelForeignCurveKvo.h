#pragma once

#include "library/CurveKvo.m/Curves/QelCurveKvo.h"
#include "library/CurveKvo.m/Foreign/QelForeignCurveShell.h"
#include "platform/interfaces/QelForeignCurveData.h"
#include "platform/interfaces/QelIForeignCurve.h"
#include "platform/objects/QelKvoClass.h"

// A curve whose geometry another software supplies: a shell that hands every question on to its data. Without
// data, which a model can have lost, questions throw "GeoObInInvalidPointer".
class QEL_EXPORT QelForeignCurveKvo final
    : public QelKvoClass<QelForeignCurveKvo, QelForeignCurveShell<QelCurveKvo, QelForeignCurveData>,
                         QelIForeignCurve> {
 public:
  static constexpr QelKvoClassInfo kInfo{"QelForeignCurveKvo", 140};
  using QelKvoClass::QelKvoClass;

  // --- Set-up
  // Adds a reference to the data.
  void SetData(QelForeignCurveData* data) { _data.Set(data); }

  // --- Limits and parameters
  QelSolutionDiagnostic GetParam(const QelMathPoint& point, QelCrvParam& param) const override {
    return _data.Get().GetParam(point, param);
  }
  QelSolutionDiagnostic GetParam(const QelMathPoint& point, QelCrvParam& param,
                                 const QelCrvLimits& limits) const override {
    return _data.Get().GetParam(point, param, limits);
  }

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
  // With the curve's parameters, whatever those of the data's answer are. Where the curve runs unevenly,
  // these are right at its ends.
  QelMathCurve* GetMathCurve() const override;

  // --- Copies and motions
  QelIKvoObject* Clone(QelCloneManager& manager) const override;
  void Move3D(QelTransfoManager& manager) override;

  // --- Dump
  void Dump(QelKvoOutput& output) const override;

  // --- Record
  void Exchange(QelKvoStreamImpl& record) override;

 protected:
  // Nothing can compare foreign data.
  bool CompareDefinition(const QelCurveKvo& other, QelCompareContext& context,
                         QelCompareResult& result) const override;
};
