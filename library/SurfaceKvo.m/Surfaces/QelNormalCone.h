#pragma once

#include <optional>
#include <vector>

#include "library/SurfaceKvo.m/Surfaces/QelVectorRange.h"
#include "platform/mathematics/QelMathDirBox.h"

// Finds a narrow cone around all normals of parts of a surface, from the ranges of the derivatives.
//
// A part is cut up until the normals of each piece nearly agree. The ranges of the three components of such a
// normal are a box, and every direction into the box lies in the cone around its eight corners, as long as
// that is less than a half-space.
//
// An edge can be one point, such as the pole of a sphere. The derivative along it is 0 there, and elsewhere
// the mean of the mixed derivative between that place and the edge, times the distance. So the mixed
// derivative can take its place: near the pole nothing else tells where the normals point.
class QelNormalCone {
 public:
  // A part of one patch, in its local parameters.
  void AddPatch(const QelMathFunctionXY& x, const QelMathFunctionXY& y, const QelMathFunctionXY& z,
                const QelMathInterval& u, const QelMathInterval& v);
  void AddAnything() { _isSphere = true; }  // a part whose normals are unknown
  void Add(const QelNormalCone& other);
  QelMathDirBox Get() const;  // empty when nothing was added

 private:
  struct Piece {
    QelMathVector corners[8];  // unit vectors
    QelMathDirBox cone;
  };

  struct Pole {
    bool isAlongU;  // the edge
    double end;     // the value of the other parameter there
  };
  struct Patch {
    const QelMathFunctionXY* coordinates[3];
    std::vector<Pole> poles;
  };

  // From the ranges of a normal's components, whatever its length; none when it can point anywhere.
  static std::optional<Piece> MakePiece(const QelVectorRange& normal);
  static std::optional<Piece> FindPiece(const Patch& patch, const QelMathInterval& u,
                                        const QelMathInterval& v);
  // 1 where Su x Sv changes several times more along u than along v, -1 for the opposite, else 0.
  static int CompareChanges(const Patch& patch, const QelMathInterval& u, const QelMathInterval& v);
  // A part of one whose cone had the former half-angle.
  void AddPiece(const Patch& patch, const QelMathInterval& u, const QelMathInterval& v, int depth,
                double former);
  double GetHalfAngle(const QelMathVector& axis) const;  // of a cone that holds all pieces

  std::vector<Piece> _pieces;
  bool _isSphere = false;  // the normals of some piece can point anywhere
};
