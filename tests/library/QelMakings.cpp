/*
 * Builds the tables of recipes from which geometry objects of the platform are made, with the
 * changes that can follow on them. A recipe is a name, a row of numbers, a function that reads the
 * row by index and calls the factory, and a list of changes; a change has its own name, row and
 * function, which gets the finished object. Many pointers reach the factory through the row's
 * Link, and alternatives through its Choice, so the row takes part in what a call receives. The
 * helpers at the top make the planes, curves and laws that other objects stand on, or cut a row
 * into points, axes, limits and maps, and the indices they read must fit the row. QelGetMakings
 * joins the lists by family once; foreign data and the contact curve have a table of their own.
 */
#include "library/QelMakings.h"

#include <algorithm>
#include <cctype>
#include <functional>
#include <memory>
#include <new>

#include "library/QelTestForeignData.h"
#include "platform/functions/QelMathPolynomX.h"
#include "platform/functions/QelMathTrigonometricX.h"
#include "platform/interfaces/QelCartesianPoint.h"
#include "platform/interfaces/QelChamferSurface.h"
#include "platform/interfaces/QelCircle.h"
#include "platform/interfaces/QelCircularSweep.h"
#include "platform/interfaces/QelCompositeLaw.h"
#include "platform/interfaces/QelCone.h"
#include "platform/interfaces/QelConstantLaw.h"
#include "platform/interfaces/QelContactCurve.h"
#include "platform/interfaces/QelCylinder.h"
#include "platform/interfaces/QelDirectionalSurface.h"
#include "platform/interfaces/QelDraftSurface.h"
#include "platform/interfaces/QelDraftSurfaceCreationData.h"
#include "platform/interfaces/QelEllipse.h"
#include "platform/interfaces/QelFilletSurface.h"
#include "platform/interfaces/QelGenericFillet.h"
#include "platform/interfaces/QelGenericRuledSurface.h"
#include "platform/interfaces/QelGeometryCodes.h"
#include "platform/interfaces/QelHelix.h"
#include "platform/interfaces/QelIForeignCurve.h"
#include "platform/interfaces/QelIForeignPCurve.h"
#include "platform/interfaces/QelIForeignSurface.h"
#include "platform/interfaces/QelIntCurve.h"
#include "platform/interfaces/QelLine.h"
#include "platform/interfaces/QelLinearLaw.h"
#include "platform/interfaces/QelLinearTransfoSurface.h"
#include "platform/interfaces/QelMacroPoint.h"
#include "platform/interfaces/QelMergedCurve.h"
#include "platform/interfaces/QelNonLinearTransfoPCurve.h"
#include "platform/interfaces/QelNonLinearTransfoSurface.h"
#include "platform/interfaces/QelNurbsCurve.h"
#include "platform/interfaces/QelNurbsSurface.h"
#include "platform/interfaces/QelOffsetSurface.h"
#include "platform/interfaces/QelPCircle.h"
#include "platform/interfaces/QelPCurveEquation.h"
#include "platform/interfaces/QelPEllipse.h"
#include "platform/interfaces/QelPHyperbola.h"
#include "platform/interfaces/QelPLine.h"
#include "platform/interfaces/QelPNurbs.h"
#include "platform/interfaces/QelPParabola.h"
#include "platform/interfaces/QelPSpline.h"
#include "platform/interfaces/QelPlane.h"
#include "platform/interfaces/QelPointOnCurve.h"
#include "platform/interfaces/QelPointOnEdgeCurve.h"
#include "platform/interfaces/QelPointOnSurface.h"
#include "platform/interfaces/QelProcCurve.h"
#include "platform/interfaces/QelProcLinearTransfoDef.h"
#include "platform/interfaces/QelProcOffsetRevolProfileDef.h"
#include "platform/interfaces/QelProcOffsetSurface.h"
#include "platform/interfaces/QelProcOffsetTabProfileDef.h"
#include "platform/interfaces/QelProcSurface.h"
#include "platform/interfaces/QelProcSurfaceLinear2D.h"
#include "platform/interfaces/QelRevolutionSurface.h"
#include "platform/interfaces/QelRuledSurface.h"
#include "platform/interfaces/QelSTypeLaw.h"
#include "platform/interfaces/QelSimCurve.h"
#include "platform/interfaces/QelSpecBissectorSurfaceDef.h"
#include "platform/interfaces/QelSpecSurface.h"
#include "platform/interfaces/QelSphere.h"
#include "platform/interfaces/QelSplineCurve.h"
#include "platform/interfaces/QelSplineLaw.h"
#include "platform/interfaces/QelSweepSegmentSurface.h"
#include "platform/interfaces/QelSweepSegmentSurfaceCreationData.h"
#include "platform/interfaces/QelSweepSurface.h"
#include "platform/interfaces/QelTabulatedCylinder.h"
#include "platform/interfaces/QelTorus.h"
#include "platform/interfaces/QelTrimmedPCurve.h"
#include "platform/mathematics/QelMathAxis.h"
#include "platform/mathematics/QelMathAxis2D.h"
#include "platform/mathematics/QelMathCylindricDeformation.h"
#include "platform/mathematics/QelMathCylindricDeformation2D.h"
#include "platform/mathematics/QelMathDirection.h"
#include "platform/mathematics/QelMathGridOfPoints.h"
#include "platform/mathematics/QelMathLine.h"
#include "platform/mathematics/QelMathSetOfPoints.h"
#include "platform/mathematics/QelMathSetOfPointsND.h"
#include "platform/objects/QelCrvLimits.h"
#include "platform/objects/QelGeoFactoryProtected.h"
#include "platform/objects/QelKnotVector.h"
#include "platform/objects/QelLinearMapX.h"
#include "platform/objects/QelParameterizationOption.h"
#include "platform/objects/QelSurLimits.h"
#include "platform/objects/QelSurParam.h"

namespace {

// --- What others stand on

// What the factory made. It can answer null when there's no memory.
template <class I>
I* Made(I* object) {
  // A null answer becomes an exception here, so callers can build on the object without a check of
  // their own.
  if (!object) throw std::bad_alloc();
  return object;
}
// Makes a new plane on each call, so two calls in one recipe give two objects in the same place.
// The directions are neither of unit length nor square to each other: the first is 7 long, and
// their dot product is -6 + 15 + 24 = 33.
QelPlane* SomePlane(QelGeoFactory& factory) {
  return Made(factory.CreatePlane(QelMathPlane({7, -3, 2}, QelMathVector(2, 3, 6), QelMathVector(-3, 5, 4))));
}
// Differs from SomePlane in its origin and both directions. The cross products are (-18, -26, 19)
// there and (-15, -26, 27) here, so the two planes aren't parallel and do meet in a line. Changes
// that replace a support use it to make the object move.
QelPlane* OtherPlane(QelGeoFactory& factory) {
  return Made(factory.CreatePlane(QelMathPlane({9, 8, 7}, QelMathVector(2, 3, 4), QelMathVector(-5, 6, 3))));
}
// Runs from (1, 2) to (7, 5) in the parameters of a plane made for this line alone. Two such lines
// therefore look alike but have different supports, which a caller reaches through GetSupport.
QelPLine* SomePLine(QelGeoFactory& factory) {
  return Made(factory.CreatePLine({1, 2, nullptr}, {7, 5, nullptr}, SomePlane(factory)));
}
// Flat, with its sides' lengths as parameters.
QelSurface* SomeFace(QelGeoFactory& factory, double size) {
  // Degree 1 with both end knots doubled gives 2 + 2 - 1 - 1 = 2 poles in each direction, which is
  // the 2 x 2 grid below.
  const double knots[] = {0, size};
  const int multiplicities[] = {2, 2};
  const QelKnotVector vector(1, false, 2, knots, multiplicities);
  QelMathGridOfPoints poles(2, 2);
  for (const int i : {0, 1}) {
    // Pole (i, j) sits at the corner (i * size, j * size, 3). With size 60 the parameter pair (54,
    // 45) is the point (54, 45, 3), so parameters must stay within 0 and size to be on the face.
    for (const int j : {0, 1}) poles.SetPoint({i * size, j * size, 3}, i, j);
  }
  // The 0 goes with the null weights: the surface isn't rational. The rational recipes pass 1 and
  // an array instead.
  return Made(factory.CreateNurbsSurface(vector, vector, 0, poles, nullptr, QelKeepKnots));
}
// Radius 9 in the default plane, from 0.2 to 4.1 and not a full turn, so the curve has two ends
// that differ.
QelCircle* SomeCircle(QelGeoFactory& factory) {
  return Made(factory.CreateCircle(9, QelMathPlane(), 0.2, 4.1));
}
// Passes through three points at the parameters 2, 5 and 9. The size shifts the points but not the
// parameters: 6 gives (3, 0, 6), (0, 4, 6), (-6, 2, 7), and 5 gives (3, 0, 5), (0, 4, 5), (-5, 2,
// 7). Limits for such a spline should lie between 2 and 9.
QelSplineCurve* SomeSpline(QelGeoFactory& factory, double size) {
  const double params[] = {2, 5, 9}, points[][3] = {{3, 0, size}, {0, 4, size}, {-size, 2, 7}};
  QelMathSetOfPointsND set(3);
  for (const auto& point : points) set.AddPoint(point);
  return Made(factory.CreateSplineCurve(&set, 0, 1, 2, params));
}
// Spans 2 to 7 and triples its value on the way. With 3 the arguments are 2, 3, 7 and 9, the same
// as in the recipe of LinearLaw. Callers pass different values where laws must be told apart.
QelLaw* SomeLaw(QelGeoFactory& factory, double value) {
  return Made(factory.CreateLinearLaw(2, value, 7, 3 * value));
}

// --- Arguments from numbers

// That many, growing in steps that grow.
QelRow NumberedFrom(double first, int count) {
  // From 2 the row begins 2, 3.01, 4.04, 5.09: the steps are 1.01, 1.03, 1.05. No two numbers are
  // equal and no two steps are, so a value read from the wrong index is another value.
  std::vector<double> numbers;
  for (int i = 0; i < count; ++i) numbers.push_back(first + i + 0.01 * i * i);
  return numbers;
}

// Takes nine numbers, an origin and two directions. The directions are asked back from the plane
// and not read from the row, so the axis gets them as the plane holds them; the third is the cross
// product of these two and needs no numbers.
QelMathAxis AxisFrom(const QelRow& row, std::size_t first) {
  const QelMathPlane plane = row.Plane(first);
  QelMathVector u, v;
  plane.GetDirections(u, v);
  return {plane.GetOrigin(), u, v, u ^ v};
}

// Point i starts at first + i * dimension, and count * dimension numbers are read. PointsFrom(row,
// 22, 2, 10) takes 22 to 31 for one point and 32 to 41 for the other. A changed dimension moves
// everything that follows in the row.
QelMathSetOfPointsND PointsFrom(const QelRow& row, std::size_t first, int count, int dimension = 3) {
  QelMathSetOfPointsND set(dimension);
  for (int i = 0; i < count; ++i) set.AddPoint(row.From(first + static_cast<std::size_t>(i * dimension)));
  return set;
}
// The limits carry the parameter reference of the curve, which is dereferenced. Callers therefore
// hand over the curve they made and not the answer of Link, which may be null.
QelCrvLimits LimitsFrom(const QelRow& row, std::size_t i, const QelCurve& curve) {
  return {row[i], row[i + 1], curve.GetParamReference()};
}
// The reference stays null, so the pair is bare numbers that get their meaning from the surface
// they are used with.
QelSurParam ParamFrom(const QelRow& row, std::size_t i) { return {row[i], row[i + 1], nullptr}; }
// Takes four numbers in the order of the QelSurLimits constructor, without a reference.
QelSurLimits SurLimitsFrom(const QelRow& row, std::size_t i) {
  return {row[i], row[i + 1], row[i + 2], row[i + 3], nullptr};
}
// Takes six numbers, an origin and two directions, and passes them on as they are. The rows don't
// hold unit or square directions: (0.6, 0.7) and (-0.8, 0.5) have the dot product -0.13.
QelMathAxis2D Axis2DFrom(const QelRow& row, std::size_t i) {
  return {{row[i], row[i + 1]}, {row[i + 2], row[i + 3]}, {row[i + 4], row[i + 5]}};
}

// Takes twelve numbers: nine for the matrix as three vectors, then three for the shift. With i = 1
// the last index is 12, so such a row needs 13 numbers. The rows aren't rigid motions; (2, 3, 4),
// (5, 6, -7), (8, 9, 3) has the determinant 162 - 213 - 12 = -63, so it can be inverted but also
// scales and mirrors.
QelMathTransformation MapFrom(const QelRow& row, std::size_t i = 0) {
  return {QelMath3x3Matrix(row.Vector(i), row.Vector(i + 3), row.Vector(i + 6)), row.Vector(i + 9)};
}

// A quadratic of two arcs: 3 knots, 4 poles, 4 weights.
struct Nurbs {
  // The row is cut as follows: knots at 0 to 2, poles at 3 to 14, weights at 15 to 18.
  QelKnotVector knots;
  QelMathSetOfPoints poles{4};
  // Not a copy but the pointer that the row gave, so the struct mustn't outlive its row.
  const double* weights;

  // The knot vector starts with its degree alone and is replaced in the body, because the
  // multiplicities have to exist as an array first.
  explicit Nurbs(const QelRow& row) : knots(2), weights(row.From(15)) {
    // The multiplicities add up to 3 + 1 + 3 = 7, which must equal 4 poles + degree 2 + 1. The
    // threefold ends make the curve start and stop on its outer poles.
    const int multiplicities[] = {3, 1, 3};
    knots = QelKnotVector(2, false, 3, row.From(0), multiplicities);
    // Pole i is read from 3 + 3 * i, that is from 3, 6, 9 and 12, which ends right before the
    // weights.
    for (int i = 0; i < 4; ++i) poles.SetPoint(row.Point(3 + 3 * static_cast<std::size_t>(i)), i);
  }
};
// The same in a parameter plane; the poles start at 3 and the weights at 11.
struct PNurbs {
  QelKnotVector knots{2};
  // Keeps the knots alone. The users pass the eight pole coordinates, 3 to 10, and the four
  // weights, 11 to 14, to the factory straight from the row, so a row has 15 numbers.
  explicit PNurbs(const QelRow& row) {
    const int multiplicities[] = {3, 1, 3};
    // Again 3 + 1 + 3 = 7 = 4 poles + degree 2 + 1; another number of poles would need other
    // multiplicities.
    knots = QelKnotVector(2, false, 3, row.From(0), multiplicities);
  }
};
// 19 numbers: the knots 2, 5, 7, then the poles (3, -4, 6), (8, 11, -9), (13, 17, 10), (19, 12,
// 14), then four weights. The knots have to grow and the weights here are positive; rows for
// changes keep to the same cut.
const std::vector<double> kNurbs = {2, 5, 7, 3, -4, 6, 8, 11, -9, 13, 17, 10, 19, 12, 14, 1.5, 2.5, 3.5, 0.7};

// A line in one direction, a quadratic in the other: 2 knots each, 2 x 3 poles, 6 weights.
struct NurbsNet {
  // The row is cut into the knots of u at 0 and 1, those of v at 2 and 3, the poles at 4 to 21 and
  // the weights at 22 to 27, 28 numbers in all.
  QelKnotVector u, v;
  QelMathGridOfPoints poles{2, 3};
  // Points at the numbers of the row, as in Nurbs, so the row has to stay alive as long as the net
  // is in use.
  const double* weights;

