/*
 * Keeps a B-spline as knots, poles and limits that must agree with each other, for curves in space
 * and in a parameter plane alike. Prepare builds and checks a new definition aside; Redefine then
 * puts it in through Store and tells the users, while MoveNurbs goes to Store directly. Extend
 * replaces knots and poles in place and keeps the limits. Control points are reached through
 * FindPole, which turns a number into a place in storage, and PoleAt, which reads that place.
 * Input is checked before the first member changes, so that a refusal leaves the curve as it was.
 */
#include "library/CurveKvo.m/Nurbs/QelNurbsArcs.h"

#include <algorithm>
#include <array>
#include <cmath>
#include <utility>
#include <vector>

#include "library/CurveKvo.m/Curves/QelKnotChange.h"
#include "library/CurveKvo.m/PCurves/QelPCurveKvo.h"
#include "library/Shared.m/Comparison/QelSameData.h"
#include "library/Shared.m/Creation/QelCreationChecks.h"
#include "platform/framework/QelGeometricObjectsErrors.h"
#include "platform/framework/QelKvoOutput.h"
#include "platform/interfaces/QelGeometryCodes.h"
#include "platform/objects/QelCheckLimits.h"
#include "platform/objects/QelKvoDebug.h"
#include "platform/objects/QelParamOn.h"
#include "platform/objects/QelParameterizationOption.h"

// --- Set-up

namespace {

// Adds up the legs between neighbouring poles, and the closing leg too when the knots are
// periodic. Poles (0,0), (3,0), (3,4) give 3 + 4 = 7, or 12 with the closing leg of 5.
template <int Dimension>
double GetPolygonLength(const QelKnotVector& knots, const double* poles) {
  using Point = typename QelCoordinateTypes<Dimension>::Point;
  const int count = knots.GetNumberOfVertices();
  // Reads the packed coordinates in place, which relies on a Point being laid out as exactly
  // Dimension doubles.
  const auto* const points = reinterpret_cast<const Point*>(poles);
  double length = knots.IsPeriodic() ? points[count - 1].DistanceTo(points[0]) : 0;
  for (int i = 1; i < count; ++i) length += points[i - 1].DistanceTo(points[i]);
  return length;
}

// The weight serves the message only; what is refused is decided by the poles as a whole.
template <int Dimension>
void CheckWeights(const QelNurbsPoles<Dimension>& poles, double weight) {
  if (poles.HasHole())
    QelGeometricObjectsInputError(QelErrorNotAbove)
        .SetParameters(2, "Weight", weight)
        .Explain("Weight: ", weight, ", leaves a place on the curve where the weights add up to 0")
        .Throw("QelNurbsArcs", __LINE__);
}

// Names the least one.
template <int Dimension>
void CheckWeights(const QelNurbsPoles<Dimension>& poles) {
  // Without weights there is no denominator that could vanish, so only rational poles are looked
  // at.
  if (poles.IsRational())
    CheckWeights(poles, *std::min_element(poles.GetWeights(), poles.GetWeights() + poles.GetCount()));
}

}  // namespace

// Changes nothing on the curve: all that can be refused is refused here, before Store runs.
template <class Base, int Dimension>
auto QelNurbsArcs<Base, Dimension>::Prepare(const QelKnotVector& knots, const double* poles,
                                            const double* weights, QelParameterizationOption option,
                                            int check) const -> Definition {
  // One continuous derivative is enough where the factory accepts C1; otherwise the knots must
  // leave two.
  if (check != 0)
    this->CheckContinuity(
        knots, QelKvoDebug::Services()._HasBeenDone(this->GetFactory(), QelFactoryAcceptsC1) ? 1 : 2,
        QelThrowError);

  const int arcs = knots.GetNumberOfArcs();
  double coefficient = 1, shift = 0;
  if (option == QelRescaleKnots) {
    // An inserted curve keeps its present greatest range. Another one gets a range from 0 to the
    // length of its polygon, so that the parameter runs roughly like length; the resolution is the
    // least length, which keeps the coefficient from being 0 when all poles coincide.
    const auto [start, end] = this->IsInserted()
                                  ? this->GetMaxLimits().GetExtremities()
                                  : std::array{0.0, std::max(GetPolygonLength<Dimension>(knots, poles),
                                                             this->GetResolution(QelResolutionLength))};
    // Maps the first knot to start and the last to end. Knots from 2 to 6 over a length of 12 give
    // coefficient 3 and shift 0 - 3 * 2 = -6, so 2 goes to 0 and 6 to 12.
    coefficient = (end - start) / (knots.GetKnots()[arcs] - knots.GetKnots()[0]);
    shift = start - coefficient * knots.GetKnots()[0];
  }
  const QelKnotVector stored(knots, coefficient, shift, this->GetToleranceObject());
  // The last arc that isn't extrapolated behind, counted from 1 in storage: 5 arcs with a right
  // offset of 2 give 3. The clamp leaves at least one arc, and takes a negative offset as 0.
  const int last = arcs - std::clamp(stored.GetRightIndexOffset(), 0, arcs - 1);
  QelNurbsPoles<Dimension> storedPoles(stored, poles, weights);
  CheckWeights(storedPoles);
  // Arc numbers are places in storage less the index offset, so the first stored arc has number 1
  // - offset. Local values start at 0 on each arc, which makes the end value the length of the
  // last arc.
  return {.knots = stored,
          .poles = std::move(storedPoles),
          .start = {0, 1 - stored.GetIndexOffset()},
          .end = {stored.GetKnots()[last] - stored.GetKnots()[last - 1], last - stored.GetIndexOffset()},
          .coefficient = coefficient,
          .shift = shift};
}

