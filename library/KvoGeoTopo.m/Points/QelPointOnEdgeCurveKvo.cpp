/*
 * Keeps a point on an edge curve as a list of places, the edge curve's own place in front and the
 * specified curves after it. The setters build and check new entries through MakeSpec first and
 * change the member list late, so input that throws leaves the point as it was; then
 * DefinitionHasChanged passes the change on. Entries hold an arc number and a local value, and
 * Spec::GetParam puts them back on the curve's reference for evaluation. The curve list and the
 * subscriptions must change together, which ReplaceAll does for whole lists.
 */
#include "library/KvoGeoTopo.m/Points/QelPointOnEdgeCurveKvo.h"

#include <algorithm>
#include <cstdlib>
#include <utility>

#include "library/KvoGeoTopo.m/EdgeCurves/QelEdgeCurveRefKvo.h"
#include "library/PointKvo.m/Points/QelCarryParam.h"
#include "library/Shared.m/Comparison/QelCompareEntities.h"
#include "library/Shared.m/Comparison/QelCompareLimits.h"
#include "library/Shared.m/Notices/QelSubscribeToAll.h"
#include "library/Shared.m/QelGeometryClass.h"
#include "platform/interfaces/QelCast.h"
#include "platform/interfaces/QelEdgeCurve.h"
#include "platform/interfaces/QelPCurve.h"
#include "platform/interfaces/QelSurface.h"
#include "platform/mathematics/QelMathBox.h"
#include "platform/objects/QelKvoCleaner.h"
#include "platform/objects/QelKvoDebug.h"
#include "platform/objects/QelKvoName.h"
#include "platform/objects/QelModelRoom.h"
#include "platform/objects/QelSurParam.h"
#include "platform/objects/QelTwx_FREEZE.h"

QEL_KVO_CLASS_ENTRY(QelPointOnEdgeCurve, QelPointOnEdgeCurveKvo)

namespace {

template <class Specs>
auto Find(Specs& specs, const QelCurve* curve) {
  // The first match wins. In the member list that is the front entry when the edge curve also
  // stands among its own curves.
  return std::find_if(specs.begin(), specs.end(), [curve](const auto& spec) { return spec.curve == curve; });
}

}  // namespace

// --- Specs

const QelCurveSource* QelPointOnEdgeCurveKvo::Spec::GetSource() const { return QelSourceOf(curve); }

QelCrvParam QelPointOnEdgeCurveKvo::Spec::GetParam() const {
  const QelCurveSource* const source = GetSource();
  // Without a source there is no reference to put the place on, so it comes back as stored.
  return source ? QelOnCurve(place, *source) : place;
}

// Brings a curve and parameter into the stored form: the curve's own interface, and a place
// without a reference. Entries in this form can be compared by arc number and local value alone.
// The pointer check must come before the source is dereferenced.
QelPointOnEdgeCurveKvo::Spec QelPointOnEdgeCurveKvo::MakeSpec(QelCurve* curve, const QelCrvParam& param) {
  QelCurve* const own = QelOwnInterface(curve);
  QelCheckPointer(own, "Curve pointer");
  QelCheckNumber(param.GetLocalParam(), "Parameter");
  // A curve of one arc doesn't look at the arc's number, and records can leave it out.
  const QelCrvParam given = QelGivenOnCurve(param, *QelSourceOf(own));
  const QelCrvParamReference* const reference = given.GetParamReference();
  const bool hasOneArc = !reference || reference->IsMonoArc();
  // On a curve of one arc the number is set to 1, so a record with arc 0 and local value 2.5 and
  // one with arc 1 and 2.5 give equal places.
  return {own, {given.GetLocalParam(), hasOneArc ? 1 : given.GetArcNumber(), nullptr}};
}

const QelEdgeCurveRefKvo* QelPointOnEdgeCurveKvo::FindEdge() const {
  return QelEdgeCurveRefKvo::Of(GetCurve());
}

