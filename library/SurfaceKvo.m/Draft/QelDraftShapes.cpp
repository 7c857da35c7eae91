/*
 * Builds the surface of a draft from its neutral curve and a request. QelCreateDraftShape looks at
 * the curve's mathematical form and picks a plane, a cone or fitted rulings; each way fills a
 * QelDraftShape with the surface, its place and the couples that lead from curve parameters to u.
 * Planes take their ruling from QelEvalDraftLine directly, fitted surfaces through
 * QelDraftSampler, and cones work it out from the angle and the circle's sense of turning.
 * Whatever can't be built ends in QelRefuseDraft.
 */
#include "library/SurfaceKvo.m/Draft/QelDraftShapes.h"

#include <algorithm>
#include <cmath>
#include <memory>

#include "library/Shared.m/Creation/QelFactoryTools.h"
#include "library/SurfaceKvo.m/Draft/QelDraftSampler.h"
#include "platform/framework/QelGeometricObjectsErrors.h"
#include "platform/framework/QelKvoOutput.h"
#include "platform/functions/QelMathExplicitInterpol.h"
#include "platform/interfaces/QelCone.h"
#include "platform/interfaces/QelCurve.h"
#include "platform/interfaces/QelGenericRuledSurface.h"
#include "platform/interfaces/QelGeoFactory.h"
#include "platform/interfaces/QelPlane.h"
#include "platform/mathematics/QelMathAxis.h"
#include "platform/mathematics/QelMathCircle.h"
#include "platform/mathematics/QelMathConstants.h"
#include "platform/mathematics/QelMathLine.h"
#include "platform/mathematics/QelMathPlane.h"
#include "platform/mathematics/QelTolerance.h"
#include "platform/objects/QelCrvParam.h"
#include "platform/objects/QelGeoFactoryProtected.h"
#include "platform/objects/QelSurLimits.h"

// Never returns. The checks below rely on that and go on without a return of their own.
void QelRefuseDraft(const std::string& reason, int line) {
  QelGeometricObjectsInternalError(QelErrorBadData)
      .SetParameters(1, "QelDraftSurface")
      .Explain(reason)
      .Throw("QelDraftSurfaceKvo", line);
}

void QelCheckDraftAngle(double angle) {
  // Written so that NaN is refused as well. 90 itself is excluded because the rulings are divided
  // by the cosine.
  if (!(std::abs(angle) < 90))
    QelRefuseDraft("Angle: " + QelNumberText(angle) + ", must lie between -90 and 90", __LINE__);
}

// --- Planes

QelMathVector QelFindDraftRuling(const QelMathLine& line, const QelMathVector& d, double angle) {
  QelCheckDraftAngle(angle);
  const double radians = angle * QelDegreeToRadian;
  QelMathVector ruling;
  // Order 0 reads just the first derivative, so the address of the one direction serves as the
  // array. It needn't be a unit vector.
  if (!QelEvalDraftLine(&line.GetDirection(), d, std::sin(radians), std::cos(radians), 0, &ruling))
    QelRefuseDraft("Neutral Curve: is too steep for the draft angle", __LINE__);
  return ruling;
}

// Takes the part of n at a right angle to d and leans it by the angle. With d = (0, 0, 1), n = (1,
// 0, 0) and 30 degrees, the ruling is (0.5, 0, -0.866). d must be a unit vector, or across keeps a
// part along d.
QelMathVector QelFindSquareDraftRuling(const QelMathVector& n, const QelMathVector& d, double angle) {
  QelCheckDraftAngle(angle);
  QelMathVector across = n - (n * d) * d;
  // When n is parallel to d nothing remains to lean towards, and Normalize would have no direction
  // to work on.
  if (!(across.SquareNorm() > 0))
    QelRefuseDraft("Profile: its surface lies across the pulling direction", __LINE__);
  across.Normalize();
  const double radians = angle * QelDegreeToRadian;
  return std::sin(radians) * across - std::cos(radians) * d;
}

namespace {

QelMathPlane MakePlane(const QelMathLine& line, const QelMathVector& ruling) {
  const QelMathPlane plane(line.GetOrigin(), line.GetDirection(), ruling);
  // A line as steep as the angle has its own tangent as ruling, and the two span no plane.
  if (!(plane.GetNormal().SquareNorm() > 0))
    QelRefuseDraft("Neutral Curve: runs along the rulings", __LINE__);
  return plane;
}

}  // namespace

QelDraftPlace QelPlaceDraftLine(const QelMathLine& line, const QelMathVector& ruling,
                                const QelMathVector& d) {
  const double scale = line.GetDirection().Norm();
  if (!(scale >= QelGetDefaultTolerance().GetRelative()))
    QelRefuseDraft("Neutral Curve: stands still", __LINE__);
  QelMathVector u, v;
  MakePlane(line, ruling).GetDirections(u, v);
  // A line square to d counts as pointing up. Its rulings then have rulingU = 0, while a sloping
  // line gives them a part along u.
  return {QelDraftPlane, u * d >= 0, scale, ruling * u, ruling * v};
}

