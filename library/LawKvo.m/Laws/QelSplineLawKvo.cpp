/*
 * Builds a law from constraints (a value, and optionally a slope and a second derivative) and
 * edits it. A caller's edit is checked, made on copies of the parameters and constraints, and
 * passed to Change, which checks joined ends and goes on to ChangeUnchecked. There Define has
 * Interpolation work out the missing derivatives, makes one quintic per arc and sets the new
 * shape; then the users are told, with an undo at hand. Parameters come from the base class and
 * constraints are kept here, so both lists must have the same length and order.
 */
#include "library/LawKvo.m/Laws/QelSplineLawKvo.h"

#include <algorithm>
#include <cmath>
#include <utility>

#include "library/Shared.m/QelGeometryClass.h"
#include "platform/functions/QelMathQuinticX.h"

QEL_KVO_CLASS_ENTRY(QelSplineLaw, QelSplineLawKvo)

// --- Interpolation

// The slopes and second derivatives of all constraints: the given ones, and those that follow.
class QelSplineLawKvo::Interpolation {
 public:
  // Needs at least two constraints and rising parameters: _last is also the number of arcs, and
  // each chord is divided by its arc's length. Slopes must be found first, because the second
  // derivatives are worked out from them.
  Interpolation(const std::vector<double>& params, const Constraints& constraints, bool areEndsJoined)
      : _constraints(constraints), _areEndsJoined(areEndsJoined), _last(constraints.size() - 1) {
    for (std::size_t i = 0; i < _last; ++i) {
      _lengths.push_back(params[i + 1] - params[i]);
      _chords.push_back((constraints[i + 1].value - constraints[i].value) / _lengths[i]);
    }
    FindSlopes();
    FindSecondDerivatives();
  }

  std::unique_ptr<QelMathFunctionX> MakeArc(std::size_t i) const {
    return std::make_unique<QelMathQuinticX>(_constraints[i].value, _slopes[i], _seconds[i],
                                             _constraints[i + 1].value, _slopes[i + 1], _seconds[i + 1],
                                             _lengths[i]);
  }

 private:
  // The harmonic mean; 0 when the two differ in sign, where it would have a pole.
  static double Mean(double a, double b) {
    if (!(a * b > 0.0)) return 0.0;
    // With the smaller magnitude in a, a / b is at most 1 and the result lies between a and 2a: 1
    // and 3 give 2 / (1 + 1/3) = 1.5.
    if (std::abs(a) > std::abs(b)) std::swap(a, b);
    return 2.0 * a / (1.0 + a / b);
  }

  void FindSlopes() {
    _slopes.resize(_last + 1);
    for (std::size_t i = 1; i < _last; ++i)
      _slopes[i] = _constraints[i].hasSlope ? _constraints[i].slope : Mean(_chords[i - 1], _chords[i]);
    double first = _chords.front(), last = _chords.back();
    if (_areEndsJoined) {
      // The first and last arcs are neighbours at the joined point, so it is treated like an inner
      // constraint.
      first = last = Mean(first, last);
    } else if (_last > 1) {
      // The chord of a parabola is the average of its end slopes, so 2 * chord - inner slope is
      // its slope at the outer end. With chords 1 and 3 the inner slope is 1.5, first becomes
      // Mean(1, 0.5) = 2/3 and last becomes Mean(3, 4.5) = 3.6.
      first = Mean(first, 2.0 * first - _slopes[1]);
      last = Mean(last, 2.0 * last - _slopes[_last - 1]);
    }
    _slopes.front() = _constraints.front().hasSlope ? _constraints.front().slope : first;
    _slopes.back() = _constraints.back().hasSlope ? _constraints.back().slope : last;
  }

  // The second derivatives at the start and at the end of the cubic that has the slopes of arc i.
  double SecondAtStart(std::size_t i) const {
    // For chord 1, slopes 0 and 1 and length 1 the cubic is 2t^2 - t^3, which gives 4 here and -2
    // at the end.
    return 2.0 * (3.0 * _chords[i] - 2.0 * _slopes[i] - _slopes[i + 1]) / _lengths[i];
  }
  double SecondAtEnd(std::size_t i) const {
    return 2.0 * (_slopes[i] + 2.0 * _slopes[i + 1] - 3.0 * _chords[i]) / _lengths[i];
  }

