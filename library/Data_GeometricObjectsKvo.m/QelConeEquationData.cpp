/*
 * Writes and reads the numbers of a cone's equation as ten doubles and a flag.
 */
#include <cmath>

#include "library/SurfaceKvo.m/Elementary/QelConeEquation.h"
#include "platform/framework/QelReport.h"
#include "platform/mathematics/QelMathStream.h"

// As with a cylinder, the record has room for the cosine and the sine that were last computed: always those
// of 0.

void QelConeEquation::Stream(QelMathStream& stream, const char*) const {
  StreamHead(stream, this, "ConeEquation");
  QelMathStreamImpl* const out = stream.GetImpl();
  if (!out) return;
  // Six coefficients come first, then two pairs of a parameter 0 and its cosine or sine. Reading
  // skips these four but must still fetch them to reach the flag.
  const double values[] = {
      _n.frequency,        _n.phase, _n.growth,          _n.amplitude, _n.slope, _n.constant, 0,
      std::cos(-_n.phase), 0,        std::sin(-_n.phase)};
  out->WriteDouble(values, 10, "");
  out->WriteUChar(_n.growth != 0 || _n.amplitude != 0 ? 1 : 0, "");
}

QelMathFunctionXY* QelConeEquation::UnStream(QelMathStream& stream, const QelTolerance& tolerance) {
  QelMathStreamImpl* const in = stream.GetImpl();
  if (!in) {
    QelKvonull();
    return nullptr;
  }
  double values[10];
  unsigned char isRadial;
  in->ReadDouble(values, 10, "");
  in->ReadUChar(isRadial, "");
  // Without the flag, growth and amplitude are taken as 0 whatever the record holds, so the
  // equation keeps just its slope and constant.
  const double across = isRadial ? 1 : 0;
  return new QelConeEquation(
      {values[0], values[1], across * values[2], across * values[3], values[4], values[5]}, &tolerance);
}