// The knots go first so that a failure there strikes while the other members are still untouched.
// Nobody is told of the change here; a set-up must go through Redefine for that.
template <class Base, int Dimension>
void QelNurbsArcs<Base, Dimension>::Store(Definition definition) {
  _knots = definition.knots;  // the only one that can fail
  _poles = std::move(definition.poles);
  _start = definition.start;
  _end = definition.end;
  _coefficient = definition.coefficient;
  _shift = definition.shift;
  _periodicity = definition.periodicity;
}

template <class Base, int Dimension>
void QelNurbsArcs<Base, Dimension>::Redefine(Definition definition) {
  // Has to be made while the old knots are still in place, and told only once the new ones are.
  QelKnotChange change(*this);
  Store(std::move(definition));
  change.Tell();
  if (this->IsInserted()) this->IsModified();
  this->CleanerCheckRule600(this->GetInterface());
}

// The limits are kept as arc number and local value, so they stay right only if the new knots give
// the old arcs the same numbers. The index offset sees to that: it grows by one for each arc added
// in front.
template <class Base, int Dimension>
void QelNurbsArcs<Base, Dimension>::Extend(const QelKnotVector& knots, const double* poles,
                                           const double* weights) {
  const int arcs = knots.GetNumberOfArcs(), offset = knots.GetIndexOffset();
  // The arcs that the limits lie on must exist in the new knots. With 5 arcs and offset 1 the
  // numbers run from 0 to 4. Periodic knots go on by turns and need no such check.
  for (const int arc : {_start.ArcNumber, _end.ArcNumber}) {
    if (!knots.IsPeriodic() && (arc < 1 - offset || arc > arcs - offset))
      this->ThrowErrorOnArcNumber(1 - offset, arcs - offset, arc);
  }

  QelNurbsPoles<Dimension> extended(knots, poles, weights);
  CheckWeights(extended);
  // Must be read before the knots are replaced, since the users are told of both the old range and
  // the new one.
  const QelCrvLimits before = this->GetMaxLimits();
  const int added = arcs - _knots.GetNumberOfArcs(), addedInFront = offset - _knots.GetIndexOffset();
  QelKnotVector next = knots;
  next.SetOriginalDegree(_knots.GetOriginalDegree());
  // What was added but not in front was added behind. Going from 3 arcs to 5 while the offset goes
  // from 0 to 1 gives 2 - 1 = 1 more arc on the right. When no arc is added, the offset that came
  // with the knots stays.
  if (added > 0) next.SetRightIndexOffset(_knots.GetRightIndexOffset() + added - addedInFront);
  QelCheckExtrapolation(next);
  // Compares with the old knots and poles, so it has to come before both are overwritten.
  const bool isSameForm = knots.GetDegree() == _knots.GetDegree() && extended.IsRational() == IsRational();
  _knots = next;
  _poles = std::move(extended);
  _periodicity = {};
  // Caches outlive the extension only while degree and rationality stay the same.
  if (!isSameForm) this->DropCaches();
  this->UpdateArcRange();
  this->MaxLimitsHaveChanged(before, this->GetMaxLimits());
}

// Turns a control point number, from 1, into a place in storage, from 0. On a closed curve with 5
// poles, number 6 is the first pole again; on an open one it is refused.
template <class Base, int Dimension>
int QelNurbsArcs<Base, Dimension>::FindPole(int i) const {
  const int count = _poles.GetCount(), place = _knots.VirtualToRealVertex(i - 1);
  if (place < 0 || place >= count)
    QelGeometricObjectsInputError(QelErrorIndex)
        .SetParameters(1, "Control Point Index")
        .SetParameters(2, 1, count)
        .Explain("Control Point Index: ", i, ", must lie between ", 1, " and ", count)
        .Throw("QelNurbsArcs", __LINE__);
  return place;
}

