#pragma once

#include <vector>

#include "platform/framework/QelExport.h"
#include "platform/mathematics/QelMathVector.h"

class QelGeoFactory;
class QelPCurve;
class QelSurface;
class QelTolerance;
struct QelFilletSections;

// A border of a fillet that holds a sphere, in the parameters of that sphere.
struct QelFilletSphereBorder {
  bool isOnParallel = false;  // of constant v; else on a great circle
  double v = 0.0;
  QelMathVector normal;  // of the great circle's plane, in the directions of the sphere
  bool runsAgainstU = false;
};

// The elementary surface that a fillet's sections fit. It was made in the factory for the fillet, which takes
// it over.
struct QelFilletShape {
  QelSurface* surface = nullptr;    // null: the sections fit none
  bool areSupportsSwapped = false;  // its first border lies on support 2
  bool isAxisSwapped = false;       // it runs against the spine
  // On a sphere: both borders, or one, and the other is the pole at the end of v.
  std::vector<QelFilletSphereBorder> borders;
};

// Which sections the recognisers are given.
struct QEL_EXPORT QelFilletFit {
  const QelFilletSections& sections;
  QelGeoFactory& factory;
  const QelTolerance& tolerance;
  int configuration = 0;          // bits of QelFilletConfiguration
  bool isSupport1Surface = true;  // else a curve or a point
  bool isTriTangent = false;      // the arcs go on beyond trace 2, by as much again; no cones
  double constantRadius = 0.0;    // of the tool that made the fillet; 0: it has none

  // Behind the opening, sections of tri-tangent fillets can tell where on the arc the third contact lies. It
  // must stay there for any surface to fit.
  bool IsContactSteady() const;
};

// Each answers a shape without surface when the sections fit none of its kind, or when that surface can't be
// made: a cone can't reach beyond its apex, nor a torus through its axis.
QEL_EXPORT QelFilletShape QelFindFilletSphere(const QelFilletFit& fit);
QEL_EXPORT QelFilletShape QelFindFilletCylinder(const QelFilletFit& fit);
QEL_EXPORT QelFilletShape QelFindFilletCone(const QelFilletFit& fit);
QEL_EXPORT QelFilletShape QelFindFilletTorus(const QelFilletFit& fit);

// The border as a new curve on the fillet, which holds the sphere already.
QEL_EXPORT QelPCurve* QelCreateFilletSphereBorder(const QelFilletSphereBorder& border, QelSurface* fillet,
                                                  double radius, QelGeoFactory& factory);
