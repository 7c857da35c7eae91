/*
 * Keeps three things in step: a bisector's definition, the surface computed from it, and the
 * subscriptions to the curves it stands on. Set, CopyFrom and MoveDefinition prepare a new
 * definition on the side and hand it to Store, which exchanges the three together. The curves have
 * no fields of their own here but are read from the definition, so their links must be given back
 * while it still exists. The range on the first p-curve depends on that curve's parameters and
 * arcs, and is rewritten after a motion, a renumbering of arcs or a change of knots.
 */
#include "library/SurfaceKvo.m/SpecSurfaces/QelSpecSurfaceKvo.h"

#include <cmath>
#include <optional>
#include <utility>

#include "library/Shared.m/Notices/QelSubscribeToAll.h"
#include "library/Shared.m/QelGeometryClass.h"
#include "library/SurfaceKvo.m/Bissector/QelContactMap.h"
#include "library/SurfaceKvo.m/Offset/QelProcOffsetSurfaceKvo.h"
#include "platform/functions/QelMathFunctionX.h"
#include "platform/interfaces/QelBissectorSampler.h"
#include "platform/interfaces/QelEdgeCurve.h"
#include "platform/interfaces/QelPCurve.h"

QEL_KVO_CLASS_ENTRY(QelSpecSurface, QelSpecSurfaceKvo)

QelSpecSurfaceKvo::Curves::Curves(const QelSpecBissectorSurfaceDef* definition) {
  // Without a definition the pointers stay null, so this also works on a surface that isn't set up
  // yet or has been cleared.
  if (definition) definition->GetBissectorData(edge, first, second, onFirst);
}

std::array<QelCurve*, 3> QelSpecSurfaceKvo::Curves::List() const { return {edge, first, second}; }

// --- Set-up

void QelSpecSurfaceKvo::Set(std::unique_ptr<QelSpecSurfaceDef> definition) {
  QelCheckPointer(definition.get(), "Definition");
  if (definition->GetType() != QelSpecSurfaceBissector)
    QelGeometricObjectsInputError(QelErrorNotAbove)
        .SetParameters(1, "Definition")
        .Explain("Definition: a kind that these surfaces don't have")
        .Throw("QelSpecSurfaceKvo", __LINE__);
  // The cast relies on the type check above. Ownership passes straight to the new pointer, so the
  // definition is deleted if a later step throws.
  std::unique_ptr<QelSpecBissectorSurfaceDef> bissector(
      static_cast<QelSpecBissectorSurfaceDef*>(definition.release()));
  const Curves given(bissector.get());
  QelCheckOptionalLimits(given.onFirst);
  QelCheckNumber(bissector->GetAngle(), "Angle");
  QelCheckNumber(bissector->GetLength(), "Length");
  QelCheckNumber(bissector->GetLambda(), "Lambda");
  bissector->SetBissectorData(QelOwnInterface(given.edge), QelOwnInterface(given.first),
                              QelOwnInterface(given.second));
  bissector->CreateSurface(GetFactory());
  QelSurface* const held = bissector->GetSurface();
  if (!GetImplKvo(held))
    QelGeometricObjectsInternalError(QelErrorBadData)
        .SetParameters(1, "QelSpecSurface")
        .Throw("QelSpecSurfaceKvo", __LINE__);
  // The surface's pointer was read beforehand because the definition is moved away here. If Store
  // throws, the definition goes with its argument, and Adopt removes the surface that was made.
  Adopt(held, [&] { Store(std::move(bissector), held); });
  DefinitionHasChanged();
}

void QelSpecSurfaceKvo::Store(std::unique_ptr<QelSpecBissectorSurfaceDef> definition, QelSurface* held) {
  // Both lists must be taken now: the former curves can only be read until the old definition is
  // replaced.
  const auto next = Curves(definition.get()).List(), former = Curves(_definition.get()).List();
  QelNewLinks curves(*this, next, QelKvoTrimSubscription);
  // Holding the surface can throw, so it comes before the former links are given up and the old
  // definition is replaced.
  Hold(held);
  curves.Replace(former);
  // After a copy or a motion the definition comes from Duplicate, and must be told which surface
  // is held now.
  definition->SetSurface(held);
  _definition = std::move(definition);
}

bool QelSpecSurfaceKvo::IsConstrained() const {
  if (!_definition) return false;
  short type[2];
  QelMathPoint point[2];
  QelMathVector v1[2], v2[2], v3[2];
  // Only the types count here; the points and vectors are fetched because the call fills them too.
  // A nonzero type at one end is enough.
  _definition->GetConstraints(type, point, v1, v2, v3);
  return type[0] != 0 || type[1] != 0;
}

