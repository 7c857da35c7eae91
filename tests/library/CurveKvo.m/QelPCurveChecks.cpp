/*
 * Checks what a curve on a surface has beyond a curve in space: its u and v, compared with 201
 * samples of them in the parameter plane. QelCheckPCurves makes a support together with a room, a
 * rectangle in u and v, and lets the maker lay a curve into it. Each such curve goes through the
 * general QelCheckCurves first and then, whole and trimmed, through a PCurveChecker. Tolerances
 * come from the room rather than from the curve's extent in space. Copies and supports that a
 * check makes are removed again, and the curve gets its own support back.
 */
#include "library/CurveKvo.m/QelPCurveChecks.h"

#include <gtest/gtest.h>

#include <algorithm>
#include <cmath>
#include <limits>
#include <vector>

#include "library/CurveKvo.m/QelCurveChecks.h"
#include "library/SurfaceKvo.m/QelTestSurfaces.h"
#include "platform/framework/QelError.h"
#include "platform/functions/QelMathFunctionX.h"
#include "platform/interfaces/QelEquationLock.h"
#include "platform/interfaces/QelGeoFactory.h"
#include "platform/interfaces/QelGeometryCodes.h"
#include "platform/interfaces/QelKvoContainerServices.h"
#include "platform/interfaces/QelPCurve.h"
#include "platform/interfaces/QelPlane.h"
#include "platform/interfaces/QelTorus.h"
#include "platform/mathematics/QelMathAxis.h"
#include "platform/mathematics/QelMathOBB2D.h"
#include "platform/mathematics/QelMathPlane.h"
#include "platform/mathematics/QelMathTransformation.h"
#include "platform/mathematics/QelMathTransformation1D.h"
#include "platform/mathematics/QelMathTransformation2D.h"
#include "platform/objects/QelCloneManager.h"
#include "platform/objects/QelCrvEvalCommand.h"
#include "platform/objects/QelCrvLimits.h"
#include "platform/objects/QelTestSupport.h"

namespace {

constexpr double kRounding = std::numeric_limits<double>::epsilon();
constexpr int kCount = 201;  // samples

// Gives u and v as a vector, so that samples can be subtracted and measured.
QelMathVector2D ValuesOf(const QelSurParam& point) {
  const auto [u, v] = point.GetParams();
  return {u, v};
}

// Expects a curve that stays within the room, since the maps and the tolerances are derived from
// it.
class PCurveChecker {
 public:
  PCurveChecker(QelGeoFactory& factory, QelPCurve& curve, const QelSurLimits& room,
                QelPCurveAbilities abilities)
      : _factory(factory), _curve(curve), _room(room), _abilities(abilities), _limits(curve.GetLimits()) {
    // ParamOf reads _limits, which the initializer list has already set at this point.
    for (int i = 0; i < kCount; ++i) _samples.push_back(ValuesOf(_curve.EvalPointUV(ParamOf(i))));
    const auto [u0, v0, u1, v1] = room.GetExtremities();
    // The diagonal of the room. On the plane of size 40 the room is 32 by 32, which gives about
    // 45.3.
    _size = std::hypot(u1 - u0, v1 - v0);
    // The room's low corner counts as well, because u and v far from zero carry more rounding than
    // their range alone would tell.
    _noise = 100 * kRounding * (_size + std::abs(u0) + std::abs(v0) + 1);
  }

  // CheckSupports puts the curve on another surface for a while and restores it, so the order of
  // the checks is free.
  void Run() {
    CheckDerivatives();
    CheckPlacesAndEquations();
    CheckBoxes();
    CheckOrientedBox();
    CheckParamsOfPoints();
    CheckMaps();
    CheckSupports();
  }

 private:
  // Sample i lies at the share i / 200, so 20 is a tenth of the way and 200 is the end.
  QelCrvParam ParamOf(int i) const {
    QelCrvParam param;
    param.SetParam(i / (kCount - 1.0), _limits);
    return param;
  }

