#include "platform/functions/QelMathRangeMemo.h"

#include <algorithm>
#include <bit>
#include <cstddef>
#include <cstdint>
#include <iterator>
#include <vector>

#include "platform/functions/QelMathCompositionUVX.h"
#include "platform/functions/QelMathFunctionX.h"
#include "platform/functions/QelMathFunctionXY.h"

// A place in a table follows from the question; a later question takes over the place of an earlier one.
// Where there is no function yet, the numbers mean nothing.
struct QelMathRangeMemo::Tables {
  struct Ranges {
    const QelMathFunctionGeneral* function = nullptr;
    int order;
    double x0, x1, y0, y1;
    QelMathInterval range;
  };
  struct Values {
    const QelMathFunctionGeneral* function = nullptr;
    int order;  // the greatest one
    double x, y;
    double values[10];
  };

  template <std::size_t Size, class Entry, class... Numbers>
  static Entry& Find(Entry (&table)[Size], const QelMathFunctionGeneral* function, int order,
                     Numbers... numbers) {
    std::uint64_t hash = reinterpret_cast<std::uintptr_t>(function) + static_cast<std::uint64_t>(order);
    constexpr std::uint64_t kOdd = 0x9e3779b97f4a7c15;
    ((hash = (std::rotl(hash, 23) ^ std::bit_cast<std::uint64_t>(numbers)) * kOdd), ...);
    return table[(hash >> 32) % Size];
  }

  Ranges ranges[1024];
  Values values[256];
};

namespace {
// Evaluations look here every time, so the shortest way to it counts.
[[gnu::tls_model("initial-exec")]] thread_local constinit void* current = nullptr;

// Whether it's made of three functions somewhere, as a coordinate is of coordinates. A curve on a surface
// needs one coordinate of that alone.
bool HasCoordinates(const QelMathFunctionGeneral* f) {
  while (f) {
    const int count = f->GetDirectComponents(0, nullptr);
    if (count == 0) return false;
    if (count == 3 && !f->IsATypeOf(QelMathCompositionUVX::kInfo.kind)) return true;
    std::vector<const QelMathFunctionGeneral*> components(static_cast<std::size_t>(count));
    f->GetDirectComponents(count, components.data());
    f = components[0];
  }
  return false;
}

}  // namespace

QelMathRangeMemo::QelMathRangeMemo(const QelMathFunctionGeneral& function) {
  if (current || !HasCoordinates(&function)) return;
  _tables = std::make_unique_for_overwrite<Tables>();
  current = _tables.get();
}

QelMathRangeMemo::~QelMathRangeMemo() {
  if (_tables) current = nullptr;
}

void QelMathRangeMemo::Forget(const QelMathFunctionGeneral& f) {
  auto* const tables = static_cast<Tables*>(current);
  if (!tables) return;
  const auto forget = [&f](auto& known) {
    if (known.function == &f) known.function = nullptr;
  };
  std::for_each(std::begin(tables->ranges), std::end(tables->ranges), forget);
  std::for_each(std::begin(tables->values), std::end(tables->values), forget);
}

void QelMathRangeMemo::EvalOrders(const QelMathFunctionXY& f, double x, double y, int order, double* out) {
  auto* const tables = static_cast<Tables*>(current);
  if (!tables) return f.EvalOrders(x, y, order, out);
  Tables::Values& known = Tables::Find(tables->values, &f, 0, x, y);
  if (known.function != &f || known.x != x || known.y != y || known.order < order) {
    double values[10];
    f.EvalOrders(x, y, order, values);
    known.function = &f;
    known.order = order;
    known.x = x;
    known.y = y;
    std::copy_n(values, QelMathFunctionXY::NumberOfOrders(order), known.values);
  }
  std::copy_n(known.values, QelMathFunctionXY::NumberOfOrders(order), out);
}

void QelMathRangeMemo::EvalOrders(const QelMathFunctionX& f, double x, int order, double* out) {
  auto* const tables = static_cast<Tables*>(current);
  if (!tables) return f.EvalOrders(x, order, out);
  Tables::Values& known = Tables::Find(tables->values, &f, 0, x);
  if (known.function != &f || known.x != x || known.order < order) {
    double values[4];
    f.EvalOrders(x, order, values);
    known.function = &f;
    known.order = order;
    known.x = x;
    std::copy_n(values, order + 1, known.values);
  }
  std::copy_n(known.values, order + 1, out);
}

QelMathInterval QelMathRangeMemo::EvalInterval(const QelMathFunctionXY& f, const QelMathInterval& x,
                                               const QelMathInterval& y, int orderX, int orderY,
                                               const QelTolerance& tolerance) {
  const auto ask = [&] {
    return orderX + orderY > 0 ? f.EvalInterval(x, y, orderX, orderY) : f.Eval(x, y, tolerance);
  };
  auto* const tables = static_cast<Tables*>(current);
  if (!tables) return ask();
  const int order = 4 * orderX + orderY;
  const double x0 = x.GetLow(), x1 = x.GetHigh(), y0 = y.GetLow(), y1 = y.GetHigh();
  Tables::Ranges& known = Tables::Find(tables->ranges, &f, order, x0, x1, y0, y1);
  if (known.function != &f || known.order != order || known.x0 != x0 || known.x1 != x1 || known.y0 != y0 ||
      known.y1 != y1) {
    const QelMathInterval range = ask();
    known = {&f, order, x0, x1, y0, y1, range};
  }
  return known.range;
}

QelMathInterval QelMathRangeMemo::EvalInterval(const QelMathFunctionX& f, const QelMathInterval& x,
                                               int order) {
  auto* const tables = static_cast<Tables*>(current);
  if (!tables) return f.EvalIntervalOrder(x, order);
  const double x0 = x.GetLow(), x1 = x.GetHigh();
  Tables::Ranges& known = Tables::Find(tables->ranges, &f, order, x0, x1);
  if (known.function != &f || known.order != order || known.x0 != x0 || known.x1 != x1) {
    const QelMathInterval range = f.EvalIntervalOrder(x, order);
    known = {&f, order, x0, x1, 0, 0, range};
  }
  return known.range;
}
