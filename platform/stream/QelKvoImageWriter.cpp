/*
 * Writes objects as frames one behind the other and turns them into an image or a block at the
 * end. While frames are written, links are stored as tags, because the place of a linked object
 * may not be known yet; _links remembers where they stand. Finish drops what can't be kept,
 * replaces tags by record numbers and, when a link leads the wrong way, sorts the frames. Only
 * then do frames with links get their checksums. _end marks the end of the last complete frame, so
 * a record that fails can be cut off.
 */
#include "platform/stream/QelKvoImageWriter.h"

#include <algorithm>
#include <cstring>
#include <iterator>
#include <numeric>
#include <string>
#include <unordered_set>
#include <utility>

#include "platform/framework/QelKvoChecks.h"
#include "platform/framework/QelReport.h"
#include "platform/interfaces/QelPtr.h"
#include "platform/mathematics/QelKvoStreamError.h"
#include "platform/objects/QelHeardObject.h"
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

QelKvoImageWriter::QelKvoImageWriter(QelKvoStreamKvoImpl& out, QelKvoStream& stream, int version,
                                     QelKvoStreamControl* control, std::size_t lead)
    : _out(out), _stream(stream), _version(version), _control(control), _functions(version) {
  if (_control) _control->LeftOut.clear();
  // Keeps room at the front that is filled last. The lead must suit the call that ends the work:
  // the size of a Header for TakeImage, kBlockLead for TakeBlock.
  const Header room{};
  _out.AppendBytes(&room, lead);
  _end = _out.GetPosition();
}

QelKvoImageWriter::~QelKvoImageWriter() {
  for (QelKvoObject* const object : _chosen) object->SetStreamed(false);
  for (QelIKvoObject* const itf : _held) {
    // An interface that is held can outlive its object, so the mark is taken back only where an
    // object is left, but the hold is always released.
    if (QelKvoObject* const object = itf->GetImplKvo()) object->SetStreamed(false);
    itf->Release();
  }
}

// --- Objects

void QelKvoImageWriter::WriteRoot(QelKvoContainer& container, bool isWhole) {
  _container = &container;
  _isWhole = isWhole;
  WriteRecord(container);
}

void QelKvoImageWriter::WriteContents() {
  constexpr std::size_t usualFrame = 80;
  _frames.reserve(_container->GetObjectCount() + std::size_t{1});
  _out.Reserve(_end + _container->GetObjectCount() * usualFrame);
  QelKvoObject* const first = _container->GetFirstInternal();
  for (QelKvoObject* object = first; object;) {
    if (!object->IsBeingDestroyed()) WriteRecord(*object);
    object = _container->GetNextInternal(object);
    // The container's list may be a ring, so coming back to the first object ends the walk as well
    // as null does.
    if (object == first) break;
  }
}

// The streamed mark keeps an object from being chosen twice and also ends the recursion of needs,
// as AddTags calls this for each linked object. Without a root, the first object chosen decides
// which container the others must belong to.
void QelKvoImageWriter::Choose(QelKvoObject& object) {
  if (object.IsStreamed()) return;
  if (!_container) _container = object.GetOwningContainer();
  if (!IsSavable(object)) Refuse(object);
  _chosen.push_back(&object);
  object.SetStreamed(true);
}

void QelKvoImageWriter::WriteChosen() {
  // Goes by index because WriteRecord can append to _chosen, which would make iterators invalid.
  // _written stays, so that a later call goes on from there.
  for (; _written < _chosen.size(); ++_written) WriteRecord(*_chosen[_written]);  // it grows on the way
}

// To be called after WriteChosen, since everything in _chosen is then taken as written. The
// objects keep their streamed mark and so aren't chosen again, while the references keep their
// interfaces alive until the destructor.
void QelKvoImageWriter::HoldWritten() {
  // Reserved beforehand, so that push_back can't throw between AddRef and the entry that later
  // releases it.
  _held.reserve(_held.size() + _chosen.size());
  for (QelKvoObject* const object : _chosen) {
    object->AddRef();
    _held.push_back(object->GetInterface());
  }
  _chosen.clear();
  _written = 0;
}

