#include <cmath>

#include "library/QelGeometricObjectsKvo.m/Factory/QelGeoFactoryKvo.h"
#include "library/Shared.m/Creation/QelCreationChecks.h"
#include "library/SurfaceKvo.m/Chamfer/QelChamferSurfaceKvo.h"
#include "library/SurfaceKvo.m/CircularSweep/QelCircularSweepKvo.h"
#include "library/SurfaceKvo.m/Fillet/QelFilletSurfaceKvo.h"
#include "library/SurfaceKvo.m/GenericFillet/QelGenericFilletKvo.h"
#include "library/SurfaceKvo.m/GenericRuled/QelGenericRuledSurfaceKvo.h"
#include "platform/interfaces/QelCurve.h"
#include "platform/interfaces/QelLaw.h"
#include "platform/interfaces/QelSurface.h"

// Surfaces that are given by sections along a spine.

QelGenericRuledSurface* QelGeoFactoryProtected::CreateGenericRuledSurface(
    const QelMathSetOfPointsND* params, const QelMathSetOfPointsND* sections, const QelMathSetOfPointsND* d1,
    const QelMathSetOfPointsND* d2, int offsetT1, int offsetT2) {
  return QelGeoFactoryKvo::Of(*this).CreateGenericRuledSurfaceBasic(params, sections, d1, d2, offsetT1,
                                                                    offsetT2);
}

QelGenericRuledSurface* QelGeoFactoryKvo::CreateGenericRuledSurfaceBasic(const QelMathSetOfPointsND* params,
                                                                         const QelMathSetOfPointsND* points,
                                                                         const QelMathSetOfPointsND* d1,
                                                                         const QelMathSetOfPointsND* d2,
                                                                         int offsetT1, int offsetT2) {
  return Create<QelGenericRuledSurfaceKvo>(
      [&](QelGenericRuledSurfaceKvo& surface) { surface.Set(params, points, d1, d2, offsetT1, offsetT2); });
}

QelGenericFillet* QelGeoFactoryProtected::CreateGenericFillet(const QelMathSetOfPointsND* params,
                                                              const QelMathSetOfPointsND* sections,
                                                              const QelMathSetOfPointsND* d1,
                                                              const QelMathSetOfPointsND* d2, int iTrace1,
                                                              int iTrace2, int iCenter, int iSectorU,
                                                              const QelMathBox2D* box) {
  return QelGeoFactoryKvo::Of(*this).CreateGenericFilletBasic(
      {params, sections, d1, d2, iTrace1, iTrace2, iCenter, iSectorU}, box);
}

QelGenericFillet* QelGeoFactoryKvo::CreateGenericFilletBasic(const QelFilletSections& sections,
                                                             const QelMathBox2D* box) {
  return Create<QelGenericFilletKvo>([&](QelGenericFilletKvo& fillet) { fillet.Set(sections, box); });
}

QelCircularSweep* QelGeoFactoryProtected::CreateCircularSweep(const QelMathSetOfPointsNDWithVectors* points,
                                                              const double* params) {
  return QelGeoFactoryKvo::Of(*this).CreateCircularSweepBasic(points, params);
}

QelCircularSweep* QelGeoFactoryKvo::CreateCircularSweepBasic(const QelMathSetOfPointsNDWithVectors* points,
                                                             const double* params) {
  return Create<QelCircularSweepKvo>([&](QelCircularSweepKvo& sweep) { sweep.Set(points, params); });
}

namespace {

using Tool = QelFilletSurfaceKvoToolData;

QelFilletSurface* CreateFillet(QelGeoFactoryKvo& factory, const QelFilletDefinition& definition,
                               const Tool& tool, int& orientation) {
  return factory.Create<QelFilletSurfaceKvo>([&](QelFilletSurfaceKvo& fillet) {
    fillet.Set(definition, tool);
    orientation = fillet.GetFilletOrientation();
  });
}

}  // namespace

QelFilletSurface* QelGeoFactory::CreateFilletSurface(
    const QelMathSetOfPointsND* params, const QelMathSetOfPointsND* sections, const QelMathSetOfPointsND* d1,
    const QelMathSetOfPointsND* d2, int iTrace1, int iTrace2, int iCenter, int iSectorU, short configuration,
    double radius, QelGeometry* support1, QelGeometry* support2, int orientation1, int orientation2,
    QelGeometry* contact1, QelGeometry* contact2, int& orientation) {
  return QelGeoFactoryKvo::Of(*this).CreateFilletSurfaceBasic(
      {{params, sections, d1, d2, iTrace1, iTrace2, iCenter, iSectorU},
       configuration,
       {{{support1, orientation1, contact1}, {support2, orientation2, contact2}}}},
      radius, orientation);
}

