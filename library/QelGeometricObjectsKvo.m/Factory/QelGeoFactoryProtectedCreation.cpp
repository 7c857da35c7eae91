/*
 * Passes creation requests made on the general factory to the QelGeoFactoryKvo that Library
 * obtains for it. Each method calls Library(*this), then the Basic method of the matching name,
 * and returns its result unchanged, so nothing is remembered between calls. The arguments are not
 * checked here. A definition or 2D transformation that arrives as a pointer to be taken over is
 * held by a unique_ptr until the Basic method receives it; no other argument changes hands here.
 */
#include <memory>

#include "library/QelGeometricObjectsKvo.m/Factory/QelGeoFactoryKvo.h"
#include "platform/interfaces/QelProcCurveDef.h"
#include "platform/interfaces/QelProcSurfaceDef.h"
#include "platform/interfaces/QelSpecSurfaceDef.h"
#include "platform/mathematics/QelMathNonLinearTransformation2D.h"

namespace {

// All the methods below share this one label, so the text given to Of does not tell which kind of
// object was being created.
QelGeoFactoryKvo& Library(QelGeoFactoryProtected& factory) {
  return QelGeoFactoryKvo::Of(factory, "QelGeoFactoryProtected::Create");
}

}  // namespace

QelProcCurve* QelGeoFactoryProtected::CreateProcCurve(QelProcCurveDef* definition) {
  // Ownership starts before Library is called, so the definition is deleted if that call leaves by
  // an exception. Deleting it needs the complete type, hence the include of its header.
  std::unique_ptr<QelProcCurveDef> owned(definition);
  // Since C++17 the object expression is evaluated before the arguments, so release() runs only
  // once Library has returned. From then on nothing here deletes the definition.
  return Library(*this).CreateProcCurveBasic(owned.release());
}

QelNonLinearTransfoPCurve* QelGeoFactoryProtected::CreateNonLinearTransfoPCurve(
    QelPCurve* source, double shiftU, double shiftV, QelMathNonLinearTransformation2D* transformation,
    QelSurface* support) {
  // Only the transformation is taken over: it must come from new, and the caller must not delete
  // it afterwards. source and support remain plain pointers that this method never deletes.
  std::unique_ptr<QelMathNonLinearTransformation2D> owned(transformation);
  return Library(*this).CreateNonLinearTransfoPCurveBasic(source, shiftU, shiftV, owned.release(), support);
}

QelContactCurve* QelGeoFactoryProtected::CreateContactCurve(QelCurve* edgeCurve, QelSurface* surface) {
  return Library(*this).CreateContactCurveBasic(edgeCurve, surface);
}

QelGenericRuledSurface* QelGeoFactoryProtected::CreateGenericRuledSurface(
    const QelMathSetOfPointsND* params, const QelMathSetOfPointsND* sections, const QelMathSetOfPointsND* d1,
    const QelMathSetOfPointsND* d2, int offsetT1, int offsetT2) {
  return Library(*this).CreateGenericRuledSurfaceBasic(params, sections, d1, d2, offsetT1, offsetT2);
}

QelGenericFillet* QelGeoFactoryProtected::CreateGenericFillet(const QelMathSetOfPointsND* params,
                                                              const QelMathSetOfPointsND* sections,
                                                              const QelMathSetOfPointsND* d1,
                                                              const QelMathSetOfPointsND* d2, int iTrace1,
                                                              int iTrace2, int iCenter, int iSectorU,
                                                              const QelMathBox2D* box) {
  return Library(*this).CreateGenericFilletBasic(params, sections, d1, d2, iTrace1, iTrace2, iCenter,
                                                 iSectorU, box);
}

QelCircularSweep* QelGeoFactoryProtected::CreateCircularSweep(const QelMathSetOfPointsNDWithVectors* points,
                                                              const double* params) {
  return Library(*this).CreateCircularSweepBasic(points, params);
}

QelDirectionalSurface* QelGeoFactoryProtected::CreateDirectionalSurface(QelPCurve* contact,
                                                                        QelCrvLimits* limits, double angle,
                                                                        double length,
                                                                        QelMathSetOfPointsND& map) {
  // map is a non-const reference, so the Basic method works on the caller's own set and is able to
  // change it.
  return Library(*this).CreateDirectionalSurfaceBasic(contact, limits, angle, length, map);
}

QelSweepSurface* QelGeoFactoryProtected::CreateSweepSurface(QelNurbsSurface* surface) {
  return Library(*this).CreateSweepSurfaceBasic(surface);
}

QelSweepSegmentSurface* QelGeoFactoryProtected::CreateSweepSegmentSurface(
    const QelSweepSegmentSurfaceCreationData* data) {
  return Library(*this).CreateSweepSegmentSurfaceBasic(data);
}

QelSpecSurface* QelGeoFactoryProtected::CreateSpecSurface(QelSpecSurfaceDef* definition) {
  // Held and handed over as in CreateProcCurve. A null definition stays null on the way, because
  // an empty unique_ptr releases a null pointer.
  std::unique_ptr<QelSpecSurfaceDef> owned(definition);
  return Library(*this).CreateSpecSurfaceBasic(owned.release());
}

QelProcSurface* QelGeoFactoryProtected::CreateProcSurface(QelProcSurfaceDef* definition) {
  std::unique_ptr<QelProcSurfaceDef> owned(definition);
  return Library(*this).CreateProcSurfaceBasic(owned.release());
}

QelProcOffsetSurface* QelGeoFactoryProtected::CreateProcOffsetSurface(double offset, QelSurface* reference,
                                                                      const QelSurLimits& limits) {
  return Library(*this).CreateProcOffsetSurfaceBasic(offset, reference, limits);
}

QelLinearTransfoSurface* QelGeoFactoryProtected::CreateLinearTransfoSurface(
    QelMathTransformation& transformation, QelSurface* surface) {
  // The transformation comes by reference and stays the caller's, unlike the pointer that
  // CreateNonLinearTransfoPCurve takes over.
  return Library(*this).CreateLinearTransfoSurfaceBasic(transformation, surface);
}

QelNonLinearTransfoSurface* QelGeoFactoryProtected::CreateNonLinearTransfoSurface(
    QelMathNonLinearTransformation& transformation, QelSurface* surface) {
  return Library(*this).CreateNonLinearTransfoSurfaceBasic(transformation, surface);
}

QelNonLinearTransfoSurface* QelGeoFactoryProtected::CreateNonLinearTransfoSurface(
    QelMathNonLinearTransformation& transformation, QelSurface* surface, QelSurLimits& limits) {
  return Library(*this).CreateNonLinearTransfoSurfaceBasic(transformation, surface, limits);
}

QelPLine* QelGeoFactoryProtected::CreatePLine(const QelSurParam& start, const QelSurParam& end,
                                              QelSurface* support) {
  // The order changes here: (start, end, support) becomes (support, start, end). start and end
  // have the same type, so swapping them would still compile.
  return Library(*this).CreatePLineBasic(support, start, end);
}

QelPNurbs* QelGeoFactoryProtected::CreatePNurbs(QelKnotVector& knots, int isRational, const double* uv,
                                                const double* weights, QelSurface* support,
                                                QelParameterizationOption option, int check) {
  return Library(*this).CreatePNurbsBasic(knots, isRational, uv, weights, support, option, check);
}
