#pragma once

#include "platform/objects/QelKvoAttrId.h"

// Identifies the attribute under which applications keep the iso-parametric curves of a surface. It goes when
// the surface changes, and with its equations.
QEL_EXPORT const QelKvoAttrId* QelKvoAttrIsopar();
