#include "library/SurfaceKvo.m/Elementary/QelAxialQuadric.h"

double QelAxialQuadric::Eval(const double* p) const {
  const QelMathVector arm = QelMathPoint(p[0], p[1], p[2]) - _origin;
  const double radius = _w.slope * (arm * _axis) + _w.offset;
  return _w.weight * _w.weight * (_axis ^ arm).SquareNorm() - radius * radius;
}

double QelAxialQuadric::EvalFirstDeriv(int i, const double* p) const {
  const QelMathVector arm = QelMathPoint(p[0], p[1], p[2]) - _origin;
  const double radius = _w.slope * (arm * _axis) + _w.offset;
  return 2 * _w.weight * _w.weight * ((_axis ^ arm) ^ _axis)[i] - 2 * _w.slope * radius * _axis[i];
}

double QelAxialQuadric::EvalSecondDeriv(int i, int j, const double*) const {
  const double across = _w.weight * _w.weight, along = _w.slope * _w.slope;
  return 2 * ((i == j ? across : 0) - (across + along) * _axis[i] * _axis[j]);
}

QelMathInterval QelAxialQuadric::Eval(const QelMathInterval* box) const {
  QelMathInterval distance(0, 0), height(0, 0);
  for (int i = 0; i < 3; ++i) {
    const int j = (i + 1) % 3, k = (i + 2) % 3;
    distance = distance + square((box[k] - _origin[k]) * _axis[j] - (box[j] - _origin[j]) * _axis[k]);
    height = height + (box[i] - _origin[i]) * _axis[i];
  }
  return distance * (_w.weight * _w.weight) - square(height * _w.slope + _w.offset);
}

// The gradient is linear in the point.
QelMathInterval QelAxialQuadric::EvalFirstDeriv(int i, const QelMathInterval* box) const {
  const double atOrigin = -2 * _w.slope * _w.offset * _axis[i];
  QelMathInterval sum(atOrigin, atOrigin);
  for (int j = 0; j < 3; ++j)
    sum = sum + (box[j] - _origin[j]) * EvalSecondDeriv(i, j, static_cast<const double*>(nullptr));
  return sum;
}

QelMathInterval QelAxialQuadric::EvalSecondDeriv(int i, int j, const QelMathInterval*) const {
  const double value = EvalSecondDeriv(i, j, static_cast<const double*>(nullptr));
  return {value, value};
}

QelMathInterval QelAxialQuadric::EvalThirdDeriv(int, int, int, const QelMathInterval*) const {
  return {0, 0};
}
