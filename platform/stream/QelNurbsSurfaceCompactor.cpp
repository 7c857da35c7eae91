/*
 * Writes and reads a grid of poles as differences from predicted values. Both directions walk the
 * grid through ForEachCoordinate, so they visit the coordinates in the same order and predict by
 * the same rule. When reading, the predictions come from poles that earlier visits have just
 * filled in, so the order can't be changed.
 */
#include "platform/stream/QelNurbsSurfaceCompactor.h"

#include <cstddef>

#include "platform/stream/QelDoubleCompactor.h"

namespace {

constexpr int kDimension = 3;

// Calls visit(coordinate, prediction) for every coordinate, in the order of the block.
template <class Visit>
void ForEachCoordinate(const double* poles, const int counts[2], const Visit& visit) {
  const std::ptrdiff_t row = std::ptrdiff_t{kDimension} * counts[1];
  for (int i = 0; i < counts[0]; ++i) {
    for (int j = 0; j < counts[1]; ++j) {
      for (int k = 0; k < kDimension; ++k) {
        const std::ptrdiff_t at = i * row + j * kDimension + k;
        // With counts {2, 3} a row has 9 doubles. The third coordinate of the second row's first
        // pole is at 11 and is predicted from 2; the first coordinate of that row's last pole is
        // at 15 and is predicted from 12. The very first pole is predicted as 0.
        const double prediction = j > 0 ? poles[at - kDimension] : i > 0 ? poles[at - row] : 0.0;
        visit(at, QelFixedPoint64::FromDouble(prediction));
      }
    }
  }
}

}  // namespace

void QelNurbsSurfaceCompactor::StaticStream(QelMathStreamImpl* stream, unsigned, const double* poles,
                                            const double*, const int counts[2], int) {
  if (!stream) return;
  QelDoubleCompactor compactor(*stream, QelMathStreamBits::Write);
  ForEachCoordinate(poles, counts, [&](std::ptrdiff_t at, const QelFixedPoint64::Number& prediction) {
    compactor.WriteDoubleWithRef(poles + at, prediction, 1, 0, 0);
  });
  compactor.EndWrite();
}

void QelNurbsSurfaceCompactor::StaticUnstream(QelMathStreamImpl* stream, unsigned, double* poles,
                                              const double*, const int counts[2], int) {
  if (!stream) return;
  QelDoubleCompactor compactor(*stream, QelMathStreamBits::Read);
  ForEachCoordinate(poles, counts, [&](std::ptrdiff_t at, const QelFixedPoint64::Number& prediction) {
    compactor.ReadDoubleWithRef(prediction, 1, 0, poles + at);
  });
}
