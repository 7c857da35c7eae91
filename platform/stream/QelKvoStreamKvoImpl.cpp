/*
 * Builds images of objects in memory and sends them to a file, a C++ stream or another stream, or
 * keeps them here; it also turns such bytes back into objects. A save first moves what is pending
 * into _output, lets a callback fill an image writer, appends the result and calls Deliver. The
 * bytes of _output up to _delivered have reached their destination, so a failure cuts _output back
 * to that mark. Loading reads an image from the current position and sets the stream from its
 * header before the loader runs.
 */
#include "platform/stream/QelKvoStreamKvoImpl.h"

#include <algorithm>
#include <cerrno>
#include <cstring>
#include <istream>
#include <iterator>
#include <ostream>
#include <system_error>
#include <utility>

#include "platform/framework/QelGeometricObjectsErrors.h"
#include "platform/framework/QelKvoOutput.h"
#include "platform/framework/QelReport.h"
#include "platform/mathematics/QelKvoStreamError.h"
#include "platform/mathematics/QelReserveBytes.h"
#include "platform/objects/QelKvoContainer.h"
#include "platform/objects/QelKvoIncrementalData.h"
#include "platform/objects/QelOngoingWork.h"
#include "platform/objects/QelRootSharedDataKvo.h"
#include "platform/stream/QelKvoFileReader.h"
#include "platform/stream/QelKvoFileWriter.h"
#include "platform/stream/QelKvoImageLoader.h"
#include "platform/stream/QelKvoImageReader.h"
#include "platform/stream/QelKvoImageWriter.h"
#include "platform/stream/QelKvoStream.h"
#include "platform/stream/QelKvoStreamBinder.h"

using namespace QelKvoImageFormat;

namespace {

constexpr const char* kClass = "QelKvoStreamKvoImpl";

using Bytes = std::vector<unsigned char>;

// Runs while the base class is being built, so a wrong type throws before there is a stream
// object. The public constructors test only for reading or writing before that: type 5 reads no
// file, passes empty bytes on and is refused here.
int CheckedStreamType(int streamType) {
  if (streamType != QelMathStreamImpl::kWriting && streamType != QelMathStreamImpl::kReading)
    QelGeometricObjectsInputError(QelErrorOutOfRange)
        .SetParameters(1, "Stream Type")
        .SetParameters(3, streamType, QelMathStreamImpl::kWriting, QelMathStreamImpl::kReading)
        .Explain("Stream Type: ", streamType, ", must be ", QelMathStreamImpl::kWriting, " or ",
                 QelMathStreamImpl::kReading)
        .Throw(kClass, __LINE__);
  return streamType;
}

// Gives the number of the definition found, which can differ from the one asked for: 999 stands
// for the current version, and the image must carry the real number.
int ResolvedVersion(int version) {
  const QelKvoVersionDefinition* const definition = QelKvoVersionDefinition::QueryVersionDefinition(version);
  if (!definition)
    QelGeometricObjectsInputError(QelErrorOutOfRange)
        .SetParameters(1, "Stream Version")
        .SetParameters(3, version, QelKvoVersionDefinition::kLowest, QelKvoVersionDefinition::kCurrent)
        .Explain("Stream Version: ", version, ", must be from ", QelKvoVersionDefinition::kLowest, " to ",
                 QelKvoVersionDefinition::kCurrent)
        .Throw(kClass, __LINE__);
  return definition->GetNumber();
}

// A null block gives empty bytes, whatever size says.
Bytes Copy(const void* block, std::size_t size) {
  Bytes copy;
  if (!block) return copy;
  QelReserveBytes(copy, size);
  const auto* const bytes = static_cast<const unsigned char*>(block);
  copy.insert(copy.end(), bytes, bytes + size);
  return copy;
}

// What is left to read.
Bytes CopyRest(const QelMathStream& stream) {
  const QelMathStreamImpl* const other = stream.GetImpl();
  if (!other) return {};
  // Starts at the other stream's position and doesn't move it. With 100 bytes and position 30 the
  // copy holds the last 70, and the other stream can still read them itself.
  return Copy(other->GetBytes().data() + other->GetPosition(),
              other->GetBytes().size() - other->GetPosition());
}

}  // namespace

// The other constructors all end up here. They add the destination in their own body, after the
// stream type has been checked; without one the output stays in memory.
QelKvoStreamKvoImpl::QelKvoStreamKvoImpl(int streamType, std::vector<unsigned char> bytes,
                                         std::string_view path, QelKvoStream* owner)
    : QelKvoStreamImpl(CheckedStreamType(streamType), std::move(bytes)), _owner(owner), _path(path) {}

