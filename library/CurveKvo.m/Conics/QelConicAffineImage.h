#pragma once

#include <optional>

#include "platform/framework/QelExport.h"
#include "platform/mathematics/QelMathTransformation1D.h"

class QelMathVector2D;
class QelTolerance;

// An arc of an ellipse about the origin of a plane, in principal form:
//   major * cos b * f1 + minor * sin b * f2, b from start to end.
// f1 is the plane's first direction turned by the axis angle towards the second, f2 lies a quarter turn on.
struct QelConicImage {
  double major, minor;             // half axes
  double axisAngle;                // in [0, pi), up to rounding
  double start, end;               // the start in [0, 2 pi), up to rounding
  QelMathTransformation1D angles;  // from an angle of the source to that of its image
};

// The image of the arc cos a * p + sin a * q, where p and q are the images of a conic's half axes under an
// affine map. An arc of more than a turn counts as one turn. No value when the image is flat, or smaller than
// anything of meaning.
QEL_EXPORT std::optional<QelConicImage> QelConicAffineImage(const QelMathVector2D& p,
                                                            const QelMathVector2D& q, double startAngle,
                                                            double endAngle, const QelTolerance& tolerance);
