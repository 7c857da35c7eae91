/*
 * Writes the five coefficients of the equation as one block and builds a new equation from such a
 * block.
 */
#include "library/SurfaceKvo.m/Elementary/QelPolarSphereEquation.h"
#include "platform/framework/QelReport.h"
#include "platform/mathematics/QelMathStream.h"

void QelPolarSphereEquation::Stream(QelMathStream& stream, const char*) const {
  StreamHead(stream, this, "PolarSphereEquation");
  QelMathStreamImpl* const out = stream.GetImpl();
  if (!out) return;
  // UnStream passes the numbers to the constructor by position, so both orders have to change
  // together.
  const double values[] = {_constant, _a, _b, _c, _k};
  out->WriteDouble(values, 5, "");
}

// The caller receives a newly allocated object, or null without a stream implementation.
QelMathFunctionXY* QelPolarSphereEquation::UnStream(QelMathStream& stream, const QelTolerance& tolerance) {
  QelMathStreamImpl* const in = stream.GetImpl();
  if (!in) {
    QelKvonull();
    return nullptr;
  }
  double values[5];
  in->ReadDouble(values, 5, "");
  return new QelPolarSphereEquation(values[0], values[1], values[2], values[3], values[4], &tolerance);
}
