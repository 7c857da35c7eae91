/*
 * Recognizes what surface the lines between two sampled tracks sweep out, and creates it. The
 * tracks are triples of coordinates within the same multidimensional points, with tangents and
 * second derivatives at each sample. The constructor finds each track's ends and whether it
 * shrinks to a point, and the shape tests rely on that. For a cone, FindCone fits a circle to each
 * track that isn't a point, checks that the circles share an axis and that the lines don't twist,
 * and then builds the cone from its apex. Derivatives are tested along with points, because a
 * track can leave a line or circle between samples.
 */
#include "library/SurfaceKvo.m/SpecSurfaces/QelRuledBandFit.h"

#include <algorithm>
#include <cmath>
#include <utility>
#include <vector>

#include "library/Shared.m/Creation/QelCreationChecks.h"
#include "library/Shared.m/Creation/QelFactoryTools.h"
#include "library/SurfaceKvo.m/SpecSurfaces/QelSampleTravel.h"
#include "platform/interfaces/QelCone.h"
#include "platform/interfaces/QelGenericRuledSurface.h"
#include "platform/interfaces/QelGeoFactory.h"
#include "platform/interfaces/QelPlane.h"
#include "platform/mathematics/QelMathAxis.h"
#include "platform/mathematics/QelTolerance.h"
#include "platform/objects/QelGeoFactoryProtected.h"
#include "platform/objects/QelSurLimits.h"

// --- Samples

void QelRuledBandSamples::Check() const {
  QelCheckSamples(params, points, tangents, seconds);
  const int count = params->GetNumberOfPoints(), dimension = points->GetDimension();
  QelCheckCount(count, 2, "Number of Points");
  // The count check only knows a minimum. Passing the smaller number as the count and the larger
  // as the minimum makes it a test for equality: 5 given for 4 expected checks 4 against 5.
  const auto checkSame = [](int given, int expected, const char* name) {
    QelCheckCount(std::min(given, expected), std::max(given, expected), name);
  };
  for (const QelMathSetOfPointsND* const set : {points, tangents, seconds}) {
    checkSame(set->GetNumberOfPoints(), count, "Number of Points");
    checkSame(set->GetDimension(), dimension, "Dimension");
    // Each track reads three coordinates from its index on, in all three sets.
    for (const int track : tracks) QelCheckComponent(track, 3, *set);
  }
}

// The track is 0 or 1, and its entry in tracks is the index of its x. With tracks 0 and 3, track 1
// reads coordinates 3, 4 and 5. Nothing is checked here, so Check has to come before.
QelMathPoint QelRuledBandSamples::GetPoint(int track, int k) const {
  const double* const x = points->GetPoint(k) + tracks[static_cast<std::size_t>(track)];
  return {x[0], x[1], x[2]};
}

std::vector<double> QelRuledBandSamples::GetTravel(int k) const {
  return QelGetSampleTravel(*params, *tangents, *seconds, k, tracks);
}

// --- Tracks

QelRuledBandFit::QelRuledBandFit(const QelRuledBandSamples& samples, QelGeoFactory& factory,
                                 const QelTolerance& tolerance)
    : _samples(samples), _factory(factory), _tolerance(tolerance) {
  for (int k = 0; k < 2; ++k) {
    Track& track = _tracks[static_cast<std::size_t>(k)];
    track.start = samples.GetPoint(k, 0);
    track.end = samples.GetPoint(k, samples.GetLast());
    // The loop can only clear isPoint, and stops at the first sample that lies apart from the
    // start. The ends alone wouldn't do, since a closed track has equal ends without being a
    // point.
    for (int i = samples.GetLast(); track.isPoint && i > 0; --i)
      track.isPoint = !AreApart(track.start, samples.GetPoint(k, i));
  }
}

bool QelRuledBandFit::AreApart(const QelMathPoint& first, const QelMathPoint& second) const {
  // Compare is true when the points differ by the creator's measure.
  return QelCreatorOf(&_factory).Compare(first, second);
}

namespace {

QelMathVector ReadTriple(const QelMathSetOfPointsND& set, int k, int first) {
  const double* const numbers = set.GetPoint(k) + first;
  return {numbers[0], numbers[1], numbers[2]};
}

}  // namespace

