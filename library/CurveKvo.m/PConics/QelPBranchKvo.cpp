/*
 * Gives branches of parabolas and hyperbolas in the parameter plane of a surface what they share:
 * a frame of an origin and two directions, two lengths and a range of parameters. Derived classes
 * supply x and y at a parameter and the conversions between natural values, heights y and
 * parameters; EvalOrdersUV puts x and y into the frame. Define and ChangeShape check axis and
 * lengths before they replace _shape, and report the change last. FindStretch cuts the branch at
 * the sides of the surface and serves both the first limits and GetMaxLimits.
 */
#include "library/CurveKvo.m/PConics/QelPBranchKvo.h"

#include <algorithm>
#include <cmath>
#include <limits>
#include <utility>
#include <vector>

#include "library/Shared.m/Comparison/QelSameData.h"
#include "library/Shared.m/Creation/QelCreationChecks.h"
#include "library/SurfaceKvo.m/Surfaces/QelSurfaceKvo.h"
#include "platform/framework/QelGeometricObjectsErrors.h"
#include "platform/interfaces/QelCurve.h"
#include "platform/interfaces/QelSurface.h"
#include "platform/mathematics/QelMathOutput.h"
#include "platform/mathematics/QelMathTransformation1D.h"
#include "platform/mathematics/QelMathTransformation2D.h"
#include "platform/mathematics/QelTolerance.h"
#include "platform/objects/QelCompareContext.h"

// --- Set-up

void QelPBranchKvo::CheckAxis(const QelMathAxis2D& axis) {
  QelMathVector2D first, second;
  axis.GetDirections(first, second);
  QelCheckAxis(axis);
  // The cross product tells whether the directions span the plane: (1, 0) and (2, 0) give 0 and
  // are refused, (1, 0) and (1, 1) give 1 and pass, as no right angle is needed. The negated test
  // also refuses an area that is not a number.
  const double area = std::abs(first ^ second);
  if (!(area > 0 && std::isfinite(area)))  // no frame
    QelGeometricObjectsInputError(QelErrorNotAbove)
        .SetParameters(2, "Axis Direction", area)
        .Explain("Axis Direction: the two must not be parallel")
        .Throw("QelPBranchKvo", __LINE__);
}

void QelPBranchKvo::Define(const Shape& shape, const double* limits, QelSurface* support) {
  QelSurface* const own = CheckSurfacePointer(support);
  const auto& surface = QelImplOf<const QelSurfaceKvo>(*own);
  CheckAxis(shape.axis);
  CheckLengths(shape);
  if (limits) QelCheckNumbers(2, limits, "Limits");
  // The new shape must be in place already, because CheckFit, PlaceAt and FindStretch read _shape.
  // The catch block puts the former one back when any step refuses.
  const Shape former = std::exchange(_shape, shape);
  try {
    CheckFit(surface);
    double ends[2];
    bool isOnSupport = true;
    if (limits) {
      const QelSurLimits room = surface.GetMaxLimits();
      for (const int k : {0, 1}) {
        ends[k] = GetParamOfNatural(limits[k]);
        // Given limits are tested at their two ends, not in between.
        const QelMathVector2D place = PlaceAt(ends[k]);
        isOnSupport &= room.IsContaining({place[0], place[1], surface.GetParamReference()});
      }
    } else {
      // Without limits the stretch is sought from height 0. On false the ends stay unset, and the
      // refusal below comes before they are read.
      isOnSupport = FindStretch(surface, 0, ends[0], ends[1]);
    }
    if (!isOnSupport)
      QelGeometricObjectsInputError(QelErrorLeavesSupport)
          .SetParameters(1, GetKind())
          .Throw("QelPBranchKvo", __LINE__);
    SubscribeToSupport(own);
    // The ends are stored after the steps that can refuse, so the catch block has no former limits
    // to restore.
    _start = ends[0];
    _end = ends[1];
  } catch (...) {
    _shape = former;
    throw;
  }
  DefinitionHasChanged();
}