// An object with tag 0 can't be saved, because as a link 0 stands for no object.
bool QelKvoImageWriter::IsSavable(const QelKvoObject& object) const {
  return _container && object.GetOwningContainer() == _container && object.GetTag() != 0 &&
         !object.IsBeingDestroyed();
}

// --- Records

void QelKvoImageWriter::WriteRecord(QelKvoObject& object) {
  const int type = object.GetType();
  if (type == kContactCurveType) return;
  const std::size_t links = _links.size();
  // Cuts off what a record that failed before may have left behind _end.
  _out.Truncate(_end);
  try {
    WriteFrame(object, type, _end);
    _frames.push_back(_end);
    _end = _out.GetPosition();
  } catch (const QelError&) {
    // With Rescue a failed record costs only itself for now: its frame was never entered, its
    // links are forgotten, and its tag is kept so that LeaveOutIncomplete finds those that need
    // it.
    if (!_control || !_control->Rescue) throw;
    _control->LeftOut.push_back(object.GetTag());
    _links.resize(links);
  }
}

namespace {

// What a frame tells of an object beside its record.
Frame DescribeObject(const QelKvoObject& object, int type, std::uint32_t number) {
  Frame frame{};
  std::copy(std::begin(kFrameMark), std::end(kFrameMark), frame.mark);
  frame.number = number;
  frame.type = static_cast<std::uint16_t>(type);
  frame.tag = object.GetTag();
  frame.state =
      static_cast<std::uint16_t>((object.IsShown() ? kShown : 0) | (object.IsExplicit() ? kExplicit : 0) |
                                 (object.IsRemovable() ? kRemovable : 0));
  const QelKvoDynObject* const dynObject = object.GetDynObject();
  // Without a colour of its own the object's frame doesn't get the flag, and the loader then sets
  // none.
  if (dynObject && dynObject->HasFlag(QelKvoDynHasColor)) {
    const QelKvoDynObject::Color& color = dynObject->GetColor();
    frame.state |= kHasColour;
    frame.colour = static_cast<std::uint32_t>(color.red << 16 | color.green << 8 | color.blue);
  }
  return frame;
}

}  // namespace

void QelKvoImageWriter::WriteFrame(QelKvoObject& object, int type, std::size_t begin) {
  const QelKvoVersionDefinition::Functions& functions = _functions.Of(type);
  unsigned char isExact = 1;
  if ((!functions.constructor && type != kRootType) || !object._IsStreamable(_version, isExact))
    Refuse(object);
  if (!isExact) ReportLoss(object);
  object.CheckLoaded();

  // The number is the place in _frames plus 1, as this frame is entered only when it is complete.
  // PutInOrder may change it.
  Frame frame = DescribeObject(object, type, static_cast<std::uint32_t>(_frames.size() + 1));
  _hasGrowingTags = _hasGrowingTags && (frame.tag > _lastTag || type == kRootType);
  _lastTag = frame.tag;
  // Written now to hold the space and once more below, when the counts and lengths are known.
  _out.AppendBytes(&frame, sizeof frame);

  if (_out.IsDumping()) _out.DumpCommentBegin(QelKvoName(object.GetInterface()).c_str(), 0);
  const std::size_t data = begin + sizeof frame;
  // The data comes first because only streaming tells which links there are. WriteLinks then
  // pushes the data back to put the links before it, so dataLength has to be measured in between.
  WriteData(object, type, functions.streaming);
  frame.dataLength = LengthSince(data);
  WriteLinks(object, frame, data);
  // Attributes that records need stand before the others. A root gets its attributes only when the
  // whole container is saved.
  if (object.GetNextAttribute(nullptr) && (_isWhole || type != kRootType)) {
    WriteAttributes(object, frame, true);
    WriteAttributes(object, frame, false);
  }
  if (_out.IsDumping()) _out.DumpCommentEnd();

  frame.length = LengthSince(begin) + sizeof(Checksum);
  _out.OverwriteBytes(begin, &frame, sizeof frame);
  // Links still hold tags here, so a checksum over them would become wrong. A frame that has some
  // gets 0 for now and is sealed later; one without links is final unless the frames are sorted.
  const bool isFinal = _links.empty() || _links.back().record != _frames.size();
  const Checksum checksum = isFinal ? QelCrc32c(_out.GetData() + begin, frame.length - sizeof(Checksum)) : 0;
  _out.AppendBytes(&checksum, sizeof checksum);
}

