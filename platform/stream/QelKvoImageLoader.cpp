/*
 * Turns the checked records of an image into objects in a container, in passes that build on each
 * other. Load reads the root, then the records by number, then the attributes that could wait, the
 * late links and the corrections, so that the later passes find all objects made. Links are
 * resolved through _objects, which is indexed by record number; an object made early for a link is
 * filled when its own record comes. Readers run inside ReadPart, after the links they take have
 * been put into the stream. Unless Load reaches its end, the destructor takes the objects out
 * again.
 */
#include "platform/stream/QelKvoImageLoader.h"

#include <algorithm>
#include <cstring>
#include <new>
#include <utility>

#include "platform/framework/QelGeometricObjectsErrors.h"
#include "platform/mathematics/QelKvoStreamError.h"
#include "platform/objects/QelKvoAttrId.h"
#include "platform/objects/QelKvoContainer.h"
#include "platform/objects/QelKvoStreamAttribute.h"
#include "platform/objects/QelRootContainerKvo.h"
#include "platform/objects/QelRootSharedDataKvo.h"
#include "platform/stream/QelKvoStream.h"
#include "platform/stream/QelKvoStreamKvoImpl.h"
#include "platform/stream/QelKvoUnknownAttribute.h"

using namespace QelKvoImageFormat;

void QelKvoImageLoader::Releaser::operator()(QelKvoStreamAttribute* attribute) const { attribute->Release(); }

QelKvoImageLoader::QelKvoImageLoader(QelKvoStreamKvoImpl& in, QelKvoStream& stream,
                                     QelKvoContainer& container, QelKvoImageReader& image)
    : _in(in), _stream(stream), _container(container), _image(image) {}

QelKvoImageLoader::~QelKvoImageLoader() {
  // The loader's holds on attributes go before the objects are removed, since an attribute may
  // already refer to some of them.
  _attributes.clear();
  if (_areSafe) return;
  std::erase(_objects, nullptr);
  _container.RemoveTogether(_objects);
}

void QelKvoImageLoader::Load(QelListPtrQelIKvoObject* collection) {
  const std::uint32_t count = _image.GetCount();
  // Slot 0 stays null, as numbers start at 1. The sum is made in std::size_t, so that the greatest
  // 32-bit count doesn't wrap to 0.
  _objects.resize(count + std::size_t{1});
  std::uint32_t number = 1;
  if (_image.HasRoot()) ReadRoot();
  // Until all are in, only their own tags count: tags that grow need no search for free ones.
  QelRootSharedDataKvo& data = *_container.GetSharedData();
  // Taken after ReadRoot, so that a last tag set by the root's reader is in it.
  const unsigned lastTag = data.GetLastTag();
  if (_image.HasRoot()) {
    data.SetLastTag(0);
    ++number;
  }
  for (; number <= count; ++number) ReadRecord(number);

  for (PendingAttribute& pending : _attributes) ReadAttribute(pending);
  for (const std::uint32_t late : _withLateLinks) ReadLateLinks(late);
  for (const std::uint32_t old : _toCorrect)
    _image.GetFunctions(_objects[old]->GetType()).correction(_objects[old]);
  // With a root the trial starts at 2, because _objects[1] is null and TryOut would dereference
  // it.
  if (_in.HasReadExtremes())
    for (number = _image.HasRoot() ? 2 : 1; number <= count; ++number) TryOut(_image.GetRecord(number).frame);

  if (collection) {
    collection->RemoveAll();
    for (const QelKvoObject* const object : _objects)
      if (object) collection->Append(object->GetInterface());
  }
  // Only now: readers take an object that comes from a stream for a finished one.
  for (QelKvoObject* const object : _objects)
    if (object) object->SetStreamOrigin(QelKvoReadFromStream);
  if (_image.HasRoot()) {
    // The counter must not fall behind either side: 50 before and 70 now gives 70, 50 before and
    // 30 now goes back to 50.
    data.SetLastTag(std::max(data.GetLastTag(), lastTag));
    data.SetStreamVersion(static_cast<int>(_image.GetHeader().version));
    data.SetBuildNumber(_image.GetHeader().buildNumber);
  }
  // Has to stay the last step: whatever throws above leaves it false, and the destructor then
  // removes the objects.
  _areSafe = true;
}

