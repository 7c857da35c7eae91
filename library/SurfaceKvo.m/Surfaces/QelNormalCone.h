#pragma once

#include <vector>

#include "platform/mathematics/QelMathDirBox.h"
#include "platform/mathematics/QelMathInterval.h"

class QelMathFunctionXY;

// Finds a narrow cone around all normals of parts of a surface, from the ranges of the derivatives.
//
// A part is cut up until the normals of each piece nearly agree. The ranges of the three components of such a
// normal are a box, and every direction into the box lies in the cone around its eight corners, as long as
// that is less than a half-space.
class QelNormalCone {
 public:
  // A part of one patch, in its local parameters.
  void AddPatch(const QelMathFunctionXY& x, const QelMathFunctionXY& y, const QelMathFunctionXY& z,
                const QelMathInterval& u, const QelMathInterval& v);
  void Add(const QelNormalCone& other);
  QelMathDirBox Get() const;  // empty when nothing was added

 private:
  struct Piece {
    QelMathVector corners[8];  // unit vectors
    QelMathDirBox cone;
  };

  void AddPiece(const QelMathFunctionXY* const (&coordinates)[3], const QelMathInterval& u,
                const QelMathInterval& v, int depth);
  QelMathVector FindAxis() const;

  std::vector<Piece> _pieces;
  bool _isSphere = false;  // the normals of some piece can point anywhere
};
