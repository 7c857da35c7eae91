/*
 * Ties the parameters of a reference curve to those of a second curve, each with its range, and
 * keeps the largest distance between the two. The base stands for the identity, or for a reference
 * curve alone; derived classes bring another mapping through MapToCurve, MapToReference,
 * GetAffineMap and AddCouples, on which the code here is built. Public calls name a side by its
 * curve, which IsReferenceSide turns into a flag. On closed curves the same place can be a whole
 * turn away, so ranges are matched by way of QelMathTurns before they are cut.
 */
#include "platform/objects/QelMapX.h"

#include <algorithm>
#include <cmath>
#include <limits>
#include <utility>

#include "platform/framework/QelGeometricObjectsErrors.h"
#include "platform/framework/QelKvoOutput.h"
#include "platform/framework/QelReport.h"
#include "platform/functions/QelMathLinearX.h"
#include "platform/interfaces/QelEdgeCurve.h"
#include "platform/mathematics/QelMathPoint.h"
#include "platform/mathematics/QelMathSetOfPointsND.h"
#include "platform/mathematics/QelMathTransformation1D.h"
#include "platform/mathematics/QelTolerance.h"
#include "platform/objects/QelCheckLimits.h"
#include "platform/objects/QelCloneManager.h"
#include "platform/objects/QelCrvEvalCommand.h"
#include "platform/objects/QelCrvLimits.h"
#include "platform/objects/QelCurveBorders.h"
#include "platform/objects/QelCurveSource.h"
#include "platform/objects/QelCurveTurns.h"
#include "platform/objects/QelLinearMapX.h"
#include "platform/objects/QelMathFunctionMapX.h"
#include "platform/objects/QelProjectPointOnCurve.h"
#include "platform/objects/QelSetOfPointsMapX.h"

namespace {

QelCurve* Writable(const QelCurve* curve) { return const_cast<QelCurve*>(curve); }

const QelCrvParamReference* ParamReferenceOf(const QelCurve* curve) {
  const QelCurveSource* const source = QelSourceOf(curve);
  return source ? source->GetParamReference() : nullptr;
}

QelMathPoint PointAt(const QelCurveSource& curve, const QelCrvParam& param) {
  QelMathPoint point;
  curve.Eval(param, QelCrvEvalCommand::EvalPoint, &point, nullptr, nullptr, nullptr);
  return point;
}

}  // namespace

QelMapX::QelMapX(const QelCurve* reference) : _refCurve(Writable(reference)) {}

QelMapX::QelMapX(const QelCurve* reference, const QelMathInterval& refRange, const QelCurve* curve,
                 const QelMathInterval& curveRange, double gap)
    : _refCurve(Writable(reference)),
      _curve(Writable(curve)),
      _refRange(refRange),
      _curveRange(curveRange),
      _maxGap(gap) {}

namespace {

// Apart from its callers, which are quicker for it.
[[noreturn, gnu::noinline]] void ThrowStranger() {
  QelGeometricObjectsInputError(QelErrorNotOfEdge)
      .SetParameters(1, "Curve")
      .Explain("Curve: it is none of the two that the map ties together")
      .Throw("QelMapX", __LINE__);
}

}  // namespace

// The reference curve is asked first, so a curve that stands on both sides counts as the
// reference. The edge curve shares the reference side; null and any other curve throw.
bool QelMapX::IsReferenceSide(const QelCurve* curve) const {
  if (curve && curve == _refCurve) return true;
  if (curve && curve == _curve) return false;
  if (!curve || curve != _edgeCurve) ThrowStranger();
  return true;
}

QelMathInterval QelMapX::GetValues(const QelCrvLimits& limits) {
  const auto [low, high] = limits.GetExtremities();
  return InOrder(low, high);
}

void QelMapX::SetCurves(const QelCurve* reference, const QelCurve* curve) {
  _refCurve = Writable(reference);
  if (!IsBare()) _curve = Writable(curve);
}

void QelMapX::RefuseChange(double factor, double offset) {
  QelGeometricObjectsInputError(QelErrorNotOfEdge)
      .SetParameters(2, factor, offset)
      .Explain("Map of parameters: factor ", factor, " and offset ", offset,
               ", both must be finite, the factor neither 0 nor extreme")
      .Throw("QelMapX", __LINE__);
}

