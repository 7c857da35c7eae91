/*
 * Drives the factory with arguments that are wrong, nearly right or in need of conversion, and
 * checks what it throws, returns and leaves behind. The fixture starts each test with a fresh
 * container holding one plane and one line, so a leftover of a refused creation shows up in the
 * object count. Most of the tests are tables of named calls run by a loop at the end: the first
 * compares error codes and texts, the next pairs a fitting number with one just outside, and two
 * more compare the numbers and sentences an error carries. The last three tests check results:
 * converted limits, a plane through three points and the tangents of splines.
 */
#include <gtest/gtest.h>

#include <array>
#include <cmath>
#include <functional>
#include <limits>
#include <span>
#include <string>
#include <utility>
#include <vector>

#include "library/Shared.m/Creation/QelCreationChecks.h"
#include "platform/framework/QelError.h"
#include "platform/interfaces/QelCircle.h"
#include "platform/interfaces/QelCylinder.h"
#include "platform/interfaces/QelEllipse.h"
#include "platform/interfaces/QelGeoFactory.h"
#include "platform/interfaces/QelGeometryCodes.h"
#include "platform/interfaces/QelIntCurve.h"
#include "platform/interfaces/QelKvoContainerServices.h"
#include "platform/interfaces/QelLine.h"
#include "platform/interfaces/QelLinearLaw.h"
#include "platform/interfaces/QelMergedCurve.h"
#include "platform/interfaces/QelNurbsSurface.h"
#include "platform/interfaces/QelPLine.h"
#include "platform/interfaces/QelPlane.h"
#include "platform/interfaces/QelSplineCurve.h"
#include "platform/interfaces/QelSplineLaw.h"
#include "platform/mathematics/QelMathAxis.h"
#include "platform/mathematics/QelMathAxis2D.h"
#include "platform/mathematics/QelMathBox.h"
#include "platform/mathematics/QelMathBox2D.h"
#include "platform/mathematics/QelMathDirection.h"
#include "platform/mathematics/QelMathGridOfPoints.h"
#include "platform/mathematics/QelMathLine.h"
#include "platform/mathematics/QelMathPlane.h"
#include "platform/mathematics/QelMathSetOfPoints.h"
#include "platform/mathematics/QelMathSetOfPointsND.h"
#include "platform/mathematics/QelMathTransformation.h"
#include "platform/mathematics/QelTolerance.h"
#include "platform/objects/QelCrvLimits.h"
#include "platform/objects/QelGeoFactoryProtected.h"
#include "platform/objects/QelKnotVector.h"
#include "platform/objects/QelKvoContainer.h"
#include "platform/objects/QelKvoName.h"
#include "platform/objects/QelLinearMapX.h"
#include "platform/objects/QelParameterizationOption.h"
#include "platform/objects/QelSurLimits.h"
#include "platform/objects/QelSurParam.h"