// --- Copies and motions

bool QelSpecSurfaceKvo::CopyFrom(const QelKvoObject& source, QelCloneManager& manager) {
  const auto& surface = static_cast<const QelSpecSurfaceKvo&>(source);
  if (!surface._definition) return false;
  const Curves curves(surface._definition.get());
  bool isComplete = true;
  const auto imageOf = [&](auto* curve) {
    using Curve = std::remove_pointer_t<decltype(curve)>;
    QelIKvoObject* const image = curve ? manager.ReadImage(curve) : nullptr;
    // A curve that isn't there needs no image, but one whose image is missing or of another type
    // makes the copy incomplete. The pointers are used only after this has been checked for the
    // three curves.
    isComplete = isComplete && (!curve || (image && image->IsATypeOf(Curve::TypeCode)));
    return static_cast<Curve*>(image);
  };
  QelEdgeCurve* const edge = imageOf(curves.edge);
  QelPCurve *const first = imageOf(curves.first), *const second = imageOf(curves.second);
  // The base brings the image of the held surface, so it must run before Store asks for GetHeld.
  if (!isComplete || !QelSpecSurfaceBaseKvo::CopyFrom(source, manager)) return false;
  std::unique_ptr<QelSpecBissectorSurfaceDef> copy(surface._definition->Duplicate());
  copy->SetBissectorData(edge, first, second);
  // The arcs of a moved curve can be longer.
  const auto ends = curves.onFirst.GetExtremities();
  // The ends keep the source's values: if 0 to 10 reads as 0 to 12 through the copy's reference,
  // it is set back to 0 to 10. An empty range has no ends to restore.
  if (!curves.onFirst.IsEmpty() && Curves(copy.get()).onFirst.GetExtremities() != ends)
    copy->SetLimitsOnPCrv1({ends[0], ends[1], first->GetParamReference()});
  Store(std::move(copy), GetHeld());
  return true;
}

namespace {

// A moved p-curve.
struct Moved {
  QelCurve* image = nullptr;
  QelMathTransformation1D map;  // of its parameter
  bool isReversed = false;

  Moved(QelCurve* curve, QelTransfoManager& manager) {
    const QelMathTransformation1D* found = nullptr;
    if (curve) manager.ComputeW(curve, image, found);
    if (found) map = *found;
    // The images of 0 and 1 tell the direction: t to 5 - t gives 5 and 4, so the curve runs
    // backwards.
    isReversed = map.Apply(1) < map.Apply(0);
  }
};

// The lines turn about the curve from the middle of the normals: the other way in a mirror, and on a curve
// that runs backwards. Normals that turned around are half a turn away.
double GetMovedAngle(double angle, bool isTurnedBack, bool hasOtherNormal) {
  const double turned = isTurnedBack ? -angle : angle;
  // An angle of 30 becomes -30 when turned back, 210 with the other normal, and 150 with both.
  return hasOtherNormal ? 180 + turned : turned;
}

// The angle from the definition's middle line to that of the surface, halfway along it. Where only one of the
// two normals turned around, this depends on the angle between them.
double MeasureAngle(const QelSpecBissectorSurfaceDef& definition, const QelSurface& surface) {
  // Needs the edge and both p-curves. The caller comes here only when the growths of the two
  // supports differ in sign, which takes a second curve. The surface and the definition's curves
  // must have been moved already.
  QelEdgeCurve* edge;
  QelPCurve *first, *second;
  QelCrvLimits onFirst;
  definition.GetBissectorData(edge, first, second, onFirst);
  const auto toFirst = QelFindContactMap(surface, *first, onFirst);
  // Without a map from the surface's u to the first curve nothing can be measured, and the angle
  // stays as it is.
  if (!toFirst) return definition.GetAngle();
  double u, v;
  surface.GetMaxLimits().GetMiddle(u, v);
  const QelMathVector line =
      surface.EvalPoint(surface.CreateParam(u, 1)) - surface.EvalPoint(surface.CreateParam(u, 0));
  const std::unique_ptr<const QelMathFunctionX> toSecond(edge->GetParamMap(first, second, 0, nullptr));
  const double side = definition.GetLength() < 0 ? -1 : 1;  // v is above 0 on both
  const auto getPartAt = [&](double angle) {
    double ends[6];
    QelBissectorSampler(first, second, toSecond.get(), angle, side, definition.GetLambda())
        .Eval(toFirst->Apply(u), ends);
    return line * QelMathVector(ends[3] - ends[0], ends[4] - ends[1], ends[5] - ends[2]);
  };
  // The lines sampled at 0 and 90 degrees serve as axes. A surface line at 30 degrees has parts in
  // proportion to 0.866 and 0.5, which gives 30 back; its length cancels out. The result lies
  // between -180 and 180.
  return std::atan2(getPartAt(90), getPartAt(0)) * QelRadianToDegree;
}

}  // namespace

