/*
 * Moves objects with a linear or non-linear transformation, as copies or in place, on the image
 * records of the base class. A run in place checks the transformation, lets the added objects
 * prepare, works out which objects move themselves, moves them through MakeImage, and last looks
 * for users that would slide. Motion holds the state that these steps share. Definitions are kept
 * before an object changes and dropped only when the run has succeeded. Until then Undo can move
 * objects back with the inverse and put the kept definitions over the result.
 */
#include "platform/objects/QelTransfoManager.h"

#include "platform/framework/QelGeometricObjectsErrors.h"
#include "platform/framework/QelReport.h"
#include "platform/interfaces/QelCurve.h"
#include "platform/interfaces/QelPCurve.h"
#include "platform/interfaces/QelPointOnEdgeCurve.h"
#include "platform/interfaces/QelSurface.h"
#include "platform/mathematics/QelMathNonLinearTransformation.h"
#include "platform/mathematics/QelMathTransformation.h"
#include "platform/objects/QelCloneManagerCopies.h"
#include "platform/objects/QelKvoContainer.h"
#include "platform/objects/QelKvoName.h"
#include "platform/objects/QelKvoObject.h"
#include "platform/objects/QelKvoPeriodicityManager.h"

// A constructor fills either linear or nonLinear. The inverse stays empty for a non-linear
// transformation and for a linear one that can't be inverted.
struct QelTransfoManager::Motion {
  std::optional<QelMathTransformation> linear, inverse;
  std::unique_ptr<const QelMathNonLinearTransformation> nonLinear;
  bool isIsoSimilitudeFixed = false;

  // In place
  // An object that moves, and another one, in no list of the container, with its definition before that.
  struct Kept {
    Kept(QelKvoObject& moving, QelKvoContainer& home) : object(moving), container(home) {}
    // The definition is null until Keep has made it, so an entry dropped before that deletes
    // nothing.
    ~Kept() {
      if (definition) container.DeleteUnfinished(definition);
    }
    // Two entries with one definition would delete it twice.
    Kept(const Kept&) = delete;
    Kept& operator=(const Kept&) = delete;

    QelKvoObject& object;
    QelKvoContainer& container;
    QelKvoObject* definition = nullptr;
    std::shared_ptr<QelCloneManager> copier;  // there in time: the way back may have to do without memory
  };
  void Keep(QelKvoObject& object);
  void GiveBackKept();

  // Tells MakeImage that the checks are done and that it mustn't start another Run.
  bool isRunning = false;
  // Goes up before isRunning, since objects can call KeepUser while they prepare.
  bool keepsDefinitions = false;
  // In the order in which they were kept, which GiveBackKept follows backwards.
  std::vector<std::unique_ptr<Kept>> kept;
  std::unordered_set<const QelKvoObject*> movable;  // what moves itself, and not a copy of it
  std::vector<Record*> moved;                       // in the order in which they were done
};

namespace {

template <class I>
I* ImageAs(QelIKvoObject* image) {
  // A null image skips the type test and comes back as null.
  if (!image || image->IsATypeOf(I::TypeCode)) return static_cast<I*>(image);
  return QelNoObject();
}

// The map recorded for an object, for its image, or for the object that it is the image of.
template <class Copies, class Map, class Record>
const Map* FindMap(Copies& copies, const QelIKvoObject* object, std::optional<Map> Record::*map) {
  const Record* const own = copies.Find(object);
  if (!own) return nullptr;
  if (own->*map) return &*(own->*map);
  // The search goes one step to either side: it doesn't follow the image of an image.
  const Record* const image = own->image ? copies.Find(own->image) : nullptr;
  if (image && image->*map) return &*(image->*map);
  return own->source && own->source->*map ? &*(own->source->*map) : nullptr;
}

// Takes w to 0.5w - 1.5 where the map took w to 2w + 3. Without a map, or without an inverse of
// it, the result is empty and MoveBack records none.
template <class Map>
std::optional<Map> InverseOf(const Map* map) {
  Map inverse;
  if (!map || map->GetInverse(inverse) != 0) return std::nullopt;
  return inverse;
}

// Up to rounding.
bool IsIdentityMap(const QelMathTransformation2D& map) { return IsIdentity2D(map, 0); }
// Puts the map into the plane with the second coordinate unchanged, so that both kinds share one
// tolerance. With a = 1 and b = 0 this gives the coefficients 1, 0, 0, 1, 0, 0, the identity.
bool IsIdentityMap(const QelMathTransformation1D& map) {
  double a, b;
  map.GetCoef(a, b);
  QelMathTransformation2D plane;
  plane.SetCoef(a, 0, 0, 1, b, 0);
  return IsIdentityMap(plane);
}

// Copies a definition together with what it stands on: every object is its own image.
class SameObjects final : public QelCloneManager {
 public:
  explicit SameObjects(const QelKvoContainer& container)
      : QelCloneManager(static_cast<QelGeoFactory*>(container.GetInterface()), QelDuplicate) {
    SetKeepsParameters(true);
  }

