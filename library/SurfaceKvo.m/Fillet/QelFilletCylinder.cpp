// Fillets along straight lines: cylinders, and cones where the radius grows.
#include <algorithm>
#include <cmath>
#include <cstddef>
#include <vector>

#include "library/SurfaceKvo.m/Fillet/QelFilletSections.h"
#include "library/SurfaceKvo.m/Fillet/QelFilletSector.h"
#include "library/SurfaceKvo.m/Fillet/QelFilletShapes.h"
#include "platform/interfaces/QelCone.h"
#include "platform/interfaces/QelCylinder.h"
#include "platform/interfaces/QelGeoFactory.h"
#include "platform/mathematics/QelMathAxis.h"
#include "platform/mathematics/QelTolerance.h"

namespace {

using Arc = QelFilletSections::Arc;
using Motion = QelFilletSections::Motion;
using Numbers = std::vector<double>;  // of a section

// The loop counts by a, so b must have at least as many numbers.
double Dot(const Numbers& a, const Numbers& b) {
  double sum = 0.0;
  for (std::size_t i = 0; i < a.size(); ++i) sum += a[i] * b[i];
  return sum;
}

// In the same sense. A zero vector is parallel to all.
bool AreParallel(double dot, double length, const QelTolerance& tolerance) {
  // For vectors at an angle t the difference is length * (1 - cos t). Opposite ones differ by
  // twice the length and fail.
  return std::abs(dot - length) <= tolerance.GetRelative() * length;
}
bool AreParallel(const Numbers& a, const Numbers& b, const QelTolerance& tolerance) {
  return AreParallel(Dot(a, b), std::sqrt(Dot(a, a) * Dot(b, b)), tolerance);
}
bool AreParallel(const QelMathVector& a, const QelMathVector& b, const QelTolerance& tolerance) {
  return AreParallel(a * b, a.Norm() * b.Norm(), tolerance);
}

// How the sections change from the first to the last one.
Numbers GetChord(const QelFilletSections& sections) {
  const double* const first = sections.values->GetPoint(0);
  const double* const last = sections.values->GetPoint(sections.GetLast());
  Numbers chord(last, last + sections.GetDimension());
  for (std::size_t i = 0; i < chord.size(); ++i) chord[i] -= first[i];
  return chord;
}

// The numbers of traces and centre.
constexpr int kPlaces = 9;
// Lists x, y and z of trace 1, trace 2 and centre: i / 3 selects the point and i % 3 the
// coordinate. Points that begin at 0, 3 and 6 give the indexes 0 to 8.
struct Places {
  int index[kPlaces];
  explicit Places(const QelFilletSections& sections) {
    const int begins[] = {sections.iTrace1, sections.iTrace2, sections.iCenter};
    for (int i = 0; i < kPlaces; ++i) index[i] = begins[i / 3] + i % 3;
  }
  Numbers Select(const Numbers& section) const {
    Numbers selected;
    for (const int i : index) selected.push_back(section[static_cast<std::size_t>(i)]);
    return selected;
  }
};

// A single section shows no direction, so the count is asked first. IsLinear then looks at the
// nine coordinates together; other numbers of a section aren't tested here.
bool AreLinear(const QelFilletFit& fit) {
  const QelFilletSections& sections = fit.sections;
  const auto runsStraight = [&](int point) {
    return sections.RunsStraight(point, fit.tolerance.GetLengthResolution());
  };
  return sections.GetCount() > 1 && fit.IsContactSteady() && runsStraight(sections.iTrace1) &&
         runsStraight(sections.iTrace2) && runsStraight(sections.iCenter) &&
         sections.values->IsLinear(kPlaces, Places(sections).index, 0.0, fit.tolerance);
}

// Numbers of a section that tell nothing of its shape: what stands before the first trace, and the parameter
// on a spine.
void DropOthers(const QelFilletSections& sections, Numbers& section) {
  // Zeros add nothing to a dot product, while the section keeps its size and still pairs with
  // others. Of 11 numbers laid out in this way only the last is cleared.
  if (section.size() > 14)
    std::fill_n(section.begin(), sections.iTrace1, 0.0);
  else if (section.size() == 11 && sections.iTrace1 == 0 && sections.iTrace2 == 3 && sections.iCenter == 6)
    section[10] = 0.0;
}

// Every arc stands across its ends' directions of travel.
bool IsAcrossTravel(const QelFilletFit& fit) {
  const QelTolerance& tolerance = fit.tolerance;
  const auto isAcross = [&](const QelMathVector& arm, const QelMathVector& travel, const QelMathPoint& end,
                            const QelMathPoint& center) {
    // Far from the origin coordinates carry larger rounding errors, so the margin grows with the
    // distance. The resolution still caps it.
    const double place = std::max(end.DistanceTo(QelMathO), center.DistanceTo(QelMathO));
    const double margin =
        tolerance.GetRelative() * (travel.Norm() * arm.Norm() + tolerance.GetSquareScale() + place);
    return std::abs(arm * travel) <= std::min(margin, tolerance.GetSquareLengthResolution());
  };
  for (int k = 0; k < fit.sections.GetCount(); ++k) {
    const Arc arc = fit.sections.GetArc(k);
    const Motion motion = fit.sections.GetMotion(k);
    if (!isAcross(arc.GetArm1(), motion.trace1, arc.trace1, arc.center) ||
        !isAcross(arc.GetArm2(), motion.trace2, arc.trace2, arc.center))
      return false;
  }
  return true;
}

// The traces run parallel to the centre's line, and evenly.
bool IsPrism(const QelFilletFit& fit, const QelMathVector& line) {
  const QelFilletSections& sections = fit.sections;
  Numbers first = sections.GetTravel(0), last = sections.GetTravel(sections.GetLast());
  Numbers chord = GetChord(sections);
  // All three must lose the same numbers, or what is left in one would count as a difference in
  // direction.
  for (Numbers* const numbers : {&first, &last, &chord}) DropOthers(sections, *numbers);
  const Motion travel = sections.GetMotion(0);
  return AreParallel(first, last, fit.tolerance) && AreParallel(first, chord, fit.tolerance) &&
         AreParallel(travel.trace1, line, fit.tolerance) && AreParallel(travel.trace2, line, fit.tolerance);
}

bool AreSidesAlike(const QelMathVector& a, const QelMathVector& b, const QelMathVector& line,
                   const QelTolerance& tolerance) {
  // Compares the cosines of the angles that a and b make with the line, multiplied by both lengths
  // so that nothing is divided by zero. For a = (1, 0, 1), b = (0, 1, 1) and line (0, 0, 2) both
  // products are 2 and the lengths agree, so the difference is 0.
  const double lengthA = a.Norm() * line.Norm(), lengthB = b.Norm() * line.Norm();
  return std::abs(lengthB * (a * line) - lengthA * (b * line)) <= tolerance.GetRelative() * lengthA * lengthB;
}

}  // namespace