void QelSpecSurfaceKvo::MoveDefinition(const QelMathTransformation& motion, QelTransfoManager& manager) {
  // The held surface has to move first, since MeasureAngle compares the new definition with it.
  QelSpecSurfaceBaseKvo::MoveDefinition(motion, manager);
  const Curves curves(_definition.get());
  if (!curves.first) return QelKvonull();
  const auto getGrowth = [&](const QelPCurve& curve) {  // negative where the support's normal turns around
    QelSurface* support = nullptr;
    const QelMathTransformation2D* onSupport = nullptr;
    manager.ComputeUV(curve.GetSupport(), support, onSupport);
    // Moving an offset of 1 yields the growth with its sign: doubling the size while the normal
    // turns around gives -2. The size goes into the lengths, the sign into the angle.
    return QelProcOffsetSurfaceKvo::GetMovedOffset(1, motion, onSupport);
  };
  const double ratio = getGrowth(*curves.first),
               otherRatio = curves.second ? getGrowth(*curves.second) : ratio;
  const Moved edge(curves.edge, manager), first(curves.first, manager), second(curves.second, manager);
  // An image must be there exactly where a curve is; otherwise the former definition stays.
  if (!first.image || !edge.image != !curves.edge || !second.image != !curves.second) return QelKvonull();

  std::unique_ptr<QelSpecBissectorSurfaceDef> moved(_definition->Duplicate());
  moved->SetBissectorData(static_cast<QelEdgeCurve*>(edge.image), static_cast<QelPCurve*>(first.image),
                          static_cast<QelPCurve*>(second.image));
  const QelCrvParamReference* const reference = first.image->GetParamReference();
  moved->OperateOnCrvLimitsAndLengthParameter(reference, std::abs(ratio));
  if (!curves.onFirst.IsEmpty()) {
    const auto [low, high] = curves.onFirst.GetExtremities();
    // On a reversed curve the ends change places: under t to 10 - t, the range 2 to 6 gives 8 and
    // 4. Hence the limits are built with QelLimitsInOrder.
    const QelCrvParam ends[] = {{first.map.Apply(low), reference}, {first.map.Apply(high), reference}};
    moved->SetLimitsOnPCrv1(QelCrvLimits(ends[0], ends[1], QelLimitsInOrder));
  }
  // A mirror and a reversed curve cancel each other out.
  const bool isTurnedBack = motion.IsReflection() != first.isReversed;
  // With equal signs, as when there is only one p-curve, the angle follows by rule. Otherwise it
  // is measured, for which the new definition must already have its curves and range.
  moved->FollowMotion(motion, (ratio < 0) == (otherRatio < 0)
                                  ? GetMovedAngle(_definition->GetAngle(), isTurnedBack, ratio < 0)
                                  : MeasureAngle(*moved, *GetHeld()));
  Store(std::move(moved), GetHeld());
}

void QelSpecSurfaceKvo::DropCaches() {
  // The limits are read through the first curve's reference, which can be another one now.
  const Curves curves(_definition.get());
  // The curves stay the same; passing them again lets the definition take up the first one's
  // present reference.
  if (curves.first && !curves.first->IsNull())
    _definition->SetBissectorData(curves.edge, curves.first, curves.second);
  QelSpecSurfaceBaseKvo::DropCaches();
}

void QelSpecSurfaceKvo::Clear() {
  // This must come before the reset, as the curves are read from the definition. The kind of
  // subscription is the one that Store used.
  for (QelCurve* const curve : Curves(_definition.get()).List())
    SubscribeTo(nullptr, curve, QelKvoTrimSubscription);
  _definition.reset();
  QelSpecSurfaceBaseKvo::Clear();
}

// --- Links and queries

void QelSpecSurfaceKvo::ListLinks(const QelKvoLinkList& list) const {
  ListHeld(list, "SpecSurface");
  const Curves curves(_definition.get());
  if (!curves.edge) return list.Add(curves.first, QelNeeded::FromOutside, "PCurve");
  list.Add(curves.edge, QelNeeded::FromOutside, "EdgeCurve");
  list.Add(curves.first, QelNeeded::FromOutside, "PCurve1");
  list.Add(curves.second, QelNeeded::FromOutside, "PCurve2");
}

