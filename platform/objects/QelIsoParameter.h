#pragma once

// Which parameter of a surface stays constant along a line or an isoparametric curve. Usable as flags.
enum QelIsoParameter : int {
  QelIsoParameterNone = 0,
  QelIsoParameterU = 1,  // constant U, the line runs in V
  QelIsoParameterV = 2,  // constant V, the line runs in U
  QelIsoParameterUV = 3
};
