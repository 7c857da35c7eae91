/*
 * Streams a generic fillet surface: its sections with their knots, the limits, an optional spine
 * coordinate and, in newer versions, data on extrapolation and the extent in v. Exchange works on
 * copies and calls ExchangeSections first, since the limits and later defaults need the knots.
 * After reading, it checks the values, builds the sweep and then sets the members. Values that an
 * older record lacks get defaults or are computed from the rest.
 */
#include <cmath>
#include <vector>

#include "library/SurfaceKvo.m/GenericFillet/QelGenericFilletKvo.h"
#include "platform/framework/QelError.h"
#include "platform/mathematics/QelMathBox2D.h"
#include "platform/stream/QelKvoStreamImpl.h"

namespace {

constexpr int kWithOrthogonal = 1006, kWithSpineMark = 1007, kWithExtrapolation = 1704, kWithExtentV = 1710;

// What a compact record leaves out.
enum Known : unsigned char {
  kStartUIsFirstKnot = 1,
  kEndUIsLastKnot = 2,
  kStartVIsZero = 4,
  kMinVIsZero = 8,
  kEndVIsRadius = 16,  // and the greatest v too
  kIsReversed = 32     // the orientation is -1; another one stands in the two highest bits
};

}  // namespace

void QelGenericFilletKvo::ExchangeSections(QelKvoStreamImpl& record, QelKnotVector& knots,
                                           QelHermiteNodes& nodes) {
  std::int32_t count = nodes.GetCount();
  record.Field(count, "NumberOfPoints");
  record.CheckIndex(count, 2, QelMAXKnotsCount, "NumberOfPoints");
  record.Field(knots, "KnotVectorU");
  // There is one knot for each section; later code finds the last knot at count - 1.
  record.CheckIndex(knots.GetNumberOfKnots(), count, count, "KnotVectorU");
  if (!record.IsWriting()) {
    // Checks the count against the size of three arrays of kSpine doubles per section before the
    // nodes are allocated.
    record.CheckCount(count, 3 * kSpine * sizeof(double), "Points");
    nodes = QelHermiteNodes(kSpine, count, true);
  }
  constexpr const char* labels[] = {"Points", "Tangents", "SecondDeriv"};
  for (int n = 0; n < 3; ++n) {
    // Section by section.
    double* const values = nodes.GetValues(static_cast<QelHermiteNodes::Order>(n));
    for (int i = 0; i < count; ++i) {
      // The nodes hold one coordinate of all sections after another, while the record goes section
      // by section. With 4 sections, coordinate 2 of section 1 is values[2 * 4 + 1], which is
      // values[9].
      for (int c = 0; c < kSpine; ++c) record.Field(values[c * count + i], labels[n]);
    }
  }
}

// Without the compact option every limit is a field of its own. The compact form begins with a
// byte that tells which values follow and also holds the orientation.
void QelGenericFilletKvo::ExchangeLimits(QelKvoStreamImpl& record, const QelKnotVector& knots,
                                         double (&limits)[4], double& radius, double& minV, double& maxV,
                                         std::int32_t& orientation) {
  auto& [startU, startV, endU, endV] = limits;
  if (!(record.GetOptions() & QelOptionCompactFillets)) {
    record.Field(startU, "StartU");
    record.Field(endU, "EndU");
    record.Field(startV, "StartV");
    record.Field(endV, "EndV");
    record.Field(radius, "MeanRadius");
    // Older records can end here.
    const bool canEnd = record.GetVersion() < kWithSpineMark;
    if (!canEnd || record.HasMore(sizeof(orientation))) record.Field(orientation, "Orientation");
    if (!canEnd || record.HasMore(2 * sizeof(double))) {
      record.Field(minV, "MinV");
      record.Field(maxV, "MaxV");
    } else {
      // The missing range in v is made to cover 0, the radius and the limits: startV -0.5, endV 2
      // and radius 3 give -0.5 to 3.
      minV = std::min(0.0, startV);
      maxV = std::max(radius, endV);
    }
    return;
  }
  const double first = knots.GetKnots()[0], last = knots.GetKnots()[knots.GetNumberOfKnots() - 1];
  unsigned char known = 0;
  if (record.IsWriting()) {
    // An orientation of 1 is stored as 64, so together with kStartUIsFirstKnot the byte is 65, and
    // 65 >> 6 gives 1 again. An orientation of -1 sets bit 32 instead, which the reader tests
    // first.
    known = static_cast<unsigned char>((startU == first ? kStartUIsFirstKnot : 0) |
                                       (endU == last ? kEndUIsLastKnot : 0) |
                                       (startV == 0 ? kStartVIsZero : 0) | (minV == 0 ? kMinVIsZero : 0) |
                                       (endV == radius && maxV == radius ? kEndVIsRadius : 0) |
                                       (orientation == -1 ? int{kIsReversed} : orientation << 6));
  }
  record.Field(known, "InfoData");
  record.FieldUnless(known & kStartUIsFirstKnot, first, startU, "StartU");
  record.FieldUnless(known & kEndUIsLastKnot, last, endU, "EndU");
  record.FieldUnless(known & kStartVIsZero, 0, startV, "StartV");
  record.FieldUnless(known & kMinVIsZero, 0, minV, "MinV");
  // The radius must come before endV and maxV, because the reader uses it for them when
  // kEndVIsRadius is set.
  record.Field(radius, "MeanRadius");
  record.FieldUnless(known & kEndVIsRadius, radius, endV, "EndV");
  record.FieldUnless(known & kEndVIsRadius, radius, maxV, "MaxV");
  if (!record.IsWriting()) orientation = known & kIsReversed ? -1 : known >> 6;
}

