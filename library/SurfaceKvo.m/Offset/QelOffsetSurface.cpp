#include "platform/interfaces/QelOffsetSurface.h"

#include "library/QelGeometricObjectsKvo.m/Factory/QelUnavailable.h"

double QelOffsetSurface::GetOffset() const { QelUnavailable("QelOffsetSurface::GetOffset"); }

QelSurface* QelOffsetSurface::GetReference() const { QelUnavailable("QelOffsetSurface::GetReference"); }

void QelOffsetSurface::Init(double offset, QelSurface* reference, QelSurface* offsetGeometry) {
  QelUnavailable("QelOffsetSurface::Init", offset, reference, offsetGeometry);
}

void QelOffsetSurface::Init(double offset, QelSurface* reference, const QelSurLimits& limits) {
  QelUnavailable("QelOffsetSurface::Init", offset, reference, limits);
}

void QelOffsetSurface::GetOffsetParam(const QelSurParam& onReference, QelSurParam& onOffset) const {
  QelUnavailable("QelOffsetSurface::GetOffsetParam", onReference, onOffset);
}

void QelOffsetSurface::GetReferenceParam(const QelSurParam& onOffset, QelSurParam& onReference) const {
  QelUnavailable("QelOffsetSurface::GetReferenceParam", onOffset, onReference);
}

QelPCurve* QelOffsetSurface::CreatePCurveOnOffset(QelPCurve* onReference) const {
  QelUnavailable("QelOffsetSurface::CreatePCurveOnOffset", onReference);
}

void QelOffsetSurface::ReplaceOffsetGeometry(QelSurface* offsetGeometry) {
  QelUnavailable("QelOffsetSurface::ReplaceOffsetGeometry", offsetGeometry);
}
