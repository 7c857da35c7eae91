/*
 * Builds and keeps a surface of circular arcs swept along a row of sections, each with two traces,
 * a centre, an opening and perhaps a spine parameter, with first and second derivatives in u. Set
 * reads the sections, CreateSweep makes one arc piece from each pair of neighbours, and Store puts
 * knots, nodes and pieces in place together; the other methods read them through GetSweep().
 * Parameter v runs from 0 on the first trace to _extentV on the second, while _maxV can be wider.
 * The orientation is found by evaluating the surface, so it comes after Store.
 */
#include "library/SurfaceKvo.m/GenericFillet/QelGenericFilletKvo.h"

#include <algorithm>
#include <cmath>

#include "library/CurveKvo.m/Curves/QelDumpKnots.h"
#include "library/Shared.m/QelGeometryClass.h"
#include "library/SurfaceKvo.m/Fillet/QelFilletSections.h"
#include "library/SurfaceKvo.m/GenericFillet/QelGenericFilletEquation.h"
#include "library/SurfaceKvo.m/GenericFillet/QelMovingArc.h"
#include "platform/framework/QelSoftwareConfiguration.h"
#include "platform/functions/QelMathPolynomX.h"
#include "platform/interfaces/QelSplineCurve.h"
#include "platform/mathematics/QelMathBox2D.h"
#include "platform/mathematics/QelMathDirection.h"
#include "platform/mathematics/QelMathSetOfPointsND.h"
#include "platform/objects/QelCrvLimits.h"

QEL_KVO_CLASS_ENTRY(QelGenericFillet, QelGenericFilletKvo)

// --- Set-up

namespace {

using Fillet = QelGenericFilletKvo;
// It serves as the least sine of an opening that can tell a side, and as the margin in radians
// kept from the half and full turn.
constexpr double kFlat = 1e-6;  // the difference of an opening from that of a flat arc
// The position in this array is the order of the derivative. Loops use one index for it, for the
// caller's sets and for the labels of the dump, so the sequence must not change.
constexpr QelHermiteNodes::Order kOrders[] = {QelHermiteNodes::Points, QelHermiteNodes::Tangents,
                                              QelHermiteNodes::Seconds};

// The error kind and the bound of 0 are the same for each caller, so the reason is what tells the
// cases apart. As it doesn't return, callers go on without a branch for the refused case.
[[noreturn]] void Refuse(const char* name, double value, const char* reason, int line) {
  QelGeometricObjectsInputError(QelErrorNotAbove)
      .SetParameters(1, name)
      .SetParameters(1, 0.0)
      .Explain(name, ": ", value, ", ", reason)
      .Throw("QelGenericFilletKvo", line);
}

// Values are stored component by component: component c of a node is at c * count + node. With 4
// nodes, node 2 and first 3, the triple is read from places 14, 18 and 22.
QelMathVector GetTriple(const QelHermiteNodes& nodes, QelHermiteNodes::Order order, int node, int first) {
  const double* const values = nodes.GetValues(order) + node;
  const int count = nodes.GetCount();
  return {values[first * count], values[(first + 1) * count], values[(first + 2) * count]};
}

// Goes by the rule that CreateSweep gave each piece and not by the openings, so a piece that
// passes through the half turn somewhere inside counts too.
bool HasFlatArcs(const std::vector<QelSweptArc>& arcs) {
  return std::any_of(arcs.begin(), arcs.end(),
                     [](const QelSweptArc& arc) { return arc.GetWeights().rule == QelArcWeights::Turn; });
}

// The side on which the arcs lie that are not flat; 0 when all are, or when their centre doesn't move.
int FindSideOfArcs(const QelHermiteNodes& nodes, const double* knots) {
  // The arc with the greatest sine decides, as its side is the clearest: an opening of 1.5 has a
  // sine of about 1 and outweighs one of 3.0 with 0.14. Starting at kFlat leaves nearly straight
  // openings out.
  double most = kFlat;
  int side = 0;
  for (int i = 0; i < nodes.GetCount(); ++i) {
    const bool isLast = i == nodes.GetCount() - 1;
    // The last section starts no piece, so it is looked at as the far end of the piece before it:
    // of 4 sections, section 3 is the end of piece 2. This needs two sections at least.
    const int start = isLast ? i - 1 : i;
    const QelMovingArc arc = QelMovingArc::GetEnd(nodes, start, knots[start + 1] - knots[start], isLast);
    const double sine = std::abs(std::sin(arc.opening[0]));
    if (sine > most && arc.GetSide() != 0) {
      most = sine;
      side = arc.GetSide();
    }
  }
  return side;
}

// Averages squares, so lengths of 3 and 4 give the root of 12.5, about 3.54. With ofArcs each
// length is first multiplied by the opening, which makes an arc length of it; the opening's sign
// drops out in the square.
double RootMeanSquare(const QelHermiteNodes& nodes, bool ofArcs) {
  double sum = 0;
  for (int i = 0; i < nodes.GetCount(); ++i) {
    const QelMovingArc arc = QelMovingArc::Get(nodes, i);
    sum += (ofArcs ? arc.opening[0] * arc.a[0] : arc.a[0]).SquareNorm();
  }
  return std::sqrt(sum / nodes.GetCount());
}

// The radius; for short arcs their length, and in between what joins both.
double ChooseExtent(double radius, double arc) {
  // The thresholds are logarithms of radius to arc length: up to 0.7, a ratio of about 2.01, the
  // radius is taken, and above 0.9, about 2.46, the arc length. A length of 0 makes the ratio
  // infinite and comes back as 0, for which Set has a substitute.
  const double x = std::log(radius / arc);
  if (x <= 0.7) return radius;
  if (x > 0.9) return arc;
  // The weights add up to 1 and run from all radius at 0.7 to all arc at 0.9, so the extent
  // doesn't jump at either threshold. At 0.8 each has half: radius 10 with arc 4.49 gives about
  // 7.25.
  return (5 * x - 3.5) * arc + (4.5 - 5 * x) * radius;
}

}  // namespace

