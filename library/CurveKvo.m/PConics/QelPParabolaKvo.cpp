/*
 * Gives a parabola in a parameter plane its own shape and leaves the rest to its base class.
 * Evaluation and parameter search go through the static functions of QelPParabolaEquationXY, with
 * the focal parameter taken from the shape. Frame coordinates know nothing of the axis, while the
 * arc equations have it worked in.
 */
#include "library/CurveKvo.m/PConics/QelPParabolaKvo.h"

#include <memory>

#include "library/CurveKvo.m/PConics/QelPParabolaEquationXY.h"
#include "library/Shared.m/QelGeometryClass.h"

QEL_KVO_CLASS_ENTRY(QelPParabola, QelPParabolaKvo)

// --- Set-up

void QelPParabolaKvo::CheckLengths(const Shape& shape) const {
  const QelTolerance& tolerance = GetToleranceObject();
  // The test is negated so that a focal parameter that isn't a number is refused too.
  if (!(shape.a >= tolerance.GetTinyLength() && shape.a < GetInfinite() / tolerance.GetScale()))
    QelGeometricObjectsInputError(QelErrorOutOfRange)
        .SetParameters(1, "Focal parameter")
        .SetParameters(2, 0.0, GetInfinite())
        .Explain("Focal parameter: ", shape.a, ", must be above 0 and below ", GetInfinite())
        .Throw("QelPParabolaKvo", __LINE__);
}

// --- Parameters

double QelPParabolaKvo::GetNatural(double t) const {
  double x, y;
  EvalFrame(t, 0, &x, &y);
  return y;
}

double QelPParabolaKvo::GetParamAtHeight(double y) const {
  return QelPParabolaEquationXY::GetParamAtHeight(GetFocalParameter(), y);
}

double QelPParabolaKvo::GetParamResolution(const QelCrvLimits&) const {
  return GetFocalParameter() * GetToleranceObject().GetNumerical();
}

// a * y^2 / (2 p) + b * y = value
int QelPParabolaKvo::FindHeights(double a, double b, double value, double (&y)[2]) const {
  // Multiplied by 2 p the equation reads a * y^2 + 2 * half * y + constant = 0. With p = 1, a = 1,
  // b = 0 and value = 2, constant is -4 and the discriminant 4, so y is 2 or -2.
  const double half = GetFocalParameter() * b, constant = -2 * GetFocalParameter() * value;
  return SolveQuadratic(a, half, constant, half * half - a * constant, y);
}

// --- Evaluation

void QelPParabolaKvo::EvalFrame(double t, int order, double* x, double* y) const {
  QelPParabolaEquationXY::EvalFrame(GetFocalParameter(), t, order, x, y);
}

QelCurveEquationUV QelPParabolaKvo::GetArcEquationUV(int) const {
  const QelMathAxis2D& axis = GetShape().axis;
  QelMathVector2D first, second;
  axis.GetDirections(first, second);
  // k picks the same component of both directions and of the origin: 0 gives u, 1 gives v.
  const auto make = [&](int k) {
    return std::make_unique<QelPParabolaEquationXY>(GetFocalParameter(), first[k], second[k],
                                                    axis.GetOrigin()[k]);
  };
  return {make(0), make(1)};
}

// --- Dump

void QelPParabolaKvo::Dump(QelKvoOutput& output) const {
  output << " Dump PParabola values :\n"
         << " ______________________\n";
  DumpAxis(output, "Vertex");
  output << " FocalParam is " << GetFocalParameter() << "\n";
  DumpSupport(output);
  output << " Going from " << _start << " to " << _end << "\n";
}
