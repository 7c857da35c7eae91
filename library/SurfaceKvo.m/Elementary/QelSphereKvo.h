#pragma once

#include "library/SurfaceKvo.m/Elementary/QelRevolvedSurfaceKvo.h"
#include "platform/interfaces/QelSphere.h"
#include "platform/mathematics/QelMathAdvancedBox.h"
#include "platform/objects/QelKvoClass.h"

// A sphere, or a zone of it:
//   S(u, v) = Center + Radius * (cos b * E(a) + sin b * Z),    a = u / Unit,    b = v / Unit.
//
// a goes around the axis Z, b is the latitude, from -pi / 2 to pi / 2. The unit is the radius that the sphere
// was made with; a new radius keeps it, and with it the angles of every u and v.
class QEL_EXPORT QelSphereKvo final : public QelKvoClass<QelSphereKvo, QelRevolvedSurfaceKvo, QelSphere> {
 public:
  static constexpr QelKvoClassInfo kInfo{"QelSphereKvo", 203};
  using QelKvoClass::QelKvoClass;

  // --- Set-up. Angles in radians: ranges of a (between meridians) and of b (between parallels).
  void Set(const QelMathAxis& axis, double radius, double meridianStart, double meridianEnd,
           double parallelStart, double parallelEnd);
  double GetRadius() const { return _radius; }
  void SetRadius(double radius);
  double GetParallelStartAngle() const;
  double GetParallelEndAngle() const;

  // --- Limits and parameters
  void SetLimits(const QelSurLimits& limits) override;
  void GetMappingV(QelMathTransformation1D& map) const override;
  // The centre has no nearest place: input error QelErrorManyParams. Without limits a pole has the u of the
  // angle 0.
  QelSolutionDiagnostic GetParam(const QelMathPoint& point, QelSurParam& param) const override;
  QelSolutionDiagnostic GetParam(const QelMathPoint& point, QelSurParam& param,
                                 const QelSurLimits& limits) const override;
  // The ratio is 0 at the first parameter, 1 at the second one; an angle when both are the same, or the
  // answer is none. Singular for a point on the circle's axis.
  QelSolutionDiagnostic GetParamOnIsopar(const QelMathPoint& point, QelIsoParameter iso,
                                         const QelSurParam& from, const QelSurParam& to,
                                         double& ratio) const override;

  // --- Evaluation
  QelSurfaceEquation CreateLocalEquation(int i, int j) const override;
  std::unique_ptr<QelMathFunctionRN> CreateImplicitEquation() const override;

  // --- Iso-parametric curves: circles in both directions.
  QelIsoParameter IsLinear() const override;
  QelIsoParameter IsCircular() const override;
  QelMathCurve* GetMathCurve(QelIsoParameter iso, const QelSurParam& param) const override;
  QelCurve* MakeIsoParametricCurve(QelIsoParameter iso, const QelSurParam& param,
                                   QelGeoFactory* factory) const override;

  // --- Boxes
  bool IsAdvancedBoundingBoxTypeAvailable(QelMathAdvancedBoxTypeEnum type) const override {
    return type == QelMathOBBCloudType || QelRevolvedSurfaceKvo::IsAdvancedBoundingBoxTypeAvailable(type);
  }

  // --- Dump
  void Dump(QelKvoOutput& output) const override;

  // --- Record
  void Exchange(QelKvoStreamImpl& record) override;

 protected:
  void EvalProfile(double v, int order, double* radius, double* height) const override;
  QelMathInterval GetProfileExtent(const QelMathInterval& v, double a, double c) const override;
  Foot FindFoot(double radius, double height, double nearV) const override;
  QelMathInterval GetProfileRange() const override;
  bool MapProfile(const QelRevolvedSurfaceKvo& other, double ratio, double sense, double shift,
                  double& factor, double& offset) const override;
  // Over a whole turn, with the angles of every u and v.
  QelSurface* OffsetProfile(QelGeoFactoryProtected& target, double distance, const QelSurLimits& limits,
                            QelMathTransformation2D*& map) const override;
  void ScaleProfile(const QelScaledParams& params) override;
  bool KeepsHand() const override { return true; }
  double GetRecordedU(double u) const override { return GetTurn().GetParam(GetTurn().GetAngle(u)); }
  double GetRecordedV(double v) const override { return GetRecordedU(v); }

  void CopyDefinition(const QelSurfaceKvo& source, QelCloneManager& manager) override;
  int GetCleanerRule() const override { return 651; }
  bool CompareDefinition(const QelSurfaceKvo& other, QelCompareContext& context,
                         QelCompareResult& result) const override;

 private:
  // The record holds the directions times the radius; they are stored as these come back.
  void StoreSize(const Frame& frame, double radius);
  // Refuses a zone that is shorter than the resolution, given its angles.
  void CheckSize(double radius, double meridians, double parallels) const;

  double _radius = 0;  // 0 until it has a definition
};
