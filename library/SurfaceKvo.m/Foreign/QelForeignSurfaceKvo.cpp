/*
 * Lets a surface whose geometry lives in a separate data object act as a surface of the library.
 * Many calls go straight to the data, whose defaults can lead back to the general algorithms of
 * QelSurfaceKvo, and these ask this object again for points and equations. Around the calls, this
 * class does what concerns the object itself: it checks limits, keeps the trimmed mark, takes
 * ownership of equations, and records how a motion changes the parameters. The data comes in
 * through SetData and goes in Clear.
 */
#include "library/SurfaceKvo.m/Foreign/QelForeignSurfaceKvo.h"

#include <algorithm>

#include "library/Shared.m/QelGeometryClass.h"
#include "platform/functions/QelMathFunctionRN.h"
#include "platform/functions/QelMathFunctionXY.h"
#include "platform/objects/QelCompareResult.h"

QEL_KVO_CLASS_ENTRY(QelIForeignSurface, QelForeignSurfaceKvo)

// --- Limits and parameters

int QelForeignSurfaceKvo::UpdateMaxLimits(const QelSurLimits& first, const QelSurLimits& second) {
  // Copied before the data changes its limits; afterwards the old ones could no longer be asked
  // for.
  const QelSurLimits before = GetMaxLimits();
  const int hasChanged = _data.Get().UpdateMaxLimits(first, second);
  if (hasChanged) IsTrimmed(1);
  // Called even when the data reports no change; old and new limits are then compared by the
  // receiver, not here.
  MaxLimitsHaveChanged(before, GetMaxLimits());
  return hasChanged;
}

void QelForeignSurfaceKvo::GetInternalMaxLimits(int i, int j, QelSurLimits& limits) const {
  _data.Get().GetInternalMaxLimits(i, j, limits);
}

// The check comes first, so that the data isn't handed limits that haven't passed it. The trimmed
// mark is set whatever the limits are, even if they equal the maximum ones.
void QelForeignSurfaceKvo::SetLimits(const QelSurLimits& limits) {
  QelCheckLimits(limits);
  _data.Get().SetLimits(limits);
  IsTrimmed(1);
}

void QelForeignSurfaceKvo::GetStartGlobalParam(double& u, double& v) const {
  const auto ends = GetLimits().GetExtremities();
  // The extremities come as start u, start v, end u, end v; GetEndGlobalParam therefore reads
  // places 2 and 3.
  u = ends[0];
  v = ends[1];
}

void QelForeignSurfaceKvo::GetEndGlobalParam(double& u, double& v) const {
  const auto ends = GetLimits().GetExtremities();
  u = ends[2];
  v = ends[3];
}

QelSolutionDiagnostic QelForeignSurfaceKvo::GetParam(const QelMathPoint& point, QelSurParam& param) const {
  return _data.Get().GetParam(point, param);
}

QelSolutionDiagnostic QelForeignSurfaceKvo::GetParam(const QelMathPoint& point, QelSurParam& param,
                                                     const QelSurLimits& limits) const {
  return _data.Get().GetParam(point, param, limits);
}

QelSolutionDiagnostic QelForeignSurfaceKvo::GetParamOnIsopar(const QelMathPoint& point, QelIsoParameter iso,
                                                             const QelSurParam& from, const QelSurParam& to,
                                                             double& ratio) const {
  return _data.Get().GetParamOnIsopar(point, iso, from, to, ratio);
}

// --- Evaluation

void QelForeignSurfaceKvo::EvalOrders(const QelSurParam& param, int order, QelMathVector* out) const {
  // Each command includes the lower ones, because the caller expects all orders up to the one it
  // names: order 2 asks for the point, the first and the second derivatives.
  constexpr int points = QelSurEvalCommand::EvalPoint,
                firsts = points | QelSurEvalCommand::EvalFirstDerivative,
                seconds = firsts | QelSurEvalCommand::EvalSecondDerivative,
                thirds = seconds | QelSurEvalCommand::EvalThirdDerivative;
  // The order is the index, so it must be from 0 to 3.
  constexpr int commands[] = {points, firsts, seconds, thirds};
  QelSurEvalLocal local;
  _data.Get().EvalLocal(param, commands[order], local);
  // The caller's array needs room for NumberOfOrders(order) vectors, the point being one of them.
  std::copy_n(local.GetOrders(), NumberOfOrders(order), out);
}

void QelForeignSurfaceKvo::EvalMultiple(const QelSurLimits& limits, int nbU, int nbV,
                                        const QelSurEvalCommand& command, QelSurEvalResult& result) const {
  _data.Get().EvalMultiple(limits, nbU, nbV, command, result);
}

QelSurfaceEquation QelForeignSurfaceKvo::CreateLocalEquation(int i, int j) const {
  // The data hands out three bare pointers; QelTakeOverEquation turns them into one equation that
  // owns them.
  return QelTakeOverEquation([&](QelMathFunctionXY*& x, QelMathFunctionXY*& y, QelMathFunctionXY*& z) {
    _data.Get().CreateLocalEquation(i, j, x, y, z);
  });
}

