/*
 * Finds roots and extremes of a function of one variable from a list of cuts, places in the domain
 * with the value just before and just after each. Solving looks for roots at the cuts and between
 * neighbouring cuts of different sign, then joins roots that lie close together. The search for
 * extremes walks over the same kind of values, multiplied by 1 for minima and by -1 for maxima, so
 * one walk serves both. Output sets are emptied before the first check, so a failed call leaves
 * them empty.
 */
#include "platform/functions/QelMathSolverX.h"

#include <algorithm>
#include <cmath>
#include <vector>

#include "platform/framework/QelReport.h"
#include "platform/functions/QelMathMonotoneParts.h"
#include "platform/functions/QelMathPolynomX.h"
#include "platform/functions/QelMathRangeMemo.h"
#include "platform/functions/QelMathScaledTolerances.h"
#include "platform/functions/QelMathSignChange.h"
#include "platform/mathematics/QelMathSetOfPointsND.h"

namespace {

using Cut = QelMathMonotoneParts::Cut;

QelMathScaledTolerances GetTolerances(const QelMathAttrList* attributes) {
  const auto* const tolerance =
      attributes ? attributes->Find<QelMathAttrTolObject>(QelMathAttrTolObject::kName) : nullptr;
  const auto* const scale =
      attributes ? attributes->Find<QelMathAttrScaleOption>(QelMathAttrScaleOption::kName) : nullptr;
  return {tolerance ? tolerance->GetToleranceObject() : QelGetDefaultTolerance(), scale};
}

bool IsFinite(const QelMathInterval& domain) {
  return domain.GetLow() > -QelMathInfinite && domain.GetHigh() < QelMathInfinite;
}

// Cuts the infinite ends of a domain back to where a polynomial's roots are; false for other functions.
bool BoundDomain(const QelMathFunctionX& f, QelMathInterval& domain) {
  const auto* const polynomial = dynamic_cast<const QelMathPolynomX*>(&f);
  if (!polynomial) return false;
  const double* const c = polynomial->GetCoefficients();
  // Leading zeros are dropped first, because the bound divides by the highest coefficient. At
  // degree 0 it becomes 1 on each side of the origin.
  int degree = polynomial->GetDegree();
  while (degree > 0 && c[degree] == 0.0) --degree;
  double largest = 0.0;
  // Cauchy's bound: a root is no farther from the origin than 1 plus the largest ratio. For t^2 -
  // 5t + 6 the ratios are 6 and 5, so the bounds are 7 on each side, and the roots 2 and 3 lie
  // inside.
  for (int i = 0; i < degree; ++i) largest = std::max(largest, std::abs(c[i] / c[degree]));
  const double first = polynomial->GetOrigin() - 1.0 - largest;
  const double last = polynomial->GetOrigin() + 1.0 + largest;
  double low = domain.GetLow(), high = domain.GetHigh();
  // The finite end may lie outside the bounds. With a bound of -7 and a domain that ends at -20,
  // low becomes -21, which keeps the interval in order.
  if (low <= -QelMathInfinite) low = std::min(first, high - 1.0);
  if (high >= QelMathInfinite) high = std::max(last, low + 1.0);
  domain = {low, high};
  return true;
}

// Beyond such a bound a polynomial that is not constant only grows.
void GrowBeyondBounds(const QelMathInterval& domain, std::vector<Cut>& cuts) {
  // Equal values after all cuts mean a constant, which must keep its value. Otherwise an end that
  // was cut back becomes infinite with its own sign, so that it passes neither for a root nor for
  // zero.
  const double start = cuts.front().after;
  if (std::all_of(cuts.begin(), cuts.end(), [start](const Cut& cut) { return cut.after == start; })) return;
  for (Cut* const end : {&cuts.front(), &cuts.back()})
    if (end->x != domain.GetLow() && end->x != domain.GetHigh())
      end->before = end->after = std::copysign(QelMathInfinite, end->after);
}

struct Root {
  enum Kind { End, Crossing, Touching } kind;  // of roots that are one, the highest kind counts
  double x;
};

int SignOf(double y) { return (y > 0.0) - (y < 0.0); }

// The roots at cut k: where the function touches zero, passes it, or ends near it.
void AddRootAt(const std::vector<Cut>& cuts, std::size_t k, double equal, std::vector<Root>& roots) {
  const Cut& cut = cuts[k];
  if (std::abs(cut.before) > equal && std::abs(cut.after) > equal) return;
  if (k == 0 || k + 1 == cuts.size()) {
    roots.push_back({Root::End, cut.x});
  } else if (SignOf(cut.before - cuts[k - 1].after) != SignOf(cuts[k + 1].before - cut.after)) {
    roots.push_back({Root::Touching, cut.x});
  } else if (SignOf(cut.before) * SignOf(cut.after) <= 0) {
    // When both sides are small but of one sign, a root nearby lies between this cut and a
    // neighbour of the other sign, and AddRootBetween finds it.
    roots.push_back({Root::Crossing, cut.x});
  }
}

// The root between two cuts whose values have different signs, unless the function only jumps there.
void AddRootBetween(const QelMathFunctionX& f, const Cut& a, const Cut& b, double equal,
                    std::vector<Root>& roots) {
  constexpr double kJump = 1e-3;
  if (SignOf(a.after) * SignOf(b.before) >= 0) return;
  const double x = QelMathFindSignChange([&f](double t) { return f.Eval(t); }, a.x, a.after, b.x, b.before);
  // A jump changes the sign without coming near zero. From -2 to 5 the value at x must be within
  // 0.002, or within equal if that is more; a mere jump leaves it near -2 or 5.
  const double size = std::min(std::abs(a.after), std::abs(b.before));
  if (std::abs(f.Eval(x)) <= std::max(equal, kJump * size)) roots.push_back({Root::Crossing, x});
}

// True when the values at all cuts between two abscissae are zero.
bool IsZeroBetween(const std::vector<Cut>& cuts, double x0, double x1, double equal) {
  return std::none_of(cuts.begin(), cuts.end(), [=](const Cut& cut) {
    return cut.x > x0 && cut.x < x1 && (std::abs(cut.before) > equal || std::abs(cut.after) > equal);
  });
}

void AddPoint(QelMathSetOfPointsND& set, double x) { set.AddPoint(&x); }

}  // namespace

