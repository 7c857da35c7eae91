/*
 * Exchanges a circle in the parameter plane: support, centre, then the numbers of Record, which
 * FinishExchange checks and stores. The incremental reader goes through the same centre and Record
 * code to get at the limits alone, without storing anything in the circle, so both paths stay in
 * step when the layout changes.
 */
#include "library/CurveKvo.m/PConics/QelPCircleKvo.h"
#include "library/SurfaceKvo.m/Surfaces/QelSurfaceKvo.h"
#include "platform/framework/QelReport.h"
#include "platform/interfaces/QelPlane.h"
#include "platform/stream/LimitCompactInfo.h"
#include "platform/stream/QelKvoStreamImpl.h"

namespace {

// A plane has one patch, which a compact record needn't tell.
bool HasPatches(const QelKvoStreamImpl& stream, const QelIKvoObject* support) {
  return !(stream.GetOptions() & QelOptionCompactElementary) || !support->IsATypeOf(QelPlane::TypeCode);
}

}  // namespace

// The numbers of a circle, as they stand one after another.
struct QelPCircleKvo::Record {
  double radius = 0, start = 0, end = 0, unit = 1;

  void Exchange(QelKvoStreamImpl& record) {
    record.Field(radius, "Radius");
    record.Field(start, "Start");
    record.Field(end, "End");
    // A compact record spends a byte on whether the unit is 1 and then leaves the unit out.
    // Otherwise the flag is forced off, so that the unit is stored even when it is 1.
    bool isOne = unit == 1;
    if (record.GetOptions() & QelOptionCompactElementary)
      record.FieldAs<unsigned char>(isOne, "InfoUnit");
    else
      isOne = false;
    record.FieldUnless(isOne, 1, unit, "Unit");
  }
};

void QelPCircleKvo::Exchange(QelKvoStreamImpl& record) {
  ExchangeSupport(record);
  const QelMathVector2D center =
      ExchangeCenter(record, Surface(), GetCenter(), HasPatches(record, GetSupport()));
  Record circle{GetRadius(), _start, _end, GetTurn().GetUnit()};
  circle.Exchange(record);
  FinishExchange(record, {center, circle.radius, circle.radius, 0}, circle.start, circle.end, circle.unit);
}

void QelPCircleKvo::SpecificUnstreamLimitsForIncrementalStream(QelKvoStreamImpl* stream,
                                                               QelListPtrQelIKvoObject& links,
                                                               LimitCompactInfo& limits) {
  if (!stream || links.Size() == 0) return QelKvonull();
  QelIKvoObject* const support = links[1];
  if (!QelKvoValidObject(support, QelSurface::TypeCode)) return QelKvonull();
  // The result is dropped; the call moves the stream past the centre to the radius and the limits.
  ExchangeCenter(*stream, QelImplOf<const QelSurfaceKvo>(*support), QelSurParam(),
                 HasPatches(*stream, support));
  Record record;
  record.Exchange(*stream);
  limits = {{record.start, record.end}, {1, 1}};
}
