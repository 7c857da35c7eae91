#pragma once

#include "platform/framework/QelExport.h"
#include "platform/framework/QelGeometricType.h"

// The type code of the class that a text names, such as "QelCircleKvo" or a line of a dump; 0 when it names
// none. Null is reported.
QEL_EXPORT QelGeometricType QelGeometricTypeOfName(const char* name);
