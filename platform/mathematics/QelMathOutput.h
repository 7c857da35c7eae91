#pragma once

#include "platform/framework/QelExport.h"
#include "platform/framework/QelKvoOutput.h"

class QelMathPoint;
class QelMathPoint2D;
class QelMathVector;
class QelMathVector2D;

// Points and vectors in dumps: "( x=1, y=2, z=3 )", "( dx=0, dy=0, dz=1 )". A direction is written as a
// vector.
QEL_EXPORT QelKvoOutput& operator<<(QelKvoOutput& out, const QelMathPoint& point);
QEL_EXPORT QelKvoOutput& operator<<(QelKvoOutput& out, const QelMathVector& vector);
QEL_EXPORT QelKvoOutput& operator<<(QelKvoOutput& out, const QelMathPoint2D& point);
QEL_EXPORT QelKvoOutput& operator<<(QelKvoOutput& out, const QelMathVector2D& vector);