// The root is the container itself, so no object is made and its slot in _objects stays null. Its
// own links need no filling in: the reader accepts only links below the record's number, which for
// number 1 leaves just 0.
void QelKvoImageLoader::ReadRoot() {
  const Record record = _image.GetRecord(1);
  _in.BeginLinks();
  const auto read = _image.GetFunctions(kRootType).unstreaming;
  ReadPart(record.frame, record.data, record.frame.dataLength, [&](QelListPtrQelIKvoObject& links) {
    (read ? read : &QelRootContainerKvo::UnStreamV2R0)(&_container, links, _stream);
  });
  _in.SetToleranceObject(_container.GetSharedData()->GetToleranceObject());
  MakeAttributes(record);
}

void QelKvoImageLoader::ReadRecord(std::uint32_t number) {
  const Record record = _image.GetRecord(number);
  const Frame& frame = record.frame;
  QelKvoObject& object = ObjectOf(number);
  // An object made early for a macro point's link joins the container only here, at its own
  // record.
  if (!_container.Add(&object, 0)) _image.FailDamaged(number);
  const QelKvoVersionDefinition::Functions& functions = _image.GetFunctions(frame.type);

  FillLinks(record.links, frame.links);
  ReadPart(frame, record.data, frame.dataLength, [&](QelListPtrQelIKvoObject& links) {
    if (functions.unstreaming)
      functions.unstreaming(&object, links, _stream);
    else
      object.UnStream(links, _stream);
  });
  if (frame.attributes > 0) MakeAttributes(record);
  object.CheckLoaded();
  // Only noted here, because late links may lead to records that are still to come.
  if (frame.lateLinks > 0) _withLateLinks.push_back(number);
  if (functions.correction) _toCorrect.push_back(number);
}

// A class checks what it reads, but what follows from extreme numbers can still be out of range, also in
// objects that only link to them: a length over 1e-300. No model should load that can't be saved, or not be
// loaded again.
void QelKvoImageLoader::TryOut(const Frame& frame) {
  QelKvoObject& object = *_objects[frame.number];
  const auto setUp = [this](const QelKvoStream& stream, int version) {
    stream.GetImpl()->SetVersion(version);
    stream.GetImpl()->SetOptions(_in.GetOptions() & QelStorableOptions);
    stream.GetImpl()->SetCSVKinds(_in.GetCSVKinds());
    stream.GetImpl()->SetToleranceObject(_in.GetToleranceObject());
  };
  const auto writeAndRead = [&](int version) {
    const auto functions = QelKvoVersionDefinition::Find(frame.type, version);
    QelKvoStream out;
    setUp(out, version);
    functions.streaming ? functions.streaming(&object, out) : object.Stream(out);

    const std::vector<unsigned char>& bytes = out.GetImpl()->GetBytes();
    // The copy gets the same linked objects as the original; none of those is copied.
    QelListPtrQelIKvoObject links = out.GetImpl()->GetLinkedObjects();
    QelKvoStream in(bytes.data(), bytes.size());
    setUp(in, version);
    const auto remove = [this](QelKvoObject* copy) { _container.DeleteUnfinished(copy); };
    const std::unique_ptr<QelKvoObject, decltype(remove)> copy(object.NewSameType(&_container), remove);
    if (!copy) throw std::bad_alloc();
    _container.SetContainerImpl(copy.get());
    functions.unstreaming ? functions.unstreaming(copy.get(), links, in) : copy->UnStream(links, in);
  };
  // The range is empty because the trial reads from its own stream in memory. ReadPart serves here
  // to name the record and to translate refusals.
  ReadPart(frame, 0, 0, [&](QelListPtrQelIKvoObject&) {
    try {
      for (const int version : {_in.GetVersion(), QelKvoVersionDefinition::kCurrent}) {
        unsigned char isExact = 1;
        if (object._IsStreamable(version, isExact)) writeAndRead(version);
      }
    } catch (const QelKvoStreamError& error) {
      _in.ThrowBadValue(error.GetLabel());
    }
  });
}

