#pragma once

#include <functional>

class QelGeoFactory;
class QelPCurve;
class QelSurface;
class QelSurLimits;

// Makes a p-curve on the surface. It fits into the room, a part of the parameter plane, and goes across most
// of it.
using QelPCurveMaker =
    std::function<QelPCurve*(QelGeoFactory& factory, QelSurface* support, const QelSurLimits& room)>;

struct QelPCurveAbilities {
  bool findsParams = true;   // GetParamUV is offered
  bool stretches = true;     // copies under maps that are no similitudes
  bool hasRecord = true;     // saving, loading, comparison and dump
  bool crossesSeams = true;  // goes on where a closed surface starts again; otherwise that is refused
};

// What must hold for every p-curve, whatever its class: all that holds for a curve, on flat and on curved
// supports (see QelCheckCurves), and in the parameter plane derivatives, equations, boxes, parameters of
// points, transformed copies and other supports. A class joins with one call for each of its kinds:
//   TEST(QelPCircleKvoTest, IsAPCurve) {
//     QelCheckPCurves([](QelGeoFactory& factory, QelSurface* support, const QelSurLimits& room) { … });
//   }
void QelCheckPCurves(const QelPCurveMaker& make, QelPCurveAbilities abilities = {});
