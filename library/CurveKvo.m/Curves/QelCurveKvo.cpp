/*
 * Gives the parametric curves their common behaviour on top of a few virtual methods that concrete
 * classes supply. Requests for equations, whole boxes and outlines go through OptData to a cache,
 * which calls back into the curve to fill itself: an arc's box runs from GetArcMaxBox to
 * ComputeArcBox, then through GetEquation back to the cache and to GetArcEquation. Equations are
 * meant to be asked for under a lock, so callers lock, fetch, use and unlock in that order.
 * Changes of the definition end in DefinitionHasChanged, and trims in IsTrimmed, so that cached
 * shapes don't outlive the geometry they were made from.
 */
#include "library/CurveKvo.m/Curves/QelCurveKvo.h"

#include <algorithm>
#include <cmath>

#include "library/CurveKvo.m/Curves/QelPlaneProjection.h"
#include "library/Shared.m/Comparison/QelSameData.h"
#include "library/Shared.m/Creation/QelFactoryTools.h"
#include "library/Shared.m/QelKvoSwitches.h"
#include "library/Shared.m/QelScaledParams.h"
#include "platform/framework/QelDebug.h"
#include "platform/framework/QelGeometricObjectsErrors.h"
#include "platform/framework/QelKvoMutex.h"
#include "platform/framework/QelKvoOutput.h"
#include "platform/framework/QelReport.h"
#include "platform/functions/QelMathFunctionX.h"
#include "platform/functions/QelMathSolverX.h"
#include "platform/interfaces/QelCurve.h"
#include "platform/interfaces/QelGeoFactory.h"
#include "platform/interfaces/QelGeometryCodes.h"
#include "platform/interfaces/QelProcCurve.h"
#include "platform/interfaces/QelProcLinearTransfoDef.h"
#include "platform/mathematics/QelKvoComputeAngle.h"
#include "platform/mathematics/QelMathAttr.h"
#include "platform/mathematics/QelMathCircle.h"
#include "platform/mathematics/QelMathLine.h"
#include "platform/mathematics/QelMathTurns.h"
#include "platform/mathematics/QelTolerance.h"
#include "platform/objects/QelArcPieces.h"
#include "platform/objects/QelCompareContext.h"
#include "platform/objects/QelCrvEvalCommand.h"
#include "platform/objects/QelGeoFactoryProtected.h"
#include "platform/objects/QelKnotVector.h"
#include "platform/objects/QelKvoCleaner.h"
#include "platform/objects/QelKvoEquation.h"
#include "platform/objects/QelKvoPeriodicityManager.h"
#include "platform/objects/QelTwx_CHECKUP.h"

QelCurveKvo::QelCurveKvo(QelKvoContainer* container) : QelCurveBaseKvo(container) {}

QelCurveKvo::~QelCurveKvo() = default;

// The cache is made on the first request, under the global mutex, so that two threads can't both
// make one. The reference is good only until DropCaches or IsTrimmed resets the pointer; don't
// keep it across a change.
QelCurveKvoOptData& QelCurveKvo::OptData() const {
  const QelKvoMutexGuard guard(QelKvoGlobalMutex());
  if (!_optData) _optData = std::make_unique<QelCurveKvoOptData>(const_cast<QelCurveKvo&>(*this));
  return *_optData;
}

// --- Limits and parameters

void QelCurveKvo::GetArcRange(int& indexOffset, int& count) const {
  // Adding the offset to an arc number gives its rank from 1 to count. For arcs 3 to 7 the offset
  // is -2 and the count 7 - 2 = 5, so arc 3 has rank 1 and arc 7 rank 5.
  const QelCrvLimits limits = GetMaxLimits();
  indexOffset = 1 - limits.GetLow().GetArcNumber();
  count = limits.GetHigh().GetArcNumber() + indexOffset;
}

int QelCurveKvo::GetNumberOfComponent() const {
  int indexOffset, count;
  GetArcRange(indexOffset, count);
  return count;
}