// Expects the edge curve in front, with its place still open, and at least one curve after it.
// Each curve must belong to the edge. One curve is mapped alone; several go to the edge together,
// which settles on one parameter for them.
QelCrvParam QelPointOnEdgeCurveKvo::FindPlaceOnEdge(const Specs& specs) {
  const QelCurve* const edgeCurve = specs.front().curve;
  const QelEdgeCurveRefKvo& edge = *QelEdgeCurveRefKvo::Of(edgeCurve);
  for (const Spec& spec : specs) {
    if (edge.IsContaining(spec.curve)) continue;
    QelGeometricObjectsInputError(QelErrorNotOfEdge)
        .SetParameters(1, "Curve")
        .Explain("Curve: the edge curve doesn't have it")
        .Throw("QelPointOnEdgeCurveKvo", __LINE__);
  }
  QelCrvParam found;
  if (specs.size() == 2) {
    // The edge curve was given as its own specified curve: its place needs no mapping.
    if (specs[1].curve == edgeCurve) return specs[1].place;
    edge.GetEquivalentPoint(specs[1].GetParam(), specs[1].curve, edgeCurve, found);
  } else {
    std::vector<const QelCurve*> curves;
    std::vector<QelCrvParam> params;
    for (auto spec = specs.begin() + 1; spec != specs.end(); ++spec) {
      curves.push_back(spec->curve);
      params.push_back(spec->GetParam());
    }
    edge.GetEquivalentParam(static_cast<int>(curves.size()), curves.data(), params.data(), found);
  }
  QelCheckNumber(found.GetLocalParam(), "Parameter");
  return QelWithoutReference(found);
}

// The new subscriptions come first: if one throws, the member list is still the former one. After
// the swap the argument holds the former entries, whose subscriptions are then left.
void QelPointOnEdgeCurveKvo::ReplaceAll(Specs specs) {
  QelSubscribeToAll(*this, specs, QelKvoTrimSubscription, &Spec::curve);
  _specs.swap(specs);
  for (const Spec& former : specs) SubscribeTo(nullptr, former.curve, QelKvoTrimSubscription);
}

// --- Set-up

void QelPointOnEdgeCurveKvo::Set(int n, QelCurve* const curves[], const QelCrvParam params[],
                                 QelCurve* edgeCurve) {
  QelCheckCount(n, 1, "number of specified parameters");
  QelCheckPointer(curves, "Array");
  QelCheckPointer(params, "Array");
  Specs specs;
  for (int i = 0; i < n; ++i) {
    const Spec given = MakeSpec(curves[i], params[i]);
    const auto known = Find(specs, given.curve);
    // A repeated curve overwrites its entry and keeps its position: A at 1, B at 2, A at 3 gives A
    // at 3, B at 2.
    known == specs.end() ? (void)specs.push_back(given) : (void)(*known = given);
  }
  // The edge curve goes in with an empty place, because FindPlaceOnEdge reads the whole list; the
  // next line fills it.
  specs.insert(specs.begin(), {QelCheckEdgeCurve(edgeCurve), {}});
  specs.front().place = FindPlaceOnEdge(specs);
  ReportIfFrozen("Set");
  ReplaceAll(std::move(specs));
  DefinitionHasChanged("POEC::Set");
}

void QelPointOnEdgeCurveKvo::SetParam(const QelCrvParam& param) {
  const QelEdgeCurveRefKvo* const edge = FindEdge();
  if (!edge) return QelKvonull();
  Specs specs = _specs;
  specs.front() = MakeSpec(GetCurve(), param);
  // Setting the same place again is no change: no freeze report and no notice follow.
  if (specs.front().place == _specs.front().place) return;
  const QelCrvParam onEdge = specs.front().GetParam();
  CheckPoint(edge->EvalPoint(onEdge), QelThrowError);
  for (auto spec = specs.begin() + 1; spec != specs.end(); ++spec) {
    QelCrvParam moved = onEdge;
    // The edge curve and its reference curve share the parameter, so it is taken over without a
    // mapping.
    const bool hasSameParam = spec->curve == GetCurve() || spec->curve == edge->GetRefCurve();
    if (!hasSameParam) edge->GetEquivalentPoint(onEdge, GetCurve(), spec->curve, moved);
    *spec = MakeSpec(spec->curve, moved);
  }
  ReportIfFrozen("SetParam");
  // The curves are the same as before and only their places differ, so a plain swap will do and
  // the subscriptions stay.
  _specs.swap(specs);
  DefinitionHasChanged("POEC::SetParam");
}

