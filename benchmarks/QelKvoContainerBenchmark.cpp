#include <benchmark/benchmark.h>
#include <malloc.h>

#include <algorithm>
#include <cstdio>
#include <ctime>
#include <limits>
#include <vector>

#include "platform/interfaces/QelCartesianPoint.h"
#include "platform/interfaces/QelGeoFactory.h"
#include "platform/interfaces/QelGeometryCodes.h"
#include "platform/interfaces/QelKvoContainerServices.h"
#include "platform/interfaces/QelPLine.h"
#include "platform/interfaces/QelPlane.h"
#include "platform/mathematics/QelMathPlane.h"
#include "platform/mathematics/QelMathTransformation.h"
#include "platform/objects/QelSurParam.h"
#include "platform/stream/QelKvoStream.h"

// The life of a model: points are created, saved to memory and to a file, loaded back and deleted. Saving
// should take no longer than creating took, loading at most twice as long, and ten times as many points ten
// times as long.

namespace {

// Processor time of the fastest of several runs: other work on the machine can only add to it. Waiting for
// the disk does not count.
struct Fastest {
  double seconds = std::numeric_limits<double>::infinity();

  template <class Work>
  auto operator()(Work&& work) {
    const std::clock_t begin = std::clock();
    auto result = work();
    seconds = std::min(seconds, static_cast<double>(std::clock() - begin) / CLOCKS_PER_SEC);
    return result;
  }
};

void LifeOfAModel(benchmark::State& state) {
  const int count = static_cast<int>(state.range(0));
  const char* const path = "QelKvoContainerBenchmark.dat";
  Fastest create, save, saveFile, load, close;
  for (auto _ : state) {
    ::malloc_trim(0);  // creating and loading both begin as in a new program, with memory from the system
    QelFactoryOwner factory = create([&] {
      QelFactoryOwner made(QelCreateKvoContainer(0, 1.0));
      for (int i = 0; i < count; ++i) made->CreateCartesianPoint(i * 1e-3, i * 2e-3, i * 3e-3);
      return made;
    });
    save([&] {
      QelKvoStream stream(0, 11, 0);
      return QelSaveKvoContainer(factory.get(), stream);
    });
    saveFile([&] { return QelSaveKvoContainer(factory.get(), path); });
    factory.reset();
    ::malloc_trim(0);
    QelGeoFactory* const loaded = load([&] { return QelLoadKvoContainer(path); });
    close([&] { return QelCloseKvoContainer(loaded); });
  }
  std::remove(path);
  state.counters["create_ns"] = create.seconds / count * 1e9;
  state.counters["save/create"] = save.seconds / create.seconds;
  state.counters["file/create"] = saveFile.seconds / create.seconds;
  state.counters["load/create"] = load.seconds / create.seconds;
  state.counters["close/create"] = close.seconds / create.seconds;
}
BENCHMARK(LifeOfAModel)
    ->Name("container/life")
    ->Arg(100'000)
    ->Arg(1'000'000)
    ->MinTime(4)
    ->Unit(benchmark::kMillisecond);

// Lines on one plane: each is linked to it, hears of its change, and is removed. Per line a million should
// take at most twice as long as ten thousand.
void LinesOnAPlane(benchmark::State& state) {
  const int count = static_cast<int>(state.range(0));
  std::vector<QelPLine*> lines(static_cast<std::size_t>(count));
  Fastest create, change, remove;
  for (auto _ : state) {
    const QelFactoryOwner factory(QelCreateKvoContainer(0, 1.0));
    QelPlane* const plane = factory->CreatePlane(QelMathPlane());
    create([&] {
      for (int i = 0; i < count; ++i)
        lines[i] = factory->CreatePLine(QelSurParam(0, i, nullptr), QelSurParam(1, i, nullptr), plane);
      return 0;
    });
    change([&] {
      plane->ApplyTransformation(QelMathTransformation(QelMathVector(0, 0, 1)));
      return 0;
    });
    remove([&] {
      for (QelPLine* const line : lines) factory->Remove(line, QelRemoveAlone);
      return 0;
    });
  }
  state.counters["create_ns"] = create.seconds / count * 1e9;
  state.counters["change_ns"] = change.seconds / count * 1e9;
  state.counters["remove_ns"] = remove.seconds / count * 1e9;
}
BENCHMARK(LinesOnAPlane)
    ->Name("container/links")
    ->Arg(10'000)
    ->Arg(1'000'000)
    ->MinTime(3)
    ->Unit(benchmark::kMillisecond);

}  // namespace
