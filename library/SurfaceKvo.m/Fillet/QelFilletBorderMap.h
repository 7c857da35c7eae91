#pragma once

#include "platform/framework/QelExport.h"

class QelPCurve;

// Where a border of a held sphere is at its parameter t: u = constant + slope * t.
struct QEL_EXPORT QelFilletBorderMap {
  explicit QelFilletBorderMap(const QelPCurve& border);
  double GetU(double t) const { return constant + slope * t; }
  double GetParam(double u) const { return (u - constant) / slope; }

  double constant, slope;
};
