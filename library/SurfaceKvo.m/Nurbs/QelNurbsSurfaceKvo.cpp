/*
 * Implements a NURBS surface on top of a net of poles, which holds knots, poles, weights and
 * patches. Set, SetExtrapolated, CutToLimits and MoveDefinition build a new net and move it in
 * whole, then bring limits and notifications in line with it. Evaluation finds the patch by its
 * arc numbers and leaves the work to it. Arc numbers don't change when arcs are added in front or
 * cut off: the index offset of the knots translates them to places, and so finished patches can be
 * carried over. Stored periodicity is dropped whenever the surface is modified or trimmed.
 */
#include "library/SurfaceKvo.m/Nurbs/QelNurbsSurfaceKvo.h"

#include <algorithm>
#include <array>
#include <cmath>
#include <utility>

#include "library/Shared.m/QelGeometryClass.h"
#include "library/Shared.m/QelKvoSwitches.h"
#include "platform/framework/QelSoftwareConfiguration.h"
#include "platform/interfaces/QelNurbsCurve.h"
#include "platform/mathematics/QelMath3x3Matrix.h"
#include "platform/mathematics/QelMathBox.h"
#include "platform/mathematics/QelMathGridOfPoints.h"
#include "platform/mathematics/QelMathSetOfPoints.h"
#include "platform/objects/QelCompareResult.h"
#include "platform/objects/QelCrvLimits.h"
#include "platform/objects/QelKvoDebug.h"
#include "platform/objects/QelKvoPeriodicityManager.h"
#include "platform/objects/QelParameterizationOption.h"

QEL_KVO_CLASS_ENTRY(QelNurbsSurface, QelNurbsSurfaceKvo)

// --- Set-up

namespace {

// What the knots ask for of a grid that may hold more.
std::vector<double> ListPoles(const QelKnotVector& u, const QelKnotVector& v,
                              const QelMathGridOfPoints& points) {
  std::vector<double> poles;
  for (int i = 0; i < u.GetNumberOfVertices(); ++i) {
    for (int j = 0; j < v.GetNumberOfVertices(); ++j) {
      // The step is the width of the grid, not the number of poles in v. With 5 columns and 4
      // poles in v, pole (1, 0) is point 5 of the grid and becomes place 4 of the list.
      const QelMathPoint& point = points.GetPoints()[i * points.GetNumberOfColumns() + j];
      poles.insert(poles.end(), {point[0], point[1], point[2]});
    }
  }
  return poles;
}

std::vector<double> ListWeights(const QelKnotVector& u, const QelKnotVector& v, bool isRational,
                                const double* weights) {
  // The pointer isn't touched here, so it may be null. The empty list is what makes the net not
  // rational.
  if (!isRational) return {};
  // Weights must be packed without gaps, row by row, even where the grid of points is wider.
  return {weights, weights + u.GetNumberOfVertices() * v.GetNumberOfVertices()};
}

// The mean length of the lines of poles in a direction; at(i, k) is the i-th pole of line k.
template <class PoleAt>
double GetMeanLength(const QelKnotVector& along, int lines, const PoleAt& at) {
  const int count = along.GetNumberOfVertices();
  double sum = 0;
  for (int k = 0; k < lines; ++k) {
    for (int i = 1; i < count; ++i) sum += at(i - 1, k).DistanceTo(at(i, k));
    // A periodic line closes, so the way from its last pole back to the first counts too.
    if (along.IsPeriodic()) sum += at(count - 1, k).DistanceTo(at(0, k));
  }
  return sum / lines;
}

// Takes the knots to a range.
QelNurbsSurfaceKvo::Scaling ScaleTo(const QelKnotVector& knots, const QelMathInterval& range) {
  // With knots from 2 to 6 and a range from 0 to 10, the coefficient is 10 / 4 = 2.5 and the shift
  // 0 - 2.5 * 2 = -5, which takes 6 to 10. The first and the last knot must differ.
  const double first = knots.GetKnots()[0], last = knots.GetKnots()[knots.GetNumberOfArcs()];
  const double coefficient = range.GetLength() / (last - first);
  return {coefficient, range.GetLow() - coefficient * first};
}

double GetEndOfLimits(const QelKnotVector& knots) {
  // Arcs added behind stay outside the limits: with 5 arcs and a right offset of 2, the limits end
  // at knot 3, counted from 0. The clamp leaves at least one arc.
  const int arcs = knots.GetNumberOfArcs();
  return knots.GetKnots()[arcs - std::clamp(knots.GetRightIndexOffset(), 0, arcs - 1)];
}

}  // namespace

