/*
 * Checks a NURBS surface class through its public interface: evaluation, boxes, functions,
 * iso-parametric curves, edits, extension and cutting, copies and saved records. A Definition
 * holds knots, poles and weights apart from the surface under test, so the expected values come
 * from closed formulas or from a second surface. MakeCubic and MakeRing give shapes with known
 * points, and MakeShape gives general ones for properties that need no formula. Surfaces are
 * created in the factory of the fixture and used through plain pointers that no test deletes.
 * Tests that hold functions of a surface keep a QelEquationLock for as long as they use them.
 */
#include "library/SurfaceKvo.m/Nurbs/QelNurbsSurfaceKvo.h"

#include <gtest/gtest.h>

#include <cmath>
#include <functional>
#include <numbers>
#include <string>
#include <thread>
#include <vector>

#include "library/QelGeometryChecks.h"
#include "library/QelTestRecord.h"
#include "library/SurfaceKvo.m/QelSurfaceChecks.h"
#include "platform/functions/QelMathFunctionX.h"
#include "platform/functions/QelMathFunctionXY.h"
#include "platform/interfaces/QelEquationLock.h"
#include "platform/interfaces/QelGeoFactory.h"
#include "platform/interfaces/QelGeometryCodes.h"
#include "platform/interfaces/QelKvoContainerServices.h"
#include "platform/interfaces/QelNonLinearTransfoSurface.h"
#include "platform/interfaces/QelPLine.h"
#include "platform/interfaces/QelProcOffsetSurface.h"
#include "platform/interfaces/QelSweepSurface.h"
#include "platform/interfaces/QelTabulatedCylinder.h"
#include "platform/mathematics/QelMathBox.h"
#include "platform/mathematics/QelMathCylindricDeformation.h"
#include "platform/mathematics/QelMathDirection.h"
#include "platform/mathematics/QelMathGridOfPoints.h"
#include "platform/mathematics/QelMathLine.h"
#include "platform/mathematics/QelMathOBBCloud.h"
#include "platform/mathematics/QelMathPlane.h"
#include "platform/mathematics/QelMathTransformation.h"
#include "platform/mathematics/QelMathTransformation2D.h"
#include "platform/objects/QelCloneManager.h"
#include "platform/objects/QelCrvLimits.h"
#include "platform/objects/QelGeoFactoryProtected.h"
#include "platform/objects/QelIsoParameter.h"
#include "platform/objects/QelKvoContainer.h"
#include "platform/objects/QelKvoDebug.h"
#include "platform/objects/QelKvoPeriodicityManager.h"
#include "platform/objects/QelKvoQueryManager.h"
#include "platform/objects/QelParameterizationOption.h"
#include "platform/objects/QelTestSupport.h"
#include "platform/objects/QelTransfoManager.h"

namespace {

// A definition as the creation method takes it.
struct Definition {
  // The degree, the knots and their multiplicities set how many poles there must be:
  // GetNumberOfVertices of u times that of v.
  QelKnotVector u, v;
  std::vector<QelMathPoint> poles;  // those of one u after the other
  // In the order of the poles. Empty means a surface without weights, since Create derives the
  // rational flag from this.
  std::vector<double> weights;

