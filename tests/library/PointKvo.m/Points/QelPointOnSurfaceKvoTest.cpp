/*
 * Checks points that are defined by a surface and a pair of parameters on it. Their place is
 * computed from the surface, so moves and new shapes of the surface must reach the point, while
 * its parameters change only if the surface says so. A small test surface, whose parameters shift
 * or flip when it is reframed or mirrored, shows that point and surface are corrected together.
 * Further tests cover setters, copies, queries, old records and the dump.
 */
#include "library/PointKvo.m/Points/QelPointOnSurfaceKvo.h"

#include <limits>
#include <string>
#include <utility>
#include <vector>

#include "library/PointKvo.m/Points/QelPointTest.h"
#include "library/QelGeometryChecks.h"
#include "library/SurfaceKvo.m/QelTestSurfaces.h"
#include "platform/framework/QelGeometricObjectsErrors.h"
#include "platform/framework/QelKvoOutput.h"
#include "platform/interfaces/QelCast.h"
#include "platform/interfaces/QelPlane.h"
#include "platform/mathematics/QelMathPlane.h"
#include "platform/mathematics/QelMathTransformation.h"
#include "platform/mathematics/QelMathTransformation2D.h"
#include "platform/objects/QelKvoAttrReframeDesignLimits.h"
#include "platform/objects/QelKvoQueryManager.h"
#include "platform/objects/QelTestSupport.h"
#include "platform/objects/QelTransfoManager.h"
#include "platform/stream/QelKvoStream.h"

namespace {

// The strip (u, 0, height + v). It keeps pointing upwards, and its height stays within the model: its v
// changes as that of cylinders does.
class TestStrip final : public QelKvoClass<TestStrip, TestSurfaceBase<QelElementarySurfaceKvo>, QelSurface> {
 public:
  static constexpr QelKvoClassInfo kInfo{"TestStrip", 0};
  using QelKvoClass::QelKvoClass;

  // The height is set while the strip is being created, so the surface is handed out with its
  // definition in place.
  static QelSurface* CreateIn(QelGeoFactory& factory, double height) {
    return QelGeoFactoryProtected::GetFactoryProtectedInterface(&factory)->Create<TestStrip>(
        [&](TestStrip& strip) { strip._height = height; });
  }
  using QelSurfaceKvo::GetMaxLimits;
  void GetMaxLimits(QelSurLimits& limits) const override { SetLimitsOf(-1e8, -1e8, 1e8, 1e8, limits); }
  // Maps u to x and height + v to z. With a height of 3e7, v = -3e7 + 4 gives z = 4.
  void EvalOrders(const QelSurParam& param, int, QelMathVector* out) const override {
    *out = {param.GetLocalParamU(), 0, _height + param.GetLocalParamV()};
  }
  // Moves the height into the parameter: the height becomes 0, and the returned link carries a
  // shift of v by the old height. Points that apply it keep their place, as 3e7 + (-3e7 + 4)
  // equals 0 + 4. Without the shift they would end up 3e7 lower.
  QelKvoAttrReframeDesignLimits* ReframeDesignLimits(const double&, const QelCloneManager*) override {
    const double shift = std::exchange(_height, 0);
    return QelKvoAttrReframeDesignLimits::CreateReframeLink(
        this, new QelMathTransformation2D(QelMathVector2D(0, shift)), nullptr);
  }

 protected:
  // The cast relies on the source being a TestStrip as well.
  void CopyDefinition(const QelSurfaceKvo& source, QelCloneManager&) override {
    _height = static_cast<const TestStrip&>(source)._height;
  }
  // Takes the z of the moved foot of the strip as its new height. The strip still points upwards
  // after a reflection, so v must change sign for places on it to follow.
  void MoveDefinition(const QelMathTransformation& motion, QelTransfoManager& manager) override {
    _height = (motion * QelMathPoint(0, 0, _height)).GetZ();
    if (!motion.IsReflection()) return;
    QelMathTransformation2D map;
    map.SetCoef(1, 0, 0, -1, 0, 0);
    // Tells the manager that (u, v) becomes (u, -v). Height 1 and v = 0.2 turn into -1 - 0.2 =
    // -1.2; an unchanged v would give -0.8.
    manager.SetTransfoUV(GetInterface(), map);
  }

