/*
 * Keeps an ordered list of component points, each once, and a subscription to each. Append and
 * Remove change the list step by step, while Clear, CopyFrom and Move3D put a whole new list in
 * place through ReplaceAll. Location and check start from GetBestPoint; questions that reach into
 * nested macro points use ListNested. That no macro point gets inside itself through Append rests
 * on IsInside, which is asked before anything changes.
 */
#include "library/KvoGeoTopo.m/Points/QelMacroPointKvo.h"

#include <algorithm>
#include <limits>
#include <string>
#include <unordered_set>

#include "library/Shared.m/Comparison/QelCompareEntities.h"
#include "library/Shared.m/Notices/QelSubscribeToAll.h"
#include "library/Shared.m/QelGeometryClass.h"
#include "library/Shared.m/QelKvoSwitches.h"
#include "platform/framework/QelSoftwareConfiguration.h"
#include "platform/interfaces/QelCartesianPoint.h"
#include "platform/interfaces/QelCast.h"
#include "platform/interfaces/QelPointOnCurve.h"
#include "platform/interfaces/QelPointOnSurface.h"
#include "platform/mathematics/QelMathBox.h"
#include "platform/objects/QelKvoCleaner.h"
#include "platform/objects/QelKvoContainer.h"
#include "platform/objects/QelKvoDebug.h"
#include "platform/objects/QelKvoName.h"
#include "platform/objects/QelTwx_CHECKUP.h"
#include "platform/objects/QelTwx_FREEZE.h"

QEL_KVO_CLASS_ENTRY(QelMacroPoint, QelMacroPointKvo)

namespace {

constexpr std::size_t kMaxPoints = 65534;

template <class Points>
bool Has(const Points& points, const QelPoint* point) {
  return std::find(points.begin(), points.end(), point) != points.end();
}

// Can answer null, so callers test the result before they use it. The cast relies on points being
// implemented by classes derived from QelPointKvo.
const QelPointKvo* ImplementationOf(const QelPoint* point) {
  return static_cast<const QelPointKvo*>(QelKvoObject::GetImplKvo(point));
}

// The interface is tested first, which is what makes the downcast valid. Null stands for a point
// that isn't a macro point.
const QelMacroPointKvo* AsMacroPoint(const QelPoint* point) {
  return QelCast<const QelMacroPoint>(point) ? static_cast<const QelMacroPointKvo*>(ImplementationOf(point))
                                             : nullptr;
}

bool LiesOnSupport(const QelPoint* point) {
  return point->IsATypeOf(QelPointOnCurve::TypeCode) || point->IsATypeOf(QelPointOnSurface::TypeCode);
}

}  // namespace

// --- Components

void QelMacroPointKvo::ReplaceAll(const Points& points) {
  Points replacing;
  for (QelPoint* const point : points)
    if (!Has(replacing, point)) replacing.push_back(point);
  // Subscribing comes before the swap, so if it throws, the present components are still in place.
  QelSubscribeToAll(*this, replacing);
  _points.swap(replacing);
  // Counts the points as they were given, repeats included: five points of which two are the same
  // leave four components and a capacity of 5.
  _capacity = std::max(points.size(), kLeastCapacity);
  // After the swap this list holds the former components. From A, B to B, C it subscribes to B and
  // C, then gives up one subscription to A and one to B, which leaves B with the new one.
  for (QelPoint* const former : replacing) SubscribeTo(nullptr, former);
}

void QelMacroPointKvo::ListAppended(QelPoint* point, Points& appended) const {
  // Looks at the points gathered so far as well, so that a component reached by two ways is listed
  // once.
  if (Has(_points, point) || Has(appended, point)) return;
  if (const QelMacroPointKvo* const nested = AsMacroPoint(point)) {
    // Settled before the loop, because the first component gathered would otherwise end the empty
    // case. Take a macro point M with a cartesian point C and a point P on a curve: an empty list
    // gets C, P, M, a filled one only P, M.
    const bool isEmpty = _points.empty() && appended.empty();
    for (QelPoint* const component : nested->_points)
      if (isEmpty || LiesOnSupport(component)) ListAppended(component, appended);
  }
  // The point itself comes after the components it brings along.
  appended.push_back(point);
}

QelPoint* QelMacroPointKvo::Append(QelPoint* point) {
  QelPoint* const own = QelOwnInterface(point);
  // A macro point that holds this one, at whatever depth, or is this one, would close a circle.
  if (!own || IsInside(own)) return QelNoObject();
  Points appended;
  ListAppended(own, appended);
  // Nothing to add means that the point is a component already, which counts as success.
  if (appended.empty()) return own;
  const std::size_t count = _points.size() + appended.size();
  // The points brought along count too. The list and the subscriptions are still unchanged here.
  if (count > kMaxPoints) return QelNoObject();
  // Reserving comes before the subscriptions, so that the insertion below needs no memory and
  // can't fail with the points already subscribed to.
  _points.reserve(count);
  QelSubscribeToAll(*this, appended);
  _points.insert(_points.end(), appended.begin(), appended.end());
  _capacity = std::max(_capacity, count);
  ComponentsHaveChanged("QelMacroPointKvo::Append");
  return own;
}

