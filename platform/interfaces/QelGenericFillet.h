#pragma once

#include "platform/interfaces/QelSurface.h"

class QelMathSetOfPointsND;
class QelSurLimits;
class QelSurParam;

// The surface that a circular arc sweeps along a spine, given by sections with first and second derivatives.
// A section is ten numbers: the arc's two ends (traces 1 and 2), its centre and its opening angle.
//
// u is the parameter of the sections. v runs over the arc from trace 1 (v = 0) to trace 2.
class QEL_EXPORT QelGenericFillet : public QelInterface<QelGenericFillet, QelSurface> {
 public:
  static constexpr const char* kName = "QelGenericFillet";
  static constexpr QelGeometricType TypeCode = 0x60f0004;
  using QelInterface::QelInterface;

  // Fills the four sets: parameters (dimension 1), then sections and their derivatives (dimension 10).
  void GetDefinitionPoints(QelMathSetOfPointsND& params, QelMathSetOfPointsND& sections,
                           QelMathSetOfPointsND& d1, QelMathSetOfPointsND& d2) const;
  // The centres of the sections that the limits reach; the curve between them leaves their chords by at most
  // the deviation.
  void GetCenterCurvePoints(const QelSurLimits& limits, QelMathSetOfPointsND& points,
                            double& chordDeviation) const;
  // The parameter on the spine of each section, with its derivatives. Null without a spine, else borrowed.
  void GetPointSpine(int& n, const double*& points, const double*& tangents, const double*& seconds) const;
  void SetPointSpine(const QelMathSetOfPointsND& points, const QelMathSetOfPointsND& tangents,
                     const QelMathSetOfPointsND& seconds, int component);

  // The four component numbers tell where trace 1, trace 2, centre and opening angle begin in the arrays. The
  // new section gets this index, counted from 0.
  bool InsertSection(int index, double u, const double* value, const double* d1, const double* d2,
                     int iTrace1, int iTrace2, int iCenter, int iSectorU);
  // The index counts from 1.
  bool ModifySection(int index, double u, const double* value, const double* d1, const double* d2,
                     int iTrace1, int iTrace2, int iCenter, int iSectorU);
  int GetFilletOrientation() const;
  double GetRadius(const QelSurParam& param) const;
  // That of the sections at creation. Offsets and scaled fillets keep it, unless a copy is asked to let its
  // parameters grow.
  double GetMeanRadius() const;

  void GetCreationLimitsV(double& low, double& high) const;
  // Widens the arcs up to v. False when they could not reach it.
  bool ExtrapolV(double v, bool limitToOneTurn);
  // Adds sections before the first or after the last one.
  void Extrapol(const QelMathSetOfPointsND* params, const QelMathSetOfPointsND* sections,
                const QelMathSetOfPointsND* d1, const QelMathSetOfPointsND* d2, int iTrace1, int iTrace2,
                int iCenter, int iSectorU, int iSpine);
  // Drops the sections that the limits do not need. The split option must be 0, else nothing is done.
  bool Unextrapol(const QelSurLimits& limits, int splitOption);
  bool IsExtrapolatedMinU() const;
  bool IsExtrapolatedMaxU() const;
  bool IsExtrapolationReachedMinU() const;
  bool IsExtrapolationReachedMaxU() const;
  double GetInitialMinU() const;
  double GetInitialMaxU() const;
  void SetExtrapolationReachedMinU(bool reached);
  void SetExtrapolationReachedMaxU(bool reached);
};

inline constexpr QelIID IID_QelGenericFillet = QelIIDFromName(QelGenericFillet::kName);
