/*
 * Writes a surface of revolution to a record or reads it back in one routine: a Field call writes
 * its local or fills it, so the order of the calls is the record's layout. Reading works on locals
 * until the checks have passed; SetDefinition and the assignments after it then change the
 * surface. _IsStreamable tells whether a version without the middle angle can give the same
 * surface back.
 */
#include <cmath>

#include "library/SurfaceKvo.m/Revolution/QelRevolutionSurfaceKvo.h"
#include "platform/interfaces/QelCurve.h"
#include "platform/mathematics/QelTolerance.h"
#include "platform/stream/QelKvoStreamImpl.h"

namespace {

constexpr int kComplete = 1007;  // older records can end behind the limits, or behind a radius of 0
constexpr int kWithMiddle = 1008;

}  // namespace

// Versions before kWithMiddle can be written too, but reading them puts the middle at the mean of
// the v ends. With v from 0 to 2, a middle of 1 is exact, while one of 1.5 is off by 0.5 and
// clears the flag unless the tolerance allows that much.
int QelRevolutionSurfaceKvo::_IsStreamable(int version, unsigned char& exact) const {
  exact = 1;
  if (version >= kWithMiddle) return 1;
  QelSurLimits limits;
  QelSurfaceKvo::GetLimits(limits);
  const double shift = _middle - 0.5 * (limits.GetRangeV().GetLow() + limits.GetRangeV().GetHigh());
  exact = std::abs(shift) <= GetToleranceObject().GetRelative() * _turn.GetLength();
  return 1;
}

// A radius of 0 stands for the profile's medium one, with the parameters that a new surface has.
void QelRevolutionSurfaceKvo::Exchange(QelKvoStreamImpl& record) {
  Definition sweep = record.IsWriting() ? GetStoredDefinition() : Definition{};
  QelMathAxis axis = GetAxis();
  double radius = _turn.GetLength(), unit = _turn.GetUnit(), middle = _middle;
  std::int32_t indexOffset = record.IsWriting() ? GetIndexOffset() : 0;
  record.PlainLink(sweep.profile, "Profile");
  record.Field(axis, "Axis");
  record.Field(sweep.startV, "Start");
  record.Field(sweep.endV, "End");
  record.Field(sweep.startU.LocalValue, "UMin");
  record.Field(sweep.endU.LocalValue, "UMax");
  record.Field(sweep.startU.ArcNumber, "IUMin");
  record.Field(sweep.endU.ArcNumber, "IUMax");
  const bool isComplete = record.GetVersion() >= kComplete;
  if (isComplete || record.HasMore(sizeof(radius))) {
    record.Field(radius, "Radius");
  } else {
    // Marks a record that stops before its radius, so that the medium one is computed below.
    radius = 0;
  }
  if (isComplete || radius != 0) {
    record.Field(unit, "Unit");
    record.Field(sweep.scale, "UScale");
    record.Field(sweep.shift, "UShift");
  }
  if (isComplete || record.HasMore(sizeof(indexOffset))) record.Field(indexOffset, "IndexOffsetU");
  if (record.GetVersion() >= kWithMiddle) record.Field(middle, "MeanAngle");
  if (record.IsWriting()) return;

  if (!sweep.profile) RefuseRecord();
  QelMathVector x, y, z;
  axis.GetDirections(x, y, z);
  // Directions in one plane give 0. The negated test refuses NaN as well.
  if (!(std::abs((x ^ y) * z) > GetToleranceObject().GetForm())) RefuseRecord("Axis");
  const Frame frame = MakeFrame(axis);
  // Unit, perpendicular directions give 1 when right-handed and -1 when left-handed.
  if (!(std::abs((frame.x ^ frame.y) * frame.z - 1) <= GetToleranceObject().GetForm())) RefuseRecord("Axis");
  if (radius == 0) {
    radius = ComputeMediumRadius(*sweep.profile, frame);
    unit = sweep.scale = 1;
    sweep.shift = 0;
  }
  const QelParamTurn turn(radius, unit);
  if (!(radius > 0)) RefuseRecord("Radius");
  if (!turn.IsValid()) RefuseRecord("Unit");
  if (record.GetVersion() < kWithMiddle) middle = 0.5 * (sweep.startV + sweep.endV);
  if (!std::isfinite(middle)) RefuseRecord("MeanAngle");
  SetDefinition(sweep);
  _frame = frame;
  _turn = turn;
  _middle = middle;
}
