#pragma once

#include "platform/framework/QelIID.h"

// Identifiers of interfaces that have no header here: other libraries supply or ask for them. Every other
// interface defines its own beside its class.
inline constexpr QelIID IID_QelGeoMeshFactory = QelIIDFromName("QelGeoMeshFactory");
// Known outside by this number.
inline constexpr QelIID IID_QelIDweGeomObjKvoItfBldr =
    QelIIDFromText("{6F47C98D-E088-4AD8-9F80-D52A93901307}");
