#pragma once

#include <cmath>

#include "library/CurveKvo.m/Curves/QelMonoArcCurveKvo.h"
#include "platform/interfaces/QelLine.h"
#include "platform/objects/QelKvoClass.h"

// A piece of a straight line: C(t) = Origin + Unit * t * Direction, t from Start to End.
//
// The direction of a line made by the factory has length 1 and its unit is 1, so that the parameter is the
// length from the origin. A scaling changes the unit, unless the parameters grow with it: see
// QelScaledParams. SetDirection and old records can bring another length.
class QEL_EXPORT QelLineKvo final : public QelKvoClass<QelLineKvo, QelMonoArcCurveKvo, QelLine> {
 public:
  static constexpr QelKvoClassInfo kInfo{"QelLineKvo", 100};
  using QelKvoClass::QelKvoClass;

  // --- Set-up. A refused change leaves the line as it was.
  // From one point to the other, with the origin halfway.
  void SetFromPoints(const QelMathPoint& first, const QelMathPoint& second);
  // As long as the model allows.
  void SetFromPointAndDirection(const QelMathPoint& origin, const QelMathDirection& direction);
  void SetOrigin(const QelMathPoint& origin);
  void SetDirection(const QelMathVector& direction);
  const QelMathPoint& GetOrigin() const { return _origin; }
  const QelMathVector& GetDirection() const { return _direction; }

  // --- Limits and parameters
  // As far as the infinite length of the model reaches, from the line's origin and from the origin of space.
  using QelCurveKvo::GetMaxLimits;
  void GetMaxLimits(QelCrvLimits& limits) const override;
  bool IsClosed() const override { return false; }
  double GetNaturalParamFromParam(const QelCrvParam& param) const override;
  void GetParamFromNaturalParam(double natural, QelCrvParam& param) const override;
  void ReframeRange(double& start, double& end, double oldInfinite) const override;
  using QelCurveKvo::GetParam;
  // The foot of the perpendicular from the point.
  QelSolutionDiagnostic GetParam(const QelMathPoint& point, QelCrvParam& param) const override;

  // --- Evaluation
  void EvalOrders(const QelCrvParam& param, int order, QelMathVector* out) const override;
  QelCurveEquation GetArcEquation(int arc) const override;
  bool HasMathCurve() const override { return true; }
  QelMathCurve* GetMathCurve() const override;

  // --- Boxes
  void GetBoundingBox(QelMathBox& box) const override;
  void GetBox(const QelCrvLimits& limits, QelMathBox& box) const override;
  void GetInternalMaxBoundingBox(int arc, QelMathBox& box) const override;
  int GetAdvancedBox(const QelCrvLimits& limits, QelMathAdvancedBox& box) const override;

  // --- Copies and motions
  bool IsInvariant(const QelMathTransformation& transformation, QelMathTransformation1D* map) const override;
  QelKvoAttrReframeDesignLimits* ReframeDesignLimits(const double& oldInfinite,
                                                     const QelCloneManager* manager) override;
  void IsModified() override;

  // --- Dump
  void Dump(QelKvoOutput& output) const override;

  // --- Record
  void Exchange(QelKvoStreamImpl& record) override;

 protected:
  void CopyDefinition(const QelCurveKvo& source, QelCloneManager& manager) override;
  void MoveDefinition(const QelMathTransformation& motion, const QelScaledParams& params) override;
  int GetCleanerRule() const override { return 611; }
  bool CompareDefinition(const QelCurveKvo& other, QelCompareContext& context,
                         QelCompareResult& result) const override;
  double GetParamMargin(const QelMathPoint& point, const QelCrvParam& param) const override;

 private:
  QelMathPoint PointAt(double t) const { return _origin + _unit * t * _direction; }
  // The parameter of the foot of the perpendicular.
  double Project(const QelMathPoint& point) const {
    return (point - _origin) * _direction / (_unit * _direction.SquareNorm());
  }
  // The length of line that one unit of the parameter stands for.
  double GetSpeed() const { return _unit * _direction.Norm(); }
  // The same, to the last digit where the direction is a unit vector but for rounding.
  double GetNaturalUnit() const {
    const double speed = GetSpeed();
    return std::abs(speed - _unit) < 1e-15 * _unit ? _unit : speed;
  }
  void CutToMaxLimits();

  QelMathPoint _origin;
  QelMathVector _direction{1, 0, 0};
  double _unit = 1.0;
};
