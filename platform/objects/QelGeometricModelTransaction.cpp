/*
 * Makes a transaction on the heap; the kind passed has no influence.
 */
#include "platform/objects/QelGeometricModelTransaction.h"

QelGeometricModelTransaction* QelGeometricModelTransaction::Create(int) {
  return new QelGeometricModelTransaction;
}
