#pragma once

#include <array>
#include <vector>

#include "platform/framework/QelExport.h"
#include "platform/mathematics/QelMathPoint.h"
#include "platform/mathematics/QelMathSetOfPointsND.h"

class QelGeoFactory;
class QelSurface;
class QelTolerance;

// Samples of a straight segment that moves. Both its ends run along a track; their coordinates begin at two
// components of each point. The derivatives are those in the parameter. Owns nothing.
struct QEL_EXPORT QelRuledBandSamples {
  const QelMathSetOfPointsND* params = nullptr;
  const QelMathSetOfPointsND* points = nullptr;
  const QelMathSetOfPointsND* tangents = nullptr;
  const QelMathSetOfPointsND* seconds = nullptr;
  std::array<int, 2> tracks{0, 3};

  void Check() const;
  int GetLast() const { return points->GetNumberOfPoints() - 1; }
  QelMathPoint GetPoint(int track, int k) const;
  std::vector<double> GetTravel(int k) const;  // see QelGetSampleTravel
};

// Finds the simplest surface that such a segment sweeps, and makes it in the factory.
class QEL_EXPORT QelRuledBandFit {
 public:
  struct Track {
    QelMathPoint start, end;
    bool isPoint = true;  // the segment only turns about this end

    QelMathVector GetChord() const { return end - start; }
  };

  QelRuledBandFit(const QelRuledBandSamples& samples, QelGeoFactory& factory, const QelTolerance& tolerance);

  const Track& GetTrack(int k) const { return _tracks[static_cast<std::size_t>(k)]; }
  // By more than the resolution.
  bool AreApart(const QelMathPoint& first, const QelMathPoint& second) const;
  // Both tracks are lines, and the segment keeps its direction of travel from end to end.
  bool IsStraight() const;
  // The plane with that origin, u towards the second point and v towards the third, within the rectangle
  // around all four ends. Null when the points lie on one line.
  QelSurface* CreatePlane(const QelMathPoint& origin, const QelMathPoint& alongU,
                          const QelMathPoint& towardsV) const;

  struct Shape {
    QelSurface* surface = nullptr;
    bool isReversed = false;  // v runs from the second track to the first
  };
  // When the tracks lie on different circles around one axis, or one is a point on it, and the segment always
  // points to that axis. Of two samples alone the tangents can tell that they lie on a circle. Its v grows
  // away from the apex.
  Shape FindCone(bool trustsTangents) const;

  QelSurface* CreateRuled() const;

 private:
  struct Circle {
    QelMathPoint centre;
    QelMathVector normal;
    double radius = 0;
  };
  bool FindCircle(int track, bool trustsTangents, Circle& circle) const;
  bool AreCoaxial(const std::array<Circle, 2>& circles) const;
  Shape CreateCone(const std::array<Circle, 2>& circles) const;
  // 1 when the segment turns counterclockwise about the axis, else -1.
  double FindSense(int track, const QelMathPoint& centre, const QelMathVector& axis) const;

  QelRuledBandSamples _samples;
  QelGeoFactory& _factory;
  const QelTolerance& _tolerance;
  std::array<Track, 2> _tracks;
};