  // Copies in flat order, so the index along v runs fastest, as the loops that fill the poles do.
  // There must be exactly as many poles as the knots ask for: more would be written past the end
  // of the grid, and fewer would leave some of its points unset.
  QelMathGridOfPoints GetGrid() const {
    QelMathGridOfPoints grid(u.GetNumberOfVertices(), v.GetNumberOfVertices());
    for (std::size_t k = 0; k < poles.size(); ++k) grid.GetPoints()[k] = poles[k];
    return grid;
  }
  // The data pointer of an empty vector need not be null, so it is the flag before the grid that
  // tells whether weights exist. The temporary grid lives until the call returns.
  QelNurbsSurface* Create(QelGeoFactory& factory, QelParameterizationOption option = QelKeepKnots) const {
    return factory.CreateNurbsSurface(u, v, !weights.empty(), GetGrid(), weights.data(), option, 0);
  }
};

// Both lists need the same length, because only the size of the values is passed on and the
// multiplicities are read through a bare pointer.
QelKnotVector Knots(int degree, const std::vector<double>& values, const std::vector<int>& multiplicities,
                    bool isPeriodic = false, int indexOffset = 0) {
  return {degree,     isPeriodic, static_cast<int>(values.size()), values.data(), multiplicities.data(),
          indexOffset};
}

// x = 10 u, y = 8 v, z = u^3 - 2 u v + v^2 / 2 over any knots of cubics. The coordinates of a pole are the
// polar forms at the three knots that it depends on.
Definition MakeCubic(const std::vector<double>& knotsU, const std::vector<double>& knotsV, int offsetU = 0) {
  // Multiplicity 4 at both ends makes a cubic start and end in its border poles, and the simple
  // knots between them separate the patches. So {0, 1, 3} becomes 0 0 0 0 1 3 3 3 3 when written
  // out, which belongs to five poles.
  const auto makeKnots = [](const std::vector<double>& values, int offset) {
    std::vector<int> multiplicities(values.size(), 1);
    multiplicities.front() = multiplicities.back() = 4;
    return Knots(3, values, multiplicities, false, offset);
  };
  Definition cubic{makeKnots(knotsU, offsetU), makeKnots(knotsV, 0), {}, {}};
  const std::vector<double> flatU = cubic.u.ListFlatKnots(), flatV = cubic.v.ListFlatKnots();
  // A pole depends on three successive flat knots, and the first and the last flat knot belong to
  // none. With nine of them, i runs from 1 to 5, and the triples go from 0 0 0 to 3 3 3.
  for (std::size_t i = 1; i + 4 <= flatU.size(); ++i) {
    for (std::size_t j = 1; j + 4 <= flatV.size(); ++j) {
      const double *const s = &flatU[i], *const t = &flatV[j];
      // The polar form of u is the mean of the three knots, that of a square is the mean of the
      // products of two, and that of a cube is the product of all three. For the triple 0, 1, 3
      // this gives u = 4/3, hence x = 13.33, while the term of the cube is 0. The formula holds
      // for whatever knots are chosen, so definitions with different knots describe the same
      // surface wherever they overlap.
      const double u = (s[0] + s[1] + s[2]) / 3, v = (t[0] + t[1] + t[2]) / 3;
      const double vv = (t[0] * t[1] + t[0] * t[2] + t[1] * t[2]) / 3;
      cubic.poles.emplace_back(10 * u, 8 * v, s[0] * s[1] * s[2] - 2 * u * v + vv / 2);
    }
  }
  return cubic;
}

// A quarter of a ring about z, of radius 10, its section being a quarter of a circle of radius 2.
Definition MakeRing() {
  // The cosine of 45 degrees, which is the weight that turns a quadratic with poles in three
  // corners of a square into an exact quarter of a circle.
  const double half = std::numbers::sqrt2 / 2;
  Definition ring{Knots(2, {0, 1}, {3, 3}), Knots(2, {0, 1}, {3, 3}), {}, {}};
  // The section is given as distance from the axis and height, the other list as directions in the
  // plane of the ring.
  const double section[][2] = {{12, 0}, {12, 2}, {10, 2}}, around[][2] = {{1, 0}, {1, 1}, {0, 1}};
  for (int i = 0; i < 3; ++i) {
    for (int j = 0; j < 3; ++j) {
      ring.poles.emplace_back(section[j][0] * around[i][0], section[j][0] * around[i][1], section[j][1]);
      // The weights of both circles multiply: 1 in the corners, 0.707 in the middle of a border
      // and 0.5 for the pole in the centre.
      ring.weights.push_back((i == 1 ? half : 1) * (j == 1 ? half : 1));
    }
  }
  return ring;
}

enum Shape { kSheet, kTriangle, kTube, kDome };

// About as large as the size: a wavy sheet, one whose first border is a point, a tube around the normal, and
// one that ends in a pole.
Definition MakeShape(Shape shape, const QelKnotVector& u, const QelKnotVector& v, bool isRational,
                     const QelMathPlane& plane, double size) {
  Definition made{u, v, {}, {}};
  const int countU = u.GetNumberOfVertices(), countV = v.GetNumberOfVertices();
  for (int i = 0; i < countU; ++i) {
    for (int j = 0; j < countV; ++j) {
      // s and t reach 0 and 1 at the outer poles, which takes at least two poles each way. The
      // angle is divided by the full count instead, so the last row stops one step short of the
      // first. A tube or a dome therefore closes only over periodic knots in u.
      const double s = i / (countU - 1.0), t = j / (countV - 1.0), angle = 2 * QelPI * i / countU;
      double x = s - 0.5, y = t - 0.5, z = 0.15 * std::sin(4 * s + 3 * t);
      // At s = 0 the factors make y and z vanish for every t, so the first row of poles collapses
      // into one point.
      if (shape == kTriangle) y *= s;
      if (shape == kTriangle) z = 0.1 * s * std::sin(3 * t) + 0.2 * s * s;
      if (shape == kTube || shape == kDome) {
        // At t = 1 the radius of the dome is 0, which puts the last pole of every row on the axis.
        const double radius = shape == kTube ? 0.3 + 0.1 * std::sin(3 * t) : 0.4 * std::sqrt(1 - t * t);
        x = radius * std::cos(angle);
        y = 0.9 * radius * std::sin(angle);
        // The last ring but one is lifted to the height 0.4 of the pole itself, so the surface
        // arrives there at right angles to the axis and has a clear normal.
        z = shape == kTube ? t : j == countV - 2 ? 0.4 : 0.4 * t;  // flat at the pole
      }
      made.poles.push_back(plane.EvalPoint(size * x, size * y) + size * z * plane.GetNormal());
      // Stays between 0.6 and 1.4, so no denominator can vanish and the surface stays within the
      // hull of its poles.
      if (isRational) made.weights.push_back(1 + 0.4 * std::sin(1.7 * i) * std::cos(1.3 * j));
    }
  }
  return made;
}

// Googletest builds a new fixture for each test, so tests share neither the factory nor any
// surface in it.
class QelNurbsSurfaceKvoTest : public testing::Test {
 protected:
  // Takes parameters over the whole surface and leaves it to CreateParam to find the patch. Tests
  // that must address a certain patch use the form with patch numbers instead.
  static QelMathPoint At(const QelSurface* surface, double u, double v) {
    return surface->EvalPoint(surface->CreateParam(u, v));
  }
  static void ExpectPoint(const QelSurface* surface, double u, double v, const QelMathPoint& expected,
                          double tolerance = 1e-12) {
    EXPECT_LE(At(surface, u, v).DistanceTo(expected), tolerance) << u << ", " << v;
  }
  // The order is low u, low v, high u, high v.
  static void ExpectLimits(const QelSurLimits& limits, const std::array<double, 4>& expected) {
    for (int k = 0; k < 4; ++k) EXPECT_DOUBLE_EQ(limits.GetExtremities()[k], expected[k]) << k;
  }

  // Two patches along u and three along v, ending at u = 3 and v = 5. Several tests rely on these
  // counts and on the point (25, 32, 3.625) at u = 2.5, v = 4.
  const Definition cubic = MakeCubic({0, 1, 3}, {0, 2, 3, 5});
  const Definition ring = MakeRing();
  const QelFactoryOwner factory{QelCreateKvoContainer(0, 1.0)};
};

}  // namespace

TEST_F(QelNurbsSurfaceKvoTest, IsASurface) {
  const std::vector<double> values{0, 0.7, 1.5, 3};
  // The double knot at 1.5 leaves a cubic with only one continuous derivative there, so the checks
  // also meet a joint that is less smooth than the others.
  const QelKnotVector open = Knots(3, values, {4, 1, 2, 4}), quadratic = Knots(2, {1, 2, 4}, {3, 1, 3});
  const QelKnotVector closed = Knots(3, {0, 1, 2, 3, 4, 5}, {1, 1, 1, 1, 1, 1}, true);
  // The offsets of 1 mark one patch before and one behind as added, which leaves the middle one,
  // from 0.7 to 1.5, as the part in use.
  QelKnotVector extended = Knots(3, values, {4, 1, 1, 4}, false, 1);
  extended.SetRightIndexOffset(1);
  const struct {
    const char* form;
    Shape shape;
    QelKnotVector u, v;
    bool isRational;
  } cases[] = {
      {"open", kSheet, open, quadratic, false},
      {"rational", kSheet, open, open, true},
      {"extended", kSheet, extended, quadratic, true},
      {"of degrees 7 and 8", kSheet, Knots(7, {0, 1, 2.5}, {8, 2, 8}), Knots(8, {0, 2}, {9, 9}), true},
      {"with a point as border", kTriangle, open, open, false},
      {"closed", kTube, closed, open, true},
      {"with a pole", kDome, closed, open, false},
  };
  for (const auto& c : cases) {
    SCOPED_TRACE(c.form);
    QelCheckSurfaces(
        [&](QelGeoFactory& made, const QelMathPlane& plane, double size) {
          // Builds a new surface at each call, in the factory, plane and size that the checks ask
          // for.
          return MakeShape(c.shape, c.u, c.v, c.isRational, plane, size).Create(made);
        },
        {.findsParams = false, .findsMotions = false});
  }
}

// --- Set-up

