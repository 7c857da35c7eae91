/*
 * Judges the course of sampled tracks from their first and second derivatives: which way a sample
 * moves on, and whether a track keeps to a circle or to its chord. Both tests estimate how far it
 * strays halfway to the next sample and compare that with the resolution. The functions share no
 * state.
 */
#include "library/SurfaceKvo.m/SpecSurfaces/QelSampleTravel.h"

#include <algorithm>
#include <cmath>

#include "platform/mathematics/QelMathPoint.h"
#include "platform/mathematics/QelMathSetOfPointsND.h"

std::vector<double> QelGetSampleTravel(const QelMathSetOfPointsND& params, const QelMathSetOfPointsND& d1,
                                       const QelMathSetOfPointsND& d2, int k, std::span<const int> points) {
  const auto getSize = [&](const double* numbers) {
    double sum = 0;
    for (const int first : points) sum += QelScalarProductND(3, numbers + first, numbers + first);
    return std::sqrt(sum);
  };
  // So slow that over the whole range it makes no difference to the acceleration.
  const int last = params.GetNumberOfPoints() - 1;
  const double time = 1e-9 * (params.GetPoint(last)[0] - params.GetPoint(0)[0]);
  const double *const first = d1.GetPoint(k), *const second = d2.GetPoint(k);
  if (getSize(first) > time * getSize(second)) return {first, first + d1.GetDimension()};
  std::vector<double> travel(second, second + d2.GetDimension());
  // The last sample comes to rest against its acceleration, so its direction of arrival is the
  // opposite one.
  if (k == last)
    for (double& number : travel) number = -number;
  return travel;
}

bool QelBendsAbout(const QelMathPoint& centre, const QelMathVector& axis, const QelMathPoint& point,
                   const QelMathVector& d1, const QelMathVector& d2, double length, double resolution) {
  constexpr double kAtRest = 1e-4;
  const double square = d1.SquareNorm();
  if (d2.Norm() == 0 || square <= kAtRest * length * d2.Norm()) return true;
  // The part of d2 along d1 only changes the speed, so it's taken off. On a circle of radius 2 at
  // speed 3 the rest is 4.5, and 4.5 / 9 equals arm / arm², 2 / 4.
  const QelMathVector arm = centre - point, curvature = (d2 - (d2 * d1 / square) * d1) / square;
  const double bend = (curvature - arm / arm.SquareNorm()).Norm();
  const double lean = (d1 ^ (axis ^ arm)).Norm() / (d1.Norm() * arm.Norm());
  // Quintics with the same ends lie that far apart in the middle.
  return (10 * lean + bend * length) * length / 32 <= resolution;
}

bool QelStaysOnChord(const QelMathVector& chord, const QelMathVector& d1, const QelMathVector& d2,
                     double time, double resolution) {
  const double length = chord.Norm();
  const auto getAcross = [&](const QelMathVector& d) {
    return length > resolution ? (chord ^ d).Norm() / length : d.Norm();
  };
  // With 1 across in d1, none in d2 and a time of 0.32, the track strays by 10 * 0.32 / 32 = 0.1.
  return (10 * getAcross(d1) + getAcross(d2) * time) * time / 32 <= resolution;  // of a quintic
}
