#include "library/CurveKvo.m/Conics/QelConicKvo.h"
#include "platform/framework/QelGeometricObjectsErrors.h"
#include "platform/framework/QelReport.h"
#include "platform/stream/QelKvoStream.h"

namespace {

constexpr int kFirstVersionWithMinParam = 1012;

}  // namespace

void QelConicKvo::WriteRecord(QelKvoStream& stream, const char* majorName, const char* minorName) const {
  QelKvoStreamImpl* const out = stream.GetImpl();
  if (!out) return QelKvonull();
  out->WriteLinkedObjectsCount(this, 0, 0);
  out->WritePoint(_center, "Center");
  out->WriteVector(_u, "U");
  out->WriteVector(_v, "V");
  out->WriteDouble(_major, majorName);
  if (minorName) out->WriteDouble(_minor, minorName);
  out->WriteDouble(_start, "Start");
  out->WriteDouble(_end, "End");
  out->WriteDouble(_turn.GetUnit(), "Unit");
  if (out->GetVersion() >= kFirstVersionWithMinParam) out->WriteDouble(_turn.GetLow(), "MinParam");
}

void QelConicKvo::ReadRecord(QelKvoStream& stream, const char* majorName, const char* minorName) {
  QelKvoStreamImpl* const in = stream.GetImpl();
  if (!in) return QelKvonull();
  in->SkipRemainingLinkedObjectsToRead();
  in->ReadPoint(_center, "Center");
  in->ReadVector(_u, "U");
  in->ReadVector(_v, "V");
  in->ReadDouble(_major, majorName);
  _minor = _major;
  if (minorName) in->ReadDouble(_minor, minorName);
  in->ReadDouble(_start, "Start");
  in->ReadDouble(_end, "End");
  double unit = 0, low = 0;
  in->ReadDouble(unit, "Unit");
  const bool hasMinParam = in->GetVersion() >= kFirstVersionWithMinParam;
  if (hasMinParam) in->ReadDouble(low, "MinParam");
  _turn = QelParamTurn(GetReferenceLength(), unit, low);
  if (!(_minor > 0 && _minor <= _major && _turn.IsValid()))
    QelGeoObIntError(4, "GeoObIntInvalidParameterValue").Throw("QelConicKvo", __LINE__);
  if (!hasMinParam) _turn.PlaceAround(_start, _end, GetToleranceObject());
  Prepare();
}
