/*
 * Keeps the values in one byte buffer, with a position where the next one goes or comes from and
 * an end that bounds it. For a reader the end limits the data; for a writer it limits the room
 * already prepared, and MakeRoom moves it on when a value doesn't fit. So a writer's buffer may
 * hold bytes behind the position that mean nothing until GetBytes or TakeBytes cuts them off.
 * Texts carry their length in front. The trace is printed through TraceText and leaves the buffer
 * alone.
 */
#include "platform/mathematics/QelMathStreamImpl.h"

#include <algorithm>
#include <bit>
#include <climits>
#include <string>
#include <utility>

#include "platform/framework/QelKvoOutput.h"
#include "platform/mathematics/QelKvoStreamError.h"
#include "platform/mathematics/QelMathOutput.h"
#include "platform/mathematics/QelReserveBytes.h"
#include "platform/mathematics/QelTolerance.h"

static_assert(std::endian::native == std::endian::little, "values are stored as they stand in memory");

QelListPtrQelIKvoObject QelMathStreamImpl::_SuspiciousObjects;

QelMathStreamImpl::QelMathStreamImpl() : QelMathStreamImpl(kWriting, {}) {}

QelMathStreamImpl::QelMathStreamImpl(std::vector<unsigned char> bytes)
    : QelMathStreamImpl(kReading, std::move(bytes)) {}

// A writer starts behind the given bytes and without room, so the first byte written goes through
// MakeRoom; a reader starts at the first byte.
QelMathStreamImpl::QelMathStreamImpl(int streamType, std::vector<unsigned char> bytes)
    : _bytes(std::move(bytes)),
      _position(streamType == kWriting ? _bytes.size() : 0),
      _end(_bytes.size()),
      _streamType(streamType),
      _tolerance(&QelGetDefaultTolerance()) {}

QelMathStreamImpl::~QelMathStreamImpl() = default;

// Checks the whole array before it puts any of it, so a refused one leaves no partial data behind.
void QelMathStreamImpl::WriteDouble(const double* values, int count, const char* label) {
  for (int i = 0; i < count; ++i) CheckFinite(values[i], label);
  PutArray(values, count, label);
}

void QelMathStreamImpl::ReadDouble(double* values, int count, const char* label) {
  GetArray(values, count, label);
  for (int i = 0; i < count; ++i) CheckRead(values[i], label);
}

void QelMathStreamImpl::ReadVector(QelMathDirection& value, const char* label) {
  QelMathVector vector;
  ReadVector(vector, label);
  value = QelMathDirection::FromUnitVector(vector);
}

void QelMathStreamImpl::WriteAxis(const QelMathAxis& value, const char* label) {
  QelMathVector d1, d2, d3;
  value.GetDirections(d1, d2, d3);
  WriteVector(d1, label);
  WriteVector(d2, label);
  WriteVector(d3, label);
  WritePoint(value.GetOrigin(), label);
}

void QelMathStreamImpl::ReadAxis(QelMathAxis& value, const char* label) {
  QelMathVector d1, d2, d3;
  QelMathPoint origin;
  ReadVector(d1, label);
  ReadVector(d2, label);
  ReadVector(d3, label);
  ReadPoint(origin, label);
  value = QelMathAxis::FromUnitVectors(origin, d1, d2, d3);
}

// Four bytes of length, then the characters without an end mark: "abc" takes 7 bytes, null takes
// 4.
void QelMathStreamImpl::WriteString(const char* text, const char* label) {
  const std::string_view characters = text ? text : "";
  const auto length = static_cast<std::uint32_t>(characters.size());
  PutBytes(&length, sizeof length);
  PutBytes(characters.data(), characters.size());
  if (IsDumping()) TraceText(characters, label);
}

const char* QelMathStreamImpl::ReadStringMemBook(char* buffer, int size, const char* label) {
  std::uint32_t length = 0;
  FetchBytes(&length, sizeof length, label);
  CheckCount(length, 1, label);
  char* text = buffer;
  // The end mark needs a place too: a buffer of 4 takes "abc", while "abcd" goes into memory that
  // the stream keeps.
  if (!buffer || size <= 0 || length >= static_cast<std::uint32_t>(size)) {
    _texts.push_back(std::make_unique<char[]>(length + std::size_t{1}));
    text = _texts.back().get();
  }
  FetchBytes(text, length, label);
  text[length] = '\0';
  // A zero byte inside would end the text early for the caller. The search covers the characters
  // only, not the end mark.
  if (std::memchr(text, '\0', length)) ThrowBadValue(label);
  if (IsDumping()) TraceText(text, label);
  return text;
}

void QelMathStreamImpl::CheckCount(long long count, std::size_t bytesEach, const char* label) const {
  const std::size_t left = _end - _position;
  // Divides rather than multiplies, so that a huge count can't overflow: with 20 bytes left and 8
  // for each, 2 pass and 3 are refused.
  if (count < 0 || (bytesEach && static_cast<unsigned long long>(count) > left / bytesEach))
    ThrowBadValue(label);
}

void QelMathStreamImpl::ThrowBadValue(const char* label) const {
  const std::string name = label ? label : "";
  QelKvoStreamError(QelKvoStreamFaultValue, "", "bad value \"" + name + "\"", 0, 0, label)
      .Throw("QelMathStreamImpl", __LINE__);
}

int QelMathStreamImpl::GetNumberOfBytesToRead() const {
  return static_cast<int>(std::min<std::size_t>(_end - _position, INT_MAX));
}

