// Fillets along circles.
#include <algorithm>
#include <cmath>

#include "library/SurfaceKvo.m/Fillet/QelFilletSections.h"
#include "library/SurfaceKvo.m/Fillet/QelFilletSector.h"
#include "library/SurfaceKvo.m/Fillet/QelFilletShapes.h"
#include "platform/interfaces/QelGeoFactory.h"
#include "platform/interfaces/QelGeometryCodes.h"
#include "platform/interfaces/QelTorus.h"
#include "platform/mathematics/QelMathAxis.h"
#include "platform/mathematics/QelMathVector2D.h"
#include "platform/mathematics/QelTolerance.h"

namespace {

struct Circle {
  double radius = 0.0;
  QelMathPoint center;
  QelMathVector x, y;  // unit vectors; angles grow from x to y along the sections
};

// The circles that the coordinates of the sections run along.
class CircleFinder {
 public:
  explicit CircleFinder(const QelFilletFit& fit)
      : _tolerance(fit.tolerance), _points(fit.sections.GetDimension(), fit.sections.GetCount()) {
    const QelFilletSections& sections = fit.sections;
    // Three sections around a whole ring lie on a line: the first half tells the circle.
    const int count = IsWholeRing(fit) ? 2 : sections.GetCount();
    for (int k = 0; k < count; ++k) _points.AddPoint(sections.values->GetPoint(k));
    if (count != 2) return;
    _points.SetFirstTangent(sections.GetTravel(0).data());
    _points.SetLastTangent(sections.GetTravel(1).data());
  }

  double GetMargin() const { return 1e-4 * _tolerance.GetLengthResolution(); }
  bool Find(int begin, Circle& circle) const {
    const int index[] = {begin, begin + 1, begin + 2};
    return _points.FindCircle(index, circle.radius, circle.center, circle.x, circle.y, GetMargin(), 0.0,
                              _tolerance) != 0;
  }
  // Both turn about one axis, at the same rate and from the same angle.
  bool AreCoaxial(const Circle& a, const Circle& b) const {
    const QelMathVector axis = b.x ^ b.y, shift = a.center - b.center;
    return (axis.IsParallel(shift) || (axis ^ shift).Norm() < GetMargin()) &&
           std::abs(a.x * b.x - 1) < _tolerance.GetRelative() &&
           std::abs(a.y * b.y - 1) < _tolerance.GetRelative();
  }

 private:
  // The last of three sections is the first one again, and goes on as that does.
  static bool IsWholeRing(const QelFilletFit& fit) {
    const QelFilletSections& sections = fit.sections;
    if (sections.GetCount() != 3) return false;
    const QelFilletSections::Arc first = sections.GetArc(0), last = sections.GetArc(2);
    const double resolution = fit.tolerance.GetLengthResolution();
    const QelMathVector start = sections.GetMotion(0).center, end = sections.GetMotion(2).center;
    return first.center.DistanceTo(last.center) <= resolution &&
           first.trace1.DistanceTo(last.trace1) <= resolution &&
           first.trace2.DistanceTo(last.trace2) <= resolution && start.IsParallel(end) && start * end > 0;
  }

  const QelTolerance& _tolerance;
  QelMathSetOfPointsNDTwoTangents _points;
};

// The circle that the arcs' centres run along.
bool FindPath(const QelFilletFit& fit, Circle& path) {
  constexpr int kPathOfCylinder = 10;  // where the sections along a cylinder on a plane repeat it
  const QelFilletSections& sections = fit.sections;
  const CircleFinder finder(fit);
  if ((fit.configuration & QelFilletPlaneCylinder) && sections.GetDimension() >= kPathOfCylinder + 3 &&
      finder.Find(kPathOfCylinder, path))
    return true;

  Circle second, first;
  if (!finder.Find(sections.iTrace2, second)) return false;
  if (!fit.isSupport1Surface && (fit.configuration & QelFilletDegenerated1)) {
    first = second;  // a point, at which the fillet turns
    first.center = sections.GetArc(0).trace1;
  } else if (!finder.Find(sections.iTrace1, first)) {
    return false;
  }
  return finder.AreCoaxial(first, second) && finder.Find(sections.iCenter, path) &&
         finder.AreCoaxial(path, second);
}

// On the tube: angles from the direction away from the axis towards the axis' own. These turn against the
// direction of travel.
QelFilletSector FindSector(const QelMathVector2D& arm1, const QelMathVector2D& arm2) {
  constexpr double kHalfRound = 1e-6;
  const QelMathVector2D middle = arm1 + arm2;
  if (middle.Norm() < kHalfRound * arm1.Norm()) {
    const double start = QelMathVector2D(1, 0).GetOrientedAngleTo(arm2);
    return {start, start + QelPI, true};
  }
  QelFilletSector sector;
  int sense = 0;
  QelMathVectorsToAngles(arm1, middle, arm2, sector.start, sector.end, sense);
  sector.areSupportsSwapped = sense == -1;
  return sector;
}

}  // namespace

QelFilletShape QelFindFilletTorus(const QelFilletFit& fit) {
  const QelTolerance& tolerance = fit.tolerance;
  Circle path;
  if (!fit.IsContactSteady() || !FindPath(fit, path)) return {};
  const QelFilletSections::Arc first = fit.sections.GetArc(0);
  const QelFilletSections::Arc last = fit.sections.GetArc(fit.sections.GetLast());
  const QelMathAxis axis(path.center, path.x, path.y, path.x ^ path.y);
  QelMathVector x, y, z;
  axis.GetDirections(x, y, z);

  const auto angleOf = [&](const QelMathPoint& center) {
    const QelMathVector arm = center - path.center;
    const double angle = std::atan2(arm * y, arm * x);
    return angle < 0 ? angle + Qel2PI : angle;
  };
  const double start = angleOf(first.center);
  double end = angleOf(last.center);
  while (end < start - tolerance.GetAngular()) end += Qel2PI;
  // The last section of a ring can lie a little behind the first.
  const double outermost = path.radius + first.GetArm1().Norm();
  if (end - start < std::max(tolerance.GetAngular(), tolerance.GetLengthResolution() / outermost))
    end = start + Qel2PI;

  // Sections that lie on circles can still come from other curves.
  for (const int point : {fit.sections.iTrace1, fit.sections.iTrace2, fit.sections.iCenter})
    if (!fit.sections.TurnsAbout(path.center, z, end - start, point, tolerance.GetLengthResolution()))
      return {};

  const auto onTube = [&](const QelMathVector& arm) {
    const double out = std::hypot(arm * x, arm * y);
    return QelMathVector2D((first.center - path.center) * arm < 0 ? -out : out, arm * z);
  };
  QelFilletSector sector = FindSector(onTube(first.GetArm1()), onTube(first.GetArm2()));
  if (fit.isTriTangent) sector.Double();

  double radius = first.GetArm1().Norm();
  if (std::abs(fit.constantRadius - radius) < tolerance.Margin(radius, 0)) radius = fit.constantRadius;
  // The mark of a cylinder on a plane has no say here.
  const int contacts = fit.configuration & ~QelFilletPlaneCylinder;
  const bool isPoint = contacts == QelFilletDegenerated1 || contacts == QelFilletDegenerated2;
  if (isPoint && std::abs(path.radius - radius) < tolerance.GetLengthResolution()) path.radius = radius;

  QelFilletShape shape;
  shape.surface = QelTryToMake([&] {
    return fit.factory.CreateTorus(axis, path.radius, start, end, radius, sector.start, sector.end);
  });
  shape.areSupportsSwapped = sector.areSupportsSwapped;
  return shape;
}
