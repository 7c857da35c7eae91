#include <cmath>

#include "library/CurveKvo.m/Helix/QelHelixKvo.h"
#include "platform/framework/QelGeometricObjectsErrors.h"
#include "platform/framework/QelReport.h"
#include "platform/interfaces/QelLaw.h"
#include "platform/mathematics/QelTolerance.h"
#include "platform/stream/QelKvoStream.h"

namespace {

constexpr int kWithHelix = 1005, kWithLaws = 1007;  // stream versions

[[noreturn]] void RefuseRecord() {
  QelGeoObIntError(4, "GeoObIntInvalidParameterValue").Throw("QelHelixKvo", __LINE__);
}

}  // namespace

int QelHelixKvo::_IsStreamable(int version, unsigned char& exact) const {
  exact = version >= (IsDrivenByLaws() ? kWithLaws : kWithHelix);
  return exact;
}

void QelHelixKvo::Stream(QelKvoStream& stream) const {
  QelKvoStreamImpl* const out = stream.GetImpl();
  if (!out) return QelKvonull();
  if (IsDrivenByLaws()) {
    constexpr const char* kNames[] = {"RadiusLaw", "ZLaw", "ThetaLaw"};
    out->WriteLinkedObjectsCount(this, kCount, 0);
    for (int k = 0; k < kCount; ++k) out->WriteObject(GetInterface(), _laws[k], kNames[k], 0);
    out->WriteLong(1, "HelixType");
    out->WritePoint(_center, "Center");
    out->WriteVector(_w, "UnitZ");
    out->WriteVector(_u, "UnitU");
    out->WriteDouble(_ratioU, "RatioU");
    out->WriteDouble(_ratioV, "RatioV");
    out->WriteDouble(_ratioZ, "RatioZ");
    out->WriteDouble(_theta0, "Theta0");
    out->WriteLong(_orientation, "TrigonometricOrientation");
    out->WriteDouble(_start, "Start");
    out->WriteDouble(_end, "End");
    return;
  }
  out->WriteLinkedObjectsCount(this, 0, 0);
  if (out->GetVersion() >= kWithLaws) out->WriteLong(0, "HelixType");
  out->WritePoint(_axisOrigin, "Point");
  out->WriteVector(_w, "Direction");
  out->WritePoint(_startingPoint, "StartingPoint");
  out->WriteDouble(_pitch, "Pitch");
  out->WriteDouble(_start, "Start");
  out->WriteDouble(_end, "End");
  out->WriteDouble(_radiusEvolution, "RadiusEvolution");
  out->WriteLong(_orientation, "TrigonometricOrientation");
}

void QelHelixKvo::UnStream(QelListPtrQelIKvoObject& links, QelKvoStream& stream) {
  QelKvoStreamImpl* const in = stream.GetImpl();
  if (!in) return QelKvonull();
  const bool mayHaveLaws = in->GetVersion() >= kWithLaws;
  const int linkCount = links.Size();
  if (linkCount != 0 && !(mayHaveLaws && linkCount == kCount))
    QelGeometricObjectsInternalError(0x20008)
        .SetParameters(1, "QelHelixKvo::UnStream, LinkedObjects")
        .Throw("QelHelixKvo", __LINE__);
  in->SkipRemainingLinkedObjectsToRead();
  std::int32_t type = 0;
  if (mayHaveLaws) in->ReadLong(type, "HelixType");
  if (type != (linkCount == 0 ? 0 : 1)) RefuseRecord();

  if (type == 1) {
    Laws laws;
    for (int k = 0; k < kCount; ++k) {
      if (!QelKvoValidObject(links[k + 1], QelLaw::TypeCode)) RefuseRecord();
      laws[k] = static_cast<QelLaw*>(QelOwnInterface(links[k + 1]));
    }
    HoldLaws(laws);
    in->ReadPoint(_center, "Center");
    in->ReadVector(_w, "UnitZ");
    in->ReadVector(_u, "UnitU");
    in->ReadDouble(_ratioU, "RatioU");
    in->ReadDouble(_ratioV, "RatioV");
    in->ReadDouble(_ratioZ, "RatioZ");
    in->ReadDouble(_theta0, "Theta0");
    in->ReadLong(_orientation, "TrigonometricOrientation");
    in->ReadDouble(_start, "Start");
    in->ReadDouble(_end, "End");
  } else {
    in->ReadPoint(_axisOrigin, "Point");
    in->ReadVector(_w, "Direction");
    const double square = _w.SquareNorm();
    if (!(square > 0 && std::isfinite(square))) RefuseRecord();
    // A unit vector keeps its last digit.
    if (std::abs(square - 1) > GetToleranceObject().GetNumerical()) _w.Normalize();
    in->ReadPoint(_startingPoint, "StartingPoint");
    in->ReadDouble(_pitch, "Pitch");
    in->ReadDouble(_start, "Start");
    in->ReadDouble(_end, "End");
    in->ReadDouble(_radiusEvolution, "RadiusEvolution");
    in->ReadLong(_orientation, "TrigonometricOrientation");
  }
  if (_orientation != 1 && _orientation != -1) RefuseRecord();
  Prepare();
  if (!(_radius > 0)) RefuseRecord();
}
