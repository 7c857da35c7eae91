/*
 * Exchanges a sphere, whose directions stand in the record multiplied by the radius and whose
 * limits stand as angles. Reading divides the directions by the radius, turns the angles into
 * parameters through a QelParamTurn and checks the result. The members are set after the last
 * check, with the limits at the end.
 */
#include <cmath>

#include "library/SurfaceKvo.m/Elementary/QelSphereKvo.h"
#include "platform/mathematics/QelTolerance.h"
#include "platform/stream/QelKvoStreamImpl.h"

namespace {

constexpr int kWithMinParam = 1012;  // stream version

}  // namespace

// The directions are as long as the radius, and the limits are angles.
void QelSphereKvo::Exchange(QelKvoStreamImpl& record) {
  const Frame& frame = GetFrame();
  QelMathPoint center = frame.origin;
  QelMathVector u = _radius * frame.x, v = _radius * frame.y, w = _radius * frame.z;
  double radius = _radius, unit = GetTurn().GetLength(), minParam = GetTurn().GetLow();
  double meridianStart = GetStartAngle(), meridianEnd = GetEndAngle();
  double parallelStart = GetParallelStartAngle(), parallelEnd = GetParallelEndAngle();
  record.Field(center, "Center");
  record.Field(u, "U");
  record.Field(v, "V");
  record.Field(w, "W");
  record.Field(radius, "");
  record.Field(meridianStart, "");
  record.Field(meridianEnd, "");
  record.Field(parallelStart, "");
  record.Field(parallelEnd, "");
  record.Field(unit, "");
  const bool hasMinParam = record.GetVersion() >= kWithMinParam;
  if (hasMinParam) record.Field(minParam, "MeridianMinParam");
  if (record.IsWriting()) return;

  if (!(radius > 0)) RefuseRecord("Radius");
  // The points follow the directions, whatever the radius says.
  const double length = u.Norm();
  // With a u of length 10 and a recorded radius of 12, the radius becomes 10, and dividing by it
  // gives a direction of length 1. Within the margin the recorded radius stays.
  if (!(std::abs(length - radius) <= GetToleranceObject().Margin(length, radius))) radius = length;
  const Frame directions{center, u / radius, v / radius, w / radius};
  // Directions in one plane give 0 and are refused. The absolute value lets a left-handed frame
  // pass.
  const double volume = std::abs((directions.x ^ directions.y) * directions.z);  // 1, up to rounding
  if (!(volume >= 0.5 && volume <= 2)) RefuseRecord("Directions");
  // Older records don't tell where the turn begins, so it starts at 0 for now.
  QelParamTurn turn(unit, 1, hasMinParam ? minParam : 0);
  if (!turn.IsValid()) RefuseRecord("Unit");
  // The turn must be valid before it converts the angles.
  const double startU = turn.GetParam(meridianStart), endU = turn.GetParam(meridianEnd);
  CheckRecordedRange(turn, startU, endU, "Meridians");
  const double startV = turn.GetParam(parallelStart), endV = turn.GetParam(parallelEnd);
  if (!(startV <= endV && std::isfinite(startV) && std::isfinite(endV))) RefuseRecord("Parallels");
  // Moves the turn to the limits just read, which needs them as parameters.
  if (!hasMinParam) turn.PlaceAround(startU, endU, GetToleranceObject());
  _radius = radius;
  SetFrame(directions);
  SetTurn(turn);
  StoreLimits(startU, startV, endU, endV);
}
