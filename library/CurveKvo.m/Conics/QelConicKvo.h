#pragma once

#include "library/CurveKvo.m/Curves/QelMonoArcCurveKvo.h"
#include "platform/mathematics/QelParamTurn.h"

class QelMathPlane;

// What circles and ellipses have in common:
//   C(t) = Center + Major * cos a * U + Minor * sin a * V, with the angle a = t * Unit / L,
// where U and V are orthogonal unit vectors, Major >= Minor > 0 the half axes, and L is a length of the
// conic: the radius of a circle, sqrt(Major^2 + Minor^2) for an ellipse.
//
// The unit of a new conic is 1. New axes change the unit and keep the angle of every parameter, also when the
// whole conic is defined anew. So do scalings, unless the parameters grow with them: see QelScaledParams. The
// greatest limits are one turn.
class QEL_EXPORT QelConicKvo : public QelMonoArcCurveKvo {
 public:
  using QelMonoArc::QelMonoArc;

  // --- Set-up
  void SetCenter(const QelMathPoint& center);
  const QelMathPoint& GetCenter() const { return _center; }
  void GetPlane(QelMathPlane& plane) const;
  double GetEccentricity() const;
  double GetStartAngle() const { return _turn.GetAngle(_start); }
  double GetEndAngle() const { return _turn.GetAngle(_end); }

  // --- Limits and parameters. The natural parameter is the angle.
  using QelCurveKvo::GetMaxLimits;
  void GetMaxLimits(QelCrvLimits& limits) const override;
  bool IsClosed() const override { return true; }
  double GetNaturalParamFromParam(const QelCrvParam& param) const override;
  void GetParamFromNaturalParam(double natural, QelCrvParam& param) const override;
  using QelCurveKvo::GetParam;
  QelSolutionDiagnostic GetParam(const QelMathPoint& point, QelCrvParam& param) const override;

  // --- Evaluation
  void EvalOrders(const QelCrvParam& param, int order, QelMathVector* out) const override;
  QelCurveEquation GetArcEquation(int arc) const override;
  int CreateProjection(QelPlane* plane, QelPCurve*& result, const QelSetOfCrvParams* in,
                       QelSetOfCrvParams* out) const override;

  // --- Copies and motions
  // Only when the point at the start of the greatest limits stays in place too: a turn about the axis moves
  // the conic along itself. The map is known up to whole turns.
  bool IsInvariant(const QelMathTransformation& transformation, QelMathTransformation1D* map) const override;
  // After a motion that is no similitude the copy is an ellipse, or a circle when its axes are equal. In
  // place such a motion is refused.
  QelGeometry* CloneAndMove3D(QelTransfoManager& manager) const override;

  void PropagateQuery(QelIKvoUnknown* from, const QelCrvLimits& limits, QelKvoQueryManager& manager) override;

 protected:
  // The length L.
  virtual double GetReferenceLength(double major, double minor) const = 0;

  // Angles in radians, at most one turn apart.
  void Define(const QelMathPlane& plane, double major, double minor, double startAngle, double endAngle);
  // Refuses an arc of so many radians that would be shorter than the resolution.
  void CheckLength(double major, double radians) const;
  void ChangeAxes(double major, double minor);
  double GetMajor() const { return _major; }
  double GetMinor() const { return _minor; }
  const QelMathVector& GetU() const { return _u; }
  const QelMathVector& GetV() const { return _v; }
  const QelParamTurn& GetTurn() const { return _turn; }

  // Within the greatest limits. Errors call the ends by these names.
  void SetLimitsWithin(const QelCrvLimits& limits, const char* startName, const char* endName);
  double GetParamMargin(const QelMathPoint& point, const QelCrvParam& param) const override;

  void CopyDefinition(const QelCurveKvo& source, QelCloneManager& manager) override;
  void MoveDefinition(const QelMathTransformation& motion, const QelScaledParams& params) override;
  bool CompareDefinition(const QelCurveKvo& other, QelCompareContext& context,
                         QelCompareResult& result) const override;

  // The records differ in the names of the axes; a circle has one.
  void ExchangeConic(QelKvoStreamImpl& record, const char* majorName, const char* minorName = nullptr);

 private:
  // For other axes. Those that no turn follows from are refused.
  QelParamTurn FindTurn(double major, double minor) const;
  // For the end of every change of axes or directions.
  void Prepare();
  QelGeometry* CreateAffineImage(const QelMathTransformation& motion, QelTransfoManager& manager) const;

  QelMathPoint _center;
  QelMathVector _u{1, 0, 0}, _v{0, 1, 0};
  double _major = 1.0;
  double _minor = 1.0;
  QelParamTurn _turn;
  // From the centre to the points at angles 0 and pi / 2: made from the others, for the evaluation.
  QelMathVector _atStart, _atQuarter;
};