TEST_F(QelNurbsSurfaceKvoTest, CanTakeLengthsAsParameters) {
  const QelKnotVector line = Knots(1, {0, 1}, {2, 2});
  // The borders along u are 5 and 10 long and those along v 12 and 13, so the parameters get the
  // mean lengths 7.5 and 12.5. The middle of the surface is the mean of the four poles, (2.25, 3,
  // 6).
  Definition bilinear{line, line, {{0, 0, 0}, {0, 0, 12}, {3, 4, 0}, {6, 8, 12}}, {}};
  QelNurbsSurface* const surface = bilinear.Create(*factory, QelRescaleKnots);
  ExpectLimits(surface->GetLimits(), {0, 0, 7.5, 12.5});
  ExpectPoint(surface, 3.75, 6.25, {2.25, 3, 6});
  EXPECT_EQ(surface->IsLinear(), QelIsoParameterUV);
  double coeffU, shiftU, coeffV, shiftV;
  // The given knots ran from 0 to 1, so the factors equal the new lengths.
  surface->GetReparameterization(coeffU, shiftU, coeffV, shiftV);
  EXPECT_DOUBLE_EQ(coeffU, 7.5);
  EXPECT_DOUBLE_EQ(coeffV, 12.5);

  // Another definition keeps the range. The knots may be the surface's own.
  bilinear.poles.back() = {30, 40, 12};
  // The moved pole stretches one border from 10 to 50. Means taken afresh would give 27.5 along u,
  // so the unchanged 7.5 shows that the old range is kept.
  surface->Set(*surface->GetKnotVectorU(), *surface->GetKnotVectorV(), 0, bilinear.GetGrid(), nullptr,
               QelRescaleKnots);
  ExpectLimits(surface->GetLimits(), {0, 0, 7.5, 12.5});
  ExpectPoint(surface, 7.5, 12.5, {30, 40, 12});
}

TEST_F(QelNurbsSurfaceKvoTest, NumbersGoOnAroundAClosedSurface) {
  // Three patches and three poles around, with a period of 3. Patch 4 is thus patch 1 one turn
  // later, and patch 0 is the last one a turn earlier.
  const QelKnotVector closed = Knots(2, {0, 1, 2, 3}, {1, 1, 1, 1}, true);
  const QelNurbsSurface* const tube =
      MakeShape(kTube, closed, Knots(1, {0, 1}, {2, 2}), false, QelMathPlane(), 10).Create(*factory);
  ExpectLimits(tube->GetInternalMaxLimits(4, 1), {3, 0, 4, 1});
  ExpectLimits(tube->GetInternalMaxLimits(0, 1), {-1, 0, 0, 1});
  // The parameter is not brought back to 0.25, so a curve can run over the seam without a jump.
  EXPECT_EQ(tube->CreateParam(3.25, 0.5).GetParamU(), 3.25);
  EXPECT_EQ(tube->GetOneControlPoint(4, 2).DistanceTo(tube->GetOneControlPoint(1, 2)), 0);
  // Patches 2 and 5 are three apart, hence the same one, and the points must agree to the last
  // bit.
  const QelMathPoint again = tube->EvalPoint(tube->CreateParam(0.25, 2, 0.5, 1));
  EXPECT_EQ(tube->EvalPoint(QelSurParam(0.25, 5, 0.5, 1, tube->GetParamReference())).DistanceTo(again), 0);
  // Only u is closed. Along v there is a single patch, so number 2 is an error instead of another
  // turn.
  EXPECT_EQ(ErrorCodeOf([&] { tube->GetInternalMaxLimits(1, 2); }), 0x20006u);
  try {
    tube->GetInternalMaxLimits(1, 2);
    ADD_FAILURE() << "no error";
  } catch (const QelError& error) {  // callers read the direction and the patches that there are
    EXPECT_EQ(error.GetTexts(), std::vector<std::string>{"RankV"});
    EXPECT_EQ(error.GetNumbers(), (std::vector<double>{1, 1}));
  }
  EXPECT_EQ(ErrorCodeOf([&] { tube->GetOneControlPoint(1, 3); }), 0x20006u);
}

// As its points do; curves on the surface take their own functions from there.
TEST_F(QelNurbsSurfaceKvoTest, FunctionsGoOnAroundAClosedSurface) {
  QelNurbsSurface* const tube = MakeShape(kTube, Knots(2, {0, 1, 2, 3}, {1, 1, 1, 1}, true),
                                          Knots(1, {0, 1}, {2, 2}), false, QelMathPlane(), 10)
                                    .Create(*factory);
  // From u = -4 to 8 the line makes four turns of 3, beginning before the first patch, while v
  // climbs from 0 to 1.
  const QelPCurve* const around = factory->CreatePLine({-4, 0, nullptr}, {8, 1, nullptr}, tube);
  const QelEquationLock lock(around);
  const QelMathFunctionX* xyz[3];
  around->GetGlobalEquation(xyz[0], xyz[1], xyz[2]);
  // The ratio 0.5 falls on u = 2, a joint between patches, and 0.3 on u = -0.4, which lies before
  // the start.
  for (const double ratio : {0.0, 0.1, 0.3, 0.5, 0.7, 0.95, 1.0}) {
    QelCrvParam param;
    param.SetParam(ratio, around->GetLimits());
    const double t = param.GetParam();
    const QelMathPoint point(xyz[0]->Eval(t), xyz[1]->Eval(t), xyz[2]->Eval(t));
    EXPECT_LE(around->EvalPoint(param).DistanceTo(point), 1e-12) << t;
  }
}

// --- Evaluation

