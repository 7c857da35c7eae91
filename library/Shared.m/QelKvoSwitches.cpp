/*
 * Gathers the debug switches in one structure, filled by the first call of Get and returned
 * unchanged by later ones, so a variable set afterwards has no effect. All but two are read
 * through QelMathDebug; those two use QelGetEnv.
 */
#include "library/Shared.m/QelKvoSwitches.h"

#include <algorithm>

#include "platform/framework/QelDebug.h"
#include "platform/mathematics/QelMathConstants.h"

const QelKvoSwitches& QelKvoSwitches::Get() {
  // Presence alone counts: the value 0 switches it on as well.
  const auto exists = [](const char* name) { return QelMathDebug::_stringGetEnv(name) != nullptr; };
  const auto number = [](const char* name) { return QelMathDebug::_integerGetEnv(name); };
  const auto cloudAngle = [](const char* name, double usual = QelPI / 6) {
    const double angle = QelMathDebug::_doubleGetEnv(name);
    // Zero or less gives the usual angle, and a tiny value is raised: 0.0001 becomes 0.001, at
    // which a full turn takes 6284 boxes instead of the 12 for pi/6.
    return angle > 0 ? std::max(angle, 1e-3) : usual;  // a box needs memory
  };
  // Initialised once, even if threads call together. The initialisers must stand in the order of
  // the members.
  static const QelKvoSwitches switches{
      .CompactRationalWeightsCheck = exists("CompactRationalWeightsCheck"),
      .QelCylinderKvo_NonIsoparametricOffset = exists("QelCylinderKvo_NonIsoparametricOffset"),
      .QelRollback_CurveEmptyBox = exists("QelRollback_CurveEmptyBox"),
      .Kvo_TrivialMapxCompose = number("Kvo_TrivialMapxCompose") == 1,
      .KvoLawForceDummyScaleOptionReviewed = number("KvoLawForceDummyScaleOptionReviewed"),
      .KvoLawForceScaleCheck = number("KvoLawForceScaleCheck"),
      .KvoNurbsLinearTransfo = exists("KvoNurbsLinearTransfo"),
      .Wzh_ECG_ECREFKvo = exists("Wzh_ECG_ECREFKvo") || exists("Wzh_ECG_FIXES"),
      .Kvo_CHECK_Hjq_1_SERVICES = exists("Kvo_CHECK_Hjq_1_SERVICES"),
      .OBBCloud_Cylinder_Angle = cloudAngle("OBBCloud_Cylinder_Angle"),
      .OBBCloud_Cone_Angle = cloudAngle("OBBCloud_Cone_Angle"),
      .OBBCloud_Torus_Angle = cloudAngle("OBBCloud_Torus_Angle"),
      .OBBCloud_RevolutionSurface_Angle = cloudAngle("OBBCloud_RevolutionSurface_Angle"),
      .OBBCloud_GenericFillet_Angle = cloudAngle("OBBCloud_GenericFillet_Angle", QelPI / 3),
      .QelKvoFeaturePurgeEquations = QelGetEnv("QelKvoFeaturePurgeEquations") != nullptr,
      .QelKvoCleanerFatEdge = QelGetEnv("QelKvoCleanerFatEdge") != nullptr,
      .QelEdgeCurveTol = exists("QelEdgeCurveTol")
                             ? std::optional(QelMathDebug::_doubleGetEnv("QelEdgeCurveTol"))
                             : std::nullopt,
  };
  return switches;
}
