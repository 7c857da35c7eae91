/*
 * Computes a surface of circular arcs that follow one another along U. Each section is stored as a
 * centre C, two vectors A and B and half the opening, and its points are C + cos(phi) A + sin(phi)
 * B, where phi runs from a quarter of pi minus that half to a quarter of pi plus it as v goes from
 * -1 to 1. Set converts sampled centres and arc ends into this form and joins them by splines;
 * GetCircularSweepPoints converts back. The arcs are made from the nodes by CreateSweep, so both
 * have to be replaced together.
 */
#include "library/SurfaceKvo.m/CircularSweep/QelCircularSweepKvo.h"

#include <cmath>

#include "library/CurveKvo.m/Curves/QelDumpKnots.h"
#include "library/Shared.m/QelGeometryClass.h"
#include "library/SurfaceKvo.m/CircularSweep/QelCircularSweepKvoFunctionXY.h"
#include "platform/functions/QelMathFunctionX.h"
#include "platform/interfaces/QelCircle.h"
#include "platform/mathematics/QelMathPlane.h"
#include "platform/mathematics/QelMathSetOfPointsND.h"
#include "platform/mathematics/QelMathSplineTangents.h"
#include "platform/objects/QelCompareResult.h"
#include "platform/objects/QelCrvLimits.h"

QEL_KVO_CLASS_ENTRY(QelCircularSweep, QelCircularSweepKvo)

// --- Set-up

namespace {

// With this middle, an arc of a quarter turn runs from phi = 0 to a right angle, which is exactly
// from A to B.
constexpr double kMiddle = QelPI / 4;         // phi at v = 0
using Numbers = double[QelSweptArc::kCount];  // C, A, B and half the opening

// Throws and never returns, so callers need no path after it. The line is passed in so that the
// report names the place of the check.
[[noreturn]] void Refuse(const char* name, double value, const char* expected, int line) {
  QelGeometricObjectsInputError(QelErrorNotAbove)
      .SetParameters(1, name)
      .SetParameters(1, value)
      .Explain(name, ": ", value, ", must be ", expected)
      .Throw("QelCircularSweepKvo", line);
}

// Half the angle between the radii to both ends. It lies strictly between 0 and a quarter turn, or the arc
// has no plane.
double GetHalf(const QelMathVector& a, const QelMathVector& b) {
  const double half = a.GetAngleTo(b) / 2, margin = QelGetDefaultTolerance().GetNumerical();
  // At both bounds the sine of the whole opening becomes 0, and FindSection divides by it. The
  // condition is written as a negation so that a NaN is refused as well.
  if (!(half > margin && half < QelPIBY2 - margin))
    Refuse("Sector", half, "above 0 and below a quarter turn", __LINE__);
  return half;
}

QelMathVector Read(const double* numbers) { return {numbers[0], numbers[1], numbers[2]}; }

void Put(const QelMathVector& triple, double* numbers) {
  for (int k = 0; k < 3; ++k) numbers[k] = triple[k];
}

// The section of an arc that is given by its centre and its two ends.
void FindSection(const double* arc, Numbers& section) {
  // Chooses A and B so that phi at v = -1 gives the first end and at v = 1 the second. There c A +
  // s B = k (c² - s²) a, and c² - s² is the sine of the whole opening, which k cancels, leaving a.
  // For radii (1,0,0) and (0,1,0), half is a quarter of pi, c = 1, s = 0 and k = 1, so A and B are
  // the radii themselves.
  const QelMathVector C = Read(arc), a = Read(arc + 3) - C, b = Read(arc + 6) - C;
  const double half = GetHalf(a, b), c = std::cos(kMiddle - half), s = std::sin(kMiddle - half),
               k = 1 / std::sin(2 * half);
  Put(C, section);
  Put(k * (c * a - s * b), section + 3);
  Put(k * (c * b - s * a), section + 6);
  section[QelSweptArc::kOpening] = half;
}

// Its derivative, from that of the centre and the ends.
void FindTangent(const double* arc, const double* vector, const Numbers& section, Numbers& tangent) {
  // Differentiates the formulas of FindSection, so a change there has to be repeated here. The
  // section must have been found first: its half opening and vectors are used below.
  const QelMathVector a = Read(arc + 3) - Read(arc), b = Read(arc + 6) - Read(arc), C1 = Read(vector),
                      a1 = Read(vector + 3) - C1, b1 = Read(vector + 6) - C1;
  // The opening's tangent is m / d.
  const QelMathVector n = a ^ b;
  // The norm m is not 0, because GetHalf has already refused parallel radii.
  const double m = n.Norm(), d = a * b, m1 = n * ((a1 ^ b) + (a ^ b1)) / m, d1 = a1 * b + a * b1;
  // The derivative of half the arc tangent of m / d. For radii (1,0,0) and (0,1,0), with the
  // second end moving by (-1,0,0), m = 1, d = 0, m1 = 0 and d1 = -1, which gives 0.5: the arc
  // opens at rate 1, its half at half that rate.
  const double half = section[QelSweptArc::kOpening], half1 = 0.5 * (m1 * d - d1 * m) / (d * d + m * m);
  // The last factor comes from differentiating k, whose derivative is -shrinking * k; hence the
  // terms with the finished A and B below.
  const double c = std::cos(kMiddle - half), s = std::sin(kMiddle - half), k = 1 / std::sin(2 * half),
               shrinking = 2 * half1 * std::cos(2 * half) * k;
  Put(C1, tangent);
  Put(k * (c * (a1 + half1 * b) + s * (half1 * a - b1)) - shrinking * Read(section + 3), tangent + 3);
  Put(k * (c * (b1 + half1 * a) + s * (half1 * b - a1)) - shrinking * Read(section + 6), tangent + 6);
  tangent[QelSweptArc::kOpening] = half1;
}

}  // namespace

