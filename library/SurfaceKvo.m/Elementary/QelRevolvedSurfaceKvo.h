#pragma once

#include "library/SurfaceKvo.m/Surfaces/QelElementarySurfaceKvo.h"
#include "platform/mathematics/QelMathOBBBase.h"
#include "platform/mathematics/QelParamTurn.h"

class QelGeoFactoryProtected;
class QelMathAxis;
class QelMathPlane;
class QelScaledParams;

// Base of cylinder, cone, sphere and torus: a profile that turns around an axis,
//   S(u, v) = Origin + r(v) * E(a) + h(v) * Z,    E(a) = cos a * X + sin a * Y,
// where a is the angle of u (see QelParamTurn), r the distance of the profile from the axis Z, and h its
// height along it. The profile is a line for cylinder and cone, an arc for sphere and torus. r is below 0
// where an arc has crossed the axis: on the inner part of a torus.
//
// X, Y and Z are orthogonal unit vectors. A mirror turns a right-handed frame into a left-handed one, unless
// the class turns Z around and runs through its profile the other way instead.
//
// A concrete class owns the numbers of its profile and defines
//   EvalProfile, GetProfileExtent, FindFoot, GetProfileRange, MapProfile, ScaleProfile and GetMappingV,
// its equations, OffsetProfile, Dump and record, and for its own members CopyDefinition and
// CompareDefinition, which call those of this base. One whose profile is no line defines IsLinear and
// IsCircular, and GetMathCurve and MakeIsoParametricCurve for constant u, and passes those of constant v on.
// One whose record holds other numbers than its parameters defines GetRecordedU and GetRecordedV. One that
// runs along its profile at a changing speed |(r', h')|, as a parabola would, defines EvalOffsetRow: the one
// here needs a constant speed. Everything else follows from the profile.
//
// The interface QelElementarySurface is for these classes alone: it asks for their axis.
//
// Not to be confused with QelRevolutionSurfaceKvo, which turns a curve of any kind.
class QEL_EXPORT QelRevolvedSurfaceKvo : public QelElementarySurfaceKvo {
 public:
  using QelElementarySurfaceKvo::QelElementarySurfaceKvo;

  // --- Set-up
  QelMathAxis GetAxis() const;
  const QelMathPoint& GetOrigin() const { return _frame.origin; }
  void SetOrigin(const QelMathPoint& origin);
  const QelParamTurn& GetTurn() const { return _turn; }
  double GetStartAngle() const;
  double GetEndAngle() const;

  // --- Limits and parameters. In u the greatest limits are one turn. Limits in v can be longer than what the
  // model has room for: they are kept, and read as far as it reaches.
  using QelSurfaceKvo::GetLimits;
  using QelSurfaceKvo::GetMaxLimits;
  void GetLimits(QelSurLimits& limits) const override;
  void GetMaxLimits(QelSurLimits& limits) const override;
  void SetLimits(const QelSurLimits& limits) override;
  bool IsPeriodicU() const override { return true; }
  void GetMappingU(QelMathTransformation1D& map) const override;
  // The place nearest to the point. One on the axis is as near to a whole circle: singular, with the middle
  // u. A point beyond the limits gets their border up to the length resolution, on cylinders up to rounding.
  QelSolutionDiagnostic GetParam(const QelMathPoint& point, QelSurParam& param) const override;
  QelSolutionDiagnostic GetParam(const QelMathPoint& point, QelSurParam& param,
                                 const QelSurLimits& limits) const override;

  // --- Evaluation
  void EvalOrders(const QelSurParam& param, int order, QelMathVector* out) const override;
  void EvalRow(const QelParamData& u, std::span<const QelParamData> v, int order,
               QelMathVector* out) const override;
  bool EvalOffsetRow(const QelParamData& u, std::span<const QelParamData> v, double distance, int order,
                     QelMathVector* out) const override;
  // That of Su x Sv, also at poles and at an apex.
  void ComputeNormal(const QelSurParam& param, const QelMathVector& Su, const QelMathVector& Sv,
                     QelMathDirection& normal) const override;

  // --- Iso-parametric curves: circles of constant v, and by default lines of constant u.
  QelIsoParameter IsLinear() const override;
  QelIsoParameter IsCircular() const override;
  // No circle of constant v where it has shrunk to a point.
  bool HasMathCurve(QelIsoParameter iso, const QelSurParam& param) const override;
  QelMathCurve* GetMathCurve(QelIsoParameter iso, const QelSurParam& param) const override;
  QelCurve* MakeIsoParametricCurve(QelIsoParameter iso, const QelSurParam& param,
                                   QelGeoFactory* factory) const override;

  // --- Boxes, exact up to rounding. A cloud has a box for each sector, by default of at most 30 degrees.
  void GetBoundingBox(QelMathBox& box) const override;
  void GetBox(const QelSurLimits& limits, QelMathBox& box) const override;
  void ComputeTrimmedBox(int i, int j, const QelMathInterval& u, const QelMathInterval& v,
                         QelMathBox& box) const override;
  int GetAdvancedBox(const QelSurLimits& limits, QelMathAdvancedBox& box) const override;

  // --- Motions
  bool IsInvariant(const QelMathTransformation& transformation, QelMathTransformation2D* map) const override;
  QelSurface* CreateOffset(QelGeoFactory* factory, double offset, const QelSurLimits& limits,
                           QelMathTransformation2D*& map) const final;

 protected:
  struct Frame {
    QelMathPoint origin;
    QelMathVector x{1, 0, 0}, y{0, 1, 0}, z{0, 0, 1};

