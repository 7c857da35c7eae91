// Draws a line on a plane, puts points on both, and moves the plane: everything on it follows.
#include <cstdio>
#include <vector>

#include "platform/interfaces/QelGeometricObjects.h"

int main() {
  const QelFactoryOwner model(QelCreateKvoContainer(QelScaleNormal, 1.0));
  QelPlane* const plane = model->CreatePlane(QelMathPlane());

  // The line is drawn in the plane's parameters u and v, here lengths along its two directions.
  QelPLine* const line = model->CreatePLine(plane->CreateParam(0, 0), plane->CreateParam(30, 40), plane);
  QelCrvParam middle;
  middle.SetParam(0.5, line->GetLimits());
  const std::vector<const QelPoint*> points = {
      model->CreatePointOnCurve(line->GetStartLimit(), line),
      model->CreatePointOnCurve(middle, line),
      model->CreatePointOnSurface(plane->CreateParam(-10, 5), plane),
  };
  std::vector<QelMathPoint> before;
  for (const QelPoint* point : points) before.push_back(point->GetMathPoint());

  // A quarter turn about the x axis, then 100 mm up.
  const QelMathTransformation turn(QelPIBY2, QelMathLine(QelMathO, QelMathI));
  const QelMathTransformation motion = QelMathTransformation(QelMathVector(0, 0, 100)) * turn;
  plane->ApplyTransformation(motion);

  bool isRight = true;
  for (std::size_t i = 0; i < points.size(); ++i) {
    const QelMathPoint now = points[i]->GetMathPoint();
    std::printf("(%6.2f, %6.2f, %6.2f) is now at (%6.2f, %6.2f, %6.2f)\n", before[i].GetX(), before[i].GetY(),
                before[i].GetZ(), now.GetX(), now.GetY(), now.GetZ());
    isRight = isRight && now.DistanceTo(motion * before[i]) < 1e-9;
  }
  return isRight ? 0 : 1;
}
