#pragma once

#include "library/Shared.m/QelKvoSwitches.h"
#include "library/SurfaceKvo.m/Elementary/QelAngleSinCos.h"
#include "library/SurfaceKvo.m/Elementary/QelRevolvedSurfaceKvo.h"
#include "platform/interfaces/QelCone.h"
#include "platform/objects/QelKvoClass.h"

// A cone: S(u, v) = Origin + (StartRadius + l * cos c) * E(a) + l * sin c * Z,
//   a = u / UScale,    l = (v - VAtLenZero) / VScale.
//
// l is the length along a rule, c the angle between a rule and the plane across the axis, inside of
// (0, pi / 2). The cone begins at its apex, where l = -StartRadius / cos c, and reaches as far as the
// infinite length of the model.
class QEL_EXPORT QelConeKvo final : public QelKvoClass<QelConeKvo, QelRevolvedSurfaceKvo, QelCone> {
 public:
  static constexpr QelKvoClassInfo kInfo{"QelConeKvo", 202};
  using QelKvoClass::QelKvoClass;

  // --- Set-up. Angles in radians. Rule lengths may come in any order; a start just beyond the apex is moved
  // onto it.
  void Set(const QelMathAxis& axis, double startRadius, double coneAngle, double startAngle, double endAngle,
           double startRule, double endRule);
  double GetConeAngle() const { return _angle; }
  double GetStartRadius() const { return _radius; }
  double GetStartRuleLength() const;
  double GetEndRuleLength() const;
  QelMathPoint GetApex() const;
  double GetRadius(double v) const { return _radius + GetRuleLength(v) * _slope.cosine; }

  // New scales keep angles and lengths, so that the limits change.
  double GetUScale() const { return GetTurn().GetLength(); }
  void SetUScale(double scale);
  double GetVScale() const { return _scaleV; }
  void SetVScale(double scale);
  double GetVAtLenZero() const { return _vAtLenZero; }
  void SetVAtLenZero(double v);

  // --- Limits and parameters
  void SetLimits(const QelSurLimits& limits) override;
  void GetMappingV(QelMathTransformation1D& map) const override;

  // --- Evaluation
  QelSurfaceEquation CreateLocalEquation(int i, int j) const override;
  std::unique_ptr<QelMathFunctionRN> CreateImplicitEquation() const override;

  // --- Boxes
  void GetDirBox(QelMathDirBox& box) const override;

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
  // Over a whole turn, at the same parameters.
  QelSurface* OffsetProfile(QelGeoFactoryProtected& target, double distance, const QelSurLimits& limits,
                            QelMathTransformation2D*& map) const override;
  double GetCloudAngle() const override { return QelKvoSwitches::Get().OBBCloud_Cone_Angle; }
  void ScaleProfile(const QelScaledParams& params) override;
  double GetRecordedU(double u) const override { return GetTurn().GetParam(GetTurn().GetAngle(u)); }
  double GetRecordedV(double v) const override;

  void CopyDefinition(const QelSurfaceKvo& source, QelCloneManager& manager) override;
  int GetCleanerRule() const override { return 652; }
  bool CompareDefinition(const QelSurfaceKvo& other, QelCompareContext& context,
                         QelCompareResult& result) const override;

 private:
  double GetRuleLength(double v) const { return (v - _vAtLenZero) / _scaleV; }
  double GetV(double ruleLength) const { return ruleLength * _scaleV + _vAtLenZero; }
  double GetApexRuleLength() const { return -_radius / _slope.cosine; }
  // Moves a start that lies just beyond the apex onto it, and refuses one farther away.
  double PlaceAtApex(double startRule) const;
  void SetConeAngle(double angle);
  // The record holds the angle at which the turn begins.
  void SetRecordedTurn(double scale, double lowAngle);
  void SetScales(double scaleU, double scaleV, double vAtLenZero);

  double _radius = 0;
  double _angle = QelPI / 4;
  QelAngleSinCos _slope{_angle};
  double _scaleV = 1, _vAtLenZero = 0;
};