// The side given is a fallback. Piece i joins sections i and i + 1, so n sections give n - 1
// pieces, all with the same span in v.
auto QelGenericFilletKvo::CreateSweep(QelKnotVector knots, QelHermiteNodes nodes, double span, int side)
    -> Sweep {
  Sweep sweep{std::move(knots), std::move(nodes), {}};
  const int arcs = sweep.nodes.GetCount() - 1;
  sweep.arcs.reserve(static_cast<std::size_t>(arcs));
  // A side that the arcs themselves show goes before the caller's, which counts when every section
  // is flat or has an unmoving centre. All pieces share the one side, so neighbouring half-round
  // pieces don't bulge to opposite sides.
  if (const int ofArcs = FindSideOfArcs(sweep.nodes, sweep.knots.GetKnots()); ofArcs != 0) side = ofArcs;
  for (int i = 0; i < arcs; ++i) {
    const double h = sweep.GetLength(i);
    const QelMovingArc ends[] = {QelMovingArc::GetEnd(sweep.nodes, i, h, false),
                                 QelMovingArc::GetEnd(sweep.nodes, i, h, true)};
    // The whole range of openings over the piece is needed, not just both ends: between two
    // sections the curve of the openings can touch the half turn although neither section does.
    const QelMathInterval openings =
        sweep.nodes.CreateFunction(i, h, kOpening)->ComputeOptimalImage({0, h}, QelGetDefaultTolerance());
    // A piece is turned unless its openings stay clear of the half turn on one side of it.
    // Openings from 1.2 to 2.8 fit the first range and are blended; from 3.0 to 3.3 they enclose
    // 3.1416, fit neither range and need the other rule.
    const bool isTurned = !openings.IsIncludedIn({-QelPI + kFlat, QelPI - kFlat}) &&
                          !openings.IsIncludedIn({QelPI + kFlat, Qel2PI - kFlat});

    QelHermiteNodes guides(QelSweptArc::kCount, 2, true);
    for (int end = 0; end < 2; ++end) {
      const QelMovingArc& arc = ends[end];
      // A copy, because GetQuarterArm overwrites the vectors it is given and the ends are const.
      // At a half turn both traces and the centre lie on one line and can't fix the plane of the
      // arc, so another arm has to take the place of the second one; where the centre's motion
      // yields none, the sections are refused.
      QelMathVector b[3] = {arc.b[0], arc.b[1], arc.b[2]};
      if (isTurned && !arc.GetQuarterArm(side < 0 ? -1 : 1, b))
        Refuse("Center", 0, "doesn't move across its half-round arc", __LINE__);
      for (int n = 0; n < 3; ++n) {
        const QelMathVector c = GetTriple(sweep.nodes, kOrders[n], i + end, kCentre);
        // Ten values for each end: three for the centre, three for each arm, one for the opening.
        // The same layout is filled for the value and both derivatives, and it has to agree with
        // QelSweptArc::kCount.
        const double guide[] = {c[0],        c[1],    c[2],    arc.a[n][0], arc.a[n][1],
                                arc.a[n][2], b[n][0], b[n][1], b[n][2],     arc.opening[n]};
        guides.Set(kOrders[n], end, guide);
      }
    }
    const auto rule = isTurned ? QelArcWeights::Turn : QelArcWeights::Blend;
    // Each piece counts u from 0 to its own length h, not from its knot.
    sweep.arcs.emplace_back(guides, 0, h, QelArcWeights{rule, span});
  }
  return sweep;
}

// Whatever the places in the caller's points, the nodes get one fixed sequence: first trace,
// second trace, centre, opening, spine. With places 5, 8, 11, 14 and spine 4, component 5 moves to
// 0 and component 4 to 10. A negative spine leaves ten components, by which the fillet counts as
// having none.
QelHermiteNodes QelGenericFilletKvo::ReadSections(const QelMathSetOfPointsND& sections,
                                                  const QelMathSetOfPointsND& d1,
                                                  const QelMathSetOfPointsND& d2, const Places& places) {
  const auto& [a, b, c, opening, spine] = places;
  if (spine < 0) return {{a, a + 1, a + 2, b, b + 1, b + 2, c, c + 1, c + 2, opening}, sections, d1, &d2};
  return {{a, a + 1, a + 2, b, b + 1, b + 2, c, c + 1, c + 2, opening, spine}, sections, d1, &d2};
}