 protected:
  QelIKvoObject* MakeImage(Record& record) override { return record.object.Get(); }
};

// The edge curve of a point on one; null for other objects. The point has places on the edge's curves too.
const QelKvoObject* FindEdgeOf(const QelKvoObject& point) {
  if (!point.IsATypeOf(QelPointOnEdgeCurve::TypeCode)) return nullptr;
  QelListPtrQelIKvoObject links;
  point.GetLinks(links, QelKvoOwnLinks);
  // The list counts from 1, so this is the first link.
  return links.Size() > 0 ? QelKvoObject::GetImplKvo(links[1]) : nullptr;
}

// Whether something other than these objects uses it, be it an application. A point on an edge curve uses the
// edge's curves only as long as the edge has them.
bool IsUsedOutside(const QelKvoObject& object, const std::unordered_set<const QelKvoObject*>& objects) {
  // Anonymous uses have no holder to look up in the set, so a single one is enough.
  if (object.GetUses().GetAnonymousCount() > 0) return true;
  for (const QelKvoLink& link : object.GetUses().GetUsers()) {
    if (objects.contains(link.holder)) continue;
    // Take a point on edge curve E, which has curves C1 and C2. Its link to C1 doesn't count here,
    // as it follows what the edge has. Its link to E does count.
    const QelKvoObject* const edge = FindEdgeOf(*link.holder);
    if (!edge || edge == &object) return true;
  }
  return false;
}

}  // namespace

void QelTransfoManager::Motion::Keep(QelKvoObject& object) {
  QelKvoContainer* const container = object.GetOwningContainer();
  // Without a container there is nowhere to make the second object, so nothing is kept.
  if (!container) return;
  auto before = std::make_unique<Kept>(object, *container);
  QelKvoObject* const definition = object.NewSameType(container);
  if (!definition) throw std::bad_alloc();
  container->SetContainerImpl(definition);
  // From here on the entry owns the definition, and every return or throw below deletes it unless
  // the entry reaches the list.
  before->definition = definition;
  // Neighbours in the list share a copier when their container is the same. If A and B lie in one
  // container, C in another and D in the first again, A and B share one, and C and D get one each.
  const bool hasCopier = !kept.empty() && &kept.back()->container == container;
  before->copier = hasCopier ? kept.back()->copier : std::make_shared<SameObjects>(*container);
  try {
    // False is treated like the error below: the entry goes, and its unfinished definition with
    // it.
    if (!definition->CopyFrom(object, *before->copier)) return;
  } catch (const QelError&) {
    return;  // the class has no such copies, and the inverse motion has to do
  }
  // Added only after the copy succeeded, so GiveBackKept meets complete definitions only.
  kept.push_back(std::move(before));
}

void QelTransfoManager::Motion::GiveBackKept() {
  // Backwards, so that an object kept twice ends with the definition from before its first change.
  for (auto before = kept.rbegin(); before != kept.rend(); ++before) {
    QelKvoObject& object = (*before)->object;
    try {
      object.CopyFrom(*(*before)->definition, *(*before)->copier);
      const QelKvoPeriodicityKeeper keeper(object.GetInterface());
      object.IsModified();
    } catch (...) {
      qelkvoerror();  // the others still get theirs, and the caller gets the first error
    }
  }
}

QelTransfoManager::QelTransfoManager(const QelMathTransformation& transformation, QelGeoFactory* target,
                                     int type, QelSoftwareConfiguration* configuration)
    : QelCloneManager(target, type, configuration), _motion(std::make_unique<Motion>()) {
  _motion->linear = transformation;
  QelMathTransformation inverse;
  // CheckTransformation and MoveBack take an empty inverse as the sign that there is no way back.
  if (transformation.GetInverse(inverse) == 0) _motion->inverse = inverse;
}

