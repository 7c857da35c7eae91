#pragma once

#include <functional>

#include "library/SurfaceKvo.m/Surfaces/QelSurfaceKvo.h"
#include "library/SurfaceKvo.m/Surfaces/QelSurfaceKvoParamReference.h"
#include "platform/interfaces/QelSurface.h"
#include "platform/objects/QelHeldLink.h"

// Base of the surfaces that know how they were made, such as at a distance from another surface, and have the
// shape of a surface of a simpler kind, which they hold: the offset of a cylinder holds a cylinder.
//
// The held surface answers all questions about geometry: points, boxes, equations, limits. Parameters are the
// same on both, and those that this surface hands out carry its own reference, so that callers may keep them
// when another surface takes the place of the held one.
//
// A concrete class keeps its definition, and gives
//   a set-up, which checks its arguments, makes or takes the surface that it holds, calls Hold, and ends with
//     DefinitionHasChanged. What it makes comes from GetFactory(), and is held through Adopt;
//   ListLinks, with its own links and, by ListHeld, this one; CompareDefinition, Dump and the record;
//   CopyDefinition, which takes the definition over, and MoveDefinition, which moves it and calls that of
//     this base for the held surface. Lengths grow with the motion, and what is measured along the normal
//     changes its sign where this turns: see QelProcOffsetSurfaceKvo::GetMovedOffset;
//   with links of its own, CopyFrom, which takes over their images and calls that of this base, and Clear,
//     which calls that of this base and gives them back.
// QelOffsetSurfaceKvo is an example. It keeps limits of its own; most classes leave them to the held surface.
//
// Not to be confused with QelSpecSurfaceKvo, which is one of these classes: the bisector.
class QEL_EXPORT QelSpecSurfaceBaseKvo : public QelSurfaceKvo {
 public:
  using QelSurfaceKvo::QelSurfaceKvo;

  QelSurface* GetHeld() const { return _held.Get(); }

  // --- Limits and parameters
  using QelSurfaceKvo::GetLimits;
  using QelSurfaceKvo::GetMaxLimits;
  void GetLimits(QelSurLimits& limits) const override;
  void GetMaxLimits(QelSurLimits& limits) const override;
  void SetLimits(const QelSurLimits& limits) override;
  void GetArcIndexing(int& offsetU, int& nbArcsU, int& offsetV, int& nbArcsV) const override {
    Held().GetArcIndexing(offsetU, nbArcsU, offsetV, nbArcsV);
  }
  void GetStartGlobalParam(double& u, double& v) const override { Held().GetStartGlobalParam(u, v); }
  void GetEndGlobalParam(double& u, double& v) const override { Held().GetEndGlobalParam(u, v); }
  const QelKnotVector* GetKnotVectorU() const override { return Held().GetKnotVectorU(); }
  const QelKnotVector* GetKnotVectorV() const override { return Held().GetKnotVectorV(); }
  const QelSurParamReference* GetParamReference() const override { return &_paramReference; }
  bool IsPeriodicU() const override { return Held().IsPeriodicU(); }
  bool IsPeriodicV() const override { return Held().IsPeriodicV(); }
  void GetMappingU(QelMathTransformation1D& map) const override { Held().GetMappingU(map); }
  void GetMappingV(QelMathTransformation1D& map) const override { Held().GetMappingV(map); }
  void AddBorderLines(std::vector<QelBorderLines>& lines) const override { Held().AddBorderLines(lines); }
  QelSolutionDiagnostic GetParam(const QelMathPoint& point, QelSurParam& param) const override;
  QelSolutionDiagnostic GetParam(const QelMathPoint& point, QelSurParam& param,
                                 const QelSurLimits& limits) const override;
  QelSolutionDiagnostic GetParamOnIsopar(const QelMathPoint& point, QelIsoParameter iso,
                                         const QelSurParam& from, const QelSurParam& to,
                                         double& ratio) const override;

  // --- Evaluation
  void EvalOrders(const QelSurParam& param, int order, QelMathVector* out) const override;
  void EvalRow(const QelParamData& u, std::span<const QelParamData> v, int order,
               QelMathVector* out) const override;
  void ComputeNormal(const QelSurParam& param, const QelMathVector& Su, const QelMathVector& Sv,
                     QelMathDirection& normal) const override;

  // --- Equations: the held surface's, which is locked as often as this one is.
  void Lock(const void* owner = nullptr) override;
  void Unlock(const void* owner = nullptr) override;
  void GetEquation(int i, int j, const QelMathFunctionXY*& x, const QelMathFunctionXY*& y,
                   const QelMathFunctionXY*& z) const override;
  void GetGlobalEquation(const QelMathFunctionXY*& x, const QelMathFunctionXY*& y,
                         const QelMathFunctionXY*& z) const override;
  QelMathFunctionRN* GetImplicitEquation() const override { return Held().GetImplicitEquation(); }
  bool HasImplicitEquation() const override { return Held().HasImplicitEquation(); }
  bool HasHomogeneousEquations() const override { return Held().HasHomogeneousEquations(); }

