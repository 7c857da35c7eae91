/*
 * Gives curves in the parameter plane of a surface what they have in common, whatever u(t) and
 * v(t) are. Points, derivatives, equations and boxes in space come from putting u and v into the
 * support surface; the way back goes from the point to its surface parameters and from there to
 * the curve. Equations and parameter boxes are kept in a manager made on first use, and the
 * equations need a lock while they are read. Without a support, many questions get an empty answer
 * instead of an error. Limits asked of the curve reach the surface as a parameter box.
 */
#include "library/CurveKvo.m/PCurves/QelPCurveKvo.h"

#include <algorithm>
#include <cmath>
#include <limits>
#include <utility>

#include "library/CurveKvo.m/PCurves/QelKnotCut.h"
#include "library/CurveKvo.m/PCurves/QelPCurveEquationsManager.h"
#include "library/Shared.m/Comparison/QelSameData.h"
#include "library/Shared.m/Creation/QelCreationChecks.h"
#include "library/SurfaceKvo.m/Surfaces/QelBorderLines.h"
#include "library/SurfaceKvo.m/Surfaces/QelSurfaceKvo.h"
#include "platform/framework/QelGeometricObjectsErrors.h"
#include "platform/framework/QelKvoMutex.h"
#include "platform/framework/QelKvoOutput.h"
#include "platform/framework/QelReport.h"
#include "platform/framework/QelString.h"
#include "platform/framework/QelUnsetArray.h"
#include "platform/functions/QelMathFunctionX.h"
#include "platform/functions/QelMathFunctionXY.h"
#include "platform/functions/QelMathPassages.h"
#include "platform/functions/QelMathSolverX.h"
#include "platform/interfaces/QelExactUVBox.h"
#include "platform/interfaces/QelGeometryCodes.h"
#include "platform/interfaces/QelKvoSharpnessData.h"
#include "platform/interfaces/QelPCurve.h"
#include "platform/interfaces/QelPlane.h"
#include "platform/mathematics/QelMathAttr.h"
#include "platform/mathematics/QelMathBox.h"
#include "platform/mathematics/QelMathOBB2D.h"
#include "platform/mathematics/QelMathTurns.h"
#include "platform/mathematics/QelTolerance.h"
#include "platform/objects/QelArcPieces.h"
#include "platform/objects/QelComputeUVTolerance.h"
#include "platform/objects/QelCrvEvalCommand.h"
#include "platform/objects/QelKnotVector.h"
#include "platform/objects/QelKvoCleaner.h"
#include "platform/objects/QelKvoLinkList.h"
#include "platform/objects/QelKvoPeriodicityManager.h"
#include "platform/objects/QelKvoQueryManager.h"
#include "platform/objects/QelProjectPointOnCurve.h"
#include "platform/objects/QelTwx_CHECKUP.h"

QelPCurveKvo::QelPCurveKvo(QelKvoContainer* container) : QelCurveKvo(container) {}

QelPCurveKvo::~QelPCurveKvo() = default;

// --- Support

QelSurface* QelPCurveKvo::CheckSurfacePointer(QelSurface* support) {
  QelSurface* const own = QelOwnInterface(support);
  QelCheckPointer(GetImplKvo(own), "Surface pointer");
  return own;
}

void QelPCurveKvo::SubscribeToSupport(QelSurface* support) { _support.Set(support, QelKvoSubscription); }

void QelPCurveKvo::SetSupport(QelSurface* support) {
  QelSurface* const own = CheckSurfacePointer(support);
  // Setting the same surface again changes nothing and tells nobody, but the cleaner runs in both
  // cases. The new support is subscribed to before IsModified, so what reacts to the change
  // already finds it in place.
  if (own != GetSupport()) {
    SubscribeToSupport(own);
    const QelKvoPeriodicityKeeper keeper(GetInterface());
    IsModified();
  }
  QelKvoCleanerRun(GetInterface(), 511);
}

const QelSurfaceKvo& QelPCurveKvo::Surface() const {
  return QelImplOf<const QelSurfaceKvo>(GetSupport(), "Surface pointer");
}

// For questions that have an answer without a support: a missing one is reported and given back as
// null, and the callers turn it into an empty box, false or no solution.
const QelSurfaceKvo* QelPCurveKvo::FindSurface() const {
  const auto* const surface = static_cast<const QelSurfaceKvo*>(GetImplKvo(GetSupport()));
  if (!surface) QelKvonull();
  return surface;
}

// Asks the geometric representation and not the support itself, so a surface that merely stands
// for a plane counts too.
bool QelPCurveKvo::IsOnPlane() const {
  const QelSurfaceKvo* const surface = FindSurface();
  const QelSurface* const shape = surface ? surface->GetGeometricRep() : nullptr;
  return shape && shape->IsATypeOf(QelPlane::TypeCode);
}

// Measured in space. On a cylinder with period 2 pi the ends (0, 1) and (2 pi, 1) lie far apart in
// the parameter plane and yet are one point.
bool QelPCurveKvo::DoEndsMeet() const {
  if (!FindSurface()) return false;
  const QelCrvLimits limits = GetMaxLimits();
  QelMathVector start, end;
  EvalOrders(limits.GetLow(), 0, &start);
  EvalOrders(limits.GetHigh(), 0, &end);
  return (end - start).Norm() < GetResolution(QelResolutionLength);
}

