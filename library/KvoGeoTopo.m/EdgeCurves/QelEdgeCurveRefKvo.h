#pragma once

#include <algorithm>
#include <memory>
#include <utility>
#include <vector>

#include "library/CurveKvo.m/Curves/QelCurveBaseKvo.h"
#include "library/KvoGeoTopo.m/EdgeCurves/QelMapXTable.h"
#include "platform/interfaces/QelEdgeCurve.h"
#include "platform/objects/QelEquationLocks.h"
#include "platform/objects/QelHeldLink.h"
#include "platform/objects/QelLimitsMemo.h"

class QelPointOnEdgeCurve;
class QelPointOnEdgeCurveKvo;
struct QelSharpnessKvoData;

// Base of the edge curves. An edge curve stands for all curves along one edge: those that the faces around it
// carry, in space or on their surfaces, and further edge curves. Its table of map-x ties them together. As a
// curve it's the reference curve of the table, between limits of its own.
//
// As an argument the edge curve itself stands for the reference curve.
//
// Where things stand:
//   QelMapXTable.cpp                   the curves, and parameters on the way from one to another
//   QelEdgeCurveRefKvo.cpp             the edge curve as a curve: limits, evaluation, boxes
//   QelEdgeCurveDefinition.cpp         how it gets its table, and what follows from another one
//   QelEdgeCurveServices.cpp           copies and motions, links, check-up, dump
//   QelEdgeCurveSharpness.cpp          the dynamic object, and how the surfaces meet along the edge
//   QelEdgeCurveSimplify.cpp           the part between two surfaces
//   QelEdgeCurveLimitsQueries.cpp      cutting back to what is in use
//   QelEdgeCurveCheck.cpp              whether points of all curves agree; what takes points on edge curves
//   QelCompareEdgeCurves.cpp           SameData
//   Data_GeometricObjectsKvo.m/QelEdgeCurveRefKvoData.cpp   the record
class QEL_EXPORT QelEdgeCurveRefKvo : public QelCurveBaseKvo {
 public:
  using Maps = QelMapXTable::Maps;

  using QelCurveBaseKvo::QelCurveBaseKvo;

  static const char* ClassName() { return "QelEdgeCurveRefKvo"; }
  static const QelMetaClass& MetaObject();
  const QelMetaClass& GetMetaObject() const override { return MetaObject(); }

  // The implementation behind a curve that is an edge curve; null for another one.
  static QelEdgeCurveRefKvo* Of(const QelCurve* curve);

  // --- Set-up. The maps are copied. A gap that isn't above 0 is measured.
  // All maps have the same reference curve.
  void SetMapX(int n, const QelMapX* const maps[], double gap);
  // Adds an entry, or replaces that of the same curve. The gap is the larger one of the given and the
  // measured.
  void SetMapX(const QelMapX* map, double gap);

  // --- The table
  // The edge curve whose table, limits and sharpness these are: this one, or the one that a contact curve
  // holds. Changes go there too.
  virtual const QelEdgeCurveRefKvo& GetTableOwner() const { return *this; }
  QelEdgeCurveRefKvo& GetTableOwner() {
    return const_cast<QelEdgeCurveRefKvo&>(std::as_const(*this).GetTableOwner());
  }
  const QelMapXTable& GetTable() const { return GetTableOwner()._table; }
  const Maps& GetMaps() const { return GetTable().GetMaps(); }
  QelCurve* GetRefCurve() const {
    QelCurve* const own = _reference.Get();  // whoever has one answers itself
    return own ? own : GetTable().GetRefCurve();
  }
  double GetMaxGap() const { return GetTable().GetGap(GetModelSize()); }
  // Measures the gap and keeps it.
  double ComputeMaxGap();
  // Cuts all maps to the range that every curve still covers.
  void UpdateMapX();

  // --- What the table tells, also of the edge curve itself
  bool IsContaining(const QelCurve* curve) const override {
    return GetTable().IsContaining(AsReference(curve));
  }
  // For compacting loops. Only an edge curve without a table of its own, such as a contact curve, answers:
  // with its reference curve, when that is drawn on the surface. Otherwise the result stays as it is.
  bool FindPCOnSupportForLoopCompact(const QelSurface* support, QelPCurve*& result) const;
  short GetRelativeOrientation(const QelCurve* curve) const {
    return GetTable().GetRelativeOrientation(AsReference(curve));
  }
  bool Carry(const QelCrvParam& param, const QelCurve* from, const QelCurve* to, QelCrvParam& result,
             const QelMapXTable::Way& way) const {
    return GetTable().Carry(param, AsReference(from), AsReference(to), result, way);
  }
  void GetEquivalentPoint(const QelCrvParam& param, const QelCurve* from, const QelCurve* to,
                          QelCrvParam& result, short mode = 1) const;
  void GetEquivalentParam(int n, const QelCurve* const curves[], const QelCrvParam params[],
                          QelCrvParam& result) const;
  // Answers a QelEdgeCurveDistance.
  int Compare(int n, const QelCurve* const curves[], const QelCrvParam params[], QelCrvParam& result,
              double* length) const;
  // A new one; the caller deletes it.
  QelMapX* GetMapX(const QelCurve* first, const QelCurve* second) const;

