#pragma once

#include <algorithm>

#include "platform/mathematics/QelMathIndexedValues.h"
#include "platform/mathematics/QelMathPoint.h"

// Points over a surface's parameters: row i runs along U, column j along V, both from 0. Point (i, j) stands
// at i * columns + j.
class QEL_EXPORT QelMathGridOfPoints {
 public:
  QelMathGridOfPoints(int rows, int columns)
      : _rows(std::max(rows, 0)), _columns(std::max(columns, 0)), _points(_rows * _columns) {}

  int GetNumberOfRows() const { return _rows; }
  int GetNumberOfColumns() const { return _columns; }
  // Reuses the memory; the values are to be set anew. rows * columns must fit an int.
  void SetSize(int rows, int columns) {
    _rows = rows;
    _columns = columns;
    _points.SetCount(rows * columns);
  }
  void SetPoint(const QelMathPoint& p, int i, int j) {
    if (IsInside(i, j)) _points.Set(p, i * _columns + j);
  }
  void SetPoint(double x, double y, double z, int i, int j) { SetPoint(QelMathPoint(x, y, z), i, j); }
  void GetPoint(int i, int j, QelMathPoint& p) const {
    if (IsInside(i, j)) _points.Get(i * _columns + j, p);
  }
  QelMathPoint* GetPoints() { return _points.GetValues(); }
  const QelMathPoint* GetPoints() const { return _points.GetValues(); }

 private:
  bool IsInside(int i, int j) const { return QelMathIsIndexIn(i, _rows) && QelMathIsIndexIn(j, _columns); }

  int _rows, _columns;
  QelMathIndexedValues<QelMathPoint> _points;
};
