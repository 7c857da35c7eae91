/*
 * Cuts a B-spline curve, or a surface in one direction, down to a parameter range and leaves
 * clamped knots with their poles and weights. The constructor works in a fixed order: the ends are
 * put on nearby knots, the range is checked, periodic rows are unrolled, and the poles go to
 * Restrict in homogeneous coordinates. Each new row is then compared with the old row it stems
 * from, so that unchanged poles are copied and not computed again. The flat knots are packed into
 * the result last.
 */
#include "library/CurveKvo.m/Nurbs/QelNurbsPart.h"

#include <algorithm>
#include <cmath>
#include <cstddef>

#include "platform/framework/QelGeometricObjectsErrors.h"
#include "platform/functions/QelBsplineKernel.h"

namespace {

// Knots 0, 1, 2 and the value 1.0001 with margin 0.001 give 1. The search leaves out the last
// knot, so `after` can still be read for a value beyond all of them.
double PutOnKnot(const QelKnotVector& knots, double value, double margin) {
  const double* const first = knots.GetKnots();
  const double* const last = first + knots.GetNumberOfArcs();
  const double* const after = std::lower_bound(first, last, value);
  const double* const nearest = after > first && value - after[-1] < after[0] - value ? after - 1 : after;
  return std::abs(value - *nearest) <= margin ? *nearest : value;
}

// The knots that flat ones are copies of.
QelKnotVector MakeKnots(int degree, const std::vector<double>& flat) {
  std::vector<double> knots;
  std::vector<int> multiplicities;
  for (const double knot : flat) {
    // Compared exactly: 0 0 0 1 2 2 2 becomes the knots 0 1 2 with multiplicities 3 1 3. Knots
    // that differ by a rounding error would stay apart with a tiny arc between them.
    if (knots.empty() || knot != knots.back()) {
      knots.push_back(knot);
      multiplicities.push_back(0);
    }
    ++multiplicities.back();
  }
  return {degree, false, static_cast<int>(knots.size()), knots.data(), multiplicities.data()};
}

}  // namespace

QelNurbsPart::QelNurbsPart(const QelKnotVector& given, int dimension, const std::vector<double>& givenPoles,
                           const std::vector<double>& givenWeights, double start, double end, double margin)
    : knots(given) {
  const int degree = given.GetDegree();
  const double first = given.GetKnots()[0], last = given.GetKnots()[given.GetNumberOfArcs()];
  start = PutOnKnot(given, start, margin);
  end = PutOnKnot(given, end, margin);
  const bool isPart = given.IsPeriodic() ? first <= start && end <= last : start < last && first < end;
  // Written as a negation so that an end that is not a number fails too.
  if (!(isPart && start < end))
    QelGeometricObjectsInternalError(QelErrorNotPossible)
        .SetParameters(1, "QelNurbsPart")
        .Explain("Part of a NURBS: from ", start, " to ", end, ", must lie between ", first, " and ", last)
        .Throw("QelNurbsPart", __LINE__);

  // What goes around is unrolled: its first rows come once again at the end.
  const std::size_t rowCount = static_cast<std::size_t>(given.GetNumberOfVertices());
  const std::size_t width = givenPoles.size() / rowCount, weightWidth = givenWeights.size() / rowCount;
  const std::size_t repeated = given.IsPeriodic() ? static_cast<std::size_t>(degree) : 0;
  const auto unroll = [&](const std::vector<double>& values, std::size_t size) {
    std::vector<double> rows;
    // Five rows of a closed cubic become 0 1 2 3 4 0 1 2. Without weights the size is 0 and the
    // loop doesn't run.
    for (std::size_t i = 0; i < (rowCount + repeated) * size; ++i) rows.push_back(values[i % values.size()]);
    return rows;
  };
  const std::vector<double> oldPoles = unroll(givenPoles, width);
  const std::vector<double> oldWeights = unroll(givenWeights, weightWidth);
  std::vector<double> oldKnots = given.ListFlatKnots(), newKnots;
  if (given.IsPeriodic()) oldKnots.push_back(oldKnots.back());  // no pole inside depends on it

  // Rational ones are cut in homogeneous coordinates (w (P - O), w): near the origin O they keep their
  // digits.
  const double* const origin = oldPoles.data();
  std::vector<double> rows;
  const std::size_t perPoint = static_cast<std::size_t>(dimension);
  for (std::size_t i = 0; i < oldPoles.size(); ++i) {
    const double weight = oldWeights.empty() ? 1 : oldWeights[i / perPoint];
    rows.push_back(weight * (oldPoles[i] - origin[i % perPoint]));
    if (!oldWeights.empty() && i % perPoint == perPoint - 1) rows.push_back(weight);
  }
  std::vector<double> newRows;
  Restrict(degree, static_cast<int>(width + weightWidth), oldKnots, rows, start, end, newKnots, newRows);

  // A row that depends on the same knots as before is the same one. The others start as their neighbours,
  // where a pole without weight stays.
  const std::ptrdiff_t shift =
      std::upper_bound(oldKnots.begin() + degree + 1, oldKnots.end() - degree - 1, start) - oldKnots.begin() -
      degree - 1;
  const std::size_t newCount = newKnots.size() - static_cast<std::size_t>(degree) - 1;
  const std::size_t size = perPoint + (oldWeights.empty() ? 0 : 1);
  for (std::size_t i = 0; i < newCount; ++i) {
    // The shift counts the inner knots up to the start. Degree 2 with knots 0 0 0 1 2 3 3 3, cut
    // at 1, has shift 1: new row 0 compares knots 1 1 with 0 1 and is computed, new row 1 compares
    // 1 2 with 1 2 and keeps old pole 2.
    const std::size_t old = i + static_cast<std::size_t>(shift);
    const bool isSame = std::equal(&newKnots[i + 1], &newKnots[i + 1] + degree, &oldKnots[old + 1]);
    for (std::size_t k = 0; k < width / perPoint; ++k) {
      const double* const point = &newRows[(i * (width / perPoint) + k) * size];
      const double* const before = &oldPoles[old * width + k * perPoint];
      const double weight = oldWeights.empty() ? 1 : point[perPoint];
      // Copying spares a kept pole the rounding of taking the origin off and adding it again, and
      // a weight of 0 can't be divided by.
      for (std::size_t c = 0; c < perPoint; ++c)
        poles.push_back(isSame || weight == 0 ? before[c] : origin[c] + point[c] / weight);
      if (!oldWeights.empty()) weights.push_back(weight);
    }
  }
  knots = MakeKnots(degree, newKnots);
}
