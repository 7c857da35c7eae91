// The boxes of QelSurfaceKvo.
#include <algorithm>
#include <cmath>
#include <optional>

#include "library/SurfaceKvo.m/Surfaces/QelNormalCone.h"
#include "library/SurfaceKvo.m/Surfaces/QelSurfaceKvo.h"
#include "library/SurfaceKvo.m/Surfaces/QelSurfaceKvoOptData1.h"
#include "platform/functions/QelMathRangeMemo.h"
#include "platform/interfaces/QelEquationLock.h"
#include "platform/interfaces/QelSurface.h"
#include "platform/mathematics/QelMathAABB.h"
#include "platform/mathematics/QelMathAttr.h"
#include "platform/mathematics/QelMathBox.h"
#include "platform/mathematics/QelMathInterval.h"
#include "platform/mathematics/QelMathOBBCloud.h"
#include "platform/mathematics/QelTolerance.h"
#include "platform/objects/QelComputeSurfaceBox.h"
#include "platform/objects/QelPatchRanges.h"
#include "platform/objects/QelSurParamReference.h"

// --- Boxes along the axes of space

void QelSurfaceKvo::GetBoundingBox(QelMathBox& box) const { OptData().GetBoundingBox(box); }

namespace {

// A corner of each patch. Where an offset has no normal, its functions answer values beyond the model.
void AddCorners(const QelSurfaceKvo& surface, const QelPatchRanges& ranges, QelMathBox& box) {
  // A single value beyond the limit would stretch the box far past the surface, and no later step
  // shrinks it again. A NaN fails this comparison too and is left out as well.
  const auto isInModel = [infinite = surface.GetInfinite()](double x) { return std::abs(x) <= infinite; };
  for (const auto& u : ranges.GetU()) {
    for (const auto& v : ranges.GetV()) {
      const QelMathFunctionXY* xyz[3];
      surface.GetEquation(u.arc, v.arc, xyz[0], xyz[1], xyz[2]);
      if (!xyz[0] || !xyz[1] || !xyz[2]) continue;
      const auto eval = [&](int k) { return xyz[k]->Eval(u.local.GetLow(), v.local.GetLow()); };
      const double x = eval(0), y = eval(1), z = eval(2);
      if (isInModel(x) && isInModel(y) && isInModel(z)) box.AddInside({x, y, z});
    }
  }
}

// Whether the box surely holds a part of a patch. A rough range of each coordinate tells it, which is much
// quicker to find than the part's own box.
bool IsHolding(const QelMathBox& box, const QelSurfaceKvo& surface, const QelPatchRanges::Range& u,
               const QelPatchRanges::Range& v) {
  const QelMathFunctionXY* xyz[3];
  surface.GetEquation(u.arc, v.arc, xyz[0], xyz[1], xyz[2]);
  const QelTolerance& tolerance = surface.GetToleranceObject();
  for (int k = 0; k < 3; ++k) {
    if (!xyz[k]) return false;
    // This range may be wider than the true one but must not be narrower, or a patch that sticks
    // out of the box would be passed over.
    const QelMathInterval rough = xyz[k]->Eval(u.local, v.local, tolerance);
    const double margin = 10 * tolerance.Margin(rough.GetLow(), rough.GetHigh());  // as that of boxes
    // With a box from 0 to 10 and a margin of 0.01, a rough range of 2 to 9 is inside, since 0 <=
    // 1.99 and 9.01 <= 10. A range of 0 to 5 is not, since 0 <= -0.01 fails, so a patch that
    // touches a side is computed in full.
    const bool isInside =
        box.GetLow()[k] <= rough.GetLow() - margin && rough.GetHigh() + margin <= box.GetHigh()[k];
    if (!isInside) return false;
  }
  return true;
}

}  // namespace

void QelSurfaceKvo::GetBox(const QelSurLimits& limits, QelMathBox& box) const {
  ComputeBox(limits, false, box);
}

