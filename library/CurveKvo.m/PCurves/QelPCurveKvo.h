#pragma once

#include <memory>
#include <string>

#include "library/CurveKvo.m/Curves/QelCurveKvo.h"
#include "platform/mathematics/QelMathTransformation1D.h"
#include "platform/mathematics/QelMathVector2D.h"
#include "platform/objects/QelHeldLink.h"
#include "platform/objects/QelSurLimits.h"
#include "platform/objects/QelSurParam.h"

class QelKvoStreamImpl;
class QelMathTransformation2D;
class QelPCurveEquationsManager;
class QelSurface;
class QelSurfaceKvo;

// Base of the curves drawn in the parameter plane of a surface, their support: t -> (u(t), v(t)). In space
// the curve is the image S(u(t), v(t)). The operations of the interface QelPCurve end here.
//
// Whatever follows from u, v and the support is given once: points and derivatives in space, equations,
// boxes, parameters of points, copies and motions. A concrete class defines
//   EvalOrdersUV, GetArcEquationUV, GetParamResolution, SetLimits, GetLimits, GetMaxLimits, IsClosed,
//   GetParamReference, CopyDefinition, TransformDefinitionUV, CompareDefinitionUV, Dump, Exchange
// and what it can do better than the general operations: GetParamUV, GetBoundingBoxUV, IsInvariant2D,
// GetMathCurve, CreateEquivalentCurve. A class whose curves must lie on the support adds CheckFit, and one
// whose images can be of another class CreateImageUV. QelMonoArcPCurveKvo and QelMultiArc<QelPCurveKvo>
// supply the limits.
//
// The curve subscribes to its support, and locks it as often as it is locked itself. Functions in space
// borrow the support's: those taken before a change of support must not be evaluated after it.
//
// The way of a box in space:
//   GetBoundingBox, GetBox   arc by arc, in QelCurveKvo, which keeps the boxes of whole arcs
//   ComputeArcBox            a piece of an arc: the support's GetBox over the piece's box in the parameter
//                            plane, so that it can be much wider than the curve. On planes from the equations
//   ComputeUVBox             that box in the parameter plane: the ranges of u(t) and v(t)
class QEL_EXPORT QelPCurveKvo : public QelCurveKvo {
 public:
  explicit QelPCurveKvo(QelKvoContainer* container = nullptr);
  ~QelPCurveKvo() override;

  // --- Support
  QelSurface* GetSupport() const { return _support.Get(); }
  // Refuses null. Another surface keeps u and v; the points in space are those of the new support.
  virtual void SetSupport(QelSurface* support);

  // --- Limits and parameters
  // Also the places where the curve passes to another patch of the support.
  void AddBorders(const QelMathInterval& range, std::vector<double>& borders) const override;

  // --- Evaluation in the parameter plane. Concrete classes define this form; it allocates nothing and
  // takes no lock. It writes the point (u, v), in global values, and the derivatives up to the order, 0 to 3.
  virtual void EvalOrdersUV(const QelCrvParam& param, int order, QelMathVector2D* out) const = 0;
  // What the command asks for; null outputs are skipped. A class may have a quicker way.
  virtual void EvalUV(const QelCrvParam& param, const QelCrvEvalCommand& command, QelSurParam* point,
                      QelMathVector2D* d1 = nullptr, QelMathVector2D* d2 = nullptr,
                      QelMathVector2D* d3 = nullptr) const;
  QelSurParam EvalPointUV(const QelCrvParam& param) const;

  // --- Evaluation in space
  void EvalOrders(const QelCrvParam& param, int order, QelMathVector* out) const final;

  // --- Equations. They live until the last Unlock; one of an arc takes local, a global one global values.
  void Lock(const void* owner) override;
  void Unlock(const void* owner) override;
  void GetEquationUV(int arc, const QelMathFunctionX*& u, const QelMathFunctionX*& v) const;
  void GetGlobalEquationUV(const QelMathFunctionX*& u, const QelMathFunctionX*& v) const;
  // The functions of one arc, in its local parameter, for the cache. The arc exists.
  virtual QelCurveEquationUV GetArcEquationUV(int arc) const = 0;
  QelCurveEquation GetArcEquation(int arc) const override;

  // --- Boxes in the parameter plane
  // Between limits, also beyond the maximum limits. Made of the boxes of the arcs, which are kept; a class
  // with a simple shape answers at once.
  virtual void GetBoundingBoxUV(const QelCrvLimits& limits, QelSurLimits& box) const;
  void GetBoundingBoxUV(QelSurLimits& box) const { GetBoundingBoxUV(GetLimits(), box); }
  // The whole arc, and its part between the current limits, which can be empty.
  void GetInternalMaxBoundingBoxUV(int arc, QelSurLimits& box) const;
  void GetInternalBoundingBoxUV(int arc, QelSurLimits& box) const;
  // The box of a piece of one arc, between two local values. From the equations; a class can give a quicker
  // or tighter one.
  virtual void ComputeUVBox(int arc, double low, double high, QelSurLimits& box) const;

