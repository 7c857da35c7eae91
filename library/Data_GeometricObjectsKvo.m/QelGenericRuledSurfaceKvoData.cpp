/*
 * Streams a generic ruled surface as a knot vector and the points, tangents and second derivatives
 * of two curves a and b. ExchangeValues interleaves the two curves into rows for the record. The
 * ranges follow, and after reading the closure is found anew.
 */
#include <utility>
#include <vector>

#include "library/SurfaceKvo.m/GenericRuled/QelGenericRuledSurfaceKvo.h"
#include "platform/stream/QelKvoStreamImpl.h"

namespace {

constexpr int kWithOriginalRange = 1007;

// Point after point, T1 and T2 side by side.
void ExchangeValues(QelKvoStreamImpl& record, QelHermiteNodes::Order order, QelHermiteNodes& a,
                    QelHermiteNodes& b, const char* label) {
  const int count = a.GetCount();
  // Each row has three coordinates of a and then three of b. With 4 points, coordinate 1 of b at
  // point 2 goes from index 1 * 4 + 2 = 6 to 6 * 2 + 1 + 3 = 16.
  std::vector<double> rows(6 * static_cast<std::size_t>(count));
  const auto forEach = [&](const auto& use) {
    for (int i = 0; i < count; ++i) {
      double* const row = rows.data() + 6 * static_cast<std::ptrdiff_t>(i);
      for (int c = 0; c < 3; ++c) {
        use(row[c], a.GetValues(order)[c * count + i]);
        use(row[c + 3], b.GetValues(order)[c * count + i]);
      }
    }
  };
  if (record.IsWriting()) forEach([](double& inRow, double value) { inRow = value; });
  record.Fields(rows.data(), 6 * count, label);
  if (!record.IsWriting()) forEach([](double inRow, double& value) { value = inRow; });
}

}  // namespace

void QelGenericRuledSurfaceKvo::Exchange(QelKvoStreamImpl& record) {
  std::int32_t count = _knots.GetNumberOfKnots();
  record.Field(count, "NbPoints");
  record.CheckIndex(count, 2, QelMAXKnotsCount, "NbPoints");
  QelKnotVector knots = _knots;
  record.Field(knots, "KnotVectorU");
  record.CheckIndex(knots.GetNumberOfKnots(), count, count, "KnotVectorU");

  QelHermiteNodes a = _a, b = _b;
  if (!record.IsWriting()) {
    // Three orders of 6 doubles make 18 for each point, checked before the nodes are allocated.
    record.CheckCount(count, 18 * sizeof(double), "Points");
    a = b = QelHermiteNodes(3, count, true);
  }
  ExchangeValues(record, QelHermiteNodes::Points, a, b, "Points");
  ExchangeValues(record, QelHermiteNodes::Tangents, a, b, "Tangents");
  ExchangeValues(record, QelHermiteNodes::Seconds, a, b, "SecondDeriv");

  ExchangeRanges(record, kWithOriginalRange, std::move(knots), std::move(a), std::move(b));
  if (!record.IsWriting()) FindClosure();
}
