#pragma once

// What decides, besides the class, which fields a record has: the version and the options of its stream. A
// file tells both.

// What is saved unless an older version is asked for. A release that changes records raises it by one.
// Files of this version are in use: the next new field starts the next one.
constexpr int QelCurrentStreamVersion = 1710;

// Each option is a bit, with which the records of some classes leave something out. Ordinary saves use none.
// A bit without a name is free; a new one also joins QelStorableOptions, and older releases refuse its files.
enum QelStreamOption : unsigned {
  QelOptionTrace = 0x1,                 // nothing: the values are also printed. This one isn't stored
  QelOptionPackedPoles = 0x40,          // QelNurbsSurface: what neighbouring poles share; flags take one byte
  QelOptionCompactFillets = 0x800,      // QelGenericFillet: limits that follow from its knots and radius
  QelOptionCompactElementary = 0x2000,  // QelPlane, QelCylinder, QelPCircle: what is usual
  QelOptionCompactEdges = 0x4000,       // QelEdgeCurve: what is usual
  QelOptionWithoutSpecCount = 0x8000,   // QelPointOnEdgeCurve: the number of its curves
  QelOptionCompactSpecs = 0x10000,      // QelPointOnEdgeCurve: places at the ends of its curves
  QelOptionCompactPSplines = 0x100000,  // QelPSpline: what is usual
  QelOptionCompactNurbs = 0x200000,     // QelNurbsSurface: what is usual
  QelOptionKnownLimits = 0x400000,      // QelPLine, QelEdgeCurve: limits equal to their support's
  QelOptionCompactPlanes = 0x2000000,   // QelPlane: more than with QelOptionCompactElementary; wins over it
  QelOptionCompactPNurbs = 0x4000000,   // QelPNurbs: what is usual
  QelOptionCompactWeights = 0x8000000,  // QelNurbsSurface: repeated weights

  QelStorableOptions = QelOptionPackedPoles | QelOptionCompactFillets | QelOptionCompactElementary |
                       QelOptionCompactEdges | QelOptionWithoutSpecCount | QelOptionCompactSpecs |
                       QelOptionCompactPSplines | QelOptionCompactNurbs | QelOptionKnownLimits |
                       QelOptionCompactPlanes | QelOptionCompactPNurbs | QelOptionCompactWeights
};

// Older options have numbers from 1 to 31 (IsCSVActivated). No release refuses a number that it doesn't know,
// so what is new takes a bit above.
enum QelStreamKind : int {
  QelKindShortPlaneU = 1,       // QelPlane: zeros of its first direction
  QelKindShortPlaneV = 2,       // QelPlane: zeros of its second direction
  QelKindPLineWithoutUnit = 3,  // QelPLine, versions 1120 to 1667: patches and unit
  QelKindPLineWithKind = 4      // QelPLine, versions 1120 to 1667: what later versions leave out
};
