/*
 * Evaluates f(u(t), v(t)) and its derivatives up to the third, for a number or an interval. u and
 * v are evaluated first, since their values are the place where f is needed; Chain then joins the
 * three sets of derivatives. The raw pointers serve the calculations, while the owning ones are
 * filled only in a deep copy.
 */
#include "platform/functions/QelMathCompositionUVX.h"

#include <algorithm>

#include "platform/framework/QelReport.h"
#include "platform/functions/QelMathRangeMemo.h"
#include "platform/mathematics/QelTolerance.h"

QelMathCompositionUVX::QelMathCompositionUVX(const QelMathFunctionXY* f, const QelMathFunctionX* u,
                                             const QelMathFunctionX* v)
    : _f(f), _u(u), _v(v) {
  if (!f || !u || !v) QelKvonull();
}

// The owning pointers stay null, so the copy depends on the functions living on.
QelMathCompositionUVX::QelMathCompositionUVX(const QelMathCompositionUVX& other)
    : QelMathFunctionClass(other), _f(other._f), _u(other._u), _v(other._v) {}

bool QelMathCompositionUVX::IsOption(int option) const {
  return _f && _u && _v && _f->IsOption(option) && _u->IsOption(option) && _v->IsOption(option);
}

int QelMathCompositionUVX::GetDirectComponents(int size, const QelMathFunctionGeneral** out) const {
  if (size >= 3) {
    out[0] = _f;
    out[1] = _u;
    out[2] = _v;
  }
  return 3;
}

unsigned QelMathCompositionUVX::GetDeepRevision() const {
  unsigned revision = GetRevision();
  const QelMathFunctionGeneral* components[3];
  GetDirectComponents(3, components);
  for (const auto* component : components) revision += component ? component->GetDeepRevision() : 0;
  return revision;
}

namespace {

// The chain rule for f(u(t), v(t)): one derivative from those of f up to the order, and those of u and v.
template <class T>
T Chain(const T* f, const T* u, const T* v, int order) {
  // f is laid out by order, then by the number of derivatives in v: f, fu, fv, fuu, fuv, fvv and
  // so on. For f = uv, u = t, v = t * t at t = 2, order 1 gives 4 * 1 + 2 * 4 = 12, the slope of t
  // cubed.
  switch (order) {
    case 0:
      return f[0];
    case 1:
      return f[1] * u[1] + f[2] * v[1];
    case 2:
      return f[3] * (u[1] * u[1]) + 2.0 * (f[4] * (u[1] * v[1])) + f[5] * (v[1] * v[1]) + f[1] * u[2] +
             f[2] * v[2];
    default:
      return f[6] * (u[1] * u[1] * u[1]) + f[9] * (v[1] * v[1] * v[1]) +
             3.0 * (f[7] * (u[1] * u[1] * v[1]) + f[8] * (u[1] * v[1] * v[1])) +
             3.0 * (f[3] * (u[1] * u[2]) + f[4] * (u[1] * v[2] + u[2] * v[1]) + f[5] * (v[1] * v[2])) +
             f[1] * u[3] + f[2] * v[3];
  }
}

}  // namespace

void QelMathCompositionUVX::EvalOrders(double t, int order, double* out) const {
  if (!_f || !_u || !_v) {
    std::fill_n(out, order + 1, QelMathInfinite);
    return;
  }
  // Sized for order 3 at most: four values each for u and v, 1 + 2 + 3 + 4 for f.
  double u[4], v[4], f[10];
  _u->EvalOrders(t, order, u);
  _v->EvalOrders(t, order, v);
  _f->EvalOrders(u[0], v[0], order, f);
  for (int k = 0; k <= order; ++k) out[k] = Chain(f, u, v, k);
}

QelMathInterval QelMathCompositionUVX::EvalInterval(const QelMathInterval& t, int order) const {
  if (!_f || !_u || !_v) return QelMathWholeLine();
  QelMathInterval u[4], v[4], f[10];
  _u->EvalIntervalOrders(t, order, u);
  _v->EvalIntervalOrders(t, order, v);
  // No tolerance is passed in, so that of f serves, else the default.
  const QelTolerance* const own = _f->GetToleranceObject();
  const QelTolerance& tolerance = own ? *own : QelGetDefaultTolerance();
  for (int n = 0; n <= order; ++n) {
    // Fills the layout that Chain reads: n = 2, j = 1 is the mixed derivative, at index 3 + 1 = 4.
    for (int j = 0; j <= n; ++j)
      f[n * (n + 1) / 2 + j] = QelMathRangeMemo::EvalInterval(*_f, u[0], v[0], n - j, j, tolerance);
  }
  return Chain(f, u, v, order);
}

QelMathFunctionX* QelMathCompositionUVX::Duplicate() const { return new QelMathCompositionUVX(*this); }

QelMathFunctionX* QelMathCompositionUVX::DeepDuplicateWithTol(const QelTolerance* tolerance) const {
  if (!_f || !_u || !_v) return QelNoObject();
  // Held by unique_ptr until all three are there, so that a failure of one deletes the others.
  std::unique_ptr<const QelMathFunctionXY> f(_f->DeepDuplicateWithTol(tolerance));
  std::unique_ptr<const QelMathFunctionX> u(_u->DeepDuplicateWithTol(tolerance));
  std::unique_ptr<const QelMathFunctionX> v(_v->DeepDuplicateWithTol(tolerance));
  if (!f || !u || !v) return nullptr;
  auto* copy = new QelMathCompositionUVX(f.get(), u.get(), v.get());
  copy->_ownedF = std::move(f);
  copy->_ownedU = std::move(u);
  copy->_ownedV = std::move(v);
  return copy;
}
