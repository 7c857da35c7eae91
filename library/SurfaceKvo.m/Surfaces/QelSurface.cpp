/*
 * Passes the calls made on a surface's interface to its implementation, QelSurfaceKvo, and evens
 * out small differences between the two sides on the way. The forms that return a result fill a
 * local one through the forms that write into an argument. A parameter for a single evaluation is
 * tested for a reference and, without one, goes through QelParamOn first; the iso-parametric calls
 * use QelParamOn at once. State such as limits, locks and cached equations lives in the
 * implementation, and a caller has to lock the surface before asking for its x, y and z equations.
 */
#include "platform/interfaces/QelSurface.h"

#include "library/SurfaceKvo.m/Surfaces/QelSurfaceKvo.h"
#include "platform/framework/QelKvoOutput.h"
#include "platform/mathematics/QelMathBox.h"
#include "platform/mathematics/QelMathDirection.h"
#include "platform/mathematics/QelMathPoint.h"
#include "platform/mathematics/QelMathSetOfLongs.h"
#include "platform/objects/QelParamOn.h"
#include "platform/objects/QelSurLimits.h"
#include "platform/objects/QelSurParam.h"

namespace {

// The same evaluation for a parameter without a reference. It's kept out of the way of all others: they are
// evaluated so quickly that even a copy of the parameter would count.
template <class... Out>
[[gnu::noinline]] void EvalGlobal(void (QelSurface::*eval)(const QelSurParam&, Out&...) const,
                                  const QelSurface& surface, const QelSurParam& param, Out&... out) {
  (surface.*eval)(QelParamOn(surface, param), out...);
}

}  // namespace

// Leaves the test of the parameter to the other form, so that both treat a parameter without a
// reference alike.
QelMathPoint QelSurface::EvalPoint(const QelSurParam& param) const {
  QelMathPoint result;
  EvalPoint(param, result);
  return result;
}

// A parameter with a reference costs one test and goes straight on. For the others, EvalGlobal
// calls this same method again with what QelParamOn makes of the parameter; the compiler picks
// this overload by the output argument.
void QelSurface::EvalPoint(const QelSurParam& param, QelMathPoint& point) const {
  if (!param.GetParamReference()) [[unlikely]]
    return EvalGlobal(&QelSurface::EvalPoint, *this, param, point);
  Impl<QelSurfaceKvo>().EvalPoint(param, point);
}

void QelSurface::EvalFirstDeriv(const QelSurParam& param, QelMathVector& du, QelMathVector& dv) const {
  if (!param.GetParamReference()) [[unlikely]]
    return EvalGlobal(&QelSurface::EvalFirstDeriv, *this, param, du, dv);
  Impl<QelSurfaceKvo>().EvalFirstDeriv(param, du, dv);
}

void QelSurface::EvalSecondDeriv(const QelSurParam& param, QelMathVector& duu, QelMathVector& duv,
                                 QelMathVector& dvv) const {
  if (!param.GetParamReference()) [[unlikely]]
    return EvalGlobal(&QelSurface::EvalSecondDeriv, *this, param, duu, duv, dvv);
  Impl<QelSurfaceKvo>().EvalSecondDeriv(param, duu, duv, dvv);
}

// The results come in the order of falling U: three times by U, twice by U and once by V, and so
// on. Callers who swap two of them get no message, since all have the same type.
void QelSurface::EvalThirdDeriv(const QelSurParam& param, QelMathVector& duuu, QelMathVector& duuv,
                                QelMathVector& duvv, QelMathVector& dvvv) const {
  if (!param.GetParamReference()) [[unlikely]]
    return EvalGlobal(&QelSurface::EvalThirdDeriv, *this, param, duuu, duuv, duvv, dvvv);
  Impl<QelSurfaceKvo>().EvalThirdDeriv(param, duuu, duuv, duvv, dvvv);
}

QelMathDirection QelSurface::EvalNormal(const QelSurParam& param) const {
  QelMathDirection result;
  EvalNormal(param, result);
  return result;
}

// The normal is no plain cross product everywhere: the implementation goes over to a limit where
// the first derivatives are too short or too parallel.
void QelSurface::EvalNormal(const QelSurParam& param, QelMathDirection& direction) const {
  if (!param.GetParamReference()) [[unlikely]]
    return EvalGlobal(&QelSurface::EvalNormal, *this, param, direction);
  Impl<QelSurfaceKvo>().EvalNormal(param, direction);
}

// The limits go on as they are, with or without a reference. QelSurfaceKvo gives a copy of them
// its own reference before it spreads the nodes.
void QelSurface::EvalMultiple(const QelSurLimits& limits, int nbU, int nbV, const QelSurEvalCommand& command,
                              QelSurEvalResult& result) const {
  Impl<QelSurfaceKvo>().EvalMultiple(limits, nbU, nbV, command, result);
}

