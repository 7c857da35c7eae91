#pragma once

#include "library/CurveKvo.m/Curves/QelCurveKvo.h"
#include "library/CurveKvo.m/Curves/QelMultiArc.h"
#include "library/CurveKvo.m/Nurbs/QelNurbsPoles.h"
#include "platform/interfaces/QelNurbsCurve.h"
#include "platform/objects/QelKvoClass.h"

class QelMathSetOfPoints;
enum QelParameterizationOption : int;

// A B-spline curve in space, rational or not, see QelNurbsPoles. Between two knots lies one arc, whose local
// parameter starts at 0.
//
// Control points count from 1; on a closed curve the numbers go on by whole turns.
class QEL_EXPORT QelNurbsCurveKvo final
    : public QelKvoClass<QelNurbsCurveKvo, QelMultiArc<QelCurveKvo>, QelNurbsCurve> {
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

  QelMathPoint GetControlPoint(int i) const;
  void SetControlPoint(int i, const QelMathPoint& point);
  bool IsRational() const { return _poles.IsRational(); }
  double GetWeight(int i) const;  // 1 when not rational
  void SetWeight(int i, double weight);
  // Knot = coefficient * given knot + shift.
  void GetParameterization(double& coefficient, double& shift) const {
    coefficient = _coefficient;
    shift = _shift;
  }

  // --- Limits and parameters
  // As they are: they can reach beyond the greatest ones, but not onto an arc that isn't there.
  void SetLimits(const QelCrvLimits& limits) override;
  // Without what was extrapolated.
  void GetUnextrapolatedLimits(QelCrvLimits& limits) const;
  bool IsExtrapolated(int side) const;
  unsigned QueryLimitsManagement(QelCrvLimits* limits) const override;
  int IsIndexOffsetSensitive(QelListPtrQelIKvoObject& sensitive) override;
  void UpdateAfterCleanNegativeOffsets(QelIKvoObject* support, short offset, short second) override;

  // --- Evaluation
  void EvalOrders(const QelCrvParam& param, int order, QelMathVector* out) const override;
  double GetRatioOfSingleSample() const override { return 0.5; }
  QelCurveEquation GetArcEquation(int arc) const override;

  // --- Boxes
  // No larger than that of the control points, as long as these hold the arc.
  void ComputeArcBox(int arc, double low, double high, QelMathBox& box) const override;

  // --- Dump
  std::size_t GetDynamicMemoryBytes() const override;
  void Dump(QelKvoOutput& output) const override;

  // --- Record
  int _IsStreamable(int version, unsigned char& exact) const override;
  void Exchange(QelKvoStreamImpl& record) override;

 protected:
  void EvalSamples(const QelCrvLimits& limits, int count, QelMathPoint* points, QelMathVector* d1,
                   QelMathVector* d2, QelMathVector* d3) const override;
  void CopyDefinition(const QelCurveKvo& source, QelCloneManager& manager) override;
  void MoveDefinition(const QelMathTransformation& motion, const QelScaledParams& params) override;
  bool CompareDefinition(const QelCurveKvo& other, QelCompareContext& context,
                         QelCompareResult& result) const override;

 private:
  int FindPole(int i) const;
  QelMathPoint PoleAt(int place) const;

  QelNurbsPoles<3> _poles;
  double _coefficient = 1.0;
  double _shift = 0.0;
};
