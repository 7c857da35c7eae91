// How the sections of QelGenericFilletKvo change, and what is made from them.
#include <algorithm>
#include <cmath>

#include "library/Shared.m/Creation/QelCreationChecks.h"
#include "library/Shared.m/Creation/QelFactoryTools.h"
#include "library/Shared.m/QelKvoSwitches.h"
#include "library/SurfaceKvo.m/Fillet/QelFilletSections.h"
#include "library/SurfaceKvo.m/GenericFillet/QelGenericFilletKvo.h"
#include "library/SurfaceKvo.m/GenericFillet/QelMovingArc.h"
#include "library/SurfaceKvo.m/Surfaces/QelBandCloud.h"
#include "platform/framework/QelKvoOutput.h"
#include "platform/framework/QelReport.h"
#include "platform/functions/QelMathDerivationRules.h"
#include "platform/functions/QelMathPolynomX.h"
#include "platform/mathematics/QelMathDirection.h"
#include "platform/mathematics/QelMathOBBCloud.h"
#include "platform/mathematics/QelMathSetOfPointsND.h"
#include "platform/mathematics/QelTolerance.h"
#include "platform/objects/QelGeoFactoryProtected.h"
#include "platform/objects/QelPatchRanges.h"

namespace {

// The place in this list is the order of the derivative, so that kOrders[n] goes with orders[n] of
// a section and with a[n] of an arc. The loops below rely on that.
constexpr QelHermiteNodes::Order kOrders[] = {QelHermiteNodes::Points, QelHermiteNodes::Tangents,
                                              QelHermiteNodes::Seconds};
using Numbers = std::array<double, QelGenericFilletKvo::kSpine + 1>;

// The ten numbers of a section, in the surface's own order.
Numbers ReadNumbers(const double* given, const QelGenericFilletKvo::Places& places) {
  QelCheckPointer(given, "Array");
  // The eleventh number, at kSpine, stays zero here. On a fillet with a spine InsertSection and
  // ModifySection fill it in before they set the nodes.
  Numbers numbers{};
  for (int k = 0; k < 3; ++k) {
    const auto place = static_cast<std::size_t>(k);
    numbers[place] = given[places.trace1 + k];
    numbers[3 + place] = given[places.trace2 + k];
    numbers[6 + place] = given[places.centre + k];
  }
  numbers[9] = given[places.opening];
  QelCheckNumbers(10, numbers.data(), "Point Coordinate");
  return numbers;
}

// Element n of the answer holds the n-th derivatives. The place of a spine in the section isn't
// read, since both callers take the spine's parameter from the fillet itself.
std::array<Numbers, 3> ReadOrders(double u, const QelGenericFilletKvo::Section& section) {
  QelCheckNumber(u, "Parameter");
  const QelGenericFilletKvo::Places& places = section.places;
  // This must come before ReadNumbers, which uses the places as indices. The arrays come without a
  // length, so the caller answers for each of them reaching two numbers past the start of a trace
  // or centre.
  for (const int component : {places.trace1, places.trace2, places.centre, places.opening})
    QelCheckCount(component, 0, "Component Index");
  return {ReadNumbers(section.value, places), ReadNumbers(section.d1, places),
          ReadNumbers(section.d2, places)};
}

QelKnotVector CreateKnots(const std::vector<double>& values, int offset, int rightOffset,
                          const QelTolerance& tolerance) {
  QelKnotVector knots(false, static_cast<int>(values.size()), values.data(), 2, offset, tolerance);
  // Value, first and second derivative at both ends of an arc make six conditions, just what the
  // six coefficients of a quintic need.
  knots.SetDegree(5);
  knots.SetRightIndexOffset(rightOffset);
  return knots;
}

}  // namespace

// --- One section

