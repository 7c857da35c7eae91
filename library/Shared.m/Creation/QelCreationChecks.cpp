/*
 * Tests the values that geometric objects are to be made from and throws an input error at the
 * first one that fails. Small checks of a pointer, a count or a number are the base; those for
 * planes, axes, circles, helices and NURBS call them in an order that lets each step rely on the
 * ones before it, such as a pointer tested before its array is read. No state is kept between
 * calls. Most checks only read, but the angle checks may lower the caller's end angle, and the box
 * and edge curve functions hand back what the caller is to go on with.
 */
#include "library/Shared.m/Creation/QelCreationChecks.h"

#include <algorithm>
#include <cmath>

#include "platform/framework/QelGeometricObjectsErrors.h"
#include "platform/interfaces/QelEdgeCurve.h"
#include "platform/mathematics/QelMathAxis.h"
#include "platform/mathematics/QelMathAxis2D.h"
#include "platform/mathematics/QelMathBox2D.h"
#include "platform/mathematics/QelMathConstants.h"
#include "platform/mathematics/QelMathGridOfPoints.h"
#include "platform/mathematics/QelMathLine.h"
#include "platform/mathematics/QelMathPlane.h"
#include "platform/mathematics/QelMathSetOfPoints.h"
#include "platform/mathematics/QelMathSetOfPointsND.h"
#include "platform/mathematics/QelMathTransformation.h"
#include "platform/mathematics/QelParamTurn.h"
#include "platform/mathematics/QelTolerance.h"
#include "platform/objects/QelCheckLimits.h"
#include "platform/objects/QelCrvLimits.h"
#include "platform/objects/QelKnotVector.h"
#include "platform/objects/QelSurLimits.h"
#include "platform/objects/QelSurParam.h"

namespace {

constexpr const char* kFile = "QelCreationChecks";

void CheckPoints(int count, const QelMathPoint* points) {
  std::for_each(points, points + count, QelCheckPoint);
}

// Weights of a curve or surface that isn't rational are ignored and may be missing. Those of a
// rational one must be there, finite and not all 0: 0, 1, -1 passes, 0, 0, 0 doesn't.
void CheckWeights(int isRational, int count, const double* weights) {
  if (!isRational) return;
  QelCheckPointer(weights, "Array");
  QelCheckNumbers(count, weights, "Weight");
  // One may be zero or negative, but without any there is no curve.
  if (std::all_of(weights, weights + count, [](double weight) { return weight == 0; }))
    QelGeometricObjectsInputError(QelErrorNotAbove)
        .SetParameters(2, "Weight", 0.0)
        .Explain("Weights: all are 0, one at least must not be")
        .Throw(kFile, __LINE__);
}

// Only too few are refused. When the knots ask for 6, 5 control points throw and 8 pass.
void CheckPoleCount(int count, int needed) {
  if (count < needed)
    QelGeometricObjectsInputError(QelErrorOutOfRange)
        .SetParameters(1, "Number of Control Points")
        .SetParameters(2, count, needed)
        .Explain("Number of Control Points: ", count, ", the knots ask for ", needed)
        .Throw(kFile, __LINE__);
}

// Both angles must be finite before they are compared, since a comparison with an invalid number
// is false and would let it through. Equal angles pass.
void CheckAngleOrder(double startAngle, double endAngle) {
  QelCheckNumber(startAngle, "Start Angle");
  QelCheckNumber(endAngle, "End Angle");
  if (startAngle > endAngle)
    QelGeoObInError(0, "GeoObInIncompatibleLimitAngles_ERR_1002")
        .Explain("Start Angle: ", startAngle, ", must not be above the End Angle, ", endAngle)
        .Throw(kFile, __LINE__);
}

}  // namespace

void QelCheckPointer(const void* pointer, const char* name) {
  if (!pointer) QelGeometricObjectsInputError(QelErrorNoObject).SetParameters(1, name).Throw(kFile, __LINE__);
}

namespace {

// The number told in the error is separate from the minimum tested: QelCheckComponents asks for at
// least 1 but reports 0.
void CheckCount(int count, int minimum, int told, const char* name) {
  if (count < minimum)
    QelGeometricObjectsInputError(QelErrorTooFew)
        .SetParameters(2, name, told)
        .Explain(name, ": ", count, ", must be at least ", minimum)
        .Throw(kFile, __LINE__);
}

}  // namespace

void QelCheckCount(int count, int minimum, const char* name) { CheckCount(count, minimum, minimum, name); }

