/*
 * Builds a curve's derived operations on the few primitives that its concrete class defines. The
 * forms that evaluate one parameter call EvalOrders and keep the orders asked for, while the
 * sampled forms go through EvalSamples, which by default evaluates one parameter at a time. Ends
 * and arc numbering are read from GetLimits and GetMaxLimits, so an override of these reaches them
 * too. Oriented boxes and the tests for invariance and coincidence are handed to helper functions
 * that query the curve through its virtual methods. Nothing is cached here, so answers follow the
 * curve's present limits and shape.
 */
#include "library/CurveKvo.m/Curves/QelCurveBaseKvo.h"

#include <algorithm>

#include "library/CurveKvo.m/Curves/QelCurveAdvancedBox.h"
#include "library/CurveKvo.m/Curves/QelCurveConfusion.h"
#include "library/CurveKvo.m/Curves/QelCurveSamples.h"
#include "library/Shared.m/Comparison/QelSameData.h"
#include "library/Shared.m/Notices/QelTellMaxLimitsChanged.h"
#include "platform/framework/QelReport.h"
#include "platform/framework/QelUnsetArray.h"
#include "platform/interfaces/QelCurve.h"
#include "platform/interfaces/QelGeometryCodes.h"
#include "platform/mathematics/QelMathAABB.h"
#include "platform/mathematics/QelMathInterval.h"
#include "platform/mathematics/QelMathOBBCloud.h"
#include "platform/mathematics/QelMathTransformation.h"
#include "platform/mathematics/QelMathTransformation1D.h"
#include "platform/objects/QelCompareContext.h"
#include "platform/objects/QelCrvEvalCommand.h"
#include "platform/objects/QelCrvEvalLocal.h"
#include "platform/objects/QelCrvEvalResult.h"
#include "platform/objects/QelKnotVector.h"
#include "platform/objects/QelKvoContainer.h"
#include "platform/objects/QelKvoPeriodicityInfo.h"
#include "platform/objects/QelKvoQueryManager.h"
#include "platform/objects/QelTransfoManager.h"
#include "platform/objects/QelTwx_CHECKUP.h"

QelCurve* QelCurveBaseKvo::GetOwnCurve() const { return static_cast<QelCurve*>(GetInterface()); }

int QelCurveBaseKvo::_IsStreamable(int, unsigned char& exact) const {
  exact = 1;
  return 1;
}

// --- Limits and parameters

QelCrvLimits QelCurveBaseKvo::GetLimits() const {
  QelCrvLimits limits;
  GetLimits(limits);
  return limits;
}

QelCrvLimits QelCurveBaseKvo::GetMaxLimits() const {
  QelCrvLimits limits;
  GetMaxLimits(limits);
  return limits;
}

// Starts from the whole arc and cuts it down to the current limits, so a fully used arc keeps its
// maximum range and an arc at an end is shortened.
void QelCurveBaseKvo::GetInternalLimits(int arc, QelCrvLimits& limits) const {
  GetInternalMaxLimits(arc, limits);
  limits.SetToIntersection(GetLimits());
}

void QelCurveBaseKvo::GetStartLimit(QelCrvParam& param) const { param = GetLimits().GetLow(); }

void QelCurveBaseKvo::GetEndLimit(QelCrvParam& param) const { param = GetLimits().GetHigh(); }

void QelCurveBaseKvo::GetStartLocalParam(double& local, int& arc) const {
  GetLimits().GetLow().GetLocalParam(local, arc);
}

void QelCurveBaseKvo::GetEndLocalParam(double& local, int& arc) const {
  GetLimits().GetHigh().GetLocalParam(local, arc);
}

void QelCurveBaseKvo::GetStartGlobalParam(double& global) const { global = GetLimits().GetLow().GetParam(); }

void QelCurveBaseKvo::GetEndGlobalParam(double& global) const { global = GetLimits().GetHigh().GetParam(); }