template <class Base, int Dimension>
auto QelNurbsArcs<Base, Dimension>::PoleAt(int place) const -> Point {
  Point point;
  // No range check here: the place must come from FindPole or from a loop below the count. The
  // cast comes before the product so that large places don't overflow an int.
  std::copy_n(_poles.GetPoles() + static_cast<std::ptrdiff_t>(place) * Dimension, Dimension, &point[0]);
  return point;
}

template <class Base, int Dimension>
void QelNurbsArcs<Base, Dimension>::SetControlPoint(int i, const Point& point) {
  // Number and coordinates are both checked before the pole is written, and IsModified follows
  // only after a real change.
  const int place = FindPole(i);
  double pole[Dimension];
  for (int c = 0; c < Dimension; ++c) pole[c] = point[c];
  QelCheckNumbers(Dimension, pole, "Point Coordinate");
  _poles.SetPole(place, pole);
  this->IsModified();
}

template <class Base, int Dimension>
double QelNurbsArcs<Base, Dimension>::GetWeight(int i) const {
  // Looked up even when there are no weights, so that a bad number is refused rather than answered
  // with 1.
  const int place = FindPole(i);
  return IsRational() ? _poles.GetWeights()[place] : 1.0;
}

template <class Base, int Dimension>
void QelNurbsArcs<Base, Dimension>::SetWeight(int i, double weight) {
  const int place = FindPole(i);
  if (!IsRational()) return;
  QelCheckNumber(weight, "Weight");
  // Tried on a copy, because whether a weight is allowed shows only together with its neighbours.
  // The curve takes the copy over once it has passed.
  QelNurbsPoles<Dimension> changed = _poles;
  changed.SetWeight(place, weight);
  CheckWeights(changed, weight);
  _poles = std::move(changed);
  this->IsModified();
}

// --- Limits and parameters

template <class Base, int Dimension>
void QelNurbsArcs<Base, Dimension>::SetLimits(const QelCrvLimits& limits) {
  QelCheckLimits(limits);
  double low, high;
  int first, last;
  QelLimitsOn(*this, limits).GetLocalExtremities(low, high, first, last);
  // Called only for its refusal of an arc that isn't there; the place it returns isn't needed.
  for (const int arc : {first, last}) FindArc(arc);
  // Records have no room for far turns.
  const int onTurn = _knots.VirtualToReal(first - 1) + 1;
  // Both ends move by the same whole turns. On a closed curve of 4 arcs with offset 0, arcs 6 to 7
  // become 2 to 3, while 4 to 6 stay, as only the start has to lie on the first turn.
  this->StoreLimits(QelCrvLimits({low, onTurn}, {high, last - first + onTurn}, this->GetParamReference()));
}

template <class Base, int Dimension>
void QelNurbsArcs<Base, Dimension>::GetUnextrapolatedLimits(QelCrvLimits& limits) const {
  const auto [start, end] = _knots.GetUnextrapolatedRange();
  limits.SetExtremities(start, end, this->GetParamReference());
}

template <class Base, int Dimension>
bool QelNurbsArcs<Base, Dimension>::IsExtrapolated(int side) const {
  // Only positive offsets count as extrapolated; negative ones stand for arcs that were cut off.
  return (side == QelCurveStart && _knots.GetIndexOffset() > 0) ||
         (side == QelCurveEnd && _knots.GetRightIndexOffset() > 0);
}

template <class Base, int Dimension>
unsigned QelNurbsArcs<Base, Dimension>::QueryLimitsManagement(QelCrvLimits* limits) const {
  // The limits are optional: with null, only the flags are answered.
  if (limits) GetUnextrapolatedLimits(*limits);
  return QelLimitsHaveNatural | QelLimitsCanBeCut | (Dimension == 2 ? QelLimitsGrow : 0u);
}

// --- Boxes

template <class Base, int Dimension>
bool QelNurbsArcs<Base, Dimension>::GetHull(int arc, double low, double high, double (&lowest)[Dimension],
                                            double (&highest)[Dimension]) const {
  constexpr double kRelativeMargin = 1e-10;
  double start, end, margin = 0;
  _knots.GetInternalExtremities(arc, start, end);
  // The control points of an arc bound that arc alone, so a piece that reaches past its ends gets
  // no hull. On false the two corners must not be used.
  if (!(low >= start && high <= end && _poles.GetHull(FindArc(arc), lowest, highest))) return false;
  // One margin for all coordinates, growing with their size as rounding does. Corners (0, 0, 0)
  // and (10, 20, 0) give 1e-10 * 30 = 3e-9 on every side.
  for (int c = 0; c < Dimension; ++c)
    margin += kRelativeMargin * (std::abs(lowest[c]) + std::abs(highest[c]));
  for (int c = 0; c < Dimension; ++c) {
    lowest[c] -= margin;
    highest[c] += margin;
  }
  return true;
}

