#include <cstdint>

#include "library/KvoGeoTopo.m/Points/QelMacroPointKvo.h"
#include "platform/stream/QelKvoStreamImpl.h"

// The links alone. Former versions repeated their number.
void QelMacroPointKvo::Exchange(QelKvoStreamImpl& record) {
  constexpr int kWithoutCount = 1009;
  Points points = _points;
  if (!record.IsWriting()) points.assign(static_cast<std::size_t>(record.GetRemainingLinks()), nullptr);
  for (QelPoint*& point : points) record.PlainLink(point, "Component");
  if (record.GetVersion() < kWithoutCount) {
    auto count = static_cast<std::uint32_t>(points.size());
    record.Field(count, "Number of Components");
    if (count > points.size()) RefuseRecord("Number of Components");
  }
  if (record.IsWriting()) return;
  // In a file macro points can link to later ones, and in a damaged one they can form a circle.
  std::erase_if(points, [this](const QelPoint* point) { return !point || IsInside(point); });
  ReplaceAll(points);
}
