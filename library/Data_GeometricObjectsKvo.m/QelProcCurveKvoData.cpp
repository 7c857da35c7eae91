/*
 * Streams a curve that is defined by a reference curve, two limits and a definition. The type
 * number precedes the definition's own part, because the reader needs it to choose the class in
 * MakeDefinition. What is read stays in local variables until Store takes it at the end.
 */
#include "library/CurveKvo.m/Procedural/QelProcCurveKvo.h"
#include "platform/interfaces/QelProcLinearTransfoDef.h"
#include "platform/interfaces/QelProcOffsetRevolProfileDef.h"
#include "platform/interfaces/QelProcOffsetTabProfileDef.h"
#include "platform/stream/QelKvoStreamImpl.h"

namespace {

// Null when there is no such type.
std::unique_ptr<QelProcCurveDef> MakeDefinition(int type, QelCurve* reference) {
  switch (type) {
    case QelProcCurveTabulatedProfileOffset:
      return std::make_unique<QelProcOffsetTabProfileDef>(reference);
    case QelProcCurveRevolutionProfileOffset:
      return std::make_unique<QelProcOffsetRevolProfileDef>(reference);
    case QelProcCurveLinearTransfo:
      return std::make_unique<QelProcLinearTransfoDef>(reference);
    default:
      return nullptr;
  }
}

}  // namespace

// A curve without definition has nothing to lose, but can't be read back.
int QelProcCurveKvo::_IsStreamable(int version, unsigned char& exact) const {
  exact = 1;
  return _definition ? _definition->IsStreamable(version, exact) : 1;
}

void QelProcCurveKvo::Exchange(QelKvoStreamImpl& record) {
  QelCurve* reference = _reference.Get();
  double start = _start, end = _end;
  std::int32_t type = _definition ? _definition->GetType() : 0;
  record.PlainLink(reference, "Refer Curve");
  record.Field(start, "Start");
  record.Field(end, "End");
  record.Field(type, "Type");
  if (record.IsWriting()) {
    // The definition made here is dropped at once; it only shows that a reader could make one of
    // this type.
    if (!MakeDefinition(type, reference)) RefuseRecord("Type");
    return record.Part(*_definition);
  }
  if (!reference) RefuseRecord();
  std::unique_ptr<QelProcCurveDef> definition = MakeDefinition(type, reference);
  if (!definition) RefuseRecord("Type");
  record.Part(*definition);
  // Can only be tested after Part has filled in the definition's values.
  if (!definition->IsFinite()) RefuseRecord("Definition");
  Store(std::move(definition), start, end);
}