  // Compares each derivative of u and v with a central difference of the order below, taken from
  // two steps to either side.
  void CheckDerivatives() {
    struct Values {
      QelMathVector2D orders[4];
      Values(const QelPCurve& curve, const QelCrvParam& param) {
        QelSurParam point;
        curve.EvalUV(param, QelCrvEvalCommand::EvalUpToThirdDerivative, point, &orders[1], &orders[2],
                     &orders[3]);
        orders[0] = ValuesOf(point);
      }
    };
    for (const int i : {20, 90, 170}) {
      const QelCrvParam param = ParamOf(i);
      const QelCrvLimits arc = _curve.GetInternalLimits(param.GetArcNumber());
      const double step = (arc.GetHigh().GetLocalParam() - arc.GetLow().GetLocalParam()) / 1000;
      const auto at = [&](int steps) {
        // The arc number stays that of the sample, so all five places ask the same arc, even if a
        // step passes its end.
        return Values(_curve, _curve.CreateParam(param.GetLocalParam() + steps * step, param.GetArcNumber()));
      };
      const Values here = at(0), a = at(-2), b = at(-1), c = at(1), d = at(2);
      for (int k = 1; k <= 3; ++k) {
        const QelMathVector2D expected =
            (a.orders[k - 1] - 8 * b.orders[k - 1] + 8 * c.orders[k - 1] - d.orders[k - 1]) / (12 * step);
        // The values of u and v depend on where the room lies, so the first order is scaled by the
        // room's size. For the third order with a size of 40 and an arc 10 wide, the term in the
        // noise is 40 / 10^2 = 0.4, the natural scale of a second derivative.
        const double below = k == 1 ? _size : here.orders[k - 1].Norm();
        // A derivative that vanishes does so up to rounding.
        const double noise =
            k == 1 ? _noise : 100 * kRounding * (below + _size / std::pow(1000 * step, k - 1));
        EXPECT_LE((here.orders[k] - expected).Norm(),
                  1e-5 * (here.orders[k].Norm() + below / (1000 * step)) + noise / step)
            << "derivative " << k << " at sample " << i;
      }
    }
  }

  // The point in space is the surface's at u and v, which the equations give too.
  void CheckPlacesAndEquations() {
    const QelSurface& support = *_curve.GetSupport();
    // Held to the end of the method, since the global functions are used in every round of the
    // loop.
    const QelEquationLock lock(&_curve);
    const QelMathFunctionX *u, *v, *ofArcU, *ofArcV;
    _curve.GetGlobalEquationUV(u, v);
    for (int i = 0; i < kCount; i += 10) {
      const QelCrvParam param = ParamOf(i);
      // No tolerance here: the curve has to give the very numbers that its support gives at the
      // same u and v.
      EXPECT_EQ(_curve.EvalPoint(param).DistanceTo(support.EvalPoint(_curve.EvalPointUV(param))), 0);
      // The functions of the arc take the local parameter, those of the whole curve the global
      // one, and both must meet the same sample.
      _curve.GetEquationUV(param.GetArcNumber(), ofArcU, ofArcV);
      EXPECT_NEAR(ofArcU->Eval(param.GetLocalParam()), _samples[i][0], _noise);
      EXPECT_NEAR(ofArcV->Eval(param.GetLocalParam()), _samples[i][1], _noise);
      EXPECT_NEAR(u->Eval(param.GetParam()), _samples[i][0], _noise);
      EXPECT_NEAR(v->Eval(param.GetParam()), _samples[i][1], _noise);
    }
  }

