/*
 * Writes a fillet as text, once as a short session type and once as a full dump. Both name the
 * held surface by its kind. The dump goes from the held surface to the sides, the flags and the
 * configuration, and ends with borders and tool; it stops early when there is no held surface or
 * no tool. The lists of names are read by index, so their order has to follow that of the kinds
 * and of the bits.
 */
#include <algorithm>
#include <string>

#include "library/SurfaceKvo.m/Fillet/QelFilletSurfaceKvo.h"
#include "library/SurfaceKvo.m/Fillet/QelFilletToolTable.h"
#include "platform/framework/QelKvoOutput.h"
#include "platform/framework/QelReport.h"
#include "platform/interfaces/QelPCurve.h"

namespace {

// In the order of QelFilletHeldSurface.
constexpr const char* kHeldNames[] = {"GenericFillet", "CircularSweep", "Cylinder",
                                      "Torus",         "Sphere",        "Cone"};
// In the order of the bits of QelFilletConfiguration.
constexpr const char* kConfigurations[] = {
    "Regular",  "Degenerated_1", "Degenerated_2", "Circle_1",
    "Circle_2", "BlockedSphere", "TriTangent",    "Canonical_Plan-Cylindre"};

// An object as dumps name it.
struct Named {
  const QelIKvoObject* object;
};
// Links are written through here, so callers hand them over without a test of their own, and one
// without an implementation shows as NULL.
QelKvoOutput& operator<<(QelKvoOutput& output, const Named& named) {
  if (!QelKvoObject::GetImplKvo(named.object)) return output << "NULL";
  return output << named.object->IsA() << " " << named.object->GetTag();
}

// The margin is the caller's, since a third side can be written twice: among the supports and,
// indented further, below the tool.
void DumpSide(QelKvoOutput& output, const char* margin, int number, const QelFilletSurfaceKvo::Side& side) {
  output << margin << "Support " << number << " is " << Named{side.support} << " with orientation "
         << side.orientation << "\n";
}

}  // namespace

void QelFilletSurfaceKvo::GetSessionType(QelUnicodeString& type) const {
  QelSpecSurfaceBaseKvo::GetSessionType(type);
  // A negative kind can't be used as an index; the type then stays as the base class gives it. A
  // held torus adds ".Torus".
  if (const int kind = GetHeldKind(); kind >= 0) {
    type.Append(".");
    type.Append(kHeldNames[kind]);
  }
}

void QelFilletSurfaceKvo::Dump(QelKvoOutput& output) const {
  const int kind = GetHeldKind();
  output << "  FilletSurface of Type =  " << (kind < 0 ? "UNKOWN" : kHeldNames[kind]) << " \n";
  // Only a missing surface ends the dump here. One of an unlisted type goes on, although its kind
  // is negative too.
  if (!GetHeld()) return QelKvonull();
  output << "  Refers to Surface : " << Named{GetHeld()} << "\n";

  const Side &first = _sides[0], &second = _sides[1], &third = _sides[2];
  // The first two sides decide between none, incomplete and complete; the third is written only in
  // the complete case.
  if (!first.support && !second.support && !first.contact && !second.contact) {
    output << "  No-Support and No-Contact \n";
  } else if (!first.support || !second.support || !first.contact || !second.contact) {
    output << " !!! At least One Contact or Support is Missing  !!!\n";
  } else {
    DumpSide(output, "  ", 1, first);
    DumpSide(output, "  ", 2, second);
    if (third.support) DumpSide(output, "  ", 3, third);
    output << "  Contact 1 is " << Named{first.contact} << "\n  Contact 2 is " << Named{second.contact}
           << "\n";
    if (third.contact) output << " Contact 3 is " << Named{third.contact} << "\n";
  }

  // This is the kept radius, which Set leaves at 0; for such a fillet the size of the tool comes
  // further down.
  output << "  Radius            : " << _radius << "\n"
         << "  BordersWithSupportsSwapped   : " << int{_areSupportsSwapped} << "\n";
  if (kind == QelFilletHoldsCone)
    output << "  BordersWithAxisSwapped (cone): " << int{_isAxisSwapped} << "\n";
  output << "  Configuration = " << _configuration << " [ ";
  const char* separator = " ";
  for (int bit = 0; bit < 8; ++bit) {
    // The shift is done before the &, so this tests a single bit. A configuration of 5 has bits 0
    // and 2 and writes Regular & Degenerated_2.
    if (!(_configuration & 1 << bit)) continue;
    output << separator << kConfigurations[bit];
    separator = " & ";
  }
  output << " ] \n  === Tool Information ===\n";
  if (!_tool) return;

  // A place with no curve behind it writes no line at all.
  const auto dumpBorder = [&](const char* text, int place) {
    if (const QelPCurve* const border = GetProtectedPCurves().Get(place))
      output << text << Named{border} << "\n";
  };
  if (!output.IsDedicatedToPersistentData()) dumpBorder("  Rolling Border is ", _borders.rolling);
  dumpBorder("  Border #1 is ", _borders.first);
  dumpBorder("  Border #2 is ", _borders.second);

  const QelFilletToolInfo& info = QelGetFilletToolInfo(*_tool);
  output << "  Type :  " << info.name << " \n";
  if (IsMadeBy(QelTriTangentFillet)) {
    DumpSide(output, "    ", 3, third);
    output << "    Contact 3 is " << Named{third.contact} << "\n";
  }
  if (info.size) output << "   " << info.size << " = " << _tool->GetSize() << "\n";
  const auto links = info.GetLinks();
  for (std::size_t k = 0; k < links.size(); ++k) {
    std::string name = links[k].name;
    // Pads short names so that the equals signs line up, and never cuts one: at width 8 a name of
    // three letters gets five spaces, while one of ten stays whole.
    name.resize(std::max(name.size(), links[k].width), ' ');
    output << "   " << name << "= " << Named{_tool->GetLinks()[k]} << "\n";
  }
}
