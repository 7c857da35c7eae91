/*
 * Default answers for an attribute that needs no other objects, isn't saved and stands for itself;
 * derived classes replace those that don't fit.
 */
#include "platform/objects/QelKvoStreamAttribute.h"

bool QelKvoStreamAttribute::IsNeededByRecords() const { return false; }

void QelKvoStreamAttribute::SetOwningObject(QelIKvoUnknown*) {}

// Emptied, so that links from an earlier call don't remain.
void QelKvoStreamAttribute::GetLinks(QelListPtrQelIKvoObject& links) const { links.RemoveAll(); }

std::size_t QelKvoStreamAttribute::GetDynamicMemoryBytes() const { return 0; }

int QelKvoStreamAttribute::_IsStreamable(int, unsigned char&) const { return 0; }

void QelKvoStreamAttribute::Stream(QelKvoStream&) const {}

void QelKvoStreamAttribute::UnStream(QelListPtrQelIKvoObject&, QelKvoStream&) {}

QelKvoStreamAttribute* QelKvoStreamAttribute::GetActual(const QelKvoAttrId*) { return this; }
