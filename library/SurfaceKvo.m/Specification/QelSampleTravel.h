#pragma once

#include <span>
#include <vector>

#include "platform/framework/QelExport.h"

class QelMathSetOfPointsND;

// The way in which a sample moves on, in all its numbers: its first derivatives. When its points, which begin
// at the given components, are at rest there, it's the second derivatives: these have the direction in which
// a sample starts, or with the opposite sign that in which the last one arrives.
QEL_EXPORT std::vector<double> QelGetSampleTravel(const QelMathSetOfPointsND& params,
                                                  const QelMathSetOfPointsND& d1,
                                                  const QelMathSetOfPointsND& d2, int k,
                                                  std::span<const int> points);
