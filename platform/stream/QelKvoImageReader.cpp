/*
 * Checks an image from front to back and then gives out its records by number. The constructor
 * needs the header's count, length and version before it can walk through the frames, and each
 * frame's length leads to the next one. CheckFrame goes from the outside inwards: size, checksum,
 * parts, type, links. The getters do no checks of their own, but rely on the positions that this
 * walk has approved. Each failure ends in Fail, which throws with the path, so that no
 * half-checked reader comes into being.
 */
#include "platform/stream/QelKvoImageReader.h"

#include <algorithm>
#include <cstring>

#include "platform/mathematics/QelKvoStreamError.h"
#include "platform/mathematics/QelMathStreamImpl.h"
#include "platform/stream/QelCrc32c.h"

using namespace QelKvoImageFormat;

QelKvoImageReader::QelKvoImageReader(std::span<const unsigned char> bytes, std::size_t position,
                                     const std::string& path)
    : _bytes(bytes), _begin(position), _path(path) {
  CheckHeader();
  // The count can't ask for more memory than the image justifies: CheckHeader has made sure that
  // 44 bytes for each record fit into its length.
  _frames.reserve(_header.records);
  std::size_t begin = _begin + sizeof(Header);
  for (std::uint32_t number = 1; number <= _header.records; ++number) {
    CheckFrame(number, begin);
    _frames.push_back(begin);
    begin += Get<Frame>(begin).length;
  }
  // The frames must fill the announced length exactly; bytes left behind the last one count as
  // damage.
  if (begin != _end) FailDamaged(_header.records);
  CheckTags();
}

// Only calculates, so the positions are worth nothing until HasWholeParts has agreed. A frame at
// 64 with 2 links, 1 late link and 10 bytes of data has its links at 104, late links at 112, data
// at 116 and attributes at 126.
QelKvoImageReader::Record QelKvoImageReader::RecordAt(std::size_t begin) const {
  Record record{Get<Frame>(begin), begin + sizeof(Frame), 0, 0, 0};
  record.lateLinks = record.links + std::size_t{record.frame.links} * sizeof(Link);
  record.data = record.lateLinks + std::size_t{record.frame.lateLinks} * sizeof(Link);
  record.attributes = record.data + record.frame.dataLength;
  return record;
}

void QelKvoImageReader::CheckHeader() {
  const std::size_t present = _bytes.size() - _begin;
  // A file that ends within the magic is compared as far as it goes, so that it is reported as cut
  // short and not as a foreign file. An empty one is foreign.
  const std::size_t compared = std::min(present, sizeof kMagic);
  if (compared == 0 || std::memcmp(_bytes.data() + _begin, kMagic, compared) != 0)
    Fail(QelKvoStreamFaultFormat, "not a container file");
  const auto failShort = [&](std::uint64_t announced) {
    Fail(QelKvoStreamFaultShort, "cut short: " + std::to_string(announced) + " bytes announced, " +
                                     std::to_string(present) + " present");
  };
  if (present < sizeof(Header)) failShort(sizeof(Header));

  _header = Get<Header>(_begin);
  // The checksum covers the 60 bytes before it and is tested before the fields below are believed.
  if (_header.checksum != QelCrc32c(&_header, offsetof(Header, checksum)) || _header.format == 0)
    Fail(QelKvoStreamFaultDamaged, "damaged header");
  if (_header.format > kFormat)
    Fail(QelKvoStreamFaultNewer, "saved by a newer release (format " + std::to_string(_header.format) +
                                     ", this release reads " + std::to_string(kFormat) + ")");
  if (_header.version < std::uint32_t{QelKvoVersionDefinition::kLowest})
    Fail(QelKvoStreamFaultDamaged, "damaged header");
  if (!QelKvoVersionDefinition::IsValid(static_cast<int>(_header.version)))
    Fail(QelKvoStreamFaultNewer, "saved by a newer release (stream version " +
                                     std::to_string(_header.version) + ", this release reads up to " +
                                     std::to_string(QelKvoVersionDefinition::kCurrent) + ")");
  if ((_header.options & ~QelStorableOptions) != 0 || (_header.csvKinds & 1) != 0)
    Fail(QelKvoStreamFaultNewer, "saved by a newer release (unknown options)");

  // Bytes behind the announced length are no error: the image ends at _end, and what follows isn't
  // looked at.
  if (_header.length > present) failShort(_header.length);
  const bool isEmpty = _header.records == 0;
  if (_header.length < sizeof(Header) + std::uint64_t{_header.records} * kLeastFrame ||
      _header.contents < kWholeContainer || _header.contents > kLooseObjects || (HasRoot() && isEmpty))
    Fail(QelKvoStreamFaultDamaged, "damaged header");
  _end = _begin + _header.length;
  _functions = TypeFunctions(static_cast<int>(_header.version));
}

