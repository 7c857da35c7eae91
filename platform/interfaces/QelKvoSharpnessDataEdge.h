#pragma once

#include "platform/interfaces/QelKvoSharpnessData.h"

// How two faces meet along an edge. It is bounded by the edge's curves on the two faces, of which the first
// is the first face's.
class QEL_EXPORT QelKvoSharpnessDataEdge final : public QelKvoSharpnessData {
 public:
  // The low two bits of the continuity are a QelSharpnessContinuity. Bits 4 and 8 together mark a second face
  // that was inverted on purpose. An object that is no edge, or no p-curve, is left out.
  QelKvoSharpnessDataEdge(QelKvoObject* edge, QelKvoObject* bounded1, QelKvoObject* bounded2,
                          short continuity, short convexity, double angle, short secondFaceOrientation);

  const char* IsA() const override { return "QelKvoSharpnessDataEdge"; }
  std::size_t GetStaticMemoryBytes() const override { return sizeof(*this); }
  short GetConvexity() const { return _convexity; }
  short GetSecondFaceOrientation() const override { return _secondFaceOrientation; }

  // The first face is the first one there too, and the second one isn't turned.
  bool IsEquivalentBoundingContext(const QelKvoObject* bounded1, const QelKvoObject* bounded2,
                                   bool acceptSingle, short orientation) const override;
  void Dump(QelKvoOutput& output, bool isFull) const override;

 private:
  short _convexity;  // a QelSharpnessConvexity
  short _secondFaceOrientation;
};