  void FindSecondDerivatives() {
    _seconds.resize(_last + 1);
    for (std::size_t i = 1; i < _last; ++i)
      _seconds[i] =
          _constraints[i].hasSecond ? _constraints[i].second : Mean(SecondAtEnd(i - 1), SecondAtStart(i));
    double first = SecondAtStart(0), last = SecondAtEnd(_last - 1);
    const Constraint &start = _constraints.front(), &end = _constraints.back();
    if (_areEndsJoined) {
      // A second derivative given at only one of the joined ends counts for both; when both are
      // given, each end keeps its own in the lines below.
      first = last = start.hasSecond ? start.second : end.hasSecond ? end.second : Mean(first, last);
    }
    _seconds.front() = start.hasSecond ? start.second : first;
    _seconds.back() = end.hasSecond ? end.second : last;
  }

  const Constraints& _constraints;
  const bool _areEndsJoined;
  const std::size_t _last;
  std::vector<double> _lengths, _chords;  // of the arcs
  std::vector<double> _slopes, _seconds;  // at the constraints
};

// --- Set-up

QelLawKvo::Shape QelSplineLawKvo::Define(const std::vector<double>& params, Constraints constraints,
                                         bool areEndsJoined) {
  const Interpolation interpolation(params, constraints, areEndsJoined);
  Pieces pieces;
  for (std::size_t i = 0; i + 1 < params.size(); ++i) pieces.push_back(interpolation.MakeArc(i));
  Shape former = SetShape(params, std::move(pieces));
  // Moved only now: the interpolation refers to this list, and a throw while the arcs are made
  // must leave the members as they were.
  _constraints = std::move(constraints);
  _areEndsJoined = areEndsJoined;
  return former;
}

void QelSplineLawKvo::Change(const std::vector<double>& params, Constraints constraints, bool areEndsJoined) {
  if (areEndsJoined) CheckJoinedEnds(constraints.front(), constraints.back());
  ChangeUnchecked(params, std::move(constraints), areEndsJoined);
}

void QelSplineLawKvo::ChangeUnchecked(const std::vector<double>& params, Constraints constraints,
                                      bool areEndsJoined) {
  // Kept before Define overwrites them. Shape, constraints and the joined flag must go back
  // together, or the arcs would no longer match their constraints.
  Constraints formerConstraints = _constraints;
  const bool wereEndsJoined = _areEndsJoined;
  Shape formerShape = Define(params, std::move(constraints), areEndsJoined);
  TellUsersOrUndo([&] {
    SwapShape(formerShape);
    _constraints.swap(formerConstraints);
    _areEndsJoined = wereEndsJoined;
  });
}

// Values may differ by the tolerance, slopes not at all, and second derivatives aren't compared.
// SetSlope touches one constraint, so at a joined end it is refused here unless the other end
// already has that slope.
void QelSplineLawKvo::CheckJoinedEnds(const Constraint& first, const Constraint& last) const {
  const auto refuse = [](std::uint32_t code, const char* what, double wanted) {
    QelGeometricObjectsInputError(code)
        .SetParameters(1, what)
        .SetParameters(2, wanted, wanted)
        .Explain(what, ": must be the same at both ends, at the start it is ", wanted)
        .Throw("QelSplineLawKvo", __LINE__);
  };
  if (!(std::abs(first.value - last.value) <= GetValueTolerance()))
    refuse(QelErrorOutOfRange, "Value at End Constraint Parameter", first.value);
  // Tested apart from the slope itself: a given slope of 0 and a missing one both hold 0.0.
  if (first.hasSlope != last.hasSlope)
    refuse(QelErrorIndex, "Slope Definition at End Constraint Parameter", first.hasSlope);
  if (first.slope != last.slope) refuse(QelErrorOutOfRange, "Slope at End Constraint Parameter", first.slope);
}

void QelSplineLawKvo::Set(int n, const double* params, const double* values) {
  QelCheckCount(n, 2, "Number of Constraints");
  QelCheckPointer(params, "Array");
  QelCheckPointer(values, "Array");
  QelCheckNumbers(n, params, "Parameter");
  QelCheckNumbers(n, values, "Value");
  const std::vector<double> newParams(params, params + n);
  CheckNewParameters(newParams, IsInserted());
  Constraints constraints(n);
  for (int i = 0; i < n; ++i) constraints[i].value = values[i];
  // Only an inserted law goes through the telling of users; otherwise the law is defined directly
  // and its former shape dropped. Either way the ends start out separate.
  if (IsInserted())
    Change(newParams, std::move(constraints), false);
  else
    Define(newParams, std::move(constraints), false);
}

void QelSplineLawKvo::GetConstraints(int& n, double*& params, double*& values) const {
  // Owned here until GetConstraintParams has answered, so that a throw there doesn't leak the
  // array.
  auto found = std::make_unique<double[]>(_constraints.size());
  for (std::size_t i = 0; i < _constraints.size(); ++i) found[i] = _constraints[i].value;
  params = GetConstraintParams(n);
  values = found.release();
}

