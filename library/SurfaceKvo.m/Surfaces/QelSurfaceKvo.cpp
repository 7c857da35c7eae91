/*
 * Supplies the behaviour that surface classes share, built on what a concrete class gives: its
 * largest limits, its knots if it has any, and the values that EvalOrders writes. Limits are kept
 * as four global numbers and become places on arcs through the parameter reference. Normals,
 * higher derivatives and grids draw on EvalOrders, and ComputeNormal takes a limit where the first
 * derivatives fail. Equations, boxes and functions lie in a cache made at first use. Lock comes
 * before a request for the x, y and z equations; trims, changes and unlocking each clear their own
 * part of that cache.
 */
#include "library/SurfaceKvo.m/Surfaces/QelSurfaceKvo.h"

#include <algorithm>
#include <array>
#include <cmath>

#include "library/Shared.m/Comparison/QelSameData.h"
#include "library/Shared.m/Notices/QelTellMaxLimitsChanged.h"
#include "library/Shared.m/QelKvoSwitches.h"
#include "library/SurfaceKvo.m/Surfaces/QelBorderLines.h"
#include "library/SurfaceKvo.m/Surfaces/QelMathLazyPiecewiseXY.h"
#include "library/SurfaceKvo.m/Surfaces/QelSurfaceKvoOptData1.h"
#include "library/SurfaceKvo.m/Surfaces/QelSurfacePatch.h"
#include "platform/framework/QelDebug.h"
#include "platform/framework/QelGeometricObjectsErrors.h"
#include "platform/framework/QelKvoMutex.h"
#include "platform/framework/QelKvoOutput.h"
#include "platform/framework/QelReport.h"
#include "platform/framework/QelString.h"
#include "platform/functions/QelMathFunctionRN.h"
#include "platform/functions/QelMathFunctionX.h"
#include "platform/interfaces/QelCurve.h"
#include "platform/interfaces/QelGeoFactory.h"
#include "platform/interfaces/QelGeometryCodes.h"
#include "platform/interfaces/QelPLine.h"
#include "platform/interfaces/QelSurface.h"
#include "platform/mathematics/QelMathDirection.h"
#include "platform/mathematics/QelMathGridOfPoints.h"
#include "platform/mathematics/QelMathGridOfVectors.h"
#include "platform/mathematics/QelMathTurns.h"
#include "platform/mathematics/QelTolerance.h"
#include "platform/objects/QelCheckLimits.h"
#include "platform/objects/QelCrvLimits.h"
#include "platform/objects/QelIsoParameter.h"
#include "platform/objects/QelKnotVector.h"
#include "platform/objects/QelKvoAttrIsopar.h"
#include "platform/objects/QelKvoCleaner.h"
#include "platform/objects/QelKvoDelayingEquationsLifeCycle.h"
#include "platform/objects/QelKvoEquation.h"
#include "platform/objects/QelKvoPeriodicityInfo.h"
#include "platform/objects/QelKvoQueryManager.h"
#include "platform/objects/QelSurEvalLocal.h"
#include "platform/objects/QelSurEvalResult.h"
#include "platform/objects/QelSurParamReference.h"
#include "platform/objects/QelTwx_CHECKUP.h"

QelSurfaceKvo::QelSurfaceKvo(QelKvoContainer* container) : QelGeometryKvo(container) {}

// Defined here, where the type of the cache is complete: the unique_ptr that owns it can't delete
// an incomplete type.
QelSurfaceKvo::~QelSurfaceKvo() = default;

QelSurface* QelSurfaceKvo::GetOwnSurface() const { return static_cast<QelSurface*>(GetInterface()); }

// Null also when the surface represents itself. Callers can so take any answer for a second
// object, and don't treat this one twice.
const QelSurfaceKvo* QelSurfaceKvo::GetOtherRepresentation() const {
  const QelSurface* const representation = GetGeometricRep();
  if (!representation || representation == GetOwnSurface()) return nullptr;
  return static_cast<const QelSurfaceKvo*>(representation->GetImplKvo(QelSurface::TypeCode));
}

namespace {

// Being noreturn, it lets methods with a result end in this call without a return statement.
[[noreturn]] void ThrowNotOffered(const char* operation) {
  QelGeometricObjectsInternalError(QelErrorNotPossible)
      .SetParameters(1, operation)
      .Throw("QelSurfaceKvo", __LINE__);
}

}  // namespace

// --- Limits and parameters

void QelSurfaceKvo::GetLimits(QelSurLimits& limits) const {
  // The stored numbers are global. With the reference, the limits can also tell on which arcs the
  // ends lie.
  limits.SetExtremities(_startU, _startV, _endU, _endV, GetParamReference());
}

QelSurLimits QelSurfaceKvo::GetLimits() const {
  QelSurLimits limits;
  GetLimits(limits);
  return limits;
}

QelSurLimits QelSurfaceKvo::InOrder(const QelSurLimits& limits) {
  // Empty limits go back unchanged, instead of being rebuilt as a range from their four numbers.
  if (limits.IsEmpty()) return limits;
  const auto [startU, startV, endU, endV] = limits.GetExtremities();
  return {startU, startV, endU, endV, limits.GetParamReference(), QelLimitsInOrder};
}

QelSurLimits QelSurfaceKvo::GetMaxLimits() const {
  QelSurLimits limits;
  GetMaxLimits(limits);
  return limits;
}

// Gives the largest limits, moved so that they surround the surface's own where a direction is
// periodic without knots. With a largest range of 0 to 360 and own limits from 300 to 400, the
// range becomes one turn around 300 to 400. When the largest limits contain the own ones already,
// they stay as they are.
void QelSurfaceKvo::GetMaxLimitsAround(const QelSurLimits& own, QelSurLimits& limits) const {
  GetMaxLimits(limits);
  if (limits.IsEmpty() || limits.IsContaining(own)) return;
  const auto around = [](const QelMathInterval& whole, const QelMathInterval& range, bool isPeriodic) {
    return QelMathTurns(whole, isPeriodic).GetOneTurnAround(range);
  };
  // On numbered patches a place has the same parameter in every turn.
  const QelMathInterval u = around(limits.GetRangeU(), own.GetRangeU(), IsPeriodicU() && !GetKnotVectorU()),
                        v = around(limits.GetRangeV(), own.GetRangeV(), IsPeriodicV() && !GetKnotVectorV());
  limits.SetExtremities(u.GetLow(), v.GetLow(), u.GetHigh(), v.GetHigh(), limits.GetParamReference());
}

