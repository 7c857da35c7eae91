#include "library/QelGeometricObjectsKvo.m/Factory/QelGeoFactoryKvo.h"
#include "platform/interfaces/QelUnavailable.h"

QelConstantLaw* QelGeoFactoryKvo::CreateConstantLawBasic(double t1, double t2, double value) {
  QelUnavailable("CreateConstantLawBasic", t1, t2, value);
}

QelLinearLaw* QelGeoFactoryKvo::CreateLinearLawBasic(double t1, double v1, double t2, double v2) {
  QelUnavailable("CreateLinearLawBasic", t1, v1, t2, v2);
}

QelSTypeLaw* QelGeoFactoryKvo::CreateSTypeLawBasic(double t1, double v1, int order1, double t2, double v2,
                                                   int order2) {
  QelUnavailable("CreateSTypeLawBasic", t1, v1, order1, t2, v2, order2);
}

QelSplineLaw* QelGeoFactoryKvo::CreateSplineLawBasic(int n, const double* params, const double* values) {
  QelUnavailable("CreateSplineLawBasic", n, params, values);
}

QelCompositeLaw* QelGeoFactoryKvo::CreateCompositeLawBasic(int n, const double* params,
                                                           const QelMathFunctionX** functions) {
  QelUnavailable("CreateCompositeLawBasic", n, params, functions);
}

QelCompositeLaw* QelGeoFactoryKvo::CreateC2ExtrapolationCompositeLawBasic(const QelLaw* law, double minValue,
                                                                          double maxValue, int mode) {
  QelUnavailable("CreateC2ExtrapolationCompositeLawBasic", law, minValue, maxValue, mode);
}