// Without knots the answer is the whole maximum limits, and arc must be a number within them.
void QelCurveKvo::GetInternalMaxLimits(int arc, QelCrvLimits& limits) const {
  GetMaxLimits(limits);
  const int first = limits.GetLow().GetArcNumber(), last = limits.GetHigh().GetArcNumber();
  const QelKnotVector* const knots = GetKnotVector();
  // The folded number serves only for the range test. The limits are set with the number the
  // caller gave, so an arc named beyond the ends keeps that name and its own extremities.
  const int folded = knots ? knots->MoveArcInto(arc, first, last) : arc;
  if (folded < first || folded > last) ThrowErrorOnArcNumber(first, last, arc);
  if (!knots) return;
  double low, high;
  knots->GetInternalExtremities(arc, low, high);
  limits.SetLocalExtremities(low, high, arc, arc, 0, GetParamReference());
}

// Unlike CreateParam, this doesn't bring a value on a closed curve back into the maximum limits;
// it goes to the check as it is. Without knots the position is the global value on arc 1.
QelCrvParam QelCurveKvo::CreateParamUnfolded(double global) const {
  QelParamData position{global, 1};
  if (const QelKnotVector* const knots = GetKnotVector()) knots->ComputeLocalPosition(global, position);
  const QelCrvParam param(position, GetParamReference());
  PerformCurveCheck(param);
  return param;
}

QelCrvParam QelCurveKvo::CreateParamUnfolded(double local, int arc) const {
  const QelCrvParam param(local, arc, GetParamReference());
  PerformCurveCheck(param);
  return param;
}

// On a closed curve, values outside the maximum limits are reduced by the period, high - low; on
// an open one they go to the check unchanged.
void QelCurveKvo::CreateParam(double global, QelCrvParam& param) const {
  if (IsClosed()) {
    const auto [low, high] = GetMaxLimits().GetExtremities();
    const QelTolerance& tolerance = GetToleranceObject();
    const double margin = tolerance.Margin(low, high);
    // Values within the margin of the limits are clamped rather than reduced, so that rounding at
    // the high end can't throw a parameter to the other end. With limits 0 to 10 and a margin of
    // 0.001, 10.0005 becomes 10, while 12 goes on to be reduced by the period 10. The negated test
    // also sends a NaN to the reduction.
    if (!(global >= low - margin && global <= high + margin)) {
      QelKvoComputeAngleScaleSafe(tolerance, global, low, high - low, global);
    } else {
      global = std::clamp(global, low, high);
    }
  }
  param.SetParam(global, GetParamReference());
  PerformCurveCheck(param);
}

void QelCurveKvo::CreateParam(double local, int arc, QelCrvParam& param) const {
  const QelCrvParamReference* const reference = GetParamReference();
  // A closed curve goes through the global value, so the resulting arc can differ from the one
  // given. The reference is used here without a test: a closed curve must have one.
  if (IsClosed()) return CreateParam(reference->ComputeGlobalParam({local, arc}), param);
  param.SetParam(local, arc, reference);
  PerformCurveCheck(param);
}

QelSolutionDiagnostic QelCurveKvo::GetParam(const QelMathPoint&, QelCrvParam&) const {
  QelGeometricObjectsInternalError(QelErrorNotPossible)
      .SetParameters(1, "QelCurveKvo::GetParam")
      .Throw("QelCurveKvo", __LINE__);
}

bool ClampParamToLimits(QelCrvParam& param, const QelCrvLimits& limits, double tolerance) {
  if (limits.IsContaining(param)) return true;
  if (!limits.IsContaining(param, tolerance)) return false;
  // The parameter is known to be just outside here, so comparing with the low end is enough to
  // tell which end it missed. With limits 2 to 5 and a tolerance of 0.01, 1.995 becomes 2 and
  // 5.005 becomes 5; 5.02 was refused above and stays unchanged.
  param = param.GetParam() <= limits.GetLow().GetParam() ? limits.GetLow() : limits.GetHigh();
  return true;
}

double QelCurveKvo::GetParamMargin(const QelMathPoint& point, const QelCrvParam& param) const {
  const QelMathPoint start = EvalPoint(GetMaxLimits().GetLow());
  const double margin = GetToleranceObject().Margin(point.DistanceTo(QelMathO), start.DistanceTo(QelMathO));
  const double speed = EvalFirstDeriv(param).Norm();
  return speed > 0 ? margin / speed : 0;
}

