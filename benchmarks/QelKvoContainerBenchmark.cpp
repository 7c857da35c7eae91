#include <benchmark/benchmark.h>
#include <malloc.h>

#include <algorithm>
#include <cstdio>
#include <ctime>
#include <limits>

#include "platform/interfaces/QelCartesianPoint.h"
#include "platform/interfaces/QelGeoFactory.h"
#include "platform/interfaces/QelKvoContainerServices.h"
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

}  // namespace