// --- Limits and parameters

void QelPCurveKvo::AddBorders(const QelMathInterval& range, std::vector<double>& borders) const {
  // The base class adds its own borders first; added to them are the parameters at which the curve
  // crosses a border line of the surface. A family of lines is across[0] * u + across[1] * v =
  // level, so the search runs on one function of t.
  QelCurveKvo::AddBorders(range, borders);
  const QelSurfaceKvo* const surface = FindSurface();
  std::vector<QelBorderLines> lines;
  if (surface) surface->AddBorderLines(lines);
  if (lines.empty()) return;
  const QelCrvParamReference* const reference = GetParamReference();
  const QelCurveLock lock(*this);
  std::vector<double> places;
  const QelCrvLimits limits(range.GetLow(), range.GetHigh(), reference);
  QelForEachArcPiece(*this, limits, [&](int arc, double low, double high, bool) {
    const QelMathFunctionX* uv[2];
    GetEquationUV(arc, uv[0], uv[1]);
    if (!uv[0] || !uv[1]) return;  // reported
    places.clear();
    for (const QelBorderLines& family : lines) {
      const double across[] = {family.across[0], family.across[1]};
      // True for (1, 0) and (0, 1), where u or v itself is the height and no combination has to be
      // built. For (1, 1) the product is 1, and the sum u + v is made.
      const bool isAxis = across[0] * across[1] == 0 && across[0] + across[1] == 1;
      const std::unique_ptr<const QelMathFunctionX> sum(
          isAxis ? nullptr : QelMathFunctionX::CreateCombination(2, uv, across));
      const QelMathFunctionX& height = sum ? *sum : *uv[across[0] == 1 ? 0 : 1];
      QelMathAddPassages(height, {low, high}, family.levels, family.period, places);
    }
    // Places are local to the arc while borders are global: on an arc that starts at 5, a place of
    // 0.25 becomes 5.25.
    const double start = QelCrvParam(0, arc, reference).GetParam();
    for (const double place : places) borders.push_back(start + place);
  });
}

// --- Evaluation in the parameter plane

void QelPCurveKvo::EvalUV(const QelCrvParam& param, const QelCrvEvalCommand& command, QelSurParam* point,
                          QelMathVector2D* d1, QelMathVector2D* d2, QelMathVector2D* d3) const {
  QelUnsetArray<QelMathVector2D, 4> uv;
  EvalOrdersUV(param, command.GetHighestOrder(), uv);
  if (command & QelCrvEvalCommand::EvalPoint && point)
    point->SetParam(uv[0].GetX(), uv[0].GetY(), Surface().GetParamReference());
  if (command & QelCrvEvalCommand::EvalFirstDerivative && d1) *d1 = uv[1];
  if (command & QelCrvEvalCommand::EvalSecondDerivative && d2) *d2 = uv[2];
  if (command & QelCrvEvalCommand::EvalThirdDerivative && d3) *d3 = uv[3];
}

QelSurParam QelPCurveKvo::EvalPointUV(const QelCrvParam& param) const {
  QelSurParam point;
  EvalUV(param, QelCrvEvalCommand::EvalPoint, &point);
  return point;
}

// --- Evaluation in space

namespace {

// The derivatives of S(u(t), v(t)) up to an order, by the chain rule.
void Compose(const QelMathVector2D* uv, const QelMathVector* S, int order, QelMathVector* out) {
  // S holds the surface's point, then the derivatives by u, v, then uu, uv, vv, then uuu, uuv,
  // uvv, vvv. out[0] is left to the caller. For S = u * v with u = t and v = t^2 at t = 1, the
  // values u1 = 1, v1 = 2, u2 = 0 and v2 = 2 give out[2] = 2 + 4 = 6 and out[3] = 3 * 2 = 6, as
  // t^3 has.
  const double u1 = uv[1].GetX(), v1 = uv[1].GetY();
  out[1] = u1 * S[1] + v1 * S[2];
  if (order < 2) return;
  const double u2 = uv[2].GetX(), v2 = uv[2].GetY();
  out[2] = u2 * S[1] + v2 * S[2] + u1 * u1 * S[3] + 2 * u1 * v1 * S[4] + v1 * v1 * S[5];
  if (order < 3) return;
  const double u3 = uv[3].GetX(), v3 = uv[3].GetY();
  out[3] = u3 * S[1] + v3 * S[2] + 3 * (u1 * u2 * S[3] + (u2 * v1 + u1 * v2) * S[4] + v1 * v2 * S[5]) +
           u1 * u1 * u1 * S[6] + 3 * u1 * u1 * v1 * S[7] + 3 * u1 * v1 * v1 * S[8] + v1 * v1 * v1 * S[9];
}

}  // namespace

void QelPCurveKvo::EvalOrders(const QelCrvParam& param, int order, QelMathVector* out) const {
  QelUnsetArray<QelMathVector2D, 4> uv;
  EvalOrdersUV(param, order, uv);
  const QelSurfaceKvo& surface = Surface();
  const QelSurParam place(uv[0].GetX(), uv[0].GetY(), surface.GetParamReference());
  // Order 0 must leave here: uv[1] isn't set then, and Compose reads it at once.
  if (order == 0) return surface.EvalOrders(place, 0, out);
  QelUnsetArray<QelMathVector, QelSurfaceKvo::NumberOfOrders(3)> S;
  surface.EvalOrders(place, order, S);
  out[0] = S[0];
  Compose(uv, S, order, out);
}

