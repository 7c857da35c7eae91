#pragma once

#include <cmath>
#include <cstddef>
#include <cstdint>
#include <cstring>
#include <memory>
#include <string>
#include <string_view>
#include <type_traits>
#include <vector>

#include "platform/framework/QelExport.h"
#include "platform/framework/QelLists.h"
#include "platform/framework/QelRecordLayout.h"
#include "platform/mathematics/QelMathAxis.h"
#include "platform/mathematics/QelMathDirection.h"
#include "platform/mathematics/QelMathPoint.h"
#include "platform/mathematics/QelMathVector.h"
#include "platform/mathematics/QelMathVector2D.h"

class QelKvoOutput;
class QelKvoStreamKvoImpl;
class QelTolerance;

// Writes plain values at the end of a growing byte buffer, or reads them along one: little-endian, without
// padding, tags or labels. A label names the value in errors and in the readable trace only.
//
// What a reader would refuse is refused when it is written, while the model is still in memory: numbers that
// are not finite, texts with a zero byte. Every fault throws QelKvoStreamError.
class QEL_EXPORT QelMathStreamImpl {
 public:
  static constexpr int kWriting = 11;
  static constexpr int kReading = 28;

  QelMathStreamImpl();                                                  // writes
  explicit QelMathStreamImpl(std::vector<unsigned char> bytes);         // reads them
  QelMathStreamImpl(int streamType, std::vector<unsigned char> bytes);  // reads them, or writes behind them
  virtual ~QelMathStreamImpl();
  QelMathStreamImpl(const QelMathStreamImpl&) = delete;
  QelMathStreamImpl& operator=(const QelMathStreamImpl&) = delete;

  // Values, in the number of bytes that their type tells. Arrays are written value after value, without their
  // count.

  void WriteDouble(double value, const char* label) {
    CheckFinite(value, label);
    Put(value, label);
  }
  void WriteDouble(const double* values, int count, const char* label);
  void WriteDoubleByAddress(const double* values, int count, const char* label) {
    WriteDouble(values, count, label);
  }
  void ReadDouble(double& value, const char* label) {
    Get(value, label);
    CheckRead(value, label);
  }
  void ReadDouble(double* values, int count, const char* label);
  // For a reader that mends bad values itself: refuses none.
  void ReadDoubleAsStored(double& value, const char* label) { Get(value, label); }

  void WriteShort(std::int16_t value, const char* label) { Put(value, label); }
  void WriteShort(const std::int16_t* values, int count, const char* label) {
    PutArray(values, count, label);
  }
  void ReadShort(std::int16_t& value, const char* label) { Get(value, label); }
  void ReadShort(std::int16_t* values, int count, const char* label) { GetArray(values, count, label); }
  void WriteUShort(std::uint16_t value, const char* label) { Put(value, label); }
  void ReadUShort(std::uint16_t& value, const char* label) { Get(value, label); }
  void WriteLong(std::int32_t value, const char* label) { Put(value, label); }
  void WriteLong(const std::int32_t* values, int count, const char* label) { PutArray(values, count, label); }
  void ReadLong(std::int32_t& value, const char* label) { Get(value, label); }
  void ReadLong(std::int32_t* values, int count, const char* label) { GetArray(values, count, label); }
  void WriteULong(std::uint32_t value, const char* label) { Put(value, label); }
  void ReadULong(std::uint32_t& value, const char* label) { Get(value, label); }
  void WriteUChar(unsigned char value, const char* label) { Put(value, label); }
  void ReadUChar(unsigned char& value, const char* label) { Get(value, label); }
  void WriteBoolean(bool value, const char* label) { Put(static_cast<unsigned char>(value), label); }
  void ReadBoolean(bool& value, const char* label) {  // 0 or 1
    unsigned char byte = 0;
    Get(byte, label);
    if (byte > 1) ThrowBadValue(label);
    value = byte == 1;
  }

