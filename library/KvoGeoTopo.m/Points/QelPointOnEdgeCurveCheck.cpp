/*
 * Checks that a point on an edge curve lies inside the model, within the reach of its curves, and
 * at one place in space on all of them. CheckGeometry guards the run, CheckPlaces takes the point
 * from the edge curve's place and compares the others with it, and ReachCheck judges parameters
 * beyond the ends of a curve. The order matters: the comparisons need an edge curve and a finite
 * point, so CheckPlaces returns early without them.
 */
#include <algorithm>
#include <cmath>

#include "library/KvoGeoTopo.m/EdgeCurves/QelEdgeCurveRefKvo.h"
#include "library/KvoGeoTopo.m/EdgeCurves/QelEdgeCurveTolOverride.h"
#include "library/KvoGeoTopo.m/Points/QelPointOnEdgeCurveKvo.h"
#include "platform/framework/QelError.h"
#include "platform/interfaces/QelEdgeCurveIterator.h"
#include "platform/mathematics/QelTolerance.h"
#include "platform/objects/QelCurveTurns.h"
#include "platform/objects/QelTwx_CHECKUP.h"

namespace {

using Objects = QelTwx_CHECKUP::Objects;
using Texts = QelTwx_CHECKUP::Texts;

std::string Number(double value) { return QelTwx_CHECKUP::Number(value, 12); }

// Reports a place that lies beyond the greatest limits of its curve, farther from both ends than the
// tolerance. What is within the reach of an end, as a parameter, counts as inside. A curve that goes round
// has no end: parameters beyond its seam are places on it too.
struct ReachCheck {
  QelTwx_CHECKUP& report;
  QelKvoObject* point;
  double reach, tolerance;

  void Run(const QelCurve& curve, const QelCrvParam& param, const char* item, const Objects& objects,
           int categoryOfOthers) const {
    const QelCrvLimits limits = curve.GetMaxLimits();
    if (limits.DistanceTo(param) <= reach || QelTurnsOf(&curve).ComesBack()) return;
    const QelMathInterval range = limits.GetRange();
    const double value = param.GetParam();
    // On an edge that is a piece of a closed curve a place can lie whole turns away.
    const QelEdgeCurveRefKvo* const edge = QelEdgeCurveRefKvo::Of(&curve);
    if (edge && range.IsContaining(QelTurnsOf(edge->GetTable().GetCurveRep()).MoveInto(range, value))) return;
    // An overshoot in parameter says little about distance, so the nearer end point decides in
    // space. With limits up to 10 and a reach of 0.1, a place at 10.5 still passes if its point
    // lies within the tolerance of the end point.
    const QelMathPoint place = curve.EvalPoint(param);
    const double gap = std::min(place.DistanceTo(curve.EvalPoint(limits.GetLow())),
                                place.DistanceTo(curve.EvalPoint(limits.GetHigh())));
    if (gap <= tolerance) return;
    const auto offend = [&](const char* diagnostic, double end) {
      report.Offense(QelKvoInconsistent, point, item, diagnostic, objects, {},
                     {Number(value), Number(end), Number(reach), Number(gap), Number(tolerance)});
    };
    // Beyond one end the offense names that end. What remains is a value within reach of the range
    // that DistanceTo still found too far off; the caller chooses its category.
    if (value > range.GetHigh() + reach) return offend("MaxLimitsHigh", range.GetHigh());
    if (value < range.GetLow() - reach) return offend("MaxLimitsLow", range.GetLow());
    report.Offense(categoryOfOthers, point, item, "MaxLimitsComplex", objects, {},
                   {Number(gap), Number(tolerance)});
  }
};

}  // namespace

void QelPointOnEdgeCurveKvo::CheckGeometry(double tolerance, QelTwx_CHECKUP* report) const {
  // Without a report the findings go to a local one, so CheckPlaces needs no null tests.
  QelTwx_CHECKUP unheard;
  QelTwx_CHECKUP& findings = report ? *report : unheard;
  try {
    CheckPlaces(tolerance, findings);
  } catch (const QelError&) {
    // An evaluation that throws ends the check, but what was found before stays in the report.
    findings.Offense(QelKvoInconsistent, const_cast<QelPointOnEdgeCurveKvo*>(this), "IsDefined", "Aborted");
  }
}

