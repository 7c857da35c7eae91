/*
 * Exchanges a curve on a surface that is made from another one by a 2D transformation. Support,
 * source, limits and shifts come first, the transformation last.
 */
#include "library/CurveKvo.m/PTransformed/QelNonLinearTransfoPCurveKvo.h"
#include "platform/framework/QelReport.h"
#include "platform/stream/QelKvoStream.h"

// The transformation alone decides; without one the curve can't be streamed.
int QelNonLinearTransfoPCurveKvo::_IsStreamable(int version, unsigned char& exact) const {
  exact = 1;
  if (_transformation) return _transformation->IsStreamable(version, exact);
  QelKvonull();
  return exact = 0;
}

void QelNonLinearTransfoPCurveKvo::Exchange(QelKvoStreamImpl& record) {
  ExchangeSupport(record);
  QelPCurve* source = GetReference();
  record.PlainLink(source, "SrcPCrv");
  if (!source) RefuseRecord("SrcPCrv");
  record.Field(_start, "LowLimit");
  record.Field(_end, "HighLimit");
  record.Field(_shift[0], "ShiftU");
  record.Field(_shift[1], "ShiftV");
  if (record.IsWriting())
    return QelMathNonLinearTransformation2D::Stream(record.GetStream(), _transformation.get(), "Transfo");

  QelMathNonLinearTransformation2D* transformation = nullptr;
  QelMathNonLinearTransformation2D::UnStream(record.GetStream(), transformation, GetToleranceObject(),
                                             "Transfo");
  // The curve owns the transformation from here on.
  _transformation.reset(transformation);
  if (!transformation) RefuseRecord("Transfo");
  // Stands last, so that the source is subscribed to only once a transformation has been read.
  SubscribeToReference(source);
}