bool QelGenericFilletKvo::InsertSection(int index, double u, const Section& section) {
  const std::array<Numbers, 3> orders = ReadOrders(u, section);
  const Sweep& sweep = GetSweep();
  const int count = GetNumberOfSections();
  const double* const knots = sweep.knots.GetKnots();
  const bool isAtEnd = index == 0 || index == count;
  // The range of the index is tested before the knots are read with it. The new knot must lie
  // strictly between its neighbours: with knots 0, 10, 20, index 1 takes u between 0 and 10, index
  // 0 only u below 0, and index 3 only u above 20. A periodic surface takes none at its ends,
  // where its first and last section meet.
  if (!IsModifiable() || index < 0 || index > count || count >= QelMAXKnotsCount ||
      (isAtEnd && (HasSpine() || sweep.knots.IsPeriodic())) || !(index == 0 || u > knots[index - 1]) ||
      !(index == count || u < knots[index]))
    return false;

  QelHermiteNodes nodes(sweep.nodes.GetDimension(), count + 1, true);
  // The two copies leave a gap at index for the loop to fill. With four sections and index 2,
  // sections 0 and 1 keep their places, and 2 and 3 go to 3 and 4.
  nodes.CopyNodes(sweep.nodes, 0, index, 0);
  nodes.CopyNodes(sweep.nodes, index, count - index, index + 1);
  for (int n = 0; n < 3; ++n) {
    Numbers numbers = orders[static_cast<std::size_t>(n)];
    if (HasSpine()) {
      double onSpine[4];
      // A fillet with a spine was refused at its ends, so arc index - 1 exists and u lies inside
      // it. Its function counts from 0 at its own knot. Value and derivatives come from the same
      // quintic, so both halves follow the former map.
      sweep.nodes.CreateFunction(index - 1, sweep.GetLength(index - 1), kSpine)
          ->EvalOrders(u - knots[index - 1], n, onSpine);
      numbers[kSpine] = onSpine[n];
    }
    nodes.Set(kOrders[n], index, numbers);
  }
  // Arc 1 starts where it started.
  const int offset = sweep.knots.GetIndexOffset(), rightOffset = sweep.knots.GetRightIndexOffset();
  // Arc 1 lies at the place given by the offset. With offset 2, a section inserted at index 2 or
  // before pushes the start of arc 1 to place 3, so the offset must grow. At index 3 arc 1 is
  // split, keeps its start, and the later arcs move on.
  const bool isInFront = index <= std::max(offset, 0), isBehind = index >= count - std::max(rightOffset, 0);
  std::vector<double> values(knots, knots + count);
  values.insert(values.begin() + index, u);
  Sweep changed = CreateSweep(CreateKnots(values, offset + (isInFront ? 1 : 0),
                                          rightOffset + (isBehind ? 1 : 0), GetToleranceObject()),
                              std::move(nodes), GetSpan(), _orientation);

  // The limits are read before Store replaces the sweep and written after it. A section at an end
  // pulls the limit there out with it, even one that stood further in: sections from 0 to 20 with
  // limits 5 to 15 get limits 5 to 25 from a section at 25.
  const auto [startU, startV, endU, endV] = GetLimits().GetExtremities();
  Store(std::move(changed));
  StoreLimits(index == 0 ? u : startU, startV, index == count ? u : endU, endV);
  DefinitionHasChanged();
  return true;
}

bool QelGenericFilletKvo::ModifySection(int index, double u, const Section& section) {
  const std::array<Numbers, 3> orders = ReadOrders(u, section);
  const Sweep& sweep = GetSweep();
  const int count = GetNumberOfSections(), place = index - 1;
  const double* const knots = sweep.knots.GetKnots();
  const double first = knots[0], last = knots[count - 1];
  const bool isAtEnd = place == 0 || place == count - 1;
  // A periodic surface has the same section first and last, so changing one of them alone would
  // open it. As in InsertSection, u may not reach a neighbour, which keeps the knots increasing.
  if (!IsModifiable() || place < 0 || place >= count || (isAtEnd && sweep.knots.IsPeriodic()) ||
      !(place == 0 || u > knots[place - 1]) || !(place == count - 1 || u < knots[place + 1]))
    return false;

  QelHermiteNodes nodes = sweep.nodes;
  for (int n = 0; n < 3; ++n) {
    Numbers numbers = orders[static_cast<std::size_t>(n)];
    // The section keeps its own parameter on the spine, with derivatives, even when u moves. What
    // the caller gives for the spine is not looked at.
    if (HasSpine()) numbers[kSpine] = GetSpineParams(kOrders[n])[place];
    nodes.Set(kOrders[n], place, numbers);
  }
  QelKnotVector moved = sweep.knots;
  moved.SetKnotValue(index, u, GetToleranceObject());
  Sweep changed = CreateSweep(std::move(moved), std::move(nodes), GetSpan(), _orientation);

  // Limits that stood on the end go with it; the others stay inside.
  const auto [startU, startV, endU, endV] = GetLimits().GetExtremities();
  // With knots 0, 10, 20 and limits 0 to 15, moving the last section to 12 brings the upper limit
  // in to 12. Moving the first to -5 takes the lower limit along to -5. The comparison with the
  // old end is exact, so a limit just inside it doesn't follow outwards.
  const double low = place == 0 ? u : first, high = place == count - 1 ? u : last;
  const QelMathInterval current =
      KeepWithin({low, high}, {startU == first ? low : startU, endU == last ? high : endU});
  Store(std::move(changed));
  StoreLimits(current.GetLow(), startV, current.GetHigh(), endV);
  DefinitionHasChanged();
  return true;
}

