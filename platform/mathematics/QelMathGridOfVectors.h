#pragma once

#include <algorithm>

#include "platform/mathematics/QelMathIndexedValues.h"
#include "platform/mathematics/QelMathVector.h"

// Vectors over a surface's parameters, ordered as in QelMathGridOfPoints. A grid that holds several
// derivatives for each of nU * nV points is filled by the running index instead: first derivatives stand at
// 2 * (i + nU * j) and the next, second ones at 3 * (i + nU * j) and the next two.
class QEL_EXPORT QelMathGridOfVectors {
 public:
  QelMathGridOfVectors(int rows, int columns)
      : _rows(std::max(rows, 0)), _columns(std::max(columns, 0)), _vectors(_rows * _columns) {}

  int GetNumberOfRows() const { return _rows; }
  int GetNumberOfColumns() const { return _columns; }
  // Reuses the memory; the values are to be set anew. rows * columns must fit an int.
  void SetSize(int rows, int columns) {
    _rows = rows;
    _columns = columns;
    _vectors.SetCount(rows * columns);
  }
  int GetNumberOfVectors() const { return _vectors.GetCount(); }
  void SetVector(const QelMathVector& v, int i, int j) {
    if (IsInside(i, j)) _vectors.Set(v, i * _columns + j);
  }
  void GetVector(int i, int j, QelMathVector& v) const {
    if (IsInside(i, j)) _vectors.Get(i * _columns + j, v);
  }
  void SetVector(const QelMathVector& v, int k) { _vectors.Set(v, k); }
  void GetVector(int k, QelMathVector& v) const { _vectors.Get(k, v); }
  QelMathVector* GetVectors() { return _vectors.GetValues(); }
  const QelMathVector* GetVectors() const { return _vectors.GetValues(); }

 private:
  bool IsInside(int i, int j) const { return QelMathIsIndexIn(i, _rows) && QelMathIsIndexIn(j, _columns); }

  int _rows, _columns;
  QelMathIndexedValues<QelMathVector> _vectors;
};