QelTransfoManager::QelTransfoManager(const QelMathNonLinearTransformation& transformation,
                                     QelGeoFactory* target, int type, QelSoftwareConfiguration* configuration)
    : QelCloneManager(target, type, configuration), _motion(std::make_unique<Motion>()) {
  // The manager owns a duplicate, so the caller's transformation needn't outlive the constructor.
  _motion->nonLinear.reset(transformation.Duplicate());
}

// Stands here because unique_ptr needs the complete Motion to delete it, and the header only
// declares that type.
QelTransfoManager::~QelTransfoManager() = default;

// --- The transformation

const QelMathTransformation* QelTransfoManager::GetMathTransformation() const {
  // Points into the manager's own state, so it is valid no longer than the manager.
  return _motion->linear ? &*_motion->linear : nullptr;
}

const QelMathTransformation* QelTransfoManager::GetMathInverse() const {
  return _motion->inverse ? &*_motion->inverse : nullptr;
}

const QelMathNonLinearTransformation* QelTransfoManager::GetMathNonLinearTransformation() const {
  return _motion->nonLinear.get();
}

// A non-linear transformation answers false, even if it happens to leave everything where it is.
bool QelTransfoManager::IsIdentity() const { return _motion->linear && _motion->linear->IsIdentity(); }

bool QelTransfoManager::IsSimilitude(double* ratio) const {
  return _motion->linear && _motion->linear->IsSimilitude(ratio);
}

int QelTransfoManager::GetOrientationChange() const {
  // A non-linear transformation counts as keeping the orientation.
  return _motion->linear && _motion->linear->IsReflection() ? -1 : 1;
}

bool QelTransfoManager::IsIsoSimilitudeFixed() const { return _motion->isIsoSimilitudeFixed; }

void QelTransfoManager::SetIsoSimilitudeFixed(bool fixed) { _motion->isIsoSimilitudeFixed = fixed; }

bool QelTransfoManagerFixed(const QelTransfoManager& manager, int option) {
  // Any option other than 0 goes to QelIsoSimilitudeFixed, which calls back with 0, so the two
  // don't call each other without end.
  return option == 0 ? manager.GetType() != QelMovedInPlace : QelIsoSimilitudeFixed(manager);
}

bool QelIsoSimilitudeFixed(const QelTransfoManager& manager) {
  double ratio = 1.0;
  // The exact comparison works because IsSimilitude gives exactly 1.0 for a motion without
  // scaling. With the option set, a copy at ratio 2 answers true, and the same scaling in place
  // answers false.
  return manager.IsIsoSimilitudeFixed() && QelTransfoManagerFixed(manager, 0) &&
         manager.IsSimilitude(&ratio) && ratio != 1.0;
}

// --- Images and maps

void QelTransfoManager::ComputeW(const QelCurve* curve, QelCurve*& image,
                                 const QelMathTransformation1D*& map) {
  // The image comes first, since classes record the map while it is being made.
  image = ImageAs<QelCurve>(ReadImage(curve));
  map = image ? FindMap(*_copies, curve, &Record::mapW) : nullptr;
}

void QelTransfoManager::ComputeUV(const QelSurface* surface, QelSurface*& image,
                                  const QelMathTransformation2D*& map) {
  image = ImageAs<QelSurface>(ReadImage(surface));
  map = image ? FindMap(*_copies, surface, &Record::mapUV) : nullptr;
}

void QelTransfoManager::Compute(const QelGeometry* geometry, QelGeometry*& image) {
  image = ImageAs<QelGeometry>(ReadImage(geometry));
}

void QelTransfoManager::SetTransfoW(const QelIKvoObject* object, const QelMathTransformation1D& map) {
  if (!object) return QelKvonull();
  _copies->Know(object).mapW = map;
}

void QelTransfoManager::SetTransfoW(const QelIKvoObject* object, const QelMathTransformation1D* map) {
  if (map) SetTransfoW(object, *map);
}

void QelTransfoManager::SetTransfoUV(const QelIKvoObject* object, const QelMathTransformation2D& map) {
  if (!object) return QelKvonull();
  _copies->Know(object).mapUV = map;
}

