#pragma once

#include <functional>

class QelGeoFactory;
class QelMathPlane;
class QelSurface;

// Makes a surface about as large as the given size, in or around the plane.
using QelSurfaceMaker =
    std::function<QelSurface*(QelGeoFactory& factory, const QelMathPlane& plane, double size)>;

struct QelSurfaceAbilities {
  bool findsParams = true;          // GetParam is offered
  bool makesIsoparametrics = true;  // MakeIsoParametricCurve
  bool makesOffsets = true;
  bool stretches = true;       // copies under maps that are no similitudes
  bool hasRecord = true;       // saving, loading, comparison and dump
  bool findsMotions = true;    // IsConfused knows a moved copy
  bool mapsToProfile = false;  // GetMappingU answers the parameter on a profile, not a length or angle
  bool measuresLines = true;   // GetMappingV tells lengths along lines; they differ where it isn't offered
  bool fillsGrids = true;      // Eval; else only EvalMultiple does
  // How many of these motions map the surface onto itself: a turn about the plane's normal, a shift along it,
  // the mirror in the plane, a shift in the plane. -1: that depends on where it is.
  int invariantMotions = 0;
};

// What must hold for every surface, whatever its class: derivatives and normals, equations, parameters of
// points, boxes, copies and motions, offsets, iso-parametric curves, records and dumps. The surfaces are made
// as they occur in real parts: in tilted planes and far from the origin, from a tenth of a millimetre to a
// kilometre; each is then trimmed. A class joins with one call for each of its kinds:
//   TEST(QelPlaneKvoTest, IsASurface) {
//     QelCheckSurfaces([](QelGeoFactory& factory, const QelMathPlane& plane, double size) { … });
//   }
void QelCheckSurfaces(const QelSurfaceMaker& make, QelSurfaceAbilities abilities = {});
