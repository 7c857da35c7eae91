#pragma once

#include <vector>

// How a save treats objects that can't be written. Without Rescue it fails. With Rescue they are left out,
// together with everything that needs them, and LeftOut lists their tags.
struct QelKvoStreamControl {
  bool Rescue = false;
  std::vector<unsigned> LeftOut;
};
