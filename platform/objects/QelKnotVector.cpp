/*
 * Keeps the distinct knots of a B-spline with their multiplicities, and converts between
 * parameters, arcs and vertices. Input is checked before Shape stores it and derives the running
 * sums and the piece finder that the queries read. Arc numbers start at 1 - _indexOffset, so that
 * arcs added in front leave the old numbers alone; places in storage start at 0, and GetArcPlace
 * converts. The basis functions of an arc are computed on first request and kept in a table. A
 * change of knots, degree or periodicity drops that table, while move assignment swaps it along
 * with the knots.
 */
#include "platform/objects/QelKnotVector.h"

#include <algorithm>
#include <cmath>
#include <limits>
#include <memory>
#include <numeric>
#include <utility>

#include "platform/framework/QelGeometricObjectsErrors.h"
#include "platform/framework/QelPublish.h"
#include "platform/framework/QelReport.h"
#include "platform/functions/QelBsplineKernel.h"
#include "platform/functions/QelMathPolynomX.h"
#include "platform/mathematics/QelMathConstants.h"
#include "platform/mathematics/QelTolerance.h"

namespace {

constexpr const char* kClass = "QelKnotVector";

// Equal limits get a message that names the one allowed value, so CheckEndMultiplicities can
// demand an exact number, such as 4 for a cubic with ends, through the same range check.
[[noreturn]] void RefuseRange(const char* name, double value, double low, double high, int line) {
  QelGeometricObjectsInputError error(QelErrorOutOfRange);
  error.SetParameters(1, name).SetParameters(3, value, low, high).Explain(name, ": ", value, ", must ");
  if (low == high) {
    error.Explain("be ", low);
  } else {
    error.Explain("lie between ", low, " and ", high);
  }
  error.Throw(kClass, line);
}

[[noreturn]] void RefuseOrder(double previous, double following, int line) {
  QelGeometricObjectsInputError(QelErrorNotBelow)
      .SetParameters(2, "Previous Parameter", "Following Parameter")
      .SetParameters(2, previous, following)
      .Explain("Knot: ", following, ", must be finite and above the one before it, ", previous)
      .Throw(kClass, line);
}

void CheckDegree(int degree) {
  if (degree < 1 || degree > QelKnotVector::kMaxDegree)
    RefuseRange("Degree", degree, 1, QelKnotVector::kMaxDegree, __LINE__);
}

// Has to run before the first element is read. A null array is refused even if the count is good.
void CheckCount(int count, const void* values, const char* name) {
  if (count < 1 || !values)
    QelGeometricObjectsInputError(QelErrorTooFew)
        .SetParameters(2, name, count)
        .Explain(name, values ? ": their number is " : ": the array is null, their number ", count,
                 values ? ", must be at least 1" : "")
        .Throw(kClass, __LINE__);
}

// Finite and strictly increasing.
void CheckKnots(int count, const double* knots) {
  CheckCount(count, knots, "Knots");
  if (count > QelKnotVector::kMaxKnots)
    RefuseRange("Number of Knots", count, 1, QelKnotVector::kMaxKnots, __LINE__);
  // The first knot has no predecessor, so it is passed twice, only to fill the message.
  if (!QelMathIsAGoodFP(knots[0])) RefuseOrder(knots[0], knots[0], __LINE__);
  // The negated comparison refuses NaN too, and the second test catches an infinite last knot.
  for (int i = 1; i < count; ++i)
    if (!(knots[i - 1] < knots[i]) || !QelMathIsAGoodFP(knots[i]))
      RefuseOrder(knots[i - 1], knots[i], __LINE__);
}

void CheckMultiplicity(int multiplicity, int low, int high) {
  if (multiplicity < low || multiplicity > high)
    RefuseRange("Knot Multiplicity", multiplicity, low, high, __LINE__);
}

// The last knot of a periodic vector is the first one of the next turn, so both need the same
// multiplicity. Without a period both ends carry degree + 1, which GetNumberOfVertices and
// GetFirstVertexAt count on.
void CheckEndMultiplicities(int degree, bool periodic, int first, int last) {
  if (periodic) {
    CheckMultiplicity(first, 1, degree + 1);
    CheckMultiplicity(last, first, first);
  } else {
    CheckMultiplicity(first, degree + 1, degree + 1);
    CheckMultiplicity(last, degree + 1, degree + 1);
  }
}

// The multiplicity that joins two arcs with the given order of continuity.
int MultiplicityOf(int degree, int continuity) { return std::clamp(degree - continuity, 1, degree); }

// Needs a count of at least 1, since front() and back() must exist; for a single knot they are the
// same element. Degree 3, four knots and inner 1 give 4, 1, 1, 4.
std::vector<int> ClampedMultiplicities(int degree, int count, int inner) {
  std::vector<int> multiplicities(static_cast<std::size_t>(count), inner);
  multiplicities.front() = multiplicities.back() = degree + 1;
  return multiplicities;
}

// Rounds down for negative a as well, where plain division rounds towards zero: -1 / 4 is 0, and
// the remainder of -1 turns it into -1. b must be above 0.
int FloorDivide(long long a, long long b) { return static_cast<int>(a / b - (a % b < 0 ? 1 : 0)); }

}  // namespace