TEST_F(QelNurbsSurfaceKvoTest, IsExactOnRings) {
  const QelNurbsSurface* const surface = ring.Create(*factory);
  const QelSurParam param = surface->CreateParam(0.25, 0.5);
  // By symmetry v = 0.5 is halfway around the section, so the distance from the axis is 10 +
  // 1.41421 and the height 1.41421. At u = 0.25 the direction is (0.92979, 0.36810), and 11.41421
  // times that gives the first two coordinates.
  ExpectPoint(surface, 0.25, 0.5, {10.612802236, 4.201511626, 1.414213562}, 1e-9);
  QelMathVector Suu, Suv, Svv, Suuu, Suuv, Suvv, Svvv;
  surface->EvalSecondDeriv(param, Suu, Suv, Svv);
  surface->EvalThirdDeriv(param, Suuu, Suuv, Suvv, Svvv);
  EXPECT_LE((Suv - QelMathVector(1.370261141, -3.461209154, 0)).Norm(), 1e-8);
  EXPECT_LE((Svv - QelMathVector(-3.609671556, -1.429036052, -3.882250994)).Norm(), 1e-8);
  EXPECT_LE((Suvv - QelMathVector(2.270322995, -5.734719096, 0)).Norm(), 1e-8);

  QelMathBox box;
  // Over this part x is largest at u = 0.25 on the outer circle, 12 * 0.92979 = 11.15746, and y is
  // smallest there at v = 0.5. A box around the poles would be larger than the narrow tolerances
  // allow.
  surface->GetBox(QelSurLimits(0.25, 0, 1, 0.5, surface->GetParamReference()), box);
  EXPECT_LE(box.GetLow().DistanceTo({0, 4.201511626, 0}), 1e-6);
  EXPECT_LE(box.GetHigh().DistanceTo({11.157460, 12, 1.414213562}), 1e-5);
  // Beyond the last patch, its formula goes on.
  const QelMathPoint corner = At(surface, 1.2, 1.1);
  // Starting at 0.5 covers part of the patch and starting at 0 covers it whole; both go past its
  // end at 1, and the corner outside must still be inside the boxes.
  for (const double start : {0.5, 0.0}) {
    const QelSurLimits beyond(start, start, 1.2, 1.1, surface->GetParamReference());
    surface->GetBox(beyond, box);
    EXPECT_TRUE(box.IsIntersecting(QelMathBox(corner, corner)));
    QelMathOBBCloud cloud;
    ASSERT_EQ(surface->GetAdvancedBox(beyond, cloud), 0);
    EXPECT_TRUE(QelHolds(cloud.GetChild(0), corner));
  }
}

// A sheet x = s, y = t with s and t at rest at both ends: in the corners nothing but rounding is left of both
// first derivatives.
TEST_F(QelNurbsSurfaceKvoTest, HasNormalsAtBordersAtRest) {
  const QelKnotVector knots = Knots(3, {0, 0.7}, {4, 4});
  Definition sheet{knots, knots, {}, {}};
  // Two unit vectors at right angles, so their cross product is the unit normal to compare with.
  const QelMathVector a(0.6, 0.64, 0.48), b(-0.8, 0.48, 0.36);
  // The doubled end values make the outer two rows of poles coincide, which brings the derivative
  // across a border to 0. Adding the distant origin is what leaves rounding in it instead of a
  // clean zero.
  for (const double s : {0.0, 0.0, 17.3, 17.3})
    for (const double t : {0.0, 0.0, 9.1, 9.1})
      sheet.poles.push_back(QelMathPoint(100, 200, 300) + s * a + t * b);
  const QelNurbsSurface* const surface = sheet.Create(*factory);
  for (const double u : {0.0, 0.3, 0.7}) {
    for (const double v : {0.0, 0.4, 0.7}) {
      const QelMathVector normal = surface->EvalNormal(surface->CreateParam(u, v));
      EXPECT_LE((normal - (a ^ b)).Norm(), 1e-9) << u << ", " << v;
    }
  }
}

// With a negative weight in the middle, a quarter of a circle becomes the other three.
TEST_F(QelNurbsSurfaceKvoTest, BoxesReachBeyondPolesOfNegativeWeights) {
  const double weight = -std::numbers::sqrt2 / 2;
  // Halfway along the arc the weights sum to 0.5 - 0.3536 = 0.1464, and x is (0.25 - 0.3536) /
  // 0.1464 = -0.707. The poles only span 0 to 1, so a box taken from them would miss most of the
  // band.
  const Definition band{ring.u,
                        Knots(1, {0, 1}, {2, 2}),
                        {{1, 0, 0}, {1, 0, 1}, {1, 1, 0}, {1, 1, 1}, {0, 1, 0}, {0, 1, 1}},
                        {1, 1, weight, weight, 1, 1}};
  const QelMathBox box = band.Create(*factory)->GetBoundingBox();
  EXPECT_LE(box.GetLow().DistanceTo({-1, -1, 0}), 1e-5);
  EXPECT_LE(box.GetHigh().DistanceTo({1, 1, 1}), 1e-5);
}

TEST_F(QelNurbsSurfaceKvoTest, NeedsWeightsOnlyAtItsCorners) {
  // Two poles per row: 0, 1, 4 and 5 are the corners, and 2 and 3 form the middle row. One inner
  // weight is 0 from the start, and that is accepted.
  const Definition sheet{ring.u,
                         Knots(1, {0, 1}, {2, 2}),
                         {{0, 0, 0}, {0, 6, 0}, {4, 0, 0}, {4, 6, 0}, {8, 0, 0}, {8, 6, 0}},
                         {1, 1, 0, 1, 1, 1}};
  QelNurbsSurface* const surface = sheet.Create(*factory);
  for (const int corner : {0, 1, 4, 5}) {
    Definition hollow = sheet;
    hollow.weights[corner] = 0;
    EXPECT_EQ(ErrorCodeOf([&] { hollow.Create(*factory); }), 0x20008u);
    // The numbers of poles start at 1, so corner 4 is row 3, pole 1.
    EXPECT_EQ(ErrorCodeOf([&] { surface->SetOneWeight(corner / 2 + 1, corner % 2 + 1, 0); }), 0x20008u);
  }
  // The refused edits must have left the old weights in place; a weight of 0 in this corner would
  // make the point 0 / 0.
  EXPECT_EQ(At(surface, 0, 0).DistanceTo({0, 0, 0}), 0);
  // Now the whole middle row has no weight. At the centre the four corners count alike, and their
  // mean is (4, 3, 0).
  surface->SetOneWeight(2, 2, 0);
  EXPECT_LT(At(surface, 0.5, 0.5).DistanceTo({4, 3, 0}), 1e-12);
}

// Sums of powers would be 0.004 off.
TEST_F(QelNurbsSurfaceKvoTest, KeepsItsDigitsAtHighDegrees) {
  const QelKnotVector knots = Knots(15, {0, 1}, {16, 16});
  Definition steep{knots, knots, {}, {}};
  // Poles at even steps give x = 30 u and y = 30 v. The alternating signs sum up to ((1 - u) -
  // u)^15 along u and likewise along v, which is the power in the expected z.
  for (int i = 0; i < 16; ++i)
    for (int j = 0; j < 16; ++j) steep.poles.emplace_back(2 * i, 2 * j, (i + j) % 2 ? -10 : 10);
  const QelNurbsSurface* const surface = steep.Create(*factory);
  for (const double u : {0.0, 0.3, 0.98, 1.0})
    for (const double v : {0.0, 0.01, 0.6, 1.0})
      ExpectPoint(surface, u, v, {30 * u, 30 * v, 10 * std::pow((1 - 2 * u) * (1 - 2 * v), 15)}, 1e-9);
}

