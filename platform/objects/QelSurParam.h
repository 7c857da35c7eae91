#pragma once

#include <array>
#include <type_traits>

#include "platform/framework/QelExport.h"
#include "platform/objects/QelParamData.h"
#include "platform/objects/QelSurParamReference.h"

class QelMathTransformation2D;
class QelMathVector2D;
class QelSurLimits;

// One parameter on a surface: a patch, the local values on it, and the surface's reference, which must
// outlive it. Without a reference the local values are the global ones.
class QEL_EXPORT QelSurParam {
 public:
  QelSurParam() noexcept = default;
  QelSurParam(double u, double v, const QelSurParamReference* reference) { SetParam(u, v, reference); }
  QelSurParam(const QelParamData& u, const QelParamData& v, const QelSurParamReference* reference) noexcept
      : QelSurParam(u.LocalValue, u.ArcNumber, v.LocalValue, v.ArcNumber, reference) {}
  QelSurParam(double localU, int patchU, double localV, int patchV,
              const QelSurParamReference* reference) noexcept
      : _localU(localU), _localV(localV), _patchU(patchU), _patchV(patchV), _reference(reference) {}

  std::array<double, 2> GetParams() const { return {GetParamU(), GetParamV()}; }  // global: u, v
  void GetParams(double& u, double& v) const;
  double GetParamU() const;
  double GetParamV() const;
  void GetLocalParams(double& localU, int& patchU, double& localV, int& patchV) const noexcept;
  double GetLocalParamU() const noexcept { return _localU; }
  double GetLocalParamV() const noexcept { return _localV; }
  int GetPatchU() const noexcept { return _patchU; }
  int GetPatchV() const noexcept { return _patchV; }
  const QelSurParamReference* GetParamReference() const noexcept { return _reference; }
  // Exchanges the reference and converts nothing.
  void SetParamReference(const QelSurParamReference* reference) noexcept { _reference = reference; }

  void SetParam(double u, double v, const QelSurParamReference* reference) {
    if (reference && !reference->IsMonoPatch()) return SetParamOnPatches(u, v, *reference);
    *this = QelSurParam(u, 1, v, 1, reference);
  }
  void SetParam(const QelParamData& u, const QelParamData& v,
                const QelSurParamReference* reference) noexcept {
    *this = QelSurParam(u, v, reference);
  }
  void SetParam(double localU, int patchU, double localV, int patchV,
                const QelSurParamReference* reference) noexcept {
    *this = QelSurParam(localU, patchU, localV, patchV, reference);
  }
  // Relative position: in each direction 0 is the start and 1 the end, each on its own patch.
  void SetParam(double ratioU, double ratioV, const QelSurLimits& limits);
  void SetParam(double ratioU, double ratioV, const QelSurParam& start, const QelSurParam& end);

  QelSurParam& operator+=(const QelMathVector2D& shift);  // of the global values

  // Same patch and local values; the references are not compared.
  bool operator==(const QelSurParam& other) const noexcept;
  bool operator!=(const QelSurParam& other) const noexcept { return !(*this == other); }

 private:
  void SetParamOnPatches(double u, double v, const QelSurParamReference& reference);

  double _localU = 0.0;
  double _localV = 0.0;
  int _patchU = 1;
  int _patchV = 1;
  const QelSurParamReference* _reference = nullptr;
};

static_assert(sizeof(QelSurParam) == 32 && std::is_trivially_copyable_v<QelSurParam>);

// All on global values; the result keeps the reference.
QEL_EXPORT QelSurParam operator+(const QelSurParam& param, const QelMathVector2D& shift);
QEL_EXPORT QelMathVector2D operator-(const QelSurParam& a, const QelSurParam& b);
QEL_EXPORT QelSurParam operator*(const QelMathTransformation2D& transformation, const QelSurParam& param);
QEL_EXPORT QelSurParam operator*(const QelSurParam& param, const QelMathTransformation2D& transformation);
