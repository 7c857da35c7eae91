#include "library/CurveKvo.m/PConics/QelPHyperbolaKvo.h"

void QelPHyperbolaKvo::Stream(QelKvoStream& stream) const {
  WriteRecord(stream, "CenterU", "CenterV", "A", "B");
}

void QelPHyperbolaKvo::UnStream(QelListPtrQelIKvoObject& links, QelKvoStream& stream) {
  ReadRecord(links, stream, "CenterU", "CenterV", "A", "B");
}
