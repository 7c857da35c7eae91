/*
 * Keeps the single function of a law in step with its two end values. Set checks its input, then
 * uses Define alone while the law isn't inserted, and Change afterwards, which also tells the
 * users and puts shape and values back if one can't follow.
 */
#include "library/LawKvo.m/Laws/QelOneArcLawKvo.h"

#include <algorithm>

#include "library/Shared.m/Creation/QelCreationChecks.h"
#include "platform/functions/QelMathFunctionX.h"

// --- Set-up

QelLawKvo::Shape QelOneArcLawKvo::Define(const std::vector<double>& params, double v1, double v2) {
  Pieces pieces;
  pieces.push_back(MakePiece(params[1] - params[0], v1, v2));
  Shape former = SetShape(params, std::move(pieces));
  // Stored only once the new shape is in place: an exception from MakePiece or SetShape leaves the
  // former values.
  _value1 = v1;
  _value2 = v2;
  return former;
}

void QelOneArcLawKvo::Change(const std::vector<double>& params, double v1, double v2) {
  const double former1 = _value1, former2 = _value2;
  Shape formerShape = Define(params, v1, v2);
  TellUsersOrUndo([&] {
    SwapShape(formerShape);
    _value1 = former1;
    _value2 = former2;
  });
}

void QelOneArcLawKvo::Set(double t1, double v1, double t2, double v2) {
  QelCheckNumber(t1, "First Parameter");
  QelCheckNumber(t2, "Second Parameter");
  QelCheckNumber(v1, "First Value");
  QelCheckNumber(v2, "Second Value");
  CheckNewParameters({t1, t2}, IsInserted());
  if (IsInserted())
    Change({t1, t2}, v1, v2);
  else
    Define({t1, t2}, v1, v2);
}

void QelOneArcLawKvo::GetDefinition(double& t1, double& v1, double& t2, double& v2) const {
  GetDomain(t1, t2);
  v1 = _value1;
  v2 = _value2;
}

void QelOneArcLawKvo::Stretch(const std::vector<double>& params, double factor) {
  // Run backwards, a law from 2 to 5 becomes one from 5 to 2. Only the factor's sign counts here,
  // as the new length comes from the parameters.
  factor < 0 ? Change(params, _value2, _value1) : Change(params, _value1, _value2);
}

// --- Evaluation

void QelOneArcLawKvo::GetMinMax(double& min, double& max) const {
  min = GetScaling() * std::min(_value1, _value2);
  max = GetScaling() * std::max(_value1, _value2);
}

// --- Copies

void QelOneArcLawKvo::CopyDefinition(const QelLawKvo& other) {
  const auto& law = static_cast<const QelOneArcLawKvo&>(other);
  _value1 = law._value1;
  _value2 = law._value2;
}
