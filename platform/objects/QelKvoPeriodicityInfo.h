#pragma once

#include "platform/framework/QelExport.h"

class QelKvoStream;

// The direction of a surface in which it closes.
enum QelPeriodicDirection : unsigned char { QelPeriodicInU = 1, QelPeriodicInV = 2 };

// How smoothly a closed curve, or a closed direction of a surface, joins itself: order 0, 1 or 2.
struct QEL_EXPORT QelKvoPeriodicityInfo {
  short Kind = 0;
  short Continuity = -1;

  bool IsPresent() const { return Kind != 0 && Continuity >= 0; }
  bool operator==(const QelKvoPeriodicityInfo&) const = default;

  void Stream(QelKvoStream& stream) const;
  void UnStream(QelKvoStream& stream);
  // For records that hold the information elsewhere; reads nothing.
  void UnStreamCompact(bool present, int continuity);
};
