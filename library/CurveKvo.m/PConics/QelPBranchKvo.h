#pragma once

#include "library/CurveKvo.m/PCurves/QelMonoArcPCurveKvo.h"
#include "platform/mathematics/QelMathAxis2D.h"

// What parabolas and hyperbolas in the parameter plane of a surface have in common:
//   (u, v)(t) = Origin + x(t) * F + y(t) * S,
// where F leads from the centre or the vertex to the inside of the branch. F and S are any two directions, so
// that the image under any map of the parameter plane is of the same class. y grows with the parameter.
//
// The greatest limits are the stretch of the branch on the support that the current ones lie on.
class QEL_EXPORT QelPBranchKvo : public QelMonoArcPCurveKvo {
 public:
  using QelMonoArc::QelMonoArc;

  // --- Set-up
  void GetAxis(QelMathAxis2D& axis) const { axis = _shape.axis; }
  void SetAxis(const QelMathAxis2D& axis);
  void GetNaturalLimits(double& start, double& end) const;
  void SetNaturalLimits(double start, double end);

  // --- Limits and parameters. The limits can be set beyond the greatest ones.
  using QelCurveKvo::GetMaxLimits;
  void GetMaxLimits(QelCrvLimits& limits) const override;
  bool IsClosed() const override { return false; }
  double GetNaturalParamFromParam(const QelCrvParam& param) const override;
  void GetParamFromNaturalParam(double natural, QelCrvParam& param) const override;

  // --- Evaluation
  void EvalOrdersUV(const QelCrvParam& param, int order, QelMathVector2D* out) const override;

  // --- Motions. Branches of one class are compared by their definitions: on a plane they have no ends.
  bool IsConfused_Protected(const QelMathTransformation& transformation, const QelCurve* other,
                            QelMathTransformation1D* map) const override;

 protected:
  // The half axes of a hyperbola; a parabola has its focal parameter twice. Scaled together with t, they give
  // the same branch, scaled.
  struct Shape {
    QelMathAxis2D axis;
    double a = 1, b = 1;
  };
  const Shape& GetShape() const { return _shape; }

  // x and y at a parameter, with their derivatives up to the order.
  virtual void EvalFrame(double t, int order, double* x, double* y) const = 0;
  virtual double GetNatural(double t) const = 0;
  virtual double GetParamOfNatural(double natural) const = 0;
  virtual double GetParamAtHeight(double y) const = 0;
  // Where a * x + b * y reaches the value: writes up to two values of y and answers their number.
  virtual int FindHeights(double a, double b, double value, double (&y)[2]) const = 0;
  // Refuses lengths that make no branch.
  virtual void CheckLengths(const Shape& shape) const = 0;
  virtual const char* GetKind() const = 0;  // for errors

  // Two natural limits, or null for the stretch on the support that is nearest to the vertex.
  void Define(const Shape& shape, const double* limits, QelSurface* support);
  void ChangeShape(const Shape& shape);
  // Real roots of a x^2 + 2 b x + c, without loss of digits. The discriminant b^2 - a c is given.
  static int SolveQuadratic(double a, double b, double c, double discriminant, double (&roots)[2]);

  void CheckFit(const QelSurfaceKvo& surface) const override;
  void CopyDefinition(const QelCurveKvo& source, QelCloneManager& manager) override;
  QelMathTransformation1D TransformDefinitionUV(const QelMathTransformation2D& transformation,
                                                double growth) override;
  bool CompareDefinitionUV(const QelPCurveKvo& other, QelCompareContext& context,
                           QelCompareResult& result) const override;
  void DumpAxis(QelKvoOutput& output, const char* originName) const;

  // --- Record
  // The names of the origin's coordinates, and of the lengths. A parabola has one.
  void ExchangeBranch(QelKvoStreamImpl& record, const char* u, const char* v, const char* a,
                      const char* b = nullptr);

 private:
  QelMathVector2D PlaceAt(double t) const;
  // The stretch on the surface at which the given height lies, or that is nearest to it. False when there is
  // none.
  bool FindStretch(const QelSurfaceKvo& surface, double height, double& low, double& high) const;

  static void CheckAxis(const QelMathAxis2D& axis);

  Shape _shape;
};
