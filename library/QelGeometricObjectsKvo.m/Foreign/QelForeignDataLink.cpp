/*
 * Ties an owner object to its foreign geometry data, which is kept as an attribute of the owner
 * and found again by its identifier. Set exchanges the attribute in memory. Exchange writes or
 * reads just the two names of the identifier, so after reading the link knows the identifier but
 * has attached no data itself.
 */
#include "library/QelGeometricObjectsKvo.m/Foreign/QelForeignDataLink.h"

#include "platform/framework/QelGeometricObjectsErrors.h"
#include "platform/objects/QelKvoAttrId.h"
#include "platform/stream/QelKvoStreamImpl.h"

void QelForeignDataLinkBase::Set(QelForeignGeometryData* data) {
  QelKvoStreamAttribute* const former = FindAttribute();
  // Also covers null when nothing is attached. Without this return, setting the same data again
  // would release it below.
  if (data == former) return;
  if (data && !data->GetAttrId()) ThrowMissing("Identifier");  // by which a file finds it again
  if (data) _owner->PutAttribute(data);
  _owner->ReleaseAttribute(former);  // unless it went already, having the same identifier
  _id = data ? data->GetAttrId() : nullptr;
}

void QelForeignDataLinkBase::ThrowMissing(const char* what) const {
  QelGeoObInError(0, "GeoObInInvalidPointer").SetParameters(1, what).Throw("QelForeignDataLink", __LINE__);
}

void QelForeignDataLinkBase::Exchange(QelKvoStreamImpl& record) {
  // Writing without data is refused, so hasData is true in what is written here. When reading, a
  // false value is still accepted and leaves the link empty.
  if (record.IsWriting() && !FindAttribute()) ThrowMissing(_name);
  bool hasData = record.IsWriting();
  record.FieldAs<unsigned char>(hasData, "HasData");
  std::string names[2];
  if (record.IsWriting()) names[0] = _id->GetFirstName(), names[1] = _id->GetSecondName();
  if (hasData) {
    record.Field(names[0], "FirstName");
    record.Field(names[1], "SecondName");
  }
  if (record.IsWriting()) return;
  // The identifier must already be known to the process under both names; if it is not, _id is
  // null and the error names the pair.
  _id = hasData ? QelKvoAttrId::FindAttrId(names[0].c_str(), names[1].c_str()) : nullptr;
  if (hasData && !_id)
    QelGeoObInErrorDataKvo(0, "GeoObIntUnsolvedForeignGeometrySoftware_ERR_1930")
        .SetData(names[0].c_str(), names[1].c_str())
        .Throw("QelForeignDataLink", __LINE__);
}
