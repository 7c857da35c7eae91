#pragma once

// What to evaluate of a function, as bits of a mask. A derivative stands for all partial ones of its order.
enum QelMathEvalOption : int {
  QelMathValue = 1,
  QelMathFirstDeriv = 2,
  QelMathSecondDeriv = 4,
  QelMathThirdDeriv = 8,
  QelMathUpToSecondDeriv = 7,
  QelMathAtPoints = 15,  // all of the above
  // Intervals that hold every value taken over an interval or a box.
  QelMathValueRange = 16,
  QelMathFirstDerivRange = 32,
  QelMathSecondDerivRange = 64,
  QelMathThirdDerivRange = 128,
  QelMathOverIntervals = 240,  // all ranges
  QelMathAllOptions = 255
};

// The highest derivative up to the second that a mask asks for at points.
constexpr int QelMathHighestOrder(int mask) {
  return mask & QelMathSecondDeriv ? 2 : mask & QelMathFirstDeriv ? 1 : 0;
}
