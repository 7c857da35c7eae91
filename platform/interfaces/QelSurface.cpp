/*
 * Forwards calls on a surface along two routes. Point and first derivative evaluation, the
 * parameter reference, current and maximal limits, locks, equations and arc counts go to the
 * implementation object, reached by Impl<QelGeometryKvo>().AsSurface(). The rest end in
 * QelUnavailable with their name and arguments, and those with a result rely on that call not
 * coming back. Forms that return an object by value fill a local one through the overload that
 * takes a reference, so both forms share one route. The surface's state stays behind the
 * implementation object, and equations are tied to the order Lock, use, Unlock.
 */
#include "platform/interfaces/QelSurface.h"

#include "platform/interfaces/QelUnavailable.h"
#include "platform/mathematics/QelMathBox.h"
#include "platform/mathematics/QelMathDirection.h"
#include "platform/mathematics/QelMathPoint.h"
#include "platform/objects/QelGeometryKvo.h"
#include "platform/objects/QelSurLimits.h"
#include "platform/objects/QelSurParam.h"
#include "platform/objects/QelSurfaceSource.h"

// Starts from a default point and lets the other form fill it. Code that evaluates many points can
// call that form directly and reuse one object.
QelMathPoint QelSurface::EvalPoint(const QelSurParam& param) const {
  QelMathPoint result;
  EvalPoint(param, result);
  return result;
}

// The result of AsSurface() is dereferenced at once, so the object behind this interface must be a
// surface. The parameter must come from this same surface, because it carries the surface's own
// reference; no test is made here.
void QelSurface::EvalPoint(const QelSurParam& param, QelMathPoint& point) const {
  Impl<QelGeometryKvo>().AsSurface()->EvalPoint(param, point);
}

// Both derivatives come from one call, so a caller that needs only one still supplies two vectors.
void QelSurface::EvalFirstDeriv(const QelSurParam& param, QelMathVector& du, QelMathVector& dv) const {
  Impl<QelGeometryKvo>().AsSurface()->EvalFirstDeriv(param, du, dv);
}

void QelSurface::EvalSecondDeriv(const QelSurParam& param, QelMathVector& duu, QelMathVector& duv,
                                 QelMathVector& dvv) const {
  QelUnavailable("QelSurface::EvalSecondDeriv", param, duu, duv, dvv);
}

void QelSurface::EvalThirdDeriv(const QelSurParam& param, QelMathVector& duuu, QelMathVector& duuv,
                                QelMathVector& duvv, QelMathVector& dvvv) const {
  QelUnavailable("QelSurface::EvalThirdDeriv", param, duuu, duuv, duvv, dvvv);
}

QelMathDirection QelSurface::EvalNormal(const QelSurParam& param) const {
  QelMathDirection result;
  EvalNormal(param, result);
  return result;
}

// Isn't built from EvalFirstDeriv: on a QelProcOffsetSurface the product du x dv can point against
// the normal, which follows the reference surface.
void QelSurface::EvalNormal(const QelSurParam& param, QelMathDirection& direction) const {
  QelUnavailable("QelSurface::EvalNormal", param, direction);
}

void QelSurface::EvalMultiple(const QelSurLimits& limits, int nbU, int nbV, const QelSurEvalCommand& command,
                              QelSurEvalResult& result) const {
  QelUnavailable("QelSurface::EvalMultiple", limits, nbU, nbV, command, result);
}

void QelSurface::EvalLocal(const QelSurParam& param, const QelSurEvalCommand& command,
                           QelSurEvalLocal& result) const {
  QelUnavailable("QelSurface::EvalLocal", param, command, result);
}

// Mask and grids are not matched against each other here. The caller must keep them in step, with
// room for two first and three second derivatives at each point.
void QelSurface::Eval(const QelSurLimits& limits, int mask, QelMathGridOfPoints* points,
                      QelMathGridOfVectors* first, QelMathGridOfVectors* second) const {
  QelUnavailable("QelSurface::Eval", limits, mask, points, first, second);
}

