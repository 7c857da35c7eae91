#pragma once

#include <memory>

#include "library/SurfaceKvo.m/Transformed/QelTransformedSurfaceKvo.h"
#include "platform/interfaces/QelNonLinearTransfoSurface.h"
#include "platform/objects/QelKvoClass.h"

class QelMathNonLinearTransformation;

// The image S(u, v) = F(R(u, v)) of another surface under a deformation F of space, which wraps it on a
// cylinder or a cone, or unwraps it from there.
//
// It owns its deformation, and greatest limits of its own within those of the other surface.
class QEL_EXPORT QelNonLinearTransfoSurfaceKvo final
    : public QelKvoClass<QelNonLinearTransfoSurfaceKvo, QelTransformedSurfaceKvo,
                         QelNonLinearTransfoSurface> {
 public:
  static constexpr QelKvoClassInfo kInfo{"QelNonLinearTransfoSurfaceKvo", 245};
  using QelKvoClass::QelKvoClass;

  // --- Set-up, with the limits of the given surface, or with the given ones as current and greatest limits
  void Set(const QelMathNonLinearTransformation& deformation, QelSurface* reference);
  void Set(const QelMathNonLinearTransformation& deformation, QelSurface* reference,
           const QelSurLimits& limits);
  const QelMathNonLinearTransformation* GetTransformation() const { return _deformation.get(); }

  // --- Limits and parameters
  using QelTransformedSurfaceKvo::GetMaxLimits;
  // Those that were set, as far as the reference still reaches.
  void GetMaxLimits(QelSurLimits& limits) const override;
  // Sets the current limits as well. Limits are cut to the reference, and refused when nothing is left.
  void SetMaxLimits(const QelSurLimits& limits);
  // Only while the greatest limits go all the way round.
  bool IsPeriodicU() const override;
  bool IsPeriodicV() const override;
  unsigned QueryLimitsManagement(QelSurLimits*) const override { return 0; }

  // --- Evaluation
  void EvalOrders(const QelSurParam& param, int order, QelMathVector* out) const override;
  QelSurfaceEquation CreateLocalEquation(int i, int j) const override;

  // --- Links and queries
  void ListLinks(const QelKvoLinkList& list) const override;
  void PropagateQuery(QelIKvoUnknown* from, const QelSurLimits& limits, QelKvoQueryManager& manager) override;

  void Dump(QelKvoOutput& output) const override;

  // --- Record
  int _IsStreamable(int version, unsigned char& exact) const override;
  void Exchange(QelKvoStreamImpl& record) override;

 protected:
  void ComposeMap(const QelMathTransformation& motion, const QelMathTransformation& before) override;
  void TakeLimits(const QelTransformedSurfaceKvo& image, const QelSurLimits& formerReach,
                  const QelMathTransformation2D* map) override;
  void CopyDefinition(const QelSurfaceKvo& source, QelCloneManager& manager) override;
  bool CompareDefinition(const QelSurfaceKvo& other, QelCompareContext& context,
                         QelCompareResult& result) const override;

 private:
  static void CheckDeformation(const QelMathNonLinearTransformation& deformation);
  // A copy with the model's tolerance, as a saved one comes back.
  std::shared_ptr<const QelMathNonLinearTransformation> MakeOwn(
      const QelMathNonLinearTransformation& deformation) const;
  // The part of the limits on a surface; internal error QelErrorNoLimits when there is none.
  static QelSurLimits CutTo(const QelSurface& reference, const QelSurLimits& limits);
  void Store(const QelMathNonLinearTransformation& deformation, QelSurface* reference,
             const QelSurLimits& current, const QelSurLimits& greatest);
  void StoreMaxLimits(const QelSurLimits& limits);

  std::shared_ptr<const QelMathNonLinearTransformation> _deformation;  // shared with the equations
  QelSurLimits _greatest;
  QelSurface* _representation = nullptr;  // some stored files name one; it has no use here
};
