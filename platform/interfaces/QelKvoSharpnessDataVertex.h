#pragma once

#include "platform/interfaces/QelKvoSharpnessData.h"

// How two edges meet at a vertex.
class QEL_EXPORT QelKvoSharpnessDataVertex final : public QelKvoSharpnessData {
 public:
  // The continuity is a QelSharpnessContinuity. An object that is no vertex, or no edge, is left out.
  QelKvoSharpnessDataVertex(QelKvoObject* vertex, QelKvoObject* edge1, QelKvoObject* edge2, short continuity,
                            double angle);

  const char* IsA() const override { return "QelKvoSharpnessDataVertex"; }
  std::size_t GetStaticMemoryBytes() const override { return sizeof(*this); }

  // In either order; the orientation doesn't matter.
  bool IsEquivalentBoundingContext(const QelKvoObject* edge1, const QelKvoObject* edge2, bool acceptSingle,
                                   short orientation) const override;
  void Dump(QelKvoOutput& output, bool isFull) const override;
};