// The basis functions that were asked for, arc by arc. Each arc is set once, by the thread that comes first.
struct QelKnotVector::BasisTable {
  struct Arc {
    // Row i of the coefficients, degree + 1 numbers long, becomes function i.
    Arc(const QelKnotVector& vector, int arc) : functions(static_cast<std::size_t>(vector.GetDegree()) + 1) {
      const std::size_t size = functions.size();
      std::vector<double> coefficients(size * size);
      vector.GetShiftedBasisCoefficients(arc, coefficients.data());
      for (std::size_t i = 0; i < size; ++i)
        functions[i] = new QelMathPolynomX(vector.GetDegree(), &coefficients[i * size]);
    }
    ~Arc() {
      for (const QelMathPolynomX* const function : functions) delete function;
    }
    // The arc owns its functions; a copy would delete them a second time.
    Arc(const Arc&) = delete;

    std::vector<const QelMathPolynomX*> functions;
  };

  // A null place means that nobody has asked for that arc yet.
  explicit BasisTable(int count) : arcs(static_cast<std::size_t>(count)) {}
  ~BasisTable() {
    for (const auto& arc : arcs) delete arc.load();
  }

  unsigned long long GetMemoryBytes() const {
    unsigned long long bytes = sizeof(*this) + arcs.size() * sizeof(arcs[0]);
    for (const auto& place : arcs) {
      const Arc* const arc = place.load();
      if (!arc) continue;
      bytes += sizeof(Arc) + arc->functions.size() * sizeof(void*);
      for (const QelMathPolynomX* const function : arc->functions)
        bytes += function->GetEstimatedMemoryBytes();
    }
    return bytes;
  }

  std::vector<std::atomic<const Arc*>> arcs;
};

// A single arc from 0 to 1. The multiplicities add up to 2 * (degree + 1), which leaves degree + 1
// vertices.
QelKnotVector::QelKnotVector(int degree) {
  CheckDegree(degree);
  SetTolerance(QelGetDefaultTolerance());
  Define(degree, false, {0.0, 1.0}, {degree + 1, degree + 1}, 0);
}

QelKnotVector::QelKnotVector(bool periodic, int count, const double* knots, int continuity, int indexOffset,
                             const QelTolerance& tolerance) {
  constexpr int degree = 3;
  CheckKnots(count, knots);
  // Continuity 0, 1 or 2 becomes an inner multiplicity of 3, 2 or 1. Continuity 3 would call for
  // multiplicity 0, which is no knot at all.
  if (continuity < 0 || continuity >= degree) RefuseRange("Continuity", continuity, 0, degree - 1, __LINE__);
  SetTolerance(tolerance);
  Define(degree, periodic, {knots, knots + count},
         ClampedMultiplicities(degree, count, MultiplicityOf(degree, continuity)), indexOffset);
}

QelKnotVector::QelKnotVector(int degree, bool periodic, int count, const double* knots,
                             const int* multiplicities, int indexOffset) {
  SetTolerance(QelGetDefaultTolerance());
  SetNonUniformKnotVector(degree, periodic, count, knots, multiplicities, indexOffset);
}

QelKnotVector::QelKnotVector(const QelKnotVector& source, double factor, double offset,
                             const QelTolerance& tolerance) {
  Set(source, factor, offset, tolerance);
}

// Assignment leaves the tolerance of its target alone, so it is copied here beforehand.
QelKnotVector::QelKnotVector(const QelKnotVector& other) : _scale(other._scale), _relative(other._relative) {
  *this = other;
}

// The basis table isn't copied: Shape drops the one of this vector, and the functions are computed
// again when asked for.
QelKnotVector& QelKnotVector::operator=(const QelKnotVector& other) {
  if (this == &other) return *this;
  Shape(other._degree, other._periodic, other._knots, other._multiplicities);
  _originalDegree = other._originalDegree;
  _indexOffset = other._indexOffset;
  _rightIndexOffset = other._rightIndexOffset;
  _uniform = other._uniform;
  _repeating = other._repeating;
  return *this;
}