    bool IsLeftHanded() const { return (x ^ y) * z < 0; }
    QelMathVector GetRadial(double angle) const;  // E
  };

  // --- The profile
  // r and h with their derivatives up to the order, 0 to 4. For more than the first ones there are five
  // places.
  virtual void EvalProfile(double v, int order, double* radius, double* height) const = 0;
  // One of them, where the profile is a line.
  static void EvalLine(double value, double slope, int order, double* out) {
    out[0] = value;
    if (order > 0) out[1] = slope;
    if (order > 1) out[2] = out[3] = out[4] = 0;
  }
  // The range of a * r + c * h over a range of v.
  virtual QelMathInterval GetProfileExtent(const QelMathInterval& v, double a, double c) const = 0;
  // The place of the profile nearest to a point at this distance (0 and more) from the axis, and this height.
  // Opposite: on the other side of the axis, where r is below 0. An arc, whose angles repeat, answers the v
  // nearest to the given one. Where the profile has no such place, v is -QelMathInfinite.
  struct Foot {
    double v;
    bool isOpposite = false;
  };
  virtual Foot FindFoot(double radius, double height, double nearV) const = 0;
  virtual QelMathInterval GetProfileRange() const = 0;  // the greatest limits in v
  // Whether the profile is that of another surface of the class after it was scaled by the ratio, turned
  // upside down when the sense is -1, and shifted along the axis:
  //   r'(v') = ratio * r(v),    h'(v') = sense * ratio * h(v) + shift,    v' = factor * v + offset.
  virtual bool MapProfile(const QelRevolvedSurfaceKvo& other, double ratio, double sense, double shift,
                          double& factor, double& offset) const = 0;
  // The surface whose profile lies at a distance along h' * E - r' * Z, over limits that lie on this one. The
  // map is null, and stays so when parameters do.
  virtual QelSurface* OffsetProfile(QelGeoFactoryProtected& target, double distance,
                                    const QelSurLimits& limits, QelMathTransformation2D*& map) const = 0;
  // Scales the profile's lengths, and sets the turn for the new size and the new parameters: by default these
  // are angles times a constant.
  virtual void ScaleProfile(const QelScaledParams& params);
  // The greatest angle of one box in a cloud.
  virtual double GetCloudAngle() const { return QelPI / 6; }
  // True when a mirror turns Z around and changes the sign of v, so that the frame stays right- or
  // left-handed.
  virtual bool KeepsHand() const { return false; }
  // True on the inner part of a torus, where r is below 0.
  virtual bool IsInside() const { return false; }
  // False when the points of the axis have no circle of the surface shrunk onto them, so that any u will do.
  virtual bool IsSingularOnAxis() const { return true; }

  // --- For set-ups and records
  const Frame& GetFrame() const { return _frame; }
  // The third direction stays, the first one is made orthogonal to it. For an axis that passed QelCheckAxis.
  static Frame MakeFrame(const QelMathAxis& axis);
  // Refuses a range whose start isn't below its end, and names them.
  static void CheckOrder(const char* startName, double start, const char* endName, double end);
  void SetFrame(const Frame& frame) { _frame = frame; }
  void SetTurn(const QelParamTurn& turn) { _turn = turn; }
  // What a parameter becomes when it is saved and loaded, in a record that holds an angle or a length in its
  // place. Limits are always stored in that form, so that a loaded surface has the very same ones.
  virtual double GetRecordedU(double u) const { return u; }
  virtual double GetRecordedV(double v) const { return v; }
  void StoreRecordedLimits(double startU, double startV, double endU, double endV);
  // Refuses a record whose range in u is reversed, or longer than a turn by more than rounding.
  void CheckRecordedRange(const QelParamTurn& turn, double startU, double endU, const char* field) const;

  // The part between two angles of a circle that can grow to the greatest ones.
  static QelCurve* MakeArc(QelGeoFactory& factory, double radius, const QelMathPlane& plane,
                           const QelMathInterval& greatest, const QelMathInterval& angles);

  // --- Copies, motions and comparison
  void CopyDefinition(const QelSurfaceKvo& source, QelCloneManager& manager) override;
  void MoveDefinition(const QelMathTransformation& motion, QelTransfoManager& manager) override;
  // Similitudes that take axis to axis, and the profile to that of the other surface.
  bool IsMovedOnto(const QelMathTransformation& motion, const QelSurfaceKvo& other,
                   QelMathTransformation2D* map) const override;
  bool CompareDefinition(const QelSurfaceKvo& other, QelCompareContext& context,
                         QelCompareResult& result) const override;

 private:
  // Directions at an angle around the axis: E, and its derivative by the angle.
  struct Place {
    QelMathVector radial, tangent;
  };
  Place FindPlace(double u) const;
  void Turn(const double* r, const double* h, const Place& place, int order, QelMathVector* out) const;
  // 1 when the normal is h' * E - r' * Z, which points away from the axis where h grows; else -1.
  double GetSense() const { return _frame.IsLeftHanded() != IsInside() ? -1 : 1; }
  // The range along a direction, seen from the origin of the frame.
  QelMathInterval GetExtent(const QelMathVector& direction, const QelMathInterval& angles,
                            const QelMathInterval& v) const;
  QelMathOBBBase MakeOrientedBox(const QelMathVector& first, const QelMathVector& second,
                                 const QelMathInterval& angles, const QelMathInterval& v) const;
  QelMathOBBBase FindOrientedBox(const QelMathInterval& angles, const QelMathInterval& v) const;

  Frame _frame;
  QelParamTurn _turn;
};
