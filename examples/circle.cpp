// The first program: makes an arc and asks for a point on it.
#include <cmath>
#include <cstdio>

#include "platform/interfaces/QelGeometricObjects.h"

int main() {
  // A model in millimetres. It is closed, with all that is in it, at the end of the scope.
  const QelFactoryOwner model(QelCreateKvoContainer(QelScaleNormal, 1.0));

  // Radius 10 in the xy plane, from 0 to 90 degrees. Angles are in radians.
  const QelCircle* const arc = model->CreateCircle(10, QelMathPlane(), 0, 90 * QelDegreeToRadian);

  // The parameter of a circle is a length, its natural parameter the angle.
  QelCrvParam param;
  arc->GetParamFromNaturalParam(30 * QelDegreeToRadian, param);
  const QelMathPoint point = arc->EvalPoint(param);
  std::printf("At 30 degrees the arc is at x = %.3f, y = %.3f\n", point.GetX(), point.GetY());
  return std::abs(point.GetX() - 10 * std::sqrt(0.75)) < 1e-9 && std::abs(point.GetY() - 5) < 1e-9 ? 0 : 1;
}
