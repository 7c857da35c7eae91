#pragma once

#include "platform/objects/QelCompareResult.h"

class QelCompositeLawKvo;
class QelConstantLawKvo;
class QelLaw;
class QelLinearLawKvo;
class QelSplineLawKvo;
class QelSTypeLawKvo;

// The comparison of laws: what all of them have, then the definition of their kind. Two missing laws are the
// same.
QEL_EXPORT bool SameData(const QelLaw* first, const QelLaw* second, double tolerance,
                         QelCompareResult& result);

// The definitions alone. Both laws must be there, and their constraint parameters are compared already.
QEL_EXPORT bool SameData(const QelConstantLawKvo* first, const QelConstantLawKvo* second, double tolerance,
                         QelCompareResult& result);
QEL_EXPORT bool SameData(const QelLinearLawKvo* first, const QelLinearLawKvo* second, double tolerance,
                         QelCompareResult& result);
QEL_EXPORT bool SameData(const QelSTypeLawKvo* first, const QelSTypeLawKvo* second, double tolerance,
                         QelCompareResult& result);
QEL_EXPORT bool SameData(const QelSplineLawKvo* first, const QelSplineLawKvo* second, int constraints,
                         double tolerance, QelCompareResult& result);
QEL_EXPORT bool SameData(const QelCompositeLawKvo* first, const QelCompositeLawKvo* second, int constraints,
                         double tolerance, QelCompareResult& result);
