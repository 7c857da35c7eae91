#pragma once

#include <array>
#include <cstddef>
#include <cstdint>
#include <span>

#include "platform/framework/QelGeometricType.h"
#include "platform/interfaces/QelFilletSurfaceKvoToolData.h"

// What a curve or law is to a fillet.
enum class QelFilletRole { None, Spine, RadiusSpine, CircleSpine, RadiusLaw, ChordLaw, MappingLaw };

struct QelFilletToolLink {
  QelFilletRole role = QelFilletRole::None;
  const char* name = nullptr;
  std::size_t width = 0;  // of the name in a dump

  bool IsCurve() const { return role <= QelFilletRole::CircleSpine; }
  // Its values are lengths, and grow with the fillet.
  bool IsLengthLaw() const { return role == QelFilletRole::RadiusLaw || role == QelFilletRole::ChordLaw; }
};

// All that sets one kind of tool data apart from the others.
struct QelFilletToolInfo {
  const char* name;
  const char* size;  // "Radius", "Chord", or null
  std::array<QelFilletToolLink, QelFilletSurfaceKvoToolData::kMaxLinks> links;
  // In records
  std::int16_t code;
  int version;             // the first stream version that knows it
  std::int16_t olderCode;  // what it is written as before; 0: it can't be written then

  std::span<const QelFilletToolLink> GetLinks() const;
};

QEL_EXPORT const QelFilletToolInfo& QelGetFilletToolInfo(int type);
inline const QelFilletToolInfo& QelGetFilletToolInfo(const QelFilletSurfaceKvoToolData& tool) {
  return QelGetFilletToolInfo(tool.GetType());
}
// The kind that a record means by its code; -1 for no kind.
QEL_EXPORT int QelFindFilletTool(std::int16_t code);