// Makes the lowest arc of the maximum limits stand in place 1. If the arcs start at 3, the offset
// is 1 - 3 = -2, and arc 4 stands in place 2. The maximum limits are used because the current ones
// would shift the numbering whenever the curve is trimmed.
int QelCurveBaseKvo::GetIndexOffset() const {
  const QelCrvParamReference* const params = GetParamReference();
  return !params || params->IsMonoArc() ? 0 : 1 - GetMaxLimits().GetLow().GetArcNumber();
}

void QelCurveBaseKvo::AddBorders(const QelMathInterval& range, std::vector<double>& borders) const {
  const QelKnotVector* const knots = GetKnotVector();
  if (!knots) return QelCurveSource::AddBorders(range, borders);
  // The search leaves out the first knot and the one at index GetNumberOfArcs, which are the ends
  // of the curve and not borders between arcs.
  const double *const first = knots->GetKnots(), *const last = first + knots->GetNumberOfArcs();
  // Takes knots strictly inside the range: upper_bound skips one equal to the low end, lower_bound
  // stops before one equal to the high end. With knots 0, 1, 2, 3 and the range 1 to 2.5, only 2
  // is added. Both searches need the knots in ascending order.
  borders.insert(borders.end(), std::upper_bound(first + 1, last, range.GetLow()),
                 std::lower_bound(first + 1, last, range.GetHigh()));
}

double QelCurveBaseKvo::GetNaturalParamFromParam(const QelCrvParam& param) const { return param.GetParam(); }

// Must stay the inverse of GetNaturalParamFromParam, so a class that redefines one has to redefine
// the other. CreateParam folds values on a closed curve, so one beyond the maximum limits comes
// back shifted by whole periods.
void QelCurveBaseKvo::GetParamFromNaturalParam(double natural, QelCrvParam& param) const {
  CreateParam(natural, param);
}

void QelCurveBaseKvo::ReframeRange(double&, double&, double) const {}

double QelCurveBaseKvo::ReframeParam(double global, double oldInfinite) const {
  const auto [low, high] = GetLimits().GetExtremities();
  // ReframeRange works on a pair, so the place is paired with the limit farther from it, which
  // keeps the pair from shrinking to a point at an end. With limits 0 and 10, the place 0 is
  // paired with 10, and 8 with 0. The pair can therefore run downwards, and overrides of
  // ReframeRange have to accept that.
  double farther = std::abs(global - low) > std::abs(global - high) ? low : high;
  ReframeRange(global, farther, oldInfinite);
  return global;
}

void QelCurveBaseKvo::RunParamRule(const QelCrvParam& param) const {
  const QelGeoClnCheckParameter check{.rule = 540, .size = sizeof param, .address = &param};
  // The rule is selected before the check runs, since the check itself is given only the curve's
  // interface. The record and the parameter it points to belong to this call and its caller, so
  // neither address may be kept.
  QelTwx_CHECKUP::KvoCleanerCheckSelectRuleBegin(check.rule, &check);
  QelTwx_CHECKUP::KvoCleanerSpecificCheck(GetInterface(), nullptr);
}

// --- Evaluation

namespace {

// Keeps the sign of zeros, as a sum with the origin would not.
QelMathPoint AsPoint(const QelMathVector& v) { return {v.GetX(), v.GetY(), v.GetZ()}; }

}  // namespace

