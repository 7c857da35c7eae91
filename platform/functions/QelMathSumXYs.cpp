/*
 * Evaluates a sum of a function of x and a function of y by handing each variable to its own
 * component and adding the results. Component 0 takes x and component 1 takes y throughout. When a
 * component is missing, intervals become the whole line and a combination is refused.
 */
#include "platform/functions/QelMathSumXYs.h"

#include <algorithm>
#include <vector>

#include "platform/functions/QelMathImageXY.h"

QelMathSumXYs::QelMathSumXYs(const QelMathFunctionX* f, const QelMathFunctionX* g)
    : QelMathFunctionClass({f, g}, nullptr) {}

void QelMathSumXYs::EvalOrders(double x, double y, int order, double* out) const {
  if (!IsComplete()) return FillLost(order, out);
  // Room for the value and three derivatives, so order must not exceed 3.
  double f[4], g[4];
  ComponentX(0)->EvalOrders(x, order, f);
  ComponentX(1)->EvalOrders(y, order, g);
  std::fill_n(out, NumberOfOrders(order), 0.0);
  out[0] = f[0] + g[0];
  // In the block of each order the pure x derivative comes first and the pure y derivative last.
  // The mixed ones between them, such as Fxy in order 2, keep the zero filled in above.
  for (int k = 1; k <= order; ++k) {
    out[NumberOfOrders(k - 1)] = f[k];
    out[NumberOfOrders(k) - 1] = g[k];
  }
}

QelMathInterval QelMathSumXYs::EvalInterval(const QelMathInterval& x, const QelMathInterval& y, int orderX,
                                            int orderY) const {
  if (!IsComplete()) return QelMathWholeLine();
  if (orderX > 0 && orderY > 0) return {0.0, 0.0};
  if (orderX > 0) return ComponentX(0)->EvalIntervalOrder(x, orderX);
  if (orderY > 0) return ComponentX(1)->EvalIntervalOrder(y, orderY);
  return ComponentX(0)->Eval(x) + ComponentX(1)->Eval(y);
}

QelMathInterval QelMathSumXYs::ComputeImage(const QelMathInterval& x, const QelMathInterval& y,
                                            const QelTolerance& tolerance,
                                            const QelMathAttrScaleOption* scale) const {
  if (!IsComplete()) return QelMathWholeLine();
  return ComponentX(0)->ComputeOptimalImage(x, tolerance, scale) +
         ComponentX(1)->ComputeOptimalImage(y, tolerance, scale);
}

QelMathFunctionXY* QelMathSumXYs::Duplicate() const { return new QelMathSumXYs(*this); }

QelMathFunctionXY* QelMathSumXYs::FormalCombination(int n, const QelMathFunctionXY* const* functions,
                                                    const double* coefficients, double constant) const {
  std::vector<const QelMathFunctionX*> fs, gs;
  for (int i = 0; i < n; ++i) {
    const auto* sum = dynamic_cast<const QelMathSumXYs*>(functions[i]);
    if (!sum || !sum->IsComplete()) return nullptr;
    fs.push_back(sum->ComponentX(0));
    gs.push_back(sum->ComponentX(1));
  }
  std::unique_ptr<QelMathFunctionX> f(
      QelMathFunctionX::CreateCombination(n, fs.data(), coefficients, constant));
  // The constant went into f and must not be added again here: 2 * (f1 + g1) + 3 * (f2 + g2) + 5
  // splits into 2 * f1 + 3 * f2 + 5 and 2 * g1 + 3 * g2.
  std::unique_ptr<QelMathFunctionX> g(QelMathFunctionX::CreateCombination(n, gs.data(), coefficients));
  auto combined = std::make_unique<QelMathSumXYs>(f.get(), g.get());
  combined->Own(f.release());
  combined->Own(g.release());
  return combined.release();
}