QelCrvLimits QelMapX::GetLimits(const QelCurve* side) const {
  QelCrvLimits limits;
  GetLimits(side, limits);
  return limits;
}

void QelMapX::GetLimits(const QelCurve* side, QelCrvLimits& limits) const {
  const bool onReference = IsReferenceSide(side);
  const QelMathInterval range = GetRange(onReference);
  limits.SetExtremities(range.GetLow(), range.GetHigh(), ParamReferenceOf(onReference ? _refCurve : _curve));
}

void QelMapX::GetLimits(const QelCurve* side, QelCrvParam& low, QelCrvParam& high) const {
  GetLimits(side).GetExtremities(low, high);
}

void QelMapX::SetLimits(const QelCurve* side, const QelCrvLimits& limits) {
  const bool onReference = IsReferenceSide(side);
  QelCheckLimits(limits);
  SetRange(onReference, GetValues(limits));
}

void QelMapX::GetMappingLimits(const QelCurve* side, double& start, double& end) const {
  const QelMathInterval range = GetRange(IsReferenceSide(side));
  start = range.GetLow();
  end = range.GetHigh();
}

void QelMapX::GetEquivalentParam(const QelCurve* from, const QelCrvParam& param, QelCrvParam& result,
                                 short mode) const {
  // With mode 1 an image outside the other side's range is moved by whole turns if that helps;
  // other modes give the plain image, inside or not. A bare map hands the parameter back.
  const bool fromReference = IsReferenceSide(from);
  if (IsBare()) {
    result = param;
    return;
  }
  const QelCurveSource* const target = QelSourceOf(fromReference ? _curve : _refCurve);
  const QelCrvParamReference* const reference = target ? target->GetParamReference() : nullptr;
  // Computed last, the value stays in a register: nearly a tenth of the time of a point on an edge curve.
  double value = fromReference ? MapToCurve(param.GetParam()) : MapToReference(param.GetParam());
  if (mode == 1 && target && !GetRange(!fromReference).IsContaining(value))
    value = MapByTurns(fromReference, param.GetParam(), value);
  result.SetParam(value, reference);
}

double QelMapX::MapByTurns(bool toCurve, double value, double mapped) const {
  const QelMathInterval range = GetRange(!toCurve);
  const double margin = QelMathTurns::GetMargin(range);
  // Within the margin the image counts as inside, so rounding at an end doesn't send it a turn
  // away.
  if (mapped >= range.GetLow() - margin && mapped <= range.GetHigh() + margin) return mapped;
  const double moved = QelTurnsOf(toCurve ? _curve : _refCurve).MoveInto(range, mapped);
  if (moved != mapped) return moved;
  // A piece of a closed curve: there the same place can be a turn away.
  const double start = QelTurnsOf(toCurve ? _refCurve : _curve).MoveInto(MapRange(!toCurve, range), value);
  return start == value ? mapped : toCurve ? MapToCurve(start) : MapToReference(start);
}

void QelMapX::GetApproximateEquivalentParam(const QelCurve* from, const QelCrvParam& param,
                                            const double& tolerance, QelCrvParam& result) const {
  const bool fromReference = IsReferenceSide(from);
  const QelCurve* const targetCurve = fromReference ? _curve : _refCurve;
  const QelCurveSource* const source = QelSourceOf(fromReference ? _refCurve : _curve);
  const QelCurveSource* const target = QelSourceOf(targetCurve);
  // A copy, as result may be the same object and the start is needed after it is written.
  const QelCrvParam start = param;
  GetEquivalentParam(from, start, result);
  if (!source || !target) return;
  const QelMathPoint point = PointAt(*source, start);
  const double distance = point.DistanceTo(PointAt(*target, result));
  if (distance <= tolerance) return;

  // A tenth of the range on either side: farther away another part of the curve could come nearer.
  const double value = result.GetParam();
  // For a range of length 50 and an image at 20 the search runs from 15 to 25.
  const double reach = 0.1 * GetRange(!fromReference).GetLength();
  QelCrvLimits nearby(value - reach, value + reach, target->GetParamReference());
  if (!target->IsClosed()) {
    QelCrvLimits whole;
    target->GetMaxLimits(whole);
    nearby.SetToIntersection(whole);
  }
  QelCrvParam projected;
  double projectedDistance;
  if (QelProjectPointOnCurve(point, targetCurve, nearby, tolerance, projected, projectedDistance) == 1 &&
      projectedDistance < distance)
    result = projected;
}

