/*
 * Computes the offset of a profile curve. The radius is kept here, while the derived class
 * supplies the rest of the rule through GetRule; QelProfileOffset then does the calculation,
 * reading the curve through CurveSource. A motion must be a similitude: it scales the radius and
 * can change its sign, because the sign tells the side of the offset.
 */
#include "platform/interfaces/QelProcOffsetProfileDef.h"

#include <cmath>
#include <utility>

#include "platform/framework/QelGeometricObjectsErrors.h"
#include "platform/framework/QelReport.h"
#include "platform/interfaces/QelProfileOffset.h"
#include "platform/mathematics/QelMathTransformation.h"
#include "platform/mathematics/QelMathTransformation1D.h"
#include "platform/objects/QelCrvEvalCommand.h"
#include "platform/objects/QelCrvLimits.h"
#include "platform/objects/QelParamOn.h"
#include "platform/stream/QelKvoStreamImpl.h"

namespace {

// Callers pass their own line, so that the error points to them and not to this helper.
[[noreturn]] void Refuse(const char* name, int line) {
  QelGeometricObjectsInternalError(QelErrorNotPossible)
      .SetParameters(1, name)
      .Throw("QelProcOffsetProfileDef", line);
}

// Gives the arc's range in local parameters; the arc numbers that come with it are dropped.
QelMathInterval GetArcOf(const QelCurve& curve, int arc) {
  double low, high;
  int arcLow, arcHigh;
  curve.GetInternalMaxLimits(arc).GetLocalExtremities(low, high, arcLow, arcHigh);
  return {low, high};
}

// Lets the offset rule evaluate the curve at any local parameter of one arc. It keeps references
// to curve and parameter, so both must outlive it.
class CurveSource final : public QelProfileOffset::Source {
 public:
  CurveSource(const QelCurve& curve, const QelCrvParam& param) : _curve(curve), _param(param) {}

  void Eval(double t, int order, QelProfileOffset::Profile& c) const override {
    // Indexed by order, which must be 0 to 3. Order 2 asks with 7 for the point and two
    // derivatives; d[2] is then not read below.
    constexpr int kUpTo[] = {1, 3, 7, 15};
    QelMathPoint point;
    QelMathVector d[3];
    _curve.Eval({t, _param.GetArcNumber(), _param.GetParamReference()}, kUpTo[order], &point, &d[0], &d[1],
                &d[2]);
    for (int k = 0; k < 3; ++k) {
      // The first index is the coordinate, the second the order of derivation, with the point
      // itself at 0.
      c[k][0] = point[k];
      for (int i = 1; i <= order; ++i) c[k][i] = d[i - 1][k];
    }
  }
  QelMathInterval GetArc() const override { return GetArcOf(_curve, _param.GetArcNumber()); }

 private:
  const QelCurve& _curve;
  const QelCrvParam& _param;
};

}  // namespace

bool QelProcOffsetProfileDef::IsFinite() const {
  QelProfileOffset rule;
  GetRule(rule);
  // A sum is a number only when all its terms are.
  return std::isfinite(_radius) && std::isfinite(_uMin) && std::isfinite(_uMax) &&
         std::isfinite(rule.Vector.Norm() + rule.Axis.Norm() + rule.Origin.DistanceTo(QelMathO));
}

void QelProcOffsetProfileDef::Eval(const QelCrvParam& param, const QelCrvEvalCommand& command,
                                   QelMathPoint* point, QelMathVector* d1, QelMathVector* d2,
                                   QelMathVector* d3) const {
  QelProfileOffset rule;
  rule.Radius = _radius;
  GetRule(rule);
  // The highest derivative that is both asked for and given a place decides. If only the third is
  // wanted, the order is still 3, and the lower ones are calculated without being handed out.
  const int order = command & QelCrvEvalCommand::EvalThirdDerivative && d3    ? 3
                    : command & QelCrvEvalCommand::EvalSecondDerivative && d2 ? 2
                    : command & QelCrvEvalCommand::EvalFirstDerivative && d1  ? 1
                                                                              : 0;
  QelProfileOffset::Offset p;
  const QelCrvParam own = QelParamOn(*GetCurve(), param);
  // Refuse throws, so the caller's variables are written only after the rule has succeeded.
  if (!rule.Eval(CurveSource(*GetCurve(), own), own.GetLocalParam(), order, p)) Refuse(GetName(), __LINE__);
  if (command & QelCrvEvalCommand::EvalPoint && point) *point = {p[0][0], p[1][0], p[2][0]};
  if (command & QelCrvEvalCommand::EvalFirstDerivative && d1) *d1 = {p[0][1], p[1][1], p[2][1]};
  if (command & QelCrvEvalCommand::EvalSecondDerivative && d2) *d2 = {p[0][2], p[1][2], p[2][2]};
  if (command & QelCrvEvalCommand::EvalThirdDerivative && d3) *d3 = {p[0][3], p[1][3], p[2][3]};
}

QelCurveEquation QelProcOffsetProfileDef::CreateLocalEquation(int arc) const {
  QelProfileOffset rule;
  rule.Radius = _radius;
  GetRule(rule);
  const QelMathFunctionX* profile[3];
  GetCurve()->GetEquation(arc, profile[0], profile[1], profile[2]);
  // The functions are made for this one arc, so the rule gets that arc's range along with them.
  const QelMathInterval range = GetArcOf(*GetCurve(), arc);
  return {rule.CreateFunction(0, profile, range), rule.CreateFunction(1, profile, range),
          rule.CreateFunction(2, profile, range)};
}

void QelProcOffsetProfileDef::ApplyTransformation(const QelMathTransformation& transformation,
                                                  const QelMathTransformation1D* map) {
  double ratio = 1;
  if (!transformation.IsSimilitude(&ratio)) Refuse(GetName(), __LINE__);
  // MoveRule must stand first: it moves the derived class's data, and behind the other test it
  // would be skipped for every motion that isn't a reflection.
  const bool changesSide = MoveRule(transformation, ratio) && transformation.IsReflection();
  // A reflection that also doubles lengths turns a radius of 3 into -6 if MoveRule returned true,
  // and into 6 if not.
  _radius *= changesSide ? -ratio : ratio;
  if (!map) return;
  // With a map from t to 10 - t, limits 2 and 5 become 8 and 5 and are swapped below to 5 and 8.
  // Comparing the images of 0 and 1 is enough to tell the direction, as the map is linear.
  _uMin = map->Apply(_uMin);
  _uMax = map->Apply(_uMax);
  if (map->Apply(0) <= map->Apply(1)) return;
  // The profile runs the other way now, and its normal points to the other side.
  std::swap(_uMin, _uMax);
  // Comes on top of the sign from a reflection; when both apply, they cancel out.
  _radius = -_radius;
}

void QelProcOffsetProfileDef::WriteCommon(QelKvoStreamImpl& out) const {
  out.WriteDouble(_radius, "OffsetRadius");
  out.WriteDouble(_uMin, "UMin");
  out.WriteDouble(_uMax, "UMax");
}

// Must read in the order in which WriteCommon writes.
void QelProcOffsetProfileDef::ReadCommon(QelKvoStreamImpl& in) {
  in.ReadDouble(_radius, "OffsetRadius");
  in.ReadDouble(_uMin, "UMin");
  in.ReadDouble(_uMax, "UMax");
}
