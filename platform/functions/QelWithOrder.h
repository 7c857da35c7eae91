#pragma once

#include <type_traits>

// Calls work with an order of derivatives, 0 to 3, as a constant: its loops over the orders unroll, and leave
// out what isn't asked for.
template <class Work>
[[gnu::always_inline]] inline void QelWithOrder(int order, const Work& work) {
  switch (order) {
    case 0:
      return work(std::integral_constant<int, 0>());
    case 1:
      return work(std::integral_constant<int, 1>());
    case 2:
      return work(std::integral_constant<int, 2>());
    default:
      return work(std::integral_constant<int, 3>());
  }
}
