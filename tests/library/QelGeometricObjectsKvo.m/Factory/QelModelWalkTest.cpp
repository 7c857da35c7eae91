/*
 * Runs long random sequences of operations on two models and checks after each step that nothing
 * moved which shouldn't have. Walk keeps a held pointer and a sampled Shape for the geometry it
 * has seen. A step creates, copies, moves, changes, removes, locks or reloads something, and
 * refreshes the stored shapes only of objects that were allowed to move. Watch then samples
 * everything again and compares it with what is stored, so an unexpected movement shows up as a
 * difference. Choices come from one seeded generator, so a failure is reported with its seed and
 * step.
 */
#include <gtest/gtest.h>

#include <algorithm>
#include <array>
#include <cmath>
#include <map>
#include <random>
#include <vector>

#include "library/QelTestParts.h"
#include "platform/framework/QelError.h"
#include "platform/functions/QelMathFunctionX.h"
#include "platform/interfaces/QelCartesianPoint.h"
#include "platform/interfaces/QelCast.h"
#include "platform/interfaces/QelCircle.h"
#include "platform/interfaces/QelContactCurve.h"
#include "platform/interfaces/QelCylinder.h"
#include "platform/interfaces/QelEdgeCurve.h"
#include "platform/interfaces/QelGeoFactory.h"
#include "platform/interfaces/QelHelix.h"
#include "platform/interfaces/QelKvoContainerServices.h"
#include "platform/interfaces/QelLine.h"
#include "platform/interfaces/QelLinearLaw.h"
#include "platform/interfaces/QelNurbsCurve.h"
#include "platform/interfaces/QelOffsetSurface.h"
#include "platform/interfaces/QelPLine.h"
#include "platform/interfaces/QelPlane.h"
#include "platform/interfaces/QelPointOnCurve.h"
#include "platform/interfaces/QelPointOnSurface.h"
#include "platform/interfaces/QelProcCurve.h"
#include "platform/interfaces/QelProcLinearTransfoDef.h"
#include "platform/interfaces/QelPtr.h"
#include "platform/interfaces/QelRevolutionSurface.h"
#include "platform/interfaces/QelSplineCurve.h"
#include "platform/interfaces/QelTabulatedCylinder.h"
#include "platform/interfaces/QelTrimmedPCurve.h"
#include "platform/mathematics/QelMathAxis.h"
#include "platform/mathematics/QelMathDirection.h"
#include "platform/mathematics/QelMathLine.h"
#include "platform/mathematics/QelMathPlane.h"
#include "platform/mathematics/QelMathSetOfPoints.h"
#include "platform/mathematics/QelMathSetOfPointsND.h"
#include "platform/mathematics/QelMathTransformation.h"
#include "platform/objects/QelCrvLimits.h"
#include "platform/objects/QelGeoFactoryProtected.h"
#include "platform/objects/QelKvoContainer.h"
#include "platform/objects/QelParameterizationOption.h"
#include "platform/objects/QelSurLimits.h"
#include "platform/objects/QelSurParam.h"
#include "platform/objects/QelTransfoManager.h"

namespace {

// Where an object lies: places on it. A motion can turn their order around, in u and in v.
struct Shape {
  static constexpr std::size_t kSide = 3;  // places in u and in v
  std::vector<QelMathPoint> places;
  std::vector<QelMathVector> normal;  // of a plane, whose places may be others

