/*
 * Passes the calls of the public parabola interface on to the QelPParabolaKvo behind the object.
 * Only Set does more than forward, because it takes the focal parameter by pointer.
 */
#include "platform/interfaces/QelPParabola.h"

#include "library/CurveKvo.m/PConics/QelPParabolaKvo.h"
#include "library/Shared.m/Creation/QelCreationChecks.h"

void QelPParabola::Set(const QelMathAxis2D& axis, const double* focal, const double* limits,
                       QelSurface* support) {
  // Has to precede the next line, which dereferences the pointer. The limits are handed on as a
  // pointer, without a check here.
  QelCheckPointer(focal, "Focal parameter");
  Impl<QelPParabolaKvo>().Set(axis, *focal, limits, support);
}

void QelPParabola::GetAxis(QelMathAxis2D& axis) const { Impl<QelPParabolaKvo>().GetAxis(axis); }

double QelPParabola::GetFocalParameter() const { return Impl<QelPParabolaKvo>().GetFocalParameter(); }

void QelPParabola::GetNaturalLimits(double& start, double& end) const {
  Impl<QelPParabolaKvo>().GetNaturalLimits(start, end);
}

void QelPParabola::SetAxis(const QelMathAxis2D& axis) { Impl<QelPParabolaKvo>().SetAxis(axis); }

void QelPParabola::SetFocalParameter(double focal) { Impl<QelPParabolaKvo>().SetFocalParameter(focal); }

void QelPParabola::SetNaturalLimits(double start, double end) {
  Impl<QelPParabolaKvo>().SetNaturalLimits(start, end);
}