// Unites the boxes of the patches within the limits. With takesKept, a patch that lies whole in
// them takes its box from the optional data, which makes it when first asked. A patch cut by the
// limits is computed for its cut range, as the kept box would be too large. Limits without patches
// leave the box empty.
void QelSurfaceKvo::ComputeBox(const QelSurLimits& limits, bool takesKept, QelMathBox& box) const {
  box.SetEmpty();
  const QelEquationLock lock(this);
  const QelPatchRanges ranges(*this, limits);
  // Of many patches most lie inside the box of the others, and are passed over. With few, looking for them
  // takes longer than it saves.
  constexpr std::size_t kFew = 8;
  // Patches are counted, not arcs: 2 by 4 arcs make 8 and are few, 3 by 3 make 9 and are many.
  // When this is true both lists have an element, so front() below is valid.
  const bool areMany = ranges.GetU().size() * ranges.GetV().size() > kFew;
  std::optional<QelMathRangeMemo> memo;
  if (areMany) {
    const QelMathFunctionXY *x, *y, *z;
    GetEquation(ranges.GetU().front().arc, ranges.GetV().front().arc, x, y, z);
    if (x) memo.emplace(*x);
    AddCorners(*this, ranges, box);
  }
  QelMathBox ofPatch;
  for (const auto& u : ranges.GetU()) {
    for (const auto& v : ranges.GetV()) {
      if (areMany && IsHolding(box, *this, u, v)) continue;
      if (takesKept && u.isWhole && v.isWhole) {
        OptData().GetInternalBox(u.arc, v.arc, ofPatch);
      } else {
        ComputeTrimmedBox(u.arc, v.arc, u.local, v.local, ofPatch);
      }
      box.AddInside(ofPatch);
    }
  }
}

// The kept box of a patch covers its full range, even where the limits of the surface cut it.
// Intersecting it with the box of the whole surface trims it cheaply, though the result may still
// be larger than the box of the cut part.
void QelSurfaceKvo::GetInternalBoundingBox(int i, int j, QelMathBox& box) const {
  QelMathBox whole, ofPatch;
  GetBoundingBox(whole);
  GetInternalMaxBoundingBox(i, j, ofPatch);
  box.SetToIntersection(ofPatch, whole);
}

void QelSurfaceKvo::GetInternalMaxBoundingBox(int i, int j, QelMathBox& box) const {
  OptData().GetInternalBox(i, j, box);
}

void QelSurfaceKvo::ComputeTrimmedBox(int i, int j, const QelMathInterval& u, const QelMathInterval& v,
                                      QelMathBox& box) const {
  const QelEquationLock lock(this);
  box.SetEmpty();
  QelAddPatchBox(*this, i, j, u, v, GetToleranceObject(), box);
}

void QelSurfaceKvo::ComputeInternalBox(int i, int j, QelMathBox& box) const {
  QelSurLimits limits;
  GetInternalMaxLimits(i, j, limits);
  // Turns the limits into the patch's own local parameters. They span this one patch, so the first
  // range in each direction is the one wanted.
  const QelPatchRanges ranges(*this, limits);
  ComputeTrimmedBox(i, j, ranges.GetU().front().local, ranges.GetV().front().local, box);
}

// --- Cones of normals

void QelSurfaceKvo::GetDirBox(QelMathDirBox& box) const { OptData().GetDirBox(box); }

void QelSurfaceKvo::GetInternalDirBox(int i, int j, QelMathDirBox& box) const {
  CheckPatch(i, j);
  // The optional data looks up its cones by i and j as they stand, without the folding that
  // FindPatch does for boxes. Without this step a patch named on a later turn would find no cone
  // and get a default box.
  MovePatchToFirstTurn(i, j);
  OptData().GetInternalDirBox(i, j, box);
}

void QelSurfaceKvo::AddNormals(int i, int j, const QelMathInterval& u, const QelMathInterval& v,
                               QelNormalCone& cone) const {
  const QelMathFunctionXY *x, *y, *z;
  GetEquation(i, j, x, y, z);
  if (x && y && z) return cone.AddPatch(*x, *y, *z, u, v);
  cone.AddAnything();  // what nobody can tell has been reported already
}

// --- Boxes of the caller's choice

bool QelSurfaceKvo::IsAdvancedBoundingBoxTypeAvailable(QelMathAdvancedBoxTypeEnum type) const {
  if (const QelSurfaceKvo* const representation = GetOtherRepresentation())
    return representation->IsAdvancedBoundingBoxTypeAvailable(type);
  return type == QelMathAABBType || type == QelMathOBBType;
}

