#include "platform/functions/QelBissectorInterpol.h"

QelBissectorInterpol::QelBissectorInterpol(QelSoftwareConfiguration* configuration,
                                           const QelTolerance& tolerance, int dimension,
                                           QelMathVectorialFunctionX* function, double precision)
    : QelMathExplicitInterpol(configuration, dimension, function, precision, tolerance) {}