void QelSurfaceKvo::SetLimits(const QelSurLimits& limits) {
  // Comes before anything is stored: if the check throws, the former limits still stand.
  QelCheckLimits(limits, GetMaxLimits(), GetToleranceObject());
  const auto [startU, startV, endU, endV] = limits.GetExtremities();
  // An end may lie below its start by the margin. Ranges are never reversed.
  StoreLimits(startU, startV, std::max(startU, endU), std::max(startV, endV));
  // Has to follow the storing, since the cache updates itself from the new limits.
  IsTrimmed(1);
}

// As they come back from a record that holds places on patches: far from the first knot, their local values
// can't tell the last digits.
void QelSurfaceKvo::StoreLimits(double startU, double startV, double endU, double endV) {
  std::array<double, 4> values{startU, startV, endU, endV};
  // Without knots there are no arcs and no local values, so the numbers are stored exactly as
  // given.
  if (GetKnotVectorU() || GetKnotVectorV()) {
    QelSurParam low, high;
    QelSurLimits limits(startU, startV, endU, endV, GetParamReference());
    // There and back: global numbers become local values on arcs, and these become global numbers
    // again, with the digits that a record would keep.
    limits.GetExtremities(low, high);
    limits.SetExtremities(low, high);
    const std::array<double, 4> rounded = limits.GetExtremities();
    for (std::size_t k = 0; k < values.size(); ++k) {
      // A closed surface folds what lies outside of it. The former limits of a copy do, until they have
      // shrunk with its knots.
      const bool isFolded =
          std::abs(rounded[k] - values[k]) > GetToleranceObject().Margin(rounded[k], values[k]);
      // On closed knots from 0 to 10, a limit of 12 comes back as 2. The difference of 10 is far
      // above the margin, so 12 is kept. A difference in the last digits is below it, and the
      // rounded number is taken.
      if (!isFolded) values[k] = rounded[k];
    }
  }
  _startU = values[0];
  _startV = values[1];
  _endU = values[2];
  _endV = values[3];
}

void QelSurfaceKvo::StoreLimits(const QelSurLimits& limits) {
  const auto [startU, startV, endU, endV] = limits.GetExtremities();
  StoreLimits(startU, startV, endU, endV);
}

// Works on copies of the two ends, as QelCutToRange changes them in place.
QelMathInterval QelSurfaceKvo::KeepWithin(const QelMathInterval& left, const QelMathInterval& range) {
  double start = range.GetLow(), end = range.GetHigh();
  QelCutToRange(left, start, end);
  return {start, end};
}

QelSurLimits QelSurfaceKvo::KeepWithin(const QelSurLimits& left, const QelSurLimits& limits) {
  const QelMathInterval u = KeepWithin(left.GetRangeU(), limits.GetRangeU()),
                        v = KeepWithin(left.GetRangeV(), limits.GetRangeV());
  // The result carries the reference of what is left, not that of the limits passed in, so its
  // arcs are counted on the remaining knots.
  return {u.GetLow(), v.GetLow(), u.GetHigh(), v.GetHigh(), left.GetParamReference()};
}

// Takes the numbers as they stand: no check, no trip over the arcs as in StoreLimits, and no
// IsTrimmed. The caller has to see to caches that depend on the limits.
void QelSurfaceKvo::CopyLimits(const QelSurfaceKvo& source) {
  _startU = source._startU;
  _startV = source._startV;
  _endU = source._endU;
  _endV = source._endV;
}

// Both corners are worked out together; the one not asked for is dropped.
void QelSurfaceKvo::GetStartLimit(QelSurParam& param) const {
  QelSurParam end;
  GetLimits().GetExtremities(param, end);
}

void QelSurfaceKvo::GetEndLimit(QelSurParam& param) const {
  QelSurParam start;
  GetLimits().GetExtremities(start, param);
}

QelSurParam QelSurfaceKvo::GetStartLimit() const {
  QelSurParam param;
  GetStartLimit(param);
  return param;
}

QelSurParam QelSurfaceKvo::GetEndLimit() const {
  QelSurParam param;
  GetEndLimit(param);
  return param;
}

void QelSurfaceKvo::GetStartGlobalParam(double& u, double& v) const {
  u = _startU;
  v = _startV;
}

void QelSurfaceKvo::GetEndGlobalParam(double& u, double& v) const {
  u = _endU;
  v = _endV;
}

// The offset turns an arc number into a count from 1, for surfaces whose largest limits don't
// start on arc 1. If they reach from arc 3 to arc 7, the offset is 1 - 3 = -2 and the count is 7 -
// 2 = 5, so arc 3 becomes 1. Backwards, 1 - offset is the first arc, 3, and count - offset the
// last, 7.
void QelSurfaceKvo::GetArcIndexing(int& offsetU, int& nbArcsU, int& offsetV, int& nbArcsV) const {
  double u0, v0, u1, v1;
  int firstU, firstV, lastU, lastV;
  GetMaxLimits().GetLocalExtremities(u0, v0, u1, v1, firstU, firstV, lastU, lastV);
  offsetU = 1 - firstU;
  nbArcsU = lastU + offsetU;
  offsetV = 1 - firstV;
  nbArcsV = lastV + offsetV;
}

void QelSurfaceKvo::GetNumberOfArcs(int& nbU, int& nbV) const {
  int offsetU, offsetV;
  GetArcIndexing(offsetU, nbU, offsetV, nbV);
}

