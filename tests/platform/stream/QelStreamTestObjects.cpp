/*
 * Implements the saving and loading of the test objects, the registration of their constructors,
 * and the model's round trip through an image. Reading mirrors writing step by step, so a change
 * to one side needs the same change on the other. Needed objects arrive as links together with the
 * record, whereas late links travel through their own pair of methods.
 */
#include "platform/stream/QelStreamTestObjects.h"

#include "platform/objects/QelKvoValidObject.h"
#include "platform/stream/QelKvoStreamBinder.h"
#include "platform/stream/QelKvoVersions.h"

// Passing the object as the second argument undoes the subscription made in Need or Protect. The
// lists are emptied afterwards, so a second call finds nothing to undo.
void QelStreamUserBaseKvo::Clear() {
  for (QelIKvoObject* const object : needed) SubscribeTo(nullptr, object);
  for (QelIKvoObject* const object : late) SubscribeTo(nullptr, object);
  needed.clear();
  late.clear();
}

void QelStreamUserBaseKvo::Stream(QelKvoStream& stream) const {
  QelKvoStreamImpl* const out = stream.GetImpl();
  out->WriteLinkedObjectsCount(this, static_cast<int>(needed.size()), 0);
  for (QelIKvoObject* const object : needed) out->WriteObject(GetInterface(), object, "Needed", 0);
  // The count goes ahead of the values so that the reader can size its array.
  out->WriteULong(static_cast<std::uint32_t>(values.size()), "ValuesCount");
  out->WriteDouble(values.data(), static_cast<int>(values.size()), "Values");
  // An older stream carries no scale, so a newly made object keeps its default of 1.0 after
  // loading.
  if (out->GetVersion() >= 1007) out->WriteDouble(scale, "Scale");
}

void QelStreamUserBaseKvo::UnStream(QelListPtrQelIKvoObject& links, QelKvoStream& stream) {
  QelKvoStreamImpl* const in = stream.GetImpl();
  // Links count from one. The check comes before any subscription, and a record without links
  // skips it.
  if (links.Size() > 0) QelKvoValidObject(links[1], 0xE000002);
  for (QelIKvoObject* const object : links) Need(object);
  std::uint32_t count = 0;
  in->ReadULong(count, "ValuesCount");
  // The count comes from the stream and must be checked before the resize, or a damaged one could
  // demand a huge allocation.
  in->CheckCount(count, sizeof(double), "ValuesCount");
  values.resize(count);
  in->ReadDouble(values.data(), static_cast<int>(count), "Values");
  if (in->GetVersion() >= 1007) in->ReadDouble(scale, "Scale");
}

void QelStreamUserBaseKvo::GetLateStreamLinks(QelListPtrQelIKvoObject& links) const {
  links.RemoveAll();
  for (QelIKvoObject* const object : late) links.Append(object);
}

void QelStreamUserBaseKvo::SetLateStreamLinks(QelListPtrQelIKvoObject& links) {
  for (QelIKvoObject* const object : links) Protect(object);
}

namespace {

// The cast is unchecked; it holds because this function is registered for type 9001, which derives
// from the base class used here.
void Correct(QelKvoObject* object) { ++static_cast<QelStreamUserBaseKvo*>(object)->corrections; }

class TestTypes final : public QelKvoStreamBinder {
 public:
  void RegisterStreamFunctions() override {
    QelKvoVersionDefinition& first = *QelKvoVersionV2R0::GetDefinition();
    first.RegisterConstructor(9010, &QelTestPointKvo::CreateInContainer);
    first.RegisterConstructor(9001, &QelTestUserKvo::CreateInContainer);
    first.RegisterCorrection(9001, &Correct);
    // Registered at a later version than the others, so a lookup for an older stream doesn't find
    // this type.
    QelKvoVersionY8_11::GetDefinition()->RegisterConstructor(9012, &QelTestNewerKvo::CreateInContainer);
  }
};

class StandIns final : public QelKvoStreamBinder {
 public:
  void RegisterStreamFunctions() override {
    Register(10, &QelTestCartesianPointKvo::CreateInContainer);
    Register(13, &QelTestMacroPointKvo::CreateInContainer);
    Register(194, &QelTestContactCurveKvo::CreateInContainer);
  }