  // The box holds the samples from one to the other, up to rounding, and is not much larger.
  void ExpectTight(const QelSurLimits& box, int first, int last) {
    ASSERT_FALSE(box.IsEmpty());
    double low[2], high[2];
    box.GetExtremities(low[0], low[1], high[0], high[1]);
    for (const int k : {0, 1}) {
      double least = _samples[first][k], most = least;
      for (int i = first; i <= last; ++i) {
        least = std::min(least, _samples[i][k]);
        most = std::max(most, _samples[i][k]);
      }
      // An extremum between two samples lies a little outside of their hull, so the box may be
      // larger by a thousandth of the room's size, and by a share of the values themselves for a
      // room far from zero.
      const double slack = 1e-3 * _size + 1e-8 * std::max(std::abs(least), std::abs(most));
      // The corners are sorted first, since the extremities of a box may come in either order.
      // Each side is then bounded twice: the box must reach the outermost sample, and not go much
      // beyond it.
      EXPECT_LE(std::min(low[k], high[k]), least + _noise);
      EXPECT_GE(std::min(low[k], high[k]), least - slack);
      EXPECT_GE(std::max(low[k], high[k]), most - _noise);
      EXPECT_LE(std::max(low[k], high[k]), most + slack);
    }
  }

  void CheckBoxes() {
    ExpectTight(_curve.GetBoundingBoxUV(), 0, kCount - 1);
    ExpectTight(_curve.GetBoundingBoxUV(QelCrvLimits(ParamOf(20), ParamOf(120))), 20, 120);
    // Swapped limits mean the same piece and must give the same box.
    ExpectTight(_curve.GetBoundingBoxUV(QelCrvLimits(ParamOf(120), ParamOf(20))), 20, 120);
    QelSurLimits ofArcs, whole, ofWholeArcs;
    for (int arc = _limits.GetLow().GetArcNumber(); arc <= _limits.GetHigh().GetArcNumber(); ++arc) {
      ofArcs.AddInside(_curve.GetInternalBoundingBoxUV(arc));
      _curve.GetInternalMaxBoundingBoxUV(arc, whole);
      ofWholeArcs.AddInside(whole);
    }
    ExpectTight(ofArcs, 0, kCount - 1);
    // The box of a whole arc may go beyond the curve's limits, so it is only asked to hold the
    // part in use.
    EXPECT_TRUE(ofWholeArcs.IsContaining(ofArcs, _noise));
  }

  void CheckOrientedBox() {
    QelMathOBB2D box;
    ASSERT_EQ(_curve.GetAdvancedBoundingBox(box), 0);
    double reached[2] = {};
    for (const QelMathVector2D& sample : _samples) {
      // The sample becomes a point first, because the centre is one. The product of the difference
      // with an axis is then the sample's coordinate along it, which is a length only as the axes
      // have length 1, as checked below.
      const QelMathVector2D place = QelMathPoint2D() + sample - box.GetCentre();
      for (const int k : {0, 1}) reached[k] = std::max(reached[k], std::abs(place * box.GetAxis(k)));
    }
    for (const int k : {0, 1}) {
      EXPECT_NEAR(box.GetAxis(k).Norm(), 1, 1e-12);
      EXPECT_GE(box.GetHalfLength(k), reached[k] - _noise);
      // The box may be larger than the samples need by a hundredth of the room's size.
      EXPECT_LE(box.GetHalfLength(k), reached[k] + 0.01 * _size);
    }
  }

  void CheckParamsOfPoints() {
    QelCrvParam found;
    if (!_abilities.findsParams) {
      // Without the ability the search has to fail with this code instead of giving an answer.
      EXPECT_EQ(ErrorCodeOf([&] { return _curve.GetParamUV(_curve.EvalPointUV(ParamOf(0)), found); }),
                0x20008u);
      return;
    }
    for (int i = 0; i < kCount; i += 20) {
      ASSERT_NE(_curve.GetParamUV(_curve.EvalPointUV(ParamOf(i)), found), QelSolutionNone);
      // Compares u and v rather than parameters, since a curve that meets itself has more than one
      // right parameter there.
      EXPECT_LE((ValuesOf(_curve.EvalPointUV(found)) - _samples[i]).Norm(), _noise);
    }
  }