QelKvoStreamKvoImpl::QelKvoStreamKvoImpl(QelMathStream& target, std::size_t, QelKvoStream* owner)
    : QelKvoStreamKvoImpl(target, kWriting, 0, owner) {}
QelKvoStreamKvoImpl::QelKvoStreamKvoImpl(QelMathStream& other, int streamType, unsigned char,
                                         QelKvoStream* owner)
    : QelKvoStreamKvoImpl(streamType, streamType == kReading ? CopyRest(other) : Bytes(), "", owner) {
  if (streamType == kWriting) _target = &other;
}
QelKvoStreamKvoImpl::QelKvoStreamKvoImpl(std::size_t, int streamType, unsigned char, QelKvoStream* owner)
    : QelKvoStreamKvoImpl(streamType, {}, "", owner) {}
QelKvoStreamKvoImpl::QelKvoStreamKvoImpl(std::string_view path, int streamType, unsigned char,
                                         QelKvoStream* owner)
    : QelKvoStreamKvoImpl(streamType, streamType == kReading ? QelKvoReadFile(std::string(path)) : Bytes(),
                          path, owner) {
  // The file is opened for writing only after the delegated constructor has accepted the type.
  // Reading has taken in the whole file by then and keeps no file object.
  if (streamType == kWriting) SetFile(std::make_unique<QelKvoFileWriter>(_path));
}
QelKvoStreamKvoImpl::QelKvoStreamKvoImpl(std::istream& input, QelKvoStream* owner)
    : QelKvoStreamKvoImpl(kReading, QelKvoReadStream(input), "", owner) {}
QelKvoStreamKvoImpl::QelKvoStreamKvoImpl(std::ostream& output, std::size_t, unsigned char,
                                         QelKvoStream* owner)
    : QelKvoStreamKvoImpl(kWriting, {}, "", owner) {
  _stream = &output;
}
QelKvoStreamKvoImpl::QelKvoStreamKvoImpl(const void* block, std::size_t size, QelKvoStream* owner)
    : QelKvoStreamKvoImpl(kReading, Copy(block, size), "", owner) {}
QelKvoStreamKvoImpl::QelKvoStreamKvoImpl(QelKvoStream* owner)
    : QelKvoStreamKvoImpl(kWriting, {}, "", owner) {}
QelKvoStreamKvoImpl::QelKvoStreamKvoImpl(std::unique_ptr<QelKvoFileWriter> file, QelKvoStream* owner)
    : QelKvoStreamKvoImpl(kWriting, {}, file->GetPath(), owner) {
  SetFile(std::move(file));
}

void QelKvoStreamKvoImpl::SetFile(std::unique_ptr<QelKvoFileWriter> file) {
  _file = std::move(file);
  // Opened at once, not at the first save. While it stays open the destructor reports it as not
  // saved; Deliver opens it again for a later save if it is closed by then.
  _file->Open();
}

QelKvoStreamKvoImpl::~QelKvoStreamKvoImpl() {
  if (!_file || !_file->IsOpen()) return;
  // Writing the message may throw, and an exception that leaves a destructor ends the program.
  try {
    QelKvoOutput::GetErr() << _path << ": not saved, since the save was not completed\n";
  } catch (...) {
    qelkvoerror();
  }
}

// Builds the message from the current record. Reading record 7 of type 12 and tag 3 with label
// "Radius" gives: record 7 (type 12, tag 3): bad value "Radius". While writing the number is 0, so
// the object's class name stands in its place; with neither, only the bad value is named.
void QelKvoStreamKvoImpl::ThrowBadValue(const char* label) const {
  const std::string value = std::string("bad value \"") + (label ? label : "") + "\"";
  const std::string type =
      " (type " + std::to_string(_current.type) + ", tag " + std::to_string(_current.tag) + "): ";
  std::string place;
  if (_current.object) place = _current.object->IsA() + type;
  if (_current.number) place = "record " + std::to_string(_current.number) + type;
  QelKvoStreamError(QelKvoStreamFaultValue, _path, place + value, _current.type, _current.tag, label)
      .Throw(kClass, __LINE__);
}

// --- Saving

void QelKvoStreamKvoImpl::CheckOwner(const QelKvoStream& stream) const {
  QelAssert(stream.GetImpl() == this, "stream.GetImpl()==this");
}

