// Copies and motions of fillets.
#include "library/LawKvo.m/Laws/QelLawKvo.h"
#include "library/Shared.m/QelScaledParams.h"
#include "library/SurfaceKvo.m/Fillet/QelFilletSurfaceKvo.h"
#include "library/SurfaceKvo.m/Fillet/QelFilletToolTable.h"
#include "library/SurfaceKvo.m/GenericFillet/QelGenericFilletKvo.h"
#include "library/SurfaceKvo.m/Offset/QelProcOffsetSurfaceKvo.h"
#include "platform/framework/QelReport.h"
#include "platform/interfaces/QelLaw.h"
#include "platform/mathematics/QelMathTransformation.h"
#include "platform/mathematics/QelMathTransformation2D.h"
#include "platform/objects/QelTransfoManager.h"

namespace {

// Equals the version in both chordal rows of kTools; the two places have to change together.
constexpr int kWithChords = 1120;  // stream version

// Replaces every link by what the function answers for it.
template <class Replace>
void ReplaceLinks(QelFilletSurfaceKvo::Sides& sides, std::optional<QelFilletSurfaceKvoToolData>& tool,
                  const Replace& replace) {
  // The function is also called for sides without support or contact, so it must accept null.
  for (QelFilletSurfaceKvo::Side& side : sides) {
    side.support = static_cast<QelGeometry*>(replace(side.support));
    side.contact = static_cast<QelGeometry*>(replace(side.contact));
  }
  // Goes over all kMaxLinks slots, not just those the tool's kind uses, so null links reach the
  // function here too.
  for (int k = 0; tool && k < QelFilletSurfaceKvoToolData::kMaxLinks; ++k)
    tool->SetLink(k, replace(tool->GetLinks()[static_cast<std::size_t>(k)]));
}

}  // namespace

// A chordal fillet is unknown to version 1119 whatever the base class says; from 1120 on, and for
// the other kinds at any version, the base class decides.
bool QelFilletSurfaceKvo::IsKnownTo(int version) const {
  const bool hasChords = IsMadeBy(QelConstantChordalFillet) || IsMadeBy(QelVariableChordalFillet);
  return (!hasChords || version >= kWithChords) && QelSpecSurfaceBaseKvo::IsKnownTo(version);
}

// Works on local copies of the sides and the tool and hands them to Refer only once every link has
// its image. If one is missing, it returns false with this fillet's own links as they were, and
// the base class isn't called.
bool QelFilletSurfaceKvo::CopyFrom(const QelKvoObject& source, QelCloneManager& manager) {
  const auto& fillet = static_cast<const QelFilletSurfaceKvo&>(source);
  Sides sides = fillet._sides;
  std::optional<Tool> tool = fillet._tool;
  bool isComplete = true;
  ReplaceLinks(sides, tool, [&](QelIKvoObject* link) {
    // A null link has a null image by right; only a link that is there and has no image makes the
    // copy incomplete.
    QelIKvoObject* const image = manager.ReadImage(link);
    if (link && !image) isComplete = false;
    return image;
  });
  if (!isComplete) return false;
  Refer(sides, tool);
  return QelSpecSurfaceBaseKvo::CopyFrom(source, manager);
}

// Takes the values only. The sides and the tool hold links, which must be images and not the
// source's own, so CopyFrom sets them.
void QelFilletSurfaceKvo::CopyDefinition(const QelSurfaceKvo& source, QelCloneManager&) {
  const auto& fillet = static_cast<const QelFilletSurfaceKvo&>(source);
  _configuration = fillet._configuration;
  _radius = fillet._radius;
  _areSupportsSwapped = fillet._areSupportsSwapped;
  _isAxisSwapped = fillet._isAxisSwapped;
  _borders = fillet._borders;
  GetProtectedPCurves().CopyFrom(fillet.GetProtectedPCurves());
}

