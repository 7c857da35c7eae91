#pragma once

#include <cstddef>
#include <cstdint>
#include <cstring>
#include <span>
#include <string>
#include <vector>

#include "platform/stream/QelKvoImageFormat.h"

// Looks into an image and believes nothing that it says: the constructor checks every frame, so that whoever
// asks afterwards gets records that are whole and lead only to records that exist.
class QelKvoImageReader {
 public:
  // The positions of a frame's parts.
  struct Record {
    QelKvoImageFormat::Frame frame;
    std::size_t links;
    std::size_t lateLinks;
    std::size_t data;
    std::size_t attributes;
  };
  struct Attribute {
    std::string names[2];
    std::uint32_t linkCount;
    std::size_t links;
    std::uint32_t dataLength;
    std::size_t data;
    std::size_t next;  // behind the attribute
  };

  // The image begins at the position. The path is for errors.
  QelKvoImageReader(std::span<const unsigned char> bytes, std::size_t position, const std::string& path);

  const QelKvoImageFormat::Header& GetHeader() const { return _header; }
  std::size_t GetEnd() const { return _end; }
  bool HasRoot() const { return _header.contents != QelKvoImageFormat::kLooseObjects; }
  std::uint32_t GetCount() const { return _header.records; }

  Record GetRecord(std::uint32_t number) const { return RecordAt(_frames[number - 1]); }
  Attribute GetAttribute(std::size_t position) const;
  const QelKvoVersionDefinition::Functions& GetFunctions(int type) { return _functions.Of(type); }
  QelKvoImageFormat::Link GetLink(std::size_t links, std::uint32_t index) const {
    return Get<QelKvoImageFormat::Link>(links + index * sizeof(QelKvoImageFormat::Link));
  }

  [[noreturn]] void FailLink(const QelKvoImageFormat::Frame& frame) const;
  [[noreturn]] void FailDamaged(std::uint32_t number) const;

 private:
  [[noreturn]] void Fail(int fault, const std::string& detail, int type = 0, std::uint32_t tag = 0) const;
  void CheckHeader();
  void CheckFrame(std::uint32_t number, std::size_t begin);
  bool HasWholeParts(const Record& record, std::size_t end) const;
  void CheckType(const QelKvoImageFormat::Frame& frame);
  void CheckLinks(const Record& record) const;
  void CheckTags() const;

  template <class Value>
  Value Get(std::size_t position) const {
    Value value;
    std::memcpy(&value, _bytes.data() + position, sizeof value);
    return value;
  }
  Record RecordAt(std::size_t begin) const;

  std::span<const unsigned char> _bytes;
  std::size_t _begin;
  std::size_t _end = 0;
  const std::string& _path;
  QelKvoImageFormat::Header _header{};
  QelKvoImageFormat::TypeFunctions _functions{0};
  std::vector<std::size_t> _frames;  // where they begin
  std::uint32_t _lastTag = 0;
  bool _hasGrowingTags = true;
};