  // --- Boxes in space
  void GetBoundingBox(QelMathBox& box) const override;
  void GetBox(const QelCrvLimits& limits, QelMathBox& box) const override;
  void ComputeArcBox(int arc, double low, double high, QelMathBox& box) const override;
  // Also oriented boxes in the parameter plane.
  int GetAdvancedBox(const QelCrvLimits& limits, QelMathAdvancedBox& box) const override;
  bool IsAdvancedBoundingBoxTypeAvailable(QelMathAdvancedBoxTypeEnum type) const override;

  // --- Parameters of points
  // The change of the parameter that stands for rounding of u and v.
  virtual double GetParamResolution(const QelCrvLimits& limits) const = 0;
  // Of a point in the parameter plane that lies on the curve. Classes that can't tell it throw internal error
  // QelErrorNotPossible.
  virtual QelSolutionDiagnostic GetParamUV(const QelSurParam& point, QelCrvParam& param) const;
  // The same, with the distance of the curve from the place, also where it has been cut off there. Infinite
  // when it isn't known.
  virtual QelSolutionDiagnostic LocateUV(const QelSurParam& point, QelCrvParam& param,
                                         double& distance) const;
  // Of a point in space that lies on the curve.
  QelSolutionDiagnostic GetParam(const QelMathPoint& point, QelCrvParam& param) const override;
  QelSolutionDiagnostic GetParam(const QelMathPoint& point, QelCrvParam& param,
                                 const QelCrvLimits& limits) const override;

  // --- Shape
  // The curve itself, with a warning: callers take it for a curve without support.
  QelCurve* GetCurve() const;
  // The curve in space without its support, in the given factory; null when there is no simple one. The
  // parameters in `in` are taken over into `out`.
  virtual QelCurve* CreateEquivalentCurve(QelGeoFactory* factory, const QelSetOfCrvParams* in,
                                          QelSetOfCrvParams* out) const;
  // From plane to plane every kind of curve can be projected. On a perpendicular one it is the line between
  // the images of its ends, or of the first and the last of the given parameters: a curve that turns back in
  // between reaches beyond it. None (3) when these coincide.
  int CreateProjection(QelPlane* plane, QelPCurve*& result, const QelSetOfCrvParams* in,
                       QelSetOfCrvParams* out) const override;

  // --- Copies and motions. A motion in space moves the support; the curve follows what this does to the
  // parameter plane.
  bool IsInvariant(const QelMathTransformation& transformation, QelMathTransformation1D* map) const override;
  // The same for a map of the parameter plane. By default only the identity leaves a curve as it is.
  virtual bool IsInvariant2D(const QelMathTransformation2D& transformation,
                             QelMathTransformation1D* map) const;
  bool CopyFrom(const QelKvoObject& source, QelCloneManager& manager) override;
  void Move3D(QelTransfoManager& manager) override;
  QelGeometry* CloneAndMove3D(QelTransfoManager& manager) const override;
  bool IsDeepConfused(QelTransfoManager& manager, const QelGeometry* other) const override;
  // Follows a support that was fitted to a model of another size, and shifted its parameters for that.
  QelKvoAttrReframeDesignLimits* ReframeDesignLimits(const double& oldInfinite,
                                                     const QelCloneManager* manager) override;
  // Transforms the curve in its parameter plane. The map, which can be null, takes an old parameter to that
  // of the image point. Without a manager, parameters that are lengths stay as they are.
  virtual void ApplyTransformation2D(QelTransfoManager* manager,
                                     const QelMathTransformation2D& transformation,
                                     QelMathTransformation1D* map);
  // A transformed copy on the given support, or on the curve's own when that is null; 0, or 2 when there is
  // none. The copy lies in the curve's factory, and so does its support: a surface of another one is copied.
  virtual int CloneAndTransform2D(const QelMathTransformation2D* transformation, QelSurface* support,
                                  QelPCurve*& result, QelMathTransformation1D* map) const;

  // --- Changes
  void DropCaches() override;
  void IsTrimmed(unsigned char mode) override;
  void Clear() override;

  // --- Links, queries and checks
  void ListLinks(const QelKvoLinkList& list) const override;
  void PropagateQuery(QelIKvoUnknown* from, const QelCrvLimits& limits, QelKvoQueryManager& manager) override;
  // Reports a curve that leaves the maximum limits of its support by more than the tolerance: as a fault when
  // it does so by a length that counts in the model.
  void CheckLimitsOnSupport(double tolerance, QelTwx_CHECKUP& report);
  int GetStreamPreferedRank() const override { return 5; }

  // --- Records of how sharp edges are along this curve. Those that are left go with the curve.
  void LinkSharpnessDataAsBounded(QelKvoSharpnessData* data) override;
  void UnlinkSharpnessDataAsBounded(QelKvoSharpnessData* data) override;

  void CheckLoaded() const override {
    if (!GetSupport()) RefuseRecord();
  }

