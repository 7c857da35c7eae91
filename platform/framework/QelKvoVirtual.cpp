/*
 * Supplies the default sizes for memory estimates: nothing allocated, and the bare base.
 */
#include "platform/framework/QelKvoVirtual.h"

QelKvoVirtual::~QelKvoVirtual() = default;

std::size_t QelKvoVirtual::GetDynamicMemoryBytes() const { return 0; }

std::size_t QelKvoVirtual::GetStaticMemoryBytes() const { return sizeof(QelKvoVirtual); }
