/*
 * Gives the operator base's virtual destructor its one out-of-line definition.
 */
#include "platform/objects/QelGeoOperator.h"

QelGeoOperator::~QelGeoOperator() = default;