// --- Equations

QelPCurveEquationsManager& QelPCurveKvo::Equations() const {
  // The manager is made on first use by const methods, maybe from several threads, so the test and
  // the creation share one guard.
  const QelKvoMutexGuard guard(QelKvoGlobalMutex());
  if (!_equations) _equations = std::make_unique<QelPCurveEquationsManager>(const_cast<QelPCurveKvo&>(*this));
  return *_equations;
}

void QelPCurveKvo::Lock(const void* owner) {
  // The support is locked first and unlocked last, because the equations in space are built from
  // the functions of the surface.
  _support.Lock();
  QelCurveKvo::Lock(owner);
}

void QelPCurveKvo::Unlock(const void* owner) {
  QelCurveKvo::Unlock(owner);
  _support.Unlock();
}

void QelPCurveKvo::ReleaseEquations() {
  QelCurveKvo::ReleaseEquations();
  if (_equations) _equations->ReleaseEquations();
}

void QelPCurveKvo::GetEquationUV(int arc, const QelMathFunctionX*& u, const QelMathFunctionX*& v) const {
  // Without a lock nothing keeps the functions from being released while the caller uses them.
  if (!IsLocked()) QelTwxEquationError(this, "GetEquationUV_NotLocked", nullptr, 0);
  const QelMathFunctionX* uv[2];
  Equations().GetArcEquation(arc, uv);
  u = uv[0], v = uv[1];
}

void QelPCurveKvo::GetGlobalEquationUV(const QelMathFunctionX*& u, const QelMathFunctionX*& v) const {
  if (!IsLocked()) QelTwxEquationError(this, "GetGlobalEquationUV_NotLocked", nullptr, 0);
  const QelMathFunctionX* uv[2];
  Equations().GetGlobalEquation(uv);
  u = uv[0], v = uv[1];
}

// Puts u(t) and v(t) into the three coordinate functions of the surface. These are the global
// ones, because an arc of the curve can run across several patches. When either side has no
// functions, the equation stays empty.
QelCurveEquation QelPCurveKvo::GetArcEquation(int arc) const {
  const QelMathFunctionX *u, *v;
  GetEquationUV(arc, u, v);
  const QelMathFunctionXY* xyz[3];
  Surface().GetGlobalEquation(xyz[0], xyz[1], xyz[2]);
  if (!u || !xyz[0]) return {};  // reported
  const auto make = [&](int k) {
    return std::unique_ptr<QelMathFunctionX>(xyz[k]->CreateCompositionX(u, v));
  };
  return {make(0), make(1), make(2)};
}

// --- Boxes in the parameter plane

void QelPCurveKvo::GetBoundingBoxUV(const QelCrvLimits& limits, QelSurLimits& box) const {
  box = QelSurLimits();
  if (!FindSurface()) return;
  // The box for the current limits is kept by the manager, other limits are worked out afresh. The
  // manager fills its box through ComputeBoxUV and not through here, otherwise the call would come
  // back to itself.
  if (!limits.IsEmpty() && limits == GetLimits()) return Equations().GetGlobalBox(box);
  ComputeBoxUV(limits, box);
}

void QelPCurveKvo::ComputeBoxUV(const QelCrvLimits& limits, QelSurLimits& box) const {
  box = QelSurLimits();
  QelForEachArcPiece(*this, limits, [&](int arc, double low, double high, bool isWhole) {
    QelSurLimits piece;
    if (isWhole) {
      Equations().GetArcBox(arc, piece);
    } else {
      ComputeUVBox(arc, low, high, piece);
    }
    box.AddInside(piece);
  });
}

void QelPCurveKvo::GetInternalMaxBoundingBoxUV(int arc, QelSurLimits& box) const {
  QelCrvLimits limits;
  GetInternalMaxLimits(arc, limits);
  GetBoundingBoxUV(limits, box);
}

void QelPCurveKvo::GetInternalBoundingBoxUV(int arc, QelSurLimits& box) const {
  const QelCrvLimits limits = GetLimits();
  box = QelSurLimits();
  if (const QelKnotVector* const knots = GetKnotVector())
    arc = knots->MoveArcInto(arc, limits.GetLow().GetArcNumber(), limits.GetHigh().GetArcNumber());
  if (arc < limits.GetLow().GetArcNumber() || arc > limits.GetHigh().GetArcNumber()) return;
  QelSurLimits whole;
  GetBoundingBoxUV(limits, whole);
  GetInternalMaxBoundingBoxUV(arc, box);
  // The arc's box covers its full extent, and what sticks out of the box of the trimmed curve is
  // taken off. The result can be wider than the trimmed arc, but holds it.
  box.SetToIntersection(whole);
}

