/*
 * Keeps what is known about how pairs of p-curves meet along an edge: a continuity and a convexity
 * for each pair. The entries lie in the edge's dynamic object, which is created with the first
 * entry. GetSharpness and SetSharpness first let FindSharpnessOwner pick the edge curve, perhaps a
 * nested one, that holds the pair, then search a filtered copy of its list. Changes are made in
 * that copy and written back as a whole by StoreSharpness.
 */
#include <algorithm>
#include <memory>
#include <utility>

#include "library/KvoGeoTopo.m/EdgeCurves/QelEdgeCurveRefKvo.h"
#include "library/KvoGeoTopo.m/Sharpness/QelKvoDynEdgeCurve.h"

QelKvoDynObject* QelEdgeCurveRefKvo::CreateDynObject() {
  return StoreDynObject(std::make_unique<QelKvoDynEdgeCurve>(this));
}

short QelEdgeCurveRefKvo::DynObjectIsUseless() const {
  // Entries keep the dynamic object alive; once the list is empty, the base class decides.
  // StoreSharpness relies on this when it frees the object.
  const auto* const own = static_cast<const QelKvoDynEdgeCurve*>(GetDynObject());
  return own && !own->sharpness.empty() ? 0 : QelCurveBaseKvo::DynObjectIsUseless();
}

std::vector<QelSharpnessKvoData> QelEdgeCurveRefKvo::GetSharpnessKvoData() const {
  return GetSharpnessWithin(GetTable());
}

std::vector<QelSharpnessKvoData> QelEdgeCurveRefKvo::GetSharpnessWithin(const QelMapXTable& table) const {
  const auto* const own = static_cast<const QelKvoDynEdgeCurve*>(GetTableOwner().GetDynObject());
  if (!own) return {};
  const auto isThere = [&](const QelCurve* curve) {
    return GetTable().IsContaining(curve) && table.IsContaining(curve);
  };
  // The filter works on a copy, so entries with a curve missing from either table are hidden from
  // the caller but stay stored until a new list replaces them.
  std::vector<QelSharpnessKvoData> data = own->sharpness;
  std::erase_if(data, [&](const QelSharpnessKvoData& entry) {
    return !isThere(entry.first.Get()) || !isThere(entry.second.Get());
  });
  return data;
}

void QelEdgeCurveRefKvo::StoreSharpness(std::vector<QelSharpnessKvoData> data) {
  // Storing an empty list where there is no dynamic object does nothing, so no object is made and
  // the edge isn't marked as modified.
  if (!GetDynObject() && (data.empty() || !CreateDynObject())) return;
  static_cast<QelKvoDynEdgeCurve*>(GetDynObject())->sharpness = std::move(data);
  FreeIfUselessDynObject();
  SetDiff_Modified(1);
}

const QelEdgeCurveRefKvo& QelEdgeCurveRefKvo::FindSharpnessOwner(const QelPCurve* first,
                                                                 const QelPCurve* second) const {
  GetTable().GetPlace(first);
  GetTable().GetPlace(second);
  const QelEdgeCurveRefKvo* owner = &GetTableOwner();
  // Goes down one nesting level at a time while neither curve has a map of its own in the table.
  // It stops as soon as one has, or when the two lead into different nested edge curves, whose
  // common parent then owns the pair.
  while (!owner->GetTable().GetMapX(first) && !owner->GetTable().GetMapX(second)) {
    // Files rely on the last one where several nested edge curves share a p-curve.
    const auto findNested = [&table = owner->GetTable()](const QelPCurve* curve) {
      // With three curves, places 2 and 1 are tested in this order, and place 0 is taken untested
      // if neither contains the curve.
      int place = table.GetNbCurves() - 1;
      const auto isIn = [curve](const QelEdgeCurveRefKvo* nested) {
        return nested && nested->IsContaining(curve);
      };
      while (place > 0 && !isIn(Of(table.GetICurve(place)))) --place;
      return &table.GetNested(place);
    };
    const QelEdgeCurveRefKvo* const nested = findNested(first);
    if (nested != findNested(second)) break;
    owner = &nested->GetTableOwner();  // a contact curve keeps nothing itself
  }
  return *owner;
}

namespace {

// A convexity is told from the first curve's side; from the other one it's the opposite, unless the curves
// run against each other.
short SeenFromOther(const QelEdgeCurveRefKvo& edge, const QelSharpnessKvoData& data, short convexity) {
  const int isTogether =
      edge.GetRelativeOrientation(data.first.Get()) * edge.GetRelativeOrientation(data.second.Get());
  // Orientations 1 and 1 give 1 and turn the sign; 1 and -1 give -1 and keep it. Applied twice it
  // gives the first value back, so it serves both reading and storing.
  return static_cast<short>(isTogether == 1 ? -convexity : convexity);
}

// The entry of the pair, in either order.
auto FindPair(std::vector<QelSharpnessKvoData>& data, const QelPCurve* first, const QelPCurve* second) {
  const auto isPair = [&](const QelSharpnessKvoData& entry) {
    return (entry.first.Get() == first && entry.second.Get() == second) ||
           (entry.first.Get() == second && entry.second.Get() == first);
  };
  return std::find_if(data.begin(), data.end(), isPair);
}

}  // namespace

short QelEdgeCurveRefKvo::GetSharpness(const QelPCurve* first, const QelPCurve* second, short* continuity,
                                       short* convexity) const {
  std::vector<QelSharpnessKvoData> data = FindSharpnessOwner(first, second).GetSharpnessKvoData();
  const auto found = FindPair(data, first, second);
  // An unknown pair leaves both outputs untouched. Either output pointer may be null.
  if (found == data.end()) return 0;
  if (continuity) *continuity = found->continuity;
  if (convexity) {
    *convexity =
        found->first.Get() == first ? found->convexity : SeenFromOther(*this, *found, found->convexity);
  }
  return 1;
}

void QelEdgeCurveRefKvo::SetSharpness(const QelPCurve* first, const QelPCurve* second, short continuity,
                                      short convexity) {
  auto& owner = const_cast<QelEdgeCurveRefKvo&>(FindSharpnessOwner(first, second));
  std::vector<QelSharpnessKvoData> data = owner.GetSharpnessKvoData();
  const auto found = FindPair(data, first, second);
  if (found == data.end()) {
    const auto hold = [](const QelPCurve* curve) { return const_cast<QelPCurve*>(curve); };
    data.insert(data.begin(), {hold(first), hold(second), continuity, convexity});
  } else {
    // What is known stays; only a convexity that was missing is added.
    if (found->continuity != continuity || found->convexity != 0) return;
    // The entry keeps its stored order, so a convexity given for the reversed pair is first turned
    // to the stored first curve's side.
    found->convexity = found->first.Get() == first ? convexity : SeenFromOther(*this, *found, convexity);
  }
  owner.StoreSharpness(std::move(data));
}

void QelEdgeCurveRefKvo::TakeSharpness(std::vector<QelSharpnessKvoData> data, QelCloneManager& manager) {
  for (QelSharpnessKvoData& entry : data) {
    for (QelPtr<QelPCurve>* const curve : {&entry.first, &entry.second}) {
      // Curves already in this edge stay, the others give way to their images, or to null without
      // a p-curve as image. The new maps must therefore be in place before this runs.
      if (IsContaining(curve->Get())) continue;
      QelIKvoObject* const image = manager.ReadImage(curve->Get());
      *curve = image && image->IsATypeOf(QelPCurve::TypeCode) ? static_cast<QelPCurve*>(image) : nullptr;
    }
  }
  StoreSharpness(std::move(data));
}
