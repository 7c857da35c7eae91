/*
 * Shows a part of another p-curve, the reference, with the reference's own parameter: evaluation
 * passes the parameter on, and the work lies in keeping ranges consistent. _maxStart to _maxEnd is
 * the part as it was asked for, and _start to _end the current limits within it. GetMaxLimits
 * tells how much of the part the reference still has, and _greatestFit remembers that nothing had
 * to be cut. When the reference's parameter changes under a transformation, ChangeLimits has to
 * carry both ranges along.
 */
#include "library/CurveKvo.m/PTrimmed/QelTrimmedPCurveKvo.h"

#include <algorithm>
#include <cmath>
#include <utility>
#include <vector>

#include "library/Shared.m/Creation/QelFactoryTools.h"
#include "library/Shared.m/QelGeometryClass.h"
#include "platform/functions/QelMathFunctionX.h"
#include "platform/interfaces/QelCast.h"
#include "platform/interfaces/QelPointOnCurve.h"
#include "platform/interfaces/QelSurface.h"
#include "platform/mathematics/QelMathTransformation1D.h"
#include "platform/mathematics/QelMathTransformation2D.h"
#include "platform/mathematics/QelMathTurns.h"
#include "platform/objects/QelGeoFactoryProtected.h"
#include "platform/objects/QelKvoPeriodicityManager.h"

QEL_KVO_CLASS_ENTRY(QelTrimmedPCurve, QelTrimmedPCurveKvo)

// --- Set-up

namespace {

void CheckMaxLimits(const QelCrvLimits& limits) {
  QelCheckLimits(limits);
  const auto [start, end] = limits.GetExtremities();
  // Written as a negation so that a NaN is refused too. A range of 3 to 3 is refused as well: the
  // part must have a length.
  if (!(start < end))
    QelGeometricObjectsInputError(QelErrorOutOfRange)
        .SetParameters(2, "End - Start", end - start)
        .Explain("End - Start: ", end - start, ", must be above 0")
        .Throw("QelTrimmedPCurveKvo", __LINE__);
}

}  // namespace

void QelTrimmedPCurveKvo::Set(QelSurface* support, QelPCurve* reference, const QelCrvLimits& limits) {
  // Everything is checked before the links and limits change, so a refused call leaves the curve
  // as it was.
  QelSurface* const ownSupport = CheckSurfacePointer(support);
  QelPCurve* const ownReference = CheckReferencePointer(reference);
  const int arcs = ownReference->GetNumberOfComponent();
  if (arcs != 1)
    QelGeometricObjectsInputError(QelErrorOutOfRange)
        .SetParameters(2, "Number of arcs", arcs)
        .Explain("Number of arcs: ", arcs, ", must be 1")
        .Throw("QelTrimmedPCurveKvo", __LINE__);
  CheckMaxLimits(limits);
  SubscribeToBoth(ownReference, ownSupport);
  limits.GetExtremities(_maxStart, _maxEnd);
  // The current limits start as the whole part; a caller who wants less calls SetLimits
  // afterwards.
  _start = _maxStart;
  _end = _maxEnd;
  DefinitionHasChanged();
}

// --- Limits and parameters

void QelTrimmedPCurveKvo::GetMaxLimits(QelCrvLimits& limits) const {
  // Starts from the stored part and cuts it to what an open reference still has. If the part is 4
  // to 8 and the reference now ends at 6, the answer is 4 to 6, while the stored numbers stay.
  SetLimitsOf(_maxStart, _maxEnd, limits);
  if (_greatestFit.Holds()) return;
  const QelCrvLimits stored = limits;
  const QelPCurveKvo* const reference = FindReference();
  // A closed reference isn't asked, so a part may run on across the place where it closes.
  if (reference && !reference->IsClosed()) {
    QelCrvLimits left;
    reference->GetMaxLimitsAround({_maxStart, _maxEnd}, left);
    QelCutToRange(left, limits);
  }
  // Remembered just when nothing was cut. After a cut, the next call asks the reference again.
  if (limits == stored) _greatestFit.Keep();
}

void QelTrimmedPCurveKvo::GetInternalMaxLimits(int arc, QelCrvLimits& limits) const {
  QelReferringPCurveKvo::GetInternalMaxLimits(arc, limits);  // refuses arcs that aren't there
  if (limits.IsEmpty()) return;
  // The reference had one arc when it was given, and can have been divided since.
  const bool isDivided = Reference().GetNumberOfComponent() > 1;
  // With several arcs, the arc's limits are narrowed to the part: for an arc from 0 to 5 and a
  // part from 3 to 8 that leaves 3 to 5. A single arc takes the whole part instead.
  isDivided ? limits.SetToIntersection(GetMaxLimits()) : GetMaxLimits(limits);
}