QelFilletSurface* QelGeoFactoryKvo::CreateFilletSurfaceBasic(const QelFilletDefinition& definition,
                                                             double radius, int& orientation) {
  const bool isHeld = std::isfinite(radius) && radius < 0;
  return CreateFillet(*this, definition, isHeld ? Tool(QelHoldCurveFillet) : Tool(QelConstantFillet, radius),
                      orientation);
}

QelFilletSurface* QelGeoFactory::CreateFilletSurface(
    const QelMathSetOfPointsND* params, const QelMathSetOfPointsND* sections, const QelMathSetOfPointsND* d1,
    const QelMathSetOfPointsND* d2, int iTrace1, int iTrace2, int iCenter, int iSectorU, short configuration,
    QelCurve* spine, QelLaw* radius, QelLaw* mapping, QelGeometry* support1, QelGeometry* support2,
    int orientation1, int orientation2, QelGeometry* contact1, QelGeometry* contact2, int& orientation,
    int g1) {
  return QelGeoFactoryKvo::Of(*this).CreateFilletSurfaceBasic(
      {{params, sections, d1, d2, iTrace1, iTrace2, iCenter, iSectorU},
       configuration,
       {{{support1, orientation1, contact1}, {support2, orientation2, contact2}}}},
      spine, radius, mapping, g1 == 1, orientation);
}

QelFilletSurface* QelGeoFactoryKvo::CreateFilletSurfaceBasic(const QelFilletDefinition& definition,
                                                             QelCurve* spine, QelLaw* radius, QelLaw* mapping,
                                                             bool isG1, int& orientation) {
  return CreateFillet(*this, definition,
                      Tool(isG1 ? QelVariableFilletG1 : QelVariableFillet, 0.0, {spine, radius, mapping}),
                      orientation);
}

QelFilletSurface* QelGeoFactory::CreateChordalFilletSurface(
    const QelMathSetOfPointsND* params, const QelMathSetOfPointsND* sections, const QelMathSetOfPointsND* d1,
    const QelMathSetOfPointsND* d2, int iTrace1, int iTrace2, int iCenter, int iSectorU, short configuration,
    double chord, QelGeometry* support1, QelGeometry* support2, int orientation1, int orientation2,
    QelGeometry* contact1, QelGeometry* contact2, int& orientation) {
  return QelGeoFactoryKvo::Of(*this).CreateChordalFilletSurfaceBasic(
      {{params, sections, d1, d2, iTrace1, iTrace2, iCenter, iSectorU},
       configuration,
       {{{support1, orientation1, contact1}, {support2, orientation2, contact2}}}},
      chord, orientation);
}

QelFilletSurface* QelGeoFactoryKvo::CreateChordalFilletSurfaceBasic(const QelFilletDefinition& definition,
                                                                    double chord, int& orientation) {
  return CreateFillet(*this, definition, Tool(QelConstantChordalFillet, chord), orientation);
}

QelFilletSurface* QelGeoFactory::CreateChordalFilletSurface(
    const QelMathSetOfPointsND* params, const QelMathSetOfPointsND* sections, const QelMathSetOfPointsND* d1,
    const QelMathSetOfPointsND* d2, int iTrace1, int iTrace2, int iCenter, int iSectorU, short configuration,
    QelCurve* spine, QelLaw* chord, QelLaw* mapping, QelGeometry* support1, QelGeometry* support2,
    int orientation1, int orientation2, QelGeometry* contact1, QelGeometry* contact2, int& orientation,
    int /*flag*/) {
  return QelGeoFactoryKvo::Of(*this).CreateChordalFilletSurfaceBasic(
      {{params, sections, d1, d2, iTrace1, iTrace2, iCenter, iSectorU},
       configuration,
       {{{support1, orientation1, contact1}, {support2, orientation2, contact2}}}},
      spine, chord, mapping, orientation);
}

QelFilletSurface* QelGeoFactoryKvo::CreateChordalFilletSurfaceBasic(const QelFilletDefinition& definition,
                                                                    QelCurve* spine, QelLaw* chord,
                                                                    QelLaw* mapping, int& orientation) {
  return CreateFillet(*this, definition, Tool(QelVariableChordalFillet, 0.0, {spine, chord, mapping}),
                      orientation);
}