namespace {

constexpr double kNaN = std::numeric_limits<double>::quiet_NaN();
const QelMathPlane kXY;
const QelMathAxis kAxis;

// Cuts a flat list into points of the given dimension: MakeSet(3, {0, 0, 0, 9, 0, 0}) gives two
// points. The dimension must be above 0, or the loop never advances, and the length must be a
// multiple of it, or the last point is read past the end of the list. An empty list gives an empty
// set.
QelMathSetOfPointsND MakeSet(int dimension, const std::vector<double>& values) {
  QelMathSetOfPointsND set(dimension);
  for (std::size_t i = 0; i < values.size(); i += static_cast<std::size_t>(dimension))
    set.AddPoint(&values[i]);
  return set;
}

// Two sections of a fillet.
struct Sections {
  // Two sections at parameters 1 and 3, with ten zeros for each: 20 values at 10 a point make two
  // points. The fillet cases pass the same values again as first and second derivatives, so the
  // counts agree.
  QelMathSetOfPointsND params = MakeSet(1, {1, 3});
  QelMathSetOfPointsND values = MakeSet(10, std::vector<double>(20));
};

// The order of the members matters: the plane and the line are initialized from the factory, so it
// has to be declared before them. It is also destroyed after the pointers, which own nothing.
class CreationTest : public testing::Test {
 protected:
  // Counts the objects of the ordinary container. It gives 2 at the start of a test, for the
  // fixture's plane and line.
  unsigned GetCount() const {
    return QelKvoContainer::GetContainer(_factory.get(), QelKvoOrdinary)->GetObjectCount();
  }
  const QelFactoryOwner _factory{QelCreateKvoContainer(QelScaleNormal, 1.0)};
  QelPlane* const _support = _factory->CreatePlane(kXY);
  QelLine* const _line = _factory->CreateLine(QelMathO, QelMathPoint(1, 0, 0));
};

// Runs each call against the same factory and expects a certain code and text, then an unchanged
// object count. The values around the fault are chosen to pass, so that the error names the
// intended one.
TEST_F(CreationTest, RefusesWhatCannotBeUsed) {
  const double knots[] = {0, 1};
  const int multiplicities[] = {3, 3};
  // Degree 2 with two knots of multiplicity 3 asks for 3 + 3 - 2 - 1 = 3 poles. So the set of two
  // is refused for its number, while the set of three passes that check and lets the weights be at
  // fault.
  QelKnotVector quadratic(2, false, 2, knots, multiplicities);
  const QelMathSetOfPoints two(2), three(3);
  // The parameters serve two cases: from the start they repeat 0, which a spline refuses, and from
  // the second entry on they are 0 and 1, a rising pair for the two arcs.
  const double weights[] = {1, kNaN, 1}, params[] = {0, 0, 1};
  QelMathSetOfPointsNDWithVectors points(3), arcs(9);
  for (int i = 0; i < 3; ++i) points.AddPoint(std::vector<double>(3).data());
  // Read as three points, the nine numbers are 0, 0, 0 and then 1, 0, 0 and -1, 0, 0. They lie on
  // one line, so they don't fix the plane of an arc.
  for (int i = 0; i < 2; ++i) arcs.AddPoint(std::vector<double>{0, 0, 0, 1, 0, 0, -1, 0, 0}.data());
  const Sections fillet;
  // Two curves, which the case of the missing entry pairs with a single pair of limits.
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
  // Gives access to creations that the public factory interface is not used for here, such as
  // contact curves and circular sweeps. It is reached from the same factory, so what it makes
  // would show in the same count.
  QelGeoFactoryProtected& own = *QelGeoFactoryProtected::GetFactoryProtectedInterface(&f);
  const auto& s = fillet;
  // The lambdas capture by reference and run in the loop below, while the locals they name still
  // exist. Neighbouring cases differ in little: a helix from (5, 0, 0) is refused because that
  // point lies on the default line, while (5, 1, 0) lies off it, so there the orientation of 0 is
  // what gets refused.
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
         // The first two directions are sound, and the infinite component leaves the third without
         // a usable direction.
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
         // Two curves and two orientations, but one pair of limits: the lists have to be of the
         // same length.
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
         // The first contact is there and the second is null, so checking the first alone would
         // let this through.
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
      // Reached when nothing was thrown. It records the failure and goes on, so the remaining
      // cases still run.
      ADD_FAILURE() << "accepted";
    } catch (const QelError& error) {
      EXPECT_EQ(error.GetCode(), c.code);
      // An error without texts is compared by its message identifier instead, as the two reversed
      // arcs with code 0 need.
      EXPECT_STREQ(error.GetTexts().empty() ? error.GetMessageId() : error.GetTexts().front().c_str(),
                   c.text);
    }
    // Counted after each case, so the trace names the call that left something behind.
    EXPECT_EQ(GetCount(), 2u);  // the plane and the line
  }
}

