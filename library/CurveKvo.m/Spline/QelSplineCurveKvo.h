#pragma once

#include "library/CurveKvo.m/Curves/QelCurveKvo.h"
#include "library/CurveKvo.m/Spline/QelSplineArcs.h"
#include "platform/interfaces/QelSplineCurve.h"
#include "platform/objects/QelKvoClass.h"

// A smooth curve in space through points with given tangents, see QelSplineArcs.
class QEL_EXPORT QelSplineCurveKvo final
    : public QelKvoClass<QelSplineCurveKvo, QelSplineArcs<QelCurveKvo, 3>, QelSplineCurve> {
 public:
  static constexpr QelKvoClassInfo kInfo{"QelSplineCurveKvo", 120};
  using QelKvoClass::QelKvoClass;

  // --- Set-up, with the greatest limits
  // Quintic. The components are those of the sets that hold the coordinates.
  void Set(const QelMathSetOfPointsND* params, const QelMathSetOfPointsND* points,
           const QelMathSetOfPointsND* tangents, const QelMathSetOfPointsND* seconds, int ix, int iy, int iz);
  // Cubic, in space; one parameter for each point.
  void Set(const QelMathSetOfPointsNDWithVectors* points, const double* params);

  // Moves a knot between its neighbours. The limits stay, as far as the curve still reaches; one that stands
  // on an end moves with it.
  void SetParameter(int i, double value);
  // Goes on from one end through further points, see QelSplineArcs::Extend.
  void Extrapol(const QelMathSetOfPointsND* params, const QelMathSetOfPointsND* points,
                const QelMathSetOfPointsND* tangents, const QelMathSetOfPointsND* seconds, int ix, int iy,
                int iz) {
    Extend(params, points, tangents, seconds, {ix, iy, iz});
  }

  // --- Limits and parameters
  unsigned QueryLimitsManagement(QelCrvLimits*) const override { return QelLimitsCanBeCut; }

  // --- Evaluation
  void EvalOrders(const QelCrvParam& param, int order, QelMathVector* out) const override {
    EvalSpline(param, order, out);
  }
  QelCurveEquation GetArcEquation(int arc) const override {
    return {CreateArcFunction(arc, 0), CreateArcFunction(arc, 1), CreateArcFunction(arc, 2)};
  }
  // Of quintic curves.
  int CreateProjection(QelPlane* plane, QelPCurve*& result, const QelSetOfCrvParams* in,
                       QelSetOfCrvParams* out) const override;

  // --- Dump
  void Dump(QelKvoOutput& output) const override;

  // --- Record
  void Exchange(QelKvoStreamImpl& record) override;

 protected:
  void MoveDefinition(const QelMathTransformation& motion, const QelScaledParams& params) override;
  bool CompareDefinition(const QelCurveKvo& other, QelCompareContext& context,
                         QelCompareResult& result) const override;
};