void QelTransfoManager::SetTransfoUV(const QelIKvoObject* object, const QelMathTransformation2D* map) {
  if (map) SetTransfoUV(object, *map);
}

bool QelTransfoManager::IsInvariant(const QelIKvoObject* object) const {
  const Record* const record = object ? _copies->Find(object) : nullptr;
  // A copy is added as its own image when objects that lie on it are moved with it.
  const bool isCopy = record && record->source && record->source->isCopied;
  // An object that moves in place is its own image too, set by MakeImage. Only isGiven tells it
  // from one that the caller wants to stay.
  return record && record->isGiven && record->image == object && !isCopy;
}

bool QelTransfoManager::MovesItself(const QelIKvoObject* object) const {
  const QelKvoObject* const implementation = QelKvoObject::GetImplKvo(object);
  if (!implementation || !IsInPlace()) return false;
  for (const QelKvoObject* const needed : implementation->GetUses().GetNeededObjects()) {
    const Record* const record = _copies->Find(needed->GetInterface());
    // Counts what is still to be moved as well as what MakeImage has already taken up. Given
    // images are left out, since those objects stay.
    if (record && !record->isGiven && (record->isAdded || record->image == record->object.Get())) return true;
  }
  return false;
}

bool QelTransfoManager::IsMovingCopy(const QelIKvoObject* object) const {
  if (!IsInPlace()) return true;
  const Record* const record = _copies->Find(object);
  // MakeImage sets the image before it calls Move3D, so an object is recognised here while its own
  // motion is still going on.
  const bool isItsOwnImage = record && record->image == object && !record->isGiven;
  return !_copies->underWay.empty() && !isItsOwnImage;
}

bool QelTransfoManager::LeaveBehind(const QelIKvoObject* object) {
  const QelKvoObject* const implementation = QelKvoObject::GetImplKvo(object);
  if (!implementation) return false;
  // In place, a copy that others needed doesn't take this one's place.
  const Record* const record = _copies->Find(object);
  // With copies, any image means that the object is replaced. In place, only a different object
  // that isn't a mere copy for others does.
  const bool isReplaced =
      record && (IsInPlace() ? record->image && record->image != object && !record->isCopied
                             : _copies->GetImage(*record) != nullptr);
  // Here it is too late to leave the object, so it stays only if the caller gave it as its own
  // image.
  if (isReplaced || MovesItself(object)) return IsInvariant(object);
  // Once out of movable, these objects are handed by MakeImage to the base class instead of being
  // moved. FindWhatMoves rebuilds the set, so a call before it has no lasting effect.
  for (const QelKvoObject* const needed : implementation->GetUses().GetNeededObjects())
    _motion->movable.erase(needed);
  return true;
}

bool QelTransfoManager::IsAdded(const QelIKvoObject* object) const {
  const Record* const record = _copies->Find(object);
  return record && (record->isAdded || (record->source && record->source->isAdded));
}

void QelTransfoManager::BringAlong(const QelIKvoObject* object) {
  Record& record = _copies->Know(object);
  // A repeated call changes nothing, so the list gets no second entry for the object.
  if (record.isAdded || _copies->GetImage(record)) return;
  record.isAdded = true;
  // This can happen while a loop runs over the list, which is why those loops go by index and ask
  // for the size each time.
  _copies->added.push_back(&record);
}

bool QelTransfoManager::KeepUser(QelKvoObject& user) {
  // False as well when no definitions are being kept, as for copies and for the manager in
  // MoveBack.
  if (!_motion->keepsDefinitions || _motion->movable.contains(&user)) return false;
  _motion->Keep(user);
  return true;
}

std::vector<QelFunctionVariant>& QelTransfoManager::GetVariants(const QelIKvoObject* function) {
  return _copies->Know(function).variants;
}

