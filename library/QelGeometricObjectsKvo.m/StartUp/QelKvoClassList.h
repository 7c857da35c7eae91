#pragma once

#include <span>

#include "library/Shared.m/QelKvoClassEntry.h"

// A concrete class of the library, and the stream version from which its type is known: its _IsStreamable can
// ask for a later one. Null when the streams do not know that version.
struct QelKvoListedClass : QelKvoClassEntry {
  QelKvoVersionDefinition* version;
};

// All concrete classes, in the order of QelKvoClasses.def.
std::span<const QelKvoListedClass> QelKvoGetClassList();