void QelMacroPointKvo::Remove(QelPoint* point) {
  const auto place = std::find(_points.begin(), _points.end(), point);
  if (!point || place == _points.end()) return;
  _points.erase(place);
  // The capacity drops only when the size comes down to exactly kLeastCapacity: with a capacity of
  // 6, going from six to five components leaves it at 6, going on to four makes it 4.
  if (_points.size() == kLeastCapacity) _capacity = kLeastCapacity;
  if (IsFrozen() && QelKvoCleanNewerUnused(this) == 0) QelTwx_FREEZE::Error(this, "Remove", 0, 0, nullptr, 0);
  // One subscription is given up for the one entry erased, which fits because a point is listed
  // once.
  SubscribeTo(nullptr, point);
  ComponentsHaveChanged("QelMacroPointKvo::Remove");
}

void QelMacroPointKvo::ComponentsHaveChanged(const char* operation) {
  IsModified();
  CleanerCheck(GetInterface());
  // An empty macro point has no location yet, so it isn't reported as completed.
  if (QelKvoDebug::CheckPOECActive() != 0 && !_points.empty()) Completed(0, operation);
}

std::vector<const QelMacroPointKvo*> QelMacroPointKvo::ListNested() const {
  std::vector<const QelMacroPointKvo*> nested{this};
  std::unordered_set<const QelMacroPointKvo*> known{this};
  // Goes by index because the vector grows during the loop, which would invalidate iterators. The
  // set keeps each macro point to one entry and so ends the walk: if this one holds A and B, and
  // both hold C, the result is this, A, B, C.
  for (std::size_t i = 0; i < nested.size(); ++i) {
    for (const QelPoint* const point : nested[i]->_points) {
      const QelMacroPointKvo* const macro = AsMacroPoint(point);
      if (macro && known.insert(macro).second) nested.push_back(macro);
    }
  }
  return nested;
}

// Tells whether this macro point is inside the given one, not the other way round. The given point
// being this one counts as inside, because ListNested starts with the macro point it is called on.
bool QelMacroPointKvo::IsInside(const QelPoint* point) const {
  const QelMacroPointKvo* const macro = AsMacroPoint(point);
  if (!macro) return false;
  if (macro != this && GetUses().GetUsers().IsEmpty()) return false;  // it's inside of nothing
  const std::vector<const QelMacroPointKvo*> nested = macro->ListNested();
  return std::find(nested.begin(), nested.end(), this) != nested.end();
}

bool QelMacroPointKvo::Contains(const QelPoint* point, bool isRecursive) const {
  if (!isRecursive) return Has(_points, point);
  const std::vector<const QelMacroPointKvo*> nested = ListNested();
  // Compares components only, so this macro point isn't found in itself although the list starts
  // with it.
  return std::any_of(nested.begin(), nested.end(),
                     [point](const auto* macro) { return Has(macro->_points, point); });
}

QelPoint* QelMacroPointKvo::Next(const QelPoint* previous) const { return Next(previous, nullptr); }

QelPoint* QelMacroPointKvo::Next(const QelPoint* previous, const QelGeometry* support) const {
  auto place = _points.begin();
  if (previous) place = std::find(place, _points.end(), previous);
  // A previous point that isn't a component leaves the place at the end, and the answer is null
  // rather than the first component.
  if (previous && place != _points.end()) ++place;
  if (support) {
    // The search starts behind the previous point, so repeated calls walk through the support's
    // points. With A, B, C, D where B and D lie on it, null gives B, B gives D, and D gives null.
    place = std::find_if(place, _points.end(), [support](const QelPoint* point) {
      const QelPointKvo* const implementation = ImplementationOf(point);
      return implementation && implementation->GetSupport() == support;
    });
  }
  return place == _points.end() ? nullptr : *place;
}

QelPoint* QelMacroPointKvo::GetBestPoint() const {
  const auto cartesian = std::find_if(_points.begin(), _points.end(), [](const QelPoint* point) {
    return point->IsATypeOf(QelCartesianPoint::TypeCode);
  });
  if (cartesian != _points.end()) return *cartesian;
  return _points.empty() ? nullptr : _points.front();
}

// --- Location

