#include "platform/interfaces/QelDraftSurface.h"

#include "library/QelGeometricObjectsKvo.m/Factory/QelUnavailable.h"

QelPLine* QelDraftSurface::CreateNeutralPCurve(QelGeoFactory* factory) const {
  QelUnavailable("QelDraftSurface::CreateNeutralPCurve", factory);
}

QelPLine* QelDraftSurface::CreateStartRulingPCurve(QelGeoFactory* factory) const {
  QelUnavailable("QelDraftSurface::CreateStartRulingPCurve", factory);
}

QelPLine* QelDraftSurface::CreateEndRulingPCurve(QelGeoFactory* factory) const {
  QelUnavailable("QelDraftSurface::CreateEndRulingPCurve", factory);
}

QelPLine* QelDraftSurface::CreateRulingPCurve(QelGeoFactory* factory, const QelSurParam& param) const {
  QelUnavailable("QelDraftSurface::CreateRulingPCurve", factory, param);
}

void QelDraftSurface::UpdateNeutralLimits(const QelSimpleDraftSurfaceCreationData* data) {
  QelUnavailable("QelDraftSurface::UpdateNeutralLimits", data);
}

QelDraftSurfaceCreationData* QelDraftSurface::GetCreationData() const {
  QelUnavailable("QelDraftSurface::GetCreationData");
}

void QelDraftSurface::SetLengths(double start, double end) {
  QelUnavailable("QelDraftSurface::SetLengths", start, end);
}

void QelDraftSurface::GetLengths(double& start, double& end) const {
  QelUnavailable("QelDraftSurface::GetLengths", start, end);
}

void QelDraftSurface::SetNeutralRange(double start, double end) {
  QelUnavailable("QelDraftSurface::SetNeutralRange", start, end);
}

void QelDraftSurface::GetNeutralRange(double& start, double& end) const {
  QelUnavailable("QelDraftSurface::GetNeutralRange", start, end);
}

void QelDraftSurface::GetOrientations(short& first, short& second) const {
  QelUnavailable("QelDraftSurface::GetOrientations", first, second);
}
