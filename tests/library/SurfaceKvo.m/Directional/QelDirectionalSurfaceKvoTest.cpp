/*
 * Tests ruled surfaces whose lines start on a contact curve and run for a given length along the
 * normal of the contact's support. Create builds one through the protected factory and checks the
 * parameter map that comes back. In the fixture, Extend widens the stretch of contact in use and
 * ExpectLines then compares the lines, old and added, with the contact and its normals. Most tests
 * follow that path: build, change the surface or its contact by a motion, a cut or a turn, extend,
 * and compare again. The others look at corners, events and refused input.
 */
#include "platform/interfaces/QelDirectionalSurface.h"

#include <gtest/gtest.h>

#include <cmath>
#include <utility>
#include <vector>

#include "library/QelClassTest.h"
#include "library/SurfaceKvo.m/QelSurfaceChecks.h"
#include "platform/interfaces/QelCylinder.h"
#include "platform/interfaces/QelDraftSurface.h"
#include "platform/interfaces/QelGenericRuledSurface.h"
#include "platform/interfaces/QelNurbsSurface.h"
#include "platform/interfaces/QelPLine.h"
#include "platform/interfaces/QelPSpline.h"
#include "platform/interfaces/QelPlane.h"
#include "platform/mathematics/QelMathAxis.h"
#include "platform/mathematics/QelMathDirection.h"
#include "platform/mathematics/QelMathGridOfPoints.h"
#include "platform/mathematics/QelMathPlane.h"
#include "platform/mathematics/QelMathSetOfPointsND.h"
#include "platform/mathematics/QelMathTransformation.h"
#include "platform/objects/QelGeoFactoryProtected.h"
#include "platform/objects/QelKvoEventExtrapolation.h"
#include "platform/objects/QelKvoQueryManager.h"
#include "platform/objects/QelParameterizationOption.h"
#include "platform/objects/QelProjectPointOnCurve.h"
#include "platform/objects/QelTestSupport.h"
#include "platform/objects/QelTransfoManager.h"