// Replaces the whole definition. The checks come before the first change, so one that throws
// leaves the surface as it was.
void QelNurbsSurfaceKvo::Set(const QelKnotVector& u, const QelKnotVector& v, bool isRational,
                             const QelMathGridOfPoints& points, const double* weights,
                             QelParameterizationOption option, int check) {
  for (const QelKnotVector* const knots : {&u, &v}) {
    QelCheckCount(knots->GetNumberOfKnots(), 2, "Knots");
    // Continuity 1 is enough where the factory accepts C1, otherwise 2 is asked for. The other
    // checks don't depend on the flag.
    if (check != 0)
      CheckContinuity(*knots, QelKvoDebug::Services()._HasBeenDone(GetFactory(), QelFactoryAcceptsC1) ? 1 : 2,
                      QelThrowError);
  }
  QelCheckNurbsSurface(u, v, isRational, points, weights);

  Scaling scalingU, scalingV;
  // A surface in use keeps its range of parameters. GetMaxLimits reads the present net, so this
  // must come before the net is replaced.
  if (option == QelRescaleKnots && IsInserted()) {
    scalingU = ScaleTo(u, GetMaxLimits().GetRangeU());
    scalingV = ScaleTo(v, GetMaxLimits().GetRangeV());
  } else if (option == QelRescaleKnots) {
    const auto at = [&](int i, int j) { return points.GetPoints()[i * points.GetNumberOfColumns() + j]; };
    const double lengthU = GetMeanLength(u, v.GetNumberOfVertices(), at);
    // GetMeanLength passes the pole first and the line second. Along v the pole is j and the line
    // is i, hence the exchange.
    const double lengthV = GetMeanLength(v, u.GetNumberOfVertices(), [&](int j, int i) { return at(i, j); });
    // Poles that coincide have a length of 0, which would squeeze the knots into a single value.
    const double shortest = GetResolution(QelResolutionLength);
    scalingU = ScaleTo(u, {0, std::max(lengthU, shortest)});
    scalingV = ScaleTo(v, {0, std::max(lengthV, shortest)});
  }
  const QelTolerance& tolerance = GetToleranceObject();
  _net = QelNurbsNet(QelKnotVector(u, scalingU.coefficient, scalingU.shift, tolerance),
                     QelKnotVector(v, scalingV.coefficient, scalingV.shift, tolerance),
                     ListPoles(u, v, points), ListWeights(u, v, isRational, weights));
  _scalingU = scalingU;
  _scalingV = scalingV;
  _extrapolation = {};
  // From the net and not from the arguments: the limits must be in scaled parameters.
  const QelKnotVector &ownU = _net.GetKnotsU(), &ownV = _net.GetKnotsV();
  StoreLimits(ownU.GetKnots()[0], ownV.GetKnots()[0], GetEndOfLimits(ownU), GetEndOfLimits(ownV));
  DefinitionHasChanged();
  ContinuitySurfaceCheck(GetOwnSurface());
}

namespace {

// The knots that go on from others, with what these tell of their own extrapolation.
QelKnotVector GoOnFrom(const QelKnotVector& old, const QelKnotVector& given, const QelTolerance& tolerance) {
  // How many arcs were added at either end. From 4 arcs with offset 0 to 6 arcs with offset 1,
  // there is 1 in front and 6 - 4 - 1 = 1 behind. A negative number would mean that arcs were
  // lost, which is refused.
  const int arcs = old.GetNumberOfArcs(), inFront = given.GetIndexOffset() - old.GetIndexOffset();
  const int behind = given.GetNumberOfArcs() - arcs - inFront;
  bool isSame = inFront >= 0 && behind >= 0;
  // Each former knot must be found again, moved on by the arcs in front. The test of isSame comes
  // first and keeps the index inside the given knots.
  for (int i = 0; isSame && i <= arcs; ++i) {
    const double before = old.GetKnots()[i], now = given.GetKnots()[i + inFront];
    isSame = std::abs(now - before) <= tolerance.Margin(before, now);
  }
  if (!isSame)
    QelGeometricObjectsInternalError(QelErrorNotPossible)
        .SetParameters(1, "QelNurbsSurfaceKvo::Extrapol")
        .Explain("Knots: the former ones must be among them, ", inFront, " places further on")
        .Throw("QelNurbsSurfaceKvo", __LINE__);
  QelKnotVector knots = given;
  // The given knots may have a higher degree; the original one is still that of the former knots.
  knots.SetOriginalDegree(old.GetOriginalDegree());
  // The left offset comes with the given knots, the right one adds up: 2 from before and 1 more
  // behind make 3.
  knots.SetRightIndexOffset(old.GetRightIndexOffset() + behind);
  QelCheckExtrapolation(knots);
  return knots;
}

}  // namespace

// Exchanges the net for a larger one that contains the former arcs. Whether it is rational is
// taken from the present surface, so weights are needed exactly when it has some.
void QelNurbsSurfaceKvo::SetExtrapolated(const QelKnotVector& u, const QelKnotVector& v,
                                         const QelMathGridOfPoints& points, const double* weights) {
  QelCheckNurbsSurface(u, v, IsRational(), points, weights);
  QelNurbsNet net(GoOnFrom(_net.GetKnotsU(), u, GetToleranceObject()),
                  GoOnFrom(_net.GetKnotsV(), v, GetToleranceObject()), ListPoles(u, v, points),
                  ListWeights(u, v, IsRational(), weights));
  // Limits and patches are both taken from the former net, so these two lines must come before the
  // move.
  const QelSurLimits before = GetMaxLimits();
  net.KeepPatches(_net);
  _net = std::move(net);
  IsTrimmed(1);
  MaxLimitsHaveChanged(before, GetMaxLimits());
}

