#pragma once

#include <algorithm>
#include <new>

#include "platform/framework/QelError.h"
#include "platform/mathematics/QelMathConstants.h"

// What the recognisers of elementary surfaces under a fillet share.

// The angles that the arcs cover on the surface. They start at support 2 when the supports are swapped.
struct QelFilletSector {
  double start = 0.0, end = 0.0;
  bool areSupportsSwapped = false;

  // The ends of the arcs lie theta apart, about the surface's axis, from support 1 to support 2. Those of
  // half-round arcs fit both halves; then it's the one that turns this way about the direction of travel,
  // whatever rounding says. Otherwise a chain of fillets would break where one kind follows the other.
  static QelFilletSector FromTurn(double theta, bool runsAgainstAxis) {
    constexpr double margin = 1e-6;
    return theta > QelPI + (runsAgainstAxis ? -margin : margin) ? QelFilletSector{theta, Qel2PI, true}
                                                                : QelFilletSector{0.0, theta, false};
  }
  // Goes on beyond support 2 by as much again, and at most a whole turn.
  void Double() {
    const double width = std::min(end - start, Qel2PI - (end - start));
    (areSupportsSwapped ? start -= width : end += width);
  }
};

// The surface, or null when its set-up refuses it. Without memory there is no surface either, but then no
// other one must take its place.
template <class Make>
auto QelTryToMake(const Make& make) -> decltype(make()) {
  try {
    if (const auto made = make()) return made;
  } catch (const QelError&) {
    return nullptr;
  }
  throw std::bad_alloc();
}
