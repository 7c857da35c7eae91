/*
 * Holds points in an indexed array, reached one by one through the index or all at once through a
 * plain pointer. The count is given at construction and can be changed later.
 */
#pragma once

#include <algorithm>
#include <initializer_list>

#include "platform/mathematics/QelMathIndexedValues.h"
#include "platform/mathematics/QelMathPoint.h"

// Points, from index 0.
class QEL_EXPORT QelMathSetOfPoints {
 public:
  explicit QelMathSetOfPoints(int n) : _points(n) {}
  QelMathSetOfPoints(std::initializer_list<QelMathPoint> points) : _points(static_cast<int>(points.size())) {
    // The array was made with the list's length, so the points are copied straight into it.
    std::copy(points.begin(), points.end(), GetPoints());
  }

  int GetNumberOfPoints() const { return _points.GetCount(); }
  void SetNumberOfPoints(int n) { _points.SetCount(n); }
  void SetPoint(const QelMathPoint& p, int i) { _points.Set(p, i); }
  void GetPoint(int i, QelMathPoint& p) const { _points.Get(i, p); }
  QelMathPoint* GetPoints() { return _points.GetValues(); }
  const QelMathPoint* GetPoints() const { return _points.GetValues(); }

 private:
  QelMathIndexedValues<QelMathPoint> _points;
};