// Changes the numbers in place. In a direction without knots the number stays what it is, and
// CheckPatch judges it.
void QelSurfaceKvo::MovePatchToFirstTurn(int& i, int& j) const {
  int offsetU, nbArcsU, offsetV, nbArcsV;
  GetArcIndexing(offsetU, nbArcsU, offsetV, nbArcsV);
  if (const QelKnotVector* const knots = GetKnotVectorU())
    i = knots->MoveArcInto(i, 1 - offsetU, nbArcsU - offsetU);
  if (const QelKnotVector* const knots = GetKnotVectorV())
    j = knots->MoveArcInto(j, 1 - offsetV, nbArcsV - offsetV);
}

void QelSurfaceKvo::AddBorderLines(std::vector<QelBorderLines>& lines) const {
  const auto addKnots = [&lines](const QelKnotVector* knots, const QelMathVector2D& across) {
    // A single arc that doesn't repeat has no knot inside the surface, thus no line to add.
    if (!knots || (knots->GetNumberOfArcs() < 2 && !knots->IsRepeating())) return;
    const double *const first = knots->GetKnots(), *const last = first + knots->GetNumberOfArcs();
    if (knots->IsRepeating()) return lines.push_back({across, {first, last}, *last - *first});
    lines.push_back({across, {first + 1, last}});
  };
  addKnots(GetKnotVectorU(), {1, 0});
  addKnots(GetKnotVectorV(), {0, 1});
}

// Gets the numbers by value: they are moved into the first turn for the test alone, and the
// caller's stay as they were. The error names the first and last valid arc.
void QelSurfaceKvo::CheckPatch(int i, int j) const {
  int offsetU, nbArcsU, offsetV, nbArcsV;
  GetArcIndexing(offsetU, nbArcsU, offsetV, nbArcsV);
  MovePatchToFirstTurn(i, j);
  if (i + offsetU < 1 || i + offsetU > nbArcsU) ThrowErrorOnArcNumber(1 - offsetU, nbArcsU - offsetU, i);
  if (j + offsetV < 1 || j + offsetV > nbArcsV) ThrowErrorOnArcNumber(1 - offsetV, nbArcsV - offsetV, j);
}

void QelSurfaceKvo::GetInternalMaxLimits(int i, int j, QelSurLimits& limits) const {
  CheckPatch(i, j);
  // Starts from the whole range, which a direction without knots keeps, because takeArc returns at
  // once for it.
  auto [u0, v0, u1, v1] = GetMaxLimits().GetExtremities();
  const auto takeArc = [](const QelKnotVector* knots, int arc, double& low, double& high) {
    if (!knots) return;
    double length;
    // The start written here is replaced below; the call is needed for the length. On an arc
    // between the knots 3 and 5 the local values run from 0 to 2, and ComputeGlobalParam turns
    // them into 3 and 5.
    knots->GetInternalExtremities(arc, low, length);
    low = knots->ComputeGlobalParam({0, arc});
    high = knots->ComputeGlobalParam({length, arc});
  };
  takeArc(GetKnotVectorU(), i, u0, u1);
  takeArc(GetKnotVectorV(), j, v0, v1);
  limits.SetExtremities(u0, v0, u1, v1, GetParamReference());
}

void QelSurfaceKvo::GetInternalLimits(int i, int j, QelSurLimits& limits) const {
  GetInternalMaxLimits(i, j, limits);
  // The limits are put in order before they are intersected. With limits from 0 to 4, a patch from
  // 3 to 5 keeps 3 to 4.
  limits.SetToIntersection(InOrder(GetLimits()));
}

void QelSurfaceKvo::CreateParam(double u, double v, QelSurParam& param) const {
  param.SetParam(u, v, GetParamReference());
}

// Arc numbers mean nothing without a reference, so the method stops there and leaves the parameter
// alone.
void QelSurfaceKvo::CreateParam(double u, int arcU, double v, int arcV, QelSurParam& param) const {
  const QelSurParamReference* const reference = GetParamReference();
  if (!reference) return QelKvonull();
  param.SetParam(u, arcU, v, arcV, reference);
  if (!IsPeriodicU() && !IsPeriodicV()) return;
  // Local values beyond the seam get the arc on which they lie.
  param.GetParams(u, v);
  // By now u and v are global: GetParams has overwritten the local values. The form without arcs
  // then finds the arcs anew.
  CreateParam(u, v, param);
}

// Knows of periods in knots alone. A class that is periodic without knots has to override this,
// and GetMaxLimitsAround counts on exactly that case.
bool QelSurfaceKvo::IsPeriodicU() const {
  const QelKnotVector* const knots = GetKnotVectorU();
  return knots && knots->IsRepeating();
}

bool QelSurfaceKvo::IsPeriodicV() const {
  const QelKnotVector* const knots = GetKnotVectorV();
  return knots && knots->IsRepeating();
}

void QelSurfaceKvo::GetMappingU(QelMathTransformation1D&) const {
  ThrowNotOffered("QelSurfaceKvo::GetMappingU");
}

void QelSurfaceKvo::GetMappingV(QelMathTransformation1D&) const {
  ThrowNotOffered("QelSurfaceKvo::GetMappingV");
}

// --- Evaluation

void QelSurfaceKvo::EvalSecondDeriv(const QelSurParam& param, QelMathVector& duu, QelMathVector& duv,
                                    QelMathVector& dvv) const {
  // EvalOrders writes the point, then two first and three second derivatives, six vectors in all;
  // the second ones so begin at place 3.
  QelMathVector S[NumberOfOrders(2)];
  EvalOrders(param, 2, S);
  duu = S[3];
  duv = S[4];
  dvv = S[5];
}

void QelSurfaceKvo::EvalThirdDeriv(const QelSurParam& param, QelMathVector& duuu, QelMathVector& duuv,
                                   QelMathVector& duvv, QelMathVector& dvvv) const {
  // Ten vectors: the six up to the second order, then four third derivatives from place 6.
  QelMathVector S[NumberOfOrders(3)];
  EvalOrders(param, 3, S);
  duuu = S[6];
  duuv = S[7];
  duvv = S[8];
  dvvv = S[9];
}

void QelSurfaceKvo::EvalNormal(const QelSurParam& param, QelMathDirection& normal) const {
  QelMathVector S[NumberOfOrders(1)];
  EvalOrders(param, 1, S);
  ComputeNormal(param, S[1], S[2], normal);
}

