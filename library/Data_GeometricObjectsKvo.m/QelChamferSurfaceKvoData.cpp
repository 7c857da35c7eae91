/*
 * Reads and writes a chamfer surface: the band it shares with other surfaces, then the
 * orientations of its supports, then the chamfer tool. What is present depends on the stream
 * version, so each part asks for the version before it touches the record.
 */
#include <cmath>

#include "library/SurfaceKvo.m/Chamfer/QelChamferSurfaceKvo.h"
#include "platform/interfaces/QelCast.h"
#include "platform/interfaces/QelGeometryCodes.h"
#include "platform/stream/QelKvoStreamImpl.h"

namespace {

// Stream versions.
constexpr int kWithChamfers = 1002, kWithSupportMark = 1007, kWithTool = 1668, kWithHoldCurve = 1675,
              kWithAllTools = 1696, kWithOriginalValues = 1710;

}  // namespace

int QelChamferSurfaceKvo::_IsStreamable(int version, unsigned char& exact) const {
  // A hold curve raises the oldest usable version from 1002 to 1675.
  exact = version >= (GetHoldCurve() ? kWithHoldCurve : kWithChamfers);
  return exact;
}

void QelChamferSurfaceKvo::Exchange(QelKvoStreamImpl& record) {
  const int version = record.GetVersion();
  ExchangeBand(record, version >= kWithHoldCurve);
  for (const Side& side : GetBandLinks().sides)
    if (side.support && !QelCast<const QelSurface>(side.support)) RefuseRecord("Support");

  bool hasOrientations = HasSupports();
  if (version >= kWithSupportMark) {
    record.Field(hasOrientations, "withOrientation");
  } else if (!record.IsWriting()) {
    // Older records have no mark, so whether any bytes are left tells if orientations follow.
    hasOrientations = record.HasMore(1);
  }
  Orientations orientations = _orientations;
  if (hasOrientations) {
    for (int& orientation : orientations) {
      // Orientations take 16 bits in the record but are int in memory.
      auto stored = static_cast<std::int16_t>(orientation);
      record.Field(stored, "Orientation");
      orientation = stored;
    }
  }
  if (!record.IsWriting()) _orientations = hasOrientations ? orientations : Orientations{};
  if (version >= kWithTool) ExchangeTool(record);
}

void QelChamferSurfaceKvo::ExchangeTool(QelKvoStreamImpl& record) {
  const int version = record.GetVersion();
  std::int32_t type = _tool.type;
  const bool isNew =
      type == QelHoldCurveChamferGenericD2ToolType || type == QelHoldCurveChamferApproxD2ToolType;
  // Versions before 1696 don't know these two types, so they are written as the plain hold curve
  // type.
  if (isNew && version < kWithAllTools) type = QelHoldCurveChamferD2ToolType;
  record.Field(type, "ChamferType");
  record.Fields(_tool.values.data(), 2, "Values");
  // Depends on the type from the record, which is why the type is exchanged first.
  if (type == QelChamferApproxD1D2ToolType && version >= kWithOriginalValues)
    record.Fields(_tool.originalValues.data(), 2, "OriginalValues");
  if (record.IsWriting()) return;
  _tool.type = type;
  for (const auto& values : {_tool.values, _tool.originalValues})
    for (const double value : values)
      if (!std::isfinite(value)) RefuseRecord("Values");
}
