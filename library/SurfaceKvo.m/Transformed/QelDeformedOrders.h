#pragma once

#include "platform/mathematics/QelMathInterval.h"

class QelMathNonLinearTransformation;
class QelMathVector;

// A deformation of space F applied to a surface: the value and the derivatives of F(S(u, v)) up to an order,
// in place of those of S, in the order in which surfaces write them.
void QelDeformOrders(const QelMathNonLinearTransformation& F, int order, QelMathVector* S);

// The same over a patch of the parameter plane, for enclosures: each row holds a coordinate and its
// derivatives. Those of the image mean nothing where the patch holds a point at which F has none.
void QelDeformOrders(const QelMathNonLinearTransformation& F, int order, const QelMathInterval (&S)[3][10],
                     QelMathInterval (&out)[3][10]);