void QelPCurveKvo::ComputeUVBox(int arc, double low, double high, QelSurLimits& box) const {
  const QelMathAttrScaleOption& scale = QelMathAttrScaleOption::OfCurves();
  const QelTolerance& tolerance = GetToleranceObject();
  const double relative = tolerance.GetRelative();
  const QelSurfaceKvo& surface = Surface();
  const QelCurveLock lock(*this);
  const QelMathFunctionX *u, *v;
  GetEquationUV(arc, u, v);
  box = QelSurLimits();
  if (!u) return;

  const QelSurLimits limits = surface.GetMaxLimits();
  const auto findRange = [&](const QelMathFunctionX& function, const QelMathInterval& whole,
                             bool isPeriodic) {
    const QelMathInterval image =
        ComputeOptimalImageFunctionX(&function, {low, high}, tolerance,
                                     QelTolerance_IsScaleNeeded(tolerance) ? &scale : nullptr, 0, nullptr);
    // The widening goes with the size of the number: with a relative tolerance of 1e-10 an image
    // from 100 to 200 grows by 1e-8 below and 2e-8 above.
    double start = image.GetLow() - relative * std::abs(image.GetLow());
    double end = image.GetHigh() + relative * std::abs(image.GetHigh());
    // A whole turn must not reach over the seam because of rounding.
    const double margin = 10 * relative * (std::abs(start) + tolerance.GetScale() + std::abs(end));
    // An overstep below the margin counts as rounding and is put on the limit. A larger one is
    // real: the curve runs over the seam, and FindParts later splits the range there.
    if (isPeriodic && start < whole.GetLow() && whole.GetLow() - start < margin) start = whole.GetLow();
    if (isPeriodic && end > whole.GetHigh() && end - whole.GetHigh() < margin) end = whole.GetHigh();
    // An image that lies wholly within the margin beside the seam has one end moved past the
    // other; the maximum keeps the interval from turning inside out.
    return QelMathInterval(start, std::max(start, end));
  };
  const QelMathInterval rangeU = findRange(*u, limits.GetRangeU(), surface.IsPeriodicU());
  const QelMathInterval rangeV = findRange(*v, limits.GetRangeV(), surface.IsPeriodicV());
  box.SetExtremities(rangeU.GetLow(), rangeV.GetLow(), rangeU.GetHigh(), rangeV.GetHigh(),
                     surface.GetParamReference());
}

// --- Boxes in space

namespace {

// The parts of a surface in which a range lies; a periodic one can reach over the seam. Answers their number.
// A range that leaves the limits by rounding is only computed too wide. By more, the curve does leave them,
// and lies where the surface would go on.
int FindParts(const QelMathInterval& range, const QelMathInterval& limits, double relative, bool isPeriodic,
              QelMathInterval (&parts)[2]) {
  const auto keepInside = [&](double x) { return std::max(limits.GetLow(), std::min(x, limits.GetHigh())); };
  if (!isPeriodic) {
    // The ends can differ by many digits: each has a margin of its own.
    const auto keep = [&](double x) {
      // With a limit of 100 and a relative tolerance of 1e-10 the margin is 1e-7: an end at 100 +
      // 1e-8 is put back on 100, one at 100 + 1e-6 stays outside.
      const double inside = keepInside(x);
      return std::abs(x - inside) > 10 * relative * std::abs(inside) ? x : inside;
    };
    parts[0] = {keep(range.GetLow()), keep(range.GetHigh())};
    return 1;
  }
  const QelMathTurns turns(limits);
  if (turns.IsWholeTurn(range)) {
    parts[0] = limits;
    return 1;
  }
  int count = 0;
  // Of a range shorter than a turn at most two parts lie within the limits. With a period from 0
  // to 2 pi, 6 to 7 gives 6 to 2 pi and 0 to about 0.72.
  turns.ForEachCommon(limits, range, [&](const QelMathInterval& part) {
    if (count < 2) parts[count++] = part;
  });
  if (count == 0) {  // a single value that lies beside the seam by rounding
    const double middle = 0.5 * (limits.GetLow() + limits.GetHigh());
    const double place = keepInside(turns.MoveNear(middle, range.GetLow()));
    parts[count++] = {place, place};
  }
  return count;
}

}  // namespace

void QelPCurveKvo::GetBoundingBox(QelMathBox& box) const {
  FindSurface() ? QelCurveKvo::GetBoundingBox(box) : box.SetEmpty();
}

void QelPCurveKvo::GetBox(const QelCrvLimits& limits, QelMathBox& box) const {
  FindSurface() ? QelCurveKvo::GetBox(limits, box) : box.SetEmpty();
}

void QelPCurveKvo::ComputeArcBox(int arc, double low, double high, QelMathBox& box) const {
  // On a plane the functions are as simple as in the parameter plane, and their box is tight.
  if (IsOnPlane()) return QelCurveKvo::ComputeArcBox(arc, low, high, box);
  const QelSurfaceKvo& surface = Surface();
  const QelSurLimits limits = surface.GetMaxLimits();
  QelSurLimits ofCurve;
  // The arc's rectangle in the parameter plane is handed to the surface, whose box over it holds
  // the curve but is usually larger. A rectangle that reaches over the seam in both directions
  // becomes four.
  ComputeUVBox(arc, low, high, ofCurve);
  box.SetEmpty();
  if (ofCurve.IsEmpty()) return;
  QelMathInterval partsU[2], partsV[2];
  const double relative = GetToleranceObject().GetRelative();
  const int countU =
      FindParts(ofCurve.GetRangeU(), limits.GetRangeU(), relative, surface.IsPeriodicU(), partsU);
  const int countV =
      FindParts(ofCurve.GetRangeV(), limits.GetRangeV(), relative, surface.IsPeriodicV(), partsV);
  for (int i = 0; i < countU; ++i) {
    for (int j = 0; j < countV; ++j) {
      if (partsU[i].IsEmpty() || partsV[j].IsEmpty()) continue;
      QelMathBox ofPart;
      surface.GetBox({partsU[i].GetLow(), partsV[j].GetLow(), partsU[i].GetHigh(), partsV[j].GetHigh(),
                      surface.GetParamReference()},
                     ofPart);
      box.AddInside(ofPart);
    }
  }
  box.Inflate(GetToleranceObject().GetTinyLength());
}