void QelCheckComponents(int count, const char* name) { CheckCount(count, 1, 0, name); }

void QelCheckNumber(double value, const char* name) {
  if (!QelMathIsAGoodFP(value))
    QelGeometricObjectsInputError(QelErrorNotAbove)
        .SetParameters(2, name, value)
        .Explain(name, ": ", value, ", must be a finite number")
        .Throw(kFile, __LINE__);
}

void QelCheckNumbers(int count, const double* values, const char* name) {
  for (int i = 0; i < count; ++i) QelCheckNumber(values[i], name);
}

void QelCheckPositive(double value, const char* name) {
  QelCheckNumber(value, name);
  // QelCheckNumber has already refused infinity, which is above 0 too and would pass here.
  if (!(value > 0))
    QelGeometricObjectsInputError(QelErrorNotAbove)
        .SetParameters(2, name, 0.0)
        .Explain(name, ": ", value, ", must be above 0")
        .Throw(kFile, __LINE__);
}

void QelCheckPoint(const QelMathPoint& point) {
  for (const double coordinate : {point.GetX(), point.GetY(), point.GetZ()})
    QelCheckNumber(coordinate, "Point Coordinate");
}

// Testing the squared length also catches lengths that can't be computed: a component of 1e200
// overflows when squared and isn't finite, and a vector whose only component is 1e-200 squares to
// 0.
void QelCheckDirection(const QelMathVector& direction, const char* name) {
  QelCheckPositive(direction.SquareNorm(), name);
}

void QelCheckTransformation(const QelMathTransformation& transformation) {
  double coefficients[12];
  transformation.GetCoef(coefficients);
  QelCheckNumbers(12, coefficients, "Transformation");
}

// The directions of a mathematical plane are sound or zero. Who can't do without them tests that.
void QelCheckPlane(const QelMathPlane& plane) { QelCheckPoint(plane.GetOrigin()); }

void QelCheckPlaneDirections(const QelMathPlane& plane) {
  // The normal is either sound or zero, so 0.5 parts a squared length of 1 from one of 0 with room
  // for rounding. The negated form refuses an invalid number too.
  if (!(plane.GetNormal().SquareNorm() > 0.5))
    QelGeometricObjectsInputError(QelErrorNotAbove)
        .SetParameters(1, "Plane")
        .Explain("Plane: its directions are parallel, or one has no length")
        .Throw(kFile, __LINE__);
}

void QelCheckAxis(const QelMathAxis& axis) {
  QelCheckPoint(axis.GetOrigin());
  QelMathVector directions[3];
  axis.GetDirections(directions[0], directions[1], directions[2]);
  for (const QelMathVector& direction : directions) QelCheckDirection(direction, "Axis Direction");
  // The volume spanned by the three directions is 0 when they lie in a plane: (1,0,0), (0,1,0),
  // (1,1,0) give 0 and are refused. With (0,0,-1) as the third it is -1, which passes below
  // through its absolute value, so left-handed axes are accepted. The volume also grows and
  // shrinks with the lengths of the directions.
  const double volume = (directions[0] ^ directions[1]) * directions[2];
  if (!(std::abs(volume) > QelGetDefaultTolerance().GetForm()))
    QelGeometricObjectsInputError(QelErrorNotAbove)
        .SetParameters(2, "Axis Direction", 0.0)
        .Explain("Axis: its three directions lie in a plane")
        .Throw(kFile, __LINE__);
}

// Asks only for finite numbers, in the origin and in both directions; unlike the check in space,
// it doesn't test their lengths or whether they are parallel.
void QelCheckAxis(const QelMathAxis2D& axis) {
  QelMathVector2D first, second;
  axis.GetDirections(first, second);
  for (int k = 0; k < 2; ++k) {
    QelCheckNumber(axis.GetOrigin()[k], "Point Coordinate");
    QelCheckNumber(first[k], "Axis Direction");
    QelCheckNumber(second[k], "Axis Direction");
  }
}

void QelCheckParam(const QelSurParam& param) {
  QelCheckNumber(param.GetLocalParamU(), "U Parameter");
  QelCheckNumber(param.GetLocalParamV(), "V Parameter");
}

void QelCheckOptionalLimits(const QelCrvLimits& limits) {
  if (!limits.IsEmpty()) QelCheckLimits(limits);
}

void QelCheckOptionalLimits(const QelSurLimits& limits) {
  if (!limits.IsEmpty()) QelCheckLimits(limits);
}

