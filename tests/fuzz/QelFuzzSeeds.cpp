/*
 * Builds small models from fixed data and lists them in a table, with a name and the first stream
 * version that can hold each. A fill function creates objects through the factory of the model it
 * is given and returns nothing: the results stay in the model, while local point sets and arrays
 * just feed the calls. Supports are usually made first, because a curve or surface is passed to
 * what lies on it. Some kinds come from the protected interface of the same factory.
 * QelDeclareFuzzTypes has to run before a model is saved or loaded; QelGetFuzzSeeds hands out the
 * table.
 */
#include "fuzz/QelFuzzSeeds.h"

#include <array>
#include <numbers>
#include <random>

#include "library/QelGeometricObjectsKvo.m/Services/QelKvoDebugImpl.h"
#include "library/QelTestForeignData.h"
#include "library/QelTestParts.h"
#include "platform/functions/QelMathFractionX.h"
#include "platform/functions/QelMathPolynomX.h"
#include "platform/functions/QelMathTrigonometricX.h"
#include "platform/interfaces/QelGeometricObjects.h"
#include "platform/mathematics/QelMathAxis.h"
#include "platform/mathematics/QelMathAxis2D.h"
#include "platform/mathematics/QelMathConicDeformation.h"
#include "platform/mathematics/QelMathCylindricDeformation2D.h"
#include "platform/mathematics/QelMathDirection.h"
#include "platform/mathematics/QelMathGridOfPoints.h"
#include "platform/mathematics/QelMathLine.h"
#include "platform/mathematics/QelMathPlane.h"
#include "platform/mathematics/QelMathSetOfPoints.h"
#include "platform/mathematics/QelMathSetOfPointsND.h"
#include "platform/mathematics/QelTolerance.h"
#include "platform/objects/QelCrvLimits.h"
#include "platform/objects/QelCrvParam.h"
#include "platform/objects/QelKnotVector.h"
#include "platform/objects/QelParameterizationOption.h"
#include "platform/objects/QelSurLimits.h"
#include "platform/objects/QelSurParam.h"

// For a new kind of object add one line to the table: a model with all that its record can hold.

