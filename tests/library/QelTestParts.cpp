/*
 * Fills a factory with random geometry, one object for each row of a table of makers, where a row
 * may stand on objects the model already holds. The public methods hand a row's function a
 * short-lived Maker, which ties the factory to a shared random generator and offers numbers,
 * places on surfaces and picks from the model. A maker that finds nothing to stand on throws, and
 * the caller gets null; errors of the library pass through to whoever asked, and the filling loop
 * answers both by trying again. The rows run from laws and free geometry to curves, surfaces and
 * edges built on them, so filling in table order gives later rows something to pick.
 */
#include "library/QelTestParts.h"

#include <algorithm>
#include <array>
#include <cmath>
#include <iterator>
#include <vector>

#include "library/QelTestForeignData.h"
#include "platform/interfaces/QelCast.h"
#include "platform/interfaces/QelGeometricObjects.h"
#include "platform/mathematics/QelMathAxis.h"
#include "platform/mathematics/QelMathAxis2D.h"
#include "platform/mathematics/QelMathCylindricDeformation.h"
#include "platform/mathematics/QelMathCylindricDeformation2D.h"
#include "platform/mathematics/QelMathDirection.h"
#include "platform/mathematics/QelMathGridOfPoints.h"
#include "platform/mathematics/QelMathLine.h"
#include "platform/mathematics/QelMathSetOfPoints.h"
#include "platform/mathematics/QelMathSetOfPointsND.h"
#include "platform/objects/QelGeoFactoryProtected.h"
#include "platform/objects/QelKnotVector.h"
#include "platform/objects/QelKvoContainer.h"
#include "platform/objects/QelParameterizationOption.h"

namespace {

// Thrown by Any when the model holds no fitting object, so that makers can use their picks without
// testing them. It has no base class, so a handler for QelError doesn't catch it.
struct NothingToStandOn {};

// Makes one object. Lengths are some ten millimetres.
class Maker {
 public:
  // Both are kept by reference: draws advance the caller's generator, and the factory has to
  // outlive the Maker.
  Maker(std::mt19937& random, QelGeoFactory& factory) : f(factory), _random(random) {}

  QelGeoFactory& f;

  // What only the library's own code makes.
  QelGeoFactoryProtected& Inner() const { return *QelGeoFactoryProtected::GetFactoryProtectedInterface(&f); }

  // --- Numbers
  double Between(double low, double high) {
    // The generator gives integers from 0 to its maximum, so both ends can come up. Between(5, 15)
    // gives 5 for a draw of 0, about 10 for one in the middle and 15 for the greatest.
    return low + (high - low) * static_cast<double>(_random()) / static_cast<double>(std::mt19937::max());
  }
  double Number() { return Between(-10, 10); }
  // The remainder runs from 0 to count - 1, so Choose(3) gives 0, 1 or 2. A count of zero would
  // divide by zero.
  unsigned Choose(unsigned count) { return static_cast<unsigned>(_random() % count); }
  int Side() { return Choose(2) ? 1 : -1; }

  // --- Places
  QelMathPoint Place() {
    // Declarators are evaluated from left to right, so x takes the first draw and z the last.
    // Arguments of an ordinary function call have no such fixed order.
    const double x = Number(), y = Number(), z = Number();
    return {x, y, z};
  }
  // z is at least 1, so the vector is never null and always points upwards, whatever x and y are.
  QelMathVector Up() {
    const double x = Number(), y = Number();
    return {x, y, Between(1, 11)};
  }
  // The two directions can't be parallel: Up has a z of at least 1, while the other has a z of 0
  // and a y of 15. So they always span a plane.
  QelMathPlane Plane() {
    const QelMathPoint origin = Place();
    const QelMathVector up = Up();
    return {origin, up, QelMathVector(Number(), 15, 0)};
  }
  // Takes the directions back from the plane instead of using the drawn ones, and gets the third
  // as their cross product, so that the three fit together.
  QelMathAxis Axis() {
    const QelMathPlane plane = Plane();
    QelMathVector u, v;
    plane.GetDirections(u, v);
    return {plane.GetOrigin(), u, v, u ^ v};
  }

