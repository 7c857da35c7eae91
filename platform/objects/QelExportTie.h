#pragma once

#include "platform/framework/QelBaseUnknown.h"

// The object's own interface with one reference added, when it is of that kind; else null, with a null
// report.
QEL_EXPORT QelBaseUnknown* QelCreateTie(QelBaseUnknown* object, const QelIID& itf);

// Defines the exported creator of the interface object for a class and its interface, which the dictionary
// knows: CreateTIEQelCircleQelCircleKvo(object, outer).
#define QEL_EXPORT_TIE(Itf, Impl)                                                                       \
  extern "C" QEL_EXPORT QelBaseUnknown* CreateTIE##Itf##Impl(QelBaseUnknown* object, QelBaseUnknown*) { \
    return QelCreateTie(object, Itf::MetaObject().ClassId());                                           \
  }
