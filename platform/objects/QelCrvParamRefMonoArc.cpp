/*
 * Passes the value through unchanged both ways, ignoring the given arc and answering arc 1.
 */
#include "platform/objects/QelCrvParamRefMonoArc.h"

double QelCrvParamRefMonoArc::ComputeGlobalParam(const QelParamData& position) const {
  return position.LocalValue;
}

void QelCrvParamRefMonoArc::ComputeLocalPosition(double global, QelParamData& position) const {
  position = {global, 1};
}