int QelSurfaceKvo::GetAdvancedBoundingBox(QelMathAdvancedBox& box) const {
  return GetAdvancedBox(GetLimits(), box);
}

// Answers 0 on success and -1 for a failure or a type not listed. The casts are valid only as long
// as GetType tells the true class of the box.
int QelSurfaceKvo::GetAdvancedBox(const QelSurLimits& limits, QelMathAdvancedBox& box) const {
  if (const QelSurfaceKvo* const representation = GetOtherRepresentation())
    return representation->GetAdvancedBox(limits, box);
  switch (box.GetType()) {
    case QelMathAABBType: {
      QelMathBox plain;
      GetBox(limits, plain);
      static_cast<QelMathAABB&>(box).SetBox(plain);
      return 0;
    }
    case QelMathOBBType:
      return ComputeOrientedBox(limits, static_cast<QelMathOBB&>(box));
    case QelMathOBBCloudType:
      return ComputeCloud(limits, static_cast<QelMathOBBCloud&>(box));
    default:
      return -1;
  }
}

int QelSurfaceKvo::GetInternalMaxAdvancedBoundingBox(int i, int j, QelMathAdvancedBox& box) const {
  if (const QelSurfaceKvo* const representation = GetOtherRepresentation())
    return representation->GetInternalMaxAdvancedBoundingBox(i, j, box);
  // On a first request the optional data comes back through GetAdvancedBox, not through this
  // method, so the two do not call each other without end.
  if (box.GetType() == QelMathOBBType) return OptData().GetInternalOBB(i, j, static_cast<QelMathOBB&>(box));
  if (box.GetType() == QelMathAABBType) {
    QelMathBox plain;
    GetInternalMaxBoundingBox(i, j, plain);
    static_cast<QelMathAABB&>(box).SetBox(plain);
    return 0;
  }
  QelSurLimits limits;
  GetInternalMaxLimits(i, j, limits);
  return GetAdvancedBox(limits, box);
}

namespace {

QelMathVector Unit(QelMathVector v) {
  v.Normalize();
  return v;
}

// The axes of an oriented box from the corners and the middle M of a piece of surface: first along the
// greatest extent, then along the next one.
QelBoxAxes FindAxes(const QelMathPoint& A, const QelMathPoint& B, const QelMathPoint& C,
                    const QelMathPoint& D, const QelMathPoint& M) {
  struct Candidate {
    QelMathVector direction;
    double squareExtent;
  };
  // A to D run round the limits, so AB and CD are the sides of constant u, AD and BC those of
  // constant v. G is the mean of the four corners.
  const QelMathPoint startU = midpoint(A, B), endU = midpoint(C, D), startV = midpoint(A, D),
                     endV = midpoint(B, C), G = midpoint(startU, endU);
  const QelMathVector w1 = Unit(G - startU), w2 = Unit(G - startV);
  // How far M rises above the plane through G that the two middle lines span. Where they are
  // nearly parallel, with a squared sine of 1e-6 or less, no dependable plane exists and the
  // height counts as 0.
  const double height = (w1 ^ w2).SquareNorm() > 1e-6 ? Unit(w1 ^ w2) * (M - G) : 0.0;
  // For corners (0,0,0), (0,2,0), (4,2,0), (4,0,0) and M = (2,1,1) the squares are 16 along u, 4
  // along v and 1 for the height, so the axes come in that order. Equal extents keep the order
  // written here, because the sort is stable.
  Candidate candidates[] = {{endU - startU, (endU - startU).SquareNorm()},
                            {endV - startV, (endV - startV).SquareNorm()},
                            {M - G, height * height}};
  std::stable_sort(candidates, candidates + 3,
                   [](const Candidate& a, const Candidate& b) { return a.squareExtent > b.squareExtent; });

  return QelMakeBoxAxes(candidates[0].direction, candidates[1].direction, candidates[2].direction);
}

}  // namespace