bool QelTransfoManager::AreConfused(const QelGeometry* first, const QelGeometry* second) {
  if (!first || !second || !GetMathTransformation()) return QelNoObject();
  // The pairs are collected like images, but apart from the manager's own.
  struct Pairs {
    // Swaps an empty set in for the manager's own, so that Add and the classes write their pairs
    // there. The configuration is copied first, as the new set takes over its role.
    explicit Pairs(std::unique_ptr<Copies>& copies)
        : current(copies), own(std::make_unique<Copies>(copies->target, copies->type)) {
      own->configuration = current->configuration;
      own.swap(current);
    }
    // Runs on an early return and on an error too, so the manager gets its images back either way.
    ~Pairs() { own.swap(current); }
    std::unique_ptr<Copies>& current;
    std::unique_ptr<Copies> own;
  } const pairs(_copies);

  Add(first, const_cast<QelGeometry*>(second));
  // Comparing one pair can add the pairs of objects beneath it. The loop ends when no new ones
  // come, which means that everything reached has been compared.
  for (std::size_t i = 0; i < _copies->added.size(); ++i) {
    const Record& pair = *_copies->added[i];
    const QelKvoObject* const object = QelKvoObject::GetImplKvo(pair.object.Get());
    if (!object || !pair.image || !pair.image->IsATypeOf(QelGeometry::TypeCode) ||
        !object->IsDeepConfused(*this, static_cast<const QelGeometry*>(pair.image))) {
      return false;
    }
  }
  // Each pair may match by itself and the whole still fail, when a conflict was noted between
  // pairs.
  return !_copies->hasConflict;
}

// --- Making images

void QelTransfoManager::CheckTransformation() const {
  // A non-linear transformation has no matrix to examine and passes.
  if (!_motion->linear) return;
  double coefficients[12];
  if (_motion->linear->GetCoefficients(coefficients) != 0)
    QelGeometricObjectsInputError(QelErrorNotAbove)
        .SetParameters(1, "Transformation")
        .Explain("Transformation: all its numbers must be finite")
        .Throw("QelTransfoManager", __LINE__);
  // With an inverse no shape is lost. What follows only sorts the flattening ones.
  if (_motion->inverse) return;
  const QelMath3x3Matrix& M = _motion->linear->GetMatrix();
  // Sums the squared lengths of the columns and the areas that they span in pairs. Both grow with
  // the square of the scale, so their ratio doesn't depend on it.
  double lengths = 0, areas = 0;
  for (int k = 0; k < 3; ++k) {
    lengths += M.GetColumn(k).SquareNorm();
    areas += (M.GetColumn(k) ^ M.GetColumn((k + 1) % 3)).Norm();
  }
  constexpr double kRounding = 1e-14;
  // Flattening onto the xy plane has lengths 2 and areas 1 and passes for copies. Projecting onto
  // the x axis has 1 and 0 and is refused, as is a matrix of zeros, because 0 isn't above 0. In
  // place all of these are refused.
  if (!IsInPlace() && areas > kRounding * lengths) return;
  QelGeometricObjectsInputError(QelErrorNotAbove)
      .SetParameters(2, "Transformation", M.GetDeterminant())
      .Explain("Transformation: its determinant is ", M.GetDeterminant(),
               ", what it moves would lose its shape")
      .Throw("QelTransfoManager", __LINE__);
}

// False for every object, so that a moved copy stands on moved copies and not on the originals.
bool QelTransfoManager::IsShared(const QelKvoObject&) const { return false; }

QelIKvoObject* QelTransfoManager::MakeCopy(const QelKvoObject& source) {
  // Geometry copies and moves in one call, while other objects are cloned first and moved after
  // that.
  if (source.IsATypeOf(QelGeometry::TypeCode)) return source.CloneAndMove3D(*this);
  QelIKvoObject* const copy = source.Clone(*this);  // a law
  if (QelKvoObject* const object = QelKvoObject::GetImplKvo(copy)) object->Move3D(*this);
  return copy;
}

