/*
 * Samples a straight segment that moves, for tests of surfaces that are made from such samples.
 * The static functions make tracks, which give an end of the segment and its derivatives for a
 * parameter t. The constructor evaluates two tracks at even steps and stores both ends side by
 * side. CheckSurfaces passes such bands to a given maker and sends the resulting surfaces through
 * QelCheckSurfaces.
 */
#pragma once

#include <gtest/gtest.h>

#include <cmath>
#include <functional>

#include "library/SurfaceKvo.m/QelSurfaceChecks.h"
#include "platform/mathematics/QelMathPlane.h"
#include "platform/mathematics/QelMathSetOfPointsND.h"

// Samples of a straight segment that moves: both ends with their derivatives.
struct QelTestBand {
  // A point of a track with its first two derivatives.
  struct End {
    QelMathPoint point;
    QelMathVector first, second;
  };
  using Track = std::function<End(double t)>;

  // Entries with the same index belong to one parameter. Of the six coordinates, the first three
  // are those of the end on track a, the last three those of the end on track b.
  QelMathSetOfPointsND params{1}, points{6}, tangents{6}, seconds{6};

  // Over [0, end].
  QelTestBand(const Track& a, const Track& b, double end, int count = 7) {
    for (int i = 0; i < count; ++i) {
      // Both ends of the range are sampled, so count must be at least 2. For an end of 2 and 7
      // samples the step is 1/3.
      const double t = end * i / (count - 1);
      const End ends[] = {a(t), b(t)};
      double rows[3][6];
      for (int side = 0; side < 2; ++side) {
        for (int k = 0; k < 3; ++k) {
          rows[0][3 * side + k] = ends[side].point[k];
          rows[1][3 * side + k] = ends[side].first[k];
          rows[2][3 * side + k] = ends[side].second[k];
        }
      }
      params.AddPoint(&t);
      points.AddPoint(rows[0]);
      tangents.AddPoint(rows[1]);
      seconds.AddPoint(rows[2]);
    }
  }

  static Track Point(const QelMathPoint& point) {
    return [=](double) { return End{point, {}, {}}; };
  }
  static Track Line(const QelMathPoint& start, const QelMathVector& speed) {
    return [=](double t) { return End{start + t * speed, speed, {}}; };
  }
  // Around the plane's normal, at a height above it. The lead is added to the angle t.
  static Track Arc(
      const QelMathPlane& plane, double radius, double height,
      const std::function<double(double t)>& lead = [](double) { return 0.0; }) {
    QelMathVector x, y;
    plane.GetDirections(x, y);
    return [=, origin = plane.GetOrigin()](double t) {
      const double c = radius * std::cos(t + lead(t)), s = radius * std::sin(t + lead(t));
      return End{origin + height * (x ^ y) + c * x + s * y, -s * x + c * y, -c * x - s * y};
    };
  }

  // The same track, starting from rest.
  static Track FromRest(const Track& track) {
    return [=](double t) {
      const End end = track(t * t);
      // The chain rule for s = t^2, with s' = 2t and s'' = 2. At t = 0 the first derivative is
      // zero, while the second is twice the track's speed. A band that ends at 2 reaches the
      // track's place at 4.
      return End{end.point, 2 * t * end.first, 2 * end.first + 4 * t * t * end.second};
    };
  }

  // Tries the surfaces that are made from such samples: a plane, a cone and a ruled surface.
  static void CheckSurfaces(const std::function<QelSurface*(QelGeoFactory&, const QelTestBand&)>& make) {
    using Maker = std::function<QelTestBand(const QelMathPlane& frame, double size)>;
    const auto check = [&](const char* kind, const Maker& makeBand, QelSurfaceAbilities abilities) {
      SCOPED_TRACE(kind);
      QelCheckSurfaces([&](QelGeoFactory& factory, const QelMathPlane& frame,
                           double size) { return make(factory, makeBand(frame, size)); },
                       abilities);
    };
    check("plane",
          [](const QelMathPlane& frame, double size) {
            QelMathVector x, y;
            frame.GetDirections(x, y);
            const QelMathPoint start = frame.GetOrigin() + 0.3 * size * x;
            return QelTestBand(Line(start, size * x), Line(start + size * y, size * x), 1);
          },
          {.invariantMotions = -1});
    check("cone",
          [](const QelMathPlane& frame, double size) {
            // The radius grows by 0.2 of the size over a height of 0.6, so the lines would meet
            // 0.9 of the size below the frame.
            return QelTestBand(Arc(frame, 0.3 * size, 0), Arc(frame, 0.5 * size, 0.6 * size), 2);
          },
          {.invariantMotions = 1});
    check("ruled",
          [](const QelMathPlane& frame, double size) {
            // With equal radii the lines are parallel, so there is no apex as in the cone.
            return QelTestBand(Arc(frame, 0.4 * size, 0), Arc(frame, 0.4 * size, 0.6 * size), 2);
          },
          {.findsParams = false, .findsMotions = false, .measuresLines = false});
  }
};
