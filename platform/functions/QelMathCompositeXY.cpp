/*
 * Holds the components of a function of two variables, which may themselves be of one or two
 * variables, and combines their answers. The components are shared by default; Own puts a function
 * on a separate list that is deleted with the composite. A deep copy starts as a sharing copy from
 * Duplicate, then has its pointers replaced one by one by copies that it owns.
 */
#include "platform/functions/QelMathCompositeXY.h"

#include <algorithm>

#include "platform/framework/QelReport.h"
#include "platform/functions/QelMathRangeMemo.h"

QelMathCompositeXY::QelMathCompositeXY(std::initializer_list<const QelMathFunctionGeneral*> components,
                                       const QelTolerance* tolerance)
    : _components(static_cast<int>(components.size()), components.begin()),
      _isComplete(std::find(components.begin(), components.end(), nullptr) == components.end()),
      _tolerance(tolerance) {
  if (!_isComplete) QelKvonull();
}

QelMathCompositeXY::QelMathCompositeXY(int count, const QelMathFunctionXY* const* components,
                                       const QelTolerance* tolerance)
    : _components(count),
      _isComplete(std::find(components, components + count, nullptr) == components + count),
      _tolerance(tolerance) {
  std::copy_n(components, count, _components.Data());
  if (!_isComplete) QelKvonull();
}

// _owned is left empty, since two composites must not delete the same functions. If the original
// owns the components, it must outlive this copy.
QelMathCompositeXY::QelMathCompositeXY(const QelMathCompositeXY& other)
    : QelMathKernelXY(other),
      _components(other._components),
      _isComplete(other._isComplete),
      _tolerance(other._tolerance) {}

bool QelMathCompositeXY::IsOption(int option) const {
  return _isComplete && std::all_of(_components.begin(), _components.end(),
                                    [option](const auto* component) { return component->IsOption(option); });
}

int QelMathCompositeXY::GetDirectComponents(int size, const QelMathFunctionGeneral** out) const {
  if (size >= GetCount()) std::copy(_components.begin(), _components.end(), out);
  return GetCount();
}

unsigned QelMathCompositeXY::GetDeepRevision() const {
  unsigned revision = GetRevision();
  for (const auto* component : _components) revision += component ? component->GetDeepRevision() : 0;
  return revision;
}

std::size_t QelMathCompositeXY::GetDynamicMemoryBytes() const {
  return _components.GetDynamicMemoryBytes() + _owned.capacity() * sizeof(_owned[0]);
}

int QelMathCompositeXY::_IsStreamable(int version, unsigned char& exact) const {
  exact = 1;
  for (const auto* component : _components) {
    unsigned char isExact = 0;
    if (!component || !IsStreamable(component, version, isExact)) return 0;
    exact &= isExact;
  }
  return 1;
}

void QelMathCompositeXY::Own(const QelMathFunctionGeneral* function) {
  const auto isSame = [function](const auto& owned) { return owned.get() == function; };
  // A function given twice, as when it is a component twice, would otherwise be deleted twice.
  if (!function || std::any_of(_owned.begin(), _owned.end(), isSame)) return;
  // Wrapped before the list grows: if push_back throws, the function is deleted rather than lost.
  std::unique_ptr<const QelMathFunctionGeneral> owner(function);
  _owned.push_back(std::move(owner));
}

void QelMathCompositeXY::OwnComponents() {
  for (const auto* component : _components) Own(component);
}

QelMathFunctionXY* QelMathCompositeXY::DeepDuplicateWithTol(const QelTolerance* tolerance) const {
  if (!_isComplete) return QelNoObject();
  // A copy that shares the components, each of which is then replaced by a copy of its own.
  std::unique_ptr<QelMathFunctionXY> duplicate(Duplicate());
  auto& copy = static_cast<QelMathCompositeXY&>(*duplicate);
  // Only a composite that had a tolerance gets the new one. The pointer is kept, so the tolerance
  // must outlive the copy.
  if (tolerance && copy._tolerance) copy._tolerance = tolerance;
  for (int i = 0; i < GetCount(); ++i) {
    const QelMathFunctionGeneral* component = _components[i];
    // A repeated component is copied once: for a, b, a the third entry finds the first and takes
    // over its copy.
    const auto* first = std::find(_components.begin(), _components.begin() + i, component);
    if (first != _components.begin() + i) {
      copy._components[i] = copy._components[static_cast<int>(first - _components.begin())];
      continue;
    }
    const QelMathFunctionGeneral* own = nullptr;
    // The array doesn't tell the two kinds apart, and the cast must match the real class.
    if (component->GetNumberOfVariables() == 1) {
      own = static_cast<const QelMathFunctionX*>(component)->DeepDuplicateWithTol(tolerance);
    } else {
      own = static_cast<const QelMathFunctionXY*>(component)->DeepDuplicateWithTol(tolerance);
    }
    // Leaving here deletes the unfinished duplicate together with the copies it owns so far.
    if (!own) return nullptr;
    copy.Own(own);
    copy._components[i] = own;
  }
  return duplicate.release();
}

void QelMathCompositeXY::FillLost(int order, double* out) {
  std::fill_n(out, NumberOfOrders(order), QelMathInfinite);
}

QelMathInterval QelMathCompositeXY::EvalComponent(int i, const QelMathInterval& x, const QelMathInterval& y,
                                                  int orderX, int orderY) const {
  // Component(i) is cast and dereferenced unchecked, so this is for complete composites of
  // functions of two variables.
  return QelMathRangeMemo::EvalInterval(*Component(i), x, y, orderX, orderY, GetWorkingTolerance());
}

void QelMathCompositeXY::StreamComponents(QelMathStream& stream) const {
  for (const auto* component : _components) QelMathFunctionGeneral::Stream(stream, component, "Function");
}
