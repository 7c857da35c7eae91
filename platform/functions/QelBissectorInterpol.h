#pragma once

#include "platform/functions/QelMathExplicitInterpol.h"

// The same interpolation with a smallest step that the caller chooses; `precision` is a squared tolerance.
class QEL_EXPORT QelBissectorInterpol : public QelMathExplicitInterpol {
 public:
  QelBissectorInterpol(QelSoftwareConfiguration* configuration, const QelTolerance& tolerance, int dimension,
                       QelMathVectorialFunctionX* function, double precision);

  // The smallest piece as a fraction of the whole range, or of the shortest part on which the function is
  // smooth; 1e-6 at start.
  void SetHFactor(double factor) { SetSmallestStep(factor); }
  void SetOKScaleReviewed() {}  // says only that somebody has checked the scaling
};
