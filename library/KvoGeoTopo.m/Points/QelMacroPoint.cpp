/*
 * Passes the calls to the implementation object. NextPointOnSupport is just Next with a support,
 * and Contains looks at direct components only, because it leaves the recursive argument at its
 * default.
 */
#include "platform/interfaces/QelMacroPoint.h"

#include "library/KvoGeoTopo.m/Points/QelMacroPointKvo.h"

QelPoint* QelMacroPoint::Next(QelPoint* previous, QelGeometry* support) const {
  return Impl<QelMacroPointKvo>().Next(previous, support);
}

QelPoint* QelMacroPoint::Next(QelPoint* previous) const { return Impl<QelMacroPointKvo>().Next(previous); }

QelPoint* QelMacroPoint::NextPointOnSupport(QelPoint* previous, QelGeometry* support) const {
  return Next(previous, support);
}

QelPoint* QelMacroPoint::Append(QelPoint* point) { return Impl<QelMacroPointKvo>().Append(point); }

void QelMacroPoint::Remove(QelPoint* point) { Impl<QelMacroPointKvo>().Remove(point); }

bool QelMacroPoint::Contains(QelPoint* point) const { return Impl<QelMacroPointKvo>().Contains(point); }
