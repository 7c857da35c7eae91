/*
 * Builds four constant tolerance objects from three tables and hands out references to them. Valid
 * reads by number and the powers of the scale go through the checked read of the class, so an
 * object for an unknown category reports itself whenever it is used.
 */
#include "platform/mathematics/QelTolerance.h"

#include "platform/framework/QelReport.h"

namespace {

// The values in the order of the accessors, for the scales 1, 100 and 0.01.
constexpr double kNormal[] = {1,     1,     1e-10, 1e-20, 1e-12, 1e-8, 1e-9,
                              1e-12, 1e-10, 1e-20, 1e-3,  1e-6,  1e6,  1e7};
// Lengths follow the scale and squared lengths its square: the tiny length goes from 1e-10 to
// 1e-8, its square from 1e-20 to 1e-16. Relative and angular values stay as they are.
constexpr double kLarge[] = {100,   1e4,  1e-10, 1e-20, 1e-12, 1e-8, 1e-9,
                             1e-12, 1e-8, 1e-16, 0.1,   0.01,  1e8,  1e9};
constexpr double kSmall[] = {0.01,  1e-4,  1e-10, 1e-20, 1e-12, 1e-8, 1e-9,
                             1e-12, 1e-12, 1e-24, 1e-5,  1e-10, 1e4,  1e5};

}  // namespace

struct QelTolerance::Constants {
  QelTolerance normal{0, QelScaleNormal, 0, kNormal};
  QelTolerance large{0, QelScaleLarge, 2, kLarge};
  QelTolerance small{0, QelScaleSmall, -2, kSmall};
  QelTolerance invalid{1, QelScaleNormal, 0, kNormal};
};

const QelTolerance& QelTolerance::Get(QelScaleCategory category) {
  // With constinit the objects are ready before any code runs, so neither the order of start-up
  // nor the first call from several threads matters.
  static constinit const Constants constants;
  switch (category) {
    case QelScaleNormal:
      return constants.normal;
    case QelScaleLarge:
      return constants.large;
    case QelScaleSmall:
      return constants.small;
  }
  return constants.invalid;
}

double QelTolerance::GetValue(int k) const {
  if (k >= 0 && k < kNumberOfValues) return Read(k);
  qelkvoerror();
  return 0;
}

// Multiplies first and inverts at the end: scale 100 and power -2 give 10000, then 0.0001. Power 0
// gives 1.
double QelTolerance::GetScalePower(int power) const {
  const double scale = GetScale();
  double result = 1;
  for (int i = 0; i < std::abs(power); ++i) result *= scale;
  return power < 0 ? 1 / result : result;
}

void QelToleranceError(const QelTolerance& tolerance) {
  QelMakeReport({QelReportKind::Tolerance, "Unknown scale category", &tolerance, 0, nullptr, 0});
}
