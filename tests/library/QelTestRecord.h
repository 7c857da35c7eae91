/*
 * Passes one object through its own Stream and UnStream in memory, so that a test can look at the
 * bytes, count them or fill a second object from them. Linked objects don't go into the bytes;
 * they are kept in a list beside them. Version and options are set before streaming starts, and
 * reading has to use those the record was written with.
 */
#pragma once

#include <vector>

#include "platform/framework/QelRecordLayout.h"
#include "platform/objects/QelIKvoObject.h"
#include "platform/objects/QelKvoObject.h"
#include "platform/stream/QelKvoStream.h"

// The record of an object alone, without a model around it.
struct QelTestRecord {
  std::vector<unsigned char> bytes;
  QelListPtrQelIKvoObject links;

  // The options choose compact forms.
  explicit QelTestRecord(const QelIKvoObject& object, int version = QelCurrentStreamVersion,
                         unsigned options = 0) {
    QelKvoStream out;
    out.GetImpl()->SetVersion(version);
    out.GetImpl()->SetOptions(options);
    object.GetImplKvo()->Stream(out);
    bytes = out.GetImpl()->GetBytes();
    links = out.GetImpl()->GetLinkedObjects();
  }

  // Makes another object from it and answers how many bytes that took.
  std::size_t Read(QelIKvoObject& object, int version = QelCurrentStreamVersion, unsigned options = 0) const {
    QelKvoStream in(bytes.data(), bytes.size());
    in.GetImpl()->SetVersion(version);
    in.GetImpl()->SetOptions(options);
    // UnStream gets a copy, so links stays as written and the same record can be read again.
    QelListPtrQelIKvoObject given = links;
    object.GetImplKvo()->UnStream(given, in);
    object.GetImplKvo()->CheckLoaded();
    return in.GetImpl()->GetPosition();
  }
};

inline std::vector<unsigned char> QelWriteRecord(const QelIKvoObject& object,
                                                 int version = QelCurrentStreamVersion) {
  return QelTestRecord(object, version).bytes;
}

// Passes an empty list of links and doesn't call CheckLoaded, so it is meant for objects that link
// to no others.
inline void QelReadRecord(QelIKvoObject& object, const std::vector<unsigned char>& bytes,
                          int version = QelCurrentStreamVersion) {
  QelKvoStream in(bytes.data(), bytes.size());
  in.GetImpl()->SetVersion(version);
  QelListPtrQelIKvoObject links;
  object.GetImplKvo()->UnStream(links, in);
}