void QelPointOnEdgeCurveKvo::SetParamOn(QelCurve* curve, const QelCrvParam& param) {
  const QelEdgeCurveRefKvo* const edge = FindEdge();
  if (!edge) return QelKvonull();
  const Spec given = MakeSpec(curve, param);
  const auto known = Find(_specs, given.curve);
  // Only a curve that isn't in the list yet is tested against the edge; a known one just gets its
  // new place. The front entry changes only when the edge curve itself is given.
  if (known == _specs.end()) {
    if (!edge->IsContaining(given.curve))
      QelGeometricObjectsInputError(QelErrorNotOfEdge)
          .SetParameters(1, "Curve")
          .Throw("QelPointOnEdgeCurveKvo", __LINE__);
    ReportIfFrozen("SetParamOn(Add)");
    // The room is made before subscribing, so that push_back needs no new memory and can't fail
    // between the subscription and its entry.
    _specs.reserve(_specs.size() + 1);
    SubscribeTo(given.curve, nullptr, QelKvoTrimSubscription);
    _specs.push_back(given);
  } else {
    if (known->place == given.place) return;
    ReportIfFrozen("SetParamOn(Modify)");
    // The edge curve can stand among its own curves too.
    for (Spec& spec : _specs)
      if (spec.curve == given.curve) spec = given;
  }
  DefinitionHasChanged("POEC::SetParamOn");
}

void QelPointOnEdgeCurveKvo::SetCurve(QelCurve* edgeCurve) {
  if (!QelOwnInterface(edgeCurve)) return QelKvonull();
  if (QelOwnInterface(edgeCurve) == GetCurve()) return;
  const QelEdgeCurveRefKvo& edge = *QelEdgeCurveRefKvo::Of(QelCheckEdgeCurve(edgeCurve));
  std::vector<QelCurve*> curves;
  std::vector<QelCrvParam> params;
  // Starts at 1, since the former edge curve's own place doesn't carry over: Set derives the new
  // one from the curves that remain. If none remains, Set receives a count of 0, below its minimum
  // of 1.
  for (std::size_t i = 1; i < _specs.size(); ++i) {
    if (!edge.IsContaining(_specs[i].curve)) continue;
    curves.push_back(_specs[i].curve);
    params.push_back(_specs[i].GetParam());
  }
  Set(static_cast<int>(curves.size()), curves.data(), params.data(), edgeCurve);
}

void QelPointOnEdgeCurveKvo::LeaveCurve(QelCurve* curve) {
  const auto lost = std::find_if(_specs.begin(), _specs.end(), [&](const Spec& spec) {
    // The address test spares the front entry. If the edge curve is listed among its own curves
    // too, only that second entry goes.
    return spec.curve == curve && &spec != &_specs.front();
  });
  if (lost == _specs.end()) return;
  _specs.erase(lost);
  SubscribeTo(nullptr, curve, QelKvoTrimSubscription);
  SetDiff_Modified(1);
}

// Works on a copy, so a place that contradicts a known one rejects the whole part and leaves the
// point unchanged. On a point that already has an edge curve, params[0] isn't looked at; only the
// curve must agree.
bool QelPointOnEdgeCurveKvo::UnStreamAddSpec(int n, QelCurve* const curves[], const QelCrvParam params[]) {
  if (!curves || !params) return QelNoObject();
  if (n < 1) return false;
  Specs specs = _specs;
  if (specs.empty()) specs.push_back(MakeSpec(QelCheckEdgeCurve(curves[0]), params[0]));
  if (specs.front().curve != QelOwnInterface(curves[0])) return QelNoObject();
  for (int i = 1; i < n; ++i) {
    const Spec given = MakeSpec(curves[i], params[i]);
    // The search skips the front entry, so the edge curve can get a second entry as one of its own
    // curves.
    const auto known = std::find_if(specs.begin() + 1, specs.end(),
                                    [&](const Spec& spec) { return spec.curve == given.curve; });
    if (known == specs.end()) {
      specs.push_back(given);
    } else if (known->place != given.place) {
      return QelNoObject();
    }
  }
  // Both answers are taken before ReplaceAll swaps the member list. A point with E and A that
  // receives E, A and B grows from 2 to 3 entries and answers true; the same call again answers
  // false.
  const bool wasEmpty = _specs.empty(), grows = specs.size() > _specs.size();
  if (grows) {
    ReplaceAll(std::move(specs));
    DefinitionHasChanged("POEC::UnStreamAddSpec");
  }
  return grows && !wasEmpty;
}