// Other software writes corners and joints so. Where more knots meet than the degree, the surface has a steep
// step, and far from 0 few digits are left for its patches.
TEST_F(QelNurbsSurfaceKvoTest, KeepsItsDigitsBetweenKnotsThatNearlyMeet) {
  // The middle patch is only 1e-9 wide, yet the surface is still the same polynomial. Its second
  // derivative along u is 6 u in z and 0 in x and y, so 6 at u = 1.
  const QelNurbsSurface* const smooth = MakeCubic({0, 1, 1 + 1e-9, 3}, {0, 2, 3, 5}).Create(*factory);
  QelMathVector Suu, Suv, Svv;
  smooth->EvalSecondDeriv(smooth->CreateParam(1, 2.5), Suu, Suv, Svv);
  EXPECT_LE((Suu - QelMathVector(0, 0, 6)).Norm(), 1e-9);

  // Doubles near 1000 are about 1.1e-13 apart, so a gap is only some nine of their steps. Four
  // knots within 3e-12 are one more than the degree 3, which makes the step.
  const double near = 1000.4, gap = 1e-12;
  const std::vector<double> knots{1000, near, near + gap, near + 2 * gap, near + 3 * gap, 1001};
  const QelNurbsSurface* const step = MakeShape(kSheet, Knots(3, knots, {4, 1, 1, 1, 1, 4}),
                                                Knots(1, {0, 1}, {2, 2}), false, QelMathPlane(), 100)
                                          .Create(*factory);
  // Compares the end of one patch with the start of the next. The places are given within the
  // patch, as the end of a patch and the start of the next can't be told apart by a global
  // parameter.
  for (int patch = 1; patch < 5; ++patch) {
    const QelSurParam end = step->CreateParam(knots[patch] - knots[patch - 1], patch, 0.5, 1);
    EXPECT_LE(step->EvalPoint(end).DistanceTo(step->EvalPoint(step->CreateParam(0, patch + 1, 0.5, 1))),
              1e-9);
  }
}

TEST_F(QelNurbsSurfaceKvoTest, ThreadsShareAFreshSurface) {
  const Definition sheet = MakeShape(kSheet, cubic.u, cubic.v, true, QelMathPlane(), 10);
  const QelNurbsSurface* const alone = sheet.Create(*factory);
  // Nothing touches this surface before the threads start, so whatever it prepares at first use is
  // prepared while several of them ask for it.
  QelNurbsSurface* const shared = sheet.Create(*factory);
  std::atomic<int> differences = 0;
  std::vector<std::thread> threads;
  for (int t = 0; t < 8; ++t) {
    // t is captured by value, as the loop changes it while the threads run.
    threads.emplace_back([&, t] {
      for (int k = 0; k < 200; ++k) {
        // 7 and 200 have no common factor, so a thread visits 200 different values of u, and t
        // makes the threads start at different ones.
        const double u = 3 * ((k * 7 + t) % 200) / 200.0, v = 5 * (k % 17) / 17.0;
        if (At(shared, u, v).DistanceTo(At(alone, u, v)) != 0) ++differences;
      }
      if (shared->GetBoundingBox().IsEmpty()) ++differences;
    });
  }
  // Another thread takes functions of changing patches under a lock while the others evaluate
  // without one.
  threads.emplace_back([&] {
    for (int k = 0; k < 50; ++k) {
      const QelEquationLock lock(shared);
      const QelMathFunctionXY *x, *y, *z;
      shared->GetEquation(1 + k % 2, 1 + k % 3, x, y, z);
      // The negated comparison also counts a NaN. Poles lie within 5 of the origin along x and the
      // weights are positive, so a correct value stays below 10.
      if (!(std::abs(x->Eval(0.5, 0.5)) < 10)) ++differences;
    }
  });
  for (std::thread& thread : threads) thread.join();
  EXPECT_EQ(differences, 0);
}

// --- Iso-parametric curves

TEST_F(QelNurbsSurfaceKvoTest, HasCurvesBesideItsBorders) {
  for (const auto& [surface, end] :
       {std::pair(cubic.Create(*factory), 3.0), std::pair(ring.Create(*factory), 1.0)}) {
    // Both parameters lie outside the knots, where the curve must follow the same continued
    // formula as the surface.
    for (const double u : {-0.1, end + 0.1}) {
      const QelCurve* const curve =
          surface->MakeIsoParametricCurve(QelIsoParameterU, surface->CreateParam(u, 0), factory.get());
      for (const double v : {0.0, 0.3, 1.0})
        ExpectPoint(surface, u, v, curve->EvalPoint(curve->CreateParam(v)));
    }
  }
}

TEST_F(QelNurbsSurfaceKvoTest, HasNoCurveAlongAPole) {
  // An eighth of a sphere; its last row lies in the pole.
  Definition octant = ring;
  const double section[][2] = {{1, 0}, {1, 1}, {0, 1}}, around[][2] = {{1, 0}, {1, 1}, {0, 1}};
  // Keeps the weights of the ring, which also make the section and the circles around exact here.
  // Poles 2, 5 and 8 have radius 0 and coincide in (0, 0, 1).
  for (int k = 0; k < 9; ++k)
    octant.poles[k] = {section[k % 3][0] * around[k / 3][0], section[k % 3][0] * around[k / 3][1],
                       section[k % 3][1]};
  const QelNurbsSurface* const sphere = octant.Create(*factory);
  const QelCurve* const parallel =
      sphere->MakeIsoParametricCurve(QelIsoParameterV, sphere->CreateParam(0.3, 0.5), factory.get());
  for (const double t : {0.0, 0.2, 0.9})
    EXPECT_NEAR(parallel->EvalPoint(parallel->CreateParam(t)).DistanceTo(QelMathO), 1, 1e-14);
  // The derivative around vanishes here, so the normal can't be the plain cross product of the
  // first derivatives.
  const QelMathVector atPole = sphere->EvalNormal(sphere->CreateParam(0.3, 1));
  EXPECT_LE((atPole - QelMathVector(0, 0, 1)).Norm(), 1e-12);
  const auto countObjects = [&] {
    return QelKvoContainer::GetContainer(factory.get(), QelKvoOrdinary)->GetObjectCount();
  };
  // Counted after the parallel was made, so that any difference below comes from the refused curve
  // alone.
  const unsigned objects = countObjects();
  EXPECT_NE(ErrorCodeOf([&] {
              sphere->MakeIsoParametricCurve(QelIsoParameterV, sphere->CreateParam(0.3, 1), factory.get());
            }),
            0u);
  EXPECT_EQ(countObjects(), objects);
}

// --- Changes