QelCurve* QelSurface::MakeIsoParametricCurve(QelIsoParameter iso, const QelSurParam& param,
                                             QelGeoFactory* factory) const {
  QelUnavailable("QelSurface::MakeIsoParametricCurve", iso, param, factory);
}

bool QelSurface::IsPeriodicU() const { QelUnavailable("QelSurface::IsPeriodicU"); }

bool QelSurface::IsPeriodicV() const { QelUnavailable("QelSurface::IsPeriodicV"); }

// The map may be null, its default, so it goes on as a pointer and must not be dereferenced here.
bool QelSurface::IsInvariant(const QelMathTransformation& transformation,
                             QelMathTransformation2D* map) const {
  QelUnavailable("QelSurface::IsInvariant", transformation, map);
}

bool QelSurface::IsConfused(const QelMathTransformation& transformation, const QelSurface* other,
                            QelMathTransformation2D* map) const {
  QelUnavailable("QelSurface::IsConfused", transformation, other, map);
}

QelIsoParameter QelSurface::IsLinear() const { QelUnavailable("QelSurface::IsLinear"); }

QelIsoParameter QelSurface::IsCircular() const { QelUnavailable("QelSurface::IsCircular"); }

const QelSurface* QelSurface::GetGeometricRep() const { QelUnavailable("QelSurface::GetGeometricRep"); }

void QelSurface::GetMappingU(QelMathTransformation1D& map) const {
  QelUnavailable("QelSurface::GetMappingU", map);
}

void QelSurface::GetMappingV(QelMathTransformation1D& map) const {
  QelUnavailable("QelSurface::GetMappingV", map);
}

short QelSurface::GetOrientation() const { QelUnavailable("QelSurface::GetOrientation"); }

void QelSurface::SetOrientation(short orientation) {
  QelUnavailable("QelSurface::SetOrientation", orientation);
}

const QelKnotVector* QelSurface::GetKnotVectorU() const { QelUnavailable("QelSurface::GetKnotVectorU"); }

const QelKnotVector* QelSurface::GetKnotVectorV() const { QelUnavailable("QelSurface::GetKnotVectorV"); }

// The number of arguments picks the overload: 2 or 4 return the parameter, 3 or 5 fill the one
// given last.
QelSurParam QelSurface::CreateParam(const double& u, const double& v) const {
  QelSurParam param;
  CreateParam(u, v, param);
  return param;
}

void QelSurface::CreateParam(const double& u, const double& v, QelSurParam& param) const {
  QelUnavailable("QelSurface::CreateParam", u, v, param);
}

// Each value is followed by its patch number: u, arcU, v, arcV. Mixing them up still compiles,
// because int and double convert into each other, and a value taken as a patch number loses its
// fraction.
QelSurParam QelSurface::CreateParam(const double& u, const int& arcU, const double& v,
                                    const int& arcV) const {
  QelSurParam param;
  CreateParam(u, arcU, v, arcV, param);
  return param;
}

void QelSurface::CreateParam(const double& u, const int& arcU, const double& v, const int& arcV,
                             QelSurParam& param) const {
  QelUnavailable("QelSurface::CreateParam", u, arcU, v, arcV, param);
}

// The reference comes from the same object that evaluates points, so parameters that carry it fit
// EvalPoint.
const QelSurParamReference* QelSurface::GetParamReference() const {
  return Impl<QelGeometryKvo>().AsSurface()->GetParamReference();
}

bool QelSurface::Compare(const QelSurParam& first, const QelSurParam& second) const {
  QelUnavailable("QelSurface::Compare", first, second);
}

QelSurParam QelSurface::GetStartLimit() const {
  QelSurParam result;
  GetStartLimit(result);
  return result;
}

void QelSurface::GetStartLimit(QelSurParam& param) const {
  QelUnavailable("QelSurface::GetStartLimit", param);
}

QelSurParam QelSurface::GetEndLimit() const {
  QelSurParam result;
  GetEndLimit(result);
  return result;
}

void QelSurface::GetEndLimit(QelSurParam& param) const { QelUnavailable("QelSurface::GetEndLimit", param); }

