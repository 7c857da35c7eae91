#pragma once

#include "platform/mathematics/QelMathVector.h"

class QelKvoStreamImpl;

// Two directions in a compact record: components that are +0.0, bit for bit, are left out. A mask tells
// which: bits 1, 2 and 4 for the first direction, 8, 16 and 32 for the second. The other bits are the
// record's own.
unsigned char QelGetMaskOfZeros(const QelMathVector& first, const QelMathVector& second);
void QelExchangeNonZeros(QelKvoStreamImpl& record, unsigned char mask, QelMathVector& first,
                         QelMathVector& second);
