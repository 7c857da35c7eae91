#pragma once

#include "library/CurveKvo.m/Nurbs/QelNurbsArcs.h"
#include "library/CurveKvo.m/PCurves/QelPCurveKvo.h"
#include "platform/interfaces/QelPNurbs.h"
#include "platform/objects/QelKvoClass.h"

// A B-spline curve in the parameter plane of a surface, rational or not, see QelNurbsArcs. Its control points
// are places (u, v) in global values.
class QEL_EXPORT QelPNurbsKvo final
    : public QelKvoClass<QelPNurbsKvo, QelNurbsArcs<QelPCurveKvo, 2>, QelPNurbs> {
 public:
  static constexpr QelKvoClassInfo kInfo{"QelPNurbsKvo", 170};
  using QelKvoClass::QelKvoClass;

  // --- Set-up. Arrays hold u and v of each control point in turn.
  // With a check other than 0 the knots must leave the continuity that the model asks for.
  void Set(const QelKnotVector& knots, bool isRational, const double* uv, const double* weights,
           QelSurface* support, QelParameterizationOption option, int check);
  // Takes over a definition that goes on at the ends. The arcs that were there keep their numbers and their
  // shape, and the limits stay.
  void SetExtendedDefinition(const QelKnotVector& knots, bool isRational, const double* uv,
                             const double* weights);
  // Cuts the curve back to the limits: to whole arcs, or with a mode other than 0 also inside them. What is
  // left keeps its arc numbers and its shape, and of the current limits what lies on it. False, and nothing
  // has changed, when the curve is closed, when the limits aren't on it, or, unless forced, when they leave
  // out a part that was not extrapolated.
  bool SplitAtLimits(const QelCrvLimits& limits, int mode, bool isForced);
  QelSurParam GetOneControlPoint(int i) const;

  // --- Limits and parameters
  double GetParamResolution(const QelCrvLimits& limits) const override;

  // --- Evaluation and shape
  void EvalOrdersUV(const QelCrvParam& param, int order, QelMathVector2D* out) const override {
    EvalNurbs(param, order, out);
  }
  void EvalUV(const QelCrvParam& param, const QelCrvEvalCommand& command, QelSurParam* point,
              QelMathVector2D* d1, QelMathVector2D* d2, QelMathVector2D* d3) const override;
  QelCurveEquationUV GetArcEquationUV(int arc) const override;
  // On a plane.
  QelCurve* CreateEquivalentCurve(QelGeoFactory* factory, const QelSetOfCrvParams* in,
                                  QelSetOfCrvParams* out) const override;

  // --- Boxes
  // No larger than that of the control points, as long as these hold the arc.
  void ComputeUVBox(int arc, double low, double high, QelSurLimits& box) const override;

  // --- Queries
  void PropagateQuery(QelIKvoUnknown* from, const QelCrvLimits& limits, QelKvoQueryManager& manager) override;

  // --- Dump
  void Dump(QelKvoOutput& output) const override;

  // --- Record
  void Exchange(QelKvoStreamImpl& record) override;

 protected:
  QelMathTransformation1D TransformDefinitionUV(const QelMathTransformation2D& transformation,
                                                double growth) override;
  bool CompareDefinitionUV(const QelPCurveKvo& other, QelCompareContext& context,
                           QelCompareResult& result) const override;
};