// Also refuses an object that names itself among its links, which the reader wouldn't accept as an
// earlier record.
void QelKvoImageWriter::WriteData(QelKvoObject& object, int type,
                                  QelKvoVersionDefinition::Streaming streaming) {
  _out.BeginRecord({0, type, object.GetTag(), &object});
  _out.BeginLinks();
  if (streaming)
    streaming(&object, _stream);
  else if (type == kRootType)
    QelRootContainerKvo::StreamV2R0(&object, _stream);
  else
    object.Stream(_stream);
  // A class that finds nothing to write doesn't even announce its links: its object would be lost.
  if (!_out.HasAllLinks() || _out.GetLinkedObjects().Locate(object.GetInterface())) Refuse(object);
}

void QelKvoImageWriter::WriteLinks(const QelKvoObject& object, Frame& frame, std::size_t position) {
  _tags.clear();
  frame.links = AddTags(object, _out.GetLinkedObjects());
  object.GetLateStreamLinks(_lateLinks);
  frame.lateLinks = AddTags(object, _lateLinks);
  // A late link may not be empty, as the reader refuses 0 there, whereas 0 is allowed among the
  // other links.
  if (std::find(_tags.begin() + frame.links, _tags.end(), 0u) != _tags.end()) Refuse(object);
  InsertLinks(position, 0, frame.links, frame.type == kMacroPointType ? OfMacroPoint : Own);
  // Late links go directly behind the own ones: with 2 links at 104 they start at 112.
  InsertLinks(position + frame.links * sizeof(Link), frame.links, frame.lateLinks, Free);
}

void QelKvoImageWriter::WriteAttributes(const QelKvoObject& object, Frame& frame, bool neededByRecords) {
  // An attribute is the application's: it can take itself off, remove the object or close the model.
  const QelHeardObject heard(object.GetInterface(), QelHeardObject::kSaved);
  QelPtr<QelKvoStreamAttribute> attribute(object.GetNextAttribute(nullptr)), next;
  for (; attribute.Get(); attribute = next) {
    // Fetched before the attribute is written, because afterwards it may no longer be in the
    // object's chain.
    next = object.GetNextAttribute(attribute.Get());
    unsigned char isExact = 1;
    if (attribute->IsNeededByRecords() != neededByRecords || !attribute->_IsStreamable(_version, isExact))
      continue;
    if (!isExact) ReportLoss(object);
    WriteAttribute(object, *attribute);
    ++frame.attributes;
  }
}