// Both checks come before the assignment, so a refused shape changes nothing. _start and _end keep
// their values and are read with the new shape from then on.
void QelPBranchKvo::ChangeShape(const Shape& shape) {
  CheckAxis(shape.axis);
  CheckLengths(shape);
  _shape = shape;
  DefinitionHasChanged();
}

void QelPBranchKvo::CheckFit(const QelSurfaceKvo& surface) const {
  const QelMathPoint2D& origin = _shape.axis.GetOrigin();
  // The origin alone is tested, even where it is the centre of a hyperbola and so no point of the
  // branch.
  if (!surface.GetMaxLimits().IsContaining({origin.GetX(), origin.GetY(), surface.GetParamReference()}))
    QelGeometricObjectsInputError(QelErrorOutsideSupport)
        .SetParameters(1, GetKind())
        .Throw("QelPBranchKvo", __LINE__);
}

void QelPBranchKvo::SetAxis(const QelMathAxis2D& axis) { ChangeShape({axis, _shape.a, _shape.b}); }

void QelPBranchKvo::GetNaturalLimits(double& start, double& end) const {
  start = GetNatural(_start);
  end = GetNatural(_end);
}

void QelPBranchKvo::SetNaturalLimits(double start, double end) {
  // The converted parameters are checked rather than the natural values, since it is they that get
  // stored.
  const double ends[] = {GetParamOfNatural(start), GetParamOfNatural(end)};
  QelCheckNumbers(2, ends, "Limits");
  StoreLimits(ends[0], ends[1]);
}

// --- Limits and parameters

int QelPBranchKvo::SolveQuadratic(double a, double b, double c, double discriminant, double (&roots)[2]) {
  // A negative discriminant, or one that is not a number, means no root.
  if (!(discriminant >= 0)) return 0;
  // The square root takes the sign of b, so the two terms add up and never cancel. The second root
  // then follows from the product of the roots, c / a. For x^2 - 10 x + 9, b is -5 and the
  // discriminant 16: sum is 9, and the roots are 9 and 9 / 9 = 1.
  const double sum = -(b + std::copysign(std::sqrt(discriminant), b));
  int count = 0;
  // With a = 0 the equation is linear, and c / sum alone gives its root -c / (2 b). A double root
  // with b other than 0 is written twice.
  if (a != 0) roots[count++] = sum / a;
  if (sum != 0) roots[count++] = c / sum;
  return count;
}

// The branch crosses each side at two places at most. Between two neighbouring crossings it lies on one side
// of each, as its middle does.
bool QelPBranchKvo::FindStretch(const QelSurfaceKvo& surface, double height, double& low,
                                double& high) const {
  double least[2], most[2];
  surface.GetMaxLimits().GetExtremities(least[0], least[1], most[0], most[1]);
  QelMathVector2D first, second;
  _shape.axis.GetDirections(first, second);
  std::vector<double> heights;
  for (const int k : {0, 1}) {
    for (const double side : {least[k], most[k]}) {
      double found[2];
      // On a side, coordinate k of the frame's x and y parts together equals the side's value less
      // the origin's. Four sides with two heights at most give up to eight heights.
      const int count = FindHeights(first[k], second[k], side - _shape.axis.GetOrigin()[k], found);
      heights.insert(heights.end(), found, found + count);
    }
  }
  std::sort(heights.begin(), heights.end());
  const auto isOnSurface = [&](std::size_t i) {
    // One point halfway between two neighbouring heights decides for the whole piece. The margin
    // keeps a branch that runs along a side from being lost by rounding.
    const QelMathVector2D place = PlaceAt(GetParamAtHeight(0.5 * (heights[i] + heights[i + 1])));
    const auto isBetween = [&](int k) {
      const double margin = GetToleranceObject().Margin(least[k], most[k]);
      return place[k] >= least[k] - margin && place[k] <= most[k] + margin;
    };
    return isBetween(0) && isBetween(1);
  };

  // Stretches that meet where the branch only touches a side are one.
  double nearest = std::numeric_limits<double>::infinity();
  // Written as i + 1 < size because size - 1 would wrap around for an empty list; with fewer than
  // two heights there is no stretch.
  for (std::size_t i = 0; i + 1 < heights.size(); ++i) {
    if (!isOnSurface(i)) continue;
    const std::size_t start = i;
    while (i + 2 < heights.size() && isOnSurface(i + 1)) ++i;
    const double from = heights[start], to = heights[i + 1];
    // The distance is 0 when the height lies within the stretch. For height 0.5, a stretch from 1
    // to 3 is 0.5 away and one from -3 to -1 is 1.5 away, so the first is taken.
    const double distance = std::max({from - height, height - to, 0.0});
    // Pieces of no length, as double roots make them, are dropped. At equal distances the lower
    // stretch stays, as the comparison is strict.
    if (!(to > from && distance < nearest)) continue;
    nearest = distance;
    low = GetParamAtHeight(from);
    high = GetParamAtHeight(to);
  }
  return std::isfinite(nearest);
}

