#pragma once

// A map of the plane at one point: both coordinates of the image, and as many of their partial derivatives as
// the given order (0 to 2) asks for.
struct QelMathPlaneMapValue {
  double value[2]{};
  double first[2][2]{};   // of each coordinate in u, v
  double second[2][3]{};  // of each coordinate in uu, uv, vv
};
