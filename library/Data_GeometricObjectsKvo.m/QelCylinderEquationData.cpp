#include <cmath>

#include "library/SurfaceKvo.m/Elementary/QelCylinderEquation.h"
#include "platform/framework/QelReport.h"
#include "platform/mathematics/QelMathStream.h"

// The record has room for the cosine and the sine that were last computed, each after its parameter. They are
// always those of 0, so that a file doesn't depend on what was evaluated before.

void QelCylinderEquation::Stream(QelMathStream& stream, const char*) const {
  StreamHead(stream, this, "PolynomXY");
  QelMathStreamImpl* const out = stream.GetImpl();
  if (!out) return;
  const double values[] = {_phase, _amplitude,        _frequency, _constant,        _slope,
                           0,      std::cos(-_phase), 0,          std::sin(-_phase)};
  out->WriteDouble(values, 9, "");
}

QelMathFunctionXY* QelCylinderEquation::UnStream(QelMathStream& stream, const QelTolerance& tolerance) {
  QelMathStreamImpl* const in = stream.GetImpl();
  if (!in) {
    QelKvonull();
    return nullptr;
  }
  double values[9];
  in->ReadDouble(values, 9, "");
  auto* const equation = new QelCylinderEquation(0, 0, values[3], values[2], values[4], &tolerance);
  equation->_phase = values[0];
  equation->_amplitude = values[1];
  return equation;
}