// --- Growth

void QelGenericFilletKvo::Extrapol(const QelFilletSections& given, int iSpine) {
  const auto& [params, sections, d1, d2, iTrace1, iTrace2, iCenter, iSectorU] = given;
  // Old and new sections must have equally many numbers to be joined, so a spine has to be given
  // exactly when the fillet has one.
  if (!params || !sections || !d1 || !d2 || (iSpine >= 0) != HasSpine()) return QelKvonull();
  given.CheckSets();
  const QelHermiteNodes added =
      ReadSections(*sections, *d1, *d2, {iTrace1, iTrace2, iCenter, iSectorU, iSpine});
  const double* const u = added.GetParams(*params);
  const QelTolerance& tolerance = GetToleranceObject();
  const auto areSame = [&tolerance](double a, double b) { return std::abs(a - b) <= tolerance.Margin(a, b); };
  // Kept as a copy, because Store changes the greatest limits and MaxLimitsHaveChanged needs those
  // from before as well.
  const QelSurLimits before = QelSurfaceKvo::GetMaxLimits();
  // Growth at the upper end starts with the section that is already there, and growth at the lower
  // end finishes with it. Sections that touch neither end are refused before anything has changed.
  const bool isBehind = areSame(u[0], before.GetRangeU().GetHigh()),
             isInFront = areSame(u[added.GetCount() - 1], before.GetRangeU().GetLow());
  if (!isBehind && !isInFront) return QelKvonull();

  QelKnotVector knots = GetSweep().knots;
  QelHermiteNodes nodes = GetSweep().nodes;
  nodes.Extend(knots, u, added, tolerance, "QelGenericFilletKvo::Extrapol");
  Store(CreateSweep(std::move(knots), std::move(nodes), GetSpan(), _orientation));
  (isBehind ? _maxU : _minU).isExtrapolated = true;
  IsTrimmed(1);
  MaxLimitsHaveChanged(before, QelSurfaceKvo::GetMaxLimits());
}

