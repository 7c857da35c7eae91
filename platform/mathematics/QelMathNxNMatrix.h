#pragma once

#include <vector>

#include "platform/framework/QelExport.h"

// A square matrix of any size, to solve systems of linear equations.
class QEL_EXPORT QelMathNxNMatrix {
 public:
  QelMathNxNMatrix(int n, const double* rowMajor);

  // Solves for several right-hand sides at once: value c of row r stands at r * count + c, in the solution
  // too. 0; 1 when the matrix is singular, and the solution stays as it is.
  int Solve(int count, const double* right, double* solution) const;

 private:
  int _n;
  std::vector<double> _rows;
};
