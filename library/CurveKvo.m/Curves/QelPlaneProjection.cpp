/*
 * Projects lines and conics onto a plane as curves in its parameters, and carries parameters from
 * the source to the image. A line is rebuilt from its projected ends, a conic from its projected
 * center and two vectors. Both functions answer a code, and set the result only when there is an
 * image. Parameters are carried last, since that needs the limits of the new curve.
 */
#include "library/CurveKvo.m/Curves/QelPlaneProjection.h"

#include "library/CurveKvo.m/Conics/QelConicAffineImage.h"
#include "library/CurveKvo.m/Curves/QelCurveBaseKvo.h"
#include "library/CurveKvo.m/PConics/QelPConicKvo.h"
#include "platform/interfaces/QelGeoFactory.h"
#include "platform/interfaces/QelGeometryCodes.h"
#include "platform/interfaces/QelPLine.h"
#include "platform/interfaces/QelPlane.h"
#include "platform/mathematics/QelMathVector2D.h"
#include "platform/mathematics/QelTolerance.h"
#include "platform/objects/QelSetOfCrvParams.h"
#include "platform/objects/QelSurParam.h"

void QelCarryParams(const QelCrvLimits& from, const QelCurve* to, bool isReversed,
                    const QelSetOfCrvParams* in, QelSetOfCrvParams* out) {
  // Carrying parameters is optional: without both sets nothing happens.
  if (!in || !out || !to) return;
  const auto [low, high] = from.GetExtremities();
  const QelCrvLimits limits = to->GetLimits();
  const int count = in->GetNumberOfPoints();
  out->SetParamReference(to->GetParamReference());
  out->SetNumberOfPoints(count);
  for (int i = 0; i < count; ++i) {
    // A parameter keeps its share of the way: 3 within 2 to 6 has the ratio 0.25, which is 2.5 on
    // limits from 0 to 10, or 7.5 when reversed. Limits of no length give 0 instead of a division
    // by zero.
    const double ratio = high == low ? 0 : (in->GetPoint(i).GetParam() - low) / (high - low);
    QelCrvParam param;
    param.SetParam(isReversed ? 1 - ratio : ratio, limits);
    out->SetPoint(i, param);
  }
}

int QelProjectLine(const QelCurveBaseKvo& curve, QelPlane* plane, QelPCurve*& result,
                   const QelSetOfCrvParams* in, QelSetOfCrvParams* out) {
  const QelCrvLimits limits = curve.GetLimits();
  QelSurParam start, end;
  plane->GetParam(curve.EvalPoint(limits.GetLow()), start);
  plane->GetParam(curve.EvalPoint(limits.GetHigh()), end);
  // Ends that fall together leave no line to create.
  if (!plane->Compare(start, end)) return QelProjectionEndsCoincide;
  result = plane->GetContainer()->CreatePLine(start, end, plane);
  QelCarryParams(limits, result, false, in, out);
  return QelProjectionDone;
}

// A plane can have parameters in units of its own.
QelMathVector2D QelProjectVector(const QelPlane& plane, const QelMathVector& vector) {
  // Dividing by the squared length gives the component in the plane's units: for u of length 2, a
  // vector of length 6 along it gives 12 / 4 = 3. This relies on u and v being perpendicular.
  QelMathVector u, v;
  plane.EvalFirstDeriv(QelSurParam(0, 0, nullptr), u, v);
  return {vector * u / u.SquareNorm(), vector * v / v.SquareNorm()};
}

int QelProjectConic(const QelCurveBaseKvo& curve, const QelMathPoint& center, const QelMathVector& p,
                    const QelMathVector& q, double startAngle, double endAngle, QelPlane* plane,
                    QelPCurve*& result, const QelSetOfCrvParams* in, QelSetOfCrvParams* out) {
  QelSurParam place;
  plane->GetParam(center, place);
  const QelTolerance& tolerance = curve.GetToleranceObject();
  const auto image = QelConicAffineImage(QelProjectVector(*plane, p), QelProjectVector(*plane, q), startAngle,
                                         endAngle, tolerance);
  if (!image) return QelProjectionDegenerateConic;
  result = QelPConicKvo::CreateFrom(*image, place - QelSurParam(), plane);
  // The image can run against the curve; its start then belongs to the end of the source.
  const bool isReversed = image->angles.Apply(1) < image->angles.Apply(0);
  const QelCrvLimits limits = curve.GetLimits();
  const double turns = (endAngle - startAngle) / Qel2PI;
  // An excess within the angular tolerance still counts as one turn.
  if (!(turns > 1 + tolerance.GetAngular())) {
    QelCarryParams(limits, result, isReversed, in, out);
    return QelProjectionDone;
  }
  // A line can go around a surface more than once. The image has one turn, on which the others lie too.
  const auto [low, high] = limits.GetExtremities();
  // Ratios refer to the first turn, so later turns exceed 1: with 3 turns over 0 to 6, one turn is
  // 0 to 2, and the parameter 3 gets 1.5. The loop then has the image make a parameter of its own
  // from each such value.
  QelCarryParams({low, low + (high - low) / turns, limits.GetParamReference()}, result, isReversed, in, out);
  for (int i = 0; in && out && i < out->GetNumberOfPoints(); ++i)
    out->SetPoint(i, result->CreateParam(out->GetPoint(i).GetParam()));
  return QelProjectionDone;
}
