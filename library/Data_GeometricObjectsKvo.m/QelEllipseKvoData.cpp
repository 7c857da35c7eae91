#include "library/CurveKvo.m/Conics/QelEllipseKvo.h"

void QelEllipseKvo::Stream(QelKvoStream& stream) const { WriteRecord(stream, "MajorAxis", "MinorAxis"); }

void QelEllipseKvo::UnStream(QelListPtrQelIKvoObject&, QelKvoStream& stream) {
  ReadRecord(stream, "MajorAxis", "MinorAxis");
}
