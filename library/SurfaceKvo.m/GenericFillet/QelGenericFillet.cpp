/*
 * Offers the fillet's public calls and hands each to the implementation that
 * Impl<QelGenericFilletKvo>() finds. No state is kept here and no argument is checked. What is
 * added is a change of form: loose section arguments are packed into one bundle, the two ends in u
 * are turned into a flag or a choice of record, and one call for the spine becomes four questions.
 */
#include "platform/interfaces/QelGenericFillet.h"

#include "library/SurfaceKvo.m/Fillet/QelFilletSections.h"
#include "library/SurfaceKvo.m/GenericFillet/QelGenericFilletKvo.h"
#include "platform/objects/QelParamOn.h"

void QelGenericFillet::GetDefinitionPoints(QelMathSetOfPointsND& params, QelMathSetOfPointsND& sections,
                                           QelMathSetOfPointsND& d1, QelMathSetOfPointsND& d2) const {
  Impl<QelGenericFilletKvo>().GetDefinitionPoints(params, sections, d1, d2);
}

void QelGenericFillet::GetCenterCurvePoints(const QelSurLimits& limits, QelMathSetOfPointsND& points,
                                            double& chordDeviation) const {
  Impl<QelGenericFilletKvo>().GetCenterCurvePoints(limits, points, chordDeviation);
}

// Without a spine the three pointers come back null while n still holds the number of sections, so
// test a pointer and not n. The arrays lie in the fillet's own nodes: read them before the next
// call that changes the sections or the spine.
void QelGenericFillet::GetPointSpine(int& n, const double*& points, const double*& tangents,
                                     const double*& seconds) const {
  const auto& fillet = Impl<QelGenericFilletKvo>();
  n = fillet.GetNumberOfSections();
  points = fillet.GetSpineParams(QelHermiteNodes::Points);
  tangents = fillet.GetSpineParams(QelHermiteNodes::Tangents);
  seconds = fillet.GetSpineParams(QelHermiteNodes::Seconds);
}

void QelGenericFillet::SetPointSpine(const QelMathSetOfPointsND& points, const QelMathSetOfPointsND& tangents,
                                     const QelMathSetOfPointsND& seconds, int component) {
  Impl<QelGenericFilletKvo>().SetPointSpine(points, tangents, seconds, component);
}

// The inner braces are filled by position: first trace, second trace, centre, opening.
// ModifySection packs its arguments in the same order, so a change to the bundle concerns both.
bool QelGenericFillet::InsertSection(int index, double u, const double* value, const double* d1,
                                     const double* d2, int iTrace1, int iTrace2, int iCenter, int iSectorU) {
  return Impl<QelGenericFilletKvo>().InsertSection(index, u,
                                                   {value, d1, d2, {iTrace1, iTrace2, iCenter, iSectorU}});
}

bool QelGenericFillet::ModifySection(int index, double u, const double* value, const double* d1,
                                     const double* d2, int iTrace1, int iTrace2, int iCenter, int iSectorU) {
  return Impl<QelGenericFilletKvo>().ModifySection(index, u,
                                                   {value, d1, d2, {iTrace1, iTrace2, iCenter, iSectorU}});
}

int QelGenericFillet::GetFilletOrientation() const {
  return Impl<QelGenericFilletKvo>().GetFilletOrientation();
}

// The parameter travels together with this surface, so the implementation receives the place and
// what it lies on as one object.
double QelGenericFillet::GetRadius(const QelSurParam& param) const {
  return Impl<QelGenericFilletKvo>().GetRadius(QelParamOn(*this, param));
}

double QelGenericFillet::GetMeanRadius() const { return Impl<QelGenericFilletKvo>().GetMeanRadius(); }

// The low end needs no question, since the definition starts v at 0 on the first trace. The range
// is that of the creation; the maximum limits in v can reach farther once limits have been set
// beyond it.
void QelGenericFillet::GetCreationLimitsV(double& low, double& high) const {
  low = 0;
  high = Impl<QelGenericFilletKvo>().GetCreationExtentV();
}

bool QelGenericFillet::ExtrapolV(double v, bool limitToOneTurn) {
  return Impl<QelGenericFilletKvo>().ExtrapolV(v, limitToOneTurn);
}

// The four sets and four places go into one bundle, while the place of the spine travels apart
// from it. The pointers are passed on unread.
void QelGenericFillet::Extrapol(const QelMathSetOfPointsND* params, const QelMathSetOfPointsND* sections,
                                const QelMathSetOfPointsND* d1, const QelMathSetOfPointsND* d2, int iTrace1,
                                int iTrace2, int iCenter, int iSectorU, int iSpine) {
  Impl<QelGenericFilletKvo>().Extrapol({params, sections, d1, d2, iTrace1, iTrace2, iCenter, iSectorU},
                                       iSpine);
}

bool QelGenericFillet::Unextrapol(const QelSurLimits& limits, int splitOption) {
  return Impl<QelGenericFilletKvo>().Unextrapol(limits, splitOption);
}

bool QelGenericFillet::IsExtrapolatedMinU() const {
  return Impl<QelGenericFilletKvo>().GetMinU().isExtrapolated;
}

bool QelGenericFillet::IsExtrapolatedMaxU() const {
  return Impl<QelGenericFilletKvo>().GetMaxU().isExtrapolated;
}

bool QelGenericFillet::IsExtrapolationReachedMinU() const {
  return Impl<QelGenericFilletKvo>().GetMinU().isExtrapolationReached;
}

bool QelGenericFillet::IsExtrapolationReachedMaxU() const {
  return Impl<QelGenericFilletKvo>().GetMaxU().isExtrapolationReached;
}

// Asks for the range in u kept from the creation, which is stored apart from the knots. The
// maximum limits read the first and last knot instead, so the two can differ.
double QelGenericFillet::GetInitialMinU() const {
  return Impl<QelGenericFilletKvo>().GetCreationLimitsU().GetLow();
}

double QelGenericFillet::GetInitialMaxU() const {
  return Impl<QelGenericFilletKvo>().GetCreationLimitsU().GetHigh();
}

// The first argument chooses the end: false is the low end in u, true the high one.
void QelGenericFillet::SetExtrapolationReachedMinU(bool reached) {
  Impl<QelGenericFilletKvo>().SetExtrapolationReached(false, reached);
}

void QelGenericFillet::SetExtrapolationReachedMaxU(bool reached) {
  Impl<QelGenericFilletKvo>().SetExtrapolationReached(true, reached);
}
