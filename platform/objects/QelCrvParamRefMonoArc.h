#pragma once

#include "platform/objects/QelCrvParamReference.h"

// The reference of a curve with one arc, numbered 1.
class QEL_EXPORT QelCrvParamRefMonoArc final : public QelCrvParamReference {
 public:
  QelCrvParamRefMonoArc() : QelCrvParamReference(true) {}

  double ComputeGlobalParam(const QelParamData& position) const override;
  void ComputeLocalPosition(double global, QelParamData& position) const override;
};