// Made when it isn't there yet: a macro point may link to objects that follow it.
QelKvoObject& QelKvoImageLoader::ObjectOf(std::uint32_t number) {
  // The reference stays good while the object is made, as _objects keeps the size that Load gave
  // it.
  QelKvoObject*& known = _objects[number];
  if (known) return *known;
  const Frame frame = _image.GetRecord(number).frame;
  const QelIKvoObject* const itf = _image.GetFunctions(frame.type).constructor(&_container);
  QelKvoObject* const object = itf ? itf->GetImplKvo() : nullptr;
  if (!object) throw std::bad_alloc();
  // Entered before the steps below, so that the destructor finds the object if one of them throws.
  known = object;

  object->SetTag(frame.tag);
  _container.SetContainerImpl(object);
  if (frame.state & kHasColour) {
    const auto part = [&](int shift) { return static_cast<unsigned char>(frame.colour >> shift); };
    object->PutColor(part(16), part(8), part(0));
  }
  if (frame.state & kShown) object->Show();
  if (frame.state & kExplicit) object->SetExplicit();
  object->SetRemovable(frame.state & kRemovable);
  return *object;
}

// Decides when each attribute is read. One that records need is read at once and may lead only to
// records already read: in record 5 a link to 4 passes, one to 5 or 7 is refused. The others wait
// in _attributes, with their position, until all objects exist.
void QelKvoImageLoader::MakeAttributes(const Record& record) {
  std::size_t position = record.attributes;
  for (std::uint32_t k = 0; k < record.frame.attributes; ++k) {
    const QelKvoImageReader::Attribute stored = _image.GetAttribute(position);
    const QelKvoAttrId* const id = QelKvoAttrId::FindAttrId(stored.names[0].c_str(), stored.names[1].c_str());
    PendingAttribute pending{record.frame.number, position, {}};
    if (id) pending.attribute.reset(id->CreateAttribute());
    if (!pending.attribute)
      pending.attribute.reset(new QelKvoUnknownAttribute(stored.names[0], stored.names[1]));
    if (pending.attribute->IsNeededByRecords()) {
      for (std::uint32_t i = 0; i < stored.linkCount; ++i)
        if (_image.GetLink(stored.links, i) >= record.frame.number) _image.FailLink(record.frame);
      ReadAttribute(pending);
    } else {
      _attributes.push_back(std::move(pending));
    }
    position = stored.next;
  }
}

void QelKvoImageLoader::ReadAttribute(PendingAttribute& pending) {
  const QelKvoImageReader::Attribute stored = _image.GetAttribute(pending.position);
  const auto read = [&] {
    FillLinks(stored.links, stored.linkCount);
    ReadPart(_image.GetRecord(pending.number).frame, stored.data, stored.dataLength,
             [&](QelListPtrQelIKvoObject& links) { pending.attribute->UnStream(links, _stream); });
  };
  try {
    read();
  } catch (const QelError&) {
    // Saved by a program without its component, it can have the form of another version.
    if (pending.attribute->IsNeededByRecords()) throw;
    // The second reading starts afresh, since read fills the links and sets the range again.
    pending.attribute.reset(new QelKvoUnknownAttribute(stored.names[0], stored.names[1]));
    read();
  }
  // Null stands for the root, whose attributes go to the container.
  QelKvoObject* const owner = _objects[pending.number];
  (owner ? *owner : _container).PutAttribute(pending.attribute.get());
}

void QelKvoImageLoader::ReadLateLinks(std::uint32_t number) {
  const Record record = _image.GetRecord(number);
  FillLinks(record.lateLinks, record.frame.lateLinks);
  ReadPart(record.frame, record.data, 0,
           [&](QelListPtrQelIKvoObject& links) { _objects[number]->SetLateStreamLinks(links); });
}

void QelKvoImageLoader::FillLinks(std::size_t links, std::uint32_t count) {
  _in.BeginLinks();
  for (std::uint32_t i = 0; i < count; ++i) {
    // 0 becomes a null entry, so that the links keep their places: 4, 0, 2 gives a list of three.
    const Link link = _image.GetLink(links, i);
    _in._linkedObjects.Append(link ? ObjectOf(link).GetInterface() : nullptr);
  }
}

template <class Read>
void QelKvoImageLoader::ReadPart(const Frame& frame, std::size_t data, std::size_t length, const Read& read) {
  _in.BeginRecord({frame.number, frame.type, frame.tag, nullptr});
  _in.SetReadRange(data, data + length);
  try {
    read(_in._linkedObjects);
  } catch (const QelGeoObIntError& error) {
    // So do objects refuse their records: for a field, or for a link to an object of the wrong kind.
    if (std::strcmp(error.GetMessageId(), "GeoObIntInvalidParameterValue") != 0) throw;
    if (!error.GetTexts().empty()) _in.ThrowBadValue(error.GetTexts().front().c_str());
    _image.FailLink(frame);
  }
}
