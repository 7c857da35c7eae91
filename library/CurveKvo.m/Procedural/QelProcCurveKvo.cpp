/*
 * Evaluates a curve through its definition, and asks the reference for parameters, arcs and
 * greatest limits. The reference is known in two places, the link and the definition, so set-up,
 * copy and motion must give both the same curve. SetCurve and Move3D finish their checks on a
 * definition that isn't stored yet, then store it and report the change. The current limits are
 * kept as set and are cut to the reference's range when they are read.
 */
#include "library/CurveKvo.m/Procedural/QelProcCurveKvo.h"

#include <algorithm>
#include <utility>

#include "library/Shared.m/QelGeometryClass.h"
#include "platform/framework/QelSoftwareConfiguration.h"
#include "platform/interfaces/QelCast.h"
#include "platform/interfaces/QelProcLinearTransfoDef.h"
#include "platform/mathematics/QelKvoStreamError.h"
#include "platform/objects/QelCrvEvalCommand.h"
#include "platform/objects/QelModelRoom.h"
#include "platform/stream/QelKvoStream.h"

QEL_KVO_CLASS_ENTRY(QelProcCurve, QelProcCurveKvo)

namespace {

// What can't be written is refused now: else the whole model could not be saved.
void CheckNumbers(const QelProcCurveDef& definition) {
  // The trial stream is thrown away; what counts is whether writing throws. The label of the value
  // at fault goes into the error.
  try {
    QelKvoStream trial;
    definition.Stream(trial);
  } catch (const QelKvoStreamError& error) {
    QelGeometricObjectsInputError(QelErrorOutOfRange)
        .SetParameters(1, error.GetLabel())
        .Throw("QelProcCurveKvo", __LINE__);
  }
}

}  // namespace

// --- Set-up

void QelProcCurveKvo::SetCurve(std::unique_ptr<QelProcCurveDef> definition) {
  QelCheckPointer(definition.get(), "Definition");
  QelCurve* const reference = QelOwnInterface(definition->GetCurve());
  QelCheckPointer(reference, "Curve pointer");
  if (!definition->IsFinite())
    QelGeometricObjectsInputError(QelErrorNotAbove)
        .SetParameters(1, "Definition")
        .Explain("Definition: its numbers must be finite")
        .Throw("QelProcCurveKvo", __LINE__);
  // Store takes the link from the definition, so the pointer that was just checked must be in it
  // first.
  definition->SetCurve(reference);
  CheckNumbers(*definition);
  // Takes the reference's current limits, not its greatest ones. A reference that reaches from 0
  // to 10 but is limited to 2 to 5 gives 2 to 5 here, and SetLimits can widen that later.
  const auto [start, end] = reference->GetLimits().GetExtremities();
  Store(std::move(definition), start, end);
  DefinitionHasChanged();
}

void QelProcCurveKvo::Store(std::unique_ptr<QelProcCurveDef> definition, double start, double end) {
  // Must come before the move below, which leaves the parameter null. Nothing is checked or
  // reported here; that is left to the callers.
  _reference.Set(definition->GetCurve());
  _definition = std::move(definition);
  _start = start;
  _end = end;
}

const QelCurve* QelProcCurveKvo::Reference() const {
  // Callers still have to test the result: the null is reported here, but it is returned all the
  // same.
  if (!_reference.Get()) QelKvonull();
  return _reference.Get();
}

// Neither argument is used, as the new range is read from the reference.
void QelProcCurveKvo::UpdateAfterExtrapolation(int, int) {
  const QelCrvLimits before = GetMaxLimits();
  UpdateArcRange();
  MaxLimitsHaveChanged(before, GetMaxLimits());
  if (QelMathDirtyKvoLevel(0) >= QelKvoVersionLevel_Extrapolation_ProcCurve_UpdateBoxes) IsTrimmed(1);
}

// --- Limits and parameters

