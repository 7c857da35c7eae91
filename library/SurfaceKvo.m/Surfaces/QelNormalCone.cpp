#include "library/SurfaceKvo.m/Surfaces/QelNormalCone.h"

#include <algorithm>
#include <cmath>

#include "library/SurfaceKvo.m/Surfaces/QelVectorRange.h"
#include "platform/functions/QelMathRangeMemo.h"

namespace {

constexpr int kDeepest = 7;             // 128 pieces at most
constexpr int kUneven = 3;              // as many cuts can all go across one direction
constexpr double kNarrowEnough = 0.15;  // half-angle of a piece, in radians
constexpr double kVeryWide = 0.4;

double GetLargest(const QelVectorRange& ranges) {
  double largest = 0.0;
  for (const QelMathInterval& range : ranges)
    largest = std::max({largest, std::abs(range.GetLow()), std::abs(range.GetHigh())});
  return largest;
}

bool IsOnBothSides(const QelMathInterval& range) { return range.GetLow() <= 0.0 && range.GetHigh() >= 0.0; }

// Of unit vectors. Each product is found once: much of the time of a wide cone goes into this.
template <class Vectors>
QelMathVector FarthestFrom(const QelMathVector& from, const Vectors& vectors) {
  const QelMathVector* farthest = &*std::begin(vectors);
  double least = *farthest * from;
  for (const QelMathVector& vector : vectors) {
    const double cosine = vector * from;
    if (!(cosine < least)) continue;
    least = cosine;
    farthest = &vector;
  }
  return *farthest;
}

// The pair of vectors found by going from any of them to the farthest one, and from there to the farthest
// again.
template <class Vectors>
QelMathVector MiddleOfFarthest(const Vectors& vectors) {
  const QelMathVector a = FarthestFrom(*std::begin(vectors), vectors);
  QelMathVector axis = a + FarthestFrom(a, vectors);
  if (!(axis.SquareNorm() > 0.0)) return a;  // opposite ones have no middle
  axis.Normalize();
  return axis;
}

}  // namespace

void QelNormalCone::AddPatch(const QelMathFunctionXY& x, const QelMathFunctionXY& y,
                             const QelMathFunctionXY& z, const QelMathInterval& u, const QelMathInterval& v) {
  const QelMathRangeMemo memo(x);
  Patch patch{{&x, &y, &z}, {}};
  for (const bool alongU : {true, false}) {
    const double greatest = GetLargest(QelEvalVectorRange(patch.coordinates, u, v, alongU, !alongU));
    const QelMathInterval& across = alongU ? v : u;
    for (const double end : {across.GetLow(), across.GetHigh()}) {
      const QelMathInterval edge(end, end);
      const QelVectorRange atEdge =
          QelEvalVectorRange(patch.coordinates, alongU ? u : edge, alongU ? edge : v, alongU, !alongU);
      if (GetLargest(atEdge) <= 1e-10 * greatest) patch.poles.push_back({alongU, end});
    }
  }
  AddPiece(patch, u, v, 0, kVeryWide);
}

void QelNormalCone::Add(const QelNormalCone& other) {
  _pieces.insert(_pieces.end(), other._pieces.begin(), other._pieces.end());
  _isSphere = _isSphere || other._isSphere;
}

std::optional<QelNormalCone::Piece> QelNormalCone::MakePiece(const QelVectorRange& N) {
  // A box around the origin has corners in all directions.
  if (std::all_of(N.begin(), N.end(), IsOnBothSides)) return std::nullopt;
  Piece piece;
  for (int c = 0; c < 8; ++c) {
    for (int k = 0; k < 3; ++k) piece.corners[c][k] = c >> k & 1 ? N[k].GetHigh() : N[k].GetLow();
    piece.corners[c].Normalize();
  }
  piece.cone.Set(MiddleOfFarthest(piece.corners), 0.0);
  for (const QelMathVector& corner : piece.corners) piece.cone.AddInside(corner);
  return piece;
}

std::optional<QelNormalCone::Piece> QelNormalCone::FindPiece(const Patch& patch, const QelMathInterval& u,
                                                             const QelMathInterval& v) {
  const QelVectorRange Su = QelEvalVectorRange(patch.coordinates, u, v, 1, 0),
                       Sv = QelEvalVectorRange(patch.coordinates, u, v, 0, 1);
  std::optional<Piece> best = MakePiece(QelCrossProduct(Su, Sv));
  for (const Pole& pole : patch.poles) {
    const QelMathInterval& across = pole.isAlongU ? v : u;
    QelMathInterval strip = across;
    strip.AddInside(pole.end);
    QelVectorRange mixed =
        QelEvalVectorRange(patch.coordinates, pole.isAlongU ? u : strip, pole.isAlongU ? strip : v, 1, 1);
    if (pole.end >= across.GetHigh()) {
      for (QelMathInterval& range : mixed) range = -range;
    }
    const std::optional<Piece> piece =
        MakePiece(pole.isAlongU ? QelCrossProduct(mixed, Sv) : QelCrossProduct(Su, mixed));
    if (piece && (!best || piece->cone.GetHalfAngle() < best->cone.GetHalfAngle())) best = piece;
  }
  return best;
}

