#include <gtest/gtest.h>

#include <algorithm>
#include <array>
#include <cmath>
#include <map>
#include <random>
#include <vector>

#include "platform/framework/QelError.h"
#include "platform/functions/QelMathFunctionX.h"
#include "platform/interfaces/QelCartesianPoint.h"
#include "platform/interfaces/QelCast.h"
#include "platform/interfaces/QelCircle.h"
#include "platform/interfaces/QelCylinder.h"
#include "platform/interfaces/QelDraftSurface.h"
#include "platform/interfaces/QelEllipse.h"
#include "platform/interfaces/QelGeoFactory.h"
#include "platform/interfaces/QelHelix.h"
#include "platform/interfaces/QelKvoContainerServices.h"
#include "platform/interfaces/QelLine.h"
#include "platform/interfaces/QelLinearLaw.h"
#include "platform/interfaces/QelLinearTransfoSurface.h"
#include "platform/interfaces/QelNonLinearTransfoSurface.h"
#include "platform/interfaces/QelNurbsCurve.h"
#include "platform/interfaces/QelOffsetSurface.h"
#include "platform/interfaces/QelPLine.h"
#include "platform/interfaces/QelPlane.h"
#include "platform/interfaces/QelPointOnCurve.h"
#include "platform/interfaces/QelPointOnSurface.h"
#include "platform/interfaces/QelProcCurve.h"
#include "platform/interfaces/QelProcLinearTransfoDef.h"
#include "platform/interfaces/QelProcSurface.h"
#include "platform/interfaces/QelProcSurfaceLinear2D.h"
#include "platform/interfaces/QelPtr.h"
#include "platform/interfaces/QelSplineCurve.h"
#include "platform/mathematics/QelMathAxis.h"
#include "platform/mathematics/QelMathCylindricDeformation.h"
#include "platform/mathematics/QelMathDirection.h"
#include "platform/mathematics/QelMathLine.h"
#include "platform/mathematics/QelMathPlane.h"
#include "platform/mathematics/QelMathSetOfPoints.h"
#include "platform/mathematics/QelMathSetOfPointsND.h"
#include "platform/mathematics/QelMathTransformation.h"
#include "platform/mathematics/QelMathTransformation2D.h"
#include "platform/objects/QelCrvLimits.h"
#include "platform/objects/QelGeoFactoryProtected.h"
#include "platform/objects/QelKnotVector.h"
#include "platform/objects/QelParameterizationOption.h"
#include "platform/objects/QelSurLimits.h"
#include "platform/objects/QelSurParam.h"
#include "platform/objects/QelTransfoManager.h"