void QelProcCurveKvo::GetLimits(QelCrvLimits& limits) const {
  // Gives the greatest limits first; they stay empty without a reference, and then there is
  // nothing to cut.
  GetMaxLimits(limits);
  if (limits.IsEmpty()) return;  // reported
  const auto [low, high] = limits.GetExtremities();
  // Works on copies, so the stored values survive a reference that got shorter. With 2 to 8 stored
  // and a reference from 0 to 5 the result is 2 to 5; once it reaches 10 again, the result is 2 to
  // 8.
  double start = _start, end = _end;
  if (!IsClosed()) QelCutToRange({low, high}, start, end);  // a closed one goes on over its seam
  limits.SetExtremities(start, end, GetParamReference());
}

void QelProcCurveKvo::GetMaxLimits(QelCrvLimits& limits) const {
  // Asks around the stored limits rather than through GetLimits, which itself calls this method.
  GetMaxLimitsAround(QelMathInterval::Between(_start, _end), limits);
}

void QelProcCurveKvo::GetMaxLimitsAround(const QelMathInterval& range, QelCrvLimits& limits) const {
  limits = {};
  if (const QelCurveSource* const reference = QelSourceOf(Reference()))
    reference->GetMaxLimitsAround(range, limits);
}

void QelProcCurveKvo::GetInternalMaxLimits(int arc, QelCrvLimits& limits) const {
  limits = {};
  if (const QelCurve* const reference = Reference()) reference->GetInternalMaxLimits(arc, limits);
}

void QelProcCurveKvo::SetLimits(const QelCrvLimits& limits) {
  QelCheckLimits(limits);
  const auto [start, end] = limits.GetExtremities();
  const auto [low, high] = GetMaxLimits().GetExtremities();
  // Widens the accepted range to the present limits. With greatest limits 0 to 10 and present ones
  // 8 to 12 over the seam, anything within 0 to 12 passes; without this, even setting the present
  // limits again would be refused.
  const auto [formerStart, formerEnd] = GetLimits().GetExtremities();  // can lie over the seam
  QelCheckRange("Start Limit", "End Limit", start, end, std::min(low, formerStart), std::max(high, formerEnd),
                GetToleranceObject());
  _start = start;
  _end = end;
  IsTrimmed(1);
}

// Without a reference there are no arcs: zero is returned after the report.
int QelProcCurveKvo::GetNumberOfComponent() const {
  const QelCurve* const reference = Reference();
  return reference ? reference->GetNumberOfComponent() : 0;
}

const QelKnotVector* QelProcCurveKvo::GetKnotVector() const {
  const QelCurve* const reference = Reference();
  return reference ? reference->GetKnotVector() : nullptr;
}

const QelCrvParamReference* QelProcCurveKvo::GetParamReference() const {
  const QelCurve* const reference = Reference();
  return reference ? reference->GetParamReference() : nullptr;
}

void QelProcCurveKvo::ReframeRange(double& start, double& end, double oldInfinite) const {
  // The method belongs to the implementation, not to the interface, hence the cast. When the
  // reference is itself such a curve, the call goes on down to its reference in turn.
  const auto* const reference = static_cast<const QelCurveBaseKvo*>(GetImplKvo(Reference()));
  if (reference) reference->ReframeRange(start, end, oldInfinite);
}

void QelProcCurveKvo::AddBorders(const QelMathInterval& range, std::vector<double>& borders) const {
  if (const QelCurveSource* const reference = QelSourceOf(Reference())) reference->AddBorders(range, borders);
}

bool QelProcCurveKvo::IsClosed() const {
  const QelCurve* const reference = Reference();
  // Without a reference the curve counts as open.
  return reference && reference->IsClosed();
}

// --- Evaluation

void QelProcCurveKvo::EvalOrders(const QelCrvParam& param, int order, QelMathVector* out) const {
  QelCheckPointer(_definition.get(), "Definition");
  // The caller provides order + 1 vectors. Order 2 fills out[0] to out[2] and passes null for the
  // third derivative, so nothing is written beyond them.
  QelMathPoint point;
  _definition->Eval(param, QelCrvEvalCommand::UpToOrder(order), &point, order >= 1 ? out + 1 : nullptr,
                    order >= 2 ? out + 2 : nullptr, order >= 3 ? out + 3 : nullptr);
  // The position is handed out as a vector from the origin, since the array holds vectors.
  out[0] = point - QelMathO;
}

