#include <cmath>
#include <cstdio>

#include "platform/interfaces/QelGeometricObjects.h"

int main() {
  // A model in millimetres. It is closed, with all that is in it, at the end of the scope.
  const QelFactoryOwner model(QelCreateKvoContainer(QelScaleNormal, 1.0));

  // A quarter of a circle in the xy plane. Angles are in radians.
  const double radius = 10, startAngle = 0, endAngle = QelPIBY2;
  const QelCircle* const arc = model->CreateCircle(radius, QelMathPlane(), startAngle, endAngle);

  // The parameter of a circle is not the angle but a length. The curve converts between the two.
  QelCrvParam param;
  arc->GetParamFromNaturalParam(30 * QelDegreeToRadian, param);
  const QelMathPoint point = arc->EvalPoint(param);

  std::printf("At 30 degrees: x = %.3f, y = %.3f\n", point.GetX(), point.GetY());
  return point.DistanceTo({std::sqrt(75), 5, 0}) < 1e-9 ? 0 : 1;
}
