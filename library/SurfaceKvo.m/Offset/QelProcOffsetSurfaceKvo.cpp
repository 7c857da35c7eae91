/*
 * Computes points, derivatives, normals and equations of a surface at a signed distance from a
 * reference, and adds only that distance to the state of its base class. Evaluation first lets the
 * reference try EvalOffsetRow; failing that, EvalOrders and EvalRow fetch the reference's
 * derivatives and OffsetOrders turns them into those of the offset. Normals come straight from the
 * reference. A motion moves the reference first and then adapts the distance, whose sign can
 * change too.
 */
#include "library/SurfaceKvo.m/Offset/QelProcOffsetSurfaceKvo.h"

#include <algorithm>

#include "library/Shared.m/QelGeometryClass.h"
#include "library/SurfaceKvo.m/Offset/QelOffsetSurfaceKvoFunctionXY.h"
#include "library/SurfaceKvo.m/Surfaces/QelNormalCone.h"
#include "library/SurfaceKvo.m/Surfaces/QelSurfacePatch.h"
#include "platform/framework/QelUnsetArray.h"
#include "platform/interfaces/QelOffsetSurface.h"
#include "platform/mathematics/QelMathDirection.h"
#include "platform/objects/QelKvoPeriodicityManager.h"

QEL_KVO_CLASS_ENTRY(QelProcOffsetSurface, QelProcOffsetSurfaceKvo)

// --- Set-up

namespace {

// The surface behind an offset surface, when that is computed like the ones of this class.
QelSurface* FindProcOffset(QelSurface* surface) {
  // A holder is opened to the surface it stands for. The answer is null when there is none or when
  // it is of another kind.
  const bool isHolder = surface->IsATypeOf(QelOffsetSurface::TypeCode);
  auto* const shape = isHolder ? const_cast<QelSurface*>(surface->GetGeometricRep()) : surface;
  return shape && shape->IsATypeOf(QelProcOffsetSurface::TypeCode) ? shape : nullptr;
}

}  // namespace

void QelProcOffsetSurfaceKvo::Set(double offset, QelSurface* reference, const QelSurLimits& limits) {
  QelCheckNumber(offset, "Offset");
  QelCheckOptionalLimits(limits);
  QelSurface* own = QelOwnInterface(reference);
  QelCheckPointer(GetImplKvo(own), "Surface pointer");
  // Read before own is replaced by the reference underneath, whose current limits can differ from
  // those of the surface passed in.
  const QelSurLimits asked = limits.IsEmpty() ? own->GetLimits() : limits;
  if (const QelSurface* const inner = FindProcOffset(own)) {
    const auto& surface = QelImplOf<const QelProcOffsetSurfaceKvo>(*inner);
    own = surface.GetReferenceSurface();
    QelCheckPointer(GetImplKvo(own), "Surface pointer");
    // Both distances run along the same unit normal, so they add up: 3 on an offset of 2 over R is
    // stored as 5 over R.
    offset += surface._offset;
  }
  QelCheckLimits(asked, own->GetMaxLimits(), GetToleranceObject());
  SetReference(own);
  _offset = offset;
  const auto [startU, startV, endU, endV] = asked.GetExtremities();
  // An end below its start is raised to it: 2 to 1.9999 is stored as 2 to 2.
  StoreLimits(startU, startV, std::max(startU, endU), std::max(startV, endV));
  DefinitionHasChanged();
}

void QelProcOffsetSurfaceKvo::RefreshLimits() {
  // Has to be read before the update, as the last call compares the limits from before and after
  // it.
  const QelSurLimits before = GetMaxLimits();
  UpdateOptData();
  IsTrimmed(1);
  MaxLimitsHaveChanged(before, GetMaxLimits());
}

// --- Evaluation

void QelProcOffsetSurfaceKvo::EvalOrders(const QelSurParam& param, int order, QelMathVector* out) const {
  const QelSurfaceKvo& reference = Reference();
  const QelParamData u{param.GetLocalParamU(), param.GetPatchU()},
      v{param.GetLocalParamV(), param.GetPatchV()};
  if (reference.EvalOffsetRow(u, {&v, 1}, _offset, order, out)) return;
  const QelSurParam place = ParamOn(reference, param);
  QelUnsetArray<QelMathVector, NumberOfOrders(3)> S;
  // The normal takes first derivatives, so each order of the offset needs one more of the
  // reference: order 0 asks for 1, order 2 for 3. Order 3 stops at 3 too, and OffsetOrders makes
  // up for it through the patch.
  reference.EvalOrders(place, std::min(order + 1, 3), S);
  OffsetOrders(reference, place, S, order, out);
}

