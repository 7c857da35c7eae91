#include "platform/interfaces/QelFilletSurface.h"

#include "library/QelGeometricObjectsKvo.m/Factory/QelUnavailable.h"

QelMathSetOfPointsNDWithVectors* QelFilletSurface::GetCircularSweepPoints() const {
  QelUnavailable("QelFilletSurface::GetCircularSweepPoints");
}

double QelFilletSurface::GetRadius() const { QelUnavailable("QelFilletSurface::GetRadius"); }

double QelFilletSurface::GetRadius(const QelSurParam& param) const {
  QelUnavailable("QelFilletSurface::GetRadius", param);
}

int QelFilletSurface::GetFilletOrientation() const {
  QelUnavailable("QelFilletSurface::GetFilletOrientation");
}

QelGeometry* QelFilletSurface::CreateSupportImage(QelGeoFactory* factory, const QelSurParam& from,
                                                  const QelSurParam& to, QelGeometry*& result) const {
  QelUnavailable("QelFilletSurface::CreateSupportImage", factory, from, to, result);
}

void QelFilletSurface::CreateBorders(QelGeoFactory* factory, int which, QelGeometry** border1,
                                     QelGeometry** border2, QelGeometry** startSection,
                                     QelGeometry** endSection, const double* borderStart,
                                     const double* borderEnd, const double* startAt, const double* endAt,
                                     int contactIndex) const {
  QelUnavailable("QelFilletSurface::CreateBorders", factory, which, border1, border2, startSection,
                 endSection, borderStart, borderEnd, startAt, endAt, contactIndex);
}

void QelFilletSurface::CreateBorders(QelGeoFactory* factory, int which, QelGeometry** border1,
                                     QelGeometry** border2, QelGeometry** startSection,
                                     QelGeometry** endSection, const QelCrvParam* borderStart,
                                     const QelCrvParam* borderEnd, const QelCrvParam* startAt,
                                     const QelCrvParam* endAt, int contactIndex) const {
  QelUnavailable("QelFilletSurface::CreateBorders", factory, which, border1, border2, startSection,
                 endSection, borderStart, borderEnd, startAt, endAt, contactIndex);
}

bool QelFilletSurface::InsertSection(int index, double u, const double* value, const double* d1,
                                     const double* d2, int iTrace1, int iTrace2, int iCenter, int iSectorU) {
  QelUnavailable("QelFilletSurface::InsertSection", index, u, value, d1, d2, iTrace1, iTrace2, iCenter,
                 iSectorU);
}

bool QelFilletSurface::ModifySection(int index, double u, const double* value, const double* d1,
                                     const double* d2, int iTrace1, int iTrace2, int iCenter, int iSectorU) {
  QelUnavailable("QelFilletSurface::ModifySection", index, u, value, d1, d2, iTrace1, iTrace2, iCenter,
                 iSectorU);
}

bool QelFilletSurface::IsConstantFillet() const { QelUnavailable("QelFilletSurface::IsConstantFillet"); }

void QelFilletSurface::GetConstantFilletData(double& radius) const {
  QelUnavailable("QelFilletSurface::GetConstantFilletData", radius);
}

void QelFilletSurface::GetVariableFilletData(QelCurve*& spine, QelLaw*& radius, QelLaw*& mapping) const {
  QelUnavailable("QelFilletSurface::GetVariableFilletData", spine, radius, mapping);
}

QelFilletSurfaceKvoToolData* QelFilletSurface::GetToolData() const {
  QelUnavailable("QelFilletSurface::GetToolData");
}

void QelFilletSurface::GetSurface(int index, QelSurface*& support, int& orientation) const {
  QelUnavailable("QelFilletSurface::GetSurface", index, support, orientation);
}

void QelFilletSurface::GetSurface(int index, QelGeometry*& support, int& orientation) const {
  QelUnavailable("QelFilletSurface::GetSurface", index, support, orientation);
}

QelGeometry* QelFilletSurface::GetContact(int index, QelGeometry*& contact) const {
  QelUnavailable("QelFilletSurface::GetContact", index, contact);
}

void QelFilletSurface::GetNumberOfSupports(int& count) const {
  QelUnavailable("QelFilletSurface::GetNumberOfSupports", count);
}

void QelFilletSurface::MarkTrimmed() { QelUnavailable("QelFilletSurface::MarkTrimmed"); }