namespace {

// The arcs that stay of a direction, by their numbers.
struct Kept {
  // Numbers as callers use them, from 1 - offset to arcs - offset, not places from 0. Valid only
  // after Set has returned true.
  int first, last;

  // An arc that limits only touch goes. False when none stays, or limits lie on others.
  bool Set(const QelKnotVector& knots, QelParamData start, QelParamData end, double margin) {
    const int offset = knots.GetIndexOffset(), arcs = knots.GetNumberOfArcs();
    // With 6 arcs and an offset of 2, the arcs are -1 to 4.
    const auto exists = [=](int arc) { return arc >= 1 - offset && arc <= arcs - offset; };
    if (!exists(start.ArcNumber) || !exists(end.ArcNumber)) return false;
    double low, length;
    knots.GetInternalExtremities(start.ArcNumber, low, length);
    // A start at the very end of its arc belongs to the next one, an end at the beginning of its
    // arc to the one before. From the end of arc 2 to the beginning of arc 5, arcs 3 and 4 stay.
    first = start.ArcNumber + (std::abs(start.LocalValue - length) <= margin ? 1 : 0);
    last = end.ArcNumber - (std::abs(end.LocalValue) <= margin ? 1 : 0);
    // When start and end lie on the same knot, first passes last and nothing would stay.
    return exists(first) && exists(last) && first <= last;
  }
  bool IsAll(const QelKnotVector& knots) const { return last - first + 1 == knots.GetNumberOfArcs(); }
  // The net cut in u.
  QelNurbsNet Cut(const QelNurbsNet& net) const {
    const QelKnotVector& knots = net.GetKnotsU();
    if (IsAll(knots)) return net;
    // Moved by the offset so that arc n lies between values[n - 1] and values[n], also for numbers
    // below 1.
    const double* const values = knots.GetKnots() + knots.GetIndexOffset();
    // Both ends are knots taken from the net itself, so they need no margin.
    const QelNurbsNet part = net.CutU(values[first - 1], values[last], 0);
    QelKnotVector kept = part.GetKnotsU();
    // Keeps the numbers of the arcs: the arc at place 0 has the number 1 - offset, which must be
    // first. When first is 3, the offset becomes -2.
    kept.SetIndexOffset(1 - first);
    // The right offset loses the arcs cut off behind. With 6 arcs, offset 1 and right offset 2,
    // the last arc is 5; keeping up to 4 gives 4 + 1 + 2 - 6 = 1.
    kept.SetRightIndexOffset(last + knots.GetIndexOffset() + knots.GetRightIndexOffset() -
                             knots.GetNumberOfArcs());
    kept.SetOriginalDegree(knots.GetOriginalDegree());
    return {kept, part.GetKnotsV(), part.GetPoles(), part.GetWeights()};
  }
};

}  // namespace

// Removes the arcs outside the limits. True means that the surface now has just the arcs that the
// limits need, even if nothing had to go; on false it is unchanged.
bool QelNurbsSurfaceKvo::CutToLimits(const QelSurLimits& limits, bool isForced) {
  if (IsLocked()) {
    QelPrintFixed("Error in QelNurbsSurfaceKvo::Unextrapol method due to a non null LockCount.\n");
    return false;
  }
  if (limits.IsEmpty()) return false;
  QelSurLimits own = limits, before;
  // Arc numbers are read from these limits below, so they must refer to the parameters of this
  // surface.
  own.SetParamReference(GetParamReference());
  // Limits in use come from boxes of p-curves, which reach a little farther than these.
  const auto getMargin = [this](const QelKnotVector& knots) {
    return 10 * GetToleranceObject().Margin(knots.GetKnots()[0], knots.GetKnots()[knots.GetNumberOfArcs()]);
  };
  const double marginU = getMargin(_net.GetKnotsU()), marginV = getMargin(_net.GetKnotsV());
  GetUnextrapolatedLimits(before);
  // Unless forced, a cut may take away extrapolation but not a part of the surface as it was
  // before.
  if (!isForced && !own.IsContaining(before, std::max(marginU, marginV))) return false;
  QelParamData startU, startV, endU, endV;
  own.GetLocalExtremities(startU.LocalValue, startV.LocalValue, endU.LocalValue, endV.LocalValue,
                          startU.ArcNumber, startV.ArcNumber, endU.ArcNumber, endV.ArcNumber);
  Kept keptU, keptV;
  // Both directions are settled before anything is cut, so a failure in v doesn't leave a cut in
  // u.
  if (!keptU.Set(_net.GetKnotsU(), startU, endU, marginU) ||
      !keptV.Set(_net.GetKnotsV(), startV, endV, marginV))
    return false;
  // Nothing to remove: no new net and no notification.
  if (keptU.IsAll(_net.GetKnotsU()) && keptV.IsAll(_net.GetKnotsV())) return true;

  // Kept cuts in u alone. For v the net is transposed, cut and transposed back.
  QelNurbsNet net = keptV.Cut(keptU.Cut(_net).Transpose()).Transpose();
  // Works because the cut has kept the arc numbers. It needs the former net, so it stands before
  // the move.
  net.KeepPatches(_net);
  _net = std::move(net);
  // GetMaxLimits already speaks of the new net here, which may be smaller than the limits in use.
  StoreLimits(KeepWithin(GetMaxLimits(), GetLimits()));
  IsModified();
  return true;
}