bool QelPCurveKvo::IsAdvancedBoundingBoxTypeAvailable(QelMathAdvancedBoxTypeEnum type) const {
  return type == QelMathOBB2DType || QelCurveKvo::IsAdvancedBoundingBoxTypeAvailable(type);
}

int QelPCurveKvo::GetAdvancedBox(const QelCrvLimits& limits, QelMathAdvancedBox& box) const {
  if (box.GetType() != QelMathOBB2DType) return QelCurveKvo::GetAdvancedBox(limits, box);
  if (limits.IsEmpty()) return 0;
  const QelMathAttrScaleOption& scale = QelMathAttrScaleOption::OfCurves();
  const QelTolerance& tolerance = GetToleranceObject();
  // Along the chord, or on a closed piece towards its middle.
  QelMathVector2D start, end;
  EvalOrdersUV(limits.GetLow(), 0, &start);
  EvalOrdersUV(limits.GetHigh(), 0, &end);
  if ((end - start).SquareNorm() <= tolerance.GetSquareLengthResolution()) {
    QelCrvParam middle;
    middle.SetParam(0.5, limits);
    EvalOrdersUV(middle, 0, &end);
  }
  QelMathVector2D axes[2] = {end - start, {}};
  axes[0].Normalize();
  axes[1] = {-axes[0].GetY(), axes[0].GetX()};

  const QelCurveLock lock(*this);
  QelMathInterval extents[2];
  bool hasFailed = false;
  QelForEachArcPiece(*this, limits, [&](int arc, double low, double high, bool) {
    const QelMathFunctionX* uv[2];
    GetEquationUV(arc, uv[0], uv[1]);
    for (int k = 0; k < 2; ++k) {
      const double coefficients[2] = {axes[k].GetX(), axes[k].GetY()};
      // The combination is the coordinate of the curve along axis k, so its image over the pieces
      // is the extent of the box in that direction.
      const std::unique_ptr<QelMathFunctionX> along(QelMathFunctionX::CreateCombination(2, uv, coefficients));
      hasFailed |= !along;
      if (along)
        extents[k].AddInside(
            ComputeOptimalImageFunctionX(along.get(), {low, high}, tolerance, &scale, 0, nullptr));
    }
  });
  // The extents would be too small without the failed part, so no box is set.
  if (hasFailed) return -1;
  double half[2];
  QelMathVector2D centre;
  for (int k = 0; k < 2; ++k) {
    half[k] = 0.5 * extents[k].GetLength();
    centre += 0.5 * (extents[k].GetLow() + extents[k].GetHigh()) * axes[k];
  }
  static_cast<QelMathOBB2D&>(box).Set(axes[0], axes[1], half, QelMathPoint2D() + centre);
  return 0;
}

// --- Parameters of points

QelSolutionDiagnostic QelPCurveKvo::GetParamUV(const QelSurParam&, QelCrvParam&) const {
  // A general p-curve has no way to invert its functions; classes that have one bring their own
  // version, on which LocateUV and FindParam depend.
  QelGeometricObjectsInternalError(QelErrorNotPossible)
      .SetParameters(1, "QelPCurve::GetParam")
      .Throw("QelPCurveKvo", __LINE__);
}

QelSolutionDiagnostic QelPCurveKvo::LocateUV(const QelSurParam& point, QelCrvParam& param,
                                             double& distance) const {
  // Infinity stands until a parameter is found, so that a failed search can't count as the nearest
  // in FindParam. The distance is taken in the parameter plane, between the point asked for and
  // the curve's point at the result.
  distance = std::numeric_limits<double>::infinity();
  const QelSolutionDiagnostic found = GetParamUV(point, param);
  if (found == QelSolutionNone || found == QelSolutionSingular) return found;
  const auto [u, v] = point.GetParams();
  QelMathVector2D place;
  EvalOrdersUV(param, 0, &place);
  distance = (place - QelMathVector2D(u, v)).Norm();
  return found;
}

QelSolutionDiagnostic QelPCurveKvo::GetParam(const QelMathPoint& point, QelCrvParam& param) const {
  return FindParam(point, nullptr, param);
}

QelSolutionDiagnostic QelPCurveKvo::GetParam(const QelMathPoint& point, QelCrvParam& param,
                                             const QelCrvLimits& limits) const {
  return FindParam(point, &limits, param);
}