 private:
  static void Register(int type, QelKvoVersionDefinition::Constructor constructor) {
    QelKvoVersionDefinition& first = *QelKvoVersionV2R0::GetDefinition();
    // Looks first, because registering a second, different constructor for the same type and
    // version throws. A constructor already present stays in use.
    if (!QelKvoVersionDefinition::FindConstructor(type, first.GetNumber()))
      first.RegisterConstructor(type, constructor);
  }
};

// A plain function pointer can't carry an id, so the id's getter is a template argument and each
// id gets its own maker.
template <const QelKvoAttrId& (*GetId)()>
QelKvoStreamAttribute* MakeAttribute() {
  return new QelStreamTestAttribute(GetId());
}

}  // namespace

void QelDeclareStreamTestTypes() {
  QelKvoStreamBinder::Declare([]() -> QelBaseUnknown* { return new TestTypes; });
}
void QelDeclareStreamStandIns() {
  QelKvoStreamBinder::Declare([]() -> QelBaseUnknown* { return new StandIns; });
}

const QelKvoAttrId& QelStreamTestAttribute::GetKnownId() {
  static const QelKvoAttrId id("QelStreamTest", "Known", &MakeAttribute<&QelStreamTestAttribute::GetKnownId>);
  return id;
}
const QelKvoAttrId& QelStreamTestAttribute::GetNeededId() {
  // There is one static instance per id, which matters because IsNeededByRecords compares
  // addresses. The maker is merely passed here; calling it during this initialisation would enter
  // the getter again.
  static const QelKvoAttrId id("QelStreamTest", "Needed",
                               &MakeAttribute<&QelStreamTestAttribute::GetNeededId>);
  return id;
}
const QelKvoAttrId& QelStreamTestAttribute::GetForeignId() {
  static const QelKvoAttrId id("QelStreamTest", "Foreign", QelKvoAttrId::NotRegistered{});
  return id;
}

void QelStreamTestAttribute::Stream(QelKvoStream& stream) const {
  QelKvoStreamImpl* const out = stream.GetImpl();
  // One link is announced even if it is null, so the count always matches the single object
  // written next.
  out->WriteLinkedObjectsCount(nullptr, 1, 0);
  out->WriteObject(nullptr, link, "Link", 0);
  out->WriteString(text.c_str(), "Text");
}

void QelStreamTestAttribute::UnStream(QelListPtrQelIKvoObject& links, QelKvoStream& stream) {
  // The attribute stores the bare pointer and doesn't subscribe to the object.
  link = links.Size() > 0 ? links[1] : nullptr;
  text = stream.GetImpl()->ReadStringMemBook(nullptr, 0, "Text");
}

std::vector<unsigned char> QelBytesOf(const QelKvoStream& stream) {
  std::vector<unsigned char> bytes(stream.GetLength());
  stream.GetMemoryCopy(bytes.data(), bytes.size());
  return bytes;
}

std::vector<unsigned char> QelStreamTestModel::Save(int version) {
  QelKvoStream stream(0, 11, 1);
  stream.GetImpl()->CastToKvoImpl()->Serialize_AllContents(stream, Data(), version, nullptr);
  return QelBytesOf(stream);
}

void QelStreamTestModel::Load(const std::vector<unsigned char>& image) {
  // Reads from the caller's bytes into this model's shared data, after which Find can reach the
  // objects by tag.
  QelKvoStream stream(image.data(), image.size());
  stream.GetImpl()->CastToKvoImpl()->Unserialize_KvoGeom(stream, 2, Data(), 0, nullptr);
}
