/*
 * Ties each kind of fillet tool to a row of kTools, which fixes its names, the roles of its links,
 * its record code and its stream versions. Tool data itself holds a kind, one size and links
 * without a role; a link gets its meaning from its position, which is matched with the roles in
 * the row. The getters for curves and laws do this through FindLink. Codes go the other way, from
 * a record to the index of a row.
 */
#include "platform/interfaces/QelFilletSurfaceKvoToolData.h"

#include <algorithm>
#include <cstddef>
#include <iterator>
#include <string_view>

#include "library/SurfaceKvo.m/Fillet/QelFilletToolTable.h"
#include "platform/interfaces/QelCurve.h"
#include "platform/interfaces/QelLaw.h"

// --- The table

namespace {

using Role = QelFilletRole;

// kSpineOfChord has the same role as kSpine, so GetSpine finds either; they differ in the width
// for dumps.
constexpr QelFilletToolLink kSpine{Role::Spine, "Spine", 11},
    kRadiusSpine{Role::RadiusSpine, "RadiusSpine", 11}, kCircleSpine{Role::CircleSpine, "CircleSpine", 11},
    kRadiusLaw{Role::RadiusLaw, "RadiusLaw", 11}, kMappingLaw{Role::MappingLaw, "MappingLaw", 11},
    kSpineOfChord{Role::Spine, "Spine", 10}, kChordLaw{Role::ChordLaw, "ChordLaw", 10};

// In the order of QelFilletToolKind. Older streams know chords as radii.
constexpr QelFilletToolInfo kTools[] = {
    {"VariableFillet", nullptr, {kSpine, kRadiusLaw, kMappingLaw}, 2, 1002, 0},
    {"ConstantFillet", "Radius", {}, 1, 1002, 0},
    {"TriTangentFillet", nullptr, {}, 3, 1002, 0},
    {"BiTangentCircleFillet", nullptr, {kCircleSpine, kRadiusSpine, kRadiusLaw, kMappingLaw}, 4, 1006, 0},
    {"SweepCircle", "Radius", {kCircleSpine}, 5, 1008, 0},
    {"HoldCurveCircleFillet", nullptr, {kCircleSpine}, 6, 1009, 0},
    {"VariableFilletG1", nullptr, {kSpine, kRadiusLaw, kMappingLaw}, 7, 1104, 2},
    {"ConstantChordalFillet", "Chord", {}, 8, 1120, 1},
    {"VariableChordalFillet", nullptr, {kSpineOfChord, kChordLaw, kMappingLaw}, 9, 1120, 2},
    {"HoldCurveFillet", nullptr, {}, 10, 1689, 0},
};
// The kind is the index of its row. This catches a missing row but not two rows in the wrong
// order.
static_assert(std::size(kTools) == QelHoldCurveFillet + 1);

// What the tool's kind has in that role.
template <class I>
I* FindLink(const QelFilletSurfaceKvoToolData& tool, Role role) {
  const auto links = QelGetFilletToolInfo(tool).GetLinks();
  for (std::size_t k = 0; k < links.size(); ++k)
    if (links[k].role == role) return static_cast<I*>(tool.GetLinks()[k]);
  return nullptr;
}

}  // namespace

// A row with fewer links than the array holds ends in default entries, whose role is None.
// TriTangentFillet thus gives an empty span.
std::span<const QelFilletToolLink> QelFilletToolInfo::GetLinks() const {
  const auto end = std::find_if(links.begin(), links.end(),
                                [](const QelFilletToolLink& link) { return link.role == Role::None; });
  return {links.data(), static_cast<std::size_t>(end - links.begin())};
}

// The index isn't checked, so a -1 from QelFindFilletTool must be sorted out before.
const QelFilletToolInfo& QelGetFilletToolInfo(int type) { return kTools[type]; }

// Codes aren't indices: code 2 gives 0, code 1 gives 1, and code 0 gives -1.
int QelFindFilletTool(std::int16_t code) {
  const auto found = std::find_if(std::begin(kTools), std::end(kTools),
                                  [&](const QelFilletToolInfo& info) { return info.code == code; });
  return found == std::end(kTools) ? -1 : static_cast<int>(found - std::begin(kTools));
}

// --- Tool data

QelFilletSurfaceKvoToolData::QelFilletSurfaceKvoToolData(QelFilletToolKind type, double size,
                                                         std::initializer_list<QelIKvoObject*> links)
    : _type(type), _size(size) {
  // The links must come in the order of the kind's row; those beyond the last slot are dropped.
  std::copy_n(links.begin(), std::min(links.size(), _links.size()), _links.begin());
}

// Zero for the other kinds, even if they hold a size; a chord is not passed off as a radius.
double QelFilletSurfaceKvoToolData::GetRadius() const {
  return _type == QelConstantFillet || _type == QelSweepCircle ? _size : 0.0;
}

double QelFilletSurfaceKvoToolData::GetChord() const {
  return _type == QelConstantChordalFillet ? _size : 0.0;
}

// The row of BiTangentCircleFillet has no Spine, so its radius spine answers instead.
QelCurve* QelFilletSurfaceKvoToolData::GetSpine() const {
  return FindLink<QelCurve>(*this, _type == QelBiTangentCircleFillet ? Role::RadiusSpine : Role::Spine);
}

QelCurve* QelFilletSurfaceKvoToolData::GetCircleSpine() const {
  return FindLink<QelCurve>(*this, Role::CircleSpine);
}

QelLaw* QelFilletSurfaceKvoToolData::GetRadiusLaw() const { return FindLink<QelLaw>(*this, Role::RadiusLaw); }

QelLaw* QelFilletSurfaceKvoToolData::GetChordLaw() const { return FindLink<QelLaw>(*this, Role::ChordLaw); }

QelLaw* QelFilletSurfaceKvoToolData::GetMappingLaw() const {
  return FindLink<QelLaw>(*this, Role::MappingLaw);
}