// Equal neighbours are refused as well: 0, 1, 1, 2 stops at the first 1, and the error names both.
// A list of one parameter needs only to be finite, and an empty one passes.
void QelCheckIncreasing(int count, const double* params) {
  QelCheckNumbers(count, params, "Parameter");
  const double* const end = params + count;
  // The fault found is the first of a pair, so the one after it can be read for the message.
  const double* const fault = std::adjacent_find(params, end, [](double a, double b) { return a >= b; });
  if (fault != end)
    QelGeometricObjectsInputError(QelErrorNotBelow)
        .SetParameters(2, "Previous Parameter", "Following Parameter")
        .SetParameters(2, fault[0], fault[1])
        .Explain("Parameter: ", fault[1], ", must be above the one before it, ", fault[0])
        .Throw(kFile, __LINE__);
}

void QelCheckOrientation(int orientation) {
  if (orientation != 1 && orientation != -1)
    QelGeometricObjectsInputError(QelErrorNotAbove)
        .SetParameters(1, "Orientation")
        .SetParameters(1, orientation)
        .Explain("Orientation: ", orientation, ", must be 1 or -1")
        .Throw(kFile, __LINE__);
}

void QelCheckAngles(double startAngle, double& endAngle) {
  CheckAngleOrder(startAngle, endAngle);
  // Changes the caller's angle, so what is stored later must be the value after this call. From 1
  // to 10 becomes 1 to about 7.28; a range of a turn or less stays as it is.
  endAngle = std::min(endAngle, startAngle + Qel2PI);
}

// The turn has been worked out by the caller; the value is the input that it came from and serves
// only for the message.
void QelCheckTurn(const QelParamTurn& turn, const char* name, double value) {
  if (!turn.IsValid())
    QelGeometricObjectsInputError(QelErrorNotAbove)
        .SetParameters(1, name)
        .Explain(name, ": ", value, ", the parameters would no longer be finite, or all the same")
        .Throw(kFile, __LINE__);
}

// The end angle may come back lowered, as QelCheckAngles leaves it.
void QelCheckCircle(double radius, const QelMathPlane& plane, double startAngle, double& endAngle) {
  QelCheckPositive(radius, "Radius");
  QelCheckPlane(plane);
  QelCheckAngles(startAngle, endAngle);
}

void QelCheckEllipse(double major, double minor, const QelMathPlane& plane, double startAngle,
                     double& endAngle) {
  // The two axes need only be finite: unlike the radius of a circle, neither their sign nor which
  // one is greater is tested here.
  QelCheckNumber(major, "Major Axis");
  QelCheckNumber(minor, "Minor Axis");
  QelCheckPlane(plane);
  QelCheckAngles(startAngle, endAngle);
}

void QelCheckHelix(const QelMathLine& axis, const QelMathPoint& start, double startAngle, double endAngle,
                   double pitch, int orientation, double radiusEvolution, double resolution) {
  QelCheckPoint(axis.GetOrigin());
  QelCheckDirection(axis.GetDirection(), "Axis Direction");
  QelCheckPoint(start);
  // Only the order is tested, without the cut that QelCheckAngles makes, since a helix may run
  // through many turns: 0 to 20 stays 0 to 20.
  CheckAngleOrder(startAngle, endAngle);
  QelCheckNumber(pitch, "Pitch");
  QelCheckOrientation(orientation);
  QelCheckNumber(radiusEvolution, "Radius Evolution");
  // Comes last because the distance needs a sound axis and a finite point. A start exactly at the
  // resolution is refused.
  if (!(axis.DistanceTo(start) > resolution))
    QelGeometricObjectsInputError(QelErrorNotAbove)
        .SetParameters(1, "Starting Point")
        .SetParameters(1, resolution)
        .Explain("Starting Point: ", axis.DistanceTo(start), " from the axis, must be more than ", resolution)
        .Throw(kFile, __LINE__);
}

void QelCheckExtrapolation(const QelKnotVector& knots) {
  const auto check = [](const char* name, int value, int greatest) {
    if (value > greatest)
      QelGeometricObjectsInputError(QelErrorOutOfRange)
          .SetParameters(1, name)
          .SetParameters(2, value, greatest)
          .Explain(name, ": ", value, ", must be at most ", greatest)
          .Throw(kFile, __LINE__);
  };
  // The arcs added on both sides count together and may be all that there are: with 5 arcs,
  // offsets of 2 and 3 pass, 2 and 4 don't.
  check("Added Arcs", knots.GetIndexOffset() + knots.GetRightIndexOffset(), knots.GetNumberOfArcs());
  check("Original Degree", knots.GetOriginalDegree(), knots.GetDegree());
}