void QelKvoImageWriter::WriteAttribute(const QelKvoObject& object, const QelKvoStreamAttribute& attribute) {
  const std::size_t begin = _out.GetPosition();
  std::uint32_t length = 0;
  _out.AppendBytes(&length, sizeof length);
  const QelKvoAttrId& id = *attribute.GetAttrId();
  for (const char* const name : {id.GetFirstName(), id.GetSecondName()}) {
    const std::size_t size = std::strlen(name);
    // The length is stored in 16 bits, so a name may have at most 65535 bytes.
    _out.CheckIndex(static_cast<long long>(size), 0, UINT16_MAX, "AttributeName");
    const auto stored = static_cast<std::uint16_t>(size);
    _out.AppendBytes(&stored, sizeof stored);
    _out.AppendBytes(name, size);
  }

  const std::size_t links = _out.GetPosition();
  // Both counts are first written side by side and the data behind them. With L as their position
  // and 2 links, the data is measured from L + 8, then the links go in at L + 4 and move the
  // second count to L + 12. The attribute's whole length is taken only after that.
  std::uint32_t counts[2] = {};  // of links, of bytes; the links come between them
  _out.AppendBytes(counts, sizeof counts);
  _out.BeginLinks();
  attribute.Stream(_stream);
  _tags.clear();
  counts[0] = AddTags(object, ListLinks(object, attribute));
  counts[1] = LengthSince(links + sizeof counts);
  _out.OverwriteBytes(links, counts, sizeof counts);
  InsertLinks(links + sizeof counts[0], 0, counts[0], attribute.IsNeededByRecords() ? Needed : Free);
  length = LengthSince(begin);
  _out.OverwriteBytes(begin, &length, sizeof length);
}

// Links that the attribute has announced to the stream are taken as they are, and AddTags refuses
// the record if one can't be saved. If it announced none, those from GetLinks are used: objects
// that are gone are passed over, and those that can't be saved are dropped with a report.
QelListPtrQelIKvoObject QelKvoImageWriter::ListLinks(const QelKvoObject& owner,
                                                     const QelKvoStreamAttribute& attribute) const {
  if (_out.GetLinkedObjects().Size() > 0) return _out.GetLinkedObjects();
  QelListPtrQelIKvoObject told, links;
  attribute.GetLinks(told);
  for (QelIKvoObject* const link : told) {
    const QelKvoObject* const object = QelKvoObject::GetImplKvo(link);
    if (!object) continue;  // gone
    if (IsSavable(*object) && object->GetType() != kContactCurveType)
      links.Append(link);
    else
      ReportLoss(owner);
  }
  return links;
}

// Appends to _tags, which the caller has to clear first, and gives each link one entry, with 0 for
// null, so that the count matches the list. When only chosen objects are saved, this is where the
// objects they need are drawn in.
std::uint32_t QelKvoImageWriter::AddTags(const QelKvoObject& owner, const QelListPtrQelIKvoObject& links) {
  for (const QelIKvoObject* const linked : links) {
    if (!linked) {
      _tags.push_back(0);
      continue;
    }
    QelKvoObject* const object = linked->GetImplKvo();
    if (!object) Refuse(owner, ": an object that it needs is gone");
    if (object->GetOwningContainer() != _container) Refuse(owner, ": it needs an object of another model");
    if (object->GetType() == kContactCurveType || !IsSavable(*object)) Refuse(*object);
    if (!_isWhole) Choose(*object);
    _tags.push_back(object->GetTag());
  }
  return static_cast<std::uint32_t>(links.Size());
}

void QelKvoImageWriter::InsertLinks(std::size_t position, std::uint32_t first, std::uint32_t count,
                                    LinkKind kind) {
  // Empty lists aren't entered, so the last entry of _links tells WriteFrame whether the record
  // has links at all.
  if (count == 0) return;
  _out.InsertBytes(position, _tags.data() + first, count * sizeof(Link));
  // Within a frame each list is inserted behind those entered before it, so their positions stay
  // right. The entries are thereby also sorted by record, on which SealLinked and TrySort rely.
  _links.push_back({position, static_cast<std::uint32_t>(_frames.size()), count, kind});
}

std::uint32_t QelKvoImageWriter::LengthSince(std::size_t begin) const {
  const std::size_t length = _out.GetPosition() - begin;
  // Also makes sure that the cast below loses nothing.
  _out.CheckIndex(static_cast<long long>(length), 0, INT32_MAX, "RecordLength");
  return static_cast<std::uint32_t>(length);
}

void QelKvoImageWriter::ReportLoss(const QelKvoObject& object) const {
  const std::string text = std::string(object.IsA()) + " tag " + std::to_string(object.GetTag()) +
                           " loses something in stream version " + std::to_string(_version);
  QelMakeReport(
      {QelReportKind::Unexpected, text.c_str(), object.GetInterface(), _version, __FILE__, __LINE__});
}

