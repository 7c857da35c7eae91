#pragma once

#include "platform/objects/QelCompareResult.h"

class QelKnotVector;
class QelTolerance;

// The same knots with the same multiplicities, and the same degree, marks and offsets.
QEL_EXPORT bool SameData(const QelKnotVector& first, const QelKnotVector& second, double tolerance,
                         QelCompareResult& result);

// The same within the range that two vectors have in common, of which one may be extended or cut at its ends.
// Gives the first knot of that run in each vector, from 0, and the number of its knots, at least 2. Offsets
// are compared only where asked. Inside the common range only the end knots, and those that extrapolation
// added, may have no partner in the other vector.
QEL_EXPORT bool SameData(const QelKnotVector& first, const QelKnotVector& second, double tolerance,
                         bool checkLeftOffset, bool checkRightOffset, int& firstStart, int& secondStart,
                         int& length, QelCompareResult& result);

// The same search in plain arrays of increasing knots.
QEL_EXPORT bool FindKnotSequence(int firstCount, int secondCount, const double* firstKnots,
                                 const double* secondKnots, double tolerance, int& firstStart,
                                 int& secondStart, int& length, QelCompareResult& result);

// Only what two vectors have beside their knots, which it hands out.
QEL_EXPORT bool SameKnotVectorSubData(const QelKnotVector& first, const QelKnotVector& second, double,
                                      bool checkLeftOffset, bool checkRightOffset, int& firstCount,
                                      int& secondCount, const double*& firstKnots, const double*& secondKnots,
                                      QelCompareResult& result);

// The same scale and the same values.
QEL_EXPORT bool SameData(const QelTolerance& first, const QelTolerance& second, QelCompareResult& result);