void QelCheckNurbsCurve(const QelKnotVector& knots, int isRational, const QelMathSetOfPoints& points,
                        const double* weights) {
  QelCheckExtrapolation(knots);
  // Every given point is checked for finite coordinates, also those beyond what the knots ask for,
  // but weights are read only for the poles of the knots.
  CheckPoleCount(points.GetNumberOfPoints(), knots.GetNumberOfVertices());
  CheckPoints(points.GetNumberOfPoints(), points.GetPoints());
  CheckWeights(isRational, knots.GetNumberOfVertices(), weights);
}

void QelCheckPNurbs(const QelKnotVector& knots, int isRational, const double* uv, const double* weights) {
  QelCheckExtrapolation(knots);
  QelCheckPointer(uv, "Array");
  // Two numbers for each pole, u and v. The array carries no count of its own, so the caller must
  // give one at least this long.
  QelCheckNumbers(2 * knots.GetNumberOfVertices(), uv, "Point Coordinate");
  CheckWeights(isRational, knots.GetNumberOfVertices(), weights);
}

// Takes the pole's place in the flat array apart: with 4 poles along v, place 6 is row 1, column
// 2. With 3 rows of these the corners are places 0, 3, 8 and 11. Away from them a weight of 0
// passes.
void QelCheckWeight(const QelKnotVector& u, const QelKnotVector& v, int place, double weight) {
  QelCheckNumber(weight, "Weight");
  // A periodic direction closes on itself and has no end, so a surface periodic in u or v has no
  // corner pole.
  const auto isEnd = [](const QelKnotVector& knots, int pole) {
    return !knots.IsPeriodic() && (pole == 0 || pole == knots.GetNumberOfVertices() - 1);
  };
  const int columns = v.GetNumberOfVertices(), i = place / columns, j = place % columns;
  if (weight == 0 && isEnd(u, i) && isEnd(v, j))
    QelGeometricObjectsInputError(QelErrorNotAbove)
        .SetParameters(2, "Weight", 0.0)
        .Explain("Weight: ", weight, " at the corner pole ", i + 1, ", ", j + 1, ", must not be 0")
        .Throw(kFile, __LINE__);
}

void QelCheckNurbsSurface(const QelKnotVector& u, const QelKnotVector& v, int isRational,
                          const QelMathGridOfPoints& points, const double* weights) {
  QelCheckExtrapolation(u);
  QelCheckExtrapolation(v);
  // Rows and columns are tested apart, because the product alone would let a grid of 2 by 6 stand
  // in for one of 3 by 4.
  CheckPoleCount(points.GetNumberOfRows(), u.GetNumberOfVertices());
  CheckPoleCount(points.GetNumberOfColumns(), v.GetNumberOfVertices());
  CheckPoints(points.GetNumberOfRows() * points.GetNumberOfColumns(), points.GetPoints());
  const int count = u.GetNumberOfVertices() * v.GetNumberOfVertices();
  // Must precede the loop, which reads the weights without testing the pointer.
  CheckWeights(isRational, count, weights);
  // The general check accepts single zeros; this pass adds the stricter rule for the corners.
  for (int place = 0; isRational && place < count; ++place) QelCheckWeight(u, v, place, weights[place]);
}

// The set must exist but may be without points; then nothing is left to check.
void QelCheckSet(const QelMathSetOfPointsND* set) {
  QelCheckPointer(set, "Set of points");
  for (int i = 0; i < set->GetNumberOfPoints(); ++i)
    QelCheckNumbers(set->GetDimension(), set->GetPoint(i), "Point Coordinate");
}

void QelCheckDimension(const QelMathSetOfPointsND& set, int dimension) {
  if (set.GetDimension() != dimension)
    QelGeometricObjectsInputError(QelErrorNotAbove)
        .SetParameters(2, "Dimension", set.GetDimension())
        .Explain("Dimension of a set of points: ", set.GetDimension(), ", must be ", dimension)
        .Throw(kFile, __LINE__);
}

