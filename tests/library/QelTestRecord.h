#pragma once

#include <vector>

#include "platform/objects/QelIKvoObject.h"
#include "platform/objects/QelKvoObject.h"
#include "platform/stream/QelKvoStream.h"

// The bytes of an object's record alone, without a model around it, and an object that reads them.
inline std::vector<unsigned char> QelWriteRecord(const QelIKvoObject& object, int version = 1710) {
  QelKvoStream out;
  out.GetImpl()->SetVersion(version);
  object.GetImplKvo()->Stream(out);
  return out.GetImpl()->GetBytes();
}

inline void QelReadRecord(QelIKvoObject& object, const std::vector<unsigned char>& bytes,
                          int version = 1710) {
  QelKvoStream in(bytes.data(), bytes.size());
  in.GetImpl()->SetVersion(version);
  QelListPtrQelIKvoObject links;
  object.GetImplKvo()->UnStream(links, in);
}
