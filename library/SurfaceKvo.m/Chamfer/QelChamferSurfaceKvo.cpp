/*
 * Builds and maintains the surface between two supports along with the record of the tool that
 * made it. Set checks the definition, resolves supports and contacts, fits the band, looks for a
 * plane that can carry it, and only then stores the tool and orientations. The table of tools
 * decides for the other methods which values are lengths, whether a curve is held and what name is
 * dumped. Links and band geometry belong to the base class, so copying, moving and comparing
 * combine its work with that on tool and orientations.
 */
#include "library/SurfaceKvo.m/Chamfer/QelChamferSurfaceKvo.h"

#include <algorithm>
#include <iterator>

#include "library/Shared.m/QelGeometryClass.h"
#include "library/SurfaceKvo.m/Offset/QelProcOffsetSurfaceKvo.h"
#include "library/SurfaceKvo.m/SpecSurfaces/QelContactOnSupport.h"
#include "library/SurfaceKvo.m/SpecSurfaces/QelRuledBandFit.h"
#include "platform/interfaces/QelEdgeCurve.h"
#include "platform/interfaces/QelMacroPoint.h"
#include "platform/interfaces/QelPCurve.h"
#include "platform/interfaces/QelPointOnSurface.h"

QEL_KVO_CLASS_ENTRY(QelChamferSurface, QelChamferSurfaceKvo)

// --- Tools

namespace {

// What the code needs to know of a kind of tool; a new kind needs an entry here to be scaled and
// named correctly.
struct ToolInfo {
  int type;
  const char* name;
  int numberOfLengths;  // the first values; the others are angles
  bool holdsCurve;
};
// The number of lengths follows the letters in the name: D1A1 has one length and then an angle,
// D1D2 two lengths, and the held-curve A1 kind none, so a scaling motion leaves its values alone.
constexpr ToolInfo kTools[] = {
    {QelChamferD1D2ToolType, "QelChamferD1D2ToolType", 2, false},
    {QelChamferD1A1ToolType, "QelChamferD1A1ToolType", 1, false},
    {QelChamferDA1ToolType, "QelChamferDA1ToolType", 1, false},
    {QelHoldCurveChamferA1ToolType, "QelHoldCurveChamferA1ToolType", 0, true},
    {QelHoldCurveChamferD2ToolType, "QelHoldCurveChamferD2ToolType", 1, true},
    {QelChamferApproxD1D2ToolType, "QelChamferApproxD1D2ToolType", 2, false},
    {QelHoldCurveChamferGenericD2ToolType, "QelHoldCurveChamferGenericD2ToolType", 1, true},
    {QelHoldCurveChamferApproxD2ToolType, "QelHoldCurveChamferApproxD2ToolType", 1, true}};

// Null for other numbers.
const ToolInfo* FindTool(int type) {
  // A failed search returns the end of the table, which must not be dereferenced, hence the change
  // to null.
  const auto* const info = std::ranges::find(kTools, type, &ToolInfo::type);
  return info == std::end(kTools) ? nullptr : info;
}

}  // namespace

// --- Set-up

namespace {

// Resolves a contact and ties it to its support. Null is refused, and so is any kind not listed
// below.
QelGeometry* TakeContact(QelGeometry* given, QelGeometry* support) {
  QelGeometry* const own = QelOwnInterface(given);
  QelCheckPointer(own, "Contact pointer");
  constexpr QelGeometricType kKinds[] = {QelPCurve::TypeCode, QelPointOnSurface::TypeCode,
                                         QelEdgeCurve::TypeCode, QelMacroPoint::TypeCode};
  if (std::ranges::none_of(kKinds, [&](QelGeometricType kind) { return own->IsATypeOf(kind); }))
    QelGeometricObjectsInputError(QelErrorNotAbove)
        .SetParameters(1, "Contact")
        .Explain("Contact: a ", own->IsA(), ", must be a curve or a point on the surface")
        .Throw("QelChamferSurfaceKvo", __LINE__);
  // The support must be resolved before this call, which is why Set fills in the support of a side
  // first.
  return QelContactOnSupport(own, support);
}

// U runs along the first track, which lies at the lower end of v; when that is a point, along the second one.
QelSurface* FindPlane(const QelRuledBandFit& fit, bool isOnMiddle) {
  // Without a plane the result is null, which Set passes on to Take as it is.
  if (!fit.IsStraight()) return nullptr;
  const QelRuledBandFit::Track &a = fit.GetTrack(0), &b = fit.GetTrack(1);
  // A point has no direction, so the chord of the second track is laid off from it to give U.
  if (a.isPoint) return fit.CreatePlane(a.start, a.start + b.GetChord(), b.start);
  if (b.isPoint) return fit.CreatePlane(a.start, a.end, b.start);
  // Parallel chords always share a plane, so no further test is needed. The start of the second
  // track tells on which side the plane extends.
  if (a.GetChord().IsParallel(b.GetChord())) {
    if (!isOnMiddle) return fit.CreatePlane(a.start, a.end, b.start);
    QelPrintFixed("ChamferSurface CreatePlaneOnMiddleOfTrack \n");
    // Only the origin moves, from the start of the first track to its middle; U keeps its
    // direction.
    return fit.CreatePlane(midpoint(a.start, a.end), a.end, b.start);
  }
  // With a common start, the start of the second track would repeat the first point and fix no
  // plane, so its end is used.
  if (!fit.AreApart(a.start, b.start)) return fit.CreatePlane(a.start, a.end, b.end);
  const QelMathVector normal = a.GetChord() ^ b.GetChord();
  // Tracks that meet at their ends are coplanar anyway. Otherwise the step between the starts must
  // have no part along the normal. For chords (1,0,0) and (0,1,0) with starts (0,0,0) and (0,0,1),
  // the normal is (0,0,1), its product with the step is 1, and there is no plane.
  if (fit.AreApart(a.end, b.end) && !normal.IsOrthogonal(b.start - a.start)) return nullptr;
  return fit.CreatePlane(a.start, a.end, b.start);
}

}  // namespace

