/*
 * Turns places on a curve into rulings of a draft surface, each given as two points, and has them
 * sampled. SampleLines passes the stops to the base class's Sample; the overrides supply the
 * curve's borders and the two points with their derivatives. The geometry is in QelEvalDraftLine,
 * which keeps no state and so also serves callers who need a single ruling. Where it finds no
 * line, EvalLine throws.
 */
#include "library/SurfaceKvo.m/Draft/QelDraftSampler.h"

#include <cmath>

#include "library/SurfaceKvo.m/SpecSurfaces/QelCurveTravel.h"
#include "platform/framework/QelGeometricObjectsErrors.h"
#include "platform/functions/QelMathDerivationRules.h"
#include "platform/mathematics/QelMathAttr.h"
#include "platform/mathematics/QelMathConstants.h"
#include "platform/mathematics/QelMathSetOfPointsND.h"
#include "platform/mathematics/QelTolerance.h"
#include "platform/objects/QelCrvParam.h"
#include "platform/objects/QelCurveBorders.h"
#include "platform/objects/QelCurveSource.h"

namespace {

template <class... T>
[[noreturn]] void Refuse(int line, const T&... reason) {
  QelGeometricObjectsInternalError(QelErrorBadData)
      .SetParameters(1, "QelRuledSurface")
      .Explain(reason...)
      .Throw("QelDraftSampler", line);
}

// As steep as the angle itself: the line is the curve's tangent, downwards.
void EvalAlongTangent(const QelMathVector* derivatives, const QelMathVector& d, int order,
                      QelMathVector* out) {
  // Entry n is the derivative n + 1 of the curve, so that order 0 reads the first entry only.
  double speed[3][4] = {}, unit[3][4];
  for (int k = 0; k < 3; ++k) {
    for (int n = 0; n <= order; ++n) speed[k][n] = derivatives[n][k];
  }
  QelMathUnitVectorOrders(order, speed, unit);
  // Turned so that it descends against d. The derivatives must take the same sign.
  const double sense = derivatives[0] * d > 0 ? -1 : 1;
  for (int n = 0; n <= order; ++n) out[n] = sense * QelMathVector(unit[0][n], unit[1][n], unit[2][n]);
}

}  // namespace

bool QelEvalDraftLine(const QelMathVector* derivatives, const QelMathVector& d, double sine, double cosine,
                      int order, QelMathVector* out) {
  const QelMathVector& T = derivatives[0];
  const QelMathVector N = T ^ d;
  const double speed = T.Norm(), across = N.Norm();
  // Has to come before the divisions by across. It stops a curve along d, one that stands still,
  // and NaN.
  if (!(across > 0)) return false;
  // w = s * N / |N| + c * (T ^ N) / (|T| * |N|)
  const double c = -sine * speed / across, margin = QelGetDefaultTolerance().GetRelative();
  // A curve at 20 degrees to d has across / speed = 0.342. For an angle of 30 degrees, c = -0.5 /
  // 0.342 = -1.46, and no unit vector w exists.
  if (std::abs(c) > 1 + margin) return false;
  // Near |c| = 1, s goes to 0 and w * N with it, by which the derivatives below are divided.
  if (std::abs(c) > 1 - margin) {
    EvalAlongTangent(derivatives, d, order, out);
    return true;
  }
  const double s = std::sqrt((1 - c) * (1 + c));
  const QelMathVector w = s / across * N + c / (speed * across) * (T ^ N);
  // As w * d is the sine, this has length 1, and its product with d is -cosine.
  out[0] = (sine * w - d) / cosine;
  if (order < 1) return true;

  // w keeps its length and its angle to d, so that w' = m * (d ^ w); and it stays at a right angle to T.
  const QelMathVector& T1 = derivatives[1];
  // From w * T = 0 follows w' * T = -(w * T1), and (d ^ w) * T equals w * N.
  const double wN = w * N, m = -(w * T1) / wN;
  const QelMathVector w1 = m * (d ^ w);
  out[1] = sine / cosine * w1;
  if (order < 2) return true;
  const QelMathVector &T2 = derivatives[2], N1 = T1 ^ d;
  // The same condition, differentiated once more.
  const double m1 = -(w1 * T1 + w * T2 + m * (w1 * N + w * N1)) / wN;
  out[2] = sine / cosine * (m1 * (d ^ w) + m * (d ^ w1));
  return true;
}

// Only a reference to the curve is kept, so the curve must outlive the sampler.
QelDraftSampler::QelDraftSampler(const QelCurve& curve, const QelMathVector& d, double angle, double a,
                                 double b, const QelTolerance& tolerance)
    : QelMathLineSampler(tolerance),
      _curve(curve),
      _d(d),
      _sine(std::sin(angle * QelDegreeToRadian)),
      _cosine(std::cos(angle * QelDegreeToRadian)),
      _a(a),
      _b(b) {
  // At 90 degrees the cosine, a divisor, would be 0. NaN fails this test too.
  if (!(std::abs(angle) < 90)) Refuse(__LINE__, "Angle: ", angle, ", must lie between -90 and 90");
}

void QelDraftSampler::SampleLines(const QelMathInterval& interval, const QelListPtrQelCrvParam* stops,
                                  QelMathSetOfPointsNDWithVectors& lines, QelMathSetOfPointsND& params) {
  QelMathSetOfPointsND stopParams(1);
  if (stops) {
    for (const QelCrvParam* const stop : *stops) {
      const double value = stop ? stop->GetParam() : 0;
      if (stop) stopParams.AddPoint(&value);
    }
  }
  // The list is given addresses only, so the points and the attribute must live until Sample
  // returns.
  const QelMathAttrPointerValue attribute(AttrStopParam, &stopParams);
  QelMathAttrList attributes;
  attributes.Add(&attribute);
  Sample(interval, lines, params, &attributes);
}

std::vector<double> QelDraftSampler::FindBorders(const QelMathInterval& interval) const {
  const QelCurveSource* const curve = QelSourceOf(&_curve);
  return curve ? QelCurveBorders(*curve, interval) : std::vector<double>();
}

bool QelDraftSampler::HasBorderBetween(double t, double near) const {
  return QelFindCurvePiece(_curve, t) != QelFindCurvePiece(_curve, near);
}

// Since a and b are constant, each derivative of C + a * D is the same sum of derivatives. D has
// room for orders up to 2.
void QelDraftSampler::EvalLine(double t, int order, LineOrders& out) const {
  const QelCurveTravel place(_curve, t);
  QelMathVector D[3];
  if (!QelEvalDraftLine(place.direction, _d, _sine, _cosine, order, D))
    Refuse(__LINE__, "Curve: is too steep for the draft angle");
  for (int n = 0; n <= order; ++n) {
    const QelMathVector C = n == 0 ? place.point - QelMathO : place.derivatives[n - 1];
    for (int k = 0; k < 3; ++k) {
      out[n][k] = C[k] + _a * D[n][k];
      out[n][k + 3] = C[k] + _b * D[n][k];
    }
  }
}
