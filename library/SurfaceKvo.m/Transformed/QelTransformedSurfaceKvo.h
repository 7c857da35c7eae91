#pragma once

#include "library/SurfaceKvo.m/Surfaces/QelSurfaceKvoParamReference.h"
#include "library/SurfaceKvo.m/Transformed/QelDerivedSurfaceKvo.h"

// Base of the surfaces whose points are computed from those of another surface R, the reference, at the same
// parameters: the images S(u, v) = T(R(u, v)) under a map T of space, and the offsets.
//
// Patches and greatest limits are those of the reference, and so are parameters: one of this surface tells
// the reference the same place.
//
// A concrete class defines EvalOrders, CreateLocalEquation, CompareDefinition, ListLinks, Dump and the
// record, and adds its map or its distance to CopyDefinition. An image defines ComposeMap, any other
// MoveDefinition.
class QEL_EXPORT QelTransformedSurfaceKvo : public QelDerivedSurfaceKvo {
 public:
  using QelDerivedSurfaceKvo::QelDerivedSurfaceKvo;

  // --- Limits and parameters
  using QelSurfaceKvo::GetMaxLimits;
  void GetMaxLimits(QelSurLimits& limits) const override;
  void GetArcIndexing(int& offsetU, int& nbArcsU, int& offsetV, int& nbArcsV) const override {
    Reference().GetArcIndexing(offsetU, nbArcsU, offsetV, nbArcsV);
  }
  const QelKnotVector* GetKnotVectorU() const override { return Reference().GetKnotVectorU(); }
  const QelKnotVector* GetKnotVectorV() const override { return Reference().GetKnotVectorV(); }
  const QelSurParamReference* GetParamReference() const override { return &_paramReference; }
  bool IsPeriodicU() const override { return Reference().IsPeriodicU(); }
  bool IsPeriodicV() const override { return Reference().IsPeriodicV(); }
  void AddBorderLines(std::vector<QelBorderLines>& lines) const override {
    Reference().AddBorderLines(lines);
  }
  // Limits are global values: new numbers of the arcs change none.
  int IsIndexOffsetSensitive(QelListPtrQelIKvoObject& sensitive) override;
  void UpdateAfterCleanNegativeOffsets(QelIKvoObject* reference, short offsetU, short offsetV) override;

  // --- Copies and motions. The reference goes along, unless it has to stay.
  // A stretched copy stands on the same surface, and not on this image.
  QelGeometry* CloneAndMove3D(QelTransfoManager& manager) const override;
  QelKvoAttrReframeDesignLimits* ReframeDesignLimits(const double& oldInfinite,
                                                     const QelCloneManager* manager) override;

  void PropagateQuery(QelIKvoUnknown* from, const QelSurLimits& limits, QelKvoQueryManager& manager) override;

 protected:
  // The parameter with the reference's own parameter reference.
  static QelSurParam ParamOn(const QelSurfaceKvo& reference, const QelSurParam& param) {
    return {param.GetLocalParamU(), param.GetPatchU(), param.GetLocalParamV(), param.GetPatchV(),
            reference.GetParamReference()};
  }

  // T becomes motion * T * before.
  virtual void ComposeMap(const QelMathTransformation&, const QelMathTransformation&) {
    RefuseOperation("Move3D");
  }
  // The image of the reference takes its place. Answers what happened to the parameters; null when they stay.
  const QelMathTransformation2D* MoveReference(QelTransfoManager& manager);

  // Takes over all limits of an image, fitted to this one's reference: those of the source of a copy, or its
  // own, once it stands on another reference.
  virtual void TakeLimits(const QelTransformedSurfaceKvo& image, const QelSurLimits& formerReach,
                          const QelMathTransformation2D* map);

  // The reference and the current limits: what every record begins with.
  void ExchangeReference(QelKvoStreamImpl& record);
  void DumpReference(QelKvoOutput& output) const;
  void DumpLimits(QelKvoOutput& output) const;

  void CopyDefinition(const QelSurfaceKvo& source, QelCloneManager& manager) override;
  void MoveDefinition(const QelMathTransformation& motion, QelTransfoManager& manager) override;

 private:
  QelSurfaceKvoParamReference _paramReference{this};
};