  // --- What the model has. Chains of a few objects are long enough. Nothing stands on contact curves, which
  // no file can hold.
  template <class I>
  I* Any(unsigned greatestDepth = 5) {
    // Gathers all fitting objects before choosing, so that a single draw settles the pick among
    // them.
    std::vector<I*> found;
    const QelKvoContainer& container =
        *QelKvoContainer::GetContainer(f.GetImplicitGeoFactory(), QelKvoOrdinary);
    const QelKvoObject* const first = container.GetFirstInternal();
    // An empty container gives a null first object and skips the loop. The walk stops at a null
    // successor or on coming back to the first object, so it ends for an open list as well as for
    // a ring.
    for (const QelKvoObject* object = first; object;) {
      // The static_cast checks nothing itself and relies on the type test before it. The depth
      // limit keeps new objects from standing on ever longer chains.
      if (object->IsATypeOf(I::TypeCode) && !object->IsATypeOf(QelContactCurve::TypeCode) &&
          object->GetUses().GetDepth() <= greatestDepth)
        found.push_back(static_cast<I*>(object->GetInterface()));
      object = container.GetNextInternal(object);
      if (object == first) break;
    }
    // Choose can't take a count of zero, so an empty list has to leave here.
    if (found.empty()) throw NothingToStandOn();
    return found[Choose(static_cast<unsigned>(found.size()))];
  }
  // An edge stands on two curves that have supports of their own, so it gets a higher depth limit
  // than the default of 5.
  QelIntCurve* AnyEdge() { return Any<QelIntCurve>(7); }
  template <class I>
  QelCrvLimits PartOf(const I* curve) {
    // low falls in the first 0.3 of the curve's limits and high beyond 0.6, so the two never cross
    // and the part covers at least 0.3 of the range. With limits 0 to 10, draws of 0.2 and 0.7
    // give 2 to 7.
    QelCrvParam low, high;
    low.SetParam(Between(0, 0.3), curve->GetLimits());
    high.SetParam(Between(0.6, 1), curve->GetLimits());
    return {low, high};
  }

  // --- On a surface: a place by the parts of its width and height, and a map that takes the unit square
  // there
  std::array<double, 4> RoomOn(const QelSurface* surface) {
    // Works on copies of the limits, so the surface keeps its own.
    auto [u0, v0, u1, v1] = surface->GetLimits().GetExtremities();
    // Cuts a range longer than 80 to exactly 80, as near to being centred on zero as its ends
    // allow; shorter ranges stay as they are. From -1000 to 1000 it leaves -40 to 40, from 0 to
    // 1000 it leaves 0 to 80, and from -1000 to 10 it leaves -70 to 10.
    const auto shorten = [](double& low, double& high) {
      if (high - low <= 80) return;
      low = std::max(low, std::min(-40.0, high - 80));
      high = std::min(high, low + 80);
    };
    shorten(u0, u1);
    shorten(v0, v1);
    return {u0, v0, u1, v1};
  }
  // u and v are parts from 0 to 1 of the room, not parameters of the surface. In a room from -40
  // to 40, a part of 0.25 gives the parameter -20.
  QelSurParam On(const QelSurface* surface, double u, double v) {
    const auto [u0, v0, u1, v1] = RoomOn(surface);
    return {u0 + u * (u1 - u0), v0 + v * (v1 - v0), surface->GetParamReference()};
  }
  // u is drawn in a statement of its own, because two draws among the arguments of one call could
  // happen in either order. The range from 0.1 to 0.9 keeps the place off the borders of the room.
  QelSurParam AnywhereOn(const QelSurface* surface) {
    const double u = Between(0.1, 0.9);
    return On(surface, u, Between(0.1, 0.9));
  }
  // The shorter side of the room, 80 at most. A shape scaled by it fits in both directions,
  // however long and narrow the surface is.
  double SizeOf(const QelSurface* surface) {
    const auto [u0, v0, u1, v1] = RoomOn(surface);
    return std::min(u1 - u0, v1 - v0);
  }
  // The directions are turned against u and v, yet have length one and are perpendicular: 0.64 +
  // 0.36 = 1 and -0.48 + 0.48 = 0.
  QelMathAxis2D AxisOn(const QelSurface* surface) {
    const auto [u, v] = On(surface, 0.5, 0.5).GetParams();
    return {{u, v}, {0.8, 0.6}, {-0.6, 0.8}};
  }

  // --- Laws, and curves through a few points
  QelLaw* Law(double value) { return f.CreateLinearLaw(0, value, 7, 1.3 * value); }
  // x grows by 7 from point to point, so no two points coincide, whatever the draws for y and z.
  // Five points reach from x = 0 to x = 28.
  QelMathSetOfPointsND Points(int count, double z) {
    QelMathSetOfPointsND points(3);
    for (int i = 0; i < count; ++i) points.AddPoint(std::array{7.0 * i, Between(-3, 3), z + Number()}.data());
    return points;
  }
  // params holds one rising value for each point, so its length and the count given to Points have
  // to change together.
  QelSplineCurve* Spline(double z) {
    const double params[] = {0, 1, 2, 3, 4};
    const QelMathSetOfPointsND points = Points(5, z);
    return f.CreateSplineCurve(&points, 0, 1, 2, params);
  }

 private:
  std::mt19937& _random;
};

// Sections along x: where they are, their arcs or segments, and how these travel.
struct Sections {
  // The order matters: members are initialised as declared, and firsts and seconds copy the still
  // empty values to get its dimension.
  QelMathSetOfPointsND params{1}, values, firsts, seconds;