bool QelGenericFilletKvo::Unextrapol(const QelSurLimits& limits, int splitOption) {
  const auto refuse = [](const char* reason) {
    QelPrintFixed("Error in QelGenericFilletKvo::Unextrapol method", reason, "\n");
    return false;
  };
  if (splitOption != 0) return refuse(": Split option is not available for QelGenericFilletKvo.");
  if (!IsModifiable()) return refuse(" due to a non null LockCount.");
  const double tiny = GetToleranceObject().GetTinyLength();
  // The limits may stick out by a thousand tiny lengths. What sticks out is cut off below by the
  // intersection.
  if (!QelSurfaceKvo::GetMaxLimits().IsContaining(limits, 1000 * tiny)) return false;

  const Sweep& sweep = GetSweep();
  const int offset = sweep.knots.GetIndexOffset(), arcs = sweep.knots.GetNumberOfArcs();
  QelSurLimits own = limits;
  own.SetParamReference(GetParamReference());
  own.SetToIntersection(QelSurfaceKvo::GetMaxLimits());  // beyond the end a closed fillet begins again
  double lowU, lowV, highU, highV;
  int low, high, ofV;
  own.GetLocalExtremities(lowU, lowV, highU, highV, low, ofV, high, ofV);
  int first = low - 1 + offset, last = high - 1 + offset;  // places of arcs
  // A limit on a knot may be given as the end of one arc or the start of the next. With knots 0,
  // 10, 20, 30 and limits 10 to 20, the first arc may come out as the one that ends at 10 and the
  // last as the one that starts at 20. Both are dropped here, and just the middle arc stays.
  // Limits that shrink to one knot leave no arc and are refused.
  if (std::abs(lowU - sweep.GetLength(first)) < tiny) ++first;
  if (std::abs(highU) < tiny) --last;
  if (last < first) return false;
  if (first == 0 && last == arcs - 1) return true;

  const int count = last - first + 2;
  const double* const knots = sweep.knots.GetKnots() + first;
  const std::vector<double> kept(knots, knots + count);
  QelHermiteNodes nodes(sweep.nodes.GetDimension(), count, true);
  nodes.CopyNodes(sweep.nodes, first, count, 0);
  // The offsets go down by the arcs dropped on their side, which keeps the numbers of the others.
  // With offset 0 and the first arc dropped, the offset becomes -1 and the arc now at place 0 is
  // still number 2.
  Sweep shorter =
      CreateSweep(CreateKnots(kept, offset - first, sweep.knots.GetRightIndexOffset() - (arcs - 1 - last),
                              GetToleranceObject()),
                  std::move(nodes), GetSpan(), _orientation);

  const QelMathInterval left(kept.front(), kept.back());
  const auto [startU, startV, endU, endV] = GetLimits().GetExtremities();
  const QelMathInterval current = KeepWithin(left, {startU, endU});
  double creationLow = _creationU.GetLow(), creationHigh = _creationU.GetHigh();
  // An end cut back to the creation range or into it is no longer an extrapolated one, and the
  // range shrinks to it. With creation up to 20 and sections up to 40, a cut at 30 leaves the
  // mark, and a cut at 20 clears it.
  if (creationLow <= left.GetLow()) {
    creationLow = left.GetLow();
    _minU.isExtrapolated = false;
  }
  if (left.GetHigh() <= creationHigh) {
    creationHigh = left.GetHigh();
    _maxU.isExtrapolated = false;
  }
  _creationU = {creationLow, creationHigh};
  Store(std::move(shorter));
  StoreLimits(current.GetLow(), startV, current.GetHigh(), endV);
  DefinitionHasChanged();
  return true;
}

bool QelGenericFilletKvo::ExtrapolV(double v, bool limitToOneTurn) {
  QelCheckNumber(v, "V Parameter");
  if (_maxV.IsContaining(v)) return true;
  const QelSurLimits before = QelSurfaceKvo::GetMaxLimits();
  const Sweep& sweep = GetSweep();
  // Starting from zero makes the length of this interval the widest opening and not the spread
  // between openings. Without the limit to one turn it stays zero, the turn becomes infinite, and
  // no v is too far.
  QelMathInterval openings(0, 0);
  for (int i = 0; limitToOneTurn && i < sweep.knots.GetNumberOfArcs(); ++i)
    openings.AddInside(sweep.nodes.CreateFunction(i, sweep.GetLength(i), kOpening)
                           ->ComputeOptimalImage({0, sweep.GetLength(i)}, GetToleranceObject()));
  QelMathInterval reached = _maxV;
  reached.AddInside(v);
  // As far as the widest arc can go.
  const double turn = Qel2PI * GetSpan() / openings.GetLength();
  const bool isTooFar = reached.GetLength() > turn;
  if (isTooFar) {
    // The turn is measured from the opposite end. With limits 0 to 10 and a turn of 40, v = 50
    // gives 0 to 40, and v = -50 gives -30 to 10. The inner min and max keep a range that is
    // already wider than a turn from shrinking.
    reached = _maxV;
    reached.AddInside(v < _maxV.GetLow() ? std::min(_maxV.GetHigh() - turn, _maxV.GetLow())
                                         : std::max(_maxV.GetLow() + turn, _maxV.GetHigh()));
  }
  _maxV = reached;
  IsTrimmed(1);
  MaxLimitsHaveChanged(before, QelSurfaceKvo::GetMaxLimits());
  return !isTooFar;
}

