#pragma once

#include "platform/interfaces/QelSurface.h"

class QelFilletSurfaceKvoToolData;
class QelLaw;
class QelMathSetOfPointsNDWithVectors;
class QelSurParam;

// The surface that rounds the edge between two supports with arcs that touch both, or fills the gap between
// three.
//
// It holds a cylinder, sphere, torus or cone where one fits, otherwise a generic fillet; the parameters are
// those of the held surface.
class QEL_EXPORT QelFilletSurface : public QelInterface<QelFilletSurface, QelSurface> {
 public:
  static constexpr const char* kName = "QelFilletSurface";
  static constexpr QelGeometricType TypeCode = 0x6060004;
  using QelInterface::QelInterface;

  // The sections as QelCircularSweep gives them, or null. The caller deletes the set.
  QelMathSetOfPointsNDWithVectors* GetCircularSweepPoints() const;
  // The radius that was given, not one measured on the sections; 0 when none was.
  double GetRadius() const;
  // The radius at a parameter; the one that was given when it is constant.
  double GetRadius(const QelSurParam& param) const;
  // 1 or -1: whether the normal points to the centres of the arcs or away from them. 0 when that is not
  // known.
  int GetFilletOrientation() const;

  // The segment between two parameters of the fillet: a p-line, or a point when they give the same place. In
  // the given factory.
  QelGeometry* CreateSupportImage(QelGeoFactory* factory, const QelSurParam& from, const QelSurParam& to,
                                  QelGeometry*& result) const;
  // Makes the borders that "which" asks for (bits of QelBorderMask) in the given factory: p-lines of this
  // surface, or points where a border shrinks to one. The bounds cut the borders (start, end) and place the
  // two sections; null bounds leave the full extent. This form takes values of u and serves fillets that hold
  // a generic fillet.
  void CreateBorders(QelGeoFactory* factory, int which, QelGeometry** border1, QelGeometry** border2,
                     QelGeometry** startSection, QelGeometry** endSection, const double* borderStart,
                     const double* borderEnd, const double* startAt, const double* endAt,
                     int contactIndex) const;
  // This form serves all fillets. It takes parameters on the contact curve of that index (0 or 1), but values
  // of u where the fillet holds a generic fillet or a circular sweep. One that holds a cone needs all four
  // bounds: else nothing is made, with a report.
  void CreateBorders(QelGeoFactory* factory, int which, QelGeometry** border1, QelGeometry** border2,
                     QelGeometry** startSection, QelGeometry** endSection,
                     const QelCrvParam* borderStart = nullptr, const QelCrvParam* borderEnd = nullptr,
                     const QelCrvParam* startAt = nullptr, const QelCrvParam* endAt = nullptr,
                     int contactIndex = 0) const;

  // As on QelGenericFillet; false when the fillet holds another surface.
  bool InsertSection(int index, double u, const double* value, const double* d1, const double* d2,
                     int iTrace1, int iTrace2, int iCenter, int iSectorU);
  bool ModifySection(int index, double u, const double* value, const double* d1, const double* d2,
                     int iTrace1, int iTrace2, int iCenter, int iSectorU);

  // How the fillet was made. The data of another kind than its own are internal error QelErrorNotPossible.
  bool IsConstantFillet() const;
  void GetConstantFilletData(double& radius) const;
  void GetVariableFilletData(QelCurve*& spine, QelLaw*& radius, QelLaw*& mapping) const;
  // Belongs to the fillet.
  QelFilletSurfaceKvoToolData* GetToolData() const;
  // Supports and contacts are numbered 0, 1 and 2. The first form answers null for a support that is no
  // surface.
  void GetSurface(int index, QelSurface*& support, int& orientation) const;
  void GetSurface(int index, QelGeometry*& support, int& orientation) const;
  QelGeometry* GetContact(int index, QelGeometry*& contact) const;
  void GetNumberOfSupports(int& count) const;
  void MarkTrimmed();
};

inline constexpr QelIID IID_QelFilletSurface = QelIIDFromName(QelFilletSurface::kName);
