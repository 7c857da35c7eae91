#pragma once

#include <vector>

#include "platform/framework/QelLists.h"

class QelCurve;
class QelEdgeCurve;

// Walks through the curves of an edge curve, the reference curve first, and into edge curves among them:
//   QelEdgeCurveIterator curves(edgeCurve);
//   while (const QelCurve* curve = curves.Next()) …
// An edge curve that contains itself is not entered again. Several walks may go on at the same time.
class QEL_EXPORT QelEdgeCurveIterator {
 public:
  // Leaf scan 1 gives the curves that are no edge curves; 0 gives these too, each before its own curves.
  explicit QelEdgeCurveIterator(const QelEdgeCurve* edgeCurve, int leafScan = 1);

  // Null at the end.
  const QelCurve* Next();

 private:
  struct Level {
    const QelEdgeCurve* edgeCurve;
    QelListPtrQelIKvoObject curves;
    int place = 0;
  };

  void Enter(const QelEdgeCurve* edgeCurve);
  bool IsInside(const QelEdgeCurve* edgeCurve) const;

  std::vector<Level> _levels;  // from the outermost edge curve to the one that the walk is in
  bool _leavesOnly;
};
