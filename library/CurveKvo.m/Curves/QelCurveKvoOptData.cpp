#include "library/CurveKvo.m/Curves/QelCurveKvoOptData.h"

#include <algorithm>

#include "library/CurveKvo.m/Curves/QelCurveKvo.h"
#include "platform/framework/QelKvoMutex.h"
#include "platform/framework/QelReport.h"
#include "platform/functions/QelMathPiecewiseX.h"
#include "platform/interfaces/QelCurve.h"
#include "platform/objects/QelKvoDelayingEquationsLifeCycle.h"

struct QelCurveKvoOptData::Arc {
  std::unique_ptr<QelMathFunctionX> functions[3];
  std::optional<QelMathBox> box;
};

// The arcs of the curve's greatest limits: their numbers, and the global values between them. Arc a starts at
// borders[a + indexOffset - 1].
struct QelCurveKvoOptData::Layout {
  explicit Layout(const QelCurveKvo& curve) {
    const QelCrvLimits limits = curve.GetMaxLimits();
    const QelCrvParam high = limits.GetHigh();
    const int first = limits.GetLow().GetArcNumber();
    indexOffset = 1 - first;
    for (int arc = first; arc <= high.GetArcNumber(); ++arc)
      borders.push_back(QelCrvParam(0.0, arc, high.GetParamReference()).GetParam());
    // A single arc can lie anywhere: its function runs on beyond any border.
    borders.push_back(borders.size() == 1 ? borders[0] + 1 : high.GetParam());
  }

  int GetNumberOfArcs() const { return static_cast<int>(borders.size()) - 1; }

  int indexOffset;
  std::vector<double> borders;
};

QelCurveKvoOptData::QelCurveKvoOptData(QelCurveKvo& owner)
    : _owner(owner), _layout(std::make_unique<Layout>(owner)), _arcs(_layout->GetNumberOfArcs()) {}

QelCurveKvoOptData::~QelCurveKvoOptData() = default;

QelCurveKvoOptData::Arc& QelCurveKvoOptData::Find(int arc) {
  const int place = arc + _layout->indexOffset, count = _layout->GetNumberOfArcs();
  if (place < 1 || place > count)
    _owner.ThrowErrorOnArcNumber(1 - _layout->indexOffset, count - _layout->indexOffset);
  return _arcs[place - 1];
}

// --- Equations

void QelCurveKvoOptData::GetArcEquation(int arc, const QelMathFunctionX*& x, const QelMathFunctionX*& y,
                                        const QelMathFunctionX*& z) {
  std::unique_ptr<QelMathFunctionX> made[3];
  {
    const QelKvoMutexGuard guard(QelKvoGlobalMutex());
    const Arc& known = Find(arc);
    if (known.functions[0]) {
      x = known.functions[0].get(), y = known.functions[1].get(), z = known.functions[2].get();
      return;
    }
  }
  QelMathFunctionX *newX = nullptr, *newY = nullptr, *newZ = nullptr;
  _owner.GetArcEquation(arc, newX, newY, newZ);
  made[0].reset(newX), made[1].reset(newY), made[2].reset(newZ);
  if (!newX || !newY || !newZ) {
    x = y = z = nullptr;
    return QelKvonull();
  }
  const QelKvoMutexGuard guard(QelKvoGlobalMutex());
  Arc& kept = Find(arc);
  if (!kept.functions[0]) std::move(made, made + 3, kept.functions);
  x = kept.functions[0].get(), y = kept.functions[1].get(), z = kept.functions[2].get();
}

void QelCurveKvoOptData::GetGlobalEquation(const QelMathFunctionX*& x, const QelMathFunctionX*& y,
                                           const QelMathFunctionX*& z) {
  const QelKvoMutexGuard guard(QelKvoGlobalMutex());
  if (!_global[0]) BuildGlobalEquation();
  x = _global[0].get(), y = _global[1].get(), z = _global[2].get();
}