  // --- Shape
  QelIsoParameter IsLinear() const override;
  QelIsoParameter IsCircular() const override;
  QelMathCurve* GetMathCurve(QelIsoParameter iso, const QelSurParam& param) const override;
  bool HasMathCurve(QelIsoParameter iso, const QelSurParam& param) const override;
  const QelSurface* GetGeometricRep() const override { return GetHeld(); }

  // --- Boxes
  void GetBoundingBox(QelMathBox& box) const override;
  void GetBox(const QelSurLimits& limits, QelMathBox& box) const override { Held().GetBox(limits, box); }
  void GetInternalMaxBoundingBox(int i, int j, QelMathBox& box) const override;
  void AddNormals(int i, int j, const QelMathInterval& u, const QelMathInterval& v,
                  QelNormalCone& cone) const override;

  // --- Iso-parametric curves: the held surface's, over the limits of this one
  QelCurve* MakeIsoParametricCurve(QelIsoParameter iso, const QelSurParam& param,
                                   QelGeoFactory* factory) const override;

  // --- Copies and motions. The held surface goes along, and alone where the copies are for an older version
  // that doesn't know this one.
  bool IsInvariant(const QelMathTransformation& transformation, QelMathTransformation2D* map) const override;
  // By the shapes: another surface that holds one is compared by that.
  bool IsConfused(const QelMathTransformation& transformation, const QelSurface* other,
                  QelMathTransformation2D* map) const override;
  bool IsDeepConfused(QelTransfoManager& manager, const QelGeometry* other) const override;
  QelIKvoObject* Clone(QelCloneManager& manager) const override;
  bool CopyFrom(const QelKvoObject& source, QelCloneManager& manager) override;
  // Of a stretched plane only the plane is left.
  QelGeometry* CloneAndMove3D(QelTransfoManager& manager) const override;
  QelKvoAttrReframeDesignLimits* ReframeDesignLimits(const double& oldInfinite,
                                                     const QelCloneManager* manager) override;
  QelSurface* CreateOffset(QelGeoFactory* factory, double offset, const QelSurLimits& limits,
                           QelMathTransformation2D*& map) const override;
  void Clear() override;

  // --- Queries
  // What is in use of the surface is in use of the held one. A class passes the query on to its own links.
  void PropagateQuery(QelIKvoUnknown* from, const QelSurLimits& limits, QelKvoQueryManager& manager) override;
  unsigned QueryLimitsManagement(QelSurLimits*) const override { return QelLimitsFollow; }

  void CheckLoaded() const override {
    if (!GetHeld()) RefuseRecord();
  }

 protected:
  // The held surface can go away with its factory: then this throws.
  const QelSurfaceKvo& Held() const { return QelImplOf<const QelSurfaceKvo>(GetHeld(), "Surface pointer"); }
  void Hold(QelSurface* surface) { _held.Set(surface); }
  // For a surface that was made for this one, and goes with it: calls link, which holds it, and removes it
  // when that fails. What it needs and was made after the object with that tag goes with it too.
  void Adopt(QelSurface* made, const std::function<void()>& link, unsigned lastTag = kNothingElse);
  static constexpr unsigned kNothingElse = ~0u;
  // The last tag that this surface's container has given.
  unsigned GetLastTag() const;

  // Takes over the surface together with another object that defines this one, or neither.
  template <class I>
  void HoldWith(QelSurface* surface, I*& link, I* next, int kind) {
    SubscribeTo(next, nullptr, kind);
    try {
      Hold(surface);
    } catch (...) {
      SubscribeTo(nullptr, next, kind);
      throw;
    }
    SubscribeTo(nullptr, link, kind);
    link = next;
  }

  // Whether the definition still holds when the held surface is stretched in place. Distances and angles
  // don't.
  virtual bool CanBeStretched() const { return false; }

  // Whether the stream version has such surfaces. By default, whether the surface can be saved in it.
  virtual bool IsKnownTo(int version) const;
  // The verb of the line that tells of a copy that is the held surface instead.
  virtual const char* GetReplacementVerb() const { return "on renvoie"; }

  void ListHeld(const QelKvoLinkList& list, const char* name) const;
  void PassQueryTo(QelSurface* surface, QelSurLimits limits, QelKvoQueryManager& manager) const;
  void CopyDefinition(const QelSurfaceKvo&, QelCloneManager&) override {}
  void MoveDefinition(const QelMathTransformation& motion, QelTransfoManager& manager) override;

 private:
  // Neither keeps the held surface's reference.
  QelSurLimits WithOwnReference(QelSurLimits limits) const;
  static QelSurParam ParamOn(const QelSurfaceKvo& held, QelSurParam param);
  bool IsReplacedByHeld(const QelCloneManager& manager) const;
  void TellReplacement(const QelIKvoObject& image) const;

  QelHeldLink<QelSurface> _held{this};
  QelSurfaceKvoParamReference _paramReference{this};
};