// Throws if an object that depends on this curve would lose its place in the range low to high. It
// changes nothing, so SetMaxLimits can call it before it stores the new limits.
void QelTrimmedPCurveKvo::CheckUsers(double low, double high) const {
  const double margin = GetToleranceObject().Margin(low, high);
  const auto check = [&](double start, double end) {
    const bool isPoint = start == end;
    const double from = std::max(start, low), to = std::min(end, high);
    // A point has to lie in the range up to the margin, while a curve needs just a common stretch.
    // For 2 to 8, a point at 8 passes and one at 9 fails; a curve from 7 to 12 passes, and one
    // from 8 to 12 fails, as it only touches the end.
    if (isPoint ? from <= to + margin : from < to) return;
    QelGeometricObjectsInputError(QelErrorOutOfRange)
        .SetParameters(2, low, high)
        .Explain("Limits: ", low, " to ", high, ", an object on the curve needs ", start, " to ", end)
        .Throw("QelTrimmedPCurveKvo", __LINE__);
  };
  // Curves that share the parameter, and points on all of these.
  std::vector<const QelKvoObject*> curves{this};
  // The list grows during the loop, hence the index: an iterator could become invalid when a curve
  // is added.
  for (std::size_t i = 0; i < curves.size(); ++i) {
    for (const QelKvoLink& link : curves[i]->GetUses().GetUsers()) {
      if (!link.holder->IsInserted()) continue;
      if (const auto* const point = QelCast<QelPointOnCurve>(link.holder->GetInterface())) {
        QelCrvParam param;
        if (point->GetCurve()) point->GetParam(param);
        // A point counts if its parameter refers to the same parametrization; other numbers can't
        // be compared with low and high.
        if (param.GetParamReference() == GetParamReference()) check(param.GetParam(), param.GetParam());
      }
      const auto* const curve = dynamic_cast<const QelCurveBaseKvo*>(link.holder);
      // A curve already in the list isn't added again, so the search ends even if curves are
      // reached along several ways.
      const bool isKnown = std::find(curves.begin(), curves.end(), curve) != curves.end();
      if (!curve || isKnown || curve->GetParamReference() != GetParamReference()) continue;
      const auto [start, end] = curve->GetLimits().GetExtremities();
      // Ordered first, because the limits of a curve may come with the greater one in front.
      check(std::min(start, end), std::max(start, end));
      curves.push_back(curve);
    }
  }
}

// Takes another part of the same reference. Both checks come first, so a refusal changes nothing.
void QelTrimmedPCurveKvo::SetMaxLimits(const QelCrvLimits& limits) {
  CheckMaxLimits(limits);
  const auto [low, high] = limits.GetExtremities();
  CheckUsers(low, high);
  limits.GetExtremities(_maxStart, _maxEnd);
  // The current limits are narrowed but not widened. With 2 to 9, a new part of 5 to 20 gives 5 to
  // 9. A new part of 12 to 20 gives 12 and 9, which is no range, so the whole part is taken.
  _start = std::max(_start, _maxStart);
  _end = std::min(_end, _maxEnd);
  if (!(_start < _end)) {  // nothing is left of the former range
    _start = _maxStart;
    _end = _maxEnd;
  }
  DefinitionHasChanged();
}

void QelTrimmedPCurveKvo::SetLimits(const QelCrvLimits& limits) {
  QelCheckLimits(limits);
  const auto [start, end] = limits.GetExtremities();
  // Accepts limits that leave the part by no more than the margin; the clamps then bring them
  // exactly inside.
  QelCheckRange("Start Limit", "End Limit", start, end, _maxStart, _maxEnd, GetToleranceObject());
  _start = std::clamp(start, _maxStart, _maxEnd);
  // The lower bound is the new _start, which the line before has put at or below _maxEnd, as clamp
  // requires. A start of 5 with an end a hair below becomes 5 to 5.
  _end = std::clamp(end, _start, _maxEnd);  // it may lie below the start by the margin
  // Read before IsTrimmed, which may drop the mark, and renewed after it: new limits inside the
  // part don't alter whether the part fits. If it does, the current limits within it fit too.
  const bool fits = _greatestFit.Holds();
  IsTrimmed(1);
  if (!fits) return;
  _greatestFit.Keep();
  _limitsFit.Keep();
}