// The similitude test stands before any change, because a single ratio has to serve for both
// _radius and the tool's size.
void QelFilletSurfaceKvo::MoveDefinition(const QelMathTransformation& motion, QelTransfoManager& manager) {
  double ratio = 1.0;
  if (!manager.IsSimilitude(&ratio)) RefuseOperation("Move3D");
  QelSurface* held = nullptr;
  const QelMathTransformation2D* map = nullptr;
  // Only the map matters here, not the image; a null map leaves _isAxisSwapped alone. A map from
  // (u, v) to (u, -v) turns (0, 1) into (0, -1), and the negative Y flips the flag.
  manager.ComputeUV(GetHeld(), held, map);
  // A mirrored cylinder or sphere runs the other way.
  if (map && (*map * QelMathVector2D(0, 1)).GetY() < 0) _isAxisSwapped = !_isAxisSwapped;
  QelSpecSurfaceBaseKvo::MoveDefinition(motion, manager);
  GetProtectedPCurves().Move(manager);
  _radius *= ratio;
  // Has to run before Refer below, while _tool still holds the original spine that ComputeW is
  // asked about.
  FollowSpine(manager);

  // Changed as copies, so that the fillet keeps its old links until Refer takes the whole set.
  Sides sides = _sides;
  std::optional<Tool> tool = _tool;
  for (Side& side : sides) {
    if (!side.support) continue;
    // Stays null for a support that is no surface; the motion alone then decides. Of the moved
    // unit offset only the sign counts: below zero, an orientation of 1 becomes -1.
    const QelMathTransformation2D* mapOfSupport = nullptr;
    if (side.support->IsATypeOf(QelSurface::TypeCode)) {
      QelSurface* image = nullptr;
      manager.ComputeUV(static_cast<const QelSurface*>(side.support), image, mapOfSupport);
    }
    // The side turns with the support's normal.
    if (QelProcOffsetSurfaceKvo::GetMovedOffset(1.0, motion, mapOfSupport) < 0)
      side.orientation = -side.orientation;
  }
  // Comes after the loop above, which needs the original supports for ComputeUV; from here on the
  // sides and the tool hold images.
  ReplaceLinks(sides, tool, [&](QelIKvoObject* link) {
    QelIKvoObject* const image = manager.ReadImage(link);
    if (link && !image) RefuseOperation("Move3D");
    return image;
  });
  // Follows the replacement, so that the laws adapted are the images and the source's laws aren't
  // used.
  if (tool) ScaleTool(*tool, ratio, manager);
  Refer(sides, tool);
}

// The sections know where they are on the spine. When they moved, they took its parameters for lengths like
// their own; but a spine can be turned about, or have other parameters.
void QelFilletSurfaceKvo::FollowSpine(QelTransfoManager& manager) const {
  const QelGenericFillet* const held = GetGenericFillet();
  const QelCurve* const ofCircles = _tool ? _tool->GetCircleSpine() : nullptr;
  // The spine of the circles goes first where the kind has one, even if it also has a radius
  // spine. Without a tool both are null and nothing is corrected.
  const QelCurve* const spine = ofCircles || !_tool ? ofCircles : _tool->GetSpine();
  if (!held || !spine) return;
  QelCurve* image = nullptr;
  const QelMathTransformation1D* map = nullptr;
  manager.ComputeW(spine, image, map);
  // Without a map the spine keeps its parameters: factor 1, shift 0.
  double factor = 1, shift = 0;
  if (map) map->GetCoef(factor, shift);
  // Dividing takes back the scaling that the sections already applied. With a parameter factor of
  // 2, a spine that kept its parameters gives 1 / 2 = 0.5, one whose parameters doubled gives 2 /
  // 2 = 1, and one that only turned about gives -0.5.
  QelImplOf<QelGenericFilletKvo>(*held).ChangeSpineParams(
      {factor / QelScaledParams(manager).GetParamFactor(), shift});
}

void QelFilletSurfaceKvo::ScaleTool(Tool& tool, double ratio, QelTransfoManager& manager) {
  tool.SetSize(tool.GetSize() * ratio);
  // A mapping law starts from the fillet's parameters.
  const QelFunctionChange ofLengths{.factor = ratio};
  const QelFunctionChange ofMappings{.scale = QelIsoSimilitudeFixed(manager) ? ratio : 1.0};
  // The roles stand in the order of the tool's slots, so k serves for both.
  const auto links = QelGetFilletToolInfo(tool).GetLinks();
  for (std::size_t k = 0; k < links.size(); ++k) {
    // What is left after the curves are the laws, which makes the cast below valid.
    if (links[k].IsCurve()) continue;
    auto* const law = static_cast<QelLaw*>(tool.GetLinks()[k]);
    tool.SetLink(static_cast<int>(k),
                 QelLawKvo::Follow(law, links[k].IsLengthLaw() ? ofLengths : ofMappings, manager));
  }
}

// Beyond the base class's answer, this tells the manager which supports and contacts of the two
// fillets belong together. Those pairs don't alter the result.
bool QelFilletSurfaceKvo::IsDeepConfused(QelTransfoManager& manager, const QelGeometry* other) const {
  if (!QelSpecSurfaceBaseKvo::IsDeepConfused(manager, other)) return false;
  if (!other->IsATypeOf(QelFilletSurface::TypeCode)) return true;
  const Sides& others = QelImplOf<const QelFilletSurfaceKvo>(*other)._sides;
  const auto pair = [&](QelGeometry* own, QelGeometry* image) {
    if (own && image) manager.Add(own, image);
  };
  // The other one can have been made with its supports in the opposite order.
  const auto fits = [&](const Side& side) {
    // A missing support never fits, which leaves the sides in their own order.
    return _sides[0].support && side.support && manager.AreConfused(_sides[0].support, side.support);
  };
  // With supports A, B here and B, A there, the first pair fails and the crossed one fits, so side
  // 0 goes with 1 and side 1 with 0. The third side goes with the third in either case.
  const bool isCrosswise = !fits(others[0]) && fits(others[1]);
  for (std::size_t k = 0; k < 3; ++k) {
    const Side& image = others[k < 2 && isCrosswise ? 1 - k : k];
    pair(_sides[k].support, image.support);
    pair(_sides[k].contact, image.contact);
  }
  return true;
}