// Turns the numbers of a pole, which count from 1, into its place in the net. Throws when either
// is out of range.
int QelNurbsSurfaceKvo::FindPole(int i, int j) const {
  const auto find = [](const QelKnotVector& knots, int k) {
    const int count = knots.GetNumberOfVertices(), place = knots.VirtualToRealVertex(k - 1);
    if (place < 0 || place >= count)
      QelGeometricObjectsInputError(QelErrorIndex)
          .SetParameters(1, "Control Point Index")
          .SetParameters(2, 1, count)
          .Explain("Control Point Index: ", k, ", must lie between ", 1, " and ", count)
          .Throw("QelNurbsSurfaceKvo", __LINE__);
    return place;
  };
  // The net runs through v first. With 4 poles in v, and where the knots map the numbers onto
  // themselves, pole (2, 3) is at 1 * 4 + 2 = 6.
  return find(_net.GetKnotsU(), i) * _net.GetKnotsV().GetNumberOfVertices() + find(_net.GetKnotsV(), j);
}

void QelNurbsSurfaceKvo::SetControlPoint(int i, int j, const QelMathPoint& point) {
  // Number and point are both checked before the pole is set.
  const int place = FindPole(i, j);
  CheckPoint(point, QelThrowError);
  _net.SetPole(place, point);
  IsModified();
}

double QelNurbsSurfaceKvo::GetWeight(int i, int j) const {
  // Checked even for a surface without weights, so that a wrong number is reported there too.
  const int place = FindPole(i, j);
  return IsRational() ? _net.GetWeights()[place] : 1.0;
}

void QelNurbsSurfaceKvo::SetWeight(int i, int j, double weight) {
  const int place = FindPole(i, j);
  // Without weights there is nothing to set and the value is ignored; the modification is still
  // announced.
  if (IsRational()) {
    QelCheckWeight(_net.GetKnotsU(), _net.GetKnotsV(), place, weight);
    _net.SetWeight(place, weight);
  }
  IsModified();
}

// Stores the numbers only: net and limits stay, and the type of the extrapolation isn't touched.
// Both arrays are checked before the first copy, so a failed check changes nothing.
void QelNurbsSurfaceKvo::SetExtrapolation(const double alpha[4], const double beta[4], short u, short v) {
  QelCheckPointer(alpha, "Array");
  QelCheckPointer(beta, "Array");
  QelCheckNumbers(4, alpha, "Alpha");
  QelCheckNumbers(4, beta, "Beta");
  std::copy_n(alpha, 4, _extrapolation.alpha);
  std::copy_n(beta, 4, _extrapolation.beta);
  _extrapolation.u = u;
  _extrapolation.v = v;
  RaiseStamp();  // comparisons look at it
}

// --- Limits and parameters

void QelNurbsSurfaceKvo::GetMaxLimits(QelSurLimits& limits) const {
  // The whole range of the knots, extrapolated arcs included. GetUnextrapolatedLimits gives the
  // part without them.
  const QelKnotVector &u = _net.GetKnotsU(), &v = _net.GetKnotsV();
  limits.SetExtremities(u.GetKnots()[0], v.GetKnots()[0], u.GetKnots()[u.GetNumberOfArcs()],
                        v.GetKnots()[v.GetNumberOfArcs()], GetParamReference());
}

void QelNurbsSurfaceKvo::GetInternalMaxLimits(int i, int j, QelSurLimits& limits) const {
  const auto getRange = [this](const QelKnotVector& knots, int arc, const char* name) {
    const int offset = knots.GetIndexOffset();
    // Must come first, as the calls below need an arc that exists. The error names the numbers
    // that do.
    if (knots.FindArc(arc) < 0)
      ThrowErrorOnArcNumber(1 - offset, knots.GetNumberOfArcs() - offset, arc, name);
    double low, length;
    knots.GetInternalExtremities(arc, low, length);
    // Both ends are built from the same arc number, once with local value 0 and once with the
    // length of the arc.
    return std::array{knots.ComputeGlobalParam({0, arc}), knots.ComputeGlobalParam({length, arc})};
  };
  const auto [u0, u1] = getRange(_net.GetKnotsU(), i, "RankU");
  const auto [v0, v1] = getRange(_net.GetKnotsV(), j, "RankV");
  limits.SetExtremities(u0, v0, u1, v1, GetParamReference());
}

void QelNurbsSurfaceKvo::GetUnextrapolatedLimits(QelSurLimits& limits) const {
  const auto [startU, endU] = _net.GetKnotsU().GetUnextrapolatedRange();
  const auto [startV, endV] = _net.GetKnotsV().GetUnextrapolatedRange();
  limits.SetExtremities(startU, startV, endU, endV, GetParamReference());
}

