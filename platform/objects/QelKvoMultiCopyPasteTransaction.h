#pragma once

#include <unordered_set>

#include "platform/objects/QelKvoTransaction.h"

class QelIKvoObject;

// Protects objects from removal while several copies are pasted.
class QEL_EXPORT QelKvoMultiCopyPasteTransaction : public QelKvoTransaction {
 public:
  QelKvoMultiCopyPasteTransaction() : QelKvoTransaction(QelKvoMultiCopyPaste) {}

  void Protect(const QelIKvoObject* object);
  static bool IsMultiCopyPasteProtected(const QelKvoTransaction* transaction, const QelIKvoObject* object,
                                        int = 1);

 private:
  std::unordered_set<const QelIKvoObject*> _protected;
};
