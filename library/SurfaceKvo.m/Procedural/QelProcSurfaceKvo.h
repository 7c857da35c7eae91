#pragma once

#include <memory>

#include "library/SurfaceKvo.m/Transformed/QelDerivedSurfaceKvo.h"
#include "platform/interfaces/QelProcSurface.h"
#include "platform/interfaces/QelProcSurfaceLinear2D.h"
#include "platform/objects/QelKvoClass.h"
#include "platform/objects/QelSurParamRefMonoPatch.h"

// Another surface R under new parameters: S(u, v) = R(M(u, v)), with an affine map M of the parameter plane.
//
// It has one patch, however many the other one has. M and the greatest limits stand in a definition that the
// surface owns.
class QEL_EXPORT QelProcSurfaceKvo final
    : public QelKvoClass<QelProcSurfaceKvo, QelDerivedSurfaceKvo, QelProcSurface> {
 public:
  static constexpr QelKvoClassInfo kInfo{"QelProcSurfaceKvo", 252};
  using QelKvoClass::QelKvoClass;

  // --- Set-up. A definition whose limits leave the other surface is refused.
  void Set(std::unique_ptr<QelProcSurfaceDef> definition);
  QelProcSurfaceDef* GetDefinition() const { return _definition.get(); }

  // --- Limits and parameters
  using QelSurfaceKvo::GetMaxLimits;
  void GetMaxLimits(QelSurLimits& limits) const override;
  void SetLimits(const QelSurLimits& limits) override;
  const QelSurParamReference* GetParamReference() const override { return &_paramReference; }
  // Those of the other surface, taken back by M.
  void AddBorderLines(std::vector<QelBorderLines>& lines) const override;
  unsigned QueryLimitsManagement(QelSurLimits*) const override {
    return QelLimitsFollow | QelLimitsDecidedElsewhere;
  }

  // --- Evaluation
  void EvalOrders(const QelSurParam& param, int order, QelMathVector* out) const override;
  QelSurfaceEquation CreateLocalEquation(int i, int j) const override;

  // --- Links and queries
  void ListLinks(const QelKvoLinkList& list) const override;
  void PropagateQuery(QelIKvoUnknown* from, const QelSurLimits& limits, QelKvoQueryManager& manager) override;

  // --- Dump
  std::size_t GetDynamicMemoryBytes() const override;
  void Dump(QelKvoOutput& output) const override;

  // --- Record
  int _IsStreamable(int version, unsigned char& exact) const override;
  void Exchange(QelKvoStreamImpl& record) override;

 protected:
  void CopyDefinition(const QelSurfaceKvo& source, QelCloneManager& manager) override;
  // The other surface goes along. The parameters stay, but grow with a scaled copy that is asked to let them.
  void MoveDefinition(const QelMathTransformation& motion, QelTransfoManager& manager) override;
  bool CompareDefinition(const QelSurfaceKvo& other, QelCompareContext& context,
                         QelCompareResult& result) const override;

 private:
  const QelProcSurfaceLinear2D& Definition() const;
  void Store(std::unique_ptr<QelProcSurfaceLinear2D> definition);

  std::unique_ptr<QelProcSurfaceLinear2D> _definition;
  QelSurParamRefMonoPatch _paramReference;
};
