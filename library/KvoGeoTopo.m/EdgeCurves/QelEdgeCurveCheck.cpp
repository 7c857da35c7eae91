/*
 * Checks whether the curves of an edge have length and whether its maps lead to places that lie
 * close together. CheckGeometry chooses a stretch of each curve, from two points on the edge or
 * from limits, and gathers what it finds in one Findings object, whose count of errors decides the
 * result. ComputeGapPointOnEdgeCurve measures how far a point lies from its places on the curves.
 * IsContainingWithLimits uses that gap as its tolerance when it compares ends.
 */
#include <algorithm>
#include <cmath>

#include "library/KvoGeoTopo.m/EdgeCurves/QelEdgeCurveRefKvo.h"
#include "library/KvoGeoTopo.m/EdgeCurves/QelEdgeCurveTolOverride.h"
#include "library/Shared.m/QelKvoSwitches.h"
#include "platform/framework/QelError.h"
#include "platform/framework/QelReport.h"
#include "platform/interfaces/QelEdgeCurveIterator.h"
#include "platform/interfaces/QelPointOnEdgeCurve.h"
#include "platform/mathematics/QelTolerance.h"
#include "platform/objects/QelKvoDebug.h"
#include "platform/objects/QelTwx_CHECKUP.h"

// Leaves the tolerance alone unless the switches hold one. An override of 0 still has
// CheckGeometry derive a tolerance from the gap.
void QelEdgeCurveTolOverride(double& tolerance) {
  tolerance = QelKvoSwitches::Get().QelEdgeCurveTol.value_or(tolerance);
}

namespace {

// The part of a curve that is checked.
struct Stretch {
  // The two parameters belong to this curve and mean nothing on another one.
  const QelCurve* curve;
  QelCrvParam start, end;

  QelCrvParam At(double ratio) const {
    QelCrvParam param;
    param.SetParam(ratio, start, end);
    return param;
  }
};

QelCrvParam ParamOn(const QelPointOnEdgeCurve& point, const QelCurve* curve) {
  return point.GetParamOn(const_cast<QelCurve*>(curve));
}

std::string Number(double value) { return QelTwx_CHECKUP::Number(value); }

// What the check counts, and whom it tells.
struct Findings {
  QelTwx_CHECKUP& report;
  QelKvoObject* reported;
  double modelSize;  // points lie no farther from the origin than about this
  double least;      // shortest length
  // Decides the result of the check. Warnings about the model size and findings about the known
  // gap don't add to it.
  int errors = 0;

  // False, with a warning, for a point outside the model.
  bool IsInModel(const QelCurve* curve, const QelCrvParam& param, const QelMathPoint& point,
                 bool isTold = true) const {
    const double distance = point.DistanceTo(QelMathO);
    // Squares are compared, so the factor allows a distance of about 1.19 times the model size:
    // with 1000, a point at 1180 passes and one at 1200 doesn't.
    if (distance * distance <= modelSize * modelSize * std::sqrt(2.0)) return true;
    if (isTold)
      report.Warning(reported, "Evaluation", "OutsideModelSize", {const_cast<QelCurve*>(curve)}, {},
                     {Number(modelSize), Number(distance - modelSize), Number(param.GetParam()),
                      Number(point.GetX()), Number(point.GetY()), Number(point.GetZ())});
    return false;
  }

  // Both ends close together, and the middle with them: the curve is a point. What lies outside the model
  // isn't tested.
  bool HasLength(const Stretch& stretch, const char* item, const QelTwx_CHECKUP::Integers& place = {}) {
    const QelMathPoint start = stretch.curve->EvalPoint(stretch.start);
    const QelMathPoint end = stretch.curve->EvalPoint(stretch.end);
    // Ends that lie apart settle it without the middle. An end outside the model also gives true,
    // after its warning, and the other end is then not tested if it was the first.
    if (!IsInModel(stretch.curve, stretch.start, start) || !IsInModel(stretch.curve, stretch.end, end) ||
        start.DistanceTo(end) >= 0.97 * least)
      return true;
    // The middle tells a closed curve from a point. With a shortest length of 0.001, a circle of
    // diameter 5 has its ends at distance 0 but gives 5 + 5 = 10 and passes.
    const QelMathPoint middle = stretch.curve->EvalPoint(stretch.At(0.5));
    const double length = middle.DistanceTo(start) + middle.DistanceTo(end);
    if (length >= least) return true;
    ++errors;
    report.PotDeVin(QelKvoDegenerate, reported, item, "InvalidLength", {const_cast<QelCurve*>(stretch.curve)},
                    place, {Number(length), Number(least)});
    return false;
  }
};

// A gap that has grown since it was measured is a fault: boxes would leave out a curve that has moved. One
// that was given with room to spare is told of in a thorough check only.
void CheckKnownGap(double measured, double known, bool isThorough, const QelCurve* reference,
                   const Findings& findings) {
  // A tenth of the known gap is let pass, or the shortest length if that is more. With a known gap
  // of 0.05 and a shortest length of 0.001, 0.054 is passed over and 0.056 is looked at.
  if (std::abs(measured - known) <= std::max(0.1 * known, findings.least)) return;
  const QelTwx_CHECKUP::Objects objects{const_cast<QelCurve*>(reference)};
  const QelTwx_CHECKUP::Texts texts{Number(measured), Number(known)};
  constexpr const char *item = "RefCurveDefinition", *diagnostic = "MaxGapError";
  if (measured > known) {
    findings.report.Offense(QelKvoDegenerate, findings.reported, item, diagnostic, objects, {}, texts);
  } else if (isThorough) {
    findings.report.PotDeVin(QelKvoDegenerate, findings.reported, item, diagnostic, objects, {}, texts);
  }
}

}  // namespace