bool QelNurbsSurfaceKvo::IsExtrapolated(int side) const {
  switch (side) {
    case QelSurfaceStartU:
      // Cutting can make an offset negative, which means that arcs of the surface itself are gone.
      // That side doesn't count as extrapolated.
      return _net.GetKnotsU().GetIndexOffset() > 0;
    case QelSurfaceEndU:
      return _net.GetKnotsU().GetRightIndexOffset() > 0;
    case QelSurfaceStartV:
      return _net.GetKnotsV().GetIndexOffset() > 0;
    case QelSurfaceEndV:
      return _net.GetKnotsV().GetRightIndexOffset() > 0;
    default:
      return false;
  }
}

unsigned QelNurbsSurfaceKvo::QueryLimitsManagement(QelSurLimits* limits) const {
  // The limits are optional; the flags are returned in either case.
  if (limits) GetUnextrapolatedLimits(*limits);
  return QelLimitsHaveNatural | QelLimitsCanBeCut | QelLimitsGrow;
}

void QelNurbsSurfaceKvo::PropagateQuery(QelIKvoUnknown* from, const QelSurLimits& limits,
                                        QelKvoQueryManager& manager) {
  // Other queries go to the base class. The result of the cut isn't reported back to the manager.
  if (manager.QueryKind != QelKvoCutLimits) return QelSurfaceKvo::PropagateQuery(from, limits, manager);
  CutToLimits(limits, manager.Forced);
}

int QelNurbsSurfaceKvo::IsIndexOffsetSensitive(QelListPtrQelIKvoObject& sensitive) {
  QelIKvoObject* const itf = GetInterface();
  if (!itf) {
    QelKvonull();
    return 0;
  }
  sensitive.Append(itf);
  return 1;
}

// The limits are global values, so that only what is kept of the patches has to learn their new numbers.
void QelNurbsSurfaceKvo::UpdateAfterCleanNegativeOffsets(QelIKvoObject* support, short, short) {
  // Reacts only to a change of this surface's own interface.
  if (!support || support != GetInterface()) return QelKvonull();
  UpdateOptData();
}

bool QelNurbsSurfaceKvo::QelKvoPeriodicityManager_GetInfo(unsigned char direction,
                                                          QelKvoPeriodicityInfo& info) const {
  // The info is written even when none is present; the return value tells whether it means
  // something.
  info = direction == QelPeriodicInU ? _periodicityU : _periodicityV;
  return info.IsPresent();
}

void QelNurbsSurfaceKvo::QelKvoPeriodicityManager_SetInfo(unsigned char direction,
                                                          const QelKvoPeriodicityInfo& info) {
  (direction == QelPeriodicInU ? _periodicityU : _periodicityV) = info;
}

// --- Evaluation

int QelNurbsSurfaceKvo::FindArc(const QelKnotVector& knots, int arc) const {
  // From the number of an arc to its place, which is negative for an arc that doesn't exist. The
  // result is at least 0, as the other case ends in an error.
  const int place = knots.FindArc(arc);
  if (place < 0) [[unlikely]]
    ThrowErrorOnArcNumber(1 - knots.GetIndexOffset(), knots.GetNumberOfArcs() - knots.GetIndexOffset(), arc);
  return place;
}

void QelNurbsSurfaceKvo::EvalOrders(const QelSurParam& param, int order, QelMathVector* out) const {
  QelParamData u{param.GetLocalParamU(), param.GetPatchU()}, v{param.GetLocalParamV(), param.GetPatchV()};
  // Without a reference the parameter has no arcs of its own to go by, so local values and arc
  // numbers are worked out from the reference of the surface.
  if (!param.GetParamReference()) [[unlikely]]
    _reference.ComputeLocalPositions(u.LocalValue, u, v.LocalValue, v);
  FindPatch(u.ArcNumber, v.ArcNumber).Eval(u.LocalValue, v.LocalValue, order, out);
}

void QelNurbsSurfaceKvo::EvalRow(const QelParamData& u, std::span<const QelParamData> v, int order,
                                 QelMathVector* out) const {
  // Hands neighbours on the same arc to the patch together, so that it can share its work in u.
  // Arcs 1, 1, 2, 2, 2 make two calls, with 2 and 3 positions. The first position never differs
  // from itself, so count is at least 1 and the loop ends.
  while (!v.empty()) {
    const auto isBehind = [&](const QelParamData& position) {
      return position.ArcNumber != v.front().ArcNumber;
    };
    const auto count = static_cast<std::size_t>(std::find_if(v.begin(), v.end(), isBehind) - v.begin());
    FindPatch(u.ArcNumber, v.front().ArcNumber).EvalRow(u.LocalValue, v.first(count), order, out);
    v = v.subspan(count);
    // Results follow each other without gaps, in the order of the positions.
    out += count * static_cast<std::size_t>(NumberOfOrders(order));
  }
}

// The functions take the local parameters of this patch, which start at 0.
QelSurfaceEquation QelNurbsSurfaceKvo::CreateLocalEquation(int i, int j) const {
  return FindPatch(i, j).CreateFunctions(GetToleranceObject());
}