void QelSplineLawKvo::GetConstraint(int i, double& t, double& value) const {
  t = GetConstraintParam(i);
  value = _constraints[i].value;
}

bool QelSplineLawKvo::GetSlope(int i, double& slope) const {
  CheckConstraintIndex(i);
  if (!_constraints[i].hasSlope) return false;
  slope = _constraints[i].slope;
  return true;
}

bool QelSplineLawKvo::GetSecondDerivative(int i, double& second) const {
  CheckConstraintIndex(i);
  if (!_constraints[i].hasSecond) return false;
  second = _constraints[i].second;
  return true;
}

// A constraint moves between its neighbours.
void QelSplineLawKvo::CheckMove(int i, double t) const {
  CheckConstraintIndex(i);
  QelCheckNumber(t, "The input parameter");
  const std::vector<double> params = GetParams();
  const int last = GetNumberOfConstraints() - 1;
  const double tolerance = GetParamTolerance(t);
  // An end constraint has only one neighbour and can move outwards freely: with parameters 0, 5,
  // 10, constraint 2 can go to 20, but constraint 1 must stay between 0 and 10, clear of both by
  // more than the tolerance. Testing i first keeps the index inside the list.
  const bool isAbove = i == 0 || t > params[i - 1] + tolerance;
  const bool isBelow = i == last || t < params[i + 1] - tolerance;
  if (isAbove && isBelow) return;
  QelGeometricObjectsInputError error(i == 0      ? QelErrorNotBelow
                                      : i == last ? QelErrorNotAbove
                                                  : QelErrorOutOfRange);
  error.SetParameters(1, "The input parameter").Explain("The input parameter: ", t);
  if (i == 0)
    error.SetParameters(2, t, params[1]).Explain(", must be below the next constraint, ", params[1]);
  else if (i == last)
    error.SetParameters(2, t, params[i - 1])
        .Explain(", must be above the constraint before it, ", params[i - 1]);
  else
    error.SetParameters(2, params[i - 1], params[i + 1])
        .Explain(", must lie between the neighbouring constraints, ", params[i - 1], " and ", params[i + 1]);
  error.Throw("QelSplineLawKvo", __LINE__);
}

void QelSplineLawKvo::SetConstraint(int i, double t, double value) {
  CheckMove(i, t);
  QelCheckNumber(value, "Value");
  std::vector<double> params = GetParams();
  Constraints constraints = _constraints;
  params[i] = t;
  constraints[i].value = value;
  Change(params, std::move(constraints), _areEndsJoined);
}

void QelSplineLawKvo::SetConstraintParam(int i, double t) {
  // Needed although SetConstraint checks again, because the value is read before that call.
  CheckConstraintIndex(i);
  SetConstraint(i, t, _constraints[i].value);
}

template <class Edit>
void QelSplineLawKvo::ChangeConstraint(int i, const Edit& edit) {
  CheckConstraintIndex(i);
  Constraints constraints = _constraints;
  edit(constraints[i]);
  Change(GetParams(), std::move(constraints), _areEndsJoined);
}

void QelSplineLawKvo::SetValue(int i, double value) {
  QelCheckNumber(value, "Value");
  ChangeConstraint(i, [=](Constraint& constraint) { constraint.value = value; });
}

void QelSplineLawKvo::SetSlope(int i, double slope) {
  QelCheckNumber(slope, "Slope");
  ChangeConstraint(i, [=](Constraint& constraint) {
    constraint.slope = slope;
    constraint.hasSlope = true;
  });
}

void QelSplineLawKvo::SetSecondDerivative(int i, double second) {
  QelCheckNumber(second, "Second Derivative");
  ChangeConstraint(i, [=](Constraint& constraint) {
    constraint.second = second;
    constraint.hasSecond = true;
  });
}

void QelSplineLawKvo::RemoveSlope(int i) {
  CheckConstraintIndex(i);
  if (!_constraints[i].hasSlope) return;
  ChangeConstraint(i, [](Constraint& constraint) {
    // Set back to 0, not just flagged: CheckJoinedEnds compares the slope and Dump writes it even
    // when none is given.
    constraint.slope = 0.0;
    constraint.hasSlope = false;
  });
}

void QelSplineLawKvo::RemoveSecondDerivative(int i) {
  CheckConstraintIndex(i);
  if (!_constraints[i].hasSecond) return;
  ChangeConstraint(i, [](Constraint& constraint) {
    constraint.second = 0.0;
    constraint.hasSecond = false;
  });
}

