#include "library/SurfaceKvo.m/Fillet/QelFilletSections.h"

#include <cmath>

#include "library/QelGeometricObjectsKvo.m/Factory/QelCreationChecks.h"
#include "library/SurfaceKvo.m/Fillet/QelFilletShapes.h"
#include "platform/mathematics/QelTolerance.h"

namespace {

template <class Triple>
Triple At(const QelMathSetOfPointsND& set, int k, int i) {
  const double* const x = set.GetPoint(k) + i;
  return {x[0], x[1], x[2]};
}

}  // namespace

void QelFilletSections::Check() const {
  QelCheckFilletSections(params, values, d1, d2, iTrace1, iTrace2, iCenter, iSectorU);
}

QelFilletSections::Arc QelFilletSections::GetArc(int k) const {
  return {At<QelMathPoint>(*values, k, iTrace1), At<QelMathPoint>(*values, k, iTrace2),
          At<QelMathPoint>(*values, k, iCenter)};
}

QelFilletSections::Motion QelFilletSections::GetMotion(int k) const {
  return {At<QelMathVector>(*d1, k, iTrace1), At<QelMathVector>(*d1, k, iTrace2),
          At<QelMathVector>(*d1, k, iCenter)};
}

bool QelFilletFit::IsContactSteady() const {
  constexpr int kWithSpine = 11;  // the last number is the parameter on a spine
  const int place = sections.iSectorU + 1, dimension = sections.GetDimension();
  if (!isTriTangent || place >= dimension || dimension == kWithSpine) return true;
  double change = 0.0;
  for (int k = 0; k < sections.GetCount(); ++k) change += std::abs(sections.d1->GetPoint(k)[place]);
  return change < sections.GetCount() * tolerance.GetRelative();
}
