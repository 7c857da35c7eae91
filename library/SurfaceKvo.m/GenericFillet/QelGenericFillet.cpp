#include "platform/interfaces/QelGenericFillet.h"

#include "library/QelGeometricObjectsKvo.m/Factory/QelUnavailable.h"

void QelGenericFillet::GetDefinitionPoints(QelMathSetOfPointsND& params, QelMathSetOfPointsND& sections,
                                           QelMathSetOfPointsND& d1, QelMathSetOfPointsND& d2) const {
  QelUnavailable("QelGenericFillet::GetDefinitionPoints", params, sections, d1, d2);
}

void QelGenericFillet::GetCenterCurvePoints(const QelSurLimits& limits, QelMathSetOfPointsND& points,
                                            double& chordDeviation) const {
  QelUnavailable("QelGenericFillet::GetCenterCurvePoints", limits, points, chordDeviation);
}

void QelGenericFillet::GetPointSpine(int& n, const double*& points, const double*& tangents,
                                     const double*& seconds) const {
  QelUnavailable("QelGenericFillet::GetPointSpine", n, points, tangents, seconds);
}

void QelGenericFillet::SetPointSpine(const QelMathSetOfPointsND& points, const QelMathSetOfPointsND& tangents,
                                     const QelMathSetOfPointsND& seconds, int component) {
  QelUnavailable("QelGenericFillet::SetPointSpine", points, tangents, seconds, component);
}

bool QelGenericFillet::InsertSection(int index, double u, const double* value, const double* d1,
                                     const double* d2, int iTrace1, int iTrace2, int iCenter, int iSectorU) {
  QelUnavailable("QelGenericFillet::InsertSection", index, u, value, d1, d2, iTrace1, iTrace2, iCenter,
                 iSectorU);
}

bool QelGenericFillet::ModifySection(int index, double u, const double* value, const double* d1,
                                     const double* d2, int iTrace1, int iTrace2, int iCenter, int iSectorU) {
  QelUnavailable("QelGenericFillet::ModifySection", index, u, value, d1, d2, iTrace1, iTrace2, iCenter,
                 iSectorU);
}

int QelGenericFillet::GetFilletOrientation() const {
  QelUnavailable("QelGenericFillet::GetFilletOrientation");
}

double QelGenericFillet::GetRadius(const QelSurParam& param) const {
  QelUnavailable("QelGenericFillet::GetRadius", param);
}

double QelGenericFillet::GetMeanRadius() const { QelUnavailable("QelGenericFillet::GetMeanRadius"); }

void QelGenericFillet::GetCreationLimitsV(double& low, double& high) const {
  QelUnavailable("QelGenericFillet::GetCreationLimitsV", low, high);
}

bool QelGenericFillet::ExtrapolV(double v, bool limitToOneTurn) {
  QelUnavailable("QelGenericFillet::ExtrapolV", v, limitToOneTurn);
}

void QelGenericFillet::Extrapol(const QelMathSetOfPointsND* params, const QelMathSetOfPointsND* sections,
                                const QelMathSetOfPointsND* d1, const QelMathSetOfPointsND* d2, int iTrace1,
                                int iTrace2, int iCenter, int iSectorU, int iSpine) {
  QelUnavailable("QelGenericFillet::Extrapol", params, sections, d1, d2, iTrace1, iTrace2, iCenter, iSectorU,
                 iSpine);
}

bool QelGenericFillet::Unextrapol(const QelSurLimits& limits, int splitOption) {
  QelUnavailable("QelGenericFillet::Unextrapol", limits, splitOption);
}

bool QelGenericFillet::IsExtrapolatedMinU() const { QelUnavailable("QelGenericFillet::IsExtrapolatedMinU"); }

bool QelGenericFillet::IsExtrapolatedMaxU() const { QelUnavailable("QelGenericFillet::IsExtrapolatedMaxU"); }

bool QelGenericFillet::IsExtrapolationReachedMinU() const {
  QelUnavailable("QelGenericFillet::IsExtrapolationReachedMinU");
}

bool QelGenericFillet::IsExtrapolationReachedMaxU() const {
  QelUnavailable("QelGenericFillet::IsExtrapolationReachedMaxU");
}

double QelGenericFillet::GetInitialMinU() const { QelUnavailable("QelGenericFillet::GetInitialMinU"); }

double QelGenericFillet::GetInitialMaxU() const { QelUnavailable("QelGenericFillet::GetInitialMaxU"); }

void QelGenericFillet::SetExtrapolationReachedMinU(bool reached) {
  QelUnavailable("QelGenericFillet::SetExtrapolationReachedMinU", reached);
}

void QelGenericFillet::SetExtrapolationReachedMaxU(bool reached) {
  QelUnavailable("QelGenericFillet::SetExtrapolationReachedMaxU", reached);
}
