#pragma once

#include "library/Shared.m/Creation/QelFactoryTools.h"
#include "library/SurfaceKvo.m/Surfaces/QelSurfaceKvo.h"
#include "library/SurfaceKvo.m/Surfaces/QelSurfaceKvoParamReference.h"
#include "platform/interfaces/QelProcCurve.h"
#include "platform/mathematics/QelMathInterval.h"
#include "platform/mathematics/QelMathTransformation1D.h"
#include "platform/objects/QelCrvLimits.h"
#include "platform/objects/QelGeoFactoryProtected.h"
#include "platform/objects/QelHeldLink.h"

class QelCurveBaseKvo;
class QelMathCompositeXY;
class QelProcCurveDef;
class QelProcOffsetProfileDef;

// Base of the surfaces that a curve, the profile C, sweeps while it moves: it turns around an axis, or slides
// along a direction.
//   S(u, v) = M(v) * C(w),    w = a * u + b
//
// u runs along the profile and has its arcs; v tells the motion M, and has one arc. The map from u to w is
// the identity, unless a copy or a motion gave the profile other parameters: then u keeps its values. Only a
// profile without knots can have such a map, because the surface's knots in u are the profile's.
//
// A concrete class defines
//   GetRangeV, GetMotion, GetMappingV, Sweep and CreateCoordinate for its motion, ListLinks with the profile,
//   and its own part of set-ups, copies, motions, comparison, dump and record, which call those of this base.
class QEL_EXPORT QelExtrudedSurfaceKvo : public QelSurfaceKvo {
 public:
  using QelSurfaceKvo::QelSurfaceKvo;

  // --- Set-up
  QelCurve* GetProfileCurve() const { return _profile.Get(); }
  // From u to the profile's parameter.
  const QelMathTransformation1D& GetMapToProfile() const { return _toProfile; }
  // The part of the profile that belongs to limits of the surface, in order.
  void GetProfileLimits(const QelSurLimits& limits, QelCrvLimits& ofProfile) const;
  // The current limits in u, as they are, under the profile's reference.
  void GetULimits(QelCrvLimits& limits) const;

  // --- Limits and parameters
  using QelSurfaceKvo::GetLimits;
  using QelSurfaceKvo::GetMaxLimits;
  // Those that were set, as far as the profile and the model still reach.
  void GetLimits(QelSurLimits& limits) const override;
  void GetMaxLimits(QelSurLimits& limits) const override;
  const QelKnotVector* GetKnotVectorU() const override;
  const QelSurParamReference* GetParamReference() const override { return &_paramReference; }
  // Across u the borders of the profile, which can be a curve over patches of another surface.
  void AddBorderLines(std::vector<QelBorderLines>& lines) const override;
  void GetArcIndexing(int& offsetU, int& nbArcsU, int& offsetV, int& nbArcsV) const override;
  bool IsPeriodicU() const override;
  void GetMappingU(QelMathTransformation1D& map) const override { map = _toProfile; }
  bool QelKvoPeriodicityManager_GetInfo(unsigned char direction, QelKvoPeriodicityInfo& info) const override;
  unsigned QueryLimitsManagement(QelSurLimits*) const override { return QelLimitsFollow; }

  // --- Evaluation
  void EvalOrders(const QelSurParam& param, int order, QelMathVector* out) const final;
  void EvalRow(const QelParamData& u, std::span<const QelParamData> v, int order,
               QelMathVector* out) const final;
  // The functions refer to the profile's, which is locked as often as this surface is.
  QelSurfaceEquation CreateLocalEquation(int i, int j) const final;
  void Lock(const void* owner) override;
  void Unlock(const void* owner) override;
  // The normal doesn't vanish, except at the ends of arcs: there a profile may touch the axis, or run along
  // the direction. Otherwise input error QelErrorNotRegular. It is looked for at the start in v.
  void CheckRegularity() const;

  // --- Iso-parametric curves
  // Of constant v: the profile, moved.
  QelCurve* MakeIsoParametricCurve(QelIsoParameter iso, const QelSurParam& param,
                                   QelGeoFactory* factory) const override;

  // --- Copies and motions. The profile goes along.
  bool CopyFrom(const QelKvoObject& source, QelCloneManager& manager) override;
  QelKvoAttrReframeDesignLimits* ReframeDesignLimits(const double& oldInfinite,
                                                     const QelCloneManager* manager) override;
  void Clear() override;

  // --- Links and queries
  void PropagateQuery(QelIKvoUnknown* from, const QelSurLimits& limits, QelKvoQueryManager& manager) override;

