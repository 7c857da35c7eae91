#pragma once

#include "platform/objects/QelCompareResult.h"

class QelCompareContext;
class QelEdgeCurveRefKvo;

// The comparison of two edge curves of one kind, without their limits: the reference curves, then map by map.
QEL_EXPORT bool SameData(const QelEdgeCurveRefKvo* first, const QelEdgeCurveRefKvo* second,
                         QelCompareContext& context, QelCompareResult& result);
