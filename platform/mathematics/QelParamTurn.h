#pragma once

#include <cmath>

#include "platform/mathematics/QelKvoComputeAngle.h"
#include "platform/mathematics/QelMathConstants.h"

// A parameter t that goes around: along a circle or an ellipse, or around the axis of a surface of
// revolution. It stands for the angle
//   a = t * Unit / Length,
// where Length is a length of the shape, for instance its radius R: with the unit 1, t is the length of the
// arc. A shape that tells how much parameter one radian takes gives that as the length, and the unit 1.
//
// The greatest limits are one turn, from Low to High = Low + Period. Both ends are the same place, the seam.
// Low is stored, so that an arc that was cut can be widened to the same turn again.
class QelParamTurn {
 public:
  constexpr QelParamTurn() = default;
  constexpr explicit QelParamTurn(double length, double unit = 1.0, double low = 0.0)
      : _length(length), _unit(unit), _angularSpeed(unit / length), _low(low) {}

  constexpr double GetLength() const { return _length; }
  constexpr double GetUnit() const { return _unit; }
  // Radians for each unit of the parameter; for the evaluation, which can't wait for a division.
  constexpr double GetAngularSpeed() const { return _angularSpeed; }
  // Each is the other's inverse up to rounding, and exact for a unit and a length of 1.
  constexpr double GetAngle(double t) const { return t * _unit / _length; }
  constexpr double GetParam(double angle) const { return angle * _length / _unit; }

  constexpr double GetPeriod() const { return Qel2PI / _angularSpeed; }
  constexpr double GetLow() const { return _low; }
  constexpr double GetHigh() const { return _low + GetPeriod(); }
  // For values from a file: a unit close to zero makes a turn longer than any number.
  bool IsValid() const { return _unit > 0 && _length > 0 && GetPeriod() > 0 && std::isfinite(GetHigh()); }

  // Another size of the shape, which leaves every parameter at its angle: the unit follows.
  constexpr QelParamTurn WithLength(double length) const {
    return QelParamTurn(length, _unit * (length / _length), _low);
  }
  constexpr void SetLength(double length) { *this = WithLength(length); }
  void SetLow(double low) { _low = low; }
  // Places the turn around the limits of an arc, so that it can grow at both ends.
  void PlaceAround(double start, double end, const QelTolerance& tolerance) {
    double high;
    QelKvoComputeMaxAnglesScaleSafe(tolerance, start, end, GetPeriod(), _low, high);
  }

  // Moves a value by whole periods into [Low, High). Within rounding of High it comes to lie at Low.
  double Fold(double t, const QelTolerance& tolerance) const {
    double folded;
    QelKvoComputeAngleScaleSafe(tolerance, t, _low, GetPeriod(), folded);
    return folded;
  }
  // Whether a value of the turn lies at one of its ends.
  bool IsOnSeam(double t, double margin) const {
    return std::abs(t - _low) < margin || std::abs(t - GetHigh()) < margin;
  }

 private:
  double _length = 1.0;
  double _unit = 1.0;
  double _angularSpeed = 1.0;
  double _low = 0.0;
};
