/*
 * Walks depth first through the curves of an edge curve and of the edge curves nested in it, one
 * per call of Next. The stack holds a level for each edge curve being walked, with its curves and
 * the place last read. Next reads on in the top level, drops it when it is used up, and returns
 * null once no level is left.
 */
#include "platform/interfaces/QelEdgeCurveIterator.h"

#include <algorithm>

#include "platform/framework/QelReport.h"
#include "platform/interfaces/QelCast.h"
#include "platform/interfaces/QelEdgeCurve.h"
#include "platform/objects/QelKvoObject.h"

QelEdgeCurveIterator::QelEdgeCurveIterator(const QelEdgeCurve* edgeCurve, int leafScan)
    : _leavesOnly(leafScan != 0) {
  if (edgeCurve) {
    Enter(edgeCurve);
  } else {
    QelKvonull();
  }
}

// The links of an edge curve are its curves, in order. Its Next would share a cursor with other walks.
void QelEdgeCurveIterator::Enter(const QelEdgeCurve* edgeCurve) {
  _levels.push_back({edgeCurve, {}});
  edgeCurve->GetLinks(_levels.back().curves, QelKvoOwnLinks);
}

bool QelEdgeCurveIterator::IsInside(const QelEdgeCurve* edgeCurve) const {
  return std::any_of(_levels.begin(), _levels.end(),
                     [edgeCurve](const Level& level) { return level.edgeCurve == edgeCurve; });
}

const QelCurve* QelEdgeCurveIterator::Next() {
  while (!_levels.empty()) {
    Level& level = _levels.back();
    if (level.place == level.curves.Size()) {
      _levels.pop_back();
      continue;
    }
    const auto* const curve = QelCast<QelCurve>(level.curves[++level.place]);
    const auto* const nested = QelCast<QelEdgeCurve>(curve);
    if (!curve || (nested && IsInside(nested))) continue;
    // Enter adds to the levels and can move them in memory, so level must not be used after it.
    if (nested) Enter(nested);
    if (!nested || !_leavesOnly) return curve;
  }
  return nullptr;
}
