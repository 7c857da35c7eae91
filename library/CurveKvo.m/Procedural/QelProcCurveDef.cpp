/*
 * Answers 1, with exact set to 1, whatever version is asked.
 */
#include "platform/interfaces/QelProcCurveDef.h"

int QelProcCurveDef::IsStreamable(int, unsigned char& exact) const {
  exact = 1;
  return 1;
}
