#pragma once

#include "platform/framework/QelExport.h"
#include "platform/mathematics/QelMathVector.h"

// A cone of directions, such as the normals of a surface: unit axis and half-angle in [0, pi] radians.
class QEL_EXPORT QelMathDirBox {
 public:
  QelMathDirBox() = default;  // empty
  QelMathDirBox(const QelMathVector& axis, double halfAngle) { Set(axis, halfAngle); }

  // The axis is normalised, the angle brought into [0, pi].
  void Set(const QelMathVector& axis, double halfAngle);
  bool IsEmpty() const { return _halfAngle < 0.0; }
  void SetEmpty() { *this = QelMathDirBox(); }
  const QelMathVector& GetAxis() const { return _axis; }
  double GetHalfAngle() const { return _halfAngle; }  // -1 when empty

  // The smallest cone that holds this one and the direction d, whatever its length.
  void AddInside(const QelMathVector& d);
  // The same for all directions of another cone. The axis of a full sphere means nothing.
  void SetToUnion(const QelMathDirBox& other);

 private:
  QelMathVector _axis{1.0, 0.0, 0.0};
  double _halfAngle = -1.0;
};