void QelCurveBaseKvo::Eval(const QelCrvParam& param, const QelCrvEvalCommand& command, QelMathPoint* point,
                           QelMathVector* d1, QelMathVector* d2, QelMathVector* d3) const {
  // An order counts only if the command names it and its output isn't null. Command 7 with just
  // point and d2 given yields 5: orders 0 to 2 are computed, and the first derivative is dropped.
  const int wanted = command & ((point ? 1 : 0) | (d1 ? 2 : 0) | (d2 ? 4 : 0) | (d3 ? 8 : 0));
  QelUnsetArray<QelMathVector, 4> out;
  EvalOrders(param, QelCrvEvalCommand(wanted).GetHighestOrder(), out);
  if (wanted & QelCrvEvalCommand::EvalPoint) *point = AsPoint(out[0]);
  if (wanted & QelCrvEvalCommand::EvalFirstDerivative) *d1 = out[1];
  if (wanted & QelCrvEvalCommand::EvalSecondDerivative) *d2 = out[2];
  if (wanted & QelCrvEvalCommand::EvalThirdDerivative) *d3 = out[3];
}

void QelCurveBaseKvo::Eval(const QelCrvParam& param, const QelCrvEvalCommand& command,
                           QelCrvEvalLocal& result) const {
  const int order = command.GetHighestOrder(), everything = QelCrvEvalCommand::UpToOrder(order);
  result.SetCommand(command);
  // Writing straight into the result is right only if no order below the highest is left out. A
  // command for the point and the second derivative is 5, while everything is 7, so it takes the
  // longer way through the copy below.
  if ((command & everything) == everything) return EvalOrders(param, order, result.GetOrders());
  // What wasn't asked for keeps its former value.
  QelMathVector out[4];
  EvalOrders(param, order, out);
  for (int k = 0; k <= order; ++k) {
    if (command & (1 << k)) result.GetOrders()[k] = out[k];
  }
}

void QelCurveBaseKvo::EvalSamples(const QelCrvLimits& limits, int count, QelMathPoint* points,
                                  QelMathVector* d1, QelMathVector* d2, QelMathVector* d3) const {
  const int command =
      (points ? QelCrvEvalCommand::EvalPoint : 0) | (d1 ? QelCrvEvalCommand::EvalFirstDerivative : 0) |
      (d2 ? QelCrvEvalCommand::EvalSecondDerivative : 0) | (d3 ? QelCrvEvalCommand::EvalThirdDerivative : 0);
  // Null arrays are passed on as null and not offset by i. The others need room for count entries.
  // The call is virtual, so a class's quicker evaluation serves the samples as well.
  QelForEachSample(*this, limits, count, [&](int i, const QelCrvParam& param) {
    Eval(param, command, points ? points + i : nullptr, d1 ? d1 + i : nullptr, d2 ? d2 + i : nullptr,
         d3 ? d3 + i : nullptr);
  });
}

void QelCurveBaseKvo::Eval(const QelCrvLimits& limits, int count, const QelCrvEvalCommand& command,
                           QelCrvEvalResult& result) const {
  result.SetNumberOfPoints(count);
  result.SetCommand(command);
  const auto valuesOf = [](QelMathSetOfVectors* set) { return set ? set->GetVectors() : nullptr; };
  // The arrays are fetched only after the count and the command are set, so that changes these
  // make to the result's storage are already in place. EvalSamples doesn't see the command: the
  // sets present in the result decide what is computed.
  EvalSamples(limits, count, result.GetPoints() ? result.GetPoints()->GetPoints() : nullptr,
              valuesOf(result.GetFirstDeriv()), valuesOf(result.GetSecondDeriv()),
              valuesOf(result.GetThirdDeriv()));
}

void QelCurveBaseKvo::Eval(const QelCrvLimits& limits, int mask, QelMathSetOfPoints* points,
                           QelMathSetOfVectors* d1, QelMathSetOfVectors* d2) const {
  // A count of 0 ends the call with nothing evaluated. For a count of 1 the range is shrunk to its
  // low limit, so that GetRatioOfSingleSample has no say in where the sample lies.
  const int count = CheckEvalPointsCount(mask, points, d1, d2);
  if (count == 0) return;
  // Here a single one lies at the start on every curve.
  const QelCrvLimits range = count == 1 ? QelCrvLimits(limits.GetLow(), limits.GetLow()) : limits;
  EvalSamples(range, count, mask & QelCrvEvalCommand::EvalPoint ? points->GetPoints() : nullptr,
              mask & QelCrvEvalCommand::EvalFirstDerivative ? d1->GetVectors() : nullptr,
              mask & QelCrvEvalCommand::EvalSecondDerivative ? d2->GetVectors() : nullptr, nullptr);
}

