#pragma once

#include <memory>
#include <span>
#include <vector>

#include "library/SurfaceKvo.m/Surfaces/QelBoxAxes.h"
#include "library/SurfaceKvo.m/Surfaces/QelProtectedPCurves.h"
#include "library/SurfaceKvo.m/Surfaces/QelSurfaceEquation.h"
#include "platform/functions/QelMathNormal.h"
#include "platform/mathematics/QelMathPoint.h"
#include "platform/mathematics/QelMathVector.h"
#include "platform/objects/QelEquationLocks.h"
#include "platform/objects/QelGeometryKvo.h"
#include "platform/objects/QelSurEvalLocal.h"
#include "platform/objects/QelSurLimits.h"
#include "platform/objects/QelSurParam.h"
#include "platform/objects/QelSurfaceSource.h"

class QelMathCurve;
class QelMathDirBox;
class QelMathDirection;
class QelMathFunctionRN;
class QelMathFunctionX;
class QelMathInterval;
class QelMathOBB;
class QelMathOBBCloud;
class QelMathTransformation1D;
class QelNormalCone;
class QelPCurve;
class QelSurEvalResult;
class QelSurfaceKvoOptData1;
class QelTwx_CHECKUP;
struct QelBorderLines;
struct QelKvoPeriodicityInfo;
enum QelIsoParameter : int;
enum QelSolutionDiagnostic : int;

// Base of every surface (u, v) -> S(u, v). The operations of the interface QelSurface end here.
//
// A surface is a grid of patches, numbered as its parameter reference does: in u and in v from 1 - offset to
// count - offset, the offset being the number of patches that were added in front. It owns its current
// limits, and keeps boxes and, while it is locked, equations; both are made when they are first asked for.
// It also keeps p-curves that lie on it.
//
// A concrete surface defines
//   GetMaxLimits, GetParamReference, EvalOrders, CompareDefinition, Dump, Exchange, CopyDefinition and
//   MoveDefinition,
// ListLinks when it needs other objects, CreateLocalEquation for its boxes and for those who compute with it,
// and what it can do better than the general operations: GetParam, MakeIsoParametricCurve, boxes,
// IsInvariant, CreateOffset. Elementary surfaces have even less to define: see QelElementarySurfaceKvo.
//
// The way of a box:
//   GetBoundingBox, GetBox   patch by patch, but for those in the middle of many; the first keeps its
//                            result, and the boxes of whole patches
//   ComputeTrimmedBox        a part of a patch: the range of each coordinate, widened for rounding
//   CreateLocalEquation      the coordinates as functions, whose ComputeOptimalImage finds the range
// Planes, surfaces of revolution with simple profiles and NURBS surfaces have quicker ways. Surfaces that
// hold another one, such as fillets, ask that: see QelSpecSurfaceBaseKvo.
class QEL_EXPORT QelSurfaceKvo : public QelGeometryKvo, public QelSurfaceSource {
 public:
  explicit QelSurfaceKvo(QelKvoContainer* container = nullptr);
  ~QelSurfaceKvo() override;

  QelSurfaceSource* AsSurface() final { return this; }