 private:
  double _height = 0;
};

// Mirrors at the plane z = 0, without a shift.
const QelMathTransformation kMirrored(QelMath3x3Matrix({1, 0, 0}, {0, 1, 0}, {0, 0, -1}), QelMathVector());

class QelPointOnSurfaceKvoTest : public QelPointTest {
 protected:
  // Creates the point in the container of the surface, not in the fixture's factory, because one
  // test uses a surface of another model.
  static QelPointOnSurface* CreateOn(QelSurface* surface, double u, double v) {
    return surface->GetContainer()->CreatePointOnSurface(QelSurParam(u, v, surface->GetParamReference()),
                                                         surface);
  }
  static void ExpectParam(const QelPointOnSurface* point, double u, double v) {
    EXPECT_EQ(point->GetParam().GetParamU(), u);
    EXPECT_EQ(point->GetParam().GetParamV(), v);
  }
};

TEST_F(QelPointOnSurfaceKvoTest, FollowsItsSurfaceAlsoAfterLoading) {
  const QelPointOnSurface* const point = CreateOn(factory->CreatePlane(QelMathPlane()), 2, 3);
  QelCheckRecordAndDump(*factory, *point);
  // Taken before the loop moves the first plane, so both models begin with the point at (2, 3, 0).
  const QelFactoryOwner loaded(QelDuplicateKvoContainer(factory.get()));
  for (QelGeoFactory* const model : {factory.get(), loaded.get()}) {
    const auto* const here = QelCast<QelPointOnSurface>(model->FindObjectFromTag(point->GetTag()));
    ASSERT_NE(here, nullptr);
    auto* const plane = QelCast<QelPlane>(here->GetSurface());
    ASSERT_NE(plane, nullptr);
    ExpectAt(here, {2, 3, 0});
    const unsigned before = StampOf(here);
    plane->ApplyTransformation(QelMathTransformation(QelMathVector(0, 0, 5)));
    ExpectAt(here, {2, 3, 5});
    EXPECT_GT(StampOf(here), before);
    plane->SetLimits(QelSurLimits(0, 0, 1, 1, plane->GetParamReference()));  // cuts the point's place off
    ExpectAt(here, {2, 3, 5});
  }
  TestCylinder& cylinder = TestCylinder::CreateIn(*factory, {0, 0, 0}, {2, 0, 0}, {0, 2, 0});
  const QelPointOnSurface* const onCylinder = CreateOn(cylinder.Get(), 0, 1);
  // The parameters stay (0, 1), so the point moves outwards with the wall, from x = 2 to x = 4.
  cylinder.SetRadius(4);
  ExpectAt(onCylinder, {4, 0, 1});
}

TEST_F(QelPointOnSurfaceKvoTest, SettersMoveThePoint) {
  QelPlane* const plane = factory->CreatePlane(QelMathPlane());
  QelPlane* const above =
      factory->CreatePlane(QelMathPlane({0, 0, 5}, QelMathVector(1, 0, 0), QelMathVector(0, 1, 0)));
  QelPointOnSurface* const point = CreateOn(plane, 2, 3);
  unsigned stamp = StampOf(point);
  const double nan = std::numeric_limits<double>::quiet_NaN();
  // One bad value of the pair is enough to refuse it, and the stamp does not move.
  EXPECT_EQ(ErrorCodeOf([&] { point->SetParam(QelSurParam(1, nan, nullptr)); }), 0x20008u);
  point->SetSurface(plane);
  EXPECT_EQ(StampOf(point), stamp);
  point->SetParam(QelSurParam(1, 4, nullptr));
  ExpectAt(point, {1, 4, 0});
  point->SetSurface(above);
  ExpectAt(point, {1, 4, 5});
  // Two real changes raise the stamp by two; setting the same surface again before them did not
  // count.
  EXPECT_EQ(StampOf(point), stamp + 2);

  EXPECT_EQ(above->GetUseCount(), 1u);
  // Unlike a curve, a surface can be taken away with null. The point releases its use of it and
  // keeps its parameters, but has no place: the box is empty and asking for the place throws.
  point->SetSurface(nullptr);
  EXPECT_EQ(above->GetUseCount(), 0u);
  ExpectParam(point, 1, 4);
  EXPECT_TRUE(point->GetBoundingBox().IsEmpty());
  EXPECT_THROW(point->GetMathPoint(), QelGeoObInError);
  // A point without a surface must still survive being written and read, with its parameters.
  const QelFactoryOwner loaded(QelDuplicateKvoContainer(factory.get()));
  ExpectParam(QelCast<QelPointOnSurface>(loaded->FindObjectFromTag(point->GetTag())), 1, 4);
}

TEST_F(QelPointOnSurfaceKvoTest, ScaledCopiesTakeTheirSurfacesAlong) {
  const QelPointOnSurface* const point = CreateOn(factory->CreatePlane(QelMathPlane()), 2, 3);
  for (const double factor : {1.0, 3.0}) {
    const unsigned before = GetCount();
    QelTransfoManager manager(QelMathTransformation(QelMathO, 3), factory.get(), QelMovedCopies);
    // Chooses between keeping the parameters (2, 3) and scaling them to (6, 9). The plane is
    // scaled to match, so the place is (6, 9, 0) both times.
    manager.SetIsoSimilitudeFixed(factor != 1);
    const auto* const copy = QelCast<QelPointOnSurface>(manager.ReadImage(point));
    // The point and its plane; the count is taken anew in each round.
    EXPECT_EQ(GetCount(), before + 2);
    ExpectAt(copy, {6, 9, 0}, 1e-15);
    ExpectParam(copy, factor * 2, factor * 3);
  }
}

// The parameters of a surface can change when it moves. A point that stayed behind would slide along it.
TEST_F(QelPointOnSurfaceKvoTest, MovesOnlyWithItsSurface) {
  QelSurface* const strip = TestStrip::CreateIn(*factory, 1);
  QelPointOnSurface* const point = CreateOn(strip, 7, 0.2);
  // Mirroring the strip alone would flip v under the point, so the motion is refused before
  // anything changes.
  EXPECT_EQ(ErrorCodeOf([&] { strip->ApplyTransformation(kMirrored); }), 0x20008u);
  ExpectAt(point, {7, 0, 1.2});
  ExpectParam(point, 7, 0.2);

  // Works in place, so no factory is given. Strip and point are added to the same run, which lets
  // the point take up the map of (u, v).
  QelTransfoManager manager(kMirrored, nullptr, QelMovedInPlace);
  manager.Add(strip, nullptr);
  manager.Add(point, nullptr);
  manager.Run();
  ExpectAt(point, {7, 0, -1.2});
  ExpectParam(point, 7, -0.2);
  EXPECT_EQ(point->GetSurface(), strip);
}

TEST_F(QelPointOnSurfaceKvoTest, StaysInPlaceInASmallerModel) {
  const QelFactoryOwner large(QelCreateKvoContainer(1, 1.0));
  // Height and parameter are large and cancel to z = 4.
  const QelPointOnSurface* const point = CreateOn(TestStrip::CreateIn(*large, 3e7), 2, -3e7 + 4);
  QelCloneManager manager(factory.get(), QelDuplicate);
  const auto* const copy = QelCast<QelPointOnSurface>(manager.ReadImage(point));
  // The copy of the strip may be reframed for the smaller model. The place must stay (2, 0, 4)
  // whichever share of it the height and v carry.
  ExpectAt(copy, {2, 0, 4});
  // A neighbour on the same surface takes it as it is.
  QelCloneManager next(factory.get(), QelDuplicate);
  ExpectAt(QelCast<QelPoint>(next.ReadImage(copy)), {2, 0, 4});
}

TEST_F(QelPointOnSurfaceKvoTest, QueriesReachTheSurface) {
  QelPlane* const plane = factory->CreatePlane(QelMathPlane());
  QelListPtrQelIKvoObject points;
  // Neither point is a corner of the expected limits: low u and high v come from the first, high u
  // and low v from the second. Each direction must be gathered by itself.
  points.Append(CreateOn(plane, 1, 5));
  points.Append(CreateOn(plane, 2, 3));
  QelKvoQueryManager manager;
  manager.Run(points);
  QelSurLimits used;
  ASSERT_TRUE(manager.GetRecordedSurfaceLimits(plane, used));
  EXPECT_EQ(used, QelSurLimits(1, 3, 2, 5, plane->GetParamReference()));
}

// Old records count from the start of the patch.
TEST_F(QelPointOnSurfaceKvoTest, ReadsOldParameters) {
  // In u the patches start at 0 and 10, in v at 0 and 5, so patch (2, 2) starts at (10, 5).
  QelSurface* const patches = TestPatches::CreateIn(*factory, {{0, 1, 0, 1.0}}, {0, 10, 20}, {0, 5, 7}).Get();
  QelPointOnSurface* const point = CreateOn(patches, 0, 0);
  const struct {
    int version;
    bool hasPatches;
    // With patch numbers, version 1006 turns (1, 2) into (10 + 1, 5 + 2) = (11, 7). Without them,
    // or from 1007 on, the values already count from the start of the surface.
    double u, v;
  } cases[] = {{1006, true, 11, 7}, {1006, false, 1, 2}, {1007, true, 1, 2}};
  for (const auto& c : cases) {
    SCOPED_TRACE(c.version);
    // Written by hand, as the point itself would not write the old form.
    QelKvoStream out;
    for (const double value : {1.0, 2.0}) out.GetImpl()->WriteDouble(value, "");
    if (c.hasPatches) {
      for (const int patch : {2, 2}) out.GetImpl()->WriteLong(patch, "");
    }
    const std::vector<unsigned char> bytes = out.GetImpl()->GetBytes();
    QelKvoStream in(bytes.data(), bytes.size());
    in.GetImpl()->SetVersion(c.version);
    QelListPtrQelIKvoObject links;
    links.Append(patches);
    point->GetImplKvo()->UnStream(links, in);
    ExpectParam(point, c.u, c.v);
  }
}

TEST_F(QelPointOnSurfaceKvoTest, DumpsItsPlace) {
  QelSurface* const patches =
      TestPatches::CreateIn(*factory, {{0, 1, 0, 1.0}, {1, 0, 1, 1.0}}, {0, 10, 20}, {0, 5, 7}).Get();
  // u = 11 lies 1 into the second patch, which starts at 10; v = 2 is still in the first.
  const QelPointOnSurface* const point = CreateOn(patches, 11, 2);
  // Persistent output leaves out the use count and the computed place. The single use that the
  // other output shows is that of the point.
  for (const bool isPersistent : {false, true}) {
    QelKvoOutput output(3);
    output.SetDedicatedToPersistentData(isPersistent);
    point->GetImplKvo()->Dump(output);
    const std::string whole =
        " Dump Point on Surface values :\n"
        " ______________________________\n"
        " Parameter is : \n"
        " ( GlobalU=11 ) ( PatchNumberU=2, LocalU=1 )\n"
        " ( GlobalV=2 ) ( PatchNumberV=1, LocalV=2 )\n"
        " Supporting surface is QelSurface 1";
    EXPECT_EQ(output.GetText(),
              whole + (isPersistent ? "\n" : " (UseCount : 1)\n Geometric location : ( x=11, y=2, z=0 )\n"));
  }
}

}  // namespace
