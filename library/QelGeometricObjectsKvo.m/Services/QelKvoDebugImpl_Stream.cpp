// Saving and loading.
#include <istream>
#include <new>
#include <ostream>
#include <vector>

#include "library/QelGeometricObjectsKvo.m/Services/QelKvoDebugImpl.h"
#include "library/QelGeometricObjectsKvo.m/Services/QelNewFactoryOwner.h"
#include "platform/framework/QelGeometricObjectsErrors.h"
#include "platform/framework/QelReport.h"
#include "platform/objects/QelRootSharedDataKvo.h"
#include "platform/stream/QelKvoStream.h"
#include "platform/stream/QelKvoStreamKvoImpl.h"
#include "platform/stream/QelKvoVersionDefinition.h"

namespace {

constexpr std::uint64_t kNoSize = ~std::uint64_t{0};
constexpr int kWriting = QelMathStreamImpl::kWriting;
constexpr int kReading = QelMathStreamImpl::kReading;
constexpr int kCurrent = QelKvoVersionDefinition::kAskForCurrent;

// Null for a closed stream.
QelKvoStreamKvoImpl* EngineOf(const QelKvoStream& stream) {
  QelKvoStreamImpl* const implementation = stream.GetImpl();
  return implementation ? implementation->CastToKvoImpl() : nullptr;
}

int SaveAll(QelGeoFactory* factory, QelKvoStream& stream, int version) {
  QelRootSharedDataKvo* const data = QelRootSharedDataKvo::GetSharedData(factory);
  QelKvoStreamKvoImpl* const out = EngineOf(stream);
  if (!data || !out) return QelKvoDebugImpl::kFailure;
  out->Serialize_AllContents(stream, data, version, nullptr);
  return 0;
}

}  // namespace

// --- Saving

int QelKvoDebugImpl::_Save(QelGeoFactory* factory, const char* path, int flag, int version) {
  // Asked before the stream makes a file.
  if (!path || !QelRootSharedDataKvo::GetSharedData(factory)) return kFailure;
  QelKvoStream stream(path, kWriting, 1);
  EngineOf(stream)->SetSaveFlag(flag != 0);
  return SaveAll(factory, stream, version);
}

int QelKvoDebugImpl::_QelSaveKvoContainer(QelGeoFactory* factory, QelKvoStream& stream) {
  return SaveAll(factory, stream, kCurrent);
}

int QelKvoDebugImpl::_QelSaveKvoContainer(QelGeoFactory* factory, std::ostream& output, int version) {
  QelKvoStream stream(output, 0, 0);
  return SaveAll(factory, stream, version);
}

int QelKvoDebugImpl::_WriteContainer(QelGeoFactory* factory, const char* path) {
  return _Save(factory, path, 0, kCurrent);
}

int QelKvoDebugImpl::_WriteContainer(QelIKvoObject* object, const char* path) {
  const QelKvoObject* const implementation = QelKvoObject::GetImplKvo(object);
  if (!path || !implementation || !implementation->GetOwningContainer()) return kFailure;
  QelListPtrQelIKvoObject objects;
  objects.Append(object);
  QelKvoStream stream(path, kWriting, 1);
  EngineOf(stream)->Serialize_Federators(stream, objects, QelKvoStreamVersionOfNKvoSaved(), nullptr, 0,
                                         nullptr);
  return 0;
}

void QelKvoDebugImpl::_StreamObject(QelIKvoObject* object, QelKvoStream& stream) {
  QelKvoStreamKvoImpl* const out = EngineOf(stream);
  QelKvoObject* const implementation = QelKvoObject::GetImplKvo(object);
  if (!out || !implementation) return QelKvonull();
  if (!implementation->IsStreamed()) out->Serialize_Object(stream, implementation);
}

std::uint64_t QelKvoDebugImpl::_GetCumulatedStreamSize(const QelListPtrQelIKvoObject& objects) {
  if (objects.Size() == 0) return 0;
  std::vector<QelIKvoObject*> valid;
  for (QelIKvoObject* const object : objects)
    if (QelKvoObject::GetImplKvo(object)) valid.push_back(object);
  if (valid.empty()) return kNoSize;
  try {
    constexpr std::uint64_t kLead = 8;  // the stream puts it in front of the objects
    QelKvoStream stream(65536, kWriting, 1);
    QelKvoStreamKvoImpl& out = *EngineOf(stream);
    out.WriteGeometryY8(valid.data(), static_cast<int>(valid.size()), "GetCumulatedStreamSize", kCurrent);
    return out.GetLength() - kLead;
  } catch (const QelError&) {
    return kNoSize;
  }
}

// --- Loading

