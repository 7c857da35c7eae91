#pragma once

#include "library/PointKvo.m/Points/QelPointKvo.h"

// Base of the points that lie on a curve or on a surface. They subscribe to it and hear of its changes.
class QEL_EXPORT QelPointOnSupportKvo : public QelPointKvo {
 public:
  using QelPointKvo::QelPointKvo;

  int GetStreamPreferedRank() const override { return 4; }
};
