#pragma once

#include "platform/mathematics/QelMathAdvancedBox.h"
#include "platform/mathematics/QelMathOBBBase.h"

// The oriented advanced box. Its directions may be forced: then curves keep the axes that they find. Surfaces
// choose their own all the same.
class QEL_EXPORT QelMathOBB : public QelMathAdvancedBox {
 public:
  QelMathOBB() = default;
  explicit QelMathOBB(const QelMathOBBBase& box) : _box(box) {}
  QelMathAdvancedBoxTypeEnum GetType() const override { return QelMathOBBType; }

  // Also clears the forced-direction mark.
  void Set(const QelMathOBBBase& box) {
    _box = box;
    _forced = false;
  }
  const QelMathOBBBase& GetBox() const { return _box; }
  void ForceDirection(int forced) { _forced = forced != 0; }
  bool IsDirectionForced() const { return _forced; }

  // As in the box that it holds.
  bool IsDefined() const { return _box.IsDefined(); }
  double Volume() const { return _box.Volume(); }
  void Inflate(double d) { _box.Inflate(d); }
  void InflateForRounding(const QelTolerance& tolerance) { _box.InflateForRounding(tolerance); }
  QelMathVector XYZtoUVW(const QelMathPoint& p) const { return _box.XYZtoUVW(p); }

 private:
  QelMathOBBBase _box;
  bool _forced = false;
};