  // --- Limits and parameters
  using QelCurveBaseKvo::GetLimits;
  using QelCurveBaseKvo::GetMaxLimits;
  void GetLimits(QelCrvLimits& limits) const override;
  // Those of the first entry on the reference curve, as far as that still reaches.
  void GetMaxLimits(QelCrvLimits& limits) const override;
  void GetInternalMaxLimits(int arc, QelCrvLimits& limits) const override;
  void GetInternalLimits(int arc, QelCrvLimits& limits) const override;
  // Limits of another curve are ignored.
  void SetLimits(const QelCrvLimits& limits) override;
  int GetNumberOfComponent() const override;
  const QelKnotVector* GetKnotVector() const override;
  // The reference curve's, also over its seam.
  void AddBorders(const QelMathInterval& range, std::vector<double>& borders) const override;
  std::shared_ptr<const QelCurveOutline> GetOutline(const QelCrvLimits& limits) const override;
  const QelCrvParamReference* GetParamReference() const override;
  // As given, also on a closed curve: an edge can run over the seam.
  void CreateParam(double global, QelCrvParam& param) const override;
  void CreateParam(double local, int arc, QelCrvParam& param) const override;
  QelCrvParam CreateParamUnfolded(double global) const override;
  QelCrvParam CreateParamUnfolded(double local, int arc) const override;
  double GetNaturalParamFromParam(const QelCrvParam& param) const override;
  void GetParamFromNaturalParam(double natural, QelCrvParam& param) const override;
  void ReframeRange(double& start, double& end, double oldInfinite) const override;
  // Found on the reference curve, else on the first curve that can tell.
  QelSolutionDiagnostic GetParam(const QelMathPoint& point, QelCrvParam& param) const override;
  QelSolutionDiagnostic GetParam(const QelMathPoint& point, QelCrvParam& param,
                                 const QelCrvLimits& limits) const override;

  // --- Evaluation and shape, those of the reference curve. It's locked as often as the edge curve.
  void EvalOrders(const QelCrvParam& param, int order, QelMathVector* out) const override;
  using QelCurveBaseKvo::Eval;
  void Eval(const QelCrvParam& param, const QelCrvEvalCommand& command, QelMathPoint* point,
            QelMathVector* d1, QelMathVector* d2, QelMathVector* d3) const override;
  void Lock(const void* owner) override;
  void Unlock(const void* owner) override;
  bool IsLocked(int* count = nullptr) const override { return _locks.IsHeld(count); }
  void GetEquation(int arc, const QelMathFunctionX*& x, const QelMathFunctionX*& y,
                   const QelMathFunctionX*& z) const override;
  void GetGlobalEquation(const QelMathFunctionX*& x, const QelMathFunctionX*& y,
                         const QelMathFunctionX*& z) const override;
  bool HasMathCurve() const override;
  QelMathCurve* GetMathCurve() const override;
  bool IsClosed() const override;
  bool IsInvariant(const QelMathTransformation& transformation, QelMathTransformation1D* map) const override;
  const QelCurve* GetGeometricRep(QelCrvLimits& limits, short& orientation) const override;
  void GetAllGeometricRep(QelListPtrQelCurve& list, QelHashTabQelIKvoUnknown* seen) const override;
  int CreateProjection(QelPlane* plane, QelPCurve*& result, const QelSetOfCrvParams* in,
                       QelSetOfCrvParams* out) const override;

  // --- Boxes: those of the reference curve, widened so that they hold every curve as it is now. That can
  // take more than the gap, which says how well the curves fitted when they were put together.
  double GetMargin() const {
    const double gap = GetMaxGap();
    return std::max(gap, GetTable().GetDistance(gap));
  }
  void GetBoundingBox(QelMathBox& box) const override;
  void GetBox(const QelCrvLimits& limits, QelMathBox& box) const override;
  int GetAdvancedBox(const QelCrvLimits& limits, QelMathAdvancedBox& box) const override;
  bool IsAdvancedBoundingBoxTypeAvailable(QelMathAdvancedBoxTypeEnum type) const override;
  void GetInternalMaxBoundingBox(int arc, QelMathBox& box) const override;
  void GetInternalBoundingBox(int arc, QelMathBox& box) const override;

