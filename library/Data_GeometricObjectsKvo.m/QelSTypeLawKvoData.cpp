#include "library/LawKvo.m/Laws/QelSTypeLawKvo.h"
#include "platform/framework/QelReport.h"
#include "platform/stream/QelKvoStream.h"

void QelSTypeLawKvo::Stream(QelKvoStream& stream) const {
  QelKvoStreamImpl* const out = stream.GetImpl();
  if (!out) return QelKvonull();
  WriteBase(*out);
  out->WriteDouble(GetFirstValue(), "");
  out->WriteDouble(GetSecondValue(), "");
  out->WriteLong(_order1, "");
  out->WriteLong(_order2, "");
  out->WriteDouble(GetScaling(), "");
}

void QelSTypeLawKvo::UnStream(QelListPtrQelIKvoObject&, QelKvoStream& stream) {
  QelKvoStreamImpl* const in = stream.GetImpl();
  if (!in) return QelKvonull();
  const std::vector<double> params = ReadTwoParams(*in);
  double values[2];
  in->ReadDouble(values, 2, "");
  for (int* const order : {&_order1, &_order2}) {
    in->ReadLong(*order, "");
    in->CheckIndex(*order, 0, kMaxOrder, "");
  }
  ReadScaling(*in, "");
  Define(params, values[0], values[1]);
}
