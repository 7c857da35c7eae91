#pragma once

#include "platform/framework/QelExport.h"

class QelGeometry;

// The part of a contact that lies on its support. An edge curve stands for a curve on each surface around it,
// and a macro point for a point on each: then it's the first one on the support, null when there is none. On
// a support that is an edge curve, an edge curve is that one's reference curve. Anything else lies there
// itself.
QEL_EXPORT QelGeometry* QelContactOnSupport(QelGeometry* contact, QelGeometry* support);
