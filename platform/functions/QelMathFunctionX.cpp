/*
 * Provides the defaults and factories for functions of one variable. Batches and sampled domains
 * are reduced to Eval at single points, interval forms answer the whole line until a class
 * overrides them, and deep copies fall back on Duplicate. The factories for combinations and
 * compositions look for a closed form first and build a general node only when there is none.
 */
#include "platform/functions/QelMathFunctionX.h"

#include <algorithm>
#include <cstring>
#include <memory>

#include "platform/functions/QelMathClosedForms.h"
#include "platform/functions/QelMathCombinationX.h"
#include "platform/functions/QelMathCompositionX.h"
#include "platform/functions/QelMathDerivX.h"
#include "platform/functions/QelMathOptimalImage.h"
#include "platform/functions/QelMathRangeMemo.h"

const char* QelMathFunctionX::IsA() const { return "QelMathFunctionX"; }

bool QelMathFunctionX::IsAKindOf(const char* name) const {
  return (name && std::strcmp(name, "QelMathFunctionX") == 0) || QelMathFunctionGeneral::IsAKindOf(name);
}

void QelMathFunctionX::EvalBatch(int count, const double* x, int options, double* f, double* d1,
                                 double* d2) const {
  // Outputs not asked for are passed on as null, without any arithmetic on pointers that may be
  // null themselves.
  for (int i = 0; i < count; ++i)
    Eval(x[i], options, options & QelMathValue ? f + i : nullptr,
         options & QelMathFirstDeriv ? d1 + i : nullptr, options & QelMathSecondDeriv ? d2 + i : nullptr);
}

void QelMathFunctionX::Eval(const QelMathInterval& domain, int count, int options, double* f, double* d1,
                            double* d2) const {
  // Points are gathered in blocks on the stack, so any count works without allocation: 150 samples
  // go out as 64, 64 and 22.
  constexpr int kBlock = 64;
  double x[kBlock];
  for (int start = 0; start < count; start += kBlock) {
    const int n = std::min(kBlock, count - start);
    // The index runs over the whole count, not the block, so the spacing does not depend on where
    // blocks begin.
    for (int i = 0; i < n; ++i) x[i] = QelMathSample(domain.GetLow(), domain.GetHigh(), start + i, count);
    EvalBatch(n, x, options, options & QelMathValue ? f + start : nullptr,
              options & QelMathFirstDeriv ? d1 + start : nullptr,
              options & QelMathSecondDeriv ? d2 + start : nullptr);
  }
}

QelMathInterval QelMathFunctionX::Eval(const QelMathInterval&) const { return QelMathWholeLine(); }

void QelMathFunctionX::Eval(const QelMathInterval& x, int options, QelMathInterval* f, QelMathInterval* d1,
                            QelMathInterval* d2) const {
  // The interval form has option flags of its own; those for values at points are not looked at.
  if (options & QelMathValueRange) *f = Eval(x);
  if (options & QelMathFirstDerivRange) *d1 = EvalFirstDeriv(x);
  if (options & QelMathSecondDerivRange) *d2 = EvalSecondDeriv(x);
}

QelMathInterval QelMathFunctionX::EvalFirstDeriv(const QelMathInterval&) const { return QelMathWholeLine(); }
QelMathInterval QelMathFunctionX::EvalSecondDeriv(const QelMathInterval&) const { return QelMathWholeLine(); }
QelMathInterval QelMathFunctionX::EvalThirdDeriv(const QelMathInterval&) const { return QelMathWholeLine(); }

QelMathInterval QelMathFunctionX::EvalIntervalOrder(const QelMathInterval& x, int order) const {
  switch (order) {
    case 0:
      return Eval(x);
    case 1:
      return EvalFirstDeriv(x);
    case 2:
      return EvalSecondDeriv(x);
    // Every order other than 0, 1 and 2 ends here, so callers must keep to 0 to 3.
    default:
      return EvalThirdDeriv(x);
  }
}

void QelMathFunctionX::EvalIntervalOrders(const QelMathInterval& x, int order, QelMathInterval* out) const {
  // `out` needs order + 1 entries. The ranges are asked for through the memo, not from the
  // function directly.
  for (int k = 0; k <= order; ++k) out[k] = QelMathRangeMemo::EvalInterval(*this, x, k);
}

QelMathInterval QelMathFunctionX::ComputeOptimalImage(const QelMathInterval& x, const QelTolerance& tolerance,
                                                      const QelMathAttrScaleOption* scale) const {
  return QelMathRefinedImage(*this, x, tolerance, scale);
}

QelMathFunctionX* QelMathFunctionX::DeepDuplicate() const { return Duplicate(); }

QelMathFunctionX* QelMathFunctionX::DeepDuplicateWithTol(const QelTolerance*) const {
  return DeepDuplicate();
}

QelMathFunctionX* QelMathFunctionX::CreateDeriv() const { return new QelMathDerivX(this); }

QelMathFunctionX* QelMathFunctionX::CreateCombination(int n, const QelMathFunctionX* const* functions,
                                                      const double* coefficients, double constant) {
  // An empty list must be refused here, since functions[0] is used next.
  if (n < 1 || std::find(functions, functions + n, nullptr) != functions + n) return nullptr;
  // Only the first function is asked, so its FormalCombination has to check the classes of all the
  // others itself.
  if (QelMathFunctionX* const closed = functions[0]->FormalCombination(n, functions, coefficients, constant))
    return closed;
  return new QelMathCombinationX(n, functions, coefficients, constant);
}

// Null means that no closed form is known; CreateCombination then builds the general node.
QelMathFunctionX* QelMathFunctionX::FormalCombination(int, const QelMathFunctionX* const*, const double*,
                                                      double) const {
  return nullptr;
}

QelMathFunctionX* QelMathFunctionX::CreateCompositionX(const QelMathFunctionX* outer,
                                                       const QelMathFunctionX* inner) {
  if (!outer || !inner) return nullptr;
  if (QelMathFunctionX* const closed = QelMathClosedComposition(*outer, *inner)) return closed;
  return new QelMathCompositionX(outer, inner);
}

QelMathFunctionX* QelMathFunctionX::CreateCompositionXDel(QelMathFunctionX* outer, QelMathFunctionX* inner) {
  // Both arguments are owned from here on, whatever the outcome. When they are the same object
  // only one pointer holds it, since two would delete it twice.
  std::unique_ptr<QelMathFunctionX> ownOuter(outer), ownInner(inner != outer ? inner : nullptr);
  if (!outer || !inner) return nullptr;
  // Both inputs are deleted on this return, so the closed form must not refer to them.
  if (QelMathFunctionX* const closed = QelMathClosedComposition(*outer, *inner)) return closed;
  QelMathFunctionX* const composition = new QelMathCompositionXDel(outer, inner);
  // Ownership is given up only after construction has succeeded; if `new` throws, the two pointers
  // still free the inputs.
  ownOuter.release();
  ownInner.release();
  return composition;
}