void QelGenericFilletKvo::Set(const QelFilletSections& given, const QelMathBox2D* box) {
  const auto& [params, sections, d1, d2, iTrace1, iTrace2, iCenter, iSectorU] = given;
  // Must stay ahead of the next line, which already reads through the pointers.
  given.CheckSets();
  const int count = params->GetNumberOfPoints();
  const QelMathBox2D cut = QelCutToSections(box, *params);

  // Sections with a spine come in two forms.
  const auto haveDimension = [&](int dimension) {
    return sections->GetDimension() == dimension && d1->GetDimension() == dimension &&
           d2->GetDimension() == dimension;
  };
  const bool isPlain = iTrace1 == kTrace1 && iTrace2 == kTrace2 && iCenter == kCentre && iSectorU == kOpening;
  // The usual places count as having a spine when all three sets have 11 components; the other
  // form is known by a first trace at 5 and an opening at 14 and has its spine at 4. Anything else
  // gets -1, no spine.
  const int spine = isPlain && haveDimension(11) ? kSpine : iTrace1 == 5 && iSectorU == 14 ? 4 : -1;
  QelHermiteNodes nodes = ReadSections(*sections, *d1, *d2, {iTrace1, iTrace2, iCenter, iSectorU, spine});
  const double* const u = nodes.GetParams(*params);
  const double radius = GetMeanRadius(nodes);
  // Written as a negation so that a radius that is not a number is refused as well.
  if (!(radius >= GetToleranceObject().GetTinyLength()))
    Refuse("Fillet Radius", radius, "must be above 0", __LINE__);
  // Below this version level v runs up to the radius whatever the opening. From it on ChooseExtent
  // shortens v for narrow arcs; for openings of about half a radian and more both ways give the
  // same extent.
  const bool isExtentRadius =
      QelMathDirtyKvoLevel(0) < QelKvoVersionLevel_GenericFillet_InitialMaxVForArcLength;
  const double extent = isExtentRadius ? radius : ChooseExtent(radius, RootMeanSquare(nodes, true));
  QelKnotVector knots(false, count, u, 2, 0, GetToleranceObject());
  // Each piece meets a value and two derivatives at either end. Those are six conditions, which a
  // polynomial of degree 5 fulfils.
  knots.SetDegree(5);
  // CreateSweep can still refuse the sections, and no field has been changed up to here, so a
  // refusal leaves the former definition in place. An extent of 0 is replaced by the radius for
  // the span.
  Store(CreateSweep(std::move(knots), std::move(nodes), extent > 0 ? extent : radius, 1));

  _meanRadius = radius;
  _extentV = extent;
  _isExtentRadius = isExtentRadius;
  _maxV = {0, extent};
  _creationU = {u[0], u[count - 1]};
  _isOrthogonal = true;
  // A new definition starts with no end marked as extrapolated or as having reached its
  // extrapolation.
  _minU = _maxU = {};
  StoreLimits(u[0], 0, u[count - 1], extent);
  // Flat arcs alone have the side that their orientation tells.
  const bool isChosen =
      HasFlatArcs(GetSweep().arcs) && FindSideOfArcs(GetSweep().nodes, GetSweep().knots.GetKnots()) == 0;
  // FindOrientation evaluates the surface and reads _extentV, so sweep and fields have to be set
  // before. The 1 for flat arcs matches the side handed to CreateSweep above.
  _orientation = isChosen ? 1 : FindOrientation(cut);
  DefinitionHasChanged();
}

// From the section in the middle, or in the middle of the box, up and then down; at last between the
// sections.
int QelGenericFilletKvo::FindOrientation(const QelMathBox2D& box) const {
  const auto [lowU, highU, lowV, highV] = box.GetExtremities();
  // An empty box leaves no range to test, so the whole v range of the creation stands in for it.
  const double low = box.IsEmpty() ? 0 : lowV, high = box.IsEmpty() ? _extentV : highV;
  const double* const knots = GetSweep().knots.GetKnots();
  const int count = GetNumberOfSections();
  int middle = count / 2;
  if (!box.IsEmpty()) {
    const double at = 0.5 * (lowU + highU);
    // Knots increase, so the distance falls until the nearest knot and then grows, and the walk
    // can stop at the first that is no nearer. For knots 0, 10, 20 and a middle of 14 it stops at
    // 10; at 15, a tie, it stays at 10 too.
    middle = 0;
    while (middle + 1 < count && std::abs(knots[middle + 1] - at) < std::abs(knots[middle] - at)) ++middle;
  }
  const auto ask = [&](double u) {
    // Both ends agree, or one of them can't tell.
    const int sum = FindSide(u, low) + FindSide(u, high);
    // Sides 1 and 0 add up to 1 and decide; 1 and -1 add up to 0, and the search goes on to
    // another section.
    return sum > 0 ? 1 : sum < 0 ? -1 : 0;
  };
  for (int i = middle; i < count; ++i) {
    if (const int side = ask(knots[i])) return side;
  }
  for (int i = middle - 1; i >= 0; --i) {
    if (const int side = ask(knots[i])) return side;
  }
  // Sections can all fail, for instance where the derivatives vanish at them, while a place
  // between them still tells. The final 1 keeps the result from being 0, which matters because
  // MoveDefinition multiplies the orientation and would carry a 0 on.
  const int side = ask(0.5 * (knots[0] + knots[count - 1]));
  return side != 0 ? side : 1;
}