void QelPBranchKvo::GetMaxLimits(QelCrvLimits& limits) const {
  limits = QelCrvLimits();
  const QelSurfaceKvo* const surface = FindSurface();
  if (!surface) return;
  // The current limits are the fallback: FindStretch leaves low and high alone when it finds
  // nothing.
  double x[2], y[2], low = std::min(_start, _end), high = std::max(_start, _end);
  EvalFrame(_start, 0, &x[0], &y[0]);
  EvalFrame(_end, 0, &x[1], &y[1]);
  // The mean height of the two ends picks the stretch, so a branch that enters the surface several
  // times keeps to the one it is on.
  FindStretch(*surface, 0.5 * (y[0] + y[1]), low, high);
  SetLimitsOf(low, high, limits);
}

double QelPBranchKvo::GetNaturalParamFromParam(const QelCrvParam& param) const {
  return GetNatural(param.GetLocalParam());
}

void QelPBranchKvo::GetParamFromNaturalParam(double natural, QelCrvParam& param) const {
  CreateParam(GetParamOfNatural(natural), param);
}

// --- Evaluation

QelMathVector2D QelPBranchKvo::PlaceAt(double t) const {
  QelMathVector2D place;
  EvalOrdersUV(ParamAt(t), 0, &place);
  return place;
}

void QelPBranchKvo::EvalOrdersUV(const QelCrvParam& param, int order, QelMathVector2D* out) const {
  QelMathVector2D first, second;
  _shape.axis.GetDirections(first, second);
  // There is room for the values and three derivatives, so the order must not go above 3.
  double x[4], y[4];
  EvalFrame(param.GetLocalParam(), order, x, y);
  for (int k = 0; k <= order; ++k) out[k] = x[k] * first + y[k] * second;
  // The origin is constant and enters the place only, not the derivatives.
  out[0] += _shape.axis.GetOrigin() - QelMathPoint2D();
}

// --- Copies and motions

void QelPBranchKvo::CopyDefinition(const QelCurveKvo& source, QelCloneManager&) {
  const auto& branch = static_cast<const QelPBranchKvo&>(source);
  CopyLimits(branch);
  _shape = branch._shape;
}

QelMathTransformation1D QelPBranchKvo::TransformDefinitionUV(const QelMathTransformation2D& transformation,
                                                             double growth) {
  QelMathVector2D first, second;
  _shape.axis.GetDirections(first, second);
  // The directions are divided by the growth and the lengths multiplied by it, so the places are
  // just the transformed ones while the parameter grows. With a doubling and growth 2, direction
  // (1, 0) stays, a = 3 becomes 6, and parameter 1 becomes 2.
  first = transformation * first / growth;
  second = transformation * second / growth;
  const double area = std::abs(first ^ second);
  // The refusal comes before the first write, so the branch stays as it was when the map flattens
  // the plane.
  if (!(area > 0 && std::isfinite(area))) RefuseOperation("ApplyTransformation2D");  // a line
  _shape.axis = QelMathAxis2D(transformation * _shape.axis.GetOrigin(), first, second);
  _shape.a *= growth;
  _shape.b *= growth;
  _start *= growth;
  _end *= growth;
  return {growth, 0};
}

