/*
 * Computes a curve's functions and boxes on demand and keeps them per arc and for the whole curve.
 * The virtual Make methods supply the results, and the global mutex guards the storing. Functions
 * are layered: the repeating ones point to the joined ones, which point to those of the arcs, so
 * releasing starts from the outermost. When arcs change at the ends, FollowArcs matches the old
 * borders with the new ones and moves over what still holds. Some methods call others while they
 * hold the mutex, so it has to let its holder take it again.
 */
#include "library/CurveKvo.m/Curves/QelArcCache.h"

#include <algorithm>
#include <new>

#include "library/CurveKvo.m/Curves/QelCurveKvo.h"
#include "platform/framework/QelKvoMutex.h"
#include "platform/framework/QelReport.h"
#include "platform/functions/QelMathPeriodicX.h"
#include "platform/functions/QelMathPiecewiseX.h"
#include "platform/interfaces/QelCurve.h"
#include "platform/objects/QelKeptResult.h"
#include "platform/objects/QelKnotVector.h"
#include "platform/objects/QelKvoDelayingEquationsLifeCycle.h"
#include "platform/objects/QelSurLimits.h"

template <int kCoordinates, class Box>
QelArcCache<kCoordinates, Box>::Layout::Layout(const QelCurveKvo& curve) {
  // Places are counted from 1 through indexOffset. If the first arc has number 3, the offset is
  // -2, and arc 3 comes to place 1. There is one border more than there are arcs.
  const QelCrvLimits limits = curve.GetMaxLimits();
  const QelCrvParam high = limits.GetHigh();
  const int first = limits.GetLow().GetArcNumber();
  indexOffset = 1 - first;
  for (int arc = first; arc <= high.GetArcNumber(); ++arc)
    borders.push_back(QelCrvParam(0.0, arc, high.GetParamReference()).GetParam());
  // A single arc can lie anywhere: its function runs on beyond any border.
  borders.push_back(borders.size() == 1 ? borders[0] + 1 : high.GetParam());
  ends = limits.GetExtremities();
}

// The number of arcs is read from _layout, so that member has to stay declared before _arcs.
template <int kCoordinates, class Box>
QelArcCache<kCoordinates, Box>::QelArcCache(QelCurveKvo& owner)
    : _owner(owner), _layout(owner), _arcs(_layout.GetNumberOfArcs()) {}

// Defined here because the header only declares the joined and repeating function classes, and
// deleting them needs their full definitions. Functions still held are deleted outright. To have
// the curve keep them while it is locked, ReleaseEquations must run first.
template <int kCoordinates, class Box>
QelArcCache<kCoordinates, Box>::~QelArcCache() = default;

template <int kCoordinates, class Box>
auto QelArcCache<kCoordinates, Box>::Find(int arc) -> Arc& {
  const int first = 1 - _layout.indexOffset, count = _layout.GetNumberOfArcs();
  if (const QelKnotVector* const knots = _owner.GetKnotVector())
    arc = knots->MoveArcInto(arc, first, first + count - 1);
  // With first arc 3 and four arcs, arc 7 gets place 5 and is refused, and the error names the
  // range 3 to 6. The reference that is returned holds only as long as _arcs isn't replaced, so
  // callers use it under the mutex.
  const int place = arc + _layout.indexOffset;
  if (place < 1 || place > count)
    _owner.ThrowErrorOnArcNumber(1 - _layout.indexOffset, count - _layout.indexOffset, arc);
  return _arcs[place - 1];
}

// --- Equations

template <int kCoordinates, class Box>
void QelArcCache<kCoordinates, Box>::GetArcEquation(int arc, Functions& functions) {
  const auto give = [&functions](const Equation& equation) {
    for (int k = 0; k < kCoordinates; ++k) functions[k] = equation[k].get();
    return functions[0] != nullptr;
  };
  {
    const QelKvoMutexGuard guard(QelKvoGlobalMutex());
    if (give(Find(arc).equation)) return;
  }
  // Computed without the mutex, so that other threads aren't held up. The arc has to be looked up
  // again afterwards, since the arcs may have been replaced in the meantime.
  Equation made = MakeArcEquation(arc);
  // The outputs are null already: the failed lookup above copied the empty entries into them.
  if (!made[0]) return QelKvonull();
  const QelKvoMutexGuard guard(QelKvoGlobalMutex());
  Arc& kept = Find(arc);
  // If another thread stored its functions first, those stay, because pointers to them may already
  // be in use. The ones made here are then deleted on return.
  if (!kept.equation[0]) {
    _withEquation.push_back(static_cast<int>(&kept - _arcs.data()));
    kept.equation.swap(made);
  }
  give(kept.equation);
}