// Each call fits with the first number, and with the second only nearly: one value is missing, an index or an
// angle lies just outside, or an object is of another kind.
TEST_F(CreationTest, RefusesWhatNearlyFits) {
  QelGeoFactory& f = *_factory;
  // Serves twice: the knot vector is told to take two knots, 0 and 1, while the splines through
  // three points take all three numbers as their parameters.
  const double knots[] = {0, 1, 2};
  const int multiplicities[] = {3, 3};
  const QelKnotVector quadratic(2, false, 2, knots, multiplicities);
  const QelMathSetOfPointsND points = MakeSet(3, {0, 0, 0, 5, 1, 0, 9, 0, 0});
  const auto makeLine = [&] { return f.CreatePLine({0, 0, nullptr}, {9, 0, nullptr}, _support); };
  // The three lines have the same shape but are separate objects. A map from the stranger can
  // therefore be refused just for which object it is, not for where it runs.
  QelPLine *const line = makeLine(), *const stranger = makeLine(), *const added = makeLine();
  QelIntCurve* const edge = f.CreateIntCurve(line, makeLine());
  QelSplineCurve* const spline = f.CreateSplineCurve(&points, 0, 1, 2, knots);

  struct Case {
    const char* name;
    double fits, nearlyFits;
    std::function<void(double)> call;
  };
  const Case cases[] = {
      {"poles", 3, 2,
       [&](double n) {
         // The poles lie on a parabola: (0, 0), (1, 1), (2, 4). Three match the knot vector, as 3
         // + 3 - 2 - 1 = 3, and two don't.
         QelMathSetOfPoints poles(static_cast<int>(n));
         for (int i = 0; i < n; ++i) poles.SetPoint({1.0 * i, 1.0 * i * i, 0}, i);
         f.CreateNurbsCurve(quadratic, 0, poles, nullptr, QelKeepKnots);
       }},
      {"parameters", 3, 2,
       [&](double n) {
         // The span passes on its own length, so two parameters for three points can be noticed
         // before anything is read past the end.
         f.CreateSplineCurve(&points, 0, 1, 2, std::span(knots, static_cast<std::size_t>(n)));
       }},
      {"component of a coordinate", 2, 3,
       [&](double iz) { f.CreateSplineCurve(&points, 0, 1, static_cast<int>(iz), knots); }},
      {"point of a spline", 3, 4, [&](double i) { spline->GetPoint(static_cast<int>(i)); }},
      {"latitude", QelPIBY2, 1.58, [&](double end) { f.CreateSphere(kAxis, 5, 0, 1, 0, end); }},
      {"turn of a torus", Qel2PI, 6.3, [&](double end) { f.CreateTorus(kAxis, 5, 0, end, 1, 0, 1); }},
      {"cone from its apex at -10", -10, -10.1,
       [&](double start) { f.CreateCone(kAxis, 5, QelPI / 3, 0, 1, start, 9); }},
      {"limits of a spline", 0, -0.1,
       [&](double start) {
         // The spline runs from 0 to 2, so a start of 0 asks for its whole range and -0.1 lies
         // before its first point.
         spline->SetLimits({start, 2, spline->GetParamReference()});
       }},
      {"map from an edge's own curve", 0, 1,
       [&](double isStranger) {
         // A map has to start from a curve the edge already holds. The line is one of the two the
         // edge was made of, the stranger is not.
         const QelLinearMapX map(isStranger != 0 ? stranger : line, {0, 9, nullptr}, added, {0, 9, nullptr},
                                 0, 1);
         edge->SetMapX(&map);
       }},
      {"contact of an edge", 0, 1,
       [&](double isLine) {
         // The cast gives both branches of the conditional one pointer type; a line and an edge
         // would not agree on one by themselves.
         QelGeoFactoryProtected::GetFactoryProtectedInterface(&f)->CreateContactCurve(
             isLine != 0 ? static_cast<QelCurve*>(_line) : edge, _support);
       }},
  };
  for (const Case& c : cases) {
    SCOPED_TRACE(c.name);
    EXPECT_NO_THROW(c.call(c.fits));
    // Taken after the fitting call, which may well have added an object. From here on the count
    // must not change.
    const unsigned count = GetCount();
    EXPECT_THROW(c.call(c.nearlyFits), QelError);
    EXPECT_EQ(GetCount(), count);
  }
}

// Callers that write their own sentences read the bounds, in this order.
TEST_F(CreationTest, ErrorsCarryTheBoundsAsNumbers) {
  QelGeoFactory& f = *_factory;
  // Twice the largest size the model allows, so it is over the bound whatever that is for this
  // scale.
  const double tooLarge = 2 * f.GetInfinite();
  const struct {
    // The first two cases expect a lower and an upper bound, in that order, and the last two a
    // single bound of 0. In the second, the angle 7 exceeds one turn, about 6.283.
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
      // Compared exactly, both the length of the list and its values: the bounds are not rounded
      // as they are in the text.
      EXPECT_EQ(error.GetNumbers(), numbers) << error.GetText();
    }
  }
}

