#pragma once

#include "library/SurfaceKvo.m/Surfaces/QelElementarySurfaceKvo.h"
#include "platform/interfaces/QelPlane.h"
#include "platform/mathematics/QelMathDirection.h"
#include "platform/objects/QelKvoClass.h"

class QelMathPlane;

// A plane: S(u, v) = Origin + UnitU * u * U + UnitV * v * V, U and V being perpendicular unit vectors.
//
// The units of a new plane are 1, so that its parameters are lengths; scalings change them. A plane reaches
// as far as the infinite length of the model: limits beyond are kept, but read as that length.
class QEL_EXPORT QelPlaneKvo final : public QelKvoClass<QelPlaneKvo, QelElementarySurfaceKvo, QelPlane> {
 public:
  static constexpr QelKvoClassInfo kInfo{"QelPlaneKvo", 200};
  using QelKvoClass::QelKvoClass;

  // --- Set-up. A plane without directions is refused. A plane that exists keeps its units and limits, and a
  // refused change leaves it as it was.
  void Set(const QelMathPlane& plane);
  const QelMathPoint& GetOrigin() const { return _frame.origin; }
  const QelMathVector& GetU() const { return _frame.u; }
  const QelMathVector& GetV() const { return _frame.v; }
  QelMathDirection GetNormal() const { return QelMathDirection(_frame.u ^ _frame.v); }

  // --- Limits and parameters
  using QelSurfaceKvo::GetLimits;
  using QelSurfaceKvo::GetMaxLimits;
  void GetLimits(QelSurLimits& limits) const override;
  void GetMaxLimits(QelSurLimits& limits) const override;
  // Takes any finite limits, also reversed ones.
  void SetLimits(const QelSurLimits& limits) override;
  void GetMappingU(QelMathTransformation1D& map) const override;
  void GetMappingV(QelMathTransformation1D& map) const override;
  // The foot of the perpendicular from the point.
  QelSolutionDiagnostic GetParam(const QelMathPoint& point, QelSurParam& param) const override;
  QelSolutionDiagnostic GetParam(const QelMathPoint& point, QelSurParam& param,
                                 const QelSurLimits& limits) const override;

  // --- Evaluation
  void EvalOrders(const QelSurParam& param, int order, QelMathVector* out) const override;
  void ComputeNormal(const QelSurParam& param, const QelMathVector& Su, const QelMathVector& Sv,
                     QelMathDirection& normal) const override;
  QelSurfaceEquation CreateLocalEquation(int i, int j) const override;
  std::unique_ptr<QelMathFunctionRN> CreateImplicitEquation() const override;
  QelIsoParameter IsLinear() const override;
  QelMathCurve* GetMathCurve(QelIsoParameter iso, const QelSurParam& param) const override;
  QelCurve* MakeIsoParametricCurve(QelIsoParameter iso, const QelSurParam& param,
                                   QelGeoFactory* factory) const override;

  // --- Boxes
  void GetBoundingBox(QelMathBox& box) const override;
  void GetBox(const QelSurLimits& limits, QelMathBox& box) const override;
  void GetDirBox(QelMathDirBox& box) const override;
  int GetAdvancedBox(const QelSurLimits& limits, QelMathAdvancedBox& box) const override;

  // --- Copies and motions
  // A map that shifts the parameters by more than a tenth of the model is refused.
  bool IsInvariant(const QelMathTransformation& transformation, QelMathTransformation2D* map) const override;
  QelKvoAttrReframeDesignLimits* ReframeDesignLimits(const double& oldInfinite,
                                                     const QelCloneManager* manager) override;
  QelSurface* CreateOffset(QelGeoFactory* factory, double offset, const QelSurLimits& limits,
                           QelMathTransformation2D*& map) const override;

  // --- Dump
  void Dump(QelKvoOutput& output) const override;

  // --- Record
  void Exchange(QelKvoStreamImpl& record) override;
  void SpecificUnstreamLimitsForIncrementalStream(QelKvoStreamImpl* stream, QelListPtrQelIKvoObject& links,
                                                  LimitCompactInfo& limits) override;

 protected:
  void CopyDefinition(const QelSurfaceKvo& source, QelCloneManager& manager) override;
  void MoveDefinition(const QelMathTransformation& motion, QelTransfoManager& manager) override;
  // Every image is a plane, also that under a motion that is no similitude. In place such a motion is
  // refused.
  bool IsStretchable() const override { return true; }
  bool IsMovedOnto(const QelMathTransformation& motion, const QelSurfaceKvo& other,
                   QelMathTransformation2D* map) const override;
  int GetCleanerRule() const override { return 610; }
  bool CompareDefinition(const QelSurfaceKvo& other, QelCompareContext& context,
                         QelCompareResult& result) const override;

 private:
  struct Frame {
    QelMathPoint origin;
    QelMathVector u{1, 0, 0}, v{0, 1, 0};
    double unitU = 1.0, unitV = 1.0;

    QelMathVector GetSu() const { return unitU * u; }
    QelMathVector GetSv() const { return unitV * v; }
  };
  struct Record;

  // Takes parameters of one plane to those of another one that it lies on after the motion.
  static QelMathTransformation2D MapParams(const Frame& from, const QelMathTransformation& motion,
                                           const Frame& to);
  bool LiesOn(const Frame& other, const QelMathTransformation& motion) const;
  void TransformLimits(const QelMathTransformation2D& map);

  Frame _frame;
};