// Takes the cross product of the first derivatives where it can be trusted to hold more than
// rounding, and otherwise the limit that the normal approaches from the middle of the patch.
void QelSurfaceKvo::ComputeNormal(const QelSurParam& param, const QelMathVector& Su, const QelMathVector& Sv,
                                  QelMathDirection& normal) const {
  const QelMathVector M = Su ^ Sv;
  // How fast the surface spreads in its slower direction: below this, it can be rounding alone.
  constexpr double kSlow = 1e-3;
  // Compares squares, to spare the roots: the cross product must be longer than a thousandth of
  // the longer derivative. With perpendicular derivatives of lengths 100 and 0.0005 it is 0.05,
  // below 0.1, so the limit is used. If both are zero, 0 > 0 fails too, and no zero vector becomes
  // a direction.
  if (M.SquareNorm() > kSlow * kSlow * std::max(Su.SquareNorm(), Sv.SquareNorm())) {
    normal = QelMathDirection(M);
    return;
  }
  const QelSurfacePatch patch{*this, param.GetPatchU(), param.GetPatchV()};
  QelMathVector limit;
  // Works in values local to the patch, as the centre does. Global values would put the point in
  // the wrong place on any arc that doesn't start at 0.
  patch.MakeNormal(FindCentre(patch.i, patch.j))
      .EvalNormal(param.GetLocalParamU(), param.GetLocalParamV(), Su, Sv, limit);
  normal = QelMathDirection(limit);
}

// Gives a point well inside a patch and its distances from the low ends, for the limit of the
// normal.
QelMathNormal::Centre QelSurfaceKvo::FindCentre(int i, int j) const {
  QelSurLimits limits;
  GetInternalMaxLimits(i, j, limits);
  auto ends = limits.GetExtremities();
  const auto inUse = GetLimits().GetExtremities();
  // Without knots a surface can go on to the end of the model, also beyond a pole, where the normal is
  // another one.
  const QelKnotVector* const knots[] = {GetKnotVectorU(), GetKnotVectorV()};
  for (const std::size_t k : {0, 1}) {
    // Knots bound the patch already, so such directions keep its range. An empty range in use is
    // passed over as well, since it would leave no inside to stand in.
    if (knots[k] || !(inUse[k] < inUse[k + 2])) continue;
    ends[k] = inUse[k];
    ends[k + 2] = inUse[k + 2];
  }
  constexpr double kPart = 0.49;  // in the very middle symmetric surfaces can be singular
  limits.SetExtremities(ends[0], ends[1], ends[2], ends[3], GetParamReference());
  QelSurParam centre;
  centre.SetParam(kPart, kPart, limits);
  // For a range from 0 to 10 the centre lies at 4.9, and 0.49 * 10 = 4.9 is its distance from the
  // low end, the nearer of the two.
  return {centre.GetLocalParamU(), centre.GetLocalParamV(), kPart * (ends[2] - ends[0]),
          kPart * (ends[3] - ends[1])};
}

namespace {

// The place in the table is the order of derivation, with 0 for the point itself.
constexpr int kBitOfOrder[] = {QelSurEvalCommand::EvalPoint, QelSurEvalCommand::EvalFirstDerivative,
                               QelSurEvalCommand::EvalSecondDerivative,
                               QelSurEvalCommand::EvalThirdDerivative};

int HighestOrder(const QelSurEvalCommand& command) {
  for (int order = 3; order > 0; --order) {
    if (command & kBitOfOrder[order]) return order;
  }
  // A normal needs both first derivatives, so a command for the point and the normal gives 1, even
  // without the bit for first derivatives.
  return command & QelSurEvalCommand::EvalNormal ? 1 : 0;
}

}  // namespace

// Reads S[1] and S[2]. They are there whenever a normal is asked for, because HighestOrder then
// answers at least 1.
void QelSurfaceKvo::SetNormal(const QelSurParam& param, const QelSurEvalCommand& command,
                              const QelMathVector* S, QelSurEvalLocal& result) const {
  if (!(command & QelSurEvalCommand::EvalNormal)) return;
  QelMathDirection normal;
  ComputeNormal(param, S[1], S[2], normal);
  result.SetNormal(normal);
}

void QelSurfaceKvo::EvalOthers(const QelSurParam& param, const QelSurEvalCommand& command,
                               QelSurEvalLocal& result) const {
  result.SetCommand(command);
  const int order = HighestOrder(command);
  int everything = 0;
  for (int n = 0; n <= order; ++n) everything |= kBitOfOrder[n];
  // When each order up to the highest was asked for, the result's own array can be filled
  // directly. A command for the point and second derivatives alone lacks a bit and goes through
  // the buffer below.
  if ((command & everything) == everything) {
    EvalOrders(param, order, result.GetOrders());
    return SetNormal(param, command, result.GetOrders(), result);
  }
  // What wasn't asked for keeps its former value.
  QelMathVector S[NumberOfOrders(3)];
  EvalOrders(param, order, S);
  for (int n = 0; n <= order; ++n) {
    // The vectors of order n follow those of all lower orders: for n = 2 the places 3 to 5 are
    // copied, and for n = 0 just place 0.
    const int first = NumberOfOrders(n - 1);
    if (command & kBitOfOrder[n]) std::copy(S + first, S + NumberOfOrders(n), result.GetOrders() + first);
  }
  SetNormal(param, command, S, result);
}

// Evaluates at one u and many v. The caller's array must have room for NumberOfOrders(order)
// vectors for each v; they follow each other in the order of the positions.
void QelSurfaceKvo::EvalRow(const QelParamData& u, std::span<const QelParamData> v, int order,
                            QelMathVector* out) const {
  for (const QelParamData& position : v) {
    EvalOrders(QelSurParam(u, position, GetParamReference()), order, out);
    out += NumberOfOrders(order);
  }
}

