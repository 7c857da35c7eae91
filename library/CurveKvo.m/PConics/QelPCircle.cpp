#include "platform/interfaces/QelPCircle.h"

#include "library/QelGeometricObjectsKvo.m/Factory/QelUnavailable.h"
#include "platform/objects/QelSurParam.h"

double QelPCircle::GetRadius() const { QelUnavailable("QelPCircle::GetRadius"); }

QelSurParam QelPCircle::GetCenter() const {
  QelSurParam result;
  GetCenter(result);
  return result;
}

void QelPCircle::GetCenter(QelSurParam& param) const { QelUnavailable("QelPCircle::GetCenter", param); }

double QelPCircle::GetStartAngle() const { QelUnavailable("QelPCircle::GetStartAngle"); }

double QelPCircle::GetEndAngle() const { QelUnavailable("QelPCircle::GetEndAngle"); }

void QelPCircle::Set(double radius, const QelSurParam& center, double startAngle, double endAngle,
                     QelSurface* support) {
  QelUnavailable("QelPCircle::Set", radius, center, startAngle, endAngle, support);
}

void QelPCircle::SetRadius(double radius) { QelUnavailable("QelPCircle::SetRadius", radius); }

void QelPCircle::SetCenter(const QelSurParam& center) { QelUnavailable("QelPCircle::SetCenter", center); }