void QelKvoImageWriter::Refuse(const QelKvoObject& object, const char* reason) const {
  Refuse(object.IsA(), object.GetType(), object.GetTag(), reason);
}

void QelKvoImageWriter::Refuse(std::uint32_t place) const {
  const auto frame = Get<Frame>(_frames[place]);
  Refuse("object", frame.type, frame.tag, "");
}

void QelKvoImageWriter::Refuse(const char* name, int type, unsigned tag, const char* reason) const {
  QelKvoStreamError(QelKvoStreamFaultNotWritable, _out.GetPath(),
                    std::string(name) + " tag " + std::to_string(tag) +
                        " cannot be saved in stream version " + std::to_string(_version) + reason,
                    type, tag)
      .Throw("QelKvoImageWriter", __LINE__);
}

// --- The image

std::vector<unsigned char> QelKvoImageWriter::TakeImage(Contents contents, std::uint32_t flags) {
  std::vector<unsigned char> image = Finish();
  Header header{};
  std::copy(std::begin(kMagic), std::end(kMagic), header.magic);
  header.format = kFormat;
  header.version = static_cast<std::uint32_t>(_version);
  header.length = image.size();
  // After sorting, _order lists just the records that were kept, while _frames still has those
  // left out.
  header.records = static_cast<std::uint32_t>(_order.empty() ? _frames.size() : _order.size());
  header.contents = contents;
  header.options = _out.GetOptions() & QelStorableOptions;
  header.csvKinds = _out.GetCSVKinds();
  header.flags = flags;
  header.buildNumber = QelKvoBreakPoint::CurrentBuild();
  // Taken when all other fields are set, since it covers them, the zeros of the reserved bytes
  // included.
  header.checksum = QelCrc32c(&header, offsetof(Header, checksum));
  std::memcpy(image.data(), &header, sizeof header);
  return image;
}

std::vector<unsigned char> QelKvoImageWriter::TakeBlock() {
  std::vector<unsigned char> block = Finish();
  // Counts only what follows the mark and the length itself: a block of 208 bytes stores 200.
  const auto length = static_cast<std::uint32_t>(block.size() - kBlockLead);
  std::copy(std::begin(kBlockMark), std::end(kBlockMark), block.begin());
  std::memcpy(block.data() + sizeof kBlockMark, &length, sizeof length);
  return block;
}

// Takes the shortest way that is still right. Without links, with growing tags and nothing left
// out, the bytes are ready as they stand. Otherwise tags must be resolved, which also finds tags
// used twice; if the order holds, only the frames with links need a checksum. Sorting rewrites and
// copies everything, so it comes last.
std::vector<unsigned char> QelKvoImageWriter::Finish() {
  _out.Truncate(_end);
  LeaveOutIncomplete();
  if (_links.empty() && _hasGrowingTags && _isLeftOut.empty()) return _out.TakeBytes();
  ResolveLinks();
  if (IsInOrder()) {
    SealLinked();
    return _out.TakeBytes();
  }
  Sort();
  return PutInOrder();
}

template <class Value>
Value QelKvoImageWriter::Get(std::size_t position) const {
  Value value;
  std::memcpy(&value, _out.GetData() + position, sizeof value);
  return value;
}

