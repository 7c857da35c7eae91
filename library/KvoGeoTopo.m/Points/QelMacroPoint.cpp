#include "platform/interfaces/QelMacroPoint.h"

#include "library/QelGeometricObjectsKvo.m/Factory/QelUnavailable.h"

QelPoint* QelMacroPoint::Next(QelPoint* previous, QelGeometry* support) const {
  QelUnavailable("QelMacroPoint::Next", previous, support);
}

QelPoint* QelMacroPoint::Next(QelPoint* previous) const { QelUnavailable("QelMacroPoint::Next", previous); }

QelPoint* QelMacroPoint::NextPointOnSupport(QelPoint* previous, QelGeometry* support) const {
  return Next(previous, support);
}

QelPoint* QelMacroPoint::Append(QelPoint* point) { QelUnavailable("QelMacroPoint::Append", point); }

void QelMacroPoint::Remove(QelPoint* point) { QelUnavailable("QelMacroPoint::Remove", point); }

bool QelMacroPoint::Contains(QelPoint* point) const { QelUnavailable("QelMacroPoint::Contains", point); }
