#pragma once

#include "platform/objects/QelCrvParamReference.h"

class QelCurveKvo;

// The reference of a curve with a knot vector, through which it converts. It is embedded in the curve.
class QEL_EXPORT QelCurveMultiArcParamRef final : public QelCrvParamReference {
 public:
  explicit QelCurveMultiArcParamRef(const QelCurveKvo* owner) : _owner(owner) {}
  QelCurveMultiArcParamRef(const QelCurveMultiArcParamRef&) = delete;
  QelCurveMultiArcParamRef& operator=(const QelCurveMultiArcParamRef&) = delete;

  double ComputeGlobalParam(const QelParamData& position) const override;
  void ComputeLocalPosition(double global, QelParamData& position) const override;
  // A start on a knot belongs to the arc after it, an end on a knot to the arc before it.
  void ComputeLocalPositions(double global1, QelParamData& position1, double global2,
                             QelParamData& position2) const override;

 private:
  const QelCurveKvo* _owner;
};
