/*
 * Reads, erases, prints and restores the closure information of curves and surfaces through the
 * QelKvoDebug services. GetAll and Set sort an object by kind and work on two entries, where
 * direction - 1 is the index: U has entry 0, V has entry 1, and a curve uses entry 0. The keeper
 * reads when it's made and writes back when it's destroyed, so the change has to happen within its
 * lifetime.
 */
#include "platform/objects/QelKvoPeriodicityManager.h"

#include "platform/framework/QelKvoOutput.h"
#include "platform/interfaces/QelCurve.h"
#include "platform/interfaces/QelSurface.h"
#include "platform/objects/QelKvoDebug.h"

namespace {

// Null for a null object or one of another kind. The kind is checked first because static_cast
// itself checks nothing. It also drops const, so that readers and Set can share it.
template <class I>
I* CastTo(const QelIKvoUnknown* object) {
  const bool fits = object && !object->IsNull() && object->IsAKindOf(I::kName);
  return fits ? static_cast<I*>(const_cast<QelIKvoUnknown*>(object)) : nullptr;
}

// What a curve or each direction of a surface holds; a curve has one entry only.
void GetAll(const QelIKvoUnknown* object, QelKvoPeriodicityInfo (&info)[2]) {
  // For other kinds the entries stay as the caller made them: by default, without information.
  if (const QelCurve* const curve = CastTo<QelCurve>(object)) {
    QelKvoPeriodicityManager::GetInfo(curve, info[0]);
  } else if (const QelSurface* const surface = CastTo<QelSurface>(object)) {
    QelKvoPeriodicityManager::GetInfo(surface, QelPeriodicInU, info[0]);
    QelKvoPeriodicityManager::GetInfo(surface, QelPeriodicInV, info[1]);
  }
}

// A curve ignores the direction. Default information erases what is there, which is how ResetInfo
// uses it.
void Set(QelIKvoUnknown* object, int direction, const QelKvoPeriodicityInfo& info) {
  if (QelCurve* const curve = CastTo<QelCurve>(object))
    QelKvoDebug::Services()._QelKvoPeriodicityManager_SetInfo(curve, info);
  else if (QelSurface* const surface = CastTo<QelSurface>(object))
    QelKvoDebug::Services()._QelKvoPeriodicityManager_SetInfo(surface, static_cast<unsigned char>(direction),
                                                              info);
}

}  // namespace

bool QelKvoPeriodicityManager::GetInfo(const QelCurve* curve, QelKvoPeriodicityInfo& info) {
  info = {};
  return curve && QelKvoDebug::Services()._QelKvoPeriodicityManager_GetInfo(curve, info) && info.IsPresent();
}

bool QelKvoPeriodicityManager::GetInfo(const QelSurface* surface, int direction,
                                       QelKvoPeriodicityInfo& info) {
  info = {};
  // Any direction other than QelPeriodicInU counts as V.
  const unsigned char side = direction == QelPeriodicInU ? QelPeriodicInU : QelPeriodicInV;
  return surface && QelKvoDebug::Services()._QelKvoPeriodicityManager_GetInfo(surface, side, info) &&
         info.IsPresent();
}

bool QelKvoPeriodicityManager::HasInfo(const QelIKvoUnknown* object) {
  QelKvoPeriodicityInfo info[2];
  GetAll(object, info);
  return info[0].IsPresent() || info[1].IsPresent();
}

// Writes only to directions that have information, so other objects aren't touched.
void QelKvoPeriodicityManager::ResetInfo(QelIKvoUnknown* object) {
  QelKvoPeriodicityInfo info[2];
  GetAll(object, info);
  for (const int direction : {QelPeriodicInU, QelPeriodicInV})
    if (info[direction - 1].IsPresent()) Set(object, direction, {});
}

void QelKvoPeriodicityManager::Dump(const QelIKvoUnknown* object, QelKvoOutput& output) {
  QelKvoPeriodicityInfo info[2];
  GetAll(object, info);
  const bool isCurve = CastTo<QelCurve>(object);
  for (int i = 0; i < 2; ++i) {
    if (!info[i].IsPresent()) continue;
    output << "        Periodic"
           << (isCurve  ? ""
               : i == 0 ? " in U"
                        : " in V")
           << ", continuity " << info[i].Continuity << "\n";
  }
}

QelKvoPeriodicityKeeper::QelKvoPeriodicityKeeper(QelIKvoUnknown* object) : _object(object) {
  GetAll(object, _info);
}

// Only what was present at the start is written back. The object is held without a reference and
// must outlive the keeper.
QelKvoPeriodicityKeeper::~QelKvoPeriodicityKeeper() {
  for (const int direction : {QelPeriodicInU, QelPeriodicInV})
    if (_info[direction - 1].IsPresent()) Set(_object, direction, _info[direction - 1]);
}
