/*
 * Gives points their shared behaviour on top of the virtual GetMathPoint: the bounding box, the
 * comparison of places and the dumped location all ask it and cope with a false answer. Calls
 * about a curve or a parameter are refused unless a class overrides them. StartQuery goes on to
 * PropagateQuery, whose version here suits classes without links.
 */
#include "library/PointKvo.m/Points/QelPointKvo.h"

#include <cmath>

#include "platform/framework/QelReport.h"
#include "platform/interfaces/QelCurve.h"
#include "platform/interfaces/QelPoint.h"
#include "platform/mathematics/QelMathBox.h"
#include "platform/mathematics/QelMathOutput.h"
#include "platform/mathematics/QelMathTransformation.h"
#include "platform/mathematics/QelTolerance.h"
#include "platform/objects/QelTransfoManager.h"

QelGeometry* QelPointKvo::GetSupport() const { return nullptr; }

void QelPointKvo::GetParam(QelCrvParam&) const { RefuseOperation("GetParam"); }

void QelPointKvo::SetParam(const QelCrvParam&) { RefuseOperation("SetParam"); }

QelCurve* QelPointKvo::GetCurve() const { RefuseOperation("GetCurve"); }

void QelPointKvo::SetCurve(QelCurve*) { RefuseOperation("SetCurve"); }

void QelPointKvo::GetBoundingBox(QelMathBox& box) const {
  // Emptied first, so that a point without a location leaves an empty box.
  box.SetEmpty();
  QelMathPoint location;
  if (GetMathPoint(location)) box.AddInside(location);
}

bool QelPointKvo::IsDeepConfused(QelTransfoManager& manager, const QelGeometry* other) const {
  const QelMathTransformation* const transformation = manager.GetMathTransformation();
  if (!other || !transformation) return QelNoObject();
  const auto* const point = static_cast<const QelPointKvo*>(other->GetImplKvo(QelPoint::TypeCode));
  QelMathPoint here, there;
  if (!point || !GetMathPoint(here) || !point->GetMathPoint(there)) return false;
  // Only this point's location is transformed; the other is taken where it lies.
  if (!GetToleranceObject().AreConfused(*transformation * here, there)) return false;

  // A curve on one side and a surface on the other still count as the same place; there is just no
  // pair to compare next.
  QelGeometry *const support = GetSupport(), *const otherSupport = point->GetSupport();
  if (support && otherSupport &&
      support->IsATypeOf(QelCurve::TypeCode) == otherSupport->IsATypeOf(QelCurve::TypeCode))
    manager.Add(support, otherSupport);
  return true;
}

void QelPointKvo::GetAllGeometricRep(QelListPtrQelPoint& list, QelHashTabQelIKvoUnknown* seen) const {
  auto* const itf = static_cast<QelPoint*>(GetInterface());
  // Insert answers whether the interface was new, so one call both tests and records it.
  if (itf && (!seen || seen->Insert(itf))) list.Append(itf);
}

void QelPointKvo::PropagateQuery(QelIKvoUnknown*, QelKvoQueryManager&) {
  QelListPtrQelIKvoObject links;
  GetLinks(links, QelKvoOwnLinks);
  if (links.Size() > 0) QelKvonull();  // the class forgot to pass the query on
}

void QelPointKvo::StartQuery(QelIKvoUnknown* from, QelKvoQueryManager& manager) {
  PropagateQuery(from, manager);
}

int QelPointKvo::_IsStreamable(int, unsigned char& exact) const {
  exact = 1;
  return 1;
}

int QelPointKvo::GetStreamPreferedRank() const { return 1; }

QelMathPoint QelPointKvo::RoundToResolution(const QelMathPoint& point) const {
  if (!GetFactory()) return point;
  const double resolution = GetResolution(QelResolutionLength);
  const auto round = [resolution](double value) {
    // With a resolution of 0.001, 1.23456 gives floor(1234.56 + 0.5) * 0.001 = 1.235. Magnitudes
    // up to the resolution become 0, so 0.0008 shows as 0 and not as 0.001.
    return resolution >= std::abs(value) ? 0.0 : std::floor(value / resolution + 0.5) * resolution;
  };
  return {round(point.GetX()), round(point.GetY()), round(point.GetZ())};
}

void QelPointKvo::DumpLocation(QelKvoOutput& output) const {
  QelMathPoint location;
  if (output.IsDedicatedToPersistentData() || !GetMathPoint(location)) return;
  output << " Geometric location : " << RoundToResolution(location) << "\n";
}
