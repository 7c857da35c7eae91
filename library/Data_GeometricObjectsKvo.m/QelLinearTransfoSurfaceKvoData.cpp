/*
 * Exchanges a transformed surface as its reference and the twelve coefficients of its
 * transformation.
 */
#include <algorithm>
#include <cmath>

#include "library/SurfaceKvo.m/Transformed/QelLinearTransfoSurfaceKvo.h"
#include "platform/stream/QelKvoStreamImpl.h"

void QelLinearTransfoSurfaceKvo::Exchange(QelKvoStreamImpl& record) {
  ExchangeReference(record);
  double coefficients[12];
  _transformation.GetCoef(coefficients);
  record.Fields(coefficients, 12, "Transformation");
  if (record.IsWriting()) return;
  // One infinite or NaN coefficient refuses the record before the transformation is changed.
  if (!std::all_of(coefficients, coefficients + 12, [](double c) { return std::isfinite(c); }))
    RefuseRecord("Transformation");
  _transformation.SetCoef(coefficients);
}