// The command passes through the helper's pack as a const type, so this method fits the same
// template as those that have outputs alone.
void QelSurface::EvalLocal(const QelSurParam& param, const QelSurEvalCommand& command,
                           QelSurEvalLocal& result) const {
  if (!param.GetParamReference()) [[unlikely]]
    return EvalGlobal(&QelSurface::EvalLocal, *this, param, command, result);
  Impl<QelSurfaceKvo>().EvalLocal(param, command, result);
}

void QelSurface::Eval(const QelSurLimits& limits, int mask, QelMathGridOfPoints* points,
                      QelMathGridOfVectors* first, QelMathGridOfVectors* second) const {
  Impl<QelSurfaceKvo>().Eval(limits, mask, points, first, second);
}

// The parameter is converted without a test, so the implementation can read it on this surface's
// arcs. The copy counts for little beside the making of a curve.
QelCurve* QelSurface::MakeIsoParametricCurve(QelIsoParameter iso, const QelSurParam& param,
                                             QelGeoFactory* factory) const {
  return Impl<QelSurfaceKvo>().MakeIsoParametricCurve(iso, QelParamOn(*this, param), factory);
}

bool QelSurface::IsPeriodicU() const { return Impl<QelSurfaceKvo>().IsPeriodicU(); }

bool QelSurface::IsPeriodicV() const { return Impl<QelSurfaceKvo>().IsPeriodicV(); }

// The map is optional for the caller, but a non-null one is handed on to be filled by the
// implementation.
bool QelSurface::IsInvariant(const QelMathTransformation& transformation,
                             QelMathTransformation2D* map) const {
  return Impl<QelSurfaceKvo>().IsInvariant(transformation, map);
}

bool QelSurface::IsConfused(const QelMathTransformation& transformation, const QelSurface* other,
                            QelMathTransformation2D* map) const {
  return Impl<QelSurfaceKvo>().IsConfused(transformation, other, map);
}

QelIsoParameter QelSurface::IsLinear() const { return Impl<QelSurfaceKvo>().IsLinear(); }

QelIsoParameter QelSurface::IsCircular() const { return Impl<QelSurfaceKvo>().IsCircular(); }

// A surface without another representation answers itself here, not null. Who looks for a second
// object has to compare the answer with the surface.
const QelSurface* QelSurface::GetGeometricRep() const { return Impl<QelSurfaceKvo>().GetGeometricRep(); }

void QelSurface::GetMappingU(QelMathTransformation1D& map) const { Impl<QelSurfaceKvo>().GetMappingU(map); }

void QelSurface::GetMappingV(QelMathTransformation1D& map) const { Impl<QelSurfaceKvo>().GetMappingV(map); }

// Asks no implementation: the answer is 1 for each surface, and the printed text asks callers to
// stop using the method.
short QelSurface::GetOrientation() const {
  QelPrintFixed("Ne plus appeler GetOrientation. Merci.\n");
  return 1;
}

// The given value is dropped, so GetOrientation still answers 1 afterwards.
void QelSurface::SetOrientation(short) { QelPrintFixed("Ne plus appeler SetOrientation. Merci.\n"); }

// Null for a surface without knots in this direction; the implementation tests for that wherever
// it uses them.
const QelKnotVector* QelSurface::GetKnotVectorU() const { return Impl<QelSurfaceKvo>().GetKnotVectorU(); }

const QelKnotVector* QelSurface::GetKnotVectorV() const { return Impl<QelSurfaceKvo>().GetKnotVectorV(); }

QelSurParam QelSurface::CreateParam(const double& u, const double& v) const {
  QelSurParam param;
  CreateParam(u, v, param);
  return param;
}

// Here u and v are global values, and the arcs follow from them. The form with arc numbers takes
// values local to those arcs.
void QelSurface::CreateParam(const double& u, const double& v, QelSurParam& param) const {
  Impl<QelSurfaceKvo>().CreateParam(u, v, param);
}

QelSurParam QelSurface::CreateParam(const double& u, const int& arcU, const double& v,
                                    const int& arcV) const {
  QelSurParam param;
  CreateParam(u, arcU, v, arcV, param);
  return param;
}

// Each arc number follows its own value: (0.5, 2, 0.25, 1) is 0.5 on arc 2 in U and 0.25 on arc 1
// in V. In QelSurfaceKvo a surface without a parameter reference ends in QelKvonull, before the
// parameter is touched.
void QelSurface::CreateParam(const double& u, const int& arcU, const double& v, const int& arcV,
                             QelSurParam& param) const {
  Impl<QelSurfaceKvo>().CreateParam(u, arcU, v, arcV, param);
}

