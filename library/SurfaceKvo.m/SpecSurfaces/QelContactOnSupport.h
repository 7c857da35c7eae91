#pragma once

#include "platform/framework/QelExport.h"

class QelGeometry;

// The part of a contact that lies on its support. An edge curve stands for a curve on each surface around it,
// and a macro point for a point on each: then it's the first one on the support, null when there is none. On
// a support that is a curve, an edge curve is that curve, or its reference curve when it's an edge curve too.
// Anything else lies there itself.
QEL_EXPORT QelGeometry* QelContactOnSupport(QelGeometry* contact, QelGeometry* support);