void QelPointOnEdgeCurveKvo::ReportIfFrozen(const char* operation) {
  if (IsFrozen()) QelTwx_FREEZE::Error(this, operation, 0, 1, nullptr, 0);
}

// Call it once the new list is in place: the cleaner rules and the debug check receive the object
// as it then stands. An object that isn't inserted yet isn't marked as modified.
void QelPointOnEdgeCurveKvo::DefinitionHasChanged(const char* operation) {
  if (IsInserted()) IsModified();
  for (const int rule : {520, 530}) QelKvoCleanerRun(GetInterface(), rule);
  CheckAfter(operation, GetInterface());
}

void QelPointOnEdgeCurveKvo::CheckAfter(const char* operation, QelIKvoObject* point) {
  if (point && QelKvoDebug::CheckPOECActive() != 0) point->Completed(0, operation);
}

// --- Places

QelGeometry* QelPointOnEdgeCurveKvo::GetSupport() const { return GetCurve(); }

void QelPointOnEdgeCurveKvo::GetParam(QelCrvParam& param) const {
  if (_specs.empty()) return QelKvonull();
  param = _specs.front().GetParam();
}

int QelPointOnEdgeCurveKvo::GetNumberOfSpecCurves() const {
  // The cast comes before the subtraction, so an empty list gives -1 and then 0 instead of
  // wrapping round as an unsigned number.
  return std::max(static_cast<int>(_specs.size()) - 1, 0);
}

void QelPointOnEdgeCurveKvo::GetSpec(int i, QelCurve*& curve, QelCrvParam& param) const {
  if (i < 0 || i >= GetNumberOfSpecCurves())
    QelGeometricObjectsInputError(QelErrorIndex)
        .SetParameters(2, 0, i)
        .Explain("Curve: ", i, ", must lie between 0 and ", GetNumberOfSpecCurves() - 1)
        .Throw("QelPointOnEdgeCurveKvo", __LINE__);
  // Index 0 is the second entry, as the edge curve stands in front. With no specified curves no
  // index is valid.
  const Spec& spec = _specs[static_cast<std::size_t>(i) + 1];
  curve = spec.curve;
  param = spec.GetParam();
}

bool QelPointOnEdgeCurveKvo::GetParamOn(const QelCurve* curve, QelCrvParam& param) const {
  const QelEdgeCurveRefKvo* const edge = FindEdge();
  if (!curve || !edge) return QelNoObject();
  const auto spec = Find(_specs, curve);
  if (spec != _specs.end()) {
    param = spec->GetParam();
    return true;
  }
  // The mapping starts from the place on the edge curve, not from a specified curve, so a
  // correction made by SetParamOn on one curve doesn't move the others.
  edge->GetEquivalentPoint(_specs.front().GetParam(), GetCurve(), curve, param);
  return false;
}

bool QelPointOnEdgeCurveKvo::GetMathPoint(QelMathPoint& point) const {
  const QelCurveSource* const edge = QelSourceOf(GetCurve());
  if (!edge) return QelNoObject();
  // The edge curve's place alone defines the point; the specified places can lie apart from it by
  // a gap.
  point = QelEvalOn(*edge, _specs.front().GetParam());
  return true;
}

