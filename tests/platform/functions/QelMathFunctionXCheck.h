#pragma once

#include "platform/functions/QelMathFunctionX.h"

// What holds for every function of one variable, whatever its formula: its derivatives are the slopes of the
// function itself, all evaluators agree, no evaluator allocates, every interval form holds the values taken
// on the interval, the optimal image is tight, and copies and what is read back from a record give the same
// values bit for bit. The domain should have no corner near its sixths.
struct QelMathFunctionXCheck {
  double slopes = 1e-8;      // precision of derivatives, relative to their size
  bool hasIntervals = true;  // else every interval form answers the whole line
  bool isStreamable = true;

  void Run(const QelMathFunctionX& f, const QelMathInterval& domain) const;
};
