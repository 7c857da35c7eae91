#include "library/LawKvo.m/Laws/QelCompositeLawKvo.h"
#include "platform/framework/QelReport.h"
#include "platform/functions/QelMathPiecewiseX.h"
#include "platform/stream/QelKvoStream.h"

int QelCompositeLawKvo::_IsStreamable(int version, unsigned char& exact) const {
  return QelMathFunctionGeneral::IsStreamable(&GetShape(), version, exact);
}

void QelCompositeLawKvo::Stream(QelKvoStream& stream) const {
  QelKvoStreamImpl* const out = stream.GetImpl();
  if (!out) return QelKvonull();
  WriteBase(*out);
  QelMathFunctionGeneral::Stream(stream, &GetShape(), "PiecewiseX");
  out->WriteDouble(GetScaling(), "Scaling");
}

void QelCompositeLawKvo::UnStream(QelListPtrQelIKvoObject&, QelKvoStream& stream) {
  QelKvoStreamImpl* const in = stream.GetImpl();
  if (!in) return QelKvonull();
  const std::vector<double> params = ReadBase(*in);
  const std::unique_ptr<const QelMathFunctionX> function(
      QelMathFunctionGeneral::UnStreamX(stream, in->GetToleranceObject(), "PiecewiseX"));
  const auto* const piecewise = dynamic_cast<const QelMathPiecewiseX*>(function.get());
  if (!piecewise || piecewise->GetNumberOfPieces() + 1 != static_cast<int>(params.size())) ThrowBadRecord();
  ReadScaling(*in, "Scaling");
  Pieces pieces;
  for (int i = 0; i < piecewise->GetNumberOfPieces(); ++i)
    pieces.emplace_back(piecewise->GetFunction(i)->DeepDuplicate());
  SetShape(params, std::move(pieces));
}