// Gives 1 when the cross product of the u and v derivatives points towards the arc's centre, -1
// when it points away and 0 when the place can't tell.
int QelGenericFilletKvo::FindSide(double u, double v) const {
  const QelSurParam param(u, v, GetParamReference());
  QelMathVector S[3];
  EvalOrders(param, 1, S);
  const QelTolerance& tolerance = GetToleranceObject();
  const double shortest = tolerance.GetLengthResolution() / tolerance.GetScale();
  const QelMathVector normal = S[1] ^ S[2];
  // A derivative or cross product too short to have a direction gives 0 instead of a side taken
  // from rounding. The negated comparisons send values that are not numbers the same way.
  if (!(S[2].SquareNorm() > shortest * shortest) || !(S[1].SquareNorm() > tolerance.GetSquareThreshold()) ||
      !(normal.SquareNorm() > tolerance.GetSquareThreshold()))
    return 0;
  const QelMathVector toCentre = GetArc(param.GetPatchU()).GetCentre(param.GetLocalParamU()) - S[0];
  // A point that coincides with the centre has no direction towards it.
  if (!(toCentre.Norm() > tolerance.GetTinyLength())) return 0;
  return normal * toCentre > 0 ? 1 : -1;
}

// --- Sections

void QelGenericFilletKvo::GetDefinitionPoints(QelMathSetOfPointsND& params, QelMathSetOfPointsND& sections,
                                              QelMathSetOfPointsND& d1, QelMathSetOfPointsND& d2) const {
  QelMathSetOfPointsND* const sets[] = {&sections, &d1, &d2};
  QelCheckDimension(params, 1);
  // Every dimension is checked before any set is emptied, so a set of the wrong size is found
  // while the caller's points are still there. Each set is judged by itself: with 11 components it
  // gets the spine if there is one, otherwise it must have 10.
  for (const QelMathSetOfPointsND* const set : sets) {
    const bool isWithSpine = HasSpine() && set->GetDimension() > kSpine;
    QelCheckDimension(*set, isWithSpine ? kSpine + 1 : kSpine);
  }
  params.Reset();
  for (QelMathSetOfPointsND* const set : sets) set->Reset();
  const QelHermiteNodes& nodes = GetSweep().nodes;
  for (int i = 0; i < nodes.GetCount(); ++i) {
    params.AddPoint(GetSweep().knots.GetKnots() + i);
    for (int n = 0; n < 3; ++n) {
      const auto section = nodes.Get<std::array<double, kSpine + 1>>(kOrders[n], i);
      sets[n]->AddPoint(section.data());
    }
  }
}

// Values are stored component by component, so the ten old rows can be copied as one block and the
// spine is the row after them. A former spine isn't carried over; the caller has to fill the last
// row.
QelHermiteNodes QelGenericFilletKvo::WithSpine(const QelHermiteNodes& nodes) {
  const int count = nodes.GetCount();
  QelHermiteNodes longer(kSpine + 1, count, true);
  for (const auto order : kOrders)
    std::copy_n(nodes.GetValues(order), kSpine * count, longer.GetValues(order));
  return longer;
}

// Points at the row behind the first kSpine components, with one value for each section, or is
// null without a spine. It reaches into the stored nodes and loses its meaning when another sweep
// is stored.
const double* QelGenericFilletKvo::GetSpineParams(QelHermiteNodes::Order order) const {
  return HasSpine() ? GetSweep().nodes.GetValues(order) + kSpine * GetNumberOfSections() : nullptr;
}

void QelGenericFilletKvo::SetPointSpine(const QelMathSetOfPointsND& points,
                                        const QelMathSetOfPointsND& tangents,
                                        const QelMathSetOfPointsND& seconds, int component) {
  const int count = GetNumberOfSections();
  const QelMathSetOfPointsND* const sets[] = {&points, &tangents, &seconds};
  for (const QelMathSetOfPointsND* const set : sets) {
    // The loop further down reads one point for each section from every set. All checks run before
    // the sweep is copied, so a refusal changes nothing.
    if (set->GetNumberOfPoints() != count)
      Refuse("SetOfPointsND NumberOfPoints", set->GetNumberOfPoints(), "must be that of the sections",
             __LINE__);
    QelCheckSet(set);
    QelCheckComponent(component, 1, *set);
  }
  // Works on a copy and stores it whole. The arc pieces are kept as they are, because the spine
  // isn't among the values they are built from, so CreateSweep needn't run.
  Sweep sweep = GetSweep();
  sweep.nodes = WithSpine(sweep.nodes);
  for (int n = 0; n < 3; ++n) {
    double* const values = sweep.nodes.GetValues(kOrders[n]) + kSpine * count;
    for (int i = 0; i < count; ++i) values[i] = sets[n]->GetPoint(i)[component];
  }
  Store(std::move(sweep));
  DefinitionHasChanged();
}

