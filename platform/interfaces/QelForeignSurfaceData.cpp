/*
 * Supplies the defaults of foreign surface data. Most hand the question back to the general
 * operations of the owning surface, which in turn ask the data for points and equations; the
 * others give a fixed answer such as null or false. Hence these defaults need data that is
 * attached to a surface, and GetOwner throws before that. The second half converts between global
 * parameters and positions on patches, through the knot vectors where the data has them and one to
 * one where it has none.
 */
#include "platform/interfaces/QelForeignSurfaceData.h"

#include "library/SurfaceKvo.m/Surfaces/QelSurfaceKvo.h"
#include "platform/framework/QelReport.h"
#include "platform/interfaces/QelGeoFactory.h"
#include "platform/interfaces/QelPLine.h"
#include "platform/interfaces/QelSurface.h"
#include "platform/mathematics/QelTolerance.h"
#include "platform/objects/QelIsoParameter.h"
#include "platform/objects/QelKnotVector.h"

// The surface's general operations are the defaults. They ask the surface, and through it the data, for
// points and equations only.
const QelSurfaceKvo& QelForeignSurfaceData::Surface() const {
  // The cast isn't checked by itself. It relies on GetOwner, which has already thrown if the owner
  // isn't of the surface type.
  return static_cast<const QelSurfaceKvo&>(GetOwner(QelSurface::TypeCode));
}

QelGeometry* QelForeignSurfaceData::CloneAndMove3D(QelTransfoManager& manager) const {
  // The qualified name switches off virtual dispatch, here and in the other defaults that use it.
  // A plain call could reach the foreign surface's own version, which asks the data again, and the
  // two would call each other without end.
  return Surface().QelSurfaceKvo::CloneAndMove3D(manager);
}

// --- Evaluation

void QelForeignSurfaceData::EvalMultiple(const QelSurLimits& limits, int nbU, int nbV,
                                         const QelSurEvalCommand& command, QelSurEvalResult& result) const {
  Surface().QelSurfaceKvo::EvalMultiple(limits, nbU, nbV, command, result);
}

void QelForeignSurfaceData::EvalLocal(const QelSurParam& param, const QelSurEvalCommand& command,
                                      QelSurEvalLocal& result) const {
  Surface().QelSurfaceKvo::EvalLocal(param, command, result);
}

void QelForeignSurfaceData::GetBox(const QelSurLimits& limits, QelMathBox& box) const {
  Surface().QelSurfaceKvo::GetBox(limits, box);
}

// --- Limits and parameters

void QelForeignSurfaceData::GetInternalMaxLimits(int i, int j, QelSurLimits& limits) const {
  Surface().QelSurfaceKvo::GetInternalMaxLimits(i, j, limits);
}

// 0 tells the caller that no limits changed. Data that does widen its limits has to override this
// together with what GetMaxLimits answers.
int QelForeignSurfaceData::UpdateMaxLimits(const QelSurLimits&, const QelSurLimits&) { return 0; }

// As long as both knot vectors are null, GetParamReference chooses the reference for a single
// patch.
const QelKnotVector* QelForeignSurfaceData::GetKnotVectorU() const { return nullptr; }

const QelKnotVector* QelForeignSurfaceData::GetKnotVectorV() const { return nullptr; }

bool QelForeignSurfaceData::IsPeriodicU() const { return false; }

bool QelForeignSurfaceData::IsPeriodicV() const { return false; }

// --- Equations and shape

bool QelForeignSurfaceData::HasImplicitEquation() const { return false; }

// Null goes with the false of HasImplicitEquation. Data that overrides one of the two has to
// override the other, or the answers contradict each other.
QelMathFunctionRN* QelForeignSurfaceData::CreateImplicitEquation() const { return nullptr; }

QelIsoParameter QelForeignSurfaceData::IsLinear() const { return Surface().QelSurfaceKvo::IsLinear(); }

QelIsoParameter QelForeignSurfaceData::IsCircular() const { return Surface().QelSurfaceKvo::IsCircular(); }

// Likewise paired with HasMathCurve, which answers false for the same arguments.
QelMathCurve* QelForeignSurfaceData::GetMathCurve(QelIsoParameter, const QelSurParam&) const {
  return nullptr;
}

bool QelForeignSurfaceData::HasMathCurve(QelIsoParameter, const QelSurParam&) const { return false; }

// Runs a straight line through the parameter plane, across the whole current limits. With u from 0
// to 10, v from 0 to 5 and a curve of constant u at 3, the line goes from (3, 0) to (3, 5).
QelCurve* QelForeignSurfaceData::ExtractIsoParametricCurve(QelIsoParameter iso, const QelSurParam& param,
                                                           QelGeoFactory* factory) const {
  // Only a single direction makes sense here. Any other value of the enumeration, like a null
  // factory, raises the error and gives null.
  if (!factory || (iso != QelIsoParameterU && iso != QelIsoParameterV)) {
    QelKvonull();
    return nullptr;
  }
  QelSurLimits limits;
  GetLimits(limits);
  double u0, v0, u1, v1;
  limits.GetExtremities(u0, v0, u1, v1);
  // Giving both ends the same value in the fixed direction is what makes the line isoparametric;
  // the other direction keeps its extremities.
  if (iso == QelIsoParameterU) {
    u0 = u1 = param.GetParamU();
  } else {
    v0 = v1 = param.GetParamV();
  }
  auto* const surface = static_cast<QelSurface*>(Surface().GetInterface());
  // Both ends carry this data's parameter reference, so that their global values are split into
  // patches in the same way as the surface's own parameters.
  return factory->CreatePLine({u0, v0, GetParamReference()}, {u1, v1, GetParamReference()}, surface);
}

