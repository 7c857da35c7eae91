/*
 * Fits the common conic to the circle: both half axes are the radius, so set-up and changes of
 * size run through the conic's Define and ChangeAxes once the circle's own checks have passed. The
 * mathematical curve and the dump read the conic's data back.
 */
#include "library/CurveKvo.m/Conics/QelCircleKvo.h"

#include "library/Shared.m/QelGeometryClass.h"
#include "platform/mathematics/QelMathCircle.h"
#include "platform/mathematics/QelMathOutput.h"

QEL_KVO_CLASS_ENTRY(QelCircle, QelCircleKvo)

// --- Set-up

void QelCircleKvo::Set(double radius, const QelMathPlane& plane, double startAngle, double endAngle) {
  QelCheckCircle(radius, plane, startAngle, endAngle);
  Define(plane, radius, radius, startAngle, endAngle);
}

void QelCircleKvo::SetRadius(double radius) {
  QelCheckPositive(radius, "Radius");
  // The ends keep their angles, so the arc grows: a quarter of radius 10 becomes one of radius 20,
  // twice as long.
  ChangeAxes(radius, radius);
}

// --- Limits and evaluation

void QelCircleKvo::SetLimits(const QelCrvLimits& limits) {
  SetLimitsWithin(limits, "Start Limit Angle", "End Limit Angle");
}

QelMathCurve* QelCircleKvo::GetMathCurve() const {
  return new QelMathCircle(GetCenter(), GetU(), GetV(), GetRadius(), GetTurn().GetAngularSpeed(), 0.0);
}

// --- Dump

void QelCircleKvo::Dump(QelKvoOutput& output) const {
  const auto dumpEnd = [&output](double angle, double param) {
    // With radius 10 and unit 1, parameter 10 is 1 rad, about 57.3 degrees.
    output << angle << "=" << angle * 180 / QelPI << "deg (parameter " << param << ") ";
  };
  output << " Dump Circle values :\n"
         << " ____________________\n"
         << " Center is  " << GetCenter() << "\n"
         << " VectorU is " << GetU() << "\n"
         << " VectorV is " << GetV() << "\n"
         << " Parametrization unit is " << GetTurn().GetUnit() << "\n"
         << " Radius is  " << GetRadius() << "\n"
         << " Angle Going from ";
  dumpEnd(GetStartAngle(), _start);
  output << " to ";
  dumpEnd(GetEndAngle(), _end);
  output << "\n";
}