  void WritePoint(const QelMathPoint& value, const char* label) { PutCoordinates(value, label); }
  void ReadPoint(QelMathPoint& value, const char* label) { GetCoordinates(value, label); }
  void WriteVector(const QelMathVector& value, const char* label) { PutCoordinates(value, label); }
  void ReadVector(QelMathVector& value, const char* label) { GetCoordinates(value, label); }
  void ReadVector(QelMathDirection& value, const char* label);  // bit for bit
  void WriteVector2D(const QelMathVector2D& value, const char* label) { PutCoordinates(value, label); }
  void ReadVector2D(QelMathVector2D& value, const char* label) { GetCoordinates(value, label); }
  // The three directions, then the origin; read back bit for bit.
  void WriteAxis(const QelMathAxis& value, const char* label);
  void ReadAxis(QelMathAxis& value, const char* label);

  // A text of known length; null is written as an empty one.
  void WriteString(const char* text, const char* label);
  // Answers the buffer when the text and its end mark fit into it, else memory that the stream keeps as long
  // as it lives.
  const char* ReadStringMemBook(char* buffer, int size, const char* label);

  // --- One call for both directions: writes the value, or fills it. A record told this way is told once, and
  // writer and reader can't drift apart. Writing changes no value.

  bool IsWriting() const { return _streamType == kWriting; }
  void Field(double& value, const char* label) {
    IsWriting() ? WriteDouble(value, label) : ReadDouble(value, label);
  }
  void Field(std::int16_t& value, const char* label) {
    IsWriting() ? WriteShort(value, label) : ReadShort(value, label);
  }
  void Field(std::uint16_t& value, const char* label) {
    IsWriting() ? WriteUShort(value, label) : ReadUShort(value, label);
  }
  void Field(std::int32_t& value, const char* label) {
    IsWriting() ? WriteLong(value, label) : ReadLong(value, label);
  }
  void Field(std::uint32_t& value, const char* label) {
    IsWriting() ? WriteULong(value, label) : ReadULong(value, label);
  }
  void Field(unsigned char& value, const char* label) {
    IsWriting() ? WriteUChar(value, label) : ReadUChar(value, label);
  }
  void Field(bool& value, const char* label) {
    IsWriting() ? WriteBoolean(value, label) : ReadBoolean(value, label);
  }
  void Field(QelMathPoint& value, const char* label) {
    IsWriting() ? WritePoint(value, label) : ReadPoint(value, label);
  }
  void Field(QelMathVector& value, const char* label) {
    IsWriting() ? WriteVector(value, label) : ReadVector(value, label);
  }
  void Field(QelMathDirection& value, const char* label) {
    IsWriting() ? WriteVector(value, label) : ReadVector(value, label);
  }
  void Field(QelMathVector2D& value, const char* label) {
    IsWriting() ? WriteVector2D(value, label) : ReadVector2D(value, label);
  }
  void Field(QelMathAxis& value, const char* label) {
    IsWriting() ? WriteAxis(value, label) : ReadAxis(value, label);
  }
  void Field(std::string& text, const char* label) {
    if (!IsWriting())
      text = ReadStringMemBook(nullptr, 0, label);
    else if (text.find('\0') != std::string::npos)
      ThrowBadValue(label);
    else
      WriteString(text.c_str(), label);
  }
  // A number, truth value or enumerated value that the record holds as another type of number:
  //   record.FieldAs<std::int16_t>(_degree, "Degree");
  // A truth value is read as true from every number but 0.
  template <class Stored, class Value>
  void FieldAs(Value& value, const char* label) {
    Stored stored{};
    if (IsWriting()) {
      stored = static_cast<Stored>(value);
      if (static_cast<Value>(stored) != value) ThrowBadValue(label);
    }
    Field(stored, label);
    if (!IsWriting()) value = static_cast<Value>(stored);
  }
  // A value that compact records leave out where it is known.
  void FieldUnless(bool isKnown, double known, double& value, const char* label) {
    if (!isKnown) return Field(value, label);
    if (!IsWriting()) value = known;
  }
  // Values in a row, without their count. A vector gets its length when it's read, once so many bytes are
  // there.
  void Fields(double* values, int count, const char* label) {
    IsWriting() ? WriteDouble(values, count, label) : ReadDouble(values, count, label);
  }
  void Fields(std::int32_t* values, int count, const char* label) {
    IsWriting() ? WriteLong(values, count, label) : ReadLong(values, count, label);
  }
  void Fields(std::vector<double>& values, int count, const char* label) {
    if (!IsWriting()) {
      CheckCount(count, sizeof(double), label);
      values.resize(static_cast<std::size_t>(count));
    }
    Fields(values.data(), count, label);
  }
  // For what stands at the end of a record, and is missing in older ones: whether it's there.
  bool HasMore(int bytes) const { return IsWriting() || GetNumberOfBytesToRead() >= bytes; }

