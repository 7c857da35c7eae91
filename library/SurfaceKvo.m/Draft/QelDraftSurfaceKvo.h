#pragma once

#include "library/SurfaceKvo.m/Draft/QelDraftData.h"
#include "library/SurfaceKvo.m/Draft/QelDraftShapes.h"
#include "library/SurfaceKvo.m/SpecSurfaces/QelSpecSurfaceBaseKvo.h"
#include "platform/interfaces/QelDraftSurface.h"
#include "platform/objects/QelKvoClass.h"

// The straight lines, or rulings, that leave a neutral curve at the draft angle to the pulling direction:
//   S(u, v) = C(u) + v * D(u).
// The surface through them is held: a plane when C is a line, a cone when C is a circle about the pulling
// direction and the angle isn't 0, else a generic ruled surface. On a cone v runs against D when
// GetOrientations answers -1.
//
// What it was made from is kept as data. A draft that was made from a surface alone has none: it's that
// surface, and whoever asks for neutral curve, rulings or data gets a null report.
class QEL_EXPORT QelDraftSurfaceKvo final
    : public QelKvoClass<QelDraftSurfaceKvo, QelSpecSurfaceBaseKvo, QelDraftSurface> {
 public:
  static constexpr QelKvoClassInfo kInfo{"QelDraftSurfaceKvo", 242};
  using QelKvoClass::QelKvoClass;

  // --- Set-up
  // With the surface that the data name. A plane's frame begins at the neutral line's parameter 0 and runs
  // along it.
  void Set(const QelDraftSurfaceCreationData* data);
  // The map is filled with couples of parameters: on the neutral curve, u.
  void Set(const QelCurve* neutral, const QelMathDirection& direction, double angle, double length1,
           double length2, QelMathSetOfPointsND& map, const QelCrvLimits* limits,
           const QelListPtrQelCrvParam* exact);
  // With a copy of the surface.
  void Set(const QelSurface* surface);
  // New data, for the caller.
  QelDraftSurfaceCreationData* GetCreationData() const;

  // --- Extent: v along the rulings, and the parameter along the neutral curve
  void SetLengths(double start, double end);
  void GetLengths(double& start, double& end) const;
  void SetNeutralRange(double start, double end);
  void GetNeutralRange(double& start, double& end) const;
  // The neutral curve has other limits now; the caller has fitted the held surface to them.
  void UpdateNeutralLimits(const QelSimpleDraftSurfaceCreationData* data);
  // The second one is -1 when v runs against the rulings.
  void GetOrientations(short& first, short& second) const;

  // --- P-lines of this surface
  QelPLine* CreateNeutralPCurve(QelGeoFactory* factory) const;
  // The ruling at a parameter, which on a plane is one of the neutral line.
  QelPLine* CreateRulingPCurve(QelGeoFactory* factory, double u) const;

  bool HasMathPLines() const override { return false; }

  // --- Copies and motions
  bool CopyFrom(const QelKvoObject& source, QelCloneManager& manager) override;
  void Clear() override;

  // --- Links, queries, dump and record
  void ListLinks(const QelKvoLinkList& list) const override;
  void PropagateQuery(QelIKvoUnknown* from, const QelSurLimits& limits, QelKvoQueryManager& manager) override;
  void Dump(QelKvoOutput& output) const override;
  int _IsStreamable(int version, unsigned char& exact) const override;
  void Exchange(QelKvoStreamImpl& record) override;

 protected:
  void MoveDefinition(const QelMathTransformation& motion, QelTransfoManager& manager) override;
  bool CompareDefinition(const QelSurfaceKvo& other, QelCompareContext& context,
                         QelCompareResult& result) const override;
  const char* GetReplacementVerb() const override;

 private:
  QelDraftType GetDraftType() const { return _place.type; }
  // The data of a draft of one side; null, with a report, when there are none.
  QelSimpleDraftSurfaceCreationData* FindSimpleData() const;

  void CheckLengths(double start, double end) const;
  // Completes the data of a draft of one side that holds the surface.
  QelDraftPlace Complete(QelSimpleDraftSurfaceCreationData& data, const QelSurface& held) const;
  // Stands on what the data name from now on, and holds the surface, unless this is null. All or nothing.
  void TakeOver(QelDraftData data, const QelDraftPlace& place, QelSurface* held);
  // Gives the held plane the limits around the rulings.
  void TrimPlane(const QelSimpleDraftSurfaceCreationData& data);
  // The lengths of a ruled draft, as the held surface has them.
  void FindRuledLengths(double& start, double& end) const;
  QelPLine* CreatePLine(QelGeoFactory* factory, const QelMathVector2D& from, const QelMathVector2D& to,
                        double low, double high) const;
  void DumpSimple(QelKvoOutput& output, const QelSimpleDraftSurfaceCreationData& data) const;
  bool ExchangeSimple(QelKvoStreamImpl& record, QelSimpleDraftSurfaceCreationData& data,
                      QelDraftPlace& place) const;

  QelDraftData _data;
  QelDraftPlace _place;
};
