#pragma once

#include <memory>

#include "platform/mathematics/QelMathInterval.h"
#include "platform/mathematics/QelMathPoint.h"
#include "platform/mathematics/QelMathVector.h"

class QelMathFunctionX;

// The formula for offsets of a swept surface's profile C: P = C + Radius * W / |W|, the normal W being
//   C' ^ Vector, or, when Vector is zero,
//   C' ^ (Axis ^ (C - Origin)): the normal of the surface of revolution.
//
// Where W vanishes, it can change its sign: there its direction is the limit from inside of the arc, behind
// the start or before the end.
class QEL_EXPORT QelProfileOffset {
 public:
  // Coordinates of the profile with their derivatives up to the third, and of the offset.
  using Profile = double[3][4];
  using Offset = double[3][4];

  // Writes the derivatives of the profile up to an order, 3 at most, at a value t of its local parameter.
  class Source {
   public:
    virtual void Eval(double t, int order, Profile& c) const = 0;
    virtual QelMathInterval GetArc() const = 0;  // where t runs

   protected:
    ~Source() = default;
  };

  // The offset and its derivatives up to the order. False, with nothing written, where it has no normal.
  bool Eval(const Source& profile, double t, int order, Offset& out) const;

  // One coordinate over an arc, made from the profile's functions, to which it refers.
  std::unique_ptr<QelMathFunctionX> CreateFunction(int coordinate,
                                                   const QelMathFunctionX* const (&profile)[3],
                                                   const QelMathInterval& arc) const;

  double Radius = 0.0;
  QelMathVector Vector;
  QelMathVector Axis;
  QelMathPoint Origin;
};