  // Copies transformed in the parameter plane: turned about the middle of the room, so small that they stay
  // inside, and mirrored.
  void CheckMaps() {
    const auto [u0, v0, u1, v1] = _room.GetExtremities();
    const QelMathVector2D middle(0.5 * (u0 + u1), 0.5 * (v0 + v1));
    // Shrinks the room's diagonal to 0.9 of its shorter side, so that the room fits into itself at
    // every angle. For 32 by 32 the scale is about 0.64, and the half diagonal falls from 22.6 to
    // 14.4, below the 16 from the middle to a side.
    const double scale = 0.9 * std::min(u1 - u0, v1 - v0) / _size;
    const QelMathVector2D along(scale * std::cos(0.7), scale * std::sin(0.7));
    for (const int side : {1, -1}) {
      // Two vectors at right angles and of equal length make a turn with scaling. With side -1 the
      // second one is flipped, which mirrors as well.
      const QelMath2x2Matrix matrix(along, side * QelMathVector2D(-along[1], along[0]));
      // The shift keeps the middle in its place: matrix * middle + (middle - matrix * middle) =
      // middle.
      ExpectImage({matrix, middle - matrix * middle});
    }
    ExpectImage({});
  }

  void ExpectImage(const QelMathTransformation2D& map) {
    QelPCurve* copy = nullptr;
    // Starts as a map that is no identity, like found below, so that a result that was never
    // written can't pass for one.
    QelMathTransformation1D alongCurve(7, 7);
    ASSERT_EQ(_curve.CloneAndTransform2D(&map, nullptr, copy, &alongCurve), 0);
    EXPECT_EQ(copy->GetSupport(), _curve.GetSupport());
    for (int i = 0; i < kCount; i += 20) {
      QelCrvParam param;
      // The copy may run with other parameters, so the parameter goes through the map that the
      // cloning returned.
      copy->CreateParam(alongCurve.Apply(ParamOf(i).GetParam()), param);
      const QelMathVector2D expected = map * (QelMathPoint2D() + _samples[i]) - QelMathPoint2D();
      EXPECT_LE((ValuesOf(copy->EvalPointUV(param)) - expected).Norm(), 10 * _noise) << "sample " << i;
    }
    QelMathTransformation1D found(7, 7);
    const bool isSame = IsIdentity2D(map, 1);
    EXPECT_EQ(_curve.IsInvariant2D(map, &found), isSame);
    // If the map changes nothing, both maps along the curve must be identities. For the others at
    // least one of them must not be.
    EXPECT_EQ(found.IsIdentity() && alongCurve.IsIdentity(), isSame);
    _factory.Remove(copy, 0);
  }

  // On another support u and v stay, and the curve moves with the one that it lies on.
  void CheckSupports() {
    QelSurface* const before = _curve.GetSupport();
    QelCloneManager copier(&_factory, QelDeepDuplicate);
    // The copy of the support stands in the same factory. The cast relies on the image of a
    // surface being a surface.
    auto* const other = static_cast<QelSurface*>(copier.ReadImage(before));
    const QelMathTransformation shift(QelMathVector(_size, 2 * _size, -_size));
    other->ApplyTransformation(shift);
    // Must be read while the curve is still on its first support, since all later places are
    // compared with it.
    const QelMathPoint start = _curve.EvalPoint(ParamOf(0));
    // _noise covers only u and v. A point in space also carries rounding from its distance to the
    // origin.
    const double noise = _noise + 100 * kRounding * start.DistanceTo(QelMathO);
    _curve.SetSupport(other);
    for (int i = 0; i < kCount; i += 40)
      EXPECT_LE((ValuesOf(_curve.EvalPointUV(ParamOf(i))) - _samples[i]).Norm(), _noise);
    EXPECT_LE(_curve.EvalPoint(ParamOf(0)).DistanceTo(shift * start), noise);
    // Moves the support while the curve lies on it. The curve must follow, so its start is now
    // shifted twice; a curve that had kept points of its own would stay behind.
    other->ApplyTransformation(shift);
    EXPECT_LE(_curve.EvalPoint(ParamOf(0)).DistanceTo(shift * (shift * start)), noise);
    // The curve has to leave the copied support before that is removed. The use count of 0 below
    // shows that it no longer holds on to it.
    _curve.SetSupport(before);
    EXPECT_LE(_curve.EvalPoint(ParamOf(0)).DistanceTo(start), noise);
    EXPECT_EQ(other->GetUseCount(), 0u);
    _factory.Remove(other, 0);
  }

