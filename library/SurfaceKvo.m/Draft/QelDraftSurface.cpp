/*
 * Passes the calls of the public draft surface on to its implementation, QelDraftSurfaceKvo, and
 * holds no state of its own. Only the curves of rulings need a step in between: the implementation
 * knows a ruling by one number, which is found here from the neutral range or from a surface
 * parameter.
 */
#include "platform/interfaces/QelDraftSurface.h"

#include "library/SurfaceKvo.m/Draft/QelDraftSurfaceKvo.h"

QelPLine* QelDraftSurface::CreateNeutralPCurve(QelGeoFactory* factory) const {
  return Impl<QelDraftSurfaceKvo>().CreateNeutralPCurve(factory);
}

// The range is asked for at each call, so the ruling is that of the range as it stands now.
QelPLine* QelDraftSurface::CreateStartRulingPCurve(QelGeoFactory* factory) const {
  double start = 0, end = 0;
  GetNeutralRange(start, end);
  return Impl<QelDraftSurfaceKvo>().CreateRulingPCurve(factory, start);
}

QelPLine* QelDraftSurface::CreateEndRulingPCurve(QelGeoFactory* factory) const {
  double start = 0, end = 0;
  GetNeutralRange(start, end);
  return Impl<QelDraftSurfaceKvo>().CreateRulingPCurve(factory, end);
}

// Only u picks the ruling; v has no influence, so all parameters along one ruling give the same
// call.
QelPLine* QelDraftSurface::CreateRulingPCurve(QelGeoFactory* factory, const QelSurParam& param) const {
  return Impl<QelDraftSurfaceKvo>().CreateRulingPCurve(factory, param.GetParamU());
}

void QelDraftSurface::UpdateNeutralLimits(const QelSimpleDraftSurfaceCreationData* data) {
  Impl<QelDraftSurfaceKvo>().UpdateNeutralLimits(data);
}

QelDraftSurfaceCreationData* QelDraftSurface::GetCreationData() const {
  return Impl<QelDraftSurfaceKvo>().GetCreationData();
}

void QelDraftSurface::SetLengths(double start, double end) {
  Impl<QelDraftSurfaceKvo>().SetLengths(start, end);
}

void QelDraftSurface::GetLengths(double& start, double& end) const {
  Impl<QelDraftSurfaceKvo>().GetLengths(start, end);
}

void QelDraftSurface::SetNeutralRange(double start, double end) {
  Impl<QelDraftSurfaceKvo>().SetNeutralRange(start, end);
}

void QelDraftSurface::GetNeutralRange(double& start, double& end) const {
  Impl<QelDraftSurfaceKvo>().GetNeutralRange(start, end);
}

void QelDraftSurface::GetOrientations(short& first, short& second) const {
  Impl<QelDraftSurfaceKvo>().GetOrientations(first, second);
}