std::unique_ptr<QelMathFunctionRN> QelForeignSurfaceKvo::CreateImplicitEquation() const {
  // The caller becomes the owner of what the data creates. The default answer of the data is null,
  // which gives an empty pointer.
  return std::unique_ptr<QelMathFunctionRN>(_data.Get().CreateImplicitEquation());
}

// --- Iso-parametric curves and shape

QelCurve* QelForeignSurfaceKvo::MakeIsoParametricCurve(QelIsoParameter iso, const QelSurParam& param,
                                                       QelGeoFactory* factory) const {
  // By default the data passes this on to QelSurfaceKvo::MakeIsoParametricCurve, so the general
  // curve is still reached, by way of the data.
  return _data.Get().ExtractIsoParametricCurve(iso, param, factory);
}

QelMathCurve* QelForeignSurfaceKvo::GetMathCurve(QelIsoParameter iso, const QelSurParam& param) const {
  return _data.Get().GetMathCurve(iso, param);
}

bool QelForeignSurfaceKvo::HasMathCurve(QelIsoParameter iso, const QelSurParam& param) const {
  return _data.Get().HasMathCurve(iso, param);
}

// --- Copies and motions

bool QelForeignSurfaceKvo::IsInvariant(const QelMathTransformation& transformation,
                                       QelMathTransformation2D* map) const {
  return _data.Get().IsInvariant(transformation, map);
}

bool QelForeignSurfaceKvo::IsConfused(const QelMathTransformation& transformation, const QelSurface* other,
                                      QelMathTransformation2D* map) const {
  return _data.Get().IsConfused(transformation, other, map);
}

// The data is copied before the object, so that no object is created in the factory when the data
// has no copy to give.
QelIKvoObject* QelForeignSurfaceKvo::Clone(QelCloneManager& manager) const {
  const QelForeignDataOwner<QelForeignSurfaceData> data(_data.Get().Clone(manager));
  QelIKvoObject* const copy = data ? CreateOfSameType(manager.GetFactory()) : nullptr;
  QelKvoObject* const object = GetImplKvo(copy);
  // Covers both cases, data without a copy and an object that couldn't be created.
  if (!object) return QelNoObject();
  static_cast<QelForeignSurfaceKvo*>(object)->SetData(data.get());
  return copy;
}

QelGeometry* QelForeignSurfaceKvo::CloneAndMove3D(QelTransfoManager& manager) const {
  return _data.Get().CloneAndMove3D(manager);
}

// The data moves itself and takes the motion from the manager. What remains is to tell the manager
// how the parameters changed, for whatever depends on this surface.
void QelForeignSurfaceKvo::MoveDefinition(const QelMathTransformation&, QelTransfoManager& manager) {
  _data.Get().Move3D(manager);
  const double growth = QelScaledParams(manager).GetParamFactor();
  // Unscaled parameters need no map, so none is recorded.
  if (growth == 1) return;
  QelMathTransformation2D map;
  // The same factor in u and v, with no shift: a growth of 2 takes (3, 4) to (6, 8).
  map.SetCoef(growth, 0, 0, growth, 0, 0);
  manager.SetTransfoUV(GetInterface(), map);
}

QelSurface* QelForeignSurfaceKvo::CreateOffset(QelGeoFactory* factory, double offset,
                                               const QelSurLimits& limits,
                                               QelMathTransformation2D*& map) const {
  QelSurface* const made = _data.Get().CreateOffset(factory, offset, limits, map);
  // The data goes first, as it may know an exact offset. If it has none, the general method runs
  // and sets the map anew.
  return made ? made : QelSurfaceKvo::CreateOffset(factory, offset, limits, map);
}

void QelForeignSurfaceKvo::Clear() {
  // Comes before Forget, so the data is still there while the base class clears.
  QelSurfaceKvo::Clear();  // also frees the attributes
  _data.Forget();
}

// --- Links and queries

void QelForeignSurfaceKvo::ListLinks(const QelKvoLinkList& list) const { _data.ListLinks(list); }

void QelForeignSurfaceKvo::PropagateQuery(QelIKvoUnknown* from, const QelSurLimits& limits,
                                          QelKvoQueryManager& manager) {
  // Queries about cut limits end at this surface; the other kinds spread as they do for any
  // surface.
  if (manager.QueryKind != QelKvoCutLimits) QelSurfaceKvo::PropagateQuery(from, limits, manager);
}

// --- Comparison and dump

bool QelForeignSurfaceKvo::CompareDefinition(const QelSurfaceKvo&, QelCompareContext&,
                                             QelCompareResult& result) const {
  // The data isn't looked at, so even a surface and its exact copy come out as not comparable.
  return result.SetOutcome(QelCompareNotComparable);
}

void QelForeignSurfaceKvo::Dump(QelKvoOutput& output) const {
  output << " Foreign Surface  : " << GetTag() << "\n";
  // Find and not Get, since the result can be null: an object without data still gets its title
  // line. A dump kept to persistent data also stops after that line.
  const QelForeignSurfaceData* const data = _data.Find();
  if (data && !output.IsDedicatedToPersistentData()) data->Dump(output);
}
