#pragma once

#include "platform/objects/QelCompareResult.h"

class QelCompareContext;
class QelProcCurveDef;
class QelProcLinearTransfoDef;
class QelProcOffsetRevolProfileDef;
class QelProcOffsetTabProfileDef;
class QelSpecBissectorSurfaceDef;

// The comparison of the rules by which procedural curves are computed, without the curves that they start
// from. Both must be there.
QEL_EXPORT bool SameData(const QelProcCurveDef* first, const QelProcCurveDef* second, double tolerance,
                         QelCompareResult& result);
QEL_EXPORT bool SameData(const QelProcLinearTransfoDef* first, const QelProcLinearTransfoDef* second,
                         double tolerance, QelCompareResult& result);
QEL_EXPORT bool SameData(const QelProcOffsetTabProfileDef* first, const QelProcOffsetTabProfileDef* second,
                         double tolerance, QelCompareResult& result);
QEL_EXPORT bool SameData(const QelProcOffsetRevolProfileDef* first,
                         const QelProcOffsetRevolProfileDef* second, double tolerance,
                         QelCompareResult& result);

// The definition of a bisector with the curves that it runs along, but without the surface that it made. Both
// must be there.
QEL_EXPORT bool SameData(const QelSpecBissectorSurfaceDef* first, const QelSpecBissectorSurfaceDef* second,
                         QelCompareContext& context, QelCompareResult& result);
