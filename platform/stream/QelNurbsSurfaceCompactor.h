#pragma once

#include "platform/framework/QelExport.h"

class QelMathStreamImpl;

// Stores a grid of poles: each coordinate against that of the previous pole in its row, that of a row's first
// pole against the first of the row before.
class QEL_EXPORT QelNurbsSurfaceCompactor {
 public:
  // counts: poles in U, poles in V. The poles stand row by row: counts[0] rows of counts[1] poles with three
  // coordinates each. Tag, derivatives and the last argument change nothing.
  static void StaticStream(QelMathStreamImpl* stream, unsigned tag, const double* poles,
                           const double* derivatives, const int counts[2], int);
  static void StaticUnstream(QelMathStreamImpl* stream, unsigned tag, double* poles,
                             const double* derivatives, const int counts[2], int);
};
