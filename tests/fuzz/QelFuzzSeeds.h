#pragma once

#include <span>

#include "platform/stream/QelStreamTestObjects.h"

// A model whose image the fuzzer starts from.
struct QelFuzzSeed {
  const char* name;
  void (*fill)(QelStreamTestModel& model);
};

std::span<const QelFuzzSeed> QelGetFuzzSeeds();
// Before the first save or load.
void QelDeclareFuzzTypes();
