#pragma once

#include "platform/objects/QelCompareResult.h"

class QelAdjustedMapX;
class QelCompareContext;
class QelCurve;
class QelEdgeCurveRefKvo;
class QelIdentityMapX;
class QelLinearMapX;
class QelMapX;
class QelMathFunctionMapX;
class QelProjectCrvSurMapX;
class QelProjectInDirectionCrvSurMapX;
class QelSetOfPointsMapX;
class QelTrivialMapX;

// The comparison of two edge curves of one kind, without their limits: the reference curves, then map by map.
QEL_EXPORT bool SameData(const QelEdgeCurveRefKvo* first, const QelEdgeCurveRefKvo* second,
                         QelCompareContext& context, QelCompareResult& result);

// Maps of any kind. Each must lead to its reference curve, and these are compared already.
QEL_EXPORT bool SameData(const QelMapX* first, const QelMapX* second, const QelCurve* firstReference,
                         const QelCurve* secondReference, QelCompareContext& context,
                         QelCompareResult& result);

// Maps of one kind: first what they have of the kind that theirs extends.
QEL_EXPORT bool SameData(const QelAdjustedMapX* first, const QelAdjustedMapX* second, double tolerance,
                         QelCompareResult& result);
QEL_EXPORT bool SameData(const QelTrivialMapX* first, const QelTrivialMapX* second,
                         QelCompareContext& context, QelCompareResult& result);
QEL_EXPORT bool SameData(const QelIdentityMapX* first, const QelIdentityMapX* second,
                         QelCompareContext& context, QelCompareResult& result);
QEL_EXPORT bool SameData(const QelLinearMapX* first, const QelLinearMapX* second, QelCompareContext& context,
                         QelCompareResult& result);
QEL_EXPORT bool SameData(const QelMathFunctionMapX* first, const QelMathFunctionMapX* second,
                         QelCompareContext& context, QelCompareResult& result);
QEL_EXPORT bool SameData(const QelSetOfPointsMapX* first, const QelSetOfPointsMapX* second,
                         QelCompareContext& context, QelCompareResult& result);
QEL_EXPORT bool SameData(const QelProjectCrvSurMapX* first, const QelProjectCrvSurMapX* second,
                         QelCompareContext& context, QelCompareResult& result);
QEL_EXPORT bool SameData(const QelProjectInDirectionCrvSurMapX* first,
                         const QelProjectInDirectionCrvSurMapX* second, QelCompareContext& context,
                         QelCompareResult& result);
