#pragma once

#include "platform/framework/QelExport.h"
#include "platform/objects/QelSurParam.h"

class QelGeoFactory;
class QelSoftwareConfiguration;
class QelSurface;

// How far a parameter of a surface may move, near a given one, without moving the point by more than a
// length.
class QEL_EXPORT QelComputeUVTolerance {
 public:
  QelComputeUVTolerance(const QelSurface* surface, const QelSurParam& param, double length);

  void Run();
  // 0 before Run, and where the surface doesn't move at all.
  double GetUVTolerance() const { return _tolerance; }

 private:
  const QelSurface* _surface;
  QelSurParam _param;
  double _length;
  double _tolerance = 0;
};

// A new one, which the caller deletes; null for a missing surface. The factory and the
// configuration are accepted, without effect: the newest behaviour always holds.
QEL_EXPORT QelComputeUVTolerance* QelCreateComputeUVTolerance(QelGeoFactory* factory,
                                                              QelSoftwareConfiguration* configuration,
                                                              const QelSurface* surface,
                                                              const QelSurParam& param, double length);
