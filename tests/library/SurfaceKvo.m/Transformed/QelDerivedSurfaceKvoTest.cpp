/*
 * Tests surfaces that are computed from another surface: by a linear map, by a bending map, and by
 * an exchange of the parameters. Each test runs once for every entry of kKinds, whose function
 * makes the surface from a given reference. The fixture's reference can be changed at will, and
 * ExpectUpToDate then compares the old derived surface with one made at that moment. Further tests
 * look at removal, locks, copies into models of other scales, and cylinders whose seam or
 * parameters change.
 */
#include "library/SurfaceKvo.m/Transformed/QelDerivedSurfaceKvo.h"

#include <gtest/gtest.h>

#include "library/QelClassTest.h"
#include "library/Shared.m/Creation/QelFactoryTools.h"
#include "library/SurfaceKvo.m/QelTestSurfaces.h"
#include "platform/framework/QelError.h"
#include "platform/interfaces/QelCast.h"
#include "platform/interfaces/QelCylinder.h"
#include "platform/interfaces/QelLinearTransfoSurface.h"
#include "platform/interfaces/QelNonLinearTransfoSurface.h"
#include "platform/interfaces/QelPlane.h"
#include "platform/interfaces/QelProcSurface.h"
#include "platform/interfaces/QelProcSurfaceLinear2D.h"
#include "platform/mathematics/QelMathAxis.h"
#include "platform/mathematics/QelMathBox.h"
#include "platform/mathematics/QelMathCylindricDeformation.h"
#include "platform/mathematics/QelMathLine.h"
#include "platform/mathematics/QelMathPlane.h"
#include "platform/objects/QelCloneManager.h"
#include "platform/objects/QelGeoFactoryProtected.h"
#include "platform/objects/QelTransfoManager.h"

namespace {

// One way to derive a surface. The function is a plain pointer, so the lambdas in the table must
// not capture anything, and the name ends up in the names of the tests.
struct Kind {
  const char* name;
  QelSurface* (*create)(QelGeoFactoryProtected& factory, QelSurface* reference);
};

const Kind kKinds[] = {
    {"LinearTransfoSurface",
     [](QelGeoFactoryProtected& factory, QelSurface* reference) -> QelSurface* {
       // Neither lengths nor angles survive this map, so it cannot be mistaken for a mere motion.
       QelMathTransformation map(QelMath3x3Matrix({2, 0, 0}, {1, 3, 0}, {0, 1, 1}), {4, 5, 6});
       return factory.CreateLinearTransfoSurface(map, reference);
     }},
    {"NonLinearTransfoSurface",
     [](QelGeoFactoryProtected& factory, QelSurface* reference) -> QelSurface* {
       QelMathCylindricDeformationFolded map(5);
       return factory.CreateNonLinearTransfoSurface(map, reference);
     }},
    {"ProcSurface",
     [](QelGeoFactoryProtected& factory, QelSurface* reference) -> QelSurface* {
       QelMathTransformation2D exchange;
       // Exchanges u and v. The limits have to be exchanged as well: ranges of 0 to 3 and 0 to 2
       // become 0 to 2 and 0 to 3.
       exchange.SetCoef(0, 1, 1, 0, 0, 0);
       QelSurLimits limits;
       reference->GetLimits().ApplyTransformation2D(exchange, limits);
       return factory.CreateProcSurface(new QelProcSurfaceLinear2D(reference, exchange, limits));
     }},
};

// What is computed from another surface follows it, or says why not.
class QelDerivedSurfaceKvoTest : public QelClassTest, public testing::WithParamInterface<Kind> {
 protected:
  QelSurface* Create() const { return GetParam().create(QelCreatorOf(factory.get()), reference.Get()); }