void QelGenericFilletKvo::ChangeSpineParams(const QelMathTransformation1D& map) {
  // Leaves before the change is announced when there is nothing to change.
  if (!HasSpine() || map.IsIdentity()) return;
  double factor, shift;
  map.GetCoef(factor, shift);
  const int count = GetNumberOfSections();
  Sweep sweep = GetSweep();
  for (const auto order : kOrders) {
    double* const values = sweep.nodes.GetValues(order) + kSpine * count;
    // The shift applies to the values alone, since a constant drops out of derivatives. With
    // factor 2 and shift 3 a parameter of 5 becomes 13, and its tangent of 0.5 becomes 1.
    for (int i = 0; i < count; ++i) values[i] = factor * values[i] + (order == kOrders[0] ? shift : 0);
  }
  Store(std::move(sweep));
  DefinitionHasChanged();
}

double QelGenericFilletKvo::GetMeanRadius(const QelHermiteNodes& nodes) {
  return RootMeanSquare(nodes, false);
}

void QelGenericFilletKvo::SetOrthogonal(bool isOrthogonal) {
  // An unchanged flag is not announced as a change of the definition.
  if (_isOrthogonal == isOrthogonal) return;
  _isOrthogonal = isOrthogonal;
  DefinitionHasChanged();
}

void QelGenericFilletKvo::SetExtrapolationReached(bool atMaxU, bool reached) {
  // A reference, so that the test and the assignment below work on the field of the chosen end and
  // not on a copy.
  bool& isReached = (atMaxU ? _maxU : _minU).isExtrapolationReached;
  if (isReached == reached) return;
  isReached = reached;
  DefinitionHasChanged();
}

// --- Limits and parameters

void QelGenericFilletKvo::GetMaxLimits(QelSurLimits& limits) const {
  // The range in u isn't a field: it follows from the first and last knot, so storing other knots
  // changes it by itself. The range in v is kept in _maxV.
  const double* const knots = GetSweep().knots.GetKnots();
  limits.SetExtremities(knots[0], _maxV.GetLow(), knots[GetNumberOfSections() - 1], _maxV.GetHigh(),
                        GetParamReference());
}

void QelGenericFilletKvo::SetLimits(const QelSurLimits& limits) {
  QelCheckLimits(limits);
  // The maximum in v is widened first, so that the base call finds maximum limits that already
  // hold the new ones. If that call throws, the former range is put back. In u nothing is widened,
  // as the knots bound it.
  const QelMathInterval former = _maxV;
  _maxV.AddInside(limits.GetRangeV());
  try {
    QelSurfaceKvo::SetLimits(limits);
  } catch (...) {
    _maxV = former;
    throw;
  }
}

void QelGenericFilletKvo::Store(Sweep sweep) {
  const QelHermiteNodes& nodes = sweep.nodes;
  // Adds up how far apart the first and last section are at both traces; below the length
  // resolution the fillet closes on itself in u. This is decided at each Store, so new, copied,
  // moved and edited sweeps all get it from their own nodes.
  double square = 0;
  for (const int trace : {kTrace1, kTrace2}) {
    square += (GetTriple(nodes, QelHermiteNodes::Points, 0, trace) -
               GetTriple(nodes, QelHermiteNodes::Points, nodes.GetCount() - 1, trace))
                  .SquareNorm();
  }
  const double resolution = GetResolution(QelResolutionLength);
  sweep.knots.SetRepeating(square < resolution * resolution);
  // The class name is needed: a plain Store would call this method again without end. The
  // reference to the nodes must not be used after this move.
  QelArcSweepKvo::Store(std::move(sweep));
}

// --- Evaluation

void QelGenericFilletKvo::ComputeNormal(const QelSurParam& param, const QelMathVector& Su,
                                        const QelMathVector& Sv, QelMathDirection& normal) const {
  const QelSweptArc& arc = GetArc(param.GetPatchU());
  // For a closed arc the normal is taken from the direction to the centre, and the derivatives
  // given are left unused. An orientation of 1 means towards the centre, as in FindSide, and -1
  // turns it round.
  if (!arc.IsClosed()) return QelArcSweepKvo::ComputeNormal(param, Su, Sv, normal);
  QelMathVector S;
  EvalOrders(param, 0, &S);
  normal = QelMathDirection((_orientation < 0 ? -1.0 : 1.0) * (arc.GetCentre(param.GetLocalParamU()) - S));
}

QelSurfaceEquation QelGenericFilletKvo::CreateLocalEquation(int i, int) const {
  const QelSweptArc& arc = GetArc(i);
  const Sweep& sweep = GetSweep();
  // The patch number is translated into a place in the sweep, because nodes and lengths are asked
  // for by that place.
  const int place = sweep.knots.FindArc(i);
  const auto create = [&](int which) -> std::shared_ptr<const QelMathFunctionX> {
    return sweep.nodes.CreateFunction(place, sweep.GetLength(place), which);
  };
  // Made once and shared by the equations of all three coordinates, as the opening is the same for
  // each.
  const auto opening = create(kOpening);
  QelSurfaceEquation equation;
  for (int k = 0; k < 3; ++k) {
    // A turned piece takes its guides from the arc, since the arm that CreateSweep put in place of
    // the second one isn't in the nodes. A blended piece needs just the traces and the centre,
    // which are read from the nodes coordinate by coordinate.
    const QelArcSweepFunctionXY::Guides guides =
        arc.GetWeights().rule == QelArcWeights::Turn
            ? QelArcSweepFunctionXY::GetGuides(arc, k, opening)
            : QelArcSweepFunctionXY::Guides{create(kTrace1 + k), create(kTrace2 + k), create(kCentre + k),
                                            opening};
    equation[static_cast<std::size_t>(k)] =
        std::make_unique<QelGenericFilletEquation>(guides, arc.GetWeights(), GetToleranceObject());
  }
  return equation;
}