bool QelMacroPointKvo::GetMathPoint(QelMathPoint& point) const {
  const QelPoint* const best = GetBestPoint();
  if (!best)
    QelGeometricObjectsInputError(QelErrorHoldsNothing)
        .SetParameters(2, QelMacroPoint::ClassName(), QelPoint::ClassName())
        .Throw("QelMacroPointKvo", __LINE__);
  const QelPointKvo* const implementation = ImplementationOf(best);
  // The best point can be a macro point itself; the virtual call then goes on to that one's best
  // point.
  return implementation ? implementation->GetMathPoint(point) : QelNoObject();
}

void QelMacroPointKvo::GetBoundingBox(QelMathBox& box) const {
  box.SetEmpty();
  for (const QelMacroPointKvo* const nested : ListNested()) {
    for (const QelPoint* const point : nested->_points) {
      QelMathPoint location;
      // Nested macro points are passed over because ListNested brings their components separately.
      // Asking them for a location would also throw for an empty one.
      if (AsMacroPoint(point) || !ImplementationOf(point)) continue;
      if (ImplementationOf(point)->GetMathPoint(location)) box.AddInside(location);
    }
  }
}

void QelMacroPointKvo::ListLinks(const QelKvoLinkList& list) const {
  for (std::size_t i = 0; i < _points.size(); ++i)
    list.Add(_points[i], QelNeeded::FromOutside, ("Component " + std::to_string(i + 1)).c_str());
}

void QelMacroPointKvo::Clear() {
  // Gives up all subscriptions and takes the capacity back to kLeastCapacity before the base class
  // clears its own part.
  ReplaceAll({});
  QelPointKvo::Clear();
}

std::size_t QelMacroPointKvo::GetDynamicMemoryBytes() const {
  // Counts the room that the vector has really allocated, not _capacity, which is only a recorded
  // number.
  return QelPointKvo::GetDynamicMemoryBytes() + _points.capacity() * sizeof(QelPoint*);
}

// --- Copies and motions

namespace {

// The next component has the same image as one before it.
void TellOfSameImage(const QelMacroPointKvo& source, const QelMacroPointKvo& copy,
                     const std::vector<QelPoint*>& points, const std::vector<QelPoint*>& images,
                     const QelPoint* image) {
  const auto name = [&points](std::size_t i) {
    return QelKvoName(points[i], 1) + "[" + std::to_string(i) + "]_" + QelKvoName(points[i], 2);
  };
  const auto first = std::find(images.begin(), images.end(), image) - images.begin();
  // The image isn't in the list yet, so the list's size is the index of the component being
  // copied, and the position found is that of the earlier one.
  QelPrintFixedTo(QelKvoOutput::GetOdt(), " QelMacroPointKvo::Clone error for ",
                  QelKvoName(source.GetInterface()), " image is ", QelKvoName(copy.GetInterface()), " ",
                  name(static_cast<std::size_t>(first)), " and ", name(images.size()), " have same image",
                  QelKvoName(image), " stored only once in MPT \n");
}

}  // namespace

bool QelMacroPointKvo::CopyFrom(const QelKvoObject& source, QelCloneManager& manager) {
  Points images;
  // A callback that hears of an image can change the source.
  const Points points = static_cast<const QelMacroPointKvo&>(source)._points;
  for (const QelPoint* const point : points) {
    auto* const image = QelCast<QelPoint>(manager.ReadImage(point));
    // Images are gathered apart, so a missing one ends the copy with the present components
    // unchanged.
    if (!image) return false;
    if (QelKvoSwitches::Get().Kvo_CHECK_Hjq_1_SERVICES && Has(images, image))
      TellOfSameImage(static_cast<const QelMacroPointKvo&>(source), *this, points, images, image);
    images.push_back(image);
  }
  // Equal images become one component here, so a copy can have fewer components than its source.
  ReplaceAll(images);
  CleanerCheck(GetInterface());
  return true;
}

void QelMacroPointKvo::Move3D(QelTransfoManager& manager) {
  Points images;
  const Points points = _points;  // callbacks again
  for (const QelPoint* const point : points) {
    QelGeometry* image = nullptr;
    manager.Compute(point, image);
    // One image that isn't a point stops the motion before ReplaceAll, and all the present
    // components stay.
    if (!QelCast<QelPoint>(image)) return QelKvonull();
    images.push_back(static_cast<QelPoint*>(image));
  }
  ReplaceAll(images);
  ComponentsHaveChanged("QelMacroPointKvo::Move3D");
}

// --- Queries, comparison, check and dump

void QelMacroPointKvo::GetAllGeometricRep(QelListPtrQelPoint& list, QelHashTabQelIKvoUnknown* seen) const {
  QelHashTabQelIKvoUnknown own;
  // The outermost call may bring no table and then uses its own. Nested calls share it, so a macro
  // point reached by two ways adds its points once.
  QelHashTabQelIKvoUnknown& known = seen ? *seen : own;
  if (!known.Insert(GetInterface())) return;
  for (const QelPoint* const point : _points)
    if (const QelPointKvo* const implementation = ImplementationOf(point))
      implementation->GetAllGeometricRep(list, &known);
}