void QelKvoImageReader::CheckFrame(std::uint32_t number, std::size_t begin) {
  // begin never lies behind _end, because each earlier frame was found to fit, so the difference
  // can't wrap.
  if (_end - begin < kLeastFrame) FailDamaged(number);
  const Record record = RecordAt(begin);
  const Frame& frame = record.frame;
  if (std::memcmp(frame.mark, kFrameMark, sizeof kFrameMark) != 0 || frame.number != number ||
      frame.length < kLeastFrame || frame.length > _end - begin)
    FailDamaged(number);
  const std::size_t end = begin + frame.length - sizeof(Checksum);
  if (Get<Checksum>(end) != QelCrc32c(_bytes.data() + begin, end - begin) || !HasWholeParts(record, end))
    FailDamaged(number);
  CheckType(frame);
  CheckLinks(record);
  // The first record is let through because a root has tag 0, which isn't greater than the initial
  // _lastTag.
  _hasGrowingTags = _hasGrowingTags && (frame.tag > _lastTag || number == 1);
  _lastTag = frame.tag;
}

// Walks through the attributes without reading beyond any of them. With names of 1 and 2 bytes, 1
// link and 7 bytes of data, an attribute is 16 + 1 + 2 + 4 + 7 = 30 long. Behind its first name's
// length 24 bytes remain, and 10 for the other lengths plus 1 for the name fit.
bool QelKvoImageReader::HasWholeParts(const Record& record, std::size_t end) const {
  std::size_t position = record.attributes;
  if (position > end) return false;
  for (std::uint32_t i = 0; i < record.frame.attributes; ++i) {
    if (end - position < kLeastAttribute) return false;
    const std::size_t next = position + Get<std::uint32_t>(position);
    if (next > end || next - position < kLeastAttribute) return false;
    position += sizeof(std::uint32_t);
    // Each part leaves room for the lengths of those behind it.
    std::size_t lengthsLeft = kLeastAttribute - sizeof(std::uint32_t);
    const auto skip = [&](auto length, std::size_t bytesEach) {
      position += sizeof length;
      lengthsLeft -= sizeof length;
      if (next - position < lengthsLeft + length * bytesEach) return false;
      position += length * bytesEach;
      return true;
    };
    for (int k = 0; k < 2; ++k) {
      const auto length = Get<std::uint16_t>(position);
      // A zero byte within a name is refused, as names are looked up as C strings and would end
      // there.
      if (!skip(length, 1) || std::memchr(_bytes.data() + position - length, 0, length)) return false;
    }
    if (!skip(Get<std::uint32_t>(position), sizeof(Link)) || !skip(Get<std::uint32_t>(position), 1))
      return false;
    if (position != next) return false;
  }
  return position == end;
}

