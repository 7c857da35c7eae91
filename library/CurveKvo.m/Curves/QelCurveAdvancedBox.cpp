/*
 * Encloses a piece of a curve in a box with free directions, or in a cloud of such boxes, one for
 * each piece of an arc. For a single box, three perpendicular axes are chosen from a few points
 * and tangents, or taken from the box if its direction is forced. The curve's functions are then
 * combined into one coordinate along each axis, whose range over all pieces gives the size and the
 * centre. The cloud asks the curve for the box of each piece and takes over the array that holds
 * them.
 */
#include "library/CurveKvo.m/Curves/QelCurveAdvancedBox.h"

#include <algorithm>
#include <cmath>
#include <memory>

#include "library/CurveKvo.m/Curves/QelCurveBaseKvo.h"
#include "library/Shared.m/QelAxialArm.h"
#include "platform/framework/QelKvoOutput.h"
#include "platform/functions/QelMathFunctionX.h"
#include "platform/functions/QelMathSolverX.h"
#include "platform/mathematics/QelMathAttr.h"
#include "platform/mathematics/QelMathBox.h"
#include "platform/mathematics/QelMathOBBCloud.h"
#include "platform/mathematics/QelTolerance.h"
#include "platform/objects/QelArcPieces.h"

namespace {

QelMathVector Unit(QelMathVector vector) {
  vector.Normalize();
  return vector;
}

struct Frame {
  QelMathVector axes[3];

  // Along the first vector, with the second one in the plane of the first two axes.
  Frame(const QelMathVector& along, const QelMathVector& second) {
    axes[0] = along;
    // Takes away the part of the second vector that lies along the first, which must have length 1
    // for this. From (1, 0, 0) and (0.6, 0.8, 0) remains (0, 0.8, 0), so the axis is (0, 1, 0) and
    // the third one (0, 0, 1). Parallel vectors would leave no direction at all.
    axes[1] = Unit(second - (second * along) * along);
    axes[2] = Unit(axes[0] ^ axes[1]);
  }
  explicit Frame(const QelMathOBBBase& box) {
    for (int k = 0; k < 3; ++k) axes[k] = Unit(box.GetAxis(k));
  }
};

// The first axis follows the chord, or on a closed piece the way to its middle. The second one is the first
// of several candidates that is not nearly parallel to it.
Frame FindFrame(const QelCurveBaseKvo& curve, const QelCrvLimits& limits) {
  QelCrvParam middle;
  middle.SetParam(0.5, limits);
  const QelMathPoint p0 = curve.EvalPoint(limits.GetLow()), p1 = curve.EvalPoint(limits.GetHigh());
  const QelMathPoint pm = curve.EvalPoint(middle);
  const auto isUsable = [](const QelMathVector& candidate, const QelMathVector& along) {
    // For unit vectors the product is the cosine of the angle, so up to 0.99 passes: the two must
    // be about 8 degrees apart. A NaN fails as well.
    return std::abs(candidate * along) + 0.01 <= 1;
  };

  QelMathVector along, second;
  if (p0.SquareDistanceTo(p1) <= curve.GetToleranceObject().GetSquareLengthResolution()) {
    along = Unit(pm - p0);
    // If none of the three tangents will do, the last one stays in `second`, and the test after
    // the branches catches it.
    for (const QelCrvParam& param : {limits.GetLow(), limits.GetHigh(), middle}) {
      second = Unit(curve.EvalFirstDeriv(param));
      if (isUsable(second, along)) break;
    }
  } else {
    along = Unit(p1 - p0);
    // Points from the middle of the chord to the middle of the curve, the side to which the piece
    // bulges.
    second = Unit(pm - (p0 + 0.5 * (p1 - p0)));
    if (!isUsable(second, along))
      second = Unit(curve.EvalFirstDeriv(limits.GetLow()) + curve.EvalFirstDeriv(limits.GetHigh()));
  }
  // The last resort is an axis of space that can't be nearly parallel. If X of the unit vector is
  // 0.9 or more, its Y is at most about 0.44, and below 0.9 the X axis itself is far enough off.
  if (!isUsable(second, along))
    second = std::abs(along.GetX()) >= 0.9 ? QelMathVector(0, 1, 0) : QelMathVector(1, 0, 0);
  return {along, second};
}

// Functions that could have a pole, as far as one can tell, are bounded by nothing. The box along the axes of
// space is, and holds the piece too.
void CutToAlignedBox(const QelCurveBaseKvo& curve, const QelCrvLimits& limits, const Frame& frame,
                     QelMathInterval (&extents)[3]) {
  const auto isEndless = [&](const QelMathInterval& extent) {
    return extent.GetLength() > 2 * curve.GetInfinite();
  };
  if (std::none_of(extents, extents + 3, isEndless)) return;
  QelMathBox aligned;
  curve.GetBox(limits, aligned);
  if (aligned.IsEmpty()) return;
  const auto [x0, x1, y0, y1, z0, z1] = aligned.GetExtremities();
  const QelMathInterval ranges[] = {{x0, x1}, {y0, y1}, {z0, z1}};
  for (int k = 0; k < 3; ++k) {
    const QelMathInterval range = QelAxialArm<QelMathInterval>(QelMathO, frame.axes[k], ranges).GetHeight();
    // Only an endless range is replaced. The others come from the functions themselves and are
    // kept.
    if (isEndless(extents[k])) extents[k] = range;
  }
}

}  // namespace

