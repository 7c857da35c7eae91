// What the records of laws have in common.
#include <algorithm>
#include <functional>

#include "library/LawKvo.m/Laws/QelLawKvo.h"
#include "platform/framework/QelGeometricObjectsErrors.h"
#include "platform/stream/QelKvoStreamImpl.h"

namespace {

constexpr int kComplete = 1007, kWithScaleOption = 1130;  // stream versions

}  // namespace

// Laws can be written exactly in any version.
int QelLawKvo::_IsStreamable(int, unsigned char& exact) const {
  exact = 1;
  return 1;
}

// Exchanges the part that stands first in the record of a law and returns the parameters, since
// the law itself has to be defined with them by the caller.
std::vector<double> QelLawKvo::ExchangeBase(QelKvoStreamImpl& record) {
  std::vector<double> params;
  if (record.IsWriting()) params = GetParams();
  int count = static_cast<int>(params.size());
  record.Field(count, "NumberOfConstraints");
  record.Fields(params, count, "Params");
  record.FieldAs<std::int32_t>(_isPeriodic, "IsPeriodic");
  int state = _scaleOptionState, option[] = {_xPower, _fPower, _reviewLevel};
  if (record.GetVersion() >= kWithScaleOption) {
    record.Field(state, "ScaleOption");
    // State 0 means that no option follows, so the three numbers are left out.
    if (state != 0) record.Fields(option, 3, "ScaleOption");
  }
  if (record.IsWriting()) return params;

  // Finds the first neighbours that don't grow: 0, 1, 1 is refused because of the equal pair.
  const bool isGrowing =
      std::adjacent_find(params.begin(), params.end(), std::greater_equal<>()) == params.end();
  if (count < 2 || !isGrowing || (HasAlwaysOneArc() && count != 2)) RefuseRecord("Params");
  if (state == 0) return params;
  try {
    // What this refuses as bad input is reported as a bad record instead.
    StoreScaleOption(option[0], option[1], option[2]);
  } catch (const QelGeometricObjectsInputError&) {
    RefuseRecord("ScaleOption");
  }
  return params;
}

// Before version 1007 only the bytes left tell whether a scaling follows.
bool QelLawKvo::HasMore(const QelKvoStreamImpl& record) {
  return record.GetVersion() >= kComplete || record.HasMore(sizeof(double));
}

void QelLawKvo::ExchangeScaling(QelKvoStreamImpl& record) {
  if (HasMore(record)) record.Field(_scaling, "Scaling");
}