  QelGeoFactory& _factory;
  QelPCurve& _curve;
  // The rectangle that the maker was given, also for a trimmed curve, which covers only a part of
  // it.
  const QelSurLimits _room;
  const QelPCurveAbilities _abilities;
  const QelCrvLimits _limits;
  std::vector<QelMathVector2D> _samples;
  double _size;   // of the room
  double _noise;  // what rounding can do to u and v
};

// --- Supports, with room for a curve

struct Support {
  QelSurface* surface;
  QelSurLimits room;
};

// For a size of 40, u runs from 12 to 44 and v from -28 to 4, so the room is off centre and v
// passes through zero.
Support MakePlane(QelGeoFactory& factory, const QelMathPlane& plane, double size) {
  QelPlane* const surface = factory.CreatePlane(plane);
  return {surface, {0.3 * size, -0.7 * size, 1.1 * size, 0.1 * size, surface->GetParamReference()}};
}

// u is an angle, v a length. On a very large one, a line would run along v as good as alone.
Support MakeCylinder(QelGeoFactory& factory, const QelMathPlane& plane, double wantedSize) {
  const double size = std::min(wantedSize, 1e3);
  QelMathVector a, b;
  plane.GetDirections(a, b);
  a.Normalize();
  // Takes the part along a out of b, which is right only because a has length 1 by now. With a =
  // (1, 0) and b = (3, 4) it leaves (0, 4), and then (0, 1) after normalizing.
  b -= (b * a) * a;
  b.Normalize();
  TestCylinder& cylinder =
      TestCylinder::CreateIn(factory, plane.GetOrigin(), size * a, size * b, 0, Qel2PI, size);
  return {cylinder.Get(), {0.5, 0.1 * size, 3.9, 0.8 * size, cylinder.GetParamReference()}};
}

// Both parameters go around. The room stands at shares of a turn.
Support MakeTorus(QelGeoFactory& factory, const QelMathPlane& plane, double wantedSize,
                  const double (&low)[2], const double (&high)[2]) {
  const double size = std::min(wantedSize, 1e3);
  QelMathVector a, b;
  plane.GetDirections(a, b);
  QelSurface* const surface = factory.CreateTorus(QelMathAxis(plane.GetOrigin(), a, b, a ^ b), size, 0,
                                                  Qel2PI, 0.3 * size, 0, Qel2PI);
  // The shares are applied to the limits that the surface reports, so nothing here depends on how
  // it measures its parameters. A share above 1 lies beyond the end of the turn.
  const auto [u0, v0, u1, v1] = surface->GetLimits().GetExtremities();
  return {surface,
          {u0 + low[0] * (u1 - u0), v0 + low[1] * (v1 - v0), u0 + high[0] * (u1 - u0),
           v0 + high[1] * (v1 - v0), surface->GetParamReference()}};
}

// Stays within one turn in both directions. Its three parameters also let the table of kinds pick
// it by the type of the pointer.
Support MakeTorus(QelGeoFactory& factory, const QelMathPlane& plane, double wantedSize) {
  return MakeTorus(factory, plane, wantedSize, {0.1, 0.15}, {0.6, 0.8});
}

// Both ranges go past 1, to 1.3 and 1.35, so the room lies across the end of the turn in u and in
// v.
Support MakeSeams(QelGeoFactory& factory, const QelMathPlane& plane, double wantedSize) {
  return MakeTorus(factory, plane, wantedSize, {0.8, 0.7}, {1.3, 1.35});
}

// Four patches, curved in every direction.
Support MakePatches(QelGeoFactory& factory, const QelMathPlane& plane, double size) {
  QelMathVector a, b;
  plane.GetDirections(a, b);
  const QelMathVector n = a ^ b;
  TestPatches::Terms terms;
  for (int k = 0; k < 3; ++k) {
    // Each term holds a coordinate, the powers of u and v, and a factor. Dividing by the size once
    // for degree two and twice for degree three keeps the shape the same at any scale: at u =
    // size, 0.3 * n * u^2 / size is 0.3 * n * size.
    terms.insert(terms.end(), {{k, 0, 0, plane.GetOrigin()[k]},
                               {k, 1, 0, a[k]},
                               {k, 0, 1, b[k]},
                               {k, 1, 1, 0.4 * n[k] / size},
                               {k, 2, 0, (0.3 * n[k] - 0.1 * b[k]) / size},
                               {k, 0, 3, 0.2 * (a[k] - n[k]) / (size * size)}});
  }
  TestPatches& patches = TestPatches::CreateIn(factory, terms, {0, 0.4 * size, size}, {0, 0.7 * size, size});
  // The inner borders lie at 0.4 of the size in u and 0.7 in v. The room reaches across both, so
  // it has a share in all four patches.
  return {patches.Get(), {0.1 * size, 0.2 * size, 0.8 * size, 0.9 * size, patches.GetParamReference()}};
}

}  // namespace

