/*
 * Reads and writes a circular sweep as knots, section values, tangents and limits. Exchange works
 * on copies of the knots and nodes; when reading, it builds a new sweep from them once the fields
 * are in and then stores the limits.
 */
#include <cmath>

#include "library/SurfaceKvo.m/CircularSweep/QelCircularSweepKvo.h"
#include "platform/mathematics/QelMathSetOfPointsND.h"
#include "platform/stream/QelKvoStream.h"
#include "platform/stream/QelKvoStreamImpl.h"

namespace {

// The sections' numbers from one on stand in a set of points, section by section.
void ExchangePoints(QelKvoStreamImpl& record, QelHermiteNodes& nodes, int first, int dimension,
                    const char* label) {
  // Nodes keep their values component by component, a set of points keeps them point by point, so
  // both directions transpose. With 4 sections, component 2 of section 1 stands at values[2 * 4 +
  // 1], which is values[9].
  const int count = nodes.GetCount();
  double* const values = nodes.GetValues(QelHermiteNodes::Points) + first * count;
  if (record.IsWriting()) {
    QelMathSetOfPointsND set(dimension, count);
    std::vector<double> point(static_cast<std::size_t>(dimension));
    for (int i = 0; i < count; ++i) {
      for (int c = 0; c < dimension; ++c) point[static_cast<std::size_t>(c)] = values[c * count + i];
      set.AddPoint(point.data());
    }
    return QelMathSetOfPointsND::Stream(record.GetStream(), &set, label);
  }
  QelMathSetOfPointsND* read = nullptr;
  QelMathSetOfPointsND::UnStream(record.GetStream(), read, label);
  const std::unique_ptr<const QelMathSetOfPointsND> set(read);
  // Dimension and count must match before the loop below copies, as it indexes the set by the
  // sizes expected here.
  if (!set || set->GetDimension() != dimension || set->GetNumberOfPoints() != count)
    record.ThrowBadValue(label);
  for (int i = 0; i < count; ++i) {
    for (int c = 0; c < dimension; ++c) values[c * count + i] = set->GetPoint(i)[c];
  }
}

}  // namespace

void QelCircularSweepKvo::Exchange(QelKvoStreamImpl& record) {
  constexpr int kHalf = QelSweptArc::kOpening;
  QelKnotVector knots = GetSweep().knots;
  QelHermiteNodes nodes = GetSweep().nodes;
  std::int32_t count = nodes.GetCount(), dimension = kHalf;
  record.Field(count, "NumberOfPoints");
  record.CheckIndex(count, 2, QelMAXKnotsCount, "NumberOfPoints");
  record.Field(dimension, "NDimension");
  // Both bounds are the same, so just this one dimension is accepted.
  record.CheckIndex(dimension, kHalf, kHalf, "NDimension");
  if (!record.IsWriting()) {
    // Checked before the nodes are allocated, so that a wrong count is caught ahead of a large
    // allocation. Each section needs its values and as many tangents.
    record.CheckCount(count, 2 * QelSweptArc::kCount * sizeof(double), "Points9D");
    nodes = QelHermiteNodes(QelSweptArc::kCount, count);
  }
  ExchangePoints(record, nodes, 0, kHalf, "Points9D");
  ExchangePoints(record, nodes, kHalf, 1, "AngularSectors");
  record.Field(knots, "KnotVector");
  // There has to be exactly one knot for each section.
  record.CheckIndex(knots.GetNumberOfKnots(), count, count, "KnotVector");
  // Tangents are stored flat, in the component order of the nodes, unlike the points above. The
  // sector's tangents start behind the first kHalf components.
  record.Fields(nodes.GetValues(QelHermiteNodes::Tangents), kHalf * count, "PointsTangents");
  record.Fields(nodes.GetValues(QelHermiteNodes::Tangents) + kHalf * count, count, "SectorsTangents");
  auto [startU, startV, endU, endV] = GetLimits().GetExtremities();
  std::int16_t isEnlarged = _isEnlarged;
  // The record goes by direction, U and then V, whereas the limits go by corner.
  record.Field(startU, "StartU");
  record.Field(endU, "EndU");
  record.Field(startV, "StartV");
  record.Field(endV, "EndV");
  record.Field(isEnlarged, "IsEnlarged");
  if (record.IsWriting()) return;
  Store(CreateSweep(std::move(knots), std::move(nodes)));
  _isEnlarged = isEnlarged;
  StoreLimits(startU, startV, endU, endV);
}