  // Takes five places on a curve, one for a point, three on a plane and nine on another surface;
  // other kinds get none. A QelPlane is a QelSurface too, so it has to be asked for before the
  // general branch.
  explicit Shape(const QelIKvoObject* object) {
    if (const auto* const curve = QelCast<const QelCurve>(object)) {
      for (const double ratio : {0.0, 0.25, 0.5, 0.75, 1.0}) {
        QelCrvParam param;
        param.SetParam(ratio, curve->GetLimits());
        places.push_back(curve->EvalPoint(param));
      }
    } else if (const auto* const point = QelCast<const QelPoint>(object)) {
      places.push_back(point->GetMathPoint());
    } else if (const auto* const plane = QelCast<const QelPlane>(object)) {
      for (const auto& [u, v] : {std::pair(0, 0), {10, 0}, {0, 10}})
        places.push_back(plane->EvalPoint(QelSurParam(u, v, nullptr)));
      // The cross product of two directions in the plane. It is brought to length one so that a
      // product with it is a true distance, which IsMovedTo compares with its precision.
      normal.push_back((places[1] - places[0]) ^ (places[2] - places[0]));
      normal[0].Normalize();
    } else if (const auto* const surface = QelCast<const QelSurface>(object)) {
      for (std::size_t i = 0; i < kSide; ++i) {
        for (std::size_t j = 0; j < kSide; ++j) {
          QelSurParam param;
          param.SetParam(0.5 * static_cast<double>(i), 0.5 * static_cast<double>(j), surface->GetLimits());
          // The inner loop runs over v, so the place for i and j has the index i * kSide + j. The
          // reorderings in IsMovedTo depend on this layout.
          places.push_back(surface->EvalPoint(param));
        }
      }
      // As large as the model allows: a larger one is cut.
      if (places[0].DistanceTo(places.back()) > 1e6) places.clear();
    }
  }

  // Whether the motion takes this shape to the other one.
  bool IsMovedTo(const Shape& other, const QelMathTransformation& motion = {}) const {
    // Without samples there is nothing to compare and the answer is yes. This covers kinds that
    // have no places and surfaces that were too large.
    if (places.empty() || other.places.empty()) return true;
    double size = 1;
    for (const QelMathPoint& place : other.places) size = std::max(size, place.DistanceTo(QelMathO));
    // Rounding errors grow with the coordinates, so the precision follows the place farthest from
    // the origin: 1e-9 up to a distance of 1, and 1e-6 at a distance of 1000.
    const double precision = 1e-9 * size;
    const auto isAll = [&](const auto& isClose) {
      for (std::size_t i = 0; i < places.size(); ++i)
        if (!isClose(motion * places[i], i)) return false;
      return true;
    };
    if (!other.normal.empty())
      return isAll([&](const QelMathPoint& place, std::size_t) {
        // A moved plane may come back with another origin and other axes. Its places therefore
        // only have to lie in the other plane, wherever they are in it.
        return std::abs((place - other.places[0]) * other.normal[0]) <= precision;
      });
    const auto isSame = [&](const auto& placeOf) {
      // The index runs over this shape's places but reads the other's, so the other one needs at
      // least as many. Planes have left by the branch above.
      return isAll([&](const QelMathPoint& place, std::size_t i) {
        return place.DistanceTo(other.places[placeOf(i)]) <= precision;
      });
    };
    const std::size_t last = other.places.size() - 1;
    // Tries the same order, then everything reversed, and for nine places also v alone and u
    // alone. The first place, index 0, is thus looked for at 0, 8, 2 and 6. Curves have only the
    // first two ways, 0 and 4, because their last index isn't 8.
    return isSame([](std::size_t i) { return i; }) || isSame([&](std::size_t i) { return last - i; }) ||
           (last == kSide * kSide - 1 &&
            (isSame([](std::size_t i) { return i / kSide * kSide + kSide - 1 - i % kSide; }) ||
             isSame([](std::size_t i) { return (kSide - 1 - i / kSide) * kSide + i % kSide; })));
  }
};

// Does random things to the geometry of two models. Only the objects that something is done to may move, and
// what stands on them.
class Walk {
 public:
  explicit Walk(unsigned seed) : _random(seed) {
    for (QelFactoryOwner& model : _models) model.reset(QelCreateKvoContainer(0, 1.0));
  }