  // Checks of what was read, for values that decide how much is read or allocated next, or that address an
  // array. Every reader calls the first before it allocates for a count.
  void CheckCount(long long count, std::size_t bytesEach, const char* label) const;
  void CheckIndex(long long value, long long low, long long high, const char* label) const {
    if (value < low || value > high) ThrowBadValue(label);
  }
  // The error for a value at fault. The container engine adds the record.
  [[noreturn]] virtual void ThrowBadValue(const char* label) const;

  // Bytes left in the data of the current record.
  int GetNumberOfBytesToRead() const;
  // Whether a number was read that is so large or small that what follows from it may be out of range.
  bool HasReadExtremes() const { return _hasReadExtremes; }

  int GetVersion() const { return _version; }
  void SetVersion(int version) { _version = version; }
  int GetStreamType() const { return _streamType; }
  // That of the container being read or written, else the default one.
  const QelTolerance& GetToleranceObject() const { return *_tolerance; }
  void SetToleranceObject(const QelTolerance& tolerance) { _tolerance = &tolerance; }

  // Compact forms of records: bits of QelStreamOption. They are stored with the model, except the trace.
  unsigned GetOptions() const { return _options; }
  void SetOptions(unsigned options) { _options = options; }
  // One more switch for each QelStreamKind.
  bool IsCSVActivated(int kind) const { return kind >= 1 && kind <= 31 && (_csvKinds >> kind & 1u); }
  void SetCSVActivated(int kind, bool on);
  unsigned GetCSVKinds() const { return _csvKinds; }  // bit k for kind k
  void SetCSVKinds(unsigned kinds) { _csvKinds = kinds; }

  virtual QelKvoStreamKvoImpl* CastToKvoImpl();  // null unless this is the container engine
  bool IsDedicatedForNaNObjects() const { return false; }
  static QelListPtrQelIKvoObject _SuspiciousObjects;

  // Readable trace: every value is printed with its label while it is written or read. The bytes stay the
  // same.
  void SetDump(QelKvoOutput* output, bool xml);  // null switches it off
  bool IsDumping() const { return _dump && (_options & QelOptionTrace); }
  bool DumpXMLFormat() const { return _isXml; }
  void DumpCommentBegin(const char* text, int level);  // opens a block around the values that follow
  void DumpCommentEnd();

  // For what frames the values.

  const std::vector<unsigned char>& GetBytes() const;  // valid until the next value is written
  std::vector<unsigned char> TakeBytes();              // leaves none
  // Where the next value is written or read.
  std::size_t GetPosition() const { return _position; }
  // Reads from begin on, and nothing from end on. Both are cut to the bytes present.
  void SetReadRange(std::size_t begin, std::size_t end);
  // Room for so many bytes in all, if the number is known beforehand.
  void Reserve(std::size_t size);
  // Bytes as they stand: at the end; in between; in the place of others. Positions must have been written.
  void AppendBytes(const void* bytes, std::size_t size) { PutBytes(bytes, size); }
  void InsertBytes(std::size_t position, const void* bytes, std::size_t size);
  void OverwriteBytes(std::size_t position, const void* bytes, std::size_t size) {
    std::memcpy(_bytes.data() + position, bytes, size);
  }
  // Replaces four bytes that were written earlier, such as the length of a block that is now complete.
  void OverwriteULong(std::size_t position, std::uint32_t value);
  const unsigned char* GetData() const { return _bytes.data(); }
  // Takes back what was written from the position on.
  void Truncate(std::size_t position) { _position = position; }

 private:
  static constexpr double kSmall = 1e-50, kLarge = 1e20;

