#pragma once

class QelCrvLimits;
class QelKvoObject;
class QelKvoStreamImpl;

// At the end of a curve's record: keeps the limits for records that leave out limits equal to these.
void QelSaveLimitData(const QelKvoObject& curve, const QelCrvLimits& limits, QelKvoStreamImpl& stream);