// Calls use(i, j, param, S) for each node of an even grid over the limits, with all values up to the order.
// The ends keep the arcs that the limits give them.
template <class Use>
void QelSurfaceKvo::ForEachNode(const QelSurLimits& limits, int nbU, int nbV, int order,
                                const Use& use) const {
  QelSurLimits own = limits;
  // Set on a copy, so that limits made without a reference, or for another surface, are read on
  // the arcs of this one.
  own.SetParamReference(GetParamReference());
  const auto [u0, v0, u1, v1] = own.GetExtremities();
  QelSurParam low, high;
  own.GetExtremities(low, high);
  const auto at = [&](int i, int j) -> QelSurParam {
    return {QelMathSample(u0, u1, i, nbU), QelMathSample(v0, v1, j, nbV), GetParamReference()};
  };
  std::vector<QelParamData> u(nbU), v(nbV);
  for (int i = 0; i < nbU; ++i) {
    // An end that lies on a knot belongs to the arc inside the limits. Found from the global
    // number alone, it could get the arc on the other side. With a single node, the low end is
    // taken.
    const QelSurParam& param = i == 0 ? low : i == nbU - 1 ? high : at(i, 0);
    u[i] = {param.GetLocalParamU(), param.GetPatchU()};
  }
  for (int j = 0; j < nbV; ++j) {
    const QelSurParam& param = j == 0 ? low : j == nbV - 1 ? high : at(0, j);
    v[j] = {param.GetLocalParamV(), param.GetPatchV()};
  }

  const int count = NumberOfOrders(order);
  // One buffer serves all rows. The vectors passed to use are overwritten by the next row, so a
  // callee has to copy what it keeps.
  std::vector<QelMathVector> row(v.size() * count);
  for (int i = 0; i < nbU; ++i) {
    EvalRow(u[i], v, order, row.data());
    for (int j = 0; j < nbV; ++j)
      use(i, j, QelSurParam(u[i], v[j], GetParamReference()), row.data() + j * count);
  }
}

void QelSurfaceKvo::EvalMultiple(const QelSurLimits& limits, int nbU, int nbV,
                                 const QelSurEvalCommand& command, QelSurEvalResult& result) const {
  result.SetCommand(command, nbU, nbV);
  result.SetNumberOfPoints(nbU, nbV);
  const int order = HighestOrder(command);
  QelSurEvalLocal local;
  ForEachNode(limits, nbU, nbV, order, [&](int i, int j, const QelSurParam& param, const QelMathVector* S) {
    // All orders up to the highest go along, also those the command left out; the normal below
    // needs the first derivatives from S in any case.
    std::copy(S, S + NumberOfOrders(order), local.GetOrders());
    SetNormal(param, command, S, local);
    result.SetLocalResult(i, j, local);
  });
}

void QelSurfaceKvo::Eval(const QelSurLimits& limits, int mask, QelMathGridOfPoints* points,
                         QelMathGridOfVectors* first, QelMathGridOfVectors* second) const {
  int nbU, nbV;
  CheckEvalPointsCount(mask, points, first, second, nbU, nbV);
  const int order = QelMathHighestOrder(mask);
  ForEachNode(limits, nbU, nbV, order, [&](int i, int j, const QelSurParam&, const QelMathVector* S) {
    // U runs fastest. With 4 nodes in U, node (1, 2) has place 1 + 4 * 2 = 9: its first
    // derivatives go to 18 and 19, its second ones to 27, 28 and 29.
    const int place = i + nbU * j;
    if (mask & QelMathValue) points->SetPoint(QelMathO + S[0], i, j);
    // The bit of the mask is part of the loop's condition, so a grid that wasn't asked for isn't
    // touched here.
    for (int k = 0; mask & QelMathFirstDeriv && k < 2; ++k) first->SetVector(S[1 + k], 2 * place + k);
    for (int k = 0; mask & QelMathSecondDeriv && k < 3; ++k) second->SetVector(S[3 + k], 3 * place + k);
  });
}

// Estimates the distance on the surface from the first derivatives halfway between the two, and
// answers true when it exceeds the resolution. A step of 0.001 in U where Su has length 10 counts
// as 0.01. The angle between Su and Sv is left out of account.
bool QelSurfaceKvo::Compare(const QelSurParam& first, const QelSurParam& second) const {
  const auto [ua, va] = first.GetParams();
  const auto [ub, vb] = second.GetParams();
  QelMathVector Su, Sv;
  EvalFirstDeriv(QelSurParam((ua + ub) / 2, (va + vb) / 2, GetParamReference()), Su, Sv);
  const double resolution = GetResolution(QelResolutionLength);
  return (ub - ua) * (ub - ua) * Su.SquareNorm() + (vb - va) * (vb - va) * Sv.SquareNorm() >
         resolution * resolution;
}

// --- Parameter of a point

QelSolutionDiagnostic QelSurfaceKvo::GetParam(const QelMathPoint&, QelSurParam&, const QelSurLimits&) const {
  ThrowNotOffered("QelSurfaceKvo::GetParam");
}

QelSolutionDiagnostic QelSurfaceKvo::GetParam(const QelMathPoint& point, QelSurParam& param) const {
  // Search limits are the present ones, so a point on a part that was trimmed away isn't looked
  // for there.
  return GetParam(point, param, GetLimits());
}

QelSolutionDiagnostic QelSurfaceKvo::GetParamOnIsopar(const QelMathPoint&, QelIsoParameter,
                                                      const QelSurParam&, const QelSurParam&, double&) const {
  ThrowNotOffered("QelSurfaceKvo::GetParam");
}