// Swaps everything but the tolerance, so the former content ends up in other and is released
// there.
QelKnotVector& QelKnotVector::operator=(QelKnotVector&& other) noexcept {
  std::swap(_knots, other._knots);
  std::swap(_finder, other._finder);
  std::swap(_multiplicities, other._multiplicities);
  std::swap(_multiplicitySums, other._multiplicitySums);
  std::swap(_degree, other._degree);
  std::swap(_originalDegree, other._originalDegree);
  std::swap(_indexOffset, other._indexOffset);
  std::swap(_rightIndexOffset, other._rightIndexOffset);
  std::swap(_periodic, other._periodic);
  std::swap(_repeating, other._repeating);
  std::swap(_uniform, other._uniform);
  // The table must go with the knots it was computed from. The two pointers aren't exchanged in
  // one step, so no other thread may be using either vector.
  _basis = other._basis.exchange(_basis);
  return *this;
}

QelKnotVector::~QelKnotVector() { DelOptimizationData(); }

// Takes the arrays by value, so callers can pass members of this same object. The sums and the
// finder are made before any member changes, so an exception there leaves the vector as it was.
// Multiplicities 4, 1, 4 give the sums 4, 5, 9. Offsets, flags and the original degree remain the
// caller's business.
void QelKnotVector::Shape(int degree, bool periodic, std::vector<double> knots,
                          std::vector<int> multiplicities) {
  std::vector<int> sums(multiplicities.size());
  std::partial_sum(multiplicities.begin(), multiplicities.end(), sums.begin());
  QelMathPieceFinder finder;
  finder.Prepare(static_cast<int>(knots.size()) - 1, knots.data());
  DelOptimizationData();
  _finder = std::move(finder);
  _knots = std::move(knots);
  _multiplicities = std::move(multiplicities);
  _multiplicitySums = std::move(sums);
  _degree = degree;
  _periodic = periodic;
}

void QelKnotVector::Define(int degree, bool periodic, std::vector<double> knots,
                           std::vector<int> multiplicities, int indexOffset) {
  Shape(degree, periodic, std::move(knots), std::move(multiplicities));
  _originalDegree = degree;
  _indexOffset = indexOffset;
  _rightIndexOffset = 0;
  _uniform = _repeating = false;
}

void QelKnotVector::Set(const QelKnotVector& source, double factor, double offset,
                        const QelTolerance& tolerance) {
  // A negative factor would reverse the knots and 0 would make them all equal. Written this way,
  // the test refuses NaN too.
  if (!(factor > 0))
    QelGeometricObjectsInputError(QelErrorNotAbove)
        .SetParameters(2, "Factor", 0.0)
        .Explain("Factor: ", factor, ", must be above 0")
        .Throw(kClass, __LINE__);
  std::vector<double> knots = source._knots;
  for (double& knot : knots) knot = factor * knot + offset;
  // Rounding can make neighbouring knots equal, and large values can overflow, so the result is
  // checked before this vector changes. The source may be this vector itself, as its knots have
  // been copied by now.
  CheckKnots(static_cast<int>(knots.size()), knots.data());
  *this = source;
  Shape(_degree, _periodic, std::move(knots), _multiplicities);
  SetTolerance(tolerance);
}

void QelKnotVector::SetNonUniformKnotVector(int degree, bool periodic, int count, const double* knots,
                                            const int* multiplicities, int indexOffset) {
  CheckDegree(degree);
  CheckKnots(count, knots);
  CheckCount(count, multiplicities, "Knot Multiplicity");
  CheckEndMultiplicities(degree, periodic, multiplicities[0], multiplicities[count - 1]);
  // Inner knots stop at the degree. ArcsDependingOnOneVertex relies on it: with more, there could
  // be vertices that the arc it starts from doesn't reach.
  for (int i = 1; i < count - 1; ++i) CheckMultiplicity(multiplicities[i], 1, degree);
  Define(degree, periodic, {knots, knots + count}, {multiplicities, multiplicities + count}, indexOffset);
}

