#pragma once

#include "platform/interfaces/QelCurve.h"

class QelLaw;
class QelMathLine;
class QelMathPoint;
class QelMathVector;

// A curve that winds about an axis: C = Center + r * (cos a * U + sin a * V) + z * Z, Z being the axis.
//
// With constant pitch, radius r, height z and angle a grow evenly with the parameter, which is the arc length
// on the circle through the starting point; the pitch is the advance along the axis and the radius evolution
// the growth of the radius in one turn. Set anew, such a helix keeps the angle of every parameter: from then
// on the former circle counts. With laws, the three are functions of the parameter. The factory makes helices
// of constant pitch; Set changes the form.
class QEL_EXPORT QelHelix : public QelInterface<QelHelix, QelCurve> {
 public:
  static constexpr const char* kName = "QelHelix";
  static constexpr QelGeometricType TypeCode = 0x3b00003;
  using QelInterface::QelInterface;

  void GetAxis(QelMathLine& axis) const;
  // These three are 0 on a helix driven by laws.
  void GetStartingPoint(QelMathPoint& point) const;
  double GetPitch() const;
  double GetRadiusEvolution() const;
  // Angles grow in the sense in which the helix turns. Driven by laws, they are the angle law's own values,
  // without theta0.
  double GetStartAngle() const;
  double GetEndAngle() const;
  // 1: turns counter-clockwise about the axis, -1: clockwise.
  int GetTrigonometricOrientation() const;
  // Null on a helix of constant pitch.
  void GetRadiusLaw(QelLaw*& law) const;
  void GetZLaw(QelLaw*& law) const;
  void GetThetaLaw(QelLaw*& law) const;
  double GetTheta0() const;
  void GetAngleAtParam(const QelCrvParam& param, double& angle) const;
  // Where the angle doesn't grow evenly, it must occur once between the limits; otherwise internal error
  // QelErrorNotPossible.
  void GetParameterFromAngle(double angle, QelCrvParam& param) const;
  // Heights along the axis, from the starting point. On a helix driven by laws they are the height law's own
  // values, without ratioZ, also after a scaling. A parameter can be found only where the height grows
  // evenly.
  void GetZAtParam(const QelCrvParam& param, double& z) const;
  void GetParameterFromZ(double z, QelCrvParam& param) const;
  // Driven by laws: the ratios stretch the curve along U, V and Z, theta0 is added to the angle. The limits
  // stay, so set them afterwards; those that reach beyond what the laws' domains have in common become that.
  // The helix follows later changes of its laws.
  void Set(const QelMathPoint& center, const QelMathVector& unitZ, const QelMathVector& unitU, double ratioU,
           double ratioV, double ratioZ, QelLaw* radius, QelLaw* z, QelLaw* theta, double theta0,
           int orientation);
  // Constant pitch. The starting point is the point at angle 0.
  void Set(const QelMathLine& axis, const QelMathPoint& start, double startAngle, double endAngle,
           double pitch, int orientation, double radiusEvolution);
  void SetTrigonometricOrientation(int orientation);
  // On a helix of constant pitch this turns the starting point about the axis, and GetTheta0 stays 0.
  void SetTheta0(double theta0);
};

inline constexpr QelIID IID_QelHelix = QelIIDFromName(QelHelix::kName);
