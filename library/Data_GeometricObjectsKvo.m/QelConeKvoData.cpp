/*
 * Reads and writes a cone with its limits as angles and rule lengths, although the surface itself
 * works in parameters. Reading checks the values first, then sets frame, angle, scales and turn,
 * and converts the limits last.
 */
#include <algorithm>

#include "library/SurfaceKvo.m/Elementary/QelConeKvo.h"
#include "platform/mathematics/QelMathAxis.h"
#include "platform/mathematics/QelTolerance.h"
#include "platform/stream/QelKvoStreamImpl.h"

// The limits are angles and lengths along a rule.
void QelConeKvo::Exchange(QelKvoStreamImpl& record) {
  const QelParamTurn& turn = GetTurn();
  QelMathAxis axis = GetAxis();
  double angle = _angle, radius = _radius, startAngle = GetStartAngle(), endAngle = GetEndAngle();
  double startRule = GetStartRuleLength(), endRule = GetEndRuleLength();
  double scaleU = GetUScale(), scaleV = _scaleV, vAtLenZero = _vAtLenZero;
  double minAngle = turn.GetAngle(turn.GetLow()), maxAngle = turn.GetAngle(turn.GetHigh());
  record.Field(axis, "ConeAxis");
  record.Field(angle, "ConeAngle");
  record.Field(radius, "StartRadius");
  record.Field(startAngle, "StartAngle");
  record.Field(endAngle, "EndAngle");
  record.Field(startRule, "StartRuleLength");
  record.Field(endRule, "EndRuleLength");
  record.Field(scaleU, "UScale");
  record.Field(scaleV, "VScale");
  record.Field(vAtLenZero, "VAtLenZero");
  record.Field(minAngle, "MinAngle");
  record.Field(maxAngle, "MaxAngle");  // always one turn farther
  if (record.IsWriting()) return;

  Frame frame{axis.GetOrigin()};
  axis.GetDirections(frame.x, frame.y, frame.z);
  // The triple product is 1 or -1 for perpendicular unit directions. The negated comparison also
  // refuses NaN, here and below.
  if (!(std::abs((frame.x ^ frame.y) * frame.z) >= 0.5)) RefuseRecord("ConeAxis");
  const QelAngleSinCos slope(angle);
  // Refuses angles too close to 0 or to a right angle, where the cone would become a cylinder or a
  // plane.
  if (!(std::min(slope.cosine, slope.sine) >= GetToleranceObject().GetAngular())) RefuseRecord("ConeAngle");
  if (!(QelParamTurn(scaleU, 1, scaleU * minAngle).IsValid())) RefuseRecord("UScale");
  if (!(scaleV > 0)) RefuseRecord("VScale");
  const QelParamTurn angles;
  CheckRecordedRange(angles, startAngle, endAngle, "EndAngle");
  if (!(startRule <= endRule)) RefuseRecord("EndRuleLength");
  SetFrame(frame);
  SetConeAngle(angle);
  _radius = std::max(radius, 0.0);
  _scaleV = scaleV;
  _vAtLenZero = vAtLenZero;
  // Must come before the limits, which are converted with the new turn. With a UScale of 2, a
  // MinAngle of 3 becomes a lowest parameter of 6. MaxAngle is read but not needed for this.
  SetTurn(QelParamTurn(scaleU, 1, minAngle * scaleU));
  StoreLimits(GetTurn().GetParam(startAngle), GetV(PlaceAtApex(startRule)), GetTurn().GetParam(endAngle),
              GetV(endRule));
}