QelSolutionDiagnostic QelForeignSurfaceData::GetParam(const QelMathPoint& point, QelSurParam& param) const {
  return Surface().QelSurfaceKvo::GetParam(point, param);
}

QelSolutionDiagnostic QelForeignSurfaceData::GetParam(const QelMathPoint& point, QelSurParam& param,
                                                      const QelSurLimits& limits) const {
  return Surface().QelSurfaceKvo::GetParam(point, param, limits);
}

QelSolutionDiagnostic QelForeignSurfaceData::GetParamOnIsopar(const QelMathPoint& point, QelIsoParameter iso,
                                                              const QelSurParam& from, const QelSurParam& to,
                                                              double& ratio) const {
  return Surface().QelSurfaceKvo::GetParamOnIsopar(point, iso, from, to, ratio);
}

bool QelForeignSurfaceData::IsInvariant(const QelMathTransformation& transformation,
                                        QelMathTransformation2D* map) const {
  return Surface().QelSurfaceKvo::IsInvariant(transformation, map);
}

bool QelForeignSurfaceData::IsConfused(const QelMathTransformation& transformation, const QelSurface* other,
                                       QelMathTransformation2D* map) const {
  return Surface().QelSurfaceKvo::IsConfused(transformation, other, map);
}

QelSurface* QelForeignSurfaceData::CreateOffset(QelGeoFactory*, double, const QelSurLimits&,
                                                QelMathTransformation2D*& map) const {
  // The map is an output and is set even though there is no offset, so the caller doesn't read a
  // pointer that was left uninitialised.
  map = nullptr;
  return nullptr;
}

// --- The parameter reference

const QelSurParamReference* QelForeignSurfaceData::GetParamReference() const {
  // One knot vector is enough to need the converting reference; the direction without one is then
  // handled by the null branches of ToGlobal and ToLocal. The result points to a member and lives
  // no longer than the data.
  if (GetKnotVectorU() || GetKnotVectorV()) return &_onKnots;
  return &_monoPatch;
}

namespace {

double ToGlobal(const QelKnotVector* knots, const QelParamData& position) {
  return knots ? knots->ComputeGlobalParam(position) : position.LocalValue;
}

void ToLocal(const QelKnotVector* knots, double global, QelParamData& position) {
  // This is already the full answer without knots: 2.5 becomes {2.5, 1}, and ToGlobal returns 2.5
  // from it. With knots it's the starting value that ComputeLocalPosition receives.
  position = {global, 1};
  if (knots) knots->ComputeLocalPosition(global, position);
}

void ToLocal(const QelKnotVector* knots, double global0, QelParamData& position0, double global1,
             QelParamData& position1) {
  position0 = {global0, 1};
  position1 = {global1, 1};
  // Both values go to the knot vector in one call, together with the tolerance. Two calls of the
  // single version would drop the tolerance and the link between the positions.
  if (knots) knots->ComputeLocalPositions(global0, position0, global1, position1, QelGetDefaultTolerance());
}

}  // namespace

double QelForeignSurfaceData::OnKnots::ComputeGlobalParamU(const QelParamData& position) const {
  // The knot vector is fetched from the data at each conversion instead of being kept, so a
  // conversion follows the data when its knots change.
  return ToGlobal(_data->GetKnotVectorU(), position);
}

double QelForeignSurfaceData::OnKnots::ComputeGlobalParamV(const QelParamData& position) const {
  return ToGlobal(_data->GetKnotVectorV(), position);
}

void QelForeignSurfaceData::OnKnots::ComputeGlobalParams(const QelParamData& positionU, double& u,
                                                         const QelParamData& positionV, double& v) const {
  u = ComputeGlobalParamU(positionU);
  v = ComputeGlobalParamV(positionV);
}

void QelForeignSurfaceData::OnKnots::ComputeLocalPositionU(double u0, QelParamData& position0, double u1,
                                                           QelParamData& position1,
                                                           QelKvoStreamKvoImpl*) const {
  ToLocal(_data->GetKnotVectorU(), u0, position0, u1, position1);
}

void QelForeignSurfaceData::OnKnots::ComputeLocalPositionU(double u, QelParamData& position) const {
  ToLocal(_data->GetKnotVectorU(), u, position);
}

void QelForeignSurfaceData::OnKnots::ComputeLocalPositionV(double v0, QelParamData& position0, double v1,
                                                           QelParamData& position1,
                                                           QelKvoStreamKvoImpl*) const {
  ToLocal(_data->GetKnotVectorV(), v0, position0, v1, position1);
}

void QelForeignSurfaceData::OnKnots::ComputeLocalPositionV(double v, QelParamData& position) const {
  ToLocal(_data->GetKnotVectorV(), v, position);
}

void QelForeignSurfaceData::OnKnots::ComputeLocalPositions(double u, QelParamData& positionU, double v,
                                                           QelParamData& positionV) const {
  // The directions are independent: u can go through knots while v is taken as it is.
  ComputeLocalPositionU(u, positionU);
  ComputeLocalPositionV(v, positionV);
}
