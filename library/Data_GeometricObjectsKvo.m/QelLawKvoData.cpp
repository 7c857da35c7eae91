#include <algorithm>
#include <functional>

#include "library/LawKvo.m/Laws/QelOneArcLawKvo.h"
#include "platform/framework/QelGeometricObjectsErrors.h"
#include "platform/stream/QelKvoStream.h"

namespace {

constexpr int kFirstCompleteVersion = 1007;
constexpr int kFirstVersionWithScaleOption = 1130;

}  // namespace

int QelLawKvo::_IsStreamable(int, unsigned char& exact) const {
  exact = 1;
  return 1;
}

void QelLawKvo::ThrowBadRecord() const {
  QelGeoObIntError(4, "GeoObIntInvalidParameterValue").Throw(IsA(), __LINE__);
}

void QelLawKvo::WriteBase(QelKvoStreamImpl& out) const {
  const std::vector<double> params = GetParams();
  const int count = static_cast<int>(params.size());
  out.WriteLinkedObjectsCount(this, 0, 0);
  out.WriteLong(count, "");
  out.WriteDouble(params.data(), count, "");
  out.WriteLong(_isPeriodic, "");
  if (out.GetVersion() < kFirstVersionWithScaleOption) return;
  out.WriteLong(_scaleOptionState, "");
  if (_scaleOptionState == 0) return;
  for (const int value : {_xPower, _fPower, _reviewLevel}) out.WriteLong(value, "");
}

std::vector<double> QelLawKvo::ReadBase(QelKvoStreamImpl& in) {
  in.SkipRemainingLinkedObjectsToRead();
  int count = 0, periodic = 0, state = 0;
  in.ReadLong(count, "");
  in.CheckCount(count, sizeof(double), "");
  std::vector<double> params(count);
  in.ReadDouble(params.data(), count, "");
  if (count < 2 || std::adjacent_find(params.begin(), params.end(), std::greater_equal<>()) != params.end())
    ThrowBadRecord();
  in.ReadLong(periodic, "");
  _isPeriodic = periodic != 0;
  if (in.GetVersion() >= kFirstVersionWithScaleOption) in.ReadLong(state, "");
  if (state != 0) {
    int option[3];
    in.ReadLong(option, 3, "");
    try {
      StoreScaleOption(option[0], option[1], option[2]);
    } catch (const QelGeometricObjectsInputError&) {
      ThrowBadRecord();
    }
  }
  return params;
}

bool QelLawKvo::IsLeftOut(const QelKvoStreamImpl& in) {
  return in.GetVersion() < kFirstCompleteVersion && in.GetNumberOfBytesToRead() < 8;
}

void QelLawKvo::ReadScaling(QelKvoStreamImpl& in, const char* label) {
  if (!IsLeftOut(in)) in.ReadDouble(_scaling, label);
}

std::vector<double> QelOneArcLawKvo::ReadTwoParams(QelKvoStreamImpl& in) {
  std::vector<double> params = ReadBase(in);
  if (params.size() != 2) ThrowBadRecord();
  return params;
}
