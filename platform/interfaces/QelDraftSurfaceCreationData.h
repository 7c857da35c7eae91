#pragma once

#include "platform/framework/QelExport.h"
#include "platform/interfaces/QelGeometryCodes.h"
#include "platform/objects/QelCrvLimits.h"
#include "platform/objects/QelSurLimits.h"

class QelCurve;
class QelGeometry;
class QelLaw;
class QelSurface;

// What a draft surface is made from, and what it tells about itself. These structures own nothing. Angles are
// in degrees, directions need not have the length 1.

class QEL_EXPORT QelDraftSurfaceCreationData {
 public:
  virtual ~QelDraftSurfaceCreationData();
  int GetDataType() const { return DraftDataType; }
  // Same kind, same objects, and numbers that differ by no more than the tolerance.
  virtual bool IsEqualTo(const QelDraftSurfaceCreationData& other, double tolerance) const;

  int DraftDataType = QelDraftSimple;  // a QelDraftDataType; it tells the class
  // The plane, cone or ruled surface that the draft holds. A plane begins at the neutral line's parameter 0
  // and has its first direction along it; a new draft of one side cuts it to its own extent.
  QelSurface* Surface = nullptr;
  double Direction[3] = {};  // in which the part leaves its mould
  int Reserved = 0;
  double Angle = 0.0;

 protected:
  explicit QelDraftSurfaceCreationData(int type) : DraftDataType(type) {}
  QelDraftSurfaceCreationData(const QelDraftSurfaceCreationData&) = default;
  QelDraftSurfaceCreationData& operator=(const QelDraftSurfaceCreationData&) = default;
};

// Lines leave a neutral curve, and run from length 1 to length 2, which must be greater. With a profile, a
// p-curve of the edge curve, the normal of its support turns them, and laws can change the angle along the
// neutral curve.
//
// A draft that holds a plane or a cone tells no curves and laws, and a cone the lengths 0: to make a draft
// again from what it tells, set them anew.
class QEL_EXPORT QelSimpleDraftSurfaceCreationData : public QelDraftSurfaceCreationData {
 public:
  QelSimpleDraftSurfaceCreationData() : QelDraftSurfaceCreationData(QelDraftSimple) {}
  bool IsEqualTo(const QelDraftSurfaceCreationData& other, double tolerance) const override;

  QelCurve* NeutralCurve = nullptr;
  double Length1 = 0.0;
  double Length2 = 0.0;
  QelCrvLimits NeutralLimits;
  QelCurve* EdgeCurve = nullptr;
  QelCurve* Profile = nullptr;
  QelLaw* AngleLaw = nullptr;
  QelLaw* MappingLaw = nullptr;
  unsigned char SurfaceOrientation = 0;
};

// What both drafts of two sides have in common.
class QEL_EXPORT QelDraftTwoSidesCreationData : public QelDraftSurfaceCreationData {
 public:
  bool IsEqualTo(const QelDraftSurfaceCreationData& other, double tolerance) const override;

  QelGeometry* Contact1 = nullptr;
  QelGeometry* Contact2 = nullptr;
  QelGeometry* ContactParting = nullptr;
  int Orientation1 = 0;
  int Orientation2 = 0;
  unsigned short MixingFunction = 0;
  double Direction2[3] = {};
  double Beta = 0.0;
  double SmoothParameter = 0.0;
  int ConstraintType = 0;
  short DraftSide = 0;

 protected:
  using QelDraftSurfaceCreationData::QelDraftSurfaceCreationData;
};

// Between two surfaces that meet at a parting surface.
class QEL_EXPORT QelDraftBothSidesSurfaceCreationData : public QelDraftTwoSidesCreationData {
 public:
  QelDraftBothSidesSurfaceCreationData() : QelDraftTwoSidesCreationData(QelDraftBothSides) {}
  bool IsEqualTo(const QelDraftSurfaceCreationData& other, double tolerance) const override;

  QelSurface* Support1 = nullptr;
  QelSurface* Support2 = nullptr;
  QelSurface* Parting = nullptr;
  QelSurLimits Support1Limits;
  QelSurLimits Support2Limits;
  QelSurLimits PartingLimits;
};

// From two neutral curves towards a parting surface.
class QEL_EXPORT QelDraftBothSidesNeutralNeutralSurfaceCreationData : public QelDraftTwoSidesCreationData {
 public:
  QelDraftBothSidesNeutralNeutralSurfaceCreationData()
      : QelDraftTwoSidesCreationData(QelDraftNeutralNeutral) {}
  bool IsEqualTo(const QelDraftSurfaceCreationData& other, double tolerance) const override;

  QelCurve* Support1 = nullptr;
  QelCurve* Support2 = nullptr;
  QelCrvLimits Support1Limits;
  QelCrvLimits Support2Limits;
  QelSurface* Parting = nullptr;
  QelSurLimits PartingLimits;
};
