/*
 * Checks the input of fillets, chamfers and similar surfaces before the matching Basic method
 * makes them. The fillet methods wrap their section data in a temporary Sections and call Check,
 * then look at the values, curves and laws of their own variant, and most end with CheckSupports
 * on the neighbouring geometry. Check has to come first, because later steps may read the sets it
 * has tested. CreateGenericFillet also cuts its box to the range of the sections, and the chamfer
 * checks its sections itself, as it has no centre or angle.
 */
#include <algorithm>
#include <initializer_list>

#include "library/QelGeometricObjectsKvo.m/Factory/QelCreationChecks.h"
#include "platform/framework/QelGeometricObjectsErrors.h"
#include "platform/interfaces/QelCurve.h"
#include "platform/interfaces/QelLaw.h"
#include "platform/interfaces/QelSurface.h"
#include "platform/mathematics/QelMathBox2D.h"
#include "platform/mathematics/QelMathSetOfPointsND.h"
#include "platform/objects/QelGeoFactoryProtected.h"

// Creation of fillets and chamfers: checks. All are given by sections along a spine.

namespace {

// The sections of an arc: increasing parameters, and values with first and second derivatives that hold the
// arc's two ends, its centre and its opening angle.
struct Sections {
  // The sets are only borrowed for the check. The callers fill this struct by position, so the
  // order of the fields is part of its use: exchanging two sets or two indices would compile
  // unnoticed.
  const QelMathSetOfPointsND *params, *values, *d1, *d2;
  // Indices of components within one section, not numbers of sections. The same four apply to the
  // values and to both derivatives.
  int iTrace1, iTrace2, iCenter, iSectorU;

  void Check() const {
    // This comes first because the loop below dereferences values, d1 and d2; a null set must not
    // get that far.
    QelCheckSamples(params, values, d1, d2);
    for (const QelMathSetOfPointsND* const set : {values, d1, d2}) {
      // A point takes three components from its index on. With indices 0, 3 and 6 for the points
      // and 9 for the angle, a section needs at least 10 components.
      for (const int point : {iTrace1, iTrace2, iCenter}) QelCheckComponent(point, 3, *set);
      // The angle is a single number, hence a width of 1.
      QelCheckComponent(iSectorU, 1, *set);
    }
  }
};

// Supports and contacts are all there or all missing.
void CheckSupports(std::initializer_list<const QelGeometry*> supports,
                   std::initializer_list<const QelGeometry*> contacts) {
  // The first pass only finds out whether anything was given; the second then demands everything.
  // Two supports with null contacts therefore fail at the first contact, while four null pointers
  // are accepted.
  bool any = false;
  for (const auto& group : {supports, contacts})
    for (const QelGeometry* const object : group) any = any || object;
  // Nothing given is a valid case: the surface is then described by its sections alone.
  if (!any) return;
  for (const QelGeometry* const support : supports) QelCheckPointer(support, "Surface pointer");
  for (const QelGeometry* const contact : contacts) QelCheckPointer(contact, "Contact pointer");
}

}  // namespace