const QelSurParamReference* QelSurface::GetParamReference() const {
  return Impl<QelSurfaceKvo>().GetParamReference();
}

// True means that the two differ: QelSurfaceKvo answers true when their estimated distance on the
// surface is greater than the length resolution.
bool QelSurface::Compare(const QelSurParam& first, const QelSurParam& second) const {
  return Impl<QelSurfaceKvo>().Compare(first, second);
}

QelSurParam QelSurface::GetStartLimit() const {
  QelSurParam result;
  GetStartLimit(result);
  return result;
}

void QelSurface::GetStartLimit(QelSurParam& param) const { Impl<QelSurfaceKvo>().GetStartLimit(param); }

QelSurParam QelSurface::GetEndLimit() const {
  QelSurParam result;
  GetEndLimit(result);
  return result;
}

void QelSurface::GetEndLimit(QelSurParam& param) const { Impl<QelSurfaceKvo>().GetEndLimit(param); }

// Differs from the form below: what the implementation gives is put in order here, while the other
// form hands it out as it is.
QelSurLimits QelSurface::GetLimits() const {
  QelSurLimits given;
  GetLimits(given);
  return QelSurfaceKvo::InOrder(given);
}

void QelSurface::GetLimits(QelSurLimits& limits) const { Impl<QelSurfaceKvo>().GetLimits(limits); }

QelSurLimits QelSurface::GetMaxLimits() const {
  QelSurLimits result;
  GetMaxLimits(result);
  return result;
}

void QelSurface::GetMaxLimits(QelSurLimits& limits) const { Impl<QelSurfaceKvo>().GetMaxLimits(limits); }

QelSurLimits QelSurface::GetInternalLimits(int i, int j) const {
  QelSurLimits result;
  GetInternalLimits(i, j, result);
  return result;
}

// The part of patch (i, j) that lies within the present limits. GetInternalMaxLimits gives the
// whole patch, however the surface is trimmed.
void QelSurface::GetInternalLimits(int i, int j, QelSurLimits& limits) const {
  Impl<QelSurfaceKvo>().GetInternalLimits(i, j, limits);
}

QelSurLimits QelSurface::GetInternalMaxLimits(int i, int j) const {
  QelSurLimits result;
  GetInternalMaxLimits(i, j, result);
  return result;
}

void QelSurface::GetInternalMaxLimits(int i, int j, QelSurLimits& limits) const {
  Impl<QelSurfaceKvo>().GetInternalMaxLimits(i, j, limits);
}

// The implementation checks the limits against the largest ones before it stores them, then clears
// the boxes that were computed for the former ones.
void QelSurface::SetLimits(const QelSurLimits& limits) { Impl<QelSurfaceKvo>().SetLimits(limits); }

// The pointer serves as the holder's name. Unlock has to get the same one, or the hold it stands
// for isn't given back.
void QelSurface::Lock(const void* holder) { Impl<QelSurfaceKvo>().Lock(holder); }

void QelSurface::Unlock(const void* holder) { Impl<QelSurfaceKvo>().Unlock(holder); }

// Another name for Lock, with the same holders: what was opened here counts as locked for
// GetEquation and GetGlobalEquation.
void QelSurface::OpenEquation(const void* holder) { Lock(holder); }

void QelSurface::CloseEquation(const void* holder) { Unlock(holder); }

// Call it between Lock and Unlock. The functions stay in the surface's cache and are deleted with
// its equations when the lock ends, so callers neither delete them nor keep them longer.
void QelSurface::GetEquation(int i, int j, const QelMathFunctionXY*& x, const QelMathFunctionXY*& y,
                             const QelMathFunctionXY*& z) const {
  Impl<QelSurfaceKvo>().GetEquation(i, j, x, y, z);
}

void QelSurface::GetGlobalEquation(const QelMathFunctionXY*& x, const QelMathFunctionXY*& y,
                                   const QelMathFunctionXY*& z) const {
  Impl<QelSurfaceKvo>().GetGlobalEquation(x, y, z);
}

bool QelSurface::HasImplicitEquation() const { return Impl<QelSurfaceKvo>().HasImplicitEquation(); }

// Unlike the x, y and z functions, this one needs no lock and outlasts the clearing of the
// equations at an unlock.
QelMathFunctionRN* QelSurface::GetImplicitEquation() const {
  return Impl<QelSurfaceKvo>().GetImplicitEquation();
}