void QelKvoDebugImpl::_Load(const char* path, QelGeoFactory*& factory, unsigned char flag, int* version) {
  factory = nullptr;
  if (!path) return QelKvonull();
  QelKvoStream stream(path, kReading, 0);
  QelKvoVersionDefinition* definition = nullptr;
  factory = _KvoLoadRootContainer(stream, &definition, flag);
  if (definition && version) *version = definition->GetNumber();
}

QelGeoFactory* QelKvoDebugImpl::_QelLoadKvoContainer(std::istream& input, QelKvoVersionDefinition** version) {
  QelKvoStream stream(input);
  return _KvoLoadRootContainer(stream, version, 0);
}

QelGeoFactory* QelKvoDebugImpl::_KvoLoadRootContainer(QelKvoStream& stream, QelKvoVersionDefinition** version,
                                                      unsigned char) {
  QelKvoStreamKvoImpl* const in = EngineOf(stream);
  if (!in) return QelNoObject();
  QelGeoFactory* factory = nullptr;
  QelRootContainerKvo* container = nullptr;
  NewFactory(factory, container, 0);
  QelNewFactoryOwner owner(factory);
  QelRootSharedDataKvo* const data = container->GetSharedData();
  in->Unserialize_KvoGeom(stream, 2, data, 0, nullptr);
  if (version) *version = QelKvoVersionDefinition::QueryVersionDefinition(data->GetStreamVersion());
  return owner.release();
}

bool QelKvoDebugImpl::_Duplicate(QelGeoFactory* factory, QelGeoFactory*& copy) {
  copy = nullptr;
  QelKvoStream saved(0, kWriting, 1);
  if (SaveAll(factory, saved, QelKvoStreamVersionOfNKvoSaved()) != 0) return false;
  std::vector<unsigned char> bytes;
  try {
    bytes.resize(saved.GetLength());
  } catch (const std::bad_alloc&) {
    QelKvoNoMoreMemoryError(saved.GetLength()).Throw("QelKvoDebugImpl_Factory", __LINE__);
  }
  saved.GetMemoryCopy(bytes.data(), bytes.size());
  QelKvoStream stream(bytes.data(), bytes.size());
  copy = _KvoLoadRootContainer(stream, nullptr, 0);
  return copy != nullptr;
}

int QelKvoDebugImpl::_GetLastStreamVersion(QelGeoFactory* factory) {
  const QelRootSharedDataKvo* const data = QelRootSharedDataKvo::GetSharedData(factory);
  return data ? data->GetStreamVersion() : kCurrent;
}

// --- Stream implementations

QelKvoStreamKvoImpl* QelKvoDebugImpl::_CreateQelKvoStreamImpl(QelMathStream& base, std::size_t size,
                                                              QelKvoStream* stream) {
  return new (std::nothrow) QelKvoStreamKvoImpl(base, size, stream);
}

QelKvoStreamKvoImpl* QelKvoDebugImpl::_CreateQelKvoStreamImpl(QelMathStream& base, int streamType,
                                                              unsigned char flag, QelKvoStream* stream) {
  return new (std::nothrow) QelKvoStreamKvoImpl(base, streamType, flag, stream);
}

QelKvoStreamKvoImpl* QelKvoDebugImpl::_CreateQelKvoStreamImpl(std::size_t size, int streamType,
                                                              unsigned char flag, QelKvoStream* stream) {
  return new (std::nothrow) QelKvoStreamKvoImpl(size, streamType, flag, stream);
}

QelKvoStreamKvoImpl* QelKvoDebugImpl::_CreateQelKvoStreamImpl(std::string_view path, int streamType,
                                                              unsigned char flag, QelKvoStream* stream) {
  return new (std::nothrow) QelKvoStreamKvoImpl(path, streamType, flag, stream);
}

QelKvoStreamKvoImpl* QelKvoDebugImpl::_CreateQelKvoStreamImpl(std::istream& input, QelKvoStream* stream) {
  return new (std::nothrow) QelKvoStreamKvoImpl(input, stream);
}

QelKvoStreamKvoImpl* QelKvoDebugImpl::_CreateQelKvoStreamImpl(std::ostream& output, std::size_t size,
                                                              unsigned char flag, QelKvoStream* stream) {
  return new (std::nothrow) QelKvoStreamKvoImpl(output, size, flag, stream);
}

QelKvoStreamKvoImpl* QelKvoDebugImpl::_CreateQelKvoStreamImpl(const void* block, std::size_t size,
                                                              QelKvoStream* stream) {
  return new (std::nothrow) QelKvoStreamKvoImpl(block, size, stream);
}

QelKvoStreamKvoImpl* QelKvoDebugImpl::_CreateQelKvoStreamImpl(QelKvoStream* stream) {
  return new (std::nothrow) QelKvoStreamKvoImpl(stream);
}
