#pragma once

#include <string>
#include <vector>

#include "platform/objects/QelKvoAttrId.h"
#include "platform/objects/QelKvoStreamAttribute.h"

// An attribute of a component that isn't there: keeps its names, links and bytes, and writes them again
// unchanged, so that opening and saving a model doesn't lose another one's data.
class QelKvoUnknownAttribute final : public QelKvoStreamAttribute {
 public:
  QelKvoUnknownAttribute(const std::string& firstName, const std::string& secondName);

  const QelKvoAttrId* GetAttrId() const override { return &_id; }
  void GetLinks(QelListPtrQelIKvoObject& links) const override;
  std::size_t GetDynamicMemoryBytes() const override;

  int _IsStreamable(int version, unsigned char& exact) const override;
  void Stream(QelKvoStream& stream) const override;
  void UnStream(QelListPtrQelIKvoObject& links, QelKvoStream& stream) override;

 private:
  ~QelKvoUnknownAttribute() override;

  const std::string _firstName, _secondName;
  const QelKvoAttrId _id;              // of these names
  std::vector<QelIKvoObject*> _links;  // held, since their objects can go before the attribute does
  std::vector<unsigned char> _bytes;
};