// What needs an object that was left out is left out too.
void QelKvoImageWriter::LeaveOutIncomplete() {
  if (!_control || _control->LeftOut.empty()) return;
  std::unordered_set<unsigned> leftOut(_control->LeftOut.begin(), _control->LeftOut.end());
  _isLeftOut.resize(_frames.size());
  // Repeats until a pass finds nothing new, as each record left out can take others with it: if
  // tag 7 failed, tag 5 that links to it goes, and then tag 3 that links to 5. It must run before
  // ResolveLinks, because it compares tags.
  for (bool isAgain = true; isAgain;) {
    isAgain = false;
    for (const Links& links : _links) {
      for (std::uint32_t i = 0; i < links.count && !_isLeftOut[links.record]; ++i) {
        if (!leftOut.contains(Get<Link>(links.position + i * sizeof(Link)))) continue;
        const unsigned tag = Get<Frame>(_frames[links.record]).tag;
        _isLeftOut[links.record] = isAgain = true;
        leftOut.insert(tag);
        _control->LeftOut.push_back(tag);
      }
    }
  }
}

// From tags to places.
void QelKvoImageWriter::ResolveLinks() {
  std::vector<std::pair<unsigned, std::uint32_t>> places;
  places.reserve(_frames.size());
  for (std::uint32_t place = 0; place < _frames.size(); ++place) {
    const auto frame = Get<Frame>(_frames[place]);
    if (frame.type != kRootType) places.emplace_back(frame.tag, place + 1);
  }
  // Growing tags are in order already, as places were collected from front to back.
  if (!_hasGrowingTags) std::sort(places.begin(), places.end());
  const auto twice = std::adjacent_find(places.begin(), places.end(),
                                        [](const auto& a, const auto& b) { return a.first == b.first; });
  if (twice != places.end()) Refuse(twice->second - 1);

  for (const Links& links : _links) {
    if (!_isLeftOut.empty() && _isLeftOut[links.record]) continue;
    for (std::uint32_t i = 0; i < links.count; ++i) {
      const std::size_t position = links.position + i * sizeof(Link);
      const auto tag = Get<Link>(position);
      if (tag == 0) continue;
      // Numbers start at 1, so the pair with 0 comes just before the entry for the tag. With a
      // root and then tags 4, 9 and 12, the pairs are (4, 2), (9, 3) and (12, 4), and a link to
      // tag 9 becomes 3.
      const auto found = std::lower_bound(places.begin(), places.end(), std::pair(tag, 0u));
      if (found == places.end() || found->first != tag)
        Refuse(links.record);  // the container doesn't have it
      _out.OverwriteBytes(position, &found->second, sizeof(Link));
    }
  }
}

// Compares a number, counted from 1, with a place, counted from 0: the record at place 4 is number
// 5, so a link to 4 is in order, and one to 5 or 6 isn't. Free links may lead anywhere. Those of
// macro points are tested too, so that sorting can try to turn them back.
bool QelKvoImageWriter::IsInOrder() const {
  if (!_isLeftOut.empty()) return false;
  for (const Links& links : _links)
    for (std::uint32_t i = 0; i < links.count && links.kind != Free; ++i)
      if (Get<Link>(links.position + i * sizeof(Link)) > links.record) return false;
  return true;
}

void QelKvoImageWriter::Seal(std::uint32_t place) {
  const std::size_t begin = _frames[place];
  const std::size_t end = begin + Get<Frame>(begin).length - sizeof(Checksum);
  _out.OverwriteULong(end, QelCrc32c(_out.GetData() + begin, end - begin));
}

void QelKvoImageWriter::SealLinked() {
  // The entries of one record are neighbours, so each record is sealed once: entries for 2, 2 and
  // 5 seal 2 and 5.
  for (std::size_t i = 0; i < _links.size(); ++i)
    if (i == 0 || _links[i].record != _links[i - 1].record) Seal(_links[i].record);
}

// Macro points may link to later records, but do so only when objects and macro points need each other.
void QelKvoImageWriter::Sort() {
  // The first try puts the objects of macro points before them as well. Only if that runs into a
  // circle are those links ignored, and a circle that remains can't be saved.
  if (TrySort(true) == kNone) return;
  const std::uint32_t inCircle = TrySort(false);
  if (inCircle != kNone) Refuse(inCircle);
}