void QelMathStreamImpl::SetCSVActivated(int kind, bool on) {
  // Other kinds are ignored: a shift past the width of the mask would be undefined, and
  // IsCSVActivated answers false for them anyway.
  if (kind < 1 || kind > 31) return;
  const unsigned bit = 1u << kind;
  _csvKinds = on ? _csvKinds | bit : _csvKinds & ~bit;
}

QelKvoStreamKvoImpl* QelMathStreamImpl::CastToKvoImpl() { return nullptr; }

const std::vector<unsigned char>& QelMathStreamImpl::GetBytes() const {
  // Cuts off the room but keeps the position, so writing can go on afterwards. A reader gets its
  // whole buffer, whatever its range.
  if (_streamType == kWriting && _end > _position) {
    _bytes.resize(_position);
    _end = _position;
  }
  return _bytes;
}

std::vector<unsigned char> QelMathStreamImpl::TakeBytes() {
  GetBytes();
  // Both must fall to 0 with the buffer, or the next write would count on room that is gone.
  _position = _end = 0;
  return std::exchange(_bytes, {});
}

void QelMathStreamImpl::Reserve(std::size_t size) { QelReserveBytes(_bytes, size); }

// Extends the buffer in small steps within a large block: new bytes are still in the processor's cache when
// they are written.
void QelMathStreamImpl::MakeRoom(std::size_t size) {
  constexpr std::size_t step = 16384;
  const std::size_t needed = _position + size;
  if (needed > _bytes.capacity()) QelReserveBytes(_bytes, std::max(needed, 2 * _bytes.capacity()));
  // Stays within the capacity, so resize doesn't move the bytes again: with 108 needed, an end of
  // 100 and a capacity of 200, the end becomes 200.
  _bytes.resize(std::min(std::max(needed, _end + step), _bytes.capacity()));
  _end = _bytes.size();
}

void QelMathStreamImpl::InsertBytes(std::size_t position, const void* bytes, std::size_t size) {
  if (size > _end - _position) MakeRoom(size);
  // Taken after MakeRoom, which may move the buffer. Positions noted at or behind the insertion
  // are then off by size.
  unsigned char* const place = _bytes.data() + position;
  std::memmove(place + size, place, _position - position);
  std::memcpy(place, bytes, size);
  _position += size;
}

void QelMathStreamImpl::SetReadRange(std::size_t begin, std::size_t end) {
  _end = std::min(end, _bytes.size());
  _position = std::min(begin, _end);
}

void QelMathStreamImpl::OverwriteULong(std::size_t position, std::uint32_t value) {
  // Compares before it subtracts, as the unsigned difference would wrap. With 12 bytes written, 8
  // is the last position allowed.
  if (position > _position || _position - position < sizeof value) ThrowBadValue("");
  OverwriteBytes(position, &value, sizeof value);
}

// The readable trace. Plain: "text {", "  label = value", "}". XML: <block name="text">,
// <value name="label">value</value>, </block>.

namespace {

// Works in one pass, so the ampersand of a replacement isn't replaced again.
std::string Escaped(std::string_view text) {
  std::string escaped;
  for (const char character : text) switch (character) {
      case '&':
        escaped += "&amp;";
        break;
      case '<':
        escaped += "&lt;";
        break;
      case '>':
        escaped += "&gt;";
        break;
      case '"':
        escaped += "&quot;";
        break;
      default:
        escaped += character;
    }
  return escaped;
}

template <class Value>
std::string ToText(const Value& value) {
  QelKvoOutput text(QelKvoOutput::Memory);
  // 17 significant digits are enough to tell any two doubles apart.
  text.precision(17);
  text << value;
  return text.GetText();
}

}  // namespace

void QelMathStreamImpl::SetDump(QelKvoOutput* output, bool xml) {
  _dump = output;
  _isXml = xml;
  _depth = 0;
  // IsDumping needs both the output and this bit, so SetOptions without the bit silences the trace
  // too.
  _options = output ? _options | QelOptionTrace : _options & ~QelOptionTrace;
}

void QelMathStreamImpl::DumpCommentBegin(const char* text, int /*level*/) {
  if (!IsDumping()) return;
  const std::string indent(static_cast<std::size_t>(2 * _depth++), ' ');
  const std::string name = text ? text : "";
  *_dump << indent << (_isXml ? "<block name=\"" + Escaped(name) + "\">" : name + " {") << "\n";
}

void QelMathStreamImpl::DumpCommentEnd() {
  // An end without an open block is ignored, which keeps the depth from going negative.
  if (!IsDumping() || _depth == 0) return;
  *_dump << std::string(static_cast<std::size_t>(2 * --_depth), ' ') << (_isXml ? "</block>" : "}") << "\n";
}

void QelMathStreamImpl::TraceText(std::string_view text, const char* label) {
  const std::string indent(static_cast<std::size_t>(2 * _depth), ' ');
  const std::string name = label ? label : "";
  if (_isXml)
    *_dump << indent << "<value name=\"" << Escaped(name) << "\">" << Escaped(text) << "</value>\n";
  else
    *_dump << indent << name << " = " << text << "\n";
}

void QelMathStreamImpl::Trace(double value, const char* label) { TraceText(ToText(value), label); }
void QelMathStreamImpl::Trace(long long value, const char* label) { TraceText(ToText(value), label); }
void QelMathStreamImpl::Trace(const QelMathPoint& value, const char* label) {
  TraceText(ToText(value), label);
}
void QelMathStreamImpl::Trace(const QelMathVector& value, const char* label) {
  TraceText(ToText(value), label);
}
void QelMathStreamImpl::Trace(const QelMathVector2D& value, const char* label) {
  TraceText(ToText(value), label);
}
