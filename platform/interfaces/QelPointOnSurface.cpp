/*
 * Requests for the parameter or the surface go to QelUnavailable under the method's own name, and
 * no state is kept here.
 */
#include "platform/interfaces/QelPointOnSurface.h"

#include "platform/interfaces/QelUnavailable.h"
#include "platform/objects/QelSurParam.h"

QelSurParam QelPointOnSurface::GetParam() const {
  // Building the result needs the full class from QelSurParam.h, as the interface's header only
  // declares it.
  QelSurParam result;
  GetParam(result);
  return result;
}

void QelPointOnSurface::GetParam(QelSurParam& param) const {
  QelUnavailable("QelPointOnSurface::GetParam", param);
}

void QelPointOnSurface::SetParam(const QelSurParam& param) {
  QelUnavailable("QelPointOnSurface::SetParam", param);
}

QelSurface* QelPointOnSurface::GetSurface() const { QelUnavailable("QelPointOnSurface::GetSurface"); }

void QelPointOnSurface::SetSurface(QelSurface* surface) {
  QelUnavailable("QelPointOnSurface::SetSurface", surface);
}
