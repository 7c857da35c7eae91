#pragma once

#include <string>

#include "platform/framework/QelExport.h"

class QelIKvoObject;
class QelKvoOutput;

// How an object is called in dumps. Level 1: its implementation's class, 2: its tag, 3: both
// ("QelCircleKvo_12"). "NULL" for null. Never an address, so that the dumps of two factories can be compared.
QEL_EXPORT std::string QelKvoName(const QelIKvoObject* object, int level = 3);
QEL_EXPORT void QelKvoName(const QelIKvoObject* object, QelKvoOutput& output, int level);