// --- The curve of the centres

void QelGenericFilletKvo::GetCenterCurvePoints(const QelSurLimits& limits, QelMathSetOfPointsND& points,
                                               double& deviation) const {
  QelCheckDimension(points, 3);
  points.Reset();
  deviation = 0;
  const Sweep& sweep = GetSweep();
  QelSurLimits own = limits;
  own.SetParamReference(GetParamReference());
  QelSurParam low, high;
  own.GetExtremities(low, high);
  const auto addCentre = [&](int node) {
    const auto section = sweep.nodes.Get<Numbers>(QelHermiteNodes::Points, node);
    points.AddPoint(&section[kCentre]);
  };
  // Each arc gives the centre at its start, and the line after the loop adds the end of the last
  // one, so three arcs give four points. Arcs count whole, even where the limits begin or end
  // inside them.
  for (int arc = low.GetPatchU(); arc <= high.GetPatchU(); ++arc) {
    const int i = sweep.knots.FindArc(arc);
    if (i < 0 || limits.IsEmpty()) {
      QelPrintFixed(" QelGenericFilletKvo::GetCenterCurvePoints ERROR invalid limits Surface tag=", GetTag(),
                    " \n");
      return QelKvonull();
    }
    addCentre(i);
    // An arc of a curve is no farther from its chord than its greatest second derivative * h^2 / 8.
    const double h = sweep.GetLength(i);
    double square = 0;
    for (int k = 0; k < 3; ++k) {
      const std::unique_ptr<const QelMathFunctionX> slope(
          sweep.nodes.CreateFunction(i, h, kCentre + k)->CreateDeriv());
      const std::unique_ptr<const QelMathFunctionX> bend(slope->CreateDeriv());
      const QelMathInterval range = bend->ComputeOptimalImage({0, h}, GetToleranceObject());
      // The greatest size of each coordinate is taken by itself, and they may occur at different
      // u, so the root is an upper bound. Sizes 3, 4 and 0 with h = 2 give 5 * 4 / 8 = 2.5.
      square += std::pow(std::max(-range.GetLow(), range.GetHigh()), 2);
    }
    deviation = std::max(deviation, std::sqrt(square) * h * h / 8);
  }
  addCentre(sweep.knots.FindArc(high.GetPatchU()) + 1);
}

// --- Boxes

bool QelGenericFilletKvo::IsAdvancedBoundingBoxTypeAvailable(QelMathAdvancedBoxTypeEnum type) const {
  return type == QelMathOBBCloudType || QelArcSweepKvo::IsAdvancedBoundingBoxTypeAvailable(type);
}

int QelGenericFilletKvo::GetAdvancedBox(const QelSurLimits& limits, QelMathAdvancedBox& box) const {
  if (box.GetType() != QelMathOBBCloudType) return QelArcSweepKvo::GetAdvancedBox(limits, box);
  const double ofOneBox = QelKvoSwitches::Get().OBBCloud_GenericFillet_Angle;
  const double width = limits.GetRangeV().GetLength();
  const auto countBands = [&](int arc) {
    constexpr int kMost = 16;
    const int place = GetSweep().knots.FindArc(arc);
    // The nodes are stored number by number, with all sections' openings in one row. So
    // openings[0] and openings[1] belong to the two ends of this arc.
    const double* const openings =
        GetSweep().nodes.GetValues(QelHermiteNodes::Points) + kOpening * GetNumberOfSections() + place;
    const double angle = std::abs(std::max(openings[0], openings[1])) * width / GetSpan();
    // An angle of 2.5 times that of one box gives 3 bands. The clamp comes before the cast, since
    // a double too large for an int has no defined result there, and it holds the bands between 1
    // and 16.
    return static_cast<int>(std::clamp(angle / ofOneBox, 0.0, kMost - 1.0)) + 1;
  };
  return QelCoverWithBands(*this, limits, countBands, static_cast<QelMathOBBCloud&>(box));
}

// --- Offset