void QelMacroPointKvo::PropagateQuery(QelIKvoUnknown*, QelKvoQueryManager& manager) {
  // Only a query that collects limits is passed on to the components; other kinds stop here.
  if (manager.QueryKind != QelKvoCollectLimits) return;
  for (QelPoint* const point : _points)
    if (manager.MustPropagateToPoint(GetInterface(), point)) point->PropagateQuery(GetInterface(), manager);
}

void QelMacroPointKvo::CompareGeometry(const QelGeometryKvo* other, QelCompareContext& context,
                                       QelCompareResult& result) const {
  if (!MustCompareMembers(*this, other, result)) return;
  const auto& macro = static_cast<const QelMacroPointKvo&>(*other);
  const bool isRoomCompared = QelMathDirtyKvoLevel(context.GetSoftwareConfiguration()) <
                              QelKvoVersionLevel_CompareGeometry_CheckNbPointMax;
  // Below that software level, two macro points with equal components still differ when their
  // capacities do, such as 4 and 6.
  if (_points.size() != macro._points.size() || (isRoomCompared && _capacity != macro._capacity)) {
    result.SetOutcome(QelCompareDifferent);
    return;
  }
  result.SetOutcome(QelCompareSame);
  // Components are compared by position, and the first pair that fails ends it. Two empty lists
  // keep the result set above.
  for (std::size_t i = 0; i < _points.size(); ++i)
    if (!CompareGeometricEntities(_points[i], macro._points[i], context, result)) return;
}

void QelMacroPointKvo::CleanerCheck(QelIKvoObject* point) {
  if (QelKvoSwitches::Get().Kvo_CHECK_Hjq_1_SERVICES) QelKvoCleanerRun(point, 580);
}

void QelMacroPointKvo::CheckUp(QelTwx_CHECKUP* report) {
  if (!EnterCheckPass(report)) return;
  const QelPointKvo* const best = ImplementationOf(GetBestPoint());
  // Without a best point there is no place to measure from, so the components aren't checked at
  // all.
  if (!best) return report->PotDeVin(QelKvoNotDefined, this, "IsDefined", "Nothing");

  const double resolution = GetResolution(QelResolutionLength);
  const auto number = [](double value) { return QelTwx_CHECKUP::Number(value); };
  QelMathPoint place;
  const bool hasPlace = best->GetMathPoint(place);
  double largest = 0;
  bool isSound = true;
  for (QelPoint* const point : _points) {
    QelKvoObject* const component = GetImplKvo(point);
    if (!component) continue;
    component->CheckUp(report);
    QelMathPoint location;
    const bool isPlaced = hasPlace && static_cast<const QelPointKvo*>(component)->GetMathPoint(location);
    // A component without a location, or a best point without one, counts as infinitely far away
    // and so ends up as an error.
    const double gap = isPlaced ? location.DistanceTo(place) : std::numeric_limits<double>::infinity();
    largest = std::max(largest, gap);
    if (gap <= resolution) continue;
    const QelTwx_CHECKUP::Objects objects{best->GetInterface(), point};
    const QelTwx_CHECKUP::Texts texts{number(gap), number(resolution)};
    // Written as a negation so that a gap that isn't a number also counts as an error. With a
    // resolution of 0.001, a gap of 0.0005 passes, 0.05 is a matter for a warning and 0.2 is an
    // error.
    if (!(gap <= 100 * resolution)) {
      report->PotDeVin(QelKvoGap, this, "Geometry", "Gap", objects, {}, texts);
    } else if (report->IsWithWarning()) {
      report->Warning(this, "Geometry", "Gap", objects, {}, texts);
    } else {
      // A small gap that nobody wants to be warned of leaves the macro point sound; it still shows
      // as the largest gap in the report below.
      continue;
    }
    isSound = false;
  }
  if (isSound)
    report->Respect(this, "IsDefined", {}, {static_cast<int>(_points.size())},
                    {number(largest), number(resolution), number(place.GetX()), number(place.GetY()),
                     number(place.GetZ())});
}

void QelMacroPointKvo::Dump(QelKvoOutput& output) const {
  output << "Number of components in Macro-Point : " << static_cast<int>(_points.size()) << "\n";
  // Components are numbered from 1, as in ListLinks, so the two outputs can be matched.
  for (std::size_t i = 0; i < _points.size(); ++i)
    output << "    Component #" << static_cast<int>(i + 1) << " : " << QelKvoName(_points[i]) << "\n";
}
