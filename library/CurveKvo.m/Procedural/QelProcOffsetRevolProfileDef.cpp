/*
 * Supplies the offset rule for the profile of a revolution surface from its axis and a vector,
 * where a zero vector means that there is no plane.
 */
#include "platform/interfaces/QelProcOffsetRevolProfileDef.h"

#include "platform/framework/QelReport.h"
#include "platform/interfaces/QelProfileOffset.h"
#include "platform/mathematics/QelMathTransformation.h"
#include "platform/stream/QelKvoStream.h"

void QelProcOffsetRevolProfileDef::GetRule(QelProfileOffset& offset) const {
  QelMathVector first, second;
  // Of the three directions only the last goes into the rule; the radius is left to the caller.
  _axis.GetDirections(first, second, offset.Axis);
  offset.Origin = _axis.GetOrigin();
  offset.Vector = _vector;
}

void QelProcOffsetRevolProfileDef::SetPlane(const QelMathVector& vector, double radius) {
  _vector = vector;
  SetOffsetRadius(radius);
}

// Without a plane the normal is made of the moved curve and the moved axis alone, and turns with them.
bool QelProcOffsetRevolProfileDef::MoveRule(const QelMathTransformation& transformation, double ratio) {
  _axis = transformation * _axis;
  // Dividing by the ratio keeps the length: a similitude of ratio 2 would make a unit vector 2
  // long.
  _vector = transformation * _vector / ratio;
  return _vector.SquareNorm() > 0;
}

void QelProcOffsetRevolProfileDef::Stream(QelKvoStream& stream) const {
  QelKvoStreamImpl* const out = stream.GetImpl();
  if (!out) return QelKvonull();
  // The common values come first, and UnStream relies on the same order.
  WriteCommon(*out);
  out->WriteVector(_vector, "Vector");
  out->WriteAxis(_axis, "Axis");
}

void QelProcOffsetRevolProfileDef::UnStream(QelKvoStream& stream) {
  QelKvoStreamImpl* const in = stream.GetImpl();
  if (!in) return QelKvonull();
  ReadCommon(*in);
  in->ReadVector(_vector, "Vector");
  in->ReadAxis(_axis, "Axis");
}
