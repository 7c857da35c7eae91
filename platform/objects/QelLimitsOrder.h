#pragma once

// What limits do with the two ends that they are made from.
enum QelLimitsOrder : int {
  QelLimitsAsGiven = 0,
  QelLimitsInOrder = 1  // the lower one first; a NaN makes the limits empty
};
