#pragma once

#include <array>
#include <memory>

#include "library/CurveKvo.m/Curves/QelMonoArcCurveKvo.h"
#include "platform/interfaces/QelHelix.h"
#include "platform/mathematics/QelMathLine.h"
#include "platform/objects/QelKvoClass.h"

class QelLaw;
class QelMathFunctionX;

// A curve that winds about an axis W:
//   C(t) = Center + RatioU * R(t) * cos A(t) * U + RatioV * R(t) * sin A(t) * V + RatioZ * Z(t) * W,
//   A(t) = Orientation * Theta(t) + Theta0,   V = W x U.
//
// It has one of two forms:
// - constant pitch: radius R, height Z and angle Theta = t * Unit / R(0) are linear. The starting point, to
//   which U points from the axis, lies at t = 0. The unit of a new helix is 1: the parameter is the arc
//   length on the circle through that point. Defined anew, it keeps the angle of every parameter. The
//   directions are unit vectors, the ratios 1 and Theta0 is 0.
// - driven by three laws, which belong to the factory. The helix subscribes to them and keeps their
//   functions; a changed law changes the helix.
class QEL_EXPORT QelHelixKvo final : public QelKvoClass<QelHelixKvo, QelMonoArcCurveKvo, QelHelix> {
 public:
  static constexpr QelKvoClassInfo kInfo{"QelHelixKvo", 105};
  explicit QelHelixKvo(QelKvoContainer* container = nullptr);
  ~QelHelixKvo() override;

  // --- Set-up. A refused change leaves the helix as it was.
  // Constant pitch, between two angles.
  void Set(const QelMathLine& axis, const QelMathPoint& startingPoint, double startAngle, double endAngle,
           double pitch, int orientation, double radiusEvolution);
  // Driven by laws. The directions keep their lengths. The limits stay, unless they reach beyond what the
  // laws' domains have in common: then they become that.
  void Set(const QelMathPoint& center, const QelMathVector& unitZ, const QelMathVector& unitU, double ratioU,
           double ratioV, double ratioZ, QelLaw* radiusLaw, QelLaw* zLaw, QelLaw* thetaLaw, double theta0,
           int orientation);
  void SetTrigonometricOrientation(int orientation);
  // With constant pitch the starting point turns about the axis, and the offset stays 0.
  void SetTheta0(double theta0);

  QelMathLine GetAxis() const { return {_center, _w}; }
  // These three are 0 on a helix with laws.
  QelMathPoint GetStartingPoint() const { return IsDrivenByLaws() ? QelMathPoint() : _startingPoint; }
  double GetPitch() const { return IsDrivenByLaws() ? 0.0 : _pitch; }
  double GetRadiusEvolution() const { return IsDrivenByLaws() ? 0.0 : _radiusEvolution; }
  int GetTrigonometricOrientation() const { return _orientation; }
  double GetTheta0() const { return _theta0; }
  // Null with constant pitch.
  QelLaw* GetRadiusLaw() const { return _laws[kRadius]; }
  QelLaw* GetZLaw() const { return _laws[kHeight]; }
  QelLaw* GetThetaLaw() const { return _laws[kAngle]; }
  void GetSessionType(QelUnicodeString& type) const override;
  void ListLinks(const QelKvoLinkList& list) const override;

  // --- Limits and parameters
  // Of its limits it shows what the laws' domains still have in common.
  using QelCurveKvo::GetLimits;
  void GetLimits(QelCrvLimits& limits) const override;
  // With constant pitch the infinite length of the model in both directions, and the limits where they reach
  // farther; else what the laws' domains have in common.
  using QelCurveKvo::GetMaxLimits;
  void GetMaxLimits(QelCrvLimits& limits) const override;
  bool IsClosed() const override { return false; }
  // Theta and Z, without orientation, offset, ratio and centre.
  double GetAngleAt(double t) const;
  double GetHeightAt(double t) const;
  double GetStartAngle() const { return GetAngleAt(GetLimits().GetLow().GetParam()); }
  double GetEndAngle() const { return GetAngleAt(GetLimits().GetHigh().GetParam()); }
  // The one parameter with that angle; within the limits, when the angle doesn't grow evenly.
  void GetParameterFromAngle(double angle, QelCrvParam& param) const;
  // Only where the height grows evenly.
  void GetParameterFromZ(double z, QelCrvParam& param) const;