auto QelCircularSweepKvo::CreateSweep(QelKnotVector knots, QelHermiteNodes nodes) -> Sweep {
  Sweep sweep{std::move(knots), std::move(nodes), {}};
  // Read from the sweep's own nodes, since the argument has been moved from. Each pair of
  // neighbouring nodes makes one arc.
  const int arcs = sweep.nodes.GetCount() - 1;
  sweep.arcs.reserve(static_cast<std::size_t>(arcs));
  for (int i = 0; i < arcs; ++i)
    sweep.arcs.emplace_back(sweep.nodes, i, sweep.GetLength(i),
                            QelArcWeights{QelArcWeights::Turn, 1, kMiddle});
  return sweep;
}

// Takes for each sample nine numbers, the centre and the two ends of the arc, with their
// derivatives. Everything is worked out in local variables, so a refused sample leaves the present
// sweep untouched.
void QelCircularSweepKvo::Set(const QelMathSetOfPointsNDWithVectors* points, const double* params) {
  QelCheckSamples(points, params);
  const int count = points->GetNumberOfPoints();
  // Two samples are the least that make an arc along U.
  if (count < 2 || count > QelMAXKnotsCount)
    Refuse("SetOfPointsND NumberOfPoints", count,
           ("between 2 and " + std::to_string(QelMAXKnotsCount)).c_str(), __LINE__);
  if (points->GetDimension() != 9) Refuse("SetOfPointsND Dimension", points->GetDimension(), "9", __LINE__);

  QelHermiteNodes nodes(QelSweptArc::kCount, count);
  Numbers section, ends[2];
  for (int i = 0; i < count; ++i) {
    FindSection(points->GetPoint(i), section);
    nodes.Set(QelHermiteNodes::Points, i, section);
    // Only the first and last derivatives are used; those of the samples between are replaced by
    // spline tangents.
    if (i == 0) FindTangent(points->GetPoint(i), points->GetVector(i), section, ends[0]);
    if (i == count - 1) FindTangent(points->GetPoint(i), points->GetVector(i), section, ends[1]);
  }
  // Each number of the section gets a spline of its own. The values of one number lie together:
  // with 5 samples, the first coordinate of A, number 3, starts at position 15.
  for (int c = 0; c < QelSweptArc::kCount; ++c)
    QelMathSplineTangents(count, params, nodes.GetValues(QelHermiteNodes::Points) + c * count, &ends[0][c],
                          &ends[1][c], false, nodes.GetValues(QelHermiteNodes::Tangents) + c * count);
  Store(CreateSweep(QelKnotVector(false, count, params, 2, 0, GetToleranceObject()), std::move(nodes)));
  _isEnlarged = 0;
  // V covers the whole arc, from its first end at -1 to its second at 1.
  StoreLimits(params[0], -1, params[count - 1], 1);
  DefinitionHasChanged();
}