  void CheckLoaded() const override {
    if (!_profile.Get()) RefuseRecord();
  }
  int IsIndexOffsetSensitive(QelListPtrQelIKvoObject& sensitive) override;
  void UpdateAfterCleanNegativeOffsets(QelIKvoObject* support, short offset, short second) override;

 protected:
  // --- The motion
  virtual QelMathInterval GetRangeV() const = 0;  // the greatest limits
  virtual QelMathTransformation GetMotion(double v) const = 0;
  // A v that was copied from a model of another infinite length.
  virtual void ReframeV(double&, double&, double) const {}
  // Derivatives of the surface, as EvalOrders writes them, from those of the profile by u.
  virtual void Sweep(const QelMathVector* profile, double v, int order, QelMathVector* out) const = 0;
  // One coordinate over an arc of the profile, whose coordinates are given as functions of u's local value.
  virtual std::unique_ptr<QelMathCompositeXY> CreateCoordinate(
      int k, const QelMathFunctionX* const (&profile)[3]) const = 0;

  // --- For set-ups
  // A curve and the part of it that is wanted: its current limits, when they are empty.
  struct Profile {
    QelCurve* curve;
    double start, end;
  };
  Profile CheckProfile(QelCurve* given, const QelCrvLimits& limits) const;
  // Replaces profile and limits; when that fails, nothing has changed.
  void HoldProfile(const Profile& profile, double startV, double endV);
  // The same sweep of another profile, which has the parameters of the source's.
  void SetLike(const QelExtrudedSurfaceKvo& source, QelCurve* profile, const QelSurLimits& limits);
  // What records hold of this base; each class has an order of its own for it.
  struct Definition {
    QelCurve* profile;
    QelParamData startU, endU;  // on arcs of the profile
    double startV, endV;
    double scale, shift;  // from u to the profile's parameter
  };
  Definition GetDefinition() const;
  // Without a question to the profile, unless it can have lost arcs.
  Definition GetStoredDefinition() const;
  int GetIndexOffset() const;  // the profile's
  // Refuses the record when the profile doesn't have what it tells.
  void SetDefinition(const Definition& definition);

  // --- For offsets. The profile is there.
  bool IsProfileReversed() const;  // it runs against u
  // The profile's own definition when it's a computed curve of that kind; else null.
  const QelProcCurveDef* FindDefinition(int type) const;
  // The profile is an offset of another curve: the distance from that after one more offset of the surface
  // over this part.
  double AddToOffset(const QelProcOffsetProfileDef& former, const QelCrvLimits& part, double offset) const;
  // The surface that sweeps a computed curve as this one sweeps its profile. complete(surface, curve) gives
  // it the motion. When anything throws, nothing is left.
  template <class Surface, class Complete>
  QelSurface* CreateSweep(QelGeoFactory* factory, QelProcCurveDef* definition, const QelSurLimits& limits,
                          const Complete& complete) const {
    QelGeoFactoryProtected& target = QelCreatorOf(factory);
    QelUnfinishedWork work(factory);
    QelCurve* const curve = target.CreateProcCurve(definition);
    if (!curve) return nullptr;
    QelSurface* const surface = target.Create<Surface>([&](Surface& made) {
      made.SetLike(*this, curve, limits);
      complete(made, *curve);
    });
    if (surface) work.Finish();
    return surface;
  }

  // --- Copies, motions, comparison and dump
  void CopyDefinition(const QelSurfaceKvo& source, QelCloneManager& manager) override;
  void MoveDefinition(const QelMathTransformation& motion, QelTransfoManager& manager) override;
  // Whether the motion takes the profile onto that of another surface, and how u changes.
  bool IsProfileMovedOnto(const QelMathTransformation& motion, const QelExtrudedSurfaceKvo& other,
                          QelMathTransformation1D& map) const;
  bool CompareDefinition(const QelSurfaceKvo& other, QelCompareContext& context,
                         QelCompareResult& result) const override;
  void DumpProfile(QelKvoOutput& output) const;
  void DumpMap(QelKvoOutput& output) const;

 private:
  const QelCurveBaseKvo& GetProfile() const;   // throws when it's gone
  const QelCurveBaseKvo* FindProfile() const;  // null then, with a report
  QelMathInterval GetRangeU() const;
  Definition MakeDefinition(const QelSurLimits& limits) const;
  void EvalProfile(const QelParamData& u, int order, QelMathVector* out) const;
  QelCurve* MakeMovedProfile(const QelSurParam& param, QelGeoFactory& factory) const;

  QelHeldLink<QelCurve> _profile{this};
  QelMathTransformation1D _toProfile;
  QelSurfaceKvoParamReference _paramReference{this};
};
