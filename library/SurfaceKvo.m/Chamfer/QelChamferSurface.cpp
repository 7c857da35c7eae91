/*
 * Forwards the public calls on a chamfer surface to its implementation, turning argument lists
 * into the structures used there and results back into output arguments. Supports, contacts and
 * orientations are looked up by side, 0 or 1. A held curve takes the place of the first support:
 * GetSupport returns the curve, whereas GetSurface returns null for that side.
 */
#include "platform/interfaces/QelChamferSurface.h"

#include "library/SurfaceKvo.m/Chamfer/QelChamferSurfaceKvo.h"
#include "library/SurfaceKvo.m/SpecSurfaces/QelBorders.h"
#include "platform/framework/QelReport.h"

// --- Borders

QelGeometry* QelChamferSurface::CreateSupportImage(QelGeoFactory* factory, const QelSurParam& from,
                                                   const QelSurParam& to, QelGeometry*& result) const {
  // Cleared first, so that a call without a factory does not leave an old pointer with the caller.
  result = nullptr;
  if (!factory) return QelNoObject();
  return result = QelCreateBorder(Impl<QelChamferSurfaceKvo>(), *factory, from, to);
}

void QelChamferSurface::CreateBorders(QelGeoFactory* factory, int which, QelGeometry** border1,
                                      QelGeometry** border2, QelGeometry** startSection,
                                      QelGeometry** endSection, const QelCrvParam* borderStart,
                                      const QelCrvParam* borderEnd, const QelCrvParam* startAt,
                                      const QelCrvParam* endAt, int contactIndex) const {
  // The outputs and the parameters are listed in the same order, first border, second border,
  // start section and end section, so entry k of one belongs to entry k of the other.
  const QelBorderRequest request{which,
                                 {border1, border2, startSection, endSection},
                                 {borderStart, borderEnd, startAt, endAt},
                                 contactIndex};
  Impl<QelChamferSurfaceKvo>().CreateBorders(factory, request, true);
}

// --- What it was made from

void QelChamferSurface::GetSurface(int index, QelSurface*& support, int& orientation) const {
  const auto& chamfer = Impl<QelChamferSurfaceKvo>();
  QelGeometry* const found = chamfer.GetSide(index, "GetSurface").support;
  // The held curve is no surface, so the first side reports none. The cast relies on the supports
  // having been given as surfaces.
  support = index == 0 && chamfer.GetHoldCurve() ? nullptr : static_cast<QelSurface*>(found);
  // GetOrientation indexes its array without a check of its own, so the index has to be 0 or 1.
  orientation = chamfer.GetOrientation(index);
}

void QelChamferSurface::GetSupport(int index, QelGeometry*& support, int& orientation) const {
  const auto& chamfer = Impl<QelChamferSurfaceKvo>();
  QelGeometry* const found = chamfer.GetSide(index, "GetSupport").support;
  // Returns a general geometry because the result can be a curve here; the orientation below is
  // still that of the side.
  support = index == 0 && chamfer.GetHoldCurve() ? chamfer.GetHoldCurve() : found;
  orientation = chamfer.GetOrientation(index);
}

void QelChamferSurface::GetContact(int index, QelGeometry*& contact) const {
  contact = Impl<QelChamferSurfaceKvo>().GetSide(index, "GetContact").contact;
}

// --- The tool

void QelChamferSurface::GetChamferData(int& type, double& first, double& second) const {
  const QelChamferSurfaceKvo::Tool& tool = Impl<QelChamferSurfaceKvo>().GetTool();
  // Whether a value is a length or an angle in degrees follows from the type.
  type = tool.type;
  first = tool.values[0];
  second = tool.values[1];
}

void QelChamferSurface::GetOriginalChamferData(int& type, double& first, double& second) const {
  const QelChamferSurfaceKvo::Tool& tool = Impl<QelChamferSurfaceKvo>().GetTool();
  // There is only one type, shared by both pairs of values. The original ones are zero until they
  // are set.
  type = tool.type;
  first = tool.originalValues[0];
  second = tool.originalValues[1];
}

void QelChamferSurface::SetOriginalValues(double first, double second) {
  Impl<QelChamferSurfaceKvo>().SetOriginalValues(first, second);
}

void QelChamferSurface::MarkTrimmed() { Impl<QelChamferSurfaceKvo>().IsTrimmed(1); }