void QelChamferSurfaceKvo::Set(const QelChamferDefinition& definition) {
  const auto& [samples, isPlaneOnMiddle, tool, supports, orientations, contacts] = definition;
  // The checks all come before the fit is made and anything is stored, so a refused definition
  // leaves the tool and orientations as they were.
  samples.Check();
  QelCheckNumber(tool.values[0], "First Value");
  QelCheckNumber(tool.values[1], "Second Value");
  QelCheckSupports({supports[0], supports[1]}, {contacts[0], contacts[1]});
  Links links;
  // Testing one support is enough, because supports and contacts are all there or none.
  if (supports[0]) {
    for (std::size_t k = 0; k < 2; ++k) {
      links.sides[k].support = QelOwnInterface(supports[k]);
      QelCheckPointer(links.sides[k].support, "Surface pointer");  // a removed one is none
      links.sides[k].contact = TakeContact(contacts[k], links.sides[k].support);
    }
    const ToolInfo* const info = FindTool(tool.type);
    // Keeps the contact as it was given, not the one that TakeContact derived for the support.
    if (info && info->holdsCurve) links.leader = QelOwnInterface(contacts[0]);
  }

  QelUnfinishedWork work(GetFactory());
  const QelRuledBandFit fit(samples, *GetFactory(), GetToleranceObject());
  Take(fit, FindPlane(fit, isPlaneOnMiddle), true, links);
  // Reached only if the fit, the plane and Take went through without an exception; the tool and
  // orientations are stored after that.
  work.Finish();
  _tool = tool;
  // Orientations mean nothing without supports and are then zero, whatever the caller gave.
  _orientations = links.sides[0].support ? orientations : Orientations{};
  DefinitionHasChanged();
}

// Both numbers are checked before either is stored, so a refused pair leaves the old one whole.
void QelChamferSurfaceKvo::SetOriginalValues(double first, double second) {
  QelCheckNumber(first, "First Value");
  QelCheckNumber(second, "Second Value");
  _tool.originalValues = {first, second};
  DefinitionHasChanged();
}

// --- Copies and motions

void QelChamferSurfaceKvo::CopyDefinition(const QelSurfaceKvo& source, QelCloneManager& manager) {
  QelRuledBandKvo::CopyDefinition(source, manager);
  // The cast relies on the source being a chamfer too.
  const auto& chamfer = static_cast<const QelChamferSurfaceKvo&>(source);
  _tool = chamfer._tool;
  _orientations = chamfer._orientations;
}

void QelChamferSurfaceKvo::MoveDefinition(const QelMathTransformation& motion, QelTransfoManager& manager) {
  // A copy, taken before the base class moves the band, because the manager is asked below about
  // the supports from before the motion.
  const Links before = GetBandLinks();
  QelRuledBandKvo::MoveDefinition(motion, manager);
  for (std::size_t k = 0; k < 2; ++k) {
    if (!before.sides[k].support) continue;
    QelSurface* image = nullptr;
    const QelMathTransformation2D* map = nullptr;
    manager.ComputeUV(static_cast<const QelSurface*>(before.sides[k].support), image, map);
    // The chamfer lies on the same side, but the support's normal can have turned.
    if (QelProcOffsetSurfaceKvo::GetMovedOffset(1, motion, map) < 0) _orientations[k] = -_orientations[k];
  }
  // Stays 1 unless the manager provides a ratio.
  double ratio = 1;
  manager.IsSimilitude(&ratio);
  const ToolInfo* const info = FindTool(_tool.type);
  // Lengths grow with the motion and angles do not: with ratio 2, a D1A1 tool of 5 and 45 becomes
  // 10 and 45. A type outside the table has no known lengths and keeps both values.
  for (int k = 0; info && k < info->numberOfLengths; ++k) _tool.values[static_cast<std::size_t>(k)] *= ratio;
}

// --- Links

