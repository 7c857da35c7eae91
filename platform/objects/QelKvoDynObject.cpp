/*
 * Gives the base class its neutral behaviour: nothing to clear or dump, and no memory beyond its
 * own size.
 */
#include "platform/objects/QelKvoDynObject.h"

QelKvoDynObject::~QelKvoDynObject() = default;

void QelKvoDynObject::Clear() {}

std::size_t QelKvoDynObject::GetDynamicMemoryBytes() const { return 0; }

std::size_t QelKvoDynObject::GetStaticMemoryBytes() const { return sizeof(QelKvoDynObject); }

void QelKvoDynObject::Dump(QelKvoOutput&) const {}
