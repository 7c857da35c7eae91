/*
 * Supplies the answers that a foreign surface's data gives when its own class has none. One group
 * runs the general algorithm of QelSurfaceKvo on the owner; the other simply reports that there
 * are no knots, periods, implicit equation or curves. QelForeignSurfaceKvo sends its calls to the
 * data, so the first group must name QelSurfaceKvo explicitly: a plain virtual call would come
 * back to the data without end. EvalLocal is built differently, from the data's own evaluations of
 * point and derivatives.
 */
#include "platform/interfaces/QelForeignSurfaceData.h"

#include "library/SurfaceKvo.m/Surfaces/QelSurfaceKvo.h"
#include "platform/framework/QelReport.h"
#include "platform/interfaces/QelSurface.h"
#include "platform/mathematics/QelMathDirection.h"
#include "platform/objects/QelSurEvalLocal.h"

// The surface's general operations are the defaults. They ask the surface, and through it the data, for
// points and equations only.
const QelSurfaceKvo& QelForeignSurfaceData::Surface() const {
  // The cast is unchecked: the owner has to be an implementation derived from QelSurfaceKvo.
  return static_cast<const QelSurfaceKvo&>(GetOwner(QelSurface::TypeCode));
}

QelGeometry* QelForeignSurfaceData::CloneAndMove3D(QelTransfoManager& manager) const {
  // Without the class name this would reach QelForeignSurfaceKvo::CloneAndMove3D, which calls this
  // very method again.
  return Surface().QelSurfaceKvo::CloneAndMove3D(manager);
}

// --- Evaluation

void QelForeignSurfaceData::EvalMultiple(const QelSurLimits& limits, int nbU, int nbV,
                                         const QelSurEvalCommand& command, QelSurEvalResult& result) const {
  Surface().QelSurfaceKvo::EvalMultiple(limits, nbU, nbV, command, result);
}

// Gathers one result from separate evaluations and runs just those that the command needs.
void QelForeignSurfaceData::EvalLocal(const QelSurParam& param, const QelSurEvalCommand& command,
                                      QelSurEvalLocal& result) const {
  result.SetCommand(command);
  const bool withNormal = command & QelSurEvalCommand::EvalNormal;
  if (command & QelSurEvalCommand::EvalPoint) {
    QelMathPoint point;
    EvalPoint(param, point);
    result.SetPoint(point);
  }
  // The array is used again for each order, so every order must be stored before the next one is
  // evaluated, and the normal computed while d[0] and d[1] still hold the first derivatives.
  QelMathVector d[4];
  // The normal needs the first derivatives too. If the command asks for the normal alone, they are
  // computed but not put in the result.
  if (withNormal || command & QelSurEvalCommand::EvalFirstDerivative) EvalFirstDeriv(param, d[0], d[1]);
  if (withNormal) {
    QelMathDirection normal;
    Surface().ComputeNormal(param, d[0], d[1], normal);
    result.SetNormal(normal);
  }
  if (command & QelSurEvalCommand::EvalFirstDerivative) {
    result.SetFirstDerivU(d[0]);
    result.SetFirstDerivV(d[1]);
  }
  // From here d[0] and d[1] are overwritten: they now hold the derivatives U2 and UV, and d[2]
  // holds V2.
  if (command & QelSurEvalCommand::EvalSecondDerivative) {
    EvalSecondDeriv(param, d[0], d[1], d[2]);
    result.SetSecondDerivU2(d[0]);
    result.SetSecondDerivUV(d[1]);
    result.SetSecondDerivV2(d[2]);
  }
  if (command & QelSurEvalCommand::EvalThirdDerivative) {
    EvalThirdDeriv(param, d[0], d[1], d[2], d[3]);
    result.SetThirdDerivU3(d[0]);
    result.SetThirdDerivU2V(d[1]);
    result.SetThirdDerivUV2(d[2]);
    result.SetThirdDerivV3(d[3]);
  }
}

void QelForeignSurfaceData::GetBox(const QelSurLimits& limits, QelMathBox& box) const {
  Surface().QelSurfaceKvo::GetBox(limits, box);
}

// --- Limits and parameters

void QelForeignSurfaceData::GetInternalMaxLimits(int i, int j, QelSurLimits& limits) const {
  Surface().QelSurfaceKvo::GetInternalMaxLimits(i, j, limits);
}

// Zero means that nothing changed, so QelForeignSurfaceKvo doesn't mark the surface as trimmed.
int QelForeignSurfaceData::UpdateMaxLimits(const QelSurLimits&, const QelSurLimits&) { return 0; }

// Null in both directions makes GetParamReference choose the single patch.
const QelKnotVector* QelForeignSurfaceData::GetKnotVectorU() const { return nullptr; }

const QelKnotVector* QelForeignSurfaceData::GetKnotVectorV() const { return nullptr; }

bool QelForeignSurfaceData::IsPeriodicU() const { return false; }

bool QelForeignSurfaceData::IsPeriodicV() const { return false; }

// --- Equations and shape

bool QelForeignSurfaceData::HasImplicitEquation() const { return false; }

// Goes with HasImplicitEquation: data that has an equation must answer in both.
QelMathFunctionRN* QelForeignSurfaceData::CreateImplicitEquation() const { return nullptr; }

QelIsoParameter QelForeignSurfaceData::IsLinear() const { return Surface().QelSurfaceKvo::IsLinear(); }

QelIsoParameter QelForeignSurfaceData::IsCircular() const { return Surface().QelSurfaceKvo::IsCircular(); }

// Likewise paired with HasMathCurve, which has to say true before a curve can be expected here.
QelMathCurve* QelForeignSurfaceData::GetMathCurve(QelIsoParameter, const QelSurParam&) const {
  return nullptr;
}

bool QelForeignSurfaceData::HasMathCurve(QelIsoParameter, const QelSurParam&) const { return false; }

QelCurve* QelForeignSurfaceData::ExtractIsoParametricCurve(QelIsoParameter iso, const QelSurParam& param,
                                                           QelGeoFactory* factory) const {
  // The surface's method has another name, but the loop would be the same:
  // QelForeignSurfaceKvo::MakeIsoParametricCurve calls ExtractIsoParametricCurve.
  return Surface().QelSurfaceKvo::MakeIsoParametricCurve(iso, param, factory);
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
  // The general test fills the map, if there is one to fill; nothing is added here.
  return Surface().QelSurfaceKvo::IsInvariant(transformation, map);
}

bool QelForeignSurfaceData::IsConfused(const QelMathTransformation& transformation, const QelSurface* other,
                                       QelMathTransformation2D* map) const {
  return Surface().QelSurfaceKvo::IsConfused(transformation, other, map);
}

// Null is no failure: it makes QelForeignSurfaceKvo::CreateOffset fall back on the general offset.
// The map is set as well, so that the caller doesn't read a stale pointer.
QelSurface* QelForeignSurfaceData::CreateOffset(QelGeoFactory*, double, const QelSurLimits&,
                                                QelMathTransformation2D*& map) const {
  map = nullptr;
  return nullptr;
}

// --- The parameter reference

const QelSurParamReference* QelForeignSurfaceData::GetParamReference() const {
  // Knots in one direction are enough. Since the getters are asked, data that supplies knots there
  // needs no change here.
  if (GetKnotVectorU() || GetKnotVectorV()) return &_onKnots;
  return &_monoPatch;
}
