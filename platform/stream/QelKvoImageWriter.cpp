#include "platform/stream/QelKvoImageWriter.h"

#include <algorithm>
#include <cstdint>
#include <cstring>
#include <iterator>
#include <unordered_set>
#include <utility>

#include "platform/framework/QelKvoChecks.h"
#include "platform/mathematics/QelKvoStreamError.h"
#include "platform/objects/QelKvoAttrId.h"
#include "platform/objects/QelKvoContainer.h"
#include "platform/objects/QelKvoDynObject.h"
#include "platform/objects/QelKvoName.h"
#include "platform/objects/QelKvoStreamAttribute.h"
#include "platform/objects/QelRootContainerKvo.h"
#include "platform/stream/QelCrc32c.h"
#include "platform/stream/QelKvoStream.h"
#include "platform/stream/QelKvoStreamControl.h"
#include "platform/stream/QelKvoStreamKvoImpl.h"

using namespace QelKvoImageFormat;

namespace {

void Append(std::vector<unsigned char>& bytes, const void* values, std::size_t size) {
  const auto* const first = static_cast<const unsigned char*>(values);
  bytes.insert(bytes.end(), first, first + size);
}

template <class Number>
void Append(std::vector<unsigned char>& bytes, Number value) {
  Append(bytes, &value, sizeof value);
}

}  // namespace

QelKvoImageWriter::QelKvoImageWriter(QelKvoStreamKvoImpl& out, QelKvoStream& stream, int version,
                                     QelKvoStreamControl* control)
    : _out(out), _stream(stream), _version(version), _control(control), _functions(version) {}

QelKvoImageWriter::~QelKvoImageWriter() {
  for (QelKvoObject* const object : _chosen) object->SetStreamed(false);
  for (QelIKvoObject* const itf : _held) {
    if (QelKvoObject* const object = itf->GetImplKvo()) object->SetStreamed(false);
    itf->Release();
  }
}

void QelKvoImageWriter::WriteRoot(QelKvoContainer& container) {
  _container = &container;
  WriteRecord(container);
}

void QelKvoImageWriter::Choose(QelKvoObject& object) {
  if (object.IsStreamed()) return;
  if (!_container) _container = object.GetOwningContainer();
  const bool isIn = _container && object.GetOwningContainer() == _container && object.GetTag() != 0;
  if (!isIn || object.IsBeingDestroyed()) Refuse(object);
  _chosen.push_back(&object);
  object.SetStreamed(true);
}

void QelKvoImageWriter::WriteChosen() {
  _records.reserve(_records.size() + _chosen.size() - _written);
  for (; _written < _chosen.size(); ++_written) {  // it grows on the way
    QelKvoObject& object = *_chosen[_written];
    if (object.GetType() == kContactCurveType) continue;
    const std::size_t links = _links.size(), attributes = _attributes.size();
    try {
      WriteRecord(object);
    } catch (const QelError&) {
      if (!_control || !_control->Rescue) throw;
      _control->LeftOut.push_back(object.GetTag());
      _links.resize(links);
      _attributes.erase(_attributes.begin() + static_cast<std::ptrdiff_t>(attributes), _attributes.end());
    }
  }
}

void QelKvoImageWriter::HoldWritten() {
  _held.reserve(_held.size() + _chosen.size());
  for (QelKvoObject* const object : _chosen) {
    object->AddRef();
    _held.push_back(object->GetInterface());
  }
  _chosen.clear();
  _written = 0;
}

