#pragma once

#include <vector>

// How a save treats objects that can't be written. Without Rescue it fails. With Rescue they are left out,
// together with everything that needs them, and LeftOut lists their tags. Each save starts with an
// empty list.
struct QelKvoStreamControl {
  bool Rescue = false;
  std::vector<unsigned> LeftOut;
};
