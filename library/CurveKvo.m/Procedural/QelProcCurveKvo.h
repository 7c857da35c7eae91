#pragma once

#include <memory>

#include "library/CurveKvo.m/Curves/QelCurveKvo.h"
#include "platform/interfaces/QelProcCurve.h"
#include "platform/interfaces/QelProcCurveDef.h"
#include "platform/objects/QelHeldLink.h"
#include "platform/objects/QelKvoClass.h"

// A curve computed from another one, its reference, by a definition, which it owns: the offset of a swept
// surface's profile, or an affine image.
//
// Its parameters, arcs and greatest limits are those of the reference. Its own are only its current limits,
// kept as global values.
class QEL_EXPORT QelProcCurveKvo final : public QelKvoClass<QelProcCurveKvo, QelCurveKvo, QelProcCurve> {
 public:
  static constexpr QelKvoClassInfo kInfo{"QelProcCurveKvo", 110};
  using QelKvoClass::QelKvoClass;

  // --- Set-up, with the reference's current limits
  // A definition without a curve is refused.
  void SetCurve(std::unique_ptr<QelProcCurveDef> definition);
  QelProcCurveDef* GetDefinition() const { return _definition.get(); }
  QelCurve* GetReferenceCurve() const { return _reference.Get(); }
  // To be called when the reference got or lost arcs at its ends. Its arcs before make no difference.
  void UpdateAfterExtrapolation(int arcs, int indexOffset);

  // --- Limits and parameters
  using QelCurveBaseKvo::GetLimits;
  using QelCurveBaseKvo::GetMaxLimits;
  // Those that were set, as far as the reference still reaches.
  void GetLimits(QelCrvLimits& limits) const override;
  void GetMaxLimits(QelCrvLimits& limits) const override;
  void GetMaxLimitsAround(const QelMathInterval& range, QelCrvLimits& limits) const override;
  void GetInternalMaxLimits(int arc, QelCrvLimits& limits) const override;
  // Within the greatest limits, or the present ones, which can lie over the seam.
  void SetLimits(const QelCrvLimits& limits) override;
  int GetNumberOfComponent() const override;
  const QelKnotVector* GetKnotVector() const override;
  const QelCrvParamReference* GetParamReference() const override;
  void AddBorders(const QelMathInterval& range, std::vector<double>& borders) const override;
  bool IsClosed() const override;
  void ReframeRange(double& start, double& end, double oldInfinite) const override;
  unsigned QueryLimitsManagement(QelCrvLimits*) const override { return QelLimitsFollow; }

  // --- Evaluation
  void EvalOrders(const QelCrvParam& param, int order, QelMathVector* out) const override;
  // The functions refer to the reference's, which is locked as often as this curve is.
  QelCurveEquation GetArcEquation(int arc) const override;
  void Lock(const void* owner) override;
  void Unlock(const void* owner) override;

  // --- Copies and motions
  // The reference goes along. An affine image also moves where the reference stays, or can't follow.
  bool CopyFrom(const QelKvoObject& source, QelCloneManager& manager) override;
  QelKvoAttrReframeDesignLimits* ReframeDesignLimits(const double& oldInfinite,
                                                     const QelCloneManager* manager) override;
  void Move3D(QelTransfoManager& manager) override;
  QelGeometry* CloneAndMove3D(QelTransfoManager& manager) const override;
  void Clear() override;

  // --- Links and queries
  void ListLinks(const QelKvoLinkList& list) const override;
  void PropagateQuery(QelIKvoUnknown* from, const QelCrvLimits& limits, QelKvoQueryManager& manager) override;
  int GetStreamPreferedRank() const override { return 7; }

  void CheckLoaded() const override {
    if (!_definition || !_reference.Get()) RefuseRecord();
  }

  // --- Dump
  std::size_t GetDynamicMemoryBytes() const override;
  void Dump(QelKvoOutput& output) const override;

  // --- Record
  int _IsStreamable(int version, unsigned char& exact) const override;
  void Exchange(QelKvoStreamImpl& record) override;

 protected:
  bool CompareDefinition(const QelCurveKvo& other, QelCompareContext& context,
                         QelCompareResult& result) const override;

 private:
  // Null, with a report, when there is none.
  const QelCurve* Reference() const;
  void Store(std::unique_ptr<QelProcCurveDef> definition, double start, double end);

  QelHeldLink<QelCurve> _reference{this};
  std::unique_ptr<QelProcCurveDef> _definition;
  double _start = 0.0;
  double _end = 0.0;
};