QelMathPoint QelCurveBaseKvo::EvalPoint(const QelCrvParam& param) const {
  QelMathVector point;
  EvalOrders(param, 0, &point);
  return AsPoint(point);
}

QelMathVector QelCurveBaseKvo::EvalFirstDeriv(const QelCrvParam& param) const {
  // EvalOrders also writes the point and the lower derivatives, so the buffer needs one entry more
  // than the order.
  QelMathVector out[2];
  EvalOrders(param, 1, out);
  return out[1];
}

QelMathVector QelCurveBaseKvo::EvalSecondDeriv(const QelCrvParam& param) const {
  QelMathVector out[3];
  EvalOrders(param, 2, out);
  return out[2];
}

QelMathVector QelCurveBaseKvo::EvalThirdDeriv(const QelCrvParam& param) const {
  QelMathVector out[4];
  EvalOrders(param, 3, out);
  return out[3];
}

// --- Shape

const QelCurve* QelCurveBaseKvo::GetGeometricRep(QelCrvLimits& limits, short& orientation) const {
  // By default a curve is its own representation, so the sense is the same and the range is that
  // of the current limits.
  orientation = 1;
  GetLimits(limits);
  return GetOwnCurve();
}

void QelCurveBaseKvo::GetAllGeometricRep(QelListPtrQelCurve& list, QelHashTabQelIKvoUnknown* seen) const {
  QelCurve* const itf = GetOwnCurve();
  // Null is tested first, so it never enters the table. Without a table the curve is appended even
  // if the list already holds it.
  if (itf && (!seen || seen->Insert(itf))) list.Append(itf);
}

int QelCurveBaseKvo::CreateProjection(QelPlane*, QelPCurve*&, const QelSetOfCrvParams*,
                                      QelSetOfCrvParams*) const {
  return QelProjectionNotHandled;
}

// --- Boxes

int QelCurveBaseKvo::GetAdvancedBoundingBox(QelMathAdvancedBox& box) const {
  return GetAdvancedBox(GetLimits(), box);
}

bool QelCurveBaseKvo::IsAdvancedBoundingBoxTypeAvailable(QelMathAdvancedBoxTypeEnum type) const {
  // These types must match the cases of GetAdvancedBox, which answers -1 for others.
  return type == QelMathAABBType || type == QelMathOBBType || type == QelMathOBBCloudType;
}

int QelCurveBaseKvo::GetAdvancedBox(const QelCrvLimits& limits, QelMathAdvancedBox& box) const {
  // The type tag alone justifies the downcasts below, so a new case must cast to the class that
  // its tag stands for.
  switch (box.GetType()) {
    case QelMathAABBType: {
      QelMathBox aligned;
      GetBox(limits, aligned);
      static_cast<QelMathAABB&>(box).SetBox(aligned);
      return 0;
    }
    case QelMathOBBType:
      return QelComputeOrientedBox(*this, limits, static_cast<QelMathOBB&>(box));
    case QelMathOBBCloudType:
      return QelComputeBoxCloud(*this, limits, static_cast<QelMathOBBCloud&>(box));
    default:
      return -1;
  }
}

// --- Motions

bool QelCurveBaseKvo::IsInvariant(const QelMathTransformation& transformation,
                                  QelMathTransformation1D* map) const {
  // The identity is settled first because it holds for curves of all kinds, also those without a
  // mathematical form.
  if (transformation.IsIdentity()) {
    if (map) *map = {};
    return true;
  }
  // The helper finds parameters from points, hence the condition; other curves answer false even
  // if they are symmetric. For a line given a half turn about its point at 3, across its
  // direction, the map has factor -1 and shift 6, so 5 goes to 1.
  return HasMathCurve() && QelIsCurveInvariant(*this, transformation, map);
}