// Both curves need a source here; MeasureMaxGap and Unextrapolate test that before they call. The
// gap stays squared, which is enough for comparing and spares a root per sample.
double QelMapX::GetSquareGapAt(double reference) const {
  const QelCurveSource* const source = QelSourceOf(_refCurve);
  const QelCurveSource* const target = QelSourceOf(_curve);
  const QelCrvParam param(reference, source->GetParamReference());
  const QelCrvParam image(MapByTurns(true, reference, MapToCurve(reference)), target->GetParamReference());
  return PointAt(*source, param).SquareDistanceTo(PointAt(*target, image));
}

// Collects, in reference parameters, the borders of both curves and the couples of the mapping, so
// that no stretch between two samples runs across one. With 0, 4 and 10 on the reference and a
// border of the other curve that maps back to 3, the result is 0, 3, 4, 10.
std::vector<double> QelMapX::FindBorders(const QelCurveSource& source, const QelCurveSource& target) const {
  std::vector<double> borders = QelCurveBorders(source, GetRange(true));
  const double low = borders.front(), high = borders.back();
  const auto add = [&](double value) {
    if (value > low && value < high) borders.push_back(value);
  };
  for (const double border : QelCurveBorders(target, GetRange(false))) add(MapToReference(border));
  std::vector<double> couples;
  AddCouples(couples);
  for (std::size_t i = 0; i < couples.size(); i += 2) add(couples[i]);
  // The values were appended unsorted; MeasureMaxGap needs them in rising order after this.
  QelThinOutBorders(borders, 1e-9 * (high - low));
  return borders;
}

// Samples ten places per arc, then refines around the worst. When even twice the sampled maximum
// stays below enough, that double is returned as a rough upper figure: a worst sample of 0.02 with
// enough at 0.1 gives 0.04. A bare map has no gap, and without both sources the stored one comes
// back.
double QelMapX::MeasureMaxGap(double enough) const {
  if (IsBare()) return 0;
  const QelCurveSource* const source = QelSourceOf(_refCurve);
  const QelCurveSource* const target = QelSourceOf(_curve);
  if (!source || !target) {
    QelKvonull();
    return _maxGap;
  }
  const std::vector<double> borders = FindBorders(*source, *target);
  constexpr int samplesPerArc = 10;
  double largest = -1, before = borders[0], behind = borders[0];
  double previous = borders[0];
  const auto consider = [&](double value, double next) {
    const double gap = GetSquareGapAt(value);
    if (gap > largest) {
      largest = gap;
      before = previous;
      behind = next;
    }
    previous = value;
  };
  for (std::size_t i = 0; i + 1 < borders.size(); ++i) {
    const double step = (borders[i + 1] - borders[i]) / samplesPerArc;
    for (int k = 0; k < samplesPerArc; ++k)
      consider(borders[i] + k * step, k + 1 < samplesPerArc ? borders[i] + (k + 1) * step : borders[i + 1]);
  }
  consider(borders.back(), borders.back());
  if (const double most = 2 * std::sqrt(largest); most < enough) return most;

  // The maximum lies between the neighbours of the worst sample: narrow them by the golden section, which
  // needs one new place for each step.
  constexpr double kGolden = 0.6180339887498949;
  // Between 0 and 1 these are about 0.382 and 0.618. The inner place that survives a step falls on
  // the other's position in the narrower bracket, so its gap can be used again.
  double left = std::lerp(behind, before, kGolden), right = std::lerp(before, behind, kGolden);
  double leftGap = GetSquareGapAt(left), rightGap = GetSquareGapAt(right);
  for (int i = 0; i < 30; ++i) {
    // The worst sample stays in the comparison, so refining can't lower the result, even where the
    // gap has more than one peak. Thirty steps shrink the bracket to less than a millionth.
    largest = std::max({largest, leftGap, rightGap});
    if (leftGap < rightGap) {
      before = std::exchange(left, right);
      leftGap = rightGap;
      right = std::lerp(before, behind, kGolden);
      rightGap = GetSquareGapAt(right);
    } else {
      behind = std::exchange(right, left);
      rightGap = leftGap;
      left = std::lerp(behind, before, kGolden);
      leftGap = GetSquareGapAt(left);
    }
  }
  return std::sqrt(largest);
}