void QelProcOffsetSurfaceKvo::EvalRow(const QelParamData& u, std::span<const QelParamData> v, int order,
                                      QelMathVector* out) const {
  constexpr std::size_t kMostAtOnce = 16;
  const QelSurfaceKvo& reference = Reference();
  if (reference.EvalOffsetRow(u, v, _offset, order, out)) return;
  const int needed = std::min(order + 1, 3);
  // The array holds 16 positions, so a longer row goes in parts: 40 as 16, 16 and 8.
  while (!v.empty()) {
    const auto part = v.first(std::min(v.size(), kMostAtOnce));
    QelUnsetArray<QelMathVector, kMostAtOnce * NumberOfOrders(3)> S;
    reference.EvalRow(u, part, needed, S);
    const QelMathVector* next = S;
    for (const QelParamData& position : part) {
      OffsetOrders(
          reference,
          {u.LocalValue, u.ArcNumber, position.LocalValue, position.ArcNumber, reference.GetParamReference()},
          next, order, out);
      // The two steps can differ: the input holds the orders up to needed for each position, the
      // output those up to order.
      next += NumberOfOrders(needed);
      out += NumberOfOrders(order);
    }
    v = v.subspan(part.size());
  }
}

void QelProcOffsetSurfaceKvo::OffsetOrders(const QelSurfaceKvo& reference, const QelSurParam& place,
                                           const QelMathVector* S, int order, QelMathVector* out) const {
  const QelTolerance& tolerance = GetToleranceObject();
  QelMathDirection normal;
  reference.ComputeNormal(place, S[1], S[2], normal);
  // Order 0 needs the normal alone. Orders 1 and 2 end here unless EvalRegular declines; what it
  // declines, and order 3, goes through the patch.
  if (order == 1 || order == 2) {
    if (QelOffsetPatch::EvalRegular(S, normal, _offset, tolerance, order, out)) return;
  }
  if (order > 0) {
    const QelSurfacePatch patch{reference, place.GetPatchU(), place.GetPatchV()};
    const QelMathNormal::Centre centre = FindCentre(patch.i, patch.j);
    const double u = place.GetLocalParamU(), v = place.GetLocalParamV();
    // Su x Sv alone doesn't tell the side where it vanishes: there it is rounding.
    QelMathVector ofPatch;
    patch.MakeNormal(centre).EvalNormal(u, v, S[1], S[2], ofPatch);
    // The patch's normal can point against the reference's. Turning the distance as well keeps the
    // same side: -2 along -N is 2 along N.
    const double distance = ofPatch * normal < 0.0 ? -_offset : _offset;
    QelOffsetPatch(&QelSurfacePatch::Eval, &patch, distance, centre, tolerance).EvalOrders(u, v, order, out);
  }
  // Set last, so that the point rests on the reference's own normal, whatever the patch put there.
  out[0] = S[0] + _offset * normal;
}

// The tangents passed in are ignored. On a cylinder of radius 1 with its normal outward, an offset
// of -3 multiplies the tangent around it by -2 and leaves the one along it, so their product would
// point the wrong way.
void QelProcOffsetSurfaceKvo::ComputeNormal(const QelSurParam& param, const QelMathVector&,
                                            const QelMathVector&, QelMathDirection& normal) const {
  Reference().EvalNormal(ParamOn(Reference(), param), normal);
}

QelSurfaceEquation QelProcOffsetSurfaceKvo::CreateLocalEquation(int i, int j) const {
  const QelSurfaceKvo& reference = Reference();
  QelOffsetSurfaceKvoFunctionXY::Definition definition{};
  reference.GetEquation(i, j, definition.X, definition.Y, definition.Z);
  if (!definition.X || !definition.Y || !definition.Z) return {};  // reported
  definition.centre = FindCentre(i, j);
  // The equation takes its normal from Su x Sv, so the sign of the distance is settled once, at
  // the patch's centre, which is regular and gives a product that doesn't vanish.
  const QelSurParam centre = QelSurfacePatch{reference, i, j}.At(definition.centre.u, definition.centre.v);
  QelMathVector S[NumberOfOrders(1)];
  reference.EvalOrders(centre, 1, S);
  QelMathDirection normal;
  reference.ComputeNormal(centre, S[1], S[2], normal);
  // A surface's normal can point against Su x Sv.
  definition.offset = (S[1] ^ S[2]) * normal < 0.0 ? -_offset : _offset;
  return QelOffsetSurfaceKvoFunctionXY::CreateXYZ(definition, GetToleranceObject());
}

// --- Boxes

void QelProcOffsetSurfaceKvo::AddNormals(int i, int j, const QelMathInterval& u, const QelMathInterval& v,
                                         QelNormalCone& cone) const {
  Reference().AddNormals(i, j, u, v, cone);
}

// --- Copies and motions

void QelProcOffsetSurfaceKvo::CopyDefinition(const QelSurfaceKvo& source, QelCloneManager& manager) {
  QelTransformedSurfaceKvo::CopyDefinition(source, manager);
  _offset = static_cast<const QelProcOffsetSurfaceKvo&>(source)._offset;
}