  // --- Limits and parameters
  void GetLimits(QelSurLimits& limits) const override;
  void GetMaxLimits(QelSurLimits& limits) const override = 0;
  QelSurLimits GetLimits() const;
  // Limits of a plane, and what a box is asked for, can run backwards. This is the same part with the lower
  // ends first; empty when an end is not a number.
  static QelSurLimits InOrder(const QelSurLimits& limits);
  QelSurLimits GetMaxLimits() const;
  // The same for what is made from the surface and has these limits: the greatest ones of what goes around
  // lie where its own current ones are.
  void GetMaxLimitsAround(const QelSurLimits& own, QelSurLimits& limits) const;
  // Refuses what leaves the maximum limits.
  virtual void SetLimits(const QelSurLimits& limits);
  // Low and high corner of the current limits, each on its patch.
  void GetStartLimit(QelSurParam& param) const;
  void GetEndLimit(QelSurParam& param) const;
  QelSurParam GetStartLimit() const;
  QelSurParam GetEndLimit() const;
  // The same as they are stored; a class can have cut them for GetLimits.
  virtual void GetStartGlobalParam(double& u, double& v) const;
  virtual void GetEndGlobalParam(double& u, double& v) const;
  // One patch, and its part inside the current limits, which can be empty.
  void GetInternalMaxLimits(int i, int j, QelSurLimits& limits) const override;
  void GetInternalLimits(int i, int j, QelSurLimits& limits) const;
  // The patches of the maximum limits.
  virtual void GetArcIndexing(int& offsetU, int& nbArcsU, int& offsetV, int& nbArcsV) const;
  void GetNumberOfArcs(int& nbU, int& nbV) const final;
  // On a closed surface the numbers of patches go on by whole turns. This takes them back.
  void MovePatchToFirstTurn(int& i, int& j) const;
  // The lines across which the surface may not be smooth: by default the inner borders of its patches, and
  // the seam where it's periodic. A surface made of others has theirs as well.
  virtual void AddBorderLines(std::vector<QelBorderLines>& lines) const;
  // Throws input error QelErrorIndex when there is no such patch.
  void CheckPatch(int i, int j) const;

  // From global values, and from local ones on a patch.
  void CreateParam(double u, double v, QelSurParam& param) const;
  void CreateParam(double u, int arcU, double v, int arcV, QelSurParam& param) const;
  const QelSurParamReference* GetParamReference() const override = 0;
  // Whether the surface closes on itself. By default, whether its knots repeat.
  virtual bool IsPeriodicU() const;
  virtual bool IsPeriodicV() const;
  // Takes a parameter to what it measures: an angle, a length, or the parameter of a profile. By default
  // internal error QelErrorNotPossible.
  virtual void GetMappingU(QelMathTransformation1D& map) const;
  virtual void GetMappingV(QelMathTransformation1D& map) const;

  // --- Evaluation. Concrete classes define this form only; it allocates nothing and takes no lock. It writes
  // everything up to the order, 0 to 3, in one pass:
  //   S | Su, Sv | Suu, Suv, Svv | Suuu, Suuv, Suvv, Svvv
  virtual void EvalOrders(const QelSurParam& param, int order, QelMathVector* out) const = 0;
  static constexpr int NumberOfOrders(int order) { return (order + 1) * (order + 2) / 2; }
  // The same for a row of a grid, one parameter after the other. A class for which a constant u saves work
  // defines this one as well.
  virtual void EvalRow(const QelParamData& u, std::span<const QelParamData> v, int order,
                       QelMathVector* out) const;

  // The same of the surface at a signed distance along the normal. False when the class has no formula of its
  // own for it, and nothing is written.
  virtual bool EvalOffsetRow(const QelParamData&, std::span<const QelParamData>, double, int,
                             QelMathVector*) const {
    return false;
  }

  void EvalPoint(const QelSurParam& param, QelMathPoint& point) const final {
    QelMathVector S;
    EvalOrders(param, 0, &S);
    point.SetCoord(S.GetX(), S.GetY(), S.GetZ());
  }
  QelMathPoint EvalPoint(const QelSurParam& param) const {
    QelMathPoint point;
    EvalPoint(param, point);
    return point;
  }
  void EvalFirstDeriv(const QelSurParam& param, QelMathVector& du, QelMathVector& dv) const final {
    QelMathVector S[3];
    EvalOrders(param, 1, S);
    du = S[1];
    dv = S[2];
  }
  void EvalSecondDeriv(const QelSurParam& param, QelMathVector& duu, QelMathVector& duv,
                       QelMathVector& dvv) const;
  void EvalThirdDeriv(const QelSurParam& param, QelMathVector& duuu, QelMathVector& duuv, QelMathVector& duvv,
                      QelMathVector& dvvv) const;
  void EvalNormal(const QelSurParam& param, QelMathDirection& normal) const;
  // The unit normal from the first derivatives: that of Su x Sv, and where this vanishes, its limit along the
  // patch. For surfaces whose normal can point the other way, and for those who hold the surface and have its
  // derivatives already.
  virtual void ComputeNormal(const QelSurParam& param, const QelMathVector& Su, const QelMathVector& Sv,
                             QelMathDirection& normal) const;
  // Whether it may run against Su x Sv. For other surfaces a check calls that a fault.
  virtual bool CanNormalBeReversed() const { return false; }
  // A place inside a patch, in local values, from where its normal goes on to places that have none.
  QelMathNormal::Centre FindCentre(int i, int j) const;
  void EvalLocal(const QelSurParam& param, const QelSurEvalCommand& command, QelSurEvalLocal& result) const {
    constexpr int both = QelSurEvalCommand::EvalPoint | QelSurEvalCommand::EvalFirstDerivative;
    if (command != both) return EvalOthers(param, command, result);
    result.SetCommand(command);
    EvalOrders(param, 1, result.GetOrders());
  }
  // Grids evenly spread over the limits, from end to end.
  virtual void EvalMultiple(const QelSurLimits& limits, int nbU, int nbV, const QelSurEvalCommand& command,
                            QelSurEvalResult& result) const;
  virtual void Eval(const QelSurLimits& limits, int mask, QelMathGridOfPoints* points,
                    QelMathGridOfVectors* first, QelMathGridOfVectors* second) const;
  // True when the two points are APART by more than the resolution.
  bool Compare(const QelSurParam& first, const QelSurParam& second) const;