// Turns a found pair of values into a parameter within the limits, or answers that there's none.
// The parameter is written once both directions have passed, and otherwise keeps its former value.
QelSolutionDiagnostic QelSurfaceKvo::KeepWithinLimits(double u, double v, double marginU, double marginV,
                                                      const QelSurLimits& limits, QelSurParam& param) const {
  if (limits.IsEmpty()) return QelSolutionNone;
  const QelSurLimits whole = GetMaxLimits();
  bool isOnSeam = false;
  const auto keep = [&](double& value, double margin, const QelMathInterval& range,
                        const QelMathTurns& turns) {
    const double low = range.GetLow(), high = range.GetHigh();
    // First moved by whole turns towards the range, then tested. The negated test also turns away
    // a value that isn't a number.
    value = turns.MoveInto(range, value, margin);
    if (!(value >= low - margin && value <= high + margin)) return false;
    const bool isAtStart = value <= low + margin, isAtEnd = value >= high - margin;
    if (isAtStart || isAtEnd) {
      const bool isSeam = turns.IsWholeTurn(range, margin);
      // Both ends of a whole turn are the same place, so the low one stands for it. With a period
      // of 360 and a margin of 0.01, 359.995 on the range 0 to 360 becomes 0 and is on the seam;
      // on a range from 0 to 90, 90.005 becomes 90 and isn't.
      value = isAtStart || isSeam ? low : high;
      isOnSeam |= isSeam;
    }
    return true;
  };
  if (!keep(u, marginU, limits.GetRangeU(), QelMathTurns(whole.GetRangeU(), IsPeriodicU())) ||
      !keep(v, marginV, limits.GetRangeV(), QelMathTurns(whole.GetRangeV(), IsPeriodicV())))
    return QelSolutionNone;
  param.SetParam(u, v, GetParamReference());
  return isOnSeam ? QelSolutionOnSeam : QelSolutionOne;
}

// --- Equations

QelSurfaceKvoOptData1& QelSurfaceKvo::OptData() const {
  // Two threads may ask for the cache at the same moment; the mutex lets just one of them make it.
  const QelKvoMutexGuard guard(QelKvoGlobalMutex());
  if (!_optData) _optData = std::make_unique<QelSurfaceKvoOptData1>(*this);
  return *_optData;
}

// Without a cache there's nothing to renew: the equations are then made when first asked for.
void QelSurfaceKvo::Lock(const void* owner) {
  _locks.Add(owner, [this] {
    if (_optData) _optData->RenewEquations();
  });
}

void QelSurfaceKvo::Unlock(const void* owner) {
  _locks.Drop(owner, [this] {
    // While the object is being destroyed, nothing is cleared or purged from here.
    if (IsBeingDestroyed()) return;
    // The functions handed out under the lock are deleted here, thus holders must not use them
    // after their unlock.
    ClearEquations();
    if (QelKvoSwitches::Get().QelKvoFeaturePurgeEquations) PurgeOptData();
  });
}

void QelSurfaceKvo::PurgeOptData() {
  QelPrintFixed("QelSurfaceKvo::Unlock(...) for ", GetShortName(), " Tag= ", GetTag(),
                " : QelKnotVector::DelOptimizationData()...\n");
  for (const QelKnotVector* const knots : {GetKnotVectorU(), GetKnotVectorV()}) {
    // The surface gives its knots out as const. The cast is for their own cached data, not for the
    // knot values.
    if (knots) QelKnotVectorInternal::DelOptimizationData(const_cast<QelKnotVector*>(knots));
  }
  // The cache itself may be in use: it locks the surface while it computes. Callers may hold the implicit
  // equation, which needs no lock.
  ClearBoxes();
}

bool QelSurfaceKvo::IsLocked(int* count) const { return _locks.IsHeld(count); }

void QelSurfaceKvo::GetEquation(int i, int j, const QelMathFunctionXY*& x, const QelMathFunctionXY*& y,
                                const QelMathFunctionXY*& z) const {
  // Reports a caller without a lock, whose functions nothing would keep alive.
  if (!IsLocked()) QelTwxEquationError(this, "GetEquation_NotLocked", nullptr, 0);
  OptData().GetEquation(i, j, x, y, z);
  if (!x || !y || !z) QelKvonull();
}

void QelSurfaceKvo::GetGlobalEquation(const QelMathFunctionXY*& x, const QelMathFunctionXY*& y,
                                      const QelMathFunctionXY*& z) const {
  if (!IsLocked()) QelTwxEquationError(this, "GetGlobalEquation_NotLocked", nullptr, 0);
  OptData().GetGlobalEquation(x, y, z);
  if (!x || !y || !z) return QelKvonull();
  // Comes after the test for missing functions: inside such a transaction, the surface is entered
  // there only once its global equation exists.
  if (auto* const transaction = QelKvoTransaction::TrueSearch(QelKvoDelayingEquations)) {
    static_cast<QelKvoDelayingEquationsLifeCycle*>(transaction)->AddDelayingSurface(GetOwnSurface());
  }
}

QelMathFunctionRN* QelSurfaceKvo::GetImplicitEquation() const { return OptData().GetImplicitEquation(); }

// Three null pointers, which stand for no equation at all; a class that has functions for its
// patches overrides this.
QelSurfaceEquation QelSurfaceKvo::CreateLocalEquation(int, int) const { return {}; }

QelSurfaceEquation QelSurfaceKvo::CreateGlobalEquation() const {
  return QelMathLazyPiecewiseXY::CreateXYZ(*this);
}

std::unique_ptr<QelMathFunctionRN> QelSurfaceKvo::CreateImplicitEquation() const { return nullptr; }

std::vector<std::unique_ptr<QelMathFunctionX>> QelSurfaceKvo::CreateFunctions() const { return {}; }

const std::vector<std::unique_ptr<QelMathFunctionX>>& QelSurfaceKvo::GetFunctions() const {
  return OptData().GetFunctions();
}

// --- Iso-parametric curves and shape

QelCurve* QelSurfaceKvo::MakeIsoParametricCurve(QelIsoParameter iso, const QelSurParam& param,
                                                QelGeoFactory* factory) const {
  // Refuses QelIsoParameterNone too, since the line would have no fixed direction.
  if (!factory || (iso != QelIsoParameterU && iso != QelIsoParameterV)) return QelNoObject();
  auto [u0, v0, u1, v1] = GetLimits().GetExtremities();
  const auto [u, v] = param.GetParams();
  // Closes the range of the fixed direction to one value. With limits 0 to 2 in U and 0 to 5 in V,
  // the U line at 1 runs from (1, 0) to (1, 5).
  iso == QelIsoParameterU ? u0 = u1 = u : v0 = v1 = v;
  const QelSurParamReference* const reference = GetParamReference();
  return factory->CreatePLine({u0, v0, reference}, {u1, v1, reference}, GetOwnSurface());
}

