#pragma once

#include "library/SurfaceKvo.m/Extruded/QelExtrudedSurfaceKvo.h"
#include "platform/interfaces/QelRevolutionSurface.h"
#include "platform/mathematics/QelMathAxis.h"
#include "platform/mathematics/QelParamTurn.h"
#include "platform/objects/QelKvoClass.h"

// The surface that a profile C sweeps while it turns around the axis Z:
//   S(u, v) = O + R(a) * (C(w(u)) - O),
// where R turns X towards Y by the angle a of v (see QelParamTurn). The length that belongs to the turn is
// the profile's medium distance from the axis, so that at first v is the length of an arc there.
//
// X, Y and Z are orthogonal unit vectors, and Z = X x Y. The greatest limits in v are one turn around a
// middle, which is stored.
//
// Not to be confused with QelRevolvedSurfaceKvo, the base of cylinder, cone, sphere and torus.
class QEL_EXPORT QelRevolutionSurfaceKvo final
    : public QelKvoClass<QelRevolutionSurfaceKvo, QelExtrudedSurfaceKvo, QelRevolutionSurface> {
 public:
  static constexpr QelKvoClassInfo kInfo{"QelRevolutionSurfaceKvo", 211};
  using QelKvoClass::QelKvoClass;

  // --- Set-up. Angles in radians. A profile on the axis is refused.
  void Set(QelCurve* profile, const QelCrvLimits& limits, const QelMathAxis& axis, double startAngle,
           double endAngle);
  // Another profile, over its current limits. The angles stay.
  void SetProfile(QelCurve* profile);
  QelMathAxis GetAxis() const;
  // An axis that the profile crosses is refused.
  void SetAxis(const QelMathAxis& axis);
  double GetStartAngle() const;
  double GetEndAngle() const;
  // When the surface leaves its greatest turn, this is placed around it anew.
  void SetStartAngle(double angle);
  void SetEndAngle(double angle);
  // The middle of the greatest turn, which has to hold the surface.
  void SetMeanAngle(double angle);
  // Stretches v, and leaves the points where they are.
  void ScaleVParameter(double factor);

  // --- Limits and parameters
  bool IsPeriodicV() const override { return true; }
  void GetMappingV(QelMathTransformation1D& map) const override;

  bool CanNormalBeReversed() const override { return true; }

  // --- Iso-parametric curves: circles of constant u.
  QelIsoParameter IsCircular() const override;
  bool HasMathCurve(QelIsoParameter iso, const QelSurParam& param) const override;
  QelMathCurve* GetMathCurve(QelIsoParameter iso, const QelSurParam& param) const override;
  QelCurve* MakeIsoParametricCurve(QelIsoParameter iso, const QelSurParam& param,
                                   QelGeoFactory* factory) const override;

  // --- Boxes. A cloud has a box for each arc of the profile and each sector of at most 30 degrees.
  bool IsAdvancedBoundingBoxTypeAvailable(QelMathAdvancedBoxTypeEnum type) const override;
  int GetAdvancedBox(const QelSurLimits& limits, QelMathAdvancedBox& box) const override;

  // --- Motions
  // Turns around the axis.
  bool IsInvariant(const QelMathTransformation& transformation, QelMathTransformation2D* map) const override;
  // Swept by an offset of the profile, where this has a normal everywhere.
  QelSurface* CreateOffset(QelGeoFactory* factory, double offset, const QelSurLimits& limits,
                           QelMathTransformation2D*& map) const override;

  // Also fits the rule of an offset profile to what the curve below it has become.
  void DropCaches() override;

  // --- Links and dump
  void ListLinks(const QelKvoLinkList& list) const override;
  void Dump(QelKvoOutput& output) const override;

  // --- Record
  int _IsStreamable(int version, unsigned char& exact) const override;
  void Exchange(QelKvoStreamImpl& record) override;

 protected:
  QelMathInterval GetRangeV() const override;
  QelMathTransformation GetMotion(double v) const override;
  void Sweep(const QelMathVector* profile, double v, int order, QelMathVector* out) const override;
  std::unique_ptr<QelMathCompositeXY> CreateCoordinate(
      int k, const QelMathFunctionX* const (&profile)[3]) const override;

  void CopyDefinition(const QelSurfaceKvo& source, QelCloneManager& manager) override;
  void MoveDefinition(const QelMathTransformation& motion, QelTransfoManager& manager) override;
  bool CompareDefinition(const QelSurfaceKvo& other, QelCompareContext& context,
                         QelCompareResult& result) const override;

 private:
  struct Frame {
    QelMathPoint origin;
    QelMathVector x{1, 0, 0}, y{0, 1, 0}, z{0, 0, 1};

    // From the third direction to the point, at a right angle.
    QelMathVector GetArm(const QelMathPoint& point) const {
      const QelMathVector arm = point - origin;
      return arm - (arm * z) * z;
    }
  };
  // Keeps the line of the third direction, and the sense from the first to the second one.
  static Frame MakeFrame(const QelMathAxis& axis);
  // Over the curve's current limits.
  static double ComputeMediumRadius(const QelCurve& profile, const Frame& frame);
  static double CheckMediumRadius(const QelCurve& profile, const Frame& frame);
  bool IsLongerThanTurn(double start, double end) const;
  bool IsOnTurn(double start, double end) const;  // the greatest one
  void StoreLimitsV(double start, double end);

  // How a profile lies to the axis: in a plane with it, whose normal this is; all over the place, and the
  // normal is zero; or so that no offset of it will do.
  struct Position {
    QelMathVector normal;
    bool hasOffset = true;
    bool crossesAxis = false;  // in a plane
  };
  // Of the whole profile: an offset can be widened later. The part in use tells the side.
  Position FindPosition(const QelCurve& profile, const QelCrvLimits& part) const;
  // The rule for an offset profile follows from that, and can become another one with the curve below.
  void FitOffsetProfile();
  // A reflection leaves the axis of a rule left-handed: its first and second direction tell the sense.
  bool IsSameAxis(const QelMathAxis& axis, bool& isLeftHanded) const;

  Frame _frame;
  QelParamTurn _turn;
  double _middle = 0.0;  // of the greatest limits in v
};
