#pragma once

#include "library/CurveKvo.m/PCurves/QelReferringPCurveKvo.h"
#include "platform/interfaces/QelTrimmedPCurve.h"
#include "platform/objects/QelKvoClass.h"

// A part of another p-curve of one arc, its reference, on a support of its own: the same u and v, between
// greatest limits of its own. Beyond these there is no curve.
//
// A map of the parameter plane changes the reference itself; a transformed copy has one of its own.
class QEL_EXPORT QelTrimmedPCurveKvo final
    : public QelKvoClass<QelTrimmedPCurveKvo, QelReferringPCurveKvo, QelTrimmedPCurve> {
 public:
  static constexpr QelKvoClassInfo kInfo{"QelTrimmedPCurveKvo", 157};
  using QelKvoClass::QelKvoClass;

  // --- Set-up
  void Set(QelSurface* support, QelPCurve* reference, const QelCrvLimits& limits);

  // --- Limits and parameters
  using QelCurveBaseKvo::GetMaxLimits;
  // Its own, as far as the reference still reaches.
  void GetMaxLimits(QelCrvLimits& limits) const override;
  void GetMaxLimitsAround(const QelMathInterval&, QelCrvLimits& limits) const override {
    GetMaxLimits(limits);
  }
  void GetInternalMaxLimits(int arc, QelCrvLimits& limits) const override;
  // Cuts the current limits to the new range. Refuses one that leaves nothing to a curve that stands on this
  // one, or no place to a point.
  void SetMaxLimits(const QelCrvLimits& limits);
  void SetLimits(const QelCrvLimits& limits) override;
  bool IsClosed() const override { return false; }
  QelSolutionDiagnostic GetParamUV(const QelSurParam& point, QelCrvParam& param) const override {
    double distance;
    return LocateUV(point, param, distance);
  }
  QelSolutionDiagnostic LocateUV(const QelSurParam& point, QelCrvParam& param,
                                 double& distance) const override;

  // --- Evaluation. Refuses parameters beyond the greatest limits.
  void EvalOrdersUV(const QelCrvParam& param, int order, QelMathVector2D* out) const override;
  QelCurveEquationUV GetArcEquationUV(int arc) const override;

  // --- Copies and motions
  void ApplyTransformation2D(QelTransfoManager* manager, const QelMathTransformation2D& transformation,
                             QelMathTransformation1D* map) override;

  // --- Changes
  void DropCaches() override {
    _greatestFit.Forget();
    QelReferringPCurveKvo::DropCaches();
  }

  // --- Links
  void ListLinks(const QelKvoLinkList& list) const override;

  // --- Dump
  void Dump(QelKvoOutput& output) const override;

  // --- Record
  int _IsStreamable(int version, unsigned char& exact) const override;
  void Exchange(QelKvoStreamImpl& record) override;

 protected:
  void CopyDefinition(const QelCurveKvo& source, QelCloneManager& manager) override;
  void ChangeLimits(const RangeChange& change) override;
  bool CreateImageUV(const QelMathTransformation2D& transformation, QelSurface* support, QelPCurve*& image,
                     QelMathTransformation1D& map) const override;
  void FollowMaps(const QelMathTransformation2D& ofSupport,
                  const QelMathTransformation2D& ofReference) override;
  QelPCurve* MakeReference(QelPCurve& moved, QelSurface& support, const QelMathTransformation2D& difference,
                           QelMathTransformation1D& params) const override;
  bool CompareDefinitionUV(const QelPCurveKvo& other, QelCompareContext& context,
                           QelCompareResult& result) const override;

 private:
  void CheckUsers(double low, double high) const;

  double _maxStart = 0, _maxEnd = 0;
  mutable QelLimitsMemo _greatestFit;
};
