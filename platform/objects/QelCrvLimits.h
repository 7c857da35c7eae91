#pragma once

#include <array>
#include <type_traits>

#include "platform/framework/QelExport.h"
#include "platform/mathematics/QelMathInterval.h"
#include "platform/objects/QelCrvParam.h"
#include "platform/objects/QelIsoParameter.h"
#include "platform/objects/QelLimitsOrder.h"

class QelSurLimits;

// A range on a curve: its two ends and the curve's reference, or empty. The mode is a QelLimitsOrder.
class QEL_EXPORT QelCrvLimits {
 public:
  QelCrvLimits() noexcept = default;  // empty
  QelCrvLimits(const QelCrvParam& low, const QelCrvParam& high, int mode = QelLimitsAsGiven);
  QelCrvLimits(double low, double high, const QelCrvParamReference* reference,
               int mode = QelLimitsAsGiven);  // global values
  QelCrvLimits(const QelParamData& low, const QelParamData& high, const QelCrvParamReference* reference,
               int mode = QelLimitsAsGiven);

  bool IsEmpty() const noexcept { return _state != 0; }
  QelCrvParam GetLow() const { return {_localLow, _arcLow, _reference}; }
  QelCrvParam GetHigh() const { return {_localHigh, _arcHigh, _reference}; }
  void GetLow(QelCrvParam& low) const { low = GetLow(); }
  void GetHigh(QelCrvParam& high) const { high = GetHigh(); }
  // On empty limits the given end becomes both ends.
  void SetLow(const QelCrvParam& low);
  void SetHigh(const QelCrvParam& high);

  // Global values: low, high.
  std::array<double, 2> GetExtremities() const { return {GetLow().GetParam(), GetHigh().GetParam()}; }
  void GetExtremities(double& low, double& high) const {
    low = GetLow().GetParam();
    high = GetHigh().GetParam();
  }
  void GetExtremities(QelCrvParam& low, QelCrvParam& high) const {
    low = GetLow();
    high = GetHigh();
  }
  // The same as an interval: an empty one, which still tells both ends, where they run the other way.
  QelMathInterval GetRange() const { return {GetLow().GetParam(), GetHigh().GetParam()}; }
  void SetExtremities(double low, double high, const QelCrvParamReference* reference);
  // The reference is the low end's.
  void SetExtremities(const QelCrvParam& low, const QelCrvParam& high);
  void GetLocalExtremities(double& low, double& high, int& arcLow, int& arcHigh) const noexcept;
  // State 0: defined; any other: empty.
  void SetLocalExtremities(double low, double high, int arcLow, int arcHigh, int state,
                           const QelCrvParamReference* reference) noexcept;
  const QelCrvParamReference* GetParamReference() const noexcept { return _reference; }
  // Exchanges the reference and converts nothing.
  void SetParamReference(const QelCrvParamReference* reference) noexcept { _reference = reference; }

  // Tested on global values. Empty limits contain nothing and are contained in nothing.
  bool IsContaining(const QelCrvParam& param, double tolerance = 0.0) const;
  bool IsContaining(const QelCrvLimits& limits, double tolerance = 0.0) const;
  // 0 inside, else the distance to the nearer end; QelMathInfinite from empty limits.
  double DistanceTo(const QelCrvParam& param) const;

  void SetToIntersection(const QelCrvLimits& other);
  void ApplyTransformation1D(const QelMathTransformation1D& transformation, QelCrvLimits& result) const;
  // These are the limits of an isoparametric curve that covers the surface range `full`: the range of the
  // curve that covers `part`.
  void GetEquivalentLimits(const QelSurLimits& full, const QelSurLimits& part, QelIsoParameter iso,
                           QelCrvLimits& out) const;

  // Same ends and state; the references are not compared.
  bool operator==(const QelCrvLimits& other) const noexcept;
  bool operator!=(const QelCrvLimits& other) const noexcept { return !(*this == other); }

 private:
  double _localLow = 0.0;
  double _localHigh = 0.0;
  int _arcLow = 1;
  int _arcHigh = 1;
  unsigned _state = 1;
  const QelCrvParamReference* _reference = nullptr;
};

static_assert(sizeof(QelCrvLimits) == 40 && std::is_trivially_copyable_v<QelCrvLimits>);