// --- Iso-parametric curves

QelCurve* QelGenericFilletKvo::MakeIsoParametricCurve(QelIsoParameter iso, const QelSurParam& param,
                                                      QelGeoFactory* factory) const {
  const QelTolerance& tolerance = GetToleranceObject();
  const double v = param.GetLocalParamV();
  const auto isAt = [&](double trace) { return std::abs(v - trace) <= tolerance.Margin(v, trace); };
  // The shortcut is for the two edges in v, which are the traces themselves. Other places, the
  // other direction and a missing factory are left to the base class.
  if (!factory || iso != QelIsoParameterV || !(isAt(0) || isAt(_extentV)))
    return QelArcSweepKvo::MakeIsoParametricCurve(iso, param, factory);

  // The second trace is tested first, so it is chosen if the extent is so small that both edges
  // match.
  const int trace = isAt(_extentV) ? kTrace2 : kTrace1;
  const QelHermiteNodes& nodes = GetSweep().nodes;
  const int count = nodes.GetCount();
  QelMathSetOfPointsND params(1, count),
      orders[] = {QelMathSetOfPointsND(3, count), QelMathSetOfPointsND(3, count),
                  QelMathSetOfPointsND(3, count)};
  // The curve is given the trace's own points and derivatives at each section, so it needs no
  // sampling of the surface.
  for (int i = 0; i < count; ++i) {
    params.AddPoint(GetSweep().knots.GetKnots() + i);
    for (int n = 0; n < 3; ++n) {
      QelMathVector value = GetTriple(nodes, kOrders[n], i, trace);
      orders[n].AddPoint(&value[0]);
    }
  }
  QelCurve* const curve = factory->CreateSplineCurve(&params, &orders[0], &orders[1], &orders[2], 0, 1, 2);
  if (!curve) return nullptr;
  const QelMathInterval u = GetLimits().GetRangeU();
  // The spline spans all the sections, while the surface may be cut shorter, so the curve takes
  // over the current limits in u.
  curve->SetLimits({u.GetLow(), u.GetHigh(), curve->GetParamReference()});
  return curve;
}

// --- Copies and motions

void QelGenericFilletKvo::CopyDefinition(const QelSurfaceKvo& source, QelCloneManager&) {
  // The cast isn't checked: the source has to be a generic fillet.
  TakeOver(static_cast<const QelGenericFilletKvo&>(source));
}

// Copies the finished pieces along with knots and nodes, so nothing is computed anew from the
// sections. A field added to the class has to be copied here as well, and scaled in MoveDefinition
// if it is a length.
void QelGenericFilletKvo::TakeOver(const QelGenericFilletKvo& other) {
  Store(other.GetSweep());
  _meanRadius = other._meanRadius;
  _extentV = other._extentV;
  _isExtentRadius = other._isExtentRadius;
  _maxV = other._maxV;
  _creationU = other._creationU;
  _orientation = other._orientation;
  _isOrthogonal = other._isOrthogonal;
  _minU = other._minU;
  _maxU = other._maxU;
  StoreLimits(other.GetLimits());
}

void QelGenericFilletKvo::MoveDefinition(const QelMathTransformation& motion, QelTransfoManager& manager) {
  // Stands before the first change, so a refused motion leaves the fillet whole. Half-round pieces
  // need a motion that keeps the shape of circles; for the others this test lets any motion pass.
  if (!manager.IsSimilitude() && HasFlatArcs(GetSweep().arcs)) RefuseOperation("Move3D");
  const double factor = QelScaledParams(manager).GetParamFactor();
  const int orientation = _orientation * manager.GetOrientationChange();
  // The pieces are left empty on purpose: they are built from the sections, and CreateSweep makes
  // them again once those have moved.
  Sweep moved{GetSweep().knots, GetSweep().nodes, {}};
  MoveSections(motion, {Triple::Point, Triple::Point, Triple::Point}, factor, moved);
  if (HasSpine() && factor != 1) {
    // Its parameters are lengths too.
    for (const auto order : kOrders) {
      double* const values = moved.nodes.GetValues(order) + kSpine * GetNumberOfSections();
      std::for_each(values, values + GetNumberOfSections(), [factor](double& value) { value *= factor; });
    }
  }
  // GetSpan still gives the former span here, as the argument is worked out before the new sweep
  // is stored. The new orientation serves as the side for arcs that are all flat, so a mirrored
  // half-round fillet keeps its bulge.
  Store(CreateSweep(std::move(moved.knots), std::move(moved.nodes), factor * GetSpan(), orientation));
  _orientation = orientation;
  // With factor 1 the lengths and limits below stay valid, and no change of parameters has to be
  // reported.
  if (factor == 1) return;
  const auto grow = [factor](QelMathInterval& range) {
    range = QelMathInterval(factor * range.GetLow(), factor * range.GetHigh());
  };
  const auto [startU, startV, endU, endV] = GetLimits().GetExtremities();
  _meanRadius *= factor;
  _extentV *= factor;
  grow(_maxV);
  grow(_creationU);
  // Both parameters grow with the lengths: factor 2 turns limits of 0 to 10 in u and 0 to 5 in v
  // into 0 to 20 and 0 to 10. The map then tells the manager the same scaling, without a shift, so
  // what lies on the surface can follow.
  StoreLimits(factor * startU, factor * startV, factor * endU, factor * endV);
  QelMathTransformation2D map;
  map.SetCoef(factor, 0, 0, factor, 0, 0);
  manager.SetTransfoUV(GetInterface(), map);
}

