/*
 * Reads a fillet's sampled sections as points and vectors and tests how a point of them moves.
 * CheckSets holds the counts and index fields to the sets; the readers index raw arrays without
 * looking again, so it belongs before them. RunsStraight and TurnsAbout walk the samples and judge
 * places and both derivatives together, so matching places alone are not enough.
 */
#include "library/SurfaceKvo.m/Fillet/QelFilletSections.h"

#include <algorithm>
#include <cmath>

#include "library/Shared.m/Creation/QelCreationChecks.h"
#include "library/SurfaceKvo.m/Fillet/QelFilletShapes.h"
#include "library/SurfaceKvo.m/SpecSurfaces/QelSampleTravel.h"
#include "platform/framework/QelGeometricObjectsErrors.h"
#include "platform/mathematics/QelTolerance.h"
#include "platform/objects/QelKnotVector.h"

namespace {

template <class Triple>
Triple At(const double* section, int i) {
  return {section[i], section[i + 1], section[i + 2]};
}

}  // namespace

void QelFilletSections::CheckSets() const {
  QelCheckSamples(params, values, d1, d2);
  const int count = params->GetNumberOfPoints();
  for (const QelMathSetOfPointsND* const set : {params, values, d1, d2}) {
    const int given = set->GetNumberOfPoints();
    // params is compared with itself here, so for it the range alone matters; the other sets must
    // also match its count.
    if (given == count && given >= 2 && given <= QelMAXKnotsCount) continue;
    QelGeometricObjectsInputError(QelErrorNotAbove)
        .SetParameters(1, "SetOfPointsND NumberOfPoints")
        .SetParameters(1, 0.0)
        .Explain("SetOfPointsND NumberOfPoints: ", given,
                 ", must be the same in all sets, and between 2 and ", QelMAXKnotsCount)
        .Throw("QelFilletSections", __LINE__);
  }
  for (const QelMathSetOfPointsND* const set : {values, d1, d2}) {
    for (const int point : {iTrace1, iTrace2, iCenter}) QelCheckComponent(point, 3, *set);
    QelCheckComponent(iSectorU, 1, *set);
  }
}

void QelFilletSections::Check() const {
  CheckSets();
  for (const QelMathSetOfPointsND* const set : {d1, d2}) {
    if (set->GetDimension() == GetDimension()) continue;
    QelGeometricObjectsInputError(QelErrorNotAbove)
        .SetParameters(1, "SetOfPointsND Dimension")
        .SetParameters(1, 0.0)
        .Explain("SetOfPointsND Dimension: ", set->GetDimension(), ", must be that of the sections, ",
                 GetDimension())
        .Throw("QelFilletSections", __LINE__);
  }
}

QelFilletSections::Arc QelFilletSections::GetArc(int k) const {
  const double* const section = values->GetPoint(k);
  return {At<QelMathPoint>(section, iTrace1), At<QelMathPoint>(section, iTrace2),
          At<QelMathPoint>(section, iCenter)};
}

std::vector<double> QelFilletSections::GetTravel(int k) const {
  const int points[] = {iTrace1, iTrace2, iCenter};
  return QelGetSampleTravel(*params, *d1, *d2, k, points);
}

// The travel is read at the same indices as a section, so the vector must be laid out like one.
QelFilletSections::Motion QelFilletSections::GetMotion(int k) const {
  const std::vector<double> travel = GetTravel(k);
  return {At<QelMathVector>(travel.data(), iTrace1), At<QelMathVector>(travel.data(), iTrace2),
          At<QelMathVector>(travel.data(), iCenter)};
}

bool QelFilletSections::RunsStraight(int point, double resolution) const {
  const auto placeAt = [&](int k) { return At<QelMathPoint>(values->GetPoint(k), point); };
  for (int k = 1; k < GetCount(); ++k) {
    const double time = params->GetPoint(k)[0] - params->GetPoint(k - 1)[0];
    // Both ends of a chord are tested against it, so an inner section is tested twice: with the
    // chord before it and with the one after.
    for (const int end : {k - 1, k})
      if (!QelStaysOnChord(placeAt(k) - placeAt(k - 1), At<QelMathVector>(d1->GetPoint(end), point),
                           At<QelMathVector>(d2->GetPoint(end), point), time, resolution))
        return false;
  }
  return true;
}

bool QelFilletSections::TurnsAbout(const QelMathPoint& centre, const QelMathVector& axis, double angle,
                                   int point, double resolution) const {
  const auto timeOf = [&](int k) { return params->GetPoint(k)[0]; };
  const int last = GetLast();
  for (int k = 0; k <= last; ++k) {
    const QelMathPoint place = At<QelMathPoint>(values->GetPoint(k), point);
    const QelMathVector first = At<QelMathVector>(d1->GetPoint(k), point),
                        second = At<QelMathVector>(d2->GetPoint(k), point);
    // The foot of the point on the axis: the arm's share along the axis, added to the centre. This
    // holds for a unit axis only.
    const QelMathPoint onAxis = centre + (place - centre) * axis * axis;
    // The longer of the two neighbouring intervals counts; at either end the missing one is
    // clamped to 0. With parameters 0, 1 and 3 the middle section gets max(1, 2) = 2.
    const double radius = place.DistanceTo(onAxis),
                 time = std::max(timeOf(k) - timeOf(std::max(k - 1, 0)),
                                 timeOf(std::min(k + 1, last)) - timeOf(k));
    // The interval's share of the whole angle, times the radius, is an arc length: 90 degrees in
    // all and 2 of 3 in time make 60 degrees' worth. A point on the axis has no circle to turn on
    // and must stay put, hence the empty chord. The first and last parameters must differ, as
    // their distance is the divisor.
    if (!(radius > resolution ? QelBendsAbout(onAxis, axis, place, first, second,
                                              angle * radius * time / (timeOf(last) - timeOf(0)), resolution)
                              : QelStaysOnChord({}, first, second, time, resolution)))
      return false;
  }
  return true;
}

bool QelFilletFit::IsContactSteady() const {
  constexpr int kWithSpine = 11;  // the last number is the parameter on a spine
  const int place = sections.iSectorU + 1, dimension = sections.GetDimension();
  // With the default iSectorU of 9 the extra number is component 10. Sets of 10 components lack
  // it, and in sets of 11 the spine parameter sits there, so there is nothing to judge.
  if (!isTriTangent || place >= dimension || dimension == kWithSpine) return true;
  // Magnitudes are summed, so that a swing forth and back doesn't cancel out. Comparing with count
  // times tolerance compares the mean with the tolerance.
  double change = 0.0;
  for (int k = 0; k < sections.GetCount(); ++k) change += std::abs(sections.d1->GetPoint(k)[place]);
  return change < sections.GetCount() * tolerance.GetRelative();
}