void QelKvoImageWriter::WriteRecord(QelKvoObject& object) {
  const int type = object.GetType();
  const QelKvoVersionDefinition::Functions& functions = _functions.Of(type);
  unsigned char isExact = 1;
  if ((!functions.constructor && type != kRootType) || !object._IsStreamable(_version, isExact))
    Refuse(object);

  Record record;
  record.tag = object.GetTag();
  record.type = static_cast<std::uint16_t>(type);
  record.state =
      static_cast<std::uint16_t>((object.IsShown() ? kShown : 0) | (object.IsExplicit() ? kExplicit : 0) |
                                 (object.IsRemovable() ? kRemovable : 0));
  const QelKvoDynObject* const dynObject = object.GetDynObject();
  if (dynObject && dynObject->HasFlag(QelKvoDynHasColor)) {
    const QelKvoDynObject::Color& color = dynObject->GetColor();
    record.state |= kHasColour;
    record.colour = static_cast<std::uint32_t>(color.red << 16 | color.green << 8 | color.blue);
  }

  if (_out.IsDumping()) _out.DumpCommentBegin(QelKvoName(object.GetInterface()).c_str(), 0);
  _out.BeginRecord({0, type, record.tag, &object});
  _out.BeginLinks();
  const std::size_t begin = _out.GetPosition();
  if (functions.streaming)
    functions.streaming(&object, _stream);
  else if (type == kRootType)
    QelRootContainerKvo::StreamV2R0(&object, _stream);
  else
    object.Stream(_stream);
  record.data = DataSince(begin);
  // A class that finds nothing to write doesn't even announce its links: its object would be lost.
  if (!_out.HasAllLinks() || _out.GetLinkedObjects().Locate(object.GetInterface())) Refuse(object);

  record.firstLink = _links.size();
  record.firstAttribute = _attributes.size();
  const auto countLinks = [&] { return static_cast<std::uint32_t>(_links.size() - record.firstLink); };
  AddLinks(object, _out.GetLinkedObjects());
  record.links = countLinks();
  WriteAttributes(object, record, true);
  record.neededLinks = countLinks();
  object.GetLateStreamLinks(_lateLinks);
  if (_lateLinks.Locate(nullptr)) Refuse(object);
  AddLinks(object, _lateLinks);
  record.lateLinks = countLinks() - record.neededLinks;
  WriteAttributes(object, record, false);
  record.allLinks = countLinks();
  _records.push_back(record);
  if (_out.IsDumping()) _out.DumpCommentEnd();
}

void QelKvoImageWriter::WriteAttributes(const QelKvoObject& object, Record& record, bool neededByRecords) {
  for (const QelKvoStreamAttribute* attribute = object.GetNextAttribute(nullptr); attribute;
       attribute = object.GetNextAttribute(attribute)) {
    unsigned char isExact = 1;
    if (attribute->IsNeededByRecords() != neededByRecords || !attribute->_IsStreamable(_version, isExact))
      continue;
    const QelKvoAttrId* const id = attribute->GetAttrId();
    Attribute written{{id->GetFirstName(), id->GetSecondName()}, _links.size(), 0, {}};
    for (const std::string& name : written.names)
      _out.CheckIndex(std::ssize(name), 0, UINT16_MAX, "AttributeName");
    _out.BeginLinks();
    const std::size_t begin = _out.GetPosition();
    attribute->Stream(_stream);
    written.data = DataSince(begin);
    AddLinks(object, _out.GetLinkedObjects());
    written.links = static_cast<std::uint32_t>(_links.size() - written.firstLink);
    _attributes.push_back(std::move(written));
    ++record.attributes;
  }
}

QelKvoImageWriter::Data QelKvoImageWriter::DataSince(std::size_t begin) const {
  const std::size_t length = _out.GetPosition() - begin;
  _out.CheckIndex(static_cast<long long>(length), 0, INT32_MAX, "RecordLength");
  return {begin, static_cast<std::uint32_t>(length)};
}

void QelKvoImageWriter::AddLinks(const QelKvoObject& owner, const QelListPtrQelIKvoObject& links) {
  for (const QelIKvoObject* const linked : links) {
    if (!linked) {
      _links.push_back(0);
      continue;
    }
    QelKvoObject* const object = linked->GetImplKvo();
    if (!object) Refuse(owner);  // it depends on something that is gone
    if (object->GetType() == kContactCurveType) Refuse(*object);
    Choose(*object);
    _links.push_back(object->GetTag());
  }
}

void QelKvoImageWriter::Refuse(const QelKvoObject& object) const {
  Refuse(object.IsA(), object.GetType(), object.GetTag());
}

