#include "library/CurveKvo.m/PConics/QelPParabolaKvo.h"

void QelPParabolaKvo::Stream(QelKvoStream& stream) const {
  WriteRecord(stream, "VertexU", "VertexV", "FocalParam");
}

void QelPParabolaKvo::UnStream(QelListPtrQelIKvoObject& links, QelKvoStream& stream) {
  ReadRecord(links, stream, "VertexU", "VertexV", "FocalParam");
}