// A similitude scales the distance, and a reflection puts the image on the other side of the
// image's normal. A map of orientation -1 turns that normal once more: with ratio 3, an offset of
// 2 becomes 6, reflected -6, and reflected with such a map 6 again.
double QelProcOffsetSurfaceKvo::GetMovedOffset(double offset, const QelMathTransformation& motion,
                                               const QelMathTransformation2D* map) {
  double ratio = 1.0, areaRatio;
  int orientation = 1;
  motion.IsSimilitude(&ratio);
  if (map) IsIdentity2D(*map, 1, &areaRatio, &orientation);
  return (motion.IsReflection() ? -ratio : ratio) * orientation * offset;
}

void QelProcOffsetSurfaceKvo::MoveDefinition(const QelMathTransformation& motion,
                                             QelTransfoManager& manager) {
  // It can't move without the reference, and the stretched image of an offset is none.
  if (!manager.IsSimilitude() || manager.IsInvariant(GetReferenceSurface())) RefuseOperation("Move3D");
  // Comes first because the new distance depends on the map that moving the reference yields.
  const QelMathTransformation2D* const map = MoveReference(manager);
  _offset = GetMovedOffset(_offset, motion, map);
}

bool QelProcOffsetSurfaceKvo::IsMovedOnto(const QelMathTransformation& motion, const QelSurfaceKvo& other,
                                          QelMathTransformation2D* map) const {
  const auto& surface = static_cast<const QelProcOffsetSurfaceKvo&>(other);
  QelMathTransformation2D found;
  if (!motion.IsSimilitude() || !Reference().IsConfused(motion, surface.GetReferenceSurface(), &found))
    return false;
  const double moved = GetMovedOffset(_offset, motion, &found);
  // Written as a negated comparison so that a distance that is not a number counts as different.
  if (!(std::abs(moved - surface._offset) <= GetToleranceObject().Margin(moved, surface._offset)))
    return false;
  // Written only on success: after a false answer the caller's map is as it was.
  if (map) *map = found;
  return true;
}

// --- Links and queries

void QelProcOffsetSurfaceKvo::ListLinks(const QelKvoLinkList& list) const {
  list.Add(GetReferenceSurface(), QelNeeded::FromOutside, "Reference");
}

unsigned QelProcOffsetSurfaceKvo::QueryLimitsManagement(QelSurLimits* limits) const {
  // QelLimitsGrow is passed on only when the reference's answer has all of its bits; following the
  // reference is reported in either case.
  const unsigned answer = Reference().QueryLimitsManagement(limits);
  return (answer & QelLimitsGrow) == QelLimitsGrow ? QelLimitsFollow | QelLimitsGrow : QelLimitsFollow;
}

// The normal is less smooth than the reference by one order.
bool QelProcOffsetSurfaceKvo::QelKvoPeriodicityManager_GetInfo(unsigned char direction,
                                                               QelKvoPeriodicityInfo& info) const {
  info = {};
  QelKvoPeriodicityInfo ofReference;
  // One order is lost, so the reference needs at least 1: its 2 gives 1, its 1 gives 0, and its 0
  // gives no period. On failure info stays cleared.
  if (!QelKvoPeriodicityManager::GetInfo(GetReferenceSurface(), direction, ofReference) ||
      ofReference.Kind != 1 || ofReference.Continuity < 1)
    return false;
  info.Kind = 1;
  info.Continuity = static_cast<short>(ofReference.Continuity - 1);
  return true;
}

// --- Comparison and dump

bool QelProcOffsetSurfaceKvo::CompareDefinition(const QelSurfaceKvo& other, QelCompareContext& context,
                                                QelCompareResult& result) const {
  const auto& surface = static_cast<const QelProcOffsetSurfaceKvo&>(other);
  // Stops at the first difference, so the references are compared only when limits and distances
  // agree.
  return CompareLimits(other, context, result) &&
         SameData(_offset, surface._offset, context.GetTolerance(), result) &&
         CompareGeometricEntities(GetReferenceSurface(), surface.GetReferenceSurface(), context, result);
}

void QelProcOffsetSurfaceKvo::Dump(QelKvoOutput& output) const {
  const QelSurface* const reference = GetReferenceSurface();
  if (!reference) return QelKvonull();
  const auto [startU, startV, endU, endV] = GetLimits().GetExtremities();
  output << " Dump OffsetSurface values : \n"
         << " --------------------------- \n"
         << " Offset is " << _offset << "\n"
         << " Reference is " << reference->IsA() << reference->GetTag() << "\n"
         << " Trimmed by \n"
         << " MinU = " << startU << " / MaxU = " << endU << "\n"
         << " MinV = " << startV << " / MaxV = " << endV << "\n";
}