void QelKnotVector::SetUniformKnotVector(int degree, bool periodic, int arcs, double first, double step,
                                         int indexOffset) {
  CheckDegree(degree);
  if (arcs < 0)
    QelGeometricObjectsInputError(QelErrorTooFew)
        .SetParameters(2, "Arcs", arcs)
        .Explain("Arcs: ", arcs, ", must be at least 0")
        .Throw(kClass, __LINE__);
  std::vector<double> knots;
  // Each knot is computed from the first one, so rounding errors don't add up. A step that isn't
  // above 0 fails in CheckKnots as soon as there is an arc.
  for (int i = 0; i <= arcs; ++i) knots.push_back(first + i * step);
  CheckKnots(arcs + 1, knots.data());
  Define(degree, periodic, std::move(knots),
         ClampedMultiplicities(degree, arcs + 1, MultiplicityOf(degree, 2)), indexOffset);
  // Must follow Define, which clears the flag.
  _uniform = true;
}

// Multiplicities move by the same amount as the degree, which keeps the continuity: from degree 3
// to 5, 4, 1, 4 becomes 6, 3, 6, still with continuity 2. When the degree goes down, an inner knot
// stays at 1 at least, so continuity can be lost.
void QelKnotVector::SetDegree(int degree) {
  CheckDegree(degree);
  std::vector<int> multiplicities = _multiplicities;
  for (int& multiplicity : multiplicities) multiplicity = std::max(1, multiplicity + degree - _degree);
  Shape(degree, _periodic, _knots, std::move(multiplicities));
  // Once arcs have been added by extrapolation, the original degree stays what it was.
  if (_indexOffset <= 0 && _rightIndexOffset <= 0) _originalDegree = degree;
}

// i counts from 1, so the knot is _knots[i - 1] and its neighbours are _knots[i - 2] and
// _knots[i]. An end knot has only one neighbour to keep its distance from.
void QelKnotVector::SetKnotValue(int i, double value, const QelTolerance& tolerance) {
  const int count = GetNumberOfKnots();
  CheckKnotIndex(i);
  const bool hasPrevious = i > 1;
  const bool hasFollowing = i < count;
  const double previous = hasPrevious ? _knots[i - 2] : value;
  const double following = hasFollowing ? _knots[i] : value;
  const double margin = tolerance.Margin(previous, following);
  const bool fits =
      (!hasPrevious || value > previous + margin) && (!hasFollowing || value < following - margin);
  // A single knot has no neighbours and fits with any value, so finiteness needs a test of its
  // own.
  if (!fits || !QelMathIsAGoodFP(value)) {
    QelGeometricObjectsInputError error(QelErrorNotBelow);
    error.Explain("Knot: ", value, ", must be finite");
    if (hasPrevious) {
      error.SetParameters(2, "Previous Parameter", previous).Explain(", above the one before it, ", previous);
    }
    if (hasFollowing) {
      error.SetParameters(2, "Following Parameter", following).Explain(", below the next one, ", following);
    }
    error.Throw(kClass, __LINE__);
  }
  // The basis functions and the finder depend on knot values, while multiplicities and sums don't,
  // so there is no need for Shape.
  DelOptimizationData();
  _knots[i - 1] = value;
  _finder.Prepare(GetNumberOfArcs(), _knots.data());
  _uniform = false;
}

// Adds arcs beyond one end and makes the vector non-periodic. orders[i] is the continuity at the
// inner end of the arc whose outer end is knots[i]; null means 2 throughout. With degree 3, knots
// 0, 1 and multiplicities 4, 4, adding 2, 3 with orders 2, 1 gives knots 0, 1, 2, 3 and
// multiplicities 4, 1, 2, 4.
void QelKnotVector::Extrapol(int count, const double* knots, const int* orders) {
  if (count == 0) return;
  CheckKnots(count, knots);
  const bool before = knots[count - 1] < _knots.front();
  const bool behind = knots[0] > _knots.back();
  // The first end speaks for both, since the checks on multiplicities keep the two equal.
  const bool hasEnds = _multiplicities.front() == _degree + 1;
  if (count > QelMAXKnotsCount - GetNumberOfKnots() || !(before || behind) || !hasEnds)
    QelGeometricObjectsInternalError(QelErrorNotPossible)
        .SetParameters(1, "QelKnotVector::Extrapol")
        .Explain("Knots from ", knots[0], " to ", knots[count - 1], ": all must lie on one side of ",
                 _knots.front(), " to ", _knots.back(), ", of a vector with ends and not too many knots")
        .Throw(kClass, __LINE__);

  std::vector<int> added;
  for (int i = 0; i < count; ++i) added.push_back(MultiplicityOf(_degree, orders ? orders[i] : 2));
  std::vector<double> newKnots = _knots;
  std::vector<int> newMultiplicities = _multiplicities;
  newKnots.insert(before ? newKnots.begin() : newKnots.end(), knots, knots + count);
  // The former end is now an inner knot, and the outermost new one the end: the others move up by one.
  const auto end = before ? newMultiplicities.begin() + 1 : newMultiplicities.end() - 1;
  newMultiplicities.insert(end, added.begin(), added.end());
  // This matters for a vector of one knot, whose only multiplicity can't serve both ends: the
  // other end has just received an inner one.
  newMultiplicities.front() = newMultiplicities.back() = _degree + 1;
  // The offset on the extended side then grows by the number of new arcs. One arc with two added
  // in front has the arcs -1, 0 and 1, the old one still being 1.
  Shape(_degree, false, std::move(newKnots), std::move(newMultiplicities));
  (before ? _indexOffset : _rightIndexOffset) += count;
  _uniform = _repeating = false;
}

