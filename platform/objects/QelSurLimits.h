#pragma once

#include <array>
#include <type_traits>

#include "platform/framework/QelExport.h"
#include "platform/mathematics/QelMathInterval.h"
#include "platform/objects/QelLimitsOrder.h"
#include "platform/objects/QelSurParam.h"

// A rectangle in the parameter plane of a surface, in global values, or empty. The order is always start U,
// start V, end U, end V. The mode is a QelLimitsOrder, for each direction.
class QEL_EXPORT QelSurLimits {
 public:
  QelSurLimits() noexcept = default;  // empty
  QelSurLimits(const QelSurParam& low, const QelSurParam& high, int mode = QelLimitsAsGiven);
  QelSurLimits(double u0, double v0, double u1, double v1, const QelSurParamReference* reference,
               int mode = QelLimitsAsGiven);

  bool IsEmpty() const noexcept { return _state != 0; }
  int GetState() const noexcept { return _state; }  // 0 defined, any other empty
  void SetState(int state) noexcept { _state = state; }

  std::array<double, 4> GetExtremities() const noexcept { return {_u0, _v0, _u1, _v1}; }
  void GetExtremities(double& u0, double& v0, double& u1, double& v1) const noexcept {
    u0 = _u0;
    v0 = _v0;
    u1 = _u1;
    v1 = _v1;
  }
  void GetExtremities(QelSurParam& low, QelSurParam& high) const;
  // One direction: an empty interval, which still tells both ends, where they run the other way.
  QelMathInterval GetRangeU() const noexcept { return {_u0, _u1}; }
  QelMathInterval GetRangeV() const noexcept { return {_v0, _v1}; }
  void SetExtremities(double u0, double v0, double u1, double v1, const QelSurParamReference* reference);
  void SetExtremities(const QelParamData& u0, const QelParamData& v0, const QelParamData& u1,
                      const QelParamData& v1, const QelSurParamReference* reference);
  // The reference is the low corner's.
  void SetExtremities(const QelSurParam& low, const QelSurParam& high);
  void GetLocalExtremities(double& u0, double& v0, double& u1, double& v1, int& patchU0, int& patchV0,
                           int& patchU1, int& patchV1) const;
  void GetMiddle(double& u, double& v) const noexcept;
  const QelSurParamReference* GetParamReference() const noexcept { return _reference; }
  // Exchanges the reference; the global values stay.
  void SetParamReference(const QelSurParamReference* reference) noexcept { _reference = reference; }

  // Empty limits contain nothing and are contained in nothing.
  bool IsContaining(const QelSurParam& param, double tolerance = 0.0) const;
  bool IsContaining(const QelSurLimits& limits, double tolerance = 0.0) const;
  // Enlarges the rectangle; empty limits take what is added as it is.
  void AddInside(const QelSurLimits& limits);
  void AddInside(const QelSurParam& param);
  void SetToIntersection(const QelSurLimits& other);
  // The smallest rectangle around the four mapped corners.
  void ApplyTransformation2D(const QelMathTransformation2D& transformation, QelSurLimits& result) const;

  // Same corners and state; the references are not compared.
  bool operator==(const QelSurLimits& other) const noexcept;
  bool operator!=(const QelSurLimits& other) const noexcept { return !(*this == other); }

 private:
  double _u0 = 0.0;
  double _v0 = 0.0;
  double _u1 = 0.0;
  double _v1 = 0.0;
  int _state = 1;
  const QelSurParamReference* _reference = nullptr;
};

static_assert(sizeof(QelSurLimits) == 48 && std::is_trivially_copyable_v<QelSurLimits>);
