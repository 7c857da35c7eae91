#include "platform/functions/QelMathRangeMemo.h"

#include <algorithm>
#include <array>
#include <bit>
#include <cstddef>
#include <cstdint>
#include <iterator>
#include <vector>

#include "platform/functions/QelMathCompositionUVX.h"
#include "platform/functions/QelMathFunctionX.h"
#include "platform/functions/QelMathFunctionXY.h"

namespace {

// A function, and where it's asked: at a place, or between two ends in each variable. Unused numbers are 0.
template <std::size_t Count>
struct Question {
  const QelMathFunctionGeneral* function = nullptr;  // without one the rest means nothing
  std::array<double, Count> where;

  bool operator==(const Question&) const = default;
};

template <std::size_t Count, class Answer>
struct Known {
  Question<Count> question;
  int order;
  Answer answer;
};

struct Memory {
  Known<4, QelMathInterval> ranges[1024];
  Known<2, std::array<double, 10>> values[256];
};

// Evaluations look here every time, so the shortest way to it counts.
[[gnu::tls_model("initial-exec")]] thread_local constinit Memory* current = nullptr;

// The place in a table follows from the question; a later question takes over the place of an earlier one.
template <std::size_t Size, std::size_t Count, class Answer>
Known<Count, Answer>& Find(Known<Count, Answer> (&table)[Size], const Question<Count>& question, int order) {
  constexpr std::uint64_t kOdd = 0x9e3779b97f4a7c15;
  std::uint64_t hash =
      reinterpret_cast<std::uintptr_t>(question.function) + static_cast<std::uint64_t>(order);
  for (const double number : question.where) hash = hash * kOdd + std::bit_cast<std::uint64_t>(number);
  return table[hash * kOdd >> (64 - std::countr_zero(Size))];
}

// The values of all orders up to one, `count` in all, which `ask` writes to `out`. They share one place.
template <class Ask>
void GetValues(const Question<2>& question, int order, int count, double* out, const Ask& ask) {
  if (!current) [[likely]]
    return ask();
  auto& known = Find(current->values, question, 0);
  if (known.question == question && known.order >= order) {
    std::copy_n(known.answer.begin(), count, out);
    return;
  }
  ask();
  known.question = question;
  known.order = order;
  std::copy_n(out, count, known.answer.begin());
}

template <class Ask>
QelMathInterval GetRange(const Question<4>& question, int order, const Ask& ask) {
  if (!current) [[likely]]
    return ask();
  auto& known = Find(current->ranges, question, order);
  if (known.question != question || known.order != order) {
    const QelMathInterval range = ask();  // can take over the same place for a while
    known = {question, order, range};
  }
  return known.answer;
}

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

struct QelMathRangeMemo::Tables : Memory {};

QelMathRangeMemo::QelMathRangeMemo(const QelMathFunctionGeneral& function) {
  if (current || !HasCoordinates(&function)) return;
  _tables = std::make_unique_for_overwrite<Tables>();
  current = _tables.get();
}

QelMathRangeMemo::~QelMathRangeMemo() {
  if (_tables) current = nullptr;
}

void QelMathRangeMemo::Forget(const QelMathFunctionGeneral& f) {
  if (!current) return;
  const auto forget = [&f](auto& known) {
    if (known.question.function == &f) known.question.function = nullptr;
  };
  std::for_each(std::begin(current->ranges), std::end(current->ranges), forget);
  std::for_each(std::begin(current->values), std::end(current->values), forget);
}

void QelMathRangeMemo::EvalOrders(const QelMathFunctionXY& f, double x, double y, int order, double* out) {
  GetValues({&f, {x, y}}, order, QelMathFunctionXY::NumberOfOrders(order), out,
            [&] { f.EvalOrders(x, y, order, out); });
}

void QelMathRangeMemo::EvalOrders(const QelMathFunctionX& f, double x, int order, double* out) {
  GetValues({&f, {x}}, order, order + 1, out, [&] { f.EvalOrders(x, order, out); });
}

QelMathInterval QelMathRangeMemo::EvalInterval(const QelMathFunctionXY& f, const QelMathInterval& x,
                                               const QelMathInterval& y, int orderX, int orderY,
                                               const QelTolerance& tolerance) {
  return GetRange({&f, {x.GetLow(), x.GetHigh(), y.GetLow(), y.GetHigh()}}, 4 * orderX + orderY, [&] {
    return orderX + orderY > 0 ? f.EvalInterval(x, y, orderX, orderY) : f.Eval(x, y, tolerance);
  });
}

QelMathInterval QelMathRangeMemo::EvalInterval(const QelMathFunctionX& f, const QelMathInterval& x,
                                               int order) {
  return GetRange({&f, {x.GetLow(), x.GetHigh()}}, order, [&] { return f.EvalIntervalOrder(x, order); });
}
