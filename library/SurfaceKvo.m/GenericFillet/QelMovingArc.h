#pragma once

#include "platform/mathematics/QelMathVector.h"

class QelHermiteNodes;

// A circular arc that moves: the arms from its centre to its two ends, its opening, and a vector along the
// centre's travel, each with its derivatives up to the second.
struct QelMovingArc {
  QelMathVector a[3], b[3];
  double opening[3];
  QelMathVector travel[3];

  // A section of a generic fillet, which alone doesn't tell the travel.
  static QelMovingArc Get(const QelHermiteNodes& sections, int i);
  // The start, or the end, of what is interpolated from a section to the next one at the distance h.
  static QelMovingArc GetEnd(const QelHermiteNodes& sections, int i, double h, bool isEnd);

  // The ends lie on one line with the centre, and tell of no plane: the arc is half-round, closed or full.
  bool IsFlat() const;
  // The arm that stands a quarter turn on from a, towards b, with its derivatives. A flat arc takes the one
  // across the centre's travel: the side is 1 for travel ^ a, -1 for the opposite. Answers false when the
  // centre doesn't travel across the arc.
  bool GetQuarterArm(int side, QelMathVector (&arm)[3]) const;
  // The side of an arc that is not flat; 0 when it has none.
  int GetSide() const;
};