// No multiplicity is changed, so the period can be given up only if the ends already carry degree
// + 1. The knots around the end arcs differ between the two kinds, hence the kept basis has to go.
void QelKnotVector::SetPeriodic(bool periodic) {
  CheckEndMultiplicities(_degree, periodic, _multiplicities.front(), _multiplicities.back());
  DelOptimizationData();
  _periodic = periodic;
}

void QelKnotVector::SetTolerance(const QelTolerance& tolerance) {
  _scale = tolerance.GetScale();
  _relative = tolerance.GetRelative();
}

// The last knot of a periodic vector belongs to the next turn and isn't counted: five simple knots
// make 4 vertices. Without a period, a cubic with 4, 1, 4 has 9 - 3 - 1 = 5.
int QelKnotVector::GetNumberOfVertices() const {
  return _periodic ? _multiplicitySums.back() - _multiplicities.back()
                   : _multiplicitySums.back() - _degree - 1;
}

void QelKnotVector::CheckKnotIndex(int i) const {
  if (i < 1 || i > GetNumberOfKnots())
    QelGeometricObjectsInputError(QelErrorIndex)
        .SetParameters(3, "Knot", 1, GetNumberOfKnots())
        .Explain("Knot: ", i, ", must lie between 1 and ", GetNumberOfKnots())
        .Throw(kClass, __LINE__);
}

int QelKnotVector::GetKnotMultiplicity(int i) const {
  CheckKnotIndex(i);
  return _multiplicities[i - 1];
}

std::vector<double> QelKnotVector::ListFlatKnots() const {
  const int arcs = GetNumberOfArcs();
  std::vector<double> turn;
  for (int i = 0; i < arcs + (_periodic ? 0 : 1); ++i) turn.insert(turn.end(), _multiplicities[i], _knots[i]);
  if (!_periodic) return turn;

  // Index 0 is the first knot's first copy, and the list begins so that the last copy lands at
  // position _degree. A cubic with simple knots 0 to 4 has count 4 and first -3, and lists the ten
  // values -3 to 6.
  const int count = static_cast<int>(turn.size()), first = _multiplicities[0] - 1 - _degree;
  std::vector<double> flat;
  for (int i = first; i < first + count + 2 * _degree; ++i) {
    const int turns = FloorDivide(i, count), place = i - turns * count;
    // A turn ends exactly at the last knot, from which the first one and the period can differ by a last bit.
    const bool isEnd = turns > 0 && place < _multiplicities[0];
    flat.push_back(isEnd ? _knots.back() + (turns - 1) * GetPeriod() : turn[place] + turns * GetPeriod());
  }
  return flat;
}

// The offsets count the arcs added on either side: with 5 arcs and one added at each end, the
// range runs from _knots[1] to _knots[4]. If they leave no arc between them, an error is reported
// and the whole range returned.
std::array<double, 2> QelKnotVector::GetUnextrapolatedRange() const {
  const int arcs = GetNumberOfArcs();
  if (_indexOffset >= 0 && _rightIndexOffset >= 0) {
    if (_indexOffset + _rightIndexOffset < arcs)
      return {_knots[_indexOffset], _knots[arcs - _rightIndexOffset]};
    qelkvoerror();
  }
  return {_knots.front(), _knots.back()};
}

// The inner knot of highest multiplicity decides: degree 3 with inner 1 and 2 gives 1. The end
// knots aren't looked at, not even where a periodic vector closes.
int QelKnotVector::GetContinuity() const {
  if (GetNumberOfKnots() <= 2) return _degree;
  return _degree - *std::max_element(_multiplicities.begin() + 1, _multiplicities.end() - 1);
}

