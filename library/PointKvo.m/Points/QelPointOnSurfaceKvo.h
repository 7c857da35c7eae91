#pragma once

#include "library/PointKvo.m/Points/QelPointOnSupportKvo.h"
#include "platform/interfaces/QelPointOnSurface.h"
#include "platform/mathematics/QelMathPoint2D.h"
#include "platform/objects/QelKvoClass.h"
#include "platform/objects/QelSurParam.h"

// The point S(u, v) of a surface, given by global values of u and v.
class QEL_EXPORT QelPointOnSurfaceKvo final
    : public QelKvoClass<QelPointOnSurfaceKvo, QelPointOnSupportKvo, QelPointOnSurface> {
 public:
  static constexpr QelKvoClassInfo kInfo{"QelPointOnSurfaceKvo", 12};
  using QelKvoClass::QelKvoClass;

  // --- Set-up
  void Set(const QelSurParam& param, QelSurface* surface);
  using QelPointKvo::SetParam;
  void SetParam(const QelSurParam& param);
  // u and v stay. Null detaches the point: until it gets another surface it has no location.
  void SetSurface(QelSurface* surface);
  using QelPointKvo::GetParam;
  QelSurParam GetParam() const;
  QelSurface* GetSurface() const;

  bool GetMathPoint(QelMathPoint& point) const override;

  // --- Copies and motions
  bool CopyFrom(const QelKvoObject& source, QelCloneManager& manager) override;
  void Move3D(QelTransfoManager& manager) override;

  void PropagateQuery(QelIKvoUnknown* from, QelKvoQueryManager& manager) override;
  void Dump(QelKvoOutput& output) const override;

  void Exchange(QelKvoStreamImpl& record) override;

 protected:
  bool CompareParams(const QelPointOnSupportKvo& other, double tolerance,
                     QelCompareResult& result) const override;

 private:
  QelMathPoint2D _uv;
};
