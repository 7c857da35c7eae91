#pragma once

#include <atomic>
#include <string>
#include <vector>

#include "platform/objects/QelKvoAttrId.h"
#include "platform/objects/QelKvoStreamAttribute.h"

class QelTolerance;

// An attribute of a component that isn't there: keeps its names, links and bytes, and writes them again
// unchanged, so that opening and saving a model doesn't lose another one's data. When the component comes
// later, its own attribute is made from them.
class QelKvoUnknownAttribute final : public QelKvoStreamAttribute {
 public:
  QelKvoUnknownAttribute(const std::string& firstName, const std::string& secondName);

  const QelKvoAttrId* GetAttrId() const override { return &_id; }
  void SetOwningObject(QelIKvoUnknown* owner) override;
  void GetLinks(QelListPtrQelIKvoObject& links) const override;
  std::size_t GetDynamicMemoryBytes() const override;

  int _IsStreamable(int version, unsigned char& exact) const override;
  void Stream(QelKvoStream& stream) const override;
  void UnStream(QelListPtrQelIKvoObject& links, QelKvoStream& stream) override;
  QelKvoStreamAttribute* GetActual(const QelKvoAttrId* id) override;

 private:
  ~QelKvoUnknownAttribute() override;

  const std::string _firstName, _secondName;
  const QelKvoAttrId _id;              // of these names
  std::vector<QelIKvoObject*> _links;  // held, since their objects can go before the attribute does
  std::vector<unsigned char> _bytes;
  // How the bytes were written.
  int _version = 0;
  unsigned _options = 0, _csvKinds = 0;
  const QelTolerance* _tolerance = nullptr;

  QelIKvoUnknown* _owner = nullptr;
  std::atomic<QelKvoStreamAttribute*> _actual{nullptr};  // made when it's first asked for
};
