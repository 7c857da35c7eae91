#pragma once

#include "platform/mathematics/QelMathTransformation1D.h"
#include "platform/objects/QelTransfoManager.h"

// What a motion does to a curve whose parameter is a length, or a length times a unit. Scaled by k, either
// the parameters grow by k or the unit does; both give the same points.
class QelScaledParams {
 public:
  explicit QelScaledParams(const QelTransfoManager& manager)
      : _paramsGrow(manager.IsSimilitude(&_ratio) && QelIsoSimilitudeFixed(manager)) {}

  // Of every length of the curve; 1 when the motion is no similitude.
  double GetRatio() const { return _ratio; }
  double GetParamFactor() const { return _paramsGrow ? _ratio : 1.0; }  // of limits and knots
  double GetUnitFactor() const { return _paramsGrow ? 1.0 : _ratio; }
  // Tells the manager how the parameters of the source became those of its copy.
  void Record(QelTransfoManager& manager, const QelIKvoObject* source) const {
    if (_paramsGrow) manager.SetTransfoW(source, QelMathTransformation1D(_ratio, 0.0));
  }

 private:
  double _ratio = 1.0;
  bool _paramsGrow = false;
};
