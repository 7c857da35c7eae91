#include "library/CurveKvo.m/Curves/QelCurveBaseKvo.h"
#include "library/QelGeometricObjectsKvo.m/Services/QelKvoDebugImpl.h"
#include "library/SurfaceKvo.m/Surfaces/QelSurfaceKvo.h"
#include "platform/framework/QelReport.h"
#include "platform/interfaces/QelCurve.h"
#include "platform/interfaces/QelSurface.h"

namespace {

// The implementation behind an interface; reports a missing one.
template <class Impl, class Itf>
Impl* Find(const Itf* itf) {
  QelKvoObject* const object = itf ? itf->GetImplKvo(Itf::TypeCode) : nullptr;
  if (!object) QelKvonull();
  return static_cast<Impl*>(object);
}

}  // namespace

bool QelKvoDebugImpl::_QelKvoPeriodicityManager_GetInfo(const QelSurface* surface, unsigned char direction,
                                                        QelKvoPeriodicityInfo& info) {
  const auto* const object = Find<QelSurfaceKvo>(surface);
  return object && object->QelKvoPeriodicityManager_GetInfo(direction, info);
}

bool QelKvoDebugImpl::_QelKvoPeriodicityManager_GetInfo(const QelCurve* curve, QelKvoPeriodicityInfo& info) {
  const auto* const object = Find<QelCurveBaseKvo>(curve);
  return object && object->QelKvoPeriodicityManager_GetInfo(info);
}

void QelKvoDebugImpl::_QelKvoPeriodicityManager_SetInfo(QelCurve* curve, const QelKvoPeriodicityInfo& info) {
  if (auto* const object = Find<QelCurveBaseKvo>(curve)) object->QelKvoPeriodicityManager_SetInfo(info);
}

void QelKvoDebugImpl::_QelKvoPeriodicityManager_SetInfo(QelSurface* surface, unsigned char direction,
                                                        const QelKvoPeriodicityInfo& info) {
  if (auto* const object = Find<QelSurfaceKvo>(surface))
    object->QelKvoPeriodicityManager_SetInfo(direction, info);
}