namespace {

// Where an object lies: places on it. Those of a curve may come in either order, those of a surface in any.
struct Shape {
  std::vector<QelMathPoint> places;
  bool hasOrder = true;
  std::vector<QelMathVector> normal;  // of a plane, whose places may be others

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
      normal.push_back((places[1] - places[0]) ^ (places[2] - places[0]));
      normal[0].Normalize();
    } else if (const auto* const surface = QelCast<const QelSurface>(object)) {
      hasOrder = false;
      for (const double u : {0.0, 0.5, 1.0}) {
        for (const double v : {0.0, 0.5, 1.0}) {
          QelSurParam param;
          param.SetParam(u, v, surface->GetLimits());
          places.push_back(surface->EvalPoint(param));
        }
      }
    }
  }

  // Whether the motion takes this shape to the other one.
  bool IsMovedTo(const Shape& other, const QelMathTransformation& motion = {}) const {
    double size = 1;
    for (const QelMathPoint& place : other.places) size = std::max(size, place.DistanceTo(QelMathO));
    const double precision = 1e-9 * size;
    const auto isAll = [&](const auto& isClose) {
      for (std::size_t i = 0; i < places.size(); ++i)
        if (!isClose(motion * places[i], i)) return false;
      return true;
    };
    if (!other.normal.empty())
      return isAll([&](const QelMathPoint& place, std::size_t) {
        return std::abs((place - other.places[0]) * other.normal[0]) <= precision;
      });
    if (!hasOrder)
      return isAll([&](const QelMathPoint& place, std::size_t) {
        return std::any_of(other.places.begin(), other.places.end(),
                           [&](const QelMathPoint& found) { return place.DistanceTo(found) <= precision; });
      });
    const std::size_t last = other.places.size() - 1;
    return isAll([&](const QelMathPoint& place, std::size_t i) {
             return place.DistanceTo(other.places[i]) <= precision;
           }) ||
           isAll([&](const QelMathPoint& place, std::size_t i) {
             return place.DistanceTo(other.places[last - i]) <= precision;
           });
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
    const unsigned choice = _random() % 100;
    if (_watched.size() < 6 || (choice < 35 && _watched.size() < 120)) {
      Create();
    } else if (choice < 55) {
      Copy();
    } else if (choice < 75) {
      Move();
    } else if (choice < 92) {
      QelIKvoObject* const object = Any<QelIKvoObject>();
      object->GetContainer()->Remove(object, _random() % 2);
    } else if (choice < 97) {
      LockOrUnlock();
    } else if (choice < 99) {
      SaveAndLoad();
    } else if (_random() % 4 == 0) {
      _models[_random() % 2].reset(QelCreateKvoContainer(0, 1.0));
    }
    Watch();
  }

 private:
  using Objects = std::vector<QelIKvoObject*>;
  struct Watched {
    QelPtr<QelIKvoObject> object;
    Shape shape;
  };
  struct Locked {
    QelPtr<QelCurve> curve;
    const QelMathFunctionX* equation[3];
    double t;
    QelMathPoint place;
  };

  // --- Random values
  double Number() { return std::uniform_real_distribution<double>(-10, 10)(_random); }
  QelMathPoint Place() { return {Number(), Number(), Number()}; }
  QelMathVector Vector() { return {Number(), Number(), 1 + std::abs(Number())}; }
  QelMathPlane Plane() { return {Place(), Vector(), QelMathVector(Number(), 15, 0)}; }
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
      const bool fits = !factory || object->GetContainer() == factory->GetImplicitGeoFactory();
      if (fits && object->IsATypeOf(I::TypeCode)) found.push_back(object);
    }
    return found.empty() ? nullptr : static_cast<I*>(found[_random() % found.size()]);
  }
  Objects Some() {
    Objects objects;
    for (unsigned i = 1 + _random() % 3; i > 0; --i) objects.push_back(Any<QelGeometry>());
    return objects;
  }

  // --- Steps
  void Create() {
    QelGeoFactory& factory = *AnyFactory();
    QelCurve* const curve = Any<QelCurve>(&factory);
    QelSurface* const surface = Any<QelSurface>(&factory);
    QelSurface* const bounded = AnyBoundedSurface(factory);
    switch (_random() % (curve && bounded ? 20 : curve && surface ? 14 : 8)) {
      case 0:
        factory.CreateCartesianPoint(Number(), Number(), Number());
        break;
      case 1:
        factory.CreateLine(QelMathO, QelMathO + Vector());
        break;
      case 2:
        factory.CreateCircle(12 + Number(), Plane(), 0.5, 3 + 0.2 * Number());
        break;
      case 3:
        factory.CreateEllipse(35 + Number(), 12 + Number(), Plane(), 0, 3);
        break;
      case 4:
        CreateHelix(factory);
        break;
      case 5: {
        QelMathSetOfPointsND points(3);
        const double params[] = {0, 1, 2, 3, 4};
        for (const double t : params) points.AddPoint(std::array{3 * t, Number(), Number()}.data());
        factory.CreateSplineCurve(&points, 0, 1, 2, params);
        break;
      }
      case 6: {
        const double knots[] = {0, 1, 3}, weights[] = {1, 2, 1, 0.5, 1};
        const int multiplicities[] = {4, 1, 4};
        QelMathSetOfPoints poles(5);
        for (int i = 0; i < 5; ++i) poles.SetPoint(Place(), i);
        factory.CreateNurbsCurve(QelKnotVector(3, false, 3, knots, multiplicities), _random() % 2, poles,
                                 weights, QelKeepKnots);
        break;
      }
      case 7:
        factory.CreatePlane(Plane());
        break;
      case 8:
        factory.CreatePLine(PlaceOn(*surface), PlaceOn(*surface), surface);
        break;
      case 9:
        factory.CreatePointOnCurve(_random() % 2 ? curve->GetStartLimit() : curve->GetEndLimit(), curve);
        break;
      case 10:
        factory.CreatePointOnSurface(PlaceOn(*surface), surface);
        break;
      case 11:
        InnerSide(factory).CreateProcCurve(new QelProcLinearTransfoDef(curve, Motion()));
        break;
      case 12: {
        const QelMathPlane plane = Plane();
        QelMathVector u, v;
        plane.GetDirections(u, v);
        factory.CreateCylinder(QelMathAxis(plane.GetOrigin(), u, v, u ^ v), 12 + Number(), 0, 6, 0.5, 3);
        break;
      }
      case 13:
        CreateDraft(factory, curve);
        break;
      case 14:
        factory.CreateDraftSurface(bounded);
        break;
      case 15:
        factory.CreateOffsetSurface(0.1 * Number(), bounded, QelSurLimits());
        break;
      case 16: {
        QelMathTransformation map = Motion();
        InnerSide(factory).CreateLinearTransfoSurface(map, bounded);
        break;
      }
      case 17: {
        QelMathCylindricDeformationFolded roll(30);
        roll.ComposeLeft(Motion());
        InnerSide(factory).CreateNonLinearTransfoSurface(roll, bounded);
        break;
      }
      default: {
        const auto [u0, v0, u1, v1] = bounded->GetLimits().GetExtremities();
        QelMathTransformation2D m;
        m.SetCoef(0.5 * (u1 - u0), 0.1 * (v1 - v0), 0.2 * (u1 - u0), 0.5 * (v1 - v0), u0, v0);
        const QelSurLimits unit(0, 0, 1, 1, nullptr);
        InnerSide(factory).CreateProcSurface(new QelProcSurfaceLinear2D(bounded, m, unit));
      }
    }
  }

  static QelGeoFactoryProtected& InnerSide(QelGeoFactory& factory) {
    return *QelGeoFactoryProtected::GetFactoryProtectedInterface(&factory);
  }
  // It doesn't end with the model, as a plane does.
  static bool IsBounded(const QelSurface& surface) {
    const auto ends = surface.GetLimits().GetExtremities();
    return std::all_of(ends.begin(), ends.end(), [](double end) { return std::abs(end) < 1e5; });
  }
  QelSurface* AnyBoundedSurface(const QelGeoFactory& factory) {
    QelSurface* const surface = Any<QelSurface>(&factory);
    return surface && IsBounded(*surface) ? surface : nullptr;
  }
  QelSurParam PlaceOn(const QelSurface& surface) {
    const double u = Number(), v = Number();
    QelSurParam place = surface.CreateParam(u, v);
    if (IsBounded(surface)) place.SetParam(0.5 + 0.05 * u, 0.5 + 0.05 * v, surface.GetLimits());
    return place;
  }
  void CreateDraft(QelGeoFactory& factory, const QelCurve* neutral) {
    QelMathSetOfPointsND map(2);
    try {
      factory.CreateDraftSurface(neutral, QelMathDirection(Vector()), Number(), 0, 5 + std::abs(Number()),
                                 map, nullptr, nullptr);
    } catch (const QelError&) {
      // a curve that is too steep has none
    }
  }

  // Of constant pitch, or driven by laws, which it can share with another one.
  void CreateHelix(QelGeoFactory& factory) {
    const QelHelix* const other = Any<QelHelix>(&factory);
    QelLaw *radius = nullptr, *height = nullptr, *angle = nullptr;
    if (other) other->GetRadiusLaw(radius);
    if (!radius) radius = factory.CreateLinearLaw(0, 5, 7, 8);
    if (other) other->GetZLaw(height);
    if (!height) height = factory.CreateLinearLaw(0, 0, 7, 9);
    if (other) other->GetThetaLaw(angle);
    if (!angle) angle = factory.CreateLinearLaw(0, 0, 7, 6);
    const QelMathPlane plane = Plane();
    QelMathVector u, v;
    plane.GetDirections(u, v);
    const int orientation = _random() % 2 ? 1 : -1;
    QelHelix* const helix =
        factory.CreateHelix(QelMathLine(plane.GetOrigin(), u ^ v), plane.GetOrigin() + 5 * u, 0, 7, 2,
                            orientation, _random() % 2 ? 0 : 0.5);
    if (_random() % 2) return;
    helix->Set(plane.GetOrigin(), u ^ v, u, 1, 1, 1, radius, height, angle, 0, orientation);
    const auto [start, end] = helix->GetMaxLimits().GetExtremities();  // of shared laws
    const double margin = 0.1 * (end - start);
    helix->SetLimits(QelCrvLimits(start + margin, end - margin, helix->GetParamReference()));
  }

  void Copy() {
    const QelMathTransformation motion = Motion();
    QelCloneManager copies(AnyFactory(), _random() % 2 ? QelDuplicate : QelDeepDuplicate);
    QelTransfoManager movedCopies(motion, AnyFactory(), QelMovedCopies);
    movedCopies.SetIsoSimilitudeFixed(_random() % 2 != 0);
    const bool isMoved = _random() % 2 != 0;
    QelCloneManager& manager = isMoved ? movedCopies : copies;
    const Objects objects = Some();
    for (const QelIKvoObject* object : objects) manager.Add(object, nullptr);
    manager.Run();
    for (const QelIKvoObject* object : objects) {
      const QelIKvoObject* const copy = manager.ReadImage(object);
      ASSERT_TRUE(copy);
      ASSERT_TRUE(Shape(object).IsMovedTo(Shape(copy), isMoved ? motion : QelMathTransformation()))
          << object->IsA();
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
      return;  // everything has to be where it was
    }
    // What they alone needed went along.
    const auto standsOn = [](const QelIKvoObject* user, const QelIKvoObject* object) {
      const std::vector<const QelKvoObject*> needed = user->GetImplKvo()->GetUses().GetNeededObjects();
      return std::find(needed.begin(), needed.end(), object->GetImplKvo()) != needed.end();
    };
    for (auto& [serial, watched] : _watched) {
      const QelIKvoObject* const object = watched.object.Get();
      const Shape now(object);
      const bool isMoved = watched.shape.IsMovedTo(now, motion);
      if (std::find(objects.begin(), objects.end(), object) != objects.end()) {
        ASSERT_TRUE(isMoved) << object->IsA();
        watched.shape = now;
      } else if (std::any_of(objects.begin(), objects.end(), [&](const QelIKvoObject* moved) {
                   return standsOn(object, moved) || (isMoved && standsOn(moved, object));
                 })) {
        watched.shape = now;
      }
    }
  }

  // Functions live as they were until the last unlock. Those of curves on a surface end with a change of it.
  void LockOrUnlock() {
    if (!_locked.empty() && _random() % 2) {
      const Locked locked = _locked.back();
      _locked.pop_back();
      if (locked.curve->IsNull()) return;
      const auto& [x, y, z] = locked.equation;
      const QelMathPoint place(x->Eval(locked.t), y->Eval(locked.t), z->Eval(locked.t));
      ASSERT_LE(place.DistanceTo(locked.place), 1e-9 * (1 + place.DistanceTo(QelMathO)));
      return locked.curve->Unlock();
    }
    QelCurve* const curve = Any<QelCurve>();
    if (!curve) return;
    for (const QelKvoObject* needed : curve->GetImplKvo()->GetUses().GetNeededObjects())
      if (needed->IsATypeOf(QelPCurve::TypeCode)) return;
    const QelCrvParam start = curve->GetStartLimit();
    curve->Lock();
    Locked& locked = _locked.emplace_back(Locked{curve, {}, start.GetLocalParam(), curve->EvalPoint(start)});
    curve->GetEquation(start.GetArcNumber(), locked.equation[0], locked.equation[1], locked.equation[2]);
  }

  void SaveAndLoad() {
    for (const QelFactoryOwner& model : _models) {
      const QelFactoryOwner loaded(QelDuplicateKvoContainer(model.get()));
      for (const auto& [serial, watched] : _watched) {
        if (watched.object->GetContainer() != model.get()) continue;
        const QelIKvoObject* const copy = loaded->FindObjectFromTag(watched.object->GetTag());
        ASSERT_TRUE(copy);
        ASSERT_TRUE(watched.shape.IsMovedTo(Shape(copy))) << copy->IsA();
      }
    }
  }

  // Everything is where it was, and new objects are known from now on.
  void Watch() {
    std::erase_if(_watched, [](const auto& entry) { return entry.second.object->IsNull(); });
    for (const auto& [serial, watched] : _watched)
      ASSERT_TRUE(watched.shape.IsMovedTo(Shape(watched.object.Get()))) << watched.object->IsA();
    for (const QelFactoryOwner& model : _models) {
      for (QelGeometry* object = nullptr; (object = model->Next(object, QelGeometry::TypeCode));) {
        const unsigned long long serial = object->GetImplKvo()->GetSerial();
        if (!_watched.contains(serial)) _watched.emplace(serial, Watched{object, Shape(object)});
      }
    }
  }

  std::mt19937 _random;
  std::map<unsigned long long, Watched> _watched;  // by serial number
  std::vector<Locked> _locked;
  QelFactoryOwner _models[2];  // closed first
};

TEST(QelModelWalkTest, OnlyWhatIsMovedMoves) {
  for (unsigned seed = 1; seed <= 10; ++seed) {
    Walk walk(seed);
    for (int step = 0; step < 300; ++step) {
      walk.Step();
      if (HasFatalFailure()) FAIL() << "seed " << seed << ", step " << step;
    }
  }
}

}  // namespace
