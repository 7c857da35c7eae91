#include "platform/interfaces/QelChamferSurface.h"

#include "library/QelGeometricObjectsKvo.m/Factory/QelUnavailable.h"

QelGeometry* QelChamferSurface::CreateSupportImage(QelGeoFactory* factory, const QelSurParam& from,
                                                   const QelSurParam& to, QelGeometry*& result) const {
  QelUnavailable("QelChamferSurface::CreateSupportImage", factory, from, to, result);
}

void QelChamferSurface::CreateBorders(QelGeoFactory* factory, int which, QelGeometry** border1,
                                      QelGeometry** border2, QelGeometry** startSection,
                                      QelGeometry** endSection, const QelCrvParam* borderStart,
                                      const QelCrvParam* borderEnd, const QelCrvParam* startAt,
                                      const QelCrvParam* endAt, int contactIndex) const {
  QelUnavailable("QelChamferSurface::CreateBorders", factory, which, border1, border2, startSection,
                 endSection, borderStart, borderEnd, startAt, endAt, contactIndex);
}

void QelChamferSurface::GetSurface(int index, QelSurface*& support, int& orientation) const {
  QelUnavailable("QelChamferSurface::GetSurface", index, support, orientation);
}

void QelChamferSurface::GetSupport(int index, QelGeometry*& support, int& orientation) const {
  QelUnavailable("QelChamferSurface::GetSupport", index, support, orientation);
}

void QelChamferSurface::GetContact(int index, QelGeometry*& contact) const {
  QelUnavailable("QelChamferSurface::GetContact", index, contact);
}

void QelChamferSurface::GetChamferData(int& type, double& first, double& second) const {
  QelUnavailable("QelChamferSurface::GetChamferData", type, first, second);
}

void QelChamferSurface::GetOriginalChamferData(int& type, double& first, double& second) const {
  QelUnavailable("QelChamferSurface::GetOriginalChamferData", type, first, second);
}

void QelChamferSurface::SetOriginalValues(double first, double second) {
  QelUnavailable("QelChamferSurface::SetOriginalValues", first, second);
}

void QelChamferSurface::MarkTrimmed() { QelUnavailable("QelChamferSurface::MarkTrimmed"); }
