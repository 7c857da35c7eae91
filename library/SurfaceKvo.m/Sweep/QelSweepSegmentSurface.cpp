#include "platform/interfaces/QelSweepSegmentSurface.h"

#include "library/QelGeometricObjectsKvo.m/Factory/QelUnavailable.h"

void QelSweepSegmentSurface::CreateBorders(QelGeoFactory* factory, int which, QelGeometry** border1,
                                           QelGeometry** border2, QelGeometry** startSection,
                                           QelGeometry** endSection, const QelCrvParam* borderStart,
                                           const QelCrvParam* borderEnd, const QelCrvParam* startAt,
                                           const QelCrvParam* endAt, int contactIndex) const {
  QelUnavailable("QelSweepSegmentSurface::CreateBorders", factory, which, border1, border2, startSection,
                 endSection, borderStart, borderEnd, startAt, endAt, contactIndex);
}

void QelSweepSegmentSurface::GetSurface(int index, QelGeometry*& support, int& orientation) const {
  QelUnavailable("QelSweepSegmentSurface::GetSurface", index, support, orientation);
}

void QelSweepSegmentSurface::GetContact(int index, QelGeometry*& contact) const {
  QelUnavailable("QelSweepSegmentSurface::GetContact", index, contact);
}

QelCurve* QelSweepSegmentSurface::GetSpine() const { QelUnavailable("QelSweepSegmentSurface::GetSpine"); }
