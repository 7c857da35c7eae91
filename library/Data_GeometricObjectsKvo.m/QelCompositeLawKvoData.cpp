/*
 * Reads and writes a law made of pieces: the base's parameters, one piecewise function, then the
 * scaling. Reading takes the function apart again and sets the shape from copies of its pieces.
 */
#include "library/LawKvo.m/Laws/QelCompositeLawKvo.h"
#include "platform/functions/QelMathPiecewiseX.h"
#include "platform/stream/QelKvoStream.h"

int QelCompositeLawKvo::_IsStreamable(int version, unsigned char& exact) const {
  return QelMathFunctionGeneral::IsStreamable(&GetShape(), version, exact);
}

void QelCompositeLawKvo::Exchange(QelKvoStreamImpl& record) {
  const std::vector<double> params = ExchangeBase(record);
  std::unique_ptr<const QelMathFunctionX> read;
  if (record.IsWriting())
    QelMathFunctionGeneral::Stream(record.GetStream(), &GetShape(), "PiecewiseX");
  else
    read.reset(
        QelMathFunctionGeneral::UnStreamX(record.GetStream(), record.GetToleranceObject(), "PiecewiseX"));
  ExchangeScaling(record);
  if (record.IsWriting()) return;

  const auto* const piecewise = dynamic_cast<const QelMathPiecewiseX*>(read.get());
  // Each piece lies between two parameters, so 3 pieces need 4 of them. Another kind of function
  // is refused as well.
  if (!piecewise || piecewise->GetNumberOfPieces() + 1 != static_cast<int>(params.size()))
    RefuseRecord("PiecewiseX");
  Pieces pieces;
  pieces.reserve(params.size());  // so that no copy is lost when memory runs out
  // Duplicated because the function that was read is deleted on return.
  for (int i = 0; i < piecewise->GetNumberOfPieces(); ++i)
    pieces.emplace_back(piecewise->GetFunction(i)->DeepDuplicate());
  SetShape(params, std::move(pieces));
}
