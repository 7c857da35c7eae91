#pragma once

#include "platform/framework/QelLists.h"
#include "platform/functions/QelMathLineSampler.h"
#include "platform/interfaces/QelCurve.h"
#include "platform/mathematics/QelMathVector.h"

class QelMathSetOfPointsND;
class QelMathSetOfPointsNDWithVectors;

// The line of a draft surface at a place of a curve: the unit vector D at a right angle to the normal w,
//   D = (sin a * w - d) / cos a,
// where d is the pull direction, a unit vector, a the draft angle, and w the unit vector at a right angle to
// the curve for which w * d = sin a.
//
// From the curve's derivatives C', C'' and C''', as far as the order of D asks for them: one more than that.
// False where the curve runs along the pull direction, or too steeply for the angle.
bool QelEvalDraftLine(const QelMathVector* derivatives, const QelMathVector& d, double sine, double cosine,
                      int order, QelMathVector* out);

// Two points on the line of a draft surface, at the distances a and b from the curve: six numbers, which are
// sampled.
class QelDraftSampler final : public QelMathLineSampler {
 public:
  // The angle is in degrees, between -90 and 90. Other ones, and places without a line, are internal error
  // QelErrorBadData.
  QelDraftSampler(const QelCurve& curve, const QelMathVector& d, double angle, double a, double b,
                  const QelTolerance& tolerance);

  // Samples with their derivatives, those at the stops among them. Stops may be null, and hold nulls.
  void SampleLines(const QelMathInterval& interval, const QelListPtrQelCrvParam* stops,
                   QelMathSetOfPointsNDWithVectors& lines, QelMathSetOfPointsND& params);

 protected:
  std::vector<double> FindBorders(const QelMathInterval& interval) const override;
  void EvalLine(double t, int order, LineOrders& out) const override;
  bool HasBorderBetween(double t, double near) const override;

 private:
  const QelCurve& _curve;
  QelMathVector _d;
  double _sine, _cosine, _a, _b;
};
