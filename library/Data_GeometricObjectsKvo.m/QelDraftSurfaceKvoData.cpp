/*
 * Reads and writes a draft surface: the surface it holds, the kind of draft, and the creation data
 * with its links and numbers. Exchange settles the kind first, copies or makes data to match, and
 * passes it to the branch for two sides or for a simple draft; the latter goes on by shape. Some
 * numbers are there only if certain links were found, so the order of calls is part of the format.
 * When reading, the object itself changes only at the end, in TakeOver.
 */
#include <cmath>

#include "library/SurfaceKvo.m/Draft/QelDraftSurfaceKvo.h"
#include "platform/interfaces/QelCurve.h"
#include "platform/interfaces/QelLaw.h"
#include "platform/interfaces/QelPCurve.h"
#include "platform/interfaces/QelPlane.h"
#include "platform/stream/QelKvoStreamImpl.h"

namespace {

// Stream versions.
constexpr int kWithSimple = 1002, kWithAllNumbers = 1007, kWithFlag = 1010, kWithBothSides = 1013,
              kWithNeutralNeutral = 1112, kWithDirections = 1710;

// These numbers stand in records, so they have to keep their values.
enum Kind : std::int16_t { kSimple = 1, kBothSides = 2, kNeutralNeutral = 3 };
// Stored too. The range check in ExchangeSimple counts on kRuled being the lowest and kWithoutData
// the highest.
enum Shape : std::int16_t { kRuled = 0, kPlane = 1, kCone = 2, kWithoutData = 3 };

Kind FindKind(const QelDraftSurfaceCreationData* data) {
  // Null data ends up here as well, since the cast of a null pointer gives null; a draft without
  // data is therefore a simple one.
  if (!dynamic_cast<const QelDraftTwoSidesCreationData*>(data)) return kSimple;
  return data->GetDataType() == QelDraftBothSides ? kBothSides : kNeutralNeutral;
}

QelDraftData MakeData(Kind kind) {
  if (kind == kNeutralNeutral) return std::make_unique<QelDraftBothSidesNeutralNeutralSurfaceCreationData>();
  if (kind == kBothSides) return std::make_unique<QelDraftBothSidesSurfaceCreationData>();
  return std::make_unique<QelSimpleDraftSurfaceCreationData>();
}

// Whoever wrote the record can have left out what comes last.
template <class I>
void ExchangeLink(QelKvoStreamImpl& record, I*& link, const char* name) {
  // When reading, a link that is missing at the end keeps the value it had.
  if (record.IsWriting() || record.GetRemainingLinks() > 0) record.PlainLink(link, name);
}

void ExchangeTwoSides(QelKvoStreamImpl& record, QelDraftTwoSidesCreationData& data) {
  QelEditDraftLinks(data, [&](auto*& link, const char* name) { ExchangeLink(record, link, name); });
  record.Field(data.Angle, "Alpha");
  record.Field(data.Beta, "Beta");
  record.Fields(data.Direction, 3, "Direction1");
  record.Fields(data.Direction2, 3, "Direction2");
  // Goes through an array of 32-bit numbers, as the record holds the two as one group; when
  // writing, the same values are put back.
  std::int32_t orientations[] = {data.Orientation1, data.Orientation2};
  record.Fields(orientations, 2, "Orientation");
  data.Orientation1 = orientations[0];
  data.Orientation2 = orientations[1];
  record.FieldAs<std::int16_t>(data.MixingFunction, "MixingFunction");
  record.Field(data.SmoothParameter, "SmoothParameter");
  record.Field(data.ConstraintType, "ConstraintType");
  record.Field(data.DraftSide, "DraftSide");
}

bool IsNextLinkALaw(const QelKvoStreamImpl& record) {
  const int remaining = record.GetRemainingLinks();
  if (record.IsWriting() || remaining == 0) return false;
  const QelListPtrQelIKvoObject& links = record.GetLinkedObjects();
  // The list counts from one. With 5 links of which 2 remain, the next is number 5 - 2 + 1 = 4.
  const QelIKvoObject* const next = links[links.Size() - remaining + 1];
  return next && next->IsATypeOf(QelLaw::TypeCode);
}

// Those of a ruled draft. As soon as one of the last four is there, all have their places. Old files leave
// out an edge curve that isn't there, and the laws come in its place.
void ExchangeSimpleLinks(QelKvoStreamImpl& record, QelSimpleDraftSurfaceCreationData& data) {
  const bool hasMore = data.Profile || data.EdgeCurve || data.AngleLaw || data.MappingLaw;
  // A writer stops after the last link that is needed: none at all, the neutral curve alone, or
  // all five places.
  if (record.IsWriting() && !hasMore && !data.NeutralCurve) return;
  ExchangeLink(record, data.NeutralCurve, "NeutralCurve");
  if (record.IsWriting() && !hasMore) return;
  ExchangeLink(record, data.Profile, "Profile");
  // A law in this place means that the edge curve was left out. The link then isn't consumed and
  // becomes the angle law below.
  if (!IsNextLinkALaw(record)) ExchangeLink(record, data.EdgeCurve, "EdgeCurve");
  ExchangeLink(record, data.AngleLaw, "AngleLaw");
  ExchangeLink(record, data.MappingLaw, "MappingLaw");
}

// Angle, pulling direction and the range on the neutral curve.
void ExchangeDefinition(QelKvoStreamImpl& record, QelSimpleDraftSurfaceCreationData& data,
                        double (&range)[2]) {
  record.Field(data.Angle, "Angle");
  record.Fields(data.Direction, 3, "Direction");
  record.Fields(range, 2, "NeutralLimits");
}

void ExchangeLengths(QelKvoStreamImpl& record, QelSimpleDraftSurfaceCreationData& data) {
  record.Field(data.Length1, "Length1");
  record.Field(data.Length2, "Length2");
}

void ExchangeRuled(QelKvoStreamImpl& record, QelSimpleDraftSurfaceCreationData& data, double (&range)[2]) {
  const bool isComplete = record.GetVersion() >= kWithAllNumbers;
  // 48 bytes are the six doubles of the definition: one angle, three components and two limits.
  // Older records may end before them.
  if (isComplete || record.HasMore(48)) ExchangeDefinition(record, data, range);
  // 16 bytes are the two lengths.
  if (!isComplete && !record.HasMore(16)) return;
  ExchangeLengths(record, data);
  // The orientation belongs to a profile, so the links must have been exchanged before this.
  if (!data.Profile) return;
  if (record.GetVersion() < kWithFlag) {
    // Before version 1010 the orientation was a double; from then on it is a flag.
    record.FieldAs<double>(data.SurfaceOrientation, "SurfaceOrientation");
  } else {
    record.FieldAs<bool>(data.SurfaceOrientation, "SurfaceOrientation");
  }
}

}  // namespace