void QelChamferSurfaceKvo::ListLinks(const QelKvoLinkList& list) const {
  // The names follow the order of the links: both supports, both contacts, then the held curve.
  ListBand(list, "ChamferSurface", {"Surface1", "Surface2", "Contact1", "Contact2", "HoldCurve"});
}

// --- Comparison and dump

bool QelChamferSurfaceKvo::CompareDefinition(const QelSurfaceKvo& other, QelCompareContext& context,
                                             QelCompareResult& result) const {
  const auto& chamfer = static_cast<const QelChamferSurfaceKvo&>(other);
  // These are compared exactly, since they are choices and not measures.
  if (_orientations != chamfer._orientations || _tool.type != chamfer._tool.type)
    return result.SetOutcome(QelCompareDifferent);
  // Stops at the first pair that differs, so the result describes that pair.
  const auto areSame = [&](const std::array<double, 2>& own, const std::array<double, 2>& others) {
    return SameData(own[0], others[0], context.GetTolerance(), result) &&
           SameData(own[1], others[1], context.GetTolerance(), result);
  };
  // Other kinds of tool make no use of the original values, so a difference there does not count.
  if (_tool.type == QelChamferApproxD1D2ToolType &&
      !areSame(_tool.originalValues, chamfer._tool.originalValues))
    return false;
  return areSame(_tool.values, chamfer._tool.values) &&
         QelRuledBandKvo::CompareDefinition(other, context, result);
}

void QelChamferSurfaceKvo::Dump(QelKvoOutput& output) const {
  output << " ChamferSurface of Type : " << GetHeldKindName() << "\n"
         << " BordersWithSupportsSwapped : " << (AreBordersSwapped() ? 1 : 0) << "\n";
  // Without a held surface there is nothing to refer to, and the dump ends after its heading.
  if (!GetHeld()) return QelKvonull();
  // Reads the object at once, so each caller has to make sure that it is not null.
  const auto name = [&](const char* text, const QelGeometry* object) -> QelKvoOutput& {
    return output << text << object->IsA() << " " << object->GetTag();
  };
  name(" Refers to Surface ", GetHeld()) << "\n";
  const auto& sides = GetBandLinks().sides;
  constexpr const char *kSurfaces[] = {" Surface 1 is ", " Surface 2 is "},
                       *kContacts[] = {" Contact 1 is ", " Contact 2 is "};
  for (int k = 0; k < 2; ++k)
    if (sides[k].support)
      name(kSurfaces[k], sides[k].support) << " with orientation " << _orientations[k] << "\n";
  for (int k = 0; k < 2; ++k)
    if (sides[k].contact) name(kContacts[k], sides[k].contact) << "\n";
  // Dumps for older versions leave out lines that those versions did not have.
  constexpr int kWithHoldCurve = 1675, kWithTool = 1668;  // stream versions
  // The held curve stands in for the first support, hence the first orientation.
  if (GetHoldCurve() && output.GetVersionNumber() >= kWithHoldCurve)
    name(" Hold Curve is ", GetHoldCurve()) << " with orientation " << _orientations[0] << "\n";
  // A dump that is not meant for persistent data shows the tool whatever the version.
  if (output.GetVersionNumber() >= kWithTool || !output.IsDedicatedToPersistentData()) DumpTool(output);
  output << "FirstValue: " << _tool.values[0] << "\n"
         << "SecondValue: " << _tool.values[1] << "\n";
  constexpr int kWithOriginalValues = 1710;
  if (_tool.type == QelChamferApproxD1D2ToolType && output.GetVersionNumber() >= kWithOriginalValues)
    output << "OriginalFirstValue: " << _tool.originalValues[0] << "\n"
           << "OriginalSecondValue: " << _tool.originalValues[1] << "\n";
}

// Older dumps know fewer kinds.
void QelChamferSurfaceKvo::DumpTool(QelKvoOutput& output) const {
  const int version = output.GetVersionNumber();
  const ToolInfo* const info = FindTool(_tool.type);
  // A null name, from an unknown type or from a version too old for the kind, makes the line below
  // print its text about a problem. The number is printed in any case.
  const char* name = info ? info->name : nullptr;
  switch (_tool.type) {
    case QelHoldCurveChamferA1ToolType:
    case QelHoldCurveChamferD2ToolType:
      if (version < 1675) name = "";
      break;
    case QelChamferApproxD1D2ToolType:
      if (version < 1680) name = nullptr;
      break;
    case QelHoldCurveChamferGenericD2ToolType:
    case QelHoldCurveChamferApproxD2ToolType:
      if (version < 1696) name = nullptr;
      break;
    default:
      break;
  }
  output << "ChamferType: " << _tool.type << " : " << (name ? name : "Some problem: Need to fix") << "\n";
  // Goes out through the print function and not into the dump, whose text stays the same.
  if (_tool.type == QelHoldCurveChamferD2ToolType)
    QelPrintFixed(
        "!!! WARNING: The chamfer D2 tool type has been superseded by the chamfer "
        "generic D2 tool type.\n");
}