bool QelGenericFilletKvo::IsMovedOnto(const QelMathTransformation& motion, const QelSurfaceKvo& other,
                                      QelMathTransformation2D* map) const {
  // Below this version level the answer is false without a comparison, and the map is left as it
  // was.
  return QelMathDirtyKvoLevel(0) >= QelKvoVersionLevel_GenericFillet_IsConfused &&
         TestConfusionUsingCompareGeometry(motion, static_cast<QelSurface*>(other.GetInterface()), map);
}

// --- Queries

void QelGenericFilletKvo::PropagateQuery(QelIKvoUnknown* from, const QelSurLimits& limits,
                                         QelKvoQueryManager& manager) {
  if (manager.QueryKind == QelKvoCollectLimits) return;  // it stands on nothing
  if (manager.QueryKind == QelKvoCutLimits) {
    // A cut is dealt with here and isn't passed on to the base class; queries of other kinds are.
    Unextrapol(limits, 0);
    return;
  }
  QelArcSweepKvo::PropagateQuery(from, limits, manager);
}

// --- Comparison and dump

bool QelGenericFilletKvo::CompareDefinition(const QelSurfaceKvo& other, QelCompareContext& context,
                                            QelCompareResult& result) const {
  const auto& fillet = static_cast<const QelGenericFilletKvo&>(other);
  const double tolerance = context.GetTolerance();
  // The two plain flags are compared first, before any work on numbers.
  if (_orientation != fillet._orientation || _isOrthogonal != fillet._isOrthogonal)
    return result.SetOutcome(QelCompareDifferent);
  unsigned char isSamePossible = 0;
  // If extrapolation isn't to be looked through, the marks at both ends must be equal. Otherwise
  // they decide which outcomes, such as smaller or larger, remain open in the result, and
  // CompareSections reads those later.
  if (!context.GetCheckExtrapolatedSurfaces()) {
    if (_minU != fillet._minU || _maxU != fillet._maxU) return result.SetOutcome(QelCompareDifferent);
  } else if (!InitialiseAllowableOutcomes(_minU.isExtrapolated, fillet._minU.isExtrapolated,
                                          _maxU.isExtrapolated, fillet._maxU.isExtrapolated,
                                          _minU.isExtrapolationReached, fillet._minU.isExtrapolationReached,
                                          _maxU.isExtrapolationReached, fillet._maxU.isExtrapolationReached,
                                          isSamePossible, result)) {
    return false;
  }
  if (context.GetCheckCurrentLimits()) {
    const auto [startU, startV, endU, endV] = GetLimits().GetExtremities();
    const auto [startU2, startV2, endU2, endV2] = fillet.GetLimits().GetExtremities();
    if (!SameData(startU, startU2, tolerance, QelRangeEnd::Low, result) ||
        !SameData(endU, endU2, tolerance, QelRangeEnd::High, result) ||
        !SameData(startV, startV2, tolerance, QelRangeEnd::Low, result) ||
        !SameData(endV, endV2, tolerance, QelRangeEnd::High, result))
      return false;
  }
  if (context.GetCheckMaximumLimits() && !SameMaximumLimits(this, &fillet, tolerance, result)) return false;
  // These ranges are compared whatever the context asks for, unlike the current and maximum limits
  // above.
  if (!SameData(_maxV.GetLow(), fillet._maxV.GetLow(), tolerance, QelRangeEnd::Low, result) ||
      !SameData(_maxV.GetHigh(), fillet._maxV.GetHigh(), tolerance, QelRangeEnd::High, result) ||
      !SameData(_creationU.GetLow(), fillet._creationU.GetLow(), tolerance, result) ||
      !SameData(_creationU.GetHigh(), fillet._creationU.GetHigh(), tolerance, result) ||
      !SameData(_extentV, fillet._extentV, tolerance, result))
    return false;
  return CompareSections(fillet, tolerance, result);
}

