#pragma once

#include "library/SurfaceKvo.m/Surfaces/QelSurfaceKvo.h"
#include "library/SurfaceKvo.m/Surfaces/QelSurfaceKvoParamReference.h"
#include "platform/objects/QelHeldLink.h"

// Base of the surfaces whose points are computed from those of another surface R, the reference, at the same
// parameters: the images S(u, v) = T(R(u, v)) under a map T of space, and the offsets.
//
// Parameters, patches and greatest limits are those of the reference. The surface's own are its current
// limits. It holds the reference, locks it together with itself, and follows its changes.
//
// A concrete class defines EvalOrders, CreateLocalEquation, CompareDefinition, ListLinks, Dump and the
// record, and adds its map or its distance to CopyDefinition. An image defines ComposeMap, any other
// MoveDefinition.
class QEL_EXPORT QelTransformedSurfaceKvo : public QelSurfaceKvo {
 public:
  using QelSurfaceKvo::QelSurfaceKvo;

  // Borrowed.
  QelSurface* GetReferenceSurface() const { return _reference.Get(); }

  // --- Limits and parameters
  using QelSurfaceKvo::GetLimits;
  using QelSurfaceKvo::GetMaxLimits;
  // Those that were set, as far as the reference still reaches.
  void GetLimits(QelSurLimits& limits) const override;
  void GetMaxLimits(QelSurLimits& limits) const override;
  const QelKnotVector* GetKnotVectorU() const override { return Reference().GetKnotVectorU(); }
  const QelKnotVector* GetKnotVectorV() const override { return Reference().GetKnotVectorV(); }
  const QelSurParamReference* GetParamReference() const override { return &_paramReference; }
  bool IsPeriodicU() const override { return Reference().IsPeriodicU(); }
  bool IsPeriodicV() const override { return Reference().IsPeriodicV(); }
  // Limits are global values: new numbers of the arcs change none.
  int IsIndexOffsetSensitive(QelListPtrQelIKvoObject& sensitive) override;
  void UpdateAfterCleanNegativeOffsets(QelIKvoObject* reference, short offsetU, short offsetV) override;

  // --- Equations refer to those of the reference.
  void Lock(const void* owner) override;
  void Unlock(const void* owner) override;

  // --- Copies and motions. The reference goes along, unless it has to stay.
  bool CopyFrom(const QelKvoObject& source, QelCloneManager& manager) override;
  // A stretched copy stands on the same surface, and not on this image.
  QelGeometry* CloneAndMove3D(QelTransfoManager& manager) const override;
  QelKvoAttrReframeDesignLimits* ReframeDesignLimits(const double& oldInfinite,
                                                     const QelCloneManager* manager) override;
  void Clear() override;

  void PropagateQuery(QelIKvoUnknown* from, const QelSurLimits& limits, QelKvoQueryManager& manager) override;

 protected:
  // Throws when there is none, or none any more.
  const QelSurfaceKvo& Reference() const;
  // The parameter as one of the reference.
  static QelSurParam ParamOn(const QelSurfaceKvo& reference, const QelSurParam& param) {
    return {param.GetLocalParamU(), param.GetPatchU(), param.GetLocalParamV(), param.GetPatchV(),
            reference.GetParamReference()};
  }
  void SetReference(QelSurface* reference) { _reference.Set(reference); }

  // T becomes motion * T * before.
  virtual void ComposeMap(const QelMathTransformation&, const QelMathTransformation&) {
    RefuseOperation("Move3D");
  }
  // The image of the reference takes its place. Answers what happened to the parameters; null when they stay.
  const QelMathTransformation2D* MoveReference(QelTransfoManager& manager);

  // Limits on a former reference, which reached as far as given, as limits on the present one: in new
  // parameters when there is a map. An end that was the reference's own stays that: on a plane it lies at the
  // end of the model.
  QelSurLimits FitLimits(const QelSurLimits& limits, const QelSurLimits& formerReach,
                         const QelMathTransformation2D* map) const;
  // Does that to all limits that the image has, once it stands on another reference.
  virtual void FitAllLimits(const QelSurLimits& formerReach, const QelMathTransformation2D* map);

  // The reference and the current limits: what every record begins with.
  void ExchangeReference(QelKvoStreamImpl& record);
  void DumpReference(QelKvoOutput& output) const;
  void DumpLimits(QelKvoOutput& output) const;

  void CopyDefinition(const QelSurfaceKvo& source, QelCloneManager& manager) override;
  void MoveDefinition(const QelMathTransformation& motion, QelTransfoManager& manager) override;

 private:
  QelHeldLink<QelSurface> _reference{this};
  QelSurfaceKvoParamReference _paramReference{this};
};
