#pragma once

#include <vector>

#include "library/CurveKvo.m/Curves/QelKnotChange.h"
#include "library/PointKvo.m/Points/QelPointKvo.h"
#include "platform/interfaces/QelPointOnEdgeCurve.h"
#include "platform/objects/QelCrvParam.h"
#include "platform/objects/QelKvoClass.h"

class QelCurveSource;
class QelEdgeCurveRefKvo;
class QelMathTransformation1D;

// The point E(t) of an edge curve. Beside its place there it keeps, as it was given, its place on some of the
// edge's curves, the specified curves. All these are one point, up to the gap of the edge curve. The place on
// any other curve of the edge follows from the edge curve's maps. When the edge loses a curve, the point
// loses its place there, and stays on the edge.
//
// It subscribes to the edge curve and to the specified curves, each of which it names once.
class QEL_EXPORT QelPointOnEdgeCurveKvo final
    : public QelKvoClass<QelPointOnEdgeCurveKvo, QelPointKvo, QelPointOnEdgeCurve>,
      public QelKnotChange::Follower {
 public:
  static constexpr QelKvoClassInfo kInfo{"QelPointOnEdgeCurveKvo", 14};
  using QelKvoClass::QelKvoClass;

  // --- Set-up. What is given counts as QelGivenOnCurve tells.
  // Of a curve that is given twice the last parameter holds.
  void Set(int n, QelCurve* const curves[], const QelCrvParam params[], QelCurve* edgeCurve);
  // Moves the point along the edge curve, with its places on all specified curves.
  void SetParam(const QelCrvParam& param) override;
  // Corrects the place on one curve, which is specified from then on, and leaves the others.
  void SetParamOn(QelCurve* curve, const QelCrvParam& param);
  // Keeps the specified curves that the other edge curve contains; without one it refuses.
  void SetCurve(QelCurve* edgeCurve) override;
  // The edge curve has lost this curve: drops the place there. The others stay.
  void LeaveCurve(QelCurve* curve);
  // For records in parts: adds the places on curves that aren't specified yet, and answers whether there were
  // any. The first curve is the edge curve. On an empty point it sets all of them, and answers false.
  bool UnStreamAddSpec(int n, QelCurve* const curves[], const QelCrvParam params[]);

  // --- Places
  QelCurve* GetCurve() const override { return _specs.empty() ? nullptr : _specs.front().curve; }
  QelGeometry* GetSupport() const override;
  void GetParam(QelCrvParam& param) const override;
  int GetNumberOfSpecCurves() const;
  // From 0, without the edge curve.
  void GetSpec(int i, QelCurve*& curve, QelCrvParam& param) const;
  // False when the curve isn't specified: then the parameter comes through the edge curve.
  bool GetParamOn(const QelCurve* curve, QelCrvParam& param) const;
  bool GetMathPoint(QelMathPoint& point) const override;
  // Holds the point of every place.
  void GetBoundingBox(QelMathBox& box) const override;

  void ListLinks(const QelKvoLinkList& list) const override;
  void Clear() override;
  std::size_t GetDynamicMemoryBytes() const override;

  // --- Copies and motions
  QelIKvoObject* Clone(QelCloneManager& manager) const override;
  bool CopyFrom(const QelKvoObject& source, QelCloneManager& manager) override;
  void Move3D(QelTransfoManager& manager) override;
  QelGeometry* CloneAndMove3D(QelTransfoManager& manager) const override;
  QelKvoAttrReframeDesignLimits* ReframeDesignLimits(const double& oldInfinite,
                                                     const QelCloneManager* manager) override;

  // --- Queries and notices
  void PropagateQuery(QelIKvoUnknown* from, QelKvoQueryManager& manager) override;
  int IsIndexOffsetSensitive(QelListPtrQelIKvoObject& sensitive) override;
  void UpdateAfterCleanNegativeOffsets(QelIKvoObject* support, short offset, short second) override;
  void FollowKnots(const QelKnotChange& change) override;

  // --- Comparison, check and dump
  void CompareGeometry(const QelGeometryKvo* other, QelCompareContext& context,
                       QelCompareResult& result) const override;
  void CheckUp(QelTwx_CHECKUP* report) override;
  // Reports a point outside the model, places outside their curves, and places that lie apart by more than
  // the tolerance. 0 stands for the edge curve's own gap, but at least 0.1 at scale 1.
  void CheckGeometry(double tolerance, QelTwx_CHECKUP* report) const;
  void Dump(QelKvoOutput& output) const override;

  // --- Record
  int GetStreamPreferedRank() const override { return 8; }
  bool IsSmallerThan255BytesOnDisk() const override { return _specs.size() < 8; }
  void Exchange(QelKvoStreamImpl& record) override;

 private:
  // A place on a curve: arc and local value, without a reference.
  struct Spec {
    QelCurve* curve;
    QelCrvParam place;

    // Null when the curve is gone.
    const QelCurveSource* GetSource() const;
    // On the curve's own reference.
    QelCrvParam GetParam() const;
  };
  using Specs = std::vector<Spec>;

  static Spec MakeSpec(QelCurve* curve, const QelCrvParam& param);
  // Null once the edge curve is gone.
  const QelEdgeCurveRefKvo* FindEdge() const;
  // The place on the edge curve, from those on its curves.
  static QelCrvParam FindPlaceOnEdge(const Specs& specs);
  // Subscribes to all curves, and leaves the former ones.
  void ReplaceAll(Specs specs);
  // The same places on the images of the curves. The function takes a spec and answers its image.
  template <class GetImage>
  static Specs MapAll(const Specs& specs, const GetImage& getImage);
  // Takes them by value: a callback can change the point meanwhile.
  static Specs MoveAll(Specs specs, QelTransfoManager& manager);
  void CheckPlaces(double tolerance, QelTwx_CHECKUP& report) const;
  void ReportIfFrozen(const char* operation);
  void DefinitionHasChanged(const char* operation);
  // While that is switched on.
  static void CheckAfter(const char* operation, QelIKvoObject* point);

  Specs _specs;  // the edge curve first
};