void QelKvoStreamKvoImpl::CheckWrites(const QelKvoStream& stream) const {
  CheckOwner(stream);
  if (GetStreamType() != kWriting)
    QelKvoStreamError(QelKvoStreamFaultWrite, _path,
                      "cannot save, the old file is unchanged: the stream is open for reading")
        .Throw(kClass, __LINE__);
}

// The common path of the saves that make a whole image in one call. The version applies to this
// call alone: both ways out put the stream's own version back.
void QelKvoStreamKvoImpl::Save(QelKvoStream& stream, int version, QelKvoStreamControl* control,
                               std::size_t lead, const Fill& fill) {
  CheckWrites(stream);
  const QelOngoingWork work;  // what attributes remove meanwhile goes at the end
  const int ownVersion = GetVersion();
  try {
    QelKvoStreamBinder::RunDeclared();
    // Comes before the new version is set, so that an image begun by Serialize_Object, or values
    // written directly, end under the stream's own version and stand in front of the new image.
    EndPending();
    SetVersion(ResolvedVersion(version));
    QelKvoImageWriter image(*this, stream, GetVersion(), control, lead);
    // The image is complete before it joins _output, and Deliver comes after that, so an exception
    // in fill sends nothing out.
    AddOutput(fill(image));
    Deliver();
  } catch (...) {
    SetVersion(ownVersion);
    // Drops the pending part that EndPending moved to _output as well, since it wasn't delivered
    // either.
    DropUnfinished();
    throw;
  }
  SetVersion(ownVersion);
}

// Successive images stand one behind the other. The first one is moved in, without a copy.
void QelKvoStreamKvoImpl::AddOutput(std::vector<unsigned char> bytes) {
  if (_output.empty())
    _output = std::move(bytes);
  else
    _output.insert(_output.end(), bytes.begin(), bytes.end());
}

std::uint32_t QelKvoStreamKvoImpl::GetImageFlags() const { return _saveFlag ? kSaveFlag : 0u; }

// Full and incremental saves both write the whole container here and differ in the flags only.
void QelKvoStreamKvoImpl::SaveContainer(QelKvoStream& stream, QelRootSharedDataKvo* sharedData, int version,
                                        QelKvoStreamControl* control, std::uint32_t flags) {
  QelKvoContainer* const container = sharedData ? sharedData->GetContainer() : nullptr;
  if (!container) return QelKvonull();
  Save(stream, version, control, sizeof(Header), [&](QelKvoImageWriter& image) {
    image.WriteRoot(*container, true);
    image.WriteContents();
    return image.TakeImage(kWholeContainer, flags);
  });
}

void QelKvoStreamKvoImpl::Serialize_AllContents(QelKvoStream& stream, QelRootSharedDataKvo* sharedData,
                                                int version, QelKvoStreamControl* control) {
  SaveContainer(stream, sharedData, version, control, GetImageFlags());
}

void QelKvoStreamKvoImpl::Serialize_Incremental(QelKvoStream& stream, QelRootSharedDataKvo* sharedData,
                                                int version, unsigned char) {
  SaveContainer(stream, sharedData, version, nullptr, GetImageFlags() | kIncremental);
  // Reached only when the save didn't throw, so a failed one doesn't mark the data as saved.
  if (sharedData && sharedData->GetIncrementalData())
    sharedData->GetIncrementalData()->SetSavedIncrementally(true);
}

// List entries without a QelKvoObject are skipped. The container of the first remaining object
// gives the root for all of them; if none remains, there is no container and nothing is saved.
void QelKvoStreamKvoImpl::Serialize_Federators(QelKvoStream& stream, QelListPtrQelIKvoObject& list,
                                               int version, QelListPtrQelIKvoObject*, unsigned char,
                                               QelKvoStreamControl* control) {
  std::vector<QelKvoObject*> objects;
  for (const QelIKvoObject* const itf : list)
    if (QelKvoObject* const object = QelKvoObject::GetImplKvo(itf)) objects.push_back(object);
  QelKvoContainer* const container = objects.empty() ? nullptr : objects.front()->GetOwningContainer();
  if (!container) return QelKvonull();
  Save(stream, version, control, sizeof(Header), [&](QelKvoImageWriter& image) {
    image.WriteRoot(*container, false);
    // All objects are chosen before the first is written, so the writer knows the full choice when
    // WriteChosen runs.
    for (QelKvoObject* const object : objects) image.Choose(*object);
    image.WriteChosen();
    return image.TakeImage(kChosenObjects, GetImageFlags());
  });
}

