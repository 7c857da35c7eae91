#include "library/QelGeometricObjectsKvo.m/Foreign/QelForeignDataLink.h"

#include "platform/framework/QelGeometricObjectsErrors.h"
#include "platform/objects/QelKvoAttrId.h"
#include "platform/stream/QelKvoStreamImpl.h"

void QelForeignDataLinkBase::Set(QelForeignGeometryData* data) {
  QelKvoStreamAttribute* const former = FindAttribute();
  if (data == former) return;
  if (data) _owner->PutAttribute(data);
  _owner->ReleaseAttribute(former);  // unless it went already, having the same identifier
  _id = data ? data->GetAttrId() : nullptr;
}

void QelForeignDataLinkBase::ThrowMissing(const char* what) const {
  QelGeoObInError(0, "GeoObInInvalidPointer").SetParameters(1, what).Throw("QelForeignDataLink", __LINE__);
}

void QelForeignDataLinkBase::Write(QelKvoStreamImpl& out) const {
  const bool hasData = FindAttribute() != nullptr;
  out.WriteUChar(hasData, "HasData");
  if (!hasData) return;
  out.WriteString(_id->GetFirstName(), "FirstName");
  out.WriteString(_id->GetSecondName(), "SecondName");
}

void QelForeignDataLinkBase::Read(QelKvoStreamImpl& in) {
  _id = nullptr;
  unsigned char hasData = 0;
  in.ReadUChar(hasData, "HasData");
  if (!hasData) return;
  char buffers[2][32];
  const char* const first = in.ReadStringMemBook(buffers[0], sizeof buffers[0], "FirstName");
  const char* const second = in.ReadStringMemBook(buffers[1], sizeof buffers[1], "SecondName");
  _id = QelKvoAttrId::FindAttrId(first, second);
  if (!_id)
    QelGeoObInErrorDataKvo(0, "GeoObIntUnsolvedForeignGeometrySoftware_ERR_1930")
        .SetData(first, second)
        .Throw("QelForeignDataLink", __LINE__);
}
