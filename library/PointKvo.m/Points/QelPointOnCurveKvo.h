#pragma once

#include "library/CurveKvo.m/Curves/QelKnotChange.h"
#include "library/PointKvo.m/Points/QelPointOnSupportKvo.h"
#include "platform/interfaces/QelPointOnCurve.h"
#include "platform/objects/QelCrvParam.h"
#include "platform/objects/QelKvoClass.h"

class QelMathTransformation1D;

// The point C(t) of a curve, given by an arc of the curve and the local value on it.
class QEL_EXPORT QelPointOnCurveKvo final
    : public QelKvoClass<QelPointOnCurveKvo, QelPointOnSupportKvo, QelPointOnCurve>,
      public QelKnotChange::Follower {
 public:
  static constexpr QelKvoClassInfo kInfo{"QelPointOnCurveKvo", 11};
  using QelKvoClass::QelKvoClass;

  // --- Set-up. What is given counts as QelGivenOnCurve tells.
  void Set(const QelCrvParam& param, QelCurve* curve);
  void SetParam(const QelCrvParam& param) override;
  // Refuses null, with a report. The arc and the local value stay.
  void SetCurve(QelCurve* curve) override;
  QelCrvParam GetParam() const;
  void GetParam(QelCrvParam& param) const override { param = GetParam(); }
  QelCurve* GetCurve() const override;

  bool GetMathPoint(QelMathPoint& point) const override;

  // --- Copies and motions
  bool CopyFrom(const QelKvoObject& source, QelCloneManager& manager) override;
  void Move3D(QelTransfoManager& manager) override;
  QelGeometry* CloneAndMove3D(QelTransfoManager& manager) const override;

  // --- Queries and notices
  void PropagateQuery(QelIKvoUnknown* from, QelKvoQueryManager& manager) override;
  int IsIndexOffsetSensitive(QelListPtrQelIKvoObject& sensitive) override;
  // The curve has numbered its arcs anew.
  void UpdateAfterCleanNegativeOffsets(QelIKvoObject* support, short offset, short second) override;
  void FollowKnots(const QelKnotChange& change) override;

  void Dump(QelKvoOutput& output) const override;

  void Exchange(QelKvoStreamImpl& record) override;

 protected:
  bool CompareParams(const QelPointOnSupportKvo& other, double tolerance,
                     QelCompareResult& result) const override;

 private:
  // The same place as another point's, on the image of its curve. False when there is no image.
  bool TakePlace(const QelPointOnCurveKvo& source, QelCurve* image, const QelMathTransformation1D* map,
                 const QelCloneManager& manager);

  // Without a reference: the curve's own is asked for when it is needed, so it can't outlive the curve.
  QelCrvParam _place;
};