// The first call opens an image and later calls add to it. Nothing is delivered until Complete or
// another save ends it. A failure drops the image with the objects that earlier calls put there,
// not just this one.
void QelKvoStreamKvoImpl::Serialize_Object(QelKvoStream& stream, QelKvoObject* object) {
  CheckWrites(stream);
  if (!object) return QelKvonull();
  const QelOngoingWork work;
  QelKvoStreamBinder::RunDeclared();
  // Values written directly before the first object go to _output first, and so stand in front of
  // the image. With an image already open this must not run, as it would end it.
  if (!_image) EndPending();
  try {
    if (!_image)
      _image = std::make_unique<QelKvoImageWriter>(*this, stream, ResolvedVersion(GetVersion()), nullptr,
                                                   sizeof(Header));
    _image->Choose(*object);
    _image->WriteChosen();
    _image->HoldWritten();
    // The record is done; an error raised later must not name this object.
    _current = {};
  } catch (...) {
    DropUnfinished();
    throw;
  }
}

// Takes no stream, so it needs the owner to be set. The result goes through Save like an image and
// is delivered the same way, but TakeBlock ends it and the lead is kBlockLead, not a header.
void QelKvoStreamKvoImpl::WriteGeometryY8(QelIKvoObject* const* objects, int count, const char* label,
                                          int version) {
  if (!_owner) return QelKvonull();
  DumpCommentBegin(label, 0);
  Save(*_owner, version, nullptr, kBlockLead, [&](QelKvoImageWriter& image) {
    for (int i = 0; i < count; ++i)
      if (QelKvoObject* const object = QelKvoObject::GetImplKvo(objects[i])) image.Choose(*object);
    image.WriteChosen();
    return image.TakeBlock();
  });
  DumpCommentEnd();
}

// Puts what was begun behind the complete output.
void QelKvoStreamKvoImpl::EndPending() {
  if (_image) {
    AddOutput(_image->TakeImage(kLooseObjects, GetImageFlags()));
    _image.reset();
  } else if (GetStreamType() == kWriting) {
    AddOutput(TakeBytes());
  }
}

// Goes back to the last delivery. If 300 bytes are complete and 200 delivered, the last 100 are
// cut off. It can't make _output longer, since _delivered doesn't exceed its size.
void QelKvoStreamKvoImpl::DropUnfinished() noexcept {
  _image.reset();
  _current = {};
  // Called for its effect: the bytes are taken out of the buffer and thrown away.
  TakeBytes();
  _output.resize(_delivered);
  if (_file) _file->Discard();
}

void QelKvoStreamKvoImpl::Complete() {
  try {
    EndPending();
    Deliver();
  } catch (...) {
    DropUnfinished();
    throw;
  }
}

// Sends what _output holds beyond _delivered. With 300 bytes complete and 200 delivered, a C++
// stream or another stream gets the last 100.
void QelKvoStreamKvoImpl::Deliver() {
  _current = {};
  if (_output.size() == _delivered) {
    if (_file) _file->Discard();  // nothing was written: the old file stays
    return;
  }
  const unsigned char* const next = _output.data() + _delivered;
  const std::size_t size = _output.size() - _delivered;
  if (_file) {
    if (!_file->IsOpen()) _file->Open();
    // A file gets the complete output again, not just the new part, because each commit replaces
    // the file as a whole.
    _file->Write(_output.data(), _output.size());
    _file->Commit();
  } else if (_stream) {
    _stream->write(reinterpret_cast<const char*>(next), static_cast<std::streamsize>(size));
    // The flush makes a failure show up now, while the caller can still drop the bytes, and not
    // after the save was reported as done.
    if (!_stream->flush())
      QelKvoStreamError(QelKvoStreamFaultWrite, "", "cannot save: the output stream has failed")
          .Throw(kClass, __LINE__);
  } else if (_target && _target->GetImpl()) {
    _target->GetImpl()->AppendBytes(next, size);
  }
  // Moved last: if anything above throws, the bytes still count as undelivered and DropUnfinished
  // removes them. Output that stays in memory is marked too, and so outlasts a later failed save.
  _delivered = _output.size();
}

std::size_t QelKvoStreamKvoImpl::GetLength() const {
  // While an image of single objects is open, the bytes in the buffer belong to it and aren't
  // counted; they count once it has ended.
  const bool hasValues = GetStreamType() == kWriting && !_image;
  return _output.size() + (hasValues ? GetBytes().size() : 0);
}