void QelKvoImageWriter::Refuse(const char* name, int type, unsigned tag) const {
  QelKvoStreamError(QelKvoStreamFaultNotWritable, _out.GetPath(),
                    std::string(name) + " tag " + std::to_string(tag) +
                        " cannot be saved in stream version " + std::to_string(_version),
                    type, tag)
      .Throw("QelKvoImageWriter", __LINE__);
}

// --- The image

void QelKvoImageWriter::AppendImage(std::vector<unsigned char>& bytes, Contents contents,
                                    std::uint32_t flags) {
  Header header{};
  std::copy(std::begin(kMagic), std::end(kMagic), header.magic);
  header.format = kFormat;
  header.version = static_cast<std::uint32_t>(_version);
  header.contents = contents;
  header.options = _out.GetOptions() & QelMathStreamImpl::kStorableOptions;
  header.csvKinds = _out.GetCSVKinds();
  header.flags = flags;
  header.buildNumber = QelKvoBreakPoint::CurrentBuild();

  const std::size_t begin = bytes.size();
  Append(bytes, &header, sizeof header);
  AppendFrames(bytes);
  header.length = bytes.size() - begin;
  header.records = static_cast<std::uint32_t>(_records.size());
  header.checksum = QelCrc32c(&header, offsetof(Header, checksum));
  std::memcpy(bytes.data() + begin, &header, sizeof header);
}

void QelKvoImageWriter::AppendFrames(std::vector<unsigned char>& bytes) {
  LeaveOutIncomplete();
  ResolveLinks();
  SortRecords();
  _data = _out.TakeBytes();
  std::size_t total = bytes.size();
  for (const Record& record : _records) total += LengthOf(record);
  bytes.reserve(total);
  for (const std::uint32_t place : _order) AppendFrame(bytes, _records[place]);
}

// What needs an object that was left out is left out too.
void QelKvoImageWriter::LeaveOutIncomplete() {
  if (!_control || _control->LeftOut.empty()) return;
  std::unordered_set<unsigned> leftOut(_control->LeftOut.begin(), _control->LeftOut.end());
  const auto isIncomplete = [&](const Record& record) {
    const auto first = _links.begin() + static_cast<std::ptrdiff_t>(record.firstLink);
    if (std::none_of(first, first + record.allLinks, [&](unsigned tag) { return leftOut.contains(tag); }))
      return false;
    leftOut.insert(record.tag);
    _control->LeftOut.push_back(record.tag);
    return true;
  };
  while (std::erase_if(_records, isIncomplete) > 0) {
  }
}

// From tags to places.
void QelKvoImageWriter::ResolveLinks() {
  std::vector<std::pair<unsigned, std::uint32_t>> places;
  places.reserve(_records.size());
  for (const Record& record : _records)
    if (record.type != kRootType)
      places.emplace_back(record.tag, static_cast<std::uint32_t>(&record - _records.data() + 1));
  if (!std::is_sorted(places.begin(), places.end())) std::sort(places.begin(), places.end());
  const auto twice = std::adjacent_find(places.begin(), places.end(),
                                        [](const auto& a, const auto& b) { return a.first == b.first; });
  if (twice != places.end()) Refuse(_records[twice->second - 1]);

  const auto resolve = [&](std::uint32_t& link) {
    if (link != 0) link = std::lower_bound(places.begin(), places.end(), std::pair(link, 0u))->second;
  };
  for (const Record& record : _records) {
    const auto first = _links.begin() + static_cast<std::ptrdiff_t>(record.firstLink);
    std::for_each(first, first + record.allLinks, resolve);
  }
}

// Macro points may link to later records, but do so only when objects and macro points need each other.
void QelKvoImageWriter::SortRecords() {
  if (!TrySort(true)) return;
  if (const Record* const inCircle = TrySort(false)) Refuse(*inCircle);
}

