#pragma once

#include "library/Shared.m/QelKvoSwitches.h"
#include "library/SurfaceKvo.m/Elementary/QelRevolvedSurfaceKvo.h"
#include "platform/interfaces/QelCylinder.h"
#include "platform/objects/QelKvoClass.h"

// A cylinder: S(u, v) = Center + Radius * E(u * UnitU / Radius) + UnitV * v * Z, with Z = X x Y.
//
// The units of a new cylinder are 1, so that u is the length around it and v the length along the axis. A new
// radius keeps the angle of every u, and scalings change the units. The cylinder reaches as far as the
// infinite length of the model.
class QEL_EXPORT QelCylinderKvo final
    : public QelKvoClass<QelCylinderKvo, QelRevolvedSurfaceKvo, QelCylinder> {
 public:
  static constexpr QelKvoClassInfo kInfo{"QelCylinderKvo", 201};
  using QelKvoClass::QelKvoClass;

  // --- Set-up. Lengths along the axis, angles in radians; reversed angles, and more than a turn, make a
  // whole one.
  void Set(const QelMathAxis& axis, double radius, double axisStart, double axisEnd, double startAngle,
           double endAngle);
  double GetRadius() const { return GetTurn().GetLength(); }
  void SetRadius(double radius);
  double GetAxisStart() const;
  double GetAxisEnd() const;
  void SetAxisLimits(double start, double end);
  void SetAngleLimits(double start, double end);
  void SetUParametrization(double unitU, double minParam, double start, double end);

  // --- Limits and parameters
  void GetMappingV(QelMathTransformation1D& map) const override;

  // --- Evaluation
  QelSurfaceEquation CreateLocalEquation(int i, int j) const override;
  std::unique_ptr<QelMathFunctionRN> CreateImplicitEquation() const override;

  // --- Boxes
  void GetDirBox(QelMathDirBox& box) const override;

  // --- Copies and motions
  // A cylinder whose limits lie beyond the model, with its centre far along the axis, gets the centre nearest
  // to the origin of space.
  QelKvoAttrReframeDesignLimits* ReframeDesignLimits(const double& oldInfinite,
                                                     const QelCloneManager* manager) override;

  // --- Dump
  void Dump(QelKvoOutput& output) const override;

  // --- Record
  void Exchange(QelKvoStreamImpl& record) override;
  void SpecificUnstreamLimitsForIncrementalStream(QelKvoStreamImpl* stream, QelListPtrQelIKvoObject& links,
                                                  LimitCompactInfo& limits) override;

 protected:
  void EvalProfile(double v, int order, double* radius, double* height) const override;
  QelMathInterval GetProfileExtent(const QelMathInterval& v, double a, double c) const override;
  Foot FindFoot(double radius, double height, double nearV) const override;
  QelMathInterval GetProfileRange() const override;
  bool MapProfile(const QelRevolvedSurfaceKvo& other, double ratio, double sense, double shift,
                  double& factor, double& offset) const override;
  // A whole turn, with the angle of every u.
  QelSurface* OffsetProfile(QelGeoFactoryProtected& target, double distance, const QelSurLimits& limits,
                            QelMathTransformation2D*& map) const override;
  double GetCloudAngle() const override { return QelKvoSwitches::Get().OBBCloud_Cylinder_Angle; }
  void ScaleProfile(const QelScaledParams& params) override;
  bool KeepsHand() const override { return true; }
  bool IsSingularOnAxis() const override { return false; }

  void CopyDefinition(const QelSurfaceKvo& source, QelCloneManager& manager) override;
  void MoveDefinition(const QelMathTransformation& motion, QelTransfoManager& manager) override;
  int GetCleanerRule() const override { return 650; }
  bool CompareDefinition(const QelSurfaceKvo& other, QelCompareContext& context,
                         QelCompareResult& result) const override;

 private:
  struct Record;

  // New limits in u, within one turn. The greatest limits move when these would leave them.
  void StoreLimitsU(QelParamTurn turn, double start, double end);

  double _unitV = 1.0;
};