  // --- Parameter of a point. A surface that can tell it defines the form with limits, and the other one when
  // that looks beyond the current limits. All others throw internal error QelErrorNotPossible.
  virtual QelSolutionDiagnostic GetParam(const QelMathPoint& point, QelSurParam& param,
                                         const QelSurLimits& limits) const;
  virtual QelSolutionDiagnostic GetParam(const QelMathPoint& point, QelSurParam& param) const;
  virtual QelSolutionDiagnostic GetParamOnIsopar(const QelMathPoint& point, QelIsoParameter iso,
                                                 const QelSurParam& from, const QelSurParam& to,
                                                 double& ratio) const;

  // --- Equations. Those handed out live until the last Unlock, whatever changes meanwhile; the implicit one
  // needs no lock and lives until the surface changes.
  void Lock(const void* owner = nullptr) override;
  void Unlock(const void* owner = nullptr) override;
  void LockEquation(void* owner) override { Lock(owner); }
  void UnLockEquation(void* owner) override { Unlock(owner); }
  bool IsLocked(int* count = nullptr) const override;
  int GetLockCount() const { return _locks.GetCount(); }
  bool IsModifiable() const { return GetLockCount() < 1; }
  void GetEquation(int i, int j, const QelMathFunctionXY*& x, const QelMathFunctionXY*& y,
                   const QelMathFunctionXY*& z) const override;
  void GetGlobalEquation(const QelMathFunctionXY*& x, const QelMathFunctionXY*& y,
                         const QelMathFunctionXY*& z) const override;
  virtual QelMathFunctionRN* GetImplicitEquation() const;
  virtual bool HasImplicitEquation() const { return false; }
  // The functions of one patch answer every IsOption like those of any other.
  virtual bool HasHomogeneousEquations() const { return false; }
  // New functions, for the caches. The patch exists. The surface is locked; a missing lock has been reported.
  virtual QelSurfaceEquation CreateLocalEquation(int i, int j) const;
  // By default the patches' functions, fetched one by one when they are first needed.
  virtual QelSurfaceEquation CreateGlobalEquation() const;
  virtual std::unique_ptr<QelMathFunctionRN> CreateImplicitEquation() const;
  // Functions of one variable that the equations share. Kept as long as these; GetFunctions gives them to
  // CreateLocalEquation and CreateGlobalEquation.
  virtual std::vector<std::unique_ptr<QelMathFunctionX>> CreateFunctions() const;