  // --- Evaluation
  void EvalOrders(const QelCrvParam& param, int order, QelMathVector* out) const override;
  QelCurveEquation GetArcEquation(int arc) const override;

  // --- Boxes
  void ComputeArcBox(int arc, double low, double high, QelMathBox& box) const override;
  // A cylindrical spring of several turns gets a box along its axis.
  int GetAdvancedBox(const QelCrvLimits& limits, QelMathAdvancedBox& box) const override;

  // --- Copies and motions
  QelIKvoObject* Clone(QelCloneManager& manager) const override;
  void Move3D(QelTransfoManager& manager) override;
  // After a motion that is no similitude the copy is a procedural curve. In place such a motion is refused.
  QelGeometry* CloneAndMove3D(QelTransfoManager& manager) const override;
  bool IsConfused_Protected(const QelMathTransformation& transformation, const QelCurve* other,
                            QelMathTransformation1D* map) const override;
  void IsModified() override;
  void DropCaches() override;
  void PropagateQuery(QelIKvoUnknown* from, const QelCrvLimits& limits, QelKvoQueryManager& manager) override;

  // --- Dump
  void Dump(QelKvoOutput& output) const override;

  // --- Record
  int _IsStreamable(int version, unsigned char& exact) const override;
  void Exchange(QelKvoStreamImpl& record) override;

 protected:
  void CopyDefinition(const QelCurveKvo& source, QelCloneManager& manager) override;
  bool CompareDefinition(const QelCurveKvo& other, QelCompareContext& context,
                         QelCompareResult& result) const override;

 private:
  enum Quantity { kRadius, kHeight, kAngle, kCount };  // what a law or a function gives
  using Laws = std::array<QelLaw*, kCount>;
  using Functions = std::array<std::unique_ptr<const QelMathFunctionX>, kCount>;
  struct LawFunctions {
    Functions functions;
    double start = 0.0, end = 0.0;  // what the laws' domains have in common
  };

  bool IsDrivenByLaws() const { return _laws[kRadius] != nullptr; }
  // Subscribes to the laws in place of the present ones: to all of them, or to none. Gives a scale option to
  // laws that have none.
  void HoldLaws(const Laws& laws);
  // Makes what follows from the definition.
  void Prepare();
  void PrepareConstantPitch();
  void PrepareConstantPitch(Functions made);
  static Functions MakeFunctions(const QelMathLine& axis, const QelMathPoint& startingPoint, double pitch,
                                 double radiusEvolution, double unit);
  void PrepareLaws(LawFunctions made);
  // None when a law is missing.
  static LawFunctions MakeFunctions(const Laws& laws);
  // Refuses laws that leave the helix no parameters.
  void CheckDomain(const LawFunctions& made) const;

  // The parameters of one turn, when radius, height and angle grow evenly; else infinite.
  double GetTurnLength() const;
  std::unique_ptr<QelMathFunctionX> MakeCoordinate(int k) const;
  // The parameter of a point on a helix of constant pitch.
  double FindParam(const QelMathPoint& point) const;

  void MoveConstantPitch(const QelMathTransformation& motion, double ratio);
  void MoveFrame(const QelMathTransformation& motion, double ratio);
  // Lets the laws of a scaled copy run over scaled parameters. False when they keep theirs.
  bool StretchLaws(QelTransfoManager& manager, double ratio);

  int _orientation = 1;  // of the angle about the axis: 1 or -1

  // Constant pitch
  QelMathPoint _axisOrigin, _startingPoint{1, 0, 0};
  double _pitch = 1.0, _radiusEvolution = 0.0;  // in one turn
  double _unit = 1.0;

  // Given with laws, else made from the above
  QelMathPoint _center;
  QelMathVector _u{1, 0, 0}, _w{0, 0, 1};
  double _ratioU = 1.0, _ratioV = 1.0, _ratioZ = 1.0, _theta0 = 0.0;
  Laws _laws{};

  // Made from the others, for the evaluation
  QelMathVector _v;
  double _radius = 1.0;  // at t = 0, with constant pitch
  Functions _functions;
  // While it tells of its own change, or changes its laws, it makes the functions itself.
  struct Telling {
    explicit Telling(bool& isTelling) : flag(isTelling) { flag = true; }
    ~Telling() { flag = false; }
    Telling(const Telling&) = delete;
    Telling& operator=(const Telling&) = delete;
    bool& flag;
  };
  bool _isTelling = false;
  double _domainStart = 0.0, _domainEnd = 0.0;  // of the laws
};
