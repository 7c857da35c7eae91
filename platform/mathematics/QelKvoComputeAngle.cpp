/*
 * Brings periodic parameters into one period and places a full period around given limits. The
 * other variants all end in the two ScaleSafe functions.
 */
#include "platform/mathematics/QelKvoComputeAngle.h"

#include "platform/mathematics/QelMathInterval.h"
#include "platform/mathematics/QelTolerance.h"

void QelKvoComputeAngleScaleSafe(const QelTolerance& tolerance, double value, double low, double period,
                                 double& out) {
  const double high = low + period;
  const double residue = QelMathInterval(low, high).PeriodicResidue(value, period);
  // With low 0, period 360 and a margin of 0.001, 359.9995 becomes 0 while 359.9 stays.
  out = residue >= high - tolerance.Margin(low, high) ? low : residue;
}

void QelKvoComputeAngleScaleOff(const QelTolerance&, double value, double low, double period, double& out) {
  // The margin comes from the default tolerance, whatever the caller passes.
  QelKvoComputeAngleScaleSafe(QelGetDefaultTolerance(), value, low, period, out);
}

void QelKvoComputeMaxAnglesScaleSafe(const QelTolerance& tolerance, double start, double end, double period,
                                     double& low, double& high) {
  const double room = period - (end - start);
  // Half the spare room goes before start: limits 10 and 100 with period 360 leave 270, so the
  // window runs from -125 to 235. Negative room also takes start.
  low = room <= tolerance.Margin(start, end) ? start : start - room / 2.0;
  high = low + period;
}

void QelKvoComputeMaxAnglesScaleOff(const QelTolerance& tolerance, double start, double end, double period,
                                    double& low, double& high) {
  QelKvoComputeMaxAnglesScaleSafe(tolerance, start, end, period, low, high);
}

void QelKvoComputeMaxAnglesDeprecated(const QelTolerance& tolerance, double start, double end, double period,
                                      double& low, double& high) {
  QelKvoComputeMaxAnglesScaleSafe(tolerance, start, end, period, low, high);
}