// --- Plane

bool QelRuledBandFit::IsStraight() const {
  // Points on a line don't keep a track straight between them, so the derivatives at both ends of
  // each span are also held against its chord. They are derivatives by the parameter, which is why
  // the span's time goes along.
  for (std::size_t k = 0; k < 2; ++k) {
    const int first = _samples.tracks[k];
    const int coordinates[] = {first, first + 1, first + 2};
    if (!_tracks[k].isPoint && !_samples.points->IsLinear(3, coordinates, 0, _tolerance)) return false;
    for (int i = 1; i <= _samples.GetLast(); ++i) {
      const double time = _samples.params->GetPoint(i)[0] - _samples.params->GetPoint(i - 1)[0];
      const QelMathVector chord =
          ReadTriple(*_samples.points, i, first) - ReadTriple(*_samples.points, i - 1, first);
      for (const int end : {i - 1, i})
        if (!QelStaysOnChord(chord, ReadTriple(*_samples.tangents, end, first),
                             ReadTriple(*_samples.seconds, end, first), time,
                             _tolerance.GetLengthResolution()))
          return false;
    }
  }
  // The first tangent has the direction of the last one and of the chord, in all coordinates together.
  const int n = _samples.points->GetDimension(), last = _samples.GetLast();
  const double *const start = _samples.points->GetPoint(0), *const end = _samples.points->GetPoint(last);
  std::vector<double> chord(static_cast<std::size_t>(n));
  std::transform(end, end + n, start, chord.begin(), std::minus<>());
  const std::vector<double> travel = _samples.GetTravel(0);
  const auto isAlong = [&](const std::vector<double>& other) {
    // The scalar product of two vectors reaches the product of their lengths only when they point
    // the same way. Unit vectors 60 degrees apart give 0.5 instead of 1, opposite ones -1, and
    // both fail. A zero vector passes.
    const double lengths = std::sqrt(QelScalarProductND(n, travel.data(), travel.data()) *
                                     QelScalarProductND(n, other.data(), other.data()));
    return std::abs(QelScalarProductND(n, travel.data(), other.data()) - lengths) <=
           lengths * _tolerance.GetRelative();
  };
  // Tracks that are straight on their own can still change speed against each other. Comparing all
  // coordinates at once notices when their shares of the travel differ between the ends.
  return isAlong(_samples.GetTravel(last)) && isAlong(chord);
}

// The three points fix the plane and its axes. Its limits become the box around the four track
// ends in those axes, so ends at (0,0), (10,0), (2,5) and (8,5) give 0 to 10 by 0 to 5. The box
// can be larger than the band itself.
QelSurface* QelRuledBandFit::CreatePlane(const QelMathPoint& origin, const QelMathPoint& alongU,
                                         const QelMathPoint& towardsV) const {
  QelPlane* const plane = _factory.CreatePlane(origin, alongU, towardsV);
  if (!plane) return nullptr;
  QelMathPoint corner;
  QelMathVector x, y;
  plane->GetOriginAndDirections(corner, x, y);
  double u[4], v[4];
  int n = 0;
  for (const Track& track : _tracks) {
    for (const QelMathPoint& end : {track.start, track.end}) {
      u[n] = (end - corner) * x;
      v[n++] = (end - corner) * y;
    }
  }
  const auto [lowU, highU] = std::minmax_element(u, u + 4);
  const auto [lowV, highV] = std::minmax_element(v, v + 4);
  plane->SetLimits({*lowU, *lowV, *highU, *highV, plane->GetParamReference()});
  return plane;
}

// --- Cone

namespace {

QelMathVector Unit(QelMathVector vector) {
  vector.Normalize();
  return vector;
}

}  // namespace