// The reference may answer with a place turns away, or beside an end by rounding.
QelSolutionDiagnostic QelTrimmedPCurveKvo::LocateUV(const QelSurParam& point, QelCrvParam& param,
                                                    double& distance) const {
  const QelPCurveKvo& reference = Reference();
  QelCrvParam found;
  const QelSolutionDiagnostic diagnostic = reference.LocateUV(point, found, distance);
  // Without a definite place there is nothing to fit into the part, and param isn't set.
  if (diagnostic == QelSolutionNone || diagnostic == QelSolutionSingular) return diagnostic;
  const QelMathTurns turns(reference.GetMaxLimits().GetRange(), reference.IsClosed());
  const QelMathInterval whole(_maxStart, _maxEnd);
  // On a closed reference, whole turns don't change the place. With a turn of 360 and a part from
  // 300 to 400, a found 10 becomes 370, the value nearest to the middle, 350.
  double nearest = turns.MoveNear(0.5 * (_maxStart + _maxEnd), found.GetParam());
  // If the part is a whole turn, its ends are the same place, and the start is preferred: in 0 to
  // 360, a found 360 becomes 0.
  if (nearest >= _maxEnd - turns.GetMargin(whole) && turns.IsWholeTurn(whole)) nearest = _maxStart;
  // The unshifted value is tried first. The neighbours a turn away help where the value fell on
  // the other side of the part.
  for (const double shift : {0.0, -turns.GetTurn(), turns.GetTurn()}) {
    const double t = nearest + shift, inside = std::clamp(t, _maxStart, _maxEnd);
    const QelCrvParam candidate = CreateParamUnfolded(inside);
    // A value outside counts if its distance from the end is within the margin, measured as a
    // parameter at that end. The distance reported stays the one the reference measured.
    if (t != inside && !(std::abs(t - inside) <= GetParamMargin(EvalPoint(candidate), candidate))) continue;
    param = candidate;
    return QelSolutionOne;
  }
  return QelSolutionNone;
}

// --- Evaluation

void QelTrimmedPCurveKvo::EvalOrdersUV(const QelCrvParam& param, int order, QelMathVector2D* out) const {
  // Within the stored part the reference is asked directly, which spares the call of GetMaxLimits.
  const double t = param.GetParam();
  if (t >= _maxStart && t <= _maxEnd) return Reference().EvalOrdersUV(param, order, out);
  // Of a line that was changed, nothing can be left there. Then the part is all of it.
  const auto [low, high] = GetMaxLimits().GetExtremities();
  // Outside the part, a parameter is accepted within the margin and then clamped, so rounding at
  // an end does no harm, while a value farther off is refused.
  QelCheckRange("Parameter", "Parameter", t, t, low, high, GetToleranceObject());
  Reference().EvalOrdersUV(CreateParamUnfolded(std::clamp(t, low, high)), order, out);
}

QelCurveEquationUV QelTrimmedPCurveKvo::GetArcEquationUV(int arc) const {
  const QelMathFunctionX *u, *v;
  Reference().GetEquationUV(arc, u, v);
  if (!u || !v) return {};  // reported
  // Duplicates, because the caller owns what it gets and the originals belong to the reference.
  // They aren't restricted to the part.
  return {std::unique_ptr<QelMathFunctionX>(u->Duplicate()),
          std::unique_ptr<QelMathFunctionX>(v->Duplicate())};
}

// --- Copies and motions

void QelTrimmedPCurveKvo::CopyDefinition(const QelCurveKvo& source, QelCloneManager&) {
  // Copies the greatest limits alone; the cast requires a source of this class.
  const auto& curve = static_cast<const QelTrimmedPCurveKvo&>(source);
  _maxStart = curve._maxStart;
  _maxEnd = curve._maxEnd;
}

void QelTrimmedPCurveKvo::ChangeLimits(const RangeChange& change) {
  QelReferringPCurveKvo::ChangeLimits(change);
  change(_maxStart, _maxEnd);
  // A change can reverse the direction: under t to -t, 2 to 5 becomes -2 to -5 and is swapped to
  // -5 to -2.
  if (_maxStart > _maxEnd) std::swap(_maxStart, _maxEnd);
  // The mark was set for the former numbers, so the next GetMaxLimits has to ask the reference
  // again.
  _greatestFit.Forget();
}