// --- Copies and motions

template <class Base, int Dimension>
void QelNurbsArcs<Base, Dimension>::CopyDefinition(const QelCurveKvo& source, QelCloneManager&) {
  // The cast is unchecked: the source must be a curve of the same kind.
  const auto& curve = static_cast<const QelNurbsArcs&>(source);
  this->CopyKnotsAndLimits(curve);
  _poles = curve._poles;
  _coefficient = curve._coefficient;
  _shift = curve._shift;
}

// Maps the poles one by one and multiplies knots and limits by the growth. The weights stay as
// they are, since an affine map of a rational curve acts on its poles alone.
template <class Base, int Dimension>
void QelNurbsArcs<Base, Dimension>::MoveNurbs(const Map& map, double growth) {
  std::vector<double> poles;
  for (int i = 0; i < _poles.GetCount(); ++i) {
    const Point image = map * PoleAt(i);
    for (int c = 0; c < Dimension; ++c) poles.push_back(image[c]);
  }
  QelCheckNumbers(static_cast<int>(poles.size()), poles.data(), "Point Coordinate");
  const QelKnotVector knots(_knots, growth, 0, this->GetToleranceObject());
  // The end of an arc is read from the new knots, because growth times the old end can differ from
  // it in the last digit and leave the limit just off the knot. With growth 2 on an arc of length
  // 3, a limit at 3 takes the new end, about 6, and one at 1 becomes 2.
  const auto grow = [&](const QelParamData& limit) {  // an end stays one
    double start, end, newEnd;
    _knots.GetInternalExtremities(limit.ArcNumber, start, end);
    knots.GetInternalExtremities(limit.ArcNumber, start, newEnd);
    return QelParamData{limit.LocalValue == end ? newEnd : growth * limit.LocalValue, limit.ArcNumber};
  };
  // A knot is coefficient * given knot + shift, so both factors grow along with it. The
  // periodicity is passed on because Store would otherwise reset it.
  Store({.knots = knots,
         .poles = {knots, poles.data(), _poles.GetWeights()},
         .start = grow(_start),
         .end = grow(_end),
         .coefficient = growth * _coefficient,
         .shift = growth * _shift,
         .periodicity = _periodicity});
}

// --- Comparison and dump

template <class Base, int Dimension>
bool QelNurbsArcs<Base, Dimension>::CompareNurbs(const QelNurbsArcs& other, QelCompareContext& context,
                                                 QelCompareResult& result) const {
  const int count = _poles.GetCount();
  const double tolerance = context.GetTolerance();
  // Has to come first: the comparisons below read as many weights and coordinates from the other
  // curve as this one has.
  if (count != other._poles.GetCount() || IsRational() != other.IsRational() ||
      _periodicity != other._periodicity)
    return result.SetOutcome(QelCompareDifferent);
  // Stops at the first part that differs.
  return this->CompareLimits(other, context, result) &&
         SameData(_coefficient, other._coefficient, tolerance, result) &&
         SameData(_shift, other._shift, tolerance, result) &&
         SameData(_knots, other._knots, tolerance, result) &&
         (!IsRational() ||
          SameData(_poles.GetWeights(), other._poles.GetWeights(), count, tolerance, result)) &&
         SameData(_poles.GetPoles(), other._poles.GetPoles(), Dimension * count, tolerance, result);
}

template <class Base, int Dimension>
std::size_t QelNurbsArcs<Base, Dimension>::GetDynamicMemoryBytes() const {
  return Base::GetDynamicMemoryBytes() + _knots.GetDynamicMemoryBytes() + _poles.GetDynamicMemoryBytes();
}

template <class Base, int Dimension>
void QelNurbsArcs<Base, Dimension>::DumpExtrapolation(const char* name, QelKvoOutput& output) const {
  const int left = _knots.GetIndexOffset(), right = _knots.GetRightIndexOffset();
  // Negative offsets tell of arcs that were cut off; dumps of curves in space leave these out.
  const bool isTold = Dimension == 2 ? left != 0 || right != 0 : left > 0 || right > 0;
  if (!isTold) {
    output << " The " << name << " is NOT extrapolated\n";
    return;
  }
  output << " The " << name << " is extrapolated\n"
         << " Left index offset  = " << left << "\n"
         << " Right index offset = " << right << "\n";
  if (_knots.GetOriginalDegree() == _knots.GetDegree()) {
    output << " The degree is NOT modified\n";
  } else {
    output << " The degree is modified, original degree  = " << _knots.GetOriginalDegree() << "\n";
  }
}

// The member templates are defined in this source, so another base or dimension needs its own line
// here to link.
template class QelNurbsArcs<QelCurveKvo, 3>;
template class QelNurbsArcs<QelPCurveKvo, 2>;
