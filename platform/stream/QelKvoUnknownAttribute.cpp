#include "platform/stream/QelKvoUnknownAttribute.h"

#include "platform/framework/QelReport.h"
#include "platform/objects/QelIKvoObject.h"
#include "platform/stream/QelKvoStream.h"

QelKvoUnknownAttribute::QelKvoUnknownAttribute(const std::string& firstName, const std::string& secondName)
    : _firstName(firstName),
      _secondName(secondName),
      _id(_firstName.c_str(), _secondName.c_str(), QelKvoAttrId::NotRegistered{}) {}

QelKvoUnknownAttribute::~QelKvoUnknownAttribute() {
  for (QelIKvoObject* const link : _links)
    if (link) link->Release();
}

void QelKvoUnknownAttribute::GetLinks(QelListPtrQelIKvoObject& links) const {
  links.RemoveAll();
  for (QelIKvoObject* const link : _links)
    if (link && !link->IsNull()) links.Append(link);
}

std::size_t QelKvoUnknownAttribute::GetDynamicMemoryBytes() const {
  return _links.capacity() * sizeof _links[0] + _bytes.capacity();
}

int QelKvoUnknownAttribute::_IsStreamable(int, unsigned char& exact) const {
  exact = 1;
  return 1;
}

void QelKvoUnknownAttribute::Stream(QelKvoStream& stream) const {
  QelKvoStreamImpl* const out = stream.GetImpl();
  if (!out) return QelKvonull();
  out->WriteLinkedObjectsCount(nullptr, static_cast<int>(_links.size()), 0);
  for (QelIKvoObject* const link : _links)
    out->WriteObject(nullptr, link && link->IsNull() ? nullptr : link, "", 0);
  for (const unsigned char byte : _bytes) out->WriteUChar(byte, "");
}

void QelKvoUnknownAttribute::UnStream(QelListPtrQelIKvoObject& links, QelKvoStream& stream) {
  QelKvoStreamImpl* const in = stream.GetImpl();
  if (!in) return QelKvonull();
  _links.reserve(static_cast<std::size_t>(links.Size()));
  for (QelIKvoObject* const link : links) {
    if (link) link->AddRef();
    _links.push_back(link);
  }
  _bytes.resize(static_cast<std::size_t>(in->GetNumberOfBytesToRead()));
  for (unsigned char& byte : _bytes) in->ReadUChar(byte, "");
}