// The box tells the part of the fillet by which its orientation is found: what lies beyond the sections has
// no say.
QelGenericFillet* QelGeoFactoryProtected::CreateGenericFillet(const QelMathSetOfPointsND* params,
                                                              const QelMathSetOfPointsND* sections,
                                                              const QelMathSetOfPointsND* d1,
                                                              const QelMathSetOfPointsND* d2, int iTrace1,
                                                              int iTrace2, int iCenter, int iSectorU,
                                                              const QelMathBox2D* box) {
  // Must stay ahead of the box: the lines below read params, and take its first and last values as
  // the ends of the range because the parameters increase.
  Sections{params, sections, d1, d2, iTrace1, iTrace2, iCenter, iSectorU}.Check();
  // Declared out here, not inside the block, because box may point to it until the Basic method
  // returns. The caller's box is never changed.
  QelMathBox2D cut;
  const int n = params->GetNumberOfPoints();
  // A null or empty box goes on as it is, and n > 0 protects the access to the first and last
  // parameter.
  if (box && !box->IsEmpty() && n > 0) {
    const double first = params->GetPoint(0)[0], last = params->GetPoint(n - 1)[0];
    const auto [uLow, uHigh, vLow, vHigh] = box->GetExtremities();
    // Only the u range is cut, since u runs along the sections; v stays as given. For parameters
    // from 0 to 10, a box with u from -2 to 4 becomes one from 0 to 4.
    cut.SetExtremities(std::max(uLow, first), std::min(uHigh, last), vLow, vHigh);
    // The box lay wholly outside the sections. With parameters from 0 to 10 and u from 12 to 15,
    // the cut would run from 12 to 10. The error carries the range that the box should have met.
    if (cut.IsEmpty())
      QelGeometricObjectsInputError(0x20009)
          .SetParameters(1, "Box")
          .SetParameters(2, first, last)
          .Throw("QelGeoFactoryProtected", __LINE__);
    box = &cut;
  }
  return CreateGenericFilletBasic(params, sections, d1, d2, iTrace1, iTrace2, iCenter, iSectorU, box);
}

QelFilletSurface* QelGeoFactoryProtected::CreateFilletSurface(
    const QelMathSetOfPointsND* params, const QelMathSetOfPointsND* sections, const QelMathSetOfPointsND* d1,
    const QelMathSetOfPointsND* d2, int iTrace1, int iTrace2, int iCenter, int iSectorU, short configuration,
    double radius, QelGeometry* support1, QelGeometry* support2, int orientation1, int orientation2,
    QelGeometry* contact1, QelGeometry* contact2, int& orientation) {
  Sections{params, sections, d1, d2, iTrace1, iTrace2, iCenter, iSectorU}.Check();
  // The radius is one number here, so no spine or law is needed. configuration and both
  // orientations go on unchecked.
  QelCheckNumber(radius, "Radius");
  // Each side's support and contact stand or fall together with the other side's: giving only side
  // 1 is refused.
  CheckSupports({support1, support2}, {contact1, contact2});
  // orientation is a non-const reference, so the Basic method can write to the caller's variable.
  return CreateFilletSurfaceBasic(params, sections, d1, d2, iTrace1, iTrace2, iCenter, iSectorU,
                                  configuration, radius, support1, support2, orientation1, orientation2,
                                  contact1, contact2, orientation);
}

QelFilletSurface* QelGeoFactoryProtected::CreateFilletSurface(
    const QelMathSetOfPointsND* params, const QelMathSetOfPointsND* sections, const QelMathSetOfPointsND* d1,
    const QelMathSetOfPointsND* d2, int iTrace1, int iTrace2, int iCenter, int iSectorU, short configuration,
    QelCurve* spine, QelLaw* radius, QelLaw* mapping, QelGeometry* support1, QelGeometry* support2,
    int orientation1, int orientation2, QelGeometry* contact1, QelGeometry* contact2, int& orientation,
    int g1) {
  Sections{params, sections, d1, d2, iTrace1, iTrace2, iCenter, iSectorU}.Check();
  // In this overload the radius is a law and not a number, so the spine, the radius law and the
  // mapping law must all be there, even if the supports are missing.
  QelCheckPointer(spine, "Curve pointer");
  QelCheckPointer(radius, "Law pointer");
  QelCheckPointer(mapping, "Law pointer");
  CheckSupports({support1, support2}, {contact1, contact2});
  return CreateFilletSurfaceBasic(params, sections, d1, d2, iTrace1, iTrace2, iCenter, iSectorU,
                                  configuration, spine, radius, mapping, support1, support2, orientation1,
                                  orientation2, contact1, contact2, orientation, g1);
}