// A record has no room for one that isn't finite.
double QelMapX::ComputeMaxGap() {
  const double gap = MeasureMaxGap();
  _maxGap = std::isfinite(gap) ? gap : std::numeric_limits<double>::max();
  // The caller gets the raw figure, also when it is infinite or NaN and the field holds the
  // largest double.
  return gap;
}

void QelMapX::ForceMaxGap(double gap) {
  if (!IsBare()) _maxGap = gap;
}

QelMapX* QelMapX::Duplicate() const { return new QelMapX(*this); }

QelMapX* QelMapX::Clone(QelCloneManager& manager) const {
  const auto imageOf = [&](const QelCurve* curve) {
    return curve ? static_cast<QelCurve*>(manager.ReadImage(curve)) : nullptr;
  };
  QelCurve* const reference = imageOf(_refCurve);
  QelCurve* const curve = imageOf(_curve);
  // Both images are looked up before anything is made, so a missing one leaves nothing behind. A
  // map without a second curve has none to miss.
  if (!reference || (_curve && !curve)) return QelNoObject();
  QelMapX* const clone = Duplicate();
  clone->SetCurves(reference, curve);
  clone->SetEdgeCurve(nullptr);  // it belongs to another one
  return clone;
}

void QelMapX::Invert() {
  if (IsBare()) return;
  std::swap(_refCurve, _curve);
  std::swap(_refRange, _curveRange);
}

QelMapX* QelMapX::Simplest(std::unique_ptr<QelMapX> made) const {
  QelMapX* const simplest = made->Simplify();
  // Simplify answers with the same object or with another. The same one must be let go here, or it
  // would be deleted on return; otherwise made deletes it. As made can be this very object, as in
  // Compose, the edge curve is read while made still lives.
  if (simplest == made.get()) made.release();
  simplest->SetEdgeCurve(_edgeCurve);
  return simplest;
}

QelMapX* QelMapX::CreateComposition(const QelMapX* other) const {
  if (!other) return QelNoObject();
  // A to B followed by B to C gives A to C. If both maps start from A, this one is turned round,
  // which gives B to C by way of A. Other pairs give null.
  if (_curve && _curve == other->_refCurve) return Compose(false, *other);
  return _refCurve == other->_refCurve ? Compose(true, *other) : nullptr;
}