QelIsoParameter QelNurbsSurfaceKvo::IsLinear() const {
  // One arc of degree 1 has two poles in its direction, so the lines along it are straight.
  const auto isLine = [](const QelKnotVector& knots) {
    return knots.GetDegree() == 1 && knots.GetNumberOfArcs() == 1;
  };
  // The curve of constant u runs along v, so the knots in v decide about it, and the other way
  // round.
  return static_cast<QelIsoParameter>((isLine(_net.GetKnotsV()) ? QelIsoParameterU : 0) |
                                      (isLine(_net.GetKnotsU()) ? QelIsoParameterV : 0));
}

QelCurve* QelNurbsSurfaceKvo::MakeIsoParametricCurve(QelIsoParameter iso, const QelSurParam& param,
                                                     QelGeoFactory* factory) const {
  if (!factory) return QelNoObject();
  const bool isU = iso == QelIsoParameterU;
  const auto [u, v] = param.GetParams();
  // The net gives rows of constant u only, so for a constant v it is transposed first. The curve
  // then has the knots of the other direction.
  const auto [poles, weights] =
      isU ? _net.GetRow(u, GetToleranceObject()) : _net.Transpose().GetRow(v, GetToleranceObject());
  const int count = static_cast<int>(poles.size() / 3);
  QelMathSetOfPoints points(count);
  for (int k = 0; k < count; ++k)
    points.SetPoint(QelMathPoint(poles[3 * k], poles[3 * k + 1], poles[3 * k + 2]), k);
  // The polygon through the poles stands in for the curve, so the length is judged before a curve
  // is created.
  double length = 0;
  for (int k = 1; k < count; ++k) length += points.GetPoints()[k - 1].DistanceTo(points.GetPoints()[k]);
  if (const std::unique_ptr<QelError> error = CheckCurveLength(length, QelReturnError))
    error->Throw("QelNurbsSurfaceKvo", __LINE__);

  // The knots are passed on unchanged and kept as they are. The curve therefore has the surface's
  // parameters, and the limits below can be used without conversion.
  QelNurbsCurve* const curve =
      factory->CreateNurbsCurve(isU ? _net.GetKnotsV() : _net.GetKnotsU(), IsRational(), points,
                                IsRational() ? weights.data() : nullptr, QelKeepKnots, 0);
  if (!curve) return nullptr;
  // The curve reaches as far as the surface is limited, not as far as its knots go.
  const QelMathInterval along = isU ? GetLimits().GetRangeV() : GetLimits().GetRangeU();
  curve->SetLimits(
      {curve->CreateParam(along.GetLow()), curve->CreateParam(along.GetHigh()), QelLimitsInOrder});
  return curve;
}

// --- Boxes

void QelNurbsSurfaceKvo::ComputeTrimmedBox(int i, int j, const QelMathInterval& u, const QelMathInterval& v,
                                           QelMathBox& box) const {
  // The box from the functions comes first and is the result wherever the hull can't be used.
  QelSurfaceKvo::ComputeTrimmedBox(i, j, u, v, box);
  double low, lengthU, lengthV;
  _net.GetKnotsU().GetInternalExtremities(i, low, lengthU);
  _net.GetKnotsV().GetInternalExtremities(j, low, lengthV);
  QelMathBox hull;
  // The hull holds the patch between its own ends only. Ranges that reach beyond, or a weight that
  // isn't positive, leave the first box as it is.
  if (!u.IsIncludedIn({0, lengthU}) || !v.IsIncludedIn({0, lengthV}) || !FindPatch(i, j).GetHull(hull))
    return;
  // The poles are rounded numbers, so the hull is widened a little before it may cut anything off.
  hull.InflateForRounding(GetToleranceObject());
  // A copy, since box is the target of the intersection as well as one of its parts.
  const QelMathBox ofFunctions = box;
  box.SetToIntersection(ofFunctions, hull);
}

// --- Changes

void QelNurbsSurfaceKvo::IsModified() {
  // What was stored belongs to the former shape. CopyDefinition takes it over, as a copy has the
  // same shape.
  _periodicityU = _periodicityV = {};
  QelSurfaceKvo::IsModified();
}

void QelNurbsSurfaceKvo::IsTrimmed(unsigned char mode) {
  _periodicityU = _periodicityV = {};
  QelSurfaceKvo::IsTrimmed(mode);
}

// --- Copies and motions

namespace {

// How much the parameters of a copy grow, so that they stay about as long as the surface: by the greatest
// stretch that keeps a direction. 0 when there is none.
double GetGrowth(const QelTransfoManager& manager) {
  double ratio = 1;
  // A similitude stretches all directions alike, so its ratio is the answer and the matrix isn't
  // needed.
  if (manager.IsSimilitude(&ratio)) return ratio;
  double values[3];
  QelMathVector vectors[3];
  manager.GetMathTransformation()->GetMatrix().EigenVectors(values, vectors);
  // A direction may also be reversed, hence the absolute values: 1, 2 and -3 give 3.
  return std::max({std::abs(values[0]), std::abs(values[1]), std::abs(values[2])});
}

}  // namespace