bool QelPBranchKvo::IsConfused_Protected(const QelMathTransformation& transformation, const QelCurve* other,
                                         QelMathTransformation1D* map) const {
  const QelKvoObject* const object = GetImplKvo(other);
  const auto* const branch =
      object && object->GetType() == GetType() ? static_cast<const QelPBranchKvo*>(object) : nullptr;
  QelMathTransformation2D induced;
  // The definitions can be compared only within one class and on supports that coincide; other
  // cases go to the general comparison.
  if (!branch || !FindSurface() || !branch->FindSurface() ||
      !Surface().IsConfused(transformation, branch->GetSupport(), &induced))
    return QelMonoArcPCurveKvo::IsConfused_Protected(transformation, other, map);
  // Where a * F, b * S and the origin come to lie tells the shape; b * S can be reversed.
  const Shape& there = branch->_shape;
  QelMathVector2D own[2], others[2];
  _shape.axis.GetDirections(own[0], own[1]);
  there.axis.GetDirections(others[0], others[1]);
  const QelMathVector2D origin = induced * _shape.axis.GetOrigin() - QelMathPoint2D();
  // Lengths and directions are compared as products, since a longer direction with a shorter
  // length describes the same half axis.
  const QelMathVector2D along = _shape.a * (induced * own[0]), across = _shape.b * (induced * own[1]);
  const double margin = GetToleranceObject().Margin(origin.Norm(), along.Norm() + across.Norm());
  const double sense = std::copysign(1.0, across * others[1]);
  if (!((origin - (there.axis.GetOrigin() - QelMathPoint2D())).Norm() <= margin &&
        (along - there.a * others[0]).Norm() <= margin &&
        (across - sense * there.b * others[1]).Norm() <= margin))
    return false;
  // The heights agree when the parameters are in the ratio of the b lengths. With b = 2 here, 4
  // there and the second axis reversed, the factor is -2, so 3 goes to -6.
  if (map) map->SetCoef(sense * there.b / _shape.b, 0);
  return true;
}

// --- Comparison and dump

bool QelPBranchKvo::CompareDefinitionUV(const QelPCurveKvo& other, QelCompareContext& context,
                                        QelCompareResult& result) const {
  // The caller must pass a branch. Unlike IsConfused_Protected this compares the stored values one
  // by one, limits included, and stops at the first difference.
  const auto& branch = static_cast<const QelPBranchKvo&>(other);
  const double tolerance = context.GetTolerance();
  QelMathVector2D own[2], others[2];
  _shape.axis.GetDirections(own[0], own[1]);
  branch._shape.axis.GetDirections(others[0], others[1]);
  return CompareLimits(branch, context, result) && SameData(_shape.a, branch._shape.a, tolerance, result) &&
         SameData(_shape.b, branch._shape.b, tolerance, result) &&
         SameData(_shape.axis.GetOrigin(), branch._shape.axis.GetOrigin(), tolerance, result) &&
         SameData(own[0], others[0], tolerance, result) && SameData(own[1], others[1], tolerance, result);
}

void QelPBranchKvo::DumpAxis(QelKvoOutput& output, const char* originName) const {
  QelMathVector2D first, second;
  _shape.axis.GetDirections(first, second);
  output << " " << originName << " is U = " << _shape.axis.GetOrigin().GetX()
         << ", V = " << _shape.axis.GetOrigin().GetY() << "\n"
         << " FirstAxis is " << first << "\n"
         << " SecondAxis is " << second << "\n";
}