// Compares whole sentences, so a change in wording, in the order of the values or in the digits
// printed fails here. The object count is left alone, since some cases first make a curve or a
// surface that stays.
TEST_F(CreationTest, ErrorsNameTheValueAtFaultAndItsBounds) {
  const double knots[] = {0, 1, 2};
  // The inner knot is the one at fault: at degree 2 it may count at most twice, while the end
  // knots may count three times.
  const int multiplicities[] = {3, 3, 3};
  const QelMathSetOfPointsND none(3), one = MakeSet(3, {1, 2, 3}), two = MakeSet(3, {0, 0, 0, 9, 0, 0}),
                                      three = MakeSet(3, {0, 0, 0, 5, 1, 0, 9, 0, 0});
  const auto makeLine = [&] { return _factory->CreatePLine({0, 0, nullptr}, {9, 0, nullptr}, _support); };
  QelPLine* const line = makeLine();
  QelIntCurve* const edge = _factory->CreateIntCurve(line, makeLine());
  // Stands on the edge, so adding it to that edge would close a circle of objects that hold each
  // other.
  QelMergedCurve* const outer = _factory->CreateMergedCurve(edge, {}, nullptr, {});
  // Tries to add a curve to an edge through a map from the line the edge was made of, so the start
  // of the map is in order and the added curve is what gets refused.
  const auto addTo = [&](QelEdgeCurve* changed, QelCurve* added) {
    const QelLinearMapX map(line, line->GetLimits(), added, line->GetLimits(), 0, 1);
    changed->SetMapX(&map);
  };
  // Asks for a draft of 5 degrees along the third axis, so a curve that rises more steeply than
  // the draft can follow is refused.
  const auto lean = [&](QelCurve* steep) {
    QelMathSetOfPointsND map(2);
    _factory->CreateDraftSurface(steep, QelMathK, 5, 0, 10, map, nullptr, nullptr);
  };
  // Three parameters make two arcs, numbered 1 and 2, which is why index 7 is refused below.
  const QelLaw* const law = _factory->CreateSplineLaw(3, knots, knots);
  const QelNurbsSurface* const sheet = _factory->CreateNurbsSurface(
      QelKnotVector(1), QelKnotVector(1), 0, QelMathGridOfPoints(2, 2), nullptr, QelKeepKnots);
  const std::string noArray = "A needed object is missing: Array";
  double value;
  QelCylinder* const moved = _factory->CreateCylinder(kAxis, 5, 0, 9, 0, Qel2PI);
  // Lies on the cylinder and is described by the cylinder's own parameters, so it would go astray
  // if those changed without it.
  const QelPLine* const onMoved = _factory->CreatePLine({0, 1, nullptr}, {5, 5, nullptr}, moved);

  const std::pair<std::function<void()>, std::string> cases[] = {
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
         // The heights 0 to 2 fit, but 9 is past a full turn of 6.28319. The message gives the
         // range of the surface in v as the size of the model, not as the 0 to 2 the cylinder was
         // made with.
         QelCylinder* const tube = _factory->CreateCylinder(QelMathAxis(), 1, 0, 2, 0, Qel2PI);
         _factory->CreateOffsetSurface(1, tube, QelSurLimits(0, 0, 9, 2, nullptr));
       },
       "Limits of the offset: u from 0 to 9 and v from 0 to 2, must lie within those of the surface, from 0 "
       "to 6.28319 and from -1e+07 to 1e+07"},
      {[&] { _factory->CreateCone(kAxis, 5, 45, 0, 1, 0, 9); },  // degrees, with a sine like that of 58.3
       "Cone Angle: 45, must lie between 0 and 1.5708"},
      {[&] { _factory->CreateSphere(kAxis, 5, 2, 1, 0, 1); },
       "Meridian Start Angle: 2, must be below the Meridian End Angle, 1"},
      {[&] {
         // The first two directions are the same, so together with the third they span a plane and
         // not space.
         _factory->CreateTorus({QelMathO, QelMathI, QelMathI, QelMathK}, 5, 0, 1, 2, 0, 1);
       },
       "Axis: its three directions lie in a plane"},
      {[&] { _factory->CreateSplineCurve(&one, 0, 1, 2, std::vector{0.0}); },
       "Number of Points: 1, must be at least 2"},
      {[&] { _factory->CreateSplineCurve(&none, 0, 1, 2, std::vector<double>()); },
       "Number of Points: 0, must be at least 2"},
      {[&] {
         // The first three sets hold three points each and the second derivatives two. The message
         // lists all four counts, as it can't tell which one is wrong.
         const QelMathSetOfPointsND params = MakeSet(1, {0, 1, 2});
         _factory->CreateSplineCurve(&params, &three, &three, &two, 0, 1, 2);
       },
       "Numbers of parameters, points, first and second derivatives: 3, 3, 3 and 2, must be the same"},
      {[&] { _factory->CreateMergedCurve(_line, {}, line, {}, three, 0); },
       "Points Buffer: holds 3 numbers a point, must hold couples of two"},
      {[&] { lean(_factory->CreateEllipse(20, 10, QelMathPlane(QelMathO, QelMathI, QelMathK), -0.5, 0.5)); },
       "Curve: is too steep for the draft angle"},
      {[&] { addTo(edge, edge); }, "Curve: an edge can't hold itself"},
      {[&] { addTo(edge, outer); },
       QelKvoName(outer) + ": stands on " + QelKvoName(edge) + ", which would hold itself"},
      {[&] { law->Eval(7, 0.5); }, "Arc Index: 7, must lie between 1 and 2"},
      {[&] { law->Eval(nullptr, 1, 1, &value, nullptr, nullptr, nullptr); }, noArray},
      {[&] { law->Eval(1, nullptr, 1, 1, &value, nullptr, nullptr, nullptr); }, noArray},
      {[&] { sheet->GetAlphaBeta(nullptr, nullptr); }, noArray},
      {[&] { QelMathTransformation().SetCoef(nullptr); }, noArray},
      {[&] { _support->GetInternalBoundingBox(9, 8); }, "Patch: 9, 8, must lie between 1, 1 and 1, 1"},
      {[&] {
         // Mirrors the third axis, which changes the parameters of the cylinder while a line still
         // relies on them.
         moved->ApplyTransformation({{QelMathI, QelMathJ, {0, 0, -1}}, {}});
       },
       QelKvoName(onMoved) + ": stands on " + QelKvoName(moved) +
           ", whose parameters change, and has to be moved with it"},
  };
  // The expected texts, with the names of the objects in them, were put together when the table
  // was built, before any of the calls ran.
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

  // From 1 to 9 is more than one turn, so the end is brought back to 1 + 6.283, a full ellipse
  // from the same start.
  const QelEllipse* const ellipse = _factory->CreateEllipse(2, 1, kXY, 1, 9);
  EXPECT_NEAR(ellipse->GetStartAngle(), 1, 1e-14);
  EXPECT_NEAR(ellipse->GetEndAngle(), 1 + Qel2PI, 1e-14);

  // The box runs from 2 to 7 and from 0 to 5, and the sections from 1 to 3. The first range is cut
  // to what both share, 2 to 3, and the second stays 0 to 5.
  const QelMathBox2D box(QelMathPoint2D(2, 0), QelMathPoint2D(7, 5));
  EXPECT_EQ(QelCutToSections(&box, Sections().params).GetExtremities(), (std::array<double, 4>{2, 3, 0, 5}));
}

