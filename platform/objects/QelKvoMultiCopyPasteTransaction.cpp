/*
 * Keeps a set of object addresses and answers whether a transaction protects an object.
 */
#include "platform/objects/QelKvoMultiCopyPasteTransaction.h"

void QelKvoMultiCopyPasteTransaction::Protect(const QelIKvoObject* object) {
  if (object) _protected.insert(object);
}

bool QelKvoMultiCopyPasteTransaction::IsMultiCopyPasteProtected(const QelKvoTransaction* transaction,
                                                                const QelIKvoObject* object, int) {
  // The kind is tested before the cast, since the set exists in this class alone.
  return transaction && transaction->GetKind() == QelKvoMultiCopyPaste &&
         static_cast<const QelKvoMultiCopyPasteTransaction*>(transaction)->_protected.contains(object);
}
