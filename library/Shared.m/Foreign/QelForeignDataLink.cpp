/*
 * Ties foreign data to an object as one of its attributes and looks it up by identifier whenever
 * Set, ListLinks or a writing Exchange needs it. Writing stores a flag and, if there is data, the
 * identifier's two names; reading turns the names back into an identifier and doesn't fetch the
 * data.
 */
#include "library/Shared.m/Foreign/QelForeignDataLink.h"

#include "platform/framework/QelGeometricObjectsErrors.h"
#include "platform/objects/QelKvoAttrId.h"
#include "platform/objects/QelKvoLinkList.h"
#include "platform/stream/QelKvoStreamImpl.h"

void QelForeignDataLinkBase::Set(QelForeignGeometryData* data) {
  QelKvoStreamAttribute* const former = FindAttribute();
  // Going on with the same data would put it on the object and then release it as the former one.
  if (data == former) return;
  // By which a file finds it again.
  if (data && !data->GetAttrId()) ThrowMissing("Foreign Attribute Identification");
  if (data) _owner->PutAttribute(data);
  _owner->ReleaseAttribute(former);  // unless it went already, having the same identifier
  _id = data ? data->GetAttrId() : nullptr;
}

void QelForeignDataLinkBase::ThrowMissing(const char* what) const {
  QelGeoObInError(0, "GeoObInInvalidPointer").SetParameters(1, what).Throw("QelForeignDataLink", __LINE__);
}

void QelForeignDataLinkBase::ListLinks(const QelKvoLinkList& list) const {
  const QelKvoStreamAttribute* const data = FindAttribute();
  if (!data) return;
  QelListPtrQelIKvoObject links;
  data->GetLinks(links);
  for (QelIKvoObject* const link : links) list.Add(link, QelNeeded::Evaluated, "Support");
}

void QelForeignDataLinkBase::Exchange(QelKvoStreamImpl& record, bool canBeMissing) {
  // False at first when reading, until the record fills it in. When writing, missing data is
  // refused before the first field goes out.
  bool hasData = record.IsWriting() && FindAttribute();
  if (record.IsWriting() && !hasData && !canBeMissing) ThrowMissing(_name);
  record.FieldAs<unsigned char>(hasData, "HasData");
  std::string names[2];
  if (hasData && record.IsWriting()) names[0] = _id->GetFirstName(), names[1] = _id->GetSecondName();
  if (hasData) {
    record.Field(names[0], "FirstName");
    record.Field(names[1], "SecondName");
  }
  if (record.IsWriting()) return;
  _id = hasData ? QelKvoAttrId::FindAttrId(names[0].c_str(), names[1].c_str()) : nullptr;
  if (hasData && !_id)
    QelGeoObInErrorDataKvo(0, "GeoObIntUnsolvedForeignGeometrySoftware_ERR_1930")
        .SetData(names[0].c_str(), names[1].c_str())
        .Throw("QelForeignDataLink", __LINE__);
}