// Goes through the kinds of supports in turn and stops after the first curve with a failure. The
// maker must place its curve inside of the room that it gets.
void QelCheckPCurves(const QelPCurveMaker& make, QelPCurveAbilities abilities) {
  struct Kind {
    const char* name;
    Support (*make)(QelGeoFactory&, const QelMathPlane&, double);
    QelCurveAbilities ofCurves;
  };
  // These abilities are for the general checks in space only. There, copies by stretching and
  // records are tried on the plane alone, and on patches no parameter search is expected;
  // PCurveChecker still searches by u and v on every support if the caller's abilities say so.
  const Kind kinds[] = {
      {"on a plane", MakePlane, {abilities.findsParams, abilities.stretches, abilities.hasRecord, true}},
      {"on a cylinder", MakeCylinder, {abilities.findsParams, false, false, false}},
      {"on a torus", MakeTorus, {abilities.findsParams, false, false, false}},
      {"on patches", MakePatches, {false, false, false, false}},
      {"over both seams of a torus", MakeSeams, {abilities.findsParams, false, false, false}},
  };
  for (const Kind& kind : kinds) {
    SCOPED_TRACE(kind.name);
    // A class that can't cross seams must refuse with a QelError instead of returning a curve. No
    // curve exists then, so the other checks are skipped for this kind.
    if (kind.make == MakeSeams && !abilities.crossesSeams) {
      const QelFactoryOwner factory(QelCreateKvoContainer(0, 1.0));
      const Support support = kind.make(*factory, QelMathPlane(), 40);
      EXPECT_THROW(make(*factory, support.surface, support.room), QelError);
      continue;
    }
    // Refers to the current kind and the maker, so it is good only within this round of the loop.
    const auto create = [&](QelGeoFactory& factory, const QelMathPlane& plane, double size) {
      const Support support = kind.make(factory, plane, size);
      return make(factory, support.surface, support.room);
    };
    QelCheckCurves(create, kind.ofCurves);
    for (const double size : {0.1, 40.0, 1e5}) {
      SCOPED_TRACE("size " + std::to_string(size));
      const QelFactoryOwner factory(QelCreateKvoContainer(0, 1.0));
      // The default plane is enough here, since the tilted and distant ones have had their turn in
      // QelCheckCurves.
      const Support support = kind.make(*factory, QelMathPlane(), size);
      QelPCurve* const curve = make(*factory, support.surface, support.room);
      ASSERT_NE(curve, nullptr);
      PCurveChecker(*factory, *curve, support.room, abilities).Run();
      SCOPED_TRACE("trimmed");
      const auto [low, high] = curve->GetLimits().GetExtremities();
      curve->SetLimits(
          QelCrvLimits(low + 0.2 * (high - low), low + 0.73 * (high - low), curve->GetParamReference()));
      PCurveChecker(*factory, *curve, support.room, abilities).Run();
      // Failures from QelCheckCurves above count as well, so after one of those just the first
      // size is still tried.
      if (testing::Test::HasFailure()) return;  // the others would say the same
    }
  }
}