template <int kCoordinates, class Box>
void QelArcCache<kCoordinates, Box>::GetGlobalEquation(Functions& functions) {
  if (_owner.GetParamReference()->IsMonoArc()) return GetArcEquation(1, functions);
  const QelKvoMutexGuard guard(QelKvoGlobalMutex());
  if (!_global[0]) BuildGlobalEquation();
  const bool repeats = _global[0] && GoesAround();
  if (repeats && !_repeated[0]) {
    // The period is the length of the limits: from 2 to 10 it is 8, counted from 2. All
    // coordinates are made before any is stored, as the first one stands for the whole set when it
    // is tested for null.
    const auto [start, end] = _layout.ends;
    std::unique_ptr<QelMathPeriodicX> made[kCoordinates];
    for (int k = 0; k < kCoordinates; ++k)
      made[k] = std::make_unique<QelMathPeriodicX>(_global[k].get(), end - start, start);
    std::move(made, made + kCoordinates, _repeated);
  }
  for (int k = 0; k < kCoordinates; ++k) {
    functions[k] = _global[k].get();
    if (repeats) functions[k] = _repeated[k].get();
  }
}

template <int kCoordinates, class Box>
bool QelArcCache<kCoordinates, Box>::GoesAround() const {
  const QelKnotVector* const knots = _owner.GetKnotVector();
  // A closed curve of four arcs that is cut down to three still has periodic knots, but must not
  // repeat. Hence the comparison of the arc counts.
  return knots && knots->IsPeriodic() && knots->GetNumberOfArcs() == _layout.GetNumberOfArcs();
}

template <int kCoordinates, class Box>
void QelArcCache<kCoordinates, Box>::BuildGlobalEquation() {
  // First, since a first lock empties the cache.
  if (QelKvoTransaction* const transaction = QelKvoTransaction::TrueSearch(QelKvoDelayingEquations))
    static_cast<QelKvoDelayingEquationsLifeCycle*>(transaction)
        ->AddDelayingCurve(static_cast<QelCurve*>(_owner.GetInterface()));
  const int count = _layout.GetNumberOfArcs();
  std::vector<const QelMathFunctionX*> pieces[kCoordinates];
  for (int i = 0; i < count; ++i) {
    Functions functions;
    GetArcEquation(i + 1 - _layout.indexOffset, functions);
    // One arc without functions leaves the joined ones null, and the next request tries again.
    if (!functions[0]) return;
    for (int k = 0; k < kCoordinates; ++k) pieces[k].push_back(functions[k]);
  }
  std::unique_ptr<QelMathPiecewiseX> made[kCoordinates];
  for (int k = 0; k < kCoordinates; ++k)
    made[k] = std::make_unique<QelMathPiecewiseX>(count, _layout.borders.data(), pieces[k].data());
  std::move(made, made + kCoordinates, _global);
}

template <int kCoordinates, class Box>
void QelArcCache<kCoordinates, Box>::Retire(Arc& arc) {
  // release leaves null behind, which marks the arc as not computed.
  for (auto& function : arc.equation) _owner.RetireFunction(function.release());
}

template <int kCoordinates, class Box>
void QelArcCache<kCoordinates, Box>::ReleaseEquations() {
  if (_withEquation.empty() && !_global[0]) return;
  const QelKvoMutexGuard guard(QelKvoGlobalMutex());
  for (auto& function : _repeated) _owner.RetireFunction(function.release());
  for (auto& function : _global) _owner.RetireFunction(function.release());
  for (const int place : _withEquation) Retire(_arcs[place]);
  _withEquation.clear();
}

// --- Boxes

template <int kCoordinates, class Box>
void QelArcCache<kCoordinates, Box>::GetArcBox(int arc, Box& box) {
  box = QelKeptResult(
      [&]() -> auto& { return Find(arc).box; },
      [&] {
        Box made;
        MakeArcBox(arc, made);
        return made;
      });
}

template <int kCoordinates, class Box>
void QelArcCache<kCoordinates, Box>::GetGlobalBox(Box& box) {
  const QelCrvLimits limits = _owner.GetLimits();
  {
    const QelKvoMutexGuard guard(QelKvoGlobalMutex());
    // The box is kept with the limits it was made for, so new limits need no reset: they just
    // don't match. A change of shape does need ReleaseBoxes.
    if (_globalBox && _globalBox->first == limits) {
      box = _globalBox->second;
      return;
    }
  }
  MakeBox(limits, box);
  const QelKvoMutexGuard guard(QelKvoGlobalMutex());
  _globalBox.emplace(limits, box);
}