void QelNormalCone::AddPiece(const Patch& patch, const QelMathInterval& u, const QelMathInterval& v,
                             int depth, double former) {
  if (_isSphere) return;
  // Half of a very wide one is wide, too.
  const bool isWide = depth > kUneven && depth < kDeepest && former > kVeryWide;
  const std::optional<Piece> piece = isWide ? std::nullopt : FindPiece(patch, u, v);
  if (depth == kDeepest) {
    piece ? _pieces.push_back(*piece) : AddAnything();
    return;
  }
  const double width = isWide ? 0.5 * former : piece ? piece->cone.GetHalfAngle() : kVeryWide;
  if (width <= kNarrowEnough) return _pieces.push_back(*piece);
  // In turns, but first across the direction in which the normal changes much more. Ranges multiply what both
  // directions bring, so that neither may stay whole.
  const int change = piece && depth < kUneven ? CompareChanges(patch, u, v) : 0;
  const bool cutU = change > 0 || (change == 0 && depth % 2 == 0);
  const QelMathInterval& cut = cutU ? u : v;
  const double middle = 0.5 * (cut.GetLow() + cut.GetHigh());
  for (const QelMathInterval& part : {QelMathInterval(cut.GetLow(), middle), {middle, cut.GetHigh()}})
    AddPiece(patch, cutU ? part : u, cutU ? v : part, depth + 1, width);
}

// By the derivatives of Su x Sv in the middle: what it grows by makes its ranges as wide as what it turns by.
// Near a pole they tell little.
int QelNormalCone::CompareChanges(const Patch& patch, const QelMathInterval& u, const QelMathInterval& v) {
  if (!patch.poles.empty()) return 0;
  QelMathVector S[6];
  for (int c = 0; c < 3; ++c) {
    double f[6];
    patch.coordinates[c]->EvalOrders(0.5 * (u.GetLow() + u.GetHigh()), 0.5 * (v.GetLow() + v.GetHigh()), 2,
                                     f);
    for (int k = 0; k < 6; ++k) S[k][c] = f[k];
  }
  const QelMathVector Nu = (S[3] ^ S[2]) + (S[1] ^ S[4]), Nv = (S[4] ^ S[2]) + (S[1] ^ S[5]);
  const double alongU = u.GetLength() * Nu.Norm(), alongV = v.GetLength() * Nv.Norm();
  return alongU > 4 * alongV ? 1 : alongV > 4 * alongU ? -1 : 0;
}

double QelNormalCone::GetHalfAngle(const QelMathVector& axis) const {
  double halfAngle = 0.0;
  for (const Piece& piece : _pieces) {
    double widest = axis.GetAngleTo(FarthestFrom(axis, piece.corners));
    // Beyond a half-space a cone can hold all corners and still miss what lies between them.
    if (widest > QelPIBY2) widest = axis.GetAngleTo(piece.cone.GetAxis()) + piece.cone.GetHalfAngle();
    halfAngle = std::max(halfAngle, widest);
  }
  return std::min(halfAngle, QelPI);
}

// Within a half-space the narrowest cone stands around the centre of the smallest ball that holds the unit
// vectors. Steps towards the farthest of them, each a little shorter, lead there.
QelMathDirBox QelNormalCone::Get() const {
  constexpr int kSteps = 40;
  if (_isSphere) return {QelMathVector(0, 0, 1), QelPI};
  if (_pieces.empty()) return {};
  std::vector<QelMathVector> corners;
  corners.reserve(8 * _pieces.size());
  for (const Piece& piece : _pieces) corners.insert(corners.end(), piece.corners, piece.corners + 8);
  const QelMathVector middle = MiddleOfFarthest(corners);
  QelMathVector centre = middle;
  for (int k = 2; k < 2 + kSteps; ++k) centre += (FarthestFrom(centre, corners) - centre) / k;
  if (!(centre.SquareNorm() > 0.0)) centre = middle;
  centre.Normalize();
  const double aroundMiddle = GetHalfAngle(middle), aroundCentre = GetHalfAngle(centre);
  return aroundCentre < aroundMiddle ? QelMathDirBox(centre, aroundCentre)
                                     : QelMathDirBox(middle, aroundMiddle);
}