QelSolutionDiagnostic QelCurveKvo::GetParam(const QelMathPoint& point, QelCrvParam& param,
                                            const QelCrvLimits& limits) const {
  QelCrvParam candidate;
  const QelSolutionDiagnostic found = GetParam(point, candidate);
  // Neither answer is tested against the limits, and param is left as it was. A singular answer
  // therefore doesn't tell whether the point lies within them.
  if (found == QelSolutionNone || found == QelSolutionSingular) return found;
  return KeepWithinLimits(found, candidate, GetParamMargin(point, candidate), limits, param);
}

// On a closed curve with the period 10 and limits 8 to 12, a candidate of 1 moves to 11. Work is
// done on a copy, so that param changes only on success.
QelSolutionDiagnostic QelCurveKvo::KeepWithinLimits(QelSolutionDiagnostic found, const QelCrvParam& candidate,
                                                    double margin, const QelCrvLimits& limits,
                                                    QelCrvParam& param) const {
  const QelMathTurns turns(GetMaxLimits().GetRange(), IsClosed());
  const QelMathInterval range = limits.GetRange();
  const double value = candidate.GetParam(), moved = turns.MoveInto(range, value, margin);
  QelCrvParam inside = candidate;
  // An unmoved candidate isn't set again, so it keeps the arc it was found on.
  if (moved != value) inside.SetParam(moved);
  if (!ClampParamToLimits(inside, limits, margin)) return QelSolutionNone;
  param = inside;
  // A point on the seam has two parameters only if the limits go round the whole curve. Over a
  // shorter range one of them is left, and the answer drops to a single solution.
  return found == QelSolutionOnSeam && !turns.IsWholeTurn(range, margin) ? QelSolutionOne : found;
}

// --- Equations

void QelCurveKvo::Lock(const void* owner) {
  _locks.Add(owner, [this] { ReleaseEquations(); });
}

// Nothing is released while the curve is being destroyed. Otherwise the functions go first, and
// the purge follows only if there is a cache, since PurgeOnRequest uses _optData without testing
// it.
void QelCurveKvo::Unlock(const void* owner) {
  _locks.Drop(owner, [this] {
    if (IsBeingDestroyed()) return;
    ReleaseEquations();
    if (_optData) PurgeOnRequest();
  });
}

void QelCurveKvo::ReleaseEquations() {
  if (_optData) _optData->ReleaseEquations();
}

void QelCurveKvo::PurgeOnRequest() {
  if (!QelKvoSwitches::Get().QelKvoFeaturePurgeEquations) return;
  if (const QelKnotVector* const knots = GetKnotVector()) {
    QelPrintFixed("QelCurveKvo::Unlock(...) for ", IsA(), " ", GetTag(),
                  " : QelKnotVector::DelOptimizationData()...\n");
    QelKnotVectorInternal::DelOptimizationData(const_cast<QelKnotVector*>(knots));
  }
  _optData->ReleaseBoxes();  // the cache itself may be in use: it locks the curve while it computes
}

bool QelCurveKvo::IsLocked(int* count) const { return _locks.IsHeld(count); }

void QelCurveKvo::CheckLocked() const {
  if (!IsLocked()) QelTwxEquationError(this, "GetGlobalEquation_NotLocked", nullptr, 0);
}

// The functions stay in the cache, which empties with the last unlock. The caller must hold its
// lock for as long as it uses the pointers, and must not delete them.
void QelCurveKvo::GetEquation(int arc, const QelMathFunctionX*& x, const QelMathFunctionX*& y,
                              const QelMathFunctionX*& z) const {
  CheckLocked();
  const QelMathFunctionX* xyz[3];
  OptData().GetArcEquation(arc, xyz);
  x = xyz[0], y = xyz[1], z = xyz[2];
}

void QelCurveKvo::GetGlobalEquation(const QelMathFunctionX*& x, const QelMathFunctionX*& y,
                                    const QelMathFunctionX*& z) const {
  CheckLocked();
  const QelMathFunctionX* xyz[3];
  OptData().GetGlobalEquation(xyz);
  x = xyz[0], y = xyz[1], z = xyz[2];
}

