#pragma once

#include <functional>

class QelCurve;
class QelGeoFactory;
class QelMathPlane;

// Makes a curve in or above the plane, about as large as the given size.
using QelCurveMaker =
    std::function<QelCurve*(QelGeoFactory& factory, const QelMathPlane& plane, double size)>;

struct QelCurveAbilities {
  bool findsParams = true;  // GetParam is offered
  bool stretches = true;    // copies under maps that are no similitudes
  bool hasRecord = true;    // saving, loading, comparison and dump
  bool fitsBoxes = true;    // boxes in space are hardly larger than the curve
};

// What must hold for every curve, whatever its class: derivatives, equations, parameters of points, boxes,
// moved copies, records and dumps. The curves are made as they occur in real parts: in tilted planes and far
// from the origin, from a tenth of a millimetre to a kilometre; each is then trimmed. A class joins with one
// call for each of its kinds:
//   TEST(QelCircleKvoTest, IsACurve) {
//     QelCheckCurves([](QelGeoFactory& factory, const QelMathPlane& plane, double size) {
//       return factory.CreateCircle(size / 2, plane, 0.3, 4);
//     });
//   }
void QelCheckCurves(const QelCurveMaker& make, QelCurveAbilities abilities = {});
