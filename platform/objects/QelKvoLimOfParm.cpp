#include "platform/objects/QelKvoLimOfParm.h"

#include "platform/framework/QelKvoOutput.h"
#include "platform/interfaces/QelCurve.h"
#include "platform/interfaces/QelSurface.h"

namespace {
void DumpRange(double low, double high, QelKvoOutput& output) {
  output << "[ " << low << " , " << high << " ]";
}
}  // namespace

QelKvoLimOfParm::~QelKvoLimOfParm() = default;

QelIKvoObject* QelKvoLimOfParmCurve::GetObject() const { return _curve; }

void QelKvoLimOfParmCurve::Dump(const QelCrvLimits& limits, QelKvoOutput& output, int) {
  const auto [low, high] = limits.GetExtremities();
  DumpRange(low, high, output);
}

QelIKvoObject* QelKvoLimOfParmSurface::GetObject() const { return _surface; }

void QelKvoLimOfParmSurface::Dump(const QelSurLimits& limits, QelKvoOutput& output, int) {
  const auto [u0, v0, u1, v1] = limits.GetExtremities();
  DumpRange(u0, u1, output);
  output << " ";
  DumpRange(v0, v1, output);
}
