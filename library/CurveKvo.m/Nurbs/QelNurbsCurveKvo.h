#pragma once

#include "library/CurveKvo.m/Curves/QelCurveKvo.h"
#include "library/CurveKvo.m/Nurbs/QelNurbsArcs.h"
#include "platform/interfaces/QelNurbsCurve.h"
#include "platform/objects/QelKvoClass.h"

class QelMathSetOfPoints;

// A B-spline curve in space, rational or not, see QelNurbsArcs.
class QEL_EXPORT QelNurbsCurveKvo final
    : public QelKvoClass<QelNurbsCurveKvo, QelNurbsArcs<QelCurveKvo, 3>, QelNurbsCurve> {
 public:
  static constexpr QelKvoClassInfo kInfo{"QelNurbsCurveKvo", 130};
  using QelKvoClass::QelKvoClass;

  // --- Set-up. The limits leave out what is extrapolated behind.
  // With a check other than 0 the knots must leave the continuity that the model asks for.
  void Set(const QelKnotVector& knots, bool isRational, const QelMathSetOfPoints& points,
           const double* weights, QelParameterizationOption option, int check);
  // Takes over a definition that goes on at the ends. The arcs that were there keep their numbers and their
  // shape, and the limits stay.
  void SetExtrapolated(const QelKnotVector& knots, bool isRational, const QelMathSetOfPoints& points,
                       const double* weights);

  // --- Evaluation
  void EvalOrders(const QelCrvParam& param, int order, QelMathVector* out) const override {
    EvalNurbs(param, order, out);
  }
  using QelCurveBaseKvo::Eval;
  void Eval(const QelCrvParam& param, const QelCrvEvalCommand& command, QelMathPoint* point,
            QelMathVector* d1, QelMathVector* d2, QelMathVector* d3) const override {
    EvalNurbs(param, command, point, d1, d2, d3);
  }
  double GetRatioOfSingleSample() const override { return 0.5; }
  QelCurveEquation GetArcEquation(int arc) const override;
  int CreateProjection(QelPlane* plane, QelPCurve*& result, const QelSetOfCrvParams* in,
                       QelSetOfCrvParams* out) const override;

  // --- Boxes
  // No larger than that of the control points, as long as these hold the arc.
  void ComputeArcBox(int arc, double low, double high, QelMathBox& box) const override;

  // --- Dump
  void Dump(QelKvoOutput& output) const override;

  // --- Record
  void Exchange(QelKvoStreamImpl& record) override;

 protected:
  void EvalSamples(const QelCrvLimits& limits, int count, QelMathPoint* points, QelMathVector* d1,
                   QelMathVector* d2, QelMathVector* d3) const override;
  void MoveDefinition(const QelMathTransformation& motion, const QelScaledParams& params) override;
  bool CompareDefinition(const QelCurveKvo& other, QelCompareContext& context,
                         QelCompareResult& result) const override;
};
