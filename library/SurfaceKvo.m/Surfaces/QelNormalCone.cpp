#include "library/SurfaceKvo.m/Surfaces/QelNormalCone.h"

#include <algorithm>

#include "platform/functions/QelMathFunctionXY.h"

namespace {

constexpr int kDeepest = 3;             // 64 pieces at most
constexpr double kNarrowEnough = 0.15;  // half-angle of a piece, in radians

bool IsOnBothSides(const QelMathInterval& range) { return range.GetLow() <= 0.0 && range.GetHigh() >= 0.0; }

// The pair of vectors found by going from any of them to the farthest one, and from there to the farthest
// again.
template <class Vectors>
QelMathVector MiddleOfFarthest(const Vectors& vectors) {
  const auto farthestFrom = [&](const QelMathVector& from) {
    return *std::min_element(vectors.begin(), vectors.end(),
                             [&](const auto& a, const auto& b) { return a * from < b * from; });
  };
  const QelMathVector a = farthestFrom(vectors.front());
  QelMathVector axis = a + farthestFrom(a);
  axis.Normalize();
  return axis;
}

}  // namespace

void QelNormalCone::AddPatch(const QelMathFunctionXY& x, const QelMathFunctionXY& y,
                             const QelMathFunctionXY& z, const QelMathInterval& u, const QelMathInterval& v) {
  AddPiece({&x, &y, &z}, u, v, 0);
}

void QelNormalCone::Add(const QelNormalCone& other) {
  _pieces.insert(_pieces.end(), other._pieces.begin(), other._pieces.end());
  _isSphere = _isSphere || other._isSphere;
}

void QelNormalCone::AddPiece(const QelMathFunctionXY* const (&coordinates)[3], const QelMathInterval& u,
                             const QelMathInterval& v, int depth) {
  QelMathInterval Su[3], Sv[3];
  for (int k = 0; k < 3; ++k) {
    Su[k] = coordinates[k]->EvalFirstDerivX(u, v);
    Sv[k] = coordinates[k]->EvalFirstDerivY(u, v);
  }
  const QelMathInterval N[3] = {Su[1] * Sv[2] - Su[2] * Sv[1], Su[2] * Sv[0] - Su[0] * Sv[2],
                                Su[0] * Sv[1] - Su[1] * Sv[0]};
  // A box around the origin has corners in all directions.
  const bool isAnywhere = std::all_of(N, N + 3, IsOnBothSides);
  Piece piece;
  if (!isAnywhere) {
    std::vector<QelMathVector> corners(8);
    for (int c = 0; c < 8; ++c) {
      for (int k = 0; k < 3; ++k) corners[c][k] = c >> k & 1 ? N[k].GetHigh() : N[k].GetLow();
      corners[c].Normalize();
    }
    std::copy(corners.begin(), corners.end(), piece.corners);
    piece.cone.Set(MiddleOfFarthest(corners), 0.0);
    for (const QelMathVector& corner : corners) piece.cone.AddInside(corner);
    if (depth == kDeepest || piece.cone.GetHalfAngle() <= kNarrowEnough) {
      _pieces.push_back(piece);
      return;
    }
  } else if (depth == kDeepest) {
    _isSphere = true;
    return;
  }
  const double middleU = 0.5 * (u.GetLow() + u.GetHigh()), middleV = 0.5 * (v.GetLow() + v.GetHigh());
  for (const QelMathInterval& partU : {QelMathInterval(u.GetLow(), middleU), {middleU, u.GetHigh()}}) {
    for (const QelMathInterval& partV : {QelMathInterval(v.GetLow(), middleV), {middleV, v.GetHigh()}})
      AddPiece(coordinates, partU, partV, depth + 1);
  }
}

QelMathVector QelNormalCone::FindAxis() const {
  std::vector<QelMathVector> corners;
  corners.reserve(8 * _pieces.size());
  for (const Piece& piece : _pieces) corners.insert(corners.end(), piece.corners, piece.corners + 8);
  return MiddleOfFarthest(corners);
}

QelMathDirBox QelNormalCone::Get() const {
  if (_isSphere) return {QelMathVector(0, 0, 1), QelPI};
  if (_pieces.empty()) return {};
  const QelMathVector axis = FindAxis();
  double halfAngle = 0.0;
  for (const Piece& piece : _pieces) {
    double widest = 0.0;
    for (const QelMathVector& corner : piece.corners) widest = std::max(widest, axis.GetAngleTo(corner));
    // Beyond a half-space a cone can hold all corners and still miss what lies between them.
    if (widest > QelPIBY2) widest = axis.GetAngleTo(piece.cone.GetAxis()) + piece.cone.GetHalfAngle();
    halfAngle = std::max(halfAngle, widest);
  }
  return {axis, std::min(halfAngle, QelPI)};
}
