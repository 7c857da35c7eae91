#pragma once

#include "platform/interfaces/QelPCurve.h"
#include "platform/interfaces/QelPtr.h"

// How the surfaces of two p-curves of an edge curve meet along the edge. Neither curve is kept alive.
//
// Not to be confused with QelKvoSharpnessData, a record about an edge or a vertex of the model's topology.
struct QelSharpnessKvoData {
  QelPtr<QelPCurve> first, second;
  short continuity = 0;  // a QelSharpnessContinuity
  short convexity = 0;   // a QelSharpnessConvexity, seen from the first curve
};
