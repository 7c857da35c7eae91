#pragma once

#include "platform/interfaces/QelPointOnCurve.h"

// A point of an edge curve, given by its parameter there and on some of the component curves.
//
// GetParam, SetParam, GetCurve and SetCurve concern the edge curve itself, and aren't counted among the
// specified curves, which are numbered from 0. SetParam moves the point on all curves. SetCurve keeps the
// specified curves that the new edge curve has too, and finds the parameter from them; without one it's input
// error QelErrorTooFew.
class QEL_EXPORT QelPointOnEdgeCurve : public QelInterface<QelPointOnEdgeCurve, QelPointOnCurve> {
 public:
  static constexpr const char* kName = "QelPointOnEdgeCurve";
  static constexpr QelGeometricType TypeCode = 0x4310004;
  using QelInterface::QelInterface;

  void Set(int n, QelCurve** curves, QelCrvParam* params, QelCurve* edgeCurve);
  void CheckGeometry(double tolerance, QelTwx_CHECKUP* report) const;
  // Sets or adds the parameter on this curve alone. On the others the point stays where it is.
  void SetParamOn(QelCurve* curve, const QelCrvParam& param);
  int GetNumberOfSpecCurves() const;
  void GetSpec(int i, QelCurve*& curve, QelCrvParam& param) const;
  QelCrvParam GetParamOn(QelCurve* curve) const;
  // False when the curve isn't specified: the parameter then follows from that on the edge curve.
  bool GetParamOn(QelCurve* curve, QelCrvParam& param) const;
};

inline constexpr QelIID IID_QelPointOnEdgeCurve = QelIIDFromName(QelPointOnEdgeCurve::kName);
