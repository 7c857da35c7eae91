#pragma once

#include <unordered_set>

#include "platform/objects/QelKvoTransaction.h"

class QelIKvoObject;

// While several copies are pasted, QelGeoFactory::Remove leaves the protected objects where they are. As
// helpers they still go with their last user.
class QEL_EXPORT QelKvoMultiCopyPasteTransaction : public QelKvoTransaction {
 public:
  QelKvoMultiCopyPasteTransaction() : QelKvoTransaction(QelKvoMultiCopyPaste) {}

  void Protect(const QelIKvoObject* object);
  static bool IsMultiCopyPasteProtected(const QelKvoTransaction* transaction, const QelIKvoObject* object,
                                        int = 1);

 private:
  std::unordered_set<const QelIKvoObject*> _protected;
};