QelFilletShape QelFindFilletCylinder(const QelFilletFit& fit) {
  const QelFilletSections& sections = fit.sections;
  if (!AreLinear(fit) || !IsAcrossTravel(fit)) return {};
  const Arc first = sections.GetArc(0), last = sections.GetArc(sections.GetLast());
  const QelMathVector line = last.center - first.center;
  const double halfLength = 0.5 * line.Norm();
  // Written as a negation, so that a length that isn't a number is refused too.
  if (!(halfLength <= fit.tolerance.GetInfinite()) || !IsPrism(fit, line)) return {};

  const QelMathVector arm = first.GetArm1();
  // The origin is halfway between the end centres, which is why the limits in v are plus and minus
  // half the length: centres 10 apart give -5 to 5. The arm to trace 1 sets where angles begin.
  const QelMathAxis axis(first.center + 0.5 * line, arm, line ^ arm, line);
  QelFilletSector sector = QelFilletSector::FromTurn(arm.GetAngleTo(first.GetArm2(), line), false);
  // A tri-tangent fillet gets a sector twice as wide as the turn between its arms.
  if (fit.isTriTangent) sector.Double();
  QelFilletShape shape;
  shape.surface = QelTryToMake([&] {
    return fit.factory.CreateCylinder(axis, arm.Norm(), -halfLength, halfLength, sector.start, sector.end);
  });
  shape.areSupportsSwapped = sector.areSupportsSwapped;
  return shape;
}

