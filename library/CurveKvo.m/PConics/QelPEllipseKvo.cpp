/*
 * Sets up, changes and dumps an ellipse in the parameters of a surface, and makes its counterpart
 * in space. Set checks its input before it hands a complete Shape to Define; the setters change a
 * copy of the current shape and hand that to ChangeShape. The shape and the turn that maps
 * parameters to angles are held by the base class. Since a setter can leave the minor axis longer,
 * CreateInSpace has to sort the axes itself.
 */
#include "library/CurveKvo.m/PConics/QelPEllipseKvo.h"

#include <algorithm>
#include <cmath>
#include <utility>

#include "library/Shared.m/QelGeometryClass.h"
#include "library/SurfaceKvo.m/Surfaces/QelSurfaceKvo.h"
#include "platform/interfaces/QelEllipse.h"
#include "platform/interfaces/QelSurface.h"
#include "platform/mathematics/QelMathPlane.h"

QEL_KVO_CLASS_ENTRY(QelPEllipse, QelPEllipseKvo)

// --- Set-up

void QelPEllipseKvo::Set(double major, double minor, double offsetAngle, const QelSurParam& center,
                         double startAngle, double endAngle, QelSurface* support) {
  QelSurface* const own = CheckSurfacePointer(support);
  QelCheckNumber(major, "Major Axis");
  QelCheckNumber(minor, "Minor Axis");
  QelCheckNumber(offsetAngle, "Offset Angle");
  QelCheckParam(center);
  QelCheckNumber(startAngle, "Start Angle");
  QelCheckNumber(endAngle, "End Angle");
  QelCheckAngles(startAngle, endAngle);
  // The comparisons are negated so that a NaN would count as a fault too. Half axes 2 and 3 fail
  // the first test, 2 and 0 the second; once both pass, the major axis is above 0 as well.
  const char* const fault = !(minor <= major) ? "Major Axis - Minor Axis"
                            : !(minor > 0)    ? "Minor Axis and Major Axis"
                                              : nullptr;
  if (fault)
    QelGeometricObjectsInputError(QelErrorNotAbove)
        .SetParameters(2, fault, 0.0)
        .Explain("Minor Axis: ", minor, ", must be above 0 and at most the Major Axis, ", major)
        .Throw("QelPEllipseKvo", __LINE__);
  const double rounding = GetToleranceObject().GetNumerical();
  // Angles that miss the range by no more than rounding are accepted, then become 0 below: a full
  // turn and -1e-17 both end as 0, which keeps the stored angle in [0, 2 pi).
  if (!(offsetAngle >= -rounding && offsetAngle < Qel2PI + rounding))
    QelGeometricObjectsInputError(QelErrorOutOfRange)
        .SetParameters(1, "Offset Angle")
        .SetParameters(2, 0.0, Qel2PI)
        .Explain("Offset Angle: ", offsetAngle, ", must lie between 0 and ", Qel2PI)
        .Throw("QelPEllipseKvo", __LINE__);
  if (offsetAngle < 0 || offsetAngle >= Qel2PI) offsetAngle = 0;
  Shape shape{{}, major, minor, offsetAngle};
  center.GetParams(shape.center[0], shape.center[1]);
  // Has to come before Define: a conic that doesn't fit is refused while the old definition is
  // still untouched.
  CheckFit(shape, QelImplOf<const QelSurfaceKvo>(*own));
  Define(shape, startAngle, endAngle, own);
}

void QelPEllipseKvo::SetMajorAxis(double major) {
  QelCheckPositive(major, "Major Axis");
  Shape shape = GetShape();
  // The exchange writes the new length into the copy and yields the old one, so an unchanged value
  // returns without calling ChangeShape.
  if (major == std::exchange(shape.major, major)) return;
  ChangeShape(shape);
}

void QelPEllipseKvo::SetMinorAxis(double minor) {
  QelCheckPositive(minor, "Minor Axis");
  Shape shape = GetShape();
  if (minor == std::exchange(shape.minor, minor)) return;
  ChangeShape(shape);
}

void QelPEllipseKvo::SetOffsetAngle(double offsetAngle) {
  QelCheckNumber(offsetAngle, "Offset Angle");
  Shape shape = GetShape();
  if (offsetAngle == std::exchange(shape.offset, offsetAngle)) return;
  ChangeShape(shape);
}

// No more than rounding.
double QelPEllipseKvo::GetSideMargin(double farthestLimit) const {
  return GetToleranceObject().Margin(farthestLimit, 0);
}

// --- Shape

// An ellipse in space has its longer axis first, and one turn that the arc can be widened to.
QelCurve* QelPEllipseKvo::CreateInSpace(QelGeoFactory& factory, const PlaneFrame& frame) const {
  const double c = std::cos(GetOffsetAngle()), s = std::sin(GetOffsetAngle());
  QelMathVector along = c * frame.u + s * frame.v, across = c * frame.v - s * frame.u;
  double shift = 0;
  // With the longer axis second, the frame turns a quarter on: the new first axis is the old
  // second one, and the new second axis is the old first one reversed. Angles then drop by pi / 2
  // to name the same points. The end of the longer axis, at pi / 2 before, is now at 0.
  if (GetMinorAxis() > GetMajorAxis()) {
    along = std::exchange(across, -along);
    shift = -QelPIBY2;
  }
  const double major = std::max(GetMajorAxis(), GetMinorAxis());
  const double minor = std::min(GetMajorAxis(), GetMinorAxis());
  const double start = GetTurn().GetAngle(GetTurn().GetLow()) + shift;
  // Made as a whole turn from the low end of this curve's turn; the actual arc is set afterwards
  // as limits within it.
  QelEllipse* const ellipse =
      factory.CreateEllipse(frame.unit * major, frame.unit * minor, QelMathPlane(frame.origin, along, across),
                            start, start + Qel2PI);
  // Limits are angles times this length. Half axes 4 and 3 with a frame unit of 1 give 5, so a
  // quarter turn spans 5 * pi / 2, about 7.85.
  const double length = frame.unit * std::hypot(major, minor);
  ellipse->SetLimits(QelCrvLimits(length * (GetStartAngle() + shift), length * (GetEndAngle() + shift),
                                  ellipse->GetParamReference()));
  return ellipse;
}

// --- Dump

void QelPEllipseKvo::Dump(QelKvoOutput& output) const {
  const auto* const surface = static_cast<const QelSurfaceKvo*>(GetImplKvo(GetSupport()));
  const QelMathVector2D& center = GetShape().center;
  // Without a support the place is built with no parameter reference.
  const QelSurParam place(center[0], center[1], surface ? surface->GetParamReference() : nullptr);
  output << " Dump PEllipse values :\n"
         << " ______________________\n"
         << " Center is U=" << place.GetPatchU() << "," << place.GetLocalParamU()
         << ", V=" << place.GetPatchV() << "," << place.GetLocalParamV() << "\n"
         << " MajorAxis is " << GetMajorAxis() << "\n"
         << " MinorAxis is " << GetMinorAxis() << "\n"
         << " Offset Angle  is " << GetOffsetAngle() << "\n";
  DumpSupport(output);
  output << " Going from " << _start << " to " << _end << "\n"
         << " Parametrization unit is " << GetTurn().GetUnit() << "\n";
  // Output dedicated to persistent data ends here, without the two lines on the greatest limits.
  if (output.IsDedicatedToPersistentData()) return;
  output << " StoredMaxLimits = TRUE\n"
         << " MinParam = " << GetTurn().GetLow() << "\n";
}
