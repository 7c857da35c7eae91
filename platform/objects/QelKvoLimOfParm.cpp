/*
 * Writes the ranges of curves and surfaces as text, and hands back the object of a record as a
 * general interface.
 */
#include "platform/objects/QelKvoLimOfParm.h"

#include "platform/framework/QelKvoOutput.h"
#include "platform/interfaces/QelCurve.h"
#include "platform/interfaces/QelSurface.h"

namespace {
void DumpRange(const QelMathInterval& range, QelKvoOutput& output) {
  output << "[ " << range.GetLow() << " , " << range.GetHigh() << " ]";
}
}  // namespace

QelKvoLimOfParm::~QelKvoLimOfParm() = default;

// The conversion to the base class needs the full definition of QelCurve, which the header just
// declares.
QelIKvoObject* QelKvoLimOfParmCurve::GetObject() const { return _curve; }

void QelKvoLimOfParmCurve::Dump(const QelCrvLimits& limits, QelKvoOutput& output, int) {
  DumpRange(limits.GetRange(), output);
}

QelIKvoObject* QelKvoLimOfParmSurface::GetObject() const { return _surface; }

// The form is "[ u0 , u1 ] [ v0 , v1 ]", with one space between the two ranges.
void QelKvoLimOfParmSurface::Dump(const QelSurLimits& limits, QelKvoOutput& output, int) {
  DumpRange(limits.GetRangeU(), output);
  output << " ";
  DumpRange(limits.GetRangeV(), output);
}