// Goes down the links of each record in turn and takes what it finds at the bottom first. A record whose
// links all lead to earlier ones keeps its place. Answers a record that needs itself; null when all are in
// order.
const QelKvoImageWriter::Record* QelKvoImageWriter::TrySort(bool followMacroPoints) {
  enum State : unsigned char { New, Open, Done };
  struct Step {
    std::uint32_t place;
    std::uint32_t link;
  };
  std::vector<unsigned char> states(_records.size(), New);
  std::vector<Step> steps;
  const auto open = [&](std::uint32_t place) {
    const Record& record = _records[place];
    const bool skipsOwnLinks = record.type == kMacroPointType && !followMacroPoints;
    steps.push_back({place, skipsOwnLinks ? record.links : 0});
    states[place] = Open;
  };
  _order.clear();
  _order.reserve(_records.size());
  _numbers.resize(_records.size());
  for (std::uint32_t start = 0; start < _records.size(); ++start) {
    if (states[start] == New) open(start);
    while (!steps.empty()) {
      Step& step = steps.back();
      const Record& record = _records[step.place];
      if (step.link == record.neededLinks) {
        states[step.place] = Done;
        _order.push_back(step.place);
        _numbers[step.place] = static_cast<std::uint32_t>(_order.size());
        steps.pop_back();
        continue;
      }
      const std::uint32_t linked = _links[record.firstLink + step.link++];
      if (linked == 0 || states[linked - 1] == Done) continue;
      if (states[linked - 1] == Open) return &record;
      open(linked - 1);
    }
  }
  return nullptr;
}

std::size_t QelKvoImageWriter::LengthOf(const Attribute& attribute) {
  return kLeastAttribute + attribute.names[0].size() + attribute.names[1].size() +
         attribute.links * sizeof(Link) + attribute.data.length;
}

std::size_t QelKvoImageWriter::LengthOf(const Record& record) const {
  std::size_t length =
      kLeastFrame + (std::size_t{record.links} + record.lateLinks) * sizeof(Link) + record.data.length;
  for (std::uint32_t i = 0; i < record.attributes; ++i)
    length += LengthOf(_attributes[record.firstAttribute + i]);
  return length;
}

void QelKvoImageWriter::AppendFrame(std::vector<unsigned char>& bytes, const Record& record) const {
  const std::size_t length = LengthOf(record);
  if (length > UINT32_MAX) Refuse(record);
  Frame frame{{},
              static_cast<std::uint32_t>(length),
              _numbers[static_cast<std::size_t>(&record - _records.data())],
              record.type,
              record.state,
              record.tag,
              record.colour,
              record.links,
              record.lateLinks,
              record.attributes,
              record.data.length};
  std::copy(std::begin(kFrameMark), std::end(kFrameMark), frame.mark);

  const std::size_t begin = bytes.size();
  Append(bytes, &frame, sizeof frame);
  AppendLinks(bytes, record.firstLink, record.links);
  AppendLinks(bytes, record.firstLink + record.neededLinks, record.lateLinks);
  Append(bytes, _data.data() + record.data.begin, record.data.length);
  for (std::uint32_t i = 0; i < record.attributes; ++i) {
    const Attribute& attribute = _attributes[record.firstAttribute + i];
    Append(bytes, static_cast<std::uint32_t>(LengthOf(attribute)));
    for (const std::string& name : attribute.names) {
      Append(bytes, static_cast<std::uint16_t>(name.size()));
      Append(bytes, name.data(), name.size());
    }
    Append(bytes, attribute.links);
    AppendLinks(bytes, attribute.firstLink, attribute.links);
    Append(bytes, attribute.data.length);
    Append(bytes, _data.data() + attribute.data.begin, attribute.data.length);
  }
  Append(bytes, QelCrc32c(bytes.data() + begin, bytes.size() - begin));
}

void QelKvoImageWriter::AppendLinks(std::vector<unsigned char>& bytes, std::size_t first,
                                    std::uint32_t count) const {
  for (std::size_t i = first; i < first + count; ++i)
    Append(bytes, _links[i] ? _numbers[_links[i] - 1] : Link{0});
}