int QelCurveKvo::CreateProjection(QelPlane* plane, QelPCurve*& result, const QelSetOfCrvParams* in,
                                  QelSetOfCrvParams* out) const {
  // GetMathCurve hands over an object that is freed here on return. A null plane, or a curve
  // without a mathematical form, counts as not handled, as does a form other than a line or
  // circle.
  const std::unique_ptr<QelMathCurve> shape(plane && HasMathCurve() ? GetMathCurve() : nullptr);
  if (!shape) return QelProjectionNotHandled;
  if (shape->IsATypeOf(QelMathLine::TypeCode)) return QelProjectLine(*this, plane, result, in, out);
  if (!shape->IsATypeOf(QelMathCircle::TypeCode)) return QelProjectionNotHandled;
  const auto& circle = static_cast<const QelMathCircle&>(*shape);
  QelMathVector u, v;
  circle.GetDirections(u, v);
  const auto [low, high] = GetLimits().GetExtremities();
  // The circle is passed as a conic: its centre, two directions scaled by the radius, and the
  // current limits turned into angles.
  return QelProjectConic(*this, circle.GetCenter(), circle.GetRadius() * u, circle.GetRadius() * v,
                         circle.ConvertParamToAngle(low), circle.ConvertParamToAngle(high), plane, result, in,
                         out);
}

// --- Boxes

void QelCurveKvo::GetBoundingBox(QelMathBox& box) const { OptData().GetGlobalBox(box); }

void QelCurveKvo::GetBox(const QelCrvLimits& limits, QelMathBox& box) const {
  // Only the box over the current limits is cached as a whole. Empty limits are kept away from it,
  // so that ComputeBox answers them with an empty box.
  if (!limits.IsEmpty() && limits == GetLimits()) return GetBoundingBox(box);
  ComputeBox(limits, box);
}

void QelCurveKvo::ComputeBox(const QelCrvLimits& limits, QelMathBox& box) const {
  box.SetEmpty();
  if (limits.IsEmpty()) return;
  // Reversed limits cover the same points.
  const QelCrvLimits ordered(limits.GetLow(), limits.GetHigh(), QelLimitsInOrder);
  const auto [low, high] = ordered.GetExtremities();
  const QelTolerance& tolerance = GetToleranceObject();
  // Ranges too short to tell from rounding are treated as one point, evaluated in the middle. With
  // low and high at 500, a scale of 1000 and a relative tolerance of 1e-12, the threshold is 2000
  // * 1e-12 = 2e-9. The rollback switch sends such ranges through the arcs instead.
  if (high - low < (std::abs(low) + tolerance.GetScale() + std::abs(high)) * tolerance.GetRelative() &&
      !QelKvoSwitches::Get().QelRollback_CurveEmptyBox) {
    QelCrvParam middle;
    middle.SetParam(0.5, ordered);
    box.AddInside(EvalPoint(middle));
    return box.Inflate(tolerance.GetLengthResolution());
  }

  // One lock spans the whole loop. ComputeArcBox locks as well, but its unlock is then not the
  // last one, which would empty the functions after each piece. Whole arcs take their cached box;
  // cut ones are computed anew.
  const QelCurveLock lock(*this);
  QelForEachArcPiece(*this, ordered, [&](int arc, double from, double to, bool isWhole) {
    QelMathBox piece;
    if (isWhole) {
      OptData().GetArcBox(arc, piece);
    } else {
      ComputeArcBox(arc, from, to, piece);
    }
    box.AddInside(piece);
  });
}

void QelCurveKvo::GetInternalMaxBoundingBox(int arc, QelMathBox& box) const { OptData().GetArcBox(arc, box); }

void QelCurveKvo::GetInternalBoundingBox(int arc, QelMathBox& box) const {
  const QelCrvLimits limits = GetLimits();
  if (const QelKnotVector* const knots = GetKnotVector())
    arc = knots->MoveArcInto(arc, limits.GetLow().GetArcNumber(), limits.GetHigh().GetArcNumber());
  if (arc < limits.GetLow().GetArcNumber() || arc > limits.GetHigh().GetArcNumber()) return box.SetEmpty();
  QelMathBox whole, ofArc;
  GetBoundingBox(whole);
  GetInternalMaxBoundingBox(arc, ofArc);
  // The box of the whole arc is cut down by the box of the trimmed curve. The result still holds
  // the part of the arc within the current limits, but can be larger than its tightest box.
  box.SetToIntersection(ofArc, whole);
}

