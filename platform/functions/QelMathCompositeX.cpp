/*
 * Keeps the component pointers of a function of one variable made of others and combines their
 * answers on options, revisions and streaming. SetComponents sets the completeness flag that
 * evaluation relies on. Copies holds new deep copies until an owning twin takes them, and
 * DeleteComponents frees them when that twin goes.
 */
#include "platform/functions/QelMathCompositeX.h"

#include <algorithm>
#include <cmath>
#include <functional>

#include "platform/framework/QelReport.h"

QelMathCompositeX::QelMathCompositeX(int count, const QelMathFunctionX* const* components) {
  SetComponents(count, components);
}

void QelMathCompositeX::SetComponents(int count, const QelMathFunctionX* const* components) {
  _components.Resize(count);
  std::copy_n(components, count, _components.Data());
  _isComplete = std::find(_components.begin(), _components.end(), nullptr) == _components.end();
  if (!_isComplete) QelKvonull();
}

bool QelMathCompositeX::IsOption(int option) const {
  return _isComplete && std::all_of(_components.begin(), _components.end(),
                                    [option](const QelMathFunctionX* f) { return f->IsOption(option); });
}

int QelMathCompositeX::GetDirectComponents(int size, const QelMathFunctionGeneral** out) const {
  if (size >= GetCount()) std::copy(_components.begin(), _components.end(), out);
  return GetCount();
}

unsigned QelMathCompositeX::GetDeepRevision() const {
  unsigned revision = GetRevision();
  // The factor makes the order count: with an own revision of 0, components at 1 and 2 give
  // 1000005, swapped 2000007.
  for (const QelMathFunctionX* const f : _components)
    revision = revision * 1000003u + (f ? f->GetDeepRevision() : 0u);
  return revision;
}

std::size_t QelMathCompositeX::GetDynamicMemoryBytes() const { return _components.GetDynamicMemoryBytes(); }

int QelMathCompositeX::_IsStreamable(int version, unsigned char& exact) const {
  exact = 1;
  for (const QelMathFunctionX* const f : _components) {
    unsigned char isExact = 0;
    if (!f || !IsStreamable(f, version, isExact)) return exact = 0;
    exact = exact && isExact;
  }
  return 1;
}

void QelMathCompositeX::FillLost(int order, double* out) { std::fill_n(out, order + 1, QelMathInfinite); }

bool QelMathCompositeX::IsSmooth(const QelMathFunctionX& f, double x, const QelMathFunctionX& g, double y,
                                 int order) {
  constexpr double kPrecision = 1e-8;
  double before[4], after[4];
  f.EvalOrders(x, order, before);
  g.EvalOrders(y, order, after);
  // The allowance grows with the values: around 100 on both sides it is about 2e-6. The negated
  // test makes NaN count as not smooth.
  for (int k = 0; k <= order; ++k)
    if (!(std::abs(after[k] - before[k]) <= kPrecision * (1.0 + std::abs(after[k]) + std::abs(before[k]))))
      return false;
  return true;
}

QelMathCompositeX::Copies::Copies(const QelMathCompositeX& composite, const QelTolerance* tolerance)
    : _copies(std::make_unique<const QelMathFunctionX*[]>(composite.GetCount())) {
  try {
    // _count goes up only after a copy is stored, so if the third copy throws, DeleteAll deletes
    // just the first two.
    for (; _count < composite.GetCount(); ++_count)
      if (const QelMathFunctionX* const component = composite.Component(_count))
        _copies[_count] = component->DeepDuplicateWithTol(tolerance);
  } catch (...) {
    // The destructor doesn't run when a constructor throws.
    DeleteAll();
    throw;
  }
}

QelMathCompositeX::Copies::~Copies() { DeleteAll(); }

void QelMathCompositeX::Copies::DeleteAll() {
  for (int i = 0; i < _count; ++i) delete _copies[i];
}

void QelMathCompositeX::DeleteComponents() {
  // Brings equal pointers together, so that comparing with the last one finds repeats: a, b, a may
  // become a, a, b. The order of the components is lost, so this is for destruction only.
  std::sort(_components.Data(), _components.Data() + GetCount(), std::less<>());
  const QelMathFunctionX* last = nullptr;
  for (const QelMathFunctionX* const f : _components) {
    if (f != last) delete f;
    last = f;
  }
}