namespace {

// The cylinder is a half one of radius 10 between the heights 0 and 20, and three offsets refer to
// it. The procedural offset has to exist before the last call, which takes it where the call
// before takes limits. Both of these carry the same distance, 2.
void FillOffsets(QelStreamTestModel& model) {
  QelGeoFactory& factory = model.GetFactory();
  QelSurface* const cylinder = factory.CreateCylinder(QelMathAxis(), 10, 0, 20, 0, std::numbers::pi);
  auto& creator = *QelGeoFactoryProtected::GetFactoryProtectedInterface(&factory);
  QelSurface* const offset = creator.CreateProcOffsetSurface(2, cylinder, {});
  factory.CreateOffsetSurface(3, cylinder, cylinder->GetLimits());
  factory.CreateOffsetSurface(2, cylinder, offset);
}

// The points get their display state after they are made, one shown and one coloured, so their
// records differ in more than the coordinates.
void FillPoints(QelStreamTestModel& model) {
  model.CreatePoint(1, 2, 3).Show();
  model.CreatePoint(4, 5, 6).PutColor(1, 2, 3);
}

// The second user holds both the point and the first user, so the point is reached in two ways.
// Protect gets an object that is already among its links.
void FillUsers(QelStreamTestModel& model) {
  auto& point = model.CreatePoint(1, 2, 3);
  auto& user = model.CreateUser({&point}, {1.0, 2.0, 3.0});
  model.CreateUser({&point, &user}).Protect(user.GetInterface());
}

// The plane lies off the origin and is spanned by y and z. Without angles the circle is whole;
// with 0.5 and pi it is an arc, whose limits differ from a full turn.
void FillConics(QelStreamTestModel& model) {
  const QelMathPlane plane(QelMathPoint(1, 2, 3), QelMathVector(0, 1, 0), QelMathVector(0, 0, 1));
  model.GetFactory().CreateCircle(10, plane);
  model.GetFactory().CreateCircle(10, plane, 0.5, std::numbers::pi);
  model.GetFactory().CreateEllipse(10, 5, plane, 0.5, std::numbers::pi);
}

// One plane carries all four curves. The circle and the ellipse go from 0.5 to pi, the parabola
// and the hyperbola from -1 to 2, so the open curves run across parameter 0 instead of starting
// there.
void FillPConics(QelStreamTestModel& model) {
  QelGeoFactory& factory = model.GetFactory();
  QelPlane* const plane = factory.CreatePlane(QelMathPlane());
  factory.CreatePCircle(4, QelSurParam(2, 3, nullptr), 0.5, std::numbers::pi, plane);
  factory.CreatePEllipse(7, 4, 0.6, QelSurParam(2, 3, nullptr), 0.5, std::numbers::pi, plane);
  const double limits[] = {-1, 2};
  factory.CreatePParabola(QelMathAxis2D(), 4, limits, plane);
  factory.CreatePHyperbola(QelMathAxis2D(), 4, 3, limits, plane);
}

void FillPCurveEquations(QelStreamTestModel& model) {
  QelGeoFactory& factory = model.GetFactory();
  const double coefficients[] = {-1, 1};
  // Both polynomials read the same array: the one of degree 0 takes just the first number and is
  // the constant -1, the one of degree 1 takes both. The fraction gets their addresses, so they
  // are named locals that live until the curve is made.
  const QelMathPolynomX numerator(0, coefficients), denominator(1, coefficients);
  const QelMathFractionX fraction(&numerator, &denominator, QelGetDefaultTolerance());
  factory.CreatePCurveEquation(&fraction, &denominator, 0, 1, 0, 1, factory.CreatePlane(QelMathPlane()));
}

// Two curves refer to a third one on the same plane, so their records hold a link to a curve
// besides the one to a surface.
void FillReferringPCurves(QelStreamTestModel& model) {
  QelGeoFactory& factory = model.GetFactory();
  QelPlane* const plane = factory.CreatePlane(QelMathPlane());
  QelPCurve* const circle =
      factory.CreatePCircle(4, QelSurParam(2, 3, nullptr), 0.5, std::numbers::pi, plane);
  QelGeoFactoryProtected::GetFactoryProtectedInterface(&factory)->CreateNonLinearTransfoPCurve(
      circle, 1, 2, new QelMathCylindricDeformation2D(3, true), plane);
  factory.CreateTrimmedPCurve(plane, circle, {3, 5, circle->GetParamReference()});
}

void FillSplines(QelStreamTestModel& model) {
  QelMathSetOfPointsND points(3);
  const double coordinates[][3] = {{0, 0, 0}, {1, 1, 0}, {2, 0, 1}, {3, 1, 1}};
  for (const auto& point : coordinates) points.AddPoint(point);
  // One parameter for each of the four points, rising in uneven steps of 1, 1.5 and 0.5. The array
  // is passed without a count of its own, so a further point needs a further parameter.
  const double parameters[] = {0, 1, 2.5, 3};
  model.GetFactory().CreateSplineCurve(&points, 0, 1, 2, parameters);
}

// One of each kind, over the same curve.
void FillProceduralCurves(QelStreamTestModel& model) {
  QelCurve* const ellipse = model.GetFactory().CreateEllipse(10, 5, QelMathPlane());
  const QelMathVector z(0, 0, 1);
  auto& factory = *QelGeoFactoryProtected::GetFactoryProtectedInterface(&model.GetFactory());
  // The curve is described by a definition made with new and handed to CreateProcCurve; no delete
  // follows here. A further kind can be added in the same way.
  factory.CreateProcCurve(new QelProcOffsetTabProfileDef(ellipse, z, 2, 0, 1));
  factory.CreateProcCurve(new QelProcOffsetRevolProfileDef(ellipse, QelMathAxis(), z, 2, 0, 1));
  factory.CreateProcCurve(new QelProcLinearTransfoDef(ellipse, QelMathTransformation(z)));
}

void FillLinesAlongCurves(QelStreamTestModel& model) {
  QelGeoFactory& factory = model.GetFactory();
  QelSurface* const plane = factory.CreatePlane(QelMathPlane());
  // The base of both surfaces below. It goes from (1, 2) to (7, 5) on the plane, so it is about
  // 6.7 long, the root of 36 + 9.
  QelPCurve* const contact = factory.CreatePLine({1, 2, nullptr}, {7, 5, nullptr}, plane);
  // Stays empty: no pair is added before it is passed.
  QelMathSetOfPointsND map(2);
  auto& creator = *QelGeoFactoryProtected::GetFactoryProtectedInterface(&factory);
  creator.CreateDirectionalSurface(contact, nullptr, 0, 3, map);
  creator.CreateSpecSurface(new QelSpecBissectorSurfaceDef(contact, {}, 30, 3));
}

// Rectangles between two planes.
void FillSweptSegments(QelStreamTestModel& model) {
  QelGeoFactory& factory = model.GetFactory();
  // A row of ends holds the two end points of a segment, three numbers each, and a row of tangents
  // their derivatives. At u = 4 the segment goes from (4, 0, 0) to (4, 3, 0). Both ends move by 4
  // in x while u grows by 4, so the derivative is exactly (1, 0, 0).
  QelMathSetOfPointsND params(1), ends(6), tangents(6);
  const double tangent[] = {1, 0, 0, 1, 0, 0};
  // The list holds integers but u is a double, so &u is the address of a double, as AddPoint
  // needs.
  for (const double u : {0, 4}) {
    const double segment[] = {u, 0, 0, u, 3, 0};
    params.AddPoint(&u);
    ends.AddPoint(segment);
    tangents.AddPoint(tangent);
  }
  // The struct takes the addresses of the sets, so they must live until the surface is made. The
  // supports and contact curves are filled in later because they need the plane.
  QelSweepSegmentSurfaceCreationData data{&params, &ends, &tangents, &tangents, 0, 3};
  QelSurface* const plane = factory.CreatePlane(QelMathPlane());
  data.Support = data.Guide = plane;
  data.ContactOnSupport = data.ContactOnGuide = factory.CreatePLine({1, 2, nullptr}, {7, 5, nullptr}, plane);
  data.Spine = factory.CreateLine(QelMathPoint(1, 2, 3), QelMathPoint(4, 5, 7));
  QelGeoFactoryProtected::GetFactoryProtectedInterface(&factory)->CreateSweepSegmentSurface(&data);
  // Uses the same rows and the same contact line again, now as single arguments, so a change to
  // the sets affects both surfaces.
  factory.CreateChamferSurface(&params, &ends, &tangents, &tangents, 0, 3, 0, QelChamferApproxD1D2ToolType, 3,
                               2, plane, plane, 1, -1, data.ContactOnSupport, data.ContactOnGuide);
}

void FillSweptSurfaces(QelStreamTestModel& model) {
  QelGeoFactory& factory = model.GetFactory();
  QelCurve* const ellipse = factory.CreateEllipse(10, 5, QelMathPlane());
  factory.CreateTabulatedCylinder(ellipse, QelMathDirection(0, 0, 1), -2, 3);
  // The axis stands at x = 30 while the ellipse reaches no farther than 10 from the origin, so the
  // revolved profile doesn't meet its axis.
  const QelMathAxis axis(QelMathPoint(30, 0, 0), {0, 0, 1}, {1, 0, 0}, {0, 1, 0});
  factory.CreateRevolutionSurface(ellipse, axis, 0.5, 2);
  factory.CreateRuledSurface(ellipse, QelMathDirection(0, 0, 1), 5, -2, 3, nullptr, nullptr);
  // Three sections at the uneven parameters 2, 5 and 9, with six numbers each. The same set is
  // passed three times below, so a new row has to suit all three uses.
  QelMathSetOfPointsND params(1), lines(6);
  for (const double u : {2, 5, 9}) {
    const double line[] = {u, 0, u, 3, u, 1};
    params.AddPoint(&u);
    lines.AddPoint(line);
  }
  QelGeoFactoryProtected::GetFactoryProtectedInterface(&factory)->CreateGenericRuledSurface(
      &params, &lines, &lines, &lines, 0, 3);
}

void FillFillets(QelStreamTestModel& model) {
  // A section is three points and one more number. In the first, (0, 5, 0) and (0, 0, 5) are both
  // 5 away from (0, 5, 5), which gives an arc of radius 5 about the third point. The second is the
  // same arc moved to x = 2. As x grows by 2 while the parameter goes from 0 to 2, d1 is (1, 0, 0)
  // for each point and 0 for the last number, and the second derivatives in d2 are zero.
  const double params[] = {0, 2}, d1[] = {1, 0, 0, 1, 0, 0, 1, 0, 0, 0}, d2[10] = {},
               sections[][10] = {{0, 5, 0, 0, 0, 5, 0, 5, 5, 1.5}, {2, 5, 0, 2, 0, 5, 2, 5, 5, 1.5}};
  // The first set has one number in a row, the parameter, and the others have ten. Row i must
  // belong to the same section in all four, so one loop fills them together.
  QelMathSetOfPointsND sets[] = {QelMathSetOfPointsND(1), QelMathSetOfPointsND(10), QelMathSetOfPointsND(10),
                                 QelMathSetOfPointsND(10)};
  for (int i = 0; i < 2; ++i) {
    sets[0].AddPoint(&params[i]);
    sets[1].AddPoint(sections[i]);
    sets[2].AddPoint(d1);
    sets[3].AddPoint(d2);
  }
  QelGeoFactory& factory = model.GetFactory();
  auto& creator = *QelGeoFactoryProtected::GetFactoryProtectedInterface(&factory);
  creator.CreateGenericFillet(&sets[0], &sets[1], &sets[2], &sets[3], 0, 3, 6, 9);

  // Between a plane and an edge, with laws.
  QelPlane* const plane = factory.CreatePlane(QelMathPlane());
  // Goes through (0, 5, 0) and (2, 5, 0), the first points of the two sections, so it is the track
  // of the fillet on that side. The corner below is its start, given by the plane coordinates (0,
  // 5).
  QelCurve* const line = factory.CreateLine(QelMathPoint(0, 5, 0), QelMathPoint(2, 5, 0));
  QelLaw* const law = factory.CreateLinearLaw(0, 5, 2, 7);
  QelPoint* const corner = factory.CreatePointOnSurface(plane->CreateParam(0, 5), plane);
  int orientation = 0;
  factory.CreateBiTangentCircleFilletSurface(&sets[0], &sets[1], &sets[2], &sets[3], 0, 3, 6, 9, 1, line,
                                             line, law, law, plane, line, 1, -1, corner, line, orientation);
  // A ball at rest in a corner, whose border the fillet keeps.
  const double ends[][10] = {{0, 0, -5, -4, 0, -3, 0, 0, 0, 1}, {0, 0, -5, 0, -3, -4, 0, 0, 0, 1}},
               travel[][10] = {{0, 0, 0, 4, -25, 3}, {0, 0, 0, 16, 0, 0}};
  // Both arcs have their centre at the origin and start at (0, 0, -5). Just the second point
  // moves, from (-4, 0, -3) to (0, -3, -4), and stays 5 from the centre, as 16 + 9 = 25. The rows
  // of travel give six numbers and the language sets the other four to zero, so the third point
  // and the last number stand still.
  QelMathSetOfPointsND arcs(10), travels(10);
  for (int i = 0; i < 2; ++i) {
    arcs.AddPoint(ends[i]);
    travels.AddPoint(travel[i]);
  }
  // The parameters come from sets[0] again, so arcs and travels must have two rows as well. The
  // 5.0 equals the radius of the arcs.
  factory.CreateFilletSurface(&sets[0], &arcs, &travels, &travels, 0, 3, 6, 9, QelFilletDegenerated1, 5.0,
                              plane, plane, 1, 1, corner, corner, orientation);

  // A set with vectors takes a point and its derivative in one call. With dimension 9 it reads the
  // three points of a section and leaves out the tenth number.
  QelMathSetOfPointsNDWithVectors swept(9);
  for (const auto& section : sections) swept.AddPoint(section, d1);
  creator.CreateCircularSweep(&swept, params);
}

// Rational, with an arc added in front.
void FillNurbs(QelStreamTestModel& model) {
  // The counts depend on each other: with degree 2 and multiplicities 3 + 1 + 3 = 7 there must be
  // 7 - 2 - 1 = 4 poles and as many weights. One more inner knot of multiplicity 1 needs one more
  // of both.
  const double knots[] = {0, 1, 2}, weights[] = {1, 0.5, 2, 1};
  const int multiplicities[] = {3, 1, 3};
  QelMathSetOfPoints poles(4);
  for (int i = 0; i < 4; ++i) poles.SetPoint(QelMathPoint(i, i * i, 1), i);
  const QelKnotVector vector(2, false, 3, knots, multiplicities, 1);
  model.GetFactory().CreateNurbsCurve(vector, 1, poles, weights, QelKeepKnots);
}

void FillPNurbs(QelStreamTestModel& model) {
  // uv is flat, two numbers for a pole: (0, 0), (1, 1), (2, 0), (3, 1). The knots ask for four
  // poles, so it must hold eight numbers.
  const double knots[] = {0, 1, 2}, weights[] = {1, 0.5, 2, 1}, uv[] = {0, 0, 1, 1, 2, 0, 3, 1};
  const int multiplicities[] = {3, 1, 3};
  QelKnotVector vector(2, false, 3, knots, multiplicities, 1);
  QelGeoFactory& factory = model.GetFactory();
  factory.CreatePNurbs(vector, 1, uv, weights, factory.CreatePlane(QelMathPlane()), QelKeepKnots, 0);
}

// Rational, closed in one direction, with a patch added behind in the other. A sweep holds a copy. Then one
// more patch is added, and the record holds those that were there.
void FillNurbsSurfaces(QelStreamTestModel& model) {
  // Fifteen weights for 3 by 5 poles. In the closed direction the last knot repeats the first and
  // isn't counted, so there are 1 + 1 + 1 = 3. In the open one 3 + 1 + 1 + 3 = 8, less the degree
  // 2 and 1, gives 5.
  const double knots[] = {0, 1, 2, 3}, weights[] = {1, 0.5, 2, 1, 1, 0.5, 2, 1, 3, 0.5, 3, 1, 2, 4, 1};
  const int closed[] = {1, 1, 1, 1}, open[] = {3, 1, 1, 3};
  const QelKnotVector u(2, true, 4, knots, closed);
  QelKnotVector v(2, false, 4, knots, open);
  // Has to happen before v is passed on to the surface, which is why v isn't const as u is.
  v.SetRightIndexOffset(1);
  QelMathGridOfPoints poles(3, 5);
  // i * i - 2 gives -2, -1 and 2, and i == 1 counts as 1 in the middle row and as 0 in the others.
  // So for a fixed j the poles are the triangle (-2, 0), (-1, 1), (2, 0) at height j.
  for (int i = 0; i < 3; ++i)
    for (int j = 0; j < 5; ++j) poles.SetPoint(i * i - 2, i == 1, j, i, j);
  QelNurbsSurface* const surface =
      model.GetFactory().CreateNurbsSurface(u, v, 1, poles, weights, QelKeepKnots, 0);
  // Must come before Extrapol, so that it takes the surface with five columns of poles. Made
  // later, it would hold the longer one.
  QelGeoFactoryProtected::GetFactoryProtectedInterface(&model.GetFactory())->CreateSweepSurface(surface);

  // One knot more in the open direction: 3 + 1 + 1 + 1 + 3 = 9, less 3, gives 6 columns and so 18
  // weights. The closed direction keeps u and its three rows.
  const double longer[] = {0, 1, 2, 3, 4};
  const int longerOpen[] = {3, 1, 1, 1, 3};
  QelMathGridOfPoints more(3, 6);
  for (int i = 0; i < 3; ++i)
    for (int j = 0; j < 6; ++j) more.SetPoint(i * i - 2, i == 1, j, i, j);
  const std::vector<double> moreWeights(18, 1.5);
  surface->Extrapol(u, QelKnotVector(2, false, 5, longer, longerOpen), 1, more, moreWeights.data());
}

void FillPSplines(QelStreamTestModel& model) {
  // A row is a point and its tangent, two numbers each, so row + 2 is the address of the vector.
  // The first row is the point (0, 1) with the tangent (2, 3).
  const double data[][4] = {{0, 1, 2, 3}, {1, 3, 1, 2}, {2, 2, 2, 1}}, params[] = {0, 1, 2.5};
  QelMathSetOfPointsNDWithVectors points(2);
  for (const auto& row : data) points.AddPoint(row, row + 2);
  QelGeoFactory& factory = model.GetFactory();
  factory.CreatePSpline(&points, params, factory.CreatePlane(QelMathPlane()));
}

// Saved together with what they lie on.
void FillPointsOnSupports(QelStreamTestModel& model) {
  QelGeoFactory& factory = model.GetFactory();
  const double coordinates[][3] = {{0, 0, 0}, {1, 1, 0}, {2, 0, 1}}, params[] = {0, 1, 2.5};
  QelMathSetOfPointsND points(3);
  for (const auto& point : coordinates) points.AddPoint(point);
  QelSplineCurve* const spline = factory.CreateSplineCurve(&points, 0, 1, 2, params);
  // 1.5 lies between the parameters 1 and 2.5 of the last two points, so this point is inside an
  // arc of the spline and not on a given point.
  factory.CreatePointOnCurve(spline->CreateParam(1.5), spline);
  factory.CreatePointOnSurface(QelSurParam(2, 3, nullptr), factory.CreatePlane(QelMathPlane()));
}

// One of each kind, over the same plane.
// Lines on two planes, against each other, and a merged curve of both with a curve that it can't tell
// linearly.
void FillEdgeCurves(QelStreamTestModel& model, bool isMerged) {
  QelGeoFactory& factory = model.GetFactory();
  const QelSurParam start(1, 2, nullptr), end(5, 4, nullptr);
  // The two planes are separate objects in the same place, so both lines cover the segment from
  // (1, 2, 0) to (5, 4, 0), in opposite directions.
  QelPLine* const there = factory.CreatePLine(start, end, factory.CreatePlane(QelMathPlane()));
  QelPLine* const back = factory.CreatePLine(end, start, factory.CreatePlane(QelMathPlane()));
  QelIntCurve* const edge = factory.CreateIntCurve(there, back);
  QelCurve* const line = factory.CreateLine(QelMathPoint(1, 2, 0), QelMathPoint(5, 4, 0));
  // The limits are passed by address and must outlive the call. Entry i of the curves, the limits
  // and the signs belong together; back gets -1 because it runs against the other two.
  QelCrvLimits limits[] = {line->GetLimits(), edge->GetLimits(), back->GetLimits()};
  factory.CreateSimCurve({line, edge, back}, {&limits[0], &limits[1], &limits[2]}, {1, 1, -1}, 0);
  // What follows needs streams from version 1003, as the table says, so the seed for older streams
  // stops here.
  if (!isMerged) return;
  edge->SetSharpness(there, back, QelSharpnessSharp, QelSharpnessConvex);
  // The pairs are (0, 0), (1, 1) and (2, 4): equal steps on one side, steps of 1 and 3 on the
  // other. The temporary array lives to the end of its statement, so data() is valid during
  // AddPoint.
  QelMathSetOfPointsND couples(2);
  for (const double t : {0.0, 1.0, 2.0}) couples.AddPoint(std::array{t, t * t}.data());
  factory.CreateMergedCurve(line, {}, edge, {}, couples, 0.5);
}

void FillImagesOfSurfaces(QelStreamTestModel& model) {
  QelPlane* const plane = model.GetFactory().CreatePlane(QelMathPlane());
  auto& factory = *QelGeoFactoryProtected::GetFactoryProtectedInterface(&model.GetFactory());
  QelMathTransformation shift(QelMathVector(1, 2, 3));
  factory.CreateLinearTransfoSurface(shift, plane);
  QelMathConicDeformationFolded cone(0.5);
  // Changes cone itself, so it has to come before the surface is made from it. The same shift is
  // also used alone above.
  cone.ComposeLeft(shift);
  factory.CreateNonLinearTransfoSurface(cone, plane);
  factory.CreateProcSurface(
      new QelProcSurfaceLinear2D(plane, QelMathTransformation2D(), QelSurLimits(0, 0, 3, 4, nullptr)));
}

// Parts of them.
void FillSurfacesOfRevolution(QelStreamTestModel& model) {
  QelGeoFactory& factory = model.GetFactory();
  // The order of the arguments differs: the cylinder takes the heights 0 and 20 before the angles
  // 0.5 and pi, the cone after them.
  factory.CreateCylinder(QelMathAxis(), 10, 0, 20, 0.5, std::numbers::pi);
  factory.CreateCone(QelMathAxis(), 10, 0.7, 0.5, std::numbers::pi, 0, 20);
  factory.CreateSphere(QelMathAxis(), 10, 0.5, std::numbers::pi, -0.5, 1);
  factory.CreateTorus(QelMathAxis(), 10, 0.5, std::numbers::pi, 20, -1, 1.5);
}

// One over each kind of surface.
void FillDrafts(QelStreamTestModel& model) {
  QelGeoFactory& factory = model.GetFactory();
  // The line is 100 long with the direction (0.6, 0, 0.8); the circle and the ellipse are arcs
  // from 0 to 2. Just the curve varies, as the loop passes the same direction, numbers and empty
  // map for all three.
  const QelCurve* const curves[] = {factory.CreateLine({0, 0, 0}, QelMathPoint(60, 0, 80)),
                                    factory.CreateCircle(30, QelMathPlane(), 0, 2),
                                    factory.CreateEllipse(10, 5, QelMathPlane(), 0, 2)};
  QelMathSetOfPointsND map(2);
  for (const QelCurve* const curve : curves)
    factory.CreateDraftSurface(curve, QelMathDirection(0, 0, 1), 5, -1, 2, map, nullptr, nullptr);
}

// Two that hold each other, as only a damaged file can have them, and links to later records.
void FillMacroPoints(QelStreamTestModel& model) {
  const QelIKvoObject* const point = model.GetFactory().CreateCartesianPoint(1, 2, 3);
  // The second can be given the first when it is made, but not the other way round, as the second
  // doesn't exist yet. Need closes the ring afterwards.
  auto& macro = model.CreateUser<QelTestMacroPointKvo>({point->GetImplKvo()});
  auto& other = model.CreateUser<QelTestMacroPointKvo>({&macro});
  macro.Need(other.GetInterface());
}

// An edge between two planes, with a vertex at its start.
void FillVertices(QelStreamTestModel& model) {
  QelGeoFactory& factory = model.GetFactory();
  // Makes a new plane on each call, so the two lines have different supports although their
  // coordinates are equal.
  const auto line = [&] {
    QelPlane* const plane = factory.CreatePlane(QelMathPlane());
    return factory.CreatePLine(QelSurParam(1, 2, nullptr), QelSurParam(4, 6, nullptr), plane);
  };
  // Has the base type because CreatePointOnEdgeCurve takes the array as it is. The casts below
  // hold because both entries come from CreatePLine.
  QelCurve* curves[] = {line(), line()};
  QelCrvParam params[2];
  QelCurve* const edge =
      factory.CreateIntCurve(static_cast<QelPCurve*>(curves[0]), static_cast<QelPCurve*>(curves[1]));
  // outer holds inner and a plain point, so macro points are nested and mixed with another kind.
  QelMacroPoint *const inner = factory.CreateMacroPoint(), *const outer = factory.CreateMacroPoint();
  inner->Append(factory.CreatePointOnEdgeCurve(2, curves, params, edge));
  outer->Append(inner);
  outer->Append(factory.CreateCartesianPoint(1, 2, 3));
}

void FillAttributes(QelStreamTestModel& model) {
  auto& first = model.CreatePoint(1, 2, 3);
  auto& second = model.CreatePoint(4, 5, 6);
  // The three attributes differ just by their id. They sit on the second point and link to the
  // first, so a link goes from an attribute to another object.
  for (const QelKvoAttrId* const id :
       {&QelStreamTestAttribute::GetKnownId(), &QelStreamTestAttribute::GetNeededId(),
        &QelStreamTestAttribute::GetForeignId()}) {
    auto* const attribute = new QelStreamTestAttribute(*id);
    attribute->text = "text";
    attribute->link = first.GetInterface();
    second.PutAttribute(attribute);
    // Gives up the reference from new, once PutAttribute has passed the attribute to the point.
    // Before that call it could destroy the attribute.
    attribute->Release();
  }
}

// A helix driven by one law of each kind, and one that none drives.
void FillLaws(QelStreamTestModel& model) {
  QelGeoFactory& factory = model.GetFactory();
  // The laws and the helix run from 0 to 7. The three parameters make two intervals, and the
  // composite law takes one function for each: wave from 0 to 3, other from 3 to 7.
  const double params[] = {0, 3, 7}, values[] = {3, 5, 4};
  const QelMathTrigonometricX wave(1, 2, 5, 0.3), other(2, 1, 4, 0.7);
  const QelMathFunctionX* functions[] = {&wave, &other};
  QelLaw* const laws[] = {factory.CreateSplineLaw(3, params, values), factory.CreateLinearLaw(0, 0, 7, 9),
                          factory.CreateSTypeLaw(0, 3, 1, 7, 6, 2)};
  factory.CreateCompositeLaw(2, params, functions);
  factory.CreateConstantLaw(0, 7, 5);
  // Both passes create the same helix, and the second then calls Set with the three laws made
  // above. The composite and the constant law drive nothing.
  for (const bool isDriven : {false, true}) {
    QelHelix* const helix =
        factory.CreateHelix(QelMathLine(QelMathO, QelMathVector(0, 0, 1)), {5, 0, 0}, 0, 7, 2, 1, 0.5);
    if (isDriven) helix->Set(QelMathO, {0, 0, 1}, {1, 0, 0}, 1, 1, 1, laws[0], laws[1], laws[2], 0, 1);
  }
}

// Geometry of another software, on each other.
void FillForeign(QelStreamTestModel& model) {
  QelGeoFactory& factory = model.GetFactory();
  auto* const circle = new TestCircleData(QelMathPlane(), 5);
  // Links the foreign data to a line of the factory before the data is handed over.
  circle->Need(factory.CreateLine(QelMathPoint(1, 2, 3), QelMathPoint(4, 5, 7)));
  factory.CreateForeignCurve(circle);
  QelSurface* const bowl = factory.CreateForeignSurface(new TestBowlData(QelMathPlane(), 20));
  factory.CreateForeignPCurve(new TestWaveData, bowl);
}

// One object of each class, most of them on others.
void FillPart(QelStreamTestModel& model) {
  // A fixed start value makes the generator give the same sequence in each run, so the drawn
  // numbers don't vary between runs.
  std::mt19937 random(1);
  QelGeoFactory& factory = model.GetFactory();
  QelTestParts(random).Fill(factory);
  // Next with a null start finds the first contact curve, so one is taken out. If Fill ever made a
  // second, it would stay.
  factory.Remove(factory.Next(nullptr, QelContactCurve::TypeCode), 0);  // no file can hold it
}

// The writer names an image by seed and version, as in offsets-1002, so two entries of the same
// name would overwrite each other. Without a number an entry starts at 1000. The number counts for
// the whole model: one object that needs a newer stream raises it for the seed. Lambdas without
// captures turn into the plain function pointers that fill expects.
constexpr QelFuzzSeed kSeeds[] = {
    {"empty", [](QelStreamTestModel&) {}},
    {"points", &FillPoints},
    {"users", &FillUsers},
    {"macro-points", &FillMacroPoints},
    {"vertices", &FillVertices},
    {"attributes", &FillAttributes},

    {"offsets", &FillOffsets, 1002},

    {"cartesian-point", [](QelStreamTestModel& model) { model.GetFactory().CreateCartesianPoint(1, 2, 3); }},

    {"line",
     [](QelStreamTestModel& model) {
       model.GetFactory().CreateLine(QelMathPoint(1, 2, 3), QelMathPoint(4, 5, 7));
     }},

    {"nurbs-surface", &FillNurbsSurfaces},

    {"conics", &FillConics},

    {"p-conics", &FillPConics},

    {"p-curve-equations", &FillPCurveEquations},

    {"referring-p-curves", &FillReferringPCurves, 1012},

    {"spline-curve", &FillSplines},

    {"nurbs-curve", &FillNurbs},

    {"p-nurbs", &FillPNurbs},

    {"p-splines", &FillPSplines},

    {"procedural-curves", &FillProceduralCurves, 1007},

    {"swept-surfaces", &FillSweptSurfaces},

    {"lines-along-curves", &FillLinesAlongCurves, 1007},

    {"swept-segments", &FillSweptSegments, 1012},

    {"fillets", &FillFillets, 1008},

    {"points-on-supports", &FillPointsOnSupports},

    {"edge-curves", [](QelStreamTestModel& model) { FillEdgeCurves(model, false); }},

    {"merged-curves", [](QelStreamTestModel& model) { FillEdgeCurves(model, true); }, 1003},

    {"images-of-surfaces", &FillImagesOfSurfaces, 1010},

    {"surfaces-of-revolution", &FillSurfacesOfRevolution},

    {"drafts", &FillDrafts, 1002},

    {"laws", &FillLaws, 1007},

    {"foreign-geometry", &FillForeign},

    {"part", &FillPart, 1012},

};

}  // namespace

// The table has static storage, so the span stays valid for the whole run.
std::span<const QelFuzzSeed> QelGetFuzzSeeds() { return kSeeds; }

// The writer calls this once, ahead of its loop over the seeds. Another program that uses the
// seeds has to do the same.
void QelDeclareFuzzTypes() {
  QelKvoDebugImpl_INIT();
  QelDeclareStreamTestTypes();
  QelDeclareStreamStandIns();
}