QelCurveEquation QelProcCurveKvo::GetArcEquation(int arc) const {
  if (_definition) return _definition->CreateLocalEquation(arc);
  QelKvonull();
  return {};
}

void QelProcCurveKvo::Lock(const void* owner) {
  // The reference is locked first and unlocked last, so it is locked for as long as this curve is.
  // The arc equations refer to its functions.
  _reference.Lock();
  QelCurveKvo::Lock(owner);
}

void QelProcCurveKvo::Unlock(const void* owner) {
  QelCurveKvo::Unlock(owner);
  _reference.Unlock();
}

// --- Copies and motions

bool QelProcCurveKvo::CopyFrom(const QelKvoObject& source, QelCloneManager& manager) {
  const auto& curve = static_cast<const QelProcCurveKvo&>(source);
  // The duplicate still names the source's curve. It must get the copied one before Store, which
  // would otherwise link this curve to the source's reference.
  std::unique_ptr<QelProcCurveDef> definition(curve._definition->Duplicate());
  if (!_reference.CopyFrom(curve._reference, manager)) return false;
  definition->SetCurve(_reference.Get());
  Store(std::move(definition), curve._start, curve._end);
  return true;
}

QelKvoAttrReframeDesignLimits* QelProcCurveKvo::ReframeDesignLimits(const double& oldInfinite,
                                                                    const QelCloneManager* manager) {
  // The stored limits are parameters of the reference, so its rule reframes them.
  ReframeRange(_start, _end, QelMovedInfinite(oldInfinite, manager));
  return nullptr;
}

void QelProcCurveKvo::Move3D(QelTransfoManager& manager) {
  QelCurve* reference = _reference.Get();
  if (!reference) return QelKvonull();
  const QelMathTransformation* const motion = manager.GetMathTransformation();
  if (!motion) RefuseOperation("Move3D");
  if (manager.IsIdentity()) return;

  // An image can absorb a motion in its matrix while its reference stays. An offset has no such
  // matrix: its reference must move too, and by a similitude, since other maps don't keep
  // distances in proportion.
  const bool isImage = _definition->GetType() == QelProcCurveLinearTransfo;
  const bool isSimilitude = manager.IsSimilitude();
  const bool stays =
      isImage && !isSimilitude ? manager.LeaveBehind(reference) : manager.IsInvariant(reference);
  // The offset of a curve can't move without it, and the affine image of an offset is none.
  const bool canFollow = isImage ? stays || manager.GetMathInverse() : !stays && isSimilitude;
  // Refuses before ComputeW is called, so before this method has the reference moved.
  if (!canFollow) RefuseOperation("Move3D");

  const QelMathTransformation1D* map = nullptr;
  if (!stays) {
    // Replaces the local pointer by the moved curve and gives the map of its parameters. Where the
    // reference stays, map remains null and the limits don't change.
    manager.ComputeW(_reference.Get(), reference, map);
    if (!reference) return QelKvonull();
  }
  std::unique_ptr<QelProcCurveDef> moved(_definition->Duplicate());
  moved->SetCurve(reference);
  moved->ApplyTransformation(*motion, map);
  // The motion M is already in the moved reference, and ApplyTransformation has made the rule T
  // into M T. Appending the inverse of M keeps it from counting twice. If T doubles x and M adds
  // 5, the point 1 of the reference moves to 6, and the new rule gives 2 * (6 - 5) + 5 = 7, the
  // same as M applied to the former image 2.
  if (isImage && !stays) {
    auto& rule = static_cast<QelProcLinearTransfoDef&>(*moved);
    rule.SetTransfo(rule.GetTransfo() * *manager.GetMathInverse());
  }
  if (!moved->IsFinite()) RefuseOperation("Move3D");
  // From here on nothing is refused; link, definition and limits change together.
  _reference.Set(reference);
  _definition = std::move(moved);
  if (map) {
    _start = map->Apply(_start);
    _end = map->Apply(_end);
    // A map can turn the direction round: t to -t makes 2 to 5 into -2 to -5, which is put back in
    // order as -5 to -2.
    if (_start > _end) std::swap(_start, _end);
    manager.SetTransfoW(GetInterface(), *map);
  }
  DefinitionHasChanged();
}

