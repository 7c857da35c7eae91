#include <cmath>

#include "library/QelGeometricObjectsKvo.m/Factory/QelGeoFactoryKvo.h"
#include "library/Shared.m/Creation/QelCreationChecks.h"
#include "library/SurfaceKvo.m/Chamfer/QelChamferSurfaceKvo.h"
#include "library/SurfaceKvo.m/CircularSweep/QelCircularSweepKvo.h"
#include "library/SurfaceKvo.m/Fillet/QelFilletSections.h"
#include "library/SurfaceKvo.m/Fillet/QelFilletSurfaceKvo.h"
#include "library/SurfaceKvo.m/GenericFillet/QelGenericFilletKvo.h"
#include "library/SurfaceKvo.m/GenericRuled/QelGenericRuledSurfaceKvo.h"
#include "library/SurfaceKvo.m/Specification/QelRuledBandFit.h"
#include "platform/framework/QelGeometricObjectsErrors.h"
#include "platform/interfaces/QelCurve.h"
#include "platform/interfaces/QelLaw.h"
#include "platform/interfaces/QelSurface.h"
#include "platform/mathematics/QelMathBox2D.h"
#include "platform/mathematics/QelMathSetOfPointsND.h"
#include "platform/mathematics/QelTolerance.h"

// Surfaces that are given by sections along a spine.

QelGenericRuledSurface* QelGeoFactoryKvo::CreateGenericRuledSurfaceBasic(const QelMathSetOfPointsND* params,
                                                                         const QelMathSetOfPointsND* points,
                                                                         const QelMathSetOfPointsND* d1,
                                                                         const QelMathSetOfPointsND* d2,
                                                                         int offsetT1, int offsetT2) {
  return Create<QelGenericRuledSurfaceKvo>(
      [&](QelGenericRuledSurfaceKvo& surface) { surface.Set(params, points, d1, d2, offsetT1, offsetT2); });
}

QelGenericFillet* QelGeoFactoryKvo::CreateGenericFilletBasic(const QelMathSetOfPointsND* params,
                                                             const QelMathSetOfPointsND* sections,
                                                             const QelMathSetOfPointsND* d1,
                                                             const QelMathSetOfPointsND* d2, int iTrace1,
                                                             int iTrace2, int iCenter, int iSectorU,
                                                             const QelMathBox2D* box) {
  return Create<QelGenericFilletKvo>([&](QelGenericFilletKvo& fillet) {
    fillet.Set(params, sections, d1, d2, iTrace1, iTrace2, iCenter, iSectorU, box);
  });
}

QelCircularSweep* QelGeoFactoryKvo::CreateCircularSweepBasic(const QelMathSetOfPointsNDWithVectors* points,
                                                             const double* params) {
  return Create<QelCircularSweepKvo>([&](QelCircularSweepKvo& sweep) { sweep.Set(points, params); });
}

namespace {

using Tool = QelFilletSurfaceKvoToolData;

QelFilletSurface* CreateFillet(QelGeoFactoryKvo& factory, const QelFilletSections& sections,
                               int configuration, const QelFilletSurfaceKvo::Sides& sides, const Tool& tool,
                               int& orientation) {
  return factory.Create<QelFilletSurfaceKvo>([&](QelFilletSurfaceKvo& fillet) {
    fillet.Set(sections, configuration, sides, tool);
    orientation = fillet.GetFilletOrientation();
  });
}

}  // namespace

QelFilletSurface* QelGeoFactoryKvo::CreateFilletSurfaceBasic(
    const QelMathSetOfPointsND* params, const QelMathSetOfPointsND* sections, const QelMathSetOfPointsND* d1,
    const QelMathSetOfPointsND* d2, int iTrace1, int iTrace2, int iCenter, int iSectorU, short configuration,
    double radius, QelGeometry* support1, QelGeometry* support2, int orientation1, int orientation2,
    QelGeometry* contact1, QelGeometry* contact2, int& orientation) {
  const QelFilletSections all{params, sections, d1, d2, iTrace1, iTrace2, iCenter, iSectorU};
  return CreateFillet(
      *this, all, configuration, {{{support1, orientation1, contact1}, {support2, orientation2, contact2}}},
      std::isfinite(radius) && radius < 0 ? Tool(QelHoldCurveFillet) : Tool(QelConstantFillet, radius),
      orientation);
}

QelFilletSurface* QelGeoFactoryKvo::CreateFilletSurfaceBasic(
    const QelMathSetOfPointsND* params, const QelMathSetOfPointsND* sections, const QelMathSetOfPointsND* d1,
    const QelMathSetOfPointsND* d2, int iTrace1, int iTrace2, int iCenter, int iSectorU, short configuration,
    QelCurve* spine, QelLaw* radius, QelLaw* mapping, QelGeometry* support1, QelGeometry* support2,
    int orientation1, int orientation2, QelGeometry* contact1, QelGeometry* contact2, int& orientation,
    int g1) {
  const QelFilletSections all{params, sections, d1, d2, iTrace1, iTrace2, iCenter, iSectorU};
  return CreateFillet(
      *this, all, configuration, {{{support1, orientation1, contact1}, {support2, orientation2, contact2}}},
      Tool(g1 == 1 ? QelVariableFilletG1 : QelVariableFillet, 0.0, {spine, radius, mapping}), orientation);
}

