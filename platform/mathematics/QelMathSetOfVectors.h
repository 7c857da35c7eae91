/*
 * Holds vectors in an indexed array and hands the work on to it: single ones go by index, the
 * whole as a pointer to the values, and the count can change after construction.
 */
#pragma once

#include "platform/mathematics/QelMathIndexedValues.h"
#include "platform/mathematics/QelMathVector.h"

// Vectors, from index 0.
class QEL_EXPORT QelMathSetOfVectors {
 public:
  explicit QelMathSetOfVectors(int n) : _vectors(n) {}

  int GetNumberOfVectors() const { return _vectors.GetCount(); }
  void SetNumberOfVectors(int n) { _vectors.SetCount(n); }
  void SetVector(const QelMathVector& v, int i) { _vectors.Set(v, i); }
  void GetVector(int i, QelMathVector& v) const { _vectors.Get(i, v); }
  QelMathVector* GetVectors() { return _vectors.GetValues(); }
  const QelMathVector* GetVectors() const { return _vectors.GetValues(); }

 private:
  QelMathIndexedValues<QelMathVector> _vectors;
};
