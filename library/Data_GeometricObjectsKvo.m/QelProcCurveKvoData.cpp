#include "library/CurveKvo.m/Procedural/QelProcCurveKvo.h"
#include "platform/framework/QelGeometricObjectsErrors.h"
#include "platform/framework/QelReport.h"
#include "platform/interfaces/QelProcLinearTransfoDef.h"
#include "platform/interfaces/QelProcOffsetRevolProfileDef.h"
#include "platform/interfaces/QelProcOffsetTabProfileDef.h"
#include "platform/stream/QelKvoStream.h"

namespace {

[[noreturn]] void RefuseRecord(int line) {
  QelGeoObIntError(4, "GeoObIntInvalidParameterValue").Throw("QelProcCurveKvo", line);
}

std::unique_ptr<QelProcCurveDef> MakeDefinition(int type, QelCurve* reference) {
  switch (type) {
    case QelProcCurveTabulatedProfileOffset:
      return std::make_unique<QelProcOffsetTabProfileDef>(reference);
    case QelProcCurveRevolutionProfileOffset:
      return std::make_unique<QelProcOffsetRevolProfileDef>(reference);
    case QelProcCurveLinearTransfo:
      return std::make_unique<QelProcLinearTransfoDef>(reference);
    default:
      RefuseRecord(__LINE__);
  }
}

}  // namespace

// A curve without definition has nothing to lose, but can't be read back.
int QelProcCurveKvo::_IsStreamable(int version, unsigned char& exact) const {
  exact = 1;
  return _definition ? _definition->IsStreamable(version, exact) : 1;
}

void QelProcCurveKvo::Stream(QelKvoStream& stream) const {
  QelKvoStreamImpl* const out = stream.GetImpl();
  if (!out || !_definition) return QelKvonull();
  const int type = _definition->GetType();
  if (type < QelProcCurveTabulatedProfileOffset || type > QelProcCurveLinearTransfo) RefuseRecord(__LINE__);
  out->WriteLinkedObjectsCount(this, 1, 0);
  out->WriteObject(GetInterface(), _reference.Get(), "Refer Curve", 0);
  out->WriteDouble(_start, "Start");
  out->WriteDouble(_end, "End");
  out->WriteLong(type, "Type");
  _definition->Stream(stream);
}

void QelProcCurveKvo::UnStream(QelListPtrQelIKvoObject& links, QelKvoStream& stream) {
  QelKvoStreamImpl* const in = stream.GetImpl();
  if (!in) return QelKvonull();
  if (links.Size() < 1 || !QelKvoValidObject(links[1], QelCurve::TypeCode)) RefuseRecord(__LINE__);
  in->SkipRemainingLinkedObjectsToRead();
  double start, end;
  in->ReadDouble(start, "Start");
  in->ReadDouble(end, "End");
  std::int32_t type = 0;
  in->ReadLong(type, "Type");
  std::unique_ptr<QelProcCurveDef> definition =
      MakeDefinition(type, static_cast<QelCurve*>(QelOwnInterface(links[1])));
  definition->UnStream(stream);
  Store(std::move(definition), start, end);
}
