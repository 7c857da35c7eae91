/*
 * Forwards each call on the public offset surface to the QelOffsetSurfaceKvo behind it, which
 * checks the arguments and holds the data. Impl fetches that object anew in each method, so no
 * state is kept here. Creating a p-curve also opens a QelOngoingWork: it has to be a named local,
 * as an unnamed temporary would end before the call that it is meant to cover.
 */
#include "platform/interfaces/QelOffsetSurface.h"

#include "library/SurfaceKvo.m/Offset/QelOffsetSurfaceKvo.h"

double QelOffsetSurface::GetOffset() const { return Impl<QelOffsetSurfaceKvo>().GetOffset(); }

QelSurface* QelOffsetSurface::GetReference() const { return Impl<QelOffsetSurfaceKvo>().GetReference(); }

void QelOffsetSurface::Init(double offset, QelSurface* reference, QelSurface* offsetGeometry) {
  Impl<QelOffsetSurfaceKvo>().Set(offset, reference, offsetGeometry);
}

void QelOffsetSurface::Init(double offset, QelSurface* reference, const QelSurLimits& limits) {
  Impl<QelOffsetSurfaceKvo>().Set(offset, reference, limits);
}

void QelOffsetSurface::GetOffsetParam(const QelSurParam& onReference, QelSurParam& onOffset) const {
  Impl<QelOffsetSurfaceKvo>().GetOffsetParam(onReference, onOffset);
}

void QelOffsetSurface::GetReferenceParam(const QelSurParam& onOffset, QelSurParam& onReference) const {
  Impl<QelOffsetSurfaceKvo>().GetReferenceParam(onOffset, onReference);
}

QelPCurve* QelOffsetSurface::CreatePCurveOnOffset(QelPCurve* onReference) const {
  const QelOngoingWork work;
  return Impl<QelOffsetSurfaceKvo>().CreatePCurveOnOffset(onReference);
}

void QelOffsetSurface::ReplaceOffsetGeometry(QelSurface* offsetGeometry) {
  Impl<QelOffsetSurfaceKvo>().ReplaceOffsetGeometry(offsetGeometry);
}