namespace {

void AddCouples(QelDraftShape& shape, const QelMathInterval& range, double startU, double endU) {
  const double ends[][2] = {{range.GetLow(), startU}, {range.GetHigh(), endU}};
  for (const double* const couple : ends) shape.map.AddPoint(couple);
}

QelDraftShape CreatePlane(QelGeoFactory& factory, const QelMathLine& line, const QelDraftRequest& request) {
  const QelMathVector ruling = QelFindDraftRuling(line, request.direction, request.angle);
  QelDraftShape shape;
  shape.place = QelPlaceDraftLine(line, ruling, request.direction);
  shape.surface = factory.CreatePlane(MakePlane(line, ruling));
  const double scale = shape.place.lineScale;
  // u is a length while the line's parameter counts multiples of its direction: with a direction
  // of length 2, the range 1 to 5 gives the couples (1, 2) and (5, 10). The lengths of the request
  // play no part here.
  AddCouples(shape, request.range, scale * request.range.GetLow(), scale * request.range.GetHigh());
  return shape;
}

}  // namespace

// --- Cones

namespace {

// The circle lies across the pulling direction, as far as that shows anywhere in the model, since the draft
// can be lengthened; and the angle isn't 0.
bool HasCone(const QelMathCircle& circle, const QelDraftRequest& request, const QelTolerance& tolerance) {
  // With almost no angle the apex moves off to infinity, as radius / sin a shows below.
  if (std::abs(std::sin(request.angle * QelDegreeToRadian)) < tolerance.GetAngular()) return false;
  QelMathVector u, v;
  circle.GetDirections(u, v);
  const double lean = (u ^ v).GetAngleTo(request.direction);
  // The circle may turn either way about the direction, so that a lean near pi counts like one
  // near 0. Multiplied by the model size, it becomes the offset it would cause at that distance.
  return std::min(lean, QelPI - lean) * tolerance.GetModelSize() < tolerance.GetLengthResolution();
}

// u runs along the circle, v along the rulings or, when the axis points along the pulling direction, against
// them. The cone ends at its apex.
QelDraftShape CreateCone(QelGeoFactory& factory, const QelMathCircle& circle, const QelDraftRequest& request,
                         const QelTolerance& tolerance) {
  QelMathVector u, v;
  circle.GetDirections(u, v);
  // A negative scale means that the circle runs backwards. Turning v and the angles below by the
  // same sign keeps the points where they are.
  const double sense = circle.GetScale() < 0 ? -1 : 1, radius = circle.GetRadius();
  v = sense * v;  // so that angles grow with the parameter
  const QelMathVector normal = u ^ v;

  // The rulings lean to the side of T x d, which is the outer one when the circle turns about d. A cone grows
  // along its axis.
  const double angle = request.angle * QelDegreeToRadian;
  // About d with a positive angle, the rulings go down and outwards, so the cone grows downwards
  // and the axis points against d. Changing either the sense or the sign of the angle reverses
  // this.
  const bool turnsAboutD = normal * request.direction > 0, pointsUp = turnsAboutD == (angle < 0);
  const QelMathAxis axis(circle.GetCenter(), u, v, pointsUp == turnsAboutD ? normal : -normal);
  // The distance along a ruling from the circle to the apex, less a tiny length so that the cone
  // stops just short of it. A radius of 10 at 30 degrees gives 10 / 0.5 = 20.
  const double toApex = radius / std::abs(std::sin(angle)) - tolerance.GetTinyLength();
  // When the axis points up, v runs against the rulings, so the lengths change sign and places.
  // With 20 to the apex, lengths 0 to 25 become -25 to 0 and are cut to about -20 to 0; 22 to 25
  // leave nothing and are refused.
  const double startRule = std::max(pointsUp ? -request.length2 : request.length1, -toApex);
  const double endRule = pointsUp ? -request.length1 : request.length2;
  if (!(endRule > startRule)) QelRefuseDraft("Length: lies beyond the apex", __LINE__);

  QelDraftShape shape;
  shape.place.type = QelDraftCone;
  shape.place.pointsUp = pointsUp;
  QelCone* const cone = factory.CreateCone(
      axis, radius, QelPIBY2 - std::abs(angle), sense * circle.ConvertParamToAngle(request.range.GetLow()),
      sense * circle.ConvertParamToAngle(request.range.GetHigh()), startRule, endRule);
  if (!cone) return shape;
  // Must precede the reading of the limits, so that the couples hold u as the finished cone counts
  // it.
  cone->SetUScale(radius);
  AddCouples(shape, request.range, cone->GetStartLimit().GetParamU(), cone->GetEndLimit().GetParamU());
  shape.surface = cone;
  return shape;
}

}  // namespace