template <int kCoordinates, class Box>
void QelArcCache<kCoordinates, Box>::ReleaseBoxes() {
  const QelKvoMutexGuard guard(QelKvoGlobalMutex());
  for (Arc& arc : _arcs) arc.box.reset();
  _globalBox.reset();
}

// --- Changes at the ends

template <int kCoordinates, class Box>
bool QelArcCache<kCoordinates, Box>::UpdateArcRange() {
  try {
    FollowArcs();
    return true;
  } catch (const std::bad_alloc&) {
    // Hands the functions to the curve before the cache is destroyed, which would delete them even
    // while the curve is locked.
    ReleaseEquations();
    return false;
  }
}

template <int kCoordinates, class Box>
void QelArcCache<kCoordinates, Box>::FollowArcs() {
  const QelKvoMutexGuard guard(QelKvoGlobalMutex());
  Layout next(_owner);
  const std::vector<double>&before = _layout.borders, &after = next.borders;
  if (before == after) {  // renumbered at most, or a single arc
    // The function of a single arc runs on past its ends, so only the box depends on them.
    if (next.ends != _layout.ends) _arcs.front().box.reset();
    _layout = std::move(next);
    return;
  }

  // What stays: the arcs from old place `from` on that start where they started before, now from place `to`.
  // An end arc that was cut in front has a new start, and so a new function.
  for (auto& function : _repeated) _owner.RetireFunction(function.release());
  const int oldCount = _layout.GetNumberOfArcs(), newCount = next.GetNumberOfArcs();
  // Both border lists ascend, so the one with the smaller value steps on until two starts agree.
  // Old borders 0, 1, 2, 3 and new ones 1, 2, 3, 4 give from = 1, to = 0 and kept = 2: the first
  // arc goes, two move down a place, and one is to be added at the end.
  int from = 0, to = 0, kept = 0;
  while (from < oldCount && to < newCount && before[from] != after[to])
    ++(before[from] < after[to] ? from : to);
  while (from + kept < oldCount && to + kept < newCount && before[from + kept] == after[to + kept]) ++kept;
  if (kept == 0) {
    // Has to come before _arcs is replaced, because _withEquation still holds the old places.
    ReleaseEquations();
    _arcs = std::vector<Arc>(newCount);
    _layout = std::move(next);
    return;
  }

  std::vector<Arc> arcs(newCount);
  for (int i = 0; i < oldCount; ++i) {
    if (i < from || i >= from + kept) {
      Retire(_arcs[i]);
      continue;
    }
    Arc& arc = arcs[to + i - from] = std::move(_arcs[i]);
    // If the last arc ran from 2 to 3 and now ends at 2.5, its function is still right, but its
    // box covers too much.
    if (before[i + 1] != after[to + i - from + 1]) arc.box.reset();
  }
  _arcs.swap(arcs);
  // The shift comes first, so the filter below tests new places. In the example above, places 0,
  // 1, 2 become -1, 0, 1, and -1 is dropped, its arc having been retired.
  for (int& place : _withEquation) place += to - from;
  std::erase_if(_withEquation, [=](int place) { return place < to || place >= to + kept; });
  // Must precede the extension below, where GetArcEquation finds arcs by the new layout. From here
  // on `after` refers to a vector that was moved from, so the borders are read from _layout again.
  _layout = std::move(next);
  if (!_global[0]) return;

  const auto extend = [&](int side, int first, int count) {  // by arcs from that place on
    if (count == 0) return;
    std::vector<const QelMathFunctionX*> pieces[kCoordinates];
    for (int i = 0; i < count; ++i) {
      Functions functions;
      GetArcEquation(first + i + 1 - _layout.indexOffset, functions);
      for (int k = 0; k < kCoordinates; ++k) pieces[k].push_back(functions[k]);
    }
    for (int k = 0; k < kCoordinates; ++k)
      _global[k]->Extrapol(side, count, _layout.borders.data() + first, pieces[k].data());
  };
  for (auto& function : _global) function->Unextrapol(from, oldCount - from - kept);
  const std::vector<double>& borders = _layout.borders;
  // The last kept arc may have got a new end, and the arcs added behind it start from that border.
  for (auto& function : _global) function->ChangeLastBorder(borders[to + kept]);
  extend(-1, 0, to);
  extend(1, to + kept, newCount - to - kept);
}

// The members are defined in this source alone, so another combination of coordinates and box
// needs a line of its own here.
template class QelArcCache<3, QelMathBox>;
template class QelArcCache<2, QelSurLimits>;
