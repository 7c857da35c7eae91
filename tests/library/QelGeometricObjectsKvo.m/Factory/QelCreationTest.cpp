#include <gtest/gtest.h>

#include <array>
#include <cmath>
#include <functional>
#include <limits>
#include <vector>

#include "library/QelGeometricObjectsKvo.m/Factory/QelCreationChecks.h"
#include "platform/framework/QelError.h"
#include "platform/interfaces/QelCircle.h"
#include "platform/interfaces/QelCylinder.h"
#include "platform/interfaces/QelEllipse.h"
#include "platform/interfaces/QelGeoFactory.h"
#include "platform/interfaces/QelGeometryCodes.h"
#include "platform/interfaces/QelKvoContainerServices.h"
#include "platform/interfaces/QelLine.h"
#include "platform/interfaces/QelLinearLaw.h"
#include "platform/interfaces/QelPLine.h"
#include "platform/interfaces/QelPlane.h"
#include "platform/interfaces/QelSplineCurve.h"
#include "platform/mathematics/QelMathAxis.h"
#include "platform/mathematics/QelMathAxis2D.h"
#include "platform/mathematics/QelMathBox2D.h"
#include "platform/mathematics/QelMathDirection.h"
#include "platform/mathematics/QelMathLine.h"
#include "platform/mathematics/QelMathPlane.h"
#include "platform/mathematics/QelMathSetOfPoints.h"
#include "platform/mathematics/QelMathSetOfPointsND.h"
#include "platform/mathematics/QelTolerance.h"
#include "platform/objects/QelCrvLimits.h"
#include "platform/objects/QelGeoFactoryProtected.h"
#include "platform/objects/QelKnotVector.h"
#include "platform/objects/QelKvoContainer.h"
#include "platform/objects/QelParameterizationOption.h"
#include "platform/objects/QelSurLimits.h"
#include "platform/objects/QelSurParam.h"

