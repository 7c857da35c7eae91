/*
 * Exchanges a torus: its axis, radii, angle ranges, scales and angle shift. Reading fills locals,
 * checks the frame, the radii, both scales and both ranges of angles, and then sets the members,
 * with the angles stored last.
 */
#include <cmath>

#include "library/SurfaceKvo.m/Elementary/QelTorusKvo.h"
#include "platform/mathematics/QelMathAxis.h"
#include "platform/stream/QelKvoStreamImpl.h"

// The limits are angles.
void QelTorusKvo::Exchange(QelKvoStreamImpl& record) {
  QelMathAxis axis = GetAxis();
  double majorRadius = _majorRadius, minorRadius = _minorRadius;
  // The current range comes first, then the greatest one: indexes 0 and 1 are checked as limits
  // below, 2 and 3 go into the greatest range.
  double major[] = {GetStartAngle(), GetEndAngle(), _greatestMajor.GetLow(), _greatestMajor.GetHigh()};
  double minor[] = {GetMinorStartAngle(), GetMinorEndAngle(), _greatestMinor.GetLow(),
                    _greatestMinor.GetHigh()};
  double scaleU = GetUScale(), scaleV = GetVScale(), angleShift = _angleShift;
  record.Field(axis, "TorusAxis");
  record.Field(majorRadius, "");
  record.Field(minorRadius, "");
  record.Fields(major, 4, "");
  record.Fields(minor, 4, "");
  record.Field(scaleU, "");
  record.Field(scaleV, "");
  record.Field(angleShift, "");
  if (record.IsWriting()) return;

  Frame frame;
  frame.origin = axis.GetOrigin();
  axis.GetDirections(frame.x, frame.y, frame.z);
  // Perpendicular unit directions give 1 and those in one plane 0. The absolute value admits a
  // left-handed axis.
  if (!(std::abs((frame.x ^ frame.y) * frame.z) >= 0.5)) RefuseRecord("TorusAxis");
  if (!(majorRadius > 0)) RefuseRecord("Major Radius");
  if (!(minorRadius > 0)) RefuseRecord("Minor Radius");
  // A scale is tested as the turn that it makes, beginning at the scaled low angle.
  if (!QelParamTurn(scaleU, 1, scaleU * major[2]).IsValid()) RefuseRecord("U Scale");
  if (!QelParamTurn(scaleV, 1, scaleV * angleShift).IsValid()) RefuseRecord("V Scale");
  CheckRecordedRange(QelParamTurn(), major[0], major[1], "Major Angles");
  CheckRecordedRange(QelParamTurn(), minor[0], minor[1], "Minor Angles");
  SetFrame(frame);
  _majorRadius = majorRadius;
  _minorRadius = minorRadius;
  _greatestMajor = {major[2], major[3]};
  _greatestMinor = {minor[2], minor[3]};
  // Keeps whole turns alone: 6.3 is about 1.003 turns and becomes 2 pi, while 3 is about 0.48
  // turns and becomes 0.
  _angleShift = Qel2PI * std::round(angleShift / Qel2PI);
  StoreScales(scaleU, scaleV);
  StoreAngles({major[0], major[1]}, {minor[0], minor[1]});
}
