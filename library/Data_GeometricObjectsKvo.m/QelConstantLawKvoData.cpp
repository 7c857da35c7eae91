#include "library/LawKvo.m/Laws/QelConstantLawKvo.h"
#include "platform/framework/QelReport.h"
#include "platform/stream/QelKvoStream.h"

void QelConstantLawKvo::Stream(QelKvoStream& stream) const {
  QelKvoStreamImpl* const out = stream.GetImpl();
  if (!out) return QelKvonull();
  WriteBase(*out);
  out->WriteDouble(GetValue(), "");
  out->WriteDouble(GetScaling(), "");
}

void QelConstantLawKvo::UnStream(QelListPtrQelIKvoObject&, QelKvoStream& stream) {
  QelKvoStreamImpl* const in = stream.GetImpl();
  if (!in) return QelKvonull();
  const std::vector<double> params = ReadTwoParams(*in);
  double value;
  in->ReadDouble(value, "");
  ReadScaling(*in, "");
  Define(params, value, value);
}
