/*
 * Keeps a point on a surface as one pair of global u and v values and evaluates the surface at
 * that pair on demand. The surface's parameter reference isn't stored but fetched at each use, and
 * patch numbers and local values are derived with it. Copies and motions subscribe to the image
 * surface and then map the pair if its parameters have changed. A point without a surface keeps
 * its pair.
 */
#include "library/PointKvo.m/Points/QelPointOnSurfaceKvo.h"

#include "library/Shared.m/Comparison/QelCompareValues.h"
#include "library/Shared.m/QelGeometryClass.h"
#include "platform/interfaces/QelCast.h"
#include "platform/interfaces/QelSurface.h"
#include "platform/objects/QelKvoAttrReframeDesignLimits.h"
#include "platform/objects/QelKvoDebug.h"
#include "platform/objects/QelSurLimits.h"
#include "platform/objects/QelSurfaceSource.h"

QEL_KVO_CLASS_ENTRY(QelPointOnSurface, QelPointOnSurfaceKvo)

// --- Set-up

void QelPointOnSurfaceKvo::Set(const QelSurParam& param, QelSurface* surface) {
  QelSurface* const own = QelOwnInterface(surface);
  QelCheckPointer(own, "Surface pointer");
  // Pointer and parameter are both checked before the subscription, so an error leaves the point
  // as it was.
  QelCheckParam(param);
  SubscribeToSupport(own);
  param.GetParams(_uv[0], _uv[1]);
  if (IsInserted()) IsModified();
}

void QelPointOnSurfaceKvo::SetParam(const QelSurParam& param) {
  QelCheckParam(param);
  // Only the global values are taken; the reference in param is dropped. No surface is needed, so
  // a detached point can be given values too.
  param.GetParams(_uv[0], _uv[1]);
  IsModified();
}

void QelPointOnSurfaceKvo::SetSurface(QelSurface* surface) {
  QelSurface* const own = QelOwnInterface(surface);
  // A null surface goes on and detaches the point. Only a surface that yields no interface of its
  // own is refused.
  if (surface && !own) return QelKvonull();
  if (own == GetSurface()) return;
  SubscribeToSupport(own);
  IsModified();
}

QelSurParam QelPointOnSurfaceKvo::GetParam() const {
  const QelSurfaceSource* const surface = QelSourceOf(GetSurface());
  // The reference turns the global values into patch numbers and local values; without a surface
  // it is null.
  return {_uv[0], _uv[1], surface ? surface->GetParamReference() : nullptr};
}

QelSurface* QelPointOnSurfaceKvo::GetSurface() const { return static_cast<QelSurface*>(GetSupport()); }

bool QelPointOnSurfaceKvo::GetMathPoint(QelMathPoint& point) const {
  const QelSurfaceSource* const surface = QelSourceOf(GetSurface());
  if (!surface) return QelNoObject();
  surface->EvalPoint({_uv[0], _uv[1], surface->GetParamReference()}, point);
  return true;
}

// --- Copies and motions

bool QelPointOnSurfaceKvo::CopyFrom(const QelKvoObject& source, QelCloneManager& manager) {
  const auto& point = static_cast<const QelPointOnSurfaceKvo&>(source);
  auto* const image = QelCast<QelSurface>(manager.ReadImage(point.GetSupport()));
  // No image, or one that isn't a surface, ends the copy before this point is changed.
  if (!image) return false;
  SubscribeToSupport(image);
  _uv = point._uv;
  // A copy of the surface in a factory of another size can have shifted its parameters.
  const auto* const change = image == point.GetSupport()
                                 ? nullptr
                                 : QelKvoAttrReframeDesignLimits::ReadReframeAssoc(GetImplKvo(image));
  // A map that adds 100 to u turns (20, 5) into (120, 5), which keeps the copy at the same place
  // on the shifted surface. If the copy stays on the source's own surface, change is null and the
  // pair remains as copied.
  if (change && change->GetMapUV()) _uv = *change->GetMapUV() * _uv;
  return true;
}

void QelPointOnSurfaceKvo::Move3D(QelTransfoManager& manager) {
  QelSurface* image = nullptr;
  const QelMathTransformation2D* map = nullptr;
  manager.ComputeUV(GetSurface(), image, map);
  if (!image) return QelKvonull();
  // An identity map counts as none, so a move that keeps both the surface and its parameters ends
  // below without a modification.
  const bool isMapped = map && !IsIdentity2D(*map, 0);
  if (image == GetSurface() && !isMapped) return;
  SubscribeToSupport(image);
  // The pair is replaced as a whole, because the map may mix u and v.
  if (isMapped) _uv = *map * _uv;
  IsModified();
}

// --- Queries

void QelPointOnSurfaceKvo::PropagateQuery(QelIKvoUnknown*, QelKvoQueryManager& manager) {
  QelSurfaceSource* const surface = QelSourceOf(GetSurface());
  if (!surface) return;
  QelIKvoObject* const itf = GetInterface();
  // The point is a rectangle of no size: its low and high corners are both (u, v).
  const QelSurLimits limits(_uv[0], _uv[1], _uv[0], _uv[1], surface->GetParamReference());
  QelSurLimits greatest;
  // If u runs from 0 to 360, a point stored at u = 370 lies outside these limits and takes the way
  // without limits below. The tiny length keeps a point on the border inside despite rounding.
  surface->GetMaxLimits(greatest);
  // A place on a further turn, or beyond a border, would not be found again after a cut.
  if (!greatest.IsContaining(limits, GetToleranceObject().GetTinyLength()))
    return manager.PropagateWithoutLimits(itf, GetSurface());
  // The manager decides whether the surface is asked at all; the surface then gets this point as
  // the sender.
  if (manager.MustPropagateToSurface(itf, limits, GetSurface()))
    surface->PropagateQuery(itf, limits, manager);
}

// --- Comparison and dump

bool QelPointOnSurfaceKvo::CompareParams(const QelPointOnSupportKvo& other, double tolerance,
                                         QelCompareResult& result) const {
  // The stored pairs are compared, not the locations: u = 10 and u = 370 differ even where the
  // surface closes after 360.
  return SameData(_uv, static_cast<const QelPointOnSurfaceKvo&>(other)._uv, tolerance, result);
}

void QelPointOnSurfaceKvo::Dump(QelKvoOutput& output) const {
  const QelSurface* const surface = GetSurface();
  // Nothing is written for a point without a surface, as the values below need its reference and
  // its tag.
  if (!QelSourceOf(surface)) return QelKvonull();
  const QelSurParam param = GetParam();
  output << " Dump Point on Surface values :\n"
         << " ______________________________\n"
         << " Parameter is : \n"
         << " ( GlobalU=" << _uv[0] << " ) ( PatchNumberU=" << param.GetPatchU()
         << ", LocalU=" << param.GetLocalParamU() << " )\n"
         << " ( GlobalV=" << _uv[1] << " ) ( PatchNumberV=" << param.GetPatchV()
         << ", LocalV=" << param.GetLocalParamV() << " )\n"
         << " Supporting surface is " << surface->IsA() << " " << surface->GetTag();
  // The use count depends on who holds the surface at the moment and not on its geometry, so some
  // outputs go without it.
  if (!output.IsDedicatedToPersistentData() && QelKvoDebug::IsIncrementalStreamActivated() != 2)
    output << " (UseCount : " << surface->GetUseCount() << ")";
  output << "\n";
  DumpLocation(output);
}
