/*
 * Evaluates a weighted sum of functions plus a constant, order by order, for points, batches and
 * intervals. The weights and the constant share one array, with the constant last, and the
 * constant counts only for the value. Create is the way in for functions that are to be owned: it
 * tries a closed form first and builds a combination only when there is none.
 */
#include "platform/functions/QelMathCombinationX.h"

#include <algorithm>

QelMathCombinationX::QelMathCombinationX(int n, const QelMathFunctionX* const* functions,
                                         const double* coefficients, double constant)
    : QelMathFunctionClass(n, functions), _coefficients(n + 1) {
  // The coefficients are copied, so the caller's array is not needed afterwards.
  std::copy_n(coefficients, n, _coefficients.Data());
  _coefficients[n] = constant;
}

void QelMathCombinationX::EvalOrders(double x, int order, double* out) const {
  if (!IsComplete()) return FillLost(order, out);
  const int n = GetCount();
  // The constant starts the value; the derivatives start from zero.
  double sum[4] = {_coefficients[n]};
  for (int i = 0; i < n; ++i) {
    double f[4];
    Component(i)->EvalOrders(x, order, f);
    for (int k = 0; k <= order; ++k) sum[k] += _coefficients[i] * f[k];
  }
  std::copy_n(sum, order + 1, out);
}

void QelMathCombinationX::EvalBatch(int count, const double* x, int options, double* f, double* d1,
                                    double* d2) const {
  if (!IsComplete()) return QelMathCompositeX::EvalBatch(count, x, options, f, d1, d2);
  // Working in blocks keeps the buffers for the terms small and on the stack. A count of 150 is
  // done as 64, 64 and 22.
  constexpr int kBlock = 64;
  double* const sums[] = {f, d1, d2};
  double terms[3][kBlock];
  for (int start = 0; start < count; start += kBlock) {
    const int n = std::min(kBlock, count - start);
    // Bit k of the options stands for output k, and an output that is not asked for is never
    // written, here or below.
    for (int k = 0; k < 3; ++k)
      if (options & 1 << k) std::fill_n(sums[k] + start, n, k == 0 ? _coefficients[GetCount()] : 0.0);
    for (int i = 0; i < GetCount(); ++i) {
      Component(i)->EvalBatch(n, x + start, options, terms[0], terms[1], terms[2]);
      for (int k = 0; k < 3; ++k)
        if (options & 1 << k)
          for (int j = 0; j < n; ++j) sums[k][start + j] += _coefficients[i] * terms[k][j];
    }
  }
}

QelMathInterval QelMathCombinationX::EvalInterval(const QelMathInterval& x, int order) const {
  if (!IsComplete()) return QelMathWholeLine();
  const double constant = order == 0 ? _coefficients[GetCount()] : 0.0;
  QelMathInterval sum(constant, constant);
  // Each term is enclosed on its own, so the result can be wider than the true image: x - x over
  // [0, 1] gives [-1, 1].
  for (int i = 0; i < GetCount(); ++i)
    sum = sum + Component(i)->EvalIntervalOrder(x, order) * _coefficients[i];
  return sum;
}

QelMathFunctionX* QelMathCombinationX::Duplicate() const { return new QelMathCombinationX(*this); }

QelMathFunctionX* QelMathCombinationX::DeepDuplicateWithTol(const QelTolerance* tolerance) const {
  // The new tolerance goes to the copies of the components; the combination itself only needs its
  // coefficients again.
  return CopyDeep(tolerance, [&](const QelMathFunctionX* const* f) {
    return new QelMathCombinationXDel(GetCount(), f, _coefficients.Data(), _coefficients[GetCount()]);
  });
}

std::size_t QelMathCombinationX::GetDynamicMemoryBytes() const {
  return QelMathCompositeX::GetDynamicMemoryBytes() + _coefficients.GetDynamicMemoryBytes();
}

QelMathFunctionX* QelMathCombinationXDel::Create(int n, QelMathFunctionX* const* functions,
                                                 const double* coefficients, double constant) {
  struct Owned {  // until the combination has them, also when there is no memory for it
    ~Owned() {
      // For {a, b, a} the first a is skipped because it is found again later, so b and then a are
      // deleted, once each.
      for (int i = 0; i < count; ++i)  // one that is given several times goes at its last place
        if (std::find(functions + i + 1, functions + count, functions[i]) == functions + count)
          delete functions[i];
    }
    int count;
    QelMathFunctionX* const* functions;
  } owned{n, functions};
  // With a closed form the count stays n, so the given functions are deleted on return. The caller
  // must not use them after this call in either case. The first function is asked, so n must be at
  // least 1.
  if (QelMathFunctionX* const closed = functions[0]->FormalCombination(n, functions, coefficients, constant))
    return closed;
  QelMathFunctionX* const combination = new QelMathCombinationXDel(n, functions, coefficients, constant);
  // Comes only after the construction has succeeded; if that throws, the functions are still
  // deleted here.
  owned.count = 0;
  return combination;
}
