#pragma once

#include "platform/mathematics/QelMathInterval.h"

// The exact range of a derivative of a * cos t + b * sin t. Each one turns (a, b) into (b, -a).
inline QelMathInterval QelWaveRange(const QelMathInterval& t, double a, double b, int order) {
  for (; order > 0; --order) {
    const double former = a;
    a = b;
    b = -former;
  }
  return ACosPlusBSin(t, a, b);
}
