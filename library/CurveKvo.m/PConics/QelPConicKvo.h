#pragma once

#include "library/CurveKvo.m/PCurves/QelMonoArcPCurveKvo.h"
#include "platform/mathematics/QelParamTurn.h"

struct QelConicImage;

// What circles and ellipses in the parameter plane of a surface have in common:
//   (u, v)(t) = Center + Major * cos a * F + Minor * sin a * G, with the angle a = t * Unit / L,
// where F is the u direction turned by the offset angle towards v, G lies a quarter turn on, and L is a
// length of the conic: the radius of a circle, sqrt(Major^2 + Minor^2) for an ellipse. The unit of a new
// conic is 1. Another size changes the unit and keeps the angle of every parameter.
//
// The greatest limits are one turn, or as much of it as lies on the support.
class QEL_EXPORT QelPConicKvo : public QelMonoArcPCurveKvo {
 public:
  using QelMonoArc::QelMonoArc;

  // The image of a conic about a place of the support: a circle when the half axes are equal, else an
  // ellipse. Nobody asks whether it fits.
  static QelPCurve* CreateFrom(const QelConicImage& image, const QelMathVector2D& center,
                               QelSurface* support);

  // --- Set-up
  QelSurParam GetCenter() const;
  void SetCenter(const QelSurParam& center);
  double GetStartAngle() const { return _turn.GetAngle(_start); }
  double GetEndAngle() const { return _turn.GetAngle(_end); }

  // --- Limits and parameters. The natural parameter is the angle.
  using QelCurveKvo::GetMaxLimits;
  void GetMaxLimits(QelCrvLimits& limits) const override;
  void SetLimits(const QelCrvLimits& limits) override;
  // The same for an arc over the seam, which goes elsewhere.
  void SetArc(const QelCrvLimits& limits);
  bool IsClosed() const override;
  double GetNaturalParamFromParam(const QelCrvParam& param) const override;
  void GetParamFromNaturalParam(double natural, QelCrvParam& param) const override;
  double GetParamResolution(const QelCrvLimits& limits) const override;
  QelSolutionDiagnostic GetParamUV(const QelSurParam& point, QelCrvParam& param) const override;

  // --- Evaluation and shape
  void EvalOrdersUV(const QelCrvParam& param, int order, QelMathVector2D* out) const override;
  QelCurveEquationUV GetArcEquationUV(int arc) const override;
  // On planes whose parameters have one unit, along orthogonal directions.
  QelCurve* CreateEquivalentCurve(QelGeoFactory* factory, const QelSetOfCrvParams* in,
                                  QelSetOfCrvParams* out) const override;

  // --- Copies and motions
  // Only when the point at the start of the greatest limits stays in place too. The map is known up to whole
  // turns.
  bool IsInvariant2D(const QelMathTransformation2D& transformation,
                     QelMathTransformation1D* map) const override;

 protected:
  struct Shape {
    QelMathVector2D center;
    double major = 1.0, minor = 1.0;  // half axes
    double offset = 0.0;              // angle from u to the major axis, towards v
  };
  // A frame in space that stands for a plane's parameters.
  struct PlaneFrame {
    QelMathPoint origin;
    QelMathVector u, v;  // unit vectors
    double unit;         // the length of one parameter
  };

  // Whether the axes are those of the plane, so that a turn of the plane changes the angles instead.
  virtual bool IsCircle() const = 0;
  double GetLengthOf(const Shape& shape) const;
  // How far the conic may pass a side of its support.
  virtual double GetSideMargin(double farthestLimit) const = 0;
  // The id of the message when the conic doesn't fit on its support.
  virtual const char* GetSizeMessage() const = 0;
  // What the ends are called in errors.
  virtual const char* GetStartName() const = 0;
  virtual const char* GetEndName() const = 0;
  virtual QelCurve* CreateInSpace(QelGeoFactory& factory, const PlaneFrame& frame) const = 0;

  // Angles in radians, at most one turn apart.
  void Define(const Shape& shape, double startAngle, double endAngle, QelSurface* support);
  void ChangeShape(const Shape& shape);
  const Shape& GetShape() const { return _shape; }
  const QelParamTurn& GetTurn() const { return _turn; }
  // False on other surfaces, and on planes whose parameters are skew or have two units.
  bool FindPlaneFrame(PlaneFrame& frame) const;

  void CheckFit(const Shape& shape, const QelSurfaceKvo& surface) const;
  void CheckFit(const QelSurfaceKvo& surface) const override { CheckFit(_shape, surface); }
  bool CreateImageUV(const QelMathTransformation2D& transformation, QelSurface* support, QelPCurve*& image,
                     QelMathTransformation1D& map) const override;
  void CopyDefinition(const QelCurveKvo& source, QelCloneManager& manager) override;
  QelMathTransformation1D TransformDefinitionUV(const QelMathTransformation2D& transformation,
                                                double growth) override;
  bool CompareDefinitionUV(const QelPCurveKvo& other, QelCompareContext& context,
                           QelCompareResult& result) const override;

  // --- Record
  // The centre, in the parameters of the support.
  static QelMathVector2D ExchangeCenter(QelKvoStreamImpl& record, const QelSurfaceKvo& surface,
                                        const QelSurParam& center, bool hasPatches);
  // The end of every record: where the turn starts. What was read is checked and taken over.
  void FinishExchange(QelKvoStreamImpl& record, const Shape& shape, double start, double end, double unit);

 private:
  // For another shape. One that no turn follows from is refused.
  QelParamTurn FindTurn(const Shape& shape) const;
  void StoreShape(const Shape& shape);
  // The parameters between which the conic lies on the support. False when that is the whole turn.
  bool FindLimitsOnSupport(double& low, double& high) const;
  // After new limits, which can lie beside the turn when the support had cut it.
  void KeepLimitsInTurn(double start, double end);

  Shape _shape;
  QelParamTurn _turn;
  // From the centre to the points at angles 0 and pi / 2: made from the shape, for the evaluation.
  QelMathVector2D _atStart{1, 0}, _atQuarter{0, 1};
};