void QelPointOnEdgeCurveKvo::CheckPlaces(double tolerance, QelTwx_CHECKUP& report) const {
  auto* const own = const_cast<QelPointOnEdgeCurveKvo*>(this);
  const QelEdgeCurveRefKvo* const edge = FindEdge();
  QelMathPoint place;
  if (!edge || !GetMathPoint(place))
    return report.Offense(QelKvoInconsistent, own, "EdgeCurve", "undefined", {GetCurve()});

  const auto number = [](double value) { return QelTwx_CHECKUP::Number(value); };
  const double size = GetModelSize();
  const double farthest = std::max({std::abs(place.GetX()), std::abs(place.GetY()), std::abs(place.GetZ())});
  // A NaN or infinite coordinate makes the sum non-finite too. It needs its own test, since a
  // comparison such as farthest > size is false for NaN.
  const bool isFinite = std::isfinite(place.GetX() + place.GetY() + place.GetZ());
  if (!isFinite || farthest > size) {
    const Texts texts{number(size), number(place.GetX()), number(place.GetY()), number(place.GetZ())};
    if (!isFinite) return report.Offense(QelKvoInconsistent, own, "ModelSize", "Outside", {}, {}, texts);
    if (report.IsWithRespect()) report.Warning(own, "ModelSize", "Outside", {}, {}, texts);
    return;
  }

  const QelTolerance& values = GetToleranceObject();
  const double reach = 0.1 * values.GetScale();
  QelEdgeCurveTolOverride(tolerance);
  // Zero asks for the point's own tolerance. At scale 1 the reach is 0.1: a largest gap of 0.02
  // gives 0.1, one of 0.3 gives 0.3, plus the tiny length each time.
  if (tolerance == 0) tolerance = std::max(edge->GetMaxGap(), reach) + values.GetTinyLength();
  const ReachCheck check{report, own, reach, tolerance};

  QelCurve* const edgeCurve = GetCurve();
  for (std::size_t k = 0; k < _specs.size(); ++k) {
    QelCurve* const curve = _specs[k].curve;
    if (!_specs[k].GetSource()) continue;
    const QelCrvParam param = _specs[k].GetParam();
    if (!QelEdgeCurveRefKvo::Of(curve)) {
      const auto [low, high] = curve->GetMaxLimits().GetExtremities();
      const double value = param.GetParam();
      const bool isOutside =
          value < low - values.Margin(low, low) || value > high + values.Margin(high, high);
      if (isOutside && !QelTurnsOf(curve).ComesBack())
        report.KeepItAsBribe(
            QelKvoInconsistent, own, "SPEC", "OutsideMaxLimits", {curve}, {},
            {Number(value), Number(low), Number(high), Number(std::max(low - value, value - high))});
    }
    check.Run(*curve, param, k == 0 ? "EdgeCurve" : "PCurve", {curve}, QelKvoInconsistent);

    if (k == 0) {
      QelEdgeCurveIterator curves(static_cast<const QelEdgeCurve*>(edgeCurve));
      while (const QelCurve* const component = curves.Next()) {
        QelCrvParam there;
        // GetParamOn answers the specified place where there is one, else the place mapped from
        // the edge curve, so a component is compared where the point stands on it.
        GetParamOn(component, there);
        const double gap = component->EvalPoint(there).DistanceTo(place);
        // Written as a negation so that a NaN gap is reported too.
        if (!(gap <= tolerance))
          report.PotDeVin(QelKvoInconsistent, own, "GeometryComp", "Gap",
                          {edgeCurve, const_cast<QelCurve*>(component)}, {},
                          {number(gap), number(tolerance)});
      }
      continue;
    }
    const double gap = curve->EvalPoint(param).DistanceTo(place);
    if (!(gap <= tolerance))
      report.PotDeVin(QelKvoInconsistent, own, "GeometrySpec", "Gap", {curve, edgeCurve},
                      {static_cast<int>(k)}, {number(gap), number(tolerance)});
    QelCrvParam onEdge;
    edge->GetEquivalentPoint(param, curve, edgeCurve, onEdge);
    // The place is checked once more as the edge curve sees it: a parameter inside its own curve
    // can map beyond the ends of the edge.
    check.Run(*edgeCurve, onEdge, "PCurveReport", {curve, edgeCurve}, QelKvoGap);
  }
}
