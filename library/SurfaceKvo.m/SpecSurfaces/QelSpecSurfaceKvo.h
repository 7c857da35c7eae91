#pragma once

#include <array>
#include <memory>

#include "library/CurveKvo.m/Curves/QelKnotChange.h"
#include "library/SurfaceKvo.m/SpecSurfaces/QelSpecSurfaceBaseKvo.h"
#include "platform/interfaces/QelSpecBissectorSurfaceDef.h"
#include "platform/interfaces/QelSpecSurface.h"
#include "platform/objects/QelKvoClass.h"

// A surface that a definition computes: a bisector, see QelSpecBissectorSurfaceDef.
//
// It owns the definition, and holds the surface that this made.
//
// Not to be confused with QelSpecSurfaceBaseKvo, its base and that of offsets, drafts and fillets too.
class QEL_EXPORT QelSpecSurfaceKvo final
    : public QelKvoClass<QelSpecSurfaceKvo, QelSpecSurfaceBaseKvo, QelSpecSurface>,
      public QelKnotChange::Follower {
 public:
  static constexpr QelKvoClassInfo kInfo{"QelSpecSurfaceKvo", 251};
  using QelKvoClass::QelKvoClass;

  // --- Set-up. A definition that makes no surface is internal error QelErrorBadData.
  void Set(std::unique_ptr<QelSpecSurfaceDef> definition);
  QelSpecSurfaceDef* GetDefinition() const { return _definition.get(); }

  // --- Copies and motions
  bool CopyFrom(const QelKvoObject& source, QelCloneManager& manager) override;
  void DropCaches() override;
  void Clear() override;

  // --- Links and queries
  void ListLinks(const QelKvoLinkList& list) const override;
  void PropagateQuery(QelIKvoUnknown* from, const QelSurLimits& limits, QelKvoQueryManager& manager) override;
  unsigned QueryLimitsManagement(QelSurLimits*) const override {
    return IsConstrained() ? QelLimitsFollow | QelLimitsDecidedElsewhere : QelLimitsFollow;
  }
  // The definition's limits are kept with the arcs of the first p-curve.
  int IsIndexOffsetSensitive(QelListPtrQelIKvoObject& sensitive) override;
  void UpdateAfterCleanNegativeOffsets(QelIKvoObject* support, short offset, short second) override;
  void FollowKnots(const QelKnotChange& change) override;

  // --- Dump and record
  std::size_t GetDynamicMemoryBytes() const override;
  void Dump(QelKvoOutput& output) const override;
  int _IsStreamable(int version, unsigned char& exact) const override;
  void Exchange(QelKvoStreamImpl& record) override;

 protected:
  void MoveDefinition(const QelMathTransformation& motion, QelTransfoManager& manager) override;
  bool CompareDefinition(const QelSurfaceKvo& other, QelCompareContext& context,
                         QelCompareResult& result) const override;

 private:
  // What the definition stands on: an edge with a p-curve on each side, or the first p-curve alone.
  struct Curves {
    QelEdgeCurve* edge = nullptr;
    QelPCurve *first = nullptr, *second = nullptr;
    QelCrvLimits onFirst;

    explicit Curves(const QelSpecBissectorSurfaceDef* definition);
    std::array<QelCurve*, 3> List() const;
  };

  // Takes over the definition, the surface and all that they stand on, or nothing.
  void Store(std::unique_ptr<QelSpecBissectorSurfaceDef> definition, QelSurface* held);
  // Whether the lines at an end have been given.
  bool IsConstrained() const;

  std::unique_ptr<QelSpecBissectorSurfaceDef> _definition;
};
