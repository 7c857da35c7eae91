/*
 * Turns a change to a frozen object into a report of kind Freeze, with before as its number.
 */
#include "platform/objects/QelTwx_FREEZE.h"

#include "platform/framework/QelReport.h"

void QelTwx_FREEZE::Error(QelKvoObject* object, const char* operation, int, int before, const char* text,
                          int) {
  // The text steps in when the operation is null or empty.
  const char* const what = operation && *operation ? operation : text;
  QelMakeReport({.kind = QelReportKind::Freeze,
                 .text = what ? what : "",
                 .object = object,
                 .number = before,
                 .file = nullptr,
                 .line = 0});
}
