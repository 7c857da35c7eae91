#pragma once

#include <vector>

#include "platform/framework/QelExport.h"
#include "platform/mathematics/QelMathPoint.h"
#include "platform/mathematics/QelMathSetOfPointsND.h"

// The sections that a fillet is made from: arcs along a spine, with both derivatives in its parameter. The
// indices tell where the numbers of an arc begin: its ends on the supports, its centre, its opening angle.
// Owns nothing.
struct QEL_EXPORT QelFilletSections {
  const QelMathSetOfPointsND* params = nullptr;
  const QelMathSetOfPointsND* values = nullptr;
  const QelMathSetOfPointsND* d1 = nullptr;
  const QelMathSetOfPointsND* d2 = nullptr;
  int iTrace1 = 0, iTrace2 = 3, iCenter = 6, iSectorU = 9;

  struct Arc {
    QelMathPoint trace1, trace2, center;
    // From the centre to both ends.
    QelMathVector GetArm1() const { return trace1 - center; }
    QelMathVector GetArm2() const { return trace2 - center; }
  };
  struct Motion {
    QelMathVector trace1, trace2, center;
  };

  // At least two sections, with all that the sets tell of each (QelErrorNotAbove).
  void CheckSets() const;
  // Also that the sets have as many components.
  void Check() const;
  int GetCount() const { return values->GetNumberOfPoints(); }
  int GetLast() const { return GetCount() - 1; }
  int GetDimension() const { return values->GetDimension(); }
  Arc GetArc(int k) const;
  // See QelGetSampleTravel.
  std::vector<double> GetTravel(int k) const;
  Motion GetMotion(int k) const;
  // Whether the point whose numbers begin there runs straight from each section to the next, or stays where
  // both have it; and whether it turns about an axis, a unit vector, by an angle in all. The derivatives
  // tell.
  bool RunsStraight(int point, double resolution) const;
  bool TurnsAbout(const QelMathPoint& centre, const QelMathVector& axis, double angle, int point,
                  double resolution) const;
};
