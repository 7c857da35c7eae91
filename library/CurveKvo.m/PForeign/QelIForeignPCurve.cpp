/*
 * Hands callers of the interface the foreign data that the implementation holds.
 */
#include "platform/interfaces/QelIForeignPCurve.h"

#include "library/CurveKvo.m/PForeign/QelForeignPCurveKvo.h"

QelForeignPCurveData* QelIForeignPCurve::GetForeignData() const {
  return Impl<QelForeignPCurveKvo>().GetForeignData();
}
