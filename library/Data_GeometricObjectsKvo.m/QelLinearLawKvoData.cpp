#include "library/LawKvo.m/Laws/QelLinearLawKvo.h"
#include "platform/framework/QelReport.h"
#include "platform/stream/QelKvoStream.h"

void QelLinearLawKvo::Stream(QelKvoStream& stream) const {
  QelKvoStreamImpl* const out = stream.GetImpl();
  if (!out) return QelKvonull();
  WriteBase(*out);
  out->WriteDouble(GetFirstValue(), "");
  out->WriteDouble(GetSecondValue(), "");
  out->WriteDouble(GetScaling(), "");
}

void QelLinearLawKvo::UnStream(QelListPtrQelIKvoObject&, QelKvoStream& stream) {
  QelKvoStreamImpl* const in = stream.GetImpl();
  if (!in) return QelKvonull();
  const std::vector<double> params = ReadTwoParams(*in);
  double values[2];
  in->ReadDouble(values, 2, "");
  ReadScaling(*in, "");
  Define(params, values[0], values[1]);
}
