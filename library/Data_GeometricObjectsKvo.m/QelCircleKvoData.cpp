#include "library/CurveKvo.m/Conics/QelCircleKvo.h"

void QelCircleKvo::Stream(QelKvoStream& stream) const { WriteRecord(stream, "Radius"); }

void QelCircleKvo::UnStream(QelListPtrQelIKvoObject&, QelKvoStream& stream) { ReadRecord(stream, "Radius"); }