void QelGenericFilletKvo::Exchange(QelKvoStreamImpl& record) {
  const int version = record.GetVersion();
  const bool isWriting = record.IsWriting();
  QelKnotVector knots = GetSweep().knots;
  QelHermiteNodes nodes = GetSweep().nodes;
  ExchangeSections(record, knots, nodes);

  auto extremities = GetLimits().GetExtremities();
  double limits[] = {extremities[0], extremities[1], extremities[2], extremities[3]};
  // Below version 1710 the field labelled MeanRadius holds the extent in v. The reader then takes
  // the extent from it and computes the mean radius from the nodes.
  double radius = version < kWithExtentV ? _extentV : _meanRadius;
  double minV = _maxV.GetLow(), maxV = _maxV.GetHigh();
  std::int32_t orientation = _orientation;
  ExchangeLimits(record, knots, limits, radius, minV, maxV, orientation);

  // 2 more when the extent in v isn't the radius.
  std::int16_t orthogonal = static_cast<std::int16_t>((_isOrthogonal ? 1 : 0) + (_isExtentRadius ? 0 : 2));
  // The value for records below version 1006, which lack the field: orthogonal, and with the
  // radius as extent.
  if (!isWriting) orthogonal = 1;
  if (version >= kWithOrthogonal) record.Field(orthogonal, "Orthogonal");
  record.CheckIndex(orthogonal, 0, 3, "Orthogonal");
  bool hasSpine = nodes.GetDimension() > kSpine;
  const int count = nodes.GetCount();
  if (version >= kWithSpineMark) {
    record.Field(hasSpine, "withPointSpine");
  } else if (!isWriting) {
    // Records below version 1007 have no mark, so the spine is there if its bytes are: 10 sections
    // need 3 * 8 * 10 = 240.
    hasSpine = record.HasMore(3 * static_cast<int>(sizeof(double)) * count);
  }
  if (hasSpine) {
    // Adds room for the spine coordinate, which the rows below are read into.
    if (!isWriting) nodes = WithSpine(nodes);
    constexpr const char* labels[] = {"PointSpine", "TangentSpine", "SecondDerivSpine"};
    for (int n = 0; n < 3; ++n) {
      const auto order = static_cast<QelHermiteNodes::Order>(n);
      // The spine coordinate lies behind the other kSpine coordinates as one unbroken row of count
      // values.
      record.Fields(nodes.GetValues(order) + kSpine * count, count, labels[n]);
    }
  }

  End minU = _minU, maxU = _maxU;
  double firstU = _creationU.GetLow(), lastU = _creationU.GetHigh(), extent = _extentV;
  // Defaults for older records: no extrapolation data and a creation range over all knots. Newer
  // versions overwrite them below.
  if (!isWriting) {
    minU = maxU = {};
    firstU = knots.GetKnots()[0];
    lastU = knots.GetKnots()[count - 1];
    extent = radius;  // which held it
  }
  if (version >= kWithExtrapolation) {
    record.Field(minU.isExtrapolated, "IsExtrapolatedMinU");
    record.Field(maxU.isExtrapolated, "IsExtrapolatedMaxU");
    record.Field(minU.isExtrapolationReached, "ExtrapolationReachedMinU");
    record.Field(maxU.isExtrapolationReached, "ExtrapolationReachedMaxU");
    record.Field(firstU, "InitialMinU");
    record.Field(lastU, "InitialMaxU");
  }
  if (version >= kWithExtentV) record.Field(extent, "InitialMaxV");
  if (isWriting) return;

  if (version < kWithExtentV) radius = GetMeanRadius(nodes);
  // The negated comparisons here and below refuse NaN as well.
  if (!(radius > 0)) RefuseRecord("MeanRadius");
  if (!(extent >= 0)) RefuseRecord("InitialMaxV");
  if (!(minV <= maxV)) RefuseRecord("MaxV");
  if (orientation < -1 || orientation > 1) RefuseRecord("Orientation");
  try {
    // An extent of 0 passes the check above, and the sweep is then built with the radius instead.
    // An error from building it is reported as a refused record.
    Store(CreateSweep(std::move(knots), std::move(nodes), extent > 0 ? extent : radius, orientation));
  } catch (const QelError&) {
    RefuseRecord("Points");
  }
  _meanRadius = radius;
  _extentV = extent;
  _isExtentRadius = orthogonal < 2;
  _maxV = {minV, maxV};
  _creationU = {firstU, lastU};
  // The low bit is the orthogonal mark and the next one the extent mark: 3 means orthogonal with
  // an extent that isn't the radius.
  _isOrthogonal = orthogonal % 2 == 1;
  _minU = minU;
  _maxU = maxU;
  StoreLimits(limits[0], limits[1], limits[2], limits[3]);
  // A stored 0 means that the orientation is still to be found, which is done last, after the
  // sweep and limits are stored.
  _orientation = orientation != 0 ? orientation : FindOrientation({});
}
