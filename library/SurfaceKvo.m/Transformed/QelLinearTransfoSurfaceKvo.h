#pragma once

#include "library/SurfaceKvo.m/Transformed/QelTransformedSurfaceKvo.h"
#include "platform/interfaces/QelLinearTransfoSurface.h"
#include "platform/mathematics/QelMathTransformation.h"
#include "platform/objects/QelKvoClass.h"

// The image S(u, v) = A * R(u, v) of another surface under an affine map A of space, which can be any, also
// that of a projection.
//
// The image of such an image stands on the innermost surface, with both maps in one.
class QEL_EXPORT QelLinearTransfoSurfaceKvo final
    : public QelKvoClass<QelLinearTransfoSurfaceKvo, QelTransformedSurfaceKvo, QelLinearTransfoSurface> {
 public:
  static constexpr QelKvoClassInfo kInfo{"QelLinearTransfoSurfaceKvo", 246};
  using QelKvoClass::QelKvoClass;

  // --- Set-up, with the current limits of the given surface
  void Set(const QelMathTransformation& transformation, QelSurface* reference);
  const QelMathTransformation& GetTransformation() const { return _transformation; }

  unsigned QueryLimitsManagement(QelSurLimits*) const override { return QelLimitsFollow; }

  // --- Evaluation
  void EvalOrders(const QelSurParam& param, int order, QelMathVector* out) const override;
  void EvalRow(const QelParamData& u, std::span<const QelParamData> v, int order,
               QelMathVector* out) const override;
  QelSurfaceEquation CreateLocalEquation(int i, int j) const override;

  // --- Copies and motions
  // That of an isometric image is the image of the reference's offset.
  QelSurface* CreateOffset(QelGeoFactory* factory, double offset, const QelSurLimits& limits,
                           QelMathTransformation2D*& map) const override;

  void ListLinks(const QelKvoLinkList& list) const override;
  void Dump(QelKvoOutput& output) const override;
  void Exchange(QelKvoStreamImpl& record) override;

 protected:
  bool IsMovedOnto(const QelMathTransformation& motion, const QelSurfaceKvo& other,
                   QelMathTransformation2D* map) const override;
  void ComposeMap(const QelMathTransformation& motion, const QelMathTransformation& before) override;
  void CopyDefinition(const QelSurfaceKvo& source, QelCloneManager& manager) override;
  bool CompareDefinition(const QelSurfaceKvo& other, QelCompareContext& context,
                         QelCompareResult& result) const override;

 private:
  QelMathTransformation _transformation;
};