  void Step() {
    // Below six watched objects a step always creates, so the other branches can use what Any
    // gives them without a null test when they ask for any geometry. From 120 on nothing is
    // created, and the choices below 35 fall through to Copy, which then gets 55 of 100 instead of
    // 20.
    const unsigned choice = _random() % 100;
    if (_watched.size() < 6 || (choice < 35 && _watched.size() < 120)) {
      Create();
    } else if (choice < 55) {
      Copy();
    } else if (choice < 75) {
      Move();
    } else if (choice < 85) {
      Change();
    } else if (choice < 92) {
      QelIKvoObject* const object = Any<QelIKvoObject>();
      // The watched objects belong to either model, so the object itself is asked which container
      // has to remove it.
      object->GetContainer()->Remove(object, _random() % 2);
    } else if (choice < 97) {
      LockOrUnlock();
    } else if (choice < 99) {
      SaveAndLoad();
    } else if (_random() % 4 == 0) {
      // Objects of the replaced model may still be held in _watched and _locked. Both places ask
      // IsNull before they use one.
      _models[_random() % 2].reset(QelCreateKvoContainer(0, 1.0));
    }
    // Also needed after a step that failed or did nothing, since that is when everything must be
    // where it was.
    Watch();
  }

 private:
  using Objects = std::vector<QelIKvoObject*>;
  // The pointer keeps the interface alive after its object is gone, so IsNull can still be asked.
  // The shape is the last one that was accepted.
  struct Watched {
    QelPtr<QelIKvoObject> object;
    Shape shape;
  };
  // The place is what the three functions have to give at t when the lock is given back, whatever
  // happened to the curve in between.
  struct Locked {
    QelPtr<QelCurve> curve;
    const QelMathFunctionX* equation[3];
    double t;
    QelMathPoint place;
  };

  // --- Random values
  double Number() { return std::uniform_real_distribution<double>(-10, 10)(_random); }
  QelMathPoint Place() { return {Number(), Number(), Number()}; }
  // The last coordinate is at least 1, so this never has length zero and can serve as an axis or a
  // normal.
  QelMathVector Vector() { return {Number(), Number(), 1 + std::abs(Number())}; }
  // The two directions can't be parallel: the first has a last coordinate of at least 1, the
  // second has 0 there and 15 in the middle.
  QelMathPlane Plane() { return {Place(), Vector(), QelMathVector(Number(), 15, 0)}; }
  // One time in six the motion is the identity, which has to leave everything in place. The shear
  // doesn't keep angles, and Copy accepts a failed run only for a motion that is no similitude.
  QelMathTransformation Motion() {
    switch (_random() % 6) {
      case 0:
        return QelMathTransformation(Vector());
      case 1:
        return QelMathTransformation(Number(), QelMathLine(Place(), Vector()));
      case 2:
        return QelMathTransformation(Place(), _random() % 2 ? 2 : 0.5);
      case 3:  // a mirror
        return QelMathTransformation({{1, 0, 0}, {0, -1, 0}, {0, 0, 1}}, Vector());
      case 4:  // a shear
        return QelMathTransformation({{1, 0, 0}, {0.25, 1, 0}, {0, 0, 1}}, {});
      default:
        return {};
    }
  }
  QelGeoFactory* AnyFactory() {
    QelGeoFactory* const factory = _models[_random() % 2].get();
    return _random() % 2 ? factory : factory->GetExplicitGeoFactory();
  }
  // Of a model, or of any; null when there is none.
  template <class I>
  I* Any(const QelGeoFactory* factory = nullptr) {
    Objects found;
    for (const auto& [serial, watched] : _watched) {
      QelIKvoObject* const object = watched.object.Get();
      // A model has two factories, and AnyFactory may give either. The implicit one is what
      // GetContainer is compared with, so the factory is brought to that form first.
      const bool fits = !factory || object->GetContainer() == factory->GetImplicitGeoFactory();
      if (fits && object->IsATypeOf(I::TypeCode)) found.push_back(object);
    }
    // The type code was checked above, so a static_cast is enough.
    return found.empty() ? nullptr : static_cast<I*>(found[_random() % found.size()]);
  }
  // One to three objects. Each is drawn on its own, so the same one can come twice and the
  // managers are given duplicates as well.
  Objects Some() {
    Objects objects;
    for (unsigned i = 1 + _random() % 3; i > 0; --i) objects.push_back(Any<QelGeometry>());
    return objects;
  }

