#include "library/CurveKvo.m/Conics/QelConicAffineImage.h"

#include <cmath>

#include "platform/mathematics/QelMathVector2D.h"
#include "platform/mathematics/QelTolerance.h"

// Every linear map of the plane is a scaled rotation plus a scaled reflection. With dir(a) = (cos a, sin a),
//   cos a * p + sin a * q = r * dir(rho + a) + m * dir(mu - a).
// The two terms meet where rho + a = mu - a: there lies the major axis, at the angle (rho + mu) / 2. Measured
// from there, the terms run apart at the same speed: the half axes are r + m and |r - m|.
std::optional<QelConicImage> QelConicAffineImage(const QelMathVector2D& p, const QelMathVector2D& q,
                                                 double startAngle, double endAngle,
                                                 const QelTolerance& tolerance) {
  const QelMathVector2D rotation = 0.5 * QelMathVector2D(p.GetX() + q.GetY(), p.GetY() - q.GetX());
  const QelMathVector2D reflection = 0.5 * QelMathVector2D(p.GetX() - q.GetY(), p.GetY() + q.GetX());
  const double r = rotation.Norm(), m = reflection.Norm();
  const double area = std::abs(p.GetX() * q.GetY() - p.GetY() * q.GetX());

  QelConicImage image;
  image.major = r + m;
  image.minor = area / image.major;  // the difference of r and m would lose the digits of a thin image
  if (!(area > tolerance.GetNumerical() * (p.SquareNorm() + q.SquareNorm()) &&
        image.minor * image.minor >= tolerance.GetTinyLength() * tolerance.GetScale()))
    return std::nullopt;

  double rho = std::atan2(rotation.GetY(), rotation.GetX());
  double mu = std::atan2(reflection.GetY(), reflection.GetX());
  // The image of a circle that stays one has no major axis. It gets the first direction.
  if (m <= tolerance.GetNumerical() * r) mu = -rho;
  if (r <= tolerance.GetNumerical() * m) rho = -mu;
  const double sense = r > m ? 1.0 : -1.0;
  image.axisAngle = 0.5 * (rho + mu);
  double shift = sense * 0.5 * (rho - mu);  // b = sense * a + shift

  // What rounding has put below 0 stays there, rather than to come out as nearly a whole period.
  const auto countPeriods = [&](double angle, double period) {
    return std::floor((angle + tolerance.GetNumerical()) / period);
  };
  const double halfTurns = QelPI * countPeriods(image.axisAngle, QelPI);
  image.axisAngle -= halfTurns;
  shift += halfTurns;

  const double width = endAngle - startAngle;
  const double imageWidth = width > Qel2PI - tolerance.GetAngular() ? Qel2PI : width;
  image.start = sense > 0 ? shift + startAngle : shift - startAngle - imageWidth;
  const double turns = Qel2PI * countPeriods(image.start, Qel2PI);
  image.start -= turns;
  image.end = image.start + imageWidth;
  image.angles.SetCoef(sense, shift - turns);
  return image;
}
