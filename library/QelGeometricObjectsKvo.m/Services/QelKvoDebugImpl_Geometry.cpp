// Curves, surfaces and points.
#include "library/CurveKvo.m/Curves/QelCurveBaseKvo.h"
#include "library/KvoGeoTopo.m/Points/QelMacroPointKvo.h"
#include "library/KvoGeoTopo.m/Points/QelPointOnEdgeCurveKvo.h"
#include "library/QelGeometricObjectsKvo.m/Services/QelKvoDebugImpl.h"
#include "library/QelGeometricObjectsKvo.m/Services/QelServiceTools.h"
#include "library/SurfaceKvo.m/Surfaces/QelSurfaceKvo.h"
#include "platform/interfaces/QelCast.h"
#include "platform/interfaces/QelEdgeCurve.h"
#include "platform/interfaces/QelPCurve.h"
#include "platform/interfaces/QelSurface.h"
#include "platform/objects/QelKnotVector.h"
#include "platform/objects/QelKvoLimOfParm.h"

// --- Periodicity

bool QelKvoDebugImpl::_QelKvoPeriodicityManager_GetInfo(const QelSurface* surface, unsigned char direction,
                                                        QelKvoPeriodicityInfo& info) {
  const auto* const object = QelFind<QelSurfaceKvo>(surface);
  return object && object->QelKvoPeriodicityManager_GetInfo(direction, info);
}

bool QelKvoDebugImpl::_QelKvoPeriodicityManager_GetInfo(const QelCurve* curve, QelKvoPeriodicityInfo& info) {
  const auto* const object = QelFind<QelCurveBaseKvo>(curve);
  return object && object->QelKvoPeriodicityManager_GetInfo(info);
}

void QelKvoDebugImpl::_QelKvoPeriodicityManager_SetInfo(QelCurve* curve, const QelKvoPeriodicityInfo& info) {
  if (auto* const object = QelFind<QelCurveBaseKvo>(curve)) object->QelKvoPeriodicityManager_SetInfo(info);
}

void QelKvoDebugImpl::_QelKvoPeriodicityManager_SetInfo(QelSurface* surface, unsigned char direction,
                                                        const QelKvoPeriodicityInfo& info) {
  if (auto* const object = QelFind<QelSurfaceKvo>(surface))
    object->QelKvoPeriodicityManager_SetInfo(direction, info);
}

// --- Optimisations

bool QelKvoDebugImpl::_GetLockCount(QelIKvoObject* object, int& count) {
  count = 0;
  const auto* const implementation = QelFind<const QelKvoObject>(object);
  if (!implementation ||
      !(implementation->IsATypeOf(QelSurface::TypeCode) || implementation->IsATypeOf(QelCurve::TypeCode)))
    return false;
  implementation->IsLocked(&count);
  return true;
}

bool QelKvoDebugImpl::_DelKnotVectorOptData(QelIKvoObject* object) {
  const auto* const implementation = QelFind<const QelKvoObject>(object);
  if (!implementation) return false;
  const auto free = [](const QelKnotVector* knots) {
    if (knots) QelKnotVectorInternal::DelOptimizationData(const_cast<QelKnotVector*>(knots));
  };
  if (implementation->IsATypeOf(QelSurface::TypeCode)) {
    free(implementation->GetKnotVectorU());
    free(implementation->GetKnotVectorV());
    return true;
  }
  if (!implementation->IsATypeOf(QelCurve::TypeCode)) return false;
  // An edge curve has no knots but those of its reference curve.
  if (!implementation->IsATypeOf(QelEdgeCurve::TypeCode))
    free(static_cast<const QelCurveBaseKvo*>(implementation)->GetKnotVector());
  return true;
}

// --- Parts of them

int QelKvoDebugImpl::_GetNumberOfProtectedPCurves(QelSurface* surface) {
  const auto* const implementation = QelFind<const QelSurfaceKvo>(surface);
  return implementation ? implementation->GetProtectedPCurves().GetCount() : 0;
}

QelPCurve* QelKvoDebugImpl::_GetProtectedPCurve(QelSurface* surface, int index) {
  const auto* const implementation = QelFind<const QelSurfaceKvo>(surface);
  return implementation ? implementation->GetProtectedPCurves().Get(index) : nullptr;
}

QelPoint* QelKvoDebugImpl::_GetBestPoint(QelMacroPoint* point) {
  const auto* const implementation = QelFind<const QelMacroPointKvo>(point);
  return implementation ? implementation->GetBestPoint() : nullptr;
}

bool QelKvoDebugImpl::_AddParamToPOEC(QelPointOnEdgeCurve* point, int count, QelCurve** curves,
                                      QelCrvParam* params) {
  auto* const implementation = QelFind<QelPointOnEdgeCurveKvo>(point);
  return implementation && implementation->UnStreamAddSpec(count, curves, params);
}

void QelKvoDebugImpl::_GetAllGeometricRep(QelPoint* point, QelListPtrQelPoint& representations) {
  representations.RemoveAll();
  if (const QelKvoObject* const implementation = QelKvoObject::GetImplKvo(point))
    static_cast<const QelPointKvo*>(implementation)->GetAllGeometricRep(representations, nullptr);
}

void QelKvoDebugImpl::_GetAllGeometricRep(QelCurve* curve, QelListPtrQelCurve& representations) {
  representations.RemoveAll();
  if (const QelKvoObject* const implementation = QelKvoObject::GetImplKvo(curve))
    static_cast<const QelCurveBaseKvo*>(implementation)->GetAllGeometricRep(representations, nullptr);
}

void QelKvoDebugImpl::_GetMaxLimOfParms(const QelListPtrQelIKvoObject& objects, unsigned char onlyFlagged,
                                        std::vector<std::unique_ptr<QelKvoLimOfParm>>& result) {
  for (QelIKvoObject* const object : objects) {
    const QelKvoObject* const implementation = QelKvoObject::GetImplKvo(object);
    if (!implementation ||
        (onlyFlagged != 0 && (implementation->GetLimitsManagement() & QelLimitsCanBeCut) == 0))
      continue;
    if (auto* const curve = QelCast<QelCurve>(object)) {
      result.push_back(std::make_unique<QelKvoLimOfParmCurve>(curve, curve->GetMaxLimits()));
    } else if (auto* const surface = QelCast<QelSurface>(object)) {
      result.push_back(std::make_unique<QelKvoLimOfParmSurface>(surface, surface->GetMaxLimits()));
    }
  }
}
