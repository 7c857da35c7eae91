/*
 * Keeps the affine map _transfo from the parameters of a reparametrized surface to those of the
 * surface below it, with two sets of limits. _limits is the part in use; _inputLimits is the one
 * given at construction or read from a record, and serves as the greatest limits where these can't
 * be derived. Checks carry limits through _transfo to the surface below, and GetMaxLimits brings
 * the answer back through the inverse.
 */
#include "platform/interfaces/QelProcSurfaceLinear2D.h"

#include <algorithm>

#include "library/SurfaceKvo.m/Surfaces/QelSurfaceKvo.h"
#include "platform/framework/QelReport.h"
#include "platform/functions/QelMathReparamXY.h"
#include "platform/interfaces/QelSurface.h"
#include "platform/mathematics/QelTolerance.h"
#include "platform/objects/QelSurParamRefMonoPatch.h"
#include "platform/stream/QelKvoStream.h"

QelProcSurfaceLinear2D::QelProcSurfaceLinear2D(QelSurface* surface, const QelMathTransformation2D& transfo,
                                               const QelSurLimits& limits)
    : QelProcSurfaceDef(surface), _transfo(transfo), _limits(limits), _inputLimits(limits) {
  // The given limits can refer to the parameters of some other object, so both copies are put on
  // the default reference.
  _limits.SetParamReference(QelGetDefaultSurParamReference());
  _inputLimits.SetParamReference(QelGetDefaultSurParamReference());
}

QelProcSurfaceLinear2D::QelProcSurfaceLinear2D(QelSurface* surface) : QelProcSurfaceDef(surface) {}

QelProcSurfaceLinear2D* QelProcSurfaceLinear2D::Duplicate() const {
  auto* const copy = new QelProcSurfaceLinear2D(*this);
  copy->_limits.SetParamReference(QelGetDefaultSurParamReference());  // the surface that has the other can go
  return copy;
}

// The new map reads from right to left: shrink undoes the growth, the former _transfo leads to the
// old parameters of the surface below, and map leads to its new ones. With growth 2, u = 3 becomes
// 6 in the limits, and shrink makes it 3 again. growth must not be 0, as it is divided by.
void QelProcSurfaceLinear2D::FollowSurface(QelSurface* surface, const QelMathTransformation2D& map,
                                           double growth) {
  SetSurface(surface);
  QelMathTransformation2D grow, shrink;
  grow.SetCoef(growth, 0, 0, growth, 0, 0);
  shrink.SetCoef(1 / growth, 0, 0, 1 / growth, 0, 0);
  _transfo = map * _transfo * shrink;
  for (QelSurLimits* const limits : {&_limits, &_inputLimits}) {
    const QelSurLimits before = *limits;
    before.ApplyTransformation2D(grow, *limits);
  }
}

// --- Limits

QelSurLimits QelProcSurfaceLinear2D::GetMaxLimitsOfSurface(const QelSurLimits& part) const {
  QelSurLimits onSurface, greatest;
  part.ApplyTransformation2D(_transfo, onSurface);
  QelImplOf<const QelSurfaceKvo>(GetSurface(), "Surface pointer").GetMaxLimitsAround(onSurface, greatest);
  return greatest;
}

bool QelProcSurfaceLinear2D::IsSound() const {
  const auto [u0, v0, u1, v1] = _limits.GetExtremities();
  QelMathTransformation2D inverse;
  // The order test is a negated <=, so limits that aren't numbers fail as well.
  if (!GetSurface() || _limits.IsEmpty() || !(u0 <= u1 && v0 <= v1) || _transfo.GetInverse(inverse) != 0)
    return false;
  // Where the greatest limits don't follow from the surface, those of the definition are kept as such.
  const QelTolerance& tolerance = GetSurface()->GetToleranceObject();
  return KeepsDirections() ||
         _inputLimits.IsContaining(_limits, std::max(tolerance.Margin(u0, u1), tolerance.Margin(v0, v1)));
}

