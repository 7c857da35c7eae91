#pragma once

#include <cstddef>
#include <memory>
#include <vector>

#include "platform/objects/QelOngoingWork.h"
#include "platform/stream/QelKvoImageReader.h"

class QelKvoContainer;
class QelKvoObject;
class QelKvoStream;
class QelKvoStreamAttribute;
class QelKvoStreamKvoImpl;

// Makes the objects of an image in a container. When a record turns out to be damaged, they are all removed
// again.
class QelKvoImageLoader {
 public:
  QelKvoImageLoader(QelKvoStreamKvoImpl& in, QelKvoStream& stream, QelKvoContainer& container,
                    QelKvoImageReader& image);
  ~QelKvoImageLoader();
  QelKvoImageLoader(const QelKvoImageLoader&) = delete;
  QelKvoImageLoader& operator=(const QelKvoImageLoader&) = delete;

  // Lists the objects, when a list is given.
  void Load(QelListPtrQelIKvoObject* collection);

 private:
  using Record = QelKvoImageReader::Record;
  struct Releaser {
    void operator()(QelKvoStreamAttribute* attribute) const;
  };
  struct PendingAttribute {
    std::uint32_t number;  // of the record
    std::size_t position;
    std::unique_ptr<QelKvoStreamAttribute, Releaser> attribute;
  };

  void ReadRoot();
  void ReadRecord(std::uint32_t number);
  QelKvoObject& ObjectOf(std::uint32_t number);
  void MakeAttributes(const Record& record);
  void ReadAttribute(PendingAttribute& pending);
  void ReadLateLinks(std::uint32_t number);
  // Refuses an object that can't be written and read again.
  void TryOut(const QelKvoImageFormat::Frame& frame);
  void FillLinks(std::size_t links, std::uint32_t count);
  // Runs a reader for one part of the record's data.
  template <class Read>
  void ReadPart(const QelKvoImageFormat::Frame& frame, std::size_t data, std::size_t length,
                const Read& read);

  QelOngoingWork _work;  // nothing goes before _objects is through with it
  QelKvoStreamKvoImpl& _in;
  QelKvoStream& _stream;
  QelKvoContainer& _container;
  QelKvoImageReader& _image;
  std::vector<QelKvoObject*> _objects;  // by record number; null for the root and for what isn't made yet
  bool _areSafe = false;
  std::vector<PendingAttribute> _attributes;
  std::vector<std::uint32_t> _withLateLinks;
  std::vector<std::uint32_t> _toCorrect;
};
