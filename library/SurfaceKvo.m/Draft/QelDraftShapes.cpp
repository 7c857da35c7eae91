#include "library/SurfaceKvo.m/Draft/QelDraftShapes.h"

#include <algorithm>
#include <cmath>

#include "library/QelGeometricObjectsKvo.m/Factory/QelFactoryTools.h"
#include "library/SurfaceKvo.m/Draft/QelDraftSampler.h"
#include "platform/framework/QelGeometricObjectsErrors.h"
#include "platform/framework/QelKvoOutput.h"
#include "platform/functions/QelMathExplicitInterpol.h"
#include "platform/interfaces/QelCurve.h"
#include "platform/interfaces/QelGenericRuledSurface.h"
#include "platform/mathematics/QelMathCircle.h"
#include "platform/mathematics/QelMathConstants.h"
#include "platform/mathematics/QelMathInterval.h"
#include "platform/mathematics/QelMathLine.h"
#include "platform/mathematics/QelMathSetOfPointsND.h"
#include "platform/mathematics/QelTolerance.h"
#include "platform/objects/QelCrvParam.h"
#include "platform/objects/QelGeoFactoryProtected.h"

void QelRefuseDraft(const char* reason, int line) {
  QelGeometricObjectsInternalError(0x20002)
      .SetParameters(1, "QelDraftSurface")
      .Explain(reason)
      .Throw("QelDraftSurfaceKvo", line);
}

void QelCheckDraftAngle(double angle) {
  if (!(std::abs(angle) < 90)) QelRefuseDraft("Angle: must lie between -90 and 90", __LINE__);
}

// --- Planes

QelMathVector QelFindDraftRuling(const QelMathLine& line, const QelMathVector& d, double angle) {
  QelCheckDraftAngle(angle);
  const double radians = angle * QelDegreeToRadian;
  QelMathVector ruling;
  if (!QelEvalDraftLine(&line.GetDirection(), d, std::sin(radians), std::cos(radians), 0, &ruling))
    QelRefuseDraft("Neutral Curve: is too steep for the draft angle", __LINE__);
  return ruling;
}

QelMathVector QelFindSquareDraftRuling(const QelMathVector& n, const QelMathVector& d, double angle) {
  QelCheckDraftAngle(angle);
  QelMathVector across = n - (n * d) * d;
  if (!(across.SquareNorm() > 0))
    QelRefuseDraft("Profile: its surface lies across the pulling direction", __LINE__);
  across.Normalize();
  const double radians = angle * QelDegreeToRadian;
  return std::sin(radians) * across - std::cos(radians) * d;
}

QelMathPlane QelMakeDraftPlane(const QelMathLine& line, const QelMathVector& ruling) {
  const QelMathPlane plane(line.GetOrigin(), line.GetDirection(), ruling);
  if (!(plane.GetNormal().SquareNorm() > 0))
    QelRefuseDraft("Neutral Curve: runs along the rulings", __LINE__);
  return plane;
}

QelDraftPlace QelPlaceDraftLine(const QelMathLine& line, const QelMathVector& ruling,
                                const QelMathVector& d) {
  const double scale = line.GetDirection().Norm();
  if (!(scale >= QelGetDefaultTolerance().GetRelative()))
    QelRefuseDraft("Neutral Curve: stands still", __LINE__);
  QelMathVector u, v;
  QelMakeDraftPlane(line, ruling).GetDirections(u, v);
  return {u * d >= 0, scale, ruling * u, ruling * v};
}

// --- Cones

bool QelHasDraftCone(const QelMathCircle& circle, const QelMathVector& d, double angle, double length1,
                     double length2, const QelTolerance& tolerance) {
  if (std::abs(std::sin(angle * QelDegreeToRadian)) < tolerance.GetAngular()) return false;
  QelMathVector u, v;
  circle.GetDirections(u, v);
  const double lean = (u ^ v).GetAngleTo(d);
  const double reach = std::max({std::abs(length1), std::abs(length2), tolerance.GetScale()});
  return std::min(lean, QelPI - lean) * reach < tolerance.GetLengthResolution();
}

