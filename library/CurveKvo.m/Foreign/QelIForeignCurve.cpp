#include "platform/interfaces/QelIForeignCurve.h"

#include "library/CurveKvo.m/Foreign/QelForeignCurveKvo.h"

QelForeignCurveData* QelIForeignCurve::GetForeignData() const {
  return Impl<QelForeignCurveKvo>().GetForeignData();
}