namespace {

// The images of a place under whole turns count 0, 1, -1, 2, -2 and so on.
int GetTurnOfImage(int image) { return image % 2 == 1 ? (image + 1) / 2 : -image / 2; }

// As many as a curve with these ends can reach, and the neighbours in any case.
int CountImages(double place, double start, double end, double period) {
  constexpr double kMostTurns = 1000;
  if (period == 0) return 1;
  // Turns are counted from the farther end of the curve. With a period of 2 pi, a place at 1 and
  // ends at 0 and 14, the farthest is 13, or 2.07 turns, so three turns each way make 7 images.
  // The clamp stops at 1000 turns, which is 2001 images.
  const double farthest = std::max(std::abs(start - place), std::abs(end - place));
  return 1 + 2 * static_cast<int>(std::clamp(std::ceil(farthest / period), 1.0, kMostTurns));
}

// Next to a tip the whole circle through a place is as good as a point, and u means nothing.
bool IsNextToTip(const QelSurfaceKvo& surface, const QelSurParam& place, double periodU) {
  if (periodU == 0) return false;
  QelMathVector du, dv;
  surface.EvalFirstDeriv(place, du, dv);
  // With a constant speed in u, the left side is the length of the circle through the place. It is
  // compared with a circle whose radius is the length resolution.
  return periodU * du.Norm() < Qel2PI * surface.GetResolution(QelResolutionLength);
}

}  // namespace

QelSolutionDiagnostic QelPCurveKvo::FindParamInSpace(const QelMathPoint& point, const QelCrvLimits& range,
                                                     QelCrvParam& param) const {
  QelCrvParam nearest;
  double distance;
  // Searches by distance in space, for places where the surface parameters don't settle the point
  // on the curve. An answer other than 1 from the projection counts as no solution.
  if (QelProjectPointOnCurve(point, GetOwnCurve(), range, 0, nearest, distance) != 1) return QelSolutionNone;
  const auto [low, high] = range.GetExtremities();
  const double value = nearest.GetParam(), margin = GetToleranceObject().Margin(low, high);
  const bool isAtEnd = std::min(std::abs(value - low), std::abs(value - high)) <= margin;
  // Where the end is nearest, the point can't lie behind it.
  const QelMathVector tangent = EvalFirstDeriv(nearest);
  // The part of the offset along the tangent, still multiplied by the tangent's length. The test
  // multiplies the resolution by the same length, so the speed of the parameter drops out.
  const double ahead = std::abs(tangent * (point - EvalPoint(nearest)));
  if (isAtEnd && ahead > GetResolution(QelResolutionLength) * tangent.Norm()) return QelSolutionNone;
  param = nearest;
  return QelSolutionOne;
}

QelSolutionDiagnostic QelPCurveKvo::FindParam(const QelMathPoint& point, const QelCrvLimits* limits,
                                              QelCrvParam& param) const {
  if (!FindSurface()) return QelSolutionNone;
  const QelSurfaceKvo& surface = Surface();
  const QelSurLimits limitsOfSurface = surface.GetMaxLimits();
  QelSurParam place;
  const QelSolutionDiagnostic onSurface =
      IsOnPlane() ? surface.GetParam(point, place) : surface.GetParam(point, place, limitsOfSurface);
  if (onSurface == QelSolutionNone) return QelSolutionNone;
  // A period of 0 makes CountImages answer 1 and the shift by turns vanish, so that direction is
  // tried just once.
  const double periodU = surface.IsPeriodicU() ? limitsOfSurface.GetRangeU().GetLength() : 0;
  // Where one of the parameters means nothing.
  if (onSurface == QelSolutionSingular || IsNextToTip(surface, place, periodU))
    return FindParamInSpace(point, limits ? *limits : GetMaxLimits(), param);

  // A place on the seam has a second parameter, and the curve can run over the seam, a thread many times: the
  // parameter whose point lies nearest to where it comes from is the right one.
  const auto [u, v] = place.GetParams();
  const double periodV = surface.IsPeriodicV() ? limitsOfSurface.GetRangeV().GetLength() : 0;
  QelMathVector2D start, end;
  if (periodU != 0 || periodV != 0) {
    const QelCrvLimits whole = GetMaxLimits();
    EvalOrdersUV(whole.GetLow(), 0, &start);
    EvalOrdersUV(whole.GetHigh(), 0, &end);
  }
  const int countU = CountImages(u, start[0], end[0], periodU);
  const int countV = CountImages(v, start[1], end[1], periodV);
  QelSolutionDiagnostic best = QelSolutionNone;
  QelCrvParam bestParam;
  // nearest covers the images tried, also those that the limits refuse; nearestWithin covers the
  // ones that remain. The comparison after the loop needs both.
  double nearest = std::numeric_limits<double>::infinity(), nearestWithin = nearest;
  for (int i = 0; i < countU; ++i) {
    for (int j = 0; j < countV; ++j) {
      // On a thread with v = u and a period of 2 pi in u, the point given as u = 1, v = 1 + 2 pi
      // is met by the image with one turn added; the image without it lies off the curve.
      const double fromU = u + GetTurnOfImage(i) * periodU, fromV = v + GetTurnOfImage(j) * periodV;
      QelCrvParam candidate;
      double distance;
      QelSolutionDiagnostic found =
          LocateUV({fromU, fromV, surface.GetParamReference()}, candidate, distance);
      nearest = std::min(nearest, distance);
      // Singular is kept as an answer just until some image gives a proper parameter.
      if (found == QelSolutionSingular && best == QelSolutionNone) best = found;
      if (found == QelSolutionNone || found == QelSolutionSingular) continue;
      if (limits)
        found = KeepWithinLimits(found, candidate, GetParamMargin(point, candidate), *limits, candidate);
      // Of equal distances the earlier image wins. The negated comparison also refuses a distance
      // that isn't a number.
      if (found == QelSolutionNone || !(distance < nearestWithin)) continue;
      nearestWithin = distance;
      best = found;
      bestParam = candidate;
    }
  }
  if (best == QelSolutionNone || best == QelSolutionSingular) return best;
  // When the curve runs nearer to the point beyond the limits, what lies within them is another place.
  if (nearestWithin > nearest + GetToleranceObject().Margin(u, v)) return QelSolutionNone;
  param = bestParam;
  return best;
}