// Knots are compared exactly. The tolerance, the repeating flag and the basis table take no part.
bool QelKnotVector::operator==(const QelKnotVector& other) const {
  return _degree == other._degree && _originalDegree == other._originalDegree &&
         _periodic == other._periodic && _uniform == other._uniform && _indexOffset == other._indexOffset &&
         _rightIndexOffset == other._rightIndexOffset && _knots == other._knots &&
         _multiplicities == other._multiplicities;
}

unsigned long long QelKnotVector::GetDynamicMemoryBytes() const {
  unsigned long long bytes = _knots.capacity() * sizeof(double) + _finder.GetDynamicMemoryBytes() +
                             (_multiplicities.capacity() + _multiplicitySums.capacity()) * sizeof(int);
  if (const BasisTable* const table = _basis.load()) bytes += table->GetMemoryBytes();
  return bytes;
}

double QelKnotVector::ComputeGlobalParam(const QelParamData& position) const {
  const int arcs = GetNumberOfArcs();
  if (arcs == 0) return _knots[0] + position.LocalValue;
  // Wider than int, so that adding the offset to an extreme arc number can't overflow.
  long long place = static_cast<long long>(position.ArcNumber) + _indexOffset - 1;
  double shift = 0;
  // A repeating vector with knots 0 to 4 takes arc 5 at 0.5 as place 0 one turn on, which gives 4
  // + 0.5 = 4.5. Any other vector lets its first or last arc run on beyond the end.
  if (IsRepeating()) {
    const long long turns = FloorDivide(place, arcs);
    place -= turns * arcs;
    shift = static_cast<double>(turns) * GetPeriod();
  } else {
    place = std::clamp<long long>(place, 0, arcs - 1);
  }
  // The end of an arc is exactly the next knot.
  const double start = _knots[place];
  const double end = _knots[place + 1];
  return shift + (position.LocalValue == end - start ? end : start + position.LocalValue);
}

// Rounding allowed at the ends before FindPosition takes off a turn. Infinity, for vectors that
// don't repeat or have no arcs, means that no number is ever moved.
double QelKnotVector::GetSeamMargin() const {
  if (!IsRepeating() || GetNumberOfArcs() == 0) return std::numeric_limits<double>::infinity();
  return (std::max(std::abs(_knots.front()), std::abs(_knots.back())) + _scale) * _relative;
}

// Beyond the ends, which keep their values up to rounding, the arcs of a repeating vector begin again.
QelParamData QelKnotVector::FindPosition(double global) const {
  const double first = _knots.front(), last = _knots.back(), margin = GetSeamMargin();
  const int arcs = GetNumberOfArcs();
  int turns = 0;
  if (!(global >= first - margin && global <= last + margin)) {
    const double passed = std::floor((global - first) / GetPeriod());
    // An infinite or NaN parameter can't be brought back by turns and goes on unchanged.
    if (std::isfinite(passed)) {
      global -= passed * GetPeriod();
      // So far away that arcs can't be numbered any more, the turns are counted anew.
      constexpr int mostArcs = 1 << 30;
      // Keeps turns * arcs below 2^30 in size, so the arc number fits an int. With 4 arcs the
      // count starts again after 2^28 turns.
      turns = static_cast<int>(std::fmod(passed, mostArcs / arcs));
    }
  }
  const int place = arcs > 1 ? _finder.Find(global, _knots.data()) : 0;
  // With knots 0 to 4, a period of 4 and no offset, 9.5 is 2 turns and 1.5: place 1, local value
  // 0.5, arc 1 + 1 + 2 * 4 = 10.
  return {global - _knots[place], place + 1 - _indexOffset + turns * arcs};
}

// Keeps the stretch between two parameters from touching an arc merely at its edge. A first
// position at the end of its arc moves to the start of the next, and a second one at the start of
// its arc to the end of the previous. With knots 0, 1, 2, 3, the stretch from 1 - 1e-15 to 2 then
// lies in arc 2 alone, from 0 to 1.
void QelKnotVector::ComputeLocalPositions(double global1, QelParamData& position1, double global2,
                                          QelParamData& position2, const QelTolerance& tolerance) const {
  ComputeLocalPosition(global1, position1);
  ComputeLocalPosition(global2, position2);
  if (position1.ArcNumber >= position2.ArcNumber) return;
  const auto margin = [&](double global) {
    return (std::abs(global) + tolerance.GetScale()) * tolerance.GetNumerical();
  };
  double start, end;
  GetInternalExtremities(position1.ArcNumber, start, end);
  if (std::abs(position1.LocalValue - end) < margin(global1)) position1 = {0.0, position1.ArcNumber + 1};
  // The arcs are compared again because the first position may have moved into the arc of the
  // second, which then must not step back behind it.
  if (position1.ArcNumber < position2.ArcNumber && std::abs(position2.LocalValue) < margin(global2)) {
    GetInternalExtremities(position2.ArcNumber - 1, start, end);
    position2 = {end, position2.ArcNumber - 1};
  }
}