  // The surface is the same as one that is made now.
  void ExpectUpToDate(const QelSurface* surface, const char* event) {
    SCOPED_TRACE(event);
    QelSurface* const anew = Create();
    EXPECT_TRUE(surface->GetLimits() == anew->GetLimits());
    for (const double ratio : {0.0, 0.3, 1.0}) {
      // Each surface gets parameters made from its own limits. The ratios lead to two opposite
      // corners and to a place between them, at 0.3 of u and 0.7 of v. As both surfaces compute in
      // the same way, the points must agree exactly.
      QelSurParam param, same;
      param.SetParam(ratio, 1 - ratio, surface->GetLimits());
      same.SetParam(ratio, 1 - ratio, anew->GetLimits());
      EXPECT_EQ(surface->EvalPoint(param).DistanceTo(anew->EvalPoint(same)), 0);
    }
    const QelMathBox box = surface->GetBoundingBox(), expected = anew->GetBoundingBox();
    EXPECT_LE(box.GetLow().DistanceTo(expected.GetLow()) + box.GetHigh().DistanceTo(expected.GetHigh()),
              1e-9);
    // Takes the comparison surface out again, as the tests count the objects that remain.
    factory->Remove(anew, 0);
  }

  // Initialized before the body of a test or a SetUp runs, so the base class must already have
  // made the factory in its constructor.
  TestPatches& reference =
      TestPatches::CreateIn(*factory, {{0, 1, 0, 1}, {1, 0, 1, 1}, {2, 2, 1, 0.1}}, {0, 1, 3}, {0, 2});
};

TEST_P(QelDerivedSurfaceKvoTest, FollowsTheSurfaceThatItHolds) {
  QelSurface* const surface = Create();
  ExpectUpToDate(surface, "made");
  reference.SetShape({{0, 1, 0, 2}, {1, 0, 1, -1}, {2, 1, 2, 0.3}});
  // A change made directly on the reference has to be announced, or the derived surface could go
  // on with what it knew before. ApplyTransformation below needs no such call here.
  reference.IsModified();
  ExpectUpToDate(surface, "changed");
  reference.Get()->ApplyTransformation(
      QelMathTransformation(0.7, QelMathLine({3, 1, 2}, QelMathVector(1, 2, -1))));
  ExpectUpToDate(surface, "moved");
  reference.SetGrid({0, 1}, {0, 2});
  // The new grid is smaller, so the limits are fitted to it before the change is announced. The
  // qualified name calls the base class's own function even if it is overridden.
  reference.SetLimits(reference.QelSurfaceKvo::GetMaxLimits());
  reference.IsModified();
  ExpectUpToDate(surface, "cut");

  factory->Remove(reference.Get(), 0);
  // The derived surface still holds the reference, so removing that one leaves both in the model,
  // and points can still be computed. They go together when the derived surface is removed.
  EXPECT_EQ(GetCount(), 2u);
  surface->EvalPoint(surface->GetStartLimit());
  factory->Remove(surface, 0);
  EXPECT_EQ(GetCount(), 0u);
}

TEST_P(QelDerivedSurfaceKvoTest, SaysWhenTheOtherSurfaceIsGone) {
  QelFactoryOwner other(QelCreateKvoContainer(0, 1.0));
  QelSurface* const away = TestPatches::CreateIn(*other, {{0, 1, 0, 1}, {1, 0, 1, 1}}, {0, 3}, {0, 2}).Get();
  const QelSurface* const surface = GetParam().create(QelCreatorOf(factory.get()), away);
  // The parameter and the box are asked for while the reference still exists. Having computed
  // something before must not keep the surface from reporting the loss.
  const QelSurParam param = surface->GetStartLimit();
  surface->GetBoundingBox();
  other.reset();
  EXPECT_THROW(surface->EvalPoint(param), QelError);
}

TEST_P(QelDerivedSurfaceKvoTest, LocksTheOtherSurfaceWithItself) {
  QelSurface* const surface = Create();
  for (int i = 0; i < 3; ++i) surface->Lock();
  EXPECT_EQ(reference.GetLockCount(), 3);
  surface->Unlock();
  EXPECT_EQ(reference.GetLockCount(), 2);
  // Two locks are still in place here, and a surface that is removed has to give them back to the
  // reference.
  factory->Remove(surface, 0);
  EXPECT_EQ(reference.GetLockCount(), 0);
}

// The plane ends with its model.
TEST_P(QelDerivedSurfaceKvoTest, ACopyOfAnUnboundedSurfaceIsUnboundedInALargerModel) {
  const QelSurface* const surface =
      GetParam().create(QelCreatorOf(factory.get()), factory->CreatePlane(QelMathPlane()));
  const QelFactoryOwner larger(QelCreateKvoContainer(QelScaleLarge, 1.0));
  QelCloneManager copier(larger.get(), QelDeepDuplicate);
  const auto* const copy = static_cast<QelSurface*>(copier.ReadImage(surface));
  EXPECT_GT(copy->GetLimits().GetRangeU().GetHigh(), surface->GetLimits().GetRangeU().GetHigh());
  // The copy must reach as far as the larger model allows, not just as far as the first model did.
  EXPECT_TRUE(copy->GetLimits() == copy->GetMaxLimits());
}

// The part ends with the greatest range, which shrinks too.
TEST_P(QelDerivedSurfaceKvoTest, KeepsItsPartInASmallerCopyWithSmallerParameters) {
  for (QelSurface* const whole :
       {static_cast<QelSurface*>(factory->CreateCylinder(QelMathAxis(), 10, 0, 60, 0, Qel2PI)),
        QelCreateTestTube(*factory)}) {
    QelSurface* const surface = GetParam().create(QelCreatorOf(factory.get()), whole);
    const auto [u0, v0, u1, v1] = surface->GetLimits().GetExtremities();
    // The part is the last 30 percent of each range. A range of 0 to 60 gives 42 to 60, and the
    // copy at half the size must have 21 to 30.
    surface->SetLimits({0.7 * u1, 0.7 * v1, u1, v1, surface->GetParamReference()});
    QelTransfoManager manager(QelMathTransformation(QelMathO, 0.5), factory.get(), QelMovedCopies);
    manager.SetIsoSimilitudeFixed(true);
    ExpectLimits(static_cast<QelSurface*>(manager.ReadImage(surface)), 0.35 * u1, 0.35 * v1, 0.5 * u1,
                 0.5 * v1);
  }
}

// Nothing moves when a cylinder gets another seam.
TEST_P(QelDerivedSurfaceKvoTest, StaysWhenTheSeamOfTheOtherSurfaceMoves) {
  const QelFactoryOwner model(QelCreateKvoContainer(QelScaleNormal, 1.0));
  QelCylinder* const shaft = model->CreateCylinder(QelMathAxis(), 60 / Qel2PI, 0, 40, 0, Qel2PI);
  QelSurface* const surface = GetParam().create(QelCreatorOf(model.get()), shaft);
  const QelSurLimits limits = surface->GetLimits();
  const QelMathBox box = surface->GetBoundingBox();
  // Half a turn across the old seam. The derived surface must still cover the full turn that it
  // covered before.
  shaft->SetAngleLimits(0.7 * Qel2PI, 1.2 * Qel2PI);
  EXPECT_TRUE(surface->GetLimits() == limits);
  EXPECT_LE(surface->GetBoundingBox().GetLow().DistanceTo(box.GetLow()), 1e-9);
  // Setting the old limits again has to work too, and they must come back unchanged from a saved
  // and loaded model.
  surface->SetLimits(limits);
  const QelFactoryOwner loaded(QelDuplicateKvoContainer(model.get()));
  EXPECT_TRUE(QelCast<QelSurface>(loaded->FindObjectFromTag(surface->GetTag()))->GetLimits() == limits);
}

TEST_P(QelDerivedSurfaceKvoTest, GoesAroundOnceWhenTheOtherSurfaceGetsShorterParameters) {
  QelCylinder* const shaft = factory->CreateCylinder(QelMathAxis(), 10, 0, 40, 0, Qel2PI);
  const QelSurface* const surface = GetParam().create(QelCreatorOf(factory.get()), shaft);
  shaft->SetUParametrization(10, 0, 0, Qel2PI);
  // The expected limits come from a surface of the same kind that is made only after the change.
  const auto [u0, v0, u1, v1] =
      GetParam().create(QelCreatorOf(factory.get()), shaft)->GetLimits().GetExtremities();
  ExpectLimits(surface, u0, v0, u1, v1);
}

// The test framework allows only letters, digits and underscores in these suffixes, which the
// names in kKinds have to respect.
INSTANTIATE_TEST_SUITE_P(Kinds, QelDerivedSurfaceKvoTest, testing::ValuesIn(kKinds),
                         [](const auto& test) { return std::string(test.param.name); });

}  // namespace