std::shared_ptr<const QelCurveOutline> QelCurveKvo::GetOutline(const QelCrvLimits& limits) const {
  return OptData().GetOutline(limits);
}

// Bounds each coordinate separately by its range of values over the interval, since extremes can
// lie inside it. For x = t and y = t * t from -1 to 2, y runs from 0 to 4, although its end values
// are 1 and 4. The box is then widened for rounding. A missing first function gives an empty box.
void QelCurveKvo::ComputeArcBox(int arc, double low, double high, QelMathBox& box) const {
  const QelMathAttrScaleOption& scale = QelMathAttrScaleOption::OfCurves();
  const QelTolerance& tolerance = GetToleranceObject();
  const QelCurveLock lock(*this);
  const QelMathFunctionX* functions[3];
  GetEquation(arc, functions[0], functions[1], functions[2]);
  if (!functions[0]) return box.SetEmpty();
  double lows[3], highs[3];
  for (int k = 0; k < 3; ++k) {
    const QelMathInterval image =
        ComputeOptimalImageFunctionX(functions[k], {low, high}, tolerance, &scale, 0, nullptr);
    lows[k] = image.GetLow();
    highs[k] = image.GetHigh();
  }
  box.SetExtremities(lows[0], highs[0], lows[1], highs[1], lows[2], highs[2]);
  box.InflateForRounding(tolerance);
}

// Goes through GetInternalMaxLimits, so an arc outside the maximum limits is refused there. The
// current trim plays no part, which lets the cached box survive a change of limits.
void QelCurveKvo::GetArcMaxBox(int arc, QelMathBox& box) const {
  QelCrvLimits limits;
  GetInternalMaxLimits(arc, limits);
  double low, high;
  int arcLow, arcHigh;
  limits.GetLocalExtremities(low, high, arcLow, arcHigh);
  ComputeArcBox(arc, low, high, box);
}

// --- Copies and motions

void QelCurveKvo::CopyDefinition(const QelCurveKvo&, QelCloneManager&) { RefuseOperation("Clone"); }

void QelCurveKvo::MoveDefinition(const QelMathTransformation&, const QelScaledParams&) {
  RefuseOperation("Move3D");
}

bool QelCurveKvo::CopyFrom(const QelKvoObject& source, QelCloneManager& manager) {
  CopyDefinition(static_cast<const QelCurveKvo&>(source), manager);
  return true;
}

// An identity returns before anything is touched, so the curve isn't reported as changed. The
// definition moves before users are told, because they may ask for the new shape at once.
void QelCurveKvo::Move3D(QelTransfoManager& manager) {
  const QelMathTransformation* const motion = manager.GetMathTransformation();
  if (!motion) RefuseOperation("Move3D");
  if (manager.IsIdentity()) return;
  const QelScaledParams params(manager);
  MoveDefinition(*motion, params);
  params.Record(manager, GetInterface());
  // Must stand before DefinitionHasChanged, so that its scope covers the reset of the periodicity
  // information in IsModified.
  const QelKvoPeriodicityKeeper keeper(GetInterface());
  DefinitionHasChanged();
}

QelGeometry* QelCurveKvo::CloneAndMove3D(QelTransfoManager& manager) const {
  if (!manager.GetMathTransformation()) RefuseOperation("CloneAndMove3D");
  return QelCurveBaseKvo::CloneAndMove3D(manager);
}