// x -> y by this map or its inverse, then y -> z by the other one.
QelMapX* QelMapX::Compose(bool isInverse, const QelMapX& other) const {
  const auto curveOf = [](const QelMapX& map) { return map.IsBare() ? map._refCurve : map._curve; };
  const QelCurve* const from = isInverse ? curveOf(*this) : _refCurve;
  const QelCurve* const to = curveOf(other);
  // Both ranges lie on the shared curve, which is this map's second curve, or its reference when
  // the map is turned round. Own 0 to 5 and next 3 to 8 leave 3 to 5 in common.
  const QelMathInterval own = GetRange(isInverse);
  const QelMathInterval next = other.GetRange(true);
  QelMathInterval common(std::max(own.GetLow(), next.GetLow()), std::min(own.GetHigh(), next.GetHigh()));
  // A whole turn has room for everything, wherever it starts.
  const QelMathTurns turns = QelTurnsOf(isInverse ? _refCurve : _curve);
  if (turns.IsWholeTurn(own)) {
    common = next;
  } else if (turns.IsWholeTurn(next)) {
    common = own;
  }
  if (common.IsEmpty()) {
    // Ranges that miss each other by no more than the margin still meet in one point; with a wider
    // hole there is no composition.
    if (common.GetLow() - common.GetHigh() > QelMathTurns::GetMargin(own)) return nullptr;
    common = {common.GetHigh(), common.GetHigh()};
  }
  const QelMathInterval x = GetImage(isInverse, common);
  const QelMathInterval z = other.GetImage(true, common);
  const QelCrvLimits fromLimits(x.GetLow(), x.GetHigh(), nullptr);
  const QelCrvLimits toLimits(z.GetLow(), z.GetHigh(), nullptr);
  const double gap = GetMaxGap() + other.GetMaxGap();

  std::unique_ptr<QelMapX> composed;
  double scale, shift, otherScale, otherShift;
  const bool isAffine = GetAffineMap(scale, shift);
  const bool isOtherAffine = other.GetAffineMap(otherScale, otherShift);
  if (isAffine && isOtherAffine) {
    if (isInverse) {
      // The shift uses the scale already turned round: 2 and 6 become 0.5 and -3. With 4 and 1 in
      // the other map the composition has scale 2 and shift -11, which takes 10 to 9.
      scale = 1 / scale;
      shift = -shift * scale;
    }
    composed = std::make_unique<QelLinearMapX>(from, x.GetLow(), x.GetHigh(), to, z.GetLow(), z.GetHigh(),
                                               gap, otherScale * scale, otherScale * shift + otherShift);
  } else if (IsATypeOf(QelMathFunctionMapXType) || other.IsATypeOf(QelMathFunctionMapXType)) {
    composed = std::make_unique<QelMathFunctionMapX>(
        from, fromLimits, to, toLimits, gap,
        QelMathFunctionX::CreateCompositionXDel(other.CreateFunctionX(1, 0, nullptr),
                                                CreateFunctionX(isInverse ? 0 : 1, 0, nullptr)));
  } else {
    // Both are linear between their couples, so the composition is linear between the couples of both.
    QelMathSetOfPointsND couples(2);
    std::vector<double> values;
    AddCouples(values);
    for (std::size_t i = 0; i < values.size(); i += 2) {
      // A couple is a reference value followed by its curve value. For this map's couples, the
      // shared value is sent on through the other map.
      const double couple[] = {values[isInverse ? i + 1 : i],
                               other.MapToCurve(values[isInverse ? i : i + 1])};
      couples.AddPoint(couple);
    }
    values.clear();
    other.AddCouples(values);
    for (std::size_t i = 0; i < values.size(); i += 2) {
      // For the other map's couples, the shared value is taken back through this map instead.
      // Couples beyond the common range stay in.
      const double couple[] = {isInverse ? MapToCurve(values[i]) : MapToReference(values[i]), values[i + 1]};
      couples.AddPoint(couple);
    }
    composed = std::make_unique<QelSetOfPointsMapX>(from, fromLimits, to, toLimits, gap, &couples, 1);
  }
  composed->SetEdgeCurve(nullptr);
  // The object is reached before the argument takes the pointer over, as C++17 orders it. Simplest
  // deletes the composition if something simpler replaces it.
  return isAffine && isOtherAffine ? composed->Simplest(std::move(composed)) : composed.release();
}

// Way 1 leads from reference to curve, any other value back: scale 2 and shift 6 give 6 + 2x or -3
// + x/2. The answer of GetAffineMap isn't looked at, so the map has to be affine here.
QelMathFunctionX* QelMapX::CreateFunctionX(short way, unsigned char /*flag*/,
                                           const double* /*domain*/) const {
  double scale, shift;
  GetAffineMap(scale, shift);
  return way == 1 ? new QelMathLinearX(shift, scale) : new QelMathLinearX(-shift / scale, 1 / scale);
}

// Cuts both ranges down to what corresponds. With the identity and no turns, reference 0 to 10 and
// curve 4 to 12 both become 4 to 10.
void QelMapX::AdjustLimits() {
  if (!QelSourceOf(_refCurve) || !QelSourceOf(_curve)) return;
  const QelMathTurns reference = QelTurnsOf(_refCurve), curve = QelTurnsOf(_curve);
  const QelMathInterval refRange = GetRange(true);
  const QelMathInterval curveRange = GetRange(false);
  // A full turn has room for everything.
  if (curve.IsWholeTurn(curveRange)) return SetRange(false, GetImage(true, refRange));
  // Moved by a turn, what runs over the reference curve's seam could become the other part of the border.
  if (reference.IsWholeTurn(refRange))
    return SetRange(true, reference.GoesOn() ? MapRange(false, curveRange) : GetImage(false, curveRange));

  const QelMathInterval image = curve.ComesBack() ? MapRange(true, refRange) : GetImage(true, refRange);
  // The curve's range is compared where the image lies, perhaps some turns off; the shift is taken
  // back below for a curve whose limits can't run over its seam.
  const double shift = curve.GetShiftTowards(image, curveRange);
  QelMathInterval common;
  // Ranges that don't meet stay as they are.
  if (!common.SetToIntersection(curveRange + shift, image)) return;
  SetRange(false, curve.GoesOn() ? common : common - shift);
  const QelMathInterval onReference = MapRange(false, common);
  SetRange(true, reference.GoesOn() ? reference.MoveTowards(refRange, onReference) : onReference);
}