bool QelGenericFilletKvo::CompareSections(const QelGenericFilletKvo& other, double tolerance,
                                          QelCompareResult& result) const {
  const Sweep &own = GetSweep(), &others = other.GetSweep();
  const int count = GetNumberOfSections(), dimension = own.nodes.GetDimension();
  // A fillet with a spine has one component more, so it differs from one without.
  if (dimension != others.nodes.GetDimension()) return result.SetOutcome(QelCompareDifferent);
  int first = 0, firstOfOther = 0, common = count;
  // An outcome stays open while it is allowed and the opposite one hasn't been found yet: a fillet
  // that is already larger in one respect can't become smaller in another.
  const bool canBeSmaller = result.AllowSmaller && !result.IsLarger,
             canBeLarger = result.AllowLarger && !result.IsSmaller;
  // With neither outcome open, the sections must agree one to one. Otherwise the knots are
  // searched for a common run, whose start in each fillet and length come back in first,
  // firstOfOther and common; the two flags are true for an end that neither fillet has
  // extrapolated.
  if (!canBeSmaller && !canBeLarger) {
    if (count != other.GetNumberOfSections()) return result.SetOutcome(QelCompareDifferent);
    if (!SameData(own.knots, others.knots, tolerance, result)) return false;
  } else if (!SameData(
                 own.knots, others.knots, tolerance, !_minU.isExtrapolated && !other._minU.isExtrapolated,
                 !_maxU.isExtrapolated && !other._maxU.isExtrapolated, first, firstOfOther, common, result)) {
    return false;
  }
  for (const auto order : kOrders) {
    for (int c = 0; c < dimension; ++c) {
      // Rows have the length of their own fillet's count, so each side steps with its own. With 5
      // sections against 3, starts 1 and 0 and a common run of 3, component 2 is compared from
      // place 11 on one side with place 6 on the other.
      if (!SameData(own.nodes.GetValues(order) + c * count + first,
                    others.nodes.GetValues(order) + c * other.GetNumberOfSections() + firstOfOther, common,
                    tolerance, result))
        return false;
    }
  }
  return result.SetOutcome(QelCompareSame);
}

void QelGenericFilletKvo::Dump(QelKvoOutput& output) const {
  const auto [startU, startV, endU, endV] = GetLimits().GetExtremities();
  const Sweep& sweep = GetSweep();
  const int count = GetNumberOfSections();
  const auto range = [&output](const char* label, double low, double high) {
    output << label << "  = [ " << low << "  | " << high << " ]\n";
  };
  const auto answers = [&output](const char* label, bool min, bool max) {
    output << label << (min ? "Yes" : "No") << " | " << (max ? "Yes" : "No") << " ]\n";
  };
  output << "  Dump GenericFillet values : \n"
         << "  --------------------------  \n"
         << "   MeanRadius  =  " << _meanRadius << "\n"
         << "   Orientation =  " << _orientation << "\n"
         << "   Orthogonal  =  " << (_isOrthogonal ? 1 : 0) << "\n"
         << " Current Limits \n";
  range(" U", startU, endU);
  range(" V", startV, endV);
  output << " Max Limits  \n";
  // Read from the knots, as in GetMaxLimits, because there is no field for this range.
  range(" U", sweep.knots.GetKnots()[0], sweep.knots.GetKnots()[count - 1]);
  range(" V", _maxV.GetLow(), _maxV.GetHigh());
  range(" Creation Limits in U", _creationU.GetLow(), _creationU.GetHigh());
  range(" Creation Limits in V", 0, _extentV);
  output << " Extrapolation Status \n"
         << " | !! Only used if pointed by a QelFillet without support \n";
  answers(" |          IsExtrapolated in U= [ ", _minU.isExtrapolated, _maxU.isExtrapolated);
  // The stored marks say that the end is reached, so they are negated for this question.
  answers(" |   Can be reextrapolated in U= [ ", !_minU.isExtrapolationReached,
          !_maxU.isExtrapolationReached);
  output << "  -------------------------- : \n"
         << "  Dump U Nodal Vector values : \n"
         << "  -------------------------- : \n"
         << "        Number of Knots  = " << count << "\n";
  QelDumpKnots(output, sweep.knots, "  ");
  output << " Number of definition  points = " << count << "\n"
         << "  -------------------------- : \n"
         << " Spline points\n"
         << "  -------------------------- : \n";

  struct Labels {
    const char *trace1, *trace2, *centre, *opening, *spine;
  };
  // One row for each order, in the sequence of kOrders, since the same index picks the label and
  // the values.
  constexpr Labels labels[] = {
      {"Trace1  --> [ ", "Trace2  --> [ ", "Center  --> [ ", "SectorU -->   ", "ParamOnSpine-> "},
      {"  dTrace1 --> [ ", "  dTrace2 --> [ ", "  dCenter --> [ ", "  dSectorU ->   ", "  dParamOnSpine-> "},
      {"    d2Trace1 --> [ ", "    d2Trace2 --> [ ", "    d2Center --> [ ", "    d2SectorU-->  ",
       "    d2ParamOnSpine-> "}};
  for (int i = 0; i < count; ++i) {
    output << " ---- Point number " << i + 1 << "\n";
    for (int n = 0; n < 3; ++n) {
      const auto triple = [&](const char* label, int first) {
        const QelMathVector value = GetTriple(sweep.nodes, kOrders[n], i, first);
        output << label << value[0] << ", " << value[1] << ", " << value[2] << "]\n";
      };
      triple(labels[n].trace1, kTrace1);
      triple(labels[n].trace2, kTrace2);
      triple(labels[n].centre, kCentre);
      output << labels[n].opening << sweep.nodes.GetValues(kOrders[n])[kOpening * count + i] << "\n";
      // The test is needed, because without a spine GetSpineParams gives null.
      if (HasSpine()) output << labels[n].spine << GetSpineParams(kOrders[n])[i] << "\n";
    }
  }
}