  // section holds the numbers at x = 0 and travel how much each of them grows per unit of x.
  // travel is read at every index of section, so the two need the same length.
  Sections(const std::vector<double>& section, const std::vector<double>& travel)
      : values(static_cast<int>(section.size())), firsts(values), seconds(values) {
    // The numbers grow linearly with x, so travel itself is the first derivative at both places
    // and the second derivative is zero.
    const std::vector<double> rest(section.size());
    for (const double x : {0.0, 20.0}) {
      std::vector<double> moved = section;
      // For Segments the section at x = 20 becomes {20, 0, 3, 20, 2, 0}: only the x of each end
      // has a travel of 1, so both ends move along together.
      for (std::size_t i = 0; i < moved.size(); ++i) moved[i] += x * travel[i];
      params.AddPoint(&x);
      values.AddPoint(moved.data());
      firsts.AddPoint(travel.data());
      seconds.AddPoint(rest.data());
    }
  }
};
// A quarter of a circle from the xz plane to the xy plane: two ends, the centre, the angle.
Sections Arcs() { return {{0, 0, 5, 0, 5, 0, 0, 5, 5, QelPIBY2}, {1, 0, 0, 1, 0, 0, 1, 0, 0, 0}}; }
// Two ends and nothing else: at x = 0 the segment joins (0, 0, 3) to (0, 2, 0). The ends begin at
// indices 0 and 3, which the makers of ruled, segment and chamfer surfaces pass on.
Sections Segments() { return {{0, 0, 3, 0, 2, 0}, {1, 0, 0, 1, 0, 0}}; }

// The start point is set off from the axis along u, so the helix has a radius. Half of the results
// stay as created, the others are then redefined by three laws.
QelIKvoObject* MakeHelix(Maker& m) {
  const QelMathPlane plane = m.Plane();
  QelMathVector u, v;
  plane.GetDirections(u, v);
  const int orientation = m.Side();
  QelHelix* const helix = m.f.CreateHelix(QelMathLine(plane.GetOrigin(), u ^ v), plane.GetOrigin() + 5 * u, 0,
                                          7, 2, orientation, m.Choose(2) ? 0 : 0.5);
  if (m.Choose(2)) return helix;
  // Driven by laws, which it can share with others.
  QelLaw *const radius = m.Any<QelLinearLaw>(), *const height = m.Law(4), *const angle = m.Law(3);
  helix->Set(plane.GetOrigin(), u ^ v, u, 1, 1, 1, radius, height, angle, 0, orientation);
  // The laws made by Law run from 0 to 7, so limits from 1 to 6 stay inside them.
  helix->SetLimits(QelCrvLimits(1, 6, helix->GetParamReference()));
  return helix;
}

QelIKvoObject* MakeNurbsCurve(Maker& m) {
  // The counts depend on each other: the multiplicities add up to 9, which is 5 poles + degree 3 +
  // 1, and each pole has a weight. End knots of multiplicity 4 make the curve start and end at its
  // outer poles.
  const double knots[] = {0, 1, 3}, weights[] = {1, 2, 1, 0.5, 1};
  const int multiplicities[] = {4, 1, 4};
  QelMathSetOfPoints poles(5);
  for (int i = 0; i < 5; ++i) poles.SetPoint(m.Place(), i);
  return m.f.CreateNurbsCurve(QelKnotVector(3, false, 3, knots, multiplicities), m.Side() > 0, poles, weights,
                              QelKeepKnots);
}

QelIKvoObject* MakeNurbsSurface(Maker& m) {
  // In each direction the multiplicities add up to 7, which is 4 poles + degree 2 + 1. The grid of
  // 4 by 4 poles takes the 16 weights.
  const double knots[] = {0, 10, 25}, weights[] = {1, 2, 1, 0.5, 1, 2, 1, 1, 0.5, 1, 2, 1, 1, 1, 2, 1};
  const int multiplicities[] = {3, 1, 3};
  const QelKnotVector vector(2, false, 3, knots, multiplicities);
  QelMathGridOfPoints poles(4, 4);
  // The poles stand on a regular grid with a step of 8, and only their heights are random, within
  // 3 of zero.
  for (int i = 0; i < 4; ++i)
    for (int j = 0; j < 4; ++j) poles.SetPoint({8.0 * i, 8.0 * j, 0.3 * m.Number()}, i, j);
  return m.f.CreateNurbsSurface(vector, vector, m.Side() > 0, poles, weights, QelKeepKnots);
}

QelIKvoObject* MakeProcCurve(Maker& m) {
  const QelMathVector z(0, 0, 1);
  // Case 0 takes any curve, while the others need an ellipse. When the model lacks one, a later
  // try can still draw the first case.
  switch (m.Choose(3)) {
    case 0:
      return m.Inner().CreateProcCurve(
          new QelProcLinearTransfoDef(m.Any<QelCurve>(), QelMathTransformation(m.Up())));
    case 1:
      return m.Inner().CreateProcCurve(new QelProcOffsetTabProfileDef(m.Any<QelEllipse>(), z, 2, 0, 1));
    default:
      return m.Inner().CreateProcCurve(
          new QelProcOffsetRevolProfileDef(m.Any<QelEllipse>(), QelMathAxis(), z, 2, 0, 1));
  }
}

QelIKvoObject* MakePNurbs(Maker& m) {
  QelSurface* const support = m.Any<QelSurface>();
  const double knots[] = {0, 1, 2}, weights[] = {1, 0.5, 2, 1};
  const int multiplicities[] = {3, 1, 3};
  // A flat list of u, v pairs: 4 poles make 8 numbers. The knots match them, as 3 + 1 + 3 = 7 = 4
  // poles + degree 2 + 1.
  std::vector<double> poles;
  // The poles advance through the parts 0.1, 0.35, 0.6 and 0.85 of the width. All weights are
  // positive, so the curve stays within the hull of its poles and thus within the room.
  for (int i = 0; i < 4; ++i) {
    const auto [u, v] = m.On(support, 0.1 + 0.25 * i, m.Between(0.1, 0.9)).GetParams();
    poles.insert(poles.end(), {u, v});
  }
  QelKnotVector vector(2, false, 3, knots, multiplicities);
  return m.f.CreatePNurbs(vector, 1, poles.data(), weights, support, QelKeepKnots);
}

QelIKvoObject* MakePSpline(Maker& m) {
  QelSurface* const support = m.Any<QelSurface>();
  // size has to come before tangent, which uses it. The tangents grow with the support: a size of
  // 80 gives (16, 8) at all three points.
  const double params[] = {0, 1, 2.5}, size = m.SizeOf(support), tangent[] = {0.2 * size, 0.1 * size};
  QelMathSetOfPointsNDWithVectors points(2);
  for (int i = 0; i < 3; ++i) {
    const auto [u, v] = m.On(support, 0.2 + 0.25 * i, m.Between(0.2, 0.8)).GetParams();
    points.AddPoint(std::array{u, v}.data(), tangent);
  }
  return m.f.CreatePSpline(&points, params, support);
}

QelIKvoObject* MakePCurveEquation(Maker& m) {
  QelSurface* const support = m.Any<QelSurface>();
  const auto [u, v] = m.On(support, 0.1, 0.2).GetParams();
  // Coefficients go from the constant term up. At a parameter of 1, u has moved by 0.5 of the size
  // and v by 0.1 + 0.4 = 0.5, so from the parts 0.1 and 0.2 the curve gets no further than 0.6 and
  // 0.7 of the room.
  const double size = m.SizeOf(support), ofU[] = {u, 0.5 * size}, ofV[] = {v, 0.1 * size, 0.4 * size};
  const QelMathPolynomX along(1, ofU), across(2, ofV);
  return m.f.CreatePCurveEquation(&along, &across, 0.1, 0.9, 0, 1, support);
}

QelIKvoObject* MakeForeignCurve(Maker& m) {
  // Picked before data is allocated, so that the throw can't leave a TestCircleData behind without
  // an owner.
  QelLine* const needed = m.Any<QelLine>();  // throws when there is none
  auto* const data = new TestCircleData(m.Plane(), m.Between(5, 15));
  data->Need(needed);
  return m.f.CreateForeignCurve(data);
}
QelIKvoObject* MakeForeignPCurve(Maker& m) {
  QelSurface* const support = m.Any<QelSurface>();
  const auto [u0, v0, u1, v1] = m.RoomOn(support);
  // Sends the origin to the middle of the room's low u side. One unit across becomes a quarter of
  // the width and one unit up 0.45 of the height: in a room from 0 to 80 both ways, (1, 1) lands
  // on (20, 76).
  const QelMathTransformation2D intoRoom({{0.25 * (u1 - u0), 0}, {0, 0.45 * (v1 - v0)}},
                                         {u0, 0.5 * (v0 + v1)});
  return m.f.CreateForeignPCurve(new TestWaveData(intoRoom), support);
}

QelIKvoObject* MakePointOnEdgeCurve(Maker& m) {
  auto* const edge = m.AnyEdge();
  QelCrvParam onEdge;
  onEdge.SetParam(m.Between(0, 1), edge->GetLimits());
  // The same place is needed as a parameter on both curves of the edge, so the one on the edge is
  // carried over to each. curves[i] and params[i] belong together.
  QelCurve* curves[] = {edge->GetRefCurve(), edge->GetOtherCurve(edge->GetRefCurve())};
  QelCrvParam params[2];
  for (int i = 0; i < 2; ++i) edge->GetEquivalentPoint(onEdge, edge, curves[i], params[i]);
  return m.f.CreatePointOnEdgeCurve(2, curves, params, edge);
}
QelIKvoObject* MakeMacroPoint(Maker& m) {
  // Both picks come before the macro point is created, so a model without points isn't left with
  // an empty one.
  QelPoint *const first = m.Any<QelPoint>(), *const second = m.Any<QelPoint>();
  QelMacroPoint* const vertex = m.f.CreateMacroPoint();
  vertex->Append(first);
  vertex->Append(second);
  return vertex;
}
QelIKvoObject* MakeSimCurve(Maker& m) {
  QelCurve *const first = m.Any<QelCurve>(), *const second = m.Any<QelCurve>();
  // Null counts as a failed try, and Fill draws a new pair. MakeMergedCurve and the edge between
  // two curves on surfaces do the same.
  if (first == second) return nullptr;
  QelCrvLimits onFirst = m.PartOf(first), onSecond = m.PartOf(second);
  return m.f.CreateSimCurve({first, second}, {&onFirst, &onSecond}, {1, m.Side()}, 0);
}
QelIKvoObject* MakeMergedCurve(Maker& m) {
  QelCurve *const first = m.Any<QelCurve>(), *const second = m.Any<QelCurve>();
  if (first == second) return nullptr;
  return m.f.CreateMergedCurve(first, m.PartOf(first), second, m.PartOf(second));
}

QelIKvoObject* MakeRuledSurface(Maker& m) {
  // This form needs nothing from the model. The lower spline's points have heights up to 10 and
  // the upper one's start at 10, so the two rows of points don't cross.
  if (m.Choose(2)) return m.f.CreateRuledSurface(m.Spline(0), 0, 0, m.Spline(20), 20, 20);
  return m.f.CreateRuledSurface(m.Any<QelCurve>(), QelMathDirection(0, 0, 1), 5, -2, 3, nullptr, nullptr);
}
QelIKvoObject* MakeDraftSurface(Maker& m) {
  if (m.Choose(4) == 0) return m.f.CreateDraftSurface(m.Any<QelSurface>());
  const QelCurve* const neutral = m.Any<QelCurve>();
  QelMathSetOfPointsND map(2);
  return m.f.CreateDraftSurface(neutral, QelMathDirection(0, 0, 1), 5, -1, 2, map, nullptr, nullptr);
}
QelIKvoObject* MakeDirectionalSurface(Maker& m) {
  QelMathSetOfPointsND map(2);
  return m.Inner().CreateDirectionalSurface(m.Any<QelPCurve>(), nullptr, 0, 3, map);
}
QelIKvoObject* MakeSpecSurface(Maker& m) {
  if (m.Choose(2))
    return m.Inner().CreateSpecSurface(new QelSpecBissectorSurfaceDef(m.Any<QelPCurve>(), {}, 30, 3));
  // The casts below check nothing. They rely on AnyEdge giving only QelIntCurve objects, which the
  // table builds from two QelPCurve objects.
  auto* const edge = m.AnyEdge();
  auto* const first = static_cast<QelPCurve*>(edge->GetRefCurve());
  auto* const second = static_cast<QelPCurve*>(edge->GetOtherCurve(first));
  return m.Inner().CreateSpecSurface(
      new QelSpecBissectorSurfaceDef(edge, first, second, m.PartOf(first), 0, 3, 0.5));
}
QelIKvoObject* MakeGenericRuledSurface(Maker& m) {
  const Sections s = Segments();
  return m.Inner().CreateGenericRuledSurface(&s.params, &s.values, &s.firsts, &s.seconds, 0, 3);
}
QelIKvoObject* MakeSweepSegmentSurface(Maker& m) {
  const Sections s = Segments();
  QelSweepSegmentSurfaceCreationData data{&s.params, &s.values, &s.firsts, &s.seconds, 0, 3};
  // Each contact curve is picked first and its surface taken from it, so the two always agree.
  // Separate picks could pair a curve with a surface it doesn't lie on.
  data.ContactOnSupport = m.Any<QelPCurve>();
  data.Support = static_cast<QelPCurve*>(data.ContactOnSupport)->GetSupport();
  data.ContactOnGuide = m.Any<QelPCurve>();
  data.Guide = static_cast<QelPCurve*>(data.ContactOnGuide)->GetSupport();
  data.Spine = m.Any<QelCurve>();
  return m.Inner().CreateSweepSegmentSurface(&data);
}
QelIKvoObject* MakeChamferSurface(Maker& m) {
  const Sections s = Segments();
  QelPCurve *const first = m.Any<QelPCurve>(), *const second = m.Any<QelPCurve>();
  return m.f.CreateChamferSurface(&s.params, &s.values, &s.firsts, &s.seconds, 0, 3, 0,
                                  QelChamferApproxD1D2ToolType, 3, 2, first->GetSupport(),
                                  second->GetSupport(), 1, -1, first, second);
}
QelIKvoObject* MakeCircularSweep(Maker& m) {
  // Has to repeat the two places where Sections puts its sections, because s.params isn't passed
  // on here.
  const double params[] = {0, 20};
  const Sections s = Arcs();
  // Nine of the ten numbers of Arcs: the two ends and the centre. The angle comes last, so the
  // smaller dimension leaves it out.
  QelMathSetOfPointsNDWithVectors arcs(9);
  for (int i = 0; i < 2; ++i) arcs.AddPoint(s.values.GetPoint(i), s.firsts.GetPoint(i));
  return m.Inner().CreateCircularSweep(&arcs, params);
}
QelIKvoObject* MakeGenericFillet(Maker& m) {
  const Sections s = Arcs();
  // 0, 3, 6 and 9 are the indices where the two ends, the centre and the angle begin in a section
  // of Arcs. A change of that layout has to be followed here and in MakeFilletSurface.
  return m.Inner().CreateGenericFillet(&s.params, &s.values, &s.firsts, &s.seconds, 0, 3, 6, 9);
}
QelIKvoObject* MakeFilletSurface(Maker& m) {
  // Both ends of the arc, (0, 0, 5) and (0, 5, 0), lie 5 away from the centre (0, 5, 5), the same
  // 5.0 that the first case below passes on.
  const Sections s = Arcs();
  int orientation = 0;
  QelPCurve *const first = m.Any<QelPCurve>(), *const second = m.Any<QelPCurve>();
  QelSurface *const side1 = first->GetSupport(), *const side2 = second->GetSupport();
  switch (m.Choose(3)) {
    case 0:
      return m.f.CreateFilletSurface(&s.params, &s.values, &s.firsts, &s.seconds, 0, 3, 6, 9, 1, 5.0, side1,
                                     side2, 1, -1, first, second, orientation);
    case 1: {  // around an edge, with laws
      QelCurve* const spine = m.Any<QelCurve>();
      return m.f.CreateBiTangentCircleFilletSurface(
          &s.params, &s.values, &s.firsts, &s.seconds, 0, 3, 6, 9, 1, spine, m.Any<QelCurve>(),
          m.Any<QelLaw>(), m.Any<QelLaw>(), side1, spine, 1, -1, first, spine, orientation);
    }
    default: {
      auto* const third = m.Any<QelPCurve>();
      return m.f.CreateTriTangentFilletSurface(&s.params, &s.values, &s.firsts, &s.seconds, 0, 3, 6, 9, 1,
                                               side1, side2, third->GetSupport(), 1, -1, 1, first, second,
                                               third, orientation);
    }
  }
}

QelIKvoObject* MakeNonLinearTransfoPCurve(Maker& m) {
  auto* const source = m.Any<QelPCurve>();
  return m.Inner().CreateNonLinearTransfoPCurve(source, 0, 0, new QelMathCylindricDeformation2D(50, true),
                                                source->GetSupport());
}
QelIKvoObject* MakeLinearTransfoSurface(Maker& m) {
  QelMathTransformation map(m.Between(0.1, 3), QelMathLine(m.Place(), m.Up()));
  return m.Inner().CreateLinearTransfoSurface(map, m.Any<QelSurface>());
}
QelIKvoObject* MakeNonLinearTransfoSurface(Maker& m) {
  QelMathCylindricDeformationFolded bend(50);
  bend.ComposeLeft(QelMathTransformation(m.Up()));
  return m.Inner().CreateNonLinearTransfoSurface(bend, m.Any<QelSurface>());
}
QelIKvoObject* MakeProcSurface(Maker& m) {
  auto* const surface = m.Any<QelSurface>();
  // The first corner is below the second in both directions, so the limits are never empty or
  // reversed. A room from 0 to 80 both ways gives (8, 16) to (64, 72).
  const QelSurLimits limits(m.On(surface, 0.1, 0.2), m.On(surface, 0.8, 0.9));
  return m.Inner().CreateProcSurface(new QelProcSurfaceLinear2D(surface, QelMathTransformation2D(), limits));
}

using Make = QelIKvoObject* (*)(Maker& m);
// The position of a row is the kind that Make takes. A row that picks from the model belongs below
// the rows that make what it needs, such as the helix below the linear law. Lambdas without
// captures convert to plain function pointers, so they can stand beside the named makers.
constexpr Make kKinds[] = {
    // Laws
    [](Maker& m) -> QelIKvoObject* { return m.f.CreateConstantLaw(0, 7, m.Between(3, 6)); },
    [](Maker& m) -> QelIKvoObject* { return m.Law(m.Between(3, 6)); },
    [](Maker& m) -> QelIKvoObject* { return m.f.CreateSTypeLaw(0, 3, 1, 7, m.Between(4, 6), 2); },
    [](Maker& m) -> QelIKvoObject* {
      const double params[] = {0, 3, 7}, values[] = {3, m.Between(4, 6), 5};
      return m.f.CreateSplineLaw(3, params, values);
    },
    [](Maker& m) -> QelIKvoObject* {
      const double params[] = {0, 7};
      const QelMathTrigonometricX wave(1, 2, m.Between(4, 6), 0.3);
      const QelMathFunctionX* functions[] = {&wave};
      return m.f.CreateCompositeLaw(1, params, functions);
    },

    // Points and curves in space
    [](Maker& m) -> QelIKvoObject* {
      const QelMathPoint place = m.Place();
      return m.f.CreateCartesianPoint(place[0], place[1], place[2]);
    },
    [](Maker& m) -> QelIKvoObject* { return m.f.CreateLine(QelMathO, QelMathO + m.Up()); },
    [](Maker& m) -> QelIKvoObject* {
      // The end is at least 1 and so lies past the start of 0.5, which leaves no empty arc. The
      // cylinder, cone and sphere below keep the same rule.
      return m.f.CreateCircle(m.Between(5, 20), m.Plane(), 0.5, m.Between(1, 5));
    },
    [](Maker& m) -> QelIKvoObject* {
      // The two ranges don't overlap, so the first radius is always the greater one.
      return m.f.CreateEllipse(m.Between(25, 45), m.Between(5, 20), m.Plane(), 0, 3);
    },
    &MakeHelix,
    [](Maker& m) -> QelIKvoObject* { return m.Spline(0); },
    &MakeNurbsCurve,
    &MakeForeignCurve,
    &MakeProcCurve,
    [](Maker& m) -> QelIKvoObject* {
      auto* const curve = m.Any<QelCurve>();
      QelCrvParam param;
      param.SetParam(m.Between(0, 1), curve->GetLimits());
      return m.f.CreatePointOnCurve(param, curve);
    },

    // Surfaces that stand on nothing, or on curves
    [](Maker& m) -> QelIKvoObject* {
      QelPlane* const plane = m.f.CreatePlane(m.Plane());
      // Two planes in three get limits of their own; the others keep those they were made with.
      if (m.Choose(3)) plane->SetLimits(QelSurLimits(-20, -15, 30, 25, plane->GetParamReference()));
      return plane;
    },
    [](Maker& m) -> QelIKvoObject* {
      return m.f.CreateCylinder(m.Axis(), m.Between(5, 15), 0, 20, 0.5, m.Between(1, 6));
    },
    [](Maker& m) -> QelIKvoObject* { return m.f.CreateCone(m.Axis(), 10, 0.7, 0.5, m.Between(1, 6), 0, 20); },
    [](Maker& m) -> QelIKvoObject* {
      return m.f.CreateSphere(m.Axis(), m.Between(5, 15), 0.5, m.Between(1, 6), -0.5, 1);
    },
    [](Maker& m) -> QelIKvoObject* {
      // The ring's radius is at least 20 and the tube's at most 9, so the tube never reaches the
      // axis.
      return m.f.CreateTorus(m.Axis(), m.Between(20, 30), 0.5, 3, m.Between(5, 9), -1, 1.5);
    },
    &MakeNurbsSurface,
    [](Maker& m) -> QelIKvoObject* {
      return m.f.CreateForeignSurface(new TestBowlData(m.Plane(), m.Between(30, 90)));
    },
    [](Maker& m) -> QelIKvoObject* {
      return m.f.CreateTabulatedCylinder(m.Any<QelCurve>(), QelMathDirection(m.Up()), -5, 15);
    },
    [](Maker& m) -> QelIKvoObject* {
      // The axis stands well to the side, because a curve that crosses its axis gives a degenerate
      // surface. An ellipse made above reaches x = 55 at most: a centre up to 10 and a radius up
      // to 45.
      const QelMathAxis axis(QelMathPoint(90, m.Number(), 0), {0, 0, 1}, {1, 0, 0}, {0, 1, 0});
      return m.f.CreateRevolutionSurface(m.Any<QelCurve>(), axis, 0.5, 2);
    },
    &MakeRuledSurface,
    &MakeDraftSurface,
    [](Maker& m) -> QelIKvoObject* { return m.Inner().CreateSweepSurface(m.Any<QelNurbsSurface>()); },
    &MakeGenericRuledSurface,
    &MakeGenericFillet,
    &MakeCircularSweep,

    // On surfaces
    [](Maker& m) -> QelIKvoObject* {
      auto* const surface = m.Any<QelSurface>();
      return m.f.CreatePointOnSurface(m.AnywhereOn(surface), surface);
    },
    [](Maker& m) -> QelIKvoObject* {
      auto* const support = m.Any<QelSurface>();
      return m.f.CreatePLine(m.On(support, 0.1, m.Between(0.1, 0.9)), m.AnywhereOn(support), support);
    },
    [](Maker& m) -> QelIKvoObject* {
      auto* const support = m.Any<QelSurface>();
      // The circle sits in the middle of the room with a radius of at most 0.4 of the shorter
      // side, so it gets no further than 0.9 of that side.
      return m.f.CreatePCircle(m.Between(0.1, 0.4) * m.SizeOf(support), m.On(support, 0.5, 0.5), 0.5, 3,
                               support);
    },
    [](Maker& m) -> QelIKvoObject* {
      auto* const support = m.Any<QelSurface>();
      const double size = m.SizeOf(support);
      return m.f.CreatePEllipse(0.4 * size, 0.2 * size, 0.6, m.On(support, 0.5, 0.5), 0.5, 3, support);
    },
    [](Maker& m) -> QelIKvoObject* {
      auto* const support = m.Any<QelSurface>();
      const double size = m.SizeOf(support), limits[] = {-0.2 * size, 0.3 * size};
      return m.f.CreatePParabola(m.AxisOn(support), 0.3 * size, limits, support);
    },
    [](Maker& m) -> QelIKvoObject* {
      auto* const support = m.Any<QelSurface>();
      // Unlike the parabola's, these limits aren't multiplied by the size; only the two half axes
      // carry the scale.
      const double size = m.SizeOf(support), limits[] = {-0.5, 0.6};
      return m.f.CreatePHyperbola(m.AxisOn(support), 0.2 * size, 0.1 * size, limits, support);
    },
    &MakePNurbs,
    &MakePSpline,
    &MakePCurveEquation,
    &MakeForeignPCurve,
    [](Maker& m) -> QelIKvoObject* {
      auto* const reference = m.Any<QelPCurve>();
      return m.f.CreateTrimmedPCurve(reference->GetSupport(), reference, m.PartOf(reference));
    },
    &MakeNonLinearTransfoPCurve,

    // Edges and vertices
    [](Maker& m) -> QelIKvoObject* {
      QelPCurve *const first = m.Any<QelPCurve>(), *const second = m.Any<QelPCurve>();
      return first == second ? nullptr : m.f.CreateIntCurve(first, second);
    },
    &MakeSimCurve,
    &MakeMergedCurve,
    [](Maker& m) -> QelIKvoObject* {
      // Any passes over contact curves, so the result is never picked as a part of something else.
      auto* const edge = m.AnyEdge();
      return m.Inner().CreateContactCurve(edge, static_cast<QelPCurve*>(edge->GetRefCurve())->GetSupport());
    },
    &MakePointOnEdgeCurve,
    &MakeMacroPoint,

    // Surfaces on surfaces
    [](Maker& m) -> QelIKvoObject* {
      auto* const reference = m.Any<QelSurface>();
      // The offset is at most 2, below the least radius of 5 of the cylinders and spheres above,
      // so it can't turn one of them inside out.
      return m.Inner().CreateProcOffsetSurface(m.Between(0.5, 2), reference, reference->GetLimits());
    },
    [](Maker& m) -> QelIKvoObject* {
      auto* const reference = m.Any<QelSurface>();
      return m.f.CreateOffsetSurface(m.Between(0.5, 2), reference, reference->GetLimits());
    },
    &MakeLinearTransfoSurface,
    &MakeNonLinearTransfoSurface,
    &MakeProcSurface,
    &MakeDirectionalSurface,
    &MakeSpecSurface,
    &MakeSweepSegmentSurface,
    &MakeChamferSurface,
    &MakeFilletSurface,
};

}  // namespace

