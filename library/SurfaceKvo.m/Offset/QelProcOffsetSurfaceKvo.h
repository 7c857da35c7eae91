#pragma once

#include "library/SurfaceKvo.m/Offset/QelOffsetPatch.h"
#include "library/SurfaceKvo.m/Transformed/QelTransformedSurfaceKvo.h"
#include "platform/interfaces/QelProcOffsetSurface.h"
#include "platform/objects/QelKvoClass.h"

// The surface at a signed distance from any other one, its reference: S(u, v) = R(u, v) + Offset * N(u, v),
// N being the unit normal of R, which is that of S too.
//
// The offset of such a surface is one of the same reference.
//
// Not to be confused with QelOffsetSurfaceKvo, which holds one of these where there is nothing simpler.
class QEL_EXPORT QelProcOffsetSurfaceKvo final
    : public QelKvoClass<QelProcOffsetSurfaceKvo, QelTransformedSurfaceKvo, QelProcOffsetSurface> {
 public:
  static constexpr QelKvoClassInfo kInfo{"QelProcOffsetSurfaceKvo", 215};
  using QelKvoClass::QelKvoClass;

  // --- Set-up. Without limits it gets the reference's current ones.
  void Set(double offset, QelSurface* reference, const QelSurLimits& limits);
  double GetOffset() const { return _offset; }
  // Needs no call: the surface follows its reference by itself, also when that gets or loses patches.
  void RefreshLimits();

  // --- Evaluation
  void EvalOrders(const QelSurParam& param, int order, QelMathVector* out) const override;
  void EvalRow(const QelParamData& u, std::span<const QelParamData> v, int order,
               QelMathVector* out) const override;
  // The reference's: where the offset is greater than a radius, the tangents turn but not the normal.
  void ComputeNormal(const QelSurParam& param, const QelMathVector& Su, const QelMathVector& Sv,
                     QelMathDirection& normal) const override;
  bool CanNormalBeReversed() const override { return true; }
  QelSurfaceEquation CreateLocalEquation(int i, int j) const override;
  bool HasHomogeneousEquations() const override { return true; }

  // --- Boxes
  void AddNormals(int i, int j, const QelMathInterval& u, const QelMathInterval& v,
                  QelNormalCone& cone) const override;

  // --- Copies and motions. The reference goes along.
  // The distance after a motion that is a similitude. The map is that of the reference's parameters, null
  // when they stay: its normal can turn with them.
  static double GetMovedOffset(double offset, const QelMathTransformation& motion,
                               const QelMathTransformation2D* map);
  // Its stretched image is no offset, but the image of one.
  QelGeometry* CloneAndMove3D(QelTransfoManager& manager) const override {
    return QelSurfaceKvo::CloneAndMove3D(manager);
  }

  // --- Links and queries
  void ListLinks(const QelKvoLinkList& list) const override;
  unsigned QueryLimitsManagement(QelSurLimits* limits) const override;
  bool QelKvoPeriodicityManager_GetInfo(unsigned char direction, QelKvoPeriodicityInfo& info) const override;

  // --- Dump and record
  void Dump(QelKvoOutput& output) const override;
  void Exchange(QelKvoStreamImpl& record) override;

 protected:
  void CopyDefinition(const QelSurfaceKvo& source, QelCloneManager& manager) override;
  void MoveDefinition(const QelMathTransformation& motion, QelTransfoManager& manager) override;
  bool IsMovedOnto(const QelMathTransformation& motion, const QelSurfaceKvo& other,
                   QelMathTransformation2D* map) const override;
  bool CompareDefinition(const QelSurfaceKvo& other, QelCompareContext& context,
                         QelCompareResult& result) const override;

 private:
  // From the reference's derivatives at the place, up to one order more, of the third order at most.
  void OffsetOrders(const QelSurfaceKvo& reference, const QelSurParam& place, const QelMathVector* S,
                    int order, QelMathVector* out) const;

  double _offset = 0.0;
};