int QelSplineLawKvo::AddConstraint(double t, double value) {
  QelCheckNumber(t, "Parameter");
  QelCheckNumber(value, "Value");
  // Done first, since the arc, the tolerance and the stored parameter must all belong to the
  // folded value.
  t = Fold(t);
  double low, high;
  const int arc = GetArcLimitsAt(t, low, high);
  std::vector<double> params = GetParams();
  const double tolerance = GetParamTolerance(t);
  const bool isInside = arc >= 1 && arc <= GetNumberOfArcs();  // else one limit is no constraint
  const bool isNearLow = std::abs(t - low) <= tolerance;
  if (isInside && (isNearLow || std::abs(t - high) <= tolerance)) {
    const bool isTooLow = (isNearLow && t >= params.front()) || t > params.back();
    QelGeometricObjectsInputError(isTooLow ? QelErrorNotAbove : QelErrorNotBelow)
        .SetParameters(1, "Parameter")
        .SetParameters(2, t, isNearLow ? low : high)
        .Explain("Parameter: ", t, ", there is a constraint at ", isNearLow ? low : high)
        .Throw("QelSplineLawKvo", __LINE__);
  }
  Constraints constraints = _constraints;
  // Arc k lies between constraints k - 1 and k, so the new one takes index k. With 0, 5, 10, a
  // parameter of 7 is in arc 2 and goes in at index 2; arc 0 puts it in front, arc 3 at the end.
  params.insert(params.begin() + arc, t);
  constraints.insert(constraints.begin() + arc, Constraint{value});
  Change(params, std::move(constraints), _areEndsJoined);
  return 0;
}

void QelSplineLawKvo::RemoveConstraint(int i) {
  CheckConstraintIndex(i);
  if (GetNumberOfConstraints() < 3)
    QelGeometricObjectsInternalError(QelErrorNotPossible)
        .SetParameters(1, "RemoveConstraint")
        .Explain("Number of Constraints: ", GetNumberOfConstraints(), ", at least 2 must remain")
        .Throw("QelSplineLawKvo", __LINE__);
  std::vector<double> params = GetParams();
  Constraints constraints = _constraints;
  // With joined ends, taking away an end makes its neighbour the new end, and Change refuses this
  // unless it agrees with the other one.
  params.erase(params.begin() + i);
  constraints.erase(constraints.begin() + i);
  Change(params, std::move(constraints), _areEndsJoined);
}

void QelSplineLawKvo::SetPeriodicConstraints(int joined) {
  if ((joined == 1) == _areEndsJoined) return;
  Change(GetParams(), _constraints, joined == 1);
}

// Over a longer domain the same shape is flatter.
void QelSplineLawKvo::Stretch(const std::vector<double>& params, double factor) {
  // Values stay. A factor of 2 turns a slope of 4 into 2 and a second derivative of 4 into 1. A
  // negative factor also flips the sign of the slopes and runs the law backwards, hence the
  // reversal.
  Constraints constraints = _constraints;
  for (Constraint& constraint : constraints) {
    constraint.slope /= factor;
    constraint.second /= factor * factor;
  }
  if (factor < 0) std::reverse(constraints.begin(), constraints.end());
  // Equal slopes stay equal when divided by the same factor, so joined ends need no new check.
  ChangeUnchecked(params, std::move(constraints), _areEndsJoined);
}

// --- Copies

void QelSplineLawKvo::CopyDefinition(const QelLawKvo& other) {
  const auto& law = static_cast<const QelSplineLawKvo&>(other);
  _constraints = law._constraints;
  _areEndsJoined = law._areEndsJoined;
}

std::size_t QelSplineLawKvo::GetDynamicMemoryBytes() const {
  return QelLawKvo::GetDynamicMemoryBytes() + _constraints.capacity() * sizeof(Constraint);
}

// --- Dump

void QelSplineLawKvo::Dump(QelKvoOutput& output) const {
  QelLawKvo::Dump(output);
  DumpSamples(output);
  output << " Dump SplineLaw Values :\n"
         << " ---------------------\n";
  if (_constraints.empty()) return;
  output << " Value,Slope, HasSlopeDefined, SecondDerivative, HasSecondDerivativeDefined : \n";
  // Derivatives that the interpolation worked out don't appear: they show as 0 with a flag of 0.
  for (const Constraint& c : _constraints)
    output << c.value << "||" << c.slope << "||" << c.hasSlope << "||" << c.second << "||" << c.hasSecond
           << "\n";
}
