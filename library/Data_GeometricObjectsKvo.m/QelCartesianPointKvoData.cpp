/*
 * Reads or writes a point's location as its single field.
 */
#include "library/PointKvo.m/Points/QelCartesianPointKvo.h"
#include "platform/stream/QelKvoStreamImpl.h"

void QelCartesianPointKvo::Exchange(QelKvoStreamImpl& record) { record.Field(_location, "Point"); }