TEST_F(QelNurbsSurfaceKvoTest, HoldersOfFunctionsKeepThemOverEdits) {
  QelNurbsSurface* const surface = ring.Create(*factory);
  const QelMathPoint before = At(surface, 0.5, 0.5);
  {
    const QelEquationLock lock(surface);
    const QelMathFunctionXY *x, *y, *z;
    surface->GetEquation(1, 1, x, y, z);
    // Moves the middle pole from (12, 12, 2) and raises its weight from 0.5 to 2. That shifts the
    // centre by more than 1, enough to tell old functions from new ones.
    surface->SetOneControlPoint(2, 2, {30, 30, 5});
    surface->SetOneWeight(2, 2, 2);
    EXPECT_NEAR(x->Eval(0.5, 0.5), before[0], 1e-12);
    // Only asking again brings the edited shape; the pointers from before go on giving the old one
    // while the lock is held.
    surface->GetEquation(1, 1, x, y, z);
    const QelMathPoint edited = At(surface, 0.5, 0.5);
    EXPECT_GT(edited.DistanceTo(before), 1);
    EXPECT_NEAR(x->Eval(0.5, 0.5), edited[0], 1e-12);
    EXPECT_EQ(surface->GetOneWeight(2, 2), 2);

    // Other knots, and more patches.
    surface->SetUnchecked(cubic.u, cubic.v, 0, cubic.GetGrid(), nullptr, QelKeepKnots);
    EXPECT_NEAR(x->Eval(0.5, 0.5), edited[0], 1e-12);
    // The functions take parameters from the start of their patch. Patch 2, 3 begins at u = 1, v =
    // 3, so (1.5, 1) is u = 2.5, v = 4, where z = 15.625 - 20 + 8 = 3.625.
    surface->GetEquation(2, 3, x, y, z);
    EXPECT_NEAR(x->Eval(1.5, 1), 25, 1e-12);
    EXPECT_NEAR(z->Eval(1.5, 1), 3.625, 1e-12);
  }
  ExpectPoint(surface, 2.5, 4, {25, 32, 3.625});
}

TEST_F(QelNurbsSurfaceKvoTest, InsideStaysWhenBordersAreExtendedAndCutOff) {
  QelNurbsSurface* const surface = cubic.Create(*factory);
  // Names its patch by number: 0.3 into patch 2 and 0.7 into patch 3 is u = 1.3, v = 3.7. It has
  // to mean the same point after patches were added or removed in front, which is what the index
  // offset is for.
  const QelSurParam inside = surface->CreateParam(0.3, 2, 0.7, 3);
  const QelMathPoint before = surface->EvalPoint(inside);
  const QelFactoryOwner others(QelCreateKvoContainer(0, 1.0));
  const auto expectSame = [&] {
    EXPECT_EQ(surface->EvalPoint(inside).DistanceTo(before), 0);
    ExpectPoint(surface, 2.5, 4, {25, 32, 3.625});
    // So are copies, saved ones among them, to the last bit.
    QelNurbsSurface* const read = ring.Create(*others);
    QelTestRecord(*surface).Read(*read);
    QelCloneManager manager(others.get(), QelDeepDuplicate);
    const auto* const copy = static_cast<const QelSurface*>(manager.ReadImage(surface));
    const auto [u0, v0, u1, v1] = surface->GetMaxLimits().GetExtremities();
    for (int k = 0; k <= 50; ++k) {
      // 7 and 51 have no common factor, so the 51 points take every step along u and along v once,
      // both ends included, without lying on a diagonal.
      const double u = u0 + (u1 - u0) * k / 50, v = v0 + (v1 - v0) * (k * 7 % 51) / 50;
      EXPECT_EQ(At(read, u, v).DistanceTo(At(surface, u, v)), 0) << u << ", " << v;
      EXPECT_EQ(At(copy, u, v).DistanceTo(At(surface, u, v)), 0) << u << ", " << v;
    }
  };
  // Repeats the knots 0, 1, 3 and adds a patch at either end; the offset 1 tells that the first of
  // them is new in front. The formula is the same, so at u = -0.5, v = 2 the height is -0.125 + 2
  // + 2 = 3.875.
  const Definition longer = MakeCubic({-1, 0, 1, 3, 4}, {0, 2, 3, 5}, 1);
  surface->Extrapol(longer.u, longer.v, 0, longer.GetGrid(), nullptr);
  expectSame();
  ExpectPoint(surface, -0.5, 2, {-5, 16, 3.875});
  ExpectLimits(surface->GetLimits(), {0, 0, 3, 5});
  ExpectLimits(surface->GetMaxLimits(), {-1, 0, 4, 5});
  QelSurLimits limits;
  surface->GetUnextrapolatedLimits(limits);
  ExpectLimits(limits, {0, 0, 3, 5});
  // 4 is none of the four sides and simply counts as not extended.
  const auto isExtended = [&](int side) { return surface->IsExtrapolated(side); };
  EXPECT_TRUE(isExtended(QelSurfaceStartU) && isExtended(QelSurfaceEndU));
  EXPECT_FALSE(isExtended(QelSurfaceStartV) || isExtended(QelSurfaceEndV) || isExtended(4));

  QelKvoQueryManager query;
  query.QueryKind = QelKvoCutLimits;
  const auto cut = [&](const std::array<double, 4>& to) {
    const QelSurLimits kept(to[0], to[1], to[2], to[3], surface->GetParamReference());
    surface->PropagateQuery(nullptr, kept, query);
  };
  // Not forced yet. As the range begins inside the original part, nothing goes at all, not even
  // the added patch behind 3.
  cut({0.5, 0, 3, 5});  // into what was there before
  ExpectLimits(surface->GetMaxLimits(), {-1, 0, 4, 5});
  {
    // Holders of functions block the cut, though the same range takes effect once the lock is
    // gone.
    const QelEquationLock lock(surface);
    cut({0, 0, 3, 5});
    ExpectLimits(surface->GetMaxLimits(), {-1, 0, 4, 5});
  }
  cut({-1e-10, 0, 3 + 4e-10, 5});  // these patches are only touched
  ExpectLimits(surface->GetMaxLimits(), {0, 0, 3, 5});
  EXPECT_FALSE(isExtended(QelSurfaceStartU) || isExtended(QelSurfaceEndU));
  expectSame();

  // From here on original patches may go too, but only whole ones. The range from 1.5 therefore
  // leaves the surface starting at 1, and a patch of which just 0.0005 is in use stays.
  query.Forced = true;
  cut({0.9995, 0, 3, 5});  // a narrow strip of the first patches is in use
  ExpectLimits(surface->GetMaxLimits(), {0, 0, 3, 5});
  cut({1.5, 2, 3, 5});
  ExpectLimits(surface->GetMaxLimits(), {1, 2, 3, 5});
  ExpectLimits(surface->GetLimits(), {1, 2, 3, 5});
  expectSame();
  cut({3, 2, 3, 5});  // nothing would be left
  ExpectLimits(surface->GetMaxLimits(), {1, 2, 3, 5});

  // Patches that were added behind, beside the part that was in use.
  Definition behind = MakeCubic({1, 3, 4, 5}, {2, 3, 5});
  // Cutting has changed the offsets, and Extrapol accepts only knots that continue those of the
  // surface, so the new definition takes over its current numbering.
  behind.u.SetIndexOffset(surface->GetKnotVectorU()->GetIndexOffset());
  behind.v.SetIndexOffset(surface->GetKnotVectorV()->GetIndexOffset());
  surface->Extrapol(behind.u, behind.v, 0, behind.GetGrid(), nullptr);
  // This keeps just the last added patch and drops the one that was in use, so the limits have to
  // move to what is left.
  cut({4, 2, 5, 5});
  ExpectLimits(surface->GetMaxLimits(), {4, 2, 5, 5});
  ExpectLimits(surface->GetLimits(), {4, 2, 5, 5});
  QelNurbsSurface* const read = ring.Create(*others);
  QelTestRecord(*surface).Read(*read);
  // At u = 4.5, v = 4 the height is 91.125 - 36 + 8 = 63.125.
  ExpectPoint(read, 4.5, 4, {45, 32, 63.125});
}