  // --- Copies and motions
  QelIKvoObject* Clone(QelCloneManager& manager) const override;
  bool CopyFrom(const QelKvoObject& source, QelCloneManager& manager) override;
  // Points on the edge move with it: they have places on its other curves too, which may become others, or
  // change their parameters.
  void PrepareMotion(QelTransfoManager& manager) override;
  void Move3D(QelTransfoManager& manager) override;
  QelGeometry* CloneAndMove3D(QelTransfoManager& manager) const override;
  QelKvoAttrReframeDesignLimits* ReframeDesignLimits(const double& oldInfinite,
                                                     const QelCloneManager* manager) override;
  bool IsDeepConfused(QelTransfoManager&, const QelGeometry*) const override { return false; }
  int GetMaxSimilarityLevel() const override { return 2; }

  // --- Changes
  void DropCaches() override {
    _table.ForgetContents();
    _limitsFit.Forget();
    _greatestFit.Forget();
  }
  void ForgetMeasures() override { _table.ForgetDistance(); }
  void RunCleanerRules() const override;
  void Clear() override;

  // --- Sharpness: how the surfaces of two p-curves meet along the edge. An edge curve tells it of those that
  // no nested edge curve contains together.
  QelKvoDynObject* CreateDynObject() override;
  short DynObjectIsUseless() const override;
  // The newest first; without what was told of curves that have left the edge curve, or are gone.
  std::vector<QelSharpnessKvoData> GetSharpnessKvoData() const;
  short GetSharpness(const QelPCurve* first, const QelPCurve* second, short* continuity,
                     short* convexity) const;
  // What is known already stays; only a convexity that was missing is added.
  void SetSharpness(const QelPCurve* first, const QelPCurve* second, short continuity, short convexity);

  // --- The edge between two surfaces: null when it has no curve there. The caller deletes the mapping.
  virtual QelCurve* Simplify(QelSurface* first, QelSurface* second, QelMathFunctionX*& mapping) const;

  // --- Points on the edge curve, and checks
  bool IsContainingWithLimits(const QelCurve* curve, QelPointOnEdgeCurve* start, QelPointOnEdgeCurve* end,
                              QelPointOnEdgeCurve* curveStart, QelPointOnEdgeCurve* curveEnd) const;
  bool CheckGeometry(QelPointOnEdgeCurve* start, QelPointOnEdgeCurve* end, double gapTolerance,
                     QelTwx_CHECKUP* report, QelKvoObject* reported) const;
  void CheckUp(QelTwx_CHECKUP* report) override;
  void CheckLoaded() const override;

  // --- Links and queries
  void ListLinks(const QelKvoLinkList& list) const override;
  int GetStreamPreferedRank() const override { return 6; }
  void StartQuery(QelIKvoUnknown* from, QelKvoQueryManager& manager) override;
  unsigned QueryLimitsManagement(QelCrvLimits* limits) const override;
  void PropagateQuery(QelIKvoUnknown* from, const QelCrvLimits& limits, QelKvoQueryManager& manager) override;

  // --- Comparison and dump
  void CompareGeometry(const QelGeometryKvo* other, QelCompareContext& context,
                       QelCompareResult& result) const override;
  std::size_t GetDynamicMemoryBytes() const override;
  void Dump(QelKvoOutput& output) const override;
  void DeepDump(QelKvoOutput& output, short depth) const;

  // --- Record
  int _IsStreamable(int version, unsigned char& exact) const override;
  void Exchange(QelKvoStreamImpl& record) override;
  void SpecificUnstreamLimitsForIncrementalStream(QelKvoStreamImpl* stream, QelListPtrQelIKvoObject& links,
                                                  LimitCompactInfo& limits) override;

