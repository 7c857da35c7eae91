/*
 * Reads the library's switches from the environment into one constant object. The first call of
 * Get fills it and later calls return the same object, so a variable that is changed afterwards
 * has no effect.
 */
#include "library/QelGeometricObjectsKvo.m/StartUp/QelKvoSwitches.h"

#include "platform/framework/QelDebug.h"

const QelKvoSwitches& QelKvoSwitches::Get() {
  // Only presence counts here, not the text: a variable that holds 0 turns its switch on just as 1
  // does.
  const auto exists = [](const char* name) { return QelMathDebug::_stringGetEnv(name) != nullptr; };
  const auto number = [](const char* name) { return QelMathDebug::_integerGetEnv(name); };
  // The initialisers must keep the order in which the members are declared. Kvo_TrivialMapxCompose
  // needs exactly 1, so 2 leaves it off. The IntervalEval switch is reversed: its variable ends in
  // _Deprecated, and the number 0 makes it true. QelEdgeCurveTol stays empty without its variable,
  // which keeps a tolerance of 0 apart from none.
  static const QelKvoSwitches switches{
      .CompactRationalWeightsCheck = exists("CompactRationalWeightsCheck"),
      .QelCylinderKvo_NonIsoparametricOffset = exists("QelCylinderKvo_NonIsoparametricOffset"),
      .QelRollback_CurveEmptyBox = exists("QelRollback_CurveEmptyBox"),
      .Kvo_TrivialMapxCompose = number("Kvo_TrivialMapxCompose") == 1,
      .KvoLawForceDummyScaleOptionReviewed = number("KvoLawForceDummyScaleOptionReviewed"),
      .KvoLawForceScaleCheck = number("KvoLawForceScaleCheck"),
      .Fillet_NewBoxForVextra = number("Fillet_NewBoxForVextra"),
      .FilletThirdDeriv_NewBehavior = number("FilletThirdDeriv_NewBehavior"),
      .KvoNurbsLinearTransfo = exists("KvoNurbsLinearTransfo"),
      .QelRevolutionSurfaceKvoFunctionXY_ComputeOptimalImage =
          number("QelRevolutionSurfaceKvoFunctionXY_ComputeOptimalImage") != 0,
      .QelRevolutionSurfaceKvoFunctionXY_IntervalEval =
          number("QelRevolutionSurfaceKvoFunctionXY_IntervalEval_Deprecated") == 0,
      .QelKvoFeaturePurgeEquations = QelGetEnv("QelKvoFeaturePurgeEquations") != nullptr,
      .QelKvoCleanerFatEdge = QelGetEnv("QelKvoCleanerFatEdge") != nullptr,
      .QelEdgeCurveTol = exists("QelEdgeCurveTol")
                             ? std::optional(QelMathDebug::_doubleGetEnv("QelEdgeCurveTol"))
                             : std::nullopt,
  };
  return switches;
}