TEST_F(QelNurbsSurfaceKvoTest, GoesOnOnlyFromItsOwnKnots) {
  QelNurbsSurface* const surface = cubic.Create(*factory);
  const QelMathPoint before = At(surface, 2.5, 4);
  // The first adds a patch in front without an offset to announce it, the second lacks the knot 3,
  // and the third ends too early.
  for (const Definition& other : {MakeCubic({-1, 0, 1, 3}, {0, 2, 3, 5}),
                                  MakeCubic({0, 1, 2, 4}, {0, 2, 3, 5}), MakeCubic({0, 1}, {0, 2, 3, 5})})
    EXPECT_EQ(ErrorCodeOf([&] { surface->Extrapol(other.u, other.v, 0, other.GetGrid(), nullptr); }),
              0x20008u);
  EXPECT_EQ(At(surface, 2.5, 4).DistanceTo(before), 0);
}

TEST_F(QelNurbsSurfaceKvoTest, StaysClosedWhenNothingIsCutOff) {
  QelNurbsSurface* const tube =
      MakeShape(kTube, Knots(2, {0, 1, 2, 3}, {1, 1, 1, 1}, true), cubic.v, false, QelMathPlane(), 10)
          .Create(*factory);
  QelKvoQueryManager query;
  query.QueryKind = QelKvoCutLimits;
  query.Forced = true;
  // Even a forced cut to the full range must not open the seam, and the next one removes a patch
  // along v only, which leaves u closed.
  tube->PropagateQuery(nullptr, tube->GetMaxLimits(), query);
  EXPECT_TRUE(tube->IsPeriodicU());
  tube->PropagateQuery(nullptr, QelSurLimits(0, 2, 3, 5, tube->GetParamReference()), query);
  EXPECT_TRUE(tube->IsPeriodicU());
  ExpectLimits(tube->GetMaxLimits(), {0, 2, 3, 5});
}

// A sweep, an offset and a bent image of a tube, and a surface pulled along a closed curve.
TEST_F(QelNurbsSurfaceKvoTest, WhatIsMadeFromClosedShapesTellsWhereItCloses) {
  QelNurbsSurface* const tube =
      MakeShape(kTube, Knots(3, {0, 1, 2, 3, 4}, {1, 1, 1, 1, 1}, true), cubic.v, false, QelMathPlane(), 10)
          .Create(*factory);
  QelCurve* const around =
      tube->MakeIsoParametricCurve(QelIsoParameterV, tube->CreateParam(0, 1), factory.get());
  // What is recorded here for the tube and the curve is what the derived surfaces are asked for
  // below. The points of an offset use normals and thus first derivatives, so it is expected to be
  // one order less smooth than the sweep.
  QelKvoDebug::Services()._QelKvoPeriodicityManager_SetInfo(tube, 1, {1, 2});
  QelKvoDebug::Services()._QelKvoPeriodicityManager_SetInfo(around, {1, 2});
  QelGeoFactoryProtected& inner = *QelGeoFactoryProtected::GetFactoryProtectedInterface(factory.get());
  QelMathCylindricDeformationFolded bend(40);
  const struct {
    QelSurface* surface;
    int continuity;  // at the seam; -1 when nothing is known of it
  } cases[] = {{inner.CreateSweepSurface(tube), 2},
               {inner.CreateProcOffsetSurface(0.1, tube, tube->GetLimits()), 1},
               {inner.CreateNonLinearTransfoSurface(bend, tube), -1},
               {factory->CreateTabulatedCylinder(around, QelMathK, 0, 5), 2}};
  for (const auto& [surface, continuity] : cases) {
    SCOPED_TRACE(surface->IsA());
    EXPECT_TRUE(surface->IsPeriodicU());
    EXPECT_FALSE(surface->IsPeriodicV());
    QelKvoPeriodicityInfo info;
    QelKvoPeriodicityManager::GetInfo(surface, 1, info);
    EXPECT_EQ(info.Continuity, continuity);
    EXPECT_FALSE(QelKvoPeriodicityManager::GetInfo(surface, 2, info));
    const auto [u0, v0, u1, v1] = surface->GetMaxLimits().GetExtremities();
    const double v = 0.7 * v0 + 0.3 * v1;
    // The points at both ends of u must meet, whatever the surface says of itself.
    ExpectPoint(surface, u0, v, At(surface, u1, v), 1e-9);
  }
}

// --- Copies

