#pragma once

#include <atomic>

#include "library/SurfaceKvo.m/Extruded/QelExtrudedSurfaceKvo.h"
#include "platform/interfaces/QelTabulatedCylinder.h"
#include "platform/objects/QelKvoClass.h"
#include "platform/objects/QelLimitsMemo.h"

// The surface that a profile C sweeps along a straight direction D:
//   S(u, v) = C(w(u)) + v * D.
//
// D is a unit vector at first, so that v is a length; scalings change its length instead of v. The surface
// reaches as far as the infinite length of the model.
class QEL_EXPORT QelTabulatedCylinderKvo final
    : public QelKvoClass<QelTabulatedCylinderKvo, QelExtrudedSurfaceKvo, QelTabulatedCylinder> {
 public:
  static constexpr QelKvoClassInfo kInfo{"QelTabulatedCylinderKvo", 210};
  using QelKvoClass::QelKvoClass;

  // --- Set-up. Start and end are lengths along the direction.
  void Set(QelCurve* profile, const QelCrvLimits& limits, const QelMathDirection& direction, double start,
           double end);
  // Another profile, over its current limits.
  void SetCurve(QelCurve* profile);
  const QelMathVector& GetDirection() const { return _direction; }
  // v and its length stay. One along the profile is refused.
  void SetDirection(const QelMathDirection& direction);
  double GetStart() const;
  double GetEnd() const;
  void SetStart(double length);
  void SetEnd(double length);

  // --- Limits and parameters
  void GetMappingV(QelMathTransformation1D& map) const override;

  // --- Iso-parametric curves: lines of constant u.
  QelIsoParameter IsLinear() const override;
  bool HasMathCurve(QelIsoParameter iso, const QelSurParam& param) const override;
  QelMathCurve* GetMathCurve(QelIsoParameter iso, const QelSurParam& param) const override;
  QelCurve* MakeIsoParametricCurve(QelIsoParameter iso, const QelSurParam& param,
                                   QelGeoFactory* factory) const override;

  // --- Motions
  // Swept by an offset of the profile. Only when this is drawn on a plane along the direction, the surface is
  // shifted instead.
  QelSurface* CreateOffset(QelGeoFactory* factory, double offset, const QelSurLimits& limits,
                           QelMathTransformation2D*& map) const override;

  // --- Changes
  void DropCaches() override {
    _nearestIsKnown.Forget();
    QelExtrudedSurfaceKvo::DropCaches();
  }

  // --- Links and dump
  void ListLinks(const QelKvoLinkList& list) const override;
  void Dump(QelKvoOutput& output) const override;

  // --- Record
  void Exchange(QelKvoStreamImpl& record) override;

 protected:
  QelMathInterval GetRangeV() const override;
  QelMathTransformation GetMotion(double v) const override;
  void ReframeV(double& start, double& end, double oldInfinite) const override;
  void Sweep(const QelMathVector* profile, double v, int order, QelMathVector* out) const override;
  std::unique_ptr<QelMathCompositeXY> CreateCoordinate(
      int k, const QelMathFunctionX* const (&profile)[3]) const override;

  void CopyDefinition(const QelSurfaceKvo& source, QelCloneManager& manager) override;
  void MoveDefinition(const QelMathTransformation& motion, QelTransfoManager& manager) override;
  // The moved profile can lie anywhere along the direction.
  bool IsMovedOnto(const QelMathTransformation& motion, const QelSurfaceKvo& other,
                   QelMathTransformation2D* map) const override;
  bool CompareDefinition(const QelSurfaceKvo& other, QelCompareContext& context,
                         QelCompareResult& result) const override;

 private:
  void StoreDirection(const QelMathVector& direction) {
    _direction = direction;
    _nearestIsKnown.Forget();
  }
  void SetLimitsV(double start, double end);
  // The normal of the plane on which the profile is drawn, when the direction lies in it; else zero, also for
  // a line in space.
  QelMathVector FindPlaneNormal() const;
  QelSurface* CreateShiftedCopy(const QelMathVector& shift, QelGeoFactory& factory,
                                const QelSurLimits& limits) const;
  // How far along the moved direction the moved profile has to slide to meet the other one, as a multiple of
  // that direction: what could be, to be tried in turn.
  std::vector<double> FindSlides(const QelMathTransformation& motion,
                                 const QelTabulatedCylinderKvo& other) const;

  QelMathVector _direction;
  mutable std::atomic<double> _nearest{0.0};  // v of the place that is nearest to the origin of space
  mutable QelLimitsMemo _nearestIsKnown;
};
