/*
 * Picks the derivatives that tell where sample k is heading: those of d1, or those of d2 when the
 * first are negligible beside them.
 */
#include "library/SurfaceKvo.m/Specification/QelSampleTravel.h"

#include "platform/mathematics/QelMathSetOfPointsND.h"

std::vector<double> QelGetSampleTravel(const QelMathSetOfPointsND& d1, const QelMathSetOfPointsND& d2, int k,
                                       std::span<const int> points) {
  constexpr double kAtRest = 1e-12;
  const auto getSquare = [&](const double* numbers) {
    double sum = 0;
    for (const int first : points) sum += QelScalarProductND(3, numbers + first, numbers + first);
    return sum;
  };
  const double *const first = d1.GetPoint(k), *const second = d2.GetPoint(k);
  // Squares spare the roots: beside second derivatives of length 1000, first ones up to 1e-9 count
  // as rest.
  if (getSquare(first) > kAtRest * kAtRest * getSquare(second)) return {first, first + d1.GetDimension()};
  std::vector<double> travel(second, second + d2.GetDimension());
  if (k == d2.GetNumberOfPoints() - 1)
    for (double& number : travel) number = -number;
  return travel;
}
