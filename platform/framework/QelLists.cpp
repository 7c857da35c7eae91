/*
 * Keeps the reactions to bad positions here, so the list templates need no error headers.
 */
#include "platform/framework/QelLists.h"

#include "platform/framework/QelGeometricObjectsErrors.h"
#include "platform/framework/QelReport.h"

void QelReportOutsideList() { QelKvonull(); }

void QelThrowOutsideList(int size) {
  QelGeometricObjectsInputError(QelErrorIndex).SetParameters(2, 1, size).Throw("QelListVal", __LINE__);
}
