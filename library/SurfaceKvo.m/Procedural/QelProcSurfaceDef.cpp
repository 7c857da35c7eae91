/*
 * Gives the defaults for a definition of a single component: inner limits are those of the whole
 * whatever the indices, equations have no offsets or extras, and streaming is reported as possible
 * and exact.
 */
#include "platform/interfaces/QelProcSurfaceDef.h"

void QelProcSurfaceDef::GetInternalLimits(int, int, QelSurLimits& limits) const { GetLimits(limits); }

void QelProcSurfaceDef::GetInternalMaxLimits(int, int, QelSurLimits& limits) const { GetMaxLimits(limits); }

void QelProcSurfaceDef::GetNumberOfComponent(int& nbU, int& nbV) const { nbU = nbV = 1; }

void QelProcSurfaceDef::GetEquationsSize(int& offsetU, int& nbU, int& offsetV, int& nbV, int& extra) const {
  offsetU = offsetV = extra = 0;
  GetNumberOfComponent(nbU, nbV);
}

int QelProcSurfaceDef::IsStreamable(int, unsigned char& exact) const {
  exact = 1;
  return 1;
}
