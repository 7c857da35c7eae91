/*
 * Streams the equation of a generic fillet as a version, the extent and four guide functions, with
 * a check mark before, between and after the functions. Only Blend weights are streamable, so
 * UnStream can rebuild the weights from the extent alone. Both directions must keep the order a,
 * b, centre, opening.
 */
#include <cmath>

#include "library/SurfaceKvo.m/GenericFillet/QelGenericFilletEquation.h"
#include "platform/framework/QelReport.h"
#include "platform/mathematics/QelMathStream.h"

namespace {

constexpr int kFirstVersion = 1670;  // of streams that can hold the record
// Before, between and after the four functions: tells a record that got out of step.
constexpr std::int16_t kMark = 1515, kVersion = 1;

void ReadMark(QelMathStreamImpl& in) {
  std::int16_t mark = 0;
  in.ReadShort(mark, "CheckValue");
  // Equal lower and upper bounds let just the mark itself pass.
  in.CheckIndex(mark, kMark, kMark, "CheckValue");
}

}  // namespace

int QelGenericFilletEquation::_IsStreamable(int version, unsigned char& exact) const {
  // Set first, because the conditions below can fail before the base class has given exact a
  // value.
  exact = 0;
  return version >= kFirstVersion && GetWeights().rule == QelArcWeights::Blend &&
         QelArcSweepFunctionXY::_IsStreamable(version, exact);
}

void QelGenericFilletEquation::Stream(QelMathStream& stream, const char*) const {
  StreamHead(stream, this, "GenericFilletEquation");
  QelMathStreamImpl* const out = stream.GetImpl();
  if (!out) return;  // reported
  out->WriteShort(kVersion, "GenericFilletEquationStreamVersion");
  out->WriteDouble(GetWeights().extent, "R");
  out->WriteShort(kMark, "CheckValue");
  const Guides& guides = GetGuides();
  for (const auto& function : {guides.a, guides.b, guides.centre, guides.opening}) {
    QelMathFunctionGeneral::Stream(stream, function.get(), "");
    out->WriteShort(kMark, "CheckValue");
  }
}

QelMathFunctionXY* QelGenericFilletEquation::UnStream(QelMathStream& stream, const QelTolerance& tolerance) {
  QelMathStreamImpl* const in = stream.GetImpl();
  if (!in) return QelNoObject();
  std::int16_t version = 0;
  double extent = 0;
  in->ReadShort(version, "GenericFilletEquationStreamVersion");
  in->ReadDouble(extent, "R");
  // The negated test also refuses NaN. An extent such as 1e-310 is positive, but its inverse
  // overflows, so it is refused too.
  if (!(extent > 0 && std::isfinite(1 / extent))) in->ThrowBadValue("R");
  ReadMark(*in);
  Guides guides;
  for (auto* const function : {&guides.a, &guides.b, &guides.centre, &guides.opening}) {
    // The guide owns its function at once, so those already read are released if a later one
    // fails.
    function->reset(QelMathFunctionGeneral::UnStreamX(stream, tolerance, ""));
    if (!*function) in->ThrowBadValue("Function");
    ReadMark(*in);
  }
  return new QelGenericFilletEquation(guides, {QelArcWeights::Blend, extent}, tolerance);
}
