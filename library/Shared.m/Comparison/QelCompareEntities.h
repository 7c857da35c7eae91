#pragma once

#include "platform/objects/QelCompareResult.h"

class QelCompareContext;
class QelGeometry;
class QelGeometryKvo;

// Compares two geometric objects: their types, then what the first one's CompareGeometry looks at. Two
// missing objects are the same, and one differs from any object that is there. A pair that the context knows
// already is not compared again.
QEL_EXPORT bool CompareGeometricEntities(const QelGeometry* first, const QelGeometry* second,
                                         QelCompareContext& context, QelCompareResult& result);

// For the start of every CompareGeometry. False when it is settled without a look at the members: the other
// object is missing, of another class, or the same one.
QEL_EXPORT bool MustCompareMembers(const QelGeometryKvo& object, const QelGeometryKvo* other,
                                   QelCompareResult& result);

// The answer for an object that must be there and isn't: error, with a null report.
QEL_EXPORT bool ActOnNullPointer(QelCompareResult& result);

// Takes in that the first object was found the same, smaller or larger in one of its parts.
QEL_EXPORT bool UpdateAllowableOutcomes(QelCompareGeometryOutcome outcome, QelCompareResult& result);

// The same for two objects that may have been extended at their start and at their end. The details can be
// set only for an end that is extended. `isSamePossible` tells whether both are extended alike.
QEL_EXPORT bool InitialiseAllowableOutcomes(unsigned char firstStart, unsigned char secondStart,
                                            unsigned char firstEnd, unsigned char secondEnd,
                                            unsigned char firstStartDetail, unsigned char secondStartDetail,
                                            unsigned char firstEndDetail, unsigned char secondEndDetail,
                                            unsigned char& isSamePossible, QelCompareResult& result);