// --- Rulings

namespace {

// Fits the lines, and the neutral curve on them: at the distance 0, where a and b are those of the two ends.
class QelDraftExplicitInterpol final : public QelMathExplicitInterpol {
 public:
  // The precision is squared because GetQuality adds up squared distances. Sampler and curve must
  // outlive the fit.
  QelDraftExplicitInterpol(QelDraftSampler& sampler, const QelCurve& curve, double a, double b,
                           double precision, const QelTolerance& tolerance)
      : QelMathExplicitInterpol(nullptr, 6, &sampler, precision * precision, tolerance),
        _curve(curve),
        _a(a),
        _b(b) {}

 protected:
  // Adds to the base class's misfit the squared distance between the neutral curve and the fitted
  // ruling at distance 0. From P = C + a * D and Q = C + b * D follows C = (b * P - a * Q) / (b -
  // a); for a = -1 and b = 3 that is (3 * P + Q) / 4. a and b must differ.
  double GetQuality(double x0, double x1, double t, double h, const double* quintics) override {
    const double misfit = QelMathExplicitInterpol::GetQuality(x0, x1, t, h, quintics);
    const double* const fitted = GetWorkPoint() + GetDimension();
    const QelMathPoint neutral = _curve.EvalPoint(_curve.CreateParam(x0 + t * (x1 - x0)));
    double onLine[3];
    for (int k = 0; k < 3; ++k) onLine[k] = (_b * fitted[k] - _a * fitted[k + 3]) / (_b - _a);
    return misfit + neutral.SquareDistanceTo({onLine[0], onLine[1], onLine[2]});
  }

 private:
  const QelCurve& _curve;
  double _a, _b;
};

// The rulings are sampled at half of both lengths; v is the length along them.
QelDraftShape CreateRulings(QelGeoFactory* factory, const QelCurve& curve, const QelDraftRequest& request,
                            const QelTolerance& tolerance) {
  if (request.exact) {
    for (const QelCrvParam* const param : *request.exact) {
      // Only reported: the place stays in the list and is passed on to the sampler.
      if (param && !request.range.IsContaining(param->GetParam())) QelPrintFixed("UMR: Problem\n");
    }
  }
  const double a = 0.5 * request.length1, b = 0.5 * request.length2;
  QelDraftSampler sampler(curve, request.direction, request.angle, a, b, tolerance);
  QelMathSetOfPointsNDWithVectors first(6);
  QelMathSetOfPointsND firstParams(1);
  sampler.SampleLines(request.range, request.exact, first, firstParams);

  QelDraftExplicitInterpol fit(sampler, curve, a, b, 0.1 * tolerance.GetLengthResolution(), tolerance);
  QelMathSetOfPointsND params(1), lines(6), d1(6), d2(6), curveParams(1);
  fit.Run(firstParams, params, lines, d1, d2, curveParams);
  QelDraftShape shape;
  QelGenericRuledSurface* const surface =
      QelCreatorOf(factory).CreateGenericRuledSurface(&params, &lines, &d1, &d2, 0, 3);
  if (!surface) return shape;
  // Makes v the distance from the neutral curve, as the two fitted curves lie at a and b. The
  // limits then reach on to the full lengths, which straight rulings allow: for lengths 0 and 20,
  // the curves lie at 0 and 10 and v runs from 0 to 20.
  surface->SetVRange(a, b);
  const auto [startU, startV, endU, endV] = surface->GetLimits().GetExtremities();
  surface->SetLimits({startU, request.length1, endU, request.length2, surface->GetParamReference()});
  // The fit gives u its own values, so each fitted point adds a couple, not just the two ends.
  for (int i = 0; i < params.GetNumberOfPoints(); ++i) {
    const double couple[] = {*curveParams.GetPoint(i), *params.GetPoint(i)};
    shape.map.AddPoint(couple);
  }
  shape.surface = surface;
  return shape;
}

}  // namespace

QelDraftShape QelCreateDraftShape(QelGeoFactory* factory, const QelCurve& neutral,
                                  const QelDraftRequest& request, const QelTolerance& tolerance) {
  // The mathematical curve is owned here and is gone on return. A neutral curve without one, or a
  // circle that HasCone turns down, falls through to the rulings.
  const std::unique_ptr<const QelMathCurve> shape(neutral.GetMathCurve());
  if (shape && shape->IsATypeOf(QelMathLine::TypeCode))
    return CreatePlane(*factory, static_cast<const QelMathLine&>(*shape), request);
  if (shape && shape->IsATypeOf(QelMathCircle::TypeCode)) {
    const auto& circle = static_cast<const QelMathCircle&>(*shape);
    if (HasCone(circle, request, tolerance)) return CreateCone(*factory, circle, request, tolerance);
  }
  return CreateRulings(factory, neutral, request, tolerance);
}