void QelPointOnEdgeCurveKvo::GetBoundingBox(QelMathBox& box) const {
  box.SetEmpty();
  for (const Spec& spec : _specs) {
    const QelCurveSource* const curve = spec.GetSource();
    if (!curve) return QelKvonull();
    // Taking the point of each place makes the box cover the gaps between the curves as well.
    box.AddInside(QelEvalOn(*curve, spec.GetParam()));
  }
}

void QelPointOnEdgeCurveKvo::ListLinks(const QelKvoLinkList& list) const {
  for (const Spec& spec : _specs)
    list.Add(spec.curve, QelNeeded::FromOutside, &spec == &_specs.front() ? "EdgeCurve" : "Specified Curve");
}

void QelPointOnEdgeCurveKvo::Clear() {
  // The subscriptions are left before the base class clears its part.
  ReplaceAll({});
  QelPointKvo::Clear();
}

std::size_t QelPointOnEdgeCurveKvo::GetDynamicMemoryBytes() const {
  // Counts the capacity, not the size, since that is what the vector has allocated.
  return QelPointKvo::GetDynamicMemoryBytes() + _specs.capacity() * sizeof(Spec);
}

// --- Copies and motions

template <class GetImage>
QelPointOnEdgeCurveKvo::Specs QelPointOnEdgeCurveKvo::MapAll(const Specs& specs, const GetImage& getImage) {
  Specs images;
  for (const Spec& spec : specs) {
    const Spec image = getImage(spec);
    if (!image.GetSource()) return {};
    images.push_back(image);
  }
  return images;
}

QelIKvoObject* QelPointOnEdgeCurveKvo::Clone(QelCloneManager& manager) const {
  QelIKvoObject* const copy = QelPointKvo::Clone(manager);
  CheckAfter("POEC::Clone", copy);
  return copy;
}

bool QelPointOnEdgeCurveKvo::CopyFrom(const QelKvoObject& source, QelCloneManager& manager) {
  // A callback that hears of an image can change the source.
  const Specs specs = static_cast<const QelPointOnEdgeCurveKvo&>(source)._specs;
  QelIKvoObject* const edgeCurve = specs.empty() ? nullptr : manager.ReadImage(specs.front().curve);
  const QelEdgeCurveRefKvo* const edge = QelEdgeCurveRefKvo::Of(QelCast<QelCurve>(edgeCurve));
  Specs images = MapAll(specs, [&](const Spec& spec) -> Spec {
    auto* const image = QelCast<QelCurve>(manager.ReadImage(spec.curve));
    const QelCurveSource* const curve = QelSourceOf(image);
    // The copy of a curve doesn't lie along an edge that wasn't copied with it.
    if (curve && edge && !edge->IsContaining(image) && edge->IsContaining(spec.curve)) return spec;
    // An image without a source is passed on as it is, and MapAll then gives up the whole copy.
    if (!curve || manager.KeepsParameters()) return {image, spec.place};
    return {image, QelWithoutReference(QelCarryParam(spec.GetParam(), curve->GetParamReference()))};
  });
  // Comparing sizes lets an empty source be copied, while a failed mapping, which is empty too, is
  // refused.
  if (images.size() != specs.size()) return false;
  ReplaceAll(std::move(images));
  return true;
}

QelPointOnEdgeCurveKvo::Specs QelPointOnEdgeCurveKvo::MoveAll(const Specs specs, QelTransfoManager& manager) {
  // The place before the curve moves: its parameters can move with it.
  std::vector<QelCrvParam> params;
  for (const Spec& spec : specs) params.push_back(spec.GetParam());
  return MapAll(specs, [&](const Spec& spec) -> Spec {
    QelCurve* image = nullptr;
    const QelMathTransformation1D* map = nullptr;
    manager.ComputeW(spec.curve, image, map);
    const QelCurveSource* const curve = QelSourceOf(image);
    if (!curve) return {image, spec.place};
    // The index comes from the entry's address. This holds because MapAll walks the very vector it
    // is given, by reference; if it copied the entries, the index would be wrong.
    const QelCrvParam& param = params[static_cast<std::size_t>(&spec - specs.data())];
    return {QelOwnInterface(image),
            QelWithoutReference(QelCarryParam(param, curve->GetParamReference(), map))};
  });
}