QelMathCurve* QelSurface::GetMathCurve(QelIsoParameter iso, const QelSurParam& param) const {
  return Impl<QelSurfaceKvo>().GetMathCurve(iso, QelParamOn(*this, param));
}

bool QelSurface::HasMathCurve(QelIsoParameter iso, const QelSurParam& param) const {
  return Impl<QelSurfaceKvo>().HasMathCurve(iso, QelParamOn(*this, param));
}

// Without limits of its own the search takes the surface's present ones, not the largest.
QelSolutionDiagnostic QelSurface::GetParam(const QelMathPoint& point, QelSurParam& param) const {
  return Impl<QelSurfaceKvo>().GetParam(point, param);
}

QelSolutionDiagnostic QelSurface::GetParam(const QelMathPoint& point, QelSurParam& param,
                                           const QelSurLimits& limits) const {
  return Impl<QelSurfaceKvo>().GetParam(point, param, limits);
}

// Both ends are put on this surface first, so that they can come from different sources, one with
// a reference and one without.
QelSolutionDiagnostic QelSurface::GetParamOnIsopar(const QelMathPoint& point, const QelIsoParameter& iso,
                                                   const QelSurParam& from, const QelSurParam& to,
                                                   double& ratio) const {
  return Impl<QelSurfaceKvo>().GetParamOnIsopar(point, iso, QelParamOn(*this, from), QelParamOn(*this, to),
                                                ratio);
}

// The set is made anew by each call and nothing here keeps it, so it's the caller's to delete. A
// surface of 3 by 2 patches gives 3 at place 0 and 2 at place 1.
QelMathSetOfLongs* QelSurface::GetNumberOfComponent() const {
  int nbU, nbV;
  GetNumberOfArcs(nbU, nbV);
  auto* const numbers = new QelMathSetOfLongs(2);
  numbers->SetLong(nbU, 0);
  numbers->SetLong(nbV, 1);
  return numbers;
}

void QelSurface::GetNumberOfArcs(int& nbU, int& nbV) const {
  Impl<QelSurfaceKvo>().GetNumberOfArcs(nbU, nbV);
}

QelSurface* QelSurface::CreateOffset(QelGeoFactory* factory, const double& offset, const QelSurLimits& limits,
                                     QelMathTransformation2D*& map) const {
  // Needs its name: it lives until the offset has been made and returned, while an unnamed object
  // would end before the next line.
  const QelOngoingWork work;
  return Impl<QelSurfaceKvo>().CreateOffset(factory, offset, limits, map);
}

void QelSurface::GetBox(const QelSurLimits& limits, QelMathBox& box) const {
  Impl<QelSurfaceKvo>().GetBox(limits, box);
}

// The box starts as a default one and is filled by the other form, which also brings any error on
// a wrong patch number.
QelMathBox QelSurface::GetInternalBoundingBox(int i, int j) const {
  QelMathBox result;
  GetInternalBoundingBox(i, j, result);
  return result;
}

void QelSurface::GetInternalBoundingBox(int i, int j, QelMathBox& box) const {
  Impl<QelSurfaceKvo>().GetInternalBoundingBox(i, j, box);
}

QelMathBox QelSurface::GetInternalMaxBoundingBox(int i, int j) const {
  QelMathBox result;
  GetInternalMaxBoundingBox(i, j, result);
  return result;
}

// Taken over the whole patch, so a trim doesn't change which region is meant, as it does for
// GetInternalBoundingBox.
void QelSurface::GetInternalMaxBoundingBox(int i, int j, QelMathBox& box) const {
  Impl<QelSurfaceKvo>().GetInternalMaxBoundingBox(i, j, box);
}

void QelSurface::GetDirBox(QelMathDirBox& box) const { Impl<QelSurfaceKvo>().GetDirBox(box); }

void QelSurface::GetInternalDirBox(int i, int j, QelMathDirBox& box) const {
  Impl<QelSurfaceKvo>().GetInternalDirBox(i, j, box);
}

int QelSurface::GetAdvancedBox(const QelSurLimits& limits, QelMathAdvancedBox& box) const {
  return Impl<QelSurfaceKvo>().GetAdvancedBox(limits, box);
}

int QelSurface::GetInternalMaxAdvancedBoundingBox(int i, int j, QelMathAdvancedBox& box) const {
  return Impl<QelSurfaceKvo>().GetInternalMaxAdvancedBoundingBox(i, j, box);
}

// Not const, as the query can go on to other objects through the surface's links. The limits tell
// which part of this surface is asked about.
void QelSurface::PropagateQuery(QelIKvoUnknown* from, const QelSurLimits& limits,
                                QelKvoQueryManager& manager) {
  Impl<QelSurfaceKvo>().PropagateQuery(from, limits, manager);
}
