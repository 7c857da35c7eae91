/*
 * Chooses the function that reads an equation of two variables from the type number in its stream.
 * It knows the offset, cylinder, cone, polar sphere, torus and generic fillet equations. Another
 * type gives nullptr, which the caller must test for before the call.
 */
#include "library/Data_GeometricObjectsKvo.m/QelGetFunctionXYUnStreamKvo.h"

#include "library/SurfaceKvo.m/Elementary/QelConeEquation.h"
#include "library/SurfaceKvo.m/Elementary/QelCylinderEquation.h"
#include "library/SurfaceKvo.m/Elementary/QelPolarSphereEquation.h"
#include "library/SurfaceKvo.m/Elementary/QelTorusEquation.h"
#include "library/SurfaceKvo.m/GenericFillet/QelGenericFilletEquation.h"
#include "library/SurfaceKvo.m/Offset/QelOffsetSurfaceKvoFunctionXY.h"

QelFunctionXYUnStream QelGetFunctionXYUnStreamKvo(short type) {
  switch (type) {
    // The stream types are compile-time constants, and two equations sharing one wouldn't compile
    // here.
    case QelOffsetSurfaceKvoFunctionXY::kInfo.streamType:
      return QelOffsetSurfaceKvoFunctionXY::UnStream;
    case QelCylinderEquation::kInfo.streamType:
      return QelCylinderEquation::UnStream;
    case QelConeEquation::kInfo.streamType:
      return QelConeEquation::UnStream;
    case QelPolarSphereEquation::kInfo.streamType:
      return QelPolarSphereEquation::UnStream;
    case QelTorusEquation::kInfo.streamType:
      return QelTorusEquation::UnStream;
    case QelGenericFilletEquation::kInfo.streamType:
      return QelGenericFilletEquation::UnStream;
    default:
      return nullptr;
  }
}