bool QelRuledBandFit::FindCircle(int track, bool trustsTangents, Circle& circle) const {
  const int first = _samples.tracks[static_cast<std::size_t>(track)];
  const int coordinates[] = {first, first + 1, first + 2};
  QelMathVector a1, a2;
  const auto find = [&](const QelMathSetOfPointsND& points) {
    return points.FindCircle(coordinates, circle.radius, circle.centre, a1, a2, 0, 0, _tolerance) != 0;
  };
  // Two points alone don't determine a circle, so the travel at both samples goes in as end
  // tangents.
  const auto findFromTangents = [&] {
    QelMathSetOfPointsNDTwoTangents ends(_samples.points->GetDimension(), 2);
    for (int i = 0; i < 2; ++i) ends.AddPoint(_samples.points->GetPoint(i));
    ends.SetFirstTangent(_samples.GetTravel(0).data());
    ends.SetLastTangent(_samples.GetTravel(1).data());
    return find(ends);
  };
  const bool hasTwo = _samples.GetLast() == 1;
  if (!(trustsTangents && hasTwo ? findFromTangents() : find(*_samples.points))) return false;
  // The normal follows the order of a1 and a2, so it can point either way along the axis.
  // AreCoaxial therefore ignores its sign, and CreateCone turns it.
  circle.normal = Unit(a1 ^ a2);

  // Between the samples the track can leave the circle.
  const auto getLength = [&](int k) {  // from the sample before
    const QelMathVector start = _samples.GetPoint(track, k - 1) - circle.centre,
                        end = _samples.GetPoint(track, k) - circle.centre;
    const double angle = start.GetAngleTo(end);
    // The angle between two vectors is at most half a turn. With just two samples the arc can be
    // the longer one, which shows when the turn from start to end runs against that of a1 and a2:
    // at radius 10, 90 degrees then stands for 270 and a length of 47.1. With more samples each
    // span counts as the shorter arc.
    return circle.radius * (hasTwo && (a1 ^ a2) * (start ^ end) < 0 ? Qel2PI - angle : angle);
  };
  double behind = 0;
  for (int k = 0; k <= _samples.GetLast(); ++k) {
    // The exchange hands the span after one sample on as the span before the next. The first
    // sample has 0 before it and the last 0 behind it.
    const double before = std::exchange(behind, k < _samples.GetLast() ? getLength(k + 1) : 0);
    // The derivatives are judged over the longer neighbouring span: between spans of 3 and 5 the
    // length is 5.
    const double length = std::max(before, behind);
    if (!QelBendsAbout(circle.centre, circle.normal, _samples.GetPoint(track, k),
                       ReadTriple(*_samples.tangents, k, first), ReadTriple(*_samples.seconds, k, first),
                       length, _tolerance.GetLengthResolution()))
      return false;
  }
  return true;
}

bool QelRuledBandFit::AreCoaxial(const std::array<Circle, 2>& circles) const {
  const double resolution = _tolerance.GetLengthResolution(), form = _tolerance.GetForm();
  const QelMathVector between = circles[1].centre - circles[0].centre;
  // Circles in one plane have no cone. The ring between them is flat.
  if (between.Norm() < resolution) return false;
  const QelMathVector axis = Unit(between);
  for (std::size_t k = 0; k < 2; ++k) {
    // A point has no circle of its own, so there is no normal to compare.
    if (_tracks[k].isPoint) continue;
    if (!(std::abs(std::abs(axis * circles[k].normal) - 1) < form)) return false;
    // The size of this product is how far the centres lie apart sideways from the normal, a length
    // and not an angle.
    if (!((between ^ circles[k].normal).Norm() <= resolution)) return false;
  }
  // Lines from a single point to a circle around the axis can't twist, so there is nothing more to
  // test.
  if (_tracks[0].isPoint || _tracks[1].isPoint) return true;

  // Everywhere both ends lie on the same side of the axis, neither of them ahead.
  const double radius = std::min(circles[0].radius, circles[1].radius);
  for (int i = 0; i <= _samples.GetLast(); ++i) {
    const QelMathVector a = _samples.GetPoint(0, i) - circles[0].centre;
    const QelMathVector b = _samples.GetPoint(1, i) - circles[1].centre;
    // The product is both radii times the sine of the angle between them. Divided by the smaller
    // radius, it leaves the sideways offset at the larger circle, which must stay below a tenth of
    // the resolution. The scalar product rules out opposite sides, where the sine is 0 as well.
    if (!((a ^ b).Norm() < 0.1 * resolution * radius && a * b > 0)) return false;
  }
  return true;
}

