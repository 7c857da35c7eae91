#pragma once

#include "platform/mathematics/QelMathIndexedValues.h"
#include "platform/mathematics/QelMathPoint.h"

// Points, from index 0.
class QEL_EXPORT QelMathSetOfPoints {
 public:
  explicit QelMathSetOfPoints(int n) : _points(n) {}

  int GetNumberOfPoints() const { return _points.GetCount(); }
  void SetNumberOfPoints(int n) { _points.SetCount(n); }
  void SetPoint(const QelMathPoint& p, int i) { _points.Set(p, i); }
  void GetPoint(int i, QelMathPoint& p) const { _points.Get(i, p); }
  QelMathPoint* GetPoints() { return _points.GetValues(); }
  const QelMathPoint* GetPoints() const { return _points.GetValues(); }

 private:
  QelMathIndexedValues<QelMathPoint> _points;
};
