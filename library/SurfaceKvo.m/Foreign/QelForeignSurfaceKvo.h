/*
 * Answers the questions of the surface interface by passing them through one link, _data, to the
 * object that holds the geometry. SetData fills the link, and each inline forwarding method first
 * goes through its Get(), so limits, knot vectors, periodicity and boxes are asked for anew on
 * every call. A few answers don't depend on the data: the management of limits is a constant, the
 * grid evaluation does nothing and the copying of a definition is refused. SetData therefore has
 * to come before the questions.
 */
#pragma once

#include "library/Shared.m/Foreign/QelForeignDataLink.h"
#include "library/SurfaceKvo.m/Surfaces/QelSurfaceKvo.h"
#include "platform/interfaces/QelForeignSurfaceData.h"
#include "platform/interfaces/QelIForeignSurface.h"
#include "platform/objects/QelKvoClass.h"

// A surface whose geometry another software supplies: a shell that hands every question on to its data.
// Without data, which a model can have lost, questions throw "GeoObInInvalidPointer".
class QEL_EXPORT QelForeignSurfaceKvo final
    : public QelKvoClass<QelForeignSurfaceKvo, QelSurfaceKvo, QelIForeignSurface> {
 public:
  static constexpr QelKvoClassInfo kInfo{"QelForeignSurfaceKvo", 250};
  using QelKvoClass::QelKvoClass;

  // --- Set-up
  // Adds a reference to the data.
  void SetData(QelForeignSurfaceData* data) { _data.Set(data); }
  // Takes the address of the reference that the link's Get() yields, so a result that comes back
  // isn't null. Missing data shows as the error that Get() raises, not as a null pointer to test
  // for.
  QelForeignSurfaceData* GetForeignData() const { return &_data.Get(); }
  // Lets the data reach farther. Whether it changed.
  int UpdateMaxLimits(const QelSurLimits& first, const QelSurLimits& second);

  // --- Limits and parameters
  using QelSurfaceKvo::GetLimits;
  using QelSurfaceKvo::GetMaxLimits;
  // An override hides the base overloads of the same name, so the two using declarations above
  // have to stay: without them calls to the other forms of GetLimits and GetMaxLimits on this
  // class wouldn't compile.
  void GetLimits(QelSurLimits& limits) const override { _data.Get().GetLimits(limits); }
  void GetMaxLimits(QelSurLimits& limits) const override { _data.Get().GetMaxLimits(limits); }
  void GetInternalMaxLimits(int i, int j, QelSurLimits& limits) const override;
  void SetLimits(const QelSurLimits& limits) override;
  void GetStartGlobalParam(double& u, double& v) const override;
  void GetEndGlobalParam(double& u, double& v) const override;
  // The pointer is passed on as the data gives it; this class neither copies nor keeps the knot
  // vector. The same holds for the v knots and the parameter reference below.
  const QelKnotVector* GetKnotVectorU() const override { return _data.Get().GetKnotVectorU(); }
  const QelKnotVector* GetKnotVectorV() const override { return _data.Get().GetKnotVectorV(); }
  const QelSurParamReference* GetParamReference() const override { return _data.Get().GetParamReference(); }
  bool IsPeriodicU() const override { return _data.Get().IsPeriodicU(); }
  bool IsPeriodicV() const override { return _data.Get().IsPeriodicV(); }
  // The limits handed in are neither read nor changed: the answer is the same constant for
  // whatever range is asked about.
  unsigned QueryLimitsManagement(QelSurLimits*) const override { return QelLimitsDecidedElsewhere; }
  QelSolutionDiagnostic GetParam(const QelMathPoint& point, QelSurParam& param) const override;
  QelSolutionDiagnostic GetParam(const QelMathPoint& point, QelSurParam& param,
                                 const QelSurLimits& limits) const override;
  QelSolutionDiagnostic GetParamOnIsopar(const QelMathPoint& point, QelIsoParameter iso,
                                         const QelSurParam& from, const QelSurParam& to,
                                         double& ratio) const override;

  // --- Evaluation
  void EvalOrders(const QelSurParam& param, int order, QelMathVector* out) const override;
  // The data is asked once.
  void EvalMultiple(const QelSurLimits& limits, int nbU, int nbV, const QelSurEvalCommand& command,
                    QelSurEvalResult& result) const override;
  // Leaves the grids as they are.
  void Eval(const QelSurLimits&, int, QelMathGridOfPoints*, QelMathGridOfVectors*,
            QelMathGridOfVectors*) const override {}
  QelSurfaceEquation CreateLocalEquation(int i, int j) const override;
  bool HasImplicitEquation() const override { return _data.Get().HasImplicitEquation(); }
  std::unique_ptr<QelMathFunctionRN> CreateImplicitEquation() const override;

  // --- Iso-parametric curves and shape
  QelCurve* MakeIsoParametricCurve(QelIsoParameter iso, const QelSurParam& param,
                                   QelGeoFactory* factory) const override;
  QelIsoParameter IsLinear() const override { return _data.Get().IsLinear(); }
  QelIsoParameter IsCircular() const override { return _data.Get().IsCircular(); }
  QelMathCurve* GetMathCurve(QelIsoParameter iso, const QelSurParam& param) const override;
  bool HasMathCurve(QelIsoParameter iso, const QelSurParam& param) const override;

  // --- Boxes
  void GetBox(const QelSurLimits& limits, QelMathBox& box) const override { _data.Get().GetBox(limits, box); }

  // --- Copies and motions
  bool IsInvariant(const QelMathTransformation& transformation, QelMathTransformation2D* map) const override;
  bool IsConfused(const QelMathTransformation& transformation, const QelSurface* other,
                  QelMathTransformation2D* map) const override;
  QelIKvoObject* Clone(QelCloneManager& manager) const override;
  QelGeometry* CloneAndMove3D(QelTransfoManager& manager) const override;
  QelSurface* CreateOffset(QelGeoFactory* factory, double offset, const QelSurLimits& limits,
                           QelMathTransformation2D*& map) const override;
  void Clear() override;

  // --- Links and queries
  void ListLinks(const QelKvoLinkList& list) const override;
  void PropagateQuery(QelIKvoUnknown* from, const QelSurLimits& limits, QelKvoQueryManager& manager) override;

  // --- Dump
  void Dump(QelKvoOutput& output) const override;

  // --- Record
  int _IsStreamable(int version, unsigned char& exact) const override;
  void Exchange(QelKvoStreamImpl& record) override;
  void CheckLoaded() const override;

 protected:
  // Both arguments are ignored, so no source gets through here. Clone has an override of its own
  // above, and a change to it can't count on this step to fill the new surface.
  void CopyDefinition(const QelSurfaceKvo&, QelCloneManager&) override { RefuseOperation("Clone"); }
  void MoveDefinition(const QelMathTransformation& motion, QelTransfoManager& manager) override;
  // Nothing can compare foreign data.
  bool CompareDefinition(const QelSurfaceKvo& other, QelCompareContext& context,
                         QelCompareResult& result) const override;

 private:
  // The link is told its owner here and not in a constructor, because the constructors are
  // inherited and none of them could name this member. A constructor added later gets the same
  // link unless it initializes _data itself.
  QelForeignDataLink<QelForeignSurfaceData> _data{this};
};
