#pragma once

#include <type_traits>

#include "platform/framework/QelExport.h"
#include "platform/objects/QelCrvParamReference.h"
#include "platform/objects/QelParamData.h"

class QelCrvLimits;
class QelMathTransformation1D;

// One parameter on a curve: an arc, the local value on it, and the curve's reference, which must outlive it.
// Without a reference the local value is the global one.
class QEL_EXPORT QelCrvParam {
 public:
  QelCrvParam() noexcept = default;
  QelCrvParam(double local, int arc, const QelCrvParamReference* reference) noexcept
      : _local(local), _arc(arc), _reference(reference) {}
  QelCrvParam(double global, const QelCrvParamReference* reference) { SetParam(global, reference); }
  QelCrvParam(const QelParamData& position, const QelCrvParamReference* reference) noexcept
      : QelCrvParam(position.LocalValue, position.ArcNumber, reference) {}

  double GetParam() const {  // global
    if (!_reference || _reference->IsMonoArc()) return _local;
    return _reference->ComputeGlobalParam({_local, _arc});
  }
  double GetLocalParam() const noexcept { return _local; }
  int GetArcNumber() const noexcept { return _arc; }
  void GetLocalParam(double& local, int& arc) const noexcept {
    local = _local;
    arc = _arc;
  }
  const QelCrvParamReference* GetParamReference() const noexcept { return _reference; }

  void SetParam(double local, int arc, const QelCrvParamReference* reference) noexcept {
    *this = QelCrvParam(local, arc, reference);
  }
  void SetParam(double global, const QelCrvParamReference* reference) {
    QelParamData position{global, 1};
    if (reference && !reference->IsMonoArc()) reference->ComputeLocalPosition(global, position);
    *this = QelCrvParam(position, reference);
  }
  void SetParam(double global) { SetParam(global, _reference); }
  // Relative position: 0 is the start and 1 the end, each with its own arc.
  void SetParam(double ratio, const QelCrvLimits& limits);
  void SetParam(double ratio, const QelCrvParam& start, const QelCrvParam& end);
  // Exchanges the reference and converts nothing.
  void SetParamReference(const QelCrvParamReference* reference) noexcept { _reference = reference; }

  // Same arc and local value; the references are not compared.
  bool operator==(const QelCrvParam& other) const noexcept {
    return _local == other._local && _arc == other._arc;
  }
  bool operator!=(const QelCrvParam& other) const noexcept { return !(*this == other); }

 private:
  double _local = 0.0;
  int _arc = 1;
  const QelCrvParamReference* _reference = nullptr;
};

static_assert(sizeof(QelCrvParam) == 24 && std::is_trivially_copyable_v<QelCrvParam>);

// The image of the global value, on the same reference.
QEL_EXPORT QelCrvParam operator*(const QelMathTransformation1D& transformation, const QelCrvParam& param);
QEL_EXPORT QelCrvParam operator*(const QelCrvParam& param, const QelMathTransformation1D& transformation);