QelMapX* QelMapX::SetCurve(const QelCurve* old, const QelCurve* image,
                           const QelMathTransformation1D* change) {
  double factor = 1, offset = 0;
  if (change) change->GetCoef(factor, offset);
  if (factor == 0 || !QelMathIsAGoodFP(factor) || !QelMathIsAGoodFP(offset)) RefuseChange(factor, offset);
  const bool onReference = IsBare() || _curve != old;
  const bool isChanged = factor != 1 || offset != 0;
  QelMapX* result = this;
  // An object that can't take the new numbers is replaced by a linear map that starts as the
  // identity. The caller has to go on with the returned map; in this case the present one is
  // neither changed nor deleted.
  if (isChanged && !CanChangeMapping()) {
    const QelMathInterval refRange = GetRange(true), range = GetRange(false);
    result = new QelLinearMapX(_refCurve, refRange.GetLow(), refRange.GetHigh(), _curve, range.GetLow(),
                               range.GetHigh(), _maxGap, 1, 0);
    result->SetEdgeCurve(_edgeCurve);
  }
  (onReference ? result->_refCurve : result->_curve) = Writable(image);
  if (isChanged && !IsBare()) result->ChangeParameter(onReference, factor, offset);
  return result;
}

// Cuts the map down to the wanted stretch of the reference. It answers 0 when done and -1 when the
// limits are empty or miss the map. With check 1 nothing is cut: the squared gaps at both ends of
// the stretch are just compared with squaredGap.
int QelMapX::Unextrapolate(const QelCrvLimits& onReference, double squaredGap, short check) {
  if (IsBare()) return 0;
  if (onReference.IsEmpty()) return -1;
  const QelMathTurns reference = QelTurnsOf(_refCurve), curve = QelTurnsOf(_curve);
  const QelMathInterval wanted = GetValues(onReference);
  QelMathInterval kept;
  if (reference.IsWholeTurn(GetRange(true))) {
    kept = reference.FoldInto(GetRange(true), wanted);
  } else {
    // The map's own range moves to the wanted one, not the other way round, so the result keeps
    // the turn that the caller asked for.
    const QelMathInterval own =
        reference.GoesOn() ? reference.MoveTowards(wanted, GetRange(true)) : GetRange(true);
    if (!kept.SetToIntersection(own, wanted)) return -1;
    // Around a closed curve, what is wanted can also reach this piece from its other end.
    if (reference.GoesOn() && !wanted.IsIncludedIn(own))
      reference.ForEachCommon(own, wanted, [&](const QelMathInterval& part) { kept.AddInside(part); });
  }
  if (check == 1) {
    if (!QelSourceOf(_refCurve) || !QelSourceOf(_curve)) return -1;
    const double gap = std::max(GetSquareGapAt(kept.GetLow()), GetSquareGapAt(kept.GetHigh()));
    return gap <= squaredGap ? 0 : -1;
  }
  const QelMathInterval image = GetImage(true, kept);
  QelMathInterval onCurve;
  if (curve.ComesBack()) {
    onCurve = curve.FoldInto(GetRange(false), image);
  } else if (!onCurve.SetToIntersection(GetRange(false), image)) {
    onCurve = image;
  }
  // Curves that are cut next can't tell their turns any more: the mapping has to do without.
  const double turns = onCurve.GetLow() - MapRange(true, kept).GetLow();
  const double margin = QelMathTurns::GetMargin(onCurve);
  const double turn = curve.ComesBack()       ? curve.GetTurn()
                      : reference.ComesBack() ? MapRange(true, reference.GetWhole()).GetLength()
                                              : 0;
  const bool isTurnsAway =
      turn > 0 && std::abs(turns) > margin && std::abs(std::remainder(turns, turn)) <= margin;
  // This moves the curve's range as well, so the final ranges are set after it.
  if (isTurnsAway && CanChangeMapping()) ChangeParameter(false, 1, turns);
  SetRange(false, onCurve);
  SetRange(true, kept);
  return 0;
}