QelFilletSurface* QelGeoFactoryProtected::CreateChordalFilletSurface(
    const QelMathSetOfPointsND* params, const QelMathSetOfPointsND* sections, const QelMathSetOfPointsND* d1,
    const QelMathSetOfPointsND* d2, int iTrace1, int iTrace2, int iCenter, int iSectorU, short configuration,
    double chord, QelGeometry* support1, QelGeometry* support2, int orientation1, int orientation2,
    QelGeometry* contact1, QelGeometry* contact2, int& orientation) {
  Sections{params, sections, d1, d2, iTrace1, iTrace2, iCenter, iSectorU}.Check();
  // Same course as the fillet of constant radius, with the chord as the given size.
  QelCheckNumber(chord, "Chord");
  CheckSupports({support1, support2}, {contact1, contact2});
  return CreateChordalFilletSurfaceBasic(params, sections, d1, d2, iTrace1, iTrace2, iCenter, iSectorU,
                                         configuration, chord, support1, support2, orientation1, orientation2,
                                         contact1, contact2, orientation);
}

QelFilletSurface* QelGeoFactoryProtected::CreateChordalFilletSurface(
    const QelMathSetOfPointsND* params, const QelMathSetOfPointsND* sections, const QelMathSetOfPointsND* d1,
    const QelMathSetOfPointsND* d2, int iTrace1, int iTrace2, int iCenter, int iSectorU, short configuration,
    QelCurve* spine, QelLaw* chord, QelLaw* mapping, QelGeometry* support1, QelGeometry* support2,
    int orientation1, int orientation2, QelGeometry* contact1, QelGeometry* contact2, int& orientation,
    int flag) {
  Sections{params, sections, d1, d2, iTrace1, iTrace2, iCenter, iSectorU}.Check();
  // The counterpart with a varying chord: spine and both laws are required, and flag goes on
  // unchecked.
  QelCheckPointer(spine, "Curve pointer");
  QelCheckPointer(chord, "Law pointer");
  QelCheckPointer(mapping, "Law pointer");
  CheckSupports({support1, support2}, {contact1, contact2});
  return CreateChordalFilletSurfaceBasic(params, sections, d1, d2, iTrace1, iTrace2, iCenter, iSectorU,
                                         configuration, spine, chord, mapping, support1, support2,
                                         orientation1, orientation2, contact1, contact2, orientation, flag);
}

QelFilletSurface* QelGeoFactoryProtected::CreateBiTangentCircleFilletSurface(
    const QelMathSetOfPointsND* params, const QelMathSetOfPointsND* sections, const QelMathSetOfPointsND* d1,
    const QelMathSetOfPointsND* d2, int iTrace1, int iTrace2, int iCenter, int iSectorU, short configuration,
    QelCurve* circleSpine, QelCurve* radiusSpine, QelLaw* radius, QelLaw* mapping, QelGeometry* support1,
    QelGeometry* support2, int orientation1, int orientation2, QelGeometry* contact1, QelGeometry* contact2,
    int& orientation) {
  Sections{params, sections, d1, d2, iTrace1, iTrace2, iCenter, iSectorU}.Check();
  // Two separate spines are needed, one for the circle and one for the radius law. The error text
  // is the same for both, so it does not tell which was missing.
  QelCheckPointer(circleSpine, "Curve pointer");
  QelCheckPointer(radiusSpine, "Curve pointer");
  QelCheckPointer(radius, "Law pointer");
  QelCheckPointer(mapping, "Law pointer");
  CheckSupports({support1, support2}, {contact1, contact2});
  return CreateBiTangentCircleFilletSurfaceBasic(
      params, sections, d1, d2, iTrace1, iTrace2, iCenter, iSectorU, configuration, circleSpine, radiusSpine,
      radius, mapping, support1, support2, orientation1, orientation2, contact1, contact2, orientation);
}