QelSurLimits QelSurface::GetLimits() const {
  QelSurLimits result;
  GetLimits(result);
  return result;
}

void QelSurface::GetLimits(QelSurLimits& limits) const {
  Impl<QelGeometryKvo>().AsSurface()->GetLimits(limits);
}

QelSurLimits QelSurface::GetMaxLimits() const {
  QelSurLimits result;
  GetMaxLimits(result);
  return result;
}

// Takes the same route as GetLimits, so current and maximal limits come from one object and can be
// compared.
void QelSurface::GetMaxLimits(QelSurLimits& limits) const {
  Impl<QelGeometryKvo>().AsSurface()->GetMaxLimits(limits);
}

QelSurLimits QelSurface::GetInternalLimits(int i, int j) const {
  QelSurLimits result;
  GetInternalLimits(i, j, result);
  return result;
}

void QelSurface::GetInternalLimits(int i, int j, QelSurLimits& limits) const {
  QelUnavailable("QelSurface::GetInternalLimits", i, j, limits);
}

QelSurLimits QelSurface::GetInternalMaxLimits(int i, int j) const {
  QelSurLimits result;
  GetInternalMaxLimits(i, j, result);
  return result;
}

// Answered by the implementation object, unlike GetInternalLimits. The patch numbers go through
// without a range test here, so 0 and -1, which patches added in front carry, are not turned away
// at this level.
void QelSurface::GetInternalMaxLimits(int i, int j, QelSurLimits& limits) const {
  Impl<QelGeometryKvo>().AsSurface()->GetInternalMaxLimits(i, j, limits);
}

// The limits go on as given; their ends are neither compared nor put in order here.
void QelSurface::SetLimits(const QelSurLimits& limits) { QelUnavailable("QelSurface::SetLimits", limits); }

// Each Lock needs an Unlock of its own, on every way out of the calling code, since equations live
// until the last one. The holder is only passed along.
void QelSurface::Lock(const void* holder) { Impl<QelGeometryKvo>().AsSurface()->Lock(holder); }

void QelSurface::Unlock(const void* holder) { Impl<QelGeometryKvo>().AsSurface()->Unlock(holder); }

// The same lock as Lock, not a second kind: an OpenEquation may be paired with an Unlock, and a
// Lock with a CloseEquation.
void QelSurface::OpenEquation(const void* holder) { Lock(holder); }

void QelSurface::CloseEquation(const void* holder) { Unlock(holder); }

// x, y and z are references to the caller's pointers, which the implementation can redirect. Since
// the functions take local parameters, a global u or v must first be brought to patch (i, j). Take
// no lock here on the caller's behalf: releasing it before the return could end the life of the
// functions just handed out.
void QelSurface::GetEquation(int i, int j, const QelMathFunctionXY*& x, const QelMathFunctionXY*& y,
                             const QelMathFunctionXY*& z) const {
  Impl<QelGeometryKvo>().AsSurface()->GetEquation(i, j, x, y, z);
}

// Needs no patch numbers, but the rules for locking and ownership are those of GetEquation.
void QelSurface::GetGlobalEquation(const QelMathFunctionXY*& x, const QelMathFunctionXY*& y,
                                   const QelMathFunctionXY*& z) const {
  Impl<QelGeometryKvo>().AsSurface()->GetGlobalEquation(x, y, z);
}

bool QelSurface::HasImplicitEquation() const { QelUnavailable("QelSurface::HasImplicitEquation"); }

QelMathFunctionRN* QelSurface::GetImplicitEquation() const {
  QelUnavailable("QelSurface::GetImplicitEquation");
}

QelMathCurve* QelSurface::GetMathCurve(QelIsoParameter iso, const QelSurParam& param) const {
  QelUnavailable("QelSurface::GetMathCurve", iso, param);
}

bool QelSurface::HasMathCurve(QelIsoParameter iso, const QelSurParam& param) const {
  QelUnavailable("QelSurface::HasMathCurve", iso, param);
}

