/*
 * Exchanges a spline law column by column: the values at all parameters, then the slopes with
 * their flags, the joining of the ends, the scaling and, where present, the second derivatives.
 * Reading collects these in a copy and hands it to Define.
 */
#include <utility>

#include "library/LawKvo.m/Laws/QelSplineLawKvo.h"
#include "platform/stream/QelKvoStreamImpl.h"

void QelSplineLawKvo::Exchange(QelKvoStreamImpl& record) {
  const std::vector<double> params = ExchangeBase(record);
  Constraints constraints = _constraints;
  // The loops below run over the constraints, so there must be one for each parameter before the
  // first field.
  if (!record.IsWriting()) constraints.resize(params.size());
  // A derivative that isn't given is 0, whatever stands there.
  const auto exchangeGiven = [&](double Constraint::*derivative, bool Constraint::*isGiven) {
    for (Constraint& constraint : constraints) record.Field(constraint.*derivative, "Derivative");
    for (Constraint& constraint : constraints) {
      record.FieldAs<std::int32_t>(constraint.*isGiven, "IsGiven");
      if (!(constraint.*isGiven)) constraint.*derivative = 0.0;
    }
  };
  for (Constraint& constraint : constraints) record.Field(constraint.value, "Value");
  exchangeGiven(&Constraint::slope, &Constraint::hasSlope);
  bool areEndsJoined = _areEndsJoined;
  record.FieldAs<std::int32_t>(areEndsJoined, "AreEndsJoined");
  ExchangeScaling(record);
  // These stand behind the scaling, so a record can end without them.
  if (HasMore(record)) exchangeGiven(&Constraint::second, &Constraint::hasSecond);
  if (!record.IsWriting()) Define(params, std::move(constraints), areEndsJoined);
}