TEST_F(QelNurbsSurfaceKvoTest, ParametersOfCopiesGrowWithThem) {
  QelNurbsSurface* const surface = cubic.Create(*factory);
  const double alpha[] = {1, 2, 3, 4}, beta[] = {5, 6, 7, 8};
  surface->SetAlphaBeta(alpha, beta, 1, 2);
  // The line lies on the surface, and only the line is handed to the manager below; the surface
  // has to come along as its support.
  QelPLine* const line =
      factory->CreatePLine(surface->CreateParam(0.5, 1), surface->CreateParam(2.5, 4), surface);
  const struct {
    QelMathTransformation motion;
    double growth;
  } cases[] = {
      {QelMathTransformation(0.7, QelMathLine(QelMathO, QelMathVector(1, 2, 2))), 1},
      {QelMathTransformation(QelMath3x3Matrix({3, 0, 0}, {0, 1, 0}, {0, 0, 1}), QelMathVector()), 3},
  };
  for (const auto& [motion, growth] : cases) {
    QelTransfoManager manager(motion, factory.get(), QelMovedCopies);
    manager.Add(line, nullptr);
    manager.Run();
    QelSurface* image = nullptr;
    const QelMathTransformation2D* map = nullptr;
    manager.ComputeUV(surface, image, map);
    ASSERT_TRUE(image && image->IsATypeOf(QelNurbsSurface::TypeCode));
    for (int k = 0; k < 3; ++k)
      EXPECT_EQ(image->GetKnotVectorU()->GetKnots()[k], growth * surface->GetKnotVectorU()->GetKnots()[k]);
    // A map of parameters is given only where they have changed; after the rotation it stays null.
    EXPECT_EQ(map != nullptr, growth != 1);
    double a[4], b[4];
    static_cast<QelNurbsSurface*>(image)->GetAlphaBeta(a, b);
    EXPECT_EQ(a[1], growth * alpha[1]);
    EXPECT_EQ(b[3], growth * beta[3]);
    const auto* const copy = static_cast<const QelCurve*>(manager.ReadImage(line));
    const QelMathPoint end = line->EvalPoint(line->GetLimits().GetHigh());
    // The curve on the copy must be adapted to the grown parameters, or its end would land
    // elsewhere on the surface.
    EXPECT_LE(copy->EvalPoint(copy->GetLimits().GetHigh()).DistanceTo(motion * end), 1e-12);
  }
}

// --- Record

TEST_F(QelNurbsSurfaceKvoTest, RecordsHoldAsManyKnotsAsAVectorCan) {
  QelKnotVector knots(2);
  // One patch fewer than the limit makes exactly as many knots as the limit allows.
  knots.SetUniformKnotVector(2, false, QelKnotVector::kMaxKnots - 1, 0, 1, 0);
  const int rows = knots.GetNumberOfVertices();
  QelMathGridOfPoints poles(rows, 3);
  for (int i = 0; i < rows; ++i)
    for (int j = 0; j < 3; ++j) poles.SetPoint({1.0 * i, 1.0 * j, std::sin(i)}, i, j);
  QelSurface* const surface =
      factory->CreateNurbsSurface(knots, QelKnotVector(2), 0, poles, nullptr, QelKeepKnots);
  QelReadRecord(*surface, QelWriteRecord(*surface));
  EXPECT_EQ(surface->GetKnotVectorU()->GetNumberOfKnots(), QelKnotVector::kMaxKnots);
}

TEST_F(QelNurbsSurfaceKvoTest, RecordsOfAllVersionsAndForms) {
  constexpr unsigned kCompact = 0x200000, kPacked = 0x40, kCompactWeights = 0x8000000;
  const auto getSize = [](const QelIKvoObject* object, int version, unsigned options = 0) {
    QelKvoStream out;
    out.GetImpl()->SetVersion(version);
    out.GetImpl()->SetOptions(options);
    object->GetImplKvo()->Stream(out);
    return out.GetImpl()->GetBytes().size();
  };
  QelNurbsSurface* const surface = cubic.Create(*factory);
  EXPECT_EQ(getSize(surface, 1006), 960u);
  EXPECT_EQ(getSize(surface, 1007), 960u);
  EXPECT_EQ(getSize(surface, 1010), 966u);
  EXPECT_EQ(getSize(surface, 1668), 974u);
  EXPECT_EQ(getSize(surface, 1710, kCompact), 838u);
  QelNurbsSurface* const rational = ring.Create(*factory);
  // Nine weights take 72 bytes as plain doubles and 57 in the compact form.
  EXPECT_EQ(getSize(rational, 1710) - getSize(rational, 1710, kCompactWeights), 72u - 57u);

  const Definition longer = MakeCubic({-1, 0, 1, 3, 4}, {0, 2, 3, 5}, 1);
  surface->Extrapol(longer.u, longer.v, 0, longer.GetGrid(), nullptr);
  // Limits inside the patches, offsets and these coefficients give the record something other than
  // default values to carry.
  surface->SetLimits(QelSurLimits(0.1, 0.7, 2.9, 4.3, surface->GetParamReference()));
  const double alpha[] = {1, 2, 1, 3}, beta[] = {4, 5, 4, 6};
  surface->SetAlphaBeta(alpha, beta, 0, 0);
  // Old records don't tell how much was added behind. It was two patches, if there are as many.
  const Definition shorter = MakeCubic({-1, 0, 1}, {0, 2}, 1);
  // The first surface has four patches, one of them in front, and is read with two behind although
  // only one was added there. The second has two patches in total, so it gets none.
  for (const auto& [old, right] : {std::pair(surface, 2), std::pair(shorter.Create(*factory), 0)}) {
    QelNurbsSurface* const read = ring.Create(*factory);
    QelTestRecord(*old, 1006).Read(*read, 1006);
    EXPECT_EQ(read->GetKnotVectorU()->GetRightIndexOffset(), right);
  }
  // Weights of every code: one row as the one before, repeated and mirrored ones, and any.
  Definition wide{Knots(1, {0, 1, 2, 3}, {2, 1, 1, 2}), Knots(39, {0, 1}, {40, 40}), {}, {}};
  for (int i = 0; i < 4; ++i) {
    for (int j = 0; j < 40; ++j) {
      wide.poles.emplace_back(i, j, i * j);
      // Rows 0 and 1 are equal and read the same from both ends, as 39 - j is as far from 19.5 as
      // j. Row 2 has no two equal weights, and row 3 has runs of 2 at both ends around differing
      // ones.
      wide.weights.push_back(i < 2 ? 1 + std::abs(j - 19.5) : i == 2 ? 1 + j : j < 5 || j > 37 ? 2 : 3 + j);
    }
  }
  const QelIKvoObject* const objects[] = {surface, rational, wide.Create(*factory)};
  for (const QelIKvoObject* const object : objects) {
    for (const unsigned options : {0u, kPacked, kCompact, kPacked | kCompact, kCompactWeights}) {
      QelKvoStream out;
      out.GetImpl()->SetOptions(options);
      object->GetImplKvo()->Stream(out);
      const auto& bytes = out.GetImpl()->GetBytes();
      QelKvoStream in(bytes.data(), bytes.size());
      // The reader has to be given the same options as the writer before it starts.
      in.GetImpl()->SetOptions(options);
      QelNurbsSurface* const read = ring.Create(*factory);
      QelListPtrQelIKvoObject links;
      read->GetImplKvo()->UnStream(links, in);
      // Bytes left over would mean that reader and writer disagree on the layout, even if the
      // surface looked right.
      EXPECT_EQ(in.GetImpl()->GetNumberOfBytesToRead(), 0) << options;
      // Both are written again in the default form, so the comparison does not depend on the
      // options under test.
      EXPECT_EQ(QelWriteRecord(*read), QelWriteRecord(*object)) << options;
    }
  }
}
