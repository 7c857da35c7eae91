#pragma once

#include "library/CurveKvo.m/PCurves/QelPCurveKvo.h"
#include "library/CurveKvo.m/Spline/QelSplineArcs.h"
#include "platform/interfaces/QelPSpline.h"
#include "platform/objects/QelKvoClass.h"

// A smooth curve through points of a surface's parameter plane, see QelSplineArcs. The points are places
// (u, v) in global values.
class QEL_EXPORT QelPSplineKvo final
    : public QelKvoClass<QelPSplineKvo, QelSplineArcs<QelPCurveKvo, 2>, QelPSpline> {
 public:
  static constexpr QelKvoClassInfo kInfo{"QelPSplineKvo", 160};
  using QelKvoClass::QelKvoClass;

  // --- Set-up, with the greatest limits
  // Quintic. The components are those of the sets that hold u and v.
  void Set(const QelMathSetOfPointsND* params, const QelMathSetOfPointsND* points,
           const QelMathSetOfPointsND* tangents, const QelMathSetOfPointsND* seconds, int iu, int iv,
           QelSurface* support);
  // Cubic; one parameter for each point.
  void Set(const QelMathSetOfPointsNDWithVectors* points, const double* params, QelSurface* support);

  bool IsQuintic() const { return _nodes.IsQuintic(); }
  QelSurParam GetPlace(int i) const;
  // Of a cubic curve that of the arc behind the point.
  QelMathVector2D GetSecondDerivative(int i) const;
  // A cubic curve becomes quintic: it keeps its shape as far as its curvature is continuous.
  void SetSecondDerivative(int i, const QelMathVector2D& second);
  // Moves a knot between its neighbours. The limits stay, as far as the curve still reaches. The checked form
  // refuses a cubic curve, as SetPoint does.
  void SetParameter(int i, double value);
  void SetParameterUnchecked(int i, double value);
  // Puts a point of a quintic curve behind the given one, or with 0 in front of all. False, and nothing has
  // changed, when its parameter doesn't lie there, or the curve can't take one. A new end is a limit.
  bool InsertPoint(int after, double t, const QelMathPoint2D& point, const QelMathVector2D& tangent,
                   const QelMathVector2D& second);
  // Goes on from one end through further points, see QelSplineArcs::Extend.
  void Extrapol(const QelMathSetOfPointsND* params, const QelMathSetOfPointsND* points,
                const QelMathSetOfPointsND* tangents, const QelMathSetOfPointsND* seconds, int iu, int iv) {
    Extend(params, points, tangents, seconds, {iu, iv});
  }
  // Cuts the curve back to the limits, to whole arcs or also inside them. What is left keeps its arc numbers
  // and its shape, and of the current limits what lies on it. False, and nothing has changed, when the limits
  // aren't on the curve.
  bool ReduceToLimits(const QelCrvLimits& limits, bool cutsArcs);

  // --- Limits and parameters
  unsigned QueryLimitsManagement(QelCrvLimits*) const override { return QelLimitsCanBeCut | QelLimitsGrow; }
  double GetParamResolution(const QelCrvLimits& limits) const override;

  // --- Evaluation
  void EvalOrdersUV(const QelCrvParam& param, int order, QelMathVector2D* out) const override {
    EvalSpline(param, order, out);
  }
  QelCurveEquationUV GetArcEquationUV(int arc) const override {
    return {CreateArcFunction(arc, 0), CreateArcFunction(arc, 1)};
  }

  // --- Queries
  void PropagateQuery(QelIKvoUnknown* from, const QelCrvLimits& limits, QelKvoQueryManager& manager) override;

  // --- Dump
  void Dump(QelKvoOutput& output) const override;

  // --- Record
  void Exchange(QelKvoStreamImpl& record) override;
  void SpecificUnstreamLimitsForIncrementalStream(QelKvoStreamImpl* stream, QelListPtrQelIKvoObject& links,
                                                  LimitCompactInfo& limits) override;

 protected:
  QelMathTransformation1D TransformDefinitionUV(const QelMathTransformation2D& transformation,
                                                double growth) override;
  bool CompareDefinitionUV(const QelPCurveKvo& other, QelCompareContext& context,
                           QelCompareResult& result) const override;

 private:
  struct Record;

  // Knots like the present ones: also quintic or cubic, and with the same offsets and original degree.
  QelKnotVector MakeKnots(const std::vector<double>& params) const;
};