// Undoes the conversion made by Set and gives the new set to the caller, who has to delete it. The
// vectors at inner points come from the stored splines and can differ from those once given to
// Set.
QelMathSetOfPointsNDWithVectors* QelCircularSweepKvo::GetCircularSweepPoints() const {
  const QelHermiteNodes& nodes = GetSweep().nodes;
  // Held by a smart pointer until the end, so it is freed if something throws on the way.
  auto points = std::make_unique<QelMathSetOfPointsNDWithVectors>(9, nodes.GetCount());
  for (int i = 0; i < nodes.GetCount(); ++i) {
    const auto section = nodes.Get<std::array<double, QelSweptArc::kCount>>(QelHermiteNodes::Points, i),
               tangent = nodes.Get<std::array<double, QelSweptArc::kCount>>(QelHermiteNodes::Tangents, i);
    const QelMathVector C = Read(&section[0]), A = Read(&section[3]), B = Read(&section[6]),
                        C1 = Read(&tangent[0]), A1 = Read(&tangent[3]), B1 = Read(&tangent[6]);
    double point[9], vector[9];
    Put(C, point);
    Put(C1, vector);
    for (const int end : {1, 2}) {
      // The first end lies half an opening before the middle and the second as much after it, so
      // the opening's derivative enters with opposite signs.
      const double side = end == 1 ? -1 : 1, phi = kMiddle + side * section[9], turn = side * tangent[9];
      const double c = std::cos(phi), s = std::sin(phi);
      Put(C + c * A + s * B, point + 3 * end);
      // The product rule applied to the line above, where turn is the derivative of phi. End 1
      // fills places 3 to 5 and end 2 places 6 to 8, after the centre.
      Put(C1 + c * (A1 + turn * B) + s * (B1 - turn * A), vector + 3 * end);
    }
    points->AddPoint(point, vector);
  }
  return points.release();
}

// --- Limits and parameters

void QelCircularSweepKvo::GetMaxLimits(QelSurLimits& limits) const {
  // The whole definition, whatever the present limits are; the last knot has the same index as the
  // number of arcs.
  const QelKnotVector& knots = GetSweep().knots;
  limits.SetExtremities(knots.GetKnots()[0], -1, knots.GetKnots()[knots.GetNumberOfArcs()], 1,
                        GetParamReference());
}

// --- Evaluation

QelSurfaceEquation QelCircularSweepKvo::CreateLocalEquation(int i, int) const {
  const QelSweptArc& arc = GetArc(i);
  // One function of the half opening is shared by all three coordinates, and shared ownership
  // keeps it alive as long as any of them.
  const std::shared_ptr<const QelMathFunctionX> half = arc.CreateFunction(QelSweptArc::kOpening);
  QelSurfaceEquation equation;
  for (int k = 0; k < 3; ++k)
    equation[static_cast<std::size_t>(k)] = std::make_unique<QelCircularSweepKvoFunctionXY>(
        QelArcSweepFunctionXY::GetGuides(arc, k, half), arc.GetWeights(), GetToleranceObject());
  return equation;
}

// --- Iso-parametric curves

QelCurve* QelCircularSweepKvo::MakeIsoParametricCurve(QelIsoParameter iso, const QelSurParam& param,
                                                      QelGeoFactory* factory) const {
  // Only a curve at constant U can be a circle; the base class makes the others.
  if (!factory || iso != QelIsoParameterU) return QelArcSweepKvo::MakeIsoParametricCurve(iso, param, factory);
  const QelSweptArc& arc = GetArc(param.GetPatchU());
  const double w = param.GetLocalParamU(), half = arc.GetOpening(w);
  const QelMathVector A = arc.GetA(w), B = arc.GetB(w);
  // A stretched surface has ellipses there.
  const double relative = GetToleranceObject().GetForm(), square = A.SquareNorm();
  if (!(std::abs(A * B) <= relative * square && std::abs(B.SquareNorm() - square) <= relative * square))
    return QelArcSweepKvo::MakeIsoParametricCurve(iso, param, factory);
  // An opening above a quarter turn would start at a negative angle, so both ends are shifted by a
  // full turn. With half = pi/3, -pi/12 to 7pi/12 becomes 23pi/12 to 31pi/12; with half = pi/6,
  // pi/12 to 5pi/12 stays.
  const double turn = half > kMiddle ? Qel2PI : 0;
  // Angles on the circle count from A towards B, just as phi does.
  return factory->CreateCircle(std::sqrt(square), QelMathPlane(QelMathO + arc.GetCentre(w), A, B),
                               turn + kMiddle - half, turn + kMiddle + half);
}