QelRuledBandFit::Shape QelRuledBandFit::FindCone(bool trustsTangents) const {
  std::array<Circle, 2> circles;
  for (int k = 0; k < 2; ++k) {
    Circle& circle = circles[static_cast<std::size_t>(k)];
    if (GetTrack(k).isPoint) {
      // A track that is a point gives only a centre, which becomes the apex or close to it.
      circle.centre = GetTrack(k).start;
    } else if (!FindCircle(k, trustsTangents, circle)) {
      return {};
    }
  }
  const double difference = std::abs(circles[1].radius - circles[0].radius);
  // Equal radii would make a cylinder, and CreateCone divides by their difference. The negated
  // form also turns away a difference that is not a number.
  if (!(difference > _tolerance.GetForm() * _tolerance.GetScale()) || !AreCoaxial(circles)) return {};
  return CreateCone(circles);
}

// All samples have a say: at a single one the segment can be at rest.
double QelRuledBandFit::FindSense(int track, const QelMathPoint& centre, const QelMathVector& axis) const {
  // Adds up the travel in the direction of a right-handed turn about the axis. A sum of 0 counts
  // as 1.
  double turn = 0;
  for (int i = 0; i <= _samples.GetLast(); ++i) {
    const std::vector<double> travel = _samples.GetTravel(i);
    const double* const x =
        &travel[static_cast<std::size_t>(_samples.tracks[static_cast<std::size_t>(track)])];
    turn += (axis ^ (_samples.GetPoint(track, i) - centre)) * QelMathVector(x[0], x[1], x[2]);
  }
  return turn < 0 ? -1 : 1;
}

// The apex is the origin: the start radius is 0, and rules are measured from there.
QelRuledBandFit::Shape QelRuledBandFit::CreateCone(const std::array<Circle, 2>& circles) const {
  // The cone runs from its small circle to its large one. The flag in the result tells that the
  // tracks come in the opposite order.
  const bool isReversed = circles[0].radius > circles[1].radius;
  const Circle &small = circles[isReversed ? 1 : 0], &large = circles[isReversed ? 0 : 1];
  const Track &inner = _tracks[isReversed ? 1 : 0], &outer = _tracks[isReversed ? 0 : 1];

  // The centres can lie so close together that their rounding would turn a line through them.
  const QelMathVector between = large.centre - small.centre;
  const QelMathVector axis = between * large.normal < 0 ? -large.normal : large.normal;
  // By similar triangles: radii 3 and 6 with centres 4 apart put the apex 4 * 6 / (6 - 3) = 8 from
  // the large centre. The rule is then 10 long, its angle to the circle's plane is acos(6 / 10) =
  // 53.1 degrees, and the inner track starts at rule 5.
  const double height = between * axis * large.radius / (large.radius - small.radius);
  const QelMathPoint apex = large.centre - height * axis;
  const double rule = outer.start.DistanceTo(apex);
  if (!(rule < _tolerance.GetInfinite())) return {};  // nearly a cylinder: no number would hold its angle

  // Angles grow the way the segment travels.
  const double sense = FindSense(isReversed ? 0 : 1, large.centre, axis);
  // Angle 0 lies at the first sample of the larger track.
  const QelMathVector x = Unit(outer.start - large.centre), across = Unit(axis ^ x);
  const bool isClosed = !AreApart(outer.start, outer.end);
  // On a closed track the ends coincide and the angle between them would be about 0 instead of a
  // whole turn.
  const double turn = isClosed ? Qel2PI : x.GetAngleTo(outer.end - large.centre, sense * axis);
  // With a sense of -1 the second direction is reversed but the axis isn't, so the frame is
  // left-handed and angles still grow from 0 to turn.
  return {_factory.CreateCone(QelMathAxis(apex, x, sense * across, axis), 0, std::acos(large.radius / rule),
                              0, turn, inner.start.DistanceTo(apex), rule),
          isReversed};
}

// --- Any other surface

QelSurface* QelRuledBandFit::CreateRuled() const {
  // The samples go in as they are, without fitting; the two last arguments tell where each track's
  // coordinates begin.
  return QelCreatorOf(&_factory).CreateGenericRuledSurface(_samples.params, _samples.points,
                                                           _samples.tangents, _samples.seconds,
                                                           _samples.tracks[0], _samples.tracks[1]);
}
