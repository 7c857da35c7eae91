/*
 * Holds four doubles as two pairs, so that scaling, adding and subtracting work on whole pairs.
 */
#pragma once

// Four numbers in two vector registers, which computes them two at a time.
struct QelMathFour {
  // 16 bytes hold two doubles.
  typedef double Pair __attribute__((vector_size(16)));
  Pair low = {}, high = {};

  static QelMathFour Load(const double* values) {
    return {Pair{values[0], values[1]}, Pair{values[2], values[3]}};
  }
  // Index 2 reads high[0]; i must be from 0 to 3, as nothing checks it.
  double operator[](int i) const { return i < 2 ? low[i] : high[i - 2]; }
};

inline QelMathFour operator*(const QelMathFour& a, double factor) {
  return {a.low * factor, a.high * factor};
}
inline QelMathFour operator+(const QelMathFour& a, const QelMathFour& b) {
  return {a.low + b.low, a.high + b.high};
}
inline QelMathFour operator-(const QelMathFour& a, const QelMathFour& b) {
  return {a.low - b.low, a.high - b.high};
}