  // --- Iso-parametric curves and shape
  // The curve of constant u or v through a parameter, over the current limits, in the given factory. By
  // default a line in the parameter plane.
  virtual QelCurve* MakeIsoParametricCurve(QelIsoParameter iso, const QelSurParam& param,
                                           QelGeoFactory* factory) const;
  // The same, with the part of the curve that some limits of the surface cover.
  virtual QelCurve* CreateIsoParametricCurve(QelIsoParameter iso, const QelSurParam& param,
                                             const QelSurLimits& limits, QelCrvLimits& curveLimits,
                                             QelGeoFactory* factory) const;
  virtual QelIsoParameter IsLinear() const;
  virtual QelIsoParameter IsCircular() const;
  // A new line or circle, or null. The caller deletes it.
  virtual QelMathCurve* GetMathCurve(QelIsoParameter iso, const QelSurParam& param) const;
  virtual bool HasMathCurve(QelIsoParameter iso, const QelSurParam& param) const;
  // Whether p-lines on a surface that holds this one may say that they are lines or circles.
  virtual bool HasMathPLines() const { return true; }
  // The surface that carries the geometry: this one, or the one that an offset, a draft or a fillet holds.
  virtual const QelSurface* GetGeometricRep() const;

  // --- Boxes. They hold the surface with a margin for rounding.
  void GetBoundingBox(QelMathBox& box) const override;
  virtual void GetBox(const QelSurLimits& limits, QelMathBox& box) const;
  virtual void GetInternalBoundingBox(int i, int j, QelMathBox& box) const;
  virtual void GetInternalMaxBoundingBox(int i, int j, QelMathBox& box) const;
  // The same for GetBoundingBox, which takes the kept boxes of whole patches, and for GetBox, which looks at
  // each patch anew: foreign data can change without telling.
  void ComputeBox(const QelSurLimits& limits, bool takesKept, QelMathBox& box) const;
  // The box of a part of one patch, in its local parameters. From the equations; a class can give a quicker
  // or tighter one.
  virtual void ComputeTrimmedBox(int i, int j, const QelMathInterval& u, const QelMathInterval& v,
                                 QelMathBox& box) const;
  // The box of a whole patch.
  virtual void ComputeInternalBox(int i, int j, QelMathBox& box) const;
  // Cones that hold all normals between the current limits.
  virtual void GetDirBox(QelMathDirBox& box) const;
  virtual void GetInternalDirBox(int i, int j, QelMathDirBox& box) const;
  // The normals of a part of one patch, in its local parameters; the surface is locked. From the equations;
  // for surfaces whose normal can point the other way.
  virtual void AddNormals(int i, int j, const QelMathInterval& u, const QelMathInterval& v,
                          QelNormalCone& cone) const;
  // 0 done, -1 refused.
  int GetAdvancedBoundingBox(QelMathAdvancedBox& box) const override;
  bool IsAdvancedBoundingBoxTypeAvailable(QelMathAdvancedBoxTypeEnum type) const override;
  virtual int GetAdvancedBox(const QelSurLimits& limits, QelMathAdvancedBox& box) const;
  virtual int GetInternalMaxAdvancedBoundingBox(int i, int j, QelMathAdvancedBox& box) const;

  // --- Copies and motions
  // Whether the transformation maps the surface onto itself, or onto the other surface. The map takes a
  // parameter to that of the image point.
  virtual bool IsInvariant(const QelMathTransformation& transformation, QelMathTransformation2D* map) const;
  // Settles null, other classes and the surface itself, then asks IsMovedOnto.
  virtual bool IsConfused(const QelMathTransformation& transformation, const QelSurface* other,
                          QelMathTransformation2D* map) const;
  bool IsDeepConfused(QelTransfoManager& manager, const QelGeometry* other) const override;
  bool CopyFrom(const QelKvoObject& source, QelCloneManager& manager) override;
  // Lets the surfaces beside this one come along, or keep their shape.
  void PrepareMotion(QelTransfoManager& manager) override;
  void Move3D(QelTransfoManager& manager) override;
  // A moved copy. Under a map that is no similitude only when the surface is stretchable, otherwise the
  // surface behind a linear transformation.
  QelGeometry* CloneAndMove3D(QelTransfoManager& manager) const override;
  // The surface at a signed distance along the normal. The map takes a parameter to the offset's; null when
  // it is the same one, otherwise the caller deletes it.
  virtual QelSurface* CreateOffset(QelGeoFactory* factory, double offset, const QelSurLimits& limits,
                                   QelMathTransformation2D*& map) const;

