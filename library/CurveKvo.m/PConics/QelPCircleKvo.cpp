/*
 * Adds to the common conic code what holds for circles: one radius for both half axes, a check of
 * the length in space, and the matching circle in space. Set makes its checks on local values and
 * calls Define last, which stores them. The curves in space depend on FindPlaneFrame, which tells
 * whether the support is a plane on which a circle stays a circle.
 */
#include "library/CurveKvo.m/PConics/QelPCircleKvo.h"

#include <algorithm>

#include "library/Shared.m/QelGeometryClass.h"
#include "library/SurfaceKvo.m/Surfaces/QelSurfaceKvo.h"
#include "platform/interfaces/QelCircle.h"
#include "platform/interfaces/QelSurface.h"
#include "platform/mathematics/QelMathCircle.h"
#include "platform/mathematics/QelMathOutput.h"
#include "platform/mathematics/QelMathPlane.h"

QEL_KVO_CLASS_ENTRY(QelPCircle, QelPCircleKvo)

// --- Set-up

void QelPCircleKvo::Set(double radius, const QelSurParam& center, double startAngle, double endAngle,
                        QelSurface* support) {
  QelSurface* const own = CheckSurfacePointer(support);
  QelCheckPositive(radius, "Radius");
  QelCheckParam(center);
  QelCheckNumber(startAngle, "Start Angle");
  QelCheckNumber(endAngle, "End Angle");
  QelCheckAngles(startAngle, endAngle);
  // A circle is a conic with equal half axes and offset 0; its angles count from the u direction.
  Shape shape{{}, radius, radius, 0};
  center.GetParams(shape.center[0], shape.center[1]);

  const auto& surface = QelImplOf<const QelSurfaceKvo>(*own);
  const QelSurParam place(shape.center[0], shape.center[1], surface.GetParamReference());
  QelMathVector u, v;
  surface.EvalFirstDeriv(place, u, v);
  CheckPoint(surface.EvalPoint(place), QelThrowError);
  // The length in space is estimated from the derivatives at the centre, taking the larger one.
  // Radius 2, half a turn and derivative lengths 1 and 3 give 2 * pi * 3, about 18.85.
  const double length = (endAngle - startAngle) * radius * std::max(u.Norm(), v.Norm());
  if (const std::unique_ptr<QelError> error = CheckCurveLength(length, QelReturnError))
    error->Throw("QelPCircleKvo", __LINE__);
  CheckFit(shape, surface);
  Define(shape, startAngle, endAngle, own);
}

void QelPCircleKvo::SetRadius(double radius) {
  QelCheckPositive(radius, "Radius");
  // An equal radius returns early, so no change is reported.
  if (radius == GetRadius()) return;
  Shape shape = GetShape();
  // Both half axes must change together, as GetRadius reads just the major one.
  shape.major = shape.minor = radius;
  ChangeShape(shape);
}

double QelPCircleKvo::GetSideMargin(double) const { return GetToleranceObject().GetLengthResolution(); }

// --- Shape

bool QelPCircleKvo::HasMathCurve() const {
  PlaneFrame frame;
  return FindPlaneFrame(frame);
}

QelMathCurve* QelPCircleKvo::GetMathCurve() const {
  // Answers null in just the cases where HasMathCurve is false. The radius is scaled by the length
  // of a parameter unit, so 2 becomes 20 where a unit is 10 long; the angular speed is handed on.
  PlaneFrame frame;
  if (!FindPlaneFrame(frame)) return nullptr;
  return new QelMathCircle(frame.origin, frame.u, frame.v, frame.unit * GetRadius(),
                           GetTurn().GetAngularSpeed(), 0.0);
}

QelCurve* QelPCircleKvo::CreateInSpace(QelGeoFactory& factory, const PlaneFrame& frame) const {
  return factory.CreateCircle(frame.unit * GetRadius(), QelMathPlane(frame.origin, frame.u, frame.v),
                              GetStartAngle(), GetEndAngle());
}

// --- Dump

void QelPCircleKvo::Dump(QelKvoOutput& output) const {
  const auto* const surface = static_cast<const QelSurfaceKvo*>(GetImplKvo(GetSupport()));
  const QelMathVector2D& center = GetShape().center;
  // Without a support the centre is printed with no reference, and its place in space is left out.
  const QelSurParam place(center[0], center[1], surface ? surface->GetParamReference() : nullptr);
  output << " Dump PCircle values :\n"
         << " ______________________\n"
         << " Center is U=" << place.GetPatchU() << "," << place.GetLocalParamU()
         << ",V=" << place.GetPatchV() << "," << place.GetLocalParamV();
  if (surface) output << "(3D) " << surface->EvalPoint(place);
  output << "\n Radius is " << GetRadius() << "\n";
  DumpSupport(output);
  output << " Going from " << _start << " to " << _end << "\n"
         << " Angle from " << GetStartAngle() << " to " << GetEndAngle() << "\n"
         << " Parametrization unit is " << GetTurn().GetUnit() << "\n";
}
