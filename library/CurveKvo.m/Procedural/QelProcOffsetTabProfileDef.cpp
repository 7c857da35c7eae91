/*
 * Holds the direction of a profile offset: hands it to the offset, moves it with the geometry, and
 * writes and reads it after the common data, in the same order both ways.
 */
#include "platform/interfaces/QelProcOffsetTabProfileDef.h"

#include "platform/framework/QelReport.h"
#include "platform/interfaces/QelProfileOffset.h"
#include "platform/mathematics/QelMathTransformation.h"
#include "platform/stream/QelKvoStream.h"

void QelProcOffsetTabProfileDef::GetRule(QelProfileOffset& offset) const { offset.Vector = _direction; }

bool QelProcOffsetTabProfileDef::MoveRule(const QelMathTransformation& transformation, double ratio) {
  // Dividing by ratio takes the map's growth out again: doubled lengths with a ratio of 2 leave
  // the length unchanged.
  _direction = transformation * _direction / ratio;
  return true;
}

void QelProcOffsetTabProfileDef::Stream(QelKvoStream& stream) const {
  QelKvoStreamImpl* const out = stream.GetImpl();
  if (!out) return QelKvonull();
  WriteCommon(*out);
  out->WriteVector(_direction, "Direction");
}

void QelProcOffsetTabProfileDef::UnStream(QelKvoStream& stream) {
  QelKvoStreamImpl* const in = stream.GetImpl();
  if (!in) return QelKvonull();
  ReadCommon(*in);
  in->ReadVector(_direction, "Direction");
}