// The source must be a QelNurbsSurfaceKvo, since the cast doesn't check it.
void QelNurbsSurfaceKvo::CopyDefinition(const QelSurfaceKvo& source, QelCloneManager&) {
  const auto& surface = static_cast<const QelNurbsSurfaceKvo&>(source);
  // The net can be assigned only by moving, so a copy is made first.
  _net = QelNurbsNet(surface._net);
  _scalingU = surface._scalingU;
  _scalingV = surface._scalingV;
  _extrapolation = surface._extrapolation;
  _periodicityU = surface._periodicityU;
  _periodicityV = surface._periodicityV;
  CopyLimits(surface);
}

QelGeometry* QelNurbsSurfaceKvo::CloneAndMove3D(QelTransfoManager& manager) const {
  if (!manager.GetMathTransformation()) RefuseOperation("CloneAndMove3D");
  // A similitude keeps the surface a NURBS surface at any software level. Another linear map needs
  // a recent enough level and a growth above 0, because a growth of 0 would collapse the knots.
  const bool staysNurbs = manager.IsSimilitude() || (GetKvoLevel(manager.GetSoftwareConfiguration(),
                                                                 "Kvo_Versionning_NurbsLinearTransfo") >=
                                                         QelKvoVersionLevel_NurbsLinearTransfo &&
                                                     GetGrowth(manager) > 0);
  // The ordinary copy is made only when the switch is off as well; the remaining cases go through
  // CreateLinearTransfoCopy.
  return staysNurbs && !QelKvoSwitches::Get().KvoNurbsLinearTransfo ? QelGeometryKvo::CloneAndMove3D(manager)
                                                                    : CreateLinearTransfoCopy(manager);
}

void QelNurbsSurfaceKvo::MoveDefinition(const QelMathTransformation& motion, QelTransfoManager& manager) {
  // The moved poles are gathered apart, so that one that fails its check leaves the surface
  // untouched.
  std::vector<double> poles;
  for (int place = 0; place < _net.GetNumberOfPoles(); ++place) {
    const QelMathPoint pole = motion * _net.GetPole(place);
    CheckPoint(pole, QelThrowError);
    poles.insert(poles.end(), {pole[0], pole[1], pole[2]});
  }
  const QelTolerance& tolerance = GetToleranceObject();
  // The parameters grow only where the manager allows it; otherwise the poles alone move.
  const double growth = QelTransfoManagerFixed(manager, 0) ? GetGrowth(manager) : 1;
  // The weights stay: moving the poles of a rational surface by such a map moves the surface
  // itself.
  _net =
      QelNurbsNet(QelKnotVector(_net.GetKnotsU(), growth, 0, tolerance),
                  QelKnotVector(_net.GetKnotsV(), growth, 0, tolerance), std::move(poles), _net.GetWeights());
  if (growth == 1) return;
  QelMathTransformation2D map;
  // Tells the manager how parameters of the original translate to the copy, here by the same
  // factor in u and v.
  map.SetCoef(growth, 0, 0, growth, 0, 0);
  manager.SetTransfoUV(GetInterface(), map);
  // The limits in use must follow the knots: with a growth of 2, a range from 0 to 5 becomes 0 to
  // 10.
  const auto [u0, v0, u1, v1] = GetLimits().GetExtremities();
  StoreLimits(growth * u0, growth * v0, growth * u1, growth * v1);
  // Shift and coefficient both grow, because the scaling is applied before the growth. Coefficient
  // 3 and shift 1 take 4 to 13; with a growth of 2 they become 6 and 2 and take it to 26.
  for (Scaling* const scaling : {&_scalingU, &_scalingV}) {
    scaling->coefficient *= growth;
    scaling->shift *= growth;
  }
  // Below this software level alpha and beta keep their values.
  if (GetKvoLevel(manager.GetSoftwareConfiguration(), "Kvo_Versionning_XScale_Geometry_25_3") <
      QelKvoVersionLevel_XScale_Geometry_25_3)
    return;
  for (double* const factors : {_extrapolation.alpha, _extrapolation.beta})
    std::for_each_n(factors, 4, [=](double& factor) { factor *= growth; });
}

// --- Comparison and dump