QelFilletSurface* QelGeoFactory::CreateBiTangentCircleFilletSurface(
    const QelMathSetOfPointsND* params, const QelMathSetOfPointsND* sections, const QelMathSetOfPointsND* d1,
    const QelMathSetOfPointsND* d2, int iTrace1, int iTrace2, int iCenter, int iSectorU, short configuration,
    QelCurve* circleSpine, QelCurve* radiusSpine, QelLaw* radius, QelLaw* mapping, QelGeometry* support1,
    QelGeometry* support2, int orientation1, int orientation2, QelGeometry* contact1, QelGeometry* contact2,
    int& orientation) {
  return QelGeoFactoryKvo::Of(*this).CreateBiTangentCircleFilletSurfaceBasic(
      {{params, sections, d1, d2, iTrace1, iTrace2, iCenter, iSectorU},
       configuration,
       {{{support1, orientation1, contact1}, {support2, orientation2, contact2}}}},
      circleSpine, radiusSpine, radius, mapping, orientation);
}

QelFilletSurface* QelGeoFactoryKvo::CreateBiTangentCircleFilletSurfaceBasic(
    const QelFilletDefinition& definition, QelCurve* circleSpine, QelCurve* radiusSpine, QelLaw* radius,
    QelLaw* mapping, int& orientation) {
  return CreateFillet(*this, definition,
                      Tool(QelBiTangentCircleFillet, 0.0, {circleSpine, radiusSpine, radius, mapping}),
                      orientation);
}

QelFilletSurface* QelGeoFactory::CreateSweepCircleSurface(
    const QelMathSetOfPointsND* params, const QelMathSetOfPointsND* sections, const QelMathSetOfPointsND* d1,
    const QelMathSetOfPointsND* d2, int iTrace1, int iTrace2, int iCenter, int iSectorU, short configuration,
    double radius, QelCurve* circleSpine, QelGeometry* support1, QelGeometry* support2, int orientation1,
    int orientation2, QelGeometry* contact1, QelGeometry* contact2, int& orientation) {
  return QelGeoFactoryKvo::Of(*this).CreateSweepCircleSurfaceBasic(
      {{params, sections, d1, d2, iTrace1, iTrace2, iCenter, iSectorU},
       configuration,
       {{{support1, orientation1, contact1}, {support2, orientation2, contact2}}}},
      radius, circleSpine, orientation);
}

QelFilletSurface* QelGeoFactoryKvo::CreateSweepCircleSurfaceBasic(const QelFilletDefinition& definition,
                                                                  double radius, QelCurve* circleSpine,
                                                                  int& orientation) {
  return CreateFillet(*this, definition, Tool(QelSweepCircle, radius, {circleSpine}), orientation);
}

QelFilletSurface* QelGeoFactory::CreateTriTangentFilletSurface(
    const QelMathSetOfPointsND* params, const QelMathSetOfPointsND* sections, const QelMathSetOfPointsND* d1,
    const QelMathSetOfPointsND* d2, int iTrace1, int iTrace2, int iCenter, int iSectorU, short configuration,
    QelGeometry* support1, QelGeometry* support2, QelGeometry* support3, int orientation1, int orientation2,
    int orientation3, QelGeometry* contact1, QelGeometry* contact2, QelGeometry* contact3, int& orientation) {
  return QelGeoFactoryKvo::Of(*this).CreateTriTangentFilletSurfaceBasic(
      {{params, sections, d1, d2, iTrace1, iTrace2, iCenter, iSectorU},
       configuration,
       {{{support1, orientation1, contact1},
         {support2, orientation2, contact2},
         {support3, orientation3, contact3}}}},
      orientation);
}

QelFilletSurface* QelGeoFactoryKvo::CreateTriTangentFilletSurfaceBasic(const QelFilletDefinition& definition,
                                                                       int& orientation) {
  return CreateFillet(*this, definition, Tool(QelTriTangentFillet), orientation);
}

QelChamferSurface* QelGeoFactory::CreateChamferSurface(
    const QelMathSetOfPointsND* params, const QelMathSetOfPointsND* sections, const QelMathSetOfPointsND* d1,
    const QelMathSetOfPointsND* d2, int iTrace1, int iTrace2, short planeOnMiddleOfTrack, int toolType,
    double first, double second, QelSurface* surface1, QelSurface* surface2, int orientation1,
    int orientation2, QelGeometry* contact1, QelGeometry* contact2) {
  return QelGeoFactoryKvo::Of(*this).CreateChamferSurfaceBasic(
      {{params, sections, d1, d2, {iTrace1, iTrace2}},
       planeOnMiddleOfTrack >= 1,
       {toolType, {first, second}, {}},
       {surface1, surface2},
       {orientation1, orientation2},
       {contact1, contact2}});
}

QelChamferSurface* QelGeoFactoryKvo::CreateChamferSurfaceBasic(const QelChamferDefinition& definition) {
  return Create<QelChamferSurfaceKvo>([&](QelChamferSurfaceKvo& chamfer) { chamfer.Set(definition); });
}