  void CheckFinite(double value, const char* label) const {
    if (!std::isfinite(value)) [[unlikely]]
      ThrowBadValue(label);
  }
  void CheckRead(double value, const char* label) {
    const double size = std::abs(value);
    if ((size >= kSmall && size <= kLarge) || size == 0) [[likely]]
      return;
    CheckFinite(value, label);
    _hasReadExtremes = true;
  }
  void PutBytes(const void* bytes, std::size_t size) {
    if (size > _end - _position) [[unlikely]]
      MakeRoom(size);
    if (size) std::memcpy(_bytes.data() + _position, bytes, size);
    _position += size;
  }
  void FetchBytes(void* bytes, std::size_t size, const char* label) {
    if (size > _end - _position) [[unlikely]]
      ThrowBadValue(label);
    if (size) std::memcpy(bytes, _bytes.data() + _position, size);
    _position += size;
  }

  void MakeRoom(std::size_t size);

  template <class Number>
  void Put(Number value, const char* label) {
    PutBytes(&value, sizeof value);
    if (IsDumping()) [[unlikely]]
      TraceNumber(value, label);
  }
  template <class Number>
  void Get(Number& value, const char* label) {
    FetchBytes(&value, sizeof value, label);
    if (IsDumping()) [[unlikely]]
      TraceNumber(value, label);
  }
  template <class Number>
  void PutArray(const Number* values, int count, const char* label) {
    if (count < 0) ThrowBadValue(label);
    PutBytes(values, static_cast<std::size_t>(count) * sizeof(Number));
    if (IsDumping())
      for (int i = 0; i < count; ++i) TraceNumber(values[i], label);
  }
  template <class Number>
  void GetArray(Number* values, int count, const char* label) {
    CheckCount(count, sizeof(Number), label);
    FetchBytes(values, static_cast<std::size_t>(count) * sizeof(Number), label);
    if (IsDumping())
      for (int i = 0; i < count; ++i) TraceNumber(values[i], label);
  }

  // Points and vectors are their coordinates and nothing else.
  template <class Value>
  void PutCoordinates(const Value& value, const char* label) {
    static_assert(std::is_trivially_copyable_v<Value> && sizeof(Value) % sizeof(double) == 0);
    for (int k = 0; k < static_cast<int>(sizeof(Value) / sizeof(double)); ++k) CheckFinite(value[k], label);
    PutBytes(&value, sizeof value);
    if (IsDumping()) [[unlikely]]
      Trace(value, label);
  }
  template <class Value>
  void GetCoordinates(Value& value, const char* label) {
    static_assert(std::is_trivially_copyable_v<Value> && sizeof(Value) % sizeof(double) == 0);
    FetchBytes(static_cast<void*>(&value), sizeof value, label);
    for (int k = 0; k < static_cast<int>(sizeof(Value) / sizeof(double)); ++k) CheckRead(value[k], label);
    if (IsDumping()) [[unlikely]]
      Trace(value, label);
  }

  template <class Number>
  void TraceNumber(Number value, const char* label) {
    if constexpr (std::is_floating_point_v<Number>)
      Trace(value, label);
    else
      Trace(static_cast<long long>(value), label);
  }
  void Trace(double value, const char* label);
  void Trace(long long value, const char* label);
  void Trace(const QelMathPoint& value, const char* label);
  void Trace(const QelMathVector& value, const char* label);
  void Trace(const QelMathVector2D& value, const char* label);
  void TraceText(std::string_view text, const char* label);

  // While it writes, the buffer is longer than what was written: the bytes from the position to the end are
  // room.
  mutable std::vector<unsigned char> _bytes;
  std::size_t _position = 0;
  mutable std::size_t _end = 0;
  int _streamType;
  bool _hasReadExtremes = false;
  int _version = QelCurrentStreamVersion;
  unsigned _options = 0;
  unsigned _csvKinds = 0;
  const QelTolerance* _tolerance;
  std::vector<std::unique_ptr<char[]>> _texts;
  QelKvoOutput* _dump = nullptr;
  bool _isXml = false;
  int _depth = 0;  // open blocks of the trace
};