 protected:
  // --- For set-ups. They check everything first, then store it:
  //   QelSurface* const own = CheckSurfacePointer(support);
  //   …the class's own checks…
  //   SubscribeToSupport(own);
  //   …the definition…
  //   DefinitionHasChanged();
  // The surface's own interface. Null is refused with input error QelErrorNoObject.
  static QelSurface* CheckSurfacePointer(QelSurface* support);
  // Moves the curve's locks along, and tells nobody.
  void SubscribeToSupport(QelSurface* support);
  // For a definition that can fail to be stored: see QelHeldLink.
  template <class Rest>
  void SubscribeToSupport(QelSurface* support, const Rest& rest) {
    _support.Set(support, QelKvoSubscription, rest);
  }

  // The support's implementation. A support of another model can go away: then the first form throws, for
  // whoever would have to invent a point, and the second one reports and answers null, for whoever can answer
  // "nothing".
  const QelSurfaceKvo& Surface() const;
  const QelSurfaceKvo* FindSurface() const;
  bool IsOnPlane() const;
  // Whether the curve ends in space where it starts, over its greatest limits.
  bool DoEndsMeet() const;

  // Applies a map of the parameter plane that is not the identity, and answers what it does to the parameter.
  // Growth is not 1 when parameters that are lengths have to grow by it. A map that the class can't follow is
  // refused before anything has changed.
  virtual QelMathTransformation1D TransformDefinitionUV(const QelMathTransformation2D& transformation,
                                                        double growth);
  // For maps whose image is a curve of another class: a stretched circle is an ellipse. True when the map is
  // one of these; then the image on the given support is made, or is null when there is none, and the second
  // map tells its parameters. It isn't asked whether it fits.
  virtual bool CreateImageUV(const QelMathTransformation2D& transformation, QelSurface* support,
                             QelPCurve*& image, QelMathTransformation1D& map) const;
  // Refuses a curve that leaves the surface, for classes that must lie on it. The base asks it for images,
  // each class at its set-up. A curve that moves with its support fits as before, and isn't asked again.
  virtual void CheckFit(const QelSurfaceKvo&) const {}
  // Whether the map leaves the periodic parameters of the support as they are: 1 in the diagonal, else 0.
  bool CheckSupportScale(const QelMathTransformation2D& transformation) const;
  // The supports are the same already.
  virtual bool CompareDefinitionUV(const QelPCurveKvo& other, QelCompareContext& context,
                                   QelCompareResult& result) const = 0;
  bool CompareDefinition(const QelCurveKvo& other, QelCompareContext& context,
                         QelCompareResult& result) const final;
  // What is left of the curve when it's cut back to limits: whole arcs. Lines and conics aren't cut, and keep
  // their current limits; beyond these they reach as far as the support.
  virtual QelCrvLimits GetKeptLimits(const QelCrvLimits& limits) const;
  // Tells a query which part of the support's parameter plane the curve needs when it's cut back to limits.
  // One that runs over the seam, or beyond a border, needs all of the support.
  void NeedSupport(const QelCrvLimits& limits, QelKvoQueryManager& manager) const;
  void CheckDefinition(QelTwx_CHECKUP& report) override;
  void ReleaseEquations() override;
  // How far the curve may leave its support before a check looks closer, in resolutions of the model.
  virtual double GetSupportMargin() const { return 0.1; }
  // Whether the curve, whose box leaves the support's limits, stays within them when they are widened by the
  // gap. The text tells how far it goes.
  virtual bool StaysOnSupport(const QelSurLimits& limits, const QelSurLimits& box, double gap,
                              std::string& text) const;
  int GetCleanerRule() const override { return 510; }
  // The line of a dump that names the support.
  void DumpSupport(QelKvoOutput& output) const;
  unsigned GetTagOfSupport() const;  // 0 without one

  // --- What records have in common. Their head is one link, to the support.
  void ExchangeSupport(QelKvoStreamImpl& record);
  // At the end of a record: for those that leave out limits equal to these.
  void SaveLimitData(QelKvoStreamImpl& stream) const { SaveLimitData(stream, GetLimits()); }
  void SaveLimitData(QelKvoStreamImpl& stream, const QelCrvLimits& limits) const;

 private:
  friend class QelPCurveEquationsManager;

  QelPCurveEquationsManager& Equations() const;
  void ComputeBoxUV(const QelCrvLimits& limits, QelSurLimits& box) const;
  QelSolutionDiagnostic FindParam(const QelMathPoint& point, const QelCrvLimits* limits,
                                  QelCrvParam& param) const;
  // The place in space that is nearest to the point. None where the curve ends before it gets there.
  QelSolutionDiagnostic FindParamInSpace(const QelMathPoint& point, const QelCrvLimits& range,
                                         QelCrvParam& param) const;
  int ProjectFromTheSide(QelPlane* plane, QelPCurve*& result, const QelSetOfCrvParams* in,
                         QelSetOfCrvParams* out) const;

  QelHeldLink<QelSurface> _support{this, QelHeldLocks::UntilReplaced};
  mutable std::unique_ptr<QelPCurveEquationsManager> _equations;  // made when first needed
  QelKvoSharpnessData* _sharpness = nullptr;                      // the first record of the chain
};
