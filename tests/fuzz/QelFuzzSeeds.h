#pragma once

#include <span>

#include "platform/stream/QelStreamTestObjects.h"

// A model whose image the fuzzer starts from.
struct QelFuzzSeed {
  const char* name;
  void (*fill)(QelStreamTestModel& model);
  int firstVersion = 1000;  // of the streams that can hold it
};

std::span<const QelFuzzSeed> QelGetFuzzSeeds();
// Before the first save or load.
void QelDeclareFuzzTypes();