bool QelNurbsSurfaceKvo::CompareDefinition(const QelSurfaceKvo& other, QelCompareContext& context,
                                           QelCompareResult& result) const {
  // The other surface must be of this class, since the cast doesn't check it.
  const auto& surface = static_cast<const QelNurbsSurfaceKvo&>(other);
  const double tolerance = context.GetTolerance();
  const Extrapolation &own = _extrapolation, &others = surface._extrapolation;
  // What no tolerance can bridge is compared first. Equal numbers of poles and the same kind also
  // keep the comparisons of arrays below within bounds.
  if (_net.GetNumberOfPoles() != surface._net.GetNumberOfPoles() || IsRational() != surface.IsRational() ||
      own.u != others.u || own.v != others.v || own.type != others.type ||
      _periodicityU != surface._periodicityU || _periodicityV != surface._periodicityV)
    return result.SetOutcome(QelCompareDifferent);
  const auto isSame = [&](const auto& a, const auto& b) { return SameData(a, b, tolerance, result); };
  const int count = _net.GetNumberOfPoles();
  // Stops at the first difference, so the long arrays of weights and poles come last.
  return CompareLimits(surface, context, result) &&
         isSame(_scalingU.coefficient, surface._scalingU.coefficient) &&
         isSame(_scalingU.shift, surface._scalingU.shift) &&
         isSame(_scalingV.coefficient, surface._scalingV.coefficient) &&
         isSame(_scalingV.shift, surface._scalingV.shift) &&
         SameData(own.alpha, others.alpha, 4, tolerance, result) &&
         SameData(own.beta, others.beta, 4, tolerance, result) &&
         isSame(_net.GetKnotsU(), surface._net.GetKnotsU()) &&
         isSame(_net.GetKnotsV(), surface._net.GetKnotsV()) &&
         (!IsRational() ||
          SameData(_net.GetWeights().data(), surface._net.GetWeights().data(), count, tolerance, result)) &&
         SameData(_net.GetPoles().data(), surface._net.GetPoles().data(), 3 * count, tolerance, result);
}

std::size_t QelNurbsSurfaceKvo::GetDynamicMemoryBytes() const {
  return QelSurfaceKvo::GetDynamicMemoryBytes() + _net.GetDynamicMemoryBytes();
}

namespace {

void DumpKnots(QelKvoOutput& output, const QelKnotVector& knots, const char* name, const QelParamData& start,
               const QelParamData& end) {
  const int arcs = knots.GetNumberOfArcs(), left = knots.GetIndexOffset(),
            right = knots.GetRightIndexOffset();
  // The labels of the two directions differ in capital letters, so they can't be written by one
  // text.
  const bool isU = name[0] == 'U';
  output << " =============== \n"
         << " Knot Vector " << name << (isU ? ": Knots Number     = " : ": Knots number     = ")
         << knots.GetNumberOfKnots() << "\n"
         << " Knot Vector " << name << ": Degree           = " << knots.GetDegree() << "\n"
         << " Knot Vector " << name << ": IsPeriodic       = " << (knots.IsPeriodic() ? 1 : 0) << "\n"
         << " Knot Vector " << name << ": IsUniform        = " << (knots.IsUniform() ? 1 : 0) << "\n"
         << " Knot Vector " << name << (isU ? ": Vertices number  = " : ": Vertices Number  = ")
         << knots.GetNumberOfVertices() << "\n"
         << " Knot Vector " << name << " defines " << arcs << " Arc(s)  ranked from " << 1 - left << "  to  "
         << arcs - left << "\n";
  if (left == 0 && right == 0) {
    output << " The NurbsSurface is NOT extrapolated on " << name << " direction\n";
  } else {
    output << " The NurbsSurface is extrapolated on " << name << " direction\n"
           << " Left index offset  " << name << " = " << left << "\n"
           << " Right index offset " << name << " = " << right << "\n";
    if (knots.GetOriginalDegree() == knots.GetDegree()) {
      output << " The degree " << name << " is NOT modified\n";
    } else {
      output << " The degree " << name << " is modified, original degree " << name << " = "
             << knots.GetOriginalDegree() << "\n";
    }
  }
  // Multiplicities count knots from 1, the array of values from 0.
  for (int i = 1; i <= knots.GetNumberOfKnots(); ++i)
    output << "Knot  ( " << i << " )= " << knots.GetKnots()[i - 1]
           << " Multiplicity =  " << knots.GetKnotMultiplicity(i) << "\n";
  output << " StartRank" << name << "  = " << start.ArcNumber << " Start" << name << "   = "
         << start.LocalValue << "\n EndRank" << name << "    = " << end.ArcNumber << " End" << name
         << "     = " << end.LocalValue << "\n";
}

}  // namespace

void QelNurbsSurfaceKvo::Dump(QelKvoOutput& output) const {
  const QelSurParam start = GetStartLimit(), end = GetEndLimit();
  output << "  Dump NurbsSurface values : \n"
         << " IsRational = " << (IsRational() ? 1 : 0) << "\n";
  QelKvoPeriodicityManager::Dump(GetInterface(), output);
  DumpKnots(output, _net.GetKnotsU(), "U", {start.GetLocalParamU(), start.GetPatchU()},
            {end.GetLocalParamU(), end.GetPatchU()});
  DumpKnots(output, _net.GetKnotsV(), "V", {start.GetLocalParamV(), start.GetPatchV()},
            {end.GetLocalParamV(), end.GetPatchV()});
  // A row holds the poles of constant number in u. With 4 columns, place 6 is printed as vertex 3
  // of row 2.
  const int columns = _net.GetKnotsV().GetNumberOfVertices();
  for (int place = 0; place < _net.GetNumberOfPoles(); ++place) {
    if (place % columns == 0) output << "===============\nRow number " << place / columns + 1 << "\n";
    const QelMathPoint pole = _net.GetPole(place);
    output << " Vertex[" << place % columns + 1 << "] = " << pole[0] << " , " << pole[1] << " , " << pole[2];
    if (IsRational()) output << " weight= " << _net.GetWeights()[place];
    output << "\n";
  }
}