// Local values count from the start of their arc, so the upper limit is the length of the last
// arc. Without arcs both limits are 0 in the same arc.
void QelKnotVector::GetMaxExtremities(double& low, int& arcLow, double& high, int& arcHigh) const {
  const int arcs = GetNumberOfArcs();
  low = 0;
  arcLow = 1 - _indexOffset;
  high = arcs > 0 ? _knots[arcs] - _knots[arcs - 1] : 0;
  arcHigh = std::max(arcs, 1) - _indexOffset;
}

void QelKnotVector::GetInternalExtremities(int arc, double& low, double& high) const {
  const int place = GetArcPlace(arc);
  low = 0;
  high = _knots[place + 1] - _knots[place];
}

// Moves by whole turns into the arcs that begin at first; last only decides which numbers are left
// alone. With 4 arcs and the range 1 to 4, arc 7 becomes 3 and arc 0 becomes 4.
int QelKnotVector::MoveArcInto(int arc, int first, int last) const {
  const int arcs = GetNumberOfArcs();
  if (!IsRepeating() || arcs == 0 || (arc >= first && arc <= last)) return arc;
  const long long passed = static_cast<long long>(arc) - first;
  return static_cast<int>(passed - FloorDivide(passed, arcs) * arcs) + first;
}

// Takes and returns arc numbers less 1, from -_indexOffset upwards, as GetArcPlace passes them.
int QelKnotVector::VirtualToReal(int i) const { return MoveArcInto(i, -_indexOffset, -_indexOffset); }

// k counts from 0. Vertices wrap only if _periodic is set, whereas arcs go by IsRepeating().
int QelKnotVector::VirtualToRealVertex(int k) const {
  const int vertices = GetNumberOfVertices();
  if (!_periodic || vertices == 0) return k;
  return static_cast<int>(k - FloorDivide(k, vertices) * vertices);
}

// Where the arc stands in storage, from 0.
int QelKnotVector::GetArcPlace(int arc) const {
  const long long place = static_cast<long long>(VirtualToReal(arc - 1)) + _indexOffset;
  // Still needed after VirtualToReal, which returns the number unchanged if the vector doesn't
  // repeat or has no arcs.
  if (place < 0 || place >= GetNumberOfArcs())
    QelGeometricObjectsInternalError(QelErrorNotPossible)
        .SetParameters(2, kClass, arc)
        .Explain("Arc: ", arc, ", must lie between ", 1 - _indexOffset, " and ",
                 GetNumberOfArcs() - _indexOffset)
        .Throw(kClass, __LINE__);
  return static_cast<int>(place);
}

// Counts from 1; the arc uses this vertex and the _degree after it. With degree 3 and
// multiplicities 4, 1, 4, place 0 starts at 4 - 3 = 1 and place 1 at 5 - 3 = 2. In a periodic
// vector the last of them may exceed the number of vertices and wrap round.
int QelKnotVector::GetFirstVertexAt(int place) const {
  return _periodic ? _multiplicitySums[place] - _multiplicities[0] + 1 : _multiplicitySums[place] - _degree;
}

int QelKnotVector::FirstVertexForOneArc(int arc) const { return GetFirstVertexAt(GetArcPlace(arc)); }

// Gives a first arc before the start if a periodic vertex also acts on the turn before: a cubic
// with 4 arcs, simple knots and no offset has vertex 1 act on arcs -2 to 1.
void QelKnotVector::ArcsDependingOnOneVertex(int vertex, int& first, int& last) const {
  const int vertices = GetNumberOfVertices();
  vertex = VirtualToRealVertex(vertex - 1) + 1;
  if (vertex < 1 || vertex > vertices)
    QelGeometricObjectsInputError(QelErrorIndex)
        .SetParameters(3, "Vertex", 1, vertices)
        .Explain("Vertex: ", vertex, ", must lie between 1 and ", vertices)
        .Throw(kClass, __LINE__);
  const int arcs = GetNumberOfArcs();
  int high = 0;  // the first arc that starts behind the vertex
  // Bisection works because every multiplicity is at least 1, so the first vertex grows from arc
  // to arc.
  for (int count = arcs; count > 0;) {
    const int half = count / 2;
    if (GetFirstVertexAt(high + half) <= vertex) {
      high += half + 1;
      count -= half + 1;
    } else {
      count = half;
    }
  }
  // The vertices of the arcs in front, which belong to the turn before when there is none.
  const auto reaches = [&](int place) {
    if (place >= 0) return GetFirstVertexAt(place) + _degree >= vertex;
    if (!_periodic) return false;
    const long long turns = FloorDivide(place, arcs);
    return GetFirstVertexAt(static_cast<int>(place - turns * arcs)) + turns * vertices + _degree >= vertex;
  };
  // The arc in front of high starts at or before the vertex and also reaches it, so the walk back
  // can begin there.
  int low = high - 1;
  while (reaches(low - 1)) --low;
  first = low + 1 - _indexOffset;
  last = high - _indexOffset;
}