QelCurve* QelSurfaceKvo::CreateIsoParametricCurve(QelIsoParameter iso, const QelSurParam& param,
                                                  const QelSurLimits& limits, QelCrvLimits& curveLimits,
                                                  QelGeoFactory* factory) const {
  QelCurve* const curve = MakeIsoParametricCurve(iso, param, factory);
  // Translates the wanted limits on the surface into limits on the curve. Without a curve,
  // curveLimits keeps what it held.
  if (curve) curve->GetLimits().GetEquivalentLimits(GetLimits(), limits, iso, curveLimits);
  return curve;
}

QelIsoParameter QelSurfaceKvo::IsLinear() const { return QelIsoParameterNone; }

QelIsoParameter QelSurfaceKvo::IsCircular() const { return QelIsoParameterNone; }

QelMathCurve* QelSurfaceKvo::GetMathCurve(QelIsoParameter, const QelSurParam&) const { return nullptr; }

// Goes together with GetMathCurve, which answers null here: a class that overrides one has to
// override the other.
bool QelSurfaceKvo::HasMathCurve(QelIsoParameter, const QelSurParam&) const { return false; }

const QelSurface* QelSurfaceKvo::GetGeometricRep() const { return GetOwnSurface(); }

// --- Changes

void QelSurfaceKvo::DefinitionHasChanged() {
  // The surface's own change is told first; those beside it adapt their shape to the new
  // definition afterwards.
  TellChange();
  if (!IsInserted()) return;
  for (QelSurfaceKvo* const surface : FindSurfacesBeside()) surface->KeepShape();
}

// Collects the surfaces and leaves the work on them to the caller, so that a change to their links
// can't disturb the walk over the dependents.
std::vector<QelSurfaceKvo*> QelSurfaceKvo::FindSurfacesBeside() const {
  std::vector<QelSurfaceKvo*> found;
  GetUses().ForEachDependent(QelKvoSubscription, [&](QelKvoObject& user) {
    if (!user.IsInserted() || !user.IsATypeOf(QelSurface::TypeCode)) return;  // much quicker than a cast
    auto& surface = static_cast<QelSurfaceKvo&>(user);
    if (surface.StandsBeside(*this)) found.push_back(&surface);
  });
  return found;
}

void QelSurfaceKvo::TellChange() {
  // Outside of the model there's no one to tell and no rule to run; the stale caches alone have to
  // go.
  if (!IsInserted()) return DropCaches();
  IsModified();
  QelKvoCleanerRun(GetInterface(), GetCleanerRule());
}

// Looks at the lock before the base class acts on the change, as holders may still use equations
// of the former shape.
void QelSurfaceKvo::IsModified() {
  if (IsLocked()) ReportChangeUnderLock();
  QelGeometryKvo::IsModified();
}

void QelSurfaceKvo::ReportChangeUnderLock() const {
  // Read once, at the first such change; setting the variable later has no effect in the running
  // process. Any value but 0 turns the debug message into an equation error.
  static const int reaction = QelMathDebug::_integerGetEnv("QelKvoIsModifiedCheckLockedEquations");
  if (reaction != 0) return QelTwxEquationError(this, "IsModified_LockedSurface", nullptr, 0);
  static int changes = 0;
  qelkvoerrordebugoneshotormore(changes, "a surface was changed while its equations were locked");
}

void QelSurfaceKvo::IsTrimmed(unsigned char mode) {
  // A trim changes what the boxes enclose but not the shape, so the equations stay. The boxes of
  // the other representation are cleared too.
  ClearBoxes();
  if (const QelSurfaceKvo* const representation = GetOtherRepresentation())
    const_cast<QelSurfaceKvo*>(representation)->ClearBoxes();
  UpdateOptData();
  QelGeometryKvo::IsTrimmed(mode);
}

void QelSurfaceKvo::MaxLimitsHaveChanged(const QelSurLimits& before, const QelSurLimits& after) {
  QelTellMaxLimitsChanged(*this, before, after);
}

// For a change of shape: unlike ClearEquations, it also deletes the implicit equation, which
// callers may hold without a lock.
void QelSurfaceKvo::DropCaches() {
  ClearBoxes();
  ClearEquations();
  if (_optData) _optData->DeleteImplicitEquation();
}

void QelSurfaceKvo::ClearBoxes() {
  if (_optData) _optData->DeleteBoxes();
}

void QelSurfaceKvo::ClearEquations() {
  if (_optData) _optData->DeleteEquations();
  // Released even when there's no cache, since the attribute hangs on the surface and not on the
  // cache.
  ReleaseAttribute(GetAttribute(QelKvoAttrIsopar()));
}

void QelSurfaceKvo::DestroyOptData() {
  if (IsLocked()) QelKvonull();
  DropCaches();
  // While someone holds a lock, the cache loses its content but stays itself, ready to be filled
  // again.
  if (!IsLocked()) _optData.reset();
}

bool QelSurfaceKvo::IsOptData() const { return _optData != nullptr; }

void QelSurfaceKvo::UpdateOptData() {
  if (_optData) _optData->Update();
}

void QelSurfaceKvo::Clear() {
  // The surface's own things go before the base class clears the rest.
  DropCaches();
  _protectedPCurves.Forget();  // the links to them go with all others
  QelGeometryKvo::Clear();
}

// --- Queries

void QelSurfaceKvo::PropagateQuery(QelIKvoUnknown*, const QelSurLimits& limits, QelKvoQueryManager& manager) {
  // A forced request to cut limits ends here without a message. Of the other kinds, just the
  // collecting of limits is handled.
  if (manager.QueryKind == QelKvoCutLimits && manager.Forced) return;
  if (manager.QueryKind != QelKvoCollectLimits) return QelKvonull();
  QelSurface* const own = GetOwnSurface();
  auto* const representation = const_cast<QelSurface*>(GetGeometricRep());
  if (representation && representation != own) {
    QelSurLimits passed = limits;
    // The numbers stay the same, but the arcs have to be read on the representation's knots.
    passed.SetParamReference(representation->GetParamReference());
    if (manager.MustPropagateToSurface(own, passed, representation))
      representation->PropagateQuery(own, passed, manager);
  }
  QelListPtrQelIKvoObject links;
  GetLinks(links, QelKvoOwnLinks);
  for (QelIKvoObject* const link : links) {
    // The representation was dealt with above, with limits, and is passed over. The other links
    // have no limits in terms of this surface.
    if (link != representation) manager.PropagateWithoutLimits(own, link);
  }
}