QelGeometry* QelProcCurveKvo::CloneAndMove3D(QelTransfoManager& manager) const {
  // A motion that is no similitude gives a linear image of this curve as the copy, which also
  // works for offsets, where Move3D would refuse.
  return manager.GetMathTransformation() && !manager.IsSimilitude() ? CreateLinearTransfoCopy(manager)
                                                                    : QelCurveKvo::CloneAndMove3D(manager);
}

void QelProcCurveKvo::Clear() {
  QelCurveKvo::Clear();
  _reference.Clear();
}

// --- Links and queries

void QelProcCurveKvo::ListLinks(const QelKvoLinkList& list) const {
  list.Add(_reference.Get(), QelNeeded::Referred, "Refer Curve");
}

void QelProcCurveKvo::PropagateQuery(QelIKvoUnknown* from, const QelCrvLimits& limits,
                                     QelKvoQueryManager& manager) {
  if (manager.QueryKind == QelKvoCutLimits) return;  // the reference is cut itself
  // Queries other than the collection of limits get the general treatment.
  if (manager.QueryKind != QelKvoCollectLimits) return QelCurveKvo::PropagateQuery(from, limits, manager);
  QelCurve* const reference = _reference.Get();
  if (!reference) return QelKvonull();
  QelCrvLimits onReference = limits;
  // The values can stay as they are because both curves share their parameters; what changes is
  // the parameter reference they are expressed in.
  onReference.SetParamReference(reference->GetParamReference());
  if (manager.MustPropagateToCurve(GetInterface(), onReference, reference))
    reference->PropagateQuery(GetInterface(), onReference, manager);
}

// --- Comparison and dump

bool QelProcCurveKvo::CompareDefinition(const QelCurveKvo& other, QelCompareContext& context,
                                        QelCompareResult& result) const {
  // The cast relies on being called with a curve of the same class.
  const auto& curve = static_cast<const QelProcCurveKvo&>(other);
  if (!CompareLimits(curve, context, result)) return false;
  return SameData(_definition.get(), curve._definition.get(), context.GetTolerance(), result) &&
         CompareGeometricEntities(_reference.Get(), curve._reference.Get(), context, result);
}

std::size_t QelProcCurveKvo::GetDynamicMemoryBytes() const {
  // Counts the definition, which is owned, but not the reference, which is an object of its own.
  return QelCurveKvo::GetDynamicMemoryBytes() + (_definition ? _definition->GetEstimatedMemoryBytes() : 0);
}

void QelProcCurveKvo::Dump(QelKvoOutput& output) const {
  if (!_definition) return QelKvonull();
  output << "  Dump ProcCurve values : \n"
         << "  ------------------  \n"
         << "  ProcCurveType = ";
  switch (_definition->GetType()) {
    case QelProcCurveTabulatedProfileOffset:
      output << "Offset of the profile of a tabulated cylinder\n";
      break;
    case QelProcCurveRevolutionProfileOffset:
      output << "Offset of the profile of a revolution surface\n";
      break;
    case QelProcCurveLinearTransfo:
      output << "Linear transformation of a curve\n";
      break;
  }
  output << "  ------------------  \n";
  if (_reference.Get()) {
    output << " Refers to Curve " << _reference.Get()->GetTag() << "\n";
  } else {
    output << " No curve referred (this is invalid!)\n";
  }
  // Prints the stored limits, which can reach further than those GetLimits returns.
  output << " From " << _start << " to " << _end << "\n";
}
