#include "library/SurfaceKvo.m/SpecSurfaces/QelBorders.h"

#include "library/Shared.m/Creation/QelFactoryTools.h"
#include "library/SurfaceKvo.m/Surfaces/QelSurfaceKvo.h"
#include "platform/framework/QelReport.h"
#include "platform/interfaces/QelGeoFactory.h"
#include "platform/interfaces/QelPLine.h"
#include "platform/interfaces/QelPointOnSurface.h"
#include "platform/interfaces/QelSurface.h"
#include "platform/mathematics/QelTolerance.h"

void QelBorderRequest::Store(const Borders& made) const {
  for (int k = 0; k < 4; ++k)
    if (IsWanted(k)) *results[static_cast<std::size_t>(k)] = made[static_cast<std::size_t>(k)];
}

void QelBorderRequest::Answer(QelGeoFactory* factory, const std::function<bool(Borders& made)>& make) const {
  Store({});
  if (!factory) return QelKvonull();
  QelUnfinishedWork work(factory);
  Borders made{};
  if (!make(made)) return;
  work.Finish();
  Store(made);
}

QelGeometry* QelCreateBorder(const QelSurfaceKvo& surface, QelGeoFactory& factory, const QelSurParam& from,
                             const QelSurParam& to) {
  auto* const own = static_cast<QelSurface*>(surface.GetInterface());
  if (surface.Compare(from, to)) return factory.CreatePLine(from, to, own);
  return factory.CreatePointOnSurface(from, own);
}

double QelFindBorderU(const QelSurfaceKvo& surface, const QelSurParam& at, bool isStart) {
  const QelTolerance& tolerance = surface.GetToleranceObject();
  const double u = at.GetParamU(), resolution = tolerance.GetLengthResolution();
  QelMathVector S[3];
  surface.EvalOrders(at, 1, S);
  const double speed = S[1].Norm();
  const double step = speed > tolerance.GetRelative() ? resolution / speed : resolution;
  const QelMathInterval whole = surface.GetMaxLimits().GetRangeU();
  if (isStart) return whole.GetHigh() - u < step ? whole.GetLow() : u;
  return u - whole.GetLow() < step ? whole.GetHigh() : u;
}
