#pragma once

#include <algorithm>

#include "library/CurveKvo.m/Curves/QelCurveMultiArcParamRef.h"
#include "platform/framework/QelReport.h"
#include "platform/mathematics/QelTolerance.h"
#include "platform/objects/QelCrvLimits.h"
#include "platform/objects/QelKnotVector.h"
#include "platform/objects/QelKvoCleaner.h"
#include "platform/objects/QelKvoContainer.h"
#include "platform/objects/QelKvoPeriodicityInfo.h"

// A curve over a knot vector, with its current limits: splines and NURBS. Base is QelCurveKvo or
// QelPCurveKvo.
template <class Base>
class QEL_EXPORT QelMultiArc : public Base {
 public:
  explicit QelMultiArc(QelKvoContainer* container = nullptr) : Base(container) {
    _knots.SetTolerance(container ? container->GetToleranceObject() : QelGetDefaultTolerance());
  }

  using Base::GetLimits;
  using Base::GetMaxLimits;
  const QelKnotVector* GetKnotVector() const final { return &_knots; }
  const QelCrvParamReference* GetParamReference() const final { return &_reference; }
  bool IsClosed() const override { return _knots.IsPeriodic(); }
  void GetLimits(QelCrvLimits& limits) const override {
    limits.SetLocalExtremities(_start.LocalValue, _end.LocalValue, _start.ArcNumber, _end.ArcNumber, 0,
                               &_reference);
  }
  void GetMaxLimits(QelCrvLimits& limits) const override {
    double low, high;
    int arcLow, arcHigh;
    _knots.GetMaxExtremities(low, arcLow, high, arcHigh);
    limits.SetLocalExtremities(low, high, arcLow, arcHigh, 0, &_reference);
  }
  using Base::CreateParamUnfolded;
  QelCrvParam CreateParamUnfolded(double global) const final {
    QelParamData position;
    if (QelKvoCleanerIsActive(1) || !_knots.FindPositionAtOnce(global, position)) [[unlikely]]
      return Base::CreateParamUnfolded(global);
    return {position, &_reference};
  }
  int GetNumberOfComponent() const final { return _knots.GetNumberOfArcs(); }
  bool QelKvoPeriodicityManager_GetInfo(QelKvoPeriodicityInfo& info) const override {
    info = _periodicity;
    return info.IsPresent();
  }
  void QelKvoPeriodicityManager_SetInfo(const QelKvoPeriodicityInfo& info) override { _periodicity = info; }
  // The limits are kept with their arcs: they follow when these are renumbered.
  int IsIndexOffsetSensitive(QelListPtrQelIKvoObject& sensitive) override {
    QelIKvoObject* const itf = this->GetInterface();
    if (!itf) {
      QelKvonull();
      return 0;
    }
    sensitive.Append(itf);
    return 1;
  }
  void UpdateAfterCleanNegativeOffsets(QelIKvoObject* support, short offset, short) override {
    if (!support || support != this->GetInterface()) return QelKvonull();
    _start.ArcNumber += offset;
    _end.ArcNumber += offset;
    this->UpdateArcRange();
  }

 protected:
  // Where the arc stands, from 0. A closed curve goes on by whole turns; another one refuses an arc that it
  // doesn't have.
  int FindArc(int arc) const {
    const int place = _knots.FindArc(arc), offset = _knots.GetIndexOffset();
    if (place < 0) [[unlikely]]
      this->ThrowErrorOnArcNumber(1 - offset, _knots.GetNumberOfArcs() - offset, arc);
    return place;
  }
  // Without a reference the parameter's value is the global one.
  QelParamData Locate(const QelCrvParam& param) const {
    QelParamData position{param.GetLocalParam(), param.GetArcNumber()};
    if (!param.GetParamReference()) [[unlikely]]
      _knots.ComputeLocalPosition(param.GetLocalParam(), position);
    return position;
  }
  // The current limits, from global values. One that falls on a knot stands on the arc inside.
  void PlaceLimits(double start, double end) { _reference.ComputeLocalPositions(start, _start, end, _end); }
  // The same, as far as the curve reaches now. When nothing is left of them, it's the whole curve.
  void PlaceLimitsWithin(double start, double end) {
    const double first = _knots.GetKnots()[0], last = _knots.GetKnots()[_knots.GetNumberOfArcs()];
    const bool isLeft = std::max(start, first) < std::min(end, last);
    PlaceLimits(isLeft ? std::max(start, first) : first, isLeft ? std::min(end, last) : last);
  }
  // For the end of a cut. Local values on an arc that was cut in front count from the cut now: that concerns
  // everybody who has computed something over it.
  void ArcsWereCut(bool isCutInFront) {
    this->UpdateArcRange();
    if (isCutInFront) this->GetUses().Tell(false);
  }
  // Takes the limits over as they are and tells that they changed.
  void StoreLimits(const QelCrvLimits& limits) {
    limits.GetLocalExtremities(_start.LocalValue, _end.LocalValue, _start.ArcNumber, _end.ArcNumber);
    this->IsTrimmed(1);
  }

  void CopyKnotsAndLimits(const QelMultiArc& source) {
    _knots = source._knots;
    _start = source._start;
    _end = source._end;
    _periodicity = source._periodicity;
  }

  QelKnotVector _knots{3};
  QelParamData _start{0.0, 1};
  QelParamData _end{1.0, 1};
  QelKvoPeriodicityInfo _periodicity;  // a change of the curve erases it

 private:
  QelCurveMultiArcParamRef _reference{this};
};