// Counted from the table, so a new row is included without further changes. Valid kinds run from 0
// to this number less one.
std::size_t QelTestParts::GetNumberOfKinds() { return std::size(kKinds); }

// kind isn't checked and has to be below GetNumberOfKinds. Null means that the model lacked a part
// or that a maker refused its picks, while a QelError goes on to the caller. The method is const,
// yet its draws advance the generator, so equal calls give different objects.
QelIKvoObject* QelTestParts::Make(std::size_t kind, QelGeoFactory& factory) const {
  Maker maker(_random, factory);
  try {
    return kKinds[kind](maker);
  } catch (const NothingToStandOn&) {
    return nullptr;
  }
}

// What an unlucky choice can't give, another one can.
void QelTestParts::Fill(QelGeoFactory& factory) const {
  for (std::size_t kind = 0; kind < GetNumberOfKinds(); ++kind) {
    // The first object that isn't null ends the tries. A kind that fails 20 times is passed over
    // in silence, so a caller can't count on every kind being in the model.
    for (int tries = 0; tries < 20; ++tries) {
      try {
        // Make has already turned NothingToStandOn into null, so the handler is there for errors
        // of the library, which use up a try just as null does.
        if (Make(kind, factory)) break;
      } catch (const QelError&) {
      }
    }
  }
}