  // Of the objects in each model.
  std::array<unsigned, 2> GetCounts() const {
    const auto count = [](const QelFactoryOwner& model) {
      return QelKvoContainer::GetContainer(model.get(), QelKvoOrdinary)->GetObjectCount();
    };
    return {count(_models[0]), count(_models[1])};
  }

  // --- Steps
  void Create() {
    try {
      _parts.Make(_random() % QelTestParts::GetNumberOfKinds(), *AnyFactory());
    } catch (const QelError&) {
      // not every choice fits together; everything has to be where it was
    }
  }

  void Copy() {
    const QelMathTransformation motion = Motion();
    // The target is drawn independently of the objects, so copies are made within a model as well
    // as from one to the other.
    QelCloneManager copies(AnyFactory(), _random() % 2 ? QelDuplicate : QelDeepDuplicate);
    QelTransfoManager movedCopies(motion, AnyFactory(), QelMovedCopies);
    movedCopies.SetIsoSimilitudeFixed(_random() % 2 != 0);
    const bool isMoved = _random() % 2 != 0;
    QelCloneManager& manager = isMoved ? movedCopies : copies;
    const Objects objects = Some();
    for (const QelIKvoObject* object : objects) manager.Add(object, nullptr);
    // Counted in both models just before the run, so that after a failure equal counts show that
    // no half-made copy stayed in either of them.
    const std::array<unsigned, 2> counts = GetCounts();
    try {
      manager.Run();
    } catch (const QelError&) {
      // Not every surface can be stretched. Nothing may stay.
      ASSERT_TRUE(isMoved && !movedCopies.IsSimilitude());
      ASSERT_EQ(GetCounts(), counts);
      return;
    }
    for (const QelIKvoObject* object : objects) {
      const QelIKvoObject* const copy = manager.ReadImage(object);
      ASSERT_TRUE(copy);
      // The source is sampled now and taken through the motion. For a plain copy the motion is the
      // identity, so source and copy have to coincide.
      ASSERT_TRUE(Shape(object).IsMovedTo(Shape(copy), isMoved ? motion : QelMathTransformation()))
          << object->IsA();
    }
  }

  // The uses are kept between implementations and not between interfaces, so both sides go through
  // GetImplKvo before they are compared.
  static bool StandsOn(const QelIKvoObject* user, const QelIKvoObject* object) {
    const std::vector<const QelKvoObject*> needed = user->GetImplKvo()->GetUses().GetNeededObjects();
    return std::find(needed.begin(), needed.end(), object->GetImplKvo()) != needed.end();
  }

