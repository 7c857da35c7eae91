#pragma once

#include "platform/interfaces/QelPointOnCurve.h"

// A point of an edge curve, given by its parameter there and on some of the component curves.
//
// GetParam, SetParam, GetCurve and SetCurve concern the edge curve itself. Specified curves are numbered from
// 0; the first is the edge curve.
class QEL_EXPORT QelPointOnEdgeCurve : public QelInterface<QelPointOnEdgeCurve, QelPointOnCurve> {
 public:
  static constexpr const char* kName = "QelPointOnEdgeCurve";
  static constexpr QelGeometricType TypeCode = 0x4310004;
  using QelInterface::QelInterface;

  void Set(int n, QelCurve** curves, QelCrvParam* params, QelCurve* edgeCurve);
  void CheckGeometry(double tolerance, QelTwx_CHECKUP* report) const;
  void SetParamOn(QelCurve* curve, const QelCrvParam& param);
  int GetNumberOfSpecCurves() const;
  void GetSpec(int i, QelCurve*& curve, QelCrvParam& param) const;
  QelCrvParam GetParamOn(QelCurve* curve) const;
  // False when the point has no parameter there.
  bool GetParamOn(QelCurve* curve, QelCrvParam& param) const;
};

inline constexpr QelIID IID_QelPointOnEdgeCurve = QelIIDFromName(QelPointOnEdgeCurve::kName);