// Every motion of an object and every moved copy comes through here.
QelIKvoObject* QelTransfoManager::MakeImage(Record& record) {
  // MakeAllImages has checked before a run. This covers an image that is asked for outside one.
  if (!_motion->isRunning) CheckTransformation();
  if (!IsInPlace()) return QelCloneManager::MakeImage(record);
  // An added object can't move alone, since what moves with it depends on the whole set. Asking
  // for its image therefore runs everything, and the image is read from the record afterwards.
  if (record.isAdded && !_motion->isRunning) {
    Run();
    return _copies->GetImage(record);
  }
  QelKvoObject* const object = QelKvoObject::GetImplKvo(record.object.Get());
  if (!object) return QelNoObject();

  // What is made on the way belongs beside the object.
  struct Target {
    Target(QelGeoFactory*& target, QelGeoFactory* factory)
        : current(target), former(std::exchange(target, factory)) {}
    // Puts the former target back on errors too, and after nested calls, each of which may have
    // set its own.
    ~Target() { current = former; }
    QelGeoFactory*& current;
    QelGeoFactory* former;
  } const target(_copies->target, object->GetContainer(0, QelKvoOrdinary));

  // What is needed but has to stay isn't touched: the base class makes its image.
  if (!_motion->movable.contains(object)) return QelCloneManager::MakeImage(record);
  // Has to come before Move3D, which changes the definition.
  if (_motion->keepsDefinitions) _motion->Keep(*object);
  // Space is taken while the object is still unchanged, so the push_back after Move3D needn't ask
  // for memory.
  _motion->moved.reserve(_motion->movable.size());  // what has moved must be noted
  record.image = record.object.Get();               // also for what it asks for while it moves
  object->Move3D(*this);
  // Set only when Move3D has returned. An object that failed halfway isn't in moved, so MoveBack
  // doesn't apply the inverse to it, and its kept definition restores it.
  record.isMoved = true;
  _motion->moved.push_back(&record);
  return record.image;
}

// --- In place

void QelTransfoManager::MakeAllImages() {
  if (!IsInPlace()) return QelCloneManager::MakeAllImages();
  // Comes before PrepareMotion, so a refused transformation leaves everything as it was.
  CheckTransformation();
  // KeepUser looks here during the preparation and mustn't find the set of an earlier run.
  _motion->movable.clear();
  _motion->keepsDefinitions = true;
  for (std::size_t i = 0; i < _copies->added.size(); ++i) {  // it can grow
    QelKvoObject* const object = QelKvoObject::GetImplKvo(_copies->added[i]->object.Get());
    if (object && _copies->added[i]->isAdded && !_copies->added[i]->image) object->PrepareMotion(*this);
  }
  // Waits for the preparation, in which objects can add others with BringAlong.
  FindWhatMoves();
  _motion->isRunning = true;
  QelCloneManager::MakeAllImages();
  // Must run before the definitions are dropped, since an error from it still needs them.
  CheckOutsideUsers();
  _motion->isRunning = _motion->keepsDefinitions = false;
  _motion->kept.clear();
}

void QelTransfoManager::Undo() {
  if (IsInPlace()) {
    try {
      // The inverse comes first and the kept definitions go over its result, so rounding remains
      // only in objects that had none. It also needs the maps that the loop below clears.
      MoveBack();
    } catch (const std::bad_alloc&) {
      qelkvoerror();  // what is kept can do without
    }
    _motion->GiveBackKept();
    _motion->kept.clear();
    for (auto& [object, record] : _copies->records) {  // the motion can be tried again
      // Only objects that were moved in place are reset. Given images and copies keep their
      // records here.
      if (record.isGiven || record.image != object) continue;
      record.image = nullptr;
      record.isMoved = false;
      record.mapW.reset();
      record.mapUV.reset();
      record.variants.clear();
    }
    _motion->moved.clear();
  }
  _motion->isRunning = _motion->keepsDefinitions = false;
  QelCloneManager::Undo();
}

// The added objects, and what they need without another user.
void QelTransfoManager::FindWhatMoves() {
  std::unordered_set<const QelKvoObject*>& movable = _motion->movable;
  std::vector<const QelKvoObject*> reached;
  // Each object enters once, however many others stand on it, so shared links don't repeat work.
  const auto reach = [&](const QelKvoObject* object) {
    if (object && movable.insert(object).second) reached.push_back(object);
  };
  movable.clear();
  for (const Record* record : _copies->added) {
    if (record->isAdded) reach(QelKvoObject::GetImplKvo(record->object.Get()));
  }
  // A snapshot of the added objects alone, which the second pass never takes out.
  const std::unordered_set<const QelKvoObject*> added = movable;
  for (std::size_t i = 0; i < reached.size(); ++i) {
    for (const QelKvoLink& link : reached[i]->GetUses().GetTargets()) {
      const Record* const record = _copies->Find(link.itf);
      // An object that already has an image isn't followed, and neither is what lies beneath it by
      // that way.
      if (!record || !record->image) reach(link.target);
    }
  }

  std::vector<const QelKvoObject*> staying;
  const auto stay = [&](const QelKvoObject* object) {
    // Erasing succeeds once per object, so the loop over staying comes to an end.
    if (!added.contains(object) && movable.erase(object) > 0) staying.push_back(object);
  };
  for (const QelKvoObject* object : reached) {
    // Suppose added A stands on B, B stands on C, and X from outside uses B. B leaves the set, and
    // C follows because B now uses it from outside. A still moves.
    if (IsUsedOutside(*object, movable)) stay(object);
    while (!staying.empty()) {  // it uses what it stands on from outside
      const QelKvoObject* const user = staying.back();
      staying.pop_back();
      for (const QelKvoLink& link : user->GetUses().GetTargets()) stay(link.target);
    }
  }
}

