#pragma once

#include "library/SurfaceKvo.m/SpecSurfaces/QelSpecSurfaceBaseKvo.h"
#include "platform/interfaces/QelDirectionalSurface.h"
#include "platform/objects/QelKvoClass.h"

class QelCrvLimits;
class QelMathSetOfPointsND;

// The surface of the lines of one length that leave a curve on a surface, the contact, along the normals of
// that surface, against them for a negative length.
//
// It holds the ruled surface through these lines, with v = 0 on the contact, and keeps the part of the
// contact that they start from. The lines reach at least as far.
class QEL_EXPORT QelDirectionalSurfaceKvo final
    : public QelKvoClass<QelDirectionalSurfaceKvo, QelSpecSurfaceBaseKvo, QelDirectionalSurface> {
 public:
  static constexpr QelKvoClassInfo kInfo{"QelDirectionalSurfaceKvo", 239};
  using QelKvoClass::QelKvoClass;

  // --- Set-up. Without limits, or with empty ones, along the whole contact. The angle to the normal, in
  // degrees, can only be 0. The map receives a pair for each line: the parameter of the contact, and u.
  void Set(QelPCurve* contact, const QelCrvLimits* limits, double angle, double length,
           QelMathSetOfPointsND& map);
  QelPCurve* GetContact() const { return _contact; }
  double GetAngle() const { return _angle; }
  void GetContactLimits(QelCrvLimits& limits) const;
  // Adds lines at one end, in front when the limits go farther there. All that was there stays.
  void ExtendContactLimits(const QelCrvLimits& limits);

  // --- Copies and motions
  bool CopyFrom(const QelKvoObject& source, QelCloneManager& manager) override;
  void Clear() override;

  // --- Links and queries
  void ListLinks(const QelKvoLinkList& list) const override;
  void PropagateQuery(QelIKvoUnknown* from, const QelSurLimits& limits, QelKvoQueryManager& manager) override;

  // --- Dump and record
  void Dump(QelKvoOutput& output) const override;
  void Exchange(QelKvoStreamImpl& record) override;

 protected:
  void CopyDefinition(const QelSurfaceKvo& source, QelCloneManager& manager) override;
  void MoveDefinition(const QelMathTransformation& motion, QelTransfoManager& manager) override;
  bool CompareDefinition(const QelSurfaceKvo& other, QelCompareContext& context,
                         QelCompareResult& result) const override;

 private:
  void StoreContactLimits(const QelCrvLimits& limits);

  QelPCurve* _contact = nullptr;
  double _start = 0.0, _end = 0.0;  // on the contact
  double _angle = 0.0;
  double _length = 0.0;
};