QelMathInterval ComputeOptimalImageFunctionX(const QelMathFunctionX* function, const QelMathInterval& x,
                                             const QelTolerance& tolerance,
                                             const QelMathAttrScaleOption* scale, int,
                                             QelSoftwareConfiguration*) {
  if (!function) {
    QelKvonull();
    return QelMathWholeLine();
  }
  const QelMathRangeMemo memo(*function);
  return function->ComputeOptimalImage(x, tolerance, scale);
}

QelMathDiagnostic SolveFunctionX(const QelMathFunctionX* function, const QelMathInterval& domain,
                                 QelMathSetOfPointsND& solutions, const QelMathAttrList* attributes, int,
                                 QelSoftwareConfiguration*) {
  solutions.Reset();
  const bool isFinite = IsFinite(domain);
  QelMathInterval bounded = domain;
  // The function is checked before BoundDomain uses it, and the negated comparison also turns down
  // ends that are not numbers.
  if (!function || !(domain.GetLow() <= domain.GetHigh()) || (!isFinite && !BoundDomain(*function, bounded)))
    return QelMathNoSolution;
  const QelMathScaledTolerances tolerances = GetTolerances(attributes);
  const double equal = tolerances.GetEqualF();
  QelMathMonotoneParts parts(equal, true);
  if (!parts.Run(*function, bounded)) return QelMathNoSolution;
  std::vector<Cut>& cuts = parts.GetCuts();
  // Must come before the test for zero: 1e-12 * x, cut back to -1 and 1, stays below a tolerance
  // of 1e-9 at both ends and would pass for zero everywhere.
  if (!isFinite) GrowBeyondBounds(domain, cuts);
  // A domain of one point may have a single cut. It is then not answered as constant, and a zero
  // there is reported as a root.
  if (cuts.size() > 1 && IsZeroBetween(cuts, -QeldoubleMax, QeldoubleMax, equal))
    return QelMathInfinityOfSolutions;

  std::vector<Root> roots;
  // Taking each cut and then the gap after it yields the roots in increasing order, which the
  // joining below relies on.
  for (std::size_t k = 0; k < cuts.size(); ++k) {
    AddRootAt(cuts, k, equal, roots);
    if (k + 1 < cuts.size()) AddRootBetween(*function, cuts[k], cuts[k + 1], equal, roots);
  }
  for (std::size_t i = 0; i < roots.size();) {
    Root best = roots[i];
    std::size_t next = i + 1;
    // Each root is compared with the one before, so a chain may outgrow the tolerance: with 1e-3,
    // roots at 0, 0.0006 and 0.0012 become one if the cuts between them are zero. Among equal
    // kinds the first stays.
    for (; next < roots.size() && roots[next].x - roots[next - 1].x < tolerances.GetEqualX() &&
           IsZeroBetween(cuts, roots[next - 1].x, roots[next].x, equal);
         ++next)
      if (roots[next].kind > best.kind) best = roots[next];
    AddPoint(solutions, best.x);
    i = next;
  }
  return QelMathSolved;
}