namespace {

QelDirectionalSurface* Create(QelPCurve* contact, double start, double end, double length) {
  // The map is filled by the call: it goes in with dimension 1 and must come back with 2. Its
  // first coordinate has to run exactly from start to end.
  QelMathSetOfPointsND map(1);
  QelCrvLimits limits(start, end, contact->GetParamReference());
  QelDirectionalSurface* const surface =
      QelGeoFactoryProtected::GetFactoryProtectedInterface(contact->GetContainer())
          ->CreateDirectionalSurface(contact, &limits, 0, length, map);
  EXPECT_EQ(map.GetDimension(), 2);
  EXPECT_EQ(map.GetPoint(0)[0], start);
  EXPECT_EQ(map.GetPoint(map.GetNumberOfPoints() - 1)[0], end);
  return surface;
}

TEST(QelDirectionalSurfaceKvoTest, IsASurface) {
  QelCheckSurfaces(
      [](QelGeoFactory& factory, const QelMathPlane& frame, double size) -> QelSurface* {
        QelMathVector x, y;
        frame.GetDirections(x, y);
        QelSurface* const cylinder =
            factory.CreateCylinder(QelMathAxis(frame.GetOrigin(), x, y, x ^ y), 0.4 * size, 0, size, 0.3, 4);
        const auto [u0, v0, u1, v1] = cylinder->GetLimits().GetExtremities();
        // A diagonal of the cylinder, so the normal turns along the contact and the lines aren't
        // parallel.
        QelPCurve* const contact =
            factory.CreatePLine(cylinder->CreateParam(u0, v0), cylinder->CreateParam(u1, v1), cylinder);
        const auto [start, end] = contact->GetLimits().GetExtremities();
        return Create(contact, start, end, 0.3 * size);
      },
      {.findsParams = false, .findsMotions = false, .measuresLines = false});
}

class QelDirectionalSurfaceTest : public QelClassTest {
 protected:
  QelPCurve* CreatePLine(QelSurface* surface, double u0, double v0, double u1, double v1) {
    return factory->CreatePLine(surface->CreateParam(u0, v0), surface->CreateParam(u1, v1), surface);
  }
  // Every line starts on its contact and runs for the length along the normal there, against it for a
  // negative one; and nothing breaks where lines were added.
  static void ExpectLines(const QelDirectionalSurface& surface, double length) {
    const QelPCurve& contact = *surface.GetContact();
    QelCrvLimits limits;
    surface.GetContactLimits(limits);
    // The largest limits, not the current ones, so that lines added by an extension are compared
    // too.
    const auto [u0, v0, u1, v1] = surface.GetMaxLimits().GetExtremities();
    QelMathVector former;
    for (int k = 0; k <= 60; ++k) {
      const QelSurParam place = surface.CreateParam(u0 + k / 60. * (u1 - u0), 0);
      QelCrvParam t;
      // Starts far above the tolerance, so a projection that leaves it unset can't pass.
      double distance = 1;
      // The parameter on the contact is found by projection instead of being taken from u, so
      // nothing is assumed about how the two agree after a motion or a turn. Without a single
      // solution, t would mean nothing below, hence the ASSERT.
      ASSERT_EQ(QelProjectPointOnCurve(surface.EvalPoint(place), &contact, limits, 0, t, distance), 1);
      EXPECT_LE(distance, 1e-4) << k;
      const QelMathDirection normal = contact.GetSupport()->EvalNormal(contact.EvalPointUV(t));
      // The far end is at the high limit of v, which is positive even for a negative length; only
      // the direction tells the sign.
      const QelSurParam end =
          surface.CreateParam(place.GetParams()[0], surface.GetLimits().GetRangeV().GetHigh());
      EXPECT_LE(surface.EvalPoint(end).DistanceTo(contact.EvalPoint(t) + length * normal), 2e-4) << k;
      QelMathVector Su, Sv, Suu, Suv, Svv;
      surface.EvalFirstDeriv(place, Su, Sv);
      surface.EvalSecondDeriv(place, Suu, Suv, Svv);
      if (k > 0) {
        // Over one step, Su may change by about |Suu| times the step, a sixtieth of the range.
        // Half as much again is allowed for Suu changing on the way. A kink between old and added
        // lines would make a jump that Suu doesn't account for.
        EXPECT_LE((Su - former).Norm(), 1.5 * Suu.Norm() * (u1 - u0) / 60 + 1e-4) << k;
      }
      former = Su;
    }
  }
  static void Extend(QelDirectionalSurface& surface, double inFront, double behind) {
    QelCrvLimits limits;
    surface.GetContactLimits(limits);
    const auto [start, end] = limits.GetExtremities();
    const QelCrvParamReference* const reference = limits.GetParamReference();
    // Each call widens one end and names the old limit at the other. The second starts at the old
    // start again, and this must not take back what the first one added: 10 to 20 with 3 and 4
    // ends as 7 to 24.
    surface.ExtendContactLimits({start - inFront, end, reference});
    surface.ExtendContactLimits({start, end + behind, reference});
    surface.GetContactLimits(limits);
    ExpectEnds(limits, start - inFront, end + behind);
  }
};

TEST_F(QelDirectionalSurfaceTest, GoesOnWithItsLengthAfterMotions) {
  // Doubles all lengths, so a surface made with length 5 has to go on with 10.
  const QelMathTransformation grow(QelMathPoint(4, 5, 6), 2),
      mirror(QelMath3x3Matrix({-1, 0, 0}, {0, 1, 0}, {0, 0, 1}), QelMathVector(3, 0, 0));
  QelSurface* const cylinder = factory->CreateCylinder(QelMathAxis(), 20, 0, 100, 0, 4);
  QelSurface* const plane = factory->CreatePlane(QelMathPlane());
  for (QelSurface* const support : {cylinder, plane}) {
    for (const bool paramsGrow : {false, true}) {
      SCOPED_TRACE(support->IsA());
      QelPCurve* const contact = CreatePLine(support, 0.5, 10, 40, 60);
      QelDirectionalSurface* const surface = Create(contact, 10, 20, 5);
      ExpectLines(*surface, 5);
      QelTransfoManager copier(grow, factory.get(), QelMovedCopies);
      // Tried both ways; Extend reads the limits from the copy, so it needn't know whether the
      // parameters were scaled.
      copier.SetIsoSimilitudeFixed(paramsGrow);
      copier.Add(surface, nullptr);
      copier.Run();
      auto& copy = static_cast<QelDirectionalSurface&>(*copier.ReadImage(surface));
      // Extending comes before comparing, because only new lines show whether the stored length
      // was moved along with the geometry.
      Extend(copy, 3, 4);
      ExpectLines(copy, 10);

      QelTransfoManager mover(mirror, nullptr, QelMovedInPlace);
      mover.Add(&copy, nullptr);
      mover.Run();
      Extend(copy, 2, 5);
      // The mirror changes x only, so lines on the plane still point along z while its normal now
      // points along -z; measured by that normal, their length is -10.
      ExpectLines(copy, support == plane ? -10 : 10);  // the normal of a mirrored plane turns
    }
  }
}

TEST_F(QelDirectionalSurfaceTest, FollowsWhatIsInUseOfAClosedContact) {
  QelSurface* const cylinder = factory->CreateCylinder(QelMathAxis(), 20, 0, 100, 0, Qel2PI);
  const auto [u0, v0, u1, v1] = cylinder->GetLimits().GetExtremities();
  QelPCurve* const contact = CreatePLine(cylinder, u0, 10, u1, 10);
  const auto [start, end] = contact->GetLimits().GetExtremities();
  const double middle = (start + end) / 2;
  QelDirectionalSurface* const surface = Create(contact, start, end, 5);
  // A point a quarter of the way along, at the far end of its line; it lies in the half that is
  // kept and must be found again after the cuts.
  const QelMathPoint quarter = surface->EvalPoint(surface->CreateParam((start + middle) / 2, 5));
  const auto cutTo = [&](double last) {
    QelKvoQueryManager query;
    query.QueryKind = QelKvoCutLimits;
    surface->PropagateQuery(nullptr, {start, 0, last, 5, surface->GetParamReference()}, query);
    QelCrvLimits limits;
    surface->GetContactLimits(limits);
    ExpectEnds(limits, start, last);
  };
  // Start and end are the same point of a closed contact, so using all of it must not shrink the
  // limits to nothing.
  cutTo(end);
  cutTo(middle);
  // The lines themselves are cut to whole arcs.
  auto* const lines = static_cast<const QelGenericRuledSurface*>(surface->GetGeometricRep());
  // Cuts the held ruled surface directly. Whole arcs may reach a little past the middle, which is
  // why the next check allows up to 0.7 of the end.
  const_cast<QelGenericRuledSurface*>(lines)->Unextrapol({start, 0, middle, 5, nullptr}, 0);
  EXPECT_LT(surface->GetMaxLimits().GetRangeU().GetHigh(), 0.7 * end);
  surface->ExtendContactLimits({start, end, contact->GetParamReference()});
  ExpectPoint(surface, (start + middle) / 2, 5, quarter, 1e-9);
  ExpectLines(*surface, 5);

  // The whole contact is in use, not the place where it is closed.
  QelKvoQueryManager collect;
  surface->PropagateQuery(nullptr, surface->GetMaxLimits(), collect);
  QelCrvLimits inUse;
  ASSERT_TRUE(collect.GetRecordedCurveLimits(contact, inUse));
  ExpectEnds(inUse, start, end);
}

// Lines that a caller doesn't use go, with the part of the contact under them.
TEST_F(QelDirectionalSurfaceTest, IsCutBackWithItsContact) {
  QelSurface* const cylinder = factory->CreateCylinder(QelMathAxis(), 20, 0, 100, 0, 4);
  QelMathSetOfPointsND params(1), places(2), tangents(2), seconds(2);
  for (const double t : {0, 10, 20, 30, 40, 50, 60}) {
    // Points of v = 10 + u * u / 60 with their exact first and second derivatives; t = 30 gives
    // (30, 25) with tangent (1, 1). A knot every 10 is what the cut below goes by.
    const double place[] = {t, 10 + t * t / 60}, tangent[] = {1, t / 30}, second[] = {0, 1 / 30.};
    params.AddPoint(&t);
    places.AddPoint(place);
    tangents.AddPoint(tangent);
    seconds.AddPoint(second);
  }
  QelPCurve* const contact = factory->CreatePSpline(&params, &places, &tangents, &seconds, 0, 1, cylinder);
  QelDirectionalSurface* const surface = Create(contact, 0, 60, 5);
  const QelMathPoint corner = surface->EvalPoint(surface->CreateParam(35, 5));
  surface->SetLimits({22, 0, 35, 5, surface->GetParamReference()});
  QelListPtrQelIKvoObject used;
  // The only object in use: it spans u from 22 to 35, so the rest of the surface and of the
  // contact may go.
  used.Append(factory->CreatePLine(surface->CreateParam(22, 1), surface->CreateParam(35, 4), surface));
  QelKvoQueryManager().Run(used);
  // The contact keeps whole arcs, so its end may stay at 40, the next knot after 35.
  EXPECT_LE(contact->GetMaxLimits().GetRange().GetHigh(), 40);
  QelCrvLimits limits;
  surface->GetContactLimits(limits);
  ExpectEnds(limits, 22, 35);
  // No farther than 40, since the contact itself may end there now. The limits asked for must be
  // met exactly and the old corner must stay in place.
  surface->ExtendContactLimits({22, 40, contact->GetParamReference()});
  EXPECT_EQ(surface->GetMaxLimits().GetRangeU().GetHigh(), 40);
  ExpectPoint(surface, 35, 5, corner);
}

TEST_F(QelDirectionalSurfaceTest, GoesOnAlongAContactThatWasTurnedAround) {
  QelSurface* const cylinder = factory->CreateCylinder(QelMathAxis(), 20, 0, 100, 0, 4);
  const QelSurParam start = cylinder->CreateParam(0, 10), end = cylinder->CreateParam(30, 50);
  QelPLine* const contact = factory->CreatePLine(start, end, cylinder);
  QelDirectionalSurface* const surface = Create(contact, -8, 8, 5);
  // Swaps the ends of the contact under a surface that was built along the old direction. The
  // lines added next must still join the old ones and keep to the same side.
  contact->Set(end, start, cylinder);
  Extend(*surface, 3, 4);
  ExpectLines(*surface, 5);
}

TEST_F(QelDirectionalSurfaceTest, RefusesLimitsThatNothingFitsBetween) {
  QelPCurve* const contact =
      CreatePLine(factory->CreateCylinder(QelMathAxis(), 20, 0, 100, 0, 4), 0, 10, 30, 50);
  QelDirectionalSurface* const surface = Create(contact, 10, 20, 5);
  // The limit is a finite double but close to the largest one, so the failure has to come from the
  // extension itself. The surface must be left as it was, which the next call checks.
  EXPECT_THROW(surface->ExtendContactLimits({10, 1.7e308, contact->GetParamReference()}), QelError);
  ExpectLines(*surface, 5);
}

// A wall with a corner at u = 100.
TEST_F(QelDirectionalSurfaceTest, StaysOnItsSideOfACorner) {
  const double borders[] = {0, 100, 200}, heights[] = {0, 20};
  // Degree 1 with a single knot at 100 lets the tangent jump there. Multiplicities 2, 1, 2 make 5
  // knots, less degree and one, which gives the 3 poles along u.
  const int timesU[] = {2, 1, 2}, timesV[] = {2, 2};
  // Both directions along the wall have length 1 (0.8 and 0.6 squared add up to 1), so u measures
  // length and the corner is 100 from either end.
  const QelMathVector before(1, 0, 0), behind(0.8, 0.6, 0), up(0, 0, 1);
  QelMathGridOfPoints poles(3, 2);
  for (int j = 0; j < 2; ++j) {
    poles.SetPoint(QelMathO - 100 * before + heights[j] * up, 0, j);
    poles.SetPoint(QelMathO + heights[j] * up, 1, j);
    poles.SetPoint(QelMathO + 100 * behind + heights[j] * up, 2, j);
  }
  QelSurface* const wall = factory->CreateNurbsSurface(QelKnotVector(1, false, 3, borders, timesU),
                                                       QelKnotVector(1, false, 2, heights, timesV), 0, poles,
                                                       nullptr, QelKeepKnots, 0);
  for (const double sense : {1, -1}) {
    // Runs from u = 0 to 200 for sense 1 and from 200 to 0 for sense -1.
    QelPCurve* const contact = CreatePLine(wall, 100 - 100 * sense, 10, 100 + 100 * sense, 10);
    const auto [low, high] = contact->GetLimits().GetExtremities();
    const double corner = low + 100;
    const auto expectLines = [&](const QelSurface* surface, bool areInFront, const std::vector<double>& at) {
      // Against the wall's u, the contact meets the part behind the corner first, so the two sides
      // swap. Su turns with the sense but Sv doesn't, because the normal belongs to the wall:
      // before ^ up is (0, -1, 0) either way.
      const QelMathVector along = areInFront == (sense > 0) ? before : behind;
      for (const double t : at) {
        SCOPED_TRACE(testing::Message() << "sense " << sense << ", t - corner " << t - corner);
        QelMathVector Su, Sv;
        surface->EvalFirstDeriv(surface->CreateParam(t, 0), Su, Sv);
        EXPECT_LE((Su - sense * along).Norm(), 1e-9);
        EXPECT_LE((Sv - (along ^ up)).Norm(), 1e-9);
      }
    };
    // Alone, and with the lines around the corner. The last ones have a knot there in their middle.
    for (const auto& [start, end] : {std::pair{low, corner}, {corner, high}, {low, low + 146}}) {
      QelDirectionalSurface* const surface = Create(contact, start, end, 10);
      // Only the first two pairs are 100 long and touch the corner with one end; there, the line
      // has to take the normal of its own side.
      if (end - start == 100) expectLines(surface, start < corner, {start, start + 1, end - 1, end});
      surface->ExtendContactLimits({low, high, contact->GetParamReference()});
      // One unit away from the corner, because at the corner itself either side would be right
      // once the lines cover both.
      expectLines(surface, true, {low, corner - 1});
      expectLines(surface, false, {corner + 1, high});
    }
    // So do the lines of a draft.
    QelMathSetOfPointsND map(2);
    const QelCrvLimits part(low, corner, contact->GetParamReference());
    const QelSurface* const draft =
        factory->CreateDraftSurface(contact, QelMathDirection(0, 0, 1), 20, 0, 5, map, &part, nullptr);
    const auto lineAt = [&](double ratio) {
      QelSurParam param;
      param.SetParam(ratio, 0.5, draft->GetLimits());
      QelMathVector Su, Sv;
      draft->EvalFirstDeriv(param, Su, Sv);
      return Sv;
    };
    // The part up to the corner is flat, so its lines are parallel. The one at ratio 1 would
    // differ if it took its normal from beyond the corner.
    EXPECT_LE((lineAt(1) - lineAt(0.5)).Norm(), 1e-9);
  }
}

// Both this surface and the one that it holds.
TEST_F(QelDirectionalSurfaceTest, TellsThatItReachesFarther) {
  struct : QelKvoEventExtrapolation {
    using QelKvoEventExtrapolation::Extrapolation;
    void Extrapolation(QelIKvoObject* surface, const QelSurLimits& before,
                       const QelSurLimits& after) override {
      EXPECT_EQ(before.GetRangeU().GetHigh(), 20);
      EXPECT_EQ(after.GetRangeU().GetHigh(), 30);
      told.push_back(surface);
    }
    std::vector<const QelIKvoObject*> told;
  } listener;
  QelDirectionalSurface* const surface =
      Create(CreatePLine(factory->CreatePlane(QelMathPlane()), 0, 0, 100, 0), 10, 20, 5);
  QelKvoContainer* const container = QelKvoContainer::GetContainer(factory.get(), QelKvoOrdinary);
  container->SubscribeEvent(QelKvoEventExtrapolation::kEventKind, &listener);
  surface->ExtendContactLimits({30, 10, nullptr});  // from either end
  // Lies within 10 to 30, so nobody may be told; a second message would make the list below longer
  // than two.
  surface->ExtendContactLimits({12, 25, nullptr});
  // The listener is a local object and must be unsubscribed before it goes.
  container->UnsubscribeEvent(QelKvoEventExtrapolation::kEventKind);
  // The held ruled surface reports first, then the surface itself, each once.
  EXPECT_EQ(listener.told, (std::vector<const QelIKvoObject*>{surface->GetGeometricRep(), surface}));
}

TEST_F(QelDirectionalSurfaceTest, RunsAlongNormalsOnly) {
  QelPCurve* const contact = CreatePLine(factory->CreatePlane(QelMathPlane()), 0, 0, 100, 0);
  // Counted after the plane and contact are made, so the refused calls must leave nothing behind.
  const unsigned count = GetCount();
  QelMathSetOfPointsND map(2);
  auto& creator = *QelGeoFactoryProtected::GetFactoryProtectedInterface(factory.get());
  EXPECT_EQ(ErrorCodeOf([&] { creator.CreateDirectionalSurface(contact, nullptr, 30, 5, map); }), 0x20002u);
  EXPECT_EQ(ErrorCodeOf([&] { creator.CreateDirectionalSurface(contact, nullptr, 0, 0, map); }), 0x20008u);
  EXPECT_EQ(GetCount(), count);
  const QelDirectionalSurface* const surface = creator.CreateDirectionalSurface(contact, nullptr, 0, -5, map);
  // Without limits the whole contact is taken. A negative length is allowed: v still rises to 5,
  // but the line there ends at z = -5.
  ExpectPoint(surface, 30, 5, {30, 0, -5}, 1e-12);
}

}  // namespace
