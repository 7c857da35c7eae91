/*
 * Checks the arguments of each kind of law and passes them unchanged to the matching Basic method,
 * which makes the law. The results of the checks are not looked at, so a refusal has to leave the
 * method as an exception. Pointers are tested before anything is read through them.
 */
#include "library/QelGeometricObjectsKvo.m/Factory/QelCreationChecks.h"
#include "platform/objects/QelGeoFactoryProtected.h"

// Creation of laws: checks. The order of the parameters is the law's own to test.

QelConstantLaw* QelGeoFactoryProtected::CreateConstantLaw(double t1, double t2, double value) {
  QelCheckNumber(t1, "First Parameter");
  QelCheckNumber(t2, "Second Parameter");
  QelCheckNumber(value, "Value");
  return CreateConstantLawBasic(t1, t2, value);
}

QelLinearLaw* QelGeoFactoryProtected::CreateLinearLaw(double t1, double v1, double t2, double v2) {
  QelCheckNumber(t1, "First Parameter");
  QelCheckNumber(t2, "Second Parameter");
  QelCheckNumber(v1, "First Value");
  QelCheckNumber(v2, "Second Value");
  return CreateLinearLawBasic(t1, v1, t2, v2);
}

// Both orders go on as they come; the law itself has to judge them.
QelSTypeLaw* QelGeoFactoryProtected::CreateSTypeLaw(double t1, double v1, int order1, double t2, double v2,
                                                    int order2) {
  QelCheckNumber(t1, "First Parameter");
  QelCheckNumber(t2, "Second Parameter");
  QelCheckNumber(v1, "First Value");
  QelCheckNumber(v2, "Second Value");
  return CreateSTypeLawBasic(t1, v1, order1, t2, v2, order2);
}

QelSplineLaw* QelGeoFactoryProtected::CreateSplineLaw(int n, const double* params, const double* values) {
  // The count comes first because the later checks read n entries from both arrays.
  QelCheckCount(n, 2, "Number of Constraints");
  QelCheckPointer(params, "Array");
  QelCheckPointer(values, "Array");
  QelCheckNumbers(n, params, "Parameter");
  QelCheckNumbers(n, values, "Value");
  return CreateSplineLawBasic(n, params, values);
}

// No functions at all are the law's own to refuse.
QelCompositeLaw* QelGeoFactoryProtected::CreateCompositeLaw(int n, const double* params,
                                                            const QelMathFunctionX** functions) {
  // With n functions there is one more parameter than functions: for n = 3 the check reads
  // params[0] to params[3] and functions[0] to functions[2]. When n is 0 or less, or functions is
  // null, params is not looked at.
  if (n > 0 && functions) {
    QelCheckPointer(params, "Array");
    QelCheckNumbers(n + 1, params, "Parameter");
    for (int i = 0; i < n; ++i) QelCheckPointer(functions[i], "Function");
  }
  return CreateCompositeLawBasic(n, params, functions);
}

QelCompositeLaw* QelGeoFactoryProtected::CreateC2ExtrapolationCompositeLaw(const QelLaw* law, double minValue,
                                                                           double maxValue, int mode) {
  QelCheckPointer(law, "Law pointer");
  QelCheckNumber(minValue, "Min Value");
  QelCheckNumber(maxValue, "Max Value");
  return CreateC2ExtrapolationCompositeLawBasic(law, minValue, maxValue, mode);
}
