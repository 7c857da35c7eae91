#pragma once

#include "platform/mathematics/QelMathAttr.h"
#include "platform/mathematics/QelTolerance.h"

// The tolerances of solvers for one function: its values and its variable grow with powers of the model's
// scale, 1 and 1 unless an option tells them.
class QelMathScaledTolerances {
 public:
  QelMathScaledTolerances(const QelTolerance& tolerance, const QelMathAttrScaleOption* scale)
      : _resolutionF(tolerance.GetUnscaledResolution()), _resolutionX(_resolutionF) {
    int nF = 0, nX = 0;
    const int* const f = scale ? scale->GetPowerScaleF(nF) : nullptr;
    const int* const x = scale ? scale->GetPowerScaleX(nX) : nullptr;
    _resolutionF *= tolerance.GetScalePower(nF > 0 ? f[0] : 1);
    _resolutionX *= tolerance.GetScalePower(nX > 0 ? x[0] : 1);
  }

  double GetResolutionF() const { return _resolutionF; }    // the smallest meaningful difference of values
  double GetEqualF() const { return 1e-6 * _resolutionF; }  // values closer than this are equal
  double GetEqualX() const { return _resolutionX; }         // roots closer than this may be one

 private:
  double _resolutionF;
  double _resolutionX;
};
