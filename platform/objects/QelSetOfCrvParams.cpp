#include "platform/objects/QelSetOfCrvParams.h"

#include "platform/framework/QelGeometricObjectsErrors.h"
#include "platform/framework/QelReport.h"

QelSetOfCrvParams::QelSetOfCrvParams(int count, const QelCrvParam& initial)
    : _reference(initial.GetParamReference()) {
  SetNumberOfPoints(count);
  _values.assign(_values.size(), initial.GetParam());
}

void QelSetOfCrvParams::SetNumberOfPoints(int count) {
  if (count < 0)
    QelGeometricObjectsInputError(QelErrorTooFew)
        .SetParameters(2, "Number of Points", count)
        .Explain("Number of Points: ", count, ", must be at least 0")
        .Throw("QelSetOfCrvParams", __LINE__);
  _values.resize(static_cast<std::size_t>(count), 0.0);
}

bool QelSetOfCrvParams::Has(int i) const {
  if (i >= 0 && i < GetNumberOfPoints()) return true;
  qelkvoerror();
  return false;
}

QelCrvParam QelSetOfCrvParams::GetPoint(int i) const { return {Has(i) ? _values[i] : 0.0, _reference}; }

void QelSetOfCrvParams::SetPoint(int i, const QelCrvParam& param) {
  if (!Has(i)) return;
  _values[i] = param.GetParam();
  if (!_reference) _reference = param.GetParamReference();
}
