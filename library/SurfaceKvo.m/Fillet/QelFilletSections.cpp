#include "library/SurfaceKvo.m/Fillet/QelFilletSections.h"

#include "library/QelGeometricObjectsKvo.m/Factory/QelCreationChecks.h"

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