QelCurve* QelCircularSweepKvo::CreateIsoParametricCurve(QelIsoParameter iso, const QelSurParam& param,
                                                        const QelSurLimits& limits, QelCrvLimits& curveLimits,
                                                        QelGeoFactory* factory) const {
  QelCurve* const curve = MakeIsoParametricCurve(iso, param, factory);
  if (!curve) return nullptr;
  // The circle above is made for the full range of v, so its limits are matched with the maximum
  // ones. Other curves are matched with the present limits of the surface.
  const bool isWholeArc = curve->IsATypeOf(QelCircle::TypeCode);
  curve->GetLimits().GetEquivalentLimits(isWholeArc ? QelSurfaceKvo::GetMaxLimits() : GetLimits(), limits,
                                         iso, curveLimits);
  return curve;
}

// --- Copies and motions

void QelCircularSweepKvo::CopyDefinition(const QelSurfaceKvo& source, QelCloneManager&) {
  const auto& surface = static_cast<const QelCircularSweepKvo&>(source);
  // Copies the nodes together with the arcs, so nothing has to be computed again.
  Store(surface.GetSweep());
  _isEnlarged = surface._isEnlarged;
  StoreLimits(surface.GetLimits());
}

void QelCircularSweepKvo::MoveDefinition(const QelMathTransformation& motion, QelTransfoManager&) {
  // The arcs are left empty, since they would still describe the sweep before the motion;
  // CreateSweep makes them from the moved nodes.
  Sweep moved{GetSweep().knots, GetSweep().nodes, {}};
  // The centre moves as a point, while A and B move as vectors and take no translation. A
  // stretching motion can leave these two unequal or oblique, which is why MakeIsoParametricCurve
  // tests them.
  MoveSections(motion, {Triple::Point, Triple::Vector, Triple::Vector}, 1, moved);
  Store(CreateSweep(std::move(moved.knots), std::move(moved.nodes)));
}

// --- Queries

void QelCircularSweepKvo::PropagateQuery(QelIKvoUnknown* from, const QelSurLimits& limits,
                                         QelKvoQueryManager& manager) {
  // These two kinds of query stop here; the others take the usual way through the base class.
  if (manager.QueryKind == QelKvoCollectLimits || manager.QueryKind == QelKvoCutLimits) return;
  QelArcSweepKvo::PropagateQuery(from, limits, manager);
}

// --- Comparison and dump

void QelCircularSweepKvo::CompareGeometry(const QelGeometryKvo*, QelCompareContext&,
                                          QelCompareResult& result) const {
  // No geometric comparison is attempted, so even a sweep compared with itself gets this outcome.
  result.SetOutcome(QelCompareNotComparable);
}

bool QelCircularSweepKvo::CompareDefinition(const QelSurfaceKvo&, QelCompareContext&,
                                            QelCompareResult& result) const {
  return result.SetOutcome(QelCompareNotComparable);
}

void QelCircularSweepKvo::Dump(QelKvoOutput& output) const {
  const auto [startU, startV, endU, endV] = GetLimits().GetExtremities();
  const QelHermiteNodes& nodes = GetSweep().nodes;
  const int count = nodes.GetCount();
  output << "  Dump CircularSweep values : \n"
         << "  ------------------  \n"
         << " U  = [ " << startU << " , " << endU << " ]\n"
         << " V  = [ " << startV << " , " << endV << " ]\n"
         << " IsEnlarged   = " << int{_isEnlarged} << "\n"
         << "  Dump U Nodal Vector values : \n"
         << "  -------------------------- : \n"
         << "        Number of Knots  = " << count << "\n";
  QelDumpKnots(output, GetSweep().knots);
  output << " Number of definition  points = " << count << "\n"
         << " Spline points\n";
  // The nodes are printed as stored, by C, A and B, not as arc ends; A1 and A2 in the text are A
  // and B.
  for (int i = 0; i < count; ++i) {
    const auto section = nodes.Get<std::array<double, QelSweptArc::kCount>>(QelHermiteNodes::Points, i),
               tangent = nodes.Get<std::array<double, QelSweptArc::kCount>>(QelHermiteNodes::Tangents, i);
    const auto triple = [&output](const char* label, const double* numbers) {
      output << label << numbers[0] << " , " << numbers[1] << " , " << numbers[2] << " ] \n";
    };
    output << " ---- Point number " << i + 1 << "\n";
    triple("    Points Center = [ ", &section[0]);
    triple("           A1     = [ ", &section[3]);
    triple("           A2     = [ ", &section[6]);
    // This is half the opening, in radians, with its derivative.
    output << "    SectorU       = " << section[9] << "  dSectorU = " << tangent[9] << "\n";
    triple("    Tangents Center = [ ", &tangent[0]);
    triple("             A1     = [ ", &tangent[3]);
    triple("             A2     = [ ", &tangent[6]);
    output << "\n";
  }
}