bool QelCurveBaseKvo::IsConfused_Protected(const QelMathTransformation& transformation, const QelCurve* other,
                                           QelMathTransformation1D* map) const {
  const QelKvoObject* const implementation = other ? other->GetImplKvo(QelCurve::TypeCode) : nullptr;
  if (!implementation) return QelNoObject();
  // The same object under another transformation still needs the full comparison, as a circle may
  // be turned onto itself. The map is written only when the answer is true.
  if (implementation == this && transformation.IsIdentity()) {
    if (map) *map = {};
    return true;
  }
  return QelAreCurvesConfused(*this, transformation, static_cast<const QelCurveBaseKvo&>(*implementation),
                              map);
}

bool QelCurveBaseKvo::IsDeepConfused(QelTransfoManager& manager, const QelGeometry* other) const {
  const QelMathTransformation* const transformation = manager.GetMathTransformation();
  if (!other || !transformation) return QelNoObject();
  QelMathTransformation1D map;
  // The type is tested before the cast, and the order of the two conditions keeps it so. The map
  // is passed on to the manager only after a match, since otherwise it was never filled.
  if (!other->IsATypeOf(QelCurve::TypeCode) ||
      !IsConfused_Protected(*transformation, static_cast<const QelCurve*>(other), &map))
    return false;
  manager.SetTransfoW(GetInterface(), map);
  return true;
}

// --- Queries and notices

void QelCurveBaseKvo::PropagateQuery(QelIKvoUnknown*, const QelCrvLimits&, QelKvoQueryManager& manager) {
  // Collecting limits passes the query to the curve's own links without a range, with this curve
  // as the sender. The list counts from 1. A forced cut of limits is accepted without doing
  // anything.
  if (manager.QueryKind == QelKvoCollectLimits) {
    QelListPtrQelIKvoObject links;
    GetLinks(links, QelKvoOwnLinks);
    for (int i = 1; i <= links.Size(); ++i) manager.PropagateWithoutLimits(GetInterface(), links[i]);
  } else if (manager.QueryKind != QelKvoCutLimits || !manager.Forced) {
    QelKvonull();
  }
}

void QelCurveBaseKvo::StartQuery(QelIKvoUnknown* from, QelKvoQueryManager& manager) {
  PropagateQuery(from, GetLimits(), manager);
}

bool QelCurveBaseKvo::QelKvoPeriodicityManager_GetInfo(QelKvoPeriodicityInfo& info) const {
  // Cleared even though the answer is false, so that the caller doesn't read values left from an
  // earlier query.
  info = {};
  return false;
}

void QelCurveBaseKvo::QelKvoPeriodicityManager_SetInfo(const QelKvoPeriodicityInfo&) { QelKvonull(); }

void QelCurveBaseKvo::MaxLimitsHaveChanged(const QelCrvLimits& before, const QelCrvLimits& after) {
  QelTellMaxLimitsChanged(*this, before, after);
}

// --- Comparison

bool QelCurveBaseKvo::CompareLimits(const QelCurveBaseKvo& other, QelCompareContext& context,
                                    QelCompareResult& result) const {
  // Each kind of limits is compared only if the context asks for it, so with neither asked the
  // answer is true. The first difference ends the comparison, and the maximum limits are then not
  // looked at.
  if (context.GetCheckCurrentLimits()) {
    const QelCrvLimits own = GetLimits(), others = other.GetLimits();
    if (!SameData(own.GetLow(), others.GetLow(), context.GetTolerance(), result) ||
        !SameData(own.GetHigh(), others.GetHigh(), context.GetTolerance(), result))
      return false;
  }
  return !context.GetCheckMaximumLimits() || SameMaximumLimits(this, &other, context.GetTolerance(), result);
}
