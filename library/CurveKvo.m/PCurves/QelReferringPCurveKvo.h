#pragma once

#include <functional>

#include "library/CurveKvo.m/PCurves/QelPCurveKvo.h"
#include "platform/interfaces/QelPCurve.h"
#include "platform/objects/QelLimitsMemo.h"

// Base of the p-curves that are computed from another one, their reference, which can lie on another surface.
// Arcs, parameters and greatest limits are those of the reference; the curve's own are only its limits, kept
// as global values. Of these it shows what the reference still has. It locks the reference as often as it is
// locked itself.
//
// Besides what every p-curve defines, a class tells how it follows its surfaces: FollowMaps.
class QEL_EXPORT QelReferringPCurveKvo : public QelPCurveKvo {
 public:
  using QelPCurveKvo::QelPCurveKvo;

  QelPCurve* GetReference() const { return _reference.Get(); }

  // --- Limits and parameters
  using QelCurveBaseKvo::GetLimits;
  using QelCurveBaseKvo::GetMaxLimits;
  void GetLimits(QelCrvLimits& limits) const override;
  void GetMaxLimits(QelCrvLimits& limits) const override;
  void GetMaxLimitsAround(const QelMathInterval& range, QelCrvLimits& limits) const override;
  void GetInternalMaxLimits(int arc, QelCrvLimits& limits) const override;
  const QelKnotVector* GetKnotVector() const override;
  const QelCrvParamReference* GetParamReference() const override;
  double GetNaturalParamFromParam(const QelCrvParam& param) const override;
  void GetParamFromNaturalParam(double natural, QelCrvParam& param) const override;
  double GetParamResolution(const QelCrvLimits& limits) const override;
  void ReframeRange(double& start, double& end, double oldInfinite) const override;

  // --- Equations
  void Lock(const void* owner) override;
  void Unlock(const void* owner) override;

  // --- Copies and motions. The reference goes along.
  bool CopyFrom(const QelKvoObject& source, QelCloneManager& manager) override;
  void Move3D(QelTransfoManager& manager) override;
  QelGeometry* CloneAndMove3D(QelTransfoManager& manager) const override {
    return QelCurveBaseKvo::CloneAndMove3D(manager);  // on the image that the manager has of the reference
  }
  QelKvoAttrReframeDesignLimits* ReframeDesignLimits(const double& oldInfinite,
                                                     const QelCloneManager* manager) override;
  void DropCaches() override;
  void Clear() override;

  void CheckLoaded() const override {
    QelPCurveKvo::CheckLoaded();
    if (!_reference.Get()) RefuseRecord();
  }

 protected:
  QelCrvLimits GetKeptLimits(const QelCrvLimits&) const override { return GetMaxLimits(); }
  // For set-ups and records.
  static QelPCurve* CheckReferencePointer(QelPCurve* reference);
  void SubscribeToReference(QelPCurve* reference) { _reference.Set(reference); }
  // To both, or to none when that fails.
  void SubscribeToBoth(QelPCurve* reference, QelSurface* support) {
    _reference.Set(reference, QelKvoTrimSubscription, [&] { SubscribeToSupport(support); });
  }

  // The reference's implementation. One of another model can go away: then the first form throws, and the
  // second one reports and answers null.
  const QelPCurveKvo& Reference() const;
  const QelPCurveKvo* FindReference() const;

  void SetLimitsOf(double low, double high, QelCrvLimits& limits) const {
    limits = {};
    if (const QelCrvParamReference* const params = GetParamReference())
      limits.SetExtremities(low, high, params);
  }
  // Passes all limits through a change of the parameter.
  virtual void ChangeLimits(const RangeChange& change);
  // The parameters of the support and of the reference's support changed by these maps, and the reference
  // with the second one: the curve follows the first. What it can't follow is refused.
  virtual void FollowMaps(const QelMathTransformation2D& ofSupport,
                          const QelMathTransformation2D& ofReference) = 0;
  // For a moved copy that can't follow with this moved reference: a reference that it can follow with, on the
  // support, and how its parameters are those of the moved one. Null when there is no need.
  virtual QelPCurve* MakeReference(QelPCurve&, QelSurface&, const QelMathTransformation2D&,
                                   QelMathTransformation1D&) const {
    return nullptr;
  }

  double _start = 0, _end = 0;
  mutable QelLimitsMemo _limitsFit;  // nothing has to be cut from them

 private:
  QelHeldLink<QelPCurve> _reference{this};
};