void QelCheckSamples(const QelMathSetOfPointsND* params, const QelMathSetOfPointsND* values,
                     const QelMathSetOfPointsND* d1, const QelMathSetOfPointsND* d2) {
  // All four sets must be there, the derivatives included, before the parameters are read below.
  for (const QelMathSetOfPointsND* const set : {params, values, d1, d2}) QelCheckSet(set);
  // The values of a set of dimension 1 stand one after the other; another dimension is the class's to refuse.
  if (params->GetDimension() == 1 && params->GetNumberOfPoints() > 0)
    QelCheckIncreasing(params->GetNumberOfPoints(), params->GetPoint(0));
}

void QelCheckSamples(const QelMathSetOfPointsNDWithVectors* points, const double* params) {
  QelCheckSet(points);
  // The set check covers the points only, so the tangents need their own pass.
  for (int i = 0; i < points->GetNumberOfPoints(); ++i)
    QelCheckNumbers(points->GetDimension(), points->GetVector(i), "Tangent Coordinate");
  QelCheckPointer(params, "Array");
  // The array must hold one parameter for each point; its length can't be tested here.
  QelCheckIncreasing(points->GetNumberOfPoints(), params);
}

void QelCheckComponent(int index, int width, const QelMathSetOfPointsND& set) {
  // The last index from which the whole width still fits: dimension 8 and width 3 allow 0 to 5. A
  // width above the dimension makes it negative, and then no index passes.
  const int last = set.GetDimension() - width;
  if (index < 0 || index > last)
    QelGeometricObjectsInputError(QelErrorIndex)
        .SetParameters(1, "Component Index")
        .SetParameters(2, 0, last)
        .Explain("Component Index: ", index, ", must lie between 0 and ", last)
        .Throw(kFile, __LINE__);
}

// Cuts the box along u only; its v range is kept. With sections from 0 to 3, a u range of -1 to 4
// becomes 0 to 3, while one of 5 to 6 has nothing left and throws. The parameters are taken to
// increase, as the first and the last serve as bounds.
QelMathBox2D QelCutToSections(const QelMathBox2D* box, const QelMathSetOfPointsND& params) {
  const int n = params.GetNumberOfPoints();
  if (!box || box->IsEmpty() || n == 0) return {};
  const double first = params.GetPoint(0)[0], last = params.GetPoint(n - 1)[0];
  const auto [uLow, uHigh, vLow, vHigh] = box->GetExtremities();
  QelMathBox2D cut;
  cut.SetExtremities(std::max(uLow, first), std::min(uHigh, last), vLow, vHigh);
  if (cut.IsEmpty())
    QelGeometricObjectsInputError(QelErrorOutOfRange)
        .SetParameters(1, "Box")
        .SetParameters(2, first, last)
        .Explain("Box: ", uLow, " to ", uHigh, " along the sections, which lie between ", first, " and ",
                 last)
        .Throw(kFile, __LINE__);
  return cut;
}

void QelCheckSupports(std::initializer_list<const QelGeometry*> supports,
                      std::initializer_list<const QelGeometry*> contacts) {
  const auto isThere = [](const QelGeometry* object) { return object != nullptr; };
  // All missing is a valid choice and ends the check. One object in either list is enough to
  // require every other one in both.
  if (std::none_of(supports.begin(), supports.end(), isThere) &&
      std::none_of(contacts.begin(), contacts.end(), isThere))
    return;
  for (const QelGeometry* const support : supports) QelCheckPointer(support, "Surface pointer");
  for (const QelGeometry* const contact : contacts) QelCheckPointer(contact, "Contact pointer");
}

void QelCheckMaps(int n, const QelMapX* const maps[], double gap) {
  // The array itself is required even when n is 0; its entries are tested only up to n.
  QelCheckPointer(maps, "Array");
  for (int i = 0; i < n; ++i) QelCheckPointer(maps[i], "Map");
  QelCheckNumber(gap, "Gap");
}

QelEdgeCurve* QelCheckEdgeCurve(QelCurve* curve) {
  // The tests below and the answer all use this pointer, not the one passed in, so callers should
  // go on with what is returned.
  QelCurve* const own = QelOwnInterface(curve);
  QelCheckPointer(own, "Curve pointer");
  // The static_cast below tests nothing itself and depends on this one.
  if (!own->IsATypeOf(QelEdgeCurve::TypeCode))
    QelGeometricObjectsInputError(QelErrorWrongKind)
        .SetParameters(2, own->IsA(), QelEdgeCurve::ClassName())
        .Throw(kFile, __LINE__);
  return static_cast<QelEdgeCurve*>(own);
}