QelFilletSurface* QelGeoFactoryKvo::CreateChordalFilletSurfaceBasic(
    const QelMathSetOfPointsND* params, const QelMathSetOfPointsND* sections, const QelMathSetOfPointsND* d1,
    const QelMathSetOfPointsND* d2, int iTrace1, int iTrace2, int iCenter, int iSectorU, short configuration,
    double chord, QelGeometry* support1, QelGeometry* support2, int orientation1, int orientation2,
    QelGeometry* contact1, QelGeometry* contact2, int& orientation) {
  const QelFilletSections all{params, sections, d1, d2, iTrace1, iTrace2, iCenter, iSectorU};
  return CreateFillet(*this, all, configuration,
                      {{{support1, orientation1, contact1}, {support2, orientation2, contact2}}},
                      Tool(QelConstantChordalFillet, chord), orientation);
}

QelFilletSurface* QelGeoFactoryKvo::CreateChordalFilletSurfaceBasic(
    const QelMathSetOfPointsND* params, const QelMathSetOfPointsND* sections, const QelMathSetOfPointsND* d1,
    const QelMathSetOfPointsND* d2, int iTrace1, int iTrace2, int iCenter, int iSectorU, short configuration,
    QelCurve* spine, QelLaw* chord, QelLaw* mapping, QelGeometry* support1, QelGeometry* support2,
    int orientation1, int orientation2, QelGeometry* contact1, QelGeometry* contact2, int& orientation,
    int /*flag*/) {
  const QelFilletSections all{params, sections, d1, d2, iTrace1, iTrace2, iCenter, iSectorU};
  return CreateFillet(*this, all, configuration,
                      {{{support1, orientation1, contact1}, {support2, orientation2, contact2}}},
                      Tool(QelVariableChordalFillet, 0.0, {spine, chord, mapping}), orientation);
}

QelFilletSurface* QelGeoFactoryKvo::CreateBiTangentCircleFilletSurfaceBasic(
    const QelMathSetOfPointsND* params, const QelMathSetOfPointsND* sections, const QelMathSetOfPointsND* d1,
    const QelMathSetOfPointsND* d2, int iTrace1, int iTrace2, int iCenter, int iSectorU, short configuration,
    QelCurve* circleSpine, QelCurve* radiusSpine, QelLaw* radius, QelLaw* mapping, QelGeometry* support1,
    QelGeometry* support2, int orientation1, int orientation2, QelGeometry* contact1, QelGeometry* contact2,
    int& orientation) {
  const QelFilletSections all{params, sections, d1, d2, iTrace1, iTrace2, iCenter, iSectorU};
  return CreateFillet(
      *this, all, configuration, {{{support1, orientation1, contact1}, {support2, orientation2, contact2}}},
      Tool(QelBiTangentCircleFillet, 0.0, {circleSpine, radiusSpine, radius, mapping}), orientation);
}

QelFilletSurface* QelGeoFactoryKvo::CreateSweepCircleSurfaceBasic(
    const QelMathSetOfPointsND* params, const QelMathSetOfPointsND* sections, const QelMathSetOfPointsND* d1,
    const QelMathSetOfPointsND* d2, int iTrace1, int iTrace2, int iCenter, int iSectorU, short configuration,
    double radius, QelCurve* circleSpine, QelGeometry* support1, QelGeometry* support2, int orientation1,
    int orientation2, QelGeometry* contact1, QelGeometry* contact2, int& orientation) {
  const QelFilletSections all{params, sections, d1, d2, iTrace1, iTrace2, iCenter, iSectorU};
  return CreateFillet(*this, all, configuration,
                      {{{support1, orientation1, contact1}, {support2, orientation2, contact2}}},
                      Tool(QelSweepCircle, radius, {circleSpine}), orientation);
}

QelFilletSurface* QelGeoFactoryKvo::CreateTriTangentFilletSurfaceBasic(
    const QelMathSetOfPointsND* params, const QelMathSetOfPointsND* sections, const QelMathSetOfPointsND* d1,
    const QelMathSetOfPointsND* d2, int iTrace1, int iTrace2, int iCenter, int iSectorU, short configuration,
    QelGeometry* support1, QelGeometry* support2, QelGeometry* support3, int orientation1, int orientation2,
    int orientation3, QelGeometry* contact1, QelGeometry* contact2, QelGeometry* contact3, int& orientation) {
  const QelFilletSections all{params, sections, d1, d2, iTrace1, iTrace2, iCenter, iSectorU};
  return CreateFillet(*this, all, configuration,
                      {{{support1, orientation1, contact1},
                        {support2, orientation2, contact2},
                        {support3, orientation3, contact3}}},
                      Tool(QelTriTangentFillet), orientation);
}

QelChamferSurface* QelGeoFactoryKvo::CreateChamferSurfaceBasic(
    const QelMathSetOfPointsND* params, const QelMathSetOfPointsND* sections, const QelMathSetOfPointsND* d1,
    const QelMathSetOfPointsND* d2, int iTrace1, int iTrace2, short planeOnMiddleOfTrack, int toolType,
    double first, double second, QelSurface* surface1, QelSurface* surface2, int orientation1,
    int orientation2, QelGeometry* contact1, QelGeometry* contact2) {
  const QelRuledBandSamples samples{params, sections, d1, d2, {iTrace1, iTrace2}};
  return Create<QelChamferSurfaceKvo>([&](QelChamferSurfaceKvo& chamfer) {
    chamfer.Set(samples, planeOnMiddleOfTrack >= 1, {toolType, {first, second}, {}}, {surface1, surface2},
                {orientation1, orientation2}, {contact1, contact2});
  });
}
