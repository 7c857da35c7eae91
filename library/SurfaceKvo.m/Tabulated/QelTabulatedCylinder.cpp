/*
 * Passes the public interface of the tabulated cylinder on to QelTabulatedCylinderKvo, without
 * state of its own. Starts and ends are lengths along the direction here; the implementation turns
 * them into values of v. Directions go out as QelMathDirection, although the vector behind them
 * can have another length than 1.
 */
#include "platform/interfaces/QelTabulatedCylinder.h"

#include "library/SurfaceKvo.m/Tabulated/QelTabulatedCylinderKvo.h"
#include "platform/mathematics/QelMathDirection.h"

QelCurve* QelTabulatedCylinder::GetCurve(QelCrvLimits& limits) const {
  const auto& implementation = Impl<QelTabulatedCylinderKvo>();
  // The surface's current limits brought onto the profile, to go with the curve that is returned.
  implementation.GetProfileLimits(implementation.GetLimits(), limits);
  return implementation.GetProfileCurve();
}

QelCurve* QelTabulatedCylinder::GetProfileCurve() const {
  return Impl<QelTabulatedCylinderKvo>().GetProfileCurve();
}

void QelTabulatedCylinder::GetCurveLimits(QelCrvLimits& limits) const {
  Impl<QelTabulatedCylinderKvo>().GetULimits(limits);
}

QelMathDirection QelTabulatedCylinder::GetDirection() const {
  return QelMathDirection(Impl<QelTabulatedCylinderKvo>().GetDirection());
}

void QelTabulatedCylinder::GetDirection(QelMathDirection& direction) const { direction = GetDirection(); }

double QelTabulatedCylinder::GetStart() const { return Impl<QelTabulatedCylinderKvo>().GetStart(); }

double QelTabulatedCylinder::GetEnd() const { return Impl<QelTabulatedCylinderKvo>().GetEnd(); }

// The lengths are divided by the norm of the stored direction where the surface is already
// inserted.
void QelTabulatedCylinder::Set(QelCurve* profile, const QelCrvLimits& limits,
                               const QelMathDirection& direction, double start, double end) {
  Impl<QelTabulatedCylinderKvo>().Set(profile, limits, direction, start, end);
}

void QelTabulatedCylinder::UpdateOptionalData() { Impl<QelTabulatedCylinderKvo>().UpdateOptData(); }

// The range in v is kept, and setting the profile that is already there changes nothing.
void QelTabulatedCylinder::SetCurve(QelCurve* profile) { Impl<QelTabulatedCylinderKvo>().SetCurve(profile); }

void QelTabulatedCylinder::SetDirection(const QelMathDirection& direction) {
  Impl<QelTabulatedCylinderKvo>().SetDirection(direction);
}

void QelTabulatedCylinder::SetStart(double start) { Impl<QelTabulatedCylinderKvo>().SetStart(start); }

void QelTabulatedCylinder::SetEnd(double end) { Impl<QelTabulatedCylinderKvo>().SetEnd(end); }