  explicit NurbsNet(const QelRow& row) : u(1), v(2), weights(row.From(22)) {
    // In u, 2 + 2 = 4 = 2 poles + degree 1 + 1; in v, 3 + 3 = 6 = 3 poles + degree 2 + 1. The grid
    // of 2 x 3 poles depends on both.
    const int two[] = {2, 2}, three[] = {3, 3};
    u = QelKnotVector(1, false, 2, row.From(0), two);
    v = QelKnotVector(2, false, 2, row.From(2), three);
    // Fills the grid through its flat array, so the poles stand in the row in the order in which
    // the grid stores them. The last pole, k = 5, takes 19 to 21, right before the weights.
    for (std::size_t k = 0; k < 6; ++k) poles.GetPoints()[k] = row.Point(4 + 3 * k);
  }
};

// Makes what only the library's own code makes.
QelGeoFactoryProtected& InnerSide(QelGeoFactory& factory) {
  // The inner interface is asked from the factory that a recipe was given, so recipes and changes
  // need to carry no second factory around.
  return *QelGeoFactoryProtected::GetFactoryProtectedInterface(&factory);
}

// A surface that ends where its limits do.
QelSurface* SomeRectangle(QelGeoFactory& factory) {
  // A pure turn: 0.6 * 0.6 + 0.8 * 0.8 = 1, the two rows are square to each other, and the shift
  // is zero. Lengths on the plane are kept.
  QelMathTransformation2D turn;
  turn.SetCoef(0.6, 0.8, -0.8, 0.6, 0, 0);
  const QelSurLimits limits(2, 3, 9, 8, nullptr);
  // The definition is made with new and not deleted here: it goes over to the surface that is
  // created from it.
  return Made(
      InnerSide(factory).CreateProcSurface(new QelProcSurfaceLinear2D(SomePlane(factory), turn, limits)));
}

// The cast isn't checked at run time. It holds because a change is listed under a recipe that
// makes the type it names, or a type derived from it. A change moved to another recipe must still
// fit the object there.
template <class I>
I& As(QelIKvoObject* object) {
  return static_cast<I&>(*object);
}

// --- Fillets

// Two sections with their derivatives, and what else the fillet is made from.
QelRow GetFilletNumbers(std::initializer_list<double> others = {}) {
  // 62 numbers, 2 parameters and 3 * 20 for the sections and their two derivatives, cut up by
  // FilletSets. The numbers of one kind of fillet come behind them, so adding or dropping one here
  // would shift those too.
  std::vector<double> numbers{2,    5,    12,   3,    4.1,   4,    13,   6,    2.5,   3.5,  4.5,  1.4,  17,
                              5.5,  7,    8,    19,   6.5,   7.5,  8.5,  9.5,  1.7,   1.6,  0.8,  0.7,  1.3,
                              2.1,  0.2,  1.75, 1.8,  1.9,   0.11, 1.65, 0.85, 0.75,  1.35, 2.15, 0.25, 1.55,
                              1.85, 1.95, 0.12, 0.03, -0.04, 0.05, 0.06, 0.07, -0.08, 0.09, 0.13, 0.14, 0.015,
                              0.16, 0.17, 0.18, 0.19, -0.21, 0.22, 0.23, 0.24, 0.26,  0.027};
  // The first of the others lands at index 62. GetFilletNumbers({33}) gives a row of 63 numbers
  // whose a[62] is 33, and that is how the recipes read it.
  numbers.insert(numbers.end(), others);
  return numbers;
}
// Two samples in each set: parameters at 0 and 1, sections at 2 to 21, first derivatives at 22 to
// 41, second derivatives at 42 to 61, with ten numbers for a section.
struct FilletSets {
  QelMathSetOfPointsND params, sections, d1, d2;
  explicit FilletSets(const QelRow& row)
      : params(PointsFrom(row, 0, 2, 1)),
        sections(PointsFrom(row, 2, 2, 10)),
        d1(PointsFrom(row, 22, 2, 10)),
        d2(PointsFrom(row, 42, 2, 10)) {}
};

// Creates a fillet between two planes, from its sections and what its kind has.
template <class Create, class... Own>
QelIKvoObject* MakeFillet(QelGeoFactory& factory, QelRow& row, const Create& create, Own... own) {
  // The sets are locals that last until create has returned. Their addresses are for that call.
  const FilletSets sets(row);
  int answer = 0;
  // Declarators are finished one after the other, so the planes and contacts are made and linked
  // in the same order with any compiler. The two planes are separate objects in one place.
  QelPlane *const first = row.Link(SomePlane(factory)), *const second = row.Link(SomePlane(factory));
  QelPLine *const contact1 = row.Link(SomePLine(factory)), *const contact2 = row.Link(SomePLine(factory));
  // The arguments that a kind adds stand between the shape, 1 or 8, and the first plane; that is
  // where a[62] or the curve and laws go. create takes its arguments by value, so std::ref is
  // needed to let the factory write into answer and not into a copy inside the lambda.
  return create(&sets.params, &sets.sections, &sets.d1, &sets.d2, 0, 3, 6, 9, row.Choice<short>(1, 8), own...,
                first, second, row.Choice(1, -1), row.Choice(1, -1), contact1, contact2, std::ref(answer));
}

// --- Drafts

const std::vector<QelChange>& GetChangesOfDrafts() {
  // Built at the first call and shared by the four recipes that give a draft of one side: along a
  // line, a circle, a free curve and against a wall. A static inside the function is ready
  // whenever a list asks for it.
  static const std::vector<QelChange> changes = {
      {"SetLengths",
       {{-3, 7}},
       [](QelIKvoObject* o, QelRow& a) { As<QelDraftSurface>(o).SetLengths(a[0], a[1]); }},
      {"SetNeutralRange",
       {{3, 5}},
       [](QelIKvoObject* o, QelRow& a) { As<QelDraftSurface>(o).SetNeutralRange(a[0], a[1]); }},
  };
  return changes;
}
// The row holds the direction at 0 to 2, the angle at 3, two lengths at 4 and 5 and the limits on
// the neutral curve at 6 and 7. The curve must not be null, since it is asked for its parameter
// reference.
QelIKvoObject* MakeDraft(QelGeoFactory& factory, QelRow& row, const QelCurve* neutral) {
  // Stays empty: the draft is made without a mapping, and the set only fills its place among the
  // arguments.
  QelMathSetOfPointsND map(2);
  // The reference is taken from the curve itself before it goes through Link, so the limits are
  // complete whatever Link answers.
  const QelCrvLimits limits(row[6], row[7], neutral->GetParamReference());
  return factory.CreateDraftSurface(row.Link(neutral), QelMathDirection(row.Vector(0)), row[3], row[4],
                                    row[5], map, &limits, nullptr);
}

// Two lines with their derivatives, as samples of a ruled surface.
struct LineSets {
  // 38 numbers: two parameters, then points at 2 to 13, tangents at 14 to 25 and second
  // derivatives at 26 to 37. A sample has six numbers, three for each end of the straight line.
  QelMathSetOfPointsND params, points, tangents, seconds;
  explicit LineSets(const QelRow& row)
      : params(PointsFrom(row, 0, 2, 1)),
        points(PointsFrom(row, 2, 2, 6)),
        tangents(PointsFrom(row, 14, 2, 6)),
        seconds(PointsFrom(row, 26, 2, 6)) {}
};

// With all that a draft of one side can name.
QelIKvoObject* MakeDraftAgainstWall(QelGeoFactory& factory, QelRow& row) {
  // The wall has fixed numbers that don't come from the row of the recipe. Its second parameter is
  // set to 9 in place of 3.01, so it spans 2 to 9 and covers the neutral limits 2.5 and 8.
  const LineSets lines(NumberedFrom(2, 38).WithNumber(1, 9));
  QelSimpleDraftSurfaceCreationData data;
  // The wall is linked as a QelSurface, the base class, although the factory makes a more special
  // type.
  data.Surface = row.Link<QelSurface>(Made(InnerSide(factory).CreateGenericRuledSurface(
      &lines.params, &lines.points, &lines.tangents, &lines.seconds, 0, 3)));
  std::copy_n(row.From(0), 3, data.Direction);
  data.Angle = row[3];
  data.Length1 = row[4];
  data.Length2 = row[5];
  // Both splines are made on each run, whichever of them is chosen. They share their parameters 2
  // to 9, so the same limits suit either.
  data.NeutralCurve = row.Choice<QelCurve*>(SomeSpline(factory, 6), SomeSpline(factory, 5));
  // Has to follow the choice above, because the reference comes from the curve that was chosen.
  data.NeutralLimits = LimitsFrom(row, 6, *data.NeutralCurve);
  QelPLine* const profile = SomePLine(factory);
  // The type is spelled out so that both alternatives are taken as curves. They have the same end
  // points in parameters, but the second lies on the other plane.
  data.Profile = row.Choice<QelCurve*>(
      profile, Made(factory.CreatePLine({1, 2, nullptr}, {7, 5, nullptr}, OtherPlane(factory))));
  // The edge may also be left out. With nullptr as an alternative there is no common type to
  // deduce, hence the explicit QelCurve*.
  data.EdgeCurve = row.Choice<QelCurve*>(Made(factory.CreateIntCurve(profile, SomePLine(factory))), nullptr);
  // The four values 3, 4, 5 and 6 differ, so the angle law and the mapping law can't be mistaken
  // for one another in the result.
  data.AngleLaw = row.Choice(SomeLaw(factory, 3), SomeLaw(factory, 4));
  data.MappingLaw = row.Choice(SomeLaw(factory, 5), SomeLaw(factory, 6));
  data.SurfaceOrientation = row.Choice<unsigned char>(1, 0);
  return factory.CreateDraftSurface(&data);
}

template <class Data>
QelIKvoObject* MakeDraftOfSides(QelGeoFactory& factory, QelRow& row, Data& data) {
  // The caller has filled in the two supports and their limits, which differ in type between the
  // two kinds of data; what both kinds share is set here. Numbers 0 to 8 and 13 to 16 are read
  // here, 9 to 12 belong to the caller, which makes 17.
  data.Surface = row.Link<QelSurface>(SomePlane(factory));
  data.Parting = row.Choice<QelPlane*>(OtherPlane(factory), nullptr);
  data.PartingLimits = SurLimitsFrom(row, 13);
  // A circle and a plane have no pointer type in common that could be deduced, so QelGeometry* is
  // named.
  data.ContactParting = row.Choice<QelGeometry*>(SomeCircle(factory), SomePlane(factory));
  // The two directions are read side by side: 0 to 2 for the first and 4 to 6 for the second, with
  // the angle between them at 3. The row 2, -3, 9, 12, 3, 4, -5 gives (2, -3, 9), 12 and (3, 4,
  // -5).
  for (std::size_t k = 0; k < 3; ++k) {
    data.Direction[k] = row[k];
    data.Direction2[k] = row[4 + k];
  }
  data.Angle = row[3];
  data.Beta = row[7];
  data.SmoothParameter = row[8];
  // The two orientations list their values in opposite order, so choosing the same place in both
  // gives opposite signs.
  data.Orientation1 = row.Choice(1, -1);
  data.Orientation2 = row.Choice(-1, 1);
  data.MixingFunction = row.Choice<unsigned short>(1, 2);
  data.ConstraintType = row.Choice(3, 4);
  data.DraftSide = row.Choice<short>(1, 0);
  return factory.CreateDraftSurface(&data);
}

// An empty row, written as {{}}, stands for a change that takes no numbers. Changes reach the
// factory through the object's container, since they are given no factory.
std::vector<QelMaking> ListPoints() {
  return {
      {"CartesianPoint",
       {{3, -5, 7}},
       [](QelGeoFactory& f, QelRow& a) { return f.CreateCartesianPoint(a[0], a[1], a[2]); },
       {
           {"SetCoordinates",
            {{4, 6, -8}},
            [](QelIKvoObject* o, QelRow& a) { As<QelCartesianPoint>(o).SetCoordinates(a[0], a[1], a[2]); }},
           {"SetX", {{9}}, [](QelIKvoObject* o, QelRow& a) { As<QelCartesianPoint>(o).SetX(a[0]); }},
           {"SetY", {{10}}, [](QelIKvoObject* o, QelRow& a) { As<QelCartesianPoint>(o).SetY(a[0]); }},
           {"SetZ", {{11}}, [](QelIKvoObject* o, QelRow& a) { As<QelCartesianPoint>(o).SetZ(a[0]); }},
       }},
      {"PointOnCurve",
       {{5}},
       [](QelGeoFactory& f, QelRow& a) {
         // The circle is kept in a variable because it is needed twice: its reference goes into
         // the parameter, and the circle itself into the point.
         QelCircle* const circle = SomeCircle(f);
         return f.CreatePointOnCurve(QelCrvParam(a[0], circle->GetParamReference()), a.Link(circle));
       },
       {
           {"SetParam",
            {{7}},
            [](QelIKvoObject* o, QelRow& a) {
              // The reference comes from the curve on which the point lies now, so the change also
              // fits after SetCurve has put the point on another circle.
              auto& point = As<QelPointOnCurve>(o);
              point.SetParam(QelCrvParam(a[0], point.GetCurve()->GetParamReference()));
            }},
           {"SetCurve",
            {{11}},
            [](QelIKvoObject* o, QelRow& a) {
              // Made from the radius and a plane alone, without the two end angles that SomeCircle
              // passes.
              As<QelPointOnCurve>(o).SetCurve(Made(o->GetContainer()->CreateCircle(a[0], QelMathPlane())));
            }},
       }},
      {"PointOnSurface",
       {{5, -6}},
       [](QelGeoFactory& f, QelRow& a) {
         return f.CreatePointOnSurface(ParamFrom(a, 0), a.Link(SomePlane(f)));
       },
       {
           {"SetParam",
            {{7, 8}},
            [](QelIKvoObject* o, QelRow& a) { As<QelPointOnSurface>(o).SetParam(ParamFrom(a, 0)); }},
           {"SetSurface",
            {{}},
            [](QelIKvoObject* o, QelRow&) {
              As<QelPointOnSurface>(o).SetSurface(OtherPlane(*o->GetContainer()));
            }},
       }},
      {"PointOnEdgeCurve",
       {{3, 3.5}},
       [](QelGeoFactory& f, QelRow& a) {
         // The edge curve below is made from these same two lines, so the curves and parameters
         // listed for the point belong to the edge on which it lies.
         QelPLine *const first = SomePLine(f), *const second = SomePLine(f);
         // The lines are linked one by one, and the array that holds them is linked again when it
         // is passed on.
         QelCurve* curves[] = {a.Link(first), a.Link(second)};
         QelCrvParam params[] = {QelCrvParam(a[0], nullptr), QelCrvParam(a[1], nullptr)};
         return f.CreatePointOnEdgeCurve(2, a.Link(curves), a.Link(params),
                                         a.Link(Made(f.CreateIntCurve(first, second))));
       },
       {
           {"SetParam",
            {{4.5}},
            [](QelIKvoObject* o, QelRow& a) {
              As<QelPointOnEdgeCurve>(o).SetParam(QelCrvParam(a[0], nullptr));
            }},
           {"SetParamOn",
            {{4.5}},
            [](QelIKvoObject* o, QelRow& a) {
              // Filled in by GetSpec below. Asking the point for its curve makes sure that
              // SetParamOn names one it already has.
              QelCurve* curve;
              QelCrvParam param;
              As<QelPointOnEdgeCurve>(o).GetSpec(1, curve, param);
              As<QelPointOnEdgeCurve>(o).SetParamOn(a.Link(curve), QelCrvParam(a[0], nullptr));
            }},
           {"SetCurve",
            {{}},
            [](QelIKvoObject* o, QelRow& a) {
              // Filled in by GetSpec. The new edge is made from this curve of the point and a new
              // line, so the point keeps a curve that belongs to its edge.
              QelCurve* curve;
              QelCrvParam param;
              As<QelPointOnEdgeCurve>(o).GetSpec(1, curve, param);
              QelGeoFactory& f = *o->GetContainer();
              // The cast to QelPLine holds because the recipe above puts the point on two lines of
              // that type.
              As<QelPointOnEdgeCurve>(o).SetCurve(
                  a.Link(Made(f.CreateIntCurve(static_cast<QelPLine*>(curve), SomePLine(f)))));
            }},
       }},
      {"MacroPoint",
       {{3, -5, 7}},
       [](QelGeoFactory& f, QelRow& a) {
         // A macro point starts empty and gets its content by Append, so the recipe adds one
         // point. The change Append then adds a second, at (4, 6, -8).
         QelMacroPoint* const macro = Made(f.CreateMacroPoint());
         macro->Append(a.Link(Made(f.CreateCartesianPoint(a[0], a[1], a[2]))));
         return macro;
       },
       {
           {"Append",
            {{4, 6, -8}},
            [](QelIKvoObject* o, QelRow& a) {
              As<QelMacroPoint>(o).Append(
                  a.Link(Made(o->GetContainer()->CreateCartesianPoint(a[0], a[1], a[2]))));
            }},
       }},
  };
}

// Lists the free curves in space. The last three are proc curves, made through the inner side of
// the factory from a definition created with new.
std::vector<QelMaking> ListCurves() {
  // Given to the spline through points alone, which has three points at 2, 5 and 7. Indices count
  // from 1, so 3 is the last. SetParameter moves the middle parameter from 5 to 5.25, which keeps
  // the parameters growing.
  const std::vector<QelChange> changesOfSplines = {
      {"SetPoint",
       {{21, 22, 23}},
       [](QelIKvoObject* o, QelRow& a) { As<QelSplineCurve>(o).SetPoint(2, a[0], a[1], a[2]); }},
      {"SetPointUnchecked",
       {{21, 22, 23}},
       [](QelIKvoObject* o, QelRow& a) { As<QelSplineCurve>(o).SetPointUnchecked(1, a[0], a[1], a[2]); }},
      {"SetTangent",
       {{4, 5, -6}},
       [](QelIKvoObject* o, QelRow& a) { As<QelSplineCurve>(o).SetTangent(2, a[0], a[1], a[2]); }},
      {"SetTangentUnchecked",
       {{4, 5, -6}},
       [](QelIKvoObject* o, QelRow& a) { As<QelSplineCurve>(o).SetTangentUnchecked(3, a[0], a[1], a[2]); }},
      {"SetParameter",
       {{5.25}},
       [](QelIKvoObject* o, QelRow& a) { As<QelSplineCurve>(o).SetParameter(2, a[0]); }},
  };
  // In the rows of the circle and the ellipse the sizes come first, then nine numbers for the
  // plane, then the two end angles. A circle reads its radius at 0, the plane at 1 to 9 and the
  // angles at 10 and 11; an ellipse has a second axis and so sits one index further on.
  return {
      {"Line through two points",
       {{2, 3, -4, 15, 6, 7}},
       [](QelGeoFactory& f, QelRow& a) { return f.CreateLine(a.Point(0), a.Point(3)); },
       {
           {"Set to two points",
            {{3, 4, 5, 9, 8, -7}},
            [](QelIKvoObject* o, QelRow& a) { As<QelLine>(o).Set(a.Point(0), a.Point(3)); }},
           {"SetOrigin",
            {{5, 6, 7}},
            [](QelIKvoObject* o, QelRow& a) { As<QelLine>(o).SetOrigin(a.Point(0)); }},
           {"SetDirection",
            {{-2, 3, 4}},
            [](QelIKvoObject* o, QelRow& a) { As<QelLine>(o).SetDirection(a.Vector(0)); }},
       }},
      {"Line along a direction",
       {{2, 3, -4, 5, 6, 7}},
       [](QelGeoFactory& f, QelRow& a) { return f.CreateLine(a.Point(0), QelMathDirection(a.Vector(3))); },
       {
           {"Set to a direction",
            {{3, 4, 5, 9, 8, -7}},
            [](QelIKvoObject* o, QelRow& a) {
              // The second triple is wrapped as a direction here. As a point it would select the
              // other Set, the one through two points.
              As<QelLine>(o).Set(a.Point(0), QelMathDirection(a.Vector(3)));
            }},
       }},
      {"Circle",
       {{11, 2, 3, 4, 5, 6, -7, 8, 9, 3, 0.3, 4.2}},
       [](QelGeoFactory& f, QelRow& a) { return f.CreateCircle(a[0], a.Plane(1), a[10], a[11]); },
       {
           {"Set",
            {{12, 5, 4, 3, 2, 5, -7, 8, 9, 2, 0.4, 4.1}},
            [](QelIKvoObject* o, QelRow& a) { As<QelCircle>(o).Set(a[0], a.Plane(1), a[10], a[11]); }},
           {"SetRadius", {{13}}, [](QelIKvoObject* o, QelRow& a) { As<QelCircle>(o).SetRadius(a[0]); }},
           {"SetCenter",
            {{5, 6, 7}},
            [](QelIKvoObject* o, QelRow& a) { As<QelCircle>(o).SetCenter(a.Point(0)); }},
       }},
      {"Ellipse",
       {{11, 6, 2, 3, 4, 5, 6, -7, 8, 9, 3, 0.3, 4.2}},
       [](QelGeoFactory& f, QelRow& a) { return f.CreateEllipse(a[0], a[1], a.Plane(2), a[11], a[12]); },
       {
           {"Set",
            {{12, 7, 5, 4, 3, 2, 5, -7, 8, 9, 2, 0.4, 4.1}},
            [](QelIKvoObject* o, QelRow& a) { As<QelEllipse>(o).Set(a[0], a[1], a.Plane(2), a[11], a[12]); }},
           {"SetMajorAxis",
            {{13}},
            [](QelIKvoObject* o, QelRow& a) { As<QelEllipse>(o).SetMajorAxis(a[0]); }},
           {"SetMinorAxis", {{5}}, [](QelIKvoObject* o, QelRow& a) { As<QelEllipse>(o).SetMinorAxis(a[0]); }},
           {"SetCenter",
            {{5, 6, 7}},
            [](QelIKvoObject* o, QelRow& a) { As<QelEllipse>(o).SetCenter(a.Point(0)); }},
       }},
      {"Helix",
       {{2, 3, 4, 5, 6, -7, 12, 13, 9, 0.3, 14, 2.5, 0.7}},
       [](QelGeoFactory& f, QelRow& a) {
         // The row gives the axis as a point and a vector at 0 to 5, the start point at 6 to 8 and
         // four numbers at 9 to 12. The orientation isn't one of them: it is chosen, and goes in
         // before the last number.
         const int orientation = a.Choice(-1, +1);
         return f.CreateHelix(QelMathLine(a.Point(0), a.Vector(3)), a.Point(6), a[9], a[10], a[11],
                              orientation, a[12]);
       },
       {
           {"Set to constant pitch",
            {{3, 2, 4, 5, 7, -7, 12, 15, 9, 0.2, 13, 3.5, 0.8}},
            [](QelIKvoObject* o, QelRow& a) {
              // The values are listed in the other order than in the recipe, so the same place in
              // both gives a helix that turns the other way.
              const int orientation = a.Choice(1, -1);
              As<QelHelix>(o).Set(QelMathLine(a.Point(0), a.Vector(3)), a.Point(6), a[9], a[10], a[11],
                                  orientation, a[12]);
            }},
           {"Set to laws",
            {{3, 2, 4, 1.5, 2.5, 3.5, 0.6, 11, 12, 13}},
            [](QelIKvoObject* o, QelRow& a) {
              QelGeoFactory& f = *o->GetContainer();
              // The three laws start at 11, 12 and 13 and so differ from one another. They are
              // made in separate statements, which keeps the order of making and linking fixed.
              QelLaw* const radius = a.Link(SomeLaw(f, a[7]));
              QelLaw* const height = a.Link(SomeLaw(f, a[8]));
              QelLaw* const angle = a.Link(SomeLaw(f, a[9]));
              // The axis and the starting direction are fixed, not read from the row. Both have
              // length 1, as 0.36 + 0.64 = 1, and they are square, as 0.48 - 0.48 = 0.
              As<QelHelix>(o).Set(a.Point(0), QelMathVector(0, 0.6, 0.8), QelMathVector(0, 0.8, -0.6), a[3],
                                  a[4], a[5], radius, height, angle, a[6], a.Choice(1, -1));
              // Comes after Set, when the helix already follows the laws. The range 3 to 6 lies
              // within the 2 to 7 that the laws cover.
              As<QelHelix>(o).SetLimits(QelCrvLimits(3, 6, As<QelHelix>(o).GetParamReference()));
            }},
           {"SetTrigonometricOrientation",
            {{}},
            [](QelIKvoObject* o, QelRow&) { As<QelHelix>(o).SetTrigonometricOrientation(1); }},
           {"SetTheta0", {{0.9}}, [](QelIKvoObject* o, QelRow& a) { As<QelHelix>(o).SetTheta0(a[0]); }},
       }},
      {"NurbsCurve, rational",
       {kNurbs},
       [](QelGeoFactory& f, QelRow& a) {
         // Must stay alive until the factory has returned, because its knots, poles and weights
         // are passed from here.
         const Nurbs nurbs(a);
         const auto option = a.Choice(QelKeepKnots, QelRescaleKnots);
         // The 1 says that the curve is rational, so the weights are expected to be there.
         return f.CreateNurbsCurve(nurbs.knots, 1, nurbs.poles, a.Link(nurbs.weights), option);
       },
       {
           {"SetControlPoint",
            {{21, 22, 23}},
            [](QelIKvoObject* o, QelRow& a) { As<QelNurbsCurve>(o).SetControlPoint(1, a.Point(0)); }},
           {"SetWeight",
            {{4.5}},
            [](QelIKvoObject* o, QelRow& a) { As<QelNurbsCurve>(o).SetWeight(2, a[0]); }},
           {"SetAndCheck",
            {{3, 5, 8, 4, -4, 7, 8, 12, -9, 13, 16, 10, 19, 11, 14, 1.6, 2.7, 3.8, 0.9}},
            [](QelIKvoObject* o, QelRow& a) {
              // Here the knot option is a choice; the plain Set below passes QelKeepKnots each
              // time. Both use the same row, so their results can be compared when the knots are
              // kept.
              const Nurbs nurbs(a);
              As<QelNurbsCurve>(o).SetAndCheck(nurbs.knots, 1, nurbs.poles, a.Link(nurbs.weights),
                                               a.Choice(QelKeepKnots, QelRescaleKnots));
            }},
           {"Set",
            {{3, 5, 8, 4, -4, 7, 8, 12, -9, 13, 16, 10, 19, 11, 14, 1.6, 2.7, 3.8, 0.9}},
            [](QelIKvoObject* o, QelRow& a) {
              const Nurbs nurbs(a);
              As<QelNurbsCurve>(o).Set(nurbs.knots, 1, nurbs.poles, a.Link(nurbs.weights), QelKeepKnots);
            }},
       }},
      {"SplineCurve through points",
       {{2, 5, 7, 3, -4, 6, 8, 11, -9, 13, 17, 10}},
       [](QelGeoFactory& f, QelRow& a) {
         // The parameters stand first, at 0 to 2, and the points behind them at 3 to 11. That is
         // why the points are read from 3 while the parameters are passed from 0.
         const QelMathSetOfPointsND points = PointsFrom(a, 3, 3);
         return f.CreateSplineCurve(a.Link(&points), 0, 1, 2, a.Link(a.From(0)));
       },
       changesOfSplines},
      {"SplineCurve with tangents",
       {{2, 5, 7, 3, -4, 6, 8, 11, -9, 13, 17, 10, 9, 4, -5, 14, 12, 15, 18, 19, -16}},
       [](QelGeoFactory& f, QelRow& a) {
         QelMathSetOfPointsNDWithVectors points(3);
         // Point i starts at 3 + 3 * i and its tangent at 12 + 3 * i. The last pair takes 9 to 11
         // and 18 to 20, which uses up the 21 numbers.
         for (std::size_t i = 0; i < 3; ++i) points.AddPoint(a.From(3 + 3 * i), a.From(12 + 3 * i));
         return f.CreateSplineCurve(a.Link(&points), a.Link(a.From(0)));
       },
       {}},
      {"SplineCurve with second derivatives",
       {{2,  5,  7,  3,  -4, 6,   8,  11, -9, 13,  17, 10, 9,  4,  -5,
         14, 12, 15, 18, 19, -16, 20, 21, 22, -23, 24, 25, 26, 27, 28}},
       [](QelGeoFactory& f, QelRow& a) {
         // Four blocks in 30 numbers: parameters at 0 to 2, points at 3 to 11, first derivatives
         // at 12 to 20, second derivatives at 21 to 29. Here the parameters are a set of dimension
         // 1 and not a plain array.
         const QelMathSetOfPointsND params = PointsFrom(a, 0, 3, 1), points = PointsFrom(a, 3, 3),
                                    first = PointsFrom(a, 12, 3), second = PointsFrom(a, 21, 3);
         return f.CreateSplineCurve(a.Link(&params), a.Link(&points), a.Link(&first), &second, 0, 1, 2);
       },
       {}},
      {"ProcCurve, transformed",
       {{2, 3, 4, 5, 6, -7, 8, 9, 3, 11, 12, 13}},
       [](QelGeoFactory& f, QelRow& a) {
         // The definition goes over to the curve and isn't deleted here. As the map isn't a rigid
         // motion, the transformed circle is in general no circle any more.
         return InnerSide(f).CreateProcCurve(new QelProcLinearTransfoDef(a.Link(SomeCircle(f)), MapFrom(a)));
       },
       {}},
      {"ProcCurve, offset of a swept profile",
       {{2, 3, 4, 5, 0.6, 0.7}},
       [](QelGeoFactory& f, QelRow& a) {
         // The first three numbers are a direction; the other three go to the definition as they
         // are. The turned profile below differs in taking an axis as well.
         return InnerSide(f).CreateProcCurve(
             new QelProcOffsetTabProfileDef(a.Link(SomeCircle(f)), a.Vector(0), a[3], a[4], a[5]));
       },
       {}},
      {"ProcCurve, offset of a turned profile",
       {{2, 3, 30, 5, 0.6, 0.7}},
       [](QelGeoFactory& f, QelRow& a) {
         return InnerSide(f).CreateProcCurve(new QelProcOffsetRevolProfileDef(
             a.Link(SomeCircle(f)), QelMathAxis(), a.Vector(0), a[3], a[4], a[5]));
       },
       {}},
  };
}

// --- Edge curves

QelPLine* OtherPLine(const QelRow& row, std::size_t i, QelGeoFactory& factory) {
  // Reads four numbers, two for each end, and lies on OtherPlane. Together with SomePLine it gives
  // an edge two curves on planes that cross.
  return Made(factory.CreatePLine(ParamFrom(row, i), ParamFrom(row, i + 2), OtherPlane(factory)));
}
// Ranges on both curves, scale and shift.
QelLinearMapX MapXFrom(const QelRow& row, std::size_t i, const QelCurve* reference, const QelCurve* curve) {
  // Six numbers from i on: the range on the reference, the range on the curve, scale and shift.
  // From 0.5, 3, 4, 9, 1.5, 2 come the ranges 0.5 to 3 and 4 to 9, the scale 1.5 and the shift 2.
  // Scale and shift are passed as given and not worked out from the ranges.
  return {reference, row[i], row[i + 1], curve, row[i + 2], row[i + 3], 0, row[i + 4], row[i + 5]};
}
const QelChange& GetSetMapX() {
  // One change shared by the recipes whose object is a QelEdgeCurve, to which it casts. It must
  // not be listed for other curves.
  static const QelChange change = {"SetMapX", {{0.7, 3.1, 2, 5, 0.8, 3}}, [](QelIKvoObject* o, QelRow& a) {
                                     auto& edge = As<QelEdgeCurve>(o);
                                     // The map is built against the reference curve that the edge
                                     // has now; only the curve on its other side is new. The
                                     // reference range is 0.7 to 3.1, and 2 to 5 is the range on
                                     // the spline.
                                     const QelLinearMapX map = MapXFrom(a, 0, edge.GetRefCurve(),
                                                                        SomeSpline(*o->GetContainer(), 5));
                                     edge.SetMapX(a.Link(&map));
                                   }};
  return change;
}

std::vector<QelMaking> ListEdgeCurves() {
  // Makes a recipe from a name and a member function of the factory. The three uses cast the
  // function's address, because the names are overloaded and the cast picks the form that takes an
  // array of maps.
  const auto mapXMaking = [](const char* name, auto create) {
    return QelMaking{name,
                     {{0.5, 3, 4, 9, 1.5, 2, 0.6, 3.2, 3, 8, -1.2, 7}},
                     [create](QelGeoFactory& f, QelRow& a) -> QelIKvoObject* {
                       // Both maps run from this one line, so the edge has a single reference to
                       // which the spline and the circle are tied.
                       const QelCurve* const reference = SomePLine(f);
                       QelLinearMapX first = MapXFrom(a, 0, reference, SomeSpline(f, 6));
                       // Uses the second half of the row, 6 to 11. Its scale is -1.2, so this map
                       // runs against the reference while the first, with 1.5, runs along it.
                       QelLinearMapX second = MapXFrom(a, 6, reference, SomeCircle(f));
                       // The maps are locals, linked one by one; the array is then linked itself.
                       // The 2 passed below is its length and has to follow if a map is added.
                       QelMapX* maps[] = {a.Link(&first), a.Link(&second)};
                       return (f.*create)(2, a.Link(maps), 30);
                     },
                     {GetSetMapX()}};
  };
  return {
      {"IntCurve",
       {{3, 4, 9, 7}},
       [](QelGeoFactory& f, QelRow& a) {
         // The other line runs from (3, 4) to (9, 7) on its own plane. Its numbers are the whole
         // row, since SomePLine has fixed ends.
         return f.CreateIntCurve(a.Link(SomePLine(f)), a.Link(OtherPLine(a, 0, f)));
       },
       {
           {"Set",
            {{2, 5, 8, 6}},
            [](QelIKvoObject* o, QelRow& a) {
              QelGeoFactory& f = *o->GetContainer();
              As<QelIntCurve>(o).Set(a.Link(SomePLine(f)), a.Link(OtherPLine(a, 0, f)));
            }},
           GetSetMapX(),
       }},
      mapXMaking("IntCurve by maps", static_cast<QelIntCurve* (QelGeoFactory::*)(int, QelMapX**, double)>(
                                         &QelGeoFactory::CreateIntCurve)),
      mapXMaking("SimCurve by maps", static_cast<QelSimCurve* (QelGeoFactory::*)(int, QelMapX**, double)>(
                                         &QelGeoFactory::CreateSimCurve)),
      mapXMaking("MergedCurve by maps",
                 static_cast<QelMergedCurve* (QelGeoFactory::*)(int, QelMapX**, double)>(
                     &QelGeoFactory::CreateMergedCurve)),
      {"SimCurve",
       {{0.5, 3, 4, 9, 25}},
       [](QelGeoFactory& f, QelRow& a) {
         // The curves go through Link before their limits are complete, so from here on either
         // pointer may be null.
         QelCurve *const line = a.Link(SomePLine(f)), *const spline = a.Link(SomeSpline(f, 6));
         QelCrvLimits onLine(a[0], a[1], nullptr), onSpline(a[2], a[3], nullptr);
         // The limits begin without a reference and get one only from a curve that is there.
         // Without the test, a null answer of Link would be dereferenced.
         if (line) onLine.SetParamReference(line->GetParamReference());
         if (spline) onSpline.SetParamReference(spline->GetParamReference());
         // Curves, limits and orientations are three lists that match by position: the line always
         // has orientation 1, the spline 1 or -1. The last argument is a[4], 25.
         return f.CreateSimCurve({line, spline}, {a.Link(&onLine), a.Link(&onSpline)}, {1, a.Choice(1, -1)},
                                 a[4]);
       },
       {
           {"Append",
            {{2, 3, 9, 7}},
            [](QelIKvoObject* o, QelRow& a) {
              // The choice is made between two ints, so it is narrowed to the short that Append is
              // given.
              const auto direction = static_cast<short>(a.Choice(1, -1));
              As<QelSimCurve>(o).Append(a.Link(OtherPLine(a, 0, *o->GetContainer())), 30, direction);
            }},
           GetSetMapX(),
       }},
      {"MergedCurve",
       {{0.5, 3, 4, 9}},
       [](QelGeoFactory& f, QelRow& a) {
         // Here the line alone goes through Link further down, and the spline is passed directly.
         // The limits are therefore made from the plain pointers, which can't be null.
         QelCurve *const line = SomePLine(f), *const spline = SomeSpline(f, 6);
         // The line is used from 0.5 to 3 and the spline from 4 to 9, the upper end of its own
         // range 2 to 9.
         const QelCrvLimits onLine = LimitsFrom(a, 0, *line), onSpline = LimitsFrom(a, 2, *spline);
         return f.CreateMergedCurve(a.Link(line), onLine, spline, onSpline);
       },
       {
           {"Set",
            {{0.7, 3.1, 4.1, 8.9}},
            [](QelIKvoObject* o, QelRow& a) {
              QelGeoFactory& f = *o->GetContainer();
              QelCurve *const line = SomePLine(f), *const spline = SomeSpline(f, 6);
              const QelCrvLimits onLine = LimitsFrom(a, 0, *line), onSpline = LimitsFrom(a, 2, *spline);
              As<QelMergedCurve>(o).Set(a.Link(line), onLine, spline, onSpline);
            }},
           GetSetMapX(),
       }},
      {"MergedCurve by couples",
       {{0.5, 3, 4, 9, 0.7, 4.5, 2, 5.5, 2.8, 8, 25}},
       [](QelGeoFactory& f, QelRow& a) {
         // Takes the same two curves and limits as MergedCurve, but adds couples of parameters
         // that belong together.
         QelCurve *const line = SomePLine(f), *const spline = SomeSpline(f, 6);
         const QelCrvLimits onLine = LimitsFrom(a, 0, *line), onSpline = LimitsFrom(a, 2, *spline);
         // The couples are (0.7, 4.5), (2, 5.5) and (2.8, 8). The first of each lies in the line's
         // 0.5 to 3, the second in the spline's 4 to 9, and both grow from one couple to the next.
         return f.CreateMergedCurve(a.Link(line), onLine, a.Link(spline), onSpline, PointsFrom(a, 4, 3, 2),
                                    a[10]);
       },
       {
           {"SetWithPointsBuffer",
            {{0.4, 3.1, 3, 8.5, 0.6, 4.2, 2.1, 5.7, 2.9, 7, 27}},
            [](QelIKvoObject* o, QelRow& a) {
              QelGeoFactory& f = *o->GetContainer();
              QelCurve *const line = SomePLine(f), *const spline = SomeSpline(f, 6);
              // Ranges and couples have to be changed together: with 0.4 to 3.1 and 3 to 8.5, the
              // couples (0.6, 4.2), (2.1, 5.7) and (2.9, 7) are still inside.
              const QelCrvLimits onLine = LimitsFrom(a, 0, *line), onSpline = LimitsFrom(a, 2, *spline);
              As<QelMergedCurve>(o).SetWithPointsBuffer(a.Link(line), onLine, a.Link(spline), onSpline,
                                                        PointsFrom(a, 4, 3, 2), a[10]);
            }},
       }},
  };
}

std::vector<QelMaking> ListPCurves() {
  // Shared by the recipes here that make a QelPCurve on SomePlane. The parameters of the curve
  // stay and the surface beneath changes, so its place in space does too.
  const QelChange setSupport = {"SetSupport", {{}}, [](QelIKvoObject* o, QelRow&) {
                                  As<QelPCurve>(o).SetSupport(OtherPlane(*o->GetContainer()));
                                }};
  return {
      {"PLine",
       {{2, 3, 14, 15}},
       [](QelGeoFactory& f, QelRow& a) {
         // A line in parameters, from (2, 3) to (14, 15). The support is made in the same call and
         // linked, as the other recipes of this list do.
         return f.CreatePLine(ParamFrom(a, 0), ParamFrom(a, 2), a.Link(SomePlane(f)));
       },
       {
           {"Set",
            {{3, 4, 16, 19}},
            [](QelIKvoObject* o, QelRow& a) {
              // Passes the support that the line has already, so this change moves the ends alone
              // and leaves the surface to SetSupport.
              As<QelPLine>(o).Set(ParamFrom(a, 0), ParamFrom(a, 2), a.Link(As<QelPLine>(o).GetSupport()));
            }},
           {"SetStartPoint",
            {{5, 7}},
            [](QelIKvoObject* o, QelRow& a) { As<QelPLine>(o).SetStartPoint(ParamFrom(a, 0)); }},
           {"SetEndPoint",
            {{25, 17}},
            [](QelIKvoObject* o, QelRow& a) { As<QelPLine>(o).SetEndPoint(ParamFrom(a, 0)); }},
           setSupport,
       }},
      {"PLine on a face",
       {{2, 3, 54, 45}},
       [](QelGeoFactory& f, QelRow& a) {
         // The ends (2, 3) and (54, 45) lie inside the face, whose parameters run from 0 to 60. An
         // end beyond 60 would leave it.
         return f.CreatePLine(ParamFrom(a, 0), ParamFrom(a, 2), a.Link(SomeFace(f, 60)));
       },
       {}},
      {"PCircle",
       {{4, 2, 3, 0.4, 2.7}},
       [](QelGeoFactory& f, QelRow& a) {
         // Radius, centre, then the two end angles: 4, (2, 3), 0.4 and 2.7. The change Set reads
         // its row in the same order.
         return f.CreatePCircle(a[0], ParamFrom(a, 1), a[3], a[4], a.Link(SomePlane(f)));
       },
       {
           {"Set",
            {{5, 7, 8, 0.3, 2.9}},
            [](QelIKvoObject* o, QelRow& a) {
              auto& circle = As<QelPCircle>(o);
              circle.Set(a[0], ParamFrom(a, 1), a[3], a[4], a.Link(circle.GetSupport()));
            }},
           {"SetRadius", {{6}}, [](QelIKvoObject* o, QelRow& a) { As<QelPCircle>(o).SetRadius(a[0]); }},
           {"SetCenter",
            {{7, 9}},
            [](QelIKvoObject* o, QelRow& a) { As<QelPCircle>(o).SetCenter(ParamFrom(a, 0)); }},
           setSupport,
       }},
      {"PEllipse",
       {{7, 4, 0.6, 2, 3, 0.4, 2.7}},
       [](QelGeoFactory& f, QelRow& a) {
         // The ellipse has two axes and an offset angle at 0 to 2, which moves the centre to 3 and
         // the end angles to 5 and 6.
         return f.CreatePEllipse(a[0], a[1], a[2], ParamFrom(a, 3), a[5], a[6], a.Link(SomePlane(f)));
       },
       {
           {"Set",
            {{9, 5, 0.7, 7, 8, 0.3, 2.9}},
            [](QelIKvoObject* o, QelRow& a) {
              auto& ellipse = As<QelPEllipse>(o);
              ellipse.Set(a[0], a[1], a[2], ParamFrom(a, 3), a[5], a[6], a.Link(ellipse.GetSupport()));
            }},
           {"SetMajorAxis",
            {{11}},
            [](QelIKvoObject* o, QelRow& a) { As<QelPEllipse>(o).SetMajorAxis(a[0]); }},
           {"SetMinorAxis",
            {{3}},
            [](QelIKvoObject* o, QelRow& a) { As<QelPEllipse>(o).SetMinorAxis(a[0]); }},
           {"SetOffsetAngle",
            {{0.8}},
            [](QelIKvoObject* o, QelRow& a) { As<QelPEllipse>(o).SetOffsetAngle(a[0]); }},
           {"SetCenter",
            {{7, 9}},
            [](QelIKvoObject* o, QelRow& a) { As<QelPEllipse>(o).SetCenter(ParamFrom(a, 0)); }},
           setSupport,
       }},
      {"PParabola",
       {{2, 3, 0.6, 0.7, -0.8, 0.5, 4, -3, 5}},
       [](QelGeoFactory& f, QelRow& a) {
         // An axis system takes 0 to 5, the focal parameter is at 6, and the two limits are passed
         // as a pointer to 7 and 8.
         return f.CreatePParabola(Axis2DFrom(a, 0), a[6], a.From(7), a.Link(SomePlane(f)));
       },
       {
           {"Set",
            {{3, 4, 0.5, 0.8, -0.9, 0.6, 5, -4, 6}},
            [](QelIKvoObject* o, QelRow& a) {
              auto& parabola = As<QelPParabola>(o);
              // Set is given a pointer to the focal parameter where the factory takes its value,
              // hence From(6) here and a[6] above.
              parabola.Set(Axis2DFrom(a, 0), a.From(6), a.From(7), a.Link(parabola.GetSupport()));
            }},
           {"SetAxis",
            {{5, 7, 0.4, 0.9, -0.6, 0.3}},
            [](QelIKvoObject* o, QelRow& a) { As<QelPParabola>(o).SetAxis(Axis2DFrom(a, 0)); }},
           {"SetFocalParameter",
            {{6}},
            [](QelIKvoObject* o, QelRow& a) { As<QelPParabola>(o).SetFocalParameter(a[0]); }},
           {"SetNaturalLimits",
            {{-2, 7}},
            [](QelIKvoObject* o, QelRow& a) { As<QelPParabola>(o).SetNaturalLimits(a[0], a[1]); }},
           setSupport,
       }},
      {"PNurbs, rational",
       {{2, 5, 7, 3, -4, 6, 8, 11, -9, 13, 17, 1.5, 2.5, 3.5, 0.7}},
       [](QelGeoFactory& f, QelRow& a) {
         PNurbs nurbs(a);
         const auto option = a.Choice(QelKeepKnots, QelRescaleKnots);
         // Poles and weights are passed as plain arrays of the row, eight and four numbers. Their
         // lengths follow from the knots, so the knots and the row must fit each other.
         return f.CreatePNurbs(nurbs.knots, 1, a.Link(a.From(3)), a.Link(a.From(11)), a.Link(SomePlane(f)),
                               option);
       },
       {
           {"SetOneControlPoint",
            {{21, 22}},
            [](QelIKvoObject* o, QelRow& a) { As<QelPNurbs>(o).SetOneControlPoint(1, ParamFrom(a, 0)); }},
           {"SetOneWeight",
            {{4.5}},
            [](QelIKvoObject* o, QelRow& a) { As<QelPNurbs>(o).SetOneWeight(2, a[0]); }},
           {"Set",
            {{3, 5, 8, 4, -4, 7, 8, 12, -9, 13, 16, 1.6, 2.7, 3.8, 0.9}},
            [](QelIKvoObject* o, QelRow& a) {
              PNurbs nurbs(a);
              auto& curve = As<QelPNurbs>(o);
              // Unlike the Set of the other curves in this list, which keep their support, it also
              // moves the curve to the other plane.
              curve.Set(nurbs.knots, 1, a.Link(a.From(3)), a.Link(a.From(11)),
                        a.Link(OtherPlane(*o->GetContainer())), a.Choice(QelKeepKnots, QelRescaleKnots));
            }},
           setSupport,
       }},
      {"PSpline with tangents",
       {{2, 5, 7, 3, -4, 6, 8, 11, -9, 13, 17, 10, 9, 4, -5}},
       [](QelGeoFactory& f, QelRow& a) {
         QelMathSetOfPointsNDWithVectors points(2);
         // Point i is read at 3 + 2 * i and its tangent at 9 + 2 * i, because in parameters both
         // have two numbers. The last tangent takes 13 and 14, the end of the row.
         for (std::size_t i = 0; i < 3; ++i) points.AddPoint(a.From(3 + 2 * i), a.From(9 + 2 * i));
         return f.CreatePSpline(a.Link(&points), a.Link(a.From(0)), a.Link(SomePlane(f)));
       },
       {
           {"SetPoint",
            {{21, 22}},
            [](QelIKvoObject* o, QelRow& a) { As<QelPSpline>(o).SetPoint(2, ParamFrom(a, 0)); }},
           {"SetTangentUnchecked",
            {{4, 5}},
            [](QelIKvoObject* o, QelRow& a) {
              // Index 3 is the last of the three points, since they count from 1.
              As<QelPSpline>(o).SetTangentUnchecked(3, {a[0], a[1]});
            }},
           {"SetSecondDerivative",
            {{4, 5}},
            [](QelIKvoObject* o, QelRow& a) {
              As<QelPSpline>(o).SetSecondDerivative(3, {a[0], a[1]});
            }},
           {"SetParameter",
            {{5.25}},
            [](QelIKvoObject* o, QelRow& a) { As<QelPSpline>(o).SetParameter(2, a[0]); }},
           setSupport,
       }},
      {"PSpline with second derivatives",
       {{2, 5, 7, 3, -4, 6, 8, 11, -9, 13, 17, 10, 9, 4, -5, 14, 12, 15, 18, 19, -16}},
       [](QelGeoFactory& f, QelRow& a) {
         // Same cut as for the spline in space but with two numbers for a point: parameters at 0
         // to 2, points at 3 to 8, first derivatives at 9 to 14, second derivatives at 15 to 20.
         const QelMathSetOfPointsND params = PointsFrom(a, 0, 3, 1), points = PointsFrom(a, 3, 3, 2),
                                    first = PointsFrom(a, 9, 3, 2), second = PointsFrom(a, 15, 3, 2);
         return f.CreatePSpline(a.Link(&params), a.Link(&points), a.Link(&first), a.Link(&second), 0, 1,
                                a.Link(SomePlane(f)));
       },
       {
           {"InsertPoint",
            {{6, 12, 13, 14, 15, 16, 17}},
            [](QelIKvoObject* o, QelRow& a) {
              // The new parameter 6 falls between 5 and 7, so the parameters still grow. Behind it
              // come the point (12, 13), the first derivative (14, 15) and the second (16, 17).
              As<QelPSpline>(o).InsertPoint(2, a[0], a.From(1), a.From(3), a.From(5), 0, 1);
            }},
       }},
      {"PHyperbola",
       {{2, 3, 0.6, 0.7, -0.8, 0.5, 4, 5, -0.3, 0.9}},
       [](QelGeoFactory& f, QelRow& a) {
         // Like the parabola, but with two numbers of its own at 6 and 7, so the limits start at
         // 8.
         return f.CreatePHyperbola(Axis2DFrom(a, 0), a[6], a[7], a.From(8), a.Link(SomePlane(f)));
       },
       {
           {"Set",
            {{3, 4, 0.5, 0.8, -0.9, 0.6, 5, 7, -0.4, 0.7}},
            [](QelIKvoObject* o, QelRow& a) {
              auto& hyperbola = As<QelPHyperbola>(o);
              hyperbola.Set(Axis2DFrom(a, 0), a[6], a[7], a.From(8), a.Link(hyperbola.GetSupport()));
            }},
           {"SetAxis",
            {{5, 7, 0.4, 0.9, -0.6, 0.3}},
            [](QelIKvoObject* o, QelRow& a) { As<QelPHyperbola>(o).SetAxis(Axis2DFrom(a, 0)); }},
           {"SetParameters",
            {{6, 8}},
            [](QelIKvoObject* o, QelRow& a) { As<QelPHyperbola>(o).SetParameters(a[0], a[1]); }},
           {"SetNaturalLimits",
            {{-0.2, 0.8}},
            [](QelIKvoObject* o, QelRow& a) { As<QelPHyperbola>(o).SetNaturalLimits(a[0], a[1]); }},
           setSupport,
       }},
      {"PCurveEquation",
       {{0.2, 2.7, 0.1, 2.8, 2, 3, 4, 5, -6, 7}},
       [](QelGeoFactory& f, QelRow& a) {
         // A degree of 2 means three coefficients, so u reads 4 to 6 and v reads 7 to 9. From the
         // row come 2, 3, 4 for u and 5, -6, 7 for v; the four numbers in front are the limits.
         const QelMathPolynomX u(2, a.From(4)), v(2, a.From(7));
         return f.CreatePCurveEquation(a.Link(&u), a.Link(&v), a[0], a[1], a[2], a[3], a.Link(SomePlane(f)));
       },
       {
           {"Set",
            {{0.3, 2.9, 0.2, 3.1, 3, 4, 5, 6, -7, 8}},
            [](QelIKvoObject* o, QelRow& a) {
              auto& curve = As<QelPCurveEquation>(o);
              const QelMathPolynomX u(2, a.From(4)), v(2, a.From(7));
              curve.Set(a.Link(&u), a.Link(&v), a[0], a[1], a[2], a[3], a.Link(curve.GetSupport()));
            }},
           {"SetEquationU",
            {{3, 4, 5}},
            [](QelIKvoObject* o, QelRow& a) {
              // The row of this change has the three coefficients alone, so they start at 0 and
              // not at 4 as above.
              const QelMathPolynomX u(2, a.From(0));
              As<QelPCurveEquation>(o).SetEquationU(a.Link(&u));
            }},
           {"SetEquationV",
            {{3, 4, 5}},
            [](QelIKvoObject* o, QelRow& a) {
              const QelMathPolynomX v(2, a.From(0));
              As<QelPCurveEquation>(o).SetEquationV(a.Link(&v));
            }},
           setSupport,
       }},
      {"TrimmedPCurve",
       {{0.5, 2.5}},
       [](QelGeoFactory& f, QelRow& a) {
         QelSurface* const support = a.Link(SomePlane(f));
         // Kept without Link so that its parameter reference can be read for the limits; the link
         // is made when it goes to the factory.
         QelPCurve* const reference = SomePLine(f);
         return f.CreateTrimmedPCurve(support, a.Link(reference),
                                      {a[0], a[1], reference->GetParamReference()});
       },
       {
           {"Set",
            {{0.7, 2.9}},
            [](QelIKvoObject* o, QelRow& a) {
              // Gives a new support, a new reference curve and new limits at once. The limits must
              // name the new curve's reference, not that of the old one.
              QelPCurve* const reference = SomePLine(*o->GetContainer());
              As<QelTrimmedPCurve>(o).Set(a.Link(OtherPlane(*o->GetContainer())), a.Link(reference),
                                          {a[0], a[1], reference->GetParamReference()});
            }},
           {"SetMaxLimits",
            {{0.6, 2.2}},
            [](QelIKvoObject* o, QelRow& a) {
              // The limits are tied to the trimmed curve's own reference. They must be its own, as
              // the recipe's line isn't at hand here.
              auto& curve = As<QelTrimmedPCurve>(o);
              curve.SetMaxLimits({a[0], a[1], curve.GetParamReference()});
            }},
           setSupport,
       }},
      {"NonLinearTransfoPCurve",
       {{2, 3, 9, 0.3, 0.7, 1.2}},
       [](QelGeoFactory& f, QelRow& a) {
         // Held by a unique_ptr until the factory gets it, so the bend is freed if making the line
         // or the plane below throws.
         auto bend = std::make_unique<QelMathCylindricDeformation2D>(a[2], a.Choice(true, false));
         // Adds a shear and a shift to the bend: with 0.3, 0.7 and 1.2, the shear is 0.3 and the
         // shift (0.7, 1.2).
         bend->ComposeLeft(QelMathTransformation2D({{1, a[3]}, {0, 1}}, {a[4], a[5]}));
         QelPCurve* const source = a.Link(SomePLine(f));
         QelSurface* const support = a.Link(SomePlane(f));
         // Ownership is given up only if Link answers the bend. If it answers null, the factory
         // gets null too and the unique_ptr deletes the bend. Releasing it in either case would
         // leak it.
         return QelGeoFactoryProtected::GetFactoryProtectedInterface(&f)->CreateNonLinearTransfoPCurve(
             source, a[0], a[1], a.Link(bend.get()) ? bend.release() : nullptr, support);
       },
       {setSupport}},
  };
}

// The section row has 31 numbers, one parameter and three blocks of ten, and serves both
// InsertSection and ModifySection of the generic fillet.
std::vector<QelMaking> ListSurfaces() {
  // The parameter, and the section with its derivatives.
  const QelRow kSectionOfFillet({3.5, 14,   4,   5.5, 5,    16,  6.2, 5.2,  6.1, 7.1,  1.6,
                                 1.7, 0.9,  0.6, 1.2, 2.2,  0.3, 1.8, 1.9,  2.1, 0.12, 0.4,
                                 0.5, 0.06, 0.7, 0.8, 0.09, 0.2, 0.1, 0.15, 0.02});
  return {
      {"NurbsSurface, rational",
       {{2,  5,   3,  7, -4, 6, 8,  11, -9,  13,  17,  10,  19,  12,
         14, -15, 16, 9, 18, 4, 20, 21, 1.5, 2.5, 3.5, 0.7, 1.1, 0.9}},
       [](QelGeoFactory& f, QelRow& a) {
         // The knots are 2 and 5 in u and 3 and 7 in v, the poles start with (-4, 6, 8), and the
         // six weights from 1.5 to 0.9 end the row.
         const NurbsNet net(a);
         const auto option = a.Choice(QelKeepKnots, QelRescaleKnots);
         return f.CreateNurbsSurface(net.u, net.v, 1, net.poles, a.Link(net.weights), option);
       },
       {
           {"SetOneControlPoint",
            {{22, 23, 24}},
            [](QelIKvoObject* o, QelRow& a) { As<QelNurbsSurface>(o).SetOneControlPoint(1, 2, a.Point(0)); }},
           {"SetOneWeight",
            {{4.5}},
            [](QelIKvoObject* o, QelRow& a) { As<QelNurbsSurface>(o).SetOneWeight(2, 1, a[0]); }},
           {"Set",
            {{3,  7,   4,  9,  -5, 6, 8,  12, -9,  14,  17,  11,  19,  13,
              15, -16, 16, 10, 18, 5, 20, 22, 1.6, 2.7, 3.8, 0.6, 1.2, 0.8}},
            [](QelIKvoObject* o, QelRow& a) {
              // Set may choose how the knots are treated, while SetUnchecked below always keeps
              // them. The rows are equal, so with kept knots both get the same arguments.
              const NurbsNet net(a);
              As<QelNurbsSurface>(o).Set(net.u, net.v, 1, net.poles, a.Link(net.weights),
                                         a.Choice(QelKeepKnots, QelRescaleKnots));
            }},
           {"SetUnchecked",
            {{3,  7,   4,  9,  -5, 6, 8,  12, -9,  14,  17,  11,  19,  13,
              15, -16, 16, 10, 18, 5, 20, 22, 1.6, 2.7, 3.8, 0.6, 1.2, 0.8}},
            [](QelIKvoObject* o, QelRow& a) {
              const NurbsNet net(a);
              As<QelNurbsSurface>(o).SetUnchecked(net.u, net.v, 1, net.poles, a.Link(net.weights),
                                                  QelKeepKnots);
            }},
       }},
      {"SweepSurface",
       {{2,  5,   3,  7, -4, 6, 8,  11, -9,  13,  17,  10,  19,  12,
         14, -15, 16, 9, 18, 4, 20, 21, 1.5, 2.5, 3.5, 0.7, 1.1, 0.9}},
       [](QelGeoFactory& f, QelRow& a) {
         const NurbsNet net(a);
         // The NURBS surface is only the base of the sweep. Its weights aren't linked here, as the
         // surface itself is what the sweep is given.
         return InnerSide(f).CreateSweepSurface(
             a.Link(f.CreateNurbsSurface(net.u, net.v, 1, net.poles, net.weights, QelKeepKnots)));
       },
       {}},
      {"Plane",
       {{2, 3, 4, 5, 6, -7, 8, 9, 3}},
       [](QelGeoFactory& f, QelRow& a) { return f.CreatePlane(a.Plane(0)); },
       {
           {"Set",
            {{9, 8, 7, 2, 3, 4, -5, 6, 3}},
            [](QelIKvoObject* o, QelRow& a) { As<QelPlane>(o).Set(a.Plane(0)); }},
       }},
      {"DraftSurface of a line",
       {{2, -3, 9, 12, -4, 5, 2, 8}},
       [](QelGeoFactory& f, QelRow& a) {
         // The three recipes that start here share one row and differ in the kind of their neutral
         // curve: a straight line, a circle and a spline. What changes between their results comes
         // from the curve.
         return MakeDraft(f, a, Made(f.CreateLine({1, 2, 3}, QelMathPoint(7, 5, 4))));
       },
       GetChangesOfDrafts()},
      {"DraftSurface of a circle",
       {{2, -3, 9, 12, -4, 5, 2, 8}},
       [](QelGeoFactory& f, QelRow& a) {
         // The circle lies in a tilted plane and is made without end angles, so the limits 2 and 8
         // from the row say which part of it is used.
         return MakeDraft(
             f, a, Made(f.CreateCircle(20, QelMathPlane(QelMathO, QelMathVector(3, 2, 0), {-9, 0, 2}))));
       },
       GetChangesOfDrafts()},
      {"DraftSurface of a free curve",
       {{2, -3, 9, 12, -4, 5, 2, 8}},
       [](QelGeoFactory& f, QelRow& a) { return MakeDraft(f, a, SomeSpline(f, 6)); },
       GetChangesOfDrafts()},
      {"DraftSurface against a wall",
       {{2, -3, 9, 12, -4, 5, 2.5, 8}},
       &MakeDraftAgainstWall,
       GetChangesOfDrafts()},
      {"DraftSurface between two surfaces",
       {{2, -3, 9, 12, 3, 4, -5, 6, 7, 1.5, 2.5, 3.5, 4.5, 1.6, 2.6, 3.6, 4.6}},
       [](QelGeoFactory& f, QelRow& a) {
         QelDraftBothSidesSurfaceCreationData data;
         data.Support1 = SomePlane(f);
         // Both alternatives are planes, so the type can be deduced. The second coincides with the
         // first support, the first crosses it.
         data.Support2 = a.Choice(OtherPlane(f), SomePlane(f));
         data.Support1Limits = SurLimitsFrom(a, 9);
         // The limits of the first support are the numbers 9 to 12, and the helper reads around
         // them. The rest of the data is filled in there before the factory is called.
         return MakeDraftOfSides(f, a, data);
       },
       {}},
      {"DraftSurface between two curves",
       {{2, -3, 9, 12, 3, 4, -5, 6, 7, 1.5, 2.5, 3.5, 4.5, 1.6, 2.6, 3.6, 4.6}},
       [](QelGeoFactory& f, QelRow& a) {
         QelDraftBothSidesNeutralNeutralSurfaceCreationData data;
         data.Support1 = SomeCircle(f);
         data.Support2 = a.Choice<QelCurve*>(SomeSpline(f, 6), SomeCircle(f));
         // Needs the supports to be set, as it reads their references. The circle gets 1.5 to 2.5
         // and the second curve 3.5 to 4.5, so a curve takes two numbers where a surface takes
         // four.
         data.Support1Limits = LimitsFrom(a, 9, *data.Support1);
         data.Support2Limits = LimitsFrom(a, 11, *data.Support2);
         return MakeDraftOfSides(f, a, data);
       },
       {}},
      {"ProcOffsetSurface",
       {{3, -4, -6, 7, 5}},
       [](QelGeoFactory& f, QelRow& a) {
         // The offset comes first and the limits of the surface follow at 1 to 4: offset 3, limits
         // -4, -6, 7 and 5.
         return InnerSide(f).CreateProcOffsetSurface(a[0], a.Link(SomePlane(f)), SurLimitsFrom(a, 1));
       },
       {
           {"Init",
            {{8, 3, 4, 6, 9}},
            [](QelIKvoObject* o, QelRow& a) {
              QelPlane* const plane = OtherPlane(*o->GetContainer());
              As<QelProcOffsetSurface>(o).Init(a[0], a.Link(plane), SurLimitsFrom(a, 1));
            }},
       }},
      {"OffsetSurface",
       {{3, -4, -6, 7, 5}},
       [](QelGeoFactory& f, QelRow& a) {
         // The plane is linked as a QelSurface. The same factory name has a second form, used
         // below, that takes a geometry in place of the limits.
         return f.CreateOffsetSurface(a[0], a.Link<QelSurface>(SomePlane(f)), SurLimitsFrom(a, 1));
       },
       {
           {"Init",
            {{8, 3, 4, 6, 9}},
            [](QelIKvoObject* o, QelRow& a) {
              QelSurface* const plane = OtherPlane(*o->GetContainer());
              As<QelOffsetSurface>(o).Init(a[0], a.Link(plane), SurLimitsFrom(a, 1));
            }},
           {"ReplaceOffsetGeometry",
            {{}},
            [](QelIKvoObject* o, QelRow&) {
              // Replaces the resulting geometry and leaves the offset and the reference surface as
              // they were given to the factory.
              As<QelOffsetSurface>(o).ReplaceOffsetGeometry(OtherPlane(*o->GetContainer()));
            }},
       }},
      {"OffsetSurface of a given geometry",
       {{3}},
       [](QelGeoFactory& f, QelRow& a) {
         // The geometry is handed over ready-made and needn't be an offset of the reference: here
         // it is a plane in another direction.
         QelSurface *const reference = SomePlane(f), *const geometry = OtherPlane(f);
         return f.CreateOffsetSurface(a[0], a.Link(reference), a.Link(geometry));
       },
       {
           {"Init",
            {{8}},
            [](QelIKvoObject* o, QelRow& a) {
              QelGeoFactory& f = *o->GetContainer();
              // The two planes swap their parts compared with the recipe, so both the reference
              // and the geometry change.
              QelSurface *const reference = OtherPlane(f), *const geometry = SomePlane(f);
              As<QelOffsetSurface>(o).Init(a[0], a.Link(reference), a.Link(geometry));
            }},
       }},
      {"Plane through three points",
       {{2, 3, 4, 5, 7, -6, 8, 9, 10}},
       [](QelGeoFactory& f, QelRow& a) { return f.CreatePlane(a.Point(0), a.Point(3), a.Point(6)); },
       {}},
      {"LinearTransfoSurface",
       {{2, 3, 4, 5, 6, -7, 8, 9, 3, 11, 12, 13}},
       [](QelGeoFactory& f, QelRow& a) {
         QelMathTransformation map = MapFrom(a);
         // The map is a plain matrix and shift, so the plane is carried over as a whole. Its
         // numbers fill the row, 0 to 11.
         return InnerSide(f).CreateLinearTransfoSurface(map, a.Link(SomePlane(f)));
       },
       {
           {"Set",
            {{3, 2, 5, 4, 7, -6, 9, 8, 2, 10, 13, 12}},
            [](QelIKvoObject* o, QelRow& a) {
              QelMathTransformation map = MapFrom(a);
              As<QelLinearTransfoSurface>(o).Set(map, a.Link(OtherPlane(*o->GetContainer())));
            }},
       }},
      {"Cylinder",
       {{2, 3, 4, 5, 6, -7, 8, 9, 3, 12, -14, 13, 0.3, 4.2}},
       [](QelGeoFactory& f, QelRow& a) {
         // The axis takes 0 to 8. Then come the radius 12, the limits along the axis, -14 and 13,
         // and the angles 0.3 and 4.2.
         return f.CreateCylinder(AxisFrom(a, 0), a[9], a[10], a[11], a[12], a[13]);
       },
       {
           {"SetOrigin",
            {{9, 8, 7}},
            [](QelIKvoObject* o, QelRow& a) { As<QelCylinder>(o).SetOrigin(a.Point(0)); }},
           {"SetRadius", {{15}}, [](QelIKvoObject* o, QelRow& a) { As<QelCylinder>(o).SetRadius(a[0]); }},
           {"SetAxisLimits",
            {{-3, 7}},
            [](QelIKvoObject* o, QelRow& a) { As<QelCylinder>(o).SetAxisLimits(a[0], a[1]); }},
           {"SetAngleLimits",
            {{0.4, 2.3}},
            [](QelIKvoObject* o, QelRow& a) { As<QelCylinder>(o).SetAngleLimits(a[0], a[1]); }},
           {"SetUParametrization",
            {{2.5, -3, 5, 9}},
            [](QelIKvoObject* o, QelRow& a) {
              As<QelCylinder>(o).SetUParametrization(a[0], a[1], a[2], a[3]);
            }},
       }},
      {"Cone",
       {{2, 3, 4, 5, 6, -7, 8, 9, 3, 12, 0.7, 0.3, 4.2, -5, 13}},
       [](QelGeoFactory& f, QelRow& a) {
         // Has one number more than the cylinder behind the axis, six in place of five, so the row
         // ends at 14.
         return f.CreateCone(AxisFrom(a, 0), a[9], a[10], a[11], a[12], a[13], a[14]);
       },
       {
           {"SetOrigin",
            {{9, 8, 7}},
            [](QelIKvoObject* o, QelRow& a) { As<QelCone>(o).SetOrigin(a.Point(0)); }},
           {"SetUScale", {{15}}, [](QelIKvoObject* o, QelRow& a) { As<QelCone>(o).SetUScale(a[0]); }},
           {"SetVScale", {{2.5}}, [](QelIKvoObject* o, QelRow& a) { As<QelCone>(o).SetVScale(a[0]); }},
           {"SetVAtLenZero", {{4}}, [](QelIKvoObject* o, QelRow& a) { As<QelCone>(o).SetVAtLenZero(a[0]); }},
       }},
      {"Sphere",
       {{2, 3, 4, 5, 6, -7, 8, 9, 3, 12, 0.3, 4.2, -0.4, 1.1}},
       [](QelGeoFactory& f, QelRow& a) {
         return f.CreateSphere(AxisFrom(a, 0), a[9], a[10], a[11], a[12], a[13]);
       },
       {
           {"SetCenter",
            {{9, 8, 7}},
            [](QelIKvoObject* o, QelRow& a) { As<QelSphere>(o).SetCenter(a.Point(0)); }},
           {"SetRadius", {{15}}, [](QelIKvoObject* o, QelRow& a) { As<QelSphere>(o).SetRadius(a[0]); }},
           {"Set",
            {{3, 2, 5, 4, 7, -6, 9, 8, 2, 11, 0.5, 3.2, -0.6, 0.9}},
            [](QelIKvoObject* o, QelRow& a) {
              // Sets in one step what the recipe gives, in the same order, with the axis rebuilt
              // through a plane by AxisFrom.
              As<QelSphere>(o).Set(AxisFrom(a, 0), a[9], a[10], a[11], a[12], a[13]);
            }},
       }},
      {"NonLinearTransfoSurface, on a cylinder",
       {{11, 2, 3, 4, 5, 6, -7, 8, 9, 3, 12, 13, 14}},
       [](QelGeoFactory& f, QelRow& a) {
         // Takes the radius 11 first, which is why the linear map that is put on its left starts
         // at 1.
         QelMathCylindricDeformationFolded map(a[0]);
         map.ComposeLeft(MapFrom(a, 1));
         // The rectangle has limits of its own, so none are passed. The recipe within limits below
         // bends an endless plane and must give them.
         return InnerSide(f).CreateNonLinearTransfoSurface(map, a.Link(SomeRectangle(f)));
       },
       {
           {"Set",
            {{12, 3, 2, 5, 4, 7, -6, 9, 8, 2, 10, 13, 12}},
            [](QelIKvoObject* o, QelRow& a) {
              QelMathCylindricDeformationFolded map(a[0]);
              map.ComposeLeft(MapFrom(a, 1));
              As<QelNonLinearTransfoSurface>(o).Set(map, a.Link(SomeRectangle(*o->GetContainer())));
            }},
           {"SetMaxLimits",
            {{2, 3, 5, 7}},
            [](QelIKvoObject* o, QelRow& a) {
              // Two corners make the limits: (2, 3) and (5, 7).
              As<QelNonLinearTransfoSurface>(o).SetMaxLimits(QelSurLimits(ParamFrom(a, 0), ParamFrom(a, 2)));
            }},
       }},
      {"ProcSurface",
       {{0.6, 0.7, -0.8, 0.5, 3, 4, 2, 5, 7, 9}},
       [](QelGeoFactory& f, QelRow& a) {
         QelMathTransformation2D map;
         // Four coefficients and a shift, unlike the pure turn in SomeRectangle: 0.6 * 0.5 + 0.7 *
         // 0.8 = 0.86, so the map also shrinks areas.
         map.SetCoef(a[0], a[1], a[2], a[3], a[4], a[5]);
         return InnerSide(f).CreateProcSurface(new QelProcSurfaceLinear2D(
             a.Link(SomePlane(f)), map, QelSurLimits(a[6], a[7], a[8], a[9], nullptr)));
       },
       {}},
      {"NonLinearTransfoSurface within limits",
       {{11, 2, 3, 5, 7}},
       [](QelGeoFactory& f, QelRow& a) {
         QelMathCylindricDeformationFolded map(a[0]);
         // A plane has no end, so the piece to bend is given here as the corners (2, 3) and (5,
         // 7).
         QelSurLimits limits(ParamFrom(a, 1), ParamFrom(a, 3));
         return InnerSide(f).CreateNonLinearTransfoSurface(map, a.Link(SomePlane(f)), limits);
       },
       {}},
      {"TabulatedCylinder",
       {{2.5, 7, 3, -4, 5, -6, 8}},
       [](QelGeoFactory& f, QelRow& a) {
         QelCircle* const circle = SomeCircle(f);
         // The limits on the circle are 2.5 and 7, the direction is (3, -4, 5), and the extrusion
         // goes from -6 to 8. The circle is passed by its plain pointer for the limits and through
         // Link as the profile.
         return f.CreateTabulatedCylinder(a.Link(circle), LimitsFrom(a, 0, *circle),
                                          QelMathDirection(a.Vector(2)), a[5], a[6]);
       },
       {
           {"Set",
            {{3.5, 9, 5, 4, -3, -7, 11}},
            [](QelIKvoObject* o, QelRow& a) {
              QelCircle* const circle = SomeCircle(*o->GetContainer());
              // The limits belong to the new circle, since it is that circle's reference they
              // carry.
              As<QelTabulatedCylinder>(o).Set(a.Link(circle), LimitsFrom(a, 0, *circle),
                                              QelMathDirection(a.Vector(2)), a[5], a[6]);
            }},
           {"SetCurve",
            {{11}},
            [](QelIKvoObject* o, QelRow& a) {
              As<QelTabulatedCylinder>(o).SetCurve(
                  a.Link(Made(o->GetContainer()->CreateCircle(a[0], QelMathPlane()))));
            }},
           {"SetDirection",
            {{5, 4, 7}},
            [](QelIKvoObject* o, QelRow& a) {
              As<QelTabulatedCylinder>(o).SetDirection(QelMathDirection(a.Vector(0)));
            }},
           {"SetStart",
            {{-9}},
            [](QelIKvoObject* o, QelRow& a) { As<QelTabulatedCylinder>(o).SetStart(a[0]); }},
           {"SetEnd", {{9}}, [](QelIKvoObject* o, QelRow& a) { As<QelTabulatedCylinder>(o).SetEnd(a[0]); }},
       }},
      {"RevolutionSurface",
       {{2.5, 7, 30, -40, 5, 6, -7, 8, 9, 3, 11, 0.3, 1.2}},
       [](QelGeoFactory& f, QelRow& a) {
         QelCircle* const circle = SomeCircle(f);
         // The limits stand at 0 and 1, the axis at 2 to 10 and the two angles at 11 and 12.
         return f.CreateRevolutionSurface(a.Link(circle), LimitsFrom(a, 0, *circle), AxisFrom(a, 2), a[11],
                                          a[12]);
       },
       {
           {"Set",
            {{3.5, 9, 20, 30, 5, 4, -3, 7, 2, 3, 11, 0.4, 1.3}},
            [](QelIKvoObject* o, QelRow& a) {
              QelCircle* const circle = SomeCircle(*o->GetContainer());
              // Replaces the circle too, so its limits are made anew and not taken from the old
              // profile.
              As<QelRevolutionSurface>(o).Set(a.Link(circle), LimitsFrom(a, 0, *circle), AxisFrom(a, 2),
                                              a[11], a[12]);
            }},
           {"SetProfile",
            {{11}},
            [](QelIKvoObject* o, QelRow& a) {
              As<QelRevolutionSurface>(o).SetProfile(
                  a.Link(Made(o->GetContainer()->CreateCircle(a[0], QelMathPlane()))));
            }},
           {"SetAxis",
            {{40, 30, 5, 4, -3, 7, 2, 3, 11}},
            [](QelIKvoObject* o, QelRow& a) { As<QelRevolutionSurface>(o).SetAxis(AxisFrom(a, 0)); }},
           {"SetStartAngle",
            {{0.4}},
            [](QelIKvoObject* o, QelRow& a) { As<QelRevolutionSurface>(o).SetStartAngle(a[0]); }},
           {"SetEndAngle",
            {{5}},
            [](QelIKvoObject* o, QelRow& a) { As<QelRevolutionSurface>(o).SetEndAngle(a[0]); }},
           {"SetMeanAngle",
            {{2}},
            [](QelIKvoObject* o, QelRow& a) { As<QelRevolutionSurface>(o).SetMeanAngle(a[0]); }},
           {"ScaleVParameter",
            {{3}},
            [](QelIKvoObject* o, QelRow& a) { As<QelRevolutionSurface>(o).ScaleVParameter(a[0]); }},
       }},
      {"RuledSurface between splines",
       {{2, 3, 7, 5}},
       [](QelGeoFactory& f, QelRow& a) {
         // The first spline is used from 2 to 3 and the second from 7 to 5, so the second runs
         // backwards. Both ranges lie within the 2 to 9 of SomeSpline.
         return f.CreateRuledSurface(a.Link(SomeSpline(f, 2)), a[0], a[1], a.Link(SomeSpline(f, 5)), a[2],
                                     a[3]);
       },
       {}},
      {"RuledSurface from a curve",
       {{2, 3, 5, 7, -6, 8, 2.5, 9}},
       [](QelGeoFactory& f, QelRow& a) {
         QelCircle* const circle = SomeCircle(f);
         const QelCrvLimits limits = LimitsFrom(a, 6, *circle);
         // Here the direction comes first, at 0 to 2, and the curve's limits last, at 6 and 7. The
         // limits are optional arguments by address, and the second one is left null.
         return f.CreateRuledSurface(a.Link(circle), QelMathDirection(a.Vector(0)), a[3], a[4], a[5], &limits,
                                     nullptr);
       },
       {}},
      {"DirectionalSurface",
       {{1.5, 4, 7}},
       [](QelGeoFactory& f, QelRow& a) {
         QelPLine* const contact = SomePLine(f);
         QelCrvLimits limits = LimitsFrom(a, 0, *contact);
         // Left empty, as in MakeDraft: no mapping is given.
         QelMathSetOfPointsND map(2);
         return InnerSide(f).CreateDirectionalSurface(a.Link(contact), &limits, 0, a[2], map);
       },
       {
           {"ExtendContactLimits",
            {{5}},
            [](QelIKvoObject* o, QelRow& a) {
              auto& surface = As<QelDirectionalSurface>(o);
              // The start 1.5 is the one from the recipe, and the end goes from 4 to 5. The new
              // range contains the old one, as extending demands.
              surface.ExtendContactLimits({1.5, a[0], surface.GetContact()->GetParamReference()});
            }},
       }},
      {"SpecSurface along a curve",
       {{1.5, 4, 20, 7}},
       [](QelGeoFactory& f, QelRow& a) {
         QelPLine* const curve = SomePLine(f);
         // As with the other definitions made with new, it goes over to the surface. The limits
         // are on the curve itself, 1.5 to 4.
         return InnerSide(f).CreateSpecSurface(
             new QelSpecBissectorSurfaceDef(a.Link(curve), LimitsFrom(a, 0, *curve), a[2], a[3]));
       },
       {}},
      {"SpecSurface along an edge",
       {{1.5, 4, 20, 7, 0.3, 3, 5, 9, 8}},
       [](QelGeoFactory& f, QelRow& a) {
         // The second line takes its ends from 5 to 8, behind the three numbers at 2 to 4 that the
         // definition gets.
         QelPLine *const first = SomePLine(f), *const second = OtherPLine(a, 5, f);
         QelIntCurve* const edge = Made(f.CreateIntCurve(first, second));
         // The edge comes with the two lines it was made from, and the limits are on the first of
         // them. Other lines here wouldn't belong to the edge.
         return InnerSide(f).CreateSpecSurface(new QelSpecBissectorSurfaceDef(
             edge, a.Link(first), a.Link(second), LimitsFrom(a, 0, *first), a[2], a[3], a[4]));
       },
       {}},
      {"GenericRuledSurface",
       NumberedFrom(2, 38),
       [](QelGeoFactory& f, QelRow& a) {
         // The row is cut by LineSets: NumberedFrom(2, 38) gives the parameters 2 and 3.01, then
         // three blocks of twelve.
         const LineSets lines(a);
         return InnerSide(f).CreateGenericRuledSurface(a.Link(&lines.params), a.Link(&lines.points),
                                                       a.Link(&lines.tangents), a.Link(&lines.seconds), 0, 3);
       },
       {
           {"SetVRange",
            {{5, 9}},
            [](QelIKvoObject* o, QelRow& a) { As<QelGenericRuledSurface>(o).SetVRange(a[0], a[1]); }},
           {"Extrapolation", NumberedFrom(5, 19),
            [](QelIKvoObject* o, QelRow& a) {
              auto& surface = As<QelGenericRuledSurface>(o);
              // The dimensions are those of LineSets, 1 for the parameters and 6 for the rest, and
              // tell the loop below how many numbers a new sample takes.
              QelMathSetOfPointsND sets[] = {QelMathSetOfPointsND(1), QelMathSetOfPointsND(6),
                                             QelMathSetOfPointsND(6), QelMathSetOfPointsND(6)};
              // The surface fills the sets with its present samples, so the extension starts from
              // what it really has.
              surface.GetDefinitionPoints(sets[0], sets[1], sets[2], sets[3]);
              std::size_t first = 0;
              for (QelMathSetOfPointsND& set : sets) {  // from the last line to a new one
                // Becomes a set of two samples: the last one of the surface, so that the new part
                // joins on without a gap, and a new one from the row. Points count from 0 here,
                // hence the minus 1.
                QelMathSetOfPointsND two(set.GetDimension());
                two.AddPoint(set.GetPoint(set.GetNumberOfPoints() - 1));
                two.AddPoint(a.From(first));
                // The new samples start at 0, 1, 7 and 13, and 13 + 6 = 19 is the length of the
                // row. The new parameter is 5, beyond the last one, 3.01.
                first += static_cast<std::size_t>(set.GetDimension());
                set = two;
              }
              surface.Extrapolation(a.Link(&sets[0]), a.Link(&sets[1]), a.Link(&sets[2]), a.Link(&sets[3]), 0,
                                    3);
            }},
       }},
      {"SweepSegmentSurface",
       NumberedFrom(2, 38),
       [](QelGeoFactory& f, QelRow& a) {
         const LineSets lines(a);
         // The sets and the two numbers go into the data at once. The supports and contacts below
         // are set afterwards, each as a choice between two.
         QelSweepSegmentSurfaceCreationData data{a.Link(&lines.params),
                                                 a.Link(&lines.points),
                                                 a.Link(&lines.tangents),
                                                 a.Link(&lines.seconds),
                                                 0,
                                                 3};
         data.Support = a.Choice(SomePlane(f), OtherPlane(f));
         data.Guide = a.Choice(OtherPlane(f), SomePlane(f));
         // A line in parameters and a circle are alternatives of different types, so the common
         // base is named. The contact on the guide lists them in the opposite order.
         data.ContactOnSupport = a.Choice<QelGeometry*>(SomePLine(f), SomeCircle(f));
         data.ContactOnGuide = a.Choice<QelGeometry*>(SomeCircle(f), SomePLine(f));
         data.Spine = a.Choice(SomeSpline(f, 2), SomeSpline(f, 5));
         return InnerSide(f).CreateSweepSegmentSurface(&data);
       },
       {}},
      {"CircularSweep",
       {{2,   5,   2.5, 3.5,  4.5,  12,   3,   6,    4,    13,   7,    7.5, 8.5,
         9.5, 17,  5.5, 8,    9,    19,   6.5, 1.75, 1.8,  1.9,  1.6,  0.8, 0.7,
         1.3, 2.1, 0.2, 1.55, 1.85, 1.95, 1.7, 0.85, 0.75, 1.35, 2.15, 0.25}},
       [](QelGeoFactory& f, QelRow& a) {
         QelMathSetOfPointsNDWithVectors arcs(9);
         // An arc has nine numbers: the points start at 2 and 11, their derivatives at 20 and 29.
         // With the two parameters in front that makes 2 + 2 * 9 + 2 * 9 = 38.
         for (std::size_t i = 0; i < 2; ++i) arcs.AddPoint(a.From(2 + 9 * i), a.From(20 + 9 * i));
         return InnerSide(f).CreateCircularSweep(a.Link(&arcs), a.Link(a.From(0)));
       },
       {}},
      {"GenericFillet",
       GetFilletNumbers(),
       [](QelGeoFactory& f, QelRow& a) {
         // The bare sections without planes, contacts or a radius; this recipe therefore doesn't
         // go through MakeFillet.
         const FilletSets sets(a);
         return InnerSide(f).CreateGenericFillet(a.Link(&sets.params), a.Link(&sets.sections),
                                                 a.Link(&sets.d1), a.Link(&sets.d2), 0, 3, 6, 9);
       },
       {
           {"SetPointSpine",
            {{2, 5, 3, 7, 4, 9}},
            [](QelIKvoObject* o, QelRow& a) {
              // Three sets of two numbers. The first, 2 and 5, repeats the parameters of the
              // fillet's two sections, so the spine matches them.
              As<QelGenericFillet>(o).SetPointSpine(PointsFrom(a, 0, 2, 1), PointsFrom(a, 2, 2, 1),
                                                    PointsFrom(a, 4, 2, 1), 0);
            }},
           {"InsertSection", kSectionOfFillet,
            [](QelIKvoObject* o, QelRow& a) {
              // The parameter is at 0, the section at 1 to 10, its derivatives at 11 to 20 and 21
              // to 30. The parameter 3.5 lies between 2 and 5, so the new section falls between
              // the two that exist.
              As<QelGenericFillet>(o).InsertSection(1, a[0], a.Link(a.From(1)), a.Link(a.From(11)),
                                                    a.Link(a.From(21)), 0, 3, 6, 9);
            }},
           {"ModifySection", kSectionOfFillet,
            [](QelIKvoObject* o, QelRow& a) {
              // Section 2 is the last of the two. Its parameter goes from 5 to 3.5 and stays above
              // the 2 of the first.
              As<QelGenericFillet>(o).ModifySection(2, a[0], a.Link(a.From(1)), a.Link(a.From(11)),
                                                    a.Link(a.From(21)), 0, 3, 6, 9);
            }},
           {"ExtrapolV",
            {{30}},
            [](QelIKvoObject* o, QelRow& a) { As<QelGenericFillet>(o).ExtrapolV(a[0], false); }},
           {"SetExtrapolationReachedMinU",
            {{}},
            [](QelIKvoObject* o, QelRow& a) {
              As<QelGenericFillet>(o).SetExtrapolationReachedMinU(a.Choice(true, false));
            }},
           {"SetExtrapolationReachedMaxU",
            {{}},
            [](QelIKvoObject* o, QelRow& a) {
              As<QelGenericFillet>(o).SetExtrapolationReachedMaxU(a.Choice(true, false));
            }},
       }},
      {"ChamferSurface",
       NumberedFrom(2, 40),
       [](QelGeoFactory& f, QelRow& a) {
         // Uses the first 38 numbers; the two that remain, a[38] and a[39], are the original
         // values of the chamfer.
         const LineSets lines(a);
         const int type = a.Choice(QelChamferApproxD1D2ToolType, QelChamferD1D2ToolType);
         // The signs are chosen in separate variables, and listed in opposite order, so that the
         // sides can be told apart.
         const int orientation1 = a.Choice(1, -1), orientation2 = a.Choice(-1, 1);
         QelSurface *const surface1 = SomePlane(f), *const surface2 = OtherPlane(f);
         QelPCurve *const contact1 = SomePLine(f), *const contact2 = SomePLine(f);
         return f.CreateChamferSurface(a.Link(&lines.params), a.Link(&lines.points), a.Link(&lines.tangents),
                                       a.Link(&lines.seconds), 0, 3, 0, type, a[38], a[39], a.Link(surface1),
                                       a.Link(surface2), orientation1, orientation2, a.Link(contact1),
                                       a.Link(contact2));
       },
       {
           {"SetOriginalValues",
            {{5, 9}},
            [](QelIKvoObject* o, QelRow& a) { As<QelChamferSurface>(o).SetOriginalValues(a[0], a[1]); }},
       }},
      {"ConstantFillet",
       GetFilletNumbers({33}),
       [](QelGeoFactory& f, QelRow& a) {
         // Passes on whatever MakeFillet hands it. The kind's own arguments decide which
         // CreateFilletSurface is meant: one number here, a curve and two laws in the variable
         // fillet.
         const auto create = [&](auto... all) { return f.CreateFilletSurface(all...); };
         return MakeFillet(f, a, create, a[62]);
       },
       {}},
      // A ball at rest in a corner: the fillet keeps the border that isn't a point.
      {"FilletOnSphere",
       {{}},
       [](QelGeoFactory& f, QelRow& a) {
         // Numbers left out are zeros. Both arcs begin at (0, 0, -5), so one border is a single
         // point; the other goes from (-4, 0, -3) to (0, -3, -4). These points are 5 away from the
         // origin, which is the radius passed below. The first three numbers of both derivatives
         // are zero, as that border doesn't move.
         const double params[] = {0, 1}, arcs[][10] = {{0, 0, -5, -4, 0, -3}, {0, 0, -5, 0, -3, -4}},
                      travels[][10] = {{0, 0, 0, 4, -25, 3}, {0, 0, 0, 16, 0, 0}};
         QelMathSetOfPointsND sets[] = {QelMathSetOfPointsND(1), QelMathSetOfPointsND(10),
                                        QelMathSetOfPointsND(10)};
         for (int i = 0; i < 2; ++i) {
           // The address of one number serves as a point of dimension 1.
           sets[0].AddPoint(&params[i]);
           sets[1].AddPoint(arcs[i]);
           sets[2].AddPoint(travels[i]);
         }
         int answer = 0;
         QelPlane* const plane = a.Link(SomePlane(f));
         // The same set serves as first and second derivatives, and one plane as both supports.
         // The kind of degenerate fillet is given in place of the 1 or 8 that MakeFillet chooses.
         return f.CreateFilletSurface(&sets[0], &sets[1], &sets[2], &sets[2], 0, 3, 6, 9,
                                      QelFilletDegenerated1, 5.0, plane, plane, 1, 1, a.Link(SomePLine(f)),
                                      a.Link(SomePLine(f)), answer);
       },
       {}},
      {"VariableFillet",
       GetFilletNumbers(),
       [](QelGeoFactory& f, QelRow& a) {
         // Chosen before the lambda, which adds it behind the common arguments. MakeFillet has no
         // place for an argument after answer.
         const int g1 = a.Choice(0, 1);
         const auto create = [&](auto... all) { return f.CreateFilletSurface(all..., g1); };
         return MakeFillet(f, a, create, a.Link(SomeCircle(f)), a.Link(SomeLaw(f, 5)), a.Link(SomeLaw(f, 5)));
       },
       {}},
      {"ConstantChordalFillet",
       GetFilletNumbers({33}),
       [](QelGeoFactory& f, QelRow& a) {
         const auto create = [&](auto... all) { return f.CreateChordalFilletSurface(all...); };
         return MakeFillet(f, a, create, a[62]);
       },
       {}},
      {"VariableChordalFillet",
       GetFilletNumbers(),
       [](QelGeoFactory& f, QelRow& a) {
         // The 0 stands where the variable fillet above passes its choice, behind answer.
         const auto create = [&](auto... all) { return f.CreateChordalFilletSurface(all..., 0); };
         return MakeFillet(f, a, create, a.Link(SomeCircle(f)), a.Link(SomeLaw(f, 5)), a.Link(SomeLaw(f, 5)));
       },
       {}},
      {"BiTangentCircleFillet",
       GetFilletNumbers(),
       [](QelGeoFactory& f, QelRow& a) {
         const auto create = [&](auto... all) { return f.CreateBiTangentCircleFilletSurface(all...); };
         // Takes two curves and two laws as its own, one curve more than the variable fillets.
         return MakeFillet(f, a, create, a.Link(SomeCircle(f)), a.Link(SomeCircle(f)), a.Link(SomeLaw(f, 5)),
                           a.Link(SomeLaw(f, 5)));
       },
       {}},
      {"SweepCircle",
       GetFilletNumbers({33}),
       [](QelGeoFactory& f, QelRow& a) {
         const auto create = [&](auto... all) { return f.CreateSweepCircleSurface(all...); };
         // Takes a number, 33 at index 62, and then a curve, so both kinds of own arguments occur
         // together.
         return MakeFillet(f, a, create, a[62], a.Link(SomeCircle(f)));
       },
       {}},
      {"TriTangentFillet",
       GetFilletNumbers(),
       [](QelGeoFactory& f, QelRow& a) {
         const FilletSets sets(a);
         int answer = 0;
         // Three planes, three orientations and three contacts don't fit the pairs of MakeFillet,
         // so the call is written out. The sections are cut in the same way.
         QelPlane *const first = a.Link(SomePlane(f)), *const second = a.Link(SomePlane(f)),
                         *const third = a.Link(SomePlane(f));
         return f.CreateTriTangentFilletSurface(&sets.params, &sets.sections, &sets.d1, &sets.d2, 0, 3, 6, 9,
                                                a.Choice<short>(1, 8), first, second, third, a.Choice(1, -1),
                                                a.Choice(1, -1), a.Choice(1, -1), a.Link(SomePLine(f)),
                                                a.Link(SomePLine(f)), a.Link(SomePLine(f)), answer);
       },
       {}},
      {"Torus",
       {{2, 3, 4, 5, 6, -7, 8, 9, 3, 12, 0.3, 4.2, 5, -0.4, 2.3}},
       [](QelGeoFactory& f, QelRow& a) {
         // Behind the axis come the scale-like and angular numbers 12, 0.3, 4.2, 5, -0.4 and 2.3
         // at 9 to 14, passed in the order of the row.
         return f.CreateTorus(AxisFrom(a, 0), a[9], a[10], a[11], a[12], a[13], a[14]);
       },
       {
           {"SetOrigin",
            {{9, 8, 7}},
            [](QelIKvoObject* o, QelRow& a) { As<QelTorus>(o).SetOrigin(a.Point(0)); }},
           {"SetMinorPeriodStart",
            {{-0.6}},
            [](QelIKvoObject* o, QelRow& a) { As<QelTorus>(o).SetMinorPeriodStart(a[0]); }},
           {"SetMinorPeriodEnd",
            {{4.2}},
            [](QelIKvoObject* o, QelRow& a) { As<QelTorus>(o).SetMinorPeriodEnd(a[0]); }},
           {"SetUScale", {{15}}, [](QelIKvoObject* o, QelRow& a) { As<QelTorus>(o).SetUScale(a[0]); }},
           {"SetVScale", {{7}}, [](QelIKvoObject* o, QelRow& a) { As<QelTorus>(o).SetVScale(a[0]); }},
           {"SetAngleShift",
            {{}},
            [](QelIKvoObject* o, QelRow& a) { As<QelTorus>(o).SetAngleShift(a.Choice(1, 2)); }},
       }},
  };
}

std::vector<QelMaking> ListLaws() {
  // The spline law reads four parameters, 2, 5, 7 and 11, and then four values, 3, 9, -4 and 6,
  // from index 4 on. AddConstraint puts 6 between 5 and 7, so the parameters stay distinct.
  return {
      {"ConstantLaw",
       {{2, 7, 3.5}},
       [](QelGeoFactory& f, QelRow& a) { return f.CreateConstantLaw(a[0], a[1], a[2]); },
       {
           {"SetValue", {{4.5}}, [](QelIKvoObject* o, QelRow& a) { As<QelConstantLaw>(o).SetValue(a[0]); }},
       }},
      {"LinearLaw",
       {{2, 3, 7, 9}},
       [](QelGeoFactory& f, QelRow& a) { return f.CreateLinearLaw(a[0], a[1], a[2], a[3]); },
       {
           {"Set",
            {{3, 5, 8, 6}},
            [](QelIKvoObject* o, QelRow& a) { As<QelLinearLaw>(o).Set(a[0], a[1], a[2], a[3]); }},
           {"SetCoefficients",
            {{3, 5}},
            [](QelIKvoObject* o, QelRow& a) { As<QelLinearLaw>(o).SetCoefficients(a[0], a[1]); }},
       }},
      {"STypeLaw",
       {{2, 3, 7, 9}},
       [](QelGeoFactory& f, QelRow& a) {
         // An order belongs to each end and goes in right behind that end's parameter and value,
         // so the two aren't side by side in the call.
         const int order1 = a.Choice(2, 1), order2 = a.Choice(1, 3);
         return f.CreateSTypeLaw(a[0], a[1], order1, a[2], a[3], order2);
       },
       {
           {"Set",
            {{3, 5, 8, 6}},
            [](QelIKvoObject* o, QelRow& a) { As<QelSTypeLaw>(o).Set(a[0], a[1], a[2], a[3]); }},
           {"SetNullDerivativeOrders",
            {{}},
            [](QelIKvoObject* o, QelRow&) { As<QelSTypeLaw>(o).SetNullDerivativeOrders(1, 2); }},
       }},
      {"SplineLaw",
       {{2, 5, 7, 11, 3, 9, -4, 6}},
       [](QelGeoFactory& f, QelRow& a) { return f.CreateSplineLaw(4, a.Link(a.From(0)), a.Link(a.From(4))); },
       {
           {"SetConstraint",
            {{4, 8}},
            [](QelIKvoObject* o, QelRow& a) { As<QelSplineLaw>(o).SetConstraint(1, a[0], a[1]); }},
           {"SetConstraintParam",
            {{6}},
            [](QelIKvoObject* o, QelRow& a) { As<QelSplineLaw>(o).SetConstraintParam(1, a[0]); }},
           {"SetValue", {{8}}, [](QelIKvoObject* o, QelRow& a) { As<QelSplineLaw>(o).SetValue(2, a[0]); }},
           {"SetSlope", {{3}}, [](QelIKvoObject* o, QelRow& a) { As<QelSplineLaw>(o).SetSlope(2, a[0]); }},
           {"SetSecondDerivative",
            {{3}},
            [](QelIKvoObject* o, QelRow& a) { As<QelSplineLaw>(o).SetSecondDerivative(2, a[0]); }},
           {"AddConstraint",
            {{6, 8}},
            [](QelIKvoObject* o, QelRow& a) { As<QelSplineLaw>(o).AddConstraint(a[0], a[1]); }},
           {"RemoveConstraint",
            {{}},
            [](QelIKvoObject* o, QelRow&) { As<QelSplineLaw>(o).RemoveConstraint(1); }},
       }},
      {"CompositeLaw",
       {{2, 5, 7, 3, 4, 0.6, 0.8, 9, 6, 0.7, 0.9}},
       [](QelGeoFactory& f, QelRow& a) {
         // The law joins two functions over the borders 2, 5 and 7: n functions need n + 1
         // borders. Their coefficients are at 3 to 6 and 7 to 10.
         const QelMathTrigonometricX first(a[3], a[4], a[5], a[6]), second(a[7], a[8], a[9], a[10]);
         // An array of base pointers to the two locals above, which have to stay alive until the
         // factory returns.
         const QelMathFunctionX* functions[] = {&first, &second};
         return f.CreateCompositeLaw(2, a.Link(a.From(0)), a.Link(functions));
       },
       {
           {"Set",
            {{1.5, 9, 3, 4, 0.7, 0.8}},
            [](QelIKvoObject* o, QelRow& a) {
              const QelMathTrigonometricX wave(a[2], a[3], a[4], a[5]);
              // With one function two borders are enough, 1.5 and 9, so the coefficients already
              // start at 2.
              const QelMathFunctionX* functions[] = {&wave};
              As<QelCompositeLaw>(o).Set(1, a.Link(a.From(0)), a.Link(functions));
            }},
       }},
      {"CompositeLaw, extrapolated",
       {{-2, 35}},
       [](QelGeoFactory& f, QelRow& a) {
         const int mode = a.Choice<int>(QelLawExtrapolateBoth, QelLawExtrapolateEnd);
         // The law inside covers 2 to 7, and the new range -2 to 35 reaches beyond both ends. The
         // mode says whether both sides are extended or the end alone.
         return f.CreateC2ExtrapolationCompositeLaw(a.Link(SomeLaw(f, 3)), a[0], a[1], mode);
       },
       {}},
  };
}

}  // namespace

