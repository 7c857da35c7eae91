#pragma once

#include <optional>

#include "platform/framework/QelExport.h"

// Debug switches that change how geometry is computed. They are environment variables of the same names, read
// once, and count as absent unless debugging is available.
struct QEL_EXPORT QelKvoSwitches {
  static const QelKvoSwitches& Get();

  bool CompactRationalWeightsCheck;
  bool QelCylinderKvo_NonIsoparametricOffset;
  bool QelRollback_CurveEmptyBox;
  bool Kvo_TrivialMapxCompose;
  int KvoLawForceDummyScaleOptionReviewed;
  int KvoLawForceScaleCheck;
  bool KvoNurbsLinearTransfo;
  // Where a curve's image is shorter than the curve, a copy of an edge cuts the maps of its other curves too.
  bool Wzh_ECG_ECREFKvo;  // "Wzh_ECG_FIXES" does the same
  // Changed macro points are checked by the cleaner, and copies tell of components with one image.
  bool Kvo_CHECK_Hjq_1_SERVICES;
  // The greatest angle that one oriented box of a cloud covers, in radians.
  double OBBCloud_Cylinder_Angle;
  double OBBCloud_Cone_Angle;
  double OBBCloud_Torus_Angle;
  double OBBCloud_RevolutionSurface_Angle;
  double OBBCloud_GenericFillet_Angle;
  // Counts with and without debugging. Whatever can be made again goes with the last lock on a curve's or a
  // surface's equations, for measuring what a model needs without it.
  bool QelKvoFeaturePurgeEquations;
  // Counts with and without debugging too. Edge curves whose curves cover different parts of the edge aren't
  // cut back to what is in use.
  bool QelKvoCleanerFatEdge;
  // The gap that the checks of edge curves and of points on them allow, whatever they are asked for.
  std::optional<double> QelEdgeCurveTol;
};