bool QelEdgeCurveRefKvo::CheckGeometry(QelPointOnEdgeCurve* start, QelPointOnEdgeCurve* end,
                                       double gapTolerance, QelTwx_CHECKUP* report,
                                       QelKvoObject* reported) const {
  const QelCurve* const reference = GetRefCurve();
  // The two points come together or not at all; one alone is refused.
  if (!QelSourceOf(reference) || GetMaps().empty() || !start != !end) return QelNoObject();
  // Takes the findings when the caller wants no report, so the code below needn't ask whether
  // there is one.
  QelTwx_CHECKUP unheard;
  const double least = GetToleranceObject().GetLengthResolution();
  Findings findings{report ? *report : unheard,
                    start && reported ? reported : const_cast<QelEdgeCurveRefKvo*>(this), GetModelSize(),
                    least};
  QelEdgeCurveTolOverride(gapTolerance);
  const bool isThorough = QelKvoDebug::CheckCurveActive() != 0;
  try {
    const double gap = GetMaxGap();
    // Zero asks for a tolerance from the known gap with 1% to spare, but no less than a tenth of
    // the scale. A gap of 0.02 with a scale of 0.001 gives 0.0202, and a gap of 0 gives 0.0001.
    if (gapTolerance == 0) gapTolerance = std::max(1.01 * gap, 0.1 * GetToleranceObject().GetScale());

    // On a closed edge with a single vertex the two points are one, and the whole turn is meant.
    const bool isWholeTurn =
        start && EndsMeet() && ParamOn(*start, reference).GetParam() == ParamOn(*end, reference).GetParam();
    // Two distinct points win over limits. Otherwise the map's limits on that curve are taken, and
    // for a bare map, which has no second curve, those of the edge.
    const auto findStretch = [&](const QelCurve* curve, const QelMapX& map) {
      Stretch stretch{curve, {}, {}};
      if (start && !isWholeTurn) {
        stretch.start = ParamOn(*start, curve);
        stretch.end = ParamOn(*end, curve);
      } else if (map.GetCurve()) {
        map.GetLimits(curve, stretch.start, stretch.end);
      } else {  // the greatest limits of a single curve can reach to the end of the model
        GetLimits().GetExtremities(stretch.start, stretch.end);
      }
      return stretch;
    };

    // The reference curve stays locked for the rest of the check, the other curves only for their
    // own round.
    const QelCurveLock lock(*QelSourceOf(reference));
    // Measuring is left out when nobody gets the report, because its outcome isn't counted as an
    // error.
    if (report) CheckKnownGap(GetTable().MeasureGap(), gap, isThorough, reference, findings);
    const Stretch ofReference = findStretch(reference, *GetMaps().front());
    // Without a usable reference curve there is nothing to compare the others with, so the check
    // ends. Another curve without length is counted and the check goes on.
    if (!findings.HasLength(ofReference, "RefCurveDefinition")) return false;
    for (int i = 0; i < GetTable().GetNbMapX(); ++i) {
      const QelMapX& map = *GetMaps()[static_cast<std::size_t>(i)];
      const QelCurve* const curve = map.GetCurve();
      if (!QelSourceOf(curve) || curve == reference) continue;
      const QelCurveLock lockOfCurve(*QelSourceOf(curve));
      const Stretch ofCurve = findStretch(curve, map);
      findings.HasLength(ofCurve, "CompCurveDefinition", {i});
      // Without the two points only lengths are checked, not the mapping.
      if (!start) continue;

      // Samples go from the curve to the reference curve; a thorough check also goes back.
      const int samples = isThorough ? 10 : 3;
      // The second direction is null unless the check is thorough, and the inner loop then takes
      // no samples for it.
      for (const Stretch* const from : {&ofCurve, isThorough ? &ofReference : nullptr}) {
        // Both ends are included: 3 steps give the ratios 0, 1/3, 2/3 and 1, and a thorough check
        // takes 11 samples each way.
        for (int j = 0; from && j <= samples; ++j) {
          const QelCrvParam given = from->At(static_cast<double>(j) / samples);
          QelCrvParam mapped;
          const bool isFromCurve = from == &ofCurve;
          GetEquivalentPoint(given, from->curve, isFromCurve ? reference : curve, mapped);
          const QelCrvParam& onCurve = isFromCurve ? given : mapped;
          const QelCrvParam& onReference = isFromCurve ? mapped : given;
          const QelMathPoint point = reference->EvalPoint(onReference), other = curve->EvalPoint(onCurve);
          // Samples outside the model are passed over, not counted as gaps. For the second curve
          // the warning depends on the report's own setting.
          if (!findings.IsInModel(reference, onReference, point) ||
              !findings.IsInModel(curve, onCurve, other, findings.report.IsWithRespect()))
            continue;
          const double distance = point.DistanceTo(other);
          if (distance <= gapTolerance) continue;
          ++findings.errors;
          findings.report.PotDeVin(QelKvoGap, findings.reported, "Mapping", "GapXYZ",
                                   {const_cast<QelCurve*>(reference), const_cast<QelCurve*>(curve)}, {i},
                                   {Number(distance), Number(gapTolerance), Number(onReference.GetParam()),
                                    Number(onCurve.GetParam())});
        }
      }
    }
  } catch (const QelError&) {
    // A failed evaluation ends the check as one more error; what was reported before it stays.
    // Exceptions of other types go on to the caller.
    ++findings.errors;
    findings.report.Offense(QelKvoInconsistent, findings.reported, "IsDefined", "Aborted");
  }
  return findings.errors == 0;
}