namespace {

constexpr double kNaN = std::numeric_limits<double>::quiet_NaN();
const QelMathPlane kXY;
const QelMathAxis kAxis;

QelMathSetOfPointsND MakeSet(int dimension, const std::vector<double>& values) {
  QelMathSetOfPointsND set(dimension);
  for (std::size_t i = 0; i < values.size(); i += static_cast<std::size_t>(dimension))
    set.AddPoint(&values[i]);
  return set;
}

// Two sections of a fillet.
struct Sections {
  QelMathSetOfPointsND params = MakeSet(1, {1, 3});
  QelMathSetOfPointsND values = MakeSet(10, std::vector<double>(20));
};

class CreationTest : public testing::Test {
 protected:
  unsigned GetCount() const {
    return QelKvoContainer::GetContainer(_factory.get(), QelKvoOrdinary)->GetObjectCount();
  }
  const QelFactoryOwner _factory{QelCreateKvoContainer(QelScaleNormal, 1.0)};
  QelPlane* const _support = _factory->CreatePlane(kXY);
  QelLine* const _line = _factory->CreateLine(QelMathO, QelMathPoint(1, 0, 0));
};

TEST_F(CreationTest, RefusesWhatCannotBeUsed) {
  const double knots[] = {0, 1};
  const int multiplicities[] = {3, 3};
  QelKnotVector quadratic(2, false, 2, knots, multiplicities);
  const QelMathSetOfPoints two(2), three(3);
  const double weights[] = {1, kNaN, 1}, params[] = {0, 0, 1};
  QelMathSetOfPointsNDWithVectors points(3), arcs(9);
  for (int i = 0; i < 3; ++i) points.AddPoint(std::vector<double>(3).data());
  for (int i = 0; i < 2; ++i) arcs.AddPoint(std::vector<double>{0, 0, 0, 1, 0, 0, -1, 0, 0}.data());
  const Sections fillet;
  QelListPtrQelCurve curves{_line, _line};
  QelCrvLimits limits;
  int answer = 0;

  struct Case {
    const char* name;
    std::uint32_t code;
    const char* text;  // the value at fault, or the message
    std::function<void()> create;
  };
  QelGeoFactory& f = *_factory;
  QelGeoFactoryProtected& own = *QelGeoFactoryProtected::GetFactoryProtectedInterface(&f);
  const auto& s = fillet;
  const Case cases[] = {
      {"point", 0x20008, "Point Coordinate", [&] { f.CreateCartesianPoint(0, kNaN, 0); }},
      {"flat circle", 0x20008, "Radius", [&] { f.CreateCircle(0, kXY); }},
      {"endless circle", 0x20008, "Radius", [&] { f.CreateCircle(INFINITY, kXY); }},
      {"reversed arc", 0, "GeoObInIncompatibleLimitAngles_ERR_1002", [&] { f.CreateCircle(1, kXY, 2, 1); }},
      {"reversed ellipse", 0, "GeoObInIncompatibleLimitAngles_ERR_1002",
       [&] { f.CreateEllipse(2, 1, kXY, 2, 1); }},
      {"line nowhere", 0x20008, "Direction", [&] { f.CreateLine(QelMathO, QelMathDirection(kNaN, 0, 0)); }},
      {"helix without axis", 0x20008, "Axis Direction",
       [&] { f.CreateHelix(QelMathLine(QelMathO, QelMathVector()), QelMathPoint(5, 1, 0), 0, 1, 1, 1, 0); }},
      {"cylinder without axis", 0x20008, "Axis Direction",
       [&] {
         f.CreateCylinder({QelMathO, {1, 0, 0}, {0, 1, 0}, {0, 0, INFINITY}}, 1, 0, 1, 0, 1);
       }},
      {"helix from its axis", 0x20008, "Starting Point",
       [&] { f.CreateHelix(QelMathLine(), QelMathPoint(5, 0, 0), 0, 1, 1, 1, 0); }},
      {"helix without sense", 0x20008, "Orientation",
       [&] { f.CreateHelix(QelMathLine(), QelMathPoint(5, 1, 0), 0, 1, 1, 0, 0); }},
      {"too few poles", 0x20009, "Number of Control Points",
       [&] { f.CreateNurbsCurve(quadratic, 0, two, nullptr, QelKeepKnots); }},
      {"no weights", 0x20001, "Array",
       [&] { f.CreateNurbsCurve(quadratic, 1, three, nullptr, QelKeepKnots); }},
      {"bad weight", 0x20008, "Weight",
       [&] { f.CreateNurbsCurve(quadratic, 1, three, weights, QelKeepKnots); }},
      {"nothing but zero weights", 0x20008, "Weight",
       [&] { f.CreateNurbsCurve(quadratic, 1, three, std::vector<double>(3).data(), QelKeepKnots); }},
      {"repeated parameter", 0x20007, "Previous Parameter", [&] { f.CreateSplineCurve(&points, params); }},
      {"no points", 0x20001, "Set of points", [&] { f.CreateSplineCurve(nullptr, params); }},
      {"one point too many", 0x20002, "QelSplineCurveKvo",
       [&] { f.CreateSplineCurve(&s.params, &points, &points, &points, 0, 1, 2); }},
      {"the same on a plane", 0x20002, "QelPSpline",
       [&] { f.CreatePSpline(&s.params, &points, &points, &points, 0, 1, _support); }},
      {"p-line nowhere", 0x20001, "Surface pointer",
       [&] { f.CreatePLine(QelSurParam(), QelSurParam(), nullptr); }},
      {"part of nothing", 0x20001, "Curve pointer",
       [&] { f.CreateTrimmedPCurve(_support, nullptr, limits); }},
      {"missing entry", 0x20005, "Number of Limits",
       [&] {
         f.CreateSimCurve(curves, QelListPtrQelCrvLimits{&limits}, QelRawCollint{1, 1}, 0);
       }},
      {"contact of a line", 0x2000E, "QelLine", [&] { own.CreateContactCurve(_line, _support); }},
      {"one constraint", 0x20005, "Number of Constraints", [&] { f.CreateSplineLaw(1, params, params); }},
      {"empty cylinder", 0x2001E, "interval start", [&] { f.CreateCylinder(kAxis, 1, 2, 2, 0, 1); }},
      {"arc without plane", 0x20008, "Sector", [&] { own.CreateCircularSweep(&arcs, params + 1); }},
      {"component outside", 0x20006, "Component Index",
       [&] { own.CreateGenericFillet(&s.params, &s.values, &s.values, &s.values, 0, 3, 8, 9); }},
      {"one contact missing", 0x20001, "Contact pointer",
       [&] {
         f.CreateFilletSurface(&s.params, &s.values, &s.values, &s.values, 0, 3, 6, 9, 1, 5.0, _support,
                               _support, 1, 1, _line, nullptr, answer);
       }},
      {"no definition", 0x20001, "Definition", [&] { own.CreateProcCurve(nullptr); }},
      // The values are sound: the call gets as far as it can.
      {"parabola", 0x20008, "CreateParabolaBasic", [&] { f.CreateParabola(1, kXY); }},
  };
  for (const Case& c : cases) {
    SCOPED_TRACE(c.name);
    try {
      c.create();
      ADD_FAILURE() << "accepted";
    } catch (const QelError& error) {
      EXPECT_EQ(error.GetCode(), c.code);
      EXPECT_STREQ(error.GetTexts().empty() ? error.GetMessageId() : error.GetTexts().front().c_str(),
                   c.text);
    }
    EXPECT_EQ(GetCount(), 2u);  // the plane and the line
  }
}

// Callers that write their own sentences read the bounds, in this order.
TEST_F(CreationTest, ErrorsCarryTheBoundsAsNumbers) {
  QelGeoFactory& f = *_factory;
  const double tooLarge = 2 * f.GetInfinite();
  const struct {
    std::function<void()> refused;
    std::vector<double> numbers;
  } cases[] = {
      {[&] { f.CreatePParabola({}, tooLarge, nullptr, _support); }, {0, f.GetInfinite()}},
      {[&] { f.CreatePEllipse(2, 1, 7, QelSurParam(), 0, 1, _support); }, {0, Qel2PI}},
      {[&] { f.CreateIntCurve(0, nullptr, 0); }, {0}},
      {[&] { f.CreateSimCurve({}, {}, {}, 0); }, {0}},
  };
  for (const auto& [refused, numbers] : cases) {
    try {
      refused();
      ADD_FAILURE() << "accepted";
    } catch (const QelError& error) {
      EXPECT_EQ(error.GetNumbers(), numbers) << error.GetText();
    }
  }
}

TEST_F(CreationTest, ErrorsNameTheValueAtFaultAndItsBounds) {
  const double knots[] = {0, 1, 2};
  const int multiplicities[] = {3, 3, 3};
  const std::pair<std::function<void()>, const char*> cases[] = {
      {[&] { _factory->CreateCircle(-5, kXY); }, "Radius: -5, must be above 0"},
      {[&] { _factory->CreatePlane(QelMathPlane(QelMathO, QelMathI, 2 * QelMathI)); },
       "Plane: its directions are parallel, or one has no length"},
      {[&] { QelKnotVector(2, false, 3, knots, multiplicities); },
       "Knot Multiplicity: 3, must lie between 1 and 2"},
      {[&] { _factory->CreateLinearLaw(0, 0, 1, 1)->SetDomain(3, 2); },
       "First Parameter: 3, must be below the Second Parameter, 2"},
      {[&] {
         QelMathSetOfPointsND map(2);
         _factory->CreateDraftSurface(_factory->CreateCircle(5, kXY), QelMathK, 90, 0, 1, map, nullptr,
                                      nullptr);
       },
       "Angle: 90, must lie between -90 and 90"},
      {[&] {
         QelCylinder* const tube = _factory->CreateCylinder(QelMathAxis(), 1, 0, 2, 0, Qel2PI);
         _factory->CreateOffsetSurface(1, tube, QelSurLimits(0, 0, 9, 2, nullptr));
       },
       "Limits of the offset: u from 0 to 9 and v from 0 to 2, must lie within those of the surface, from 0 "
       "to 6.28319 and from -1e+07 to 1e+07"},
  };
  for (const auto& [refused, text] : cases) {
    try {
      refused();
      ADD_FAILURE() << "not refused: " << text;
    } catch (const QelError& error) {
      EXPECT_EQ(error.GetText(), text);
    }
  }
}

TEST_F(CreationTest, ConvertsArguments) {
  const QelPLine* const line =
      _factory->CreatePLine(QelSurParam(1, 2, nullptr), QelSurParam(3, 4, nullptr), _support);
  const auto [u, v] = line->GetStartPoint().GetParams();
  EXPECT_NEAR(u, 1, 1e-14);
  EXPECT_NEAR(v, 2, 1e-14);

  const QelEllipse* const ellipse = _factory->CreateEllipse(2, 1, kXY, 1, 9);
  EXPECT_NEAR(ellipse->GetStartAngle(), 1, 1e-14);
  EXPECT_NEAR(ellipse->GetEndAngle(), 1 + Qel2PI, 1e-14);

  const QelMathBox2D box(QelMathPoint2D(2, 0), QelMathPoint2D(7, 5));
  EXPECT_EQ(QelCutToSections(&box, Sections().params).GetExtremities(), (std::array<double, 4>{2, 3, 0, 5}));
}

TEST_F(CreationTest, MakesAPlaneOfThreePointsUnlessTheyLieOnALine) {
  const QelMathPoint a(1, 1, 1), b(1, 4, 1), c(1, 9, 3);
  QelMathPoint origin;
  QelMathVector u, v;
  _factory->CreatePlane(a, b, c)->GetOriginAndDirections(origin, u, v);
  EXPECT_LT((origin - a).Norm(), 1e-15);
  EXPECT_LT((u - QelMathVector(0, 1, 0)).Norm(), 1e-15);
  EXPECT_LT((v - QelMathVector(0, 0, 1)).Norm(), 1e-15);

  EXPECT_EQ(_factory->CreatePlane(a, a, c), nullptr);
  EXPECT_EQ(_factory->CreatePlane(a, b, QelMathPoint(1, -7, 1)), nullptr);
  EXPECT_EQ(GetCount(), 3u);
}

// The natural spline through 0, 1, 0 starts with slope 3/2; the periodic one turns at all three points.
TEST_F(CreationTest, FindsTheTangentsOfASpline) {
  const double params[] = {0, 1, 2};
  const std::vector<double> values{7, 0, 5, 8, 1, 5, 9, 0, 5};  // y = 0, 1, 0; x runs along; z stays
  const QelMathSetOfPointsND plain = MakeSet(3, values);
  const QelSplineCurve* const natural = _factory->CreateSplineCurve(&plain, 0, 1, 2, params);
  const double slopes[] = {1.5, 0, -1.5};
  for (int i = 0; i < 3; ++i) {
    EXPECT_LT((natural->GetPoint(i + 1) - QelMathPoint(7 + i, i % 2, 5)).Norm(), 1e-14) << i;
    EXPECT_LT((natural->GetTangent(i + 1) - QelMathVector(1, slopes[i], 0)).Norm(), 1e-14) << i;
  }

  QelMathSetOfPointsNDTwoTangents closed(1);
  for (const double y : {0.0, 1.0, 0.0}) closed.AddPoint(&y);
  closed.SetPeriodic(1);
  const QelSplineCurve* const periodic = _factory->CreateSplineCurve(&closed, 0, 0, 0, params);
  for (int i = 1; i <= 3; ++i) EXPECT_NEAR(periodic->GetTangent(i).GetX(), 0, 1e-14) << i;
}

}  // namespace