void QelPointOnEdgeCurveKvo::Move3D(QelTransfoManager& manager) {
  Specs images = MoveAll(_specs, manager);
  // An empty result means a failed mapping or an empty point. Either way the point stays
  // untouched.
  if (images.empty()) return QelKvonull();
  ReplaceAll(std::move(images));
  DefinitionHasChanged("POEC::Move3D");
}

QelGeometry* QelPointOnEdgeCurveKvo::CloneAndMove3D(QelTransfoManager& manager) const {
  Specs images = MoveAll(_specs, manager);
  // The new object is created only once all images are there, so a failed motion leaves no
  // half-filled copy behind.
  QelIKvoObject* const copy = images.empty() ? nullptr : CreateOfSameType(manager.GetFactory());
  if (!copy) return QelNoObject();
  auto& point = static_cast<QelPointOnEdgeCurveKvo&>(*copy->GetImplKvo());
  point.ReplaceAll(std::move(images));
  ReframeDesignRange(&point, GetInfinite(), manager);
  CheckAfter("POEC::CloneAndMove3D", copy);
  return static_cast<QelGeometry*>(copy);
}

QelKvoAttrReframeDesignLimits* QelPointOnEdgeCurveKvo::ReframeDesignLimits(const double& oldInfinite,
                                                                           const QelCloneManager* manager) {
  const double infinite = QelMovedInfinite(oldInfinite, manager);
  for (Spec& spec : _specs) {
    const auto* const curve = static_cast<const QelCurveBaseKvo*>(GetImplKvo(spec.curve));
    if (!curve) continue;
    const double value = spec.GetParam().GetParam(), reframed = curve->ReframeParam(value, infinite);
    // Only a value that really changed is written back. Rebuilding a place from its global value
    // chooses the arc anew, which could move an untouched place at a joint to the neighbouring
    // arc.
    if (reframed != value)
      spec.place = QelWithoutReference(QelCrvParam(reframed, curve->GetParamReference()));
  }
  return nullptr;
}

// --- Queries and notices

void QelPointOnEdgeCurveKvo::PropagateQuery(QelIKvoUnknown*, QelKvoQueryManager& manager) {
  if (manager.QueryKind != QelKvoCollectLimits) return;
  QelIKvoObject* const own = GetInterface();
  // A place that lies beyond the end of its arc would not be found again after a cut: it needs whole curves.
  for (const Spec& spec : _specs) {
    const QelCrvParam param = spec.GetParam();
    if (!param.GetParamReference() || param.GetParamReference()->IsMonoArc()) continue;
    const double value = param.GetParam();
    const QelCrvParam found(value, param.GetParamReference());
    // Compares the arc that the global value leads to with the stored one. Say arc 1 covers 0 to 5
    // and local values start at 0: a place on arc 1 at 5.3 is found on arc 2 at 0.3, so step is 1
    // and it lies 0.3 beyond its arc. Within the margin this is a mere joint; two arcs or more
    // always count.
    const int step = found.GetArcNumber() - param.GetArcNumber();
    if (step == 0) continue;
    const double beyond = step > 0 ? found.GetLocalParam() : param.GetLocalParam();
    if (std::abs(step) == 1 && std::abs(beyond) <= GetToleranceObject().Margin(value, value)) continue;
    manager.AddLimitsRequest(QelKvoAskLimits, own);
    QelListPtrQelIKvoObject links;
    GetLinks(links, QelKvoOwnLinks);
    for (QelIKvoObject* const link : links) manager.PropagateWithoutLimits(own, link);
    // The links have been asked without limits, so the narrow requests below are left out for all
    // curves.
    return;
  }
  for (const Spec& spec : _specs) {
    const QelCrvParam param = spec.GetParam();
    const QelCrvLimits limits(param, param, QelLimitsInOrder);
    // Asks for the single place on the curve, then goes down through the reference curves with the
    // same limits, until a curve isn't an edge or has no source. A curve that needs no request is
    // passed over, but the descent goes on.
    for (QelCurve* curve = spec.curve; QelSourceOf(curve);) {
      if (manager.MustPropagateToCurve(own, limits, curve))
        QelSourceOf(curve)->PropagateQuery(own, limits, manager);
      const QelEdgeCurveRefKvo* const edge = QelEdgeCurveRefKvo::Of(curve);
      curve = edge ? edge->GetRefCurve() : nullptr;
    }
  }
}