QelGeometry* QelCurveKvo::CreateLinearTransfoCopy(QelTransfoManager& manager) const {
  const QelMathTransformation* const motion = manager.GetMathTransformation();
  // The image follows this curve, which has to stay where it is.
  if (!motion || manager.MovesItself(GetOwnCurve())) RefuseOperation("CloneAndMove3D");
  QelGeoFactory* const factory = manager.GetFactory();
  // Without a factory, or when the curve can't be brought into it, the answer is QelNoObject() and
  // no definition is allocated.
  auto* const curve = static_cast<QelCurve*>(
      factory ? QelBringIntoFactory(*this, factory, manager.GetSoftwareConfiguration()) : nullptr);
  if (!curve) return QelNoObject();
  return QelCreatorOf(factory).CreateProcCurve(new QelProcLinearTransfoDef(curve, *motion));
}

// --- Changes

void QelCurveKvo::DefinitionHasChanged() {
  if (!IsInserted()) return DropCaches();
  IsModified();
  QelKvoCleanerRun(GetInterface(), GetCleanerRule());
}

void QelCurveKvo::ReportChangeUnderLock() const {
  // The setting is read once, on the first call; altering the environment later has no effect.
  static const int mode =
      QelKvoDebugAvailable() ? QelMathDebug::_integerGetEnv("QelKvoIsModifiedCheckLockedEquations") : 0;
  static int changes = 0;
  if (mode == 0)
    return qelkvoerrordebugoneshotormore(changes, "a curve was changed while its equations were locked");
  QelTwxEquationError(this, "IsModified_LockedSurface", nullptr, 0);
}

void QelCurveKvo::IsModified() {
  // The lock is only tested to report the change, and this method doesn't release it. Whoever
  // holds it may still be using functions of the old shape.
  if (IsLocked()) ReportChangeUnderLock();
  QelKvoPeriodicityInfo info;
  if (QelKvoPeriodicityManager_GetInfo(info)) QelKvoPeriodicityManager_SetInfo({});
  QelCurveBaseKvo::IsModified();
}

void QelCurveKvo::IsTrimmed(unsigned char mode) {
  const QelCrvParamReference* const params = GetParamReference();
  // A curve without a reference is treated like one with several arcs, so its outline goes too.
  if (_optData && !(params && params->IsMonoArc())) _optData->ReleaseOutline();  // arcs can have new numbers
  // The cache is kept if it can follow the new arc range, which spares computing the boxes again.
  // If not, it is discarded whole.
  if (_optData && !_optData->UpdateArcRange()) _optData.reset();
  QelCurveBaseKvo::IsTrimmed(mode);
}

// Functions that are in use live on, given to the object base.
void QelCurveKvo::DropCaches() {
  if (_optData) _optData->ReleaseEquations();
  _optData.reset();
}

void QelCurveKvo::DestroyOptData() {
  if (IsLocked()) QelKvonull();
  DropCaches();
}

bool QelCurveKvo::IsOptData() const { return _optData != nullptr; }

void QelCurveKvo::Clear() {
  DropCaches();
  QelCurveBaseKvo::Clear();
}

// --- Comparison and checks

void QelCurveKvo::CompareGeometry(const QelGeometryKvo* other, QelCompareContext& context,
                                  QelCompareResult& result) const {
  // The cast relies on MustCompareMembers, which must answer false for null and for objects of
  // another class.
  if (MustCompareMembers(*this, other, result))
    CompareDefinition(static_cast<const QelCurveKvo&>(*other), context, result);
}

void QelCurveKvo::CheckUp(QelTwx_CHECKUP* report) {
  if (!report) return QelKvonull();
  // Classes add their checks in CheckDefinition, behind this test, so that one check-up doesn't
  // run them twice.
  if (EnterCheckPass(report)) CheckDefinition(*report);
}

void QelCurveKvo::CheckDefinition(QelTwx_CHECKUP& report) {
  const QelKnotVector* const knots = GetKnotVector();
  // A closed curve is expected to have a knot vector that isn't periodic; a curve without knots
  // passes.
  if (knots && knots->IsPeriodic()) report.Offense(QelKvoInconsistent, this, "Periodicity", "NotAllowed");
}

void QelCurveKvo::CleanerCheckRule600(QelIKvoObject* object) {
  if (!object || !QelKvoCleanerIsActive(1)) return;
  // A result above zero marks the object as failing the rule; zero or less marks it as passing.
  QelKvoCheckBehavior::SetKvoCleanerRuleStatusKO(object, 600, QelKvoCleanerRun(object, 600) > 0);
}
