#pragma once

#include "platform/framework/QelLists.h"
#include "platform/mathematics/QelMathAxis.h"
#include "platform/mathematics/QelMathPlane.h"

class QelCurve;
class QelGenericRuledSurface;
class QelGeoFactory;
class QelMathCircle;
class QelMathInterval;
class QelMathLine;
class QelMathSetOfPointsND;
class QelTolerance;

// The surfaces that a draft can hold, found from its neutral curve: a plane through a line, a cone through a
// circle about the pulling direction, and lines between two curves for all others. d is the pulling
// direction, a unit vector, and angles are in degrees.
//
// What has no such surface is internal error 0x20002, as is everything else that a draft refuses.
[[noreturn]] void QelRefuseDraft(const char* reason, int line);
void QelCheckDraftAngle(double angle);

// How the neutral curve and the rulings lie in the parameter plane.
struct QelDraftPlace {
  // Whether the line, or the cone's axis, points along the pulling direction and not against it.
  bool pointsUp = false;
  // On a plane:
  double lineScale = 0;             // u for one unit of the line's parameter
  double rulingU = 0, rulingV = 0;  // the unit vector of the rulings
};

// The plane's first direction runs along the line, from the line's parameter 0.
QelMathPlane QelMakeDraftPlane(const QelMathLine& line, const QelMathVector& ruling);
QelDraftPlace QelPlaceDraftLine(const QelMathLine& line, const QelMathVector& ruling, const QelMathVector& d);
// The ruling of a line, and that of a draft which leans against a surface with the normal n.
QelMathVector QelFindDraftRuling(const QelMathLine& line, const QelMathVector& d, double angle);
QelMathVector QelFindSquareDraftRuling(const QelMathVector& n, const QelMathVector& d, double angle);

// u runs along the circle, v along the rulings or, when the axis points along the pulling direction, against
// them. The cone ends at its apex.
struct QelDraftConeShape {
  QelMathAxis axis;
  double radius = 0, coneAngle = 0;  // radians, also the next ones
  double startAngle = 0, endAngle = 0;
  double startRule = 0, endRule = 0;
  bool pointsUp = false;  // the axis, along the pulling direction
};
// Whether the circle has a cone: it lies across the pulling direction, as far as that shows over the lengths,
// and the angle isn't 0.
bool QelHasDraftCone(const QelMathCircle& circle, const QelMathVector& d, double angle, double length1,
                     double length2, const QelTolerance& tolerance);
QelDraftConeShape QelFindDraftCone(const QelMathCircle& circle, const QelMathInterval& range,
                                   const QelMathVector& d, double angle, double length1, double length2,
                                   const QelTolerance& tolerance);

// The rulings along a curve, sampled at half of both lengths; v is the length along them. The map takes
// parameters on the curve to u, and the exact parameters are among its samples.
QelGenericRuledSurface* QelCreateDraftRulings(QelGeoFactory* factory, const QelCurve& curve,
                                              const QelMathInterval& range, const QelMathVector& d,
                                              double angle, double length1, double length2,
                                              const QelListPtrQelCrvParam* exact, QelMathSetOfPointsND& map,
                                              const QelTolerance& tolerance);