TEST_F(CreationTest, MakesAPlaneOfThreePointsUnlessTheyLieOnALine) {
  // The first direction is b - a = (0, 3, 0), made one long. From c - a = (0, 8, 2) the part along
  // it is taken away, which leaves (0, 0, 2) and so the third axis.
  const QelMathPoint a(1, 1, 1), b(1, 4, 1), c(1, 9, 3);
  QelMathPoint origin;
  QelMathVector u, v;
  _factory->CreatePlane(a, b, c)->GetOriginAndDirections(origin, u, v);
  EXPECT_LT((origin - a).Norm(), 1e-15);
  EXPECT_LT((u - QelMathVector(0, 1, 0)).Norm(), 1e-15);
  EXPECT_LT((v - QelMathVector(0, 0, 1)).Norm(), 1e-15);

  // A repeated point and a third point on the line through the others give null and no exception,
  // so callers have to test the result. The count of 3 is the fixture's two objects and the one
  // plane that could be made.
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
  // With steps of 1 the slopes satisfy 2a + b = 3, a + 4b + c = 0 and b + 2c = -3, which gives
  // 1.5, 0 and -1.5.
  const double slopes[] = {1.5, 0, -1.5};
  for (int i = 0; i < 3; ++i) {
    EXPECT_LT((natural->GetPoint(i + 1) - QelMathPoint(7 + i, i % 2, 5)).Norm(), 1e-14) << i;
    EXPECT_LT((natural->GetTangent(i + 1) - QelMathVector(1, slopes[i], 0)).Norm(), 1e-14) << i;
  }

  // Points of one number, read as component 0 for all three coordinates, so checking x below is
  // enough. The first and last values are equal, as a closed curve needs.
  QelMathSetOfPointsNDTwoTangents closed(1);
  for (const double y : {0.0, 1.0, 0.0}) closed.AddPoint(&y);
  closed.SetPeriodic(1);
  const QelSplineCurve* const periodic = _factory->CreateSplineCurve(&closed, 0, 0, 0, params);
  for (int i = 1; i <= 3; ++i) EXPECT_NEAR(periodic->GetTangent(i).GetX(), 0, 1e-14) << i;
}

}  // namespace
