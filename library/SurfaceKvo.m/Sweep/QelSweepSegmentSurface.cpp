/*
 * Passes the public interface of the swept segment surface on to QelSweepSegmentSurfaceKvo.
 * Borders are asked for with one request that bundles the arguments, while supports, contacts and
 * spine are read from the links that the implementation keeps. These links are filled when the
 * surface is set with a support.
 */
#include "platform/interfaces/QelSweepSegmentSurface.h"

#include "library/SurfaceKvo.m/SpecSurfaces/QelBorders.h"
#include "library/SurfaceKvo.m/Sweep/QelSweepSegmentSurfaceKvo.h"
#include "platform/interfaces/QelCurve.h"

void QelSweepSegmentSurface::CreateBorders(QelGeoFactory* factory, int which, QelGeometry** border1,
                                           QelGeometry** border2, QelGeometry** startSection,
                                           QelGeometry** endSection, const QelCrvParam* borderStart,
                                           const QelCrvParam* borderEnd, const QelCrvParam* startAt,
                                           const QelCrvParam* endAt, int contactIndex) const {
  // The lists go by position: first the two borders, then the start and end sections.
  const QelBorderRequest request{which,
                                 {border1, border2, startSection, endSection},
                                 {borderStart, borderEnd, startAt, endAt},
                                 contactIndex};
  Impl<QelSweepSegmentSurfaceKvo>().CreateBorders(factory, request, false);
}

void QelSweepSegmentSurface::GetSurface(int index, QelGeometry*& support, int& orientation) const {
  support = Impl<QelSweepSegmentSurfaceKvo>().GetSide(index, "GetSurface").support;
  // The orientation is 0 whatever the side.
  orientation = 0;
}

void QelSweepSegmentSurface::GetContact(int index, QelGeometry*& contact) const {
  contact = Impl<QelSweepSegmentSurfaceKvo>().GetSide(index, "GetContact").contact;
}

QelCurve* QelSweepSegmentSurface::GetSpine() const {
  // The leader is what Set took from the definition's spine.
  return static_cast<QelCurve*>(Impl<QelSweepSegmentSurfaceKvo>().GetBandLinks().leader);
}