// Copies the complete output, then the values not yet moved there. With 100 and 20 bytes and room
// for 110, it takes 100 and 10. The result is the number copied, at most size.
std::size_t QelKvoStreamKvoImpl::GetMemoryCopy(void* buffer, std::size_t size) const {
  const std::size_t count = std::min(size, GetLength());
  const std::size_t complete = std::min(count, _output.size());
  auto* const bytes = static_cast<unsigned char*>(buffer);
  std::copy_n(_output.begin(), complete, bytes);
  std::copy_n(GetBytes().begin(), count - complete, bytes + complete);
  return count;
}

// Both are reset together, since _delivered is a position in _output. Values still pending stay
// behind, which is why Complete comes first.
std::vector<unsigned char> QelKvoStreamKvoImpl::TakeOutput() {
  _delivered = 0;
  return std::exchange(_output, {});
}

// --- Loading

void QelKvoStreamKvoImpl::Unserialize_KvoGeom(QelKvoStream& stream, int mode,
                                              QelRootSharedDataKvo* sharedData, int,
                                              QelListPtrQelIKvoObject* collection) {
  CheckOwner(stream);
  QelKvoContainer* const container = sharedData ? sharedData->GetContainer() : nullptr;
  if (!container) return QelKvonull();
  QelKvoStreamBinder::RunDeclared();

  // Kept so that a failed load can put the position back to where it started.
  const std::size_t begin = GetPosition();
  QelKvoImageReader image(GetBytes(), begin, _path);
  if (mode == 1 && image.HasRoot())
    QelKvoStreamError(QelKvoStreamFaultFormat, _path, "holds a whole model, not loose objects")
        .Throw(kClass, __LINE__);

  // Up to here the stream's settings are untouched, so an image refused for its mode leaves them
  // as they were. From here on they follow the image, and they stay so after the load.
  SetVersion(static_cast<int>(image.GetHeader().version));
  // Only the storable bits come from the image; the rest stay as the caller set them. With options
  // 1010, storable bits 0011 and 0001 in the image, the result is 1001.
  SetOptions((GetOptions() & ~QelStorableOptions) | image.GetHeader().options);
  SetCSVKinds(image.GetHeader().csvKinds);
  SetToleranceObject(sharedData->GetToleranceObject());
  // Its destructor also runs when the load throws. It clears the limit data, whose keys are plain
  // pointers to objects that may not live on, and opens the read range again up to the end of the
  // bytes.
  struct Loading {  // whatever happens
    QelKvoStreamKvoImpl& in;
    std::size_t next;
    ~Loading() {
      in._isLoading = false;
      in._limitData.clear();
      in.BeginRecord({});
      in.BeginLinks();
      in.SetReadRange(next, in.GetBytes().size());
    }
  } loading{*this, begin};
  _isLoading = true;
  QelKvoImageLoader(*this, stream, *container, image).Load(collection);
  // Set only after success: the next load then begins behind this image, so several can be read in
  // turn. After a failure next is still begin.
  loading.next = image.GetEnd();
}

// --- Limit data

void QelKvoStreamKvoImpl::SaveLimitData_Partial(QelIKvoObject* object, std::span<const double> values,
                                                const int* arcs) {
  const QelKvoObject* const key = QelKvoObject::GetImplKvo(object);
  // More values than the fixed array holds are refused before an entry is made, as the copy below
  // has no check of its own.
  if (!key || values.size() > std::size(LimitCompactInfo{}.values)) return QelKvonull();
  // A second call for the same object overwrites its values and count.
  LimitData& data = _limitData[key];
  data.count = values.size();
  std::copy(values.begin(), values.end(), data.limits.values);
  if (arcs) std::copy_n(arcs, std::size(data.limits.arcs), data.limits.arcs);
}

void QelKvoStreamKvoImpl::GetLimitData_Complementary(QelIKvoObject* object, std::span<double> values,
                                                     int* arcs, unsigned char& found) const {
  found = FindLimitData(QelKvoObject::GetImplKvo(object), values, arcs);
}

// The count tells the kinds apart: four values kept for a surface aren't found when two are asked
// for. When the result is false, values and arcs are left untouched. A null object isn't found,
// since none is stored under null.
bool QelKvoStreamKvoImpl::FindLimitData(const QelKvoObject* object, std::span<double> values,
                                        int* arcs) const {
  const auto found = _limitData.find(object);
  if (found == _limitData.end() || found->second.count != values.size()) return false;
  const LimitCompactInfo& limits = found->second.limits;
  std::copy_n(limits.values, values.size(), values.begin());
  if (arcs) std::copy_n(limits.arcs, std::size(limits.arcs), arcs);
  return true;
}