  // --- P-curves that the surface keeps for itself
  QelProtectedPCurves& GetProtectedPCurves() { return _protectedPCurves; }
  const QelProtectedPCurves& GetProtectedPCurves() const { return _protectedPCurves; }
  void GetLateStreamLinks(QelListPtrQelIKvoObject& links) const override {
    _protectedPCurves.GetLinks(links);
  }
  void SetLateStreamLinks(QelListPtrQelIKvoObject& links) override { _protectedPCurves.SetLinks(links); }

  // --- Changes
  void IsModified() override;
  void IsTrimmed(unsigned char mode) override;
  void MaxLimitsHaveChanged(const QelSurLimits& before, const QelSurLimits& after);
  void DropCaches() override;
  void ClearBoxes();
  void ClearEquations();
  void DestroyOptData() override;
  bool IsOptData() const override;
  // Patches were added or taken away at the ends; the others kept their numbers and their shape.
  void UpdateOptData();
  void Clear() override;

  // --- Surfaces beside this one: made from it, and standing on what it stands on, but not on the surface
  // itself. They would be left behind when it is changed or moved alone. Offset surfaces can be such.
  // DefinitionHasChanged and PrepareMotion see to them.
  virtual bool StandsBeside(const QelSurfaceKvo&) const { return false; }
  // Nothing changes the shape from now on.
  virtual void KeepShape() {}
  // Before the surface beside which this one stands moves.
  virtual void ComeAlongOrKeepShape(QelTransfoManager&) {}

  // --- Queries
  // Tells the manager which part of the objects below the surface is in use. Classes that know it pass the
  // limits on themselves, then call this form for the rest.
  void PropagateQuery(QelIKvoUnknown* from, const QelSurLimits& limits, QelKvoQueryManager& manager) override;
  void StartQuery(QelIKvoUnknown* from, QelKvoQueryManager& manager) override;
  virtual unsigned QueryLimitsManagement(QelSurLimits*) const { return 0; }
  unsigned GetLimitsManagement() const override { return QueryLimitsManagement(nullptr); }
  // How smoothly the surface closes in a QelPeriodicDirection; false when nothing is known of it.
  virtual bool QelKvoPeriodicityManager_GetInfo(unsigned char direction, QelKvoPeriodicityInfo& info) const;
  virtual void QelKvoPeriodicityManager_SetInfo(unsigned char direction, const QelKvoPeriodicityInfo& info);

  // --- Comparison and checks
  // Settles null, other classes and the object itself, then asks CompareDefinition.
  void CompareGeometry(const QelGeometryKvo* other, QelCompareContext& context,
                       QelCompareResult& result) const override;
  void CheckUp(QelTwx_CHECKUP* report) override;
  virtual void CheckFromFace(const QelSurLimits&, QelKvoObject*, QelTwx_CHECKUP*) {}
  // Runs the cleaner's rule for surfaces and notes its result on the surface.
  static void ContinuitySurfaceCheck(const QelSurface* surface);

  std::size_t GetDynamicMemoryBytes() const override;
  int _IsStreamable(int version, unsigned char& exact) const override;
  void Stream(QelKvoStream& stream) const override { WriteExchange(stream); }
  void UnStream(QelListPtrQelIKvoObject& links, QelKvoStream& stream) override {
    ReadExchange(links, stream);
  }
  int GetStreamPreferedRank() const override { return 3; }

 protected:
  const std::vector<std::unique_ptr<QelMathFunctionX>>& GetFunctions() const;

  // Takes everything over from a surface of the same class, current limits included. What the source needs is
  // read from the manager.
  virtual void CopyDefinition(const QelSurfaceKvo& source, QelCloneManager& manager) = 0;
  // Moves the surface, and tells the manager how its parameters change. What it can't do is refused by
  // RefuseOperation, before anything has changed.
  virtual void MoveDefinition(const QelMathTransformation& motion, QelTransfoManager& manager) = 0;
  // Whether the motion takes the surface onto another one of the same class, with the map of IsConfused
  // unless that is null.
  virtual bool IsMovedOnto(const QelMathTransformation& motion, const QelSurfaceKvo& other,
                           QelMathTransformation2D* map) const;
  // Whether MoveDefinition can make copies under maps that are no similitudes.
  virtual bool IsStretchable() const { return false; }
  // The surface behind a linear transformation.
  QelGeometry* CreateLinearTransfoCopy(QelTransfoManager& manager) const;
  // What a check of this class looks at beside the shape.
  virtual void CheckDefinition(QelTwx_CHECKUP&) {}
  // For the end of set-ups and of every change of the definition: tells the users and runs the cleaner rule,
  // unless the surface is only being made. Surfaces beside it keep their shape.
  void DefinitionHasChanged();
  // The same, when those have been seen to.
  void TellChange();