// --- Shape

QelCurve* QelPCurveKvo::GetCurve() const {
  QelPrintFixed("Warning: QelPCurveKvo::GetCurve ne retourne pas une courbe 3D.\n");
  return GetOwnCurve();
}

QelCurve* QelPCurveKvo::CreateEquivalentCurve(QelGeoFactory*, const QelSetOfCrvParams*,
                                              QelSetOfCrvParams*) const {
  return nullptr;
}

// --- Changes

void QelPCurveKvo::DropCaches() {
  if (_equations) _equations->ReleaseEquations();
  _equations.reset();
  QelCurveKvo::DropCaches();
}

void QelPCurveKvo::IsTrimmed(unsigned char mode) {
  // Arc boxes cover the arcs in full and survive a trim. The manager is thrown away just when it
  // can't take over the new range of arcs.
  if (_equations && !_equations->UpdateArcRange()) _equations.reset();
  QelCurveKvo::IsTrimmed(mode);
}

void QelPCurveKvo::Clear() {
  QelCurveKvo::Clear();
  _support.Clear();
  if (_sharpness) _sharpness->DeleteForBoundedKvoObject(this);
  // The field is emptied before the object is deleted, so that nothing reached by its destructor
  // finds a dangling pointer here.
  delete std::exchange(_sharpness, nullptr);
}

void QelPCurveKvo::LinkSharpnessDataAsBounded(QelKvoSharpnessData* data) {
  QelKvoSharpnessData::LinkAsBounded(_sharpness, this, data);
}

void QelPCurveKvo::UnlinkSharpnessDataAsBounded(QelKvoSharpnessData* data) {
  QelKvoSharpnessData::UnlinkAsBounded(_sharpness, this, data);
}

// --- Links and queries

void QelPCurveKvo::ListLinks(const QelKvoLinkList& list) const {
  list.Add(GetSupport(), QelNeeded::FromOutside, "Support");
}

void QelPCurveKvo::PropagateQuery(QelIKvoUnknown*, const QelCrvLimits& limits, QelKvoQueryManager& manager) {
  if (manager.QueryKind == QelKvoCutLimits && manager.Forced) return;
  QelCurve* const own = GetOwnCurve();
  if (!own || manager.QueryKind != QelKvoCollectLimits) return QelKvonull();
  QelSurface* const support = GetSupport();
  QelListPtrQelIKvoObject links;
  GetLinks(links, QelKvoOwnLinks);
  for (QelIKvoObject* const link : links) {
    // The support is left out because NeedSupport asks it for a definite part, while the other
    // links get no limits.
    if (link != support) manager.PropagateWithoutLimits(own, link);
  }

  NeedSupport(limits, manager);
}

QelCrvLimits QelPCurveKvo::GetKeptLimits(const QelCrvLimits& limits) const {
  // A curve with knots is kept in whole arcs, so what the support must cover reaches to the knots
  // around the limits. If no cut is found, the full limits are the answer that leaves nothing out.
  if (const QelKnotVector* const knots = GetKnotVector()) {
    if (knots->IsPeriodic()) return GetMaxLimits();
    const auto cut = QelFindKnotCut(*knots, limits, false, GetToleranceObject());
    return cut ? QelCrvLimits(cut->start, cut->end, GetParamReference()) : GetMaxLimits();
  }
  // Without knots nothing in use is given up: current limits of 0 to 1 and a request of 0.5 to 2
  // give 0 to 2.
  const auto [start, end] = GetLimits().GetExtremities();
  const auto [low, high] = limits.GetExtremities();
  return {std::min(start, low), std::max(end, high), GetParamReference()};
}

void QelPCurveKvo::NeedSupport(const QelCrvLimits& used, QelKvoQueryManager& manager) const {
  const QelCrvLimits limits = GetKeptLimits(used);
  QelCurve* const own = GetOwnCurve();
  QelSurface* const support = GetSupport();
  const QelTolerance& tolerance = GetToleranceObject();
  const QelSurLimits limitsOfSurface = Surface().GetMaxLimits();
  QelSurLimits box;
  // The quick box comes first; it can stick out over the surface where the curve doesn't, and then
  // the slower exact one decides.
  GetBoundingBoxUV(limits, box);
  if (!limitsOfSurface.IsContaining(box, tolerance.GetTinyLength()))
    QelExactUVBox(static_cast<QelPCurve*>(own), limits, box);
  // What isn't a number isn't contained either.
  if (!limitsOfSurface.IsContaining(box, 0.1 * tolerance.GetLengthResolution())) {
    manager.AddLimitsRequest(QelKvoAskLimits, own);
    return manager.PropagateWithoutLimits(own, support);
  }
  if (manager.MustPropagateToSurface(own, box, support)) support->PropagateQuery(own, box, manager);
}

