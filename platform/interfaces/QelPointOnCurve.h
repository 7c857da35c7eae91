#pragma once

#include "platform/interfaces/QelPoint.h"

// A point given by a parameter on a curve. It follows the curve when that changes, and keeps its parameter
// when the arcs of the curve are divided, cut or defined anew.
class QEL_EXPORT QelPointOnCurve : public QelInterface<QelPointOnCurve, QelPoint> {
 public:
  static constexpr const char* kName = "QelPointOnCurve";
  static constexpr QelGeometricType TypeCode = 0x4300003;
  using QelInterface::QelInterface;

  QelCrvParam GetParam() const;
  void GetParam(QelCrvParam& param) const;
  void SetParam(const QelCrvParam& param);
  QelCurve* GetCurve() const;
  // The parameter keeps its values and now belongs to the new curve. Null changes nothing.
  void SetCurve(QelCurve* curve);
};

inline constexpr QelIID IID_QelPointOnCurve = QelIIDFromName(QelPointOnCurve::kName);
