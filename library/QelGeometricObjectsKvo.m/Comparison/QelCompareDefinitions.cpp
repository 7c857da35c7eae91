#include "library/QelGeometricObjectsKvo.m/Comparison/QelCompareDefinitions.h"

#include "library/QelGeometricObjectsKvo.m/Comparison/QelCompareNumbers.h"
#include "library/QelGeometricObjectsKvo.m/Comparison/QelCompareValues.h"
#include "platform/interfaces/QelProcLinearTransfoDef.h"

namespace {

template <class Definition>
bool SameAs(const QelProcCurveDef* first, const QelProcCurveDef* second, double tolerance,
            QelCompareResult& result) {
  return SameData(static_cast<const Definition*>(first), static_cast<const Definition*>(second), tolerance,
                  result);
}

}  // namespace

bool SameData(const QelProcCurveDef* first, const QelProcCurveDef* second, double tolerance,
              QelCompareResult& result) {
  if (const auto decided = QelCompareAddresses(first, second, result)) return *decided;
  if (first->GetType() != second->GetType()) return result.SetOutcome(QelCompareDifferent);
  switch (first->GetType()) {
    case QelProcCurveLinearTransfo:
      return SameAs<QelProcLinearTransfoDef>(first, second, tolerance, result);
    default:
      return result.SetOutcome(QelCompareError);
  }
}

bool SameData(const QelProcLinearTransfoDef* first, const QelProcLinearTransfoDef* second, double tolerance,
              QelCompareResult& result) {
  if (const auto decided = QelCompareAddresses(first, second, result)) return *decided;
  return SameData(first->GetTransfo(), second->GetTransfo(), tolerance, result);
}