int QelMapX::IsStreamable(int /*version*/, unsigned char& exact) const {
  exact = 1;
  return 1;
}

void QelMapX::Dump(QelKvoOutput& output) const { output << "No mapping\n"; }

QelMathInterval QelMapX::GetWholeRange() const {
  const QelCurveSource* const reference = QelSourceOf(_refCurve);
  if (!reference) {
    QelKvonull();
    return {};
  }
  QelCrvLimits whole;
  reference->GetMaxLimits(whole);
  return GetValues(whole);
}

void QelMapX::SetRange(bool onReference, const QelMathInterval& range) {
  (onReference ? _refRange : _curveRange) = range;
}

QelMathInterval QelMapX::MapRange(bool toCurve, const QelMathInterval& range) const {
  // Ends go to ends, but a falling map swaps them: scale -1 and shift 5 take 0 to 2 into a = 5, b
  // = 3.
  const double a = toCurve ? MapToCurve(range.GetLow()) : MapToReference(range.GetLow());
  const double b = toCurve ? MapToCurve(range.GetHigh()) : MapToReference(range.GetHigh());
  return QelMathInterval::Between(a, b);
}

// Maps a range and brings it to where the target's own range lies: by a shift if limits may run
// over the target's seam, by folding if it is closed without that. For other targets the turns of
// the source are tried, and if nothing lies within the target's whole range the uncut image comes
// back.
QelMathInterval QelMapX::GetImage(bool toCurve, const QelMathInterval& range) const {
  const QelMathInterval image = MapRange(toCurve, range);
  const QelCurveSource* const target = QelSourceOf(toCurve ? _curve : _refCurve);
  if (!target) return image;
  const QelMathInterval own = GetRange(!toCurve);
  const QelMathTurns turns = QelTurnsOf(*target);
  if (turns.GoesOn()) return image + turns.GetShiftTowards(own, image);
  if (turns.ComesBack()) return turns.FoldInto(own, image);

  // A piece of a closed curve: there the same range can be a turn away.
  const QelMathTurns source = QelTurnsOf(toCurve ? _refCurve : _curve);
  QelMathInterval found = image, common;
  if (!common.SetToIntersection(image, own))
    found = MapRange(toCurve, source.MoveTowards(MapRange(!toCurve, own), range));
  // Where limits can't run over the seam, the range can reach this piece from both of its ends.
  const bool hasEnds = source.ComesBack() && !source.GoesOn();
  if (target->GetParamReference()->IsMonoArc() && !hasEnds) return found;
  common.SetToIntersection(found, turns.GetWhole());
  // The neighbouring turns count too: on a source with turn 10, a range 1 to 3 is also tried as -9
  // to -7 and 11 to 13. Parts no longer than the margin are left out, as they only touch.
  for (const double shift : {-source.GetTurn(), source.GetTurn()}) {
    QelMathInterval part;
    if (part.SetToIntersection(MapRange(toCurve, range + shift), turns.GetWhole()) &&
        part.GetLength() > QelMathTurns::GetMargin(part))
      common.AddInside(part);
  }
  return common.IsEmpty() ? found : common;
}

bool QelMapX::GetAffineMap(double& scale, double& shift) const {
  scale = 1;
  shift = 0;
  return true;
}

// None here. A derived class appends reference and curve values in turn, which FindBorders and
// Compose read in steps of two.
void QelMapX::AddCouples(std::vector<double>& /*couples*/) const {}

// Moves only the range. A class with numbers in its mapping has to change those too, as
// QelLinearMapX does, or the ranges and the mapping no longer fit.
void QelMapX::ChangeParameter(bool onReference, double factor, double offset) {
  SetRange(onReference, GetRange(onReference) * factor + offset);
}
