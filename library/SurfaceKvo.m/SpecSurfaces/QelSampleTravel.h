#pragma once

#include <span>
#include <vector>

#include "platform/framework/QelExport.h"

class QelMathPoint;
class QelMathSetOfPointsND;
class QelMathVector;

// The way in which a sample moves on, in all its numbers: its first derivatives. When its points, which begin
// at the given components, are at rest there, it's the second derivatives: these have the direction in which
// a sample starts, or with the opposite sign that in which the last one arrives.
QEL_EXPORT std::vector<double> QelGetSampleTravel(const QelMathSetOfPointsND& params,
                                                  const QelMathSetOfPointsND& d1,
                                                  const QelMathSetOfPointsND& d2, int k,
                                                  std::span<const int> points);

// Whether a track runs, at a sample with these derivatives, as a circle about the axis through the centre
// does, which is a unit vector. Points alone, or two with their tangents, don't tell a circle: every curve
// that is alike at all of them fits one. On its way to the next sample, of this length, the track may leave
// the circle by the resolution. At rest, or without second derivatives, nothing speaks against it.
QEL_EXPORT bool QelBendsAbout(const QelMathPoint& centre, const QelMathVector& axis,
                              const QelMathPoint& point, const QelMathVector& d1, const QelMathVector& d2,
                              double length, double resolution);

// Whether a track between two samples, the given time apart, stays on its chord within the resolution. The
// samples also fit one that swings out and comes back; the derivatives at either end tell how far, in the
// middle. A chord within the resolution is a place.
QEL_EXPORT bool QelStaysOnChord(const QelMathVector& chord, const QelMathVector& d1, const QelMathVector& d2,
                                double time, double resolution);