void QelSurfaceKvo::StartQuery(QelIKvoUnknown* from, QelKvoQueryManager& manager) {
  PropagateQuery(from, GetLimits(), manager);
}

bool QelSurfaceKvo::QelKvoPeriodicityManager_GetInfo(unsigned char, QelKvoPeriodicityInfo& info) const {
  // Cleared even though the answer is no, so the caller doesn't read old values.
  info = {};
  return false;
}

void QelSurfaceKvo::QelKvoPeriodicityManager_SetInfo(unsigned char, const QelKvoPeriodicityInfo&) {
  QelKvonull();
}

// --- Comparison and checks

void QelSurfaceKvo::CompareGeometry(const QelGeometryKvo* other, QelCompareContext& context,
                                    QelCompareResult& result) const {
  // The cast to a surface relies on this test, so it must come first.
  if (MustCompareMembers(*this, other, result))
    CompareDefinition(static_cast<const QelSurfaceKvo&>(*other), context, result);
}

bool QelSurfaceKvo::CompareLimits(const QelSurfaceKvo& other, QelCompareContext& context,
                                  QelCompareResult& result) const {
  const double tolerance = context.GetTolerance();
  if (context.GetCheckCurrentLimits()) {
    // Number by number: who was trimmed shorter is no smaller surface, but another one.
    const auto own = GetLimits().GetExtremities(), others = other.GetLimits().GetExtremities();
    for (std::size_t k = 0; k < own.size(); ++k) {
      // Ends at the first number that differs; SameData gets the result along to record it.
      if (!SameData(own[k], others[k], tolerance, result)) return false;
    }
  }
  return !context.GetCheckMaximumLimits() || SameMaximumLimits(this, &other, tolerance, result);
}

void QelSurfaceKvo::CheckUp(QelTwx_CHECKUP* report) {
  if (!report) return QelKvonull();
  if (!EnterCheckPass(report)) return;
  CheckDefinition(*report);
  for (const QelKnotVector* const knots : {GetKnotVectorU(), GetKnotVectorV()}) {
    // Closed surfaces have repeating knots here; a vector that answers IsPeriodic is reported.
    if (knots && knots->IsPeriodic()) report->Offense(QelKvoInconsistent, this, "Periodicity", "NotAllowed");
  }
  // An evaluation that throws becomes an offense of its own, and the check-up can go on to other
  // objects.
  try {
    CheckNormal(*report);
  } catch (const QelError&) {
    report->Offense(QelKvoInconsistent, this, "IsDefined", "Aborted");
  }
}

void QelSurfaceKvo::CheckNormal(QelTwx_CHECKUP& report) {
  QelSurParam param;
  param.SetParam(0.5, 0.5, GetMaxLimits());
  QelSurLimits patch;
  GetInternalMaxLimits(param.GetPatchU(), param.GetPatchV(), patch);
  // Two steps, to stay off the patch borders. With knots 0, 4, 10, the middle 5 chooses the second
  // arc, and the test is made at its middle, 7.
  param.SetParam(0.5, 0.5, patch);
  QelMathVector S[NumberOfOrders(1)];
  EvalOrders(param, 1, S);
  // With a derivative of zero there's no cross product to compare the normal with.
  if (S[1].SquareNorm() == 0.0 || S[2].SquareNorm() == 0.0) return;
  S[1].Normalize();
  S[2].Normalize();
  // From unit vectors, so its length is the sine of the angle between the derivatives, however
  // fast the surface runs.
  const QelMathVector cross = S[1] ^ S[2];
  QelMathDirection normal;
  EvalNormal(param, normal);
  // Negative means that the normal points to the other side. What isn't a number passes this test.
  if (!(cross * normal < 0.0)) return;

  QelTwx_CHECKUP::Texts texts;
  for (const QelMathVector& vector : {QelMathVector(normal), cross, S[0]}) {
    for (int k = 0; k < 3; ++k) texts.push_back(QelNumberText(vector[k]));
  }
  const QelSurfaceKvo* const representation = GetOtherRepresentation();
  // The representation decides, where there's one, because it's the one that knows whether its
  // normal may be turned round.
  const bool mayBeReversed = (representation ? representation : this)->CanNormalBeReversed();
  // An offense needs a clear case. If reversal is allowed, or the derivatives are nearly parallel
  // and the cross product's direction says little, it's a warning.
  if (!mayBeReversed && cross.Norm() > GetResolution(QelResolutionLength)) {
    report.Offense(QelKvoInconsistent, this, "EvalNormal", "Mismatch", {}, {}, texts);
  } else {
    report.Warning(this, "EvalNormal", "Mismatch", {}, {}, texts);
  }
}

void QelSurfaceKvo::ContinuitySurfaceCheck(const QelSurface* surface) {
  if (!surface || !QelKvoCleanerIsActive(1)) return;
  auto* const object = const_cast<QelSurface*>(surface);
  // The status is set in both cases, so a run that finds nothing also clears a former failure.
  QelKvoCheckBehavior::SetKvoCleanerRuleStatusKO(object, 601, QelKvoCleanerRun(object, 601) > 0);
}

// The cache counts once it exists; asking for the size doesn't make it.
std::size_t QelSurfaceKvo::GetDynamicMemoryBytes() const {
  return QelGeometryKvo::GetDynamicMemoryBytes() + _protectedPCurves.GetMemoryBytes() +
         (_optData ? _optData->GetDynamicMemoryBytes() : 0);
}

int QelSurfaceKvo::_IsStreamable(int, unsigned char& exact) const {
  exact = 1;
  return 1;
}