int QelProcSurfaceLinear2D::CheckInputLimits() const {
  // Returns 1 for limits to refuse and 0 for good ones. IsSound comes first because the rest uses
  // the surface without testing it.
  if (!IsSound()) return 1;
  const auto [u0, v0, u1, v1] = _limits.GetExtremities();
  const QelTolerance& tolerance = GetSurface()->GetToleranceObject();
  for (const double u : {u0, u1}) {
    for (const double v : {v0, v1}) {
      // Turned, it can reach over more than a turn without going around.
      const QelSurLimits part = KeepsDirections() ? _limits : QelSurLimits(u, v, u, v, nullptr);
      const auto [lowU, lowV, highU, highV] = GetMaxLimitsOfSurface(part).GetExtremities();
      const double marginU = tolerance.Margin(lowU, highU), marginV = tolerance.Margin(lowV, highV);
      const QelMathPoint2D corner = _transfo * QelMathPoint2D(u, v);
      // Negated as a whole, so a corner that isn't a number is refused too.
      if (!(corner[0] >= lowU - marginU && corner[0] <= highU + marginU && corner[1] >= lowV - marginV &&
            corner[1] <= highV + marginV))
        return 1;
    }
  }
  return 0;
}

void QelProcSurfaceLinear2D::SetLimits(const QelSurLimits& limits, const QelSurParamReference* reference) {
  _limits = limits;
  _limits.SetParamReference(reference);
}

bool QelProcSurfaceLinear2D::KeepsDirections() const {
  double c[6];
  _transfo.GetCoef(c);
  // Either u and v keep their directions or they swap; in both cases a rectangle of parameters
  // stays a rectangle. The zeros are compared exactly, so the slightest turn counts as one.
  return (c[1] == 0 && c[2] == 0) || (c[0] == 0 && c[3] == 0);
}

void QelProcSurfaceLinear2D::GetMaxLimits(QelSurLimits& limits) const {
  limits = _inputLimits;
  QelMathTransformation2D inverse;
  // The way through the surface below and back is exact for rectangles alone, hence the fallback
  // to _inputLimits for a turned map.
  if (!GetSurface() || !KeepsDirections() || _transfo.GetInverse(inverse) != 0) return;
  GetMaxLimitsOfSurface(_limits).ApplyTransformation2D(inverse, limits);
  limits.SetParamReference(QelGetDefaultSurParamReference());
}

// --- Equations

void QelProcSurfaceLinear2D::CreateLocalEquation(int, int, QelMathFunctionXY*& x, QelMathFunctionXY*& y,
                                                 QelMathFunctionXY*& z) const {
  // The patch numbers are ignored: the global equation covers the whole surface below, so each
  // coordinate needs just one composition with _transfo.
  const QelMathFunctionXY *globalX, *globalY, *globalZ;
  GetSurface()->GetGlobalEquation(globalX, globalY, globalZ);
  x = QelMathReparamXY::Create(globalX, _transfo);
  y = QelMathReparamXY::Create(globalY, _transfo);
  z = QelMathReparamXY::Create(globalZ, _transfo);
}

// --- Record

void QelProcSurfaceLinear2D::Stream(QelKvoStream& stream) const {
  QelKvoStreamImpl* const out = stream.GetImpl();
  if (!out) return QelKvonull();
  out->WriteLong(GetType(), "Type");
  double coefficients[6];
  _transfo.GetCoef(coefficients);
  out->WriteDouble(coefficients, 6, "Transformation");
  // _limits isn't part of the record.
  out->WriteSurLimits(_inputLimits, "Limits");
}

void QelProcSurfaceLinear2D::UnStream(QelKvoStream& stream) {
  QelKvoStreamImpl* const in = stream.GetImpl();
  if (!in) return QelKvonull();
  double c[6];
  // Reading starts at the coefficients, so the type that Stream writes first must have been read
  // by then.
  in->ReadDouble(c, 6, "Transformation");
  _transfo.SetCoef(c[0], c[1], c[2], c[3], c[4], c[5]);
  in->ReadSurLimits(_inputLimits, nullptr, "Limits");
  _inputLimits.SetParamReference(QelGetDefaultSurParamReference());
}