int QelPointOnEdgeCurveKvo::IsIndexOffsetSensitive(QelListPtrQelIKvoObject& sensitive) {
  sensitive.RemoveAll();
  for (const Spec& spec : _specs)
    if (sensitive.Locate(spec.curve) == 0) sensitive.Append(spec.curve);
  return 1;
}

void QelPointOnEdgeCurveKvo::UpdateAfterCleanNegativeOffsets(QelIKvoObject* support, short offset, short) {
  for (Spec& spec : _specs) {
    if (spec.curve != support) continue;
    // Only the arc number shifts, and the local value stays: with an offset of 2, arc 3 becomes
    // arc 5. There is no early exit, as the same curve can have two entries.
    spec.place = {spec.place.GetLocalParam(), spec.place.GetArcNumber() + offset, nullptr};
    SetDiff_Modified(1);
  }
}

void QelPointOnEdgeCurveKvo::FollowKnots(const QelKnotChange& change) {
  for (Spec& spec : _specs)
    if (change.Concerns(spec.curve)) spec.place = change.Carry(spec.place);
  SetDiff_Modified(1);
}

// --- Comparison, check and dump

void QelPointOnEdgeCurveKvo::CompareGeometry(const QelGeometryKvo* other, QelCompareContext& context,
                                             QelCompareResult& result) const {
  if (!MustCompareMembers(*this, other, result)) return;
  const Specs& specs = static_cast<const QelPointOnEdgeCurveKvo&>(*other)._specs;
  if (_specs.size() != specs.size()) {
    result.SetOutcome(QelCompareDifferent);
    return;
  }
  // Entries are compared position by position, so the same curves in another order don't pair up.
  // The cheap test of the places comes before that of the curves, and the first difference ends
  // the loop.
  for (std::size_t i = 0; i < specs.size(); ++i) {
    if (!SameData(_specs[i].place, specs[i].place, context.GetTolerance(), result)) return;
    if (!CompareGeometricEntities(_specs[i].curve, specs[i].curve, context, result)) return;
  }
}

void QelPointOnEdgeCurveKvo::CheckUp(QelTwx_CHECKUP* report) {
  // Tolerance 0 makes the check use the one derived from the edge curve's gap.
  if (EnterCheckPass(report)) CheckGeometry(0.0, report);
}

void QelPointOnEdgeCurveKvo::Dump(QelKvoOutput& output) const {
  output << " Dump PointOnEdgeCurve Values :\n"
         << " ______________________________\n";
  for (std::size_t k = 0; k < _specs.size(); ++k) {
    const Spec& spec = _specs[k];
    if (k == 0) {
      output << " Supporting EdgeCurve[0] : ";
    } else {
      output << " SpecCurve[" << k + 1 << "] : ";
    }
    output << QelKvoName(spec.curve) << " with [ LocalParam " << spec.place.GetLocalParam()
           << ", on ArcNumber " << spec.place.GetArcNumber() << " ] ";
    // Local value and arc number come from the entry itself and can be printed even when the curve
    // is gone. What follows needs the curve, and is left out of a dump of persistent data because
    // it is derived.
    if (!output.IsDedicatedToPersistentData() && spec.GetSource()) {
      const QelCrvParam param = spec.GetParam();
      output << " ( GlobalParam=" << param.GetParam() << " ) ";
      if (const auto* const pcurve = QelCast<const QelPCurve>(spec.curve)) {
        const QelSurParam uv = pcurve->EvalPointUV(param);
        output << " ( U=" << uv.GetParamU() << " V=" << uv.GetParamV() << " on "
               << QelKvoName(pcurve->GetSupport()) << " ) ";
      }
    }
    output << "\n";
  }
  DumpLocation(output);
}
