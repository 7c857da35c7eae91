/*
 * Gives a curve with a single arc its limits and its answers about arcs. New limits pass
 * CheckLimits before StoreLimits keeps them, so a refusal leaves the old ones. Limits and
 * parameters made here refer to the member _reference, so they depend on the curve staying alive.
 */
#pragma once

#include "platform/objects/QelCheckLimits.h"
#include "platform/objects/QelCrvLimits.h"
#include "platform/objects/QelCrvParamRefMonoArc.h"

class QelMathBox;

// A curve of one arc, numbered 1, with its current limits. Base is QelCurveKvo or QelPCurveKvo.
template <class Base>
class QEL_EXPORT QelMonoArc : public Base {
 public:
  using Base::Base;

  using Base::GetLimits;
  using Base::GetMaxLimits;
  void GetLimits(QelCrvLimits& limits) const override {
    limits.SetLocalExtremities(_start, _end, 1, 1, 0, &_reference);
  }
  // Refuses another arc than 1 and what is not finite. Classes that test the range do it first.
  void SetLimits(const QelCrvLimits& limits) override {
    double start, end;
    CheckLimits(limits, start, end);
    StoreLimits(start, end);
  }
  const QelCrvParamReference* GetParamReference() const final { return &_reference; }
  int GetNumberOfComponent() const final { return 1; }
  int GetIndexOffset() const final { return 0; }
  void GetInternalBoundingBox(int arc, QelMathBox& box) const final {
    // With one arc, its box is that of the whole curve.
    if (arc != 1) this->ThrowErrorOnArcNumber(1, 1, arc);
    this->GetBoundingBox(box);
  }

 protected:
  void CheckLimits(const QelCrvLimits& limits, double& start, double& end) const {
    QelCheckLimits(limits);
    int arcStart, arcEnd;
    limits.GetLocalExtremities(start, end, arcStart, arcEnd);
    // The first wrong arc is named: 2 for limits from arc 2 to 3, but 3 for limits from arc 1 to
    // 3.
    if (arcStart != 1 || arcEnd != 1) this->ThrowErrorOnArcNumber(1, 1, arcStart != 1 ? arcStart : arcEnd);
  }
  void StoreLimits(double start, double end) {
    _start = start;
    _end = end;
    // Comes after both values are stored, so that the new limits are in place.
    this->IsTrimmed(1);
  }
  // Takes only the values, without a call to IsTrimmed.
  void CopyLimits(const QelMonoArc& source) {
    _start = source._start;
    _end = source._end;
  }
  QelCrvParam ParamAt(double value) const { return {value, 1, &_reference}; }
  void SetLimitsOf(double low, double high, QelCrvLimits& limits) const {
    limits.SetLocalExtremities(low, high, 1, 1, 0, &_reference);
  }

  double _start = 0.0;
  double _end = 0.0;

 private:
  QelCrvParamRefMonoArc _reference;
};