QelBoxAxes QelSurfaceKvo::FindBoxAxes(const QelSurLimits& limits) const {
  const auto [u0, v0, u1, v1] = limits.GetExtremities();
  const auto at = [&](double u, double v) { return EvalPoint(QelSurParam(u, v, GetParamReference())); };
  // The corners must go round the limits in order. Swapping neighbours such as the last two would
  // turn middles of sides into middles of diagonals.
  return FindAxes(at(u0, v0), at(u0, v1), at(u1, v1), at(u1, v0), at(0.5 * (u0 + u1), 0.5 * (v0 + v1)));
}

// Picks the axes from five points, then measures every patch along them, so poorly chosen axes
// cost size but not coverage. The box is written only at the end: a result of -1 leaves it as it
// was.
int QelSurfaceKvo::ComputeOrientedBox(const QelSurLimits& limits, QelMathOBB& box) const {
  if (limits.IsEmpty()) return -1;
  const QelBoxAxes axes = FindBoxAxes(limits);

  // The exact extent along each axis: the image of the equation's component in that direction.
  constexpr int powerF = 1, powersX[] = {1, 1};
  const QelMathAttrScaleOption scale(1, &powerF, 2, powersX);
  const QelEquationLock lock(this);
  const QelPatchRanges ranges(*this, limits);
  QelMathInterval extent[3];
  for (const auto& u : ranges.GetU()) {
    for (const auto& v : ranges.GetV()) {
      const QelMathFunctionXY* xyz[3];
      GetEquation(u.arc, v.arc, xyz[0], xyz[1], xyz[2]);
      if (!xyz[0] || !xyz[1] || !xyz[2]) return -1;
      for (int k = 0; k < 3; ++k) {
        const double coefficients[] = {axes[k].GetX(), axes[k].GetY(), axes[k].GetZ()};
        // This combination is the dot product of the surface point with the axis, so its range
        // over the patch is the patch's extent along that axis.
        const std::unique_ptr<QelMathFunctionXY> component(
            QelMathFunctionXY::CreateCombination(3, xyz, coefficients));
        if (!component) return -1;
        extent[k].AddInside(
            ComputeOptimalImageFunctionXY(component.get(), u.local, v.local, GetToleranceObject(), &scale));
      }
    }
  }
  double half[3];
  QelMathPoint centre;
  for (int k = 0; k < 3; ++k) {
    if (extent[k].IsEmpty()) return -1;
    // An extent from 2 to 6 gives a half length of 2 and a middle of 4. Adding up the middles
    // times their axes leads back to a point in space only if the axes are perpendicular unit
    // vectors.
    half[k] = 0.5 * extent[k].GetLength();
    centre = centre + 0.5 * (extent[k].GetLow() + extent[k].GetHigh()) * axes[k];
  }
  box.Set(QelMathOBBBase(axes[0], axes[1], axes[2], half, centre));
  box.InflateForRounding(GetToleranceObject());
  return 0;
}

// Makes one oriented box per patch, from the kept ones where the patch is whole and afresh where
// the limits cut it. One failure fails the whole cloud, and the unique_ptr then frees the array.
int QelSurfaceKvo::ComputeCloud(const QelSurLimits& limits, QelMathOBBCloud& cloud) const {
  const QelPatchRanges ranges(*this, limits);
  auto boxes = std::make_unique<QelMathOBB[]>(ranges.GetU().size() * ranges.GetV().size());
  int count = 0;
  for (const auto& u : ranges.GetU()) {
    for (const auto& v : ranges.GetV()) {
      int result;
      if (u.isWhole && v.isWhole) {
        result = GetInternalMaxAdvancedBoundingBox(u.arc, v.arc, boxes[count]);
      } else {
        const QelSurParamReference* const reference = GetParamReference();
        const QelSurLimits part(QelSurParam(u.local.GetLow(), u.arc, v.local.GetLow(), v.arc, reference),
                                QelSurParam(u.local.GetHigh(), u.arc, v.local.GetHigh(), v.arc, reference));
        result = GetAdvancedBox(part, boxes[count]);
      }
      if (result < 0) return -1;
      ++count;
    }
  }
  if (count == 0) return -1;
  // After release() the array is no longer freed here, so this must stay behind the last return of
  // -1.
  cloud.SetChildrenNoAlloc(boxes.release(), count);
  return 0;
}
