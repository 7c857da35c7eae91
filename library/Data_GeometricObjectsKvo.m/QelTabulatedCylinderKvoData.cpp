/*
 * Exchanges a tabulated cylinder: the profile, the direction, the range along it and the profile's
 * parameters with their arcs. Reading starts from an empty definition and stores it together with
 * the direction after the direction's length has been checked.
 */
#include <cmath>

#include "library/SurfaceKvo.m/Tabulated/QelTabulatedCylinderKvo.h"
#include "platform/interfaces/QelCurve.h"
#include "platform/stream/QelKvoStreamImpl.h"

namespace {

constexpr int kWithoutMark = 1007;  // older records can end with a number of no use

}  // namespace

void QelTabulatedCylinderKvo::Exchange(QelKvoStreamImpl& record) {
  Definition sweep = record.IsWriting() ? GetStoredDefinition() : Definition{};
  QelMathVector direction = _direction;
  record.PlainLink(sweep.profile, "Curve");
  record.Field(direction, "Direction");
  record.Field(sweep.startV, "Start");
  record.Field(sweep.endV, "End");
  record.Field(sweep.scale, "UScale");
  record.Field(sweep.shift, "UShift");
  record.Field(sweep.startU.LocalValue, "UMin");
  record.Field(sweep.endU.LocalValue, "UMax");
  record.Field(sweep.startU.ArcNumber, "IUMin");
  record.Field(sweep.endU.ArcNumber, "IUMax");
  if (record.IsWriting()) return;
  // Read to get past it and then dropped; a record that ends here is as good.
  if (std::int32_t mark = 0; record.GetVersion() < kWithoutMark && record.HasMore(sizeof(mark)))
    record.Field(mark, "");
  const double unit = direction.Norm();
  // Refuses a length of 0, NaN, and a length so small that its reciprocal overflows. A direction
  // of (0, 0, 2) has length 2 and is kept as it is.
  if (!(unit > 0 && std::isfinite(1 / unit))) RefuseRecord("Direction");
  SetDefinition(sweep);
  StoreDirection(direction);
}