const std::vector<QelMaking>& QelGetMakings() {
  // Filled at the first call by the lambda, which runs once, and kept until the program ends.
  // References and pointers into the table stay valid.
  static const std::vector<QelMaking> makings = [] {
    std::vector<QelMaking> all;
    // The lists are called in this order, which is the order of the recipes in the table. A new
    // family must be added here to be seen. Each list is a temporary that lasts as long as its
    // loop, so its recipes can be moved out.
    for (auto* const list :
         {&ListPoints, &ListCurves, &ListPCurves, &ListEdgeCurves, &ListSurfaces, &ListLaws})
      for (QelMaking& making : list()) all.push_back(std::move(making));
    return all;
  }();
  return makings;
}

const std::vector<QelMaking>& QelGetMakingsWithoutRecord() {
  // These recipes have no numbers and make no choices, so each gives one fixed object.
  static const std::vector<QelMaking> makings = {
      {"ForeignCurve",
       {{}},
       [](QelGeoFactory& f, QelRow&) {
         QelLine* const line = Made(f.CreateLine({1, 2, 3}, QelMathPoint(7, 5, 4)));
         auto* const data = new TestCircleData(QelMathPlane(), 5);
         // The line is registered with the data before the curve is made, so the curve's data
         // already names what it depends on.
         data->Need(line);
         // The data was made with new and isn't deleted here; it goes to the foreign curve, as it
         // does in the two recipes below.
         return f.CreateForeignCurve(data);
       },
       {}},
      {"ForeignPCurve",
       {{}},
       [](QelGeoFactory& f, QelRow&) {
         QelSurface* const support = SomePlane(f);
         return f.CreateForeignPCurve(new TestWaveData, support);
       },
       {}},
      {"ForeignSurface",
       {{}},
       [](QelGeoFactory& f, QelRow&) { return f.CreateForeignSurface(new TestBowlData(QelMathPlane(), 50)); },
       {}},
      {"ContactCurve",
       {{}},
       [](QelGeoFactory& f, QelRow&) {
         QelPLine *const first = SomePLine(f), *const second = SomePLine(f);
         // The surface must be one that the edge touches, so it is taken from the first of the two
         // lines.
         return InnerSide(f).CreateContactCurve(Made(f.CreateIntCurve(first, second)), first->GetSupport());
       },
       {
           {"SetSurface",
            {{}},
            [](QelIKvoObject* o, QelRow&) {
              As<QelContactCurve>(o).SetSurface(OtherPlane(*o->GetContainer()));
            }},
       }},
  };
  return makings;
}

// Googletest builds the test's name from this and accepts only letters, digits and underscores.
// "Line through two points" becomes "Linethroughtwopoints". Names must still differ once the other
// signs are gone, or two tests would collide.
std::string QelNameOfMaking(const testing::TestParamInfo<QelMaking>& test) {
  std::string name = test.param.name;
  // Takes an unsigned char because isalnum is undefined for negative values, which a plain char
  // can have.
  std::erase_if(name, [](unsigned char c) { return !std::isalnum(c); });
  return name;
}