 protected:
  // The one way into the table, for set-ups, records, copies and motions. Every map has the same reference
  // curve. Takes the maps over, holds their curves and lets the former ones go; when it throws, nothing has
  // changed. The caller then sets the limits, and ends with DefinitionHasChanged.
  void ReplaceMaps(Maps maps, double gap);
  // In order.
  void StoreLimits(double start, double end);
  // Passes all limits on the reference curve through a change of its parameter.
  virtual void ChangeLimits(const RangeChange& change);
  // Points on this edge curve, and on those around it, that have a place on a curve which another table
  // leaves out. A set-up and a motion look for them first, and let them drop these places when the table is
  // there.
  struct LostPlace {
    QelPointOnEdgeCurveKvo* point;
    QelCurve* curve;
  };
  std::vector<LostPlace> FindLostPlaces(const Maps& maps) const;
  // The edge curves around this one. If its gap grows, they must measure theirs anew: they hold the same
  // curves.
  std::vector<QelEdgeCurveRefKvo*> FindEdgesAround() const;
  // The simplest map that does the same.
  static std::unique_ptr<QelMapX> Simplest(std::unique_ptr<QelMapX> map);
  // Places on the edge are parameters of its reference curve. So that one stays when the edge gets curves
  // that are all its own already: the reference curve then, when it's one of them, else null.
  QelCurve* FindKeptReference(const QelListPtrQelCurve& curves) const;
  // What every set-up ends with: all of these at once. A gap that isn't above 0 is measured.
  void Define(Maps maps, const QelCrvLimits& limits, double gap, const char* operation = nullptr);
  // Tells the users and runs the cleaner's rules, unless the curve is only being made. An operation with a
  // name has the curve checked.
  void DefinitionHasChanged(const char* operation = nullptr);
  // While that is switched on.
  static void CheckAfter(const char* operation, QelIKvoObject* edgeCurve);

  // The linear map-x that takes one range to the other, in the direction in which the curves run together.
  static std::unique_ptr<QelMapX> MakeLinearMap(QelCurve* reference, const QelCrvLimits& referenceLimits,
                                                QelCurve* curve, const QelCrvLimits& limits);

  // --- The records of versions that knew no table: each kind has its own.
  virtual bool FitsOldRecord() const { return false; }
  virtual void ExchangeOldRecord(QelKvoStreamImpl&) { RefuseOperation("Exchange"); }
  // Whether the limits can be told on every curve.
  bool HasEndsOnEveryCurve() const;
  // For maps without ranges, whose curves are all there.
  void TakeOldRecord(Maps maps, const QelCrvLimits& limits, double gap);
  // For maps that know their ranges.
  void TakeOldMaps(Maps maps, const QelCrvLimits& limits, double gap);

  // The reference curve's implementation. One of another model can go away: then the first form throws, and
  // the second one reports and answers null.
  const QelCurveBaseKvo& Reference() const;
  const QelCurveBaseKvo* FindReference() const;

 private:
  struct Record;

  // The reference curve for the edge curve itself.
  const QelCurve* AsReference(const QelCurve* curve) const;
  // Whether the ends of the greatest limits are one point.
  bool EndsMeet() const;
  bool GetBoxOfOtherCurves(const QelCrvLimits& limits, QelMathBox& box) const;
  void ComputeGapPointOnEdgeCurve(const QelPointOnEdgeCurve* point, double& gap) const;

  // --- Parts and copies
  // With the map from this edge curve to the result; null between equal parameters.
  QelCurve* SimplifyWithMap(QelSurface* first, QelSurface* second, std::unique_ptr<QelMapX>& map) const;
  // The image of a curve can be shorter than the curve: cuts a copy to what its curves cover.
  void KeepWithinCurves(QelIKvoObject* copy) const;
  // Cuts some of the own maps, and the limits, to the range that all their curves still cover. Nothing
  // changes when there is none.
  void CutToCurves(const Maps& maps);
  // Whether versions without a table can hold the edge curve, and as it is.
  bool HasOldRecord(unsigned char& exact) const;

  // --- Limits queries
  bool PassQueryOn(const QelCrvLimits& limits, QelKvoQueryManager& manager);
  bool IsFat() const;
  bool IsEndless() const;
  // The square of the distance within which the curves count as one; below 0 when they aren't.
  double ComputeSafeGap2() const;

  // --- Sharpness
  // The edge curve, this one or a nested one, that tells how sharp the edge is between the two.
  const QelEdgeCurveRefKvo& FindSharpnessOwner(const QelPCurve* first, const QelPCurve* second) const;
  // What of it would stay with another table.
  std::vector<QelSharpnessKvoData> GetSharpnessWithin(const QelMapXTable& table) const;
  void StoreSharpness(std::vector<QelSharpnessKvoData> data);
  // From the curve that this one is an image of. P-curves that it doesn't contain itself are replaced by
  // their images.
  void TakeSharpness(std::vector<QelSharpnessKvoData> data, QelCloneManager& manager);

  // Locks on a former reference curve end with its replacement.
  QelHeldLink<QelCurve> _reference{this, QelHeldLocks::UntilReplaced};
  QelMapXTable _table;
  double _distanceBefore = QelMapXTable::kNotMeasured;  // the motion that it's prepared for
  double _start = 0.0, _end = 0.0;
  mutable QelLimitsMemo _limitsFit,
      _greatestFit;  // nothing has to be cut from them, as long as the maps stay
  QelEquationLocks _locks{*this};
};
