#pragma once

#include <algorithm>
#include <cmath>

#include "platform/framework/QelExport.h"
#include "platform/mathematics/QelMathPoint.h"

enum QelScaleCategory : int { QelScaleNormal = 0, QelScaleLarge = 1, QelScaleSmall = 2 };

class QelTolerance;

// Reports a tolerance object that stands for no known scale category, and returns.
QEL_EXPORT void QelToleranceError(const QelTolerance& tolerance);

// Every length, angle and relative epsilon of a model, for one category of model scale S (1, 100 or 0.01).
// The objects are constants that live as long as the program: anything may keep a pointer to one, and threads
// share them.
//
// Don't mix up the tiny length ("are these the same number?") and the length resolution ("are these the same
// place in the model?").
class QEL_EXPORT QelTolerance {
 public:
  // An unknown category gives an invalid object: every read of it is reported and answers as the normal
  // category.
  static const QelTolerance& Get(QelScaleCategory category);

  QelScaleCategory GetScaleCategory() const { return Checked()._category; }
  short GetRange() const { return Checked()._range; }  // the power of ten of the scale
  float GetSingleScale() const { return static_cast<float>(GetScale()); }

  double GetScale() const { return Read(0); }           // S: length added before a relative factor applies
  double GetSquareScale() const { return Read(1); }     // the same for squared lengths
  double GetRelative() const { return Read(2); }        // turns a magnitude into an epsilon
  double GetSquareRelative() const { return Read(3); }  // the same for squared magnitudes
  double GetNumerical() const { return Read(4); }       // rounding noise of cosines, determinants, parameters
  double GetForm() const { return Read(5); }            // looser factor for recognising shapes
  double GetAngular() const { return Read(6); }         // angles: full turn, pole, seam, bounds
  double GetSquareThreshold() const {
    return Read(7);
  }                                                 // squared derivative or small angle that counts as zero
  double GetTinyLength() const { return Read(8); }  // smallest length that is not rounding
  double GetSquareTinyLength() const { return Read(9); }         // its square
  double GetLengthResolution() const { return Read(10); }        // smallest meaningful length of the model
  double GetSquareLengthResolution() const { return Read(11); }  // its square
  double GetModelSize() const { return Read(12); }  // half-size of the space where points should lie
  double GetInfinite() const { return Read(13); }   // half-length of an unbounded line or plane

  // The same values by number, in the order above.
  static constexpr int kNumberOfValues = 14;
  int GetNumberOfValues() const { return kNumberOfValues; }
  double GetValue(int k) const;

  // The epsilon for numbers of the size of a and b.
  double Margin(double a, double b) const {
    return (std::max(std::abs(a), std::abs(b)) + GetScale()) * GetRelative();
  }
  // The same point, up to the relative precision at their distance from the origin.
  bool AreConfused(const QelMathPoint& p, const QelMathPoint& q) const {
    const double size = GetSquareScale() + p.SquareDistanceTo(QelMathO) + q.SquareDistanceTo(QelMathO);
    return p.SquareDistanceTo(q) <= size * GetSquareRelative();
  }
  double GetScalePower(int power) const;                  // S to an integer power, which may be negative
  double GetUnscaledResolution() const { return 0.001; }  // the length resolution at scale 1

 private:
  struct Constants;
  constexpr QelTolerance(int invalid, QelScaleCategory category, short range,
                         const double (&values)[kNumberOfValues])
      : _invalid(invalid), _category(category), _range(range) {
    std::copy(values, values + kNumberOfValues, _values);
  }
  QelTolerance(const QelTolerance&) = delete;
  QelTolerance& operator=(const QelTolerance&) = delete;

  const QelTolerance& Checked() const {
    if (_invalid > 0) QelToleranceError(*this);
    return *this;
  }
  double Read(int k) const { return Checked()._values[k]; }

  int _invalid;
  QelScaleCategory _category;
  short _range;
  double _values[kNumberOfValues]{};
};

inline const QelTolerance& QelGetDefaultTolerance() { return QelTolerance::Get(QelScaleNormal); }
inline bool QelTolerance_IsScaleNeeded(const QelTolerance& tolerance) { return tolerance.GetScale() != 1.0; }
