/*
 * Keeps an attribute's links and bytes as they came from a stream, so that they can be written
 * again or turned into a real attribute. UnStream fills the store, together with the stream
 * settings that belong to the bytes. GetActual replays both into an attribute of the proper
 * component and publishes it in _actual. From then on GetLinks and SetOwningObject pass on to that
 * attribute, while Stream still writes the stored copy.
 */
#include "platform/stream/QelKvoUnknownAttribute.h"

#include <memory>

#include "platform/framework/QelError.h"
#include "platform/framework/QelReport.h"
#include "platform/objects/QelIKvoObject.h"
#include "platform/stream/QelKvoStream.h"

QelKvoUnknownAttribute::QelKvoUnknownAttribute(const std::string& firstName, const std::string& secondName)
    : _firstName(firstName),
      _secondName(secondName),
      _id(_firstName.c_str(), _secondName.c_str(), QelKvoAttrId::NotRegistered{}) {}

QelKvoUnknownAttribute::~QelKvoUnknownAttribute() {
  if (QelKvoStreamAttribute* const actual = _actual) actual->Release();
  // Gives back the references that UnStream took; a link that stands there twice was counted twice
  // and is released twice.
  for (QelIKvoObject* const link : _links)
    if (link) link->Release();
}

void QelKvoUnknownAttribute::SetOwningObject(QelIKvoUnknown* owner) {
  _owner = owner;
  if (QelKvoStreamAttribute* const actual = _actual) actual->SetOwningObject(owner);
}

void QelKvoUnknownAttribute::GetLinks(QelListPtrQelIKvoObject& links) const {
  if (const QelKvoStreamAttribute* const actual = _actual) return actual->GetLinks(links);
  links.RemoveAll();
  for (QelIKvoObject* const link : _links)
    if (link && !link->IsNull()) links.Append(link);
}

std::size_t QelKvoUnknownAttribute::GetDynamicMemoryBytes() const {
  const QelKvoStreamAttribute* const actual = _actual;
  return _links.capacity() * sizeof _links[0] + _bytes.capacity() +
         (actual ? actual->GetDynamicMemoryBytes() : 0);
}

int QelKvoUnknownAttribute::_IsStreamable(int, unsigned char& exact) const {
  exact = 1;
  return 1;
}

void QelKvoUnknownAttribute::Stream(QelKvoStream& stream) const {
  QelKvoStreamImpl* const out = stream.GetImpl();
  if (!out) return QelKvonull();
  out->WriteLinkedObjectsCount(nullptr, static_cast<int>(_links.size()), 0);
  // A link that has become null keeps its place: with three links and the second one null, the
  // count is 3 and null is written second.
  for (QelIKvoObject* const link : _links)
    out->WriteObject(nullptr, link && link->IsNull() ? nullptr : link, "", 0);
  for (const unsigned char byte : _bytes) out->WriteUChar(byte, "");
}

void QelKvoUnknownAttribute::UnStream(QelListPtrQelIKvoObject& links, QelKvoStream& stream) {
  QelKvoStreamImpl* const in = stream.GetImpl();
  if (!in) return QelKvonull();
  // With the room reserved, push_back can't throw after AddRef and lose a reference.
  _links.reserve(static_cast<std::size_t>(links.Size()));
  for (QelIKvoObject* const link : links) {
    if (link) link->AddRef();
    _links.push_back(link);
  }
  _bytes.resize(static_cast<std::size_t>(in->GetNumberOfBytesToRead()));
  for (unsigned char& byte : _bytes) in->ReadUChar(byte, "");
  _version = in->GetVersion();
  _options = in->GetOptions();
  _csvKinds = in->GetCSVKinds();
  // Only the address is kept, so the tolerance object must still exist when GetActual uses it.
  _tolerance = &in->GetToleranceObject();
}

QelKvoStreamAttribute* QelKvoUnknownAttribute::GetActual(const QelKvoAttrId* id) {
  if (QelKvoStreamAttribute* const actual = _actual) return actual;
  if (!id) id = QelKvoAttrId::FindAttrId(_firstName.c_str(), _secondName.c_str());
  const auto release = [](QelKvoStreamAttribute* attribute) { attribute->Release(); };
  // The deleter calls Release, so every way out that doesn't hand the attribute over gives its
  // reference back.
  std::unique_ptr<QelKvoStreamAttribute, decltype(release)> made(id ? id->CreateAttribute() : nullptr);
  if (!made) return this;

  QelKvoStream in(_bytes.data(), _bytes.size());
  in.GetImpl()->SetVersion(_version);
  in.GetImpl()->SetOptions(_options);
  in.GetImpl()->SetCSVKinds(_csvKinds);
  if (_tolerance) in.GetImpl()->SetToleranceObject(*_tolerance);
  QelListPtrQelIKvoObject links;
  for (QelIKvoObject* const link : _links) links.Append(link && link->IsNull() ? nullptr : link);
  try {
    made->UnStream(links, in);
  } catch (const QelError&) {  // of a form that the component doesn't know
    // Nothing was published in _actual, so the next call tries again and the stored bytes stay as
    // they are.
    return nullptr;
  }
  // Done before the exchange, so that a thread that finds _actual filled gets an attribute that
  // has its owner.
  made->SetOwningObject(_owner);
  QelKvoStreamAttribute* other = nullptr;
  // Succeeds only while _actual is null, and the destructor then owes the Release; otherwise other
  // receives the attribute that is already there.
  if (_actual.compare_exchange_strong(other, made.get())) return made.release();
  made->SetOwningObject(nullptr);  // another thread was faster
  return other;
}