// The position must be a record's attributes or the next of the attribute before it, and no
// further than the frame's count of attributes.
QelKvoImageReader::Attribute QelKvoImageReader::GetAttribute(std::size_t position) const {
  Attribute attribute;
  attribute.next = position + Get<std::uint32_t>(position);
  position += sizeof(std::uint32_t);
  for (std::string& name : attribute.names) {
    const auto length = Get<std::uint16_t>(position);
    position += sizeof length;
    name.assign(reinterpret_cast<const char*>(_bytes.data() + position), length);
    position += length;
  }
  attribute.linkCount = Get<std::uint32_t>(position);
  attribute.links = position + sizeof attribute.linkCount;
  position = attribute.links + attribute.linkCount * sizeof(Link);
  attribute.dataLength = Get<std::uint32_t>(position);
  attribute.data = position + sizeof attribute.dataLength;
  return attribute;
}

// The root's type and tag 0 go together with being the root. Any other type needs a constructor in
// this stream version, which the loader calls without asking again.
void QelKvoImageReader::CheckType(const Frame& frame) {
  const bool isRoot = HasRoot() && frame.number == 1;
  if ((frame.type == kRootType) != isRoot || (frame.tag == 0) != isRoot) FailDamaged(frame.number);
  if (isRoot) return;
  if (frame.type == kContactCurveType || !_functions.Of(frame.type).constructor)
    Fail(QelKvoStreamFaultType,
         "record " + std::to_string(frame.number) + ": type " + std::to_string(frame.type) +
             " does not exist in stream version " + std::to_string(_header.version),
         frame.type, frame.tag);
}

// In record 5 an ordinary link may be 0 to 4, while a macro point may also use 6 but not 5. Late
// links may lead anywhere except to 0 and the root. For attributes the order isn't tested here.
void QelKvoImageReader::CheckLinks(const Record& record) const {
  const Frame& frame = record.frame;
  // The root is nobody's link.
  const auto isSound = [&](Link link) { return link <= _header.records && !(link == 1 && HasRoot()); };
  for (std::uint32_t i = 0; i < frame.links; ++i) {
    const Link link = GetLink(record.links, i);
    const bool isEarlier = link < frame.number || (frame.type == kMacroPointType && link != frame.number);
    if (!isSound(link) || !isEarlier) FailLink(frame);
  }
  for (std::uint32_t i = 0; i < frame.lateLinks; ++i) {
    const Link link = GetLink(record.lateLinks, i);
    if (!isSound(link) || link == 0) FailLink(frame);
  }
  std::size_t position = record.attributes;
  for (std::uint32_t k = 0; k < frame.attributes; ++k) {
    const Attribute attribute = GetAttribute(position);
    for (std::uint32_t i = 0; i < attribute.linkCount; ++i)
      if (!isSound(GetLink(attribute.links, i))) FailLink(frame);
    position = attribute.next;
  }
}

void QelKvoImageReader::CheckTags() const {
  if (_hasGrowingTags) return;
  std::vector<std::pair<std::uint32_t, std::uint32_t>> tags;  // with the records' numbers
  tags.reserve(_frames.size());
  for (const std::size_t begin : _frames) {
    const Frame frame = Get<Frame>(begin);
    tags.emplace_back(frame.tag, frame.number);
  }
  // Sorting brings equal tags together, the lower record first: tag 3 in records 2 and 4 is
  // reported at record 4.
  std::sort(tags.begin(), tags.end());
  const auto twice = std::adjacent_find(tags.begin(), tags.end(),
                                        [](const auto& a, const auto& b) { return a.first == b.first; });
  if (twice != tags.end()) FailDamaged(std::next(twice)->second);
}

void QelKvoImageReader::FailLink(const Frame& frame) const {
  Fail(QelKvoStreamFaultLink,
       "record " + std::to_string(frame.number) + " (type " + std::to_string(frame.type) + ", tag " +
           std::to_string(frame.tag) + "): wrong link or kind",
       frame.type, frame.tag);
}

void QelKvoImageReader::FailDamaged(std::uint32_t number) const {
  Fail(QelKvoStreamFaultDamaged, "damaged at record " + std::to_string(number));
}

void QelKvoImageReader::Fail(int fault, const std::string& detail, int type, std::uint32_t tag) const {
  QelKvoStreamError(fault, _path, detail, type, tag).Throw("QelKvoImageReader", __LINE__);
}
