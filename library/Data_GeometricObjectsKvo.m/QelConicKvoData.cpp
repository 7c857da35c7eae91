// What the records of circles and ellipses have in common.
#include "library/CurveKvo.m/Conics/QelConicKvo.h"
#include "platform/stream/QelKvoStreamImpl.h"

namespace {

constexpr int kWithMinParam = 1012;  // stream version

}  // namespace

// Without a minorName the conic is a circle, and just one radius is in the record. Fields go
// straight into the members, so Prepare comes last, when all of them are set.
void QelConicKvo::ExchangeConic(QelKvoStreamImpl& record, const char* majorName, const char* minorName) {
  double unit = _turn.GetUnit(), low = _turn.GetLow();
  record.Field(_center, "Center");
  record.Field(_u, "U");
  record.Field(_v, "V");
  record.Field(_major, majorName);
  if (minorName) record.Field(_minor, minorName);
  record.Field(_start, "Start");
  record.Field(_end, "End");
  record.Field(unit, "Unit");
  const bool hasMinParam = record.GetVersion() >= kWithMinParam;
  if (hasMinParam) record.Field(low, "MinParam");
  if (record.IsWriting()) return;

  if (!minorName) _minor = _major;
  // The minor radius must be positive and not above the major one.
  if (!(_minor > 0 && _minor <= _major)) RefuseRecord(minorName ? minorName : majorName);
  _turn = QelParamTurn(GetReferenceLength(_major, _minor), unit, low);
  if (!_turn.IsValid()) RefuseRecord("Unit");
  // Older records don't tell where the turn begins, so it is placed to fit the stored start and
  // end.
  if (!hasMinParam) _turn.PlaceAround(_start, _end, GetToleranceObject());
  Prepare();
}
