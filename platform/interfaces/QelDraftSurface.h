#pragma once

#include "platform/interfaces/QelSurface.h"

class QelDraftSurfaceCreationData;
class QelPLine;
class QelSimpleDraftSurfaceCreationData;
class QelSurParam;

// The surface that a draft makes: straight lines, the rulings, leave a neutral curve against the pulling
// direction, at an angle to it, so that a part comes out of its mould. With the pulling direction up, a
// positive angle leans them to the right of the curve: a boss widens downwards from its upper edge, a circle
// that runs counter-clockwise.
//
// It holds a plane, a cone or a ruled surface, whose parameters are its own, and which stays as it is when
// the neutral curve changes. All operations but GetCreationData are for drafts of one side; on others they
// report it and answer null or change nothing. One that is made from a surface alone holds a copy of that,
// and has no creation data either.
//
// Lengths run along the rulings, the neutral range along the neutral curve. Like all parameters they stay the
// same when the surface is scaled, unless a copy is asked to let them grow. The lengths of a cone are those
// of its v, which runs against the rulings when the second orientation is -1: a draft from 0 to 25 has the
// lengths -25 and 0 there.
class QEL_EXPORT QelDraftSurface : public QelInterface<QelDraftSurface, QelSurface> {
 public:
  static constexpr const char* kName = "QelDraftSurface";
  static constexpr QelGeometricType TypeCode = 0x6040004;
  using QelInterface::QelInterface;

  // P-lines of this surface, in the given factory.
  QelPLine* CreateNeutralPCurve(QelGeoFactory* factory) const;
  QelPLine* CreateStartRulingPCurve(QelGeoFactory* factory) const;
  QelPLine* CreateEndRulingPCurve(QelGeoFactory* factory) const;
  // Only u counts. It's a value of the neutral range, which on a plane isn't the plane's own u.
  QelPLine* CreateRulingPCurve(QelGeoFactory* factory, const QelSurParam& param) const;
  void UpdateNeutralLimits(const QelSimpleDraftSurfaceCreationData* data);
  // The caller deletes it. Its angles are in degrees.
  QelDraftSurfaceCreationData* GetCreationData() const;
  void SetLengths(double start, double end);
  void GetLengths(double& start, double& end) const;
  void SetNeutralRange(double start, double end);
  void GetNeutralRange(double& start, double& end) const;
  void GetOrientations(short& first, short& second) const;
};

inline constexpr QelIID IID_QelDraftSurface = QelIIDFromName(QelDraftSurface::kName);