void QelEdgeCurveRefKvo::ComputeGapPointOnEdgeCurve(const QelPointOnEdgeCurve* point, double& gap) const {
  // Set first, so the caller has a defined gap even when the point is null.
  gap = 0;
  if (!point) return QelKvonull();
  // The curves come from the edge the point lies on, not from this object, so the point's curve
  // must be an edge curve.
  const auto* const edge = static_cast<const QelEdgeCurve*>(point->GetCurve());
  const QelMathPoint place = point->GetMathPoint();
  QelEdgeCurveIterator curves(edge);
  while (const QelCurve* const curve = curves.Next())
    gap = std::max(gap, place.DistanceTo(curve->EvalPoint(ParamOn(*point, curve))));
}

bool QelEdgeCurveRefKvo::IsContainingWithLimits(const QelCurve* curve, QelPointOnEdgeCurve* start,
                                                QelPointOnEdgeCurve* end, QelPointOnEdgeCurve* curveStart,
                                                QelPointOnEdgeCurve* curveEnd) const {
  if (!start || !end || !curveStart || !curveEnd || !IsContaining(curve)) return false;
  const QelCurve* const reference = GetRefCurve();
  if (!reference) return QelNoObject();
  // Both sides are evaluated on the reference curve, so the distance between the two curves
  // themselves doesn't enter the comparison.
  const auto placeOf = [&](const QelPointOnEdgeCurve& point, const QelCurve* on) {
    QelCrvParam param = ParamOn(point, on);
    if (on != reference) GetEquivalentPoint(param, on, reference, param);
    return reference->EvalPoint(param);
  };
  const auto areNear = [this](const QelPointOnEdgeCurve* point, const QelMathPoint& place,
                              const QelMathPoint& other) {
    double gap;
    ComputeGapPointOnEdgeCurve(point, gap);
    // A point that fits its curves loosely is allowed as much here, and one that fits exactly
    // still gets the length resolution.
    return place.DistanceTo(other) <= std::max(gap, GetResolution(QelResolutionLength));
  };
  const QelMathPoint first = placeOf(*curveStart, curve), last = placeOf(*curveEnd, curve);
  // On a curve that runs against the reference, its last point is the one to meet the start of the
  // edge. The ends have to coincide; lying somewhere between them isn't enough.
  const bool isAlong = GetRelativeOrientation(curve) == 1;
  return areNear(start, placeOf(*start, reference), isAlong ? first : last) &&
         areNear(end, placeOf(*end, reference), isAlong ? last : first);
}
