/*
 * Streams a fillet surface, with one sequence of fields for reading and writing: the held surface,
 * the tool, the radius, the configuration and, from version 1710, the borders. _IsStreamable tells
 * whether a version can hold the surface, and whether exactly. Exchange leaves the links and
 * values of the tool to ExchangeTool, which works on copies and stores them at its end.
 */
#include "library/SurfaceKvo.m/Fillet/QelFilletBorderMap.h"
#include "library/SurfaceKvo.m/Fillet/QelFilletSurfaceKvo.h"
#include "library/SurfaceKvo.m/Fillet/QelFilletToolTable.h"
#include "platform/interfaces/QelLaw.h"
#include "platform/interfaces/QelPCurve.h"
#include "platform/stream/QelKvoStreamImpl.h"

namespace {

// Stream versions.
constexpr int kWithFillets = 1002, kWithConfiguration = 1007, kWithCones = 1009, kWithBorders = 1710;
// How records number the held surfaces, in the order of QelFilletHeldSurface.
constexpr std::int16_t kHeldCodes[] = {4, 0, 1, 2, 3, 5};

}  // namespace

// A tool newer than the stream can still be written if it has an older code, but then exact is 0.
// A held cone needs version 1009, other known surfaces 1002.
int QelFilletSurfaceKvo::_IsStreamable(int version, unsigned char& exact) const {
  const int kind = GetHeldKind();
  const bool isHeldKnown = kind >= 0 && version >= (kind == QelFilletHoldsCone ? kWithCones : kWithFillets);
  const QelFilletToolInfo* const info = _tool ? &QelGetFilletToolInfo(*_tool) : nullptr;
  const bool isToolKnown = !info || version >= info->version;
  exact = isHeldKnown && isToolKnown;
  return isHeldKnown && (isToolKnown || info->olderCode != 0);
}

void QelFilletSurfaceKvo::Exchange(QelKvoStreamImpl& record) {
  const int version = record.GetVersion();
  QelSurface* held = GetHeld();
  record.PlainLink(held, "FilletSurface");
  // The kind is found from the held surface, so the surface must be in place before GetHeldKind is
  // called.
  if (!record.IsWriting()) Hold(held);
  const int kind = GetHeldKind();
  if (kind < 0) RefuseRecord("FilletSurface");
  std::int16_t heldCode = kHeldCodes[kind];
  record.Field(heldCode, "DataType");
  // The code repeats what the link already tells: kind 0 must come with code 4, for instance. A
  // record where the two disagree is refused.
  if (heldCode != kHeldCodes[kind]) RefuseRecord("DataType");

  std::int16_t toolCode = 0;
  if (_tool && record.IsWriting()) {
    const QelFilletToolInfo& info = QelGetFilletToolInfo(*_tool);
    // An olderCode of 0 would read back as no tool; _IsStreamable returns 0 for that case.
    toolCode = version < info.version ? info.olderCode : info.code;
  }
  record.Field(toolCode, "DetectType");
  if (toolCode != 0) ExchangeTool(record, QelFindFilletTool(toolCode));
  record.Field(_radius, "Radius");
  record.FieldAs<std::int16_t>(_areSupportsSwapped, "BordersWithSupportsSwapped");
  // A record below version 1007 may end before this field, and the configuration is then the
  // regular one.
  if (version >= kWithConfiguration || record.HasMore(1))
    record.FieldAs<std::int16_t>(_configuration, "Configuration");
  else
    _configuration = QelFilletRegular;
  if (version >= kWithBorders && record.HasMore(1)) ExchangeBorders(record);
}

// Older streams know the type under another number, and have the same values and links for it.
void QelFilletSurfaceKvo::ExchangeTool(QelKvoStreamImpl& record, int type) {
  if (type < 0) RefuseRecord("DetectType");
  const QelFilletToolInfo& info = QelGetFilletToolInfo(type);
  Tool tool = record.IsWriting() ? *_tool : Tool(static_cast<QelFilletToolKind>(type));
  Sides sides = _sides;
  // What touches nothing, and has no other links, doesn't list its supports.
  const bool hasSides = record.IsWriting() ? GetNumberOfSupports() > 0 || !(IsMadeBy(QelConstantFillet) ||
                                                                            IsMadeBy(QelHoldCurveFillet))
                                           : record.GetRemainingLinks() > 0;
  // The record has no mark for the supports. The reader takes them as present when links remain
  // after the held surface.
  if (hasSides) {
    record.PlainLink(sides[0].support, "Support1");
    record.PlainLink(sides[1].support, "Support2");
    record.PlainLink(sides[0].contact, "Contact1");
    record.PlainLink(sides[1].contact, "Contact2");
  }
  if (type == QelTriTangentFillet) {
    record.PlainLink(sides[2].support, "Surface3");
    record.PlainLink(sides[2].contact, "Contact3");
    record.FieldAs<std::int16_t>(sides[2].orientation, "Orientation3");
  }
  const auto links = info.GetLinks();
  for (std::size_t k = 0; k < links.size(); ++k) {
    // The table of the tool tells whether a link is a curve or a law, and the pointer is cast to
    // that type before it is exchanged.
    if (links[k].IsCurve()) {
      auto* curve = static_cast<QelCurve*>(tool.GetLinks()[k]);
      record.PlainLink(curve, links[k].name);
      tool.SetLink(static_cast<int>(k), curve);
    } else {
      auto* law = static_cast<QelLaw*>(tool.GetLinks()[k]);
      record.PlainLink(law, links[k].name);
      tool.SetLink(static_cast<int>(k), law);
    }
  }
  // The size field's label doubles as the mark that the tool has a size; it is null for tools
  // without one.
  if (info.size) {
    double size = tool.GetSize();
    record.Field(size, info.size);
    tool.SetSize(size);
  }
  record.FieldAs<std::int16_t>(sides[0].orientation, "Orientation1");
  record.FieldAs<std::int16_t>(sides[1].orientation, "Orientation2");
  // Sides and tool are stored together, once all their links and values have been read.
  if (!record.IsWriting()) Refer(sides, tool);
}

void QelFilletSurfaceKvo::ExchangeBorders(QelKvoStreamImpl& record) {
  record.FieldAs<std::int16_t>(_isAxisSwapped, "BordersWithAxisSwapped");
  // For other readers: the fillet finds the map in the border itself.
  double map[2] = {};
  const QelPCurve* const border =
      GetProtectedPCurves().Get(_borders.rolling != 0 ? _borders.rolling : _borders.first);
  // Without a border two zeros are written. When reading, the two values are taken from the stream
  // to stay in step and then dropped.
  if (record.IsWriting() && border) {
    const QelFilletBorderMap found(*border);
    map[0] = found.constant;
    map[1] = found.slope;
  }
  record.Fields(map, 2, "ParamMapping");
  record.Field(_borders.rolling, "RollingBorderIndex");
  record.Field(_borders.first, "Border1Index");
  record.Field(_borders.second, "Border2Index");
}