// The traces move along the arcs' radii.
std::optional<QelHermiteNodes> QelGenericFilletKvo::OffsetSections(double growth) const {
  QelHermiteNodes nodes = GetSweep().nodes;
  for (int i = 0; i < nodes.GetCount(); ++i) {
    const QelMovingArc arc = QelMovingArc::Get(GetSweep().nodes, i);
    for (const int trace : {kTrace1, kTrace2}) {
      const QelMathVector(&a)[3] = trace == kTrace1 ? arc.a : arc.b;
      // The radius must be there to have a direction, and must outlast the shrinking: radius 5
      // with growth -5 leaves nothing. Positive growth doesn't count, so it can't rescue an arc
      // without a radius.
      if (!(a[0].Norm() + std::min(growth, 0.0) > GetResolution(QelResolutionLength))) return std::nullopt;
      double coordinates[3][4], unit[3][4];
      for (int k = 0; k < 3; ++k) {
        for (int n = 0; n < 3; ++n) coordinates[k][n] = a[n][k];
      }
      QelMathUnitVectorOrders(2, coordinates, unit);
      for (int n = 0; n < 3; ++n) {
        for (int k = 0; k < 3; ++k)
          nodes.GetValues(kOrders[n])[(trace + k) * nodes.GetCount() + i] += growth * unit[k][n];
      }
    }
  }
  return nodes;
}

// The radii are normals where they don't grow and the sections stand across the way of the centre. Looks at
// the sections and between them.
bool QelGenericFilletKvo::IsOffset(const Sweep& moved, double offset) const {
  const double margin = 1e-3 * GetToleranceObject().GetLengthResolution();
  // The number of the arc at place 0, the reverse of the step from numbers to places in
  // Unextrapol.
  const int first = 1 - moved.knots.GetIndexOffset();
  for (int i = 0; i < moved.knots.GetNumberOfArcs(); ++i) {
    for (const double alongU : {0.0, 0.5, 1.0}) {
      for (const double alongV : {0.0, 0.5, 1.0}) {
        const QelParamData u{alongU * moved.GetLength(i), first + i}, v{alongV * GetSpan(), 1};
        const QelSurParam param(u, v, GetParamReference());
        QelMathVector S[3], image;
        QelMathDirection normal;
        EvalOrders(param, 1, S);
        ComputeNormal(param, S[1], S[2], normal);
        moved.arcs[static_cast<std::size_t>(i)].EvalRow(u.LocalValue, {&v, 1}, 0, &image);
        // Compares the true offset point with the point of the moved arcs at the same parameters.
        // Written as a negation, so that a distance that is not a number also counts as a failure.
        if (!((S[0] + offset * normal - image).Norm() <= margin)) return false;
      }
    }
  }
  return true;
}

QelSurface* QelGenericFilletKvo::CreateOffset(QelGeoFactory* factory, double offset,
                                              const QelSurLimits& limits,
                                              QelMathTransformation2D*& map) const {
  std::optional<QelHermiteNodes> nodes;
  // With the normal towards the centres, an offset along it shortens the radii: radius 10 and
  // offset 2 give 8. Otherwise it lengthens them. A spine, or sections that don't stand across the
  // centre's travel, leave the work to the base class.
  if (factory && _isOrthogonal && !HasSpine()) nodes = OffsetSections(_orientation > 0 ? -offset : offset);
  if (nodes) {
    const Sweep moved = CreateSweep(GetSweep().knots, std::move(*nodes), GetSpan(), _orientation);
    if (IsOffset(moved, offset)) {
      // Knots and span are those of this surface, so a point and its offset have the same
      // parameters and no map is needed.
      map = nullptr;
      CheckOffsetLimits(limits);
      return QelCreatorOf(factory).Create<QelGenericFilletKvo>([&](QelGenericFilletKvo& fillet) {
        fillet.TakeOver(*this);
        // TakeOver brought the history of this fillet along. The new one counts as created over
        // all its sections, with neither end extrapolated.
        fillet._minU = fillet._maxU = {};
        fillet._creationU = {moved.knots.GetKnots()[0],
                             moved.knots.GetKnots()[moved.knots.GetNumberOfArcs()]};
        fillet.Store(moved);
        fillet.StoreLimits(limits);
      });
    }
  }
  // Also reached when a radius would vanish or IsOffset found the moved arcs too far from the true
  // offset.
  return QelArcSweepKvo::CreateOffset(factory, offset, limits, map);
}
