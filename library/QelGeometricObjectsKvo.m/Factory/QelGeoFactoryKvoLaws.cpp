/*
 * Builds law objects along one path for each kind. The public call gets the implementation factory
 * through Of(*this) and passes its arguments on in the same order. The Basic method then has
 * Create supply the concrete law, which a lambda fills from those arguments. Values, array lengths
 * and null pointers are not tested on the way, so the filling call is the one that meets them.
 */
#include "library/LawKvo.m/Laws/QelCompositeLawKvo.h"
#include "library/LawKvo.m/Laws/QelConstantLawKvo.h"
#include "library/LawKvo.m/Laws/QelLinearLawKvo.h"
#include "library/LawKvo.m/Laws/QelSTypeLawKvo.h"
#include "library/LawKvo.m/Laws/QelSplineLawKvo.h"
#include "library/QelGeometricObjectsKvo.m/Factory/QelGeoFactoryKvo.h"

QelConstantLaw* QelGeoFactory::CreateConstantLaw(double t1, double t2, double value) {
  return QelGeoFactoryKvo::Of(*this).CreateConstantLawBasic(t1, t2, value);
}

QelConstantLaw* QelGeoFactoryKvo::CreateConstantLawBasic(double t1, double t2, double value) {
  // The lambda captures the parameters by reference, so it is valid only while this method runs;
  // Create must not keep it for later.
  return Create<QelConstantLawKvo>([&](QelConstantLawKvo& law) { law.Set(t1, t2, value); });
}

// The t and v arguments alternate here, whereas CreateConstantLaw takes both t arguments first.
// All are double, so a mix-up compiles: (0, 5, 10, 8) means t1 = 0, v1 = 5, t2 = 10, v2 = 8.
QelLinearLaw* QelGeoFactory::CreateLinearLaw(double t1, double v1, double t2, double v2) {
  return QelGeoFactoryKvo::Of(*this).CreateLinearLawBasic(t1, v1, t2, v2);
}

QelLinearLaw* QelGeoFactoryKvo::CreateLinearLawBasic(double t1, double v1, double t2, double v2) {
  return Create<QelLinearLawKvo>([&](QelLinearLawKvo& law) { law.Set(t1, v1, t2, v2); });
}

// Each order follows its own t and v. An int swapped with a double converts silently: (0, 5, 10,
// 2, 8, 2) gives order1 = 10 and t2 = 2.
QelSTypeLaw* QelGeoFactory::CreateSTypeLaw(double t1, double v1, int order1, double t2, double v2,
                                           int order2) {
  return QelGeoFactoryKvo::Of(*this).CreateSTypeLawBasic(t1, v1, order1, t2, v2, order2);
}

QelSTypeLaw* QelGeoFactoryKvo::CreateSTypeLawBasic(double t1, double v1, int order1, double t2, double v2,
                                                   int order2) {
  return Create<QelSTypeLawKvo>([&](QelSTypeLawKvo& law) { law.Set(t1, v1, order1, t2, v2, order2); });
}

QelSplineLaw* QelGeoFactory::CreateSplineLaw(int n, const double* params, const double* values) {
  return QelGeoFactoryKvo::Of(*this).CreateSplineLawBasic(n, params, values);
}

QelSplineLaw* QelGeoFactoryKvo::CreateSplineLawBasic(int n, const double* params, const double* values) {
  // The two bare arrays carry no length of their own; n is all that Set has to bound its reads.
  return Create<QelSplineLawKvo>([&](QelSplineLawKvo& law) { law.Set(n, params, values); });
}

QelCompositeLaw* QelGeoFactory::CreateCompositeLaw(int n, const double* params,
                                                   const QelMathFunctionX** functions) {
  return QelGeoFactoryKvo::Of(*this).CreateCompositeLawBasic(n, params, functions);
}

QelCompositeLaw* QelGeoFactoryKvo::CreateCompositeLawBasic(int n, const double* params,
                                                           const QelMathFunctionX** functions) {
  return Create<QelCompositeLawKvo>([&](QelCompositeLawKvo& law) { law.Set(n, params, functions); });
}

QelCompositeLaw* QelGeoFactory::CreateC2ExtrapolationCompositeLaw(const QelLaw* law, double minValue,
                                                                  double maxValue, int mode) {
  return QelGeoFactoryKvo::Of(*this).CreateC2ExtrapolationCompositeLawBasic(law, minValue, maxValue, mode);
}

QelCompositeLaw* QelGeoFactoryKvo::CreateC2ExtrapolationCompositeLawBasic(const QelLaw* law, double minValue,
                                                                          double maxValue, int mode) {
  // The new object is called extended because law already names the source, which is const and so
  // is only read through this pointer.
  return Create<QelCompositeLawKvo>(
      [&](QelCompositeLawKvo& extended) { extended.SetC2Extrapolation(law, minValue, maxValue, mode); });
}
