/*
 * Passes the calls of the p-curve interface on to QelPCurveKvo, which does the work. The forms
 * that return a value build an empty result and call the form that fills one. Nothing is cached
 * here; functions handed out come from the implementation, and the curve has to be locked before
 * they are asked for.
 */
#include "platform/interfaces/QelPCurve.h"

#include "library/CurveKvo.m/PCurves/QelPCurveKvo.h"
#include "platform/mathematics/QelMathVector2D.h"
#include "platform/objects/QelCrvEvalCommand.h"
#include "platform/objects/QelParamOn.h"
#include "platform/objects/QelSurLimits.h"
#include "platform/objects/QelSurParam.h"

QelSurface* QelPCurve::GetSupport() const { return Impl<QelPCurveKvo>().GetSupport(); }

void QelPCurve::SetSupport(QelSurface* support) { Impl<QelPCurveKvo>().SetSupport(support); }

void QelPCurve::EvalUV(const QelCrvParam& param, const QelCrvEvalCommand& command, QelSurParam& point,
                       QelMathVector2D* d1, QelMathVector2D* d2, QelMathVector2D* d3) const {
  Impl<QelPCurveKvo>().EvalUV(param, command, &point, d1, d2, d3);
}

QelSurParam QelPCurve::EvalPointUV(const QelCrvParam& param) const {
  QelSurParam point;
  EvalUV(param, QelCrvEvalCommand::EvalPoint, point);
  return point;
}

QelMathVector2D QelPCurve::EvalFirstDerivUV(const QelCrvParam& param) const {
  QelSurParam point;
  QelMathVector2D d1;
  EvalUV(param, QelCrvEvalCommand::EvalFirstDerivative, point, &d1);
  return d1;
}

QelMathVector2D QelPCurve::EvalSecondDerivUV(const QelCrvParam& param) const {
  QelSurParam point;
  QelMathVector2D d2;
  // The null in place of d1 is skipped by EvalUV, as the command doesn't ask for it.
  EvalUV(param, QelCrvEvalCommand::EvalSecondDerivative, point, nullptr, &d2);
  return d2;
}

QelMathVector2D QelPCurve::EvalThirdDerivUV(const QelCrvParam& param) const {
  QelSurParam point;
  QelMathVector2D d3;
  EvalUV(param, QelCrvEvalCommand::EvalThirdDerivative, point, nullptr, nullptr, &d3);
  return d3;
}

// The functions belong to the curve's own store and go when its caches are dropped, so they must
// not be deleted or kept past the lock.
void QelPCurve::GetEquationUV(int arc, const QelMathFunctionX*& u, const QelMathFunctionX*& v) const {
  Impl<QelPCurveKvo>().GetEquationUV(arc, u, v);
}

void QelPCurve::GetGlobalEquationUV(const QelMathFunctionX*& u, const QelMathFunctionX*& v) const {
  Impl<QelPCurveKvo>().GetGlobalEquationUV(u, v);
}

void QelPCurve::LockEquation(void* holder) { Impl<QelPCurveKvo>().LockEquation(holder); }

void QelPCurve::UnLockEquation(void* holder) { Impl<QelPCurveKvo>().UnLockEquation(holder); }

QelSurLimits QelPCurve::GetBoundingBoxUV() const {
  QelSurLimits result;
  GetBoundingBoxUV(result);
  return result;
}

void QelPCurve::GetBoundingBoxUV(QelSurLimits& limits) const {
  Impl<QelPCurveKvo>().GetBoundingBoxUV(limits);
}

QelSurLimits QelPCurve::GetBoundingBoxUV(const QelCrvLimits& range) const {
  QelSurLimits result;
  GetBoundingBoxUV(range, result);
  return result;
}

void QelPCurve::GetBoundingBoxUV(const QelCrvLimits& range, QelSurLimits& limits) const {
  Impl<QelPCurveKvo>().GetBoundingBoxUV(QelLimitsOn(*this, range), limits);
}

QelSurLimits QelPCurve::GetInternalBoundingBoxUV(int arc) const {
  QelSurLimits result;
  GetInternalBoundingBoxUV(arc, result);
  return result;
}

// The box of the arc over its full extent, cut down to the box of the current limits; empty for an
// arc outside them.
void QelPCurve::GetInternalBoundingBoxUV(int arc, QelSurLimits& limits) const {
  Impl<QelPCurveKvo>().GetInternalBoundingBoxUV(arc, limits);
}

// Unlike GetInternalBoundingBoxUV this takes the arc in its full extent, whatever the current
// limits are.
void QelPCurve::GetInternalMaxBoundingBoxUV(int arc, QelSurLimits& limits) const {
  Impl<QelPCurveKvo>().GetInternalMaxBoundingBoxUV(arc, limits);
}

double QelPCurve::GetParamResolution(const QelCrvLimits& limits) const {
  return Impl<QelPCurveKvo>().GetParamResolution(QelLimitsOn(*this, limits));
}

QelCurve* QelPCurve::CreateEquivalentCurve(QelGeoFactory* factory, const QelSetOfCrvParams* in,
                                           QelSetOfCrvParams* out) const {
  // Stays alive until the implementation has returned. The general implementation answers null, so
  // the caller must be ready for no curve.
  const QelOngoingWork work;
  return Impl<QelPCurveKvo>().CreateEquivalentCurve(factory, in, out);
}

// The general implementation throws QelErrorNotPossible; an answer needs a curve class that can
// invert its own equations.
int QelPCurve::GetParamUV(const QelSurParam& point, QelCrvParam& param) const {
  return Impl<QelPCurveKvo>().GetParamUV(point, param);
}

// The point is given by u and v already, so this is the same search as GetParamUV.
int QelPCurve::GetParam(const QelSurParam& point, QelCrvParam& param) const {
  return GetParamUV(point, param);
}

bool QelPCurve::IsInvariant2D(const QelMathTransformation2D& transformation,
                              QelMathTransformation1D* map) const {
  return Impl<QelPCurveKvo>().IsInvariant2D(transformation, map);
}

int QelPCurve::CloneAndTransform2D(const QelMathTransformation2D* transformation, QelSurface* support,
                                   QelPCurve*& result, QelMathTransformation1D* map) const {
  const QelOngoingWork work;
  return Impl<QelPCurveKvo>().CloneAndTransform2D(transformation, support, result, map);
}

// What comes back by default is the p-curve itself and not a curve in space.
QelCurve* QelPCurve::GetCurve() const { return Impl<QelPCurveKvo>().GetCurve(); }
