#include <utility>

#include "library/LawKvo.m/Laws/QelSplineLawKvo.h"
#include "platform/framework/QelReport.h"
#include "platform/stream/QelKvoStream.h"

void QelSplineLawKvo::Stream(QelKvoStream& stream) const {
  QelKvoStreamImpl* const out = stream.GetImpl();
  if (!out) return QelKvonull();
  WriteBase(*out);
  for (const Constraint& constraint : _constraints) out->WriteDouble(constraint.value, "");
  for (const Constraint& constraint : _constraints) out->WriteDouble(constraint.slope, "");
  for (const Constraint& constraint : _constraints) out->WriteLong(constraint.hasSlope, "");
  out->WriteLong(_areEndsJoined, "");
  out->WriteDouble(GetScaling(), "");
  for (const Constraint& constraint : _constraints) out->WriteDouble(constraint.second, "");
  for (const Constraint& constraint : _constraints) out->WriteLong(constraint.hasSecond, "");
}

void QelSplineLawKvo::UnStream(QelListPtrQelIKvoObject&, QelKvoStream& stream) {
  QelKvoStreamImpl* const in = stream.GetImpl();
  if (!in) return QelKvonull();
  const std::vector<double> params = ReadBase(*in);
  Constraints constraints(params.size());
  // A derivative that isn't given is 0, whatever stands there.
  const auto readGiven = [&](double Constraint::*derivative, bool Constraint::*isGiven) {
    for (Constraint& constraint : constraints) in->ReadDouble(constraint.*derivative, "");
    for (Constraint& constraint : constraints) {
      int flag = 0;
      in->ReadLong(flag, "");
      constraint.*isGiven = flag != 0;
      if (flag == 0) constraint.*derivative = 0.0;
    }
  };
  for (Constraint& constraint : constraints) in->ReadDouble(constraint.value, "");
  readGiven(&Constraint::slope, &Constraint::hasSlope);
  int joined = 0;
  in->ReadLong(joined, "");
  ReadScaling(*in, "");
  if (!IsLeftOut(*in)) readGiven(&Constraint::second, &Constraint::hasSecond);
  Define(params, std::move(constraints), joined != 0);
}
