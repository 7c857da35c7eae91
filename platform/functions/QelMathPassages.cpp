/*
 * Cuts the domain into stretches on which the function is monotone, then solves on each stretch
 * for the levels between the values at its two ends. The interval image is tested first, so that a
 * function that stays between two levels costs no cutting. Places are appended stretch by stretch
 * to what the vector already holds.
 */
#include "platform/functions/QelMathPassages.h"

#include <algorithm>
#include <cmath>

#include "platform/functions/QelMathFunctionX.h"
#include "platform/functions/QelMathMonotoneParts.h"
#include "platform/functions/QelMathSignChange.h"

namespace {

using Cut = QelMathMonotoneParts::Cut;

// Calls use(level) for each one inside a range.
template <class Use>
void ForEachLevel(const std::vector<double>& levels, double period, const QelMathInterval& range,
                  const Use& use) {
  const auto visit = [&](double shift) {
    for (auto level = std::lower_bound(levels.begin(), levels.end(), range.GetLow() - shift);
         level != levels.end() && *level + shift <= range.GetHigh(); ++level)
      use(*level + shift);
  };
  if (period == 0) return visit(0);
  constexpr double kMostTurns = 1000;
  // For levels 0 and 90, period 360 and range 350 to 460, first is 0 and last is 2; of these turns
  // only the middle one gives levels inside, 360 and 450.
  const double first = std::floor((range.GetLow() - levels.back()) / period);
  const double last = std::ceil((range.GetHigh() - levels.front()) / period);
  // Negated so that NaN and infinite bounds end here too, before the cast to int.
  if (!(last - first < kMostTurns)) return;
  const int turns = static_cast<int>(last - first);  // far away the next turn can be the same number
  for (int turn = 0; turn <= turns; ++turn) visit((first + turn) * period);
}

bool HasLevel(const std::vector<double>& levels, double period, const QelMathInterval& range) {
  bool hasLevel = false;
  ForEachLevel(levels, period, range, [&](double) { hasLevel = true; });
  return hasLevel;
}

}  // namespace

void QelMathAddPassages(const QelMathFunctionX& f, const QelMathInterval& domain,
                        const std::vector<double>& levels, double period, std::vector<double>& places) {
  if (levels.empty() || !(domain.GetLength() > 0)) return;
  const QelMathInterval image = f.Eval(domain);
  if (image.GetLength() < QelMathInfinite && !HasLevel(levels, period, image)) return;

  // An extreme that passes a level by less than that isn't looked for.
  constexpr double kNegligible = 1e-9;
  // A single level without a period has no spacing, so its own magnitude sets the scale: 5 gives
  // 5e-9.
  const double size = std::abs(levels.back() - levels.front()) + std::abs(period);
  QelMathMonotoneParts parts(kNegligible * (size > 0 ? size : std::abs(levels.front())), false);
  parts.Run(f, domain);  // what too much work leaves out is lost
  const std::vector<Cut>& cuts = parts.GetCuts();
  for (std::size_t i = 0; i + 1 < cuts.size(); ++i) {
    const Cut &a = cuts[i], &b = cuts[i + 1];
    // The value after the left cut and the one before the right cut keep jumps at the cuts out of
    // the stretch.
    const auto [low, high] = std::minmax(a.after, b.before);
    ForEachLevel(levels, period, {low, high}, [&](double level) {
      const double before = a.after - level, behind = b.before - level;
      // An end exactly on the level is taken as it is; otherwise both differences have opposite
      // signs, as the search for a sign change needs.
      places.push_back(before == 0   ? a.x
                       : behind == 0 ? b.x
                                     : QelMathFindSignChange([&](double x) { return f.Eval(x) - level; }, a.x,
                                                             before, b.x, behind));
    });
    if (b.before != b.after) places.push_back(b.x);
  }
}