  // By a setter. Only what stands on the object may follow.
  void Change() {
    QelIKvoObject* object = Any<QelGeometry>();
    QelLaw* law = nullptr;
    // A helix is changed by way of its radius law. The law then takes the place of object, so that
    // StandsOn below finds the helix as its user and lets its shape change.
    if (const auto* const helix = QelCast<QelHelix>(object)) helix->GetRadiusLaw(law);
    if (law) object = law;
    try {
      if (auto* const ofHelix = QelCast<QelLinearLaw>(object)) {
        const double start = Number();
        ofHelix->SetDomain(start, start + 1 + std::abs(Number()));
      } else if (auto* const plane = QelCast<QelPlane>(object)) {
        plane->Set(Plane());
      } else if (auto* const cylinder = QelCast<QelCylinder>(object)) {
        cylinder->SetRadius(1 + std::abs(Number()));
      } else if (auto* const turned = QelCast<QelRevolutionSurface>(object)) {
        turned->SetAxis(QelMathAxis(Place(), QelMathI, QelMathJ, QelMathK));
      } else if (auto* const pulled = QelCast<QelTabulatedCylinder>(object)) {
        pulled->SetDirection(QelMathDirection(Vector()));
      } else if (auto* const part = QelCast<QelTrimmedPCurve>(object)) {
        QelCrvParam end;
        // The start stays and the end goes to 0.7 of the present range, so repeated changes leave
        // 0.7, then 0.49 of the first range.
        end.SetParam(0.7, part->GetLimits());
        part->SetMaxLimits({part->GetStartLimit(), end});
      } else if (auto* const offset = QelCast<QelOffsetSurface>(object)) {
        // Number lies between -10 and 10, so the new offset lies between 0 and 2.
        offset->Init(1 + 0.1 * Number(), offset->GetReference(), offset->GetReference()->GetLimits());
      } else {
        return;
      }
    } catch (const QelError&) {
      return;  // everything has to be where it was
    }
    // Only the changed object and what stands on it get a new shape. Anything else keeps its old
    // one, and Watch fails if it moved along.
    for (auto& [serial, watched] : _watched) {
      if (watched.object->IsNull()) continue;  // what was made for an offset goes with its change
      if (watched.object.Get() == object || StandsOn(watched.object.Get(), object))
        watched.shape = Shape(watched.object.Get());
    }
  }

  void Move() {
    const QelMathTransformation motion = Motion();
    const Objects objects = Some();
    QelTransfoManager manager(motion, nullptr, QelMovedInPlace);
    for (const QelIKvoObject* object : objects) manager.Add(object, nullptr);
    try {
      manager.Run();
    } catch (const QelError&) {
      // No shape is refreshed here, so Watch holds every object to its old place.
      return;  // everything has to be where it was
    }
    for (const QelIKvoObject* object : objects) ASSERT_FALSE(object->IsNull());
    // What they alone needed went along.
    for (auto& [serial, watched] : _watched) {
      const QelIKvoObject* const object = watched.object.Get();
      if (object->IsNull()) continue;  // what an offset was made of, and doesn't need any more
      const Shape now(object);
      // Has to be worked out from the old shape, before it is replaced below. It tells whether
      // this object made exactly the motion asked for.
      const bool isMoved = watched.shape.IsMovedTo(now, motion);
      if (std::find(objects.begin(), objects.end(), object) != objects.end()) {
        ASSERT_TRUE(isMoved) << object->IsA();
        // The new samples are stored, not the old ones taken through the motion, so rounding
        // errors don't add up over many steps.
        watched.shape = now;
      } else if (std::any_of(objects.begin(), objects.end(), [&](const QelIKvoObject* moved) {
                   // What stands on a moved object may change in any way. What a moved object
                   // stands on may only have made the same motion; otherwise the old shape stays
                   // and Watch decides whether it kept still.
                   return StandsOn(object, moved) || (isMoved && StandsOn(moved, object));
                 })) {
        watched.shape = now;
      }
    }
  }

  // Functions live as they were until the last unlock. Those of curves on a surface end with a change of it,
  // those of edges with a change of their curves.
  void LockOrUnlock() {
    // With locks open, half of the calls give back the latest one. The others try to take a new
    // one.
    if (!_locked.empty() && _random() % 2) {
      const Locked locked = _locked.back();
      _locked.pop_back();
      // The curve went while it was locked. Its functions must not be evaluated any more, and
      // there is nothing left to unlock.
      if (locked.curve->IsNull()) return;
      const auto& [x, y, z] = locked.equation;
      const QelMathPoint place(x->Eval(locked.t), y->Eval(locked.t), z->Eval(locked.t));
      ASSERT_LE(place.DistanceTo(locked.place), 1e-9 * (1 + place.DistanceTo(QelMathO)));
      return locked.curve->Unlock();
    }
    QelCurve* const curve = Any<QelCurve>();
    if (!curve) return;
    // Leaves out curves whose functions may end before the unlock, because a later step may change
    // what they were made from.
    for (const QelKvoObject* needed : curve->GetImplKvo()->GetUses().GetNeededObjects())
      if (needed->IsATypeOf(QelPCurve::TypeCode) || needed->IsATypeOf(QelEdgeCurve::TypeCode)) return;
    const QelCrvParam start = curve->GetStartLimit();
    // The lock comes before GetEquation, because it is what keeps the functions alive until they
    // are compared.
    curve->Lock();
    // The place comes from EvalPoint and not from the functions, so the later comparison has an
    // independent value. The local parameter belongs to the arc whose number is passed to
    // GetEquation below.
    Locked& locked = _locked.emplace_back(Locked{curve, {}, start.GetLocalParam(), curve->EvalPoint(start)});
    curve->GetEquation(start.GetArcNumber(), locked.equation[0], locked.equation[1], locked.equation[2]);
  }

