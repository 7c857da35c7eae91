#pragma once

#include "library/CurveKvo.m/Curves/QelCoordinateTypes.h"
#include "library/CurveKvo.m/Curves/QelMultiArc.h"
#include "library/CurveKvo.m/Nurbs/QelNurbsPoles.h"
#include "platform/objects/QelCrvEvalCommand.h"

class QelCompareContext;
class QelCompareResult;
class QelKvoOutput;
class QelKvoStreamImpl;
enum QelParameterizationOption : int;

// What B-spline curves in space and in the parameter plane of a surface have in common: control points over a
// knot vector, see QelNurbsPoles. Between two knots lies one arc, whose local parameter starts at 0.
//
// Control points count from 1; on a closed curve the numbers go on by whole turns.
template <class Base, int Dimension>
class QEL_EXPORT QelNurbsArcs : public QelMultiArc<Base> {
 public:
  using QelMultiArc<Base>::QelMultiArc;
  using Point = typename QelCoordinateTypes<Dimension>::Point;
  using Vector = typename QelCoordinateTypes<Dimension>::Vector;
  using Map = typename QelCoordinateTypes<Dimension>::Map;

  int GetNumberOfControlPoints() const { return _poles.GetCount(); }
  Point GetControlPoint(int i) const { return PoleAt(FindPole(i)); }
  void SetControlPoint(int i, const Point& point);
  bool IsRational() const { return _poles.IsRational(); }
  double GetWeight(int i) const;         // 1 when not rational
  void SetWeight(int i, double weight);  // of a rational curve; otherwise without effect
  // Knot = coefficient * given knot + shift.
  void GetParameterization(double& coefficient, double& shift) const {
    coefficient = _coefficient;
    shift = _shift;
  }

  // --- Limits and parameters
  using Base::GetMaxLimits;
  // As they are: they can reach beyond the greatest ones, but not onto an arc that isn't there. Those of a
  // closed curve come back from other turns, so that they start within the greatest ones.
  void SetLimits(const QelCrvLimits& limits) override;
  // Without what was extrapolated.
  void GetUnextrapolatedLimits(QelCrvLimits& limits) const;
  bool IsExtrapolated(int side) const;
  unsigned QueryLimitsManagement(QelCrvLimits* limits) const override;

  std::size_t GetDynamicMemoryBytes() const override;
  int _IsStreamable(int version, unsigned char& exact) const override;

 protected:
  using QelMultiArc<Base>::_knots;
  using QelMultiArc<Base>::_start;
  using QelMultiArc<Base>::_end;
  using QelMultiArc<Base>::_periodicity;
  using QelMultiArc<Base>::FindArc;

  // All that a set-up makes before it changes anything. The limits leave out what is extrapolated behind.
  struct Definition {
    QelKnotVector knots;
    QelNurbsPoles<Dimension> poles;
    QelParamData start = {}, end = {};
    double coefficient = 1, shift = 0;
    QelKvoPeriodicityInfo periodicity = {};
  };
  // The poles have been checked. Null weights: not rational. With a check other than 0 the knots must leave
  // the continuity that the model asks for.
  Definition Prepare(const QelKnotVector& knots, const double* poles, const double* weights,
                     QelParameterizationOption option, int check) const;
  void Store(Definition definition);
  // The same for a set-up: tells the users.
  void Redefine(Definition definition);
  // Takes over poles over knots that go on at the ends. The arcs that were there keep their numbers and their
  // shape, and the limits stay.
  void Extend(const QelKnotVector& knots, const double* poles, const double* weights);

  int FindPole(int i) const;
  Point PoleAt(int place) const;
  // Writes what the command asks for, and skips null.
  void EvalNurbs(const QelCrvParam& param, const QelCrvEvalCommand& command, Point* point, Vector* d1,
                 Vector* d2, Vector* d3) const {
    const auto at = [&](int part, auto* out) {
      return command & part ? reinterpret_cast<double*>(out) : nullptr;
    };
    EvalAt(param, at(QelCrvEvalCommand::EvalPoint, point), at(QelCrvEvalCommand::EvalFirstDerivative, d1),
           at(QelCrvEvalCommand::EvalSecondDerivative, d2), at(QelCrvEvalCommand::EvalThirdDerivative, d3));
  }
  void EvalNurbs(const QelCrvParam& param, int order, Vector* out) const {
    const auto at = [&](int k) { return k <= order ? reinterpret_cast<double*>(out + k) : nullptr; };
    EvalAt(param, at(0), at(1), at(2), at(3));
  }
  // The box of the control points that shape an arc, with a margin for rounding. False when it needn't hold
  // the piece between the local values.
  bool GetHull(int arc, double low, double high, double (&lowest)[Dimension],
               double (&highest)[Dimension]) const;

  void CopyDefinition(const QelCurveKvo& source, QelCloneManager& manager) override;
  // Moves the control points, and lets the parameters grow.
  void MoveNurbs(const Map& map, double growth);
  bool CompareNurbs(const QelNurbsArcs& other, QelCompareContext& context, QelCompareResult& result) const;
  void DumpExtrapolation(const char* name, QelKvoOutput& output) const;

  // --- Record. A refused one leaves the curve as it was.
  enum class RecordForm { KnotsFirst, KnotsSecond, Compact };
  void ExchangeNurbs(QelKvoStreamImpl& record, RecordForm form);

  QelNurbsPoles<Dimension> _poles;

 private:
  struct Record;

  void EvalAt(const QelCrvParam& param, double* point, double* d1, double* d2, double* d3) const {
    const int place = param.GetArcNumber() - 1 + _knots.GetIndexOffset();
    if (!param.GetParamReference() || place < 0 || place >= _knots.GetNumberOfArcs()) [[unlikely]]
      return EvalElsewhere(param, point, d1, d2, d3);
    _poles.Eval(place, param.GetLocalParam(), point, d1, d2, d3);
  }
  // On a closed curve, or from a global value.
  [[gnu::noinline]] void EvalElsewhere(const QelCrvParam& param, double* point, double* d1, double* d2,
                                       double* d3) const {
    const QelParamData position = this->Locate(param);
    _poles.Eval(FindArc(position.ArcNumber), position.LocalValue, point, d1, d2, d3);
  }

  double _coefficient = 1.0;
  double _shift = 0.0;
};