// --- Comparison and checks

bool QelPCurveKvo::CompareDefinition(const QelCurveKvo& other, QelCompareContext& context,
                                     QelCompareResult& result) const {
  const auto& pcurve = static_cast<const QelPCurveKvo&>(other);
  return CompareGeometricEntities(GetSupport(), pcurve.GetSupport(), context, result) &&
         CompareDefinitionUV(pcurve, context, result);
}

void QelPCurveKvo::CheckDefinition(QelTwx_CHECKUP& report) {
  // The checks after this evaluate the surface, so a missing support ends here with one offense.
  if (!GetImplKvo(GetSupport())) return report.Offense(QelKvoNotDefined, this, "Definition", "Incomplete");
  QelCurveKvo::CheckDefinition(report);
  CheckLimitsOnSupport(GetSupportMargin() * GetResolution(QelResolutionLength), report);
}

void QelPCurveKvo::DumpSupport(QelKvoOutput& output) const {
  const QelSurface* const support = GetSupport();
  if (GetImplKvo(support)) {
    output << " Support is " << support->IsA() << " " << support->GetTag() << "\n";
  } else {
    output << " No support (this is invalid!)\n";
  }
}

unsigned QelPCurveKvo::GetTagOfSupport() const {
  return GetImplKvo(GetSupport()) ? GetSupport()->GetTag() : 0;
}

namespace {

// The change of a parameter, in the middle of the surface, that stands for a length which counts.
double ComputeUVGap(const QelPCurveKvo& curve, const QelSurLimits& limits) {
  const double length = 100 * curve.GetToleranceObject().GetLengthResolution();
  try {
    double u, v;
    limits.GetMiddle(u, v);
    QelComputeUVTolerance gap(curve.GetSupport(), QelSurParam(u, v, limits.GetParamReference()), length);
    gap.Run();
    // A tolerance of 0 is replaced by the length itself, while an error gives 0, a gap with which
    // no overstep is accepted.
    return gap.GetUVTolerance() == 0.0 ? length : gap.GetUVTolerance();
  } catch (const QelError&) {
    return 0.0;
  }
}

}  // namespace

bool QelPCurveKvo::StaysOnSupport(const QelSurLimits& limits, const QelSurLimits& box, double gap,
                                  std::string& text) const {
  const auto [u0, v0, u1, v1] = box.GetExtremities();
  const auto [lowU, lowV, highU, highV] = limits.GetExtremities();
  // The largest overstep over the four sides, negative when the box lies inside. With limits of 0
  // to 10 both ways and a box from (1, 2) to (10.002, 5) it is 0.002, accepted with a gap of 0.01
  // and refused with 0.001. The text carries it in both cases.
  const double excess = std::max({v1 - highV, u1 - highU, lowV - v0, lowU - u0});
  text = QelNumberText(excess);
  return excess < gap;
}

void QelPCurveKvo::CheckLimitsOnSupport(double tolerance, QelTwx_CHECKUP& report) {
  const QelSurLimits limits = Surface().GetMaxLimits();
  const QelCrvLimits whole = GetMaxLimits();
  QelSurLimits box;
  GetBoundingBoxUV(whole, box);
  if (limits.IsContaining(box, tolerance)) return;
  // Needed just when the quick box sticks out. If no exact box is found, the quick one stays in
  // box and is judged in its place.
  QelExactUVBox(static_cast<QelPCurve*>(GetOwnCurve()), whole, box);
  if (limits.IsContaining(box, tolerance)) return;

  const auto [u0, v0, u1, v1] = box.GetExtremities();
  const auto [lowU, lowV, highU, highV] = limits.GetExtremities();
  // The largest of several values says nothing sure when one of them isn't a number, so such a box
  // skips StaysOnSupport and is reported without a figure.
  const bool isDefined =
      !box.IsEmpty() && std::isfinite(u0) && std::isfinite(v0) && std::isfinite(u1) && std::isfinite(v1);
  QelTwx_CHECKUP::Texts text(1);
  if (isDefined && StaysOnSupport(limits, box, 0, text[0])) return;
  // An overstep that is small in space still gets told, but through KeepItAsBribe; a larger or
  // undefined one goes to PotDeVin.
  const bool isAccepted = isDefined && StaysOnSupport(limits, box, ComputeUVGap(*this, limits), text[0]);
  const auto tell = isAccepted ? &QelTwx_CHECKUP::KeepItAsBribe : &QelTwx_CHECKUP::PotDeVin;
  (report.*tell)(QelKvoInconsistent, this, "MaxLimits", "OutsideSupport", {GetSupport()}, {}, text);

  const auto warn = [&](const char* item, double low, double high, double least, double most) {
    // Written so that bounds that aren't numbers fail the test and give the warning too.
    if (low >= least - tolerance && high <= most + tolerance) return;
    report.Warning(this, item, "OutsideSupport", {GetSupport()}, {},
                   {QelNumberText(low), QelNumberText(high), QelNumberText(least), QelNumberText(most)});
  };
  warn("MaxLimitsU", u0, u1, lowU, highU);
  warn("MaxLimitsV", v0, v1, lowV, highV);
}
