#pragma once

#include <vector>

#include "library/SurfaceKvo.m/SpecSurfaces/QelSpecSurfaceBaseKvo.h"
#include "platform/interfaces/QelOffsetSurface.h"
#include "platform/mathematics/QelMathTransformation2D.h"
#include "platform/objects/QelKvoClass.h"

// The surface at a signed distance from another one, the reference, along its normal.
//
// It holds the offset geometry: a cylinder for a cylinder, and so on, or a QelProcOffsetSurfaceKvo where
// there is nothing simpler. Its parameters are those of the held surface. They can differ from the
// reference's: a caller's plane may be turned, and parameters of cylinders may be lengths. Its current limits
// are its own, as far as the held surface still reaches.
//
// When the reference changes, the offset surface keeps its shape, or stays the offset of the reference. What
// it holds decides:
// - the offset of a plane, a cylinder and the like stands on nothing, and always keeps its shape;
// - a QelProcOffsetSurfaceKvo stands on the reference itself, and always follows;
// - what is swept by an offset of the reference's profile, or is the offset of what the reference holds,
//   stands beside the reference on the same objects. It follows these, also when they move with the
//   reference. When the reference is changed or moved without them, it gets copies of its own, and keeps its
//   shape from then on.
// Geometry that a caller gave is never replaced.
class QEL_EXPORT QelOffsetSurfaceKvo final
    : public QelKvoClass<QelOffsetSurfaceKvo, QelSpecSurfaceBaseKvo, QelOffsetSurface> {
 public:
  static constexpr QelKvoClassInfo kInfo{"QelOffsetSurfaceKvo", 214};
  using QelKvoClass::QelKvoClass;

  // --- Set-up: from a geometry that the caller made, over all of it, or over limits of the reference.
  // Without limits these are its current ones.
  void Set(double offset, QelSurface* reference, QelSurface* geometry);
  void Set(double offset, QelSurface* reference, const QelSurLimits& limits);
  void ReplaceOffsetGeometry(QelSurface* geometry);
  double GetOffset() const { return _offset; }
  QelSurface* GetReference() const { return _reference; }

  // --- Changes of the reference
  // Whether the held surface was made for this one, and stands on something that can change, but not on the
  // given surface.
  bool StandsBeside(const QelSurfaceKvo& surface) const override;
  // Holds a copy, with copies of all that it stands on.
  void KeepShape() override;
  // It comes along when what it stands on moves too.
  void ComeAlongOrKeepShape(QelTransfoManager& manager) override;

  // --- Parameters on the reference and on the offset
  void GetOffsetParam(const QelSurParam& onReference, QelSurParam& onOffset) const;
  void GetReferenceParam(const QelSurParam& onOffset, QelSurParam& onReference) const;
  // A copy of a p-curve on the reference, with this surface as support.
  QelPCurve* CreatePCurveOnOffset(const QelPCurve* onReference) const;

  // --- Limits
  using QelSpecSurfaceBaseKvo::GetLimits;
  void GetLimits(QelSurLimits& limits) const override;
  void GetStartGlobalParam(double& u, double& v) const override { QelSurfaceKvo::GetStartGlobalParam(u, v); }
  void GetEndGlobalParam(double& u, double& v) const override { QelSurfaceKvo::GetEndGlobalParam(u, v); }
  // Trims the held surface too; a cylinder, cone, sphere or torus in v only.
  void SetLimits(const QelSurLimits& limits) override;

  // --- Shape
  bool HasMathPLines() const override { return false; }

  // --- Copies and motions
  bool CopyFrom(const QelKvoObject& source, QelCloneManager& manager) override;
  QelKvoAttrReframeDesignLimits* ReframeDesignLimits(const double& oldInfinite,
                                                     const QelCloneManager* manager) override;
  void Clear() override;

  // --- Links and queries
  void ListLinks(const QelKvoLinkList& list) const override;
  void PropagateQuery(QelIKvoUnknown* from, const QelSurLimits& limits, QelKvoQueryManager& manager) override;
  unsigned QueryLimitsManagement(QelSurLimits* limits) const override;

  // --- Dump and record
  void GetSessionType(QelUnicodeString& type) const override;
  void Dump(QelKvoOutput& output) const override;
  int _IsStreamable(int version, unsigned char& exact) const override;
  void Exchange(QelKvoStreamImpl& record) override;

 protected:
  void CopyDefinition(const QelSurfaceKvo& source, QelCloneManager& manager) override;
  void MoveDefinition(const QelMathTransformation& motion, QelTransfoManager& manager) override;
  bool CompareDefinition(const QelSurfaceKvo& other, QelCompareContext& context,
                         QelCompareResult& result) const override;
  void CheckDefinition(QelTwx_CHECKUP& report) override;

 private:
  // What the held surface is, or what it shows an image of; after ReplaceOffsetGeometry always Nurbs. The
  // numbers are stored.
  enum Kind : int {
    ProcOffset,
    Cylinder,
    Sphere,
    Torus,
    Cone,
    Plane,
    GenericFillet,
    Revolution,
    Tabulated,
    Nurbs,
    Other
  };
  static Kind FindKind(const QelSurface* geometry);
  static const char* GetKindName(Kind kind);

  // From parameters on the reference to those on the offset.
  QelMathTransformation2D FindParamMap() const;
  QelSurLimits CutToHeld(const QelSurLimits& limits) const;
  void Link(QelSurface* reference, QelSurface* held);

  QelSurface* _reference = nullptr;
  double _offset = 0.0;
  Kind _kind = Other;
};
