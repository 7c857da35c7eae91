#pragma once

#include <vector>

#include "platform/framework/QelExport.h"
#include "platform/objects/QelCrvParam.h"

// Parameters of one curve: their global values, numbered from 0, and the curve's reference.
class QEL_EXPORT QelSetOfCrvParams {
 public:
  QelSetOfCrvParams() = default;
  QelSetOfCrvParams(int count, const QelCrvParam& initial);

  int GetNumberOfPoints() const noexcept { return static_cast<int>(_values.size()); }
  void SetNumberOfPoints(int count);  // new values are 0
  QelCrvParam GetPoint(int i) const;
  void GetPoint(int i, QelCrvParam& param) const { param = GetPoint(i); }
  // A set without a reference takes the one of the parameter.
  void SetPoint(int i, const QelCrvParam& param);
  const QelCrvParamReference* GetParamReference() const noexcept { return _reference; }
  // Exchanges the reference; the global values stay.
  void SetParamReference(const QelCrvParamReference* reference) noexcept { _reference = reference; }

 private:
  bool Has(int i) const;

  std::vector<double> _values;
  const QelCrvParamReference* _reference = nullptr;
};