// The image of a reference can be a curve of another class, so the copy's can't be changed in place. One of
// another model has to be copied here first.
bool QelTrimmedPCurveKvo::CreateImageUV(const QelMathTransformation2D& transformation, QelSurface* support,
                                        QelPCurve*& image, QelMathTransformation1D& map) const {
  // False means that no image was made in this way. True means that the case was dealt with, also
  // when image stays null because the reference couldn't be transformed.
  if (transformation.IsSimilitude() || Reference().GetOwningContainer() != GetOwningContainer()) return false;
  image = nullptr;
  // Opened before the reference is copied, so that this copy belongs to the work too. It is
  // finished only if the trimmed curve was made.
  QelUnfinishedWork work(support->GetContainer());
  QelPCurve* reference = nullptr;
  if (Reference().CloneAndTransform2D(&transformation, support, reference, &map) != 0) return true;
  // The transformed reference can have another parameter, so both ranges go through map before
  // they are used on it.
  const auto rangeOf = [&](double low, double high) {
    return QelCrvLimits(map.Apply(low), map.Apply(high), reference->GetParamReference(), QelLimitsInOrder);
  };
  image = QelCreatorOf(support->GetContainer()).Create<QelTrimmedPCurveKvo>([&](QelTrimmedPCurveKvo& curve) {
    // Set makes the current limits equal to the whole part, so SetLimits has to follow it.
    curve.Set(support, reference, rangeOf(_maxStart, _maxEnd));
    curve.SetLimits(rangeOf(_start, _end));
  });
  if (image) work.Finish();
  return true;
}

// The reference has moved in its plane already. That must be what the support asks for.
void QelTrimmedPCurveKvo::FollowMaps(const QelMathTransformation2D& ofSupport,
                                     const QelMathTransformation2D& ofReference) {
  // Nothing of this curve is changed, as its points come from the reference. If both doubled u,
  // the product is the identity and the motion is accepted; had the reference stayed, the product
  // would halve u, and the motion is refused.
  QelMathTransformation2D back;
  if (ofSupport.GetInverse(back) != 0 || !IsIdentity2D(back * ofReference, 0)) RefuseOperation("Move3D");
}

QelPCurve* QelTrimmedPCurveKvo::MakeReference(QelPCurve& moved, QelSurface& support,
                                              const QelMathTransformation2D& difference,
                                              QelMathTransformation1D& params) const {
  // Null tells the caller that the moved reference fits as it is; params isn't written then.
  if (IsIdentity2D(difference, 0)) return nullptr;
  QelPCurve* made = nullptr;
  const int answer =
      QelImplOf<const QelPCurveKvo>(moved).CloneAndTransform2D(&difference, &support, made, &params);
  // A missing result is refused like an error, so a caller gets null solely for the identity.
  if (answer != 0 || !made) RefuseOperation("Move3D");
  return made;
}

void QelTrimmedPCurveKvo::ApplyTransformation2D(QelTransfoManager* manager,
                                                const QelMathTransformation2D& transformation,
                                                QelMathTransformation1D* map) {
  QelPCurve* const reference = GetReference();
  if (!GetImplKvo(reference)) return QelKvonull();
  QelMathTransformation1D params;
  // Moves the reference itself. It has to come first, since it yields the map of parameters by
  // which the limits must follow.
  QelImplOf<QelPCurveKvo>(*reference).ApplyTransformation2D(manager, transformation, &params);
  ChangeLimits([&params](double& start, double& end) {
    start = params.Apply(start);
    end = params.Apply(end);
  });
  // Lives to the end of the method, so it spans the call of IsModified.
  const QelKvoPeriodicityKeeper keeper(GetInterface());
  IsModified();
  if (map) *map = params;
}

// --- Links

void QelTrimmedPCurveKvo::ListLinks(const QelKvoLinkList& list) const {
  list.Add(GetReference(), QelNeeded::Evaluated, "Reference");
  QelReferringPCurveKvo::ListLinks(list);
}

// --- Comparison and dump

bool QelTrimmedPCurveKvo::CompareDefinitionUV(const QelPCurveKvo& other, QelCompareContext& context,
                                              QelCompareResult& result) const {
  const auto& curve = static_cast<const QelTrimmedPCurveKvo&>(other);
  const double tolerance = context.GetTolerance();
  // Numbers are compared first and the references last; the first difference ends the comparison.
  return SameData(_maxStart, curve._maxStart, tolerance, result) &&
         SameData(_maxEnd, curve._maxEnd, tolerance, result) && CompareLimits(curve, context, result) &&
         CompareGeometricEntities(GetReference(), curve.GetReference(), context, result);
}

void QelTrimmedPCurveKvo::Dump(QelKvoOutput& output) const {
  constexpr const char* kRule = " ---------------------\n";
  output << kRule << " Dump TrimmedPCurve :\n"
         << kRule << " Max start limit " << _maxStart << "\n"
         << " Max end limit " << _maxEnd << "\n"
         << " Start limit " << _start << "\n"
         << " End limit " << _end << "\n";
  const auto tell = [&](const char* name, const QelIKvoObject* object) {
    // A reference or support without an implementation is left out, so a dump also works on a
    // curve that isn't complete.
    if (GetImplKvo(object))
      output << kRule << name << object->IsA() << " with tag " << object->GetTag() << "\n";
  };
  tell(" Reference is a  ", GetReference());
  tell(" Support is a  ", GetSupport());
}
