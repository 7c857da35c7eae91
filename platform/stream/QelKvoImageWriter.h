#pragma once

#include <cstddef>
#include <cstdint>
#include <string>
#include <vector>

#include "platform/stream/QelKvoImageFormat.h"

class QelKvoContainer;
class QelKvoStream;
class QelKvoStreamKvoImpl;
struct QelKvoStreamControl;

// Makes one image: writes the records of the chosen objects and of what they need, then puts them in an order
// in which every record follows those that it links to. Objects keep the mark "streamed" while the writer
// lives.
class QelKvoImageWriter {
 public:
  QelKvoImageWriter(QelKvoStreamKvoImpl& out, QelKvoStream& stream, int version,
                    QelKvoStreamControl* control);
  ~QelKvoImageWriter();
  QelKvoImageWriter(const QelKvoImageWriter&) = delete;
  QelKvoImageWriter& operator=(const QelKvoImageWriter&) = delete;

  // The model values, as the first record.
  void WriteRoot(QelKvoContainer& container);
  // Each object once. All must live in one container.
  void Choose(QelKvoObject& object);
  void WriteChosen();
  // Lets the objects of the records written so far go before the writer does.
  void HoldWritten();

  void AppendImage(std::vector<unsigned char>& bytes, QelKvoImageFormat::Contents contents,
                   std::uint32_t flags);
  void AppendFrames(std::vector<unsigned char>& bytes);

 private:
  // Where a part of the scratch bytes stands.
  struct Data {
    std::size_t begin = 0;
    std::uint32_t length = 0;
  };
  struct Attribute {
    std::string names[2];
    std::size_t firstLink;
    std::uint32_t links;
    Data data;
  };
  // Its links stand together: its own ones, those of the attributes that other records need, the late ones,
  // those of the other attributes. Only the first two kinds must lead to earlier records.
  struct Record {
    std::size_t firstLink = 0;
    std::uint32_t links = 0;
    std::uint32_t neededLinks = 0;
    std::uint32_t lateLinks = 0;
    std::uint32_t allLinks = 0;
    std::size_t firstAttribute = 0;
    std::uint32_t attributes = 0;
    std::uint32_t tag = 0;
    std::uint32_t colour = 0;
    std::uint16_t type = 0;
    std::uint16_t state = 0;
    Data data;
  };

  void WriteRecord(QelKvoObject& object);
  void WriteAttributes(const QelKvoObject& object, Record& record, bool neededByRecords);
  Data DataSince(std::size_t begin) const;
  void AddLinks(const QelKvoObject& owner, const QelListPtrQelIKvoObject& links);
  [[noreturn]] void Refuse(const QelKvoObject& object) const;
  [[noreturn]] void Refuse(const Record& record) const { Refuse("object", record.type, record.tag); }
  [[noreturn]] void Refuse(const char* name, int type, unsigned tag) const;

  void LeaveOutIncomplete();
  void ResolveLinks();
  void SortRecords();
  const Record* TrySort(bool followMacroPoints);
  static std::size_t LengthOf(const Attribute& attribute);
  std::size_t LengthOf(const Record& record) const;
  void AppendFrame(std::vector<unsigned char>& bytes, const Record& record) const;
  void AppendLinks(std::vector<unsigned char>& bytes, std::size_t first, std::uint32_t count) const;

  QelKvoStreamKvoImpl& _out;
  QelKvoStream& _stream;
  int _version;
  QelKvoStreamControl* _control;
  QelKvoImageFormat::TypeFunctions _functions;
  const QelKvoContainer* _container = nullptr;

  std::vector<QelKvoObject*> _chosen;
  std::size_t _written = 0;  // of them
  std::vector<QelIKvoObject*> _held;

  std::vector<Record> _records;
  std::vector<std::uint32_t>
      _links;  // tags until all records are written, then places in _records from 1; 0 none
  std::vector<Attribute> _attributes;
  std::vector<std::uint32_t> _order;    // places of the records, from 0, in the order of the image
  std::vector<std::uint32_t> _numbers;  // the records' numbers in that order, by place
  std::vector<unsigned char> _data;
  QelListPtrQelIKvoObject _lateLinks;
};