// Degree on either side, the inner two being the ends of the arc. A periodic vector goes on by whole turns.
void QelKnotVector::GetFlatKnotsAround(int place, double* flat) const {
  // Fills 2 * _degree values, with the start of the arc at _degree - 1 and its end at _degree. For
  // degree 3, knots 0, 1, 2 with 4, 1, 4 and place 1, that is 0, 0, 1, 2, 2, 2. Ends of
  // multiplicity degree + 1 have copies enough to keep either walk from passing them.
  const int arcs = GetNumberOfArcs();
  double shift = 0;
  int knot = place;
  int left = _multiplicities[knot];
  for (int i = _degree - 1; i >= 0; --i, --left) {
    if (left == 0) {
      // Goes to arcs - 1, not to arcs, because the last knot is the first one again and its copies
      // are already used up.
      if (--knot < 0) {
        knot = arcs - 1;
        shift -= GetPeriod();
      }
      left = _multiplicities[knot];
    }
    flat[i] = _knots[knot] + shift;
  }
  shift = 0;
  knot = place + 1;
  left = _multiplicities[knot];
  for (int i = _degree; i < 2 * _degree; ++i, --left) {
    if (left == 0) {
      // Likewise knot 0 is skipped here, being the last knot just used.
      if (++knot > arcs) {
        knot = 1;
        shift += GetPeriod();
      }
      left = _multiplicities[knot];
    }
    flat[i] = _knots[knot] + shift;
  }
}

// The caller provides room for (degree + 1) * (degree + 1) coefficients. The buffer on the stack
// suffices because CheckDegree admits no degree above kMaxDegree.
void QelKnotVector::GetShiftedBasisCoefficients(int arc, double* coefficients) const {
  double flat[2 * kMaxDegree];
  GetFlatKnotsAround(GetArcPlace(arc), flat);
  ArcBasis(_degree, flat, _degree - 1, coefficients);
}

void QelKnotVector::PolynomialBasisForOneArc(int arc, QelMathPolynomX** basis) const {
  const int size = _degree + 1;
  std::vector<double> coefficients(static_cast<std::size_t>(size) * size);
  GetShiftedBasisCoefficients(arc, coefficients.data());
  // An arc number beyond the ends is moved into storage first, so this is the stored knot, without
  // the shift by whole turns.
  const double start = _knots[GetArcPlace(arc)];
  std::vector<std::unique_ptr<QelMathPolynomX>> made;
  for (int i = 0; i < size; ++i)
    made.push_back(std::make_unique<QelMathPolynomX>(_degree, &coefficients[i * size], start));
  // Ownership passes to the caller only once all functions exist; an exception before that frees
  // those already made.
  for (int i = 0; i < size; ++i) basis[i] = made[i].release();
}

// The functions remain the property of the table and last until DelOptimizationData, which Shape,
// SetKnotValue and SetPeriodic call. Arcs a whole number of turns apart share one entry, as the
// table goes by place.
const QelMathPolynomX* const* QelKnotVector::GetShiftedPolynomialBasisForOneArc(int arc) const {
  const int place = GetArcPlace(arc);
  BasisTable* table = _basis.load(std::memory_order_acquire);
  if (!table) table = QelPublish(_basis, std::make_unique<BasisTable>(GetNumberOfArcs()));
  const BasisTable::Arc* made = table->arcs[place].load(std::memory_order_acquire);
  if (!made) made = QelPublish(table->arcs[place], std::make_unique<const BasisTable::Arc>(*this, arc));
  return made->functions.data();
}

// Functions handed out before become invalid here, so nobody may still be using them. The pointer
// is reset, and the next request builds a new table.
void QelKnotVector::DelOptimizationData() { delete _basis.exchange(nullptr); }

void QelKnotVectorInternal::DelOptimizationData(QelKnotVector* knots) {
  if (knots) knots->DelOptimizationData();
}