// Goes down the links of each record in turn and takes what it finds at the bottom first. A record whose
// links all lead to earlier ones keeps its place.
std::uint32_t QelKvoImageWriter::TrySort(bool followMacroPoints) {
  enum State : unsigned char { New, Open, Done };
  struct Step {
    std::uint32_t place;
    std::uint32_t link;  // index in the current links
    std::size_t links;   // index in _links
  };
  // The steps are kept in a vector instead of in recursive calls, so a long chain of links doesn't
  // use up the call stack.
  std::vector<unsigned char> states(_frames.size(), New);
  std::vector<Step> steps;
  const auto open = [&](std::uint32_t place) {
    const auto first =
        std::lower_bound(_links.begin(), _links.end(), place,
                         [](const Links& links, std::uint32_t record) { return links.record < record; });
    steps.push_back({place, 0, static_cast<std::size_t>(first - _links.begin())});
    states[place] = Open;
  };
  _order.clear();
  _order.reserve(_frames.size());
  for (std::uint32_t start = 0; start < _frames.size(); ++start) {
    if (states[start] != New || (!_isLeftOut.empty() && _isLeftOut[start])) continue;
    open(start);
    while (!steps.empty()) {
      // open can move the vector, so step mustn't be used after it; the index is therefore
      // advanced before.
      Step& step = steps.back();
      const bool hasMore = step.links < _links.size() && _links[step.links].record == step.place;
      if (!hasMore) {
        states[step.place] = Done;
        _order.push_back(step.place);
        steps.pop_back();
        continue;
      }
      const Links& links = _links[step.links];
      const bool isFollowed = links.kind < Free && (links.kind != OfMacroPoint || followMacroPoints);
      if (!isFollowed || step.link == links.count) {
        ++step.links;
        step.link = 0;
        continue;
      }
      const auto linked = Get<Link>(links.position + step.link++ * sizeof(Link));
      if (linked == 0 || states[linked - 1] == Done) continue;
      // A record that is still open further up the path has been reached again, so its links form
      // a circle.
      if (states[linked - 1] == Open) return step.place;
      open(linked - 1);
    }
  }
  return kNone;
}

std::vector<unsigned char> QelKvoImageWriter::PutInOrder() {
  std::vector<std::uint32_t> numbers(_frames.size() + 1);  // by place from 1; 0 for no link
  // If the first of three records links to the third, the order is 2, 0, 1 in places. Number 3
  // then becomes 1, number 1 becomes 2 and number 2 becomes 3.
  for (std::uint32_t i = 0; i < _order.size(); ++i) numbers[_order[i] + 1] = i + 1;
  for (const Links& links : _links) {
    if (!_isLeftOut.empty() && _isLeftOut[links.record]) continue;
    for (std::uint32_t i = 0; i < links.count; ++i) {
      const std::size_t position = links.position + i * sizeof(Link);
      _out.OverwriteULong(position, numbers[Get<Link>(position)]);
    }
  }
  for (const std::uint32_t place : _order) {
    _out.OverwriteULong(_frames[place] + offsetof(Frame, number), numbers[place + 1]);
    // Each kept frame needs a new checksum, also one without links, since its number may have
    // changed. It must come after the links and the number, and before TakeBytes.
    Seal(place);
  }
  const std::vector<unsigned char> frames = _out.TakeBytes();
  // The room kept at the front is copied along, for TakeImage or TakeBlock to fill.
  std::vector<unsigned char> sorted(frames.begin(),
                                    frames.begin() + static_cast<std::ptrdiff_t>(_frames.front()));
  sorted.reserve(frames.size());
  for (const std::uint32_t place : _order) {
    const auto begin = frames.begin() + static_cast<std::ptrdiff_t>(_frames[place]);
    const std::size_t next = place + std::size_t{1};
    // Frames lie without gaps, so each ends where the next place begins, even if that one is left
    // out.
    const auto end =
        next < _frames.size() ? frames.begin() + static_cast<std::ptrdiff_t>(_frames[next]) : frames.end();
    sorted.insert(sorted.end(), begin, end);
  }
  return sorted;
}