  // Of the oriented box of a part of the surface: along its greatest extents.
  virtual QelBoxAxes FindBoxAxes(const QelSurLimits& limits) const;

  // Throws catalogue error 13 when limits for an offset leave the maximum limits.
  void CheckOffsetLimits(const QelSurLimits& limits) const;

  // Compares what defines the surface with another one of the same class. False ends the comparison.
  virtual bool CompareDefinition(const QelSurfaceKvo& other, QelCompareContext& context,
                                 QelCompareResult& result) const = 0;
  // The limits, as far as the context asks for them.
  bool CompareLimits(const QelSurfaceKvo& other, QelCompareContext& context, QelCompareResult& result) const;
  // Whether the other surface, as it stands, has the same geometry: for surfaces without a shape of their own
  // to compare.
  bool TestConfusionUsingCompareGeometry(const QelMathTransformation& transformation, const QelSurface* other,
                                         QelMathTransformation2D* map) const;

  // Takes new current limits over, and tells nobody. On a surface with knots they are rounded to what a
  // record gives back.
  void StoreLimits(double startU, double startV, double endU, double endV);
  void StoreLimits(const QelSurLimits& limits);
  // What becomes of limits when only this part of the surface is left, in one direction or in both: all of it
  // where they lay elsewhere, or only touched it.
  static QelMathInterval KeepWithin(const QelMathInterval& left, const QelMathInterval& range);
  static QelSurLimits KeepWithin(const QelSurLimits& left, const QelSurLimits& limits);
  // For copies: those of the source as they are. A moved copy can stand on what was moved already, where the
  // same values are other places, until its own motion.
  void CopyLimits(const QelSurfaceKvo& source);

  // Brings the parameter found for a point into limits: moved by whole periods, and onto an end that is no
  // farther away than the margin. None, and the output unchanged, when it lies outside. On the seam when both
  // ends of the limits are the same place, and the point lies there.
  QelSolutionDiagnostic KeepWithinLimits(double u, double v, double marginU, double marginV,
                                         const QelSurLimits& limits, QelSurParam& param) const;

  // The surface's own interface; null once nobody holds it any more.
  QelSurface* GetOwnSurface() const;
  // The implementation of the geometric representation when that is another surface; else null.
  const QelSurfaceKvo* GetOtherRepresentation() const;

 private:
  std::vector<QelSurfaceKvo*> FindSurfacesBeside() const;
  void EvalOthers(const QelSurParam& param, const QelSurEvalCommand& command, QelSurEvalLocal& result) const;
  void SetNormal(const QelSurParam& param, const QelSurEvalCommand& command, const QelMathVector* S,
                 QelSurEvalLocal& result) const;
  template <class Use>
  void ForEachNode(const QelSurLimits& limits, int nbU, int nbV, int order, const Use& use) const;
  QelSurfaceKvoOptData1& OptData() const;
  int ComputeOrientedBox(const QelSurLimits& limits, QelMathOBB& box) const;
  int ComputeCloud(const QelSurLimits& limits, QelMathOBBCloud& cloud) const;
  void PurgeOptData();
  void ReportChangeUnderLock() const;
  void CheckNormal(QelTwx_CHECKUP& report);

  double _startU = 0.0, _startV = 0.0, _endU = 0.0, _endV = 0.0;  // current limits
  QelEquationLocks _locks{*this};
  mutable std::unique_ptr<QelSurfaceKvoOptData1> _optData;  // made when first needed
  QelProtectedPCurves _protectedPCurves{*this};
};