int QelComputeOrientedBox(const QelCurveBaseKvo& curve, const QelCrvLimits& limits, QelMathOBB& box) {
  const QelMathAttrScaleOption& scale = QelMathAttrScaleOption::OfCurves();
  // Read before the box is overwritten, and put back by `store` after each Set.
  const bool isForced = box.IsDirectionForced();
  const auto store = [&](const Frame& frame, const double(&half)[3], const QelMathPoint& centre) {
    box.Set(QelMathOBBBase(frame.axes[0], frame.axes[1], frame.axes[2], half, centre));
    box.ForceDirection(isForced);
  };
  if (limits.IsEmpty()) {  // not defined, whatever the box held before
    store(Frame(box.GetBox()), {-1, -1, -1}, QelMathO);
    return 0;
  }
  const Frame frame = isForced ? Frame(box.GetBox()) : FindFrame(curve, limits);
  const QelTolerance& tolerance = curve.GetToleranceObject();

  // Keeps the functions from GetEquation alive while the combinations made from them are in use.
  const QelCurveLock lock(curve);
  QelMathInterval extents[3];
  bool isDefined = false, hasFailed = false;
  // A failure only ends the work on its own piece, and the remaining ones are still visited. The
  // result is dropped afterwards, and the box stays as the caller gave it.
  QelForEachArcPiece(curve, limits, [&](int arc, double low, double high, bool) {
    const QelMathFunctionX* xyz[3];
    curve.GetEquation(arc, xyz[0], xyz[1], xyz[2]);
    if (!xyz[0] || !xyz[1] || !xyz[2]) {
      hasFailed = true;
      return;
    }
    for (int k = 0; k < 3; ++k) {
      const QelMathVector& axis = frame.axes[k];
      // The components of the axis are the weights: along (0.6, 0.8, 0) the coordinate is 0.6 x +
      // 0.8 y. Its smallest and largest values are the extent of the piece on that axis.
      const double coefficients[3] = {axis.GetX(), axis.GetY(), axis.GetZ()};
      const std::unique_ptr<QelMathFunctionX> along(
          QelMathFunctionX::CreateCombination(3, xyz, coefficients));
      if (!along) {
        QelPrintFixed("Gra! NULL combination.\n");
        hasFailed = true;
        return;
      }
      const QelMathInterval image =
          ComputeOptimalImageFunctionX(along.get(), {low, high}, tolerance, &scale, 0, nullptr);
      extents[k] = isDefined ? QelMathInterval(std::min(extents[k].GetLow(), image.GetLow()),
                                               std::max(extents[k].GetHigh(), image.GetHigh()))
                             : image;
    }
    // Set only after all three axes, because each of them still has to take its first range as it
    // is instead of merging it with an unset one.
    isDefined = true;
  });
  if (hasFailed) return -1;
  CutToAlignedBox(curve, limits, frame, extents);

  double half[3];
  QelMathVector centre;
  for (int k = 0; k < 3; ++k) {
    // A range from 2 to 6 gives half a length of 2 and a centre at 4 along that axis. Adding the
    // three parts turns the centre into coordinates of space.
    half[k] = 0.5 * (extents[k].GetHigh() - extents[k].GetLow());
    centre += 0.5 * (extents[k].GetLow() + extents[k].GetHigh()) * frame.axes[k];
  }
  store(frame, half, QelMathO + centre);
  // A plane curve can have a half length of 0 across its plane, and this gives the box some
  // thickness there.
  box.Inflate(tolerance.GetLengthResolution());
  return 0;
}

int QelComputeBoxCloud(const QelCurveBaseKvo& curve, const QelCrvLimits& limits, QelMathOBBCloud& cloud) {
  // The first pass only counts, to size the array. It is an upper bound, since undefined boxes are
  // left out below.
  int count = 0;
  QelForEachArcPiece(curve, limits, [&](int, double, double, bool) { ++count; });
  auto children = std::make_unique<QelMathOBB[]>(count);
  int kept = 0, answer = 0;
  QelForEachArcPiece(curve, limits, [&](int arc, double low, double high, bool) {
    const QelCrvLimits piece(QelParamData{low, arc}, QelParamData{high, arc}, curve.GetParamReference());
    if (curve.GetAdvancedBox(piece, children[kept]) < 0) answer = -1;
    // A box that isn't defined doesn't advance the count, so the next piece writes over it.
    if (children[kept].IsDefined()) ++kept;
  });
  // The cloud takes over the array, hence the release. After a failure it isn't touched, and the
  // array is freed here.
  if (answer == 0) cloud.SetChildrenNoAlloc(children.release(), kept);
  return answer;
}