void QelSpecSurfaceKvo::PropagateQuery(QelIKvoUnknown* from, const QelSurLimits& limits,
                                       QelKvoQueryManager& manager) {
  QelSpecSurfaceBaseKvo::PropagateQuery(from, limits, manager);
  const bool isCut = manager.QueryKind == QelKvoCutLimits;
  if (!isCut && manager.QueryKind != QelKvoCollectLimits) return;
  const Curves curves(_definition.get());
  if (!GetHeld() || !curves.first) return QelKvonull();
  // A cut looks for the part of the first curve that faces the limits. Collecting does so only
  // without given end lines; with them the whole range counts as in use.
  const auto inUse = isCut || !IsConstrained()
                         ? QelFindContactLimits(*GetHeld(), limits, *curves.first, curves.onFirst)
                         : std::nullopt;
  // A cut ends at the definition and isn't passed on to the curves. When no part is found, the
  // definition keeps its range.
  if (isCut) {
    if (inUse) {
      _definition->Unextrapolation(*inUse);
      RaiseStamp();  // comparisons look at it
    } else {
      QelPrintFixed("**** Desextrapolation de QelSpecSurfaceKvo (bisector surface): probleme grave\n");
    }
    return;
  }
  QelCrvLimits range = inUse.value_or(curves.onFirst);
  QelCurve* curve = curves.first;
  // With an edge, the query goes to the edge instead of the p-curve, so the range is first carried
  // over to the edge's parameters.
  if (curves.edge) {
    curve = curves.edge;
    range = QelCrvLimits(curves.edge->GetEquivalentPoint(range.GetLow(), curves.first, curves.edge),
                         curves.edge->GetEquivalentPoint(range.GetHigh(), curves.first, curves.edge),
                         QelLimitsInOrder);
  }
  if (manager.MustPropagateToCurve(GetInterface(), range, curve))
    curve->PropagateQuery(GetInterface(), range, manager);
}

int QelSpecSurfaceKvo::IsIndexOffsetSensitive(QelListPtrQelIKvoObject& sensitive) {
  const Curves curves(_definition.get());
  if (!curves.first) {
    QelKvonull();
    return 0;
  }
  sensitive.Append(curves.first);
  // The number of curves appended.
  return 1;
}

void QelSpecSurfaceKvo::UpdateAfterCleanNegativeOffsets(QelIKvoObject* support, short offset, short) {
  const Curves curves(_definition.get());
  if (!support || support != curves.first) return QelKvonull();
  double low, high;
  int arcLow, arcHigh;
  curves.onFirst.GetLocalExtremities(low, high, arcLow, arcHigh);
  QelCrvLimits limits;
  // Only the arc numbers shift, while the places within the arcs stay: with an offset of 2, a
  // range from arc 1 at 0.5 to arc 3 at 0.2 becomes arc 3 at 0.5 to arc 5 at 0.2.
  limits.SetLocalExtremities(low, high, arcLow + offset, arcHigh + offset, 0,
                             curves.first->GetParamReference());
  _definition->SetLimitsOnPCrv1(limits);
}

void QelSpecSurfaceKvo::FollowKnots(const QelKnotChange& change) {
  const Curves curves(_definition.get());
  if (!change.Concerns(curves.first) || curves.onFirst.IsEmpty()) return;
  // Both ends are carried over from the old range before it is replaced, and then tied to the
  // first curve's reference, through which the limits are read.
  QelCrvParam low = change.Carry(curves.onFirst.GetLow()), high = change.Carry(curves.onFirst.GetHigh());
  low.SetParamReference(curves.first->GetParamReference());
  high.SetParamReference(curves.first->GetParamReference());
  _definition->SetLimitsOnPCrv1({low, high});
  SetDiff_Modified(1);
}

// --- Comparison and dump

bool QelSpecSurfaceKvo::CompareDefinition(const QelSurfaceKvo& other, QelCompareContext& context,
                                          QelCompareResult& result) const {
  const auto& surface = static_cast<const QelSpecSurfaceKvo&>(other);
  // The first difference ends the comparison, so the definitions are compared only when the held
  // surfaces and the limits agree.
  return CompareGeometricEntities(GetHeld(), surface.GetHeld(), context, result) &&
         CompareLimits(other, context, result) &&
         SameData(_definition.get(), surface._definition.get(), context, result);
}

std::size_t QelSpecSurfaceKvo::GetDynamicMemoryBytes() const {
  return QelSpecSurfaceBaseKvo::GetDynamicMemoryBytes() +
         (_definition ? _definition->GetEstimatedMemoryBytes() : 0);
}

void QelSpecSurfaceKvo::Dump(QelKvoOutput& output) const {
  output << " Dump of the SpecSurfaceDef: \n";
  _definition ? _definition->Dump(output) : QelKvonull();
}
