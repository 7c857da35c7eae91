#pragma once

#include "platform/framework/QelExport.h"
#include "platform/objects/QelKvoPeriodicityInfo.h"

class QelCurve;
class QelIKvoUnknown;
class QelKvoOutput;
class QelSurface;

// The periodicity information that curves, and surfaces in each direction, carry. Objects of other kinds have
// none.
class QEL_EXPORT QelKvoPeriodicityManager {
 public:
  QelKvoPeriodicityManager() = delete;

  // True when the object has information. The direction is a QelPeriodicDirection.
  static bool GetInfo(const QelCurve* curve, QelKvoPeriodicityInfo& info);
  static bool GetInfo(const QelSurface* surface, int direction, QelKvoPeriodicityInfo& info);
  static bool HasInfo(const QelIKvoUnknown* object);
  // For changes that can break the closure.
  static void ResetInfo(QelIKvoUnknown* object);
  // One line for each direction that has information.
  static void Dump(const QelIKvoUnknown* object, QelKvoOutput& output);
};

// Keeps the information of an object over a change that erases it without breaking the closure: a move, a
// copy.
class QEL_EXPORT QelKvoPeriodicityKeeper {
 public:
  explicit QelKvoPeriodicityKeeper(QelIKvoUnknown* object);
  ~QelKvoPeriodicityKeeper();
  QelKvoPeriodicityKeeper(const QelKvoPeriodicityKeeper&) = delete;
  QelKvoPeriodicityKeeper& operator=(const QelKvoPeriodicityKeeper&) = delete;

 private:
  QelIKvoUnknown* _object;
  QelKvoPeriodicityInfo _info[2];
};