  void SaveAndLoad() {
    for (const QelFactoryOwner& model : _models) {
      // Contact curves live in memory only.
      while (QelGeometry* const contact = model->Next(nullptr, QelContactCurve::TypeCode))
        model->Remove(contact, 0);
      // Removing contact curves may have taken watched objects along. They have to leave the map
      // before the loop asks each one for its container and tag.
      std::erase_if(_watched, [](const auto& entry) { return entry.second.object->IsNull(); });
      const QelFactoryOwner loaded(QelDuplicateKvoContainer(model.get()));
      for (const auto& [serial, watched] : _watched) {
        if (watched.object->GetContainer() != model.get()) continue;
        // The loaded model has objects of its own, so the tag, which has to survive the saving, is
        // what pairs them.
        const QelIKvoObject* const copy = loaded->FindObjectFromTag(watched.object->GetTag());
        ASSERT_TRUE(copy);
        ASSERT_TRUE(watched.shape.IsMovedTo(Shape(copy))) << copy->IsA();
      }
    }
  }

  // Everything is where it was, and new objects are known from now on.
  void Watch() {
    // Comes first, since only objects that are still there can be sampled.
    std::erase_if(_watched, [](const auto& entry) { return entry.second.object->IsNull(); });
    for (const auto& [serial, watched] : _watched)
      ASSERT_TRUE(watched.shape.IsMovedTo(Shape(watched.object.Get()))) << watched.object->IsA();
    for (const QelFactoryOwner& model : _models) {
      for (QelGeometry* object = nullptr; (object = model->Next(object, QelGeometry::TypeCode));) {
        // The map spans both models, so its key is the serial number and not the tag, which is
        // looked up within one model.
        const unsigned long long serial = object->GetImplKvo()->GetSerial();
        // The first sample is taken as right and becomes what later steps are measured against.
        if (!_watched.contains(serial)) _watched.emplace(serial, Watched{object, Shape(object)});
      }
    }
  }

  // The order of the members matters. _parts is built from _random, which has to exist by then,
  // and the models are destroyed before the maps and locks that still hold their interfaces.
  std::mt19937 _random;
  const QelTestParts _parts{_random};
  std::map<unsigned long long, Watched> _watched;  // by serial number
  std::vector<Locked> _locked;
  QelFactoryOwner _models[2];  // closed first
};

// Other ways with --gtest_random_seed=1, 2, ...
TEST(QelModelWalkTest, OnlyWhatIsMovedMoves) {
  // Gives every flag value ten seeds of its own: 0 runs 1 to 10, 1 runs 11 to 20.
  const unsigned before = 10 * static_cast<unsigned>(GTEST_FLAG_GET(random_seed));
  for (unsigned seed = before + 1; seed <= before + 10; ++seed) {
    Walk walk(seed);
    for (int step = 0; step < 300; ++step) {
      walk.Step();
      // A failed ASSERT only leaves the helper it stands in, so the failure has to be asked for
      // here to stop the walk.
      if (HasFatalFailure()) FAIL() << "seed " << seed << ", step " << step;
    }
  }
}

}  // namespace
