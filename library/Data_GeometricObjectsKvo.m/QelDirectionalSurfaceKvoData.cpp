/*
 * Reads and writes a directional surface: links to the held surface and the contact curve, then
 * four numbers.
 */
#include <cmath>

#include "library/SurfaceKvo.m/Directional/QelDirectionalSurfaceKvo.h"
#include "platform/interfaces/QelPCurve.h"
#include "platform/stream/QelKvoStreamImpl.h"

void QelDirectionalSurfaceKvo::Exchange(QelKvoStreamImpl& record) {
  // Links go through locals, as HoldWith needs the old contact along with the new one. It is
  // called last, after all checks.
  QelSurface* held = GetHeld();
  QelPCurve* contact = _contact;
  record.PlainLink(held, "DirectionalSurface");
  record.PlainLink(contact, "Contact");
  record.Field(_length, "Length");
  record.Field(_angle, "Angle");
  record.Field(_start, "Start");
  record.Field(_end, "End");
  if (record.IsWriting()) return;
  if (!GetImplKvo(held)) RefuseRecord("DirectionalSurface");
  if (!GetImplKvo(contact)) RefuseRecord("Contact");
  for (const double value : {_length, _angle, _start, _end}) {
    if (!std::isfinite(value)) RefuseRecord("Interval");
  }
  HoldWith(held, _contact, contact, QelKvoTrimSubscription);
}