int QelDraftSurfaceKvo::_IsStreamable(int version, unsigned char& exact) const {
  const Kind kind = FindKind(_data.get());
  // The oldest version that can hold the draft goes by its kind: 1002, 1013 or 1112.
  exact = version >= (kind == kSimple      ? kWithSimple
                      : kind == kBothSides ? kWithBothSides
                                           : kWithNeutralNeutral);
  return exact;
}

void QelDraftSurfaceKvo::Exchange(QelKvoStreamImpl& record) {
  QelSurface* held = GetHeld();
  record.PlainLink(held, "DraftSurface");
  // Checked at once, before the rest of the record is read.
  if (!record.IsWriting() && !GetImplKvo(held)) RefuseRecord("DraftSurface");
  Kind kind = FindKind(_data.get());
  // Older records have no kind; the one found from the present data stands then.
  if (record.GetVersion() >= kWithBothSides) record.FieldAs<std::int16_t>(kind, "Kind");
  // Writing works on a copy, because the exchange functions take data they may change and this
  // surface must stay as it is.
  QelDraftData data = record.IsWriting() && _data ? QelCopyDraftData(*_data) : MakeData(kind);
  QelDraftPlace place = _place;
  if (auto* const sides = dynamic_cast<QelDraftTwoSidesCreationData*>(data.get())) {
    ExchangeTwoSides(record, *sides);
  } else if (!ExchangeSimple(record, static_cast<QelSimpleDraftSurfaceCreationData&>(*data), place)) {
    // Without data the object made for reading is dropped, and TakeOver gets null.
    data.reset();
  }
  if (record.IsWriting()) return;

  TakeOver(std::move(data), place, held);
}

// False for a draft without data.
bool QelDraftSurfaceKvo::ExchangeSimple(QelKvoStreamImpl& record, QelSimpleDraftSurfaceCreationData& data,
                                        QelDraftPlace& place) const {
  constexpr Shape kShapes[] = {kPlane, kCone, kRuled};  // in the order of QelDraftType
  // Indexed by place.type, so the table has to follow the order of that enumeration.
  Shape shape = _data ? kShapes[place.type] : kWithoutData;
  record.FieldAs<std::int16_t>(place.pointsUp, "Orientation");
  record.FieldAs<std::int16_t>(shape, "Type");
  if (shape < kRuled || shape > kWithoutData) RefuseRecord("Type");
  // A draft without data gets the type of a ruled one; the difference shows only in the missing
  // data.
  place.type = shape == kPlane ? QelDraftPlane : shape == kCone ? QelDraftCone : QelDraftGenericRuled;
  // Links are written for ruled drafts alone. Reading tries for other shapes too, which does no
  // harm when none remain.
  if (shape == kRuled || !record.IsWriting()) ExchangeSimpleLinks(record, data);
  auto [low, high] = data.NeutralLimits.GetExtremities();
  double range[] = {low, high};
  if (shape == kPlane) {
    // A plane stores its range scaled: with a lineScale of 2, limits 1 and 3 are written as 2 and
    // 6, and divided again when read.
    double ends[] = {place.lineScale * low, place.lineScale * high};
    record.Field(place.lineScale, "LineScale");
    record.Fields(ends, 2, "NeutralRange");
    record.Field(place.rulingU, "RulingU");
    record.Field(place.rulingV, "RulingV");
    ExchangeLengths(record, data);
    if (!record.IsWriting()) {
      // Must come before the division below.
      if (!(place.lineScale > 0)) RefuseRecord("LineScale");
      for (int k = 0; k < 2; ++k) range[k] = ends[k] / place.lineScale;
    }
  }
  if (shape == kRuled) ExchangeRuled(record, data, range);
  // Newer records repeat the definition for planes and cones. When it is there, its limits replace
  // those worked out from NeutralRange.
  if ((shape == kPlane || shape == kCone) && record.GetVersion() >= kWithDirections && record.HasMore(1)) {
    ExchangeDefinition(record, data, range);
    // A plane has exchanged its lengths above already.
    if (shape == kCone) ExchangeLengths(record, data);
  }
  if (record.IsWriting()) return true;
  // The product is checked as well, since two finite numbers can overflow when multiplied.
  for (const double end : range)
    if (!std::isfinite(end) || !std::isfinite(place.lineScale * end)) RefuseRecord("NeutralLimits");
  // The profile is read as a general link, so its type has to be checked here.
  if (data.Profile && !data.Profile->IsATypeOf(QelPCurve::TypeCode)) RefuseRecord("Profile");
  data.NeutralLimits.SetExtremities(range[0], range[1], nullptr);
  return shape != kWithoutData;
}