QelSolutionDiagnostic QelSurface::GetParam(const QelMathPoint& point, QelSurParam& param) const {
  QelUnavailable("QelSurface::GetParam", point, param);
}

// Doesn't call the form without limits and test its answer: kinds of surfaces differ on a place
// just outside, which cones, spheres and tori take as a border place, so one common test here
// would change results.
QelSolutionDiagnostic QelSurface::GetParam(const QelMathPoint& point, QelSurParam& param,
                                           const QelSurLimits& limits) const {
  QelUnavailable("QelSurface::GetParam", point, param, limits);
}

QelSolutionDiagnostic QelSurface::GetParamOnIsopar(const QelMathPoint& point, const QelIsoParameter& iso,
                                                   const QelSurParam& from, const QelSurParam& to,
                                                   double& ratio) const {
  QelUnavailable("QelSurface::GetParamOnIsopar", point, iso, from, to, ratio);
}

QelMathSetOfLongs* QelSurface::GetNumberOfComponent() const {
  QelUnavailable("QelSurface::GetNumberOfComponent");
}

// Writes two plain numbers, so nothing is left to delete, unlike the set from
// GetNumberOfComponent. The counts don't tell where the numbering starts, as patches added in
// front lie below 1.
void QelSurface::GetNumberOfArcs(int& nbU, int& nbV) const {
  Impl<QelGeometryKvo>().AsSurface()->GetNumberOfArcs(nbU, nbV);
}

// The map is a reference to the caller's pointer, and this body doesn't clear it first. Test it
// for null, or delete it, only after a normal return.
QelSurface* QelSurface::CreateOffset(QelGeoFactory* factory, const double& offset, const QelSurLimits& limits,
                                     QelMathTransformation2D*& map) const {
  QelUnavailable("QelSurface::CreateOffset", factory, offset, limits, map);
}

void QelSurface::GetBox(const QelSurLimits& limits, QelMathBox& box) const {
  QelUnavailable("QelSurface::GetBox", limits, box);
}

QelMathBox QelSurface::GetInternalBoundingBox(int i, int j) const {
  QelMathBox result;
  GetInternalBoundingBox(i, j, result);
  return result;
}

void QelSurface::GetInternalBoundingBox(int i, int j, QelMathBox& box) const {
  QelUnavailable("QelSurface::GetInternalBoundingBox", i, j, box);
}

// The maximal box has its own route and isn't derived from GetInternalBoundingBox, which is about
// the patch within the current limits.
QelMathBox QelSurface::GetInternalMaxBoundingBox(int i, int j) const {
  QelMathBox result;
  GetInternalMaxBoundingBox(i, j, result);
  return result;
}

void QelSurface::GetInternalMaxBoundingBox(int i, int j, QelMathBox& box) const {
  QelUnavailable("QelSurface::GetInternalMaxBoundingBox", i, j, box);
}

void QelSurface::GetDirBox(QelMathDirBox& box) const { QelUnavailable("QelSurface::GetDirBox", box); }

void QelSurface::GetInternalDirBox(int i, int j, QelMathDirBox& box) const {
  QelUnavailable("QelSurface::GetInternalDirBox", i, j, box);
}

// The int is a status, not a size: test it before reading the box, because -1 means that there is
// none of this kind.
int QelSurface::GetAdvancedBox(const QelSurLimits& limits, QelMathAdvancedBox& box) const {
  QelUnavailable("QelSurface::GetAdvancedBox", limits, box);
}

int QelSurface::GetInternalMaxAdvancedBoundingBox(int i, int j, QelMathAdvancedBox& box) const {
  QelUnavailable("QelSurface::GetInternalMaxAdvancedBoundingBox", i, j, box);
}

// Not const, unlike the box and evaluation calls, so it can't be called through a const
// QelSurface. The manager is taken by reference and must exist, while from is a pointer that isn't
// tested here.
void QelSurface::PropagateQuery(QelIKvoUnknown* from, const QelSurLimits& limits,
                                QelKvoQueryManager& manager) {
  QelUnavailable("QelSurface::PropagateQuery", from, limits, manager);
}