namespace {

struct Extreme {
  double x;
  double value;
};

// The places from which the values rise by more than `equal` on both sides, ends of the domain included.
std::vector<Extreme> FindMinima(const std::vector<Cut>& cuts, double sign, double equal) {
  std::vector<Extreme> minima;
  // The walk starts as if falling, so the start of the domain is a minimum when the values rise
  // from it.
  Extreme lowest{cuts.front().x, sign * cuts.front().after};
  double highest = lowest.value;  // since the last minimum
  bool isFalling = true;
  // With equal 0.5 the values 5, 2, 2.3, 1, 3 give one minimum, 1, since the rise to 2.3 is too
  // small to close 2. The values 5, 2, 4, 1, 3 give two, 2 and 1.
  const auto visit = [&](double x, double value) {
    if (isFalling) {
      if (value < lowest.value) {
        lowest = {x, value};
      } else if (value > lowest.value + equal) {
        minima.push_back(lowest);
        isFalling = false;
        highest = value;
      }
    } else if (value > highest) {
      highest = value;
    } else if (value < highest - equal) {
      isFalling = true;
      lowest = {x, value};
    }
  };
  for (const Cut& cut : cuts) {
    visit(cut.x, sign * cut.before);
    visit(cut.x, sign * cut.after);
  }
  if (isFalling) minima.push_back(lowest);
  return minima;
}

bool HasSwitch(const QelMathAttrList* attributes, const char* name) {
  const auto* const attribute = attributes ? attributes->Find<QelMathAttrString>(name) : nullptr;
  return attribute && attribute->GetFlag() != 0;
}

// Minima of sign * f.
QelMathDiagnostic FindExtremes(const QelMathFunctionX* function, const QelMathInterval& domain, double sign,
                               QelMathSetOfPointsND& points, const QelMathAttrList* attributes) {
  points.Reset();
  if (!function || !(domain.GetLow() <= domain.GetHigh()) || !IsFinite(domain)) return QelMathNoSolution;
  const double equal = GetTolerances(attributes).GetEqualF();
  QelMathMonotoneParts parts(equal, false);
  if (!parts.Run(*function, domain)) return QelMathNoSolution;
  const auto* const limit = attributes ? attributes->Find<QelMathAttrDoubleValue>("LimitValue") : nullptr;
  // Both sides carry the sign: for maxima with the limit 3 a value of 4 is kept, as -4 < -3.
  const auto isWithinLimit = [&](double value) { return !limit || value < sign * limit->GetValue(); };

  const std::vector<Cut>& cuts = parts.GetCuts();
  QelMathInterval range;
  for (const Cut& cut : cuts) {
    range.AddInside(cut.before);
    range.AddInside(cut.after);
  }
  if (range.GetLength() <= equal) {
    const double middle = 0.5 * (domain.GetLow() + domain.GetHigh());
    if (isWithinLimit(sign * function->Eval(middle))) AddPoint(points, middle);
    return QelMathInfinityOfSolutions;
  }

  std::vector<Extreme> minima = FindMinima(cuts, sign, equal);
  const bool isInterior = HasSwitch(attributes, "InteriorExtremum");
  // Ends and limit are sorted out first, so the absolute extreme below is the lowest of those that
  // remain.
  std::erase_if(minima, [&](const Extreme& minimum) {
    const bool isEnd = minimum.x == domain.GetLow() || minimum.x == domain.GetHigh();
    return (isInterior && isEnd) || !isWithinLimit(minimum.value);
  });
  if (HasSwitch(attributes, "AbsoluteExtremum") && !minima.empty()) {
    const double lowest =
        std::min_element(minima.begin(), minima.end(), [](const Extreme& a, const Extreme& b) {
          return a.value < b.value;
        })->value;
    // Of equally low minima the leftmost wins: with 2 at x = 1 and 2 - 1e-12 at x = 5 and a
    // tolerance of 1e-9 the answer is 1.
    const auto first = std::find_if(minima.begin(), minima.end(),
                                    [=](const Extreme& minimum) { return minimum.value <= lowest + equal; });
    minima = {*first};
  }
  for (const Extreme& minimum : minima) AddPoint(points, minimum.x);
  return QelMathSolved;
}

}  // namespace

QelMathDiagnostic MinimizeFunctionX(const QelMathFunctionX* function, const QelMathInterval& domain,
                                    QelMathSetOfPointsND& points, const QelMathAttrList* attributes,
                                    QelSoftwareConfiguration*) {
  return FindExtremes(function, domain, 1.0, points, attributes);
}

QelMathDiagnostic MaximizeFunctionX(const QelMathFunctionX* function, const QelMathInterval& domain,
                                    QelMathSetOfPointsND& points, const QelMathAttrList* attributes,
                                    QelSoftwareConfiguration*) {
  return FindExtremes(function, domain, -1.0, points, attributes);
}
