#pragma once

class QelCrvLimits;
class QelCurve;
class QelCurveBaseKvo;
class QelMathPoint;
class QelMathVector;
class QelMathVector2D;
class QelPCurve;
class QelPlane;
class QelSetOfCrvParams;

// The orthogonal projection of the part of a curve between its current limits onto a plane, as a curve in the
// plane's parameter plane. They answer a QelProjectionDiagnostic, and are what CreateProjection is made of.
//
// The parameters in `in` are taken over into `out`, when both are there.

// Of a straight line. When its ends have the same image, it has none.
int QelProjectLine(const QelCurveBaseKvo& curve, QelPlane* plane, QelPCurve*& result,
                   const QelSetOfCrvParams* in, QelSetOfCrvParams* out);

// Of an arc of a conic: center + cos a * p + sin a * q, where the angle a grows evenly with the parameter.
int QelProjectConic(const QelCurveBaseKvo& curve, const QelMathPoint& center, const QelMathVector& p,
                    const QelMathVector& q, double startAngle, double endAngle, QelPlane* plane,
                    QelPCurve*& result, const QelSetOfCrvParams* in, QelSetOfCrvParams* out);

// Of a vector, such as a tangent of the curve.
QelMathVector2D QelProjectVector(const QelPlane& plane, const QelMathVector& vector);

// From one curve to another that has the same shape between its limits, and runs along it evenly.
void QelCarryParams(const QelCrvLimits& from, const QelCurve* to, bool isReversed,
                    const QelSetOfCrvParams* in, QelSetOfCrvParams* out);
