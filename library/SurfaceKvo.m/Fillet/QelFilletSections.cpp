#include "library/SurfaceKvo.m/Fillet/QelFilletSections.h"

#include <cmath>

#include "library/Shared.m/Creation/QelCreationChecks.h"
#include "library/SurfaceKvo.m/Fillet/QelFilletShapes.h"
#include "library/SurfaceKvo.m/Specification/QelSampleTravel.h"
#include "platform/framework/QelGeometricObjectsErrors.h"
#include "platform/mathematics/QelTolerance.h"
#include "platform/objects/QelKnotVector.h"

namespace {

template <class Triple>
Triple At(const double* section, int i) {
  return {section[i], section[i + 1], section[i + 2]};
}

}  // namespace

void QelFilletSections::CheckSets() const {
  QelCheckSamples(params, values, d1, d2);
  const int count = params->GetNumberOfPoints();
  for (const QelMathSetOfPointsND* const set : {params, values, d1, d2}) {
    const int given = set->GetNumberOfPoints();
    if (given == count && given >= 2 && given <= QelMAXKnotsCount) continue;
    QelGeometricObjectsInputError(QelErrorNotAbove)
        .SetParameters(1, "SetOfPointsND NumberOfPoints")
        .SetParameters(1, 0.0)
        .Explain("SetOfPointsND NumberOfPoints: ", given,
                 ", must be the same in all sets, and between 2 and ", QelMAXKnotsCount)
        .Throw("QelFilletSections", __LINE__);
  }
  for (const QelMathSetOfPointsND* const set : {values, d1, d2}) {
    for (const int point : {iTrace1, iTrace2, iCenter}) QelCheckComponent(point, 3, *set);
    QelCheckComponent(iSectorU, 1, *set);
  }
}

void QelFilletSections::Check() const {
  CheckSets();
  for (const QelMathSetOfPointsND* const set : {d1, d2}) {
    if (set->GetDimension() == GetDimension()) continue;
    QelGeometricObjectsInputError(QelErrorNotAbove)
        .SetParameters(1, "SetOfPointsND Dimension")
        .SetParameters(1, 0.0)
        .Explain("SetOfPointsND Dimension: ", set->GetDimension(), ", must be that of the sections, ",
                 GetDimension())
        .Throw("QelFilletSections", __LINE__);
  }
}

QelFilletSections::Arc QelFilletSections::GetArc(int k) const {
  const double* const section = values->GetPoint(k);
  return {At<QelMathPoint>(section, iTrace1), At<QelMathPoint>(section, iTrace2),
          At<QelMathPoint>(section, iCenter)};
}

std::vector<double> QelFilletSections::GetTravel(int k) const {
  const int points[] = {iTrace1, iTrace2, iCenter};
  return QelGetSampleTravel(*params, *d1, *d2, k, points);
}

QelFilletSections::Motion QelFilletSections::GetMotion(int k) const {
  const std::vector<double> travel = GetTravel(k);
  return {At<QelMathVector>(travel.data(), iTrace1), At<QelMathVector>(travel.data(), iTrace2),
          At<QelMathVector>(travel.data(), iCenter)};
}

QelFilletSections::Motion QelFilletSections::GetDerivatives(int order, int k) const {
  const double* const numbers = (order == 1 ? d1 : d2)->GetPoint(k);
  return {At<QelMathVector>(numbers, iTrace1), At<QelMathVector>(numbers, iTrace2),
          At<QelMathVector>(numbers, iCenter)};
}

bool QelFilletFit::IsContactSteady() const {
  constexpr int kWithSpine = 11;  // the last number is the parameter on a spine
  const int place = sections.iSectorU + 1, dimension = sections.GetDimension();
  if (!isTriTangent || place >= dimension || dimension == kWithSpine) return true;
  double change = 0.0;
  for (int k = 0; k < sections.GetCount(); ++k) change += std::abs(sections.d1->GetPoint(k)[place]);
  return change < sections.GetCount() * tolerance.GetRelative();
}