QelFilletShape QelFindFilletCone(const QelFilletFit& fit) {
  const QelFilletSections& sections = fit.sections;
  const QelTolerance& tolerance = fit.tolerance;
  if (fit.isTriTangent || !AreLinear(fit)) return {};
  for (int k = 0; k < sections.GetCount(); ++k) {
    const Arc arc = sections.GetArc(k);
    // The arms are held against the centre's travel, not that of the traces as for a cylinder:
    // where the radius grows, traces lean away from the axis and can't be square to the arms.
    const QelMathVector travel = sections.GetMotion(k).center;
    for (const QelMathVector& arm : {arc.GetArm1(), arc.GetArm2()}) {
      const double size = travel.Norm() * arm.Norm() + tolerance.GetSquareScale();
      if (!(std::abs(arm * travel) <= size * tolerance.GetForm())) return {};
    }
  }

  const Arc ends[] = {sections.GetArc(0), sections.GetArc(sections.GetLast())};
  const Motion travel = sections.GetMotion(0);
  const Numbers start = sections.GetTravel(0);
  const Places places(sections);
  const double radii[] = {ends[0].GetArm1().Norm(), ends[1].GetArm1().Norm()};
  // The sections must change in a constant direction and both traces lean alike to the axis, or no
  // single cone fits. Radii that are almost equal are refused, since such a shape has no usable
  // opening.
  if (!AreParallel(start, sections.GetTravel(sections.GetLast()), tolerance) ||
      !AreParallel(places.Select(start), places.Select(GetChord(sections)), tolerance) ||
      !AreSidesAlike(travel.trace1, travel.trace2, ends[1].center - ends[0].center, tolerance) ||
      !(std::abs(radii[0] - radii[1]) > tolerance.GetForm() * tolerance.GetScale()))
    return {};

  // The cone starts at its narrow end.
  QelFilletShape shape;
  shape.isAxisSwapped = !(radii[1] > radii[0]);
  // The flag is used as an index. Radii 2 and 5 leave it false, so narrow is ends[0]; 5 and 2 set
  // it, and narrow is ends[1].
  const Arc &narrow = ends[shape.isAxisSwapped], &wide = ends[!shape.isAxisSwapped];
  // The arm comes from the wide end, because at the narrow end the radius can be zero and would
  // give no direction.
  const QelMathVector line = wide.center - narrow.center, arm = wide.GetArm1();
  const QelMathAxis axis(narrow.center, arm, line ^ arm, line);
  const QelFilletSector sector =
      QelFilletSector::FromTurn(arm.GetAngleTo(wide.GetArm2(), line), shape.isAxisSwapped);
  // Measured from the radius, not from the axis. Radii 2 and 5 with centres 4 apart give a side
  // that goes 3 outwards and 4 along, so the cosine is 0.6 and the angle about 53 degrees.
  const double angle = (wide.trace2 - narrow.trace2).GetAngleTo(wide.GetArm2());
  // A cosine near 0 is almost a cylinder, a sine near 0 almost a flat disc.
  if (std::cos(angle) < tolerance.GetAngular() || std::sin(angle) < tolerance.GetAngular()) return {};
  // Measured along the slanted side, not along the axis: 5 in that example. The narrow end is at
  // 0, so the radius passed below must be the narrow one.
  const double length = wide.trace1.DistanceTo(narrow.trace1);
  shape.surface = QelTryToMake([&] {
    return fit.factory.CreateCone(axis, radii[shape.isAxisSwapped], angle, sector.start, sector.end, 0.0,
                                  length);
  });
  shape.areSupportsSwapped = sector.areSupportsSwapped;
  return shape;
}