QelDraftConeShape QelFindDraftCone(const QelMathCircle& circle, const QelMathInterval& range,
                                   const QelMathVector& d, double angle, double length1, double length2,
                                   const QelTolerance& tolerance) {
  QelMathVector u, v;
  circle.GetDirections(u, v);
  const double sense = circle.GetScale() < 0 ? -1 : 1;
  v = sense * v;  // so that angles grow with the parameter
  QelDraftConeShape cone;
  cone.radius = circle.GetRadius();
  cone.startAngle = sense * circle.ConvertParamToAngle(range.GetLow());
  cone.endAngle = sense * circle.ConvertParamToAngle(range.GetHigh());
  const double radians = angle * QelDegreeToRadian;
  cone.coneAngle = QelPIBY2 - std::abs(radians);

  // The rulings lean to the side of T x d, which is the outer one when the circle turns about d. A cone grows
  // along its axis.
  const QelMathVector normal = u ^ v;
  const bool turnsAboutD = normal * d > 0;
  cone.pointsUp = turnsAboutD == (radians < 0);
  cone.axis = QelMathAxis(circle.GetCenter(), u, v, cone.pointsUp == turnsAboutD ? normal : -normal);
  const double toApex = cone.radius / std::abs(std::sin(radians)) - tolerance.GetTinyLength();
  cone.startRule = std::max(cone.pointsUp ? -length2 : length1, -toApex);
  cone.endRule = cone.pointsUp ? -length1 : length2;
  if (!(cone.endRule > cone.startRule)) QelRefuseDraft("Length: lies beyond the apex", __LINE__);
  return cone;
}

// --- Rulings

namespace {

// Fits the lines, and the neutral curve on them: at the distance 0, where a and b are those of the two ends.
class QelDraftExplicitInterpol final : public QelMathExplicitInterpol {
 public:
  QelDraftExplicitInterpol(QelDraftSampler& sampler, const QelCurve& curve, double a, double b,
                           double precision, const QelTolerance& tolerance)
      : QelMathExplicitInterpol(nullptr, 6, &sampler, precision * precision, tolerance),
        _curve(curve),
        _a(a),
        _b(b) {}

 protected:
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

}  // namespace

QelGenericRuledSurface* QelCreateDraftRulings(QelGeoFactory* factory, const QelCurve& curve,
                                              const QelMathInterval& range, const QelMathVector& d,
                                              double angle, double length1, double length2,
                                              const QelListPtrQelCrvParam* exact, QelMathSetOfPointsND& map,
                                              const QelTolerance& tolerance) {
  if (exact) {
    for (const QelCrvParam* const param : *exact) {
      if (param && !range.IsContaining(param->GetParam())) QelKvoOutput::GetOut() << "UMR: Problem\n";
    }
  }
  const double a = 0.5 * length1, b = 0.5 * length2;
  QelDraftSampler sampler(curve, d, angle, a, b, tolerance);
  QelMathSetOfPointsNDWithVectors first(6);
  QelMathSetOfPointsND firstParams(1);
  sampler.SampleLines(range, exact, first, firstParams);

  QelDraftExplicitInterpol fit(sampler, curve, a, b, 0.1 * tolerance.GetLengthResolution(), tolerance);
  QelMathSetOfPointsND params(1), lines(6), d1(6), d2(6), curveParams(1);
  fit.Run(firstParams, params, lines, d1, d2, curveParams);
  QelGenericRuledSurface* const surface =
      QelCreatorOf(factory).CreateGenericRuledSurface(&params, &lines, &d1, &d2, 0, 3);
  if (!surface) return nullptr;
  surface->SetVRange(a, b);
  map = QelMathSetOfPointsND(2);
  for (int i = 0; i < params.GetNumberOfPoints(); ++i) {
    const double couple[] = {*curveParams.GetPoint(i), *params.GetPoint(i)};
    map.AddPoint(couple);
  }
  return surface;
}