// Objects that didn't move keep their parameters on those that did, and would slide along them. The u and v
// of a p-curve matter only to those that are made from it.
void QelTransfoManager::CheckOutsideUsers() const {
  for (const Record* record : _motion->moved) {
    // A recorded map that is the identity up to rounding shifts no parameter and needs no check.
    const bool changesW = record->mapW && !IsIdentityMap(*record->mapW);
    const bool changesUV = record->mapUV && !IsIdentityMap(*record->mapUV);
    const QelKvoObject* const object = QelKvoObject::GetImplKvo(record->object.Get());
    if ((!changesW && !changesUV) || !object) continue;
    // When only u and v change on a p-curve, users of other types are skipped. A change of w
    // concerns every user.
    const bool mattersToPCurves = !changesW && object->IsATypeOf(QelPCurve::TypeCode);
    for (const QelKvoLink& link : object->GetUses().GetUsers()) {
      if (mattersToPCurves && !link.holder->IsATypeOf(QelPCurve::TypeCode)) continue;
      const Record* const user = _copies->Find(link.holder->GetInterface());
      if ((user && user->isMoved) || link.holder->GetTag() == 0) continue;  // not yet, or not, in the model
      QelGeometricObjectsInternalError(QelErrorNotPossible)
          .SetParameters(1, "QelTransfoManager::Run")
          .Explain(QelKvoName(link.holder->GetInterface()), ": stands on ",
                   QelKvoName(object->GetInterface()),
                   ", whose parameters change, and has to be moved with it")
          .Throw("QelTransfoManager", __LINE__);
    }
  }
}

// With the inverse, every moved object goes back, and what a copy took the place of is the copy's image.
void QelTransfoManager::MoveBack() {
  // Without an inverse the kept definitions are the only way back.
  if (!_motion->inverse || _motion->moved.empty()) return;
  // The target can be null, since MakeImage sets one for each object.
  QelTransfoManager back(*_motion->inverse, nullptr, QelMovedInPlace, GetSoftwareConfiguration());
  // Lets ReadImage move single objects without another check or Run. Definitions aren't kept on
  // this way, as keepsDefinitions stays false.
  back._motion->isRunning = true;
  for (const auto& [object, record] : _copies->records) {
    if (!record.image || record.image->IsNull() || object->IsNull()) continue;
    // The roles are turned round: the image of the first motion is the object that goes back, and
    // its maps are inverted to match.
    Record& image = back._copies->Know(record.image);
    image.mapW = InverseOf(FindMap(*_copies, object, &Record::mapW));
    image.mapUV = InverseOf(FindMap(*_copies, object, &Record::mapUV));
    image.isGiven = record.isGiven;
    // MovesItself and IsAdded then answer on the way back for all that has moved, including what
    // was only needed.
    image.isAdded = record.isMoved;
    if (record.isMoved) {
      back._motion->movable.insert(QelKvoObject::GetImplKvo(object));
    } else {
      // Objects that go back find the original here, in place of the copy that they were given.
      back._copies->SetImage(image, record.object.Get());
      // Its copy was changed, and not the object.
      Record& own = back._copies->Know(object);
      // As its own given image the original counts as invariant, so it isn't moved along.
      own.image = record.object.Get();
      own.isGiven = true;
    }
  }
  // The last motion is reversed first.
  for (auto record = _motion->moved.rbegin(); record != _motion->moved.rend(); ++record) {
    try {
      back.ReadImage((*record)->object.Get());
    } catch (...) {
      qelkvoerror();  // the others still go back, and the caller gets the first error
    }
  }
}