void QelCurveKvoOptData::BuildGlobalEquation() {
  const int count = _layout->GetNumberOfArcs();
  std::vector<const QelMathFunctionX*> pieces[3];
  for (auto& ofCoordinate : pieces) ofCoordinate.resize(count);
  for (int i = 0; i < count; ++i)
    GetArcEquation(i + 1 - _layout->indexOffset, pieces[0][i], pieces[1][i], pieces[2][i]);
  std::unique_ptr<QelMathPiecewiseX> made[3];
  for (int k = 0; k < 3; ++k)
    made[k] = std::make_unique<QelMathPiecewiseX>(count, _layout->borders.data(), pieces[k].data());
  std::move(made, made + 3, _global);

  if (QelKvoTransaction* const transaction = QelKvoTransaction::TrueSearch(QelKvoDelayingEquations))
    static_cast<QelKvoDelayingEquationsLifeCycle*>(transaction)
        ->AddDelayingCurve(static_cast<QelCurve*>(_owner.GetInterface()));
}

void QelCurveKvoOptData::Retire(Arc& arc) {
  for (auto& function : arc.functions) _owner.RetireFunction(function.release());
}

void QelCurveKvoOptData::RetireGlobalEquation() {
  for (auto& function : _global) _owner.RetireFunction(function.release());
}

void QelCurveKvoOptData::ReleaseEquations() {
  const QelKvoMutexGuard guard(QelKvoGlobalMutex());
  RetireGlobalEquation();
  for (Arc& arc : _arcs) Retire(arc);
}

// --- Boxes

void QelCurveKvoOptData::GetArcBox(int arc, QelMathBox& box) {
  {
    const QelKvoMutexGuard guard(QelKvoGlobalMutex());
    if (const Arc& known = Find(arc); known.box) {
      box = *known.box;
      return;
    }
  }
  _owner.GetArcMaxBox(arc, box);
  const QelKvoMutexGuard guard(QelKvoGlobalMutex());
  Find(arc).box = box;
}

void QelCurveKvoOptData::GetGlobalBox(QelMathBox& box) {
  {
    const QelKvoMutexGuard guard(QelKvoGlobalMutex());
    if (_globalBox) {
      box = *_globalBox;
      return;
    }
  }
  _owner.ComputeBox(_owner.GetLimits(), box);
  const QelKvoMutexGuard guard(QelKvoGlobalMutex());
  _globalBox = box;
}

void QelCurveKvoOptData::ReleaseGlobalBox() {
  const QelKvoMutexGuard guard(QelKvoGlobalMutex());
  _globalBox.reset();
}

void QelCurveKvoOptData::ReleaseBoxes() {
  const QelKvoMutexGuard guard(QelKvoGlobalMutex());
  _globalBox.reset();
  for (Arc& arc : _arcs) arc.box.reset();
}

// --- Changes at the ends

void QelCurveKvoOptData::UpdateArcRange() {
  const QelKvoMutexGuard guard(QelKvoGlobalMutex());
  auto next = std::make_unique<Layout>(_owner);
  const std::vector<double>&before = _layout->borders, &after = next->borders;
  if (before == after) {  // renumbered at most
    _layout = std::move(next);
    return;
  }

  // What stays: the arcs from old place `from` on that start where they started before, now from place `to`.
  // An end arc that was cut in front has a new start, and so a new function.
  const int oldCount = _layout->GetNumberOfArcs(), newCount = next->GetNumberOfArcs();
  int from = 0, to = 0, kept = 0;
  while (from < oldCount && to < newCount && before[from] != after[to])
    ++(before[from] < after[to] ? from : to);
  while (from + kept < oldCount && to + kept < newCount && before[from + kept] == after[to + kept]) ++kept;
  if (kept == 0) {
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
    if (before[i + 1] != after[to + i - from + 1]) arc.box.reset();
  }
  _arcs.swap(arcs);
  _layout = std::move(next);
  if (!_global[0]) return;

  const auto extend = [&](int side, int first, int count) {  // by arcs from that place on
    if (count == 0) return;
    std::vector<const QelMathFunctionX*> pieces[3];
    for (auto& ofCoordinate : pieces) ofCoordinate.resize(count);
    for (int i = 0; i < count; ++i)
      GetArcEquation(first + i + 1 - _layout->indexOffset, pieces[0][i], pieces[1][i], pieces[2][i]);
    for (int k = 0; k < 3; ++k)
      _global[k]->Extrapol(side, count, _layout->borders.data() + first, pieces[k].data());
  };
  for (auto& function : _global) function->Unextrapol(from, oldCount - from - kept);
  const std::vector<double>& borders = _layout->borders;
  for (auto& function : _global) function->ChangeLastBorder(borders[to + kept]);
  extend(-1, 0, to);
  extend(1, to + kept, newCount - to - kept);
}
