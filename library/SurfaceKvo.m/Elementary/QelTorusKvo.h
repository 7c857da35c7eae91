#pragma once

#include "library/Shared.m/QelKvoSwitches.h"
#include "library/SurfaceKvo.m/Elementary/QelRevolvedSurfaceKvo.h"
#include "platform/interfaces/QelTorus.h"
#include "platform/mathematics/QelMathAdvancedBox.h"
#include "platform/mathematics/QelMathInterval.h"
#include "platform/objects/QelKvoClass.h"

// A torus: S(u, v) = Origin + (Major + Minor * cos b) * E(a) + Minor * sin b * Z, with the major angle
// a = u / UScale and the minor angle b = v / VScale + AngleShift.
//
// The scales of a new torus are its radii, so that u and v are lengths on the circle of tube centres and on
// the tube. The shift is a number of whole turns: it has no say in the evaluation.
//
// A tube that is thicker than the circle of its centres cuts itself on the axis, at the minor angles c and
// -c with cos c = -Major / Minor. Such a torus is either the outer part, from -c to c, or the inner one, from
// c to 2 * pi - c.
class QEL_EXPORT QelTorusKvo final : public QelKvoClass<QelTorusKvo, QelRevolvedSurfaceKvo, QelTorus> {
 public:
  static constexpr QelKvoClassInfo kInfo{"QelTorusKvo", 204};
  using QelKvoClass::QelKvoClass;

  // --- Set-up. Angles in radians.
  void Set(const QelMathAxis& axis, double majorRadius, double majorStart, double majorEnd,
           double minorRadius, double minorStart, double minorEnd);
  double GetMajorRadius() const { return _majorRadius; }
  double GetMinorRadius() const { return _minorRadius; }
  double GetMinorStartAngle() const;
  double GetMinorEndAngle() const;
  // Another greatest range of one turn, for a tube that doesn't touch the axis. Nothing happens when the
  // range leaves [-2 * pi, 2 * pi], or would cut the current limits by more than the angular tolerance,
  // unless these are a whole turn: they move along.
  void SetMinorPeriodStart(double angle);
  void SetMinorPeriodEnd(double angle);
  // The angles stay, and the parameters change.
  double GetUScale() const { return GetTurn().GetLength(); }
  void SetUScale(double scale);
  double GetVScale() const { return _minorTurn.GetLength(); }
  void SetVScale(double scale);
  double GetAngleShift() const { return _angleShift; }
  void SetAngleShift(int turns);
  bool IsOuterPart() const { return !IsInside(); }

  // --- Limits and parameters
  bool IsPeriodicV() const override { return _majorRadius > _minorRadius; }
  void GetMappingV(QelMathTransformation1D& map) const override;
  // None for a point away from the torus. Without limits, one in the middle of the tube is as near to a whole
  // circle: singular, with the middle v. With limits it's away, too.
  QelSolutionDiagnostic GetParam(const QelMathPoint& point, QelSurParam& param) const override;
  QelSolutionDiagnostic GetParam(const QelMathPoint& point, QelSurParam& param,
                                 const QelSurLimits& limits) const override;

  // --- Evaluation
  QelSurfaceEquation CreateLocalEquation(int i, int j) const override;
  std::unique_ptr<QelMathFunctionRN> CreateImplicitEquation() const override;

  // --- Iso-parametric curves: circles.
  QelIsoParameter IsLinear() const override;
  QelIsoParameter IsCircular() const override;
  bool HasMathCurve(QelIsoParameter iso, const QelSurParam& param) const override;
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
  // Whole turns around the axis, with the same parameters. Refused when the tube would cross the axis.
  QelSurface* OffsetProfile(QelGeoFactoryProtected& target, double distance, const QelSurLimits& limits,
                            QelMathTransformation2D*& map) const override;
  double GetCloudAngle() const override { return QelKvoSwitches::Get().OBBCloud_Torus_Angle; }
  void ScaleProfile(const QelScaledParams& params) override;
  bool IsInside() const override;
  double GetRecordedU(double u) const override;
  double GetRecordedV(double v) const override;

  void CopyDefinition(const QelSurfaceKvo& source, QelCloneManager& manager) override;
  int GetCleanerRule() const override { return 653; }
  bool CompareDefinition(const QelSurfaceKvo& other, QelCompareContext& context,
                         QelCompareResult& result) const override;

 private:
  struct Angles {
    QelMathInterval current, greatest;
    double shift = 0;  // from the given angles to the current ones
  };
  Angles PlaceMajorAngles(double start, double end) const;
  // Of a torus with these radii.
  Angles PlaceMinorAngles(double major, double minor, double start, double end) const;
  void Define(const Frame& frame, double majorRadius, const QelMathInterval& major, double minorRadius,
              const QelMathInterval& minor, double scaleU, double scaleV);

  void StoreScales(double scaleU, double scaleV);
  void StoreAngles(const QelMathInterval& major, const QelMathInterval& minor);
  void ChangeParameters(double scaleU, double scaleV, double angleShift);
  // Seen from the centre of the torus.
  bool IsTubeCentre(double radius, double height) const;
  bool IsTubeCentre(const QelMathPoint& point) const;

  double _majorRadius = 1.0, _minorRadius = 1.0;
  QelMathInterval _greatestMajor{0, Qel2PI}, _greatestMinor{0, Qel2PI};  // angles
  QelParamTurn _minorTurn;  // between v and the angle without the shift
  double _angleShift = 0.0;
};
