/*
 * Guards the changes that can make an ellipse invalid: new axes, a new definition, and moves or
 * copies that shrink it. The checks throw, so they run before the base class QelConicKvo gets to
 * store or move anything. CheckAxes is shared by all these paths, and the length of the arc is
 * tested against the resolution as well when the ellipse shrinks.
 */
#include "library/CurveKvo.m/Conics/QelEllipseKvo.h"

#include <cmath>

#include "library/Shared.m/QelGeometryClass.h"
#include "platform/mathematics/QelMathOutput.h"
#include "platform/objects/QelKvoName.h"

QEL_KVO_CLASS_ENTRY(QelEllipse, QelEllipseKvo)

namespace {

// Both tests are negated comparisons, so that a NaN axis fails them too. Equal axes pass: 5 and 5
// is fine, 3 and 5 gives the first fault, 0 and 0 the second. A major axis above 0 needs no test
// of its own, as it follows from the two.
void CheckAxes(double major, double minor) {
  const char* fault = nullptr;
  if (!(minor <= major)) {
    fault = "Major Axis - Minor Axis";
  } else if (!(minor > 0)) {
    fault = "Minor Axis and Major Axis";
  }
  if (fault)
    QelGeometricObjectsInputError(QelErrorNotAbove)
        .SetParameters(2, fault, 0.0)
        .Explain("Minor Axis: ", minor, ", must be above 0 and at most the Major Axis, ", major)
        .Throw("QelEllipseKvo", __LINE__);
}

}  // namespace

// --- Set-up

double QelEllipseKvo::GetReferenceLength(double major, double minor) const {
  // For half axes 4 and 3 this is 5, the divisor in the formula for the angle. hypot avoids the
  // overflow that squaring very large axes could give.
  return std::hypot(major, minor);
}

void QelEllipseKvo::Set(double major, double minor, const QelMathPlane& plane, double startAngle,
                        double endAngle) {
  QelCheckEllipse(major, minor, plane, startAngle, endAngle);
  CheckAxes(major, minor);
  Define(plane, major, minor, startAngle, endAngle);
}

void QelEllipseKvo::CheckNewAxes(double major, double minor) const {
  CheckAxes(major, minor);
  CheckLength(major, GetEndAngle() - GetStartAngle());
}

void QelEllipseKvo::SetMajorAxis(double major) {
  // The new value is tested against the other axis as it is now, so the order of two calls
  // matters. Going from 4 and 2 to 10 and 6 needs the major axis first: a minor axis of 6 is
  // refused while the major one is still 4.
  CheckNewAxes(major, GetMinor());
  ChangeAxes(major, GetMinor());
}

void QelEllipseKvo::SetMinorAxis(double minor) {
  CheckNewAxes(GetMajor(), minor);
  ChangeAxes(GetMajor(), minor);
}

// --- Limits

void QelEllipseKvo::SetLimits(const QelCrvLimits& limits) {
  SetLimitsWithin(limits, "Start angle (radians)", "End angle (radians)");
}

// --- Motions

void QelEllipseKvo::CheckScaled(double ratio, double resolution) const {
  if (!(ratio < 1)) return;  // an arc that was cut to less than the resolution can still be moved
  CheckAxes(ratio * GetMajor(), ratio * GetMinor());
  // Major axis times angle is the most that the arc can measure, since a point on it moves by at
  // most the major axis per radian. With axis 10, ratio 0.5 and an angle of 0.01, the length is
  // taken as 0.05.
  const double length = ratio * GetMajor() * (GetEndAngle() - GetStartAngle());
  if (!(length >= resolution))
    QelGeometricObjectsInputError(QelErrorNotAbove)
        .SetParameters(2, "Curve Length", length)
        .Explain("Curve Length: ", length, ", must be at least ", resolution, ", for the image of ",
                 QelKvoName(GetInterface()))
        .Throw("QelEllipseKvo", __LINE__);
}

void QelEllipseKvo::MoveDefinition(const QelMathTransformation& motion, const QelScaledParams& params) {
  CheckScaled(params.GetRatio(), GetResolution(QelResolutionLength));
  QelConicKvo::MoveDefinition(motion, params);
}

// Looks before there is a copy, which has no name yet that an error could tell.
QelGeometry* QelEllipseKvo::CloneAndMove3D(QelTransfoManager& manager) const {
  const QelGeoFactory* const target = manager.GetFactory();
  double ratio = 1;
  // The copy is measured by the resolution of the factory that receives it, not by this ellipse's
  // own. Without such a factory, or when the map is no similitude, the copy goes straight to the
  // base class.
  if (target && manager.IsSimilitude(&ratio)) CheckScaled(ratio, target->GetResolution());
  return QelConicKvo::CloneAndMove3D(manager);
}

// --- Dump

void QelEllipseKvo::Dump(QelKvoOutput& output) const {
  output << " Dump Ellipse Values :\n"
         << " ---------------------\n"
         << " Center is " << GetCenter() << "\n"
         << " VectorU is " << GetU() << "\n"
         << " VectorV is " << GetV() << "\n"
         << " Parametrization unit is " << GetTurn().GetUnit() << "\n"
         << " Major & Minor axis are " << GetMajorAxis() << " & " << GetMinorAxis() << "\n"
         << " Going from " << _start << " to " << _end << "\n";
}
