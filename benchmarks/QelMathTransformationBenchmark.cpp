/*
 * Transforms the same points in two forms, once as an array of QelMathPoint and once as a flat
 * array of doubles with the twelve coefficients written out. Both benchmarks take their
 * coordinates from Coordinate and their map from MakeTransformation, and count one item per point,
 * so their rates can be compared directly.
 */
#include <benchmark/benchmark.h>

#include <array>
#include <vector>

#include "platform/mathematics/QelMathLine.h"
#include "platform/mathematics/QelMathTransformation.h"

// Points through a transformation, and the same with plain numbers: the value types must cost nothing. A
// million points show what a model sees, a thousand, which stay in the cache, the arithmetic alone.

namespace {

QelMathTransformation MakeTransformation() {
  return QelMathTransformation(0.3, QelMathLine(QelMathPoint(1, 2, 3), QelMathVector(1, 1, 1)));
}

double Coordinate(int i) { return i * 1e-3; }

void TransformPoints(benchmark::State& state) {
  const int count = static_cast<int>(state.range(0));
  const QelMathTransformation transformation = MakeTransformation();
  std::vector<QelMathPoint> points(count), images(count);
  // Point i gets the numbers 3i to 3i + 2, the layout of the flat array below: point 2 is (0.006,
  // 0.007, 0.008).
  for (int i = 0; i < count; ++i)
    points[i].SetCoord(Coordinate(3 * i), Coordinate(3 * i + 1), Coordinate(3 * i + 2));
  for (auto _ : state) {
    for (int i = 0; i < count; ++i) images[i] = transformation * points[i];
    // Without these two the compiler could drop the stores to images, which nothing reads.
    benchmark::DoNotOptimize(images.data());
    benchmark::ClobberMemory();
  }
  state.SetItemsProcessed(state.iterations() * count);
}
BENCHMARK(TransformPoints)->Name("transform/points")->Arg(1'000'000)->Arg(1'000);

void TransformPlainNumbers(benchmark::State& state) {
  const int count = static_cast<int>(state.range(0));
  std::array<double, 12> c;
  MakeTransformation().GetCoef(c.data());
  std::vector<double> points(3 * count), images(3 * count);
  for (int i = 0; i < 3 * count; ++i) points[i] = Coordinate(i);
  for (auto _ : state) {
    for (int i = 0; i < count; ++i) {
      const double x = points[3 * i], y = points[3 * i + 1], z = points[3 * i + 2];
      // The coefficients come column by column: c[0] to c[2] multiply x, and c[9] to c[11] are the
      // translation.
      images[3 * i] = c[0] * x + c[3] * y + c[6] * z + c[9];
      images[3 * i + 1] = c[1] * x + c[4] * y + c[7] * z + c[10];
      images[3 * i + 2] = c[2] * x + c[5] * y + c[8] * z + c[11];
    }
    benchmark::DoNotOptimize(images.data());
    benchmark::ClobberMemory();
  }
  state.SetItemsProcessed(state.iterations() * count);
}
BENCHMARK(TransformPlainNumbers)->Name("transform/plain_numbers")->Arg(1'000'000)->Arg(1'000);

}  // namespace