QelFilletSurface* QelGeoFactoryProtected::CreateSweepCircleSurface(
    const QelMathSetOfPointsND* params, const QelMathSetOfPointsND* sections, const QelMathSetOfPointsND* d1,
    const QelMathSetOfPointsND* d2, int iTrace1, int iTrace2, int iCenter, int iSectorU, short configuration,
    double radius, QelCurve* circleSpine, QelGeometry* support1, QelGeometry* support2, int orientation1,
    int orientation2, QelGeometry* contact1, QelGeometry* contact2, int& orientation) {
  Sections{params, sections, d1, d2, iTrace1, iTrace2, iCenter, iSectorU}.Check();
  // Combines a constant radius with a required spine, so there are no laws to check.
  QelCheckNumber(radius, "Radius");
  QelCheckPointer(circleSpine, "Curve pointer");
  CheckSupports({support1, support2}, {contact1, contact2});
  return CreateSweepCircleSurfaceBasic(params, sections, d1, d2, iTrace1, iTrace2, iCenter, iSectorU,
                                       configuration, radius, circleSpine, support1, support2, orientation1,
                                       orientation2, contact1, contact2, orientation);
}

// This one is defined by what it touches, so nothing may be missing.
QelFilletSurface* QelGeoFactoryProtected::CreateTriTangentFilletSurface(
    const QelMathSetOfPointsND* params, const QelMathSetOfPointsND* sections, const QelMathSetOfPointsND* d1,
    const QelMathSetOfPointsND* d2, int iTrace1, int iTrace2, int iCenter, int iSectorU, short configuration,
    QelGeometry* support1, QelGeometry* support2, QelGeometry* support3, int orientation1, int orientation2,
    int orientation3, QelGeometry* contact1, QelGeometry* contact2, QelGeometry* contact3, int& orientation) {
  Sections{params, sections, d1, d2, iTrace1, iTrace2, iCenter, iSectorU}.Check();
  // This one check closes the way out that CheckSupports leaves for input with nothing given: once
  // support1 is present, the other two supports and all three contacts are demanded as well.
  QelCheckPointer(support1, "Surface pointer");
  CheckSupports({support1, support2, support3}, {contact1, contact2, contact3});
  return CreateTriTangentFilletSurfaceBasic(
      params, sections, d1, d2, iTrace1, iTrace2, iCenter, iSectorU, configuration, support1, support2,
      support3, orientation1, orientation2, orientation3, contact1, contact2, contact3, orientation);
}

QelChamferSurface* QelGeoFactoryProtected::CreateChamferSurface(
    const QelMathSetOfPointsND* params, const QelMathSetOfPointsND* sections, const QelMathSetOfPointsND* d1,
    const QelMathSetOfPointsND* d2, int iTrace1, int iTrace2, short planeOnMiddleOfTrack, int toolType,
    double first, double second, QelSurface* surface1, QelSurface* surface2, int orientation1,
    int orientation2, QelGeometry* contact1, QelGeometry* contact2) {
  // Sections is not used because a chamfer has no centre or opening angle to index. As there, the
  // samples are checked before the sets are dereferenced.
  QelCheckSamples(params, sections, d1, d2);
  // Only the two trace points are looked up, each three components wide. With indices 0 and 3 a
  // section needs at least 6 components.
  for (const QelMathSetOfPointsND* const set : {sections, d1, d2}) {
    QelCheckComponent(iTrace1, 3, *set);
    QelCheckComponent(iTrace2, 3, *set);
  }
  QelCheckNumber(first, "First Value");
  QelCheckNumber(second, "Second Value");
  // The surfaces are passed as QelGeometry pointers, so the rule of the fillets holds here too:
  // both surfaces and both contacts, or none of them.
  CheckSupports({surface1, surface2}, {contact1, contact2});
  return CreateChamferSurfaceBasic(params, sections, d1, d2, iTrace1, iTrace2, planeOnMiddleOfTrack, toolType,
                                   first, second, surface1, surface2, orientation1, orientation2, contact1,
                                   contact2);
}
