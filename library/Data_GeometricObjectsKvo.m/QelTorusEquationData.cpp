/*
 * Writes a torus equation as a head and eight doubles, and builds a new one from eight doubles.
 * Stream and UnStream share their order: the four numbers of the shape, then the four
 * coefficients.
 */
#include "library/SurfaceKvo.m/Elementary/QelTorusEquation.h"
#include "platform/framework/QelGeometricObjectsErrors.h"
#include "platform/framework/QelReport.h"
#include "platform/mathematics/QelMathStream.h"

void QelTorusEquation::Stream(QelMathStream& stream, const char*) const {
  StreamHead(stream, this, "TorusEquation");
  QelMathStreamImpl* const out = stream.GetImpl();
  if (!out) return;
  const double values[] = {_shape.major, _shape.minor, _shape.scaleU, _shape.scaleV, _a, _b, _c, _constant};
  out->WriteDouble(values, 8, "");
}

// Starts at the numbers, without reading the head that Stream writes. Returns null when the stream
// has no implementation.
QelMathFunctionXY* QelTorusEquation::UnStream(QelMathStream& stream, const QelTolerance& tolerance) {
  QelMathStreamImpl* const in = stream.GetImpl();
  if (!in) {
    QelKvonull();
    return nullptr;
  }
  double values[8];
  in->ReadDouble(values, 8, "");
  const Shape shape{values[0], values[1], values[2], values[3]};
  // The shape's numbers must be above 0, and NaN fails too; the coefficients are taken as they
  // come.
  if (!(shape.major > 0 && shape.minor > 0 && shape.scaleU > 0 && shape.scaleV > 0))
    QelGeoObIntError(4, "GeoObIntInvalidParameterValue").Throw("QelTorusEquation", __LINE__);
  return new QelTorusEquation(shape, values[4], values[5], values[6], values[7], &tolerance);
}
